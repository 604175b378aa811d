#!/usr/bin/env python3
"""Runs the checks of .clang-tidy: tidy.py BUILD_FOLDER SOURCE_FOLDER ...

The sources that were changed last are checked, as git tells: a fresh clone has no time stamps. With TOLVARAN_LONG=1 all.
"""
import json
import os
import re
import shlex
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

SHORT_FORM = 16  # files
TOGETHER = 16  # most of the time goes into the headers, which files of one batch share
FINDING = re.compile(r'^(\S+?):\d+:\d+: (?:warning|error): .*\[(?!clang-diagnostic)[a-z]+-[\w,-]+\]$', re.M)
ROOT = Path.cwd()


def search_paths(build):
    command = next(e['command'] for e in json.loads((build / 'compile_commands.json').read_text())
                   if '/game.dir/' in e['command'])
    words = shlex.split(command)
    system = [word for before, word in zip(words, words[1:]) if before == '-isystem']
    return [f'-I{ROOT}', f'-isystem{build}/generated', *(f'-isystem{path}' for path in system)]


def findings(files, flags):
    with tempfile.NamedTemporaryFile('w', suffix='.cpp') as batch:
        batch.write(''.join(f'#include "{name}"\n' for name in ['game/prelude.h', *files]))
        batch.flush()
        run = subprocess.run(['clang-tidy-19', '--quiet', '--config-file=.clang-tidy', batch.name, '--', *flags],
                             capture_output=True, text=True)
    if run.returncode < 0:
        return {f'{files[0]}: clang-tidy crashed'}
    return {found[0].replace(f'{ROOT}/', '') for found in FINDING.finditer(run.stdout) if '/generated/' not in found[1]}


def check(files, flags):
    """Names of one file may clash with those of another: what a batch finds is confirmed file by file."""
    found = findings(files, flags)
    if not found or len(files) == 1:
        return found
    named = {line.split(':')[0] for line in found}
    suspects = named if named <= set(files) else files
    return set().union(*(findings([name], flags) for name in suspects))


def last_changed(files):
    asked = [['git', 'diff', '--name-only', 'HEAD'], ['git', 'log', '-100', '--name-only', '--format=']]
    changed = [name for words in asked for name in subprocess.run(words, capture_output=True, text=True).stdout.split()]
    return [name for name in dict.fromkeys(changed) if name in files][:SHORT_FORM]


def main(build, *folders):
    flags = ['-std=c++20', '-w', '-ferror-limit=0', *search_paths(Path(build))]
    files = sorted(str(path) for folder in folders for path in Path(folder).rglob('*.cpp'))
    if not os.environ.get('TOLVARAN_LONG'):
        files = last_changed(set(files))
    batches = [files[i:i + TOGETHER] for i in range(0, len(files), TOGETHER)]
    with ThreadPoolExecutor(len(os.sched_getaffinity(0))) as pool:
        found = set().union(*pool.map(lambda batch: check(batch, flags), batches))
    print('\n'.join(sorted(found)) or f'tidy: {len(files)} files are fine')
    return bool(found)


sys.exit(main(*sys.argv[1:]))
