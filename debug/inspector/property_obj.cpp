#include "debug/inspector/property_obj.h"

#include "core/tables/storage.h"
#include "debug/inspector/util.h"

namespace Tolvaran::RemoteDebugger {

namespace {

bool isPlain(Kind kind) { return kind == Kind::Bool || kind == Kind::Text || isNumber(kind); }

Str jsonOf(const Type& type, const Value& value) {
  Storage storage(type);
  store(type, storage.place(), value);
  JsonWriter out;
  ObjectWriter(out).value(type, storage.place());
  return out.str();
}

Value fromText(const Type& type, const Str& json) {
  Storage storage(type);
  JsonReader in(json);
  ObjectReader(in).value(type, storage.place());
  in.finish();
  return load(type, storage.place());
}

}  // namespace

PropertyObj::PropertyObj(const Type& type, std::string_view name, const Value& value, int component)
    : m_szTypeName(Util::nameOf(type)), m_szValueName(name), m_value(value), m_nComponentID(component) {}

bool PropertyObj::IsAsset() const { return Util::IsAsset(Util::GetTypeByName(m_szTypeName)); }

bool PropertyObj::IsCollectionType() const {
  Kind kind = m_value.kind();
  if (kind == Kind::List) return static_cast<Container*>(m_value.counted())->type->element->kind != Kind::Text;
  return kind == Kind::Set || kind == Kind::Dict;
}

bool PropertyObj::Serializer() try {
  const Type* type = Util::GetTypeByName(m_szTypeName);
  if (!type) return false;
  if (isPlain(type->kind)) return true;
  if (type->kind == Kind::Enum) {
    const char* name = type->getEnum()->nameOf(int(m_value.toWhole()));
    m_value = name ? Str(name) : m_value.toText();
  } else {
    m_value = jsonOf(*type, m_value);
  }
  return true;
} catch (const std::exception&) { return false; }

bool PropertyObj::DeSerializer() try {
  const Type* type = Util::GetTypeByName(m_szTypeName);
  if (!type) return false;
  if (isPlain(type->kind)) return true;
  if (type->kind == Kind::Enum) {
    auto found = parseEnum(type->getEnum(), m_value.toText());
    m_value = found ? Value(*found) : Value();
  } else {
    m_value = fromText(*type, m_value.toText());
  }
  return true;
} catch (const std::exception&) { return false; }

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/property_obj.inc"
