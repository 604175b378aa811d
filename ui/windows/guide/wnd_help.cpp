/*
 * Runs the help as a menu of topics and pages with a text to read. ToUpdateMenu starts afresh: it
 * takes over the search text, decides which topics are unfolded and picks the page to begin with.
 * UpdateMenu builds the rows from that state, and showPage fills in the text and marks the page's
 * button. The menu must be built before showPage is called, because the marking goes through the
 * buttons that exist at that moment.
 */
#include "ui/windows/guide/wnd_help.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_HelpItemBnt.h"
#include "ui/bindings/UI_HelpMenuItem.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/framework/text_search.h"
#include "ui/windows/guide/handbook_windows.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {

namespace {

// Called with {} for the topics, and with a topic's name for its pages.
List<Ref<UIHelpDef>> childrenOf(const Str& name) { return UILogicMgr::Instance->GetHelpChildren(name); }

// Searching and marking both work on this text without tags, so a match can't lie inside a tag.
Str plainTextOf(const UIHelpDef& page) { return GameUlt::RemoveHtmlAndUBBTag(page.Text, 0); }

// At each position a piece as long as the sought text is compared. A match is wrapped in red and
// skipped as a whole, otherwise one byte is copied: in "A sword", seeking "sword", two bytes are
// copied and then five are wrapped. The sought text must not be empty, since a match of length 0
// would not shorten the rest and the loop could not end.
std::string highlighted(std::string_view plain, const Str& sought) {
  std::string marked;
  size_t length = sought.sv().size();
  while (!plain.empty()) {
    // Uses mentions instead of a plain comparison, so that what is marked follows the same rule as
    // what is found.
    bool found = mentions(Str(plain.substr(0, length)), sought);
    auto piece = plain.substr(0, found ? length : 1);
    marked += found ? formatText("[color=#FF0000][b]{0}[/b][/color]", Str(piece)) : std::string(piece);
    plain.remove_prefix(piece.size());
  }
  return marked;
}

}  // namespace

void Wnd_Help::ShowHelp(const Str& name) {
  Wnd_Help* window = get_Instance();
  // The window is opened before the page is looked up, because outside a game OnShowUpdate is what
  // reads the definitions. If the name is unknown, the window stays at the page it began with.
  window->ShowOrUpdate({true});
  if (UIHelpDef* page = UILogicMgr::Instance->GetHelpDef(name)) window->showPage(page);
}

void Wnd_Help::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(!GameWatch::get_InGame());
  clickback = true;  // the game goes on
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->m_menu->set_scrollItemToViewOnClick(false);  // an entry is a whole topic
  UIInfo->m_boss->onClick().add([] { showWindow<Wnd_IllustratedHandbookWindow>(); });
  UIInfo->m_search->onClick().add([this] { ToUpdateMenu(false); });
  UIInfo->m_F->m_title->on(UI::EventType::Submit).add([this] { ToUpdateMenu(false); });
}

void Wnd_Help::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  SetFull();
  // Switched off again in OnHide, so the two calls must stay paired.
  UILogicMgr::SetTopGraph(true);
  if (!GameWatch::get_InGame()) UILogicMgr::Instance->InitConfig();  // the menu reads no definitions by itself
  // Emptied before ToUpdateMenu reads the field, otherwise the last search would be repeated at
  // the next opening.
  UIInfo->m_F->set_text("");
  ToUpdateMenu(openedWith<Wnd_Help>(objs));
}

void Wnd_Help::OnHide() {
  UILogicMgr::SetTopGraph(false);
  SingletonWindowEx::OnHide();
}

List<Ref<UIHelpDef>> Wnd_Help::pagesOf(UIHelpDef* topic) const {
  auto pages = childrenOf(topic->Name);
  // Tests the pages' texts, not their titles, and leaves the rest in their order. The topic's own
  // text is not searched.
  pages.RemoveAll([&](auto& page) { return !mentions(plainTextOf(*page), sought_); });
  return pages;
}

