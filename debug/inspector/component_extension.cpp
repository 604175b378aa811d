/*
 * Reads and writes members of components by name, through the lists in their class. "enabled" goes
 * straight to the component before any list is searched, so the class needn't declare it.
 * GetPropertys makes records for the tool, and SetPropertys takes such records back and passes
 * each on to SetValue.
 */
#include "debug/inspector/component_extension.h"

#include "debug/inspector/util.h"
#include "engine/scene/scene_object.h"

namespace Tolvaran::RemoteDebugger {

namespace {

constexpr std::string_view Enabled = "enabled";
constexpr std::string_view NeverListed[] = {"mesh", "material", "materials"};

// Gives the first match, or null. The pointer leads into the given vector, so it holds only while
// that stays unchanged.
const Member* find(const std::vector<Member>& members, std::string_view name) {
  auto found = std::ranges::find(members, name, &Member::name);
  return found == members.end() ? nullptr : &*found;
}

}  // namespace

std::vector<Ref<PropertyObj>> ComponentExtension::GetPropertys(Component* component) {
  std::vector<Ref<PropertyObj>> list;
  auto add = [&](const Type& type, std::string_view name, const Value& value) {
    list.push_back(make<PropertyObj>(type, name, value, component->id()));
  };
  try {
    for (const Member& property : component->getClass()->properties) {
      // The names are checked before the value is fetched, so the getters of the barred ones don't
      // run.
      if (!property.writable() || std::ranges::count(NeverListed, property.name)) continue;
      Value value = property.get(component);
      // This passing record, with 0 for the component's id, only serves to ask whether the value
      // is a collection. Fields, added below, aren't filtered this way.
      if (!PropertyObj(*property.type, property.name, value, 0).IsCollectionType())
        add(*property.type, property.name, value);
    }
    add(typeOf<bool>, Enabled, component->enabled());
    for (const Member& field : component->getClass()->fields) add(*field.type, field.name, field.get(component));
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  return list;
}

void ComponentExtension::SetPropertys(Component* component, const std::vector<Ref<PropertyObj>>& propertys) {
  if (!component) return;
  for (auto& property : propertys) {
    // The name is passed over without a warning, unlike a type that isn't known.
    if (property->m_szValueName == "name") continue;
    if (!Util::GetTypeByName(property->m_szTypeName)) {
      KLog::Warn("GetTypeByName({0}) is null", property->m_szTypeName);
      continue;
    }
    try {
      SetValue(component, property->m_szValueName, property->m_value);
    } catch (const std::exception& e) {
      KLog::Err("{0}", e.what());
      KLog::Err("Set Component:{0} property:{1} Failed, Type:{2}",
                component->object() ? component->object()->name : Str(component->getClass()->name),
                property->m_szValueName, property->m_szTypeName);
    }
  }
}

void ComponentExtension::SetValue(Component* component, std::string_view propertyName, const Value& value) {
  if (!component) return;
  if (propertyName == Enabled) return component->setEnabled(value.toBool());
  // Properties come before fields, so a read-only property hides a field of the same name and
  // nothing is written. An unknown name is ignored as well.
  if (const Member* property = find(component->getClass()->properties, propertyName)) {
    if (property->writable()) property->set(component, value);
  } else if (const Member* field = find(component->getClass()->fields, propertyName)) {
    field->set(component, value);
  }
}

// A null component or an unknown name gives an empty Value, not an error.
Value ComponentExtension::GetValue(Component* component, std::string_view propertyName) {
  if (!component) return {};
  if (propertyName == Enabled) return component->enabled();
  const Member* property = find(component->getClass()->properties, propertyName);
  return property ? property->get(component) : Value();
}

bool ComponentExtension::ContainProperty(Component* component, std::string_view propertyName) {
  return component && (propertyName == Enabled || find(component->getClass()->properties, propertyName));
}

}  // namespace Tolvaran::RemoteDebugger
