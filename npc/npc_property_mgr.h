#pragma once
// Who an NPC is, and every number about it: what modifiers, equipment and events add to its properties, and the
// records of its body, skills, moods, relations and cultivation.
#include "core/json/live_object.h"
#include "npc/known_properties.h"
#include "save/records/sl_npc_property_mgr.h"

namespace Tolvaran {

class ModifierBase;
class Npc;
class NpcBackstoryData;
class NpcBaseProperty;
class NpcBodyData;
class NpcExperienceDef;
class NpcFeatureDef;
class NpcMoodMgr;
class NpcPractice;
class NpcRelation;
class NpcSkillData;
class RaceDef;
enum class g_emBehaviourWorkKind;
enum class g_emNpcBasePropertyType;
enum class g_emNpcSex;

// What was added to one property. In a `float`, small amounts would vanish beside a billion, and be missing when the
// billion is taken away again.
class PropertyExData : public Object {
  GAME_CLASS(PropertyExData, RECORD)
 public:
  double addv = 0;
  double addp = 0;
  double basev = 0;
  double basep = 0;
  float b = 0;
  Value ow;  // none, or what counts instead

  HIDDEN bool idle() const;
  // Scripts may add without end. That counts as more than anybody can have, so that it can be taken back, too.
  HIDDEN static double withEnd(double added);
};

class NpcPropertyMgr : public SLClassDataAddion<SL_NpcPropertyMgr> {
  GAME_CLASS(NpcPropertyMgr)
 public:
  SAVED Dict<Str, Ref<PropertyExData>> m_mapPropertyExDatas;  // only in old saves
  SAVED Dict<int, Ref<PropertyExData>> m_mapPropertyExDatas_Int = Dict<int, Ref<PropertyExData>>::make();
  SAVED Dict<g_emBehaviourWorkKind, int> BanJobMap = Dict<g_emBehaviourWorkKind, int>::make();
  SAVED Ref<NpcBaseProperty> BaseData;
  SAVED double Ageadd = 0;
  SAVED_P g_emNpcSex Sex = {};
  SAVED_P float Age = 0;
  SAVED_P Str PrefixName;
  SAVED_P Str SuffixName;
  SAVED_P Ref<NpcSkillData> SkillData;
  SAVED_P Ref<NpcPractice> Practice;
  Ref<NpcRelation> RelationData;
  Ref<NpcMoodMgr> MoodData;
  Ref<NpcBodyData> BodyData;
  List<Ref<NpcBackstoryData>> BackStory;  // by grade: childhood, later life, an event
  List<Str> BackStoryDesc;
  List<Ref<NpcFeatureDef>> FeatureList = List<Ref<NpcFeatureDef>>::make();
  List<Ref<ModifierBase>> m_lisModifiers = List<Ref<ModifierBase>>::make();
  List<Ref<NpcExperienceDef>> ExperienceList = List<Ref<NpcExperienceDef>>::make();
  Dict<Str, Str> ExperienceSpecDesc = Dict<Str, Str>::make();
  Ref<Npc> me;
  Ref<RaceDef> racedef;
  Str Race;
  Str ReincarnateDes;
  Ref<SL_NpcPropertyMgr> tempdata;

  NpcPropertyMgr();
  NpcPropertyMgr(Npc* npc, RaceDef* race);
  ~NpcPropertyMgr() override;
  void Init(Npc* npc, RaceDef* race);
  void InitLua();
  void OnDestroy();
  Ref<Object> get_PropertyTable();  // scripts' own; not saved
  void Step(float dt);

  // --- Identity ---
  Str get_Name() const;
  void ChangeName(const Str& pname, const Str& sname);
  void SetSex(g_emNpcSex sex) { Sex = sex; }
  float get_Perception() const { return fiveBase(0); }
  float get_Physique() const { return fiveBase(1); }
  float get_Charisma() const { return fiveBase(2); }
  float get_Intelligence() const { return fiveBase(3); }
  float get_Luck() const { return fiveBase(4); }
  HIDDEN Str raceName() const;  // for whoever has no name of his own
  void RandomAgeSexAndName(g_emNpcSex sex = {}, bool randomname = true);
  void AddAge(float v, bool costspeed = true);
  void AddMaxAge(float v);
  bool BanJob(g_emBehaviourWorkKind job, bool ban = true);  // whether that changed anything
  bool IsJobBan(g_emBehaviourWorkKind kind) const { return BanJobMap.get(kind) > 0; }

