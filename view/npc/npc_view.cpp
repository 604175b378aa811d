/*
 * Shows one living being on the map as a figure, or as a small sign where figures aren't drawn,
 * and answers which beings lie under the pointer. Init builds the scene object and enters the view
 * in the shared list allnpcviews; Leave takes both down. Game events and setters mostly just set
 * flags or targets, and the frame update turns these into a rebuilt figure, movement, fading, tint
 * and hit box. UpdateAllNpcView drives all views in the list and settles what concerns several of
 * them afterwards. Clicks go through the hit boxes kept here, and their results can be recorded
 * and replayed.
 */
#include "view/npc/npc_view.h"

#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "engine/draw/pictures.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/main_manager.h"
#include "lua/lua_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/race_def.h"
#include "npc/where_seen.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "view/map/line_view.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/map/painted.h"
#include "view/map/sight.h"
#include "view/mods/flat_model.h"
#include "view/npc/npc_look.h"
#include "view/sound/animal_voices.h"
#include "view/sound/map_sounds.h"
#include "view/things/building_view.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/move_commands.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using namespace Engine;
using Flag = g_emNpcSpecailFlag;

// PeopleLayer is a bit number: hit queries ask for 1 << PeopleLayer, so Init has to put the object
// on this very layer for clicks to find it.
constexpr int PeopleLayer = 10, TeachingMark = 90033;

Npc& NpcView::npc() const { return *as<Npc>(thing_); }

// The wrapper drops events about things that aren't NPCs and about NPCs whose view has no figure,
// so the handlers below may use the figure without checking.
void NpcView::Listen() {
  auto on = [](g_emEvent event, void (*act)(NpcView&, const List<Value>&)) {
    EventMgr::Instance->RegisterEvent(event, [act](Thing* thing, const List<Value>& objs) {
      auto npc = as<Npc>(thing);
      if (auto view = npc ? as<NpcView>(npc->view.get()) : nullptr; view && view->figure_) act(*view, objs);
    });
  };
  using enum g_emEvent;
  // These only mark the view. However many of them arrive between two frames, _Update rebuilds the
  // figure once.
  for (auto event : {UpdateNpcView, UpdateNpcWeapon, NpcChangeHorse})
    on(event, [](NpcView& view, const List<Value>&) { view.needUpdateMod = true; });
  on(NpcPracticeChange, [](NpcView& view, const List<Value>&) { view.UpdateGongEffect(false); });
  on(FightBodyBeHit, [](NpcView& view, const List<Value>& objs) { view.OnFightBodyBeHit(objs); });
  on(NpcDeath, [](NpcView& view, const List<Value>&) { EffectPool::GetEffect("Effect/System/death", view.get_Pos()); });
}

constexpr float GreatBeastSize = 3.5f;  // beside others that look alike

// A spirit dragon grows up to a great one, and its age scale is a share of that size.
static float grownSize(Npc& npc) {
  // A boss has the full size whatever its age, so this comes before the age scale is asked for. A
  // LsDragon with an age scale of 0.5 gets 0.5 * 3.5 = 1.75.
  if (npc.get_IsBoss()) return GreatBeastSize;
  return npc.get_AgeScale() * (npc.RaceDefName == "LsDragon" ? GreatBeastSize : 1);
}

void NpcView::Init(Thing* t) {
  ThingView::Init(t);
  if (object_) object_->get<Painted>()->paint = {}, object_->destroy();  // a script may begin it twice
  object_ = SceneObject::create("npc", MapRender::Instance ? MapRender::Instance->NpcRoot.get() : nullptr);
  figure_ = object_->add<FigureRenderer>();
  figure_->sortingLayer = SortingLayer::Standing;
  object_->layer = PeopleLayer;
  // The callback holds a bare pointer to this view. That is why Init, Leave and the destructor
  // empty it before the object can outlive the view or be replaced.
  object_->add<Painted>()->paint = [this](DrawQueue& queue) { drawExtras(queue); };
  object_->add<NpcHitBox>([&](NpcHitBox& box) { box.npc = &npc(); });
  allnpcviews.push_back(this);
  // Direction and flight are taken over from the NPC at once, so that someone who already flies
  // when the view begins starts out aloft.
  targetdir = npc().Ang;
  flying = npc().IsFlying;
  aloft_ = fliesHigh();
  place(toPicture(t->Pos));
  UpdateModel();
  needUpdateMod = true;  // one that is being loaded is not yet complete
  extras_.name(t);
  TrunOnLight();
}

