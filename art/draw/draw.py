#!/usr/bin/env python3
"""Writes the families of drawings below Data/Resources that are made from common parts: all of them, or those
named, such as "draw.py people". Run it after a change here and commit what it writes; drawings that no script makes
are simply edited."""

import importlib
import sys
from pathlib import Path

# A family is a script beside this one that has a draw().
for script in sorted(Path(__file__).parent.glob("*.py")):
    if script.stem != "draw" and (len(sys.argv) == 1 or script.stem in sys.argv[1:]):
        family = importlib.import_module(script.stem)
        if hasattr(family, "draw"):
            family.draw()
