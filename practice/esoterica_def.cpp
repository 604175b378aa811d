/*
 * Picks the description and icon of a secret art, each with a fallback.
 */
#include "practice/esoterica_def.h"

namespace Tolvaran {

Str EsotericaDef::get_Desc() const {
  Str special = DLCDesc ? DLCDesc->GetValid() : nullptr;
  // Null, not empty, means that no special text applies.
  return special.isNull() ? _Desc : special;
}

Str EsotericaDef::GetIcon() const {
  // In the order of g_emEsotericaType, from None to Art; the two have to change together.
  static const Str ofType[] = {"res/Sprs/ui/icon_jichu",    "res/Sprs/ui/icon_yujian",  "res/Sprs/ui/icon_shufa",
                               "res/Sprs/ui/icon_huti",     "res/Sprs/ui/icon_liandan", "res/Sprs/ui/icon_lianqi",
                               "res/Sprs/ui/icon_shentong", "res/Sprs/ui/icon_jichu"};
  return Icon.empty() ? ofType[int(Type)] : Icon;
}

}  // namespace Tolvaran

#include "practice/esoterica_def.inc"
