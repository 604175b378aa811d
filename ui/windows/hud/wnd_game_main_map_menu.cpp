// What the editor of adventures can paint and put on its map.
#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "map/terrain_mgr.h"
#include "things/has_tag.h"
#include "things/thing_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/map_editor/adjustments.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/tools/menu_entries.h"
#include "ui/windows/tools/wnd_gm.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

using MapMenu = Ref<GM_MenuData>;
using Kind = g_emThingType;

// Builds the menus of the adventure map editor from the game's definitions and hands them to
// Wnd_GM. Each helper makes or fills one menu through add, which ties an entry to a command and to
// the name that command needs. The mixed and rolled entries carry their names in the command
// itself. UpdateRPGMenu builds everything afresh at each call and shows the result.
MapMenu root(const char* name) { return new GM_MenuData(tr(name), {}); }

// The caller gets a reference to set icon or colour afterwards. The local Ref ends with this
// function, so that reference relies on the menu holding its child. BuildMap is set here for all
// and cleared again by points.
GM_MenuData& add(GM_MenuData& menu, const Str& name, const Str& desc, int page, const GM_MenuData::Command& act,
                 const Value& param = {}) {
  MapMenu entry = new GM_MenuData(name, act);
  entry->desc = desc;
  entry->param = param;
  entry->type = page;
  entry->BuildMap = true;
  menu.AddChild(entry);
  return *entry;
}

// Captures the pointers, not the text, so both arguments must outlive the menu. String literals,
// as used here, do.
GM_MenuData::Command paints(const char* names, const char* kind) {
  return [names, kind](GM_MenuData*) { Wnd_GM::BuildPlantCommand(names, kind); };
}

MapMenu ground() {
  MapMenu menu = root("地形");
  for (auto& name : TerrainMgr::m_mapTerrainDefs.Keys()) {
    TerrainDef* terrain = TerrainMgr::GetTerraniDef(name);
    // Floors are left out, as are two names that are no choice for the player, and names without a
    // definition.
    if (!terrain || terrain->IsFloor > 0 || name == "TerrainBase" || name == "Null") continue;
    auto& entry = add(*menu, terrain->DisplayName, terrain->StoryDesc, Wnd_GM::Ground, Wnd_GM::OnTerrainClick, name);
    entry.icon = "icon/plain-circle";
    entry.iconcolor = terrain->get_MiniColor();
  }
  return menu;
}

MapMenu points() {
  MapMenu menu = root("坐标点");
  for (auto [name, colour] :
       {std::pair(RPGMapMgr::BornPointMarker, Color{1, 1, 1, 1}), {RPGMapMgr::PointMarker, Color{1, 0, 0, 1}}}) {
    // Both markers need a Building definition, since the result is used without a check.
    ThingDef* marker = ThingMgr::Instance->GetDef(Kind::Building, name);
    auto& entry = add(*menu, marker->get_ThingName(), marker->get_Desc(), Wnd_GM::Plain, Wnd_GM::OnBuildClick, name);
    entry.BuildMap = false;
    entry.icon = "res/Sprs/ui/icon_moveto";
    entry.iconcolor = colour;
  }
  return menu;
}

void addGrowths(GM_MenuData& plants, GM_MenuData& minerals, GM_MenuData& objects) {
  for (auto& def : MenuEntries::definitions(Kind::Plant)) {
    // Growing plants of either height go to the plants, mines to the minerals, and all remaining
    // kinds to the special objects.
    auto kind = def->Plant->Kind;
    if (kind == g_emPlantKind::None || def->Name == "SYS_LOSTPLANT") continue;
    bool grows = kind == g_emPlantKind::HighPlant || kind == g_emPlantKind::LowPlant;
    auto& menu = grows ? plants : kind == g_emPlantKind::Mine ? minerals : objects;
    add(menu, def->get_ThingName(), def->get_Desc(), grows ? Wnd_GM::Plain : Wnd_GM::Growths, Wnd_GM::OnMineClick,
        def->Name)
        .icon = formatText("thing://{0},{1},", int(Kind::Plant), def->Name);
  }
  // These entries pass several names joined by commas to one command. They are added after the
  // loop and so stand at the end of their menus.
  auto mixed = [](GM_MenuData& menu, const char* name, int page, const char* names) {
    add(menu, tr(name), {}, page, paints(names, "plant"));
  };
  mixed(minerals, "随机普通矿", Wnd_GM::Growths, "RockBrown,RockGray,RockMarble");
  mixed(minerals, "随机中级矿", Wnd_GM::Growths, "RockJade,RockCinnabar,IronOre");
  mixed(minerals, "随机高级矿石", Wnd_GM::Growths, "CopperOre,SilverOre,Darksteel");
  mixed(plants, "随机鲜花", Wnd_GM::Plain, "Flower1,Flower2,Flower3,Flower4,Flower5");
}

MapMenu buildings() {
  MapMenu menu = root("建筑");
  for (auto& def : MenuEntries::definitions(Kind::Building)) {
    // Skips born points, which have their own menu, and buildings that have no collider or are
    // virtual.
    if (hasTag(*def, "NPCBornPoint") || !def->Collider || def->Building->IsVirtualBuilding > 0) continue;
    add(*menu, def->get_ThingName(), def->Name + "\n" + def->get_Desc(), Wnd_GM::Buildings, Wnd_GM::OnBuildClick,
        def->Name);
  }
  return menu;
}

void addRolled(GM_MenuData& menu) {
  // Passes the kind where the mixed entries pass a list of names, with "roll" as the second
  // argument.
  auto roll = [&](const char* name, const char* desc, const char* icon, const char* kind) {
    add(menu, tr(name), tr(desc), Wnd_GM::Items, paints(kind, "roll")).icon = icon;
  };
  roll("随机秘籍", "随机生成一本秘籍", "res/Sprs/object/object_miji01", "esoterica");
  roll("随机法宝", "随机生成一个法宝", "res/Sprs/object/building_JJ01", "fabao");
  roll("随机符咒", "随机生成一个符咒", "res/Sprs/object/object_fuzhou03b", "spell");
}

MapMenu items() {
  MapMenu menu = root("普通物品");
  // One command serves all entries: it reads the item's name from the param of the node that was
  // clicked.
  auto paint = [](GM_MenuData* node) { Wnd_GM::BuildPlantCommand(node->param.toText(), "item"); };
  for (auto& def : MenuEntries::definitions(Kind::Item)) {
    if (!MenuEntries::isOrdinary(*def)) continue;
    auto& entry = add(*menu, def->get_ThingName(), def->get_Desc(), Wnd_GM::Items, paint, def->Name);
    entry.icon = def->GetTexPath(0);
    entry.iconcolor = def->get_Color();
  }
  return menu;
}

}  // namespace

void Wnd_GameMain::UpdateRPGMenu() {
  MapMenu plants = root("植物"), minerals = root("矿物"), objects = root("特殊物品"), adjust = root("调整");
  // The growths are added before the rolled objects, which therefore follow them in the same menu.
  addGrowths(*plants, *minerals, *objects);
  addRolled(*objects);
  addAdjustments(*adjust);
  Wnd_GM::ShowGM({ground(), points(), plants, minerals, buildings(), objects, items(), adjust}, tr("地图编辑"));
}

}  // namespace Tolvaran
