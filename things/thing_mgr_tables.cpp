// The small tables beside the definitions: colours of clothes, special things, what may be stored far away.
#include "core/log/log.h"
#include "core/state/raised.h"
#include "defs/art_item_def.h"
#include "defs/defs_loader.h"
#include "defs/physical_lable_def.h"
#include "defs/special_names.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "game/script_bearer.h"
#include "mods/mod_files.h"
#include "mods/translations.h"
#include "npc/enums/npc_sex.h"
#include "things/buildings/fengshui_item_special.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Each table is set to null before it is filled, so loading again starts afresh and keeps no rows
// of the load before. Labels are keyed by Name: if two files define the same one, the file read
// later wins.
void ThingMgr::loadSideTables() {
  mapPhysicalLables = nullptr;
  ModsMgr::Instance->LoadXmlDefs<PhysicalLableDefs>("Settings/World/ItemPhysicalLable",
                                                    [](PhysicalLableDefs* file, const Str&) {
                                                      for (auto& def : file->Lables) mapPhysicalLables[def->Name] = def;
                                                    });
  SpecialNamesDatas::Init();
  ArtItemDatas::Init();
  m_cSpecialNames = make<SpecialNamesDatas>();
  m_cArtItems = make<ArtItemDatas>();
  loadClothes();
  loadFengshuiSpecials();
  RemoteItemType = nullptr;
  constexpr const char* Storable = "Settings/ThingDef/RSThingType";
  // The language folder comes second, so its row replaces the Type that the first folder gave to
  // the same ItemName. A row without an ItemName is logged and skipped, and the rest still load.
  for (auto& rows : {DefsLoader::LoadTabFolder(Storable, 2), DefsLoader::LoadTabFolderLanguage(Storable, 2, true)})
    for (auto row : rows) {
      if (row["ItemName"].empty())
        KLog::Err("RsThingType.txt Row:{0} Error!", row.Row());
      else
        RemoteItemType[row["ItemName"]] = row["Type"];
    }
}

// In all three tables the name is the key, so of two rows with one name the lower counts. The
// first two tables skip rows without a name.
void ThingMgr::loadSmallTables() {
  m_DLCThings = Dict<Str, Ref<DLCThing>>::make();
  for (auto row : DefsLoader::LoadTab("Settings/ThingDef/SetThings.txt", DefsLoader::FirstRow)) {
    auto thing = make<DLCThing>();
    thing->ThingName = row["ThingName"];
    thing->DLC = row.Get<int>("DLC");
    if (!thing->ThingName.empty()) m_DLCThings[thing->ThingName] = thing;
  }
  buildrotfix = Set<Str>::make();
  for (auto row : DefsLoader::LoadTab("Settings/ThingDef/BuildRotFix.txt", DefsLoader::FirstRow))
    if (Str name = row["BuildRotFixName"]; !name.empty()) buildrotfix.Add(name);
  reincarnationSetting = nullptr;
  for (auto row : DefsLoader::LoadTab("Settings/ThingDef/ReincarnationSetting.txt", DefsLoader::FirstRow)) {
    // The try stands inside the loop, so a Value that is no number costs only its own row. The
    // right side of the assignment is worked out first, so such a row leaves no entry behind.
    try {
      reincarnationSetting[row["Name"]] = TypeConverter::ChangeType<int>(row["Value"]);
    } catch (const std::exception& e) {
      KLog::Err("ThingDef/ReincarnationSetting.txt\nROW:{0}\n{1}", row.Row(), e.what());
    }
  }
}

// Makes 22 entries of each row: M0 to M10 and F0 to F10. The key is the ID, an underscore and the
// slot, such as "7_M3". colorsOfClothes builds the same text, so the two must change together.
void ThingMgr::loadClothes() {
  const List<Color> white{{1, 1, 1, 1}, {1, 1, 1, 1}};
  mapClothesColors = nullptr;
  for (auto row : DefsLoader::LoadTabFolder("Settings/Display/ClothesColor", DefsLoader::FirstRow))
    for (const char* sex : {"M", "F"})
      for (int i = 0; i <= 10; ++i) {
        std::string slot = sex + std::to_string(i);
        Str cell = row[slot];
        auto colors = splitText(cell, "|");
        Str key = row["ID"] + "_" + slot;
        // A cell needs two colours parted by a bar. With fewer it becomes a pair of white, so the
        // key exists all the same; whatever follows the second colour is ignored.
        mapClothesColors[key] =
            colors.size() < 2 ? white
                              : List<Color>{GameUlt::HtmlString2Color(colors[0]), GameUlt::HtmlString2Color(colors[1])};
      }
  mapClothesMod = nullptr;
  // The male model stands first and the female second; GetClothesModIndex picks by that place. IDs
  // of 0 or less are passed over.
  for (auto row : DefsLoader::LoadTab("Settings/Display/ClothesMod.txt", DefsLoader::FirstRow))
    if (int id = row.Get<int>("ID"); id > 0) mapClothesMod[id] = {row.Get<int>("MMod"), row.Get<int>("FMod")};
}

