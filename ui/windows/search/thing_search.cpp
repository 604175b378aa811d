/*
 * Lists what the player can search for on the map, grouped by kind: characters, items, plants and
 * buildings. find() lets one collector after another fill an array indexed by Kind, then orders
 * the groups within each kind. Two gates decide what gets in: CheckType says whether the current
 * order takes a kind at all, and wanted() tests the single thing against element, text and the
 * target filter. Nothing is written back to the search, so its public fields must be set before
 * find() is called.
 */
#include "ui/windows/search/thing_search.h"

#include <map>

#include "assets/tf_mgr.h"
#include "core/text/name_order.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/formations/zhen.h"
#include "story/enums/ill_hand_label.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/thing_mgr.h"
#include "ui/framework/text_search.h"
#include "work/enums/individual_command_type.h"

namespace Tolvaran {

using enum ThingSearch::Kind;
using Order = g_emIndividualCommandType;

namespace {

// Indexed by Kind, so the rows must stand in the order of the enum: Recent is 0 and reads "None",
// Plant is 18 and comes last. A kind added to the enum needs its row at the same place. Kinds
// itself has no row and must not be looked up.
constexpr std::pair<const char*, const char*> Names[] = {
    {"None", "最近"},       {"Enemy", "敌人"},       {"Food", "食物"},       {"Equip", "装备"},
    {"Fabao", "法宝"},      {"Dan", "灵丹"},         {"Drug", "药物"},       {"Spell", "符咒"},
    {"Member", "我方角色"}, {"Visitor", "中立角色"}, {"EliteEnemy", "妖兽"}, {"Animal", "动物"},
    {"Material", "材料"},   {"Treasure", "宝物"},    {"FSItem", "风水镇物"}, {"GongOrEsoterica", "功法秘籍"},
    {"Other", "其他"},      {"Building", "建筑"},    {"Plant", "植物"}};

// type_identity_t keeps the list out of the deduction, so T comes from the value alone and the
// braces need no type.
template <class T>
bool oneOf(T value, std::initializer_list<std::type_identity_t<T>> values) {
  return std::ranges::count(values, value);
}

// Allies and attackers that a warning was given for count even when they are not seen; others must
// be seen. Bosses and characters that can't be selected are dropped before that.
bool canSee(Npc* npc) {
  if (!npc->IsValid || !npc->AtG || npc->get_IsBoss() || !npc->get_IsSelectAble()) return false;
  if (npc->get_Race()->isLost()) return false;  // the player was told that it is lost
  return npc->get_IsAlly() || npc->get_IsWarningAttacker() || npc->get_IsSeen();
}

// The tests run from special to general, and the first that holds decides. No value means that the
// character is listed under no kind of its own.
std::optional<ThingSearch::Kind> kindOf(Npc* npc) {
  auto zhen = formationOf(npc);
  // The core of a formation stays out of the list until its node counts as broken.
  if (zhen && zhen->coreNpc == npc && !zhen->IsNodeNpcBroken(npc->ID)) return {};
  const bool isOurBeast = npc->get_IsLingShou() && npc->get_IsPlayerThing();
  // A LingShou that belongs to the player skips this branch, and so can still end as Member below.
  if (npc->get_RaceType() == g_emNpcRaceType::Animal && !isOurBeast && !npc->get_IsPart()) {
    // Stricter than canSee, which also lets through allies and announced attackers that are
    // unseen. An animal has to be seen or be the player's.
    if (!npc->get_IsSeen() && !npc->get_IsPlayerThing()) return {};
    return npc->get_IsEliteEnemy() ? ThingSearch::EliteEnemy : Animal;
  }
  if (npc->Camp == g_emFightCamp::Friend || npc->get_IsVistor()) return Visitor;
  if (npc->get_IsEnemyThing()) return npc->get_IsEliteEnemy() ? ThingSearch::EliteEnemy : Enemy;
  return npc->get_IsPlayerThing() ? std::optional(Member) : std::nullopt;
}

// The tag under which the map finds the buildings for an order. Null means that the order isn't
// aimed at a building; CheckType and findBuildings both rely on that, so a new building order
// needs only a line here.
const char* buildingTagOf(Order order) {
  if (order == Order::ShelfMove || order == Order::ShelfMoveMul) return "ItemShelf";
  if (order == Order::RefiningDan) return "RefiningDan";
  if (order == Order::RefiningFabao2) return "Refining";
  return order == Order::Bury ? "Bury" : nullptr;
}

}  // namespace

const char* ThingSearch::keyOf(Kind kind) { return Names[kind].first; }
Str ThingSearch::labelOf(Kind kind) { return TFMgr::Get(Names[kind].second); }

// An item can bear several marks, and the first test that matches wins, so the order of the lines
// matters. An item labelled Food whose FSItemState is 1 is an FSItem, not Food. The definition
// must have its Item part, which is read without a check.
ThingSearch::Kind ThingSearch::CheckItemThingType(ItemThing* item) {
  using Hand = IllHandLabel;
  using Label = g_emItemLable;
  Hand hand = AllIllustratedHandMgr::Instance->GetThingHandLabel(item->def);
  Label label = item->def->Item->Lable;
  if (hand == Hand::FSItem || item->FSItemState > 0) return FSItem;
  if (item->get_IsFaBao()) return Fabao;
  if (!item->GongName.empty() || item->get_IsEsoterica()) return GongOrEsoterica;
  if (oneOf(hand, {Hand::Baowu, Hand::Curiosity, Hand::Treasure})) return Treasure;
  // Any one of five signs makes a spell: the handbook's label, the item's own label, a spell
  // stored in it, or the name of its definition or of its parent.
  if (hand == Hand::Spell || label == Label::SpellPaper || !item->m_spell.empty() || item->def->Name == "Item_Spell" ||
      item->def->Parent == "Item_Spell")
    return Spell;
  if (hand == Hand::Equip) return Equip;
  if (hand == Hand::Material) return Material;
  if (label == Label::Food || oneOf(hand, {Hand::Food, Hand::Fish})) return Food;
  // Drug and Dan are told by the item's own label alone; what matched nothing so far is Other.
  return label == Label::Drug ? Drug : label == Label::Dan ? Dan : Other;
}

bool ThingSearch::CheckType(Kind kind) const {
  bool living = oneOf(kind, {Enemy, Member, Animal, Visitor, EliteEnemy});
  // Has to come before the switch: these orders have no case there and would end in the default,
  // which offers Recent instead of Building.
  if (buildingTagOf(CommandType)) return kind == Building;
  // clang-format off
  switch (CommandType) {
    case Order::None:
      return kind != Building && kind != Plant;
    // Names what is barred, so a new kind would be allowed here unless it is added. Of the living,
    // Animal and EliteEnemy remain.
    case Order::EatItem:
      return !oneOf(kind, {Enemy, Member, Equip, Spell, GongOrEsoterica, Material, Visitor, Building});
    case Order::EquipItem: case Order::RefiningFabao: case Order::ItemShelf: case Order::ItemShelfFabo:
    case Order::KaiGuang: case Order::RobItem: case Order::RefiningGodFabao: case Order::JGTunShi:
    case Order::DevourItem: case Order::AbsorbLing_Thing: case Order::AbsorbLing_Item: case Order::BuildPuppet:
    case Order::SoulCrystalYouPowerUp: case Order::SoulCrystalLingPowerUp: case Order::DaoCuiPowerUp:
      // Recent and Plant pass too, since only the living and buildings are shut out.
      return !living && kind != Building;
    case Order::Attack: case Order::CastSkill: case Order::MulAttack: case Order::CuiTi: case Order::RPG_Bury:
    case Order::RPG_QuickAtkNpc: case Order::FollowTarget: case Order::RobBodyLow: case Order::RobBodyHigh:
    case Order::NpcWithSelf: case Order::Npc: case Order::NormalNpc: case Order::NormalRaceSexNpc: case Order::DieStay:
    case Order::AbsorbLing_Live: case Order::AbsorbLing_Body: case Order::MakePuppet: case Order::MakeSoulCrystal:
      return living || kind == Recent;
    case Order::Teach: case Order::Guanding: case Order::HuFaCiYu: return oneOf(kind, {Member, Recent});
    case Order::PaintCharm: return oneOf(kind, {Spell, Recent});
    case Order::BoodShelf: return oneOf(kind, {GongOrEsoterica, Recent});
    case Order::EatMatItem: case Order::EatBlockItem: return oneOf(kind, {Material, Recent});
    case Order::NormalNpcRace: return oneOf(kind, {Member, Animal, Recent});
    case Order::Plant: return kind == Plant;
    case Order::RebornSelf: return oneOf(kind, {Treasure, Recent});
    default: return kind == Recent;
  }
  // clang-format on
}

// Characters are never sorted out by element, and ofAnyElement spares the buildings as well. An
// empty set of elements or an empty text lets everything through.
bool ThingSearch::wanted(Thing* thing, bool ofAnyElement) const {
  auto item = as<ItemThing>(thing);
  if (!ofAnyElement && !elementKinds.empty() && !as<Npc>(thing) && !elementKinds.contains(thing->get_ElementKind()))
    return false;
  if (!searchtxt.empty() && !mentions(thing->GetName(), searchtxt)) return false;
  // Without fits the player only looks, so an item with nothing free is listed too. With it, such
  // an item is refused before fits is even asked.
  return !fits || ((!item || item->get_FreeCount() > 0) && fits(thing));
}

ThingSearch::Found ThingSearch::find() const {
  Found found;
  findPeople(found);
  findGoods(found);
  findBuildings(found);
  // findRecent doesn't look at the kinds of what it lists, so the order is checked here, once for
  // all of them.
  if (CheckType(Recent)) findRecent(found);
  for (auto& groups : found) sort(groups);
  return found;
}

// Each character gets a group of its own, even when names are equal.
void ThingSearch::findPeople(Found& found) const {
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (auto kind = canSee(npc) ? kindOf(npc) : std::nullopt; kind && CheckType(*kind) && wanted(npc))
      found[*kind].push_back({{npc}});
}

void ThingSearch::findGoods(Found& found) const {
  // Maps what makes items look alike to the index of their group in found[kind]. An index stays
  // right when the vector grows, where a pointer would not. Two items with the same name and rate,
  // both out of bags, share a key: the first opens group 0, the second finds 0 and joins it.
  std::map<std::tuple<Kind, std::string, int, int, bool>, size_t> places;
  auto add = [&](Kind kind, Thing* thing, int alone, bool inBag) {
    // Refuse before the key is entered: a group must never be left without a thing, as sort()
    // reads its first one.
    if (!CheckType(kind) || thing->get_InDark() || !wanted(thing)) return;
    auto [place, isNew] =
        places.try_emplace({kind, thing->GetName().str(), thing->get_Rate(), alone, inBag}, found[kind].size());
    // The new key was given the size before this push, which is the very index that the group gets
    // now.
    if (isNew) found[kind].push_back({{}, false, inBag});
    found[kind][place->second].Things.push_back(thing);
  };
  // An item with FSItemState above 0 brings its ID into the key, so it never shares a group; the
  // others bring 0.
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item))
    if (auto item = as<ItemThing>(thing); item->IsValid && item->AtG)
      add(CheckItemThingType(item), item, item->FSItemState > 0 ? item->ID : 0, item->InWhoseBag > 0);
  if (CheckType(Plant))
    for (auto& plant : ThingMgr::Instance->GetThingList(g_emThingType::Plant))
      if (plant->IsValid && plant->AtG && plant->def->Plant &&
          oneOf(plant->def->Plant->Kind, {g_emPlantKind::HighPlant, g_emPlantKind::LowPlant}))
        add(Plant, plant, 0, false);
  // Puts the highest sort first in each group. That thing is the one shown and the one that sort()
  // judges the group by, so this must be done before.
  for (auto& groups : found)
    for (auto& group : groups) std::ranges::sort(group.Things, std::greater(), [](auto& thing) { return thing->sort; });

  // Stored items are added after the grouping and don't consult places: each name in storage makes
  // a group of its own, marked as remote, even if the same item lies on the map.
  if (!withRemote || !currentMap()->IsSpaceRingOpen()) return;
  currentMap()->SpaceRing->ForeachItemInStorage([&](const Str& name, int) {
    auto item = currentMap()->SpaceRing->FindItem(name, {}, 0, 9999);
    if (item && CheckType(CheckItemThingType(item)) && wanted(item))
      found[CheckItemThingType(item)].push_back({{item}, true});
  });
}

