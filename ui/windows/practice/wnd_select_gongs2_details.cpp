/*
 * Fills the detail side of the method window: the stage list with its tips, the five-value charts
 * and the state of the library. UpdateData calls showStages and showCharts for every method it
 * shows, and showLibrary after them in library mode. showStages, needsOf and labelChart are static
 * and take what they need as arguments, so another window can use them on its own widgets.
 */
#include "ui/windows/practice/wnd_select_gongs2.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "practice/body_defs.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_GongStateUnit2.h"
#include "ui/bindings/UI_ItemTextOnly.h"
#include "ui/bindings/UI_TxtFive.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/menu/base_value_chart.h"

namespace Tolvaran {
namespace {

// What bottlenecks grant, kind by kind
Str grantsOf(const List<Ref<GongStageNeck>>& necks) {
  // One pass per kind over all bottlenecks, so the text is ordered by kind and not by bottleneck.
  // Names that find no definition are left out, and the result is empty if nothing is granted.
  auto& practice = *PracticeMgr::Instance;
  Str text;
  // Each opening ends with an unclosed "[" and an open align tag; both are closed here.
  auto add = [&](const char* opening, const Str& name) { text += TFMgr::Get(opening) + name + "][/align]\n"; };
  for (auto& neck : necks)
    for (auto& name : neck->Esoterocas)
      if (auto art = EsotericaMgr::Instance->GetSysEsoterica(name, true))
        add("[align=center](秘籍)[", art->DisplayName);
  for (auto& neck : necks)
    for (auto& name : neck->SuperParts)
      if (auto part = practice.GetBPSuperPartDef(name))
        add("[align=center](秘体)[", GameDefine::JoinName({part->Prefix, part->Suffix}));
  for (auto& neck : necks)
    for (auto& name : neck->QuenchingMethods)
      if (auto way = practice.GetBodyQuenchingMethodDef(name)) add("[align=center](淬体法)[", way->DisplayName);
  for (auto& neck : necks)
    for (auto& name : neck->BodyAttitude)
      if (auto stance = practice.GetBodyAttitudeDef(name)) add("[align=center](姿态)[", stance->DisplayName);
  return text;
}

Str tipOf(const GongStage& stage, g_emGongKind kind) {
  Str level = GameDefine::GetGongStageLevelTxt(GameDefine::GetGongStageLevel(stage.Level), kind);
  // The placeholders are out of order: the stage name {1} and a separator {2} come first, then the
  // level {0} in brackets.
  Str tip = formatText("[align=center]{1}{2}[color=#FF8211]({0})[/color][/align]\n", level, stage.DisplayName,
                       TFMgr::Instance->get_SpaceConnectStr()) +
            TFMgr::Get("瓶颈") + "\n";
  bool granting = false;
  for (auto& neck : stage.Necks) {
    tip += formatText("[align=center][color=#ff0000]{0}[/color][/align]\n", neck->DisplayName);
    granting |= !grantsOf({neck}).empty();
    if (granting) tip += TFMgr::Get("瓶颈收获\n");
  }
  if (Str grants = grantsOf(stage.Necks); !grants.empty())
    tip += formatText("[color=#483721]{0}[/color]", trimmed(grants.sv()));
  // Every part ends in a line break, so the last one is cut off before the description is put in
  // front.
  tip = trimmed(tip.sv());
  return stage.Desc.empty() ? tip : stage.Desc + "\n\n" + tip;
}

// From green for the first stage to rust for the last
Color colorOfStage(int index, int count) {
  // The guard avoids dividing by zero when there is a single stage, which then gets the first
  // colour. For the second of three stages t is 0.5, and red becomes (111 + 221) / 2 = 166 of 255.
  float t = count > 1 ? float(index) / float(count - 1) : 0;
  auto blend = [t](float first, float last) { return std::lerp(first, last, t) / 255; };
  return {blend(0x6f, 0xdd), blend(0x90, 0x7c), blend(0x5a, 0x35), 1};
}

}  // namespace

void Wnd_SelectGongs2::showStages(UI::ListView& list, const GongDef& gong) {
  // The count is set first so that the loop finds a child for every stage.
  list.set_numItems(gong.Stages.Count());
  for (int i = 0; auto& stage : gong.Stages) {
    auto row = as<UI::InGame::UI_GongStateUnit2>(list.getChildAt(i));
    row->m_NoLine->set_selectedIndex(i == 0);
    row->set_text(stage->DisplayName);
    // `i` moves on here, after its last use in this pass; a line that needs the current index must
    // stand above.
    row->m_title->m_title->set_color(colorOfStage(i++, gong.Stages.Count()));
    row->m_title->set_tooltip(tipOf(*stage, gong.GongKind));
  }
}

List<float> Wnd_SelectGongs2::needsOf(GongDef& gong) {
  // Stands for a negative need and for values missing at the end, so the list has at least one
  // number per spoke. Needs are scaled to tenths: 7 gives 0.7, 0 stays 0, and -1 gives 0.1.
  constexpr float NoMatter = 0.1f;
  auto needs = List<float>::make();
  for (int need : gong.GetFiveBaseNeed()) needs.Add(need < 0 ? NoMatter : float(need) / 10);
  while (needs.Count() < BaseValueChart::Spokes) needs.Add(NoMatter);
  return needs;
}

// Beside somebody's own values, the tips tell what the method asks for.
void Wnd_SelectGongs2::labelChart(UI::InGame::UI_FiveBaseShow& chart, GongDef& gong, Npc* npc) {
  // Comes first, because the loop appends to the texts and tooltips that the captions have by
  // then.
  BaseValueChart::label(chart, npc);
  const List<int> needs = gong.GetFiveBaseNeed();
  for (int i = 0;
       auto caption : {chart.caption1(), chart.caption2(), chart.caption3(), chart.caption4(), chart.caption5()}) {
    const int need = i < needs.Count() ? needs[i] : 0;
    // Advanced before the `continue`, so a skipped need does not shift the following captions.
    ++i;
    if (need <= 0) continue;
    // Without a person the need is written on the caption itself; with one it goes only into the
    // tooltip.
    if (!npc) caption->set_text(caption->get_text() + "\n" + TFMgr::Get("宜有{0}", {need}));
    caption->set_tooltip(caption->get_tooltip() + "\n" + TFMgr::Get("修此功法，宜有{0}以上", {need}));
  }
}

void Wnd_SelectGongs2::showCharts(GongDef& gong) {
  SoDObjUnder->UpdateData(needsOf(gong));
  labelChart(*UIInfo->baseValues(), gong, npc);
  // The person's shape is hidden when there is nobody, so values from an earlier showing do not
  // remain visible.
  UIInfo->m_FiveBaseNpc->set_visible(bool(npc));
  if (npc) SoDObjNpc->UpdateData(BaseValueChart::valuesOf(*npc));
}

void Wnd_SelectGongs2::showLibrary(const GongDef& gong) {
  auto& info = *UIInfo;
  auto& library = *CangJingGeMgr::Instance;
  int need = library.GetGongEsoInfos(gong.Name), room = library.get_GetFreeMemorySize();
  info.libraryRoom()->set_text(TFMgr::Get("藏经阁容量：{0}/{1}", {need, room}));
  info.libraryRoom()->set_tooltip(TFMgr::Get(
      "藏经阁所能容纳的秘籍。秘籍越深奥，录入占用的容量就越多。\n\n当前藏书量为派中弟子提供:\n降低参悟消耗{0}% ",
      {int(std::round(library.GetCangJingGeLearnBuff() * 100))}));
  bool unwritten = gong.GongKind == g_emGongKind::God || gong.GongKind == g_emGongKind::Body;
  // The first matching reason wins. A method that needs 8 with 5 free is reported as lacking room
  // even if it is already waiting to be recorded.
  const char* obstacle = unwritten                                  ? "无法录入"
                         : need > room                              ? "容量不足"
                         : library.waitgonglist.Contains(gong.Name) ? "准备录入"
                         : library.esodic.ContainsKey(gong.Name)    ? "已录入"
                                                                    : nullptr;
  info.m_CangJingGeNeed->set_selectedIndex(!unwritten && need > room);
  // With no obstacle the button stays as UpdateData left it, enabled only for an owned method.
  if (!obstacle) return;
  info.chooseButton()->set_title(TFMgr::Get(obstacle));
  info.chooseButton()->set_enabled(false);
}

}  // namespace Tolvaran
