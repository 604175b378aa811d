/*
 * Writes a small set of definitions, loads them through ThingMgr and checks what comes out: what
 * children take from parents, what stands in for missing ones, how they are found by use, what a
 * mod may change and how saves name them. Each test calls load() itself, after it has put any
 * further files in place. Lookups then go through the manager that load() returns or through
 * ThingMgr::Instance.
 */
#include "core/json/json.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/item_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "tests/things/thing_settings.h"
#include "things/enums/item_lable.h"

using namespace Tolvaran;

namespace {

// Item_Ash has Item_Wood as its parent, and that has MaterialBase, so values can come down two
// steps. Orphan and Shed name a parent that isn't there, Item_Gone is disabled, and Hearth says
// nothing about its Building part though Kiln builds on it.
constexpr const char* Things = R"(
<ThingDef Name="SYS_LOASITEM" Type="Item"><Item Kind="Material"/></ThingDef>
<ThingDef Name="SYS_LOASBUILDING" Type="Building"/>
<ThingDef Name="MaterialBase" Type="Item"><MaxStack>50</MaxStack><Item Kind="Material"><BeMaterial/></Item></ThingDef>
<ThingDef Name="Item_Wood" Parent="MaterialBase" Type="Item"><ThingName>木头</ThingName><ElementKind>Mu</ElementKind>
  <Item Lable="Wood"><BeMaterial><CostMultiplier>1.25</CostMultiplier></BeMaterial></Item></ThingDef>
<ThingDef Name="Item_Ash" Parent="Item_Wood" Type="Item"><NoElementKind>1</NoElementKind><Rate>5</Rate></ThingDef>
<ThingDef Name="Item_Gone" Type="Item" Disable="1"/>
<ThingDef Name="Orphan" Parent="Nobody" Type="Item"/>
<ThingDef Name="Shed" Parent="Nobody" Type="Building"><Building/></ThingDef>
<ThingDef Name="Hearth" Type="Building"/>
<ThingDef Name="Kiln" Parent="Hearth" Type="Building"><ThingName>窑</ThingName><Tags><Tag Name="Hot" Level="2"/></Tags><Building>
  <Produces><Produce><ThingDef>Item_Ash</ThingDef></Produce></Produces>
  <BeMade><StuffCategories><Stuff name="Wood"/></StuffCategories><StuffFilter><li>Item_Wood</li></StuffFilter>
    <CostStuffCount>5</CostStuffCount><CostItems><Item name="Item_Ash" count="2" noscale="1"/></CostItems></BeMade>
</Building></ThingDef>)";

struct ThingDefinitions : ThingSettings {
  ThingDefinitions() { putThings(Things); }
  static ThingDef* item(const char* name) { return ThingMgr::Instance->GetDef(g_emThingType::Item, name); }
};

TEST_F(ThingDefinitions, TakeFromTheirParentsWhatTheyDoNotSay) {
  auto mgr = load();
  ThingDef* ash = item("Item_Ash");
  // From MaterialBase, two steps up; the hit points below are in none of these definitions and so
  // are the default.
  EXPECT_EQ(ash->MaxStack, 50);
  EXPECT_EQ(ash->MaxHitPoints, 100);
  EXPECT_EQ(ash->Item->Lable, g_emItemLable::Wood);
  // The multiplier 1.25 comes from Item_Wood: 10 * 1.25 = 12.5, which becomes 13.
  EXPECT_EQ(ash->Item->BeMaterial->GetCostCount(10), 13);
  // NoElementKind takes away the Mu that would come from the parent; a child couldn't get rid of
  // it by saying nothing.
  EXPECT_EQ(ash->ElementKind, g_emElementKind::None);
  EXPECT_EQ(item("Item_Wood")->ElementKind, g_emElementKind::Mu);
  ThingBeMadeData* made = mgr->GetDef(g_emThingType::Building, "Kiln")->Building->BeMade;
  EXPECT_EQ(made->get_RealCostStuffCount(), 5);
  // With noscale set, the 2 of the definition is what it costs.
  EXPECT_EQ(made->CostItems[0]->get_rcount(), 2);
  EXPECT_TRUE(mgr->GetDef(g_emThingType::Building, "Hearth")->Building) << "it can be made, though it is a mere parent";
}

