"""What bubbles are shot with and between: the sling, the queue and the edges of the board."""

from svg import *
from specials import leaf
from symbols import solid
from title import crown

BARK, BARK_DEEP = "#b57d4c", "#6a4229"


def sling():
    """The pivot of fork and pouch is the middle of the bubble."""
    size, pivot = (400, 360), (0.5, 0.611)  # 200, 140
    d = Drawing("Board/SlingBack", *size, pivot=pivot, units=120)
    trunk = (
        "M170,356C176,310 172,280 150,250C116,214 72,190 60,128C56,104 60,84 66,70L98,74C94,96 94,112 102,128C122,168 166,190 200,226"
        "C234,190 278,168 298,128C306,112 306,96 302,74L334,70C340,84 344,104 340,128C328,190 284,214 250,250C228,280 224,310 230,356Z"
    )
    solid(d, trunk, BARK, BARK_DEEP, (56, 70, 344, 356), "#432818", 5)
    with d.group(clip=d.clip(trunk)):
        for data in (
            "M72,90C70,140 110,180 150,212C184,240 190,300 188,360",
            "M88,84C84,130 128,170 168,204",
            "M326,90C328,140 290,182 250,214C220,244 212,300 214,360",
        ):
            d.line(data, "#7d5133", 5, opacity=0.55)
        d.line("M66,76C62,120 84,160 130,196", "#e9b57e", 6, opacity=0.7)
    for x, y, turn, scale in ((70, 74, -52, 1.5), (84, 72, 6, 1.7), (330, 74, 52, 1.5), (316, 72, -6, 1.7)):
        leaf(d, x, y, turn, scale)
    for x in (84, 316):
        solid(d, circle_path(x, 100, 13), "#e2bd8a", "#a87845", (x - 13, 87, x + 13, 113), "#43281a", 4)
    d.save()

    # A leaf that cups the bubble from behind.
    d = Drawing("Board/SlingPouch", *size, pivot=pivot, units=120)
    cup = "M128,150C160,172 240,172 272,150C276,200 244,226 200,226C156,226 124,200 128,150Z"
    solid(d, cup, "#96d05c", "#3f8a46", (124, 150, 276, 226), "#225229", 5)
    d.line("M200,190V220M176,196L164,210M224,196L236,210", "#3f8a46", 4, opacity=0.55)
    d.save()

    # Stretched from the fork to the pouch.
    d = Drawing("Board/SlingBand", 16, 32)
    d.rect(0, 1, 16, 30, 0, "#43281a")
    d.rect(0, 8, 16, 16, 0, "#e2bd8a")
    d.save()


def basket():
    """Holds the next bubble between back and front; the pivot of both is its middle."""
    size, pivot = (208, 176), (0.5, 0.5909)  # 104, 72
    d = Drawing("Board/BasketBack", *size, pivot=pivot, units=120)
    d.ellipse(104, 92, 92, 26, "#43281a")
    d.ellipse(104, 92, 87, 21, d.linear(20, 76, 190, 110, "#6b4427", "#8f6038"))
    d.save()

    d = Drawing("Board/BasketFront", *size, pivot=pivot, units=120)
    shape = "M12,92C30,120 178,120 196,92C196,132 182,158 168,168C130,176 78,176 40,168C26,158 12,132 12,92Z"
    solid(d, shape, "#e2b273", "#a5703c", (12, 92, 196, 172), "#43281a", 5)
    with d.group(clip=d.clip(shape)):
        for row in range(4):
            for column in range(-1, 9):
                x, y = 8 + column * 26 + (row % 2) * 13, 112 + row * 17 - abs(column * 26 + 21 - 104) * 0.1
                d.path(
                    rect_path(x, y, 22, 13, 6), "#fbdca4" if (row + column) % 2 else "#8f5f34", opacity=0.4
                )
    d.line("M14,93C32,121 176,121 194,93", "#43281a", 19)
    d.line("M14,93C32,121 176,121 194,93", "#edc58a", 10)
    d.line("M14,93C32,121 176,121 194,93", "#b98a55", 10, dash="3 14")
    leaf(d, 168, 108, 64, 0.9)
    leaf(d, 165, 112, 118, 0.7)
    d.save()


