/*
 * Draws a portrait, lets its pictures be dragged, turned and scaled one at a time, and saves where
 * they were put. The controls change npcRolepaintPartData, or drop it, and call ShowOrUpdate,
 * which leads to OnShowUpdate, where the portrait is drawn and its parts are listed again.
 * choosePart frees one picture for moving and marks it, and Save stores the marked ones that are
 * still listed.
 */
#include "ui/windows/making/wnd_custom_npc_relo.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/draw/pictures.h"
#include "ui/bindings/UI_CNameInput.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_citypobtn.h"
#include "ui/framework/typed_number.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/portraits/portrait_positions.h"
#include "ui/windows/prompt.h"
#include "view/enums/npc_rolepaint_part.h"

namespace Tolvaran {

using Part = NpcRolepaintPart;
using Portrait = NpcRolepaintPartData;

void Wnd_CustomNpcRelo::ShowNpc() {
  npcRolepaintPartData = nullptr;
  _race = "YGBear";
  ShowOrUpdate();
}

void Wnd_CustomNpcRelo::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  npcRolepaintUI = make<NpcRolepaintUI>(info.portrait().get());
  // Only the chosen picture may take the pointer, so all of them start untouchable and choosePart
  // frees one.
  for (int i = 0; i < info.portrait()->get_childCount(); ++i) info.portrait()->getChildAt(i)->set_touchable(false);
  set_closeButton(info.m_frame->closeButton());
  info.m_quit->onClick().add([this] { Hide(); });
  info.m_start->onClick().add([this] { UIInfo->m_show->set_selectedIndex(1); });
  info.m_save->onClick().add(this, &Wnd_CustomNpcRelo::Save);
  // This button keeps the person and draws the same data again, while m_res below drops the data
  // first, so that somebody new appears.
  info.m_resposition->onClick().add([this] { ShowOrUpdate(); });
  info.m_res->onClick().add([this] {
    npcRolepaintPartData = nullptr;
    ShowOrUpdate();
  });
  setUpChoices();
  setUpPart();
  CenterOn(Root::instance());
  set_modal(true);
}

// Offers 0 up to and including last, so 5 gives six entries. Index and value are the same number,
// which lets OnShowUpdate select scars and wounds by index.
static void offer(UI::ComboBox& box, int last) {
  auto values = List<Str>::make();
  for (int i = 0; i <= last; ++i) values.Add(std::to_string(i));
  box.set_items(values);
  box.set_values(values);
}

void Wnd_CustomNpcRelo::setUpChoices() {
  auto& info = *UIInfo;
  auto &sex = *info.sexes(), &sign = *info.signs(), &scar = *info.scars(), &wound = *info.wounds(),
       &hair = *info.hairs();
  sex.set_items({TFMgr::Get("男"), TFMgr::Get("女")});
  sex.set_values({"Male", "Female"});
  for (auto box : {&sign, &scar, &hair}) offer(*box, 5);
  offer(wound, 3);
  sign.set_enabled(false);

  auto number = [](UI::ComboBox& box) { return toValue<int>(box.get_value(), 0); };
  // 0 stands for no mark and gives an empty list; 3 gives a list that holds just 3.
  auto mark = [=](UI::ComboBox& box) { return number(box) > 0 ? List<int>{number(box)} : List<int>::make(); };
  auto on = [this](UI::ComboBox& box, std::function<void(Portrait&)> how) {
    box.onChanged().set([this, how] { change(how); });
  };
  on(sex, [&sex](Portrait& portrait) {
    portrait.sex = sex.get_selectedIndex() == 0 ? g_emNpcSex::Male : g_emNpcSex::Female;
    portrait.basicpart = nullptr;  // chosen anew for that sex
  });
  on(scar, [=, &scar](Portrait& portrait) { portrait.scarlist = mark(scar); });
  on(sign, [=, &sign](Portrait& portrait) { portrait.imprintlist = mark(sign); });
  on(wound, [=, &wound](Portrait& portrait) { portrait.facedemage = number(wound); });
  on(hair, [=, &hair](Portrait& portrait) { portrait.basicpart[Part::Hair] = number(hair); });
  info.lostLeftEye()->onChanged().set(
      [this] { takeEye(UIInfo->lostLeftEye()->get_selected(), Part::LeftEye, &Portrait::lostlefteye); });
  info.lostRightEye()->onChanged().set(
      [this] { takeEye(UIInfo->lostRightEye()->get_selected(), Part::RightEye, &Portrait::lostrighteye); });
  // Leaving the field without a change must not cost the player the portrait. Only another race
  // drops it and draws somebody new.
  info.raceInput()->m_title->onFocusOut().set([this] {
    if (UIInfo->raceInput()->get_text() == _race) return;
    _race = UIInfo->raceInput()->get_text();
    npcRolepaintPartData = nullptr;
    ShowOrUpdate();
  });
}

