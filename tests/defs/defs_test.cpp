/*
 * Writes small XML and tab-separated files into the Settings, Language and mod folders, loads them
 * through the definition loaders and compares the resulting objects. put creates a file, herb and
 * herbs build its text, and addMod registers the mod folder as a further source. Files, mod and
 * language have to be in place before a loader runs. All of these are shared by the whole process,
 * so the fixture puts them back after each of its tests. The last three tests write no files: they
 * check content packs, a key-value store and string lists.
 */
#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/json/json.h"
#include "defs/data_factory.h"
#include "defs/dl_control.h"
#include "defs/dlc_condition_list.h"
#include "defs/string_list.h"
#include "game/difficulty_mgr.h"
#include "game/enums/dlc.h"
#include "tests/defs/herbs.h"
#include "world/people/jianghu_mgr.h"

using namespace Tolvaran;

namespace {

// The parent folders are made first, as a file can't be created in a folder that doesn't exist.
// The path goes through LocateFile, as do the folders the fixture deletes afterwards.
void put(const std::string& path, const std::string& text) {
  const std::string file = GFileUtil::LocateFile(path);
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  writeFile(file, text);
}

// An empty parent leaves the attribute out instead of writing an empty one. Nothing is escaped, so
// members has to be well-formed XML already.
std::string herb(const std::string& name, const std::string& parent, const std::string& members) {
  return "<Def Name='" + name + "'" + (parent.empty() ? "" : " Parent='" + parent + "'") + ">" + members + "</Def>";
}
std::string herbs(const std::string& defs) { return "<Defs><List>" + defs + "</List></Defs>"; }

struct Definitions : testing::Test {
  // Runs after a failed assertion too, so the next test starts with language cn, a new mod manager
  // and none of these files. remove_all accepts a folder that doesn't exist, so a test needn't
  // have written to all three.
  ~Definitions() {
    TFMgr::Instance->lan = "cn";
    ModsMgr::Instance = new ModsMgr;
    std::filesystem::remove_all(GFileUtil::LocateFile("Settings"));
    std::filesystem::remove_all(GFileUtil::LocateFile("Language"));
    std::filesystem::remove_all(GFileUtil::LocateFile("mod"));
  }
  // Call it before the load that should see the mod. Name and version together give the FromMod
  // text the tests expect: Garden and 1.5 become Garden|1.5.
  void addMod() {
    auto mod = make<ModsMgr::ModData>();
    mod->Name = "Garden";
    mod->Version = 1.5f;
    mod->Path = GFileUtil::LocateFile("mod");
    mod->Enable = true;
    mod->GameVersion = 1;
    ModsMgr::Instance->Mods["Garden"] = mod;
    ModsMgr::Instance->AllMods[1] = mod;
  }
};

TEST_F(Definitions, LaterSourcesReplaceEarlierOnes) {
  put("Settings/Herbs/a.xml", herbs(herb("Mint", "", "<Price>1</Price>") + herb("Sage", "", "")));
  // The price is no number, so this Mint must neither reach the callback nor replace the one from
  // a.xml.
  put("Settings/Herbs/b/broken.xml", herbs(herb("Mint", "", "<Price>cheap</Price>")));
  put("mod/Settings/Herbs/x.xml", herbs(herb("Mint", "", "<Price>5</Price>")));
  addMod();
  Dict<Str, Ref<HerbDef>> defs;
  std::string told;
  DefsLoader::LoadXmlInheritDefs<HerbDefs>("Settings/Herbs", defs, {.each = [&](HerbDef* def, auto) {
                                             told += def->Name.str() + "(" + def->FromMod.str() + ") ";
                                           }});
  EXPECT_EQ(told, "Mint() Sage() Mint(Garden|1.5) ");
  EXPECT_EQ(DefsLoader::GetDef("Mint", defs)->Price, 5);
  EXPECT_EQ(defs["Mint"]->FromMod, "Garden|1.5");
  EXPECT_TRUE(defs["Sage"]->FromMod.isNull());
}

TEST_F(Definitions, AreCompletedOnceWhenLookedUp) {
  // Child inherits through Middle from Top, whose own parent doesn't exist. Middle has an empty
  // Uses element, and A and B name each other.
  put("Settings/Herbs/a.xml", herbs(herb("Child", "Middle", "<Water>3</Water>") + herb("Middle", "Top", "<Uses/>") +
                                    herb("Top", "Missing", "<Water>5</Water><Uses><li>tea</li></Uses>") +
                                    herb("A", "B", "") + herb("B", "A", "<Water>1</Water>")));
  DefLoaderT<HerbDefs, HerbDef> loader("Top");
  EXPECT_EQ(loader.GetDef("Child"), nullptr);
  loader.LoadDef("Settings/Herbs");
  HerbDef* child = loader.GetDef("Child");
  EXPECT_EQ(loader.GetDef("Child"), child);
  // Child keeps its own Water of 3 against Top's 5. Price is set nowhere in the chain and becomes
  // its default of 10. Middle's empty Uses doesn't hide the list of Top.
  EXPECT_EQ(child->Water, 3);
  EXPECT_EQ(child->Price, 10);
  EXPECT_EQ(child->Uses, loader.GetDef("Top")->Uses);
  EXPECT_EQ(child->parsed, 1);
  // An unknown name gives the definition whose name was passed to the constructor, here Top.
  // Before LoadDef even that one was missing, so the lookup above gave null.
  EXPECT_EQ(loader.GetDef("Nothing"), loader.GetDef("Top"));
  EXPECT_EQ(loader.GetDef("A")->Water, 1);  // a ring of parents ends
  EXPECT_EQ(loader.GetDef("B")->parsed, 1);
}

// A mod gives what the others take after one of them as its parent.
TEST_F(Definitions, AModCantMakeAFamilyItsOwnAncestors) {
  put("Settings/Herbs/a.xml", herbs(herb("Plant", "", "<Water>5</Water>") + herb("Mint", "Plant", "<Price>3</Price>")));
  put("mod/Settings/Herbs/x.xml",
      herbs(herb("Plant", "Mint", "<Price>1</Price>") + herb("Mint", "Plant", "<Price>4</Price>") +
            herb("Rue", "Sage", "<Water>1</Water>") + herb("Sage", "Rue", "")));
  addMod();
  Dict<Str, Ref<HerbDef>> defs;
  std::set<HerbDef*> beside;
  testing::internal::CaptureStderr();
  // former is the definition that def takes the place of. Erasing it leaves just those still in
  // force, and erasing a pointer that isn't in the set does nothing.
  DefsLoader::LoadXmlInheritDefs<HerbDefs>("Settings/Herbs", defs, {.each = [&](HerbDef* def, HerbDef* former) {
                                             beside.erase(former);
                                             beside.insert(def);
                                           }});
  const std::string told = testing::internal::GetCapturedStderr();
  for (auto& [name, def] : defs) EXPECT_TRUE(beside.contains(def)) << name << " came back, and nobody was told";
  EXPECT_EQ(beside.size(), 4u);
  // The mod's Plant would close the ring Plant, Mint, Plant. It is dropped and the game's Plant
  // with Water 5 returns, while the mod's Mint stays with Price 4 and inherits that Water.
  EXPECT_EQ(DefsLoader::GetDef("Plant", defs)->Water, 5);
  HerbDef* mint = DefsLoader::GetDef("Mint", defs);
  EXPECT_EQ(mint->Water, 5);
  EXPECT_EQ(mint->Price, 4) << "it makes no ring by itself";
  // Rue and Sage form a ring inside the mod, with no earlier version to return to. Rue's Water of
  // 1 still reaches Sage.
  EXPECT_EQ(DefsLoader::GetDef("Sage", defs)->Water, 1);
  EXPECT_NE(told.find("Plant is its own ancestor, and is left out"), std::string::npos) << told;
  EXPECT_NE(told.find("Rue is its own ancestor"), std::string::npos) << told;
}

TEST_F(Definitions, AModMovesAPersonToAnotherSect) {
  const auto people = [](const std::string& defs) {
    return "<JianghuNpcDefs><List>" + defs + "</List></JianghuNpcDefs>";
  };
  put("Settings/Jianghu/Npc/a.xml", people("<Def Name='Rue' School='1'/><Def Name='Sage' School='1'/>"));
  put("mod/Settings/Jianghu/Npc/x.xml", people("<Def Name='Rue' Parent='Rue' School='2'/>"));
  addMod();
  // The table is static and may hold people from an earlier load, so it is cleared before
  // InitConfig reads the files written above.
  JianghuMgr::sJHNpcs = nullptr;
  make<JianghuMgr>()->InitConfig();
  const auto& ofSect = JianghuMgr::sSchool2JHNpcs;
  // Replacing a definition also has to take the person out of the list of the old sect. Adding Rue
  // to list 2 alone would leave him in both.
  EXPECT_FALSE(ofSect.get(1).Contains("Rue")) << "a new game would place him there";
  EXPECT_TRUE(ofSect.get(1).Contains("Sage"));
  EXPECT_TRUE(ofSect.get(2).Contains("Rue"));
  JianghuMgr::sJHNpcs = nullptr;  // the next test reads the game's own
}

TEST_F(Definitions, TranslationsFitTheirSource) {
  put("Settings/Herbs/a.xml", herbs(herb("Mint", "", "<DisplayName>薄荷</DisplayName><Uses><li>茶</li></Uses>")));
  put("mod/Settings/Herbs/x.xml", herbs(herb("Sage", "", "<DisplayName>鼠尾草</DisplayName>")));
  put("Settings/Soils/a.xml", herbs("<Def Name='4'><Title>土</Title></Def>"));
  // Uses.0 names the first entry of the list. Uses.9 lies beyond Mint's single entry and must do
  // no harm.
  const std::string words =
      "<Texts><List><Text Name='Mint'><DisplayName>Mint</DisplayName><Uses.0>tea</Uses.0><Uses.9>x</Uses.9></Text>"
      "<Text Name='Sage'><DisplayName>Sage</DisplayName></Text></List></Texts>";
  put("Language/en/Settings/Herbs/t.xml", words);
  put("Language/en/Settings/Soils/t.xml", "<Texts><List><Text Name='Soil4'><Title>Soil</Title></Text></List></Texts>");
  addMod();
  TFMgr::Instance->lan = "en";
  Dict<Str, Ref<HerbDef>> defs;
  DefsLoader::LoadXmlInheritDefs<HerbDefs>("Settings/Herbs", defs);
  EXPECT_EQ(defs["Mint"]->DisplayName, "Mint");
  EXPECT_EQ(defs["Mint"]->Uses[0], "tea");
  // The translation lies in the game's Language folder but this Sage comes from the mod, so the
  // text isn't applied to it.
  EXPECT_EQ(defs["Sage"]->DisplayName, "鼠尾草");

  Dict<int, Ref<SoilDef>> soils;
  // The text is called Soil4 but the definition has the key 4, so the fifth character is turned
  // into a number: '4' - '0' gives 4. This works for one digit.
  DefsLoader::LoadXmlInheritDefs<SoilDefs>("Settings/Soils", soils,
                                           {.keyOfText = [](const Str& name) { return name[4] - '0'; }});
  EXPECT_EQ(DefsLoader::GetDef(4, soils)->Title, "Soil");
  EXPECT_EQ(soils[4]->parsed, 1);
}

TEST_F(Definitions, TablesBecomeRecords) {
  put("Settings/Rows/b.txt", "ID\tKind\tCount\nMint\tRoot\t2\n");
  // Columns are found by their heading, so their order may differ from b.txt. Mint's Count is
  // empty and stays at 7, a Rare of 2 reads as true, and Cache keeps 3 because the field is
  // excluded from columns.
  put("Settings/Rows/a.txt",
      "Count\tID\tDesc\tKind\tRate\tRare\tCache\n"
      "\tMint\tcool\tRoot\t0.5\t2\t9\nmany\tSage\t\t\t\tFalse\t9\n");
  put("Language/en/Settings/Rows/a.txt", "ID\tDesc\tCount\nMint\t\t8\nSage\tgrey\t\nRue\tx\t1\n");
  Dict<Str, Ref<HerbRow>> rows;
  List<Ref<HerbRow>> list;
  // Rows count from 1 with the headings as row 1, so 2 starts at the first record. A list keeps
  // both Mints, which makes three.
  DefsLoader::LoadTabFolder("Settings/Rows", 2, list);
  ASSERT_EQ(list.Count(), 3);
  EXPECT_EQ(list[0]->Count, 7);
  EXPECT_EQ(list[0]->Kind, HerbKind::Root);
  EXPECT_EQ(list[0]->Rate, 0.5f);
  EXPECT_TRUE(list[0]->Rare);
  EXPECT_EQ(list[0]->Cache, 3);
  EXPECT_EQ(list[1]->Count, 0);  // no number
  EXPECT_EQ(list[1]->Text, "");

  TFMgr::Instance->lan = "en";
  DefsLoader::LoadTabFolder("Settings/Rows", 2, rows);
  // The Mint of b.txt replaces that of a.txt, and the translation then raises its Count from 2 to
  // 8. Rue stands only in the translation and adds no record.
  ASSERT_EQ(rows.Count(), 2);
  EXPECT_EQ(rows["Mint"]->Count, 8);
  EXPECT_TRUE(rows["Mint"]->Text.isNull());  // from b.txt, which has no such column
  EXPECT_EQ(rows["Sage"]->Text, "grey");

  std::string ids;
  // Starting at 3 skips the first record of each file. Just Sage in a.txt is left, and Row counts
  // within its own file.
  for (auto row : DefsLoader::LoadTabFolder("Settings/Rows", 3)) ids += row["ID"].str() + std::to_string(row.Row());
  EXPECT_EQ(ids, "Sage3");
  EXPECT_EQ(DefsLoader::LoadTab("Settings/None.txt", 2).begin(), DefsLoader::LoadTab("Settings/None.txt", 2).end());
}

TEST_F(Definitions, AFaultyRowIsNamedAndTheNextOnesAreRead) {
  put("Settings/Rows/a.txt", "ID\tKind\nMint\tRoot\nRue\tBush\nSage\tRoot\n");
  Dict<Str, Ref<HerbRow>> rows;
  List<Ref<HerbRow>> list;
  testing::internal::CaptureStderr();
  DefsLoader::LoadTabFolder("Settings/Rows", 2, rows);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("a.txt, row 3"), std::string::npos);
  EXPECT_FALSE(rows.ContainsKey("Rue"));
  EXPECT_TRUE(rows.ContainsKey("Sage"));
  DefsLoader::LoadTabFolder("Settings/Rows", 2, list);
  // Bush is no HerbKind. The dictionary leaves that record out, but the list still has an entry
  // for it, so Sage stays at index 2.
  ASSERT_EQ(list.Count(), 3);
  EXPECT_EQ(list[2]->Kind, HerbKind::Root);
}

