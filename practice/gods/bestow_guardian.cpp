/*
 * Draws a band of ranks, then a kind of guardian within it, and offers that kind to the god. What
 * cannot be had is turned into faith, and a story tells the outcome. A count kept as a special
 * flag on the npc links one call to the next.
 */
#include "practice/gods/bestow_guardian.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_practice.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

namespace {

struct Ranks {
  int lowest, highest, amends;
};
constexpr Ranks Common{0, 6, 10000}, Rare{7, 11, 100000}, Highest{12, 15, 500000};

Ranks drawRanks(Npc& npc) {
  constexpr auto Tries = g_emNpcSpecailFlag::HufaciyuCount;
  // Leaves 90% for Common, 7% for Rare (0.1 * 0.7) and 3% for Highest.
  Ranks ranks = World::RandomRate(0.9f) ? Common : World::RandomRate(0.7f) ? Rare : Highest;
  if (npc.CheckSpecialFlag(Tries) >= 9) ranks = Highest;
  // The bands differ in their lowest rank, so this also starts the count anew when luck alone drew
  // Highest.
  if (ranks.lowest == Highest.lowest)
    npc.RemoveSpecialFlag(Tries);
  else
    npc.AddSpecialFlag(Tries, 1);
  return ranks;
}

}  // namespace

void bestowGuardian(Npc& npc) {
  GodPractice* god = GodPractice::of(&npc);
  if (!god) return;
  const Ranks ranks = drawRanks(npc);
  const Str kind = PracticeMgr::Instance->RandomGodGuard(ranks.lowest, ranks.highest);
  Str text = TFMgr::Get("迟迟没有护法降临,可能不会来了。");
  // Stands when no kind was found, whatever band was drawn.
  int faith = Rare.amends;
  if (!kind.empty()) {
    GodGuardDef* def = PracticeMgr::Instance->GetGodGuardDef(kind);
    // An empty name means that the god already has one of this kind.
    const Str name = god->UnLockGodGuard(kind, false, {}, true);
    const bool stays = !name.empty();
    faith = stays ? 0 : ranks.amends;
    text = formatText(stays ? TFMgr::Get("护法[color=#{3}][{0}·{1}][/color]降临并答应为{2}提供庇护！\n{4}")
                            : TFMgr::Get("护法[color=#{3}][{0}·{1}][/color]降临，因{2}已有同类庇护，所以拒绝了请求。"),
                      def->DisplayName, stays ? name : def->randomFullName(), npc.GetName(), def->color(), def->Desc);
  }
  god->AddFaith(float(faith));  // at once: it must not depend on the story being read to its end
  const Str outcome = faith > 0 ? TFMgr::Get("{0}获得{1}点信仰", {npc.GetName(), faith}) : Str();
  Stage::Get().ShowStory(TFMgr::Get("护法赐予"), text, [outcome](int) { return outcome; });
}

}  // namespace Tolvaran
