// What spirits say, and what is told of them.

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/thing_def.h"
#include "game/by_weight.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_tong_ling.h"
#include "story/events/game_event_mgr.h"
#include "story/g_my_ubb.h"
#include "story/messages/message_ids.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/spirit_ids.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Gives the message and the reason, then picks an achievement and an event by what woke the
// spirit. The achievement is reported each time, the story only under the conditions below.
void TongLingMgr::announce(TongLingData* data, Thing* thing) {
  PlayerNews::message(MessageId::CameToLife, thing);
  giveReason(data);
  struct News {
    int achievement, event;
  };
  bool byWeather = data->tonglingtype == TongLingType::Weather;
  // Anything but Weather and Active, None included, counts as woken by Ling.
  News news = byWeather ? News{AchievementId::WokenByWeather, EventId::WokenByWeather}
              : data->tonglingtype == TongLingType::Active ? News{AchievementId::WokeByItself, EventId::WokeByItself}
                                                           : News{AchievementId::WokenByLing, EventId::WokenByLing};
  auto weather = byWeather ? GameEventMgr::Instance->GeWeatherDef(data->sParam) : nullptr;
  auto& world = *World::Instance;
  // YearDayCount starts at 0, so its first day is shown as 1.
  Str date =
      formatText(TFMgr::Get("天苍 {0}年 {1}日"), GameDefine::GetDisplayYear(world.YearCount), world.YearDayCount + 1);
  PlayerNews::achieve(news.achievement);
  auto& events = *GameEventMgr::Instance;
  // FirstCheck comes last and is asked only about an event that exists and has a Poptip.
  if (auto event = events.GetEventData(news.event); event && event->Poptip && events.FirstCheck(event))
    Stage::Get().ShowStory(event->Name,
                           GameDefine::GetFixedStory(thing->GetName(), {}, event->Desc, {}, {}, {}, {}, date,
                                                     weather ? weather->DisplayName : data->sParam, data->sParam));
}

void TongLingMgr::TriggerJingGuaiStory(const Str& name, Thing* me, bool runaway, Thing* other, const Value& obj,
                                       bool noeffect, bool test) {
  // Null for no thing, for one that isn't a spirit, and throughout teaching mode; the next check
  // then ends the call.
  TongLingData* data = me && !GameMain::Instance->TeachMode && IsJingGuai(me->ID) ? GetTongLingData(me->ID) : nullptr;
  auto def = data ? NpcMgr::Instance->GetNpcStoryDef(name) : nullptr;
  if (!def || def->Events.empty() || (!test && !World::RandomRate(def->Rate))) return;
  // Comes after the draw, so a story that fails its rate moves nobody. The 1 means one more hop
  // after the first.
  if (runaway) DoTongLingMove(me, 1);
  auto told = def->Events;  // a test tells them all
  if (!test) told = {def->Events[placeByWeight(def->Events, byRate)]};
  for (auto& event : told) {
    if (event->Story.empty()) continue;
    Str text = TFMgr::Instance->SentenceFirstCapitalize(GMyUBB::ParseStory(event->Story, me, other, obj.toText()));
    // The text is kept as a memory of the spirit, tied to the other thing's ID or to 0 without
    // one.
    if (!text.empty())
      data->AddMemery(text, other ? other->ID : 0);
    else if (name != "Normal")
      return TriggerJingGuaiStory("Normal", me, runaway, other, obj, noeffect, test);
  }
}

}  // namespace Tolvaran
