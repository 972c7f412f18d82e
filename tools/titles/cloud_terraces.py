"""Free spins in heaven and on earth, each kind saved for itself; a pick between the two, and a wheel of numbers."""
import random

from dealing import BET, Board, event, result, run
from sounds.music import Song
from sounds.synth import BASS, HARP, MALLET, VIBES

RULES = {"Rules/wild": "W", "Rules/terraces_heaven": "S1", "Rules/terraces_earth": "S2", "Rules/terraces_pick": "games/cloud_terraces/half1"}


def harvest():
    """On the land: wooden bars and a plucked string go from terrace to terrace, always on the same five notes."""
    song = Song(104, 8)
    tune = (
        ("C2 G2", "G4 . A4 . C5 . . D5"),
        ("A2 E3", "E5 . D5 C5 A4 . . ."),
        ("F2 C3", "C5 . D5 . E5 . G5 ."),
        ("G2 D3", "D5 . . . . . G4 A4"),
        ("C2 G2", "C5 . . E5 . . G5 ."),
        ("A2 E3", "A5 . G5 E5 . . D5 ."),
        ("D3 A2", "E5 . D5 . C5 . A4 ."),
        ("G2 D3", "G4 . . . D5 . . ."),
    )
    for bar, (bass, melody) in enumerate(tune):
        root, fifth = bass.split()
        song.notes(bar, f"{root} . . {fifth} . . {root} .", BASS, 0.18)
        song.notes(bar, "C4 G4 E4 G4 C4 A4 E4 G4" if bar % 2 else "C4 E4 G4 E4 D4 G4 A4 G4", MALLET, 0.14, pan=-0.35)
        song.notes(bar, melody, HARP, 0.3, pan=0.15)
        song.notes(bar, ". . . . . . C6 ." if bar % 2 else ". . . . G5 . . .", VIBES, 0.07, pan=0.45)
        song.brush(bar, "6..46.4.", 0.5)
        song.drum(bar, (0, 1.5, 2), 0.16)
    return song.room(0.16, 1.3)


SOUNDS = {"harvest": harvest}


def tell(spin):
    """Wins are an event of their own, with the reels that cards cover."""
    cards = getattr(spin, "cards", {})
    told = event("lines", lines=[line.cells for line in spin.lines], slots_win=spin.win, **cards)
    return [event("spin", result=spin.cells)] + [told] * bool(spin.lines or cards)


HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (4.4, 18, 110), "A2": (3.4, 13, 72), "A3": (2.6, 10, 48), "A4": (2.1, 7.5, 34), "A5": (1.7, 5.8, 26)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.8, 2.9, 11)) | dict.fromkeys(LOW[2:], (0.5, 1.7, 6.5)), tells=tell)
TIMES = {1: 8, 2: 5}  # free spins that three scatters bring, by the mode
NUMBERS = {2: 30, 3: 25, 5: 20, 8: 12, 10: 8, 20: 4, 50: 1}  # of the special reel, and how often each comes


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def scattered(*modes, free=0):
    """A spin with three scatters of each of these kinds, and what these bring. In a free game, no wins."""
    put = []
    for mode in modes:
        rows = random.sample(range(3), 3)
        reels = sorted(random.sample(range(5), 3))
        put += [(reel, (rows[0] + 1) % 3 if (reel, rows[0]) in [each[:2] for each in put] else rows[0], f"S{mode}") for reel in reels]
    spin = turn(put=put, wins=False, wild="")
    return spin, [event("freespin_add", free_mode=mode, times=TIMES[mode], feature_pos=spin.find(f"S{mode}")) for mode in modes]


def covered(mode):
    """A free game: cards cover one or two reels in heaven, and up to three on earth."""
    reels = sorted(random.sample((1, 2, 3, 4), random.choice((1, 1, 1, 2) if mode == 1 else (2, 2, 2, 3))))
    spin = BOARD.spin(HIGH + LOW * 3, put=[(reel, row, "W") for reel in reels for row in range(3)], wild="")
    for reel in reels:
        spin.cells[reel] = random.sample([f"S{mode}", random.choice(LOW), random.choice(HIGH)], 3)
    spin.cards = {"current_mode": mode, "scatter_reels": reels}
    return spin


def free(*modes, more=0):
    """A run. In the second free game, `more` is the kind of which others come."""
    spin, adds = scattered(*modes)
    banks = [TIMES[mode] * (mode in modes) for mode in (1, 2)]
    mode = modes[0]
    told = lambda played: {"freespins": sum(banks), "free_played": played, "free_mode": mode, "heaven_earth_free_spin_times": list(banks)}
    results = [result(spin, *adds, event("freespin_begin", free_mode=mode), game=told(0), ends=False)]
    while any(banks):
        played = len(results)
        banks[mode - 1] -= 1
        spin, events = scattered(more) if more and played == 2 else (covered(mode), [])
        if events:
            banks[more - 1] += TIMES[more]
        if not any(banks):
            events = [event("freespin_end", total_win=0)]
        elif not banks[mode - 1]:
            mode = 3 - mode
            events = events + [event("feature_freespin_end", free_mode=mode, total_win=0)]
        results.append(result(spin, *events, game=told(played) if any(banks) else None, ends=not any(banks)))
    return run(results)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere(random.choice(("S1", "S2")), *random.sample(range(5), 2)), wins=False, wild=""))
    deals.add("heaven", deals.many(lambda: free(1), bets=18), every=150, killed=True)
    deals.add("earth", deals.many(lambda: free(2), bets=42), every=500)
    deals.add("both", deals.many(lambda: free(1, 2), bets=70), every=2500)
    deals.add("more", deals.many(lambda: free(1, more=random.choice((1, 2))), bets=45), every=900)

    def pick():
        choice = random.choice(([3, 12, 6], [5, 20, 8], [6, 25, 10]))
        won = random.randrange(3)
        return result(turn(wins=False), event("bonus_game", choice=[each * BET for each in choice], result=won), bonus=choice[won] * BET)

    deals.add("pick", deals.many(pick), every=130)

    def special():
        number = random.choices(list(NUMBERS), list(NUMBERS.values()))[0]
        return result(turn(wins=False), event("special_bonus_game", bet=BET, result=number, win=number * BET), bonus=number * BET)

    deals.add("numbers", deals.many(special, bets=6), every=150)
