"""The seasonal events: the scenery behind their goals, and the small meter of their button."""

from pen import *

WIDTH, HEIGHT = 776, 360
FESTIVE = (CORAL, LAMP, TEAL, ROSE, SKY)


def garland():
    """Places along two strings that sag across the sky."""
    for left in (0, WIDTH / 2):
        for i in range(1, 6):
            t = i / 6
            yield left + t * WIDTH / 2, 12 + 160 * t * (1 - t), (0.5 - t) * 44


def pennant(pen, x, y, turn, colour):
    with pen.at(x, y, 1, turn):
        pen.poly(colour, -22, 0, 22, 0, 0, 46, r=3)


def lantern(pen, x, y, turn, colour):
    pen.glow(x, y + 28, 52)
    pen.oval(x, y + 28, 20, 23, mix(colour, LAMP, 0.55))
    pen.mark(f"M{n(x)},{n(y + 6)}q-16,22 0,44q16,-22 0,-44", WINE, 1.4, 0.35)
    for top in (y + 1, y + 49):
        pen.box(x - 9, top, 18, 6, BARK)


def banner(name, sky, horizon, grass, ornament):
    d = Drawing(name, WIDTH, HEIGHT)
    pen = Pen(d, 2)
    frame = rect_path(2, 2, WIDTH - 4, HEIGHT - 4, 26)
    d.path(frame, d.linear(0, 0, 0, HEIGHT * 0.8, sky, horizon))
    with d.group(clip=d.clip(frame)):
        for y, colour in ((250, mix(grass, horizon, 0.5)), (300, grass)):
            ridge = smooth(wave_line(-40, WIDTH + 80, y, 14, 480, y), closed=False)
            d.path(f"{ridge}L{WIDTH + 80},{HEIGHT}L-40,{HEIGHT}Z", colour)
        for x, side in ((66, 1), (WIDTH - 66, -1)):
            pen.box(x - 12, 230, 24, 96, BARK, 8)
            pen.cloud(dark(grass, 0.08), x - 38, 222, 40, x + 38, 224, 38, x, 182, 48)
            for dx, y in ((-34, 222), (6, 176), (36, 226)):
                pen.ball(x + dx, y, 8, CORAL)
            for i, (dx, y) in enumerate(((76, 326), (136, 338), (190, 322))):
                pen.tuft(x + side * dx, y + 12, 20, light(grass, 0.15))
                pen.flower(x + side * dx, y - 10, 14, (PAPER, ROSE, LILAC)[i])
        pen.mark(f"M0,12Q{WIDTH / 4},92 {WIDTH / 2},12Q{WIDTH * 0.75},92 {WIDTH},12", BARK, 3, 1)
        for i, place in enumerate(garland()):
            ornament(pen, *place, FESTIVE[i % len(FESTIVE)])
    d.path(frame, stroke=dark(grass, 0.3), width_=4)
    d.save()


def draw():
    banner("Events/Seasonal/Banner", "#7cc4ef", "#fff0c8", LEAF, pennant)
    banner("../Bundles/seasonal-lanterns/Banner", "#33327a", "#d98fb4", FIR, lantern)
