/*
 * Runs the toils that mine, cut, search, harvest, sow, lift floors and slaughter. Where a toil has
 * an enter step, it turns the npc to the target and may look at the tool in hand. The step then
 * turns work, efficiency and speed into seconds for spend, or wears the target's health down. The
 * leave step hands out drops, events and experience only if m_bDid is set, so an interrupted toil
 * yields nothing.
 */
#include "work/toils/work_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/plant_kind.h"
#include "defs/plant_data.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/fog_of_war.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "things/enums/damage_source.h"
#include "things/enums/plant_state.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tool_ids.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "work/toils/tools.h"

namespace Tolvaran {

// A null thing fills the slot with an empty name, so a description can still be asked for once the
// target is gone.
static Str about(const char* text, Thing* thing) {
  return formatText(TFMgr::Get(text), thing ? thing->GetName() : Str());
}
static float weather(g_emMapProperty p) { return World::SafeGetWeatherProperty(p); }
static void tell(g_emEvent event, Npc* npc, Thing* thing) { EventMgr::Instance->EventTrigger(event, npc, {thing}); }
static void learn(Npc* npc, g_emNpcSkillType skill, float amount) {
  npc->PropertyMgr->SkillData->AddSkillExp(skill, amount);
}

// --- Mining ---

Str ToilMine::get_ToilAnimation() const { return hasTool(npc, ToolId::Pickaxe) ? "firewood" : "kswork"; }
Str ToilMine::GetDesc() { return about("开采:{0}", target); }
void ToilMine::OnNpcStoryTrigger() { NpcMgr::Instance->TriggerNpcStory("Mine", npc, nullptr, target->GetName()); }

// A missing pickaxe does not stop the work. It costs mood and raises a message, which is ended
// when the npc arrives with one.
void ToilMine::OnEnterToil(KStateQUnit*) {
  npc->Face2Pos(target->get_ViewPos());
  if (hasTool(npc, ToolId::Pickaxe)) {
    PlayerNews::endMessage(MessageId::NoPickaxe, npc);
    showTool(npc, ToolId::Pickaxe);
  } else {
    npc->AddMood("NoTool", TFMgr::Get("采矿"));
    PlayerNews::message(MessageId::NoPickaxe, npc);
  }
}

void ToilMine::OnStepToil(float dt, KStateQUnit* unit) {
  float most = target->get_MaxHp();
  // Progress comes from the rock's health, not from time spent, so a second miner carries on where
  // the first left off: 60 of 100 Hp shows 0.4.
  SetProgress(1 - target->Hp / most);
  // In an adventure, skill and weather don't count: a fifth of full health goes per unit of dt, so
  // a whole rock lasts about 5.
  float wear = most * dt * 0.2f;
  if (!inAdventure()) {
    float speed = npc->GetPropertySecond(u"MiningSpeed"_hash) + weather(g_emMapProperty::MiningSpeed);
    // With DropWork 120, efficiency 1.5 and speed 2 this is 40 seconds, and a dt of 0.5 then takes
    // 1/80 of full health.
    float seconds = float(target->def->Harvest->DropWork) / (npc->GetWorkEfficiency(Job) * speed);
    wear = dt / seconds * most;
  }
  target->AddHealth(-wear, g_emDamageSource::Work);
  // The work ends at 1 Hp, not at 0. The rock itself is removed in OnLeaveToil, after its drop.
  if (target->Hp <= 1) end(unit, true);
}

void ToilMine::OnLeaveToil(KStateQUnit*) {
  if (m_bDid) {
    auto map = npc->get_map();
    map->OpenFog(target->Key, 1);
    PlayerNews::light(IllHandType::Environmental, IllHandLabel::Plant, target->def->Name);
    if (!inAdventure()) {
      // The npc's own yield and the weather are added before the drop factor multiplies them: (1.2
      // + 0.1) * 2 gives 2.6.
      float yield = npc->GetProperty("MiningYieldEfficiency") + weather(g_emMapProperty::MiningYieldEfficiency);
      foundStoneBox(npc, target->DoDrop(npc, true, yield * GameEventMgr::Instance->dropFactor()));
    }
    tell(g_emEvent::MineFinish, npc, target);
    // Must follow the fog, drop and event calls, which all still use the rock.
    ThingMgr::Instance->RemoveThing(target);
    if (World::RandomRate(npc->GetProperty("MiningInjuredChance"))) Job->RandomDamage();
    learn(npc, g_emNpcSkillType::Mining,
          float(target->def->Harvest->DropWork) * npc->GetProperty("WorkKindEXPContent_Mining"));
    Job->DoLoveJob();
  }
  // Outside the m_bDid block, so that an interrupted miner puts the pickaxe away too.
  putToolAway(npc);
}

// --- Cutting ---

bool ToilCutoff::isTree() const {
  // A tall plant in the HarvestedDie state is no longer a tree: it needs no axe and triggers no
  // CutTree event. A null target is no tree either.
  return target && target->def->Plant->Kind == g_emPlantKind::HighPlant &&
         target->get_PlantState() != g_emPlantState::HarvestedDie;
}

Str ToilCutoff::get_ToilAnimation() const {
  bool high = target && target->def->Plant->Kind == g_emPlantKind::HighPlant;
  // With an axe there are three cases: a tree gives CutTree, a tall plant that is HarvestedDie
  // gives cutoff, and a low plant gives wakeng. Without one, only the height counts.
  if (hasTool(npc, ToolId::Axe)) return isTree() ? "CutTree" : high ? "cutoff" : "wakeng";
  return high ? "kswork" : "gain";
}

Str ToilCutoff::GetDesc() { return about("移除:{0}", target); }
void ToilCutoff::OnNpcStoryTrigger() {
  if (target) NpcMgr::Instance->TriggerNpcStory("CutOff", npc, nullptr, target->GetName());
}

void ToilCutoff::OnAfterLoad(SL_Toil* data) {
  ToilOn::OnAfterLoad(data);
  // Shows the axe again for a cut that was under way when the game was saved. It needs the base
  // call first, as it reads the State and target that are loaded.
  if (State == g_emJobToilState::Runing && isTree() && hasTool(npc, ToolId::Axe)) showTool(npc, ToolId::Axe);
}

void ToilCutoff::OnEnterToil(KStateQUnit* unit) {
  if (!target) return end(unit, false);
  npc->Face2Pos(target->get_ViewPos());
  // Low plants and dead stalks need no tool, so a missing axe costs mood only at a tree.
  if (!isTree()) return;
  if (hasTool(npc, ToolId::Axe)) {
    showTool(npc, ToolId::Axe);
    PlayerNews::endMessage(MessageId::NoAxe, npc);
  } else {
    npc->AddMood("NoTool", TFMgr::Get("伐木"));
    // An npc who is barred from cutting loses mood as well, but the player isn't told about the
    // missing axe.
    if (!npc->PropertyMgr->IsJobBan(g_emBehaviourWorkKind::Cutoff)) PlayerNews::message(MessageId::NoAxe, npc);
  }
}

void ToilCutoff::OnStepToil(float dt, KStateQUnit* unit) {
  if (!target) return end(unit, true);
  // A living plant takes work in proportion to its growth, a dead one a fifth of the full work. At
  // growth 50, DropWork 80, efficiency 1 and speed 2, the cut lasts 0.5 * 80 / 2 = 20 seconds.
  float size = target->get_IsAlive() ? target->GrowProgress / 100 : 0.2f;
  float speed = npc->GetPropertySecond(u"CuttingSpeed"_hash) + weather(g_emMapProperty::CuttingSpeed);
  // The floor of one second keeps a seedling with no growth from giving zero, by which the damage
  // below would be divided.
  float seconds = std::max(1.f, size * float(target->def->Harvest->DropWork) / (npc->GetWorkEfficiency(Job) * speed));
  spend(unit, seconds);
  // Health falls alongside the time that spend counts, and a little faster because of the extra
  // 0.1 per unit of dt. With 100 MaxHp, 20 seconds and a dt of 0.1, the loss is 0.01 + 0.5. The
  // damage stays on the plant if the cutter is called away.
  target->AddHealth(-(0.1f * dt + dt / seconds * target->get_MaxHp()), g_emDamageSource::Work);
  if (!target->IsValid || target->Hp <= 0) end(unit, true);
  if (target->View) target->View->BeginCut();
}

void ToilCutoff::OnLeaveToil(KStateQUnit*) {
  putToolAway(npc);
  if (!m_bDid) return;
  // The toil also ends as done when the plant has vanished. Then there is nothing to drop, and
  // only DoLoveJob below still applies.
  if (target && target->IsValid) {
    if (isTree()) {
      tell(g_emEvent::CutTree, npc, target);
      if (target->View) target->View->CutEnd();
    }
    PlayerNews::light(IllHandType::Environmental, IllHandLabel::Plant, target->def->Name);
    // Read once before harvest and drop, so that the choice between CutRemove and full removal
    // doesn't depend on what those calls do to the plant.
    bool alive = target->get_IsAlive();
    if (alive) {
      target->DoHarvest(npc, true, GameEventMgr::Instance->dropFactor());
      target->DoDrop(npc, true, GameEventMgr::Instance->dropFactor());
    }
    // Only a living plant with remove unset goes through CutRemove; a dead one is taken away
    // whole.
    if (alive && !remove)
      target->CutRemove();
    else
      ThingMgr::Instance->RemoveThing(target);
  }
  Job->DoLoveJob();
}

// --- Searching ---

Str ToilSeach::GetDesc() { return about("调查:{0}", target); }

void ToilSeach::OnStepToil(float, KStateQUnit* unit) {
  // A fixed time, whatever the npc's skill. If the plant vanishes meanwhile, the toil ends as done
  // and OnLeaveToil finds nothing to drop.
  spend(unit, 5);
  if (!target || !target->IsValid) end(unit, true);
}

void ToilSeach::OnLeaveToil(KStateQUnit*) {
  if (!m_bDid || !target || !target->IsValid) return;
  target->DoDrop(npc);
  ThingMgr::Instance->RemoveThing(target);
}

// --- Fields ---

Str ToilHarvest::GetDesc() { return about("收获:{0}", target); }
void ToilHarvest::OnEnterToil(KStateQUnit*) { npc->Face2Pos(target->get_ViewPos()); }

void ToilHarvest::OnStepToil(float, KStateQUnit* unit) {
  if (!target || !target->IsValid) return end(unit, true);
  float speed = npc->GetPropertySecond(u"PlantHarvestSpeed"_hash) + weather(g_emMapProperty::PlantHarvestSpeed);
  float seconds = float(target->def->Harvest->HarvestWork) / (npc->GetWorkEfficiency(Job) * speed);
  // Tells the story once, at half time: after 15 of 30 seconds. The time is tested first, so the
  // flag isn't set before then.
  if (unit->keeptime >= seconds / 2 && !std::exchange(isfristtalk, true))
    TongLingMgr::storyIfSpirit("JGPlantHarvest", target, npc);
  spend(unit, seconds);
}

// Own yield plus weather, times the drop factor: (1 + 0.2) * 1.5 gives 1.8. It takes the npc as a
// parameter, so it can be asked without a toil.
float ToilHarvest::yieldFor(Npc* npc) {
  const float yield =
      npc->GetProperty("PlantHarvestYieldEfficiency") + weather(g_emMapProperty::PlantHarvestYieldEfficiency);
  return yield * GameEventMgr::Instance->dropFactor();
}

void ToilHarvest::OnLeaveToil(KStateQUnit*) {
  if (!m_bDid || !target) return;
  // If the plant is no longer valid there is no crop and no event, but the work still earns
  // experience.
  if (target->IsValid) {
    target->DoHarvest(npc, true, yieldFor(npc));
    PlayerNews::light(IllHandType::Environmental, IllHandLabel::Plant, target->def->Name);
    tell(g_emEvent::PlantHarvest, npc, target);
  }
  learn(npc, g_emNpcSkillType::Farming,
        float(target->def->Harvest->HarvestWork) * npc->GetProperty("WorkKindEXPContent_Harvest"));
  Job->DoLoveJob();
}

Str ToilPlant::get_ToilAnimation() const { return hasTool(npc, ToolId::Sickle) ? "wakeng" : "gain"; }
bool ToilPlant::OnCheckCondition() { return plantdef && plantdef->Plant; }  // a save may have lost it
Str ToilPlant::GetDesc() { return formatText(TFMgr::Get("种植:{0}"), plantdef ? plantdef->get_ThingName() : Str()); }
void ToilPlant::OnNpcStoryTrigger() {
  NpcMgr::Instance->TriggerNpcStory("Plant", npc, nullptr, plantdef->get_ThingName());
}

// Unlike a missing pickaxe or axe, a missing sickle costs no mood here.
void ToilPlant::OnEnterToil(KStateQUnit*) {
  npc->Face2Pos(target->get_ViewPos());
  if (hasTool(npc, ToolId::Sickle))
    PlayerNews::endMessage(MessageId::NoSickle, npc);
  else
    PlayerNews::message(MessageId::NoSickle, npc);
}

void ToilPlant::OnStepToil(float, KStateQUnit* unit) {
  float speed = npc->GetWorkEfficiency(Job) * npc->GetPropertySecond(u"PlantWorkSpeed"_hash);
  // SowWork 30 at efficiency 1.5 and speed 2 takes 10 seconds. Weather is not added here, as it is
  // for harvesting.
  spend(unit, float(plantdef->Plant->SowWork) / speed);
}

void ToilPlant::OnLeaveToil(KStateQUnit*) {
  if (!m_bDid) return;
  // The plant goes into the cell of the space that was the target, by its Key.
  ThingMgr::Instance->AddPlantThing(target->Key, plantdef->Name, World::Instance->map);
  learn(npc, g_emNpcSkillType::Farming, float(plantdef->Plant->SowWork) * npc->GetProperty("WorkKindEXPContent_Sow"));
  Job->DoLoveJob();
}

// --- Floors and carcasses ---

Str ToilRemoveFloor::GetDesc() { return TFMgr::Get("移除地板"); }
// A fixed 24 units of work for any floor: 20 seconds at efficiency 1.2.
void ToilRemoveFloor::OnStepToil(float, KStateQUnit* unit) { spend(unit, 24 / npc->GetWorkEfficiency(Job)); }
void ToilRemoveFloor::OnLeaveToil(KStateQUnit*) {
  if (m_bDid) npc->get_map()->Terrain->RemoveTerrain(key);
}

Str ToilSlaughter::GetDesc() { return TFMgr::Get("屠宰"); }
void ToilSlaughter::OnStepToil(float, KStateQUnit* unit) {
  spend(unit, 24 / (npc->GetWorkEfficiency(Job) * npc->GetPropertySecond(u"ButcherSpeed"_hash)));
}
void ToilSlaughter::OnLeaveToil(KStateQUnit*) {
  if (!m_bDid || !target) return;
  // Triggered before DoSlaughter, while that call has not yet touched the animal.
  tell(g_emEvent::SlaughterFinished, npc, target);
  target->DoSlaughter(npc);
}

}  // namespace Tolvaran

#include "work/toils/work_toils.inc"
