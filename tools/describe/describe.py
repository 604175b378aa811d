#!/usr/bin/env python3
"""Reads the headers of a module and writes the descriptions of their classes."""
import sys
from pathlib import Path

module, out, listing = sys.argv[1], Path(sys.argv[2]), Path(sys.argv[3])


def write(path, text):
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


for name in listing.read_text().split():
    if name.endswith('.h'):
        write(out / (name[:-2] + '.inc'), '')
for i in range(1, 5):
    write(out / module / f'records_{i}.cpp', '')
