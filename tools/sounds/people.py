"""What people and puppets say without words."""

from .throat import Person, Syllable, voice

PEOPLE = {
    "man": Person(135, 1),
    "woman": Person(225, 0.87),
    "teen-boy": Person(170, 0.92),
    "teen-girl": Person(250, 0.83),
    "boy": Person(285, 0.76),
    "girl": Person(310, 0.72),
    "baby": Person(410, 0.58),
}


def laugh(count=6, highest=1.75):
    """Four or five times "ha" in a second. Each is lower, softer and later than the one before."""
    syllables, at = [], 0
    for i in range(count):
        pitch = highest - 0.13 * i
        syllables.append(Syllable(at, 0.19, "h", (pitch, pitch * 0.88), 0.84**i, 0.5, even=True))
        at += 0.2 + 0.012 * i
    return syllables


FEELINGS = {
    "laugh": laugh(),
    "smile": [  # "heh-heh": in a small throat, "hee" is a mere whistle
        Syllable(0, 0.2, "e", (1.35, 1.5), breath=0.25),
        Syllable(0.22, 0.34, "ea", (1.6, 1.7, 1.35), breath=0.25),
    ],
    "normal": [Syllable(0, 0.34, "ei", (1.2, 1.3, 1), breath=0.25)],  # "hey"
    "wonder": [Syllable(0, 0.75, "uaou", (1, 1.7, 1.5, 1.05))],  # "wow"
    "angry": [  # "uh, ohh"
        Syllable(0, 0.16, "o", (1.1, 0.95), 0.8, rough=0.5),
        Syllable(0.2, 0.45, "aom", (1.15, 1, 0.75), rough=0.6),
    ],
    "cry": [  # "wah, wah", and a sniff
        Syllable(0, 0.5, "uae", (1.2, 1.7, 1.6, 1.3)),
        Syllable(0.55, 0.45, "uae", (1.15, 1.55, 1.45, 1.1), 0.8),
        Syllable(1.05, 0.16, "e", (1.3, 1.5), 0.12, 0.5),
    ],
}

PUPPET = Person(330, 0.7)

SOUNDS = {f"{who}-{feeling}": voice(PEOPLE[who], *FEELINGS[feeling]) for who in PEOPLE for feeling in FEELINGS} | {
    "puppet-yes": voice(
        PUPPET, Syllable(0, 0.2, "m", (1.1, 1.2)), Syllable(0.22, 0.32, "ea", (1.3, 1.6, 1.5), breath=0.3)
    ),
    "puppet-no": voice(PUPPET, Syllable(0, 0.22, "ao", (1.4, 1.2)), Syllable(0.26, 0.36, "aom", (1.2, 1, 0.85))),
    "puppet-laugh": voice(PUPPET, *laugh(7, 1.9)),
    "fairy-giggle": voice(Person(620, 0.5), *laugh(4, 1.5)),
}
