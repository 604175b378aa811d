/*
 * Tells the player what a diviner foresees, either a coming world event or the outcome of a
 * journey. Each public function draws one forecast, words it and passes it to tell, falling back
 * to a message that nothing will happen.
 */
#include "work/toils/divining.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/events/game_event_mgr.h"
#include "world/enums/explore_kind.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

static void tell(Npc* diviner, const Str& omen) {
  constexpr int Omen = 10013;
  GameEventMgr::Instance->TriggerEvent(Omen, diviner, omen);
}

void divineEvent(Npc* diviner) {
  // The list holds the event's number first and its time in world seconds second. With 7 and 5000
  // at second 4400, event 7 is foretold in 600 seconds.
  List<float> due = GameEventMgr::Instance->GetRandomWillHappen();
  if (due.empty()) return tell(diviner, TFMgr::Get("似乎什么都不会发生"));
  tell(diviner,
       formatText(TFMgr::Get("{0}可能会出现 {1}"), GameUlt::Second2String(due[1] - World::Instance->get_TolSecond()),
                  GameEventMgr::Instance->GetEventData(int(due[0]))->Name));
}

static const char* outlook(g_emExploreKind kind) {
  using enum g_emExploreKind;
  // Plain and cold variants share one wording. Kinds below Join never get here, as divineJourney
  // answers them itself.
  switch (kind) {
    case Join: return "遇到有缘人";
    case Story:
    case Story_Cold: return "有所奇遇";
    case GoodFight:
    case BadFight: return "与人发生争斗";
    case Visit: return "与当地门派有所交流";
    case Treasure:
    case HighFind:
    case HighFind_Cold: return "大有收获";
    case Find:
    case Find_Cold: return "有所收获";
    case Secret:
    case Secret_Cold: return "探听到重要消息";
    default: return "小有收获";
  }
}

void divineJourney(Npc* diviner) {
  auto& places = *PlacesMgr::Instance;
  Str place = places.RandomPlace(1);
  auto kind = place.empty() ? g_emExploreKind() : places.RandomPlaceForecast(place);
  if (kind < g_emExploreKind::Join) return tell(diviner, TFMgr::Get("似乎没有什么特殊的事情发生"));
  // A locked place is called only "somewhere", so the omen does not give its name away.
  Str name = places.IsLocked(place) ? TFMgr::Get("某地") : places.GetPlaceDef(place)->DisplayName;
  tell(diviner, formatText(TFMgr::Get("门派近期派人前往{0}可能{1}"), name, TFMgr::Get(outlook(kind))));
}

}  // namespace Tolvaran
