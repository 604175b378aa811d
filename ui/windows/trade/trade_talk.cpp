/*
 * Picks what the other side says in a trade: greetings, remarks on an offered ware and hints about
 * a price. A school's lines are drawn at random from its talk definition, and without a definition
 * or lines the result is empty. The rest is put together from fixed texts, translated through
 * TFMgr.
 */
#include "ui/windows/trade/trade_talk.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "game/runtime_var.h"
#include "story/handbook/illustrated_hand_txt.h"
#include "things/item_defs.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr int PreciousFrom = 200;

// The school must have a trade definition; only its talk may be absent, and the callers check for
// that.
TradeTalkDef* talkOf(int school) {
  Str name = TradeMgr::Instance->GetSchoolTradeDef(school)->Talk;
  return name.empty() ? nullptr : TradeMgr::Instance->GetTalkDef(name);
}

// Not from the world's random numbers: what a window says must not change the game.
Str oneOf(TradeTalkList* lines) {
  return lines && !lines->Talks.empty() ? lines->Talks[Engine::Random::range(0, lines->Talks.Count())] : Str();
}

}  // namespace

Str lineOfSchool(int school, Occasion occasion) {
  TradeTalkDef* talk = talkOf(school);
  return talk ? oneOf(talk->*occasion) : Str();
}

// A school that has submitted to the player greets as such, whatever the relation's rank.
Str greetingOfSchool(int school) {
  if (SchoolGlobleMgr::Instance->IsSubmissionToPlayer(school)) return lineOfSchool(school, &TradeTalkDef::Submiss);
  TradeTalkDef* talk = talkOf(school);
  return talk ? oneOf(talk->GetOpenTalk(SchoolMgr::Instance->GetSchoolRelationRank(school))) : Str();
}

// Looks for an item bought at twice its price or more, and for a kind that stands out. If several
// fit, the last one in the trader's table is named.
Str greetingOfTrader(const Trader& trader) {
  bool strict = RuntimeVar::get_Var()->StrictWalker >= 1;
  Str wanted, kind;
  for (auto& [name, scale] : trader.ItemName2Scale)
    if (ThingDef* def = itemDefOrNull(name); def && scale >= 2) wanted = def->get_ThingName();
  // The strict setting turns the meaning round: above 0.9 names the kind that still pays,
  // otherwise below 0.1 names the one that is worth next to nothing.
  for (auto& [label, scale] : trader.ItemSaleScale)
    if (strict ? scale > 0.9f : scale < 0.1f) kind = TFMgr::Get(IllustratedHandTxt::chapterOf(IllHandLabel(label)));
  if (kind.empty())
    return wanted.empty() ? TFMgr::Get("你好") : Str(formatText(TFMgr::Get("我受人之托，前来高价收购{0}。"), wanted));
  if (wanted.empty())
    return formatText(TFMgr::Get(strict ? "近日只有{0}类物品有利可图。" : "近日{0}类物品过多，简直一文不值。"), kind);
  return formatText(TFMgr::Get(strict ? "我受人之托，前来高价收购{0}。近日只有{1}类物品有利可图。"
                                      : "我受人之托，前来高价收购{0}。近日{1}类物品过多，简直一文不值。"),
                    wanted, kind);
}

Str remarkOn(const Ware& offered) {
  constexpr const char* Remarks[] = {"这是真正的宝物，我们很需要。",
                                     "此物虽然很实用，但我们库存也有很多，这个价格不能更多了。",
                                     "这种东西我们并不需要。",
                                     "这也拿来卖？",
                                     "东西已经加工过，已失其用，我们并不需要了。",
                                     "这是什么东西，闻所未闻，真的有用么。"};
  ThingDef* def = itemDefOrNull(offered.name);
  // Types 1 to 6 pick the remarks in order, so 3 gives the third. An unknown item, one without
  // prices, or another type gives no remark.
  int type = def && def->Item && def->Item->Prices ? int(def->Item->Prices->TalkType) : 0;
  return type >= 1 && type <= int(std::size(Remarks)) ? TFMgr::Get(Remarks[type - 1]) : Str();
}

// From 200 on very precious, 11 to 199 rare, 1 to 10 ordinary, and below 1 worthless to the other
// side.
Str priceHint(int price) {
  if (price >= PreciousFrom) return TFMgr::Get("此物品非常贵重。");
  if (price > 10) return TFMgr::Get("此物品相对稀有，价值贵重。");
  return TFMgr::Get(price < 1 ? "此物品对方根本不需要，毫无价值。" : "此物品价值一般。");
}

}  // namespace Tolvaran
