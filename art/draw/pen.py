"""Short strokes for things that stand on the ground, on a grid of 128 whose ground line is 112.

A shape is given by its outline and one colour; light, shade and rim follow from them.
"""

import re

from svg import *
from symbols import solid

OAK, PINE, BARK, STRAW = "#c58d54", "#e6bd7e", "#8a5a34", "#efcb6a"
STONE, SLATE, IRON, STEEL = "#c4bdb2", "#8d93a3", "#5d5f6e", "#d5dee8"
LEAF, MOSS, FIR, LIME = "#6fbf4e", "#8fb24e", "#3f9068", "#b4dc62"
ROSE, CORAL, WINE, PUMPKIN = "#f49ab0", "#ef6a5c", "#b8354e", "#f5923a"
SKY, WATER, NAVY, TEAL = "#7fb6ee", "#62c8e6", "#4a5fb0", "#4fbcae"
PLUM, LILAC, SAND, CLAY = "#9a5cc0", "#c5a9f0", "#f2d49a", "#d97e4e"
SNOW, ICE, PAPER, LAMP, HOLE = "#f2f8ff", "#b5e3f7", "#fff3da", "#ffe37a", "#4a2f2b"


def bounds(data):
    """Of a path in absolute lines and curves, control points included."""
    xs, ys = [], []
    for command, text in re.findall(r"([MLCQHV])([^A-Za-z]*)", data):
        values = [float(v) for v in re.findall(r"-?\d*\.?\d+", text)]
        xs += values if command == "H" else [] if command == "V" else values[::2]
        ys += values if command == "V" else [] if command == "H" else values[1::2]
    return min(xs), min(ys), max(xs), max(ys)


def oval_path(x, y, rx, ry):
    return f"M{n(x - rx)},{n(y)}a{n(rx)},{n(ry)} 0 1 1 {n(2 * rx)},0a{n(rx)},{n(ry)} 0 1 1 {n(-2 * rx)},0Z"


def shade(colour, t=0.3):
    return mix(dark(colour, t), "#7fa3d6" if colour in (SNOW, ICE) else "#6b3450", 0.5 if colour == SNOW else 0.1)


