"""The kit that screens are built from: panels, buttons, meters, symbols, particles."""

from svg import *

PAPER_DEEP = "#f1dfbc"


def wood(d, x, y, w, h, r, edge, lip=6):
    """A carved frame, lit on its upper left; the lip below shows how thick it is."""
    d.rect(x, y + lip, w, h - lip, r, "#55331d")
    d.rect(x, y, w, h - lip, r, "#6b4226")
    d.rect(
        x + 3,
        y + 3,
        w - 6,
        h - lip - 6,
        r - 3,
        d.linear(x, y, x + w * 0.6, y + h, "#c58d54", "#9c683c", WOOD),
    )
    d.rect(x + 5, y + 5, w - 10, h - lip - 10, r - 5, stroke="#e0ab70", width_=2, opacity=0.7)
    d.rect(
        x + edge * 0.62,
        y + edge * 0.62,
        w - edge * 1.24,
        h - lip - edge * 1.24,
        r - edge * 0.62,
        stroke="#6b4226",
        width_=2,
        opacity=0.45,
    )


def panel():
    d = Drawing("UI/Panel", 160, 160, border=64)
    wood(d, 0, 0, 160, 160, 40, 18)
    d.rect(15, 15, 130, 124, 27, "#6b4226")
    d.rect(17, 17, 126, 120, 25, CREAM)
    # The frame's shadow on the paper.
    paper = rect_path(17, 17, 126, 120, 25)
    d.path(
        paper + rect_path(21, 23, 124, 120, 23),
        "#b98d5c",
        opacity=0.3,
        clip=d.clip(paper),
        **{"fill-rule": "evenodd"},
    )
    d.save()

    d = Drawing("UI/PanelInset", 96, 96, border=40)
    d.rect(0, 0, 96, 96, 26, "#fffdf6")
    d.rect(0, 0, 96, 93, 26, "#c9a878")
    d.rect(2, 4, 92, 86, 24, PAPER_DEEP)
    d.save()

    d = Drawing("UI/Card", 96, 104, border=(40, 40, 40, 48))
    d.rect(0, 6, 96, 98, 26, "#c39a68")
    d.rect(0, 0, 96, 98, 26, "#dcb987")
    d.rect(3, 3, 90, 92, 23, d.linear(0, 3, 0, 95, "#fffdf7", "#fdf0d6"))
    d.save()


def ribbon(name="UI/Ribbon", base="#f4b650", fold="#d98d2c", deep="#c9791f", edge="#8f4d14"):
    d = Drawing(name, 320, 128, border=(112, 0, 112, 0))
    for mirror in ("", "translate(320 0) scale(-1 1)"):
        with d.group(move=mirror or None):
            d.path("M4,36H84V120H4L26,78Z", d.linear(0, 36, 84, 120, fold, deep))
            d.path("M4,36H84V120H4L26,78Z", stroke=edge, width_=4, join="round")
            d.path("M52,102H84V120Z", edge)
    d.path(
        "M52,8C120,0 200,0 268,8V102C200,94 120,94 52,102Z",
        d.linear(0, 0, 0, 102, light(base, 0.4), (0.35, base), (1, mix(base, deep, 0.45))),
    )
    for y, colour, width, opacity in ((16, "#fffaf0", 3, 0.75), (90, dark(deep, 0.1), 3, 0.4)):
        d.line(f"M58,{y}C122,{y - 8} 198,{y - 8} 262,{y}", colour, width, opacity=opacity)
    d.path("M52,8C120,0 200,0 268,8V102C200,94 120,94 52,102Z", stroke=edge, width_=4, join="round")
    d.save()


BUTTONS = {
    "Green": (GREEN, "#2f7d33"),
    "Blue": (BLUE, "#2360a6"),
    "Red": (RED, "#a3262f"),
    "Grey": ("#b9ad9d", "#85796b"),
    "Cream": ("#fff0cf", "#c08f57"),
    "Gold": ("#ffc94a", "#c47a1c"),
}


def button_face(d, shape, w, h, base, deep, lip):
    """A cushion on a lip of its own shade. Pressed, it is moved down by the lip and darkened in code."""
    shape(0, 0, w, h, dark(deep, 0.25))
    shape(3, 3, w - 6, h - 6, deep)
    shape(
        3,
        3,
        w - 6,
        h - lip - 4,
        d.linear(0, 3, 0, h - lip, light(base, 0.42), (0.3, light(base, 0.1)), (1, mix(base, deep, 0.28))),
    )


