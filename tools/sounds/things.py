"""What the things in the rooms say, once for each touch or turn."""

import numpy as np

from .waves import BELL, GLASS, METAL, WOOD, air, at, beats, call, notes, puff, sound, struck, swell, tone, wave


def puffs(times, low, high, decay=0.05, softer=0.9):
    """Each is a noise of its own, and softer than the one before."""
    return at(times, lambda i, time: air(low, high, puff(decay, time, attack=0.012), softer**i, seed=i + 1))


def knocks(times, pitch, step=0, decay=0.05, softer=0.9, material=WOOD, level=1.0):
    return at(times, lambda i, time: struck(pitch + step * i, material, decay, level * softer**i, time))


def drips(times, low, high, step=0, decay=0.04, level=0.6):
    """Each glides up, and begins a step above the one before."""
    return at(
        times,
        lambda i, time: tone(
            low + step * i, high + 1.3 * step * i, glide=0.03, decay=decay, level=level, at=time, attack=0.01
        ),
    )


ROLLING = (0, 0.22, 0.38, 0.62, 0.78, 1.0)
FALLING = (0, 0.09, 0.2, 0.27, 0.42, 0.55)
CLASHES = (0.45, 0.9, 1.4)

SOUNDS = {
    # Music
    "xylophone": sound(
        0.7, struck(523, (1, 3.9, 9.2), 0.16), tone(1046, decay=0.07, level=0.3), air(800, 2600, puff(0.006), 0.3)
    ),
    "horn": sound(
        1.2,
        call(200, 262, glide=0.06, decay=0.12, attack=0.05, parts=6, dull=0.8),
        call(262, 349, glide=0.06, decay=0.28, at=0.34, attack=0.05, parts=6, dull=0.8),
    ),
    "drum": sound(
        0.8,
        at((0, 0.2), lambda i, time: tone(230, 150, glide=0.04, decay=0.09, level=0.8 + 0.2 * i, at=time)),
        at((0, 0.2), lambda i, time: air(250, 1400, puff(0.02, time), 0.4, seed=i + 1)),
    ),
    "ukulele": sound(1.2, notes((1, 2, 3, 4), 0.22, 0.05, 392, 523, 659, 880)),  # a strum
    # Bells
    "bell": sound(1.0, struck(1047, BELL, 0.3), tone(1050, decay=0.28, level=0.4)),
    "count": sound(0.25, struck(880, (1, 2.0), 0.05)),
    "flowers": sound(0.9, notes(GLASS[:2], 0.13, 0.11, 659, 784, 988, 1175)),
    "new-tail": sound(1.2, notes(BELL, 0.2, 0.08, 659, 880, 1109, 1319)),
    "ready": sound(1.1, notes(BELL, 0.28, 0.14, 1047, 1319)),
    "oven-done": sound(1.2, notes(BELL, 0.27, 0.2, 1319, 1319)),
    "oven-burnt": sound(0.8, call(560, 520, decay=0.1, parts=3), call(400, 330, decay=0.1, at=0.27, parts=3)),
    "sparkle": sound(0.9, notes(GLASS[:2], 0.12, 0.07, 880, 1109, 1319, 1760, 2217)),
    "star": sound(0.8, struck(1568, GLASS[:2], 0.14), tone(784, decay=0.1, level=0.4)),
    "fairy": sound(
        2.2,
        tone(150, 290, glide=0.1, decay=0.08, level=0.5),
        notes(GLASS[:2], 0.16, 0.09, 784, 988, 1175, 1568, 1175, 1568, 1976, 2349, 1976, 2349, 3136, start=0.15),
    ),
    "butterfly-caught": sound(
        0.8, air(500, 2600, swell(0.14), 0.5), notes(GLASS[:2], 0.11, 0.08, 988, 1319, 1568, start=0.1)
    ),
    "fish-wanted": sound(0.9, notes(BELL, 0.16, 0.09, 784, 988, 1319)),
    "fishing-won": sound(
        2.2, notes(BELL, 0.3, 0.14, 523, 659, 784, 1047), notes(BELL, 0.3, 0.14, 784, 1047, 1319, start=0.64)
    ),
    "fishing-trash": sound(0.6, tone(330, 240, glide=0.05, decay=0.1), tone(240, 170, glide=0.06, decay=0.14, at=0.2)),
    # Furniture
    "lamp-click": sound(0.1, struck(1300, WOOD, 0.01), struck(980, WOOD, 0.014, 0.8, at=0.035)),
    "drawer": sound(0.55, air(250, 1300, swell(0.42, 0.6)), tone(240, 160, decay=0.04, level=0.5, at=0.4)),
    "door": sound(
        0.6,
        struck(620, WOOD, 0.02, 0.5),
        air(200, 800, swell(0.35), 0.5),
        tone(240, 160, decay=0.06, at=0.33),
        struck(330, WOOD, 0.05, 0.4, at=0.33),
    ),
    "curtain": sound(
        0.4,
        air(600, lambda t: 1600 + 2200 * t, swell(0.4, 0.6)),
        knocks(beats(5, 0.06, 0.05), 1500, decay=0.008, level=0.3),
    ),
    "umbrella": sound(0.3, air(200, 1500, swell(0.22, 0.7)), struck(620, WOOD, 0.025, 0.6, at=0.2)),
    "bin": sound(0.4, struck(240, WOOD, 0.05), puffs((0,), 150, 900, 0.04), struck(700, METAL[:3], 0.05, 0.4, at=0.12)),
    "lid": sound(0.3, tone(380, 760, glide=0.05, decay=0.06, attack=0.01), struck(900, METAL[:3], 0.04, 0.4, at=0.08)),
    "chest-open": sound(0.7, drips(beats(6, 0.07), 190, 240, 24), struck(430, WOOD, 0.05, 0.7, at=0.48)),
    "chest-close": sound(
        0.4, struck(260, WOOD, 0.06), tone(200, 120, decay=0.07), struck(1050, METAL[:3], 0.04, 0.4, at=0.07)
    ),
    "chest-lands": sound(
        0.6,
        struck(220, WOOD, 0.07),
        air(150, 900, puff(0.05), 0.7),
        knocks(beats(4, 0.05, 0.06), 1700, 260, material=METAL[:3], level=0.35),
    ),
    "crane": sound(1.0, knocks(beats(10, 0.09), 420, 12, decay=0.015, softer=1), air(200, 900, swell(0.95), 0.4)),
    "periscope": sound(0.9, drips(beats(7, 0.08), 220, 265, 30), struck(980, METAL[:3], 0.07, 0.6, at=0.6)),
    "shutter": sound(
        0.22,
        struck(1500, WOOD, 0.008),
        air(900, 3000, puff(0.012), 0.6),
        struck(1150, WOOD, 0.012, 0.9, at=0.09),
        air(700, 2400, puff(0.015, at=0.09), 0.5),
    ),
    "hair-dryer": sound(  # as long as its wind blows
        1.4, air(500, 2600, swell(1.4, 0.4)), tone(220, 360, glide=0.3, decay=0.6, attack=0.2, level=0.2)
    ),
    # Food
    "bite-crisp": sound(0.34, puffs((0, 0.035, 0.14, 0.17), 500, 2600, 0.018), tone(230, 150, decay=0.04, level=0.5)),
    "bite-soft": sound(
        0.36,
        puffs((0, 0.16), 250, 1300, 0.03, 0.7),
        tone(300, 180, glide=0.03, decay=0.045),
        tone(300, 180, glide=0.03, decay=0.045, level=0.7, at=0.16),
    ),
    "break": sound(
        0.8,
        air(900, 3600, puff(0.05), 0.8),
        at(
            (0, 0.03, 0.09, 0.16, 0.23, 0.34),
            lambda i, time: struck((1480, 1870, 2350, 1660, 2640, 2090)[i], GLASS, 0.09, 0.8 * 0.85**i, time),
        ),
    ),
    # Washing and gardening
    "squirt": sound(
        0.4,
        air(500, 2600, swell(0.22, 0.3), 0.9),
        tone(420, 210, glide=0.06, decay=0.06, attack=0.02, level=0.6),
        tone(300, 520, glide=0.03, decay=0.03, level=0.5, at=0.2),
    ),
    "foam": sound(
        2.4,
        at(
            beats(34, 1 / 16, 0.05),
            lambda i, time: tone(
                500 + 110 * (i * 5 % 7),
                900 + 130 * (i * 3 % 5),
                glide=0.02,
                decay=0.02,
                level=0.5 + 0.5 * (i % 2),
                at=time,
            ),
        ),
        air(900, 3200, swell(2.4, 0.4), 0.35),
    ),
    "grow": sound(
        6,
        at(
            beats(20, 0.3),
            lambda i, time: tone(262 * 2 ** (i / 13), 393 * 2 ** (i / 13), 0.12, 0.2, 0.7, time, attack=0.05),
        ),
    ),
    "compost": sound(0.9, puffs(beats(5, 0.12), 200, 1300, 0.04), tone(190, 130, decay=0.07, level=0.5, at=0.5)),
    "leaves": sound(0.8, puffs((0, 0.1, 0.22, 0.34, 0.48), 900, 4200)),
    "sand-pat": sound(0.3, air(250, 1500, puff(0.04, attack=0.01)), tone(210, 130, decay=0.05, level=0.6)),
    "castle-crumbles": sound(
        0.8, puffs(beats(5, 0.1), 250, 1800, 0.06), tone(210, 120, decay=0.08, level=0.6, at=0.05)
    ),
    # Air and water
    "whoosh": sound(
        0.8, air(lambda t: 250 + 500 * swell(0.8)(t), lambda t: 700 + 1800 * swell(0.8)(t), swell(0.8, 0.45))
    ),
    "slide": sound(1.2, tone(880, 300, glide=0.5, decay=0.35, attack=0.05, level=0.6), air(400, 2000, swell(1.1), 0.5)),
    "sling": sound(
        0.45, call(330, 190, decay=0.07, attack=0.004, parts=3, dull=0.8), air(500, 2400, swell(0.3, 0.3), 0.4)
    ),
    "splash": sound(0.7, air(700, 3200, swell(0.7, 0.25)), drips(beats(7, 0.08, 0.06), 700, 1150, 45, 0.02, 0.35)),
    "spring": sound(1, air(300, lambda t: 1200 + 1400 * t, swell(0.9, 0.35), 0.6), drips(beats(5, 0.1), 440, 700, 130)),
    "bubble-pop": sound(0.25, tone(420, 1300, glide=0.02, decay=0.03), air(900, 4200, puff(0.015, at=0.03), 0.5)),
    "inflate": sound(
        1.0,
        call(180, 620, glide=0.5, decay=0.35, level=0.6, attack=0.05, dull=1),
        air(300, lambda t: 900 + 1500 * t, swell(0.9, 0.7), 0.4),
    ),
    "launch": sound(
        1.8,
        air(
            90,
            lambda t: 500 + 1400 * np.minimum(t, 1),
            lambda t: np.minimum(t / 0.15, 1) * puff(0.35, 0.5)(np.maximum(t, 0.51)),
        ),
        tone(190, 480, glide=0.7, decay=0.5, level=0.25, attack=0.1),
    ),
    "take-off": sound(
        1.3, air(150, lambda t: 500 + 1500 * t, swell(1.2), 0.8), drips(beats(5, 0.16), 260, 330, 70, 0.09)
    ),
    "ship-flies": sound(  # as long as it rises
        1.66,
        air(250, lambda t: 500 + 900 * np.minimum(t, 1.2), swell(1.66), 0.8),
        at(
            beats(9, 0.14),
            lambda i, time: tone(520 * 2 ** (i / 6), 560 * 2 ** (i / 6), 0.05, 0.1, 0.4, time, attack=0.02),
        ),
    ),
    "firework": sound(
        1.0,
        tone(240, 120, decay=0.09),
        air(200, 1300, puff(0.12), 0.9),
        at(
            beats(14, 0.039, 0.16),
            lambda i, time: air(1200, 3600, puff(0.014, time + 0.011 * (i % 3)), 0.5 * 0.93**i, seed=i),
        ),
    ),
    "cannon": sound(
        0.9,
        tone(250, 90, glide=0.05, decay=0.13),
        tone(480, 170, glide=0.05, decay=0.07, level=0.7),
        air(160, 1100, puff(0.11)),
        struck(880, GLASS[:2], 0.1, 0.3, at=0.25),
    ),
    # Wood, stone and iron
    "barrels": sound(1.6, knocks(ROLLING, 250, -14, 0.07), puffs(ROLLING, 150, 700)),
    "rocks": sound(0.9, knocks(FALLING, 320, -22, softer=0.85), puffs(FALLING, 150, 900, softer=0.85)),
    "stone": sound(
        0.5, struck(250, WOOD, 0.06), air(120, 700, puff(0.04), 0.5), struck(1250, GLASS[:2], 0.1, 0.35, at=0.03)
    ),
    "stone-mouth": sound(
        0.8,
        air(130, 620, swell(0.45), 0.8),
        struck(230, WOOD, 0.07, at=0.4),
        tone(420, 640, glide=0.08, decay=0.1, level=0.4, at=0.42, attack=0.02),
    ),
    "pickaxe": sound(
        0.7,
        air(500, 1800, swell(0.25), 0.25),
        struck(1320, METAL, 0.08, 0.8, at=0.3),
        tone(190, 110, decay=0.05, level=0.6, at=0.3),
    ),
    "tin": sound(
        0.6, struck(880, METAL, 0.12), struck(1130, METAL, 0.08, 0.6, at=0.06), air(700, 2600, puff(0.012), 0.4)
    ),
    "swords": sound(
        1.8,
        knocks(CLASHES, 1290, 40, 0.13, material=METAL),
        puffs(CLASHES, 1200, 3800, 0.02),
        at(CLASHES, lambda i, time: air(500, 1900, swell(0.2, at=time - 0.25), 0.35, seed=i)),
    ),
    "knock-glass": sound(  # with a knuckle
        0.4,
        knocks((0, 0.14), 940, 30, 0.045, material=GLASS),
        knocks((0, 0.14), 430, 20, 0.025, level=0.7),
    ),
    # Animals and spirits
    "frog": sound(
        0.45,
        call(230, 300, decay=0.06, attack=0.004, parts=3),
        call(230, 350, decay=0.06, at=0.17, attack=0.004, parts=3),
    ),
    "chirp": sound(
        0.4, at(beats(3, 0.1), lambda i, time: tone(1500 + 120 * i, 2100 + 150 * i, 0.025, 0.035, 1 - 0.2 * i, time))
    ),
    "squeak": sound(
        0.32, tone(1250, 1900, glide=0.03, decay=0.04), tone(1250, 1900, glide=0.03, decay=0.04, level=0.8, at=0.13)
    ),
    "purr": sound(2.2, air(250, 900, lambda t: wave(1.1)(t) * wave(0.04)(t) ** 2)),
    "hop": sound(0.3, call(300, 640, glide=0.08, decay=0.1, attack=0.01, dull=2)),
    "cluck": sound(
        0.75,
        call(520, 430, 0.03, 0.03, 0.7, parts=3, attack=0.01),
        call(520, 430, 0.03, 0.03, 0.7, at=0.15, parts=3, attack=0.01),
        call(560, 900, 0.03, 0.09, at=0.32, parts=3, attack=0.01),
    ),
    "owl": sound(
        1.0, call(470, 400, 0.08, 0.08, parts=3, attack=0.04), call(470, 400, 0.08, 0.16, at=0.28, parts=3, attack=0.04)
    ),
    "parrot": sound(
        1.3,
        call(620, 980, 0.045, 0.09, parts=3, dull=0.8),
        call(980, 520, 0.06, 0.12, at=0.2, parts=3, dull=0.8),
        call(700, 760, 0.035, 0.07, 0.8, at=0.55, parts=3, dull=0.8),
        call(900, 620, 0.07, 0.14, at=0.72, parts=3, dull=0.8),
        air(900, 2600, lambda t: sum(puff(0.08, time)(t) for time in (0, 0.2, 0.72)) * wave(0.014)(t), 0.7),
    ),
    "crocodile": sound(
        0.5,
        tone(240, 160, glide=0.05, decay=0.06, level=0.6),
        knocks((0.2, 0.23), 520, -130, 0.045),
        air(300, 1500, puff(0.03, at=0.2), 0.5),
    ),
    "octopus": sound(
        0.7, at(beats(4, 0.11), lambda i, time: tone(300 + 60 * i, 240 + 60 * i, 0.05, 0.07, at=time, attack=0.015))
    ),
    "chameleon": sound(
        0.45,
        tone(260, 620, glide=0.08, decay=0.09, attack=0.01),
        tone(1100, 520, glide=0.04, decay=0.04, level=0.5, at=0.22),
    ),
    "ghost": sound(
        1.6,
        call(420, 700, glide=0.35, decay=0.45, attack=0.2, dull=1.8),
        tone(700, 480, glide=0.3, decay=0.2, attack=0.15, level=0.7, at=0.7),
    ),
    "ghost-caught": sound(
        1.3, tone(900, 260, glide=0.25, decay=0.3, attack=0.02), notes(GLASS, 0.2, 0.15, 880, 1175, start=0.55)
    ),
    # Fish
    "fish-bites": sound(0.5, air(500, 3200, puff(0.07, attack=0.01)), tone(300, 760, glide=0.05, decay=0.08, at=0.03)),
    "fish-blink": sound(0.35, tone(420, 640, glide=0.03, decay=0.05), tone(640, 460, glide=0.03, decay=0.06, at=0.1)),
    "fish-leaves": sound(
        0.9, air(400, lambda t: 900 + 1800 * t, swell(0.7, 0.4), 0.6), drips(beats(6, 0.08), 500, 900, 90, level=1)
    ),
    "fish-darts": sound(0.5, air(500, 2600, swell(0.4, 0.25), 0.7), tone(380, 900, glide=0.08, decay=0.08)),
}
