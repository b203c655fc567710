"""What the level editor's selection tool draws over the board."""

from svg import *


def draw():
    d = Drawing("../Tools/Editor/EraseMark", 100, units=100)
    d.circle(50, 50, 44, "#2a0d12", opacity=0.6)
    d.line(circle_path(50, 50, 44), "#ff5a5a", 4)
    d.line("M34,34L66,66M66,34L34,66", "#ff5a5a", 9)
    d.save()
