/*
 * Leads the player from the choice of a breakthrough or tribulation to its start. A button either
 * begins it at once or calls pickPlace, which switches the game to its command mode; the events of
 * that mode then drive picking_, begun_ and key, and takePlace lays the window out to suit.
 * OnUpdate checks each frame that the person still qualifies and refreshes the figures.
 * UpdateCancelBnt must run before neck is read, since it sets it anew.
 */
#include "ui/windows/practice/wnd_broken_neck.h"

#include "assets/tf_mgr.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/ui_lists.h"
#include "game/enums/event.h"
#include "game/enums/ui_logic_mode.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_MainMenuBnt.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_bntTreeChangeDepth.h"
#include "ui/framework/opened_with.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/prompt.h"
#include "work/enums/individual_command_type.h"

namespace Tolvaran {
namespace {

using Order = g_emIndividualCommandType;
using Neck = g_emGongBottleNeckType;
enum Layout { Whole, PlaceOnly, PlaceAndButtons };

// The picking events also come for other orders; their first argument is the order, and only those
// started from here are followed.
bool isOurs(const List<Value>& args) {
  constexpr Order Followed[] = {Order::BrokenNeck, Order::BrokenGodNeck, Order::DaoHangTianJie,
                                Order::AgeTianJie, Order::FaithTianJIe,  Order::ToHumanTianJie};
  return std::ranges::count(Followed, args[0].to<Order>()) > 0;
}

}  // namespace

// A tribulation is tied to a cell whatever neck holds; a normal breakthrough without a neck counts
// as Neck::None and needs none.
bool Wnd_BrokenNeck::needsPlace() const {
  if (ntype != BrokenNeckType::Normal) return true;
  Neck kind = neck ? neck->Kind : Neck::None;
  return kind != Neck::None && kind != Neck::Explore && kind != Neck::Work && kind != Neck::Die;
}

void Wnd_BrokenNeck::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  clickback = true;
  set_closeButton(info.m_frame->closeButton());
  set_dragArea(info.m_frame->m_dragArea);
  info.breakButton()->onClick().add(this, &Wnd_BrokenNeck::clickBrokenNeck);
  on(UI::EventType::Submit).add([this] {  // Enter, which confirms the place later on
    auto& button = *UIInfo->breakButton();
    if (!picking_ && button.get_showing() && button.get_touchable()) button.click();
  });
  info.ascendButton()->onClick().add(this, &Wnd_BrokenNeck::clickBrokenGodNeck);
  info.coreButton()->onClick().add(
      [turn = info.m_yinyang.get()] { turn->set_selectedIndex(1 - turn->get_selectedIndex()); });
  info.m_cancel->onClick().add([this] {
    npc->RemoveCommand("BrokenNeck");
    UpdateCancelBnt();
  });
  for (auto list : {info.m_ps, info.m_keyps, info.m_itemcost}) list->set_informationOnly(true);
  followPicking();
  events_.add(g_emEvent::NpcPracticeChange, [this](Thing* thing, const List<Value>& args) {
    if (thing == npc) UpdateCancelBnt(!args.empty() && args[0].to<bool>());
  });
  events_.add(g_emEvent::BrokenNeckFinish, [this](Thing*, const List<Value>& args) {
    if (args[0].to<BrokenNeckType>() != BrokenNeckType::Normal) Hide();
  });
}

void Wnd_BrokenNeck::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  std::tie(npc, ntype) = openedWith<Wnd_BrokenNeck>(objs);
  // Cleared before UpdateCancelBnt and takePlace, which read them: leftovers would keep an old key
  // or put the window in the corner.
  picking_ = begun_ = false;
  UIInfo->m_yinyang->set_selectedIndex(0);
  events_.start();
  UpdateCancelBnt();
  Str kind = neck ? Str(formatText("{0}", neck->Kind)) : Str();
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentGongSubclassTypes::BottleNeck, kind});
  takePlace();
}

void Wnd_BrokenNeck::OnHide() {
  // Stopped first, so that leaving the mode below can't call the handlers here and lay out a
  // window that is closing.
  events_.stop();
  auto logic = UILogicMgr::Instance;
  if (std::exchange(picking_, false) && logic && logic->Mode != logic->DefaultMode) logic->ToDefaultMode();
  if (auto screen = Wnd_GameMain::get_Ready()) screen->ExitImmerseMode();
  SingletonWindowEx::OnHide();
}

// While a place is picked, Esc only ends the picking; the window stays open and returns through
// IndividualLeave.
void Wnd_BrokenNeck::Esc() { picking_ ? UILogicMgr::Instance->ToDefaultMode() : Hide(); }

bool Wnd_BrokenNeck::qualifies() const {
  if (!npc || !npc->IsValid) return false;
  if (ntype == BrokenNeckType::Normal) return neck && npc->get_Practice()->TouchNeck;
  if (npc->get_IsDeath() || !npc->get_IsRealPlayerThing() || npc->EnemyType == g_emEnemyType::PlayerAttacker)
    return false;
  if (ntype == BrokenNeckType::ToHuman) return true;
  // Faith needs no rank; the remaining tribulations need a stage level of at least 4. ToHuman has
  // already returned, so it needs no magic either.
  return npc->get_CanDoMagic() &&
         (ntype == BrokenNeckType::Faith || int(npc->get_Practice()->get_GongStateLevel()) > 3);
}

