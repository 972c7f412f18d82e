"""What goes on for longer. All of it loops; what a game plays is in C, so that its reels and wins fit in."""

from .synth import BASS, BELL, HARP, KEYS, MALLET, VIBES, Track, hiss, hold, pitch, sweep


class Song(Track):
    """A loop of bars with four beats. What is played is written in eighths: "C5 . . A4 …"."""

    def __init__(self, tempo, bars):
        super().__init__(bars * 240 / tempo, loops=True)
        self.eighth = 30 / tempo

    def notes(self, bar, text, partials, loudness, pan=0.0):
        for place, name in enumerate(text.split()):
            if name != ".":
                # Nobody plays like a clock.
                at = (bar * 8 + place) * self.eighth + self.chance.uniform(0, 0.008)
                self.strike(name, at, partials, loudness * self.chance.uniform(0.85, 1), pan)

    def pad(self, bar, names, loudness, bars=1):
        seconds = bars * 8 * self.eighth + 1.2
        for place, name in enumerate(names.split()):
            tone = hold(pitch(name), seconds, 0.9, 1.2, harmonics=3, dullness=2, wobble=0.0013)
            self.add(tone, bar * 8 * self.eighth, loudness, 0.5 - place / 3)

    def brush(self, bar, accents, loudness):
        """A brush on each eighth that has a digit, as loud as that."""
        for place, accent in enumerate(accents):
            if accent != ".":
                tone = hiss(self.chance, 0.07, 3500, 8000)
                self.add(tone, (bar * 8 + place) * self.eighth, loudness * int(accent) / 9, 0.35)

    def drum(self, bar, beats, loudness):
        tone = sweep(120, 46, 0.22, bend=0.4)
        for beat in beats:
            self.add(tone, (bar * 8 + beat * 2) * self.eighth, loudness)


def lobby():
    """An easy evening: electric piano, a harp, and a few notes of a vibraphone."""
    song = Song(90, 12)
    chords = {
        "F": ("F2 C3", "A3 C4 E4 G4"),
        "Am": ("A2 E3", "G3 C4 E4 A4"),
        "Bb": ("Bb2 F3", "A3 C4 D4 F4"),
        "C": ("C3 G3", "Bb3 D4 F4 G4"),
        "Dm": ("D3 A3", "F3 A3 C4 E4"),
        "Bbm": ("Bb2 F3", "G3 Bb3 Db4 F4"),
    }
    tune = (
        ("F", "C5 . . A4 . . G4 ."),
        ("Am", "A4 . . . E4 . . ."),
        ("Bb", "F4 . . G4 . . A4 ."),
        ("C", "G4 . . . . . . ."),
        ("F", "C5 . . D5 . . C5 ."),
        ("Am", "A4 . . . C5 . . ."),
        ("Bb", "D5 . . C5 . . A4 ."),
        ("C", "G4 . . . A4 . . ."),
        ("Dm", "F5 . . E5 . . C5 ."),
        ("Am", "A4 . . . . . C5 ."),
        ("Bb", "D5 . . C5 . . F4 ."),
        ("Bbm", "Db5 . . C5 . . . ."),
    )
    for bar, (chord, melody) in enumerate(tune):
        (root, fifth), voices = (part.split() for part in chords[chord])
        song.notes(bar, f"{root} . . {fifth} {fifth} . . {root}", BASS, 0.17)
        for voice in voices:
            song.notes(bar, f"{voice} . . . . {voice} . .", KEYS, 0.085, pan=-0.25)
        a, b, c, d = (voice[:-1] + str(int(voice[-1]) + 1) for voice in voices)
        song.notes(bar, f". {a} {b} {c} {d} {c} {b} {c}", HARP, 0.14, pan=0.4)
        song.notes(bar, melody, VIBES, 0.3, pan=0.1)
        song.pad(bar, " ".join(voices[:3]), 0.015)
        song.brush(bar, "3.5.3.5.", 0.7)
    return song.room(0.16, 1.6)


