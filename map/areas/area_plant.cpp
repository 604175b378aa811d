/*
 * Runs farm fields and the ground around a spirit plant. A field works slot by slot: SpaceStep
 * drops a cell that has been built upon, or orders a harvest or a sowing. The spirit plant's
 * ground keeps everybody inside in AreaNpcIds and those who practise in DicNpcModifierId; entering
 * and leaving practice changes the latter and then works out JiaoGanNpcLingShaIncreaseSpeed anew.
 * After a load the plant must be found by OnAfterLoad before OnAfterLoad2 can use it.
 */
#include "map/areas/area_plant.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "map/map.h"
#include "map/running.h"
#include "map/terrain_data.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/modifiers/modifier_base.h"
#include "things/enums/plant_wither_reason.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "work/orders/give.h"
#include "work/orders/work_commands.h"

namespace Tolvaran {

// --- Fields ---

std::optional<Color> AreaPlant::get_TiledColor() const { return Color{126 / 255.f, 82 / 255.f, 67 / 255.f, 1}; }

void AreaPlant::OnInit(AreaTypeDef*) {
  nameIt(TFMgr::Get("农田"));
  HasHUD = true;
}
void AreaDisciplePlant::OnInit(AreaTypeDef*) {
  nameIt(TFMgr::Get("药田"));
  HasHUD = true;
}
void AreaPlant::OnAfterLoad() {
  for (int key : m_lisGrids) OnAddGird(key);
}
void AreaPlant::OnAddGird(int key) { get_map()->AddLifeArea(key); }
void AreaPlant::OnRemoveGird(int key) { get_map()->RemoveLifeArea(key); }

void AreaPlant::SpaceStep(float, SpaceThing* t) {
  // Remove is test and cleanup in one. The return matters: the slot's cell has just left the
  // field, so no order may be given for it.
  if (m_lisRemoveList.Remove(t->Key)) return RemoveGrid(t->Key);
  if (PlantName.empty()) return;
  auto plant = as<PlantThing>(t->get_CurThing());
  // A living plant of the chosen kind holds the slot. A dead one, or one of another kind, falls
  // through to sowing.
  if (plant && plant->def->Name == PlantName && plant->get_IsAlive()) {
    // In Build mode a ripe plant gets no harvest order, yet its slot still counts as taken.
    if (plant->get_IsRiped() && GameWatch::Instance()->Mode != g_emGameMode::Build) giveOnce<CommandHarvest>(plant);
    return;
  }
  ThingDef* seed = ThingMgr::Instance->GetDef(g_emThingType::Plant, PlantName, /*lost=*/false);
  TerrainDef* ground = get_map()->Terrain->GetTerrain(t->Key);
  if (!seed || !ground || !ground->CheckVaild(seed->Plant->SowPlaceKind)) return;
  if (auto order = giveOnce<CommandPlant>(t)) order->PlantName = seed->Name;
}

// --- Around spirit plants ---

void AreaLingPlant::OnInit(AreaTypeDef*) {
  Name = TFMgr::Get("灵植影响范围");
  NeedUpdate = true;
}

void AreaLingPlant::OnNpcEnterArea(Npc* npc, int) { AreaNpcIds.Add(npc->ID); }
void AreaLingPlant::OnNpcLeaveArea(Npc* npc, int) {
  AreaNpcIds.Remove(npc->ID);
  // Leaving the ground also ends practice here. For somebody without an entry the call does
  // nothing.
  NpcLeavePrative(npc);
}

void AreaLingPlant::NpcEnterPrative(Npc* npc) {
  Str name;
  float scale = GetLingShaModifierScale();
  // Withering goes before LingShaValue and has a fixed scale of 1. A healthy plant with value 0
  // leaves the name empty, so no modifier is added.
  if (plant->WitherReason != g_emPlantWitherReason::None) {
    name = "Modifier_LingZhi_DiaoXie";
    scale = 1;
  } else if (plant->LingShaValue != 0) {
    name = plant->LingShaValue > 0 ? plant->def->Plant->JiaoGanModifierGT0 : plant->def->Plant->JiaoGanModifierLT0;
  }
  if (!name.empty()) PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"JiaoGan"});
  ModifierBase* modifier = name.empty() ? nullptr : npc->AddModifier(name, scale);
  // Everybody who practises gets an entry, with 0 if there is no modifier, because the speed is
  // summed over these keys. A second call without NpcLeavePrative between would overwrite the
  // first modifier's id.
  DicNpcModifierId[npc->ID] = modifier ? modifier->ID : 0;
  RefreshJiaoGanNpcLsIncreaseSpeed();
}