  // --- Properties, by name or its hash. noow: as if not overwritten; noadd: without what was added; real: unlimited.
  float GetProperty(const Str& name, bool noow = false, bool noadd = false, bool real = false);
  float GetProperty(int hash, bool noow = false, bool noadd = false, bool real = false);
  float GetProperty_NoOverride(int hash, bool noow = false, bool noadd = false, bool real = false);
  float GetBaseProperty(const Str& kind);
  float GetBodyFunction(g_emNpcBasePropertyType kind);
  float GetFlagProperty(const Str& name, int noCalcProperty);
  PropertyExData* GetGetPropertyData(const Str& name) const;
  PropertyExData* GetGetPropertyData(int hash) const { return m_mapPropertyExDatas_Int.get(hash); }
  void ModifierProperty(const Str& name, float addv, float addp = 0, float basev = 0, float basep = 0);
  void ModifierProperty(int hash, float addv, float addp = 0, float basev = 0, float basep = 0);
  void CleanModifierProperty(const Str& name);
  void CleanModifierProperty(int hash) { m_mapPropertyExDatas_Int.Remove(hash); }
  void SetPropertyOverwrite(const Str& name, float v);
  void SetPropertyOverwrite(int hash, float v);
  void RemovePropertyOverwrite(const Str& name);
  void RemovePropertyOverwrite(int hash);

  // --- Modifiers (npc_modifiers.cpp). im: at once, else with the next step. ---
  // The one in force: the new one, or the old one that it joined.
  ModifierBase* AddModifier(const Str& name, float scale = 1, bool makedesc = false, int stack = 1, bool once = false,
                            int version = -1);
  ModifierBase* AddModifier(OrNull<ModifierBase> m, float scale = 1, bool makedesc = false, int stack = 1,
                            bool once = false);
  ModifierBase* AddModifier(NpcFeatureDef* feature);
  ModifierBase* AddModifier(NpcExperienceDef* experience);
  bool HasModifier(const Str& name) const { return !name.empty() && FindModifier(name); }
  ModifierBase* FindModifier(const Str& name, const Fn<bool(ModifierBase*)>& predicate = {}) const;
  void RemoveModifier(ModifierBase* m);
  void RemoveModifier(const Str& name, bool im = false);
  void RemoveModifier(int id, bool im = false);
  void RemoveModifier(NpcFeatureDef* feature, bool im = false);
  void RemoveModifier(NpcExperienceDef* experience, bool im = false);
  void RemoveAllModifier();         // without undoing what they did to the NPC
  HIDDEN void stepGifts(float dt);  // what somebody who is away gives to the valley ends in time, too
  void ClearFightModifier(bool im = false);
  void ClearNoSyncModifier();
  void ClearNormalTimeModifier(bool noendeffect = false);
  void ClearNormalModifier(bool noendeffect = false);
  void RemoveModifierEffect();
  void RemoveNotVaild(float dt = 0);
  void OnNpcPickUp();
  void OnNpcPutDown();

  // --- Traits (npc_traits.cpp) ---
  void AddFeature(const Str& name);
  bool CheckFeature(const Str& name) const;
  bool CheckFeatureMutex(const Str& name) const;
  void RemoveFeature(const Str& name);
  void RevemoFeature(NpcFeatureDef* feature);
  void AddExperience(const Str& name, const Str& specialDesc = {});
  bool CheckExperienceVaild(const Str& name) const;
  HIDDEN NpcExperienceDef* rivalOf(const NpcExperienceDef& experience) const;  // which excludes it; null: none
  void RemoveExperience(const Str& name);
  void RemoveExperience(NpcExperienceDef* experience);
  Str GetExperinceDesc(NpcExperienceDef* experience) const;
  void EffectStory(OrNull<NpcBackstoryData> story, bool oncreate = false, const Str& specDesc = {});
  Str GetStoryDesc(NpcBackstoryData* story) const;
  void OnPutDown();

  // --- Saved, copied, taken over (npc_property_mgr_saving.cpp) ---
  Ref<SL_NpcPropertyMgr> GetSaveData() override;
  void LoadSaveData(SL_NpcPropertyMgr* record) override;
  void AfterLoad(Npc* npc, RaceDef* race);
  void VersionFix();
  void RealCloneAfterLoad(Npc* npc, RaceDef* race);
  GAMES_OWN void OverrideAfterLoad(Npc* npc, RaceDef* race);
  void RewriteTempModifierId(const List<int>& ids);
  void BeOverride(NpcPropertyMgr* from, const List<Ref<ModifierBase>>& modifiers);
  void BeRobBody(NpcPropertyMgr* from);
  void Reborn(Npc* from);

 private:
  float fiveBase(int kind) const;
  int replaced(int hash) const;
  PropertyExData* entry(int hash);
  void dropIfIdle(int hash, PropertyExData* data);
  void grow(float years);
  void growOld();
  void clearModifiers(const Fn<bool(ModifierBase*)>& which);
  List<Ref<ModifierBase>> dropModifiers();
  void restoreModifiers();
  void takeOldNames();
  void keepYears();

  Ref<Object> table_;
  // Pasts that a save names and nobody has here: written by the player on another machine, or a mod's. The next save
  // names them again.
  std::array<int, 3> goneStories_{};
  float keptYears_ = 0;  // of a life that was longer when the game was saved

  // Worked out in this step.
  std::array<std::optional<float>, 12> functions_;  // by g_emNpcBasePropertyType
  KnownProperties properties_;
};

}  // namespace Tolvaran
