"""The symbols of the interface: pale signs on a dark rim for what one taps, painted things for what one owns."""

from svg import *

RIM = "#5a3a22"


def sign(name, *shapes, lines=(), size=96, rim=RIM):
    """shapes: path data; lines: (path data, width). Each gets the same rim, so that a sign reads on any colour."""
    d = Drawing(f"UI/{name}", size)
    for data in shapes:
        d.path(data, rim, stroke=rim, width_=10, join="round", **{"fill-rule": "evenodd"})
    for data, width in lines:
        d.line(data, rim, width + 10)
    paint = d.linear(0, 14, 0, size - 14, "#fffefa", "#ffeecb")
    for data in shapes:
        d.path(data, paint, **{"fill-rule": "evenodd"})
    for data, width in lines:
        d.line(data, paint, width)
    return d


def gear(cx, cy, outer, inner, hole, teeth=8):
    d = []
    for i in range(teeth):
        a = 90 + i * 360 / teeth
        for radius, off in ((inner, -14), (outer, -9), (outer, 9), (inner, 14)):
            d.append(polar(cx, cy, radius, a + off))
    return rounded(d, 3) + circle_path(cx, cy, hole)


def person(cx, head_y, size):
    """A villager in outline: a seed with a sprout."""
    s = size
    return (
        f"M{n(cx)},{n(head_y - s)}C{points([(cx + s, head_y - s), (cx + s * 1.25, head_y + s * 0.3), (cx + s * 1.2, head_y + s)])}"
        f"Q{points([(cx + s, head_y + s * 1.6), (cx, head_y + s * 1.6)])}Q{points([(cx - s, head_y + s * 1.6), (cx - s * 1.2, head_y + s)])}"
        f"C{points([(cx - s * 1.25, head_y + s * 0.3), (cx - s, head_y - s), (cx, head_y - s)])}Z"
        f"M{n(cx)},{n(head_y - s - 1)}C{points([(cx - 2, head_y - s * 1.7), (cx + s * 0.4, head_y - s * 2), (cx + s * 0.9, head_y - s * 1.9)])}"
        f"C{points([(cx + s * 0.8, head_y - s * 1.3), (cx + s * 0.5, head_y - s), (cx, head_y - s - 1)])}Z"
    )


