#pragma once
#include "core/tasks/scheduler.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

// Published scripts that mend running games. Each runs once for a game; the save remembers which it has had.
class RepairMgr : public IManagerModule {
  GAME_CLASS(RepairMgr)
 public:
  Dict<int, List<Str>> functions = Dict<int, List<Str>>::make();  // files of the repairs to be made, by number
  List<int> repairMgrID = List<int>::make();                      // made

  void InitConfig() override {}
  void Init() override {}
  void Destroy() override { tasks_.stopTasks(); }
  void Save(SL_GAME* data) override;
  void AfterLoad2(SL_GAME* data) override;
  void CheckGameVaild();
  // Tells the service in use from others, without its address: saves are passed on.
  HIDDEN static Str service();

 private:
  Task<> GetUpdate();
  void readList(const std::string& list);
  void run(int id, const Str& file, const std::string& script);

  TaskOwner tasks_;
};

}  // namespace Tolvaran
