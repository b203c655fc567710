#!/usr/bin/env python3
"""Writes the families of drawings below Data/Resources that are made from common parts. Run it after a change here
and commit what it writes; drawings that no script makes are simply edited."""

import backdrops
import balls
import board
import clearing
import kit
import moments
import people
import specials
import symbols
import title
import villains

for group in (backdrops, balls, board, clearing, kit, moments, people, specials, symbols, title, villains):
    group.draw()
