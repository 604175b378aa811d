#include "things/player_news.h"

#include "story/messages/message_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/thing.h"

namespace Tolvaran {

static List<Ref<Thing>> listOf(Thing* about) { return about ? List<Ref<Thing>>{about} : List<Ref<Thing>>(); }

void PlayerNews::message(int id, Thing* about, const Str& text, int key) {
  if (auto& messages = MessageMgr::Instance) messages->AddMessage(id, listOf(about), text, -1, key);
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

void PlayerNews::note(g_emTreasureBookCountKind, float, const List<Str>&) { LATER("counting for the task book"); }
void PlayerNews::light(IllHandType, IllHandLabel, const Str&) { LATER("lighting entries of the handbook"); }
bool PlayerNews::caught(ThingDef*, float) { return LATER("records of fish"); }
bool PlayerNews::hasLearned(int) { return LATER("asking for a lesson"); }
void PlayerNews::learn(int) { LATER("finishing a lesson"); }

}  // namespace Tolvaran
