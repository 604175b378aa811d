#pragma once

namespace Tolvaran {

class Npc;

// Switches for developers and tests. All are off in a game.
class WorldDebugValue : public Object {
  GAME_CLASS(WorldDebugValue)
 public:
  static inline bool NoPlant = false;         // new maps have no plants
  static inline bool NoMine = false;          // and no minerals
  static inline int WitherV = 0;              // above 0 all plants wither, below 0 none
  static inline bool NoTeacher = false;       // no guidance at the start of a game
  static inline bool QuickEnter = false;      // new games ask nothing
  static inline bool ForbidF9Save = false;    // the key for quick saves does nothing
  static inline bool ForbidAutoSave = false;  // the game doesn't save by itself
  static inline int ReplaceSpeed3 = 0;        // speed of the third button, if above 0
  static inline bool AttachInit = false;
  static inline bool TestUpdate = false;
  static inline bool SkipDeleteOSave = false;
  static inline bool ReadOSave = false;

  // For scripts of developers, in a game
  static void AddTrap4Debug();                               // an area that the script "testtrap" watches
  static void debugfrag();                                   // writes down what a thousand thoughts are made of
  static void DebugNpc(Npc* npc, const Str& t = {});         // lives by this tree from now on
  static void DebugTouch(Npc* npc, const Str& e = "Touch");  // the tree hears of this event
};

}  // namespace Tolvaran
