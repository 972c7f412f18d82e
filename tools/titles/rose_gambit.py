"""A board that grows from four rows to seven, row by row with lines of its own; and a pick of five roses."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature

RULES = {"Rules/wild": "W", "Rules/gambit_roses": "S", "Rules/gambit_rows": "A2", "Rules/gambit_crown": "games/rose_gambit/crown"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
PAYS = {"A1": (3.6, 14, 88), "A2": (2.8, 10.5, 58), "A3": (2.1, 8, 40), "A4": (1.7, 6, 29), "A5": (1.3, 4.8, 22)}
PAYS |= dict.fromkeys(LOW[:2], (0.7, 2.6, 11)) | dict.fromkeys(LOW[2:], (0.4, 1.5, 6))
LINES = "11111 22222 00000 33333 01210 32123 12321 21012 10001 23332 01110 32223 12221 21112 00100 33233"
NEW = ["", " 44444 43234 34443 44344", " 55555 54345 45554 55455", " 66666 65456 56665 66566"]  # of the fifth row, the sixth …
BOARDS = {rows: Board(PAYS, LINES + "".join(NEW[: rows - 3]), rows=rows) for rows in range(4, 8)}
BOARD = BOARDS[4]


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def grown(n):
    """A free game, with more rows the later it comes, and a queen on two or three reels."""
    board = BOARDS[4 + sum(n >= goal for goal in (4, 7, 10))]
    return board.spin(HIGH * 2 + LOW, put=board.anywhere("W", *random.sample((1, 2, 3, 4), random.choice((2, 3)))))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", *random.sample(range(5), 2)), wins=False))

    def free():
        first = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))), wins=False)
        return free_feature(first, 12, grown, scatters=first.find("S"))

    deals.add("free", deals.many(free, bets=26), every=110, killed=True)
    deals.add("crown", deals.many(lambda: result(turn(), event("bonus_game", result=1), bonus=15 * BET)), every=150)
    deals.add("thorns", deals.many(lambda: result(turn(wins=True), event("bonus_game", result=0))), every=150)
