"""The villagers who live in the village only, and everybody's pictures."""

import people
from pen import *
from people import APRICOT, BEAN, CREAMY, MINT, MUSTARD, PEAR, PUMPKIN as ROUND, Villager, save_piece

CAST = {v.name: v for v in people.VILLAGERS}
FROST, SEA, RUST, LAVENDER = "#a9d3ea", "#6cc4b4", "#cf7f58", "#b9a4e6"
people.DEEPS.update({FROST: "#5a8db8", SEA: "#2f807c", RUST: "#8a4530", LAVENDER: "#6f58b0"})


def on_grid(paint, size, x=0, y=0):
    """Lets the pen draw a piece: its rim comes out as thick as the body's."""

    def drawn(d):
        with d.group(move=f"translate({x} {y}) scale({size})"):
            paint(Pen(d, 4 / size))

    return drawn


# Hats hug the body's top, from (14, 0) to (114, 50), so that the sprout grows through them -----------------------

CAP = "M22,44C28,16 44,5 64,5C84,5 100,16 106,44Q64,34 22,44Z"
BAND = "M21,40Q64,28 107,40L109,50Q64,38 19,50Z"


BANDS = []  # Worn round the head, not on it.


def round_the_head(hat):
    BANDS.append(hat)
    return hat


def brimmed(colour, ribbon):
    def hat(p):
        p.oval(64, 39, 60, 10, colour)
        p.shape("M32,36C34,12 46,4 64,4C82,4 94,12 96,36Q64,46 32,36Z", colour)
        p.shape("M33,28Q64,38 95,28L96,36Q64,46 32,36Z", ribbon)

    return hat


def woollen(colour):
    def hat(p):
        p.stripes(p.shape(CAP, colour), light(colour, 0.35), 4, (64, -8))
        p.shape(BAND, SNOW)

    return hat


def headband(colour):
    @round_the_head
    def hat(p):
        p.leaf(104, 42, 35, 17, colour)
        p.leaf(104, 42, -18, 19, colour)
        p.shape(BAND, colour)

    return hat


def wreath(*colours):
    def hat(p):
        for x, y, turn in ((30, 42, -100), (46, 37, -70), (82, 37, 70), (98, 42, 100)):
            p.leaf(x, y, turn, 18)
        for i, (x, y) in enumerate(((34, 40), (94, 40), (64, 34))):
            p.flower(x, y, 10, colours[i % len(colours)])

    return hat


def helmet(p):
    p.shape(CAP, GOLD)
    p.stick("M18,46Q64,34 110,46", GOLD, 5)
    p.ball(64, 25, 10, "#fffbe0")


def toque(p):
    p.cloud(SNOW, 36, 18, 14, 54, 14, 13, 74, 14, 13, 92, 18, 14)
    p.shape("M30,26Q64,18 98,26L102,44Q64,34 26,44Z", SNOW)


def sailor_cap(p):
    p.shape("M26,38L16,18Q64,-6 112,18L102,38Z", SNOW)
    p.shape("M24,34Q64,24 104,34L106,45Q64,35 22,45Z", NAVY)
    p.ball(64, 22, 5, GOLD)


def coronet(p):
    p.poly(GOLD, 28, 42, 20, 10, 44, 24, 64, 2, 84, 24, 108, 10, 100, 42, 64, 36)
    for x, colour in ((42, TEAL), (64, CORAL), (86, TEAL)):
        p.ball(x, 29 if x == 64 else 32, 3.4, colour)


def mortarboard(p):
    p.shape("M32,20H96L102,42Q64,32 26,42Z", NAVY)
    p.poly(NAVY, 8, 17, 64, 3, 120, 17, 64, 30)
    p.stick("M64,16L108,21V40", GOLD, 1.6)
    p.ball(108, 43, 4, GOLD)


@round_the_head
def goggles(p):
    p.shape(BAND, IRON)
    for x in (48, 80):
        p.oval(x, 36, 13, 12, STEEL)
        p.ball(x, 36, 8, WATER)


def beret(colour):
    return lambda p: p.shape("M26,38C2,26 40,0 72,5C110,10 112,30 100,36Q64,26 26,38Z", colour)


