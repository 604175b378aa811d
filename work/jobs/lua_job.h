#pragma once
// A job that a script decides toil by toil; see Scripts/.../JobHelper.
#include "core/script/g_lua_table.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

class GJobLuaTable : public GLuaTable {
  GAME_CLASS(GJobLuaTable)
 public:
  using GLuaTable::Init;
  void Init(const Str& jobname);
  void ToilBegin(const Str& toil, const Str& step) { CallFunctionNoRs("ToilBegin", toil, step); }
  void ToilFinish(const Str& toil, const Str& step) { CallFunctionNoRs("ToilFinish", toil, step); }
  ToilBase* FirstToil() { return CallFunction<ToilBase*>("FirstToil"); }
  void JobEnter() { CallFunctionNoRs("JobEnter"); }
  int JobStep(float dt, const Str& toil, const Str& step) { return CallFunction<int>("JobStep", dt, toil, step); }
  void JobLeave(bool success) { CallFunctionNoRs("JobLeave", success); }
  void LoadData(const Str& txt) { takeBack(txt, {txt}); }
};

class JobLua : public JobBase {
  GAME_CLASS(JobLua)
 public:
  SAVED Str luaJobName;
  SAVED HIDDEN Str Bearer;              // whose script began it
  SAVED HIDDEN bool AwaitsEnd = false;  // nobody does it any more, and its script hears of that once its mod is back
  Ref<GJobLuaTable> luat;

  HIDDEN void given(const Str& name = {});
  HIDDEN static bool awaitsEnd(JobBase* job) { return as<JobLua>(job) && as<JobLua>(job)->AwaitsEnd; }
  HIDDEN void endIfMissed();
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;
  Str GetDesc() override { return GetSimpleDesc(); }

  // Toils for scripts, which the job does after the present one
  ToilBase* MoveTo(int k, const Str& desc = {});
  ToilBase* Idle(float t, const Str& ani = {}, const Str& desc = {});
  ToilBase* WaitInLua(const Str& desc = {});  // until JobStep ends it
  ToilBase* SetToil(ToilBase* t, const Str& toilName, const Str& luaStepName);
  void Talk(const Str& talk, float t);

 private:
  void SetupLuat();
  void awaitMod();

  bool isOfGoneMod_ = false;
};

}  // namespace Tolvaran
