"""A beer garden. The host pours beer over whole reels, glasses that touch clink, and plum beer stays through the free games."""
import random

from dealing import BET, Board, event, free_games, result, run
from sounds.music import Song
from sounds.synth import BASS, BELL, MALLET, Track, hiss, hold, pitch, sweep

RULES = {"Rules/beer": "W", "Rules/glasses": "S&P", "Rules/plum": "H", "Rules/kegs": "F"}


def reeds(song, bar, text, loudness, pan=0.0):
    """An accordion, in eighths: "." holds the note before it, and "-" ends it."""
    names = text.split()
    for place, name in enumerate(names):
        if name not in ".-":
            held = next((at for at, other in enumerate(names[place + 1 :], 1) if other != "."), len(names) - place)
            tone = hold(pitch(name), held * song.eighth * 0.94, 0.025, 0.05, harmonics=7, dullness=1.2, wobble=0.0028)
            song.add(tone, (bar * 8 + place) * song.eighth, loudness, pan)


def band(tempo, tune, bells=0.0):
    """A tuba, an accordion on the off-beats, and another one that has the tune."""
    song = Song(tempo, len(tune))
    for bar, (bass, chord, melody) in enumerate(tune):
        root, fifth = bass.split()
        for place, name in ((0, root), (4, fifth)):
            song.add(hold(pitch(name), song.eighth * 2.4, 0.03, 0.12, harmonics=4, dullness=1.4), (bar * 8 + place) * song.eighth, 0.2, -0.15)
        song.notes(bar, f"{root} . . . {fifth} . . .", BASS, 0.12)
        for name in chord.split():
            reeds(song, bar, f"- - {name} - - - {name} -", 0.035, -0.35)
        reeds(song, bar, melody, 0.1, 0.2)
        if bells:
            song.notes(bar, " ".join(name if name in ".-" else name[:-1] + str(int(name[-1]) + 1) for name in melody.replace("-", ".").split()), BELL, bells, 0.4)
        song.brush(bar, "..6...7.", 0.5)
        song.drum(bar, (0, 2), 0.22)
    return song.room(0.12, 1.0)


def garden():
    tune = (
        ("C2 G2", "E4 G4 C5", "G4 . C5 . E5 . D5 C5"),
        ("C2 G2", "E4 G4 C5", "E5 . . . C5 . - -"),
        ("G2 D2", "F4 G4 B4", "F5 . E5 . D5 . B4 ."),
        ("C2 G2", "E4 G4 C5", "C5 . . . G4 . - -"),
        ("F2 C3", "F4 A4 C5", "A4 . C5 . F5 . E5 D5"),
        ("C2 G2", "E4 G4 C5", "E5 . . . G5 . E5 ."),
        ("G2 D2", "F4 G4 B4", "D5 . F5 . E5 . D5 ."),
        ("C2 G2", "E4 G4 C5", "C5 . . . . . - -"),
    )
    return band(108, tune)


def evening():
    """Faster, and everybody sings along."""
    tune = (
        ("C2 G2", "E4 G4 C5", "E5 E5 E5 . G5 . E5 ."),
        ("F2 C3", "F4 A4 C5", "F5 F5 F5 . A5 . F5 ."),
        ("G2 D2", "F4 G4 B4", "D5 E5 F5 . G5 . F5 ."),
        ("C2 G2", "E4 G4 C5", "E5 . D5 . C5 . G4 ."),
        ("C2 G2", "E4 G4 C5", "E5 E5 E5 . G5 . C6 ."),
        ("F2 C3", "F4 A4 C5", "A5 . G5 . F5 . A5 ."),
        ("G2 D2", "F4 G4 B4", "G5 . F5 E5 D5 . B4 ."),
        ("C2 G2", "E4 G4 C5", "C5 . E5 . C5 . - -"),
    )
    return band(138, tune, bells=0.1)


def spoons():
    """While the reels turn."""
    song = Song(216, 1)
    for place, accent in enumerate("95796857"):
        song.add(hiss(song.chance, 0.03, 1800, 5200), place * song.eighth, int(accent) / 12, 0.3 * (-1) ** place)
        song.strike("C7" if place % 2 else "G6", place * song.eighth, MALLET, int(accent) / 90)
    return song


def clink():
    track = Track(1.1)
    for at, name, loudness in ((0, "E7", 0.4), (0.012, "B6", 0.3), (0.07, "G7", 0.12)):
        track.strike(name, at, BELL, loudness)
    track.add(hiss(track.chance, 0.015, 3000, 9000), 0, 0.3)
    return track.room(0.12, 0.7)


def pour():
    """It rises in the glass, and gurgles higher and higher."""
    track = Track(1.7)
    for part in range(14):
        track.add(hiss(track.chance, 0.3, 500 + part * 60, 2600 + part * 180, fall=2), part * 0.08, 0.16)
    for part in range(22):
        low = 260 + part * 22 + track.chance.uniform(-40, 40)
        track.add(sweep(low, low * 1.7, 0.09), part * 0.055 + track.chance.uniform(0, 0.02), 0.16, track.chance.uniform(-0.3, 0.3))
    track.add(hiss(track.chance, 0.5, 4000, 9000, fall=2), 1.15, 0.1)
    return track


