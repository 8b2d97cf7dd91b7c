"""The heroes' calls: a few voices that they share, each saying one thing for each moment.

A call is written as it sounds. Vowels are a e i o u; h y w m n l r begin a syllable; ":" makes the last sound longer,
"+" and "-" raise and lower the voice for what follows, "!" is shouted, and a space is a short pause.
"""
import math
import random
from array import array

from .music import RATE

# How the throat is shaped for each sound: three resonances in Hz, and how loud voice and breath are.
SHAPES = {
    "a": (750, 1200, 2500, 1, 0.03), "e": (520, 1850, 2550, 1, 0.03), "i": (300, 2300, 3000, 0.9, 0.03),
    "o": (520, 880, 2450, 1, 0.03), "u": (330, 900, 2300, 0.9, 0.03),
    "y": (280, 2250, 3000, 0.7, 0.02), "w": (300, 700, 2250, 0.6, 0.02), "r": (420, 1250, 1650, 0.7, 0.02),
    "m": (260, 1050, 2200, 0.35, 0), "n": (270, 1600, 2500, 0.35, 0), "l": (380, 1150, 2700, 0.6, 0),
    "h": (600, 1500, 2500, 0.05, 0.4), " ": (500, 1500, 2500, 0, 0),
}
VOWELS = "aeiou"
STEP = 64  # samples between two adjustments of the throat


class Voice:
    """`pitch` in Hz; `size` below 1 is a small head, above 1 a big one; `rough` from 0 to 1."""

    def __init__(self, pitch, size, rough, *calls):
        self.pitch, self.size, self.rough = pitch, size, rough
        self.calls = dict(zip(("select", "start", "skill", "hurt", "danger"), calls))

    def say(self, text):
        luck = random.Random(text)
        plan = self.smooth(self.score(text))
        rings = [[0.0, 0.0] for _ in range(4)]
        phase = flow = 0.0
        out = array("d")
        for first, second, third, loud, breath, pitch in plan:
            wobble = 1 + luck.gauss(0, 0.008 + 0.05 * self.rough)
            filters = []
            for hertz, width in ((first, 80), (second, 100), (third, 150), (3600, 250)):
                r = math.exp(-math.pi * width / RATE)
                b = 2 * r * math.cos(math.tau * min(hertz / self.size, 0.45 * RATE) / RATE)
                filters.append((1 - b + r * r, b, -r * r))
            for _ in range(STEP):
                phase = (phase + pitch * wobble / RATE) % 1
                # Air passes while the vocal cords are open, and stops suddenly: that stop is what rings.
                now = phase * phase * (0.6 - phase) * 16 if phase < 0.6 else 0.0
                v = (now - flow) * loud * RATE / pitch / 20 + luck.uniform(-1, 1) * breath * (0.4 + now)
                flow = now
                for (a, b, c), ring in zip(filters, rings):
                    v = a * v + b * ring[0] + c * ring[1]
                    ring[1], ring[0] = ring[0], v
                out.append(v)
        return out

    def score(self, text):
        """What the throat does, one entry for each adjustment."""
        plan, height, loud = [], 0.0, 0.75 + 0.25 * text.count("!")
        text = text.replace("!", "")
        for i, c in enumerate(text):
            if c in "+-":
                height += 3 if c == "+" else -3
                continue
            if c == ":":
                plan += [plan[-1]] * int(0.13 * RATE / STEP)
                continue
            first, second, third, voice, breath = SHAPES[c]
            if c == "h":  # is whispered with the mouth set for what follows
                first, second, third = SHAPES[text[i + 1]][:3]
            seconds = 0.14 if c in VOWELS else 0.06
            moment = (first, second, third, voice * loud, breath * loud, self.pitch * 2 ** (height / 12))
            plan += [moment] * int(seconds * RATE / STEP)
        return plan

    def smooth(self, plan):
        """Lips and tongue need time, and the voice sinks towards the end."""
        reach, out = int(0.022 * RATE / STEP), []
        silence = (*plan[-1][:3], 0, 0, plan[-1][5])
        plan = [(*plan[0][:3], 0, 0, plan[0][5])] * reach + plan + [silence] * 2 * reach
        for i in range(len(plan)):
            near = plan[max(0, i - reach):i + reach + 1]
            *shape, pitch = (sum(values) / len(near) for values in zip(*near))
            out.append((*shape, pitch * (1.06 - 0.14 * i / len(plan) + 0.012 * math.sin(i * STEP / RATE * 34))))
        return out


# To choose a hero, a battle begins, his strongest skill, the wall is hurt, the wall nearly falls.
VOICES = {
    "girl": Voice(300, 0.8, 0.05, "hi+hi:", "ya+hu:!", "we+e+e::!", "u-o:", "na na+na:!"),
    "woman": Voice(215, 0.88, 0.05, "hm+m:e", "he-ya+a:!", "ha+ya::!", "o-o:", "o ne+e-e:!"),
    "witch": Voice(180, 0.93, 0.35, "o+ho:", "ye-ha+a:!", "a+ya-ya+a::!", "o-we:", "no no+no:!"),
    "boy": Voice(255, 0.84, 0.15, "ye+e:", "le+o:!", "wu+wa::!", "a-u:", "way ya+ya:!"),
    "man": Voice(125, 1.0, 0.1, "he+yo:", "ho-ya+a:!", "hu+ra::!", "o-no:", "ho+la-a:!"),
    "elder": Voice(150, 0.98, 0.45, "hm-m: ye", "a-ha+a:!", "wi+hi+hi::", "o-yo-yo:", "o+we-e:!"),
    "giant": Voice(82, 1.14, 0.35, "hu-ho:", "ho+ho+ho:!", "ro-a::!", "u-hu:", "wo+a-a:!"),
}
