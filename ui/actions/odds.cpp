#include "ui/actions/odds.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "fight/might.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/weapon_kind.h"
#include "things/thing_mgr.h"
#include "ui/actions/people.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran::Actions {

namespace {

Str inWords(const Might& ours, const Might& theirs) {
  constexpr float Long = 75;       // seconds, three hours of a day
  constexpr float HeldUp = 0.75f;  // of the strikes by treasures, where others meet them in the air
  const float odds = oddsOf(ours, theirs);
  const float left = ours.strikes - theirs.recovers;
  const bool slow = theirs.endures > Long * (left - (theirs.flying > 0 ? HeldUp * ours.flying : 0));
  return TFMgr::Get(odds >= 0.7f && left <= 0 ? "[color=#E0B060]打不倒：它恢复更快[/color]"
                    : odds >= 1.4f && slow    ? "[color=#E0B060]能赢，却要打很久[/color]"
                    : odds >= 4               ? "[color=#8FD39A]轻松取胜[/color]"
                    : odds >= 1.4f            ? "[color=#8FD39A]占上风[/color]"
                    : odds >= 0.7f            ? "[color=#E0B060]势均力敌[/color]"
                    : odds >= 0.25f           ? "[color=#E0B060]处于下风[/color]"
                                              : "[color=#F08A70]毫无胜算[/color]");
}

Str line(const Str& who, const Might& ours, const Might& theirs) {
  return formatText(TFMgr::Get("{0}：{1}"), who, inWords(ours, theirs));
}

using Fighters = std::vector<std::pair<Might, Npc*>>;

bool isAhead(const Might& ours, const Might& theirs) {
  return ours.strikes > theirs.recovers && oddsOf(ours, theirs) >= 1.4f;
}

// Whom it might nearly kill before it falls, if it struck nobody else.
Str whoIsInDanger(const Fighters& fighters, const Might& ours, const Might& theirs) {
  constexpr float Spared = 0.6f;  // of what somebody endures
  constexpr size_t Most = 4;
  if (!isAhead(ours, theirs)) return {};  // the odds warn enough
  const float harm = theirs.strikes * theirs.endures / (ours.strikes - theirs.recovers);
  std::vector<Str> names;
  for (auto& [might, npc] : fighters)
    if (might.endures * Spared < harm && names.size() < Most) names.push_back(npc->GetName());
  return names.empty() ? Str() : "\n" + TFMgr::Get("[color=#E0B060]可能重伤：{0}[/color]", {Str(listNames(names))});
}

// A great beast is fought part by part.
bool isOpponent(Npc* npc) {
  return npc->get_IsAlive() && npc->get_CanDoAction() && !npc->get_IsPlayerThing() && !npc->get_IsBoss() &&
         !npc->get_IsPart();
}
bool isThreat(Npc* npc) { return isOpponent(npc) && (npc->get_IsEnemyThing() || npc->get_IsEliteEnemy()); }

// Down, but will get up again
bool isBeaten(Npc* npc) {
  using enum g_emNpcHealthState;
  return npc->get_IsAlive() && npc->get_IsEnemyThing() &&
         (npc->CheckHealthState(Coma) || npc->CheckHealthState(Dying)) && !npc->get_CanBeSlaughter();
}

// Whoever seeks somebody out on foreign ground wants to know before the first blow.
bool isWeighed(Npc* npc) {
  const bool isAbroad = GameWatch::Instance()->Mode == g_emGameMode::Fight;
  return isThreat(npc) || (npc->get_IsBoss() && npc->get_IsAlive()) ||
         (isAbroad && npc->get_IsSmartRace() && isOpponent(npc));
}

bool canFight(Npc* npc) {
  return npc->AtG && !npc->get_IsHide() && (npc->get_IsSmartRace() || npc->get_IsLingShou()) && fitAndOurs(npc) &&
         !npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOFIGHT);
}

// Animals that come back after the winter are on the enemies' side, too, but take no part in their fights.
bool fightsBeside(Npc* npc) {
  const bool isGame = npc->get_CanBeHunting() && npc->EnemyType == g_emEnemyType::None;
  return isThreat(npc) && (!isGame || npc->isFighting());
}

