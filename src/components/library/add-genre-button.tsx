import { useRef, useState } from 'react';
import { Button, Dialog, Input } from '../../ui/index.ts';
import { useOneAtATime } from './use-one-at-a-time.ts';

export const AddGenreButton = ({ reload }: { reload: () => Promise<void> }) => {
  const [open, setOpen] = useState(false);
  const [name, setName] = useState('');
  const field = useRef<HTMLInputElement>(null);
  const close = () => setOpen(false);

  const add = useOneAtATime(async () => {
    if (!name.trim()) return;
    await coreAPI.videos.addGenre({ name: name.trim() });
    setName('');
    close();
    await reload();
  });

  return (
    <>
      <Button onClick={() => setOpen(true)}>Add Genre</Button>
      <Dialog
        open={open}
        onClose={close}
        onSubmit={add}
        focusFirst={field}
        title="Add Genre"
        size="small"
        footer={
          <>
            <Button onClick={close}>Cancel</Button>
            <Button type="submit" look="main">
              Add
            </Button>
          </>
        }
      >
        <Input ref={field} aria-label="Genre name" placeholder="Genre name" value={name} onChange={setName} />
      </Dialog>
    </>
  );
};
