#pragma once
// The leader of a party walks up to a thing and does what the player has chosen. Adventures aren't saved.
#include "work/jobs/job_base.h"

namespace Tolvaran {

class RPG_InteractiveOpt;

class JobRPGOptBase : public JobBase {
  GAME_CLASS(JobRPGOptBase)
 public:
  static constexpr const char* NOFLY = "NoFlying";  // the flag of a toil that is done on the ground
  Ref<Thing> target;

  HIDDEN void given(Thing* thing = nullptr) { target = thing; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  virtual Toils plan() { return {}; }  // null: there is nothing to do with this target
  virtual void done() {}               // its last toil has succeeded
  Toils approach() const;              // also takes an item from its shelf
};

// What a script does. Its parameters: the option, the target's id, and the option's kind.
class JobRPGOpt : public JobRPGOptBase {
  GAME_CLASS(JobRPGOpt)
 public:
  enum Kind { Template = 1, ScriptTemplate, Custom };
  Ref<RPG_InteractiveOpt> opt;
  int type = 0;

  HIDDEN void given(RPG_InteractiveOpt* option, int thing, int kind);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }

 protected:
  Toils plan() override;
  void done() override;
};

class JobRPGDialog : public JobRPGOptBase {
  GAME_CLASS(JobRPGDialog)
 protected:
  Toils plan() override;
  void done() override;
};

}  // namespace Tolvaran