// A script may have called Init again after Leave. That figure may stay, but paints nothing through this view.
NpcView::~NpcView() {
  std::erase(allnpcviews, this);
  if (auto painted = object_ ? object_->get<Painted>() : nullptr) painted->paint = {};
}

// Works also if Init never ran or Leave ran before, since every object is checked first. The
// handles are cleared so that later calls, which test figure_, do nothing.
void NpcView::Leave() {
  std::erase(allnpcviews, this);
  MapSounds::end(song_);
  MapSounds::end(sound_);
  if (LineView) LineView->object()->destroy();
  if (object_) object_->get<Painted>()->paint = {}, object_->destroy();
  LineView = nullptr;
  object_ = nullptr;
  figure_ = Horseview = nullptr;
  NpcIcon = nullptr;
  ThingView::Leave();
}

// --- Looks ---

// Great beasts change their hide in the course of a fight. Its name: "dragon1"
static std::string putOnHide(Figure& beast, int stage) {
  std::string hide;
  // Goes over a copy, because beast.set changes the figure's parts during the loop.
  for (FigurePart part : std::vector(beast.parts())) {
    size_t kind = part.picture.find('/') + 1, end = part.picture.find('_');
    if (end == std::string::npos) continue;
    // The stage goes before the first underscore: "beast/dragon_head" becomes "beast/dragon1_head"
    // in stage 1.
    part.picture.insert(end, std::to_string(stage));
    // A part without a picture for this stage, neither plain nor with one of the two endings,
    // keeps its usual one. If that is so for all parts, the hide stays empty and tint() shows the
    // stage by colour instead.
    if (std::ranges::none_of(std::array{"", "_s", "_f"},
                             [&](auto end) { return Pictures::exists(part.picture + end); }))
      continue;
    // With "beast/dragon1_head", kind is 6 and end is 12, so 7 letters are taken: "dragon1". The
    // extra one is the digit just put in.
    hide = part.picture.substr(kind, end + 1 - kind);
    beast.set(part);
  }
  return hide;
}

// The effect around a great beast in this stage of its fight
static const char* wrathOf(const std::string& hide, int stage) {
  // Needs a stage from 1 to 3, as the plain effects are found at stage - 1. A hide and stage
  // without an entry of their own fall back to those.
  constexpr std::pair<std::string_view, const char*> Own[] = {{"dragon1", "Effect/Fight/dragon1"},
                                                              {"phoenix1", "Effect/Fight/phoenix1"},
                                                              {"torchdragon1", "Effect/Fight/torchdragon1"},
                                                              {"torchdragon2", "Effect/Fight/torchdragon2"}};
  constexpr const char* Plain[] = {"Effect/Fight/wrath1", "Effect/Fight/wrath2", "Effect/Fight/wrath3"};
  auto own = std::ranges::find(Own, hide, [](auto& entry) { return entry.first; });
  return own != std::end(Own) ? own->second : Plain[stage - 1];
}

// Makes the whole figure anew and then carries over what the NPC itself doesn't know: the stage,
// lost limbs, facing and how far the movement had got. Returns false if there is no figure to
// fill.
bool NpcView::UpdateModel() {
  if (!figure_ || !thing_) return false;
  Figure made = figureOf(npc());
  hide_ = stage_ > 0 ? putOnHide(made, stage_) : std::string();
  Figure& old = figure_->figure;
  // Read before the old figure is replaced, and handed to DoPlayAnimation at the end, so that a
  // change of clothes doesn't start the movement again.
  float time = old.motion.time();
  for (auto& limb : lostLimbs_) {
    made.remove(limb);
    made.remove(limb + "s");  // a pair, seen from the front
  }
  made.facing = old.facing;
  // PauseAll reaches only the figures that exist when it is called. One made during a pause has to
  // be stopped here.
  made.motion.paused = MainManager::Instance && !MainManager::Instance->get_Runing();
  old = std::move(made);
  person_ = isPerson(npc());
  // old refers to the renderer's figure, which is the new one by now. Its scale is kept aside
  // because _Update overwrites it in each frame with a product that starts from this value.
  stature_ = old.scale;
  flat_ = flatModelOf(npc());
  extras_.setHeadHeight(person_ ? 1.35f * stature_ : 1);
  meetWhereSeen();
  needUpdateMod = false;
  ChangeHorse();
  DoPlayAnimation(LastAni.empty() ? Str("Idle") : LastAni, time);
  return true;
}

