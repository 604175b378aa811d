/*
 * Reduces the target of a waiting story to names, ids and values that a save can hold, and finds
 * the objects again when the story is told. takeTarget() sorts the target into a region with or
 * without details, current work, or a thing or plain value. tell() undoes this and hands the
 * result to the story, place or region managers. A story whose person, thing, region or definition
 * can't be found again is dropped silently.
 */
#include "story/events/told_story.h"

#include "core/state/puts_back.h"
#include "game/script_bearer.h"
#include "lua/plant_lua_helper.h"
#include "npc/npc.h"
#include "story/events/map_story_mgr.h"
#include "things/plants/plant_thing.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/ex_param.h"
#include "work/toils/toil_base.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/outspread_region.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

// Fills in fields without clearing the others, so it belongs on a fresh object.
bool ToldStory::takeTarget(const Value& target) {
  Object* object = target.counted();
  // The plant is kept instead of its script helper; tell() asks for the helper again when the
  // story has no person.
  if (auto plant = as<PlantLuaHelper>(object)) object = plant->get_plant();
  if (auto info = as<OutsStoryInfo>(object)) {
    Region = info->region->RegionName;
    Schools = info->schools;
    if (info->waitingBuild) Building = info->waitingBuild->Build;
    if (info->disaster) {
      Disaster = info->disaster->Disaster;
      Aid = info->disaster->SchoolAidReceive;
    }
  } else if (auto region = as<Tolvaran::Region>(object)) {
    Region = region->RegionName;
  } else if (as<ToilBase>(object)) {
    IsOfTheRoad = true;
  } else if (!object || as<Thing>(object)) {
    Target = ExParam::Create(object ? Value(object) : target);
  } else {
    return false;
  }
  return true;
}

// Sums up the total, as only the shares are kept: {1: 30, 4: 20} adds 50 to AidReceive.
static Ref<Region::DisasterData> pastDisaster(const Str& name, const Dict<int, int>& aid) {
  auto disaster = make<Region::DisasterData>();
  disaster->Disaster = name;
  for (auto& [sect, amount] : aid) {
    disaster->SchoolAidReceive[sect] = amount;
    disaster->AidReceive += amount;
  }
  disaster->FindDef();
  return disaster;
}

// Whoever or whatever it is about may be gone, and so may the mod that brought it.
void ToldStory::tell() const {
  auto& stories = *MapStoryMgr::Instance;
  Ref<Npc> person = Npc::byId(PersonID);
  // Going on without a person takes a named story that had none from the start (PersonID 0) and
  // isn't of the road. So person can't be null where the job is asked for below.
  if (!person && (PersonID != 0 || Name.empty() || IsOfTheRoad)) return;
  if (Name.empty()) return void(PlacesMgr::Instance->TriggerStory(Place, PersonID));
  if (!MapStoryMgr::m_mapStories.ContainsKey(Name)) return;

  Value target = Target ? Target->Get() : Value();
  // A lost thing yields an empty value, which must not pass for a story told without a target.
  if (Target && Target->GetT() == ExParam::ParamType::THING && !target.counted()) return;
  if (auto plant = as<PlantThing>(target.counted()); plant && !person) target = plant->get_LuaHelper();
  if (JobBase* job = IsOfTheRoad && person->JobEngine ? person->JobEngine->get_CurJob() : nullptr)
    target = job->GetCurToil();
  if (!Region.empty()) {
    Ref<Tolvaran::Region> region = OutspreadMgr::Instance->GetRegion(Region);
    if (!region) return;
    auto sites = region->GetEnumer_WaitBuild();
    Ref site = sites.Find([this](auto& site) { return site->Build == Building; });
    // True also if another disaster has followed; the story then gets one rebuilt from the saved
    // name and aid.
    const bool isOver = !Disaster.empty() && (!region->Disaster || region->Disaster->Disaster != Disaster);
    if (!person)
      return OutspreadMgr::Instance->TriggerStory(region, Name, site, Schools,
                                                  isOver ? pastDisaster(Disaster, Aid) : region->Disaster);
    target = region;
  }
  // Named, so that it lasts until the story has been told.
  const Meanwhile its(scriptBearer, Bearer);
  stories.TriggerStorySelection(Name, person, Place, About, {}, target, Words);
}

}  // namespace Tolvaran

#include "story/events/told_story.inc"
