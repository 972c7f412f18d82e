"""Three scatters or more pay, and bring a round of five free games. The rounds to come wait in "free_stack"."""
import random

from dealing import Board, event, result, run

RULES = {"Rules/wild": "W", "Rules/lanterns": "S"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4"]
BOARD = Board({"A1": (4, 20, 120), "A2": (3.5, 14, 60), "A3": (3, 10, 40), "A4": (2.5, 8, 30), "A5": (2, 6, 20)} | dict.fromkeys(LOW, (0.8, 2, 5)))
SCATTERS = {2: 3, 5: 4, 10: 5}  # how many of them pay so many bets


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def struck(pays):
    spin = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), SCATTERS[pays]))), wins=False)
    spin.more["scatters"] = spin.find("S")
    spin.bets = pays
    return spin


def rounds(first, *later):
    """What the scatters of each round have paid; the later ones come while free games run."""
    stack, later = [first], list(later)
    results = [result(struck(first), event("freespin_begin", times=5), game={"freespins": 5, "free_stack": [first]}, ends=False)]
    while stack:
        played, more, pays = len(results), [], 0
        if later and played % 2 == 0:
            pays = later.pop(0)
            stack.append(pays)
            more.append(event("more_freespin", times=5, additional_stack=[pays]))
        if played % 5 == 0:
            stack.pop(0)
            more += [event("pop_free")] + [event("freespin_end", total_win=0)] * (not stack)
        game = {"freespins": 5 * len(stack) - played % 5, "free_played": played, "free_stack": list(stack)}
        results.append(result(struck(pays) if pays else turn(), *more, game=game, ends=not stack))
    return run(results)


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))
    deals.add("free", deals.many(lambda: rounds(2, 5), bets=12), every=260, killed=True)
    for name, pays, bets, every in (("two", [2], 6, 260), ("five", [5], 9, 260), ("three_rounds", [2, 10, 2], 20, 390)):
        deals.add(name, deals.many(lambda: rounds(*pays), bets), every)
