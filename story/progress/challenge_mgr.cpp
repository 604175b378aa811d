/*
 * Counts deeds under text keys and works out from the counts whether the five great goals are met.
 * AddCount writes to _DataFactory, marks the manager dirty so that the next Step sends one event
 * for all changes, and on request has CheckAllFinish set the lasting mark "Perfect". The goals
 * read through GetCount, which answers from DataFromSave while that is set, so the same questions
 * work for a save on display. ReLoad fills in what the world already shows as done, and Save and
 * AfterLoad carry the counts and the two tables by gong.
 */
#include "story/progress/challenge_mgr.h"

#include "core/log/log.h"
#include "defs/def_base.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/enums/world_flag.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/records/sl_challenge_dra.h"
#include "save/records/sl_game.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

namespace {

constexpr float PerfectLing = 300000;
constexpr int KindsToBeat = 5;
constexpr float OfferAfter = 5;  // seconds of a game

// Callers leave the prefix out. The stored tables contain it, and so must DataFromSave, which is
// read with the same key.
std::string keyOf(const Str& name) { return "CM_" + name.str(); }
std::string submitted(int sect) { return "Suzerain_" + std::to_string(sect); }
std::string beaten(const Str& modifier) { return "KillDaNeng_" + modifier.str(); }

bool isPerfect(NpcPractice* practice) {
  if (practice->GetGoldLevel() < 1 || !practice->get_Gong() || practice->GoldLing < PerfectLing) return false;
  // A gong whose YinYang is 0 is judged by GoldLing alone; any other needs GoldLingYin above
  // 300000 as well.
  return practice->get_Gong()->YinYang == 0 || practice->GoldLingYin > PerfectLing;
}

// All together, and the first key with the most.
template <class V>
V sumUp(const Dict<Str, V>& values, Str& most) {
  // Starting at 0 leaves most null when no value is positive. For a 3, b 5 and c 5 the sum is 13
  // and most is b.
  V sum = 0, highest = 0;
  most = nullptr;
  for (auto& [key, value] : values) {
    sum += value;
    if (value <= highest) continue;
    highest = value;
    most = key;
  }
  return sum;
}

}  // namespace

const List<Str> ChallengeMgr::SpModifier = {
    "Modifier_SpNpc_Ling",      "Modifier_SpNpc_Shield",        "Modifier_SpNpc_FabaoAtk",
    "Modifier_SpNpc_FabaoLing", "Modifier_SpNpc_FabaoSpeed",    "Modifier_SpNpc_FabaoDisp",
    "Modifier_SpNpc_FabaoNum",  "Modifier_SpNpc_FightSkillAtk", "Modifier_SpNpc_FightSkillCD"};

void ChallengeMgr::Step(float dt) {
  // Cleared before the event goes out, so a listener that counts something marks it anew and gets
  // an event on the next step.
  if (std::exchange(dirty, false))
    EventMgr::Instance->EventTrigger(g_emEvent::UpdateChallenge, nullptr, List<Value>::make());
  inSceneTime += dt;
  // The time is tested first; otherwise the first step would use up needPop before the window is
  // due.
  if (inSceneTime > OfferAfter && std::exchange(needPop, false)) CheckPopup();
}

// --- Counting ---

void ChallengeMgr::AddCount(const Str& key, int v, bool needCheck) {
  // Nothing is counted while a save is on display, since GetCount would not read from the running
  // game then.
  if (v == 0 || DataFromSave) return;
  _DataFactory->SetInt(keyOf(key), _DataFactory->GetInt(keyOf(key)) + v);
  dirty = true;
  if (needCheck) CheckAllFinish();
}

int ChallengeMgr::GetCount(const Str& key) const {
  return DataFromSave ? DataFromSave.get(keyOf(key)) : _DataFactory->GetInt(keyOf(key));
}

void ChallengeMgr::ClearCount(const Str& key) {
  _DataFactory->SetInt(keyOf(key), 0);
  dirty = true;
}

void ChallengeMgr::ClearAll() {
  _DataFactory->Clear();
  dirty = true;
}

