"""The box game: Fizzo's booth, his boxes and Wenla's, and what may be in them."""

from pen import *

HOME_OF_ART = "ChooseOneEvents/Art/"


def sheet(name, width, height, zoom):
    d = Drawing(HOME_OF_ART + name, width, height)
    return d, Pen(d), d.group(move=f"scale({zoom})")


def box(name, colour, band, is_wenlas):
    """Lid and body are apart, so that the lid can fly off."""
    d, p, zoomed = sheet(name + "Body", 220, 170, 2)
    with zoomed:
        d.ellipse(56, 77, 53, 7.5, "#2c1a2e", opacity=0.25)
        p.poly(shade(colour, 0.7), 12, 14, 18, 3, 92, 3, 98, 14)
        front = p.poly(colour, 11, 12, 99, 12, 95, 78, 15, 78, r=5)
        with p.inside(front):
            if is_wenlas:
                for x, y in ((27, 32), (36, 60), (83, 34), (76, 62)):
                    p.flower(x, y, 7, PAPER)
            else:
                for y in (30, 52):
                    p.mark(f"M6,{y}" + "l7,8l7,-8" * 8, light(colour, 0.45), 4, 0.8)
        p.box(46, 12, 18, 66, band, 1)
    d.save()

    d, p, zoomed = sheet(name + "Lid", 220, 130, 2)
    with zoomed:
        if is_wenlas:
            for turn in (-70, 70):
                p.leaf(55, 35, turn, 33, LEAF)
        else:
            for side in (-1, 1):
                p.shape(f"M55,36C{55 + side * 14},2 {55 + side * 44},8 {55 + side * 32},28Q{55 + side * 24},38 55,36Z", band)
                p.mark(f"M{55 + side * 7},32Q{55 + side * 18},18 {55 + side * 27},20", shade(band, 0.5), 2.5, 0.6)
        p.box(4, 36, 102, 25, light(colour, 0.12), 5)
        p.box(45, 36, 20, 25, band, 1)
        p.flower(55, 25, 17, ROSE) if is_wenlas else p.ball(55, 32, 8, band)
    d.save()


def bomb():
    """A puffball with a fuse: it makes more noise than harm."""
    d, p, zoomed = sheet("Bomb", 192, 192, 1.5)
    with zoomed:
        p.stick("M76,34Q82,14 100,20", STRAW, 3.5)
        with p.at(74, 40, 1, 24):
            p.box(-11, -8, 22, 16, OAK, 3)
        p.ball(58, 78, 43, "#5b4a78")
        p.dots("#8674a6", 4, 80, 70, 66, 102, 38, 92, 86, 92, 58, 80)
        p.glow(104, 20, 20)
        p.shape(rounded(star(104, 20, 15, 6.5, 7), 1), PUMPKIN, (89, 5, 119, 35))
        d.circle(104, 20, 4.5, LAMP)
    d.save()

    d, p, zoomed = sheet("Smoke", 320, 320, 2.5)
    with zoomed:
        p.shape(rounded(star(64, 64, 61, 40, 11), 2), PUMPKIN, (3, 3, 125, 125))
        p.cloud("#d9cfe6", 42, 54, 19, 64, 40, 20, 87, 55, 19, 82, 82, 19, 50, 84, 20, 64, 64, 22)
    d.save()


def decoration():
    d, p, zoomed = sheet("Decoration", 192, 192, 1.5)
    with zoomed:
        for x, turn in ((52, -50), (76, 50), (64, 0)):
            p.leaf(x, 72, turn, 36)
        for x, y, colour in ((38, 38, ROSE), (90, 40, SKY), (64, 24, CORAL)):
            p.flower(x, y, 17, colour)
        p.poly(CLAY, 36, 80, 92, 80, 84, 120, 44, 120, r=5)
        p.box(30, 68, 68, 17, light(CLAY, 0.15), 5)
    d.save()


def booth():
    """The hosts stand behind its counter, on which the boxes are set out."""
    d = Drawing(HOME_OF_ART + "Booth", 776, 700)
    p = Pen(d, 3)
    with p.inside(rect_path(0, 0, 776, 700, 30)):
        d.rect(0, 0, 776, 700, 0, d.linear(0, 0, 0, 460, "#5a3f7d", "#b9719a"))
        for x in range(20, 776, 74):
            d.path(f"M{x},0q14,230 -4,460h22q16,-230 0,-460Z", "#2c1a2e", opacity=0.1)
        p.glow(180, 300, 260, "#ffcf7a")
        for i in range(-1, 9):
            x = i * 97 + 48.5
            p.shape(f"M{x},-10h97V30C{x + 97},76 {x},76 {x},30Z", (GOLD, PAPER)[i % 2], (x, -10, x + 97, 66))
    d.save()

    d = Drawing(HOME_OF_ART + "Counter", 776, 300)
    p = Pen(d, 3)
    with p.inside(rect_path(0, -40, 776, 340, 30)):
        d.rect(0, 0, 776, 300, 0, d.linear(0, 0, 0, 260, "#b98450", PINE))
        p.mark("".join(f"M0,{y}H776" for y in (48, 108, 180)), BARK, 3, 0.3)
        p.mark("M0,2H776", dark(BARK, 0.3), 5, 1)
        p.box(-10, 262, 796, 50, BARK, 4)
    d.save()


def draw():
    box("Fizzo", "#5c8fd6", GOLD, False)
    box("Wenla", "#8fc75a", ROSE, True)
    bomb()
    decoration()
    booth()
