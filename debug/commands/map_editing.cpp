// Painting and building on the map, what a selected item can become, and the maps of places.
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "debug/commands/command_menu.h"
#include "defs/building_data.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/ui_command_type.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/enums/ui_logic_mode.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/generation/biomen_mgr.h"
#include "map/map.h"
#include "map/terrain_mgr.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/enums/item_lable.h"
#include "things/has_tag.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/tools/menu_entries.h"
#include "ui/windows/tools/wnd_gm.h"
#include "ui/windows/wnd_message.h"
#include "view/effects/fly_line_render.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/place_def.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

// ArrivalPoint is the tag that splits the buildings into two branches, Crystal the item that
// soulCrystal() looks for, and TestPlace the key under which tryMap enters its place.
constexpr const char *ArrivalPoint = "NPCBornPoint", *Crystal = "Item_SoulCrystalYou", *TestPlace = "_TestMap";

Map& map() { return *World::Instance->map; }

// --- What is painted

void addDefinition(CommandMenu& menu, const ThingDef& def, const GM_MenuData::Command& act) {
  // The definition's name also goes in as the node's param, from which a handler such as
  // chooseMaterial reads it back. That is why one handler can serve all the entries.
  Str desc = def.Name + "\n" + def.get_Desc();
  menu.node()->AddChild(def.get_ThingName(), act, def.Name, desc, {}, true);
}

// The names are one string, separated by commas, and are handed to BuildPlantCommand as they are.
// The action copies both strings, because it outlives this call.
void addMixture(CommandMenu& menu, const char* name, const Str& names, const Str& kind) {
  auto paint = [names, kind](GM_MenuData*) { Wnd_GM::BuildPlantCommand(names, kind); };
  menu.node()->AddChild(TFMgr::Get(name), paint, {}, {}, {}, true);
}

// A definition without Plant data counts as None and so is left out by all the callers, since none
// of them asks for None.
void addPlants(CommandMenu& menu, std::initializer_list<g_emPlantKind> kinds) {
  for (auto& def : MenuEntries::definitions(g_emThingType::Plant))
    if (std::ranges::count(kinds, def->Plant ? def->Plant->Kind : g_emPlantKind::None))
      addDefinition(menu, *def, Wnd_GM::OnMineClick);
}

CommandMenu ground() {
  CommandMenu menu("地形");
  // Terrains with IsFloor above 0 get no entry. As for things, the name is the node's param, and
  // here it is the description as well.
  for (auto& name : TerrainMgr::m_mapTerrainDefs.Keys()) {
    TerrainDef* def = TerrainMgr::GetTerraniDef(name);
    if (def->IsFloor <= 0)
      menu.node()->AddChild(def->DisplayName, Wnd_GM::OnTerrainClick, def->Name, def->Name, {}, true);
  }
  return menu;
}

CommandMenu ores() {
  CommandMenu menu("矿石");
  addMixture(menu, "随机普通矿", "RockBrown,RockGray,RockMarble", "plant");
  addMixture(menu, "随机中级矿", "RockJade,RockCinnabar,IronOre", "plant");
  addMixture(menu, "随机高级矿石", "CopperOre,SilverOre,Darksteel", "plant");
  addPlants(menu, {g_emPlantKind::Mine});
  return menu;
}

CommandMenu plants() {
  CommandMenu menu("植物");
  // The one mixture without names: the kind "changeling" takes the place of a list.
  addMixture(menu, "变灵植", {}, "changeling");
  addMixture(menu, "随机鲜花", "Flower1,Flower2,Flower3,Flower4,Flower5", "plant");
  addPlants(menu, {g_emPlantKind::HighPlant, g_emPlantKind::LowPlant});
  return menu;
}

CommandMenu specialObjects() {
  CommandMenu menu("特殊物件");
  addPlants(menu, {g_emPlantKind::Object});
  return menu;
}

// --- Buildings: first the building, then what it is made of

