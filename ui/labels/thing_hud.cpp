// Which labels are shown.
#include "ui/labels/thing_hud.h"

#include "defs/area_type_def.h"
#include "defs/enums/thing_type.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/running.h"
#include "npc/npc.h"
#include "save/player_settings.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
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
// Limits for one call of UpdateAll, so that many labels appearing at once are spread over several
// calls.
constexpr int HudMaxShowPerRound = 30, HudMaxCreatePerRound = 10;

// Behind all windows
UI::Component* layer() {
  // Made once and never destroyed; it is put back at the bottom if the root has lost it.
  static auto& labels = *new Ref<UI::Component>;
  if (!labels) {
    labels = new UI::Component;
    labels->set_touchable(false);
  }
  if (!labels->get_parent()) UI::Root::instance()->addChildAt(labels, 0);
  return labels;
}

}  // namespace

// A thing has one label in the list: former ones are hidden and taken out, and aren't updated any
// more even if something still holds them. Labels of areas have no thing and skip this.
ThingHUD::ThingHUD(Thing* t, AreaBase* a) : thing(t), area(a) {
  for (size_t i = 0; t && i < all_.size(); ++i)  // a script may still hold its former one
    if (all_[i]->thing == t) all_[i]->Hide();
  if (t) std::erase_if(all_, [t](ThingHUD* former) { return former->thing == t; });
  all_.push_back(this);
}

ThingHUD::~ThingHUD() {
  // Gives the component back to the spare ones.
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
  // The next showing starts at its usual place, without gliding there from the last one.
  changesIn_ = eyesAt_ = 0;
  way_ = {};
  stands_.reset();
  spot_ = AtFeet;
  // With dt = 1 both limits are passed at once: 1 / 0.6 for the room and 1 / 0.2 for the alpha are
  // cut to 1, so the next owner finds these texts visible. It works on UIInfo, so it comes before
  // that is let go.
  for (Row which : {Name, Honour, Job}) show(which, true, 1);
  UIInfo->set_alpha(1);  // goods may have it next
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
  // From afar a building's label shows only when it has orders and has stood idle for 600 seconds,
  // even if it is selected; of other things only the selected ones show.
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
  // Shifted before the conversion, so the distance on the screen follows the zoom.
  return onScreen({at.x, at.y - 0.36f});
}

void ThingHUD::Clear() {
  // Hidden before the list is emptied, so that the components get back to the spare ones. Labels
  // that something else holds live on, but are no longer updated.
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
    // Slots are matched by position: if the first of three areas goes, the other two get new
    // labels in slots 0 and 1, and slot 2 is dropped.
    if (!ofAreas_[count] || ofAreas_[count]->area != area) ofAreas_[count] = new ThingHUD(nullptr, area);
    ++count;
  }
  ofAreas_.resize(count);
}

void ThingHUD::UpdateAll(float dt) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return;
  // Comes before the loop, as making and dropping labels changes all_.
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
    // Labels beyond the limits wait for a later call. With 4 spare and 50 to open, 4 are reused,
    // 10 are created and 36 wait.
    if (!hud->UIInfo && ++opened <= HudMaxShowPerRound && (!spare_.empty() || ++created <= HudMaxCreatePerRound))
      hud->Show();
    if (!hud->UIInfo) continue;
    if ((hud->refreshIn_ -= dt) <= 0) hud->UpdateBase();
    hud->UpdateState();
    const Vec2 at = hud->place();
    hud->at_ = {std::round(at.x), std::round(at.y)};
    hud->UIInfo->setPosition(hud->at_.x, hud->at_.y);
  }
  // Last, as it needs all the new places; it moves people's labels from there to where they have
  // room.
  spreadLabels(dt);
}

Npc* ThingHUD::namedAt(Vec2 picture) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return nullptr;
  const Vec2 at = onScreen(picture);
  // Tested where the name is seen now, also on its way to another place; a name that has faded out
  // doesn't count.
  for (ThingHUD* hud : all_)
    if (auto npc = as<Npc>(hud->thing); npc && hud->UIInfo && hud->UIInfo->m_title->get_alpha() > 0 &&
                                        hud->row(Name, hud->stands_.value_or(Vec2())).contains(at))
      return npc;
  return nullptr;
}

}  // namespace Tolvaran

#include "ui/labels/thing_hud.inc"
