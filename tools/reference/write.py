#!/usr/bin/env python3
"""Writes a reference for those who make mods: all that scripts reach, and what definitions can say."""
import argparse
import json
import os
import re
import sys
import xml.etree.ElementTree as Xml
from collections import defaultdict
from html import escape, unescape
from pathlib import Path
from statistics import median_low

ROOT = Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / 'tools/describe'))
from emit import is_callable, is_out, is_result, is_task, result_type
from reader import read, split

BUILD = (ROOT / 'CMakeLists.txt').read_text()
FOLDERS = ' '.join(re.search(start + r' (.*?)\)', BUILD)[1] for start in (r'foreach\(module(?= core)', r'set\(GAME_MODULES')).split()
PLAIN = {'int': 'whole number', 'int64_t': 'whole number', 'uint64_t': 'whole number', 'float': 'number', 'double': 'number',
         'bool': 'true or false', 'Str': 'text', 'std::string': 'text', 'std::string_view': 'text', 'Value': 'anything',
         'Rest': 'any more', 'void': ''}
HOLDERS = {'List': 'list of {}', 'Set': 'set of {}', 'Ref': '{}', 'OrNull': '{} or nil', 'std::optional': '{} or nil',
           'Dict': '{1} for each {0}', 'Fn': 'function', 'Action': 'function', 'Task': '{}', 'Signal': 'event'}
STYLE = '''body { font: 16px/1.5 sans-serif; color: #2c2620; background: #f7f2e4; max-width: 60em; margin: 2em auto; padding: 0 1em }
a { color: #1f6152 } h2 { margin-top: 2.5em; border-bottom: 1px solid #c9b98f } p { margin: .4em 0 }
dt { font-family: monospace; margin-top: .5em } dd { margin-left: 2em; color: #6a5f50 } .group { margin-top: 1.2em; font-style: italic }
.type { color: #a0522d } td { padding: 0 1em 0 0; vertical-align: top } summary { cursor: pointer; margin-top: .5em } li { break-inside: avoid } ul { columns: 3; list-style: none; padding: 0 } input { font-size: 1em; width: 20em }'''
# Filters the classes, and lists the members that are called so: those that begin with the word come first.
FILTER = '''<input autofocus placeholder="Find a class or a member" oninput="find(this.value.toLowerCase())">
<ul id="members"></ul>
<script>
const members = MEMBERS;
function find(word) {
  for (const li of document.querySelectorAll('#classes li')) li.hidden = !li.textContent.toLowerCase().includes(word);
  const found = [];
  for (const [place, names] of Object.entries(word.length > 2 ? members : {}))
    for (const name of names.split(' ')) {
      const at = name.toLowerCase().indexOf(word);
      if (at >= 0) found.push([at > 0, name, place]);
    }
  found.sort((a, b) => a[0] - b[0] || a[1].length - b[1].length || (a[1] < b[1] ? -1 : 1));
  document.getElementById('members').replaceChildren(...found.slice(0, 150).map(([, name, place]) => {
    const li = document.createElement('li'), link = li.appendChild(document.createElement('a'));
    link.href = place + '.' + name;
    link.textContent = place.split('#')[1] + '.' + name;
    return li;
  }));
}
</script>'''

FIND_NAME = '''<input autofocus placeholder="Find a name or a text" oninput="const word = this.value.toLowerCase();
for (const kind of document.querySelectorAll('details')) {
  let some = false;
  for (const row of kind.querySelectorAll('tr')) {
    row.hidden = !row.textContent.toLowerCase().includes(word);
    some ||= !row.hidden;
  }
  kind.hidden = !some;
  kind.open = word.length > 1 && some;
}">'''
# What definitions ask for by name, as the game checks it: fields, and the folders in which the names are defined.
NAMING = re.findall(r'\{"([\w/@]+)", "([\w/,]+)"\}', (ROOT / 'mods/checks/naming_fields.h').read_text(encoding='utf-8'))

# What members mean that need more words than their header has, by "Class.Member"
MEANINGS = dict(line.split(': ', 1) for line in (ROOT / 'tools/reference/members.txt').read_text(encoding='utf-8').splitlines())

