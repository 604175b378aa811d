/*
 * Shows what things on the map say, with one open bubble for each thing's ID. Get finds or makes
 * the bubble, fills it and calls follow, which OnUpdate repeats in each frame. follow lets
 * findSpot choose a side of the speaker, and placeAt then moves the bubble clear of the main
 * screen's parts and of earlier bubbles. The bubbles share m_DialogboxWindow; forget takes one out
 * as soon as it begins to close, so the next words get a new one.
 */
#include "ui/windows/tips/wnd_dialogbox_window.h"

#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/main_manager.h"
#include "npc/npc.h"
#include "ui/bindings/UI_Button_GamePlayMove.h"
#include "ui/bindings/UI_FiveElement.h"
#include "ui/bindings/UI_GameMainMiniBtnList.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_MiniMap.h"
#include "ui/bindings/UI_TreasureBookFollowList.h"
#include "ui/bindings/UI_UpUi.h"
#include "ui/bindings/UI_item_face.h"
#include "ui/bindings/UI_panel_Res.h"
#include "ui/framework/windows_at.h"
#include "ui/logic/orders/order.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/tips/map_anchor.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

// The thing itself, or who carries it; null when it is gone, or away with its bearer.
static Thing* speakerOf(Thing* thing) {
  if (!thing->IsValid) return nullptr;
  if (thing->AtG) return thing;
  Thing* carrier = Orders::carrierOf(thing);
  auto npc = as<Npc>(carrier);
  return npc && !npc->view ? nullptr : carrier;
}

// People, goods and news cover what lies behind them.
static float besideTheLists(Rect place) {
  constexpr float Gap = 4;
  auto screen = Wnd_GameMain::get_Ready();
  if (!screen) return place.x;
  auto& info = *screen->UIInfo;
  // A left list that ends at 200 moves the bubble to 204; a part on the right that starts at 1500
  // moves one 300 wide to 1196. `end` leaves out entries below the list's lower edge. Later parts
  // are checked against the place already moved.
  auto avoid = [&](const UI::Element& part, bool isLeft, float end = std::numeric_limits<float>::max()) {
    if (!part.get_showing()) return;
    const Rect taken = placeOnScreen(part);
    if (taken.y < end && taken.overlaps(place)) place.x = isLeft ? taken.right() + Gap : taken.x - Gap - place.width;
  };
  auto avoidEntries = [&](const UI::Component& list, bool isLeft) {
    const float end = placeOnScreen(list).bottom();
    for (int i = 0; i < list.get_childCount(); ++i) avoid(*list.getChildAt(i), isLeft, end);
  };
  avoidEntries(*info.m_lisNpcs, true);
  avoidEntries(*info.m_resfull->tree(), true);
  avoid(*info.miniMap(), false);
  avoid(*info.m_MiniBtns, false);
  avoid(*info.elementChart(), false);
  avoid(*info.followedTreasures(), false);
  avoidEntries(*info.m_msg, false);
  return place.x;
}

// How far up speech can be read: the clock and the speeds cover what lies behind them, too.
static float upperEdge(float left, float width) {
  auto screen = Wnd_GameMain::get_Ready();
  if (!screen) return 0;
  auto& info = *screen->UIInfo;
  float edge = 0;
  for (const UI::Element* part : std::initializer_list<UI::Element*>{info.topStrip(), info.speedPanel(), info.m_Slow}) {
    const Rect taken = placeOnScreen(*part);
    if (part->get_showing() && left < taken.right() && left + width > taken.x) edge = std::max(edge, taken.bottom());
  }
  return edge;
}

static bool fights(Thing* thing) {
  auto npc = as<Npc>(thing);
  return npc && npc->isFighting();
}

Wnd_DialogboxWindow* Wnd_DialogboxWindow::Get(int thingid) {
  auto found = m_DialogboxWindow.find(thingid);
  return found == m_DialogboxWindow.end() ? nullptr : found->second;
}

