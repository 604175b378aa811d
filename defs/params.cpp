/*
 * Finds the first child element with the wanted name and converts its text to the kind of the
 * fallback value, so a caller picks the type of the result by what it passes.
 */
#include "defs/params.h"

#include "core/text/convert.h"
#include "core/xml/xml_element.h"

namespace Tolvaran {

Value paramOf(const List<Ref<XmlElement>>& params, const Str& name, const Value& otherwise) {
  for (auto& param : params) {
    if (param->Name != name) continue;
    switch (otherwise.kind()) {
      case Kind::Bool: return TypeConverter::ChangeType<bool>(param->InnerText);
      case Kind::Int64: return TypeConverter::ChangeType<int>(param->InnerText);
      case Kind::Double: return TypeConverter::ChangeType<double>(param->InnerText);
      // Any other kind, text and null included, gets the text unconverted.
      default: return param->InnerText;
    }
  }
  return otherwise;
}

}  // namespace Tolvaran
