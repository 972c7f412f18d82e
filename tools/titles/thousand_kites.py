"""Free games on two to four boards, with wilds that stand in the last columns of each: letters bring them."""
import random

from dealing import Board, event, result
from dealing.features import free_feature

RULES = {"Rules/swallow": "W", "Rules/spools": "S", "Rules/red_letters": "R"}

HIGH, LOW = ["A1", "A2", "A3", "A4"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (3, 14, 80), "A2": (2.5, 10, 50), "A3": (2, 7, 35), "A4": (1.5, 6, 25)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.8, 2.5, 10)) | dict.fromkeys(LOW[2:], (0.5, 1.5, 6)))
ROWS = range(BOARD.rows)
GROUPS = 4


def together(spins):
    """One spin of all boards, whose reels are counted through. Those that aren't seen lie as they like."""
    first, *others = spins
    for group, spin in enumerate(others, 1):
        first.cells += spin.cells
        for line in spin.lines:
            line.cells = [[reel + group * BOARD.reels, row] for reel, row in line.cells]
        first.lines += spin.lines
        first.bets += spin.bets
    first.cells += [[random.choice(LOW) for _ in ROWS] for _ in range(GROUPS * BOARD.reels - len(first.cells))]
    return first


def turn(**how):
    return together([BOARD.spin(HIGH + LOW * 2, **how)])


def boards(letters):
    """How many there are, and how many columns of each are wild."""
    return (2, 0) if letters < 9 else (3, 1) if letters < 14 else (4, 2) if letters < 30 else (4, 3)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))

    def free(letters, most, scatters):
        state = {"red_envelopes": letters}

        def game(n):
            groups, wilds = boards(state["red_envelopes"])
            standing = [(reel, row, "W") for reel in range(BOARD.reels - wilds, BOARD.reels) for row in ROWS]
            names = HIGH + LOW * (2 + 2 * wilds)
            spin = together([BOARD.spin(names, put=standing, wild="") for _ in range(groups)])
            free_cells = [
                (reel, row)
                for reel in range(groups * BOARD.reels)
                for row in ROWS
                if reel % BOARD.reels < BOARD.reels - wilds and not any([reel, row] in line.cells for line in spin.lines)
            ]
            found = random.sample(free_cells, min(len(free_cells), random.randrange(most + 1)))
            for reel, row in found:
                spin.cells[reel][row] = "R"
            state["red_envelopes"] += len(found)
            return result(spin, *[event("red_packet", positions=found)] * bool(found), ends=False)

        spin = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))) if scatters else (), wins=False)
        begin = {"scatters": spin.find("S")} if scatters else {}
        return free_feature(spin, 10, game, state, **begin)

    deals.add("free", deals.many(lambda: free(0, 4, True), bets=60), every=200, killed=True)
    deals.add("lucky", deals.many(lambda: free(12, 6, False), bets=150), every=1000)
