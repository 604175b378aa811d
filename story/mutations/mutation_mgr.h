#pragma once
#include "game/i_manager_module.h"

namespace Tolvaran {

class ItemThing;
class JHNpcData;
class Npc;
class NpcDamage;
enum class emMutationState;
enum class g_emGongStageLevel;
enum class g_emKillKind;
enum class g_emMutationEffectKind;
enum class g_emMutationExtent;
enum class g_emSleepPlace;
enum class g_emSleepQuality;

// What is different in this world.
class MutationMgr : public IManagerModule {
  GAME_CLASS(MutationMgr)
 public:
  static inline Ref<MutationMgr> Instance;

  bool HasChosenTriggerType = false;      // the player wants mutations in this game
  Str Item_StoneBox2 = "Item_StoneBox2";  // the ancient stone chest

  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }

  emMutationState GetModeType() { return {}; }
  Str get_DieReasonIfGetAncientStoneChest() const { return LATER("the curse of the ancient stone chest"); }
  Dict<g_emMutationExtent, int> GetMutationExtentInfo() { return LATER("cards of mutations"); }
  void AddCardWorkCount(g_emMutationEffectKind, int /*card*/) { LATER("cards of mutations"); }

  // What happens in the game, and may bring a card or fulfil its condition
  void OnSchoolScoreUpdate() { hear(); }
  void OnStageLevelUpdate(Npc*, g_emGongStageLevel /*now*/, g_emGongStageLevel /*before*/) { hear(); }
  void TryCheckMutationDamage(Npc* /*target*/, NpcDamage*) { hear(); }
  void TryCheckMutationKill(Npc* /*killer*/, Npc* /*target*/, g_emKillKind) { hear(); }
  void TryCheckMutationDaZuo(Npc*, float /*seconds*/) { hear(); }
  void TryCheckMutationDaZuoSpecial(Npc*, float /*seconds*/) { hear(); }
  void TryCheckMutationSleep(Npc*, float /*seconds*/, g_emSleepPlace, g_emSleepQuality) { hear(); }
  void TryCheckMutationSleepSpecial(Npc*, float /*seconds*/, g_emSleepPlace, g_emSleepQuality) { hear(); }
  void TalkToJHNpc(Npc*, Npc* /*talkTarget*/, JHNpcData*) { hear(); }
  void InviteJHNpc(Npc*, Npc* /*talkTarget*/, JHNpcData*) { hear(); }
  void UnlockJHNpcHeart(Npc*, Npc* /*talkTarget*/, JHNpcData*) { hear(); }
  void SendGiftToJHNpc(Npc*, Npc* /*talkTarget*/, JHNpcData*, ItemThing* /*gift*/) { hear(); }

 private:
  void hear() {
    if (HasChosenTriggerType) LATER("triggers and conditions of mutations");
  }
};

}  // namespace Tolvaran
