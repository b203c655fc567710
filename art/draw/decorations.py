"""Everything in "NpcDatabase" that is made from a template: its model, the model's template and its thumbnail."""

import json
import os

from pen import *

PETAL, VELVET, BERRY, POPCORN, IDOL = "#f2629a", "#d84a5f", "#7f6be8", "#fff0b8", "#a9b3a6"
SAIL = "#fffaf0"

MODELS = {}


def decor(paint):
    """Named for its id: stone_well is "StoneWellDecor"."""
    MODELS[paint.__name__.title().replace("_", "") + "Decor"] = paint
    return paint


def repainted(paint, **colours):
    """The same thing with others in place of the colours that its drawing calls by these names."""

    def painted(p):
        usual = {name: globals()[name] for name in colours}
        globals().update(colours)
        paint(p)
        globals().update(usual)

    return painted


# Parts that several share ----------------------------------------------------------------------------------------


def cottage(p, roof, wall=PAPER):
    p.shadow(58)
    p.courses(p.shape("M84,22H97V52H84Z", STONE), STONE, 6, 8)
    p.box(82, 19, 17, 6, SLATE)
    p.shape("M26,58C18,80 20,102 28,111Q64,119 100,111C108,102 110,80 102,58Z", wall)
    p.mark("M27,102Q64,111 101,102", shade(wall), 5, 0.35)
    top = p.shape("M64,14C78,26 104,36 117,64Q110,73 100,68Q90,76 80,70Q64,78 48,70Q38,76 28,68Q18,73 11,64C24,36 50,26 64,14Z", roof)
    with p.inside(top):
        for y, x0 in ((34, 16), (46, 8), (58, 16)):
            p.mark(f"M{x0},{y}" + "q8,9 16,0" * 7, shade(roof, 0.45), 1.2, 0.45)
    p.leaf(64, 16, 35, 14)
    p.window(64, 48, 8)
    p.door(64, 113, 22, 30)
    for x in (37, 91):
        p.window(x, 88, 7)
    p.oval(64, 116, 14, 3, STONE)
    p.tuft(22, 113)
    p.flower(103, 109, 5, ROSE)


def stall(p, colour, wood=OAK):
    p.shadow(52)
    p.stick("M27,84V40M101,84V40", wood, 3.5)
    p.courses(p.shape("M23,84H105V112H23Z", wood), wood, 7)
    p.box(19, 79, 90, 7, light(wood, 0.35))
    p.awning(14, 114, 20, 42, colour)


def trunk(p, top, width=9, colour=BARK):
    a, b = 64 - width, 64 + width
    p.shape(f"M{a},{top}C{a + 2},80 {a + 2},102 {a - 12},112Q{a},115 {a + 4},111Q64,118 {b - 3},111Q{b + 2},115 {b + 12},112C{b - 2},102 {b - 2},80 {b},{top}Z", colour)
    p.mark(f"M61,{top + 14}q-2,14 0,26M68,{top + 26}q2,12 0,22", HOLE, 1, 0.3)


def crown(p, colour, y=40):
    p.cloud(shade(colour, 0.14), 28, y + 8, 19, 100, y + 8, 19, 64, y + 8, 24)
    p.cloud(colour, 40, y - 8, 19, 64, y - 16, 20, 88, y - 8, 19, 52, y + 4, 15, 78, y + 4, 15)


def palm(p, x, foot, top, size):
    stem = f"M{x},{foot}Q{x - 9},{(foot + top) // 2} {x + 3},{top}"
    p.stick(stem, OAK, 8 * size)
    p.mark(stem, BARK, 8 * size, 0.45, dash="1.5 7", cap="butt")
    for turn in (-122, 122, -84, 84, -40, 40, 0):
        p.leaf(x + 3, top, turn, round((30 if turn == 0 else 42) * size), LEAF if abs(turn) < 100 else FIR, 0.27)
    for dx in (-2, 8):
        p.ball(x + dx, top + 5, 5 * size, BARK)


def pumpkin(p, x, y, r, colour=PUMPKIN):
    p.stick(f"M{x},{n(y - r * 0.7)}q0,-5 3,-7", MOSS, 2.4)
    for dx, w in ((-0.42, 0.62), (0.42, 0.62), (0, 0.46)):
        p.oval(x + dx * r, y, r * w, r * 0.82, colour)


def pot(p, x, foot, r, colour=CLAY):
    with p.at(x, foot, r / 20):
        body = p.shape("M-9,-42C-8,-34 -21,-32 -21,-19C-21,-8 -14,-3 -10,0H10C14,-3 21,-8 21,-19C21,-32 8,-34 9,-42Z", colour)
        with p.inside(body):
            p.mark("M-24,-18" + "l4,-5l4,5" * 6, PAPER, 2, 0.9)
        p.oval(0, -42, 12, 4, light(colour, 0.3))
        p.d.ellipse(0, -42, 8, 2.2, HOLE)


def crystal(p, x, foot, h, turn, colour):
    w = h * 0.19
    with p.at(x, foot, 1, turn):
        p.poly(colour, -w * 0.7, 0, -w, -h * 0.75, 0, -h, w, -h * 0.75, w * 0.7, 0, r=1)
        p.d.path("M" + points([(0, 0), (0, -h + 2), (1 - w, -h * 0.74), (1 - w * 0.7, 0)]) + "Z", "#ffffff", opacity=0.35)


def sparkle(p, x, y, r):
    p.d.path(rounded(star(x, y, r, r * 0.3, 4), 0.5), "#fffdf0")


def gift(p, x, y, w, h, colour, ribbon=LAMP):
    p.box(x, y, w, h, colour)
    p.box(x - 2, y - 2, w + 4, 8, light(colour, 0.15))
    p.d.rect(x + w / 2 - 3, y - 2, 6, h + 2, 0, ribbon)
    for turn in (-62, 62):
        p.leaf(x + w / 2, y - 3, turn, 13, ribbon, 0.5)


def ladder(p, x, top, foot):
    p.stick("".join(f"M{x},{y}h12" for y in range(top + 6, foot - 2, 8)), PINE, 1.6)
    p.stick(f"M{x},{top}V{foot}M{x + 12},{top}V{foot}", PINE, 2)


# The orchard -----------------------------------------------------------------------------------------------------

MODELS["WumpleHouse"] = lambda p: cottage(p, CORAL)
MODELS["WumpleHouseBlueDecor"] = lambda p: cottage(p, "#5f9be6")
MODELS["WumpleHousePinkDecor"] = lambda p: cottage(p, ROSE)


@decor
def flower_bed(p):
    p.shadow(56)
    p.courses(p.drum(64, 88, 100, 48, OAK, "#7a4f32"), OAK, 30, 12)
    for x, y, colour in ((46, 46, LILAC), (80, 40, CORAL), (28, 62, ROSE), (100, 60, SKY), (62, 64, PAPER)):
        p.stick(f"M{x},{y}Q{x + 3},80 {n(x * 0.8 + 13)},92", MOSS, 2)
        p.tuft(x * 0.8 + 13, 94, 14)
        p.flower(x, y, 13, colour)


@decor
def garden_bench(p):
    p.shadow(56)
    p.stick("M24,104V46M104,104V46", IRON, 4)
    for y in (46, 60):
        p.box(16, y, 96, 11, OAK, 5)
    p.stick("M20,92V112M108,92V112", IRON, 4)
    p.poly(PINE, 20, 78, 108, 78, 116, 92, 12, 92)
    p.box(12, 91, 104, 6, OAK)
    p.stick("M22,70Q8,70 12,88M106,70Q120,70 116,88", IRON, 3)
    p.box(70, 64, 28, 21, ROSE, 8)
    p.flower(84, 74, 5, PAPER)


@decor
def stone_well(p):
    p.shadow()
    p.courses(p.drum(64, 82, 104, 34, STONE), STONE, 9, 14)
    p.d.ellipse(64, 82, 26, 7.5, "#39648f")
    p.stick("M34,82V36M94,82V36M34,52H104v10h7", OAK, 4)
    p.mark("M64,54V66", PINE, 1.6, 1)
    p.drum(64, 67, 76, 7, OAK, WATER)
    p.courses(p.poly(CORAL, 38, 14, 90, 14, 110, 43, 18, 43, r=4), CORAL, 9, 13)
    p.tuft(29, 112)


@decor
def berry_cart(p):
    p.shadow(54)
    p.stick("M92,82L122,68M94,88V110", OAK, 3.5)
    for x, y in ((46, 36), (64, 34), (34, 48), (54, 46), (76, 46), (22, 60), (42, 58), (64, 58), (86, 58)):
        p.ball(x, y, 11, BERRY)
    p.tuft(64, 26, 8)
    p.courses(p.poly(OAK, 8, 62, 102, 62, 96, 94, 14, 94), OAK, 10)
    p.wheel(46, 95, 18, PINE)


@decor
def lantern_post(p):
    p.shadow(34)
    p.stick("M50,110C46,80 54,50 50,24C48,6 82,4 84,24", BARK, 6)
    p.glow(84, 46, 36, LAMP)
    p.oval(84, 47, 14, 16, LAMP)
    p.mark("M84,32V62M78,34Q70,47 78,60M90,34Q98,47 90,60", CLAY, 1, 0.6)
    p.poly(IRON, 72, 35, 84, 24, 96, 35)
    p.box(77, 60, 14, 5, IRON)
    p.leaf(49, 66, -55, 18)
    p.leaf(51, 82, 55, 16)
    p.rock(42, 114, 12)
    p.tuft(62, 114)


@decor
def beehive(p):
    p.shadow(42)
    p.stick("M42,96L38,112M86,96L90,112", OAK, 5)
    p.box(26, 90, 76, 8, OAK, 4)
    for y, w in ((76, 66), (62, 66), (48, 58), (35, 44), (25, 24)):
        p.box(64 - w / 2, y, w, 16, STRAW, 8)
    p.door(64, 91, 15, 15, HOLE)
    for x, y in ((20, 46), (106, 34), (112, 70)):
        p.oval(x - 1, y - 6, 3, 4.5, SNOW)
        p.oval(x, y, 6.5, 4.5, GOLD)
        p.mark(f"M{x - 1},{y - 3}v6M{x + 3},{y - 3}v6", HOLE, 1.5, 1)


@decor
def windmill(p):
    p.shadow(44)
    p.courses(p.shape("M46,44L35,110Q64,119 93,110L82,44Z", PAPER), SAND, 9, 14)
    p.shape("M40,48Q46,22 64,18Q82,22 88,48Q64,54 40,48Z", CORAL)
    p.door(64, 114, 17, 24)
    for turn in (40, 130, 220, 310):
        with p.at(64, 46, 1, turn):
            p.courses(p.shape("M0,-48H14V-12H0Z", SAIL), OAK, 7, 14)
            p.stick("M0,0V-49", OAK, 2.4)
    p.ball(64, 46, 5, GOLD)
    p.tuft(33, 113)
    p.flower(95, 110, 5, SKY)


# The playing field -----------------------------------------------------------------------------------------------


@decor
def trampoline(p):
    p.shadow(56)
    p.stick("M18,86V106M110,86V106M46,96V114M82,96V114", STEEL, 3.5)
    p.oval(64, 84, 54, 21, NAVY)
    p.oval(64, 80, 54, 21, SKY)
    p.d.ellipse(64, 80, 44, 15, "none", stroke=PAPER, width_=4, dash="1.5 4")
    p.oval(64, 80, 40, 12.5, "#56506b")
    p.leaf(64, 87, 0, 14, LIME, 0.6)
    p.mark("M52,58l-3,5M64,60v6M76,58l3,5", PAPER, 1.6, 0.9)
    p.ball(64, 42, 12, CORAL)


@decor
def pumpkin_weights(p):
    p.shadow(58)
    p.box(10, 100, 108, 13, TEAL, 6)
    p.stick("M52,104V78M76,104V78", OAK, 4)
    p.stick("M6,74H122", STEEL, 4)
    for x in (28, 100):
        pumpkin(p, x, 74, 21, PUMPKIN)


@decor
def balance_log(p):
    p.shadow(58)
    for x in (30, 98):
        p.drum(x, 90, 108, 12, BARK, PINE)
    p.box(8, 70, 108, 21, OAK, 10)
    p.mark("M22,77h26M58,84h30M70,76h22", BARK)
    p.oval(112, 80.5, 7, 10.5, PINE)
    p.mark(oval_path(112, 80.5, 3, 5), BARK)
    p.flag(20, 70, 30)
    p.leaf(84, 71, 30, 15)
    p.tuft(64, 113)


