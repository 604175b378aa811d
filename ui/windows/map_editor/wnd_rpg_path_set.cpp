/*
 * Edits the named routes of a map and the points of each. Uplist() builds the page of routes;
 * UpPathsList() builds that of the route named by curselect and marks it on the map with flags,
 * labels and a line. DoPathsPoint() starts the picking tool, and take() passes a picked key to
 * AddPoint(). Adding or deleting rebuilds the page. Both builders begin with ClearIcon(), which
 * also sets selectindex back to -1.
 */
#include "ui/windows/map_editor/wnd_rpg_path_set.h"

#include "engine/scene/scene_object.h"
#include "game/world.h"
#include "map/map.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/map_editor/editor_rows.h"
#include "ui/windows/map_editor/map_tools.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/wnd_thing_hud.h"
#include "view/map/line_view.h"
#include "view/map/render_pool.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace {

constexpr int Routes = 0, Points = 1;  // pages
constexpr const char* Flag = "res/Sprs/ui/icon_flag";

// The manager may be absent, and then nothing is being picked.
bool isPicking() { return UILogicMgr::Instance && UILogicMgr::Instance->Mode == g_emUILogicMode::Command; }

}  // namespace

void Wnd_RPGPathSet::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->closeButton());
  ui.nameInput()->m_title->onFocusOut().add([this] { rename(UIInfo->nameInput()->get_text()); });
  ui.backButton()->onClick().set([this] {
    // Cleared before the tool is stopped: without a route, AddPoint() does nothing.
    curselect = nullptr;
    stopPicking();
    Uplist();
  });
  openOverMap(*this);
}

// The tool that picks cells may end after the window has closed.
void Wnd_RPGPathSet::take(int key) {
  if (auto window = shown()) window->AddPoint(key);
}

void Wnd_RPGPathSet::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  curselect = nullptr;
  Uplist();
}

void Wnd_RPGPathSet::OnHide() {
  // The marks stand on the map and not in the window, so hiding it would not remove them.
  ClearIcon();
  curselect = nullptr;
  stopPicking();
  SingletonWindowEx::OnHide();
}

// --- The routes

void Wnd_RPGPathSet::Uplist() {
  ClearIcon();
  UIInfo->m_c1->set_selectedIndex(Routes);
  auto& list = *UIInfo->paths();
  list.removeChildrenToPool();
  // Without map info the list is empty and only the plus row appears.
  auto info = RPGMapMgr::Instance->RPGInfo;
  for (auto& path : info ? info->PointPaths : List<Ref<RPG_Point_Path>>()) {
    auto row = addEditorRow(list, path->pathName, EditorRowKind::Entry);
    row->button()->onClick().set([this, name = path->pathName] { SelectPaths(name); });
    row->deleteButton()->onClick().set([this, name = path->pathName] {
      DeleRPGPointPath(name);
      Uplist();
    });
  }
  addPlusRow(list, [this] { AddPaths(); });
}

void Wnd_RPGPathSet::AddPaths() {
  // The loop counts pathnum up to a free name: if it is 0 and "newpaths 0" and "newpaths 1" are
  // taken, the route becomes "newpaths 2". The route joins the list afterwards, so it cannot find
  // itself.
  auto path = make<RPG_Point_Path>();
  while (GetRPGPointPath(path->pathName = formatText("newpaths {0}", pathnum))) ++pathnum;
  // The page of points and AddPoint() use this list without a check, so a route gets one from the
  // start.
  path->keys = List<int>::make();
  RPGMapMgr::Instance->info().PointPaths.Add(path);
  Uplist();
}

RPG_Point_Path* Wnd_RPGPathSet::GetRPGPointPath(const Str& pname) const {
  auto info = RPGMapMgr::Instance->RPGInfo;
  // A null name finds nothing, which is how an empty curselect means that no route is open.
  if (info && !pname.isNull())
    for (auto& path : info->PointPaths)
      if (path->pathName == pname) return path;
  return nullptr;
}

bool Wnd_RPGPathSet::DeleRPGPointPath(const Str& pname) {
  auto path = GetRPGPointPath(pname);
  // A route that was found proves that RPGInfo is there.
  return path && RPGMapMgr::Instance->RPGInfo->PointPaths.Remove(path);
}

void Wnd_RPGPathSet::SelectPaths(const Str& pname) {
  curselect = pname;
  UpPathsList();
}

