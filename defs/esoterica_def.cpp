/*
 * Picks the description and icon of an esoterica, each with a fallback where the preferred one is
 * missing.
 */
#include "defs/esoterica_def.h"

namespace Tolvaran {

// Only a null text falls back to _Desc; an empty one from DLCDesc is shown as it is.
Str EsotericaDef::get_Desc() const {
  Str special = DLCDesc ? DLCDesc->GetValid() : nullptr;
  return special.isNull() ? _Desc : special;
}

// The table is indexed by Type, so it must have an entry for every value, in the order of that
// enum. Type 1 gives "res/Sprs/ui/icon_yujian".
Str EsotericaDef::GetIcon() const {
  static constexpr const char* ofType[] = {"jichu",   "yujian", "shufa",    "huti",
                                           "liandan", "lianqi", "shentong", "jichu"};
  return Icon.empty() ? Str("res/Sprs/ui/icon_") + ofType[int(Type)] : Icon;
}

}  // namespace Tolvaran

#include "defs/esoterica_def.inc"
