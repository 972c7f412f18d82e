"""Coins that all become worth what a reel of amounts stops at, and free spins in which it has only high ones."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature

RULES = {"Rules/wild": "W", "Rules/gale_coins": "C", "Rules/gale_free": "S"}


def tell(spin):
    """The lines that have won are an event of their own."""
    shown = event("show_lines", lines=[line.cells for line in spin.lines], win=spin.win)
    return [event("spin", result=spin.cells)] + [shown] * bool(spin.lines)


HIGH, LOW = ["H1", "H2", "H3", "H4", "H5"], ["L1", "L2", "L3", "L4", "L5"]
PAYS = {"H1": (4.8, 20, 125), "H2": (3.6, 14, 80), "H3": (2.8, 10, 54), "H4": (2.2, 8, 38), "H5": (1.8, 6.2, 29)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.9, 3.1, 12)) | dict.fromkeys(LOW[2:], (0.5, 1.8, 7)), tells=tell)
LOW_MONEY, HIGH_MONEY = {"A1": 1, "A2": 2, "A3": 3, "A4": 5}, {"A5": 4, "A6": 6, "A7": 8, "A8": 15}  # in bets


def turn(**how):
    """A spin with up to two coins, which are too few."""
    return BOARD.spin(HIGH + LOW * 2, put=how.pop("put", BOARD.anywhere("C", *random.sample(range(5), random.choice((0, 0, 1, 2))))), **how)


def storm(money, ends=True):
    """Three coins or more, and what each is worth."""
    spin = BOARD.spin(HIGH + LOW * 2, put=BOARD.anywhere("C", *random.sample(range(5), random.choice((3, 3, 3, 4, 5)))), wins=False, wild="")
    names = random.sample(list(money), 3)
    coins = spin.find("C")
    bonus = event("bonus_game", bonus_symbol=names[1], bonus_pos=coins, result=names)
    return result(spin, bonus, bonus=money[names[1]] * len(coins) * BET, ends=ends)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", *random.sample(range(5), 2)), wins=False, wild=""))
    deals.add("storm", deals.many(lambda: storm(LOW_MONEY)), every=50)

    def free():
        first = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))), wins=False, wild="")
        storms = random.sample(range(1, 9), random.choice((1, 1, 2)))
        game = lambda n: storm(HIGH_MONEY, ends=False) if n in storms else turn()
        return free_feature(first, 8, game, scatters=first.find("S"))

    deals.add("free", deals.many(free, bets=36), every=180, killed=True)
