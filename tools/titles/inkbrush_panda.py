"""Six reels on which one symbol of the spin comes in high stacks. Seals that fill a reel hide a jackpot."""
import random

from dealing import BET, Board, event, result
from dealing.features import JACKPOTS, free_feature

RULES = {"Rules/ink_panda": "W", "Rules/scrolls": "S", "Rules/panda_seals": "games/inkbrush_panda/symbols/j"}

HIGH, LOW = ["D1", "D2", "D3", "D4", "D5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"D1": (0.6, 2.4, 9, 36), "D2": (0.5, 1.8, 6.5, 26), "D3": (0.4, 1.4, 5, 20), "D4": (0.35, 1.1, 4, 15), "D5": (0.3, 0.9, 3.4, 12)}
PAYS |= dict.fromkeys(LOW[:2], (0.25, 0.7, 2.5, 8)) | dict.fromkeys(LOW[2:], (0.15, 0.5, 1.6, 5))
LINES = """111111 222222 000000 333333 101010 232323 123321 210012 012210 321123
           001100 332233 110011 223322 121212 212121 012321 321012 100001 233332"""


def as_panda_lines(spin):
    """Each line says by what it is multiplied."""
    lines = [{"positions": line.cells, "pays": round(line.bets * BET), "multiplier": getattr(line, "times", 1)} for line in spin.lines]
    return [event("spin", result=spin.cells)] + [event("win_lines", result={"lines": lines})] * bool(lines)


BOARD = Board(PAYS, LINES, reels=6, rows=4, tells=as_panda_lines)


def stacked(put, **how):
    """A Spin, and what it has stacks of: a symbol, and its reels."""
    symbol, reels = random.choice(HIGH), sorted(random.sample(range(6), random.choice((2, 3, 3, 4))))
    stacks = [(reel, lowest + cell, symbol) for reel in reels for lowest in [random.randrange(-2, 3)] for cell in range(4)]
    return BOARD.spin(LOW, put=[each for each in stacks if each[1] in range(BOARD.rows)] + put, **how), symbol, reels


def turn(*events, put=(), wins=None, is_free=False, ends=True, bonus=0, **how):
    while True:  # some stacks can't win, others can't lose
        spin, symbol, reels = stacked(list(put), **how)
        if wins in (None, spin.bets > 0):
            break
    for line in spin.lines if is_free else ():
        if any(spin.cells[reel][row] == "W" for reel, row in line.cells):
            line.times, line.bets = 2, line.bets * 2
    spin.bets = sum(line.bets for line in spin.lines)
    return result(spin, *events, ends=ends, bonus=bonus, stack_symbol=symbol, stack_reels=reels)


def scrolls(count):
    return BOARD.anywhere("S", *sorted(random.sample(range(6), count)))


def cells(put):
    return [[reel, row] for reel, row, _ in put]


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=scrolls(2), wins=False))

    def free(more=None):
        def game(n):
            if n != more:
                return turn(put=BOARD.anywhere("W", *random.sample(range(1, 6), 2)), is_free=True, ends=False, wild="")
            put = scrolls(3)
            return turn(event("more_freespin", times=4, scatters=cells(put)), put=put, ends=False, wins=False)

        put = scrolls(3)
        made = free_feature(BOARD.spin(LOW, put=put, wins=False), 8, game, scatters=cells(put))
        made["run"][0] |= {"stack_symbol": random.choice(HIGH), "stack_reels": [1]}  # which then stops elsewhere
        return made

    deals.add("free", deals.many(free, bets=18), every=130, killed=True)
    deals.add("more", deals.many(lambda: free(3), bets=26), every=600)

    for name, (bets, every) in JACKPOTS.items():

        def pick():
            reel, others = random.randrange(6), [other for other in JACKPOTS if other != name]
            random.shuffle(others)
            told = {"reel": reel, "other_prizes": others, "select_prize": name, "pays": bets * BET}
            jackpot = event("jackpot", result={"select_result": [told], "back_symbol": random.choice(LOW)})
            spin = BOARD.spin(LOW, put=[(reel, row, "J") for row in range(BOARD.rows)], wins=False, wild="")
            return result(spin, jackpot, bonus=bets * BET, stack_symbol="J", stack_reels=[reel])

        deals.add("jackpot" if name == "mini" else f"jackpot_{name}", deals.many(pick), every)
