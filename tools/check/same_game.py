#!/usr/bin/env python3
"""Two programs play the same game: same_game.py [--programs ONE OTHER] [PLAYED_TEST ...]

Builds the presets "work" and "release", plays the tests (without names: all that need no window) with both programs,
and compares the hashes of the games that they leave.
"""
import argparse
import os
import re
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
PRESETS = ('work', 'release')


def built(preset):
    subprocess.run(['cmake', '--preset', preset], cwd=ROOT, check=True, stdout=subprocess.DEVNULL)
    subprocess.run(['cmake', '--build', '--preset', preset, '--target', 'tolvaran'], cwd=ROOT, check=True)
    return ROOT / 'build' / preset / 'tolvaran'


def last_hash(program, test):
    """None if the test fails."""
    with tempfile.NamedTemporaryFile('w', suffix='.lua') as script:
        script.write(f'math.randomseed(1)\ndofile([[{test}]])\n'
                     'print("last hash " .. (CS.Tolvaran.World.Instance and game.hash() or "none"))\n')
        script.flush()
        run = subprocess.run([program, '--headless', script.name], cwd=ROOT, capture_output=True, text=True, errors='replace')
    found = re.search(r'^last hash (\S+)', run.stdout, re.M)
    return found and found[1]


parser = argparse.ArgumentParser(usage=__doc__)
parser.add_argument('--programs', nargs=2, type=Path)
parser.add_argument('tests', nargs='*', type=Path)
options = parser.parse_args()
programs = [program.resolve() for program in options.programs or map(built, PRESETS)]
tests = [test.resolve() for test in options.tests] or sorted((ROOT / 'tests/play').glob('*.lua'))

with ThreadPoolExecutor(len(os.sched_getaffinity(0))) as pool:
    hashes = list(pool.map(lambda test: [last_hash(program, test) for program in programs], tests))
bad = [f'{test.name}: {"it fails" if None in pair else "the games differ"}'
       for test, pair in zip(tests, hashes) if None in pair or pair[0] != pair[1]]
print('\n'.join(bad) or f'{len(tests)} games are the same')
sys.exit(bool(bad))
