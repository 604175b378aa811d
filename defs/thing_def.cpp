/*
 * Answers what a thing definition can't give by a plain field: its description, colour, free
 * parameters and one of its texture paths. It also collects which building costs are exempt from
 * scaling.
 */
#include "defs/thing_def.h"

#include "core/random/math_util.h"
#include "defs/dlc_condition_list.h"
#include "defs/params.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"

namespace Tolvaran {

// An empty Stuff leaves two dashes together: two pieces of A at rate 0.5 read "A--2-0.50".
Str DropItemData::ToString() const {
  return formatText("{0}-{1}-{2}-{3:F2}", ThingDef, Stuff.empty() ? Str("") : Stuff, Count, Rate);
}

// What can't be read gives `otherwise`, too.
Value ThingDef::GetParam(const Str& name, const Value& otherwise) const {
  try {
    return paramOf(Params, name, otherwise);
  } catch (const std::invalid_argument&) { return otherwise; }
}

Str ThingDef::get_Desc() const {
  Str special = DLCDesc ? DLCDesc->GetValid() : nullptr;
  // Only a null text falls back to _Desc; an empty one replaces it.
  return special.isNull() ? _Desc : special;
}

bool ThingDef::get_HideByDLC() { return HideNotInstall >= 1 && !IsInstalled(); }

Color ThingDef::get_Color() const { return GameUlt::HtmlString2Color(ColorTxt); }

Str ThingDef::GetTexPath(int index) const {
  if (TexPath.empty()) return nullptr;
  // The separators give the last index: "a;b;c" has two, so the indices run from 0 to 2, and index
  // 5 gives the third path. A negative index asks for a random one.
  const int last = int(std::count(TexPath.sv().begin(), TexPath.sv().end(), ';'));
  if (index < 0) index = GMathUtl::RandomGeneral(0, last + 1);  // a picture moves none of the world's streams
  return GameDefine::GetFixedPath(TexPath, std::min(index, last));
}

Ref<ThingDefBuildScale> ThingDefBuildScale::GetBuildScale(ThingDef* def) {
  ThingBeMadeData* made = def && def->Building ? def->Building->BeMade.get() : nullptr;
  if (!made) return nullptr;
  auto scale = make<ThingDefBuildScale>();
  if (made->NoScale >= 1) scale->NoScale = made->NoScale;
  // Costs are kept by name, so of two entries with one name the later value counts.
  for (auto& cost : made->CostItems)
    if (cost->noscale > 0) scale->CostNoScaleV[cost->name] = cost->noscale;
  return scale->NoScale || scale->CostNoScaleV ? scale : nullptr;
}

}  // namespace Tolvaran

#include "defs/thing_def.inc"
