"""The pieces that are heard for minutes and hours: each has a theme, a contrast, and a return in other clothes."""
from .music import *


def hollowmere():
    """The main screen: evening over the valley, a flute and a harp."""
    song = Song(tempo=88, key=2, hall=0.38)
    valley = "C G Am F C G F C"
    theme = """e5:1.5 d5:.5 c5 g4 | d5:1.5 e5:.5 d5:2 | c5 e5 a5:1.5 g5:.5 | f5 e5:.5 d5:.5 c5:2
             | e5:1.5 d5:.5 c5 e5 | g5:1.5 f5:.5 d5:2 | c5 a4 c5 f5 | e5:3 r"""
    answer = """e5:1.5 d5:.5 c5 g4 | d5:1.5 e5:.5 d5 g5 | a5:1.5 b5:.5 c6 a5 | a5 g5:.5 f5:.5 c5:2
             | e5 g5 c6:1.5 b5:.5 | b5:1.5 a5:.5 g5 d5 | a5:1.5 g5:.5 f5 a5 | g5:3 r"""
    below = "c4:4 | b3:4 | c4:2 e4:2 | f4:4 | e4:2 g4:2 | d4:4 | f4:2 c4:2 | c4:4"
    contrast = """a5:2 e5 c5 | g5:2 e5:2 | f5 g5:.5 a5:.5 c6 a5 | g5:3 e5
                | f5:1.5 e5:.5 d5 a5 | e5:3 c5 | a4 c5 f5 e5:.5 f5:.5 | g5:2 d5 b4"""
    harp = play(HARP, "0123 4321 | 0134 5431", "g3", 0.34, -2)
    bed = play(PAD, "*---", "e3", 0.07, 1)
    bass = play(BASS, "r---f-o- | r---r-f-", "c2", 0.3)
    bells = play(CELESTA, ".... ..5. | .... 4.3. | .... .... | ..5. 4.3.", "c5", 0.1, 2)
    brush = [play(SHAKER, "'.x''.x'", loud=0.06, place=2), play(LOW_TOM, "x... ..'.", loud=0.12)]

    song.section(valley, harp, bed, bass, sing(FLUTE, theme, 0.24))
    song.section(valley, harp, bed, bass, bells, *brush, sing(FLUTE, answer, 0.24), sing(VIOLINS, below, 0.14, -1))
    song.section("Am Em F C Dm Am F G", play(HARP, "0.2.3.2. | 0.2.4.2.", "g3", 0.34, -2), bed, bass, *brush,
                 sing(OBOE, contrast, 0.17, 1), play(VIOLINS, "*---", "g3", 0.05, -2))
    song.section(valley, harp, bed, bass, bells, *brush, sing(VIOLINS, answer, 0.2, -1), sing(FLUTE, answer, 0.12, 1),
                 sing(HORN, below, 0.12))
    return song


def on_the_wall():
    """Battles in the meadows and the swamp: a marching song with lute, drums and horns."""
    song = Song(tempo=126, key=2, hall=0.22)
    march = "Am Am F G Am C F E"
    theme = """a4:.5 c5:.5 e5:1.5 d5:.5 c5:.5 d5:.5 | e5:3 r | f5 e5:.5 d5:.5 c5 a4 | d5:2 b4 g4
             | a4:.5 c5:.5 e5:1.5 d5:.5 e5:.5 g5:.5 | g5:2 e5 c5 | a5 g5:.5 f5:.5 e5:.5 d5:.5 c5 | b4:1.5 c5:.5 b4 g#4"""
    land = "C G Am Em F C Dm E"
    hope = """g5:1.5 e5:.5 c5 e5 | d5:1.5 g5:.5 d5 b4 | c5:1.5 e5:.5 a5 g5:.5 e5:.5 | g5:2 b4 e5
            | a5:1.5 g5:.5 f5 c5 | e5:1.5 d5:.5 c5 g4 | f5 e5:.5 d5:.5 f5 a5 | g#5:2 b5 e5"""
    counter = "e4:2 g4:2 | d4:2 b3:2 | e4:2 c4:2 | b3:2 g4:2 | f4:2 a4:2 | g4:2 e4:2 | d4:2 f4:2 | e4:2 g#4:2"
    lute = play(LUTE, "0.23 .232 | 0.23 .432", "a3", 0.3, -2)
    run = play(STACCATO, "0020 1020 0020 1030", "a3", 0.13, 2)
    bass = play(BASS, "r.rr .rfo | r.rr .rf.", "e2", 0.32)
    drums = [play(KICK, "X..x x... | X..x x..x", loud=0.38), play(SNARE, "..x. ..x. | ..x. ..x'", loud=0.26),
             play(HAT, "x'x' x'x'", loud=0.13, place=1)]
    toms = [play(LOW_TOM, "X..x ..x. X... x.x.", loud=0.26, place=-1),
            play(TOM, ".... .... ..x. .x.x", loud=0.2, place=1)]
    bed = play(VIOLINS, "*---", "e3", 0.06, -1)
    turn = play(RISING, ".|.|.|.x..", loud=0.15)

    song.section("Am F Am E", run, *toms, play(BASS, "r---", "e2", 0.32), turn)
    song.section(march, lute, bass, *drums, sing(HORN, theme, 0.26))
    song.section(march, lute, run, bass, *drums, bed, sing(HORN, theme, 0.24), sing(FLUTE, theme, 0.1, -1, shift=12))
    song.section(land, lute, bass, *drums, bed, sing(VIOLINS, hope, 0.24), sing(HORN, counter, 0.13, 1))
    song.section("F G Am Am F G E E", run, *toms, bass, play(CHOIR, "*---", "e4", 0.06), turn,
                 play(LUTE, "3..2 ..1. | 3..2 ..4.", "a3", 0.34, -2))
    song.section(land, lute, run, bass, *drums, bed, sing(HORN, hope, 0.24), sing(FLUTE, hope, 0.1, -1))
    return song


