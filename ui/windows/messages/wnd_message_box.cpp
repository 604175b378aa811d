#include "ui/windows/messages/wnd_message_box.h"

#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/main_manager.h"
#include "game/replay/replay_mgr.h"
#include "save/player_settings.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_remove_type.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_MessageItemTipImager.h"
#include "ui/bindings/UI_MessageWindowBox.h"
#include "ui/bindings/UI_TreeTriangle.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/hud/wnd_boss_fouse_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/messages/wnd_chain_event_box_msg.h"
#include "ui/windows/messages/wnd_msg_show_config.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "uikit/root.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using UI::InGame::UI_MessageItem;

constexpr double Reaction = 0.5;  // seconds from reaching for a row to the click

Wnd_MessageBox::Wnd_MessageBox(UI::ListView* side, UI::InGame::UI_MessageWindowBox* box) : side_(side), box_(box) {
  setUp(side, /*inBox=*/false);
  setUp(box->messages(), /*inBox=*/true);
  closedAt_ = box->get_x();
  if (ReplayMgr::plays()) _IsOpen = false;  // as it was when the recording began
  if (_IsOpen) box->set_x(0);
  box->m_c1->set_selectedIndex(_IsOpen);
  box->openButton()->onClick().add(this, &Wnd_MessageBox::OpenMessageBox);
  box->settingsButton()->onClick().add([] { showWindow<Wnd_MsgShowConfig>(); });
}

Wnd_MessageBox* Wnd_MessageBox::get_Instance() {
  auto screen = Wnd_GameMain::get_Ready();
  return screen ? screen->Messages.get() : nullptr;
}

void Wnd_MessageBox::setUp(UI::ListView* list, bool inBox) {
  auto indexOf = [list](UI::Event* event) {
    return list->childIndexToItemIndex(list->getChildIndex(as<Element>(event->data.toObject())));
  };
  list->set_defaultItem(UI_MessageItem::URL);
  list->set_scrollItemToViewOnClick(false);
  list->setVirtual();
  list->itemRenderer = [=, this](int index, Element* item) { OnRenderItem(index, *as<UI_MessageItem>(item), inBox); };
  list->onClickItem().add([=, this](UI::Event* event) { click(indexOf(event), inBox); });
  list->onRightClickItem().add([=, this](UI::Event* event) { dismiss(indexOf(event), inBox); });
}

void Wnd_MessageBox::OpenMessageBox() {
  constexpr float SlideTime = 0.2f;
  _IsOpen = !_IsOpen;
  UI::Tweens::move(box_, {_IsOpen ? 0 : closedAt_, box_->get_y()}, SlideTime);
  box_->m_c1->set_selectedIndex(_IsOpen);
  UpdateMessage();
}

void Wnd_MessageBox::beClosed() {
  if (_IsOpen) OpenMessageBox();
}

bool Wnd_MessageBox::isPointedAt() const {
  const float height = std::min(side_->get_height(), side_->get_scrollPane()->get_contentHeight());
  const Rect rows{side_->get_x(), side_->get_y(), side_->get_width(), height};
  return !_IsOpen && rows.contains(UI::Root::instance()->fromScreen(Engine::Input::pointer()));
}

// A row that slips away from under the mouse just before the click would lead somewhere else.
bool Wnd_MessageBox::isAimedAt() {
  constexpr double Aiming = 6;  // seconds; as long as it takes to read the row's tip
  const Vec2 pointer = Engine::Input::pointer();
  if (std::exchange(pointer_, pointer) != pointer) movedAt_ = Engine::Time::real();
  return isPointedAt() && Engine::Time::real() < movedAt_ + Aiming;
}

void Wnd_MessageBox::UpdateMessage() {
  if (_IsOpen) fillBox();
  fillSide();
}

void Wnd_MessageBox::showNews() {
  const double now = Engine::Time::real();
  std::erase_if(former_, [now](const FormerRows& one) { return one.until + Reaction < now; });
  former_.push_back({rows_[false], now});
  UpdateMessage();
}

// Whoever clicks just after the rows have moved means what stood there when he reached for it.
int Wnd_MessageBox::meantRow(int index, bool inBox) {
  const auto all = std::exchange(former_, {});
  const auto then =
      std::ranges::find_if(all, [](const FormerRows& one) { return one.until + Reaction >= Engine::Time::real(); });
  if (inBox || then == all.end()) return index;
  const auto& former = then->rows;
  auto& rows = rows_[false];
  if (int old = index - int(former.size()); old >= 0) return old < old_.Count() ? int(rows.size()) + old : index;
  const MessageRow& meant = former[index];
  auto found = std::ranges::find_if(rows, [&](const MessageRow& row) {
    return row.head == meant.head && (row.head ? row.key == meant.key : row.first() == meant.first());
  });
  return found == rows.end() ? -1 : int(found - rows.begin());
}