void NpcView::roar() {
  EffectPool::GetEffect("Effect/Fight/roar", get_Pos());
  if (RaceDef* race = npc().get_Race()) MapSounds::play(AnimalVoices::of(race->GetMod(npc().get_Sex()).sv()), at_);
}

// Great beasts fade, lose limbs, and look fiercer in each stage of their fight.
void NpcView::SendMessage2ViewHelper(const Str& name, const Value& value) {
  if (name == "ChangeFightState") {
    // The stage is clamped to 0 to 3 because it is an index into the colours in tint() and, less
    // one, into the effects in wrathOf.
    constexpr int Fiercest = 3;
    bool changed = std::exchange(stage_, std::clamp(value.to<int>(), 0, Fiercest)) != stage_;
    if (std::exchange(told_, true) && changed) roar();  // the first one only says how it is
    // Comes before the effect is chosen, since it sets hide_, on which wrathOf depends.
    UpdateModel();
    // The key has no "|", so it can't meet one made by BindMod from a path and a bone.
    bound_.erase("wrath");
    if (stage_ > 0) bound_.emplace("wrath", EffectPool::BindEffect(wrathOf(hide_, stage_), GetBip("Bip001")));
  }
  if (name == "CutBodyPart" || name == "RebornBodyPart") {
    bool cut = name == "CutBodyPart";
    cut ? void(lostLimbs_.insert(value.toText().str())) : void(lostLimbs_.erase(value.toText().str()));
    // Full red at once; tint() mixes it in by this share.
    if (cut) hurt_ = 1;
    needUpdateMod = true;
  }
  auto table = name == "ChangeAlpha" ? as<LuaTable>(value.toObject()) : nullptr;
  if (!table) return;
  // The table holds the opacity to reach and the change per second of game time. A speed of 0 sets
  // the opacity immediately.
  targetA = float(table->Get(1).toDouble());
  speedA = float(table->Get(2).toDouble());
  if (speedA <= 0) alpha_ = targetA;
}

// Gives nothing for material properties that a drawn figure can't show. Colours are moved 0.4 of
// the way to white, so that pure red becomes (1, 0.4, 0.4) and the drawing beneath stays visible.
static std::optional<Color> dyeOf(const Str& name, const Value& value) {
  if (name == "_Alpha") return Color{1, 1, 1, float(value.toDouble())};
  if (name.sv().find("Color") == std::string_view::npos) return {};
  return lerp(value.to<Color>(), Color{1, 1, 1, 1}, 0.4f);
}

void NpcView::ChangeMaterial(const Str& name, const Value& value) {
  if (auto dye = dyeOf(name, value)) dyes_[name.str()].push_back(*dye);
}

// Takes away one dye equal to the given one, wherever it lies in the pile, so the value must be
// the same as in ChangeMaterial. The dye below it shows again; an unknown value changes nothing.
void NpcView::RestoreMaterial(const Str& name, const Value& value) {
  auto dye = dyeOf(name, value);
  auto& dyes = dyes_[name.str()];
  if (auto found = dye ? std::ranges::find(dyes, *dye) : dyes.end(); found != dyes.end()) dyes.erase(found);
}

bool NpcView::isInShade() const { return npc().AtRoom && !npc().IsFlying; }

