"""The sound of connecting an account."""

from effects import run

EFFECTS = {"Vuvaved_SFX_FacebookButton_Up": (-4, lambda: run(["G5", "C6", "E6"], 0.06, fade=0.9))}