def signs():
    cross = [("M30,30L66,66M66,30L30,66", 13)]
    sign("IconClose", lines=cross).save()
    sign("IconCheck", lines=[("M25,50L41,66L71,32", 13)]).save()
    sign("IconPlus", lines=[("M48,26V70M26,48H70", 13)]).save()
    sign("IconMinus", lines=[("M26,48H70", 13)]).save()
    arrow = [(78, 48), (50, 74), (50, 60), (20, 60), (20, 36), (50, 36), (50, 22)]
    for name, turn in (
        ("Right", lambda x, y: (x, y)),
        ("Left", lambda x, y: (96 - x, y)),
        ("Down", lambda x, y: (y, x)),
    ):
        sign(f"Arrow{name}", rounded([turn(x, y) for x, y in arrow], 5)).save()
    sign("IconBack", lines=[("M58,24L34,48L58,72", 14)]).save()
    sign("IconNext", lines=[("M38,24L62,48L38,72", 14)]).save()
    sign("IconPlay", rounded([(32, 20), (76, 48), (32, 76)], 9)).save()
    sign("IconPause", rect_path(28, 22, 15, 52, 5) + rect_path(53, 22, 15, 52, 5)).save()
    sign(
        "IconReplay", rounded([(47, 8), (47, 44), (71, 26)], 4), lines=[("M71,44A24,24 0 1 1 47,26", 11)]
    ).save()
    sign("IconGear", gear(48, 48, 35, 26, 11)).save()
    sign(
        "IconHome",
        "M48,18L78,44Q80,50 73,50H70V73Q70,77 66,77H56V60Q56,55 48,55Q40,55 40,60V77H30Q26,77 26,73V50H23"
        "Q16,50 18,44Z",
    ).save()

    note = "M38,26L72,18V60A10,8.5 0 1 1 64,52V34L46,38V68A10,8.5 0 1 1 38,60Z"
    speaker = "M18,38H30L48,22V74L30,58H18Z"
    sign("IconMusic", note).save()
    sign("IconSound", speaker, lines=[("M58,38Q64,48 58,58M67,29Q79,48 67,67", 7)]).save()
    sign(
        "IconShare",
        circle_path(28, 48, 10) + circle_path(66, 25, 10) + circle_path(66, 71, 10),
        lines=[("M28,48L66,25M28,48L66,71", 7)],
    ).save()
    sign("IconInfo", circle_path(48, 24, 7.5), lines=[("M40,42H49V70M38,71H60", 11)]).save()
    sign(
        "IconHelp", circle_path(48, 74, 7), lines=[("M33,34C33,14 64,16 63,36C62,47 48,46 48,58", 11)]
    ).save()

    def face(cx, y, s):
        for side in (-1, 1):
            d.circle(cx + side * s * 0.5, y + s * 0.35, s * 0.17, RIM)

    d = sign("IconFriends")
    for cx, y, size in ((34, 48, 15), (61, 56, 17)):
        d.body += sign("IconFriends", person(cx, y, size)).body
        face(cx, y, size)
    d.save()
    d = sign("IconProfile", person(48, 54, 21))
    face(48, 54, 21)
    d.save()
    d = sign("IconClock", circle_path(48, 48, 30))
    d.line("M48,30V49L60,57", RIM, 7)
    d.save()
    d = sign("IconLock", rect_path(22, 42, 52, 36, 9), lines=[("M33,42V33A15,15 0 0 1 63,33V42", 9)])
    d.circle(48, 57, 6, RIM)
    d.line("M48,58V67", RIM, 6)
    d.save()
    d = sign("IconEdit", rounded([(62, 14), (82, 34), (38, 78), (14, 82), (18, 58)], 5))
    d.line("M53,25L71,43M20,58L38,76", RIM, 5)
    d.save()
    d = sign("IconVideo", rect_path(14, 24, 68, 48, 10))
    d.path(rounded([(40, 35), (63, 48), (40, 61)], 4), RIM)
    d.save()
    sign("IconCloud", "M28,70A16,16 0 0 1 25,39A20,20 0 0 1 62,33A18.500,18.500 0 0 1 68,70Z").save()


# Painted things -------------------------------------------------------------------------------------------------


def solid(d, data, base, deep, box, rim=None, width=5):
    """A rounded thing: lit from the upper left, its own darker shade as the rim."""
    x0, y0, x1, y1 = box
    rim = rim or dark(deep, 0.35)
    d.path(data, rim, stroke=rim, width_=width * 2, join="round")
    d.path(data, d.linear(x0, y0, x0 + (x1 - x0) * 0.7, y1, (0, light(base, 0.45)), (0.4, base), (1, deep)))


HEART = "M64,110C50,98 14,76 14,46C14,28 27,17 40,17C51,17 59,23 64,32C69,23 77,17 88,17C101,17 114,28 114,46C114,76 78,98 64,110Z"


def heart(d, base="#f0525a", deep="#b3214a"):
    solid(d, HEART, base, deep, (14, 17, 114, 110))
    d.path("M64,102C54,94 24,74 22,50C34,82 84,88 108,46C106,74 76,92 64,102Z", deep, opacity=0.35)
    d.ellipse(37, 37, 13, 8, "#fffdf6", turn=-38, opacity=0.9)


def endless_heart(d):
    heart(d, "#f7b23b", "#c9701a")
    for colour, width in (("#8f4a12", 17), ("#fffaf0", 9)):
        d.line(
            "M64,58C54,44 34,44 34,58C34,72 54,72 64,58C74,44 94,44 94,58C94,72 74,72 64,58Z", colour, width
        )


def coin(d):
    d.circle(64, 67, 57, "#8f4d12")
    d.circle(64, 64, 57, "#a8611a")
    d.circle(64, 63, 53, d.linear(24, 16, 100, 112, "#fff0a8", (0.4, "#fbc93e"), (1, "#e08f1c")))
    d.circle(64, 63, 40, "#d9871b")
    d.circle(64, 65, 39, d.linear(30, 30, 96, 100, "#f3ad2b", "#fcd35a"))
    sprout = (
        "M61,92V68C46,70 35,60 34,45C49,43 60,50 64,62C66,47 78,38 95,40C95,57 83,69 67,68V92Q64,95 61,92Z"
    )
    d.path(sprout, "#b86413", move="translate(2 4)")
    d.path(sprout, d.linear(34, 40, 90, 92, "#fffbe0", "#ffe491"))
    arc = [polar(64, 63, 47, a) for a in (165, 105)]
    d.line(f"M{points(arc[:1])}A47,47 0 0 1 {points(arc[1:])}", "#fffdf0", 5, opacity=0.9)


