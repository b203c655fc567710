"""Rewards: an item out of a chest, a freed villager, a new quest, and the berry bush."""

from effects import run, swish
from synth import add, bar, block, drop, pitch, tine, whistle


def item():
    return add(0.4 * swish(0.14, 900, 2200, 1800), (0.08, run(["G5", "D6"], 0.06, tine)), (0.08, 0.4 * bar(pitch("G4"), 0.4)))


def rescue():
    """The bubble bursts, and who was in it whistles for joy."""
    joy = ((0.3, "D5", 0.12), (0.44, "G5", 0.12), (0.58, "B5", 0.5))
    return add(drop(520, 0.14, 1.2), (0.08, 0.6 * run(["G3", "D4", "G4", "B4", "D5", "G5"], 0.04, length=1.3)),
               *((at, 0.45 * whistle(pitch(note), length)) for at, note, length in joy))


def new_quest():
    """Two knocks at the door."""
    return add(0.6 * block(480, 0.08), (0.11, 0.6 * block(560, 0.08)), (0.22, 0.6 * run(["E5", "A5"], 0.08, tine)))


def harvest():
    leaves = ((0.11 * i, 0.5 * swish(0.16, 2200, 3600, 2600)) for i in range(3))
    falls = ((0.3 + 0.07 * i, drop(frequency, 0.1, 0.9)) for i, frequency in enumerate((380, 470, 420, 560, 500, 640, 720)))
    return add(*leaves, *falls)


EFFECTS = {
    "RewardItem": (-4, item),
    "Rescue": (-1, rescue),
    "NewQuest": (-5, new_quest),
    "Harvest": (-3, harvest),
}
