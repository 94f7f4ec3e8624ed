"""How loud a sound is to people, in LUFS, as EBU R 128 reckons it."""

import numpy as np

from .waves import RATE

BLOCK = 0.4  # seconds, a quarter of which is new in each

# The two filters that stand for a head and its ears, at 48 kHz
HEAD = (1.53512485958697, -2.69169618940638, 1.19839281085285), (1, -1.69065929318241, 0.73248077421585)
EARS = (1, -2, 1), (1, -1.99004745483398, 0.99007225036621)


def as_heard(samples):
    turn = np.exp(-2j * np.pi * np.fft.rfftfreq(len(samples), 1 / RATE) / 48000)
    response = np.prod([np.polyval(up[::-1], turn) / np.polyval(down[::-1], turn) for up, down in (HEAD, EARS)], axis=0)
    return np.fft.irfft(np.fft.rfft(samples) * response, len(samples))


def loudness(samples):
    block = round(BLOCK * RATE)
    heard = as_heard(np.pad(samples, (0, max(0, block - len(samples)))))
    powers = np.array([np.mean(heard[i : i + block] ** 2) for i in range(0, len(heard) - block + 1, block // 4)])
    powers = powers[powers > 10 ** ((-70 + 0.691) / 10)]
    powers = powers[powers > np.mean(powers) / 10]  # pauses don't count
    return -0.691 + 10 * np.log10(np.mean(powers))
