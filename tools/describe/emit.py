"""Writes the tables of described classes, and the switch that calls their methods.

Our own names are written in full: the class may have members that are called the same."""
import re

OURS = '::Tolvaran::'
FLAGS = {'SAVED': 'Saved', 'UNSAVED': 'Unsaved', 'XML_FLAT': 'XmlFlat', 'XML_REST': 'XmlRest',
         'NO_COLUMN': 'NoColumn', 'KEY': 'KeyColumn', 'GAMES_OWN': 'GamesOwn'}
# Common types, spared the templates: what makes an argument of a value, and the type's table entry.
ARGUMENTS = {'int': ('int({}.toWhole())', 'int'), 'bool': ('{}.toBool()', 'bool'), 'float': ('float({}.toDouble())', 'float'),
             'const Str&': ('{}.asText()', 'Str'), 'Str': ('{}.asText()', 'Str')}
RESULTS = {'int', 'bool', 'float', 'Str', 'const Str&'}
COUNTED = re.compile(r'(Ref|List|Dict|Set|Fn|Action)<|Value$')
MOST_REST = 100


def flags_of(member, extra=()):
    flags = [FLAGS[m] for m in member.marks if m in FLAGS]
    if 'SAVED_P' in member.marks:
        flags += ['Saved', 'AsProperty']
    if not member.public or 'HIDDEN' in member.marks:
        flags.append('Private')
    return ' | '.join(OURS + flag for flag in flags + list(extra)) or '0'


def array(kind, name, items):
    return f'  static constexpr {OURS}{kind} {name}[] = {{\n' + ''.join(f'      {{{i}}},\n' for i in items) + '  };\n'


def enum_tables(enum, name):
    values = ', '.join(f'{{{exact}, int({enum.name}::{cpp})}}' for exact, cpp in enum.values)
    return (f'static constexpr std::pair<const char*, int> {name}_[] = {{{values}}};\n'
            f'static constexpr {OURS}EnumInfo {name}{{"{enum.name}", {name}_, {len(enum.values)}}};\n')


def field_table(fields):
    rows = []
    for f in fields:
        row = [f.marks.get('NAME', f'"{f.name}"'), f'&{OURS}typeOf<decltype(S::{f.name})>', f'offsetof(S, {f.name})',
               flags_of(f), str(f.order)]
        texts = [f.marks.get(m, 'nullptr') for m in ('XML', 'XML_ITEM', 'COLUMN')]
        while texts and texts[-1] == 'nullptr':
            texts.pop()
        rows.append(', '.join(row + texts))
    return array('FieldDef', 'fields', rows)


def is_out(kind):
    return kind.startswith('Out<')


def is_result(kind):
    return kind.startswith(('Out<', 'InOut<'))


def result_type(kind):
    return kind[kind.index('<') + 1:-1]


def argument(kind, i):
    return ARGUMENTS.get(kind, (f'{OURS}argument<{kind}>({{}})',))[0].format(f'a[{i}]')


def give(i, kind, value):
    return f'{OURS}{"give" if kind in RESULTS else "giveAny"}(r[{i}], {value});'


def is_task(method):
    """Scripts can't wait for one: it is started for them, and ends with the game like any other."""
    return method.returns.startswith('Task<')


def call_of(method, count):
    """One call with this many arguments."""
    given, arguments, out = 0, [], 0
    for kind, _ in method.parameters:
        if is_result(kind):
            arguments.append(f'out{out}')
            out += 1
            given += not is_out(kind)
        elif kind == 'Rest':
            arguments.append(f'{OURS}Rest(a + {given}, n - {given})')
        elif given == count:
            break
        else:
            arguments.append(argument(kind, given))
            given += 1
    arguments = ', '.join(arguments)
    if method.name == 'new':
        return f'r[0] = {OURS}construct<S>({arguments});'
    call = f'{"S::" if method.static else "o->"}{method.name}({arguments})'
    if is_task(method):
        return f'{OURS}KCoroutine::StartCoroutine({call});'
    return call + ';' if method.returns == 'void' else give(0, method.returns, call)


