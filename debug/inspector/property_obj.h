#pragma once
#include "debug/inspector/i_object.h"

namespace Tolvaran::RemoteDebugger {

// A property or field of a component, with its value
class PropertyObj : public IObject {
  GAME_CLASS(PropertyObj, RECORD)
 public:
  PropertyObj() = default;
  HIDDEN PropertyObj(const Type& type, std::string_view name, const Value& value, int component);

  Str m_szTypeName;
  Str m_szValueName;
  Value m_value;  // on its way a number, a truth value or a text: enumerations by name, anything else as JSON
  int m_nComponentID = 0;

  bool IsAsset() const;
  bool IsCollectionType() const;  // lists of texts don't count
  bool IsDelegate() const { return m_value.kind() == Kind::Func; }

  bool SupportSerializer() override { return !IsAsset() && !IsCollectionType() && !IsDelegate(); }
  bool Serializer() override;
  bool DeSerializer() override;
  Str GetTypeName() const override { return m_szTypeName; }
  Str GetValueName() const override { return m_szValueName; }
};

}  // namespace Tolvaran::RemoteDebugger
