#!/usr/bin/env python3
"""No file grows past what a reader takes in: 1,500 lines."""
import sys
from pathlib import Path

MOST = 1500
CODE = ('.h', '.cpp', '.py', '.lua', '.cmake', '.sh')

folders = [f for f in Path().iterdir() if f.is_dir() and f.name not in ('.git', 'build', 'data')]
long = [(len(path.read_text().split('\n')), str(path)) for folder in folders for path in folder.rglob('*')
        if path.name.endswith(CODE)]
bad = [f'{name}: {lines} lines' for lines, name in sorted(long, reverse=True) if lines > MOST]
print('\n'.join(bad) or 'sizes: fine')
sys.exit(bool(bad))
