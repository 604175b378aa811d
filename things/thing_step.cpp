// What happens to a thing as time goes on: fire, damage, death, ling.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/log/repeated_errors.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/damage_info.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_skill_def.h"
#include "fight/last_hitter.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/building_picture.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_sheild.h"
#include "map/enums/spread_kind.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "story/messages/message_ids.h"
#include "things/buildings/building_thing.h"
#include "things/enums/damage_source.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// Fight and fire run first, then the attached steps, then the script and the thing's own OnStep.
// When an attached step asks for the thing's end, that is only noted; the removal waits for the
// last line, so the script and OnStep still run once more on a thing that is in place.
void Thing::Step(float dt) {
  if (!def) return;
  considerSpirit();
  acttime += dt;
  LingOffsetClear += dt;
  // AddLing gathers the changes in LingOffsetTempS; once at least 1 of time has passed they become
  // a rate. A gain of 3 over 1.2 gives 2.5. Dividing by the time really passed keeps long frames
  // from inflating it.
  if (LingOffsetClear >= 1) {
    LingOffsetS = LingOffsetTempS / LingOffsetClear;
    LingOffsetTempS = LingOffsetClear = 0;
  }
  if (AtG) {
    if (FightBody) FightBody->Step(dt);
    // AtG is asked again because the fight step can have taken the thing off the ground.
    if (AtG) stepFire(dt);
  }
  bool remove = stepAttached(dt);
  if (!IsValid) return;  // an enemy, the fire or its time has ended it
  // An exception from the script or OnStep is told and then dropped, so a removal asked for above
  // still takes place. The fight, fire and attached steps lie outside this guard.
  try {
    if (luaclass && luaclass->bind == this) luaclass->Step(dt);
    if (RpgStepEvent) RPGMapMgr::Instance->DoRPGEvent("OnStep", this, {}, dt);
    OnStep(dt);
  } catch (const std::exception& e) { RepeatedErrors::tell(e.what()); }
  if (remove) ThingMgr::Instance->RemoveThing(this);
}

// Now and then a thing becomes the one of its kind that the next strange weather may bring to life.
void Thing::considerSpirit() {
  // acttime goes back to 0 only when all these tests pass. A thing hidden for a long time is
  // therefore considered at its first step after it shows again, and from then on at most once in
  // 5 of time.
  if (acttime < 5 || !AtG || JGBack == 1 || def->NotDoTongLing >= 1 || get_IsHide() || !get_IsSelectAble()) return;
  acttime = 0;
  // The draw is made once per turn. An empty place, 0 or below, is taken without it, so the first
  // thing to come by becomes the candidate and later ones replace it only when drawn.
  bool drawn = World::RandomRate(0.01f);
  auto consider = [&](int& candidate) {
    if (drawn || candidate <= 0) candidate = ID;
  };
  ThingMgr& mgr = *ThingMgr::Instance;
  if (ThingType == g_emThingType::Item) consider(mgr.itemid);
  if (ThingType == g_emThingType::Plant) consider(mgr.plantid);
  if (ThingType == g_emThingType::Building && !as<BuildingThing>(this)->IsVirtualBuilding) consider(mgr.buildid);
}

ThingStepRes Thing::stepAttachedAt(int place, float dt) {
  auto& steps = m_listStep;
  // The Ref keeps the step alive while its own Step or Leave changes the list that holds it.
  Ref<ThingStepBase> step = steps[place];
  const ThingStepRes answer = step->Step(this, dt);
  if (answer != ThingStepRes::emDestroySelf) return answer;
  step->Leave(this);
  // Not looked for from the front, as a script can have given him millions
  const bool stands = place < steps.Count() && steps[place] == step;
  // Step or Leave may have shifted the list, and RemoveAt would then drop some other step. Only in
  // that case is this one searched for by identity.
  stands ? steps.RemoveAt(place) : void(steps.Remove(step));
  tellUpdate();
  return answer;
}

bool Thing::stepAttached(float dt) {
  bool remove = false;
  // Going from the back, a removal shifts only places already visited. The test against Count
  // covers a step that removes several at once: if the one at 4 leaves just two in the list, 3 and
  // 2 are passed over and 1 is next. A wish to destroy the thing doesn't stop the remaining steps.
  for (int i = m_listStep.Count() - 1; i >= 0; --i)
    if (i < m_listStep.Count()) remove |= stepAttachedAt(i, dt) == ThingStepRes::emDestroyThing;
  return remove;
}

