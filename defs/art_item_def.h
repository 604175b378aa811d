#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

// What works of art of one kind can be.
class ArtItemDef : public NameDefBase {
  GAME_CLASS(ArtItemDef)
 public:
  class ArtItemData : public Object {
    GAME_CLASS(ArtItemData)
   public:
    XML("@Name") Str Name;
    XML("@Desc") Str Desc;
    XML("@Mod") Str Mod;
    XML("@NewItem") Str NewItem;  // it becomes another item
  };

  Tolvaran::List<Ref<ArtItemData>> List;
};

class ArtItemDefs : public Object {
  GAME_CLASS(ArtItemDefs)
 public:
  static constexpr const char* XmlRoot = "ArtItems";
  XML("List") XML_ITEM("ArtItem") List<Ref<ArtItemDef>> Defs;
};

class ArtItemDatas : public Object {
  GAME_CLASS(ArtItemDatas)
 public:
  static inline Dict<Str, Ref<ArtItemDef>> m_mapArts;

  static void Init();
  // Null if there is none.
  static Ref<ArtItemDef::ArtItemData> GetData(const Str& name, int index);
  static Ref<ArtItemDef::ArtItemData> RandomData(const Str& name);
};

}  // namespace Tolvaran
