"""The villagers, in pieces that share one layout: every piece has its pivot at the joint it hangs on."""

import json
import os

from svg import *
from symbols import solid

MOSS, APRICOT, PLUM, CREAMY, SLATE = "#8fb24e", "#f4a259", "#a866b8", "#f3dcae", "#7f97ad"
MUSTARD, ROSE, MINT = "#eec049", "#ea93a2", "#c9e2a4"
DEEPS = {
    MUSTARD: "#b87a1e",
    ROSE: "#b04d70",
    MINT: "#7fa765",
    MOSS: "#4f7a34",
    APRICOT: "#c9622c",
    PLUM: "#63347f",
    CREAMY: "#c1935a",
    SLATE: "#465c78",
}

# Where each piece's pivot sits, in units of the body's view box.
JOINTS = {
    "Shadow": (128, 264),
    "Sprout": (128, 42),
    "Body": (128, 272),
    "Belly": (128, 266),
    "Scarf": (128, 208),
    "Cheeks": (128, 176),
    "Mouth": (128, 170),
    "EyeLeft": (74, 142),
    "EyeRight": (182, 142),
    "BrowLeft": (70, 108),
    "BrowRight": (186, 108),
    "Feature": (128, 142),
    "HandLeft": (20, 212),
    "HandRight": (236, 212),
    "Prop": (240, 226),
}


LEANS = {"BrowLeft": -7, "BrowRight": 7}  # Degrees clockwise: brows rise towards the middle, which looks kind.


class Outline:
    """A body, and what goes with its shape: where the other pieces sit, how a scarf and a hat are cut, what brows it has."""

    def __init__(self, name, path, seams, gleam, brow, joints=None, neck=1.0, hat=(0, 0, 1), band=None):
        self.name, self.path, self.seams, self.gleam, self.brow = name, path, seams, gleam, brow
        self.joints, self.neck, self.hat = {**JOINTS, **(joints or {})}, neck, hat
        self.joints.update(BesideLeft=self.joints["EyeLeft"], BesideRight=self.joints["EyeRight"])
        self.band = band or hat  # Where a hat sits, and what goes round the head, and how wide they are.


PEAR = Outline(
    "Pear",
    "M128,18C168,18 186,50 200,98C208,126 240,150 240,202C240,252 204,268 128,268C52,268 16,252 16,202C16,150 48,126 56,98C70,50 88,18 128,18Z",
    ("M128,14C92,60 52,140 76,280", "M128,14C164,60 204,140 180,280"),
    "M70,92C76,58 92,36 112,30C98,48 88,70 84,104C78,114 66,108 70,92Z",
    "BrowSoft",
    {"EyeLeft": (78, 146), "EyeRight": (178, 146), "Cheeks": (128, 180), "Mouth": (128, 174), "BrowLeft": (78, 106), "BrowRight": (178, 106), "Feature": (128, 146)},
)
BEAN = Outline(
    "Bean",
    "M116,4C168,-2 208,36 216,92C222,134 212,164 216,206C220,250 186,268 128,268C66,268 32,252 36,204C40,172 26,160 30,104C34,50 66,10 116,4Z",
    ("M116,0C74,60 64,150 88,280", "M116,0C176,50 192,150 168,280"),
    "M48,84C54,50 76,26 100,20C84,38 66,64 62,98C56,108 44,100 48,84Z",
    "BrowHigh",
    {
        "Sprout": (118, 30), "EyeLeft": (78, 130), "EyeRight": (174, 130), "Cheeks": (126, 166), "Mouth": (126, 160),
        "BrowLeft": (76, 88), "BrowRight": (176, 88), "Feature": (126, 130), "HandLeft": (30, 212), "HandRight": (222, 212),
        "Prop": (226, 226),
    },
    neck=0.9,
    hat=(-2, -8, 1),
)
PUMPKIN = Outline(
    "Pumpkin",
    "M128,44C146,30 178,36 200,58C238,84 252,130 250,176C248,236 214,266 128,268C42,266 8,236 6,176C4,130 18,84 56,58C78,36 110,30 128,44Z",
    ("M128,42C74,60 56,190 92,280", "M128,42C182,60 200,190 164,280", "M70,52C20,100 8,200 50,262", "M186,52C236,100 248,200 206,262"),
    "M40,108C46,82 62,66 84,58C68,76 58,96 56,120C50,130 36,124 40,108Z",
    "BrowBushy",
    {
        "Sprout": (128, 62), "EyeLeft": (68, 152), "EyeRight": (188, 152), "Cheeks": (128, 188), "Mouth": (128, 180),
        "BrowLeft": (68, 112), "BrowRight": (188, 112), "Feature": (128, 152), "Scarf": (128, 216), "HandLeft": (16, 216),
        "HandRight": (240, 216), "Prop": (244, 230),
    },
    neck=1.06,
    hat=(-6, 16, 1.05),
    band=(-32, 14, 1.25),
)


