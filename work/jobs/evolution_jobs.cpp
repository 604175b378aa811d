/*
 * Lets a thinking animal watch things for fragments of thought, lie in a trance to think them
 * over, and awaken to be named as a human. Watching notes its progress in lockCount and watch as
 * toils succeed, and settles both when the job is left, however it ends. The two trances share one
 * timed idle toil and the flag that suspends needs. Awakening hands over to a coroutine that
 * outlives the job, waits until the game runs, pauses it and opens the naming window, whose
 * callback resumes play and makes the change.
 */
#include "work/jobs/evolution_jobs.h"

#include "assets/tf_mgr.h"
#include "core/random/weight_random.h"
#include "core/tasks/coroutine.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/main_manager.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc_property_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/orders/ritual_commands.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

namespace {

constexpr float WatchingTime = 3, HoldsStill = 10;

void countDeed(const char* deed) { PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {deed}); }

// Uses up one piece wherever the item is. What lies in a bag or is held in a hand is first put
// down at its holder's cell, and an item on the map goes straight to the count. A stack of 5 in a
// bag thus ends as 4 lying at the owner's cell, not back in the bag.
void useUpOnePiece(ItemThing& item, Map& map) {
  if (Thing* owner = item.InWhoseBag > 0 ? ThingMgr::Instance->FindThingByID(item.InWhoseBag) : nullptr) {
    owner->Bag->RemoveItem(&item);
    if (item.AtG) item.PickUp();
    item.SetHide(false);
    map.DropItem(&item, owner->Key);
  } else if (auto holder = Npc::byId(item.InWhoseHand)) {
    if (ItemThing* held = holder->PutDownItem()) map.DropItem(held, holder->Key);
  }
  item.SubCount(1);
}

// An empty name or an animal that has gone ends this without a word; a forbidden word shows a
// message and leaves the animal as it is. The deed counts only if ToHuman reports success.
void becomeHuman(Npc& animal, const Str& family, const Str& given) {
  if (family.empty() || given.empty() || !animal.IsValid) return;
  if (GameUlt::WordCheck(family + given))
    return Stage::Get().ShowMessage(TFMgr::Get("文中含有敏感词汇，请斟酌后重书。"));
  Stage::Get().ShowEffect(EffectId::Arrival, animal.Pos, 10);
  if (HumanoidEvolutionMgr::Instance->ToHuman(&animal, family, given)) countDeed("YsToHuman");
}

// The game stands still until the name is given. Who awakens in the same step as another is asked for after it.
Task<> askWhenRunning(Ref<Npc> animal) {
  while (!MainManager::Instance->get_Runing()) co_await KWaitForFixedStep(1);
  // The wait above can be long, so the animal may have gone or lost its A2H by now.
  if (!animal->IsValid || !animal->A2H) co_return;
  // Taken from the manager afresh: an animal that isn't Ready any more loses the mark and isn't
  // asked for.
  animal->A2H->AwaitsName = HumanoidEvolutionMgr::Instance->GetToHumanState(animal) == ToHumanState::Ready;
  if (!animal->A2H->AwaitsName) co_return;
  // Runs long after the coroutine has ended, so it holds its own Ref and looks at A2H again. Play
  // undoes the pause made below.
  Action<Str, Str> named = [animal](Str family, Str given) {
    if (animal->A2H) animal->A2H->AwaitsName = false;
    MainManager::Instance->Play(0, true);
    becomeHuman(*animal, family, given);
  };
  auto& names = *animal->PropertyMgr;
  // Pauses only if the window opened, because the window's callback is what starts the game again.
  if (Stage::Get().ShowWindow("Wnd_InputNpc", {named, names.PrefixName, names.SuffixName}))
    MainManager::Instance->Pause(true);
}

}  // namespace

// --- Watching ---

CommandStudyThing* JobStudyThing::get_cmdStudy() const { return as<CommandStudyThing>(CMD.get()); }
Thing* JobStudyThing::studied() const { return get_cmdStudy() ? get_cmdStudy()->get_thing() : nullptr; }

// The item is locked before the walk, so that it stays reserved while the worker is on the way. An
// Npc gets no lock but a toil that deals with it by its ID. OnToilFinish knows the toils by the
// flags "Lock" and "Watch".
JobBase::Toils JobStudyThing::GetToilList() {
  auto toils = Toils::make();
  Thing* thing = studied();
  if (as<ItemThing>(thing)) toils.Add((new ToilLockThing(thing, 1))->SetFlag("Lock"));
  toils.Add(ToilGoto::GotoThing(thing, g_emPathEndMode::Touch));
  if (as<Npc>(thing)) toils.Add(new ToilFaceIdle(thing->ID, Worker->ID, HoldsStill, "", false, {}, {}, true));
  toils.Add((new ToilIdle(WatchingTime, false, TFMgr::Get("观察"), "Eat"))->SetFlag("Watch"));
  return toils;
}

// Only success leaves a mark. A lock that was never gained keeps lockCount at 0 and so isn't
// released later.
void JobStudyThing::OnToilFinish(ToilBase* toil, g_emJobToilState end) {
  if (end != g_emJobToilState::Succeeded) return;
  if (toil->Flag == "Lock") lockCount = 1;
  if (toil->Flag != "Watch" || !studied()) return;
  // Set before the draw, so an item loses a piece even when no fragment comes of the watching.
  watch = 1;
  HumanoidEvolutionMgr::say(Worker, learnFrom(*studied()));
}