TEST_F(ThingDefinitions, MissingOnesAreReplaced) {
  ThingMgr::LostItemDef = ThingMgr::LostBuilingdingDef = ThingMgr::LostPlantDef =
      nullptr;  // as when the program starts
  auto mgr = load();
  EXPECT_EQ(item("Item_Gone"), ThingMgr::LostItemDef);
  EXPECT_EQ(item(""), ThingMgr::LostItemDef);
  EXPECT_EQ(mgr->GetDef(g_emThingType::Item, "Nothing", false), nullptr);
  EXPECT_EQ(mgr->GetDef(g_emThingType::Space, "Nothing"), nullptr);
  // Orphan has no Item part of its own, yet it must get one, of the same kind as in SYS_LOASITEM.
  EXPECT_EQ(item("Orphan")->Item->Kind, g_emItemKind::Material);
  EXPECT_EQ(mgr->GetDef(g_emThingType::Building, "Shed")->MaxHitPoints, 100);
}

TEST_F(ThingDefinitions, AreFoundByWhatTheyAreFor) {
  auto mgr = load();
  EXPECT_EQ(mgr->GetBuildNamesByTag("Hot")[0], "Kiln");
  // The answer has the name that players see, not the one of the definition. Kiln is found because
  // it produces Item_Ash, which has its label Wood from the parent.
  EXPECT_EQ(mgr->GetItemFrom(g_emItemLable::Wood)[0], "窑");
  auto stuff = mgr->GetBuildingAllStuff("Kiln");
  // Item_Ash has the label Wood as well, but the StuffFilter of Kiln names only Item_Wood.
  ASSERT_EQ(stuff.Count(), 1);
  EXPECT_EQ(stuff[0]->Name, "Item_Wood");
  // Only Item_Ash states a rate between 4 and 6, so chance has nothing else to pick.
  EXPECT_EQ(mgr->RandomItemDefname(g_emItemLable::Wood, 4, 6), "Item_Ash");
  EXPECT_TRUE(mgr->RandomItemDefname(g_emItemLable::Treasure, 0, 12).isNull());
}

TEST_F(ThingDefinitions, AModCannotMakeFixedCostsGrow) {
  load();
  auto mod = make<ModsMgr::ModData>();
  mod->Name = "Cheap";
  // Lies within the test's own Settings folder, so it is removed together with the rest.
  mod->Path = GFileUtil::LocateFile("Settings/mod");
  mod->Enable = true;
  mod->GameVersion = 1;
  ModsMgr::Instance->Mods["Cheap"] = mod;
  put("mod/Settings/ThingDef/x.xml", R"(<ThingDefs><List><ThingDef Name="Kiln" Type="Building"><Building><BeMade>
    <CostItems><Item name="Item_Ash" count="9"/><Item name="Item_Wood"/></CostItems></BeMade></Building></ThingDef>
    <ThingDef Name="Item_Ash" Type="Item" Disable="1"/></List></ThingDefs>)");
  auto mgr = load();
  auto& costs = mgr->GetDef(g_emThingType::Building, "Kiln")->Building->BeMade->CostItems;
  // The mod raises the count to 9 and doesn't mention noscale. The cost keeps the 1 that it had,
  // while Item_Wood, which is new in the list, starts with 0.
  EXPECT_EQ(costs[0]->noscale, 1);
  EXPECT_EQ(costs[1]->noscale, 0);
  // The mod's Disable doesn't take away an item that the game itself defines; it keeps its rate of
  // 5.
  EXPECT_EQ(item("Item_Ash")->Rate, 5);
}

TEST_F(ThingDefinitions, StandInSavesByName) {
  auto mgr = load();
  std::string json = toJson(item("Item_Wood"));
  EXPECT_EQ(json, R"({"N":"Item_Wood","T":2})");
  EXPECT_EQ(fromJson<ThingDef>(json), item("Item_Wood"));
  EXPECT_EQ(fromJson<ThingDef>(R"({"N":"Item_Lost","T":2})"), ThingMgr::LostItemDef);
}

}  // namespace
