"""Results, runs of them, and how often each comes: a title's deals, as server/slots/deals.h reads them."""
import json
import random

BET = 1_000_000  # that all results are for


def event(type, **members):
    return {"type": type, **members}


def result(spin, *more, bonus=0, game=None, ends=True, announced=None, **members):
    """A Spin and the events after it. `bonus` is what these win, in coins.

    `announced` is what the result before this one says of it, as the "next" in its "game". For the first of a bet, that is
    the end of any other bet.
    """
    win = spin.win + bonus
    score = [event("score")] * (win > 0)  # it tells the whole win, so a bonus comes first
    events = [*spin.tell(), *([*more, *score] if bonus else [*score, *more])] + [event("bet_finish")] * ends
    made = {"win": win, **members, "events": events, "game": {"freespins": 0, **(game or {})}}
    return made | ({"announced": announced} if announced else {})


def as_result(made, ends=False):
    """A Spin without more; what is a result already stays as it is."""
    return made if isinstance(made, dict) else result(made, ends=ends)


def run(*results):
    """Results that come one after the other, each a result or a list of them."""
    results = [each for part in results for each in (part if isinstance(part, list) else [part])]
    for before, after in zip(results, results[1:]):
        if announced := after.pop("announced", None):
            before["game"]["next"] = announced
    return {"run": results}


def offer(spin, table, *more, begin=None, **members):
    """A result after which the player chooses his free games, from a table of Deals.choice."""
    return result(spin, *more, begin or event("freespin_begin", scatters=spin.find("S")), ends=False, free_modes=table, **members)


def free_games(times, turn, state=None, last=None, again=None):
    """A list of results. turn(n) makes the n-th: a Spin, or a result with events of its own, of which "more_freespin"
    and "free_respin" bring their `times` more. Or `turn` are Spins, of which each run then draws others.

    `state` is what "game" has in all but the last, for which that is `last`. It is read after each turn, which may
    change it: so things are collected, or grow.

    `again` is the table from which the player may choose once more after the last one.
    """
    results, left = [], times
    while left:
        played = len(results) + 1
        made = {"of": turn.name, "events": []} if isinstance(turn, Spins) else as_result(turn(played))
        left += sum(each["times"] for each in made["events"] if each["type"] in ("more_freespin", "free_respin")) - 1
        made["game"] = {"freespins": left, "free_played": played, **((state if left else last) or {})}
        if not left and again:
            made["events"] = made["events"] + [event("free_respin")]
            made["free_modes"] = again
        elif not left:
            made["events"] = made["events"] + [event("freespin_end", total_win=0), event("bet_finish")]
        results.append(json.loads(json.dumps(made)))
    return results


class Spins:
    """Single results that free games are put together from; see Deals.spins."""

    def __init__(self, name, results):
        self.name, self.results = name, results