class Villager:
    def __init__(self, name, colour, sprout, scarf, prop, outline=PEAR, feature=None):
        self.name, self.colour, self.deep = name, colour, DEEPS[colour]
        self.rim = dark(self.deep, 0.35)
        self.sprout, self.scarf, self.prop = sprout, scarf, prop
        self.outline, self.feature = outline, feature

    def feature_joints(self):
        """Lashes and freckles are beside both eyes, the others between them."""
        return ["BesideLeft", "BesideRight"] if self.feature in ("Lashes", "Freckles") else ["Feature"] if self.feature else []


def body(d, v):
    shape = v.outline.path
    solid(d, shape, v.colour, mix(v.colour, v.deep, 0.7), (30, 18, 226, 268), v.rim, 4)
    with d.group(clip=d.clip(shape)):
        # The seams of a seed, and the shade that the valley's ground throws back.
        for data in v.outline.seams:
            d.line(data, v.deep, 5, opacity=0.2)
        d.path("M0,200C60,262 196,262 256,170V280H0Z", v.deep, opacity=0.28)
        d.path(v.outline.gleam, "#fffbef", opacity=0.5)


def cheeks(d, v):
    for x in (20, 164):
        d.ellipse(x, 12, 17, 10, "#ff7a6b", opacity=0.35)


def belly(d, v):
    d.path(
        "M76,4C120,4 144,22 144,44C144,66 118,72 76,72C34,72 8,66 8,44C8,22 32,4 76,4Z",
        d.linear(30, 6, 90, 72, light(v.colour, 0.72), light(v.colour, 0.4)),
        opacity=0.9,
    )


GLINT = "#a5683f"


def eye(d, state):
    ink = "#2b1b26"
    if state == "Open":
        d.ellipse(32, 36, 21, 27, ink)
        d.ellipse(32, 47, 14, 13, d.radial(32, 52, 15, GLINT, ink))
        d.circle(25, 24, 8, "#fffdf8")
        d.circle(40, 48, 4, "#fffdf8", opacity=0.8)
    elif state == "Half":
        d.path("M11,40Q32,25 53,40C53,54 45,63 32,63C19,63 11,54 11,40Z", ink)
        d.ellipse(32, 52, 13, 9, d.radial(32, 54, 14, GLINT, ink))
        d.circle(26, 42, 4.5, "#fffdf8")
        d.line("M8,41Q32,23 56,41", ink, 5)
    elif state == "Wide":
        d.ellipse(32, 36, 27, 32, "#fffdf8", stroke=ink, width_=5)
        d.ellipse(32, 38, 14, 17, ink)
        d.circle(27, 31, 5.5, "#fffdf8")
    else:
        d.line("M10,34Q32,54 54,34" if state == "Closed" else "M10,48Q32,18 54,48", ink, 7)


MOUTHS = {
    "Smile": "M14,12Q40,34 66,12",
    "Sad": "M18,30Q40,10 62,30",
    "Small": "M30,20Q40,27 50,20",
}


def mouth(d, state):
    if state == "Open":
        d.path(
            "M16,8Q40,14 64,8C66,30 56,44 40,44C24,44 14,30 16,8Z",
            "#6b2436",
            stroke="#2b1b26",
            width_=5,
            join="round",
        )
        d.path("M24,34Q40,22 56,34Q50,42 40,42Q30,42 24,34Z", "#f2808a")
    elif state == "Surprised":
        d.ellipse(40, 24, 11, 14, "#6b2436", stroke="#2b1b26", width_=5)
    else:
        d.line(MOUTHS[state], "#2b1b26", 6)


def brow(d, state):
    """One for both sides: they lean by the bone that they hang on."""
    paint = "#4b2c33"
    if state == "Soft":
        d.line("M14,18Q32,9 50,17", paint, 5.5)
    elif state == "High":
        d.line("M20,16Q32,9 44,15", paint, 7)
    else:
        d.path("M10,18C16,6 44,4 54,16C46,15 40,18 32,17C24,20 16,19 10,18Z", paint, stroke=paint, width_=3.5, join="round")


