/*
 * Runs one choice at a time. Select stores the request in members, and OnShowUpdate builds the
 * entries from them. Clicks and ticks then change the list's selection, from which refresh works
 * out whether OK is available and what hint it gives. The answer leaves through accept, or through
 * OnHide when the window closes without one; both empty CallBack before calling it. Places in the
 * list and indexes among the names differ as soon as Condition leaves a name out.
 */
#include "ui/windows/pickers/wnd_select_common.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/stage/stage.h"
#include "ui/bindings/UI_Btn_Check_new.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/framework/enter_key.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

void Wnd_SelectCommon::Select(const List<Str>& names, const Action<List<int>>& cb, int mincount, int maxcount,
                              const List<int>& selected, const Fn<bool(int)>& con, const List<Str>& _tips,
                              const List<bool>& _enable, const Str& t, const Action<Entry*, int>& RenderItem,
                              bool Modal, bool showTip, bool confirm, bool showElement) {
  selectlist = names;
  CallBack = cb;
  MinCount = mincount;
  MaxCount = maxcount;
  selectd = selected;
  Condition = con;
  tips = _tips;
  enables = _enable;
  title = titleOrDefault(t);
  RenderFunc = RenderItem;
  _showTip = showTip;
  needConfirm = confirm;
  forceShowElement = showElement;
  set_modal(Modal);
  // Showing reads the members, so they are set before this.
  ShowOrUpdate();
}

void Wnd_SelectCommon::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  UIInfo->entries()->onClickItem().add([this](UI::Event* event) {
    auto entry = clickedEntry<Entry>(event);
    click(entry);
    if (!event->doubleClick) return;  // else it is a click, and one on what confirms it
    // With ticks, the second click acts as a press of the box and doesn't confirm the window.
    if (needConfirm) return UIInfo->tickBox()->click();
    if (MaxCount != 1) return;
    // In a multiple list the second click may have dropped the entry again, so it is put back. The
    // refresh must come before accept, which goes by the grey of the OK button.
    UIInfo->entries()->addSelection(UIInfo->entries()->getChildIndex(entry));
    refresh();
    accept();
  });
  enterPresses(this, UIInfo->okButton());
  UIInfo->okButton()->onClick().add(this, &Wnd_SelectCommon::accept);
  UIInfo->tickBox()->onClick().add(this, &Wnd_SelectCommon::tick);
}

void Wnd_SelectCommon::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& list = *UIInfo->entries();
  selectedBnts.clear();
  list.removeChildrenToPool();
  // With a least of 0 and a most of 1 the list is a multiple one too, so that the entry can be
  // dropped again; click then keeps it to one.
  list.set_selectionMode(MinCount == 1 && MaxCount == 1 ? UI::SelectionMode::Single : UI::SelectionMode::Multiple);
  UIInfo->m_frame->set_title(title);
  // Of three names with the second left out, the third stands at position 1 but carries index 2.
  for (int i = 0; i < selectlist.Count(); ++i)
    if (!Condition || Condition(i)) addEntry(i);
  click(nullptr);
}

// Entries come from a pool and may still show their former use, so what a RenderFunc could have
// changed is reset before it runs. The icon, element and tip are settled after it, because they
// depend on what it has set.
void Wnd_SelectCommon::addEntry(int index) {
  auto& list = *UIInfo->entries();
  auto entry = as<Entry>(list.addItemFromPool());
  Wnd_TipPopPanel::RemoveBind(entry);
  auto& face = *entry->m_icon;
  face.m_icon->useOwnColor();
  face.set_icon(RenderFunc ? "" : "res/Sprs/object/object_HULUdanyao01");
  face.set_text(selectlist[index]);
  // The list may be shorter than the names; those past its end aren't greyed.
  face.set_greyed(index < enables.Count() && !enables[index]);
  face.m_element->m_Fouls->set_selectedIndex(0);
  entry->set_data(index);
  entry->set_name(std::to_string(index));
  entry->set_greyed(false);
  entry->m_mode->set_selectedIndex(0);
  entry->m_num->set_text("");
  entry->readyMark()->set_visible(false);
  if (RenderFunc) RenderFunc(entry, index);
  face.m_icon->set_visible(!face.get_icon().empty());  // without one its room is the name's
  if (face.get_icon().sv().starts_with("icon/")) face.m_icon->set_color(Color32(63, 127, 111));  // they are white
  face.m_element->set_visible(forceShowElement || face.m_element->m_Fouls->get_selectedIndex() != 0);
  // The chosen are given as indexes, but the list wants positions: the entry just added is the
  // last child.
  if (selectd.Contains(index)) list.addSelection(list.get_childCount() - 1, true);
  // A tip from RenderFunc wins over the one in the list of tips. It moves to data5 for the panel
  // beside the list, and the tooltip is emptied so that it doesn't pop up as well.
  Str tip = entry->get_tooltip();
  entry->set_data5(tip.empty() && index < tips.Count() ? tips[index] : tip);
  entry->set_tooltip({});
}

