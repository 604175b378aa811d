#pragma once
#include "core/xml/xml_element.h"
#include "defs/def_base.h"

namespace Tolvaran {

// Names of products by what they are made of: <SpecialItem Name="Tea"><Pine><li Name="..."
// Desc="..."/></Pine></SpecialItem>
class SpecialNameDef : public Object {
  GAME_CLASS(SpecialNameDef)
 public:
  XML("@Name") Str Name;
  XML_REST List<Ref<XmlElement>> Items;
};
class SpecialNamesDefs : public Object {
  GAME_CLASS(SpecialNamesDefs)
 public:
  static constexpr const char* XmlRoot = "SpecialNames";
  XML("List") XML_ITEM("SpecialItem") List<Ref<SpecialNameDef>> Foods;
};

class SpecialNamesDatas : public Object {
  GAME_CLASS(SpecialNamesDatas)
 public:
  static inline Dict<Str, Dict<Str, List<Str>>> m_mapNames;
  static inline Dict<Str, Str> m_mapDesc;

  static void Init();
  static void DoLoadSpecial(SpecialNamesDefs* defs, const Str& flag = nullptr);
  static Str GetDesc(const Str& name) { return m_mapDesc.get(name); }
  static Str GetRandomName(const Str& group, const Str& variant);  // null if there is none
};

}  // namespace Tolvaran
