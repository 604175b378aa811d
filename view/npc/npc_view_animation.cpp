// What a figure does, what it holds, and what is heard of it.
#include "defs/enums/thing_dir.h"
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "game/world.h"
#include "map/enums/weather_kind.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "view/npc/npc_look.h"
#include "view/npc/npc_view.h"
#include "view/overlay.h"
#include "view/sound/map_sounds.h"
#include "view/things/item_view.h"

namespace Tolvaran {

using namespace Engine;
using Flag = g_emNpcSpecailFlag;

namespace {

constexpr float BubbleEvery = 3;   // game seconds
constexpr float BlowFalls = 0.7f;  // in each round of a movement
constexpr int TalkBubble = 90018, ThinkBubble = 90019;
// Places of attachments that are no bones: a tool for empty hands, and an effect where each blow falls.
constexpr std::string_view Grip = "Grip", Blow = "Blow";

ItemThing* weaponOf(Npc& npc) { return npc.Equip ? npc.Equip->GetWeapon() : nullptr; }

g_emWeaponKind kindOf(ItemThing* weapon) {
  return weapon && weapon->def->Item && weapon->def->Item->Equip ? weapon->def->Item->Equip->WeaponKind
                                                                 : g_emWeaponKind::None;
}

std::string pictureOf(ItemThing* weapon) {
  constexpr const char* byKind[] = {"", "sword", "spear", "", "bow", "hammer"};
  if (!weapon || weapon->IsNormalWeapon) return {};
  std::string own = toolOfModel(weapon->GetEquptMod());
  if (own.empty()) own = toolFor(weapon->def->Name);
  return own.empty() ? byKind[std::clamp(int(kindOf(weapon)), 0, 5)] : own;
}

bool wantsUmbrella(Npc& npc) {
  WeatherMapData* weather = World::Instance ? World::Instance->Weather.get() : nullptr;
  if (!weather || npc.AtRoom || !npc.HasSpecialFlag(Flag::FLAG_HAVEUMBRELLA) || npc.HasSpecialFlag(Flag::LostHand))
    return false;
  return weather->CurWeather != g_emWeatherKind::None && weather->CurWeatherWeight > 0.2f;
}

}  // namespace

// --- Movements ---

Str NpcView::SmartRaceAni(const Str& name) const {
  Npc& me = npc();
  auto armed = [&](std::array<const char*, 6> byKind) { return byKind[std::clamp(int(kindOf(weaponOf(me))), 0, 5)]; };
  bool seated = me.InBuilding, going = name == "Run";
  if (going || name == "Idle") {
    if (Horseview && Horseview->visible) return "ridehorse";
    if (me.IsFlying) return "FlyIdle";
    if (me.isFighting())
      return going ? armed({"SDrun", "LJrun", "SSrun", "Run", "GGrun", "SDrun"})
                   : armed({"kszdidle", "LJIdle", "SSidle", "kszdidle", "GGidle", "SDidle"});
    if (!going) return me.get_ItemInHand() ? "hold" : "ksxxIdle";
    constexpr const char* carrying[] = {"Run", "banxiangzi1", "bannpc", "TSwalk", "carefulWalk", "jswalk"};
    return carrying[me.get_ItemInHand() ? 1 : std::clamp(me.CheckSpecialFlag(Flag::CarryKind), 0, 5)];
  }
  if (name == "Eat") return seated ? "siteat" : "standeat";
  if (name == "EatSmall") return seated ? "eatsmallsit" : "eatsmallstand";
  if (name == "Drink") return seated ? "sitDrink" : "standDrink";
  if (name == "Bat") return armed({"kszdbeiji", "LJbeiji", "SSbeiji", "kszdbeiji", "GGbeiji1", "SDbeiji1"});
  return name;
}

void NpcView::PlayAnimation(const Str& name, float nt) {
  if (!name.empty() && figure_) DoPlayAnimation(name, nt);
}

// In a bed that stands up and down the map
bool NpcView::liesAlong() const {
  BuildingThing* bed = npc().InBuilding;
  return person_ && bed && !bed->GetObstacle().empty() && bed->Dir != g_emThingDir::Left &&
         bed->Dir != g_emThingDir::Right;
}

void NpcView::DoPlayAnimation(const Str& name, float nt) {
  replay_ = false;
  LastAni = name;
  RealAni = person_ ? SmartRaceAni(name) : name == "Down" ? Str("Die") : name;
  row_ = NpcAnimations::mapAnis.get(RealAni);
  Str clip = !row_ ? RealAni : !person_ && !row_->animalani.empty() ? row_->animalani : row_->ani;
  if (clip == "Sleep" && liesAlong()) clip = "Lie";
  if (!person_ && gallops_ && name == "Run") clip = "Gallop";
  Figure& figure = figure_->figure;
  bool goesOn = figure.motion.current().name() == clip.sv() && figure.motion.current().loops();
  if (!goesOn) nt > 0 ? figure.motion.playFrom(clip, nt) : figure.motion.play(clip);
  figure.motion.speed = 1;
  figure.shadow = clip != "Lie";
  beats_ = int(figure.motion.time() + 1 - BlowFalls);
  if (!goesOn || !aniEffect_) BindAniMod();
  if (person_) fillHands();
  place(at_);
}

void NpcView::BindAniMod() {
  aniEffect_ = {};
  if (!row_) return;
  for (auto& thing : row_->bind)
    if (thing->bone.sv() != Grip && thing->bone.sv() != Blow)
      aniEffect_ = EffectPool::BindEffect(thing->path, GetBip(thing->bone));
}

// Each blow of a work is heard, and throws its chips.
void NpcView::beat() {
  int beats = int(figure_->figure.motion.time() + 1 - BlowFalls);
  if (std::exchange(beats_, beats) >= beats || !row_) return;
  MapSounds::play(row_->sound, at_, 0.7f);
  float angle = targetdir / 57.29578f;
  for (auto& thing : row_->bind)
    if (thing->bone.sv() == Blow)
      EffectPool::GetEffect(thing->path, get_Pos() + Vec3(std::sin(angle) * 0.65f, std::cos(angle) * 0.65f));
}

// A monster's outburst, or the build of a spirit beast
void NpcView::ChangeNpcPetProperty(const Str& name, float value) {
  if (name == "Monster" && gallops_ != (value > 0)) {
    gallops_ = value > 0;
    replay_ = true;
  }
  needUpdateMod |= name.sv().starts_with('_');
}

void NpcView::SetSpeed(float v) {
  if (figure_ && LastAni != "Run") figure_->figure.motion.speed = v;
}
void NpcView::SetMoveSpeed(float v) {
  if (figure_) figure_->figure.motion.speed = LastAni == "Run" ? v : 1;
}
void NpcView::PauseAni() {
  if (figure_) figure_->figure.motion.paused = true;
}
void NpcView::ContinueAni() {
  if (figure_) figure_->figure.motion.paused = false;
}

void NpcView::PlayAudio(const Str& path, bool) { MapSounds::play(path, at_); }

// --- Hands and bubbles ---

void NpcView::HandWeapon(bool show, g_emEquipType, const Str& tool) {
  tool_ = show ? toolFor(tool) : std::string();
  weaponInHand_ = show && tool.empty();
  if (figure_ && person_) fillHands();
}

void NpcView::fillHands() {
  Npc& me = npc();
  Figure& figure = figure_->figure;
  std::string tool = tool_, weapon = pictureOf(weaponOf(me));
  if (weaponInHand_ || (me.isFighting() && me.get_CanDoAction())) tool = std::exchange(weapon, {});
  if (row_ && tool.empty())
    for (auto& thing : row_->bind)
      if (thing->bone.sv() == Grip) tool = thing->path.str();
  if (tool.empty() && row_ && row_->san && wantsUmbrella(me)) tool = "umbrella";
  const std::string& motion = figure.motion.current().name();
  bool lies = motion == "Sleep" || motion == "Lie" || motion == "Die";
  figure.setTool(me.CheckSpecialFlag(Flag::LostHand) > 1 || lies ? std::string() : tool);
  wear(figure,
       {.onBack = lies || me.IsFlying ? "" : weapon, .eyesClosed = row_ && row_->eye, .quilt = motion == "Lie"});

  ItemThing* item = me.get_ItemInHand();
  if (bool(item) != bool(load_)) MapSounds::play(item ? "sound/thing/pickup" : "sound/thing/putdown", at_, 0.6f);
  load_ = item ? ItemView::spriteOf(*item) : nullptr;
  if (item) loadColor_ = ItemView::colorOf(*item);
}

void NpcView::OnPickUpNpc(Npc* him, bool putdown) {
  auto view = him ? as<NpcView>(him->view.get()) : nullptr;
  if (!view) return;
  view->carriedBy_ = putdown ? nullptr : GetBip("Bip001 Spine");
  putdown ? view->place(toPicture(him->Pos)) : view->PlayAnimation("Down");
  replay_ = true;
}

void NpcView::ShowQuestion(const Str& text, int level, float timeLeft) {
  Overlay::get().showQuestion(thing_, text, level, timeLeft);
}
void NpcView::HideQuestion() { Overlay::get().hideQuestion(thing_); }

void NpcView::AddTalk(bool think) {
  float now = World::Instance ? World::Instance->get_TolSecond() : 0;
  if (!figure_ || !figure_->visible || now - icontime < BubbleEvery) return;
  icontime = now;
  EffectPool::GetEffect(think ? ThinkBubble : TalkBubble, get_Pos() + Vec3(0.2f, Foot + height_));
}

}  // namespace Tolvaran
