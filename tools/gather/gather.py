#!/usr/bin/env python3
"""Gathers sources into a few large ones, which compile in a quarter of the time: they share their templates.

    gather.py LIST FOLDER COUNT    writes FOLDER/1.cpp to FOLDER/COUNT.cpp for the sources named in the file LIST

Sources that use one private name for different things never stand together.
"""
import os
import re
import sys
from pathlib import Path

COMMENT_OR_TEXT = re.compile(r'//.*|R"\((?s:.*?)\)"|\'(?:\\.|[^\'\\])\'|"(?:\\.|[^"\\\n])*"')
# clang-format begins all that a namespace declares in the first column.
DECLARATION = re.compile(r'^(?!namespace\b|template\b)[A-Za-z].*', re.M)
TYPE = re.compile(r'(?:struct|class|enum class|enum|using(?! namespace)) (\w+)(?![\w;]|::)')
NAME = re.compile(r'(?:\s|[*&])(\w+)\s*(?:[(\[;={]|$)')
OF_A_CLASS = re.compile(r'[^(=]*::~?\w+\s*[(\[;={]|[^(=]*operator')
OPENS_NAMESPACE = re.compile(r'^using namespace (?!std::|Tolvaran;)', re.M)
PRIVATE = re.compile(r'^namespace \{(?s:.*?)^\} *$|^(?:static|using) .*', re.M)
PLAIN_ENUM = re.compile(r'^enum (?!class)[^{;]*\{([^}]*)\}', re.M)


def code_of(path):
    return COMMENT_OR_TEXT.sub('', Path(path).read_text())


def names_of(code):
    names = {name for body in PLAIN_ENUM.findall(code) for name in re.findall(r'(?:^|,)\s*(\w+)', body)}
    for line in DECLARATION.findall(code):
        if named := TYPE.match(line):
            names.add(named[1])
        elif not OF_A_CLASS.match(line):
            names.update(NAME.findall(re.split(r'(?<=[({])', line)[0]))
    return names


def gather(sources, count):
    folders = {'core'} | {Path(source).parts[0] for source in sources if not Path(source).is_absolute()}
    public = {name for folder in folders for header in Path(folder).rglob('*.h') for name in names_of(code_of(header))}
    batches = [([], set()) for _ in range(count)]
    last = set()  # they would hide public names from the sources after them
    for index, source in enumerate(sources):
        code = code_of(source)
        names = names_of(code)
        if names_of('\n'.join(PRIVATE.findall(code))) & public or OPENS_NAMESPACE.search(code):
            last.add(source)
            names.add('the last place')
        home = index * count // len(sources)  # neighbours use the same templates
        nearest = sorted(range(count), key=lambda other: abs(other - home))
        members, taken = batches[next((i for i in nearest if not batches[i][1] & names), home)]
        members.append(source)
        taken.update(names)
    return [sorted(members, key=last.__contains__) for members, _ in batches]


def main(listing, folder, count):
    Path(folder).mkdir(parents=True, exist_ok=True)
    for number, members in enumerate(gather(Path(listing).read_text().splitlines(), int(count)), 1):
        file = Path(folder, f'{number}.cpp')
        text = ''.join(f'#include "{os.path.relpath(member)}"\n' for member in members)
        if not file.exists() or file.read_text() != text:
            file.write_text(text)


if __name__ == '__main__':
    main(*sys.argv[1:])
