"""Feathers with numbers are held; each then is a free spin that multiplies what it wins."""
import random

from dealing import BET, Board, event
from dealing.features import free_feature
from sounds.music import Song
from sounds.synth import BASS, BELL, HARP, Track, hiss, hold, pitch, ring

RULES = {"Rules/wild": "W", "Rules/feathers_hold": "games/firebird_hall/symbols/feather", "Rules/feathers_free": "games/firebird_hall/slot_mul", "Rules/full_hall": "games/firebird_hall/bird"}


def flare():
    """A flame that catches, and a bell in it."""
    track = Track(0.8)
    track.add(hiss(track.chance, 0.5, 300, 3500, fall=1.2), 0, 0.3)
    for at, name in ((0.05, "A5"), (0.12, "E6")):
        track.strike(name, at, BELL, 0.3)
    return track.room(0.2, 0.6)


def incense():
    """Five notes, a harp and bells; a gong at the gate begins each half."""
    song = Song(84, 8)
    tune = (
        ("A2 E3", "A4 . C5 D5 E5 . . ."),
        ("G2 D3", "D5 . E5 . G5 . E5 ."),
        ("C3 G3", "G5 . . E5 D5 . C5 ."),
        ("A2 E3", "A4 . . . . . . ."),
        ("D3 A3", "D5 . E5 G5 A5 . . ."),
        ("C3 G3", "G5 . A5 . C6 . A5 ."),
        ("G2 D3", "G5 . E5 . D5 . E5 ."),
        ("A2 E3", "A4 . . . . . . ."),
    )
    for bar, (bass, melody) in enumerate(tune):
        root, fifth = bass.split()
        song.notes(bar, f"{root} . . . {fifth} . . .", BASS, 0.17)
        song.notes(bar, "A4 C5 D5 E5 G5 E5 D5 C5" if bar % 2 else "E4 G4 A4 C5 D5 C5 A4 G4", HARP, 0.1, pan=-0.4)
        song.notes(bar, melody, HARP, 0.3, pan=0.15)
        song.notes(bar, ". . . . . . E6 ." if bar % 2 else ". . A5 . . . . .", BELL, 0.08, pan=0.5)
        flute = hold(pitch(melody.split()[0]), 6 * song.eighth, 0.3, 0.6, harmonics=2, dullness=2.2, wobble=0.003)
        song.add(flute, bar * 8 * song.eighth, 0.05, -0.15)
        song.drum(bar, (0, 2.5), 0.14)
        if bar % 4 == 0:
            song.add(ring(98, ((1, 1, 4), (1.48, 0.6, 3), (2.3, 0.4, 2), (3.7, 0.2, 1.2))), bar * 8 * song.eighth, 0.16)
    return song.room(0.24, 2)


SOUNDS = {"flare": flare, "incense": incense}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (5, 20, 120), "A2": (3.8, 15, 76), "A3": (2.9, 11, 52), "A4": (2.3, 8.4, 37), "A5": (1.9, 6.6, 28)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.9, 3, 12)) | dict.fromkeys(LOW[2:], (0.5, 1.8, 7)))

FEATHERS = {2: 30, 3: 24, 4: 10, 5: 16, 8: 5, 10: 3, 15: 1}  # and how often each comes
CELLS = [(reel, row) for reel in range(BOARD.reels) for row in range(BOARD.rows)]
GRAND = 300  # bets


def feather():
    return random.choices(list(FEATHERS), list(FEATHERS.values()))[0]


def turn(**how):
    """With up to three feathers, which are too few."""
    few = [(*cell, f"S{feather()}") for cell in random.sample(CELLS, random.choice((0, 0, 1, 2, 3)))]
    return BOARD.spin(HIGH + LOW * 2, put=few, **how)


def hold_feathers(luck):
    """A spin with the rounds in which more feathers come, and all that it has held, the smallest first."""
    held = {cell: feather() for cell in random.sample(CELLS, 6)}
    spin = BOARD.spin(HIGH + LOW * 2, put=[(*cell, f"S{number}") for cell, number in held.items()], wins=False, wild="")
    spin.more |= {"sticky_symbols": sorted(held), "init_collected": len(held), "rounds": []}
    left = 3
    while left:
        turning = {reel for reel, row in CELLS if (reel, row) not in held}
        landed = {cell: feather() for cell in CELLS if cell not in held and random.random() < luck}
        held |= landed
        name = lambda cell: f"S{landed[cell]}" if cell in landed else random.choice(LOW)
        respin = [[name((reel, row)) for row in range(BOARD.rows)] * (reel in turning) for reel in range(BOARD.reels)]
        spin.more["rounds"].append({"respin_times": left, "respin": respin, "sticky_symbols": sorted(landed)})
        left = 0 if len(held) == len(CELLS) else 3 if landed else left - 1
    return spin, sorted(held.values())


def deal(deals):
    deals.plain(turn)

    def free(luck, least=0):
        spin, numbers = next(made for made in iter(lambda: hold_feathers(luck), None) if len(made[1]) >= least)
        spin.more["remain_free_multiplier"] = numbers

        def game(n):
            one = BOARD.spin(HIGH * 3 + LOW, factor=numbers[n - 1])
            one.more |= {"multiplier": numbers[n - 1], "remain_free_multiplier": numbers[n:]}
            return one

        made = free_feature(spin, len(numbers), game)
        if len(numbers) == len(CELLS):
            first = made["run"][0]
            first["events"][1:1] = [event("jackpot", jackpot_type="GRAND", jackpot_win=GRAND * BET), event("score")]
            first["win"] += GRAND * BET
        return made

    deals.add("free", deals.many(lambda: free(0.03), bets=28), every=115, killed=True)
    deals.add("grand", deals.many(lambda: free(0.5, len(CELLS)), bets=316), every=12000)
