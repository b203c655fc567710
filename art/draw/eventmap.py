"""The event map: the scenery of its nine looks, its two trails, and the templates and animators that follow from
where the levels lie on them.

Places are in canvas pixels from the middle of the screen, with y pointing up. The scenery reaches to the edges of
every screen from 4:3 to 21:9.
"""

import json
import os
import random
from dataclasses import dataclass

import decorations as things
from locations import LOCATIONS, blades, boulders, bush, daisy, far, fir, fronds, hill, pebble, ranges, ripple, row, scrap, spark, stand, tree
from pen import *
from title import below, soft

WIDTH, HEIGHT, HORIZON = 1440, 2520, 500
FINENESS = 0.6
GOAL, VILLAIN = (-70, 370), (-230, 400)
TRAILS = {
    "Short": ((-280, -630), (210, -480), (-240, -210), (290, -10), (150, 280)),
    "Long": ((-330, -670), (-20, -650), (330, -560), (110, -330), (-170, -320), (-390, -130), (-130, 20), (150, 10), (390, 170), (140, 310)),
}


def way(places):
    return [(-800, -960), (-520, -800), *places, GOAL, VILLAIN]


def on_paper(place):
    return WIDTH / 2 + place[0], HEIGHT / 2 - place[1]


def sheet(name, height=HEIGHT):
    return Drawing(name, round(WIDTH * FINENESS), round(height * FINENESS))


# Scenery ---------------------------------------------------------------------------------------------------------


def lantern_pumpkin(p):
    p.glow(64, 88, 44)
    things.pumpkin(p, 64, 90, 26)
    p.d.path("M50,88l6,-10l5,10ZM67,88l5,-10l6,10ZM49,95q15,8 30,0q-15,20 -30,0Z", LAMP)


def bare_tree(p):
    p.stick("M64,112C60,90 70,70 62,44", "#5a4466", 9)
    p.stick("M64,80Q42,72 34,48M65,66Q86,60 94,34M62,46Q54,30 60,14M42,66Q30,68 20,62M86,52Q98,56 108,48", "#5a4466", 4.5)


def heart_bush(p):
    bush(LEAF)(p)
    for x, y in ((40, 92), (60, 80), (84, 90)):
        p.shape(f"M{x},{y + 9}C{x - 14},{y - 1} {x - 5},{y - 10} {x},{y - 3}C{x + 5},{y - 10} {x + 14},{y - 1} {x},{y + 9}Z", CORAL)


@dataclass
class Look:
    name: str
    trail: str
    sky: tuple
    ground: tuple
    path: str
    plants: tuple
    litter: tuple
    sights: tuple
    far: str = None  # The location whose distance it borrows; hills in its own colours without one.
    night: bool = False
    downloaded: bool = False


