"""The short sounds of buttons, gains, weapons and enemies, put together from a few simple instruments."""
import math
import random
from array import array
from functools import lru_cache

from .music import RATE


def envelope(i, n, attack, curve):
    """Rises for `attack` seconds, then falls to 0; a higher curve falls faster at first."""
    return min(1, i / (attack * RATE + 1)) * (1 - i / n) ** curve


def waves(partials, attack=0.004, curve=2.0, bend=1.0, shake=0.0):
    """Overtones by strength. The pitch slides by the factor `bend`, and trembles by the share `shake`."""

    @lru_cache(None)
    def play(pitch, length):
        n, phase, out = int(length * RATE), 0.0, []
        for i in range(n):
            now = pitch * bend ** (i / n) * (1 + shake * math.sin(i * 38 / RATE))
            phase += math.tau * now / RATE
            tone = sum(p * math.sin(phase * (k + 1)) for k, p in enumerate(partials) if now * (k + 1) < RATE / 2)
            out.append(tone * envelope(i, n, attack, curve))
        return out

    return play


def noise(bright, attack=0.001, curve=3.0, to=None):
    """Hiss; `bright` from 0 to 1 is its colour, which may change on the way. Even the brightest is not sharp."""

    @lru_cache(None)
    def play(pitch, length):
        source, n, low, out = random.Random(int(pitch)), int(length * RATE), 0.0, []
        for i in range(n):
            share = 0.6 * (bright if to is None else bright + (to - bright) * i / n)
            low += share * (source.uniform(-1, 1) - low)
            out.append(low / math.sqrt(share + 0.01) * 0.6 * envelope(i, n, attack, curve))
        return out

    return play


bell = waves([1, 0, 0.35, 0, 0.12], curve=3)
chime = waves([1, 0.15, 0, 0.3], curve=4)
soft = waves([1, 0.2], curve=2)
reed = waves([1, 0.7, 0.5, 0.4, 0.25, 0.15], attack=0.02, curve=0.8)
horn = waves([1, 0.8, 0.6, 0.35, 0.2, 0.1], attack=0.09, curve=0.5, shake=0.004)
pad = waves([1, 0.3, 0.15, 0.05], attack=0.5, curve=0.7, shake=0.002)
rise = waves([1, 0.2], curve=1.2, bend=2.2)
fall = waves([1, 0.3, 0.2], curve=1.5, bend=0.45)
drum = waves([1, 0.6, 0.5, 0.35, 0.3, 0.2, 0.15], attack=0.001, curve=3, bend=0.35)
growl = waves([1, 0.9, 0.8, 0.7, 0.5, 0.4], attack=0.06, curve=0.9, bend=0.75, shake=0.07)
howl = waves([1, 0.25, 0.1], attack=0.08, curve=0.8, bend=0.85, shake=0.015)
tuba = waves([1, 0.9, 0.5, 0.3, 0.15], attack=0.03, curve=0.9)
trumpet = waves([0.7, 1, 0.9, 0.7, 0.5, 0.3], attack=0.05, curve=0.6, bend=1.15, shake=0.02)
organ = waves([1, 0.8, 0.2, 0.6, 0, 0.1, 0, 0.3], attack=0.03, curve=0.4)
steam = waves([1, 0.1, 0.3], attack=0.05, curve=0.6, bend=1.04, shake=0.01)
cackle = waves([0.6, 1, 0.7, 0.5], attack=0.01, curve=1.2, bend=0.8)
metal = waves([1, 0, 0.5, 0.35, 0, 0.4, 0, 0.25, 0, 0, 0.2], attack=0.001, curve=3)
wood = waves([1, 0.1, 0.4], attack=0.001, curve=4, bend=0.8)
snap = noise(0.9, curve=5)
thud = noise(0.25, curve=3)
air = noise(0.15, attack=0.05, curve=1.5, to=0.7)
blast = noise(0.5, curve=2.5, to=0.02)


# ---- notes: (instrument, start in seconds, pitch in half tones from middle C, length, loudness)