class Deals:
    """What a title deals. `every` is the number of bets in which something comes once, on average. The share of the
    plain spins that win is set so that a title returns 95 % of its bets."""

    def __init__(self):
        self.features, self.modes, self.pools = [], {}, {}
        self.winning = self.losing = None

    def plain(self, turn, near=None, count=60):
        """The spins without a feature, or whole results: turn(wins=True) and turn(wins=False) make them. `near` makes some
        of those that lose, so that one almost has what begins a feature."""
        self.winning = [as_result(turn(wins=True), ends=True) for _ in range(count)]
        self.losing = [as_result(near() if near and at % 4 == 0 else turn(wins=False), ends=True) for at in range(count)]

    def add(self, name, deals, every, killed=None):
        """A feature: one deal, or a list of which none comes twice running. Tests begin with it by its name; with `killed`
        they also end the game in the midst of it, in this mode where the player is asked (True where he isn't)."""
        self.features.append({"name": name} | ({"killed": killed} if killed else {}) | {"weight": round(1000 / every, 4)} | any_of(deals))

    def choice(self, table, modes):
        """A table for offer(): {mode: (what "game" has once he has chosen it, deals)}."""
        self.modes[table] = {str(mode): [{"game": game, **any_of(deals)}] for mode, (game, deals) in modes.items()}

    def spins(self, name, turn, bets, count=40, always=()):
        """Spins, or results, that win so many bets on average, for free_games that don't build on each other. Those in
        `always` are among them."""
        others = count - len(always)
        left = (bets * count - sum(map(self.worth, always))) / others
        self.pools[name] = [*always, *self.many(lambda: as_result(turn()), left, others, may_lose=True)]
        for each in self.pools[name]:
            del each["game"]
        return Spins(name, self.pools[name])

    def many(self, make, bets=None, count=12, may_lose=False):
        """So many of what make() gives: results, or lists of them. On average they win so many bets."""
        made = []
        for _ in range(count * 60):
            one = make()
            one = run(one) if isinstance(one, list) else one
            if (may_lose or self.worth(one) > 0) and one not in made:
                made.append(one)
            if len(made) == count * (6 if bets else 1):
                break
        assert len(made) >= count, f"only {len(made)} different ones, not {count}"
        if bets is None:
            return made[:count]
        worths = [self.worth(one) for one in made]
        target, total = bets * count, sum(worths[:count])
        for attempt in range(200_000):
            if abs(total - target) <= target * 0.002:
                return made[:count]
            inside, outside = random.randrange(count), random.randrange(count, len(made))
            changed = total + worths[outside] - worths[inside]
            is_stuck = attempt > 20_000 and random.random() < 0.002
            if is_stuck or abs(changed - target) < abs(total - target):
                total = changed
                for each in (made, worths):
                    each[inside], each[outside] = each[outside], each[inside]
        raise ValueError(f"they win {sum(worths) / len(worths):.2f} bets on average, which is too far from {bets}")

    def worth(self, deal):
        """In bets, with all that follows."""
        if isinstance(deal, list):
            weights = [each.get("weight", 1) for each in deal]
            return sum(weight * self.worth(each) for weight, each in zip(weights, deal)) / sum(weights)
        if "any" in deal:
            return self.worth(deal["any"])
        if "run" in deal:
            return sum(map(self.worth, deal["run"]))
        if "of" in deal:
            own = self.worth(self.pools[deal["of"]])
        else:
            own = deal["win"] / BET
        choices = self.modes[deal["free_modes"]].values() if "free_modes" in deal else ()
        return own + sum(map(self.worth, choices)) / max(1, len(choices))

    def write(self, path, **head):
        """Gives how many of the plain spins win."""
        rest = 1000 - sum(each["weight"] for each in self.features)
        missing = 950 - sum(each["weight"] * self.worth(each) for each in self.features)
        winning = round(missing / self.worth(self.winning), 3)
        assert 0 < winning < rest, f"the features return {1 - missing / 950:.0%} of what the title does"
        plain = [{"weight": round(rest - winning, 3), "any": self.losing}, {"weight": winning, "any": self.winning}]
        file = head | {"results": plain + self.features}
        file |= {"spins": self.pools} if self.pools else {}
        file |= {"free_modes": self.modes} if self.modes else {}
        path.parent.mkdir(exist_ok=True)
        path.write_text(text_of(file) + "\n")
        return winning / rest


def any_of(deals):
    return {"any": deals} if isinstance(deals, list) else deals


def text_of(value, indent=""):
    """With a line for each result."""
    flat = json.dumps(value, separators=(",", ":"), ensure_ascii=False)
    if '"events"' not in flat or "events" in value:
        return flat
    if "any" in value or "run" in value:
        return "{" + ",".join(f'"{key}":{text_of(each, indent)}' for key, each in value.items()) + "}"
    inner = indent + "  "
    if isinstance(value, list):
        return "[\n" + ",\n".join(inner + text_of(each, inner) for each in value) + f"\n{indent}]"
    return "{\n" + ",\n".join(f'{inner}"{key}": {text_of(each, inner)}' for key, each in value.items()) + f"\n{indent}}}"
