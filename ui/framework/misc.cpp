#include "ui/framework/misc.h"

#include <charconv>

#include "core/object/class.h"
#include "core/text/format.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

Wnd_Message* Misc::InputTxt(const Str& title, const Action<Str>& callback, const Str& defaultstr, int bnt) {
  return Wnd_Message::Show(defaultstr, bnt, callback, true, title, Wnd_Message::Input, 0, defaultstr);
}

Wnd_Message* Misc::ShowMsg(const Str& msg, bool modal) { return Wnd_Message::Show(msg, 1, {}, modal); }

Wnd_Message* Misc::MsgBox(const Str& title, const Str& msg, const Action<Str>& callback) {
  return Wnd_Message::Show(msg, 2, callback, true, title);
}

Str Misc::GetCompareDescText(const Str& desc, float has, float need) {
  return formatText("{0}:[color={3}]{1}[/color]/{2}", desc, has, need, has >= need ? "#009900" : "#FF0000");
}

Str Misc::GetCompareDescText(const Str& desc, float has, const Str& extra) {
  if (has > 0) return formatText("{0}:[color=#009900]{1}[/color]", desc, has);
  return formatText("{0}:[color=#FF0000]{1}({2})[/color]", desc, has, extra);
}

bool Misc::DayCheck(Out<int> recordday, int day, int add) {
  if (day < recordday + add) return false;
  recordday = day;
  return true;
}

bool Misc::TimeCheck(Out<double>, double, double, float, float) {
  return LATER("waiting for a random time of the world");
}

Str Misc::Input2IntText(const Str& text, int max) {
  std::string digits;
  for (char c : text.sv())
    if (c >= '0' && c <= '9') digits += c;
  if (digits.empty()) return text.isNull() ? text : Str("");
  int value = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  return error != std::errc() || value > max ? formatText("{0}", max) : digits;
}

void Misc::SetDefV(Object* defBase) {
  if (defBase) defBase->getClass()->applyDefaults(defBase);
}

void Misc::Delay(const Str&, float) { return LATER("running a script after some seconds"); }

Str Misc::FormatItemEquipDataStr(ItemEquptData*, PropertyDef*, float) { return LATER("telling what an item gives"); }

}  // namespace Tolvaran

#include "ui/framework/misc.inc"
