// Operations that are declared and not built yet.
#include "things/things_bag.h"

namespace Tolvaran {

// The header's initialisers already give Count 0 and Flag 0, so the body has nothing to set.
ThingsBag::ItemPackage::ItemPackage() {}
// The arguments are unnamed and none is stored, so the package starts exactly like a default one:
// Count and Flag are 0 whatever is passed in.
ThingsBag::ItemPackage::ItemPackage(ItemThing*, int, int) {}
// LATER takes a text that names the owner and the operation. Its result is returned here as a
// pointer and further down as int, bool, Str, List and Ref, so whatever it yields has to convert
// to each of these types.
ItemThing* ThingsBag::ItemPackage::thing() const { return LATER("item package: thing"); }
Str ThingsBag::ItemPackage::name() const { return LATER("item package: name"); }
CommandBagBegItem* ThingsBag::GetingData::get_cmd() { return LATER("geting data: cmd"); }
// Carries the same text as get_cmd, so the text alone does not tell reading from setting. The
// header writes the parameter as OrNull<Command>; the two match because both name the same type,
// Command*.
void ThingsBag::GetingData::set_cmd(Command*) { LATER("geting data: cmd"); }
int ThingsBag::GetingData::get_NeedCount() const { return LATER("geting data: need count"); }
void ThingsBag::GetingData::SetRealItem(ThingDef*, Command*) { LATER("geting data: set real item"); }
void ThingsBag::GetingData::ClearRealItem(Command*) { LATER("geting data: clear real item"); }
void ThingsBag::GetingData::SetRealCount(int, Command*) { LATER("geting data: set real count"); }
void ThingsBag::GetingData::CatchItem(const Str&, int) { LATER("geting data: catch item"); }
ThingsBag::ThingsBag() {}
// Neither argument is stored: m_cOwner stays unset and m_nMaxCount stays 0, which the header reads
// as any number of stacks.
ThingsBag::ThingsBag(Thing*, int) {}
ThingsBag::~ThingsBag() {}
ItemThing* ThingsBag::AddItem(ItemThing*, GetingData*) { return LATER("things bag: add item"); }
// Shares its text with the overload that takes an ItemThing; the parameters alone tell the two
// apart.
ItemThing* ThingsBag::AddItem(const Str&, int) { return LATER("things bag: add item"); }
ItemThing* ThingsBag::RemoveItem(ItemThing*) { return LATER("things bag: remove item"); }
void ThingsBag::_ItemDestroy(Thing*) { LATER("things bag: item destroy"); }
void ThingsBag::AdditemInList(ItemThing*) { LATER("things bag: additem in list"); }
void ThingsBag::RemoveItemInList(ItemThing*) { LATER("things bag: remove item in list"); }
bool ThingsBag::ItemInBag(ItemThing*) const { return LATER("things bag: item in bag"); }
// The default key of 0 stands in the header. C++ forbids repeating a default argument here, so a
// change of default is made there.
void ThingsBag::DropItem(ItemThing*, int) { LATER("things bag: drop item"); }
void ThingsBag::DropAll() { LATER("things bag: drop all"); }
void ThingsBag::DropAllTask(int) { LATER("things bag: drop all task"); }
void ThingsBag::DelAll() { LATER("things bag: del all"); }
void ThingsBag::DelTask(int) { LATER("things bag: del task"); }
void ThingsBag::CostItem(const Str&, int, const Str&, int, int, int) { LATER("things bag: cost item"); }
void ThingsBag::CostItem(ItemThing*, int) { LATER("things bag: cost item"); }
// Const, as declared, so the body may not change the bag's own fields. The things those fields
// point to are not covered by that.
int ThingsBag::GetItemCount(const Str&, const Str&, int, int, int, bool) const {
  return LATER("things bag: get item count");
}
int ThingsBag::GetItemCountByTag(const Str&, int, int, const Fn<bool(ItemThing*)>&) const {
  return LATER("things bag: get item count by tag");
}
List<Ref<ItemThing>> ThingsBag::FindItem(const Str&, int, Out<int>, bool, const Str&, int, int, int) const {
  return LATER("things bag: find item");
}
ItemThing* ThingsBag::FindItemByTag(const Str&, bool, int, int, const Fn<bool(ItemThing*)>&, int) const {
  return LATER("things bag: find item by tag");
}
// The return type is read before ThingsBag:: opens the class scope, so ItemPackage must be
// qualified there. Names in the parameter list are already looked up inside the class.
List<Ref<ThingsBag::ItemPackage>> ThingsBag::FindItemsByLables(const List<g_emItemLable>&, int, const List<Str>&,
                                                               const Str&, int, int, int, int, const Str&) const {
  return LATER("things bag: find items by lables");
}
List<Ref<ItemThing>> ThingsBag::AllLingShouFabaoItem() { return LATER("things bag: all ling shou fabao item"); }
Str ThingsBag::GetDebugLog() { return LATER("things bag: get debug log"); }
ThingsBag::GetingData* ThingsBag::AddBegItem(const Str&, int, emBegType, const Str&, int, int, g_emBehaviourWorkKind,
                                             int) {
  return LATER("things bag: add beg item");
}
ThingsBag::GetingData* ThingsBag::AddBegItemByLables(const List<g_emItemLable>&, int, emBegType, const List<Str>&,
                                                     const Str&, int, int, g_emBehaviourWorkKind, int) {
  return LATER("things bag: add beg item by lables");
}
// Returns the Command itself where the overload by name returns a GetingData, though both carry
// the same text.
Command* ThingsBag::AddBegItem(ItemThing*, int, const Str&) { return LATER("things bag: add beg item"); }
void ThingsBag::RemoveBeg(emBegType, int) { LATER("things bag: remove beg"); }
void ThingsBag::RemoveGetDate(GetingData*, bool) { LATER("things bag: remove get date"); }
ThingsBag::GetingData* ThingsBag::GetGetingData(int) const { return LATER("things bag: get geting data"); }
ThingsBag::GetingData* ThingsBag::FindSameGetingData(const Str&, const List<g_emItemLable>&, emBegType, const Str&, int,
                                                     int) const {
  return LATER("things bag: find same geting data");
}
void ThingsBag::FinishBegByRemoteStorage() { LATER("things bag: finish beg by remote storage"); }
// The header marks this as an override, so the signature has to stay the same as in the base,
// SLClassDataAddion<SL_Bag>.
Ref<SL_Bag> ThingsBag::GetSaveData() { return LATER("things bag: get save data"); }
void ThingsBag::LoadSaveData(SL_Bag*) { LATER("things bag: load save data"); }
void ThingsBag::AfterLoad(Thing*) { LATER("things bag: after load"); }
ThingsBag::GetingData* ThingsBag::addRequest(const Str&, const List<g_emItemLable>&, int, emBegType, const List<Str>&,
                                             const Str&, int, int, g_emBehaviourWorkKind, int) {
  return LATER("things bag: add request");
}
void ThingsBag::takeStored(const List<Ref<ItemThing>>&, int, int) { LATER("things bag: take stored"); }
List<Ref<ItemThing>> ThingsBag::takeAll() { return LATER("things bag: take all"); }
void ThingsBag::arrived(GetingData*, ItemThing*) { LATER("things bag: arrived"); }
void ThingsBag::resume(GetingData*) { LATER("things bag: resume"); }
void ThingsBag::releaseWhenFinished(GetingData*, Command*) { LATER("things bag: release when finished"); }
void ThingsBag::attach(ItemThing*) { LATER("things bag: attach"); }
void ThingsBag::detach(ItemThing*) { LATER("things bag: detach"); }
void ThingsBag::release(ItemThing*) { LATER("things bag: release"); }
void ThingsBag::changed() { LATER("things bag: changed"); }
// Receives a Thing, as _ItemDestroy does, so a body has to cast before it can use what is specific
// to items.
void ThingsBag::OnItemDestroy(Thing*) { LATER("things bag: on item destroy"); }
void ThingsBag::OnThingChange(Thing*, int) { LATER("things bag: on thing change"); }

}  // namespace Tolvaran
