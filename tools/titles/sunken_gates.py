"""Gates let the player choose a pearl for his free spins, and columns of gold behind the reels bring prizes."""
import random

from dealing import Board, free_games, offer, result
from dealing.gold_reels import TWENTY_LINES, add_golden_prizes, add_nudged, gilded

RULES = {"Rules/wild": "W", "Rules/gates": "S", "Rules/gold_columns": "games/sunken_gates/column"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
PAYS = {"A1": (3, 14, 110), "A2": (2.4, 10, 70), "A3": (2, 8, 45), "A4": (1.6, 6.5, 35), "A5": (1.4, 5, 25)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:3], (0.6, 2.2, 9)) | dict.fromkeys(LOW[3:], (0.45, 1.6, 6)), TWENTY_LINES, rows=4, wild="W W2 W3 W5")
PEARLS = {1: (12, 2), 2: (8, 3), 3: (5, 5)}  # free games, and by how much their wilds multiply


def turn(**how):
    how.setdefault("wild", random.choice(["W", ""]))
    return BOARD.spin(HIGH + LOW * 2, **how)


def column(reel, name="W"):
    return [(reel, row, name) for row in range(BOARD.rows)]


def free_game(by):
    """Wilds multiply the lines that they are in. A column of them becomes one."""
    wild = f"W{by}"
    full = random.randrange(1, 4) if random.random() < 0.2 else None
    wins = True if by == 5 or random.random() < 0.7 else None  # of five games, each wins
    spin = gilded(BOARD.spin(random.sample(HIGH + LOW * 2, 12), put=column(full, wild) if full else (), wild=wild, wins=wins))
    touched = lambda line: any(spin.cells[reel][row] == wild for reel, row in line.cells)
    spin.bets = sum(line.bets * (by if touched(line) else 1) for line in spin.lines)
    if full:
        spin.more["merge_symbols"] = [{wild: [[full, row] for row in range(BOARD.rows)]}]
    return result(spin, ends=False)


def deal(deals):
    deals.plain(lambda **how: gilded(turn(**how)), near=lambda: gilded(turn(put=BOARD.anywhere("S", 0, 1), wins=False)))
    add_golden_prizes(deals, turn)
    add_nudged(deals, turn, column)

    games = {pearl: deals.spins(f"pearl {pearl}", lambda: free_game(by), 14 / times) for pearl, (times, by) in PEARLS.items()}

    def table(name, again=None):
        deals.choice(name, {
            pearl: ({"freespins": times, "free_mode": pearl}, {"run": free_games(times, games[pearl], {"free_mode": pearl}, again=again)})
            for pearl, (times, by) in PEARLS.items()
        })

    def gates(name):
        def make():
            spin = gilded(turn(put=BOARD.anywhere("S", *range(random.choice((3, 3, 4)))), wins=False, wild=""))
            return offer(spin, name)

        return deals.many(make)

    table("pearls")
    table("pearls_again", again="pearls")
    deals.add("free", gates("pearls"), every=130, killed=3)
    deals.add("again", gates("pearls_again"), every=600, killed=1)
