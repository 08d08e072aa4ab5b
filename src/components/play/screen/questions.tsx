/*
 * Holds the questions and notices that lie over the play screen. Each is open or closed by what
 * playStore says, so other code asks a question by setting the store, and an answer first takes
 * the question away and then starts the work, or hands the answer on. PlayQuestions stays mounted
 * and passes the state down. The busy cover is the exception among them: it has no answer and goes
 * when its message becomes null.
 */
import { LoaderCircle } from 'lucide-react';
import { useRef } from 'react';
import { useStore } from 'zustand';
import { Button, ConfirmDialog, Dialog, useLastValue } from '../../../ui/index.ts';
import { answerLoadQuestion, resumeRound, startFresh } from '../night/playlist-choice.ts';
import { stopGame } from '../night/start-and-stop.ts';
import { closeDialog, playStore } from '../play-store.ts';

/** It has to be answered: neither answer is harmless, as one empties the queue and the other takes the old night up. */
const ResumeQuestion = ({ open }: { open: boolean }) => {
  // Gets the first focus, so that Enter pressed without reading resumes the round instead of
  // emptying the queue.
  const resume = useRef<HTMLButtonElement>(null);
  // Changes only the description: with a running phone game the host has to know that starting
  // fresh also disconnects the players.
  const phonesPlay = useStore(playStore, ({ digitalActive }) => digitalActive);
  // Makes a click handler out of an action. The dialog closes before the action begins and does
  // not wait for its promise, so whatever the action shows next is not covered by this question.
  const answer = (act: () => Promise<unknown>) => () => {
    closeDialog('resume-question');
    act();
  };
  // The dialog is locked and its onClose does nothing, so the two buttons in the footer are the
  // ways out.
  return (
    <Dialog
      open={open}
      onClose={() => {}}
      locked
      role="alertdialog"
      size="small"
      title="Resume previous game session?"
      description={
        phonesPlay
          ? 'Its phone game is still running. Start Fresh ends it, and any connected players are disconnected.'
          : 'A queue from a previous session was found.'
      }
      focusFirst={resume}
      footer={
        <>
          <Button onClick={answer(startFresh)} className="mr-auto">
            Start Fresh
          </Button>
          <Button ref={resume} look="main" onClick={answer(resumeRound)}>
            Resume
          </Button>
        </>
      }
    />
  );
};

/**
 * Null means closed. An empty list would still open the dialog, with the title '0 Missing Media
 * Files'.
 */
const MissingFiles = ({ titles }: { titles: readonly string[] | null }) => {
  // The title and the rows are drawn from the remembered value, not from `titles`, which is
  // already null when the dialog closes. Before there has been any list, the fallback is an empty
  // one.
  const shown = useLastValue(titles) ?? [];
  // Clearing the field is what closes the dialog, as `open` is derived from it.
  const close = () => playStore.setState({ missingFiles: null });
  return (
    <Dialog
      open={titles !== null}
      onClose={close}
      title={`${shown.length} Missing Media ${shown.length === 1 ? 'File' : 'Files'}`}
      description="These files can't be found on disk. Fix the library before starting this playlist."
      footer={<Button onClick={close}>Close</Button>}
    >
      <ul className="select-text">
        {shown.map((title, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: titles may be the same, and the list never changes
          <li key={index} className="wrap-anywhere border-line border-b py-2 last:border-0">
            {title}
          </li>
        ))}
      </ul>
    </Dialog>
  );
};

/** Takes every press while something runs that none may come between. */
const BusyCover = ({ message }: { message: string | null }) =>
  message !== null && (
    <div role="status" className="fixed inset-0 z-50 grid place-items-center bg-shade">
      <p className="flex items-center gap-4 rounded-card border border-line bg-surface px-8 py-6 text-lead shadow-float">
        <LoaderCircle aria-hidden className="size-7 animate-turn text-accent-ink" />
        {message}
      </p>
    </div>
  );

/**
 * The resume and stop questions share the one `dialog` field, so they can't both be open. The
 * other parts have fields of their own and can appear independently of it.
 */
export const PlayQuestions = () => {
  const dialog = useStore(playStore, (state) => state.dialog);
  // Set while a playlist waits for the host's consent to end the phone game. Cancel and confirm
  // both go through `answerLoadQuestion`, with false or true, so neither way leaves the question
  // without an answer.
  const playlistToLoad = useStore(playStore, (state) => state.playlistToLoad);
  const missingFiles = useStore(playStore, (state) => state.missingFiles);
  // Null takes the cover away; any text, even an empty one, puts it up.
  const loadingMessage = useStore(playStore, (state) => state.loadingMessage);
  return (
    <>
      <ResumeQuestion open={dialog === 'resume-question'} />
      <ConfirmDialog
        open={dialog === 'stop-question'}
        title="Stop the game?"
        text="This ends the current game: the digital game code is released, and any connected players are disconnected."
        confirm="Stop Game"
        destructive
        onCancel={() => closeDialog('stop-question')}
        onConfirm={() => {
          // Closed first, so that the question is gone while the game is being stopped.
          closeDialog('stop-question');
          stopGame();
        }}
      />
      <ConfirmDialog
        open={playlistToLoad !== null}
        title="End the phone game?"
        text="It is played with the playlist that is loaded now. Its game code is released, and any connected players are disconnected."
        confirm="End Phone Game"
        destructive
        onCancel={() => answerLoadQuestion(false)}
        onConfirm={() => answerLoadQuestion(true)}
      />
      <MissingFiles titles={missingFiles} />
      <BusyCover message={loadingMessage} />
    </>
  );
};