@decor
def climbing_tree(p):
    p.shadow()
    trunk(p, 48, 11, OAK)
    for x, y, colour in ((59, 100, CORAL), (69, 91, SKY), (60, 81, LAMP), (68, 72, PLUM)):
        p.ball(x, y, 3, colour)
    ladder(p, 92, 56, 106)
    p.stick("M28,60V88", PINE, 1.4)
    p.stick(circle_path(28, 95, 7), CORAL, 3)
    crown(p, LEAF)


@decor
def juice_stand(p):
    stall(p, PUMPKIN)
    for x, colour in ((38, CORAL), (54, LIME), (70, PLUM)):
        p.stick(f"M{x + 1},66l3,-9", PAPER, 1)
        p.poly(colour, x - 6, 64, x + 6, 64, x + 4.5, 79, x - 4.5, 79, r=1)
    p.ball(89, 71, 8, PUMPKIN)
    p.oval(64, 99, 9, 9, PUMPKIN)
    p.mark("M64,92v14M57,99h14M59,94l10,10M69,94l-10,10", PAPER, 1.2, 0.9)


@decor
def punching_sack(p):
    p.shadow(44)
    p.box(16, 105, 52, 8, BARK, 3)
    p.stick("M34,106V14H90M34,36L56,14", OAK, 6)
    p.stick("M80,16V32", PINE, 1.6)
    p.shape("M72,30L76,38C58,46 58,74 62,88Q80,100 98,88C102,74 102,46 84,38L88,30Z", SAND)
    p.stick("M75,38h10", CORAL, 2.4)
    for r, colour in ((12, CORAL), (8, PAPER), (4, CORAL)):
        p.d.circle(80, 68, r, colour)


@decor
def winners_podium(p):
    p.shadow(60)
    for x, top, colour, pips in ((10, 82, SKY, (22, 34)), (82, 90, CLAY, (91, 100, 109)), (46, 66, GOLD, (64,))):
        p.box(x, top, 36, 113 - top, colour)
        p.box(x - 1, top - 4, 38, 7, PAPER)
        for at in pips:
            p.d.circle(at, top / 2 + 58, 6.5 - len(pips), PAPER)
    p.stick("M14,78V26M114,86V26", PINE, 2)
    p.mark("M14,28Q64,50 114,28", BARK, 1.2, 1)
    for x, y, colour in ((26, 33, CORAL), (45, 38, LAMP), (64, 40, TEAL), (83, 38, ROSE), (102, 33, SKY)):
        p.poly(colour, x - 6, y, x + 6, y, x, y + 12, r=1)


@decor
def swimming_pond(p):
    p.pool(64, 94, 60, STONE)
    p.stick("M16,88V64M28,84V64", OAK, 3)
    p.box(8, 60, 48, 5, PINE)
    p.stick(oval_path(80, 92, 12, 5), CORAL, 6)
    p.mark(oval_path(80, 92, 12, 5), PAPER, 6, 1, dash="6 8", cap="butt")
    for x, top in ((104, 52), (111, 58)):
        p.stick(f"M108,82L{x},{top}", MOSS, 1.4)
        p.box(x - 2.5, top - 6, 5, 13, BARK, 2.5)
    p.tuft(108, 84, 13)


# Winter ----------------------------------------------------------------------------------------------------------


def drift(p, rx=46):
    p.shadow(rx + 8, 112)
    p.oval(64, 108, rx, rx * 0.2, SNOW)


SEED = "M64,30C86,30 96,50 100,72C106,102 98,110 64,110C30,110 22,102 28,72C32,50 42,30 64,30Z"


@decor
def snow_wumple(p):
    drift(p)
    p.stick("M64,34V12M64,24L55,15M64,20L72,12M30,80L12,66M98,80L116,64", BARK, 2.6)
    p.shape(SEED, SNOW)
    p.face(64, 68, 1.6)
    p.shape("M26,84Q64,98 102,84V93Q64,107 26,93Z", CORAL)
    p.poly(CORAL, 40, 94, 52, 96, 49, 113, 38, 111)


@decor
def sledge(p):
    drift(p, 54)
    p.stick("M32,88V104M80,88V104M22,84L16,56", OAK, 4)
    p.stick("M12,106H96C122,106 122,76 104,78", CORAL, 4.5)
    gift(p, 32, 56, 28, 26, TEAL)
    p.box(66, 66, 26, 16, ROSE, 8)
    p.box(16, 81, 88, 9, PINE, 4)


@decor
def igloo(p):
    drift(p, 56)
    p.flag(64, 42, 26)
    p.courses(p.shape("M14,102C12,20 116,20 114,102Q64,118 14,102Z", SNOW), SKY, 13, 20)
    p.door(50, 114, 46, 42, HOLE)
    p.stick("M30,113V94C30,68 70,68 70,94V113", SNOW, 8)
    p.glow(50, 104, 18)
    p.window(90, 80, 8, ICE)


@decor
def cocoa_stand(p):
    stall(p, WINE, BARK)
    p.cloud(SNOW, 30, 20, 7, 44, 18, 8, 60, 19, 7, 76, 18, 8, 90, 19, 7, 99, 21, 6)
    for x, colour in ((42, PAPER), (64, TEAL), (86, CORAL)):
        p.stick(f"M{x + 6},69q7,3 0,7", colour, 1.5)
        p.drum(x, 67, 77, 6.5, colour, BARK)
        p.mark(f"M{x},62q-3,-3 0,-6t0,-5", "#ffffff", 1.5, 0.8)
    p.mark("M28,91q12,12 24,0q12,12 24,0q12,12 24,0", FIR, 4, 1)


@decor
def frosty_fir(p):
    drift(p, 38)
    p.box(58, 92, 12, 18, BARK)
    for top, foot, w in ((50, 96, 44), (28, 70, 34), (8, 44, 23)):
        tier = p.shape(f"M64,{top}L{64 + w},{foot}Q64,{foot + 12} {64 - w},{foot}Z", FIR)
        with p.inside(tier):
            p.mark(f"M{64 - w},{foot}Q64,{foot + 12} {64 + w},{foot}", SNOW, 11, 1)
    for x, y, colour in ((68, 32, CORAL), (52, 60, GOLD), (76, 61, ROSE), (44, 87, CORAL), (68, 88, SKY), (87, 86, GOLD)):
        p.ball(x, y, 3.4, colour)


@decor
def campfire(p):
    drift(p, 52)
    p.glow(64, 76, 54, PUMPKIN)
    p.stick("M36,106L88,90M92,106L40,90", BARK, 9)
    p.shape("M64,26C70,46 80,48 80,60L86,52C100,76 88,98 64,98C38,98 30,76 44,56L49,64C50,48 62,44 64,26Z", PUMPKIN)
    p.d.path("M64,60C72,72 80,78 76,88Q64,102 52,88C48,78 60,72 64,60Z", LAMP)
    for x, y in ((24, 108), (104, 108), (42, 115), (86, 115), (64, 118)):
        p.rock(x, y, 10, SLATE)


@decor
def ice_sculpture(p):
    drift(p)
    p.box(36, 88, 56, 22, ICE, 3)
    p.shape("M24,54Q40,66 60,64C76,62 70,48 68,36C66,16 94,14 94,30L104,36L88,37Q82,36 84,44C96,70 88,88 62,88C38,88 28,76 24,54Z", ICE)
    for turn in (-78, -54, -30):
        p.leaf(64, 76, turn, 42, "#dcf3fd", 0.2)
    p.dots(NAVY, 1.5, 86, 28)
    for x, y, r in ((44, 98, 6), (100, 60, 7), (50, 24, 5)):
        sparkle(p, x, y, r)


@decor
def skating_rink(p):
    p.pool(64, 94, 60, SNOW, ICE)
    p.mark("M34,98C20,84 60,84 64,94S104,104 96,90S68,88 58,100", "#ffffff", 1.2, 0.9)
    p.stick("M14,86V42M114,86V42M64,72V34", OAK, 2.6)
    p.mark("M14,44Q40,60 64,36Q88,60 114,44", BARK, 1, 1)
    for x, y, colour in ((26, 53, CORAL), (42, 54, LAMP), (55, 47, TEAL), (73, 47, ROSE), (86, 54, LAMP), (102, 53, SKY)):
        p.glow(x, y, 9)
        p.ball(x, y, 3, colour)


# The beach -------------------------------------------------------------------------------------------------------


@decor
def sand_castle(p):
    p.shadow(56)
    p.flag(64, 36, 24, TEAL)
    for x, top, w in ((64, 38, 15), (30, 62, 14), (98, 62, 14), (64, 80, 22)):
        edge = "".join(f"H{n(x - w + 2 * w * (i + 1) / 5)}V{top - 6 * (i % 2)}" for i in range(5))
        p.courses(p.shape(f"M{x - w - 2},112L{x - w},{top - 6}{edge}L{x + w + 2},112Z", SAND), SAND, 12)
    p.door(64, 112, 16, 20, HOLE)
    p.door(64, 62, 7, 11, HOLE)
    p.shape(rounded(star(98, 92, 9, 4, 5), 2), CORAL)


@decor
def parasol(p):
    p.shadow(56)
    p.stripes(p.poly(TEAL, 30, 96, 106, 96, 118, 116, 18, 116), PAPER, 3)
    with p.at(54, 106, 1, 7):
        p.stick("M0,0V-96", PINE, 2.6)
        p.stripes(p.shape("M-52,-58C-44,-102 44,-102 52,-58Q39,-66 31,-56Q20,-65 10,-55Q0,-64 -10,-55Q-20,-65 -31,-56Q-39,-66 -52,-58Z", CORAL), PAPER, 2, (0, -96))
    p.ball(94, 98, 10, LAMP)


@decor
def rowboat(p):
    p.shadow(58)
    p.stick("M62,80V14", OAK, 3)
    p.stripes(p.shape("M66,16Q98,38 102,68H66Z", PAPER), SKY, 1)
    p.shape("M58,26L32,68H58Z", PAPER)
    hull = p.shape("M6,72Q64,88 122,70C116,98 102,110 86,111H36C20,106 10,94 6,72Z", SKY)
    p.courses(hull, SKY, 10)
    p.stick("M6,72Q64,88 122,70", PAPER, 3.5)
    p.stick("M52,76L82,108", PINE, 2.4)
    p.leaf(78, 104, 137, 17, PINE)


@decor
def beach_hut(p):
    p.shadow(54)
    p.stick("M32,100V113M96,100V113", OAK, 5)
    p.stripes(p.poly(TEAL, 28, 48, 64, 22, 100, 48, 100, 100, 28, 100), PAPER, 4)
    p.stick("M18,54L64,18L110,54", CORAL, 7)
    p.door(58, 99, 24, 38, LAMP)
    p.window(64, 44, 6, PAPER, SKY)
    p.box(20, 98, 88, 6, PINE)
    p.box(44, 108, 28, 5, PINE)
    p.stick(circle_path(87, 74, 6.5), CORAL, 4)


@decor
def palm_tree(p):
    p.shadow(40)
    p.oval(64, 110, 28, 6, SAND)
    palm(p, 62, 109, 38, 1.15)


@decor
def giant_shell(p):
    p.shadow(54)
    top = p.shape("M44,96L14,60Q12,42 28,40Q32,22 50,26Q64,12 78,26Q96,22 100,40Q116,42 114,60L84,96Z", ROSE)
    with p.inside(top):
        p.mark("M60,100L28,40M62,100L50,26M66,100L78,26M68,100L100,40", WINE, 1.4, 0.35)
    p.shape("M16,94C24,120 104,120 112,94Z", ROSE)
    p.oval(64, 94, 48, 11, "#ffe1e4")
    p.glow(64, 80, 30, "#ffffff")
    p.ball(64, 82, 15, SNOW)


@decor
def surf_rack(p):
    p.shadow(54)
    p.stick("M14,110V62M114,110V62M10,68H118", OAK, 4)
    for x, turn, colour, h in ((38, -8, LAMP, 88), (90, 8, TEAL, 88), (64, 0, CORAL, 102)):
        with p.at(x, 113, 1, turn):
            p.shape(f"M-7,0C-17,-36 -15,{16 - h} 0,{-h}C15,{16 - h} 17,-36 7,0Z", colour)
            p.mark(f"M0,-2V{6 - h}", PAPER, 3, 0.9)
            p.flower(0, -h * 0.6, 6, PAPER, colour)


