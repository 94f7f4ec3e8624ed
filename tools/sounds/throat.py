"""Voices. Vocal folds buzz, breath rushes, and a throat lets some pitches ring: these make the vowel."""

from typing import NamedTuple

import numpy as np

from .loudness import as_heard
from .waves import RATE, noise

# Where a man's throat rings, in Hz
VOWELS = {
    "a": (730, 1090, 2440),
    "e": (530, 1840, 2480),
    "i": (290, 2250, 2950),
    "o": (500, 860, 2410),
    "u": (320, 870, 2240),
    "h": (680, 1400, 2430),  # "ha", as a laugh comes
    "m": (260, 1050, 2200),  # with closed lips
}
UPPER_RINGS = (3500, 4600)  # in all vowels
WIDTHS = (90, 110, 140, 200, 280)  # of a man's rings, in Hz


class Person(NamedTuple):
    pitch: float
    size: float  # of the throat; a man's is 1
    breath: float = 0.12


class Syllable(NamedTuple):
    at: float
    length: float
    vowels: str  # from the first to the last
    pitches: tuple  # as shares of the person's own, on the way
    strength: float = 1
    breath: float = 0  # before the voice sets in, as in "ha"
    rough: float = 0
    even: bool = False  # as loud as its strength tells, whichever pitches this throat favours


def along(way, values):
    return np.interp(way, np.linspace(0, 1, len(values)), values)


def throat(size, pitch, rings):
    heard = 1
    for ring, width in zip(rings, WIDTHS):
        heard = heard * ring**2 / (ring**2 - pitch**2 + 1j * width / size * pitch)
    return heard


def sing(person, syllable, seed):
    """One syllable, from its own beginning."""
    count = round(syllable.length * RATE)
    t = np.arange(count) / RATE
    way = t / syllable.length
    # No two periods are alike.
    uneven = along(way, np.random.default_rng(seed).normal(size=round(person.pitch * syllable.length)))
    waver = 0.012 * np.sin(2 * np.pi * 5.5 * t + seed) + 0.007 * uneven
    pitch = person.pitch * along(way, syllable.pitches) * (1 + waver)
    vowels = [VOWELS[vowel] + UPPER_RINGS for vowel in syllable.vowels]
    rings = [along(way, ring) / person.size for ring in zip(*vowels)]

    onset = 0.25 if syllable.breath else 0.05  # a share of the time
    opened = np.clip(way / onset, 0, 1) ** 2 * np.cos(np.pi / 2 * np.clip((way - 0.4) / 0.6, 0, 1)) ** 1.5
    phase = 2 * np.pi * np.cumsum(pitch) / RATE
    buzz = sum(
        np.imag(throat(person.size, n * pitch, rings) * np.exp(1j * n * phase)) / n**0.75 * (n * pitch < 0.4 * RATE)
        for n in range(1, int(0.45 * RATE / pitch.min()))
    )
    buzz *= (1 + 0.05 * uneven) * (1 - syllable.rough * (0.5 + 0.5 * np.sin(phase / 2)))
    rush = noise(count, lambda band: np.abs(throat(person.size, band, rings)) * min(band / 1000, 1), seed)
    breath = person.breath * opened + syllable.breath * np.sin(np.pi * np.clip(way / 0.45, 0, 1)) ** 2
    sung = opened * buzz + breath * rush
    if syllable.even:
        sung /= np.sqrt(np.mean(as_heard(sung) ** 2))
    return syllable.strength * sung


def voice(person, *syllables):
    def say():
        samples = np.zeros(round(max(s.at + s.length for s in syllables) * RATE) + 1)
        for number, syllable in enumerate(syllables):
            begin = round(syllable.at * RATE)
            sung = sing(person, syllable, number + 1)
            samples[begin : begin + len(sung)] += sung
        return samples

    return say