void Wnd_BrokenNeck::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!qualifies()) return Hide();
  if (begun_ && !npc->CheckCommandSingle("BrokenNeck")) {  // called off: the choice begins anew
    begun_ = false;
    takePlace();
  }
  // Written before showProspects, which replaces it as soon as the outlook has an outcome.
  UIInfo->outcome()->set_text(picking_ ? TFMgr::Get("选择地点") : Str());
  if (neck) showProspects();
  UpdateNeed();
}

// In the middle of the screen, or in its corner while one wants to see the map
void Wnd_BrokenNeck::takePlace() {
  const bool factors = neck && needsPlace() && neck->Kind != Neck::Thunder && neck->Kind != Neck::God;
  const bool aside = picking_ || begun_;
  UIInfo->m_A->set_selectedIndex(!factors || !aside ? Whole : picking_ ? PlaceOnly : PlaceAndButtons);
  // Beside the map with factors, a GodCity neck takes 420×330 while picking and 420×380 once
  // begun, the 50 more being for the page with buttons; other kinds take heights of 220 and 270.
  if (aside && factors)
    setSize(420, (neck->Kind == Neck::GodCity ? 330 : 220) + (picking_ ? 0 : 50));
  else
    setSize(aside ? 560 : 800, factors ? 490 : neck ? 310 : 380);
  if (aside)
    setPosition(0, Root::instance()->get_height() - get_height());
  else
    CenterOn(Root::instance());
}

// --- Beginning

bool Wnd_BrokenNeck::mayBegin(UI::Element* button) {
  if (button->get_greyed()) return false;
  if (npc->EnemyType == g_emEnemyType::PlayerAttacker) return Prompt::tell(TFMgr::Get("无法在此地突破")), false;
  for (auto& [name, window] : UILogicMgr::Instance->Windows)
    if (name.sv().ends_with("Wnd_NpcInfo")) window->Hide();
  return true;
}

void Wnd_BrokenNeck::pickPlace(const List<Value>& args) {
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = "res/sprs/ui/icon_tupo01";
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::IndividualCommand, entry, false, args);
}

void Wnd_BrokenNeck::clickBrokenNeck() {
  if (!mayBegin(UIInfo->breakButton())) return;
  // Without a picked cell, the person's own serves.
  if (key == 0) key = npc->Key;
  switch (ntype) {
    case BrokenNeckType::Age: return pickPlace({npc, Order::AgeTianJie});
    case BrokenNeckType::DaoHang: return pickPlace({npc, Order::DaoHangTianJie});
    case BrokenNeckType::ToHuman: return pickPlace({npc, Order::ToHumanTianJie});
    case BrokenNeckType::Normal: break;
    // Several types share this order, so the type goes along as a number.
    default: return pickPlace({npc, Order::FaithTianJIe, int(ntype)});
  }
  if (needsPlace()) return pickPlace({npc, Order::BrokenNeck});
  npc->get_Practice()->BeginBroken();
  UpdateCancelBnt();
}

void Wnd_BrokenNeck::clickBrokenGodNeck() {
  if (mayBegin(UIInfo->ascendButton())) pickPlace({npc, Order::BrokenGodNeck});
}

// --- While the place is picked

void Wnd_BrokenNeck::followPicking() {
  events_.add(g_emEvent::IndividualEnter, [this](Thing*, const List<Value>& args) {
    if (!isOurs(args)) return;
    // A begun order leaves the window in the corner. Clearing begun_ while picking_ is still false
    // centres it, so oldXy records that place and not the corner; a repeated event leaves oldXy
    // alone.
    if (std::exchange(begun_, false)) takePlace();  // in the middle again, where it comes back to
    if (!std::exchange(picking_, true)) oldXy = {get_x(), get_y()};
    takePlace();
  });
  events_.add(g_emEvent::IndividualUpdate, [this](Thing*, const List<Value>& args) {
    // The cell under the pointer; showProspects reckons with it in the next frame.
    if (isOurs(args)) key = args[1].to<int>();
  });
  events_.add(g_emEvent::IndividualApply, [this](Thing*, const List<Value>& args) {
    if (!isOurs(args)) return;
    UpdateCancelBnt();
    begun_ = npc->CheckCommandSingle("BrokenNeck");  // not before the question has been answered
    if (begun_) takePlace();
  });
  events_.add(g_emEvent::IndividualLeave, [this](Thing*, const List<Value>&) {
    // Picking for other orders ends with this event too, and picking_ tells them apart.
    if (!std::exchange(picking_, false)) return;
    UpdateCancelBnt();
    takePlace();
    // takePlace has set size and position; the position gives way to the one from before the
    // picking.
    setPosition(oldXy.x, oldXy.y);
  });
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_broken_neck.inc"
