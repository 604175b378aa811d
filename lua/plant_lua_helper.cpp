/*
 * Gives the stories of a plant their access to it: readings and changes go straight to the
 * PlantThing, texts and further stories to the game's shared functions. No NPC is at the centre
 * here, so those calls get null in its place and the plant's own extra text instead.
 */
#include "lua/plant_lua_helper.h"

#include "core/script/lua_ref.h"
#include "defs/thing_def.h"
#include "lua/npc_lua_helper.h"
#include "lua/scripting.h"
#include "map/areas/area_plant.h"
#include "npc/npc.h"
#include "story/events/map_story_mgr.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

PlantLuaHelper* PlantThing::get_LuaHelper() {
  // Made at the first request and kept for later ones.
  if (!_LuaHelper) _LuaHelper = make<PlantLuaHelper>(this);
  return _LuaHelper;
}

Thing* PlantLuaHelper::thing() const { return plant_; }
Str PlantLuaHelper::GetName() const { return plant_->def->Name; }
float PlantLuaHelper::GetLing() const { return plant_->get_LingV(); }
void PlantLuaHelper::AddLing(float v) { plant_->AddLing(v); }
float PlantLuaHelper::GetLingSha() const { return plant_->LingShaValue; }
void PlantLuaHelper::AddLingSha(float diffValue) { plant_->AddLingSha(diffValue); }
// Fractions are cut off, not rounded: 99.9 reads as 99.
int PlantLuaHelper::GetGrowProgress() const { return int(plant_->GrowProgress); }
int PlantLuaHelper::GetHarvestProgress() const { return int(plant_->HarvestProgress); }
PlantYunYangTargetInfo* PlantLuaHelper::GetYunYangTarget() const { return plant_->YunYangTargetInfo; }

void PlantLuaHelper::GetJiaoGanNpcList(Object* luaTable) const {
  auto table = as<LuaTable>(luaTable);
  // Without a Lua table or an area the table stays untouched.
  if (!table || !plant_->areaLingPlant) return;
  // Ids that no longer lead to an NPC are passed over.
  for (auto& [id, modifier] : plant_->areaLingPlant->DicNpcModifierId)
    if (auto npc = Npc::byId(id)) table->Set(id, npc->get_LuaHelper());
}

void PlantLuaHelper::AddMsg(const Str& txt, Rest objs) {
  Npc* nobody = nullptr;
  GameDefine::AddTempDescLine(GameDefine::GetFixedStory(nobody, Scripting::filledIn(txt, objs), nullptr, nullptr,
                                                        plant_->GetLingPlantStoryExtxt()));
}

void PlantLuaHelper::TriggerStory(const Str& name) {
  // The helper passes itself along, so the story has the plant to work on.
  MapStoryMgr::Instance->TriggerStorySelection(name, nullptr, {}, nullptr, {}, this, plant_->GetLingPlantStoryExtxt());
}

}  // namespace Tolvaran

#include "lua/plant_lua_helper.inc"
