#!/usr/bin/env python3
"""Folders have an order, that of CMakeLists.txt: a header includes only headers of its own folder and of those before
it. What a lower folder needs moves down, what needs a higher one moves up, and a class that is only named is declared.

Sources of the simulation may include all of it, but nothing of what draws and shows it; the views know nothing of the
windows. core/, engine/ and uikit/ know only those before them, in their sources too. There are no exceptions."""
import re
import sys
from pathlib import Path

BUILD = Path('CMakeLists.txt').read_text()
BASE = re.search(r'foreach\(module (core .*?)\)', BUILD)[1].split()
GAME = re.search(r'set\(GAME_MODULES (.*?)\)', BUILD)[1].split()
ORDER = BASE + GAME
SHOWING = ['view', 'ui', 'debug']
DRAWING = tuple(f'engine/{folder}/' for folder in 'draw text tiles light figures visual'.split())
INCLUDE = re.compile(r'^\s*#include "([^"]+)"', re.M)


def allowed(path, name):
    own, other = path.parts[0], name.split('/')[0]
    if other not in ORDER:
        return True
    if (path.suffix == '.h' or own in BASE or own == 'view') and ORDER.index(other) > ORDER.index(own):
        return False
    shown = other in ['uikit', *SHOWING] or name.startswith(DRAWING)
    return own in BASE + SHOWING or not shown or '/enums/' in name


bad = []
for folder in ORDER:
    for path in sorted([*Path(folder).rglob('*.h'), *Path(folder).rglob('*.cpp')]):
        if not path.is_relative_to('game/app'):  # the program puts both sides together
            bad += [f'{path} includes {name}' for name in INCLUDE.findall(path.read_text()) if not allowed(path, name)]

print('\n'.join(bad) or 'layers: fine')
sys.exit(bool(bad))
