"""Doors that all open on one symbol, tall lanterns that are moved into view, and red letters on the outer reels."""
import random

from dealing import BET, Board, event, free_games, result, run

RULES = {"Rules/snow_wild": "W1", "Rules/snow_bells": "S", "Rules/snow_letters": "C1", "Rules/snow_doors": "M"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5", "B6"]
PAYS = {"A1": (4, 20, 110), "A2": (3, 13, 65), "A3": (2.4, 10, 42), "A4": (2, 7, 30)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:3], (0.9, 2.8, 11)) | dict.fromkeys(LOW[3:], (0.6, 1.8, 7)), wild="W W1 W2 W3", tall={"W": 3})
LETTERS = {"C1": 1, "C2": 2, "C3": 3, "C4": 5, "C5": 8, "C6": 10}  # bets, where there is one on either side
JACKPOTS = {"maxi": (200, 7500), "major": (40, 750), "minor": (12, 180), "mini": (5, 90)}  # bets, and how rare


def turn(put=(), **how):
    """One of the outer reels may have a letter."""
    if not put and random.random() < 0.3:
        put = BOARD.anywhere(random.choice(list(LETTERS)), random.choice((0, 4)))
    return BOARD.spin(HIGH + LOW * 2, put=put, wild="", **how)


def nudged():
    """Only a part of the tall wild is seen, until the middle reel is moved by so many cells."""
    cells = random.choice((-2, -1, 1, 2))
    spin = turn(put=[(2, 0, "W")], wins=True)
    spin.cells[2] = turn(put=[(2, cells, "W")]).cells[2]
    spin.more["expanding"] = cells
    return run(result(spin))


def doors():
    """What wins is seen when they have opened."""
    name, reels = random.choice(HIGH + LOW), random.sample(range(5), random.randrange(2, 5))
    places = [[reel, row] for reel in sorted(reels) for row in random.sample(range(3), random.randrange(1, 4))]
    spin = turn(put=[(*place, name) for place in places], wins=True)
    for reel, row in places:
        spin.cells[reel][row] = "M"
    spin.more |= {"mystery_pos": places, "mystery_symbol": name, "luck": random.choice(("True", "False"))}
    return run(result(spin))


def letters():
    """One on either side."""
    both = random.choices(list(LETTERS), weights=(8, 6, 4, 3, 2, 1), k=2)
    spin = turn(put=BOARD.anywhere(both[0], 0) + BOARD.anywhere(both[1], 4), wins=False)
    bets = sum(LETTERS[each] for each in both)
    return result(spin, event("red_envelope", pos=spin.find(*both), win=bets * BET), bonus=bets * BET)


def free_game(n):
    """Lanterns multiply what the spin wins; a bell on the last reel brings one more game."""
    by, bells = random.choice((0, 1, 2, 3)), random.random() < 0.08
    put = (BOARD.anywhere(f"W{by}", 2) if by else []) + (BOARD.anywhere("S", 4) if bells else [])
    spin = BOARD.spin(random.sample(HIGH + LOW, 8), put=put, wild="")
    if by and spin.wins_with(f"W{by}"):
        spin.bets *= by
    return result(spin, *[event("more_freespin", times=1, pos=spin.find("S"))] * bells, ends=False)


def bells():
    spin = turn(put=BOARD.anywhere("S", 1, 2, 3), wins=False)
    games = free_games(8, free_game)
    for each in (each for game in games for each in game["events"] if each["type"] == "more_freespin"):
        each["type"] = "freespin_add"
    return run(result(spin, event("freespin_begin", times=8, scatters=spin.find("S")), game={"freespins": 8}, ends=False), games)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", *random.sample((1, 2, 3), 2)), wins=False))
    deals.add("nudged", deals.many(nudged, bets=3), every=30)
    deals.add("doors", deals.many(doors, bets=3), every=25)
    deals.add("letters", deals.many(letters), every=60)
    deals.add("free", deals.many(bells, bets=18), every=150, killed=True)
    for name, (bets, every) in JACKPOTS.items():

        def pick():
            steps = [name] * 2 + random.sample([other for other in JACKPOTS if other != name] * 2, 3)
            random.shuffle(steps)
            amounts = [each * BET for each, rare in JACKPOTS.values()]
            return result(turn(wins=False), event("bonus_game", jackpots=amounts, steps=steps + [name], win=bets * BET), bonus=bets * BET)

        deals.add("bonus" if name == "mini" else f"bonus_{name}", deals.many(pick), every)
