"""What a sound measures, and how it becomes a file."""

import math
import struct
import subprocess
import wave

from .synth import RATE, fade

LOUDNESS = -18.0  # of the loudest fifth of a second, in dB; the banks in content/sounds do the rest
HIGHEST = -3.0  # that a sample may be, in dB: the encoder adds a little


def decibels(level):
    return 20 * math.log10(max(level, 1e-6))


def as_heard(side):
    """The ear's way: deep tones count less, high ones a little more (the filters of ITU-R BS.1770)."""
    for b0, b1, b2, a1, a2 in (
        (1.53084, -2.65098, 1.16907, -1.66364, 0.71260),
        (1.0, -2.0, 1.0, -1.98917, 0.98920),
    ):
        heard, x1, x2, y1, y2 = [], 0.0, 0.0, 0.0, 0.0
        for x in side:
            y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2
            heard.append(y)
            x1, x2, y1, y2 = x, x1, y, y1
        side = heard
    return side


def loudness(sides):
    """Of the loudest fifth of a second, in dB."""
    window = RATE // 5
    energy = [sum(x * x for x in samples) for samples in zip(*map(as_heard, sides))]
    parts = [sum(energy[i : i + window // 4]) for i in range(0, len(energy), window // 4)]
    loudest = max(sum(parts[i : i + 4]) for i in range(len(parts)))
    return 10 * math.log10(max(loudest / window / 2, 1e-12))


def write(track, path):
    """Makes the track as loud as all others, and an OGG file of it."""
    if not track.loops:
        for side in track.sides:
            fade(side, 0, len(side) / RATE / 4)
    peak = max(max(map(abs, side)) for side in track.sides)
    gain = min(10 ** ((LOUDNESS - loudness(track.sides)) / 20), 10 ** (HIGHEST / 20) / peak)
    samples = [round(x * gain * 32767) for pair in zip(*track.sides) for x in pair]
    raw = struct.pack(f"<{len(samples)}h", *samples)
    command = "oggenc --quiet --raw --raw-rate 44100 --serial 1 --quality 2 --output"
    subprocess.run([*command.split(), path, "-"], input=raw, check=True)


def figures(path):
    """Of a file as the game hears it: seconds, highest sample, loudness, and how far the end is from the beginning."""
    raw = subprocess.run(["oggdec", "--quiet", "--output", "-", path], capture_output=True, check=True).stdout
    samples = struct.unpack(f"<{(len(raw) - 44) // 2}h", raw[44:])
    sides = [[x / 32768 for x in samples[side::2]] for side in range(2)]
    peak = max(max(map(abs, side)) for side in sides)
    seam = max(abs(side[0] - side[-1]) for side in sides)
    return len(sides[0]) / RATE, decibels(peak), loudness(sides), decibels(seam)