// Number 7, Female and mod 3 give "7_F3". Any sex but Female reads the male slots. A mod outside 0
// to 10 has no entry, and GetClothesColor then falls back on defcolor.
List<Color> ThingMgr::colorsOfClothes(int id, g_emNpcSex sex, int mod) {
  if (!mapClothesColors) loadClothes();  // portraits of the dead hang in the main menu, too
  const char* key = sex == g_emNpcSex::Female ? "_F" : "_M";
  return mapClothesColors.get(std::to_string(id) + key + std::to_string(mod));
}

List<Color> ThingMgr::GetClothesColor(int id, g_emNpcSex sex, int mod) {
  const List<Color> colors = colorsOfClothes(id, sex, mod);
  return colors ? colors : defcolor;
}

// An ID without a row gives model 0. Here it is Male that is tested for, so any other sex gets the
// second model.
int ThingMgr::GetClothesModIndex(int id, g_emNpcSex sex) {
  auto models = mapClothesMod.get(id);
  return models ? models[sex == g_emNpcSex::Male ? 0 : 1] : 0;
}

// Works in two passes: the first makes the records, the second only puts translated words into
// them. A translated row whose ID the first pass didn't make is ignored.
void ThingMgr::loadFengshuiSpecials() {
  FengshuiSpecials = Dict<int, Ref<FengshuiItemSpecial>>::make();
  FengshuiSpecialTypes = nullptr;
  for (auto row : DefsLoader::LoadTabFolder("Settings/World/FSItemSpecial", DefsLoader::FirstRow)) {
    int id = row.Get<int>("ID");
    if (id == 0) continue;
    auto special = make<FengshuiItemSpecial>();
    // Without a Type the ID stands in for it: row 12 gets the type "12", and so counts as a type
    // of its own.
    special->Type = row.Get<Str>("Type", std::to_string(id));
    special->Desc = row["Desc"];
    special->Addtion = row.Get<float>("Addtion");
    special->Kind = row["Kind"];
    special->fParam1 = row.Get<float>("fParam1");
    special->fParam2 = row.Get<float>("fParam2");
    special->sParam1 = row["sParam1"];
    special->sParam2 = row["sParam2"];
    special->RoomKind = row.Get<g_emRoomKind>("RoomKind");
    FengshuiSpecials[id] = special;
    // The list names each type once, however many records share it. Those marked NotRandom are
    // left out of it but can still be found by their ID.
    if (special->Type != "NotRandom" && !FengshuiSpecialTypes.Contains(special->Type))
      FengshuiSpecialTypes.Add(special->Type);
  }
  for (auto row : DefsLoader::LoadTabFolderLanguage("Settings/World/FSItemSpecial", 3, false))
    if (auto special = GetFengshuiItemSpecial(row.Get<int>("ID"))) special->Desc = row["Desc"];
}

FengshuiItemSpecial* ThingMgr::GetFengshuiItemSpecial(int id) { return FengshuiSpecials.get(id); }

void ThingMgr::loadSpecialItems() {
  SpecialItems = Dict<Str, Ref<ItemThing>>::make();
  const Raised withoutClass(isOnlyRead);  // there are no scripts yet; the copies that people get have theirs
  const ModFiles::Use<SpecialGameThings> take = [this](SpecialGameThings* file, const Str& flag) {
    if (isOfModThatIsOff(flag)) return;  // whole things are more than words
    // Items come under their ID, and a later file replaces an earlier one with the same ID. As the
    // language files are read last, theirs win. Empty entries are skipped, so no null gets into
    // the table.
    for (auto& [id, item] : file->Items)
      if (item) {
        item->IsVirtual = true;
        SpecialItems[id] = item;
      }
  };
  constexpr const char* Folder = "Settings/Rewards/GameThing";
  ModFiles::LoadJsonDefs(Folder, take);
  ModFiles::LoadJsonDefsLanguage(Folder, take);  // only some may be translated
}

DLCThing* ThingMgr::GetDLCThing(const Str& tname) { return m_DLCThings.get(tname); }

// An unknown name is logged and gives null, so callers must test the result. GetDLCThing, in
// contrast, finds nothing without a word, since being absent from that table is no fault.
PhysicalLableDef* ThingMgr::GetPhysicalLable(const Str& name) {
  PhysicalLableDef* def = mapPhysicalLables.get(name);
  if (!def) KLog::Err("GetPhysicalLable Error！ " + name);
  return def;
}

}  // namespace Tolvaran
