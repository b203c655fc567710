"""Dialogues and tutorials."""

from effects import run, swish
from synth import add, bar, block, pitch, tine


def next_line():
    """A leaf is turned."""
    return add(0.35 * swish(0.1, 900, 2200, 1600), (0.03, 0.5 * block(740, 0.06)), (0.05, 0.3 * bar(pitch("E5"), 0.25)))


def hint():
    return 0.6 * run(["E5", "A5"], 0.08, tine, 0.6)


EFFECTS = {"DialogueLine": (-8, next_line), "TutorialHint": (-7, hint)}
