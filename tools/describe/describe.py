#!/usr/bin/env python3
"""Reads the headers of a module and writes the descriptions of their classes.

describe.py MODULE OUT LISTING: LISTING names the module's headers and sources, one a line.
Writes OUT/x.inc for every x.h, and OUT/MODULE/records_N.cpp for what has no x.cpp to include it.
"""
import pickle
import sys
import zlib
from pathlib import Path

from emit import describe
from reader import Problem, read

BATCHES = 4


def write(path, text):
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text(encoding='utf-8') != text:
        path.write_text(text, encoding='utf-8')


def load_cache(path, version):
    try:
        cache = pickle.loads(path.read_bytes())
        return cache['headers'] if cache['version'] == version else {}
    except (OSError, ValueError, KeyError, pickle.UnpicklingError, EOFError):
        return {}


def main(module, out, listing):
    names = Path(listing).read_text().split()
    out = Path(out)
    sources = {n for n in names if n.endswith('.cpp')}
    headers = [n for n in names if n.endswith('.h')]
    version = [p.stat().st_mtime_ns for p in sorted(Path(__file__).parent.glob('*.py'))]
    cache_path = out / f'{module}.cache'
    old = load_cache(cache_path, version)
    new, problems, batches = {}, [], [[] for _ in range(BATCHES)]
    for name in headers:
        stamp = Path(name).stat().st_mtime_ns
        if old.get(name, (0,))[0] == stamp:
            new[name] = old[name]
        else:
            try:
                new[name] = (stamp, *describe(read(name)))
            except Problem as problem:
                problems.append(str(problem))
                continue
        _, text, has_class = new[name]
        own = has_class and name[:-2] + '.cpp' in sources
        write(out / (name[:-2] + '.inc'), text if own else '')
        if text and not own:
            batches[zlib.crc32(name.encode()) % BATCHES].append((name, text))
    for i, batch in enumerate(batches, 1):
        includes = ''.join(f'#include "{name}"\n' for name, _ in batch)
        write(out / module / f'records_{i}.cpp', includes + ''.join(text for _, text in batch))
    cache_path.write_bytes(pickle.dumps({'version': version, 'headers': new}))
    if problems:
        sys.exit('\n'.join(problems))


main(*sys.argv[1:])
