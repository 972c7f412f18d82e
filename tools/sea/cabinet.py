"""What only a cabinet has: where its seats stand in each layout, their colours, and the pictures of its hunts."""

import re

from .creatures import hunter
from .gear import GOLD, INK, star
from .kinds import KEY, KINDS, Kind, figure
from .pen import darker, gradient, lighter, picture, placed, polar, tag, text_of

# By their numbers. S_ and L_ have two screens; then seats at the lower edge (L) or at both (W), and how many; a last S
# says that each screen has a control board.
LAYOUTS = """L1 L2 L3 L4 W4 W6 W8 W10 S_L6S S_L6D S_L8S S_L8D S_W8S S_W8D S_W12S S_W16S S_W20S
L_L2S L_L2D L_L4S L_L4D L_L6S L_L6D L_L8S L_L8D L_W8S L_W8D L_W10S L_W10D L_W12S L_W14S L_W16S""".split()
COLORS = ["#9af0ff", "#ffe066", "#ff8a7a", "#8aff9a", "#c8a0ff", "#ffb45a", "#7ab0ff", "#ffffff", "#5af0d0", "#e0ff6a"]  # as their nets
WIDTH, EDGE, CONTROLLERS_OF_A_BOARD = 1366, 334, 10
GUN_FROM_MIDDLE = 64  # of its place: its credit board lies to its right


def seats(layout):
    """(x, y, controller) of each, screen by screen: along the lower edge, then back along the upper one."""
    two, edges, count, boards = re.fullmatch(r"([SL]_)?([LW])(\d+)([SD]?)", layout).groups()
    middles = [-WIDTH / 2, WIDTH / 2] if two else [0]
    each = int(count) // len(middles)
    upper = each // 2 if edges == "W" else 0
    row = lambda seats: [WIDTH * ((i + 0.5) / seats - 0.5) - GUN_FROM_MIDDLE for i in range(seats)]
    places = [(x, -EDGE) for x in row(each - upper)] + [(-x, EDGE) for x in row(upper)]
    stride = CONTROLLERS_OF_A_BOARD if boards == "S" else each
    return [(round(middle + x), y, screen * stride + i) for screen, middle in enumerate(middles) for i, (x, y) in enumerate(places)]


def creators(layout):
    creator = lambda seat, x, y, controller: {"template": "cabinet/creator", "at": [x, y, 350], "turn": 180 * (y > 0), "fishing.PlayerCreator": {"PlayerId": seat, "PControllerId": controller}}
    return {"name": layout, "children": [creator(seat, *place) for seat, place in enumerate(seats(layout))]}


def marks(color):
    """The ring of a seat, its marker on a fish, and the same on its way."""
    outlined = lambda path, width: "".join(tag("path", d=path, fill="none", stroke=c, stroke_width=w) for c, w in ((darker(color, 0.8), width + 5), (color, width), (lighter(color, 0.7), width / 4)))
    arcs = lambda radius, gap: "".join(f"M{text_of(polar(radius, a + gap))}A{radius} {radius} 0 0 1 {text_of(polar(radius, a + 90 - gap))}" for a in range(0, 360, 90))
    ticks = "".join(f"M{text_of(polar(26, a))}L{text_of(polar(62, a))}" for a in range(0, 360, 90))
    return {"ring": outlined(arcs(68, 0), 8), "target": outlined(arcs(48, 16) + ticks, 8), "moving": outlined(arcs(36, 20), 7)}


def files():
    cell = 160
    drawn = [(f"{name}{seat}", seat * cell, row * cell, mark) for seat, color in enumerate(COLORS) for row, (name, mark) in enumerate(marks(color).items())]
    of_seats = lambda name: [f"cabinet/pictures/marks#{name}{seat}" for seat in range(len(COLORS))]
    slayer = Kind("slayer", 0, 220, 0, lambda p: hunter(p, "#ffd23c", 9, "sword", lambda p: p.stripes(range(-24, 20, 7), "#fff8d8", 2, "#a85a10")), sway=6)
    side = 264
    cells = [(frame % 4 * side, frame // 4 * side) for frame in range(8)]
    spokes = "".join(f"M{text_of(polar(30, a))}L{text_of(polar(132, a))}" for a in range(0, 360, 45))
    wheel = "".join(tag("path", d=spokes, stroke=c, stroke_width=w) + tag("circle", r=96, fill="none", stroke=c, stroke_width=w + 8) for c, w in ((INK, 22), ("#f0b030", 14), ("#fff2a8", 3)))
    hub = tag("circle", r=42, fill="url(#gold)", stroke=INK, stroke_width=4) + tag("path", d=star(8, 28, 13), fill="#1a78d8")
    waves = "".join(tag("path", d=f"M10 {y}" + "q35-34 70 0t70 0" * 5, fill="none", stroke="url(#foam)", stroke_width=width) for y, width in ((30, 12), (62, 8), (90, 5)))
    return {
        **{f"layouts/{layout}.template.json": creators(layout) for layout in LAYOUTS},
        "creator.template.json": {"name": "Seat", "fishing.PlayerCreator": {"ScoreBGLocalPos": [160, -44, 0], "WpDecoSprites": of_seats("ring")}},
        "seat.template.json": {
            "template": "cabinet/plain_seat",
            "fishing.Player_FishLocker": {"TargetSprites": of_seats("target"), "TargetMovingSprites": of_seats("moving")},
            "fishing.Ef_FishLocker": {"FishAndCard": [{"Prefab": f"@{KEY}{kind.name}/fish", "Picture": f"{KEY}{kind.name}/frames#0"} for kind in KINDS]},
        },
        "pictures/marks.svg": picture(cell * len(COLORS), cell * 3, *(placed(mark, x + cell / 2, y + cell / 2) for _, x, y, mark in drawn)),
        "pictures/marks.atlas.json": {"sprites": {name: [x, y, cell, cell] for name, x, y, _ in drawn}},
        "pictures/slayer.svg": picture(4 * side, 2 * side, *(placed(figure(slayer, frame, slayer.length), x + side / 2, y + side / 2) for frame, (x, y) in enumerate(cells))),
        "pictures/slayer.atlas.json": {"sprites": {str(frame): [x, y, side, side] for frame, (x, y) in enumerate(cells)}},
        "pictures/wheel.svg": picture(300, 300, GOLD, placed(wheel + hub, 150, 150)),
        "pictures/waves.svg": picture(720, 120, gradient("linear", "foam", ("#3cc8ff", 0), "#bff2ff", ("#3cc8ff", 0)), waves),
    }
