#pragma once
#include "core/files/tab_table.h"
#include "core/object/class.h"

namespace Tolvaran {

// How objects of a class stand in settings tables: one a row, each member in the column of its name.
//   KEY Str ID;   COLUMN("Desc") Str Text;   NO_COLUMN int cache;
struct TableForm {
  struct Column {
    const Member* member;
    const char* title;
  };

  using Tell = void (*)(const std::string& file, const std::string& fault);

  explicit TableForm(const Class* type);
  static const TableForm& of(const Class* type);

  // Fills an object from a row. A text takes its cell as it is, null if the table has no such column; other members
  // keep their value where the cell is empty. A number that can't be read is told and becomes 0; the name of an
  // enumeration that there isn't throws.
  void read(Object* o, const KTabObject& table, int row, Tell tell) const;
  // The same with the filled cells only, for a translated copy of the table.
  void readFilled(Object* o, const KTabObject& table, int row, Tell tell) const;

  std::vector<Column> columns;
  const char* key = nullptr;  // title of the key column
};

}  // namespace Tolvaran
