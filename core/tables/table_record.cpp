/*
 * Fills objects from the rows of settings tables. A `TableForm` is built once for each class from
 * its fields and then reused; `read` and `readFilled` look up each column by its title and leave
 * the conversion of cells to `convert`, which relies on `readText`.
 */
#include "core/tables/table_record.h"

#include "core/tables/members.h"
#include "core/tables/storage.h"
#include "core/text/format.h"

namespace Tolvaran {

namespace {

void convert(const TableForm::Column& column, const std::string& cell, void* place, const KTabObject& table, int row,
             TableForm::Tell tell) {
  const Type& type = *column.member->type;
  if (type.kind == Kind::Bool) {
    // Any number is accepted for a bool: "2" gives true, "0" and "-1" give false. Other words go
    // on to `readText`.
    if (const auto number = parseInteger(cell)) {
      *static_cast<bool*>(place) = *number > 0;
      return;
    }
  }
  if (readText(type, cell, place)) return;
  if (type.kind == Kind::Enum) throw std::invalid_argument("\"" + cell + "\" is no " + std::string(type.cppName()));
  tell(table.Source, formatText("{0}, row {1}: ChangeType {2}=>{3}; {4} must be a number", table.Source, row, cell,
                                type.name, column.title));
  // A failed `readText` writes nothing, so without this the object would keep its earlier value.
  Storage::clear(type, place);
}

}  // namespace

TableForm::TableForm(const Class* type) {
  for (const Member& member : type->fields) {
    const FieldDef& field = *member.field;
    const char* title = field.column ? field.column : member.name;
    // The first key field wins, and it gives the title even if it gets no column itself.
    if (field.flags & KeyColumn && !key) key = title;
    const bool readable = isNumber(member.type->kind) || member.type->kind == Kind::Text ||
                          member.type->kind == Kind::Enum || member.type->kind == Kind::Bool;
    if (readable && !(field.flags & NoColumn)) columns.push_back({&member, title});
  }
}

const TableForm& TableForm::of(const Class* type) {
  static std::unordered_map<const Class*, std::unique_ptr<TableForm>> forms;
  auto& form = forms[type];
  if (!form) form = std::make_unique<TableForm>(type);
  return *form;
}

void TableForm::read(Object* o, const KTabObject& table, int row, Tell tell) const {
  for (const Column& column : columns) {
    const std::string* cell = table.cell(row, table.GetColumnNumber(column.title));
    void* place = column.member->place(o);
    // An empty cell empties the text here, whereas `readFilled` leaves the earlier text standing.
    if (column.member->type->kind == Kind::Text) {
      *static_cast<Str*>(place) = cell ? Str(*cell) : Str();
    } else if (cell && !cell->empty()) {
      convert(column, *cell, place, table, row, tell);
    }
  }
}

void TableForm::readFilled(Object* o, const KTabObject& table, int row, Tell tell) const {
  for (const Column& column : columns) {
    const std::string* cell = table.cell(row, table.GetColumnNumber(column.title));
    if (cell && !cell->empty()) convert(column, *cell, column.member->place(o), table, row, tell);
  }
}

}  // namespace Tolvaran
