// Deeds that wake a treasure in the bud.
#include "fight/fabao_event_mgr.h"

#include "core/containers/list_util.h"
#include "core/text/convert.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/equip_data.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using EventType = FabaoEvenType;

namespace {

// None fits any entry that has a def. An entry for SoulCrystal also takes the You and Ling deeds,
// but not the other way round. An entry without a def never fits, which is why DoFabaoActive can
// read the def without asking.
bool matches(FabaoActiveData* def, EventType type) {
  if (!def) return false;
  if (type == EventType::None || def->eventid == type) return true;
  return def->eventid == EventType::SoulCrystal &&
         (type == EventType::SoulCrystalYou || type == EventType::SoulCrystalLing);
}

// The quota of a day is filled.
void dayDone(NpcFabaoActiveData* data) {
  // With a continuity of 2 and Lastday 10, day 12 adds one, while day 13 comes too late and starts
  // again at 1. A second call on day 10 adds nothing.
  int today = World::Instance->DayCount, gap = today - data->Lastday;
  if (data->def->continuity < 1)
    data->Count += 1;
  else if (gap > data->def->continuity)
    data->Count = 1;
  else if (gap >= 1)
    data->Count += 1;
  data->Lastday = today;
}

}  // namespace

void FabaoEventMgr::SetNpcFabaoActive(Npc* npc, EventType type, float count, int sex, float age, const Str& oParam,
                                      g_emGongStageLevel lParam, float fParam, float time, const Str& elementKind,
                                      const Str& sParam) {
  if (!npc || !npc->Equip) return;
  // The loop runs over a copy, so whoever hears the event may change the equipment meanwhile.
  for (int id : npc->Equip->FindFabaoEmbryo().copy())
    if (auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id))) {
      SetFabaoActive(item, type, count, sex, age, oParam, lParam, fParam, time, elementKind, sParam);
      npc->raise(g_emEvent::UpdatePanelEquipt);
    }
}

// True says that the item has deeds to count, not that one of them fitted.
bool FabaoEventMgr::SetFabaoActive(ItemThing* item, EventType type, float count, int sex, float age, const Str& oParam,
                                   g_emGongStageLevel lParam, float fParam, float time, const Str& elementKind,
                                   const Str& sParam) {
  if (!item->FabaoAcriveData) return false;
  for (auto& data : item->FabaoAcriveData->Actives)
    if (matches(data->def, type))
      DoFabaoActive(data, type, count, sex, oParam, lParam, sParam, fParam, age, time, elementKind);
  return true;
}

bool FabaoEventMgr::SetMaxFabaoActive(ItemThing* item) {
  if (!item->FabaoAcriveData) return false;
  // Entries without a def have no maximum to reach and are left alone.
  for (auto& data : item->FabaoAcriveData->Actives)
    if (data->def) data->Count = data->get_GetActiveMax();
  return true;
}

// Books one deed for one entry. The result tells whether the conditions were met, even if the
// count was already full or didn't grow.
bool FabaoEventMgr::DoFabaoActive(NpcFabaoActiveData* data, EventType type, float count, int sex, const Str& oParam,
                                  g_emGongStageLevel lParam, const Str& sParam, float fParam, float age, float time,
                                  const Str& elementKind) {
  FabaoActiveData* d = data->def;
  int today = World::Instance->DayCount;
  // One open window is enough. An empty tParam means any hour, and the other two then make no
  // difference.
  auto inTime = [&] {
    return CheckTime(d->tParam, true) || (!d->tParam2.empty() && CheckTime(d->tParam2, true)) ||
           (!d->tParam3.empty() && CheckTime(d->tParam3, true));
  };
  // Every way out passes here, so the count can't stay above its maximum.
  auto done = [&](bool counted) {
    data->Count = std::min(data->Count, data->get_GetActiveMax());
    return counted;
  };
  // A deed of no type is a plain gift to the count, and none of the conditions are asked.
  if (type == EventType::None) {
    data->Count += count;
    return done(true);
  }
  // A zero or an empty text in the def asks for nothing. A number that is set has to be met
  // exactly.
  bool fits = (d->sex == 0 || d->sex == sex) && (d->fParam == 0 || d->fParam == fParam) && CheckAge(data, age, true);
  bool collects = type == EventType::BrokenNeckElement;
  // Carrying is bound neither to the object, the level and the text nor to the hours of the day.
  if (type != EventType::Carry)
    fits = fits && (d->oParam.empty() || d->oParam == oParam) && (!d->NeedLParam || d->level == lParam) &&
           (collects || d->sParam.empty() || d->sParam == sParam) && inTime();
  // Collecting isn't held against the wanted elements, since its own list of kinds is what counts.
  if (!fits || (!collects && !CheckElement(data, elementKind, true))) return done(false);

  if (type == EventType::Carry || type == EventType::MapStay) {
    data->CarryTime += time;
    // The count is set from the whole days so far and not added to: 2.5 days make 2. The rest
    // stays in CarryTime for later.
    data->Count = std::floor(data->CarryTime / DaySeconds);
    return done(true);
  }
  bool daily = d->needday >= 1;
  if (collects) {
    if (daily && today != data->Lastday) data->ElementKinds = List<Str>::make();
    // A kind already in the list isn't added again, so the count below is the number of different
    // kinds.
    CheckElementList(data, elementKind, true);
    (daily ? data->CurdayCount : data->Count) = data->ElementKinds.Count();
  } else if (daily) {
    data->CurdayCount = data->Lastday == today ? data->CurdayCount + count : count;
  } else {
    data->Count += count;
  }
  if (!daily)
    data->Lastday = today;
  else if (data->CurdayCount >= data->get_MaxCount())
    dayDone(data);
  return done(true);
}

// "20,60" takes both ends, and "20" takes exactly 20. With three or more parts any age will do. As
// in the other checks, a false check comes back as false.
bool FabaoEventMgr::CheckAge(NpcFabaoActiveData* data, float age, bool check) {
  if (data->def->age.empty() || !check) return check;
  List<Str> parts = DataTools_l::GetStringForSymbols(data->def->age, ",");
  if (parts.Count() == 1) return age == toValue<int>(parts[0]);
  return parts.Count() != 2 || (age >= toValue<int>(parts[0]) && age <= toValue<int>(parts[1]));
}
bool FabaoEventMgr::CheckElement(NpcFabaoActiveData* data, const Str& elementKind, bool check) {
  if (data->def->eParam.empty() || !check) return check;
  return DataTools_l::GetStringForSymbols(data->def->eParam, ",").Contains(elementKind);
}
// False means that the kind was there before. An empty kind adds nothing and gives back check.
bool FabaoEventMgr::CheckElementList(NpcFabaoActiveData* data, const Str& elementKind, bool check) {
  if (elementKind.empty() || !check) return check;
  if (!data->ElementKinds) data->ElementKinds = List<Str>::make();
  if (data->ElementKinds.Contains(elementKind)) return false;
  data->ElementKinds.Add(elementKind);
  return true;
}
// "6,18" runs from 6 up to, but not including, 18. The first number has to be the smaller one, so
// a span over midnight takes two windows.
bool FabaoEventMgr::CheckTime(const Str& window, bool check) {
  if (window.empty() || !check) return check;
  List<Str> parts = DataTools_l::GetStringForSymbols(window, ",");
  float hour = World::Instance->get_DayHour();
  return parts.Count() != 2 || (hour >= toValue<int>(parts[0]) && hour < toValue<int>(parts[1]));
}

}  // namespace Tolvaran

#include "fight/fabao_event_mgr.inc"
