"""The kinds of fish, in the order of their numbers, and the files of each."""

import dataclasses
import math
import typing

from .creatures import Pose, crowned, dragon, eel, fish, hunter, jelly, lantern, mine, octopus, oval, puffer, ray, shellfish, snowflake, squid, turtle
from .pen import picture, placed, tag

FRAMES = 8
KEY = "games/fishing/fish/"


@dataclasses.dataclass
class Kind:
    name: str
    odds: int
    length: int
    speed: int
    draw: typing.Callable
    girth: float = 0.45  # of its length: how wide a target it is
    sway: float = 9
    waves: float = 0.7
    darts: bool = False  # or wanders
    special: dict = dataclasses.field(default_factory=dict)  # more fields of its Fish
    eats: tuple = ()
    more: dict = dataclasses.field(default_factory=dict)  # components of its own
    parts: list = dataclasses.field(default_factory=list)  # what it carries


def clown(p):
    fish(p, "#ff7a1c", "#ff9d3c", 19, lambda p: p.stripes((22, 0, -21), "#fff", 7, "#221a2a"))


def tang(p):
    fish(p, "#2a62f0", "#ffd92e", 21, lambda p: [p.stroke([(26, y * 0.7), (4, y * 1.3), (-28, y * 0.1)], "#141a4a", 5) for y in (11, -11)])


def flanks(color, width):
    return lambda p: [p.stroke([(46, y * 0.8), (20, y * 1.1), (0, y), (-20, y * 0.6), (-40, y * 0.25)], color, 5) for y in (width, -width)]


def takes(kind):
    return {"HittableTypeS": "SameTypeBomb", "HitByBulletOnly": True, "Prefab_SameTypeBombAffect": [f"@{KEY}{kind}/fish"]}


def marked_at(ahead):
    """Where a lock marks a long one: at its head."""
    return {"fishing.FishEx_LockPos": {"LocalOffset": [ahead, 0, 0]}}


AT_THE_GROUND = {"fishing.FishEx_DepthSet": {"DepthGlobal": 860}}  # below all others

KINDS = [
    Kind("sprat", 2, 44, 120, lambda p: fish(p, "#b6f03c", "#fff06a", 13)),
    Kind("damsel", 2, 48, 110, lambda p: fish(p, "#38c8ff", "#e0f8ff", 16, lambda p: p.spots("#fff", 2))),
    Kind("butterfly", 3, 56, 100, lambda p: fish(p, "#ffe03a", "#fff8e0", 22, lambda p: p.stripes((31, -14), "#2a2440", 7))),
    Kind("clown", 4, 64, 105, clown, darts=True),
    Kind("pepper", 5, 60, 115, lambda p: fish(p, "#f0303c", "#5fd85a", 13, lambda p: p.stripes((20, 8, -4), "#ff9a6a", 2))),
    Kind("puffer", 6, 68, 70, lambda p: puffer(p, "#ffc85a", "#ff8a4a"), 0.75, 4, darts=True),
    Kind("zebra", 7, 78, 95, lambda p: fish(p, "#f6f6ff", "#ffd23c", 21, lambda p: p.stripes((24, 11, -2, -15), "#22263e", 6))),
    Kind("tang", 8, 84, 100, tang),
    Kind("lionfish", 9, 96, 70, lambda p: fish(p, "#d8402e", "#ffe8d0", 15, lambda p: p.stripes(range(-22, 30, 9), "#ffe8d0", 3), True), 0.6, 6),
    Kind("parrot", 10, 100, 90, lambda p: fish(p, "#1ed6a8", "#ff6ab8", 18, lambda p: p.stripes((22, 12, 2, -8, -18), "#8a5cf0", 2.5))),
    Kind("crab", 12, 92, 55, lambda p: shellfish(p, "#ff6a3c", False), 0.8, 0, darts=True),
    Kind("squid", 12, 116, 110, lambda p: squid(p, "#ffa0c0"), 0.32, 0, darts=True),
    Kind("jelly", 15, 108, 45, lambda p: jelly(p, "#c88aff"), 0.55, 0),
    Kind("koi", 15, 124, 85, lambda p: fish(p, "#fff6ec", "#ffc8a0", 14, lambda p: [p.patch(oval(*o), c) for o, c in (((38, 0, 8, 6), "#f03a24"), ((12, 6, 12, 10), "#f03a24"), ((-12, -5, 9, 7), "#ff8a24"), ((4, -11, 4, 4), "#2a2438"))]), 0.36),
    Kind("lobster", 18, 130, 60, lambda p: shellfish(p, "#e0302e", True), 0.5, 3),
    Kind("turtle", 20, 140, 55, lambda p: turtle(p, "#2f9a4e", "#b4d868"), 0.62, 0),
    Kind("octopus", 20, 140, 60, lambda p: octopus(p, "#f0508c"), 0.6, 0, darts=True),
    Kind("swordfish", 25, 210, 150, lambda p: hunter(p, "#2456d0", 8, "sword", lambda p: p.stripes(range(-24, 20, 7), "#7fe6ff", 1.4)), 0.2, 6),
    Kind("eel", 25, 200, 80, lambda p: eel(p, "#4a7a2a", "#ffe14a"), 0.2, 9, 1.5, more=marked_at(70)),
    Kind("ray", 30, 160, 70, lambda p: ray(p, "#e8a848", "#2a9cff"), 0.7, 5, more=AT_THE_GROUND),
    Kind("manta", 35, 200, 65, lambda p: ray(p, "#38407e", "#dfe8ff", True), 0.7, 5),
    Kind("lantern", 40, 160, 60, lambda p: lantern(p, "#5a3cb0", "#b05ae0"), 0.55, 5),
    Kind("dolphin", 45, 220, 120, lambda p: hunter(p, "#6ab8f0", 10.5, "beak", flanks("#eaf8ff", 10.5)), 0.25, 5),
    Kind("hammerhead", 50, 250, 80, lambda p: hunter(p, "#9a8cc0", 9.5, "hammer"), 0.25, 7),
    Kind("shark", 60, 280, 75, lambda p: hunter(p, "#6a86a8", 12, "point", flanks("#e8f0f8", 13)), 0.26, 7),
    Kind("gold_shark", 100, 300, 65, lambda p: hunter(p, "#ffc428", 12, "point", lambda p: p.stripes(range(-26, 18, 8), "#e07a10", 2.2)), 0.26, 7),
    Kind("orca", 40, 320, 55, lambda p: hunter(p, "#262c48", 15, "round", lambda p: [p.patch(oval(x, y * s, a, 3.2), "#fff") for x, y, a in ((27, 11, 6), (-12, 10, 9)) for s in (1, -1)]), 0.3, 5,
         special={"HitByBulletOnly": True}, eats=("sprat", "damsel", "butterfly", "clown")),
    Kind("mine", 0, 104, 50, mine, 0.85, 0, special={"HittableTypeS": "AreaBomb", "HitByBulletOnly": True, "AreaBombRadius": 614.4}),
    Kind("clown_king", 4, 104, 70, lambda p: crowned(p, clown), 0.95, 0, special=takes("clown")),
    Kind("tang_king", 8, 116, 70, lambda p: crowned(p, tang), 0.95, 0, special=takes("tang")),
    Kind("snowflake", 20, 96, 60, snowflake, 0.85, 0, special={"HittableTypeS": "FreezeBomb", "HitByBulletOnly": True}),
    Kind("dragon", 30, 280, 70, lambda p: dragon(p, "#e0342c", "#ffc83a"), 0.2, 8, 1.4, more=marked_at(95)),
]


