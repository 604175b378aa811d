#pragma once
// What scripts keep beside the player's settings, under names like "Mod.Bell.Volume". The same file has to take both,
// so they get only so much room; and each mod a part of it, so that one can't take that of all others. The file tells
// which mod has written a value, as any script can call it what it likes.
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

inline size_t sizeOf(const Str& text) { return writtenSize(text.sv()); }
inline size_t sizeOf(float) { return 16; }

// With the note of who keeps it
template <class Value>
size_t sizeOf(const Str& name, const Value& value, const Str& keeper) {
  return sizeOf(name) + sizeOf(value) + (keeper.empty() ? 0 : sizeOf(name) + sizeOf(keeper));
}

struct Taken {
  size_t all = 0, own = 0, before = 0;  // by everybody, by one mod, under one name
};

template <class... Values>
Taken taken(const Str& name, const Str& mod, const Keepers& keepers, const Dict<Str, Values>&... tables) {
  Taken bytes;
  const auto add = [&](auto& table) {
    for (auto& [one, value] : table) {
      if (!isOne(one)) continue;
      const Str keeper = keepers.get(one);
      const size_t size = sizeOf(one, value, keeper);
      bytes.all += size;
      if (one == name || keeper == mod) bytes.own += size;
      if (one == name) bytes.before += size;
    }
  };
  (add(tables), ...);
  return bytes;
}

// Before a script sets a value: throws if there is no room for it.
template <class Value, class... Values>
void check(const Str& name, const Value& value, Keepers keepers, const Dict<Str, Values>&... tables) {
  if (!ScriptActs::now() || !isOne(name)) return;
  const Str mod = ModFaults::modAtWork();
  const size_t size = sizeOf(name, value, mod);
  const auto [all, own, before] = taken(name, mod, keepers, tables...);
  if (own - before + size > std::max(own, MostOfOne))  // who had more may keep it
    throw std::invalid_argument("a mod can keep one megabyte here, and no more");
  if (all - before + size > MostBytes) throw std::invalid_argument("scripts can keep five megabytes here, and no more");
  if (!mod.empty()) keepers[name] = mod;
}

// When the file is read, which may come from a time without that limit
template <class... Values>
void dropExcess(Keepers keepers, const Dict<Str, Values>&... tables) {
  if (taken({}, {}, {}, tables...).all <= MostBytes) return;
  KLog::Err("What scripts have kept leaves the player's settings no room, and is dropped");
  const auto drop = [](auto table) {
    for (auto& name : table.Keys())
      if (isOne(name)) table.Remove(name);
  };
  (drop(tables), ...);
  keepers.Clear();  // the names are free again
}

}  // namespace Tolvaran::KeptByScripts
