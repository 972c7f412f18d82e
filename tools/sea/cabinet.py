"""What only a cabinet has: where its seats stand in each layout, their colours, the plans that the operator
chooses a layout by, and the pictures of its hunts."""

import json
import math
import pathlib
import re

from .creatures import chained, clam, hunter, masked, trio
from .gear import GOLD, INK, star
from .kinds import KEY, KINDS, Kind, figure, files_of
from .pen import darker, gradient, lighter, picture, placed, polar, tag, text_of

# By their numbers. S_ and L_ have two screens; then seats at the lower edge (L) or at both (W), and how many; a last S
# says that each screen has a control board.
LAYOUTS = """L1 L2 L3 L4 W4 W6 W8 W10 S_L6S S_L6D S_L8S S_L8D S_W8S S_W8D S_W12S S_W16S S_W20S
L_L2S L_L2D L_L4S L_L4D L_L6S L_L6D L_L8S L_L8D L_W8S L_W8D L_W10S L_W10D L_W12S L_W14S L_W16S""".split()
COLORS = ["#9af0ff", "#ffe066", "#ff8a7a", "#8aff9a", "#c8a0ff", "#ffb45a", "#7ab0ff", "#ffffff", "#5af0d0", "#e0ff6a"]  # as their nets
WIDTH, EDGE, CONTROLLERS_OF_A_BOARD = 1366, 334, 10
GUN_FROM_MIDDLE = 64  # of its place: its credit board lies to its right
SEAT_SCALE = 0.75  # as in content/cabinet/plain_seat


# What only a cabinet's sea has. These come behind all others in the set of kinds.
OWN_KEY = "cabinet/fish/"
MIXED = ("sprat", "butterfly", "clown", "pepper", "tang")
OWN_KINDS = [
    Kind("chain", 10, 120, 55, chained, 0.95, 0, special={"HittableTypeS": "SameTypeBombEx", "HitByBulletOnly": True}),
    Kind("trio", 0, 190, 60, trio, 0.95, 0, special={"HittableTypeS": "SameTypeBomb", "HitByBulletOnly": True},
         more={"fishing.FishEx_RndPosSTB": {"TsLocalPos": ["First", "Second", "Third"], "FishAniConnect": [{"Prefab_fish": f"@{KEY}{kind}/fish", "Prefab_Ani": f"@{KEY}{kind}/swim", "Prefab_AniDie": f"@{KEY}{kind}/die"} for kind in MIXED]},
               "fishing.FishEx_OddsMulti": {"OddsMulti": 2}},
         parts=[{"name": name, "at": [round(x), round(-y), -0.02]} for name, (x, y) in zip(("First", "Second", "Third"), (polar(47.5, a) for a in (90, 210, 330)))]
         + [{"template": "cabinet/label", "name": "Times", "at": [0, 0, -0.03], "size": [70, 44], "turn": -90, "Text": {"size": 46, "largest": 46, "outline": 4, "text": "×2"}}]),
    Kind("clam", 20, 130, 40, clam, 0.8, 0, more={"fishing.RandomOddsNum": {"MinOdds": 10, "MaxOdds": 101}}),
    Kind("masked", 12, 110, 90, masked, more={"fishing.RandomFishOdds": {"Prefab_RandomsFish": [f"@{KEY}{kind}/fish" for kind in ("butterfly", "parrot", "koi", "turtle", "lantern")]}}),
]
# By the size of the venue: how much more often single big ones come, and how much sooner the next.
ARENAS = {"small": (1, 1), "medium": (1.5, 0.8), "large": (2, 0.65)}


def arena(name):
    """The tables of the sea, for this cabinet's kinds and venue."""
    big, sooner = ARENAS[name]
    usual = json.loads((pathlib.Path(__file__).parents[2] / "content/games/fishing/generator.template.json").read_text())["fishing.FishGenerator"]
    tables = {key: usual[key] for key in ("FishGenerateDatas", "FishGenerateUniqueDatas", "FishQueueData", "Interval_FishGenerate", "Interval_FishUniqueGenerate", "Interval_QueuGenerate", "Interval_FlockGenerate")}
    heavy = {f"@{KEY}{kind.name}/fish" for kind in KINDS if kind.odds >= 40}
    weighed = [{**entry, "Weight": round(entry["Weight"] * (big if entry["Prefab_Fish"] in heavy else 1))} for entry in tables["FishGenerateUniqueDatas"]]
    for place, kind in enumerate(OWN_KINDS):  # the last of a table come but rarely
        weighed.insert(3 * place + 1, {"Prefab_Fish": f"@{OWN_KEY}{kind.name}/fish", "Weight": 90})
    tables["FishGenerateUniqueDatas"] = weighed
    tables["Interval_FishUniqueGenerate"] = {bound: round(seconds * sooner, 2) for bound, seconds in tables["Interval_FishUniqueGenerate"].items()}
    return {"name": name.title(), "fishing.FishGeneratConfig": tables}


