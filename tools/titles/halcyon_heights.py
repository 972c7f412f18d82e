"""Temples let the player choose many free games or few, whose suns multiply more; golden columns bring prizes."""
import random

from dealing import BET, Board, event, free_games, offer, result
from dealing.features import bring_waiting, spin_to_boost, with_boost
from dealing.gold_reels import TWENTY_LINES, add_golden_prizes, add_nudged, gilded

RULES = {
    "Rules/sun": "W",
    "Rules/shrines": "S",
    "Rules/shrine_columns": "games/halcyon_heights/column",
    "Rules/golden_envelopes": "games/halcyon_heights/symbols/packet",
}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
PAYS = {"A1": (3.6, 15, 125), "A2": (2.9, 12, 80), "A3": (2.3, 9, 50), "A4": (1.8, 7, 36), "A5": (1.5, 5, 24)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.7, 2.4, 10)) | dict.fromkeys(LOW[2:], (0.5, 1.5, 6.5)), TWENTY_LINES, rows=4)
LAURELS = {1: (20, (2, 3)), 2: (15, (2, 5)), 3: (10, (3, 8)), 4: (8, (5, 10)), 5: (5, (10, 20))}  # free games, and their multipliers
WAITING = 5  # free games that more temples bring


def turn(**how):
    how.setdefault("wild", random.choice(["W", ""]))
    return BOARD.spin(HIGH + LOW * 2, **how)


def temples(count=3, **how):
    return gilded(turn(put=BOARD.anywhere("S", *range(count)), wins=False, wild="", **how))


def sunny(times, by):
    """One of so many free games, in which a sun in a line multiplies what the spin wins."""
    while True:
        spin = turn(wins=True)
        if spin.wins_with("W") and spin.bets * by <= 64 / times:
            return with_boost(gilded(spin), by)


def free_game(times, boosts):
    spin = spin_to_boost(BOARD, HIGH + LOW, times)
    return sunny(times, random.choice(boosts)) if spin.wins_with("W") else result(gilded(spin), ends=False)


def deal(deals):
    deals.plain(lambda **how: gilded(turn(**how)), near=lambda: temples(2))
    add_golden_prizes(deals, turn)
    add_nudged(deals, turn, lambda reel: [(reel, row, "W") for row in range(BOARD.rows)])

    def letters():
        spin = gilded(turn(wins=False, wild=""))
        cells = [[reel, random.randrange(BOARD.rows)] for reel in sorted(random.sample(range(5), random.randrange(1, 4)))]
        return result(spin, event("red_packet", positions=cells, ratio=2, win=2 * BET), bonus=2 * BET)

    deals.add("letters", deals.many(letters), every=80)

    def spins_of(mode, times, boosts):
        always = [sunny(times, by) for by in boosts]
        return deals.spins(f"laurel {mode}", lambda: free_game(times, boosts), 16 / times, max(20, times), always)

    games = {mode: spins_of(mode, *how) for mode, how in LAURELS.items()}

    def table(name, **how):
        deals.choice(name, {
            mode: ({"freespins": times, "free_mode": mode}, {"run": free_games(times, games[mode], {"free_mode": mode}, **how)})
            for mode, (times, boosts) in LAURELS.items()
        })

    def offers(name):
        return deals.many(lambda: offer(temples(random.choice((3, 3, 4))), name))

    waiting = deals.spins("waiting", lambda: free_game(WAITING, (2, 3)), 1, count=20)

    def longer(mode):
        times = LAURELS[mode][0] + WAITING
        return bring_waiting(free_games(times, games[mode], {"free_mode": mode}), WAITING, temples(), waiting)

    deals.choice("laurels_waiting", {mode: ({"freespins": times, "free_mode": mode}, longer(mode)) for mode, (times, boosts) in LAURELS.items()})
    table("laurels")
    table("laurels_again", again="laurels")
    deals.add("free", offers("laurels"), every=150, killed=5)
    deals.add("waiting", offers("laurels_waiting"), every=500, killed=4)
    deals.add("again", offers("laurels_again"), every=700, killed=2)
