#pragma once
// What scripts keep beside the player's settings, under names like "Mod.Bell.Volume". The same file has to take both,
// so they get only so much room; and each mod at most half of what the others leave, so that there is always some for
// the next one. The file tells which mod has written a value, as any script can call it what it likes.
#include <functional>
#include <map>
#include <set>

#include "core/files/script_reach.h"
#include "core/json/players_record.h"
#include "core/json/written_size.h"
#include "core/log/log.h"
#include "core/object/dict.h"
#include "mods/mod_faults.h"

namespace Tolvaran::KeptByScripts {

inline constexpr size_t MostBytes = 5 << 20, MostOfOne = 1 << 20;

inline bool isOne(const Str& name) { return PlayersRecord::isKeptByScripts(name.sv()); }

using Keepers = Dict<Str, Str>;  // mods, by the names of their values

// Whether the script that asks for it, if one does, may write or delete the value: neither a setting of the player nor
// what another mod keeps.
bool mayChange(const Str& name, const Keepers& keepers);

// Whether nobody goes on with the value: neither a mod that is there, on or off, nor a later version of its own.
bool isLeft(const Str& name, const Keepers& keepers);

inline size_t sizeOf(const Str& text) { return writtenSize(text.sv()); }
inline size_t sizeOf(float) { return 16; }

// With the note of who keeps it
template <class Value>
size_t sizeOf(const Str& name, const Value& value, const Str& keeper) {
  return sizeOf(name) + sizeOf(value) + (keeper.empty() ? 0 : sizeOf(name) + sizeOf(keeper));
}

// Beside the value that is about to be replaced: by the others, and by the mod that will keep the new one
struct Taken {
  size_t others = 0, own = 0;
  size_t ownBefore = 0;  // with the old value
};

template <class Value, class... Values>
Taken taken(const Str& name, const Str& mod, const Keepers& keepers, const Dict<Str, Values>&... tables) {
  Taken bytes;
  const auto add = [&]<class Other>(const Dict<Str, Other>& table) {
    for (auto& [one, value] : table) {
      if (!isOne(one)) continue;
      const Str keeper = keepers.get(one);
      const size_t size = sizeOf(one, value, keeper);
      if (keeper == mod) bytes.ownBefore += size;
      if (std::is_same_v<Value, Other> && one == name) continue;  // a number and a text may have one name
      (one == name || keeper == mod ? bytes.own : bytes.others) += size;
    }
  };
  (add(tables), ...);
  return bytes;
}

// Of the values with such names, which are free again. Gives their number.
template <class... Values>
size_t drop(const std::function<bool(const Str& name)>& goes, Keepers keepers, const Dict<Str, Values>&... tables) {
  std::set<Str> names;
  const auto seek = [&](auto& table) {
    for (auto& [name, value] : table)
      if (isOne(name) && goes(name)) names.insert(name);
  };
  (seek(tables), ...);
  const auto dropFrom = [&](auto table) {
    for (auto& name : names) table.Remove(name);
  };
  (dropFrom(tables), ...);
  dropFrom(keepers);
  return names.size();
}

// Gives this mod the room of what others have kept that are gone.
template <class... Values>
void dropLeft(const Str& mod, Keepers keepers, const Dict<Str, Values>&... tables) {
  const auto isFree = [&](const Str& name) { return keepers.get(name) != mod && isLeft(name, keepers); };
  if (const size_t count = drop(isFree, keepers, tables...))
    KLog::Info("What {0} values of mods that are gone had taken is free for others", count);
}

// Before a script sets a value: throws if there is no room for it.
template <class Value, class... Values>
void check(const Str& name, const Value& value, Keepers keepers, const Dict<Str, Values>&... tables) {
  if (!ScriptActs::now() || !isOne(name)) return;
  const Str mod = ModFaults::modAtWork();
  const size_t size = sizeOf(name, value, mod);
  const auto fits = [&] {
    const auto [others, own, ownBefore] = taken<Value>(name, mod, keepers, tables...);
    if (own + size <= ownBefore) return true;  // who had more may keep it
    if (own + size > MostOfOne) throw std::invalid_argument("a mod can keep one megabyte here, and no more");
    return others + 2 * (own + size) <= MostBytes;
  };
  if (!fits()) {
    dropLeft(mod, keepers, tables...);
    if (!fits()) throw std::invalid_argument("mods have kept so much here that there is no room for that");
  }
  mod.empty() ? void(keepers.Remove(name)) : void(keepers[name] = mod);
}

// When the file is read, which may come from a time without that limit: whoever has kept the most loses it.
template <class... Values>
void dropExcess(Keepers keepers, const Dict<Str, Values>&... tables) {
  std::map<std::string, size_t> taken;
  size_t all = 0;
  const auto add = [&](auto& table) {
    for (auto& [name, value] : table) {
      const size_t size = isOne(name) ? sizeOf(name, value, {}) : 0;
      taken[keepers.get(name).str()] += size;
      all += size;
    }
  };
  (add(tables), ...);
  while (all > MostBytes) {
    const auto most = std::ranges::max_element(taken, {}, [](auto& entry) { return entry.second; });
    const std::string& keeper = most->first;  // empty where none is known
    KLog::Err("What {0} has kept leaves the player's settings no room, and is dropped",
              keeper.empty() ? "a script" : keeper);
    drop([&](const Str& name) { return keepers.get(name).sv() == keeper; }, keepers, tables...);
    all -= most->second;
    taken.erase(most);
  }
}

}  // namespace Tolvaran::KeptByScripts