def parts(layout):
    """The letters of its screens and its edges, the number of its seats, and the letter of its boards."""
    return re.fullmatch(r"(?:([SL])_)?([LW])(\d+)([SD]?)", layout).groups()


def seats(layout):
    """(x, y, controller, room) of each, screen by screen: along the lower edge, then back along the upper one."""
    two, edges, count, boards = parts(layout)
    middles = [-WIDTH / 2, WIDTH / 2] if two else [0]
    each = int(count) // len(middles)
    upper = each // 2 if edges == "W" else 0
    row = lambda seats: [(WIDTH * ((i + 0.5) / seats - 0.5) - GUN_FROM_MIDDLE, WIDTH / seats) for i in range(seats)]
    places = [(x, -EDGE, room) for x, room in row(each - upper)] + [(-x, EDGE, room) for x, room in row(upper)]
    stride = CONTROLLERS_OF_A_BOARD if boards == "S" else each
    return [(round(middle + x), y, screen * stride + i, room) for screen, middle in enumerate(middles) for i, (x, y, room) in enumerate(places)]


def piles(room):
    """Two of coins stand over the credit board, up to where the next seat begins. Where there is room, they are larger."""
    scale, plate, board_top = min(1 + (room - 273) / 300, 1.6), 72, 24
    end = min((room / 2 + GUN_FROM_MIDDLE) / SEAT_SCALE, 400)
    return {"CoinStacksLocalPos": [round(end - plate * scale), board_top, -3.84], "CoinStacksScale": round(scale, 2)}


def creators(layout):
    creator = lambda seat, x, y, controller, room: {"template": "cabinet/creator", "at": [x, y, 350], "turn": 180 * (y > 0), "fishing.PlayerCreator": {"PlayerId": seat, "PControllerId": controller, **piles(room)}}
    return {"name": layout, "children": [creator(seat, *place) for seat, place in enumerate(seats(layout))]}


def plan(layout):
    """The table from above: its screens, a gun for each seat, and below them the control boards."""
    two, _, _, boards = parts(layout)
    scale = 0.115 if two else 0.19
    wide, high, gap = WIDTH * scale, 768 * scale, 6 * (two == "S")
    middles = [-wide / 2 - gap, wide / 2 + gap] if two else [0]
    screens = [(0, 2 * wide)] if two == "L" else [(middle, wide) for middle in middles]
    box = lambda x, y, width, height, **look: tag("rect", x=x - width / 2, y=y - height / 2, width=width, height=height, rx=4, **look)
    drawn = []
    for x in middles if boards == "S" else [0]:
        served = middles if boards == "D" else [x]
        drawn += [tag("path", d=f"M{x:.0f} {high / 2 + 26:.0f}H{to:.0f}V0", fill="none", stroke="#7ab0ff", stroke_width=2) for to in served]
        drawn += [box(x, high / 2 + 26, 44, 20, fill="#1f9a58", stroke="#b8ffd0", stroke_width=1.5), box(x, high / 2 + 26, 16, 9, fill="#0a3020")]
    drawn += [box(x, 0, width, high, fill="url(#sea)", stroke="#ffe58a", stroke_width=2.5) for x, width in screens]
    if two == "L":
        drawn.append(tag("path", d=f"M0 {-high / 2:.0f}v{high:.0f}", stroke="#ffffff", stroke_opacity=0.5, stroke_dasharray="3 6"))
    for seat, (x, y, _, _) in enumerate(seats(layout)):
        middle = x - math.copysign(GUN_FROM_MIDDLE, y)
        gun = tag("path", d="M-3-7v-11h6v11A8 8 0 1 1-3-7Z", fill=COLORS[seat % len(COLORS)], stroke="#0a1c44", stroke_width=1.5)
        drawn.append(placed(gun, middle * scale + math.copysign(gap, middle), -math.copysign(high / 2 - 4, y), 180 * (y > 0), 1 if two else 1.3))
    return picture(340, 220, gradient("linear", "sea", "#2a9ae0", "#0c4a98", x2=0, y2=1), placed("".join(drawn), 170, 96))


