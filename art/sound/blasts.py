"""Zaps, paint, and the bubbles that turn, blow, crack and haunt."""

from effects import swish, thump
from synth import add, block, breath, clock, drop, glide, in_room, swell, tone


def zap():
    length = 0.55
    buzz = tone(glide(length, (0, 1900), (0.3, 700), (1, 260))) * (1 + 0.7 * tone(55 + 0 * clock(length)))
    return in_room(add(0.5 * buzz * swell(length, 0.004, 0.4), 0.4 * swish(0.4, 5000, 3000, 900), thump(120)))


def paint_splash():
    drops = [(0.05 + 0.055 * i, 0.6 * drop(f)) for i, f in enumerate((420, 610, 500, 780, 660, 930))]
    return in_room(add(thump(130), 0.5 * breath(0.25, 1400, attack=0.005, release=0.2), *drops))


def ghost_sigh():
    length = 0.5
    wail = tone(glide(length, (0, 520), (0.35, 740), (1, 440))) * swell(length, 0.08, 0.3)
    return in_room(add(wail, 0.3 * breath(length, 1200, release=0.3)), 0.4, 0.3)


EFFECTS = {
    "GhostSigh": (-8, ghost_sigh),
    "PaintSplash": (-2, paint_splash),
    "PointerTurn": (-11, lambda: in_room(add(block(900), (0.07, block(1050)), (0.14, block(760))))),
    "SpawnerBlow": (-7, lambda: in_room(add(0.5 * breath(0.35, 900, attack=0.15), (0.28, drop(380, 0.18))))),
    "WoodCrack": (-5, lambda: in_room(add(block(330), (0.025, block(520)), (0.07, 0.5 * block(410))))),
    "Zap": (-2, zap),
}
