#pragma once
// Makes jobs by name, knows those that run, and keeps finished ones for the next use.
#include "core/object/in_out.h"
#include "defs/job_def.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class Command;
class FunDefine;
class JobBase;
class Thing;

class JobMgr : public IManagerModule {
  GAME_CLASS(JobMgr)
 public:
  static inline Ref<JobMgr> Instance;
  static inline Dict<Str, Ref<JobDef>> JobDefs;

  Ref<FunDefine> fundefine;
  int sID = 1;
  Dict<int, Ref<JobBase>> m_mapJobs = Dict<int, Ref<JobBase>>::make();
  Dict<Str, List<Ref<JobBase>>> m_mapJobCache = Dict<Str, List<Ref<JobBase>>>::make();

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;
  void OnBeginRun() override;

  static JobDef* GetDef(const Str& name);  // throws if there is none
  // Null if the job can't be made. It is registered when it starts.
  Ref<JobBase> CreateJob(const Str& name, Command* cmd = nullptr, const List<Value>& param = {});
  Ref<JobBase> GetJobClass(const Str& name);
  void RegisterJob(JobBase* job);
  void RemoveJob(JobBase* job);
  JobBase* FindJobByID(int id) const { return m_mapJobs.get(id); }
};

// A curved line between two things, as long as a job wants it shown.
class Line4Job : public Object {
  GAME_CLASS(Line4Job)
 public:
  static constexpr int LinkStart = 10000;

  static int Show(OrNull<Thing> a, OrNull<Thing> b);  // 0: nothing to show
  static int Show(int idA, int idB);
  static void Hide(InOut<int> id);
  static void Step();
  static void ClearAll();
};

}  // namespace Tolvaran