def plan_card(layout):
    """The plan, with the same in words."""
    two, edges, _, boards = parts(layout)
    lines = [
        {None: ("单屏", "One screen"), "S": ("双屏，各自独立", "Two separate screens"), "L": ("双屏，联屏", "Two joined screens")}[two],
        {"L": ("炮位在一侧", "Seats along one edge"), "W": ("炮位在两侧", "Seats along both edges")}[edges],
        ("每屏一块控制板", "A control board for each") if boards == "S" else ("一块控制板", "One control board"),
    ]
    words = {"fishing.LanguageItem": {"Texts": ["\n".join(language) for language in zip(*lines)]}}
    return {"template": "cabinet/backstage/parts/plan", "change": {"Picture": {"Image": {"sprite": f"cabinet/backstage/plans/{layout}"}}, "Words": words}}


def layout_choice():
    code = lambda layout: layout.replace("_", "-")
    item = lambda layout, count: {"name": layout, "fishing.LanguageItem": {"Texts": [f"{count} 人 ({code(layout)})", f"{count} seat{'s' * (count != '1')} ({code(layout)})"]}}
    return {
        "template": "cabinet/backstage/parts/option_row",
        "change": {"Value": {"fishing.Ctrl_OptionText": {"Text_SelectableL": LAYOUTS}}},
        "children": [item(layout, parts(layout)[2]) for layout in LAYOUTS],
    }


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
    own = {f"fish/{kind.name}/{name}": content for kind in OWN_KINDS for name, content in files_of(kind, OWN_KEY).items()}
    cards = [(KEY, kind) for kind in KINDS] + [(OWN_KEY, kind) for kind in OWN_KINDS]
    return {
        **own,
        "fish/set.template.json": {"name": "FishSet", "widgets.SceneObjectSet": {"SceneObjects": [f"@{key}{kind.name}/fish" for key, kind in cards]}},
        **{f"arenas/{name}.template.json": arena(name) for name in ARENAS},
        **{f"layouts/{layout}.template.json": creators(layout) for layout in LAYOUTS},
        **{f"backstage/plans/{layout}.svg": plan(layout) for layout in LAYOUTS},
        **{f"backstage/plans/{layout}_card.template.json": plan_card(layout) for layout in LAYOUTS},
        "backstage/plans/choice.template.json": layout_choice(),
        "creator.template.json": {"name": "Seat", "fishing.PlayerCreator": {"ScoreBGLocalPos": [160, -44, 0], "WpDecoSprites": of_seats("ring")}},
        "seat.template.json": {
            "template": "cabinet/plain_seat",
            "fishing.Player_FishLocker": {"TargetSprites": of_seats("target"), "TargetMovingSprites": of_seats("moving")},
            "fishing.Ef_FishLocker": {"FishAndCard": [{"Prefab": f"@{key}{kind.name}/fish", "Picture": f"{key}{kind.name}/frames#0"} for key, kind in cards]},
        },
        "pictures/marks.svg": picture(cell * len(COLORS), cell * 3, *(placed(mark, x + cell / 2, y + cell / 2) for _, x, y, mark in drawn)),
        "pictures/marks.atlas.json": {"sprites": {name: [x, y, cell, cell] for name, x, y, _ in drawn}},
        "pictures/slayer.svg": picture(4 * side, 2 * side, *(placed(figure(slayer, frame, slayer.length), x + side / 2, y + side / 2) for frame, (x, y) in enumerate(cells))),
        "pictures/slayer.atlas.json": {"sprites": {str(frame): [x, y, side, side] for frame, (x, y) in enumerate(cells)}},
        "pictures/wheel.svg": picture(300, 300, GOLD, placed(wheel + hub, 150, 150)),
        "pictures/waves.svg": picture(720, 120, gradient("linear", "foam", ("#3cc8ff", 0), "#bff2ff", ("#3cc8ff", 0)), waves),
    }