// Who is with this foe, and fights beside it; at home a whole sect does.
std::pair<std::vector<Npc*>, Might> bandOf(Npc* foe) {
  constexpr float Near = 25;
  std::pair<std::vector<Npc*>, Might> band;
  const auto sect = FightMapMgr::whoStandsBy(foe);
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc == foe || sect.Contains(npc) || (npc->AtG && fightsBeside(npc) && (npc->Pos - foe->Pos).length() < Near)) {
      band.first.push_back(npc);
      band.second += mightOf(*npc);
    }
  return band;
}

// Many are only counted, and so are those who lurk in land that nobody has explored yet: nothing then.
Str namesOf(const std::vector<Npc*>& foes, const Npc* selected = nullptr) {
  constexpr size_t Most = 3;
  auto isUnseen = [&](Npc* foe) {
    return foe != selected && !foe->isFighting() && World::Instance->map->IsInDark(foe->Key, true);
  };
  if (foes.size() > Most || std::ranges::any_of(foes, isUnseen)) return {};
  std::vector<Str> names;
  for (Npc* foe : foes) names.push_back(foe->GetName());
  return listNames(names);
}

Str allAgainst(Npc* selected, const std::vector<Npc*>& foes) {
  const Str names = namesOf(foes, selected);
  return names.empty() ? formatText(TFMgr::Get("大家一起上（对方共{0}个）"), foes.size())
                       : formatText(TFMgr::Get("大家一起上（对方是{0}）"), names);
}

// Whom it can't reach it doesn't fight.
bool fleesFromFliers(Npc* foe, const Fighters& fighters) {
  return !foe->get_IsBoss() && !foe->get_CanFly() && weaponKindOf(*foe) != g_emWeaponKind::Bow &&
         !foe->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOTRUNAWAY) &&
         std::ranges::any_of(fighters, [](auto& fighter) { return fighter.second->get_CanFly(); });
}

// As long as one of ours can do magic, a foe that flies stays up, and the others stop fighting.
std::vector<Str> dropGrounded(const std::vector<Npc*>& foes, Fighters& fighters) {
  constexpr size_t Most = 4;
  std::vector<Str> names;
  if (std::ranges::none_of(foes, &Npc::get_CanFly) ||
      std::ranges::none_of(fighters, [](auto& f) { return f.second->get_CanDoMagic(); }))
    return {};
  std::erase_if(fighters, [&](auto& fighter) {
    Npc& npc = *fighter.second;
    if (npc.get_CanFly() || npc.get_IsLingShou() || weaponKindOf(npc) == g_emWeaponKind::Bow) return false;
    if (names.size() < Most) names.push_back(npc.GetName());
    return true;
  });
  return names;
}

Str outOfReach(const std::vector<Str>& grounded) {
  if (grounded.empty()) return {};
  return "\n" + TFMgr::Get("[color=#E0B060]它会飞，没有弓就够不着：{0}[/color]", {Str(listNames(grounded))});
}

// In a raid its treasures strike past the fighters.
bool endangersHomes(Npc* foe) {
  return foe->EnemyType == g_emEnemyType::Attacker &&
         std::ranges::any_of(Npc::get_AtkFabaoEquipTypes(), [&](auto slot) { return foe->GetEquip(slot) != nullptr; });
}

// Once nothing shields them any more, each blow wounds.
bool isAboutToFall(Npc* npc) {
  constexpr float FewWounds = 0.7f, LittleShield = 0.2f;
  const bool body = npc->get_GongKind() == g_emGongKind::Body;
  const float shield = body ? npc->get_ZhenQi() : npc->get_LingV();
  const float whole = body ? npc->get_MaxZhenQi() : npc->get_MaxLing();
  return npc->get_HealthValue() < FewWounds || (whole > 0 && shield < LittleShield * whole);
}

// Whoever stands in the dark shows no bars.
Str stateOf(Npc& foe) {
  const bool body = foe.get_GongKind() == g_emGongKind::Body;
  const float whole = body ? foe.get_MaxZhenQi() : foe.get_MaxLing();
  if (whole <= 0) return TFMgr::Get("{0}还有健康{1:P0}", {foe.GetName(), foe.get_HealthValue()});
  const float left = std::clamp((body ? foe.get_ZhenQi() : foe.get_LingV()) / whole, 0.f, 1.f);
  return TFMgr::Get(body ? "{0}还有健康{1:P0}，真炁{2:P0}" : "{0}还有健康{1:P0}，灵气{2:P0}",
                    {foe.GetName(), foe.get_HealthValue(), left});
}

