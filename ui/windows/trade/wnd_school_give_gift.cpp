#include "ui/windows/trade/wnd_school_give_gift.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "things/item_defs.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_SchoolLeader.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/window_extension.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "ui/windows/trade/trade_talk.h"
#include "ui/windows/world/wnd_world.h"
#include "world/people/facts.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/sect_tasks/school_task_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

enum Page { Choosing, GiftGiven };
constexpr int FineGift = 500, GreatGift = 1500;

Occasion thanksFor(Deal::Gift gift, int value) {
  switch (gift) {
    case Deal::Gift::MeetsWish: return &TradeTalkDef::GiftLike;
    case Deal::Gift::EndsTask: return &TradeTalkDef::Task;
    case Deal::Gift::HelpsTask: return &TradeTalkDef::TaskNeed;
    case Deal::Gift::SinglePieces: return &TradeTalkDef::LowValueGift;
    case Deal::Gift::Goods: break;
  }
  if (value >= GreatGift) return &TradeTalkDef::HighValueGift;
  return value >= FineGift ? &TradeTalkDef::MidValueGift : &TradeTalkDef::LowValueGift;
}

// What the leader wishes for, as far as we know it; only that makes friends.
Str wishesOf(const SchoolTradeData::SchoolLeader& leader) {
  std::vector<std::string> known;
  int unknown = 0;
  for (int i = 0; i < leader.like.Count(); ++i) {
    if (leader.hsFinishLike.Contains(i)) continue;
    ThingDef* def = itemDefOrNull(leader.like[i]);
    if (def && JianghuMgr::Instance->IsKnowNpc(leader.lseed, Fact::LikeItem + i))
      known.push_back(def->get_ThingName().str());
    else
      ++unknown;
  }
  if (known.empty() && unknown == 0) return TFMgr::Get("掌门的心愿都已满足：再送礼，好感也不会涨。");
  Str text = TFMgr::Get("只有掌门心愿里的东西能涨好感。");
  if (!known.empty()) text += TFMgr::Get("他想要：{0}。", {listNames(known)});
  if (unknown > 0) text += TFMgr::Get("还有{0}样不知道，可向江湖中人打听。", {unknown});
  return text;
}

}  // namespace

void Wnd_SchoolGiveGift::ShowSchool(int school, const Str& title, const Str& desc) {
  if (!Deal::HasTradeArea())
    return Prompt::tell(TFMgr::Get("拥有交易区才可以{0}", {title}) + "\n" + Deal::howToGetTradeArea());
  if (!TradeMgr::Instance->GetSchoolTradeDef(school)) return;
  school_ = school;
  ShowOrUpdate();
  UIInfo->m_frame->set_text(title);
  UIInfo->title()->set_text(desc);
  UIInfo->title()->set_visible(!desc.empty());  // its mark would stand there alone
  WindowExtension::ShowSchoolData(UIInfo->leader(), TradeMgr::Instance->GetSchoolTrade(school));
  UpdateInfo();
}

void Wnd_SchoolGiveGift::layIn(const Dict<Str, int>& wanted) {
  if (!gift_) return;
  Ware* first = nullptr;
  for (auto& [item, count] : wanted) {
    int missing = count;
    for (auto& ware : gift_->given) {
      if (ware.name != item || !ware.isCounted() || missing < 1) continue;
      saleList.choose(ware, std::min(missing, ware.limit));
      missing -= ware.chosen;
      if (!first && ware.chosen > 0) first = &ware;
    }
  }
  if (first) saleList.select(*first);
}

void Wnd_SchoolGiveGift::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  ConstructCommentUI(ui.m_frame->m_Btn_Comment, {CommentSecondaryUITypes::SectGift}, true);
  count_.Init({ui.m_ShowTips, ui.picture(), ui.description(), ui.clearButton(), ui.lessButton(), ui.moreButton(),
               ui.allButton(), ui.m_Counttxt});
  saleList.Init(ui.m_rightitem, ui.m_rightselect);
  saleList.onClick = [this](Ware&) { count_.follow(&saleList); };
  saleList.onValueChange = [this](bool) {
    count_.UpdateNum();
    showReadiness();
  };
  ui.m_yes->onClick().set(this, &Wnd_SchoolGiveGift::ClickYes);
  ui.m_no->onClick().set([this] { Hide(); });
  ui.m_close->onClick().set(this, &Wnd_SchoolGiveGift::UpdateInfo);
}

