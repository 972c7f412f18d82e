"""Heroes of a marsh: a light that runs around small reels, and wins that can be gambled on two dice."""
import random

from dealing import BET, Board, event, result

RULES = {
    "Rules/wild": "W",
    "Rules/fen_rally": "S",
    "Rules/fen_light": "games/fenlight_heroes/bonus/out",
    "Rules/fen_dice": "games/fenlight_heroes/dice/6",
}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (4, 18, 110), "A2": (3.2, 13, 70), "A3": (2.6, 10, 48), "A4": (2, 8, 34), "A5": (1.6, 6, 24)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.8, 3, 11)) | dict.fromkeys(LOW[2:], (0.5, 1.6, 6)))

WORTH = {"A1": 8, "A2": 5, "A3": 3, "A4": 2, "A5": 1}  # bets, for each that the light finds on the small reels
RING = ["A5"] * 4 + ["A4"] * 4 + ["A3"] * 4 + ["A2"] * 2 + ["A1", "W"]  # the lantern finds all of them


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def small_reels():
    """What they show, and what three or four alike side by side win."""
    names = random.choices(HIGH, (1, 2, 3, 4, 4), k=4)
    for cells in ([0, 1, 2, 3], [0, 1, 2], [1, 2, 3]):
        if len({names[reel] for reel in cells}) == 1:
            return names, [[[reel, 0] for reel in cells]], WORTH[names[cells[0]]] * (20 if len(cells) == 4 else 4)
    return names, [], 0


def light(chances):
    """Rounds until the light has met an empty lantern so many times, and what they win."""
    rounds, total = [], 0
    while chances:
        names, lines, bets = small_reels()
        item = "Exit" if random.random() < 0.35 else random.choice(RING)
        found = [[reel, 0] for reel, name in enumerate(names) if item in (name, "W")]
        total += bets + sum(WORTH[names[reel]] for reel, _ in found)
        slots = {"result": [[name] for name in names]} | ({"lines": lines} if lines else {})
        met = {} if item == "Exit" else {"marquee_win_slots_pos": [found] if found else []}
        rounds.append({"slots": slots, "marquee_item": item, **met, "win": total * BET})
        chances -= item == "Exit"
    return rounds, total


def deal(deals):
    deals.plain(turn, near=lambda: turn(put=BOARD.anywhere("S", 0, 1), wins=False))

    def rally():
        chances = random.choice((2, 2, 3))
        rounds, total = light(chances)
        spin = turn(put=BOARD.anywhere("S", *sorted(random.sample(range(5), 3))), wins=False)
        return result(spin, event("bonus_game", times=chances, rounds=rounds), bonus=total * BET)

    def dice():
        spin = turn(wins=True)
        return result(spin, event("dice_game", total_win=spin.win))

    deals.add("rally", deals.many(rally, bets=25), every=110, killed=True)
    deals.add("dice", deals.many(dice, bets=3, count=24), every=15)