@people.around_the_neck
def berry_necklace(d, v):
    p = Pen(d, 4)
    p.stick("M26,42C70,80 186,80 230,42", MOSS, 4)
    for x, y in ((44, 55), (212, 55), (74, 65), (182, 65), (128, 74)):
        p.ball(x, y, 17 if x == 128 else 12, "#7f6be8")
    for x, turn in ((110, -95), (146, 95)):
        p.leaf(x, 72, turn, 22)


# Props, held at the middle of a grid of 80 -----------------------------------------------------------------------


def dumbbell(p):
    p.stick("M18,44H62", STEEL, 5)
    for x in (16, 64):
        p.ball(x, 44, 12, CORAL)


def mug(p):
    p.stick("M54,36Q72,42 54,56", CORAL, 4)
    p.drum(40, 32, 58, 16, CORAL, BARK)
    p.mark("M34,22q-4,-5 0,-9t0,-8M46,22q-4,-5 0,-9t0,-8", "#ffffff", 2.5, 0.9)


def pail(p):
    p.stick("M24,38C24,12 56,12 56,38", LAMP, 2)
    p.poly(TEAL, 22, 38, 58, 38, 53, 68, 27, 68)
    p.oval(40, 38, 18, 5, SAND)
    p.shape(rounded(star(40, 55, 8, 4, 5), 1), CORAL)


def on_a_stick(top):
    def prop(p):
        p.stick("M40,74V28", OAK, 4)
        top(p)

    return prop


frond = on_a_stick(lambda p: p.leaf(40, 44, 6, 42, FIR, 0.5))
wand = on_a_stick(lambda p: p.shape(rounded(star(40, 20, 18, 7, 4), 2), LAMP))
pennant = on_a_stick(lambda p: p.poly(CORAL, 40, 6, 76, 18, 40, 32))
broom = on_a_stick(lambda p: p.poly(STRAW, 34, 32, 25, 4, 55, 4, 46, 32))
pinwheel = on_a_stick(lambda p: [p.leaf(40, 23, 45 + 90 * i, 23, c, 0.5) for i, c in enumerate((CORAL, LAMP, SKY, LIME))])


@on_a_stick
def mask(p):
    p.shape("M14,10Q40,20 66,10C68,36 48,36 40,28C32,36 12,36 14,10Z", GOLD)
    p.dots(HOLE, 4, 27, 22, 53, 22)


@on_a_stick
def brush(p):
    p.shape("M40,2C52,16 50,28 40,28C30,28 28,16 40,2Z", SKY)
    p.box(35, 27, 10, 7, STEEL)


def basket(p):
    p.stick("M20,46C20,10 60,10 60,46", OAK, 3)
    for x in (29, 51, 40):
        p.ball(x, 42, 8, "#7f6be8")
    p.courses(p.poly(PINE, 16, 46, 64, 46, 58, 68, 22, 68, r=5), PINE, 7, 9)


def lute(p):
    with p.at(40, 44, 1, 24):
        p.box(-4, -40, 8, 36, BARK)
        p.shape("M0,-16C22,0 22,26 0,26C-22,26 -22,0 0,-16Z", OAK)
        p.dots(HOLE, 5, 0, 6)


def toadstool(p):
    p.toadstool(40, 56, 27)


def villager(name, colour, sprout, scarf, prop, hat=None, outline=PEAR, feature=None):
    v = Villager(name, colour, sprout, scarf, prop if prop.__module__ == "people" else on_grid(prop, 2), outline, feature)
    v.hat = hat
    return v


def visitor(name, of, scarf, prop, hat):
    """One of the cast, dressed for another place."""
    own = CAST[of]
    return villager(name, own.colour, own.sprout, scarf, prop, hat, own.outline, own.feature)


