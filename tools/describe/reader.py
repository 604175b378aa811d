"""Finds the described classes and the enumerations of a header.

Only names, marks, access and the text of types are read: the compiler supplies the rest.
"""
import re
from dataclasses import dataclass, field
from pathlib import Path

TOKEN = re.compile(r'''\s+ | //[^\n]* | /\*.*?\*/ | \#(?:[^\n\\]|\\.|\\\n)* | R"\(.*?\)" | "(?:[^"\\]|\\.)*" | '(?:[^'\\]|\\.)*'
                       | [A-Za-z_]\w* | \d[\w.']* | :: | -> | .''', re.S | re.X)
PLAIN_MARKS = {'SAVED', 'SAVED_P', 'UNSAVED', 'HIDDEN', 'GAMES_OWN', 'NAMED', 'BORROWED', 'XML_FLAT', 'XML_REST', 'NO_COLUMN',
               'KEY'}
TEXT_MARKS = {'NAME', 'DEFAULT', 'XML', 'XML_ITEM', 'COLUMN'}
SPECIFIERS = {'static', 'inline', 'virtual', 'constexpr', 'explicit', 'mutable'}
SKIPPED = {'using', 'typedef', 'friend', 'static_assert', 'template'}
PAIRS = {'(': ')', '[': ']', '{': '}'}


class Problem(Exception):
    pass


@dataclass
class Enum:
    name: str  # with its scopes
    values: list  # (exact name, C++ name)
    place: int = 0


@dataclass
class Field:
    name: str
    type: str
    marks: dict
    public: bool
    static: bool
    order: int
    place: int = 0  # where it is declared, for the reference


@dataclass
class Method:
    name: str
    returns: str
    parameters: list  # (type, has a default)
    marks: dict
    public: bool
    static: bool
    order: int
    names: list = field(default_factory=list)  # of the parameters
    place: int = 0


@dataclass
class Class:
    name: str  # with its scopes
    base: str
    place: int = 0
    mode: str = ''
    described: bool = False
    fields: list = field(default_factory=list)
    methods: list = field(default_factory=list)
    enums: list = field(default_factory=list)


def text_of(tokens):
    return re.sub(r' ?(::|[<>*&,()]) ?', r'\1', ' '.join(tokens)).replace(',', ', ')


def split(tokens):
    """At the commas that stand in no brackets."""
    parts, depth = [[]], 0
    for t in tokens:
        depth += (t in '([{<') - (t in ')]}>')
        if t == ',' and depth == 0:
            parts.append([])
        else:
            parts[-1].append(t)
    return [p for p in parts if p]


def find_outside(tokens, wanted):
    """The first of these tokens that stands in no angle brackets."""
    depth = 0
    for i, t in enumerate(tokens):
        if t in wanted and depth == 0:
            return i
        depth += (t == '<') - (t == '>')
    return -1


def add_instance(found):
    """Of a window that names itself to its base, SingletonWindowEx<Wnd, Content> or one made from it, the game has one."""
    name = found.name.split('::')[-1]
    if re.match(rf'\w+<{name}, ', found.base) and not any(m.name == 'get_Instance' for m in found.methods):
        for getter, returns in (('get_Instance', f'{name}*'), ('get_HasInstance', 'bool')):
            found.methods.append(Method(getter, returns, [], {}, True, True, 0, place=found.place))