void build(const Str& building, ThingDef* stuff) {
  // Doesn't build by itself but switches the interface to the building mode with this choice. The
  // stuff is null for a building that has no materials to choose from.
  UILogicMgr::Instance->ChangeMode(g_emUILogicMode::Build, nullptr, false, {building, stuff});
}

// Second step after a building's entry was chosen. Without any material it goes straight on to
// build(); otherwise the window shows a list of the materials, whose entries lead there.
void chooseMaterial(GM_MenuData* node) {
  Str building = node->param.toText();
  auto materials = ThingMgr::Instance->GetBuildingAllStuff(building);
  if (materials.empty()) return build(building, nullptr);
  // The list is made anew each time and never joined to the menu's tree. The entry for going back
  // holds a Ref to the branch, so it can show the building's siblings again.
  Ref<GM_MenuData> choices = new GM_MenuData, branch = node->parent;
  choices->AddChild(TFMgr::Get("返回"), [branch](GM_MenuData*) { Wnd_GM::get_Instance()->goBackTo(branch->Childs); });
  for (auto& stuff : materials)
    choices->AddChild(stuff->get_ThingName(), [building, stuff](GM_MenuData*) { build(building, stuff); });
  Wnd_GM::get_Instance()->ShowList(choices->Childs);
}

// Called twice, with false and with true, so a building that isn't virtual lands in exactly one of
// the two branches, depending on the tag. Virtual ones land in neither.
CommandMenu buildings(const char* name, bool arrivalPoints) {
  CommandMenu menu(name);
  for (auto& def : MenuEntries::definitions(g_emThingType::Building))
    if (def->Building->IsVirtualBuilding <= 0 && hasTag(*def, ArrivalPoint) == arrivalPoints)
      addDefinition(menu, *def, chooseMaterial);
  return menu;
}

// --- What is selected

ItemThing* soulCrystal() { return map().Things->FindItem(nullptr, 9999, Crystal); }

// Turns one piece of a stack into a treasure on the same cell: of 5 pieces, 4 remain. What is a
// treasure already stays as it is.
void makeTreasure(ItemThing& item) {
  if (item.get_IsFaBao()) return;
  ItemThing* treasure = ThingMgr::Instance->AddFaBao(&item, g_emItemLable::FightFabao, 1, 1, 1);
  item.get_map()->DropItem(treasure, item.Key);
  // Comes last, because the treasure is made from the item and dropped at its cell and on its map.
  // Taking off the piece first could use up the item while it is still needed.
  item.SubCount(1);
}

void splitWard(ItemThing& item) {
  // Cell and map are noted before the split, so that the piece lands where the whole stack was,
  // whatever Split does to the item.
  int key = item.Key;
  Ref<Map> home = item.get_map();
  Ref<ItemThing> piece = item.Split(1);
  // No piece could be split off, so there is nothing to mark, drop or report.
  if (!piece) return;
  piece->FSItemState = 1;
  home->DropItem(piece, key, {.beside = true, .click = true});
  MessageMgr::Instance->AddMessage(MessageId::BearsOnFengshui, {piece});
}

// The flying line is only for the eye and is left out when no crystal is on the map. The item gets
// its power in either case, and no crystal is used up here.
void quenchByYou(ItemThing& item) {
  if (auto crystal = soulCrystal()) {
    float distance = (item.Pos - crystal->Pos).length();
    // Dividing by 20 makes the last argument grow with the way: 40 units apart gives 2.
    FlyLineRender::Fly(crystal->Pos, item.Pos, distance / 20);
  }
  item.SoulCrystalYouPowerUp(0, 0, 1, 1);
}

// One crystal is taken off if there is any, but the item gains its power without one, too.
void quenchByLing(ItemThing& item) {
  if (auto crystal = soulCrystal()) crystal->SubCount(1);
  item.SoulCrystalLingPowerUp(0, 1, 0);
}

// An empty one is wrong, too.
template <class T>
T field(std::string_view text) {
  // Throws instead of giving back a default, so that makeManual stops before anything is made, and
  // its handler logs the text that didn't fit.
  if (auto value = parseValue<T>(text)) return *value;
  throw std::invalid_argument("not a value of this kind: " + std::string(text));
}

