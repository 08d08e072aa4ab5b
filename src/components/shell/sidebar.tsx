/*
 * Draws the console's sidebar: logo, groups of entries, outside links, and a footer with the
 * switches for theme and width. The groups come from navigationGroups and are drawn in the order
 * given, with the outside links appended to the 'Support' group. Whether the sidebar is collapsed
 * is the parent's state; it is handed down to the parts, and the footer only asks for the
 * opposite. The theme, in contrast, is read from and set in its own store.
 */
import clsx from 'clsx';
import { ExternalLink, type LucideIcon, Moon, PanelLeftClose, PanelLeftOpen, Sun } from 'lucide-react';
import type { MouseEvent } from 'react';
import { NavLink } from 'react-router';
import { useStore } from 'zustand';
import logo from '../../tavelo-bingo.png';
import { IconButton, Tooltip } from '../../ui/index.ts';
import { type NavigationEntry, navigationGroups, OUTSIDE_LINKS, type OutsideLink } from './navigation.ts';
import { setTheme, uiThemeStore } from './ui-theme-store.ts';

/** On a low window the entries stand closer, so that as many as can be are in sight. */
const entryHeight = 'min-h-6.5 flex-[0_1_2.25rem]';

/**
 * Shared by screen entries and outside links, so that both look alike. The current entry gets no
 * hover look, as it already has the raised background.
 */
const entryLook = (collapsed: boolean, current: boolean) =>
  clsx(
    'relative flex h-full w-full items-center rounded-control font-semibold text-small transition-colors duration-100 focus-visible:-outline-offset-3',
    collapsed ? 'justify-center' : 'gap-3 px-3 text-left',
    current ? 'bg-raised text-ink' : 'text-muted hover:bg-raised hover:text-ink active:bg-pressed',
  );

/**
 * Collapsed, the text is not drawn at all. The name for screen readers therefore comes from the
 * aria-label on the link or button around this body.
 */
const EntryBody = ({ icon: Icon, label, collapsed }: { icon: LucideIcon; label: string; collapsed: boolean }) => (
  <>
    <Icon aria-hidden className="size-5 shrink-0" />
    {!collapsed && <span className="truncate">{label}</span>}
  </>
);

/**
 * Collapsed, a line takes the heading's place and still parts the groups; the heading's text stays
 * as the aria-label of the section.
 */
const GroupHeading = ({ text, collapsed }: { text: string; collapsed: boolean }) =>
  collapsed ? (
    <hr className="mx-2 my-1.5 shrink-0 border-line" />
  ) : (
    <h2 className="flex min-h-6 flex-[0_1_2.5rem] items-end px-3 text-muted text-small">{text}</h2>
  );

/**
 * NavLink compares whole path segments: /play is not current at /playlists, but /playlists would
 * be at /playlists/7. An entry with exact set is passed on as end and is current at its own path
 * alone.
 */
const Entry = ({
  entry: { path, label, icon, exact },
  collapsed,
  onFollow,
}: {
  entry: NavigationEntry;
  collapsed: boolean;
  /**
   * Runs before the router acts on the click. Calling preventDefault on the event keeps the router
   * from navigating, which is how a click is held back.
   */
  onFollow: (event: MouseEvent, path: string) => void;
}) => {
  const link = (
    <NavLink
      to={path}
      end={exact}
      aria-label={label}
      draggable={false}
      className={clsx('rounded-control focus-visible:-outline-offset-3', entryHeight)}
      onClick={(event) => onFollow(event, path)}
    >
      {({ isActive }) => (
        <span className={entryLook(collapsed, isActive)}>
          {isActive && <span aria-hidden className="absolute inset-y-1.5 left-0 w-1 rounded-full bg-accent-edge" />}
          <EntryBody icon={icon} label={label} collapsed={collapsed} />
        </span>
      )}
    </NavLink>
  );
  // The tooltip gives the label that is out of sight while collapsed; expanded, it would only say
  // it twice.
  return collapsed ? (
    <Tooltip text={label} side="right">
      {link}
    </Tooltip>
  ) : (
    link
  );
};

/**
 * A button and not a NavLink, since the address is opened through coreAPI and the console stays on
 * its screen. For that reason it does not ask onFollow and is never drawn as current.
 */
const OutsideEntry = ({ link: { address, label, icon }, collapsed }: { link: OutsideLink; collapsed: boolean }) => {
  const button = (
    <button
      type="button"
      aria-label={label}
      className={clsx(entryLook(collapsed, false), entryHeight)}
      onClick={() => coreAPI.system.openExternal(address)}
    >
      <EntryBody icon={icon} label={label} collapsed={collapsed} />
      {!collapsed && <ExternalLink aria-hidden className="ml-auto size-4 shrink-0" />}
    </button>
  );
  return collapsed ? (
    <Tooltip text={label} side="right">
      {button}
    </Tooltip>
  ) : (
    button
  );
};

/** The way through the console. `onFollow` may hold a click back. */
export const Sidebar = ({
  collapsed,
  onCollapse,
  playersShown,
  onFollow,
}: {
  collapsed: boolean;
  onCollapse: (collapsed: boolean) => void;
  playersShown: boolean;
  onFollow: (event: MouseEvent, path: string) => void;
}) => {
  // Selecting a boolean lets the sidebar render again for the theme only when dark turns on or
  // off.
  const dark = useStore(uiThemeStore, ({ theme }) => theme === 'dark');
  return (
    <nav
      aria-label="Console"
      className={clsx('flex h-full shrink-0 flex-col border-line border-r bg-surface', collapsed ? 'w-17' : 'w-60')}
    >
      <header
        className={clsx(
          'flex h-[clamp(3.5rem,9vh,4.5rem)] shrink-0 items-center gap-3',
          collapsed ? 'justify-center' : 'px-4',
        )}
      >
        <img src={logo} alt="Tavelo Bingo" className="size-10" draggable={false} />
        {!collapsed && (
          <span aria-hidden className="font-display text-heading leading-5">
            Tavelo
            <br />
            Bingo
          </span>
        )}
      </header>

      {/* The scrollbar's place is the margin, on both sides: nothing moves when there is one. */}
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto pb-1 [scrollbar-gutter:stable_both-edges]">
        {navigationGroups(playersShown).map(({ heading, entries }) => (
          <section key={heading} aria-label={heading ?? undefined} className="contents">
            {heading && <GroupHeading text={heading} collapsed={collapsed} />}
            {entries.map((entry) => (
              <Entry key={entry.path} entry={entry} collapsed={collapsed} onFollow={onFollow} />
            ))}
            {heading === 'Support' &&
              OUTSIDE_LINKS.map((link) => <OutsideEntry key={link.address} link={link} collapsed={collapsed} />)}
          </section>
        ))}
      </div>

      <footer
        className={clsx(
          'flex shrink-0 items-center border-line border-t px-3',
          collapsed ? 'flex-col py-1.5' : 'h-(--message-line) gap-1',
        )}
      >
        <IconButton
          icon={dark ? Sun : Moon}
          label={dark ? 'Switch to light mode' : 'Switch to dark mode'}
          tooltipSide="right"
          compact
          onClick={() => setTheme(dark ? 'light' : 'dark')}
        />
        <IconButton
          icon={collapsed ? PanelLeftOpen : PanelLeftClose}
          label={collapsed ? 'Expand sidebar' : 'Collapse sidebar'}
          tooltipSide="right"
          compact
          onClick={() => onCollapse(!collapsed)}
        />
      </footer>
    </nav>
  );
};
