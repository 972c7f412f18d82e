"""Seven kings to choose from, for free games on four rows: many, or few with a high multiplier."""
import random

from dealing import TEN_LINES, Board, event, free_games, offer, run
from dealing.features import spin_to_boost, with_boost
from sounds.music import Song
from sounds.synth import HARP, KEYS, hold, pitch

RULES = {"Rules/crown_wild": "W", "Rules/kings": "S", "Rules/fourth_row": "games/royal_choice/symbols/king1"}


def court():
    """A gavotte on plucked strings. Horns greet the first bar of each half."""
    song = Song(112, 8)
    tune = (
        ("C3 E3 G3", "G5 . E5 . C5 D5 E5 F5"),
        ("G2 D3 B3", "G5 . . . G5 . . ."),
        ("A2 E3 C4", "A5 . F5 . C5 D5 E5 F5"),
        ("F2 C3 A3", "E5 . D5 . C5 . . ."),
        ("C3 E3 G3", "E5 F5 G5 . C6 . B5 ."),
        ("A2 E3 C4", "A5 . G5 . E5 . . ."),
        ("D3 F3 A3", "F5 E5 D5 . A5 . F5 ."),
        ("G2 D3 B3", "D5 . E5 . D5 . G4 ."),
    )
    for bar, (chord, melody) in enumerate(tune):
        a, b, c = chord.split()
        song.notes(bar, f"{a} . {b} . {c} . {b} .", HARP, 0.22, pan=-0.25)
        song.notes(bar, f". . {c} . . . {c} .", KEYS, 0.07, pan=0.35)
        song.notes(bar, melody, HARP, 0.26, pan=0.15)
        song.drum(bar, (0, 2, 3) if bar % 4 == 3 else (0, 2), 0.13)
        if bar % 4 == 0:
            for place, name in ((0, "C4"), (0, "G4"), (3, "E4"), (4, "G4"), (4, "C5")):
                horn = hold(pitch(name), 0.5, 0.04, 0.25, harmonics=7, dullness=1.3)
                song.add(horn, (bar * 8 + place) * song.eighth, 0.05, -0.1)
    return song.room(0.18, 1.7)


SOUNDS = {"court": court}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
PAYS = {"A1": (4.5, 20, 130), "A2": (3.5, 14, 70), "A3": (2.5, 10, 50), "A4": (2, 8, 35), "A5": (1.6, 6, 25)}
PAYS |= dict.fromkeys(LOW[:3], (0.8, 3, 12)) | dict.fromkeys(LOW[3:], (0.4, 1.5, 6))
BOARD = Board(PAYS)  # its fourth row lies above the window
FREE_BOARD = Board(PAYS, TEN_LINES + " 33333 32123 23332 12321 32223 23232", rows=4)

TIMES, BOOSTS = [20, 15, 12, 10, 8, 6], [2, 3, 4, 5, 6, 8]  # of each king, and by "times_group" and "boosts_group"
STRANGERS = [(2, 4), (0, 1), (5, 5), (3, 5)]


def turn(**how):
    return BOARD.spin(HIGH + LOW, rows=4, **how)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 2), wins=False))

    def king(times, boost):
        """His spins. Their number is a multiple of that of his games, so that the amounts can come to just that."""
        count = TIMES[times] * -(-30 // TIMES[times])
        boosted = lambda: with_boost(spin_to_boost(FREE_BOARD, HIGH + LOW, TIMES[times], calm=8), BOOSTS[boost])
        return deals.spins(f"king {times} {boost}", boosted, 24 / TIMES[times], count)

    spins = {each: king(*each) for each in [(group, group) for group in range(6)] + STRANGERS}

    def table(name, stranger, again=None):
        modes = {}
        for mode, each in enumerate([(group, group) for group in range(6)] + [stranger], 1):
            state, times = {"free_mode": mode}, TIMES[each[0]]
            games = free_games(times, spins[each], state, again=again and "kings_again")
            games[-1]["events"][-1] |= again or {}
            modes[mode] = {"freespins": times, **state}, run(games)
        deals.choice(name, modes)

    def told(stranger):
        """What he gets from the stranger, and what that one would have had."""
        return {"mystery_choice": [dict(zip(("times_group", "boosts_group"), each)) for each in (stranger, random.choice(STRANGERS))]}

    def offers(table, stranger):
        def make():
            put = BOARD.anywhere("S", *random.sample(range(5), 3))
            spin = turn(put=put, wins=False, wild="")
            return offer(spin, table, begin=event("freespin_begin", scatters=spin.find("S"), **told(stranger)))

        return deals.many(make)

    for number, stranger in enumerate(STRANGERS):
        table(f"kings_{number}" if number else "kings_again", stranger)
    table("kings_twice", STRANGERS[1], again=told(STRANGERS[0]))
    for number, name in ((1, "free"), (2, "few"), (3, "rich")):
        deals.add(name, offers(f"kings_{number}", STRANGERS[number]), every=540, killed=2 * number)
    deals.add("again", offers("kings_twice", STRANGERS[1]), every=1500, killed=7)
