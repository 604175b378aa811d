/*
 * Lets items fall from the sky, sends a special item to the map, makes plants glow and starts
 * weather. Each event reads its parameters in Enter and passes the work to the map, the plants or
 * the weather. Items are first made, by label or by name, and then scattered, so an event that
 * yields none fails without a message.
 */
#include "story/events/nature_events.h"

#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "game/game_main.h"
#include "map/grid_mgr.h"
#include "map/weather_map_data.h"
#include "story/events/event_tools.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using namespace EventTools;

namespace {

// The parameter holds a label, a count and an upper bound, with bars between them. Without a count
// one item is made; with 2 and 5 it is 2 to 4, as the bound is left out.
std::vector<Ref<ItemThing>> itemsOfLabel(EventData* event) {
  auto parts = splitText(event->sParam1, "|");
  auto label = TypeConverter::ChangeType<g_emItemLable>(parts[0]);
  int count = parts.size() > 1 ? TypeConverter::ChangeType<int>(parts[1]) : 1;
  if (parts.size() > 2) count = World::RandomRange(count, TypeConverter::ChangeType<int>(parts[2]));
  std::vector<Ref<ItemThing>> items;
  for (int i = 0; i < std::min(count, MostMade); ++i)
    if (Ref item = ItemRandomMachine::RandomItem(label, int(event->fParam1), int(event->fParam2),
                                                 World::RandomRange(0.f, 1.f)))
      items.push_back(item);
  return items;
}

std::vector<Ref<ItemThing>> itemsByName(EventData* event) {
  Str name = anyOf(event->sParam2);
  int left = between(std::max(event->fParam1, 1.f), std::max(event->fParam2, 1.f));
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
  // At least 1, or the loop below would not come to an end. For an unknown name the whole amount
  // counts as a single stack.
  int stack = def ? std::max(def->MaxStack, 1) : left;
  std::vector<Ref<ItemThing>> items;
  // Each round makes one stack, and the last takes the rest: 25 pieces with stacks of 10 become
  // 10, 10 and 5.
  for (left = mostMadeOf(left, stack); left > 0; left -= stack)
    if (Ref item = ItemRandomMachine::RandomItem(name, {}, 0, 12, -1, std::min(left, stack))) items.push_back(item);
  return items;
}

}  // namespace

bool EventItemDrop::Enter(EventData* event, EventSaveData*) {
  auto items = event->sParam2.empty() ? itemsOfLabel(event) : itemsByName(event);
  if (items.empty()) return false;
  auto dropped = List<Ref<Thing>>::make();
  for (auto& item : items) {
    int key = World::RandomRange(1, GridMgr::Inst->GridCount);
    // Only items that found a place on the map are named in the message.
    if (Ref lies = map().DropItem(item, key, {.found = false, .click = true})) dropped.Add(lies);
  }
  MessageMgr::Instance->AddMessage(MessageId::FellFromTheSky, dropped);
  return true;
}

bool EventJGComing::Enter(EventData* event, EventSaveData*) {
  return !GameMain::Instance->TeachMode && map().AddTongLingItem(event->sParam1, event->sParam2, event, anySide());
}

bool EventLingUpWave::Enter(EventData*, EventSaveData*) {
  auto plants = ThingMgr::Instance->GetThingList(g_emThingType::Plant);
  if (plants.empty()) return true;
  int count = int(plants.Count());
  // The walk starts at a random plant and goes round the list once, so plants at its front aren't
  // favoured: with 5 plants and a start of 4, the order is 4, 0, 1, 2, 3.
  int first = World::RandomRange(1, count + 1);
  // At most 5 to 15 trees and 10 to 30 herbs, as the upper bounds are left out. Since each plant
  // has only a small chance, fewer may light up.
  int left[] = {World::RandomRange(5, 16), World::RandomRange(10, 31)};  // trees, herbs
  for (int i = 0; i < count && (left[0] > 0 || left[1] > 0); ++i) {
    PlantThing* plant = as<PlantThing>(plants[(first + i) % count]);
    if (!plant || !plant->AtG || plant->get_IsHide() || !plant->get_IsAlive() || plant->GlowPlant) continue;
    PlantData* data = plant->def->Plant;
    if (!data || data->GlowTexPath.empty()) continue;
    bool tree = data->Kind == g_emPlantKind::HighPlant;
    if (!tree && data->Kind != g_emPlantKind::LowPlant) continue;
    // A tree takes index 0 and a herb index 1. The reference lets the step below lower the right
    // count.
    if (int& lights = left[!tree]; lights > 0 && World::RandomRate(0.1f)) {
      --lights;
      plant->GlowPlant = true;
      // A plant without a view keeps the mark alone.
      if (plant->View) plant->View->ShowGlow(false);
    }
  }
  return true;
}

bool EventWeather::Check(EventData* event) {
  // With fParam1 above 0 the weather isn't asked whether it may come; Enter passes the same test
  // on to BeginWeather.
  return event->fParam1 > 0 || World::Instance->Weather->CheckWeatherHappen(event->sParam1, true);
}
bool EventWeather::Enter(EventData* event, EventSaveData*) {
  return World::Instance->Weather->BeginWeather(event->sParam1, event->fParam1 > 0, 0, false, nullptr, event->fParam1);
}

}  // namespace Tolvaran

#include "story/events/nature_events.inc"
