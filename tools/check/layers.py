#!/usr/bin/env python3
"""The simulation knows nothing of windows and pictures: it may include nothing of what draws and shows them.
The views know nothing of the windows, and core/ knows only itself."""
import re
import sys
from pathlib import Path

SIMULATION = 'game defs assets map things npc work practice fight world story lua save online'.split()
DRAWING = 'draw text tiles light figures visual'.split()
SHOWN = (*(f'engine/{folder}/' for folder in DRAWING), 'uikit/', 'view/', 'ui/')
INCLUDE = re.compile(r'^\s*#include "([^"]+)"', re.M)

bad = []
for folder in SIMULATION:
    for path in [*Path(folder).rglob('*.h'), *Path(folder).rglob('*.cpp')]:
        if path.is_relative_to('game/app'):  # the program puts both sides together
            continue
        bad += [f'{path} includes {name}' for name in INCLUDE.findall(path.read_text()) if name.startswith(SHOWN) and '/enums/' not in name]
for path in [*Path('view').rglob('*.h'), *Path('view').rglob('*.cpp')]:
    bad += [f'{path} includes {name}' for name in INCLUDE.findall(path.read_text()) if name.startswith('ui/')]
for path in [*Path('core').rglob('*.h'), *Path('core').rglob('*.cpp')]:
    bad += [f'{path} includes {name}' for name in INCLUDE.findall(path.read_text()) if not name.startswith('core/')]

print('\n'.join(bad) or 'layers: fine')
sys.exit(bool(bad))
