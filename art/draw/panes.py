"""What the village's panes are made of: the cards' papers and windows, the themes' emblems, the wardrobe's stage."""

from pen import *

FOLDER = "Village/Panes/Art/"


def paper(name, edge, top, foot, rim=5):
    d = Drawing(FOLDER + name, 96, 104, border=(40, 40, 40, 48))
    d.rect(0, 6, 96, 98, 26, dark(edge, 0.2))
    d.rect(0, 0, 96, 98, 26, edge)
    d.rect(rim, rim, 96 - 2 * rim, 98 - 2 * rim, 26 - rim, d.linear(0, 0, 0, 98, top, foot))
    d.save()


def window(name, sky, ground):
    """A patch of lawn for a thing to stand on."""
    d = Drawing(FOLDER + name, 272, 224)
    with d.group(clip=d.clip(rect_path(0, 0, 272, 224, 18))):
        d.rect(0, 0, 272, 224, 0, d.linear(0, 0, 0, 170, sky, light(sky, 0.75)))
        d.path("M0,150Q60,112 130,142T272,128V224H0Z", light(ground, 0.45))
        d.path("M0,172Q136,140 272,172V224H0Z", d.linear(0, 150, 0, 224, light(ground, 0.2), ground))
    d.save()


def plates():
    d = Drawing(FOLDER + "Shade", 48, 48, border=20)
    d.rect(0, 0, 48, 48, 18, "#3a2a3a", opacity=0.36)
    d.save()

    d = Drawing(FOLDER + "Tag", 64, 56, border=(30, 26, 30, 26))
    d.rect(0, 0, 64, 56, 26, "#6b4226")
    d.rect(3, 3, 58, 50, 23, CREAM)
    d.save()


def stage():
    d = Drawing(FOLDER + "Stage", 440, 440)
    with d.group(clip=d.clip(rect_path(0, 0, 440, 440, 28))):
        d.rect(0, 0, 440, 440, 0, d.radial(220, 230, 300, "#fff2cf", (0.55, "#f3cf9a"), (1, "#cf9660")))
        d.rect(0, 350, 440, 90, 0, d.linear(0, 350, 0, 440, OAK, BARK))
        d.ellipse(220, 384, 150, 32, dark(TEAL, 0.25))
        d.ellipse(220, 380, 144, 28, TEAL)
        d.ellipse(220, 380, 120, 21, stroke=PAPER, width_=3, opacity=0.6)
        for mirror in (None, "translate(440 0) scale(-1 1)"):
            with d.group(move=mirror):
                d.path("M0,0H120C110,110 70,200 34,250C52,290 58,340 54,372H0Z", d.linear(0, 0, 110, 0, WINE, CORAL))
                for x in (34, 72):
                    d.line(f"M{x},0C{x},110 {x * 0.6},200 {x * 0.3},250", dark(WINE, 0.3), 4, opacity=0.45)
                d.line("M0,258L36,250", GOLD, 11)
        for x in range(0, 441, 55):
            d.circle(x, 0, 36, dark(WINE, 0.1), stroke=GOLD, width_=4)
    d.save()


def crate():
    d = Drawing(FOLDER + "Crate", 128)
    p = Pen(d)
    p.shadow()
    p.poly(BARK, 22, 52, 32, 34, 96, 34, 106, 52)
    for y in (52, 71, 90):
        p.box(20, y, 88, 19, PINE)
    for x in (18, 96):
        p.box(x, 50, 14, 61, OAK)
    d.save()


def wish():
    """On the card of what a villager asks for, and of who asks."""
    d = Drawing(FOLDER + "Wish", 88)
    d.path("M44,4A38,36 0 1 1 30,73L12,84L16,64A38,36 0 0 1 44,4Z", GOLD, stroke=INK, width_=4, join="round")
    d.line("M44,22V42", INK, 10)
    d.circle(44, 58, 6, INK)
    d.save()


def cottage(p):
    p.box(40, 62, 48, 36, PAPER)
    p.poly(CORAL, 28, 66, 64, 28, 100, 66)
    p.door(64, 98, 18, 26)


def shore(p):
    p.ball(64, 56, 22, LAMP)
    p.shape("M22,78Q36,62 50,76Q64,62 78,76Q92,62 106,78Q96,108 64,108Q32,108 22,78Z", WATER)


def wilds(p):
    for turn, length, colour in ((-58, 50, FIR), (58, 50, FIR), (-28, 62, LEAF), (28, 62, LEAF), (0, 72, LIME)):
        p.leaf(64, 100, turn, length, colour)


def wonders(p):
    p.shape("M66,26A38,38 0 1 0 100,80A32,32 0 0 1 66,26Z", LAMP)
    p.shape(rounded(star(88, 48, 15, 7, 5), 2), PAPER)


def emblem(name, colour, paint):
    d = Drawing(FOLDER + name, 128)
    d.circle(64, 64, 64, "#6b4226")
    d.circle(64, 64, 60, OAK)
    d.circle(64, 64, 54, d.linear(0, 10, 0, 118, light(colour, 0.35), colour))
    paint(Pen(d))
    d.save()


def draw():
    paper("PaperGreen", "#7cc35c", "#f7fdec", "#e2f3c8")
    paper("PaperGold", "#f0b443", "#fffbe9", "#ffeab8")
    paper("PaperPlum", "#b07ed6", "#fdf7ff", "#ecdcfa")
    window("Day", "#a6d8f5", "#8cc766")
    window("Dawn", "#f9c0c6", "#c9c56c")
    plates()
    stage()
    crate()
    wish()
    emblem("villageTheme", "#9fd67a", cottage)
    emblem("shoresTheme", SKY, shore)
    emblem("wildsTheme", SAND, wilds)
    emblem("wondersTheme", NAVY, wonders)
