"""What sunken_gates and its sister share: behind each reel a golden one, whose full columns bring prizes."""
import random

from .deals import BET, event, result, run
from .features import JACKPOTS

LINES = "0000 1111 2222 3333 0121 1232 2101 3212 0110 1221 2112 3223 0011 1122 2233 3322 0101 2323 1010 3232"
TWENTY_LINES = " ".join(line + line[0] for line in LINES.split())
FULL = ["G0", "G1", "G1", "G3"]  # a block, the lowest first
PARTS = [["D"] * 4] * 4 + [["D", "D", "D", "G0"], ["D", "D", "G0", "G1"], ["G1", "G3", "D", "D"], ["G3", "D", "D", "D"]]


def gilded(spin, *full):
    """The same spin with these golden columns. Of the others, at most parts are seen."""
    spin.cells += [FULL if column in full else random.choice(PARTS) for column in range(5)]
    return spin


def add_golden_prizes(deals, turn):
    """Three full columns side by side bring a prize, four of them the hall of jackpots, and all five both. turn(wins=…)
    makes a spin of the five reels that pay."""

    def columns(lucky):
        """Luck may fill some that weren't."""

        def make():
            bets, first = random.choice((3, 4, 5, 6, 8, 10)), random.randrange(3)
            full = [first, first + 1, first + 2]
            filled = random.sample(full, random.randrange(1, 4)) if lucky else []
            spin = gilded(turn(wins=False), *(set(full) - set(filled)))
            spin.more |= {"luck": True, "luck_power_reels": filled} if lucky else {}
            return result(spin, event("bonus", reels=full, win=bets * BET), bonus=bets * BET)

        return make

    deals.add("columns", deals.many(columns(False)), every=120)
    deals.add("luck", deals.many(columns(True)), every=120)

    for name, (bets, every) in JACKPOTS.items():

        def hall(reels):
            steps = [name] * 2 + random.sample([other for other in JACKPOTS if other != name] * 2, 3)
            random.shuffle(steps)
            return event("picking_jackpot", reels=reels, steps=steps + [name], win=bets * BET)

        def four():
            full = random.choice(([0, 1, 2, 3], [1, 2, 3, 4]))
            return result(gilded(turn(wins=False), *full), hall(full), bonus=bets * BET)

        deals.add("hall" if name == "mini" else f"hall_{name}", deals.many(four), every=every * 2)

    def all_gold():
        bets, name = 50, "minor"
        spin = gilded(turn(wins=False), *range(5))
        steps = random.sample(["mini", "mini", "major", "grand", "minor", "minor"], 6) + ["minor"]
        pick = event("picking_jackpot", reels=list(range(5)), steps=steps, win=JACKPOTS[name][0] * BET)
        return result(spin, event("reel_jackpot", win=bets * BET), pick, bonus=(bets + JACKPOTS[name][0]) * BET)

    deals.add("all_gold", deals.many(all_gold), every=4000)


def add_nudged(deals, turn, wild):
    """A bet whose last column is all wild, which the one before announces. wild(column) is for `put`."""

    def nudged():
        return run(result(gilded(turn(put=wild(4), wins=True)), announced={"nudging_cols": [{"c": 4}]}))

    deals.add("nudged", deals.many(nudged), every=100)
