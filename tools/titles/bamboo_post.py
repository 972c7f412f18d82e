"""Letters that turn wild: in some bets, announced by the one before, and in free games, by the bags that bring them."""
import random

from dealing import Board, result, run
from dealing.features import free_feature
from sounds.music import Song
from sounds.synth import BASS, HARP, MALLET, Track, hold, pitch

RULES = {"Rules/post_wild": "W", "Rules/post_letters": "B1", "Rules/post_bags": "games/bamboo_post/symbols/bag1"}


def horn(track, text, at, step, loudness, pan=0.0):
    """The post is here."""
    for place, name in enumerate(text.split()):
        if name != ".":
            track.add(hold(pitch(name), step * 1.1, 0.025, 0.12, harmonics=6, dullness=1.3), at + place * step, loudness, pan)


def post_horn():
    track = Track(1.4)
    horn(track, "G4 C5 E5 G5 . E5 G5", 0, 0.13, 0.3)
    return track.room(0.2, 0.7)


def rounds():
    """Five postmen on their way down, whistling."""
    song = Song(116, 8)
    tune = (
        ("C3 G2", "E4 G4", "G5 . E5 . G5 . C6 ."),
        ("C3 G2", "E4 G4", "B5 . G5 . E5 . . ."),
        ("F2 C3", "F4 A4", "A5 . F5 . A5 . C6 ."),
        ("G2 D3", "F4 B4", "B5 . A5 . G5 . . ."),
        ("C3 G2", "E4 G4", "G5 . E5 . G5 . C6 ."),
        ("A2 E3", "E4 A4", "E6 . C6 . A5 . . ."),
        ("D3 A2", "F4 A4", "F5 . A5 . D6 . B5 ."),
        ("G2 C3", "F4 G4", "C6 . . . . . . ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        (root, fifth), (a, b) = bass.split(), voices.split()
        song.notes(bar, f"{root} . . . {fifth} . . .", BASS, 0.2)
        for voice in (a, b):
            song.notes(bar, f". . {voice} . . . {voice} {voice if bar % 2 else '.'}", HARP, 0.13, pan=-0.3)
        song.notes(bar, melody, MALLET, 0.12, pan=0.3)
        for place, name in enumerate(melody.split()):
            if name != ".":
                whistle = hold(pitch(name), 1.7 * song.eighth, 0.04, 0.1, harmonics=1, wobble=0.004)
                song.add(whistle, (bar * 8 + place) * song.eighth, 0.1, 0.1)
        song.brush(bar, "6.4.6.4.", 0.5)
        if bar % 4 == 3:
            horn(song, "G4 . C5 E5", (bar * 8 + 4) * song.eighth, song.eighth, 0.05, -0.5)
    return song.room(0.14, 1.2)


SOUNDS = {"post_horn": post_horn, "rounds": rounds}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (5.2, 22, 140), "A2": (4, 16, 86), "A3": (3, 12, 58), "A4": (2.4, 9, 42), "A5": (2, 7, 32)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:3], (1, 3.4, 13)) | dict.fromkeys(LOW[3:], (0.6, 2, 8)))
LETTERS = LOW[:3]
BAGS = "12342"  # the bag of each reel


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, wild="", **how)


def bags(reels):
    """Of so many reels, from the first, with the letters on them."""
    letters = [random.choice(LETTERS) for _ in range(reels)]
    return [(reel, random.randrange(BOARD.rows), f"S{BAGS[reel]}{letter}") for reel, letter in enumerate(letters)], sorted(set(letters))


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=bags(2)[0], wins=False))

    def replaced():
        """What is won is won by the wilds; what is seen first are the letters."""
        letters = random.sample(LETTERS, random.choice((1, 1, 2)))
        cells, spin = [], turn(wins=False)
        while not any(list(cell) in line.cells for line in spin.lines for cell in cells):
            cells = [(reel, random.randrange(BOARD.rows)) for reel in random.sample((1, 2, 3, 4), random.randrange(2, 5))]
            spin = turn(put=[(*cell, "W") for cell in cells])
        for reel, row in cells:
            spin.cells[reel][row] = random.choice(letters)
        spin.more["replace_with_wild"] = cells
        return run(result(spin, announced={"replace_symbols": letters}))

    deals.add("letters", deals.many(replaced, bets=7), every=45)

    def free():
        put, letters = bags(random.choice((3, 3, 3, 4, 5)))
        first = turn(put=put, wins=False)
        scatters = [[reel, row] for reel, row, _ in put]
        names = HIGH * 2 + [name for name in LOW if name not in letters]
        game = lambda n: BOARD.spin([names] + [names + ["W"] * len(letters)] * 4, wild="")
        return free_feature(first, 8, game, {"replace_symbols": letters}, scatters=scatters, replace_symbols=letters)

    deals.add("free", deals.many(free, bets=42), every=170, killed=True)
