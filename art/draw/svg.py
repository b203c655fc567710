"""Writes the game's drawings as small, readable SVG files.

Light falls from the upper left everywhere. Colours are mixed in a space that keeps them rich: a shadow keeps its
hue, a light moves towards warm cream, neither turns grey.
"""

import math
import os
from contextlib import contextmanager

HOME = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "Data", "Resources")

CREAM = "#fff6e3"
WOOD = "#8a5a34"
INK = "#4a2f1b"
GREEN = "#5fb548"
BLUE = "#3f8fdc"
RED = "#e04b42"
GOLD = "#f6b52e"

written = set()


# Colours ------------------------------------------------------------------------------------------------------


def _to_lab(colour):
    c = [int(colour[i : i + 2], 16) / 255 for i in (1, 3, 5)]
    r, g, b = [x / 12.92 if x <= 0.04045 else ((x + 0.055) / 1.055) ** 2.4 for x in c]
    l, m, s = (
        0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b,
        0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b,
        0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b,
    )
    l, m, s = l ** (1 / 3), m ** (1 / 3), s ** (1 / 3)
    return (
        0.2104542553 * l + 0.7936177850 * m - 0.0040720468 * s,
        1.9779984951 * l - 2.4285922050 * m + 0.4505937099 * s,
        0.0259040371 * l + 0.7827717662 * m - 0.8086757660 * s,
    )


def _from_lab(lab):
    big_l, a, b = lab
    l = (big_l + 0.3963377774 * a + 0.2158037573 * b) ** 3
    m = (big_l - 0.1055613458 * a - 0.0638541728 * b) ** 3
    s = (big_l - 0.0894841775 * a - 1.2914855480 * b) ** 3
    rgb = (
        4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s,
        -1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s,
        -0.0041960863 * l - 0.7034186147 * m + 1.7076147010 * s,
    )
    out = []
    for x in rgb:
        x = min(max(x, 0), 1)
        x = 12.92 * x if x <= 0.0031308 else 1.055 * x ** (1 / 2.4) - 0.055
        out.append(round(x * 255))
    return "#%02x%02x%02x" % tuple(out)


def mix(a, b, t):
    la, lb = _to_lab(a), _to_lab(b)
    return _from_lab([x + (y - x) * t for x, y in zip(la, lb)])


def light(colour, t):
    return mix(colour, "#fffaf0", t)


def dark(colour, t):
    lightness, a, b = _to_lab(colour)
    return _from_lab((lightness * (1 - 0.8 * t), a * (1 - 0.3 * t), b * (1 - 0.3 * t)))


# Shapes -------------------------------------------------------------------------------------------------------


def n(value):
    """A number as short as it can be written."""
    text = f"{value:.1f}".rstrip("0").rstrip(".")
    return "0" if text in ("-0", "") else text


def points(pairs):
    return " ".join(f"{n(x)},{n(y)}" for x, y in pairs)


def polar(cx, cy, radius, degrees):
    """0 is to the right, 90 is up."""
    a = math.radians(degrees)
    return cx + radius * math.cos(a), cy - radius * math.sin(a)


def smooth(pairs, closed=True, tension=0.5):
    """A path that runs softly through all points."""
    count = len(pairs)
    get = (lambda i: pairs[i % count]) if closed else (lambda i: pairs[min(max(i, 0), count - 1)])
    d = f"M{n(pairs[0][0])},{n(pairs[0][1])}"
    for i in range(count if closed else count - 1):
        p0, p1, p2, p3 = get(i - 1), get(i), get(i + 1), get(i + 2)
        k = tension / 3 * 2
        c1 = (p1[0] + (p2[0] - p0[0]) * k / 2, p1[1] + (p2[1] - p0[1]) * k / 2)
        c2 = (p2[0] - (p3[0] - p1[0]) * k / 2, p2[1] - (p3[1] - p1[1]) * k / 2)
        d += f"C{points([c1, c2, p2])}"
    return d + ("Z" if closed else "")


