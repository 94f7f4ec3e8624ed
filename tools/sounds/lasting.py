"""What sounds as long as it lasts: all of these are loops. They should carry a room, and never fill it."""

import numpy as np

from .waves import BELL, WOOD, air, at, beats, call, loop, puff, strewn, struck, swell, tone, wave


def drops(count, seconds, low, high, decay=0.03, level=0.5, seed=1):
    """Bubbles that burst in water: each pitch rises as it does."""
    rng = np.random.default_rng(seed)
    pitches, levels = np.exp(rng.uniform(np.log(low), np.log(high), count)), rng.uniform(0.2, 1, count)
    return at(
        strewn(count, seconds, seed),
        lambda i, time: tone(
            pitches[i], 1.5 * pitches[i], glide=0.03, decay=decay, level=level * levels[i], at=time, attack=0.006
        ),
    )


def crackle(count, seconds, low, high, decay, seed=1):
    """One noise that bursts at many moments."""
    bursts = at(strewn(count, seconds, seed), lambda i, time: puff(decay, time, attack=0.004))
    return air(low, high, bursts, seed=seed)


def ticking(high, low, beat):
    return loop(2 * beat, struck(high, WOOD, 0.015, at=0.02), struck(low, WOOD, 0.018, at=0.02 + beat))


def melody(line):
    """A music box: a note each beat, which rings on where there is a dash."""
    pitches = dict(zip("CDEFGAB", (784, 880, 988, 1047, 1175, 1319, 1480)))
    beat = 0.3
    times = [i * beat for i, note in enumerate(line) if note != "-"]
    played = line.replace("-", "")
    return loop(len(line) * beat, at(times, lambda i, time: struck(pitches[played[i]], BELL, 0.3, at=time)))


SOUNDS = {
    # Water
    "tap": loop(3, air(500, 2600, wave(0.5, 0.8), 0.6), drops(110, 3, 450, 2200, level=0.35)),
    "tap-glass": loop(3, air(500, 1800, wave(0.5, 0.8), 0.3), drops(80, 3, 550, 1100, decay=0.05)),
    "pour": loop(2, air(300, 1500, wave(0.25, 0.5), 0.3), drops(36, 2, 300, 620, decay=0.05, level=0.8)),
    "drink": loop(
        1.2,
        at(
            beats(3, 0.4, 0.02),
            lambda i, time: call(210 + 12 * i, 330 + 12 * i, decay=0.055, at=time, dull=1.2),
        ),
        at(beats(3, 0.4, 0.12), lambda i, time: air(300, 1200, puff(0.03, time), 0.3, seed=i)),
    ),
    "bubbles": loop(4, drops(50, 4, 330, 1100, decay=0.045, level=0.7)),
    "boat-sails": loop(3, air(200, wave(1.5, 450, 1100), wave(1.5, 0.3, 0.8)), drops(9, 3, 420, 700, decay=0.05)),
    # Cooking
    "sizzle": loop(3, air(1500, 4500, wave(0.75, 0.35, 0.45)), crackle(50, 3, 900, 4000, 0.006)),
    "oven": loop(
        2,
        lambda t: 0.05 * sum(np.sin(2 * np.pi * 196 * n * t) / n for n in (1, 2, 3, 4)) * wave(1, 0.7)(t),
        air(250, 900, wave(1, 0.6), 0.25),
        at(beats(4, 0.5, 0.02), lambda i, time: struck((1250, 990)[i % 2], WOOD, 0.012, 0.3, time)),
    ),
    "cooker": loop(
        3,
        drops(48, 3, 280, 620, decay=0.05, level=0.6),
        air(300, 1200, wave(0.75, 0.5), 0.3),
        at((0.4, 0.52, 1.7, 2.3, 2.4), lambda i, time: struck(820 + 60 * i, WOOD, 0.015, 0.25, time)),  # its lid
    ),
    "sprinkle": loop(
        1.2,
        at(
            beats(8, 0.15, 0.01),
            lambda i, time: air(1200, 4500, puff(0.03, time, attack=0.015), 1 - 0.2 * (i % 3), seed=i),
        ),
    ),
    "seeds": loop(1.5, crackle(32, 1.5, 900, 3600, 0.008)),
    "brush": loop(  # teeth
        1.6,
        at(
            beats(8, 0.2),
            lambda i, time: air(1100, 3400 - 500 * (i % 2), puff(0.04, time, attack=0.04), 1 - 0.2 * (i % 2), seed=i),
        ),
    ),
    # Machines
    "hum": loop(  # a small motor, whose upper parts a tablet gives back
        1,
        at(
            beats(16, 1 / 16),
            lambda i, time: call(
                210, 180, glide=0.03, decay=0.04, level=1 - 0.15 * (i % 2), at=time, parts=6, dull=0.7
            ),
        ),
    ),
    "belt": loop(
        1.6,
        at(beats(16, 0.1), lambda i, time: struck(330 + 25 * (i * 5 % 4), WOOD, 0.025, 0.5, time)),
        air(250, 1100, wave(0.2, 0.4, 0.6), 0.5),
    ),
    "winch": loop(1.2, at(beats(8, 0.15, 0.01), lambda i, time: struck(380 + 50 * (i % 2), WOOD, 0.025, 1, time))),
    # What moves to and fro
    "see-saw": loop(
        1.4,
        at(
            (0.02, 0.72),
            lambda i, time: call(300 + 60 * i, 450 + 90 * i, glide=0.2, decay=0.14, level=0.7, at=time, attack=0.08),
        ),
        at((0.52, 1.22), lambda i, time: struck(220, WOOD, 0.05, 0.6, time)),
    ),
    "rocking-horse": loop(
        1.2,
        at((0.1, 0.7), lambda i, time: struck(330, WOOD, 0.05, at=time)),
        at((0.27, 0.87), lambda i, time: struck(440, WOOD, 0.04, 0.7, time)),
    ),
    "crab-steps": loop(
        0.6,
        at(beats(6, 0.1, 0.01), lambda i, time: struck(1500 + 220 * (i % 3), WOOD, 0.012, 0.9 - 0.2 * (i % 2), time)),
    ),
}

