"""What the wardrobe holds: pieces that fit everybody, each drawn once, and the outfits that are made of them.

A new costume is an outfit in OUTFITS and, for whom it is, in WARDROBES; a row in WardrobeDatabase.json; its picture in
CostumesThumbnailDatabase.json; and its name, "Costume_<outfit>", in Localization.csv.
"""

import json
import os

import people
from pen import *
from people import Villager, save_piece
from villagers import *
from villagers import BAND, CAP, CAST

BLACK, FILM = "#4a4560", "#dff4ff"


def both(paint):
    """A pair, the left one mirrored from the right."""

    def pair(p):
        with p.d.group(move="translate(128 0) scale(-1 1)"):
            paint(p)
        paint(p)

    return pair


def over(*paints):
    return lambda p: [paint(p) for paint in paints]


# Hats: as in villagers.py, on a grid of 128 on which the head's top is at (64, 9) -----------------------------------


def cap(colour):
    return lambda p: p.shape(CAP, colour)


def wizard(p):
    brimmed(NAVY, GOLD)(p)
    p.shape("M32,32C42,10 52,-20 70,-50C74,-56 83,-52 81,-46C80,-24 88,8 96,32Q64,42 32,32Z", NAVY)
    p.shape("M33,26Q64,36 95,26L97,36Q64,46 31,36Z", GOLD)
    for x, y, r in ((60, 10, 9), (76, -10, 6), (80, 14, 5)):
        p.d.path(rounded(star(x, y, r, r * 0.45, 5), 1), LAMP)


def tricorn(p):
    data = p.shape("M4,42C-4,22 10,4 32,12C44,-4 84,-4 96,12C118,4 132,22 124,42C108,26 88,30 64,36C40,30 20,26 4,42Z", BLACK)
    with p.inside(data):
        p.d.line("M4,40C-2,22 10,5 32,13C44,-3 84,-3 96,13C118,5 130,22 124,40", GOLD, 5)


def skull(p):
    p.d.circle(64, 15, 8, SNOW)
    p.d.path(rect_path(60, 19, 8, 8, 2), SNOW)
    p.dots(BLACK, 2.3, 61, 15, 67, 15)


def top_hat(p):
    p.oval(64, 39, 52, 9, BLACK)
    p.shape("M37,34C38,14 36,-10 30,-32Q64,-44 98,-32C92,-10 90,14 91,34Q64,44 37,34Z", BLACK)
    p.shape("M38,22Q64,30 90,22L91,35Q64,44 37,35Z", CORAL)
    p.gleam(46, -16, 7)


def cowboy(p):
    p.shape("M32,40C34,8 42,-12 53,-9C59,-7 60,-2 64,-2C68,-2 69,-7 75,-9C86,-12 94,8 96,40Q64,48 32,40Z", CLAY)
    p.shape("M33,26Q64,34 95,26L96,38Q64,46 32,38Z", WINE)
    p.shape("M-8,18C4,38 34,34 64,34C94,34 124,38 136,18C134,44 106,50 64,46C22,50 -6,44 -8,18Z", CLAY)


@both
def bull_horn(p):
    p.shape("M92,34C104,36 116,22 114,-10C136,12 130,46 98,48Z", PAPER)


def viking(p):
    bull_horn(p)
    p.shape(CAP, STEEL)
    p.shape("M58,6Q64,3 70,6L72,38H56Z", GOLD)
    p.shape(BAND, GOLD)
    p.dots("#8a5a20", 2.2, 32, 41, 48, 37, 64, 36, 80, 37, 96, 41)


def knight(p):
    p.shape("M56,10C44,-14 56,-42 84,-44C106,-44 116,-26 108,-10C102,-20 90,-20 86,-8C83,0 78,8 70,12Z", CORAL)
    p.shape(CAP, STEEL)
    p.shape("M18,50C22,28 42,18 64,18C86,18 106,28 110,50Q64,38 18,50Z", light(STEEL, 0.3))
    p.mark("M36,36Q64,28 92,36M34,42Q64,34 94,42", IRON, 2.4, 0.9)


