"""Four rows. Parrots with a map fill their reels with wilds; each other one adds to a heap of gold, which opens a pick."""
import random

from dealing import Board, event, result
from dealing.features import add_coin_picks, free_feature
from sounds import music
from sounds.synth import MALLET, Track, hiss, sweep

RULES = {"Rules/parrot": "WR", "Rules/parrot_map": "WS", "Rules/flags": "S", "Rules/heap": "games/divadiz_ada/chest"}


def squawk():
    track = Track(0.5)
    for at, high in ((0, 1500), (0.16, 1900)):
        for part in (1, 2.02, 3.1):
            track.add(sweep(high * part, high * 0.55 * part, 0.14, bend=0.5), at, 0.3 / part)
        track.add(hiss(track.chance, 0.12, 1200, 5000, fall=1.5), at, 0.25)
    return track.room(0.1, 0.4)


def shanty():
    """A steel drum on the beach."""
    call = (("C", "C5 . E5 G5 . E5 . C5"), ("F", "F5 . A5 . . F5 . C5"), ("G", "B4 . D5 G5 . F5 . D5"))
    return music.sea(122, MALLET, (*call, ("C", "E5 . . C5 . . . ."), *call, ("C", "C5 . G5 . C6 . . .")))


SOUNDS = {"squawk": squawk, "shanty": shanty}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
LINES = "11111 22222 00000 33333 12121 21212 01010 32323 01232 32101 12321 21012 00111 33222 11000"
PAYS = {"A1": (5, 20, 140), "A2": (4, 15, 85), "A3": (3, 11, 55), "A4": (2.4, 8, 38), "A5": (2, 6.5, 30)}
BOARD = Board(PAYS | dict.fromkeys(LOW, (0.6, 2.2, 9)), LINES, rows=4, wild="WR WS WG")

JACKPOTS = {"mini": (8, 150), "minor": (20, 450), "major": (60, 1900), "grand": (300, 16000)}  # bets, and how rare


def turn(**how):
    spin = BOARD.spin(HIGH + LOW * 2, **how)
    if parrots := spin.find("WR"):
        spin.more["collect"] = parrots
    return spin


def with_maps(count, **how):
    """Reels that are wild in the end. At first there is only the one with the map on each."""
    reels = sorted(random.sample(range(1, 5), count))
    spin = BOARD.spin(HIGH + LOW * 2, put=[(reel, row, "WG") for reel in reels for row in range(4)], wild="", **how)
    maps = [[reel, random.randrange(4)] for reel in reels]
    for reel, row in maps:
        spin.cells[reel] = random.choices(LOW, k=4)
        spin.cells[reel][row] = "WS"
    spin.more["nuding_pos"] = maps
    return spin


def flags(reels=3):
    return BOARD.anywhere("S", *range(reels))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=flags(2), wins=False, wild=""))
    add_coin_picks(deals, lambda: turn(put=[(random.randrange(1, 4), random.randrange(4), "WR")], wins=False), JACKPOTS)
    deals.add("map", deals.many(lambda: [result(with_maps(1, wins=True))], bets=6), every=60)
    deals.add("two_maps", deals.many(lambda: [result(with_maps(2, wins=True))], bets=25), every=600)

    def game(n):
        return random.choice([turn, lambda: with_maps(1), lambda: with_maps(random.choice((1, 2)))])()

    def free(again=0):
        def spin(n):
            if n != again:
                return game(n)
            return result(turn(put=flags(), wins=False, wild=""), event("more_freespin", times=3, scatters=[]), ends=False)

        begin = turn(put=flags(), wins=False, wild="")
        return free_feature(begin, 8, spin, scatters=begin.find("S"))

    deals.add("free", deals.many(free, bets=12), every=130, killed=True)
    deals.add("more", deals.many(lambda: free(again=4), bets=15), every=420)
