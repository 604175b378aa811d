/*
 * Lists what a person can use now, shows the chosen power's text and cost on a card, and sends its
 * use off as a replay command. OpenMagicSelect runs the whole path: open() stores the person and
 * the area and empties the list, addPower appends what passes its tests, and SelectBtn clicks an
 * entry so that its card appears. The reading modes stop after open() and leave the list for the
 * caller to fill through AddBtns. The static isInSkill outlives the hiding of the window, since it
 * marks a used power whose target is still being picked.
 */
#include "ui/windows/practice/wnd_skill_select_panel.h"

#include "core/text/string_util.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "engine/app/guarded.h"
#include "fight/fight_body.h"
#include "game/enums/ui_logic_mode.h"
#include "game/replay/replay_mgr.h"
#include "map/areas/area_base.h"
#include "practice/magic_def.h"
#include "practice/npc_practice.h"
#include "story/g_my_ubb.h"
#include "ui/actions/button_list.h"
#include "ui/actions/npc_magic_bnt.h"
#include "ui/bindings/UI_InfoDescriptionPanel.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/opened_with.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"
#include "uikit/list_view.h"

namespace Tolvaran {

using UI::InGame::UI_ThingMagicButton;

namespace {

// Whoever fails one of these tests still gets the window, with an empty list and the hint in it.
bool canUsePowers(Npc& npc) {
  return npc.get_IsRealPlayerThing() && npc.get_IsMagicRank() && !npc.isFighting() &&
         !npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_THUNDERING) && !npc.get_IsRent() && !npc.IsGod;
}

}  // namespace

void Wnd_SkillSelectPanel::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
}

void Wnd_SkillSelectPanel::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // The reading modes never touch the hint, so it has to be put away here; OpenMagicSelect decides
  // on it again once its list is filled.
  UIInfo->noneHint()->set_visible(false);
  UIInfo->spiritButton()->set_enabled(true);
  if (auto npc = openedWith<Wnd_SkillSelectPanel>(objs)) OpenMagicSelect(npc, nullptr, true);
}

void Wnd_SkillSelectPanel::open(int mode, Npc* npc, AreaBase* area) {
  // The mode is both the index into these titles and the page of m_mode, so the three mode
  // constants must stay 0, 1 and 2 in this order.
  constexpr const char* Titles[] = {"选择神通", "神通", "术法"};
  _npc = npc;
  _area = area;
  ShowOrUpdate();
  UIInfo->m_frame->set_text(tr(Titles[mode]));
  UIInfo->m_mode->set_selectedIndex(mode);
  if (mode == ReadPowers) UIInfo->spiritButton()->set_title(tr("查看评论"));
  UIInfo->m_ShowInfo->set_selectedIndex(0);
  UIInfo->m_whereFrom->set_visible(!npc || !npc->get_IsLingShou());
  UIInfo->m_magicBtns->removeChildrenToPool();
}

void Wnd_SkillSelectPanel::OpenMagicSelect(Npc* npc, AreaBase* area, bool reset) {
  if (!npc) return;
  open(UsePowers, npc, area);
  if (canUsePowers(*npc))
    for (auto& name : npc->get_Practice()->Magics) addPower(name);
  // Looks at the learnt powers, not at the entries: a LingShou that has some, all of them filtered
  // out, gets the general text.
  const bool grows = npc->get_IsLingShou() && npc->get_Practice()->Magics.empty();
  UIInfo->noneHint()->set_text(tr(grows ? "它还不会神通。灵智长到了，自会领悟。" : "没有可用神通"));
  UIInfo->noneHint()->set_visible(!UIInfo->m_magicBtns->get_childCount());
  // Without a reset the page opened last comes back, as after a cancelled target. If the list has
  // become too short for it, SelectBtn shows no card.
  SelectBtn(reset ? 0 : curPageIndex);
}

// Entries come from a pool and may still carry the click handler, fading and marks of an earlier
// use, so all that a filler might leave alone is reset here.
UI_ThingMagicButton& Wnd_SkillSelectPanel::addEntry() {
  auto& entry = *as<UI_ThingMagicButton>(UIInfo->m_magicBtns->addItemFromPool());
  entry.onClick().clear();
  entry.m_cd->set_fillAmount(0);
  entry.mark()->set_visible(false);
  entry.m_cancel->set_selectedIndex(0);
  entry.m_icon->set_greyed(false);
  entry.m_icon->set_alpha(1);
  return entry;
}

// An empty filler adds no entry, so places in the list can differ from those in items: if the
// second of three is empty, the third lands at index 1.
void Wnd_SkillSelectPanel::AddBtns(const List<Action<UI_ThingMagicButton*>>& items) {
  UIInfo->m_magicBtns->removeChildrenToPool();
  for (auto& fill : items)
    if (fill) fill(&addEntry());
}