class Header:
    def __init__(self, path):
        self.path = path
        self.source = Path(path).read_text(encoding='utf-8')
        self.classes, self.enums = [], []
        if 'GAME_CLASS' in self.source or 'enum' in self.source:
            self.tokenize()
            self.scope(0, len(self.tokens), [])

    def tokenize(self):
        self.tokens, self.starts, self.closing, opened = [], [], {}, []
        for match in TOKEN.finditer(self.source):
            t = match.group()
            if t[0].isspace() or t[0] == '#' or t[:2] in ('//', '/*'):
                continue
            if t in PAIRS:
                opened.append(len(self.tokens))
            elif t in (')', ']', '}'):
                if not opened or PAIRS[self.tokens[opened[-1]]] != t:
                    self.starts.append(match.start())
                    self.fail(len(self.tokens), f'"{t}" closes nothing')
                self.closing[opened.pop()] = len(self.tokens)
            self.tokens.append(t)
            self.starts.append(match.start())
        if opened:
            self.fail(opened[-1], f'"{self.tokens[opened[-1]]}" is never closed')

    def fail(self, i, message):
        line = self.source.count('\n', 0, self.starts[i]) + 1
        raise Problem(f'{self.path}:{line}: error: {message}')

    def find(self, i, wanted):
        """The next of these tokens outside of round brackets."""
        while i < len(self.tokens) and self.tokens[i] not in wanted:
            i = self.closing[i] if self.tokens[i] == '(' else i
            i += 1
        return i

    def skip_declaration(self, i):
        i = self.find(i, '{;')
        if i < len(self.tokens) and self.tokens[i] == '{':
            i = self.closing[i]
            if i + 1 < len(self.tokens) and self.tokens[i + 1] == ';':
                i += 1
        return i + 1

    def scope(self, i, end, names):
        """A file's or a namespace's declarations."""
        while i < end:
            t = self.tokens[i]
            if t == 'namespace' or (t == 'extern' and self.tokens[i + 1][0] == '"'):
                j = self.find(i, '{;')
                inner = [n for n in self.tokens[i + 1:j] if n != '::' and n[0] != '"']
                if self.tokens[j] == '{' and (inner or t == 'extern'):
                    self.scope(j + 1, self.closing[j], names + inner)
                i = (self.closing[j] if self.tokens[j] == '{' else j) + 1
            elif t == 'enum':
                i = self.enum(i, names, self.enums)
            elif t in ('class', 'struct') and self.is_definition(i):
                i = self.read_class(i, names, True)
            else:
                i = self.skip_declaration(i)

    def is_definition(self, i):
        return self.tokens[self.find(i, '{;=')] == '{' and '(' not in self.tokens[i:self.find(i, '{;=')]

    def enum(self, i, names, into):
        j = self.find(i, '{;')
        head = [t for t in self.tokens[i + 1:j] if t not in ('class', 'struct')]
        if self.tokens[j] == '{' and head and head[0] != ':' and into is not None:
            values = []
            for value in split(self.tokens[j + 1:self.closing[j]]):
                values.append((value[2], value[4]) if value[0] == 'NAME' else (f'"{value[0]}"', value[0]))
            if values:
                into.append(Enum('::'.join(names + head[:1]), values, self.starts[i]))
        return self.skip_declaration(i)

    def read_class(self, i, names, reachable):
        start = self.find(i, '{')
        head = [t for t in self.tokens[i + 1:start] if t != 'final']
        colon = head.index(':') if ':' in head else len(head)
        bases = [[t for t in b if t not in ('public', 'virtual')] for b in split(head[colon + 1:])]
        scopes = names + [head[colon - 1]] if colon else names
        found = Class('::'.join(scopes), text_of(bases[0]) if bases else '', self.starts[i])
        Body(self, found, scopes, reachable).read(start + 1, self.closing[start], self.tokens[i] == 'struct')
        if found.described:
            add_instance(found)
            self.classes.append(found)
        elif reachable and colon:
            self.enums += found.enums
        return self.find(self.closing[start], ';') + 1


