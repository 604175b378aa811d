// Which labels are shown, and where.
#include "ui/labels/thing_hud.h"

#include "defs/area_type_def.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "engine/input/pointer.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/running.h"
#include "npc/npc.h"
#include "save/player_settings.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_Panel_ThingInfo.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/framework/input_mgr.h"
#include "ui/labels/taken_rows.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using UI::InGame::UI_ThingHUD;

namespace {

constexpr float NearSize = 6, FarSize = 16;    // of the camera
constexpr float IdleForLong = 600;             // seconds that a workshop with orders has stood still
constexpr float LineHeight = 16, NameTop = 2;  // as in the layout
constexpr float LiesDown = 0.5f;               // cells: whose eyes are no higher, or this much lower than before
constexpr int HudMaxShowPerRound = 30, HudMaxCreatePerRound = 10;

float cellHeight() { return UI::Root::instance()->get_height() / (2 * MapCamera::Instance->get_OSize()); }

// Behind all windows
UI::Component* layer() {
  static auto& labels = *new Ref<UI::Component>;
  if (!labels) {
    labels = new UI::Component;
    labels->set_touchable(false);
  }
  if (!labels->get_parent()) UI::Root::instance()->addChildAt(labels, 0);
  return labels;
}

}  // namespace

ThingHUD::ThingHUD(Thing* t, AreaBase* a) : thing(t), area(a) {
  for (size_t i = 0; t && i < all_.size(); ++i)  // a script may still hold its former one
    if (all_[i]->thing == t) all_[i]->Hide();
  if (t) std::erase_if(all_, [t](ThingHUD* former) { return former->thing == t; });
  all_.push_back(this);
}

ThingHUD::~ThingHUD() {
  Hide();
  std::erase(all_, this);
}

void ThingHUD::Show() {
  if (UIInfo) return;
  if (spare_.empty()) {
    UIInfo = UI_ThingHUD::CreateInstance();
    if (!UIInfo) return;
    UIInfo->set_touchable(false);
  } else {
    UIInfo = spare_.back();
    spare_.pop_back();
  }
  layer()->addChildAt(UIInfo, as<Npc>(thing) ? layer()->get_childCount() : 0);  // people's names lie over all others
  // Whoever had the label before may have been better off: that is no blow to blink for.
  for (auto& bar : {UIInfo->m_Hp, UIInfo->m_Ling}) bar->set_value(0);
  UpdateBase();
}

void ThingHUD::Hide() {
  if (!UIInfo) return;
  UIInfo->removeFromParent();
  line_ = changesIn_ = eyesAt_ = 0;
  stands_.reset();
  spot_ = AtFeet;
  for (Row which : {Name, Honour, Job}) show(which, true, 1);
  spare_.push_back(UIInfo);
  UIInfo = nullptr;
}

bool ThingHUD::isHiddenByFog() const { return !thing->get_IsPlayerThing() && !isFogOff() && thing->get_InDark(); }

bool ThingHUD::CheckShow(bool altShow, bool thingFarSize, bool areaFarSize) const {
  if (area) {
    bool wanted = areaFarSize || area->def->Name == "MapFlagArea" || AreaMgr::Instance->Showing == area->def->Name;
    return wanted && MapCamera::Instance->InScreen(area->Center);
  }
  if (!MapCamera::Instance->InScreen(thing->get_ViewPos())) return false;
  const bool isHidden = thing->get_IsHide() && !as<ItemThing>(thing);  // a shelf shows what stands on it
  if (!thing->AtG || isHidden || (thing->HideHUD && !thing->IsSelected)) return false;
  bool near = altShow || !thingFarSize;
  if (auto npc = as<Npc>(thing)) {
    auto view = as<NpcView>(npc->view.get());
    if (!view || !view->get_ViewInScreen() || npc->get_IsPart()) return false;
    if (thingFarSize && !thing->IsSelected && !PlayerSettings::ShowNpcHud.on()) return false;
    return !isHiddenByFog();
  }
  auto building = as<BuildingThing>(thing);
  BuildingProduce* shop = building ? building->ProduceMachine.get() : nullptr;
  bool wanted =
      near || (building ? shop && shop->GetTaskCount() > 0 && shop->FreeTime >= IdleForLong : thing->IsSelected);
  return wanted && !isHiddenByFog();
}

static Vec2 onScreen(Vec2 picture) {
  const Vec3 pixel = MapCamera::Instance->MainCamera->worldToScreen({picture.x, picture.y, 0});
  return UI::Root::instance()->fromScreen(pixel.xy());
}

Vec2 ThingHUD::place() const {
  auto npc = as<Npc>(thing);
  auto view = npc ? as<NpcView>(npc->view.get()) : nullptr;
  Vec2 at = toPicture(area   ? area->Center
                      : view ? view->get_Pos() + Vec3(0, view->get_Height())
                             : thing->get_ViewPos());
  return onScreen({at.x, at.y - 0.36f});
}

