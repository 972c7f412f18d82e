"""Free games in which moons turn into one symbol, or with a reel of wilds."""
import random

from dealing import Board
from dealing.twin_stars import deal_stars

RULES = {"Rules/wild": "W", "Rules/moons": "S", "Rules/star": "WS"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
BOARD = Board({"A1": (3, 15, 90), "A2": (2.5, 12, 60), "A3": (2, 10, 45), "A4": (1.8, 8, 30)} | dict.fromkeys(LOW, (0.9, 2.2, 6)))
NAMES = HIGH + LOW * 2


def moons(n):
    cells, name = [[reel, row] for reel in random.sample(range(5), 2) for row in (0, 1)], random.choice(NAMES)
    spin = BOARD.spin(NAMES, put=[(*cell, name) for cell in cells])
    for reel, row in cells:
        spin.cells[reel][row] = "M"
    spin.more = {"transform_pos": cells, "transform_symbol": name}
    return spin


def deal(deals):
    deal_stars(deals, BOARD, NAMES, moons, killed=1)
