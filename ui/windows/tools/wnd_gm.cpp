/*
 * Shows a tree of entries as tabs and a list, searches its leaves, and turns the window's choices
 * into the parameters of one magic that paints the map. ShowGM stores the tree in the window,
 * OnShowUpdate makes a tab of each root, and DoSearch fills the list. A press runs through
 * __clickMainBnt, which sets up the choices first, then runs the node's action, then opens its
 * children. The brush's definition is shared state: BuildPlantCommand writes the names and the
 * kind, fillBrush everything that stands in the window, and both must be done before the painting
 * mode starts.
 */
#include "ui/windows/tools/wnd_gm.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "defs/thing_def.h"
#include "game/enums/ui_logic_mode.h"
#include "game/g_env.h"
#include "npc/enums/npc_sex.h"
#include "practice/practice_mgr.h"
#include "things/item_defs.h"
#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_CInputTextField.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_SliderH.h"
#include "ui/bindings/UI_WindRButton.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/text_search.h"
#include "ui/logic/ui_logic_mode_magic_command.h"
#include "ui/windows/tools/hard_core.h"
#include "uikit/root.h"

namespace Tolvaran {

using UI::InGame::UI_ComboBox;

namespace {

// The definition is looked up by this name at each use, and its parameters are overwritten in
// place; the painting mode is given the same name.
constexpr const char* Brush = "Other_BuildMine";

struct Choice {
  int value;
  const char* caption;
};

// Values and captions are parallel lists, so a choice has the same position in both. The last
// argument is such a position and not a value: 3 picks the rectangle among the brush shapes.
void offer(UI_ComboBox& box, std::initializer_list<Choice> choices, int selected) {
  auto values = List<Str>::make(), captions = List<Str>::make();
  for (auto& choice : choices) {
    values.Add(formatText("{0}", choice.value));
    captions.Add(TFMgr::Get(choice.caption));
  }
  box.set_items(captions);
  box.set_values(values);
  box.set_selectedIndex(selected);
}

// Goes down to the leaves. A node with a child list is never found itself, even if its name fits,
// and a leaf without a name is found by any search.
void find(const Wnd_GM::Entries& among, const Str& text, Wnd_GM::Entries& found) {
  for (auto& node : among) {
    if (node->Childs)
      find(node->Childs, text, found);
    else if (node->name.empty() || mentions(node->name, text))
      found.Add(node);
  }
}

}  // namespace

// --- Setting up and showing

void Wnd_GM::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  auto& info = *UIInfo;
  set_closeButton(info.m_frame->closeButton());
  set_dragArea(info.m_frame->m_dragArea);
  info.tabs()->set_opaque(true);
  info.entries()->setVirtual();
  info.entries()->itemRenderer = [this](int index, Element* entry) { render(index, entry); };
  // Tabs and entries both carry their node as data, set in OnShowUpdate and in render, so one
  // handler serves both lists.
  for (auto& list : {info.tabs(), info.entries()})
    list->onClickItem().add([this](UI::Event* event) {
      __clickMainBnt(as<GM_MenuData>(as<Element>(event->data.toObject())->get_data().toObject()));
    });
  info.searchInput()->onChanged().add(this, &Wnd_GM::DoSearch);
  initChoices();
  constexpr float HintReaches = 28;  // what to do on the map stands over the middle
  CenterOn(Root::instance());
  constexpr float ConfirmingReaches = 340;  // from the right: the buttons for what is placed on the map
  // Moves the centred window left until 340 is free beside it, but not past the left edge. With a
  // root 1280 wide and a window of 800, the centred x of 240 becomes 140; in a root of 1000 it
  // becomes 0.
  setPosition(std::max(0.f, std::min(get_x(), Root::instance()->get_width() - get_width() - ConfirmingReaches)),
              get_y() + HintReaches);
}

