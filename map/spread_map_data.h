#pragma once
#include "save/records/sl_map.h"

namespace Tolvaran {

class MapEffectSourceData;
enum class g_emSpreadKind;

// The fire on one cell.
class SpreadData : public Object {
  GAME_CLASS(SpreadData, RECORD)
 public:
  UNSAVED Ref<MapEffectSourceData> TSouce;
  UNSAVED Ref<MapEffectSourceData> LSouce;
  List<int> P{0, 0};     // power by kind; 1 to 3: it burns
  float NextUpdate = 0;  // 0: never visited
};

// Fire: it grows while something on its cell can burn, and at full power jumps to the cells around.
class SpreadMapData : public Object {
  GAME_CLASS(SpreadMapData)
 public:
  bool FalseFire = false;  // fires are only shown
  List<int> SpreadCount{0, 0};

  SpreadMapData();
  void Init(int w, int h);
  void SetSpread(int key, g_emSpreadKind kind, int power);
  void AddFireAtKey(int key, int power, bool checkrate = false);
  bool CheckFlammability(int key, bool checkrate);
  int GetSpreadPower(int key, g_emSpreadKind k) const;
  int GetSpreadCount(g_emSpreadKind kind) const { return SpreadCount[int(kind) - 1]; }
  HIDDEN std::vector<std::pair<int, int>> fires() const;  // cells and how strongly they burn
  bool IsDataEmpty(SpreadData* data) const;
  void Step(float dt);
  GAMES_OWN void Destroy();
  void GetSaveData(SL_Map* data);
  void LoadSaveData(SL_Map* data);
  GAMES_OWN void AfterLoad();

 private:
  void heat(int key, SpreadData& data, bool burns);
  void visit(int key, SpreadData* data);
  bool hasFuel(int key) const;
  float interval(Out<int> growth) const;

  Dict<int, Ref<SpreadData>> GDMData = Dict<int, Ref<SpreadData>>::make();
  List<int> DoKeyList;  // being visited
  int DoKeyIndex = 0;
};

}  // namespace Tolvaran
