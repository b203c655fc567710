"""What the four helpers beside the board call out, each in a voice of its own."""

from synth import add, voice


def call(low, vowels, seed):
    """One rising shout, for its super."""
    melody = [(0, low), (0.35, low * 1.6), (1, low * 1.45)]
    return voice(melody, [(0, "m"), (0.25, vowels[0]), (1, vowels[1])], 0.45, 0.35, seed)


def cheer(low, vowels, seed):
    """Three steps up, for a win."""
    steps = ((0, 1, 0.16), (0.17, 1.26, 0.16), (0.34, 1.5, 0.45))
    shape = [(0, "u"), (0.4, vowels[0]), (1, vowels[1])]
    return add(
        *(
            (at, voice([(0, low * step), (0.5, low * step * 1.2), (1, low * step * 1.12)], shape, length, 0.35, seed))
            for at, step, length in steps
        )
    )


VOICES = {"Zinnet": (470, "ai", 31), "Brunko": (210, "oa", 32), "Quillo": (400, "ia", 33), "Tumbo": (290, "uo", 34)}

EFFECTS = {
    name + moment: (-4, lambda make=make, how=how: make(*how))
    for name, how in VOICES.items()
    for moment, make in (("Super", call), ("Win", cheer))
}
