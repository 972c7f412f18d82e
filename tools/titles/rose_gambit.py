"""A board that grows from four rows to seven, row by row with lines of its own; and a pick of five roses."""
import random

from dealing import BET, Board, event, result
from dealing.features import free_feature
from sounds.music import Song
from sounds.synth import BASS, HARP, KEYS, Track, hiss, hold, pitch

RULES = {"Rules/wild": "W", "Rules/gambit_roses": "S", "Rules/gambit_rows": "A2", "Rules/gambit_crown": "games/rose_gambit/crown"}


def move():
    """A piece that is set down on the board."""
    track = Track(0.4)
    track.strike("A2", 0, BASS, 0.6)
    track.add(hiss(track.chance, 0.03, 400, 2500), 0, 0.5)
    return track.room(0.12, 0.3)


def tango():
    """A violin leads, a harpsichord follows. Neither gives way."""
    song = Song(112, 8)
    tune = (
        ("A2", "A3 C4 E4", "E5 . . D5 C5 . B4 ."),
        ("A2", "A3 C4 E4", "A4 . C5 . E5 . . ."),
        ("D3", "A3 D4 F4", "F5 . . E5 D5 . C5 ."),
        ("D3", "A3 D4 F4", "D5 . F5 . A5 . . ."),
        ("E3", "B3 D4 E4", "B5 . . A5 G5 . F5 ."),
        ("A2", "A3 C4 E4", "E5 . C5 . A4 . . ."),
        ("F2", "A3 C4 F4", "F5 . . E5 D5 . B4 ."),
        ("E2", "B3 D4 E4", "A4 . . . E5 . . ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        song.notes(bar, f"{bass} . . {bass} {bass} . {bass} .", BASS, 0.2)
        for voice in voices.split():
            song.notes(bar, f"{voice} . . {voice} {voice} . {voice} .", HARP, 0.1, pan=-0.35)
        song.notes(bar, melody, KEYS, 0.14, pan=0.3)
        names = melody.split()
        for place, name in enumerate(names):
            if name != ".":
                length = next((at for at in range(1, 8 - place) if names[place + at] != "."), 8 - place)
                violin = hold(pitch(name), length * song.eighth, 0.07, 0.12, harmonics=8, dullness=1.4, wobble=0.004)
                song.add(violin, (bar * 8 + place) * song.eighth, 0.075, 0.1)
        song.brush(bar, "7..5..5.", 0.4)
    return song.room(0.16, 1.4)


SOUNDS = {"move": move, "tango": tango}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
PAYS = {"A1": (3.6, 14, 88), "A2": (2.8, 10.5, 58), "A3": (2.1, 8, 40), "A4": (1.7, 6, 29), "A5": (1.3, 4.8, 22)}
PAYS |= dict.fromkeys(LOW[:2], (0.7, 2.6, 11)) | dict.fromkeys(LOW[2:], (0.4, 1.5, 6))
LINES = "11111 22222 00000 33333 01210 32123 12321 21012 10001 23332 01110 32223 12221 21112 00100 33233"
NEW = ["", " 44444 43234 34443 44344", " 55555 54345 45554 55455", " 66666 65456 56665 66566"]  # of the fifth row, the sixth …
BOARDS = {rows: Board(PAYS, LINES + "".join(NEW[: rows - 3]), rows=rows) for rows in range(4, 8)}
BOARD = BOARDS[4]


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def grown(n):
    """A free game, with more rows the later it comes, and a queen on two or three reels."""
    board = BOARDS[4 + sum(n >= goal for goal in (4, 7, 10))]
    return board.spin(HIGH * 2 + LOW, put=board.anywhere("W", *random.sample((1, 2, 3, 4), random.choice((2, 3)))))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", *random.sample(range(5), 2)), wins=False))

    def free():
        first = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))), wins=False)
        return free_feature(first, 12, grown, scatters=first.find("S"))

    deals.add("free", deals.many(free, bets=26), every=110, killed=True)
    deals.add("crown", deals.many(lambda: result(turn(), event("bonus_game", result=1), bonus=15 * BET)), every=150)
    deals.add("thorns", deals.many(lambda: result(turn(wins=True), event("bonus_game", result=0))), every=150)
