/*
 * Fills the breakthrough window and decides whether its buttons may be pressed. UpdateCancelBnt
 * runs when the state changes: it resets the optional parts, then showNeck or showTribulation
 * fills in its own page, and only showNeck leaves neck set. showProspects and UpdateNeed run each
 * frame and work from neck and key: the first weighs the chosen cell, or the person's own while
 * none is chosen, the second checks the costs. A paid breakthrough counts as having all it needs.
 */
#include "ui/windows/practice/wnd_broken_neck.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "map/map.h"
#include "map/things_data.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/enums/practice_resource_type.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/understanding.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_ElementProgressBar.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_GodCount.h"
#include "ui/bindings/UI_GongNameLableBak.h"
#include "ui/bindings/UI_Lable_icon_text.h"
#include "ui/bindings/UI_MainMenuBnt.h"
#include "ui/bindings/UI_PracticeSpeedItem.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_SpeedItem.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_bntTreeChangeDepth.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/practice/breakthrough_outlook.h"
#include "work/orders/place_commands.h"

namespace Tolvaran {
namespace {

using Neck = g_emGongBottleNeckType;
using Flag = g_emNpcSpecailFlag;
enum State { Idle, Ordered, Tribulation };
constexpr int DeathPage = 8, TribulationPage = 10;

struct TribulationText {
  const char *title, *story;
};
// In the order of their types
constexpr TribulationText Tribulations[] = {
    {"寿元天劫",
     "    每当寿元抵达千数，便可运转元神引动天机，以渡寿元之劫。\n    "
     "此劫每度一次，威力增倍，如若度过，便可延长寿元，并借此分化一条元神分神。"},
    {"道行天劫",
     "    每当道行抵达百数，便可运转元神引动天机，以渡道行之劫。\n    "
     "此劫每度一次，威力增倍，如若度过，便可降低道行，并借此分化一条元神分神。"},
    {"信仰天劫", "因神国中神民怨念累积而产生的信仰天劫。如果度过，则使怨念清零，如若失败，则灰飞烟灭。"},
    {"飞升天劫", "因神性圆满而产生的信仰天劫。如果度过，则神化飞升，如若失败，则灰飞烟灭。"},
    {"斩念天劫",
     "因直面自身执念而产生的信仰天劫。如果度过，则斩却执念，于神国中开辟一块新区域，如若失败，则灰飞烟灭。"},
    {"化形天劫", "    从动物修行化形，需经历化形天劫才能化身为人。\n    此劫五行俱全，金木水火土五种天劫轮流降临。"}};

// A ready text wins; else the distance from Neutral is shown, so two levels above give +2, one
// below gives -1 and Neutral itself 0.
Str effectOf(const BreakthroughOutlook::Factor& factor) {
  const int level = factor.level - BreakthroughOutlook::Neutral;
  return factor.effect.empty() ? formatText("{0}{1}", level > 0 ? "+" : "", level) : factor.effect;
}

void showFactors(UI::ListView& list, const std::vector<BreakthroughOutlook::Factor>& factors) {
  list.set_numItems(int(factors.size()));
  for (int i = 0; auto& factor : factors) {
    auto& row = *as<UI::InGame::UI_PracticeSpeedItem>(list.getChildAt(i++));
    row.set_title(TFMgr::Get(factor.title));
    // tip and bestDay are copied, as the outlook they come from is gone when the tooltip is asked
    // for; bestDay is only worked out then.
    row.setTooltip([tip = factor.tip, bestDay = factor.bestDay](Element*, const Value&) {
      const Str day = bestDay ? bestDay() : Str();
      return TFMgr::Get(tip) + (day.empty() ? "" : "\n") + day;
    });
    row.m_Mode->set_selectedIndex(factor.level);
    row.gauge()->m_Mode->set_selectedIndex(factor.level);
    row.gauge()->figure()->set_text(effectOf(factor));
  }
}

Str inOneLine(const std::vector<BreakthroughOutlook::Factor>& factors) {
  Str line;
  for (auto& factor : factors) line += (line.empty() ? "" : "  ") + TFMgr::Get(factor.title) + " " + effectOf(factor);
  return line;
}

// The figures in the order in which they are reckoned: experience comes first.
Str sumOf(const BreakthroughOutlook& outlook) {
  // base is a fraction: 0.2 becomes 20%. If the first own factor reads +5% and a later one ×1.2,
  // the line grows to (20% +5%) and then (20% +5%) ×1.2.
  Str sum = formatText("{0:0.#}%", outlook.base * 100);
  for (auto factors : {&outlook.own, &outlook.ofPlace})
    for (auto& factor : *factors) {
      // A neutral experience is skipped as well, and then no brackets are set.
      if (factor.level == BreakthroughOutlook::Neutral) continue;
      sum += " " + factor.effect;
      if (&factor == &outlook.own[0]) sum = "(" + sum + ")";
    }
  // Unlike base, sum is in percent already. If it rounds to something other than total, both are
  // given.
  const Str whole = formatText("{0:0}%", outlook.sum);
  // Rounded parts rarely make the rounded whole.
  return sum + " ≈ " + (whole == outlook.total ? whole : TFMgr::Get("{0}，按{1}算", {whole, outlook.total}));
}

// One hundredth below the maximum is enough: with 1000 it asks for 990. The check, the line of
// costs and the hint share it, so they can't differ.
float lingNeeded(const Npc& npc) { return npc.get_MaxLing() * 0.99f; }

Str aboutMortalLife(Npc& npc) {
  return TFMgr::Get(
      "约要{0}"
      "，必定成功，不费灵气和物品。\n其间与外门弟子一同干活，不能修炼，也做不了内门的事；开始之后，不能中途作罢。",
      {lengthOfTime(secondsOfMortalLife(npc))});
}

void showElement(UI::InGame::UI_FiveForceFlag& flag, g_emElementKind element) {
  flag.m_Fouls->set_selectedIndex(int(element));
  flag.set_visible(element != g_emElementKind::None);
}

}  // namespace

// --- What changes seldom

void Wnd_BrokenNeck::UpdateCancelBnt(bool finish) {
  auto& info = *UIInfo;
  auto& way = *npc->get_Practice();
  neck = nullptr;
  // The cell lives only as long as the picking; for a waiting order showNeck takes it back from
  // the command.
  if (!picking_) key = 0;
  // Each optional part is reset first, so that nothing remains from the neck or tribulation shown
  // before.
  info.coreButton()->set_visible(false);
  info.cloudRow()->set_visible(false);
  info.m_godprefect->set_visible(false);
  info.ascendButton()->set_visible(ntype == BrokenNeckType::Normal && way.GodCount > 0);
  showCount(0);
  showElement(*info.m_element, way.gongElement());
  if (ntype != BrokenNeckType::Normal) return showTribulation();
  // A normal breakthrough without its neck has nothing to show; this is settled before showNeck,
  // which reads the neck without asking.
  if (!way.TouchNeck || !npc->get_CanDoMagic() || !way.get_CurNeck()) return Hide();
  showNeck(finish);
}

void Wnd_BrokenNeck::showCount(int count) {
  UIInfo->tribulationCount()->set_visible(count > 0);
  UIInfo->tribulationCount()->set_text(std::to_string(count));
}

void Wnd_BrokenNeck::showNeck(bool finish) {
  auto& info = *UIInfo;
  auto& way = *npc->get_Practice();
  neck = way.get_CurNeck();
  Neck kind = neck->Kind;
  // A kind numbered 3 opens page 2, and max keeps number 0 from asking for page -1. The death flag
  // overrides the kind.
  info.m_Mode->set_selectedIndex(npc->HasSpecialFlag(Flag::FLAG_PRACTICEDIE) ? DeathPage : std::max(int(kind) - 1, 0));
  info.m_frame->set_text(neck->DisplayName);
  info.m_neckdesc->set_visible(!neck->Desc.empty() || kind == Neck::Work);
  Str text = GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), neck->Desc);
  if (kind == Neck::Work) text += (text.empty() ? "" : "\n") + aboutMortalLife(*npc);
  info.description()->set_text(text);
  info.coreButton()->set_visible(kind == Neck::Gold && way.get_Gong()->YinYang == 1);
  info.cloudRow()->set_visible(kind == Neck::Thunder || kind == Neck::God);
  showElement(*info.m_cloudelement, kind == Neck::God
                                        ? way.GodElement
                                        : GameDefine::get_ReverseElementContraryMap().get(way.get_Gong()->ElementKind));
  if (kind == Neck::God) showCount(way.GodCount);

  // These two kinds can wait as a command. finish leaves the command out of account, so the page
  // goes back to Idle.
  bool canWait = !finish && (kind == Neck::Chance || kind == Neck::FuPractice);
  auto order = canWait ? as<CommandBrokenNeck>(npc->CheckCommandSingle("BrokenNeck")) : nullptr;
  info.m_Select->set_selectedIndex(order ? Ordered : Idle);
  if (order) key = order->targetkey;
  // The main screen steps aside while the moment and the place are weighed.
  const bool canBegin = !inAdventure() && !npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_PRACTICEDIE);
  if (auto screen = Wnd_GameMain::get_Ready(); screen && canBegin && (kind == Neck::Chance || kind == Neck::FuPractice))
    order ? screen->ExitImmerseMode() : screen->EnterImmerseMode();
}

