/*
 * Carries a window through its life on a Root: showing, updating, hiding, dragging, waiting and
 * keeping parts out of the unsafe edge. The Show methods put it on a root and then pass the
 * arguments to OnShowUpdate. stageChanged handles arrival and departure: added initialises the
 * window the first time and starts the fade, and removed ends any waiting and releases the
 * pictures. OnUpdate corrects the recorded positions again each time it runs.
 */
#include "ui/framework/window.h"

#include "core/events/global_event.h"
#include "core/files/script_reach.h"
#include "game/game_watch.h"
#include "game/stepping.h"
#include "ui/framework/enter_key.h"
#include "ui/framework/players_windows.h"
#include "uikit/graph.h"
#include "uikit/loader.h"
#include "uikit/package.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/tweens.h"

namespace Tolvaran {
namespace {

constexpr float fadeTime = 0.15f;
constexpr int shown = 1, hidden = 2;  // what a window event tells

void raise(g_emGlobleEventType type, const List<Value>& objs) {
  if (GlobleEvent::Instance) GlobleEvent::Instance->EventTriger(type, objs);
}

// Goes down the whole tree, so loaders nested in other components are reached as well.
void eachLoader(Component* holder, void (UI::Loader::*act)()) {
  for (int i = 0; i < holder->get_childCount(); ++i) {
    auto child = holder->getChildAt(i);
    if (auto loader = dynamic_cast<UI::Loader*>(child)) (loader->*act)();
    if (auto component = dynamic_cast<Component*>(child)) eachLoader(component, act);
  }
}

}  // namespace

Window::Window() {
  set_name("Window");
  onCapture(UI::EventType::TouchBegin).add(this, &Window::touched);
}

// --- Its parts

void Window::set_contentPane(Component* pane) {
  if (contentPane_ == pane) return;
  if (contentPane_) removeChild(contentPane_);
  contentPane_ = pane;
  if (!pane) {
    frame_ = nullptr;
    set_name("Window");
    return;
  }
  addChild(pane);
  setSize(pane->get_width(), pane->get_height());
  pane->fill();
  // The pane's name is used before it is overwritten: a pane "Shop" makes the window "Window -
  // Shop".
  set_name("Window - " + pane->get_name());
  pane->set_name("ContentPane");
  frame_ = dynamic_cast<Component*>(pane->getChild("frame"));
  if (!frame_) return;
  set_closeButton(frame_->getChild("closeButton"));
  set_contentArea(frame_->getChild("contentArea"));
}

void Window::set_closeButton(Element* button) {
  // Without this the former button would go on closing the window.
  if (closeButton_) closeButton_->onClick().remove(this, &Window::Hide);
  closeButton_ = button;
  if (button) button->onClick().add(this, &Window::Hide);
}

void Window::set_dragArea(Element* area) {
  if (dragArea_ == area) return;
  if (dragArea_) {
    dragArea_->set_draggable(false);
    dragArea_->on(UI::EventType::DragStart).remove(this, &Window::dragged);
  }
  dragArea_ = area;
  if (!area) return;
  // A graph with nothing drawn gets a transparent shape, which takes touches without being seen.
  if (auto graph = dynamic_cast<UI::Graph*>(area); graph && graph->get_empty()) graph->drawRect(0, {}, {0, 0, 0, 0});
  area->set_draggable(true);
  area->on(UI::EventType::DragStart).add(this, &Window::dragged);
}

void Window::dragged(UI::Event* event) {
  event->preventDefault();  // else the area would leave its window
  // The same touch goes on, now moving the window instead of the area.
  if (!NoMove) startDrag(event->touchId);
}

void Window::set_modal(bool v) {
  // The exchange yields the old value, so setting the same one again doesn't trouble the root.
  if (std::exchange(modal_, v) == v) return;
  if (auto root = get_root()) root->adjustModalLayer();
}

void Window::touched() {
  if (get_isShowing() && bringToFontOnClick) BringToFront();
}

// --- Showing and hiding

static void leaveToPlayer(const Window& window) {
  const Class& kind = *window.getClass();
  // Throws only if a script is acting, a game is running and the class is the player's to open.
  // The Show methods ask this before they change anything, so a refused window stays as it was.
  if (ScriptActs::now() && GameWatch::get_InGame() && isOpenedByPlayerAlone(kind.shortName()))
    throw std::runtime_error(kind.name + " is for the player to open");
}

void Window::Show(const Objects& objs) {
  leaveToPlayer(*this);
  Root::instance()->showWindow(this);
  // Comes before the events, so listeners find the window already updated with its arguments.
  OnShowUpdate(objs);
  raise(g_emGlobleEventType::OpenWindow, {Value(this)});
  raise(g_emGlobleEventType::WindowEvent, {Value(this), Value(shown)});
}

void Window::ShowOn(Root* root, const Objects& objs) {
  leaveToPlayer(*this);
  root->showWindow(this);
  OnShowUpdate(objs);
}

void Window::ShowOrUpdate(const Objects& objs) {
  // Only a real opening goes through Show and raises its events; an update raises none here.
  if (!get_isShowing()) return Show(objs);
  leaveToPlayer(*this);
  OnShowUpdate(objs);
  BringToFront();
}

void Window::ShowOnOrUpdate(Root* root, const Objects& objs) {
  if (!get_isShowing()) return ShowOn(root, objs);
  OnShowUpdate(objs);
}

// The player has just got past what a script shows.
static bool staysOpen(const Window& window) {
  // All three must hold; then Hide and HideImmediately return without doing anything.
  return ScriptActs::now() && Root::instance()->brokenOut && isOfPlayersWindow(&window);
}

void Window::Hide() {
  if (get_isShowing() && !staysOpen(*this)) DoHideAnimation();
}

void Window::HideImmediately() {
  if (staysOpen(*this)) return;
  if (auto root = get_root()) root->hideWindow(this);
  raise(g_emGlobleEventType::WindowEvent, {Value(this), Value(hidden)});
}

void Window::ToggleStatus() {
  // A window that shows beneath another isn't on top, so it goes through Show instead of being
  // hidden.
  if (get_isTop())
    Hide();
  else
    Show();
}

bool Window::get_isTop() const {
  auto holder = get_parent();
  // Later children are drawn over earlier ones, so the last is the top; without a parent there is
  // no top.
  return holder && holder->getChildIndex(this) == holder->get_childCount() - 1;
}

void Window::BringToFront() {
  if (auto root = get_root()) root->bringToFront(this);
}

void Window::BringToBack() {
  if (auto root = get_root()) root->bringToBack(this);
}

void Window::SetFull() {
  auto root = Root::instance();
  setSize(root->get_width(), root->get_height());
  setPosition(0, 0);
}

void Window::CenterOn(Root* root, bool restraint) {
  // Cut to whole units: a window 400 wide on a root of 1001 lands at 300, not 300.5.
  setPosition(std::trunc((root->get_width() - get_width()) / 2), std::trunc((root->get_height() - get_height()) / 2));
  if (restraint && (!get_parent() || get_parent() == root)) center(true);
}

void Window::stageChanged(bool onStage) {
  // Keeps the window alive to the end of this method, even if a handler drops the last other
  // reference.
  Ref<Window> held = this;
  Component::stageChanged(onStage);
  if (onStage)
    added();
  else
    removed();
}

ScriptActs Window::inItsName() const { return ScriptActs(ScriptActs::now() || isByScripts()); }

void Window::prepare() {
  // The flag is set before OnInit runs, so a prepare from within it can't start it again.
  if (!std::exchange(inited_, true)) OnInit();
}

void Window::added() {
  if (Stepping::now() || (ScriptActs::now() && isOfPlayersWindow(this))) UI::Pointer::instance().cameUp(this);
  // Later arrivals only load again what removed has released; initialising and recording positions
  // happen once.
  if (wasShown_) {
    eachLoader(this, &UI::Loader::reload);
    DoShowAnimation();
    return;
  }
  wasShown_ = true;
  prepare();
  if (get_isShowing()) DoShowAnimation();
  auto paths = get_AutoPosComonetPath();
  // Passing false puts off the recording until all paths are in. OnInit has run by now, so parts
  // it made can be found.
  for (auto& path : paths) AddAutoPosObj(path, false);
  if (!paths.empty()) RecordPos();
}

void Window::removed() {
  CloseModalWait();
  OnHide();
  eachLoader(this, &UI::Loader::release);
  if (modal_) UI::Root::instance()->adjustModalLayer();  // a script may have taken it off the screen by itself
}

void Window::DoShowAnimation() {
  if (openani && contentPane_) {
    contentPane_->set_alpha(0);
    UI::Tweens::alpha(contentPane_, 1, fadeTime);
  }
  // Called as soon as the fade starts, not when it ends.
  OnShown({});
}

void Window::onDispose() {
  // A detached wait pane is no longer among the children, so it has to be disposed of here.
  if (modalWaitPane_ && !modalWaitPane_->get_parent()) modalWaitPane_->Dispose();
  Component::onDispose();
  OnDispose();
}

void Window::OnDispose() {
  if (AutoPosComponet) AutoPosComponet.Clear();
}

void Window::OnUpdate() {
  FixPos();
  hearEnter(this);
}

// --- Waiting

void Window::ShowModalWait(int requestingCmd) {
  // A 0 leaves the command already waited for as it is.
  if (requestingCmd) requestingCmd_ = requestingCmd;
  if (ModalWaitPane.empty()) return;
  if (!modalWaitPane_) modalWaitPane_ = UI::Package::create(ModalWaitPane);
  if (!modalWaitPane_) return;
  LayoutModalWaitPane();
  addChild(modalWaitPane_);
}

void Window::LayoutModalWaitPane() {
  if (!contentArea_ || !frame_) {
    modalWaitPane_->setPosition(0, 0);
    return modalWaitPane_->setSize(get_width(), get_height());
  }
  // The content area's position is relative to the frame, but the wait pane is a child of the
  // window, hence the conversion.
  Vec2 at = frame_->toObject({contentArea_->get_x(), contentArea_->get_y()}, this);
  modalWaitPane_->setPosition(at.x, at.y);
  modalWaitPane_->setSize(contentArea_->get_width(), contentArea_->get_height());
}

bool Window::CloseModalWait(int requestingCmd) {
  // While command 5 is awaited, 7 closes nothing and returns false; 5 or 0 ends the waiting.
  if (requestingCmd && requestingCmd != requestingCmd_) return false;
  requestingCmd_ = 0;
  if (modalWaitPane_ && modalWaitPane_->get_parent() == this) removeChild(modalWaitPane_);
  return true;
}

// --- The safe area

void Window::AddAutoPosObj(const Str& path, bool update) {
  if (!contentPane_) return;
  Element* child = path == "this" ? contentPane_.get() : contentPane_->getChildByPath(path);
  if (!child) return;
  auto info = make<GObjectInfo>();
  info->gObj = child;
  AutoPosComponet[path] = info;
  if (update) RecordPos();
}

void Window::RecordPos() {
  for (auto& [path, info] : AutoPosComponet)
    if (info->gObj && !info->BeginPos) info->BeginPos = info->gObj->get_x();
}

void Window::FixPos() {
  if (!AutoPosComponet) return;
  // A negative inset counts from the right edge: -80 on a root 1920 wide gives a limit of 1840.
  float limit = SafeInset >= 0 ? SafeInset : SafeInset + UI::Root::instance()->get_width();
  for (auto& [path, info] : AutoPosComponet) {
    if (!info->gObj || !info->BeginPos) continue;
    float x = info->gObj->get_x();
    // Equality counts as outside, because a part moved to the limit stands exactly there next
    // time; otherwise it would jump between the limit and BeginPos.
    bool outside = SafeInset >= 0 ? x <= limit : x >= limit;
    info->gObj->set_x(outside ? limit : *info->BeginPos);
  }
}

}  // namespace Tolvaran

#include "ui/framework/window.inc"