def arpeggio(instrument, pitches, gap, length, loudness=0.7, start=0.0):
    return [(instrument, start + i * gap, p, length, loudness) for i, p in enumerate(pitches)]


EFFECTS = {
    # buttons and screens
    "click": [(soft, 0, 24, 0.05, 0.6), (snap, 0, 0, 0.015, 0.3)],
    "pop": [(rise, 0, 5, 0.12, 0.7)],
    # gains
    "coin": [(chime, 0, 35, 0.08, 0.6), (chime, 0.06, 40, 0.3, 0.7)],
    "gem": arpeggio(chime, [31, 36, 43], 0.05, 0.35, 0.6),
    "item": arpeggio(bell, [12, 16, 19], 0.07, 0.4),
    "exp": [(chime, 0, 36, 0.09, 0.4)],
    "magnet": [(rise, 0, -2, 0.4, 0.5), (air, 0, 0, 0.4, 0.3)],
    "heal": arpeggio(soft, [12, 16, 19, 24], 0.08, 0.45, 0.5),
    "chest": [(thud, 0, 0, 0.12, 0.8), (drum, 0, -12, 0.12, 0.6), *arpeggio(bell, [12, 19, 24, 28], 0.07, 0.6, 0.6, 0.12)],
    "merge": [(rise, 0, 0, 0.25, 0.5), (bell, 0.22, 24, 0.6, 0.7), (bell, 0.22, 31, 0.6, 0.4)],
    "unlock": [(snap, 0, 0, 0.03, 0.6), *arpeggio(bell, [7, 14, 19], 0.09, 0.6, 0.6, 0.05)],
    "card": [(air, 0, 0, 0.18, 0.6), (soft, 0.14, 19, 0.12, 0.4)],
    "draw_roll": [*[(drum, 0.05 * i, -9 + i / 8, 0.14, 0.1 + i / 50) for i in range(25)],
                  (noise(0.8, curve=2), 1.25, 0, 0.5, 0.5), (bell, 1.25, 19, 0.5, 0.3)],
    "wheel_tick": [(snap, 0, 0, 0.02, 0.6), (soft, 0, 19, 0.03, 0.4)],
    "wheel_win": arpeggio(bell, [12, 16, 19, 24, 28, 31], 0.06, 0.7, 0.6),
    # battle
    "arrow": [(air, 0, 0, 0.16, 0.6), (fall, 0, 24, 0.08, 0.2)],
    "hit": [(thud, 0, 0, 0.09, 0.9), (drum, 0, -3, 0.1, 0.6)],
    "explosion": [(blast, 0, 0, 0.9, 1.0), (drum, 0, -12, 0.5, 0.9)],
    "level_up": arpeggio(bell, [12, 16, 19, 24], 0.09, 0.6),
    "wave_horn": [(horn, 0, -12, 0.5, 0.6), (horn, 0.45, -5, 1.1, 0.7), (horn, 0.45, -17, 1.1, 0.5)],
    "drums": [*[(drum, 0.15 * k, -9, 0.3, 0.5 + 0.1 * (k % 4 == 0) * k) for k in (0, 2, 3, 4, 6, 7, 8)],
              (horn, 0, -12, 0.6, 0.4), (horn, 0.6, -10, 1.0, 0.5)],
    "gong": [(waves([1, 0, 0.5, 0.3, 0, 0.3, 0, 0.2], curve=2.5, shake=0.003), 0, -12, 1.6, 0.6),
             (bell, 0.1, 7, 1.2, 0.2)],
    "fall": [(fall, 0, 10, 0.12, 0.5), (noise(0.3, curve=3, to=0.05), 0.03, 0, 0.14, 0.5)],
    "wall_hit": [(thud, 0, 0, 0.16, 0.9), (drum, 0, -10, 0.16, 0.8), (noise(0.5, curve=4), 0.03, 3, 0.12, 0.25)],
    "crack": [(thud, 0.01, 2, 0.12, 0.8), *[(snap, t, k, 0.04, 0.7 - 0.2 * k) for k, t in enumerate((0, 0.07, 0.11))]],
    "heartbeat": [*[(drum, t, -14, 0.14, 0.9) for t in (0, 0.16, 0.42, 0.56)], (rise, 0.1, 0, 0.6, 0.3)],
    "win": [*arpeggio(horn, [0, 4, 7], 0.15, 0.25, 0.6), *[(horn, 0.5, p, 1.2, 0.4) for p in (0, 7, 12, 16)],
            *arpeggio(bell, [24, 28, 31, 36], 0.1, 0.8, 0.3, 0.5)],
    "lose": [*arpeggio(reed, [0, -1, -3], 0.28, 0.35, 0.5), (reed, 0.84, -5, 1.0, 0.5), (pad, 0.5, -17, 1.4, 0.6)],
    # war machines and the wall
    "rocket": [(air, 0, 0, 0.45, 0.6), (rise, 0, 12, 0.35, 0.2), (drum, 0, -8, 0.1, 0.5)],
    "roar": [(waves([1, 0.9, 0.8, 0.7, 0.5], attack=0.08, curve=0.8, bend=0.7, shake=0.08), 0, -16, 0.9, 0.6),
             (noise(0.25, attack=0.08, curve=1), 0, 0, 0.9, 0.4), (drum, 0.5, -17, 0.3, 0.9)],
    "beam": [(rise, 0, 0, 0.5, 0.4), (drum, 0.5, -17, 0.3, 0.8), (pad, 0.7, 12, 1.2, 0.4), (pad, 0.7, 19, 1.2, 0.3)],
    "flames": [(noise(0.08, attack=0.12, curve=1.2, to=0.35), 0, 0, 0.8, 0.7), (drum, 0, -15, 0.3, 0.4)],
    "rumble": [(thud, i * 0.09, i % 3, 0.2, 0.8 - i * 0.08) for i in range(8)],
    "thorns": [(snap, 0, 0, 0.05, 0.6), *arpeggio(chime, [24, 31, 36], 0.04, 0.25, 0.4)],
    "bats": [*[(air, i * 0.1, 0, 0.08, 0.5) for i in range(6)], *arpeggio(fall, [43, 46, 44], 0.17, 0.06, 0.2)],
    # summons and machinery
    "ghost_call": [(rise, 0, 7, 0.3, 0.3), (fall, 0.25, 19, 0.4, 0.3), (air, 0, 0, 0.6, 0.3)],
    "puppet_clack": [(drum, t, p, 0.05, 0.6) for t, p in ((0, 14), (0.08, 19), (0.2, 12))],
    "twin_chime": [(chime, 0, 24, 0.25, 0.4), (reed, 0.05, 6, 0.15, 0.25)],
    "claw_winch": [*[(snap, 0.04 * i, 0, 0.015, 0.4) for i in range(7)], (fall, 0, 7, 0.3, 0.25)],
    "doll_squeak": [(rise, 0, 26, 0.08, 0.4), (fall, 0.09, 36, 0.1, 0.3)],
    "drone_buzz": [(reed, 0, -14, 0.5, 0.3), (reed, 0.05, -13.6, 0.45, 0.3)],
    "gear_wind": [*[(snap, 0.07 * i, 0, 0.02, 0.5) for i in range(3)], (bell, 0.2, 19, 0.3, 0.3)],
    "mecha_jet": [(blast, 0, 0, 0.5, 0.35), (rise, 0, -17, 0.45, 0.4)],
    "snake_flute": arpeggio(soft, [14, 15, 18, 15, 14], 0.1, 0.16, 0.5),
    "puppet_hit": [(wood, 0, 4, 0.05, 0.7), (thud, 0, 1, 0.07, 0.6)],
    "twin_hit": [(thud, 0, 2, 0.07, 0.7), (chime, 0, 38, 0.06, 0.15)],
    "claw_hit": [(metal, 0, 9, 0.07, 0.4), (thud, 0, 3, 0.08, 0.7)],
    "drone_hit": [(snap, 0, 4, 0.03, 0.5), (fall, 0, 22, 0.06, 0.25)],
    "gear_hit": [(metal, 0, 16, 0.06, 0.35), (snap, 0, 5, 0.03, 0.5)],
    "mecha_hit": [(drum, 0, -8, 0.12, 0.7), (thud, 0, 6, 0.1, 0.7)],
    "snake_hit": [(noise(0.6, curve=3, to=0.2), 0, 7, 0.07, 0.5), (drum, 0, 1, 0.07, 0.4)],
    # what enemies do: darker than the heroes' sounds
    "foe_throw": [(noise(0.1, attack=0.06, curve=1.2, to=0.35), 0, 0, 0.22, 0.6), (fall, 0.02, 4, 0.18, 0.25)],
    "foe_fire": [(noise(0.3, attack=0.03, curve=1.5, to=0.05), 0, 0, 0.4, 0.7), (fall, 0, -8, 0.25, 0.35)],
    "foe_ice": [*[(noise(0.5, curve=4), t, k, 0.06, 0.5) for k, t in enumerate((0, 0.05))], (fall, 0.05, 16, 0.2, 0.25)],
    "foe_spit": [(rise, 0, -12, 0.09, 0.5), (fall, 0.08, 2, 0.14, 0.5), (thud, 0.08, 1, 0.1, 0.4)],
    "foe_spark": [(growl, 0, -5, 0.28, 0.4), *[(snap, t, 0, 0.03, 0.5) for t in (0, 0.09, 0.15, 0.24)]],
    "foe_swing": [(noise(0.08, attack=0.08, curve=1, to=0.3), t, 0, 0.16, 0.6) for t in (0, 0.17, 0.34)],
    "foe_bones": [(wood, t, p, 0.06, 0.6) for t, p in ((0, 9), (0.07, 4), (0.13, 11), (0.22, 2))],
    "foe_bite": [(wood, 0, 0, 0.05, 0.6), (noise(0.4, curve=4, to=0.1), 0.06, 0, 0.1, 0.6), (wood, 0.14, -3, 0.06, 0.6)],
    "foe_hop": [(rise, 0, -10, 0.2, 0.6), (air, 0.08, 0, 0.25, 0.3)],
    "foe_charge": [*[(drum, 0.1 * i, 3 - i % 2 * 3, 0.09, 0.35 + 0.08 * i) for i in range(6)],
                   *[(snap, 0.1 * i, i, 0.03, 0.3) for i in range(6)]],
    "foe_shield": [(metal, 0, 2, 0.5, 0.5), (thud, 0, 0, 0.1, 0.7)],
    "foe_dodge": [(noise(0.3, attack=0.03, curve=1.5, to=0.8), 0, 0, 0.12, 0.4), (rise, 0, 12, 0.1, 0.25)],
    "foe_heal": [(soft, 0.09 * i, p, 0.35, 0.45) for i, p in enumerate((0, 3, 7, 10))],
    "foe_summon": [(horn, 0, -9, 0.55, 0.35), (horn, 0, -2, 0.55, 0.25), (rise, 0.1, -9, 0.45, 0.35)],
    "foe_bell": [(metal, t, 10, 0.45, 0.5) for t in (0, 0.18, 0.36)],
    "foe_song": [(howl, 0, 12, 0.32, 0.35), (howl, 0.28, 8, 0.5, 0.35)],
    "foe_rage": [(growl, 0, -10, 0.4, 0.6), (growl, 0.05, -9, 0.4, 0.4)],
    "foe_fuse": [(noise(0.8, attack=0.05, curve=0.8), 0, 0, 0.3, 0.3), (rise, 0, 5, 0.3, 0.25), (blast, 0.28, 0, 0.4, 0.6)],
    "foe_cymbals": [(noise(1, curve=2.5), 0, 0, 0.5, 0.5), (metal, 0, 19, 0.5, 0.3)],
    "foe_wind": [(noise(0.05, attack=0.2, curve=1, to=0.35), 0, 0, 0.7, 0.7)],
    # bosses enter
    "boss_king": [*arpeggio(tuba, [-17, -12, -8, -5], 0.2, 0.3, 0.5), (tuba, 0.8, -12, 0.8, 0.6), (tuba, 0.8, -5, 0.8, 0.4),
                  *[(drum, t, -11, 0.3, 0.5) for t in (0, 0.4, 0.8)]],
    "boss_barrel": [*[(metal, t, p, 0.4, 0.5) for t, p in ((0, -7), (0.3, -9), (0.6, -12))],
                    *[(rise, 0.65 + 0.09 * i, -10 + i * 4 % 7, 0.09, 0.45) for i in range(6)],
                    (rise, 1.25, 22, 0.1, 0.4), (fall, 1.36, 31, 0.14, 0.35)],
    "boss_baron": [*arpeggio(trumpet, [0, 5, 9], 0.15, 0.16, 0.4), (trumpet, 0.48, 12, 0.45, 0.45), (trumpet, 0.95, 11, 0.5, 0.35),
                   (rise, 1.35, -10, 0.2, 0.5), (drum, 1.6, -13, 0.35, 0.9)],
    "boss_ferryman": [(tuba, 0, -14, 0.35, 0.6), (tuba, 0.45, -14, 0.9, 0.6), (horn, 0.45, -7, 0.9, 0.35),
                      (fall, 1.3, 17, 0.5, 0.35), (drum, 1.75, -13, 0.35, 0.9)],
    "boss_goat": [(growl, 0, -9, 0.9, 0.6), (noise(0.1, attack=0.3, curve=1, to=0.4), 0, 0, 1.4, 0.6),
                  (horn, 0.4, -13, 1.0, 0.5), (horn, 0.4, -7, 1.0, 0.4)],
    "boss_yeti": [(noise(0.04, attack=0.4, curve=0.8, to=0.3), 0, 0, 1.6, 0.6), (howl, 0.1, 5, 0.7, 0.25),
                  (growl, 0.5, -10, 1.0, 0.6), (growl, 0.55, -7, 0.9, 0.4)],
    "boss_mammoth": [*[(drum, t, -14, 0.35, 1.0) for t in (0, 0.35, 0.7)], (trumpet, 0.6, 5, 0.35, 0.35),
                     (trumpet, 0.9, 10, 0.8, 0.45)],
    "boss_witch": [*[(rise, 0.1 * i, -12 + i * 5 % 7, 0.1, 0.5) for i in range(8)],
                   *[(cackle, 0.75 + 0.11 * i, 19 - 2 * i, 0.1, 0.45) for i in range(6)]],
    "boss_sphinx": [(metal, 0, -12, 1.7, 0.6), *arpeggio(reed, [0, 1, 4, 5, 4, 1], 0.15, 0.22, 0.3, 0.35),
                    (reed, 1.25, 0, 0.5, 0.35)],
    "boss_engine": [*[(metal, t, p, 0.2, 0.5) for t, p in ((0, 5), (0.2, 2), (0.4, 5), (0.6, 2))],
                    *[(noise(0.25, curve=2), 0.2 * i, i, 0.15, 0.6) for i in range(5)],
                    (steam, 0.85, 16, 0.75, 0.35), (steam, 0.85, 20, 0.75, 0.3)],
    "boss_foreman": [*[(metal, t, p, 0.25, 0.55) for t, p in ((0, 7), (0.14, 7), (0.28, 0))], (growl, 0.4, -5, 0.5, 0.6)],
    "boss_count": [*[(organ, 0, p, 0.45, 0.3) for p in (-12, 0, 3, 7)], *[(organ, 0.45, p, 1.2, 0.3) for p in (-13, -1, 2, 8)],
                   *[(air, 0.8 + 0.09 * i, 0, 0.08, 0.4) for i in range(7)]],
    "boss_moth": [*[(noise(0.1, attack=0.03, curve=1, to=0.3), 0.13 * i, i, 0.12, 0.7) for i in range(8)],
                  (howl, 0.25, 17, 0.9, 0.4), (howl, 0.25, 18, 0.9, 0.3)],
    # weapons
    "fire_whoosh": [(air, 0, 0, 0.4, 0.6), (rise, 0.03, 22, 0.16, 0.18), (fall, 0.17, 34, 0.14, 0.14)],
    "fire_hit": [(noise(0.35, curve=2.5, to=0.1), 0, 0, 0.16, 0.6), (drum, 0, -6, 0.09, 0.4)],
    "fire_throw": [(air, 0, 0, 0.2, 0.5), (rise, 0, -7, 0.18, 0.4)],
    "fire_burst": [(blast, 0, 0, 0.3, 0.6), (drum, 0, -10, 0.18, 0.6)],
    "chain_zap": [(noise(0.9, curve=1.5), t, 0, 0.05, 0.5) for t in (0, 0.07, 0.12)] + [(fall, 0, 31, 0.2, 0.25)],
    "spark_hit": [(snap, 0, 0, 0.04, 0.5), (fall, 0, 36, 0.05, 0.2)],
    "orb_hum": [(waves([1, 0.6, 0.5, 0.4], attack=0.05, shake=0.06), 0, -14, 0.6, 0.6), (rise, 0, -5, 0.2, 0.3)],
    "laser_hum": [(rise, 0, 12, 0.15, 0.4), (waves([1, 0, 0.4], curve=0.8, shake=0.02), 0.12, 26, 0.7, 0.3)],
    "halo_chord": [(horn, 0, p, 0.9, 0.25) for p in (7, 12, 16)] + [(bell, 0, 31, 0.8, 0.3)],
    "beam_hit": [(soft, 0, 29, 0.05, 0.25), (snap, 0, 0, 0.02, 0.2)],
    "owl_whirr": [(snap, t, 0, 0.015, 0.4) for t in (0, 0.03, 0.06)] + [(fall, 0.06, 27, 0.16, 0.3)],
    "knife_throw": [(noise(0.4, attack=0.02, curve=1.5, to=0.9), 0, 0, 0.12, 0.5)],
    "blade_hit": [(snap, 0, 0, 0.03, 0.5), (thud, 0, 0, 0.06, 0.5), (chime, 0, 44, 0.06, 0.12)],
    "spear_dash": [(air, 0, 0, 0.3, 0.6), (rise, 0, 10, 0.25, 0.3)],
    "sword_ring": arpeggio(chime, [33, 38, 40, 45], 0.06, 0.3, 0.3) + [(air, 0, 0, 0.35, 0.3)],
    "katana_draw": [(noise(0.6, attack=0.08, curve=1, to=1), 0, 0, 0.2, 0.4), (chime, 0.16, 43, 0.45, 0.35)],
    "soul_call": [(drum, 0, -17, 0.5, 0.9), (horn, 0.05, -17, 0.9, 0.5), (horn, 0.05, -10, 0.9, 0.3)],
    "fire_chime": [(air, 0, 0, 0.3, 0.5), *arpeggio(soft, [7, 11, 14], 0.06, 0.15, 0.3)],
    "dragon_roar": [(waves([1, 0.9, 0.7, 0.6, 0.5], 0.08, 0.8, 0.6, 0.06), 0, -19, 0.9, 0.7), (blast, 0.1, 0, 0.9, 0.5)],
    "fire_stream": [(noise(0.4, attack=0.04, curve=1.2, to=0.08), 0, 0, 0.5, 0.7), (fall, 0, -14, 0.3, 0.3)],
    "meteor_fall": [(fall, 0, 26, 0.5, 0.3), (air, 0, 0, 0.5, 0.5)],
    "ice_portal": [(rise, 0, 7, 0.3, 0.4), (fall, 0.3, 21, 0.3, 0.4), (air, 0.6, 0, 0.6, 0.5)],
    "penguin_drop": [(reed, 0, 14, 0.07, 0.4), (fall, 0.08, 26, 0.22, 0.4)],
    "ice_crack": [(snap, t, i, 0.05, 0.5) for i, t in enumerate((0, 0.05, 0.12))] + [(chime, 0.12, 29, 0.25, 0.3)],
    "wind_howl": [(waves([1, 0.1], 0.25, 1, 1.4, 0.03), 0, 7, 0.9, 0.2), (noise(0.05, 0.3, 1, 0.3), 0, 0, 0.9, 0.6)],
    "wind_slash": [(noise(0.2, attack=0.1, curve=1, to=0.9), 0, 0, 0.25, 0.6)],
    "wind_hit": [(noise(0.8, curve=2, to=0.2), 0, 0, 0.08, 0.5)],
    "umbrella_open": [(air, 0, 0, 0.12, 0.5), (thud, 0.1, 0, 0.08, 0.7), (soft, 0.1, 12, 0.1, 0.3)],
    "slime_hop": [(rise, 0, -3, 0.1, 0.5), (rise, 0.1, 2, 0.12, 0.5)],
    "slime_hit": [(fall, 0, 0, 0.1, 0.5), (thud, 0, 0, 0.07, 0.5)],
    "spike_leap": [(rise, 0, 3, 0.25, 0.5), (air, 0.15, 0, 0.25, 0.4)],
    "spike_hit": [(snap, 0, 0, 0.05, 0.6), (drum, 0, -8, 0.1, 0.6)],
    "ice_whistle": [(rise, 0, 24, 0.11, 0.25), (soft, 0.11, 36, 0.16, 0.22), (air, 0.05, 0, 0.25, 0.3)],
    "ice_hit": [(snap, 0, 0, 0.04, 0.5), (chime, 0, 41, 0.14, 0.3), (chime, 0.03, 46, 0.12, 0.2)],
    "drum_roll": [(drum, t, -9, 0.12, 0.35 + 2 * t) for t in (0, 0.06, 0.12)],
    "thunder": [(snap, 0, 0, 0.08, 0.7), (noise(0.7, curve=2, to=0.02), 0.01, 0, 0.45, 0.55)],
}