void Wnd_CustomNpcRelo::change(const std::function<void(Portrait&)>& how) {
  // Without a portrait there is nothing to change, and the controls are filled anew when one is
  // drawn.
  if (!npcRolepaintPartData) return;
  how(*npcRolepaintPartData);
  ShowOrUpdate();
}

// Taking an eye only sets the flag. Giving it back also removes the eye's entry from basicpart,
// because on the faces for which these boxes are enabled an entry there stands for a lost eye.
void Wnd_CustomNpcRelo::takeEye(bool lost, Part eye, int Portrait::*flag) {
  change([=](Portrait& portrait) {
    portrait.*flag = lost;
    if (!lost) portrait.basicpart.Remove(eye);
  });
}

// --- The chosen picture ---

UI::Loader* Wnd_CustomNpcRelo::picture(int index) const {
  // The index is the child's place in the portrait widget. parts, nowmove and modified_ all use
  // this numbering.
  return as<UI::Loader>(UIInfo->portrait()->getChildAt(index));
}

void Wnd_CustomNpcRelo::setUpPart() {
  // Text that can't be read as a number counts as 0. The field is written again, so it shows the
  // number that was really used.
  auto typed = [](UI::Component& input) {
    float value = parseTyped(input.get_text()).value_or(0);
    input.set_text(formatText("{0}", value));
    return value;
  };
  auto &turn = *UIInfo->rotationInput(), &size = *UIInfo->sizeInput();
  turn.m_title->onFocusOut().set([this, typed, &turn] {
    if (nowmove >= 0) picture(nowmove)->set_rotation(typed(turn));
  });
  size.m_title->onFocusOut().set([this, typed, &size] {
    if (nowmove < 0) return;
    float scale = typed(size);
    // Both axes get the same scale, so reading and saving scaleX alone is enough.
    picture(nowmove)->setScale(scale, scale);
  });
}

void Wnd_CustomNpcRelo::choosePart(int index) {
  if (index == nowmove) return;
  // The old picture is locked before the new one is freed, so no two can be dragged at once. An
  // index of -1 means none, on either side: choosePart(-1) only locks.
  for (auto [part, chosen] : {std::pair{nowmove, false}, {index, true}}) {
    if (part < 0) continue;
    picture(part)->set_touchable(chosen);
    picture(part)->set_draggable(chosen);
  }
  nowmove = index;
  if (index < 0) return;
  // Choosing is enough to mark a picture, even if it isn't moved afterwards.
  modified_.insert(index);
  UIInfo->rotationInput()->set_text(formatText("{0}", picture(index)->get_rotation()));
  UIInfo->sizeInput()->set_text(formatText("{0}", picture(index)->get_scaleX()));
}

// --- The portrait ---

