#pragma once
#include "lua/thing_lua_helper_base.h"

namespace Tolvaran {

// What scripts may do with an NPC: `me` in their texts.
class NpcLuaHelper : public ThingLuaHelperBase {
  GAME_CLASS(NpcLuaHelper)
 public:
  Ref<Npc> npcObj;
  Ref<SecretData> secret;  // of the running story, like the next
  Str place;
  bool jump = false;  // another story follows

  NpcLuaHelper() = default;
  explicit NpcLuaHelper(Npc* npc) : npcObj(npc) {}

  void TriggerStory(const Str& name);
  void AddMsg(const Str& txt, Rest objs = {});
  void AddMemery(const Str& name);
  void SetCamp(int camp, bool bSaveNow4Store = false);
  bool IsHotNpc();
  bool IsDisciple();
  int GetSchool();
  float GetAge();
  int GetSex();
  bool IsFamily(Npc* target);

  // --- Abilities and moods ---
  float GetPhysique();
  float GetPerception();
  float GetCharisma();
  float GetIntelligence();
  float GetLuck();
  float GetProperty(const Str& name);
  void ModifierProperty(const Str& name, float addv = 0, float addp = 0);
  bool CheckFeature(const Str& name);
  int GetSkillLevel(const Str& name);
  int GetSillLove(const Str& name);
  float GetMood();
  int GetRuningMoodCount();
  float GetMoodComplexity();
  bool CheckMood(const Str& name);
  ModifierBase* AddModifier(const Str& name, bool lockjob = false);
  void RemoveModifier(const Str& name);
  int GetModifierStack(const Str& name);
  int CheckItemEquptCount(const Str& name, const Str& tag = {}, int tmin = 1, int tmax = 999);

  // --- Wounds ---
  void AddDamage(const Str& name, const Str& partname, float p = 0.5f, const Str& from = {});
  void AddDamageRandomPart(int kind, const Str& name, float p = 0.5f, const Str& from = {});
  void AddDamgeFromCache(const List<Ref<NpcDamagePackUnit>>& cache, int maxcount = 1, float p = 0.5f,
                         const Str& from = {});

  // --- Fame ---
  void AddSchoolScore(int type, float v);
  void AddSchoolRelation(int id, float value);
  void AddTitle(const Str& name, const Str& desc = {}, int level = 4);
  void AddRandomTitle(int mode = -1, const Str& desc = {}, int level = 4);

  // --- Cultivation ---
  Str GetGongName();
  int GetGLevel();
  int GetGRank();
  int GetDaoHang();
  int GetGoldLevel();
  float GetGoldValue();
  float GetCurNeckNeed();
  bool IsTouchNeck();
  void AddPracticeResource(const Str& typename_, float v);
  float GetGodPenalty();
  void AddPenalty(float v);
  float GetTreeExp();
  void AddTreeExp(float v, bool immediate = false);
  bool IsLearnedMagic(const Str& name);

 protected:
  Thing* thing() const override;
  void putDown(ItemThing* item, bool needclick) override;
};

}  // namespace Tolvaran
