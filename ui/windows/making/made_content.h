#pragma once
#include <map>

#include "core/files/made_folders.h"
#include "core/tasks/task.h"
#include "core/time/machine.h"

namespace Tolvaran {

// The folder of the people, stories and thoughts that the player makes. The game reads it like a mod; those that he
// shares lie in a folder of the same kind. Operations answer with what went wrong, or an empty text.
struct MadeContent : MadeFolders {
  enum Origin { Own = 1, Shared = 2 };  // column IsCreat of the tables

  static Str folder();
  // A file keeps the time at which it was first written: records are listed in that order.
  static Str write(const Str& base, const char* kind, const Str& file, const std::string& text);
  static Str remove(const char* kind, const Str& file);  // one that was never written is no failure

  // The keys of written records, oldest first; then the others as they were.
  template <class Key>
  static void sortByAge(std::vector<Key>& keys, const char* kind) {
    std::map<Key, int64_t> ages;  // each file is looked at once
    for (auto& key : keys) ages[key] = age(kind, key);
    std::ranges::stable_sort(keys, {}, [&](const Key& key) { return ages[key]; });
  }

  static std::string cell(const Str& text);         // without tabs and breaks, which would split the row
  static std::string cellOfLines(const Str& text);  // breaks stay, as \n
  static Str lines(const Str& cell);                // the reverse

  static Task<> announce(Str what);  // tells the player for a moment what is being written
  // Empty: all went well. The folder's record is then written too.
  static void tellSaved(const Str& failure);
  static void tellRemoved(const Str& failure);

  // For tables that know their records by number.
  template <class Known>
  static int newId(Known known) {
    int id = 0;
    while (id <= 0 || known(id)) id = int(Machine::chance() >> 1);
    return id;
  }

 private:
  static int64_t age(const char* kind, int id) { return age(kind, Str(std::to_string(id))); }
  static int64_t age(const char* kind, const Str& name);
};

}  // namespace Tolvaran
