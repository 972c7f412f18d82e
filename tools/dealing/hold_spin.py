"""Hold and spin: values that stay while the reels turn again."""
import random

from .deals import BET, event, result

VALUES = {"1": 1, "2": 2, "3": 3, "4": 4, "5": 5, "10": 10, "MINI": 15, "MINOR": 30}  # bets
GRAND = 500  # bets, for a board full of them
CELLS = [(reel, row) for reel in range(5) for row in range(3)]
FULL_REELS = [set(CELLS[at : at + 3]) for at in (0, 3, 6)]


def a_value():
    return f"S2&{random.choices(list(VALUES), [30, 20, 10, 6, 4, 2, 1, 1])[0]}"


def turn(board, names, put=(), **how):
    """A spin with some values on it, which win nothing. They leave room on the first three reels, which every win needs."""
    while True:
        values = [(*random.choice(CELLS), a_value()) for _ in range(random.randrange(4))]
        if {(reel, row) for reel, row, _ in values} not in FULL_REELS:
            return board.spin(names, put=values + list(put), **how)


def hold(board, names, fillers, luck, merges=False, **how):
    """A result. Six values start it; each that lands, by `luck`, brings the respins back to three. With `merges` four of
    them are one block."""
    block = [(1, 1), (1, 2), (2, 1), (2, 2)] * merges
    held = {cell: "S2&1" for cell in block}
    held |= {cell: a_value() for cell in random.sample([cell for cell in CELLS if cell not in held], 6 - len(block))}
    spin = board.spin(names, put=[(*cell, name) for cell, name in held.items()], wins=False, wild="")
    rounds, new, left = [], list(held), 3
    while left:
        turning = {reel for reel, row in CELLS if (reel, row) not in held}
        landed = {cell: a_value() for cell in CELLS if cell not in held and random.random() < luck}
        held |= landed
        respin = [[held.get((reel, row), random.choice(fillers)) for row in range(3)] * (reel in turning) for reel in range(5)]
        rounds.append({"respin_times": left, "sticky_symbols": new, "respin": respin})
        new, left = list(landed), 3 if landed else left - 1 if turning else 0
    if merges:
        rounds[0]["merge_symbols"] = [{"S2&1": block}]
    spin.more["rounds"] = rounds
    scores = [VALUES[held[cell][3:]] * BET for cell in sorted(held)]
    events = [event("bolt_win", positions=sorted(held), scores=scores, total_win=sum(scores))]
    grand = GRAND * BET * (len(held) == len(CELLS))
    return result(spin, *events, *[event("bolt_grand_jackpot", scores=grand)] * (grand > 0), bonus=sum(scores) + grand, **how)


def add_holds(deals, board, names, fillers, every):
    """Its three kinds; `every` is for the first."""
    make = lambda *how: lambda: hold(board, names, fillers, *how)
    deals.add("hold", deals.many(make(0.04), bets=20), every, killed=True)
    deals.add("merge", deals.many(make(0.08, True), bets=16), every * 1.5)
    deals.add("grand", deals.many(lambda: full(make(0.7))), every * 150)


def full(make):
    """Tries until all cells hold a value."""
    return next(made for made in iter(make, None) if made["win"] > GRAND * BET)
