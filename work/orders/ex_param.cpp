/*
 * Packs a value into a type tag and something a save can hold, and unpacks it again. Set chooses
 * the tag, and Get uses it to turn an id back into its object through the managers. Lists and
 * other objects become JSON text, which has readers of its own.
 */
#include "work/orders/ex_param.h"

#include "core/log/assert.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

using Type_ = ExParam::ParamType;

static std::string listText(const Value& value) {
  auto ids = value.to<List<int>>();
  JsonWriter out;
  ObjectWriter(out).value(typeOf<List<int>>, &ids);
  return std::string(out.str());
}

static std::pair<Type_, Value> pack(const Value& value) {
  switch (value.kind()) {
    case Kind::None: return {Type_::None, {}};
    case Kind::Int64: return {Type_::INT, value};
    case Kind::Double: return {Type_::FLOAT, value};
    case Kind::Bool: return {Type_::BOOL, value};
    case Kind::Text: return {Type_::STRING, value};
    case Kind::List: return {Type_::Other, listText(value)};
    default: break;
  }
  Object* o = value.toObject();
  if (auto thing = as<Thing>(o)) return {Type_::THING, thing->ID};
  if (auto command = as<Command>(o)) return {Type_::COMMAND, command->ID};
  return {Type_::Other, toJson(value.counted())};
}

Ref<ExParam> ExParam::Create(const Value& value) { return make<ExParam>()->Set(value); }

ExParam* ExParam::Set(const Value& value) {
  // Without this, Get would go on returning the object found for the former value.
  found_ = {};
  std::tie(t, v) = pack(value);
  return this;
}

Value ExParam::Get() {
  // An object once found is returned without asking its manager again, until Set is called.
  if (!found_.isNull()) return found_;
  switch (t) {
    case Type_::None: return {};
    case Type_::INT: return v.to<int>();
    case Type_::FLOAT: return v.to<float>();
    case Type_::THING: return found_ = ThingMgr::Instance->FindThingByID(v.to<int>());
    case Type_::COMMAND: return found_ = CommandMgr::Instance->FindCommandByID(v.to<int>());
    // JSON text can't be unpacked without knowing its type, so callers use ids or GetOtherValue.
    case Type_::Other: GException::G_Assert(false, "Other! use GetOtherValue!"); return {};
    default: return v;
  }
}

// The tag is tested first, so this can be asked of JSON values without running into Get's
// assertion.
Thing* ExParam::thing() { return t == Type_::THING ? Get().to<Thing*>() : nullptr; }

List<int> ExParam::ids() const {
  if (t != Type_::Other) return {};
  auto list = List<int>::make();
  JsonReader in(v.textOf());
  ObjectReader(in).value(typeOf<List<int>>, &list);
  return list;
}

}  // namespace Tolvaran

#include "work/orders/ex_param.inc"
