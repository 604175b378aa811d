/*
 * Puts events of word and mood into effect: a message, a mood or modifier for people, a shift in
 * the weight of other events, or a secret laid down through MapStoryMgr. An Enter reads its
 * parameters from the event and returns whether it took effect. EventTrackNpc instead lives on the
 * saved data, whose param1 is the seed of a person.
 */
#include "story/events/news_events.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "game/stage/stage.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "story/events/event_tools.h"
#include "story/events/map_story_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace EventTools;

bool EventMsg::Enter(EventData* event, EventSaveData*) {
  Stage::Get().ShowMessage(formatText("{0}\n{1}", event->Name, event->Desc), TFMgr::Get("信鸽信息"));
  return true;
}

bool EventNpc::Enter(EventData* event, EventSaveData*) {
  if (event->sParam1.empty()) return false;
  auto& things = *map().Things;
  // With fParam1 neither 0 nor 1 nobody changes, yet the event counts as entered.
  for (auto& npc : event->fParam2 == 1 ? things.GetActiveNpcs() : things.GetPlayerActiveNpcs())
    if (event->fParam1 == 0)
      npc->AddMood(event->sParam1, event->Name);
    else if (event->fParam1 == 1)
      npc->AddModifier(event->sParam1);
  return true;
}

bool EventWeight::Enter(EventData* event, EventSaveData*) {
  auto ids = List<int>::make();
  for (auto id : splitText(event->sParam1, "|")) ids.Add(TypeConverter::ChangeType<int>(id));
  GameEventMgr::Instance->SetWeightModifier(ids, event->fParam1, event->fParam2);
  return true;
}

bool EventSecret::Enter(EventData* event, EventSaveData*) {
  int id = anyOf<int>(event->sParam1);
  // The event also fails when AddSecret turns the number down.
  return id != 0 && MapStoryMgr::Instance->AddSecret(id);
}

bool EventTrackNpc::Enter(EventData*, EventSaveData* data) {
  GException::G_Assert(data, "a trail without anybody who left it");
  int seed = data->param1;
  if (SchoolGlobleMgr::Instance->IsJianghuNpcDie(seed)) return false;
  // The seed goes in as the one staying person, the name as the text that replaces [EXTXT].
  return MapStoryMgr::Instance->AddSecret(SecretId::Tracked, true, {}, JianghuMgr::JHNpcLocaltionSeed2School(seed), 0,
                                          {}, {}, {seed}, {}, JianghuMgr::Instance->GetJHNpcName(seed, true));
}

bool EventTest::Enter(EventData* event, EventSaveData*) {
  KLog::Dbg("EventTest Enter:{0},{1}", event->fParam1, event->sParam1);
  return true;
}

}  // namespace Tolvaran

#include "story/events/news_events.inc"
