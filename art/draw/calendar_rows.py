"""The rows of the events calendar: a strip of a landscape with the event's things at its left, and the wall's button."""

import decorations as things
import people
from locations import LOCATIONS, bush, fir, scenery, stand, tree
from pen import *

WIDTH, HEIGHT = 740, 220
PLACES = {place.id: place for place in LOCATIONS}


def one_of_the_cast(name):
    v = next(v for v in people.VILLAGERS if v.name == name)
    return lambda p: people.pose(p.d, v, (28, 36), 0.28)


def hearts(p):
    for x, y, size, colour in ((40, 50, 0.5, ROSE), (86, 36, 0.4, CORAL)):
        p.mark(f"M{x},{y}Q{x - 6},90 64,110", BARK, 1, 1)
        with p.at(x, y, size):
            p.shape("M0,46C-14,34 -50,12 -50,-18C-50,-52 -8,-56 0,-30C8,-56 50,-52 50,-18C50,12 14,34 0,46Z", colour)


def lanterns(p):
    p.stick("M64,112V22M24,26Q64,14 104,26", BARK, 3)
    for x in (30, 98):
        p.glow(x, 48, 26)
        p.stripes(p.oval(x, 48, 15, 18, CORAL), PUMPKIN, 2)
        p.box(x - 7, 27, 14, 5, GOLD)
        p.stick(f"M{x},67v10", GOLD, 2)


def starlit_fir(p):
    fir(FIR, SNOW)(p)
    p.glow(64, 8, 34)
    p.shape(rounded(star(64, 8, 17, 8, 5), 2), GOLD)


def castle(p):
    for x, top in ((18, 44), (84, 44), (46, 26)):
        p.box(x, top, 26 + (x == 46) * 10, 112 - top, SLATE)
        middle = x + 13 + (x == 46) * 5
        p.poly(PLUM, x - 4, top + 2, middle, top - 26, 2 * middle - x + 4, top + 2)
        p.window(middle, top + 18, 6, IRON)
    p.door(64, 112, 18, 28)


def bolt(p):
    p.glow(64, 62, 56)
    p.poly(GOLD, 78, 8, 30, 70, 58, 70, 48, 112, 98, 48, 70, 48, r=3)


def target(p):
    p.stick("M44,112L64,60L84,112", OAK, 4)
    for r, colour in ((42, PAPER), (33, CORAL), (22, PAPER), (11, CORAL)):
        p.oval(64, 54, r, r, colour)


ROWS = {  # By the calendar's kind: the landscape, what stands behind, and what in front.
    "Minimap_default": ("village", tree(LEAF, CORAL), things.balloon),
    "Minimap_winter": ("winter", fir(FIR, SNOW), things.snow_wumple),
    "Minimap_fall": ("forest", tree(PUMPKIN), things.toadstool_house),
    "Minimap_Castle": ("moon", castle, things.pumpkin_patch),
    "WumpleBerryHill_generic": ("village", things.berry_cart, bush(LEAF, PLUM)),
    "WumpleberryHill_Valentines": ("village", things.blossom_tree, hearts),
    "WumpleberryHill_China": ("winter", starlit_fir, lanterns),
    "WumpleberryHill_Summer": ("beach", things.parasol, things.sand_castle),
    "WumpleberryHill_Autumn": ("forest", tree(GOLD, CORAL), things.pumpkin_patch),
    "LevelChallenge": ("jungle", target, one_of_the_cast("Zinnet")),
    "SteakEvent": ("desert", bolt, one_of_the_cast("Tumbo")),
    "ChooseOne": ("theatre", things.gift_pile, one_of_the_cast("Fizzo")),
    "AreaChallenge": ("gym", things.golden_cup, one_of_the_cast("Quillo")),
}


def row(kind, place, behind, before):
    d = Drawing(f"Calendar/{kind}", WIDTH, HEIGHT)
    outline = rect_path(3, 3, WIDTH - 6, HEIGHT - 6, 28)
    with d.group(clip=d.clip(outline)):
        scenery(d, PLACES[place], WIDTH // 2, 136, 0.7)
        stand(d, behind, 84, 184, 170)
        stand(d, before, 166, 202, 150)
        # Dusk under the words.
        d.rect(0, 0, WIDTH, HEIGHT, 0, d.linear(200, 0, 330, 0, (0, "#2c1a2e", 0), (1, "#2c1a2e", 0.38)))
    d.line(outline, "#6b4226", 5)
    d.save()


def wall():
    d = Drawing("Calendar/Wall", 128)
    p = Pen(d, 3)
    sheet = p.box(16, 22, 96, 92, PAPER, 12)
    with p.inside(sheet):
        d.rect(16, 22, 96, 28, 0, CORAL)
    p.stick("M42,14v18M86,14v18", STEEL, 6)
    p.shape(rounded(star(64, 83, 27, 13, 5), 3), GOLD)
    d.save()


def draw():
    for kind, look in ROWS.items():
        row(kind, *look)
    wall()
