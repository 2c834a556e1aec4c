#!/usr/bin/env python3
"""Makes the program's effects in sounds/ and the practice server's in server/content/effects/.

Everything is struck, plucked or rolled on a wooden toy: bars that ring at a few pitches and die away. Change a line of
EFFECTS, run this, listen. Needs the program "lame".
"""
import array
import math
import pathlib
import random
import subprocess
import sys
import tempfile
import wave

RATE = 44100
ROOT = pathlib.Path(__file__).resolve().parent.parent

# How an instrument rings: the pitch of each part to the lowest, its loudness, and the seconds until it is faint.
MARIMBA = [(1, 1, 0.26), (3.98, 0.22, 0.07), (9.9, 0.07, 0.025)]
KALIMBA = [(1, 1, 0.34), (2.01, 0.18, 0.16), (5.6, 0.09, 0.04)]
BLOCK = [(1, 1, 0.045), (1.62, 0.5, 0.03), (2.9, 0.3, 0.016), (4.6, 0.12, 0.008)]
CHEST = [(1, 1, 0.075), (1.5, 0.45, 0.05), (2.4, 0.2, 0.025)]

STEPS = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}


def hertz(note):
    return 440 * 2 ** ((STEPS[note[0]] + 12 * int(note[1]) - 57) / 12) if isinstance(note, str) else note


