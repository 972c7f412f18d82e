"""A mill wheel decides what three scatters bring: free games, some with wilds that multiply, or a jackpot."""
from dealing import BET, Board, event, result
from dealing.features import free_feature

RULES = {"Rules/wild": "W", "Rules/mill": "S", "Rules/diamonds": "W3", "Rules/feathers": "F"}

NAMES = ["A1", "A2", "A3", "A4"] + ["B1", "B2", "B3", "B4"] * 2
BOARD = Board(
    {"A1": (4, 20, 80), "A2": (3, 12, 50), "A3": (2.5, 9, 35), "A4": (2, 7, 25)} | dict.fromkeys(NAMES[4:8], (0.7, 2, 7)),
    wild="W W2 W3",
)
JACKPOT = 50 * BET
CELLS = [
    {"type": "normal_free", "free_times": 5},
    {"type": "diamond_2", "free_times": 5, "multiplier": 2},
    {"type": "normal_free", "free_times": 8},
    {"type": "jackpot", "credits": JACKPOT},
    {"type": "normal_free", "free_times": 4},
    {"type": "diamond_3", "free_times": 5, "multiplier": 3},
]


def turn(**how):
    return BOARD.spin(NAMES, **how)


def scattered():
    return turn(put=BOARD.anywhere("S", 0, 2, 3), wins=False)


def wheel(spin, type, times=0):
    return event("wheel_bonus", bonus_pos=spin.find("S"), initial_config=CELLS, bonus_type=type, bonus_result=times)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))

    def game(n):
        if n != 2:
            return turn(wild="W2")
        feathers = turn(put=[(0, 1, "F"), (2, 0, "F"), (4, 2, "F")], wild="")
        return result(feathers, event("more_freespin", times=2), ends=False)

    def free():
        spin = scattered()
        return free_feature(spin, 4, game, before=[wheel(spin, "normal_free", 4)], scatters=spin.find("S"))

    deals.add("free", deals.many(free, bets=7), every=80, killed=True)

    for by in (2, 3):

        def diamonds():
            spin, state = scattered(), {"multiplier": by}
            games = lambda n: turn(wild=f"W{by}", factor=by)
            return free_feature(spin, 5, games, state, before=[wheel(spin, f"diamond_{by}")], scatters=spin.find("S"), **state)

        deals.add(f"diamond_{by}", deals.many(diamonds, bets=6 * by), every=210)

    def jackpot():
        spin = scattered()
        return result(spin, wheel(spin, "jackpot"), event("jackpot", jackpot_win=JACKPOT), bonus=JACKPOT)

    deals.add("jackpot", deals.many(jackpot), every=630)
