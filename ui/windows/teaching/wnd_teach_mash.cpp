/*
 * Covers the screen with a shade that has one hole, and holds the game paused while it is shown.
 * LockObject puts the hole over an element and LockRect over a place of the map; LockObjectWait
 * wraps the former in a task that ends when the mask is hidden. While an element is bound,
 * OnUpdate keeps the hole on it and hides the mask once it was clicked or is no longer showing.
 * Pause, input lock and click handler are taken on the way in and given back in OnHide, so the
 * mask must always end through Hide.
 */
#include "ui/windows/teaching/wnd_teach_mash.h"

#include "engine/app/time.h"
#include "engine/draw/canvas.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_PanelTeach.h"
#include "ui/bindings/UI_SpeedBtn.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_ZhenMainMap.h"
#include "ui/bindings/UI_bnt_zhenmainplane.h"
#include "ui/framework/windows_at.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/teaching/wnd_teach_show.h"
#include "ui/windows/tips/map_anchor.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "ui/windows/wnd_message.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/combo_box.h"
#include "uikit/list_view.h"
#include "uikit/pointer.h"
#include "uikit/tweens.h"

namespace Tolvaran {

namespace {

constexpr float Glide = 0.2f;  // seconds that the hole takes to a new place
constexpr float Inset = 5;     // the hole is that much smaller than a large element, on each side
constexpr float LargeFrom = 50;
constexpr float TipRoom = 58;  // between the hole and a text beside it

// Does nothing while there is no UILogicMgr or it has no BasicMode.
void selectOnMap(int justThing) {
  if (auto& logic = UILogicMgr::Instance; logic && logic->BasicMode) logic->BasicMode->JustThing = justThing;
}

// Texts to read before the click, which stay bright: the prologue's task, and a question with its answers.
std::vector<Ref<Element>> toBeRead(Element* bound) {
  std::vector<Ref<Element>> texts;
  if (auto screen = Wnd_GameMain::get_Ready()) texts.emplace_back(screen->UIInfo->m_TeachPanel);
  // Starts at the bound element itself and climbs to the top. With nothing bound only the panel
  // above is left.
  for (Element* holder = bound; holder; holder = holder->get_parent()) {
    if (as<Wnd_Message>(holder)) texts.emplace_back(holder);
    if (auto story = as<Wnd_StorySelect>(holder))
      texts.insert(texts.end(), {story->UIInfo->m_frame, story->UIInfo->m_selection});
  }
  // A text that can't be seen would leave a bright patch with nothing in it.
  std::erase_if(texts, [](auto& text) { return !text->get_showing() || text->get_alpha() == 0; });
  return texts;
}

// The parts of `area` that lie outside `hole`
std::vector<Rect> around(const Rect& area, const Rect& hole) {
  // Cuts the area into strips above and below the hole, over the full width, and pieces left and
  // right of it. A 100 by 100 area at 0, 0 with a 40 by 10 hole at 20, 30 gives heights of 30
  // above and 60 below, and widths of 20 left and 40 right.
  if (!area.overlaps(hole)) return {area};
  const float top = std::max(area.y, hole.y), bottom = std::min(area.bottom(), hole.bottom());
  std::vector<Rect> parts{{area.x, area.y, area.width, top - area.y},
                          {area.x, bottom, area.width, area.bottom() - bottom},
                          {area.x, top, hole.x - area.x, bottom - top},
                          {hole.right(), top, area.right() - hole.right(), bottom - top}};
  // A hole that reaches an edge or beyond leaves strips of zero or negative size there.
  std::erase_if(parts, [](auto& part) { return part.width <= 0 || part.height <= 0; });
  return parts;
}

// A button is barred itself; in a list, the whole list stops taking touches too. The element must
// not be null, since its parent is asked for.
void permit(Element* element, bool permitted) {
  if (auto button = dynamic_cast<UI::Button*>(element)) button->permitted = permitted;
  if (auto list = dynamic_cast<UI::ListView*>(element->get_parent())) list->set_touchable(permitted);
}

}  // namespace

// False if the press lands on the mask or on anything inside it, found by climbing from the
// element that was hit. Without a mask every press may pass.
bool Wnd_TeachMash::CheckTouchEnable() {
  if (!get_HasInstance() || !get_Instance()->UIInfo) return true;
  auto& pointer = UI::Pointer::instance();
  for (Element* target = pointer.hit(pointer.position()); target; target = target->get_parent())
    if (target == get_Instance()) return false;
  return true;
}

void Wnd_TeachMash::OnInit() {
  SingletonWindowEx::OnInit();
  openani = bringToFontOnClick = false;
  SetFull();
  UIInfo->fill();
  UIInfo->set_opaque(true);
  auto hole = UIInfo->m_Hole;
  hole->setPosition(0, 0);
  // The hole starts as large as the mask, so nothing is dark before the first lock.
  hole->setSize(get_width(), get_height());
  UIInfo->setHole(hole);
  UIInfo->shade()->painter = [this](Engine::Canvas& canvas, Vec2 size) { darken(canvas, size); };
  HideMove();
}

void Wnd_TeachMash::darken(Engine::Canvas& canvas, Vec2 size) const {
  constexpr Color32 Dark(0, 0, 0, 135);
  std::vector<Rect> lit{boxOf(*UIInfo->m_Hole)};
  for (auto& text : toBeRead(BindObj)) {
    // Both corners are converted, not the size, so a scaled text gets its box right.
    Vec2 at = text->toObject({0, 0}, UIInfo), end = text->toObject({text->get_width(), text->get_height()}, UIInfo);
    lit.push_back({at.x, at.y, end.x - at.x, end.y - at.y});
  }
  std::vector<Rect> dark{{0, 0, size.x, size.y}};
  // Each light is cut out of all that is still dark. The remaining parts never overlap, which
  // matters because the shade is translucent and would be darker where it is painted twice.
  for (auto& light : lit) {
    std::vector<Rect> rest;
    for (auto& part : dark) std::ranges::copy(around(part, light), std::back_inserter(rest));
    dark = std::move(rest);
  }
  for (auto& part : dark) canvas.fill({part.x, part.y, part.width, part.height}, Dark);
}

// Above all windows, and above it the arrow and the texts of the lesson.
void Wnd_TeachMash::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  SetFull();
  auto root = Root::instance();
  // An earlier call left this true, so it is opened while the windows are put on top, and closed
  // again afterwards.
  root->LockBringTop = false;
  root->IgnoreModal = true;
  Wnd_GameMain::AddTopTipWin(this);
  if (auto arrow = Wnd_Arrow::shown()) Wnd_GameMain::AddTopTipWin(arrow);
  if (auto lesson = Wnd_TeachShow::shown()) Wnd_GameMain::AddTopTipWin(lesson);
  root->LockBringTop = true;
  // This runs again whenever a mask that is already shown gets a new target. The pause is taken
  // just once, as OnHide gives it back once.
  if (pause_ || !World::Instance) return;
  // The speed button rests during a pause of the system.
  auto screen = Wnd_GameMain::get_Ready();
  // Kept in a field so that OnHide passes Play the same choice that Pause got here.
  speedButton_ = BindObj && screen && BindObj == screen->UIInfo->speedPanel()->m_speedBtn;
  pause_ = true;
  MainManager::Instance->Pause(!speedButton_);
}

