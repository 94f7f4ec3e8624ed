"""What sounds are made of. A sound is a function that gives its samples. It has layers: functions of the time in
seconds, which take all moments at once."""

from functools import lru_cache

import numpy as np

RATE = 22050
LOWEST = 120  # Hz: a tablet gives nothing below

# How the parts of a struck thing lie above its pitch
WOOD = (1, 2.7, 4.9)
GLASS = (1, 1.62, 2.45, 3.2)
METAL = (1, 1.51, 2.43, 3.36, 4.7)
BELL = (1, 2.0, 2.98)


def layered(seconds, layers):
    t = np.arange(round(seconds * RATE)) / RATE
    pitches = 1j * np.fft.rfftfreq(len(t), 1 / RATE)
    spectrum = np.fft.rfft(sum(layer(t) for layer in layers))
    return np.fft.irfft(spectrum * (pitches / (pitches + LOWEST)) ** 2, len(t))


def sound(seconds, *layers):
    fade = np.cos(np.linspace(0, np.pi / 2, round(0.02 * RATE))) ** 2

    def play():
        samples = layered(seconds, layers)
        samples[-len(fade) :] *= fade
        return samples

    return play


def loop(seconds, *layers):
    """A sound whose end flows into its beginning: what still rings then goes on there. What never dies away has to
    come round in that time."""

    def play():
        samples = layered(2 * seconds, layers).reshape(2, -1).sum(axis=0)
        crossing = np.argmax(np.diff(np.signbit(samples))) + 1
        return np.roll(samples, -crossing)  # from silence, or it begins with a click

    return play


def at(times, make):
    """One layer of many: make(number, time) gives each."""
    layers = [make(i, time) for i, time in enumerate(times)]
    return lambda t: sum(layer(t) for layer in layers)


def beats(count, step, start=0.0):
    return [start + i * step for i in range(count)]


def strewn(count, seconds, seed=1):
    """Moments as chance has them."""
    return sorted(np.random.default_rng(seed).uniform(0, seconds, count))


def tone(start, end=None, glide=0.06, decay=0.08, level=1.0, at=0.0, attack=0.004):
    """A sine that glides from one pitch to another and dies away."""
    end = end or start

    def layer(t):
        since = np.maximum(t - at, 0)
        phase = end * since + (start - end) * glide * (1 - np.exp(-since / glide))
        return level * np.minimum(since / attack, 1) * np.exp(-since / decay) * np.sin(2 * np.pi * phase)

    return layer


def call(start, end, glide=0.05, decay=0.08, level=1.0, at=0.0, attack=0.02, parts=2, dull=1.5):
    """A tone with parts above it, as throats and horns have them. A duller one has less of them."""
    layers = [tone(n * start, n * end, glide, decay, level / n**dull, at, attack) for n in range(1, parts + 1)]
    return lambda t: sum(layer(t) for layer in layers)


def struck(pitch, ratios, decay, level=1.0, at=0.0):
    """What rings when it is touched: higher parts are softer and die sooner."""
    parts = [tone(pitch * r, decay=decay / r**0.7, level=level / (i + 1) ** 1.2, at=at) for i, r in enumerate(ratios)]
    return lambda t: sum(part(t) for part in parts)


def notes(material, decay, step, *pitches, level=0.8, start=0.0):
    """A little tune, in which each note rings on."""
    return at(beats(len(pitches), step, start), lambda i, time: struck(pitches[i], material, decay, level, time))


@lru_cache(maxsize=4)
def bands(count, seed):
    """White noise, split into bands a third of an octave wide: their pitches, and their samples. It comes round."""
    rng = np.random.default_rng(seed)
    spectrum = np.fft.rfft(rng.uniform(-1, 1, count))
    octaves = np.log2(np.maximum(np.fft.rfftfreq(count, 1 / RATE), 1))
    pitches = 2.0 ** np.arange(5, 13.4, 1 / 3)
    shares = [np.clip(1 - np.abs(octaves - np.log2(pitch)) * 3, 0, 1) ** 0.5 for pitch in pitches]
    return pitches, [np.fft.irfft(spectrum * share, count) for share in shares]


def noise(count, strength, seed=1):
    """Noise that is as strong at each pitch and moment as the function of the pitch tells."""
    return sum(strength(pitch) * band for pitch, band in zip(*bands(count, seed)))


def air(low, high, shape, level=1.0, seed=1):
    """Noise between two pitches, which may change over time; shape gives its strength."""

    def layer(t):
        bottom, top = (pitch(t) if callable(pitch) else pitch for pitch in (low, high))
        heard = noise(len(t), lambda pitch: 1 / (np.hypot(1, bottom / pitch) * (1 + (pitch / top) ** 2)), seed)
        return level * shape(t) * heard

    return layer


def puff(decay, at=0.0, attack=0.006):
    return lambda t: np.clip((t - at) / attack, 0, 1) * np.exp(-np.maximum(t - at, 0) / decay)


def swell(seconds, peak=0.5, at=0.0):
    """Comes and goes, strongest at the given share of its time."""
    return lambda t: np.sin(np.pi * np.clip((t - at) / seconds, 0, 1) ** (np.log(0.5) / np.log(peak))) ** 2


def wave(seconds, low=0.0, high=1.0):
    """Goes up and down for ever."""
    return lambda t: low + (high - low) * np.sin(np.pi * t / seconds) ** 2