def tear(d, v=None):
    solid(d, "M20,6C26,16 34,24 34,33A14,14 0 0 1 6,33C6,24 14,16 20,6Z", "#9fdcff", "#4a96dc", (6, 6, 34, 47), "#2f6fae", 3)
    d.ellipse(15, 32, 3.5, 6, "#ffffff", opacity=0.9)


def hand(d, v, side):
    with d.group(move="translate(68 0) scale(-.85 .85)" if side == "Left" else "scale(.85)"):
        shape = "M40,8C58,8 72,24 72,44C72,62 60,74 44,74C28,74 20,64 19,52C8,52 2,42 6,34C10,27 18,28 22,32C22,18 28,8 40,8Z"
        solid(d, shape, light(v.colour, 0.08), mix(v.colour, v.deep, 0.8), (4, 8, 72, 74), v.rim, 4)


def around_the_neck(paint):
    """Cut for the first of the outlines, and let out or taken in for the others."""

    def cut(d, v):
        with d.group(move=f"translate({n(128 - 128 * v.outline.neck)} 0) scale({v.outline.neck:g} 1)" if v.outline.neck != 1 else None):
            paint(d, v)

    return cut


@around_the_neck
def scarf(d, v):
    base, deep = v.scarf, mix(dark(v.scarf, 0.3), "#7a2f3f", 0.2)
    solid(d, "M60,72C50,84 48,96 50,108H80C80,96 86,86 94,78Z", base, deep, (48, 66, 94, 108), width=4)
    solid(
        d,
        "M25,34C72,58 184,58 231,34C239,42 239,54 235,62C186,90 70,90 21,62C17,54 17,42 25,34Z",
        base,
        deep,
        (16, 26, 240, 84),
        width=4,
    )
    d.line("M36,53C86,72 170,72 220,53", light(base, 0.6), 4, opacity=0.6, dash="10 9")
    solid(d, "M66,58Q82,56 92,66Q94,82 84,88Q68,88 60,78Q58,64 66,58Z", base, deep, (58, 56, 94, 88), width=4)


# Sprouts: rooted at (64, 140) in 128 x 144, with 32 more on each side --------------------------------------------------------------------------


def stem(d, data, colour="#5f8f3a", width=8):
    d.line(data, dark(colour, 0.45), width + 7)
    d.line(data, colour, width)


def sprout_leaf(d):
    stem(d, "M64,140C62,118 64,104 70,92")
    solid(
        d, "M68,96C52,60 72,22 120,14C126,58 106,94 68,96Z", "#93cf55", "#4a9440", (60, 14, 120, 96), width=4
    )
    d.line("M72,90C84,66 96,46 110,30", "#3c7d37", 4, opacity=0.6)
    solid(
        d, "M64,110C40,110 22,94 18,70C44,66 64,84 64,110Z", "#a5da63", "#55a044", (18, 68, 64, 110), width=4
    )


def sprout_acorn(d):
    stem(d, "M64,140C66,126 62,112 64,98", "#8a6a3c")
    solid(
        d,
        "M64,104C38,104 28,78 34,54H94C100,78 90,104 64,104Z",
        "#e3a052",
        "#a9602a",
        (30, 50, 98, 104),
        width=4,
    )
    solid(
        d,
        "M26,58C22,34 42,22 60,20L62,10H70L70,20C88,22 106,34 102,58C80,66 48,66 26,58Z",
        "#9a7145",
        "#5d3f24",
        (24, 12, 104, 62),
        width=4,
    )
    d.line("M38,44L50,32M50,52L70,32M66,54L86,38M84,52L94,44", "#5d3f24", 3, opacity=0.5)


def sprout_bell(d):
    stem(d, "M64,140C58,110 54,70 78,42C88,32 98,36 98,48")
    solid(
        d,
        "M98,46C112,46 118,60 118,74L126,92L112,90L98,98L84,90L70,92L78,74C78,60 84,46 98,46Z",
        "#8fb4f5",
        "#4a5fc4",
        (74, 46, 124, 98),
        width=4,
    )
    d.path("M92,54C86,62 84,72 84,82", stroke="#fffdf8", width_=5, cap="round", opacity=0.6)
    d.circle(98, 100, 6, "#ffe07a", stroke="#a9701f", width_=3)
    solid(
        d, "M60,112C38,114 24,100 20,82C42,78 58,92 60,112Z", "#93cf55", "#4a9440", (20, 80, 60, 112), width=4
    )


