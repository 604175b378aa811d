// The buttons that confirm or drop what was laid out on the map, and the line that says what the pointer does there.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/input/pointer.h"
#include "game/kinds_of_game.h"
#include "game/replay/replay_mgr.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_Button_Cancel.h"
#include "ui/bindings/UI_Button_Do.h"
#include "ui/bindings/UI_Button_Paste.h"
#include "ui/bindings/UI_Button_jia01.h"
#include "ui/bindings/UI_Button_jian01.h"
#include "ui/bindings/UI_GameMainList.h"
#include "ui/bindings/UI_Panel_HeadMsg.h"
#include "ui/bindings/UI_PhoneCancel.h"
#include "ui/bindings/UI_ThingInfo2.h"
#include "ui/bindings/UI_TreasureBookFollowList.h"
#include "ui/bindings/UI_panel_resneed.h"
#include "ui/blueprints/ui_logic_mode_blueprint.h"
#include "ui/framework/windows_at.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/target_mode.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_area.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/logic/ui_logic_mode_command.h"
#include "ui/logic/wnd_tip_mouse.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/tools/wnd_gm.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

// Asks the current mode which buttons it wants and shows, hides and places them to match.
// updateConfirm drives this: it fetches the mode's ModeButtons, lets the arrows move, places the
// row from the arrows and the last pointer release, and then sets what is visible. Clicks go the
// other way, either as replay commands or straight to the mode, which is looked up anew at each
// click because it can change between two of them. The functions for the head message keep their
// text in HeadMsgBase and lastHeadMsg, so that it survives while UIInfo is null.
static UILogicModeBase* currentMode() { return UILogicMgr::Instance->GetCurMode(); }

using Press = ReplayCommandMapButton;

// Confirm, undo and cancel go through ReplayMgr as commands and do not touch the mode here. The
// handlers for rotating and counting below call the mode directly.
void Wnd_GameMain::OnClickDo() { ReplayMgr::perform<Press>(Press::Confirm); }
void Wnd_GameMain::OnClickPaste() { ReplayMgr::perform<Press>(Press::Undo); }
void Wnd_GameMain::OnClickCancel() { ReplayMgr::perform<Press>(Press::Cancel); }

void Wnd_GameMain::initConfirm() {
  auto& info = *UIInfo;
  info.confirmButton()->onClick().add(this, &Wnd_GameMain::OnClickDo);
  info.cancelButton()->onClick().add(this, &Wnd_GameMain::OnClickCancel);
  // Both casts are tried on the current mode, and where neither fits the click does nothing.
  info.rotateButton()->onClick().add([] {
    if (auto build = as<UILogicMode_Build>(currentMode())) build->DoBuildRot();
    if (auto placing = as<UILogicMode_Blueprint>(currentMode())) placing->DoBuildRot(1);
  });
  arrows_.bind(info);
  info.undoButton()->onClick().add(this, &Wnd_GameMain::OnClickPaste);
  // The step is captured by value because the handler runs long after countOn has returned.
  auto countOn = [](int step) {
    return [step] {
      if (auto mode = as<TargetMode>(currentMode())) mode->countOn(step);
    };
  };
  info.lessButton()->onClick().add(countOn(-1));
  info.moreButton()->onClick().add(countOn(1));
  info.allButton()->onClick().add([] {
    if (auto mode = as<TargetMode>(currentMode())) mode->MaxSelect();
  });
  // Negative counts are dropped here, so SelectCount gets zero or more.
  onCount_ = [](int count) {
    if (auto mode = as<TargetMode>(currentMode()); mode && count >= 0) mode->SelectCount(count);
  };
  // The upper end of the slider is the number that SetCountTxtData stored as data of the text
  // field, and it starts at the number the field shows. atoi gives 0 for text that does not begin
  // with a number. A fraction is rounded up, so 2.3 selects 3.
  info.m_Counttxt->onClick().add([this] {
    auto choose = [this](float count) {
      if (onCount_) onCount_(int(std::ceil(count)));
    };
    auto describe = [](float count) { return formatText(TFMgr::Get("选取{0:N0}个"), count); };
    auto& field = *UIInfo->m_Counttxt;
    Wnd_Message::ShowSlider(TFMgr::Get("批量选取"), Wnd_Message::OkCancel, choose, true, describe, {},
                            field.get_data().to<float>(), true, float(std::atoi(field.get_text().c_str())));
  });
}

