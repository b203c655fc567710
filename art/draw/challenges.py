"""The medallions of the eight zones and of the whole valley, and the crown that Quillo tosses."""

import social
from pen import *

SIZE = 384
DISC = circle_path(64, 64, 57)


def ground(p, colour, top=88):
    p.shape(f"M0,{top + 6}Q34,{top - 10} 70,{top}T128,{top - 2}V128H0Z", colour, (0, top - 10, 128, 128))


def sun(p, x, y, r=9):
    p.glow(x, y, r * 2.6)
    p.d.circle(x, y, r, LAMP)


def fir(p, x, foot, h, colour=FIR):
    p.box(x - h * 0.06, foot - h * 0.2, h * 0.12, h * 0.2, BARK)
    for tier, width in enumerate((0.36, 0.29, 0.21)):
        y = foot - h * (0.14 + tier * 0.23)
        p.poly(colour, x - h * width, y, x, y - h * 0.4, x + h * width, y)


def valley(p):
    sun(p, 38, 38)
    ground(p, MOSS, 74)
    ground(p, LEAF, 92)
    p.stick("M66,94V32", PINE, 3)
    p.poly(CORAL, 68, 32, 100, 43, 68, 54)
    p.flower(44, 102, 6, PAPER)


def village(p):
    sun(p, 30, 40, 7)
    ground(p, LEAF)
    p.box(42, 58, 46, 40, PAPER, 6)
    p.shape("M32,64C36,20 94,20 98,64Q65,56 32,64Z", CORAL)
    p.door(57, 98, 14, 23)
    p.window(77, 77, 6)
    p.flower(32, 100, 6, ROSE)
    p.tuft(96, 102)


def jungle(p):
    ground(p, FIR, 96)
    for turn, length, colour in ((-66, 50, FIR), (66, 50, FIR), (-34, 66, LEAF), (34, 66, LEAF), (0, 76, TEAL)):
        p.leaf(64, 102, turn, length, colour, 0.3)
    p.flower(64, 88, 17, CORAL)


def theater(p):
    p.glow(64, 68, 46)
    p.courses(p.box(0, 94, 128, 34, OAK), OAK, 9)
    p.shape(rounded(star(64, 66, 22, 11, 5), 2), GOLD)
    p.stripes(p.shape("M0,0H62C60,40 40,62 24,72C32,84 32,94 32,102H0Z", WINE), CORAL, 3)
    p.stripes(p.shape("M128,0H66C68,40 88,62 104,72C96,84 96,94 96,102H128Z", WINE), CORAL, 3)
    p.ball(24, 72, 5, GOLD)
    p.ball(104, 72, 5, GOLD)


def beach(p):
    sun(p, 28, 42, 7)
    p.box(0, 70, 128, 58, WATER)
    p.mark("M16,79q5,3 10,0M96,78q5,3 10,0", "#ffffff", 1.5, 0.8)
    ground(p, SAND, 95)
    with p.at(62, 104, 1, 10):
        p.stick("M0,0V-60", PINE, 2.5)
        p.stripes(p.shape("M-34,-48C-28,-82 28,-82 34,-48Q0,-54 -34,-48Z", CORAL), PAPER, 2, (0, -76))
    p.shape(rounded(star(86, 103, 8, 4, 5), 1), PUMPKIN)


def desert(p):
    sun(p, 90, 42, 11)
    ground(p, CLAY, 80)
    ground(p, SAND, 96)
    p.stick("M58,78H46Q38,78 38,70V56M58,68H70Q77,68 77,60V52", MOSS, 9)
    p.box(49, 34, 18, 70, MOSS, 9)
    p.flower(58, 33, 7, ROSE)
    p.rock(86, 106, 8)


def ice(p):
    p.poly(SKY, 56, 96, 90, 44, 126, 96)
    p.poly(ICE, 8, 98, 54, 26, 100, 98)
    p.poly(SNOW, 38, 51, 54, 26, 70, 51, 62, 58, 54, 50, 46, 58)
    ground(p, SNOW, 94)
    fir(p, 86, 106, 36, TEAL)
    p.dots("#ffffff", 2, 26, 44, 78, 24, 96, 34, 18, 64, 38, 26)


def space(p):
    p.dots(LAMP, 1.6, 30, 36, 46, 20, 96, 32, 106, 74, 20, 72, 78, 18)
    ground(p, STEEL, 100)
    p.oval(48, 109, 9, 3, SLATE)
    p.oval(80, 110, 6, 2, SLATE)
    with p.at(64, 57, 1, -18):
        p.stick("M-40,0C-40,-13 40,-13 40,0", GOLD, 3)
        p.ball(0, 0, 24, LILAC)
        p.stick("M-40,0C-40,13 40,13 40,0", GOLD, 3)


def forest(p):
    ground(p, MOSS, 90)
    fir(p, 32, 94, 52, TEAL)
    fir(p, 96, 94, 56, TEAL)
    fir(p, 62, 102, 82)
    p.toadstool(84, 111, 11)


ZONES = {
    "Default": (SKY, valley), "Village": (SKY, village), "Jungle": (LIME, jungle), "Theater": (PLUM, theater),
    "Beach": (ICE, beach), "Desert": (PUMPKIN, desert), "Ice": (NAVY, ice), "Space": ("#33306e", space), "Forest": (STRAW, forest),
}


def medallion(name, sky, paint):
    d = Drawing("Village/Events/Zones/" + name, SIZE)
    with d.group(move=f"scale({SIZE / 128:g})"):
        p = Pen(d, 1.3)
        with p.inside(DISC):
            d.circle(64, 64, 58, d.linear(64, 6, 64, 100, sky, light(sky, 0.45)))
            paint(p)
        p.stick(circle_path(64, 64, 58), GOLD, 6)
        p.mark("M13,38A57,57 0 0 1 44,10", "#fffdf6", 2, 0.7)
    d.save()


def draw():
    for name, look in ZONES.items():
        medallion(name, *look)
    d = Drawing("Village/Events/ChallengePulse", 192)
    d.circle(96, 96, 96, d.radial(96, 96, 96, (0.74, LAMP, 0), (0.84, LAMP, 1), (1, LAMP, 0)))
    d.save()
    d = Drawing("Characters/Quillo/Crown", 128)
    social.crown(Pen(d, 3.5))
    d.save()
