"""Vines that stand in for others. In free games they grow, from two cells to five."""
import random

from dealing import Board, event, result
from dealing.features import free_feature

RULES = {"Rules/vines": "W", "Rules/glasshouses": "S"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (7, 30, 190), "A2": (5.5, 22, 110), "A3": (4, 16, 75), "A4": (3.2, 12, 52), "A5": (2.6, 9.5, 40)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (1.4, 5, 20)) | dict.fromkeys(LOW[2:], (0.8, 3, 12)))


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def vine(length):
    """A stem on one reel but the first, of which some cells may lie outside the window."""
    reel, lowest = random.randrange(1, BOARD.reels), random.randrange(1 - length, BOARD.rows)
    return [(reel, row, "W") for row in range(max(0, lowest), min(BOARD.rows, lowest + length))]


def grown(n):
    return turn(put=vine(2 + n // 4) + (vine(1 + n // 4) if n > 5 else []), wild="")


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))

    def free(game=grown):
        first = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))), wins=False)
        return free_feature(first, 10, game, scatters=first.find("S"))

    deals.add("free", deals.many(free, bets=40), every=150, killed=True)

    def more(n):
        if n != 4:
            return grown(n % 10)
        spin = turn(put=BOARD.anywhere("S", 0, 2, 4), wins=False, wild="")
        return result(spin, event("more_freespin", times=5, scatters=spin.find("S")), ends=False)

    deals.add("more", deals.many(lambda: free(more), bets=60), every=600)