@decor
def lighthouse(p):
    p.shadow(50)
    p.glow(64, 28, 28)
    tower = p.shape("M51,40L42,108H86L77,40Z", PAPER)
    with p.inside(tower):
        p.mark("M36,58Q64,62 92,52M36,86Q64,90 92,80", CORAL, 13, 1)
    p.box(54, 20, 20, 18, LAMP)
    p.mark("M61,21v16M67,21v16", IRON)
    p.poly(NAVY, 48, 22, 64, 6, 80, 22)
    p.box(45, 36, 38, 6, NAVY)
    p.door(64, 108, 12, 16)
    for x, y, r in ((36, 113, 15), (92, 113, 14), (50, 117, 8), (106, 115, 8)):
        p.rock(x, y, r, SLATE)


# The jungle ------------------------------------------------------------------------------------------------------


@decor
def bongo_drums(p):
    p.shadow(54)
    for x, top, r, colour in ((44, 42, 26, CLAY), (90, 68, 21, TEAL)):
        p.shape(f"M{x - r},{top}Q{x - r - 3},{top + 26} {x - r + 9},110Q{x},118 {x + r - 9},110Q{x + r + 3},{top + 26} {x + r},{top}Z", colour)
        p.mark(f"M{x - r + 2},{top + 8}" + f"l{n((r - 2) / 3)},18l{n((r - 2) / 3)},-18" * 3, LAMP, 1.8, 1)
        p.oval(x, top, r + 1, r * 0.36, PAPER)
    p.tuft(18, 114, 16, FIR)


@decor
def hammock(p):
    p.shadow(58)
    p.stick("M20,110L16,44M108,110L112,44", OAK, 6)
    for x in (18, 110):
        for turn in (-60, 60, -20, 20):
            p.leaf(x, 44, turn, 18, LEAF if abs(turn) < 30 else FIR)
    p.stripes(p.shape("M18,58Q64,96 110,58C96,112 32,112 18,58Z", PUMPKIN), LAMP, 4)
    p.box(30, 66, 22, 12, TEAL, 6)


@decor
def giant_flower(p):
    p.shadow(46)
    p.stick("M64,110Q54,80 64,50", MOSS, 6)
    for turn in (-68, 68, -34, 38):
        p.leaf(63, 112, turn, 46 if abs(turn) > 50 else 34, FIR if abs(turn) > 50 else LEAF)
    for turn in range(0, 360, 60):
        p.leaf(64, 42, turn, 37, PETAL, 0.52)
    p.ball(64, 42, 11, LAMP)
    p.dots(CLAY, 1.2, 62, 44, 68, 40, 68, 47)


@decor
def tree_house(p):
    p.shadow(52)
    trunk(p, 60, 12)
    crown(p, FIR, 38)
    p.courses(p.shape("M40,46H88V76H40Z", PINE), PINE, 6)
    p.courses(p.poly(STRAW, 30, 50, 64, 22, 98, 50, r=4), STRAW, 30, 6)
    p.door(74, 76, 14, 21, HOLE)
    p.window(52, 62, 6)
    p.box(28, 75, 76, 6, OAK)
    ladder(p, 86, 80, 114)
    p.stick("M18,60q-4,14 2,30", LEAF, 1.6)
    p.flower(20, 92, 5, CORAL)


@decor
def mossy_idol(p):
    p.shadow()
    p.box(22, 100, 84, 14, SLATE, 4)
    with p.at(6.4, 3, 0.9):
        p.leaf(64, 32, 20, 26, STONE)
        head = p.shape(SEED, IDOL)
        with p.inside(head):
            p.cloud(MOSS, 44, 36, 14, 62, 32, 11, 98, 104, 14)
        p.mark("M40,72q8,7 16,0M72,72q8,7 16,0M58,86q6,5 12,0M84,44l-4,8l5,5", IRON, 2.6, 0.9)
    p.tuft(22, 114, 17, FIR)
    p.flower(102, 106, 7, CORAL)


@decor
def fruit_crate(p):
    p.shadow(52)
    p.tuft(84, 40, 17, FIR)
    with p.inside(p.oval(84, 58, 15, 20, GOLD)):
        p.mark("M66,46l30,28M74,38l28,26M64,58l22,22M102,46l-30,28M94,38l-28,26", CLAY, 1)
    p.ball(56, 54, 12, LIME)
    for x, colour in ((34, CORAL), (54, PLUM), (72, PUMPKIN)):
        p.ball(x, 68, 11, colour)
    p.courses(p.shape("M20,72H108V112H20Z", PINE), PINE, 13)
    p.stick("M23,74V110M105,74V110M25,108L103,76", OAK, 5)


@decor
def rope_bridge(p):
    p.pool(64, 104, 44, MOSS)
    for x in (18, 110):
        p.rock(x, 112, 16, SLATE)
        p.stick(f"M{x},96V46", BARK, 5)
    p.stick("M18,52Q64,78 110,52M36,61V88M55,65V92M73,65V92M92,61V88", STRAW, 1.4)
    for i in range(9):
        p.box(19 + i * 10, 88 - (i - 4) ** 2 * 0.45, 9, 8, OAK)
    p.tuft(18, 46, 10)
    p.flower(110, 44, 6, ROSE)


@decor
def waterfall(p):
    p.poly(SLATE, 16, 96, 22, 46, 40, 20, 88, 18, 106, 44, 112, 96, r=12)
    p.mark("M24,60h16l4,10M88,50h14M90,72l12,4", IRON)
    p.cloud(LEAF, 34, 26, 12, 48, 17, 10, 82, 17, 10, 96, 28, 12)
    p.pool(64, 100, 56, MOSS)
    p.shape("M52,24Q64,19 76,24L82,96H46Z", WATER)
    p.mark("M57,30l-2,26M66,40v40M73,28l2,30M54,68l-1,18", "#ffffff", 1.6, 0.75)
    p.cloud(SNOW, 47, 95, 6, 58, 96, 7, 70, 96, 7, 81, 95, 6)
    p.flower(20, 88, 7, CORAL)


# The theatre -----------------------------------------------------------------------------------------------------


@decor
def ticket_booth(p):
    p.shadow(44)
    p.box(34, 42, 60, 70, WINE)
    p.door(64, 84, 38, 34, HOLE)
    p.glow(64, 72, 18)
    p.box(30, 82, 68, 6, GOLD)
    p.flag(64, 20, 14, GOLD)
    p.stripes(p.shape("M24,44Q54,32 64,18Q74,32 104,44Q64,54 24,44Z", CORAL), PAPER, 3, (64, 14))
    p.box(50, 94, 28, 13, PAPER)
    p.mark("M70,95v11", WINE, 1, 1, dash="1.5 2")


@decor
def spotlight(p):
    p.shadow(40)
    p.stick("M52,78L30,112M52,78L76,112M52,60V114", IRON, 3.5)
    with p.at(54, 56, 1, -28):
        p.d.path("M20,-16L66,-24V24L20,16Z", p.d.linear(20, 0, 66, 0, (0, LAMP, 0.9), (1, LAMP, 0)))
        p.poly(PLUM, -28, -13, 20, -20, 20, 20, -28, 13, r=7)
        p.oval(20, 0, 8, 20, GOLD)
        p.oval(21, 0, 5, 15, "#fffbe0")
        p.ball(-2, 2, 4.5, GOLD)


@decor
def costume_trunk(p):
    p.shadow(54)
    p.box(22, 30, 84, 46, WINE, 14)
    p.box(29, 37, 70, 38, "#6e2440", 9)
    for turn, colour in ((-30, TEAL), (-8, LAMP)):
        p.leaf(46, 74, turn, 44, colour, 0.24)
    p.poly(GOLD, 62, 76, 59, 52, 69, 61, 77, 48, 85, 61, 95, 52, 92, 76, r=1)
    p.box(18, 72, 92, 41, WINE, 5)
    p.stick("M30,74V111M98,74V111", GOLD, 4)
    p.shape("M38,70H56Q60,86 54,100L47,94L40,101Q44,84 38,70Z", LILAC)
    p.box(62, 78, 12, 13, GOLD, 3)


@decor
def puppet_stage(p):
    p.shadow(56)
    p.box(18, 28, 92, 84, NAVY, 3)
    p.d.rect(25, 34, 78, 50, 0, "#2f2850")
    p.glow(64, 70, 30)
    for x, colour in ((53, LIME), (75, PUMPKIN)):
        p.mark(f"M{x},34V62", PAPER, 0.7, 0.8)
        p.oval(x, 70, 8, 10, colour)
        p.face(x, 70, 0.45)
    p.shape("M24,32H52Q46,58 32,66L36,84H24Z", CORAL)
    p.shape("M104,32H76Q82,58 96,66L92,84H104Z", CORAL)
    p.box(13, 82, 102, 7, GOLD)
    p.shape("M13,36V26Q44,26 64,10Q84,26 115,26V36Z", GOLD)
    p.flower(64, 25, 6, CORAL)
    p.mark("M24,94" + "q10,14 20,0" * 4, GOLD, 2, 1)


@decor
def velvet_seats(p):
    p.shadow(58)
    p.stick("M14,92V112M64,92V112M114,92V112", BARK, 4)
    for x in (39, 89):
        p.box(x - 23, 38, 46, 54, GOLD, 18)
        p.box(x - 19, 42, 38, 48, WINE, 15)
        p.dots(GOLD, 1.4, x - 7, 57, x + 7, 57, x, 69)
        p.box(x - 22, 84, 44, 16, VELVET, 7)
    for x in (14, 64, 114):
        p.box(x - 4.5, 74, 9, 26, GOLD, 4.5)


@decor
def harp(p):
    p.shadow(42)
    p.mark("M46,22V100M55,24V94M64,32V84M73,38V72M82,38V60", PAPER, 1.4, 1)
    p.stick("M46,106L98,36", OAK, 9)
    p.stick("M34,106V20C60,6 66,50 98,32", GOLD, 6)
    p.ball(34, 17, 7, GOLD)
    p.box(22, 104, 52, 10, WINE, 4)
    p.stick("M100,82V66l12,-3V78", PLUM, 1.6)
    for x, y in ((97, 83), (109, 79)):
        p.oval(x, y, 3.6, 3, PLUM)


@decor
def popcorn_cart(p):
    p.shadow(50)
    p.stick("M96,80L118,72M90,98V112", GOLD, 3)
    p.box(32, 34, 62, 42, ICE)
    p.cloud(POPCORN, 42, 68, 8, 52, 60, 8, 64, 57, 9, 76, 62, 8, 85, 68, 7, 62, 70, 8)
    p.stripes(p.shape("M28,74H98V101H28Z", CORAL), PAPER, 3)
    p.ball(63, 15, 4, GOLD)
    p.awning(22, 104, 19, 34, CORAL)
    p.wheel(46, 99, 14, GOLD)


@decor
def carousel(p):
    p.shadow(60)
    p.drum(64, 98, 104, 52, PLUM, PAPER)
    p.box(56, 48, 16, 50, TEAL)
    for x, y, colour in ((26, 80, ROSE), (102, 76, SKY), (64, 90, LIME)):
        p.stick(f"M{x},50V{104 if x == 64 else 98}", GOLD, 1.6)
        p.shape(f"M{x - 13},{y + 6}H{x + 9}Q{x + 15},{y + 4} {x + 14},{y - 10}Q{x + 8},{y - 12} {x + 7},{y}Z", PAPER)
        p.ball(x - 2, y - 2, 8, colour)
    p.flag(64, 20, 14, GOLD)
    p.stripes(p.shape("M8,48Q48,36 64,18Q80,36 120,48Q64,64 8,48Z", PLUM), PAPER, 3, (64, 12))
    p.stick("M8,48Q64,64 120,48", GOLD, 4)
    p.dots("#fffdf0", 1.5, 22, 52, 43, 55, 64, 56, 85, 55, 106, 52)


# The desert ------------------------------------------------------------------------------------------------------


@decor
def cactus(p):
    p.shadow(40)
    p.stick("M60,82H42Q32,82 32,70V52M68,68H86Q96,68 96,56V38", "#5fae6a", 13)
    p.box(51, 20, 26, 92, "#6cbb74", 13)
    p.mark("M59,32V106M69,32V106M32,54V70M96,40V56", PAPER, 1.3, 0.8, dash="1 6")
    p.flower(68, 19, 9, ROSE)
    p.rock(44, 115, 11, CLAY)
    p.rock(84, 115, 8, SAND)


@decor
def clay_pots(p):
    p.shadow(56)
    p.tuft(58, 36, 20, MOSS)
    pot(p, 58, 106, 33, CLAY)
    pot(p, 98, 113, 19, TEAL)
    pot(p, 26, 115, 15, GOLD)


