#pragma once
// Modifiers with a behaviour of their own; a definition names the class.
#include "story/modifiers/modifier_base.h"

namespace Tolvaran {

class Modifier_Normal : public ModifierBase {
  GAME_CLASS(Modifier_Normal)
};

// On those whose strength a disciple draws in: a little every second ...
class Modifier_AbsorbGong_5 : public ModifierBase {
  GAME_CLASS(Modifier_AbsorbGong_5)
 public:
  SAVED int npcid = 0;
  SAVED int day = 0;
  float t = 1;
  void OnStep(float dt) override;
};
// ... or everything, once a day.
class Modifier_AbsorbGong_6 : public ModifierBase {
  GAME_CLASS(Modifier_AbsorbGong_6)
 public:
  SAVED int npcid = 0;
  SAVED int day = 0;
  void OnStep(float dt) override;
};

class Modifier_Concealment : public ModifierBase {
  GAME_CLASS(Modifier_Concealment)
 public:
  void OnStep(float dt) override;
};

class Modifier_ZhenLink : public ModifierBase {
  GAME_CLASS(Modifier_ZhenLink)
 public:
  void InitLine() {}
  void OnStep(float dt) override;
};

class Modifier_GodMonster : public ModifierBase {
  GAME_CLASS(Modifier_GodMonster)
 public:
  void OnLeave() override;
};

class Modifier_Item_Laxative : public ModifierBase {
  GAME_CLASS(Modifier_Item_Laxative)
 public:
  SAVED float t = 0;
  void OnStep(float dt) override;
};

class Modifier_Jiangling : public ModifierBase {
  GAME_CLASS(Modifier_Jiangling)
 public:
  void OnStep(float dt) override;
  void OnLeave() override;
};

class Modifier_JieNanHuangu : public ModifierBase {
  GAME_CLASS(Modifier_JieNanHuangu)
 public:
  SAVED float t = 999999;
  void OnStep(float dt) override;
};

// A link in a chain of people who walk behind each other at New Year.
class Modifier_Link : public ModifierBase {
  GAME_CLASS(Modifier_Link)
 public:
  SAVED int Link = 0;  // who walks behind
  SAVED int Follow = 0;
  HIDDEN static Modifier_Link* of(Npc* npc);
  Npc* GetLink();
  void SetLink(OrNull<Npc> npc);
  Npc* GetLastLink();
};

// On those whom another controls. Scripts set the members, then call Refresh.
class Modifier_KillSelfWhenContollerLeave : public ModifierBase {
  GAME_CLASS(Modifier_KillSelfWhenContollerLeave)
 public:
  SAVED int ControlNpcID = 0;
  void OnEnter() override { listenToController(true); }
  void OnLeave() override { listenToController(false); }
  void OnAfterLoad() override;
  virtual void Refresh() {}

 private:
  void listenToController(bool on);
  void NpcLeave(Thing* thing, const List<Tolvaran::Value>& objs);
};

class Modifier_RestoreCampAfterTime : public Modifier_KillSelfWhenContollerLeave {
  GAME_CLASS(Modifier_RestoreCampAfterTime)
 public:
  SAVED double StartTimeD = 0;
  SAVED float InControlTime = 0;
  double EndTimeD = 0;
  void OnEnter() override;
  void OnLeave() override;
  void OnStep(float dt) override;
  void Refresh() override { EndTimeD = StartTimeD + InControlTime; }
  HIDDEN void moveTimes(double seconds) override;
};

// Tries to free itself once a day.
class Modifier_TianMoWuRestore : public Modifier_KillSelfWhenContollerLeave {
  GAME_CLASS(Modifier_TianMoWuRestore)
 public:
  SAVED int StartDay = 0;
  SAVED int Day = 0;  // of the next try
  SAVED float DaySec = 0;
  Ref<Npc> ControlNpc;
  void OnEnter() override;
  void OnLeave() override;
  void OnStep(float dt) override;
  void Refresh() override;
  void CreateNextCheckDayAndDaySec(int add);
  bool CheckCanStop();
};

class Modifier_SysNewYear : public ModifierBase {
  GAME_CLASS(Modifier_SysNewYear)
 public:
  float dd = 0;
  void OnStep(float dt) override;
};

// The stranger who teaches the first disciples.
class Modifier_Teacher : public ModifierBase {
  GAME_CLASS(Modifier_Teacher)
 public:
  void OnEnter() override;
  void OnLeave() override;
  void OnStep(float dt) override;
  void OnAfterLoad() override { listenToFights(true); }

 private:
  void listenToFights(bool on);
  void OnFightBodyBeHit(Thing* thing, const List<Tolvaran::Value>& objs);
};

class Modifier_Vistor : public ModifierBase {
  GAME_CLASS(Modifier_Vistor)
 public:
  SAVED bool Join = false;  // stays for good
  void OnLeave() override;
};

class Modifier_YaoShouUpgrade : public ModifierBase {
  GAME_CLASS(Modifier_YaoShouUpgrade)
 public:
  void OnLeave() override;
};

// What a fengshui treasure does to those in its room.
class Modifier_Zhenwu : public ModifierBase {
  GAME_CLASS(Modifier_Zhenwu)
 public:
  SAVED int FSItemID = 0;
  void OnEnter() override { changeMood(1); }
  void OnLeave() override { changeMood(-1); }
  void OnStep(float dt) override;

 private:
  void changeMood(int count);
};

}  // namespace Tolvaran
