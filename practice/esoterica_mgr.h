#pragma once
// Secret arts: knowledge that an NPC learns once and keeps. Files: esoterica_mgr.cpp, esoterica_random.cpp (made-up
// ones), esoterica_effects.cpp (what they teach).
#include "core/random/math_util.h"
#include "defs/enums/element_kind.h"
#include "fight/enums/fight_skill_kind.h"
#include "game/i_manager_module.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_data.h"

namespace Tolvaran {

class FightSkillDef;
enum class g_emEsotericaUnitKind;
namespace SaveLoad {
class SL_ESOTERICAL;
}  // namespace SaveLoad
class TextName;

class EsotericaMgr : public IManagerModule {
  GAME_CLASS(EsotericaMgr)
 public:
  using RandomType = GMathUtl::RandomType;
  using Element = g_emElementKind;
  using SkillKind = g_emFightSkillKind;

  static inline Ref<EsotericaMgr> Instance;
  static inline Dict<Str, Ref<EsotericaTemplateData>> m_mapTemplates;
  static inline Dict<g_emEsotericaType, List<Str>> m_mapTemplateTypeLink;
  static inline Dict<Str, Ref<EsotericaDef>> m_mapSysEsoterica;
  static inline Set<Str> m_StartGameDrop;
  static inline Set<Str> m_WorldDrop;

  Dict<Str, Ref<EsotericaData>> m_mapEsoterica = Dict<Str, Ref<EsotericaData>>::make();
  int MID = 100000;

  bool get_PreInit() const override { return true; }
  Str get_Desc() const override;
  void InitConfig() override { InitTemplates(); }
  void InitTemplates();
  void Init() override;
  void InitSystemEsoterica();
  void Destroy() override;
  void Step(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void Load(SL_ESOTERICAL* Esoterica);
  void AfterLoad2(SL_GAME* data) override;

  EsotericaDef* GetEsotericaDef(const Str& name, bool protecte = false);
  EsotericaDef* GetEsotericaTemplate(const Str& ID);
  void AddEsoterica(OrNull<EsotericaDef> data);
  void DeleEsoterica(const Str& key) { m_mapSysEsoterica.Remove(key); }
  EsotericaData* GetEsoterica(const Str& id) const { return m_mapEsoterica.get(id); }
  EsotericaData* GetSysEsoterica(const Str& name, bool Learned = false);
  EsotericaData* AddEsotericaData(EsotericaData* data, bool makeid = true);
  void _AddEsotericaToMap(EsotericaData* data, bool skipSame);
  void RemoveEsoterica(const Str& id);
  Str GetEsotericaDisplayName(const Str& id);
  HIDDEN bool isLost(const Str& id);  // its mod is off, and nobody knows what it teaches
  bool CanLearnEsoterica(const Str& id, Npc* npc) const;
  void UpdateMID();
  void ReloadSysEsoterica();

  // --- Made-up ones (esoterica_random.cpp). glevel: 1 to 12, three to a stage ---
  EsotericaTemplateData* RandomTemplate(g_emEsotericaType t);
  List<Str> GetEsotericaTemplateForType(g_emEsotericaType type) const { return m_mapTemplateTypeLink.get(type); }
  EsotericaData* RandomEsoterica(int glevel, g_emEsotericaType type = {}, SkillKind FightSkillKind = {},
                                 Element elementKind = {}, const Str& Name = {}, bool skipUnlearned = false,
                                 const Str& fightSkillName = {});
  EsotericaData* RandomEsoterica(int glevel, const Str& ID, SkillKind FightSkillKind = {}, Element elementKind = {},
                                 const Str& Name = {}, bool skipUnlearned = false, const Str& fightSkillName = {});
  EsotericaData* RandomEsoterica(int glevel, OrNull<EsotericaTemplateData> t, SkillKind FightSkillKind = {},
                                 Element elementKind = {}, const Str& Name = {}, bool skipUnlearned = false,
                                 const Str& fightSkillName = {});
  EsotericaData* RandomEsoterica(const Str& namePrefix, Element elementKind, g_emEsotericaType type, float valueCoe,
                                 int difficulty, g_emGongStageLevel gongLevel, const Str& valueDesc = {},
                                 const Str& Name = {}, bool skipUnlearned = false, const Str& fightSkillName = {});
  Str RandomName(Element element, int glevel, g_emEsotericaType type, const List<Str>& midnames,
                 g_emEsotericaUnitKind eskind, RandomType rt = {});
  List<Str> GetFightSkillMidName(FightSkillDef* skilldef);
  int RandomNumberInNormalDistribution(float a, float b, float min, float max);

  // --- What they teach (esoterica_effects.cpp) ---
  static constexpr int ESO_LEARN_MSG_DEFV = 3;
  void EsotericaFinish(Npc* npc, const Str& id, bool msg = true, bool check = true) {
    EsotericaFinish(npc, id, msg ? ESO_LEARN_MSG_DEFV : 0, check);
  }
  void EsotericaFinish(Npc* npc, const Str& id, int msg, bool check = true);  // msg: 1 treasure, 2 message
  HIDDEN void learnedOnJourney(const Str& id, bool withSecrets);  // the sect at home gets what the art opens to all
  // The lasting part alone, for as long as a treasure holds the art.
  void LearnEsotericaHeLian(Npc* npc, const Str& id, int version) { share(npc, id, version, 1); }
  void UnLearnEsotericaHeLian(Npc* npc, const Str& id, int version) { share(npc, id, version, -1); }
  // As it was given by a former definition, if there is one
  HIDDEN void takeBack(Npc* npc, const Str& id, int version, EsotericaDef* former) {
    share(npc, id, version, -1, former);
  }
  HIDDEN EsotericaDef* lending(const Str& id);  // what a treasure with it lends; null if it is made up, or gone
  void ModifyNpcFiveBase(Npc* npc, EsotericaTemplateData* T, float value, int version);

 private:
  Ref<EsotericaData> newArt(const Str& name, bool skipUnlearned);
  Str word(const char* table, int row, RandomType rt);
  TextName& words(const char* table);
  static List<Str> middleNames(const EsotericaTemplateData& from);
  void teachSys(Npc* npc, EsotericaDef* def, int msg);
  void teachSect(EsotericaDef* def, bool byOurs);
  void teachRandom(Npc* npc, EsotericaData* art, EsotericaTemplateData* from);
  void share(Npc* npc, const Str& id, int version, int sign, EsotericaDef* former = nullptr);

  std::unordered_map<std::string, Ref<TextName>> words_;
  Ref<EsotericaData> made_;  // the last made-up one: the map may hold another of its name
};

}  // namespace Tolvaran
