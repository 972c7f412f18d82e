"""Each wild drops a gem into the chest, until it opens: a pick for jackpots. Free games have only high symbols."""
from dealing import Board
from dealing.features import add_coin_picks, free_feature

RULES = {"Rules/wild": "W", "Rules/chest": "games/gem_chest/chest", "Rules/gems": "S"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5", "B6"]
BOARD = Board(
    pays={"A1": (5, 15, 60), "A2": (4, 12, 40), "A3": (3, 9, 30), "A4": (2.5, 8, 24), "A5": (2, 6, 18)} | dict.fromkeys(LOW, (0.8, 2, 6)),
)


def turn(**how):
    spin = BOARD.spin(HIGH + LOW * 2, **how)
    if wilds := spin.find("W"):
        spin.more["collect"] = wilds
    return spin


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 2), wins=False))
    add_coin_picks(deals, lambda: turn(put=[(2, 1, "W")], wins=False))

    def free():
        spin = turn(put=BOARD.anywhere("S", 0, 2, 4), wins=False)
        games = lambda n: BOARD.spin(HIGH, put=[(2, 2, "D5")])
        return free_feature(spin, 6, games, scatters=spin.find("S"))

    deals.add("free", deals.many(free, bets=8), every=90, killed=True)