@both
def rabbit_ear(p):
    p.leaf(78, 26, 14, 70, SNOW, 0.32)
    p.leaf(79, 18, 14, 50, ROSE, 0.24)


@both
def cat_ear(p):
    p.poly(BLACK, 68, 12, 106, -24, 108, 32, r=5)
    p.d.path(rounded([(82, 8), (101, -10), (102, 20)], 4), ROSE)


def cat(p):
    cat_ear(p)
    p.shape(CAP, BLACK)


def party(p):
    data = p.shape("M34,36L60,-46Q64,-52 68,-46L94,36Q64,48 34,36Z", SKY)
    with p.inside(data):
        for y, colour in ((-24, LAMP), (2, CORAL), (28, LAMP)):
            p.d.line(f"M20,{y + 8}Q64,{y + 16} 108,{y - 6}", colour, 9)
    p.cloud(CORAL, 56, -50, 8, 72, -50, 8, 64, -58, 8, 64, -46, 8)


def jester(p):
    for colour, data in (
        (CORAL, "M64,8C40,-26 2,-26 -10,8C8,-4 24,6 24,44L64,36Z"),
        (TEAL, "M64,8C88,-26 126,-26 138,8C120,-4 104,6 104,44L64,36Z"),
        (LAMP, "M40,38C42,0 50,-24 64,-44C78,-24 86,0 88,38Q64,32 40,38Z"),
    ):
        p.shape(data, colour)
    p.shape(BAND, PLUM)
    for x, y in ((-10, 12), (138, 12), (64, -46)):
        p.ball(x, y, 7, GOLD)


def pilot(p):
    for x in (24, 104):
        p.box(x - 9, 36, 18, 34, BARK, 8)
    p.shape(CAP, BARK)
    p.shape(BAND, HOLE)


def goggles(p):
    for x in (47, 81):
        p.oval(x, 33, 15, 13, GOLD)
        p.ball(x, 33, 10, ICE)


def deerstalker(p):
    p.shape("M10,50C18,34 40,28 64,30C88,28 110,34 118,50Q64,36 10,50Z", CLAY)
    data = p.shape("M24,40C26,12 44,1 64,1C84,1 102,12 104,40Q64,30 24,40Z", SAND)
    with p.inside(data):
        p.mark("M36,0V44M50,0V44M78,0V44M92,0V44M14,14H114M14,26H114", BARK, 3, 0.45)
    p.leaf(64, 4, -74, 24, CLAY, 0.5)
    p.leaf(64, 4, 74, 24, CLAY, 0.5)


def firefighter(p):
    p.shape("M2,44C8,30 34,26 64,26C94,26 120,30 126,44C108,54 94,42 64,40C34,42 20,54 2,44Z", CORAL)
    p.shape("M26,36C28,6 46,-8 64,-8C82,-8 100,6 102,36Q64,24 26,36Z", CORAL)
    p.shape("M56,-8Q64,-16 72,-8L74,12H54Z", GOLD)
    p.shape("M50,8Q64,2 78,8C80,24 74,32 64,36C54,32 48,24 50,8Z", LAMP)
    p.d.path("M64,12C72,20 70,28 64,29C58,28 56,20 64,12Z", CORAL)


def musketeer(p):
    p.shape("M88,30C96,-2 122,-30 150,-22C148,-2 130,24 94,34Z", SNOW)
    p.mark("M92,30C104,8 124,-8 140,-14", "#9fb4d0", 2.4, 0.8)
    brimmed(NAVY, GOLD)(p)


def ninja(p):
    p.leaf(106, 46, 68, 40, BLACK, 0.24)
    p.leaf(106, 46, 104, 36, BLACK, 0.24)
    p.shape("M18,34Q64,20 110,34L112,52Q64,40 16,52Z", BLACK)
    p.box(46, 27, 36, 13, STEEL, 3)
    p.d.path(rounded(star(64, 33.5, 5.5, 2, 4), 0.5), IRON)


