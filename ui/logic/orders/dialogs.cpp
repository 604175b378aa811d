/*
 * Turns the questions of orders into windows and the answers into callbacks. Lists go through
 * chooseSome, of which chooseOne is the case with a single pick; both sliders use Wnd_Message and
 * take a negative value as cancelled. Callbacks and choices are captured by value, since an answer
 * may come after the function that asked has returned.
 */
#include "ui/logic/orders/dialogs.h"
#include "assets/tf_mgr.h"
#include "game/stage/stage.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/logic/planning.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran::Orders {

void tell(const char* text) { Stage::Get().ShowMessage(TFMgr::Get(text)); }

void confirm(const Str& text, const Action<>& yes, const Str& title) {
  Stage::Get().Ask(text, title, [yes](bool agreed) {
    if (agreed) yes();
  });
}

// ids[0] exists because chooseSome doesn't call back with an empty list.
void chooseOne(const Str& title, const std::vector<Choice>& choices, const Action<Str>& chosen, bool showsTip) {
  chooseSome(
      title, choices, 1, {}, [chosen](const List<Str>& ids) { chosen(ids[0]); }, showsTip);
}

void chooseSome(const Str& title, const std::vector<Choice>& choices, int most, const Str& refusal,
                const std::function<void(const List<Str>& ids)>& chosen, bool showsTip) {
  List<Str> names = List<Str>::make(), tips = List<Str>::make();
  List<bool> enabled = List<bool>::make();
  for (auto& choice : choices) {
    names.Add(choice.name);
    tips.Add(choice.tip);
    enabled.Add(choice.enable);
  }
  // The window answers with positions in names, which has the order of choices: 0 and 2 out of a,
  // b, c give the ids of a and c. An empty answer calls nobody.
  auto answer = [choices, chosen](List<int> indexes) {
    List<Str> ids;
    for (int index : indexes) ids.Add(choices[index].id);
    if (ids.Count()) chosen(ids);
  };
  auto paint = [choices, refusal](Wnd_SelectCommon::Entry* entry, int index) {
    entry->set_icon(choices[index].icon);
    entry->m_icon->m_icon->set_color(choices[index].tint);
    entry->m_icon->m_element->m_Fouls->set_selectedIndex(int(choices[index].element));
    entry->set_greyed(choices[index].refused);
    entry->readyMark()->set_visible(choices[index].ready);
    entry->set_data3(refusal);
  };
  Wnd_SelectCommon::get_Instance()->Select(names, answer,
                                           {.most = most,
                                            .title = title,
                                            .tips = tips,
                                            .enabled = enabled,
                                            .draw = paint,
                                            .showsTip = showsTip,
                                            .ticks = most > 1,
                                            .showsElement = most > 1});
}

void askRepeats(const Str& title, int most, int current, const Action<int>& more, const Action<>& cancelled) {
  auto answer = [more, cancelled](float v) {
    if (v >= 0) return more(int(v));
    if (cancelled) cancelled();
  };
  // The slider counts what follows the first time: at 4 it reads 5, and `more` gets 4.
  auto describe = [](float v) { return TFMgr::Get("重复{0:N0}次", {v + 1}); };
  Wnd_Message::ShowSlider(title, Wnd_Message::OkCancel, answer, true, describe, {}, float(most), true, float(current));
}

void askAmount(const Str& title, float most, const Fn<Str(float)>& describe, const Fn<bool(float)>& possible,
               const Action<float>& chosen, const Action<>& cancelled) {
  // Shared, so that all copies of the answer hold the same Planning. It is ended before chosen or
  // cancelled runs; if the window drops the answer unused, it ends with the last copy.
  auto pause = std::make_shared<std::optional<Planning>>(std::in_place);
  auto answer = [chosen, cancelled, pause](float v) {
    pause->reset();
    if (v >= 0) return chosen(v);
    if (cancelled) cancelled();
  };
  Wnd_Message::ShowSlider(title, Wnd_Message::OkCancel, answer, true, describe, possible, most);
}

}  // namespace Tolvaran::Orders
