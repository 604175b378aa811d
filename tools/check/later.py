#!/usr/bin/env python3
"""Lists the operations that are declared but not built yet, by folder (--all: each one)."""
import re
import sys
from collections import Counter
from pathlib import Path

MARK = re.compile(r'LATER\("([^"]*)"')
folders = 'game defs assets map things npc work practice fight world story lua save online view ui debug engine uikit core'

count = Counter()
for folder in folders.split():
    for path in sorted([*Path(folder).rglob('*.h'), *Path(folder).rglob('*.cpp')]):
        for number, line in enumerate(path.read_text().split('\n'), 1):
            for what in MARK.findall(line) if '#define' not in line else ():
                count[folder] += 1
                if '--all' in sys.argv:
                    print(f'{path}:{number}: {what}')
print('  '.join(f'{folder} {n}' for folder, n in count.items()), f'  in all {count.total()}')
