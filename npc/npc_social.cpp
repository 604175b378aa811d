// Titles, memories, halls, whom it follows, its own places.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/building_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "save/player_settings.h"
#include "story/messages/msg_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/follow_jobs.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using TitleType = g_emNpcTitleType;

namespace {

// Accepts null, so the result of a failed byId can be passed straight in.
bool follows(Npc* npc) { return npc && npc->JobEngine && as<JobFollow>(npc->JobEngine->get_CurJob()); }

}  // namespace

// --- Titles ---

int Npc::AddTitle(const Str& name, int p, TitleType tp, int l, const Str& desc, bool removetype) {
  // Returns the new Id, or 0 when nothing was added. A title with the same name and type blocks
  // the new one and keeps its own level, parameter and text; removetype clears the type first, so
  // such a title is then no obstacle.
  if (name.empty()) return 0;
  int removed = removetype ? RemoveTitleByType(tp) : 0;
  for (auto& title : Titles)
    if (title->title == name && title->type == tp) return 0;
  Ref<NpcTitle> title = new NpcTitle;
  // Counted up before use, which keeps 0 free to mean that no title is chosen.
  title->Id = ++TitleMID;
  title->title = name;
  title->type = tp;
  title->param = p;
  title->level = l;
  title->desc = desc;
  Titles.Add(title);
  // The new title is worn at once if none was, or if it takes the place of the worn one that was
  // just removed.
  if (CurTitlte == 0 || (removed > 0 && removed == CurTitlte)) SetTitle(title->Id);
  return title->Id;
}
// Without param every title of the type goes. Returns the Id removed last, or 0. CurTitlte may be
// left pointing at a removed title, which GetCurTitle puts right.
int Npc::RemoveTitleByType(TitleType type, std::optional<int> param) {
  int last = 0;
  Titles.RemoveAll([&](auto& title) {
    if (title->type != type || (param && title->param != *param)) return false;
    last = title->Id;
    return true;
  });
  return last;
}
void Npc::RemoveTitleByName(const Str& name) {
  if (!name.empty()) Titles.RemoveAll([&](auto& title) { return title->title == name; });
}
void Npc::RemoveTitleByID(int id) {
  Titles.RemoveAll([&](auto& title) { return title->Id == id; });
}
NpcTitle* Npc::GetCurTitle() {
  if (CurTitlte == 0) return nullptr;
  for (auto& title : Titles)
    if (title->Id == CurTitlte) return title;
  // The chosen title has been removed meanwhile, so the choice is dropped here, on reading.
  CurTitlte = 0;
  return nullptr;
}
void Npc::SetTitle(int id) {
  CurTitlte = id;
  raise(g_emEvent::ThingUpdate);
}
Str Npc::GetTitleName(TitleType tp) const {
  for (auto& title : Titles)
    if (title->type == tp) return title->title;
  return {};
}

// --- Halls of the sect ---

void Npc::AddTangMaster(int id) {
  if (TangMaster.Contains(id)) return;
  // Slot 0 holds the day on which the first hall was taken, with 0 meaning not set; further halls
  // leave it alone. Slot 1 holds the highest pressure so far.
  if (TangMasterData[0] == 0) TangMasterData[0] = World::Instance->DayCount;
  TangMaster.Add(id);
}
void Npc::RemoveTangMaster(int id) {
  TangMaster.Remove(id);
  RemoveTitleByType(TitleType::TangMaster, id);
  RemoveTitleByType(TitleType::Tang, id);
  int days = World::Instance->DayCount - TangMasterData[0], pressure = TangMasterData[1];
  // The after-effect waits until the last hall is given up, and needs a pressure of at least 1 and
  // a day count that has changed.
  if (!TangMaster.empty() || pressure < 1 || days == 0) return;
  // Lasts as many days as the office did, within limits: 10 days give 14, 50 give 50, and 100 give
  // 84.
  if (ModifierBase* rest = AddModifier("Modifier_Sys_TangZhuDebuff_Old", 1, false, pressure))
    rest->Duration = float(std::clamp(days, 14, 84)) * DaySeconds;
  TangMasterData[0] = TangMasterData[1] = 0;
}
void Npc::SetMaxTangPressure(int v) { TangMasterData[1] = std::max(TangMasterData[1], v); }
void Npc::SetJoinedTang(int id) {
  // The title is found by the old hall's id, so it has to go before TangJoined is overwritten.
  if (TangJoined > 0) RemoveTitleByType(TitleType::Tang, TangJoined);
  TangJoined = id;
}
void Npc::LevelTang() {
  if (TangJoined < 1) return;
  RemoveTitleByType(TitleType::Tang, TangJoined);
  SchoolMgr::Instance->TangRemoveNpc(TangJoined, this);
}

// --- Memories ---

void Npc::AddMemery(const Str& txt, int about) {
  if (txt.empty() || inAdventure()) return;
  while (MemeriesList.Count() >= GameDefine::NPC_MEMERY_COUNT) MemeriesList.RemoveAt(0);
  float hour = World::Instance->get_DayHour();
  Ref<NpcMemery> memory = new NpcMemery;
  memory->Txt = txt;
  memory->About = about;
  // DayCount 4 at hour 13.5 reads as day 5, 13:30; the fraction of the hour becomes minutes.
  memory->TimeDesc = formatText(TFMgr::Get("{0}天 {1:D2}:{2:D2}"), World::Instance->DayCount + 1, int(hour),
                                int((hour - std::floor(hour)) * 60));
  MemeriesList.Add(memory);
  sayMemory(this, txt);
}

