/*
 * Decides whether the special wish of a fengshui item is met by the item and the room it is in.
 * Check turns away an item that is null, not valid or without a room, takes missing data as met,
 * and otherwise builds a Condition for this one question. Its holds picks a test by the text in
 * Kind. Numbers are mostly held against the range fParam1 to fParam2, while sParam1 and sParam2
 * give names of things, tags, ranks or stages.
 */
#include "things/buildings/fengshui_item_special.h"

#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/tag_data.h"

namespace Tolvaran {

namespace {
// One condition on one item in its room.
class Condition {
 public:
  // Reads the room at once, so the item must not be null; Check sees to that, and to the room,
  // before it builds one.
  Condition(ItemThing* item, FengshuiItemSpecial* data) : item(item), data(data), room(item->AtRoom) {}

  bool holds() const {
    const Str& kind = data->Kind;
    if (kind == "TongLingFengshuiItemCount") return within(room->TongLingFengshuiItemCount);
    if (kind == "FengshuiItemCount") return within(room->LastFengshuiItem.Count());
    if (kind == "OwnerCount") return within(room->m_lisOwner.Count());
    if (kind == "LingValue") return within(item->get_LingV());
    if (kind == "GridLingValue") return within(item->get_map()->GetLing(item->Key));
    if (kind == "BuildingFengshui") return allRanksWithin();
    // An empty or unknown name in sParam1 means None, so then the buildings of rank None are
    // counted.
    if (kind == "BuildingCountFengshui") {
      auto rank = named(data->sParam1, g_emFengshuiRank::None);
      return within(buildings([&](BuildingThing* b) { return b->get_FengShui() == rank; }));
    }
    if (kind == "BuildingCount")
      return within(buildings([&](BuildingThing* b) { return matches(b->def->Name, b->TagData); }));
    if (kind == "TerrainCount") return within(terrains());
    // Has no exception for None, unlike the two kinds below: an item without an element matches
    // buildings without one.
    if (kind == "ElementSame")
      return within(buildings([&](BuildingThing* b) { return b->get_ElementKind() == item->get_ElementKind(); }));
    // The building's element is looked up and the item's element must be the result, not the other
    // way round.
    if (kind == "ElementBorn")
      return within(elements([](g_emElementKind e) { return GameDefine::get_ElementBornMap().get(e); }));
    if (kind == "ElementContrary")
      return within(elements([](g_emElementKind e) { return GameDefine::get_ElementContraryMap().get(e); }));
    if (kind == "OwnerSumAge") return within(sumOfAges());
    if (kind == "OwnerRank")
      return allOwners([&](Npc* owner) { return owner->Rank == named(data->sParam1, g_emNpcRank::Normal); });
    if (kind == "OwnerAge") return allOwners([&](Npc* owner) { return within(owner->get_Age()); });
    if (kind == "OwnerIsVistor") return allOwners([](Npc* owner) { return owner->get_IsVistor(); });
    if (kind == "OwnerGongStageLevel") return allOwners([&](Npc* owner) { return isOfStage(owner); });
    if (kind == "OwnerSex") return allOwners([&](Npc* owner) { return isOfSex(owner); });
    // An unknown Kind counts as met, so a misspelt one passes without a sign.
    return true;
  }

 private:
  // Both ends belong to the range: from 2 to 4 accepts 2 and 4 but not 5, and from 0 to 0 asks for
  // none at all.
  bool within(float v) const { return data->fParam1 <= v && v <= data->fParam2; }

  template <class E>
  static E named(const Str& name, E otherwise) {
    return name.empty() ? otherwise : E(enumOf<E>()->find(name).value_or(int(otherwise)));
  }

  // Either the name or the tag is enough. Empty parameters are skipped, so with both empty nothing
  // matches and the count stays 0.
  bool matches(const Str& name, TagData* tags) const {
    return (!data->sParam1.empty() && data->sParam1 == name) ||
           (!data->sParam2.empty() && tags->CheckTag(data->sParam2));
  }

  // Things that are not buildings are passed over; the test's true or false is added as 1 or 0.
  template <class Test>
  int buildings(const Test& test) const {
    int count = 0;
    for (auto& thing : room->m_lisThingsInRoom)
      if (auto b = as<BuildingThing>(thing)) count += test(b);
    return count;
  }

  // Counts the offenders and wants none, so a room without buildings passes. With limits of value
  // 2 and 4, ranks 2 to 4 are fine and a single 5 fails the room. Buildings with NoFengshui set
  // are ignored.
  bool allRanksWithin() const {
    auto best = named(data->sParam1, g_emFengshuiRank::None), worst = named(data->sParam2, g_emFengshuiRank::Worst);
    return buildings([&](BuildingThing* b) {
             auto rank = b->get_FengShui();
             return b->def->Building->NoFengshui == 0 && (rank < best || rank > worst);
           }) == 0;
  }

  // Counts cells and not kinds of ground: three cells of one matching terrain give 3.
  int terrains() const {
    int count = 0;
    for (int key : room->m_lisGrids)
      if (auto ground = item->get_map()->Terrain->GetTerrain(key)) count += matches(ground->Name, ground->TagData);
    return count;
  }

  // None is sorted out before the lookup, so the element maps are not asked about it.
  template <class To>
  int elements(const To& to) const {
    auto wanted = item->get_ElementKind();
    return buildings([&](BuildingThing* b) {
      auto element = b->get_ElementKind();
      return element != g_emElementKind::None && to(element) == wanted;
    });
  }

  // Ages 20 and 35 give 55. Without owners the sum is 0, which a range starting at 0 accepts.
  float sumOfAges() const {
    float sum = 0;
    for (auto& owner : room->m_lisOwner)
      if (owner) sum += owner->get_Age();
    return sum;
  }

  // There must be some.
  template <class Test>
  bool allOwners(const Test& test) const {
    for (auto& owner : room->m_lisOwner)
      if (owner && !test(owner)) return false;
    // Without this a room that has no owner would pass, as the loop found nobody to object.
    return !room->m_lisOwner.empty();
  }

  // With both names empty the range runs from None to God2. Both ends are included.
  bool isOfStage(Npc* owner) const {
    auto level = owner->PropertyMgr->Practice->get_GongStateLevel();
    return named(data->sParam1, g_emGongStageLevel::None) <= level &&
           level <= named(data->sParam2, g_emGongStageLevel::God2);
  }

  // Here fParam1 is a code and not the start of a range: 1 asks for a male whose part is not
  // broken, 2 for a female, and other values ask nothing.
  bool isOfSex(Npc* owner) const {
    if (data->fParam1 == 1)
      return owner->get_Sex() == g_emNpcSex::Male &&
             !owner->PropertyMgr->BodyData->PartIsBroken(GameDefine::BODYPART_GENITALS);
    return data->fParam1 != 2 || owner->get_Sex() == g_emNpcSex::Female;
  }

  ItemThing* item;
  FengshuiItemSpecial* data;
  AreaRoom* room;
};
}  // namespace

// The order matters: each check guards the next, and the Condition is built only when item, room
// and data are all there.
bool FengshuiItemSpecialCheck::Check(ItemThing* item, FengshuiItemSpecial* data) {
  // A treasure that was found in play may have a wish that nobody has defined: it is content.
  return item && item->IsValid && item->AtG && item->AtRoom && (!data || Condition(item, data).holds());
}

}  // namespace Tolvaran

#include "things/buildings/fengshui_item_special.inc"
