"""Hold and spin, and drums that bring on two lions: one of them unrolls free games, or hold and spin."""
import random

from dealing import BET, Board, event, result, run
from dealing.features import free_feature
from dealing.hold_spin import add_holds, hold, turn

RULES = {
    "Rules/wild": "W",
    "Rules/drums": "S1",
    "Rules/hold": "games/lion_lanterns/symbols/value",
    "Rules/packets": "games/lion_lanterns/symbols/packet",
}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
BOARD = Board({"A1": (4, 16, 88), "A2": (3, 12, 48), "A3": (2.5, 9, 38), "A4": (2, 8, 28)} | dict.fromkeys(LOW, (0.8, 1.8, 6.8)))


def spin(**how):
    return turn(BOARD, HIGH + LOW * 2, **how)


def deal(deals):
    deals.plain(spin, near=lambda: spin(put=BOARD.anywhere("S1", 0, 1), wins=False))
    add_holds(deals, BOARD, HIGH + LOW, LOW, every=206)

    def wilder(n):
        wilds = BOARD.anywhere("W", *random.sample(range(1, 5), 2))
        return BOARD.spin(HIGH + LOW, put=wilds)

    def free():
        first = spin(put=BOARD.anywhere("S1", 0, 2, 4), wins=False)
        return free_feature(first, 8, wilder, {"free_mode": 1, "wild_add": 2}, scatters=first.find("S1"), free_mode=1, wild_add=2)

    deals.add("free", deals.many(free, bets=30), every=206, killed=True)

    def lions():
        first = spin(put=BOARD.anywhere("S1", 1, 2, 3), wins=False)
        state = {"free_mode": 2}
        begin = event("freespin_begin", times=1, scatters=first.find("S1"), **state)
        held = hold(BOARD, HIGH + LOW, LOW, 0.05, game={"free_played": 1})
        return run(result(first, begin, game={"freespins": 1, **state}, ends=False), held)

    deals.add("lions", deals.many(lions, bets=20), every=310, killed=True)

    def packet():
        red = event("red_packet", positions=[[1, 0], [3, 2]], ratio=2, win=2 * BET)
        return result(spin(wins=False), red, bonus=2 * BET)

    deals.add("packet", deals.many(packet), every=124)
