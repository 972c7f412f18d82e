"""Creatures as seen from above, heading right, each about 100 long. They are drawn straight, and bent as they swim."""

import math

from .pen import blob, darker, lighter, polar, strand, tag, turned


def both_sides(points):
    return [points, [(x, -y) for x, y in points]]


def whole(half):
    """An outline from its one half, nose first."""
    return half + [(x, -y) for x, y in reversed(half)]


def oval(x, y, along, across):
    return [(x + along * 1.08 * c, y + across * 1.08 * s) for c, s in (polar(1, a) for a in range(0, 360, 45))]


class Pose:
    """One frame of a creature. `beat` goes from -1 to 1 and back with it; `sway` is how far its tail swings."""

    def __init__(self, name, phase, sway=0, waves=0.7):
        self.name, self.phase, self.sway, self.waves = name, phase, sway, waves
        self.beat = math.sin(phase)
        self.parts, self.outlines = [], []

    def bent(self, points):
        swing = lambda x: self.sway * (0.1 + ((50 - x) / 100) ** 2) * math.sin(self.phase + x / 100 * math.tau * self.waves)
        return [(x, y + swing(x)) for x, y in points]

    def shape(self, points, color, **fields):
        path = blob(self.bent(points))
        self.outlines.append(path)
        self.parts.append(tag("path", d=path, fill=color, stroke=darker(color, 0.6), **fields))

    def patch(self, points, color, **fields):
        return tag("path", d=blob(self.bent(points)), fill=color, **fields)

    def stroke(self, points, color, width, **fields):
        return tag("path", d=strand(self.bent(points)), fill="none", stroke=color, stroke_width=width, **fields)

    def limb(self, points, color, width):
        self.parts += [self.stroke(points, darker(color, 0.6), width + 2), self.stroke(points, color, width)]

    def dot(self, x, y, radius, color, **fields):
        (x, y), = self.bent([(x, y)])
        return tag("circle", cx=float(x), cy=float(y), r=radius, fill=color, **fields)

    def fin(self, points, color):
        """With rays from its first point."""
        self.shape(points, color)
        ends = ([points[0], ((points[0][0] + 4 * x) / 5, (points[0][1] + 4 * y) / 5)] for x, y in points[2:-1])
        self.parts += [self.stroke(ray, darker(color, 0.25), 0.9) for ray in ends]

    def fins(self, points, color, flap=14):
        for side in both_sides(turned(points, flap * self.beat, points[0])):
            self.fin(side, color)

    def body(self, points, color, marks=()):
        """Round: dark towards its edge, and bright along its back."""
        name = f"{self.name}-{len(self.parts)}"
        path = blob(self.bent(points))
        self.outlines.append(path)
        middle = sum(x for x, _ in points) / len(points)
        shine = lambda part: [(middle + (x - middle) * (0.6 + part / 2) + 3, y * part - 1) for x, y in points]
        light = [self.patch(shine(part), "#fff", opacity=0.13) for part in (0.6, 0.28)]
        edge = [tag("use", href="#" + name, fill="none", stroke="#0a1040", stroke_width=w, opacity=0.13) for w in (5, 11)]
        self.parts += [
            tag("clipPath", tag("path", id=name, d=path), id=name + "c"),
            tag("use", href="#" + name, fill=color),
            tag("g", "".join([*marks, *edge, *light]), clip_path=f"url(#{name}c)"),
            tag("use", href="#" + name, fill="none", stroke=darker(color, 0.65)),
        ]

    def eyes(self, x, y, radius, white="#fff"):
        for at in (y, -y):
            self.parts += [self.dot(x, at, radius, white, stroke="#16203c", stroke_width=0.9),
                           self.dot(x + radius * 0.25, at * 1.03, radius * 0.58, "#141830"),
                           self.dot(x + radius * 0.4, at - radius * 0.25, radius * 0.2, "#fff")]

    def stripes(self, places, color, width, edge=None):
        bows = [[(x - 7, -34), (x + 3, -12), (x + 3, 12), (x - 7, 34)] for x in places]
        edges = [self.stroke(bow, edge, width + 3) for bow in bows if edge]
        return edges + [self.stroke(bow, color, width) for bow in bows]

    def spots(self, color, radius):
        places = [(18, 0), (8, 11), (6, -10), (-3, 1), (-10, -9), (-11, 10), (-19, 0), (17, 18), (16, -18), (-3, 20), (-4, -20)]
        return [self.dot(x, y, radius, color) for x, y in places]


