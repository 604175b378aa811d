#pragma once
// Ling lies on every cell. It flows from richer cells to poorer ones, decays, and is drawn in by things and NPCs.
#include "core/json/live_object.h"
#include "map/per_cell.h"
#include "save/records/sl_ling_data.h"

namespace Tolvaran {

class Map;

class LingMapData : public SLClassDataAddion<SL_LingData> {
  GAME_CLASS(LingMapData)
 public:
  struct LQData {
    float Value = 0;
    float SValue = 0;  // the level that a source keeps
    bool issource = false;
    bool ofThing = false;
    bool exists = false;
    bool calm = false;  // neither the ground nor what lies on it draws ling: known until that changes
  };

  int lingLoop = 0;                // rounds over the whole map
  float m_fLastUpdateTime = 0.2f;  // that the last one took
  bool fristShow = false;

  void Init(int w, int h);
  int AddLingSource(const List<int>& keys, float value);  // its id
  HIDDEN int addSourceOfThing(int key, float value);      // isn't saved: the thing brings it along
  void RemoveLingSource(int id);
  void AddLing(int key, float v);
  float GetLing(int key) const;
  HIDDEN const std::vector<LQData>& cells() const { return m_cLQ; }  // by key
  const List<int>& GetAllLing() const { return keys_; }              // cells that ever had any
  int GetMaxPoint();
  float GetLingAdd(Map* map, int dkey) const;

  void UpdateLQ(float dt, int Count, bool justdraw = false);
  void UpdateAll(bool justmake, float scale);
  void UpdateLingUnit(int dkey, bool justmake = false, float scale = 1);
  HIDDEN static float flowFor(float difference);  // what flows to a cell that has this much less
  HIDDEN void somethingCame(int key);
  void UpdateRender(bool clear = false);
  void Step(float /*dt*/) {}

  Ref<SL_LingData> GetSaveData() override;
  void LoadSaveData(SL_LingData* data) override;
  void AfterLoad();

 private:
  struct Absorbed {
    float taken = 0, shade = 0;
  };
  LQData& dataOf(int key);
  template <class Added>
  void update(int dkey, bool justmake, float scale, Added&& added);
  Absorbed absorb(Map* map, int key, float value, float flow);
  Absorbed absorbByThings(Map* map, int key, float& value, float flow);
  float absorbByNpcs(Map* map, int key, float value);

  PerCell<LQData> m_cLQ;  // by cell
  List<int> keys_;
  Dict<int, List<int>> m_mapSource = Dict<int, List<int>>::make();
  int mid = 0;
  int curPoint = -1;
  float m_fUpdateTime = 0;
  std::vector<int> served_;  // NPCs that had their share in this round, sorted
};

}  // namespace Tolvaran
