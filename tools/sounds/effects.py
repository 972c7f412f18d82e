"""What is heard once, and the short loops of the reels and the counting."""

from .synth import BELL, COIN, HARP, KEYS, MALLET, VIBES, Track, fade, hiss, hold, pitch, ring, sweep


def run(track, names, at, step, partials, loudness, louder=1.0):
    """Notes one after the other. Gives when the next one would come."""
    for name in names.split():
        track.strike(name, at, partials, loudness, track.chance.uniform(-0.3, 0.3))
        at, loudness = at + step, loudness * louder
    return at


def horns(track, names, at, seconds, loudness):
    for place, name in enumerate(names.split()):
        tone = hold(pitch(name), seconds, 0.04, min(0.5, seconds / 2), harmonics=7, dullness=1.2, wobble=0.0008)
        track.add(tone, at, loudness, place / 4 - 0.3)


def coin(track, at, loudness, low=1700, high=2700):
    tone = ring(track.chance.uniform(low, high), COIN, attack=0.001)
    track.add(tone, at, loudness, track.chance.uniform(-0.5, 0.5))


def click():
    track = Track(0.16)
    track.strike("G5", 0, MALLET, 0.5)
    track.strike("C5", 0.004, MALLET, 0.6)
    track.add(hiss(track.chance, 0.012, 900, 4000), 0, 0.5)
    track.sides = [fade(side, 0.001, 0.08) for side in track.sides]
    return track


def level_up():
    """The last chord comes after 1.05 seconds, with the new level in its window."""
    track = Track(3.4)
    end = run(track, "C4 E4 G4 C5 E5 G5", 0, 0.085, HARP, 0.3, 1.06)
    horns(track, "C4 E4 G4", end, 0.26, 0.16)
    horns(track, "D4 F4 A4", end + 0.27, 0.26, 0.17)
    horns(track, "E4 G4 C5", end + 0.54, 1.7, 0.2)
    track.strike("C3", end + 0.54, KEYS, 0.4)
    run(track, "C6 E6 G6 C7 G6 E6 C6 G5", end + 0.54, 0.09, BELL, 0.3, 0.9)
    return track.room(0.16, 1.2)


def coins(count, seconds, crowd):
    """So many coins fall, most of them at the beginning when the crowd is above 1."""
    track = Track(seconds + 0.7)
    for number in range(count):
        at = seconds * (number / count) ** crowd
        coin(track, at + track.chance.uniform(0, 0.02), 0.3 * track.chance.uniform(0.5, 1))
    return track.room(0.1, 0.6)


def count_loop():
    """Sixteen coins a second, on the steps of a chord."""
    track = Track(0.5, loops=True)
    for number, name in enumerate("G5 C6 E6 C6 G5 C6 G6 E6".split()):
        track.strike(name, number / 16, MALLET, 0.3, 0.2 - number % 2 * 0.4)
        coin(track, number / 16, 0.05, 2400, 2700)
    return track


def count_end():
    track = Track(1.6)
    run(track, "G5 C6", 0, 0.06, MALLET, 0.3)
    for name in "C5 E5 G5 C6".split():
        track.strike(name, 0.12, BELL, 0.2)
    for number in range(5):
        coin(track, 0.12 + number * 0.035, 0.1)
    return track.room(0.14, 0.9)


def reels_start():
    """The handle, and the reels that gather speed."""
    track = Track(0.7)
    track.add(sweep(170, 70, 0.12), 0, 0.6)
    track.add(hiss(track.chance, 0.03, 600, 3000), 0, 0.5)
    air = hiss(track.chance, 0.5, 300, 1800, fall=1.2)
    track.add(fade(air, 0.25, 0.2), 0.05, 0.35)
    run(track, "C4 G4 C5 E5", 0.06, 0.06, MALLET, 0.16, 1.1)
    return track


def reels_roll():
    """A purr with a little tune in it: twenty symbols pass in a second."""
    track = Track(1.6, loops=True)
    for number, name in enumerate("C4 E4 G4 A4 C5 A4 G4 E4 D4 G4 A4 C5 D5 C5 A4 G4".split()):
        track.strike(name, number / 10, MALLET, 0.2, 0.3 - number % 3 * 0.3)
    for number in range(32):
        track.add(hiss(track.chance, 0.03, 250, 1400), number / 20, 0.16 if number % 2 else 0.22)
    return track


def reel_stop(name):
    """Wood on wood. Each reel has its note, and all at once are a chord."""
    track = Track(0.42)
    track.add(sweep(240, 110, 0.14, bend=0.5), 0, 0.45)
    track.add(hiss(track.chance, 0.018, 500, 2800), 0, 0.7)
    track.strike(name, 0.002, MALLET, 0.4)
    track.sides = [fade(side, 0.001, 0.15) for side in track.sides]
    return track


def scatter(name, above):
    track = Track(1.5)
    track.add(sweep(180, 70, 0.16, bend=0.5), 0, 0.4)
    track.strike(name, 0, BELL, 0.3, -0.2)
    track.strike(above, 0.07, BELL, 0.28, 0.2)
    return track.room(0.2, 1.2)


