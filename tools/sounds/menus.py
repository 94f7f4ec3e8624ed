"""Menus, the book of gifts, and what greets the child."""

import numpy as np

from .waves import BELL, WOOD, air, at, beats, notes, puff, sound, struck, swell, tone

OPENING = (420, 530, 670)


def steps(pitches, to):
    """Little drops, each of which glides to a share of its pitch."""
    return at(
        beats(len(pitches), 0.05),
        lambda i, time: tone(pitches[i], pitches[i] * to, glide=0.03, decay=0.05, attack=0.01, at=time),
    )


SOUNDS = {
    "game-start": sound(
        2.6, notes(BELL, 0.4, 0.16, 523, 659, 784, 1047), notes(BELL, 0.5, 0.1, 784, 1319, level=0.5, start=0.72)
    ),
    "menu-open": sound(0.35, steps(OPENING, 1.3)),
    "menu-close": sound(0.35, steps(OPENING[::-1], 0.75)),
    "menu-click": sound(0.15, tone(520, 780, glide=0.02, decay=0.035), struck(1040, WOOD, 0.015, 0.4)),
    "reset": sound(
        3.1,
        at(
            beats(24, 0.125),
            lambda i, time: tone(
                262 * 2 ** (i / 12), 300 * 2 ** (i / 12), glide=0.06, decay=0.07, attack=0.03, at=time
            ),
        ),
        air(300, lambda t: 700 + 700 * t, lambda t: np.minimum(0.2 + 0.1 * t, 4 * (3.1 - t))),
    ),
    "book-open": sound(0.6, air(500, 2400, swell(0.45, 0.6)), tone(230, 150, decay=0.05, level=0.6, at=0.38)),
    "book-close": sound(
        0.5,
        air(400, 1800, swell(0.25, 0.6), 0.7),
        tone(210, 120, decay=0.07, at=0.22),
        air(150, 900, puff(0.04, at=0.22), 0.7),
    ),
    "page": sound(0.4, air(lambda t: 500 + 900 * t, lambda t: 2000 + 2500 * t, swell(0.38, 0.4))),
    "gift": sound(2.6, notes(BELL, 0.3, 0.13, 523, 659, 784, 1047, 784, 1047, 1319)),
    "gift-popup": sound(0.8, notes(BELL, 0.14, 0.09, 523, 659, 784)),
    "gift-reveal": sound(
        1.4, notes(BELL, 0.2, 0.08, 659, 784, 880, 1047, 1175, 1319), air(900, 3200, swell(1.1, 0.4), 0.15)
    ),
    "gift-collect": sound(
        0.9,
        tone(420, 980, glide=0.06, decay=0.07, attack=0.01, level=0.7),
        notes(BELL, 0.19, 0.1, 1047, 1568, start=0.12),
    ),
}