void Wnd_RPGPathSet::rename(const Str& name) {
  auto path = GetRPGPointPath(curselect);
  if (!path || name == curselect) return;
  if (GetRPGPointPath(name)) return UIInfo->nameInput()->set_text(curselect);  // routes are told apart by their names
  // Both change together, or the next lookup by curselect would fail.
  curselect = path->pathName = name;
}

// --- The points of one

void Wnd_RPGPathSet::UpPathsList() {
  ClearIcon();
  Ref path = GetRPGPointPath(curselect);
  if (!path) return;
  UIInfo->m_c1->set_selectedIndex(Points);
  UIInfo->nameInput()->set_text(path->pathName);
  auto& list = *UIInfo->points();
  list.removeChildrenToPool();
  for (int i = 0; i < path->keys.Count(); ++i) {
    Str caption = formatText("{0}{1}", tr("路线点"), i + 1);
    auto row = addEditorRow(list, caption, EditorRowKind::Entry, true);
    // The index captured here holds until the points change, which is why DelePoint() and
    // AddPoint() rebuild the rows.
    row->deleteButton()->onClick().set([this, i] { DelePoint(i); });
    row->editButton()->onClick().set([this, i] { ModifyPoint(i); });
    markPoint(path->keys[i], caption);
  }
  // A line needs two points.
  if (path->keys.Count() > 1) {
    line_ = Engine::SceneObject::create("route")->add<LineView>();
    line_->SetLine(path->keys, 0);
    line_->SetWidth(0.15f, 0.15f, 0);
  }
  addPlusRow(list, [this] {
    // -1 makes AddPoint() append instead of replace.
    selectindex = -1;
    DoPathsPoint();
  });
}

void Wnd_RPGPathSet::markPoint(int key, const Str& caption) {
  constexpr float Size = 2.5f;
  RenderPool::AddCMDIcon(key, Flag, Size);
  // Kept in the order of the points, so ModifyPoint() can use one index for row, icon and key.
  iconkyes_.push_back(key);
  auto label = Wnd_ThingHUD::Get(nullptr, nullptr, World::Instance->Key2Position(key));
  label->UIInfo->set_text(caption);
  huds_.push_back(label);
}

void Wnd_RPGPathSet::ClearIcon() {
  for (int key : std::exchange(iconkyes_, {})) RenderPool::RemoveCMDIcon(key, Flag);
  for (auto& label : std::exchange(huds_, {})) label->Dispose();
  if (line_) line_->object()->destroy();
  selectindex = -1;
}

void Wnd_RPGPathSet::DoPathsPoint() { takeMapTool(g_emUILogicMode::Command, Flag, g_emUICommandType::AddNpcPathKey); }

void Wnd_RPGPathSet::stopPicking() {
  // Other modes of the map are left alone.
  if (isPicking()) UILogicMgr::Instance->ToDefaultMode();
}

void Wnd_RPGPathSet::ModifyPoint(int index) {
  constexpr float Faint = 0.3f;
  if (!GetRPGPointPath(curselect)) return;
  stopPicking();  // and with it what was marked before
  // Set after picking has stopped, since any rebuild puts it back to -1.
  selectindex = index;
  if (auto icon = RenderPool::GetCMDIcon(iconkyes_[index], Flag)) icon->setAlpha(Faint);
  as<EditorRow>(UIInfo->points()->getChildAt(index))->editButton()->set_selected(true);
  DoPathsPoint();
}

void Wnd_RPGPathSet::DelePoint(int index) {
  Ref path = GetRPGPointPath(curselect);
  if (!path) return;
  path->keys.RemoveAt(index);
  stopPicking();
  UpPathsList();
}

void Wnd_RPGPathSet::AddPoint(int key) {
  Ref path = GetRPGPointPath(curselect);
  if (!path) return;
  // Worked out before the rebuild clears selectindex. With selectindex 2, key 500 replaces the
  // third point; with -1 it is appended. A negative key changes no point but still redraws the
  // page.
  bool replaces = key >= 0 && selectindex >= 0;
  if (replaces)
    path->keys[selectindex] = key;
  else if (key >= 0)
    path->keys.Add(key);
  UpPathsList();
  // Replacing ends the tool; after adding it stays on for the next point.
  if (replaces) stopPicking();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rpg_path_set.inc"
