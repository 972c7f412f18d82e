"""Three reels. A race is run before the free games, whose winners fill the reels."""
from dealing import FIVE_LINES, Board, event, result
from dealing.features import free_feature

RULES = {"Rules/race": "S", "Rules/rosette": "SE"}

LOW = ["B1", "B2", "B3"]
PAYS = {"A1": 10, "A2": 8, "A3": 6, "A4": 5, "A5": 4, "A6": 3} | dict.fromkeys(LOW, 1.6)
BOARD = Board({name: (bets,) for name, bets in PAYS.items()}, FIVE_LINES, reels=3, wild="")


def turn(**how):
    return BOARD.spin(["A5", "A6"] + LOW, **how)


def deal(deals):
    deals.plain(turn)
    for race, bets in enumerate((11, 12, 16)):
        names = [f"A{5 - 2 * race}", f"A{6 - 2 * race}"] * 3 + LOW

        def game(n):
            if race or n != 2:
                return BOARD.spin(names)
            spin = BOARD.spin(names, put=[(1, 1, "SE")])  # a rosette, which brings two more
            return result(spin, event("free_respin", times=2, free_wild=race), ends=False)

        def free():
            return free_feature(turn(put=[(1, 1, "S")], wins=False), 4, game, {"free_wild": race}, scatters=[[1, 1]], free_wild=race)

        deals.add("free" if race == 0 else f"race_{race + 1}", deals.many(free, bets), every=227, killed=race == 0)