void AreaLingPlant::NpcLeavePrative(Npc* npc) {
  int* modifier = DicNpcModifierId.find(npc->ID);
  if (!modifier) return;
  // The pointer leads into the dictionary, so the id is used before the entry goes.
  npc->RemoveModifier(*modifier);
  DicNpcModifierId.Remove(npc->ID);
  RefreshJiaoGanNpcLsIncreaseSpeed();
}

void AreaLingPlant::RefreshNpcPrativeModifier() {
  for (int id : AreaNpcIds) {
    Npc* npc = Npc::byId(id);
    if (!npc || !npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_PRACTIVING)) continue;
    // Off and on again, so that the modifier follows the plant's present value and sign.
    NpcLeavePrative(npc);
    NpcEnterPrative(npc);
  }
}

// The sign is dropped, as it has already chosen the modifier: 20 and -20 both give 0.8, and 0.5 is
// the least.
float AreaLingPlant::GetLingShaModifierScale() const { return std::abs(plant->LingShaValue) * 0.015f + 0.5f; }

float AreaLingPlant::GetJiaoGanNpcLingShaIncreaseSpeed() const {
  if (!plant) return 0;  // its mod is gone
  float sum = 0;
  g_emElementKind own = plant->get_ElementKind();
  for (auto& [id, modifier] : DicNpcModifierId) {
    Npc* npc = Npc::byId(id);
    g_emElementKind other = npc && npc->get_Practice() ? npc->get_Practice()->gongElement() : g_emElementKind::None;
    // Without an element on both sides nothing is added. Otherwise a Same at stage 3, a Born at
    // stage 2 and a Contrary at stage 1 make 3 + 4 - 2 = 5, which becomes a speed of 0.001.
    if (own == g_emElementKind::None || other == g_emElementKind::None) continue;
    float stage = float(npc->get_LogicStage());
    switch (GameDefine::CheckElementRelation(own, other)) {
      case g_emElementRelation::Same: sum += stage; break;
      case g_emElementRelation::Born: sum += 2 * stage; break;
      case g_emElementRelation::Contrary: sum -= 2 * stage; break;
      default: sum -= stage;
    }
  }
  return sum;
}
void AreaLingPlant::RefreshJiaoGanNpcLsIncreaseSpeed() {
  JiaoGanNpcLingShaIncreaseSpeed = GetJiaoGanNpcLingShaIncreaseSpeed() * 0.0002f;
}

float AreaLingPlant::GetAreaElementPowerAverage() const {
  if (m_lisGrids.empty()) return 0;
  float sum = 0;
  for (int key : m_lisGrids) sum += get_map()->GetElementPower(key, plant->get_ElementKind());
  return sum / m_lisGrids.Count();
}

void AreaLingPlant::Step(float dt) {
  if ((StepWait += dt) < DaySeconds) return;
  // The rest beyond DaySeconds is kept, so the days do not drift. A very long step still does one
  // day's work and leaves the remainder to the next steps.
  StepWait -= DaySeconds;
  plant->ResetMapEffectAura_LingSha();
  RefreshNpcPrativeModifier();
}

void AreaLingPlant::OnRemove() {
  for (int id : DicNpcModifierId.Keys()) {
    // For somebody who can't be found there is nobody to take the modifier from, so just the entry
    // goes.
    if (Npc* npc = Npc::byId(id))
      NpcLeavePrative(npc);
    else
      DicNpcModifierId.Remove(id);
  }
}

void AreaLingPlant::OnAfterLoad() {
  plant = as<PlantThing>(ThingMgr::Instance->FindThingByID(PlantID));
  if (!plant) RemoveAllGrid();
}
void AreaLingPlant::OnAfterLoad2() {
  // The speed is not saved; it is summed again from the saved dictionary.
  if (plant) RefreshJiaoGanNpcLsIncreaseSpeed();
}

}  // namespace Tolvaran

#include "map/areas/area_plant.inc"