@decor
def nomad_tent(p):
    p.shadow(60)
    p.flag(64, 26, 18, TEAL)
    p.mark("M20,66L6,110M108,66L122,110", BARK, 1.2, 1)
    p.shape("M22,64L16,110Q64,118 112,110L106,64Z", PAPER)
    p.shape("M64,66Q58,98 42,113H86Q70,98 64,66Z", HOLE)
    p.glow(64, 102, 16)
    p.stripes(p.shape("M14,66Q50,50 64,24Q78,50 114,66Q64,80 14,66Z", WINE), GOLD, 3, (64, 20))
    p.mark("M21,100l5,-6l5,6l5,-6l5,6M87,100l5,-6l5,6l5,-6l5,6", TEAL, 2, 1)
    p.poly(TEAL, 46, 112, 82, 112, 88, 121, 40, 121)


@decor
def spice_stall(p):
    stall(p, TEAL, CLAY)
    for x, colour in ((40, CORAL), (64, GOLD), (88, MOSS)):
        p.poly(colour, x - 10, 72, x, 54, x + 10, 72, r=4)
        p.shape(f"M{x - 11},71H{x + 11}Q{x + 9},80 {x},80Q{x - 9},80 {x - 11},71Z", PAPER)
    p.poly(WINE, 46, 86, 82, 86, 82, 100, 64, 109, 46, 100)
    p.poly(GOLD, 64, 90, 70, 96, 64, 102, 58, 96, r=1)


@decor
def oasis(p):
    p.pool(64, 98, 58, SAND, TEAL)
    palm(p, 92, 84, 42, 0.7)
    palm(p, 36, 86, 32, 0.8)
    p.tuft(14, 102, 13)
    p.rock(108, 110, 9, CLAY)
    p.flower(72, 98, 6, ROSE)


@decor
def sundial(p):
    p.shadow(46)
    p.drum(64, 102, 107, 28, CLAY)
    p.box(52, 68, 24, 35, SAND, 5)
    p.drum(64, 60, 66, 46, SAND, PAPER)
    p.d.ellipse(64, 60, 38, 11.5, "none", stroke=CLAY, width_=4, dash="2 11")
    p.d.path("M52,62L96,67L76,58Z", HOLE, opacity=0.25)
    p.poly(GOLD, 48, 62, 78, 24, 78, 60, r=1)


@decor
def sandstone_arch(p):
    p.shadow(60)
    arch = p.shape("M12,112L18,64C20,10 106,8 110,62L116,112H86L84,70C82,40 46,42 44,70L42,112Z", "#e8a565")
    with p.inside(arch):
        p.mark("M8,44Q60,34 120,42M8,72Q60,64 120,74M8,96Q60,90 120,98", "#c8703f", 6, 0.55)
    p.mark("M64,48V60", BARK, 1, 1)
    p.glow(64, 66, 16)
    p.oval(64, 66, 5, 7, LAMP)
    p.tuft(44, 114, 10, MOSS)
    p.rock(106, 116, 9, CLAY)


@decor
def dome_house(p):
    p.shadow(60)
    p.box(84, 70, 32, 41, SAND, 4)
    p.ball(54, 11, 3.5, GOLD)
    p.stripes(p.shape("M26,58C10,32 44,28 54,14C64,28 98,32 82,58Z", TEAL), light(TEAL, 0.4), 3, (54, 0))
    p.box(16, 56, 76, 57, PAPER, 4)
    p.box(13, 54, 82, 7, CLAY)
    p.door(54, 113, 24, 36, NAVY)
    for x, y in ((28, 88), (80, 88), (104, 94)):
        p.door(x, y, 8, 14, HOLE)
    pot(p, 20, 117, 8)


# The moon --------------------------------------------------------------------------------------------------------


@decor
def telescope(p):
    p.shadow(42)
    p.stick("M60,70L36,112M60,70L86,112M60,64V114", OAK, 3.5)
    with p.at(60, 56, 1, -30):
        p.box(-46, -5, 20, 10, GOLD)
        p.box(-30, -9, 40, 18, NAVY)
        p.box(6, -13, 40, 26, NAVY)
        p.box(42, -15, 8, 30, GOLD, 3)
        sparkle(p, 24, 0, 7)
    p.ball(60, 66, 5, GOLD)


@decor
def crystal_cluster(p):
    p.shadow(50)
    p.glow(64, 66, 58, LILAC)
    for x, h, turn, colour in ((48, 62, -26, WATER), (80, 68, 22, ROSE), (63, 94, -2, LILAC), (40, 34, -52, LILAC), (90, 36, 52, WATER)):
        crystal(p, x, 108, h, turn, colour)
    for x, r in ((44, 13), (84, 13), (64, 10)):
        p.rock(x, 116, r, SLATE)
    sparkle(p, 94, 26, 7)


@decor
def moon_rover(p):
    p.shadow(58)
    p.stick("M28,72L20,34", STEEL, 1.6)
    p.ball(20, 32, 4.5, CORAL)
    p.shape("M42,70C40,28 100,28 98,70Z", ICE)
    p.gleam(58, 50, 7)
    p.box(14, 66, 100, 28, PAPER, 12)
    p.mark("M20,79H96", PUMPKIN, 5, 1)
    p.ball(108, 78, 5, LAMP)
    for x in (30, 64, 98):
        p.oval(x, 99, 14, 14, IRON)
        p.ball(x, 99, 6, STEEL)


@decor
def greenhouse(p):
    p.shadow(60)
    dome = p.shape("M12,98C10,4 118,4 116,98Z", ICE)
    p.stick("M64,98V60", BARK, 4)
    p.cloud(LEAF, 54, 58, 11, 66, 50, 13, 77, 60, 10)
    p.dots(CORAL, 2.6, 56, 58, 68, 47, 76, 61)
    p.tuft(32, 96, 19)
    p.tuft(96, 96, 19, FIR)
    with p.inside(dome):
        p.mark("M64,26Q36,44 38,98M64,26Q92,44 90,98M14,66Q64,78 114,66", "#ffffff", 1.6, 0.8)
    p.gleam(38, 46, 9)
    p.shape("M9,94Q64,104 119,94V106Q64,120 9,106Z", STEEL)
    p.door(64, 114, 22, 28, PUMPKIN)


@decor
def rocket(p):
    p.shadow(50)
    p.drum(64, 104, 108, 38, SLATE)
    p.shape("M48,68Q26,82 30,104L52,90Z", MOSS)
    p.shape("M80,68Q102,82 98,104L76,90Z", MOSS)
    p.poly(IRON, 55, 90, 73, 90, 76, 101, 52, 101)
    hull = p.shape("M64,6C90,28 90,68 78,92H50C38,68 38,28 64,6Z", PAPER)
    with p.inside(hull):
        p.mark("M40,18Q64,28 88,18", PUMPKIN, 24, 1)
        p.mark("M40,80Q64,88 88,80", PUMPKIN, 5, 1)
    p.window(64, 54, 10, STEEL, SKY)


@decor
def signal_dish(p):
    p.shadow(42)
    p.poly(STEEL, 52, 66, 68, 66, 80, 106, 40, 106)
    p.box(30, 103, 60, 10, SLATE, 4)
    with p.at(62, 52, 1, 32):
        p.shape("M-44,-4C-36,34 36,34 44,-4Z", LILAC)
        p.oval(0, -4, 44, 13, SNOW)
        p.stick("M0,-2V-32", STEEL, 2.4)
        p.ball(0, -34, 5, CORAL)
        p.mark("M-9,-43q9,-7 18,0M-14,-49q14,-10 28,0", WATER, 2, 0.9)
    p.dots(LIME, 2, 54, 96, 62, 96)


@decor
def crater_pool(p):
    p.shape("M4,106Q18,98 22,82H106Q110,98 124,106Q64,130 4,106Z", SLATE)
    p.pool(64, 82, 44, "#b4b9cb", "#7ee8c8")
    p.glow(64, 66, 44, "#9dffdf")
    for x, y, r in ((48, 60, 6), (72, 46, 9), (56, 28, 4.5), (84, 68, 4)):
        p.ball(x, y, r, "#b6f5df")
    crystal(p, 108, 108, 26, 18, LILAC)
    p.d.ellipse(34, 108, 7, 3, IRON, opacity=0.5)


@decor
def orrery(p):
    p.shadow(46)
    p.drum(64, 100, 107, 28, NAVY)
    p.stick("M64,100V56", GOLD, 4)
    p.glow(64, 50, 36)
    for turn, rx in ((-18, 54), (24, 40)):
        with p.at(64, 52, 1, turn):
            p.stick(oval_path(0, 0, rx, rx * 0.36), GOLD, 1.4)
    p.ball(64, 48, 14, LAMP)
    for x, y, r, colour in ((16, 68, 8, TEAL), (110, 34, 7, CORAL), (94, 72, 6, LILAC), (32, 34, 5, SKY)):
        p.ball(x, y, r, colour)


# The forest ------------------------------------------------------------------------------------------------------


@decor
def stump_table(p):
    p.shadow(58)
    p.courses(p.drum(64, 70, 100, 31, BARK, PINE), BARK, 60, 9)
    p.mark(oval_path(64, 70, 22, 7), OAK)
    p.stick("M66,56q10,-1 0,10M48,62l-8,-8", TEAL, 2.2)
    p.ball(57, 60, 10, TEAL)
    p.ball(57, 49, 2.4, LAMP)
    p.drum(80, 66, 71, 4.5, PAPER, BARK)
    p.toadstool(20, 116, 16)
    p.toadstool(108, 116, 16, GOLD)


@decor
def birdhouse(p):
    p.shadow(32)
    p.stick("M64,110V70", BARK, 6)
    p.courses(p.poly(SKY, 42, 38, 64, 18, 86, 38, 82, 72, 46, 72), SKY, 9)
    p.stick("M34,42L64,14L94,42", CORAL, 6)
    p.oval(64, 48, 8, 8, HOLE)
    p.box(38, 70, 70, 5, OAK)
    p.poly(PUMPKIN, 106, 57, 114, 60, 106, 63, r=0.5)
    p.ball(98, 61, 9, LAMP)
    p.dots(HOLE, 1.4, 102, 59)
    p.tuft(64, 114, 16)


@decor
def firefly_jar(p):
    p.shadow(46)
    p.glow(64, 66, 60, "#e5ff8a")
    p.drum(64, 100, 107, 34, BARK, PINE)
    p.shape("M48,30V36Q36,42 36,56V90Q36,102 50,102H78Q92,102 92,90V56Q92,42 80,36V30Z", "#5aa596")
    for x, y in ((52, 56), (74, 50), (66, 70), (50, 86), (80, 84), (18, 50), (108, 38)):
        p.glow(x, y, 11, "#f4ff9a")
        p.dots("#fffde0", 2.6, x, y)
    p.mark("M42,58V84", "#ffffff", 3, 0.5)
    p.box(44, 21, 40, 11, OAK, 4)


@decor
def toadstool_house(p):
    p.shadow(56)
    p.box(86, 18, 10, 24, STONE)
    p.shape("M40,56C38,80 28,96 32,110Q64,120 96,110C100,96 90,80 88,56Z", PAPER)
    cap = p.shape("M8,58C12,-2 116,-2 120,58Q64,78 8,58Z", PLUM)
    with p.inside(cap):
        for x, y, r in ((32, 42, 9), (62, 26, 8), (92, 44, 10), (62, 56, 6)):
            p.d.ellipse(x, y, r, r * 0.75, "#f3e2ff")
    p.door(56, 114, 20, 30, TEAL)
    p.window(81, 88, 7)
    p.toadstool(108, 116, 10, PLUM)
    p.tuft(28, 114)


@decor
def acorn_swing(p):
    p.shadow(54)
    p.stick("M20,110C26,70 14,40 28,24Q64,10 108,24", BARK, 8)
    p.cloud(MOSS, 26, 22, 14, 44, 15, 11, 104, 22, 12, 90, 15, 9)
    p.stick("M54,20V82M94,24V82", STRAW, 1.4)
    p.courses(p.shape("M50,80C52,110 96,110 98,80Z", OAK), OAK, 6, 8)
    p.oval(74, 80, 24, 7, PINE)
    p.tuft(24, 114, 14)


@decor
def mushroom_ring(p):
    p.oval(64, 96, 58, 22, MOSS)
    p.glow(64, 86, 38, "#c9fff0")
    for x, y, r, colour in ((46, 82, 12, SKY), (80, 82, 15, CORAL), (20, 96, 15, GOLD), (108, 98, 13, LILAC), (42, 113, 13, CORAL), (82, 114, 11, SKY)):
        p.toadstool(x, y, r, colour)
    for x, y, r in ((62, 48, 6), (34, 52, 4), (98, 46, 4)):
        sparkle(p, x, y, r)


