#!/usr/bin/python3
"""Renders the game's sounds into Data: all of them, or those named, such as "make.py Coin Village".

Needs the packages python3-numpy and vorbis-tools.
"""

import importlib
import sys
from pathlib import Path

import numpy as np

from synth import RATE, decibels, in_room, loudness, write

DATA = Path(__file__).resolve().parents[2] / "Data"
EFFECT_LEVEL = -13  # The loudness of an effect at 0 dB.
HIGHEST_PEAK = -3


def trimmed(sound):
    """Starts without a step and ends where nothing can be heard any more."""
    heard = np.flatnonzero(np.abs(sound) > np.abs(sound).max() * 0.002)
    sound = sound[: heard[-1] + RATE // 100]
    at = np.arange(len(sound))
    return sound * np.clip(at / 20, 0, 1) * np.clip((len(sound) - at) / 400, 0, 1)


def levelled(sound, level):
    gain = min(EFFECT_LEVEL + level - loudness(sound), HIGHEST_PEAK - decibels(np.abs(sound).max()))
    return sound * 10 ** (gain / 20)


def gathered(table):
    """The entries that the scripts beside this one have in their table of that name."""
    scripts = [path.stem for path in sorted(Path(__file__).parent.glob("*.py")) if path.stem != "make"]
    return {name: entry for script in scripts for name, entry in getattr(importlib.import_module(script), table, {}).items()}


def main(names):
    for name, (level, make) in gathered("EFFECTS").items():
        if not names or name in names:
            write(DATA / "Resources/Sounds" / f"{name}.ogg", levelled(trimmed(in_room(make())), level), quality=4)
    for folder, tunes in (("Resources/Music", gathered("MUSIC")), ("Bundles/musicbundle", gathered("BUNDLED"))):
        for name, make in tunes.items():
            if not names or name in names:
                write(DATA / folder / f"{name}.ogg", make(), quality=3)


if __name__ == "__main__":
    main(sys.argv[1:])
