/*
 * Reads the definitions and scripts below two folders into one searchable collection, once at the
 * first question, and looks each script up there.
 */
#include "mods/texts_in_game.h"

#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "mods/texts_of_files.h"

namespace Tolvaran {

static TextsOfFiles textsOfGame() {
  const GameActs itself;
  TextsOfFiles texts;
  for (auto& file : filesBelow(GFileUtil::FindFile("Settings"), {".xml", ".txt"})) texts.add(file);
  for (auto& file : filesBelow(GFileUtil::FindFile("Scripts"), {".lua"})) texts.add(file);
  return texts;
}

bool standsInGame(std::string_view script) {
  // Never deleted, so it can still be asked while the program ends.
  static const TextsOfFiles& texts = *new TextsOfFiles(textsOfGame());
  return texts.contain(script);
}

}  // namespace Tolvaran
