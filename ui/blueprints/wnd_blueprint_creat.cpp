/*
 * Runs the dialog in which a blueprint is named and described. Both ways in go through `open`,
 * which shows the window and fills its fields. A new blueprint then gets copies of the things and
 * floors, the corners of the box around them and a photograph, taken by a coroutine over some
 * frames; an old one only needs its key. OK leads to `confirm`, which hands the data to
 * BlueprintMgr. `OnHide` calls the callback if `confirm` never did, and disposes of the window.
 */
#include "ui/blueprints/wnd_blueprint_creat.h"

#include "assets/tf_mgr.h"
#include "defs/thing_def.h"
#include "engine/draw/device.h"
#include "game/game_watch.h"
#include "map/grid_mgr.h"
#include "things/buildings/building_thing.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_InputContext.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/blueprints/blueprint_mgr.h"
#include "ui/windows/pickers/small_dialogs.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"

namespace Tolvaran {

namespace {

// The description that a new blueprint starts with, one line for each name. A building with both a
// roof def and roof stuff adds to two counts: two walls, one of them roofed, give 2 walls and 1
// roof. Floors are one number at the end, whatever their kinds.
Str countParts(const List<Ref<Thing>>& buildings, int floors) {
  Dict<Str, int> counts;
  for (auto& building : buildings) {
    Str name = building->def->get_ThingName();
    // A def without a display name is counted under its internal one, so that it isn't lost from
    // the text.
    ++counts[name.empty() ? building->def->Name : name];
    if (!building->RoofDef.empty() && !building->RoofStuff.empty()) ++counts[TFMgr::Get("屋顶")];
  }
  Str text = "";
  for (auto& [name, count] : counts) text += formatText("{0} x {1}\n", TFMgr::Get(name), count);
  if (floors > 0) text += formatText("{0} x {1}", TFMgr::Get("地板"), floors);
  return text;
}

// Lower left and upper right cell of the box around all of it.
std::pair<int, int> cornersOf(const List<Ref<Thing>>& buildings, const List<int>& floors) {
  auto& grid = *GridMgr::Inst;
  // The box starts inside out, so that the first cell sets all four sides. Cells (3, 7) and (5, 2)
  // give the corners (3, 2) and (5, 7), neither of which has to belong to the blueprint.
  int left = grid.Size, low = grid.Size, right = 0, high = 0;
  auto include = [&](int key) {
    int x, y;
    grid.Key2P(key, x, y);
    left = std::min(left, x), low = std::min(low, y), right = std::max(right, x), high = std::max(high, y);
  };
  for (auto& thing : buildings)
    if (auto building = as<BuildingThing>(thing)) {
      include(building->Key);
      // A building can cover more than its own cell, so its obstacle cells widen the box too.
      // Negative keys are left out.
      for (int key : building->GetObstacle())
        if (key >= 0) include(key);
    }
  for (int key : floors) include(key);
  return {grid.P2Key(left, low, true), grid.P2Key(right, high, true)};
}

// The part of the screen between two corners, as far as it is on the screen; null if nothing of it is.
Ref<Engine::Texture> cutOut(const Engine::Image& screen, Vec3 from, Vec3 to) {
  // Pixel bounds, right and high exclusive. Partly covered pixels count as covered: from.x = -4.5
  // and to.x = 200.2 on a wide screen give left 0 and right 201.
  int left = std::max(int(from.x), 0), right = std::min(int(std::ceil(to.x)), screen.width);
  int low = std::max(int(from.y), 0), high = std::min(int(std::ceil(to.y)), screen.height);
  // Has to come before the image is made, whose sides would be zero or negative otherwise.
  if (right <= left || high <= low) return nullptr;
  Engine::Image part(right - left, high - low);
  for (int y = low; y < high; ++y) std::copy_n(&screen.at(left, y), part.width, &part.at(0, y - low));
  // Makes the picture opaque, whatever alpha the captured screen had.
  for (auto& pixel : part.pixels) pixel.a = 255;
  return new Engine::Texture(std::move(part));
}

}  // namespace

Ref<Wnd_BlueprintCreat> Wnd_BlueprintCreat::open(Purpose purpose, const Str& name, const Str& des, int sort,
                                                 const Action<bool>& act) {
  auto dialog = make<Wnd_BlueprintCreat>();
  dialog->action = act;
  dialog->Show();
  auto& info = *dialog->UIInfo;
  // `purpose` serves as the index of the mode, and `confirm` reads it back from there. The order
  // of the enum therefore has to match the order in the UI: Making is 0, Changing is 1.
  info.m_mode->set_selectedIndex(purpose);
  info.m_frame->set_title(TFMgr::Get(purpose == Making ? "新建建筑蓝图" : "修改蓝图信息"));
  info.m_title->set_title(name);
  info.m_des->set_title(des);
  info.sortInput()->set_text(std::to_string(sort));
  dialog->CenterOn(Root::instance(), true);
  return dialog;
}

Wnd_BlueprintCreat* Wnd_BlueprintCreat::BlueprintCreat(const List<Ref<Thing>>& buildings, const List<int>& floorkeys,
                                                       const Action<bool>& act) {
  auto dialog = open(Making, "", countParts(buildings, floorkeys.Count()), 0, act);
  // Copies, so that the caller may change his lists while the dialog is open. The things
  // themselves are still shared.
  dialog->buildings = buildings.copy();
  dialog->floorkeys = floorkeys.copy();
  std::tie(dialog->beginkey, dialog->lastkey) = cornersOf(buildings, floorkeys);
  dialog->UIInfo->shelvesBox()->set_selected(true);
  // GameWatch runs the coroutine, not the dialog, so it goes on if the player closes the window
  // early; `photograph` has to check for that.
  GameWatch::Instance()->StartMonoCoroutine(dialog->photograph());
  return dialog;
}

Wnd_BlueprintCreat* Wnd_BlueprintCreat::BlueprintModify(const Str& oldname, const Str& olddes, int key,
                                                        const Action<bool>& act) {
  auto blueprint = BlueprintMgr::GetBlueprintData(key);
  auto dialog = open(Changing, oldname, olddes, blueprint ? blueprint->sort : 0, act);
  // Kept even if no blueprint has this key: `confirm` then finds nothing stored and lets the
  // dialog close.
  dialog->blueprintkey = key;
  if (blueprint) dialog->UIInfo->m_preview->set_url(blueprint->GetTexPath(true));
  return dialog;
}

void Wnd_BlueprintCreat::OnInit() {
  WindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->m_ok->onClick().add([this] { confirm(); });
  UIInfo->m_cancel->onClick().add([this] { Hide(); });
  UIInfo->m_des->onClick().add([this] {
    // The callback captures the field and not `this`, so it doesn't depend on this window when the
    // text arrives.
    Wnd_InputDes::DoShow(UIInfo->m_des->get_title(), [field = UIInfo->m_des](Str text) { field->set_title(text); });
  });
  UIInfo->m_title->m_title->set_promptText(TFMgr::Get("名称"));
  InputHelper::SetRandomInput(UIInfo->m_title, [] { return TFMgr::Get("我的蓝图"); });
}

Task<> Wnd_BlueprintCreat::photograph() {
  constexpr float CameraSize = 13, Margin = 2;
  constexpr int FramesToSettle = 3;  // the map shows only what is in sight
  // The player may close the dialog during the waits below; this reference keeps its members valid
  // until the end.
  Ref keep = this;
  // Without a camera or a drawing device there is no picture. This returns before OK is disabled,
  // so the blueprint can still be stored, with a null `tex`.
  if (!MapCamera::Instance || !Engine::Device::drawing()) co_return;
  Vec3 low = GridMgr::Inst->Grid2Pos(beginkey), high = GridMgr::Inst->Grid2Pos(lastkey), middle = (low + high) * 0.5f;
  // OK waits for the picture, or `confirm` could pass on a null `tex` while it is being taken.
  UIInfo->m_ok->set_enabled(false);
  UILogicMgr::Instance->HideOrShowUI(false);
  MapCamera::Instance->lockthing = nullptr;
  MapCamera::Instance->ForceSetOSize(CameraSize);
  MapCamera::Instance->LookPos(middle);
  for (int i = 0; i < FramesToSettle; ++i) co_await NextFrame();
  co_await EndOfFrame();

  if (!UILogicMgr::Instance || !MapCamera::Instance) co_return;
  // Comes before the check for a disposed dialog: if the player has closed it meanwhile, the rest
  // of the UI must still come back.
  UILogicMgr::Instance->HideOrShowUI(true);
  if (get_disposed()) co_return;
  UIInfo->m_ok->set_enabled(true);
  // Half the side of a square around the middle, so that the longer side fits with its margin.
  // Corners at (10, 10) and (16, 12) give 6 / 2 + 2 = 5, a square from (8, 6) to (18, 16).
  float reach = std::max(high.x - low.x, high.y - low.y) / 2 + Margin;
  auto onScreen = [](Vec3 place) {
    const Vec2 at = toPicture(place);
    return Engine::Camera::main()->worldToScreen({at.x, at.y, 0});
  };
  tex = cutOut(Engine::Device::capture(), onScreen(middle - Vec3(reach, reach)), onScreen(middle + Vec3(reach, reach)));
  if (tex) UIInfo->m_preview->set_texture(make<UI::Picture>(make<Engine::Sprite>(tex)));
}

// The dialog stays open if the blueprint can't be stored.
void Wnd_BlueprintCreat::confirm() {
  // The callback or `Hide` may lead to `OnHide`, which disposes of the dialog while this still
  // runs.
  Ref keep = this;
  Str name = UIInfo->m_title->get_title(), des = UIInfo->m_des->get_title();
  int sort = toValue<int>(UIInfo->sortInput()->get_text().str());
  bool changed = false, done = false;
  if (name.empty()) {
    Prompt::tell(TFMgr::Get("请输入蓝图名称"));
  } else if (UIInfo->m_mode->get_selectedIndex() == Making) {
    done = BlueprintMgr::CreatBlueprint(beginkey, lastkey, buildings, floorkeys, name, des, tex,
                                        UIInfo->shelvesBox()->get_selected(), sort);
  } else {
    BlueprintData* stored = BlueprintMgr::blueprintdatadic.get(blueprintkey);
    changed = BlueprintMgr::ModifyBlueprintInfo(blueprintkey, name, des, sort);
    // Closes as well if the blueprint is gone or isn't the player's own, since trying again
    // wouldn't help. Only a refused change to an own blueprint keeps the dialog open.
    done = changed || !stored || stored->creat != BlueprintData::Own;
  }
  // Set before the call, so that `OnHide` stays silent even if the callback itself hides the
  // dialog. A press with an empty name calls back too, with false, so the callback may hear
  // several answers.
  _doact = true;
  if (action) action(changed);
  if (done) Hide();
}

void Wnd_BlueprintCreat::OnHide() {
  WindowEx::OnHide();
  tex = nullptr;
  buildings = {};
  // Only a dialog closed before any press of OK still owes its callback an answer.
  if (!std::exchange(_doact, true) && action) action(false);
  Dispose();
}

}  // namespace Tolvaran

#include "ui/blueprints/wnd_blueprint_creat.inc"
