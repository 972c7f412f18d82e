"""Free games in which stacks of wilds grow: the fewer the player has chosen, the faster."""
import random

from dealing import TEN_LINES, Board, event, free_games, offer, result

RULES = {
    "Rules/gem_wild": "W",
    "Rules/baobabs": "S",
    "Rules/growing_gems": "games/acacia_pride/symbols/gem3",
    "Rules/pride": "games/acacia_pride/symbols/roar",
}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (3.5, 14, 120), "A2": (2.6, 10, 60), "A3": (2.1, 8, 40), "A4": (1.6, 6, 26), "A5": (1.2, 5, 18)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:3], (0.6, 2, 8.5)) | dict.fromkeys(LOW[3:], (0.4, 1.4, 6)), TEN_LINES)

GEMS = {1: (5, 3), 2: (8, 2), 3: (12, 1)}  # by free mode: free games, and by how much the stacks grow


def turn(**how):
    """Now and then lions fill a reel."""
    if "put" not in how and random.random() < 0.15:
        reel = random.randrange(5)
        how["put"] = [(reel, row, "A1") for row in range(3)]
    spin = BOARD.spin(HIGH + LOW * 2, **how)
    full = [[[reel, row] for row in range(3)] for reel, column in enumerate(spin.cells) if set(column) == {"A1"}]
    if full:
        spin.more["merge_symbols"] = [{"A1": cells} for cells in full]
    return spin


def baobabs(count=3):
    return turn(put=BOARD.anywhere("S", *random.sample(range(5), count)), wins=False, wild="")


def stacked(height, times):
    """Each reel but the first may have a part of a stack that is so tall."""
    put = []
    for reel in range(1, 5):
        if random.random() < 0.2 + 1.5 / times:
            start = random.randrange(1 - height, 3)
            put += [(reel, row, "W") for row in range(max(0, start), min(3, start + height))]
    return turn(put=put, wild="")


def deal(deals):
    deals.plain(turn, near=lambda: baobabs(2))

    def free(times, growth):
        def game(n):
            height = min(1 + growth * (n - 1), 7)
            announced = {"add_index": growth, "wild_number": height} if n > 1 else None
            if n == 3 and random.random() < 0.3:
                spin = baobabs()
                return result(spin, event("more_freespin", times=random.choice((1, 2, 3)), scatters=spin.find("S")), ends=False, announced=announced)
            return result(stacked(height, times), ends=False, announced=announced)

        return lambda: free_games(times, game, state)

    modes = {}
    for mode, (times, growth) in GEMS.items():
        state = {"free_mode": mode}
        modes[mode] = {"freespins": times, **state}, deals.many(free(times, growth), bets=30)
    deals.choice("gems", modes)

    def choose():
        return offer(baobabs(), "gems")

    deals.add("free", deals.many(choose), every=130, killed=2)
    deals.add("fast", deals.many(choose), every=400, killed=1)