void Wnd_BrokenNeck::showTribulation() {
  auto& info = *UIInfo;
  auto& way = *npc->get_Practice();
  // Six entries serve the types numbered 1 to 6; a further type needs its text in the matching
  // place, or this reads past the end.
  auto& text = Tribulations[int(ntype) - 1];
  info.m_Select->set_selectedIndex(Tribulation);
  info.m_Mode->set_selectedIndex(TribulationPage);
  info.m_frame->set_text(TFMgr::Get(text.title));
  info.story()->set_text(TFMgr::Get(text.story));
  info.m_time->set_text({});
  // A first figure for all but ToHuman; Age and DaoHang put their own count over it below.
  if (way.GodPracticeData && ntype != BrokenNeckType::ToHuman) showCount(way.GodPracticeData->FaithJieCount);
  bool ofAge = ntype == BrokenNeckType::Age;
  if (!ofAge && ntype != BrokenNeckType::DaoHang) return;
  info.cloudRow()->set_visible(true);
  showElement(*info.m_cloudelement, ofAge ? way.get_AgeJieElement() : way.get_DaoHangJieElement());
  showCount(ofAge ? way.AgeJieCount : way.DaoHangJieCount);
}

// --- What changes from frame to frame

void Wnd_BrokenNeck::showProspects() {
  auto& info = *UIInfo;
  auto& way = *npc->get_Practice();
  bool counts = neck->NeckCountdown > 0 && !npc->HasSpecialFlag(Flag::FLAG_PRACTICEDIE);
  info.m_time->set_text(counts ? GameDefine::Time2String(way.GetNeckCountdown()) : Str());
  // StoryBroken is what is left: 30 of 120 gives (1 - 0.25) × 100 = 75. The bar stops at 99 even
  // when nothing is left, and a need of 0 gives 0 without a division.
  info.storyProgress()->set_value(
      way.StoryBrokenNeed > 0 ? std::min(99.f, (1 - way.StoryBroken / way.StoryBrokenNeed) * 100) : 0);
  auto at = [&](int place) {
    return BreakthroughOutlook::of(*npc, neck->Kind, place, info.m_yinyang->get_selectedIndex() == 1);
  };
  auto outlook = at(key);
  if (!outlook.outcome.empty()) info.outcome()->set_text(outlook.outcome);
  // The line for here and now appears only while no cell is chosen, the person stands on one and
  // there is an outcome to tell; otherwise the second reckoning is spared.
  const bool open = key < 1 && npc->Key > 0 && !outlook.outcome.empty();
  const bool byChance = neck->Kind == Neck::Chance || neck->Kind == Neck::FuPractice;
  const char* present = neck->Kind == Neck::Gold ? "此时此地，总计：{0}（一品最好）" : "此时此地，总计：{0}";
  const auto here = open ? at(npc->Key) : BreakthroughOutlook();
  // In the words that the chosen place has later, too.
  const bool isExact = here.total.empty() || here.total == here.outcome;
  // If the outcome reads A and the total 37%, this gives A(37%); equal or missing totals aren't
  // repeated.
  const Str promise = isExact ? here.outcome : TFMgr::Get("{0}({1})", {here.outcome, here.total});
  info.m_atPresentPlace->set_text(open ? TFMgr::Get(present, {promise}) : Str());
  const Str scale = byChance                   ? TFMgr::Get("原有的加上经验，乘以标“×”的各项，再加其余各项。运气和伤势已计入原有的。")
                    : neck->Kind == Neck::Gold ? TFMgr::Get("九品最低，一品最高")
                                               : Str();
  info.outcome()->set_tooltip(scale);
  info.m_atPresentPlace->set_tooltip(scale);
  info.m_godprefect->set_visible(outlook.perfect);
  showFactors(*info.m_ps, outlook.own);
  showFactors(*info.m_keyps, outlook.ofPlace);
  // Its lines are shown once a place is chosen, but they count in the outlook for here and now.
  Str title = open ? TFMgr::Get("此地另计：\n{0}", {inOneLine(here.ofPlace)}) : TFMgr::Get("所在之地");
  // The formula goes only to the two kinds whose tooltip explains how to read it.
  if (open && byChance) title += "\n" + TFMgr::Get("算式：原有{0}", {sumOf(here)});
  info.placeTitle()->set_text(title);
  info.placeTitle()->set_visible(open || !outlook.ofPlace.empty());
}