def eye_mask(p):
    """Round the eyes."""
    p.shape("M18,62C34,50 54,56 64,62C74,56 94,50 110,62C114,84 98,96 82,92C72,90 68,82 64,80C60,82 56,90 46,92C30,96 14,84 18,62Z", CORAL)


def shells(p):
    p.stick("M22,42Q64,26 106,42", GOLD, 4)
    for x, y, size, turn in ((34, 36, 0.75, -22), (94, 36, 0.75, 22), (64, 32, 1.15, 0)):
        with p.at(x, y, size, turn):
            p.shape("M-6,4C-26,-6 -20,-30 0,-32C20,-30 26,-6 6,4Z", ROSE)
            p.mark("M0,2V-28M-3,2L-14,-22M3,2L14,-22", WINE, 1.8, 0.5)
    p.ball(49, 33, 6, SNOW)
    p.ball(79, 33, 6, SNOW)


def elf(p):
    p.shape("M24,40C28,8 50,-24 92,-34C102,-34 106,-26 100,-20C92,-10 98,18 104,40Q64,30 24,40Z", FIR)
    p.ball(104, -28, 8, GOLD)
    p.cloud(SNOW, 24, 42, 9, 40, 37, 9, 56, 34, 9, 72, 34, 9, 88, 37, 9, 104, 42, 9)


def toadstool_hat(p):
    p.shape("M0,38C-2,-6 32,-34 64,-34C96,-34 130,-6 128,38Q64,56 0,38Z", CORAL)
    for x, y, r in ((64, -14, 11), (30, 8, 10), (98, 8, 10), (64, 22, 9), (14, 32, 6), (114, 32, 6)):
        p.d.ellipse(x, y, r, r * 0.85, PAPER)


def pumpkin(p):
    p.stick("M64,-8C62,-20 66,-28 76,-30", FIR, 8)
    for x, rx in ((28, 26), (100, 26), (46, 26), (82, 26), (64, 20)):
        p.oval(x, 16, rx, 25, PUMPKIN)
    p.leaf(66, -8, 66, 30, LEAF, 0.5)


def frog(p):
    for x in (36, 92):
        p.ball(x, 4, 17, LIME)
    p.shape(CAP, LIME)


def frog_face(p):
    for x in (36, 92):
        p.d.circle(x, 2, 11, SNOW)
        p.d.circle(x, 3, 6, "#2b1b26")
    p.mark("M44,26Q64,36 84,26", FIR, 3.4, 0.9)


def strawberry(p):
    p.shape("M16,42C8,4 34,-20 64,-20C94,-20 120,4 112,42Q64,30 16,42Z", "#ee4f55")
    for x, y in ((32, 14), (50, 4), (78, 4), (96, 14), (40, 28), (64, 20), (88, 28)):
        p.d.ellipse(x, y, 2.4, 3.8, LAMP)
    for turn in (-100, 100, -58, 58, -14, 20):
        p.leaf(64, -16, turn, 32, LEAF, 0.42)


def ice_cream(p):
    data = p.shape("M34,22L60,-54Q65,-60 70,-54L94,22Z", SAND)
    with p.inside(data):
        p.mark("M20,0L70,-60M24,20L86,-54M48,24L100,-36M80,24L108,0M108,0L58,-60M104,20L42,-54M80,24L28,-36M48,24L20,0", CLAY, 2.4, 0.7)
    p.cloud(ROSE, 26, 32, 15, 46, 26, 17, 66, 24, 17, 86, 26, 17, 103, 33, 14)
    for x, y, colour in ((36, 30, LAMP), (56, 20, SKY), (76, 28, LAMP), (94, 28, TEAL)):
        p.d.line(f"M{x},{y}l5,4", colour, 3.4)


def rain_hat(p):
    p.shape("M0,48C10,26 36,22 64,22C92,22 118,26 128,48C104,52 92,40 64,40C36,40 24,52 0,48Z", LAMP)
    p.shape("M28,34C30,6 46,-4 64,-4C82,-4 98,6 100,34Q64,22 28,34Z", LAMP)
    p.mark("M50,0Q44,14 46,26M78,0Q84,14 82,26", "#b88a2e", 2.4, 0.7)


