#pragma once
// Leaves that begin a job and wait for its end.
#include "practice/beasts/tree/action_nodes.h"

namespace Tolvaran {

class JobBase;

class DoJobNode : public ActionNode {
  GAME_CLASS(DoJobNode)
 public:
  bool inJob = false;

  HIDDEN void SaveData(TreeSaveData* record) override;
  HIDDEN bool LoadSave(TreeSaveData* record) override;
  HIDDEN void jobFinish(bool did) override;

 protected:
  void DoJob(JobBase* job);
  bool NeedStop() override;
  void OnInterrupt() override;
};

// Scripts say whether the job can be done, and make it: see data/Scripts/spirit_beasts.lua.
class JobNode : public DoJobNode {
  GAME_CLASS(JobNode)
 public:
  Str jobp;
  Value jobCheckRs;  // from the check to the beginning

  HIDDEN void InitByDef(const StringArray& ps) override { jobp = cellOf(ps, 1); }
  HIDDEN void SaveData(TreeSaveData* record) override;
  HIDDEN bool LoadSave(TreeSaveData* record) override;
  HIDDEN void jobFinish(bool did) override;
  bool Check() override;
  Str get_RJobp() const;

 protected:
  void Enter() override;
};

class WaitNode : public JobNode {
  GAME_CLASS(WaitNode)
 public:
  float waitsec = 5;
  Str t;

  HIDDEN void InitByDef(const StringArray& ps) override;
  WaitNode() { jobp = "Wait"; }
};

// Stands in for a row that names no node, and complains.
class TalkWait : public WaitNode {
  GAME_CLASS(TalkWait)
 public:
  Str talk;

 protected:
  void Enter() override;
  void Run() override;
  void Leave() override;
};

class FightWithNode : public DoJobNode {
  GAME_CLASS(FightWithNode)
 protected:
  void Enter() override;
};

}  // namespace Tolvaran
