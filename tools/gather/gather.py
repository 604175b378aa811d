#!/usr/bin/env python3
"""Gathers sources into a few large ones, which compile in a quarter of the time: they share their templates.

    gather.py LIST FOLDER COUNT    writes FOLDER/1.cpp to FOLDER/COUNT.cpp for the sources named in the file LIST

Sources that use one private name for different things never stand together. Where that leaves no room, a blank line
parts a file into groups that compile.py compiles one after another.
"""
import os
import re
import sys
from pathlib import Path

COMMENT_OR_TEXT = re.compile(r'//.*|R"\((?s:.*?)\)"|\'(?:\\.|[^\'\\])\'|"(?:\\.|[^"\\\n])*"')
# clang-format begins all that a namespace declares in the first column.
DECLARATION = re.compile(r'^(?!namespace\b|template\b|using namespace\b)[A-Za-z].*', re.M)
TYPE = re.compile(r'(?:struct|class|enum class|enum|using(?! namespace)) (\w+)(?![\w;]|::)')
ALIAS = re.compile(r'^using (\w+) = (.*);', re.M)
NAME = re.compile(r'(?:\s|[*&])([A-Za-z_]\w*)\s*(?:[(\[;={]|$)')
OF_A_CLASS = re.compile(r'[^(=]*::~?\w+\s*[(\[;={]|[^(=]*operator')
OPENS_NAMESPACE = re.compile(r'^using namespace (?!std::|Tolvaran;|SaveLoad;|UI::InGame;)(\S+)', re.M)
PRIVATE = re.compile(r'^namespace \{(?s:.*?)^\} *$|^(?:static|using) .*', re.M)
PLAIN_ENUM = re.compile(r'^enum (?!class)[^{;]*\{([^}]*)\}', re.M)
USED_BY_ALL = {'core', 'game', 'things', 'npc'}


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


class Group:
    """Sources that are compiled together. Those that would trouble the sources after them stand last, all for one reason."""

    def __init__(self):
        self.first, self.last, self.names, self.trouble = [], [], {}, None

    def takes(self, names, trouble):
        agrees = all(self.names.get(name, meaning) == meaning for name, meaning in names.items())
        return agrees and (not trouble or self.trouble in (None, trouble))

    def add(self, source, names, trouble):
        (self.last if trouble else self.first).append(source)
        self.names |= names
        self.trouble = self.trouble or trouble


def gather(sources, count):
    folders = USED_BY_ALL | {Path(source).parts[0] for source in sources if not Path(source).is_absolute()}
    public = {name for folder in folders for header in Path(folder).rglob('*.h') for name in names_of(code_of(header))}
    batches = [[Group()] for _ in range(count)]
    for index, source in enumerate(sources):
        code = code_of(source)
        names = dict.fromkeys(names_of(code), source) | dict(ALIAS.findall(code))  # each with what it means
        hides_public_name = names_of('\n'.join(PRIVATE.findall(code))) & public
        trouble = source if hides_public_name else ' '.join(OPENS_NAMESPACE.findall(code))
        home = index * count // len(sources)  # neighbours use the same templates
        nearest = sorted(range(count), key=lambda other: abs(other - home))
        group = next((group for i in nearest for group in batches[i] if group.takes(names, trouble)), None)
        if not group:
            batches[home].append(group := Group())
        group.add(source, names, trouble)
    return [[group.first + group.last for group in groups] for groups in batches]


def main(listing, folder, count):
    Path(folder).mkdir(parents=True, exist_ok=True)
    for number, groups in enumerate(gather(Path(listing).read_text().splitlines(), int(count)), 1):
        file = Path(folder, f'{number}.cpp')
        text = '\n'.join(''.join(f'#include "{os.path.relpath(member)}"\n' for member in members) for members in groups)
        if not file.exists() or file.read_text() != text:
            file.write_text(text)


if __name__ == '__main__':
    main(*sys.argv[1:])