Wnd_DialogboxWindow* Wnd_DialogboxWindow::Get(const Str& str, Thing* t, float hidetimer, float Offsetx, float Offsety,
                                              int mode, bool forceShow) {
  Thing* speaker = t && MapCamera::Instance ? speakerOf(t) : nullptr;
  if (!speaker) return nullptr;
  bool carried = speaker != t;
  // Plain speech isn't begun off the screen. Questions, forced speech and the words of carried
  // things are.
  if (mode == 0 && !forceShow && !carried && !MapCamera::Instance->InScreen(t->Pos, 0.2f)) return nullptr;
  Ref<Wnd_DialogboxWindow> bubble = Find(t);
  if (!bubble) {
    m_DialogboxWindow[t->ID] = bubble = new Wnd_DialogboxWindow;
    bubble->thing = t;
    // Given once, so a bubble that gets new words keeps its rank among the others.
    bubble->spoke_ = ++count_;
    bubble->ShowOn(Root::instance());
    // Behind the main screen and all windows, but over the names on the map
    Root::instance()->setChildIndex(bubble, Root::instance()->getChildIndex(Wnd_GameMain::get_Instance()));
  }
  bubble->showstr = str;
  bubble->offset_ = {Offsetx, Offsety, 0};
  bubble->hidetimer = hidetimer;
  bubble->timer = 0;
  // Dropped with the old words: a caller that wants a click answered sets it after Get.
  bubble->clickface = {};
  bubble->set_touchable(mode != 0);
  bubble->DialogboxWindow->m_Mode->set_selectedIndex(mode);
  bubble->follow();
  return bubble;
}

void Wnd_DialogboxWindow::OnInit() {
  bringToFontOnClick = false;
  DialogboxWindow = UI::InGame::UI_DialogboxWindow::CreateInstance();
  setSize(300, 0);  // room for the text
  addChild(DialogboxWindow);
  DialogboxWindow->onClick().add([this] {  // on the face or on the words
    // Copied first, as the action may close the bubble, and OnHide clears clickface.
    if (auto act = clickface) act();
  });
  DialogboxWindow->getTransition("Show")->play();
}

void Wnd_DialogboxWindow::OnUpdate() {
  // Leaves at once, without the animation, because follow can't do without a speaker.
  if (!MainManager::Instance || !speakerOf(thing)) return DoDispose(true);
  // Time stands still while the game is paused and runs with its speed: 6 seconds are over after 2
  // at threefold speed. A hidetimer of 0 or less doesn't end the bubble.
  if (MainManager::Instance->get_Runing()) timer += Engine::Time::realDelta() * MainManager::Instance->gamespeed;
  if (hidetimer > 0 && timer >= hidetimer) DoDispose();
  follow();
}

// Who speaks later is read above those who spoke before.
float Wnd_DialogboxWindow::aboveOthers(const Rect& place) const {
  constexpr float Gap = 2;
  float y = place.y;
  // Rising above one bubble may end on another, so the passes go on until nothing moves. Each move
  // goes up, and just earlier bubbles count, so two can't push each other and the loop ends. Over
  // a bubble at y 200, one 40 high goes to 158.
  for (bool moved = true; std::exchange(moved, false);)
    for (auto& [id, other] : m_DialogboxWindow) {
      if (other->spoke_ >= spoke_) continue;
      const UI::Element& box = *other->DialogboxWindow;
      if (!Rect{other->get_x(), other->get_y(), box.get_width(), box.get_height()}.overlaps(
              {place.x, y, place.width, place.height}))
        continue;
      y = other->get_y() - place.height - Gap;
      moved = true;
    }
  // If there is no room left below the clock, overlapping words are better than covered ones.
  return y < upperEdge(place.x, place.width) ? place.y : y;
}

// Above his head, there to the right and to the left of him, and at the height of his face
static constexpr Vec2 Spots[] = {{0, 0}, {1, 0}, {-1, 0}, {1, 1}, {-1, 1}};

Rect Wnd_DialogboxWindow::placeAt(Vec2 spot, Vec2 top, float cell) const {
  constexpr float Shoulders = 0.65f, HeadBelow = 0.5f;  // cells
  const float width = DialogboxWindow->get_width(), height = DialogboxWindow->get_height();
  // For a bubble 200 by 60 and cells of 40, the spot {1, 0} starts 26 to the right of the head and
  // ends at its height. {1, 1} ends 50 below that.
  const Vec2 way{spot.x * (width / 2 + Shoulders * cell), spot.y * (height / 2 + HeadBelow * cell)};
  Rect place{top.x + std::round(way.x - width / 2), top.y + std::round(way.y) - height, width, height};
  // If the speaker's head is above the screen, the bubble isn't pulled down to the clock.
  auto belowTheClock = [&] { return top.y > 0 ? std::max(place.y, upperEdge(place.x, width)) : place.y; };
  place.y = belowTheClock();
  place.x = besideTheLists(place);
  // Asked again, as the step aside may have brought the bubble under another part of the upper
  // edge.
  place.y = belowTheClock();
  place.y = aboveOthers(place);
  return place;
}

