#pragma once
// What beginners are to do, in three rows of six: TeachMgr::Instance->FinishTask(4)
#include "game/i_manager_module.h"

namespace Tolvaran {

class TeachMgr : public IManagerModule {
  GAME_CLASS(TeachMgr)
 public:
  static inline Ref<TeachMgr> Instance;

  Dict<int, List<Str>> Tasks = Dict<int, List<Str>>::make();  // title and hint
  List<int> Finished = List<int>::make();

  TeachMgr();
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;

  void FinishTask(int id);  // nothing happens but in a beginner's game
  bool CheckTask(int id) const { return Finished.Contains(id); }
  int GetLevel() const;  // how many rows are done
};

}  // namespace Tolvaran