def sprout_grass(d):
    for data, base, tip in (
        ("M62,140C50,112 34,92 16,84", "#d9b45e", (16, 84, 222)),
        ("M66,140C78,110 94,92 112,86", "#d9b45e", (112, 86, -42)),
        ("M64,140C62,104 62,82 64,62", "#e6c673", (64, 62, 0)),
    ):
        stem(d, data, "#8aa34a", 6)
    plume = "M0,6C-14,-10 -13,-36 0,-56C13,-36 14,-10 0,6Z"
    for x, y, turn, size in ((18, 86, -52, 0.8), (110, 88, 50, 0.8), (64, 68, 0, 1.1)):
        with d.group(move=f"translate({x} {y}) rotate({turn}) scale({size})"):
            solid(d, plume, "#fbe3a4", "#d69a4c", (-14, -56, 14, 6), width=4)
            d.line("M0,0V-40M0,-8L-7,-18M0,-8L7,-18M0,-22L-6,-31M0,-22L6,-31", "#b87a35", 3, opacity=0.6)


def sprout_twig(d):
    stem(
        d,
        "M64,140C66,112 62,88 66,60M65,96C76,84 88,78 98,62M64,84C52,72 42,66 36,48M66,60L58,34",
        "#9a7145",
        8,
    )
    for x, y, turn in ((98, 60, 30), (36, 46, -30), (58, 32, 0)):
        with d.group(move=f"translate({x} {y}) rotate({turn})"):
            solid(
                d,
                "M0,4C-12,-4 -12,-20 0,-28C12,-20 12,-4 0,4Z",
                "#a8d868",
                "#5a9f45",
                (-12, -28, 12, 4),
                width=4,
            )


def sprout_pod(d):
    stem(d, "M64,140C60,122 62,112 64,98")
    solid(
        d,
        "M64,12C72,28 104,42 104,72C104,94 84,106 64,106C44,106 24,94 24,72C24,42 56,28 64,12Z",
        "#ff9d4f",
        "#d4502e",
        (24, 14, 104, 106),
        width=4,
    )
    d.line("M64,20C44,48 40,80 56,104M64,20C84,48 88,80 72,104", "#a83a22", 4, opacity=0.45)
    d.ellipse(42, 62, 6, 13, "#fffdf8", turn=18, opacity=0.6)


def sprout_fern(d):
    curl = "M64,140C60,110 58,78 70,56C80,38 108,40 108,62C108,80 84,82 84,66C84,60 90,56 95,60"
    stem(d, curl, "#6aa544", 10)
    for x, y, turn in (
        (60, 108, -70),
        (60, 84, -60),
        (68, 112, 70),
        (66, 58, -40),
        (84, 42, -8),
        (108, 44, 40),
    ):
        with d.group(move=f"translate({x} {y}) rotate({turn})"):
            solid(
                d, "M0,4C-9,-2 -9,-14 0,-20C9,-14 9,-2 0,4Z", "#a8d868", "#5a9f45", (-9, -20, 9, 4), width=3
            )


# Props: 160 x 160, held at (80, 80) -------------------------------------------------------------------------------


def prop_lantern(d):
    stem(d, "M80,156C78,110 84,70 78,30C74,14 94,6 104,16C110,22 108,30 108,34", "#a87845", 9)
    d.circle(108, 62, 34, d.radial(108, 62, 34, (0, "#ffe89a", 0.9), (1, "#ffe89a", 0)))
    solid(
        d,
        "M108,38C122,42 130,52 130,64C130,78 120,86 108,86C96,86 86,78 86,64C86,52 94,42 108,38Z",
        "#fff0a0",
        "#f5a838",
        (86, 38, 130, 86),
        "#7a4a20",
        4,
    )
    d.line("M108,40V84M96,46C90,56 90,70 96,80M120,46C126,56 126,70 120,80", "#b8741f", 3, opacity=0.6)


