import { useStore } from 'zustand';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Card, Checkbox, toast } from '../../ui/index.ts';
import { playerPassesStore, switchPlayerPasses } from '../shell/player-passes-store.ts';

export const PlayerPasses = () => {
  const { on } = useStore(playerPassesStore);
  const change = (wanted: boolean) =>
    switchPlayerPasses(wanted).catch((error) =>
      toast({ title: 'Player Passes not changed', description: errorMessage(error), variant: 'destructive' }),
    );

  return (
    <Card title="Player Passes">
      <Checkbox
        checked={on}
        onChange={change}
        label={<span className="font-semibold">Let players claim a Player Pass</span>}
        hint="Adds a Players page and lets people keep their games, wins and points across nights by claiming a Pass from their phone. Guest play is unchanged — nobody has to give an email to play."
      />
      <p className="mt-3 ml-9 max-w-3xl text-pretty text-muted text-small">
        Turning this off hides the Players page and stops new games being recorded against a Pass. It does not delete
        any Passes, games or wins you have already collected — turn it back on and they are all still there.
      </p>
    </Card>
  );
};
