"""The four sea beds, seen from above: open in the middle, where the fish must be seen, and overgrown at the edges."""

import math
import random

from .kinds import KINDS, figure
from .pen import between, blob, darker, gradient, lighter, mixed, picture, placed, polar, strand, tag


def lump(chance, radius, corners=7):
    return [polar(radius * chance.uniform(0.8, 1.15), 360 * i / corners) for i in range(corners)]


def line(points, color, width, **fields):
    return tag("path", d=strand(points), fill="none", stroke=color, stroke_width=width, **fields)


def disc(at, radius, color, **fields):
    return tag("circle", cx=float(at[0]), cy=float(at[1]), r=float(radius), fill=color, **fields)


def rock(chance, color):
    points = lump(chance, 62)
    layer = lambda size, by, fill, **more: tag("path", d=blob([(x * size + by, y * size + by * 1.3) for x, y in points]), fill=fill, **more)
    return layer(1.08, 9, "#02102a", opacity=0.28) + layer(1, 0, darker(color, 0.3)) + layer(0.86, -4, color) + layer(0.55, -11, lighter(color, 0.1))


def branches(chance, color):
    def grow(at, angle, length, depth):
        end = polar(length, angle, at)
        twigs = [twig for turn in (-27, 27) for twig in grow(end, angle + turn + chance.uniform(-12, 12), length * 0.72, depth - 1)] if depth else []
        return [(at, end, depth)] + twigs

    twigs = [twig for angle in range(0, 360, 72) for twig in grow((0, 0), angle, chance.uniform(18, 26), 2)]
    ring = lambda depth: "".join(strand([a, b]) for a, b, d in twigs if d == depth)
    edge = tag("path", d=ring(0) + ring(1) + ring(2), stroke=darker(color, 0.5), stroke_width=10)
    return edge + "".join(tag("path", d=ring(depth), stroke=lighter(color, 0.3 - 0.15 * depth), stroke_width=6 + depth) for depth in (2, 1, 0))


def tubes(chance, color):
    mouths = [(polar(21, a + chance.uniform(-15, 15)), chance.uniform(9, 14)) for a in range(0, 360, 60)] + [((0, 0), 15)]
    return "".join(disc(at, r, color, stroke=darker(color, 0.5), stroke_width=2) + disc(at, r * 0.55, darker(color, 0.65), stroke=lighter(color), stroke_width=2) for at, r in mouths)