void Wnd_BrokenNeck::UpdateNeed() {
  auto& info = *UIInfo;
  bool possible = npc->get_CanDoMagic() && !npc->HasSpecialFlag(Flag::BrokenNeck);
  // neck is null for a tribulation, which then passes the checks below, costs nothing and depends
  // on the first test alone.
  Neck kind = neck ? neck->Kind : Neck::None;
  if (neck && (kind == Neck::Die || npc->HasSpecialFlag(Flag::FLAG_PRACTICEDIE))) possible = false;
  if (kind == Neck::Work && npc->HasSpecialFlag(Flag::WorkBroken)) possible = false;
  bool costs = kind == Neck::Chance || kind == Neck::Gold || kind == Neck::FuPractice;
  Str hint = needsPlace() ? TFMgr::Get("接着在地图上选一处地点，并看到把握有多大。") : Str();
  if (kind == Neck::Chance)
    hint += "\n" + TFMgr::Get(neck->Damages ? "成与不成，所需的都会用尽。不成还会受伤，但下次把握更大。"
                                            : "成与不成，所需的都会用尽。不成，下次把握更大。");
  if (costs) {
    // Both are called before the test: each also fills its list, and joining them with && would
    // leave the items undrawn when a resource is short.
    const bool strong = showResources(), equipped = showItems();
    if (!strong || !equipped) hint = TFMgr::Get("所需的尚未备齐。");
    // Narrower than the hint above, which stays if LingV suffices and another resource is short.
    if (!strong && npc->get_LingV() < lingNeeded(*npc))
      hint = TFMgr::Get("灵气不够：现有{0:N0}，需{1:N0}。打坐时会渐渐积攒。", {npc->get_LingV(), lingNeeded(*npc)});
    possible &= strong && equipped;
  }
  info.breakButton()->set_tooltip(hint);
  info.m_NeedRes->set_visible(costs);
  info.m_NeedItem->set_visible(costs && !neck->ItemCost.empty());
  info.breakButton()->set_enabled(possible);
  // Shares possible with the other button, so a missing cost bars the ascent too.
  info.ascendButton()->set_enabled(possible && !inAdventure());
}

