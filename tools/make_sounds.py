#!/usr/bin/env python3
"""Makes assets/sounds/*.wav: soft little sounds for small children's ears. Run it after changing one, with its name, or
without any for all. sounds/ tells how each is made. Needs the Debian package python3-numpy."""

import sys
import wave
from pathlib import Path

import numpy as np

from sounds import lasting, menus, people, things, touch
from sounds.loudness import loudness
from sounds.waves import RATE

FOLDER = Path(__file__).parent.parent / "assets" / "sounds"
PEAK = 0.8

# In LUFS. Scenes play places at a third of their strength, and what is laid down at a fifth.
LOUDNESS = (
    (people.SOUNDS, -20),
    (touch.SOUNDS, -22),
    (touch.SNAPS, -33),
    (things.SOUNDS, -23),
    (menus.SOUNDS, -25),
    (lasting.CLOCKS, -25),
    (lasting.SOUNDS, -28),
    (lasting.FADED_IN, -33),
    (lasting.PLACES, -23),
)


def write(name, samples):
    with wave.open(str(FOLDER / f"{name}.wav"), "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes((samples * 32767).round().astype("<i2").tobytes())


for sounds, wanted in LOUDNESS:
    for name in sounds.keys() & set(sys.argv[1:] or sounds):
        samples = sounds[name]()
        gain = 10 ** ((wanted - loudness(samples)) / 20)
        write(name, samples * min(gain, PEAK / np.abs(samples).max()))