Vec2 ThingHUD::eyes() const { return onScreen(toPicture(as<NpcView>(as<Npc>(thing)->view.get())->get_HeadPos())); }

// It doesn't sway with each of his movements, or names would.
void ThingHUD::measure() {
  constexpr float Breadth = 0.6f;  // cells
  const float cell = cellHeight();
  const Vec2 eyes = this->eyes();
  const float high = std::max(at_.y - eyes.y, 0.f) / cell;
  if (high > eyesAt_ || high < eyesAt_ - LiesDown) eyesAt_ = high;
  body_ = {eyes.x - Breadth / 2 * cell, at_.y - eyesAt_ * cell, Breadth * cell, eyesAt_ * cell};
}

void ThingHUD::Clear() {
  for (ThingHUD* hud : all_) hud->Hide();
  all_.clear();
  ofAreas_.clear();
}

void ThingHUD::followAreas() {
  if (!AreaMgr::Instance) return;
  size_t count = 0;
  for (auto& area : AreaMgr::Instance->m_lisAreas) {
    if (!area->HasHUD || area->m_lisGrids.empty()) continue;
    if (count == ofAreas_.size()) ofAreas_.emplace_back();
    if (!ofAreas_[count] || ofAreas_[count]->area != area) ofAreas_[count] = new ThingHUD(nullptr, area);
    ++count;
  }
  ofAreas_.resize(count);
}

void ThingHUD::UpdateAll(float dt) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return;
  followAreas();
  const bool setsKeys = InputMgr::Instance && InputMgr::Instance->get_OpenState();
  altShow_ = Engine::Input::held(Engine::KeyCode::LeftAlt) && !setsKeys;
  float size = MapCamera::Instance->get_OSize();
  auto screen = Wnd_GameMain::get_Ready();
  const bool drawn = MapCamera::Instance->MainCamera->layerMask != 0 && screen && screen->get_isShowing() &&
                     screen->UIInfo->get_visible();
  int opened = 0, created = 0;
  for (ThingHUD* hud : all_) {
    if (!drawn || !hud->CheckShow(altShow_, size > NearSize, size > FarSize)) {
      hud->Hide();
      continue;
    }
    if (!hud->UIInfo && ++opened <= HudMaxShowPerRound && (!spare_.empty() || ++created <= HudMaxCreatePerRound))
      hud->Show();
    if (!hud->UIInfo) continue;
    if ((hud->refreshIn_ -= dt) <= 0) hud->UpdateBase();
    hud->UpdateState();
    const Vec2 at = hud->place();
    hud->at_ = {std::round(at.x), std::round(at.y)};
    hud->UIInfo->setPosition(hud->at_.x, hud->at_.y);
  }
  spreadLabels(dt);
}

// Whom the player has selected or points at; those are read whoever stands beside them.
static bool isMeant(Thing* thing, Npc* pointedAt) { return thing->IsSelected || thing == pointedAt; }

// One sees what it is; its name would be taken for that of a person who stands there.
static bool isWild(Thing* thing) {
  return as<Npc>(thing)->get_RaceType() == g_emNpcRaceType::Animal && !thing->get_IsPlayerThing();
}

static Npc* underPointer() {
  const Vec2 pointer = Engine::Input::pointer();
  if (Engine::Pointer::overInterface && Engine::Pointer::overInterface(pointer)) return nullptr;
  const auto people = NpcView::seenAt(MapCamera::Instance->MainCamera->screenToWorld(pointer).xy());
  return people.empty() ? nullptr : people[0].get();
}

namespace {

// What the screen always has at its lower edge, before the map
TakenRows lowerBars() {
  TakenRows bars;
  auto screen = Wnd_GameMain::get_Ready();
  if (!screen) return bars;
  const auto& info = *screen->UIInfo;
  const auto& panel = *info.m_thinginfo;
  for (const UI::Element* bar :
       std::initializer_list<const UI::Element*>{info.ordersBackdrop(), panel.backdrop(), panel.m_NpcInfoBnts,
                                                 info.m_MainMenu, info.m_teambnt, info.m_searchbnt})
    if (bar->get_showing()) {
      const Vec2 corner = bar->toObject({}, UI::Root::instance());
      bars.push_back({corner.x, corner.y, bar->get_width(), bar->get_height()});
    }
  return bars;
}

}  // namespace

