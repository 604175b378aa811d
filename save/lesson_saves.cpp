/*
 * Finds and loads the fixed saves from which lessons and challenges start. Paths go through
 * locate, which prefers what FindFile gives to the art folder, and answers with an empty string if
 * the chosen file is not open to mods. film and read build their paths under TeachFile on top of
 * it. read then turns the save into a record, translates it and sets up the watch and the affixes
 * for the game that follows.
 */
#include "save/lesson_saves.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "assets/tf_mgr_sl.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/text/string_util.h"
#include "engine/app/folders.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "map/affix_mgr.h"
#include "save/records/sl_game.h"
#include "save/save_mgr.h"

namespace Tolvaran {

std::string LessonSaves::locate(const std::string& path) {
  std::string own = GFileUtil::FindFile(path);
  if (isThere(own)) return isOpenToMods(own) ? own : std::string();
  std::string made = Engine::Folders::art() + "/" + replaceAll(path, "\\", "/");
  // "TeachFile/A.save" becomes ".../TeachFile/En/A.save" here. Without such a file the made path
  // is given back unchecked, so it may name a file that is not there.
  std::string english = replaceAll(made, "/TeachFile/", "/TeachFile/En/");
  const bool hasEnglish = !TFMgr::Instance->get_IsSimpleChinese() && isThere(english);
  std::string& found = hasEnglish ? english : made;
  return isOpenToMods(found) ? found : std::string();
}

// Looks for "X.film.png" first, then "X.png", and cuts the ending off whichever is there.
std::string LessonSaves::film(const std::string& name) {
  for (std::string_view ending : {".film.png", ".png"})
    if (std::string file = locate("TeachFile/" + name + std::string(ending)); isThere(file))
      return file.substr(0, file.size() - ending.size());
  return locate("TeachFile/" + name);
}

Ref<SL_GAME> LessonSaves::read(const Str& name) {
  Str file = locate("TeachFile/" + (name == Prologue ? "Prologue" : name.str()) + ".save");
  int length = 0;
  Ref head = GameUlt::GetSaveHead(file, length);
  if (head->V < 0) throw std::runtime_error("there is no such save: " + file.str());
  auto watch = GameWatch::Instance();
  watch->LoadVersion = head->V;
  Ref record = SaveMgr::Instance->LoadFromTxt<SL_GAME>(SaveMgr::ReadBody(file, head, length));
  if (!record) return nullptr;
  if (name == Prologue)
    TFMgr_SL::get_Instance()->Translate(record, "/Assets/Resources/TeachSave.txt", "/Assets/Resources");
  else
    TFMgr_SL::get_Instance()->Translate(record, "/Settings/TeachFile/" + name + ".save", "/Settings/TeachFile");
  AffixMgr::Instance->SetAffix(head->Affix);
  watch->LoadFileID = 0;  // what is saved from here on gets a slot of its own
  watch->LoadFileCreateT = "TeachSave";
  return record;
}

}  // namespace Tolvaran