@decor
def log_cabin(p):
    p.shadow(60)
    p.cloud(SNOW, 94, 13, 5, 101, 8, 4)
    p.courses(p.shape("M84,22H98V56H84Z", STONE), STONE, 6, 8)
    p.courses(p.poly(PINE, 24, 64, 64, 26, 104, 64), PINE, 40, 8)
    for y in range(103, 55, -10):
        p.box(18, y, 92, 10, OAK, 5)
    p.stick("M12,66L64,22L116,66", MOSS, 9)
    p.door(50, 113, 22, 34, WINE)
    p.window(86, 88, 9, BARK)
    p.window(64, 50, 5, BARK)
    p.toadstool(112, 117, 8)


@decor
def elder_oak(p):
    p.shadow(58)
    trunk(p, 46, 20, OAK)
    p.mark("M50,82q5,5 10,0M68,82q5,5 10,0M59,94q5,4 10,0", HOLE, 2, 0.9)
    crown(p, "#e8a93c")
    for x, y in ((22, 74), (104, 78)):
        p.mark(f"M{x},64V{y}", BARK, 1, 1)
        p.glow(x, y + 4, 13)
        p.oval(x, y + 4, 4, 5.5, LAMP)
    p.toadstool(28, 116, 8)


# Prizes ----------------------------------------------------------------------------------------------------------


@decor
def golden_cup(p):
    p.shadow(42)
    p.box(36, 94, 56, 19, WINE, 4)
    p.stick("M38,28C10,24 18,60 46,60M90,28C118,24 110,60 82,60", GOLD, 4.5)
    p.shape("M34,18C34,54 46,68 58,72V84L46,94H82L70,84V72C82,68 94,54 94,18Z", GOLD)
    p.oval(64, 18, 30, 7, CLAY)
    p.leaf(64, 60, 0, 26, PAPER)
    p.box(52, 100, 24, 7, GOLD)
    sparkle(p, 43, 34, 7)


@decor
def rainbow_fountain(p):
    p.pool(64, 100, 54, STONE)
    for i, colour in enumerate((CORAL, GOLD, LIME, SKY, LILAC)):
        w, top = 46 - 4 * i, 4 * i - 8
        p.mark(f"M{64 - w},98C{64 - w},{top} 64,{top} 64,60C64,{top} {64 + w},{top} {64 + w},98", colour, 4.4, 0.95)
    p.box(58, 70, 12, 31, STONE, 4)
    p.shape("M44,62C46,82 82,82 84,62Z", STONE)
    p.oval(64, 62, 20, 6, WATER)
    for x in (26, 102):
        p.cloud(SNOW, x - 7, 98, 5, x, 99, 6, x + 7, 98, 5)


@decor
def balloon(p):
    p.shadow(34)
    p.stick("M50,72L54,96M78,72L74,96", PINE, 1)
    p.stripes(p.shape("M52,76C4,42 30,5 64,5C98,5 124,42 76,76Z", CORAL), LAMP, 3, (64, 104))
    p.gleam(44, 24, 8)
    p.box(50, 73, 28, 6, TEAL)
    p.courses(p.poly(OAK, 49, 94, 79, 94, 76, 112, 52, 112), OAK, 5, 7)
    p.box(47, 91, 34, 5, PINE)


@decor
def pumpkin_patch(p):
    p.oval(64, 102, 58, 16, "#8a5f3c")
    p.stick("M14,74H114", PINE, 3)
    for x in range(20, 112, 22):
        p.poly(PINE, x - 4, 92, x - 4, 62, x, 56, x + 4, 62, x + 4, 92, r=1)
    pumpkin(p, 58, 80, 27)
    pumpkin(p, 98, 99, 16, PAPER)
    pumpkin(p, 26, 102, 13, GOLD)
    p.tuft(66, 114, 12)


@decor
def blossom_tree(p):
    p.shadow(52)
    trunk(p, 50, 7)
    crown(p, "#f9b4cb")
    for x, y in ((36, 32), (64, 18), (90, 34), (58, 44), (22, 54), (104, 52), (30, 110), (96, 113)):
        p.flower(x, y, 4.5, "#fff5f7")


@decor
def gift_pile(p):
    p.shadow(56)
    gift(p, 14, 74, 52, 38, CORAL)
    gift(p, 72, 82, 42, 31, TEAL, PAPER)
    gift(p, 42, 42, 38, 31, PLUM)


# Old friends in new colours, for those who have built everything else -----------------------------------------------

MODELS.update(
    # Winter
    SnowdropBedDecor=repainted(flower_bed, OAK=SLATE, LILAC=SNOW, CORAL=ICE, ROSE=SNOW, SKY=LILAC, PAPER=ICE),
    FrostyBenchDecor=repainted(garden_bench, OAK=SLATE, PINE=ICE, ROSE=CORAL),
    IceLanternDecor=repainted(lantern_post, BARK=SLATE, LAMP=ICE, CLAY=NAVY),
    BlueSledgeDecor=repainted(sledge, CORAL=NAVY, TEAL=LAMP, ROSE=SKY, PINE=STEEL),
    SilverFirDecor=repainted(frosty_fir, FIR="#7fb0bd", CORAL=ICE, ROSE=LILAC),
    RobinHouseDecor=repainted(birdhouse, SKY=WINE, CORAL=SNOW, LAMP=CORAL),
    WaffleStandDecor=repainted(cocoa_stand, WINE=NAVY, TEAL=LAMP, FIR=PUMPKIN),
    FrozenWellDecor=repainted(stone_well, STONE=ICE, CORAL=NAVY, OAK=SLATE),
    # The beach
    SeaLanternDecor=repainted(lantern_post, BARK=NAVY, LAMP=WATER, CLAY=PAPER),
    SeasideBenchDecor=repainted(garden_bench, OAK=SKY, PINE=PAPER, ROSE=CORAL),
    GreenParasolDecor=repainted(parasol, CORAL=LIME, TEAL=PUMPKIN, LAMP=ROSE),
    RedBoatDecor=repainted(rowboat, SKY=CORAL),
    VioletShellDecor=repainted(giant_shell, ROSE=LILAC, WINE=PLUM),
    IceCreamCartDecor=repainted(popcorn_cart, CORAL=TEAL, GOLD=ROSE, POPCORN=ROSE),
    CoralReefDecor=repainted(crystal_cluster, LILAC=CORAL, WATER=PUMPKIN, SLATE=SAND),
    TreasureChestDecor=repainted(costume_trunk, WINE=OAK, LILAC=WATER, TEAL=CORAL),
    # The jungle
    BambooBenchDecor=repainted(garden_bench, OAK=MOSS, PINE=LIME, IRON=BARK, ROSE=PUMPKIN),
    JungleLanternDecor=repainted(lantern_post, BARK=FIR, LAMP=LIME, CLAY=MOSS),
    BlueGiantFlowerDecor=repainted(giant_flower, PETAL=SKY, LAMP=PAPER, CLAY=NAVY),
    FestiveDrumsDecor=repainted(bongo_drums, CLAY=PLUM, TEAL=CORAL),
    BlueHammockDecor=repainted(hammock, PUMPKIN=NAVY, LAMP=ICE, TEAL=CORAL),
    ParrotHouseDecor=repainted(birdhouse, SKY=LAMP, CORAL=PLUM, LAMP=LIME),
    OrchidBedDecor=repainted(flower_bed, OAK=BARK, LILAC=PLUM, CORAL=ROSE, SKY=LILAC, PAPER=PUMPKIN),
    CoconutBarDecor=repainted(juice_stand, PUMPKIN=FIR, CORAL=MOSS),
    # The theatre
    RoseBedDecor=repainted(flower_bed, OAK=GOLD, LILAC=CORAL, CORAL=WINE, SKY=CORAL, PAPER=ROSE),
    VelvetBenchDecor=repainted(garden_bench, OAK=WINE, PINE=VELVET, IRON=GOLD, ROSE=LAMP),
    GoldenLanternDecor=repainted(lantern_post, BARK=GOLD, IRON=WINE),
    BlueSeatsDecor=repainted(velvet_seats, WINE=NAVY, VELVET=SKY, GOLD=STEEL),
    PropTrunkDecor=repainted(costume_trunk, WINE=FIR, LILAC=PUMPKIN, TEAL=ROSE),
    SilverHarpDecor=repainted(harp, GOLD=STEEL, OAK=SLATE, WINE=NAVY, PLUM=CORAL),
    PinkSpotlightDecor=repainted(spotlight, PLUM=ROSE),
    CandyflossCartDecor=repainted(popcorn_cart, CORAL=PLUM, POPCORN=PETAL),
    # The desert
    BluePotsDecor=repainted(clay_pots, CLAY=NAVY, TEAL=SAND, GOLD=SKY),
    ShadyBenchDecor=repainted(garden_bench, OAK=CLAY, PINE=SAND, ROSE=TEAL),
    DesertLanternDecor=repainted(lantern_post, BARK=CLAY, LAMP=PUMPKIN, CLAY=WINE),
    TeaStallDecor=repainted(spice_stall, TEAL=PLUM, CLAY=OAK, CORAL=LIME, MOSS=BARK, WINE=TEAL),
    DesertWellDecor=repainted(stone_well, STONE=SAND, CORAL=TEAL),
    MoondialDecor=repainted(sundial, CLAY=NAVY, SAND=LILAC, GOLD=STEEL),
    DesertBloomsDecor=repainted(flower_bed, OAK=CLAY, LILAC=PUMPKIN, ROSE=LAMP, SKY=ROSE),
    DateCartDecor=repainted(berry_cart, BERRY=CLAY, OAK=SAND),
    # The moon
    GreenCrystalsDecor=repainted(crystal_cluster, LILAC=LIME, WATER=TEAL, ROSE=LAMP),
    RedTelescopeDecor=repainted(telescope, NAVY=VELVET, OAK=SLATE),
    BlueRoverDecor=repainted(moon_rover, PAPER=SKY, PUMPKIN=PAPER, CORAL=LAMP),
    GoldenDishDecor=repainted(signal_dish, LILAC=GOLD, SNOW=PAPER, CORAL=TEAL),
    StarBenchDecor=repainted(garden_bench, OAK=NAVY, PINE=LILAC, IRON=STEEL, ROSE=LAMP),
    StarLanternDecor=repainted(lantern_post, BARK=STEEL, LAMP=LILAC, CLAY=PLUM),
    MoonFlowersDecor=repainted(flower_bed, OAK=NAVY, LILAC=ICE, CORAL=LILAC, ROSE=SKY, SKY=PLUM),
    MoonTrampolineDecor=repainted(trampoline, SKY=LILAC, NAVY=PLUM, CORAL=LAMP, LIME=ICE),
    # The forest
    BirchTableDecor=repainted(stump_table, BARK=PAPER, TEAL=CORAL, GOLD=PLUM),
    OwlHouseDecor=repainted(birdhouse, SKY=OAK, CORAL=FIR, LAMP=STRAW),
    ForestBeehiveDecor=repainted(beehive, STRAW=PINE, OAK=BARK),
    MossyBenchDecor=repainted(garden_bench, OAK=BARK, PINE=MOSS, IRON=BARK, ROSE=CORAL),
    BluebellBedDecor=repainted(flower_bed, OAK=BARK, LILAC=SKY, CORAL=NAVY, ROSE=LILAC, PAPER=SKY),
    ForestLanternDecor=repainted(lantern_post, BARK=OAK, LAMP=PUMPKIN, IRON=FIR),
    WishingWellDecor=repainted(stone_well, STONE=MOSS, CORAL=PLUM),
    MossyLogDecor=repainted(balance_log, OAK=MOSS, CORAL=PLUM),
)

# Years later: what nobody else has ----------------------------------------------------------------------------------


@decor
def apple_tree(p):
    p.shadow(52)
    trunk(p, 50, 9)
    crown(p, LEAF)
    for x, y in ((34, 30), (60, 17), (90, 27), (50, 44), (78, 46), (102, 50), (25, 53)):
        p.ball(x, y, 5.5, CORAL)
    for x in (91, 100, 109):
        p.ball(x, 97, 5.5, CORAL)
    p.courses(p.shape("M84,98Q86,115 100,115Q114,115 116,98Z", STRAW), STRAW, 5, 7)


@decor
def picnic_blanket(p):
    p.shadow(58)
    cloth = p.poly(CORAL, 22, 80, 106, 80, 123, 113, 5, 113)
    p.stripes(cloth, PAPER, 4, (64, 10))
    with p.inside(cloth):
        p.mark("M0,89H128M0,101H128", PAPER, 4, 0.6)
    p.stick("M28,62Q48,22 68,62", OAK, 3)
    p.poly(SKY, 30, 66, 38, 54, 58, 54, 66, 66)
    p.courses(p.shape("M26,62H70L66,94H30Z", STRAW), STRAW, 7, 9)
    p.drum(93, 84, 91, 14, PAPER, ROSE)
    for x, y in ((87, 81), (98, 81), (93, 85)):
        p.ball(x, y, 3.4, CORAL)
    p.ball(80, 104, 5.5, LIME)


