/*
 * Lists secrets and world events under two tabs and fires the one that is pressed. A change of tab
 * or search goes through showTab, which empties the entries, lets the tab's fill method hand its
 * definitions to add, and draws the list anew. Rows are matched to entries_ by index alone, so the
 * two must change together.
 */
#include "ui/windows/tools/wnd_gm2.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "ui/bindings/UI_WindRButton.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/text_search.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tools/wnd_gm.h"
#include "uikit/root.h"

namespace Tolvaran {

void Wnd_GM2::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  auto& info = *UIInfo;
  set_closeButton(info.m_frame->closeButton());
  set_dragArea(info.m_frame->m_dragArea);
  info.m_frame->set_text(TFMgr::Get("工具"));
  // The layout is shared with Wnd_GM, so one of its pages is picked and the choices for the brush
  // are hidden.
  info.m_state->set_selectedIndex(Wnd_GM::Buildings);
  for (Element* choices : {static_cast<Element*>(info.brushRow()), static_cast<Element*>(info.brushSheet())})
    choices->set_visible(false);
  for (auto name : {"秘闻", "事件"}) info.tabs()->addItemFromPool()->set_text(TFMgr::Get(name));
  info.tabs()->onClickItem().add([this] { showTab(UIInfo->tabs()->get_selectedIndex()); });
  info.entries()->setVirtual();
  info.entries()->itemRenderer = [this](int index, Element* entry) {
    auto& button = *as<UI::InGame::UI_WindRButton>(entry);
    button.set_title(entries_[index].name);
    button.set_tooltip(entries_[index].desc);
    button.m_icon->set_visible(false);
  };
  info.entries()->onClickItem().add([this](UI::Event* event) {
    auto& list = *UIInfo->entries();
    // In a virtual list a child's position isn't the entry's index once the list is scrolled, so
    // it is converted first.
    int index = list.childIndexToItemIndex(list.getChildIndex(as<Element>(event->data.toObject())));
    // The action is copied out, so it stays whole even if firing it rebuilds the entries.
    if (auto fire = entries_.at(index).fire) fire();
  });
  info.searchInput()->onChanged().add([this] { showTab(tab_); });
}

void Wnd_GM2::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->searchInput()->set_text("");
  UIInfo->tabs()->set_selectedIndex(0);
  showTab(0);
  CenterOn(Root::instance(), true);
}

// The table must keep the order in which OnInit adds the tabs. A negative index, no tab selected,
// leaves the list as it is.
void Wnd_GM2::showTab(int index) {
  constexpr Fill tabs[] = {&Wnd_GM2::fillSecrets, &Wnd_GM2::fillEvents};
  if (index < 0) return;
  tab_ = index;
  entries_.clear();
  titleNameCount = nullptr;
  (this->*tabs[tab_])();
  UIInfo->entries()->set_numItems(0);
  UIInfo->entries()->set_numItems(int(entries_.size()));
}

// Of several with one name, the later ones are numbered.
void Wnd_GM2::add(Str name, const Str& desc, const Action<>& fire) {
  // Numbered before the search filters, so a name keeps its number whatever is typed: three called
  // X become X, X(2) and X(3), and typing can match the number too.
  if (int count = ++titleNameCount[name]; count > 1) name = formatText("{0}({1})", name, count);
  if (mentions(name, UIInfo->searchInput()->get_text())) entries_.push_back({name, desc, fire});
}

void Wnd_GM2::fillSecrets() {
  for (auto& [id, secret] : MapStoryMgr::m_mapSecrets)
    if (secret)
      add(secret->Name, secret->Desc,
          [id = id] { MapStoryMgr::Instance->AddSecret(id, true, {}, 0, 0, {}, {}, {}, {}, {}, true); });
}

// Each action keeps its own copy of the id, as the loop's variables are gone when it is pressed.
// An event that refuses to start is answered with a tip.
void Wnd_GM2::fillEvents() {
  for (auto& [id, event] : GameEventMgr::m_mapEvents)
    if (event)
      add(event->Name, event->Desc, [id = id] {
        if (!GameEventMgr::Instance->TriggerEvent(id))
          Prompt::tip(TFMgr::Get("没有发生：它的条件不合，或者另一种天气还没过去"));
      });
}

}  // namespace Tolvaran

#include "ui/windows/tools/wnd_gm2.inc"
