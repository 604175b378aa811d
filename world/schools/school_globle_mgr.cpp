/*
 * Keeps the sects of the world: what the settings say of them, and what becomes of them in a game.
 * InitConfig fills the table of sects, and Init then adds those recorded as founded in other
 * games, so it has to run second. A sect's state, with its power, elders and relations, is made
 * when GetSchoolPower is first asked for it, or taken over by Load. AfterLoad completes loaded
 * states from the table of sects, which must be filled by then.
 */
#include "world/schools/school_globle_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "defs/defs_loader.h"
#include "defs/enums/school_level.h"
#include "defs/table_rows.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/enums/prestige_rank.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_otherschool.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/messages/message_mgr.h"
#include "world/enums/school_state.h"
#include "world/schools/school_mgr.h"
#include "world/schools/sect_numbers.h"

namespace Tolvaran {

namespace {

constexpr const char* Folder = "Settings/World/Schools";

}  // namespace

Str SchoolGlobleMgr::get_Desc() const { return TFMgr::Get("天下门派"); }

void SchoolGlobleMgr::InitConfig() {
  // Read once, unless a reload is asked for. A reload starts a new table, so Init has to run again
  // for the founded sects to be in it.
  if (m_mapSchoools && !GameWatch::Instance()->ReloadSettings) return;
  m_mapSchoools = Dict<int, Ref<SchoolData>>::make();
  m_mapSchoolBasicRelation = Dict<int, float>::make();
  SettingSchoolIds = List<int>::make();
  PureSchoolIds = List<int>::make();
  forEachRow(rowsByNumber(Folder), [](auto& row) {
    auto school = readRow<SchoolData>(row);
    // Number 0 stands for no sect in the lookups below, so a row with it is skipped.
    if (school->ID == 0) return;
    school->Level = row.template Get<g_emSchoolLevel>("Level");  // a misspelt one doesn't cost the sect
    school->Rank = row.template Get<g_emPrestigeRank>("Rank");
    if (school->ID >= SectNumber::FirstVillage) KLog::Dbg("{0}", TFMgr::Get("门派ID>=500会带来未知的异常"));
    SettingSchoolIds.Add(school->ID);
    // Sects from mods are left out here, and so Init doesn't pass them to the handbook.
    if (row.Flag().empty()) PureSchoolIds.Add(school->ID);
    // One elder for every four parts between bars: eight parts give 8 / 4 = 2, and so do eleven,
    // since an incomplete group doesn't count.
    school->ZhenEliderNeed = school->ZhenInfo.empty() ? 0 : int(splitText(school->ZhenInfo, "|").size()) / 4;
    school->FromMod = row.Flag();
    m_mapSchoolBasicRelation[school->ID] = school->BasicRelation;
    m_mapSchoools[school->ID] = school;
  });
  forEachTranslation(Folder, m_mapSchoools, [](SchoolData& school, auto& row) {
    for (auto [text, column] : {std::pair(&school.Name, "Name"),
                                {&school.Desc, "Desc"},
                                {&school.Gong, "Gong"},
                                {&school.ZhenName, "ZhenName"},
                                {&school.GMaster, "GrandMaster"}})
      if (Str translated = row[column]; !translated.isNull()) *text = translated;
  });
  DefsLoader::LoadXmlInheritDefs<TangMasteryDefs>("Settings/Tang", m_mapTangMasteryDefs);
  KLog::Dbg("Load Tangdef Count:{0}", m_mapTangMasteryDefs.Count());
}

void SchoolGlobleMgr::Save(SL_GAME* data) {
  data->OtherSchool = new SaveLoad::SL_OTHERSCHOOL;
  auto& saved = *data->OtherSchool;
  saved.SchoolPower = SchoolPowerData;
  saved.SchoolMsg = SchoolMsgs;
  saved.LastShowTime = LastShowTime;
  saved.ShowNew = ShowNew;
  saved.JianghuNpcs = JianghuNpcs;
  saved.JianghuNpcIndex = JianghuNpcIndex;
  saved.JianghuNpcLeave = JianghuNpcLeave;
}

// A save without this record leaves everything as it is, and a missing table of powers or messages
// doesn't replace the present one.
void SchoolGlobleMgr::Load(SL_GAME* data) {
  if (!data->OtherSchool) return;
  auto& saved = *data->OtherSchool;
  if (saved.SchoolPower) SchoolPowerData = saved.SchoolPower;
  // found and drawMissingRelations go by power.ID, so it is set from the key, whatever the save
  // says.
  for (auto& [id, power] : SchoolPowerData) power->ID = id;
  if (saved.SchoolMsg) SchoolMsgs = saved.SchoolMsg;
  LastShowTime = saved.LastShowTime;
  ShowNew = saved.ShowNew;
  JianghuNpcs = saved.JianghuNpcs;
  JianghuNpcIndex = saved.JianghuNpcIndex;
  JianghuNpcLeave = saved.JianghuNpcLeave;
}

// A mod may have added sects since. Records without a state are from before sects had a life of their own.
void SchoolGlobleMgr::AfterLoad(SL_GAME*) {
  for (auto& [id, power] : SchoolPowerData) {
    // The state of a sect that is no longer in the table is kept but not touched, as found can't
    // do without its SchoolData.
    if (!GetSchoolData(id)) continue;
    // found overwrites power and elders, so it is only for records without a state; the others
    // just get the relations they lack.
    power->State == g_emSchoolState::None ? found(*power) : drawMissingRelations(*power);
  }
}

void SchoolGlobleMgr::OnBeginRun() {
  MakeJianghuNpcs();
  Fix();
}

// Old saves name their elders by numbers that mean something else now.
void SchoolGlobleMgr::Fix() {
  float version = GameWatch::Instance()->LoadVersion;
  if (version <= 0 || version >= 0.97f) return;
  // Only the count is kept: a sect with four elders asks for four new ones.
  for (auto& [id, power] : SchoolPowerData) power->Elders = drawElders(id, power->Elders.Count());
}

// Makes the state at the first request and stores it only when it is complete. Returns null for a
// number that no sect has, so callers with an unchecked number have to test for it.
SchoolPower* SchoolGlobleMgr::GetSchoolPower(int id) {
  if (SchoolPower* known = SchoolPowerData.get(id)) return known;
  if (!GetSchoolData(id)) return nullptr;
  auto power = make<SchoolPower>();
  power->ID = id;
  found(*power);
  return SchoolPowerData[id] = power;
}

void SchoolGlobleMgr::found(SchoolPower& power) {
  SchoolData* school = GetSchoolData(power.ID);
  power.Power = school->BasePower;
  power.State = g_emSchoolState::Normal;
  power.Elders = drawElders(power.ID, school->MinElder);
  drawMissingRelations(power);
  power.Relation[SchoolPower::Player] = 0;
}

List<int> SchoolGlobleMgr::drawElders(int school, int count) {
  return GetRandomSchoolNpcIndex(school, count, int(g_emGongStageLevel::God2), int(g_emGongStageLevel::God2));
}

// Fills in one side only: what this sect thinks of the others, not the reverse. Existing values
// stay, so it can run after each load. The sect itself and those numbered from FirstFounded on are
// left out.
void SchoolGlobleMgr::drawMissingRelations(SchoolPower& power) {
  for (auto& [id, other] : m_mapSchoools)
    if (id != power.ID && id < SectNumber::FirstFounded && !power.Relation.ContainsKey(id))
      power.Relation[id] = GetDefualtRelation(GetSchoolData(power.ID)->Rank, other->Rank);
}

Str SchoolGlobleMgr::DebugShowSchoolPower() {
  std::string lines;
  // Has a side effect: a sect without a state gets one here, with elders and relations drawn for
  // it.
  for (auto& [id, school] : m_mapSchoools) lines += formatText("{0}:{1}\n", school->Name, GetSchoolPower(id)->Power);
  return lines;
}

void SchoolGlobleMgr::AddSchoolMsg(const Str& txt, int fschool, int tschool, int type, const Str& place,
                                   int colortype) {
  constexpr int ChronicleOfSects = 6, MostRumours = 30;
  ShowNew = false;
  MessageMgr::Instance->AddChainEventMessage(ChronicleOfSects, -1, txt, 0, 0, {}, TFMgr::Get("门派传闻"), -1, {},
                                             "res/Sprs/ui/msg_menpai", /*needNotice=*/false);
  // The oldest goes before the new one is added, so the list doesn't grow past thirty.
  if (SchoolMsgs.Count() >= MostRumours) SchoolMsgs.RemoveAt(0);
  auto rumour = make<SchoolMsgData>();
  rumour->Time = World::now();
  rumour->FSchool = fschool;
  rumour->TSchool = tschool;
  rumour->Place = place;
  rumour->Type = type;
  rumour->Txt = txt;
  rumour->Color = colortype;
  SchoolMsgs.Add(rumour);
}

// Of a sect that was founded in another game, which may have been a friend's: no longer than fits, and without marks
static Str plainName(const Str& name) {
  constexpr size_t Longest = 60;
  std::string plain = name.str();
  std::erase_if(plain, [](char c) { return std::string_view("<>[]\n\r\t").find(c) != std::string_view::npos; });
  return firstChars(plain, Longest);
}

void SchoolGlobleMgr::Init() {
  Instance = this;
  if (auto handbook = AllIllustratedHandMgr::Instance.get())
    for (int own : PureSchoolIds) handbook->AddSchoolData(GetSchoolData(own));
  int id = SectNumber::FirstFounded;
  for (auto& [prefix, founded] : GlobleDataMgr::Instance->PlayerSchools) {
    Ref school = new SchoolData(*founded);  // what becomes of it in this game changes no record
    school->Name = plainName(founded->Name);
    school->GMaster = plainName(founded->GMaster);
    if (school->Name.empty()) continue;  // noted by a version that forgot the rest
    school->Desc = formatText(TFMgr::Get("由{0}建立的新兴修仙门派，势力强劲且还在成长。"), school->GMaster);
    // The number goes up only when a sect is added: if the second of three has no name, the first
    // gets FirstFounded and the third FirstFounded + 1.
    m_mapSchoools[id++] = school;
  }
}

Str SchoolGlobleMgr::GetSchoolName(int id, bool mustname) const {
  Str name;
  // Until the player's sect is created, its number is looked up in the table like any other.
  if (id == SchoolPower::Player && SchoolMgr::Instance->Created)
    name = SchoolMgr::Instance->get_Name();
  else if (SchoolData* school = id ? GetSchoolData(id) : nullptr)
    name = school->Name;
  return mustname && name.empty() ? TFMgr::Get("无门无派") : name;
}

g_emPrestigeRank SchoolGlobleMgr::GetSchoolPrestigeRank(int id) const {
  if (id == SchoolPower::Player && SchoolMgr::Instance->Created) return SchoolMgr::Instance->PrestigeRank;
  SchoolData* school = id ? GetSchoolData(id) : nullptr;
  return school ? school->Rank : g_emPrestigeRank::None;
}

float SchoolGlobleMgr::GetDefualtRelation(g_emPrestigeRank who, g_emPrestigeRank towho) const {
  using Rank = g_emPrestigeRank;
  if (who == Rank::None) return 0;
  if (who == Rank::Rank0 || who == Rank::Rank01) return World::RandomRange(-100.f, 100.f);
  if (int(towho) != 0 && (int(who) > 0) != (int(towho) > 0)) {
    // The further apart the ranks, the worse: 2 and -2 are 4 apart, so x is 200 and the draw lies
    // between -400 and 0. For 1 and -1 it lies between -300 and 100.
    float x = 50.f * float(std::abs(int(who) - int(towho)));
    return World::RandomRange(-200 - x, 200 - x);
  }
  // For ranks on the same side, and towards a rank whose value is 0.
  return World::RandomRange(-100.f, 500.f);
}

int SchoolGlobleMgr::RandomSchool() const {
  // Counts down along the table: of three sects, a draw of 1 passes the first and returns the
  // second. An empty table gives 0, which is no sect.
  int left = World::RandomRange(0, int(m_mapSchoools.Count()));
  for (auto& [id, school] : m_mapSchoools)
    if (left-- == 0) return id;
  return 0;
}

TangMasteryDef* SchoolGlobleMgr::GetTangMasteryDef(const Str& name) {
  // The name has to exist; the assertion reports the one that doesn't.
  GException::G_Assert(m_mapTangMasteryDefs.ContainsKey(name), name);
  return DefsLoader::GetDef(name, m_mapTangMasteryDefs);
}

List<Str> SchoolGlobleMgr::GetTangMasteryName() {
  auto names = List<Str>::make();
  for (auto& [name, def] : m_mapTangMasteryDefs) names.Add(name);
  return names;
}

}  // namespace Tolvaran

#include "world/schools/school_globle_mgr.inc"
