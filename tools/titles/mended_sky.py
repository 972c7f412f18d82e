"""Clay that hides a symbol, and a jackpot on three reels; whole reels of scatters and of wilds."""
import random

from dealing import BET, Board, event, result, run
from dealing.features import free_feature

RULES = {"Rules/wild": "W", "Rules/sky_clay": "J", "Rules/sky_jackpot": "games/mended_sky/cover", "Rules/sky_free": "S"}

HIGH, LOW = ["H1", "H2", "H3", "H4", "H5"], ["L1", "L2", "L3", "L4", "L5"]
PAYS = {"H1": (4.6, 19, 130), "H2": (3.5, 14, 84), "H3": (2.7, 10, 56), "H4": (2.2, 8, 40), "H5": (1.8, 6.4, 30)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.9, 3.2, 12.5)) | dict.fromkeys(LOW[2:], (0.5, 1.8, 7.5)))
JACKPOTS = {3: 15, 4: 60, 5: 600}  # by the reels of clay, in bets


def whole(name, reels):
    return [(reel, row, name) for reel in reels for row in range(3)]


def spin_of(names=HIGH + LOW * 2, clay=(), jackpot=(), **how):
    """What the clay on these reels hides is one symbol, for which it pays."""
    hidden = random.choice(LOW if jackpot else HIGH + LOW)
    spin = BOARD.spin(names, put=whole(hidden, clay) + how.pop("put", []), **how)
    for reel in clay:
        spin.cells[reel] = ["J"] * 3
    spin.more |= {"jackpot_reels": list(jackpot), "replace_reels": list(clay), "replace": [hidden] * len(clay)}
    return spin


def deal(deals):
    deals.plain(spin_of, near=lambda: spin_of(put=whole("S", random.sample(range(5), random.choice((1, 2, 2)))), wins=False, wild=""))

    def clay():
        reels = sorted(random.sample(range(5), random.choice((2, 2, 3))))
        return run(result(spin_of(clay=reels, wins=True)))

    deals.add("clay", deals.many(clay, bets=8), every=80)

    def wilds():
        reels = sorted(random.sample((1, 2, 3, 4), 2))
        spin = spin_of(put=whole("W", reels), wins=True)
        spin.more |= {"symbol_weight": [{"reel": reel, "name": "W"} for reel in reels], "wild_bonus": reels}
        return result(spin)

    deals.add("wilds", deals.many(wilds, bets=9), every=130)

    for count, bets in JACKPOTS.items():

        def jackpot():
            reels = sorted(random.sample(range(5), count))
            spin = spin_of(clay=reels, jackpot=reels)
            spin.more["jackpot_win"] = bets * BET
            return run(result(spin, bonus=bets * BET))

        different = deals.many(jackpot, count=5 if count == 5 else 12)  # there are no more
        deals.add("jackpot" if count == 3 else f"jackpot_{count}", different, every={3: 250, 4: 1500, 5: 25000}[count])

    def free():
        reels = sorted(random.sample(range(5), random.choice((3, 3, 3, 4))))
        first = spin_of(put=whole("S", reels), wins=False, wild="")

        def game(n):
            if n == 4 and random.random() < 0.3:
                again = sorted(random.sample(range(5), 3))
                spin = spin_of(put=whole("S", again), wins=False, wild="")
                return result(spin, event("more_freespin", times=3, replace_to_free_reels=again), ends=False)
            return spin_of(clay=sorted(random.sample(range(5), random.choice((2, 2, 3)))))

        return free_feature(first, 8, game, replace_to_free_reels=reels)

    deals.add("free", deals.many(free, bets=30), every=190, killed=True)
