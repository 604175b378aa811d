#pragma once
#include "defs/enums/cust_item_type.h"

namespace Tolvaran {

class DanFormulaDef;
class EsotericaDef;
class ThingBeMadeData;
class ThingDef;

// An item that the player has made. Editors change copies. The stored one holds what he has set, and nothing
// else: the definitions that the game uses take after their parents, which mods may change.
class CustomItemData : public Object {
  GAME_CLASS(CustomItemData)
 public:
  CustItemType Type = {};
  Str Name;  // also of its definition and of its file
  Ref<ThingDef> TDef;
  Ref<EsotericaDef> EDef;  // in place of TDef, if it is a secret manual
  Ref<DanFormulaDef> FDef;

  static CustItemType typeOf(const ThingDef& def);
  bool isEquipment() const {
    return Type == CustItemType::Armor || Type == CustItemType::Weapon || Type == CustItemType::OtherEquip;
  }
  bool isTakenIn() const { return Type == CustItemType::Dan || Type == CustItemType::Cost; }

  Str get_Modifier() const;
  HIDDEN void setModifier(const Str& name);
  HIDDEN ThingBeMadeData* making() const;  // null for manuals
  Str GetItemDesc() const;
  Str GetItemDisplayName() const;
  Ref<CustomItemData> GetCopy() const;  // with only what the editor can set
};

}  // namespace Tolvaran
