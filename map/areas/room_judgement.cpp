// What a room is worth: beauty, impression, layout, its kinds, and its fengshui with all that follows from it.
#include "defs/enums/building_state.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/stage/effect_ids.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/enums/grid_dir.h"
#include "map/map.h"
#include "map/running.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_helper_door.h"
#include "things/buildings/building_thing.h"
#include "things/enums/room_kind.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_class_base.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Dir = g_emThingDir;

// Marks a room without judged buildings. A float of this size moves in steps of 8, so the few
// points for doors and the wall's mine leave it unchanged.
constexpr float NoFengshui = -100000000;

g_emFengshuiRank AreaRoom::get_FengShui() const { return GameDefine::GetRoomFengshui(FengshuiValue); }

// Judges the room afresh in a fixed order: things set the base value, doors and the mine in the
// wall adjust it, then fengshui items count if there is a rank at all, and the dragon hole's share
// is taken off last. Only a changed rank is announced.
void AreaRoom::DoUpdateData() {
  // The old rank has to be read before FengshuiValue is overwritten.
  g_emFengshuiRank before = get_FengShui();
  int cells = m_lisGrids.Count();
  RoomKind = g_emRoomKind::None;
  RoomSize = cells + m_lisWalls.Count();
  // These are filled again below, so anything left over would count twice.
  LastFengshuiItem.Clear();
  LastFengshuiItemValue.Clear();
  RoomKindKeys.Clear();
  RoomFengshuiRs.Clear();
  TongLingFengshuiItemCount = 0;
  FengshuiValue = judgeThings();

  float beauty = 0;
  m_fTemperatureWall = 0;
  for (auto& wall : m_lisWalls) {
    beauty += wall->get_Beauty();
    m_fTemperatureWall += heatOf(wall->StuffDef, wall->StuffCount);
  }
  Map* map = get_map();
  for (int key : m_lisGrids) beauty += map->Effect->GetEffect(key, g_emMapEffectKind::Beauty, map->GetBaseBeauty(key));
  // The mean is over floor and walls together: a total beauty of 56 on 12 cells and 16 walls gives
  // 2.
  BeautyValue = beauty / RoomSize;

  // Doors are measured against RoomKind and add to FengshuiValue, and both are settled only by
  // judgeThings.
  judgeDoors();
  if (m_bWallHasMine) FengshuiValue += 1;
  // The mine's point and the doors can decide whether there is a rank, so this check comes after
  // them.
  if (get_FengShui() != g_emFengshuiRank::None) judgeItems();
  FengshuiValue -= DragonHoleSub;
  g_emFengshuiRank rank = get_FengShui();
  if (rank != before) return tellRank();
  // A new room begins as a bad one. If it stays so, the sect hasn't heard of it yet.
  SchoolMgr* school = SchoolMgr::Instance;
  if (school && rank != g_emFengshuiRank::None && !school->map_FengshuiTol.ContainsKey(ID))
    school->SetUnitFengshui(ID, rank);
}

// How the things in it suit it; the layout counts as well.
float AreaRoom::judgeThings() {
  float points = 0, rates = 0;
  int judged = 0, rated = 0, covered = 0;
  DragonHoleSub = 0;
  // A thing without obstacle cells still takes up one.
  auto cover = [&](Thing* thing) { covered += std::max(thing->GetObstacleKeys().Count(), 1); };
  for (auto& held : m_lisThingsInRoom) {
    Thing* thing = held;
    if (!thing->IsValid || thing->ThingType == g_emThingType::Npc) continue;
    if (thing->def->ClassName == "LongXianJi" && thing->luaclass)
      DragonHoleSub += thing->luaclass->ask<float>("GetFsSubValue");
    if (thing->ThingType == g_emThingType::Building) {
      auto building = as<BuildingThing>(thing);
      g_emBuildingState state = building->get_BuildingState();
      // Skipping here leaves an unfinished building out of the rates, the covered cells and the
      // room's kinds as well.
      if (int(state) > 0 && state < g_emBuildingState::Working) continue;  // still being built
      BuildingData* data = thing->def->Building;
      // A building that opts out of fengshui still counts for kinds, layout and impression.
      if (data->NoFengshui < 1) {
        points += GameDefine::Building2RoomFengshui.get(GameDefine::GetBuildingFengshui(building->FengShuiValue));
        ++judged;
      }
      if (data->RoomKind != g_emRoomKind::None) {
        AddRoomKind(data->RoomKind);
        RoomKindKeys[data->RoomKind].AddRange(thing->GetObstacleKeys());
      }
      cover(thing);
    } else if (thing->ThingType == g_emThingType::Plant) {
      if (isSolid(thing->def->Plant->Kind)) cover(thing);
    } else if (thing->ThingType == g_emThingType::Item) {
      auto item = as<ItemThing>(thing);
      // Items add to the impression but not to the covered cells; those with a state above 0 are
      // also kept for judgeItems.
      if (item->FSItemState > 0) {
        LastFengshuiItem.Add(item);
        FengshuiItemData* data = item->get_FengshuiItem();
        TongLingFengshuiItemCount += data && !data->Modifiers.empty();
      }
    } else {
      continue;
    }
    rates += thing->get_Rate();
    ++rated;
  }
  // Also keeps an empty room from dividing by zero.
  ImpressionValue = rates >= 1 ? rates / rated : 0;
  if (covered > 0) LayoutValue = float(covered) / m_lisGrids.Count();
  // Layout alone can't give a rank: without a judged building the room has none.
  if (judged == 0) return NoFengshui;
  // Two buildings worth 3 and 1 points average 2. If 10 of 40 cells are covered, the layout value
  // is 0.25, and what the table gives for it is added.
  return points / judged + (covered > 0 ? GameDefine::GetValueByMap(GameDefine::LayoutValueLevel, LayoutValue) : 0);
}

