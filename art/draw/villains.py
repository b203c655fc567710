"""The villains: grander than the villagers and angular, in the colours of dusk. Each is in pieces of its own."""

from people import assemble, save_piece
from svg import *
from symbols import solid

INK = "#241a33"


def cut(d, pairs, base, deep, box=None, rim=None, width=4, corner=7):
    """A solid with corners, as the villains have them."""
    xs, ys = [x for x, _ in pairs], [y for _, y in pairs]
    shape = rounded(pairs, corner)
    solid(d, shape, base, deep, box or (min(xs), min(ys), max(xs), max(ys)), rim, width)
    if min(max(xs) - min(xs), max(ys) - min(ys)) > 60:
        edge_light(d, shape, min(xs), min(ys), max(xs), max(ys))


def edge_light(d, shape, x0, y0, x1, y1, width=4.5):
    """The low sun catches the edges that look to the upper left: dark coats stand out from dark lairs."""
    with d.group(clip=d.clip(shape)):
        paint = d.linear(x0, y0, x1, y1, (0, "#ffe9c2", 1), (0.45, "#ffe9c2", 0.85), (0.75, "#ffe9c2", 0))
        d.path(shape, stroke=paint, width_=2 * width, join="round")


def thorn(d, x, y, length, turn, base="#c2567a", deep="#5e2348", width=1.0):
    """Grows from (x, y), curved, its point lit."""
    w = length * 0.17 * width
    with d.group(move=f"translate({n(x)} {n(y)}) rotate({n(turn)})"):
        solid(
            d,
            f"M{n(-w)},6C{n(-w * 1.1)},{n(-length * 0.4)} {n(-w * 0.2)},{n(-length * 0.8)} {n(w * 1.1)},{n(-length)}"
            f"C{n(w * 0.9)},{n(-length * 0.6)} {n(w * 1.2)},{n(-length * 0.3)} {n(w)},6Z",
            base,
            deep,
            (-w, -length, w, 0),
            dark(deep, 0.35),
            4,
        )
        d.line(
            f"M{n(-w * 0.45)},{n(-length * 0.12)}Q{n(-w * 0.4)},{n(-length * 0.5)} {n(w * 0.5)},{n(-length * 0.8)}",
            "#ffe1dc",
            3,
            opacity=0.45,
        )


def ground(width, height=64):
    def paint(d, v):
        with d.group(move=f"translate({width / 2} {height / 2}) scale({width / 2} {height / 2})"):
            d.circle(
                0, 0, 1, d.radial(0, 0, 1, (0, "#1c1230", 0.6), (0.5, "#1c1230", 0.4), (1, "#1c1230", 0))
            )

    return width, height, (0.5, 0.5), paint


# Morvath, a tall gardener with a collar of thorns -------------------------------------------------------------------

ASH, ASH_DEEP = "#cdb9d8", "#7c6698"
COAT, COAT_DEEP = "#4d8070", "#1b3b42"
WINE, WINE_DEEP = "#b04a63", "#5f2140"


def morvath_coat(d, v):
    coat = [
        (112, 14), (188, 14), (216, 44), (232, 150), (262, 288), (292, 352), (250, 338), (226, 366), (190, 336),
        (150, 370), (110, 336), (74, 366), (50, 338), (8, 352), (38, 288), (68, 150), (84, 44),
    ]  # fmt: skip
    cut(d, coat, COAT, COAT_DEEP)
    with d.group(clip=d.clip(rounded(coat, 7))):
        d.path("M188,0L232,150L300,380H226L206,150L176,0Z", "#122a33", opacity=0.4)
        d.path("M84,44L68,150L24,330L44,330L84,150L104,30Z", "#b8e0b8", opacity=0.35)
        for x0, x1 in ((104, 74), (150, 150), (196, 226)):
            d.line(f"M{x0},230L{x1},350", "#122a33", 4, opacity=0.4)
    # An apron with tools in its pocket.
    cut(d, [(114, 92), (186, 92), (206, 130), (218, 290), (150, 322), (82, 290), (94, 130)], WINE, WINE_DEEP)
    d.line("M114,92L98,18M186,92L202,18", WINE_DEEP, 13)
    d.line("M114,92L98,18M186,92L202,18", WINE, 6)
    for x, y, turn, colour in ((128, 214, -10, "#e5c56e"), (172, 214, 9, "#9fc5c9")):
        with d.group(move=f"translate({x} {y}) rotate({turn})"):
            d.line("M0,10V-26", INK, 14)
            d.line("M0,10V-26", colour, 7)
            d.circle(0, -30, 8, light(colour, 0.3), stroke=INK, width_=4)
    cut(d, [(104, 212), (196, 212), (190, 268), (150, 284), (110, 268)], "#c4607a", "#74294a")
    d.line("M116,224L184,224", "#ffd9c4", 3.5, dash="8 8", opacity=0.7)


