"""What moon_rabbit and comet_run share: two kinds of free games, and prizes that a star collects."""
import random

from .deals import BET, event, free_games, offer, result

PRIZES = ["S1", "S2", "S5", "S20", "SMINI"]


def deal_stars(deals, board, names, first_mode, killed):
    """first_mode(n) is the spin of a free game of the first kind; in the second a reel is full of wilds. `killed` is the mode for Deals.add."""

    def turn(put=(), **how):
        prizes = [(reel, random.randrange(3), random.choice(PRIZES)) for reel in range(random.randrange(3))]
        return board.spin(names, put=prizes + list(put), **how)

    def stacked(n):
        reel = random.randrange(1, 5)
        spin = board.spin(names, put=[(reel, row, "W") for row in range(3)])
        spin.more["stack_reels"] = [reel]
        return spin

    deals.plain(turn, near=lambda: turn(put=board.anywhere("S", 0, 1), wins=False))

    modes = {}
    for mode, times, game in ((1, 8, first_mode), (2, 5, stacked)):
        state = {"free_mode": mode}
        games = lambda: free_games(times, game, state, last=state)
        modes[mode] = {"freespins": times, **state}, deals.many(games, bets=9)
    deals.choice("skies", modes)

    def free():
        return offer(turn(put=board.anywhere("S", 1, 2, 4), wins=False), "skies")

    deals.add("free", deals.many(free), every=90, killed=killed)

    def jackpot(*last):
        cells = [[reel, random.randrange(3)] for reel in range(2 + len(last))]
        symbols, wins = zip(("S2", 2), ("S3", 3), *last)
        spin = board.spin(names, put=[(*cell, name) for cell, name in zip(cells, ["S2", "S3"] + ["WS"] * 3)], wins=False, wild="")
        show = dict(jackpot_pos=cells, jackpot_symbols=symbols, jackpot_wins=wins, jackpot_show_delays=[0, 0] + [1] * len(last))
        return result(spin, event("jackpot", result=show), bonus=sum(wins) * BET)

    deals.add("jackpot", deals.many(lambda: jackpot(("S5", 5))), every=90)
    deals.add("mini", deals.many(lambda: jackpot(("S10", 10), ("SMINI", 15))), every=450)
    deals.add("grand", deals.many(lambda: jackpot(("S5", 5), ("S50", 50), ("SGRAND", 1000))), every=18000)