// From the usual place of what he says
Vec2 ThingHUD::wayTo(Spot spot) const {
  constexpr float Hair = 0.45f, HalfHead = 0.35f;  // cells
  constexpr float Bottom = 28;                     // as in the layout
  const float cell = cellHeight(), eyes = body_.y - at_.y;
  if (spot == AtFeet) {  // his title stands on the name, and would hide him where he lies
    const bool hidesHim = eyesAt_ < LiesDown && !UIInfo->m_npctitle->get_text().empty();
    return {0, hidesHim ? LineHeight : 0};
  }
  const float job = UIInfo->job()->get_text().empty() ? 0 : LineHeight;
  if (spot == OverHead) return {0, eyes - Hair * cell - Bottom - job};
  const float beside = UIInfo->m_title->get_width() / 2 + HalfHead * cell;
  return {spot == LeftOfHead ? -beside : beside, eyes - Bottom / 2};
}

// At his feet his name would lie on somebody who stands before him, as if it was theirs: then it stands where it lies
// on nobody. Others pass, so it changes its place after a while only. Fighters always have it at their feet, or it
// would go up and down all the time.
bool ThingHUD::findSpot(const std::vector<ThingHUD*>& people, float dt) {
  constexpr float Awhile = 2, Row = 0.3f;  // seconds; cells
  const auto isFree = [&](Spot spot) {
    const Vec2 way = wayTo(spot);
    const float width = UIInfo->m_title->get_width(), row = spot <= OverHead ? Row * cellHeight() : -1;
    const Rect name{at_.x + way.x - width / 2, at_.y + NameTop + way.y, width, LineHeight};
    return name.y > 0 && std::ranges::none_of(people, [&](ThingHUD* other) {
             return other != this && std::abs(other->at_.y - at_.y) > row && name.overlaps(other->body_);
           });
  };
  std::vector spots{AtFeet};
  if (!as<Npc>(thing)->isFighting()) spots = {AtFeet, OverHead, LeftOfHead, RightOfHead};
  const auto free = std::ranges::find_if(spots, isFree);
  const Spot wanted = free == spots.end() ? AtFeet : *free;
  changesIn_ = wanted == spot_ ? Awhile : changesIn_ - dt;
  if (changesIn_ <= 0) spot_ = wanted;
  return free != spots.end();
}

// Where people crowd together, what stands by them makes room: name, bars and job move down as one. Of those who fight
// one wants to see at once whose they are and how they are: their bars stay near them, names stand where there is room,
// and deeds where nobody else needs it. Titles do so everywhere, or those who walk together would wear a tower of them.
void ThingHUD::spreadLabels(float dt) {
  constexpr float Farthest = 60;
  constexpr size_t TooMany = 120;  // nobody reads so many names
  std::vector<ThingHUD*> people;
  for (ThingHUD* hud : all_)
    if (hud->UIInfo && as<Npc>(hud->thing)) people.push_back(hud);
  for (ThingHUD* hud : people) hud->measure();
  // Whoever has made room goes on doing so until he stands well above the other: fighters dart about, and their names
  // would change places with each step. An enemy's stands above those of whoever fights him.
  Npc* pointedAt = underPointer();
  std::ranges::sort(people, {}, [=](ThingHUD* hud) {
    constexpr float LabelHeight = 28;
    const float ahead = hud->thing->get_IsEnemyThing() && as<Npc>(hud->thing)->isFighting() ? LabelHeight : 0;
    return std::tuple(!isMeant(hud->thing, pointedAt), hud->at_.y + std::max(hud->line_, 0.f) / 3 - ahead,
                      hud->thing->ID);
  });
  const float cell = cellHeight();
  const TakenRows bars = lowerBars();
  TakenRows taken;
  const bool tooMany = people.size() > TooMany;
  for (ThingHUD* hud : people) {
    const bool fights = as<Npc>(hud->thing)->isFighting();
    const bool liesOnSomebody = !tooMany && !hud->findSpot(people, dt) && !fights;
    std::vector<Rect> rows{hud->row(Bars), hud->row(Name)};
    if (!fights && hud->row(Job).width > 0) rows.push_back(hud->row(Job));
    const auto roomFor = [&](std::vector<Rect> rows, Spot spot, const TakenRows& others) {
      const float start = hud->wayTo(spot).y;
      for (Rect& row : rows) row = lowered(row, start);
      const auto room = tooMany ? 0 : others.roomFor(rows, Farthest, /*above=*/spot == OverHead);
      return room ? std::optional(start + *room) : std::nullopt;
    };
    auto room = roomFor(rows, hud->spot_, taken);
    const float atOnce = isMeant(hud->thing, pointedAt) ? 1 : 0;  // second
    const bool isRead = room && (atOnce > 0 || !liesOnSomebody || !isWild(hud->thing));
    if (!hud->show(Name, isRead, dt + atOnce)) {
      rows.resize(1);
      room = roomFor(rows, hud->spot_, taken);
    }
    // Below a panel of the screen it can't be read: then it stands over his head, as long as that is seen.
    const auto isFree = [&](const Rect& row) { return bars.leavesFree(lowered(row, room.value_or(0))); };
    const auto showsHead = [&] {
      const Vec2 eyes = hud->eyes();
      return bars.leavesFree({eyes.x, eyes.y, 1, 1});
    };
    if (!std::ranges::all_of(rows, isFree) && showsHead()) {
      TakenRows all = taken;
      all.insert(all.end(), bars.begin(), bars.end());
      if (auto above = roomFor(rows, OverHead, all)) room = above;
    }
    if (room) hud->line_ = *room;  // else it stays, and the others keep theirs
    for (const Rect& row : rows) taken.push_back(lowered(row, hud->line_));
    hud->glide(dt);
  }
  for (ThingHUD* hud : people)
    for (Row more : {Honour, Job}) {
      const Rect row = lowered(hud->row(more), hud->line_);
      const bool hasItsRoom = more == Job && !as<Npc>(hud->thing)->isFighting();
      const bool isNamed = hud->UIInfo->m_title->get_alpha() > 0;
      if (hud->show(more, hasItsRoom || (isNamed && taken.leavesFree(row)), dt) && !hasItsRoom && row.width > 0)
        taken.push_back(row);
    }
  // Places, goods and workshops give way to people and to what is written by them.
  for (ThingHUD* hud : people)
    if (as<Npc>(hud->thing)->get_RaceType() != g_emNpcRaceType::Animal)
      taken.push_back({hud->at_.x - 0.3f * cell, hud->at_.y - 1.3f * cell, 0.6f * cell, 1.3f * cell});
  for (ThingHUD* hud : all_) {
    if (!hud->UIInfo || as<Npc>(hud->thing)) continue;
    Rect words = hud->row(Name);
    words.height = hud->UIInfo->m_title->get_height();
    hud->show(Name, (hud->thing && hud->thing->IsSelected) || taken.leavesFree(words), dt);
  }
}

