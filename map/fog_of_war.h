#pragma once
// How much of the map the player's side has seen. A cell starts as 255, untouched; 0 is lit and 1 open, both seen now;
// what lies between is fog over ground seen earlier. Buildings and NPCs of the player open the cells around them, as
// far as nothing blocks their sight.
#include "map/per_cell.h"
#include "save/records/sl_world.h"

namespace Tolvaran {

class Thing;
class ThingsData;

// Somebody or something that sees.
class FogOfWarUnit : public Object {
  GAME_CLASS(FogOfWarUnit)
 public:
  Ref<Thing> owner;
  float radius = 5;
  bool Once = false;       // only draws when Drawed asks for it
  bool LightMode = false;  // lights cells as long as it is there
  bool seesThrough = false;
  int Drawed = 1;  // 1: draw in the next pass; above: so many passes later

  int drawnFrom = -1;  // cell
  float drawnAt = 0;   // second of the world

  HIDDEN Vec2 at() const;
  List<int> lit;  // by it, in light mode
};

class FogOfWar : public Object {
  GAME_CLASS(FogOfWar)
 public:
  static constexpr uint8_t Untouched = 255, Open = 1, Lit = 0;
  static inline Ref<FogOfWar> current;

  float partialFogAmount = 0.5f;
  float fadeSpeed = 10;
  float FreezeTime = 1800;  // game seconds for which a cell stays open
  bool Run = true;
  Fn<bool(int, int)> FunCheckOpenAble;  // (cell, who opens it); null: all may be opened

  void Reinitialize(int size);
  GAMES_OWN void Destroy();
  void Step(float dt);

  // Cells
  void Unfog(int x, int y);
  void Unfog(Vec3 position);
  void Lightfog(int x, int y);
  void UnLightfog(int x, int y) { Unfog(x, y); }
  void SetAll(uint8_t value);
  HIDDEN const std::vector<uint8_t>& values() const { return values_; }
  HIDDEN void setValues(const std::vector<uint8_t>& values) { values_ = values; }
  HIDDEN uint32_t changes() const { return changes_; }  // grows whenever something looks different

  uint8_t GetFogValue(int x, int y) const;
  uint8_t GetFogValue(Vec3 position) const;
  bool IsInDrak(int index) const { return size_t(index) >= values_.size() || values_[index] == Untouched; }
  bool IsInDrak(int x, int y) const { return GetFogValue(x, y) == Untouched; }
  bool IsInDrak(Vec3 position) const { return GetFogValue(position) == Untouched; }
  bool IsInLight(int index) const { return size_t(index) < values_.size() && values_[index] <= Open; }
  bool IsInPartialFog(Vec3 position) const { return GetFogValue(position) > 20; }
  bool IsInCompleteFog(Vec3 position) const { return GetFogValue(position) > 240; }
  bool IsInFog(Vec3 position, float minfog) const {  // a value, or up to 1 a share of the highest
    return float(GetFogValue(position)) > (minfog > 1 ? minfog : std::trunc(minfog * 255));
  }
  float CalculateFogVisibility() const;  // share of untouched cells
  float ExploredArea(int skip = 1) const;

  // Who sees, and what blocks sight
  HIDDEN void followThings(const ThingsData& things);  // those of the player that see
  void RegisterUnit(FogOfWarUnit* unit);
  void RemoveUnit(FogOfWarUnit* unit);
  List<Ref<FogOfWarUnit>> GetNearlyUnit(Vec3 pos) const;
  void CleanLightSharp(FogOfWarUnit* unit);
  void SetBlock(int key, bool block);
  bool blocks(int key) const { return size_t(key) < blocks_.size() && blocks_[key] > 0; }

  Ref<SL_FogData> GetSaveData() const;
  void Load(SL_FogData* data);
  void LoadSaveData(SL_FogData* data);  // tells what was open

 private:
  void put(int index, uint8_t v, int sender);
  void open(int first, int end, int opener);
  void draw(FogOfWarUnit& unit);
  template <class See>
  void look(const FogOfWarUnit& unit, See&& see);
  void fade();
  void tell(int index, int sender, bool loading);

  int size_ = 0;
  PerCell<uint8_t> values_;
  PerCell<float> openTimes_;  // when a unit last opened the cell; -1: held lit
  PerCell<uint8_t> blocks_;   // how many things stand in the way
  PerCell<uint8_t> lights_;   // how many units light the cell
  List<Ref<FogOfWarUnit>> units_ = List<Ref<FogOfWarUnit>>::make();
  size_t next_ = 0;
  Dict<int, Ref<FogOfWarUnit>> unitOf_ = Dict<int, Ref<FogOfWarUnit>>::make();  // by thing
  float sinceFade_ = 0, fadeAmount_ = 0;
  uint32_t changes_ = 0;
};

}  // namespace Tolvaran