// --- Fire ---

void Thing::stepFire(float dt) {
  if (!def->Flammability || GameMain::Instance->TeachMode || get_IsDeath() || get_IsHide()) return;
  if (!CheckWorkingAfterPutdown()) return;
  SpreadMapData& spread = *get_map()->Spread;
  float flammability = get_Flammability();
  // Under FalseFire even a thing that can't burn goes on, since it must still look as if it did.
  if (flammability <= 0 && !spread.FalseFire) return;
  // Fire on the cell takes four times its power per unit of time: power 3 for 0.5 is 6 points,
  // before shields.
  if (int power = spread.GetSpreadPower(Key, g_emSpreadKind::Fire); power > 0) {
    if (!spread.FalseFire && !DontFire)
      ReduceDamage(power * 4 * dt, nullptr, g_emElementKind::None, g_emDamageSource::Fire);
    // The damage can have led through AddHealth to OnDeath and removed the thing, which then needs
    // no burning look.
    if (!AtG) return;
    if (auto building = as<BuildingThing>(this)) {
      building->Charred = !DontFire && !spread.FalseFire;
      if (building->View) building->View->OnFire();
    }
    if (auto plant = as<PlantThing>(this)) plant->OnFire();
    return;
  }
  float now = get_world()->get_TolSecond();
  // A thing with a BurningPoint of 0 doesn't catch fire by itself. The others are tried at most
  // once in 60 world seconds.
  if (GameMain::Instance->NoBurning || BurningPoint == 0 || now - firecheck < 60) return;
  if (get_world()->Weather && get_world()->Weather->CurWeather != g_emWeatherKind::None) return;
  // Set after the weather test but before those for water and heat. Bad weather therefore doesn't
  // restart the wait, while a try that fails below does.
  firecheck = now;
  TerrainDef* terrain = get_map()->Terrain->GetTerrain(Key);
  if (terrain && terrain->get_IsWater()) return;
  if (get_map()->GetTemperature(Key) > BurningPoint && World::RandomRate(flammability))
    spread.SetSpread(Key, g_emSpreadKind::Fire, 1);
}

// Only the picture is told; Charred stays as stepFire last set it.
void Thing::OverFire() {
  if (auto building = as<BuildingThing>(this); building && building->View) building->View->OverFire();
}

// --- Damage and death ---

bool Thing::RedeceDamage(float damage, DamageInfo* info, Out<float> value) {
  // Tells whether a shield left any damage over; with no shield of the thing's own camp it is
  // true, even if immunity has made the damage 0. The amount itself goes out through value.
  // Immunity comes first, so a shield is handed 0 for an immune hit.
  Npc* from = info->get_From();
  if (from && from->get_IsPlayerThing() && RPGMapMgr::rules().EnemyElementImmunity.Contains(info->Element)) damage = 0;
  bool left = true;
  if (auto shield = as<AreaSheild>(AreaMgr::Instance->CheckArea(Key, "Sheild"))) {
    Npc* runner = shield->get_Runner();
    if (runner && runner->Camp == Camp) left = (damage = shield->ReduceDamage(damage, info)) > 0;
  }
  value = damage;
  return left;
}

bool Thing::ReduceDamage(float v, Npc* from, g_emElementKind element, g_emDamageSource source, Vec3 hitpos,
                         float penetration, const Str&, FabaoBase*) {
  auto info = make<DamageInfo>(from, element, source, hitpos, penetration);
  if (TongLingMgr::Instance->IsJingGuai(ID) && World::RandomRate(0.5f))
    TongLingMgr::Instance->TriggerJingGuaiStory("JGInjured", this, true, from);
  // v goes in as the raw damage and comes back as what immunity and shield have left. A hit
  // brought down to 0 still passes through AddHealth and the calls after it.
  RedeceDamage(v, info, v);
  AddHealth(-v, source, from);
  if (FightBody) FightBody->OnBeReduceDamage(from);
  // The news and both hit events are for things other than an Npc. Fire has no attacker, so it
  // raises just the last event, with a null from.
  if (ThingType == g_emThingType::Npc) return true;
  auto& events = *EventMgr::Instance;
  if (from && get_IsPlayerThing()) {
    PlayerNews::attacked(this, from, Key);
    events.EventTrigger(g_emEvent::WillFightBodyBeHit, this, {true, Vec2(), from});
  }
  events.EventTrigger(g_emEvent::ThingFightBodyBeHit, this, {true, nullptr, from});
  return true;
}

