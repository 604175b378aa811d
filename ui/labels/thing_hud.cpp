// Which labels are shown, and where.
#include "ui/labels/thing_hud.h"

#include "defs/area_type_def.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/thing_type.h"
#include "engine/input/input.h"
#include "fight/fight_body.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/running.h"
#include "npc/npc.h"
#include "save/player_settings.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "uikit/group.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using UI::InGame::UI_ThingHUD;

namespace {

constexpr float NearSize = 6, FarSize = 16;  // of the camera
constexpr float LineHeight = 15, DetailedHeight = 40;
constexpr float IdleForLong = 600;  // seconds that a workshop with orders has stood still
constexpr int HudMaxShowPerRound = 30;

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

// A name half under a panel can't be read.
void addPanels(UI::Element& part, std::vector<Rect>& panels) {
  if (!part.get_showing() || as<UI::Group>(&part)) return;
  auto holder = as<UI::Component>(&part);
  if (holder && !holder->get_opaque()) {
    for (int i = 0; i < holder->get_childCount(); ++i) addPanels(*holder->getChildAt(i), panels);
  } else if (auto root = UI::Root::instance(); part.get_width() < root->get_width() * 0.9f) {  // a wider one is a tint
    Vec2 corner = root->fromGlobal(part.toGlobal({0, 0}));
    Vec2 end = root->fromGlobal(part.toGlobal({part.get_width(), part.get_height()}));
    panels.push_back({corner.x, corner.y, end.x - corner.x, end.y - corner.y});
  }
}

const std::vector<Rect>& panelsOfScreen() {
  static std::vector<Rect> panels;
  static Cadence often{0.2f};
  auto screen = often.due() ? Wnd_GameMain::get_Ready() : nullptr;
  if (!screen) return panels;
  panels.clear();
  if (screen->get_showing()) addPanels(*screen->UIInfo, panels);
  return panels;
}

bool meets(const std::vector<Rect>& taken, const Rect& room) {
  return std::ranges::any_of(taken, [&](const Rect& other) { return other.overlaps(room); });
}

}  // namespace

bool ThingHUD::LiesUnderPanels(const Rect& place) { return meets(panelsOfScreen(), place); }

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
    bool wanted =
        areaFarSize || altShow || area->def->Name == "MapFlagArea" || AreaMgr::Instance->Showing == area->def->Name;
    return wanted && MapCamera::Instance->InScreen(area->Center);
  }
  if (!MapCamera::Instance->InScreen(thing->get_ViewPos())) return false;
  if (!thing->AtG || thing->get_IsHide() || (thing->HideHUD && !thing->IsSelected)) return false;
  bool near = altShow || !thingFarSize || thing->IsSelected;
  if (auto npc = as<Npc>(thing)) {
    auto view = as<NpcView>(npc->view.get());
    if (!view || !view->get_ViewInScreen() || npc->get_IsPart()) return false;
    if (thingFarSize && !thing->IsSelected && !PlayerSettings::ShowNpcHud.on()) return false;
    return !isHiddenByFog();
  }
  auto building = as<BuildingThing>(thing);
  BuildingProduce* shop = building ? building->ProduceMachine.get() : nullptr;
  if (!near && !(shop && shop->GetTaskCount() > 0 && shop->FreeTime >= IdleForLong)) return false;
  return !isHiddenByFog();
}

bool ThingHUD::isDetailed() const {
  auto npc = as<Npc>(thing);
  return npc && (altShow_ || npc->IsSelected || npc->isFighting() || MapCamera::Instance->get_OSize() <= NearSize);
}

int ThingHUD::rank() const {
  if (!thing) return 4;
  if (thing->IsSelected) return 9;
  auto npc = as<Npc>(thing);
  int kind = npc ? (npc->get_RaceType() == g_emNpcRaceType::Animal ? 4 : 6)
                 : (thing->ThingType == g_emThingType::Building ? 2 : 0);
  return kind + get_IsShowing();  // what is shown stays, so that nothing flickers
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
  altShow_ = Engine::Input::held(Engine::KeyCode::LeftAlt);
  float size = MapCamera::Instance->get_OSize();
  bool drawn = MapCamera::Instance->MainCamera->layerMask != 0;
  std::vector<std::pair<int, ThingHUD*>> wanted;
  for (ThingHUD* hud : all_) {
    if (drawn && hud->CheckShow(altShow_, size > NearSize, size > FarSize))
      wanted.emplace_back(-hud->rank(), hud);
    else
      hud->Hide();
  }
  std::ranges::stable_sort(wanted, {}, [](auto& entry) { return entry.first; });

  std::vector<Rect> taken = panelsOfScreen();
  int opened = 0;
  for (auto [rank, hud] : wanted) {
    Vec2 at = hud->place();
    bool detailed = hud->isDetailed();
    Rect room{at.x - hud->width_ / 2, at.y, hud->width_, detailed ? DetailedHeight : LineHeight};
    if (meets(taken, room) || (!hud->UIInfo && ++opened > HudMaxShowPerRound)) {
      hud->Hide();
      continue;
    }
    taken.push_back(room);
    bool changed = std::exchange(hud->detailed_, detailed) != detailed;
    hud->Show();
    if (!hud->UIInfo) return;
    if ((hud->refreshIn_ -= dt) <= 0 || changed) hud->UpdateBase();
    hud->UIInfo->setPosition(std::round(at.x), std::round(at.y));
  }
}

}  // namespace Tolvaran

#include "ui/labels/thing_hud.inc"
