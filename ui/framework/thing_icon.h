#pragma once
#include "uikit/picture.h"

namespace Tolvaran {

class Thing;
class ThingDef;

// How a kind of thing looks in a window: its picture or its tile, in the colour of its material (which may be null).
// `texpath` stands in for the definition's own picture. Null when there is nothing to show.
Ref<UI::Picture> thingIcon(ThingDef& def, ThingDef* stuff, const Str& texpath = {});
Ref<UI::Picture> thingIcon(Thing& thing);

}  // namespace Tolvaran