def nightcap(p):
    data = p.shape("M22,42C22,8 42,-22 76,-24C108,-24 128,2 130,42L116,44C114,26 110,16 100,14C104,24 106,34 106,42Q64,30 22,42Z", SKY)
    with p.inside(data):
        p.d.line("M22,24Q64,8 106,22M34,-2Q60,-14 100,14M66,-26L100,14M106,-20L100,14M132,14L102,18", SNOW, 7)
    p.shape(BAND, SNOW)
    p.ball(123, 52, 11, CORAL)


def laurel(p):
    p.stick("M20,46Q64,24 108,46", GOLD, 3)
    for side in (-1, 1):
        for x, y in ((44, 46), (34, 41), (23, 37), (12, 35)):
            p.leaf(64 + side * x, y, side * 26, 17, GOLD, 0.4)
            p.leaf(64 + side * x, y, side * -52, 21, GOLD, 0.4)


def headphones(p):
    p.stick("M14,62C8,-14 120,-14 114,62", BLACK, 8)
    for x in (11, 117):
        p.oval(x, 68, 13, 19, CORAL)
        p.oval(x, 68, 7, 12, LAMP)


def unicorn(p):
    data = p.poly(LAMP, 50, 28, 64, -48, 78, 28, r=4)
    with p.inside(data):
        p.mark("M46,22L84,10M50,4L80,-6M54,-14L76,-22", CLAY, 3.4, 0.7)
    for x, y, r, colour in ((28, 38, 11, LILAC), (100, 38, 11, SKY), (46, 32, 12, ROSE), (82, 32, 12, LILAC), (64, 32, 13, ROSE)):
        p.flower(x, y, r, colour)


@both
def antler(p):
    p.stick("M82,22C86,0 100,-14 104,-42M88,2C98,4 112,0 120,-12M97,-16C90,-22 86,-30 86,-38", BARK, 7)


def reindeer(p):
    antler(p)
    for x, turn in ((26, -70), (102, 70)):
        p.leaf(x, 38, turn, 26, OAK, 0.45)
    p.shape(BAND, CORAL)
    p.dots(SNOW, 2.6, 34, 41, 49, 37, 64, 36, 79, 37, 94, 41)


def captain(p):
    p.shape("M26,36L10,10Q64,-22 118,10L102,36Z", SNOW)
    p.shape("M24,28Q64,16 104,28L106,42Q64,32 22,42Z", NAVY)
    p.shape("M22,42Q64,30 106,42C94,54 80,46 64,46C48,46 34,54 22,42Z", BLACK)
    p.leaf(62, 30, -62, 16, GOLD, 0.4)
    p.leaf(66, 30, 62, 16, GOLD, 0.4)
    p.ball(64, 25, 6, GOLD)


def feelers(colour, tip):
    @both
    def feeler(p):
        p.stick("M74,16C76,-6 86,-24 102,-26", colour, 4)
        p.ball(104, -27, 8, tip)

    return feeler


def bee(p):
    feelers(HOLE, LAMP)(p)
    data = p.shape(CAP, LAMP)
    with p.inside(data):
        p.d.line("M10,34Q64,16 118,34M20,12Q64,-2 108,12", HOLE, 7)


def flowers(p):
    for x, y, turn in ((24, 44, -110), (40, 34, -50), (88, 34, 50), (104, 44, 110), (64, 26, 0)):
        p.leaf(x, y, turn, 22)
    for x, y, r, colour in ((24, 42, 12, LILAC), (104, 42, 12, CORAL), (43, 33, 14, LAMP), (85, 33, 14, SKY), (64, 29, 16, ROSE)):
        p.flower(x, y, r, colour, PAPER if colour == LAMP else LAMP)


