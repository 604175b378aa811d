#pragma once

namespace Tolvaran {

// On the label of the immortal level that a game's challenges reach: its name, with a star for each step of its rate.
template <class Label>
void showReachedLevel(Label& label, const Str& name, int rate) {
  rate = std::clamp(rate, 0, 5);
  std::string text = name.str() + (rate > 0 ? " " : "");
  for (int i = 0; i < rate; ++i) text += "★";
  label.set_text(text);
  label.m_rate->set_selectedIndex(rate);
}

}  // namespace Tolvaran
