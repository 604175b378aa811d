#!/usr/bin/env python3
"""Runs a compiler's command. A member of a gathered source that doesn't compile there is compiled by itself, so that
nobody who writes a source has to know with which others it stands.

    compile.py COMPILER ... -MF DEPENDENCIES -o OBJECT -c SOURCE
"""
import os
import re
import subprocess
import sys
from pathlib import Path

command = sys.argv[1:]
source, output, dependencies = (command[command.index(option) + 1] for option in ('-c', '-o', '-MF'))
if 'gathered' not in Path(source).parts:
    sys.exit(subprocess.call(command))

command.insert(command.index('-o'), '-Wfatal-errors')
objects = []
waiting = [[f'{line}\n' for line in group.splitlines()] for group in Path(source).read_text().split('\n\n')]
while waiting:
    members = waiting.pop()
    part = f'{output}.{len(objects)}'
    Path(part + '.cpp').write_text(''.join(members))
    own = {source: part + '.cpp', output: part + '.o', dependencies: part + '.d'}
    done = subprocess.run([own.get(word, word) for word in command], stderr=subprocess.PIPE, text=True)
    sources = [member for member in members if '.h"' not in member]
    if done.returncode == 0:
        objects.append(part)
        continue
    if len(members) == 1:
        sys.exit(done.stderr)
    message = re.sub('\x1b\\[[0-9;]*[mK]', '', done.stderr)
    blamed = re.search(re.escape(Path(part).name) + r'\.cpp:(\d+)', message)
    alone = members[int(blamed[1]) - 1] if blamed else ''
    if alone in sources:
        print('Compiled by itself:', alone, *re.findall('.*error: .*', message))
        members.remove(alone)
        waiting += [[alone], members]
    else:
        waiting += filter(None, (sources[:len(sources) // 2], sources[len(sources) // 2:]))

needed = ''.join(Path(part + '.d').read_text() for part in objects)
Path(dependencies).write_text(re.sub(re.escape(output) + r'\.\d+\.cpp', source, needed))
if len(objects) == 1:
    sys.exit(os.replace(objects[0] + '.o', output))
sys.exit(subprocess.call(['ld', '-r', '-o', output, *(part + '.o' for part in objects)]))
