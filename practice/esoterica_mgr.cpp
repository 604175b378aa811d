/*
 * Keeps secret arts at two levels: static maps hold the templates from a text table and the
 * definitions from XML, while m_mapEsoterica holds the arts of the running game by id.
 * GetSysEsoterica turns a definition into an art when it is first asked for; made-up arts take
 * their ids from the counter MID. Save and Load carry both arts and counter, and then hand over to
 * CangJingGeMgr, which Init must have created before any step, save or load.
 */
#include "practice/esoterica_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/script/given_names.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/stand_ins.h"
#include "defs/table_rows.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "game/define/game_define.h"
#include "game/load_defs.h"
#include "mods/made_by_player.h"
#include "npc/npc.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/npc_practice.h"
#include "save/records/sl_esoterical.h"
#include "save/records/sl_game.h"
#include "things/made_items/custom_item_mgr.h"

namespace Tolvaran {

using Element = g_emElementKind;

// Name of the definition that stands in for one that cannot be found. A protected lookup gives
// null only if this one is missing too.
constexpr const char* LOST = StandIn::Art;

// --- Templates ---

template <class T = Str>
static List<T> listOf(const Str& text, const char* separator) {
  auto parts = KStringUtl::SplitArray<T>(text, separator);
  return {parts.begin(), parts.end()};
}

static Ref<EsotericaTemplateData> readTemplate(const DefsLoader::TabRow& row, const Worded& worded) {
  auto made = make<EsotericaTemplateData>();
  // The row with ID Foo becomes the template _Foo. That longer name is the key in both template
  // maps and the TID of arts made from it.
  made->Name = "_" + row["ID"];
  made->Type = toValue<g_emEsotericaType>(row["Type"], {});
  made->Kind = toValue<g_emEsotericaUnitKind>(row["Kind"], {});
  made->GLevel = toValue<g_emGongStageLevel>(row["GLevel"], {});
  made->PName = row["Name"];
  made->IsAddv = row.Get<int>("IsAddV") > 0;
  made->set_Desc(worded("Desc"));
  made->MidNames = listOf(worded("MidName"), ",");
  if (Str values = row["Value"]; !values.empty()) made->Values = listOf<float>(values, "|");
  made->StarLevel = -1;
  made->Hide = made->MyTreasure = made->GodSoulCount = made->Level = 0;
  made->Exp = 500;
  made->Difficulty = 1;
  made->_Init = true;
  return made;
}

void EsotericaMgr::InitTemplates() {
  // The maps are static and outlive the manager, so a later one can find them already filled.
  if (!needsLoading(m_mapTemplates)) return;
  m_mapTemplates = Dict<Str, Ref<EsotericaTemplateData>>::make();
  m_mapTemplateTypeLink = Dict<g_emEsotericaType, List<Str>>::make();
  forEachWorded("Settings/Esoterica/EsotericaLables.txt", [](const DefsLoader::TabRow& row, const Worded& worded) {
    if (row["ID"].empty()) return;
    auto made = readTemplate(row, worded);
    m_mapTemplates[made->Name] = made;
    auto& names = m_mapTemplateTypeLink[made->Type];
    // names refers to the slot in the map, so the list made for the first template of a type is
    // stored there.
    if (names.isNull()) names = List<Str>::make();
    names.Add(made->Name);
  });
}

// --- Definitions ---

Str EsotericaMgr::get_Desc() const { return TFMgr::Get("功法秘籍"); }

void EsotericaMgr::InitSystemEsoterica() {
  if (!needsLoading(m_mapSysEsoterica)) return;
  KLog::Dbg("Load EsotericaDef");
  auto& ofPlayer = CustomItemMgr::s_customItemDatas;  // those that are still there come back below
  // The loop runs over a copy because it removes entries from the map itself.
  for (auto& [name, item] : ofPlayer.copy())
    if (item->EDef) ofPlayer.Remove(name);
  m_StartGameDrop = Set<Str>::make();
  m_WorldDrop = Set<Str>::make();
  const auto note = [](EsotericaDef* def, EsotericaDef*) {
    MadeByPlayer::mark(*def);
    // Both sets forget the name first, so if a definition of the same name comes again, the later
    // one alone decides where it drops.
    m_StartGameDrop.Remove(def->Name);
    m_WorldDrop.Remove(def->Name);
    if (def->ProduceMode && def->ProduceMode->InitialUnlock > 0) m_StartGameDrop.Add(def->Name);
    if (def->ProduceMode && def->ProduceMode->WorldDrop > 0) m_WorldDrop.Add(def->Name);
    // Such a definition also becomes an item. The item holds the definition itself, so items from
    // an earlier load would keep the old one if they were not removed above.
    if (def->OtherWorld == 1 && def->DownMod < 1) {
      auto made = make<CustomItemData>();
      made->Name = def->Name;
      made->Type = CustItemType::Esoterica;
      made->EDef = def;
      CustomItemMgr::get_Instance()->AddItemData(made);
    }
  };
  DefsLoader::LoadXmlInheritDefs<EsotericaDefs>("Settings/Esoterica", m_mapSysEsoterica,
                                                {.list = &EsotericaDefs::datas, .each = note});
  mendParents(m_mapSysEsoterica, LOST);
  KLog::Dbg("Load EsotericaDef Count:{0}", m_mapSysEsoterica.Count());
}

EsotericaDef* EsotericaMgr::GetEsotericaDef(const Str& name, bool protecte) {
  EsotericaDef* def = DefsLoader::GetDef(name, m_mapSysEsoterica);
  // Asking for LOST itself ends here even when it is null, which stops the recursion below after
  // one step.
  if (def || !protecte || name == LOST) return def;
  GivenNames::deny(name, m_mapSysEsoterica);
  return GetEsotericaDef(LOST, true);
}

EsotericaDef* EsotericaMgr::GetEsotericaTemplate(const Str& ID) {
  if (EsotericaDef* def = GetEsotericaDef(ID)) return def;
  EsotericaTemplateData* known = m_mapTemplates.get(ID);
  return known ? known : GetEsotericaDef(LOST, true);
}

void EsotericaMgr::AddEsoterica(EsotericaDef* data) {
  if (data) m_mapSysEsoterica[data->Name] = data;
}

// --- Those of this game ---

EsotericaData* EsotericaMgr::GetSysEsoterica(const Str& name, bool Learned) {
  // An art that is already there comes back unchanged, so Learned matters only for one that is
  // made here.
  if (EsotericaData* known = GetEsoterica(name)) return known;
  EsotericaDef* def = GetEsotericaDef(name, true);
  if (!def) throw std::runtime_error("no secret art is defined, not even " + std::string(LOST));
  auto art = make<EsotericaData>();
  art->Name = art->TID = name;
  art->IsSys = true;
  art->Learned = Learned;
  art->DisplayName = def->DisplayName;
  art->Type = def->Type;
  art->Element = def->Element;
  art->GLevel = def->GLevel;
  art->Exp = def->Exp;
  art->Difficulty = def->Difficulty;
  art->LvL = def->Level;
  _AddEsotericaToMap(art, false);
  return art;
}

// With skipSame an art already under that name stays in the map and data is left out; without it
// data replaces the old one.
void EsotericaMgr::_AddEsotericaToMap(EsotericaData* data, bool skipSame) {
  data->Version = 1;
  if (!skipSame || !m_mapEsoterica.ContainsKey(data->Name)) m_mapEsoterica[data->Name] = data;
}

EsotericaData* EsotericaMgr::AddEsotericaData(EsotericaData* data, bool makeid) {
  // MID is raised before use: starting from 100000, the first art gets the id 100001.
  if (makeid) data->Name = formatText("{0}", ++MID);
  _AddEsotericaToMap(data, false);
  return data;
}

void EsotericaMgr::RemoveEsoterica(const Str& id) {
  // The Ref keeps the art alive after it leaves the map, since TID and SValue are still read
  // below.
  Ref<EsotericaData> art = GetEsoterica(id);
  const bool isStored = CangJingGeMgr::Instance && CangJingGeMgr::Instance->allesolist.Contains(id);
  // Learned arts and those stored in CangJingGeMgr stay, because their ids are still in use.
  if (!art || art->Learned || isStored) return;
  m_mapEsoterica.Remove(id);
  auto from = as<EsotericaTemplateData>(GetEsotericaTemplate(art->TID));
  // A fight skill was made for this one art, and SValue is its name, so it goes together with the
  // art.
  if (from && from->Kind == g_emEsotericaUnitKind::FightSkill)
    FightMgr::Instance->SkillTemplate->RemoveDef(art->SValue);
}

Str EsotericaMgr::GetEsotericaDisplayName(const Str& id) {
  if (EsotericaData* art = GetEsoterica(id)) return art->DisplayName;
  EsotericaDef* def = GetEsotericaDef(id, true);
  return def ? def->Name : Str();
}

bool EsotericaMgr::isLost(const Str& id) {
  EsotericaData* known = GetEsoterica(id);
  // A made-up art may have a number as its id, which names no template, so its TID is looked up
  // instead.
  return GetEsotericaTemplate(known ? known->TID : id)->isLost();
}

bool EsotericaMgr::CanLearnEsoterica(const Str& id, Npc* npc) const {
  EsotericaData* art = GetEsoterica(id);
  return art && npc->get_Practice() && npc->get_Practice()->get_GongStateLevel() >= art->GLevel;
}

void EsotericaMgr::UpdateMID() {
  // An id that is no number counts as 0 and changes nothing. With the ids 100007 and a plain name,
  // an MID of 100003 rises to 100007.
  for (auto& id : m_mapEsoterica.Keys()) MID = std::max(MID, toValue<int>(id, 0));
}

void EsotericaMgr::ReloadSysEsoterica() {
  int changed = 0;
  std::string report;
  for (auto& [id, art] : m_mapEsoterica) {
    if (!art->IsSys) continue;
    EsotericaDef* def = GetEsotericaDef(id, true);
    if (!def) {
      KLog::Err("秘籍:{0}配置丢失!", id);
    } else if (def->DisplayName != art->DisplayName) {
      report += formatText("{0}->{1}\n", art->DisplayName, def->DisplayName);
      // Only the shown name follows the definition; level, Exp and the rest stay as they were
      // copied when the art was made.
      art->DisplayName = def->DisplayName;
      ++changed;
    }
  }
  KLog::Info("修复了{0}本系统秘籍,日志为:\n{1}", changed, report);
}

// --- Its life ---

void EsotericaMgr::Init() {
  Instance = this;
  CangJingGeMgr::Instance = make<CangJingGeMgr>();
  InitSystemEsoterica();
}

void EsotericaMgr::Destroy() {
  Instance = nullptr;
  if (CangJingGeMgr::Instance) CangJingGeMgr::Instance->Destroy();
}

void EsotericaMgr::Step(float) { CangJingGeMgr::Instance->ShowBookSelf(); }

void EsotericaMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_ESOTERICAL>();
  data->Esoterica = saved;
  for (auto& [id, art] : m_mapEsoterica) {
    bool skip = !art->Learned && art->SkipUnlearned;
    // The skill must follow its art: skipped with it, or saved with it once the art has been
    // learned.
    if (!art->SValue.empty()) FightMgr::Instance->SkillTemplate->SetDefSkipSave(art->SValue, skip);
    if (!skip) saved->Data.Add(art);
  }
  saved->ID = MID;
  saved->Zip();
  CangJingGeMgr::Instance->Save(data);
}

void EsotericaMgr::Load(SL_GAME* data) {
  Load(data->Esoterica);
  CangJingGeMgr::Instance->Load(data);
}

void EsotericaMgr::Load(SL_ESOTERICAL* Esoterica) {
  if (!Esoterica) return;
  Esoterica->Unzip();
  if (Esoterica->Data.isNull()) return;
  for (auto& art : Esoterica->Data) {
    EsotericaDef* def = art->IsSys ? GetEsotericaDef(art->Name) : nullptr;
    if (def) art->DisplayName = def->DisplayName;  // the save may be of another language
    // The first art under a name wins; a later one is dropped with a warning.
    if (m_mapEsoterica.ContainsKey(art->Name))
      KLog::Warn("the secret art {0} is there twice", art->Name);
    else
      m_mapEsoterica[art->Name] = art;
  }
  MID = Esoterica->ID;
  UpdateMID();  // a script can have set it back
}

void EsotericaMgr::AfterLoad2(SL_GAME*) { CangJingGeMgr::Instance->ResetBookSelf(); }

}  // namespace Tolvaran

#include "practice/esoterica_mgr.inc"
