#pragma once
// Rows and icons of the story window that stand for something one can talk about.
#include "uikit/element.h"
#include "world/people/conversation.h"

namespace Tolvaran {

inline void setChoice(UI::Element& element, SelectTargetData* choice) { element.set_data2(Value(choice)); }
inline SelectTargetData* choiceOf(const UI::Element& element) { return element.get_data2().to<SelectTargetData*>(); }

}  // namespace Tolvaran
