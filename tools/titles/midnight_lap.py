"""A sixth reel with number plates that pay, and free games in which the wilds stay."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature
from sounds.music import Song
from sounds.synth import BASS, KEYS, VIBES, Track, hiss, hold, pitch, sweep

RULES = {"Rules/wild": "W", "Rules/lap_lights": "S", "Rules/lap_plates": "games/midnight_lap/symbols/cash", "Rules/lap_jackpots": "games/midnight_lap/symbols/jackpot"}


def rev():
    """An engine that is trodden on twice."""
    track = Track(0.9)
    for at, low, high, seconds in ((0, 70, 170, 0.28), (0.3, 95, 260, 0.5)):
        for part in (1, 2, 3, 4, 6):
            track.add(sweep(low * part, high * part, seconds, bend=0.7), at, 0.34 / part)
        track.add(hiss(track.chance, seconds, 200, 1500, fall=1.5), at, 0.1)
    return track.room(0.1, 0.4)


def night_drive():
    """The bass never lifts its foot. Each fourth bar, somebody overtakes."""
    song = Song(124, 8)
    tune = (
        ("A2", "A3 C4 E4", "E5 . . . C5 . A4 ."),
        ("A2", "A3 C4 E4", "B4 . C5 . E5 . . ."),
        ("F2", "A3 C4 F4", "F5 . . . E5 . C5 ."),
        ("G2", "B3 D4 G4", "D5 . . . . . . ."),
        ("A2", "A3 C4 E4", "E5 . . . A5 . G5 ."),
        ("C3", "G3 C4 E4", "E5 . G5 . E5 . . ."),
        ("F2", "A3 C4 F4", "A5 . . . G5 . F5 ."),
        ("E2", "G3 B3 E4", "E5 . . . B4 . . ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        song.notes(bar, " ".join([bass] * 8), BASS, 0.17)
        a, b, c = voices.split()
        song.notes(bar, f"{a} {c} {b} {c} {a} {c} {b} {c}", KEYS, 0.08, pan=-0.35)
        for voice in (a, b, c):
            stab = hold(pitch(voice), 0.16, 0.01, 0.12, harmonics=9, dullness=1.1)
            for place in (3, 6):
                song.add(stab, (bar * 8 + place) * song.eighth, 0.035, 0.35)
        song.notes(bar, melody, VIBES, 0.24, pan=0.15)
        song.brush(bar, "3.7.3.7.", 0.45)
        song.drum(bar, (0, 1, 2, 3), 0.2)
        if bar % 4 == 3:
            for part in (1, 2, 3):
                song.add(sweep(210 * part, 120 * part, 1.3), bar * 8 * song.eighth, 0.05 / part, 0.7 - bar / 5)
    return song.room(0.12, 1.1)


SOUNDS = {"rev": rev, "night_drive": night_drive}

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
