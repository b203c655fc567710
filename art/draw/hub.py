"""What surrounds the village: the bar of tabs with their pictures, and the way to the store."""

from decorations import picture
from pen import *
from svg import *

FOLDER = "Village/Hud/"


def quests(p):
    p.box(28, 22, 72, 84, PAPER, 4)
    for y in (20, 106):
        p.box(18, y - 8, 92, 16, PINE, 8)
    for y, done in ((44, True), (64, True), (84, False)):
        p.mark(f"M58,{y}H90", BARK, 4, 0.6)
        if done:
            p.stick(f"M37,{y}l5,5l8,-11", GREEN, 3.5)
        else:
            p.mark(circle_path(43, y, 5), BARK, 2.5, 0.6)


def wumple(p, x, y, size, colour, turn):
    with p.at(x, y, size):
        p.leaf(0, -34, turn, 28)
        p.shape("M0,-38C22,-36 38,-8 36,14C34,44 -34,44 -36,14C-38,-8 -22,-36 0,-38Z", colour)
        p.face(0, 6, 1.45)


def villagers(p):
    wumple(p, 88, 66, 0.78, LILAC, 24)
    wumple(p, 50, 76, 1, "#f7b26a", -18)


def decorations(p):
    p.box(84, 20, 14, 30, STONE)
    p.box(26, 58, 76, 54, PAPER, 8)
    p.door(52, 112, 24, 36)
    p.window(84, 86, 9)
    p.poly(CORAL, 6, 70, 64, 10, 122, 70, r=8)
    p.window(64, 48, 8)
    p.tuft(106, 114, 15)
    p.flower(22, 106, 10, ROSE)


def locations(p):
    p.poly(SAND, 10, 40, 46, 30, 46, 104, 10, 114)
    p.poly(LIME, 46, 30, 82, 40, 82, 114, 46, 104)
    p.poly(WATER, 82, 40, 118, 30, 118, 104, 82, 114)
    p.dots(BARK, 2.6, 21, 97, 29, 90, 39, 88, 49, 91, 59, 91, 68, 86)
    p.shape("M76,82C64,62 54,52 54,36C54,6 98,6 98,36C98,52 88,62 76,82Z", CORAL)
    p.oval(76, 35, 9, 9, PAPER)


def wardrobe(p):
    p.oval(64, 84, 58, 24, STRAW)
    crown = p.shape("M32,78C30,18 98,18 96,78C84,94 44,94 32,78Z", STRAW)
    with p.inside(crown):
        p.mark("M28,68Q64,90 100,68", PLUM, 15, 1)
    p.leaf(90, 70, 38, 36)
    p.flower(88, 74, 14, ROSE)


def rankings(p):
    p.box(8, 80, 40, 34, STEEL, 4)
    p.box(80, 90, 40, 24, CLAY, 4)
    p.box(42, 62, 44, 52, GOLD, 4)
    p.poly(LAMP, 64, 4, 73, 22, 92, 25, 78, 38, 82, 58, 64, 48, 46, 58, 50, 38, 36, 25, 55, 22, r=3)
    p.mark("M58,82l7,-6v26", BARK, 5, 0.8)


def team(p):
    shield = p.shape("M64,8C78,18 96,20 112,20C114,70 102,102 64,120C26,102 14,70 16,20C32,20 50,18 64,8Z", SKY)
    with p.inside(shield):
        p.mark("M10,104Q64,70 118,104", LEAF, 30, 1)
    for x, y, size, colour in ((43, 64, 0.44, LILAC), (85, 64, 0.44, ROSE), (64, 76, 0.56, "#f7b26a")):
        wumple(p, x, y, size, colour, x - 70)


def heart(p, x, y, r):
    p.shape(f"M{x},{y + r}C{points([(x - r * 1.8, y - r * 0.2), (x - r * 0.7, y - r * 1.5), (x, y - r * 0.5)])}"
            f"C{points([(x + r * 0.7, y - r * 1.5), (x + r * 1.8, y - r * 0.2), (x, y + r)])}Z", CORAL)  # fmt: skip


def friends(p):
    wumple(p, 38, 84, 0.86, "#8fd06c", -24)
    wumple(p, 90, 84, 0.86, ROSE, 24)
    heart(p, 64, 30, 18)


def share(p):
    with p.at(64, 66, 1, -8):
        p.box(-52, -34, 104, 74, PAPER, 7)
        p.stick("M-48,-30L0,8L48,-30", OAK, 3)
        heart(p, 0, 10, 15)


def shop(p):
    for x in (20, 101):
        p.box(x, 44, 7, 60, BARK)
    p.ball(46, 76, 13, GOLD)
    p.ball(66, 72, 13, GOLD)
    p.ball(86, 78, 11, PLUM)
    p.courses(p.box(14, 82, 100, 32, OAK, 5), OAK, 11)
    p.awning(6, 122, 14, 48, CORAL)


def bar():
    d = Drawing(FOLDER + "Bar", 96, 96, border=(24, 40, 24, 40))
    d.rect(0, 0, 96, 14, 0, d.linear(0, 0, 0, 14, (0, "#2c1a2e", 0), (1, "#2c1a2e", 0.3)))
    d.rect(0, 12, 96, 84, 0, dark(WOOD, 0.45))
    d.rect(0, 15, 96, 81, 0, WOOD)
    d.rect(0, 15, 96, 14, 0, d.linear(0, 15, 0, 29, light(OAK, 0.3), OAK))
    d.rect(0, 29, 96, 4, 0, dark(WOOD, 0.25))
    d.save()


def draw():
    for paint in (quests, villagers, decorations, locations, wardrobe, rankings, team, friends, share, shop):
        picture(FOLDER + paint.__name__.capitalize(), paint, 160, lambda d: Pen(d, 2.2))
    picture(FOLDER + "TeamLarge", team, 400, lambda d: Pen(d, 1.5))
    bar()