// The starting values are set before the handlers are attached, and the one UpdateBuildMapData at
// the end brings labels, brush and shape in line with them.
void Wnd_GM::initChoices() {
  auto& info = *UIInfo;
  using Shape = g_emSelectMode;
  offer(*info.brushShapes(),
        {{int(Shape::Single), "单格"},
         {int(Shape::Line), "直线"},
         {int(Shape::Straight), "横竖线"},
         {int(Shape::Rect), "矩形"},
         {int(Shape::Ellipse), "椭圆"},
         {int(Shape::Path), "随笔"}},
        3);
  offer(*info.sexes(),
        {{int(g_emNpcSex::None), "随机"}, {int(g_emNpcSex::Male), "男"}, {int(g_emNpcSex::Female), "女"}}, 0);
  offer(*info.methods(),
        {{int(g_emGongKind::Dao), "修仙"}, {int(g_emGongKind::God), "修神"}, {int(g_emGongKind::Body), "炼体"}}, 0);
  offerLevels(2);
  info.density()->set_value(100);
  info.leastGrowth()->set_value(100);
  info.mostGrowth()->set_value(100);
  info.countInput()->set_text("1");
  info.density()->onChanged().add(this, &Wnd_GM::UpdateBuildMapData);
  info.leastGrowth()->onChanged().add(this, &Wnd_GM::Updatemin);
  info.mostGrowth()->onChanged().add(this, &Wnd_GM::Updatemax);
  info.brushShapes()->onChanged().add(this, &Wnd_GM::UpdateBuildMapData);
  for (auto& box : {info.sexes(), info.levels(), info.methods()}) box->onChanged().add(this, &Wnd_GM::fillBrush);
  // The count is checked when the field is left, not at each key, so a number can be typed in
  // peace before it is limited.
  info.countInput()->m_title->onFocusOut().add(this, &Wnd_GM::UpdateItemCount);
  info.anyNumberBox()->onChanged().add([this] {
    UIInfo->countInput()->set_enabled(!UIInfo->anyNumberBox()->get_selected());
    fillBrush();
  });
  UpdateBuildMapData();
}

// The title changes only together with the tree, and the search is emptied only when the tree
// differs, so opening the same one again keeps what was typed. Before the first showing there is
// no search field to empty.
void Wnd_GM::ShowGM(const Entries& data, const Str& title) {
  auto window = get_Instance();
  if (!window) return;
  if (data) {
    if (window->UIInfo && data != window->Roots) window->UIInfo->searchInput()->set_text("");
    window->Roots = data;
    window->title_ = title;
  }
  if (window->Roots) window->ShowOrUpdate();
}

void Wnd_GM::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!GEnv::get_EnableTest()) leaveHardCore();
  auto& info = *UIInfo;
  info.m_frame->set_text(title_.empty() ? TFMgr::Get("工具") : title_);
  info.m_state->set_selectedIndex(Buildings);
  showChoices(false, Buildings);
  // A button from the pool may still carry the text and node of an earlier tree, so both are set
  // for each root.
  info.tabs()->removeChildrenToPool();
  for (auto& root : Roots) {
    auto button = info.tabs()->addItemFromPool();
    button->set_text(root->name);
    button->set_data(root);
  }
  // The search text may have outlived the last closing, so the list is filled through the search
  // and not straight from the roots.
  DoSearch();
}

// --- The list

void Wnd_GM::ShowList(const Entries& data) {
  datas = data.copy();
  shownAs_.clear();
  // Counted before the rows are drawn, because render looks up here whether a name needs its
  // parent beside it. Two entries X under A and B are shown as "X (A)" and "X (B)".
  for (auto& node : datas) ++shownAs_[node->name];
  if (!UIInfo) return;  // never shown yet
  UIInfo->entries()->set_numItems(0);
  UIInfo->entries()->set_numItems(datas.Count());
  UIInfo->entries()->clearSelection();
}

// Sets each property whichever way the node is, since a cell may have shown another node before. A
// node with neither an action nor a child list is listed but can't be pressed.
void Wnd_GM::render(int index, Element* entry) {
  auto& node = *datas[index];
  auto& button = *as<UI::InGame::UI_WindRButton>(entry);
  const bool hasNamesake = shownAs_[node.name] > 1 && node.parent;  // a crop is called like what it bears
  button.set_title(hasNamesake ? formatText("{0} ({1})", node.name, node.parent->name) : node.name);
  button.set_enabled(node.Action_ || node.Childs);
  button.set_tooltip(node.desc);
  button.set_data(&node);
  button.m_icon->set_visible(node.texture || !node.icon.empty());
  // A texture wins over an icon's url, which is emptied first so that the two don't compete.
  button.m_icon->set_url(node.texture ? Str() : node.icon);
  if (node.texture) button.m_icon->set_texture(node.texture);
  button.m_icon->set_color(node.iconcolor.value_or(Color{1, 1, 1, 1}));
}