def has_result(method):
    return method.returns != 'void' and not is_task(method)


def limits(method):
    inputs = [(kind, default) for kind, default in method.parameters if not is_out(kind)]
    rest = bool(inputs) and inputs[-1][0] == 'Rest'
    least = sum(not default for _, default in inputs) - (rest and not inputs[-1][1])
    return least, len(inputs) - rest, rest


def call_case(i, method):
    least, most, rest = limits(method)
    inputs = [kind for kind, _ in method.parameters if not is_out(kind)]
    places = iter([i for i, kind in enumerate(inputs) if is_result(kind)])
    results = [kind for kind, _ in method.parameters if is_result(kind)]
    outs = [result_type(kind) for kind in results]
    lines = [f'{kind} out{j}{{{"" if is_out(results[j]) else argument(kind, next(places))}}};'
             for j, kind in enumerate(outs)]
    calls = [call_of(method, count) for count in range(least, most + 1)]
    choice = ''.join(f'if (n >= {least + j}) {calls[j]} else ' for j in range(len(calls) - 1, 0, -1))
    lines.append(choice + calls[0])
    first = has_result(method)
    lines += [give(j + first, kind, f'out{j}') for j, kind in enumerate(outs)]
    body = '\n          '.join(lines)
    return f'      case {i}: {{\n          {body}\n          break;\n      }}\n'


def method_tables(methods):
    out, rows, cases = '', [], []
    for i, m in enumerate(methods):
        least, most, rest = limits(m)
        kinds = [kind for kind, _ in m.parameters if not is_out(kind) and kind != 'Rest']
        results = has_result(m) + sum(is_result(kind) for kind, _ in m.parameters)
        row = [f'"{m.name}"', str(least), str(MOST_REST if rest else most), str(results),
               flags_of(m, ['Static'] if m.static else [])]
        free = [kind.startswith(('OrNull<', 'InOut<Ref<')) for kind in kinds]  # may be nil
        kinds = [result_type(kind) if is_result(kind) else kind for kind in kinds]
        if kinds:
            types = ', '.join([f'&{OURS}typeOf<{ARGUMENTS[kind][1]}>' if kind in ARGUMENTS else f'{OURS}parameterType<{kind}>()'
                               for kind in kinds] + ['nullptr'])
            out += f'  static constexpr const {OURS}Type* parameters{i}[] = {{{types}}};\n'
            row.append(f'parameters{i}')
            or_null = sum(one << j for j, one in enumerate(free))
            if or_null:
                row.append(str(or_null))
        rows.append(', '.join(row))
        cases.append(call_case(i, m))
    return (out + array('MethodDef', 'methods', rows) +
            f'  static void call({OURS}Object* self, int method, const {OURS}Value* a, int n, {OURS}Value* r) {{\n'
            '    auto o = static_cast<S*>(self);\n    (void)o, (void)a, (void)n, (void)r;\n'
            '    switch (method) {\n' + ''.join(cases) + '    }\n  }\n')


def property_rows(methods):
    getters, setters = {}, {}
    for i, m in enumerate(methods):
        if m.name.startswith('get_') and not m.parameters:
            getters[m.name[4:]] = (i, m)
        if m.name.startswith('set_') and len(m.parameters) == 1 and (m.public or 'NAMED' in m.marks or 'SAVED_P' in m.marks):
            setters[m.name[4:]] = i
    rows = []
    for name, (i, getter) in sorted(getters.items(), key=lambda g: g[1][1].order):
        kind = f'&{OURS}typeOf<std::remove_cvref_t<decltype(std::declval<S&>().get_{name}())>>'
        exact = getter.marks.get('NAME', f'"{name}"')
        rows.append(f'{exact}, {kind}, {i}, {setters.get(name, -1)}, '
                    f'{flags_of(getter, ["Static"] if getter.static else [])}, {getter.order}')
    return rows


def is_callable(method):
    if '...' in method.returns or any('...' in kind or '(*' in kind or '&&' in kind for kind, _ in method.parameters):
        return False
    if method.name == 'new' and not method.parameters:
        return False
    saved_accessor = method.name[:4] in ('get_', 'set_') and 'SAVED_P' in method.marks
    return 'NAMED' in method.marks or saved_accessor or (method.public and 'HIDDEN' not in method.marks)


