"""The ring that marks a cell of the level editor's board; its templates tint it."""

from svg import Drawing


def draw():
    ring = Drawing("../Tools/Editor/GridMarker", 64, units=64)
    ring.circle(32, 32, 29, stroke="#ffffff", width_=2)
    ring.save()