def fish(pose, color, fins, width=18, marks=lambda pose: (), spines=False):
    if spines:
        for angle in range(65, 170, 20):
            spine = turned([(14, 8), (34, 3), (53, 8), (53, 8), (34, 13)], angle + 6 * pose.beat, (14, 8))
            for side in both_sides(spine):
                pose.fin(side, fins if angle % 40 == 25 else color)
    pose.fin([(-18, 0), (-32, -8), (-52, -21), (-51, -11), (-42, 0), (-51, 11), (-52, 21), (-32, 8)], fins)
    pose.fins([(-4, width * 0.5), (-6, width + 4), (-20, width + 4), (-20, width * 0.4)], fins, -8)
    pose.fins([(24, width - 5), (21, width + 8), (6, width + 19), (1, width + 9), (10, width - 5)], fins)
    pose.body(whole([(50, width * 0.3), (38, width * 0.9), (16, width * 1.1), (-6, width * 0.85), (-22, width * 0.35), (-33, 3)]), color, marks(pose))
    pose.shape([(18, 0), (18, 0), (4, 3), (-17, 0), (-17, 0), (4, -3)], fins, stroke_width=0.8)
    pose.eyes(34, width * 0.56, 5.2)


def puffer(pose, color, fins):
    pose.fin([(-22, 0), (-34, -6), (-50, -15), (-47, 0), (-50, 15), (-34, 6)], fins)
    pose.fins([(20, 26), (22, 40), (8, 44), (2, 36), (8, 24)], fins, 20)
    size = 31 + 2 * pose.beat
    for angle in range(36, 340, 24):
        tip = polar(size + 9, angle, (10, 0))
        pose.shape([polar(size - 3, angle - 10, (10, 0)), tip, tip, polar(size - 3, angle + 10, (10, 0))], "#fff4d6")
    pose.shape(oval(44, 0, 5, 6), "#ff7a6a")
    pose.body(oval(10, 0, size + 2, size), color, pose.spots(darker(color, 0.4), 3))
    pose.eyes(29, 14, 7.5)


def lantern(pose, color, fins):
    pose.fin([(-20, 0), (-33, -7), (-52, -19), (-45, 0), (-52, 19), (-33, 7)], fins)
    pose.fins([(4, 19), (2, 36), (-14, 42), (-18, 30), (-10, 14)], fins)
    pose.shape(oval(18, 0, 19, 22), "#7a1430")
    for angle in range(-60, 61, 20):
        tip = polar(24, angle, (16, 0))
        pose.shape([polar(14, angle - 13, (16, 0)), tip, tip, polar(14, angle + 13, (16, 0))], "#ffffff", stroke_width=0.6)
    pose.body(whole([(32, 9), (22, 27), (0, 27), (-18, 11), (-32, 3)]), color, pose.spots("#7ff5ff", 1.6))
    pose.eyes(17, 15, 6, "#ffe96a")
    bulb = (45, 7 * pose.beat)
    pose.limb([(6, 0), (28, -5 * pose.beat), bulb], lighter(color, 0.3), 1.8)
    pose.parts += [pose.dot(*bulb, radius, "#fff38a", opacity=part) for radius, part in ((12, 0.18), (8.5, 0.3), (5, 1))]


def hunter(pose, color, width=11, head="point", marks=lambda pose: ()):
    """Sharks and their like. The head is a "point", "hammer", "sword", "beak" or "round"."""
    fins = darker(color, 0.15)
    pose.shape(whole([(-34, 2), (-42, 7), (-52, 17), (-52, 17), (-47, 4), (-45, 0)]), fins)
    for points in ([(22, width - 4), (16, width + 9), (0, width + 18), (0, width + 18), (6, width + 4), (4, width - 4)],
                   [(-12, 3), (-18, width + 2), (-23, width + 3), (-23, width + 3), (-22, 2)]):
        for side in both_sides(turned(points, 5 * pose.beat, points[0])):
            pose.shape(side, fins)
    nose = {"point": [(52, 1), (43, width * 0.7)], "round": [(50, width * 0.4), (41, width)],
            "hammer": [(50, 6), (46, 18), (40, 18), (40, 7)], "sword": [(56, 0), (56, 0), (36, 1.4), (31, width * 0.7)],
            "beak": [(52, 2), (44, 3), (41, width * 0.8)]}[head]
    gills = [pose.stroke([(x, y * width * 0.55), (x - 1.5, y * width)], darker(color, 0.5), 0.7) for x in (21, 24, 27) for y in (1, -1)]
    outline = whole(nose + [(22, width * 1.08), (0, width), (-20, width * 0.55), (-32, 3), (-42, 2)])
    pose.body(outline, color, [*marks(pose), *(gills if head in ("point", "hammer") else ())])
    pose.shape([(14, 0), (14, 0), (4, 2.6), (-10, 2 * pose.beat), (-10, 2 * pose.beat), (4, -2.6)], darker(color, 0.3))
    pose.eyes(*{"hammer": (44, 15), "sword": (27, width * 0.6)}.get(head, (36, width * 0.62)), 2.4)


