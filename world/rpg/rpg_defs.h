#pragma once
// What the things of an adventure can offer, what its maker can set on them, and the events he can listen to.
#include "core/containers/min_max.h"
#include "defs/def_base.h"
#include "defs/defs_base.h"
#include "world/enums/rpg_element_type.h"

namespace Tolvaran {

class Thing;

// Kinds of things, from names with bars between them.
class RPGTypeConverter : public Object {
  GAME_CLASS(RPGTypeConverter)
 public:
  Set<g_emRPG_Element_Type> ValidType = Set<g_emRPG_Element_Type>::make();
  bool all = false;

  static Ref<RPGTypeConverter> Parse(const Str& t);
  bool IsValid(g_emRPG_Element_Type t) const { return all || ValidType.Contains(t); }
};

class RPGNTDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(RPGNTDef)
 public:
  XML("@Type") Str Type;
  XML("") Ref<RPGTypeConverter> TCheck;
  Str DisplayName;

  void Parse() override { TCheck = RPGTypeConverter::Parse(Type); }
  bool fits(g_emRPG_Element_Type kind) const { return TCheck && TCheck->IsValid(kind); }
};

class RPGOptDef : public RPGNTDef {
  GAME_CLASS(RPGOptDef)
 public:
  Str BindSystemOpt;  // a job that does it, in place of the script
  Str Lua;            // function(worker, target)
  Str CheckLua;
  Str Ani;
  DEFAULT(0) float Needt = UNSET;
  Str Icon;
  DEFAULT(0) int HideInUi = UNSET;  // of the editor
  Str DefaultActive;                // function(thing, carried): whether a thing has it from the start

  bool GetDefaultActive(Thing* thing, bool bagorequip);
};

class RPGThingDefCOne : public Object {
  GAME_CLASS(RPGThingDefCOne)
 public:
  using Test = Fn<bool(RPGThingDefCOne*, const Value&)>;
  Str k;
  Str v;
  int valueopt = 0;

  bool Check(const Value& o, const Test& func) { return func && func(this, o); }
};

// A condition on a thing's other values.
class RPGThingDefC : public Object {
  GAME_CLASS(RPGThingDefC)
 public:
  Str Type;  // "Or"; anything else asks for all
  List<Ref<RPGThingDefC>> Cs;
  Ref<RPGThingDefCOne> V;  // counts if there are no others
  int Not = 0;

  bool Check(const Value& o, const RPGThingDefCOne::Test& func);
};

class RPGThingDef : public RPGNTDef {
  GAME_CLASS(RPGThingDef)
 public:
  Ref<RPGThingDefC> Condition;
  Str ValueType;
  Ref<MinMaxValue<float>> ValueRange;  // for whoever reads the file
  List<Str> Values;
  List<Str> ValuesDesc;
  Str DefaultValue;  // function(thing)

  Str GetDefaultValue(Thing* thing);
};

class RPGEventDef : public RPGNTDef {
  GAME_CLASS(RPGEventDef)
 public:
  Str PDisplayName;
  Str P;  // what its parameter means, if it has one
  Str Callback;
};

using RPGOptDefs = DefsBase<RPGOptDef>;
using RPGThingDefs = DefsBase<RPGThingDef>;
using RPGEventDefs = DefsBase<RPGEventDef>;

}  // namespace Tolvaran