NUMBERS, CALLS = defaultdict(list), {}  # how the game uses members and operations, by class and name
pages = {}  # where a class or an enumeration is described, by its last name
members_of = defaultdict(list)  # names of members, by the place of whoever has them
written = []  # the pages, the last one being at work


def places_of_definitions():
    """The folders of data/Settings by the first element of their files."""
    places = {}
    for path in sorted((ROOT / 'data/Settings').rglob('*.xml')):
        root = re.search(r'^\s*<(\w+)', path.read_text(encoding='utf-8'), re.M)
        if root and 'Language' not in path.parts:
            places.setdefault(root[1], {})[path.parent.relative_to(ROOT / 'data').as_posix()] = None
    return places


PLACES = places_of_definitions()


def root_of(found, source):
    """The element with which files of this class begin, if that isn't called like the class."""
    root = re.search(r'XmlRoot\s*=\s*"([^"]+)"', source[found.place:source.find('\n};', found.place)])
    return root[1] if root else ''


def note_numbers(headers):
    """The numbers that the game's own definitions give to each member."""
    known, roots = {}, {}
    for header in headers:
        for found in header.classes:
            name = found.name.split('::')[-1]
            known[name] = found
            roots[root_of(found, header.source) or name] = name

    def note(name, element):
        while name in known:
            for field in known[name].fields:
                written = field.marks.get('XML', field.name).strip('"')
                if written.startswith('@'):
                    values = [element.get(written[1:])]
                else:
                    held = element.findall(written) if written else []
                    values = [one.text for one in held]
                    inner = re.search(r'(\w+)>*$', field.type)
                    if inner and inner[1] in known:
                        for one in held:
                            for item in one if field.type.startswith('List') else [one]:
                                note(inner[1], item)
                if field.type in ('int', 'float'):
                    NUMBERS[name, field.name] += [float(v) for v in values if v and re.fullmatch(r'\s*-?\d+(\.\d+)?\s*', v)]
            name = known[name].base.split('::')[-1]

    for path in sorted((ROOT / 'data/Settings').rglob('*.xml')):
        if 'Language' not in path.parts:
            root = Xml.parse(path).getroot()
            if root.tag in roots:
                note(roots[root.tag], root)


def note_calls():
    """The shortest call of each operation in the game's own scripts and stories."""
    owners = {'me': 'NpcLuaHelper', 'world': 'WorldLuaHelper', 'map': 'Map', 'npc': 'Npc'}
    for path in sorted([*(ROOT / 'data/Settings').rglob('*.xml'), *(ROOT / 'data').rglob('*.lua')]):
        if 'Language' in path.parts:
            continue
        for call in re.finditer(r'\b(?:T\.(\w+)\.Instance|(me|world|map|npc)):(\w+)\([^()\n]+\)', unescape(path.read_text(encoding='utf-8'))):
            key = call[1] or owners[call[2]], call[3]
            if call[0].isascii() and len(call[0]) < len(CALLS.get(key, ' ' * 100)):
                CALLS[key] = call[0]


def full_name(found, member):
    return f'{found.name.split("::")[-1]}.{re.sub("^[gs]et_", "", member.name)}'


def usual(found, member):
    """How the game itself uses it."""
    name = found.name.split('::')[-1]
    if hasattr(member, 'returns'):
        call = CALLS.get((name, member.name)) or name == 'ThingLuaHelperBase' and CALLS.get(('NpcLuaHelper', member.name))
        return f'<code>{escape(call)}</code>' if call else ''
    given = sorted(NUMBERS.get((name, member.name), []))
    if set(given) <= {0, 1}:
        return ''
    if given[0] == given[-1]:
        return f'{given[0]:g} in the game'
    return f'{given[0]:g} to {given[-1]:g} in the game, usually about {median_low(given):g}'


def anchor(owner, member):
    """Makes a member one that the first page finds, and gives the mark to which it leads; forms after the first need none."""
    found = members_of[f'{written[-1]}.html#{owner}']
    if member in found or member == 'new':
        return ''
    found.append(member)
    return f' id="{owner}.{member}"'