# What scenes fade in ends at full volume.
FADED_IN = {
    "tune-star": melody("CCGGAAG-FFEEDDC-"),
    "tune-morning": melody("CDECCDECEFG-EFG-"),
    "tune-garden": melody("GEE-FDD-CDEFGGG-"),
    "rain": loop(6, air(700, 4500, wave(3, 0.5, 0.6)), drops(150, 6, 900, 2600, decay=0.015, level=0.5)),
    "fire": loop(
        5,
        air(250, 900, lambda t: wave(2.5, 0.3, 0.6)(t) * wave(0.25, 0.6, 1)(t)),
        crackle(60, 5, 700, 3600, 0.007),
        at(strewn(12, 5, 3), lambda i, time: struck(700 + 90 * (i % 4), WOOD, 0.012, 0.5, time)),
    ),
}

CLOCKS = {"clock": ticking(1250, 950, 0.5), "clock-fast": ticking(1350, 1050, 0.25)}

BIRDS = ((1700, 0.8), (2100, 2.9), (1500, 5.2), (1700, 7.1), (2100, 9.6))  # each calls three times

PLACES = {
    "sea": loop(
        12,
        air(200, wave(6, 600, 1300), wave(6, 0.3, 0.7)),
        air(1200, 4200, lambda t: 0.25 * wave(6)(t - 0.7) ** 2, seed=2),  # the foam comes after the wave
    ),
    "wind": loop(12, air(250, wave(6, 500, 1000), lambda t: wave(4, 0.5, 0.8)(t) * wave(6, 0.6, 1)(t))),
    "reef": loop(12, air(150, wave(6, 420, 700), wave(4, 0.5, 0.7)), drops(26, 12, 350, 900, decay=0.05, level=0.2)),
    "wood": loop(
        12,
        air(250, wave(6, 900, 1500), wave(6, 0.3, 0.65)),
        *(
            at(
                beats(3, 0.1, time),
                lambda i, when, pitch=pitch: tone(
                    pitch + 130 * i,
                    1.3 * pitch + 150 * i,
                    glide=0.025,
                    decay=0.035,
                    level=0.4 - 0.1 * i,
                    at=when,
                    attack=0.01,
                ),
            )
            for pitch, time in BIRDS
        ),
    ),
}