// CheckType isn't needed here, as it allows Building for just those orders that have a tag.
void ThingSearch::findBuildings(Found& found) const {
  if (const char* tag = buildingTagOf(CommandType))
    for (auto& building : currentMap()->Things->FindBuildingForTag(tag))
      if (wanted(building, true)) found[Building].push_back({{building}});
}

void ThingSearch::findRecent(Found& found) const {
  constexpr size_t Most = 30;
  auto& all = ThingMgr::Instance->sortthings;
  // Walks from the end of the list and stops at 30 groups. Things that are refused don't count
  // towards the 30.
  for (int i = all.Count(); i-- > 0 && found[Recent].size() < Most;) {
    Thing* thing = all[i];
    if (!thing->IsValid || !thing->AtG || !thing->get_IsSelectAble()) continue;
    if ((as<Npc>(thing) ? canSee(as<Npc>(thing)) : !thing->get_InDark()) && wanted(thing))
      found[Recent].push_back({{thing}});
  }
}

// Expects at least one thing in every group. The key is compared from left to right, and a part
// that wasn't chosen is the same for all and so decides nothing. With sortindex 1, rate 3 with
// sort 9 comes before rate 5 with sort 2; rorder then turns that round. Remote groups take -1 in
// place of their sort.
void ThingSearch::sort(std::vector<SearchThingGroup>& groups) const {
  auto placeOf = [this](const SearchThingGroup& group) {
    Thing& thing = *group.Things[0];
    return std::tuple(sortindex == 2 ? placeAmongNames(thing.GetName().sv()) : "",
                      sortindex == 1 ? thing.get_Rate() : 0, group.inremotestorage ? -1 : thing.sort);
  };
  // It takes a while to place a name, so each is placed once.
  using Placed = std::pair<std::tuple<std::string, int, int>, SearchThingGroup>;
  std::vector<Placed> placed;
  // The move only happens when the pair is built, after placeOf has read the group.
  for (auto& group : groups) placed.emplace_back(placeOf(group), std::move(group));
  // Compares the keys alone; groups have no order of their own.
  std::ranges::sort(placed, {}, &Placed::first);
  if (rorder) std::ranges::reverse(placed);
  // The groups were emptied by the move above, and are filled again in their new order.
  for (size_t i = 0; i < groups.size(); ++i) groups[i] = std::move(placed[i].second);
}

}  // namespace Tolvaran