TEST(ContentPacks, AreAskedByName) {
  EXPECT_EQ(DLCTypeBase::GetDlcByStr("Halvik"), DLC::Halvik);
  EXPECT_EQ(DLCTypeBase::GetDlcByStr("2"), DLC::Tessvar);
  // Names are case-sensitive, and _COUNT is the answer for no pack, also for null. Whatever
  // belongs to no pack counts as installed.
  EXPECT_EQ(DLCTypeBase::GetDlcByStr("halvik"), DLC::_COUNT);
  EXPECT_EQ(DLCTypeBase::GetDlcByStr(nullptr), DLC::_COUNT);
  const auto allClosed = [](DLC) { return true; };
  EXPECT_FALSE(DLControl::IsDlcInstalled(DLC::Vorrel, allClosed));
  EXPECT_TRUE(DLControl::IsDlcInstalled(DLC::_COUNT));
  EXPECT_EQ(DLControl::GetDlcLuaFlag(DLC::Halvik), "DLC_HALVIK");
  EXPECT_TRUE(DLControl::GetDlcImage(DLC::_COUNT).isNull());

  // The pack comes from the file name after DLC_ or from a Dlc folder below settings. A dlc folder
  // above settings doesn't count, and pack then keeps the value it had.
  const std::pair<const char*, DLC> paths[] = {{"C:\\game\\Settings\\Things_DLC_Halvik.xml", DLC::Halvik},
                                               {"/x/dlc/settings/Dlc/a.xml", DLC::Vorrel},
                                               {"/x/dlc/settings/a.xml", DLC::_COUNT},
                                               {"/x/dlc/a.xml", DLC::_COUNT}};
  for (auto [path, expected] : paths) {
    DLC pack = DLC::_COUNT;
    EXPECT_EQ(DLControl::IsDlcFile(path, pack), expected != DLC::_COUNT) << path;
    EXPECT_EQ(pack, expected) << path;
  }
  auto def = make<DefBase>();
  def->FromDLC = "Quillon";
  EXPECT_EQ(def->get_FirstDLC(), DLC::Quillon);
  EXPECT_FALSE(def->CheckDLCState([](DLC pack) { return pack != DLC::Quillon; }));

  // The second pack of a definition counts as well: closing Halvik is enough, though Quillon stays
  // open. The set is static, so it is emptied again below.
  DifficultyMgr::ClosedDLC = {DLC::Halvik};
  def->FromDLC2 = "Halvik";
  EXPECT_FALSE(def->IsInstalled());
  DifficultyMgr::ClosedDLC = Set<DLC>::make();
  EXPECT_TRUE(def->IsInstalled());

  auto list = make<DLCConditionList>();
  auto first = make<DLCCondtionItem>(), second = make<DLCCondtionItem>();
  first->NoDLC = "Vorrel|Halvik";
  second->HasDLC = "Vorrel|Halvik";
  second->Value = "both";
  list->Conditions = {first, second};
  EXPECT_EQ(list->GetValid(), "both");
}

