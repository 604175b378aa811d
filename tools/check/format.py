#!/usr/bin/env python3
"""All sources are laid out as clang-format does it: format.py FOLDER ...; with --mend they are rewritten."""
import os
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

options = ['-i'] if '--mend' in sys.argv else ['--dry-run', '--ferror-limit=1']
files = sorted(str(path) for folder in sys.argv[1:] for end in ('h', 'cpp') for path in Path(folder).rglob(f'*.{end}'))


def untidy(batch):
    run = subprocess.run(['clang-format', *options, *batch], capture_output=True, text=True, check=True)
    return re.findall(r'^(\S+?:\d+):\d+: warning', run.stderr, re.M)


with ThreadPoolExecutor(len(os.sched_getaffinity(0))) as pool:
    found = [place for places in pool.map(untidy, (files[i:i + 50] for i in range(0, len(files), 50))) for place in places]
print('\n'.join(f'{place}: needs clang-format -i' for place in found) or f'format: {len(files)} files are fine')
sys.exit(bool(found))