void Wnd_MessageBox::fillBox() {
  auto groups = groupMessages([](MessageData*) { return true; });
  MessageGroup events{"-1 events", {}, true}, others{"-1", {}, true};
  for (auto& message : MessageMgr::Instance->m_mapLevelMsg)
    if (message->_IsRemove && isChronicle(message)) events.messages.insert(events.messages.begin(), message);
  for (auto& message : MessageMgr::Instance->GetRemoveTypeDatas(Message_RemoveType::Remove).get("-1"))
    others.messages.insert(others.messages.begin(), message);
  for (auto* over : {&events, &others})
    if (!over->messages.empty()) groups.push_back(*over);
  rows_[true] = folds_.rowsOf(groups);
  box_->messages()->set_numItems(int(rows_[true].size()));
}

// While the box is open, only the old kind of messages comes and goes here: the box has none of them.
void Wnd_MessageBox::fillSide() {
  auto& rows = rows_[false];
  if (!_IsOpen) rows = folds_.rowsOf(groupMessages([](MessageData* message) { return !message->_OnlyBox; }));
  old_ = MsgMgr::Instance->Popped.copy();
  side_->set_numItems(int(rows.size()) + old_.Count());
  auto urgent = std::ranges::find_if(rows, [](MessageRow& row) {
    auto kind = row.first()->attribute();
    return row.first()->flashes && row.first()->_IsNew && kind &&
           kind->_ImportanceLevel == Message_ImportanceLevel::Warning;
  });
  // Also if the player has scrolled on, but not while he reads. From the top, as it would slip out of sight when what
  // stands above it goes.
  if (urgent != rows.end() && !isPointedAt()) {
    side_->scrollToView(0);
    side_->scrollToView(int(urgent - rows.begin()));
  }
  Ref<MsgMgr::MsgData> newest = old_.empty() ? nullptr : old_.last();
  if (std::exchange(newestOld_, newest) != newest && newest) remind(newest);
}

void Wnd_MessageBox::OnRenderItem(int index, UI_MessageItem& item, bool inBox) {
  auto& rows = rows_[inBox];
  item.m_Mode->set_selectedIndex(!inBox);
  item.removeButton()->onClick().set([=, this](UI::Event* event) {
    event->stop();
    dismiss(index, inBox);
  });
  auto remind = item.getTransition("remind");
  remind->stop();
  if (int old = index - int(rows.size()); old < 0) {
    rows[index].show(item, /*cut=*/true);
    if (inBox) item.m_CanDel->set_selectedIndex(0);
    if (rows[index].first()->flashes && rows[index].first()->_IsNew) remind->play();
    for (auto& message : rows[index].messages) message->flashes = false;
  } else if (old < old_.Count()) {
    showOld(old_[old], item);
  }
}

void Wnd_MessageBox::showOld(MsgMgr::MsgData* data, UI_MessageItem& item) {
  auto def = MsgMgr::Instance->GetMsgDef(data->id);
  for (Element* part : std::initializer_list<Element*>{item.m_ChildFlag, item.m_error}) part->set_visible(false);
  item.message()->set_text(data->GetDesc(false));
  item.countText()->set_text("");
  item.m_Layer->set_selectedIndex(0);
  item.m_CanDel->set_selectedIndex(def->AutoRemove);
  item.mark()->set_alpha(1);
  item.mark()->m_level->set_selectedIndex(def->Kind < 1 ? 0 : def->AutoRemove ? 1 : 2);
  item.setTooltip([data = Ref(data)](Element*, const Value&) { return data->GetDesc(true); });
}

void Wnd_MessageBox::remind(MsgMgr::MsgData* data) {
  const int old = old_.IndexOf(data), row = int(rows_[false].size()) + old;
  if (old < 0) return;
  side_->scrollToView(row);
  int child = side_->itemIndexToChildIndex(row);
  if (child < 0 || child >= side_->get_childCount()) return;
  auto flash = as<UI_MessageItem>(side_->getChildAt(child))->getTransition("remind");
  flash->stop();
  flash->play();
}

