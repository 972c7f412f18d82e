"""Free games with three boosts each; red envelopes; and a bonus of wilds, or a wheel for one of five jackpots."""
import random

from dealing import BET, Board, event, free_games, offer, result, run
from dealing.features import bring_more, spin_to_boost, with_boost

RULES = {
    "Rules/wish_letter": "W",
    "Rules/wish_plaques": "S",
    "Rules/firecrackers": "X",
    "Rules/wish_wheel": "games/wishing_ginkgo/symbols/mega",
}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4"]
BOARD = Board({"A1": (2.2, 9, 70), "A2": (1.7, 7, 42), "A3": (1.3, 5, 28), "A4": (1, 4, 20), "A5": (0.8, 3.4, 15)} | dict.fromkeys(LOW, (0.4, 1.4, 6)))

WISHES = {1: (20, (2, 3, 5)), 2: (12, (3, 5, 8)), 3: (8, (5, 8, 10)), 4: (6, (8, 10, 15)), 5: (4, (10, 15, 30))}  # free games, and their boosts
JACKPOTS = {"mini": (5, 150), "minor": (12, 350), "major": (30, 900), "grand": (80, 3000), "mega": (250, 12000)}  # bets, and how rare


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def plaques(count=3):
    return turn(put=BOARD.anywhere("S", *random.sample(range(5), count)), wins=False, wild="")


def crackers():
    """A spin without a win, and where the firecrackers lie on it."""
    spin = turn(put=BOARD.anywhere("X", random.randrange(1, 4)), wins=False, wild="")
    return spin, spin.find("X")[0]


def boosted(boosts, times=20):
    return with_boost(spin_to_boost(BOARD, HIGH + LOW, times, calm=5), random.choice(boosts))


def deal(deals):
    deals.plain(turn, near=lambda: plaques(2))

    def envelopes():
        spin = turn(wins=False, wild="")
        cells = [[reel, row] for reel in range(5) for row in range(3) if spin.cells[reel][row] in HIGH]
        return result(spin, event("red_packet", positions=sorted(random.sample(cells, min(3, len(cells)))), win=2 * BET), bonus=2 * BET)

    deals.add("envelopes", deals.many(envelopes), every=110)

    def wilds():
        while True:
            spin, place = crackers()
            cells = [column[:] for column in spin.cells]
            turned = sorted([reel, random.randrange(3)] for reel in random.sample(range(1, 5), 3))
            for reel, row in turned:
                cells[reel][row] = "W"
            lines = BOARD.winning(cells)
            bets = sum(line.bets for line in lines)
            if 2 <= bets < 60 and place not in turned:
                break
        bonus = event("bonus_game", bonus_pos=place, bonus_type="wild", wild_pos=turned, lines=[line.cells for line in lines], win=round(bets * BET))
        return result(spin, bonus, bonus=round(bets * BET))

    deals.add("wilds", deals.many(wilds, bets=9), every=150, killed=True)

    for name, (bets, every) in JACKPOTS.items():

        def wheel():
            spin, place = crackers()
            amounts = [each * BET for each, _ in JACKPOTS.values()]
            return result(spin, event("bonus_game", bonus_pos=place, bonus_type="jackpot", jackpots=amounts, result=name, win=bets * BET), bonus=bets * BET)

        deals.add(name, deals.many(wheel), every, killed=name == "mini")

    spins = {mode: deals.spins(f"wish {mode}", lambda: boosted(boosts, times), 32 / times, count=max(times * 2, 30)) for mode, (times, boosts) in WISHES.items()}
    added = deals.spins("added", lambda: boosted((2, 3)), 1, count=20)

    def table(name, more=0, **how):
        modes = {}
        for mode, (times, _) in WISHES.items():
            games = free_games(times + more, spins[mode], {"free_mode": mode}, **how)
            if more:
                bring_more(games, more, event("more_freespin", times=more), added)
            modes[mode] = {"freespins": times, "free_mode": mode}, run(games)
        deals.choice(name, modes)

    def offers(name):
        return deals.many(lambda: offer(plaques(), name))

    table("wishes")
    table("wishes_more", more=3)
    table("wishes_again", again="wishes")
    deals.add("free", offers("wishes"), every=300, killed=3)
    deals.add("more", offers("wishes_more"), every=600, killed=1)
    deals.add("again", offers("wishes_again"), every=1300, killed=5)
