"""What the players bring into the sea, guns, bullets and coins; and the wave that changes its scene."""

import math
import random

from .pen import blob, gradient, picture, placed, polar, strand, tag

INK = "#2a1608"
BRASS = gradient("linear", "brass", "#b86a14", "#fff2a8", "#f0b030", "#8a4a0c")
GOLD = gradient("linear", "gold", "#fff6b8", "#ffc830", "#d07a10", x2=0.6, y2=1)
POWERS = {"": ("#7fe8ff", "#1a78d8", "#0a2c70"), "_lizi": ("#ffc0f8", "#e030b0", "#5a0a60")}


def star(points, outer, inner):
    return blob([p for i in range(2 * points) for p in [polar(inner if i % 2 else outer, i * 180 / points - 90)] * 2])


def gun(barrels, colors):
    """It turns about the middle of its picture."""
    width = 13 + 6 / barrels
    pipes = ""
    for i in sorted(range(barrels), key=lambda i: -abs(i - (barrels - 1) / 2)):
        x, top = (i - barrels / 2) * width, -80 + 5 * abs(i - (barrels - 1) / 2)
        pipes += tag("rect", x=x + 1, y=top, width=width - 2, height=70, fill="url(#brass)") + tag("rect", x=x - 0.5, y=top, width=width + 1, height=10, rx=3, fill="url(#brass)")
    half = barrels * width / 2 + 4
    wings = tag("path", d=blob([(0, 30), (half + 16, 14), (half + 14, -34), (half + 14, -34), (half - 2, -14), (-half + 2, -14), (-half - 14, -34), (-half - 14, -34), (-half - 16, 14)]), fill="url(#gold)")
    band = tag("rect", x=-half, y=-52, width=2 * half, height=12, rx=4, fill=colors[1])
    dome = tag("circle", r=31, fill="url(#gold)") + tag("circle", r=24, fill="url(#gem)") + tag("path", d="M-16-10A19 19 0 0 1 2-19", fill="none", stroke="#fff", stroke_width=3, opacity=0.7)
    return picture(120, 168, BRASS, GOLD, gradient("radial", "gem", *colors, cx=0.35, cy=0.3, r=0.8), placed(pipes + band + wings + dome, 60, 84, stroke=INK, stroke_width=2))


def mount():
    spokes = "".join(placed(tag("rect", x=44, y=-5, width=22, height=10, rx=5, fill="url(#gold)"), turn=a) for a in range(0, 360, 30))
    rivets = "".join(tag("circle", cx=x, cy=y, r=2.4, fill="#ffe9a0", stroke="none") for x, y in (polar(44, a + 15) for a in range(0, 360, 30)))
    return picture(140, 140, GOLD, placed(spokes + tag("circle", r=54, fill="url(#gold)") + tag("circle", r=49, fill="#7a4018") + tag("circle", r=38, fill="#12284a") + rivets, 70, 70, stroke=INK, stroke_width=2))


def bullet(colors):
    tail = tag("path", d="M-9 0Q-6 26 0 44Q6 26 9 0Z", fill="url(#tail)")
    head = tag("path", d="M0-20Q12-6 10 8L0 3L-10 8Q-12-6 0-20Z", fill="url(#gold)", stroke=INK, stroke_width=1.5)
    return picture(48, 92, GOLD, gradient("linear", "tail", "#fff", (colors[0], 0.8), (colors[1], 0), x2=0, y2=1), gradient("radial", "glow", colors[0], (colors[0], 0.4), (colors[1], 0)),
                   placed(tag("circle", cy=-3, r=23, fill="url(#glow)") + tail + head, 24, 46))