TEST(DataFactory, KeepsValuesOfThreeKinds) {
  auto store = make<DataFactory>();
  // Deleting a key that isn't there still marks the store as modified. The two reads after it show
  // that a default is returned but not stored.
  store->DeleteKey("a");
  EXPECT_TRUE(store->isModify);
  EXPECT_EQ(store->GetInt("a", 5), 5);
  EXPECT_EQ(store->GetInt("a", 7), 7);
  store->SetInt("a", 1);
  store->SetString("a", "x");
  // One key can hold an integer and a text side by side. A kind without values isn't written, and
  // DeleteKey removes the key from every kind checked here.
  EXPECT_EQ(toJson(store), R"({"IntDatas":{"a":1},"StringDatas":{"a":"x"}})");
  store->DeleteKey("a");
  EXPECT_EQ(store->GetInt("a"), 0);
  EXPECT_TRUE(store->GetString("a").isNull());
}

TEST(StringList, IsSafeOutside) {
  auto list = fromXml<StringList>("<StringList><li>a</li><li/></StringList>");
  list->set(1, "b");
  // The empty element counts as an entry, so the valid indexes are 0 and 1. Writing to 2 is
  // ignored instead of growing the list, and reading there gives null.
  list->set(2, "c");
  EXPECT_EQ(list->get_Count(), 2);
  EXPECT_EQ(list->get(1), "b");
  EXPECT_TRUE(list->get(2).isNull());
  EXPECT_TRUE(make<StringList>()->get(0).isNull());
}

}  // namespace