Color32 NpcView::tint() const {
  constexpr Color Wrath[] = {{1, 1, 1}, {1, 0.86f, 0.78f}, {1, 0.7f, 0.6f}, {1, 0.55f, 0.62f}};
  // A hide drawn for the stage already shows the anger, so the colour is used only where no such
  // hide was found.
  Color color = tintOf(npc()) * Wrath[hide_.empty() ? stage_ : 0];
  // Within one name only the newest dye counts, but dyes of different names are multiplied
  // together.
  for (auto& [name, dyes] : dyes_)
    if (!dyes.empty()) color = color * dyes.back();
  constexpr Color Shade{0.5f, 0.5f, 0.5f};
  if (isInShade()) color = color * Shade;
  constexpr Color SensedFromAfar{0.75f, 0.84f, 1};  // above the fog
  if (!npc().get_IsPlayerThing() && isInDark() && npc().get_InDark()) color = color * SensedFromAfar;
  // Red is mixed in after all other colours, so a hit shows in shade and dark as well. It keeps
  // the opacity reached so far, and alpha_ is applied last, so that a fading beast fades while red
  // too.
  return lerp(color, Color{1, 0.35f, 0.3f, color.a}, hurt_) * Color{1, 1, 1, alpha_};
}

// These names mean the place where the figure stands and not a point of its body. GetBip answers
// them with the whole object, BonePos with get_Pos.
static bool isGround(const Str& bone) {
  return bone == "RotHandle" || bone == "NpcRoot" || bone == "Dummy001" || bone == "Root";
}

SceneObject* NpcView::GetBip(const Str& bone) const {
  if (!figure_) return nullptr;
  return isGround(bone) ? object_.get() : figure_->point(bone);
}

Vec3 NpcView::BonePos(const Str& bone) const {
  if (!figure_) return thing_ ? thing_->Pos : Vec3();
  if (isGround(bone)) return get_Pos();
  // The figure is put where the object is now before it is asked, so that the point fits the
  // present place and lift and not those of the last drawing.
  figure_->figure.stand(object_->position().xy(), figure_->lift);
  return toWorld(figure_->figure.point(bone));
}

static Str onOtherSide(const Str& bone) {
  for (auto [right, left] : {std::pair("Bip001 R Hand", "Bip001 L Hand"), {"Bip001 Prop1", "Bip001 Prop2"}}) {
    if (bone == right) return left;
    if (bone == left) return right;
  }
  return bone;
}

// What burns at the weapon is in the left hand of the left-handed.
void NpcView::BindMod(const Str& path, const Str& bone) {
  const bool swaps = figure_ && figure_->figure.leftHanded;
  // The key has the bone as it was asked for, not the swapped one. RemoveBindObj therefore finds
  // the effect by the same two names, even if the hand has changed since.
  bound_.emplace(path.str() + "|" + bone.str(), EffectPool::BindEffect(path, GetBip(swaps ? onOtherSide(bone) : bone)));
}

void NpcView::RemoveBindObj(const Str& path, const Str& bone) {  // one: another modifier may show the same
  if (auto found = bound_.find(path.str() + "|" + bone.str()); found != bound_.end()) bound_.erase(found);
}

// --- Each frame ---

// In the dark, NPCs of others are hidden, unless they attack, fight, can't act or are drawn above the fog.
bool NpcView::isHidden() const {
  Npc& me = npc();
  if (!visable || me.get_IsHide() || me.InTomb || me.get_IsPart()) return true;
  // Own people, bosses and maps without fog get past the dark, but not past the reasons above,
  // which hide anybody.
  if (me.get_IsPlayerThing() || me.get_IsBoss() || isFogOff() || !me.get_map()) return false;
  if (!me.get_map()->IsInDark(me.Key, true)) return false;
  return !me.get_IsWarningAttacker() && !me.isFighting() && me.get_CanDoAction() &&
         !me.HasSpecialFlag(Flag::FLAG_OVERLAYFOG);
}

// Whether the NPC stands in the dark. It is drawn above the fog then.
bool NpcView::isInDark() const {
  Npc& me = npc();
  if (isFogOff() || !me.get_map()) return false;
  return me.get_InDark() || (me.HasSpecialFlag(Flag::FLAG_OVERLAYFOG) && !me.get_IsPlayerThing());
}