def prop_can(d):
    d.line("M104,74C140,56 148,96 112,112", "#2a6673", 15)
    d.line("M104,74C140,56 148,96 112,112", "#6cc0cc", 7)
    solid(d, "M52,88L22,62L14,70L48,112Z", "#6cc0cc", "#34808f", (14, 62, 56, 112), width=4)
    solid(d, "M26,52L6,74L2,62L14,48Z", "#9fdde2", "#4a9dab", (2, 48, 26, 74), width=4)
    solid(
        d,
        "M48,68H112L118,122Q118,130 110,130H50Q42,130 42,122Z",
        "#86d3da",
        "#34808f",
        (42, 68, 118, 130),
        width=4,
    )
    d.ellipse(80, 68, 33, 9, "#2a6673", stroke="#1d4a57", width_=4)
    d.path("M72,92C58,92 60,108 80,118C100,108 102,92 88,92Q82,92 80,97Q78,92 72,92Z", "#fff6e3", opacity=0.9)


def prop_spade(d):
    stem(d, "M80,152V60", "#a87845", 10)
    d.line("M62,152H98", "#4a2f1b", 18)
    d.line("M62,152H98", "#c08b52", 10)
    solid(
        d,
        "M80,4C98,14 106,32 104,56Q103,64 95,64H65Q57,64 56,56C54,32 62,14 80,4Z",
        "#dbe4e6",
        "#8298a6",
        (56, 4, 104, 64),
        "#41525f",
        4,
    )
    d.line("M70,24Q66,36 67,50", "#fffdf8", 5, opacity=0.8)


def prop_book(d):
    solid(
        d,
        rounded([(30, 42), (122, 42), (122, 128), (30, 128)], 8),
        "#d0605a",
        "#8d2f3e",
        (30, 42, 122, 128),
        width=4,
    )
    d.rect(40, 112, 82, 11, 4, "#fff3d4")
    d.line("M42,46V108", "#7a2636", 5, opacity=0.5)
    d.path(rounded(star(84, 78, 19, 9, 5), 3), "#ffd768")
    d.line("M52,50H112", "#fffdf8", 4, opacity=0.4)


def prop_drum(d):
    d.line("M120,34L92,62", "#4a2f1b", 14)
    d.line("M120,34L92,62", "#d6a468", 6)
    solid(d, "M32,74H128V120C118,140 42,140 32,120Z", "#4fae9d", "#24695f", (32, 74, 128, 138), width=4)
    d.line("M36,90L56,126L80,92L104,126L124,90", "#ffe3a0", 5)
    d.ellipse(80, 74, 48, 17, d.linear(40, 60, 110, 90, "#fffaf0", "#f0d3a0"), stroke="#5a3a22", width_=5)
    solid(d, circle_path(124, 30, 11), "#ffcf5a", "#d98a26", (112, 18, 136, 42), width=4)


def prop_jack(d):
    """A box that springs open."""
    for width, colour in ((15, "#41525f"), (7, "#dbe4e6")):
        d.line("M80,84C60,78 60,70 80,68C100,66 100,56 80,54C62,52 62,44 80,42", colour, width)
    solid(d, circle_path(80, 28, 17), "#ff8d6b", "#cf4738", (63, 11, 97, 45), width=4)
    d.circle(75, 22, 4, "#fffdf8", opacity=0.9)
    solid(
        d,
        rounded([(42, 82), (118, 82), (118, 140), (42, 140)], 6),
        "#8c7be0",
        "#4d3c9e",
        (42, 82, 118, 140),
        width=4,
    )
    d.path(rounded(star(80, 112, 18, 9, 5), 3), "#ffd768")


def prop_posy(d):
    stem(d, "M80,150V96M80,110L58,72M80,110L104,74", "#5f8f3a", 6)
    for x, y, colour in ((58, 62, "#8fb4f5"), (104, 64, "#ffb347"), (80, 42, "#fff3d4")):
        petals = "".join(circle_path(*polar(x, y, 13, a), 9.5) for a in range(18, 378, 72))
        solid(d, petals, colour, mix(colour, "#a0508a", 0.45), (x - 22, y - 22, x + 22, y + 22), width=4)
        d.path(petals, colour)
        d.circle(x, y, 8, "#ffd04a", stroke="#b9741c", width_=3)
    solid(d, "M62,104H98L92,132H68Z", "#f58f9c", "#b8476a", (62, 104, 98, 132), width=4)


# Features, for those who have more than eyes and a mouth -----------------------------------------------------------------


def glasses(d, v=None):
    for width, colour in ((11, "#5a3a22"), (5, "#f0c060")):
        for x in (46, 142):
            d.circle(x, 42, 36, stroke=colour, width_=width)
        d.line("M82,38Q94,28 106,38", colour, width)
    for x in (46, 142):
        d.path(f"M{x - 22},26Q{x - 14},12 {x + 2},12", stroke="#fffdf8", width_=5, cap="round", opacity=0.7)


