#!/usr/bin/env python3
"""Finds texts of the game without an English entry: Chinese in the code's strings and in the definitions."""
import re
import sys
from pathlib import Path

CHINESE = re.compile(r'[\u3400-\u9fff]')
STRING = re.compile(r'"((?:[^"\\\n]|\\.)*)"')
LITERAL = re.compile(r'"(?:[^"\\\n]|\\.)*"(?:\s*"(?:[^"\\\n]|\\.)*")*')  # several in a row are one text
COMMENT = re.compile(r'^\s*//.*|(?<=[;{})\s])//.*', re.M)
FOLDERS = 'game defs assets map things npc work practice fight world story lua save online view ui debug uikit'
LANGUAGE = Path('data/Settings/Language/OfficialEnglish')


def entries():
    for path in [LANGUAGE / 'CodeDictionary.txt', *sorted((LANGUAGE / 'CodeDictionary').glob('*.txt'))]:
        if path.exists():
            for line in path.read_text(encoding='utf-8').split('\n')[1:]:
                key, _, value = line.partition('\t')
                if value.strip():
                    yield key


known = set(entries())
missing = {}
for folder in FOLDERS.split():
    for path in sorted([*Path(folder).rglob('*.h'), *Path(folder).rglob('*.cpp')]):
        source = path.read_text(encoding='utf-8')
        if not CHINESE.search(source):
            continue
        for literal in LITERAL.findall(COMMENT.sub('', source)):
            text = ''.join(STRING.findall(literal))
            if CHINESE.search(text) and text not in known:
                missing.setdefault(text, path)

for text, path in missing.items():
    print(f'{path}: {text}')
print(f'{len(missing)} texts without English' if missing else 'english: fine')
sys.exit(bool(missing) and '--strict' in sys.argv)
