/*
 * Catches an error thrown while its children render and shows the message in their place; a retry
 * clears the failure, and the children are rendered again.
 */
import { Component, type ReactNode } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { FailedState } from '../../ui/index.ts';

interface Props {
  readonly children: ReactNode;
}

/** Holds one screen: when it fails, the sidebar and everything that runs beside it live on. */
export class ScreenBoundary extends Component<Props, { readonly failure: string | null }> {
  override state: { readonly failure: string | null } = { failure: null };

  /**
   * React calls this for errors from rendering, not for those in event handlers or promises.
   */
  static getDerivedStateFromError(error: unknown) {
    return { failure: errorMessage(error) };
  }

  override render() {
    const { failure } = this.state;
    // Compared with null, so that an empty message still counts as a failure.
    if (failure === null) return this.props.children;
    return (
      <main className="grid h-full place-items-center">
        <FailedState
          title="This screen could not be shown"
          message={failure}
          onRetry={() => this.setState({ failure: null })}
        />
      </main>
    );
  }
}
