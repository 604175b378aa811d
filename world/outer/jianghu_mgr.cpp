/*
 * Reads the tables of people, clues and secrets, and keeps what the sect has learned of each
 * person along with their favour. InitConfig fills the static tables, while the per-game state is
 * keyed by the number that JHNpcData2LocaltionSeed builds. AddKnowNpcData is the way in for new
 * knowledge: it creates the person's record, stores the fact and then adjusts favour, raising an
 * event only if favour really moved. Load sets a flag that makes the next Step report the unlocked
 * secrets to DifficultyMgr once more.
 */
#include "world/outer/jianghu_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/jh_npc_data_type.h"
#include "defs/table_rows.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/population/load_defs.h"
#include "save/records/sl_game.h"
#include "save/records/sl_jianghu.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "world/enums/jh_npc_feature.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

using Known = g_emJHNpcDataType;
using Secret = JianghuSecretData;
constexpr int FirstRow = 3;
constexpr float Reserved = 60;  // favour of those who have not opened their heart

// Splits the text and reads each part, skipping empty ones, so "3,,5" gives {3, 5}. Text without
// any parts leaves the list null, and the matching of branches takes a null list as no demand at
// all.
template <class T>
List<T> listOf(std::string_view text, char separator, T (*read)(const Str&)) {
  List<T> all;
  if (!text.empty())
    for (auto& part : splitText(text, std::string(1, separator)))
      if (!part.empty()) all.Add(read(Str(part)));
  return all;
}
int readInt(const Str& s) { return int(Value(s).toWhole()); }
Str readStr(const Str& s) { return s; }

// Numbers above 0, parted by bars; null if there are none.
List<int> idsOf(const Str& text) {
  List<int> ids;
  // A text of "4|0|7" gives {4, 7}.
  for (int id : listOf<int>(text, '|', readInt))
    if (id > 0) ids.Add(id);
  return ids;
}

// Reads three fields parted by bars. The middle one holds numbers in a condition but names in an
// unlock, and the last one goes into IntList2. As a condition, "1,2|3|4" gives IntList1 {1, 2},
// IntList3 {3} and IntList2 {4}.
Ref<Secret::BranchUnit> unitOf(const Str& text, bool condition) {
  Ref<Secret::BranchUnit> unit = new Secret::BranchUnit;
  auto parts = splitText(text, "|");
  // A field beyond the end reads as empty, so a short text leaves the later lists null. The views
  // point into parts, which must stay alive while they are used.
  auto part = [&](size_t i) { return i < parts.size() ? std::string_view(parts[i]) : std::string_view(); };
  unit->IntList1 = listOf<int>(part(0), ',', readInt);
  if (condition)
    unit->IntList3 = listOf<int>(part(1), ',', readInt);
  else
    unit->StrList = listOf<Str>(part(1), ',', readStr);
  unit->IntList2 = listOf<int>(part(2), ',', readInt);
  return unit;
}

Ref<JianghuClueData> clueOf(const DefsLoader::TabRow& row) {
  auto clue = make<JianghuClueData>();
  clue->Id = row.Get<int>("ID");
  clue->Secret = row.Get<int>("Secret");
  clue->Txt = row["Txt"];
  clue->Title = row["Title"];
  clue->Source = row["Source"];
  clue->Type = row.Get<int>("Type");
  clue->RelationEvidence = idsOf(row["RelationEvidence"]);
  clue->RelationMotivation = idsOf(row["RelationMotivation"]);
  return clue;
}

Ref<Secret> secretOf(const DefsLoader::TabRow& row) {
  auto secret = make<Secret>();
  secret->Id = row.Get<int>("ID");
  secret->Name = row["Name"];
  secret->Desc = row["Desc"];
  secret->MapStory = row["MapStory"];
  secret->DoLua = row["DoLua"];
  secret->Default = unitOf(row["Default"], true);
  // Branch columns are numbered from 1 and must have no gaps: the first Point of 0 ends the
  // reading, so a Point3 behind a Point2 of 0 is not seen.
  for (int n = 1;; ++n) {
    std::string number = std::to_string(n);
    int point = row.Get<int>("Point" + number);
    if (point == 0) return secret;
    auto branch = make<Secret::Branch>();
    branch->Point = point;
    branch->Condition = unitOf(row["Condition" + number], true);
    branch->UnLock = unitOf(row["UnLock" + number], false);
    secret->Branchs.Add(branch);
  }
}