static bool isUpright(Dir dir) { return dir == Dir::Up || dir == Dir::Down; }

// 2: as it should be, 1: to the side, 0: the other way.
static int facing(Dir dir, Dir wanted) { return dir == wanted ? 2 : isUpright(dir) != isUpright(wanted) ? 1 : 0; }

// Doors have to lead the way that suits the room's kinds, and only one may lead outside.
void AreaRoom::judgeDoors() {
  GridMgr& grid = *GridMgr::Inst;
  std::vector<Dir> ways, outside;
  for (auto& held : m_lisDoors) {
    auto door = as<BuildingThing>(held.get());
    auto helper = as<BuildingHelperDoor>(door->Helper.get());
    // Only the head of a door with several parts counts, or one door would seem to be several ways
    // out.
    if (helper && !helper->IsHead) continue;
    bool upright = isUpright(door->Dir);
    AreaRoom* rooms[2] = {
        AreaMgr::Instance->roomAt(grid.GetGrid(door->Key, upright ? g_emGridDir::Up : g_emGridDir::Left)),
        AreaMgr::Instance->roomAt(grid.GetGrid(door->Key, upright ? g_emGridDir::Down : g_emGridDir::Right))};
    for (AreaRoom*& room : rooms) {
      // A neighbouring room without a rank counts as outside, just like a place with no room.
      if (room && room != this && room->get_FengShui() == g_emFengshuiRank::None) room = nullptr;
      if (room && room != this && UpdateDataFlag == 1) room->UpdateData(2);
    }
    // The way points out of this room: if the room lies on the upper side of an upright door, the
    // door leads down.
    Dir way = rooms[0] == this ? (upright ? Dir::Down : Dir::Right) : (upright ? Dir::Up : Dir::Left);
    ways.push_back(way);
    if (!rooms[0] || !rooms[1]) outside.push_back(way);
  }
  // With two or more ways outside the room loses 3 points, and the directions aren't judged.
  FengshuiOut = outside.size() > 1;
  if (FengshuiOut) {
    FengshuiValue -= 3;
    return;
  }
  // Starts at the highest score and sinks to that of the worst suited kind, so a room without a
  // listed kind keeps the full 3.
  float best = 3;
  for (auto& [kind, data] : GameDefine::m_RoomKindData) {
    if (!(int(RoomKind) & int(kind))) continue;
    int fits = 0;
    // A single door to the outside decides alone; without one, the best of the inner doors counts.
    // If a kind wants Down, a door leading Down scores 3, one leading Left 0 and one leading Up
    // -3. Without doors it is -3.
    for (Dir way : outside.empty() ? ways : outside) fits = std::max(fits, facing(way, data->Dir));
    RoomFengshuiRs[kind] = fits;
    best = std::min(best, fits == 2 ? 3.f : fits == 1 ? 0.f : -3.f);
  }
  FengshuiValue += best;
}

void AreaRoom::judgeItems() {
  float sum = 0;
  for (auto& item : LastFengshuiItem) {
    FengshuiItemData* data = item->get_FengshuiItem();
    if (!data) continue;
    bool active = data->CheckActive(item, RoomKindKeys);
    // An item that isn't active costs as much as it would have given.
    float value = active ? data->AddV : -data->AddV;
    sum += value;
    LastFengshuiItemValue.Add(value);
    int now = active ? 1 : -1;
    // The new state is stored in any case, but modifiers and effects follow only when it has
    // changed, and not while loading.
    if (std::exchange(item->FengshuiActiveState, now) == now || isLoading()) continue;
    for (int i = 0; i < data->Modifiers.Count(); ++i)
      EnableFSItemModifier(item->ID, data->Modifiers[i], active, data->GetModidierScale(i), 1);
    Stage::Get().ShowEffect(active ? EffectId::FengshuiBegins : EffectId::FengshuiEnds, item->get_ViewPos(), 3);
  }
  FengshuiValue += sum;
}