def lightning():
    track = Track(1.1)
    for at in (0, 0.05, 0.12):
        track.add(hiss(track.chance, 0.12, 500, 4000, fall=4), at, 0.6)
    track.add(sweep(900, 70, 0.5, bend=0.5), 0, 0.35)
    track.add(hiss(track.chance, 0.8, 60, 400, fall=2), 0.1, 0.9)
    return track.room(0.2, 1.0)


def waiting():
    """A heart that beats faster than it should, under a chord that wants to go on."""
    track = Track(1.2, loops=True)
    for beat in range(4):
        track.add(sweep(150, 80, 0.18, bend=0.5), beat * 0.3, 0.3 if beat % 2 == 0 else 0.2)
    for number in range(16):
        name = ("G4", "C5", "D5", "G5")[number % 4]
        track.strike(name, number * 0.075, VIBES, 0.12 + 0.04 * (number % 4), 0.4 - number % 4 * 0.26)
    return track


def small_win():
    track = Track(1.5)
    end = run(track, "G4 C5 E5", 0, 0.09, MALLET, 0.35)
    track.strike("G5", end, VIBES, 0.3)
    track.strike("C5", end, VIBES, 0.2)
    return track.room(0.14, 0.9)


def medium_win():
    track = Track(2.8)
    end = run(track, "C5 E5 G5 C6 G5 C6 E6", 0, 0.08, MALLET, 0.3)
    horns(track, "C4 E4 G4", end, 1.1, 0.14)
    run(track, "C6 G6 E6 C6", end, 0.12, BELL, 0.14, 0.85)
    track.strike("C3", end, KEYS, 0.35)
    for number in range(10):
        coin(track, end + number * 0.07, 0.14)
    return track.room(0.16, 1.1)


def big_win():
    track = Track(5.4)
    horns(track, "G3 C4 E4", 0, 0.2, 0.16)
    horns(track, "G3 C4 E4", 0.2, 0.2, 0.16)
    horns(track, "A3 C4 F4", 0.4, 0.55, 0.18)
    horns(track, "B3 D4 G4", 1.0, 0.55, 0.18)
    horns(track, "C4 E4 G4 C5", 1.6, 2.6, 0.18)
    for at, name in ((0, "C3"), (0.4, "F2"), (1.0, "G2"), (1.6, "C2"), (1.6, "C3")):
        track.strike(name, at, KEYS, 0.4)
        track.add(sweep(120, 46, 0.25, bend=0.4), at, 0.3)
    end = run(track, "C5 E5 G5 C6 E6 G6 C7", 1.6, 0.07, HARP, 0.16, 1.03)
    run(track, "G6 E6 C6 G5 C6 E6 G6 C7", end, 0.14, BELL, 0.24, 0.92)
    for number in range(40):
        coin(track, 1.7 + number * 0.055, 0.16 * (1 - number / 50))
    return track.room(0.18, 1.5)


def free_spins_won():
    """A bell on the counter: ding, ding."""
    track = Track(1.7)
    for at in (0, 0.11, 0.22, 0.5, 0.61, 0.72):
        track.strike("E6", at, BELL, 0.2, -0.15)
        track.strike("G6", at + 0.055, BELL, 0.14, 0.15)
    return track.room(0.14, 0.9)


def free_spins_fanfare():
    """Two bars at the tempo of the music that begins with it."""
    track = Track(4.2)
    for at, names, seconds in (
        (0, "G3 C4 E4", 0.22),
        (0.25, "G3 C4 E4", 0.12),
        (0.375, "G3 C4 E4", 0.12),
        (0.5, "C4 E4 G4", 0.45),
        (1.0, "E4 G4 C5", 0.9),
        (2.0, "F4 A4 C5", 1.6),
    ):
        horns(track, names, at, seconds, 0.17)
    run(track, "C5 E5 G5 C6 E6 G6 C7", 1.0, 0.125, BELL, 0.22, 1.02)
    run(track, "A6 F6 C6 A5", 2.0, 0.125, BELL, 0.26, 0.9)
    return track.room(0.18, 1.4)


def shot():
    """A cannon under water."""
    track = Track(0.3)
    track.add(sweep(520, 90, 0.16, bend=0.5), 0, 0.8)
    track.add(hiss(track.chance, 0.1, 300, 2200), 0, 0.7)
    return track


def net():
    """A splash, and a few bubbles."""
    track = Track(0.45)
    track.add(hiss(track.chance, 0.22, 700, 4500), 0, 0.6)
    for bubble in range(4):
        low = track.chance.uniform(350, 700)
        track.add(sweep(low, low * 2.2, 0.07), 0.02 + bubble * 0.055, 0.3, track.chance.uniform(-0.4, 0.4))
    return track


def wave():
    """It rolls from the right to the left."""
    track = Track(4)
    for part in range(5):
        track.add(fade(hiss(track.chance, 2, 150, 1400 + 300 * part, fall=1.2), 0.6, 0.1), part * 0.48, 0.6, 0.8 - part * 0.4)
    return track