def morvath_collar(d, v):
    for i, (angle, length) in enumerate(
        ((-82, 128), (82, 128), (-60, 150), (60, 150), (-39, 168), (39, 168), (-19, 180), (19, 180), (0, 172))
    ):
        thorn(d, 200 + angle * 0.72, 196 + abs(angle) * 0.12, length, angle * 0.94)
    cut(d, [(116, 190), (284, 190), (258, 226), (200, 242), (142, 226)], "#8f3b62", "#45183a")


def morvath_head(d, v):
    head = [
        (84, 6),
        (132, 26),
        (156, 78),
        (142, 138),
        (106, 180),
        (84, 194),
        (62, 180),
        (26, 138),
        (12, 78),
        (36, 26),
    ]
    cut(d, head, ASH, ASH_DEEP, corner=20)
    with d.group(clip=d.clip(rounded(head, 20))):
        d.path("M120,0L168,60V140L100,200L118,140L134,70Z", "#5b4480", opacity=0.28)
        d.path("M40,34L62,20L74,34L44,70L28,100L22,74Z", "#fffaf4", opacity=0.5)
        for side in (-1, 1):  # Hollow cheeks.
            d.path(
                f"M{84 + side * 58},112L{84 + side * 26},150L{84 + side * 20},176L{84 + side * 60},160Z",
                "#6b4f8c",
                opacity=0.32,
            )
    # The husk that he grew out of, worn like a cap.
    husk = [
        (10, 74), (24, 24), (58, 4), (84, 0), (110, 4), (144, 24), (158, 74), (138, 44), (122, 62), (106, 34), (84, 56),
        (62, 34), (46, 62), (30, 44),
    ]  # fmt: skip
    cut(d, husk, "#7d4a78", "#35194a", corner=5)
    d.line("M34,28Q54,12 80,10", "#f0c3d8", 5, opacity=0.55)
    d.path("M84,96L96,128Q84,136 76,128Z", "#9c82b4")
    d.line("M96,128Q86,136 77,129", "#5b4480", 4)


def morvath_sprout(d, v):
    data = "M70,148C52,118 96,104 74,76C60,58 66,46 78,36"
    d.line(data, "#2a1a30", 17)
    d.line(data, "#6d4a5e", 9)
    for x, y, turn in ((62, 122, -70), (88, 104, 62), (66, 72, -60)):
        thorn(d, x, y, 30, turn, width=1.3)
    for shape, base, deep in (
        ("M80,44C52,40 46,14 62,2C72,14 88,14 98,2C114,16 106,42 80,44Z", "#d2486a", "#6d1a3e"),
        ("M80,42C66,34 66,16 80,8C94,16 94,34 80,42Z", "#f0718a", "#9c2750"),
    ):
        solid(d, shape, base, deep, (50, 2, 110, 44), "#3f0f2a", 4)
    d.path("M56,40L78,48L104,38L88,60L70,60Z", "#4f7a58", stroke="#1f3a33", width_=4, join="round")


