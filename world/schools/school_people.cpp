// The members of the other sects: who has a name, who is dead or away, and what their sect makes of their fate.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using Seed = JianghuNpcSeed;
using StageLevel = g_emGongStageLevel;

// Put before the template name of a named member who died, so the name can be restored. A nameless
// one who died has an empty entry instead.
constexpr std::string_view DeadMark = "_DIE_";
// MostDraws ends the drawing even if the chosen stages have nobody left. SectlessPerStage is the
// quota of each stage for school 0.
constexpr int MostDraws = 10001, SectlessPerStage = 100;

GameEventMgr& events() { return *GameEventMgr::Instance; }

// The relation changes, and the event's window tells by how much.
void judge(int school, float change, int event, Npc* guest, const Str& txt) {
  auto& sects = *SchoolGlobleMgr::Instance;
  SchoolPower* power = sects.GetSchoolPower(school);
  // Without a power for this sect nothing happens, not even the event.
  if (!power) return;
  power->AddRelation(SchoolPower::Player, change);
  Str verdict = formatText(TFMgr::Get("{0}对你好感度{2}{1:F0}点"), sects.GetSchoolName(school), std::abs(change),
                           TFMgr::Get(change >= 0 ? "增加" : "减少"), change >= 0 ? "+" : "-");
  // The verdict is composed beforehand and held by value, so the window can ask for it after this
  // function has returned.
  events().TriggerEvent(event, guest, txt, [verdict](int) { return verdict; });
}

}  // namespace

// --- Drawing members ---

List<int> SchoolGlobleMgr::GetRandomSchoolNpcIndex(int school, int count, int min, int max, const Fn<bool(int)>& con,
                                                   int startindex, bool checkleave, bool norandom) {
  // Works in two passes: it first gathers candidates for each stage, from the lowest index up,
  // then draws from them. The order of the result is that of the draws.
  auto drawn = List<int>::make();
  if (!World::Instance || min > max) return drawn;
  auto& usualCount = GameDefine::SchoolJianghuNpcCount;
  int sum = 0;
  for (int stage = min; stage <= max; ++stage) sum += usualCount[stage];
  // Widens the quotas if the usual numbers don't suffice. With 5 and 3 usual members and 16
  // wanted, the share is 2 and the quotas become 10 and 6.
  float share = sum < count ? float(count) / float(sum) : 1;

  std::map<int, std::vector<int>> candidates;
  for (int stage = min; stage <= max; ++stage) {
    size_t quota = school == 0 ? SectlessPerStage : size_t(std::ceil(share * float(usualCount[stage])));
    auto& found = candidates[stage];
    for (int index = startindex; found.size() < quota; ++index) {
      // The filters below may reject so many that the quota is never reached. The end of the index
      // range then stops the search, and the stage keeps those it has found.
      if (index >= Seed::Indexes) {
        KLog::Err("{0},{1},{2}", index, int(quota), share);
        break;
      }
      int seed = Seed{school, stage, index}.number();
      if (SkipByCNOnly(seed) || IsJianghuNpcDie(seed) || (con && !con(seed))) continue;
      // With checkleave, members who are away are passed over and don't use up the quota.
      if (!checkleave || !IsJianghuNpcLeave(seed)) found.push_back(seed);
    }
  }

  for (int draws = 0; draws < MostDraws && drawn.Count() < count; ++draws) {
    // With norandom only the middle stage serves, 3 for a range of 2 to 5, and the middle
    // candidate is taken each time. An empty stage costs a draw, hence the limit on draws.
    auto& left = candidates[min == max || norandom ? (min + max) / 2 : World::RandomRange(min, max + 1)];
    if (left.empty()) continue;
    int size = int(left.size());
    auto taken = left.begin() + (norandom ? size / 2 : World::RandomRange(0, size));
    drawn.Add(*taken);
    // Removed from the candidates, so nobody is drawn twice.
    left.erase(taken);
  }
  // The shorter list is returned all the same, so a caller can't rely on getting the full count.
  if (drawn.Count() < count) KLog::Err("{0},{1},{2}", count, sum, share);
  return drawn;
}

Npc* SchoolGlobleMgr::GetSchoolJianghuNpc(int lseed) { return JianghuMgr::Instance->GetNpc(lseed); }
Npc* SchoolGlobleMgr::GetSchoolJianghuNpc(int school, int level, int index) {
  return GetSchoolJianghuNpc(Seed{school, level, index});
}

// --- The named ---