def moustache(d, v=None):
    solid(
        d, "M48,12C38,4 14,6 4,22C18,20 24,30 38,26C43,24 46,22 48,19C50,22 53,24 58,26C72,30 78,20 92,22C82,6 58,4 48,12Z",
        "#fffaf0", "#cdb9a0", (4, 4, 92, 30), "#8a6a4a", 3,
    )  # fmt: skip


def freckles(d, v=None):
    for x, y in ((6, 12), (20, 6), (18, 17)):
        d.circle(x, y, 4, "#a5522e", opacity=0.6)


def lashes(d, v=None):
    d.line("M6,17L18,7M11,29L25,23", "#2b1b26", 5.5)


VILLAGERS = [
    Villager("Zinnet", APRICOT, sprout_bell, "#4fae9d", prop_can),
    Villager("Tuvo", CREAMY, sprout_twig, "#7b9a45", prop_lantern, BEAN, "Moustache"),
    Villager("Brunko", MOSS, sprout_acorn, "#e8a53a", prop_spade, PUMPKIN),
    Villager("Quillo", SLATE, sprout_grass, "#d9685c", prop_book, BEAN, "Glasses"),
    Villager("Tumbo", PLUM, sprout_pod, "#f0b84a", prop_drum, PUMPKIN),
    Villager("Fizzo", MUSTARD, sprout_fern, "#5c8fd6", prop_jack, BEAN, "Freckles"),
    Villager("Wenla", ROSE, sprout_leaf, "#8fae4d", prop_posy, PEAR, "Lashes"),
]


def sprout(d, v):
    with d.group(move="translate(32 0)"):
        v.sprout(d)


EYES = ("Open", "Half", "Closed", "Happy", "Wide")


def shared(width, height, paint, *states):
    return (width, height, (0.5, 0.5), lambda d, v: paint(d, *states))


PIECES = {  # name: width, height, pivot, how it is drawn
    "Body": (256, 272, (0.5, 0), body),
    "Belly": (152, 76, (0.5, 0), belly),
    **{f"Hand{s}": (68, 68, (0.5, 0.75), lambda d, v, s=s: hand(d, v, s)) for s in ("Left", "Right")},
    "Scarf": (256, 112, (0.5, 0.6), scarf),
    "Sprout": (192, 144, (0.5, 0), sprout),
    "Prop": (160, 160, (0.5, 0.5), lambda d, v: v.prop(d)),
}


def shadow(d, v=None):
    d.ellipse(
        120,
        28,
        118,
        26,
        d.radial(
            0,
            0,
            1,
            (0, "#2c1a2e", 0.5),
            (0.5, "#2c1a2e", 0.32),
            (1, "#2c1a2e", 0),
            turn="translate(120 28) scale(118 26)",
        ),
    )


# What all have in common is drawn once.
COMMON = {
    "Shadow": (240, 56, (0.5, 0.5), shadow),
    "Cheeks": (184, 24, (0.5, 0.5), cheeks),
    **{f"Eye{s}": shared(64, 72, eye, s) for s in EYES},
    **{f"Mouth{s}": shared(80, 48, mouth, s) for s in (*MOUTHS, "Open", "Surprised")},
    **{f"Brow{s}": shared(64, 28, brow, s) for s in ("Soft", "High", "Bushy")},
    "Tear": (40, 52, (0.5, 1), tear),
    "Glasses": (188, 84, (0.5, 0.5), glasses),
    "Moustache": (96, 32, (0.5, 1.25), moustache),
    "Lashes": (30, 36, (-0.3, -0.1), lashes),  # Pivots in the eye's middle.
    "Freckles": (26, 24, (0.15, 2.1), freckles),
}
POSE = [
    ("Shadow", "Shadow"),
    ("Sprout", "Sprout"),
    ("Body", "Body"),
    ("Belly", "Belly"),
    ("Cheeks", "Cheeks"),
    ("MouthSmile", "Mouth"),
    ("EyeOpen", "EyeLeft"),
    ("EyeOpen", "EyeRight"),
    ("Brow", "BrowLeft"),
    ("Brow", "BrowRight"),
    ("Scarf", "Scarf"),
    ("Prop", "Prop"),
    ("HandLeft", "HandLeft"),
    ("HandRight", "HandRight"),
]