void sayMemory(Thing* who, const Str& text) {
  // An NPC without a picture has nowhere to show a bubble. Other things are not held back by this.
  const bool isAway = as<Npc>(who) && !who->picture();
  if (isAway || !PlayerSettings::MemoryBubble.on()) return;
  Str words = GameUlt::RemoveHtmlAndUBBTag(text);
  // Time grows with the length once markup is gone: 25 characters give 5.5, rounded up to 6.
  Stage::Get().Say(who, words, std::ceil(charCount(words) / 10.f + 3));
}

NpcMemery* Npc::GetRandomMemery() const {
  return MemeriesList.empty() ? nullptr : MemeriesList[World::RandomRange(0, MemeriesList.Count())].get();
}

// --- Following: each walks behind the one before it ---

void Npc::SetFollow(Npc* npcToFollow) {
  // Leaves the former leader first, or this ID would remain in that one's lists. With null this is
  // all that happens.
  ClearFollow();
  if (!npcToFollow || !npcToFollow->get_IsAlly() || !npcToFollow->IsValid) return;
  FollowID = npcToFollow->ID;
  followNpc = npcToFollow;
  if (!npcToFollow->Follower) npcToFollow->Follower = List<int>::make();
  npcToFollow->Follower.Add(ID);
}
// Follower lists all who have chosen this leader, Following those now walking, in order. A
// newcomer joins at the end, and a repeated call does not enter it twice.
void Npc::StartFollowing() {
  if (!followNpc) return;
  if (!followNpc->Following) followNpc->Following = List<int>::make();
  if (!followNpc->Following.Contains(ID)) followNpc->Following.Add(ID);
}
// With 7, 8, 9 in line, 7 is sent to the leader, 9 to 8, and a stranger gets null.
Npc* Npc::FindFollowTarget(int followerID) {
  int at = Following.IndexOf(followerID);
  return at < 0 ? nullptr : at == 0 ? this : Npc::byId(Following[at - 1]);
}
void Npc::StopFollowing(bool noStopMyJob) {
  if (followNpc) {
    int at = followNpc->Following.IndexOf(ID);
    if (at < 0) return;
    followNpc->Following.RemoveAt(at);
    // After the removal the same index holds the one who walked behind. If 8 leaves 7, 8, 9, that
    // is 9, whose job still aims at 8 and is interrupted.
    Npc* next = at < followNpc->Following.Count() ? Npc::byId(followNpc->Following[at]) : nullptr;
    if (follows(next)) next->JobEngine->InterruptJob("prev cancel follow", true);
  }
  if (!noStopMyJob && follows(this)) JobEngine->InterruptJob("StopFollowing", true);
}
void Npc::ClearFollow(bool keepSelfJob) {
  if (FollowID == 0) return;
  // Must come before the links are cleared, as it finds the line through followNpc.
  StopFollowing(keepSelfJob);
  FollowID = 0;
  if (followNpc) followNpc->Follower.Remove(ID);
  followNpc = nullptr;
}
void Npc::FollowStep(float) {
  if (StopFollowNextStop <= 0) return;
  // The request is reset before it is carried out, so it is acted on once.
  StopFollowNextStop = 0;
  ClearFollow();
}
// The pointer is found again from FollowID after loading.
void Npc::OnAfterLoad_Follow() { followNpc = Npc::byId(FollowID); }

// --- Its own places ---

void Npc::SetBed(BuildingThing* bed) {
  if (bed == MyBed) return;
  // The extra Ref keeps the old bed alive until both its room and the bed itself have let go of
  // this owner.
  if (Ref<BuildingThing> old = MyBed) {
    if (old->AtRoom) old->AtRoom->RemoveOwner(this);
    old->RemoveOwner(this);
    if (InBuilding == old) JobEngine->InterruptJob("ChangeBed");
  }
  MyBed = bed;
  if (!bed) return;
  bed->AddOwner(this);
  if (bed->AtRoom) bed->AtRoom->AddOwner(this);
  if (!World::Instance->NewBee) return;
  // MyBed is already set, so this NPC counts as well. The lesson is learnt once no active NPC of
  // the player lacks a bed.
  for (auto& npc : get_map()->Things->GetPlayerActiveNpcs())
    if (!npc->MyBed) return;
  PlayerNews::learn(LessonId::Beds);
}
void Npc::SetPracticePlace(BuildingThing* place) {
  // Choosing the same place again must not remove and re-add the owner.
  if (place == MyPractice) return;
  if (MyPractice) MyPractice->RemoveOwner(this);
  MyPractice = place;
  if (place) place->AddOwner(this);
}
// Asks about whichever building it is in, which need not be its own bed.
bool Npc::get_InBed() const {
  return InBuilding && InBuilding->def && InBuilding->def->Building && InBuilding->def->Building->IsBed > 0;
}

// --- Small doors ---

NpcMood* Npc::AddMood(const Str& name, const Str& ex) {
  return get_IsSmartRace() && !get_IsDeath() && get_MoodData() ? get_MoodData()->AddMood(name, ex) : nullptr;
}
FavourLable* Npc::AddFavour(Npc* him, const Str& name, const Str& extxt) {
  return get_RelationData() ? get_RelationData()->AddFavour(him, name, extxt) : nullptr;
}
void Npc::CallWeakUp() {
  if (JobEngine) JobEngine->InterruptJob("WeakUp", true);
}
void Npc::InvokeMessageRemoveEven() {
  // The callback runs while the messages about this NPC are still there.
  if (MessageRemoveEven) MessageRemoveEven(this, true);
  if (MsgMgr::Instance) MsgMgr::Instance->RemoveMsgByThing(this);
}

}  // namespace Tolvaran
