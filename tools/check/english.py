#!/usr/bin/env python3
"""Finds Chinese texts without English: in the code's strings, in scripts, layouts, definitions and tables.
They are listed below the file that their English belongs into.

english.py [--strict] [MOD]: with the folder of a mod, only the texts of that mod."""
import re
import sys
import xml.etree.ElementTree as Xml
from collections import Counter
from pathlib import Path

CHINESE = re.compile(r'[\u3400-\u9fff]')
STRING = re.compile(r'"((?:[^"\\\n]|\\.)*)"')
LITERAL = re.compile(r'"(?:[^"\\\n]|\\.)*"(?:\s*"(?:[^"\\\n]|\\.)*")*')  # several in a row are one text
COMMENT = re.compile(r'^\s*//.*|(?<=[;{})\s])//.*', re.M)
CAPTION = re.compile(r'\b(?:text|tip|prompt)=(?:"([^"]*)"|(\S+))')
FOLDERS = 'uikit mods defs assets game online save map things npc fight practice work story world lua view ui debug'
OF_GAME = Path('data/Settings/Language/OfficialEnglish')
MOD = next((Path(word) for word in sys.argv[1:] if not word.startswith('-')), None)
SETTINGS, SCRIPTS = (MOD or Path('data')) / 'Settings', (MOD or Path('data')) / 'Scripts'
if MOD and not MOD.is_dir():
    sys.exit(f'english: there is no folder {MOD}')
LANGUAGE = MOD / 'Language/OfficialEnglish' if MOD else OF_GAME
LOGGED = re.compile(r'KLog::\w+\((?:(?!TFMgr)[^;])*;')
CHINESE_ONLY = {'game/game_ult_text.cpp', 'game/define/game_define_time.cpp', 'game/sounds.cpp',
                'ui/windows/making/table_headings.h', 'assets/tf_mgr.cpp',  # numerals, hours, files, signs of a question
                'debug/test_scenes/example.cpp', 'debug/test_scenes/jie_ba_test.cpp'}
NEVER_SHOWN = {'FunctionKind'} | ({'Type', 'Label'} if MOD else set())  # a mod's buildings join the game's tabs


def read(path):
    return path.read_text(encoding='utf-8')


def rows(path):
    return [line.split('\t') for line in read(path).split('\n') if line.strip()]


def dictionary():
    """Each text with the file that has its English."""
    return {row[0]: path for path in sorted({*OF_GAME.glob('*Dictionary/*.txt'), *LANGUAGE.glob('*Dictionary/*.txt')})
            for row in rows(path)[1:] if ''.join(row[1:]).strip()}


def dictionary_for(path):
    """Which one has most of the texts beside it: in its own file, else in its folder."""
    for files in [path], sorted(path.parent.glob('*' + path.suffix)):
        beside = Counter(known[text] for file in files for text in STRING.findall(read(file)) if text in known)
        if beside:
            return beside.most_common(1)[0][0]
    return LANGUAGE / 'CodeDictionary'


def translation_of(path):
    return LANGUAGE / 'Settings' / path.relative_to(SETTINGS)


def captions_for(_):
    return LANGUAGE / 'UIText.xml'


def in_code():
    for folder in FOLDERS.split():
        for path in sorted([*Path(folder).rglob('*.h'), *Path(folder).rglob('*.cpp')]):
            source = read(path)
            if CHINESE.search(source) and str(path) not in CHINESE_ONLY:
                for literal in LITERAL.findall(LOGGED.sub('', COMMENT.sub('', source))):
                    yield path, ''.join(STRING.findall(literal))


def in_scripts():
    for path in sorted(SCRIPTS.rglob('*.lua')):
        for text in STRING.findall(re.sub(r'--.*', '', read(path))):
            yield path, text


def in_layouts():
    captions = {text.get('Key') for text in Xml.parse(captions_for(None)).getroot()}
    for path in sorted(Path('data/ui').glob('*.ui')):
        for quoted, plain in CAPTION.findall(read(path)):
            text = quoted or plain
            if len(text) > 1 and text not in captions:  # a single character is a seal
                yield path, text, captions_for


def translations(path):
    """The English files that are read together with this one."""
    return sorted((LANGUAGE / 'Settings' / path.parent.relative_to(SETTINGS)).rglob('*' + path.suffix))


def fields(definition):
    """Its texts by the name of their field; a translation names a field by its path, Stages.0.Desc."""
    inScreen = {part for place in definition.iter('UiData') for part in place.iter()}  # names of elements
    for element in definition.iter():
        if element in inScreen:
            continue
        for name, text in [(element.tag, element.text or ''), *element.attrib.items()]:
            if text.strip():
                yield re.sub(r'(\.\d+)+$', '.li', name).split('.')[-1], text


def definitions(path):
    return Xml.parse(path).getroot().iterfind('*/*')


def name_of(definition):
    return definition.get('Name') or definition.get('Origin') or definition.findtext('Name')


def in_definitions(path):
    english = {}
    for other in translations(path):
        for text in definitions(other):
            done = Counter(field for field, value in fields(text) if not CHINESE.search(value))
            english.setdefault(text.get('Name'), Counter()).update(done)
    for definition in definitions(path):
        left = english.get(name_of(definition), Counter()).copy()
        for field, text in fields(definition):
            if ':' in text and STRING.search(text):  # a script
                yield from ((path, said, dictionary_for) for said in STRING.findall(text) if said not in known)
            elif CHINESE.search(text) and field not in NEVER_SHOWN:
                left[field] -= 1
                if left[field] < 0:
                    yield path, f'{name_of(definition)} {field}: {text}', translation_of


def in_table(path):
    """Rows with an id are translated by their id, others by a whole English file or where they are shown."""
    english = [row for other in translations(path) for row in rows(other) if not CHINESE.search(''.join(row))]
    ids = {row[0] for row in english}
    whole = any(other.name == path.name for other in translations(path))
    head, *rest = rows(path)
    for number, row in enumerate([head, *rest], 1):
        describes_columns = number == 2 and len(head) > 1 and not row[0].isdigit() and not CHINESE.search(head[0])
        whereShown = all(cell in known for cell in row if CHINESE.search(cell))
        if not describes_columns and not whereShown and not (row[0] in ids if row[0].lstrip('-').isdigit() else whole):
            yield path, ' '.join(row), translation_of


def in_settings():
    for path in sorted(SETTINGS.rglob('*.*')):
        # Blueprints have a folder for each language, maps of adventures have tables of their own; nobody reads Jieba's.
        folders = path.relative_to(SETTINGS).parts
        elsewhere = folders[0] in ('Language', 'Blueprint', 'Blueprint_en', 'Jieba') or folders[:2] == ('RPG', 'Maps')
        if not elsewhere and CHINESE.search(read(path)):
            yield from in_definitions(path) if path.suffix == '.xml' else in_table(path)


known = dictionary()
said = [*in_scripts()] if MOD else [*in_code(), *in_scripts()]
looked_up = [(path, text, dictionary_for) for path, text in said if text not in known]
missing = {}
for path, text, home in [*looked_up, *([] if MOD else in_layouts()), *in_settings()]:
    if CHINESE.search(text):
        missing.setdefault(text, (home(path), path))

for home in sorted({home for home, _ in missing.values()}):
    print(f'{home} lacks')
    for text, (wanted, path) in missing.items():
        if wanted == home:
            print(f'  {path}: {text}')
print(f'{len(missing)} texts without English' if missing else 'english: fine')
sys.exit(bool(missing) and '--strict' in sys.argv)
