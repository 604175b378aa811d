// Flying, and on what; leaps of those who don't fly.
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "engine/app/random.h"
#include "engine/draw/pictures.h"
#include "game/kinds_of_game.h"
#include "map/footprints.h"
#include "map/map.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/weapon_kind.h"
#include "save/player_settings.h"
#include "things/item_thing.h"
#include "view/npc/npc_look.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// The share aloft_ takes TakesOffIn seconds to run from 0 to 1 and as long to run back.
constexpr float FlyHeight = 1.6f, TakesOffIn = 0.5f;  // cells, seconds
// Scales the heights in leap(), which are clamped to 3 to 20, to 0.96 to 6.4 cells.
constexpr float LeapScale = FlyHeight / 5, LowFlight = FlyHeight / 5;
constexpr float QuarterTurn = 1.5707963f;

// Share of the way covered after a share `t` of the time.
float slowAtTheEnd(float t) { return 1 - (1 - t) * (1 - t) * (1 - t); }
float slowAtTheStart(float t) { return t * t * t; }

}  // namespace

bool NpcView::fliesHigh() const { return flying && npc().rises(); }

float NpcView::flyHeight() const { return inAdventure() && npc().get_IsPlayerThing() ? LowFlight : FlyHeight; }

// On what somebody flies: a person's own weapon as a rule, else one of eleven things. Monsters, mounts, and whoever has
// taken the shape of an animal again ride on a black cloud.
void NpcView::chooseVessel() {
  // Starts from the storm cloud, so the early return below leaves a valid vessel. climb() calls
  // this as somebody lifts off, and ChangeHorse() when the mount changes in the air, because
  // Horseview decides here too.
  Npc& me = npc();
  vessel_ = {.sprite = Pictures::get("fly/storm")};
  const bool animalAgain = me.AnimalHumanFrom && me.AnimalHumanFrom->get_ShowAnimal();
  if (me.get_IsEliteEnemy() || animalAgain || Horseview) return;
  ItemThing* weapon = me.Equip ? me.Equip->GetEquipReal(g_emEquipType::Weapon) : nullptr;
  const g_emWeaponKind kind = weaponKindOf(weapon);
  // The lot is drawn only for a weapon of a fitting kind; 5 times in 100 even its bearer flies on
  // one of the eleven things.
  if (kind > g_emWeaponKind::None && kind <= g_emWeaponKind::Double && Random::value() < 0.95f) {
    const std::string tool = toolOf(*weapon);
    const bool ring = kind == g_emWeaponKind::Glove;
    vessel_ = {.sprite = Pictures::find(toolPicture(tool))};
    vessel_.turned = ring ? 0 : -QuarterTurn;
    vessel_.size = ring ? Vec2{2.4f, 1} : Vec2{1.5f, 1.5f};
    vessel_.color = colorOfTool(*weapon);
    // A tool without a picture isn't a vessel: then the last line replaces all that was set here,
    // turn, size and color included.
    vessel_.isWeapon = bool(vessel_.sprite);
    if (vessel_.isWeapon) return;
  }
  vessel_ = {.sprite = Pictures::get("fly/" + std::to_string(Random::range(1, 12)))};
}

// Advances the flight and the leap by one frame. leapHeight() moves its own clock on, so it must
// be called just once in a frame, as here.
void NpcView::climb(float dt) {
  const float before = height_;
  const bool lifted = fliesHigh();
  // flyobj doubles as the memory of the last state, so the vessel is chosen at takeoff and stays
  // the same until the landing is over.
  if (lifted != bool(flyobj)) {
    if (lifted) chooseVessel();
    if (lifted && person_) fillHands();  // the weapon may be below the feet now
    flyobj = lifted ? EffectPool::BindEffect("Effect/Practice/flight", GetBip("Bip001 R Calf")) : Ref<EffectHelper>();
  }
  aloft_ = std::clamp(aloft_ + (lifted ? dt : -dt) / TakesOffIn, 0.f, 1.f);
  // Half a sine wave on the way up, nothing at either end. At aloft_ 0.5 a height of 1.6 gives 1.4
  // + 0.4 = 1.8 cells, a little above the final height.
  const float hop = lifted ? 0.4f * std::sin(aloft_ * 2 * QuarterTurn) : 0;
  height_ = flyHeight() * slowAtTheEnd(aloft_) + hop + leapHeight(dt);
  if (height_ == before) return;
  // Adds the difference instead of setting the height, which keeps the center that the hit box had
  // on the ground.
  object_->get<NpcHitBox>()->center.y += height_ - before;  // a click meets the body, not its shadow
  place(at_);
}