void Wnd_SkillSelectPanel::addPower(const Str& name) {
  auto power = NpcMagicBnt::GetBntData(name, _npc);
  // A power that isn't valid here gets no entry at all, while one that is valid but not enabled is
  // listed below with a faded icon.
  if (!power || !power->IsVaild(_npc, _area) || (_npc->get_InZhen() && !power->showInZhen)) return;
  if (_npc->EnemyType == g_emEnemyType::PlayerAttacker && !power->def->ShowInPAttacker) return;
  // Taken before the entry is added, so it is the new entry's own place: with two entries present,
  // the third gets index 2.
  int index = UIInfo->m_magicBtns->get_childCount();
  // Holding Shift makes a power that supports it count as not acted, so that a click uses it again
  // instead of cancelling it. This is settled while the list is built; the click handler keeps the
  // answer.
  bool acted = !(power->Shift && Actions::shiftHeld()) && power->IsActed(_npc, _area);
  auto& entry = addEntry();
  entry.set_title(power->Name);
  entry.set_icon(power->Icon);
  entry.set_data2(name);
  entry.m_cancel->set_selectedIndex(acted);
  entry.m_icon->set_alpha(power->IsEnable(_npc, _area) ? 1 : 0.35f);
  entry.onClick().set([=, this] {
    OpenPage(index);
    showPower(name, acted);
  });
}

void Wnd_SkillSelectPanel::showPower(const Str& name, bool acted) {
  auto& power = *NpcMagicBnt::GetBntData(name, _npc);
  const Str desc = power.UseMyUBB ? GMyUBB::Plain(power.Desc, _npc) : power.Desc;
  SetDes(formatText("{0}\n{1}\n{2}", power.Name, desc, power.GetCostDesc(_npc)));
  UIInfo->m_Use->set_title(acted ? tr("取消使用") : tr("使用"));
  UIInfo->m_Use->set_greyed(!power.IsEnable(_npc, _area));
  // Replaces the handler of the card shown before, so the one button always acts for the power on
  // display.
  UIInfo->m_Use->onClick().set([=, this] { use(name, acted); });
}

void Wnd_SkillSelectPanel::use(const Str& name, bool acted) {
  auto& power = *NpcMagicBnt::GetBntData(name, _npc);
  // The button is only greyed, not disabled, and things may have changed since the card was drawn,
  // so the test is made again. Cancelling needs no such test.
  if (!acted && !power.IsEnable(_npc, _area)) return Prompt::tip(tr("不能使用"));
  // A new use makes room for picking a target. Cancelling leaves the window open, and
  // BackMagicSelect below rebuilds the list on the same page.
  if (!acted) Hide();
  Engine::guarded("using a power", [&] { ReplayMgr::perform<ReplayCommandMagic>(_npc, name); });
  if (acted) return BackMagicSelect();
  // Read after the command has run, because its effect on the mode shows whether the power now
  // waits for a target. Only then does cancelling lead back to this window.
  auto mode = UILogicMgr::Instance->Mode;
  isInSkill = mode == g_emUILogicMode::IndividualCommand || mode == g_emUILogicMode::MagicCommand;
  if (isInSkill) Actions::onCancel(method(this, &Wnd_SkillSelectPanel::BackMagicSelect));
}

// The way back is forgotten as soon as the mode changes.
bool Wnd_SkillSelectPanel::waitsForTarget() { return isInSkill && UILogicMgr::Instance->afterCancelling; }

// The mode is reset only while the target is still awaited, so a command begun since then isn't
// broken off. The flag goes last because waitsForTarget reads it.
void Wnd_SkillSelectPanel::HideSelectSkill() {
  if (waitsForTarget()) UILogicMgr::Instance->ToDefaultMode();
  isInSkill = false;
}

// Goes through a click, so the entry's own handler opens the page, whoever filled the list. An
// index outside the list closes the card.
void Wnd_SkillSelectPanel::SelectBtn(int index) {
  if (index < 0 || index >= UIInfo->m_magicBtns->get_childCount()) return UIInfo->m_ShowInfo->set_selectedIndex(0);
  as<UI::Button>(UIInfo->m_magicBtns->getChildAt(index))->click(false);
}

void Wnd_SkillSelectPanel::OpenPage(int index, const Action<bool>& onPageOpen) {
  auto& list = *UIInfo->m_magicBtns;
  bool exists = index >= 0 && index < list.get_childCount();
  UIInfo->m_ShowInfo->set_selectedIndex(exists);
  for (int i = 0; i < list.get_childCount(); ++i)
    as<UI_ThingMagicButton>(list.getChildAt(i))->m_Fire->set_selectedIndex(i == index);
  // Only an existing page is remembered. Index 5 in a list of three hides the card and clears all
  // highlights but leaves curPageIndex as it was.
  if (exists) list.scrollToView(curPageIndex = index);
  if (onPageOpen) onPageOpen(exists);
}

void Wnd_SkillSelectPanel::SetDes(const Str& txt) {
  // An empty text leaves the former description standing.
  if (!txt.empty()) UIInfo->description()->text()->set_text(Str(KStringUtl::ReplaceWrap(txt.sv())));
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_skill_select_panel.inc"