def brain(chance, color):
    fold = lambda r: blob([polar(r + 4 * (-1) ** i + chance.uniform(-1, 1), 360 * i / (r // 3 * 2)) for i in range(r // 3 * 2)])
    folds = tag("path", d="".join(fold(r) for r in (9, 18, 27)), fill="none", stroke=darker(color, 0.35), stroke_width=3)
    return disc((0, 0), 35, color, stroke=darker(color, 0.5), stroke_width=2) + folds + disc((-9, -11), 16, "#fff", opacity=0.14)


def anemone(chance, color):
    arms = [(polar(r * 0.6, a), polar(r, a + chance.uniform(5, 25))) for r, step in ((40, 18), (25, 30)) for a in range(0, 360, step)]
    return disc((0, 0), 28, darker(color, 0.5)) + "".join(line([(0, 0), mid, tip], color, 5) + disc(tip, 3.4, lighter(color, 0.6)) for mid, tip in arms) + disc((0, 0), 7, darker(color))


def weed(chance, color):
    def leaf(angle):
        length, curl = chance.uniform(55, 100), chance.uniform(10, 30)
        tip = polar(length, angle + curl)
        outline = [(0, 0), polar(length * 0.5, angle - 15), polar(length * 0.8, angle + curl * 0.2), tip, tip, polar(length * 0.5, angle + 14)]
        return tag("path", d=blob(outline), fill=darker(color, chance.uniform(0, 0.35)), stroke=darker(color, 0.5), stroke_width=1.5)

    return "".join(leaf(angle + chance.uniform(-12, 12)) for angle in range(0, 360, 36))


def starfish(chance, color):
    outline = blob([polar(7 if i % 2 else 34, i * 36) for i in range(10)])
    return tag("path", d=outline, fill=color, stroke=darker(color, 0.4), stroke_width=1.5) + "".join(disc(polar(r, a), 1.3, lighter(color, 0.7)) for a in range(0, 360, 72) for r in (5, 11))


def wreck():
    hull = blob([(330, 0), (330, 0), (200, -112), (-120, -122), (-270, -84), (-270, -84), (-270, 84), (-270, 84), (-120, 122), (200, 112)])
    planks = "".join(line([(-280, y), (330, y)], "#1c2c2a", 2.5) for y in range(-110, 120, 20))
    hatches = "".join(tag("rect", x=x, y=-36, width=80, height=72, rx=5, fill="#0c1c22", stroke="#6a6a48", stroke_width=7) for x in (-190, 70))
    hole = tag("path", d="M-70 130l22-62 30 20 14-52 26 44 30-16 6 66z", fill="#0c1c22")
    return (placed(tag("path", d=hull, fill="#02141c", opacity=0.4), 16, 22) + tag("clipPath", tag("path", d=hull), id="hull") + tag("path", d=hull, fill="#4c5a44", stroke="#2a382e", stroke_width=22)
            + tag("g", planks + hatches + hole, clip_path="url(#hull)") + line([(-30, 0), (90, -230)], "#5e6644", 17) + line([(-10, -200), (130, -120)], "#5e6644", 10) + disc((-30, 0), 19, "#3a4634"))


def temple(chance):
    def slab(inner, outer, angle, step):
        corners = [polar(inner, angle + 1), polar(outer, angle + 1), polar(outer * 1.01, angle + step / 2), polar(outer, angle + step - 1), polar(inner, angle + step - 1)]
        return tag("path", d=blob([c for c in corners for _ in "12"]), fill=mixed("#7ab0d0", "#4a78b0", chance.random()), stroke="#244a80", stroke_width=2)

    floor = "".join(slab(r, r + 52, a, step) for r, step in ((96, 30), (152, 20), (208, 15)) for a in range(0, 360, step) if chance.random() > r / 1000)
    sun = tag("path", d=blob([p for i in range(24) for p in [polar(46 if i % 2 else 86, i * 15)] * 2]), fill="#c8c890") + disc((0, 0), 34, "#6a9cc4")
    pillar = disc((8, 11), 35, "#02102a", opacity=0.4) + disc((0, 0), 32, "#a8cce0", stroke="#4a78a8", stroke_width=7, stroke_dasharray="3 10") + disc((0, 0), 19, "#c8e2ee")
    return floor + sun + "".join(placed(pillar, *polar(310, a)) for a in range(0, 360, 36) if a != 72)


def caustics(chance, width, height):
    """The net of light that the surface throws: what is left between round cells."""
    moved = {}
    corner = lambda p: moved.setdefault((round(p[0]), round(p[1])), (p[0] + chance.uniform(-24, 24), p[1] + chance.uniform(-24, 24)))
    cells = ""
    for column in range(-1, width // 90 + 2):
        for row in range(-1, height // 104 + 2):
            x, y = column * 90, row * 104 + column % 2 * 52
            corners = [corner((x + dx, y + dy)) for dx, dy in ((60, 0), (30, 52), (-30, 52), (-60, 0), (-30, -52), (30, -52))]
            cells += blob([tuple(map(round, between(c, (x, y), 0.025))) for c in corners])
    return tag("path", d=f"M0 0H{width}V{height}H0Z" + cells, fill="url(#light)", fill_rule="evenodd")


def ground(seed, water, stone, corals, green, landmark=lambda chance: "", width=1366, height=768):
    chance = random.Random(seed)
    tinted = lambda color: mixed(color, water[1], 0.3)
    plants = [draw(chance, tinted(color)) for color in corals for draw in (branches, tubes, brain, anemone)]
    things = {"rock": [rock(chance, stone) for _ in range(4)], "plant": plants, "weed": [weed(chance, tinted(green)) for _ in range(2)], "star": [starfish(chance, tinted(c)) for c in corals]}
    defined = "".join(tag("g", each, id=f"{name}{i}") for name, all_of in things.items() for i, each in enumerate(all_of))

    def put(name, at, low, high, most_turn=360):
        return placed(tag("use", href=f"#{name}{chance.randrange(len(things[name]))}"), *at, chance.uniform(0, most_turn), chance.uniform(low, high))

    def at_edge(depth):
        """Reefs reach farther in at the corners."""
        cos, sin = polar(1, chance.uniform(0, 360))
        reach = (abs(cos) ** 4 + abs(sin) ** 4) ** -0.25 * (1.09 - chance.uniform(0, depth))
        return width / 2 * (1 + cos * reach), height / 2 * (1 + sin * reach)

    anywhere = lambda: (chance.uniform(0, width), chance.uniform(0, height))
    ripple = lambda x, y: [(x + i * 34, y + i * 7 + 9 * math.sin(i * 1.4 + x)) for i in range(chance.randint(4, 8))]
    ripples = "".join(strand(ripple(*anywhere())) for _ in range(width // 22))
    count = (width + height) // 36
    return [
        tag("defs", gradient("radial", "water", *water, cx=0.42, cy=0.36, r=0.8) + gradient("radial", "light", ("#fff", 0.2), ("#fff", 0.07), ("#fff", 0), cx=0.3, cy=0.15, r=0.95)
            + gradient("radial", "deep", *[(water[2], o) for o in (0, 0, 0.05, 0.55)], r=0.75) + defined),
        tag("rect", width=width, height=height, fill="url(#water)"),
        tag("path", d=ripples, fill="none", stroke=water[2], stroke_width=5, opacity=0.12),
        placed(tag("path", d=ripples, fill="none", stroke="#fff", stroke_width=3, opacity=0.07), 0, -4),
        landmark(chance),
        tag("g", "".join(put("rock", anywhere(), 0.06, 0.22, 30) for _ in range(count)) + "".join(put("star", anywhere(), 0.6, 1) for _ in range(7)), opacity=0.5),
        *(put("weed", at_edge(0.2), 0.7, 1.2) for _ in range(count // 2)),
        *(put("rock", at_edge(0.12), 0.7, 1.6, 30) for _ in range(count)),
        *(put("plant", at_edge(0.19), 0.55, 1.15) for _ in range(count)),
        caustics(chance, width, height),
        tag("rect", width=width, height=height, fill="url(#deep)"),
    ]


LAGOON = (("#4fd0cc", "#1690b8", "#084a86"), "#3a7c98", ("#ff6a8a", "#ffb43c", "#c87aff"), "#3cd070")


def tile():
    """The game's entrance in the lobby."""
    named = {kind.name: kind for kind in KINDS}
    swimmers = [("sprat", 70, 90, 20, 44), ("damsel", 120, 66, 16, 44), ("butterfly", 236, 96, 150, 62), ("turtle", 232, 350, -140, 110), ("gold_shark", 158, 222, -52, 290), ("clown", 78, 150, -30, 76)]
    frame = dict(x=12, y=10, width=296, height=504, rx=34)
    sea = "".join(ground(5, *LAGOON, width=320, height=528)) + "".join(placed(figure(named[name], 1, length), x, y, turn) for name, x, y, turn, length in swimmers)
    return picture(320, 528, gradient("linear", "rim", "#fff4c8", "#d98a2f", x2=0, y2=1), gradient("linear", "foot", ("#04204a", 0), ("#04204a", 0.85), ("#04204a", 0.9), x2=0, y2=1),
                   tag("clipPath", tag("rect", **frame), id="frame"), tag("g", sea + tag("rect", y=370, width=320, height=158, fill="url(#foot)"), clip_path="url(#frame)"),
                   tag("rect", **frame, fill="none", stroke="url(#rim)", stroke_width=6))


def files():
    grounds = {
        "lagoon": ground(1, *LAGOON),
        "wreck": ground(2, ("#3cb098", "#14707a", "#06303e"), "#2c5c60", ("#ffa04a", "#e8e06a", "#ff6a5a"), "#7ac83c", lambda chance: placed(wreck(), 760, 400, -24, 1.1, opacity=0.6)),
        "temple": ground(3, ("#4a9ce8", "#1e56b0", "#0a2260"), "#34589a", ("#ff8ac0", "#6af0e0", "#ffd86a"), "#2cc0a0", lambda chance: placed(temple(chance), 683, 370, opacity=0.42)),
        "abyss": ground(4, ("#5a48b8", "#2c2078", "#0c0830"), "#342c6c", ("#2affe0", "#ff4ad8", "#8ab0ff"), "#7a5aff"),
    }
    return {"pictures/entrance.svg": tile(), **{f"pictures/{name}.svg": picture(1366, 768, *parts) for name, parts in grounds.items()}}
