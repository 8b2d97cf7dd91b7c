"""What music is made of: instruments, notes written as text, and a mix that can be repeated without a seam.

Pitches are MIDI numbers (60 is middle C). Everything is written for C major or A minor; a song moves it to its key.
"""
import math
import random
from array import array
from functools import lru_cache
from itertools import accumulate, repeat
from operator import add, mul

RATE = 44100  # what the game plays, so that nothing is converted while the music streams
TABLE = 16384
VIBRATO = 5.2  # times a second


# ---- instruments: each returns samples for a pitch and a length in seconds


@lru_cache(None)
def wavetable(partials):
    """One period of the given overtones."""
    sines = [math.sin(math.tau * i / TABLE) for i in range(TABLE)]
    return array("d", (sum(p * sines[i * (k + 1) % TABLE] for k, p in enumerate(partials) if p) for i in range(TABLE)))


def below_limit(partials, hertz):
    return tuple(p for k, p in enumerate(partials) if hertz * (k + 1) < RATE * 0.4)


def decay(n, seconds):
    """Falls to a third in so many seconds."""
    return accumulate(repeat(math.exp(-1 / (seconds * RATE)), n - 1), mul, initial=1.0)


def tone(body, edge=(), attack=0.005, release=0.08, ring=None, edge_ring=0.15, vibrato=0.0, cents=(0,)):
    """`body` and `edge` are overtones; the edge fades first, as on real instruments.

    With `ring` the note dies away by itself (struck or plucked), else it is held (blown or bowed). Several
    `cents` are as many players, each a little out of tune. The pitch sways by `vibrato` percent.
    """

    level = math.sqrt(len(cents) * sum(p * p for p in (*body, *edge)))

    @lru_cache(None)
    def play(pitch, length):
        hertz = 440 * 2 ** ((pitch - 69) / 12)
        n, mask = int((length + release) * RATE), TABLE - 1
        # Positions in the table are whole numbers, 65536 to an entry.
        depth, speed = vibrato * TABLE * hertz / VIBRATO / math.tau * 656, math.tau * VIBRATO / RATE
        sway = [int(depth * min(1, i / RATE / 0.4) * math.sin(i * speed)) for i in range(n if vibrato else 0)]

        def sound(partials):
            table, players = wavetable(below_limit(partials, hertz)), []
            for k, c in enumerate(cents):
                step = int(hertz * 2 ** (c / 1200) * TABLE / RATE * 65536)
                places = range(k * 5000 << 16, (k * 5000 << 16) + n * step, step)
                if vibrato:
                    places = map(add, places, sway)
                players.append([table[p >> 16 & mask] for p in places])
            return players[0] if len(players) == 1 else list(map(sum, zip(*players)))

        out = sound(body)
        if ring:
            out = list(map(mul, out, decay(n, ring * 2 ** ((60 - pitch) / 24))))  # high notes are shorter
        if edge:
            out = list(map(add, out, map(mul, sound(edge), decay(n, edge_ring))))
        rise, fall = max(1, int(attack * RATE)), int(release * RATE)
        for i in range(min(rise, n)):
            out[i] *= 0.5 - 0.5 * math.cos(math.pi * i / rise)
        for i in range(fall):
            out[n - 1 - i] *= 0.5 - 0.5 * math.cos(math.pi * i / fall)
        return array("d", (v / level for v in out))

    return play