class Pen:
    def __init__(self, d, rim=1.5):
        self.d, self.rim = d, rim

    def at(self, x, y, size=1, turn=0):
        return self.d.group(move=f"translate({n(x)} {n(y)}) rotate({n(turn)}) scale({size:g})")

    def inside(self, data):
        return self.d.group(clip=self.d.clip(data))

    # Shapes

    def shape(self, data, colour, box=None):
        deep = shade(colour, 0.1 if colour == SNOW else 0.24)
        solid(self.d, data, colour, deep, box or bounds(data), dark(deep, 0.42), self.rim)
        return data

    def box(self, x, y, w, h, colour, r=2):
        return self.shape(rect_path(x, y, w, h, min(r, w / 2, h / 2)), colour, (x, y, x + w, y + h))

    def oval(self, x, y, rx, ry, colour):
        return self.shape(oval_path(x, y, rx, ry), colour, (x - rx, y - ry, x + rx, y + ry))

    def ball(self, x, y, r, colour):
        data = self.oval(x, y, r, r, colour)
        self.gleam(x - r * 0.38, y - r * 0.42, r * 0.3)
        return data

    def poly(self, colour, *numbers, r=2):
        return self.shape(rounded(list(zip(numbers[::2], numbers[1::2])), r), colour)

    def stick(self, data, colour, width):
        self.d.line(data, dark(shade(colour), 0.4), width + 2 * self.rim)
        self.d.line(data, colour, width)

    def mark(self, data, colour, width=1.2, opacity=0.5, **more):
        self.d.line(data, colour, width, opacity=opacity, **more)

    def gleam(self, x, y, r):
        self.d.ellipse(x, y, r, r * 0.55, "#fffdf6", turn=-40, opacity=0.7)

    def glow(self, x, y, r, colour=LAMP):
        self.d.circle(x, y, r, self.d.radial(x, y, r, (0, colour, 0.75), (1, colour, 0)))

    def dots(self, colour, r, *numbers):
        for x, y in zip(numbers[::2], numbers[1::2]):
            self.d.circle(x, y, r, colour)

    def stripes(self, data, colour, count, meet=None):
        """Down a shape that is already there; they meet in a point if one is given."""
        x0, y0, x1, y1 = bounds(data)
        step = (x1 - x0) / (2 * count + 1)
        with self.inside(data):
            for i in range(count):
                a, b = x0 + step * (2 * i + 1), x0 + step * (2 * i + 2)
                top = [meet] if meet else [(a, y0), (b, y0)]
                foot = y0 if meet and meet[1] > y1 else y1
                self.d.path("M" + points([*top, (b, foot), (a, foot)]) + "Z", colour, opacity=0.9)

    def courses(self, data, colour, height, width=None):
        """Planks across a shape, or bricks if they have a width."""
        x0, y0, x1, y1 = bounds(data)
        lines = ""
        for row, y in enumerate(range(int(y0), int(y1), height)):
            lines += f"M{n(x0)},{y}Q{n((x0 + x1) / 2)},{y + 3} {n(x1)},{y}"
            if width:
                lines += "".join(f"M{x},{y + 1}v{height}" for x in range(int(x0) + row % 2 * width // 2, int(x1), width))
        with self.inside(data):
            self.mark(lines, shade(colour, 0.5), 1, 0.4)

    def drum(self, x, top, foot, r, colour, lid=None):
        """An upright cylinder, seen a little from above."""
        k = r * 0.34
        side = self.shape(
            f"M{n(x - r)},{n(top)}V{n(foot)}C{points([(x - r, foot + k * 1.33), (x + r, foot + k * 1.33), (x + r, foot)])}V{n(top)}Z",
            colour,
        )
        self.oval(x, top, r, k, lid or light(colour, 0.3))
        return side

    def cloud(self, colour, *numbers):
        """Foliage, foam or smoke: balls (x, y, r) under one rim."""
        balls = list(zip(numbers[::3], numbers[1::3], numbers[2::3]))
        box = [f(b[i] + s * b[2] for b in balls) for f, s in ((min, -1), (max, 1)) for i in (0, 1)]
        self.shape("".join(circle_path(*b) for b in balls), colour, box)
        for x, y, r in balls:
            arc = points([polar(x, y, r * 0.95, 130), polar(x, y, r * 0.7, 90)])
            self.mark(f"M{points([polar(x, y, r * 0.7, 170)])}Q{arc}", light(colour, 0.6), r * 0.13, 0.55)

    # Things

    def shadow(self, rx=48, y=110):
        """Long to the lower right, as those of the ground's trees, and dark where the thing touches the ground."""
        self.d.ellipse(70 + rx * 0.42, y + 4, min(rx, 56 - rx * 0.42), rx * 0.2, "#2c1a2e", turn=8, opacity=0.15)
        paint = self.d.radial(
            0, 0, 1, (0.55, "#2c1a2e", 0.3), (1, "#2c1a2e", 0), turn=f"translate(66 {y}) scale({rx} {n(rx * 0.27)})"
        )
        self.d.ellipse(66, y, rx, rx * 0.27, paint)

    def leaf(self, x, y, turn, length, colour=LEAF, width=0.36):
        w = length * width
        with self.at(x, y, 1, turn):
            self.shape(f"M0,0C{n(-w)},{n(-length * 0.2)} {n(-w)},{n(-length * 0.7)} 0,{-length}C{n(w)},{n(-length * 0.7)} {n(w)},{n(-length * 0.2)} 0,0Z", colour)
            self.mark(f"M0,-1V{n(-length * 0.7)}", shade(colour, 0.5), 0.9)

    def tuft(self, x, y, size=11, colour=LEAF):
        for turn in (-48, 48, 0):
            self.leaf(x, y, turn, size + (turn == 0) * 3, colour)

    def flower(self, x, y, r, colour, heart=LAMP):
        petals = "".join(circle_path(*polar(x, y, r * 0.58, a), r * 0.45) for a in range(18, 378, 72))
        self.shape(petals, colour, (x - r, y - r, x + r, y + r))
        self.d.circle(x, y, r * 0.33, heart)

    def rock(self, x, y, r, colour=STONE):
        self.poly(colour, x - r, y, x - r * 0.8, y - r * 0.8, x - r * 0.1, y - r * 1.2, x + r * 0.7, y - r * 0.8, x + r, y, r=r / 2)

    def door(self, x, foot, w, h, colour=BARK):
        r = w / 2
        self.shape(f"M{n(x - r)},{foot}V{n(foot - h + r)}C{points([(x - r, foot - h - r * 0.33), (x + r, foot - h - r * 0.33), (x + r, foot - h + r)])}V{foot}Z", colour)
        if colour != HOLE:
            self.mark(f"M{n(x - r / 3)},{foot}v{n(2 - h)}M{n(x + r / 3)},{foot}v{n(2 - h)}", HOLE, 0.9, 0.35)
            self.dots(GOLD, 1.4, x + r * 0.6, foot - h * 0.4)

    def window(self, x, y, r, frame=OAK, glass=LAMP):
        self.oval(x, y, r, r, frame)
        self.d.circle(x, y, r - 1.8, self.d.linear(x, y - r, x, y + r, light(glass, 0.6), glass))
        self.mark(f"M{n(x - r + 2)},{y}h{n(2 * r - 4)}M{x},{n(y - r + 2)}v{n(2 * r - 4)}", shade(frame), 1.1, 1)

    def wheel(self, x, y, r, colour=OAK):
        self.stick("".join(f"M{points([polar(x, y, r, a), polar(x, y, r, a + 180)])}" for a in (0, 60, 120)), colour, 1.2)
        self.stick(circle_path(x, y, r), colour, 3)
        self.oval(x, y, 2.5, 2.5, IRON)

    def flag(self, x, foot, h, colour=CORAL):
        self.stick(f"M{x},{foot}v{-h}", PINE, 1.2)
        self.poly(colour, x + 1, foot - h, x + 14, foot - h + 4, x + 1, foot - h + 8, r=1)

    def awning(self, x0, x1, top, foot, colour, other=PAPER):
        step = (x1 - x0) / 7
        hem = "".join(f"Q{n(x1 - step * (i + 0.5))},{foot + 8} {n(x1 - step * (i + 1))},{foot}" for i in range(7))
        self.stripes(self.shape(f"M{x0 + 9},{top}H{x1 - 9}L{x1},{foot}{hem}Z", colour), other, 3)

    def pool(self, x, y, rx, edge, water=WATER):
        ry = rx * 0.4
        self.oval(x, y + 3, rx, ry, shade(edge, 0.15))
        self.oval(x, y, rx, ry, edge)
        self.d.ellipse(x, y, rx - 6, ry - 4, self.d.linear(x, y - ry, x, y + ry, shade(water, 0.2), light(water, 0.35)))
        self.mark(f"M{n(x - rx * 0.55)},{y}q5,3 10,0M{n(x + rx * 0.1)},{n(y + ry * 0.35)}q6,3 12,0", "#ffffff", 1.3, 0.75)

    def toadstool(self, x, foot, r, colour=CORAL):
        self.box(x - r * 0.32, foot - r * 1.1, r * 0.64, r * 1.1, PAPER, r * 0.3)
        y = foot - r * 0.85
        self.shape(f"M{n(x - r)},{n(y)}C{points([(x - r, y - r * 1.3), (x + r, y - r * 1.3), (x + r, y)])}Q{n(x)},{n(y + r * 0.3)} {n(x - r)},{n(y)}Z", colour)
        self.dots(PAPER, r * 0.15, x - r * 0.5, y - r * 0.3, x + r * 0.05, y - r * 0.62, x + r * 0.52, y - r * 0.25)

    def face(self, x, y, size=1.0):
        """A villager's: dark eyes, low and wide."""
        with self.at(x, y, size):
            for side in (-9, 9):
                self.d.ellipse(side, 0, 3.4, 4.3, "#2b1b26")
                self.d.circle(side - 1.1, -1.7, 1.3, "#fffdf8")
                self.d.ellipse(side * 1.4, 6, 2.8, 1.7, "#ff7a6b", opacity=0.4)
            self.mark("M-3,5Q0,8 3,5", "#2b1b26", 1.2, 1)
