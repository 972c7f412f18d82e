"""Six dragons to choose from, for many free games or for few that multiply more; and a seventh that nobody knows."""
import random

from dealing import BET, TEN_LINES, Board, event, free_games, offer, result, run
from dealing.features import bring_more, spin_to_boost, with_boost

RULES = {
    "Rules/jade_dragon": "W",
    "Rules/dragon_gates": "S",
    "Rules/black_dragon": "games/jade_gorge/symbols/dragon7",
    "Rules/jade_envelopes": "games/jade_gorge/symbols/letter",
}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (3, 12, 110), "A2": (2.2, 9, 64), "A3": (1.7, 7, 42), "A4": (1.3, 5, 28), "A5": (1.1, 4, 20)}
PAYS |= dict.fromkeys(LOW[:2], (0.5, 1.8, 8)) | dict.fromkeys(LOW[2:], (0.3, 1.2, 5))
BOARD = Board(PAYS, TEN_LINES + " 11211 01110 21112 00122 22100 10101 12121 02020 20202 01010")

TIMES, BOOSTS = [18, 12, 9, 6, 5, 4], [2, 3, 4, 6, 8, 10]  # of each dragon, and by "times_group" and "boosts_group"
DRAGONS = [(group, group) for group in range(6)]
UNKNOWN = [(3, 4), (1, 2), (4, 5), (2, 1)]  # what the black one may bring
ADDED = 3  # free games


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def gates(count=3):
    return turn(put=BOARD.anywhere("S", *range(count)), wins=False, wild="")


def boosted(by, times=18):
    return with_boost(spin_to_boost(BOARD, HIGH + LOW, times), by)


def deal(deals):
    deals.plain(turn, near=lambda: gates(2))

    def letters():
        spin = turn(wins=False, wild="")
        cells = [[reel, row] for reel in range(5) for row in range(3) if spin.cells[reel][row] in HIGH]
        cells = sorted(random.sample(cells, min(3, len(cells))))
        return result(spin, event("red_packet", positions=cells, ratio=3, win=3 * BET), bonus=3 * BET)

    deals.add("letters", deals.many(letters), every=70)

    def spins_of(times, boost):
        """Their number is a multiple of that of his games, so that the amounts can come to just that."""
        count = TIMES[times] * -(-24 // TIMES[times])
        return deals.spins(f"dragon {times} {boost}", lambda: boosted(BOOSTS[boost], TIMES[times]), 24 / TIMES[times], count)

    spins = {each: spins_of(*each) for each in DRAGONS + UNKNOWN}
    added = deals.spins("added", lambda: boosted(2), 1, count=21)

    def table(name, unknown, again=None, more=0):
        modes = {}
        for mode, each in enumerate(DRAGONS + [unknown], 1):
            state, times = {"free_mode": mode}, TIMES[each[0]]
            games = free_games(times + more, spins[each], state, again=again and "dragons_again")
            games[-1]["events"][-1] |= again or {}
            if more:
                bring_more(games, more, event("freespin_add", count=more), added)
            modes[mode] = {"freespins": times, **state}, run(games)
        deals.choice(name, modes)

    def told(unknown):
        """What he gets from the black dragon, and what that one would have had."""
        return {"mystery_choice": [dict(zip(("times_group", "boosts_group"), each)) for each in (unknown, random.choice(UNKNOWN))]}

    def offers(table, unknown):
        def make():
            spin = gates(random.choice((3, 3, 4)))
            return offer(spin, table, begin=event("freespin_begin", scatters=spin.find("S"), **told(unknown)))

        return deals.many(make)

    table("dragons_again", UNKNOWN[0])
    table("dragons_twice", UNKNOWN[1], again=told(UNKNOWN[0]))
    table("dragons_more", UNKNOWN[2], more=ADDED)
    table("dragons", UNKNOWN[3])
    deals.add("free", offers("dragons", UNKNOWN[3]), every=240, killed=2)
    deals.add("known", offers("dragons_again", UNKNOWN[0]), every=400, killed=7)
    deals.add("more", offers("dragons_more", UNKNOWN[2]), every=500, killed=4)
    deals.add("again", offers("dragons_twice", UNKNOWN[1]), every=900, killed=6)
