// The fights of the selected disciple, also those that others began.
#include "assets/tf_mgr.h"
#include "npc/npc.h"
#include "online/arena/comment_fight_type.h"
#include "online/arena/rpg_online_fight_npc.h"
#include "online/arena/rpg_yin_tian.h"
#include "online/as_typed.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_YinTianRecordItem.h"
#include "ui/windows/arena/wnd_yin_tian_tai.h"
#include "ui/windows/prompt.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

using Line = CommentNetworkDataForGetNpcFightLog;
using Why = CommentFightType;
// The values serve as indices of m_awardtype, so their order is bound to the UI.
enum Award { NoAward, ToClaim, AlreadyGiven };

// Gives the pattern before translation: {0} becomes the selected NPC and {1} the other fighter.
// result and beginfight are read from the side of {0}, so an InviteFight with beginfight 0 and
// result 1 tells of an invitation received and won.
const char* storyOf(const Line& fight) {
  const bool won = fight.result == 1, began = fight.beginfight == 1;
  if (fight.fighttype == Why::YinTianFight) {
    if (began)
      return won ? "在应天台凝结灵石时候，{0} 战胜争夺者 {1}，夺得了灵石。"
                 : "在应天台凝结灵石时候，{0}不敌争夺者{1}，灵石被夺走了。";
    return won ? "{0} 在虚空历练时，巧遇应天台凝结灵气，与 {1} 一番争斗以后，{0} 略胜一筹，夺得了灵石。"
               : "{0}在虚空历练时，巧遇应天台凝结灵气，与{1}经过一番苦斗后惜败，未能夺得灵石。";
  }
  if (fight.fighttype == Why::InviteFight) {
    if (began) return won ? "{0} 邀请 {1} 进行比试，获得了胜利。" : "{0} 邀请 {1} 进行比试，惜败。";
    return won ? "{0} 被 {1} 邀请进行战斗，获得了胜利。" : "{0} 被 {1} 邀请进行战斗，惜败。";
  }
  return won ? "{0} 战胜了 {1}" : "{0} 被 {1} 战胜了";
}

Award awardFor(const Line& fight) {
  if (fight.fighttype != Why::YinTianFight || fight.result != 1) return NoAward;
  // Only a win in a platform fight that the other side began can be claimed, and only until
  // IsAwarded knows its id. A win in a fight of one's own shows as given already.
  return fight.beginfight == 1 || RPGMapMgr::Instance->YinTian->IsAwarded(fight.fightid) ? AlreadyGiven : ToClaim;
}

}  // namespace

void Wnd_YinTianTai::requestLog() {
  wait("正在获取战斗记录");
  // The exchange uses the force up: the first request after TryShow chose another NPC is forced,
  // later ones are not.
  RPGMapMgr::Instance->OnlineFightNpc->GetFightLog(selectNpc->ShareCode, std::exchange(forceRequestFightLog, false),
                                                   [this](const Str&, const NpcFightOnline::Log& logs) {
                                                     stopWaiting();
                                                     RefreshRecordList(logs);
                                                     turnTo(FightLog);
                                                     showModel(nullptr);
                                                   });
}

void Wnd_YinTianTai::RefreshRecordList(const NpcFightOnline::Log& logs) {
  // A null log leaves the list fetched before in place.
  if (logs) fightlogs = logs;
  listLog();
}

void Wnd_YinTianTai::SelectFightType(int idx) {
  logtype = idx;
  listLog();
}

void Wnd_YinTianTai::listLog() {
  // A list of its own, so that filtering and sorting leave fightlogs whole for the next choice of
  // kind.
  showlogs = NpcFightOnline::Log::make();
  for (auto& fight : fightlogs)
    if (logtype == Why::None || fight->fighttype == logtype) showlogs.Add(fight);
  showlogs.Sort([](auto& a, auto& b) { return a->fightid < b->fightid; });
  UIInfo->records()->set_numItems(showlogs.Count());
  UIInfo->records()->refreshVirtualList();
}

void Wnd_YinTianTai::drawLine(int index, Element* element) {
  auto line = as<UI::InGame::UI_YinTianRecordItem>(element);
  const Line& fight = *showlogs[index];
  line->set_title(formatText(TFMgr::Get(storyOf(fight)), selectNpc->GetName(), asTyped(fight.tname)));
  line->m_awardtype->set_selectedIndex(awardFor(fight));
  // Rows are reused for other fights, so set must replace the old handler. The id is copied
  // because fight refers into showlogs, which listLog replaces.
  line->collectButton()->onClick().set([line, id = fight.fightid] {
    RPGMapMgr::Instance->YinTian->GetAward(id);
    line->m_awardtype->set_selectedIndex(AlreadyGiven);
    Prompt::tell(TFMgr::Get("领取的应天奖励将在返回门派以后获得。"));
  });
}

}  // namespace Tolvaran
