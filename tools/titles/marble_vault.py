"""Keys let marbles roll out of three wheels into three buckets: cash, money, lines. Three in one decide what comes."""
import random

from dealing import BET, Board, as_winning_lines, event, free_games, result, run
from sounds.synth import Track, fade, hiss, ring, sweep

RULES = {
    "Rules/wild": "W",
    "Rules/vault_keys": "games/marble_vault/symbols/key",
    "Rules/vault_cash": "C",
    "Rules/vault_lines": "F",
}

GLASS = ((1, 1, 0.22), (2.32, 0.5, 0.14), (4.1, 0.2, 0.08))


def marble(knock=False):
    """Glass that meets glass, or with a knock the floor of a bucket."""
    track = Track(0.5)
    for place, hz in enumerate((2950, 4120)):
        track.add(ring(hz, GLASS, attack=0.0005), place * 0.004, 0.4)
    if knock:
        track.add(sweep(300, 120, 0.07), 0, 0.9)
        track.add(hiss(track.chance, 0.02, 500, 2500), 0, 0.4)
    return track.room(0.08, 0.3)


def card():
    track = Track(0.2)
    track.add(fade(hiss(track.chance, 0.07, 1500, 7000, fall=1.5), 0.03, 0.02), 0, 0.4)
    track.add(hiss(track.chance, 0.012, 800, 4000), 0.06, 0.7)
    return track


def hatch():
    """Two seconds of cogs, and a heavy door that finds its place."""
    track = Track(2.8)
    for tooth in range(26):
        at = 0.05 + 1.9 * (tooth / 26) ** 0.9
        track.add(hiss(track.chance, 0.015, 700, 3200), at, 0.25)
        track.add(sweep(240 - tooth * 3, 150, 0.03), at, 0.25)
    track.add(sweep(130, 48, 0.25), 2.0, 0.9)
    track.add(hiss(track.chance, 0.08, 200, 1500), 2.0, 0.5)
    return track.room(0.16, 0.7)


SOUNDS = {"marble": marble, "marble_falls": lambda: marble(knock=True), "card": card, "hatch": hatch}

NAMES = [f"A{n}" for n in range(1, 8)]
PAYS = dict(zip(NAMES, ((2, 10, 50), (1.5, 7, 30), (1.2, 5, 20), (1, 4, 15), (0.4, 1.2, 5), (0.3, 1, 4), (0.2, 0.8, 3))))
LOWER = "00000 11111 22222 33333 01210 12321 23232 32123 10101 21012"
UPPER = " ".join("".join(str(int(row) + 4) for row in line) for line in LOWER.split())

CASH, MONEY, LINES = range(3)  # the buckets
MULTIPLIERS = [(1.5, 1.5, 1.5, 1.5, 3, 2.5, 2, 2), (2, 2, 8, 3, 2), (3, 15, 5)]  # of the marbles on each wheel
JACKPOTS = {0: 300, 1: 50, 2: 8}  # bets, for three in a bucket


def tell(spin):
    """A mystery is shown before its lines are."""
    spun, *lines = as_winning_lines(spin)
    hidden = getattr(spin, "hidden", None)
    return [spun, *[event("mystery_stacks_reveals", reveal_to=hidden)] * bool(hidden), *lines]


BOARD = Board(PAYS, LOWER, rows=8, tells=tell)
TALL = Board(PAYS, f"{LOWER} {UPPER}", rows=8, tells=tell)
WEIGHTED = NAMES + NAMES[2:] * 2 + NAMES[4:] * 2


def turn(keys=None, **how):
    """Some symbols carry keys, fewer than five of them; some spins have a mystery, which isn't on the first reel."""
    hidden = random.choice(NAMES) if keys is None and random.random() < 0.15 else None
    stacks = [(reel, random.randrange(3)) for reel in random.sample(range(1, 5), 3)] if hidden else []
    put = [(reel, first + row, hidden) for reel, first in stacks for row in (0, 1)]
    spin = BOARD.spin(WEIGHTED, put=put, **how)
    for reel, first in stacks:
        spin.cells[reel][first] = spin.cells[reel][first + 1] = "M"
    spin.hidden = hidden
    begins = [tuple(line.cells[0]) for line in spin.lines]  # there, the name tells what has won
    cells = [(reel, row) for reel in range(5) for row in range(4)]
    plain = [(reel, row) for reel, row in cells if spin.cells[reel][row] in NAMES and (reel, row) not in begins]
    spin.keys = random.sample(plain, random.randrange(4) if keys is None else keys)
    for reel, row in spin.keys:
        spin.cells[reel][row] = "S" + spin.cells[reel][row][1]
    return spin


