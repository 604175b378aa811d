#!/usr/bin/env python3
"""Runs a compiler's command. If a gathered source doesn't compile as one, its members are compiled one by one, so
that nobody who writes a source has to know with which others it stands.

    compile.py ROOT COMPILER ... -MF DEPENDENCIES -o OBJECT -c SOURCE
"""
import re
import subprocess
import sys
from pathlib import Path

root, *command = sys.argv[1:]
source, output, dependencies = (command[command.index(option) + 1] for option in ('-c', '-o', '-MF'))
if 'gathered' not in Path(source).parts:
    sys.exit(subprocess.call(command))
whole = subprocess.run([*command, '-Wfatal-errors'], stderr=subprocess.PIPE, text=True)
if whole.returncode == 0:
    sys.exit()

print('Compiling one by one:', *(line for line in whole.stderr.splitlines() if 'error' in line))
objects = []
for number, member in enumerate(re.findall(r'"(.*)"', Path(source).read_text())):
    objects.append(f'{output}.{number}.o')
    own = {source: str(Path(root, member)), output: objects[-1], dependencies: objects[-1] + '.d'}
    if subprocess.call([own.get(word, word) for word in command]):
        sys.exit(1)
Path(dependencies).write_text(''.join(Path(one + '.d').read_text().replace(one, output, 1) for one in objects))
sys.exit(subprocess.call(['ld', '-r', '-o', output, *objects]))