def comment_above(source, place):
    lines = source[:source.rfind('\n', 0, place) + 1].split('\n')[:-1]
    found = []
    while lines and lines[-1].strip().startswith('//'):
        found.insert(0, lines.pop().strip()[2:].strip(' -'))
    return ' '.join(line for line in found if not line.startswith('clang-format'))


def comment_behind(source, place):
    end = re.compile(r'[;{][^\n]*').search(source, place)
    return end[0].partition('//')[2].strip() if end else ''


def words(kind):
    kind = re.sub(r'\bconst\b|[&*]$|&|\*|::Tolvaran::|\bTolvaran::', '', kind).strip()
    if kind in PLAIN:
        return PLAIN[kind]
    holder = kind.partition('<')[0]
    if holder in HOLDERS and kind.endswith('>'):
        parts = [words(''.join(part)) for part in split(result_type(kind)) or ['']]
        return HOLDERS[holder].format(*parts) if len(parts) > 1 or '{1}' not in HOLDERS[holder] else holder
    name = kind.split('::')[-1]
    return f'<a href="{pages[name]}">{escape(name)}</a>' if name in pages else escape(kind)


def typed(kind):
    said = words(kind)
    return f' <span class="type">{said}</span>' if said else ''


def signature(method):
    inputs, results = [], [] if method.returns == 'void' or is_task(method) else [method.returns]
    for (kind, default), name in zip(method.parameters, method.names or [''] * len(method.parameters)):
        if is_result(kind):
            results.append(result_type(kind))
        if not is_out(kind):
            said = (escape(name) + typed(result_type(kind) if is_result(kind) else kind)).strip()
            inputs.append(f'[{said}]' if default else said)
    answer = ','.join(typed(kind) for kind in results)
    if method.name == 'new':
        return f'The class itself makes one: <b>CS.Tolvaran.{method.returns.strip("* ").split("::")[-1]}</b>({", ".join(inputs)})'
    return f'{"." if method.static else ":"}<b>{method.name}</b>({", ".join(inputs)})' + (f' →{answer}' if answer else '')


def written_as(member):
    """How a definition writes it, where that isn't its name."""
    said = member.marks.get('XML', '').strip('"')
    if said.startswith('@'):
        return f'attribute {said[1:]}'
    return f'element {said}' if said else ''


def names_asked(found, member):
    """The folders in which the names are defined that this member holds, linked to the list of names."""
    for field, folders in NAMING:
        path, _, attribute = field.partition('@')
        holder, _, name = path.removesuffix('/li').rpartition('/')
        of_this = not holder or found.name.split('::')[-1].startswith(holder.split('/')[-1])
        if not attribute and name == member.name and of_this and 'Str' in member.type:
            return 'named in ' + ', '.join(f'<a href="names.html#{folder}">{folder}</a>' for folder in folders.split(','))
    return ''


def members(found, source):
    rows, group, seen = [], '', set()
    fields = [f for f in found.fields if f.public and 'HIDDEN' not in f.marks and f.name != 'XmlRoot']
    for member in sorted([*fields, *filter(is_callable, found.methods)], key=lambda m: m.order):
        above = comment_above(source, member.place)
        if above and above != group:
            rows.append(f'<p class="group">{escape(above)}</p>')
        group = above or group
        called = member.name
        if hasattr(member, 'returns'):
            name = member.name[4:]
            if member.name.startswith(('get_', 'set_')) and len(member.parameters) < 2:
                called = name
                if name in seen:
                    continue  # read and set like a member
                seen.add(name)
                kind = member.returns if member.name.startswith('get_') else member.parameters[0][0]
                said = f'.<b>{name}</b>{typed(kind)}'
            else:
                said = signature(member)
            note = comment_behind(source, member.place)
        else:
            said = f'.<b>{member.name}</b>{typed(member.type)}'
            note = '; '.join(filter(None, [written_as(member), comment_behind(source, member.place)]))
        asked = '' if hasattr(member, 'returns') else names_asked(found, member)
        meaning = MEANINGS.get(full_name(found, member), '')
        note = '; '.join(filter(None, [escape(note), escape(meaning), asked, usual(found, member)]))
        rows.append(f'<dt{anchor(found.name.split("::")[-1], called)}>{said}</dt>' + (f'<dd>{note}</dd>' if note else ''))
    return '\n'.join(rows)