// Each hold is cleared as it is given back, so a second call doesn't release the input lock or the
// pause twice.
void Wnd_TeachMash::OnHide() {
  UILogicMgr::Instance->NoClick = UI::Pointer::instance().locks.scroll = false;
  Root::instance()->LockBringTop = Root::instance()->IgnoreModal = false;
  Wnd_GameMain::RemoveTopTipWin(this);
  selectOnMap(-1);
  if (std::exchange(_dolock, false) && TeachExMgr::Instance) TeachExMgr::Instance->UnLockInput();
  if (BindObj) {
    if (Wnd_Arrow::get_HasInstance()) Wnd_Arrow::get_Instance()->Hide();
    NoMove = false;
    bind(nullptr);
  }
  if (std::exchange(pause_, false) && MainManager::Instance) MainManager::Instance->Play(0, !speedButton_);
  SingletonWindowEx::OnHide();
}

// Moves the click handler from the old element to the new one, so that at most one element has it.
// Clearing clicked_ keeps a click on the old element from ending the new lock.
void Wnd_TeachMash::bind(Element* obj) {
  // Windows replace the click handlers of their buttons at will, but not these.
  auto clicks = [](Element * element) -> auto& { return element->onCapture(UI::EventType::Click); };
  if (BindObj) clicks(BindObj).remove(this, &Wnd_TeachMash::noteClick);
  BindObj = obj;
  clicked_ = false;
  if (obj) clicks(obj).add(this, &Wnd_TeachMash::noteClick);
}

void Wnd_TeachMash::OnClickObj() {
  UIInfo->m_Hole->setSize(0, 0);
  Hide();
}

// --- An element

std::pair<Vec2, Vec2> Wnd_TeachMash::placeOf(Element& obj) const {
  // Element and mask may differ in scale, so the size is the distance between two converted
  // corners. Unscaled, an element 100 wide at x 200 gets a hole 90 wide at 205, while one that is
  // 40 wide keeps its full size.
  Vec2 at = obj.toObject({0, 0}, UIInfo);
  Vec2 size = obj.toObject({obj.get_width(), obj.get_height()}, UIInfo) - at;
  if (obj.get_width() > LargeFrom) at.x += Inset, size.x -= 2 * Inset;
  if (obj.get_height() > LargeFrom) at.y += Inset, size.y -= 2 * Inset;
  return {at, size};
}