class Sound:
    def __init__(self, seconds):
        self.values = [0.0] * int(seconds * RATE)

    def strike(self, at, note, loud=1.0, on=MARIMBA, falls=0.0):
        """falls: the part of its pitch that a note loses while it rings."""
        start = int(at * RATE)
        for ratio, gain, fade in on:
            pitch = hertz(note) * ratio
            if pitch > RATE / 3:
                continue
            fade *= min(1.6, (440 / hertz(note)) ** 0.35)
            phase = 0.0
            for i in range(min(int(7 * fade * RATE), len(self.values) - start)):
                time = i / RATE
                phase += 2 * math.pi * pitch * (1 - falls * min(1, time / 0.12)) / RATE
                soft = min(1, time / 0.0015)  # the mallet has felt on it
                self.values[start + i] += loud * gain * soft * math.exp(-time / fade) * math.sin(phase)
        return self

    def run(self, notes, step, loud=1.0, on=MARIMBA, at=0.0):
        """Notes one after the other: "C5+E5" together, "-" is a rest."""
        for i, note in enumerate(notes.replace("-", "").split(" ")):
            for each in filter(None, note.split("+")):
                self.strike(at + i * step, each, loud / (1 + 0.5 * note.count("+")), on)
        return self

    def brush(self, at, seconds, low, high, loud=0.3):
        """Air or felt: noise around a pitch that moves from low to high."""
        noise = random.Random(len(self.values))
        start, count = int(at * RATE), int(seconds * RATE)
        slow = fast = 0.0
        for i in range(min(count, len(self.values) - start)):
            part = i / count
            turn = 2 * math.sin(math.pi * low * (high / low) ** part / RATE)
            slow += turn * fast
            fast += turn * (noise.uniform(-1, 1) - slow - 0.7 * fast)
            self.values[start + i] += loud * fast * math.sin(math.pi * part) ** 2
        return self

    def finish(self, peak):
        """A small room, a soft end and the wanted loudness."""
        dry = self.values[:]
        for delay, gain in ((0.019, 0.16), (0.031, 0.11), (0.047, 0.07)):
            for i in range(int(delay * RATE), len(dry)):
                self.values[i] += gain * dry[i - int(delay * RATE)]
        fade = min(len(self.values) * 2 // 5, int(0.3 * RATE))
        for i in range(fade):
            self.values[-1 - i] *= math.sin(math.pi / 2 * i / fade) ** 2
        most = max(map(abs, dry))
        return array.array("h", (int(32767 * peak * value / most) for value in self.values))


def one(seconds, note, on, loud=1.0, falls=0.0):
    return Sound(seconds).strike(0, note, loud, on, falls)


# name: (loudness, the sound)
EFFECTS = {
    "dropHit": (0.55, lambda: one(0.3, "G5", BLOCK).strike(0.0, "C4", 0.8, CHEST).strike(0.05, "G5", 0.25)),
    "dropMiss": (0.4, lambda: one(0.3, "D4", CHEST, falls=0.25)),
    "celebrateTask": (0.55, lambda: Sound(1.7).run("C5 E5 G5 C6 G5 C5+E5+G5+C6", 0.13)),
    "hint": (0.45, lambda: Sound(0.9).run("G5 C6", 0.16, on=KALIMBA)),
    "objectPlaced": (0.5, lambda: one(0.25, "C5", BLOCK).strike(0, "C4", 0.5, CHEST)),
    "pickUp": (0.35, lambda: one(0.25, "E5", BLOCK).strike(0.035, "A5", 0.7, BLOCK)),
    "noticeSound": (0.45, lambda: Sound(0.9).run("E5 G5", 0.18, on=KALIMBA)),
    "errorFx": (0.4, lambda: Sound(0.8).run("E4 D4", 0.2, on=KALIMBA)),
    "fractionTick": (0.45, lambda: one(0.2, "A5", BLOCK)),
    "GMalert": (0.45, lambda: Sound(1.0).run("C5 E5 A5", 0.14, on=KALIMBA)),
    "taskGroupDone": (0.55, lambda: Sound(1.9).run("G4 C5 E5 G5 E5 G5 C5+E5+G5+C6", 0.15)),
    "openBadges": (0.45, lambda: Sound(1.0).run("C5 D5 E5 G5 A5 C6", 0.07)),
    "newBadge": (0.55, lambda: Sound(1.6).run("E5 G5 C6 E6 C5+G5+C6+E6", 0.11)),
    "pageBadges": (0.35, lambda: Sound(0.4).brush(0, 0.28, 1200, 3500).strike(0.24, "C5", 0.3, BLOCK)),
    "masteryCameraTurns": (0.3, lambda: Sound(1.1).brush(0, 1.0, 300, 1100)),
    "masteryCubeFalls": (0.45, lambda: Sound(0.7).run("G4 E4 C4", 0.09, 0.6, BLOCK).strike(0.28, "C3", 1, CHEST)),
    "masteryCubeRises": (0.4, lambda: Sound(0.8).run("C4 E4 G4 C5", 0.08)),
    "masteryCubeTurns": (0.35, lambda: Sound(0.45).run("E4 G4 E4 C5", 0.07, 1, BLOCK)),
    "masteryFactBad": (0.4, lambda: Sound(0.8).run("F4 D4", 0.17, on=KALIMBA)),
    "masteryFactGood": (0.5, lambda: Sound(0.8).run("G5 C6", 0.1)),
    "masteryFactSectionGood": (0.5, lambda: Sound(1.2).run("C5 G5 E5 C5+G5+C6", 0.12)),
    "masteryRoundEndsNotComplete": (0.45, lambda: Sound(1.8).run("G4 E4 F4 D4 C4+G4", 0.2, on=KALIMBA)),
    "barsChecking": (0.4, lambda: Sound(0.7).run("C5 C5 D5 D5 E5 E5", 0.075, 1, BLOCK)),
    "barTransform": (0.4, lambda: Sound(0.6).brush(0, 0.3, 500, 1600, 0.2).run("C5 G5", 0.09, 1, MARIMBA, 0.12)),
    "barsThump": (0.55, lambda: one(0.4, "G2", CHEST, falls=0.2).strike(0, "C4", 0.3, BLOCK)),
    "barsGood": (0.5, lambda: Sound(1.2).run("E5 C5+E5+G5", 0.12)),
    "barsMatch": (0.5, lambda: Sound(0.8).run("C5+G5 C5+G5", 0.14)),
}
# Counting climbs a scale.
for group, first, notes, seconds, instrument in (
    ("bar", 0, "C4 D4 E4 F4 G4 A4 B4 C5", 0.55, MARIMBA),
    ("dot", 1, "C5 D5 E5 F5 G5 A5 B5 C6 D6 E6", 0.35, MARIMBA),
    ("line", 1, "C5 D5 E5 F5 G5 A5 B5", 0.4, KALIMBA),
):
    for number, pitch in enumerate(notes.split(), first):
        EFFECTS[f"{group}{number}"] = (0.45, lambda now=(seconds, pitch, instrument): one(*now))

SERVED = {
    "gameBoardIntro": (0.5, lambda: Sound(2.6).run("C5 E5 G5 E5 F5 A5 G5 E5 D5 C5+E5+G5", 0.17)),
    "gbTick": (0.35, lambda: one(0.34, "C5", BLOCK)),
    "endTask": (0.45, lambda: Sound(1.0).run("G5 E5 C5", 0.14)),
    "taskBegin": (0.4, lambda: Sound(0.8).run("C5 G5", 0.13)),
    "taskEnd": (0.4, lambda: Sound(0.8).run("G5 C5", 0.13)),
    # Played over and over, very softly, while a mastery round runs.
    "MasteryLoop1": (0.5, lambda: Sound(9.6)
                     .run("C5 - E5 G5 - E5 - C5 D5 - F5 A5 - F5 - D5 E5 - G5 C6 - G5 - E5 D5 - G5 B5 - G5 - - C5", 0.29)
                     .run("C3 G3 D3 A3 C3 G3 G3 C3", 1.16, on=KALIMBA)),
    "MasteryLoop2": (0.5, lambda: Sound(9.6)
                     .run("A4 C5 E5 - C5 E5 - A4 G4 C5 E5 - C5 E5 - G4 F4 A4 C5 - A4 C5 - F4 G4 B4 D5 - B4 D5 -", 0.29)
                     .run("A3 E3 C3 G3 F3 C3 G3 A3", 1.16, on=KALIMBA)),
}


def save(folder, name, samples, kilobits):
    folder.mkdir(parents=True, exist_ok=True)
    with tempfile.NamedTemporaryFile(suffix=".wav") as file:
        with wave.open(file, "wb") as output:
            output.setnchannels(1)
            output.setsampwidth(2)
            output.setframerate(RATE)
            output.writeframes(samples.tobytes())
        file.flush()
        encode = ["lame", "--silent", "-m", "m", "-b", str(kilobits)]
        subprocess.run([*encode, file.name, folder / f"{name}.mp3"], check=True)


def main():
    wanted = sys.argv[1:]
    for folder, effects, kilobits in (("sounds", EFFECTS, 64), ("server/content/effects", SERVED, 32)):
        for name, (loud, make) in effects.items():
            if not wanted or name in wanted:
                save(ROOT / folder, name, make().finish(loud), kilobits)


main()