def class_section(found, source):
    name = found.name.split('::')[-1]
    root = root_of(found, source)
    lines = [f'<h2 id="{name}">{escape(found.name)}</h2>', f'<p>{escape(comment_above(source, found.place))}</p>']
    if found.base and found.base != 'Object':
        lines.append(f'<p>Has all that {words(found.base)} has.</p>')
    element = root or name
    places = PLACES.get(element, {})
    if places or root:
        # An element with many folders serves many kinds: then listing them wouldn't help.
        where = ': ' + ', '.join(places) if 0 < len(places) < 4 else ''
        lines.append(f'<p>Files begin with &lt;{element}&gt;{where}.</p>')
    return '\n'.join([*lines, f'<dl>{members(found, source)}</dl>'])


def enum_section(enum, source):
    name = enum.name.split('::')[-1]
    names = [exact.strip('"') for exact, _ in enum.values]
    notes = dict(re.findall(r'^\s*(\w+)[^/\n]*// *(.+)$', source[enum.place:source.find('};', enum.place)], re.M))
    if notes:
        values = ''.join(f'<dt{anchor(name, one)}>{escape(one)}</dt><dd>{escape(notes.get(one, ""))}</dd>' for one in names)
    else:
        values = ', '.join(f'<span{anchor(name, one)}>{escape(one)}</span>' for one in names)
    return f'<h2 id="{name}">{escape(enum.name)}</h2><p>{escape(comment_above(source, enum.place))}</p><dl>{values}</dl>'


def shown(definition):
    """The text by which players know it."""
    for tag in ('DisplayName', 'ThingName', 'Title'):
        if text := definition.findtext(tag):
            return text
    return definition.get('Display') or definition.get('DisplayName') or ''


def skills():
    """The names of skills for scripts, with what players read: disciples have other words for some."""
    listed = (ROOT / 'defs/enums/npc_skill_type.h').read_text(encoding='utf-8')
    names = re.findall(r'^  (\w+),?$', listed, re.M)
    said = (ROOT / 'game/define/game_define_skills.cpp').read_text(encoding='utf-8')
    texts = [re.findall(r'"(.*?)"', re.search(rf'::{of} =\s*translated\(List<Str>{{(.*?)}}', said, re.S)[1])
             for of in ('skilltxt', 'skilltxtDisciple', 'skilltxtBodyDisciple')]
    words = (ROOT / 'data/Settings/Language/OfficialEnglish/CodeDictionary/game_words.txt').read_text(encoding='utf-8')
    english = dict(line.split('\t')[:2] for line in words.splitlines() if '\t' in line)
    for name, *chinese in list(zip(names, *texts, strict=True))[1:]:
        chinese = list(dict.fromkeys(chinese))
        yield name, ' / '.join(dict.fromkeys(english[text] for text in chinese)), ' / '.join(chinese), ''