// Tells man and woman, what they hold, and who fights.
static std::string signOf(Npc& npc, bool person) {
  constexpr const char* held[] = {"Kongshou_", "Jian_", "ChangChui_", "Huan_", "Gong_", "ShuangShouChui_"};
  std::string name = "ui/SimpleNpc/JuSeIcon_";
  if (person) {
    name += npc.get_Sex() == g_emNpcSex::Female ? "lady_" : "man_";
    ItemThing* weapon = npc.Equip ? npc.Equip->GetWeapon() : nullptr;
    EquipData* equip = weapon && weapon->def->Item ? weapon->def->Item->Equip.get() : nullptr;
    // Kinds beyond the table take its first word. An idle man with a weapon of kind 2 gets
    // "ui/SimpleNpc/JuSeIcon_man_ChangChui_DaiJi".
    if (equip) name += held[int(equip->WeaponKind) <= 5 ? int(equip->WeaponKind) : 0];
  } else {
    name += npc.get_IsEliteEnemy() ? "YaoShou_JingYing_" : "YaoShou_PuTong_";
  }
  return name + (npc.isFighting() ? "GongJi" : "DaiJi");
}

void NpcView::showSign(bool shown) {
  if (!shown) {
    NpcIcon = Cloud = nullptr;
    return;
  }
  if (!NpcIcon) NpcIcon = make<MapSprite>();
  Npc& me = npc();
  NpcIcon->sprite = Pictures::get(signOf(me, me.get_IsSmartRace()));
  NpcIcon->scale = {1.4f, 1.4f};
  NpcIcon->offset = {0, height_};
  // Made on taking off, kept while in flight and dropped after landing.
  Cloud = !me.IsFlying ? nullptr : Cloud ? Cloud : make<MapSprite>();
  if (Cloud) {
    Cloud->sprite = Pictures::get("ui/SimpleNpc/JuSeIcon_yun");
    Cloud->scale = NpcIcon->scale;
    Cloud->offset = {0, height_ - 0.45f};
    Cloud->back = -0.01f;
    Cloud->moveTo(at_ + modelOffset_.xy());
  }
  NpcIcon->color = colorOfSide(me);
  NpcIcon->moveTo(at_ + modelOffset_.xy());
}

// Of a selected one: the way that it walks, where it is sent, and in a pause whom it fights. Who is steered by hand
// shows neither of the first two.
void NpcView::showLines() {
  constexpr int Way = 0, Goal = 898, Foe = 899;
  // The lines exist only while they are wanted: they are destroyed here and made again by the next
  // frame that needs them.
  if (!thing_->IsSelected || Overlay::get().isHidden()) {
    if (LineView) LineView->object()->destroy();
    LineView = nullptr;
    return;
  }
  if (!LineView) LineView = SceneObject::create("ways")->add<Tolvaran::LineView>();
  LineView->View = this;
  Npc& me = npc();
  JobBase* job = me.JobEngine && !me.RPGMode ? me.JobEngine->get_CurJob() : nullptr;
  auto walk = job ? as<ToilGoto>(job->GetCurToil()) : nullptr;
  walk ? LineView->SetLine(walk->GetCurPath(), Way) : LineView->SetLine(Way);
  auto point = [&](int line, std::optional<Vec3> to, Color color) {
    // The way is shown for anyone selected, but goal and foe only for own people and bosses. For
    // others the line is set without points.
    if (!to || !(me.get_IsPlayerThing() || me.get_IsBoss())) return LineView->SetLine(line);
    LineView->SetLine(List<Vec3>{*to}, line);
    LineView->SetColor(color, line);
  };
  auto sent = me.RPGMode ? nullptr : as<CommandMoveTo>(me.CheckCommandSingle("MoveTo"));
  point(Goal, sent ? std::optional(GridMgr::Inst->Grid2Pos(sent->target)) : std::nullopt, {0, 1, 0, 1});
  // A game delta of 0 means that the game stands still.
  bool aims = Sight::gameDelta() == 0 && me.isFighting() && me.FightBody->get_Target();
  point(Foe, aims ? std::optional(whereSeen(*me.FightBody->get_Target())) : std::nullopt, {1, 0, 0, 1});
}

