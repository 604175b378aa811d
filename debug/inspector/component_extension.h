#pragma once
#include "debug/inspector/property_obj.h"

namespace Tolvaran::Engine {
class Component;
}

namespace Tolvaran::RemoteDebugger {

// Members of components by name: what scripts can see of them, and "enabled", which all have.
struct ComponentExtension {
  using Component = Engine::Component;

  // Properties that can be read and written, then fields. An error ends the list.
  static std::vector<Ref<PropertyObj>> GetPropertys(Component* component);
  // What can't be written is logged, and the others are written all the same.
  static void SetPropertys(Component* component, const std::vector<Ref<PropertyObj>>& propertys);
  static void SetValue(Component* component, std::string_view propertyName, const Value& value);
  static Value GetValue(Component* component, std::string_view propertyName);  // of properties only
  static bool ContainProperty(Component* component, std::string_view propertyName);
};

}  // namespace Tolvaran::RemoteDebugger
