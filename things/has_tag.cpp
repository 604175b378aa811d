/*
 * Looks for a tag: a thing needs a positive result from its own TagData, a kind just a listed
 * name.
 */
#include "things/has_tag.h"

#include "defs/thing_def.h"
#include "things/tag_data.h"
#include "things/thing.h"

namespace Tolvaran {

bool hasTag(Thing* thing, const Str& tag) { return thing && thing->TagData && thing->TagData->CheckTag(tag) > 0; }

bool hasTag(const ThingDef& kind, const Str& tag) {
  return std::ranges::any_of(kind.Tags, [&](auto& own) { return own->Name == tag; });
}

}  // namespace Tolvaran