void ChallengeMgr::AddAllExcludeKown() {
  // These calls leave the check out, and it runs once after the last of them.
  for (auto& sect : CheckPowerSubmission()) AddCount(submitted(sect->ID), 1);
  for (auto& modifier : SpModifier) AddCount(beaten(modifier), 1);
  for (auto key : {"KillZhulong", "KillXiongFeng", "KillJiaoLong", "SuperJinDan"}) AddCount(key, 1);
  CheckAllFinish();
}

void ChallengeMgr::AddAll() {
  // Must come before the rest, so that the check at the end of AddAllExcludeKown already finds the
  // finale understood.
  AddCount("KnowFinale", 1);
  AddAllExcludeKown();
}

void ChallengeMgr::RecordBossDamage(const Str& gong, float v) {
  // Damage without a gong is left out, so the sums cover only what can be put down to one.
  if (v > 0 && !gong.empty()) BossDamageByGong[gong] += v;
}
void ChallengeMgr::RecordeEliteKill(const Str& gong, int v) {
  if (v > 0 && !gong.empty()) EliteKillByGong[gong] += v;
}
int ChallengeMgr::GetEliteKillData(Out<Str> mostGong) const { return sumUp(EliteKillByGong, mostGong); }
float ChallengeMgr::GetBossDamageData(Out<Str> mostGong) const { return sumUp(BossDamageByGong, mostGong); }

// --- Goals ---

bool ChallengeMgr::DlcInstall(const Str& dlc) {
  if (dlc.empty() || !ClosDlc) return true;
  auto pack = findEnum("DLC")->find(dlc);
  if (!pack) KLog::Err("There is no content pack {0}", dlc);
  // An unknown name is logged but counts as installed, which keeps its sect among the goals.
  return !pack || !ClosDlc.Contains(int(*pack));
}

List<Ref<SchoolData>> ChallengeMgr::sects() {
  List<Ref<SchoolData>> all;
  for (auto& [id, sect] : SchoolGlobleMgr::m_mapSchoools)
    if (sect && DlcInstall(sect->FromDLC)) all.Add(sect);
  return all;
}

List<Ref<SchoolPower>> ChallengeMgr::CheckPowerSubmission() const {
  auto powers = List<Ref<SchoolPower>>::make();
  for (auto& sect : sects())
    if (SchoolPower* power = SchoolGlobleMgr::Instance->GetSchoolPower(sect->ID)) powers.Add(power);
  return powers;
}

bool ChallengeMgr::AllPowerSubmission() const {
  const auto mayYetSubmit = [&](auto& sect) {
    const bool isElsewhere = SchoolGlobleMgr::Instance->GetSchoolData(sect->ID);  // one of the player's has no number
    return isElsewhere && GetCount(submitted(sect->ID)) < 1;
  };
  // True as soon as no sect is left that could still submit, and so also for an empty list.
  return std::ranges::none_of(sects(), mayYetSubmit);
}

bool ChallengeMgr::AllBossKill() const {
  return GetCount("KillZhulong") > 0 && GetCount("KillXiongFeng") > 0 && GetCount("KillJiaoLong") > 0;
}

bool ChallengeMgr::KillOld(Out<int> killCount, Out<int> totalCount) const {
  // Counts kinds, not kills: ten victories over one kind make 1.
  killCount = int(std::ranges::count_if(SpModifier, [&](auto& modifier) { return GetCount(beaten(modifier)) > 0; }));
  // The number needed, not the number there is. SpModifier lists nine kinds, so killCount can go
  // past the total, as in 7 of 5.
  totalCount = KindsToBeat;
  return killCount >= KindsToBeat;
}
bool ChallengeMgr::KillOld() const {
  int killed, total;
  return KillOld(killed, total);
}

bool ChallengeMgr::AllFinish() const {
  return AllPowerSubmission() && AllBossKill() && SuperDan() && HasKownledge() && KillOld();
}

void ChallengeMgr::CheckAllFinish() {
  // The mark is set once and stays, even if a count is cleared later. Adding it without a check
  // keeps this method from being called again from within.
  if (GetCount("Perfect") < 1 && AllFinish()) AddCount("Perfect", 1);
}

