"""Wings, pads, glass and the cauldron."""

from effects import thump
from synth import add, bar, breath, clock, drop, glide, in_room, swell, tine, tone


def dragonfly_buzz():
    length = 0.55
    hum = tone(glide(length, (0, 170), (0.4, 260), (1, 210))) * (1 + 0.8 * tone(46 + 0 * clock(length)))
    return in_room(add(0.5 * hum * swell(length, 0.06, 0.25), 0.4 * breath(length, 2400, release=0.3)))


def flutter():
    return in_room(add(*[(0.1 * i, 0.85**i * breath(0.08, 1500, attack=0.02, release=0.05, seed=i + 1)) for i in range(7)]))


def glass_break():
    chinks = [(0.022 * i, 0.8**i * tine(f, 0.3, 0.3)) for i, f in enumerate((2350, 3140, 2640, 3720))]
    return in_room(add(0.4 * breath(0.1, 5000, attack=0.002, release=0.08), *chinks))


EFFECTS = {
    "CauldronClang": (-5, lambda: in_room(add(thump(110), bar(196, 0.5), (0.06, 0.5 * breath(0.4, 2000, release=0.3))))),
    "DragonflyBuzz": (-8, dragonfly_buzz),
    "Flutter": (-9, flutter),
    "GlassBreak": (-7, glass_break),
    "LillySwap": (-10, lambda: in_room(add(drop(340, 0.16), (0.16, 0.5 * breath(0.3, 800)), (0.4, drop(460, 0.16))))),
}