def berry(d):
    solid(
        d,
        "M64,34C92,26 114,46 112,74C110,100 88,116 64,116C40,116 18,100 16,74C14,46 36,26 64,34Z",
        "#7f6be8",
        "#43309f",
        (16, 30, 112, 116),
    )
    d.path("M64,109C44,109 26,98 23,78C36,104 88,108 106,70C106,96 84,109 64,109Z", "#b9a8ff", opacity=0.45)
    leaf = "M64,42C50,46 38,40 32,28C44,24 54,26 60,32C58,22 62,14 70,8C78,16 78,24 74,31C82,26 92,28 98,32C90,44 76,48 64,42Z"
    solid(d, leaf, "#8ccf5c", "#3f8a3c", (32, 8, 98, 46), width=4)
    d.ellipse(38, 60, 12, 7, "#fffdf6", turn=-52, opacity=0.9)


def owned():
    for name, paint in (
        ("Heart", heart),
        ("HeartEmpty", lambda d: heart(d, "#dcc7a4", "#b49a73")),
        ("HeartEndless", endless_heart),
        ("Coin", coin),
        ("Berry", berry),
    ):
        d = Drawing(f"UI/{name}", 128)
        paint(d)
        d.save()

    for name, base, deep in (("Star", "#ffd24a", "#ec931c"), ("StarEmpty", "#dcc7a4", "#b89d75")):
        d = Drawing(f"UI/{name}", 128)
        solid(d, rounded(star(64, 68, 58, 29, 5), 12), base, deep, (8, 8, 110, 116))
        d.path(
            rounded(star(64, 68, 58, 29, 5), 12),
            "none",
            stroke="#fffbe0",
            width_=4,
            opacity=0.5,
            move="translate(64 68) scale(.82) translate(-64 -68)",
        )
        d.ellipse(45, 54, 9, 5.5, "#fffdf6", turn=-40, opacity=0.9)
        d.save()

    d = Drawing("UI/Trophy", 128)
    d.line("M34,30H20C18,52 26,64 42,66M94,30H108C110,52 102,64 86,66", "#96560f", 15)
    d.line("M34,30H20C18,52 26,64 42,66M94,30H108C110,52 102,64 86,66", "#f5b732", 7)
    solid(
        d, "M30,16H98C98,54 90,76 70,80V94H58V80C38,76 30,54 30,16Z", "#ffcf45", "#dd8518", (30, 16, 98, 94)
    )
    solid(d, rounded([(40, 94), (88, 94), (94, 114), (34, 114)], 5), "#a8703f", "#6b4125", (34, 94, 94, 114))
    d.path(rounded(star(64, 44, 17, 8, 5), 3), "#fff6cc")
    d.line("M41,26C41,44 45,56 50,64", "#fffdf0", 6, opacity=0.8)
    d.save()

    d = Drawing("UI/Gift", 128)
    solid(d, rect_path(20, 56, 88, 58, 8), "#6cc3ad", "#2d8577", (20, 50, 108, 114))
    d.rect(54, 56, 20, 58, 0, d.linear(54, 0, 74, 0, "#ffe08a", "#f0a32e"))
    solid(d, rect_path(12, 38, 104, 24, 8), "#8ad9c2", "#3b9a89", (12, 38, 116, 62))
    d.rect(52, 38, 24, 24, 0, d.linear(52, 0, 76, 0, "#fff0b0", "#f5b03a"))
    for data in ("M64,38C40,40 26,30 32,18C40,6 60,18 64,38Z", "M64,38C88,40 102,30 96,18C88,6 68,18 64,38Z"):
        solid(d, data, "#ffd05a", "#e58d20", (30, 10, 98, 38), width=4)
    d.save()


def draw():
    signs()
    owned()
