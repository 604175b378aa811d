#pragma once
// Ling lies on every cell. It flows from richer cells to poorer ones, decays, and is drawn in by things and NPCs.
#include "core/json/live_object.h"
#include "map/grid_manager.h"
#include "save/records/sl_ling_data.h"

namespace Tolvaran {

class LingMapData : public SLClassDataAddion<SL_LingData> {
  GAME_CLASS(LingMapData)
 public:
  class LQData : public Object {
    GAME_CLASS(LQData)
   public:
    bool issource = false;
    float Value = 0;
    float SValue = 0;  // the level that a source keeps
  };

  int lingLoop = 0;                // rounds over the whole map
  float m_fLastUpdateTime = 0.2f;  // that the last one took
  bool fristShow = false;

  void Init(int w, int h);
  int AddLingSource(const List<int>& keys, float value);  // its id
  void RemoveLingSource(int id);
  void AddLing(int key, float v);
  float GetLing(int key) const;
  LQData* GetLQ(int key) const { return m_cLQ.GetGridData(key); }
  const List<int>& GetAllLing() const { return m_cLQ.GetExistDataKeys(); }
  int GetMaxPoint();
  float GetLingAdd(Map* map, int dkey) const;

  void UpdateLQ(float dt, int Count, bool justdraw = false);
  void UpdateAll(bool justmake, float scale);
  void UpdateLingUnit(int dkey, bool justmake = false, float scale = 1, bool justdraw = false);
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
  Absorbed absorb(Map* map, int key, float value, float flow);
  float absorbByNpcs(Map* map, int key, float value);

  GridManagerEx<Ref<LQData>> m_cLQ;
  Dict<int, List<int>> m_mapSource = Dict<int, List<int>>::make();
  int mid = 0;
  int curPoint = -1;
  float m_fUpdateTime = 0;
  std::vector<int> served_;  // NPCs that had their share in this round, sorted
};

}  // namespace Tolvaran
