"""Bees are collected in the free spins, and turn one symbol after the other into the best one."""
import random

from dealing import Board, event, result
from dealing.features import free_feature

RULES = {"Rules/scarecrow": "W", "Rules/barns": "C", "Rules/bees": "W3", "Rules/hives": "W2"}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4"]
PAYS = {"A1": (4, 14, 90), "A2": (2.8, 10, 56), "A3": (2.4, 8.5, 44), "A4": (2, 7, 34), "A5": (1.7, 6, 28)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.9, 3.2, 13)) | dict.fromkeys(LOW[2:], (0.6, 2, 8)), wild="W W2 W3")
GOALS = [4, 7, 13, 15]  # bees


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def reached(bees):
    return sum(bees >= goal for goal in GOALS)


def buzzing(state):
    """A free spin with some bees. Reaching a goal also changes what lies there already."""
    before = reached(state["collections"])
    put = BOARD.anywhere("W3", *random.sample((1, 2, 3), random.choice((0, 1, 1, 2, 2, 3))))
    state["collections"] += len(put)
    now = reached(state["collections"])
    names = ["A1"] * (now + 1) + HIGH[now + 1 :] + LOW * 2
    spin = BOARD.spin(names, put=put, wild="")
    spin.more["collections"] = [[reel, row] for reel, row, _ in put]
    if now > before:
        spin.more["transforms"] = spin.find("A1")[:6]
        for reel, row in spin.more["transforms"]:
            spin.cells[reel][row] = HIGH[now]
    return spin


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("C", 0, 1), wins=False))

    def free(hive=None):
        state = {"collections": 0}

        def game(n):
            spin = buzzing(state)
            if n != hive:
                return spin
            reel, row = next([reel, row] for reel in (2, 1, 3) for row in range(3) if not spin.cells[reel][row].startswith("W"))
            spin.cells[reel][row] = "W2"
            return result(spin, event("more_freespin", times=1, pos=[[reel, row]]), ends=False)

        first = turn(put=BOARD.anywhere("C", *sorted(random.sample(range(5), 3))), wins=False)
        made = free_feature(first, 10, game, state, last=state, scatters=first.find("C"))
        for each in made["run"]:  # this title shows it in its own way
            each["events"] = [{**one, "type": "freespin_add"} if "pos" in one else one for one in each["events"]]
        return made

    deals.add("free", deals.many(free, bets=36), every=200, killed=True)
    deals.add("hive", deals.many(lambda: free(random.randrange(2, 9)), bets=40), every=400)