def villain_eyes(d, state, glow="#ffe36e", gap=34, size=1.0):
    """Two slanted eyes around the middle of the picture."""
    for side in (-1, 1):
        with d.group(move=f"translate({n(80 + side * gap)} 38) scale({n(side * size)} {n(size)})"):
            if state == "Shut":
                d.line("M-22,2L22,10", INK, 7)
            elif state == "Hurt":
                d.line("M20,-10L-14,2L20,14", INK, 7)
            else:
                open_ = {"Open": 1.0, "Narrow": 0.5, "Wide": 1.25}[state]
                shape = f"M-24,4L20,{n(-16 * open_)}Q28,{n(6 * open_)} 12,{n(16 * open_)}Q-8,{n(18 * open_)} -24,4Z"
                d.path(shape, INK, stroke=INK, width_=8, join="round")
                d.path(shape, d.radial(2, 2, 26, "#fffbd8", (0.4, glow), (1, mix(glow, "#c04a2a", 0.6))))
                d.ellipse(3, 2, 5, 9 * open_, INK)
                d.circle(-3, -3 * open_, 3.2, "#ffffff")
            if state != "Shut":
                lift = {"Wide": -7, "Hurt": -2}.get(state, 0)
                d.path(
                    f"M-30,{-12 + lift}L24,{-34 + lift}L28,{-22 + lift}L-26,{-3 + lift}Z",
                    INK,
                    stroke=INK,
                    width_=4,
                    join="round",
                )


def villain_mouth(d, state, lip="#6d1a3e"):
    if state == "Smirk":
        d.line("M18,20Q40,34 66,10L70,6", INK, 6)
    elif state == "Grit":
        d.path("M14,10L66,10L62,32L18,32Z", "#fff6e3", stroke=INK, width_=6, join="round")
        d.line("M16,21H64M28,12V30M40,12V30M52,12V30", INK, 3.5)
    else:
        d.path("M10,8Q40,18 70,8Q66,44 40,46Q14,44 10,8Z", lip, stroke=INK, width_=6, join="round")
        d.path("M16,13Q40,21 64,13L58,24L50,17L40,26L30,17L22,24Z", "#fff6e3")
        d.path("M26,38Q40,28 54,38Q48,44 40,44Q32,44 26,38Z", "#f2808a")


def morvath_arm(side):
    def paint(d, v):
        with d.group(move="translate(100 0) scale(-1 1)" if side == "Left" else None):
            cut(d, [(30, 8), (58, 4), (78, 60), (80, 130), (44, 138), (34, 70)], COAT, COAT_DEEP)
            cut(d, [(36, 122), (86, 116), (90, 142), (40, 150)], "#c4607a", "#74294a")
            for fingers in (
                [
                    (48, 146),
                    (80, 142),
                    (92, 176),
                    (84, 204),
                    (74, 178),
                    (70, 212),
                    (60, 180),
                    (50, 206),
                    (44, 172),
                ],
                [(46, 150), (56, 148), (36, 186), (28, 180)],
            ):
                cut(d, fingers, "#6f5a8c", "#36264f", corner=5)

    return paint


def shears(d, v):
    for turn, colour in ((16, "#b9cfd6"), (-16, "#dfeaec")):
        with d.group(move=f"translate(70 92) rotate({turn})"):
            cut(
                d,
                [(-11, 10), (11, 10), (15, -34), (3, -86), (-9, -40)],
                colour,
                "#5f7a8c",
                rim="#2b3a48",
                corner=4,
            )
            d.line("M0,12Q-14,34 0,58", "#3a1830", 17)
            d.line("M0,12Q-14,34 0,58", WINE, 9)
    solid(d, circle_path(70, 94, 8), "#ffe3a0", "#b9741c", (62, 86, 78, 102), INK, 3)


FACES = {
    **{
        f"Eyes{s}": (160, 76, (0.5, 0.5), lambda d, v, s=s: villain_eyes(d, s))
        for s in ("Open", "Narrow", "Wide", "Hurt", "Shut")
    },
    **{
        f"Mouth{s}": (80, 52, (0.5, 0.5), lambda d, v, s=s: villain_mouth(d, s))
        for s in ("Smirk", "Grit", "Laugh")
    },
}
MORVATH = {
    "Shadow": ground(330),
    "Collar": (400, 250, (0.5, 0.12), morvath_collar),
    "Coat": (300, 376, (0.5, 0), morvath_coat),
    "Head": (168, 200, (0.5, 0.06), morvath_head),
    "Sprout": (136, 156, (0.52, 0.05), morvath_sprout),
    "ArmLeft": (100, 220, (0.56, 0.92), morvath_arm("Left")),
    "ArmRight": (100, 220, (0.44, 0.92), morvath_arm("Right")),
    "Shears": (140, 160, (0.5, 0.2), shears),
    **FACES,
}
MORVATH_POSE = [
    ("Shadow", "Shadow", (0, -8)), ("Collar", "Collar", (0, -326)), ("ArmLeft", "ArmLeft", (-80, -336)), ("Coat", "Coat", (0, 0)),
    ("Shears", "Shears", (118, -150)), ("ArmRight", "ArmRight", (80, -336)), ("Sprout", "Sprout", (0, -526)),
    ("Head", "Head", (0, -344)), ("MouthSmirk", "Mouth", (0, -384)), ("EyesOpen", "Eyes", (0, -444)),
]  # fmt: skip