def buttons():
    for name, (base, deep) in BUTTONS.items():
        d = Drawing(f"UI/Button{name}", 128, 120, border=(52, 44, 52, 56))
        button_face(d, lambda x, y, w, h, fill: d.rect(x, y, w, h, 40 - x, fill), 128, 120, base, deep, 10)
        d.line("M22,20Q28,11 44,10H84Q100,11 106,20", "#fffdf4", 5, opacity=0.6)
        d.save()
        if name in ("Gold", "Red"):
            continue  # Prices and warnings are never round.

        d = Drawing(f"UI/Round{name}", 120)
        button_face(
            d, lambda x, y, w, h, fill: d.rect(x, y, w, h, min(w, h) / 2, fill), 120, 120, base, deep, 9
        )
        arc = [polar(60, 56, 45, a) for a in (152, 62)]
        d.line(f"M{points(arc[:1])}A45,45 0 0 1 {points(arc[1:])}", "#fffdf4", 5, opacity=0.6)
        d.save()


def controls():
    for name, base, deep in (("On", GREEN, "#2f7d33"), ("Off", "#cdb894", "#8f7650")):
        d = Drawing(f"UI/Toggle{name}", 152, 84)
        d.rect(0, 0, 152, 84, 42, dark(deep, 0.3))
        d.rect(4, 4, 144, 76, 38, deep)
        d.rect(4, 11, 144, 69, 34.5, d.linear(0, 10, 0, 80, mix(base, deep, 0.45), base))
        d.save()
    for name, size in (("ToggleKnob", 80), ("SliderHandle", 96)):
        d = Drawing(f"UI/{name}", size)
        r = size / 2
        d.circle(r, r, r, dark(WOOD, 0.35))
        d.circle(r, r - 2, r - 3, d.linear(0, 0, 0, size, light(WOOD, 0.35), WOOD))
        d.circle(r, r - 2, r * 0.74, d.radial(r * 0.75, r * 0.6, r * 1.2, "#fffefa", "#fbe8c6", "#e0bd8c"))
        if name == "SliderHandle":
            for x in (-9, 0, 9):
                d.line(f"M{n(r + x)},{n(r - 12)}v20", "#c08f57", 4)
        d.save()

    def groove(name, w, h, border, r):
        d = Drawing(f"UI/{name}", w, h, border=border)
        d.rect(0, 0, w, h, r, dark(WOOD, 0.3))
        d.rect(3, 3, w - 6, h - 6, r - 3, "#6b4428")
        d.rect(3, 8, w - 6, h - 11, r - 5.5, "#835738")
        d.save()

    groove("SliderTrack", 72, 36, (18, 0, 18, 0), 18)
    groove("MeterTrack", 96, 56, (28, 0, 28, 0), 28)
    groove("ScrollTrack", 28, 72, (0, 18, 0, 18), 14)

    def fill(name, w, h, r, border, base, deep):
        d = Drawing(f"UI/{name}", w, h, border=border)
        d.rect(0, 0, w, h, r, deep)
        d.rect(
            0,
            0,
            w,
            h - 4,
            r - 2,
            d.linear(0, 0, 0, h, light(base, 0.35), (0.45, base), (1, mix(base, deep, 0.5))),
        )
        d.line(f"M{n(r)},{n(h * 0.26)}H{n(w - r)}", "#fffdf4", h * 0.13, opacity=0.65)
        d.save()

    fill("SliderFill", 60, 24, 12, (12, 0, 12, 0), GREEN, "#2f7d33")
    for name, base, deep in (
        ("Green", GREEN, "#2f7d33"),
        ("Gold", GOLD, "#b86a10"),
        ("Red", RED, "#a3262f"),
        ("Plum", "#a65cc0", "#6a2f86"),
    ):
        fill(f"MeterFill{name}", 84, 44, 22, (22, 0, 22, 0), base, deep)

    d = Drawing("UI/ScrollHandle", 28, 72, border=(0, 18, 0, 18))
    d.rect(3, 3, 22, 66, 11, d.linear(3, 0, 25, 0, "#fff3d8", "#e2bd8a"))
    d.save()

    d = Drawing("UI/InputField", 112, 96, border=(40, 40, 40, 40))
    d.rect(0, 0, 112, 96, 28, "#b98d5c")
    d.rect(4, 4, 104, 88, 24, "#e4cba0")
    d.rect(4, 10, 104, 82, 22, "#fffdf7")
    d.save()


