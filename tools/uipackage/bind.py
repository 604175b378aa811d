#!/usr/bin/env python3
"""Writes the binding classes of the UI package from its contract.

bind.py CONTRACT OUT: one header per component in OUT/ui/bindings, their tables in OUT/ui/bindings/tables_N.cpp.
"""
import hashlib
import json
import sys
from pathlib import Path

BATCHES = 4
BASES = {'button': 'Button', 'component': 'Component', 'label': 'Label', 'progress bar': 'ProgressBar',
         'slider': 'Slider', 'combo box': 'ComboBox', 'scroll bar': 'ScrollBar'}
KINDS = {'image': 'Image', 'text': 'TextField', 'richtext': 'RichTextField', 'input': 'TextInput', 'loader': 'Loader',
         'list': 'ListView', 'tree': 'TreeView', 'graph': 'Graph', 'group': 'Group', 'movieclip': 'MovieClip',
         'component': 'Component', 'label': 'Label'}
SPACE = 'namespace Tolvaran::UI::InGame {\n'


def item_id(component):
    """The id in the URL. Components without a known one take one made from their name, so that it never changes."""
    return component.get('id') or 'x' + hashlib.md5(component['name'].encode()).hexdigest()[:7]


def fields(component):
    """Type and name of each member, in the order of the elements."""
    for controller in component.get('controllers', []):
        if controller:
            yield 'Controller', controller['name']
    for child in component.get('children', []):
        if child:
            yield KINDS.get(child[1], 'UI_' + child[1]), child[-1] if len(child) > 2 else child[0]
    for transition in component.get('transitions', []):
        if transition:
            yield 'Transition', transition


def header(component):
    name = component['name']
    members = list(fields(component))
    comments = {field: f'  // {said}' for field, said in component.get('parts', {}).items()}
    nested = sorted({kind for kind, _ in members if kind.startswith('UI_')} - {'UI_' + name})
    return ('#pragma once\n#include "ui/bindings/binding.h"\n\n' + SPACE +
            ''.join(f'class {n};\n' for n in nested) +
            f'\n// {component["purpose"]}\n'
            f'class UI_{name} : public {BASES[component["kind"]]} {{\n'
            f'  BINDING({name}, "{item_id(component)}")\n public:\n' +
            ''.join(f'  Ref<{kind}> m_{field};{comments.get(field, "")}\n' for kind, field in members) +
            ''.join(f'  auto& {part}() const {{ return m_{field}; }}\n'
                    for field, part in part_names(component).items()) + '};\n}\n')


def part_names(component):
    """What code and layouts call the parts that have only a number."""
    return {field: said.partition(':')[0] for field, said in component.get('parts', {}).items()}


def named(component, child):
    name = part_names(component).get(child[-1] if len(child) > 2 else child[0])
    return [*child[:2], name] if name else child


def text(value):
    return 'nullptr' if value is None else json.dumps(value, ensure_ascii=False)


def table(kind, name, rows):
    return f'static constexpr {kind} {name}[] = {{{", ".join(rows)}}};\n' if rows else ''


def tables(component):
    """The constant tables of one component, and its entry in the list of all."""
    name = component['name']
    own = f'UI_{name}'
    out, entry = '', {}

    def add(kind, part, rows):
        nonlocal out
        if rows:
            out += table(kind, f'{part}_{name}', rows)
            entry[part] = f'{part}_{name}'

    def names(part, key, values):
        nonlocal out
        out += table('const char*', f'{part}_{name}_{key}', [text(v) for v in values])
        return f'{part}_{name}_{key}'

    controllers = []
    for i, c in enumerate(component.get('controllers', [])):
        c = c or {'name': None}
        pages = max(len(c.get('pages', [])), c.get('count', 0), 2)
        row = f'{text(c["name"])}, {pages}'
        if 'pageNames' in c:
            row += ', ' + names('pages', i, c['pageNames'])
        controllers.append(f'{{{row}}}')
    add('ControllerInfo', 'controllers', controllers)
    add('ChildInfo', 'children', [f'{{{", ".join(text(v) for v in named(component, child or [None, "graph"]))}}}'
                                  for child in component.get('children', [])])
    add('const char*', 'transitions', [text(t) for t in component.get('transitions', [])])
    lists = []
    for element, entries in component.get('lists', {}).items():
        row = f'{text(element)}, {text(entries.get("item"))}, {entries.get("count", len(entries.get("names", [])))}'
        if 'names' in entries:
            row += ', ' + names('entries', element, entries['names'])
        lists.append(f'{{{row}}}')
    add('ListInfo', 'lists', lists)

    members = list(fields(component))
    out += table('FieldDef', f'fields_{name}',
                 [f'{{"m_{f}", &typeOf<Ref<{kind}>>, offsetof({own}, m_{f}), 0, {i}}}'
                  for i, (kind, f) in enumerate(members)])
    out += (f'const Class* {own}::classInfo() {{\n  static const Class* info = describeBinding<{own}, '
            f'{BASES[component["kind"]]}>("Tolvaran::UI::InGame::{own}", fields_{name});\n  return info;\n}}\n'
            f'static const Registered registered_{name}("Tolvaran::UI::InGame::{own}", {own}::classInfo);\n')
    parts = ''.join(f', .{part} = {entry[part]}' for part in ('controllers', 'children', 'transitions', 'lists')
                    if part in entry)
    return out, (f'{{.name = "{name}", .id = "{item_id(component)}", .kind = "{component["kind"]}", '
                 f'.make = makeBinding<{own}>, .firstField = offsetof({own}, m_{members[0][1]}){parts}}}')


def write(path, content):
    if not path.exists() or path.read_text(encoding='utf-8') != content:
        path.write_text(content, encoding='utf-8')


def main(contract, out):
    components = json.loads(Path(contract).read_text(encoding='utf-8'))['components']
    folder = Path(out) / 'ui/bindings'
    folder.mkdir(parents=True, exist_ok=True)
    for component in components:
        write(folder / f'UI_{component["name"]}.h', header(component))
    for n in range(BATCHES):
        batch = components[n::BATCHES]
        parts = [tables(component) for component in batch]
        write(folder / f'tables_{n + 1}.cpp',
              '#include "ui/bindings/tables.h"\n' + ''.join(f'#include "ui/bindings/UI_{c["name"]}.h"\n' for c in batch) +
              SPACE + ''.join(part for part, _ in parts) +
              f'static constexpr ComponentInfo all[] = {{\n' + ''.join(f'    {entry},\n' for _, entry in parts) +
              f'}};\nstd::span<const ComponentInfo> bindings{n + 1}() {{ return all; }}\n}}\n')


main(*sys.argv[1:])