// Draws one fragment by weight: with weights 1 and 3 the second should come up three times in
// four. What the worker gets and what it is told both hang on that single draw.
Str JobStudyThing::learnFrom(Thing& thing) {
  using Mgr = HumanoidEvolutionMgr;
  auto drawn = WeightRander::Random(thing.def->Frags, WeightRander::all, 0, [](auto& one) { return one->weight(); });
  HEFragmentDef* frag = drawn ? Mgr::Fragments.GetDef(drawn->Frag) : nullptr;
  HERaceInfoDef* race = Mgr::RaceInfos.GetDef(Worker->RaceDefName);
  if (!frag || !race) return formatText(TFMgr::Get("观察{0}之后未能获得任何思绪碎片。"), thing.GetName());
  if (Mgr::Instance->AddThink(Worker, drawn->Frag, 1, true)) {
    countDeed("AddFrag");
    return formatText(TFMgr::Get("观察{0}之后，获得了对于{1}的思绪片段。"), thing.GetName(), frag->DisplayName);
  }
  // AddThink refused. With a MaxThink of 5 and 5 fragments held the reason is lack of room; with
  // fewer it is this fragment itself, and the text names it.
  if (Worker->A2H->thinkFrags.Count() >= race->MaxThink)
    return TFMgr::Get("仔细观察了一番，但思绪碎片过多，无法获得。");
  return formatText(TFMgr::Get("思考之前无法通过观察获得更多关于{0}的思绪"), frag->DisplayName);
}

// The exchanges reset the marks as they are read, so leaving twice can't unlock or use up twice.
// The lock is released before the item is touched. The order is finished even if the watching was
// cut short.
void JobStudyThing::OnLeaveJob(KStateQUnit*) {
  Ref item = as<ItemThing>(studied());
  if (std::exchange(lockCount, 0) > 0 && item) item->Lock->UnLock(Worker, 1);
  if (std::exchange(watch, 0) > 0 && item) useUpOnePiece(*item, *Worker->get_map());
  if (CMD) CMD->FinishCommand();
}

// --- Lying still ---

float JobTrance::get_Progress() const { return GetCurToil() ? GetCurToil()->Progress : 0; }

void JobTrance::given(float seconds) {
  keep = seconds;
  // Set when the job is made, so the trance is protected before its first toil begins.
  CantInterruptJob = true;
}

// Added here and taken off in OnLeaveJob. A derived job that overrides either must call this one
// too, or the worker would keep needs it shouldn't have, or lose them for good.
void JobTrance::OnEnterJob(KStateQUnit*) { Worker->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED); }
void JobTrance::OnLeaveJob(KStateQUnit*) { Worker->SubSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED); }

JobBase::Toils JobYsThink::GetToilList() { return {new ToilIdle(keep, false, TFMgr::Get("思考"), "Sleep", true)}; }
// Offers the time twice, as seconds in {0} and in words in {1}, so a text can take either. A keep
// of 60 at a progress of 0.25 gives 45 left.
static Str withTimeLeft(const char* text, float left) {
  return formatText(TFMgr::Get(text), left, GameDefine::Time2String(left));
}

Str JobYsThink::GetDesc() { return withTimeLeft("思考，剩余{0:N0}秒", get_SecondsLeft()); }

// The thoughts are finished however the trance ended, provided the worker still has its A2H and
// the manager still exists. Visitors don't add to the player's deeds.
void JobYsThink::OnLeaveJob(KStateQUnit* unit) {
  JobTrance::OnLeaveJob(unit);
  if (!Worker->A2H || !HumanoidEvolutionMgr::Instance) return;
  Worker->A2H->FinishThink(Worker);
  if (Worker->get_IsPlayerThing() && !Worker->get_IsVistor()) countDeed("FinishYsThink");
}

JobBase::Toils JobYsToHuman::GetToilList() {
  return {new ToilIdle(keep, false, TFMgr::Get("觉醒灵智"), "Sleep", true)};
}
Str JobYsToHuman::GetDesc() { return withTimeLeft("觉醒灵智，剩余{0:N0}秒", get_SecondsLeft()); }

void JobYsToHuman::OnEnterJob(KStateQUnit* unit) {
  JobTrance::OnEnterJob(unit);
  Worker->AddModifier("AnimalToHuman");
}

void JobYsToHuman::OnLeaveJob(KStateQUnit* unit) {
  JobTrance::OnLeaveJob(unit);
  Worker->RemoveModifier("AnimalToHuman");
  // A job is also left when its game ends; nobody is named then.
  if (!Did || !Worker->A2H) return;
  // Marked at once, though the question may come much later; askWhenRunning then sets the mark
  // again from the real state.
  Worker->A2H->AwaitsName = true;
  askForName(Worker);
}

// Needs just the animal and no job, since the job that asks is being left at that moment.
void JobYsToHuman::askForName(Npc* awakened) { KCoroutine::StartCoroutine(askWhenRunning(awakened)); }

}  // namespace Tolvaran

#include "work/jobs/evolution_jobs.inc"
