"""The aim line's beam, and the marks of what a shot will take."""

from svg import *

RIM = "#33203f"


def draw():
    # Stretched along the line and tinted. Its dark edges set every colour off from every backdrop.
    d = Drawing("Board/AimBeam", 16, 64)
    half = ((0, "#fff", 0), (0.2, "#fff", 0.4), (0.23, "#3c3c3c", 0.9), (0.3, "#505050", 1), (0.35, "#e4e4e4", 1))
    stops = (*half, (0.5, "#fff", 1), *((1 - at, colour, alpha) for at, colour, alpha in reversed(half)))
    d.rect(0, 0, 16, 64, 0, d.linear(0, 0, 0, 64, *stops))
    d.save()

    ring = circle_path(64, 64, 54)
    d = Drawing("Board/ImpactEmpty", 128, units=128)
    d.path(ring, "#fff", opacity=0.22)
    d.line(ring, RIM, 11, dash="14 14.27", opacity=0.6)
    d.line(ring, "#fff", 6, dash="14 14.27")
    d.save()

    d = Drawing("Board/ImpactFilled", 128, units=128)
    d.path(ring, "#fff", opacity=0.3)
    d.line(ring, RIM, 15, opacity=0.8)
    d.line(ring, "#fff", 9)
    d.save()

    d = Drawing("Board/ImpactLanding", 128, units=128)
    d.path(ring, "#fff3b0", opacity=0.4)
    for data in (ring, "M64,28V48M64,80V100M28,64H48M80,64H100"):
        d.line(data, RIM, 15, opacity=0.8)
        d.line(data, "#ffe36b", 9)
    d.save()