# Prowlix, a long low shadow with lanterns for eyes --------------------------------------------------------------------

NIGHT, NIGHT_DEEP, NIGHT_RIM = "#5a5ba6", "#1f1c4a", "#110e2c"
EMBER = "#ffc04a"


def prowlix_body(d, v):
    back = [
        (16, 168), (30, 112), (10, 92), (56, 84), (62, 46), (102, 66), (128, 22), (160, 58), (204, 14), (226, 58),
        (276, 26), (290, 70), (344, 54), (346, 92), (396, 92), (380, 120), (412, 150), (402, 186), (372, 170), (350, 192),
        (314, 172), (280, 194), (240, 174), (200, 196), (160, 174), (120, 194), (86, 172), (50, 192),
    ]  # fmt: skip
    cut(d, back, NIGHT, NIGHT_DEEP, rim=NIGHT_RIM, corner=6)
    with d.group(clip=d.clip(rounded(back, 6))):
        d.path("M0,200L60,140L160,150L260,132L420,156V200Z", "#0d0a28", opacity=0.45)
        for x, y in ((88, 92), (156, 84), (226, 82), (296, 92)):
            d.path(f"M{x},{y}L{x + 26},{y - 16}L{x + 18},{y + 20}Z", "#9db4ea", opacity=0.35)
        for x, y, r in ((120, 124, 5), (190, 112, 4), (262, 126, 5), (330, 122, 4), (226, 140, 3)):
            d.circle(x, y, r, EMBER, opacity=0.75)


def prowlix_tail(d, v):
    tail = [
        (14, 150), (70, 158), (130, 132), (164, 84), (158, 34), (126, 22), (140, 4), (184, 20), (206, 4), (204, 40),
        (226, 60), (204, 74), (196, 120), (150, 176), (80, 200), (16, 194),
    ]  # fmt: skip
    cut(d, tail, NIGHT, NIGHT_DEEP, rim=NIGHT_RIM, corner=9)
    d.line("M40,166Q120,170 168,110Q186,76 178,44", "#9db4ea", 5, opacity=0.4)


def prowlix_paw(d, v):
    cut(
        d,
        [(34, 4), (74, 4), (86, 44), (106, 62), (100, 74), (84, 66), (74, 80), (60, 68), (46, 80), (36, 66), (16, 72), (14, 60), (30, 44)],
        mix(NIGHT, "#8f9fe0", 0.2),
        NIGHT_DEEP,
        rim=NIGHT_RIM,
        corner=5,
    )  # fmt: skip


def prowlix_ear(side):
    def paint(d, v):
        with d.group(move="translate(90 0) scale(-1 1)" if side == "Right" else None):
            cut(
                d,
                [(10, 6), (34, 30), (30, 46), (58, 58), (80, 126), (34, 136), (22, 90), (4, 78), (16, 60)],
                NIGHT,
                NIGHT_DEEP,
                rim=NIGHT_RIM,
                corner=5,
            )
            d.path("M22,30L52,72L60,118L42,120L32,84Z", "#2a2358", opacity=0.8)

    return paint


def prowlix_head(d, v):
    head = [
        (126, 6), (160, 26), (206, 34), (216, 78), (250, 94), (222, 116), (234, 146), (194, 148), (178, 178), (126, 196),
        (74, 178), (58, 148), (18, 146), (30, 116), (2, 94), (36, 78), (46, 34), (92, 26),
    ]  # fmt: skip
    cut(d, head, mix(NIGHT, "#8f9fe0", 0.18), NIGHT_DEEP, rim=NIGHT_RIM, corner=8)
    with d.group(clip=d.clip(rounded(head, 8))):
        d.path("M170,0L260,60V150L130,200L176,150L200,90Z", "#0d0a28", opacity=0.35)
        d.path("M52,40L92,30L112,50L60,70L44,104L38,80Z", "#c4d2ff", opacity=0.4)
    d.path("M112,124L140,124L126,142Z", "#110e2c")


