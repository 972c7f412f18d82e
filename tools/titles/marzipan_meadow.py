"""Showers of wilds that fall after a spin, more of them in free games; and a jackpot on the last reel."""
import random

from dealing import BET, TEN_LINES, Board, event, result, run
from dealing.features import free_feature

RULES = {"Rules/lollipop": "W", "Rules/gingerbread": "S", "Rules/sweet_jackpots": "games/marzipan_meadow/symbols/grand"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (2.5, 10, 60), "A2": (2, 8, 45), "A3": (1.6, 6, 30), "A4": (1.2, 5, 22)}
PAYS |= dict.fromkeys(LOW[:2], (0.6, 2, 9)) | dict.fromkeys(LOW[2:], (0.4, 1.2, 5))
BOARD = Board(PAYS, TEN_LINES + " 33333 32123 23332 12321 32223 23232", rows=4)
JACKPOTS = {"mini": (10, 400), "major": (50, 2500), "grand": (250, 20000)}  # bets, and how rare


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def shower(count, **how):
    """A spin that wins with so many wilds, which fall when the reels stand."""
    cells = random.sample([(reel, row) for reel in range(1, 5) for row in range(BOARD.rows)], count)
    spin = turn(put=[(*cell, "W") for cell in cells], wild="", **how)
    for reel, row in cells:
        spin.cells[reel][row] = random.choice(HIGH + LOW)
    spin.more |= {"cover_wild_pos": cells, "replace_symbols": ["W"] * count}
    return spin


def houses():
    return BOARD.anywhere("S", *sorted(random.sample(range(5), 3)))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))
    deals.add("shower", deals.many(lambda: run(result(shower(random.randrange(3, 6), wins=True))), bets=8), every=60)

    def game(n):
        return shower(random.randrange(4, 7)) if n % 2 else turn()

    def free(game=game):
        spin = turn(put=houses(), wins=False)
        return free_feature(spin, 8, game, scatter_pos=spin.find("S"))

    deals.add("free", deals.many(free, bets=20), every=110, killed=True)

    def more(n):
        if n != 4:
            return game(n)
        spin = turn(put=houses(), wins=False)
        return result(spin, event("more_freespin", times=5, scatter_pos=spin.find("S")), ends=False)

    deals.add("more", deals.many(lambda: free(more), bets=28), every=500)

    for name, (bets, every) in JACKPOTS.items():

        def jackpot():
            spin = turn(put=[(4, row, "S") for row in range(BOARD.rows)], wins=False)
            return result(spin, event("jackpot", result=name, jackpot_win=bets * BET), bonus=bets * BET)

        deals.add("jackpot" if name == "mini" else f"jackpot_{name}", deals.many(jackpot), every)
