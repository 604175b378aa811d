#!/usr/bin/env python3
"""No file grows past what a reader takes in: 1,500 lines, unless it is nothing but data."""
import subprocess
import sys
from pathlib import Path

MOST = 1500
DATA = {'game/names.h'}
CODE = ('.h', '.cpp', '.py', '.lua', '.cmake', '.sh')

names = subprocess.run(['git', 'ls-files'], capture_output=True, text=True).stdout.split('\n')
long = [(len(path.read_text().split('\n')), name) for name in names
        if name.endswith(CODE) and not name.startswith('data/') and name not in DATA and (path := Path(name)).exists()]
bad = [f'{name}: {lines} lines' for lines, name in sorted(long, reverse=True) if lines > MOST]
print('\n'.join(bad) or 'sizes: fine')
sys.exit(bool(bad))
