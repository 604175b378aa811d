/*
 * Keeps a slider and the number beside it in step: moves, right clicks and typed numbers all go
 * through one function in edit(), which limits and rounds the value, redraws the row and then
 * reports it.
 */
#include "ui/windows/making/change_row.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "ui/framework/typed_number.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

void ChangeRow::show(float change) const {
  slider->set_min(-most);
  slider->set_max(most);
  slider->set_value(change);
  number->set_text(change == 0 ? Str(ofNothing) : Str(formatText(change > 0 ? "+{0}" : "{0}", change)));
  colour->set_selectedIndex(change < 0);
}

void ChangeRow::edit(const Action<float>& changed) const {
  // The row is captured by value since the handlers outlive this call; the elements it points to
  // must outlive the handlers.
  auto take = [row = *this, changed](float value) {
    float step = row.decimals > 0 ? 10.f : 1.f;
    // With most = 100, a typed 250 becomes 100. With decimals above 0, 3.14 becomes 3.1; one
    // decimal is kept however large decimals is.
    value = std::nearbyint(std::clamp(value, -row.most, row.most) * step) / step;
    row.show(value);
    changed(value);
  };
  slider->onChanged().set([take, slider = slider] { take(slider->get_value()); });
  slider->onRightClick().set([take] { take(0); });
  number->onClick().set([take, slider = slider, allowed = decimals > 0 ? Decimals : Whole] {
    askNumber(slider->get_value(), allowed, take);
  });
}

void ChangeRow::askNumber(float present, const char* allowed, const Action<float>& take) {
  auto hear = [take](const Str& answer) {
    if (!answer.empty()) take(parseTyped(answer).value_or(0));
  };
  Str text = formatText("{0}", present);
  auto dialog = Wnd_Message::Show(TFMgr::Get("输入数值"), Wnd_Message::OkCancel, hear, true, TFMgr::Get("输入数值"),
                                  Wnd_Message::Input, 0, text);
  dialog->SetInputRestrict(allowed);
}

}  // namespace Tolvaran
