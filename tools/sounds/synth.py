"""Notes, and the tracks that they are put on."""

import math
import random

RATE = 44100  # samples a second

# What rings, by its partials: their pitch as a multiple of the note's, their loudness, and the seconds in which
# they fade to a thousandth on the middle C. Higher notes are shorter.
MALLET = ((1, 1, 0.9), (3.93, 0.2, 0.25), (9.2, 0.06, 0.08))
VIBES = ((1, 1, 2.4), (4, 0.2, 0.8), (10, 0.05, 0.15))
KEYS = ((1, 1, 2.2), (2, 0.3, 1.4), (3, 0.14, 0.9), (4, 0.08, 0.6), (7, 0.05, 0.15))
HARP = ((1, 1, 1.3), (2, 0.5, 0.9), (3, 0.28, 0.6), (4, 0.16, 0.45), (5, 0.09, 0.3), (7, 0.04, 0.2))
BASS = ((1, 1, 0.75), (2, 0.6, 0.5), (3, 0.3, 0.35), (4, 0.12, 0.2), (5, 0.06, 0.15))
BELL = ((1, 1, 2.2), (2.01, 0.3, 1.6), (2.76, 0.24, 1.2), (5.4, 0.12, 0.5))
COIN = ((1, 1, 1.1), (1.506, 0.55, 0.9), (2.44, 0.3, 0.6), (3.9, 0.08, 0.3))

_STEPS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def pitch(name):
    """The frequency of "A4", "Bb3", "F#5"."""
    step = _STEPS[name[0]] + name.count("#") - name[1:].count("b")
    return 440 * 2 ** ((step - 9) / 12 + int(name[-1]) - 4)


def ring(hz, partials, attack=0.003):
    """Something struck."""
    shorter = (261.6 / hz) ** 0.5
    tone = [0.0] * int(max(seconds for _, _, seconds in partials) * shorter * RATE)
    for ratio, loudness, seconds in partials:
        if hz * ratio > 15000:
            continue
        turn = 2 * math.pi * hz * ratio / RATE
        decay = 1000 ** (-1 / (seconds * shorter * RATE))
        # Each sample of a fading sine follows from the two before it.
        a, b = 2 * decay * math.cos(turn), decay * decay
        now, before = loudness * decay * math.sin(turn), 0.0
        for i in range(min(len(tone), int(seconds * shorter * RATE))):
            tone[i] += now
            now, before = a * now - b * before, now
    return fade(tone, attack, 0.02)


def hold(hz, seconds, attack, release, harmonics=5, dullness=1.6, wobble=0.0):
    """Something blown or bowed: it grows brighter as it swells. With a wobble it is many players."""
    count = int(seconds * RATE)
    swell = [min(1, i / (attack * RATE), (count - i) / (release * RATE)) for i in range(count)]
    swell = [0.5 - 0.5 * math.cos(math.pi * level) for level in swell]
    tone, level = [0.0] * count, swell
    for n in range(1, harmonics + 1):
        for detune in (-wobble, wobble) if wobble else (0,):
            turn = 2 * math.pi * hz * n * (1 + detune) / RATE
            a, now, before = 2 * math.cos(turn), math.sin(turn) / n**dullness, 0.0
            for i in range(count):
                tone[i] += now * level[i]
                now, before = a * now - before, now
        level = [x * y**0.4 for x, y in zip(level, swell)]
    return tone


def sweep(low, high, seconds, bend=1.0):
    """A sine that slides from one frequency to another, fading."""
    tone, turned, count = [], 0.0, int(seconds * RATE)
    for i in range(count):
        part = i / count
        turned += 2 * math.pi * low * (high / low) ** (part**bend) / RATE
        tone.append(math.sin(turned) * (1 - part) ** 2)
    return fade(tone, 0.002, 0.01)


def hiss(chance, seconds, low, high, fall=3.0):
    """Noise between two frequencies that dies away: brushes, air, a click."""
    tone, count = [], int(seconds * RATE)
    keep_low, keep_high = math.exp(-2 * math.pi * low / RATE), math.exp(-2 * math.pi * high / RATE)
    slow = fast = 0.0
    for i in range(count):
        noise = chance.uniform(-1, 1)
        slow = noise + (slow - noise) * keep_low
        fast = noise + (fast - noise) * keep_high
        tone.append((fast - slow) * (1 - i / count) ** fall)
    return fade(tone, 0.001, 0.005)


def fade(tone, attack, release):
    """Begins and ends it in silence."""
    rise, fall = int(attack * RATE), int(release * RATE)
    for i in range(min(rise, len(tone))):
        tone[i] *= i / rise
    for i in range(min(fall, len(tone))):
        tone[-1 - i] *= i / fall
    return tone


class Track:
    """A sound in the making. In one that loops, what goes on beyond the end is heard at the beginning."""

    def __init__(self, seconds, loops=False):
        self.loops = loops
        self.sides = [[0.0] * round(seconds * RATE) for _ in range(2)]
        self.chance = random.Random(7)  # the same in each run
        self._struck = {}

    def __len__(self):
        return len(self.sides[0])

    def add(self, tone, at, loudness=1.0, pan=0.0):
        """Puts a tone where it begins after so many seconds: from the left, -1, to the right, 1."""
        for side, gain in zip(self.sides, (loudness * (1 - pan) ** 0.5, loudness * (1 + pan) ** 0.5)):
            start, done = round(at * RATE) % len(side), 0
            while done < len(tone):
                part = tone[done : done + len(side) - start]
                side[start : start + len(part)] = [x + y * gain for x, y in zip(side[start:], part)]
                if not self.loops:
                    break
                start, done = 0, done + len(part)

    def strike(self, name, at, partials, loudness=1.0, pan=0.0):
        key = (name, partials)
        if key not in self._struck:
            self._struck[key] = ring(pitch(name), partials)
        self.add(self._struck[key], at, loudness, pan)

    def room(self, loudness, seconds):
        """Lets all of it be heard in a room that answers for so long."""
        delays = (1423, 1777, 2137, 2521)
        lines = [[0.0] * delay for delay in delays]
        gains = [1000 ** (-delay / RATE / seconds) for delay in delays]
        damped, places = [0.0] * 4, [0] * 4
        left, right = self.sides
        # What loops has been heard before.
        before = min(len(left), int(seconds * RATE)) if self.loops else 0
        answer = [[], []]
        for i in range(-before, len(left)):
            heard = []
            for n in range(4):
                damped[n] += 0.55 * (lines[n][places[n]] * gains[n] - damped[n])
                heard.append(damped[n])
            shared = sum(heard) / 2
            for n in range(4):
                lines[n][places[n]] = (left, right)[n % 2][i] + heard[n] - shared
                places[n] = (places[n] + 1) % delays[n]
            if i >= 0:
                answer[0].append(heard[0] - heard[2])
                answer[1].append(heard[1] - heard[3])
        self.sides = [[x + y * loudness for x, y in zip(*each)] for each in zip(self.sides, answer)]
        return self
