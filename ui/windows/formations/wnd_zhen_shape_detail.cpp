/*
 * Shows what a formation plan is worth, feeding one set of gauges from two sources. A bare shape
 * is evaluated against a chosen disciple into zToCalc, while a scheme's trial arrives ready-made
 * in zToShowInfo, which get_CurDetailZ prefers as long as it is set. Both forms of UpdateInfo end
 * in UpdateSpecialThree, which fills the gauges and hides the slices that ShowSub draws, so
 * ShowSub has to come after them. The gauges' tooltips look up the current Zhen when they are
 * asked for, not when OnInit sets them up.
 */
#include "ui/windows/formations/wnd_zhen_shape_detail.h"

#include "npc/enums/npc_rank.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_ZhenPropPercent.h"
#include "ui/bindings/UI_ZhenPs.h"
#include "ui/windows/formations/node_texts.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/wnd_select_npc.h"

namespace Tolvaran {
namespace {

using namespace UI::InGame;
using Gauge = UI_ZhenPropPercent;

// Passed as the selected index of m_showspecialp, so the order has to match its pages: two for a
// shape, two for a scheme.
enum Measure { WithoutCore, WithCore, SchemeInChinese, SchemeInLetters };

std::array<std::pair<UI_ZhenPs*, const char*>, 6> valueLines(UI_CreateZhen& ui) {
  return {{{ui.m_zp_fabaopower, "FabaoAtkPower"},
           {ui.m_zp_magicpower, "MagicPower"},
           {ui.m_zp_sheild, "Sheild"},
           {ui.m_zp_skillcooldown, "SkillCooldown"},
           {ui.m_zp_reducecost, "ReduceCost"},
           {ui.m_zp_zhenpoint, "NpcZhenPoint"}}};
}

void showGauge(Gauge& gauge, bool withinLimit, const Str& text, float fill) {
  gauge.m_legal->set_selectedIndex(withinLimit);
  gauge.m_desc->set_text(text);
  gauge.m_percent->set_fillAmount(fill);
  gauge.m_percent2->set_fillAmount(fill);
  gauge.m_sub->set_visible(false);
}

// With 12 needed and 16 carried the text is "12/16" and the ring 0.75 full. Nothing carried gives
// a full ring instead of a division by zero, and without a core the gauge counts as over its limit
// whatever the numbers.
void showLimit(Gauge& gauge, bool hasCore, float needed, float carried) {
  showGauge(gauge, hasCore && needed <= carried, formatText("{0}/{1}", needed, carried),
            carried > 0 ? needed / carried : 1);
}

// The slice of the ring between what is needed now and what would be.
void showSaving(Gauge& gauge, float now, float less, float carried) {
  const float whole = carried > 0 ? carried : now;
  // Taking share as the plain quotient, 20 now, 6 less and 16 carried give 0.875 and 1.25; the
  // latter is clamped to 1, so the slice starts at 315 degrees and ends with the ring.
  const float from = std::clamp(share(now - less, whole), 0.f, 1.f), to = std::clamp(share(now, whole), 0.f, 1.f);
  gauge.m_sub->set_visible(from != to);
  gauge.m_sub->set_rotation(from * 360);
  gauge.m_sub->set_fillAmount(to - from);
}

}  // namespace

void Wnd_ZhenShapeDetail::OnInit() {
  auto& ui = *UIInfo;
  for (auto button : {ui.m_selectFakeCoreNpc, ui.m_selectFakeCoreNpc2})
    button->onClick().add([this] { SelectFakeCoreNpc(); });
  auto shown = [this] { return get_CurDetailZ(); };
  ui.m_shapedetailinfo->m_title->setOutline(1, {0, 0, 0, 1});
  explainValues(ui.m_shapedetailinfo->m_title, shown);
  for (auto [line, value] : valueLines(ui)) explainValues(line->m_title, shown);
  explain(ui.m_stabiltyinfo, "Stability", tr("\n[color=#FF0000]稳定度不足将无法结阵[/color]"));
  explain(ui.m_nodecountinfo, "NpcNodeCountNumPowerup",
          tr("\n[color=#FF4000]规模超出阵枢承载会导致稳定度大幅下降，反之则上升。[/color]"));
  explain(ui.m_nodepressureinfo, "NpcZhenPressurePowerup",
          tr("\n[color=#FF4000]负荷超出阵枢承载会导致阵法消耗大幅提高，反之则下降。[/color]"));
}

void Wnd_ZhenShapeDetail::explain(Gauge* gauge, const char* value, const Str& warning) {
  for (UI::Image* ring : {gauge->m_percent, gauge->m_percent2, gauge->m_sub}) {
    ring->set_fillMethod(UI::FillMethod::Radial);
    ring->setPivot(0.5f, 0.5f);
  }
  // The lambda keeps value as a bare pointer, so callers must pass a string that outlives the
  // gauge, such as a literal; warning is copied.
  gauge->setTooltip([=, this](Element*, Value) {
    Str tip = ZhenMgr::Instance->GetZhenPropertyVToolTip(get_CurDetailZ(), value);
    return onDark(gauge->m_legal->get_selectedIndex() ? tip : tip + warning);
  });
}

void Wnd_ZhenShapeDetail::OnShown(const Window::Objects&) {
  // He may have died or left while the window was closed, so he is looked up again by id. If he no
  // longer qualifies, passing null resets the id as well.
  auto npc = Npc::byId(fakeNpcId);
  SetFakeCoreNpc(npc && npc->get_IsPlayerThing() && !npc->get_IsDeath() ? npc : nullptr);
}

void Wnd_ZhenShapeDetail::OnHide() {
  fakeNpc = nullptr;
  shape = nullptr;
  zToCalc = zToShowInfo = nullptr;
}

void Wnd_ZhenShapeDetail::SelectFakeCoreNpc(const Action<>& then) {
  NpcChoice choice;
  choice.CallBack = [this, then](const List<int>& ids) {
    SetFakeCoreNpc(ids.empty() ? nullptr : Npc::byId(ids[0]));
    if (fakeNpc && then) then();
  };
  choice.Mode = g_emNpcRank::Disciple;
  // Zero lets the player confirm nobody: the callback then gets an empty list, clears the disciple
  // and doesn't run `then`.
  choice.MinCount = 0;
  choice.withLent = true;
  choice.Condition = [](Npc* npc) { return npc->get_IsDisciple(); };
  choice.title = tr("选择阵枢人选");
  choice.modal = true;
  choice.panelInfoStatus = 1;
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

// Evaluates the same shape again, since its limits depend on who stands in the core. This also
// drops a scheme's trial from view, because the shape's UpdateInfo clears zToShowInfo.
void Wnd_ZhenShapeDetail::SetFakeCoreNpc(Npc* npc) {
  fakeNpc = npc;
  fakeNpcId = npc ? npc->ID : 0;
  UIInfo->m_fakeCoreNpcName->set_text(npc ? npc->GetName() : Str(""));
  UpdateInfo(shape.get());
}

void Wnd_ZhenShapeDetail::showText(const Str& text) {
  UIInfo->m_shapedetailinfo->set_text(onDark(text));
  UIInfo->noSuits()->set_visible(text.empty());
}

void Wnd_ZhenShapeDetail::UpdateInfo(ZhenShape* edited) {
  shape = edited;
  zToShowInfo = nullptr;
  // The result is dereferenced below even when shape is null, as after OnHide, or nobody is
  // chosen, so Evaluate has to return a Zhen in those cases, too.
  zToCalc = ZhenShape_DescriptExtension::Evaluate(shape, fakeNpc);
  UIInfo->m_showspecialp->set_selectedIndex(fakeNpc ? WithCore : WithoutCore);
  showText(ZhenShape_DescriptExtension::GetNormalShapeInfo(shape, fakeNpc, true, /*skipSpecialThree=*/true));
  UpdateSpecialThree(*zToCalc, true);
}

void Wnd_ZhenShapeDetail::UpdateInfo(Zhen* trial) {
  ZhenMgr& mgr = *ZhenMgr::Instance;
  auto& ui = *UIInfo;
  zToShowInfo = trial;
  showText(mgr.GetZhenSuitInfoStr(trial));
  ui.m_zhenCoreNpcName->set_text(trial->coreNpc ? trial->coreNpc->GetName()
                                                : onDark(tr("[color=#FF0000]无阵枢[/color]")));
  ui.m_showspecialp->set_selectedIndex(TFMgr::Instance->get_IsSimpleChinese() ? SchemeInChinese : SchemeInLetters);
  for (auto [line, value] : valueLines(ui))
    line->set_title(mgr.GetEffectDescript(trial->TotalEffectV, value, nullptr, false));
  UpdateSpecialThree(*trial, false);
}

void Wnd_ZhenShapeDetail::UpdateSpecialThree(const Zhen& z, bool useTotalStability) {
  auto& ui = *UIInfo;
  Npc* core = z.coreNpc;
  // A stability of 85 becomes 0.85, which is both the ring's fill and the percentage shown. At
  // zero or below the ring is full but marked as failing; without a core the undivided number is
  // shown.
  const float firm = (useTotalStability ? z.get_fTotalStability() : z.fStability) / 100;
  if (core)
    showGauge(*ui.m_stabiltyinfo, firm > 0, formatText("{0:P0}", firm), firm > 0 ? firm : 1);
  else
    showGauge(*ui.m_stabiltyinfo, false, formatText("{0:0.#}", z.fStability), 1);
  showLimit(*ui.m_nodecountinfo, core, z.get_fZhenNodeCount(), core ? core->get_ZhenKeyPointNum() : 0);
  showLimit(*ui.m_nodepressureinfo, core, z.get_fPressureValue(), core ? core->get_ZhenEnginePower() : 0);
}

void Wnd_ZhenShapeDetail::ShowSub(ZhenShape* edited, int nodeidx) {
  Zhen* z = get_CurDetailZ();
  if (!z) return;
  Npc* core = z->coreNpc;
  showSaving(*UIInfo->m_nodecountinfo, z->get_fZhenNodeCount(), float(edited->GetNodeChainNodeCount(nodeidx)),
             core ? core->get_ZhenKeyPointNum() : 0);
  showSaving(*UIInfo->m_nodepressureinfo, z->get_fPressureValue(), float(edited->GetNodeChainPreesure(nodeidx)),
             core ? core->get_ZhenEnginePower() : 0);
}

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_zhen_shape_detail.inc"