def dragon(p):
    for x, y, size in ((64, 8, 1.3), (40, 12, 1), (88, 12, 1)):
        with p.at(x, y, size, (x - 64) * 0.9):
            p.poly(PUMPKIN, -11, 6, 0, -24, 11, 6)
    p.shape(CAP, FIR)


def dragon_face(p):
    for x in (50, 78):
        p.d.ellipse(x, 28, 3.4, 2.6, dark(FIR, 0.5))


def snowman(p):
    p.oval(64, 14, 47, 30, SNOW)
    p.shape("M42,-12L44,-42Q64,-48 84,-42L86,-12Z", BLACK)
    p.oval(64, -12, 34, 6, BLACK)


def snowman_face(p):
    p.dots(HOLE, 3.6, 50, 8, 78, 8)
    p.poly(PUMPKIN, 60, 14, 90, 22, 61, 23, r=1)


# Round the neck: as a scarf, on 256 x 112 ---------------------------------------------------------------------------


def scarf(colour):
    return lambda d: people.scarf(d, Villager("", people.MOSS, None, colour, None))


NECKLINE = [(26, 44), (48, 57), (73, 66), (100, 72), (128, 74), (156, 72), (183, 66), (208, 57), (230, 44)]


def beads(size, *colours):
    def necklace(d):
        p = Pen(d, 4)
        for i, (x, y) in enumerate(NECKLINE):
            p.ball(x, y, size * (1.3 if i == 4 else 1), colours[i % len(colours)])

    return necklace


def pearls(d):
    """Not in white, or they would look like teeth from afar."""
    beads(9, ROSE, LILAC)(d)
    p = Pen(d, 4)
    p.poly(GOLD, 104, 78, 128, 62, 152, 78, 128, 108, r=5)
    p.poly(WATER, 113, 79, 128, 69, 143, 79, 128, 98, r=3)


def bow_tie(colour):
    def bow(d):
        p = Pen(d, 4)
        for side in (-1, 1):
            p.poly(colour, 128, 66, 128 + side * 46, 42, 128 + side * 50, 96, r=10)
        p.box(115, 54, 26, 28, light(colour, 0.25), 9)

    return bow


def zigzag(d):
    p = Pen(d, 4)
    for i, (x, y) in enumerate(NECKLINE):
        p.poly((CORAL, LAMP, TEAL)[i % 3], x - 17, y - 14, x + 17, y - 14, x, y + 26, r=4)
        p.ball(x, y + 26, 6, GOLD)


def collar(d):
    p = Pen(d, 4)
    p.stick("M26,44C70,82 186,82 230,44", CORAL, 12)
    p.ball(128, 82, 17, GOLD)
    p.mark("M128,84V96", HOLE, 5, 1)


def medal(d):
    p = Pen(d, 4)
    p.stick("M42,46L128,82L214,46", SKY, 11)
    p.ball(128, 84, 22, GOLD)
    d.path(rounded(star(128, 84, 13, 6, 5), 1), LAMP)


# On the back: the right half, from the middle at 112 outwards, which the skeleton mirrors. The body is before it. -------


def wing(colour, data, *spots):
    def paint(p):
        p.shape(data, colour)
        for x, y, r, other in spots:
            p.d.ellipse(x, y, r, r * 1.2, other, turn=24)

    return paint


BUTTERFLY = over(
    wing(LILAC, "M112,84C150,80 200,98 192,130C180,158 130,134 112,100Z", (172, 122, 9, LAMP)),
    wing(PUMPKIN, "M112,88C124,30 178,-8 210,6C238,19 200,92 112,92Z", (194, 30, 11, LAMP), (176, 56, 8, PAPER)),
)
FAIRY = over(
    wing(FILM, "M112,92C150,84 190,104 196,134C170,144 130,126 112,104Z"),
    wing(FILM, "M112,92C130,40 176,-4 208,4C232,11 184,90 112,98Z", (196, 24, 5, SNOW), (176, 46, 4, SNOW)),
)
BEE = over(wing(FILM, "M112,90C140,92 186,100 188,120C176,134 130,116 112,100Z"), wing(FILM, "M112,90C130,50 176,26 198,38C222,53 174,92 112,96Z"))
DRAGON = over(wing(FIR, "M112,96L164,20C176,8 200,4 222,12C210,28 208,46 214,68C200,62 190,68 186,84C176,78 166,84 162,100C150,94 130,98 112,110Z"))


