#pragma once
#include "defs/def_base.h"
#include "defs/params.h"

namespace Tolvaran {

enum class g_emBehaviourWorkKind;

// A kind of order.
class CommandTypeDef : public DefBase {
  GAME_CLASS(CommandTypeDef)
 public:
  XML("@Class") Str Class;
  XML("@Name") Str Name;
  Str Icon;
  float IconScale = 1;
  g_emBehaviourWorkKind Kind = {};
  g_emBehaviourWorkKind TaskKind = {};  // counts as an open task of this work
  int Single = 1;                       // a thing has at most one
  int SingleInKind = 0;                 // ends all others of its kind of work
  int BuildingPermission = 0;           // asks who may use the building
  int Param = 0;
  Str SParam;
  Str SParam2;
  Str SParam3;
  int LowOrder = 0;  // interrupts jobs with a higher one
  XML_REST List<Ref<XmlElement>> Params;

  Value GetParam(const Str& name, const Value& otherwise) const { return paramOf(Params, name, otherwise); }
};

class CommandTypeDefs : public Object {
  GAME_CLASS(CommandTypeDefs)
 public:
  static constexpr const char* XmlRoot = "CommandTypes";

  XML("List") XML_ITEM("CommandType") List<Ref<CommandTypeDef>> types;
};

}  // namespace Tolvaran
