#pragma once

namespace Tolvaran {

class XmlElement;

// Definitions may have child elements that no member of theirs reads. The text of one is given as what `otherwise` is,
// which stands in for a missing one. Throws if the text can't be read so.
Value paramOf(const List<Ref<XmlElement>>& params, const Str& name, const Value& otherwise);

}  // namespace Tolvaran
