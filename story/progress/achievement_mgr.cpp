/*
 * Unlocks achievements and adds up counters, both kept in the player's record, which outlasts a
 * single game. Init comes first: it sorts the table by id and by kind of event and takes the
 * unlocked flags from the record. AddCount then raises a counter and passes the new sum to
 * CheckAchievement, which compares it with the goals of that kind and calls UnLockAchievement,
 * where game mode and mods can still refuse. The static functions at the end do nothing, or answer
 * false, while there is no manager.
 */
#include "story/progress/achievement_mgr.h"

#include "core/files/script_reach.h"
#include "core/json/players_record.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"
#include "defs/table_rows.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "mods/mod_faults.h"
#include "online/player_data_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using Mode = g_emGameMode;

namespace {

constexpr const char* Table = "Settings/World/Achievement.txt";
// ClearAll deletes the sums of kinds within this range; other sums outlast it.
constexpr int FirstCount = 1000, LastCount = 9999;

PlayerAchievementData& records() {
  return *static_cast<PlayerAchievementData*>(PlayerDataMgr::Instance()->PlayerAchievementData.get());
}
Str flagOf(int id) { return "Achievement_ID_" + std::to_string(id); }
// The key holds the name of the kind, not its number, so renaming an enumerator cuts it off from
// the sums already recorded.
Str counterOf(int kind) { return "A_" + std::string(findEnum("g_emAchievementCountKind")->nameOf(kind)); }
AchievementMgr* present() { return GameWatch::Instance()->Achievement; }

}  // namespace

void PlayerAchievementData::SetFloat(const Str& k, float v) {
  // Asks for the key as well as the value, so that a first 0 is still stored, while an unchanged
  // value causes no upload.
  if (AchievementFloat.ContainsKey(k) && AchievementFloat.get(k) == v) return;
  AchievementFloat[k] = v;
  Upload(1);
}
void PlayerAchievementData::SetInt(const Str& k, int v) {
  if (AchievementInt.ContainsKey(k) && AchievementInt.get(k) == v) return;
  AchievementInt[k] = v;
  Upload(1);
}
void PlayerAchievementData::DeleteKey(const Str& k) {
  bool number = AchievementFloat.Remove(k);
  // Remove comes before the flag in the condition; the other way round, a key found among the
  // floats would stay among the integers.
  if (AchievementInt.Remove(k) || number) Upload(0);
}

void AchievementMgr::Init() {
  Achievements.Clear();
  KindAchievements.Clear();
  KindDefs.Clear();
  // What achievements ask for comes from the game's own table; mods and languages only name them.
  forEachWorded(Table, [&](const DefsLoader::TabRow& row, const Worded& worded) {
    auto data = readRow<AchievementData>(row);
    if (data->ID <= 0) return;
    data->Name = worded("Name");
    data->Desc = worded("Desc");
    data->UnLock = records().GetInt(flagOf(data->ID)) == 1;
    Achievements[data->ID] = data;
    auto all = KindAchievements.get(int(data->Event));
    if (!all) KindAchievements[int(data->Event)] = all = List<Ref<AchievementData>>::make();
    all.Add(data);
  });
  if (Achievements.empty()) return KLog::Err("Init==>tab为null");
  Dict<Str, Ref<AchievementKindCountDef>> defs;
  DefsLoader::LoadXmlInheritDefs<AchievementKindCountDefs>("Settings/Achievement", defs);
  for (auto& [name, def] : defs) KindDefs[def->Kind] = def;
}

bool AchievementMgr::IsUnLockAchievement(int id) const {
  AchievementData* data = Achievements.get(id);
  // For an id that the table lacks the record alone decides; otherwise the flag in memory has to
  // agree.
  return records().GetInt(flagOf(id)) == 1 && (!data || data->UnLock);
}

Mode AchievementMgr::GetFromMode(Mode nowMode) const {
  // Without a current map the mode comes back unchanged, so Fight stays Fight and the callers
  // below turn it down.
  if (nowMode == Mode::Fight && FightMapMgr::MainMap) return FightMapMgr::MainMap->Mode;
  if (nowMode == Mode::RPG && RPGMapMgr::RPGNow) return RPGMapMgr::RPGNow->Mode;
  return nowMode;
}

