"""The rainbow chest in pieces, for its skeleton. All share the icon's grid, so they fit without offsets."""

from icons import RAINBOW_CHEST, SPECTRUM, chest, save, twinkle


def part(outline, **how):
    def paint(d):
        with d.group(clip=d.clip(outline)):
            chest(*RAINBOW_CHEST, stripes=SPECTRUM, **how)(d)

    return paint


def treasure(d):
    d.rect(14, 44, 100, 20, 6, d.linear(0, 44, 0, 64, "#fffbe0", "#ffc93a"))


def draw():
    pieces = {
        "Box": part("M0,57.7H48.5V50.5H79.5V57.7H128V128H0Z"),
        "Lid": part("M0,0H128V59.5H0Z", lock=None),
        "Treasure": treasure,
        "Twinkle": lambda d: twinkle(d, 64, 64, 12),
    }
    for name, paint in pieces.items():
        save(f"Bubbles/Chest/{name}", paint)