void ChallengeMgr::CheckPopup() {
  auto mode = World::Instance->GameMode;
  // The comparison relies on the order of the modes: those listed after Challenge get no window.
  if (GameMain::Instance->TeachMode || mode > g_emGameMode::Challenge || GetCount("PopupPanel") != 0) return;
  // Counted before the window opens and stored with the other counts, so a loaded game doesn't
  // offer it again.
  AddCount("PopupPanel", 1, true);
  List<int> closed;
  if (DifficultyMgr::ClosedDLC) {
    closed = List<int>::make();
    for (DLC pack : DifficultyMgr::ClosedDLC) closed.Add(int(pack));
  }
  Stage::Get().ShowWindow("Wnd_Challenge", {Value(), closed});
}

void ChallengeMgr::ReLoad() {
  auto main = GameMain::Instance.get();
  auto world = World::Instance.get();
  if (!main || main->TeachMode || !world || !world->map) return;
  if (GetCount("HasReLoad") > 0) return CheckAllFinish();  // an older game may have missed it
  // Marks the game as caught up, so that the next start doesn't add the same deeds a second time.
  AddCount("HasReLoad", 1, true);
  // Each living character with a perfect core adds one, though SuperDan is content with the first.
  for (auto& npc : world->map->Things->GetPlayerActiveNpcs())
    if (npc && npc->get_IsRealPlayerThing() && !npc->get_IsDeath() && npc->get_IsAlive() && npc->get_Practice() &&
        isPerfect(npc->get_Practice()))
      AddCount("SuperJinDan", 1, true);
  // Any flag above 0 adds exactly one, whatever its value.
  for (auto [flag, key] : {std::pair(g_emWorldFlag::Boss_FinishJiaoLong, "KillJiaoLong"),
                           {g_emWorldFlag::Boss_FinishXiongFeng, "KillXiongFeng"},
                           {g_emWorldFlag::Boss_FinishZhulong, "KillZhulong"},
                           {g_emWorldFlag::FinaleFinish, "KnowFinale"}})
    if (world->GetFlag(flag) > 0) AddCount(key, 1, true);
  for (auto& sect : sects()) {
    auto power = SchoolGlobleMgr::Instance->SchoolPowerData.get(sect->ID);
    if (power && power->IsSubmission()) AddCount(submitted(power->ID), 1, true);
    const Str& seat = sect->ValidPlace;
    // Added without a check, because none of the five goals reads this key.
    if (PlacesMgr::Instance->GetPlaceData(seat) && PlacesMgr::Instance->IsLocked(seat)) AddCount(unknownKey(sect), 1);
  }
}

Str ChallengeMgr::unknownKey(SchoolData* sect) { return "Lock_Suzerain_" + std::to_string(sect->ID); }

// --- Saved ---

Dict<Str, int> ChallengeMgr::GetSaveHead() const {
  // A copy, so that later counting doesn't change a head already handed out. Its keys keep their
  // prefix, as GetCount expects of DataFromSave.
  return _DataFactory->IntDatas ? _DataFactory->IntDatas.copy() : Dict<Str, int>();
}

void ChallengeMgr::SaveChallengeDatas(SL_ChallengeDra* record) {
  record->take(*_DataFactory);
  record->BossDamageByGong = BossDamageByGong;
  record->EliteKillByGong = EliteKillByGong;
}

void ChallengeMgr::LoadChallengeDatas(SL_ChallengeDra* record) {
  record->giveTo(*_DataFactory);
  BossDamageByGong = record->BossDamageByGong;
  EliteKillByGong = record->EliteKillByGong;
}

void ChallengeMgr::Save(SL_GAME* data) {
  data->ChallengeDra = new SL_ChallengeDra;
  SaveChallengeDatas(data->ChallengeDra);
}

void ChallengeMgr::AfterLoad(SL_GAME* data) {
  if (data->ChallengeDra) LoadChallengeDatas(data->ChallengeDra);
  // The record may have brought null in place of a table, and the methods that record damage and
  // kills write without asking.
  if (!BossDamageByGong) BossDamageByGong = Dict<Str, float>::make();
  if (!EliteKillByGong) EliteKillByGong = Dict<Str, int>::make();
}

}  // namespace Tolvaran

#include "story/progress/challenge_mgr.inc"