class Body:
    """The members of one class."""

    def __init__(self, header, found, scopes, reachable):
        self.header, self.found, self.scopes, self.reachable = header, found, scopes, reachable
        self.tokens, self.closing = header.tokens, header.closing
        self.public, self.order = False, 0

    def read(self, i, end, public):
        self.public = public
        while i < end:
            t = self.tokens[i]
            if t in ('public', 'private', 'protected') and self.tokens[i + 1] == ':':
                self.public = t == 'public'
                i += 2
            elif t == 'GAME_CLASS':
                close = self.closing[i + 1]
                self.found.described, self.public = True, True
                self.found.mode = ''.join(self.tokens[i + 4:close])
                i = close + 1
            else:
                i = self.declaration(i, end)

    def declaration(self, i, end):
        marks = {}
        while self.tokens[i] in PLAIN_MARKS or (self.tokens[i] in TEXT_MARKS and self.tokens[i + 1] == '('):
            mark = self.tokens[i]
            if mark in TEXT_MARKS:
                marks[mark] = text_of(self.tokens[i + 2:self.closing[i + 1]])
                i = self.closing[i + 1]
            else:
                marks[mark] = True
            i += 1
        t = self.tokens[i]
        if t == 'enum':
            # Private ones can be named only inside of a described class.
            return self.header.enum(i, self.scopes, self.found.enums if self.public or self.found.described else None)
        if t in ('class', 'struct') and self.header.is_definition(i):
            return self.header.read_class(i, self.scopes, self.reachable and self.public)
        if t in SKIPPED or t == 'union':
            return self.header.skip_declaration(i)
        start, declared = i, []
        while i < end and self.tokens[i] != ';':
            if self.tokens[i] == '{':
                is_function = find_outside(declared, '(') >= 0 and '=' not in declared[:find_outside(declared, '(')]
                initializer = ':' in declared and self.tokens[i - 1] not in (')', '}')
                i = self.closing[i]
                if is_function and not initializer:
                    break
            elif self.tokens[i] == '(':
                declared += self.tokens[i:self.closing[i]]
                i = self.closing[i]
                declared.append(')')
            else:
                declared.append(self.tokens[i])
            i += 1
        if declared:
            self.order += 1
            self.member(start, declared, marks)
        return i + 1

    def member(self, i, declared, marks):
        if 'operator' in declared or '~' in declared:
            return
        static = False
        while declared[0] in SPECIFIERS or declared[0] == '[':
            if declared[0] == '[':
                declared = declared[declared.index(']', declared.index(']') + 1):]
            static |= declared[0] == 'static'
            declared = declared[1:]
        p = find_outside(declared, '(=')
        if p > 0 and declared[p] == '(':
            if declared[p + 1] != '*':
                self.method(i, declared, p, marks, static)
            return
        parts = split(declared)
        first = parts[0][:parts[0].index('=')] if '=' in parts[0] else parts[0]
        if '[' in first:
            first = first[:first.index('[')]
        if len(first) < 2:
            self.header.fail(i, f'cannot read this member: {" ".join(declared)}')
        if ':' in first:
            return
        kind = text_of(first[:-1])
        for name in [first[-1]] + [part[0] for part in parts[1:]]:
            if not static and self.found.described:
                self.check_pointer(i, name, kind, marks)
            self.found.fields.append(Field(name, kind, marks, self.public, static, self.order, self.header.starts[i]))

    def check_pointer(self, i, name, kind, marks):
        if 'BORROWED' in marks or kind.startswith('const ') or '::' in kind:
            return
        if re.fullmatch(r'[A-Z]\w*[a-z]\w*\*', kind) and not re.match(r'[A-Z]+_', kind):
            self.header.fail(i, f'{name} must be a Ref<{kind[:-1]}>: a plain pointer does not keep its object '
                                '(BORROWED marks pointers to other things)')

    def method(self, i, declared, p, marks, static):
        name, depth, close = declared[p - 1], 0, p
        while True:
            depth += (declared[close] == '(') - (declared[close] == ')')
            if depth == 0:
                break
            close += 1
        if 'delete' in declared[close:]:
            return
        parameters, names = [], []
        for part in split(declared[p + 1:close]):
            has_default = '=' in part
            part = part[:part.index('=')] if has_default else part
            named = len(part) > 1 and re.match(r'\w', part[-1]) and part[-2] not in ('::', 'const', 'unsigned')
            parameters.append((text_of(part[:-1] if named else part), has_default))
            names.append(part[-1] if named else '')
        if parameters == [('void', False)]:
            parameters = []
        if name == self.scopes[-1]:
            name, returns, static = 'new', name, True
        else:
            returns = text_of(declared[:p - 1])
        self.found.methods.append(Method(name, returns, parameters, marks, self.public, static, self.order, names,
                                         self.header.starts[i]))


def read(path):
    return Header(path)
