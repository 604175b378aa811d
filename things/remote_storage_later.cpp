// Operations that are declared and not built yet.
#include "things/remote_storage.h"

namespace Tolvaran {

// The parameters stay unnamed because the body reads none of them; the text passed to LATER tells
// which operation was reached.
void RemoteStorage::NotifyBuildingState(BuildingThing*, bool) { LATER("remote storage: notify building state"); }
// LATER's result is returned as it stands, so it has to convert to whatever the signature
// promises: an int here, pointers and lists of references further down.
int RemoteStorage::GetItemCount(const Str&) const { return LATER("remote storage: get item count"); }
int RemoteStorage::GetLabelCount(g_emItemLable) const { return LATER("remote storage: get label count"); }
void RemoteStorage::ForeachItemInStorage(const Action<Str, int>&) const {
  LATER("remote storage: foreach item in storage");
}
void RemoteStorage::AddStorage(const Str&, int, bool) { LATER("remote storage: add storage"); }
void RemoteStorage::AddWanted(const Str&, int) { LATER("remote storage: add wanted"); }
void RemoteStorage::RemoveWanted(const Str&, int) { LATER("remote storage: remove wanted"); }
// All three TakeOut overloads pass the same text, so the message alone doesn't tell which of them
// was called.
List<Ref<ItemThing>> RemoteStorage::TakeOut(const Str&, int) { return LATER("remote storage: take out"); }
// The count comes first here and the name first in the other two overloads, so the type of the
// first argument already picks this one.
List<Ref<ItemThing>> RemoteStorage::TakeOut(int, const List<g_emItemLable>&, const List<Str>&, const Str&, int, int) {
  return LATER("remote storage: take out");
}
List<Ref<ItemThing>> RemoteStorage::TakeOut(const Str&, int, int, Vec3) { return LATER("remote storage: take out"); }
void RemoteStorage::FindItem(const Str&, const Str&, List<int>) const { LATER("remote storage: find item"); }
// Shares its text with the overload above, which fills a list of ids instead of returning one
// item.
ItemThing* RemoteStorage::FindItem(const Str&, const Str&, int, int, const Fn<bool(ItemThing*)>&) const {
  return LATER("remote storage: find item");
}
ItemThing* RemoteStorage::FindItemByLabels(const List<g_emItemLable>&, const List<Str>&, const Str&, int, int,
                                           const Fn<bool(ItemThing*)>&) const {
  return LATER("remote storage: find item by labels");
}
// The default arguments stand in the header and can't be repeated in the definition.
List<Ref<ThingDef>> RemoteStorage::FindItemDefByLables(const List<g_emItemLable>&, bool, const List<Str>&) const {
  return LATER("remote storage: find item def by lables");
}
Thing* RemoteStorage::GetFirstWorkThing() const { return LATER("remote storage: get first work thing"); }
Thing* RemoteStorage::GetNearestWorkThing(Vec3) const { return LATER("remote storage: get nearest work thing"); }
void RemoteStorage::LineFly(Thing*) const { LATER("remote storage: line fly"); }
void RemoteStorage::LineFly(Vec3) const { LATER("remote storage: line fly"); }
void RemoteStorage::AfterLoad() { LATER("remote storage: after load"); }
ItemThing* RemoteStorage::create(const Str&, int) { return LATER("remote storage: create"); }
List<Ref<ItemThing>> RemoteStorage::take(ItemThing*, int) { return LATER("remote storage: take"); }
void RemoteStorage::enter(ItemThing*) { LATER("remote storage: enter"); }
void RemoteStorage::leave(ItemThing*) { LATER("remote storage: leave"); }
void RemoteStorage::markLabel(const Str&) { LATER("remote storage: mark label"); }
void RemoteStorage::count(const Str&, int) { LATER("remote storage: count"); }
List<Ref<ItemThing>> RemoteStorage::stacks(ItemThing*) { return LATER("remote storage: stacks"); }
// Being const, it can be called from the const FindItem and FindItemByLabels, while create, take,
// enter, leave, markLabel, count and stacks can't.
ItemThing* RemoteStorage::best(const List<int>&, const Str&, int, int, const Fn<bool(ItemThing*)>&) const {
  return LATER("remote storage: best");
}

}  // namespace Tolvaran