// Gives an empty Rect while the tip window is missing or hidden. HasWindow is asked first, so
// get_Instance is reached only for a window that exists.
static Rect shownSize() {
  auto tip = UILogicMgr::HasWindow<Wnd_TipMouse>() ? Wnd_TipMouse::get_Instance() : nullptr;
  if (!tip || !tip->get_isShowing()) return {};
  return {tip->get_x(), tip->get_y(), tip->UIInfo->get_width(), tip->UIInfo->get_height()};
}

// Left and Top are fixed coordinates beside the list, while Right and Bottom are distances from
// the far edges. With a screen 1920 wide and a count group 200 wide, the group starts at 1920 -
// 394 - 200 = 1326. The button for all follows 6 further right, centred on the group's height.
static void placeCount(UI::InGame::UI_WindowGameMain& info, bool besideList) {
  constexpr float Left = 588, Top = 336, Right = 394, Bottom = 58, Gap = 6;
  auto& count = *info.m_countbnts;
  auto& all = *info.allButton();
  const Vec2 at =
      besideList ? Vec2{Left, Top}
                 : Vec2{info.get_width() - Right - count.get_width(), info.get_height() - Bottom - count.get_height()};
  count.setPosition(std::nearbyint(at.x), std::nearbyint(at.y));
  all.setPosition(std::nearbyint(at.x + count.get_width() + Gap),
                  std::nearbyint(at.y + (count.get_height() - all.get_height()) / 2));
}