// What it costs is taken when it begins, and lacks nowhere then.
bool Wnd_BrokenNeck::paid() const { return npc->IsBrokenNeck; }

bool Wnd_BrokenNeck::showResources() {
  const Str blank = TFMgr::Instance->get_SpaceConnectStr();
  bool enough = true;
  Str text;
  // Adds one line per resource and lowers enough if it is short. The formats take the name as {0},
  // the amount as {1} and the blank as {2}; a lacking resource turns its line red.
  auto need = [&](g_emPracticeResourceType kind, float amount, const char* format) {
    Str line = formatText(format, GameDefine::PracticeResourcTxts.get(kind), amount, blank);
    bool there = paid() || npc->get_Practice()->CheckResource(kind, amount);
    enough &= there;
    text += (text.empty() ? "" : "\n") + (there ? line : Str(formatText("[color=#b3261e]{0}[/color]", line)));
  };
  need(g_emPracticeResourceType::Ling, lingNeeded(*npc), "{0}:{2}{1:N0}");
  for (auto& cost : neck->ResourceCost) need(cost->kind, cost->value, "{0}:{2}{1}");
  UIInfo->m_rescost->set_text(text);
  UIInfo->m_rescost->set_tooltip(TFMgr::Get("现有灵气：{0:N0}", {npc->get_LingV()}));
  return enough;
}

bool Wnd_BrokenNeck::showItems() {
  bool enough = true;
  UIInfo->m_itemcost->set_numItems(neck->ItemCost.Count());
  for (int i = 0; auto& cost : neck->ItemCost) {
    int lacking = 0;
    // The first source that has it ends the search: already paid, then the bag, and only then the
    // map.
    bool there =
        paid() ||
        !npc->Bag->FindItem(cost->name, 1, lacking, false, cost->tag, cost->minlevel, cost->maxlevel).empty() ||
        !npc->get_map()
             ->Things
             ->FindItems(npc, 9999, cost->get_rcount(), cost->name, 0, cost->tag, cost->minlevel, cost->maxlevel, {},
                         true)
             .empty();
    enough &= there;
    auto& entry = *as<UI::InGame::UI_Lable_icon_text>(UIInfo->m_itemcost->getChildAt(i++));
    entry.set_title(formatText("{0}x{1}", GameDefine::GetItemCostDataName(cost), cost->get_rcount()));
    entry.m_Mode->set_selectedIndex(!there);
    // A cost may come without a name. Then there is no definition, and the row gets an empty icon,
    // white and no tooltip, so that nothing stays from its last use.
    ThingDef* def = cost->name.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, cost->name);
    entry.set_icon(def ? def->GetTexPath() : Str());
    entry.m_icon->set_color(def ? def->get_Color() : Color{1, 1, 1, 1});
    entry.set_tooltip(def ? def->get_Desc() : Str());
  }
  return enough;
}

}  // namespace Tolvaran
