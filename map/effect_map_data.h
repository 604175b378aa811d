#pragma once
// What changes a cell: light, heat, ling, fertility, beauty, elements. Things radiate it, terrain adds to it.
// Nothing of it is saved; whoever put it there does so again after a load.
#include "defs/enums/map_effect_kind.h"
#include "map/grid_manager.h"
#include "map/per_cell.h"

namespace Tolvaran {

enum class g_emElementKind;

// Something that radiates. Kept by whoever added it, to take it away again.
class MapEffectSourceData : public Object {
  GAME_CLASS(MapEffectSourceData)
 public:
  int key = 0;
  g_emMapEffectKind kind = {};
  float value = 0;
  float failing = 0;  // what remains from one cell to the next
  int failr = 1;      // full strength up to here
  int r = 0;
  int realR = 0;  // the ring at which it ended

  float GetValue(int tkey) const;
};

class MapEffectData : public Object {
  GAME_CLASS(MapEffectData)
 public:
  List<Ref<MapEffectSourceData>> effectsource;
  float basevalue = 0;
  float addv = 0;
  float addp = 0;
  float creattime = 0;
  // Sums that hold until a source comes or goes; below 0: to be worked out.
  float checkroom_valueadd = -1;
  float nocheckroom_valueadd = -1;
  float maxvalue_basevalue = -1;
  int roomsKnown = 0;  // to the sums

  void forgetSums() { checkroom_valueadd = nocheckroom_valueadd = maxvalue_basevalue = -1; }
};

class EffectMapData : public Object {
  GAME_CLASS(EffectMapData)
 public:
  EffectMapData();

  // Null if it would change nothing.
  Ref<MapEffectSourceData> AddEffectSource(int key, g_emMapEffectKind kind, float value, float failing, int failr = 1,
                                           int maxR = 0, float createtime = 0, bool skipkey = false);
  void RemoveEffectSource(OrNull<MapEffectSourceData> source);
  void AddEffect(int key, g_emMapEffectKind kind, float addv, float addp = 0, bool leave = false, float createtime = 0);
  void AddEffectBase(int key, g_emMapEffectKind kind, float value);
  void SetEffectBase(int key, g_emMapEffectKind kind, float value) { dataOf(key, kind).basevalue = value; }
  float GetEffectBase(int key, g_emMapEffectKind kind) const;
  MapEffectData* GetEffectData(int key, g_emMapEffectKind kind) const;
  // The effect upon a value. checktime: it grows for five days.
  float GetEffect(int key, g_emMapEffectKind kind, float bvalue, bool checktime = false) const;
  // The same, but only the strongest source counts.
  float GetEffectMax(int key, g_emMapEffectKind kind, float bvalue) const;
  // Walls that went up or down let other sources through.
  HIDDEN void roomsChanged() { ++rooms_; }

 private:
  static constexpr int Kinds = int(g_emMapEffectKind::Chaos) + 1;

  MapEffectData& dataOf(int key, g_emMapEffectKind kind);
  template <class F>
  static int spread(const MapEffectSourceData& source, F&& reach);
  float sumOfSources(int key, MapEffectData& data, bool checkroom) const;
  void refresh(MapEffectData& data) const {
    if (std::exchange(data.roomsKnown, rooms_) != rooms_) data.forgetSums();
  }

  std::array<PerCell<Ref<MapEffectData>>, Kinds> data_;  // by kind and cell
  int rooms_ = 0;                                        // how often they changed
};

// Which elements are present on a cell, and how often.
class ElementMapData : public Object {
  GAME_CLASS(ElementMapData)
 public:
  void SetElement(int key, g_emElementKind kind) { ++m_cFouls[key].at(size_t(kind) - 1); }
  void RemoveElement(int key, g_emElementKind kind) {
    if (auto found = m_cFouls.find(key); found != m_cFouls.end()) --found->second.at(size_t(kind) - 1);
  }
  int GetElement(int key) const;  // a bit for each kind
  static bool CheckElement(int value, g_emElementKind kind) { return value & 1 << int(kind); }

 private:
  std::unordered_map<int, std::array<int, 5>> m_cFouls;
};

}  // namespace Tolvaran