def lantern_eye(d, state):
    glow = {"Open": 0.8, "Half": 0.45, "Shut": 0, "Flare": 1}[state]
    if glow:
        d.circle(
            45,
            52,
            45,
            d.radial(45, 52, 45, (0, "#ffd766", glow), (0.5, "#ffb03a", glow * 0.4), (1, "#ffb03a", 0)),
        )
    frame = "M45,18L67,32V72L45,88L23,72V32Z"
    d.path(frame, INK, stroke=INK, width_=10, join="round")
    if state == "Shut":
        d.path(frame, d.linear(23, 20, 67, 88, "#4b4577", "#241d4a"))
        d.line("M25,44H65M25,58H65", INK, 4)
    else:
        d.path(frame, d.radial(42, 50, 34, "#fffbd8", (0.5, "#ffd45e"), (1, "#f08a2a")))
        d.path("M45,36Q54,52 45,72Q36,52 45,36Z", "#6b2410")
        if state == "Half":
            d.path("M23,32L45,18L67,32V48L23,44Z", "#2b2452")
        d.circle(36, 40, 4, "#ffffff")
    d.line("M45,18V88" if state == "Shut" else "M45,18V28M45,78V88", INK, 4)
    d.line("M34,10Q45,0 56,10", INK, 6)


def prowlix_mouth(d, state):
    if state == "Grin":
        d.line("M8,12L26,28L42,18L60,32L78,18L94,28L112,12", INK, 13)
        d.line("M8,12L26,28L42,18L60,32L78,18L94,28L112,12", EMBER, 5)
    elif state == "Roar":
        d.path("M10,8L34,18L60,10L86,18L110,8L98,44L60,62L22,44Z", INK, stroke=INK, width_=8, join="round")
        d.path(
            "M14,12L34,22L60,14L86,22L106,12L94,42L60,56L26,42Z",
            d.radial(60, 36, 46, "#fff0a0", EMBER, "#d2542a"),
        )
        d.path("M34,20L42,34L50,18ZM70,18L78,34L86,20ZM46,52L52,40L60,54Z", INK)
    else:
        d.line("M26,26L44,14L60,24L76,14L94,26", INK, 11)
        d.line("M26,26L44,14L60,24L76,14L94,26", mix(EMBER, "#8a5a8a", 0.3), 4)


def prowlix_wisp(d, v):
    solid(
        d,
        "M44,112C12,96 16,62 34,48C32,66 44,66 46,52C50,34 40,20 56,4C56,26 84,44 80,78C78,98 66,110 44,112Z",
        "#8f7fe0",
        "#3b2c86",
        (14, 4, 84, 112),
        NIGHT_RIM,
        5,
    )
    d.path("M48,104C32,94 36,76 48,66C48,78 62,80 62,90C62,98 56,104 48,104Z", EMBER)


PROWLIX = {
    "Shadow": ground(560),
    "Tail": (232, 208, (0.1, 0.16), prowlix_tail),
    "Body": (420, 204, (0.5, 0), prowlix_body),
    "Paw": (120, 86, (0.45, 0.88), prowlix_paw),
    "EarLeft": (90, 140, (0.62, 0.06), prowlix_ear("Left")),
    "EarRight": (90, 140, (0.38, 0.06), prowlix_ear("Right")),
    "Head": (252, 204, (0.5, 0.3), prowlix_head),
    "Wisp": (96, 118, (0.5, 0.05), prowlix_wisp),
    **{
        f"Eye{s}": (90, 104, (0.5, 0.5), lambda d, v, s=s: lantern_eye(d, s))
        for s in ("Open", "Half", "Shut", "Flare")
    },
    **{
        f"Mouth{s}": (120, 68, (0.5, 0.5), lambda d, v, s=s: prowlix_mouth(d, s))
        for s in ("Grin", "Roar", "Pout")
    },
}
PROWLIX_POSE = [
    ("Shadow", "Shadow", (0, -8)), ("Tail", "Tail", (196, -56)), ("Body", "Body", (36, -6)), ("Paw", "PawRight", (-44, -78)),
    ("Wisp", "Wisp", (-110, -232)), ("EarLeft", "EarLeft", (-176, -194)), ("EarRight", "EarRight", (-44, -194)),
    ("Head", "Head", (-110, -108)), ("MouthGrin", "Mouth", (-110, -84)), ("EyeOpen", "EyeLeft", (-160, -138)),
    ("EyeOpen", "EyeRight", (-60, -138)), ("Paw", "PawLeft", (-158, -66)),
]  # fmt: skip


