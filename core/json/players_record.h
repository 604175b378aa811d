#pragma once
// What the program remembers of the player across all his games: settings, what he has reached and discovered. A record
// is written whole, again and again. So whatever comes from a game, where mods can give anything any name, gets little
// room in it.
#include <functional>
#include <string>

namespace Tolvaran {

class Object;
template <class T>
class Ref;

struct PlayersRecord {
  static constexpr size_t LongestName = 1000;       // longer ones don't stay
  static constexpr size_t MostOfGame = 256 * 1024;  // of names from one game, and as much that scripts cause there
  static constexpr size_t MostBytes = 16 << 20;     // of the whole record

  // What scripts keep beside the player's settings has a limit of its own (save/kept_by_scripts.h).
  static bool isKeptByScripts(std::string_view name) { return name.starts_with("Mod."); }

  static void beginGame();
  // Whether something new may be noted. The game by itself notes what scripts have made, too, so all of it has a limit.
  // What finds no room is left out, and whatever else happens with it goes on.
  static bool hasRoom(std::string_view name);
  // Whether a deed counts once more, in a sum over all games: scripts can set it going without end.
  static bool mayCount(const std::string& deed);
  // The record as it is written. What is too long in it is taken out. If the rest is still too much, what scripts have
  // noted goes: what the player sets is kept in any case.
  static std::string text(Object& record);
  // After it was read, from a file that may be damaged or a stranger's: lists and tables of objects have no gaps, as
  // everybody takes for granted, and what is too long to be written again goes at once.
  static void mendRead(Object* record);
  // Before it is written: what another machine has added to its file meanwhile comes in, and what it has changed there,
  // unless it was changed here, too.
  static void joinOthers(Object& record, const std::string& file, const std::function<Ref<Object>(std::string)>& read);
};

}  // namespace Tolvaran