T = things
GRASS = (blades("#62a44a"), blades("#d5e886"), daisy(PAPER))
LEAVES = (scrap(PUMPKIN), scrap(CLAY), scrap(GOLD), blades("#9a8a3c"))
SNOWY = (ripple("#a9c2e4"), spark("#ffffff"), pebble("#f6faff"))
LOOKS = (
    Look("Generic", "Short", ("#7db9de", "#ffe2a6"), ("#b9d66a", "#6cae52"), "#f3d9a0", (tree(LEAF, CORAL), bush(LEAF, PLUM), tree(MOSS, PUMPKIN)),
         GRASS, (T.windmill, T.stone_well, T.berry_cart, T.beehive), "village"),
    Look("Fall", "Short", ("#8fb4cf", "#ffd9a0"), ("#dcc468", "#b0963f"), "#f8e6bc", (tree(PUMPKIN), tree(CORAL), bush(STRAW, WINE)),
         LEAVES, (T.pumpkin_patch, T.fruit_crate, T.acorn_swing, T.stump_table)),
    Look("Winter", "Short", ("#5d8cc8", "#ffe3d0"), ("#f6faff", "#bcd2ee"), "#a9c8ec", (fir(FIR, SNOW), fir("#3f8583", SNOW), boulders(ICE)),
         SNOWY, (T.igloo, T.snow_wumple, T.sledge, T.cocoa_stand), "winter"),
    Look("Halloween", "Short", ("#1d1848", "#a85c8c"), ("#6a5a96", "#3a3468"), "#b9a2cf", (bare_tree, lantern_pumpkin, fir("#3c5a6e")),
         (scrap(PUMPKIN), blades("#8a7cb8"), spark(LAMP)), (T.toadstool_house, T.pumpkin_patch, T.firefly_jar, T.lantern_post), night=True, downloaded=True),
    Look("Long", "Long", ("#4f9fdc", "#fdf0c8"), ("#9fd46c", "#58a858"), "#f3d9a0", (bush(LEAF, PLUM), tree(LEAF, PLUM), bush(MOSS, PLUM)),
         GRASS, (T.berry_cart, T.tree_house, T.birdhouse, T.garden_bench), "gym"),
    Look("LongSeasonal", "Long", ("#1f2c6c", "#b79ad0"), ("#d5def8", "#93a8dc"), "#f6f0ff", (fir(FIR, SNOW), bush(SNOW, CORAL), fir("#3f8583", SNOW)),
         SNOWY, (T.gift_pile, T.frosty_fir, T.log_cabin, T.lantern_post), "winter", night=True),
    Look("LongSeasonalValentines", "Long", ("#a9b4ec", "#ffdfe0"), ("#c9e08e", "#82bc6e"), "#ffe0dc", (tree(ROSE, PAPER), heart_bush, tree(LILAC, PAPER)),
         (daisy(ROSE), scrap(ROSE), blades("#7ab860")), (T.blossom_tree, T.garden_bench, T.flower_bed, T.harp)),
    Look("LongSummer", "Long", ("#3fa5e6", "#fff2cc"), ("#f8e3b0", "#eec482"), "#d9a86c", (T.palm_tree, fronds(LEAF), boulders(STONE)),
         (ripple("#dcb070"), pebble(PAPER), spark(CORAL)), (T.lighthouse, T.sand_castle, T.parasol, T.rowboat), "beach"),
    Look("LongAutumn", "Long", ("#b0a0c4", "#ffc888"), ("#c9b45c", "#8f8440"), "#f0d29c", (tree(CLAY), tree(GOLD), fir(FIR), bush(WINE)),
         LEAVES, (T.log_cabin, T.mushroom_ring, T.campfire, T.toadstool_house)),
)  # fmt: skip


def distance_to(line, x, y):
    """To the nearest of many points along it."""
    return min(
        math.hypot(ax + (bx - ax) * i / 8 - x, ay + (by - ay) * i / 8 - y)
        for (ax, ay), (bx, by) in zip(line, line[1:])
        for i in range(9)
    )


def distance(d, look, horizon, rng):
    d.rect(0, 0, WIDTH, horizon + 4, 0, d.linear(0, 150, 0, horizon - 120, *look.sky))
    for _ in range(110 if look.night else 0):
        d.circle(rng.uniform(0, WIDTH), rng.uniform(0, horizon), rng.uniform(1.2, 3), "#fffbe6", opacity=0.8)
    soft(d, 250, horizon - 120, 1300, 330, "#b9a2e8" if look.night else "#ffdc9a", 0.5)
    soft(d, 250, horizon - 240, 320, 260, "#fff8d8", 0.35 if look.night else 0.8)
    d.circle(250, horizon - 240, 44, "#fffdf2")
    with d.group(move=f"translate(0 {horizon - 478}) scale(1.2)"):
        if look.far:
            far(d, next(at for at in LOCATIONS if at.id == look.far))
            return
        haze = mix(look.sky[0], look.sky[1], 0.55)
        ranges(d, ((130, 220, 150, 190, 140, 246, 150, 208, 130), haze, dark(look.sky[0], 0.2), look.sky[1]))
        hill(d, (130, 90, 140, 100, 135), mix(look.ground[0], haze, 0.5), mix(look.ground[1], haze, 0.4))
        hill(d, (60, 100, 55, 95, 65), look.ground[0], mix(*look.ground, 0.6))


