"""What rewards come in: the chests of the reward popup, open chests, bubbles with a captive, and the berry bush."""

import people
import villagers
from icons import BRONZE, FRESH, GOLDEN, OAK, RAINBOW_CHEST, SILVER, SPECTRUM, chest, gem, keyhole, put, save, twinkle
from pen import LEAF, Pen
from specials import leaf
from svg import *
from symbols import berry, solid

IRON = ("#a89c8e", "#5f564d")
MOSS = ("#6fa852", "#35652f")
NIGHT = ("#5f7fe0", "#2f3f96")


def sprig(d):
    leaf(d, 64, 81, 0, 0.6, width=2)


def jewel(colour):
    return lambda d: gem(d, 64, 69, 12, colour)


# Boards, fittings, lock and stripes.
CHESTS = {
    "Wood": (OAK, IRON, keyhole, ()),
    "Silver": (("#7fa3c9", "#3f5f8a"), SILVER, keyhole, ()),
    "Gold": (("#f3ad2b", "#b86413"), ("#ffe98f", "#e8a82c"), keyhole, ()),
    "Rainbow": (*RAINBOW_CHEST, keyhole, SPECTRUM),
    "Jeweled": (("#c4509a", "#76246a"), GOLDEN, jewel("Blue"), ()),
    "Brunko1": (MOSS, GOLDEN, sprig, ()),
    "Brunko2": (MOSS, SILVER, sprig, ()),
    "Brunko3": (MOSS, BRONZE, sprig, ()),
    "Location": (("#f08a6a", "#b0463c"), ("#fffaf0", "#d9bf9a"), sprig, ()),
    "Area": (("#4fbfb0", "#23706f"), GOLDEN, jewel("Red"), ()),
    "Weekly1": (NIGHT, GOLDEN, jewel("Red"), ()),
    "Weekly2": (NIGHT, SILVER, jewel("Green"), ()),
    "Weekly3": (NIGHT, BRONZE, keyhole, ()),
    "Weekly4": (NIGHT, IRON, keyhole, ()),
}


def box(d, boards, fittings, lock, stripes):
    with d.group(clip=d.clip("M0,57.7H48.5V50.5H79.5V57.7H128V128H0Z")):
        chest(boards, fittings, lock, stripes)(d)


def lid(d, boards, fittings, lock, stripes):
    with d.group(clip=d.clip("M0,0H128V61H0Z")):
        chest(boards, fittings, None, stripes)(d)


def inside(d, boards, fittings, lock, stripes):
    """The lid thrown back."""
    solid(d, "M15,62L10,28Q9,17 20,17H108Q119,17 118,28L113,62Z", *fittings, (10, 17, 118, 62), width=3.5)
    lining = d.linear(0, 24, 0, 62, dark(boards[1], 0.35), boards[1])
    d.path("M23,62L19,30Q18.5,25 24,25H104Q109.5,25 109,30L105,62Z", lining, stroke=dark(boards[1], 0.5), width_=1.5)


def treasure(d):
    d.ellipse(64, 54, 52, 24, d.radial(64, 58, 46, (0, "#fffbe0", 1), (0.5, "#ffd75e", 0.6), (1, "#ffd75e", 0)))
    for x, y in ((30, 59), (98, 59), (42, 55), (86, 55), (56, 52), (72, 51)):
        solid(d, circle_path(x, y, 8), *GOLDEN, (x - 8, y - 8, x + 8, y + 8), width=1.8)


def piece(name, top, height, paint):
    """A strip of the grid, three times as large."""
    d = Drawing(f"Rewards/Chest/{name}", 384, 3 * height)
    with d.group(move=f"scale(3) translate(0 {-top})"):
        paint(d)
    d.save()


def opened(look):
    def paint(d):
        inside(d, *look)
        treasure(d)
        box(d, *look)
        twinkle(d, 112, 16, 11)

    return paint