def is_known(field):
    if field.type.endswith('&') or field.type.startswith('std::') or 'const' in field.type.split():
        return False
    marked = field.marks.keys() & {'SAVED', 'SAVED_P', 'NAMED', 'DEFAULT'}
    return field.public or marked or COUNTED.match(field.type)


def describe_class(found):
    fields = [f for f in found.fields if not f.static and is_known(f)]
    statics = [f for f in found.fields if f.static and f.public and 'HIDDEN' not in f.marks and not f.type.endswith('&')]
    saved = {m.name[4:] for m in found.methods if m.name.startswith('get_') and 'SAVED_P' in m.marks}
    for m in found.methods:
        if m.name.startswith('set_') and m.name[4:] in saved:
            m.marks = {**m.marks, 'NAMED': True}
    methods = sorted((m for m in found.methods if is_callable(m)), key=lambda m: m.name)
    properties = property_rows(methods)
    defaults = [f for f in fields if 'DEFAULT' in f.marks]
    out = f'struct {found.name}::Description_ {{\n  using S = {found.name};\n'
    for i, enum in enumerate(found.enums):
        out += enum_tables(enum, f'enum{i}')
    if fields:
        out += field_table(fields)
    if methods:
        out += method_tables(methods)
    if properties:
        out += array('AccessDef', 'properties', properties)
    if statics:
        rows = ''.join(f'{{"{f.name}", &{OURS}typeOf<std::remove_cv_t<decltype(S::{f.name})>>, (void*)&S::{f.name}, '
                       f'std::is_const_v<decltype(S::{f.name})>, {flags_of(f)}}}, ' for f in statics)
        out += f'  static inline const {OURS}StaticDef statics[] = {{{rows}}};\n'
    if defaults:
        rows = ' '.join(f'o->{f.name} = {f.marks["DEFAULT"]};' for f in defaults)
        out += f'  static void setDefaults({OURS}Object* self) {{\n    auto o = static_cast<S*>(self);\n    {rows}\n  }}\n'

    def table(items, name):
        return f'{name}, {len(items)}' if items else 'nullptr, 0'

    unique = found.name.replace('::', '_')
    mode = 'Record' if found.mode == 'RECORD' else 'Marked' if found.mode == 'MARKED' else 'OfBase'
    out += (f'  static constexpr {OURS}ClassDef def{{"{found.name}", {found.base or OURS + "Object"}::classInfo, {OURS}construct<S>, '
            f'{table(fields, "fields")}, {table(methods, "methods")}, {"call" if methods else "nullptr"}, '
            f'{table(properties, "properties")}, {table(statics, "statics")}, '
            f'{"setDefaults" if defaults else "nullptr"}, {OURS}SaveMode::{mode}}};\n}};\n'
            f'static const Class* info_{unique};\n'
            f'const Class* {found.name}::classInfo() {{\n'
            f'  return info_{unique} ? info_{unique}\n'
            f'             : describe(info_{unique}, Description_::def, startsWithObject<{found.name}>());\n}}\n')
    out += f'static const Registered registered_{unique}("{found.name}", {found.name}::classInfo);\n'
    for i, _ in enumerate(found.enums):
        out += f'static const Registered registered_{unique}_{i}(&{found.name}::Description_::enum{i});\n'
    return out


def describe(header):
    """The text for a header, and whether it has a class."""
    out = ''
    for enum in header.enums:
        unique = 'enum_' + enum.name.replace('::', '_')
        out += enum_tables(enum, unique) + f'static const Registered registered_{unique}(&{unique});\n'
    out += ''.join(describe_class(c) for c in header.classes)
    if out:
        tasks = '#include "core/tasks/coroutine.h"\n' if f'{OURS}KCoroutine' in out else ''
        out = f'// Written by tools/describe from {header.path}.\n{tasks}namespace Tolvaran {{\n{out}}}\n'
    return out, bool(header.classes)