def scatter(look, rng):
    """What stands beside the trail, and clear of it, of the villain and of the Play button."""
    line = way(TRAILS[look.trail]) + [(-410, 450)]
    standing = []

    def place(paint, size, reach, lowest):
        for _ in range(400):
            x, y = rng.uniform(-reach, reach), rng.uniform(lowest, HORIZON - 60)
            middle = y + size * 0.35
            if distance_to(line, x, middle) < 75 + size * 0.42 or (abs(x) < 330 and -1000 < middle < -730):
                continue
            if all(math.hypot(x - ox, y - oy) > (size + other) * 0.4 for oy, ox, other, _ in standing):
                return standing.append((y, x, size, paint))

    for paint in look.sights:
        place(paint, 235, 450, -760)
    for i in range(46):
        place(look.plants[i % len(look.plants)], rng.uniform(160, 225), 720, -1300)
    # They grow in groves, smaller ones at the feet of the others.
    for y, x, size, paint in standing[len(look.sights) :]:
        side = rng.choice((-1, 1))
        near = x + side * size * 0.42, y - rng.uniform(8, 26)
        if rng.random() < 0.6 and distance_to(line, *near) > 100:
            standing.append((near[1], near[0], size * 0.6, look.plants[(look.plants.index(paint) + 1) % len(look.plants)]))
    return sorted(standing, key=lambda thing: -thing[0])


def swells(d, look, horizon):
    """The land lies in waves. The sun gilds what of them looks to the upper left, and mist lies between the farthest."""
    gold, shade = ("#cfc4ff", "#171545") if look.night else ("#fff0a8", dark(look.ground[1], 0.3))
    for i, (y, tall) in enumerate(((40, 26), (150, 40), (330, 56), (590, 76), (930, 96), (1370, 110))):
        crest = [(x, horizon + y + tall * math.sin(x / (230 + 34 * i) + i * 2.1)) for x in range(-40, WIDTH + 80, 80)]
        top, foot = horizon + y - tall, horizon + y + 3.4 * tall + 90
        d.path(below(crest, foot), d.linear(0, top, WIDTH * 0.16, foot, (0, gold, 0.85), (0.3, gold, 0.3), (1, gold, 0)))
        d.path(
            smooth([*crest, *((x, at - 1.5 * tall - 22) for x, at in reversed(crest))], tension=0.5),
            d.linear(0, top - 1.5 * tall, 0, horizon + y + tall, (0, shade, 0), (1, shade, 0.3)),
        )
        if i < 3:
            soft(d, WIDTH * (0.3 + 0.25 * i), horizon + y + 6, 620, 30 + 8 * i, look.sky[1], 0.5 - 0.13 * i)


def long_shadow(d, x, y, size):
    soft(d, x + size * 0.02, y, size * 0.32, size * 0.08, "#2c1a2e", 0.3)
    soft(d, x + size * 0.42, y + size * 0.13, size * 0.56, size * 0.11, "#2a2148", 0.34, turn=15)


def scenery(look, path):
    d = sheet(path)
    rng = random.Random(look.name)
    horizon = HEIGHT // 2 - HORIZON
    with d.group(move=f"scale({FINENESS:.4f})"):
        distance(d, look, horizon, rng)
        d.rect(0, horizon, WIDTH, HEIGHT - horizon, 0, d.linear(0, horizon, 0, HEIGHT, *look.ground))
        swells(d, look, horizon)
        for i in range(120):
            paint = look.litter[i % len(look.litter)]
            d.stamp(paint, lambda: paint(d), f"translate({n(rng.uniform(0, WIDTH))} {n(rng.uniform(horizon + 30, HEIGHT))}) scale(2)")
        row(d, look.plants, horizon + 16, 105, 75, 3, WIDTH)
        # The light itself. It changes only from row to row, which takes no room in the packed picture.
        gold = "#bfb4ff" if look.night else "#ffdf90"
        d.rect(0, horizon, WIDTH, 1200, 0, d.linear(0, horizon, 0, horizon + 1200, (0, gold, 0.45), (1, gold, 0)))
        for y, x, size, paint in scatter(look, rng):
            x, y = on_paper((x, y))
            long_shadow(d, x, y, size)
            stand(d, paint, x, y, size)
    d.save()