def edges():
    # Repeats sideways every 480 units; its pivot is the lower edge of the beam, from which the bubbles hang.
    d = Drawing("Board/Ceiling", 480, 140, pivot=(0.5, 0.486))
    d.rect(0, 0, 480, 74, 0, d.linear(0, 0, 0, 74, "#7a5234", "#a5703f"))
    d.line(
        "M0,20C80,32 160,8 240,20S400,8 480,20M0,46C80,34 160,58 240,46S400,58 480,46",
        "#5d3b24",
        5,
        opacity=0.5,
    )
    d.line("M0,71H480", "#43281a", 7, cap="butt")
    # Begins and ends outside, or its cut ends would gape at the seam.
    vine = "M-40,67L0,82C60,104 120,62 180,84S300,104 360,82S440,66 480,82L520,98"
    d.line(vine, "#2f5a2c", 17, cap="butt")
    d.line(vine, "#7fb84e", 9, cap="butt")
    for i, x in enumerate(range(24, 480, 48)):
        leaf(d, x, 86 + (i % 3) * 4 - 4, 180 + (-24 if i % 2 else 22), 0.86 + (i % 3) * 0.14)
        if i in (1, 5):  # None at the seam.
            solid(
                d, circle_path(x + 22, 100, 9), "#f2777a", "#b3304a", (x + 13, 91, x + 31, 109), "#6d1c2a", 3
            )
    d.save()

    # What grows on the beam, and rises with the board at the beginning of a level. Repeats sideways.
    d = Drawing("Board/Canopy", 240, 95, pivot=(0.5, 0), units=50)
    lumps = ((40, 140, 58), (128, 120, 66), (226, 138, 60), (318, 116, 68), (420, 136, 62))
    for shift in (-480, 0, 480):
        with d.group(move=f"scale(0.5) translate({shift} 0)"):
            crown(d, lumps, 7)
    d.save()

    # Repeats downwards every 320 units; mirrored for the other side.
    d = Drawing("Board/SideEdge", 72, 320, pivot=(0, 0.5))
    d.rect(0, 0, 34, 320, 0, d.linear(0, 0, 34, 0, "#6b4629", "#b57d4c", "#8a5a34"))
    d.line("M10,0C16,80 4,160 10,320M24,0C18,90 30,200 24,320", "#5d3b24", 4, opacity=0.5)
    d.line("M34,0V320", "#43281a", 5, cap="butt")
    for y, turn, scale in ((40, 62, 0.85), (118, 112, 0.7), (196, 70, 0.8), (274, 116, 0.72)):
        leaf(d, 32, y, turn, scale)
    d.save()

    d = Drawing("Board/AimDot", 64)
    d.circle(
        32,
        32,
        31,
        # A darker rim sets it off from bright backgrounds, whatever its colour.
        d.radial(
            32,
            32,
            31,
            (0, "#fff", 1),
            (0.2, "#fff", 1),
            (0.33, "#c8c8c8", 1),
            (0.37, "#a8a8a8", 0.95),
            (0.43, "#c8c8c8", 0.45),
            (0.7, "#e0e0e0", 0.14),
            (1, "#fff", 0),
        ),
    )
    d.save()
    d = Drawing("Board/Glow", 256)
    d.circle(128, 128, 127, d.radial(128, 128, 127, (0, "#fff", 0.9), (0.4, "#fff", 0.5), (1, "#fff", 0)))
    d.save()
    d = Drawing("Board/Infinity", 96, 56, units=120)
    loops = "M48,28C36,8 12,8 12,28S36,48 48,28S84,8 84,28S60,48 48,28Z"
    d.line(loops, INK, 20)
    d.line(loops, CREAM, 9)
    d.save()


def draw():
    sling()
    basket()
    edges()
