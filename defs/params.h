#pragma once
#include "core/text/convert.h"
#include "core/xml/xml_element.h"

namespace Tolvaran {

// A named parameter of a definition; `otherwise` if it isn't there. Throws if its text is no such value.
template <class T>
T paramOf(const List<Ref<XmlElement>>& params, const Str& name, T otherwise) {
  for (auto& param : params)
    if (param->Name == name) return TypeConverter::ChangeType<T>(param->InnerText);
  return otherwise;
}

}  // namespace Tolvaran
