/*
 * Declares the calls that scripts can make on one NPC, most of them short ways to npcObj and the
 * data it holds. The base class works on things in general and reaches the NPC through the two
 * protected overrides. A running story lends its secret and place to the helper; TriggerStory
 * reads them and reports back through jump. Default arguments here are part of what scripts rely
 * on, as a script may leave them out.
 */
#pragma once
#include "lua/thing_lua_helper_base.h"

namespace Tolvaran {

class ModifierBase;
class NpcDamagePackUnit;
class SecretData;
class ThinkData;

// What scripts may do with an NPC: `me` in their texts.
class NpcLuaHelper : public ThingLuaHelperBase {
  GAME_CLASS(NpcLuaHelper)
 public:
  // The methods use it without a null test, so a helper made by the default constructor needs its
  // NPC before a script calls it.
  Ref<Npc> npcObj;
  Ref<SecretData> secret;  // of the running story, like the next
  Str place;
  bool jump = false;  // another story follows

  NpcLuaHelper() = default;
  explicit NpcLuaHelper(Npc* npc) : npcObj(npc) {}

  void Destroy() {}  // scripts may call these two; nobody ends by them
  void Kill() {}
  void TriggerStory(const Str& name);
  void AddMsg(const Str& txt, Rest objs = {});
  Str ParseNpcStory(const Str& txt);
  void AddMemery(const Str& name);
  void DoThinkData(const List<Ref<ThinkData>>& thinkDatas);
  void SetCamp(int camp, bool bSaveNow4Store = false);
  bool IsHotNpc();
  bool IsDisciple();
  int GetSchool();
  float GetAge();
  int GetSex();
  // Null is allowed and is nobody's family.
  bool IsFamily(OrNull<Npc> target);
  // How alike they are
  float GetBlackStoryAndFeatureValue(OrNull<Npc> target, float sameStoryValue, float sameFeatureValue);
  Ref<Object> BindEffect(const Str& path, const Str& bip, float autodestory = 0);
  Ref<Object> BindEffect(int id, const Str& bip, float autodestory = 0);
  // Null if the NPC doesn't qualify or no item dropped; a script has to test the result.
  ItemThing* MakeHorseFromSelf(bool tosmall, float speedScale);  // of a beaten monster

  // --- Abilities and moods ---
  float GetPhysique();
  float GetPerception();
  float GetCharisma();
  float GetIntelligence();
  float GetLuck();
  float GetProperty(const Str& name);
  // Both amounts default to 0, so a script names just the one it wants to change.
  void ModifierProperty(const Str& name, float addv = 0, float addp = 0);
  bool CheckFeature(const Str& name);
  int GetSkillLevel(const Str& name);
  int GetSillLove(const Str& name);
  float GetMood();
  int GetRuningMoodCount();
  float GetMoodComplexity();
  bool CheckMood(const Str& name);
  // Null if the modifier wasn't added. With lockjob it is tied to the job the NPC has at this
  // moment, not to later ones.
  ModifierBase* AddModifier(const Str& name, bool lockjob = false);
  void RemoveModifier(const Str& name);
  int GetModifierStack(const Str& name);
  int CheckItemEquptCount(const Str& name, const Str& tag = {}, int tmin = 1, int tmax = 999);

  // --- Wounds ---
  void AddDamage(const Str& name, const Str& partname, float p = 0.5f, const Str& from = {});
  // An empty from gets the general cause. Which part was hit is told to the player but not
  // returned.
  void AddDamageRandomPart(int kind, const Str& name, float p = 0.5f, const Str& from = {});
  // maxcount is the upper limit of a random number of wounds, not the number itself.
  void AddDamgeFromCache(const List<Ref<NpcDamagePackUnit>>& cache, int maxcount = 1, float p = 0.5f,
                         const Str& from = {});

  // --- Fame ---
  void AddSchoolScore(int type, float v);
  void AddSchoolRelation(int id, float value);
  // The five fb values are passed on together as one list in this order.
  void GrabJoiners(int count, int level = 0, float fb1 = 0, float fb2 = 0, float fb3 = 0, float fb4 = 0, float fb5 = 0);
  void AddGongBySense();
  void AddTitle(const Str& name, const Str& desc = {}, int level = 4);
  // The title is drawn by NpcMgr, which receives mode unchanged.
  void AddRandomTitle(int mode = -1, const Str& desc = {}, int level = 4);

  // --- Cultivation ---
  Str GetGongName();
  int GetGLevel();
  int GetGRank();
  int GetGElementKind();
  // 0 if no gong has this name.
  float GetMatchingWithGong(const Str& name);
  int GetDaoHang();
  int GetGoldLevel();
  float GetGoldValue();
  float GetCurNeckNeed();
  bool IsTouchNeck();
  void NeckBroken();  // only those that wait for a chance or a journey
  void AddPracticeResource(const Str& typename_, float v);
  float GetGodPenalty();
  void AddPenalty(float v);
  float GetTreeExp();
  // The message names what was really added, which can differ from v.
  void AddTreeExp(float v, bool immediate = false);
  bool IsLearnedMagic(const Str& name);
  void DivideGodSoul(bool free, int count);
  float GetDivideCostAge();
  float GetDivideCostMaxLing();

  // --- Secret arts ---
  Str GetRandomEsotericName();
  bool IsLearnedEsoteric(const Str& name);
  // The two rates matter only for a book drawn at random; with a name they are ignored.
  void LearnEsoteric(const Str& name, bool dontAddDaoHang = false, int minrate = 0, int maxrate = 12);  // no name: any
  // Makes a book from these values, teaches its art and removes the book again.
  void LearnEsotericCustomize(const Str& namePrefix, int nKind, int nEsoericaType, bool dontAddDaoHang = false,
                              float valueCoe = 2, int difficulty = 1, int gongLevel = 0, const Str& valueDesc = {});

  // --- Gods and tempered bodies: nothing happens to those who go another way ---
  bool IsGodPractice();
  int GetMindStateLevel();
  int GetGodPopulation();
  void AddGodPopulation(int n);
  float GetFaith();
  void AddFaith(float v);
  void UnLockGodCityBuilding(const Str& name);
  bool IsUnLockGodCityBuilding(const Str& name);
  // Gives an empty text for an NPC without a god's practice.
  Str UnlockGodGuard(const Str& name, const Str& nname = {}, bool onlyone = false);
  int GetSuperPartLevel(const Str& name);  // -1: has none
  bool IsEquipSuperPart(const Str& name);
  // Use this instead of setting the field on the part, because the body must also update the
  // part's active state.
  void SetSuperPartNotRunning(const Str& name, int notRunning);
  // True only if the part was unlocked by this call; a refusal is shown to the player as text.
  bool UnLockSuperPart(const Str& name);
  void AddQuenchingItem(const Str& name, int count);
  bool AddQuenchingMethod(const Str& name, int count = 1);

 protected:
  Thing* thing() const override;
  // Decides by get_IsHide whether an item lands on the map or waits with the NPC.
  void putDown(ItemThing* item, bool needclick) override;
};

}  // namespace Tolvaran
