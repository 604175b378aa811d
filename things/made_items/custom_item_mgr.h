#pragma once
// The items that the player has made, and the effects that he made for them. Both are ordinary definitions of the game;
// their files lie in a folder of his that is read like a mod. The loaders of definitions tell the store of them.
#include "defs/def_base.h"
#include "defs/enums/cust_item_type.h"
#include "mods/made_by_player.h"
#include "things/made_items/custom_item_data.h"

namespace Tolvaran {

class ModifierDef;

// Caption and tip of an element of the editors.
class CustomItemUiDef : public DefBase {
  GAME_CLASS(CustomItemUiDef)
 public:
  Str Name;
  Str DisplayName;
  Str Tips;
};

// Operations that write or delete return null, or what went wrong; then nothing has changed.
class CustomItemMgr : public Object {
  GAME_CLASS(CustomItemMgr)
 public:
  enum File { Thing, Manual, Effect, Formula };

  static inline Dict<Str, Ref<CustomItemData>> s_customItemDatas;
  static inline Dict<Str, Ref<ModifierDef>> s_customItemModifiers;
  static inline Dict<CustItemType, Dict<Str, Ref<ModifierDef>>> s_customItemModifier2Type;

  static CustomItemMgr* get_Instance();
  static Str get_itempath();  // the player's folder

  // Items
  Ref<CustomItemData> GetCustData(const Str& name) const;  // a copy: what he has made is his
  HIDDEN CustomItemData* stored(const Str& name) const { return s_customItemDatas.get(name); }
  bool CheakExist(const Str& name) const { return s_customItemDatas.ContainsKey(name); }
  void AddItemData(CustomItemData* data);
  Str RemoveItemData(const Str& name);
  HIDDEN void takeThings();  // those among the definitions that have just been read
  // As it stands in his files, whatever mods and translations have made of it since. Null if it isn't there.
  HIDDEN static Ref<CustomItemData> asWritten(const CustomItemData& item);
  // Writes an item as it was edited, and lets it take the place of its stored version.
  HIDDEN Str store(const CustomItemData& edited);
  HIDDEN int64_t writtenAt(const Str& name) const;       // later than all others: never
  HIDDEN static void fillFormula(CustomItemData& item);  // files hold it apart from the item
  HIDDEN static void nameFormula(CustomItemData& item);  // so that it belongs to this one
  HIDDEN static Str formulaOf(const Str& item) { return MadeByPlayer::FormulaPrefix + item; }

  // Effects
  Ref<ModifierDef> GetCustModifier(const Str& name) const;  // a copy
  HIDDEN ModifierDef* storedEffect(const Str& name) const { return s_customItemModifiers.get(name); }
  HIDDEN static Ref<ModifierDef> effectAsWritten(const Str& name);
  void AddCustModifier(OrNull<ModifierDef> def);
  Str RemoveCustModifier(const Str& name);

  // Files. Without a folder: the player's.
  Str Save2Xml(CustomItemData* data, const Str& savepath = {});
  Str Save2Xml(OrNull<ModifierDef> def, const Str& savepath = {});
  Str DeleXml(int type, const Str& name, const Str& savepath = {});
  HIDDEN static Str tagOf(CustItemType type);  // of a mod that holds such an item; null: none
  Str CreatEnd();                              // after changes: the record of the folder

  static Ref<ModifierDef> GetModifierCopy(OrNull<ModifierDef> def);
  static Ref<DanFormulaDef> GetDanFormulaCopy(OrNull<DanFormulaDef> def);

  static void InitUiDef();
  static CustomItemUiDef* GetUiDef(const Str& name) { return s_diccustomuidef.get(name); }

 private:
  void unregister(const CustomItemData& item);

  static inline Ref<CustomItemMgr> instance;
  static inline Dict<Str, Ref<CustomItemUiDef>> s_diccustomuidef;
  static inline bool isload = false;
};

}  // namespace Tolvaran
