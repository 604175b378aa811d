// Fighting with the body: stances, anger, and weapons that ward off blows, strike and wrestle treasures down.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "fight/damage_info.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/resistance.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/body_practice_property.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "things/enums/damage_source.h"

namespace Tolvaran {

using Property = g_emBodyPractice_Property;
using Element = g_emElementKind;
using Source = g_emDamageSource;

// --- Stances ---

bool BodyPractice::UnLockAttitude(const Str& name, bool msg) {
  // AfterLoad takes a null list as the sign to grant the basic stances.
  if (Attitudes.isNull()) Attitudes = List<Str>::make();
  if (Attitudes.Contains(name)) return false;
  Attitudes.Add(name);
  BPAttitudeDef* def = msg ? PracticeMgr::Instance->GetBodyAttitudeDef(name) : nullptr;
  if (def)
    MsgShowMgr::Instance->tellOfOurs(
        me, formatText(TFMgr::Get("{0}习得战斗姿态：[{1}]\n{2}"), me->GetName(), def->DisplayName, def->Desc));
  return true;
}

void BodyPractice::RemoveAttitude(const Str& name) {
  if (!Attitudes.isNull()) Attitudes.Remove(name);
}

void BodyPractice::ChangeAttitude(const Str& name) {
  if (name == CurAttitude || (name.empty() && CurAttitude.empty())) return;
  auto modifier = [](const Str& name) {
    BPAttitudeDef* def = name.empty() ? nullptr : PracticeMgr::Instance->GetBodyAttitudeDef(name);
    return def ? def->Modifier : Str();
  };
  // The modifier that was really added is taken off, even if the definition names another by now.
  // The lookup by CurAttitude serves only when none was remembered.
  const Str old = AttitudeModifier.empty() ? modifier(CurAttitude) : AttitudeModifier;
  if (!old.empty()) me->RemoveModifier(old);
  AttitudeModifier = modifier(name);
  if (!AttitudeModifier.empty()) me->AddModifier(AttitudeModifier);
  CurAttitudeDef = name.empty() ? nullptr : PracticeMgr::Instance->GetBodyAttitudeDef(name);
  CurAttitude = name;
}

// --- Bad moods, and the fire that comes of them ---

void BodyPractice::sortMoods() {
  // The dictionary is built anew in rising order of Value, so the worst moods come first, and
  // ApplyAngerFire, which may stop early, counts those.
  std::vector<std::pair<float, Str>> order;
  for (auto& [name, text] : BadMoods) order.emplace_back(NpcMgr::Instance->GetMoodDef(name)->Value, name);
  std::ranges::stable_sort(order, {}, [](auto& mood) { return mood.first; });
  auto sorted = Dict<Str, Str>::make();
  for (auto& [value, name] : order) sorted[name] = BadMoods[name];
  BadMoods = sorted;
}

void BodyPractice::InitBadMood() {
  if (BadMoods.isNull()) BadMoods = Dict<Str, Str>::make();
  if (NpcMoodMgr* all = me->get_MoodData())
    for (auto& [group, moods] : all->MoodList)
      for (auto& mood : moods) AddMood(mood->def, mood->ExDesc, false);
  sortMoods();
}

void BodyPractice::AddMood(NpcMoodDef* def, const Str& desc, bool sort) {
  if (def->Value >= 0) return;
  if (BadMoods.isNull()) BadMoods = Dict<Str, Str>::make();
  if (BadMoods.ContainsKey(def->Name)) return;
  BadMoods[def->Name] = desc;
  if (sort) sortMoods();
}

void BodyPractice::ApplyAngerFire() {
  if (BadMoods.isNull()) return;
  // With a limit of 2, moods of -5, -3 and -1 sum to 8, and the third is left out. A limit of 0
  // goes to -1 at once and never meets zero, so every mood counts.
  float left = me->GetProperty("BodyPractice_AngerFireNum"), sum = 0;
  for (auto& [name, text] : BadMoods) {
    sum += std::abs(NpcMgr::Instance->GetMoodDef(name)->Value);
    if (--left == 0) break;
  }
  // Rounded up, so 4.2 gives 5 stacks; a sum of zero adds nothing.
  if (int stack = int(std::ceil(sum)); stack >= 1)
    me->AddModifier("Modifier_BodyPractice_AngerFire", 1 + me->GetProperty("BodyPractice_AngerFireEffectAddp"), false,
                    stack, me->GetProperty("BodyPractice_AngerFireDuration"));
}

// --- Defence ---

// How much likelier the body's weapons strike this opponent, or ward him off.
float BodyPractice::advantage(Npc* other) const {
  // So large a factor that even a chance of 0.001 comes out far above 1; a chance of 0 stays 0.
  constexpr float ALWAYS = 1000000;
  if (!other || other->get_IsBoss()) return 1;
  if (!other->get_IsDisciple()) return ALWAYS;
  return other->get_Practice()->get_GongStateLevel() < me->get_Practice()->get_GongStateLevel() ? 2 : 1;
}

static bool hasSchool(Element e) { return e >= Element::Jin && e <= Element::Tu; }

// Draws one damage at random from the pack and puts it on the part; without a part or a damage to
// draw, nothing happens.
void BodyPractice::wound(const Str& where, const Str& pack, float strength, Npc* from, Element element, Source source,
                         const Vec3& hitpos, float penetration, const Str& desc) {
  NpcDamagePackUnit* damage = GameDefine::RandomDamagePackFromList(FightMgr::Instance->GetDamagesPack(pack));
  if (where.empty() || !damage) return;
  Ref<DamageInfo> info = new DamageInfo(from, element, source, hitpos, penetration);
  me->get_BodyData()->AddDamage(where, damage->Name, strength, {.fight = true, .by = info, .from = desc});
}

// Gives false when the blow was dodged or met by a weapon, with its wounds already dealt here, and
// true when nothing stopped it. Weapons are asked in their order, and the first whose roll
// succeeds takes the blow alone.
bool BodyPractice::DoDefense(float v, Thing* from, Element element, Source source, const Vec3& hitpos,
                             float penetration, const Str& desc, FabaoBase* fabao) {
  // However high the property, the chance to dodge stops at 95%.
  if (World::RandomRate(std::min(me->GetProperty("NpcFight_BaseDodgeChance"), 0.95f))) return false;
  if (EquptSuperParts.isNull()) return true;
  v *= std::max(0.f, 1 - resistanceTo(element, me));
  auto attacker = as<Npc>(from);
  float m = advantage(attacker);
  for (auto& name : EquptSuperParts.get(Slot::Defense).copy()) {
    Ref<SuperPart> part = GetSuperPartData(name);
    if (!part || !part->get_IsRuning() || !World::RandomRate(m * part->GetValue(Property::DefRate, me))) continue;
    BPSuperPartDef* def = PracticeMgr::Instance->GetBPSuperPartDef(name);
    float now = World::Instance->get_TolSecond();
    // The time is shared by all the weapons, so quick blows show at most one effect in 0.2
    // seconds.
    if (!def->DefEffect.empty() && now - lastdefeffect > 0.2f) {
      auto guard = Stage::Get().BindEffect(def->DefEffect, me, "Dummy001", 0.3f);
      if (!def->EffectColor.empty()) guard->SetColor(GameUlt::HtmlString2Color(def->EffectColor));
      lastdefeffect = now;
    }
    told(g_emEvent::BodyFightDef, {Value(name)});
    // Being warded off costs a treasure ling worth half the weapon's AtkPower, and it may be
    // caught besides.
    if (fabao) {
      fabao->AddLing(-0.5f * part->GetValue(Property::AtkPower, me));
      if (World::RandomRate(part->GetValue(Property::CatchFabao, me))) CatchFabo(fabao);
    }
    // Works only while the resistance properties stand in the order of the elements and Jin counts
    // as 1. Outside Jin to Tu the result means nothing, and the next line doesn't use it.
    auto resistance = Property(int(Property::ResistanceJin) + int(element) - 1);
    float left = std::max(0.f, v * (hasSchool(element) ? 1 - part->GetValue(resistance) : 1));
    float power = part->GetValue(Property::DefPower, me);
    // A blow weaker than DefPower is stopped, though one time in five it still leaves a plain
    // wound of strength 1.
    if (left < power || (GameMain::Instance && GameMain::Instance->AllGod)) {
      if (World::RandomRate(0.2f))
        wound(part->RandomPart(me), "BodyDefense_Normal", 1, attacker, Element::None, source, hitpos, 0, desc);
      return false;
    }
    // What gets through is measured against the power: 50 left against 40 gives 10 / 40 + 0.1 =
    // 0.35. The floor of 0.01 keeps a power of zero from dividing.
    float strength = (left - power) / std::max(power, 0.01f) + 0.1f;
    // Picked once, so that the blow and its element hurt the same part.
    const Str where = part->RandomPart(me);
    wound(where,
          source == Source::SkillAttack   ? "BodyDefense_Skill"
          : source == Source::FabaoAttack ? "BodyDefense_Fabao"
                                          : "BodyDefense_Normal",
          strength, attacker, Element::None, source, hitpos, 0, desc);
    if (element != Element::None)
      wound(where, Str("BodyDefense_") + enumOf<Element>()->nameOf(int(element)), strength, attacker, element, source,
            hitpos, penetration, desc);
    return false;
  }
  return true;
}

// --- Attack ---

Str BodyPractice::DoAttack(Thing* thing, FabaoBase* fabao, const Str& nextpart) {
  // The name given back is that of the weapon that struck; it is empty when none did and the plain
  // attack at the end was left.
  auto weapons = EquptSuperParts.get(Slot::Attack).copy();
  if (!weapons.isNull()) {
    float m = advantage(as<Npc>(thing));
    GameWatch::Instance()->PlaySound(me->Pos, formatText("Sound/Fight/ks{0}", World::RandomRange(1, 4)));
    // A weapon asked for by name strikes without a roll, provided it is running.
    SuperPart* next = GetSuperPartData(nextpart);
    if (next && next->get_IsRuning()) {
      DoSuperPartDamage(next, thing, fabao, true);
      return nextpart;
    }
    for (auto& name : weapons) {
      SuperPart* part = GetSuperPartData(name);
      if (!part || !part->get_IsRuning() || !World::RandomRate(m * part->GetValue(Property::AtkRate, me))) continue;
      DoSuperPartDamage(part, thing, fabao, false);
      return name;
    }
  }
  if (thing && thing->FightBody)
    FightMgr::Instance->MeleeDamage(thing->FightBody, me, FightMgr::Instance->GetSkillDef(me->FightBody->NormalAttack));
  return {};
}

// Against a treasure only ling is taken, and thing is left alone. Otherwise the damage comes
// first, and wounds follow only for an Npc and only if ReduceDamage gave true.
void BodyPractice::DoSuperPartDamage(SuperPart* part, Thing* thing, FabaoBase* fabao, bool special) {
  float power = part->GetValue(Property::AtkPower, me);
  if (fabao) {
    fabao->AddLing(-power);
    if (World::RandomRate(part->GetValue(Property::CatchFabao, me))) CatchFabo(fabao);
    return;
  }
  if (!thing) return;
  const Str desc = formatText(TFMgr::Get("{0}的{1}"), me->GetName(), part->DisName);
  // An ordinary strike keeps a third of the penetration: 0.9 becomes about 0.3.
  float through = part->GetValue(Property::ArmorPenetration, me) * (special ? 1 : 0.33333f);
  if (!thing->ReduceDamage(power, me, Element::None, Source::NormalAttack, {}, through, desc)) return;
  auto target = as<Npc>(thing);
  if (!target) return;
  auto pack = PracticeMgr::Instance->GetBPSuperPartDef(part->Name)->DamagePack;
  // About half the strikes, and all by a weapon with no pack of its own, draw from the common
  // pack.
  if (pack.empty() || World::RandomRate(0.5f)) pack = FightMgr::Instance->GetDamagesPack("BodyAttackNormal");
  Ref<DamageInfo> info = new DamageInfo(me, Element::None, Source::NormalAttack);
  GameDefine::RandomDamage(target, pack, special ? 0.2f : 1, desc, true, 1, info);
}

// --- Treasures that are held ---

void BodyPractice::CatchFabo(FabaoBase* fabao) {
  if (fabao->get_IsJieCloud()) return;
  // Comes before the check for one already held, so a second catch freezes the treasure anew but
  // keeps the level noted first.
  fabao->Freezen(999999, me->ID);
  if (CatchFabao.isNull()) CatchFabao = Dict<int, float>::make();
  if (CatchFabao.ContainsKey(fabao->ID)) return;
  // The owner's skill level becomes the cost of holding: Step sums these and drains qi by them. A
  // treasure without an owner is noted at 0.
  Npc* owner = fabao->OwnerNpc;
  CatchFabao[fabao->ID] = owner ? float(owner->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::Fabao)) : 0;
}

void BodyPractice::FreeAllCatch() {
  // Treasures that can't be found any more are passed over; dropping the whole dictionary ends the
  // drain on qi.
  for (auto& [id, level] : CatchFabao)
    if (FabaoBase* fabao = FightMgr::Instance->FabaoMgr->GetFaBao(id)) fabao->freezn = 0.01f;
  CatchFabao = nullptr;
}

}  // namespace Tolvaran