// Null means that nothing is clicked: the mark, the tip and the check box go away. Showing and
// hiding the window both use this to start clean.
void Wnd_SelectCommon::click(Entry* entry) {
  if (lastbnt) lastbnt->m_IsSelect->set_selectedIndex(0);
  lastbnt = entry;
  UIInfo->m_ShowTips->set_selectedIndex(entry && _showTip);
  UIInfo->m_NeedConfirm->set_selectedIndex(entry && needConfirm);
  if (entry) {
    int position = UIInfo->entries()->getChildIndex(entry);
    entry->m_IsSelect->set_selectedIndex(!entry->get_greyed());
    if (MaxCount == 1) keepOnly(UIInfo->entries(), position);
    UIInfo->tickBox()->set_selected(selectedBnts.contains(position));
    showTip(entry);
  }
  refresh();
}

void Wnd_SelectCommon::showTip(Entry* entry) {
  // Tips may hold a backslash and an n as two characters, which become a real line break here.
  UIInfo->details()->set_text(replaceAll(entry->get_data5().toText().str(), "\\n", "\n"));
  Str name = entry->m_icon->get_text();
  bool withLevel = entry->m_mode->get_selectedIndex() == 1;
  UIInfo->m_tipframe->set_title(withLevel ? Str(formatText("{0} ({1})", name, entry->m_level->get_text())) : name);
}

void Wnd_SelectCommon::tick() {
  // The set holds positions, which stay valid because the list is rebuilt only on showing, where
  // the set is cleared.
  setMember(selectedBnts, UIInfo->entries()->getChildIndex(lastbnt), UIInfo->tickBox()->get_selected());
  refresh();
}

void Wnd_SelectCommon::refresh() {
  auto& list = *UIInfo->entries();
  // With ticks, a click has already changed the entry's state. The ticked places overwrite it
  // before the selection is read, so a click alone chooses nothing.
  for (int i = 0; needConfirm && i < list.get_childCount(); ++i)
    as<Entry>(list.getChildAt(i))->set_selected(selectedBnts.contains(i));
  auto selection = list.getSelection();
  bool refused = std::ranges::any_of(selection, [&](int i) { return list.getChildAt(i)->get_greyed(); });
  int count = selection.Count();
  // OK needs a clicked entry, no greyed one in the selection and a count within the limits: with 2
  // to 3 allowed, 1 and 4 are refused.
  UIInfo->okButton()->set_greyed(!lastbnt || refused || count < MinCount || count > MaxCount);
  const bool unticked = lastbnt && needConfirm && !refused && count < MinCount;
  // accept shows this tooltip as the reason when it refuses.
  UIInfo->okButton()->set_tooltip(unticked ? TFMgr::Get("还差{0}样：双击一样，或点一样再勾“选中”。", {MinCount - count})
                                  : lastbnt ? Str()
                                            : TFMgr::Get("请先点选。"));
  UIInfo->countText()->set_text(lastbnt ? countText(count, MinCount, MaxCount) : Str());
  UIInfo->m_countCaption->set_visible(bool(lastbnt));
}

void Wnd_SelectCommon::accept() {
  auto& list = *UIInfo->entries();
  if (!CallBack) return Hide();
  // A double click calls accept directly, so the grey is checked here too. A selected entry's own
  // reason replaces the general hint; among several, the last one counts.
  if (UIInfo->okButton()->get_greyed()) {
    Str refusal = UIInfo->okButton()->get_tooltip();
    for (int i : list.getSelection())
      if (Value why = list.getChildAt(i)->get_data3(); why.kind() == Kind::Text) refusal = TFMgr::Get(why.toText());
    if (!refusal.empty()) Stage::Get().ShowTip(refusal);
    return;
  }
  // Hidden first: the callback may ask for the next choice.
  auto chosen = std::exchange(CallBack, {});
  // Read before hiding, which may empty the list. With CallBack already taken out, OnHide doesn't
  // answer again with null.
  auto indexes = selectedData(&list);
  Hide();
  chosen(indexes);
}

void Wnd_SelectCommon::OnHide() {
  SingletonWindowEx::OnHide();
  click(nullptr);
  Condition = {};
  RenderFunc = {};
  for (int i = 0; i < UIInfo->entries()->get_childCount(); ++i)
    Wnd_TipPopPanel::RemoveBind(UIInfo->entries()->getChildAt(i));
  if (std::exchange(showsFiles_, false)) UIInfo->entries()->removeChildrenToPool();  // nor later
  // Comes last, since the callback may call Select again, and the clearing above would wipe the
  // new request.
  if (auto closed = std::exchange(CallBack, {})) closed({});
}

}  // namespace Tolvaran

#include "ui/windows/pickers/wnd_select_common.inc"