def pluck(dull, ring, release):
    """A plucked string: a burst of noise that runs round and is dulled each time."""

    @lru_cache(None)
    def play(pitch, length):
        hertz = 440 * 2 ** ((pitch - 69) / 12)
        source, size = random.Random(pitch), int(RATE / hertz)
        loop = [source.uniform(-1, 1) for _ in range(size)]
        for _ in range(dull):
            loop = [(loop[i] + loop[i - 1]) / 2 for i in range(size)]
        mean = sum(loop) / size
        loop = [v - mean for v in loop]  # a constant would never fade
        n, out = int((length + release) * RATE), []
        while len(out) < n * 1.1 + 2:
            out += loop
            loop = [ring * 0.5 * (a + b) for a, b in zip(loop, [*loop[1:], loop[0]])]
        # The loop has a whole number of samples, the note has not: read it a little faster or slower.
        step, fade = hertz * (size - 0.5) / RATE, int(release * RATE)
        at = [i * step for i in range(n)]
        loud = 0.9 / max(map(abs, out[:size]))
        smooth = array("d", (loud * (out[int(p)] * (1 - p % 1) + out[int(p) + 1] * (p % 1)) for p in at))
        for i in range(fade):
            smooth[n - 1 - i] *= i / fade
        for i in range(60):
            smooth[i] *= i / 60
        return smooth

    return play


def struck(start, end, ring, noise=0.0, colour=0.5, drop=0.04):
    """A drum: a skin whose pitch drops from `start` to `end` Hz, and noise; colour 0 is dull, 1 is bright."""

    @lru_cache(None)
    def hit():
        source, n, phase, low, out = random.Random(1), int(ring * 5 * RATE), 0.0, 0.0, array("d")
        for i, loud in enumerate(decay(n, ring)):
            phase += (end + (start - end) * math.exp(-i / (drop * RATE))) / RATE
            white = source.uniform(-1, 1)
            low += (0.08 + 0.5 * colour) * (white - low)
            hiss = white - low if colour > 0.6 else low
            skin = math.sin(math.tau * phase)
            out.append(loud * ((1 - noise) * skin + noise * hiss) * min(1, i / 40, (n - i) / 400))
        return out

    return lambda pitch, length: hit()


def swell(seconds, colour=0.7):
    """A cymbal that grows louder until the next bar."""

    @lru_cache(None)
    def hit():
        source, n, low, out = random.Random(5), int(seconds * RATE), 0.0, array("d")
        for i in range(n):
            white = source.uniform(-1, 1)
            low += (1 - colour) * (white - low)
            out.append((white - low) * (i / n) ** 3 * min(1, (n - i) / 1500))
        return out

    return lambda pitch, length: hit()


FLUTE = tone((1, 0.28, 0.1, 0.03), (0.1, 0.2, 0.15, 0.1), attack=0.05, release=0.12, vibrato=0.7, edge_ring=0.08)
OBOE = tone((0.6, 0.8, 0.7, 0.4, 0.25, 0.15, 0.08), attack=0.04, release=0.09, vibrato=0.5)
HORN = tone((1, 0.8, 0.5, 0.28, 0.14, 0.07), (0, 0.1, 0.3, 0.35, 0.3, 0.2, 0.1), attack=0.045, release=0.12,
            vibrato=0.15, cents=(-5, 5), edge_ring=0.2)
VIOLINS = tone((1, 0.6, 0.42, 0.3, 0.22, 0.15, 0.1, 0.07), attack=0.09, release=0.25, vibrato=0.5, cents=(-9, 0, 8))
STACCATO = tone((0.8, 0.5, 0.3, 0.2), (0.3, 0.4, 0.45, 0.4, 0.35, 0.3, 0.2, 0.15), attack=0.012, release=0.07, ring=0.28,
                cents=(-7, 7), edge_ring=0.09)
PAD = tone((1, 0.35, 0.18, 0.08, 0.04), attack=0.3, release=0.4, vibrato=0.15, cents=(-8, 7))
CHOIR = tone((0.7, 1, 0.55, 0.2, 0.1, 0.12, 0.06), attack=0.16, release=0.25, vibrato=0.7, cents=(-11, 2, 12))
HARP = pluck(dull=7, ring=0.998, release=0.5)
LUTE = pluck(dull=1, ring=0.994, release=0.15)
CELESTA = tone((1, 0, 0, 0.18), (0, 0.3, 0, 0.3, 0, 0, 0.15), ring=0.7, release=0.3, edge_ring=0.06)
MARIMBA = tone((1, 0, 0, 0.12), (0.2, 0, 0, 0.5, 0, 0, 0, 0, 0.2), ring=0.22, release=0.05, edge_ring=0.03)
BASS = tone((1, 0.45, 0.2, 0.08), (0.2, 0.4, 0.4, 0.3, 0.2, 0.1), attack=0.006, release=0.06, ring=0.9, edge_ring=0.08)
ORGAN = tone((1, 0.7, 0.3, 0.4, 0, 0.15, 0, 0.15), attack=0.02, release=0.05, vibrato=0.3)

