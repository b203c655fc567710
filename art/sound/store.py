"""The coin store."""

from effects import run, thump
from synth import add, bar, block, pitch, tine


def purchase():
    """A drawer, coins that run into it, and a small bell."""
    coins = [(0.1 + 0.045 * i, 0.3 * tine(pitch(note), 0.18)) for i, note in enumerate(["E7", "C7", "G7", "D7", "E7", "A6"])]
    chord = run(["C5", "E5", "G5", "C6"], 0.05, length=1.1)
    return add(0.5 * thump(140, 0.08), (0.04, 0.4 * block(700, 0.07)), *coins, (0.38, 0.6 * chord), (0.56, 0.4 * bar(pitch("E6"))))


EFFECTS = {"Purchase": (-2, purchase)}