void SchoolGlobleMgr::MakeJianghuNpcs() {
  if (!JianghuNpcs) JianghuNpcs = Dict<int, Str>::make();
  // A mod or an update may bring more of them later. Nobody whom the player knows becomes somebody else then.
  const bool isNewGame = JianghuNpcs.empty();
  // A seed is taken if its member is dead, away or known to the player. In a running game the
  // elders of the sect count too; a new game doesn't look at them.
  auto isTaken = [&](int lseed) {
    if (IsJianghuNpcDie(lseed) || IsJianghuNpcLeave(lseed) || JianghuMgr::Instance->GetKnowNpcData(lseed)) return true;
    SchoolPower* power = isNewGame ? nullptr : SchoolPowerData.get(Seed::split(lseed).s);
    return power && power->Elders.Contains(lseed);
  };
  auto placed = Set<Str>::make();
  // Uses the name without the mark of death, so a named member who died isn't placed a second time
  // under another seed.
  for (auto& [seed, name] : JianghuNpcs)
    if (!name.empty()) placed.Add(templateNameInLife(seed));
  for (int school : SettingSchoolIds)
    for (auto& name : JianghuMgr::sSchool2JHNpcs.get(school)) {
      if (placed.Contains(name)) continue;
      // Entered before the definition is checked, so a name listed twice is handled, and reported
      // as missing, only once.
      placed.Add(name);
      JianghuNpcDef* def = JianghuMgr::Instance->GetJianghuNpcDef(name);
      if (!def) KLog::Err("cant find jianghunpc:{0}", name);
      if (!def || !def->IsInstalled() || def->School <= 0) continue;
      // One counter for each sect and stage: school 7 at level 4 has key 704. The search starts
      // one past the last index given out there and moves on while seeds are taken.
      int key = 100 * school + int(def->GongLevel);
      Seed seed{school, int(def->GongLevel), GetSchoolJiangHuNpcIndex(key) + 1};
      while (isTaken(seed.number())) ++seed.i;
      JianghuNpcIndex[key] = seed.i;
      JianghuNpcs[seed.number()] = name;
    }
}

List<int> SchoolGlobleMgr::GetSchoolStoryNpcs(int school, const List<int>& exc) const {
  auto named = List<int>::make();
  for (auto& [seed, name] : JianghuNpcs)
    if (Seed::split(seed).s == school && !exc.Contains(seed) && !IsJianghuNpcDie(seed) && !IsJianghuNpcLeave(seed) &&
        !SkipByCNOnly(seed))
      named.Add(seed);
  return named;
}

int SchoolGlobleMgr::FindJHNpcByTemplateName(const Str& name) const {
  // Compares with the entry as stored, so a living member's plain name no longer finds him once
  // the mark stands before it. 0 means nobody.
  for (auto& [seed, entry] : JianghuNpcs)
    if (!entry.empty() && entry == name) return seed;
  return 0;
}

Str SchoolGlobleMgr::templateNameInLife(int lseed) const {
  Str name = GetJHNpcTemplateName(lseed);
  return name.empty() ? Str() : Str(replaceAll(name.str(), DeadMark, ""));
}

bool SchoolGlobleMgr::SkipByCNOnly(int lseed) const {
  JianghuNpcDef* def = JianghuMgr::Instance->GetJianghuNpcDef(GetJHNpcTemplateName(lseed));
  // Such a member is skipped only when the game runs in a language other than simplified Chinese.
  return def && def->CNOnly > 0 && TFMgr::Instance->get_NotSimpleChinese();
}

// --- Dead or away ---

bool SchoolGlobleMgr::IsJianghuNpcDie(int lseed) const {
  const Str* entry = JianghuNpcs.find(lseed);
  // No entry at all means a nameless member who lives; an empty entry means a nameless one who
  // died.
  return entry && (entry->empty() || entry->sv().starts_with(DeadMark));
}

bool SchoolGlobleMgr::IsSchoolJianghuNpcDie(int school, int l, int index) const {
  return IsJianghuNpcDie(Seed{school, l, index}.number());
}

void SchoolGlobleMgr::SaveJianghuNpcDie(int lseed, bool remove) {
  // Takes the name without the mark, so that noting the same death twice doesn't put two marks
  // before it.
  Str name = templateNameInLife(lseed);
  JianghuNpcs[lseed] = name.empty() ? std::string() : std::string(DeadMark) + name.str();
  Seed dead = Seed::split(lseed);
  // The elders are touched only if the caller wants it, and only for a member at God2 in a sect of
  // the world.
  if (!remove || !isSectOfTheWorld(dead.s) || dead.l != int(StageLevel::God2)) return;
  if (SchoolPower* power = GetSchoolPower(dead.s)) power->RemoveElder(lseed, false);
}

void SchoolGlobleMgr::RemoveJianghuNpcDie(int lseed) {
  // Undoes SaveJianghuNpcDie: a nameless member's entry is removed, a named one gets the plain
  // name back.
  if (Str name = templateNameInLife(lseed); name.empty())
    JianghuNpcs.Remove(lseed);
  else
    JianghuNpcs[lseed] = name;
}

void SchoolGlobleMgr::AddJianghuNpcLeave(int lseed) {
  if (!IsJianghuNpcLeave(lseed)) JianghuNpcLeave.Add(lseed);
}

void SchoolGlobleMgr::setOut(int lseed, const Str& place) {
  // The list of those away and the noted whereabouts change together; comeHome undoes both.
  AddJianghuNpcLeave(lseed);
  JianghuMgr::Instance->noteWhereabouts(lseed, place);
}

void SchoolGlobleMgr::comeHome(int lseed) {
  AddJianghuNpcBack(lseed);
  JianghuMgr::Instance->noteWhereabouts(lseed, {});
}

