"""What a level's HUD has of its own: the super meter, the sign of the popping objective, the plate of the shots."""

from svg import *

COLOURS = {"Red": "#e5484d", "Yellow": "#f5a524", "Green": "#46a758", "Blue": "#3e7bfa", "Purple": "#8e4ec6", "Teal": "#f7d84a"}


def ball(d, x, y, r, colour, rim):
    shade = d.radial(x - r * 0.3, y - r * 0.35, r * 1.4, light(colour, 0.45), colour, dark(colour, 0.25))
    d.circle(x, y, r, shade, stroke=dark(colour, 0.45), width_=rim)
    d.ellipse(x - r * 0.42, y - r * 0.52, r * 0.24, r * 0.13, "#fffdf6", turn=-38, opacity=0.85)


def super_meter():
    d = Drawing("Hud/MeterFrame", 220)
    d.circle(110, 114, 104, INK, opacity=0.3)
    d.circle(110, 108, 102, d.linear(40, 10, 180, 210, "#c08a55", WOOD), stroke=INK, width_=4)
    d.circle(110, 108, 91, "#3d2716")
    d.save()

    d = Drawing("Hud/MeterRing", 220)
    d.circle(110, 110, 78, stroke=d.linear(30, 20, 190, 200, "#fff3a8", GOLD), width_=22)
    d.save()

    for name, colour in COLOURS.items():
        d = Drawing(f"Hud/Orb{name}", 136)
        ball(d, 68, 68, 64, colour, 4)
        d.save()


def draw():
    super_meter()

    d = Drawing("Hud/PopObjective", 128)
    d.path(rounded(star(64, 66, 62, 44, 10), 3), "#fff3c4", stroke=GOLD, width_=3, join="round")
    for x, y, name in ((43, 50, "Red"), (85, 50, "Blue"), (64, 86, "Green")):
        ball(d, x, y, 22, COLOURS[name], 3)
    d.save()

    d = Drawing("Hud/ShotsPlate", 170, 112, units=100)
    d.rect(4, 4, 162, 104, 44, d.linear(0, 0, 0, 112, "#5b3a22", "#3d2716"), stroke="#f3d9a4", width_=6)
    d.save()
