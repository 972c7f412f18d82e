"""What a hit brings, nets, piles and panels; the light on the water; and the shoals of the formations."""

import math
import random

from .gear import GOLD, INK, star
from .kinds import KEY
from .pen import blob, gradient, picture, placed, polar, tag, text_of

WATER_FRAMES, TILE, BLEED = 24, 256, 4


def polygon(points):
    return "M" + "L".join(map(text_of, points)) + "Z"


def net():
    """White, to be tinted."""
    corners = lambda radius: [polar(radius, angle) for angle in range(0, 360, 30)]
    sagging = lambda radius: f"M{text_of(polar(radius, 0))}" + "".join(f"Q{text_of(polar(radius * 0.86, a - 15))} {text_of(polar(radius, a))}" for a in range(30, 361, 30))
    ropes = "".join(f"M0 0L{text_of(corner)}" for corner in corners(60)) + "".join(map(sagging, (17, 32, 46, 60)))
    weights = "".join(tag("circle", cx=x, cy=y, r=4.5, fill="#fff", stroke="#345") for x, y in corners(61))
    drawn = tag("path", d=sagging(60), fill="#fff", opacity=0.14) + "".join(tag("path", d=ropes, fill="none", stroke=color, stroke_width=width) for color, width in (("#345", 3.6), ("#fff", 2)))
    return picture(136, 136, placed(drawn + weights, 68, 68))


def pile():
    """Thirty coins, seen from the side."""
    chance = random.Random(3)
    coins = (tag("rect", x=chance.uniform(0.7, 2.3), y=6 * i + 0.4, width=27, height=5.3, rx=2, fill="url(#edge)", stroke="#8a4a0c", stroke_width=0.8) for i in range(30))
    return picture(30, 180, gradient("linear", "edge", "#d07a10", "#fff6b8", "#ffc830", "#c06a0c"), *coins)


def plate(*colors):
    return picture(30, 20, gradient("linear", "face", *colors, x2=0, y2=1), tag("rect", x=1, y=1, width=28, height=18, rx=5, fill="url(#face)", stroke="#ffe9a0", stroke_width=1.4))


def prize():
    rivets = "".join(tag("circle", cx=x, cy=y, r=3, fill="#fff8d0") for x, y in (polar(67, a) for a in range(0, 360, 20)))
    disc = tag("path", d=star(18, 88, 72), fill="url(#gold)", stroke=INK, stroke_width=2) + tag("circle", r=61, fill="url(#face)", stroke=INK, stroke_width=2) + rivets
    ribbon = tag("path", d="M-106-20H106L94 6L106 32H-106L-94 6Z", fill="#a01428", stroke=INK, stroke_width=2) + tag("rect", x=-86, y=-28, width=172, height=54, rx=8, fill="url(#band)", stroke="#ffd85a", stroke_width=3)
    stars = "".join(placed(tag("path", d=star(5, 11, 5), fill="#ffe07a"), 0, y) for y in (-44, 44))
    return picture(220, 180, GOLD, gradient("radial", "face", "#3ac0ff", "#123a90"), gradient("linear", "band", "#ff5a4a", "#c01430", x2=0, y2=1), placed(disc + ribbon + stars, 110, 90))


def rays():
    beams = "".join(polygon([(0, 0), polar(128, a - 7), polar(128, a + 7)]) for a in range(0, 360, 30))
    return picture(256, 256, gradient("radial", "fade", "#fff", ("#fff", 0.6), ("#fff", 0), gradientUnits="userSpaceOnUse", cx=0, cy=0, r=126), placed(tag("path", d=beams, fill="url(#fade)"), 128, 128))


def bolt():
    chance = random.Random(5)
    way = "M24 2" + "".join(f"L{24 + chance.uniform(4, 15) * (-1) ** i:.0f} {y}" for i, y in enumerate(range(20, 240, 22))) + "L24 254"
    return picture(48, 256, *(tag("path", d=way, fill="none", stroke=color, stroke_width=width, opacity=opacity) for color, width, opacity in (("#40c8ff", 14, 0.3), ("#8ae8ff", 7, 0.7), ("#fff", 3, 1))))


def cell_about(seed, seeds):
    """All that is nearer to this seed than to the others."""
    cell = [(seed[0] + x, seed[1] + y) for x, y in ((-99, -99), (99, -99), (99, 99), (-99, 99))]
    for other in seeds:
        beyond = lambda point: math.dist(point, seed) ** 2 - math.dist(point, other) ** 2
        cut = []
        for a, b in zip(cell, cell[1:] + cell[:1]):
            if beyond(a) <= 0:
                cut.append(a)
            if beyond(a) * beyond(b) < 0:
                part = beyond(a) / (beyond(a) - beyond(b))
                cut.append((a[0] + (b[0] - a[0]) * part, a[1] + (b[1] - a[1]) * part))
        cell = cut
    return cell