void Wnd_SchoolGiveGift::OnHide() {
  SingletonWindowEx::OnHide();
  count_.follow(nullptr);
  saleList.Show(nullptr);
  gift_.reset();
  Wnd_World::refreshTasks();
}

void Wnd_SchoolGiveGift::UpdateInfo() {
  gift_ = Deal(TradeMgr::Instance->GetSchoolTrade(school_));
  saleList.Show(&gift_->given);
  count_.follow(nullptr);
  UIInfo->m_state->set_selectedIndex(Choosing);
  showStanding();
  showReadiness();
}

void Wnd_SchoolGiveGift::showReadiness() {
  const bool isReady = anyChosen(gift_->given);
  UIInfo->m_yes->set_greyed(!isReady);
  UIInfo->m_yes->set_tooltip(isReady ? Str() : TFMgr::Get("请先选出要送的东西。"));
}

// Whoever points at the leader reads how things stand, and what their tasks still ask for.
void Wnd_SchoolGiveGift::showStanding() {
  auto& sects = *SchoolMgr::Instance;
  auto& trade = *TradeMgr::Instance->GetSchoolTrade(school_);
  Str standing =
      TFMgr::Get("{0} {1:F0}，人情 {2}", {GameDefine::SchoolRelationRankTxt.get(sects.GetSchoolRelationRank(school_)),
                                          sects.GetSchoolRelation(school_), trade.get_CanUseFriendPoint()});
  const bool isOver = UIInfo->m_state->get_selectedIndex() == GiftGiven;
  std::vector<std::string> wanted, ready;
  bool liesElsewhere = false, isMoreThanWanted = false;
  for (auto& task : TradeMgr::Instance->SchoolTask->tasksOf(school_))
    for (auto& [item, count] : task->ItemNeed)
      if (ThingDef* def = itemDefOrNull(item)) {
        int here = 0;
        for (auto& ware : gift_->given)
          if (ware.name == item) here += ware.stock - (isOver ? ware.chosen : 0);
        wanted.push_back(formatText("{0} x{1}", def->get_ThingName(), count));
        ready.push_back(formatText("{0} x{1}", def->get_ThingName(), here));
        isMoreThanWanted |= here > count;
        liesElsewhere |= here == 0 && World::Instance->Warehouse->GetItemCount(item) > 0;
      }
  const Str wishes = wanted.empty() ? wishesOf(*trade.FindLeader()) : TFMgr::Get("他们在等：{0}", {listNames(wanted)});
  UIInfo->m_wanted->set_text(ready.empty() ? wishes
                                           : wishes + "\n" + TFMgr::Get("交易区里现有：{0}", {listNames(ready)}) +
                                                 (isMoreThanWanted ? TFMgr::Get("。多给的，得不到更多") : Str()));
  standing += "\n" + wishes;
  if (liesElsewhere) standing += "\n" + TFMgr::Get("只有放在交易区里的物品才能送出或交易，灵石也是。");
  UIInfo->leader()->set_tooltip(standing);
  UIInfo->m_npctalk->set_text(greetingOfSchool(school_));
}

void Wnd_SchoolGiveGift::ClickYes() {
  if (!gift_) return;
  if (!anyChosen(gift_->given)) return Prompt::tip(TFMgr::Get("请先选出要送的东西。"));
  int value = gift_->value();
  Occasion thanks = thanksFor(gift_->giveAsGift(), value);
  count_.follow(nullptr);
  saleList.settle();
  UIInfo->m_state->set_selectedIndex(GiftGiven);
  showStanding();
  UIInfo->m_npctalk->set_text(lineOfSchool(school_, thanks));
}

}  // namespace Tolvaran

#include "ui/windows/trade/wnd_school_give_gift.inc"
