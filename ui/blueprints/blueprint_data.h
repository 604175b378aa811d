#pragma once
// A blueprint as its file "Content.json" holds it, and what the windows ask about it.
#include "defs/enums/thing_dir.h"

namespace Tolvaran {

class DLCThing;
class ThingDef;

// One building, floor or roof.
class BlueprintBuildData : public Object {
  GAME_CLASS(BlueprintBuildData, RECORD)
 public:
  int x = 0;  // from the lower left corner
  int y = 0;
  Str name;
  Str stuffname;
  g_emThingDir dir = g_emThingDir::None;
  Str itemdefname;  // lies on it, if it is a shelf
  Str m_sMod;       // that the building or the item came from

  Str menuName() const;        // some buildings have a second form that the build menu doesn't list
  ThingDef* building() const;  // that is planned for it; null if the game has none
  ThingDef* material() const;
  ThingDef* item() const;
};

class BlueprintData : public Object {
  GAME_CLASS(BlueprintData, RECORD)
 public:
  using PackThings = Dict<int, List<Ref<DLCThing>>>;
  static constexpr int Own = 1, Shared = 2;  // values of `creat`

  int id = 0;
  Str displayname;
  int minx = 0;
  int miny = 0;
  int maxx = 0;
  int maxy = 0;
  List<Ref<BlueprintBuildData>> blueprintBuildDatas;  // floors, buildings, roofs
  Str des;
  int creat = 0;
  int sort = 0;

  UNSAVED Str mod;       // the shown name of the one that brings it
  UNSAVED Str filepath;  // its folder
  UNSAVED bool FromSettings = false;

  UNSAVED Str get_GetDisplayname() const;  // without words that may not be shown
  void set_GetDisplayname(const Str& v) { displayname = v; }
  Str GetTexPath(bool needfilehead) const;
  Str GetNeed(Out<bool> hadneed, const Str& separator, const Str& format, bool shownowstuffcount,
              bool skipmoditem) const;
  Str GetDes(Out<bool> hadneed, bool shownowstuffcount) const;
  Str needs(const Str& separator, bool withStock) const;
  HIDDEN Str needsAndWhatIsFree() const;  // of the stock, beside what other plans wait for
  Str description(bool withStock) const;  // after the needs
  Str lossWarning() const;                // empty if nothing is lost

  bool CheckBuildOrItem(Out<PackThings> dlcthings) const;  // whether the game knows all that is in it
  bool isWhole() const;
  List<Ref<ThingDef>> CheckBuildUnLock() const;  // what the sect can't build yet; null: nothing
  List<Str> CheckBuildUnLockOnlyName() const;
  List<Ref<ThingDef>> GetAllBuilds() const;
  bool CheckBlueSize() const;  // small enough to be shared
  bool CheckMod() const;       // holds something of a mod
  Ref<BlueprintData> Copy() const;
};

}  // namespace Tolvaran
