"""Three seals open a bazaar of coins: a pick for jackpots. There are no free games."""
from dealing import Board
from dealing.features import add_coin_picks

RULES = {"Rules/wild": "W", "Rules/seals": "S"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4"]
BOARD = Board({"A1": (6, 25, 150), "A2": (4, 15, 75), "A3": (3, 10, 40), "A4": (2.5, 7.5, 25), "A5": (2, 5, 15)} | dict.fromkeys(LOW, (0.6, 2, 8)))


def turn(**how):
    return BOARD.spin(HIGH * 2 + LOW * 3, **how)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))
    add_coin_picks(deals, lambda: turn(put=BOARD.anywhere("S", 0, 1, 2), wins=False))