def whistling_glacier():
    """Battles in the frost and the mine: bells and a flute over light drums."""
    song = Song(tempo=116, key=-1, hall=0.38)
    ice = "Am D Am Em F C Dm Em"
    theme = """e5:1.5 a5:.5 g5 e5 | f#5:2 d5 a4 | c5 e5 a5:1.5 b5:.5 | g5:3 r
             | a5:1.5 g5:.5 f5 c5 | e5:1.5 d5:.5 c5 g4 | a4:.5 d5:.5 f5 e5 d5 | e5:2 b4 g4"""
    light = "F G Em Am F G Am Am"
    aurora = """c6:1.5 a5:.5 f5 a5 | b5:1.5 g5:.5 d5 g5 | g5 b5 e5 g5 | a5:3 e5
              | a5:.5 b5:.5 c6 a5 f5 | b5:1.5 c6:.5 d6 b5 | c6:1.5 b5:.5 a5 e5 | a5:3 r"""
    bells = play(CELESTA, "0.2.3.2. 4.2.3.2. | 0.2.3.5. 4.3.2.1.", "a4", 0.17, 2)
    harp = play(HARP, "0.23 .23. | 0.24 .32.", "e3", 0.32, -2)
    bass = play(BASS, "r--r --f- | r--r --o-", "e2", 0.32)
    drums = [play(KICK, "X..x .... | X..x ..x.", loud=0.32), play(CLAP, "..x. ..x.", loud=0.3, place=-1),
             play(SHAKER, "x'x'x'x' x'x'x'xx", loud=0.1, place=1)]
    wind = play(PAD, "*---", "e3", 0.11, -1)

    song.section("Am D Am Em", bells, wind, drums[2], play(BASS, "r---", "e2", 0.3))
    song.section(ice, bells, harp, bass, *drums, wind, sing(FLUTE, theme, 0.25))
    song.section(light, harp, bass, *drums, wind, sing(VIOLINS, aurora, 0.21),
                 play(MARIMBA, "0.1. 2.1.", "a4", 0.16, 2))
    song.section(ice, bells, harp, bass, *drums, play(VIOLINS, "*---", "e3", 0.06, -1), sing(FLUTE, theme, 0.2),
                 sing(OBOE, theme, 0.11, 1, shift=-12))
    song.section("F C Dm Em", bells, wind, play(CHOIR, "*---", "e4", 0.07, 1), play(LOW_TOM, "X..x ..x.", loud=0.25))
    song.section(light, bells, harp, bass, *drums, wind, sing(HORN, aurora, 0.2, shift=-12),
                 sing(FLUTE, aurora, 0.18, -1))
    return song


