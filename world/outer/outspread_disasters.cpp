// A region suffers one disaster at a time. It runs out, or ends early when enough aid has come.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/world.h"
#include "save/records/sl_outspread.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_mgr.h"
#include "things/steps/day_check.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

// Runs the disasters of regions from start to end. triggerDisasters draws from the trigger
// definitions and StartDisaster fills region->Disaster; stepDisaster then tells stories until the
// end time, unless aid or a lowered need solves it sooner. Either way StopDisaster tells a last
// story and forgetDisaster undoes what StartDisaster added. DisasterTriggerCount goes up at the
// start and down at the end, so a trigger's Max limits how many of its disasters run at once. An
// event with equal start and stop days takes the season of the disaster's definition.
bool inSeason(const OutspreadDisasterTrigger& event) {
  int today = World::Instance->YearDayCount;
  if (event.StartYearDay != event.StopYearDay)
    return OutspreadMgr::CheckTime(today, event.StartYearDay, event.StopYearDay);
  OutspreadDisasterDef* def = OutspreadMgr::GetDisasterDef(event.Disaster);
  return def && OutspreadMgr::CheckTime(today, def->StartYearDay, def->StopYearDay);
}

}  // namespace

bool OutspreadMgr::CheckTime(int day, int start, int stop) {
  // Both ends count. If start is not before stop, the span runs over the new year: from 300 to 40,
  // days 350 and 20 pass and day 100 does not. Equal days let the whole year pass.
  return start < stop ? day >= start && day <= stop : day >= start || day <= stop;
}

// A game without regions draws no numbers here.
void OutspreadMgr::triggerDisasters() {
  if (slData->Regions.empty() || !slData->DisasterDC->Check(1)) return;
  for (auto& [name, trigger] : m_DisasterTriggerDef)
    for (auto& event : trigger->Events) {
      // Asked again before each event, because a disaster started by the one before has raised the
      // count.
      if (DisasterTriggerCount.get(name) >= trigger->Max) break;
      Region* region = GetRegion(event->Region);
      if (region && region->get_IsOpen() && inSeason(*event) && World::RandomRate(event->Rate))
        StartDisaster(region, event->Disaster, name);
    }
}

void OutspreadMgr::StartDisaster(Region* region, const Str& name, const Str& trigger) {
  OutspreadDisasterDef* def = GetDisasterDef(name);
  if (!def || !region->get_def() || region->Disaster || region->BanDisaster.ContainsKey(name)) return;
  auto& disaster = *(region->Disaster = new Region::DisasterData);
  disaster.T = trigger.isNull() ? Str("") : trigger;
  disaster.Disaster = name;
  disaster.DisasterStartTime = World::Instance->TolSecondD;
  disaster.FindDef();
  disaster.StoryTriggerTime = disaster.DisasterStartTime + disaster.get_StoryInterval();
  // Without an aid entry the need is 0, which the first positive aid meets.
  disaster.AidNeed = def->Aid ? def->Aid->Count : 0;
  addToCount(DisasterTriggerCount, disaster.T, 1);
  if (!disaster.policy.empty()) AddPolicyUnlockFlag(region, disaster.policy, 1);
  if (def->SecretId > 0)
    MapStoryMgr::Instance->AddSecret(def->SecretId, false, region->get_def()->ClickPlace, 0, 0, {}, region->RegionName,
                                     {}, {}, def->DisplayName);
  region->post(MessageId::RegionDisaster,
               formatText(TFMgr::Get("{0}发生灾难：{1}"), region->get_DisplayName(), def->DisplayName));
  region->changed();
}

void OutspreadMgr::stepDisaster(Region* region, double now) {
  Ref disaster = region->Disaster;
  if (!disaster) return;
  if (now >= disaster->DisasterEndTime) return StopDisaster(region, false);
  if (isDue(disaster->StoryTriggerTime, disaster->get_StoryInterval(), 0.7f, 1.3f))
    TriggerStory(region, drawStory(disaster->def->Stories));
}

void OutspreadMgr::StopDisaster(Region* region, bool solved) {
  Ref disaster = region->Disaster;
  // The last story of a disaster may bring aid, which must not end it once more.
  if (!disaster || std::exchange(disaster->ending, true)) return;
  if (disaster->def) TriggerStory(region, solved ? disaster->def->SolveStory : disaster->def->FinishStory);
  forgetDisaster(region);
  region->changed();
}

void OutspreadMgr::forgetDisaster(Region* region) {
  // The region is free of the disaster from here on; the Ref keeps its data for undoing the rest.
  Ref disaster = std::exchange(region->Disaster, nullptr);
  if (!disaster) return;
  MessageMgr::Instance->RemoveMessageByOther2(MessageId::RegionDisaster, region->RegionName);
  addToCount(DisasterTriggerCount, disaster->T, -1);
  if (!disaster->policy.empty()) AddPolicyUnlockFlag(region, disaster->policy, -1);
  OutspreadDisasterDef* def = disaster->def;  // null if its mod has gone
  if (!region->get_def()) return;
  // Without a definition the secret's ID is unknown, so each secret at this place that carries the
  // region's name goes.
  for (auto& secret : MapStoryMgr::Instance->GetSecretsByPlace(region->get_def()->ClickPlace))
    if ((!def || secret->ID == def->SecretId) && secret->sParam2 == region->RegionName)
      MapStoryMgr::Instance->RemoveSecret(secret);
}

void OutspreadMgr::AddDisasterAid(Region* region, int aid, int fromSchool) {
  Region::DisasterData* disaster = region->Disaster;
  if (!disaster) return;
  disaster->AidReceive += aid;
  disaster->SchoolAidReceive[fromSchool] += aid;
  if (disaster->AidReceive >= disaster->AidNeed) StopDisaster(region, true);
}

void OutspreadMgr::SubDisasterNeed(Region* region, int amount) {
  Region::DisasterData* disaster = region->Disaster;
  // The need drops only while there is a disaster. With 30 received and a need of 50, an amount of
  // 20 brings the need to 30 and solves it.
  if (disaster && disaster->AidReceive >= (disaster->AidNeed -= amount)) StopDisaster(region, true);
}

// --- What a disciple meets with there ---

Str OutspreadMgr::GetNpcDisasterStory(Region* region, Npc*) {
  return region && region->Disaster && region->Disaster->def ? drawStory(region->Disaster->def->PlaceStoris) : Str();
}

List<Str> OutspreadMgr::GetRegionStory(Region* region, Npc*) {
  if (!region->Stories) return {};
  auto names = List<Str>::make();
  // The numbers count the builds that bring a story, so one brought by two builds is listed once.
  for (auto& [name, builds] : region->Stories) names.Add(name);
  return names;
}

}  // namespace Tolvaran
