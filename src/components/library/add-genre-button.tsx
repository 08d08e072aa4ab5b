/*
 * A button and its dialog for adding a genre by name, after which the parent's list is reloaded.
 */
import { useRef, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Field, FormDialog, Input, toast, useOneAtATime } from '../../ui/index.ts';

export const AddGenreButton = ({ reload }: { reload: () => Promise<void> }) => {
  const [open, setOpen] = useState(false);
  const [name, setName] = useState('');
  const field = useRef<HTMLInputElement>(null);
  const close = () => setOpen(false);

  const add = useOneAtATime(async () => {
    // The required attribute refuses an empty field but lets spaces through, so a blank name is
    // stopped here.
    if (!name.trim()) return;
    try {
      await coreAPI.videos.addGenre({ name: name.trim() });
    } catch (error) {
      // Leaving here keeps the dialog open with the name still in it, ready for another try.
      return void toast({ title: 'Genre not added', description: errorMessage(error), variant: 'destructive' });
    }
    setName('');
    close();
    // Comes last, so the dialog is already closed while the list loads.
    await reload();
  });

  return (
    <>
      <Button onClick={() => setOpen(true)}>Add Genre</Button>
      <FormDialog
        open={open}
        onClose={close}
        onSubmit={add}
        focusFirst={field}
        title="Add Genre"
        size="small"
        submit="Add"
      >
        <Field label="Genre name" labelHidden>
          <Input required ref={field} placeholder="Genre name" value={name} onChange={setName} />
        </Field>
      </FormDialog>
    </>
  );
};
