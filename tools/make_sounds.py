#!/usr/bin/env python3
"""Makes assets/sounds/*.wav: soft little sounds for small children's ears. Run it after changing a sound."""
import math
import random
import struct
import wave
from pathlib import Path

RATE = 22050
LOUDNESS = 0.11  # of the loudest 50 ms, as a small loudspeaker gives it back
PEAK = 0.8


def sound(seconds, *layers):
    """Layers are functions of time, in seconds."""
    return [sum(layer(i / RATE) for layer in layers) for i in range(int(seconds * RATE))]


def tone(start, end=None, glide=0.06, decay=0.08, level=1.0, at=0.0, attack=0.004):
    """A sine that glides from one pitch to another and dies away."""
    end = end or start

    def layer(t):
        t -= at
        if t < 0:
            return 0
        phase = end * t + (start - end) * glide * (1 - math.exp(-t / glide))
        return level * min(t / attack, 1) * math.exp(-t / decay) * math.sin(2 * math.pi * phase)

    return layer


def struck(pitch, ratios, decay, level=1.0, at=0.0):
    """What rings when it is touched: higher parts are softer and die sooner."""
    parts = [tone(pitch * r, decay=decay / r**0.7, level=level / (i + 1) ** 1.2, at=at) for i, r in enumerate(ratios)]
    return lambda t: sum(part(t) for part in parts)


def air(low, high, shape, level=1.0, seed=1):
    """Noise between two pitches, which may change over time; shape gives its strength."""
    rng = random.Random(seed)
    passed = [0.0, 0.0, 0.0]

    def share(pitch, t):
        return 1 - math.exp(-2 * math.pi * (pitch(t) if callable(pitch) else pitch) / RATE)

    def layer(t):
        source = rng.uniform(-1, 1)
        for i in range(2):  # twice, or it hisses
            passed[i] += share(high, t) * (source - passed[i])
            source = passed[i]
        passed[2] += share(low, t) * (source - passed[2])
        return level * shape(t) * (source - passed[2])

    return layer


def puff(decay, at=0.0, attack=0.006):
    return lambda t: 0 if t < at else min((t - at) / attack, 1) * math.exp(-(t - at) / decay)


def swell(seconds, peak=0.5):
    """Comes and goes, strongest at the given share of its time."""
    return lambda t: math.sin(math.pi * min(t / seconds, 1) ** (math.log(0.5) / math.log(peak))) ** 2


def melody(beat, notes):
    """A music box: a note each beat, which rings on where there is a dash. It begins softly."""
    pitches = dict(zip("CDEFGAB", (784, 880, 988, 1047, 1175, 1319, 1480)))
    played = [struck(pitches[note], BELL[:3], 0.3, at=i * beat) for i, note in enumerate(notes) if note != "-"]
    return sound(len(notes) * beat, lambda t: min(0.3 + 0.7 * t, 1) * sum(note(t) for note in played))


WOOD = (1, 2.7, 4.9)
GLASS = (1, 1.62, 2.45, 3.2)
METAL = (1, 1.51, 2.43, 3.36, 4.7)
BELL = (1, 2.0, 2.98, 4.1)

