"""Hold and spin, and free games in which the three middle reels are one."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature
from dealing.hold_spin import VALUES, a_value, add_holds

RULES = {"Rules/clock_face": "W", "Rules/cuckoos": "S1", "Rules/brass_wheels": "games/tower_of_hours/symbols/value"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (4, 20, 90), "A2": (3.5, 14, 55), "A3": (2.5, 9, 32), "A4": (2, 6, 22)}
BOARD = Board(PAYS | dict.fromkeys(LOW, (0.5, 1.4, 5)))
MIDDLE, ROWS, OUTER = (1, 2, 3), range(3), [(reel, row) for reel in (0, 4) for row in range(3)]


def spin(put=(), **how):
    """With some values on it, no two on a reel."""
    values = [(reel, random.randrange(3), a_value()) for reel in random.sample(range(5), random.randrange(4))]
    return BOARD.spin(HIGH + LOW * 2, put=values + list(put), **how)


def big(name, **how):
    """A spin with this symbol on the big reel."""
    cells = [(reel, row, name.split("&")[0]) for reel in MIDDLE for row in ROWS]
    made = BOARD.spin(HIGH + LOW, put=cells, wild="", **how)
    for reel in MIDDLE:
        made.cells[reel] = [f"{name}[3x3]_{row}" for row in ROWS]
    return made


def big_hold():
    """A big value is held, with those that land beside it."""
    value = random.choice((10, 10, 20, 50))
    made = big(f"S2&{value}", wins=False)
    held, names, rounds = {(1, 0): value}, {}, []
    new, left = list(held), 3
    while left:
        turning = {reel for reel, row in OUTER if (reel, row) not in held}
        landed = {cell: a_value() for cell in OUTER if cell not in held and random.random() < 0.1}
        names |= landed
        held |= {cell: VALUES[name[3:]] for cell, name in landed.items()}
        respin = [[names.get((reel, row), random.choice(LOW)) for row in ROWS] * (reel in turning) for reel in range(5)]
        rounds.append({"respin_times": left, "sticky_symbols": new, "respin": respin})
        new, left = list(landed), 3 if landed else left - 1 if turning else 0
    made.more["rounds"] = rounds
    scores = [held[cell] * BET for cell in sorted(held)]
    won = event("bolt_win", positions=sorted(held), scores=scores, total_win=sum(scores))
    return result(made, won, bonus=sum(scores), ends=False)


def deal(deals):
    deals.plain(spin, near=lambda: spin(put=BOARD.anywhere("S1", 0, 1), wins=False))
    add_holds(deals, BOARD, HIGH + LOW, LOW, every=180)

    def free(special=None):
        def game(n):
            return special() if special and n == 3 else big(random.choice(HIGH + LOW * 2))

        first = spin(put=BOARD.anywhere("S1", *sorted(random.sample(range(5), 3))), wins=False)
        return free_feature(first, 6, game)

    def more():
        return result(big("S1", wins=False), event("more_freespin", times=3), ends=False)

    deals.add("free", deals.many(free), every=200, killed=True)
    deals.add("more", deals.many(lambda: free(more)), every=500)
    deals.add("big_hold", deals.many(lambda: free(big_hold)), every=500)
