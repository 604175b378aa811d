#pragma once

namespace Tolvaran {

class Thing;
class ThingDef;

bool hasTag(Thing* thing, const Str& tag);          // null has none
bool hasTag(const ThingDef& kind, const Str& tag);  // all things of this kind

}  // namespace Tolvaran
