#!/usr/bin/env python3
"""Prints what the description of a class with 15 fields and 10 methods costs to compile.

describe_cost.py BUILD_FOLDER [CLASSES]: compiles copies of the measured class with and without their description.
"""
import json
import os
import re
import resource
import shlex
import subprocess
import sys
import tempfile
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent


def compile_command(build):
    """That of a class of the game, with its precompiled header but without the cache."""
    for entry in json.loads((build / 'compile_commands.json').read_text()):
        if '/gathered/game/' in entry['file']:
            words = shlex.split(entry['command'])
            compiler = next(i for i, word in enumerate(words) if re.search(r'\+\+(-\d+)?$', word))
            return words[compiler:words.index('-o')], entry['directory']
    sys.exit('build tolvaran first')


def cpu_of(command, folder):
    before = resource.getrusage(resource.RUSAGE_CHILDREN)
    subprocess.run(command, cwd=folder, check=True)
    after = resource.getrusage(resource.RUSAGE_CHILDREN)
    return after.ru_utime + after.ru_stime - before.ru_utime - before.ru_stime


def main(build, count=12):
    command, folder = compile_command(Path(build))
    beast = (ROOT / 'bench/core/beast.h').read_text()
    beast = beast[beast.index('namespace'):beast.index('class Wolf')] + '}  // namespace Tolvaran\n'
    # As in a real class, the methods are compiled whether a description calls them or not.
    beast, methods = re.subn(r'^  (?=\S+ \w+\(.*\{)', '  [[gnu::used]] ', beast, flags=re.M)
    assert methods == 10
    with tempfile.TemporaryDirectory() as place:
        os.chdir(place)
        names = [f'Beast{i}' for i in range(int(count))]
        for name in names:
            Path(f'{name}.h').write_text(beast.replace('Beast', name))
            Path(f'{name}.cpp').write_text(f'#include "{name}.h"\n#include "{name}.inc"\n')
            plain = beast.replace('Beast', name).replace(f'GAME_CLASS({name})', '')
            Path(f'{name}_plain.cpp').write_text(f'{plain}Tolvaran::Object* make() {{ return new Tolvaran::{name}; }}\n')
        Path('list').write_text('\n'.join(f'{n}.h {n}.cpp' for n in names))
        subprocess.run([sys.executable, ROOT / 'tools/describe/describe.py', 'cost', place, 'list'], check=True)
        costs = {}
        for kind in ('_plain', ''):
            costs[kind] = min(cpu_of(command + ['-I', place, '-o', '/dev/null', '-c', f'{place}/{n}{kind}.cpp'], folder)
                              for n in names)
    print(f'CPU seconds for a class: {costs[""]:.3f}, without its description: {costs["_plain"]:.3f}, '
          f'difference: {costs[""] - costs["_plain"]:.3f}')


main(*sys.argv[1:])
