"""What goes with the things on the village's mat: their shadow, their bubble, and the tools that build and store them."""

from pen import *


def small(name, paint, size=128):
    d = Drawing("Village/Mat/" + name, size)
    with d.group(move=f"scale({size / 128:g})"):
        paint(Pen(d, rim=2.4))
    d.save()


def shadow(p):
    """From a villager's foot to the lower right; it is shown a third as high as wide."""
    place = "translate(80 62) rotate(38) scale(58 30)"
    p.d.ellipse(0, 0, 1, 1, p.d.radial(0, 0, 1, (0.4, "#2c1a2e", 0.3), (1, "#2c1a2e", 0)), move=place)


def puff(p):
    balls = ((38, 72, 27), (90, 72, 27), (64, 50, 32), (64, 82, 27))
    paint = p.d.linear(40, 20, 80, 110, "#fffdf4", "#ead7b4")
    p.d.path("".join(circle_path(x, y + 3, r + 1) for x, y, r in balls), "#cdb088")
    p.d.path("".join(circle_path(*ball) for ball in balls), paint)


def plank(p):
    p.box(8, 48, 112, 32, PINE, 5)
    p.mark("M30,59h40M54,69h44", BARK, 2.4)
    p.dots(BARK, 3.4, 19, 64, 109, 64)


def mallet(p):
    p.stick("M64,118V40", OAK, 11)
    p.box(26, 12, 76, 42, PINE, 11)
    for x in (36, 85):
        p.box(x, 10, 7, 46, SLATE, 3)


def basket(p):
    p.courses(p.shape("M16,66H112L102,112Q64,122 26,112Z", OAK), OAK, 15, 22)
    p.box(10, 60, 108, 15, PINE, 7)
    p.poly(PAPER, 53, 8, 75, 8, 75, 30, 91, 30, 64, 62, 37, 30, 53, 30, r=3)


def bubble():
    d = Drawing("Village/Mat/Bubble", 192, 220)
    outline = "M96,8C152,8 184,42 184,92C184,138 158,168 118,175L100,205Q96,210 92,205L74,175C34,168 8,138 8,92C8,42 40,8 96,8Z"
    with d.group(move="translate(2 7)"):
        d.path(outline, "#2c1a2e", opacity=0.2)
    d.path(outline, d.linear(60, 10, 120, 200, "#fffdf6", "#ffeecb"))
    d.line(outline, BARK, 6)
    d.save()


def draw():
    for paint in (shadow, puff, plank, mallet, basket):
        small(paint.__name__.title(), paint, 160)
    bubble()