def cape(colour, hem):
    def paint(p):
        edge = "C24,122 34,140 48,131C58,144 74,134 84,140H140C150,134 166,144 176,131C190,140 200,122 212,128"
        data = p.shape(f"M82,60C56,70 26,96 12,128{edge}C198,96 168,70 142,60Z", colour)
        with p.inside(data):
            p.d.line("M12,128" + edge, hem, 11)

    return paint


# In the hand, on a grid of 80 ---------------------------------------------------------------------------------------


def sword(p):
    with p.at(40, 56, 1, 16):
        p.poly(STEEL, -6, -4, -5, -44, 0, -54, 5, -44, 6, -4, r=1)
        p.stick("M0,2V16", BARK, 6)
        p.box(-15, -6, 30, 8, GOLD, 4)


def palette(p):
    p.shape("M6,34C6,12 30,0 52,4C74,8 80,30 70,44C62,54 54,44 48,50C42,58 50,66 36,66C16,66 6,52 6,34Z", PINE)
    for x, y, colour in ((20, 26, CORAL), (34, 15, LAMP), (52, 16, LEAF), (64, 29, SKY), (20, 44, PLUM)):
        p.d.circle(x, y, 6, colour)


def magnifier(p):
    p.stick("M40,46V74", OAK, 7)
    p.oval(40, 26, 21, 21, GOLD)
    p.ball(40, 26, 15, ICE)


def umbrella(p):
    p.stick("M40,26V66Q40,74 48,72", BARK, 4)
    p.shape("M4,36C6,8 26,0 40,0C54,0 74,8 76,36Q67,28 58,36Q49,28 40,36Q31,28 22,36Q13,28 4,36Z", TEAL)
    p.mark("M40,2V34M36,3Q22,16 22,34M44,3Q58,16 58,34", NAVY, 2, 0.5)


# Where a piece goes: its size in pixels, its pivot on the bone, and how it is drawn
PLACES = {
    **{kind: (368, 352, (0.5, 0.3182), lambda paint: on_grid(paint, 2, 56, 160)) for kind in ("Hat", "Front")},
    "Neck": (256, 112, (0.5, 0.6), lambda paint: paint),
    "Back": (232, 320, (0.0345, 0.5), lambda paint: on_grid(paint, 2, -216)),
    "Prop": (160, 160, (0.5, 0.5), lambda paint: on_grid(paint, 2)),
}