def figure(kind, frame, length):
    """Around the origin, over its shadow."""
    pose = Pose(f"{kind.name}{frame}", math.tau * frame / FRAMES, kind.sway, kind.waves)
    kind.draw(pose)
    shadow = placed("".join(tag("path", d=path) for path in pose.outlines), -2, 5, fill="#021028", opacity=0.25)
    return placed(shadow + "".join(pose.parts), scale=length / 100, stroke_width=min(2.2, 40 / length + 1.1 * (100 / length) ** 0.5))


def files_of(kind, folder=KEY):
    key, side = folder + kind.name, round(kind.length * 1.2)
    cells = [(frame % 4 * side, frame // 4 * side) for frame in range(FRAMES)]
    frames = [f"{key}/frames#{frame}" for frame in range(FRAMES)]
    look = lambda name, *clips: {"name": name, "scale": [100, 100, 1], "SpriteRenderer": {"sprite": frames[0]}, "SpriteAnimator": {"clips": clips}}
    # It thrashes, and fades.
    fading = [{"frame": frame, "value": round(min(1, (41 - frame) / 12), 2)} for frame in (0, *range(30, 42))]
    dying = look("Dying", {"name": "die", "fps": 30, "loops": False, "frames": (frames * 6)[:42], "events": fading})
    steering = {"fishing.FishAI_XiaoChouSingle": {"Accel": round(kind.speed / 3, 1)}} if kind.darts else {"fishing.FishAI_FreeSwimSingle": {}}
    template = {
        "name": kind.name,
        "fishing.Swimmer": {"BoundCircleRadius": kind.length // 2, "Speed": kind.speed, "RotateSpd": min(120, 6000 // kind.length)},
        "fishing.Fish": {"Odds": kind.odds, "HittableTypeS": "Normal", "Prefab_GoAniSwim": f"@{key}/swim", "Prefab_GoAniDead": f"@{key}/die", **kind.special},
        "Trigger": {"group": "fish", "size": [round(kind.length * 0.95), round(kind.length * kind.girth)]},
        **steering,
        **kind.more,
    }
    if kind.parts:
        template["children"] = kind.parts
    clips = [{"name": "swim", "fps": round(7 + 5 * kind.speed / kind.length), "frames": frames}]
    if kind.special.get("HittableTypeS") == "SameTypeBomb":
        template["fishing.Ef_SameTypeBombDie"] = {"Prefab_EffectLine": "@games/fishing/effects/bolt", "EffectWidthScale": 1, "ScaleToUnit": [1, 1 / 256, 1], "PositionOffset": [0, 128, 0]}
    if kind.eats:
        clips.append({"name": "eat", "fps": 32, "loops": False, "frames": frames * 2})
        meals = [f"@{KEY}{meal}/fish" for meal in kind.eats]
        template["children"] = [{"template": "games/fishing/mouth", "at": [round(kind.length * 0.4), 0], "fishing.FishEx_FishEatter": {"FishCanEat": meals}}]
    drawn = (placed(figure(kind, frame, kind.length), x + side / 2, y + side / 2) for frame, (x, y) in enumerate(cells))
    return {
        "frames.svg": picture(4 * side, 2 * side, *drawn),
        "frames.atlas.json": {"sprites": {str(frame): [x, y, side, side] for frame, (x, y) in enumerate(cells)}},
        "swim.template.json": look("Look", *clips),
        "die.template.json": {**dying, "fishing.Ef_DengAnimationFlash": {}},
        "fish.template.json": template,
    }


def files():
    every = [f"@{KEY}{kind.name}/fish" for kind in KINDS]
    made = {f"fish/{kind.name}/{name}": content for kind in KINDS for name, content in files_of(kind).items()}
    return {**made, "fish/set.template.json": {"name": "FishSet", "widgets.SceneObjectSet": {"SceneObjects": every}}}
