"""A sixth reel with number plates that pay, and free games in which the wilds stay."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature

RULES = {"Rules/wild": "W", "Rules/lap_lights": "S", "Rules/lap_plates": "games/midnight_lap/symbols/cash", "Rules/lap_jackpots": "games/midnight_lap/symbols/jackpot"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (5, 21, 130), "A2": (3.6, 15, 78), "A3": (2.7, 11, 52), "A4": (2.1, 8, 37), "A5": (1.7, 6.4, 28)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (1, 3.4, 14)) | dict.fromkeys(LOW[2:], (0.6, 2.1, 8)))

CASH = {"C1": 1, "C2": 2, "C5": 5, "C10": 10}  # bets
JACKPOTS = {"MINI": (15, 400), "MINOR": (50, 2000), "MAJOR": (250, 20000)}  # bets, and how rare


def plates(spin, middle=None):
    """What the last reel shows. Without a plate in the middle it rests between two."""
    below, above = random.sample(sorted(CASH.keys() | JACKPOTS.keys()), 2)
    spin.more |= {"fast_cash": [below, middle or random.choice(list(CASH)), above], "fast_cash_offset": not middle}
    return spin


def turn(**how):
    return plates(BOARD.spin(HIGH + LOW * 2, **how))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))

    def cash():
        plate = random.choices(list(CASH), [6, 4, 2, 1])[0]
        return result(plates(turn(), plate), bonus=CASH[plate] * BET)

    deals.add("cash", deals.many(cash, bets=3, count=24), every=16)

    for name, (bets, every) in JACKPOTS.items():

        def jackpot():
            return result(plates(turn(), name), event("jackpot", result=name, jackpot_win=bets * BET), bonus=bets * BET)

        deals.add(name.lower(), deals.many(jackpot), every)

    def free(more=0):
        held = []

        def game(n):
            """Some new wilds, but no reel is full of them: there is room for the lights that bring more."""
            new = [[reel, random.randrange(3)] for reel in random.sample((1, 2, 3, 4), random.choice((0, 0, 1, 1, 2)))]
            new = [cell for cell in new if cell not in held and sum(cell[0] == reel for reel, _ in held) < 2]
            held.extend(new)
            put = [(*cell, "W") for cell in held]
            if n == more:
                put += [(reel, next(row for row in range(3) if [reel, row] not in held), "S") for reel in range(3)]
            spin = turn(put=put, wild="")
            spin.more |= {"all_sticky_symbols": held} | ({"sticky_symbols": new} if new else {})
            return result(spin, *[event("more_freespin", times=5)] * (n == more), ends=False)

        first = turn(put=BOARD.anywhere("S", 0, 1, 2), wins=False)
        first.more["all_sticky_symbols"] = []
        return free_feature(first, 10, game)

    deals.add("free", deals.many(free, bets=36), every=220, killed=True)
    deals.add("more", deals.many(lambda: free(random.randrange(2, 5)), bets=54), every=900)