// Treasures strike people only when no other treasure is in the air: its friends' keep ours from a foe, however weak.
Str whatShields(const Might& ours, const Might& foe, const Might& band) {
  if (ours.flying <= 0 || band.flying <= foe.flying) return {};
  return "\n" + TFMgr::Get("[color=#E0B060]我方法宝先斗敌方法宝[/color]");
}

bool isIn(const std::vector<Npc*>& all, Npc* npc) { return std::ranges::find(all, npc) != all.end(); }
Npc* foeOf(Npc* npc) { return npc->isFighting() ? as<Npc>(npc->FightBody->get_Target()) : nullptr; }

// They, whom they aim at, who aims at them, and so on: how a fight goes doesn't hang on who of it is selected.
// What enemies have against each other is no part of it.
std::vector<Npc*> inFightOf(std::vector<Npc*> all) {
  std::vector<std::pair<Npc*, Npc*>> aims;
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (Npc* foe = foeOf(npc); foe && !(npc->get_IsEnemyThing() && foe->get_IsEnemyThing()))
      aims.emplace_back(npc, foe);
  for (size_t i = 0; i < all.size(); ++i)
    for (auto [npc, foe] : aims) {
      if (npc == all[i] && !isIn(all, foe)) all.push_back(foe);
      if (foe == all[i] && !isIn(all, npc)) all.push_back(npc);
    }
  return all;
}

const UILogicMode_IndividualCommand* attackOrder() {  // null: nobody is being chosen for one
  auto order = as<UILogicMode_IndividualCommand>(UILogicMgr::Instance->GetCurMode());
  return order && order->get_SelectAttack() ? order : nullptr;
}

bool isToAttack(Npc* npc) {
  auto order = attackOrder();
  return order && order->things.Contains(npc);
}

// Whoever chooses a foe for several wants to know how these would fare. For one, others may be the better choice.
bool isLeftOut(Npc* npc) {
  auto order = attackOrder();
  return order && order->things.Count() > 1 && !isToAttack(npc);
}

// How to end it needn't be told to whoever is about to.
Str howToEnd(Npc* foe) {
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->get_IsPlayerThing() && foeOf(npc) == foe) return TFMgr::Get("昏倒了。{0}正去了结。", {npc->GetName()});
  if (attackOrder()) return TFMgr::Get("昏倒了。再攻击一次，便能了结。");
  return TFMgr::Get(
      foe->get_IsSmartRace()
          ? "昏倒了，醒来还会再打。要了结，用双剑再攻击一次；双剑上点右键，往后便一战到底。“搜索”能取走身上的东西。"
      : foe->get_CanBeHunting()
          ? "它昏倒了，醒来还会再打。点“狩猎”可了结它，取下皮肉；大家都睡了，就选一个人，用双剑再攻击一次。"
          : "它昏倒了，醒来还会再打。要了结，用双剑再攻击一次；双剑上点右键，往后便一战到底。之后可以屠宰。");
}

}  // namespace