// Reads seven parts separated by bars, in the order of the proposal shown in the dialog. Errors
// end in the log and leave the map as it was. Parts after the seventh are ignored.
void makeManual(const Str& text) {
  try {
    auto parts = splitText(text, "|");
    if (parts.size() < 7) throw std::invalid_argument("seven parts are needed");
    auto& things = *ThingMgr::Instance;
    // All fields are parsed before the call, so a bad one means that no manual is made. The order
    // in which arguments are evaluated is open in C++, so with two bad parts either may be the one
    // reported.
    ItemThing* manual = things.AddEsotericaItemCustomize(
        0, nullptr, parts[0], field<g_emElementKind>(parts[1]), field<g_emEsotericaType>(parts[2]),
        field<float>(parts[3]), field<int>(parts[4]), int(field<g_emGongStageLevel>(parts[5])), parts[6]);
    if (!manual) return;
    // Read when the answer comes, not when the question is put. The dialog isn't modal, so the
    // tester can still select the area while it is open.
    AreaBase* area = UILogicMgr::Instance->GetViewAndTestMode()->CurSelectArea;
    map().DropItem(manual, area ? area->RandomGrid() : map().RandomBronGrid(), {.click = true});
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

CommandMenu items() {
  CommandMenu menu("物品");
  // This and the other entries made with on<...> do nothing unless the selected thing is of the
  // type named there.
  menu.on<ItemThing>("变成法宝", makeTreasure);
  menu.on<Npc>("修行者灵性999", [](Npc& npc) { npc.get_Practice()->LingPower = 999; });
  // People are things, too, and would pass on<Thing>, so they are sorted out here.
  menu.on<Thing>("变成精怪", [](Thing& thing) {
    if (!as<Npc>(&thing)) TongLingMgr::Instance->SetItemLife(thing.ID);
  });
  // Has an effect only on a thing for whose ID IsJingGuai already holds.
  menu.on<Thing>("精怪事件触发", [](Thing& thing) {
    if (TongLingMgr::Instance->IsJingGuai(thing.ID)) TongLingMgr::Instance->TriggerJingGuaiStory("JGTest", &thing);
  });
  menu.on<ItemThing>("分裂镇物", splitWard);
  menu.add("增加影响力", [] { OutspreadMgr::Instance->AddInfluence(100); });
  menu.on<ItemThing>("幽淬", quenchByYou);
  menu.on<ItemThing>("灵淬", quenchByLing);
  menu.add("高级秘籍", [] {
    // The proposal shows the order of the parts and is meant to be overwritten. Sent off
    // unchanged, it fails at the first field that must be a number or an enum value, and only an
    // error is logged.
    CommandMenu::askFor("高级秘籍", makeManual,
                        {.proposal = "namePrefix|ElementKind|EsotericaType|valueCoe|difficulty|gongLevel|valueDesc"});
  });
  return menu;
}

CommandMenu areas() {
  using Mode = g_emUILogicMode;
  using Kind = g_emUICommandType;
  CommandMenu menu("特殊区域");
  // The outer lambda runs while the branch is built, so it may refer to the menu. The inner one
  // runs much later and therefore holds copies of mode and kind.
  auto add = [&](const char* name, Mode mode, Kind kind, const char* desc = "") {
    menu.node()->AddChild(
        TFMgr::Get(name), [=](GM_MenuData*) { UILogicMgr::Instance->ChangeMode(mode, nullptr, false, {kind}); }, {},
        TFMgr::Get(desc));
  };
  // Areas are marked in Mode::Area and removed in Mode::Command; the kind must be the one that
  // goes with the mode.
  add("标记区域", Mode::Area, Kind::MapFlagArea, "Vigilance 门派警戒区域");
  add("删除标记区域", Mode::Command, Kind::RemoveMapFlagArea);
  add("房间区域", Mode::Area, Kind::RoomArea);
  add("删除房间区域", Mode::Command, Kind::RemoveRoomArea);
  return menu;
}

// --- Maps of places

// With one person, or with all
void travel(const Str& place, bool all) {
  // At least one active person is needed. Otherwise a message is shown and the map doesn't change.
  // The check must stay ahead of people[0], which would have nothing to read in an empty list.
  auto people = map().Things->GetPlayerActiveNpcs();
  if (people.empty()) {
    Wnd_Message::Show(TFMgr::Get("需要一名角色"));
    return;
  }
  if (!all) people = {people[0]};
  FightMapMgr::Instance->Change2FightMap(people, place);
}

void tryMap(const Str& name, bool all) {
  // Every map tried here is entered under the same key, so what was kept under it from the map
  // before is cleared first.
  FightMapMgr::Instance->ClearFightMapData(TestPlace);
  auto fight = make<PlaceFightMap>();
  fight->Name = name;
  // Creates an empty slot at the first use, which is filled on the next line. Later calls reuse
  // the definition and replace its FightMap.
  auto& place = PlacesMgr::m_mapPlaces[TestPlace];  // only while somebody tries a map
  if (!place) place = make<PlaceDef>();
  place->Name = place->DisplayName = TestPlace;
  place->FightMap = fight;
  // Must come last: travel passes on only the key, so the definition has to be complete in the
  // table by now.
  travel(TestPlace, all);
}

void trySect(const Str& place) {
  auto def = PlacesMgr::Instance->GetPlaceDef(place);
  // Changes the place's shared definition, and the name stays changed afterwards. Without anybody
  // to travel it is left alone, since travel would then only show its message.
  if (def->FightMap && !map().Things->GetPlayerActiveNpcs().empty()) def->FightMap->Name = "TestMap";
  travel(place, true);
}

void changeBiome(const Str& name) {
  // The name is typed by the tester; an unknown one is ignored and the biome stays.
  if (!BiomenMgr::m_mapBiomenDefs.ContainsKey(name)) return;
  RPGMapMgr::useBiome(name);
}

}  // namespace

CommandMenu mapEditingCommands() {
  constexpr bool Modal = true;
  CommandMenu menu("地图编辑");
  // The menus in this list are temporary, but add() shares their nodes by Ref, so the branches
  // live on in the tree. buildings() appears twice, for the two halves it splits the definitions
  // into.
  for (auto& branch : {ground(), ores(), plants(), buildings("建筑", false), items(), specialObjects(), areas(),
                       buildings("生成点", true)})
    menu.add(branch);
  menu.ask(
      "导出征伐地图", "地图名字", [](const Str& name) { FightMapMgr::Instance->MakeMap(name); }, Modal);
  // Goes with one person, while the entries for places and sects below take everybody who is
  // active.
  menu.ask(
      "测试征伐地图", "地图名字", [](const Str& name) { tryMap(name, false); }, Modal);
  menu.ask(
      "测试地点", "地点名字", [](const Str& place) { travel(place, true); }, Modal);
  menu.ask("测试门派", "地图名字", trySect, Modal);
  menu.add("自动存档", [] { MainManager::Instance->NeedSave(); });
  // Passes nullptr where tryMap names the one place it wants cleared.
  menu.add("清除存档数据", [] { FightMapMgr::Instance->ClearFightMapData(nullptr); });
  menu.ask("替换生态", "生态名字", changeBiome, Modal);
  return menu;
}

// With one map, written and visited without a question
CommandMenu battlefieldCommands() {
  // One name for writing and for visiting, so the last entry opens what the first one exported.
  // Being static, it can be used in the lambdas without a capture.
  static constexpr const char* Exported = "Test";
  CommandMenu menu("战场");
  menu.add("导出地图", [] { FightMapMgr::Instance->MakeMap(Exported); });
  menu.add("刷新地图", [] { FightMapMgr::Instance->SetupMap(); });
  // Unlike the test in the map editing branch, this one takes all active people along.
  menu.add("切到战场", [] { tryMap(Exported, true); });
  return menu;
}

}  // namespace Tolvaran