# Quibb, a fidgety moth in a waistcoat ----------------------------------------------------------------------------------

MOTH, MOTH_DEEP = "#e3c3a8", "#9a6b6e"
WING, WING_DEEP = "#a98ad6", "#4a3480"


def quibb_wing(upper, side):
    def paint(d, v):
        width = 210 if upper else 160
        with d.group(move=f"translate({width} 0) scale(-1 1)" if side == "Right" else None):
            if upper:
                shape = [
                    (198, 176),
                    (150, 172),
                    (92, 190),
                    (78, 166),
                    (34, 168),
                    (36, 138),
                    (6, 116),
                    (26, 90),
                    (8, 50),
                    (54, 52),
                    (72, 12),
                    (116, 40),
                    (166, 92),
                    (200, 150),
                ]
                spot, r = (82, 104), 32
            else:
                shape = [
                    (150, 22),
                    (150, 60),
                    (122, 128),
                    (98, 150),
                    (82, 128),
                    (52, 140),
                    (46, 108),
                    (14, 104),
                    (28, 72),
                    (12, 44),
                    (62, 26),
                    (110, 10),
                ]
                spot, r = (76, 74), 22
            cut(d, shape, WING, WING_DEEP, rim="#241645", corner=12)
            with d.group(clip=d.clip(rounded(shape, 12))):
                x, y = spot
                for to in (
                    ((10, 116), (20, 60), (70, 20), (80, 180), (40, 160))
                    if upper
                    else ((20, 100), (20, 44), (90, 140))
                ):
                    d.line(
                        f"M{shape[0][0]},{shape[0][1] - 10}Q{x + 40},{y + 10} {to[0]},{to[1]}",
                        "#e7d8ff",
                        4,
                        opacity=0.4,
                    )
            for k, colour in ((1, "#2b1a4a"), (0.82, "#f5b94a"), (0.52, "#7a3a5e"), (0.26, "#fff3c9")):
                d.path(
                    rounded([(x, y - r * k), (x + r * k, y), (x, y + r * k), (x - r * k, y)], r * k * 0.6),
                    colour,
                )

    return paint


def fluff(cx, cy, rx, ry, count, depth=0.82):
    return rounded(
        [
            (cx + rx * (depth if i % 2 else 1) * math.cos(i * math.pi / count), cy - ry * (depth if i % 2 else 1) * math.sin(i * math.pi / count))
            for i in range(count * 2)
        ],
        5,
    )  # fmt: skip


def quibb_body(d, v):
    shape = [(44, 8), (108, 8), (130, 60), (126, 120), (100, 164), (76, 178), (52, 164), (26, 120), (22, 60)]
    cut(d, shape, MOTH, MOTH_DEEP, corner=16)
    with d.group(clip=d.clip(rounded(shape, 16))):
        for y in (132, 150, 166):
            d.line(f"M14,{y - 6}Q76,{y + 16} 138,{y - 6}", "#6b4356", 6, opacity=0.45)
    for side in (-1, 1):  # The waistcoat, open at the neck.
        x = lambda k: 76 + side * k
        cut(
            d,
            [
                (x(2), 62),
                (x(26), 10),
                (x(44), 12),
                (x(58), 62),
                (x(52), 116),
                (x(30), 136),
                (x(10), 120),
                (x(2), 124),
            ],
            "#3f9a94",
            "#1c4a5c",
            corner=6,
        )
        cut(d, [(x(4), 66), (x(28), 12), (x(40), 40), (x(22), 62)], "#f0b44a", "#b0662a", corner=4)
    for y in (80, 98, 114):
        solid(d, circle_path(76, y, 5.5), "#fff0c0", "#c98a2e", (70, y - 6, 82, y + 6), INK, 3)
    d.line("M90,92Q108,112 122,96", "#ffd766", 4)


