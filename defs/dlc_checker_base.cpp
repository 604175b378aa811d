/*
 * Turns the texts that name content packs into pack numbers and keeps the results for the first
 * and second pack of an object.
 */
#include "defs/dlc_checker_base.h"

#include "defs/dl_control.h"
#include "game/enums/dlc.h"

namespace Tolvaran {

DLC DLCTypeBase::GetDlcByStr(const Str& s) {
  const auto pack = s.empty() ? std::nullopt : enumOf<DLC>()->find(s);
  return pack ? DLC(*pack) : DLC::_COUNT;
}

bool DLCTypeBase::IsInstalled(DLC pack) { return DLControl::IsDlcInstalled(pack); }

DLC DLCCheckerBase::GetFromDLC(const Str& text, int flag) {
  if (flag != 0 && flag != 1) return DLC::_COUNT;
  int& known = flag == 0 ? _FromDlc : _FromDlc2;
  // The text counts only at the first call for its flag; a later, different one gets the
  // remembered answer, even if that is _COUNT.
  if (known == UNREAD) known = int(GetDlcByStr(text));
  return DLC(known);
}

}  // namespace Tolvaran

#include "defs/dlc_checker_base.inc"
