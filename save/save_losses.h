#pragma once
#include "core/script/faults.h"

namespace Tolvaran {

namespace SaveLoad {
class SL_CMDs;
class SL_JOBS;
class SL_Things;
}  // namespace SaveLoad

// Drops from a save what the game no longer has, as after a mod was removed, so that the rest can be played.
class SaveLosses {
 public:
  static inline bool some = false;  // since the save was read

  // Takes out what can't be loaded without its definition.
  static void drop(SaveLoad::SL_Things& things, SaveLoad::SL_CMDs& orders, SaveLoad::SL_JOBS* jobs);
  // Takes away what scripts have left at things and orders to be run later. What the game leaves to a lair stays.
  static void dropScripts(SaveLoad::SL_Things& things, SaveLoad::SL_CMDs& orders);
  // Frees what lost orders and workers had reserved.
  static void freeReservations();
  static void tellPlayer();

  // The other way round: what can't be written into a save, since scripts have spoilt it
  static void noteUnsaved(std::string_view what, std::string_view why);
  // Gathers what a save needs of one thing, area or order: if that fails, the save lacks no more than this one.
  template <class F>
  static void gather(const Object* one, F&& part) {
    try {
      Faults::contain(part);
    } catch (const std::exception& e) { noteUnsaved(one ? one->getClass()->shortName() : "null", e.what()); }
  }
  static void tellOfUnsaved();  // unless it is the same as after the last save
  static void forgetUnsaved();  // another save begins

  static Str adviceOnMemory();  // for the player, where that was short and nothing is lost
};

}  // namespace Tolvaran