@decor
def rose_arch(p):
    p.shadow(56)
    p.stick("M40,110V62Q40,36 64,36Q88,36 88,62V110", PAPER, 3)
    p.stick("M26,70H40M26,86H40M26,102H40M88,70H102M88,86H102M88,102H102", PAPER, 2)
    p.stick("M24,113V60Q24,20 64,20Q104,20 104,60V113", PAPER, 4)
    for x, y, turn in ((24, 98, -50), (28, 78, 40), (24, 58, -40), (32, 38, 20), (50, 24, -30), (78, 24, 40), (96, 38, -20), (104, 58, 40), (100, 78, -40), (104, 98, 50)):
        p.leaf(x, y, turn, 17, FIR, 0.5)
    for x, y, r, colour in ((22, 104, 8, ROSE), (30, 86, 7, CORAL), (23, 68, 8, PETAL), (30, 46, 8, ROSE), (44, 28, 8, CORAL), (64, 20, 10, PETAL), (84, 28, 8, CORAL), (98, 46, 8, ROSE), (105, 68, 8, PETAL), (98, 86, 7, CORAL), (106, 104, 8, ROSE)):
        p.flower(x, y, r, colour)


@decor
def scarecrow(p):
    p.shadow(38)
    p.stick("M64,112V90", OAK, 6)
    for x, side in ((18, -1), (110, 1)):
        for turn in (62, 90, 118):
            p.leaf(x - side * 4, 62, side * turn, 15, STRAW, 0.3)
    p.shape("M18,54L48,50H80L110,54V70L84,68L86,98Q64,104 42,98L44,68L18,70Z", TEAL)
    p.mark("M46,58V98M82,58V98", PAPER, 1.6, 0.5)
    p.box(54, 74, 15, 14, LAMP)
    p.mark("M56,78h11M56,84h11", CLAY, 1.2, 0.9)
    p.ball(64, 36, 17, STRAW)
    p.face(64, 37, 0.85)
    p.shape("M46,50Q64,58 82,50L78,60Q64,64 50,60Z", CORAL)
    p.shape("M48,25Q50,5 66,6Q80,6 80,25Z", BARK)
    p.oval(64, 25, 28, 5, BARK)
    p.flower(77, 20, 6, ROSE)
    p.tuft(44, 114)
    p.tuft(86, 114, 9)


@decor
def letterbox(p):
    p.shadow(36)
    p.stick("M64,112V76", OAK, 7)
    p.stick("M96,54V24", PINE, 2.4)
    p.box(96, 22, 16, 10, LAMP)
    p.shape("M44,78H102V50Q102,32 84,32H44Z", CORAL)
    p.shape("M22,78V52Q22,32 42,32Q62,32 62,52V78Z", light(CORAL, 0.25))
    p.box(30, 54, 24, 7, HOLE, 3)
    with p.at(42, 54, 1, -8):
        p.box(-11, -18, 22, 20, PAPER)
        p.mark("M-10,-17L0,-8L10,-17", CORAL, 1.4, 1)
    p.tuft(52, 114)
    p.flower(78, 109, 7, SKY)


@decor
def duck_family(p):
    p.pool(64, 102, 52, MOSS)
    for x, y, size in ((52, 96, 1), (92, 104, 0.5), (112, 99, 0.42)):
        with p.at(x, y, size):
            p.shape("M-36,-14Q-46,-26 -40,-34Q-20,-22 2,-26C26,-28 32,-4 18,4Q-8,12 -28,4Q-36,-2 -36,-14Z", PAPER if size == 1 else LAMP)
            p.leaf(-16, -2, -52, 24, SNOW if size == 1 else GOLD, 0.4)
            p.ball(14, -38, 16, PAPER if size == 1 else LAMP)
            p.poly(PUMPKIN, 27, -42, 43, -36, 27, -31, r=2)
            p.d.circle(18, -42, 3, HOLE)
            if size == 1:
                p.mark("M3,-26Q14,-18 26,-26", TEAL, 5, 1)


@decor
def garden_gnome(p):
    p.shadow(36)
    p.oval(50, 111, 12, 6, BARK)
    p.oval(78, 111, 12, 6, BARK)
    p.shape("M36,106C34,76 44,62 64,62C84,62 94,76 92,106Q64,114 36,106Z", TEAL)
    p.mark("M36,92Q64,100 92,92", BARK, 6, 1)
    p.box(58, 89, 12, 11, GOLD)
    p.ball(64, 54, 19, SAND)
    p.shape("M42,54Q36,84 64,90Q92,84 86,54Q76,66 64,62Q52,66 42,54Z", SNOW)
    p.dots(HOLE, 2.6, 56, 52, 72, 52)
    p.ball(64, 59, 5.5, ROSE)
    p.shape("M40,46Q46,18 70,4Q80,24 88,46Q64,38 40,46Z", CORAL)
    p.stick("M102,112V56", OAK, 3.4)
    p.flower(102, 52, 11, LAMP, CLAY)
    p.ball(97, 84, 6, SAND)


@decor
def table_tennis(p):
    p.shadow(58)
    p.stick("M22,90V112M106,90V112M38,78V96M90,78V96", STEEL, 4)
    top = p.poly(TEAL, 28, 64, 100, 64, 122, 90, 6, 90)
    with p.inside(top):
        p.mark("M64,60V94", PAPER, 2, 1)
    p.mark("M28,66H100M8,88H120", PAPER, 2, 0.9)
    p.d.path("M14,78V64H114V78Z", "#ffffff", opacity=0.35)
    p.mark("M14,64H114M14,71H114" + "".join(f"M{x},64V78" for x in range(22, 112, 8)), PAPER, 1.3, 0.9)
    p.stick("M14,80V62M114,80V62", IRON, 2.4)
    for x, y, turn, colour in ((36, 46, -30, CORAL), (92, 48, 28, NAVY)):
        with p.at(x, y, 1, turn):
            p.box(-3, 8, 6, 15, OAK)
            p.oval(0, 0, 12, 13, colour)
    p.ball(64, 34, 5, SNOW)


@decor
def hula_hoops(p):
    p.shadow(46)
    p.stick("M64,112V30M48,40H80", OAK, 5)
    p.ball(64, 24, 6, GOLD)
    for x, y, rx, ry, colour in ((46, 70, 26, 30, CORAL), (82, 72, 27, 31, TEAL), (62, 82, 25, 28, LAMP)):
        p.stick(oval_path(x, y, rx, ry), colour, 5)
        p.mark(oval_path(x, y, rx, ry), "#ffffff", 3, 0.6, dash="8 14", cap="butt")
    p.tuft(30, 114)


@decor
def gramophone(p):
    p.shadow(46)
    p.box(28, 82, 72, 28, WINE, 5)
    p.mark("M34,96H94", GOLD, 2, 0.9)
    p.oval(60, 82, 30, 7, HOLE)
    p.d.ellipse(60, 82, 9, 2.4, CORAL)
    p.stick("M92,82Q100,62 84,56", GOLD, 5)
    horn = p.shape("M88,60Q74,58 66,52Q50,56 26,52Q6,44 14,20Q24,4 46,8Q66,12 76,34Q80,46 92,52Z", GOLD)
    with p.inside(horn):
        p.mark("M88,58L10,40M88,58L24,10M88,58L56,6M88,58L34,58", CLAY, 1.6, 0.6)
    with p.at(37, 30, 1, 38):
        p.oval(0, 0, 20, 25, light(GOLD, 0.4))
        p.d.ellipse(1, 1, 12, 16, CLAY, opacity=0.75)
    p.stick("M100,96H110V88", GOLD, 2.4)
    for x, y in ((100, 30), (114, 18)):
        p.stick(f"M{x + 3},{y}V{y - 14}l6,4", PLUM, 1.8)
        p.oval(x, y, 4, 3.2, PLUM)


@decor
def fox_den(p):
    p.shadow(58)
    p.shape("M8,110C12,56 42,38 66,38C94,38 118,60 120,110Q64,122 8,110Z", MOSS)
    p.cloud(LEAF, 28, 60, 10, 42, 48, 11, 90, 48, 11, 104, 62, 10)
    p.door(64, 113, 62, 58, HOLE)
    for x, turn in ((46, -24), (82, 24)):
        p.leaf(x, 76, turn, 22, PUMPKIN, 0.5)
        p.leaf(x, 74, turn, 13, HOLE, 0.4)
    p.shape("M36,82Q46,68 64,70Q82,68 92,82Q84,104 64,110Q44,104 36,82Z", PUMPKIN)
    p.shape("M38,86Q52,86 60,98Q64,102 68,98Q76,86 90,86Q82,104 64,110Q46,104 38,86Z", PAPER)
    p.dots(HOLE, 3.4, 52, 84, 76, 84)
    p.dots("#ffffff", 1.1, 51, 83, 75, 83)
    p.oval(64, 101, 4.5, 3.4, HOLE)
    p.toadstool(16, 115, 9)
    p.flower(112, 110, 7, SKY)


@decor
def skittles(p):
    p.shadow(58)
    for x, foot, colour in ((30, 88, TEAL), (54, 86, CORAL), (78, 86, LAMP), (102, 88, TEAL), (42, 100, LAMP), (66, 99, TEAL), (90, 100, CORAL), (54, 113, CORAL), (78, 113, TEAL)):
        with p.at(x, foot, 1.25):
            p.shape("M-6,0C-11,-14 -4,-22 -4,-29C-7,-42 7,-42 4,-29C4,-22 11,-14 6,0Z", PAPER)
            p.mark("M-4,-25H4", colour, 3.6, 1)
    p.ball(108, 107, 12, PLUM)
    p.dots(HOLE, 1.6, 104, 104, 109, 102, 109, 107)


@decor
def ball_goal(p):
    p.shadow(60)
    net = "".join(f"M{x},44L{64 + (x - 64) * 0.82:g},100" for x in range(20, 112, 11))
    p.d.path("M16,42H112L102,100H26Z", "#ffffff", opacity=0.25)
    p.mark(net + "".join(f"M{17 + y // 6},{44 + y}H{111 - y // 6}" for y in range(10, 60, 10)), PAPER, 1.4, 0.9)
    p.stick("M14,110L26,100H102L114,110", STEEL, 2)
    p.stick("M14,112V40H114V112", PAPER, 5)
    p.flag(14, 40, 24)
    p.flag(98, 40, 24, TEAL)
    p.ball(74, 101, 12, SNOW)
    p.poly(NAVY, 74, 95, 80, 100, 78, 106, 70, 106, 68, 100, r=1)


@decor
def scoreboard(p):
    p.shadow(54)
    p.stick("M28,112V70M100,112V70", OAK, 6)
    p.box(10, 28, 108, 62, FIR, 6)
    p.box(17, 35, 94, 48, "#2f4f4a", 4)
    for left, rows in ((26, ("###", "..#", "###", "#..", "###")), (80, ("###", "..#", ".##", "..#", "###"))):
        for y, row in enumerate(rows):
            for x, lamp in enumerate(row):
                p.d.circle(left + x * 9, 42 + y * 8.5, 3.4, LAMP if lamp == "#" else "#3f6660")
    p.dots(CORAL, 3.4, 64, 50, 64, 68)
    for x, colour in ((26, CORAL), (51, LAMP), (77, SKY), (102, ROSE)):
        p.ball(x, 24, 7, colour)
    p.tuft(30, 114)
    p.tuft(98, 114, 14)


@decor
def climbing_wall(p):
    p.shadow(56)
    p.stick("M98,50L116,112", OAK, 5)
    wall = p.poly(SAND, 22, 110, 18, 54, 34, 22, 66, 12, 96, 24, 108, 60, 100, 112, r=7)
    with p.inside(wall):
        p.mark("M18,54L60,44L108,60M34,22L60,44L54,112M96,24L60,44L84,112", CLAY, 1.6, 0.6)
    for x, y, colour in ((38, 98, CORAL), (62, 90, SKY), (84, 100, LIME), (34, 76, PLUM), (56, 68, PUMPKIN), (82, 74, TEAL), (42, 50, SKY), (70, 50, CORAL), (92, 52, PLUM), (50, 30, LIME), (76, 30, PUMPKIN)):
        p.oval(x, y, 5.5, 4, colour)
    p.flag(64, 14, 12)
    p.mark("M66,14Q74,60 68,106", PAPER, 2, 1)


