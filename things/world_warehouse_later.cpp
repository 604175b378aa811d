// Operations that are declared and not built yet.
#include "things/world_warehouse.h"

namespace Tolvaran {

// Gives the operations of the warehouse a body to link against, without counting anything yet.
// Each method after the constructor hands LATER a text that names the operation, and those with a
// result return what LATER yields. That one result therefore has to convert to float, int, bool,
// Str, a raw pointer and several kinds of List. The parameters carry no names because no body
// reads them.
WorldWarehouse::WorldWarehouse(Tolvaran::World*) {}
float WorldWarehouse::get_CanUseFoodCount() const { return LATER("world warehouse: can use food count"); }
int WorldWarehouse::get_CanUseDrugCount() const { return LATER("world warehouse: can use drug count"); }
float WorldWarehouse::get_CanUsePracticeFoodCount() const {
  return LATER("world warehouse: can use practice food count");
}
void WorldWarehouse::AddItem(ItemThing*) { LATER("world warehouse: add item"); }
void WorldWarehouse::ChangeItemCount(ItemThing*, int, bool) { LATER("world warehouse: change item count"); }
void WorldWarehouse::AddItemNeed(int, const Str&, g_emItemLable) { LATER("world warehouse: add item need"); }
void WorldWarehouse::RemoveItemNeed(int, const Str&, g_emItemLable) { LATER("world warehouse: remove item need"); }
int WorldWarehouse::GetItemCount(const Str&) const { return LATER("world warehouse: get item count"); }
// The header declares this overload with OrNull<ThingDef>, so this definition matches it just as
// long as that is another spelling of ThingDef*. Both overloads pass the same text, which means
// the text alone doesn't tell which of them was called.
int WorldWarehouse::GetItemCount(ThingDef*) const { return LATER("world warehouse: get item count"); }
int WorldWarehouse::GetItemLableCount(g_emItemLable) const { return LATER("world warehouse: get item lable count"); }
bool WorldWarehouse::CheckLableCount(const List<g_emItemLable>&, int) const {
  return LATER("world warehouse: check lable count");
}
// The nested type needs its full name here, since a leading return type is looked up before the
// scope of the class is entered.
List<Ref<WorldWarehouse::LableCountData>> WorldWarehouse::GetLableCount(const List<g_emItemLable>&, int) const {
  return LATER("world warehouse: get lable count");
}
// The default values for the last two parameters stand in the header and mustn't be repeated here,
// or it won't compile.
List<Ref<ThingDef>> WorldWarehouse::FindItemDefByLables(const List<g_emItemLable>&, bool, const List<Str>&) const {
  return LATER("world warehouse: find item def by lables");
}
List<Ref<ThingDef>> WorldWarehouse::FindMadeItemDefByThingDef(ThingDef*, bool) const {
  return LATER("world warehouse: find made item def by thing def");
}
List<Ref<ThingDef>> WorldWarehouse::FindItemDefByNameTag(const List<Ref<ItemCostData>>&) const {
  return LATER("world warehouse: find item def by name tag");
}
void WorldWarehouse::AddNewBuilding(ThingDef*) { LATER("world warehouse: add new building"); }
void WorldWarehouse::RemoveBuilding(ThingDef*) { LATER("world warehouse: remove building"); }
void WorldWarehouse::Step(float) { LATER("world warehouse: step"); }
Str WorldWarehouse::GetGroundDEBUG() { return LATER("world warehouse: get ground debug"); }
Str WorldWarehouse::GetTempList() { return LATER("world warehouse: get temp list"); }
RemoteStorage* WorldWarehouse::openStorage() const { return LATER("world warehouse: open storage"); }
void WorldWarehouse::changeTotals(ItemThing*, int) { LATER("world warehouse: change totals"); }
void WorldWarehouse::changeNeed(int, const Str&, g_emItemLable) { LATER("world warehouse: change need"); }
void WorldWarehouse::changed(const Str&) { LATER("world warehouse: changed"); }
void WorldWarehouse::checkLessons(ItemThing*) { LATER("world warehouse: check lessons"); }
void WorldWarehouse::warn(bool, int, const char*) { LATER("world warehouse: warn"); }

}  // namespace Tolvaran
