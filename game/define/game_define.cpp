/*
 * Answers small questions of rule for the rest of the game: values by threshold, draws by weight,
 * how elements relate, the next cell in a direction, turns of formation slots, scales and parent
 * names. Most functions keep nothing between calls and work from constant tables. The lookups by
 * threshold go through their entries from the first on and rely on the highest threshold coming
 * first. The kept texts are the exception: they are registered one by one and later all filled in
 * for the current language.
 */
#include "game/define/game_define.h"

#include "assets/tf_mgr.h"
#include "core/script/lua_ref.h"
#include "defs/enums/cust_item_type.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/tile_flags.h"
#include "defs/enums/weapon_kind.h"
#include "defs/game_texts.h"
#include "game/enums/dlc.h"
#include "game/game_ult.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/enums/grid_dir.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "things/enums/item_lable.h"

namespace Tolvaran {

Str GameDefine::TempDesc;
bool GameDefine::TempDescOpen = false;
Dict<Str, Str> GameDefine::TempFixedDec = Dict<Str, Str>::make();

// -- The player's language

struct KeptText {
  // Stays as it is and serves as the key for each translation, so the texts can be translated
  // again after another change of language.
  Str chinese;
  // Asked anew at each translation for the variable to write to.
  std::function<Str&()> place;
};
static std::vector<KeptText>& keptTexts() {
  // Made at the first use, so that keepText also works while the static objects of other source
  // files are still being set up.
  static std::vector<KeptText> texts;
  return texts;
}

void keepText(const Str& chinese, std::function<Str&()> place) { keptTexts().push_back({chinese, std::move(place)}); }

void GameDefine::translateTexts() {
  for (auto& [chinese, place] : keptTexts()) place() = TFMgr::Get(chinese);
}

// -- Looking up and drawing

float GameDefine::GetLinearValueByMap(const Steps<float>& map, float v) {
  // The entry passed last, with the next higher threshold. With 10 -> 5 and 0 -> 1, v = 4 passes
  // the first and stops at the second: part is 0.4 and the result 1 + 0.4 * 4 = 2.6. From the
  // highest threshold up, its value holds unchanged.
  const std::pair<float, float>* above = nullptr;
  for (auto& entry : map) {
    auto& [threshold, value] = entry;
    if (v >= threshold) {
      if (!above) return value;
      float part = std::clamp((v - threshold) / (above->first - threshold), 0.f, 1.f);
      return value + part * (above->second - value);
    }
    above = &entry;
  }
  // Below all thresholds the value of the lowest holds; an empty map gives 0.
  return above ? above->second : 0;
}

// Of a table of the game, or of a script, whose thresholds are put in order.
static std::vector<std::pair<Value, Value>> entriesOf(const Value& table) {
  std::vector<std::pair<Value, Value>> all;
  if (auto given = table.kind() == Kind::Object ? as<LuaTable>(table.toObject()) : nullptr) {
    given->ForEach([&](const Value& key, const Value& value) { all.emplace_back(key, value); });
    // A script's table has no dependable order. Numbers are negated to come highest first, as the
    // lookups need them; texts sort by themselves, so that the same draw meets the same entries.
    std::ranges::sort(all, {}, [](auto& entry) {
      const Value& key = entry.first;
      return key.isNumber() ? std::tuple(-key.toDouble(), Str()) : std::tuple(0., key.toText());
    });
    return all;
  }
  if (table.kind() != Kind::Dict) throw std::invalid_argument("a table is needed, not " + table.describe());
  // A table of the game keeps its own order here, so it must already have its highest threshold
  // first if it is used for a lookup.
  auto& dict = *static_cast<Container*>(table.counted());
  const void* key;
  void* value;
  for (size_t position = 0; dict.next(position, key, value);)
    all.emplace_back(load(*dict.type->key, key), load(*dict.type->element, value));
  return all;
}

Value GameDefine::GetValueByMap(const Value& valuemap, float x) {
  Value last;
  for (auto& [threshold, value] : entriesOf(valuemap)) {
    // With 10 -> a and 5 -> b, x = 7 gives b. So does x = 3, which reaches no threshold and gets
    // the last value. An empty table gives an empty value.
    if (threshold.toDouble() <= x) return value;
    last = value;
  }
  return last;
}

Value GameDefine::RandomByMap(const Value& map, const Fn<float(Value)>& t2v, float tol, RandomType randomType) {
  const auto entries = entriesOf(map);
  // A total of 0 means that the weights are to be added up here. A caller that gives a larger
  // total leaves room for drawing nothing: with weights 1 and 3 and a total of 10, draws above 4
  // give an empty value.
  if (tol == 0)
    for (auto& [key, value] : entries) tol += t2v(value);
  const float rest = drawUpTo(tol, randomType);
  float sum = 0;
  for (auto& [key, value] : entries)
    if ((sum += t2v(value)) >= rest) return key;
  return {};
}

float GameDefine::drawUpTo(float end, RandomType randomType) { return World::RandomRange(0.f, end, randomType); }

// -- Elements

static bool isInverted() { return RuntimeVar::get_Var()->OpenInverseFiveElement >= 1; }

// While the elements are inverted, the Born and Contrary tables change places, here and in the
// three getters below. Code that reads the _Real tables directly misses this.
GameDefine::Elements GameDefine::get_ElementBornMap() {
  return isInverted() ? ElementContraryMap_Real : ElementBornMap_Real;
}
GameDefine::Elements GameDefine::get_ReverseElementBornMap() {
  return isInverted() ? ReverseElementContraryMap_Real : ReverseElementBornMap_Real;
}
GameDefine::Elements GameDefine::get_ElementContraryMap() {
  return isInverted() ? ElementBornMap_Real : ElementContraryMap_Real;
}
GameDefine::Elements GameDefine::get_ReverseElementContraryMap() {
  return isInverted() ? ReverseElementBornMap_Real : ReverseElementContraryMap_Real;
}

g_emElementRelation GameDefine::CheckElementRelation(g_emElementKind f, g_emElementKind over) {
  if (f == g_emElementKind::None || over == g_emElementKind::None) return g_emElementRelation::None;
  if (f == over) return g_emElementRelation::Same;
  // The entry of `over` is compared with `f`, so the order of the arguments matters. Through the
  // getters the answer follows the inversion too.
  if (f == get_ElementBornMap().get(over)) return g_emElementRelation::Born;
  if (f == get_ElementContraryMap().get(over)) return g_emElementRelation::Contrary;
  return g_emElementRelation::None;
}

Color GameDefine::GetElementColor(g_emElementKind kind) {
  // The colours begin with the element of value 1, at index 0, so None has to be caught before.
  return kind == g_emElementKind::None ? Color(0, 0, 0) : ElementColors[int(kind) - 1];
}

// -- Steps to the next cell

int GameDefine::GetNextKey(Map* map, int key, int x, int y, bool checkwalkable) {
  using enum g_emGridDir;
  // 0 stands for no cell, here and in the result. Only the signs of x and y count, not their size.
  auto neighbour = [&](g_emGridDir dir) { return dir == Null ? 0 : GridMgr::Inst->GetGrid(key, dir); };
  auto isFree = [&](int cell) { return !checkwalkable || map->CheckGridWalkAble(cell); };
  g_emGridDir across = x > 0 ? Right : x < 0 ? Left : Null;
  g_emGridDir along = y > 0 ? Up : y < 0 ? Down : Null;
  // A straight step has no way around: the one neighbour is free, or the result is 0. With x and y
  // both 0 it is 0 as well.
  if (across == Null || along == Null) {
    int next = neighbour(across == Null ? along : across);
    return next > 0 && isFree(next) ? next : 0;
  }
  int next = neighbour(x > 0 ? (y > 0 ? RightUp : RightDown) : (y > 0 ? LeftUp : LeftDown));
  int sides[] = {neighbour(across), neighbour(along)};
  // Nobody slips diagonally between two blocked cells.
  bool opens = sides[0] <= 0 || sides[1] <= 0 || isFree(sides[0]) || isFree(sides[1]);
  if (next > 0 && isFree(next) && opens) return next;
  // The diagonal is closed, so the step slides along one of its sides, first the horizontal one.
  for (int side : sides)
    if (side > 0 && isFree(side)) return side;
  return 0;
}

int GameDefine::GetNextKey(Npc* npc, bool checkwalkable) {
  // -1 tells that there is no one to move or no map, unlike 0 for a way that is closed.
  if (!npc || !npc->get_map()) return -1;
  static constexpr int steps[8][2] = {{-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}};
  float angle = npc->Ang < 0 ? npc->Ang + 360 : npc->Ang;
  // Each direction covers the 45 degrees from its own angle on: 0 to 44 give index 1, straight up,
  // 100 gives 145 / 45 = 3, right, and 350 wraps to 35 and gives 0, left and up. The clamp holds
  // the index in the table for angles that are negative even after a full turn is added.
  int eighth = std::clamp(int(std::fmod(angle + 45, 360.f) / 45), 0, 7);
  return GetNextKey(npc->get_map(), npc->Key, steps[eighth][0], steps[eighth][1], checkwalkable);
}

eTileFlags GameDefine::Dir2TileFlag(g_emThingDir dir) {
  // Flipping both ways equals half a turn, so Right, which adds it to the quarter turn, lies
  // opposite Left.
  constexpr int Rot = int(eTileFlags::Rot90), Flip = int(eTileFlags::FlipV) | int(eTileFlags::FlipH);
  switch (dir) {
    case g_emThingDir::Up: return eTileFlags(Flip);
    case g_emThingDir::Left: return eTileFlags(Rot);
    case g_emThingDir::Right: return eTileFlags(Rot | Flip);
    default: return eTileFlags::None;
  }
}

// -- Formations

int GameDefine::RotateZhenSlotPos(int baseSlotPos, int rot) {
  if (rot == 0) return baseSlotPos;
  // Slot values don't follow the ring, so the turn is made on their indices. The remainder keeps
  // the sign in C++: index 1 turned by -3 gives -2, which needs a full round added.
  int turned = (ZHEN_SLOT_VALUE_TO_IDX[baseSlotPos] + rot) % ZHEN_SLOT_MAX_COUNT;
  return ZHEN_SLOT_IDX_TO_VALUE[turned < 0 ? turned + ZHEN_SLOT_MAX_COUNT : turned];
}

int GameDefine::GetZhenSlotRot(int fromPos, int toPos) {
  // The steps forward that RotateZhenSlotPos needs to get from one slot to the other, from 0 to
  // one less than a full round.
  int steps = ZHEN_SLOT_VALUE_TO_IDX[toPos] - ZHEN_SLOT_VALUE_TO_IDX[fromPos];
  return steps < 0 ? steps + ZHEN_SLOT_MAX_COUNT : steps;
}

// -- Items, scales and packs

static float scaleOf(const List<float>& scales, int lod) { return scales[std::clamp(lod, 0, scales.Count() - 1)]; }
// A level outside the list gets the scale at the nearer end. The list must have an entry, or the
// clamp would have -1 as its upper bound.
float GameDefine::GetBuildingLODScale(int lod) { return scaleOf(BuildingLODScale, lod); }
float GameDefine::GetPlantLODScale(int lod) { return scaleOf(PlantLODScale, lod); }
float GameDefine::GetItemLODScale(int lod) { return scaleOf(ItemLODScale, lod); }

List<g_emEquipType> GameDefine::get_AtkFabaoEquipTypes() {
  using enum g_emEquipType;
  static const List<g_emEquipType> types{AtkFabao, AtkFabao2, AtkFabao3, AtkFabao4, AtkFabao5, AtkFabao6};
  return types;
}

bool GameDefine::IsAtkFabaoType(g_emEquipType type) { return get_AtkFabaoEquipTypes().Contains(type); }

List<DLC> GameDefine::get_AllDlcs() {
  static const List<DLC> packs = [] {
    auto all = List<DLC>::make();
    // Relies on the packs being numbered from 0 without gaps, with _COUNT behind the last.
    for (int i = 0; i < int(DLC::_COUNT); ++i) all.Add(DLC(i));
    return all;
  }();
  return packs;
}

Str GameDefine::GetCustItemParent(CustItemType type, g_emItemLable lable, g_emWeaponKind kind) {
  // The label matters for armour only and the weapon kind for weapons only. A null result tells
  // that there is no parent for the combination.
  switch (type) {
    case CustItemType::Dan: return "Velmora_DanBase";
    case CustItemType::Cost: return "Velmora_DrugBase";
    case CustItemType::Armor:
      return lable == g_emItemLable::Clothes    ? "Velmora_ClothesBase"
             : lable == g_emItemLable::Trousers ? "Velmora_TrousersBase"
                                                : nullptr;
    case CustItemType::Weapon:
      switch (kind) {
        case g_emWeaponKind::Sword: return "Velmora_KnifeBase";
        case g_emWeaponKind::Spear: return "Velmora_LanceBase";
        case g_emWeaponKind::Glove: return "Velmora_AxeRingBase";
        case g_emWeaponKind::Double: return "Velmora_HalbertBase";
        case g_emWeaponKind::Bow: return "Velmora_BowBase";
        default: return nullptr;
      }
    case CustItemType::OtherEquip: return "Velmora_OtherEquipBase";
    case CustItemType::Esoterica: return "";
    default: return nullptr;
  }
}

}  // namespace Tolvaran

#include "game/define/game_define.inc"