def quibb_ruff(d, v):
    solid(d, fluff(80, 44, 76, 38, 13), "#fff2dc", "#d0a08f", (8, 8, 150, 80), "#5f3a48", 4)
    d.path(fluff(72, 36, 48, 20, 11), "#fffaf0", opacity=0.6)


def quibb_head(d, v):
    shape = [
        (70, 6),
        (108, 20),
        (132, 58),
        (120, 98),
        (88, 118),
        (70, 122),
        (52, 118),
        (20, 98),
        (8, 58),
        (32, 20),
    ]
    cut(d, shape, MOTH, MOTH_DEEP, corner=18)
    with d.group(clip=d.clip(rounded(shape, 18))):
        d.path("M36,22L66,12L74,26L42,40L24,62L18,52Z", "#fffaf2", opacity=0.6)
        d.path("M112,10L140,50L126,110L84,124L112,92L120,56Z", "#7a4a66", opacity=0.3)
    d.path("M70,6L56,34L70,26L84,34Z", "#a9747c")


def quibb_antenna(side):
    def paint(d, v):
        with d.group(move="translate(100 0) scale(-1 1)" if side == "Right" else None):
            for width, colour in ((13, "#3b2236"), (6, "#c08a70")):
                d.line("M84,122C76,70 54,36 20,20", colour, width)
                for i in range(6):
                    t = i / 5
                    x, y = 78 - 52 * t, 84 - 62 * t + 10 * t * t
                    d.line(
                        f"M{n(x)},{n(y)}L{n(x - 20 + 6 * t)},{n(y + 12 - 4 * t)}M{n(x)},{n(y)}L{n(x + 6 + 8 * t)},{n(y - 22 + 6 * t)}",
                        colour,
                        width * 0.7,
                    )

    return paint


def quibb_eyes(d, state):
    for side in (-1, 1):
        x, y = 80 + side * 34, 44
        if state == "Shut":
            d.line(f"M{x - 20},{y - 4}Q{x},{y + 14} {x + 20},{y - 4}", INK, 7)
            continue
        if state == "Hurt":
            d.line(f"M{x - side * 16},{y - 14}L{x + side * 10},{y}L{x - side * 16},{y + 14}", INK, 7)
            continue
        r = {"Open": 27, "Squint": 27, "Wide": 31}[state]
        d.circle(x, y, r + 4, INK)
        d.circle(x, y, r, d.radial(x - 6, y - 6, r * 1.3, "#ffe9a8", (0.35, "#ef9a3c"), (1, "#8f2f4a")))
        for a in range(0, 360, 45):
            d.circle(*polar(x, y, r * 0.66, a), r * 0.17, "#6b2036", opacity=0.35)
        pupil = 7 if state == "Wide" else 12
        d.circle(x - side * 4, y + 2, pupil, INK)
        d.circle(x - 9, y - 10, 6, "#ffffff")
        if state == "Squint":
            with d.group(clip=d.clip(circle_path(x, y, r + 4))):
                d.path(
                    f"M{x - 34},{y - 34}H{x + 34}V{y - 4 - side * 4}L{x - 34},{y - 4 + side * 4}Z",
                    mix(MOTH, MOTH_DEEP, 0.35),
                )
                d.line(f"M{x - 34},{y - 4 + side * 4}L{x + 34},{y - 4 - side * 4}", INK, 6)
            d.circle(x, y, r + 2, stroke=INK, width_=4)


def quibb_arm(side):
    def paint(d, v):
        with d.group(move="translate(80 0) scale(-1 1)" if side == "Left" else None):
            d.line("M22,12Q50,36 46,76", "#5f3a48", 21)
            d.line("M22,12Q50,36 46,76", MOTH, 13)
            cut(d, [(30, 66), (62, 64), (64, 80), (30, 82)], "#f0b44a", "#b0662a", corner=4)
            cut(
                d,
                [
                    (32, 80),
                    (62, 78),
                    (70, 100),
                    (60, 122),
                    (50, 104),
                    (44, 124),
                    (34, 104),
                    (24, 112),
                    (22, 98),
                ],
                "#fffaf2",
                "#cdb3c4",
                corner=7,
            )

    return paint