// Buttons that confirm something on the map come to where the pointer was released, above that place if a panel lies
// below. Where the target is picked from a list, all stand beside that list. Other buttons stay in their corner, and so
// do all in an adventure, whose own screen would cover them elsewhere.
static void placeButtons(UI::InGame::UI_WindowGameMain& info, bool confirm) {
  // Right and Bottom are distances from the screen's far edges for the corner. Under and Over are
  // measured from the release point, Edge is the least distance to the screen's border, and Beside
  // is the gap to whatever the row stands next to.
  constexpr float Right = 84, Bottom = 116, Under = 56, Over = 80, Edge = 10, Beside = 16;
  constexpr float RotateRight = 226, RotateBottom = 148;
  constexpr Vec2 BesideList{828, 500};  // their right end, so that “cancel” never moves
  static std::optional<Vec2> released;  // since the mode began
  // Page 0 forgets the release point and leaves every position as it is, so the next mode does not
  // inherit a place from this one.
  if (info.m_c1->get_selectedIndex() == 0) return released.reset();
  const Vec2 pointer = Engine::Input::pointer();
  // The frame of an order or a field can't be drawn anew before it is answered, so its buttons stay beside it.
  auto framing = as<UILogicMode_SelectThingsBase>(currentMode());
  // updateConfirm sets the visibility after this function has run, so get_visible still tells the
  // state of the previous pass. The release that finishes a frame is therefore still recorded, and
  // later ones are ignored until the frame is answered.
  const bool drawn = framing && framing->InWaitConfirm && info.confirmButton()->get_visible() &&
                     (as<UILogicMode_Command>(framing) || as<UILogicMode_Area>(framing));
  // Releases over the interface do not count, otherwise a click on a button would move the row
  // under the pointer.
  if (!drawn && Engine::Input::wentUp(Engine::KeyCode::Mouse0) && !Engine::Pointer::overInterface(pointer))
    released = Root::instance()->fromScreen(pointer);
  auto& row = *info.confirmRow();
  auto& rotate = *info.rotateButton();
  const float width = row.get_width(), height = row.get_height();
  const float head = std::max(130.f, info.m_HeadMsg->get_y() + info.m_HeadMsg->get_height());  // it can have two lines
  const bool fromList = ModeScreen::searchShows() && !inAdventure();
  placeCount(info, fromList);
  // BesideList is the right end, so the width is taken off: a row 300 wide starts at 828 - 300 =
  // 528, and a wider one grows to the left.
  const Vec2 corner = fromList ? Vec2{BesideList.x - width, BesideList.y}
                               : Vec2{info.get_width() - Right - width, info.get_height() - Bottom - height};
  Vec2 at = corner;
  if (confirm && released && !fromList && !inAdventure()) {
    const float news = info.m_ResNeed->materials()->get_numItems() ? info.m_ResNeed->get_x() : info.m_msg->get_x();
    // The row must end before the news panel. The limit never drops below Edge, because std::clamp
    // needs its lower bound to be no greater than its upper one.
    const float rightmost = std::max(news - Beside - width, Edge);
    at.x = std::clamp(released->x - width / 2, Edge, rightmost);
    const float below = released->y + Under;
    // The place below is refused if it lies lower than the corner or if one of the visible panels
    // overlaps the row there.
    bool fits = below <= at.y;
    for (Element* panel : std::initializer_list<Element*>{info.m_MainList, info.m_thinginfo, info.m_thinginfo2,
                                                          info.followedTreasures()})
      fits &= !panel->get_visible() || !boxOf(*panel).overlaps({at.x, below, width, height});
    // With a release at y = 500 and a row 40 high, the row goes to 556 if that fits, else to 500 -
    // 80 - 40 = 380. The clamp keeps it under the head message, and the inner max keeps the bounds
    // in order on a low screen.
    at.y = std::clamp(fits ? below : released->y - Over - height, head, std::max(corner.y, head));
    // Prefers the right side and falls back to the left. For a span from 900 to 1100, a width of
    // 200 and a rightmost of 1000, 1116 is too far, so the row goes to 900 - 16 - 200 = 684.
    auto nextTo = [&](float left, float right) {
      return right + Beside <= rightmost ? right + Beside : std::max(left - Beside - width, Edge);
    };
    const Rect size = shownSize();  // of what was drawn: the buttons stand beside it
    float from = size.x, to = size.right();
    // Visible arrows replace the span of the tip, and the row is centred on the height of the
    // right arrow instead of following the pointer.
    if (auto& right = *info.moveRight(); right.get_visible()) {  // clear of the arrows
      from = info.moveLeft()->get_x(), to = right.get_x() + right.get_width();
      const float top = info.moveUp()->get_y(), bottom = info.moveDown()->get_y() + right.get_height();
      at = {nextTo(from, to),
            std::clamp(right.get_y() + (right.get_height() - height) / 2, head, info.get_height() - Edge - height)};
      const Element& menu = *info.m_MainList;
      // If the main list is in the way, the row moves up to stand directly on top of it.
      if (menu.get_visible() && boxOf(menu).overlaps({at.x, at.y, width, height}))
        at = {std::clamp(at.x, Edge, rightmost), menu.get_y() - height};
      // When the arrows have been scrolled wholly off the screen, there is nothing to stand
      // beside, so the row returns to its corner.
      if (!Rect{0, 0, info.get_width(), info.get_height()}.overlaps({from, top, to - from, bottom - top})) at = corner;
    }
    // The span is widened to cover both the arrows and the tip, so that stepping clear of one does
    // not land on the other.
    if (size.overlaps({at.x, at.y, width, height})) at.x = nextTo(std::min(from, size.x), std::max(to, size.right()));
    // This check comes last because it must judge the final place.
    for (const Element* above : std::initializer_list<const Element*>{Wnd_TipPopPanel::shown(), Wnd_GM::shown()})
      if (above && boxOf(*above).overlaps({at.x, at.y, width, height})) at = corner;
  }
  if (!info.moveDown()->get_visible())  // else it stands beside that arrow
    rotate.setPosition(std::nearbyint(info.get_width() - RotateRight - rotate.get_width()),
                       std::nearbyint(info.get_height() - RotateBottom - rotate.get_height()));
  // Rounded to whole units, since centring and clamping can leave fractions.
  row.setPosition(std::nearbyint(at.x), std::nearbyint(at.y));
}

// Near the upper edge, the line lies over what the player points at, or lays out.
static bool hidesPlace(const Element& line, const std::optional<MapArrows>& laidOut) {
  // Without anything laid out, the pointer's place decides. Otherwise the corners are taken as low
  // x with high y and high x with low y, because y grows upwards on the map and downwards on the
  // screen.
  const Rect box = boxOf(line);
  if (!laidOut) return box.contains(Root::instance()->fromScreen(Engine::Input::pointer()));
  const Vec2 from = ModeScreen::placeOnScreen({laidOut->low.x, laidOut->high.y}),
             to = ModeScreen::placeOnScreen({laidOut->high.x, laidOut->low.y});
  return box.overlaps({from.x, from.y, to.x - from.x, to.y - from.y});
}

