#pragma once
// Work at the bookshelves: a disciple enters arts into the library, or studies one that is there.
#include "practice/esoterica_mgr.h"
#include "work/behaviours/behaviour_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class CommandCangJingGe : public Command {
  GAME_CLASS(CommandCangJingGe)
 public:
  // The first parameter, and those that follow it: book; gong, shelf; book, shelf; nothing, shelf; art.
  static constexpr int OfferedBook = 0, Gong = 1, PickedBook = 2, OwnKnowledge = 3, Study = 4;
  static constexpr float StudyPrice = 0.75f;  // of what the art costs otherwise

  SAVED int itemid = 0;
  SAVED Str gongid;
  SAVED int CangJingGeType = OfferedBook;
  SAVED int BookShelfID = 0;
  SAVED Str LearnEso;
  Ref<ItemThing> item;

  void OnAfterLoad() override;
  int get_GridKey() override;
  bool CheckRemoveAble() override;
  bool isOwnArt() const override { return true; }
  bool waitsForMod() override { return CangJingGeType == Study && EsotericaMgr::Instance->isLost(LearnEso); }
  void OnFinished(bool did) override;
  HIDDEN void given(int type, const Value& what = {}, int shelf = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
  HIDDEN bool canPay(Npc* student) const;

 private:
  void reserve();

  List<Str> reserved_;  // the arts for which the library keeps room
};

class BehaviourCangJingGe : public BehaviourBase {
  GAME_CLASS(BehaviourCangJingGe)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class JobCangJingGe : public OrderedJob {
  GAME_CLASS(JobCangJingGe)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class ToilCangJingGe : public ToilBase {
  GAME_CLASS(ToilCangJingGe)
 public:
  SAVED int itemID = 0;
  SAVED Str gongID;
  SAVED float costtime = 0;  // seconds

  Str get_ToilAnimation() const override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit* unit) override { spend(unit, costtime); }
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override {}
  Str GetDesc() override;
  Str GetToilKey() override { return "cangjingge"; }

 private:
  void finishStudy(const CommandCangJingGe& order);
};

}  // namespace Tolvaran
