// What a figure does, what it holds, and what is heard of it.
#include "defs/enums/item_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_dir.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "engine/draw/pictures.h"
#include "engine/sound/mixer.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/enums/weather_kind.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/population/race_def.h"
#include "npc/weapon_kind.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "view/npc/npc_look.h"
#include "view/npc/npc_view.h"
#include "view/overlay.h"
#include "view/sound/map_sounds.h"
#include "view/things/item_view.h"

namespace Tolvaran {

using namespace Engine;
using Flag = g_emNpcSpecailFlag;

namespace {

// A figure gets at most one bubble in 3 seconds. That is less than a bubble stays, so with one at
// second 10 a second may join it from second 13.
constexpr float BubbleEvery = 3, BubbleStays = 5;  // game seconds
// Motion time counts rounds, so int(time + 1 - 0.7) goes up by one at 0.7, 1.7, 2.7 and so on.
// DoPlayAnimation and beat() must use the same sum.
constexpr float BlowFalls = 0.7f;                  // in each round of a movement
constexpr int TalkBubble = 90018, ThinkBubble = 90019;
// Places of attachments that are no bones: a tool for empty hands, and an effect where each blow falls.
constexpr std::string_view Grip = "Grip", Blow = "Blow";

ItemThing* weaponOf(Npc& npc) { return npc.Equip ? npc.Equip->GetWeapon() : nullptr; }

// Too much to carry under an arm
bool isBulky(const ItemThing& item) {
  // Five of a material are bulky, of other things thirty. The CarryHold tag makes even a single
  // one bulky.
  bool material = item.def->Item && item.def->Item->Kind == g_emItemKind::Material;
  return (material && item.Count > 4) || item.Count > 29 || item.TagData->CheckTag("CarryHold") > 0;
}

bool movesLikeLady(Npc& npc) {
  // The flag turns the manner round: a woman with the _F flag moves like a man, and anybody else
  // needs the _M flag to move like a lady.
  return npc.get_Sex() == g_emNpcSex::Female ? !npc.HasSpecialFlag(Flag::FLAG_OPPOSITESEXANI_F)
                                             : npc.HasSpecialFlag(Flag::FLAG_OPPOSITESEXANI_M);
}

// In rain and the like, and ladies also in strong sun
bool wantsUmbrella(Npc& npc) {
  constexpr float StrongSun = 120;
  WeatherMapData* weather = World::Instance ? World::Instance->Weather.get() : nullptr;
  if (!weather || npc.AtRoom || !npc.HasSpecialFlag(Flag::FLAG_HAVEUMBRELLA) || npc.HasSpecialFlag(Flag::LostHand))
    return false;
  // Weather of a weight of 0.2 or less is ignored, and the question falls through to the sun
  // below.
  if (weather->CurWeather != g_emWeatherKind::None && weather->CurWeatherWeight > 0.2f) return true;
  bool lady = npc.get_Sex() == g_emNpcSex::Female || npc.HasSpecialFlag(Flag::FLAG_OPPOSITESEXANI_M);
  return lady && weather->GetLight() > StrongSun;
}

}  // namespace

// --- Movements ---

Str NpcView::SmartRaceAni(const Str& name) const {
  // The first match wins: mount, then flight, then fight, then what is carried. The result is a
  // key for NpcAnimations::mapAnis, not yet a clip, and names without a rule pass through
  // unchanged.
  if (!thing_) return name;
  Npc& me = npc();
  // Each table has one entry for each weapon kind from 0 to 5, in that order. The clamp keeps any
  // other kind inside the table.
  auto armed = [&](std::array<const char*, 6> byKind) { return byKind[std::clamp(int(weaponKindOf(me)), 0, 5)]; };
  bool seated = me.InBuilding, going = name == "Run";
  // While mounting_ is above 0 it picks the numbered entry, so 2 gives "RideEnter2". At 0 the
  // rider sits, whether he runs or waits.
  if (rides_ && (going || name == "Idle" || name == "FlyIdle2" || name.sv().starts_with("FlyEnter")))
    return mounting_ > 0 ? "RideEnter" + std::to_string(mounting_) : Str("ridehorse");
  if (going || name == "Idle") {
    if (me.IsFlying) return "FlyIdle";
    if (me.isFighting())
      return !going ? armed({"kszdidle", "LJIdle", "SSidle", "kszdidle", "GGidle", "SDidle"})
             : me.BodyPuppet || me.get_IsZombie() ? "jswalk"
                                                  : armed({"SDrun", "LJrun", "SSrun", "Run", "GGrun", "SDrun"});
    ItemThing* load = me.get_ItemInHand();
    if (!going) return load ? "hold" : "ksxxIdle";
    constexpr const char* carrying[] = {"Run", "banxiangzi2", "bannpc", "TSwalk", "carefulWalk", "jswalk"};
    // The kind is an index into the six names above, so it has to be clamped. Kind 1 gives
    // "banxiangzi2" for a small load, and "banxiangzi1" for a bulky one if no hand is lost.
    const int kind = std::clamp(me.CheckSpecialFlag(Flag::CarryKind), 0, 5);
    return kind == 1 && load && !me.HasSpecialFlag(Flag::LostHand) && isBulky(*load) ? "banxiangzi1" : carrying[kind];
  }
  // This is a count. From two on, all meals share one movement, seated or not; with one hand lost
  // only "Eat" differs.
  const int lostHands = me.CheckSpecialFlag(Flag::LostHand);
  if (lostHands >= 2 && (name == "Eat" || name == "EatSmall" || name == "Drink")) return "sitNohandeat";
  if (name == "Eat" && lostHands == 1) return seated ? "sitReat" : "standReat";
  if (name == "Eat") return seated ? "siteat" : "standeat";
  if (name == "EatSmall") return seated ? "eatsmallsit" : "eatsmallstand";
  if (name == "Drink") return seated ? "sitDrink" : "standDrink";
  if (name == "Bat") return armed({"kszdbeiji", "LJbeiji", "SSbeiji", "kszdbeiji", "GGbeiji1", "SDbeiji1"});
  return name;
}

void NpcView::PlayAnimation(const Str& name, float nt) {
  if (name.empty() || !figure_) return;
  // A regular movement replaces whatever a gesture was to return to, or endGesture would bring the
  // old one back over it.
  afterGesture_ = {};
  DoPlayAnimation(name, nt);
}

// Once, also in a pause, in the middle of whatever it does
void NpcView::gesture(const Str& name) {
  if (name.empty() || !figure_) return;
  // DoPlayAnimation overwrites LastAni, so it is kept first. A second gesture during the first
  // leaves it alone, and the figure returns to its real activity rather than to the first gesture.
  if (afterGesture_.empty()) afterGesture_ = LastAni.empty() ? Str("Idle") : LastAni;
  DoPlayAnimation(name, 0);
  // This comes last because DoPlayAnimation keeps a paused motion paused, and the gesture would
  // stand still.
  ContinueAni();
}

void NpcView::endGesture() {
  // Time 1 is one full round.
  if (afterGesture_.empty() || figure_->figure.motion.time() < 1) return;
  DoPlayAnimation(std::exchange(afterGesture_, {}), 0);
  // The gesture lifted the pause, so it has to be set again if the game still stands.
  if (MainManager::Instance && !MainManager::Instance->get_Runing()) PauseAni();
}

// In a bed that stands up and down the map
bool NpcView::liesAlong() const {
  BuildingThing* bed = npc().InBuilding;
  return person_ && bed && !bed->GetObstacle().empty() && bed->Dir != g_emThingDir::Left &&
         bed->Dir != g_emThingDir::Right;
}

// The name becomes a table key, the key a row, and the row a clip. LastAni keeps the name that was
// asked for, which the speed and pause methods compare, while RealAni keeps the key.
void NpcView::DoPlayAnimation(const Str& name, float nt) {
  replay_ = false;
  LastAni = name;
  const bool spirit = npc().get_Race() && npc().get_Race()->AnimalType == 2;
  RealAni = person_ ? SmartRaceAni(name) : name == "Down" && !spirit ? Str("Die") : name;
  auto row = NpcAnimations::mapAnis.get(RealAni);
  // The work sound ends only when the row changes, so replaying the same work doesn't cut it off.
  if (std::exchange(row_, row) != row) MapSounds::end(song_);
  // Without a row the key itself serves as the clip. Figures that are no persons prefer the row's
  // animal clip, if it has one.
  Str clip = !row_ ? RealAni : !person_ && !row_->animalani.empty() ? row_->animalani : row_->ani;
  if (person_ && row_ && row_->hasf && movesLikeLady(npc())) clip = clip + "@F";
  if (clip == "Sleep" && liesAlong()) clip = "Lie";
  if (!person_ && name == "Run") {
    // In the air elite beasts and people with an animal's body are carried by their cloud, on the ground by their
    // mount.
    if (npc().IsFlying ? npc().get_IsEliteEnemy() || npc().get_IsSmartRace() : rides_)
      clip = "Idle";
    else if (gallops_)
      clip = "Gallop";
  }
  Figure& figure = figure_->figure;
  const auto lies = [](std::string_view pose) { return pose == "Sleep" || pose == "Lie"; };
  // This compares with the clip still playing, so it has to stand before the new one starts.
  if (lies(clip.sv()) != lies(figure.motion.current().name())) needUpdateMod = true;  // nobody sleeps in a hat
  // A looping clip that already plays isn't started again, so a replay causes no jump. One that
  // plays once starts anew.
  bool goesOn = figure.motion.current().name() == clip.sv() && figure.motion.current().loops();
  if (!goesOn) nt > 0 ? figure.motion.playFrom(clip, nt) : figure.motion.play(clip);
  // Speeds set for the last movement must not carry over into this one.
  figure.motion.speed = 1;
  figure.shadow = clip != "Lie" && !(npc().get_IsBoss() && npc().get_IsDeath());
  // Blows before the starting point count as done. Started at 0.8, the sum is int(1.1) = 1, and
  // beat() first answers at 1.7.
  beats_ = int(figure.motion.time() + 1 - BlowFalls);
  if (!goesOn || aniEffects_.empty()) BindAniMod();
  // The hands depend on row_ and on the current clip, so both must be set by now.
  if (person_) fillHands();
  // PauseAni is called again for its second half, which brings a fall begun in a pause to its end.
  if (figure.motion.paused) PauseAni();
  place(at_);
}

void NpcView::BindAniMod() {
  aniEffects_.clear();
  if (!row_) return;
  // Grip and Blow are no bones to bind to: fillHands and beat() deal with them.
  for (auto& thing : row_->bind)
    if (thing->bone.sv() != Grip && thing->bone.sv() != Blow)
      aniEffects_.emplace_back(EffectPool::BindEffect(thing->path, GetBip(thing->bone)));
}

// Each blow of a work is heard, and throws its chips.
void NpcView::beat() {
  int beats = int(figure_->figure.motion.time() + 1 - BlowFalls);
  // The new count is stored even if nothing follows. If several blows pass between two calls, they
  // are heard as one.
  if (std::exchange(beats_, beats) >= beats || !row_) return;
  if (!song_ || !song_->playing) {
    auto sound = MapSounds::play(row_->sound, at_, 0.7f, Time::scale());  // in a faster game sounds are higher
    // A sound longer than a round is kept as song_, and later blows stay silent until it has
    // ended. Shorter ones sound at each blow.
    if (sound && sound->length > figure_->figure.motion.current().seconds()) song_ = sound;
  }
  // Degrees become radians. The effect lies 0.65 ahead: direction 0 gives (0, 0.65), and 90 gives
  // (0.65, 0).
  float angle = targetdir / 57.29578f;
  for (auto& thing : row_->bind)
    if (thing->bone.sv() == Blow)
      EffectPool::GetEffect(thing->path, get_Pos() + Vec3(std::sin(angle) * 0.65f, std::cos(angle) * 0.65f));
}

// A monster's outburst, or the build of a spirit beast
void NpcView::ChangeNpcPetProperty(const Str& name, float value) {
  // Only a real change asks for a replay, which then picks "Gallop" or the usual run.
  if (name == "Monster" && gallops_ != (value > 0)) {
    gallops_ = value > 0;
    replay_ = true;
  }
  needUpdateMod |= name.sv().starts_with('_');
}

void NpcView::SetSpeed(float v) {
  // The pace of "Run" is left to SetMoveSpeed.
  if (figure_ && LastAni != "Run") figure_->figure.motion.speed = v;
}
void NpcView::SetMoveSpeed(float v) {
  RaceDef* race = figure_ ? npc().get_Race() : nullptr;
  if (race && race->AutoAniSpeed > 0) figure_->figure.motion.speed = LastAni == "Run" ? v : 1;
}
// Whoever falls as the game stops lies there already, and doesn't go on sitting until it continues.
void NpcView::PauseAni() {
  if (!figure_) return;
  Engine::MotionPlayer& motion = figure_->figure.motion;
  motion.paused = true;
  if (LastAni == "Down" || LastAni == "Die") motion.playFrom(motion.current().name(), 1);
}
void NpcView::ContinueAni() {
  if (figure_) figure_->figure.motion.paused = false;
}

void NpcView::PlayAudio(const Str& path, bool loop) {
  auto next = MapSounds::play(path, at_, 1, Time::scale());
  // The old sound gives way to a new one, to an empty path, or if it was a repeated one. If play
  // returns nothing for a given path, a single sound stays. The test needs the old repeated_,
  // which is therefore set afterwards.
  if (next || path.empty() || !repeated_.empty()) {  // of many blows at once each is heard to its end
    MapSounds::end(sound_);
    sound_ = next;
  }
  repeated_ = loop ? path : Str();
}

void NpcView::repeatSound() {
  if (!repeated_.empty() && !figure_->figure.motion.paused && !(sound_ && sound_->playing))
    sound_ = MapSounds::play(repeated_, at_, 1, Time::scale());
}

// --- Hands and bubbles ---

void NpcView::HandWeapon(bool show, g_emEquipType, const Str& tool) {
  // An empty tool name with show means the weapon itself. Without show both hands are cleared of
  // either.
  tool_ = show ? tool : Str();
  weaponInHand_ = show && tool.empty();
  if (figure_ && person_) fillHands();
}

void NpcView::fillHands() {
  using enum BodySide;
  Npc& me = npc();
  Figure& figure = figure_->figure;
  // The handless keep their weapon on the back.
  const bool handless = me.CheckSpecialFlag(Flag::LostHand) > 1;
  ItemThing* armed = handless ? me.GetEquip(g_emEquipType::Weapon) : weaponOf(me);
  const g_emWeaponKind kind = weaponKindOf(armed);
  const bool pair = kind == g_emWeaponKind::Glove || kind == g_emWeaponKind::Double;
  const std::string& motion = figure.motion.current().name();
  const bool lies = figure.motion.current().lies();
  const BodySide hand = figure.leftHanded ? Left : Right, other = figure.leftHanded ? Right : Left;

  // A tool that the figure owns brings its own look and colour; otherwise the name alone decides.
  ItemThing* ownTool = me.Equip && !tool_.empty() ? me.Equip->FindTool(tool_) : nullptr;
  std::string weapon = armed ? toolOf(*armed) : std::string(), second;
  std::string tool = ownTool ? toolOf(*ownTool) : toolFor(tool_.sv());
  constexpr Color32 White{255, 255, 255, 255};
  const Color32 metal = armed ? colorOfTool(*armed) : White;
  Color32 held = ownTool ? colorOfTool(*ownTool) : White, dye = White;
  if (!handless && (weaponInHand_ || (me.isFighting() && me.get_CanDoAction()))) {
    // The exchange takes the weapon off the back, since wear() below gets what is left in it. It
    // also displaces any tool.
    tool = std::exchange(weapon, {});
    if (!tool.empty()) held = dye = metal;
    if (pair) second = tool;
    if (kind == g_emWeaponKind::Bow) std::swap(tool, second);  // the right hand draws the string
  }
  // The row's own tool is only for hands that are still empty.
  if (row_ && tool.empty() && second.empty())
    for (auto& thing : row_->bind)
      if (thing->bone.sv() == Grip) tool = thing->path.str();
  // The umbrella needs the other hand free, so a pair of weapons or a bow rules it out.
  if (second.empty() && row_ && row_->san && wantsUmbrella(me)) {
    ItemThing* umbrella = me.Equip ? me.Equip->FindTool("Item_Umbrella") : nullptr;
    Color own = umbrella ? umbrella->GetEquptColor() : Color{0, 0, 0, 0};
    second = "umbrella";
    const bool plain = own.a == 0 || own == Color(1, 1, 1, 1);
    dye = plain ? Color32{200, 84, 60} : Color32(own);
  }
  const bool empty = lies || handless;
  auto hold = [&](BodySide side, const std::string& what, Color32 color) {
    NpcBodyData* body = me.get_BodyData();
    // With a pair, each hand whose forearm is broken stays empty while the other still holds its
    // piece.
    bool lost = pair && body && body->PartIsBroken(side == Left ? "LeftRadiusAndUlna" : "RightRadiusAndUlna");
    figure.setTool(empty || lost ? std::string() : what, side, color);
  };
  hold(hand, tool, held);
  hold(other, second, dye);
  inBed_ = motion == "Lie";
  const bool standsOnIt = me.IsFlying && vessel_.isWeapon;
  const bool bare = lies || standsOnIt || kind == g_emWeaponKind::None;  // an axe or a pick is no weapon
  wear(figure,
       {.onBack = bare ? "" : weapon, .eyesClosed = row_ && row_->eye, .quilt = inBed_, .pair = pair, .color = metal});
  // This follows wear(), which is told to close the eyes if the row says so.
  if (me.BodyPuppet) figure.eyes = Figure::Eyes::Open;

  ItemThing* item = me.get_ItemInHand();
  // Compared before load_ is renewed, so a sound comes only when the hands fill or empty, not when
  // one item replaces another.
  if (bool(item) != bool(load_)) MapSounds::play(item ? "sound/thing/pickup" : "sound/thing/putdown", at_, 0.6f);
  load_ = item ? ItemView::spriteOf(*item) : nullptr;
  if (item) loadColor_ = ItemView::colorOf(*item);
}

void NpcView::OnPickUpNpc(Npc* him, bool putdown) {
  auto view = him ? as<NpcView>(him->view.get()) : nullptr;
  if (!view) return;
  // The carried figure follows this one's spine until it is put down, and is then placed at its
  // own position.
  view->carriedBy_ = putdown ? nullptr : GetBip("Bip001 Spine");
  putdown ? view->place(toPicture(him->Pos)) : view->PlayAnimation("Down");
  replay_ = true;
}

// Whoever lies there may only sleep, and who waits at the gate looks like any guest.
static std::string_view plightOf(const Npc& npc) {
  using enum g_emNpcHealthState;
  if (npc.IsCorpse) return {};
  // The gravest state wins: dying hides a faint, and a faint hides waiting.
  if (npc.get_IsLingering() || npc.CheckHealthState(Dying)) return "Effect/System/dying";
  if (npc.CheckHealthState(Coma) || npc.CheckHealthState(Downed)) return "Effect/System/faint";
  const bool waits =
      npc.HasSpecialFlag(Flag::WaitHelping) && npc.HasSpecialFlag(Flag::HelperType);  // else he was heard
  return waits ? "Effect/System/waiting" : "";
}

void NpcView::showPlight() {
  const std::string_view now = plightOf(npc());
  // plight_ only views the text, so plightOf must return literals. The sign is rebuilt only when
  // the state changes.
  if (std::exchange(plight_, now) == now) return;
  // Whoever is dying lies there. Over his head the sign would be taken for that of somebody who stands behind him.
  const char* bone = now == "Effect/System/dying" ? "Bip001 Spine" : "Bip001 Head";
  plightSign_ = now.empty() ? Ref<EffectHelper>() : EffectPool::BindEffect(Str(now), GetBip(bone));
}

void NpcView::ShowQuestion(const Str& text, int level, float timeLeft) {
  Overlay::get().showQuestion(thing_, text, level, timeLeft);
}
void NpcView::HideQuestion() { Overlay::get().hideQuestion(thing_); }

void NpcView::AddTalk(bool think) {
  float now = World::Instance ? World::Instance->get_TolSecond() : 0;
  // A bubble that comes too early, or for an unseen figure, is dropped and doesn't restart the
  // wait.
  if (!figure_ || !figure_->visible || now - icontime < BubbleEvery) return;
  icontime = now;
  auto bubble = EffectPool::BindEffect(think ? ThinkBubble : TalkBubble, GetBip("Bip001 Head"), BubbleStays);
  bubble->player->object()->setLocalPosition({0.4f, 0, 0});  // beside the face
}

}  // namespace Tolvaran