void Wnd_GameMain::updateConfirm() {
  // Without a mode, a default ModeButtons stands in, so the lines below need no check of their
  // own.
  auto buttons = currentMode() ? currentMode()->buttons() : ModeButtons();
  // The arrows step first because placeButtons reads their visibility and position.
  arrows_.step(*UIInfo, buttons.arrows);
  placeButtons(*UIInfo, buttons.confirm);
  UIInfo->confirmButton()->set_visible(buttons.confirm);
  UIInfo->undoButton()->set_visible(buttons.undo);
  UIInfo->cancelButton()->set_visible(buttons.cancel);
  UIInfo->cancelButton()->cancelCaption()->set_text(TFMgr::Get(buttons.done ? "完成" : "取消"));
  UIInfo->m_HeadMsg->m_note->set_text(buttons.note);
  UIInfo->m_HeadMsg->m_note->set_visible(!buttons.note.empty());
  UIInfo->m_HeadMsg->set_alpha(hidesPlace(*UIInfo->m_HeadMsg, buttons.arrows) ? 0.4f : 1);
  UIInfo->rotateButton()->set_visible(buttons.rotate);
  buttons.dragging ? ShowCancelBtn() : HideCancelBtn();
}

void Wnd_GameMain::ShowCancelBtn() {
  if (UIInfo) UIInfo->phoneCancel()->set_visible(true);
}

void Wnd_GameMain::HideCancelBtn() {
  if (UIInfo) UIInfo->phoneCancel()->set_visible(false);
}

// Changes whether these buttons react to touch, not whether they are seen. Confirm, undo and
// cancel are left out and keep reacting.
void Wnd_GameMain::ActivePhoneBtns(bool active) {
  if (!UIInfo) return;
  auto& info = *UIInfo;
  for (Element* button : {info.moveRight(), info.moveLeft(), info.moveDown(), info.moveUp(), info.rotateButton(),
                          info.allButton(), info.dragHandle()})
    button->set_touchable(active);
  info.m_countbnts->set_touchable(active);
}

// Stores the maximum as data of the text field, where the slider in initConfirm reads it.
void Wnd_GameMain::SetCountTxtData(int max) { UIInfo->m_Counttxt->set_data(max); }

// --- The line at the top

void Wnd_GameMain::BeginHeadMsg(const Str& basetxt) {
  // Stored before the check of UIInfo, so the text is remembered even if it cannot be shown yet.
  HeadMsgBase = lastHeadMsg = basetxt;
  if (!UIInfo) return;
  UIInfo->m_HeadMsg->set_visible(true);
  UIInfo->m_HeadMsg->set_text(basetxt);
  UIInfo->m_HeadMsg->m_ShowIcon->set_selectedIndex(0);
}

void Wnd_GameMain::ChangeHeadMsg(const Str& txt) {
  // An empty text shows the base again, but lastHeadMsg then holds the empty text, not the base.
  lastHeadMsg = txt;
  if (UIInfo) UIInfo->m_HeadMsg->set_text(txt.empty() ? HeadMsgBase : txt);
}

Str Wnd_GameMain::GetHeadMsg() const { return UIInfo ? UIInfo->m_HeadMsg->get_text() : Str(); }

void Wnd_GameMain::EndHeadMsg() {
  // HeadMsgBase is kept, so a later ChangeHeadMsg with an empty text would still fall back to it.
  lastHeadMsg = {};
  if (UIInfo) UIInfo->m_HeadMsg->set_visible(false);
}

void Wnd_GameMain::ChangeHeadMsgIcon(const Str& icon) {
  if (!UIInfo) return;
  UIInfo->m_HeadMsg->m_headIcon->set_url(icon);
  // Page 1 shows the icon until BeginHeadMsg sets the page back to 0.
  UIInfo->m_HeadMsg->m_ShowIcon->set_selectedIndex(1);
}

}  // namespace Tolvaran
