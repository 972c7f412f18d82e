"""Dragons that come down over whole reels, most of them announced before the reels turn; and a jackpot."""
import random

from dealing import BET, TEN_LINES, Board, event, result, run
from dealing.features import free_feature

RULES = {"Rules/dragon_heads": "W", "Rules/dragon_eggs": "S", "Rules/hoard": "games/ember_keep/symbols/a5"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (3, 12, 75), "A2": (2.4, 9, 50), "A3": (1.9, 7, 34), "A4": (1.5, 5.5, 25), "A5": (1.2, 4.5, 20)}
PAYS |= dict.fromkeys(LOW[:2], (0.7, 2.4, 10)) | dict.fromkeys(LOW[2:], (0.4, 1.5, 6))
BOARD = Board(PAYS, TEN_LINES + " 33333 32123 23332 12321 32223 23232", rows=4)


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def covered(*reels, **how):
    """A spin with a dragon over each of these reels."""
    return turn(put=[(reel, row, "W") for reel in reels for row in range(BOARD.rows)], wild="", **how)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 2), wins=False))

    def announced(reels):
        """The bet before tells of them."""
        return run(result(covered(*reels, wins=True), announced={"wild_reels": reels}))

    deals.add("dragon", deals.many(lambda: announced([random.randrange(1, 4)]), bets=5), every=70)
    deals.add("dragons", deals.many(lambda: announced(sorted(random.sample(range(1, 5), 2))), bets=14), every=260)

    def sudden():
        """It comes as the reels are about to stop."""
        reel = random.randrange(1, 4)
        spin = covered(reel, wins=True)
        spin.more["wild_reels"] = [reel]
        return run(result(spin))

    deals.add("sudden", deals.many(sudden, bets=5), every=150)

    def game(n):
        reels = sorted(random.sample(range(1, 5), random.choice((0, 1, 1, 2))))
        return result(covered(*reels), ends=False, announced={"wild_reels": reels})

    def free(game=game):
        first = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))), wins=False)
        return free_feature(first, 8, game, scatters=first.find("S"))

    deals.add("free", deals.many(free, bets=36), every=210, killed=True)

    def more(n):
        if n != 3:
            return game(n)
        spin = turn(put=BOARD.anywhere("S", 0, 1, 4), wins=False, wild="")
        return result(spin, event("more_freespin", times=4, scatters=spin.find("S")), ends=False)

    deals.add("more", deals.many(lambda: free(more), bets=52), every=900)
    deals.add("hoard", deals.many(lambda: result(turn(wins=False), event("jackpot", win=80 * BET), bonus=80 * BET)), every=1600)
