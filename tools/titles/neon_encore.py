"""A bar with live music. Its reels change places: plain ones, the bars of an equalizer, and those where hearts open locks."""
import random

from dealing import BET, TEN_LINES, Board, event, free_games, result, run
from sounds.music import Song
from sounds.synth import BASS, BELL, KEYS, VIBES

RULES = {"Rules/wild": "W", "Rules/shows": "S", "Rules/equalizer": "games/neon_encore/cell", "Rules/hearts": "games/neon_encore/symbols/heart"}


def evening():
    """A trio that plays for itself, late at night."""
    song = Song(88, 8)
    tune = (
        ("C2 G2", "E4 G4 B4", ". . B4 . . A4 G4 ."),
        ("A2 E3", "G4 C5 E5", "E5 . . . . . . ."),
        ("D2 A2", "F4 A4 C5", ". . C5 . . D5 A4 ."),
        ("G2 D3", "F4 B4 E5", "B4 . . . . . . ."),
        ("E2 B2", "G4 B4 D5", ". . D5 . E5 . B4 ."),
        ("A2 E3", "G4 Db5 E5", "Db5 . . . . . . ."),
        ("D2 A2", "F4 A4 E5", ". . E5 . . D5 . C5"),
        ("G2 D3", "F4 A4 B4", "A4 . . G4 . . . ."),
    )
    for bar, (bass, voices, melody) in enumerate(tune):
        (root, fifth), (a, b, c) = bass.split(), voices.split()
        song.notes(bar, f"{root} . {fifth} . {root} . {fifth} {root}", BASS, 0.19)
        for voice in (a, b, c):
            song.notes(bar, f". . . {voice} . . {voice} .", KEYS, 0.07, pan=-0.3)
        song.notes(bar, melody, VIBES, 0.26, pan=0.2)
        song.brush(bar, "3.6.3.65", 0.4)
    return song.room(0.2, 1.4)


def equalizer():
    """Loud and fast, with something going on in each band."""
    song = Song(126, 4)
    for bar, (low, a, b, c) in enumerate((("C2", "C4", "G4", "C5"), ("A2", "C4", "E4", "A4"), ("F2", "C4", "F4", "A4"), ("G2", "D4", "G4", "B4"))):
        song.drum(bar, (0, 1, 2, 3), 0.55)
        song.notes(bar, f". {low} {low} . {low} . {low} {low}", BASS, 0.34)
        song.notes(bar, f"{a} {c} {b} {c} {a} {c} {b} {a}", KEYS, 0.24, pan=-0.25)
        song.notes(bar, ("C6 . E6 C6 . . E6 .", "E6 . . E6 . C6 . .", "C6 . F6 . . F6 C6 .", "D6 . . F6 . D6 F6 .")[bar], BELL, 0.3, pan=0.25)
        song.brush(bar, ".7.7.7.8", 0.7)
    return song.room(0.1, 0.8)


SOUNDS = {"bar": evening, "equalizer": equalizer}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (1.5, 6, 40), "A2": (3, 12, 70), "A3": (2.5, 9, 50), "A4": (2, 7, 32)}
PAYS |= dict.fromkeys(LOW[:2], (0.8, 2.6, 10)) | dict.fromkeys(LOW[2:], (0.5, 1.5, 6))
BOARD = Board(PAYS, tall={"A1": 3})
HEARTS = Board(PAYS, TEN_LINES + " 33333 23332 32223 12321 33233", rows=4)
BARS = Board(PAYS, TEN_LINES + " 33333 44444 55555 34543 43234 54345 23432 32123", rows=6, tall={"A1": 3})


def turn(**how):
    return BOARD.spin(HIGH + LOW * 3, **how)


def normal(spin, *more, **how):
    return result(spin, *more, mode="normal", **how)


def again():
    """Two reels turn once more, and then it wins."""
    while True:
        spin, before = turn(wins=True), turn(wins=False)
        reels = random.sample(range(5), 2)
        spin.more["respin"] = [column if reel in reels else [] for reel, column in enumerate(spin.cells)]
        spin.cells = [before.cells[reel] if reel in reels else column for reel, column in enumerate(spin.cells)]
        if not BOARD.winning(spin.cells):
            return run(normal(spin))


def equalized():
    """Lines count as far as the windows of their columns are open."""
    rows = [random.choice((1, 2, 3, 3, 4, 5, 6)) for reel in range(5)]
    spin = BARS.spin(HIGH + LOW)
    times = random.choice((2, 2, 3, 5))
    spin.lines = [line for line in spin.lines if all(row < rows[reel] for reel, row in line.cells)]
    spin.bets = sum(line.bets for line in spin.lines) * times
    spin.more = {"reels_length": rows, "multiplier": times}
    return run(result(spin, mode="equalizer"))


def show(*events, bets=0, **how):
    """Three jukeboxes, and what they begin."""
    spin = turn(put=BOARD.anywhere("S", 0, 2, 4), wins=False)
    spin.more["bonus_pos"] = spin.find("S")
    return normal(spin, *events, bonus=round(bets * BET), **how)


