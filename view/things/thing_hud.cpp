/*
 * Shows name panels over things and keeps them in place on the screen. UpdateAll goes through
 * every registered ThingHUD, asks CheckShow, and then either hides the panel or shows and moves
 * it. Panels come from a shared pool: Hide returns one and Show takes it out again, so its
 * contents have to be filled anew. Position follows on each update, while the text is renewed only
 * at short random intervals.
 */
#include "view/things/thing_hud.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/building_data.h"
#include "defs/game_define.h"
#include "defs/job_def.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "engine/input/input.h"
#include "game/game_ult.h"
#include "map/running.h"
#include "npc/npc.h"
#include "save/globle_data_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

using UI::InGame::UI_ThingHUD;

namespace {

constexpr float NearSize = 6;  // of the camera, from which on all names are shown
constexpr Color Energy{76 / 255.f, 155 / 255.f, 198 / 255.f};
// Pages of the panel's m_Mode. People is a base to which the camp's number is added, so camp 1
// uses page 3.
enum Page { Items = 0, People = 2, Buildings = 6 };

// Behind all windows
UI::Component* layer() {
  // Made once and never destroyed.
  static auto& labels = *new Ref<UI::Component>;
  if (!labels) {
    labels = new UI::Component;
    // Lets clicks pass through to what lies below.
    labels->set_touchable(false);
  }
  // Also puts the layer back if it was taken off the root. Index 0 is what keeps it behind the
  // windows.
  if (!labels->get_parent()) UI::Root::instance()->addChildAt(labels, 0);
  return labels;
}

// Without a settings manager, or with the setting unset, the answer is yes.
bool asked(const char* setting) { return !GlobleDataMgr::Instance || GlobleDataMgr::Instance->GetInt(setting, 1) >= 1; }

}  // namespace

// Registers a raw pointer, which the destructor has to take out again.
ThingHUD::ThingHUD(Thing* t) : thing(t) { all_.push_back(this); }

ThingHUD::~ThingHUD() {
  Hide();
  std::erase(all_, this);
}

void ThingHUD::Show() {
  if (UIInfo) return;
  if (spare_.empty()) {
    UIInfo = UI_ThingHUD::CreateInstance();
    // UIInfo stays null, which UpdateAll tests after calling Show.
    if (!UIInfo) return;
    UIInfo->set_touchable(false);
  } else {
    UIInfo = spare_.back();
    spare_.pop_back();
  }
  layer()->addChild(UIInfo);
  // A panel from the pool still carries the text of its last owner, so it is filled at once and
  // not at the next refresh.
  UpdateBase();
}

void ThingHUD::Hide() {
  if (!UIInfo) return;
  UIInfo->removeFromParent();
  // The panel enters the pool before UIInfo lets go of it, so it is never without an owner.
  spare_.push_back(UIInfo);
  UIInfo = nullptr;
}

bool ThingHUD::CheckShow(bool altShow, bool thingFarSize) const {
  // Selecting a thing overrides HideHUD, but not the other two conditions.
  if (!thing->AtG || thing->get_IsHide() || (thing->HideHUD && !thing->IsSelected)) return false;
  if (!MapCamera::Instance->InScreen(thing->Pos)) return false;
  // The player's own things are shown even in the dark; others need light or lifted fog.
  if (!thing->get_IsPlayerThing() && !isFogOff() && thing->get_InDark()) return false;
  bool near = altShow || !thingFarSize || thing->IsSelected;
  if (auto npc = as<Npc>(thing)) {
    bool animal = npc->get_RaceType() == g_emNpcRaceType::Animal;
    // From afar, people are shown if the setting allows it, but animals are not. A part never gets
    // a panel.
    return !npc->get_IsPart() && (near || (!animal && asked("ShowNpcHud")));
  }
  auto building = as<BuildingThing>(thing);
  if (!building) return near;
  // A building with production tasks waiting keeps its panel at any distance.
  return near || (building->ProduceMachine && building->ProduceMachine->GetTaskCount() > 0);
}

// --- What it says ---

