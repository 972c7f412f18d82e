"""Six frogs to choose from: many free games, or few with high multipliers. In the super bonus they get more games."""
import random

from dealing import Board, event, free_games, offer, result, run
from dealing.features import bring_waiting, with_boost
from sounds.music import Song
from sounds.synth import BASS, HARP, MALLET, Track, hiss, sweep

RULES = {"Rules/frog": "W", "Rules/frogs": "S", "Rules/super_frogs": "SS"}


def croak(track, at, low, loudness, pan=0.0):
    """Two syllables, the second of them higher."""
    for syllable, (pulses, height) in enumerate(((7, 1), (10, 1.35))):
        for pulse in range(pulses):
            place = at + syllable * 0.17 + pulse * 0.013
            track.add(sweep(low * height * 1.3, low * height, 0.02), place, loudness, pan)
            track.add(hiss(track.chance, 0.01, 500, 1800), place, loudness * 0.3, pan)


def frog():
    track = Track(0.6)
    croak(track, 0, 210, 0.6)
    return track.room(0.12, 0.4)


def noon():
    """A mallet over the water, and frogs on both sides that answer it."""
    song = Song(94, 8)
    tune = (
        ("C2 G2", "G4 C5 E5", "E5 . . G5 . A5 . ."),
        ("A2 E3", "A4 C5 E5", "G5 . E5 . . . . ."),
        ("F2 C3", "A4 C5 F5", "A5 . . G5 . E5 . ."),
        ("G2 D3", "G4 B4 D5", "D5 . . . . . . ."),
        ("C2 G2", "G4 C5 E5", "E5 . . G5 . C6 . ."),
        ("A2 E3", "A4 C5 E5", "A5 . G5 . . . . ."),
        ("D3 A2", "A4 D5 F5", "F5 . . E5 . D5 . ."),
        ("G2 D3", "G4 B4 D5", "G4 . . . . . . ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        (root, fifth), (a, b, c) = bass.split(), voices.split()
        song.notes(bar, f"{root} . . . {fifth} . . .", BASS, 0.17)
        song.notes(bar, f". . {a} . . {b} {c} .", HARP, 0.13, pan=-0.3)
        song.notes(bar, melody, MALLET, 0.34, pan=0.15)
        song.pad(bar, f"{a} {c}", 0.012)
        song.brush(bar, "..3...3.", 0.5)
        if bar % 2:
            croak(song, (bar * 8 + 4) * song.eighth, 150, 0.14, pan=-0.7)
            croak(song, (bar * 8 + 6) * song.eighth, 205, 0.1, pan=0.7)
    return song.room(0.16, 1.4)


SOUNDS = {"frog": frog, "noon": noon}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (4, 18, 120), "A2": (3, 14, 75), "A3": (2.2, 9, 45), "A4": (1.8, 7.5, 36)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.9, 3, 12)) | dict.fromkeys(LOW[2:], (0.5, 1.6, 8)))

FREE_GAMES = [25, 20, 15, 13, 10]  # by "times_group"
MULTIPLIERS = [2, 3, 4, 6, 8, 12, 20]  # three side by side are a "boosts_group"; that of a frog has its number
MYSTERIES = [(2, 3), (4, 2), (1, 4)]  # (times_group, boosts_group)
MORE, MORE_FOR_OTHERS = 5, 2  # in the super bonus


def turn(put=(), **how):
    return BOARD.spin(HIGH + LOW * 2, put=put, **how)


def leap(by):
    """A free game in which a frog multiplies a small win."""
    while True:
        spin = turn(wild="W")
        if spin.wins_with("W") and spin.bets <= 0.5:
            return with_boost(spin, by)


def leaping(multipliers):
    """A free game. A frog in a line multiplies what the spin wins."""
    if random.random() < 0.12:
        return leap(random.choice(multipliers))
    return result(turn(wild="", wins=random.random() < 0.4), ends=False)


def lotuses(reels=3, golden=False):
    put = BOARD.anywhere("S", *range(reels))
    if golden:
        put[-1] = (*put[-1][:2], "SS")
    return put


def games(state, spins, times, more=None, again=None):
    """The free games of one frog. With `more`, three lotuses in the third of them bring five that wait for the others
    to end. With `again` he may then choose once more."""
    made = free_games(times + 5 * bool(more), spins, state, again=again and "more_frogs")
    if more:
        return bring_waiting(made, 5, BOARD.spin(HIGH + LOW, put=lotuses(), wins=False, wild=""), more)
    if again:
        made[-1]["events"][-1] |= again
    return run(made)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=lotuses(2), wins=False))

    def pool(kind, times, group, bets, first=0):
        """Twice as many as there are games, so that these amounts can come to just that."""
        own = MULTIPLIERS[group + first : group + 3]
        always = [leap(by) for by in own]
        return deals.spins(f"{kind} {times} {group}", lambda: leaping(own), bets / times, 2 * times, always)

    frogs = [(group, group) for group in range(len(FREE_GAMES))]
    normal = {each: pool("frog", FREE_GAMES[each[0]], each[1], 14) for each in frogs + MYSTERIES}
    golden = {each: pool("super", FREE_GAMES[each[0]] + MORE, each[1], 30, first=1) for each in frogs + MYSTERIES}
    waiting = deals.spins("waiting", lambda: BOARD.spin(HIGH + LOW), 0.9, count=20)

    def table(name, mystery, pools, added=0, **how):
        modes = {}
        for mode, (times, group) in enumerate(frogs + [mystery], 1):
            state = {"free_mode": mode} | ({"is_super": True} if added else {})
            count = FREE_GAMES[times] + added
            modes[mode] = {"freespins": count, **state}, games(state, pools[times, group], count, **how)
        deals.choice(name, modes)

    def told(mystery, **more):
        """What he gets from the mystery, and what it would have held."""
        return {"mystery_choice": [dict(zip(("times_group", "boosts_group"), each)) for each in (mystery, random.choice(MYSTERIES))], **more}

    def offers(table, golden=False, **begin):
        def make():
            spin = turn(put=lotuses(random.choice((3, 3, 4)), golden), wins=False, wild="")
            return offer(spin, table, begin=event("freespin_begin", **begin))

        return deals.many(make)

    first, second, third = MYSTERIES
    again = {"bonus_type": "normal", **told(first)}
    table("more_frogs", first, normal)
    table("frogs", second, normal)
    table("frogs_again", first, normal, again=again)
    table("frogs_waiting", third, normal, more=waiting)
    deals.add("free", offers("frogs", bonus_type="normal", **told(second)), every=180, killed=3)
    deals.add("again", offers("frogs_again", bonus_type="normal", **told(first)), every=700, killed=5)
    deals.add("waiting", offers("frogs_waiting", bonus_type="normal", **told(third)), every=400)

    feature = {"times_add": [[MORE, MORE_FOR_OTHERS]] * 6, "boosts_remove": [[frog, 0] for frog in range(6)]}
    table("super_frogs", third, golden, added=MORE)
    deals.add("super", offers("super_frogs", True, bonus_type="super", super_feature=feature, **told(third)), every=500, killed=6)
