#include "mods/known_scripts.h"

#include <map>
#include <optional>
#include <unordered_map>

#include "core/crypto/crypto.h"
#include "core/files/listing.h"
#include "core/log/log.h"
#include "core/object/dict.h"
#include "core/script/allowance.h"
#include "mods/made_by_player.h"
#include "mods/mod_files.h"
#include "mods/texts_in_game.h"
#include "mods/texts_of_files.h"

namespace Tolvaran {

namespace {

// Texts that scripts had to do with since the files were read, and whether they were theirs
Dict<Str, bool> areOwn = Dict<Str, bool>::make();

// The text itself, or a digest of a long one: a remark at its end gives a script any quick hash that somebody likes.
Str keyOf(std::string_view text) {
  constexpr size_t Long = 500;
  return text.size() > Long ? Str(KSignUtil::Sign(KSignType::HMAC_SHA256, "", text)) : Str(text);
}

void makeRoom() {
  constexpr int Most = 200'000;  // scripts can make up as many as they like
  if (areOwn.Count() > Most) areOwn.Clear();
}

void noteFirst(std::string_view text, bool isOwn) {
  makeRoom();
  const Str key = keyOf(text);
  if (!areOwn.ContainsKey(key)) areOwn[key] = isOwn;
}

std::unordered_map<std::string, bool> standInFiles;

// Of all but the game: mods that are on, and what the player has beside them
struct TextsOfMods {
  std::map<Str, TextsOfFiles> texts;  // by their mods; what it takes too much to read lets no script run

  TextsOfMods() {
    for (auto folder : {"Scripts", "Settings", "Language"})
      for (auto& place : ModsMgr::Instance->GetPath(folder, true)) {
        // The editors of things write no scripts.
        if (ModFiles::isOfGame(place) || MadeByPlayer::holds(place.path)) continue;
        try {
          Allowance::use("scripts in " + place.path, [&] { add(place.path, texts[place.mod]); });
        } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
      }
  }

 private:
  static void add(const std::string& folder, TextsOfFiles& texts) {
    constexpr const char* Drawn = "/RPG/Maps/";  // with whatever came into them
    for (auto& file : filesBelow(folder, {".xml", ".txt", ".json", ".lua"}))
      if (file.find(Drawn) == file.npos) texts.add(file);
  }
};
std::optional<TextsOfMods> ofMods;

const TextsOfMods& textsOfMods() {
  if (!ofMods) ofMods.emplace();
  return *ofMods;
}

bool standsInMods(std::string_view script) {
  return std::ranges::any_of(textsOfMods().texts, [&](auto& entry) {
    const TextsOfFiles& texts = entry.second;
    return texts.contain(script) || texts.containPieces(script) || texts.defineWhatCalls(script);
  });
}

}  // namespace

void KnownScripts::forget() {
  areOwn.Clear();
  forgetFiles();
}

void KnownScripts::forgetFiles() {
  standInFiles.clear();
  ofMods.reset();
}

bool KnownScripts::mayBeOf(const Str& mod, std::string_view script) {
  if (mod.empty()) return false;
  const auto& texts = textsOfMods().texts;
  const auto known = texts.find(mod);
  return known != texts.end() && known->second.haveNamesOf(script);
}

void KnownScripts::add(std::string_view script) {
  makeRoom();
  areOwn[keyOf(script)] = true;
}

void KnownScripts::noteGiven(std::string_view text) { noteFirst(text, true); }
void KnownScripts::noteTaken(std::string_view text) { noteFirst(text, false); }

// Without the signs of a call or a change a text does nothing, unless it goes round in a loop.
static bool doesNothing(std::string_view script) {
  constexpr std::string_view OfLoops[] = {"do", "goto", "until"};
  return script.find_first_of("=({\"'[") == script.npos &&
         std::ranges::none_of(OfLoops, [&](auto word) { return script.find(word) != script.npos; });
}

bool KnownScripts::contain(std::string_view script) {
  if (doesNothing(script)) return true;
  if (areOwn.get(keyOf(script))) return true;
  constexpr size_t Most = 10'000;
  if (standInFiles.size() > Most) standInFiles.clear();
  const auto [entry, isNew] = standInFiles.try_emplace(std::string(script));
  if (isNew) entry->second = standsInGame(script) || standsInMods(script);
  return entry->second;
}

}  // namespace Tolvaran