def coins():
    """Six frames of half a turn: a row of silver ones, and one of gold."""
    frames = []
    for row, (metal, edge) in enumerate((("silver", "#56688a"), ("gold", "#9a5408"))):
        face = tag("circle", r=20, fill=f"url(#{metal})", stroke=edge, stroke_width=2) + tag("circle", r=15, fill="none", stroke=edge, opacity=0.5) + tag("path", d=star(5, 11, 5), fill=edge, opacity=0.6)
        for frame in range(6):
            squeezed = lambda inside, x: tag("g", inside, transform=f"translate({x:.1f}) scale({max(abs(math.cos(frame * math.pi / 6)), 0.15):.2f} 1)")
            frames.append(placed(squeezed(tag("circle", r=21, fill=edge), 3 * math.sin(frame * math.pi / 6)) + squeezed(face, 0), 24 + 48 * frame, 24 + 48 * row))
    return picture(288, 96, GOLD, gradient("linear", "silver", "#ffffff", "#c8d6ea", "#8496b8", x2=0.6, y2=1), *frames)


def wave():
    """It runs to the right, and its crest covers the middle of the picture."""
    chance = random.Random(7)

    def front(x, depth, color, opacity):
        edge = [(x + chance.uniform(-depth, depth) + depth * (-1) ** i, y) for i, y in enumerate(range(-40, 860, 36))]
        return tag("path", d=strand(edge) + "H0V-40Z", fill=color, opacity=opacity)

    foam = lambda count, x, spread, size: "".join(tag("circle", cx=round(chance.gauss(x, spread)), cy=chance.randrange(768), r=round(chance.uniform(size / 4, size), 1)) for _ in range(count))
    fade = lambda name, color: gradient("linear", name, (color, 0), (color, 0.25), (color, 0.7), color, gradientUnits="userSpaceOnUse", x1=20, x2=330)
    return picture(560, 768, fade("blue", "#28b8f0"), fade("white", "#ffffff"), front(372, 10, "url(#blue)", 0.5), front(345, 12, "url(#white)", 1), front(296, 14, "url(#blue)", 1), front(232, 14, "url(#white)", 0.8), front(200, 12, "url(#blue)", 0.9),
                   tag("g", foam(110, 335, 14, 20) + foam(120, 375, 22, 5), fill="#fff"), tag("g", foam(130, 230, 55, 7), fill="#fff", opacity=0.55))


def files():
    pictures = {
        "mount": mount(), "coins": coins(), "wave": wave(),
        "flash": picture(72, 72, gradient("radial", "fire", "#fff", "#fff0a0", ("#ff9a20", 0.3)), placed(tag("path", d=star(8, 35, 14), fill="url(#fire)"), 36, 36)),
        "light": picture(64, 64, gradient("radial", "light", "#fff", ("#fff", 0.35), ("#fff", 0)), tag("circle", cx=32, cy=32, r=32, fill="url(#light)")),
        "board": picture(180, 44, GOLD, tag("rect", x=2, y=2, width=176, height=40, rx=20, fill="url(#gold)", stroke=INK, stroke_width=2), tag("rect", x=6, y=6, width=168, height=32, rx=16, fill="#0c2048")),
    }
    for name, sign in (("less", "M-10 0H10"), ("more", "M-10 0H10M0-10V10")):
        knob = tag("circle", r=26, fill="url(#gold)", stroke=INK, stroke_width=2) + tag("circle", r=20, fill="url(#gem)") + tag("path", d=sign, stroke="#fff", stroke_width=6)
        pictures[name] = picture(56, 56, GOLD, gradient("radial", "gem", *POWERS[""], cx=0.35, cy=0.3, r=0.8), placed(knob, 28, 28))
    for power, colors in POWERS.items():
        pictures["bullet" + power] = bullet(colors)
        pictures.update({f"gun_{barrels}{power}": gun(barrels, colors) for barrels in (2, 3, 4)})
    cells = {f"{metal}{frame}": [48 * frame, 48 * row, 48, 48] for row, metal in enumerate(("silver", "gold")) for frame in range(6)}
    return {"pictures/coins.atlas.json": {"sprites": cells}, **{f"pictures/{name}.svg": svg for name, svg in pictures.items()}}
