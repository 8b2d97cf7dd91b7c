#!/usr/bin/env python3
"""Writes the game's effects (content/sound/), music and voices (content/remote/Hollowmere/) from scripts/sounds/.

Needs oggenc (Debian: vorbis-tools). make_sounds.py NAME... makes only these; a piece of music takes half a minute.
"""
import os
import subprocess
import sys
from array import array
from concurrent.futures import ProcessPoolExecutor
from pathlib import Path

from sounds.effects import EFFECTS, effect, level, peak
from sounds.music import RATE
from sounds.pieces import PIECES
from sounds.voices import VOICES

CONTENT = Path(__file__).resolve().parent.parent / "content"
REMOTE = "remote/Hollowmere"
MUSIC_PEAK, VOICE_LEVEL = 0.3, -20
VOICE_LINES = {f"voice_{who}_{moment}": (who, moment) for who, voice in VOICES.items() for moment in voice.calls}


def write(folder, name, loudest, *sides):
    """One side is heard in the middle, two are left and right."""
    (CONTENT / folder).mkdir(parents=True, exist_ok=True)
    scale = loudest * 32767 / max(max(map(abs, side)) for side in sides)
    raw = array("h", bytes(2 * len(sides) * len(sides[0])))
    for i, side in enumerate(sides):
        raw[i::len(sides)] = array("h", (round(v * scale) for v in side))
    subprocess.run(["oggenc", "--quiet", "--serial", "1", "--quality", "2", "--output", CONTENT / folder / f"{name}.ogg",
                    "--raw", "--raw-chan", str(len(sides)), "--raw-rate", str(RATE), "-"],
                   input=raw.tobytes(), check=True)


def make(name):
    if name in PIECES:
        write(REMOTE, name, MUSIC_PEAK, *PIECES[name]().mix())
    elif name in VOICE_LINES:
        who, moment = VOICE_LINES[name]
        call = VOICES[who].say(VOICES[who].calls[moment])
        write(REMOTE, name, peak(call, VOICE_LEVEL), call)
    else:
        sound = effect(name)
        write("sound", name, peak(sound, level(name)), sound)


def main():
    with ProcessPoolExecutor(int(os.environ.get("JOBS", 0)) or None) as workers:
        list(workers.map(make, sys.argv[1:] or [*PIECES, *VOICE_LINES, *EFFECTS]))


if __name__ == "__main__":
    main()