void SchoolGlobleMgr::SchoolNpcEnterPlace(int school, int min, int max, const Str& place) {
  if (school < 1 || place.empty()) return;
  int count = World::RandomRange(min, max);
  // The last argument asks for members who are at home, so nobody is sent to two places. No
  // further condition is set, and the indexes start at 0.
  auto party = GetRandomSchoolNpcIndex(school, count, int(StageLevel::Qi), int(StageLevel::God), {}, 0, true);
  MapStoryMgr::Instance->AddSecret(SecretId::StayAbroad, false, place, school, 0, {}, {}, party);
}

// --- What a sect makes of how we treat its members ---

// Favours that the sect owes us pay for a member. Otherwise it takes revenge.
void SchoolGlobleMgr::RobSchoolNpc(Npc* npc) {
  int school = npc->GetSchoolID();
  if (school < 1) return;
  int stage = int(npc->get_Practice()->get_GongStateLevel());
  auto& account = *TradeMgr::Instance->SchoolTrade->Get(school);
  int price = GameDefine::RobSchoolNpcRenqing[stage], owed = account.get_CanUseFriendPoint();
  // If the points cover the price, they are spent and the matter ends there, with no loss of
  // relation and no revenge.
  if (owed >= price) {
    account.AddFriendPoint(-price);
    events().TriggerEvent(EventId::TakenWithLeave, nullptr, GetSchoolName(school));
    return;
  }
  // The result picks a row in both tables below. Since the points fall short of the price here,
  // the sum could drop very low, and 2 is the least row used.
  int anger = std::max(2, stage + owed - price);
  // Goes through the player's own manager, where a loss isn't scaled. If the relation ends at -200
  // or less, that may bring a threat and a raid besides the revenge below.
  SchoolMgr::Instance->AddSchoolRelation(school, -float(GameDefine::RobSchoolNpcFavour[anger]));
  events().TriggerEvent(EventId::TakenWithoutLeave, nullptr, npc->GetName());
  auto& strengths = GameDefine::RobSchoolNpcEnemeyPower[anger];
  int strength = World::RandomRange(strengths[0], strengths[1]);
  events().addEventInDays(EventId::RevengeForAMember, 1 + World::RandomRange(0.1f, 0.9f), npc->GetName(), school, 0,
                          strength);
  events().TriggerEvent(EventId::SectOffended, nullptr, GetSchoolName(school));
}

void SchoolGlobleMgr::guestLeft(Npc* guest) {
  NpcMoodMgr* moods = guest->get_MoodData();
  if (!isSectOfTheWorld(guest->SchoolID) || !moods) return;
  float mood = moods->get_CurMoodValue();
  // The break-even mood is 60. A guest who leaves at 100 adds 20 to the relation, one at 0 takes
  // away 30.
  judge(guest->SchoolID, mood * 0.5f - 30, EventId::GuestReports, guest,
        GameDefine::GetValueByMap(GameDefine::Mood2VistorTxt, mood));
}

void SchoolGlobleMgr::guestDied(Npc* guest) {
  // From Dan2 upwards a dead guest is treated as an elder. Below that the relation falls by 10 for
  // each logic stage, so stage 3 costs 30.
  if (guest->get_Practice()->get_GongStateLevel() >= StageLevel::Dan2)
    elderDied(guest->get_JiangHuSeed(), guest->SchoolID);
  else
    judge(guest->SchoolID, -10 * float(guest->get_LogicStage()), EventId::GuestKilled, guest,
          GetSchoolName(guest->SchoolID));
}

void SchoolGlobleMgr::elderDied(int seed, int school) {
  // Seed 0 is nobody of the sect's own roll, so it ends here just as a sect without a power does.
  SchoolPower* power = seed != 0 ? GetSchoolPower(school) : nullptr;
  if (!power) return;
  ++power->DNKill;
  float days = 1 + World::RandomRange(0.1f, 0.3f);
  // A sect that has submitted has an event of its own. Either comes roughly 1.1 to 1.3 days after
  // the death, while the place is filled at once.
  events().addEventInDays(power->IsSubmission() ? EventId::VassalElderKilled : EventId::ElderKilled, days,
                          SchoolPower::GetElderName(seed), school, 0, 1);
  replaceElder(school);
}

void SchoolGlobleMgr::replaceElder(int school) {
  SchoolPower* power = GetSchoolPower(school);
  SchoolData* sect = GetSchoolData(school);
  // Nobody is added while the sect has the elders it needs, and one call fills a single place.
  if (!power || !sect || power->Elders.Count() >= sect->ZhenEliderNeed) return;
  int successor = power->AddElder();
  int news = events().RandomEvent("SchoolFillMsg");
  // The successor is already in office at this point; without a fitting event only the news is
  // left out.
  if (successor == 0 || news <= 0) return;
  float days = World::RandomRange(0.f, 0.3f);
  events().addEventInDays(news, days, SchoolPower::GetElderName(successor), school);
}

}  // namespace Tolvaran
