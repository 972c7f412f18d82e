"""Wilds fill a chest until it opens: a pick for jackpots. Free games are of the player's choice: many, or rich ones."""
from dealing import Board, free_games, offer
from dealing.features import add_coin_picks

RULES = {"Rules/wild": "W", "Rules/chest": "games/treasure_choice/chest", "Rules/treasures": "S"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
BOARD = Board({"A1": (5, 20, 100), "A2": (4, 15, 60), "A3": (3.5, 10, 40), "A4": (2.5, 8, 30), "A5": (2, 7, 25)} | dict.fromkeys(LOW, (0.7, 2.5, 8)))


def turn(**how):
    spin = BOARD.spin(HIGH + LOW * 2, **how)
    if wilds := spin.find("W"):
        spin.more["collect"] = wilds
    return spin


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))
    add_coin_picks(deals, lambda: turn(put=[(2, 1, "W")], wins=False))

    modes = {}
    for mode, times in enumerate((10, 8, 6, 5, 4), 1):
        names = LOW + [f"A{6 - mode}"] * 3
        state = {"free_mode": mode}
        games = lambda: free_games(times, lambda n: BOARD.spin(names), state)
        modes[mode] = {"freespins": times, **state}, deals.many(games, bets=12)
    deals.choice("treasures", modes)
    deals.add("free", deals.many(lambda: offer(turn(put=BOARD.anywhere("S", 0, 1, 3), wins=False), "treasures")), every=85, killed=3)
