#pragma once
// Numbers in the editors' text fields. What can't be read counts as 0, and what lies out of range is moved into it.
#include <cmath>

#include "core/text/convert.h"
#include "core/text/format.h"
#include "ui/framework/typed_number.h"
#include "uikit/label.h"
#include "uikit/text_input.h"

namespace Tolvaran {

struct NumberRange {
  double least, most;
  int places = 0;  // below 0: as many as it has

  double limited(double number) const {
    if (places > 0) number = std::round(number * std::pow(10, places)) / std::pow(10, places);
    return std::clamp(std::isfinite(number) ? number : 0, least, most);
  }
  double read(const Str& text) const {
    return limited(places == 0 ? parseNumber<int>(text).value_or(0) : parseTyped(text).value_or(0));
  }
  Str text(double number) const {
    number = limited(number);
    return places == 0 ? formatText("{0}", int64_t(number)) : formatText("{0}", float(number));
  }
};

// Writing the same text again would move the caret while he types. What fills a field that he has emptied is selected,
// so that the number he types replaces it.
inline void showText(UI::Label& field, const Str& text) {
  const Str present = field.get_title();
  if (present.sv() == text.sv()) return;
  field.set_title(text);
  if (auto input = as<UI::TextInput>(field.getChild("title")); input && present.empty()) input->setSelection(0, -1);
}

}  // namespace Tolvaran