def assemble(d, v, pieces, joints, parts, at, scale):
    """Puts pieces together as the skeleton does it."""
    with d.group(move=f"translate({n(at[0])} {n(at[1])}) scale({scale:g})"):
        for piece, joint in parts:
            width, height, pivot, paint = pieces[piece]
            x, y = joints[joint]
            lean = f"rotate({LEANS[joint]} {n(x)} {n(y)}) " if joint in LEANS else ""
            if joint == "BesideLeft":
                lean = f"translate({n(2 * x)} 0) scale(-1 1) "
            with d.group(move=f"{lean}translate({n(x - width * pivot[0])} {n(y - height * (1 - pivot[1]))})"):
                paint(d, v)


def pose(d, v, at=(0, 0), scale=1.0, eyes="EyeOpen", without=(), pieces=None):
    """A villager in one piece, in its own clothes or in others."""
    own = {**COMMON, **(pieces or PIECES), "Brow": COMMON[v.outline.brow]}
    parts = [(eyes if piece == "EyeOpen" else piece, joint) for piece, joint in POSE if piece not in without]
    parts[parts.index(("Scarf", "Scarf")) : 0] = [(v.feature, joint) for joint in v.feature_joints()]
    assemble(d, v, own, v.outline.joints, parts, at, scale)


# The young: a fist-sized ball that would rather sleep ----------------------------------------------------------------

POMBLE = Villager("Pomble", MINT, None, None, None)
POMBLE_JOINTS = {
    "Shadow": (64, 112),
    "Sprout": (64, 34),
    "Body": (64, 120),
    "Cheeks": (64, 86),
    "Mouth": (64, 84),
    "EyeLeft": (38, 72),
    "EyeRight": (90, 72),
}


def pomble_body(d, v):
    shape = "M64,18C98,18 120,42 120,72C120,102 98,116 64,116C30,116 8,102 8,72C8,42 30,18 64,18Z"
    solid(d, shape, v.colour, mix(v.colour, v.deep, 0.7), (8, 18, 120, 116), v.rim, 4)
    with d.group(clip=d.clip(shape)):
        d.line("M64,14C40,40 32,80 44,124M64,14C88,40 96,80 84,124", v.deep, 4, opacity=0.18)
        d.path("M4,84C24,110 104,110 124,80V124H4Z", v.deep, opacity=0.25)
        d.ellipse(64, 112, 34, 16, light(v.colour, 0.7), opacity=0.9)
    d.ellipse(36, 40, 13, 7, "#fffdf6", turn=-38, opacity=0.7)


def pomble_cheeks(d, v):
    for x in (10, 92):
        d.ellipse(x, 7, 9, 6, "#ff7a6b", opacity=0.35)


def pomble_sprout(d, v=None):
    stem(d, "M32,68Q30,50 34,36", width=6)
    solid(d, "M34,40C18,36 14,18 26,4C42,8 48,26 34,40Z", "#ffd5dc", "#e58aa0", (14, 4, 46, 40), width=4)


def small(paint):
    """The villagers' own faces, at the size of their young."""

    def scaled(d, v):
        with d.group(move="scale(.62)"):
            paint(d, v)

    return scaled


POMBLE_PIECES = {
    "Shadow": (
        112,
        28,
        (0.5, 0.5),
        lambda d, v: d.ellipse(
            56,
            14,
            55,
            13,
            d.radial(0, 0, 1, (0, "#2c1a2e", 0.5), (1, "#2c1a2e", 0), turn="translate(56 14) scale(55 13)"),
        ),
    ),
    "Sprout": (64, 72, (0.5, 0), pomble_sprout),
    "Body": (128, 120, (0.5, 0), pomble_body),
    "Cheeks": (102, 14, (0.5, 0.5), pomble_cheeks),
    **{
        f"Eye{s}": (40, 45, (0.5, 0.5), small(lambda d, v, s=s: eye(d, s)))
        for s in ("Open", "Half", "Closed", "Happy")
    },
    **{
        f"Mouth{s}": (50, 30, (0.5, 0.5), small(lambda d, v, s=s: mouth(d, s)))
        for s in ("Small", "Open", "Smile")
    },
}