PIECES = {
    "Hat": {
        "StrawHat": brimmed(STRAW, ROSE), "WoollyHat": woollen(WINE), "Lamp": helmet, "Toque": toque, "SailorCap": sailor_cap,
        "Coronet": coronet, "Mortarboard": mortarboard, "FieldHat": brimmed(SAND, BARK), "Beret": beret(WINE), "WizardHat": wizard,
        "Tricorn": tricorn, "TopHat": top_hat, "CowboyHat": cowboy, "HornedHelmet": viking, "PlumedHelmet": knight, "CatEars": cat,
        "PartyHat": party, "JesterCap": jester, "PilotCap": pilot, "Deerstalker": deerstalker, "FireHelmet": firefighter,
        "FeatherHat": musketeer, "Shells": shells, "ElfCap": elf, "ToadstoolHat": toadstool_hat, "PumpkinHat": pumpkin, "FrogCap": frog,
        "StrawberryHat": strawberry, "IceCreamHat": ice_cream, "RainHat": rain_hat, "Nightcap": nightcap, "Laurel": laurel,
        "Unicorn": unicorn, "Antlers": reindeer, "CaptainsCap": captain, "BeeCap": bee, "Flowers": flowers, "DragonCap": dragon,
        "Snowman": snowman, "Feelers": feelers(PLUM, PUMPKIN), "RabbitEars": over(rabbit_ear, headband(ROSE)), "Headband": ninja,
        "Headphones": headphones,
    },
    # On the head as well, but unseen from behind
    "Front": {"Mask": eye_mask, "Goggles": goggles, "FrogFace": frog_face, "SnowmanFace": snowman_face, "DragonFace": dragon_face, "Skull": skull},
    "Neck": {
        "BerryNecklace": lambda d: berry_necklace(d, CAST["Zinnet"]), "Bow": bow_tie(CORAL), "Zigzag": zigzag, "Collar": collar, "Medal": medal,
        "Pearls": pearls, "Beads": beads(15, ROSE, LAMP, SKY),
        **{f"{name}Scarf": scarf(colour) for name, colour in {
            "Rose": ROSE, "White": SNOW, "Grey": IRON, "Coral": CORAL, "Blue": NAVY, "Red": WINE, "Golden": GOLD, "Green": MOSS,
            "Lilac": LILAC, "Teal": TEAL, "Black": BLACK,
        }.items()},
    },
    "Back": {
        "ButterflyWings": BUTTERFLY, "FairyWings": FAIRY, "BeeWings": BEE, "DragonWings": DRAGON,
        "RedCape": cape(CORAL, LAMP), "BlueCape": cape(NAVY, GOLD), "RoyalCape": cape(WINE, SNOW),
    },
    "Prop": {
        "Wand": wand, "Palette": palette, "Sword": sword, "Magnifier": magnifier, "Umbrella": umbrella, "Pinwheel": pinwheel,
        "Lute": lute, "Pennant": pennant, "Mug": mug,
    },
}
KIND = {name: kind for kind, pieces in PIECES.items() for name in pieces}
# Where the sprout is, or nearly
TALL = (
    "WizardHat", "TopHat", "PartyHat", "ToadstoolHat", "PumpkinHat", "StrawberryHat", "IceCreamHat", "Nightcap", "Snowman", "JesterCap",
    "ElfCap", "PlumedHelmet", "Unicorn", "Feelers", "BeeCap", "RabbitEars", "CatEars", "DragonCap",
)
OUTFITS = {
    "necklaceberries": "BerryNecklace", "sunhat": "StrawHat RoseScarf", "winter": "WoollyHat WhiteScarf", "miner": "Lamp GreyScarf",
    "chef": "Toque CoralScarf", "sailor": "SailorCap BlueScarf", "royal": "Coronet RedScarf", "scholar": "Mortarboard GoldenScarf",
    "explorer": "FieldHat GreenScarf",
    "beret": "Beret BlueScarf Palette", "wizard": "WizardHat LilacScarf Wand", "pirate": "Tricorn Skull CoralScarf Sword",
    "tophat": "TopHat Bow", "cowboy": "CowboyHat CoralScarf", "viking": "HornedHelmet GreyScarf", "knight": "PlumedHelmet RedCape Sword GreyScarf",
    "fairy": "Flowers FairyWings Wand Pearls", "bee": "BeeCap BeeWings BlackScarf", "dragon": "DragonCap DragonFace DragonWings GreenScarf",
    "bunny": "RabbitEars Bow", "cat": "CatEars Collar", "party": "PartyHat Beads Pinwheel", "jester": "JesterCap Zigzag Lute",
    "pilot": "PilotCap Goggles WhiteScarf", "detective": "Deerstalker GreenScarf Magnifier", "firefighter": "FireHelmet GoldenScarf",
    "musketeer": "FeatherHat BlueCape RedScarf Sword", "ninja": "Headband BlackScarf", "hero": "Mask RedCape GoldenScarf",
    "mermaid": "Shells Pearls", "elf": "ElfCap RedScarf", "toadstool": "ToadstoolHat WhiteScarf", "pumpkin": "PumpkinHat GreenScarf",
    "frog": "FrogCap FrogFace TealScarf", "strawberry": "StrawberryHat GreenScarf", "icecream": "IceCreamHat Beads", "rain": "RainHat BlueScarf Umbrella",
    "nightcap": "Nightcap WhiteScarf Mug", "medal": "Laurel Medal Pennant", "headphones": "Headphones TealScarf", "unicorn": "Unicorn LilacScarf",
    "reindeer": "Antlers Collar", "captain": "CaptainsCap Bow", "butterfly": "Feelers ButterflyWings Beads", "flowers": "Flowers RoseScarf",
    "cape": "Coronet RoyalCape Pearls", "snowman": "Snowman SnowmanFace CoralScarf",
}
WARDROBES = {
    "Zinnet": "sunhat winter  beret fairy strawberry rain bunny mermaid party unicorn pilot butterfly elf cat icecream wizard flowers bee cape",
    "Brunko": "miner chef  toadstool pirate firefighter viking pumpkin reindeer cowboy frog knight headphones rain ninja dragon party medal nightcap snowman",
    "Tumbo": "sailor royal  headphones captain jester icecream pirate dragon tophat strawberry hero viking snowman musketeer frog medal cat unicorn pumpkin",
    "Quillo": "scholar explorer  detective wizard beret nightcap knight tophat musketeer pilot bee cowboy ninja captain reindeer elf toadstool hero butterfly",
}


