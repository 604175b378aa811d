#pragma once
// What scripts keep beside the player's settings, under names that begin with "Mod.". The same file has to take both,
// so they get only so much room.
#include "core/files/script_reach.h"
#include "core/json/players_record.h"
#include "core/json/written_size.h"
#include "core/log/log.h"
#include "core/object/dict.h"

namespace Tolvaran::KeptByScripts {

inline constexpr size_t MostBytes = 5 << 20;

inline bool isOne(const Str& name) { return PlayersRecord::isKeptByScripts(name.sv()); }

inline size_t sizeOf(const Str& text) { return writtenSize(text.sv()); }
inline size_t sizeOf(float) { return 16; }

// Without the value that is about to be replaced, if there is one.
template <class... Values>
size_t bytes(const Str& replaced, const Dict<Str, Values>&... tables) {
  size_t all = 0;
  const auto count = [&](auto& table) {
    for (auto& [name, value] : table)
      if (isOne(name) && name != replaced) all += sizeOf(name) + sizeOf(value);
  };
  (count(tables), ...);
  return all;
}

// Before a script sets a value: throws if there is no room for it.
template <class Value, class... Values>
void check(const Str& name, const Value& value, const Dict<Str, Values>&... tables) {
  if (ScriptActs::now() && isOne(name) && bytes(name, tables...) + sizeOf(name) + sizeOf(value) > MostBytes)
    throw std::invalid_argument("scripts can keep five megabytes here, and no more");
}

// When the file is read, which may come from a time without that limit
template <class... Values>
void dropExcess(const Dict<Str, Values>&... tables) {
  if (bytes({}, tables...) <= MostBytes) return;
  KLog::Err("What scripts have kept leaves the player's settings no room, and is dropped");
  const auto drop = [](auto table) {
    for (auto& name : table.Keys())
      if (isOne(name)) table.Remove(name);
  };
  (drop(tables), ...);
}

}  // namespace Tolvaran::KeptByScripts
