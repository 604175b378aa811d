/*
 * Lets the player choose how one NPC fights and, for an animal that has finished evolving, which
 * body shape it takes. OnInit ties the buttons to changes; a click applies its change to the NPC
 * in _npc and then calls refresh, which reads the values back from that NPC, so the window holds
 * no settings of its own. Attack, defence and target changes go through ReplayMgr, while the shape
 * is set on the NPC directly.
 */
#include "ui/windows/npc/wnd_npc_setting.h"

#include "game/replay/replay_mgr.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_Atk_New.h"
#include "ui/bindings/UI_Button_Def_New.h"
#include "ui/bindings/UI_Button_Target_New.h"
#include "ui/bindings/UI_Button_Yz.h"
#include "ui/bindings/UI_Button_Yz_New.h"
#include "ui/bindings/UI_wenhao.h"
#include "ui/framework/opened_with.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

namespace {

using Change = ReplayCommandSetting;

struct Setting {
  const char *label, *tip;
};
constexpr Setting Attacks[] = {{"击败模式", "[击败模式]\n攻击目标，点到为止"},
                               {"击杀模式", "[击杀模式]\n攻击目标，不死不休"}};
constexpr Setting Defences[] = {{"自动反击(关)", "[关闭]\n防御及保护，开启后会自动反击发起攻击的敌人"},
                                {"自动反击(开)", "[打开]\n防御及保护，开启后会自动反击发起攻击的敌人"}};
constexpr Setting Targets[] = {{"仅外门", "[仅外门]\n自动攻击目标"},
                               {"仅内门", "[仅内门]\n自动攻击目标"},
                               {"外门及内门", "[外门及内门]\n自动攻击目标"}};
constexpr Setting Forms[] = {
    {"兽形态", "[兽形态]\n变身成兽形态"}, {"妖形态", "[妖形态]\n变身成妖形态"}, {"人形态", "[人形态]\n变身成人形态"}};
constexpr int EvolutionFinished = 2;

// A negative setting turns into a huge size_t, so one test rejects both ends of the range. A value
// without an entry leaves the previous text and tooltip in place.
void show(std::span<const Setting> settings, size_t value, Element* label, Element* help) {
  if (value >= settings.size()) return;
  label->set_text(tr(settings[value].label));
  help->set_tooltip(tr(settings[value].tip));
}

}  // namespace

void Wnd_NpcSetting::ShowSet(Npc* npc) {
  if (npc) get_Instance()->ShowOrUpdate({npc});
}

void Wnd_NpcSetting::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_mapinfo);
  clickback = true;
  auto changes = [this](Element* button, const Action<Npc*>& change) {
    // _npc is read at click time, so the handlers need no renewal when the window moves on to
    // another NPC.
    button->onClick().add([this, button, change] {
      if (!button->get_greyed()) change(_npc);
      refresh();
    });
  };
  changes(ui.m_atk, [](Npc* npc) { ReplayMgr::perform<Change>(npc, Change::Attack, !npc->AtkMode); });
  changes(ui.m_def, [](Npc* npc) { ReplayMgr::perform<Change>(npc, Change::Defence, !npc->DefMode); });
  changes(ui.m_target, [](Npc* npc) { ReplayMgr::perform<Change>(npc, Change::Targets, npc->TargetMode % 2 + 1); });
  // The capture copies the counter before raising it: m_atk2 gets 0, m_atk3 gets 1 and m_atk gets
  // 2. These numbers are positions in Forms, so both orders must stay the same.
  for (int form = 0; Element * button : {ui.m_yz->m_atk2, ui.m_yz->m_atk3, ui.m_yz->m_atk})
    changes(button, [form = form++](Npc* npc) { npc->SetAnimalHumanBodyType(form); });
}

void Wnd_NpcSetting::OnShowUpdate(const Objects& objs) {
  // An update without objects keeps the NPC that is already shown.
  if (!objs.empty()) _npc = openedWith<Wnd_NpcSetting>(objs);
  if (!_npc) return Hide();
  refresh();
}

void Wnd_NpcSetting::refresh() {
  auto& ui = *UIInfo;
  auto& npc = *_npc;
  // AnimalHumanFrom is read after get_HumanFromAnimal has said yes, here and below.
  bool shifts = npc.get_HumanFromAnimal() && npc.AnimalHumanFrom->state == EvolutionFinished;
  ui.m_mapinfo->set_text(npc.GetName());
  ui.m_IsD->set_selectedIndex(npc.get_IsDisciple());
  ui.m_IsYao->set_selectedIndex(shifts);
  ui.m_atk->m_AtkMode->set_selectedIndex(npc.AtkMode);
  ui.m_def->m_DefMode->set_selectedIndex(npc.DefMode);
  ui.m_def->set_enabled(!npc.get_IsLingShou());
  // The page is one above the mode, but the text uses the mode itself: mode 2 selects page 3 and
  // Targets[2].
  ui.m_target->m_Mode->set_selectedIndex(npc.TargetMode + 1);
  ui.m_target->set_greyed(!npc.get_IsDisciple() || npc.get_IsLingShou());
  show(Attacks, npc.AtkMode, ui.attackText(), ui.attackHelp());
  show(Defences, npc.DefMode, ui.defenceText(), ui.defenceHelp());
  show(Targets, npc.TargetMode, ui.targetText(), ui.targetHelp());
  if (!shifts) return;
  ui.m_yz->m_yao->set_selectedIndex(npc.AnimalHumanFrom->bodyType);
  show(Forms, npc.AnimalHumanFrom->bodyType, ui.formText(), ui.formHelp());
}

// Somebody else may have been selected meanwhile.
void Wnd_NpcSetting::OnHide() {
  SingletonWindowEx::OnHide();
  auto screen = Wnd_GameMain::get_Ready();
  if (screen && _npc && _npc->IsValid && screen->PanelThingInfo->thing.get() == _npc.get())
    screen->ShowThingInfo(_npc, nullptr);
}

}  // namespace Tolvaran

#include "ui/windows/npc/wnd_npc_setting.inc"