def pose_pomble(d, at=(0, 0), scale=1.0, eyes="EyeClosed", mouth_="MouthSmall", shadow_=True):
    parts = [("Sprout", "Sprout"), ("Body", "Body"), ("Cheeks", "Cheeks"), (mouth_, "Mouth")]
    parts += [(eyes, "EyeLeft"), (eyes, "EyeRight")]
    assemble(
        d,
        POMBLE,
        POMBLE_PIECES,
        POMBLE_JOINTS,
        ([("Shadow", "Shadow")] if shadow_ else []) + parts,
        at,
        scale,
    )


ROOM = 8  # Around each piece: rims reach beyond the shapes that they belong to.


def save_piece(name, v, width, height, pivot, paint, note=None):
    joint = [round((p * size + ROOM) / (size + 2 * ROOM), 4) for p, size in zip(pivot, (width, height))]
    d = Drawing(
        name,
        width + 2 * ROOM,
        height + 2 * ROOM,
        pivot=joint if pivot != (0.5, 0.5) else None,
        note=note,
    )
    with d.group(move=f"translate({ROOM} {ROOM})"):
        paint(d, v)
    d.save()


def write(v, pieces, joints):
    told = ", ".join(f"{name} {x + ROOM} {y + ROOM}" for name, (x, y) in joints.items())
    note = f"Joints, where the other pieces' pivots sit, in units of this view box: {told}."
    for piece, (width, height, pivot, paint) in pieces.items():
        name = f"Characters/{v.name}/{piece}"
        save_piece(name, v, width, height, pivot, paint, note if piece == "Body" else None)


def write_json(name, **groups):
    """A skeleton, a group of its entries a line."""
    lines = ",\n".join(f"  {json.dumps(name)}: {json.dumps(group)}" for name, group in groups.items() if group)
    with open(os.path.join(HOME, name + ".skeleton.json"), "w") as out:
        out.write("{\n" + lines + "\n}\n")


def write_outline(folder, outline):
    """Where a body of this outline has its joints."""

    def bone(joint, parent="body", at=(128, 272), **more):
        x, y = outline.joints[joint]
        return joint[0].lower() + joint[1:], {"parent": parent, "at": [x - at[0], at[1] - y], **more}

    def worn(name, x, y, wide):
        """Clothes are cut for a slim one, and let out or taken in for the others."""
        return name, {"parent": "body", "at": [round(x - 128, 1), 272 - y], **({"scale": [wide, 1]} if wide != 1 else {})}

    def on_head(name, x, y, wide):
        return worn(name, x + 128 * wide, y + 80, wide)

    face = (128, outline.joints["EyeLeft"][1] + 14)
    bones = [bone(joint, inherit="NoScale") for joint in ("Sprout", "HandLeft", "HandRight")] + [bone("Scarf")]
    bones.append(("face", {"parent": "body", "at": [0, 272 - face[1]]}))
    bones += [bone(joint, "face", face) for joint in ("Cheeks", "Mouth", "EyeLeft", "EyeRight", "Feature", "BesideRight")]
    bones.append(bone("BesideLeft", "face", face, scale=[-1, 1]))
    bones += [bone(joint, "face", face, rotation=-lean) for joint, lean in LEANS.items()]
    bones += [on_head("hat", *outline.hat), on_head("band", *outline.band)]
    bones += [worn("neck", *outline.joints["Scarf"], outline.neck), worn("back", 128, 150, outline.neck)]
    write_json(
        f"{folder}/{outline.name}",
        base="Characters/Villager",
        art="Characters/" + next(v.name for v in VILLAGERS if v.outline is outline),
        borrowed={piece: f"{folder}/Common" for piece in COMMON},
        bones=dict(bones),
        slots={brow: {"piece": outline.brow} for brow in ("browLeft", "browRight")},
    )


def write_common(folder):
    """Each atlas has its own, so that a figure is drawn from one page."""
    for outline in (PEAR, BEAN, PUMPKIN):
        write_outline(folder, outline)
    for piece, (width, height, pivot, paint) in COMMON.items():
        save_piece(f"{folder}/Common/{piece}", None, width, height, pivot, paint)


def draw():
    write_common("Characters")
    for v in VILLAGERS:
        write(v, PIECES, v.outline.joints)
        if v.name in ("Zinnet", "Tuvo", "Wenla"):  # Those whom popups show.
            d = Drawing(f"Characters/{v.name}/Portrait", 320)
            pose(d, v, (41, 86), 0.75)
            d.save()
    write(POMBLE, POMBLE_PIECES, POMBLE_JOINTS)
    d = Drawing("Characters/Pomble/Portrait", 160)
    pose_pomble(d, (22, 46), 0.9)
    d.save()