def trail(name, places):
    """Nearly white: each look gives it its colour."""
    d = sheet(f"Minimap/Trails/{name}", 2080)
    line = smooth([on_paper(place) for place in way(places)], closed=False, tension=0.72)
    x, y = on_paper(VILLAIN)
    with d.group(move=f"scale({FINENESS:.4f}) translate(0 {(2080 - HEIGHT) // 2})"):
        for grow, drop, tone in ((12, 5, "#c2b4a8"), (0, 0, "#f4f0ec")):
            d.line(line, tone, 78 + grow, move=f"translate(0 {drop})")
            d.ellipse(x - 40, y + drop, 230 + grow / 2, 62 + grow / 2, tone)
        d.line(line, "#cfc3b8", 11, dash="1 34")
    d.save()


def pin(path, colour):
    d = Drawing(path, 140, 172)
    Pen(d, 3).shape("M70,168C50,140 5,118 5,70C5,32 34,5 70,5C106,5 135,32 135,70C135,118 90,140 70,168Z", colour)
    d.circle(70, 70, 54, CREAM)
    d.save()


def ground(look, path):
    """Beyond the scenery's edges."""
    d = Drawing(path, 16)
    d.rect(0, 0, 16, 16, 0, look.ground[1])
    d.save()


def postcard(look, path):
    d = Drawing(path, 360, 240)
    d.rect(0, 0, 360, 240, 16, CREAM)
    d.rect(12, 12, 336, 216, 8, d.linear(0, 12, 0, 160, *look.sky))
    d.rect(12, 150, 336, 78, 8, d.linear(0, 150, 0, 228, *look.ground))
    for x, size, paint in ((70, 130, look.plants[0]), (290, 120, look.plants[1]), (180, 170, look.sights[0])):
        stand(d, paint, x, 204, size)
    d.save()


def theme(look):
    """The files of a theme, which the events editor can give to any event."""
    home = f"../Bundles/Minimap{look.name}"
    scenery(look, f"{home}/Scenery")
    pin(f"{home}Content/Pin", dark(look.sky[0], 0.1))
    ground(look, f"{home}BG/Ground")
    postcard(look, f"{home}PostCard/PostCard")


def tokens():
    for name, colour in (("Locked", STONE), ("Current", GREEN), ("Won", GOLD)):
        d = Drawing(f"Minimap/Stone{name}", 160, 140)
        p = Pen(d, 3)
        d.ellipse(82, 102, 76, 36, "#2c1a2e", opacity=0.22)
        p.oval(80, 78, 70, 52, dark(colour, 0.25))
        p.oval(80, 60, 70, 52, colour)
        d.line("M28,46Q40,20 74,17", "#fffdf4", 6, opacity=0.6)
        d.save()

    pin("Minimap/Pin", BLUE)

    for name, colour, points_ in (("Character", BLUE, 10), ("Decoration", GOLD, 14), ("Costume", PLUM, 18)):
        d = Drawing(f"Minimap/Frame{name}", 220)
        Pen(d, 3).shape(rounded(star(110, 110, 108, 90, points_), 9), colour)
        d.circle(110, 110, 80, d.radial(95, 90, 110, "#fffefa", "#fbe8c6"), stroke=dark(colour, 0.3), width_=4)
        d.save()


# Templates and animators -----------------------------------------------------------------------------------------


def write(name, content):
    """A line for each member, and for each of the children and states."""

    def text(key, value):
        if key == "children":
            return "[\n" + ",\n".join("    " + json.dumps(child) for child in value) + "\n  ]"
        if key == "states":
            return "{\n" + ",\n".join(f'    "{state}": {json.dumps(what)}' for state, what in value.items()) + "\n  }"
        return json.dumps(value)

    file = os.path.join(HOME, "Minimap", name + ".json")
    os.makedirs(os.path.dirname(file), exist_ok=True)
    with open(file, "w") as out:
        members = ",\n".join(f'  "{key}": {text(key, value)}' for key, value in content.items())
        out.write("// Written by art/draw/eventmap.py.\n{\n" + members + "\n}\n")


