#pragma once
#include "defs/dlc_checker_base.h"

namespace Tolvaran {

// A text for games with these packs and without those: "Vorrel|Halvik".
class DLCCondtionItem : public DLCTypeBase {
  GAME_CLASS(DLCCondtionItem)
 public:
  Str HasDLC;
  Str NoDLC;
  Str Value;

  bool Check() const;
};

// A text that depends on the packs of the game: the first one that fits counts.
class DLCConditionList : public Object {
  GAME_CLASS(DLCConditionList)
 public:
  List<Ref<DLCCondtionItem>> Conditions;

  Str GetValid() const;  // null when none fits
};

}  // namespace Tolvaran
