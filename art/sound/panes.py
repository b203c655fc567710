"""The village's shop, and what comes free in it."""

from effects import run, swish
from synth import add, block, pitch, tine


def purchase():
    """Berries on the counter, and the shop's bell."""
    counted = [(0.05 * i, 0.45 * block(520 + 90 * i, 0.06)) for i in range(3)]
    return add(*counted, (0.17, 0.7 * tine(pitch("E6"), 0.5)), (0.27, 0.7 * tine(pitch("A6"), 0.7)))


def unlock():
    """A latch gives way."""
    latch = add(0.6 * block(380, 0.06), (0.08, 0.7 * block(700, 0.05)))
    return add(latch, (0.1, 0.3 * swish(0.25, 900, 2600, 1800)), (0.16, 0.7 * run(["D5", "G5", "B5", "D6"], 0.06, tine)))


EFFECTS = {"ShopPurchase": (-3, purchase), "ShopUnlock": (-3, unlock)}