def cinder_dance():
    """Battles by the fire and in the desert: a reed pipe over hand drums."""
    song = Song(tempo=134, key=-2, hall=0.2)
    coals = "E F E Dm Am G F E"
    theme = """e5:1.5 f5:.5 g#5 f5:.5 e5:.5 | f5 a5 c6:1.5 a5:.5 | g#5:1.5 f5:.5 e5:2 | d5 f5 a5:2
             | c5 e5 a5:1.5 g5:.5 | b5 g5 d5:2 | a5:.5 g5:.5 f5 e5:.5 f5:.5 c5 | e5:3 r"""
    stairs = "Am G F E Am G F E"
    flames = """a5:1.5 b5:.5 c6 b5:.5 a5:.5 | b5:1.5 a5:.5 g5 d5 | a5:1.5 g5:.5 f5 c5 | g#5:2 b5:2
              | c6:1.5 b5:.5 a5 e5 | d6 b5 g5 b5 | c6 a5:.5 g5:.5 f5 a5 | g#5:3 r"""
    lute = play(LUTE, "0.0020.0 3.0020.0 | 0.0020.0 3.4030.2", "e3", 0.22, -2)
    bass = play(BASS, "r..r ..r. | r..r ..f.", "e2", 0.34)
    hands = [play(LOW_TOM, "X..X ..x. X..x ..x.", loud=0.3, place=-1),
             play(TOM, "..x. .x.x ..x. xx.x", loud=0.18, place=1),
             play(KICK, "X... x...", loud=0.3), play(CLAP, "..x. ..xx | ..x. ..x.", loud=0.3),
             play(HAT, "x'x'x'x'", loud=0.13, place=2)]
    bed = play(VIOLINS, "*---", "e3", 0.07, 1)

    song.section("E E F E", lute, *hands[:2], play(BASS, "r---", "e2", 0.3))
    song.section(coals, lute, bass, *hands, sing(OBOE, theme, 0.22))
    song.section(stairs, lute, bass, *hands, bed, sing(VIOLINS, flames, 0.22), play(HORN, "r---f---", "a3", 0.12, 1))
    song.section(coals, lute, bass, *hands, bed, sing(OBOE, theme, 0.19), sing(HORN, theme, 0.16, -1, shift=-12))
    song.section("Am G F E", play(STACCATO, "0.0.2.0.", "a3", 0.16, 2), *hands[:2],
                 play(CHOIR, "*---", "e4", 0.08), bass)
    song.section(stairs, lute, bass, *hands, play(STACCATO, "3020 1020", "a3", 0.12, 2),
                 sing(HORN, flames, 0.22, shift=-12),
                 sing(FLUTE, flames, 0.17, -1))
    return song


def night_watch():
    """The graveyard and the challenges: something sneaks about in the dark, and the watch laughs at it."""
    song = Song(tempo=120, key=3, hall=0.22)
    dark = "Am Am Dm Am E Am Dm E"
    theme = """a4:.5 b4:.5 c5 e5 d#5:.5 e5:.5 | a5:1.5 e5:.5 c5:2 | d5:.5 e5:.5 f5 a5 f5 | e5:3 r
             | g#4:.5 b4:.5 e5 d5 b4 | c5:1.5 e5:.5 a5:2 | f5:.5 e5:.5 d5 f5 a5 | g#5 b5 e5:2"""
    lantern = "F C G Am F C E Am"
    song_of_the_watch = """a5:1.5 c6:.5 a5 f5 | g5:1.5 e5:.5 c5:2 | d5 g5 b5:1.5 a5:.5 | c6:3 a5
                         | a5:.5 g5:.5 f5 a5 c6 | g5:1.5 e5:.5 g5 c6 | b5:1.5 a5:.5 g#5 e5 | a5:3 r"""
    sneak = play(MARIMBA, "0.2. .12. | 0.2. 3.2.", "a3", 0.26, -2)
    strings = play(STACCATO, "..*. ..*.", "e4", 0.09, 2)
    bass = play(BASS, "r.f. o.f. | r.f. o.fr", "e2", 0.33)
    drums = [play(KICK, "X... x..x | X... xx..", loud=0.36), play(SNARE, "..x. ..x.", loud=0.26, place=0),
             play(SHAKER, "x'xx'xx'", loud=0.1, place=1)]
    bed = play(PAD, "*---", "e3", 0.1, -1)

    song.section("Am Am Dm E", sneak, bass, drums[2], play(LOW_TOM, "X... ..x.", loud=0.25))
    song.section(dark, sneak, strings, bass, *drums, sing(OBOE, theme, 0.21))
    song.section(lantern, sneak, bass, *drums, bed, sing(HORN, song_of_the_watch, 0.22, shift=-12),
                 sing(VIOLINS, song_of_the_watch, 0.12, 1))
    song.section(dark, sneak, strings, bass, *drums, bed, sing(FLUTE, theme, 0.22),
                 sing(CELESTA, theme, 0.14, 2, shift=12))
    song.section("Dm Am E Am", play(HARP, "0123 4321", "a3", 0.36, -1), bed, play(CHOIR, "*---", "e4", 0.07), drums[2])
    song.section(lantern, sneak, strings, bass, *drums, bed, sing(VIOLINS, song_of_the_watch, 0.2),
                 sing(FLUTE, song_of_the_watch, 0.13, 1))
    return song


