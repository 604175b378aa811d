/*
 * Decides which parts and materials a quality may be worked into and how high a weapon's level may
 * go by the qualities a part has, reading the separated strings of the definitions.
 */
#include "practice/body_defs.h"

#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "practice/body_practice.h"

namespace Tolvaran {

static bool names(const Str& all, std::string_view one) {
  auto list = splitText(all, "|");
  return std::ranges::find(list, one) != list.end();
}

bool BPLabelEntry::IsFit(const Str& parttype, const Str& item, const Str& partname) const {
  if (!BodyStr.empty() && !names(BodyStr, "Any") && !names(BodyStr, parttype) && !names(BodyStr, partname))
    return false;
  return ItemStr.empty() || names(ItemStr, item);
}

const std::vector<int>& BPPartLabelData::levels() const {
  // Split once and kept, so a later change to Levels isn't seen.
  if (levels_.empty() && !Levels.empty()) levels_ = KStringUtl::SplitArray<int>(Levels, ",");
  return levels_;
}
List<int> BPPartLabelData::GetLevelValue() const {
  return levels().empty() ? List<int>() : List<int>(levels_.begin(), levels_.end());
}
int BPPartLabelData::CheckLevel(OrNull<BodyQuenchingData> qdata, int max, int labelmax) const {
  Label* label = qdata ? qdata->FindLabel(Name, labelmax) : nullptr;
  const int level = label ? label->l : 0;
  auto& needs = levels();
  // Tried from the highest down, so the needs should ascend: with Levels "1,3,5", a quality at 4
  // and max 3, the need of 5 fails and 3 passes, giving 2.
  for (int i = std::min(max, int(needs.size())); i > 0; --i)
    if (level >= needs[i - 1]) return i;
  return 0;
}
int BPPartLabelData::get_MaxNeedLevel() const { return levels().empty() ? 0 : levels().back(); }

Str BPSuperPartDef::displayName() const { return GameDefine::JoinName({Prefix, Suffix}); }

}  // namespace Tolvaran

#include "practice/body_defs.inc"