def water():
    """Tiles of the light that waves throw: what is left between rounded cells, whose seeds circle."""
    chance = random.Random(11)
    orbits = [(((x + 0.5 * (y % 2)) * TILE / 3 + chance.uniform(-16, 16), y * TILE / 4 + chance.uniform(-12, 12)), chance.uniform(0, 360)) for x in range(3) for y in range(4)]
    side = TILE + 2 * BLEED
    frames, cells = [], {}
    for frame in range(WATER_FRAMES):
        own = [polar(9, phase + 360 * frame / WATER_FRAMES, center) for center, phase in orbits]
        seeds = [(x + TILE * i, y + TILE * j) for x, y in own for i in range(-2, 3) for j in range(-2, 3)]
        near = [seed for seed in seeds if all(-70 < each < TILE + 70 for each in seed)]
        holes = "".join(blob([(x + (seed[0] - x) * 0.03, y + (seed[1] - y) * 0.03) for x, y in cell_about(seed, seeds)]) for seed in near)
        x, y = frame % 6 * side + BLEED, frame // 6 * side + BLEED
        frames.append(placed(tag("path", d="M-200-200H500V500H-200Z" + holes, fill="#fff", fill_rule="evenodd", clip_path="url(#tile)"), x, y))
        cells[str(frame)] = [x, y, TILE, TILE]
    clip = tag("clipPath", tag("rect", x=-BLEED, y=-BLEED, width=side, height=side), id="tile")
    return {"pictures/water.svg": picture(6 * side, 4 * side, clip, *frames), "pictures/water.atlas.json": {"sprites": cells}}


def shoal(name, *groups, star_of=None):
    """Groups are a kind and its places; it heads for the right. The origin is put well behind the last fish."""
    members = sorted(((x, y, kind) for kind, places in groups for x, y in places), reverse=True)
    tail = members[-1][0] - 60
    children = []
    for place, (x, y, kind) in enumerate(members, 1):
        child = {"name": "Last" if place == len(members) else kind, "at": [round(x - tail), round(y), round(-0.05 * place, 2)], "fishing.FishGenerateWhenEnterWorld": {"Prefab_Fish": f"@{KEY}{kind}/fish"}}
        if kind == star_of:
            child["fishing.Ef_SetupWhenGenerate"] = {"Prefab_TsEffect": "@games/fishing/effects/halo"}
        children.append(child)
    return {f"shoals/{name}.template.json": {"name": name.title(), "children": children}}


def ellipse(count, width, height, x=0):
    return [(x + width * cos, height * sin) for cos, sin in (polar(1, 360 * i / count) for i in range(count))]


def line(count, start, end):
    return [tuple(a + (b - a) * i / (count - 1) for a, b in zip(start, end)) for i in range(count)]


def mirrored(places):
    return places + [(x, -y) for x, y in places if y]


def shoals():
    chevron = lambda tip, count: mirrored(line(count, (tip, 0), (tip - 52 * (count - 1), 36 * (count - 1))))
    return {
        **shoal("great_fish", ("butterfly", ellipse(30, 400, 250)), ("tang", ellipse(14, 270, 140)), ("gold_shark", [(0, 0)]),
                ("clown", mirrored(line(5, (-470, 36), (-700, 230))) + line(5, (-700, -150), (-700, 150))), ("damsel", mirrored(line(4, (-540, 0), (-630, 90)))), star_of="gold_shark"),
        **shoal("escort", ("turtle", [(0, 0)]), ("sprat", ellipse(16, 140, 112)), ("ray", [(380, 0)]), ("damsel", ellipse(16, 150, 124, 380)), star_of="turtle"),
        **shoal("arrow", ("swordfish", [(130, 0)]), ("snowflake", [(-660, 0)]), ("zebra", chevron(-60, 5)), ("pepper", chevron(-220, 5)), ("butterfly", chevron(-380, 5)), ("sprat", chevron(-540, 5))),
        **shoal("parade", ("shark", [(0, 0)]), ("dolphin", [(-290, 0)]), ("koi", [(-500, 0), (-650, 0)]), ("parrot", [(-790, 0), (-910, 0)]), ("clown", [(-1020, 0)])),
    }


def files():
    pictures = {"net": net(), "pile": pile(), "prize": prize(), "rays": rays(), "bolt": bolt(), "plate_red": plate("#ff5a4a", "#b01028"), "plate_green": plate("#4ad060", "#0c7a34")}
    borders = {f"pictures/plate_{color}.sprite.json": {"border": [7, 7, 7, 7]} for color in ("red", "green")}
    return {**{f"pictures/{name}.svg": svg for name, svg in pictures.items()}, **borders, **water(), **shoals()}