void Wnd_MessageBox::clickOld(int index, int button) {
  if (index < old_.Count()) MsgMgr::Instance->ClickItem(old_[index], button);
}

// Further clicks go round the things that it is about.
void Wnd_MessageBox::click(int index, bool inBox) {
  index = meantRow(index, inBox);
  if (index < 0) return;
  auto& rows = rows_[inBox];
  if (int old = index - int(rows.size()); old >= 0) return clickOld(old, 0);
  Ref<MessageData> message = rows[index].first();
  if (rows[index].head) {
    folds_.toggle(rows[index]);
    UpdateMessage();
    // What unfolds below the end of the list would seem to be nothing.
    UI::ListView& list = inBox ? *box_->messages() : *side_;
    int last = index;
    while (last + 1 < int(rows.size()) && rows[last + 1].child) ++last;
    list.scrollToView(last);
    if (last > index) list.scrollToView(index);
    return;
  }
  visits_ = std::exchange(visited_, message) == message ? visits_ + 1 : 0;
  jumpToMessage(message, visits_, /*glides=*/false);
  if (isChronicle(message)) Wnd_ChainEventBox_Msg::get_Instance()->ShowChainTxt(message);
  UpdateMessage();
  tellAgain(message);
}

void Wnd_MessageBox::dismiss(int index, bool inBox) {
  index = meantRow(index, inBox);
  if (index < 0) return;
  auto& rows = rows_[inBox];
  if (int old = index - int(rows.size()); old >= 0) return clickOld(old, 1);
  const MessageRow row = rows[index];
  if (!row.head && (isChronicle(row.first()) || row.first()->_IsRemove)) return;
  for (auto& message : row.messages) message->_OnlyBox = true;  // it stays in the box
  if (!row.head && canDismiss(row.first())) MessageMgr::Instance->RemoveMessage(row.first());
  UpdateMessage();
}

// Also while a story holds the game: it would rush on as soon as that is read.
static void stopTopSpeed() {
  if (PlayerSettings::OpenTopSpeedMode.on() && Wnd_GameSpeedBtn::get_SelectTopSpeed())
    MainManager::Instance->Pause(false);
}

// A warning or a question stops a game at top speed, and stays while it stands still. The question does so at once: it
// could be over before its turn among the tips.
void Wnd_MessageBox::Announce(const Str& text, Message_ImportanceLevel level, MessageData* message) {
  using Level = Message_ImportanceLevel;
  const bool asks = message && isUrgentQuestion(message), stops = asks || level == Level::Warning;
  if (asks) stopTopSpeed();
  if (stops) ++MessageMgr::Instance->warningTips;
  auto dress = [=, message = Ref(message)](Wnd_PublicTips* tip) {
    if (message) tip->SetOnClick([message] { jumpToMessage(message); });
    if (level == Level::Notice) tip->SetFontColor({1, 235 / 255.f, 4 / 255.f, 1});
    if (!stops) return;
    if (!asks) stopTopSpeed();
    if (MessageMgr::Instance) --MessageMgr::Instance->warningTips;
    const Ref<Window> before = UILogicMode_Global::GetTopWindow();
    const Ref<Window> beast = Wnd_BossFouseWindow::Newest;
    const auto mode = UILogicMgr::Instance->Mode;
    if (level == Level::Warning) tip->SetBackgroundColor({1, 0, 0, 0.8f})->SetBold(true);
    tip->SetOnTop([tip, before, beast, mode] {
      auto manager = MainManager::Instance.get();
      tip->wait = Wnd_GameSpeedBtn::get_SelectTopSpeed() && !(manager && manager->get_Runing()) &&
                  MessageMgr::Instance && MessageMgr::Instance->warningTips == 0;
      // It would hide what the player opens or does meanwhile. What was there before has to wait: he needs the warning.
      auto& logic = *UILogicMgr::Instance;
      auto window = UILogicMode_Global::GetTopWindow();
      const auto shown = Wnd_BossFouseWindow::Newest.get();
      const bool isFree = (!window || window == before) && (!shown || shown == beast) &&
                          (logic.Mode == logic.DefaultMode || logic.Mode == mode);
      tip->UIInfo->set_visible(!tip->wait || isFree);
    });
  };
  Wnd_PublicTips::PopupToCenterWait({0, 100}, text, 20, 0.5f, 1, 0.3f, dress, 100);
}

}  // namespace Tolvaran

#include "ui/windows/messages/wnd_message_box.inc"