// On a journey into the map of a fight the sect's calendar counts.
int today() {
  // Both checks are needed, as MainMap may be null even in Fight mode.
  if (GameWatch::Instance()->Mode == g_emGameMode::Fight && FightMapMgr::MainMap) return FightMapMgr::MainMap->Day;
  return World::Instance->DayCount;
}

}  // namespace

bool JianghuNpcDef::DataExits(Known t) const {
  // Answers true for a t outside its range, so in the chain below only the range that contains t
  // decides. With two liked items, LikeItem and the value after it hold and the next one does not.
  // A t outside every range comes out as true.
  auto holds = [t](int count, Known first, Known last) { return t < first || t > last || count > int(t) - int(first); };
  if (t == Known::Feature) return Feature != g_emJHNpc_Feature::None;
  if (t == Known::Esoterica) return Esoterica;
  return holds(LikeItems.Count(), Known::LikeItem, Known::LikeItem4) &&
         holds(HateItems.Count(), Known::HateItem, Known::HateItem4) &&
         holds(Carry.Count(), Known::Carry, Known::Carry5) && holds(Hobby.Count(), Known::Hobby, Known::Hobby3) &&
         holds(Secret.Count(), Known::Secret, Known::Secret3);
}

// --- The manager ---

Str JianghuMgr::get_Desc() const { return TFMgr::Get("芸芸众生"); }

void JianghuMgr::InitConfig() {
  // sJHNpcs stands for all the tables: once it is loaded, clues and secrets are not read again
  // either.
  if (!needsLoading(sJHNpcs)) return;
  DefsLoader::LoadXmlInheritDefs<JianghuNpcDefs>("Settings/Jianghu/Npc", sJHNpcs);
  sClues = Dict<int, Ref<JianghuClueData>>::make();
  sEvidenceLink = Dict<int, List<int>>::make();
  forEachRow(DefsLoader::LoadTabFolderLanguage("Settings/Jianghu/Secret/Clue", FirstRow, true), [](auto& row) {
    auto clue = clueOf(row);
    // Rows without an ID are skipped. If an ID occurs twice, the later row replaces the earlier
    // one in sClues.
    if (clue->Id == 0) return;
    sClues[clue->Id] = clue;
    // Builds the reverse index from evidence to clues: clue 12 naming evidence 5 puts 12 into
    // sEvidenceLink[5], once even if the row repeats it.
    for (int evidence : clue->RelationEvidence)
      if (auto& links = sEvidenceLink[evidence]; !links.Contains(clue->Id)) links.Add(clue->Id);
  });
  sSecrets = Dict<int, Ref<Secret>>::make();
  forEachRow(DefsLoader::LoadTabFolderLanguage("Settings/Jianghu/Secret/Type", FirstRow, true), [](auto& row) {
    if (auto secret = secretOf(row); secret->Id != 0) sSecrets[secret->Id] = secret;
  });
}

JianghuNpcDef* JianghuMgr::GetJianghuNpcDef(const Str& name) const { return DefsLoader::GetDef(name, sJHNpcs); }

void JianghuMgr::Step(float) {
  // Reads the flag and clears it in one go, so the loop below runs once after a load and not on
  // every step.
  if (!std::exchange(recheckSecretAchievent, false)) return;
  for (auto& secret : UnLockSecrets.copy()) DifficultyMgr::Instance->FinishMainTask(secret->id);
}

void JianghuMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_Jianghu>();
  saved->KnowNpcs = KnowNpcData;
  saved->UnLockClues = UnLockClues;
  saved->UnLockSecretDatas = UnLockSecrets;
  saved->NewStory = NewStory;
  data->Jianghu = saved;
}

void JianghuMgr::Load(SL_GAME* data) {
  // A save without this record leaves the current state as it is; the checks below do the same for
  // each single part.
  if (!data->Jianghu) return;
  auto& saved = *data->Jianghu;
  if (saved.KnowNpcs) KnowNpcData = saved.KnowNpcs;
  if (saved.UnLockClues) UnLockClues = saved.UnLockClues;
  if (saved.UnLockSecretDatas) UnLockSecrets = saved.UnLockSecretDatas;
  NewStory = saved.NewStory;
  recheckSecretAchievent = true;
}

