"""Free games with a multiplier: of the player's choice, or drawn; or three rolls of eight dice in their place."""
import random

from dealing import BET, TEN_LINES, Board, event, free_games, offer, result, run
from dealing.features import bring_more, spin_to_boost, with_boost

RULES = {
    "Rules/bone_die": "W",
    "Rules/dice_cups": "S",
    "Rules/eights": "games/porcelain_dice/dice/e",
    "Rules/coin_faces": "games/porcelain_dice/dice/d",
}

HIGH, LOW = ["A1", "A2", "A3", "A4", "A5"], ["B1", "B2", "B3", "B4", "B5"]
PAYS = {"A1": (4, 15, 98), "A2": (3, 12, 66), "A3": (2.4, 9, 44), "A4": (1.8, 7, 28), "A5": (1.4, 5, 19)}
BOARD = Board(PAYS | dict.fromkeys(LOW[:2], (0.8, 2.4, 9)) | dict.fromkeys(LOW[2:], (0.5, 1.6, 6.5)), TEN_LINES + " 10101 12121 11211 01110 21112")

CUPS = {1: (20, 2), 2: (12, 3), 3: (8, 5), 4: (5, 8)}  # by free mode: free games, and what multiplies their wins
TIMES, BOOSTS = [5, 8, 12, 20], [2, 3, 5, 8]  # of the mystery, by "times_group" and "boosts_group"
DRAWN = [(0, 3), (1, 2), (2, 1), (3, 0)]
ROLLS, MORE = 3, 2  # how often the dice roll, and the free games that others bring, each for a bet
PRIZES = [1, 2, 4, 8, 15, 30, 60, 100]  # in bets, for so many eights
VALUE = 28  # of each choice, in bets


def turn(**how):
    return BOARD.spin(HIGH + LOW * 2, **how)


def cups(count=3):
    return turn(put=BOARD.anywhere("S", *random.sample(range(5), count)), wins=False, wild="")


def boosted(by, times=20):
    return with_boost(spin_to_boost(BOARD, HIGH + LOW, times), by)


def roll():
    """All dice but the one in the middle. Those that show a coin roll again."""
    rounds, eights, coins = [], 0, 0
    rolling = [0, 1, 2, 3, 5, 6, 7, 8]
    while rolling:
        faces = [[die, random.choices("ED1234", (6, 1, 2, 2, 2, 2))[0]] for die in rolling]
        rolling = [die for die, face in faces if face == "D"]
        coins += 5 * len(rolling)
        eights += sum(face == "E" for _, face in faces)
        rounds.append({"result": faces, "dividend": 5 * len(rolling) * BET})
    bets = PRIZES[eights - 1] + (coins if eights == len(PRIZES) else 0) if eights else 0
    events = [event("roll", result=rounds)] + [event("score")] * (bets > 0)
    return {"win": bets * BET, "events": events, "game": {}}


def deal(deals):
    deals.plain(turn, near=lambda: cups(2))

    def prize():
        bets = random.choice((2, 3, 4, 5, 8))
        return result(turn(wins=False, wild=""), event("random_prize", amount=bets * BET), bonus=bets * BET)

    deals.add("prize", deals.many(prize), every=70)

    spins = {}
    for times, by in [*CUPS.values(), *((TIMES[group], BOOSTS[boost]) for group, boost in DRAWN)]:
        if (times, by) not in spins:
            count = times * -(-24 // times)
            spins[times, by] = deals.spins(f"cup {times} {by}", lambda: boosted(by, times), VALUE / times, count)
    added = deals.spins("added", lambda: boosted(2), 1, count=20)
    rolls = {more: deals.spins(f"rolls {more}", roll, (VALUE + more) / ROLLS) for more in (0, MORE)}

    def table(name, drawn, more=0):
        modes = {}
        for mode, (times, by) in {**CUPS, 6: (TIMES[drawn[0]], BOOSTS[drawn[1]])}.items():
            state = {"free_mode": mode}
            games = free_games(times + more, spins[times, by], state)
            if more:
                bring_more(games, more, event("free_in_free"), added)
            modes[mode] = {"freespins": times, **state}, run(games)
        state = {"free_mode": 5, "bonus_pay_table": [each * BET for each in PRIZES]}
        modes[5] = {"freespins": ROLLS, **state}, run(free_games(ROLLS, rolls[more], state))
        deals.choice(name, modes)

    for name, drawn, killed in zip(("free", "drawn", "many", "few"), DRAWN, (5, 6, 1, 4)):
        table(name, drawn, more=MORE if name == "many" else 0)

        def choose():
            spin = cups()
            told = {"mystery_choice": {"times_group": drawn[0], "boosts_group": drawn[1]}}
            return offer(spin, name, begin=event("freespin_begin", scatters=spin.find("S"), **told))

        deals.add(name, deals.many(choose), every=400, killed=killed)
