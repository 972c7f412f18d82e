"""A bar with live music."""
from dealing import Board, result

RULES = {"Rules/wild": "W"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (1.5, 6, 40), "A2": (3, 12, 70), "A3": (2.5, 9, 50), "A4": (2, 7, 32)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.8, 2.6, 10)) | dict.fromkeys(LOW[2:], (0.5, 1.5, 6)), tall={"A1": 3})


def turn(**how):
    return BOARD.spin(HIGH + LOW * 3, **how)


def deal(deals):
    deals.plain(lambda **how: result(turn(**how), mode="normal"))
