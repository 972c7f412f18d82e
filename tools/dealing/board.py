"""A board of any shape, and spins on it that pay by lines."""
import random

from .deals import BET, event

TEN_LINES = "11111 00000 22222 01210 21012 00100 22122 12221 10001 11011"
FIVE_LINES = "111 000 222 012 210"  # of three reels


class Spin:
    """What has come to lie on a board, and what it wins there.

    `cells` are the names on each reel, the lowest first. Whoever changes them afterwards, as by what turns into
    something else, changes what is seen and not what is won.
    """

    def __init__(self, board, cells, factor):
        self.board, self.cells = board, cells
        self.lines = board.winning(cells)
        self.bets = sum(line.bets for line in self.lines) * factor
        self.more = {}  # members of the event that only this title has

    @property
    def win(self):
        return round(self.bets * BET)

    def wins_with(self, name):
        """Whether one of these lies in a line that wins."""
        return any(self.cells[reel][row] == name for line in self.lines for reel, row in line.cells)

    def tell(self):
        return self.board.tells(self)

    def find(self, *names):
        """The places of these symbols, [reel, row]; a tall one by the lowest row that is seen of it."""
        return [
            [reel, row]
            for reel, column in enumerate(self.cells)
            for row, name in enumerate(column)
            if trimmed(name) in names and (row == 0 or "_" not in name)
        ]


class Line:
    def __init__(self, number, cells, symbol, bets):
        self.number, self.cells, self.symbol, self.bets = number, cells, symbol, bets


def trimmed(name):
    """Without the cell of a tall symbol: "W_2" is the third of "W", from below."""
    return name.split("_")[0]


class Board:
    """`pays` is what so many side by side on a line win, in bets: {"A1": (5, 15, 45)} for 3, 4 and 5 of them, or
    for 2 and more with `least`. What isn't there doesn't pay.

    `lines` have the row on each reel, 0 the lowest, and "-" where they don't pass: "--012" begins on the third.
    They are numbered from 1. `wild` are the symbols that stand for any that pays, in one text: "W W2 W3", or "" for
    none. `tall` has the heights of those that cover several cells.

    `tells` is how a result tells of what has won: in_spin, or another function of this file, or the title's own,
    which makes events of a Spin.
    """

    def __init__(self, pays, lines=TEN_LINES, reels=5, rows=3, wild="W", tall=None, least=3, tells=None):
        self.pays, self.lines, self.reels, self.rows = pays, lines.split(), reels, rows
        self.wilds, self.tall, self.least = wild.split(), tall or {}, least
        self.tells = tells or in_spin

    def spin(self, names, put=(), wins=None, factor=1, wild=None, rows=None):
        """A Spin of these names, a list or one for each reel. `put` are (reel, row, name). With `wins` it turns until
        it does, or doesn't; `factor` multiplies what it wins. Some spins in ten have a wild, neither on the first reel nor
        on the last: the first of the board's, or `wild`, or none for ""."""
        for _ in range(10000):
            cells = self._turn(names, rows or self.rows)
            wild = self.wilds[0] if wild is None and self.wilds else wild
            if wild and random.random() < 0.3:
                self._place(cells, random.randrange(1, max(2, self.reels - 1)), random.randrange(self.rows), wild)
            for reel, row, name in put:
                self._place(cells, reel, row, name)
            spin = Spin(self, cells, factor)
            if wins in (None, spin.bets > 0):
                return spin
        raise ValueError(f"no spin of {names} {'wins' if wins else 'loses'}")

    def winning(self, cells):
        """What wins on these cells, as Lines."""
        found = []
        for number, rows in enumerate(self.lines, 1):
            way = [[reel, int(row)] for reel, row in enumerate(rows) if row != "-"]
            names = [trimmed(cells[reel][row]) for reel, row in way]
            symbol = next((name for name in names if name not in self.wilds), names[0])
            count = next((at for at, name in enumerate(names) if name != symbol and name not in self.wilds), len(names))
            if bets := self.pay(symbol, count):
                found.append(Line(number, way[:count], symbol, bets))
        return found

    def pay(self, symbol, count):
        pays = self.pays.get(symbol, ())
        return pays[min(count - self.least, len(pays) - 1)] if pays and count >= self.least else 0

    def anywhere(self, name, *reels):
        """For `put`: one of it on each of these reels, in any row."""
        return [(reel, random.randrange(self.rows), name) for reel in reels]

    def _turn(self, names, rows):
        if isinstance(names[0], str):
            names = [names] * self.reels
        columns = []
        for own in names:
            column = []
            while len(column) < rows + max(self.tall.values(), default=1):
                name = random.choice(own)
                column += self._cells_of(name)
            start = random.randrange(len(column) - rows + 1) if self.tall else 0
            columns.append(column[start : start + rows])
        return columns

    def _cells_of(self, name):
        return [name] + [f"{name}_{cell}" for cell in range(1, self.tall.get(name, 1))]

    def _place(self, cells, reel, row, name):
        """The lowest cell of it lies on that row, which may be below the window. What it cuts off goes."""
        column, own = cells[reel], self._cells_of(name)
        for at, cell in enumerate(own, row):
            if 0 <= at < len(column):
                column[at] = cell
        filler = [each for each in self.pays if each not in self.tall and each not in self.wilds]
        for at, cell in enumerate(column):
            if at in range(row, row + len(own)) or trimmed(cell) not in self.tall:
                continue
            first = at - (int(cell.split("_")[1]) if "_" in cell else 0)
            whole = range(first, first + self.tall[trimmed(cell)])
            if set(whole) & set(range(row, row + len(own))):
                column[at] = random.choice(filler)


# How a result tells of the lines that have won.


def in_spin(spin):
    """{"type": "spin", "lines": [[[0, 1], [1, 1], [2, 0]]], "win": 8000}"""
    return [event("spin", result=spin.cells, lines=[line.cells for line in spin.lines], win=spin.win, **spin.more)]


def numbered(spin):
    """{"type": "spin", "lines": {"3": [[0, 1], [1, 1], [2, 0]]}, "win": 8000}"""
    lines = {str(line.number): line.cells for line in spin.lines}
    return [event("spin", result=spin.cells, lines=lines, win=spin.win, **spin.more)]


def as_lines(spin):
    """{"type": "spin"}, {"type": "lines", "lines": [[[0, 1], …]], "slots_win": 8000}"""
    told = event("lines", lines=[line.cells for line in spin.lines], slots_win=spin.win)
    return [event("spin", result=spin.cells, **spin.more)] + [told] * bool(spin.lines)


def as_winning_lines(spin):
    """{"type": "spin"}, {"type": "winning_lines", "lines": [[[0, 1], …]], "pays": 0.8}, where `pays` is in bets"""
    told = event("winning_lines", lines=[line.cells for line in spin.lines], pays=spin.bets)
    return [event("spin", result=spin.cells, **spin.more)] + [told] * bool(spin.lines)


def as_win_lines(spin):
    """{"type": "spin"}, {"type": "win_lines", "result": {"lines": [{"positions": [[0, 1], …], "pays": 8000, "multiplier": 1}]}}"""
    times = spin.bets / (sum(line.bets for line in spin.lines) or 1)
    lines = [{"positions": line.cells, "pays": round(line.bets * BET), "multiplier": round(times)} for line in spin.lines]
    return [event("spin", result=spin.cells, **spin.more)] + [event("win_lines", result={"lines": lines})] * bool(lines)
