/*
 * Makes up names for a kind of guardian from its comma-separated list, and gives the colour of its
 * rank.
 */
#include "practice/gods/god_guard_def.h"

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/population/npc_mgr.h"

namespace Tolvaran {

Str GodGuardDef::RandomName() const {
  if (Names.empty()) return TFMgr::Get("未知");
  const auto names = splitText(Names, ",");
  // The upper bound is excluded, or the index could pass the end.
  return Str(names[World::RandomRange(0, int(names.size()))]);
}

Str GodGuardDef::randomFullName() const {
  const Str family = RandomName();
  // Draws 1 or 2, for the same reason.
  const auto sex = g_emNpcSex(World::RandomRange(1, 3));
  return family + TFMgr::Instance->get_SpaceConnectStr() + NpcMgr::Instance->GetRandomSuffixName("Human", sex);
}

Str GodGuardDef::color() const { return GameUlt::Color2HtmlString(GameDefine::GetRateColor(Rate)); }

}  // namespace Tolvaran

#include "practice/gods/god_guard_def.inc"
