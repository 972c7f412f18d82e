"""Letters that turn wild: in some bets, announced by the one before, and in free games, by the bags that bring them."""
import random

from dealing import Board, result, run
from dealing.features import free_feature

RULES = {"Rules/post_wild": "W", "Rules/post_letters": "B1", "Rules/post_bags": "games/bamboo_post/symbols/bag1"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (5.2, 22, 140), "A2": (4, 16, 86), "A3": (3, 12, 58), "A4": (2.4, 9, 42), "A5": (2, 7, 32)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:3], (1, 3.4, 13)) | dict.fromkeys(LOW[3:], (0.6, 2, 8)))
LETTERS = LOW[:3]
BAGS = "12342"  # the bag of each reel


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, wild="", **how)


def bags(reels):
    """Of so many reels, from the first, with the letters on them."""
    letters = [random.choice(LETTERS) for _ in range(reels)]
    return [(reel, random.randrange(BOARD.rows), f"S{BAGS[reel]}{letter}") for reel, letter in enumerate(letters)], sorted(set(letters))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=bags(2)[0], wins=False))

    def replaced():
        """What is won is won by the wilds; what is seen first are the letters."""
        letters = random.sample(LETTERS, random.choice((1, 1, 2)))
        cells = [(reel, random.randrange(BOARD.rows)) for reel in random.sample((1, 2, 3, 4), random.randrange(2, 5))]
        spin = turn(put=[(*cell, "W") for cell in cells], wins=True)
        for reel, row in cells:
            spin.cells[reel][row] = random.choice(letters)
        spin.more["replace_with_wild"] = cells
        return run(result(turn(wins=False)), result(spin, announced={"replace_symbols": letters}))

    deals.add("letters", deals.many(replaced, bets=7), every=45)

    def free():
        put, letters = bags(random.choice((3, 3, 3, 4, 5)))
        first = turn(put=put, wins=False)
        scatters = [[reel, row] for reel, row, _ in put]
        names = HIGH * 2 + [name for name in LOW if name not in letters]
        game = lambda n: BOARD.spin([names] + [names + ["W"] * len(letters)] * 4, wild="")
        return free_feature(first, 8, game, {"replace_symbols": letters}, scatters=scatters, replace_symbols=letters)

    deals.add("free", deals.many(free, bets=42), every=170, killed=True)
