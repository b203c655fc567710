"""The glass ball that every coloured bubble is made of, its colours and their marks."""

from svg import *

# The pixels of one unit of the world: the ball, 120 wide, fills a cell of the board.
UNITS = 120

COLOURS = {
    "Red": "#e5484d",
    "Yellow": "#f5a524",
    "Green": "#46a758",
    "Blue": "#3e7bfa",
    "Purple": "#8e4ec6",
    "Teal": "#f7d84a",
    "Colorless": "#c9d3d8",
}
# The same glass in shadow: hand-picked, since darkening alone turns yellow and green muddy.
DEEP = {
    "Red": "#a11a3c",
    "Yellow": "#c4480a",
    "Green": "#17704a",
    "Blue": "#2340bd",
    "Purple": "#55209a",
    "Teal": "#dda41a",
    "Colorless": "#8197a5",
}
MARKED = [name for name in COLOURS if name != "Colorless"]

HEART = "M0,28C-8,19 -30,6 -30,-10C-30,-22 -21,-28 -13,-27C-6,-26 -2,-22 0,-17C2,-22 6,-26 13,-27C21,-28 30,-22 30,-10C30,6 8,19 0,28Z"
DROP = "M0,-32C6,-20 22,-6 22,9A22,22 0 0 1 -22,9C-22,-6 -6,-20 0,-32Z"
LEAFLET = "M0,2C-4,-3 -17,-8 -17,-19C-17,-27 -7,-31 0,-24C7,-31 17,-27 17,-19C17,-8 4,-3 0,2Z"
BERRIES = [(-17, -9), (0, -11), (17, -9), (-9, 6), (9, 6), (0, 21)]


def mark(d, colour, cx, cy, scale=1.0, ink=None, paper=None):
    """The sign that tells a colour without its colour: pale, on a rim of the ball's own shade."""
    base = COLOURS[colour]
    ink = ink or dark(DEEP[colour], 0.22)
    paper = paper or light(base, 0.88)
    rim = dict(stroke=ink, width_=7, join="round")

    def both(shapes):
        for style in (dict(fill=ink, **rim), dict(fill=paper)):
            for shape in shapes:
                shape(**style)

    with d.group(
        move=f"translate({n(cx)} {n(cy)}) scale({scale:g})" if scale != 1 else f"translate({n(cx)} {n(cy)})"
    ):
        if colour == "Red":
            d.line("M0,24Q2,31 8,34", ink, 11)
            both([lambda **s: d.path(HEART, **s)])
            d.line("M0,25Q2,31 8,34", paper, 5)
            d.line("M0,-8V18M0,2L-13,-9M0,2L13,-9M0,12L-8,5M0,12L8,5", ink, 3.5)
        elif colour == "Yellow":
            rays = [
                f"M{points([polar(0, 0, 34, a)])}L{points([polar(0, 0, 21, a - 15)])}L"
                f"{points([polar(0, 0, 21, a + 15)])}Z"
                for a in range(0, 360, 45)
            ]
            both([lambda **s: d.path("".join(rays), **s), lambda **s: d.circle(0, 0, 17.5, **s)])
        elif colour == "Green":
            d.line("M0,0Q2,18 12,28", ink, 11)
            both(
                [
                    lambda a=a, **s: d.path(LEAFLET, move=f"translate(0 -3) rotate({a})", **s)
                    for a in (0, 118, 242)
                ]
            )
            d.line("M1,4Q3,18 12,28", paper, 5)
        elif colour == "Blue":
            both([lambda **s: d.path(DROP, **s)])
            d.line("M-11,10Q-10,20 1,21", ink, 4, opacity=0.55)
        elif colour == "Purple":
            d.path("M0,-18C-3,-30 6,-35 17,-34C16,-24 10,-17 0,-18Z", ink, **rim)
            both([lambda x=x, y=y, **s: d.circle(x, y, 8.6, **s) for x, y in BERRIES])
            d.path("M0,-18C-3,-30 6,-35 17,-34C16,-24 10,-17 0,-18Z", paper)
        elif colour == "Teal":
            both([lambda **s: d.path(rounded(star(0, 2, 33, 15.5, 5), 5), **s)])


def blade(cx, cy, r, turn):
    """One arm of the swirl, from the middle to the rim."""
    at = lambda radius, angle: polar(cx, cy, radius * r, turn + angle)
    return (
        f"M{points([at(0.05, 0)])}C{points([at(0.5, 25), at(0.85, 5), at(1.06, -32)])}"
        f"L{points([at(1.06, -78)])}C{points([at(0.8, -40), at(0.5, -28), at(0.05, 0)])}Z"
    )


def ball(d, base, deep, cx=64, cy=64, r=60):
    """Glass with a swirl of colour."""
    k = r / 60
    body = circle_path(cx, cy, r)
    d.path(
        body,
        d.radial(
            cx + 12 * k,
            cy + 16 * k,
            78 * k,
            (0, light(base, 0.3)),
            (0.42, base),
            (0.78, mix(base, deep, 0.6)),
            (1, deep),
        ),
    )
    with d.group(clip=d.clip(body)):
        d.path("".join(blade(cx, cy, r, a) for a in (20, 140, 260)), light(base, 0.55), opacity=0.26)
        d.path("".join(blade(cx, cy, r, a) for a in (80, 200, 320)), deep, opacity=0.2)


def shine(d, deep, cx=64, cy=64, r=60):
    """The rim, one light along it where the light leaves the glass, and one small highlight where it enters."""
    k = r / 60
    d.circle(cx, cy, r - 1.5 * k, stroke=dark(deep, 0.2), width_=3.0 * k)
    inner = r - 7 * k
    ends = [polar(cx, cy, inner, a) for a in (-98, 8)]
    d.line(
        f"M{points(ends[:1])}A{n(inner)},{n(inner)} 0 0 0 {points(ends[1:])}",
        d.linear(*ends[0], *ends[1], (0, "#fffaf0", 0), (0.5, "#fffaf0", 0.85), (1, "#fffaf0", 0)),
        5 * k,
    )
    d.ellipse(cx - 31 * k, cy - 35 * k, 14 * k, 7.5 * k, "#fffdf6", turn=-42, opacity=0.95)


def coloured(name, colour):
    d = Drawing(name, 128, units=UNITS)
    ball(d, COLOURS[colour], DEEP[colour])
    mark(d, colour, 64, 66)
    shine(d, DEEP[colour])
    return d


def draw():
    for colour in COLOURS:
        coloured(f"Bubbles/{colour}", colour).save()
