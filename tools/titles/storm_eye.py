"""Hold and spin, and free games."""
from dealing import Board
from dealing.features import free_feature
from dealing.hold_spin import add_holds, turn

RULES = {"Rules/wild": "W", "Rules/temples": "S1", "Rules/hold": "games/storm_eye/symbols/value"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
BOARD = Board({"A1": (5, 25, 100), "A2": (4, 16, 60), "A3": (3, 10, 35), "A4": (2, 7, 25)} | dict.fromkeys(LOW, (0.6, 1.5, 5)))


def spin(**how):
    return turn(BOARD, HIGH + LOW * 2, **how)


def deal(deals):
    deals.plain(spin, near=lambda: spin(put=BOARD.anywhere("S1", 0, 1), wins=False))
    add_holds(deals, BOARD, HIGH + LOW, LOW, every=140)

    def free():
        first = spin(put=BOARD.anywhere("S1", 0, 2, 4), wins=False)
        return free_feature(first, 6, lambda n: spin(), scatters=first.find("S1"))

    deals.add("free", deals.many(free, bets=5), every=90, killed=True)
