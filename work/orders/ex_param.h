#pragma once
#include "core/json/json.h"

namespace Tolvaran {

class Thing;

// A value that an order keeps for the work on it, and that saves can hold: things and commands are kept by their ids.
class ExParam : public Object {
  GAME_CLASS(ExParam, RECORD)
 public:
  enum class ParamType { None, INT, FLOAT, STRING, BOOL, THING, VALUELIST, COMMAND, Other };

  ParamType t = {};
  Value v;

  static Ref<ExParam> Create(const Value& value);
  ExParam* Set(const Value& value);
  UNSAVED ParamType GetT() const { return t; }
  Value Get();
  HIDDEN Thing* thing();  // null if it is none, or gone
  // Lists and records are kept as JSON texts.
  template <class T>
  Ref<T> GetOtherValue() const {
    return fromJson<T>(v.toText());
  }
  HIDDEN List<int> ids() const;

 private:
  Value found_;
};

}  // namespace Tolvaran