def gate_of_night():
    """The boss: fast, low and close, with a choir."""
    song = Song(tempo=156, key=5, hall=0.24)
    threat = "Am Am Bb Am Dm Am Bb E"
    theme = """a4:1.5 c5:.5 e5:2 | e5 d5 c5 b4:.5 c5:.5 | d5:1.5 bb4:.5 f5:2 | e5:3 r
             | f5:1.5 e5:.5 d5 f5 | e5:1.5 d5:.5 c5 a4 | d5 bb4 f5 d5 | e5:2 g#4 b4"""
    call = """a5:2 f5 c5 | b5:2 g5 d5 | c6:1.5 b5:.5 a5 e5 | a5:3 r
            | c6 a5 f5 a5 | b5:1.5 a5:.5 g5 d5 | g#5 b5 e5 g#5 | b5:3 r"""
    saw = play(STACCATO, "0010 2010 0010 2030 | 0010 2010 3020 1020", "a3", 0.14, 2)
    low = play(STACCATO, "r.rr r.rr r.rr r.oo", "a2", 0.2, -1)
    bass = play(BASS, "rrrr rrro | rrrr rrof", "c2", 0.32)
    drums = [play(KICK, "X.x. X.xx | X.x. Xx.x", loud=0.36), play(SNARE, "..X. ..X. | ..X. ..Xx", loud=0.26),
             play(HAT, "x'x'x'x'", loud=0.13, place=1)]
    toms = play(LOW_TOM, ".... ..xx .... x.xx", loud=0.2, place=-1)
    crash = play(CYMBAL, "X|.|.|.|.|.|.|.", loud=0.12, place=-2)
    choir = play(CHOIR, "*---", "a3", 0.09)

    song.section("Am Am Bb E", low, drums[0], toms, crash, choir)
    song.section(threat, saw, low, bass, *drums, toms, crash, sing(HORN, theme, 0.26))
    song.section(threat, saw, low, bass, *drums, toms, crash, choir, sing(HORN, theme, 0.22),
                 sing(VIOLINS, theme, 0.1, -1, shift=12))
    song.section("F G Am Am F G E E", saw, bass, *drums, toms, crash, choir, sing(VIOLINS, call, 0.24),
                 play(HORN, "r---f---", "a3", 0.13, 1))
    song.section("Dm Am Bb Am Dm Am E E", low, drums[0], toms, crash, play(CHOIR, "*---", "e4", 0.1),
                 play(CELESTA, "3.2.1.2.", "a4", 0.16, 2), play(RISING, ".|.|.|.|.|.|.|x...", loud=0.15))
    song.section(threat, saw, low, bass, *drums, toms, crash, choir, sing(VIOLINS, theme, 0.17, shift=12),
                 sing(HORN, theme, 0.2, 1))
    return song


def merry_go_round():
    """The wheel of fortune: a barrel organ at the fair."""
    song = Song(tempo=156, key=5, beats=3, hall=0.25)
    ride = "C C F F G G C C"
    theme = "g5:2 e5 | c5 e5 g5 | a5:2 f5 | c5 f5 a5 | b5:2 g5 | d5 g5 b5 | c6:2 g5 | e5:3"
    round_again = "g5:2 e5 | c5 e5 g5 | a5:2 f5 | a5 c6 a5 | b5 a5 g5 | f5 d5 b4 | c5 e5 g5 | c6:3"
    lights = "c6:2 a5 | b5:2 g5 | a5 c6 a5 | g5:3 | f5 a5 f5 | d5 g5 b5 | c6 g5 e5 | d5:3"
    pipes = [play(ORGAN, ".**", "e4", 0.07, -1), play(BASS, "r.. | f..", "f2", 0.34),
             play(HAT, ".xx", loud=0.13, place=1),
             play(KICK, "x..", loud=0.25)]
    for lead, place in ((ORGAN, 0), (FLUTE, -1)):
        song.section(ride, *pipes, sing(lead, theme, 0.2, place))
        song.section(ride, *pipes, sing(lead, round_again, 0.2, place), sing(CELESTA, round_again, 0.14, 2, shift=12))
        song.section("Am Em F C Dm G C G", *pipes, play(MARIMBA, "012", "g4", 0.2, 1), sing(OBOE, lights, 0.17))
    song.section(ride, *pipes, sing(ORGAN, round_again, 0.2), sing(CELESTA, round_again, 0.16, 2, shift=12))
    return song


PIECES = {
    "music_main": hollowmere,
    "music_battle": on_the_wall,
    "music_frost": whistling_glacier,
    "music_ember": cinder_dance,
    "music_night": night_watch,
    "music_boss": gate_of_night,
    "music_wheel": merry_go_round,
}
