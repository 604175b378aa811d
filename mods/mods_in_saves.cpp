// The head of a save lists its mods, each as "name,version,author,shown name,id,of the other world".
#include "mods/mods_mgr.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/game_watch.h"
#include "mods/made_by_player.h"
#include "mods/mods_in_saves.h"
#include "mods/script_texts.h"

namespace Tolvaran {
namespace {

struct Entry : ModEntry {
  explicit Entry(const Str& line) : ModEntry(parse(line)), text(line) {}
  Str text;
  bool ofOtherWorld = text.sv().ends_with(formatText(",{0},1", id));
  ModData* mod = nullptr;  // none: it is gone
};

// Empty if nothing is
Str whatIsAmiss(const Entry& entry, const ModData* mod) {
  if (!mod) return TFMgr::Get("[color=#880000](丢失)[/color]");
  if (mod->damaged) return TFMgr::Get("[color=#880000](Info.json读不了：改好后，打开主菜单的“模组”便会重读)[/color]");
  if (mod->Enable && mod->GameVersion > GameWatch::get_AppVersion())
    return TFMgr::Get("[color=#880000](游戏版本过低:{0})[/color]", {mod->GameVersion});
  if (!mod->get_IsActive()) return TFMgr::Get("[color=#880000](未激活)[/color]");
  if (toValue<float>(entry.version, 0) > mod->Version)
    return TFMgr::Get("[color=#880000](模组版本不符:v{0})[/color]", {entry.version});
  if (!mod->get_IsValid()) return TFMgr::Get("[color=#880000](不再支持的MOD版本:{0})[/color]", {mod->GameVersion});
  return {};
}

}  // namespace

// Each mod stands for one of the save's, first of all for itself: others may have been called alike, or have had its
// id. Packs come first, so that what is left without a mod is what may have had scripts.
static std::vector<Entry> entriesOf(const List<Str>& modsOfSave, bool inUse) {
  std::vector<Entry> entries;
  for (auto& text : modsOfSave) {
    if (!text.empty()) entries.emplace_back(text);
  }
  std::ranges::stable_partition(entries, &Entry::ofOtherWorld);
  std::set<const ModData*> taken;
  for (bool itself : {true, false})
    for (auto& entry : entries) {
      if (entry.mod) continue;
      const Str id = entry.id == 0 ? Str() : Str(std::to_string(entry.id));
      ModData* mod = ModsMgr::Instance->FindMod(entry.name, id, inUse, taken);
      const bool isItself = mod && mod->Name == entry.name && mod->get_uID() == entry.id;
      if (mod && (isItself || !itself)) taken.insert(entry.mod = mod);
    }
  return entries;
}

// The player isn't asked about a missing pack of people or things, which leaves no scripts in the save. A mod that has
// some is more than that, whatever it calls itself.
void ModsMgr::SetupSaveData(Out<List<Str>> mods) const {
  mods = List<Str>::make();
  for (auto& [name, mod] : Mods) {
    if (mod->get_IsActive()) mods.Add(mod->entry() + (mod->isPack() ? ",1" : ",0"));
  }
}

// More than words and looks, which leave nothing in the game. The maps of fights are in "Assets", and the tables of a
// translation take the place of whole tables of the game. What the player makes himself grows from evening to evening,
// and adds to the game alone.
static bool changesGame(const ModData& mod) {
  constexpr std::string_view Looks[] = {"Comment", "Cosmetics", "Display", "Ui"};
  constexpr std::string_view Words[] = {"CodeDictionary", "MapStoryDictionary", "SL", "Settings", "UIText"};
  const auto holdsMore = [](const std::filesystem::path& folder, const auto& harmless) {
    return std::ranges::any_of(entriesIn(folder), [&](auto& entry) {
      return std::ranges::count(harmless, entry.path().stem().string()) == 0;
    });
  };
  if (mod.hasScripts()) return true;
  const std::filesystem::path folder = mod.Path.str();
  const auto translatesMore = [&](auto& language) {
    return holdsMore(language.path(), Words) || holdsMore(language.path() / "Settings", Looks);
  };
  return !MadeByPlayer::holds(mod.Path.sv()) &&
         (holdsMore(folder / "Settings", Looks) || isFolder(folder / "Assets/Resources/FightMap") ||
          std::ranges::any_of(entriesIn(folder / "Language"), translatesMore));
}

constexpr std::string_view NoScripts = "none";  // begins the digests of mods that have none

static std::string digestOf(const ModData& mod, bool changes) {
  if (mod.hasScripts()) return digestOfTexts(mod.Path.str(), {"."});
  return std::string(NoScripts) + (changes ? digestOfTexts(mod.Path.str(), {"Settings", "Language", "Assets"}) : "");
}

// An update may correct the name of a mod, whose id stays. All that the save knows by the former name is its own.
static std::map<Str, Str> takeNewNames(List<Str>& playedWith) {
  const auto& mods = ModsMgr::Instance->Mods;
  std::map<Str, Str> names;
  for (auto& [name, mod] : mods) {
    if (!mod->get_IsActive() || mod->get_uID() == 0 || name != mod->Name) continue;
    const std::string id = formatText(",{0},", mod->get_uID());
    for (auto& known : playedWith) {
      const size_t end = (known.str() + ",").find(id);
      const Str former = known.sv().substr(0, end);
      if (end == std::string::npos || mods.ContainsKey(former)) continue;
      names[former] = name;
      known = name + known.sv().substr(end);
    }
  }
  return names;
}

Str ModsMgr::NameNow(const Str& former) {
  const auto found = newNames.find(former);
  return found == newNames.end() ? former : found->second;
}

bool GoneMods::haveLeft(const Str& mod) const {
  return mod.empty() ? hadScripts : !ModsMgr::Instance->FindMod(mod, {}, true);
}

ModsSince modsSince(const List<Str>& modsOfSave, List<Str>& playedWith) {
  constexpr size_t MostKnown = 30;  // of each mod
  ModsSince since{.newNames = takeNewNames(playedWith)};
  GoneMods& gone = since.gone;
  for (auto& [name, mod] : ModsMgr::Instance->Mods) {
    if (!mod->get_IsActive()) continue;
    // Its namesakes are packs without scripts, and remembered apart from it.
    const Str key = formatText("{0},{1}", name == mod->Name ? name : mod->Name + "'", mod->get_uID());
    const auto isOfMod = [&](const Str& one) {
      return one == key || one.sv().substr(0, one.sv().rfind(',')) == key.sv();
    };
    std::vector<Str> known;
    std::ranges::copy_if(playedWith, std::back_inserter(known), isOfMod);
    const bool changes = changesGame(*mod);
    if (!changes && known.empty()) continue;
    const Str now = key + "," + digestOf(*mod, changes);
    std::ranges::replace(known, key, now);
    if (known.empty()) since.added.push_back(mod->DisplayName.str());

    const Str last = known.empty() ? now : known.back();
    if (last != now) gone.changed.insert(mod->Name);
    if (std::ranges::count(known, last) > 1) known.pop_back();
    if (std::ranges::count(known, now) == 0) {
      since.areSomeChanged |= !known.empty();
      known.push_back(now);
    }
    const bool hadScripts = !last.sv().starts_with((key + "," + NoScripts).sv());
    const bool isEarlier = std::ranges::find(known, now) < std::ranges::find(known, last);
    if (hadScripts && (isEarlier || !mod->hasScripts())) gone.replaced.insert(mod->Name);

    if (known.size() > MostKnown) known.erase(known.begin());
    if (known.back() != now) known.push_back(now);
    playedWith.RemoveAll(isOfMod);
    for (auto& one : known) playedWith.Add(one);
  }
  for (auto& entry : entriesOf(modsOfSave, true)) {
    since.areAuthorsHere |= entry.mod && entry.mod->hasScripts() && !MadeByPlayer::holds(entry.mod->Path.sv());
    if (entry.mod && !gone.replaced.contains(entry.mod->Name)) continue;
    gone.names.push_back(entry.shown.str());
    gone.hadScripts |= !entry.ofOtherWorld;
  }
  return since;
}

List<Str> modsPlayedWith(const List<Str>& modsOfSave) {
  auto mods = List<Str>::make();
  for (auto& text : modsOfSave) {
    const ModEntry entry = ModEntry::parse(text);
    mods.Add(formatText("{0},{1}", entry.name, entry.id));
  }
  return mods;
}

Str ModsMgr::CheckMods(const List<Str>& mods, Out<bool> ok, Out<List<Str>> lostmods) const {
  constexpr int MostLines = 26;
  ok = true;
  lostmods = List<Str>::make();
  Str report;
  for (auto& entry : entriesOf(mods, false)) {
    if (entry.ofOtherWorld) continue;
    Str amiss = whatIsAmiss(entry, entry.mod);
    ok = ok && amiss.empty();
    lostmods.Add(entry.text);
    if (lostmods.Count() <= MostLines)
      report += "\n" + entry.shown + (amiss.empty() ? TFMgr::Get("[color=#008800](正常)[/color]") : amiss);
  }
  return report.empty() ? report
                        : TFMgr::Get("\n使用模组:") + report + (lostmods.Count() >= MostLines - 1 ? "......" : "");
}

}  // namespace Tolvaran