void Wnd_TeachMash::LockObject(Element* obj, bool showbiank, int dir, float h, float w, float fx, float fy,
                               float movetime, bool moveanim, bool needArrow) {
  selectOnMap(-1);
  // Must come before ShowOrUpdate: OnShowUpdate looks at BindObj to tell whether the speed button
  // is the target.
  bind(obj);
  if (obj) {
    // One entry for each dir from 0 to 7, which picks the axes and signs of the arrow's offset.
    // With fx 10 and fy 4, dir 2 gives 0, 4 and dir 5 gives -10, -4. Any other dir takes fx and fy
    // as they are.
    const Vec2 offsets[] = {{fx, 0}, {fx, fy}, {0, fy}, {-fx, fy}, {-fx, 0}, {-fx, -fy}, {0, -fy}, {fx, -fy}};
    Vec2 offset = dir >= 0 && dir < 8 ? offsets[dir] : Vec2{fx, fy};
    if (needArrow) Wnd_Arrow::get_Instance()->ArrowUI(obj, dir, offset.x, offset.y);
    NoMove = true;
  }
  ShowOrUpdate();
  UILogicMgr::Instance->NoClick = true;
  // Without an element the mask is shown and clicks are barred, but the hole stays where it was.
  if (!obj) return;
  auto [at, size] = placeOf(*obj);
  at = at + Vec2{fx, fy};
  if (w != 0) size.x = w;
  if (h != 0) size.y = h;
  moveHole(at, size, movetime);
  // Until then OnUpdate leaves the hole alone, or it would jump to its goal and spoil the glide.
  arrival_ = Engine::Time::real() + movetime;
  frame(showbiank, at, {w, h});
  // The area that texts are placed around reaches past the hole on all sides: a hole at x 300
  // makes it begin at 242.
  UIInfo->m_pos->setPosition(at.x - TipRoom, at.y - TipRoom);
  UIInfo->m_pos->setSize(size.x + 2 * TipRoom, size.y + 6 + 2 * TipRoom);
  if (size.x > 0 && size.y > 0 && moveanim)
    DoMove({at.x + size.x / 2, at.y + size.y / 2, 0}, size);
  else
    HideMove();
}

Task<> Wnd_TeachMash::LockObjectWait(Ref<Element> obj, bool showbiank, int dir, float h, float w, float fx, float fy,
                                     bool teaching, bool dolock, Action<> back, bool needArrow) {
  Ref<Wnd_TeachMash> mask = get_Instance();
  if (mask->get_isShowing()) mask->Hide();  // gives back what an earlier lock holds
  if (dolock && TeachExMgr::Instance) TeachExMgr::Instance->LockInput();
  // Set after the Hide above, since OnHide reads and clears _dolock for the lock that ends there.
  mask->_teaching = teaching;
  mask->_dolock = dolock;
  mask->LockObject(obj, showbiank, dir, h, w, fx, fy, Glide, true, needArrow);
  // Stays up until the hole has arrived, and is taken away below even if the mask was hidden
  // meanwhile.
  mask->UIInfo->blocker()->set_visible(true);
  if (teaching) {
    permit(obj, false);
    UI::Pointer::instance().locks.scroll = true;  // else the player could turn it out of its list
  }
  std::function<bool()> arrived = [mask] { return !mask->UIInfo->m_Hole->get_hasTween(); };
  co_await Until(arrived);
  // The mask may have been hidden during the glide; then back isn't called and the lesson's flags
  // stay as they are.
  if (teaching && mask->get_isShowing()) {
    if (back) back();
    permit(obj, true);
    if (auto& lessons = TeachingMgr::Instance) {
      auto editor = Wnd_CreateZhen::get_HasInstance() ? Wnd_CreateZhen::get_Instance() : nullptr;
      lessons->NoQuit = false;
      // The one target that can't be skipped is the main map of the formation editor while that is
      // open.
      lessons->canskip = !(editor && editor->get_isShowing() && obj == editor->UIInfo->m_zhenmap->m_zhenmain);
    }
  }
  mask->UIInfo->blocker()->set_visible(false);
  std::function<bool()> hidden = [mask] { return !mask->get_isShowing(); };
  co_await Until(hidden);
  if (teaching) {
    // Gives a list its touch back; the button alone is then barred again.
    permit(obj, true);  // also when it ended on the way
    if (auto button = as<UI::Button>(obj.get())) button->permitted = false;
  }
}