void NpcView::drawVessel(DrawQueue& queue) const {
  if (!vessel_.sprite || aloft_ <= 0) return;
  const Vec3 feet = object_->position();
  const Figure& figure = figure_->figure;
  // The vessel grows with aloft_ and is mirrored for those who look left: a facing of 270 has a
  // sine of -1.
  const float size = figure.scale * slowAtTheEnd(aloft_), side = std::sin(figure.facing / 57.29578f) < -0.1f ? -1 : 1;
  // On a visible mount the figure's lift is that of the saddle, so the vessel takes the height of
  // the mount's feet.
  const float lift = Horseview && Horseview->visible ? height_ : figure_->lift;
  Affine where = Affine::move(feet.xy() + Vec2{0, lift - 0.02f}) * Affine::scale(side * size, size);
  if (vessel_.turned != 0) where = where * Affine::move({-0.45f, 0});
  // A greater z lies farther back: 0.02 puts the vessel behind the figure and behind a mount,
  // which is at most 0.01 back.
  queue.add({.sprite = vessel_.sprite,
             .place = where * Affine::turn(vessel_.turned) * Affine::scale(vessel_.size.x, vessel_.size.y),
             .order = {figure_->sortingLayer, 0, feet.z + 0.02f},
             .color = vessel_.color.withAlpha(aloft_)});
}

// --- Leaps ---

void NpcView::EnterJump(bool, float dis) { leap(dis / std::max(npc().GetSpeed(), 0.5f) / 2, dis < 2); }

// `seconds` is half of the leap, the way up. 0.5 gives 40 * 0.25 = 10, so 3.2 cells. A low leap
// stays at height 0 but still runs its time and lands.
void NpcView::leap(float seconds, bool low) {
  const float height = std::clamp(40 * seconds * seconds, 3.f, 20.f) * LeapScale;
  leap_ = {.seconds = std::max(seconds, 0.01f), .height = low ? 0 : height};
}

void NpcView::LeaveJump(bool fix) {
  constexpr float ComesDownIn = 0.2f;
  if (fix) leap_ = {};
  // With passed equal to seconds the leap goes on at its highest point, so only the fall remains,
  // from the height he has now above his flight.
  if (leap_.seconds > 0 && !fix)
    leap_ = {.passed = ComesDownIn, .seconds = ComesDownIn, .height = std::max(height_ - flyHeight() * aloft_, 0.f)};
}

float NpcView::leapHeight(float dt) {
  // No leap is under way while seconds is 0; this also guards the division.
  if (leap_.seconds <= 0) return 0;
  const float t = (leap_.passed += dt) / leap_.seconds;
  // t rises from 0 to 1 and falls from 1 to 2. For a height of 3.2, both 0.5 and 1.5 give 2.8; a
  // strike is down to 0.4 at 1.5, since it drops fast at first.
  if (t < 1) return leap_.height * slowAtTheEnd(t);
  if (t < 2) return leap_.height * (1 - (leap_.strikes ? slowAtTheEnd(t - 1) : slowAtTheStart(t - 1)));
  if (!leap_.strikes) land();
  leap_ = {};
  return 0;
}

void NpcView::land() {
  Npc& me = npc();
  Map* map = me.get_map();
  if (map && me.AtG && figure_->visible && PlayerSettings::GraphicsQuality.on()) showStep(*map, me.Key, get_Pos());
}

}  // namespace Tolvaran