bool Thing::ReduceDamage(FightSkillDef* skill, Npc* from, float addion, const Str& fromex, float addv, float powerk) {
  // The attacker is needed for the skill's value and for the text, so a hit without one is
  // refused.
  if (!from || HasSpecialFlag(g_emNpcSpecailFlag::FLAG_GODMODE)) return false;
  float value = from->GetMagicValueFix(skill->Value + addv, skill);
  Str text = from->GetName();
  if (!fromex.empty()) text = text + TFMgr::Get("的") + TFMgr::Instance->get_SpaceConnectStr() + fromex;
  if (!ReduceDamage(value * powerk, from, g_emElementKind::None, g_emDamageSource::SkillAttack, {}, 0, text))
    return false;
  auto npc = as<Npc>(this);
  // Extra damage and the modifier need an Npc to act on; for other things the plain hit above is
  // the whole effect.
  if (!npc || !skill->Effect) return true;
  if (!skill->Effect->AtkDamage.empty()) {
    auto info = make<DamageInfo>(from, g_emElementKind::None, g_emDamageSource::SkillAttack);
    GameDefine::RandomDamage(npc, skill->Effect->AtkDamage, addion, text, false, 1, info);
  }
  if (!skill->Effect->Modifier.empty()) npc->AddModifier(skill->Effect->Modifier);
  return true;
}

void Thing::AddHealth(float value, g_emDamageSource source, Npc* FromNpc) {
  float old = Hp;
  // The upper bound is held at 0 or more because std::clamp needs its bounds in order.
  Hp = std::clamp(Hp + value, 0.f, std::max(get_MaxHp(), 0.f));
  OnAddHp(value);
  // What is recorded is the health really lost: 30 left and a hit of 50 records 30, though OnAddHp
  // was given the full -50.
  if (Hp < old && FromNpc && ThingType == g_emThingType::Npc)
    DamageInfo::RecordBossDamage(FromNpc, as<Npc>(this), old - Hp, true);
  if (Hp > 0) return;
  if (source == g_emDamageSource::Work) {
    Hp = 1;  // work never destroys
    return;
  }
  // The script hears of the death while the thing hasn't been removed yet; OnDeath removes it.
  if (luaclass) luaclass->Death();
  OnDeath(source);
}

void Thing::OnDeath(g_emDamageSource source) {
  // Cell and fight body are taken before the removal, as the remains need the one and the search
  // for the killer the other.
  int key = Key;
  Ref<Tolvaran::FightBody> body = FightBody;
  ThingMgr::Instance->RemoveThing(this);
  if (source == g_emDamageSource::Fire) leaveRemains(key);
  tellAdventureOfDeath(source, body);
}

void Thing::tellAdventureOfDeath(g_emDamageSource source, Tolvaran::FightBody* body) {
  // This rests on the order of the enum: NormalAttack and all sources after it count as fighting.
  // For those before it the event carries no killer.
  bool fought = source >= g_emDamageSource::NormalAttack;
  Thing* killer = fought && body ? ThingMgr::Instance->FindThingByID(body->LastHit) : nullptr;
  RPGMapMgr::Instance->DoRPGEvent("Dead", this, {}, killer);
}

// What the fire leaves.
void Thing::leaveRemains(int key) {
  FlammabilityData* data = def->Flammability;
  if (!data || data->FlameSpawnThingDef.empty() || !World::RandomRate(data->FlameSpawnChance)) return;
  if (auto item = ItemRandomMachine::RandomItem(data->FlameSpawnThingDef)) get_map()->DropItem(item, key);
}

void Thing::OnDestroy() {
  if (get_IsRPGObject()) RPGMapMgr::Instance->DoRPGEvent("BeenDestroy", this, {}, lastHitter(*this));
  if (GameWatch::Instance()->Mode == g_emGameMode::EditorRPG)
    RPGMapMgr::Instance->RemoveInteractiveObjectForThingID(ID);
}

void Thing::Render(float dt) {
  if (RpgRenderEvent) RPGMapMgr::Instance->DoRPGEvent("OnRender", this, {}, dt);
}

// --- Ling ---

