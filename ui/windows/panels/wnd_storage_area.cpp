/*
 * Edits what a storage area accepts. Showing the window copies the area's settings into the
 * controls; elements, the special filters, sale and urgency go out as replay commands at once,
 * while grades, qualities and labels stay in the controls until takeChoices compares them with the
 * area. OnShowUpdate and OnHide therefore call takeChoices before they change `area`, because
 * until then the controls still describe the previous one.
 */
#include "ui/windows/panels/wnd_storage_area.h"

#include "defs/enums/item_kind.h"
#include "game/define/game_define.h"
#include "game/replay/replay_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/enums/item_lable.h"
#include "ui/bindings/UI_Button_Priority.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_Item_Storage.h"
#include "ui/bindings/UI_SliderH.h"
#include "ui/bindings/UI_SliderHRange.h"
#include "ui/bindings/UI_checkbutton_A.h"
#include "ui/bindings/UI_checkbutton_B.h"
#include "ui/bindings/UI_checkbutton_C.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using namespace UI::InGame;
using Choice = ReplayCommandStorageChoice;

// The position is the numeric value of g_emItemKind, as showGroup casts its index to that enum, so
// the order here must follow it.
static constexpr const char* Groups[] = {"杂项", "材料", "装备", "消耗", "修炼"};  // by kind of item
static constexpr int Grades = 12;

// Adds to a copy, so the shared table stays as it is, and adds a label only if it is missing.
// Horse is settled before Cape, so there is an entry ahead of index 1 when Cape is inserted there.
static List<g_emItemLable> labelsOf(g_emItemKind kind) {
  using Label = g_emItemLable;
  auto labels = GameDefine::ItemKindLinkLables.get(kind).copy();
  if (kind == g_emItemKind::Material && !labels.Contains(Label::BambooBlock)) labels.Add(Label::BambooBlock);
  if (kind == g_emItemKind::Equipment && !labels.Contains(Label::Horse)) labels.Add(Label::Horse);
  if (kind == g_emItemKind::Equipment && !labels.Contains(Label::Cape)) labels.Insert(1, Label::Cape);
  return labels;
}

// Position i serves both as the index into IncludeElement and as the offset from Choice::Element,
// so the order may not change on its own: 0 is no element, 3 is water.
std::array<UI::Button*, 6> Wnd_StorageArea::elementButtons() const {
  return {UIInfo->noElementButton(), UIInfo->metalButton(), UIInfo->woodButton(),
          UIInfo->waterButton(),     UIInfo->fireButton(),  UIInfo->earthButton()};
}

// Position i is likewise the index into IncludeItemQ and the offset from Choice::Quality.
std::array<UI::Button*, 5> Wnd_StorageArea::qualityButtons() const {
  return {UIInfo->m_nq0, UIInfo->m_nq1, UIInfo->m_nq2, UIInfo->m_nq3, UIInfo->m_nq4};
}

void Wnd_StorageArea::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  auto& info = *UIInfo;
  useFrame(this, info.m_frame);
  for (UI::Slider* slider : {info.m_rate->m_left.get(), info.m_rate->m_right.get()}) {
    slider->set_wholeNumbers(true);
    slider->set_max(Grades - 1);
    slider->onChanged().add(this, &Wnd_StorageArea::OnRangeChanged);
  }
  auto chooses = [this](UI::Button* button, int choice) {
    // `area` is read through the window when the button changes, not when the handler is made, so
    // one handler serves whichever area is shown at the time.
    button->onChanged().add([=, this] { ReplayMgr::perform<Choice>(area.get(), choice, button->get_selected()); });
  };
  for (int i = 0; auto button : elementButtons()) chooses(button, Choice::Element + i++);
  chooses(info.m_zw0, Choice::Fengshui);
  chooses(info.m_dy, Choice::BigFish);
  chooses(info.m_cansale, Choice::Sale);
  info.m_Level->onClick().add([this] {
    // Urgency steps through 0, 1, 2 and back, since (2 + 1) % 3 = 0. showPriority reads it from
    // the area, so it has to follow the command.
    ReplayMgr::perform<Choice>(area.get(), Choice::Urgency, (area->Priority + 1) % 3);
    showPriority();
  });
}

void Wnd_StorageArea::OnShowUpdate(const Objects& objs) {
  auto& info = *UIInfo;
  takeChoices();  // for the area shown so far
  area = as<AreaStorage>(objs.empty() ? UILogicMgr::Instance->GetViewAndTestMode()->CurSelectArea.get()
                                      : objs[0].counted());
  if (!area) return Hide();
  for (int i = 0; i < int(std::size(Groups)); ++i) showGroup(i);
  for (int i = 0; auto button : elementButtons()) button->set_selected(area->IncludeElement[i++]);
  for (int i = 0; auto button : qualityButtons()) button->set_selected(area->IncludeItemQ[i++]);
  info.m_zw0->set_selected(area->onlyFSItem);
  info.m_dy->set_selected(area->onlyBigFish);
  info.m_cansale->set_selected(area->CanSale);
  showPriority();
  // The area keeps its grades from 0 with an open upper end, while the sliders include both ends:
  // x = 2 and y = 5 mean slider values 2 and 4, read as grades 3 to 5.
  info.m_rate->m_left->set_value(area->IncludeItemRate.x);
  info.m_rate->m_right->set_value(area->IncludeItemRate.y - 1);
  OnRangeChanged();
  if (auto book = TreasureBookMgr::Instance) book->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {"StorageArea"});
}