LEAFY, ACORN, BELL, GRASS, TWIG, POD, FERN = (
    getattr(people, "sprout_" + name) for name in ("leaf", "acorn", "bell", "grass", "twig", "pod", "fern")
)
VILLAGERS = {
    "WinterZinnet": visitor("WinterZinnet", "Zinnet", CORAL, mug, woollen(SKY)),
    "BeachTuvoWumple": visitor("BeachTuvo", "Tuvo", WATER, pail, brimmed(STRAW, TEAL)),
    "JungleBrunkoWumple": visitor("JungleBrunko", "Brunko", CLAY, frond, headband(CORAL)),
    "TheatreTumboWumple": visitor("TheatreTumbo", "Tumbo", PAPER, mask, beret(WINE)),
    "MoonAlienWumple": villager("Moonling", MINT, FERN, LILAC, wand, goggles, outline=BEAN),
    "BarloWumple": villager("Barlo", RUST, LEAFY, SKY, dumbbell, headband(LAMP), outline=ROUND),
    "IsolWumple": villager("Isol", FROST, TWIG, NAVY, mug, woollen(CORAL), feature="Lashes"),
    "CorraWumple": villager("Corra", SEA, GRASS, CORAL, pail, wreath(ROSE, ROSE, PAPER), outline=ROUND, feature="Lashes"),
    "LianaWumple": villager("Liana", people.MOSS, FERN, ROSE, frond, wreath(CORAL, CORAL, LAMP), outline=BEAN, feature="Freckles"),
    "OrsoWumple": villager("Orso", people.SLATE, POD, WINE, lute, brimmed(PLUM, GOLD), outline=ROUND, feature="Moustache"),
    "SahriWumple": villager("Sahri", MUSTARD, GRASS, TEAL, people.prop_lantern, headband(WINE), feature="Lashes"),
    "NovaWumple": villager("Nova", LAVENDER, BELL, STEEL, pennant, goggles, outline=BEAN),
    "BrackenWumple": villager("Bracken", RUST, FERN, MOSS, toadstool, beret(FIR), outline=ROUND, feature="Moustache"),
    "PipWumple": villager("Pip", MINT, ACORN, PUMPKIN, pinwheel, feature="Freckles"),
    "MarlaWumple": villager("Marla", LAVENDER, LEAFY, LAMP, basket, outline=ROUND, feature="Lashes"),
    "DobbinWumple": villager("Dobbin", RUST, TWIG, NAVY, broom, outline=BEAN, feature="Moustache"),
    "TansyWumple": villager("Tansy", MUSTARD, BELL, ROSE, people.prop_posy, outline=BEAN, feature="Lashes"),
    "NettleWumple": villager("Nettle", SEA, POD, PLUM, brush, beret(CORAL), feature="Lashes"),
    "HazelWumple": villager("Hazel", APRICOT, ACORN, FIR, basket, wreath(PAPER), outline=ROUND, feature="Freckles"),
    "CloveWumple": villager("Clove", people.PLUM, TWIG, TEAL, wand, coronet, outline=BEAN, feature="Glasses"),
    "YarrowWumple": villager("Yarrow", CREAMY, GRASS, SKY, lute, brimmed(MOSS, CORAL), feature="Moustache"),
}


def dressed(hat=None):
    """The pieces, with a hat on the body."""

    def body(d, v):
        people.body(d, v)
        if hat:
            x, y, wide = v.outline.band if hat in BANDS else v.outline.hat
            size = f" scale({wide} 1)" if wide != 1 else ""
            with d.group(move=f"translate({x} {y}){size}" if x or y or size else None):
                on_grid(hat, 2)(d)

    pieces = dict(people.PIECES)
    pieces["Body"] = (*pieces["Body"][:3], body)
    return pieces


def portrait(name, size, v, pieces):
    d = Drawing(name, size)
    with d.group(move=f"scale({size / 320:g})"):
        people.pose(d, v, (55, 86), 0.75, pieces=pieces)
    d.save()


def portraits(id, v, pieces):
    portrait(f"UI/Characters/{id}", 320, v, pieces)
    portrait(f"Thumbnails/Characters/{id}", 200, v, pieces)


def draw():
    for name, v in CAST.items():
        portraits(name if name == "Zinnet" else name + "Wumple", v, dressed())
    people.write_common("Villagers")
    for id, v in VILLAGERS.items():
        pieces, folder = dressed(v.hat), f"Villagers/{v.name}"
        for name, piece in pieces.items():
            save_piece(f"{folder}/{name}", v, *piece)
        slots = {joint[0].lower() + joint[1:]: {"piece": v.feature} for joint in v.feature_joints()}
        people.write_json(f"{folder}/{v.name}", base=f"Villagers/{v.outline.name}", art=folder, slots=slots)
        portraits(id, v, pieces)
