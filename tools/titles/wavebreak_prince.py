"""Monsters line up over the reels, and the prince strikes one group of them after the other."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature
from sounds.music import Song
from sounds.synth import BASS, BELL, HARP, MALLET, Track, hiss, hold, pitch, ring, sweep

RULES = {
    "Rules/wild": "W",
    "Rules/wave_conches": "S",
    "Rules/wave_monsters": "A1",
    "Rules/wave_strike": "games/wavebreak_prince/fire",
}

SKIN = ((1, 1, 0.5), (1.59, 0.6, 0.25), (2.14, 0.3, 0.15))  # of a large drum
STEEL = ((1, 1, 0.7), (2.76, 0.6, 0.5), (5.4, 0.4, 0.3), (8.9, 0.2, 0.2))


def beat(track, at, loudness, hz=86):
    track.add(ring(hz, SKIN), at, loudness)
    track.add(hiss(track.chance, 0.03, 200, 1800), at, loudness * 0.5)


def war_drums():
    """Two bars of large drums, over and over."""
    track = Track(3.2, loops=True)
    for place, loudness in enumerate("9.3.6.3.9.33663.9.3.6.3.99636363"):
        if loudness != ".":
            beat(track, place * 0.1, int(loudness) / 12, 86 if loudness == "9" else 128)
    return track.room(0.15, 0.8)


def clash():
    """Steel on scales."""
    track = Track(0.9)
    for at, hz in ((0, 1180), (0.05, 1530), (0.16, 990)):
        track.add(ring(hz, STEEL, attack=0.0005), at, 0.35)
        track.add(hiss(track.chance, 0.05, 2500, 9000), at, 0.5)
    beat(track, 0, 0.8)
    return track.room(0.12, 0.6)


def splash():
    """Something heavy goes under, and drops follow."""
    track = Track(1.3)
    track.add(sweep(210, 50, 0.25), 0, 0.7)
    track.add(hiss(track.chance, 0.9, 300, 4200, fall=2), 0.02, 0.9)
    for _ in range(9):
        hz = track.chance.uniform(500, 1100)
        track.add(sweep(hz, hz * 1.8, 0.06), track.chance.uniform(0.25, 1), 0.16, track.chance.uniform(-0.6, 0.6))
    return track.room(0.15, 0.7)


def swell():
    """A wave goes by."""
    track = Track(1.2)
    air = hiss(track.chance, 1.1, 250, 2600, fall=1)
    track.add([x * min(1, i / 22000) for i, x in enumerate(air)], 0, 1)
    return track


def tide():
    """Plucked strings over a slow drum, and a flute now and then."""
    song = Song(88, 8)
    tune = (
        ("A2 E3", "A4 . . C5 D5 . E5 ."),
        ("A2 E3", "G5 . E5 . D5 . . ."),
        ("G2 D3", "D5 . . E5 G5 . A5 ."),
        ("C3 G3", "G5 . E5 . . . . ."),
        ("D3 A3", "A5 . . G5 E5 . D5 ."),
        ("C3 G3", "E5 . D5 . C5 . . ."),
        ("G2 D3", "D5 . C5 . A4 . G4 ."),
        ("A2 E3", "A4 . . . . . . ."),
    )
    for bar, (bass, melody) in enumerate(tune):
        root, fifth = bass.split()
        song.notes(bar, f"{root} . . . {fifth} . . .", BASS, 0.16)
        song.notes(bar, "A4 E5 . A5 . E5 . C5" if bar % 2 else "A4 . D5 . E5 . D5 .", HARP, 0.11, pan=-0.4)
        song.notes(bar, melody, HARP, 0.3, pan=0.15)
        song.drum(bar, (0, 2.5) if bar % 2 else (0,), 0.15)
        if bar % 4 == 3:
            song.add(hold(pitch("E5"), 5 * song.eighth, 0.2, 0.7, harmonics=2, dullness=2.2, wobble=0.004), (bar * 8 + 3) * song.eighth, 0.05, -0.2)
    return song.room(0.2, 1.6)


def gale():
    """The same sea in a storm: drums on each beat, and strings that run."""
    song = Song(126, 8)
    tune = (
        ("A2 A3", "A4 C5 D5 E5 G5 . E5 ."),
        ("A2 A3", "A5 . G5 E5 D5 . E5 ."),
        ("G2 G3", "G4 A4 C5 D5 E5 . D5 ."),
        ("E2 E3", "E5 . G5 . A5 . . ."),
        ("A2 A3", "C6 . A5 G5 E5 . G5 ."),
        ("D3 D4", "A5 . G5 E5 D5 . C5 ."),
        ("G2 G3", "D5 E5 G5 . E5 D5 C5 ."),
        ("A2 A3", "A4 . E5 . A5 . . ."),
    )
    for bar, (bass, melody) in enumerate(tune):
        root, octave = bass.split()
        song.notes(bar, f"{root} . {octave} {root} . {root} {octave} .", BASS, 0.2)
        song.notes(bar, "A4 E5 C5 E5 A4 E5 D5 E5", MALLET, 0.1, pan=-0.4)
        song.notes(bar, melody, HARP, 0.32, pan=0.15)
        song.notes(bar, ". . . . A5 . . ." if bar % 2 else ". . . . . . E6 .", BELL, 0.06, pan=0.5)
        song.drum(bar, (0, 1, 1.5, 2, 3, 3.5) if bar % 2 else (0, 1, 2, 3), 0.2)
        song.brush(bar, "5.7.5.73", 0.35)
    return song.room(0.15, 1.1)


SOUNDS = {"war_drums": war_drums, "clash": clash, "splash": splash, "swell": swell, "tide": tide, "gale": gale}

MONSTERS, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
LINES = "11111 22222 00000 21012 01210 11011 11211 22122 00100 12221 10001 21112 01110 12121 10101 22022 00200 20202 02020 22100"
PAYS = dict(zip(MONSTERS, ((2, 9, 55), (1.5, 6, 30), (1.2, 4.5, 20), (1, 3.5, 15)))) | dict.fromkeys(LOW[:2], (0.4, 1.2, 5)) | dict.fromkeys(LOW[2:], (0.25, 0.8, 3.5))
BOARD = Board(PAYS, LINES)

# What so many of a monster in the line are worth, in twentieths of the bet.
WORTH = {
    "A1": (0, 55, 100, 170, 300, 525, 900, 1600, 3000, 5000, 8500, 12000, 25000, 50000, 65000, 100000),
    "A2": (0, 40, 70, 125, 180, 380, 675, 1200, 2200, 3700, 6500, 9500, 22000, 35000, 60000, 60000),
    "A3": (0, 30, 60, 100, 170, 320, 600, 1000, 2000, 3000) + (10000,) * 6,
    "A4": (0, 20, 40, 70, 135) + (260,) * 11,
}
MOST, TIMES = 16, 8


class Battle:
    """The line-up through the free games, and how long all of it takes."""

    def __init__(self, luck):
        self.luck = luck
        self.state = {"enemies": list(MONSTERS)}

    def game(self, n):
        """A spin on which princes and monsters may land."""
        cells = [(reel, row) for reel in range(BOARD.reels) for row in range(BOARD.rows)]
        random.shuffle(cells)
        princes = sorted([cell for cell in cells if 0 < cell[0] < 4][: random.choice((0, 0, 1, 1, 2))])
        landed = [(*cell, random.choice(MONSTERS)) for cell in cells if cell not in princes][: random.choice(self.luck)]
        spin = BOARD.spin(LOW, put=[(*cell, "W") for cell in princes] + landed, wild="")
        return self.fight(spin, princes, sorted(landed)) if princes and (landed or self.state["enemies"]) else spin

    def fight(self, spin, princes, landed):
        before = self.state["enemies"]
        joined = [name for _, _, name in landed][: MOST - len(before)]
        line = sorted(before + joined)
        is_lost = random.random() < 0.12
        wins = []
        while line and not is_lost and len(wins) < len(princes):
            group = line[-1]
            wins.append(WORTH[group][min(line.count(group), 15)] * BET // 20)
            line = [name for name in line if name != group]
        self.state["enemies"] = line
        battle = event(
            "battle",
            enemy=before,
            nezha_pos=[list(cell) for cell in princes],
            new_enemy=[name for _, _, name in landed],
            new_enemy_pos=[[reel, row] for reel, row, _ in landed],
            result="lose" if is_lost else "win",
            win=wins,
        )
        return result(spin, battle, bonus=sum(wins), ends=False)


def deal(deals):
    def turn(**how):
        return BOARD.spin(MONSTERS + LOW * 2, **how)

    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", *random.sample(range(5), 2)), wins=False))

    def battle(luck=(0, 1, 1, 2, 3), conches=True):
        spin = turn(put=BOARD.anywhere("S", *random.sample(range(5), 3)) if conches else (), wins=False)
        fight = Battle(luck)
        begin = {"scatters": spin.find("S")} if conches else {}
        return free_feature(spin, TIMES, fight.game, fight.state, last=fight.state, **begin)

    deals.add("battle", deals.many(battle, bets=22), every=110, killed=True)
    deals.add("luck", deals.many(lambda: battle(conches=False), bets=22), every=400)
    deals.add("horde", deals.many(lambda: battle((3, 4, 5)), bets=60), every=900)

    def great(symbol, least, most):
        """A line full of them, which wins more than so many bets."""
        while True:
            spin = turn(put=[(reel, 1, symbol) for reel in range(BOARD.reels)], wild="")
            if least < spin.bets <= most:
                return result(spin)

    deals.add("big", deals.many(lambda: great("A2", 20, 40)), every=700)
    deals.add("mega", deals.many(lambda: great("A1", 40, 200)), every=1500)
