/*
 * Passes news about things on to the managers for messages, achievements, the task book, the
 * handbook and lessons. Where a manager is reached through its Instance, the call is dropped
 * quietly if there is none, so game code can report without asking first. Achievements go through
 * static calls instead. Only caught and hasLearned answer anything, and both say false when their
 * manager is missing.
 */
#include "things/player_news.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_race_type.h"
#include "defs/thing_def.h"
#include "npc/npc.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/teach_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/thing.h"

namespace Tolvaran {

// Nothing to point at becomes an empty list, not a list holding null.
static List<Ref<Thing>> listOf(Thing* about) { return about ? List<Ref<Thing>>{about} : List<Ref<Thing>>(); }

// Tame animals are called like the wild ones around them.
static bool isTame(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && npc->get_IsPlayerThing() && npc->get_RaceType() == g_emNpcRaceType::Animal && !npc->get_IsDisciple();
}

// Mind the order: AddMessage takes branch before key, the reverse of this method.
void PlayerNews::message(int id, Thing* about, const Str& text, int key, int branch) {
  if (auto& messages = MessageMgr::Instance) messages->AddMessage(id, listOf(about), text, branch, key);
}

// The attacker's name goes into the text, so by must not be null when messages run.
void PlayerNews::attacked(Thing* victim, Npc* by, int key) {
  if (auto& messages = MessageMgr::Instance)
    messages->AddMessage(MessageId::UnderAttack, listOf(victim), isTame(victim) ? TFMgr::Get("（自家的）") : Str(), -1,
                         key, 0, {}, TFMgr::Get("动手的是{0}。找不见它，就点下方的“搜索”。", {by->GetName()}));
}

// An empty loss leaves the text out; branch 1 is used either way.
void PlayerNews::makingFailed(int id, Thing* maker, const Str& lost) {
  message(id, maker, lost.empty() ? Str() : TFMgr::Get("：{0}毁了", {lost}), 0, 1);
}

void PlayerNews::endMessage(int id, Thing* about) {
  if (auto& messages = MessageMgr::Instance) messages->RemoveMessage(id, listOf(about));
}

void PlayerNews::forget(Thing* gone) {
  if (auto& messages = MessageMgr::Instance) messages->CheckThingConditionRemove(gone, true);
}

void PlayerNews::achieve(int id) { AchievementMgr::unlock(id); }

void PlayerNews::count(g_emAchievementCountKind kind, float v) { AchievementMgr::count(kind, v); }

void PlayerNews::check(g_emAchievementCountKind kind, float v, const Str& text) {
  AchievementMgr::check(kind, v, text);
}

void PlayerNews::note(g_emTreasureBookCountKind kind, float v, const List<Str>& about) {
  if (auto& book = TreasureBookMgr::Instance) book->AddCount(kind, v, about);
}

void PlayerNews::light(IllHandType book, IllHandLabel label, const Str& name) {
  if (auto& handbook = AllIllustratedHandMgr::Instance) handbook->SetLighten(book, label, name, 1);
}

// Counts the catch, keeps the record weight and lights the fish up before asking for the totals,
// so that the last missing kind is already among those lit.
bool PlayerNews::caught(ThingDef* fish, float weight) {
  auto handbook = AllIllustratedHandMgr::Instance.get();
  if (!handbook) return false;
  constexpr auto book = IllHandType::AllItem;
  auto known = handbook->GetHandMapData(book, fish->IllustratedHandLabel, fish->Name);
  // Equalling the record isn't enough; a first catch always is.
  bool heaviest = !known || weight > known->fParam;
  handbook->SetHandMapData(book, fish->IllustratedHandLabel, fish->Name, known ? known->count + 1 : 1,
                           heaviest ? weight : 0);
  handbook->SetLighten(book, IllHandLabel::Fish, fish->Name, 1, true);
  int lit, all;
  handbook->GetLabelCount(book, IllHandLabel::Fish, lit, all);
  // Without the first test a label with no entries would count as complete, 0 being equal to 0.
  return lit > 0 && lit >= all;
}

bool PlayerNews::hasLearned(int lesson) { return TeachMgr::Instance && TeachMgr::Instance->CheckTask(lesson); }
void PlayerNews::learn(int lesson) {
  if (auto& lessons = TeachMgr::Instance) lessons->FinishTask(lesson);
}

}  // namespace Tolvaran
