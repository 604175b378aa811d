#include "map/areas/small_areas.h"

#include "assets/tf_mgr.h"
#include "defs/area_type_def.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/damage_info.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_thing.h"
#include "things/enums/damage_source.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "work/orders/command.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

void AreaLife::OnThingEnter(int, Thing* thing) { thing->IsInAreaLife = true; }
void AreaLife::OnThingLeave(int, Thing* thing) { thing->IsInAreaLife = false; }

void AreaFlag::OnInit(AreaTypeDef*) {
  HasHUD = true;
  nameIt(TFMgr::Get("标记区域"));
}

// --- Work spaces ---

static bool isSeat(Thing* thing) {
  return thing->ThingType == g_emThingType::Building && thing->TagData && thing->TagData->CheckTag("Sitable") > 0;
}
static bool isTreeOrRock(Thing* thing) {
  if (thing->ThingType != g_emThingType::Plant) return false;
  g_emPlantKind kind = thing->def->Plant->Kind;
  return kind == g_emPlantKind::HighPlant || kind == g_emPlantKind::Mine;
}

void AreaBuildingWorkSpace::OnThingEnter(int key, Thing* thing) {
  if (!Building || thing == Building) return;
  bool solid = thing->ThingType == g_emThingType::Building && thing->def->Building->IsVirtualBuilding < 1;
  if (isSeat(thing))
    Building->SetWorkSpaceChair(key, thing);
  else if (solid || isTreeOrRock(thing))
    Building->LockWorkSpace(thing, key, false);
}

void AreaBuildingWorkSpace::OnThingLeave(int key, Thing* thing) {
  if (!Building || thing == Building) return;
  if (isSeat(thing))
    Building->SetWorkSpaceChair(key, nullptr);
  else if (thing->ThingType == g_emThingType::Building || isTreeOrRock(thing))
    Building->LockWorkSpace(thing, key, true);
}

void AreaBuildingWorkSpace::OnNpcEnterArea(Npc* npc, int) {
  if (RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("NpcEnterWorkSpace", Building, {}, npc);
}
void AreaBuildingWorkSpace::OnNpcLeaveArea(Npc* npc, int) {
  if (RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("NpcLeaveWorkSpace", Building, {}, npc);
}
void AreaBuildingWorkSpace::OnNpcEnter(int, Npc* npc) {
  if (Building && Building->Helper) Building->Helper->OnNpcEnter(npc);
}
void AreaBuildingWorkSpace::OnNpcLeave(int, Npc* npc) {
  if (Building && Building->Helper) Building->Helper->OnNpcLeave(npc);
}

// --- Trade ---

void AreaTrade::OnInit(AreaTypeDef*) {
  HasHUD = true;
  nameIt(TFMgr::Get("交易区"));
}

void AreaTrade::OnItemEnter(int, ItemThing* item) {
  Things.Add(item);
  if (WorldMgr::Instance->IsLoading) return;  // what was bought stays free to be carried in
  Command* carry = item->CheckCommandSingle("Carry");
  bool isPassing = carry && World::Instance->get_TolSecond() < carry->CreateTime;
  if (!isPassing) item->SetActable(false);
}
void AreaTrade::OnItemLeave(int, ItemThing* item) { Things.Remove(item); }

void AreaTrade::OnAddGird(int key) {
  AreaBase::OnAddGird(key);
  if (ItemThing* item = get_map()->Things->GetItemAtGrid(key)) OnItemEnter(key, item);
}
void AreaTrade::OnRemoveGird(int key) {
  AreaBase::OnRemoveGird(key);
  SpaceThing* slot = slotAt(key);
  if (Thing* held = slot ? slot->get_CurThing() : nullptr; held && held->IsValid) held->set_SpaceThing(nullptr);
  ItemThing* item = get_map()->Things->GetItemAtGrid(key);
  if (!item) return;
  OnItemLeave(key, item);
  item->SetActable(true);
  item->FixItem();
}

// --- Protection ---

void AreaSheild::set_Runner(Npc* npc) {
  _RawRunner = npc;
  nNpcID = npc ? npc->ID : 0;
}

float AreaSheild::ReduceDamage(float v, DamageInfo* damageinfo) {
  if (!_RawRunner || (damageinfo && damageinfo->Source == g_emDamageSource::Thunder)) return v;
  Zhen* formation = ZhenMgr::Instance->GetZhen(_RawRunner);
  float left = formation ? ZhenMgr::Instance->HitZhen(formation, v, damageinfo, _RawRunner) : v;
  _RawRunner->CostLingFromDamage(left, damageinfo, left);
  return left;
}

void AreaSheild::OnAfterLoad() { _RawRunner = Npc::byId(nNpcID); }

}  // namespace Tolvaran

#include "map/areas/small_areas.inc"
