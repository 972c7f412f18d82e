"""Free games in which reels are twins, or with a reel of wilds."""
import random

from dealing import Board
from dealing.twin_stars import deal_stars

RULES = {"Rules/wild": "W", "Rules/twins": "S", "Rules/star": "WS"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
BOARD = Board({"A1": (3.5, 20, 70), "A2": (3, 14, 50), "A3": (2, 9, 35), "A4": (1.5, 7, 25)} | dict.fromkeys(LOW, (0.7, 2, 9)))
NAMES = HIGH + LOW * 2


def twins(n):
    left, right = random.choices(NAMES, k=3), random.choices(NAMES, k=3)
    return BOARD.spin(NAMES, put=[(reel, row, (left if reel < 2 else right)[row]) for reel in (0, 1, 3, 4) for row in range(3)])


def deal(deals):
    deal_stars(deals, BOARD, NAMES, twins, killed=2)