Npc* ThingHUD::namedAt(Vec2 picture) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return nullptr;
  const Vec2 at = onScreen(picture);
  for (ThingHUD* hud : all_)
    if (auto npc = as<Npc>(hud->thing);
        npc && hud->UIInfo && hud->UIInfo->m_title->get_alpha() > 0 && lowered(hud->row(Name), hud->line_).contains(at))
      return npc;
  return nullptr;
}

// On the screen, where it stands in a label that has room; without a width if there is nothing to read
Rect ThingHUD::row(Row which) const {
  constexpr float BarsTop = 18, JobTop = 28, BarsWidth = 48;  // as in the layout
  auto place = [this](float top, float width, float height) {
    return Rect{at_.x + std::round(wayTo(spot_).x) - width / 2, at_.y + top, width, height};
  };
  auto written = [&](UI::TextField* text, float top) {
    return place(top, text->get_text().empty() ? 0 : text->get_width(), LineHeight);
  };
  switch (which) {
    case Bars: return place(BarsTop, BarsWidth, JobTop - BarsTop);
    case Name: return written(UIInfo->m_title, NameTop);
    case Honour: return written(UIInfo->m_npctitle, NameTop - LineHeight);
    case Job: return written(UIInfo->job(), JobTop);
  }
  return {};
}

// Fighters dart past each other: a name without room goes after a moment only, and whatever is gone comes back once
// there has been some for a while.
bool ThingHUD::show(Row which, bool hasRoom, float dt) {
  constexpr float Moment = 0.25f, Awhile = 1;  // seconds
  float& room = room_[which];
  room = hasRoom || which == Name ? std::clamp(room + dt / (hasRoom ? Awhile : -Moment), 0.f, 1.f) : 0;
  UI::TextField* text = which == Name ? UIInfo->m_title : which == Honour ? UIInfo->m_npctitle : UIInfo->job();
  const bool shown = text->get_alpha() > 0 ? room > 0 : room == 1;
  text->set_alpha(shown);
  if (which == Name)  // it stands on the name, and without one in those of others
    for (UI::Image* progress : {UIInfo->m_Progressbackgroud.get(), UIInfo->m_Progress.get()})
      progress->set_alpha(shown);
  return shown;
}

// Not in a leap: one sees where it goes, also in a fight.
void ThingHUD::glide(float dt) {
  constexpr float Hurry = 8;     // of the way in a second
  constexpr float EyeTop = -96;  // as in the layout: above the figure, and not lowered
  const Vec2 way{wayTo(spot_).x, line_}, from = stands_.value_or(way);
  stands_ = from + (way - from) * std::min(Hurry * dt, 1.f);
  UIInfo->setPosition(at_.x + std::round(stands_->x), at_.y + std::round(stands_->y));
  UIInfo->eyeMark()->set_y(EyeTop - std::round(stands_->y));
}

}  // namespace Tolvaran

#include "ui/labels/thing_hud.inc"