SOUNDS = {"garden": garden, "evening": evening, "spoons": spoons, "clink": clink, "pour": pour}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (2, 7, 30, 180), "A2": (1.6, 5, 20, 110), "A3": (1.4, 4.5, 15, 75), "A4": (1.2, 4, 12, 50), "A5": (1, 3, 10, 40)}
PAYS |= dict.fromkeys(LOW[:2], (0.6, 1.5, 5, 18)) | dict.fromkeys(LOW[2:], (0.4, 1, 3, 12))
LINES = """111111 000000 222222 012210 210012 001100 221122 122221 100001 110011
112211 011110 211112 010101 212121 101010 121212 001122 221100 102201"""
FREE_GAMES = {4: 8, 5: 12, 6: 20}  # by the glasses that clink


def told(spin):
    """The machine takes the members in their order: what it expects it has to know before the result."""
    head = {"expect_reels": spin.more.pop("expect_reels")} if "expect_reels" in spin.more else {}
    lines = [line.cells for line in spin.lines]
    return [event("spin", **head, result=spin.cells, **spin.more, lines=lines, win=spin.win, last_win=spin.win)]


BOARD = Board(PAYS, LINES, reels=6, wild="W P H D", tall={"S&P": 2, "P": 2, "D": 3}, tells=told)


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def glasses(count):
    """Side by side from the first reel on, each touching the one before it: (reel, row). The next reel has none."""
    rows = [random.randrange(3)]
    while len(rows) < count:
        rows.append(random.choice([row for row in range(3) if abs(row - rows[-1]) < 2]))
    return list(enumerate(rows))


def clinking(count, **how):
    """From the third glass on, the player waits for the next one."""
    spin = turn(put=[(*cell, "S&P") for cell in glasses(count)], wins=False, wild="", **how)
    if count > 2:
        spin.more["expect_reels"] = list(range(3, min(count, 5) + 1))
    return spin


def covered(cells, under, **more):
    """What a spin wins with these wilds, and what lies there before they come."""
    spin = turn(put=cells, wild="", wins=True)
    before = turn(wins=False)
    spin.cells = [[before.cells[reel][row] if under(reel, row) else name for row, name in enumerate(column)] for reel, column in enumerate(spin.cells)]
    spin.more = more
    return run(result(spin))


def poured(count):
    reels = sorted(random.sample(range(1, 6), count))
    return covered([(reel, 0, "D") for reel in reels], lambda reel, row: reel in reels, wild_reels=reels)


def thrown():
    cells = random.sample([(reel, row) for reel in range(1, 6) for row in range(3)], random.choice((2, 3, 3, 4)))
    return covered([(*cell, "W") for cell in cells], lambda reel, row: (reel, row) in cells, wild_stickys=sorted(cells))


def so_far(made):
    """Each spin of a bet tells what all of them have won."""
    won = 0
    for each in made["run"]:
        spin = each["events"][0]
        spin["last_win"] = won + spin["win"]
        won += each["win"]
    return made


def plum(cells):
    """The names for `put`: one that reaches the upper edge is a small glass."""
    return [(reel, row, "H" if row == 2 else "P") for reel, row in cells]


def evening_of(first, times, cells, more=False, before=(), **how):
    """Free games in which the plum beer stays where it is; perhaps another round comes."""
    state = {"purple_stickys": [list(cell) for cell in cells]}

    def game(n):
        spin = turn(put=plum(state["purple_stickys"]), wild="")
        if not (more and n == 3):
            return spin
        free = [cell for cell in ([reel, random.randrange(2)] for reel in range(2, 6)) if cell[0] not in [reel for reel, row in state["purple_stickys"]]]
        new = [random.choice(free)]
        state["purple_stickys"] = state["purple_stickys"] + new
        return result(spin, event("more_freespin", times=4, count=4, purple_stickys=new), ends=False)

    begin = event("freespin_begin", times=times, scatters=first.find("S&P"), purple_stickys=state["purple_stickys"])
    begun = result(first, *before, begin, game={"freespins": times, **state}, ends=False, **how)
    begun["events"].sort(key=lambda each: each["type"] == "freespin_begin")  # after the prizes, and the score
    return so_far(run(begun, free_games(times, game, state)))


def free(more=False):
    count = random.choice((4, 4, 4, 4, 5, 5, 6))
    first = clinking(count)
    return evening_of(first, FREE_GAMES[count], random.sample([tuple(cell) for cell in first.find("S&P") if cell[0]], 2), more)


def wheel():
    """The last of its prizes may be free games, with plum beer for them."""
    spin = turn(put=BOARD.anywhere("F", *sorted(random.sample(range(6), 3))), wins=False, wild="")
    rounds = [{"result": name, "count": bets * BET} for name, bets in random.choices((("A1_additional", 2), ("A1_additional", 3), ("A7_additional", 8), ("A7_additional", 12)), k=random.choice((1, 2, 2)))]
    won = sum(each["count"] for each in rounds)
    if random.random() < 0.6:
        return run(result(spin, event("wheel_game", rounds=rounds), bonus=won))
    cells = [(reel, random.randrange(2)) for reel in random.sample(range(1, 6), 2)]
    rounds += [{"result": "more_wilds", "count": 2}, {"result": "more_freespin", "count": 5}]
    return evening_of(spin, 5, cells, before=[event("wheel_game", rounds=rounds)], bonus=won)


def deal(deals):
    deals.plain(turn, near=lambda: clinking(random.choice((2, 2, 3))))
    deals.add("pour", deals.many(lambda: poured(random.choice((1, 1, 2))), bets=4), every=40)
    deals.add("flood", deals.many(lambda: poured(random.choice((3, 4))), bets=25), every=900)
    deals.add("mats", deals.many(thrown, bets=3), every=45)
    deals.add("free", deals.many(free, bets=28), every=170, killed=True)
    deals.add("more", deals.many(lambda: free(True), bets=45), every=900)
    deals.add("wheel", deals.many(wheel, bets=14), every=150)