def eel(pose, color, fins):
    outline = lambda extra: whole([(51, 3), (41, 8)] + [(x, extra + 5.5 + x / 22) for x in range(30, -46, -10)] + [(-52, 1)])
    pose.shape(outline(3.5), fins)
    pose.body(outline(0), color, [pose.dot(x, 2.5 * (-1) ** (x // 7), 1.6, fins) for x in range(-42, 34, 7)])
    pose.eyes(42, 4, 2.6)


def ray(pose, color, dots, horns=False):
    span = 43 + 7 * pose.beat
    pose.limb([(-14, 0), (-28, 0), (-40, 0), (-51, 0)], color, 1.6)
    for side in both_sides([(-8, 2), (-14, 14), (-26, 9), (-20, 0)]) + (both_sides([(32, 4), (50, 5), (47, 12), (30, 13)]) if horns else []):
        pose.shape(side, darker(color, 0.2))
    nose = [(38, 4), (35, 14)] if horns else [(48, 1), (36, 15)]
    tip = (6 - 4 * pose.beat, span)
    pose.body(whole(nose + [(26, span * 0.7), tip, tip, (2, span * 0.5), (-12, 13), (-20, 2)]), color, pose.spots(dots, 2.2))
    pose.parts.append(pose.patch(oval(14, 0, 21, 7), lighter(color, 0.3), opacity=0.55))
    pose.eyes(30, 8, 3.2)


def turtle(pose, shell, skin):
    for points, flap in (([(20, 14), (30, 30), (14, 48), (2, 48), (12, 32), (6, 16)], 20), ([(-22, 12), (-26, 28), (-44, 28), (-34, 8)], -12)):
        for side in both_sides(turned(points, flap * pose.beat, points[0])):
            pose.shape(side, skin)
    pose.shape([(-30, 5), (-47, 0), (-47, 0), (-30, -5)], skin)
    pose.body(whole([(52, 4), (43, 12), (30, 8), (18, 7)]), skin)
    plates = [(x, 0, 9) for x in (12, -5, -22)] + [(x, y, 8) for x in (4, -13) for y in (15, -15)]
    marks = [pose.patch([p for a in range(30, 390, 60) for p in [polar(r, a, (x, y))] * 2], lighter(shell, 0.25), stroke=darker(shell, 0.5)) for x, y, r in plates]
    pose.shape(oval(-4, 0, 35, 29), "#f2d68a")
    pose.body(oval(-4, 0, 31, 25), shell, marks)
    pose.eyes(42, 7, 3.2)


def arms(pose, color, count, start, spread, width):
    for arm in range(count):
        side = 2 * arm / (count - 1) - 1
        reach = (50 + start) * (1 - 0.25 * side * side)
        points = [(start - reach * t / 5, side * (8 + spread * t / 5) + t * 1.3 * math.sin(pose.phase + t * 1.3 + arm * 2)) for t in range(6)]
        pose.limb(points, color, width)


def jelly(pose, color):
    arms(pose, lighter(color, 0.55), 7, 12, 17, 1.8)
    arms(pose, color, 3, 12, 2, 4.5)
    width = 29 + 4 * pose.beat
    frill = [(4 if i % 2 else 13, width * (1 - i / 5)) for i in range(6)]
    rings = [pose.dot(*polar(8, a, (29, 0)), 4.5, "none", stroke="#fff", stroke_width=1.8, opacity=0.7) for a in (45, 135, 225, 315)]
    pose.body(whole([(49, 11), (36, width), (10, width + 3)] + frill), color, rings)


def squid(pose, color):
    arms(pose, color, 6, -4, 8 + 4 * pose.beat, 3.4)
    pose.shape(whole([(53, 0), (53, 0), (38, 17 + 3 * pose.beat), (28, 21), (22, 6)]), lighter(color, 0.3))
    pose.body(oval(-5, 0, 11, 12), color)
    pose.body(whole([(52, 1), (34, 10), (12, 14), (1, 13), (2, 4)]), color, [pose.dot(x, y, 1.8, "#fff", opacity=0.6) for x, y in ((12, 5), (18, -5), (26, 3), (34, -2), (9, -4))])
    pose.eyes(-6, 10, 5)


def octopus(pose, color):
    arms(pose, color, 8, 8, 31 + 5 * pose.beat, 6)
    pose.body(whole([(50, 10), (40, 25), (18, 24), (8, 16), (-4, 16), (-8, 4)]), color, [pose.dot(x, y, r, lighter(color)) for x, y, r in ((36, 8, 4), (28, -10, 5), (41, -6, 2.5), (23, 11, 3))])
    pose.eyes(4, 10, 6.5)


def shellfish(pose, color, has_tail):
    """A lobster, or without a tail a crab."""
    reach = 30 if has_tail else 46
    for leg, x in enumerate((10, 2, -6, -14)):
        step = 5 * math.sin(pose.phase + leg * 2.2)
        for side in both_sides([(x, 6), (x + step, reach * 0.75), (x - 9 - leg * 3 + step, reach - leg * 2)]):
            pose.limb(side, lighter(color, 0.15), 3)
    claw = [(22, 22), (30, 34), (46, 30), (52, 20), (52, 20), (38, 23), (38, 23), (47, 14 - 2 * pose.beat), (47, 14 - 2 * pose.beat), (30, 12)]
    for arm, hand in zip(both_sides([(12, 6), (16, 24), (27, 23)]), both_sides(claw)):
        pose.limb(arm, color, 5.5)
        pose.shape(hand, color)
    if has_tail:
        pose.fin([(-32, 0), (-40, -9), (-50, -15), (-52, 0), (-50, 15), (-40, 9)], lighter(color, 0.2))
        for x in (-32, -24, -16, -8):
            pose.body(oval(x, 0, 7, 12 + x / 8), color)
    pose.body(oval(11, 0, 19, 12) if has_tail else oval(-2, 0, 23, 29), color, [] if has_tail else pose.spots(lighter(color), 2))
    pose.eyes(26 if has_tail else 20, 6 if has_tail else 8, 4)


def mine(pose):
    pose.parts.append(pose.dot(0, 0, 49, "#ff5a3c", opacity=0.22 + 0.14 * pose.beat))
    for angle in range(0, 360, 45):
        turn = angle + math.degrees(pose.phase) / 8
        pose.limb([polar(26, turn), polar(40, turn)], "#aab4c8", 6)
        pose.parts.append(pose.dot(*polar(41, turn), 4.5, "#ff4a3a", stroke="#5a1010"))
    pose.body(oval(0, 0, 32, 32), "#46506a", [pose.dot(*polar(23, a), 1.8, "#c8d0e0") for a in range(0, 360, 30)])
    pose.parts += [pose.dot(0, 0, 14, "#ffd23c", stroke="#2a2a3a"), pose.dot(0, 0, 9 + pose.beat, "#ff3a2a"), pose.dot(-3, -3, 2.5, "#fff")]


def dragon(pose, color, mane):
    outline = lambda extra: whole([(36, 6 + extra)] + [(x, extra + 4.6 + x / 17) for x in range(28, -46, -9)] + [(-51, 1)])
    for x in range(24, -44, -8):
        for side in both_sides([(x + 3, 2), (x - 6, 11 + x / 14), (x - 6, 11 + x / 14), (x - 5, 2)]):
            pose.shape(side, mane)
    for x in (16, -16):
        for side in both_sides(turned([(x, 3), (x - 3, 12), (x + 5, 15)], 18 * pose.beat, (x, 3))):
            pose.limb(side, color, 2.6)
    pose.fin([(-42, 0), (-49, 9), (-55, 5), (-52, 0), (-55, -5), (-49, -9)], mane)
    pose.body(outline(0), color, pose.stripes(range(-42, 30, 5), lighter(color, 0.35), 0.7))
    for side in both_sides([(38, 4), (32, 10), (25, 11)]) + both_sides([(49, 3), (47, 11), (40, 15 + 2 * pose.beat)]):
        pose.limb(side, "#fff2c0", 0.9)
    pose.body(whole([(53, 3), (48, 5), (44, 4), (39, 9), (31, 5)]), color)
    pose.eyes(40, 4, 2.2, "#ffe14a")


def snowflake(pose):
    pose.parts.append(pose.dot(0, 0, 52, "#bff2ff", opacity=0.25 + 0.14 * pose.beat))
    pose.body(oval(0, 0, 42, 42), "#38a8f0")
    for angle in range(0, 360, 60):
        turn = angle + math.degrees(pose.phase) / 6
        strokes = ([(0, 0), polar(34, turn)], [polar(30, turn - 19), polar(19, turn), polar(19, turn), polar(30, turn + 19)])
        pose.parts += [pose.stroke(points, "#fff", 4) for points in strokes]
    pose.parts.append(pose.dot(0, 0, 7, "#e0faff", stroke="#1a68b8"))


def chained(pose):
    """A wheel of links about a fuse: it sets off whatever has a wheel."""
    pose.parts.append(pose.dot(0, 0, 54, "#ff8a3c", opacity=0.2 + 0.14 * pose.beat))
    pose.parts += [tag("circle", r=38, fill="none", stroke=color, stroke_width=width) for color, width in (("#3a4258", 8), ("#aab4c8", 5))]
    turn = math.degrees(pose.phase) / 8
    for i in range(8):
        x, y = polar(38, turn + 45 * i)
        link = oval(0, 0, 12, 7) if i % 2 else oval(0, 0, 9, 9)
        pose.shape([(x + a, y + b) for a, b in turned(link, turn + 45 * i + 90, (0, 0))], "#d8dfee" if i % 2 else "#ffc83a")
    pose.body(oval(0, 0, 25, 25), "#8a2ad0", [pose.dot(*polar(17, a), 2, "#ffe07a") for a in range(0, 360, 45)])
    pose.parts += [pose.dot(0, 0, 11, "#ffe9a0", stroke="#3a1048"), pose.dot(0, 0, 7 + pose.beat, "#ff5a2a")]


def trio(pose):
    """A golden wheel with room for three."""
    turn = math.degrees(pose.phase) / 24
    pose.shape([polar(54 if i % 2 else 45, turn + i * 10) for i in range(36)], "#ffc83a")
    pose.parts += [pose.dot(*polar(25, a), 20, "#1a7a8a", stroke="#fff2b0", stroke_width=2) for a in (90, 210, 330)]


def clam(pose):
    """It opens and closes about a pearl."""
    gape = 5 + 4 * pose.beat
    for side in (1, -1):
        ribs = [(-40, 0), (-30, side * (22 + gape)), (-6, side * (38 + gape)), (20, side * (36 + gape)), (42, side * (20 + gape)), (44, side * gape), (0, side * (gape - 2))]
        pose.shape(ribs, "#e88ac8" if side > 0 else "#f4a8d8")
        pose.parts += [pose.stroke([(-34, side * 2), (x, side * (26 + gape))], "#b0488e", 1.6) for x in (-18, 0, 18, 34)]
    pose.parts += [pose.dot(6, 0, 15, "#fff6ff", stroke="#8a5a9a"), pose.dot(1, -5, 5, "#ffffff")]


def masked(pose):
    """Nobody knows what swims under this."""
    fish(pose, "#3a3560", "#5a5490", 20)
    mark = [(2, -12), (10, -18), (18, -10), (12, -2), (9, 4)]
    pose.parts += [tag("g", pose.stroke(mark, color, width) + pose.dot(9, 12, width / 2 + 0.5, color)) for color, width in (("#1a1636", 9), ("#ffe14a", 5))]


def crowned(pose, draw):
    """A creature on a golden wheel."""
    turn = math.degrees(pose.phase) / 12
    pose.shape([polar(54 if i % 2 else 40, turn + i * 15) for i in range(24)], "#ffc83a")
    pose.parts += [pose.dot(0, 0, 38, "#c8322a", stroke="#fff2b0", stroke_width=2.5), pose.dot(0, 0, 31, "#ffe9a0", opacity=0.5)]
    rider = Pose(pose.name + "r", pose.phase, 8)
    draw(rider)
    pose.parts.append(tag("g", "".join(rider.parts), transform="scale(.7)"))