// Passes a changed rank on to the owners' modifiers, to the sect's record and then to news,
// lessons and achievements.
void AreaRoom::tellRank() {
  for (auto& owner : m_lisOwner) UpdateFengshuiModifier(owner, false);
  g_emFengshuiRank rank = get_FengShui();
  if (SchoolMgr* school = SchoolMgr::Instance) {
    if (rank == g_emFengshuiRank::None)
      school->RemoveUnitFengshui(ID);
    else
      school->SetUnitFengshui(ID, rank);
  }
  World& world = *World::Instance;
  bool good = rank == g_emFengshuiRank::Best || rank == g_emFengshuiRank::VeryGood;
  if (good && world.get_Fengshui()) PlayerNews::learn(LessonId::Fengshui);
  if (rank == g_emFengshuiRank::Best && Camp == g_emFightCamp::Player) {
    PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"MakeRoomBest"});
    if (std::ranges::any_of(m_lisThingsInRoom, [](auto& thing) { return thing->def->Name == "Building_Dragon_Hole"; }))
      PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"MakeDragonHoleRoomBest"});
  }
  PlayerNews::check(g_emAchievementCountKind::RoomFengshui, 0, findEnum("g_emFengshuiRank")->nameOf(int(rank)));
}

// --- What people feel of it ---

void AreaRoom::UpdateFengshuiModifier(Npc* npc, bool remove) {
  for (auto& [rank, modifier] : GameDefine::RoomFengshui2Npc) {
    // Modifiers of other ranks are taken off and the present one is given only if it is lacking,
    // so calling this again changes nothing. With remove set, all of them go.
    if (remove || rank != get_FengShui())
      npc->PropertyMgr->RemoveModifier(modifier, true);
    else if (!npc->PropertyMgr->FindModifier(modifier))
      npc->AddModifier(modifier);
  }
}

static bool feels(Thing* thing) {
  if (thing->ThingType != g_emThingType::Npc) return false;
  auto npc = as<Npc>(thing);
  return !npc->get_IsDeath() && npc->get_IsSmartRace();
}

void AreaRoom::EnableFSItemModifier(int itemid, const Str& modifier, bool act, float scale, int stack) {
  // Works on a copy, so that a change to the room's list while modifiers are given doesn't upset
  // the loop.
  List<Ref<Thing>> things = m_lisThingsInRoom.copy();
  for (auto& thing : things)
    if (feels(thing)) EnableFSItemModifier(itemid, modifier, as<Npc>(thing.get()), act, scale, stack);
}

void AreaRoom::EnableFSItemModifier(int itemid, const Str& modifier, Npc* npc, bool act, float scale, int stack) {
  // The same modifier may come from another item or room, so item and room must both match before
  // it counts as given.
  auto isBound = [&](ModifierBase* had) {
    auto bound = as<Modifier_Zhenwu>(had);
    return bound && bound->FSItemID == itemid && bound->BindRoom == ID;
  };
  if (npc->PropertyMgr->FindModifier(modifier, isBound)) return;
  // The flag's value strengthens both directions: a flag of 1 and a scale of 2 give 3 for an
  // active item and -3 for an inactive one.
  float value = npc->CheckSpecialFlag(g_emNpcSpecailFlag::UpgradeFengShuiModifier) + scale;
  if (auto bound = as<Modifier_Zhenwu>(npc->AddModifier(modifier, act ? value : -value, false, stack))) {
    bound->FSItemID = itemid;
    bound->BindRoom = ID;
  }
}

void AreaRoom::RemoveModifier(const Str& modifier) {
  List<Ref<Thing>> things = m_lisThingsInRoom.copy();
  for (auto& thing : things)
    if (feels(thing) && thing->get_IsPlayerThing()) static_cast<Npc&>(*thing).RemoveModifier(modifier);
}

void AreaRoom::OnNpcEnterArea(Npc* npc, int) {
  if (feels(npc)) {
    // Newcomers receive what the items found at the last update give; the room is judged again
    // only afterwards.
    for (auto& item : LastFengshuiItem) {
      FengshuiItemData* data = item->get_FengshuiItem();
      for (int i = 0; data && i < data->Modifiers.Count(); ++i)
        EnableFSItemModifier(item->ID, data->Modifiers[i], npc, item->get_FengshuiActive(), data->GetModidierScale(i),
                             1);
    }
  }
  UpdateData(1);
}
void AreaRoom::OnNpcLeaveArea(Npc*, int) { UpdateData(1); }
void AreaRoom::OnRemove() {
  if (SchoolMgr::Instance) SchoolMgr::Instance->RemoveUnitFengshui(ID);
}

}  // namespace Tolvaran