KICK = struck(130, 48, 0.11)
TOM = struck(170, 92, 0.13, 0.08)
LOW_TOM = struck(120, 62, 0.2, 0.08)
SNARE = struck(230, 180, 0.07, 0.75, 0.55)
HAT = struck(9000, 9000, 0.018, 1, 0.9)
SHAKER = struck(7000, 7000, 0.03, 1, 0.7)
CLAP = struck(900, 700, 0.04, 0.9, 0.3)
CYMBAL = struck(6000, 6000, 0.5, 1, 0.8)
RISING = swell(1.4)


# ---- notes as text

NOTES = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}
KINDS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "sus": (0, 5, 7), "dim": (0, 3, 6)}


def pitch_of(name):
    """c4, f#5, bb3."""
    return NOTES[name[0]] + name.count("#") - name[1:].count("b") + 12 * (int(name[-1]) + 1)


def melody(text, beats=4):
    """"e5:1.5 d5:.5 c5 r | ..." as (beat, pitch, beats). A note has one beat if it says no other; r is a rest."""
    out, at = [], 0.0
    for i, bar in enumerate(text.split("|")):
        for word in bar.split():
            name, _, length = word.partition(":")
            length = float(length or 1)
            if name != "r":
                out.append((at, pitch_of(name), length))
            at += length
        assert abs(at - (i + 1) * beats) < 1e-6, f"bar {i + 1} of {text!r} ends at beat {at}"
    return out


def chord_of(name):
    """C, Am, Bb, E7: half tones above C; the root comes first."""
    length = 2 if name[1:2] in ("#", "b") else 1
    root = pitch_of(name[:length].lower() + "4") % 12
    return [root + step for step in KINDS[name[length:]]]


def voicing(chord, low):
    """The chord's tones from `low` upwards, so that neighbouring chords lie close together."""
    return sorted(low + (p - low) % 12 for p in chord)