def rounded(pairs, radius):
    """A polygon with rounded corners."""
    d = ""
    count = len(pairs)
    for i, (x, y) in enumerate(pairs):
        ends = []
        for ox, oy in (pairs[i - 1], pairs[(i + 1) % count]):
            length = math.hypot(ox - x, oy - y)
            t = min(radius / length, 0.5)
            ends.append((x + (ox - x) * t, y + (oy - y) * t))
        d += f"{'L' if d else 'M'}{points(ends[:1])}Q{points([(x, y), ends[1]])}"
    return d + "Z"


def star(cx, cy, outer, inner, count, turn=90):
    return [polar(cx, cy, inner if i % 2 else outer, turn + i * 180 / count) for i in range(count * 2)]


def wave_line(x0, x1, y, height, length, phase=0.0):
    """Points along a gentle wave, for hills and hems."""
    steps = max(int((x1 - x0) / (length / 4)), 2)
    return [
        (
            x0 + (x1 - x0) * i / steps,
            y - height * math.sin(phase + (x1 - x0) * i / steps / length * 2 * math.pi),
        )
        for i in range(steps + 1)
    ]


class Drawing:
    """One SVG file. Shapes are written in the order in which they are painted."""

    def __init__(self, name, width, height=None, pivot=None, border=None, units=None, note=None):
        self.name, self.width, self.height = name, width, height or width
        self.attributes = ""
        if pivot:
            self.attributes += f' data-pivot="{pivot[0]} {pivot[1]}"'
        if border:
            border = (border,) * 4 if isinstance(border, int) else border
            self.attributes += f' data-border="{" ".join(map(str, border))}"'
        if units:
            self.attributes += f' data-pixels-per-unit="{units}"'
        self.note = note
        self.defs, self.stamps, self.body, self.depth = {}, {}, [], 1

    # Paint

    def _define(self, text):
        if text not in self.defs:
            self.defs[text] = "abcdefghijklmnopqrstuvwxyz"[len(self.defs) % 26] + (
                str(len(self.defs) // 26) if len(self.defs) > 25 else ""
            )
        return self.defs[text]

    @staticmethod
    def _stops(stops):
        out = ""
        for i, stop in enumerate(stops):
            if isinstance(stop, str):
                stop = (i / max(len(stops) - 1, 1), stop)
            at = f'offset="{stop[0]:.2f}" '.replace("0.", ".").replace(".00", "") if stop[0] else ""
            opacity = f' stop-opacity="{stop[2]:g}"' if len(stop) > 2 and stop[2] != 1 else ""
            out += f'<stop {at}stop-color="{stop[1]}"{opacity}/>'
        return out

    def linear(self, x1, y1, x2, y2, *stops):
        return "url(#%s)" % self._define(
            f'<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="{n(x1)}" y1="{n(y1)}" x2="{n(x2)}" '
            f'y2="{n(y2)}">{self._stops(stops)}</linearGradient>'
        )

    def radial(self, cx, cy, r, *stops, focus=None, turn=None):
        extra = f' fx="{n(focus[0])}" fy="{n(focus[1])}"' if focus else ""
        if turn:
            extra += f' gradientTransform="{turn}"'
        return "url(#%s)" % self._define(
            f'<radialGradient id="%s" gradientUnits="userSpaceOnUse" cx="{n(cx)}" cy="{n(cy)}" r="{n(r)}"{extra}>'
            f'{self._stops(stops)}</radialGradient>'
        )

    def clip(self, d):
        return "url(#%s)" % self._define(f'<clipPath id="%s"><path d="{d}"/></clipPath>')

    # Shapes

    def raw(self, text):
        self.body.append("  " * self.depth + text)

    @staticmethod
    def _attributes(named):
        out = ""
        for key, value in named.items():
            if value is None:
                continue
            key = {
                "width_": "stroke-width",
                "op": "opacity",
                "cap": "stroke-linecap",
                "join": "stroke-linejoin",
                "dash": "stroke-dasharray",
                "clip": "clip-path",
                "move": "transform",
            }.get(key, key)
            out += f' {key}="{n(value) if isinstance(value, float) and key != "opacity" else value}"'
        return out

    def path(self, d, fill="none", **more):
        self.raw(f'<path d="{d}" fill="{fill}"{self._attributes(more)}/>')

    def line(self, d, stroke, width, **more):
        more.setdefault("cap", "round")
        more.setdefault("join", "round")
        self.raw(
            f'<path d="{d}" fill="none" stroke="{stroke}" stroke-width="{n(width)}"{self._attributes(more)}/>'
        )

    def circle(self, cx, cy, r, fill="none", **more):
        self.raw(f'<circle cx="{n(cx)}" cy="{n(cy)}" r="{n(r)}" fill="{fill}"{self._attributes(more)}/>')

    def ellipse(self, cx, cy, rx, ry, fill="none", turn=None, **more):
        if turn:
            more["move"] = f"rotate({n(turn)} {n(cx)} {n(cy)})"
        self.raw(
            f'<ellipse cx="{n(cx)}" cy="{n(cy)}" rx="{n(rx)}" ry="{n(ry)}" fill="{fill}"'
            f'{self._attributes(more)}/>'
        )

    def rect(self, x, y, w, h, r=0, fill="none", **more):
        corner = f' rx="{n(r)}"' if r else ""
        self.raw(
            f'<rect x="{n(x)}" y="{n(y)}" width="{n(w)}" height="{n(h)}"{corner} fill="{fill}"'
            f'{self._attributes(more)}/>'
        )

    @contextmanager
    def group(self, **more):
        self.raw(f"<g{self._attributes(more)}>")
        self.depth += 1
        yield
        self.depth -= 1
        self.raw("</g>")

    def stamp(self, key, paint, move):
        """Draws a part once and places it wherever the same key comes again."""
        if key not in self.stamps:
            body, depth = self.body, self.depth
            self.body, self.depth = [], 3
            paint()
            self.stamps[key] = self.body
            self.body, self.depth = body, depth
        self.raw(f'<use href="#part{list(self.stamps).index(key)}" transform="{move}"/>')

    def save(self):
        lines = [
            f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {self.width} {self.height}"{self.attributes}>'
        ]
        if self.note:
            lines.append(f"  <!-- {self.note} -->")
        if self.defs or self.stamps:
            lines.append("  <defs>")
            lines += [
                "    " + text.replace("%s", key, 1).replace("%%", "%") for text, key in self.defs.items()
            ]
            for i, part in enumerate(self.stamps.values()):
                lines += [f'    <g id="part{i}">', *part, "    </g>"]
            lines.append("  </defs>")
        text = "\n".join(lines + self.body + ["</svg>", ""])
        file = os.path.normpath(os.path.join(HOME, self.name + ".svg"))
        assert file not in written, f"{self.name} is drawn twice"
        written.add(file)
        os.makedirs(os.path.dirname(file), exist_ok=True)
        if not os.path.exists(file) or open(file).read() != text:
            with open(file, "w") as out:
                out.write(text)


def rect_path(x, y, w, h, r):
    return (
        f"M{n(x + r)},{n(y)}H{n(x + w - r)}A{n(r)},{n(r)} 0 0 1 {n(x + w)},{n(y + r)}V{n(y + h - r)}"
        f"A{n(r)},{n(r)} 0 0 1 {n(x + w - r)},{n(y + h)}H{n(x + r)}A{n(r)},{n(r)} 0 0 1 {n(x)},{n(y + h - r)}"
        f"V{n(y + r)}A{n(r)},{n(r)} 0 0 1 {n(x + r)},{n(y)}Z"
    )


def circle_path(cx, cy, r):
    return f"M{n(cx - r)},{n(cy)}a{n(r)},{n(r)} 0 1 1 {n(2 * r)},0a{n(r)},{n(r)} 0 1 1 {n(-2 * r)},0Z"


__all__ = [name for name in dir() if not name.startswith("_") and name not in ("os", "contextmanager")]