void NpcView::openDoor() {
  // Acts once for each cell entered: lastKey_ takes the new key, and as long as it stays the same
  // nothing is looked up.
  if (std::exchange(lastKey_, thing_->Key) == thing_->Key || !thing_->get_map()) return;
  auto building = as<BuildingThing>(thing_->get_map()->Things->GetThingAtGrid(lastKey_, g_emThingType::Building));
  if (auto view = building ? as<BuildingView>(building->View.get()) : nullptr) view->LetPass();
}

// The order matters. The figure is rebuilt first, then the place and height are settled, then it
// is decided whether figure or sign is seen, and only then comes what depends on that.
void NpcView::_Update(float dt) {
  if (!figure_ || !thing_) return;
  if (needUpdateMod) UpdateModel(), UpdateGongEffect(false);
  if (replay_) DoPlayAnimation(LastAni, 0);
  endGesture();
  UpdateLateMove(dt);
  // After UpdateLateMove, so that the carrying hand decides the place. Foot + 0.1 is -0.2, which
  // puts the body 0.2 above the hand.
  if (carriedBy_) place(carriedBy_->position().xy() - Vec2{0, Foot + 0.1f});
  float passed = Sight::gameDelta();
  climb(passed);
  extras_.shelter(*thing_);
  updateFight(passed);
  // Moves by at most speedA * passed and never beyond the target. From 1 to 0.4 at speed 2 with
  // frames of 0.1 seconds it goes 0.8, 0.6, 0.4 and stays there.
  alpha_ += std::clamp(targetA - alpha_, -speedA * passed, speedA * passed);
  showLines();
  // Off the screen or hidden, neither figure nor sign is shown. Otherwise it is one of the two,
  // and a boss keeps its figure even where others have become signs.
  bool seen = (!MapCamera::Instance || MapCamera::Instance->InScreen(get_Pos())) && !isHidden();
  figure_->visible = seen && (Sight::showsFigures() || npc().get_IsBoss());
  showSign(seen && !figure_->visible);
  ride(passed);
  repeatSound();
  if (thing_->IsSelected) extras_.showMark(!Overlay::get().isHidden());
  lightFigure();
  // Real time, so that the change goes on while the game is paused.
  const float step = Engine::Time::realDelta() / MapSprite::ThinsIn;
  seenThrough_ =
      std::clamp(seenThrough_ + (MapSprites::wasHidden(std::exchange(inSight_, -1)) ? step : -step), 0.f, 1.f);
  // What stands above has to go on for unseen people too, such as walking, fading and sounds. What
  // follows only serves a figure that is drawn.
  if (!figure_->visible) return;
  inSight_ = MapSprites::keepInSight(object_->position().xy(), /*throughAll=*/thing_->IsSelected);
  figure_->sortingLayer = isInDark() || isBeforeEffects() ? SortingLayer::Marker : SortingLayer::Standing;
  if (Horseview) Horseview->sortingLayer = figure_->sortingLayer;
  // Acts only when flag and effect disagree, so the mark is bound once and let go once, not in
  // every frame.
  if (npc().HasSpecialFlag(Flag::TeachFlag) != bool(taskflagobj))
    taskflagobj = taskflagobj ? Ref<EffectHelper>() : EffectPool::BindEffect(TeachingMark, object_);
  showPlight();
  constexpr float LargerInFlight = 1.3f, SmallerShadow = 0.7f;
  // Someone in bed ignores stature and age, or he wouldn't fit the bed. Elsewhere a person of
  // stature 1 is drawn at 1 on the ground and at 1.3 when fully aloft.
  const float own = inBed_ ? 1 : stature_ * grownSize(npc());  // beds and quilts have one size
  // In the saddle it's the mount that flies.
  figure_->figure.scale = size_ * own * lerp(1.f, rides_ ? 1.f : LargerInFlight, aloft_);
  // The figure itself grows by 1.3 in flight, so the share is divided by that: 0.7 / 1.3 is about
  // 0.54, and 1.3 times this gives a shadow of 0.7.
  figure_->figure.shadowInAir = lerp(1.f, SmallerShadow / LargerInFlight, aloft_);
  figure_->figure.tint = tint();
  if (flat_) flat_->animate(figure_->figure);
  // An animal's outline changes with its movement, so its box is measured again in each frame in
  // which it is drawn.
  if (!person_) meetWhereSeen();
  turn();
  beat();
  openDoor();
}