# How loud each sound is, in decibels (see `loudness`); music has about -26. Whatever is not named here is a shot or
# an enemy's skill. What is heard often is softer, or a full fight drowns the music.
SHOT = -28.5
LEVELS = {
    # many times a second
    -33: "fall fire_hit ice_hit wind_hit slime_hit spike_hit blade_hit beam_hit spark_hit hit fire_burst thunder "
         "puppet_hit twin_hit claw_hit drone_hit gear_hit mecha_hit snake_hit",
    # the player's finger, and what he gains
    -29: "click pop wheel_tick exp card coin gem item magnet crack drum_roll",
    # what he must notice in a fight
    -26: "wall_hit explosion heal heartbeat chest draw_roll",
    -23: "level_up merge unlock roar dragon_roar rumble soul_call wave_horn drums gong boss_",
    # the great moments
    -19: "win lose wheel_win",
}
LOUDEST = 0.6  # no single moment is louder, 1 being all that can be played


def level(name):
    kind = name[:name.find("_") + 1]  # "boss_" stands for all that begin so
    return next((db for db, names in LEVELS.items() if {name, kind} & set(names.split())), SHOT)


def loudness(samples):
    """The loudest tenth of a second, as a phone plays it: its speaker loses what is below some 300 Hz."""
    fade, window = math.exp(-math.tau * 300 / RATE), RATE // 10
    heard = [0.0] * window
    before = first = second = 0.0
    for v in samples:
        once = fade * (first + v - before)
        second = fade * (second + once - first)
        before, first = v, once
        heard.append(second * second)
    most = now = 0.0
    for new, old in zip(heard[window:], heard):
        now += new - old
        most = max(most, now)
    return 10 * math.log10(most / window)


def peak(samples, decibels):
    """What its loudest moment becomes, so that the whole is so loud."""
    return min(LOUDEST, max(map(abs, samples)) * 10 ** ((decibels - loudness(samples)) / 20))


def effect(name):
    notes = EFFECTS[name]
    out = array("d", bytes(8 * int(max(t + n for _, t, _, n, _ in notes) * RATE)))
    for instrument, start, pitch, n, loud in notes:
        at = int(start * RATE)
        for i, v in enumerate(instrument(261.63 * 2 ** (pitch / 12), n)[:len(out) - at]):
            out[at + i] += v * loud
    return out
