/*
 * Fills and clears the shared static tables of remote objects, and walks them as the rows of a
 * tree. The add functions feed a table by id and a list of roots; the walk starts at the roots and
 * finds children through the table.
 */
#include "debug/inspector/show_panel_data_set.h"

namespace Tolvaran::RemoteDebugger {

void ShowPanelDataSet::InitDataSet() {
  ms_GameObjDict.Clear();
  ms_lstRootRDObjs.Clear();
  ms_rdFrustumObjDict.Clear();
  ms_lstFrustumRootRDObjs.Clear();
  ms_CompObjDict.Clear();
  ms_currentSelectComps = List<Ref<CompObj>>::make();
  ms_currentPropertys = List<Ref<PropertyObj>>::make();
  ms_remoteComponent = nullptr;
}

void ShowPanelDataSet::add(GameObj& rd, Objects& all, List<Ref<GameObj>>& roots) {
  // The first object with an id keeps its place in the table.
  if (!all.ContainsKey(rd.m_nInstanceID)) all[rd.m_nInstanceID] = &rd;
  if (rd.m_nParentID == -1) roots.Add(&rd);
}

Ref<Engine::Component> ShowPanelDataSet::AddRemoteComponent(const Str& szComponentType) {
  const Class* type = findClass(szComponentType);
  // This test makes the cast below valid.
  if (!type || !type->isA(Engine::Component::classInfo())) return nullptr;
  return static_cast<Engine::Component*>(type->create().get());
}

std::vector<GameObj*> ShowPanelDataSet::shown() {
  std::vector<GameObj*> rows;
  // Depth first, a parent before its children; ids without an entry are passed over. An expanded A
  // with children B and C, then a root D, gives A, B, C, D, so D follows C.
  std::function<void(GameObj*)> visit = [&](GameObj* rd) {
    rows.push_back(rd);
    if (!rd->m_bExpand) return;
    for (int id : rd->m_childrenID)
      if (GameObj* child = ms_GameObjDict.get(id)) visit(child);
  };
  for (auto& root : ms_lstRootRDObjs) visit(root);
  return rows;
}

GameObj* ShowPanelDataSet::GetPreGameObj(GameObj* rd) {
  auto rows = shown();
  auto found = std::ranges::find(rows, rd);
  // An object that isn't shown has no neighbours.
  return found == rows.end() || found == rows.begin() ? nullptr : *std::prev(found);
}

GameObj* ShowPanelDataSet::GetNextGameObj(GameObj* rd) {
  auto rows = shown();
  auto found = std::ranges::find(rows, rd);
  return found == rows.end() || std::next(found) == rows.end() ? nullptr : *std::next(found);
}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/show_panel_data_set.inc"
