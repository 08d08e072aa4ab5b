import type { PushTarget } from '../channels.ts';
import type { MessageBox } from '../types.ts';
import { BrowserWindow } from '../windows/window.ts';
import { BOX_STYLE } from './box-style.ts';
import type { PageElement, PageEvent, PageScope } from './page-elements.ts';

interface DrawnBox extends Required<Pick<MessageBox, 'message' | 'buttons' | 'defaultId' | 'cancelId'>> {
  type: string;
  title: string;
  detail: string;
  style: string;
}

/** Runs in the asking page, out of reach of its scripts, and answers with the index of the button that was pressed. */
function drawMessageBox({ type, title, message, detail, buttons, defaultId, cancelId, style }: DrawnBox) {
  const page = globalThis as unknown as PageScope;
  const make = (name: string, text = '', ...children: PageElement[]) => {
    const element = page.document.createElement(name);
    element.textContent = text;
    element.append(...children);
    return element;
  };

  return new Promise<number>((resolve) => {
    const box = make('dialog');
    // What happens in the box is none of the page's business, which might close a dialog of its own over it.
    const keepInside = (event: PageEvent) => event.stopPropagation();
    const inside = ['pointerdown', 'pointerup', 'mousedown', 'mouseup', 'click', 'focusin', 'focusout'];
    for (const event of inside) box.addEventListener(event, keepInside);
    for (const event of ['keydown', 'keyup']) page.addEventListener(event, keepInside, { capture: true });

    const answer = (index: number) => {
      for (const event of ['keydown', 'keyup']) page.removeEventListener(event, keepInside, { capture: true });
      // Closed rather than just taken away, it gives the keyboard back to where it was.
      box.close();
      box.remove();
      resolve(index);
    };
    const pressable = buttons.map((label, index) => {
      const button = make('button', label);
      if (index === defaultId) button.setAttribute('class', 'default');
      button.addEventListener('click', (event) => {
        if (event.isTrusted) answer(index);
      });
      return button;
    });

    box.append(
      make('style', style),
      ...(title ? [make('header', title)] : []),
      make('main', '', make('h1', message), ...(detail ? [make('p', detail)] : [])),
      make('footer', '', ...pressable),
    );
    box.setAttribute('role', 'alertdialog');
    box.setAttribute('aria-label', title || message);
    box.setAttribute('class', `shell-box ${type}`);
    box.addEventListener('cancel', (event) => {
      event.preventDefault();
      answer(cancelId);
    });
    page.document.body.append(box);
    box.showModal();
    pressable[defaultId]?.focus();
  });
}

/** Asks the host in the window that the question comes from. A window that goes away answers like a box that is closed. */
export const showMessageBox = async (window: PushTarget, box: MessageBox): Promise<number> => {
  const { type = 'info', title = '', message, detail = '', buttons, defaultId = 0 } = box;
  const cancelId = box.cancelId ?? buttons.length - 1;
  if (!(window instanceof BrowserWindow)) throw new Error('Only a window of the application can ask the host');
  try {
    await window.pageReady();
    return await window.callInPage(drawMessageBox, {
      type,
      title,
      message,
      detail,
      buttons,
      defaultId,
      cancelId,
      style: BOX_STYLE,
    });
  } catch {
    return cancelId;
  }
};