def avatar_animator(name, places):
    """"TranNum" is the level that the avatar first stands at; one more than there are is the goal."""
    stops = [*places, GOAL]
    pause = 0.35  # The loading screen is still fading.

    def journey(route, seconds, height, sound):
        step = seconds / (len(route) - 1)
        moves = [[0, *route[0]]] + [[round(pause + i * step, 2), *place] for i, place in enumerate(route)]
        lift = [[0, 1], [pause, 1, "OutQuad"], [round(pause + seconds / 2, 2), height, "InQuad"], [round(pause + seconds, 2), 1]]
        return {"tracks": {":position": moves, ":scale": lift}, "events": [[pause, "PlayAudioClip", sound]]}

    states = {"Away": {"clip": {"tracks": {":scale": [[0, 0]]}}, "next": [{"to": f"At{i}", "when": f"TranNum = {i}"} for i in range(1, len(stops) + 1)]}}
    for i, place in enumerate(stops, 1):
        states[f"At{i}"] = here = {"clip": {"tracks": {":position": [[0, *place]], ":scale": [[0, 1]]}}, "next": []}
        if i == len(stops):
            break
        here["next"] = [{"to": f"Hop{i}", "when": "Next"}, {"to": f"Fall{i}", "when": "Fallback"}]
        states[f"Hop{i}"] = {"clip": journey([place, stops[i]], 0.55, 1.3, "Sounds/WumpleHappy"), "next": [{"to": f"At{i + 1}"}]}
        back = stops[i - 1 :: -1] if i > 1 else [place, place]
        states[f"Fall{i}"] = {"clip": journey(back, 0.4 + 0.1 * i, 0.7, "Sounds/WumpleSad"), "next": [{"to": "At1"}]}
    write(f"Trails/{name}.animator", {"ints": {"TranNum": 0}, "triggers": ["Next", "Fallback"], "states": states})


def layout(name, places):
    pivots = [{"name": f"Place{i}", "Rect": {"offset": place, "size": [0, 0]}} for i, place in enumerate(places, 1)]
    write(f"Trails/{name}.template", {
        "template": "Minimap/Layout",
        "MinimapPrefab": {"m_buttonPivots": [pivot["name"] for pivot in pivots]},
        "children": [
            {"name": "World/Trail", "Image": {"sprite": f"Minimap/Trails/{name}"}},
            {"name": "World/Avatar", "Animator": {"controller": f"Minimap/Trails/{name}"}},
            {"name": "World/Places", "children": pivots},
        ],
    })  # fmt: skip


def look_template(look):
    def themed(role, image, own):
        keys = {"m_atlasImageKey": role + "Atlas", "m_atlasTxtKey": role + "Txt", "m_imageName": image}
        return {"Image": {"sprite": own}, "TPImageEx": {**keys, "hasOwnPicture": True}} if own else {"TPImageEx": keys}

    art = themed("UI", "Scenery", None if look.downloaded else f"MinimapScenery/{look.name}")
    write(f"Looks/{look.name}.template", {
        "template": f"Minimap/Trails/{look.trail}",
        "name": look.name + "Map",
        "children": [
            {"name": "Ground", **themed("BG", "Ground", f"MinimapScenery/{look.name}Ground")},
            {"name": "World/Scenery", **art},
            {"name": "World/Trail", "Image": {"color": look.path}},
        ],
    })  # fmt: skip


def draw():
    tokens()
    for name, places in TRAILS.items():
        trail(name, places)
        avatar_animator(name, places)
        layout(name, places)
    for look in LOOKS:
        theme(look)
        ground(look, f"MinimapScenery/{look.name}Ground")
        if not look.downloaded:
            scenery(look, f"MinimapScenery/{look.name}")
        look_template(look)
