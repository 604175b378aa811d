/*
 * Holds the state of fights and gives the rest of the game one place to reach it. Bodies are filed
 * by camp, and skills, missiles, treasures and scripts hang on the same object. Init publishes
 * that object as Instance, so it has to run before code that goes through Instance, such as the
 * making of a random skill. A missile that lands comes back here: it asks who stands in its
 * radius, or takes the one thing it was aimed at, and hands each body to one of the two damage
 * calls.
 */
#pragma once
// Who can fight, by side; what flies between them; and how a blow is dealt.
#include "defs/def_base.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

class FabaoMgr;
class FightBody;
class FightSkilTemplate;
class FightSkillDef;
class MissileMgr;
class Npc;
class NpcDamagePackUnit;
class SkillHelper;
class Thing;
enum class g_emElementKind;
enum class g_emFightBodyType;
enum class g_emFightCamp;
enum class g_emFightSkillTargetTeam;

// Wounds that one kind of blow may leave.
class FightDamagesDef : public NameDefBase {
  GAME_CLASS(FightDamagesDef)
 public:
  List<Ref<NpcDamagePackUnit>> Packs;
};
class FightDamagesDefs : public Object {
  GAME_CLASS(FightDamagesDefs)
 public:
  // The settings have FightDef as their root, with a List of Damage elements that each become one
  // FightDamagesDef.
  static constexpr const char* XmlRoot = "FightDef";
  XML("List") XML_ITEM("Damage") List<Ref<FightDamagesDef>> FightDamages;
};

class FightMgr : public IManagerModule {
  GAME_CLASS(FightMgr)
 public:
  static inline Ref<FightMgr> Instance;
  static inline Dict<Str, Ref<FightDamagesDef>> Damages;

  // Made together with the object, so that a lookup before Init meets an empty map and not a null
  // one.
  Dict<g_emFightCamp, List<Ref<FightBody>>> m_mapFightBodyList = Dict<g_emFightCamp, List<Ref<FightBody>>>::make();
  Ref<FightSkilTemplate> SkillTemplate;
  // The type is written with its namespace because the member takes the same name, which would
  // otherwise hide the class inside FightMgr.
  Ref<Tolvaran::MissileMgr> MissileMgr;
  Ref<Tolvaran::FabaoMgr> FabaoMgr;
  Dict<Str, Ref<SkillHelper>> mapSkillScripts = Dict<Str, Ref<SkillHelper>>::make();

  FightMgr();
  ~FightMgr() override;
  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override;
  void Init() override { Instance = this; }
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad(SL_GAME* data) override;

  void AddFightBody(FightBody* body);
  void RemoveFightBody(FightBody* body);
  void ChangeCamp(FightBody* body, g_emFightCamp oldcamp);
  bool CheckFightBody(FightBody* body) const;
  List<Ref<FightBody>> GetFightBodys(g_emFightCamp camp) const { return m_mapFightBodyList.get(camp); }  // the list
  List<Ref<Thing>> GetFightBody(OrNull<Npc> npc, g_emFightCamp camp, g_emFightBodyType type,
                                const Fn<bool(Thing*)>& func = {}, const Fn<bool(Thing*)>& luafunc = {}) const;
  Ref<Thing> GeSortFightBody(OrNull<Npc> npc, g_emFightCamp camp, g_emFightBodyType type,
                             const Fn<float(Thing*)>& func = {}, const Fn<float(Thing*)>& luafunc = {}) const;
  Ref<Thing> GetRandomFightBody(OrNull<Npc> npc, g_emFightCamp camp, g_emFightBodyType type,
                                const Fn<bool(Thing*)>& func = {}, const Fn<bool(Thing*)>& luafunc = {}) const;
  // Takes the asker's own camp and the team it aims at; the overload below is given the camp to
  // search. MissileBase::Bomb uses this one, with the caster's camp, the skill's TargetCamp and
  // the end of the curve.
  List<Ref<FightBody>> GetFightBodyByRadius(g_emFightCamp npccamp, g_emFightSkillTargetTeam targetcamp, Vec3 pos,
                                            float r) const;
  List<Ref<FightBody>> GetFightBodyByRadius(g_emFightCamp camp, Vec3 pos, float r) const;

  FightSkillDef* GetSkillDef(const Str& name) const;
  float GetSkillCD(FightSkillDef* def, Npc* npc = nullptr) const;
  float GetSkillCD(const Str& name, Npc* npc = nullptr) const { return GetSkillCD(GetSkillDef(name), npc); }
  float GetSkillCastTime(const Str& name, Npc* npc = nullptr) const;
  SkillHelper* GetSkillScript(const Str& name);

  // --- Damage (fight_damage.cpp) ---
  // again: the same blow once more, without its effect. addv comes from the skill's script.
  void MeleeDamage(OrNull<FightBody> Target, OrNull<Npc> npc, OrNull<FightSkillDef> skilldef, bool again = false,
                   float addv = 0);
  // Target and npc may be null but skilldef may not, while MeleeDamage allows null for all three.
  // powerk is the fPowerupK of a strengthened missile, and 1 for other missiles.
  void SkillDamageApply(OrNull<FightBody> Target, OrNull<Npc> npc, FightSkillDef* skilldef, bool again = false,
                        float addv = 0, float powerk = 1);
  List<Ref<NpcDamagePackUnit>> GetFightDamages_Fabao() const { return GetDamagesPack("FaBao"); }
  List<Ref<NpcDamagePackUnit>> GetFightDamages_Skill() const { return GetDamagesPack("Skill"); }
  List<Ref<NpcDamagePackUnit>> GetFightDamages_Element(g_emElementKind kind) const;
  List<Ref<NpcDamagePackUnit>> GetDamagesPack(const Str& damagetype) const;  // null: none

 private:
  void loadDamages();
  bool passes(FightBody* body, Npc* npc, g_emFightBodyType type) const;
  void strikeWithWeapon(FightBody* target, Npc* npc, FightSkillDef* skilldef, float addv);
  void applyDamageSkill(Thing* target, Npc* npc, FightSkillDef* skilldef, float addv, float powerk);
  void applyHeal(Thing* target, Npc* npc, FightSkillDef* skilldef, float addv, float powerk);
  void applyStrengthening(Thing* target, FightSkillDef* skilldef, float addv);
};

}  // namespace Tolvaran
