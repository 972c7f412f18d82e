"""A fair by day. Three big wheels bring credits that a small wheel multiplies, a jackpot, or notes to catch in the wind."""
import random

from dealing import BET, Board, event, numbered, result
from dealing.features import JACKPOTS
from sounds.music import Song
from sounds.synth import BASS, BELL, HARP, MALLET, hold, pitch

RULES = {"Rules/tickets": "W", "Rules/big_wheel": "S", "Rules/notes": "games/windfall_fair/note", "Rules/fair_tent": "games/windfall_fair/disc"}


def organ():
    """A barrel organ plays a waltz, whose bars are six eighths long."""
    song = Song(156, 12)
    chords = {"C": "C3 E4 G4 C5", "F": "F2 F4 A4 C5", "Am": "A2 E4 A4 C5", "G": "G2 D4 F4 B4"}
    tune = (
        ("C", "E5 . G5 . C6 ."),
        ("C", "B5 . A5 . G5 ."),
        ("F", "A5 . . . F5 ."),
        ("C", "G5 . . . . ."),
        ("G", "F5 . A5 . G5 ."),
        ("G", "F5 . E5 . D5 ."),
        ("C", "E5 . . . C5 ."),
        ("G", "D5 . . . G5 ."),
        ("C", "E5 . G5 . C6 ."),
        ("Am", "E6 . D6 . C6 ."),
        ("F", "A5 . C6 . A5 ."),
        ("F", "F5 . . . A5 ."),
        ("C", "G5 . E5 . G5 ."),
        ("G", "F5 . D5 . B4 ."),
        ("C", "C5 . . . . ."),
        ("G", ". . G5 . B5 ."),
    )

    def pipe(name, eighth, length, loudness, pan):
        tone = hold(pitch(name), length * song.eighth, 0.02, 0.09, harmonics=6, dullness=1.5, wobble=0.003)
        song.add(tone, eighth * song.eighth, loudness, pan)

    for bar, (chord, melody) in enumerate(tune):
        low, *voices = chords[chord].split()
        song.notes(bar * 0.75, f"{low} . . . . .", BASS, 0.26)
        for beat in (2, 4):
            for voice in voices:
                pipe(voice, bar * 6 + beat, 0.8, 0.022, -0.3)
        names = melody.split()
        for place, name in enumerate(names):
            if name != ".":
                rests = next((at for at, later in enumerate(names[place + 1 :]) if later != "."), 5 - place)
                pipe(name, bar * 6 + place, 0.7 + rests, 0.05, 0.15)
        song.notes(bar * 0.75, melody, BELL, 0.06, pan=0.3)
        song.brush(bar * 0.75, "..4.4.", 0.4)
    return song.room(0.14, 1)


def breeze():
    """For catching notes in the wind."""
    song = Song(132, 4)
    tune = (
        ("C2 G2", "C4 G4 D5", "G5 . E5 G5 . . C6 ."),
        ("A2 E3", "A4 C5 E5", "A5 . E5 . . C6 B5 ."),
        ("F2 C3", "F4 C5 G5", "A5 . F5 A5 . . C6 ."),
        ("G2 D3", "G4 B4 D5", "D6 . B5 . G5 . D5 ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        (root, fifth), (a, b, c) = bass.split(), voices.split()
        song.notes(bar, f"{root} . {fifth} {root} . {fifth} {root} .", BASS, 0.2)
        song.notes(bar, f"{a} {b} {c} {b} {a} {b} {c} {b}", HARP, 0.2, pan=-0.35)
        song.notes(bar, melody, MALLET, 0.26, pan=0.25)
        song.brush(bar, "5.7.5.77", 0.45)
        song.drum(bar, (0, 2), 0.25)
    return song.room(0.14, 1.1)


SOUNDS = {"organ": organ, "breeze": breeze}

LINES = "11111 22222 00000 21112 210-- -210- --210 10001 01110 012-- -012- --012 12221 21012 01210"
HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]


def with_wins(spin):
    """Each line also tells what it has won."""
    told = numbered(spin)
    told[0]["win_per_line"] = {str(line.number): round(line.bets * BET) for line in spin.lines}
    return told


BOARD = Board({"A1": (3, 14, 80), "A2": (2.5, 10, 50), "A3": (2, 8, 35), "A4": (1.6, 6, 25)} | dict.fromkeys(LOW, (0.9, 3, 12)), LINES, tells=with_wins)

CREDITS = (1, 2, 3, 4, 5, 6, 8, 10)  # in bets, in any order around the wheel
BETWEEN = ("money_catch", "mini", "money_catch", "minor", "money_catch", "major", "money_catch", "grand")
NOTES, TIMES = (3, 5, 4, 6, 3, 8, 4, 5), (1, 2, 3, 1, 2, 5, 1, 3)  # on the small wheel


def turn(wheels=0, **how):
    spin = BOARD.spin(HIGH + LOW * 2, put=BOARD.anywhere("S", *random.sample(range(5), wheels)), **how)
    spin.more["bonus"] = spin.find("S")
    return spin


def bonus(kind, bets, at, credits=None, **more):
    """`at` is where the big wheel comes to rest: each credit has another prize after it."""
    credits = credits or random.sample(CREDITS, 8)
    wheel = [prize for credit, other in zip(credits, BETWEEN) for prize in (credit * BET, other)]
    amounts = [each * BET for each, _ in JACKPOTS.values()]
    data = dict(bonus_type=kind, bonus_wheel=wheel, jackpots=amounts, wheel_index=at, win=round(bets * BET), **more)
    return result(turn(3, wins=False), event("bonus_game", data=data), bonus=round(bets * BET))


def credit():
    credits, at, by = random.sample(CREDITS, 8), random.randrange(8), random.randrange(8)
    return bonus("credit", credits[at] * TIMES[by], 2 * at, credits, multiplier_index=by)


def notes():
    by = random.randrange(8)
    worths = [random.choice((0.5, 0.5, 1, 1, 1.5, 2, 2.5, 5)) for _ in range(NOTES[by])]
    return bonus("money_catch", sum(worths), random.choice((1, 5, 9, 13)), money_catch_index=by, money_array=[round(each * BET) for each in worths])


def deal(deals):
    deals.plain(turn, near=lambda: turn(2, wins=False))
    deals.add("credit", deals.many(credit, bets=9), every=110)
    deals.add("notes", deals.many(notes, bets=8), every=90, killed=True)
    for name, (bets, every) in JACKPOTS.items():
        at = 2 * BETWEEN.index(name) + 1
        deals.add(name, deals.many(lambda: bonus(name, bets, at)), every * 2)
