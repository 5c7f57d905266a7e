import { getOsName } from '../core/browser';
import { getLeaderboard } from '../core/leaderboard';
import * as SdkLog from '../core/SdkLog';
import * as SdkRoot from '../core/SdkRoot';
import { isWebAddress } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import leaderboardHtml from '../files/leaderboard.html';
import { markup } from '../files/markup';

/** Another game, as the configuration of the advertisements describes it. */
export interface PromotedGame {
  /** The game's address, or its id on the portal. */
  readonly link: string;
  /** The address of its icon. */
  readonly image: string;
}
/** A friend of the player, as the portal describes them. */
export interface ConnectedPlayer {
  getID(): string;
  getName(): string;
  getPhoto(): string;
}
/** What the portal's provider does for the panel. */
export interface LeaderboardPortal {
  /** Called when the panel opens. Fills its lists, at once or when the portal answers. */
  updateScores(): void;
  /** Lets the player choose the friends to invite. If this is missing, the panel shows only the scores. */
  inviteFriends?(): void;
  inviteFriend?(id: string): void;
  /** Opens another game. */
  switchGame(link: string): void;
}
/** How many other games the panel promotes. If fewer are known, it shows none. */
const ICONS = 4;

/**
 * A page over the game with the scores of all players, friends to invite, and other games. The portal's provider fills
 * it. Its elements are created when it is first opened.
 */
export class LeaderboardPanel {
  /** The games that the panel can promote. On iOS, it promotes none. */
  games: readonly PromotedGame[] = [];
  private readonly parent = document.createElement('div');
  private isReady = false;
  /** Functions that resolve the promises of `show`. */
  private readonly waiting: (() => void)[] = [];

  constructor(private readonly portal: LeaderboardPortal) {}
  private part(id: string): HTMLElement {
    return this.parent.querySelector<HTMLElement>(`#${id}`)!;
  }
  private setUp(): void {
    this.parent.id = 'sdkFBIGLeaderbordParentNode';
    this.parent.style.cssText =
      'left:0;top:0;width:100%;height:100%;pointer-events:auto;user-select:none;-webkit-user-select:none';
    this.parent.append(markup(leaderboardHtml));
    SdkRoot.add(this.parent);
    const tabs = [this.part('sdkFBIGLeaderboardTab'), this.part('sdkFBIGInviteFriendsTab')] as const;
    const lists = [this.part('sdkFBIGLeaderboard'), this.part('sdkFBIGInviteFriends')];
    const [scores, friends] = tabs;
    const link = this.part('sdkFBIGInviteMoreFriends');
    const choose = (chosen: number): void => {
      for (const [i, tab] of tabs.entries()) tab.classList.toggle('active', i === chosen);
      for (const [i, { style }] of lists.entries()) style.display = i === chosen ? 'block' : 'none';
    };
    choose(0);
    if (this.portal.inviteFriends) {
      scores.onclick = () => choose(0);
      friends.onclick = () => choose(1);
      link.onclick = () => this.portal.inviteFriends?.();
    } else {
      scores.style.width = '100%';
      friends.style.display = link.style.display = 'none';
    }
    this.isReady = true;
  }

  /** Shows the panel after a round. Resolves when the player starts the next one. */
  show(): Promise<void> {
    return new Promise((startRound) => {
      this.waiting.push(startRound);
      this.open('Play now');
    });
  }
  showLeaderboardForm(): void {
    this.open('Close');
  }
  private open(label: string): void {
    if (!this.isReady) this.setUp();
    this.portal.updateScores();
    this.part('sdkFBIGPlay').onclick = () => {
      this.hide();
      for (const startRound of this.waiting.splice(0)) startRound();
    };
    this.part('sdkFBIGLeaderboardButtonText').textContent = label;
    this.showGames();
    this.setVisible(true);
  }
  hide(): void {
    if (!this.isReady) return;
    this.part('cross-promo').style.display = 'none';
    this.setVisible(false);
  }
  private setVisible(isVisible: boolean): void {
    this.part('sdkFBIGLeaderboardInviteFriends').style.display = isVisible ? 'block' : 'none';
    this.parent.style.visibility = isVisible ? 'visible' : 'hidden';
    this.parent.style.zIndex = isVisible ? '255' : '0';
  }

  /** Lists the scores that the portal has reported. The player's own entry shows `ownScore` if that is higher. */
  fillLeaderboard(ownScore?: number): void {
    const entries = getLeaderboard().filter(
      ({ player, score, rank }) => player?.photo && player.name && score !== undefined && rank !== undefined,
    );
    for (const entry of entries)
      if (ownScore !== undefined && entry.player.id === Storage.getPlayerId())
        entry.score = Math.max(entry.score, ownScore);
    entries.sort((a, b) => b.score - a.score);
    const rows = entries.map(({ player, score }, i) => {
      const rank = document.createElement('b');
      rank.textContent = String(i + 1);
      return row(player.photo, `${player.name}\n${score} Points`, rank);
    });
    fill(this.part('sdkFBIGLeaderboard'), rows);
  }
  fillFriends(players: readonly ConnectedPlayer[]): void {
    const rows = players
      .filter((player) => player.getPhoto() && player.getName() && player.getID())
      .map((player) => {
        const button = document.createElement('button');
        button.textContent = 'Play';
        button.onclick = () => this.portal.inviteFriend?.(String(player.getID()));
        return row(player.getPhoto(), player.getName(), button);
      });
    fill(this.part('sdkFBIGInviteFriends'), rows);
  }

  /** Promotes some of the other games, chosen at random. Their icons appear in the order in which they load. */
  private showGames(): void {
    const box = this.part('cross-promo');
    const isShown = this.games.length >= ICONS && getOsName() !== 'iOS';
    box.style.display = isShown ? 'block' : 'none';
    this.part('sdkFBIGCard').style.height = isShown ? 'calc(100% - 81px)' : '100%';
    const icons = document.createElement('div'); // a new one, because icons of the previous call may still load
    fill(box, [icons]);
    const left = [...this.games];
    for (let i = 0; i < ICONS && isShown; i++) {
      const [game] = left.splice(Math.floor(Math.random() * left.length), 1);
      if (!game || !isWebAddress(game.image)) continue;
      const icon = new Image();
      icon.onload = () => icons.append(icon);
      icon.onerror = () => SdkLog.error(`Image didn't load successfully; ${game.image}`);
      icon.onclick = () => this.portal.switchGame(game.link);
      icon.src = game.image;
    }
  }
}

/** Replaces all rows of a list. Doesn't use `replaceChildren`, which old web views lack. */
function fill(list: HTMLElement, rows: readonly HTMLElement[]): void {
  list.textContent = '';
  list.append(...rows);
}
function row(photo: string, text: string, end: HTMLElement): HTMLElement {
  const line = document.createElement('div');
  line.className = 'sdkRow';
  const picture = new Image();
  if (isWebAddress(photo)) picture.src = photo;
  const name = document.createElement('span');
  name.textContent = text;
  line.append(picture, name, end);
  return line;
}