// What he says hides nobody, if there is room for it. It doesn't follow each step of theirs.
void Wnd_DialogboxWindow::findSpot(Vec2 top, float cell) {
  constexpr float Awhile = 1, NameBelow = 0.5f;  // seconds; cells
  if ((looksIn_ -= Engine::Time::realDelta()) > 0) return;
  looksIn_ = Awhile;
  const Vec2 picture = toPicture(topOf(speakerOf(thing)) + offset_);
  auto hidden = [&](Vec2 spot) {
    Rect place = placeAt(spot, top, cell);
    // Half a cell more at the top, so that a figure just above counts if the bubble would cover
    // the name below it.
    place.y -= NameBelow * cell, place.height += NameBelow * cell;
    const Vec2 way = place.center() - top;
    // The query works in cells with y going up, the screen in units with y going down. With cells
    // of 40, a way of (80, -40) becomes 2 to the right and 1 up.
    const auto boxes =
        Engine::HitQuery::inBox(picture + Vec2{way.x, -way.y} / cell, Vec2{place.width, place.height} / cell);
    return std::ranges::count_if(boxes, [](Engine::HitBox* box) {
      auto body = as<NpcHitBox>(box);
      auto view = body ? as<NpcView>(body->npc->view.get()) : nullptr;
      return view && view->get_ViewInScreen();
    });
  };
  auto fewest = hidden(spot_);
  // The present spot stays unless another hides fewer people, and once nobody is hidden no more
  // are tried. This keeps the bubble from hopping between equal spots.
  for (Vec2 spot : Spots)
    if (fewest > 0)
      if (auto count = hidden(spot); count < fewest) spot_ = spot, fewest = count;
}

void Wnd_DialogboxWindow::follow() {
  Thing* speaker = speakerOf(thing);
  // The words of a carried thing appear over its bearer, so its name goes before them.
  DialogboxWindow->speech()->set_text(speaker == thing ? showstr : thing->GetName() + ":" + showstr);
  auto at = onScreen(topOf(speaker) + offset_);
  if (!at) return;
  const bool isQuestion = get_touchable();
  const float cell = cellHeight();
  // A question keeps its side, so it doesn't change over while the player reaches for it.
  if (!isQuestion) findSpot(*at, cell);
  const Rect place = placeAt(spot_, *at, cell);
  setPosition(place.x, place.y);
  const bool hasMap = MapCamera::Instance->MainCamera->layerMask != 0;
  const bool lookedBehind = !isQuestion && place.contains(Root::instance()->fromScreen(Engine::Input::pointer()));
  // The first case that fits wins: under the pointer a fighter's words fade to 0.15, not 0.4. If
  // the camera draws no layers, speech vanishes with the map but a question stays.
  set_alpha(!hasMap && !isQuestion ? 0
            : lookedBehind         ? 0.15f
            : fights(speaker)      ? 0.4f  // whoever fights is seen behind his words
                                   : 1);
}

void Wnd_DialogboxWindow::DoDispose(bool noani) {
  if (noani) return HideImmediately();
  // Closing twice would start the animation again.
  if (std::exchange(isDisposing, true)) return;
  forget();
  DialogboxWindow->getTransition("Show")->playReverse([this] { HideImmediately(); });
}

void Wnd_DialogboxWindow::OnHide() {
  DialogboxWindow->getTransition("Show")->stop(false);
  clickface = {};
  // After DoDispose the entry is already gone. This catches bubbles that are hidden without it.
  if (!std::exchange(isDisposing, true)) forget();
}

void Wnd_DialogboxWindow::forget() {
  // Looks for the window itself, so the entry of another bubble stays untouched.
  std::erase_if(m_DialogboxWindow, [this](auto& entry) { return entry.second == this; });
}

}  // namespace Tolvaran

#include "ui/windows/tips/wnd_dialogbox_window.inc"
