"""Symbols fall and never turn. Reels burst into petals and fill again; behind the doors of the teahouse is a prize."""
import random

from dealing import BET, Board, as_winning_lines, event, free_games, result, run

RULES = {"Rules/wild": "W", "Rules/tea": "S", "Rules/petals": "games/blossom_teahouse/burst", "Rules/teahouse": "games/blossom_teahouse/door"}

HIGH, LOW = ["A1", "A2", "A3"], [f"B{n}" for n in range(1, 6)]
LOW_PAYS = dict(zip(LOW, ((1, 3, 12), (0.9, 2.5, 10), (0.7, 2, 8), (0.6, 1.8, 7), (0.5, 1.5, 6))))
BOARD = Board({"A1": (4, 16, 80), "A2": (3, 11, 50), "A3": (2, 8, 35)} | LOW_PAYS, tells=as_winning_lines)
NAMES = HIGH + LOW * 3
JACKPOT, MOST_BURSTS = 200, 5


def turn(**how):
    return BOARD.spin(NAMES, **how)


class Bloom:
    """What bursts after a spin: the events, and the bets that they bring."""

    def __init__(self, spin, factor=1):
        self.cells, self.factor = spin.cells, factor
        self.events, self.bets = [], 0

    def burst(self, refills=True):
        first = random.randrange(4)
        cols = list(range(first, random.randint(first + 2, 5)))
        self.events.append(event("exploding_reels", cols=cols))
        return self.refill(cols) if refills else cols

    def refill(self, cols):
        stays = [(reel, row, name) for reel in range(5) if reel not in cols for row, name in enumerate(self.cells[reel])]
        spin = BOARD.spin(NAMES, put=stays, wild="", factor=self.factor)
        spun, *lines = spin.tell()
        self.cells = spin.cells
        self.events += [event("respin", result=spun["result"]), *lines]
        self.bets += spin.bets

    def reward(self, pays):
        cols = self.burst(refills=False)
        self.events.append(event("revealed_rewards", pays=pays))
        self.bets += pays
        self.refill(cols)

    def result(self, spin, **how):
        return result(spin, *self.events, bonus=round(self.bets * BET), **how)


def petals(bursts):
    spin = turn()
    bloom = Bloom(spin)
    for _ in range(bursts):
        bloom.burst()
    return run(bloom.result(spin))


def teahouse():
    spin = turn()
    bloom = Bloom(spin)
    for _ in range(random.randrange(3)):
        bloom.burst()
    bloom.reward(random.choice((2.5, 4, 5, 6, 8, 10, 12, 15, 20, 30)))
    return run(bloom.result(spin))


def full_bloom():
    spin = turn()
    bloom = Bloom(spin)
    for _ in range(MOST_BURSTS):
        bloom.burst()
    cols = list(range(5))
    bloom.events.append(event("max_respin_jackpot", exploding_reels=cols, pays=JACKPOT))
    bloom.bets += JACKPOT
    bloom.refill(cols)
    return run(bloom.result(spin))


def free():
    spin = turn(put=BOARD.anywhere("S", *random.sample(range(5), 3)), wins=False)
    begin = event("freespin_begin", times=6, scatters=spin.find("S"), pay=1)

    def game(n):
        spin = turn(factor=3)
        bloom = Bloom(spin, factor=3)
        for _ in range(random.choice((0, 0, 0, 1, 2))):
            bloom.burst()
        return bloom.result(spin, ends=False)

    return run(result(spin, begin, bonus=BET, game={"freespins": 6}, ends=False), free_games(6, game))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", *random.sample(range(5), 2)), wins=False))
    deals.add("petals", deals.many(lambda: petals(1)), every=15)
    deals.add("more_petals", deals.many(lambda: petals(3)), every=60)
    deals.add("teahouse", deals.many(teahouse, bets=12), every=75)
    deals.add("free", deals.many(free, bets=10), every=110, killed=True)
    deals.add("full_bloom", deals.many(full_bloom), every=4000)