void Thing::AddLing(float v, int type) {
  if (v > 0 &&
      (IsNoRecoverLing() || HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CANTRECOVERYLING) || get_LingV() >= get_MaxLing()))
    return;
  if (v < 0 && HasSpecialFlag(g_emNpcSpecailFlag::FLAG_GODMODE)) return;
  float old = get_LingV();
  // The maximum is applied last, so it wins should LingMin be higher. With 90 held and a maximum
  // of 100, adding 30 gives 100, and the next line records 10, not 30.
  set_LingV(std::min(std::max(old + v, def ? def->LingMin : 0), get_MaxLing()));
  LingOffsetTempS += get_LingV() - old;
  // Only a loss with type below 1 counts as an Npc using its ling, and the amount told is what
  // really went.
  if (auto npc = type < 1 && v < 0 ? as<Npc>(this) : nullptr)
    FabaoEventMgr::SetNpcFabaoActive(
        npc, FabaoEvenType::UseNpcLing, old - get_LingV(), int(npc->get_Sex()), npc->get_Age(), npc->RaceDefName,
        npc->get_Practice() ? npc->get_Practice()->get_GongStateLevel() : g_emGongStageLevel());
  // The callback gets the v that was asked for, not the change after the limits. It isn't called
  // when one of the tests at the top has refused.
  if (!AddLingCallback) return;
  try {
    AddLingCallback(v);
  } catch (const std::exception& e) { KLog::Err("addling callback error! type {0} v:{1}\n{2}", type, v, e.what()); }
}

void Thing::RecordAddLingByLingMap(float addv, int lingLoop) {
  // The sum belongs to one loop number: 2 and 3 in loop 7 make 5, and a first 1 in loop 8 starts
  // again at 1.
  if (lingLoop != lastLingLoop) RecordLingIncrease = 0;
  lastLingLoop = lingLoop;
  RecordLingIncrease += addv;
}

// With a measured rate of 2, DynamicLing 1 and a recorded sum of 16 this is 2 + 1 + 1 = 4.
float Thing::GetAddLingSpeed() { return LingOffsetS + DynamicLing + RecordLingIncrease * 0.0625f; }

// The material's ling data go before the thing's own.
static LingData* lingData(ThingDef* stuff, ThingDef* def) {
  // One set of data is used whole; fields missing in the material's are not filled from the def's.
  // Null when neither has any.
  return stuff && stuff->Ling ? stuff->Ling.get() : def ? def->Ling.get() : nullptr;
}

float Thing::get_Attenuation() const {
  LingData* ling = lingData(StuffDef, def);
  return ling ? ling->Attenuation : 0;
}

float Thing::get_Absorption() const {
  LingData* ling = lingData(StuffDef, def);
  return ling ? ling->Absorption : 0;
}

float Thing::get_Accommodate() const {
  LingData* ling = lingData(StuffDef, def);
  // The added part counts even without ling data. Accommodate 50 at quality 0.5 with 5 added gives
  // 30; the sign of the quality doesn't matter.
  return (ling ? ling->Accommodate * std::abs(GetQuality()) : 0) + AccommodateAddv;
}

// --- What adventures forbid ---

bool Thing::get_NoDeathDrop() const { return RPGMapMgr::rules().NoNpcDrop; }

bool Thing::IsNoRecoverLing() const {
  return ThingType == g_emThingType::Npc && get_IsPlayerThing() && RPGMapMgr::rules().NoRecoveryLing;
}

// The flag forbids it to whoever bears it, the adventure's rule only to the player's things.
// IsForbidSkill works the same way.
bool Thing::IsForbidFabao() const {
  return HasSpecialFlag(g_emNpcSpecailFlag::FLAG_FORBID_FABAO) || (get_IsPlayerThing() && RPGMapMgr::rules().NoFabao);
}

bool Thing::IsForbidSkill() const {
  return HasSpecialFlag(g_emNpcSpecailFlag::FLAG_FORBID_SKILL) || (get_IsPlayerThing() && RPGMapMgr::rules().NoSkill);
}

bool Thing::IsNoRecovery() const { return get_IsPlayerThing() && RPGMapMgr::rules().NoRecovery; }

void Thing::SetRPGIdentity(const Str& group, const Str& nick) { rpgIdentity = new RPG_Element_Identity(group, nick); }

}  // namespace Tolvaran
