"""Features that several titles have."""
import random

from .deals import BET, event, free_games, result, run

JACKPOTS = {"mini": (5, 77), "minor": (12, 180), "major": (40, 750), "grand": (200, 7500)}  # bets, and how rare


def free_feature(spin, times, turn, state=None, last=None, before=(), **begin):
    """A run: the spin with its scatters, the events `before`, "freespin_begin", and its free games."""
    first = result(spin, *before, event("freespin_begin", times=times, **begin), game={"freespins": times, **(state or {})}, ends=False)
    return run(first, free_games(times, turn, state, last))


def add_coin_picks(deals, turn, jackpots=JACKPOTS):
    """Coins are turned until three are alike, each jackpot with a deal of its own. turn() makes the spin before."""
    for name, (bets, every) in jackpots.items():

        def pick():
            steps = [name] * 2 + random.sample([other for other in jackpots if other != name] * 2, 3)
            random.shuffle(steps)
            bonus = event("bonus_game", steps=steps + [name], win=bets * BET)
            return result(turn(), bonus, bonus=bets * BET)

        deals.add(f"bonus_{name}" if name != "mini" else "bonus", deals.many(pick), every)


def spin_to_boost(board, symbols, times, calm=4):
    """One of so many free games. The fewer there are, the more of them win, and the less before that is boosted."""
    while True:
        spin = board.spin(random.sample(symbols, 8), wins=random.random() < 0.35 + 2.2 / times)
        if spin.bets <= 1 + times / calm:
            return spin


def with_boost(spin, by):
    """The result of a free game that multiplies what it wins, and tells so."""
    spin.bets *= by
    return result(spin, ends=False, **({"win_boost": by} if spin.bets else {}))


def bring_waiting(games, more, spin, spins, at=2):
    """The last `more` of these free games wait for the others: this Spin brings them, in place of the game at `at`.
    `spins` are for those that wait, so that they win the same whatever the player has chosen."""
    for each in games[: -more - 1]:
        each["game"]["freespins"] -= more
    for each in games[at : -more - 1]:
        each["game"]["free_remaining"] = more
    for each in games[1 - more :]:  # one of his own is left in place of the one that loses
        each["of"] = spins.name
    games[at] = result(spin, event("more_freespin", times=more, scatters=spin.find("S")), ends=False) | {"game": games[at]["game"]}
    return run(games)


def bring_more(games, more, told, spins):
    """The second of these free games brings the last `more`, and tells of them with the event `told`. `spins` are for
    those, so that they win the same whatever the player has chosen."""
    games[0]["game"]["freespins"] -= more
    games[1]["events"] = [told]
    for each in games[-more:]:
        each["of"] = spins.name