Str ThingHUD::title() const {
  // Buildings that produce nothing get an empty title.
  if (thing->ThingType == g_emThingType::Building)
    return thing->def->Building->ProduceKind != g_emProduceKind::None ? thing->GetName() : Str();
  Str name = thing->GetName();
  auto item = as<ItemThing>(thing);
  // Items are coloured from a rate above 2, everything else if it belongs to the player.
  bool colored = item ? thing->get_Rate() > 2 : thing->get_IsPlayerThing();
  if (colored)
    name = formatText("[color=#{0}]{1}[/color]", GameUlt::Color2HtmlString(GameDefine::GetRateColor(thing->get_Rate())),
                      name);
  // The count stands outside the colour tags: five pieces read as the name followed by "(5)", a
  // single one has no number.
  return item && item->Count > 1 ? formatText("{0}({1})", name, item->Count) : name.str();
}

void ThingHUD::UpdateBase() {
  // A random interval spreads the refreshes, so that many panels don't all renew their text in the
  // same frame.
  refreshIn_ = Engine::Random::range(0.2f, 0.6f);
  auto npc = as<Npc>(thing);
  bool puppet = npc && npc->get_IsPuppet();
  // Puppets are Npcs too, but are shown without the page and bars for people.
  int page = npc && !puppet                                ? People + int(thing->Camp)
             : thing->ThingType == g_emThingType::Building ? Buildings
                                                           : Items;
  UIInfo->m_Mode->set_selectedIndex(page);
  Str text = title();
  if (text != UIInfo->m_title->get_text()) UIInfo->m_title->set_text(text);
  // Hidden first, as the panel may show an earlier job; updateNpc brings it back if there is one
  // to tell of.
  UIInfo->m_n17->set_visible(false);
  if (npc && !puppet) updateNpc(*npc);
}

void ThingHUD::updateNpc(Npc& npc) {
  UIInfo->m_Hp->set_max(100);
  UIInfo->m_Hp->set_value(npc.get_HealthValue() * 100);
  UIInfo->m_Ling->set_visible(npc.Rank == g_emNpcRank::Disciple);
  UIInfo->m_Ling->m_bar->set_color(Energy);
  // At least 1, so that somebody without any doesn't give the bar an empty range.
  UIInfo->m_Ling->set_max(std::max(npc.get_MaxLing(), 1.f));
  UIInfo->m_Ling->set_value(npc.get_LingV());
  JobBase* job = npc.JobEngine && npc.get_RaceType() != g_emNpcRaceType::Animal ? npc.JobEngine->get_CurJob() : nullptr;
  if (!job || (job->jobdef && job->jobdef->HideProgress > 0)) return;
  UIInfo->m_n17->set_visible(true);
  UIInfo->m_n16->set_text(job->GetDesc());
  ToilBase* toil = job->GetCurToil();
  // The bar shows what is left if Progress counts upwards: 0.25 fills it to 0.75. Without a toil
  // it is empty.
  UIInfo->m_Progress->set_fillAmount(toil ? 1 - toil->Progress : 0);
}

void ThingHUD::Update() {
  Vec2 at = toPicture(thing->get_ViewPos());
  // Map place to screen pixel, then to the coordinates of the UI root, which may be scaled. The
  // 0.3 puts the panel a little below the thing's place.
  Vec3 pixel = MapCamera::Instance->MainCamera->worldToScreen({at.x, at.y - 0.3f, 0});
  Vec2 place = UI::Root::instance()->fromScreen(pixel.xy());
  UIInfo->setPosition(place.x, place.y);
}

void ThingHUD::Clear() {
  // The panels go back to the pool for the next map before the list is forgotten.
  for (ThingHUD* hud : all_) hud->Hide();
  all_.clear();
}

void ThingHUD::UpdateAll(float dt) {
  // CheckShow and Update use the camera without testing it, so nothing may run before it exists.
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return;
  bool altShow = Engine::Input::held(Engine::KeyCode::LeftAlt);
  bool thingFarSize = MapCamera::Instance->get_OSize() > NearSize;
  // Goes through a copy, so changes to all_ during the loop don't upset the iteration.
  for (ThingHUD* hud : std::vector(all_)) {
    if (!hud->CheckShow(altShow, thingFarSize)) {
      hud->Hide();
      continue;
    }
    hud->Show();
    if (!hud->UIInfo) return;
    // Show has just set a new interval for fresh panels, so they aren't filled twice.
    if ((hud->refreshIn_ -= dt) <= 0) hud->UpdateBase();
    hud->Update();
  }
}

}  // namespace Tolvaran

#include "view/things/thing_hud.inc"
