/*
 * Keeps blueprints in one table by id and in step with their folders on disk. InitBlueprintData
 * fills the table through readAllIn, which checks what it reads; later calls look records up
 * there. Creating, renaming and deleting work on the disk first and touch the table only when that
 * has succeeded, so a failure leaves the old state in memory. What is written passes the same
 * limits as what is read. Errors travel as text, where empty means success, and succeeded() turns
 * them into a log entry and a message.
 */
#include "ui/blueprints/blueprint_mgr.h"

#include <filesystem>
#include <unordered_set>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/script/allowance.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "engine/app/folders.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "mods/mods_at_work.h"
#include "mods/names_in_files.h"
#include "mods/own_folder.h"
#include "save/day_copies.h"
#include "save/globle_data_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/items_of_game.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/windows/hud/build_menu.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/making/made_content.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/prompt.h"
#include "view/texture_files.h"

namespace Tolvaran {

namespace {

namespace fs = std::filesystem;
using Blueprints = std::vector<Ref<BlueprintData>>;
constexpr const char* ContentFile = "Content.json";
constexpr int MostParts = 120'000;  // a floor, a building and a roof in each cell of the largest map

// The file may be anybody's.
void checkRanges(const BlueprintData& blueprint) {
  // Throws on the first value out of range. It runs after reading and again before writing, so a
  // file that is written can also be loaded.
  constexpr int Farthest = 10000;
  auto within = [](int number) { return number >= -Farthest && number <= Farthest; };
  if (!within(blueprint.minx) || !within(blueprint.miny) || !within(blueprint.maxx) || !within(blueprint.maxy))
    throw std::runtime_error("a corner lies on no map");
  if (blueprint.blueprintBuildDatas.Count() > MostParts) throw std::runtime_error("it fits on no map");
  constexpr size_t MostKinds = 2000;  // menus look each up among the others
  // The views point into the parts' own names, which outlive this set, so no text is copied.
  std::unordered_set<std::string_view> kinds;
  for (int i = 0; i < blueprint.blueprintBuildDatas.Count(); ++i) {
    auto& part = blueprint.blueprintBuildDatas[i];
    // As unsigned, a direction of -1 becomes 4294967295, so one comparison refuses negative
    // numbers as well as those above Left. An empty entry is refused first, before its fields are
    // read.
    if (!part || !within(part->x) || !within(part->y) || unsigned(part->dir) > unsigned(g_emThingDir::Left))
      throw std::runtime_error("entry " + std::to_string(i + 1) + " has no valid place or direction");
    kinds.insert(part->name.sv());
    // Only different names count: a thousand walls of one kind add one. The 2001st kind ends the
    // scan at once.
    if (kinds.size() > MostKinds) throw std::runtime_error("no game has so many kinds of buildings");
  }
}

// Judges the raw text, before parsing has made any objects. A part is written as an object, so
// opening braces limit their number: more than 240,000 are refused, and so is text above
// 33,554,432 bytes. Braces inside names and descriptions count too.
void checkLength(std::string_view text) {
  constexpr size_t Longest = 32 << 20;
  if (text.size() > Longest || std::ranges::count(text, '{') > 2 * MostParts)
    throw std::runtime_error("it fits on no map");
}

// A file that can't be read counts as empty text. Throws if the text is too long, and the caller
// must also expect null.
Ref<BlueprintData> readBlueprint(const std::string& file) {
  const std::string text = GFileUtil::ReadTXT(file, true).value_or("");
  checkLength(text);
  return fromJson<BlueprintData>(text, file);
}

// A mod can have hundreds that are each as large as a map, so they share one allowance. The smallest come first: one
// that asks for too much takes no other's place.
Blueprints readAllIn(const std::string& base) {
  // The owner's name ties the reads below to one allowance. It is renewed here, so each scan of a
  // folder starts with a full one.
  const std::string owner = "blueprints in " + base;
  Allowance::renew(owner);
  std::vector<std::pair<uintmax_t, std::string>> folders;
  std::error_code missing;
  // A folder without the content file gives an error code instead of a size and is passed over
  // without a log entry.
  for (auto& entry : entriesIn(base + BlueprintMgr::get_SubPath().str()))
    if (const auto size = fs::file_size(entry.path() / ContentFile, missing); !missing)
      folders.emplace_back(size, entry.path().string());
  std::ranges::sort(folders);
  Blueprints all;
  for (auto& [size, folder] : folders) {
    std::string file = folder + "/" + ContentFile;
    try {
      Ref<BlueprintData> blueprint;
      Allowance::use(owner, [&] { blueprint = readBlueprint(file); });
      if (!blueprint) throw std::runtime_error("it holds no blueprint");
      // A copy that the player keeps beside it, such as "555 (copy)": changes and deletion are meant for the original.
      const std::string original = fs::path(folder).replace_filename(std::to_string(blueprint->id));
      // With id 555 in the folder "555 (copy)", the path compared is "555" beside it. If that one
      // has a content file, the copy is skipped. If not, this is just a renamed folder and is read
      // as usual.
      if (original != folder && isFile(original + "/" + ContentFile)) continue;
      checkRanges(*blueprint);
      blueprint->filepath = folder;
      all.push_back(blueprint);
    } catch (const Allowance::TooCostly& e) {
      // The rest are at least as large, so trying them would be no use. Those already read are
      // kept. Other errors cost only the one blueprint.
      KLog::Err("{0}", e.what());
      break;
    } catch (const std::exception& e) { KLog::Err("{0}\n{1}", e.what(), file); }
  }
  // Back from order of size to order of path. Where two share an id, the later one wins in the
  // table, and that shouldn't depend on how large their files are.
  std::ranges::sort(all, {}, [](auto& blueprint) { return blueprint->filepath.sv(); });
  return all;
}

// Looks only at the first item in the bag. It is returned just for a building tagged as a shelf
// and an item with one of these labels; otherwise the blueprint records no item.
ItemThing* itemOnShelf(BuildingThing& building) {
  using enum g_emItemLable;
  constexpr g_emItemLable Kept[] = {Wood, WoodBlock, Rock, RockBlock, Metal, Meat, Bone, Drug, Dan, MetalBlock};
  if (!building.Bag || building.Bag->m_lisItems.empty()) return nullptr;
  ItemThing* first = building.Bag->m_lisItems[0];
  for (auto& tag : building.def->Tags)
    if (tag->Name == "ItemShelf" && std::ranges::count(Kept, first->def->Item->Lable)) return first;
  return nullptr;
}

// What the game has by itself is no mod's, also if one has changed it.
Str modOf(const ThingDef& def, const Str& mod) {
  const auto& own = def.Type == g_emThingType::Item ? itemsOfGame : buildingsOfGame;
  return own.Contains(def.Name) ? Str() : mod;
}
// For when only a name is at hand, as with materials and roofs. An empty or unknown name belongs
// to no mod.
Str modOf(g_emThingType type, const Str& name) {
  const ThingDef* def = name.empty() ? nullptr : ThingMgr::Instance->GetDef(type, name, false);
  return def ? modOf(*def, def->FromMod) : Str();
}

// Appends floors, then buildings, then roofs, and this order matters when the blueprint is placed:
// a building's test must know of the floor laid before it, and a roof is planned only where a
// building already is. The corners must be set before the call.
void copyFromMap(BlueprintData& blueprint, const List<Ref<Thing>>& buildings, const List<int>& floors, bool withItems) {
  auto add = [&](int key, const Str& name, const Str& stuff, g_emThingDir dir, const Str& mod) {
    auto part = make<BlueprintBuildData>();
    GridMgr::Inst->Key2P(key, part->x, part->y);
    // Places are kept relative to the lower left corner: with the corner at 10, 5 the cell 12, 7
    // becomes 2, 2.
    part->x -= blueprint.minx;
    part->y -= blueprint.miny;
    part->name = name;
    part->stuffname = stuff;
    part->dir = dir;
    // A part has room for one mod only. The building's comes first, then the material's; further
    // down, the mod of an item on the shelf replaces either.
    part->m_sMod = mod.empty() ? modOf(g_emThingType::Item, stuff) : mod;
    blueprint.blueprintBuildDatas.Add(part);
    return part;
  };
  for (int key : floors)
    if (auto ground = World::Instance->map->Terrain->GetTerrainDataUnit(key);
        ground && ground->Top && ground->Top->IsFloor > 0)
      add(key, ground->Top->Name, ground->Stuff, ground->dir, ground->Top->FromMod);
  for (auto& thing : buildings) {
    auto b = as<BuildingThing>(thing);
    if (!b) continue;
    auto part = add(b->Key, b->def->Name, b->StuffDef ? b->StuffDef->Name : Str(), b->Dir, modOf(*b->def, b->FromMod));
    auto item = withItems ? itemOnShelf(*b) : nullptr;
    if (!item) continue;
    part->itemdefname = item->def->Name;
    if (const Str mod = modOf(*item->def, item->FromMod); !mod.empty()) part->m_sMod = mod;
  }
  for (auto& thing : buildings)
    if (auto b = as<BuildingThing>(thing); b && !b->RoofDef.empty() && !b->RoofStuff.empty())
      add(b->Key, b->RoofDef, b->RoofStuff, b->Dir, modOf(g_emThingType::Building, b->RoofDef));
  // Scripts can have written anything in the place of a name, and the player hands the file on.
  const NamesInFiles names;
  // One unfit name drops the whole part, since a part without its material or item would be a
  // different one.
  blueprint.blueprintBuildDatas.RemoveAll([&](auto& part) {
    return !std::ranges::all_of(std::array{part->name, part->stuffname, part->itemdefname, part->m_sMod},
                                [&](const Str& name) { return names.contain(name.sv()); });
  });
}

// Names just the two files that belong to a blueprint. The day copies are told before the files
// go. Returns what went wrong, or empty.
std::string deleteFiles(const BlueprintData& blueprint) {
  const std::string folder = blueprint.filepath.str(), picture = fs::path(blueprint.GetTexPath(false).str()).filename();
  for (auto& file : {picture, std::string(ContentFile)}) DayCopies::keepDeleted(fs::path(folder) / file);
  return FileTools::DeleDirectory(folder, {picture, ContentFile});
}

// The complaint is a text to be translated, with a place for the error. The log gets the bare
// error.
bool succeeded(const std::string& error, const char* complaint) {
  if (error.empty()) return true;
  KLog::Warn("{0}", error);
  Prompt::tell(TFMgr::Get(complaint, {Str(error)}));
  return false;
}

void refreshMenu() {
  if (auto screen = Wnd_GameMain::get_Ready()) screen->Builds->RefreshList();
}

}  // namespace

BlueprintMgr* BlueprintMgr::get_Instance() {
  static const Ref<BlueprintMgr> instance = new BlueprintMgr;
  return instance;
}

Str BlueprintMgr::get_modpath() { return MadeContent::OfBlueprints.path(); }

// Without a text manager the Chinese folder is taken. Scans look only below this path, so
// blueprints made in one language don't show in the other.
Str BlueprintMgr::get_SubPath() {
  return !TFMgr::Instance || TFMgr::Instance->get_IsSimpleChinese() ? "/Blueprint" : "/Blueprint_en";
}

// Of two with one id the later stays.
void BlueprintMgr::InitBlueprintData() {
  // Starts from an empty table, so blueprints whose files are gone disappear. The reading order
  // below decides who wins an id: mods first, then the player's folder, then the two settings
  // folders.
  blueprintdatadic = decltype(blueprintdatadic)::make();
  Str own = get_modpath();
  auto read = [&](const Str& base, const Str& mod) {
    for (auto& blueprint : readAllIn(base.str())) {
      blueprint->mod = mod;
      blueprint->FromSettings = mod.empty();
      // Renaming and deleting are allowed by this mark alone at first, so a blueprint from
      // elsewhere can't keep it. The player's folder is a mod too and may turn up among those at
      // work; its blueprints keep the mark.
      if (base != own && blueprint->creat == BlueprintData::Own) blueprint->creat = 0;
      blueprintdatadic[blueprint->id] = blueprint;
    }
  };
  for (auto& mod : modsAtWork()) read(mod->Path, mod->DisplayName);
  read(own, TFMgr::Get("自制建筑蓝图"));
  read(Engine::Folders::data() + "/Settings", {});
  read(GFileUtil::LocateFile("Settings"), {});
}

// Reads the folder again instead of using the table, so the record lists what the files hold.
void BlueprintMgr::UpInfoJson() {
  Str folder = get_modpath(), names = "";
  for (auto& blueprint : readAllIn(folder.str())) names += "    " + blueprint->get_GetDisplayname() + "\r\n";
  auto mod = Wnd_CustomEditorMgr::UploadModData(MadeContent::OfBlueprints.id, folder,
                                                {ModData::OtherWorld, "Blueprint"}, TFMgr::Get("自制建筑蓝图"), names);
  if (mod) OwnFolder::enter(folder, true);
}

BlueprintData* BlueprintMgr::GetBlueprintData(int key) {
  // The table owns the record: the pointer lasts only until the entry is replaced or removed.
  BlueprintData* found = blueprintdatadic.get(key);
  if (!found) KLog::Err("{0}", TFMgr::Get("蓝图丢失！"));
  return found;
}

// Refuses before the file is opened, so an older one stays whole. The log gets the exact reason,
// the caller a text for the player.
std::string BlueprintMgr::write(const BlueprintData& blueprint, const std::string& folder) {
  const std::string text = toJson(&blueprint);
  try {  // else nobody could read it again
    checkRanges(blueprint);
    checkLength(text);
  } catch (const std::exception& e) {
    KLog::Warn("{0}", e.what());
    return TFMgr::Get("它太大，没有地图放得下。").str();
  }
  return FileTools::Write(text, folder, ContentFile);
}

// Name, description and order number come from the record in memory, only the parts from the file.
// The read has an allowance of its own, named after the file. If it fails, the cause is logged and
// the blueprint is reported as lost.
Ref<BlueprintData> BlueprintMgr::copyOf(const BlueprintData& stored) {
  Ref<BlueprintData> copy = stored.Copy(), written;
  const std::string file = stored.filepath.str() + "/" + ContentFile;
  try {
    Allowance::use(file, [&] { written = readBlueprint(file); });
  } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
  if (!written) throw std::runtime_error(TFMgr::Get("蓝图丢失！").str());
  copy->blueprintBuildDatas = written->blueprintBuildDatas;
  return copy;
}

BlueprintData* BlueprintMgr::CreatBlueprint(int beginkey, int lastkey, const List<Ref<Thing>>& buildings,
                                            const List<int>& floorkeys, const Str& displayname, const Str& des,
                                            Engine::Texture* tex, bool getItem, int sort) {
  auto blueprint = make<BlueprintData>();
  blueprint->id = MadeContent::newId(&BlueprintMgr::CheakExist);
  blueprint->displayname = displayname.empty() ? TFMgr::Get("新建蓝图") : displayname;
  blueprint->des = des;
  blueprint->creat = BlueprintData::Own;
  blueprint->sort = sort;
  // The folder is named after the id, which readAllIn and RemoveBlueprintData go by. It must be
  // set before the picture's path is asked for.
  blueprint->filepath = get_modpath() + get_SubPath() + "/" + std::to_string(blueprint->id);
  GridMgr::Inst->Key2P(beginkey, blueprint->minx, blueprint->miny);
  GridMgr::Inst->Key2P(lastkey, blueprint->maxx, blueprint->maxy);
  copyFromMap(*blueprint, buildings, floorkeys, getItem);

  std::string folder = blueprint->filepath.str(), error;
  try {
    // The picture is saved before the text, so the folder has to exist already.
    makeFolders(folder);
    if (tex) TextureFiles::SaveTextureToJpgFile(tex, blueprint->GetTexPath(false).str());
    error = write(*blueprint, folder);
  } catch (const std::exception& e) { error = e.what(); }
  if (!succeeded(error, "蓝图无法保存：\n{0}")) {
    deleteFiles(*blueprint);  // the picture may be there
    return nullptr;
  }
  // Entered only now that the file is written: a blueprint that couldn't be saved is never offered
  // in the menu.
  blueprintdatadic[blueprint->id] = blueprint;
  UpInfoJson();
  refreshMenu();
  KLog::Dbg("{0}", TFMgr::Get("新建蓝图"));
  return blueprint;
}

bool BlueprintMgr::ModifyBlueprintInfo(int key, const Str& newname, const Str& newdes, int sort) {
  BlueprintData* stored = blueprintdatadic.get(key);
  if (!stored || stored->creat != BlueprintData::Own) return false;
  // Used twice: first on the copy that is written, then on the stored record once that has
  // succeeded. If writing fails, the menu keeps showing the old name, just as the file does.
  auto change = [&](BlueprintData& blueprint) {
    blueprint.displayname = newname;
    blueprint.des = newdes;
    if (sort > 0) blueprint.sort = sort;
  };
  std::string error;
  try {
    Ref<BlueprintData> changed = copyOf(*stored);
    change(*changed);
    error = write(*changed, stored->filepath.str());
  } catch (const std::exception& e) { error = e.what(); }
  if (!succeeded(error, "蓝图无法保存：\n{0}")) return false;
  change(*stored);
  refreshMenu();
  return true;
}

bool BlueprintMgr::RemoveBlueprintData(int key) {
  Ref<BlueprintData> stored = blueprintdatadic.get(key);
  // An unknown key still renews the record of the folder, then counts as a failure.
  if (!stored) UpInfoJson();
  if (!stored || stored->creat != BlueprintData::Own) return false;
  // Scripts can change a record, so its folder is looked at once more. The player may have renamed it.
  auto plain = [](const Str& path) { return fs::path(path.str()).lexically_normal(); };
  const fs::path folder = plain(stored->filepath);
  // The folder's name settles it cheaply. Only a renamed one needs the scan, which looks for a
  // file with this id in exactly this folder.
  const bool isIts = folder.filename() == std::to_string(key) ||
                     std::ranges::any_of(readAllIn(get_modpath().str()), [&](auto& written) {
                       return written->id == key && plain(written->filepath) == folder;
                     });
  // It must also lie directly in the player's blueprint folder for the current language, neither
  // deeper nor elsewhere.
  if (!isIts || folder.parent_path() != plain(get_modpath() + get_SubPath())) return false;
  std::error_code unknown;
  // If the player has already deleted the folder by hand, only the entry is left to remove. When
  // the disk gives no clear answer, deletion is tried.
  bool gone = !fs::exists(folder, unknown) && !unknown;
  if (!gone && !succeeded(deleteFiles(*stored), "蓝图无法删除：\n{0}")) return false;
  blueprintdatadic.Remove(key);
  GlobleDataMgr& kept = *GlobleDataMgr::Instance;
  // |= evaluates its right side even when the flag is already set, so the key leaves each label's
  // list. The flag is raised only if one of them had it.
  for (auto& [label, keys] : kept.BlueprintLabel) kept.modifier |= keys.Remove(key);
  GlobleDataMgr::SaveData();
  UpInfoJson();
  refreshMenu();
  return true;
}

}  // namespace Tolvaran

#include "ui/blueprints/blueprint_mgr.inc"