def quibb_feet(d, v):
    for x, turn in ((30, 8), (70, -8)):
        with d.group(move=f"rotate({turn} {x} 10)"):
            d.line(f"M{x},2V26", "#5f3a48", 13)
            d.line(f"M{x},2V26", MOTH_DEEP, 6)
            cut(d, [(x - 14, 26), (x + 14, 26), (x + 18, 42), (x - 18, 42)], "#4a3480", "#241645", corner=5)


QUIBB = {
    "Shadow": ground(240, 48),
    **{
        f"Wing{part}{side}": (
            210 if part == "Upper" else 160,
            200 if part == "Upper" else 160,
            ((0.94, 0.14) if part == "Upper" else (0.94, 0.8))
            if side == "Left"
            else ((0.06, 0.14) if part == "Upper" else (0.06, 0.8)),
            quibb_wing(part == "Upper", side),
        )
        for part in ("Upper", "Lower")
        for side in ("Left", "Right")
    },
    "Feet": (100, 48, (0.5, 0.95), quibb_feet),
    "Body": (152, 186, (0.5, 0), quibb_body),
    "Ruff": (160, 90, (0.5, 0.5), quibb_ruff),
    "AntennaLeft": (100, 130, (0.84, 0.06), quibb_antenna("Left")),
    "AntennaRight": (100, 130, (0.16, 0.06), quibb_antenna("Right")),
    "Head": (140, 128, (0.5, 0.1), quibb_head),
    "ArmLeft": (80, 130, (0.72, 0.9), quibb_arm("Left")),
    "ArmRight": (80, 130, (0.28, 0.9), quibb_arm("Right")),
    **{
        f"Eyes{s}": (160, 88, (0.5, 0.5), lambda d, v, s=s: quibb_eyes(d, s))
        for s in ("Open", "Squint", "Wide", "Hurt", "Shut")
    },
    **{k: p for k, p in FACES.items() if k.startswith("Mouth")},
}
QUIBB_POSE = [
    ("Shadow", "Shadow", (0, -6)), ("WingLowerLeft", "LowerLeft", (-22, -150)), ("WingLowerRight", "LowerRight", (22, -150)),
    ("WingUpperLeft", "UpperLeft", (-20, -176)), ("WingUpperRight", "UpperRight", (20, -176)), ("Feet", "Feet", (0, -62)),
    ("Body", "Body", (0, -44)), ("ArmLeft", "ArmLeft", (-46, -196)), ("ArmRight", "ArmRight", (46, -196)), ("Ruff", "Ruff", (0, -222)),
    ("AntennaLeft", "AntennaLeft", (-20, -334)), ("AntennaRight", "AntennaRight", (20, -334)), ("Head", "Head", (0, -238)),
    ("MouthSmirk", "Mouth", (0, -258)), ("EyesOpen", "Eyes", (0, -296)),
]  # fmt: skip


# Pieces, how they stand together (piece, joint, where), and the head alone: its pieces, where and how large.
VILLAINS = {
    "Morvath": (MORVATH, MORVATH_POSE, ("Collar", "Sprout", "Head", "Mouth", "Eyes"), (180, 530, 0.76)),
    "Prowlix": (
        PROWLIX,
        PROWLIX_POSE,
        ("Wisp", "EarLeft", "EarRight", "Head", "Mouth", "EyeLeft", "EyeRight"),
        (296, 386, 1.06),
    ),
    "Quibb": (
        QUIBB,
        QUIBB_POSE,
        ("Ruff", "AntennaLeft", "AntennaRight", "Head", "Mouth", "Eyes"),
        (180, 560, 1.2),
    ),
}


def draw():
    for name, (pieces, pose, head, (x, y, scale)) in VILLAINS.items():
        for piece, (width, height, pivot, paint) in pieces.items():
            save_piece(f"BossAnims/{name}/{piece}", None, width, height, pivot, paint)
        d = Drawing(f"BossAnims/{name}/Portrait", 360)
        joints = {joint: at for _, joint, at in pose}
        parts = [(piece, joint) for piece, joint, _ in pose if joint in head]
        assemble(d, None, pieces, joints, parts, (x, y), scale)
        d.save()
