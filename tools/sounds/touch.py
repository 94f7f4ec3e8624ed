"""What things say when they are taken, dropped and put into their places. Children hear these all the time."""

from .waves import GLASS, METAL, WOOD, air, at, puff, sound, struck, tone, wave

BOUNCES = (0, 0.17, 0.29, 0.37)

SOUNDS = {
    "pick-up": sound(  # the most frequent of all, and so the mildest
        0.14, tone(300, 560, glide=0.025, decay=0.028, attack=0.008), air(300, 1600, puff(0.014), 0.4)
    ),
    "drop-default": sound(
        0.2, tone(260, 170, decay=0.045, level=0.5), struck(640, WOOD, 0.04), air(400, 1900, puff(0.02), 0.4)
    ),
    "drop-glass": sound(0.45, struck(1570, GLASS, 0.11), struck(1870, GLASS, 0.08, 0.3, at=0.05)),
    "drop-heavy": sound(
        0.35, tone(200, 130, decay=0.09, level=0.7), struck(550, WOOD, 0.06), air(250, 1500, puff(0.05), 0.9)
    ),
    "drop-wood": sound(0.25, struck(392, WOOD, 0.055), air(300, 1500, puff(0.01), 0.4)),
    "drop-clothes": sound(0.28, air(200, 1300, puff(0.06, attack=0.02)), tone(170, 130, decay=0.04, level=0.15)),
    "drop-paper": sound(0.3, air(500, 2200, lambda t: puff(0.07, attack=0.01)(t) * wave(0.016, 0.3)(t))),
    "drop-food": sound(
        0.25,
        tone(340, 190, glide=0.03, decay=0.045, level=0.5),
        tone(780, 520, glide=0.03, decay=0.04),
        tone(560, 700, decay=0.035, level=0.4, at=0.07),
        air(400, 1800, puff(0.03), 0.5),
    ),
    "drop-plastic": sound(0.2, struck(590, (1, 2.1, 3.4), 0.035), struck(640, (1, 2.1), 0.025, 0.35, at=0.055)),
    "drop-metal": sound(0.6, struck(587, METAL, 0.16), air(400, 1800, puff(0.012), 0.3)),
    "drop-light-metal": sound(0.42, struck(1175, METAL, 0.1), struck(1245, METAL, 0.06, 0.35, at=0.07)),
    "drop-ball": sound(  # it bounces
        0.55,
        at(BOUNCES, lambda i, time: tone(210 + 20 * i, 330 + 25 * i, 0.03, 0.04, 0.5 * 0.65**i, time)),
        at(BOUNCES, lambda i, time: tone(620 + 50 * i, 840 + 60 * i, 0.03, 0.035, 0.65**i, time)),
    ),
}

# What is hung up or put into its place is no louder than what is laid down.
SNAPS = {"snap": sound(0.24, struck(523, WOOD, 0.05), struck(784, WOOD, 0.07, at=0.06))}