// Searches from the roots and not from the page that is open, so typing leaves that page. If
// nothing fits, a single entry says so in place of an empty list.
void Wnd_GM::DoSearch() {
  if (!UIInfo) return;
  auto found = Entries::make();
  find(Roots, UIInfo->searchInput()->get_text(), found);
  if (found.empty()) found.Add(new GM_MenuData(TFMgr::Get("没有找到"), {}));
  ShowList(found);
}

void Wnd_GM::goBackTo(const Entries& data) { UIInfo->searchInput()->get_text().empty() ? ShowList(data) : DoSearch(); }

// The choices are prepared before the action runs, because an action may start painting at once
// and then reads them through fillBrush.
void Wnd_GM::__clickMainBnt(GM_MenuData* clicked) {
  if (!clicked) return;
  // Held here because the action may replace the lists that own the node, and its children are
  // still read afterwards.
  Ref<GM_MenuData> node = clicked;
  auto& info = *UIInfo;
  showChoices(node->BuildMap, node->type);
  // The field carries the item's name, from which UpdateItemCount finds the largest stack. For
  // other pages it is emptied, so no limit of an earlier item lingers.
  info.countInput()->set_data(node->type == Items ? node->param : Value());
  if (node->type == Items) UpdateItemCount();
  if (node->type == People) offerLevels(node->npctype);
  takeShape(node->selectMode);
  if (node->Action_) node->Action_(node);
  if (node->Childs.Count() == 0) return;
  info.searchInput()->set_text("");  // the page shows everything
  ShowList(node->Childs);
}

// --- The choices

void Wnd_GM::showChoices(bool painting, int page) {
  auto& info = *UIInfo;
  info.m_state->set_selectedIndex(page);
  info.brushRow()->set_visible(painting);
  // While painting, the sheet shows on each page but Buildings; otherwise only People and Items
  // have it. Ground thus shows it with the brush and hides it without.
  info.brushSheet()->set_visible(painting ? page != Buildings : page == People || page == Items);
}

// Kind 0 has no levels: both boxes are disabled and keep their contents. The others get 0 to 20,
// and kind 1 one more at position 21, whose value is 22.
void Wnd_GM::offerLevels(int npctype) {
  auto& levels = *UIInfo->levels();
  for (auto& box : {UIInfo->levels(), UIInfo->methods()}) box->set_enabled(npctype != 0);
  if (npctype == 0) return;
  constexpr int Highest = 20, Ancient = 22;
  auto values = List<Str>::make();
  for (int level = 0; level <= Highest; ++level) values.Add(formatText("{0}", level));
  auto captions = values.copy();
  if (npctype == 1) {
    values.Add(formatText("{0}", Ancient));
    captions.Add(TFMgr::Get("古修"));
  }
  // Keeps the selected position across a change of kind. If position 21 was selected and the new
  // list ends at 20, it falls back to 20; with nothing selected it becomes 0.
  int index = std::clamp(levels.get_selectedIndex(), 0, values.Count() - 1);
  levels.set_items(captions);
  levels.set_values(values);
  levels.set_selectedIndex(index);
}

// Limits the count to 1 up to the item's MaxStack, which must be at least 1 for the clamp: with a
// stack of 50, 80 becomes 50 and 0 becomes 1. Without a known item the text stays as typed.
void Wnd_GM::UpdateItemCount() {
  auto& input = *UIInfo->countInput();
  Str item = input.get_data().toText();
  ThingDef* def = item.empty() ? nullptr : itemDefOrNull(item);
  if (def) input.set_text(formatText("{0}", std::clamp(toValue<int>(input.get_text()), 1, def->MaxStack)));
  fillBrush();
}