void Wnd_CustomNpcRelo::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& info = *UIInfo;
  // The choice is given up before the drawing, as an index may mean another picture afterwards:
  // one more imprint moves each scar up by one.
  choosePart(-1);
  info.raceInput()->set_text(_race);
  bool isNew = !npcRolepaintPartData;
  // A new person goes in as null with isNew true; otherwise the present data goes in and is
  // replaced by what comes back.
  npcRolepaintPartData = npcRolepaintUI->RandomRolePartData(npcRolepaintPartData, 0, isNew, 0, {}, _race, 0);
  // Only somebody new fills the controls. After a change they already hold what the player chose.
  if (isNew) {
    auto& portrait = *npcRolepaintPartData;
    // The list has Male at 0 and Female at 1, so the bool serves as the index.
    info.sexes()->set_selectedIndex(portrait.get_IsFemale());
    info.scars()->set_selectedIndex(portrait.scarlist.empty() ? 0 : portrait.scarlist[0]);
    info.wounds()->set_selectedIndex(std::max(portrait.facedemage, 0));
    info.hairs()->set_value(std::to_string(portrait.basicpart.get(Part::Hair)));
    // A human face always has a picture for each eye, an animal's only for a lost one.
    for (auto [box, eye] : {std::pair{info.lostLeftEye(), Part::LeftEye}, {info.lostRightEye(), Part::RightEye}}) {
      box->set_enabled(!portrait.get_IsHumanFace());
      box->set_selected(!portrait.get_IsHumanFace() && portrait.basicpart.ContainsKey(eye));
    }
  }
  listParts();
}

void Wnd_CustomNpcRelo::listParts() {
  auto& list = *UIInfo->parts();
  list.removeChildrenToPool();
  parts.clear();
  auto add = [&](const Str& title, int index) {
    auto row = as<UI::Button>(list.addItemFromPool());
    row->set_title(title);
    // Rows come back from the pool with their old state, so the selection is cleared and the click
    // handler replaced.
    row->set_selected(false);
    row->onClick().set([this, index] { choosePart(index); });
    parts.push_back(index);
  };
  auto& portrait = *npcRolepaintPartData;
  for (auto& [part, id] : portrait.basicpart) add(enumOf<Part>()->nameOf(int(part)), int(part));
  // Basic parts use their enum value as index, and the further pictures follow from _Count on.
  // With two in otherlist, no imprint and one scar, the scar is at _Count + 2. The order of the
  // calls below must therefore be that of the portrait's children.
  int next = int(Part::_Count);
  auto addAll = [&](int count, const char* title) {
    for (int i = 0; i < count; ++i) add(TFMgr::Get(title), next++);
  };
  addAll(portrait.otherlist.Count(), "特殊");
  addAll(portrait.imprintlist.Count(), "印记");
  addAll(portrait.scarlist.Count(), "伤疤");
  // The comparison gives 0 or 1, as a wound of any degree is one picture.
  addAll(portrait.facedemage > 0, "脸部伤痕");
}

void Wnd_CustomNpcRelo::Save() {
  const PortraitFrame frame(*UIInfo->portrait());
  for (int index : parts) {
    UI::Loader* shown = picture(index);
    Str path = shown->get_data().toText();
    if (!modified_.contains(index) || path.empty()) continue;
    auto position = make<NpcRolepaintPosition>();
    // The place of the pivot is stored, not that of the corner. A picture at x 100 that is 200
    // wide, with a pivot of 0.5, gives 200, which fromWidget then converts.
    Vec2 pivot = PortraitFrame::pivotOf(*Engine::Pictures::find(path));
    Vec2 place = frame.fromWidget(
        {shown->get_x() + pivot.x * shown->get_width(), shown->get_y() + pivot.y * shown->get_height()});
    position->path = path;
    position->x = place.x;
    position->y = place.y;
    position->rotation = shown->get_rotation();
    position->scale = shown->get_scaleX();
    PortraitPositions::add(*npcRolepaintPartData, position);
  }
  // All positions are added first and written together. An empty text means that it worked.
  Str error = PortraitPositions::save();
  Prompt::tell(error.empty() ? TFMgr::Get("保存成功") : Str(formatText("Save Fail:{0}", error)));
}

}  // namespace Tolvaran

#include "ui/windows/making/wnd_custom_npc_relo.inc"
