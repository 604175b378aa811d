#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// Makes a mod's folder ready to be shared. The game has no sharing service: the player passes the folder on himself.
class ModUpload : public Object {
  GAME_CLASS(ModUpload)
 public:
  using Done = Action<ModData*, bool>;  // whether it was sent

  // A new, empty folder among the player's files for an editor to fill. It is no mod until he copies it to "Mods".
  static Str newFolder(const Str& name);
  static void UpdateFile(ModData* uploadmod);  // its Info.json
  HIDDEN static bool isClosed();               // and tells so
  // Copies the chosen pictures into the mod's folder and writes its record. `action` is called unless uploads are
  // closed.
  static void DoUpLoadMod(ModData* uploadmod, const Done& action);
  static void tellNotSent(ModData* uploadmod);  // and where its folder is
  // Shares a folder that an editor has written as a mod. `record`: its id, version, preview and needed mods.
  HIDDEN static void share(ModData* record, const Str& folder, const List<Str>& tags, const Str& name, const Str& desc,
                           const List<Str>& pictures, const Action<>& done);
  // What is shared needs the mod that a definition with this flag is of.
  HIDDEN static void addNeeded(List<Str>& mods, const Str& flag);
  // Why so many ticked entries can't be shared, or empty; `tooMany` is a text. An editor asks before it writes any.
  HIDDEN static Str whyNotShared(int ticked, const char* tooMany);
  HIDDEN static void tellUnwritable(const std::exception& why);
  HIDDEN static void dropUnfinished(const Str& folder);  // one that newFolder has made: it may fill the disk

 private:
  static void copyPictures(ModData& mod);
};

}  // namespace Tolvaran
