"""What the popups around a level show: their stages, their ribbons, and the goals of a level."""

import random

import kit
import people
from balls import COLOURS
from icons import bubble, twinkle
from moments import cloud, place
from svg import *

FOLDER = "Popups/Art/"
RIBBONS = {"Green": "#a5d96f", "Plum": "#cfa3ee", "Red": "#f79a92", "Slate": "#b3c1dc"}


def bunting(d):
    d.path("M0,24Q388,110 776,24", "none", stroke="#7d4d2a", width_=3)
    colours = list(COLOURS.values())
    for i in range(13):
        t = (i + 0.5) / 13
        x, y = 776 * t, 24 + 172 * t * (1 - t)
        d.path(f"M{n(x - 20)},{n(y)}h40l-20,40Z", colours[i % len(colours)])


def confetti(d):
    chance = random.Random(4)
    for _ in range(46):
        d.circle(chance.uniform(20, 756), chance.uniform(20, 230), chance.uniform(3, 7), chance.choice(list(COLOURS.values())))


def low_sun(d):
    d.circle(388, 236, 120, "#ffe9a8")
    cloud(d, 110, 90, 0.9, "#f4a98c", "#ffd9b0")
    cloud(d, 690, 60, 0.7, "#f4a98c", "#ffd9b0")


def thorns(d):
    for side in ("", "translate(776 0) scale(-1 1)"):
        with d.group(move=side or None):
            d.path("M-10,170C40,120 30,60 110,44S200,40 250,-10", "none", stroke="#3a2350", width_=16)
            for x, y, dx, dy in ((22, 128, 34, 10), (52, 76, 24, 26), (110, 44, 6, 38), (170, 36, 14, 34), (80, 52, -14, -32)):
                d.path(f"M{x - 9},{y - 5}L{x + dx},{y + dy}L{x + 7},{y - 7}L{x},{y + 9}Z", "#3a2350")


def objective_pop():
    d = Drawing(FOLDER + "ObjectivePop", 256, 256)
    for colour, x, y in (("Blue", 88, 60), ("Red", 168, 60), ("Green", 48, 128), ("Yellow", 128, 128), ("Purple", 208, 128), ("Red", 88, 196), ("Blue", 168, 196)):
        bubble(d, colour, x, y, 0.66)
    for x, y, r in ((30, 50, 18), (228, 206, 16)):
        twinkle(d, x, y, r)
    d.save()


def in_glass(name, paint):
    d = Drawing(FOLDER + name, 256, 256)
    d.circle(128, 128, 118, "#e6f6ff", opacity=0.75)
    paint(d)
    d.path(circle_path(128, 128, 118), "none", stroke="#ffffff", width_=7)
    d.path("M44,96A92,92 0 0 1 96,42", "none", stroke="#ffffff", width_=11)
    d.save()


def objective_rescue():
    in_glass("ObjectiveRescue", lambda d: people.pose_pomble(d, at=(54, 74), scale=1.16, shadow_=False))
    zinnet = next(v for v in people.VILLAGERS if v.name == "Zinnet")
    in_glass("ObjectiveZinnet", lambda d: people.pose(d, zinnet, (65, 66), 0.5, without=("Shadow",)))


def broken_heart():
    d = Drawing(FOLDER + "BrokenHeart", 256, 256)
    crack = "L112,104L142,134L116,168L128,226"
    for turn, lobe in (("translate(-8 0) rotate(-7 128 226)", "C60,180 24,140 24,96C24,40 100,24 128,72Z"), ("translate(8 0) rotate(7 128 226)", "C196,180 232,140 232,96C232,40 156,24 128,72Z")):
        with d.group(move="translate(15 15) scale(0.88) " + turn):
            d.path("M128,72" + crack + lobe, d.linear(0, 40, 0, 226, "#ff7d80", "#d3343c"), stroke="#8f2328", width_=7)
    d.save()


def booster_ring():
    d = Drawing(FOLDER + "BoosterRing", 196, 196)
    d.circle(98, 98, 96, "#2f6b22")
    d.circle(98, 96, 90, "#5fb548")
    d.circle(98, 95, 76, "#e4f7c8")
    d.circle(34, 29, 29, "#2f6b22")
    d.save()


def draw():
    place(FOLDER + "Feast", ("#ffc96b", "#ffe7a8", "#fff6d6"), ("#b5d48a", "#96c466", "#7cb84e"), confetti)
    place(FOLDER + "Fair", ("#7fc8d8", "#cdeadf", "#ffe6c4"), ("#d8b878", "#c9a055", "#9fae4c"), bunting)
    place(FOLDER + "Sunset", ("#c9739a", "#f5a071", "#ffd98a"), ("#b79a86", "#8f9c62", "#74984c"), low_sun, ("#8a3a4a", 0.2))
    place(FOLDER + "Thorns", ("#4b2f78", "#8e5aa8", "#e6a0a8"), ("#8a7ba8", "#6c8078", "#587c58"), thorns, ("#3a2350", 0.35))
    for name, colour in RIBBONS.items():
        kit.ribbon(FOLDER + "Ribbon" + name, colour, dark(colour, 0.15), dark(colour, 0.25), dark(colour, 0.55))
    objective_pop()
    objective_rescue()
    broken_heart()
    booster_ring()
