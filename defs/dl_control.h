#pragma once

namespace Tolvaran {

enum class DLC;

// The content packs: which are active in the current game, how they look and what scripts call them.
class DLControl : public Object {
  GAME_CLASS(DLControl)
 public:
  using Test = Fn<bool(DLC)>;

  // `isClosed` tells whether a pack is switched off; without it, what the player chose for this game counts.
  static bool IsDlcInstalled(DLC pack, const Test& isClosed = nullptr);
  static bool DefaultCheckClosedDLC(DLC pack);

  // Null for "no pack".
  static Str GetDlcImage(DLC pack);
  static Str GetDlcLuaFlag(DLC pack);
  static Str GetDLCName(DLC pack);
  static Str descriptionOf(DLC pack);  // what it brings into a game

  // Whether a settings file belongs to a pack, and to which.
  static bool IsDlcFile(const Str& path, Out<DLC> pack);
  static bool CanLoadFile(const Str&) { return true; }
  // Folders of packs outside of the settings folder: there are none.
  static List<Str> GetAllInstallDlcPath() { return nullptr; }
};

}  // namespace Tolvaran
