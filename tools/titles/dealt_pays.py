"""What the titles with dealt results pay. A line has the row on each reel, 0 being the lowest."""

LINES = {5: "11111 00000 22222 01210 21012 00100 22122 12221 10001 11011".split(), 3: "111 000 222 012 210".split()}
FOR_THREE = {"A1": 5, "A2": 4, "A3": 3, "A4": 2.5, "A5": 2, "A6": 1.5}


def pay(symbol, count, reels):
    """In bets, for so many side by side. Three reels have half the lines, and pay double."""
    return FOR_THREE.get(symbol, 0.8) * 3 ** (count - 3) * (2 if reels == 3 else 1)
