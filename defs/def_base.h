#pragma once
#include "defs/dlc_checker_base.h"

namespace Tolvaran {

// What all definitions derive from: data of the settings folder, read once and shared by the whole game.
//   NameDefBase     found by a name
//   InheritDefBase  the same, and completed from a parent when it is first looked up
//   IntDefBase      found by a number
// Members that a parent may give start as UNSET, null or 0; DEFAULT(value) is what counts when nobody gives one.
class DefBase : public DLCCheckerBase {
  GAME_CLASS(DefBase)
 public:
  XML("") Str FromMod;  // null for the game's own, else "name|version" of the mod
  Str FromDLC;
  Str FromDLC2;

  virtual bool IsInstalled();
  DLC get_FirstDLC() { return GetFromDLC(FromDLC, 0); }
  // Whether both packs pass the test.
  bool CheckDLCState(const Fn<bool(DLC)>& test);
  // Whether texts from this source may be put in: those of a mod change only the mod's own and the game's definitions.
  bool CanFillLanText(const Str& flag) const { return FromMod.isNull() || FromMod == flag; }
};

class NameDefBase : public DefBase {
  GAME_CLASS(NameDefBase)
 public:
  XML("@Name") Str Name;

  virtual Str GetKey() { return Name; }
};

class InheritDefBase : public NameDefBase {
  GAME_CLASS(InheritDefBase)
 public:
  XML("@Parent") Str Parent;
  XML("") bool _Init = false;  // completed

  // The base of a definition that names no parent.
  virtual DefBase* GetBase();
};

class IntDefBase : public DefBase {
  GAME_CLASS(IntDefBase)
 public:
  XML("@Name") int Name = 0;

  virtual int GetKey() { return Name; }
};

// For definitions that work something out from their members once these are complete:
//   class JobDef : public InheritDefBase, public IDefParser
class IDefParser {
 public:
  virtual ~IDefParser() = default;
  virtual void Parse() = 0;
};

}  // namespace Tolvaran