@decor
def ball_hoop(p):
    p.shadow(38)
    p.stick("M88,112V40H72", STEEL, 5)
    p.box(26, 10, 58, 42, PAPER, 4)
    p.d.rect(42, 24, 26, 20, 0, "none", stroke=CORAL, width_=3)
    p.mark("M42,50L48,70M50,52L52,72M60,52L58,72M68,50L62,70M44,58L62,70M66,58L48,70", SNOW, 1.6, 1)
    p.stick(oval_path(55, 49, 14, 4), PUMPKIN, 2.6)
    p.ball(52, 101, 13, PUMPKIN)
    p.mark("M39,101H65M52,88V114M43,92Q50,101 43,110M61,92Q54,101 61,110", HOLE, 1.3, 0.7)


@decor
def hot_spring(p):
    p.pool(64, 92, 58, STONE, TEAL)
    for x, y, r in ((14, 92, 12), (26, 78, 11), (100, 77, 12), (114, 92, 11), (102, 111, 13), (28, 111, 12), (46, 116, 9)):
        p.rock(x, y, r, SLATE)
        p.d.ellipse(x - r * 0.1, y - r * 1.02, r * 0.55, r * 0.24, SNOW)
    p.ball(60, 86, 13, LAMP)
    p.ball(68, 70, 10, LAMP)
    p.poly(PUMPKIN, 76, 68, 85, 72, 76, 75, r=1)
    p.dots(HOLE, 1.6, 71, 68)
    p.box(58, 57, 18, 5, PAPER)
    for x in (32, 50, 92):
        p.mark(f"M{x},66q-7,-8 0,-16t0,-16", "#ffffff", 4, 0.65)


@decor
def gingerbread_house(p):
    cottage(p, SNOW, "#c07a42")
    for x, y, colour in ((64, 30, CORAL), (44, 44, LIME), (84, 44, LAMP), (28, 58, ROSE), (64, 62, SKY), (100, 58, ROSE)):
        p.ball(x, y, 4.5, colour)
    for x, foot in ((14, 114), (114, 114)):
        p.stick(f"M{x},{foot}V92q0,-9 8,-9q8,0 8,8" if x < 64 else f"M{x},{foot}V92q0,-9 -8,-9q-8,0 -8,8", PAPER, 4)
        p.mark(f"M{x},{foot}V92q0,-9 8,-9q8,0 8,8" if x < 64 else f"M{x},{foot}V92q0,-9 -8,-9q-8,0 -8,8", CORAL, 4, 1, dash="4 5", cap="butt")


@decor
def ski_rack(p):
    drift(p, 54)
    p.stick("M18,108V58M110,108V58M12,66H116", OAK, 5)
    for x, colour in ((32, CORAL), (44, CORAL), (64, TEAL), (76, TEAL), (94, PUMPKIN)):
        p.shape(f"M{x - 4},110V22Q{x - 4},10 {x},10Q{x + 4},10 {x + 4},22V110Z", colour)
        p.mark(f"M{x - 4},34h8M{x - 4},94h8", PAPER, 3.4, 1)
        p.box(x - 3.5, 62, 7, 11, IRON)
    p.stick("M106,108L102,30", STEEL, 2)
    p.stick(oval_path(105, 98, 6, 2.4), IRON, 1.6)
    p.box(99, 24, 6, 13, HOLE, 3)


@decor
def golden_anchor(p):
    p.shadow(48)
    p.oval(64, 108, 50, 10, SAND)
    p.stick(circle_path(64, 20, 8), GOLD, 4)
    p.stick("M64,30V104M44,42H84", GOLD, 7)
    p.stick("M22,76Q26,104 64,106Q102,104 106,76", GOLD, 7)
    p.poly(GOLD, 12, 82, 20, 62, 34, 80, r=2)
    p.poly(GOLD, 116, 82, 108, 62, 94, 80, r=2)
    p.stick("M70,18Q96,24 82,46T92,74T60,96", PAPER, 3)
    p.shape(rounded(star(34, 110, 9, 4, 5), 2), CORAL)
    p.ball(98, 110, 5, ROSE)


@decor
def sand_turtle(p):
    p.shadow(56)
    p.oval(64, 108, 54, 12, SAND)
    for x, y, turn in ((28, 92, -112), (90, 94, 116), (44, 98, -150), (76, 98, 148)):
        p.leaf(x, y, turn, 24, SAND, 0.42)
    p.ball(104, 72, 15, SAND)
    p.face(107, 70, 0.7)
    shell = p.shape("M14,98C12,44 94,44 96,98Q56,112 14,98Z", "#e3b368")
    with p.inside(shell):
        p.mark("M40,66L70,66L80,84L56,98L30,84ZM40,66L28,50M70,66L82,50M80,84L100,88M30,84L8,90M56,98V114", CLAY, 2.2, 0.7)
    for x, y, colour in ((55, 78, CORAL), (30, 74, TEAL), (80, 74, ROSE)):
        p.flower(x, y, 6, colour)


@decor
def volcano(p):
    p.shadow(60)
    p.glow(64, 30, 34, PUMPKIN)
    p.cloud("#cfc6cc", 72, 20, 9, 84, 12, 8, 62, 14, 7)
    hill = p.shape("M4,110C26,98 34,60 46,32Q64,40 82,32C94,60 102,98 124,110Q64,122 4,110Z", "#8a6470")
    with p.inside(hill):
        p.shape("M44,28H84L80,52Q76,64 72,50Q68,84 60,90Q56,70 56,52Q52,66 46,50Z", PUMPKIN)
        p.mark("M64,38V74M50,38V48M76,38V46", LAMP, 3, 0.9)
        p.cloud(LEAF, 18, 112, 12, 34, 116, 10, 108, 112, 12, 92, 117, 9)
    p.oval(64, 33, 18, 5, CORAL)
    p.d.ellipse(64, 33, 13, 2.8, LAMP)
    p.tuft(24, 112, 13, FIR)
    p.flower(104, 108, 7, ROSE)


@decor
def toucan_perch(p):
    p.shadow(44)
    p.stick("M64,112V84", OAK, 7)
    p.stick("M18,86H110", OAK, 6)
    p.leaf(24, 84, -40, 20, FIR)
    p.leaf(104, 84, 34, 22)
    p.leaf(44, 84, 158, 36, NAVY, 0.26)
    p.shape("M36,84C24,60 34,26 58,22C82,20 86,42 80,58C76,76 62,88 36,84Z", NAVY)
    p.shape("M60,32C78,28 84,44 78,58Q66,70 56,60C50,50 50,36 60,32Z", PAPER)
    p.shape("M76,34C104,20 126,36 120,58Q112,48 78,52Z", PUMPKIN)
    p.shape("M108,33C120,38 124,50 120,58Q114,50 106,50Q112,42 108,33Z", CORAL)
    p.mark("M78,46Q98,42 114,46", HOLE, 1.4, 0.6)
    p.d.circle(68, 40, 6, SKY)
    p.d.circle(69, 40, 3.6, HOLE)
    p.dots("#ffffff", 1.3, 67.6, 38.6)
    p.stick("M50,83v6M60,82v7", PUMPKIN, 3)


@decor
def lotus_pond(p):
    p.pool(64, 94, 58, MOSS)
    for x, y, rx in ((30, 94, 13), (96, 90, 14), (62, 108, 15), (74, 82, 10)):
        p.oval(x, y, rx, rx * 0.36, LEAF)
    for x, y, size, colour in ((32, 92, 24, PETAL), (64, 104, 34, ROSE), (97, 88, 24, SNOW)):
        for turn in (-72, 72, -44, 44, 0):
            p.leaf(x, y, turn, size * (0.85 if abs(turn) > 50 else 1), colour, 0.42)
        p.ball(x, y - 2, size * 0.13, LAMP)


@decor
def grand_piano(p):
    p.shadow(58)
    p.stick("M24,84V112M104,84V112M72,84V108", GOLD, 4)
    p.shape("M20,66L34,16Q66,4 84,22Q100,36 116,36L112,66Z", WINE)
    p.mark("M28,60L40,22Q66,12 80,28", GOLD, 2, 0.9)
    p.stick("M84,64L92,40", GOLD, 2)
    p.shape("M10,66H118V86Q64,94 10,86Z", WINE)
    p.box(14, 76, 100, 11, PAPER)
    p.mark("".join(f"M{x},76V87" for x in range(22, 114, 8)), HOLE, 1, 0.8)
    p.mark("".join(f"M{x},76V82" for x in range(22, 114, 8) if x % 56 not in (22, 46)), HOLE, 3.6, 1, cap="butt")
    p.box(44, 52, 30, 18, PAPER)
    p.mark("M48,58h22M48,63h22", HOLE, 1, 0.6)


@decor
def theatre_masks(p):
    p.shadow(46)
    p.stick("M64,112V60", OAK, 5)
    p.box(40, 104, 48, 9, WINE, 4)
    for x, y, turn, colour, up in ((44, 42, -12, SKY, -1), (82, 54, 10, GOLD, 1)):
        with p.at(x, y, 1, turn):
            p.shape("M-28,-26Q0,-34 28,-26C32,6 18,30 0,34C-18,30 -32,6 -28,-26Z", colour)
            for side in (-11, 11):
                p.d.path(f"M{side - 7},-6Q{side},{-6 - 9 * up} {side + 7},-6Q{side},{-6 - 2 * up} {side - 7},-6Z", HOLE)
            p.d.path("M-14,10Q0,16 14,10Q8,26 0,26Q-8,26 -14,10Z" if up > 0 else "M-12,22Q0,2 12,22Q0,14 -12,22Z", HOLE)
            p.dots("#ffffff", 2, -18, -16)
    p.stick("M18,26Q4,44 14,66M110,38Q124,54 112,80", CORAL, 3)


@decor
def magic_hat(p):
    p.shadow(48)
    for x, turn in ((56, -10), (74, 12)):
        p.leaf(x, 52, turn, 46, PAPER, 0.26)
        p.leaf(x, 48, turn, 34, ROSE, 0.18)
    p.ball(65, 54, 17, PAPER)
    p.face(65, 53, 0.85)
    p.shape("M34,60Q64,70 96,60L90,106Q64,116 40,106Z", NAVY)
    p.shape("M38,92Q64,102 92,92L90,104Q64,114 40,104Z", CORAL)
    p.stick("M32,60Q64,74 98,60", NAVY, 5)
    p.oval(64, 108, 46, 8, NAVY)
    p.shape("M40,101Q64,112 90,101L90,106Q64,116 40,106Z", NAVY)
    for x, y, r in ((54, 80, 7), (78, 78, 5), (20, 36, 7), (108, 30, 8), (104, 74, 5)):
        sparkle(p, x, y, r)
    p.stick("M98,100L120,66", HOLE, 3)
    p.stick("M117,71L120,66", PAPER, 3)


@decor
def pyramid(p):
    p.shadow(60)
    left = p.poly(SAND, 6, 108, 58, 16, 78, 114, r=2)
    p.courses(left, SAND, 12, 18)
    right = p.poly("#d99b5c", 58, 16, 122, 102, 78, 114, r=2)
    p.courses(right, "#d99b5c", 12, 16)
    p.poly(GOLD, 46, 38, 58, 14, 73, 35, 63, 40, r=1)
    sparkle(p, 54, 26, 7)
    p.door(42, 111, 18, 26, HOLE)
    p.glow(42, 102, 13)
    p.tuft(18, 113, 12, MOSS)
    p.rock(104, 115, 8, CLAY)


@decor
def magic_carpet(p):
    p.d.ellipse(66, 112, 46, 8, "#2c1a2e", opacity=0.28)
    for x in range(14, 32, 5):
        p.stick(f"M{x},{n(60 + (x - 14) * 1.5)}l-9,7", LAMP, 1.8)
    for x in range(98, 118, 5):
        p.stick(f"M{x},{n(58 + (x - 98) * 1.5)}l10,5", LAMP, 1.8)
    cloth = p.shape("M12,60Q36,44 58,54T98,56L116,84Q96,78 76,88T32,88Z", PLUM)
    with p.inside(cloth):
        p.mark("M20,64Q38,50 58,60T96,61L108,79Q92,74 74,82T34,83Z", GOLD, 3, 1)
    p.poly(TEAL, 48, 71, 64, 62, 80, 69, 64, 79, r=2)
    p.poly(LAMP, 57, 70.5, 64, 66, 71, 70, 64, 75, r=1)
    p.box(84, 48, 26, 17, CORAL, 8)
    for x, y, r in ((26, 36, 6), (60, 30, 8), (40, 100, 5), (92, 98, 6)):
        sparkle(p, x, y, r)


