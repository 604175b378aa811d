// Which labels are shown, and where.
#include "ui/labels/thing_hud.h"

#include "defs/area_type_def.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "engine/input/input.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/running.h"
#include "npc/npc.h"
#include "save/player_settings.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "ui/framework/input_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using UI::InGame::UI_ThingHUD;

namespace {

constexpr float NearSize = 6, FarSize = 16;  // of the camera
constexpr float IdleForLong = 600;           // seconds that a workshop with orders has stood still
constexpr int HudMaxShowPerRound = 30, HudMaxCreatePerRound = 10;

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

ThingHUD::ThingHUD(Thing* t, AreaBase* a) : thing(t), area(a) { all_.push_back(this); }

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
  layer()->addChild(UIInfo);
  UpdateBase();
}

void ThingHUD::Hide() {
  if (!UIInfo) return;
  UIInfo->removeFromParent();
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

Vec2 ThingHUD::place() const {
  auto npc = as<Npc>(thing);
  auto view = npc ? as<NpcView>(npc->view.get()) : nullptr;
  Vec2 at = toPicture(area   ? area->Center
                      : view ? view->get_Pos() + Vec3(0, view->get_Height())
                             : thing->get_ViewPos());
  Vec3 pixel = MapCamera::Instance->MainCamera->worldToScreen({at.x, at.y - 0.36f, 0});
  return UI::Root::instance()->fromScreen(pixel.xy());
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
    hud->at_ = hud->place();
  }
  makeRoom(dt);
}

// The free place nearest to the wanted one: there, a little aside of those that are in the way, or below them.
static Rect roomNear(const Rect& wanted, const std::vector<Rect>& taken, float lowest) {
  constexpr float Gap = 5, Aside = 22;  // further, and it would seem to be a neighbour's
  auto inTheWay = [&](const Rect& place) {
    return std::ranges::find_if(taken, [&](const Rect& other) { return other.overlaps(place); });
  };
  for (Rect row = wanted; row.y - wanted.y <= lowest;) {
    auto other = inTheWay(row);
    if (other == taken.end()) return row;
    float left = other->x - Gap - row.width, right = other->right() + Gap;
    if (wanted.x - left > right - wanted.x) std::swap(left, right);
    for (float x : {left, right}) {
      const Rect beside{x, row.y, row.width, row.height};
      if (std::abs(x - wanted.x) <= Aside && inTheWay(beside) == taken.end()) return beside;
    }
    row.y = other->bottom() + 1;
  }
  return wanted;
}

// Where people crowd together, above all in a fight, their names make way for each other until all can be read, and
// what somebody does is only told where there is room for it. Names of goods make way for those of people.
void ThingHUD::makeRoom(float dt) {
  constexpr float Bar = 40, Height = 24, TitleHeight = 11, DeedHeight = 15, Lowest = 100, Hurry = 8;
  constexpr size_t TooMany = 120;  // nobody reads so many names
  std::vector<ThingHUD*> people, others;
  for (ThingHUD* hud : all_)
    if (hud->UIInfo) (as<Npc>(hud->thing) ? people : others).push_back(hud);
  const bool readable = people.size() <= TooMany;
  std::ranges::sort(people, {}, [](ThingHUD* hud) { return std::tuple(hud->at_.y, hud->at_.x, hud->thing->ID); });
  std::vector<Rect> taken;
  for (ThingHUD* hud : people) {
    const bool titled = !hud->UIInfo->m_npctitle->get_text().empty();  // that line stands over the name
    const float above = titled ? TitleHeight : 0;
    const float width =
        std::max({Bar, hud->UIInfo->m_title->get_width(), titled ? hud->UIInfo->m_npctitle->get_width() : 0});
    const Rect wanted{hud->at_.x - width / 2, hud->at_.y - above, width, Height + above};
    const Rect place = readable ? roomNear(wanted, taken, Lowest) : wanted;
    taken.push_back(place);
    const Vec2 way = Vec2{place.x - wanted.x, place.y - wanted.y} - hud->moved_;
    hud->moved_ += way * std::min(Hurry * dt, 1.f);
    hud->UIInfo->setPosition(std::round(hud->at_.x + hud->moved_.x), std::round(hud->at_.y + hud->moved_.y));
  }
  const std::vector<Rect> names = taken;
  for (ThingHUD* hud : others) {
    Vec2 at = hud->at_;
    if (as<ItemThing>(hud->thing) && readable) {
      const float width = hud->UIInfo->m_title->get_width(), height = hud->UIInfo->m_title->get_height();
      const Rect wanted{at.x - width / 2, at.y, width, height}, place = roomNear(wanted, names, Height * 2);
      at += Vec2{place.x - wanted.x, place.y - wanted.y};
    }
    hud->UIInfo->setPosition(std::round(at.x), std::round(at.y));
  }
  for (ThingHUD* hud : people) {
    UI::TextField& deed = *hud->UIInfo->job();
    if (deed.get_text().empty()) continue;
    const Rect place{hud->at_.x + hud->moved_.x - deed.get_width() / 2, hud->at_.y + hud->moved_.y + Height + 2,
                     deed.get_width(), DeedHeight};
    const bool free = std::ranges::none_of(taken, [&](const Rect& other) { return other.overlaps(place); });
    deed.set_alpha(free || hud->thing->IsSelected ? 1 : 0);
    if (free) taken.push_back(place);
  }
}

}  // namespace Tolvaran

#include "ui/labels/thing_hud.inc"
