#pragma once
#include "save/records/sl_compress_wall_group.h"

namespace Tolvaran::SaveLoad {

// What all walls of a group have in common, each 0 or 1.
class SL_CompressWallKey : public Object {
  GAME_CLASS(SL_CompressWallKey, RECORD)
 public:
  int islock = 0;
  int iscmdlock = 0;
  int actdisable = 0;
  int actlogicdisable = 0;
  int hide = 0;
  int isvalid = 0;
  int nochangename = 0;
  int fullhp = 0;

  static int MakeFlag(int haslock, int hascmdlock, int actdisable, int actlogicdisable, int hide, int isvalid,
                      int nochangename, int fullhp) {
    return haslock | hascmdlock << 1 | actdisable << 2 | actlogicdisable << 3 | hide << 4 | isvalid << 5 |
           nochangename << 6 | fullhp << 7;
  }
};

class SL_CompressWallKeyGroups : public Object {
  GAME_CLASS(SL_CompressWallKeyGroups, RECORD)
 public:
  List<Ref<SL_CompressWallKey>> keys;
  List<Ref<SL_CompressWallGroup>> groups;
  UNSAVED Dict<int, int> k2idx = Dict<int, int>::make();

  // True when the group is new, so that its key has to be filled.
  bool GetCompressWall(int flag, Out<Ref<SL_CompressWallKey>> key, Out<Ref<SL_CompressWallGroup>> group) {
    int* found = k2idx.find(flag);
    int index = found ? *found : keys.Count();
    if (!found) {
      k2idx[flag] = index;
      keys.Add(new SL_CompressWallKey);
      groups.Add(new SL_CompressWallGroup);
    }
    key = keys[index];
    group = groups[index];
    return !found;
  }
};

class SL_CompressWalls : public Object {
  GAME_CLASS(SL_CompressWalls, RECORD)
 public:
  using ByCount = Dict<int, Ref<SL_CompressWallKeyGroups>>;
  // By definition, material, roof, material of the roof, new material, element and amount of material.
  Dict<Str, Dict<Str, Dict<Str, Dict<Str, Dict<Str, Dict<int, ByCount>>>>>>
      def_stuff_roofdef_roofstuff_newstuff_element_stuffcount_walls;
};

}  // namespace Tolvaran::SaveLoad
