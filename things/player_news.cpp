#include "things/player_news.h"

namespace Tolvaran {

void PlayerNews::message(int, Thing*, const Str&, int) { LATER("messages to the player"); }
void PlayerNews::endMessage(int, Thing*) { LATER("ending a message"); }
void PlayerNews::forget(Thing*) { LATER("ending the messages about a thing"); }
void PlayerNews::achieve(int) { LATER("achievements"); }
void PlayerNews::count(g_emAchievementCountKind, float) { LATER("counting towards achievements"); }
void PlayerNews::check(g_emAchievementCountKind, float, const Str&) { LATER("checking achievements"); }
void PlayerNews::note(g_emTreasureBookCountKind, float, const List<Str>&) { LATER("counting for the task book"); }
void PlayerNews::light(IllHandType, IllHandLabel, const Str&) { LATER("lighting entries of the handbook"); }
bool PlayerNews::caught(ThingDef*, float) { return LATER("records of fish"); }
bool PlayerNews::hasLearned(int) { return LATER("asking for a lesson"); }
void PlayerNews::learn(int) { LATER("finishing a lesson"); }

}  // namespace Tolvaran