void Wnd_StorageArea::showPriority() {
  UIInfo->m_Level->m_Level->set_selectedIndex(area->Priority);
  UIInfo->priorityText()->set_text(priorityText(area->Priority));
}

void Wnd_StorageArea::showGroup(int index) {
  auto group = as<UI_Item_Storage>(UIInfo->kinds()->getChildAt(index));
  auto rows = group->labels().get();
  group->set_name(formatText("{0}", g_emItemKind(index)));
  group->m_title->set_title(TFMgr::Instance->SentenceFirstCapitalize(tr(Groups[index])));
  // Handlers are set, not added, because this runs at each showing and they would otherwise pile
  // up on the same group.
  group->m_title->onClick().set([=] { group->m_title->get_selected() ? rows->selectAll() : rows->clearSelection(); });
  // Unticking a single row unticks the heading, so that a ticked heading does not claim a full
  // group.
  rows->onClickItem().set([group](UI::Event* event) {
    if (!as<UI::Button>(event->data.toObject())->get_selected()) group->m_title->set_selected(false);
  });
  rows->removeChildrenToPool();
  for (auto label : labelsOf(g_emItemKind(index))) {
    auto row = as<UI::Button>(rows->addItemFromPool());
    row->set_title(GameDefine::GetItemLalbeName(label));
    row->set_name(formatText("{0}", label));
    row->set_data(label);
    // The area stores what it refuses and a row shows what it takes, so the tick is the opposite
    // of the entry.
    row->set_selected(!area->ExcludeItemLable.Contains(int(label)));
  }
  // A group without rows counts as fully ticked, as 0 equals 0.
  group->m_title->set_selected(rows->getSelection().Count() == rows->get_childCount());
}

// Neither end of the range passes the other.
void Wnd_StorageArea::OnRangeChanged() {
  auto &left = *UIInfo->m_rate->m_left, &right = *UIInfo->m_rate->m_right;
  // Each slider's value becomes the other's limit: with the left at 2 and the right at 6, the
  // right may move from 2 to 11 and the left from 0 to 6.
  right.setLimits(left.get_value(), Grades - 1);
  left.setLimits(0, right.get_value());
  UIInfo->lowestText()->set_text(tr("[{0:N0}阶", left.get_value() + 1));
  UIInfo->highestText()->set_text(tr("{0:N0}阶]", right.get_value() + 1));
}

// The window follows the selection from one storage area to the next.
void Wnd_StorageArea::OnUpdate() {
  auto selected = UILogicMgr::Instance->GetViewAndTestMode()->CurSelectArea;
  if (selected == area) return;
  // Another area with the same def reopens the window, which takes the choices for the old one on
  // the way. Any other selection, or none, closes it.
  selected&& area && selected->def == area->def ? ShowOrUpdate({selected}) : Hide();
}

void Wnd_StorageArea::OnHide() {
  takeChoices();
  area = nullptr;
}

void Wnd_StorageArea::takeChoices() {
  // Holds the area for the whole run, so that all commands go to the same one. An area without
  // grids gets no commands.
  Ref edited = area;
  if (!edited || edited->m_lisGrids.Count() == 0) return;
  auto choose = [&](int choice, int now, int wanted) {
    // A value that is unchanged sends nothing, so only real edits of grades and qualities become
    // choice commands.
    if (now != wanted) ReplayMgr::perform<Choice>(edited.get(), choice, wanted);
  };
  choose(Choice::LowestGrade, int(edited->IncludeItemRate.x), int(UIInfo->m_rate->m_left->get_value()));
  // Turns the slider's inclusive end back into the area's open one: 4 becomes 5.
  choose(Choice::HighestGrade, int(edited->IncludeItemRate.y), int(UIInfo->m_rate->m_right->get_value()) + 1);
  for (int i = 0; auto button : qualityButtons()) {
    choose(Choice::Quality + i, edited->IncludeItemQ[i], button->get_selected());
    ++i;
  }
  List<g_emItemLable> refused;
  // Starting from what is refused already keeps labels that no row shows. Each row then takes its
  // label out and puts it back only if unticked, so going through the rows does not list a refused
  // label twice.
  for (int label : edited->ExcludeItemLable) refused.Add(g_emItemLable(label));
  for (int g = 0; g < UIInfo->kinds()->get_childCount(); ++g) {
    auto& rows = *as<UI_Item_Storage>(UIInfo->kinds()->getChildAt(g))->labels();
    for (int i = 0; i < rows.get_childCount(); ++i) {
      auto label = g_emItemLable(int(rows.getChildAt(i)->get_data()));
      refused.Remove(label);
      if (!as<UI::Button>(rows.getChildAt(i))->get_selected()) refused.Add(label);
    }
  }
  // Sent even if no label changed, and last, so that the new grades and qualities are already in
  // force when the contents are sorted out.
  ReplayMgr::perform<ReplayCommandStorageArea>(edited.get(), refused);  // carries away what no longer fits
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_storage_area.inc"