class Balls:
    """What the wheels hold. Each wheel drops once before one does so again."""

    def __init__(self):
        self.left = [[2 * ball for ball in range(len(each))] for each in MULTIPLIERS]
        self.waiting = []
        self.drops, self.worth = [], 0

    def drop(self, bucket):
        self.waiting = self.waiting or random.sample(range(3), 3)
        wheel = self.waiting.pop()
        slot = self.left[wheel].pop(random.randrange(len(self.left[wheel])))
        self.worth += MULTIPLIERS[wheel][slot // 2]
        self.drops.append([wheel, slot, bucket])

    def miss(self):
        """The wheel stops between two balls."""
        self.waiting = self.waiting or random.sample(range(3), 3)
        wheel = self.waiting.pop()
        self.drops.append([wheel, 2 * random.randrange(len(MULTIPLIERS[wheel])) + 1, random.randrange(3)])


def roll(bucket):
    """Until this one has three."""
    balls, others = Balls(), [other for other in range(3) if other != bucket for _ in range(random.randrange(3))]
    order = others + [bucket] * 2
    random.shuffle(order)
    for each in order + [bucket]:
        if random.random() < 0.1:
            balls.miss()
        balls.drop(each)
    return balls.drops


def scatter(spin, bucket):
    return event("scatter", positions=sorted(spin.keys), ball_drop_sequence=roll(bucket))


def money(jackpot=None):
    """Six marbles pay what stands on them, and three in one bucket its jackpot."""
    balls = Balls()
    into = [0, 0, 1, 1, 2, 2] if jackpot is None else [jackpot] * 3 + [other for other in range(3) if other != jackpot] + [random.choice([other for other in range(3) if other != jackpot])]
    random.shuffle(into)
    for each in into:
        balls.drop(each)
    bets = balls.worth + JACKPOTS.get(jackpot, 0)
    spin = turn(keys=random.randint(5, 7), wins=False)
    return result(spin, scatter(spin, MONEY), event("bonus_money", ball_drop_sequence=balls.drops, pays=bets), bonus=round(bets * BET))


def cash_game(n):
    """Each note is worth something."""
    spin = TALL.spin(WEIGHTED, rows=8)
    cells = random.sample([(reel, row) for reel in range(5) for row in range(8)], random.choice((0, 1, 2, 3, 5)))
    for reel, row in cells:
        spin.cells[reel][row] = "C"
    infos = [{"position": list(cell), "pays": random.choice((0.2, 0.5, 0.5, 1, 1, 2, 5))} for cell in sorted(cells)]
    return with_bonus(spin, sum(each["pays"] for each in infos), *[event("cash_in_symbols", infos=infos)] * bool(infos))


def line_game(n):
    """Each sign in the middle makes its row a fast line."""
    spin = TALL.spin(WEIGHTED, rows=8)
    return fast(spin, random.sample(range(8), random.choice((0, 1, 1, 2))))


def fast(spin, rows, **how):
    lines = []
    for row in sorted(rows):
        spin.cells[2][row] = "F"
        times = random.choice((2, 2, 3, 3, 5))
        lines.append(event("fast_line_multiplier", row=row, multiplier=times, pays=times))
    return with_bonus(spin, sum(each["pays"] for each in lines), *lines, **how)


def with_bonus(spin, bets, *events, ends=False):
    """What covers a line's symbols leaves the line as it was; so only what still stands is told."""
    spin.lines = [line for line in spin.lines if all(spin.cells[reel][row] not in "CF" for reel, row in line.cells)]
    spin.bets = sum(line.bets for line in spin.lines)
    return result(spin, *events, bonus=round(bets * BET), ends=ends)


def free_roll(mode, bucket, game):
    spin = turn(keys=random.randint(5, 7), wins=False)
    begin = [scatter(spin, bucket), event(mode, free_times=8), event("freespin_begin", times=8)]
    state = {"game_mode": mode}
    return run(result(spin, *begin, game={"freespins": 8, **state}, ends=False), free_games(8, game, state))


def deal(deals):
    deals.plain(turn, near=lambda: turn(keys=4, wins=False))
    deals.add("cash", deals.many(lambda: free_roll("cash_in_roll", CASH, cash_game), bets=25), every=240, killed=True)
    deals.add("lines", deals.many(lambda: free_roll("fast_line_roll", LINES, line_game), bets=25), every=240, killed=True)
    deals.add("money", deals.many(money), every=200)
    for number, name, every in ((2, "mini", 700), (1, "major", 3000), (0, "mega", 30000)):
        deals.add(name, deals.many(lambda: money(number)), every=every)
    deals.add("line", deals.many(lambda: fast(turn(keys=0, wins=False), [random.randrange(4)], ends=True)), every=40)
