// Operations that are declared and not built yet.
#include "map/areas/area_plant.h"

namespace Tolvaran {

// What LATER yields is returned as it is, so it has to convert to std::optional<Color> here and to
// float in the three getters further down.
std::optional<Color> AreaPlant::get_TiledColor() const { return LATER("tiled color"); }
// A program can hold one definition of each of these members, so this one and that in
// area_plant.cpp exclude each other.
void AreaPlant::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaPlant::OnAfterLoad() { LATER("on after load"); }
void AreaPlant::SpaceStep(float, SpaceThing*) { LATER("space step"); }
void AreaPlant::OnAddGird(int) { LATER("on add gird"); }
void AreaPlant::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaDisciplePlant::OnInit(AreaTypeDef*) { LATER("on init"); }
// The parameters are unnamed because the body reads none. A type changed in the header must be
// changed here too, or the definition no longer matches its declaration.
void AreaLingPlant::NpcEnterPrative(Npc*) { LATER("npc enter prative"); }
void AreaLingPlant::NpcLeavePrative(Npc*) { LATER("npc leave prative"); }
void AreaLingPlant::RefreshNpcPrativeModifier() { LATER("refresh npc prative modifier"); }
float AreaLingPlant::GetLingShaModifierScale() const { return LATER("get ling sha modifier scale"); }
float AreaLingPlant::GetJiaoGanNpcLingShaIncreaseSpeed() const {
  return LATER("get jiao gan npc ling sha increase speed");
}
void AreaLingPlant::RefreshJiaoGanNpcLsIncreaseSpeed() { LATER("refresh jiao gan npc ls increase speed"); }
float AreaLingPlant::GetAreaElementPowerAverage() const { return LATER("get area element power average"); }
void AreaLingPlant::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaLingPlant::OnNpcEnterArea(Npc*, int) { LATER("on npc enter area"); }
void AreaLingPlant::OnNpcLeaveArea(Npc*, int) { LATER("on npc leave area"); }
void AreaLingPlant::Step(float) { LATER("step"); }
void AreaLingPlant::OnRemove() { LATER("on remove"); }
void AreaLingPlant::OnAfterLoad() { LATER("on after load"); }
void AreaLingPlant::OnAfterLoad2() { LATER("on after load2"); }

}  // namespace Tolvaran