Str howItGoes(std::vector<Npc*> ours) {
  auto fights = [](Npc* npc) { return npc->get_IsPlayerThing() && npc->isFighting(); };
  std::erase_if(ours, [=](Npc* npc) { return !fights(npc); });
  if (ours.empty()) return {};
  Npc* const aimedAt = foeOf(ours[0]);
  const bool together = std::ranges::all_of(ours, [=](Npc* npc) { return foeOf(npc) == aimedAt; });
  Might chosen;
  for (Npc* npc : ours) chosen += mightOf(*npc);
  const auto everybody = inFightOf(ours);
  std::vector<Npc*> foes;
  std::ranges::copy_if(everybody, std::back_inserter(foes), [&](Npc* npc) {
    auto meets = [=](Npc* one) { return one->get_IsPlayerThing() && (foeOf(one) == npc || foeOf(npc) == one); };
    return isOpponent(npc) && (npc->get_IsEnemyThing() || std::ranges::any_of(everybody, meets));  // no guest who helps
  });
  if (foes.empty()) return {};
  for (auto& npc : FightMapMgr::whoStandsBy(foes[0]))  // who has drawn back comes again
    if (isOpponent(npc) && !isIn(foes, npc)) foes.push_back(npc);
  ours.clear();
  std::ranges::copy_if(everybody, std::back_inserter(ours), fights);

  Might all, theirs;
  Fighters fighters;
  std::vector<Str> weak;
  for (Npc* npc : ours) {
    fighters.emplace_back(mightOf(*npc), npc);
    if (isAboutToFall(npc)) weak.push_back(npc->GetName());
  }
  std::vector<Str> grounded;  // with other foes to meet they don't stand idle
  if (std::ranges::all_of(foes, &Npc::get_CanFly)) grounded = dropGrounded(foes, fighters);
  for (auto& fighter : fighters) all += fighter.first;
  for (Npc* foe : foes) theirs += mightOf(*foe);
  const Str names = namesOf(foes);
  Str text = line(names.empty() ? formatText(TFMgr::Get("对上全部{0}个敌手"), foes.size())
                                : formatText(TFMgr::Get("对上{0}"), names),
                  all, theirs);
  if (foes.size() == 1)
    text += "\n" + stateOf(*foes[0]) + outOfReach(grounded);
  else if (together && isIn(foes, aimedAt))
    text += "\n" + stateOf(*aimedAt) + whatShields(chosen, mightOf(*aimedAt), theirs);
  if (isAhead(all, theirs)) return text + whoIsInDanger(fighters, all, theirs);
  if (!weak.empty()) text += "\n" + TFMgr::Get("[color=#F08A70]快撑不住了：{0}[/color]", {Str(listNames(weak))});
  return text;
}

Str howItGoesAgainst(Npc* foe) {
  if (!isOpponent(foe)) return {};  // who is down may still be a target: nothing to forecast
  std::vector<Npc*> ours;
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (foeOf(npc) == foe) ours.push_back(npc);
  return howItGoes(ours);
}

Str whoCanFight(Npc* foe) {
  constexpr size_t Most = 4;
  if (Npc* whole = wholeOf(foe)) foe = whole;  // who strikes a part has all of the beast against him
  if (foe->get_IsLingering() && foe->get_IsEnemyThing() && !foe->get_CanBeSlaughter())
    return TFMgr::Get("只剩一口气，不会再打了。");
  if (isBeaten(foe)) return howToEnd(foe);
  if (!isWeighed(foe)) return {};
  const Might theirs = mightOf(*foe);
  Fighters fighters;
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (canFight(npc) && !isLeftOut(npc)) fighters.emplace_back(mightOf(*npc), npc);
  if (fighters.empty()) return TFMgr::Get("这里没有能应战的人。");
  std::ranges::sort(fighters, std::greater(), [&](auto& fighter) { return oddsOf(fighter.first, theirs); });
  std::ranges::stable_partition(fighters, isToAttack, &Fighters::value_type::second);  // he is named in any case
  Str text = TFMgr::Get("谁能应战：");
  for (size_t i = 0; i < std::min(fighters.size(), Most); ++i)
    text += "\n" + line(fighters[i].second->GetName(), fighters[i].first, theirs);
  if (endangersHomes(foe)) text += "\n" + TFMgr::Get("[color=#E0B060]它的法宝伤得到在家的凡人[/color]");
  if (fleesFromFliers(foe, fighters)) text += "\n" + TFMgr::Get("[color=#E0B060]它够不着会飞的人，挨了打就逃[/color]");
  const auto [foes, band] = bandOf(foe);
  const auto grounded = dropGrounded(foes, fighters);
  if (foe->get_CanFly()) text += outOfReach(grounded);
  Might all;
  for (auto& fighter : fighters) all += fighter.first;
  if (foes.size() > 1)
    text += "\n" + line(allAgainst(foe, foes), all, band);
  else if (fighters.size() > 1)
    text += "\n" + line(TFMgr::Get("大家一起上"), all, theirs);
  return text + whatShields(all, theirs, band) + whoIsInDanger(fighters, all, band);
}

}  // namespace Tolvaran::Actions
