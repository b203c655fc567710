"""The icons of the level editor's tools where no single drawing of a bubble will do: most lay several together."""

import os
import re
from contextlib import contextmanager

from svg import *

LIGHT, DARK, GREEN, RED = "#f2f5fa", "#11151c", "#4fc47a", "#e5484d"
COLOURS = "Red Yellow Green Blue Purple Teal Colorless".split()


def lay(d, name, scale=1, turn=0, at=(64, 64), opacity=None):
    """Copies a drawing of the bubbles into the icon, with its middle at that point."""
    with open(os.path.join(HOME, "Bubbles", name + ".svg")) as file:
        head, *lines, _ = file.read().splitlines()
    width, height = map(float, re.search(r'viewBox="0 0 (\S+) (\S+)"', head).groups())
    move = f"translate({at[0]} {at[1]}) rotate({turn}) scale({scale}) translate({n(-width / 2)} {n(-height / 2)})"
    prefix = f"n{len(d.body)}"
    with d.group(move=move, opacity=opacity):
        for line in lines:
            d.raw(re.sub(r'(id="|url\(#|href="#)', rf"\1{prefix}", line))


def mark(d, path, colour=LIGHT, **more):
    d.line(path, DARK, 20, **more)
    d.line(path, colour, 10, **more)


@contextmanager
def icon(name):
    d = Drawing("../Tools/Editor/Icons/" + name, 128)
    yield d
    d.save()


def kinds():
    for name, scale in ("SpikesOut", 0.72), ("SpikesIn", 0.48):
        with icon(name) as d:
            lay(d, "SpikeThorns", scale)
            lay(d, "Colorless", 0.72)
            lay(d, "SpikeCollar", 0.72)
    with icon("TwoColors") as d:
        lay(d, "DoubleLeftBlue")
        lay(d, "DoubleRightRed")
    for name, letter in dict(
        Random="M48,92V36H66a15,15 0 0 1 0,30H48M64,66L82,92",
        RandomNotOnce="M43,64a21,28 0 1 1 42,0a21,28 0 1 1 -42,0Z",
        RandomNotEach="M81,36H49V92H81M49,64H76",
    ).items():
        with icon(name) as d:
            lay(d, "Colorless")
            d.line(letter, DARK, 10)
    with icon("Floating") as d:
        lay(d, "FreeFloatingWings", 0.64, at=(64, 52))
        lay(d, "Colorless", 0.64)
    with icon("Ingredient") as d:
        lay(d, "IngredientColorless")
        lay(d, "Ingredients/Acorn", 0.88, at=(50, 50))
    for name, eyes, opacity in ("Ghost", "Open", None), ("GhostHidden", "Shut", 0.45):
        with icon(name) as d:
            lay(d, "GhostBlue", opacity=opacity)
            lay(d, "GhostEyes" + eyes)
    for colour in COLOURS:
        with icon("Dragonfly" + colour) as d:
            lay(d, "DragonflyWings")
            lay(d, "DragonflyBody" + colour)
    for way, turn in dict(UpRight=-60, Right=0, DownRight=60, DownLeft=120, Left=180, UpLeft=240).items():
        with icon("Pad" + way) as d:
            lay(d, "LillyPad", 0.5, turn)
            mark(d, "M36,64H92M76,48L92,64L76,80", move=f"rotate({turn} 64 64)")
    for way, turn in dict(Up=0, Right=120, Left=-120).items():
        for sense, move in ("Cw", None), ("Ccw", "matrix(-1 0 0 1 128 0)"):
            with icon("Blast" + way + sense) as d:
                lay(d, "ThreeWayBlast", 0.8, turn, at=(64, 76))
                lay(d, "ThreeWayBlastPointer", 0.8, turn, at=(64, 76))
                mark(d, "M22,30Q64,0 106,30M98,12L106,30L86,33", move=move)


def edits():
    with icon("Eraser") as d, d.group(move="rotate(-40 64 64)"):
        d.rect(14, 40, 100, 48, 10, LIGHT)
        d.path("M52,40H104Q114,40 114,50V78Q114,88 104,88H52Z", "#f07c9a")
    for name, colour, sign in ("AddRows", GREEN, "M34,64H94M64,34V94"), ("RemoveRows", RED, "M34,64H94"):
        with icon(name) as d:
            for x, y in (22, 46), (58, 46), (94, 46), (36, 80), (72, 80), (108, 80):
                d.circle(x, y, 17, "#8793a8")
            mark(d, sign, colour)
    with icon("Strip") as d:
        lay(d, "Colorless", 0.75, at=(52, 76))
        lay(d, "Cover", 0.6, at=(88, 40))
        mark(d, "M70,22L106,58M106,22L70,58", RED)


def draw():
    kinds()
    edits()
    pomble = Drawing("MissionItemSprites/Pomble", 128)
    lay(pomble, "Item")
    pomble.save()
