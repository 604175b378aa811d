/*
 * Lists the items of the space ring by type or by a search and takes a chosen number out at one of
 * its buildings. showType only gathers item names; showEntry looks up the definition and the
 * stored count when a row is drawn. The name also travels on the row element, which is how a click
 * finds its item again. A change in the store merely raises a flag, and OnUpdate answers it with
 * one rebuild however many events came in between.
 */
#include "ui/windows/panels/wnd_remote_storage.h"

#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/world.h"
#include "map/map.h"
#include "things/item_defs.h"
#include "things/remote_storage.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_RemoteStorageItem.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/text_search.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

// Follows the pointers without a test, so a world with a map and its ring has to exist before this
// window is used.
static RemoteStorage& ring() { return *World::Instance->map->SpaceRing; }

void Wnd_RemoteStorage::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  useFrame(this, info.m_frame);
  info.m_Head->itemRenderer = [this](int i, Element* tab) {
    // Tab 0 stands for all types, so the rest are shifted by one: tab 3 shows types_[2].
    tab->set_text(i ? TFMgr::Get(types_[i - 1]) : tr("全部"));
  };
  info.m_Head->onClickItem().add([this] { showType(UIInfo->m_Head->get_selectedIndex(), {}); });
  info.items()->itemRenderer = method(this, &Wnd_RemoteStorage::showEntry);
  info.items()->setVirtual();
  info.items()->onClickItem().add([this](UI::Event* event) { askCount(clickedEntry<Element>(event)->get_name()); });
  for (auto asked : {&info.searchButton()->onClick(), &info.searchInput()->onSubmit()})
    asked->add([this] { showType(0, UIInfo->searchInput()->get_text()); });
  watch_.add(g_emEvent::WarehouseItemChange, [this](Thing*, const List<Value>&) { changed_ = true; });
}

void Wnd_RemoteStorage::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto building = openedWith<Wnd_RemoteStorage>(objs);
  // The ring's first building stands in only when there are no arguments at all. Arguments that
  // name no building leave this empty, and the window closes.
  from = objs.empty() ? ring().GetFirstWorkThing() : building;
  if (!from) return Hide();
  types_.Clear();
  // Types are gathered from items that have a definition, once each and in order of first
  // appearance, so a tab has at least one item to list.
  for (auto& [name, type] : ThingMgr::RemoteItemType)
    if (itemDefOrNull(name) && !types_.Contains(type)) types_.Add(type);
  UIInfo->m_Head->set_numItems(types_.Count() + 1);
  showType(0, {});
  // Listening lasts from here to OnHide. Changes while the window is closed need no flag, because
  // each showing rebuilds the list.
  watch_.start();
}

// A search holds until something comes or goes.
void Wnd_RemoteStorage::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (std::exchange(changed_, false)) showType(UIInfo->m_Head->get_selectedIndex(), {});
}

void Wnd_RemoteStorage::OnHide() {
  SingletonWindowEx::OnHide();
  watch_.stop();
  from = nullptr;
  if (auto screen = Wnd_GameMain::get_Ready()) screen->SearchMainPanel->UpdateList();
}

void Wnd_RemoteStorage::showType(int tab, const Str& search) {
  ShowingItems.Clear();
  for (auto& [name, type] : ThingMgr::RemoteItemType) {
    auto def = tab <= 0 || type == types_[tab - 1] ? itemDefOrNull(name) : nullptr;
    if (def && mentions(def->get_ThingName(), search)) ShowingItems.Add(name);
  }
  // A search always asks for tab 0, so the header has to be moved along with the list.
  UIInfo->m_Head->set_selectedIndex(tab);
  UIInfo->items()->set_numItems(ShowingItems.Count());
}

void Wnd_RemoteStorage::showEntry(int index, Element* entry) {
  auto cell = as<UI::InGame::UI_Bnt_RemoteStorageItem>(entry);
  auto def = itemDefOrNull(ShowingItems[index]);
  int count = ring().GetItemCount(def->Name);
  showThingIcon(cell->m_icon, def);
  cell->set_name(def->Name);
  cell->set_title(def->get_ThingName());
  cell->set_tooltip(def->get_Desc() + tr("\n[color=#D06508][点击取出][/color]"));
  cell->m_count->set_text(std::to_string(count));
  cell->m_count->set_alpha(count > 0 ? 1 : 0.5f);
}

void Wnd_RemoteStorage::askCount(const Str& name) {
  int stored = ring().GetItemCount(name);
  if (stored <= 0) return Prompt::tell(tr("库存不足，无法取出。"));
  // The callback holds the window and the building itself, since OnHide clears `from` and the
  // question may be answered after that. The slider gives a float: below 1 nothing is taken, and a
  // fraction is cut off, so 3.9 takes 3.
  auto takeOut = [self = Ref(this), at = from, name](float count) {
    if (count >= 1) ring().TakeOut(name, int(count), at->Key, at->Pos);
    self->UIInfo->items()->refreshVirtualList();
  };
  Wnd_Message::ShowInputSlider(
      tr("取出：") + itemDefOrNull(name)->get_ThingName(), Wnd_Message::OkCancel, takeOut, true,
      [](float count) { return tr("取出数量：{0}", int(count)); }, [](float count) { return count > 0; }, stored, true);
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_remote_storage.inc"
