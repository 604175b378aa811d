// Which mods there are, and which of them the player has switched on.
#include "mods/mods_mgr.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/made_folders.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/json/json.h"
#include "core/script/allowance.h"
#include "core/script/limits.h"
#include "core/state/raised.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "engine/app/folders.h"
#include "engine/app/preferences.h"
#include "game/stage/stage.h"
#include "mods/checks/mod_names.h"
#include "mods/made_by_player.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/mods_at_work.h"
#include "mods/own_folder.h"
#include "save/globle_data_mgr.h"

namespace Tolvaran {
namespace {

namespace fs = std::filesystem;
using Switches = Dict<int, Ref<GlobleDataMgr::ModData>>;
constexpr const char* SwitchesKey = "_WorkShopInfos";
constexpr int AllOff = 2;

Switches readSwitches() {
  Switches switches;
  try {
    std::string text = Engine::Preferences::getText(SwitchesKey, "{}");
    JsonReader in(text, SwitchesKey);
    ObjectReader(in).value(typeOf<Switches>, &switches);
  } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
  return switches ? switches : Switches::make();
}

std::vector<std::string> foldersIn(const std::string& parent) {
  std::vector<std::string> folders;
  for (auto& entry : entriesIn(parent)) folders.push_back(entry.path().string());
  std::ranges::sort(folders);
  return folders;
}

// The player's folder may have moved since his switches were stored.
bool areSamePlace(const fs::path& one, const fs::path& other) {
  const auto isAmongMods = [](const fs::path& folder) { return folder.parent_path().filename() == "Mods"; };
  return one.filename() == other.filename() && isAmongMods(one) == isAmongMods(other);
}

// Members that nobody knows are passed over, but one that is nearly called like a known one was meant to count.
void checkMembers(const std::string& text, const std::string& file) {
  std::vector<std::string_view> known;
  for (auto& member : ModData::classInfo()->saved) known.push_back(member.name);
  JsonReader in(text, file);
  in.beginObject();
  for (; in.nextMember(); in.skip()) {
    const std::string name(in.name());
    if (std::ranges::find(known, name) != known.end()) continue;
    if (const std::string hint = didYouMean(name, known); !hint.empty())
      ModFiles::reportBadFile(file, formatText("{0}: nobody reads {1}{2}", file, name, hint));
  }
}

}  // namespace

// The game reads a mod's files with its own rights, and scripts see what it has read: a link could show them any file
// of the player's, and a device never ends. All this is asked of each mod before the main menu comes, so it has a most.
void ModsMgr::checkFilesOf(const std::string& folder) {
  constexpr int Deepest = 20, MostLinks = 100, MostFiles = 50'000;
  const Raised whole(ScriptLimits::mustFinish);  // a script may have asked for it
  std::error_code ignored;
  const fs::path home = resolved(folder);
  int links = 0, files = 0;
  std::error_code unreadable;  // the way through the folder ends then
  fs::recursive_directory_iterator at(folder, fs::directory_options::skip_permission_denied, ignored);
  for (; at != fs::recursive_directory_iterator(); at.increment(unreadable)) {
    const auto refuse = [&](const char* why) { throw std::runtime_error(at->path().string() + ": " + why); };
    if (at.depth() > Deepest) refuse("its folders lie too deep");
    if (++files > MostFiles) refuse("the mod has too many files");
    if (at->is_symlink(ignored)) {
      if (++links > MostLinks) refuse("the mod has too many links");
      const fs::path place = resolved(at->path());
      if (!liesIn(place, home)) refuse("the link leads out of the mod");
      if (isFolder(place) && std::ranges::any_of(place.lexically_relative(home), isHidden))
        refuse("the link leads to a hidden folder");  // whose changes nobody would notice
    }
    if (at->is_other(ignored)) refuse("this is no file");
  }
  if (unreadable) throw std::system_error(unreadable, folder);
}

Ref<ModData> ModsMgr::GetModDataFromPath(const Str& mdir) {
  std::string file = mdir.str() + "/Info.json";
  Ref<ModData> mod;
  ModFaults::forget(file);
  try {
    checkFilesOf(mdir.str());
    constexpr size_t Longest = 1 << 20;
    if (isFile(file) && fs::file_size(file) > Longest) throw std::runtime_error(file + ": no mod needs so much of it");
    Allowance::use(mdir.str(), [&] {
      const auto text = GFileUtil::ReadTXT(file, true);
      if (!text) return;
      checkLetters(file, *text);
      mod = fromJson<ModData>(*text, file);
      checkMembers(*text, file);
    });
    if (mod && mod->Name.empty()) throw std::runtime_error(file + ": it has no Name");
  } catch (const std::exception& e) {
    ModFiles::reportBadFile(file, e.what());
    return nullptr;
  }
  if (!mod) return nullptr;
  if (MadeByPlayer::holds(mdir.sv())) mod = OwnFolder::known(*mod, mdir);
  // They stand in the head of each save.
  constexpr size_t LongestName = 200;
  for (Str* name : {&mod->Name, &mod->DisplayName, &mod->Author}) *name = firstChars(*name, LongestName);
  constexpr int MostShown = 100;  // each has a part of its own in the window of mods
  for (auto* list : {&mod->Tags, &mod->Previews, &mod->ParentModInfo})
    while (list->Count() > MostShown) list->RemoveAt(list->Count() - 1);
  if (mod->DisplayName.empty()) mod->DisplayName = mod->Name;
  mod->Path = mdir;
  mod->Flag = nameHash(mod->Name);
  mod->Local = mod->IsInstall = true;
  KLog::Dbg("Find Mod:{0}", mod->Name);
  return mod;
}

// A mod whose Info.json can't be read stands in the list with what is wrong, and can't be switched on.
static Ref<ModData> damagedMod(const std::string& folder) {
  Ref mod = make<ModData>();
  mod->Path = folder;
  if (ModFaults::firstOf(*mod).isNull()) return nullptr;
  mod->Name = mod->DisplayName = fs::path(folder).filename().string();
  mod->Local = mod->IsInstall = mod->damaged = true;
  return mod;
}

static void checkInfoOf(const std::string& folder) {
  const std::string place = folder + "/.";  // a fault belongs to something that is there
  ModFaults::forget(place);
  if (!isFolder(folder) || isThere(folder + "/Info.json")) return;
  std::string fault = "Info.json is missing";
  for (auto& entry : entriesIn(folder))  // unpacked into a folder of its own
    if (isThere(entry.path().string() + "/Info.json"))
      fault = formatText("Info.json lies in {0}: move that folder up", entry.path().filename().string());
  ModFiles::reportBadFile(place, fault);
}

static void tellOfLeftOut(const ModData& where, const ModData& leftOut) {
  ModFaults::note(where.Path.str() + "/Info.json", TFMgr::Get("同名的模组被略去：{0}", {leftOut.Path}).str());
}

// What a script does and keeps is known by the name of its mod, so of those with scripts only one is read: what the
// player has made himself, or else a mod before a pack.
static ModData* ownerOf(const Str& name, const std::vector<Ref<ModData>>& found) {
  const auto rank = [](const ModData& mod) {
    return std::tuple(!MadeByPlayer::holds(mod.Path.sv()), mod.isPack(), mod.ofOtherWorld());
  };
  ModData* owner = nullptr;
  for (auto& mod : found)
    if (mod->get_IsActive() && mod->Name == name && (!owner || rank(*mod) < rank(*owner))) owner = mod;
  return owner;
}

// The things of two players may be called alike. They stand beside each other, and push no mod out.
static Dict<Str, Ref<ModData>> inUse(const std::vector<Ref<ModData>>& found) {
  auto mods = Dict<Str, Ref<ModData>>::make();
  for (auto& mod : found) {
    if (!mod->get_IsActive()) continue;
    Str key = mod->Name;
    ModData* owner = ownerOf(key, found);
    if (mod != owner && !mod->isPack()) {
      for (auto listed : {owner, mod.get()}) tellOfLeftOut(*listed, *mod);  // the player may look at either
      continue;
    }
    while (mod != owner && (ownerOf(key, found) || mods.ContainsKey(key))) key += "'";
    mods[key] = mod;
  }
  return mods;
}

std::vector<Ref<ModData>> modsAtWork() {
  std::vector<Ref<ModData>> mods;
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (mod->get_IsActive() && !MadeByPlayer::holds(mod->Path.sv())) mods.push_back(mod);
  return mods;
}

void ModsMgr::Init(bool reload) {
  if (std::exchange(inited, true) && !reload) return;
  ModFiles::forgetWords();
  Switches switches = readSwitches();
  std::vector<Ref<ModData>> found;
  bool anyAwaited = false;
  const std::string madeItems = MadeFolders::OfItems.path();
  // No mod is on at once, and the player decides for each folder anew: whatever comes from somebody else could do
  // anything. What he has made himself is, also on a new computer: only what the editors make is read there.
  const auto isOn = [&](const ModData& mod, const GlobleDataMgr::ModData* stored) {
    if (!stored) return mod.Path == madeItems;
    return stored->enble && (stored->path.empty() || areSamePlace(stored->path.str(), mod.Path.str()));
  };
  auto read = [&](const std::string& folder, bool alwaysOn) {
    auto mod = GetModDataFromPath(folder);
    if (!mod && !alwaysOn) mod = damagedMod(folder);
    if (!mod) return;
    auto stored = switches.get(mod->get_Modhash());
    const auto isFormer = [&](int key) {  // of earlier versions, which called his folders as he did
      return MadeByPlayer::holds(folder) || (mod->ofOtherWorld() && key == nameHash(mod->Name + mod->ID + "1"));
    };
    if (!stored)
      for (auto& [key, former] : switches)
        if (former && isFormer(key) && areSamePlace(former->path.str(), folder)) stored = former;
    const bool awaited = mod->get_uID() != 0 && waitActiveMods.Remove(mod->get_uID());  // many mods have no id
    anyAwaited |= awaited;
    mod->alwaysOn = alwaysOn;
    mod->Enable = alwaysOn || awaited || (close != AllOff && isOn(*mod, stored));
    KLog::Dbg("Get Mod : {0}，Open : {1}", mod->DisplayName, mod->get_IsActive());
    if (stored && !alwaysOn && mod->isListed()) mod->Sort = stored->sort;
    // Of two with the same name, the one that is on stays, else the later one, which may be the player's copy of a mod
    // that ships. But his copy of one of his own, such as "Bells (copy)", doesn't stand for that.
    const auto same = std::ranges::find(found, mod->get_Modhash(), [](auto& other) { return other->get_Modhash(); });
    if (same != found.end()) {
      const auto parent = [](auto& other) { return fs::path(other->Path.str()).parent_path(); };
      if ((*same)->Enable || (!mod->Enable && parent(*same) == parent(mod))) std::swap(*same, mod);
      tellOfLeftOut(*mod, **same);
      found.erase(same);
    }
    found.push_back(mod);
  };
  if (OpenMod && (close == 0 || close == AllOff))
    for (auto& parent : {Engine::Folders::data() + "/Mods", GFileUtil::LocateFile("Mods")})
      for (auto& folder : foldersIn(parent)) {
        checkInfoOf(folder);
        read(folder, false);
      }
  // What the player has made
  if (OpenMod) read(madeItems, false);
  for (auto& made : {MadeFolders::OfPeople, MadeFolders::OfBlueprints}) read(made.path(), true);

  std::ranges::stable_sort(found, {}, [](auto& mod) { return mod->Sort; });
  Mods = inUse(found);
  AllMods = decltype(AllMods)::make();
  for (auto& mod : found) AllMods[mod->get_Modhash()] = mod;
  if (anyAwaited) SaveWorkShopInfos();
}

void ModsMgr::SaveWorkShopInfos() {
  Switches switches = readSwitches();
  for (auto& [key, mod] : AllMods) {
    auto& stored = switches[key] = make<GlobleDataMgr::ModData>();
    stored->enble = mod->Enable;
    stored->sort = mod->Sort;
    stored->path = mod->Path;
    stored->local = mod->Local;
  }
  JsonWriter out;
  ObjectWriter(out).value(typeOf<Switches>, &switches);
  Engine::Preferences::set(SwitchesKey, std::string(out.str()));
  Engine::Preferences::save();
}

// One in use comes first, and before its namesakes. A copy of a mod's folder has the same id, but another name.
ModData* ModsMgr::FindMod(const Str& name, const Str& id, bool checkactive,
                          const std::set<const ModData*>& except) const {
  ModData* found = nullptr;
  int best = 0;
  for (auto& [key, mod] : AllMods) {
    const int likeness = 2 * (!id.empty() && mod->ID == id) + (!name.empty() && mod->Name == name);
    const bool isActive = mod->get_IsActive();
    if (likeness == 0 || (checkactive && !isActive) || except.contains(mod)) continue;
    const int rank = likeness + 4 * (isActive + (isActive && Mods.get(mod->Name) == mod));
    if (rank <= best) continue;
    best = rank;
    found = mod;
  }
  return found;
}

void ModsMgr::ShowMsg() const {
  Str report;
  auto inUse = List<Ref<ModData>>::make();
  for (auto& [name, mod] : Mods) {
    if (mod->get_IsActive() && !mod->IsInsideCreat) inUse.Add(mod);
    Str lacking;
    for (auto& text : mod->ParentModInfo)
      if (auto parent = ModEntry::parse(text); !Mods.ContainsKey(parent.name)) lacking += parent.shown + "\n";
    if (!lacking.empty()) report += TFMgr::Get("{0} 需要激活前置模组:\n{1}\n", {mod->DisplayName, lacking});
  }
  if (!inUse.empty()) Stage::Get().ShowWindow("Wnd_ActiveModList", {inUse});
  if (!report.empty()) Stage::Get().ShowMessage(report);
}

}  // namespace Tolvaran
