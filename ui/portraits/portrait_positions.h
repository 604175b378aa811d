#pragma once
#include "core/object/dict.h"
#include "defs/def_base.h"

namespace Tolvaran {

class NpcRolepaintPartData;

// Where a picture of a portrait stands, if not in the middle of the frame, which is 512 units wide.
class NpcRolepaintPosition : public DefBase {
  GAME_CLASS(NpcRolepaintPosition)
 public:
  Str race;  // as names of pictures have it
  int sex = 0;
  Str path;
  float x = Middle, y = Middle;
  float rotation = 0;  // degrees
  float scale = 1;

  static constexpr float Middle = 256;
};

// The table of these, which the portrait tool writes.
struct PortraitPositions {
  static NpcRolepaintPosition* find(const NpcRolepaintPartData& portrait, const Str& path);  // null: in the middle
  static void add(const NpcRolepaintPartData& portrait, NpcRolepaintPosition* position);     // in place of an old one
  static Str save();  // what went wrong, or empty

 private:
  using Table = Dict<Str, Dict<Str, Ref<NpcRolepaintPosition>>>;  // by race, with the sex if that counts, and picture
  static Table read();
  static Table& table();
  static Str keyOf(const Str& race, int sex) { return sex > 0 ? race + std::to_string(sex) : race; }
  static std::pair<Str, int> raceAndSex(const NpcRolepaintPartData& portrait);
};

}  // namespace Tolvaran