// Packs the three numbers into one: school 3, rlevel 2 and index 15 give 320015, and dividing by
// 100000 gives back 3. This holds only while index stays below 10000 and rlevel below 10.
int JianghuMgr::JHNpcData2LocaltionSeed(int school, int rlevel, int index) {
  // A negative school becomes 999, and real ones are capped at 998 so that they cannot collide
  // with it. The school read back from such a number is therefore 999, not the negative value.
  int owner = school < 0 ? 999 : std::min(school, 998);
  return index + rlevel * 10000 + owner * 100000;
}

// --- What is known of people ---

bool JHNpcData::IsKnowInfo(Known t) const {
  // A track counts as known only while the person is still where they were last known to be; once
  // place changes, the knowledge lapses by itself.
  if (t == Known::Track) return !place.empty() && place == knowplace;
  if (datas.ContainsKey(int(t))) return true;
  // Likes can also be known without being stored: each later like needs a KnowLike that is higher
  // by one.
  int told = OutspreadMgr::Instance ? OutspreadMgr::Instance->get_KnowLike() : 0;
  return t >= Known::LikeItem && t <= Known::LikeItem4 && told > 0 && told >= int(t) - 1;
}

void JHNpcData::UnlockType(Known t, const Str& p) {
  datas[int(t)] = p;
  if (t >= Known::Hobby && t <= Known::Hobby3) AchievementMgr::unlock(AchievementId::Weakness);
}

// Wariness is tied to a single day and ends without being reset, because the comparison fails as
// soon as the day changes.
bool JHNpcData::get_IsVigilance() const { return Vigilance == today(); }
void JHNpcData::EnterVigilance() { Vigilance = today(); }

void JHNpcData::UnlockHeart() {
  // Lifts the ceiling of favour from 60 to 100 in AddKnowNpcData; favour itself stays where it is.
  hlock = 1;
  AchievementMgr::unlock(AchievementId::OpenHeart);
}

void JHNpcData::AddKnowKey(const Str& key, const Str& removehead) {
  // Keys with this prefix go first, so a new state can replace an old one: adding "a_2" with the
  // head "a_" drops "a_1". Removing before adding matters, since the new key may bear the prefix
  // itself. The loop walks a copy because it removes from the list.
  if (!removehead.empty())
    for (auto& known : KnowOther.copy())
      if (std::string_view(known).starts_with(std::string_view(removehead))) KnowOther.Remove(known);
  if (!KnowOther.Contains(key)) KnowOther.Add(key);
}

bool JianghuMgr::IsKnowNpc(int lseed, Known t) const {
  JHNpcData* known = GetKnowNpcData(lseed);
  // With None the question is only whether there is a record of the person at all.
  return known && (t == Known::None || known->IsKnowInfo(t));
}

int JianghuMgr::GetKnowNpcDataCount(int lseed) const {
  JHNpcData* known = GetKnowNpcData(lseed);
  return known ? known->datas.Count() : 0;
}

void JianghuMgr::AddKnowNpcData(int lseed, Known t, float f, const Str& p) {
  Ref<JHNpcData> known = GetKnowNpcData(lseed);
  // The record is created even if t is None and f is 0, so such a call just makes the person
  // known.
  if (!known) {
    known = KnowNpcData[lseed] = new JHNpcData;
    NewStory = true;
  }
  // A like already covered by KnowLike counts as known, so it is not stored and p is dropped.
  if (t != Known::None && !known->IsKnowInfo(t)) {
    known->UnlockType(t, p);
    NewStory = true;
  }
  if (f == 0) return;
  // Towards the wary any gain becomes exactly 1 and any loss doubles: +8 turns into 1, -3 into -6.
  // The bonus on the next line comes afterwards and applies to gains only.
  if (known->get_IsVigilance()) f = f > 0 ? 1 : f * 2;
  if (f > 0) f *= 1 + RuntimeVar::get_Var()->NpcFavourAddp;
  float old = known->favour;
  // With a closed heart, 55 plus 10 stops at 60.
  known->favour = std::clamp(old + f, 0.f, known->get_HeartIsLock() ? Reserved : 100.f);
  if (known->favour == old) return;
  // Listeners get the change that took effect, 5 in that example, and not the amount asked for. At
  // a limit nothing moves and no event is raised.
  EventMgr::Instance->EventTrigger(g_emEvent::JianghuNpcFavourChange, nullptr,
                                   {Value(lseed), Value(known->favour - old)});
  DifficultyMgr::Instance->UpdateLeaderFavour(lseed);
}

}  // namespace Tolvaran

#include "world/outer/jianghu_mgr.inc"