SOUNDS = {
    "pick-up": sound(0.14, tone(330, 720, glide=0.035, decay=0.04)),
    "snap": sound(0.24, struck(523, WOOD, 0.05), struck(784, WOOD, 0.07, at=0.06)),
    "drop-default": sound(0.18, tone(260, 170, decay=0.045), air(150, 900, puff(0.02), 0.5)),
    "drop-glass": sound(0.45, struck(1570, GLASS, 0.11), struck(1570 * 1.19, GLASS, 0.08, 0.3, at=0.05)),
    "drop-heavy": sound(0.35, tone(170, 95, decay=0.09), tone(340, 190, decay=0.06, level=0.5), air(80, 500, puff(0.05), 0.9)),
    "drop-wood": sound(0.22, struck(392, WOOD, 0.055), air(300, 1500, puff(0.01), 0.4)),
    "drop-clothes": sound(0.26, air(150, 1100, puff(0.06, attack=0.02)), tone(150, 120, decay=0.04, level=0.15)),
    "drop-paper": sound(0.28, air(500, 2200, lambda t: puff(0.07, attack=0.01)(t) * (0.6 + 0.4 * math.sin(2 * math.pi * 31 * t)))),
    "drop-food": sound(0.22, tone(340, 190, glide=0.03, decay=0.045), tone(210, 300, decay=0.04, level=0.5, at=0.07), air(200, 900, puff(0.03), 0.4)),
    "drop-plastic": sound(0.18, struck(590, (1, 2.1, 3.4), 0.035), struck(640, (1, 2.1), 0.025, 0.35, at=0.055)),
    "drop-metal": sound(0.6, struck(587, METAL, 0.16), air(400, 1800, puff(0.012), 0.3)),
    "drop-light-metal": sound(0.42, struck(1175, METAL, 0.1), struck(1245, METAL, 0.06, 0.35, at=0.07)),
    "drop-ball": sound(0.5, *(tone(210 + 20 * i, 330 + 25 * i, glide=0.03, decay=0.04, level=0.65**i, at=at) for i, at in enumerate((0, 0.17, 0.29, 0.37)))),
    "bell": sound(0.95, struck(1047, BELL, 0.3), tone(1050, decay=0.28, level=0.4)),
    "lamp-click": sound(0.1, struck(1300, WOOD, 0.01), struck(980, WOOD, 0.014, 0.8, at=0.035)),
    "drawer": sound(0.55, air(250, 1300, swell(0.42, 0.6)), tone(240, 160, decay=0.04, level=0.5, at=0.4)),
    "door": sound(0.6, struck(620, WOOD, 0.02, 0.5), air(200, 800, swell(0.35), 0.5), tone(220, 140, decay=0.06, at=0.33), struck(330, WOOD, 0.05, 0.4, at=0.33)),
    "shutter": sound(0.22, struck(1500, WOOD, 0.008), air(900, 3000, puff(0.012), 0.6), struck(1150, WOOD, 0.012, 0.9, at=0.09), air(700, 2400, puff(0.015, at=0.09), 0.5)),
    "firework": sound(0.9, tone(190, 80, decay=0.09), air(200, 1300, puff(0.12), 0.9), *(air(1200, 3600, puff(0.014, at=0.16 + 0.037 * i + 0.011 * (i % 3)), 0.5 * 0.93**i, seed=i) for i in range(14))),
    "frog": sound(0.42, *(layer for at in (0, 0.17) for layer in (tone(230, 300 + 300 * at, glide=0.04, decay=0.06, at=at), tone(460, 600 + 600 * at, glide=0.04, decay=0.045, level=0.6, at=at)))),
    "chirp": sound(0.4, *(tone(1500 + 120 * i, 2100 + 150 * i, glide=0.025, decay=0.035, level=1 - 0.2 * i, at=0.1 * i) for i in range(3))),
    "flowers": sound(0.9, *(struck(pitch, GLASS[:2], 0.13, 0.8, at=0.11 * i) for i, pitch in enumerate((659, 784, 988, 1175)))),
    "squeak": sound(0.32, *(tone(1250, 1900, glide=0.03, decay=0.04, level=level, at=at) for level, at in ((1, 0), (0.8, 0.13)))),
    "count": sound(0.2, struck(880, (1, 2.0), 0.05)),
    "launch": sound(1.8, air(90, lambda t: 500 + 1400 * min(t, 1), lambda t: min(t / 0.15, 1) * math.exp(-max(t - 0.5, 0) / 0.4)), tone(130, 420, glide=0.7, decay=0.6, level=0.25, attack=0.1)),
    "tune-star": melody(0.3, "CCGGAAG-FFEEDDC-"),
    "tune-morning": melody(0.3, "CDECCDECEFG-EFG-"),
    "tune-garden": melody(0.3, "GEE-FDD-CDEFGGG-"),
    "hum": sound(1.0, *(tone(150, 118, glide=0.03, decay=0.07, attack=0.03, level=1, at=i / 8) for i in range(8)), *(tone(300, 236, glide=0.03, decay=0.06, attack=0.03, level=0.6, at=i / 8) for i in range(8)), *(tone(450, 354, glide=0.03, decay=0.05, attack=0.03, level=0.3, at=i / 8) for i in range(8))),
    "hop": sound(0.3, tone(300, 640, glide=0.08, decay=0.1, attack=0.01), tone(600, 1280, glide=0.08, decay=0.07, level=0.25, attack=0.01)),
    "splash": sound(0.7, air(700, 3200, swell(0.7, 0.25)), *(tone(700 + 90 * (i % 4), 1150 + 130 * (i % 3), glide=0.02, decay=0.02, level=0.35, at=0.06 + 0.08 * i) for i in range(7))),
    "umbrella": sound(0.3, air(200, 1500, swell(0.22, 0.7)), struck(620, WOOD, 0.025, 0.6, at=0.2)),
    "whoosh": sound(0.8, air(lambda t: 250 + 500 * swell(0.8)(t), lambda t: 700 + 1800 * swell(0.8)(t), swell(0.8, 0.45))),
    "curtain": sound(0.4, air(600, lambda t: 1600 + 2200 * t, swell(0.4, 0.6)), *(struck(1500, WOOD, 0.008, 0.3, at=0.05 + 0.06 * i) for i in range(5))),
    "purr": sound(2.2, air(250, 900, lambda t: swell(1.1)(t % 1.1) * math.sin(math.pi * 25 * t) ** 4)),
    "puppet-yes": sound(0.6, *(tone(pitch * low, pitch * high, glide=0.05, decay=0.09, attack=0.03, level=1 / pitch**1.5, at=at) for low, high, at in ((420, 520, 0), (560, 760, 0.22)) for pitch in (1, 2))),
    "puppet-no": sound(0.65, *(tone(pitch * low, pitch * high, glide=0.08, decay=0.09, attack=0.03, level=1 / pitch**1.5, at=at) for low, high, at in ((520, 430, 0), (420, 320, 0.25)) for pitch in (1, 2))),
    "puppet-laugh": sound(1.1, *(tone(pitch * (680 - 35 * i), pitch * (540 - 30 * i), glide=0.05, decay=0.05, attack=0.012, level=0.92**i / pitch**1.5, at=0.15 * i) for i in range(6) for pitch in (1, 2))),
    "pour": sound(1.0, air(300, 1500, lambda t: 0.6 - 0.4 * math.cos(8 * math.pi * t), 0.5), *(tone(300 + 40 * (i % 3), 460 + 50 * (i % 2), glide=0.05, decay=0.05, attack=0.02, level=0.8, at=i / 8) for i in range(8))),
    "drink": sound(1.2, *(layer for at in (0, 0.4, 0.8) for layer in (tone(210, 330, glide=0.05, decay=0.06, attack=0.02, at=at), tone(420, 700, glide=0.04, decay=0.04, attack=0.02, level=0.5, at=at + 0.06), air(300, 1200, puff(0.03, at=at + 0.1), 0.3)))),
    "tap": sound(1.0, air(700, 3000, lambda t: 0.75 - 0.25 * math.cos(12 * math.pi * t)), air(150, 600, lambda t: 0.7 - 0.3 * math.cos(8 * math.pi * t), 0.6, seed=2)),
    "tap-glass": sound(1.0, air(500, 2000, lambda t: 0.7 - 0.3 * math.cos(12 * math.pi * t), 0.6), *(tone(620 + 70 * (i % 4), 880 + 60 * (i % 3), glide=0.03, decay=0.04, attack=0.01, level=0.5, at=i / 11) for i in range(11))),
    "break": sound(0.8, air(900, 3600, puff(0.05), 0.8), *(struck(pitch, GLASS, 0.09, 0.8 * 0.85**i, at=at) for i, (pitch, at) in enumerate(((1480, 0), (1870, 0.03), (2350, 0.09), (1660, 0.16), (2640, 0.23), (2090, 0.34))))),
    "bite-crisp": sound(0.34, *(air(500, 2600, puff(0.018, at=at), level, seed=i) for i, (at, level) in enumerate(((0, 1), (0.035, 0.7), (0.14, 0.8), (0.17, 0.5)))), tone(230, 150, decay=0.04, level=0.5)),
    "bite-soft": sound(0.36, *(layer for at in (0, 0.16) for layer in (tone(300, 180, glide=0.03, decay=0.045, level=1 - 2 * at, at=at), air(250, 1300, puff(0.03, at=at, attack=0.012), 0.7, seed=2)))),
    "oven": sound(1.0, lambda t: 0.12 * sum(math.sin(2 * math.pi * 196 * n * t) / n**1.5 for n in (1, 2, 3)), struck(1250, WOOD, 0.012, at=0.02), struck(990, WOOD, 0.014, at=0.52)),
    "oven-done": sound(1.1, struck(1319, BELL, 0.22), struck(1319, BELL, 0.32, at=0.2)),
    "oven-burnt": sound(0.8, *(tone(pitch * high, pitch * low, glide=0.06, decay=0.1, attack=0.02, level=1 / pitch**1.4, at=at) for high, low, at in ((560, 520, 0), (400, 330, 0.27)) for pitch in (1, 2, 3))),
    "sizzle": sound(1.0, air(1500, 5000, lambda t: 0.55 - 0.1 * math.cos(6 * math.pi * t)), *(air(900, 4000, puff(0.006, at=0.04 + 0.085 * i + 0.013 * (i % 3)), 0.9, seed=i) for i in range(11))),
    "sprinkle": sound(0.6, *(air(1200, 4500, puff(0.03, at=at, attack=0.015), level, seed=i) for i, (at, level) in enumerate(((0, 1), (0.15, 0.8), (0.3, 0.9), (0.43, 0.6))))),
    "bin": sound(0.4, struck(240, WOOD, 0.05), air(150, 900, puff(0.04), 0.8), struck(700, METAL[:3], 0.05, 0.4, at=0.12)),
    "lid": sound(0.3, tone(380, 760, glide=0.05, decay=0.06, attack=0.01), struck(900, METAL[:3], 0.04, 0.4, at=0.08)),
    "cluck": sound(0.75, *(tone(pitch * low, pitch * high, glide=0.03, decay=decay, attack=0.01, level=level / pitch**1.5, at=at) for low, high, decay, level, at in ((520, 430, 0.03, 0.7, 0), (520, 430, 0.03, 0.7, 0.15), (560, 900, 0.09, 1, 0.32)) for pitch in (1, 2, 3))),
    "grow": sound(6, *(tone(pitch, pitch * 1.5, glide=0.12, decay=0.2, attack=0.05, level=0.7, at=0.3 * i) for i, pitch in enumerate((262, 294, 330, 294, 330, 392, 330, 392, 440, 392, 440, 523, 440, 523, 587, 523, 587, 659, 587, 784)))),
    "seeds": sound(1.0, *(air(900, 3600, puff(0.008, at=i / 22 + 0.01 * (i % 3)), 0.6 + 0.4 * (i % 2), seed=i) for i in range(21))),
    "compost": sound(0.9, *(air(200, 1500 - 120 * i, puff(0.04, at=0.12 * i, attack=0.015), 0.9**i, seed=i) for i in range(5)), tone(150, 90, decay=0.07, level=0.5, at=0.5)),
    "squirt": sound(0.4, air(500, 2600, swell(0.22, 0.3), 0.9), tone(420, 210, glide=0.06, decay=0.06, attack=0.02, level=0.6), tone(300, 520, glide=0.03, decay=0.03, level=0.5, at=0.2)),
    "foam": sound(2.4, *(tone(500 + 110 * (i * 5 % 7), 900 + 130 * (i * 3 % 5), glide=0.02, decay=0.02, level=0.5 + 0.5 * (i % 2), at=0.05 + i / 16) for i in range(34)), air(900, 3200, swell(2.4, 0.4), 0.35)),
    "brush": sound(1.6, *(air(1100, 3400 - 500 * (i % 2), puff(0.045, at=0.2 * i, attack=0.04), 1 - 0.2 * (i % 2), seed=i) for i in range(7))),
    "menu-open": sound(0.35, *(tone(pitch, pitch * 1.3, glide=0.03, decay=0.05, attack=0.01, at=0.05 * i) for i, pitch in enumerate((420, 530, 670)))),
    "menu-close": sound(0.35, *(tone(pitch, pitch * 0.75, glide=0.03, decay=0.05, attack=0.01, at=0.05 * i) for i, pitch in enumerate((670, 530, 420)))),
    "menu-click": sound(0.15, tone(520, 780, glide=0.02, decay=0.035), struck(1040, WOOD, 0.015, 0.4)),
    "reset": sound(3.1, *(tone(262 * 2 ** (i / 12), 300 * 2 ** (i / 12), glide=0.06, decay=0.07, attack=0.03, at=0.125 * i) for i in range(24)), air(300, lambda t: 700 + 700 * t, lambda t: 0.2 + 0.1 * t)),
    "book-open": sound(0.6, air(500, 2400, swell(0.45, 0.6)), tone(230, 150, decay=0.05, level=0.6, at=0.38)),
    "book-close": sound(0.5, air(400, 1800, swell(0.25, 0.6), 0.7), tone(210, 120, decay=0.07, at=0.22), air(150, 900, puff(0.04, at=0.22), 0.7)),
    "page": sound(0.4, air(lambda t: 500 + 900 * t, lambda t: 2000 + 2500 * t, swell(0.38, 0.4))),
    "gift": sound(2.6, *(struck(pitch, BELL[:3], 0.22 + 0.05 * i, 0.8, at=0.13 * i) for i, pitch in enumerate((523, 659, 784, 1047, 784, 1047, 1319)))),
    "gift-popup": sound(0.7, *(struck(pitch, BELL[:3], 0.14, 0.8, at=0.09 * i) for i, pitch in enumerate((523, 659, 784)))),
    "gift-reveal": sound(1.4, *(struck(pitch, BELL[:3], 0.2, 0.8, at=0.08 * i) for i, pitch in enumerate((659, 784, 880, 1047, 1175, 1319))), air(900, 3200, swell(1.1, 0.4), 0.15)),
    "gift-collect": sound(0.8, tone(420, 980, glide=0.06, decay=0.07, attack=0.01, level=0.7), struck(1047, BELL[:3], 0.18, at=0.12), struck(1568, BELL[:3], 0.2, 0.7, at=0.22)),
    "castle-crumbles": sound(0.8, *(air(250, 2400 - 300 * i, puff(0.06, at=0.1 * i, attack=0.015), 0.9**i, seed=i) for i in range(5)), tone(190, 90, decay=0.08, level=0.6, at=0.05)),
    "sand-pat": sound(0.3, air(250, 1500, puff(0.04, attack=0.01)), tone(210, 130, decay=0.05, level=0.6)),
    "slide": sound(1.2, tone(880, 300, glide=0.5, decay=0.5, attack=0.05, level=0.6), air(400, 2000, swell(1.1, 0.5), 0.5)),
    "crane": sound(1.0, *(struck(420 + 60 * (i % 2), WOOD, 0.015, at=0.09 * i) for i in range(10)), air(200, 900, swell(0.95, 0.5), 0.4)),
    "chest-lands": sound(0.6, struck(180, WOOD, 0.07), air(150, 900, puff(0.05), 0.7), *(struck(1700 + 260 * i, METAL[:3], 0.05, 0.35, at=0.06 + 0.05 * i) for i in range(4))),
    "sea": sound(12, air(200, lambda t: 700 + 500 * math.sin(math.pi * t / 6) ** 2, lambda t: 0.35 + 0.4 * math.sin(math.pi * t / 6) ** 2), air(1500, 4200, lambda t: 0.12 * math.sin(math.pi * t / 6) ** 4, seed=2)),
    "winch": sound(1.2, *(struck(330 + 40 * (i % 2), WOOD, 0.02, 0.6, at=0.15 * i) for i in range(8)), air(180, 700, lambda t: 0.25)),
    "clock": sound(1, struck(1250, WOOD, 0.015, at=0.02), struck(950, WOOD, 0.015, at=0.52)),
    "clock-fast": sound(0.5, struck(1350, WOOD, 0.015, at=0.02), struck(1050, WOOD, 0.015, at=0.27)),
    "fish-bites": sound(0.5, air(500, 3200, puff(0.07, attack=0.01)), tone(300, 760, glide=0.05, decay=0.08, at=0.03)),
    "fish-wanted": sound(0.9, *(struck(pitch, BELL[:3], 0.16, at=0.09 * i) for i, pitch in enumerate((784, 988, 1319)))),
    "fishing-trash": sound(0.6, tone(330, 240, glide=0.05, decay=0.1), tone(240, 150, glide=0.06, decay=0.14, at=0.2)),
    "fishing-won": sound(2.2, *(struck(pitch, BELL[:3], 0.3, 0.8, at=at) for pitch, at in ((523, 0), (659, 0.14), (784, 0.28), (1047, 0.42), (784, 0.64), (1047, 0.78), (1319, 0.92)))),
    "fish-blink": sound(0.3, tone(420, 640, glide=0.03, decay=0.05), tone(640, 460, glide=0.03, decay=0.06, at=0.1)),
    "fish-leaves": sound(0.9, air(400, lambda t: 900 + 1800 * t, swell(0.7, 0.4), 0.6), *(tone(500 + 90 * i, 900 + 120 * i, glide=0.03, decay=0.04, at=0.08 * i, attack=0.008) for i in range(6))),
    "fish-darts": sound(0.5, air(500, 2600, swell(0.4, 0.25), 0.7), tone(380, 900, glide=0.08, decay=0.08)),
    "crab-steps": sound(0.6, *(struck(1500 + 220 * (i % 3), WOOD, 0.012, 0.9 - 0.2 * (i % 2), at=0.1 * i + 0.01) for i in range(6))),
    "bubble-pop": sound(0.25, tone(420, 1300, glide=0.02, decay=0.03), air(900, 4200, puff(0.015, at=0.03), 0.5)),
    "bubbles": sound(2, *(tone(380 + 70 * (i * 5 % 9), 700 + 110 * (i * 5 % 9), glide=0.03, decay=0.045, level=0.7, at=0.085 * i + 0.02 * (i % 3), attack=0.01) for i in range(21))),
    "new-tail": sound(1.2, *(struck(pitch, BELL[:3], 0.2, 0.8, at=0.08 * i) for i, pitch in enumerate((659, 880, 1109, 1319)))),
    "octopus": sound(0.7, *(tone(300 + 60 * i, 240 + 60 * i, glide=0.05, decay=0.07, at=0.11 * i, attack=0.015) for i in range(4))),
    "spring": sound(1, air(300, lambda t: 1200 + 1400 * t, swell(0.9, 0.35), 0.6), *(tone(440 + 130 * i, 700 + 180 * i, glide=0.04, decay=0.06, at=0.1 * i, level=0.7) for i in range(5))),
    "belt": sound(1.6, *(struck(190, WOOD, 0.03, 0.5, at=i / 10) for i in range(16)), air(150, 900, lambda t: 0.5 + 0.2 * math.sin(2 * math.pi * t * 5), 0.6), lambda t: 0.3 * math.sin(2 * math.pi * 110 * t)),
    "cooker": sound(2.0, lambda t: 0.4 * math.sin(2 * math.pi * 130 * t) * (1 + 0.3 * math.sin(2 * math.pi * 2 * t)), *(tone(300 + 70 * (i * 5 % 6), 520 + 80 * (i * 3 % 5), glide=0.03, decay=0.04, level=0.5, at=0.1 + i / 9) for i in range(16))),
    "ready": sound(1.1, struck(1047, BELL[:3], 0.25), struck(1319, BELL[:3], 0.3, at=0.14)),
    "hair-dryer": sound(1.7, air(500, 2600, swell(1.7, 0.4)), tone(180, 330, glide=0.3, decay=0.9, attack=0.2, level=0.35)),
    "ghost": sound(1.5, tone(420, 700, glide=0.35, decay=0.5, attack=0.2), tone(840, 1400, glide=0.35, decay=0.4, attack=0.25, level=0.3), tone(700, 480, glide=0.3, decay=0.25, attack=0.15, level=0.7, at=0.7)),
    "ghost-caught": sound(1.2, tone(900, 260, glide=0.25, decay=0.3, attack=0.02), struck(880, GLASS, 0.2, 0.8, at=0.55), struck(1175, GLASS, 0.2, 0.6, at=0.7)),
    "inflate": sound(1.0, *(tone(pitch * 180, pitch * 620, glide=0.5, decay=0.5, attack=0.05, level=0.6 / pitch) for pitch in (1, 2)), air(300, lambda t: 900 + 1500 * t, swell(0.9, 0.7), 0.4)),
    "sparkle": sound(0.9, *(struck(pitch, GLASS[:2], 0.12, 0.8, at=0.07 * i) for i, pitch in enumerate((880, 1109, 1319, 1760, 2217)))),
    "chest-open": sound(0.7, *(tone(150 + 22 * i, 210 + 26 * i, glide=0.03, decay=0.04, level=0.7, at=0.07 * i) for i in range(6)), struck(430, WOOD, 0.05, 0.7, at=0.48)),
    "chest-close": sound(0.4, struck(260, WOOD, 0.06), tone(170, 95, decay=0.07), struck(1050, METAL[:3], 0.04, 0.4, at=0.07)),
    "swords": sound(1.8, *(layer for at in (0.45, 0.9, 1.4) for layer in (struck(1250 + 90 * at, METAL, 0.13, at=at), air(1200, 3800, puff(0.02, at=at), 0.4))), *(air(500, 1900, lambda t, at=at: swell(0.2)(t - at) if 0 < t - at < 0.2 else 0, 0.35, seed=int(9 * at)) for at in (0.2, 0.65, 1.15))),
    "owl": sound(1.0, *(tone(pitch * 470, pitch * 400, glide=0.08, decay=length, attack=0.04, level=1 / pitch**1.6, at=at) for at, length in ((0, 0.08), (0.28, 0.16)) for pitch in (1, 2, 3))),
    "reef": sound(12, air(120, lambda t: 420 + 160 * math.sin(math.pi * t / 6) ** 2, lambda t: 0.5 + 0.2 * math.sin(math.pi * t / 4) ** 2), *(tone(330 + 60 * (i * 7 % 5), 620 + 90 * (i * 7 % 5), glide=0.04, decay=0.05, level=0.2, at=0.6 + 1.1 * (i // 3) + 0.12 * (i % 3) + 0.3 * (i * 5 % 4), attack=0.015) for i in range(27))),
    "see-saw": sound(1.4, *(layer for at, low in ((0.02, 300), (0.72, 360)) for layer in (tone(low, low * 1.5, glide=0.2, decay=0.14, attack=0.08, level=0.7, at=at), tone(low * 2, low * 3, glide=0.2, decay=0.1, attack=0.09, level=0.25, at=at), struck(220, WOOD, 0.05, 0.6, at=at + 0.5)))),
    "rocking-horse": sound(1.2, *(layer for at in (0.1, 0.7) for layer in (struck(330, WOOD, 0.05, at=at), struck(440, WOOD, 0.04, 0.7, at=at + 0.17), tone(140, 100, decay=0.08, level=0.5, at=at)))),
    "barrels": sound(1.6, *(layer for i, at in enumerate((0, 0.22, 0.38, 0.62, 0.78, 1.0)) for layer in (struck(210 - 14 * i, WOOD, 0.07, 0.9**i, at=at), air(100, 700, puff(0.05, at=at), 0.6 * 0.9**i, seed=i)))),
    "cannon": sound(0.9, tone(190, 60, glide=0.05, decay=0.13), tone(380, 120, glide=0.05, decay=0.07, level=0.6), air(120, 1100, puff(0.11), 1.0), struck(880, GLASS[:2], 0.1, 0.3, at=0.25)),
    "boat-sails": sound(3, air(200, lambda t: 700 + 350 * math.sin(2 * math.pi * t / 1.5), lambda t: 0.55 + 0.25 * math.sin(2 * math.pi * t / 1.5)), *(tone(420 + 70 * i, 640 + 80 * i, glide=0.04, decay=0.05, attack=0.015, level=0.35, at=0.3 + 0.62 * i) for i in range(4))),
    "star": sound(0.7, struck(1568, GLASS[:2], 0.14), tone(784, decay=0.1, level=0.4)),
    "take-off": sound(1.3, air(150, lambda t: 500 + 1500 * t, lambda t: swell(1.2)(t) if t < 1.2 else 0, 0.8), *(tone(260 + 70 * i, 330 + 90 * i, glide=0.06, decay=0.09, attack=0.02, level=0.45, at=0.16 * i) for i in range(5))),
    "fairy-giggle": sound(0.5, *(tone(pitch * (1500 + 130 * (i % 2)), pitch * 1250, glide=0.03, decay=0.035, attack=0.008, level=0.9**i / pitch**2, at=0.09 * i) for i in range(4) for pitch in (1, 2))),
    "parrot": sound(1.5, *(tone(pitch * low, pitch * high, glide=length / 2, decay=length, attack=0.02, level=level / pitch**0.8, at=at) for low, high, at, length, level in ((620, 980, 0, 0.09, 1), (980, 520, 0.2, 0.12, 1), (700, 760, 0.55, 0.07, 0.8), (900, 620, 0.72, 0.14, 1)) for pitch in (1, 2, 3)), air(900, 2600, lambda t: (puff(0.08)(t) + puff(0.08, at=0.2)(t) + puff(0.1, at=0.72)(t)) * (0.5 + 0.5 * math.sin(2 * math.pi * 70 * t)), 0.7)),
    "periscope": sound(0.9, *(tone(190 + 30 * i, 230 + 34 * i, glide=0.04, decay=0.045, level=0.6, at=0.08 * i) for i in range(7)), struck(980, METAL[:3], 0.07, 0.6, at=0.6)),
    "butterfly-caught": sound(0.7, air(500, 2600, swell(0.14), 0.5), *(struck(pitch, GLASS[:2], 0.11, 0.9, at=0.1 + 0.08 * i) for i, pitch in enumerate((988, 1319, 1568)))),
    "fairy": sound(2.2, tone(150, 290, glide=0.1, decay=0.08, level=0.5), *(struck(pitch, GLASS[:2], 0.16, 0.8, at=0.15 + 0.09 * i) for i, pitch in enumerate((784, 988, 1175, 1568, 1175, 1568, 1976, 2349, 1976, 2349, 3136)))),
    "xylophone": sound(0.7, struck(523, (1, 3.9, 9.2), 0.16), tone(1046, decay=0.07, level=0.3), air(800, 2600, puff(0.006), 0.3)),
    "chameleon": sound(0.45, tone(260, 620, glide=0.08, decay=0.09, attack=0.01), tone(1100, 520, glide=0.04, decay=0.04, level=0.5, at=0.22)),
    "stone": sound(0.5, struck(250, WOOD, 0.06), air(120, 700, puff(0.04), 0.5), struck(1250, GLASS[:2], 0.1, 0.35, at=0.03)),
    "stone-mouth": sound(0.8, air(90, 520, swell(0.45), 0.8), struck(210, WOOD, 0.07, at=0.4), tone(420, 640, glide=0.08, decay=0.1, level=0.4, at=0.42, attack=0.02)),
    "pickaxe": sound(0.7, air(500, 1800, swell(0.25), 0.25), struck(1320, METAL, 0.08, 0.8, at=0.3), tone(150, 90, decay=0.05, level=0.6, at=0.3)),
    "rocks": sound(0.9, *(layer for i, at in enumerate((0, 0.09, 0.2, 0.27, 0.42, 0.55)) for layer in (struck(300 - 24 * i, WOOD, 0.05, 0.85**i, at=at), air(100, 900, puff(0.05, at=at), 0.6 * 0.85**i, seed=i)))),
    "ship-flies": sound(2.2, air(250, lambda t: 500 + 900 * min(t, 1.4), swell(2.2), 0.8), *(tone(520 * 2 ** (i / 6), 560 * 2 ** (i / 6), glide=0.05, decay=0.12, attack=0.02, level=0.4, at=0.14 * i) for i in range(9))),
    "crocodile": sound(0.5, tone(210, 130, glide=0.05, decay=0.06, level=0.6), struck(520, WOOD, 0.04, at=0.2), struck(390, WOOD, 0.05, 0.8, at=0.23), air(300, 1500, puff(0.03, at=0.2), 0.5)),
    "horn": sound(1.2, *(tone(pitch * low, pitch * high, glide=0.06, decay=length, attack=0.05, level=0.7 ** (pitch - 1), at=at) for low, high, at, length in ((200, 262, 0, 0.12), (262, 349, 0.34, 0.28)) for pitch in (1, 2, 3, 4))),
    "tin": sound(0.6, struck(880, METAL, 0.12), struck(1130, METAL, 0.08, 0.6, at=0.06), air(700, 2600, puff(0.012), 0.4)),
    "sling": sound(0.45, *(tone(pitch * 330, pitch * 190, glide=0.05, decay=0.07, level=0.6 ** (pitch - 1)) for pitch in (1, 2, 3)), air(500, 2400, swell(0.3, 0.3), 0.4)),
    "leaves": sound(0.8, *(air(900, 4200, puff(0.05, at=at, attack=0.02), level, seed=i) for i, (at, level) in enumerate(((0, 0.7), (0.1, 1), (0.22, 0.8), (0.34, 0.9), (0.48, 0.5))))),
    "wood": sound(12, air(250, lambda t: 900 + 500 * math.sin(math.pi * t / 6) ** 2, lambda t: 0.3 + 0.35 * math.sin(math.pi * t / 6) ** 2), *(tone(pitch + 130 * i, pitch * 1.3 + 150 * i, glide=0.025, decay=0.035, level=0.5 - 0.1 * i, at=at + 0.1 * i, attack=0.01) for pitch, at in ((1700, 0.8), (2100, 2.9), (1500, 5.2), (1700, 7.1), (2100, 9.6)) for i in range(3))),
}

# What a voice does, syllable by syllable: from which pitch to which, as shares of its own, when, and for how long.
FEELINGS = {
    "laugh": [(1.5 - 0.07 * i, 1.2 - 0.07 * i, 0.15 * i, 0.05) for i in range(5)],
    "smile": [(1, 1.12, 0, 0.07), (1.2, 1.5, 0.2, 0.12)],
    "normal": [(1.1, 0.95, 0, 0.14)],
    "wonder": [(0.95, 1.7, 0, 0.26)],
    "angry": [(0.9, 0.75, 0.09 * i, 0.05) for i in range(3)] + [(1, 0.6, 0.3, 0.16)],
    "cry": [(1.6, 1.1, 0, 0.17), (1.5, 1, 0.34, 0.15), (1.4, 0.9, 0.64, 0.17)],
}
# Their pitches, and how bright they are
VOICES = {"man": (170, 0.8), "woman": (300, 0.55), "teen-boy": (225, 0.7), "teen-girl": (350, 0.5), "boy": (410, 0.6), "girl": (460, 0.45), "baby": (590, 0.35)}


def voice(pitch, brightness, syllables):
    *_, (_, _, last, decay) = syllables
    return sound(last + 5 * decay, *(tone(n * pitch * low, n * pitch * high, glide=1.2 * length, decay=length, attack=0.03, level=brightness ** (n - 1), at=at) for low, high, at, length in syllables for n in (1, 2, 3, 4)))


SOUNDS |= {f"{who}-{feeling}": voice(*VOICES[who], syllables) for who in VOICES for feeling, syllables in FEELINGS.items()}


def loudness(samples):
    heard, low = [], 0.0
    share = 1 - math.exp(-2 * math.pi * 300 / RATE)  # little below 300 Hz leaves a tablet
    for sample in samples:
        low += share * (sample - low)
        heard.append((sample - low) ** 2)
    window = int(0.05 * RATE)
    return max(math.sqrt(sum(heard[i : i + window]) / window) for i in range(0, max(1, len(heard) - window), window // 4))


def finished(samples):
    fade = int(0.03 * RATE)
    for i in range(fade):
        samples[-1 - i] *= math.sin(math.pi / 2 * i / fade) ** 2
    gain = min(LOUDNESS / loudness(samples), PEAK / max(map(abs, samples)))
    return [round(sample * gain * 32767) for sample in samples]


folder = Path(__file__).parent.parent / "assets" / "sounds"
for name, samples in SOUNDS.items():
    with wave.open(str(folder / f"{name}.wav"), "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        numbers = finished(samples)
        file.writeframes(struct.pack(f"<{len(numbers)}h", *numbers))
