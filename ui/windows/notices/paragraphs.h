#pragma once
#include "uikit/list_view.h"

namespace Tolvaran {

// A long text in a list, cut at its empty lines, from the top.
List<Str> showParagraphs(UI::ListView* list, const Str& text);

}  // namespace Tolvaran
