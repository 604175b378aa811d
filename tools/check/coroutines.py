#!/usr/bin/env python3
"""Finds statements that g++ 12 compiles wrongly: a lambda that captures by copy, or a struct made with braces,
written in the same statement as a co_await, is destroyed twice. Name it in a statement before."""
import re
import sys
from pathlib import Path

TOKEN = re.compile(
    r'//[^\n]*|/\*.*?\*/|R"\((?:.|\n)*?\)"|"(?:[^"\\\n]|\\.)*"|\'(?:[^\'\\\n]|\\.)*\'|\n|\w+|[^\s\w]', re.S)
BEFORE_LAMBDA = set('(,{=&|?:!;}<>') | {'return', 'co_return', 'co_await', 'co_yield'}


class Statement:
    def __init__(self, kind):
        self.kind = kind  # how the braces around it were opened: 'block', 'lambda' or 'struct'
        self.clear()

    def clear(self):
        self.awaits = False
        self.suspect = None
        self.lambdas = 0  # introducers whose body is still to come
        self.parens = 0


def copies(captures):
    text = ''.join(captures)
    return any(c and c[0] != '&' and c != 'this' for c in re.split(r',(?![^(]*\))', text))


def check(path):
    found = []
    line = 1
    tokens = []
    for match in TOKEN.finditer(path.read_text(encoding='utf-8')):
        text = match[0]
        if not text.startswith(('//', '/*', '\n')):
            tokens.append((text, line))
        line += text.count('\n')

    stack = [Statement('block')]

    def finish():
        statement = stack[-1]
        if statement.awaits and statement.suspect:
            found.append(statement.suspect)
        statement.clear()

    i = 0
    while i < len(tokens):
        text, line = tokens[i]
        before = tokens[i - 1][0] if i else ';'
        now = stack[-1]
        if text == 'co_await':
            now.awaits = True
        elif text == '[' and before in BEFORE_LAMBDA and tokens[i + 1][0] != '[':
            end = i + 1
            while tokens[end][0] != ']':
                end += 1
            if copies([t for t, _ in tokens[i + 1:end]]):
                now.suspect = (line, 'a lambda that copies')
            now.lambdas += 1
            i = end
        elif text == '(':
            now.parens += 1
        elif text == ')':
            now.parens -= 1
        elif text == ';' and now.parens <= 0:
            finish()
        elif text == '{':
            if now.lambdas:
                now.lambdas -= 1
                stack.append(Statement('lambda'))
            elif now.parens > 0 or before in ('=', 'return', 'co_return'):
                if tokens[i + 1][0] != '}':
                    now.suspect = now.suspect or (line, 'a struct in braces')
                stack.append(Statement('struct'))
            else:
                finish()
                stack.append(Statement('block'))
        elif text == '}' and len(stack) > 1:
            inner = stack[-1]
            if inner.kind == 'struct':
                stack.pop()
                stack[-1].awaits |= inner.awaits
                stack[-1].suspect = stack[-1].suspect or inner.suspect
            else:
                finish()
                stack.pop()
        i += 1
    return found


failed = False
for name in sys.argv[1:]:
    root = Path(name)
    for path in sorted(root.rglob('*')) if root.is_dir() else [root]:
        if path.suffix in ('.h', '.cpp') and 'co_await' in path.read_text(encoding='utf-8'):
            for line, what in check(path):
                print(f'{path}:{line}: {what} beside a co_await: name it in a statement before')
                failed = True
sys.exit(failed)