def hearts():
    unlocked = 0

    def game(n):
        nonlocal unlocked
        names = ["H"] * (0 if unlocked == 5 else random.choice((0, 1, 1, 2)))
        more = n == 4 and random.random() < 0.5
        cells = random.sample([(reel, row) for reel in range(5) for row in range(4)], len(names) + 2 * more)
        put = [(*cell, name) for cell, name in zip(cells, names + ["F"] * 2)]
        unlocked = min(5, unlocked + len(names))
        spin = HEARTS.spin(HIGH + LOW * 2, put=put, factor=3 if unlocked == 5 else 1)
        spin.more = {"heart_pos": spin.find("H"), "unlocked": unlocked}
        if more:
            spin.more |= {"add_free_time": 2, "free_pos": spin.find("F")}
        return result(spin, *[event("more_freespin", times=2)] * more, ends=False, mode="heart")

    games = free_games(8, game)
    for each in games:  # the machine tells of more free games itself, and of what they have won
        each["events"] = [event("heart_total_win") if one["type"] == "freespin_end" else one for one in each["events"] if one["type"] != "more_freespin"]
    begin = [event("bonus_game", game_name="heart"), event("freespin_begin", times=8)]
    return run(show(*begin, game={"freespins": 8}, ends=False), games)


def chaser():
    """The board's credits rise from round to round."""
    rounds = random.choice((1, 2, 2, 3))
    first = [random.choice((0.5, 1, 1, 1.5, 2, 3)) for cell in range(8)]
    bets = [[credit * (1 + at) for credit in first] for at in range(rounds)]
    cells = [random.randrange(8) for each in bets]
    won = sum(credits[cell] for credits, cell in zip(bets, cells))
    config = [[round(credit * BET) for credit in credits] for credits in bets]
    return show(event("chaser_bonus", credits_config=config, result=[f"credit_{cell}" for cell in cells]), bets=won)


def prizes():
    bets = random.sample((2, 3, 4, 5, 6, 8, 10, 15, 25, 50), 10)
    won = random.choices(range(10), [1 / each for each in bets])[0]
    told = event("bonus_game", game_name="chaser_prizes", credits=[each * BET for each in bets], result=won, win=bets[won] * BET)
    return show(told, bets=bets[won])


def wheel():
    bets = [random.choice((1, 1, 2, 2, 3, 5, 8)) for cell in range(8)]
    cells = [event("credit", bg=("plain", "cool")[at % 2], credit=each * BET) for at, each in enumerate(bets)]
    cells[3:3] = [event("add_spins", bg="plus", add_spins=2)]
    cells[7:7] = [event("collect_back", bg="back")]
    left, rounds, won = 3, [], 0
    while left:
        at = random.randrange(len(cells))
        kind = cells[at]["type"]
        if kind == "add_spins" and len(rounds) > 4:
            continue
        amount = {"credit": 0, "add_spins": 2, "collect_back": 3}[kind]
        left += (amount if kind == "add_spins" else 0) - 1
        won += sum(cells[at - back].get("credit", 0) for back in range(1, amount + 1)) if kind == "collect_back" else cells[at].get("credit", 0)
        rounds.append(event(kind, index=at, result=amount))
    return show(event("bonus_game", game_name="wheel", initial=cells, start={"index": 0}, rounds=rounds, win=won), bets=won / BET)


def bottles():
    """The third red one that the player opens himself is the last."""
    rounds, times, reds, extra, won = [], [], 0, 0, 0
    while reds < 3 and len(rounds) < 12:
        kind = random.choice(("normal", "normal", "normal", "red", "red", "green", "special"))
        if kind == "special" and (extra or len(rounds) > 8):
            continue
        if kind == "green":
            times.append(times[-1] + 1 if times else 2)
        reds += kind == "red" and not extra
        extra = 2 if kind == "special" else max(0, extra - 1)
        credit = random.choice((0.2, 0.4, 0.5, 0.8, 1))
        won += round(credit * BET) * (times[-1] if times else 1)
        rounds.append({"bottle_type": kind, "credit": round(credit * BET)})
    return show(event("bonus_game", game_name="bottle", rounds=rounds, config=times, win=won), bets=won / BET)


def deal(deals):
    deals.plain(lambda **how: normal(turn(**how)), near=lambda: normal(turn(put=BOARD.anywhere("S", 0, 2), wins=False)))
    deals.add("again", deals.many(again, bets=2.5), every=40)
    deals.add("equalizer", deals.many(equalized, bets=3.5), every=25)
    deals.add("hearts", deals.many(hearts, bets=20), every=200, killed=True)
    deals.add("chaser", deals.many(chaser, bets=5), every=140)
    deals.add("prizes", deals.many(prizes, bets=6), every=180)
    deals.add("wheel", deals.many(wheel, bets=10), every=240)
    deals.add("bottles", deals.many(bottles, bets=8), every=200)
