#!/usr/bin/env python3
"""Parts of windows tell what they are: the contract of the UI package names those that have only a number, and code and
layouts use these names. Scripts keep the numbers."""
import json
import re
import sys
from pathlib import Path

CONTRACT = 'data/ui/components.json'
COMPONENTS = {c['name']: c for c in json.loads(Path(CONTRACT).read_text(encoding='utf-8'))['components']}
bad = []

for name, component in COMPONENTS.items():
    named = [said.partition(':')[0] for said in component.get('parts', {}).values()]
    others = [x['name'] if isinstance(x, dict) else x for part in ('controllers', 'transitions')
              for x in component.get(part, []) if x]
    others += {word for child in component.get('children', []) if child for word in (child[0], *child[2:])}
    bad += [f'{CONTRACT}: {name} has two parts called {part}' for part in named if named.count(part) > 1 or part in others]

for folder in 'game', 'view', 'ui', 'debug':
    for path in sorted([*Path(folder).rglob('*.h'), *Path(folder).rglob('*.cpp')]):
        for number, line in enumerate(path.read_text(encoding='utf-8').splitlines(), 1):
            bad += [f'{path}:{number}: {part} has a name in the contract, or gets one there: "parts":{{"{part[2:]}":"..."}}'
                    for part in re.findall(r'\bm_n\d\w*', line)]

for path in sorted(Path('data/ui').glob('*.ui')):
    block = ''
    for number, line in enumerate(path.read_text(encoding='utf-8').splitlines(), 1):
        if re.match(r'\w', line):
            block = line.split()[0]
        elif (part := re.match(r'\s+(?:\w+:)?(n\d\w*)', line)) and block in COMPONENTS:
            bad.append(f'{path}:{number}: {part[1]} has a name in the contract, or gets one there')

print('\n'.join(bad) or 'parts: all have names')
sys.exit(bool(bad))