def names_page():
    """Every name that a definition has, below the folder that holds it, with what players read in both languages."""
    settings = ROOT / 'data/Settings'
    english = settings / 'Language/OfficialEnglish/Settings'
    kinds, pictures = {}, {}
    for path in sorted(settings.rglob('*.xml')):
        below = path.relative_to(settings)
        if 'Language' in below.parts or len(below.parts) < 2:
            continue
        translated = {}
        if (english / below).exists():
            translated = {text.get('Name'): shown(text) for text in Xml.parse(english / below).iterfind('*/Text')}
        for definition in Xml.parse(path).iterfind('*/*'):
            if name := definition.get('Name') or definition.findtext('Name'):
                kinds.setdefault(below.parent.as_posix(), []).append((name, translated.get(name, ''), shown(definition), below.name))
            for field in definition.iter():
                if field.tag in ('TexPath', 'RipedTexPath', 'HarvestedTexPath') and field.text and name:
                    pictures.setdefault(field.text.split(';')[0].strip(), kinds[below.parent.as_posix()][-1])
    kinds['Pictures for TexPath'] = [(picture, *user[1:]) for picture, user in sorted(pictures.items())]
    kinds['Skills for scripts'] = list(skills())
    sections = []
    for kind, rows in kinds.items():
        asked = ', '.join(field for field, folders in NAMING if any(kind.startswith(folder) for folder in folders.split(',')))
        cells = '\n'.join('<tr>' + ''.join(f'<td>{escape(cell)}</td>' for cell in row) + '</tr>' for row in rows)
        note = f'<p>Named by {asked}</p>' if asked else ''
        sections.append(f'<details id="{kind}"><summary>{kind} ({len(rows)})</summary>{note}<table>{cells}</table></details>')
    return page('Names', f'''<p><a href="index.html">All classes</a></p><h1>Names</h1>
<p>All that the game defines, by the folder below Settings: the name for definitions and scripts, what players read, and the file.</p>
{FIND_NAME}''' + '\n'.join(sections))


def page(title, body):
    return f'<!doctype html><meta charset="utf-8"><title>{title}</title><style>{STYLE}</style>\n{body}\n'


def main(out):
    headers = {folder: [read(path.relative_to(ROOT)) for path in sorted((ROOT / folder).rglob('*.h'))] for folder in FOLDERS}
    for folder, found in headers.items():
        for header in found:
            for one in [*header.classes, *header.enums, *(enum for c in header.classes for enum in c.enums)]:
                pages.setdefault(one.name.split('::')[-1], f'{folder}.html#{one.name.split("::")[-1]}')
    note_numbers(header for found in headers.values() for header in found)
    note_calls()
    out.mkdir(parents=True, exist_ok=True)
    known = {full_name(one, member)
             for found in headers.values() for header in found for one in header.classes for member in [*one.fields, *one.methods]}
    if gone := MEANINGS.keys() - known:
        sys.exit(f'members.txt tells of {", ".join(sorted(gone))}, which nobody has')
    for folder, found in headers.items():
        written.append(folder)
        sections = []
        for header in found:
            for one in header.classes:
                sections += [class_section(one, header.source), *(enum_section(enum, header.source) for enum in one.enums)]
            sections += [enum_section(enum, header.source) for enum in header.enums]
        body = f'<p><a href="index.html">All classes</a></p><h1>{folder}</h1>' + '\n'.join(sections)
        (out / f'{folder}.html').write_text(page(folder, body), encoding='utf-8')
    (out / 'names.html').write_text(names_page(), encoding='utf-8')
    links = '\n'.join(f'<li><a href="{where}">{escape(name)}</a></li>' for name, where in sorted(pages.items(), key=lambda p: p[0].lower()))
    (out / 'index.html').write_text(page('What scripts and definitions can say', f'''<h1>What scripts and definitions can say</h1>
<p>Scripts find the classes in <code>CS.Tolvaran</code>: <code>CS.Tolvaran.World.Instance.map</code>. A dot leads to members, a colon to
what somebody does; what stands in [brackets] can be left out. Definitions write members as elements of the same name.</p>
<p><a href="names.html">Names</a> of items, moods, places and all else that is defined.</p>
<p><code>me</code> is an <a href="lua.html#NpcLuaHelper">NpcLuaHelper</a> in stories, <code>world</code> a <a href="lua.html#WorldLuaHelper">WorldLuaHelper</a>.</p>
{FILTER.replace('MEMBERS', json.dumps({place: ' '.join(names) for place, names in members_of.items()}))}
<ul id="classes">{links}</ul>'''), encoding='utf-8')
    print(f'{len(pages)} classes and enumerations: {out / "index.html"}')


parser = argparse.ArgumentParser(description=__doc__.partition('\n')[0], epilog='Begin with index.html.')
parser.add_argument('folder', nargs='?', type=Path, default=ROOT / 'build/reference', help='for the pages, instead of build/reference')
target = parser.parse_args().folder.absolute()
os.chdir(ROOT)
main(target)
