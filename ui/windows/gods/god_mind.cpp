/*
 * Takes a snapshot of one god's state of mind on construction and words it for the panels; later
 * changes to the god do not reach it.
 */
#include "ui/windows/gods/god_mind.h"

#include "game/define/game_define.h"
#include "game/game_time.h"
#include "npc/enums/need_type.h"
#include "npc/mind/mind_needs.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "practice/gods/god_practice.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

GodMind::GodMind(GodPractice& god)
    : value(god.me->Needs->GetNeedValue(g_emNeedType::MindState)),
      limit(float(god.MindStateMaxLevel) * 100 + 100),
      level(int(god.get_MindStateLevel())),
      reached(int(god.MindStateMaxLevel)),
      levels(GameDefine::GetMindStateLevelString(god.get_MindStateLevel(), god.MindStateMaxLevel)),
      daysHeld(god.MindLevelUpValue / DaySeconds),
      daysNeeded(god.GetMindLevelUpDays(god.MindStateMaxLevel)) {
  // Worked out here because progress is declared before both day counts, so an initialiser would
  // read them too early.
  progress = share(daysHeld, daysNeeded);
  auto need = as<MindStateNeed>(god.me->Needs->GetNeed(g_emNeedType::MindState));
  // The need's speed is reversed in sign and scaled from seconds to days; without such a need the
  // change is 0.
  changePerDay = need ? 0 - need->GodChangeSpeed() * DaySeconds : 0;
}

static auto rules(int level) { return GameDefine::sMindStateLevel2Logic.get(g_emMindStateLevel(level)); }

Str GodMind::condition() const { return formatText(TFMgr::Get(rules(reached)->BrokenDesc), daysNeeded); }

Str GodMind::tip(const Str& format, const Str& warning) const {
  // Formats pick these by position, so the empty text holds place {3} and the warning stays {11}.
  return formatText(format, std::floor(value), limit, levels, "", changePerDay, plusSign(changePerDay >= 0),
                    TFMgr::Get(rules(level)->SpeedDesc), condition(), progress, daysHeld, daysNeeded, warning);
}

}  // namespace Tolvaran