// The slider that was moved wins and pushes the other along: if the least goes to 70 while the
// most is 50, the most becomes 70.
void Wnd_GM::Updatemin() {
  UIInfo->mostGrowth()->set_value(std::max(UIInfo->leastGrowth()->get_value(), UIInfo->mostGrowth()->get_value()));
  UpdateBuildMapData();
}

// The other way round: if the most goes to 30 while the least is 70, the least becomes 30.
void Wnd_GM::Updatemax() {
  UIInfo->leastGrowth()->set_value(std::min(UIInfo->leastGrowth()->get_value(), UIInfo->mostGrowth()->get_value()));
  UpdateBuildMapData();
}

void Wnd_GM::UpdateBuildMapData() {
  auto& info = *UIInfo;
  auto percent = [](UI::TextField& label, const UI::Slider& slider) {
    label.set_text(formatText("{0}%", int(slider.get_value())));
  };
  percent(*info.densityText(), *info.density());
  percent(*info.leastText(), *info.leastGrowth());
  percent(*info.mostText(), *info.mostGrowth());
  fillBrush();
  // Goes back to the shape chosen in the window, so a shape that a pressed node brought along
  // lasts only until one of these choices is changed.
  takeShape(g_emSelectMode::None);
}

// The shape in which the brush paints. None: the one that is chosen in the window.
void Wnd_GM::takeShape(g_emSelectMode shape) {
  auto brush = PracticeMgr::Instance->GetMagicDef(Brush);
  Str chosen = UIInfo->brushShapes()->get_value();
  // With nothing chosen in the box either, the brush keeps the shape it has.
  if (!brush || (shape == g_emSelectMode::None && chosen.empty())) return;
  brush->SelectMode = shape == g_emSelectMode::None ? g_emSelectMode(toValue<int>(chosen)) : shape;
  // The definition alone serves the next painting; one that is already going on must be told as
  // well.
  if (auto painting = as<UILogicMode_MagicCommand>(UILogicMgr::Instance->GetCurMode()))
    painting->ChangeSelectMode(brush->SelectMode);
}

// --- The brush is a magic: what it paints, and how, stands in its parameters.

void Wnd_GM::fillBrush() {
  auto def = PracticeMgr::Instance->GetMagicDef(Brush);
  if (!def || !UIInfo) return;  // before the first showing, it paints as its definition says
  auto& brush = *def;
  auto& info = *UIInfo;
  // The density becomes a share, 100 giving 1, while both growths are passed on in percent as they
  // are.
  brush.Param1 = info.density()->get_value() / 100;
  brush.Param2 = info.leastGrowth()->get_value();
  brush.Param3 = info.mostGrowth()->get_value();
  // -1 stands for any number; what is in the disabled field is then ignored.
  brush.Param4 = info.anyNumberBox()->get_selected() ? -1 : toValue<int>(info.countInput()->get_text());
  brush.sParam2 = info.sexes()->get_value();
  brush.sParam4 = info.levels()->get_value();
  brush.sParam5 = info.methods()->get_value();
}

// All parameters must be in the definition before the mode changes. Those not given here come from
// the window's present choices.
void Wnd_GM::BuildPlantCommand(const Str& names, const Str& kind) {
  auto brush = PracticeMgr::Instance->GetMagicDef(Brush);
  if (!brush) return;
  brush->sParam1 = names;
  brush->sParam3 = kind;
  get_Instance()->fillBrush();
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::MagicCommand, nullptr, false, {Brush, nullptr, false});
}

void Wnd_GM::OnTerrainClick(GM_MenuData* node) { BuildPlantCommand(node->param.toText(), "terrain"); }
void Wnd_GM::OnMineClick(GM_MenuData* node) { BuildPlantCommand(node->param.toText(), "plant"); }

// Buildings don't use the brush: the build mode gets the node's param directly, and the choices
// play no part.
void Wnd_GM::OnBuildClick(GM_MenuData* node) {
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Build, nullptr, false, {node->param, nullptr});
}

}  // namespace Tolvaran

#include "ui/windows/tools/wnd_gm.inc"
