"""Lives between friends."""

from effects import run, swish, thump
from synth import add, tine


def take_life():
    """Two heartbeats, and a thank-you."""
    return add(0.6 * thump(150), (0.11, 0.5 * thump(190)), (0.16, 0.5 * run(["G5", "C6"], 0.07, tine, 0.6)))


def send_lives():
    return add(0.4 * swish(0.35, 600, 2400, 3200), (0.08, 0.5 * run(["C5", "E5", "G5", "C6"], 0.06, tine, 0.6)))


EFFECTS = {"TakeLife": (-5, take_life), "SendLives": (-5, send_lives)}
