#!/usr/bin/env python3
"""content.py [ART_FOLDER]: finds names that the code or the data ask for and that no definition or picture has."""
import re
import sys
import xml.etree.ElementTree as Xml
from pathlib import Path

SETTINGS = Path('data/Settings')
FOLDERS = 'mods defs game online save map things npc fight practice work story world lua view ui'
# Old blueprints may hold these; they are read as other buildings.
FORMER = {'Building_Tower1', 'Building_ShiBei1', 'Building_Gu1', 'Building_PenZai3', 'Building_Zhong1'}
NAME = r'\((?:\w+, )?"(\w+)"[,)]'

# The folder that defines them, and how the code asks for them.
KINDS = [
    ('ThingDef', r'"((?:Item|Building)_\w*[^_"])"(?! \+)'),
    ('Npc/Moods', r'\b(?:AddMood|mood|disturbedBy)' + NAME),
    ('Modifiers', r'\b(?:Add|Has|Remove)Modifier' + NAME),
    ('Property', r'\b(?:GetProperty|GetPropertySecond|ModifierProperty)' + NAME),
    ('JobDef', r'\b(?:newJob|CreateJob)' + NAME),
    ('CommandDef', r'\bAddCommand(?:IfNotExist)?' + NAME),
    ('Npc/Damages', r'\bAddDamage\([^,()]+, "(\w+)"'),
    ('Npc/Race', r'\bAddNpc\("(\w+)"'),
    ('HumanoidEvolution/ThinkFragment', r'\bCreateSingleFragThink' + NAME),
    ('Weather', r'\bBeginWeather' + NAME),
    ('MapStories', r'\bTriggerStorySelection' + NAME),
    ('Ui/NpcUIEvent', r'\b(?:AddMessage|showMessage|PlayerNews::message)\((\d+)'),
    ('World/Events', r'\b(?:TriggerEvent|worldEvent)\((\d+)'),
]
# What the game holds mods to: the fields by which definitions ask for others, and the operations of scripts whose first
# value is such a name.
NAMING = Path('mods/checks/naming_fields.h').read_text(encoding='utf-8')
FIELDS = re.findall(r'(?<!= )\{"([\w/@]+)", "([\w/,]+)"\}', NAMING)
CALLS = re.findall(r'\{":(\w+)", "([\w/,]+)"\}', NAMING)


def defined(folder):
    names = {d.get('Name') for path in (SETTINGS / folder).rglob('*.xml') for d in Xml.parse(path).iterfind('*/*')}
    for path in (SETTINGS / folder).rglob('*.txt'):
        names |= {row.split('\t')[0] for row in path.read_text(encoding='utf-8').split('\n')}
    return names


def named_by(field):
    element, _, attribute = field.partition('@')
    for path, tree in definitions.items():
        for found in tree.iterfind('.//' + element):
            name = found.get(attribute) if attribute else (found.text or '').strip()
            if name:
                yield path, name


def named_in_code(asking):
    return [(path, name) for path, source in sources.items() for name in re.findall(asking, source)]


def named_in_scripts(call):
    texts = [(path, text) for path, tree in definitions.items() for part in tree.iter()
             for text in [part.text or '', *part.attrib.values()]]
    texts += [(path, path.read_text(encoding='utf-8')) for path in Path('data/Scripts').rglob('*.lua')]
    return [(path, name) for path, text in texts for name in re.findall(rf':{call}\(["\'](\w+)["\'][,)]', text)]


def pictures(art):
    drawn = {row.split('\t')[0] for sheet in art.glob('*.txt') for row in sheet.read_text().split('\n')}
    for field in ['TexPath', 'RipedTexPath', 'HarvestedTexPath', 'Data@Icon']:
        for path, variants in named_by(field):
            yield from ((path, name) for name in variants.split(';') if name.strip().lower() not in drawn)


definitions = {path: Xml.parse(path) for path in sorted(SETTINGS.rglob('*.xml')) if 'Language' not in path.parts}
sources = {path: path.read_text(encoding='utf-8') for folder in FOLDERS.split() for path in Path(folder).rglob('*.cpp')}
missing = {}
asked_for = [(folder, named_in_code(asking)) for folder, asking in KINDS]
asked_for += [(folders, named_by(field)) for field, folders in FIELDS]
asked_for += [(folders, named_in_scripts(call)) for call, folders in CALLS]
for folders, asked in asked_for:
    names = set().union(*map(defined, folders.split(',')))
    missing |= {f'{name} is not in {folders}': path for path, name in asked
                if name not in names and name not in FORMER}
# What the simulation tells the windows, and what they listen for.
said = {text: path for path, source in sources.items() for text in re.findall(r'\bChanged\("([^"]+)"', source)}
heard = {text: path for path, source in sources.items() if path.parts[0] == 'ui'
         for text in re.findall(r'\bwhat [!=]= "([^"]+)"', source)}
missing |= {f'no window hears of "{text}"': path for text, path in said.items() if text not in heard}
missing |= {f'nobody tells of "{text}"': path for text, path in heard.items() if text not in said}
for art in sys.argv[1:]:
    missing |= {f'there is no picture {name}': path for path, name in pictures(Path(art))}

for what, path in missing.items():
    print(f'{path}: {what}')
print(f'{len(missing)} names lead nowhere' if missing else 'content: fine')
sys.exit(bool(missing))