// The hole follows an element that moves. One that is gone can't be clicked any more.
void Wnd_TeachMash::OnUpdate() {
  // A click only sets a flag, and the mask closes here, so the element's own handlers aren't cut
  // short by the Hide.
  if (clicked_) return OnClickObj();
  if (BindObj) {
    if (TeachingMgr::Instance && TeachingMgr::Instance->doskip && _teaching) return clickForPlayer();
    if (!BindObj->get_showing()) return Hide();
    if (Engine::Time::real() >= arrival_) {
      auto [at, size] = placeOf(*BindObj);
      UIInfo->m_Hole->setPosition(at.x, at.y);
      UIInfo->m_Hole->setSize(size.x, size.y);
    }
  }
  SingletonWindowEx::OnUpdate();
}

void Wnd_TeachMash::clickForPlayer() {
  // Holds the element for the whole method: the click may hide the mask, and that empties BindObj.
  Ref<Element> obj = BindObj;
  // Cleared before the click, so that the next update doesn't click once more.
  TeachingMgr::Instance->doskip = false;
  if (auto button = as<UI::Button>(obj.get())) button->click(true, /*callHandlers=*/false);
  TeachingMgr::click(*obj);
  // The click may need what these permit.
  Wnd_World::LockSize = UILogicMgr::LockDrag = UILogicModeBase::UnLockShowThingInfo = false;
}

// --- A place on the map

void Wnd_TeachMash::LockRect(int key, float w, float h, bool showbiank) {
  LockRect(GridMgr::Inst->Grid2Pos(key), w, h, showbiank);
}

void Wnd_TeachMash::LockRect(Vec3 pos, float w, float h, bool showbiank) {
  // With nothing bound, no click on an element ends this mask and the hole doesn't follow the map;
  // the caller has to hide it.
  bind(nullptr);
  ShowOrUpdate();
  // A place with no position on screen falls back to the middle of the mask. In one of 1920 by
  // 1080, a hole of 200 by 100 then has its corner at 860, 490.
  Vec2 corner = onScreen(pos).value_or(Vec2{get_width() / 2, get_height() / 2}) - Vec2{w / 2, h / 2};
  moveHole(corner, {w, h}, Glide);
  frame(showbiank, corner, {w, h});
  UIInfo->m_pos->setPosition(corner.x - TipRoom, corner.y - TipRoom);
  UIInfo->m_pos->setSize(w + 2 * TipRoom, h + 2 * TipRoom);
  if (w > 0)
    DoMove({corner.x + w / 2, corner.y + h / 2, 0}, {w, h});
  else
    HideMove();
}

// --- What moves

void Wnd_TeachMash::moveHole(Vec2 at, Vec2 size, float seconds) {
  auto hole = UIInfo->m_Hole;
  // A glide still under way would go on pulling the hole to its old goal.
  UI::Tweens::kill(hole);
  if (seconds <= 0) {
    hole->setPosition(at.x, at.y);
    hole->setSize(size.x, size.y);
    return HideMove();
  }
  UI::Tweens::move(hole, at, seconds);
  UI::Tweens::resize(hole, size, seconds)->onEnd([this] { HideMove(); });
}

void Wnd_TeachMash::frame(bool shown, Vec2 at, Vec2 size) {
  auto border = UIInfo->border();
  border->set_visible(shown);
  UI::Tweens::kill(border);
  UI::Tweens::move(border, at, Glide);
  UI::Tweens::resize(border, size, Glide);
}

// Two rectangles shrink onto the hole, to lead the eye there.
void Wnd_TeachMash::DoMove(Vec3 pos, Vec2 size) {
  // Starts at two and a half times the hole, within limits: a hole of 400 by 200 starts at 1000 by
  // 500, while one of 100 by 60 is raised to 640 by 360.
  Vec2 from{std::clamp(2.5f * size.x, 640.f, 1920.f), std::clamp(2.5f * size.y, 360.f, 1080.f)};
  for (auto [picture, seconds] : {std::pair{UIInfo->m_d1.get(), 0.2f}, {UIInfo->m_d2.get(), 0.5f}}) {
    UI::Tweens::kill(picture);
    picture->set_visible(true);
    picture->setSize(from.x, from.y);
    // pos is the centre of the hole, so half the size is taken off for the corner, at the start
    // and at the goal alike. Moving and resizing take the same time, which lets both finish
    // together.
    picture->setPosition(pos.x - from.x / 2, pos.y - from.y / 2);
    UI::Tweens::resize(picture, size, seconds);
    UI::Tweens::move(picture, {pos.x - size.x / 2, pos.y - size.y / 2}, seconds);
  }
}

void Wnd_TeachMash::HideMove() {
  for (UI::Element* picture : std::initializer_list<UI::Element*>{UIInfo->m_d1, UIInfo->m_d2, UIInfo->m_d3})
    picture->set_visible(false);
}

}  // namespace Tolvaran

#include "ui/windows/teaching/wnd_teach_mash.inc"