// Begins with the first page that mentions what is sought, or without a search with a click on the first topic.
void Wnd_Help::ToUpdateMenu(bool showchild) {
  // A note from the last search that is still on screen would contradict the new result, so it is
  // taken out of the member and hidden first.
  if (auto last = std::exchange(notFound_, nullptr); last && last->get_isShowing()) last->Hide();
  sought_ = UIInfo->m_F->get_text();
  unfolded_.Clear();
  Ref<UIHelpDef> first;
  for (auto& topic : childrenOf({})) {
    // A search unfolds all the topics. Without one, this gives the state after a click on the
    // first topic: first is null there and set for the later ones, so with showchild false just
    // the first topic is unfolded, and with true all but the first.
    if (!sought_.empty() || showchild == bool(first)) unfolded_.Add(topic->Name);
    if (sought_.empty()) {
      if (!first) first = topic;
      continue;
    }
    auto pages = pagesOf(topic);
    // Keeps the first match and goes on, since the later topics still have to be unfolded.
    if (!first && !pages.empty()) first = pages[0];
  }
  UpdateMenu();
  if (first) return showPage(first);
  // Where the pages would stand, and long enough to be read
  notFound_ = Wnd_PublicTips::Popup(UIInfo->m_menu, {0, -160}, TFMgr::Get("没有哪一页提到“{0}”。", {sought_}), 18,
                                    /*tweenDuration=*/0, /*duration=*/5, /*fadeOutDuration=*/0.5f, /*height=*/0);
}

void Wnd_Help::UpdateMenu() {
  auto& menu = *UIInfo->m_menu;
  // Removing the rows loses the position, so it is read here and put back at the end. Folding a
  // topic then doesn't make the menu jump.
  float scrolled = menu.get_scrollPane()->get_posY();
  menu.removeChildrenToPool();
  for (auto& topic : childrenOf({})) {
    auto pages = pagesOf(topic);
    // A search hides topics without a match; otherwise a topic without pages stays, since it has a
    // text of its own.
    if (pages.empty() && !sought_.empty()) continue;
    auto& item = *as<UI::InGame::UI_HelpMenuItem>(menu.addItemFromPool());
    item.head()->set_text(topic->Title);
    item.head()->onClick().set([this, topic] { OnClickItem(topic); });
    // Has to happen before the check for folded topics, or a reused row would show another topic's
    // pages.
    item.m_childitem->removeChildrenToPool();
    if (!unfolded_.Contains(topic->Name)) continue;
    for (auto& page : pages) {
      auto button = as<UI::Button>(item.m_childitem->addItemFromPool());
      button->set_text(page->Title);
      // showPage recognises the button by this name.
      button->set_name(page->Name);
      button->onClick().set([this, page] { showPage(page); });
    }
  }
  menu.get_scrollPane()->set_posY(scrolled);
}

void Wnd_Help::OnClickItem(UIHelpDef* topic) {
  // Remove tells whether the topic was unfolded; if it wasn't, it is unfolded now. The menu is
  // rebuilt before showPage, so that the marks land on the new buttons.
  if (!unfolded_.Remove(topic->Name)) unfolded_.Add(topic->Name);
  UpdateMenu();
  showPage(topic);
}

void Wnd_Help::showPage(UIHelpDef* page) {
  lastclick = page->Name;
  Str plain = plainTextOf(*page);
  // Topics have no Root and are shown without marks, and so is a page that doesn't contain the
  // sought text.
  bool marks = !sought_.empty() && !page->Root.empty() && mentions(plain, sought_);
  // A marked page is built from its plain text and so loses its own formatting; without marks the
  // original text is shown.
  UIInfo->m_Text->set_text(marks ? Str(highlighted(plain.sv(), sought_)) : page->Text);
  UIInfo->m_Text->get_scrollPane()->scrollTop();
  // The menu stays as it is: the next page to click mustn't move away from under the mouse.
  for (int i = 0; i < UIInfo->m_menu->get_childCount(); ++i) {
    auto& pages = *as<UI::InGame::UI_HelpMenuItem>(UIInfo->m_menu->getChildAt(i))->m_childitem;
    for (int j = 0; j < pages.get_childCount(); ++j) {
      auto button = as<UI::Button>(pages.getChildAt(j));
      button->set_selected(button->get_name() == lastclick);
    }
  }
}

}  // namespace Tolvaran

#include "ui/windows/guide/wnd_help.inc"
