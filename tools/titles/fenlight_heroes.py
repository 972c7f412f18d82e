"""Heroes of a marsh: a light that runs around small reels, and wins that can be gambled on two dice."""
from dealing import Board

RULES = {"Rules/wild": "W"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (4, 18, 110), "A2": (3.2, 13, 70), "A3": (2.6, 10, 48), "A4": (2, 8, 34), "A5": (1.6, 6, 24)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.8, 3, 11)) | dict.fromkeys(LOW[2:], (0.5, 1.6, 6)))


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))
