// Operations that are declared and not built yet.
#include "map/areas/area_storage.h"

namespace Tolvaran {

int AreaStorage::GetItemStorageCharValue(ItemThing*) { return LATER("get item storage char value"); }
// Static in the header, like GetItemStorageCharValue and GetCharValue, so no storage's filter can
// be read in it.
int AreaStorage::GetQidx(float) { return LATER("get qidx"); }
int AreaStorage::GetCharValue(bool, int, bool, int, int, int) { return LATER("get char value"); }
// The header takes OrNull here, so null is a permitted argument.
bool AreaStorage::CheckItemVaild(ItemThing*) const { return LATER("check item vaild"); }
void AreaStorage::UpdateStorageCharValue() { LATER("update storage char value"); }
// The default of false stands in the header alone; C++ does not allow repeating it in this
// definition.
void AreaStorage::CleanExcludeItems(bool) { LATER("clean exclude items"); }
void AreaStorage::OnInit(AreaTypeDef*) { LATER("on init"); }
void AreaStorage::OnAfterLoad() { LATER("on after load"); }
void AreaStorage::OnAddGird(int) { LATER("on add gird"); }
void AreaStorage::OnRemoveGird(int) { LATER("on remove gird"); }
void AreaStorage::OnBuildingEnter(int, BuildingThing*) { LATER("on building enter"); }
void AreaStorage::OnBuildingLeave(int, BuildingThing*) { LATER("on building leave"); }

}  // namespace Tolvaran