// Beasts can be larger than their cell by far: a click on any part of one counts.
void NpcView::meetWhereSeen() {
  const float size = stature_ * (npc().get_IsBoss() ? GreatBeastSize : 1);
  const float tall = person_ ? 1.2f : 0.85f;          // what stands behind a tortoise can be clicked
  const float name = npc().get_IsDeath() ? 0.5f : 0;  // below the fallen: a click on it means them, not the goods there
  // For a living person of stature 1 at height 0 the box reaches from (-0.4, -0.05) to (0.4,
  // 1.15). This is also the least that an animal gets in width: its outline can widen the box but
  // never shrink it.
  Vec2 low{-0.4f * size, -name - 0.05f + height_}, high{0.4f * size, tall * size - 0.05f + height_};
  const Rect body = person_ ? Rect() : figure_->figure.outline();
  body_ = body;
  if (body.width > 0) {
    low = {std::min(low.x, body.x), std::min(low.y, body.y + figure_->lift)};
    high = {std::max(high.x, body.right()), std::max(high.y, body.bottom() + figure_->lift)};
  }
  NpcHitBox* box = object_->get<NpcHitBox>();
  box->center = (low + high) / 2;
  box->size = high - low;
}

void NpcView::UpdateAllNpcView(float dt) {
  MapSprites::keepNothingInSight();
  // Goes over a copy, because Init and Leave change the list and an update may lead to either.
  for (NpcView* view : std::vector(allnpcviews)) view->_Update(dt);
  // Only after everybody has moved, as it compares the places of all.
  keepApart();
  showFallen();
}

// A great beast can be clicked wherever nobody else is. Whoever stands behind it has only his own small place.
static List<Ref<Npc>> peopleIn(std::vector<HitBox*> boxes) {
  constexpr float Great = 2;  // cells
  // Stable, so that the order from the query holds within both groups. A boss of stature 1 has a
  // box at least 0.8 * 3.5 = 2.8 wide and so comes after all the narrow ones.
  std::ranges::stable_partition(boxes, [](HitBox* box) { return box->bounds().width < Great; });
  auto people = List<Ref<Npc>>::make();
  for (HitBox* box : boxes)
    if (auto body = as<NpcHitBox>(box); body && body->npc->view) people.Add(body->npc);
  return people;
}
static List<Ref<Npc>> met(List<Ref<Npc>> now) {
  if (auto past = NpcView::recalled) {
    // Each call uses up one recorded meeting, so a replay must ask as often and in the same order
    // as the recorded game did. When none are left, nobody is met.
    now = past->empty() ? List<Ref<Npc>>::make() : past->front();
    if (!past->empty()) past->erase(past->begin());
  }
  // Notes the list that is handed out, which in a replay is the recalled one.
  if (NpcView::noted) NpcView::noted->push_back(now);
  return now;
}

List<Ref<Npc>> NpcView::seenAt(Vec2 picture) { return peopleIn(HitQuery::atPoint(picture, 1 << PeopleLayer)); }
List<Ref<Npc>> NpcView::At(Vec3 picture, Npc* named) {
  auto people = seenAt(picture.xy());
  // The named one goes first even if the query found him as well, so he may occur twice. Between
  // puts him last, and only if he is not yet there.
  if (named) people.Insert(0, named);
  return met(people);
}
List<Ref<Npc>> NpcView::Between(Vec3 from, Vec3 to, Npc* named) {
  auto people = peopleIn(HitQuery::betweenCorners(from.xy(), to.xy(), 1 << PeopleLayer));
  if (named && !people.Contains(named)) people.Add(named);
  return met(people);
}

void NpcView::PauseAll(bool paused) {
  for (NpcView* view : allnpcviews) paused ? view->PauseAni() : view->ContinueAni();
}

}  // namespace Tolvaran

#include "view/npc/npc_view.inc"