def skin(outfit):
    """What an outfit changes of a villager's own pieces."""
    pieces = OUTFITS[outfit].split()
    changes = {KIND[piece]: f"Wardrobe/{piece}" for piece in pieces}
    if "Neck" in changes:
        changes["Scarf"] = ""
    if any(piece in TALL for piece in pieces):
        changes["Sprout"] = ""
    return changes


def write_wardrobe(name, skins):
    lines = ",\n".join(f'    "{skin}": {json.dumps(changes)}' for skin, changes in skins.items())
    with open(os.path.join(HOME, f"Characters/{name}/Wardrobe.skeleton.json"), "w") as out:
        out.write(f'{{\n  "base": "Characters/{CAST[name].outline.name}",\n  "skins": {{\n{lines}\n  }}\n}}\n')


def dressed_in(outfit):
    """The pieces for a portrait, with all that an outfit brings."""
    worn = {KIND[piece]: PIECES[KIND[piece]][piece] for piece in OUTFITS[outfit].split()}

    def body(d, v):
        x, y, wide = v.outline.hat
        if "Back" in worn:
            for side in ("", "translate(256 0) scale(-1 1) "):
                with d.group(move=side + "translate(-96 -10)"):
                    on_grid(worn["Back"], 2)(d)
        people.body(d, v)
        with d.group(move=f"translate({x} {y}) scale({wide} 1)"):
            for kind in ("Hat", "Front"):
                if kind in worn:
                    on_grid(worn[kind], 2)(d)

    def neck(d, v):
        wide = v.outline.neck
        with d.group(move=f"translate({128 - 128 * wide:g} 0) scale({wide} 1)"):
            worn["Neck"](d)

    paints = {"Body": body, "Scarf": neck}
    if "Prop" in worn:
        paints["Prop"] = lambda d, _: on_grid(worn["Prop"], 2)(d)
    if "Sprout" in skin(outfit):
        paints["Sprout"] = lambda d, _: None
    return {**people.PIECES, **{name: (*people.PIECES[name][:3], paint) for name, paint in paints.items()}}


def draw():
    for kind, pieces in PIECES.items():
        width, height, pivot, place = PLACES[kind]
        for name, paint in pieces.items():
            save_piece(f"Wardrobe/{name}", None, width, height, pivot, lambda d, _, paint=place(paint): paint(d))
    for name, outfits in WARDROBES.items():
        outfits = ("necklaceberries", *outfits.split())
        write_wardrobe(name, {outfit: skin(outfit) for outfit in outfits})
        # What comes as a prize, a gift or an offer is shown by a picture.
        for outfit, pieces in {"default": None, **{outfit: dressed_in(outfit) for outfit in outfits}}.items():
            portrait(f"Thumbnails/Costumes/{name.lower()}_{outfit}", 200, CAST[name], pieces)
