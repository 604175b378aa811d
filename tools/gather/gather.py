#!/usr/bin/env python3
"""Gathers sources into a few large ones, which compile in a quarter of the time: they share their templates.

    gather.py LIST FOLDER COUNT    writes FOLDER/1.cpp to FOLDER/COUNT.cpp for the sources named in the file LIST

The headers of all members come first. Sources that use one private name for different things never stand together; where
that leaves no room, a blank line parts a file into groups that compile.py compiles one after another.
"""
import os
import re
import sys
from pathlib import Path

COMMENT_OR_TEXT = re.compile(r'//.*|R"\((?s:.*?)\)"|\'(?:\\.|[^\'\\])\'|"(?:\\.|[^"\\\n])*"')
HEADER = re.compile(r'^#include "(.*\.h)"', re.M)
# clang-format begins all that a namespace declares in the first column.
DECLARATION = re.compile(r'^(?!namespace\b|template\b|using namespace\b)[A-Za-z].*', re.M)
TYPE = re.compile(r'(?:struct|class|enum class|enum|using(?! namespace)) (\w+)(?![\w;]|::)')
ALIAS = re.compile(r'^using (\w+) = (.*);', re.M)
NAME = re.compile(r'(?:\s|[*&])([A-Za-z_]\w*)\s*(?:[(\[;={]|$)')
OF_A_CLASS = re.compile(r'[^(=]*::~?\w+\s*[(\[;={]|[^(=]*operator')
OPENS_NAMESPACE = re.compile(r'^using (?:namespace (?!std::|Tolvaran;|SaveLoad;|UI::InGame;)|enum )', re.M)
PRIVATE = re.compile(r'^namespace \{(?s:.*?)^\} *$|^(?:static|using) .*', re.M)
PLAIN_ENUM = re.compile(r'^enum (?!class)[^{;]*\{([^}]*)\}', re.M)
USED_BY_ALL = {'core', 'game', 'things', 'npc'}


def names_of(code):
    names = {name for body in PLAIN_ENUM.findall(code) for name in re.findall(r'(?:^|,)\s*(\w+)', body)}
    for line in DECLARATION.findall(code):
        if named := TYPE.match(line):
            names.add(named[1])
        elif not OF_A_CLASS.match(line):
            names.update(NAME.findall(re.split(r'(?<=[({])', line)[0]))
    return names


class Source:
    def __init__(self, path, public):
        text = Path(path).read_text()
        code = COMMENT_OR_TEXT.sub('', text)
        beside = os.path.dirname(path)
        self.path = path
        self.headers = [header if os.path.exists(header := os.path.relpath(os.path.join(beside, name))) else name
                        for name in HEADER.findall(text)]
        self.names = dict.fromkeys(names_of(code), path) | dict(ALIAS.findall(code))  # each with what it means
        self.words = set(re.findall(r'\w+', code))
        self.hidden = names_of('\n'.join(PRIVATE.findall(code))) & public
        # Sources that could disturb those after them come last.
        self.place = 2 if self.hidden else 1 if OPENS_NAMESPACE.search(code) else 0


class Group:
    """Sources that are compiled together."""

    def __init__(self):
        self.sources, self.names, self.hidden = [], {}, set()

    def takes(self, source):
        agrees = all(self.names.get(name, meaning) == meaning for name, meaning in source.names.items())
        return agrees and not (source.hidden and source.words & self.hidden)

    def add(self, source):
        self.sources.append(source)
        self.names |= source.names
        self.hidden |= source.hidden

    def text(self):
        sources = sorted(self.sources, key=lambda source: source.place)
        headers = dict.fromkeys(header for source in sources for header in source.headers)
        return ''.join(f'#include "{name}"\n' for name in [*headers, *(os.path.relpath(source.path) for source in sources)])


def gather(paths, count):
    folders = USED_BY_ALL | {Path(path).parts[0] for path in paths if not Path(path).is_absolute()}
    public = {name for folder in folders for header in Path(folder).rglob('*.h')
              for name in names_of(COMMENT_OR_TEXT.sub('', header.read_text()))}
    batches = [[Group()] for _ in range(count)]
    for index, path in enumerate(paths):
        source = Source(path, public)
        home = index * count // len(paths)  # neighbours use the same templates
        nearest = sorted(range(count), key=lambda other: abs(other - home))
        group = next((group for i in nearest for group in batches[i] if group.takes(source)), None)
        if not group:
            batches[home].append(group := Group())
        group.add(source)
    return batches


def main(listing, folder, count):
    Path(folder).mkdir(parents=True, exist_ok=True)
    for number, groups in enumerate(gather(Path(listing).read_text().splitlines(), int(count)), 1):
        file = Path(folder, f'{number}.cpp')
        text = '\n'.join(group.text() for group in groups)
        if not file.exists() or file.read_text() != text:
            file.write_text(text)


if __name__ == '__main__':
    main(*sys.argv[1:])
