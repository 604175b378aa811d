/*
 * Collects the terms behind tags in other windows and explains them page by page. Save files a set
 * under a key and points each tag's click at its page; OpenEntryPanel later finds the set by that
 * key, and OpenPage moves within it. Pages count from 1 and lists from 0, so an index shifts by
 * one wherever the two meet. Scrolling the strip and turning the page drive each other, and
 * dragged_ tells which of them leads.
 */
#include "ui/windows/panels/wnd_entry_description_panel.h"

#include "ui/bindings/UI_FeatureItem.h"
#include "ui/bindings/UI_Squarebutton.h"
#include "ui/bindings/UI_TipContextScroll2.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

using UI::InGame::UI_FeatureItem;

// Terms without an element are skipped and take no page number: if the second of three has none,
// the third opens page 2. Saving under a key again replaces its earlier set, while a null list or
// an empty key changes nothing.
void Wnd_EntryDescriptionPanel::Save(const Str& key, const List<Ref<DrawEntryBtnInfo>>& drawBtns) {
  if (!drawBtns || key.empty()) return;
  auto pages = List<Ref<DrawEntryBtnInfo>>::make();
  for (auto& term : drawBtns) {
    if (!term->g) continue;
    pages.Add(new DrawEntryBtnInfo(nullptr, term->name, term->des, term->mode));  // keeps no window alive
    // The count is read after Add, so the first page is 1. A tag that is saved again gets its
    // click handler replaced, not a second one.
    term->g->onClick().set([key, page = pages.Count()] { get_Instance()->OpenEntryPanel(key, page); });
  }
  _drawBtns[key] = pages;
}

void Wnd_EntryDescriptionPanel::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  const Color paper = Color32(245, 236, 216);
  UIInfo->previousButton()->arrow()->drawPolygon({{22, 11}, {22, 25}, {11, 18}}, paper);
  UIInfo->nextButton()->arrow()->drawPolygon({{14, 11}, {25, 18}, {14, 25}}, paper);
  UIInfo->previousButton()->onClick().add([this] { OpenPage(curIndex - 1); });
  UIInfo->nextButton()->onClick().add([this] { OpenPage(curIndex + 1); });
  if (auto strip = UIInfo->traits()->get_scrollPane()) {
    strip->onScroll().add([this] { followDrag(false); });
    strip->onScrollEnd().add([this] { followDrag(true); });
  }
  UIInfo->traits()->itemRenderer = [this](int i, Element* entry) {
    auto tag = as<UI_FeatureItem>(entry);
    tag->set_title(shown_[i]->name);
    tag->m_Mode->set_selectedIndex(shown_[i]->mode);
    tag->m_Selection->set_selectedIndex(i + 1 != curIndex);
    tag->set_alpha(i + 1 == curIndex ? 1 : 0.55f);
    tag->onClick().set([this, i] { OpenPage(i + 1); });
  };
}

// While the player drags the strip, the terms are explained from the first to the last.
void Wnd_EntryDescriptionPanel::followDrag(bool ends) {
  auto& strip = *UIInfo->traits()->get_scrollPane();
  // OpenPage scrolls the strip too, and those scroll events must not choose a page. The flag
  // outlives the player's release, so the strip is followed until it comes to rest.
  dragged_ |= strip.get_dragged();
  if (!dragged_) return;
  // The scrolled share is spread over the pages: with five terms, 0.5 gives 1 + round(2.0) = page
  // 3, and 1 gives page 5.
  const int page = 1 + int(std::lround(strip.get_percX() * float(shown_.Count() - 1)));
  // Lowered before OpenPage, so that this last call also brings the chosen tag to the middle.
  if (ends) dragged_ = false;
  if (page != curIndex || ends) OpenPage(page);
}

void Wnd_EntryDescriptionPanel::OpenEntryPanel(const Str& key, int index) {
  set_modal(!Wnd_GameMain::get_HasInstance() || !Wnd_GameMain::get_Instance()->get_isShowing() ||
            TeachExMgr::Instance->get_IsLockInput());
  ShowOrUpdate();
  CenterOn(Root::instance());
  shown_ = _drawBtns.get(key);
  UIInfo->traits()->set_numItems(shown_.Count());
  UIInfo->description()->set_text("");
  OpenPage(index);
}

void Wnd_EntryDescriptionPanel::openFirst(const Str& key) {
  if (!get_Instance()->get_isShowing()) get_Instance()->OpenEntryPanel(key, 1);
}

void Wnd_EntryDescriptionPanel::OpenPage(int index) {
  // At either end the arrows still ask for the page beyond, and that request is dropped here.
  if (index < 1 || index > shown_.Count()) return;
  curIndex = index;
  // Setting the count again draws the tags anew, which moves the highlight; curIndex has to be set
  // by then.
  UIInfo->traits()->set_numItems(shown_.Count());
  if (!dragged_) {  // the chosen one between its neighbours
    auto& strip = *UIInfo->traits()->get_scrollPane();
    const float view = strip.get_viewWidth();  // settles the list first
    auto tag = UIInfo->traits()->getChildAt(index - 1);
    // The rectangle is as wide as the view and centred on the tag: a tag at 300, 100 wide, in a
    // view of 400 gives a left edge of 300 + (100 - 400) / 2 = 150.
    strip.scrollToRect({tag->get_x() + (tag->get_width() - view) / 2, 0, view, 1}, /*animated=*/true);
  }
  UIInfo->m_frame->set_title(shown_[index - 1]->name);
  UIInfo->description()->set_text(shown_[index - 1]->des);
  UIInfo->previousButton()->set_greyed(index == 1);
  UIInfo->nextButton()->set_greyed(index == shown_.Count());
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_entry_description_panel.inc"
