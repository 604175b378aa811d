#pragma once
// The small questions that orders and buttons ask. Callbacks hear only of answers; `cancelled` of the rest.

namespace Tolvaran {
enum class g_emElementKind;
}

namespace Tolvaran::Orders {

struct Choice {
  Str id, name, icon = {}, tip = {};
  bool enable = true;
  g_emElementKind element = {};
  Color tint = {1, 1, 1, 1};  // of the icon
  bool refused = false;       // it can't be chosen; the others that aren't enabled only look so
  bool ready = false;         // marked: nothing is missing for it
};

void tell(const char* text);
void confirm(const Str& text, const Action<>& yes, const Str& title = {});
void chooseOne(const Str& title, const std::vector<Choice>& choices, const Action<Str>& chosen,
               bool showsTip = true);  // of the entry that was clicked
void chooseSome(const Str& title, const std::vector<Choice>& choices, int most, const Str& refusal,
                const std::function<void(const List<Str>& ids)>& chosen, bool showsTip = true);
void askRepeats(const Str& title, int most, int current, const Action<int>& more,  // times after the first
                const Action<>& cancelled = {});
// The game waits meanwhile.
void askAmount(const Str& title, float most, const Fn<Str(float)>& describe, const Fn<bool(float)>& possible,
               const Action<float>& chosen, const Action<>& cancelled = {});

}  // namespace Tolvaran::Orders