void AchievementMgr::CheckAchievement(Kind kind, float fV, const Str& sV, bool eq, bool less) {
  if (GameWatch::get_InGame() && World::Instance && GetFromMode(World::Instance->GameMode) == Mode::Fight) return;
  auto reached = [&](AchievementData* data) {
    // A goal of 0 or less takes any value. With a goal of 10, 10 itself always passes, 12 passes
    // by default, 8 with less, and eq lets nothing else through.
    bool number = data->fParam <= 0 || fV == data->fParam || (!eq && (less ? fV < data->fParam : fV > data->fParam));
    if (!number || data->sParam.empty()) return number;
    auto texts = splitText(data->sParam, "|");
    // The text is a further condition on top of the number, and a null text fails it.
    return !sV.isNull() && std::ranges::find(texts, sV.sv()) != texts.end();
  };
  for (auto& data : KindAchievements.get(int(kind)))
    if (!data->UnLock && reached(data)) UnLockAchievement(data->ID);
}

void AchievementMgr::UnLockAchievement(int id) {
  auto main = GameMain::Instance.get();
  auto world = World::Instance.get();
  if (!world || (main && main->TeachMode)) return;
  Mode mode = GetFromMode(world->GameMode);
  if (mode == Mode::Fight || mode == Mode::EditorRPG || mode == Mode::Build || mode == Mode::Create) return;
  AchievementData* data = GetAchievementData(id);
  if (!data) return KLog::Err("No Achievement {0}", id);
  // A hardcore achievement needs a hardcore game, or the test map.
  if (data->UnLock || (data->HardCore && mode != Mode::HardCore && !(main && main->TestMap))) return;
  if (ModFaults::isModAtWork()) return;  // it stays for good, also without the mod
  records().SetInt(flagOf(id), 1);
  data->UnLock = true;
  Stage::Get().Changed("achievement", id);
  KLog::Dbg("UnLockAchievement {0}", id);
}

void AchievementMgr::AddCount(Kind kind, float v, bool mustadd) {
  // mustadd lifts the need for a world and the ban on the test map, but not this one: a single NaN
  // or infinity would spoil the sum for good.
  if (v == 0 || !std::isfinite(v) ||
      (!mustadd && (!World::Instance || (GameMain::Instance && GameMain::Instance->TestMap))))
    return;
  // The sum is of all games, and a script can have made its own one so that a moment counts for a thousand years.
  constexpr float MostAtOnce = 10;
  // 1000 becomes 10, and a negative amount becomes 0.
  if (Faults::afterMods) v = std::clamp(v, 0.f, MostAtOnce);
  if (ModFaults::isModAtWork()) return;
  if (!PlayersRecord::mayCount(counterOf(int(kind)).str())) return;
  float sum = GetCount(kind) + v;
  records().SetFloat(counterOf(int(kind)), sum);
  CheckAchievement(kind, sum);
}

float AchievementMgr::GetCount(Kind kind) const { return records().GetFloat(counterOf(int(kind))); }

void AchievementMgr::ClearAll() {
  if (ScriptActs::caused()) throw std::runtime_error("the player's achievements are his to clear");  // in the tools
  // Walks over a copy, because DeleteKey takes entries out of the dictionary itself. Cutting off
  // "A_" leaves the name of the kind.
  for (auto& [key, value] : records().AchievementFloat.copy())
    if (auto kind = findEnum("g_emAchievementCountKind")->find(key.sv().substr(2));
        kind && *kind >= FirstCount && *kind <= LastCount)
      records().DeleteKey(key);
  for (auto& [id, data] : Achievements) records().DeleteKey(flagOf(id));
  // Reads the emptied record again, which also resets the flags in memory.
  Init();
}

void AchievementMgr::unlock(int id) {
  if (auto all = present()) all->UnLockAchievement(id);
}
bool AchievementMgr::isUnlocked(int id) { return present() && present()->IsUnLockAchievement(id); }
// What a save says that its sect has reached may be a stranger's word, and earns the player nothing. But whoever has
// reached nothing here yet may have brought his own saves from another computer.
bool AchievementMgr::isPlayerNewHere() {
  // An empty table counts as new here; a missing manager doesn't.
  return present() && std::ranges::none_of(present()->Achievements.Values(), [](auto& one) { return one->UnLock; });
}

void AchievementMgr::check(Kind kind, float v, const Str& text, bool exactly) {
  if (auto all = present()) all->CheckAchievement(kind, v, text, exactly);
}
void AchievementMgr::count(Kind kind, float v) {
  if (auto all = present()) all->AddCount(kind, v);
}

}  // namespace Tolvaran

#include "story/progress/achievement_mgr.inc"