@decor
def wonder_lamp(p):
    p.shadow(48)
    p.cloud(SKY, 98, 40, 8, 90, 26, 11, 72, 18, 12, 52, 14, 9, 104, 52, 5)
    p.box(16, 98, 96, 15, WINE, 7)
    p.stick("M20,106H108", GOLD, 1.6)
    p.stick("M34,74C6,60 10,96 40,90", GOLD, 4)
    p.poly(GOLD, 48, 100, 54, 90, 72, 90, 78, 100)
    p.shape("M28,74Q62,64 84,74Q98,74 104,58L114,60Q108,88 82,92Q62,98 44,92Q30,86 28,74Z", GOLD)
    p.shape("M44,71Q62,50 80,71Z", GOLD)
    p.ball(62, 56, 5, CORAL)
    p.mark("M40,80Q62,88 84,80", CLAY, 2, 0.8)
    sparkle(p, 50, 78, 7)


@decor
def flying_saucer(p):
    p.d.ellipse(64, 110, 42, 9, "#2c1a2e", opacity=0.25)
    p.d.path("M44,66L22,110Q64,122 106,110L84,66Z", p.d.linear(0, 66, 0, 114, (0, LIME, 0.75), (1, LIME, 0.1)))
    p.shape("M36,52C36,10 92,10 92,52Z", ICE)
    p.ball(64, 42, 13, LIME)
    p.face(64, 43, 0.65)
    p.gleam(48, 30, 7)
    p.shape("M4,58Q30,42 64,44Q98,42 124,58Q104,78 64,78Q24,78 4,58Z", LILAC)
    p.mark("M10,58Q64,70 118,58", PLUM, 2, 0.7)
    for x, y, colour in ((24, 60, CORAL), (44, 66, LAMP), (64, 68, TEAL), (84, 66, LAMP), (104, 60, CORAL)):
        p.ball(x, y, 4.5, colour)


@decor
def fallen_star(p):
    p.shape("M6,108Q20,92 30,96H98Q108,92 122,108Q64,126 6,108Z", SLATE)
    p.d.ellipse(64, 104, 42, 9, HOLE, opacity=0.5)
    p.glow(64, 62, 60)
    for x0, colour in ((96, ROSE), (104, LAMP), (112, SKY)):
        p.mark(f"M76,50Q92,34 {x0},{n(10 + (x0 - 96) * 0.9)}", colour, 5, 0.75)
    with p.at(60, 68, 1, -14):
        p.shape(rounded(star(0, 0, 42, 23, 5), 7), LAMP)
        p.face(0, 2, 1.15)
    p.rock(24, 112, 10, SLATE)
    p.rock(104, 113, 9, SLATE)


@decor
def acorn_cottage(p):
    p.shadow(54)
    p.shape("M22,54C20,88 44,108 64,114C84,108 108,88 106,54Z", PINE)
    p.d.path("M22,56C20,88 44,108 64,114C52,100 40,84 38,56Z", "#ffffff", opacity=0.22)
    cap = p.shape("M12,58C8,18 48,14 64,14C80,14 120,18 116,58Q64,74 12,58Z", BARK)
    with p.inside(cap):
        for y in range(18, 74, 10):
            p.mark(f"M{6 + y % 4 * 3},{y}" + "q6,8 12,0" * 10, shade(BARK, 0.5), 1.4, 0.6)
    p.stick("M64,18Q63,11 68,8", BARK, 5)
    p.leaf(66, 13, 78, 22, MOSS)
    p.door(60, 112, 24, 34, CORAL)
    p.window(87, 82, 7)
    p.window(37, 82, 6)
    p.oval(60, 114, 17, 4, STONE)
    p.toadstool(102, 116, 10)
    p.tuft(24, 114)


@decor
def cuckoo_clock(p):
    p.shadow(36)
    p.stick("M64,112V74", BARK, 8)
    p.stick("M52,78V98M78,78V92", GOLD, 1.4)
    p.leaf(52, 94, 180, 15, FIR, 0.3)
    p.leaf(78, 88, 180, 15, FIR, 0.3)
    p.courses(p.poly(OAK, 34, 36, 64, 14, 94, 36, 90, 80, 38, 80), OAK, 9)
    p.stick("M24,44L64,10L104,44", MOSS, 7)
    p.door(64, 42, 16, 17, HOLE)
    p.ball(66, 34, 6, SKY)
    p.poly(PUMPKIN, 71, 32, 79, 35, 71, 38, r=0.5)
    p.dots(HOLE, 1.2, 68, 32)
    p.oval(64, 60, 16, 16, PAPER)
    p.mark("M64,60V50M64,60L71,64", HOLE, 2.2, 1)
    p.dots(CLAY, 1.4, 64, 47.5, 76.5, 60, 64, 72.5, 51.5, 60)
    p.toadstool(84, 115, 9)
    p.tuft(50, 114)


@decor
def frog_pond(p):
    p.pool(64, 96, 56, MOSS)
    for x, top in ((106, 44), (114, 56)):
        p.stick(f"M110,92L{x},{top}", MOSS, 1.6)
        p.box(x - 3, top - 8, 6, 16, BARK, 3)
    p.oval(28, 98, 15, 5, LEAF)
    p.flower(28, 93, 9, ROSE)
    p.oval(68, 100, 30, 9, FIR)
    p.oval(50, 92, 9, 9, LIME)
    p.oval(86, 92, 9, 9, LIME)
    p.oval(68, 80, 24, 20, LIME)
    p.oval(68, 88, 14, 10, "#e9f7b8")
    for x in (55, 81):
        p.ball(x, 60, 9, LIME)
        p.d.circle(x, 60, 5.5, "#fffdf0")
        p.d.circle(x, 60.5, 3.2, HOLE)
    p.mark("M56,74Q68,84 80,74", HOLE, 1.8, 0.9)
    p.oval(68, 43, 10, 3, GOLD)
    p.poly(GOLD, 58, 43, 56, 30, 63, 37, 68, 27, 73, 37, 80, 30, 78, 43, r=1)


MODELS.update(
    # The orchard
    GoldenWindmillDecor=repainted(windmill, CORAL=GOLD, PAPER="#ffe9a8", GOLD=CORAL, OAK=CLAY, SAIL="#ffd54a"),
    LavenderHouseDecor=lambda p: cottage(p, "#a98ae6"),
    StrawberryCartDecor=repainted(berry_cart, BERRY=CORAL, OAK=PINE, PINE=CORAL),
    # The playing field
    LemonadeStandDecor=repainted(juice_stand, PUMPKIN=LAMP, CORAL=LAMP, LIME=PUMPKIN, PLUM=LIME, OAK=TEAL),
    MelonWeightsDecor=repainted(pumpkin_weights, PUMPKIN=LEAF, TEAL=CORAL),
    TeamBenchDecor=repainted(garden_bench, OAK=CORAL, PINE=PAPER, IRON=STEEL, ROSE=NAVY),
    # Winter
    IceCastleDecor=repainted(sand_castle, SAND=ICE, TEAL=CORAL, CORAL=SNOW, HOLE=NAVY),
    # The jungle
    GoldenIdolDecor=repainted(mossy_idol, IDOL=GOLD, STONE=LAMP, MOSS=LEAF, SLATE=CLAY),
    # The theatre
    MoonlightCarouselDecor=repainted(carousel, PLUM=NAVY, TEAL=LILAC, ROSE=LAMP, GOLD=STEEL, PAPER=ICE),
    # The desert
    StarTentDecor=repainted(nomad_tent, WINE=NAVY, GOLD=LAMP, TEAL=PLUM, PAPER=SAND),
    # The moon
    GoldenRocketDecor=repainted(rocket, PAPER=GOLD, PUMPKIN=CORAL, MOSS=WINE),
    MoonBaseDecor=repainted(igloo, SNOW=LILAC, SKY=PLUM, ICE=LAMP, CORAL=TEAL),
    # The forest
    RubyToadstoolHouseDecor=repainted(toadstool_house, PLUM=CORAL, TEAL=GOLD),
)

# The garden's creatures ------------------------------------------------------------------------------------------


def dragonfly(p):
    p.shadow(30)
    for turn in (-62, 62, -100, 100):
        p.leaf(64, 62, turn, 52, ICE, 0.24)
    for x, y, r in ((82, 98, 5), (74, 92, 7), (66, 80, 10)):
        p.ball(x, y, r, TEAL)
    p.stick("M56,36Q52,22 44,20M72,36Q76,22 84,20", NAVY, 1.4)
    p.oval(64, 52, 24, 20, TEAL)
    p.face(64, 53, 1.25)


def skimlet(p):
    """Walks on water, on four long legs."""
    p.shadow(50)
    p.stick("M44,74Q18,52 14,106M84,74Q110,52 114,106M50,82Q36,84 38,110M78,82Q92,84 90,110", NAVY, 2.6)
    for x, y in ((14, 107), (114, 107), (38, 111), (90, 111)):
        p.oval(x, y, 8, 3, LEAF)
    p.shape("M64,22C72,42 94,50 94,70C94,98 34,98 34,70C34,50 56,42 64,22Z", SKY)
    p.gleam(52, 52, 6)
    p.face(64, 70, 1.35)


def tarrop(p):
    """A snail with a garden on its shell."""
    p.shadow(52)
    p.stick("M90,56L84,36M104,56L110,36", SAND, 2.4)
    p.shape("M8,110Q30,98 76,98V70C76,44 118,44 118,72C118,100 110,112 90,112Z", SAND)
    p.tuft(46, 44, 14)
    p.ball(48, 74, 31, CLAY)
    p.mark("M48,74q8,-2 7,7q-4,10 -16,3q-10,-14 6,-24q22,-4 25,18", PAPER, 2.6, 0.8)
    p.face(98, 72, 1.1)
    p.flower(28, 48, 7, PAPER)


def kovrin(p):
    """Half hedgehog, half pine cone."""
    p.shadow(48)
    for length, colour, start in ((54, BARK, -100), (44, OAK, -90)):
        for turn in range(start, -start + 1, 20):
            p.leaf(64, 80, turn, length, colour, 0.24)
    for x in (48, 80):
        p.oval(x, 109, 8, 5, CLAY)
    p.oval(64, 85, 30, 25, "#f8e0b8")
    p.face(64, 84, 1.4)


MODELS.update(DragonflyWumple=dragonfly, Skimlet=skimlet, TarropNpc=tarrop, Kovrin=kovrin)

# Files -----------------------------------------------------------------------------------------------------------

SHIPPED = ("villageLocation", "gymLocation")
WIDTHS = {2: 150, 3: 220, 4: 300}  # In canvas pixels, by the tiles that a thing covers: it may hang over them.
PIXELS_PER_UNIT = 20  # Of the mat.
SHARPNESS = 1.2  # The nearest things are drawn that much larger.


class WithoutShadow(Pen):
    """A creature hops; its shadow is the mat's, and stays on the ground."""

    def shadow(self, *place):
        pass


def picture(name, paint, size, pen=Pen, **more):
    d = Drawing(name, size, **more)
    with d.group(move=f"scale({size / 128:g})"):
        paint(pen(d))
    d.save()


def model(bundle, name, tiles, base=None, pen=Pen):
    width = WIDTHS[tiles]
    units = round(PIXELS_PER_UNIT * SHARPNESS)
    picture(f"../Bundles/{bundle}/{name}", MODELS[name], round(width * SHARPNESS), pen, pivot=(0.5, 0.17), units=units)
    sprite = {"name": "Sprite", "SpriteRenderer": {"sprite": f"{bundle}/{name}"}}
    template = {"template": "CollectionAnims/" + (base or f"Model{tiles}x{tiles}"), "name": name, "children": [sprite]}
    with open(os.path.join(HOME, "..", "Bundles", bundle, name + ".template.json"), "w") as out:
        out.write(json.dumps(template) + "\n")


def table():
    with open(os.path.join(HOME, "NpcDatabase.json")) as file:
        return json.loads(re.sub(r"^\s*//.*", "", file.read(), flags=re.M))


def draw():
    for row in table()["decorationDataCollection"]:
        home = "local" if row["npcUnlockLocation"] in SHIPPED else "cdn"
        model(f"{home}-collection-object-prefab-models", row["id"], row["tileSize"]["x"])
        picture(f"../Bundles/{home}-decoration-thumbnails/{row['id']}", MODELS[row["id"]], 256)
    for row in table()["wumpleDataCollection"]:
        if row["modelData"].get("usePrefab"):
            model("local-collection-object-prefab-models", row["id"], 2, "Creature", WithoutShadow)
            picture(f"UI/Characters/{row['id']}", MODELS[row["id"]], 320)
            picture(f"Thumbnails/Characters/{row['id']}", MODELS[row["id"]], 200)