def machine():
    """Beside the reels: a light step that leaves room for what they do."""
    song = Song(100, 8)
    tune = (
        ("C2 G2", "E4 G4 A4", "E5 . . G5 . . A5 ."),
        ("A2 E3", "E4 G4 C5", "G5 . . E5 . . . ."),
        ("F2 C3", "E4 A4 C5", "C5 . . E5 . . G5 ."),
        ("G2 D3", "D4 G4 B4", "D5 . . . . . . ."),
        ("C2 G2", "E4 G4 A4", "E5 . . G5 . . C6 ."),
        ("A2 E3", "E4 G4 C5", "A5 . . G5 . . E5 ."),
        ("D3 A2", "F4 A4 C5", "F5 . . E5 . . D5 ."),
        ("G2 D3", "F4 G4 C5", "D5 . . . G5 . . ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        (root, fifth), (a, b, c) = bass.split(), voices.split()
        song.notes(bar, f"{root} . . {root} . . {fifth} .", BASS, 0.17)
        song.notes(bar, f"{a} {b} {c} {b} {a} {b} {c} {b}", MALLET, 0.16, pan=-0.35)
        song.notes(bar, f". . {b} . . . {c} .", KEYS, 0.1, pan=0.3)
        song.notes(bar, melody, VIBES, 0.24, pan=0.15)
        song.brush(bar, "4.7.4.7.", 0.42)
        song.drum(bar, (0, 2), 0.16)
    return song.room(0.12, 1.1)


def free_spins():
    """The same house on a feast day. The fanfare fits over its first two bars."""
    song = Song(120, 8)
    tune = (
        ("C2 C3", "E4 G4 C5", "G5 . E5 . G5 . C6 ."),
        ("F2 F3", "F4 A4 C5", "A5 . . C6 . . A5 ."),
        ("A2 A3", "E4 A4 C5", "E5 . A5 . C6 . B5 ."),
        ("G2 G3", "D4 G4 B4", "G5 . . D5 . . G5 ."),
        ("C2 C3", "E4 G4 C5", "G5 . E5 . G5 . C6 ."),
        ("F2 F3", "F4 A4 C5", "D6 . . C6 . . A5 ."),
        ("D2 D3", "F4 A4 D5", "F5 . A5 . D6 . C6 ."),
        ("G2 G3", "F4 G4 B4", "B5 . . G5 . A5 B5 ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        (low, high), (a, b, c) = bass.split(), voices.split()
        song.notes(bar, f"{low} . {high} . {low} . {high} {low}", BASS, 0.15)
        for voice in (a, b, c):
            song.notes(bar, f". . {voice} . . {voice} . .", KEYS, 0.06, pan=-0.3)
        song.notes(bar, f"{a} {c} {b} {c} {a} {c} {b} {c}", MALLET, 0.12, pan=0.4)
        song.notes(bar, melody, BELL, 0.22, pan=0.1)
        song.pad(bar, f"{a} {c}", 0.015)
        song.brush(bar, "5.8.5.8.", 0.5)
        song.drum(bar, (0, 1, 2, 3), 0.18)
    return song.room(0.12, 1.1)


def celebration():
    """For as long as a big win is counted."""
    song = Song(126, 4)
    tune = (
        ("C2 G2", "E4 G4 C5", "C6 . G5 . E6 . C6 ."),
        ("F2 C3", "F4 A4 C5", "F6 . C6 . A5 . C6 ."),
        ("D2 A2", "F4 A4 D5", "D6 . A5 . F6 . D6 ."),
        ("G2 D3", "F4 G4 B4", "G6 . D6 . B5 . D6 ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        root, fifth = bass.split()
        song.notes(bar, f"{root} . {fifth} {root} . {root} {fifth} .", BASS, 0.15)
        for voice in voices.split():
            horn = hold(pitch(voice), 0.34, 0.03, 0.2, harmonics=7, dullness=1.2)
            for place in (0, 3, 6):
                song.add(horn, (bar * 8 + place) * song.eighth, 0.07, -0.2)
            song.notes(bar, f". . {voice} . {voice} . . {voice}", KEYS, 0.06, pan=0.3)
        song.notes(bar, melody, BELL, 0.2, pan=0.15)
        song.brush(bar, "6.9.6.9.", 0.45)
        song.drum(bar, (0, 1, 2, 3), 0.17)
    return song.room(0.14, 1.3)


def sea(tempo, lead, tune):
    """A calypso: a bar for each chord and line of the tune."""
    song = Song(tempo, len(tune))
    chords = {"C": "C3 G2 E4 G4 C5", "F": "F2 C3 F4 A4 C5", "G": "G2 D3 D4 G4 B4", "Am": "A2 E3 E4 A4 C5"}
    for bar, (chord, melody) in enumerate(tune):
        root, fifth, *voices = chords[chord].split()
        song.notes(bar, f"{root} . . {fifth} . . {root} .", BASS, 0.2)
        for voice in voices:
            song.notes(bar, f". {voice} . {voice} . {voice} {voice} .", HARP, 0.08, pan=-0.3)
        song.notes(bar, melody, lead, 0.32, pan=0.2)
        song.pad(bar, " ".join(voices), 0.012)
        song.brush(bar, "5.35.353", 0.7)
    return song.room(0.2, 1.6)


def lagoon():
    call = (("C", "E5 . G5 E5 . C5 . D5"), ("F", "C5 . A4 . . . C5 ."), ("G", "D5 . B4 D5 . G5 . F5"))
    bridge = (("F", "A5 . . F5 . . A5 ."), ("C", "G5 . . E5 . . G5 ."), ("G", "F5 . D5 B4 . D5 . F5"), ("C", "E5 . C5 . . . . ."))
    return sea(112, MALLET, (*call, ("C", "E5 . . . . . G4 ."), *call, ("C", "C5 . . . . . . ."), *bridge, *bridge))


def deep():
    call = (("Am", "A4 . . C5 . . E5 ."), ("F", "F5 . . E5 . . C5 ."), ("C", "E5 . . G5 . . E5 ."))
    bridge = (("F", "A5 . . . G5 . F5 ."), ("G", "G5 . . D5 . . B4 ."), ("Am", "C5 . E5 . A5 . . ."), ("G", "B4 . . . . . . ."))
    return sea(96, VIBES, (*call, ("G", "D5 . . . . . . ."), *call, ("G", "D5 . . B4 . . G4 ."), *bridge))
