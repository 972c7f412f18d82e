"""The little of SVG that the sea is drawn with. Points are pairs, and y grows downwards."""

import math


def number(value):
    return f"{value:.1f}".removesuffix(".0")


def tag(name, inside="", **fields):
    shown = lambda value: f"{value:.4g}" if isinstance(value, float) else value
    start = " ".join([name] + [f'{key.replace("_", "-")}="{shown(value)}"' for key, value in fields.items()])
    return f"<{start}>{inside}</{name}>" if inside else f"<{start}/>"


def picture(width, height, *parts):
    start = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}" stroke-linejoin="round" stroke-linecap="round">'
    return "\n".join([start, *parts, "</svg>\n"])


def placed(inside, x=0, y=0, turn=0, scale=1, **fields):
    return tag("g", inside, transform=f"translate({number(x)} {number(y)}) rotate({number(turn)}) scale({scale:.3g})", **fields)


def text_of(point):
    return f"{number(point[0])} {number(point[1])}"


def between(a, b, part=0.5):
    return a[0] + (b[0] - a[0]) * part, a[1] + (b[1] - a[1]) * part


def blob(points):
    """A closed, round outline within these points. One that is given twice is a corner."""
    curves = (f"Q{text_of(a)} {text_of(between(a, b))}" for a, b in zip(points, points[1:] + points[:1]))
    return f"M{text_of(between(points[-1], points[0]))}{''.join(curves)}Z"


def strand(points):
    """The same, open, from the first point to the last."""
    curves = (f"Q{text_of(a)} {text_of(between(a, b))}" for a, b in zip(points[1:], points[2:]))
    return f"M{text_of(points[0])}{''.join(curves)}L{text_of(points[-1])}"


def polar(radius, degrees, around=(0, 0)):
    return around[0] + radius * math.cos(math.radians(degrees)), around[1] + radius * math.sin(math.radians(degrees))


def turned(points, degrees, around):
    cos, sin = polar(1, degrees)
    moved = ((x - around[0], y - around[1]) for x, y in points)
    return [(around[0] + x * cos - y * sin, around[1] + x * sin + y * cos) for x, y in moved]


def mixed(color, other, part):
    channels = ((int(color[i:i + 2], 16), int(other[i:i + 2], 16)) for i in (1, 3, 5))
    return "#" + "".join(f"{round(a + (b - a) * part):02x}" for a, b in channels)


def darker(color, part=0.3):
    return mixed(color, "#0a1030", part)


def lighter(color, part=0.4):
    return mixed(color, "#ffffff", part)


def gradient(kind, name, *colors, **fields):
    """`kind` is "linear" or "radial"; a colour may be a pair with its opacity."""
    pairs = [color if isinstance(color, tuple) else (color, 1) for color in colors]
    stops = (tag("stop", offset=i / (len(pairs) - 1), stop_color=c, stop_opacity=o) for i, (c, o) in enumerate(pairs))
    return tag(kind + "Gradient", "".join(stops), id=name, **fields)