def trapped(name, villager):
    d = Drawing(f"Rewards/Icons/{name}", 400)
    # Plain glass packs to half of what a gradient takes.
    d.circle(200, 200, 192, "#cfeaff", opacity=0.62)
    d.circle(200, 200, 178, stroke="#8fc2f2", width_=22, opacity=0.35)
    people.pose(d, villager, (86, 104), 0.8)
    rim(d)
    d.save()


def rim(d):
    d.circle(200, 200, 182, stroke="#bfe4ff", width_=14, opacity=0.45)
    d.circle(200, 200, 192, stroke="#4f8fd0", width_=7)
    d.line("M62,150A148,148 0 0 1 140,66", "#ffffff", 16, opacity=0.9)
    d.circle(172, 54, 8, "#ffffff", opacity=0.9)
    d.line("M338,262A152,152 0 0 1 272,334", "#ffffff", 8, opacity=0.6)


def glass():
    """Goes over the picture of whoever sits in it."""
    d = Drawing("Rewards/Icons/Glass", 400)
    d.circle(200, 200, 192, "#cfeaff", opacity=0.18)
    rim(d)
    d.save()


def bush(d):
    p = Pen(d)
    p.shadow(52, 114)
    p.cloud(dark(LEAF, 0.12), 30, 88, 22, 98, 88, 22, 64, 90, 26, 36, 60, 22, 92, 60, 22, 64, 44, 26)
    for x, y, turn in ((52, 24, -24), (74, 23, 22), (24, 50, -56), (104, 50, 56)):
        p.leaf(x, y, turn, 17, FRESH[0])
    for x, y, turn in ((50, 66, -40), (80, 96, 50), (22, 94, -70), (70, 42, 20), (104, 84, 60), (48, 104, -30), (82, 68, 35)):
        p.leaf(x, y, turn, 12)


def berries(d):
    for x, y, turn in ((52, 42, -10), (88, 52, 14), (30, 70, -16), (64, 74, 4), (98, 94, 10), (40, 96, -6), (68, 101, 12)):
        put(d, berry, x, y, 0.21, turn)


def hill(d):
    """Lit by the title's sun, at the left."""
    ground = "M0,70Q380,-66 760,70V480H0Z"
    d.path(ground, d.linear(240, 0, 480, 330, "#d3dc66", (0.2, "#a9cf5c"), (0.55, "#79b653"), (1, "#4c9150")))
    d.line("M0,70Q380,-66 760,70", d.linear(0, 0, 760, 0, (0, "#fff0b0", 0.9), (0.6, "#fff0b0", 0.5), (1, "#fff0b0", 0)), 3)


def large(name, paint):
    d = Drawing(name, 640)
    with d.group(move="scale(5)"):
        paint(d)
    d.save()


def draw():
    save("Icons/LocationChest", chest(*CHESTS["Location"]))
    for skin, look in CHESTS.items():
        ending = "" if skin == "Wood" else "_" + skin
        piece("Box" + ending, 50, 68, lambda d: box(d, *look))
        piece("Lid" + ending, 18, 44, lambda d: lid(d, *look))
        piece("Inside" + ending, 14, 50, lambda d: inside(d, *look))
    piece("Light", 30, 50, treasure)
    for icon, skin in (("Wood", "Wood"), ("Silver", "Silver"), ("Gold", "Gold"), ("Event", "Jeweled")):
        save(f"Rewards/Icons/{icon}Chest_Open", opened(CHESTS[skin]))
    trapped("TrappedZinnet", villagers.CAST["Zinnet"])
    trapped("TrappedWumple", villagers.VILLAGERS["PipWumple"])
    trapped("TrappedWumpleGirl", villagers.VILLAGERS["MarlaWumple"])
    glass()
    large("Rewards/Bush", bush)
    large("Rewards/BushBerries", berries)
    save("Rewards/Icons/RipeBush", lambda d: (bush(d), berries(d)))
    d = Drawing("Rewards/Hill", 760, 480)
    hill(d)
    d.save()