def bubbles_and_tabs():
    d = Drawing("UI/Tooltip", 112, 112, border=48)
    d.rect(0, 0, 112, 112, 34, "#8a5a34")
    d.rect(4, 4, 104, 101, 30, d.linear(0, 4, 0, 104, "#fffdf7", CREAM))
    d.save()

    # Its upper seven units lie over the rim of the bubble, so that the two become one shape.
    d = Drawing("UI/TooltipTail", 64, 48, pivot=(0.5, 1))
    d.path("M4,0H60L37,44Q32,50 27,44Z", "#8a5a34")
    d.path("M11,0H53L35,35Q32,39 29,35Z", CREAM)
    d.save()

    for name, top, bottom, rim in (
        ("Tab", "#fffdf7", CREAM, WOOD),
        ("TabIdle", "#e8cfa2", "#d5b47f", "#8f6840"),
    ):
        d = Drawing(f"UI/{name}", 128, 96, border=(48, 48, 48, 8), pivot=(0.5, 0))
        d.path("M0,96V38A38,38 0 0 1 38,0H90A38,38 0 0 1 128,38V96Z", rim)
        d.path("M6,96V40A34,34 0 0 1 40,6H88A34,34 0 0 1 122,40V96Z", d.linear(0, 6, 0, 96, top, bottom))
        d.save()

    d = Drawing("UI/Badge", 72, 72, border=(35, 0, 35, 0))
    d.rect(0, 0, 72, 72, 36, "#fffaf0")
    d.rect(5, 5, 62, 62, 31, d.linear(0, 5, 0, 67, "#c06bd0", "#8e3fa3"))
    d.line("M24,15Q36,10 48,15", "#fffdf4", 4, opacity=0.5)
    d.save()


def light_and_dust():
    d = Drawing("UI/Glow", 256)
    d.circle(
        128,
        128,
        128,
        d.radial(128, 128, 128, (0, "#fff", 1), (0.25, "#fff", 0.62), (0.55, "#fff", 0.2), (1, "#fff", 0)),
    )
    d.save()

    d = Drawing("UI/Rays", 512)
    with d.group(fill=d.radial(256, 256, 256, (0, "#fff", 0.9), (0.4, "#fff", 0.45), (1, "#fff", 0))):
        for i in range(12):
            a = i * 30
            d.raw(
                f'<path d="M256,256L{points([polar(256, 256, 256, a - 7), polar(256, 256, 256, a + 7)])}Z"/>'
            )
    d.save()

    d = Drawing("UI/Spark", 64)
    spark(d)
    d.save()

    d = Drawing("UI/Dust", 96)
    for x, y, r in ((34, 54, 30), (60, 56, 32), (48, 36, 30)):
        d.circle(
            x, y, r, d.radial(x - 4, y - 6, r, (0, "#fffaf0", 0.85), (0.6, "#fbeacb", 0.5), (1, "#f0d9ae", 0))
        )
    d.save()

    for name, base, deep in (("Leaf", "#7cbf4a", "#3f8437"), ("LeafAutumn", "#f0a03c", "#c25f1c")):
        d = Drawing(f"UI/{name}", 64)
        d.path(
            "M10,54C2,26 22,6 58,6C58,40 40,62 10,54Z", d.linear(10, 6, 50, 58, light(base, 0.35), base, deep)
        )
        d.path("M10,54C28,44 44,26 58,6C58,40 40,62 10,54Z", deep, opacity=0.35)
        d.line("M4,60C22,48 38,30 50,16", dark(deep, 0.15), 3)
        d.save()

    d = Drawing("UI/Petal", 48)
    d.path(
        "M8,40C0,20 14,4 30,6Q31,12 42,16C46,32 30,48 8,40Z",
        d.linear(8, 6, 40, 44, "#fffaf4", "#ffc9cf", "#f090a4"),
    )
    d.save()

    d = Drawing("UI/Spinner", 128, note="Eight seeds around a middle, for turning.")
    for i in range(8):
        x, y = polar(64, 64, 44, 90 - i * 45)
        d.ellipse(
            x,
            y,
            9.5,
            15,
            d.linear(0, 20, 0, 108, "#fff1cf", "#f1c47c") if i else "#8ccf5c",
            turn=i * 45,
            opacity=round(1 - i * 0.105, 2),
            stroke=WOOD,
            width_=3,
        )
    d.save()


def spark(d):
    d.circle(32, 32, 22, d.radial(32, 32, 22, (0, "#fff", 0.7), (1, "#fff", 0)))
    d.path("M32,0C33,22 42,31 64,32C42,33 33,42 32,64C31,42 22,33 0,32C22,31 31,22 32,0Z", "#fff")


def draw():
    panel()
    ribbon()
    buttons()
    controls()
    bubbles_and_tabs()
    light_and_dust()