def pattern(text, chord, low, beats):
    """One bar as (beat, pitch, beats, loudness). Each character is as long as the others:

    0 to 9 the chord's tones upwards from `low`; r, f, o its root, fifth and the root above; * all tones at once;
    x a drum, X a loud one, ' a soft one; - goes on, . is silent. Spaces are for the eye.
    """
    text = text.replace(" ", "")
    unit, tones, root = beats / len(text), voicing(chord, low), low + (chord[0] - low) % 12
    places = {"r": root, "f": root + chord[2] - chord[0], "o": root + 12, "x": 0, "X": 0, "'": 0}
    for i, c in enumerate(text):
        if c in ".-":
            continue
        length = 1
        while i + length < len(text) and text[i + length] == "-":
            length += 1
        if c.isdigit():
            pitches = [tones[int(c) % len(tones)] + int(c) // len(tones) * 12]
        else:
            pitches = tones if c == "*" else [places[c]]
        for p in pitches:
            yield i * unit, p, length * unit, {"X": 1.35, "'": 0.45}.get(c, 1)


class Song:
    """Sections follow each other; each names its chords, bar by bar, and who plays what."""

    def __init__(self, tempo, key=0, beats=4, hall=0.3):
        self.beat, self.key, self.beats, self.hall = 60 / tempo, key, beats, hall
        self.notes = []  # (instrument, place, start in seconds, pitch, seconds, loudness)
        self.end = 0  # beats
        self.luck = random.Random(3)

    def section(self, chords, *parts):
        bars = chords.split()
        for part in parts:
            for instrument, place, at, pitch, beats, loud in part(bars, self.beats):
                start = (self.end + at) * self.beat + self.luck.uniform(0, 0.008)  # nobody plays like a clock
                self.notes.append((instrument, place, start, pitch + self.key * (pitch > 0),
                                   round(beats * self.beat, 3), loud * self.luck.uniform(0.9, 1.05)))
        self.end += len(bars) * self.beats

    def mix(self):
        """Left and right. What rings on at the end goes into the beginning, as the music is repeated."""
        count = int(self.end * self.beat * RATE)
        places = [array("d", bytes(8 * count)) for _ in range(6)]  # from left to right, and DRY
        for instrument, place, start, pitch, length, loud in self.notes:
            track = places[5 if instrument in DRY else place + 2]
            samples, at = instrument(pitch, length), int(start * RATE) % count
            while samples:
                piece = samples[:count - at]
                end = at + len(piece)
                track[at:end] = array("d", [a + b * loud for a, b in zip(track[at:end], piece)])
                samples, at = samples[len(piece):], 0
        wet = array("d", map(sum, zip(*places[:5])))
        sides = []
        for sizes in ((1557, 1789, 2011, 2243), (1601, 1733, 2087, 2179)):
            echo = hall(wet, sizes)
            sides.append(array("d", [a + 0.9 * b + 0.7 * c + 0.43 * d + 0.15 * e + 0.7 * f + self.hall * g
                                     for a, b, c, d, e, f, g in zip(*places, echo)]))
            places[:5] = places[4::-1]
        return sides


DRY = {BASS, KICK}  # in the middle and without echo, which would blur them


def hall(samples, sizes):
    """The echoes of a hall for something that is repeated for ever. Sizes are in samples."""
    warm = min(len(samples), 3 * RATE)  # what still echoes from the round before
    source = samples[-warm:] + samples
    total = array("d", bytes(8 * len(source)))
    for size in sizes:
        ring = array("d", bytes(8 * (size + 2)))
        for at in range(0, len(source), size - 1):
            piece = source[at:at + size - 1]
            # Each round is duller and softer than the one before.
            back = ring[-size - 1:][:len(piece) + 2]
            ring += array("d", [s + 0.2 * a + 0.42 * b + 0.2 * c
                                for s, a, b, c in zip(piece, back, back[1:], back[2:])])
        total = array("d", map(add, total, ring[size + 2:]))
    for size in (225, 556):  # more and denser echoes
        past, out = array("d", bytes(8 * size)), array("d")
        for at in range(0, len(total), size):
            piece = total[at:at + size]
            now = array("d", [s + 0.5 * p for s, p in zip(piece, past)])
            out += array("d", [p - 0.5 * n for n, p in zip(now, past)])
            past = now
        total = out
    return array("d", (v * 0.25 for v in total[warm:]))


# ---- parts: who plays, what, how loud, and where from left (-2) to right (2)


def play(instrument, text, low="c4", loud=0.3, place=0):
    """A pattern that each bar fills with its chord. Several patterns, separated by |, take turns."""
    turns = text.split("|")

    def notes(bars, beats):
        for i, name in enumerate(bars):
            for at, pitch, length, accent in pattern(turns[i % len(turns)], chord_of(name), pitch_of(low), beats):
                yield instrument, place, i * beats + at, pitch, length, loud * accent

    return notes


def sing(instrument, text, loud=0.3, place=0, shift=0):
    """A melody; `shift` moves it by half tones."""

    def notes(bars, beats):
        tune = melody(text, beats)
        assert text.count("|") + 1 == len(bars), f"{len(bars)} chords for {text!r}"
        for at, pitch, length in tune:
            yield instrument, place, at, pitch + shift, length * 0.96, loud

    return notes
