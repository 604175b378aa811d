#include "ui/windows/menu/wnd_npc_gentrate.h"

#include "assets/tf_mgr.h"
#include "core/events/global_event.h"
#include "core/text/format.h"
#include "game/enter_game.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_RoleGraphPanel.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt_NpcGenerate.h"
#include "ui/framework/system_pause.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

namespace {

constexpr int USUAL_NUMBER = 3;

// Runs `act` when the player says yes, and `always` with any answer.
void ask(const Str& question, const Action<>& always, const Action<>& act) {
  Wnd_Message::Show(
      question, 2,
      [=](const Str& answer) {
        always();
        if (answer == "1") act();
      },
      true);
}

}  // namespace

void Wnd_NpcGentrate::Begin(NpcRandomMechine* people, bool first) {
  get_Instance()->ShowOrUpdate({first});
  get_Instance()->InitData(people);
}

void Wnd_NpcGentrate::OnInit() {
  SingletonWindowEx::OnInit();
  noclose = true;
  SetFull();
  auto& info = *UIInfo;
  info.m_n88->set_visible(false);
  info.m_loading->set_visible(false);
  info.m_n67->onClickItem().add([this] { select(selected()); });
  info.m_entergame->onClick().add(this, &Wnd_NpcGentrate::clickOK);
  info.m_back->onClick().add([] { GameWatch::Instance()->Back2Menu(true, false); });
  auto& panel = *info.m_PropertyPanel;
  NpcPropertyPanel = make<Panel_NpcPropertyPanel>(&panel);
  NpcPropertyPanel->slotsChanged = [this] { RefreshNpcCount(); };
  panel.m_n48->onClick().add([this] { RandomNpc(selected()); });
  panel.m_n78->set_visible(false);
  panel.m_n152->set_visible(false);
  panel.m_n76->onClick().add(this, &Wnd_NpcGentrate::rename);
  panel.m_Mode->set_selectedIndex(0);

  auto names = List<Str>::make(), races = List<Str>::make();
  names.Add(TFMgr::Get("随机种族"));
  races.Add({});
  for (auto& race : NpcMgr::GentrateNpcRaces) {
    names.Add(NpcMgr::Instance->GetRaceDef(race)->DisplayName);
    races.Add(race);
  }
  panel.m_n260->set_items(names);
  panel.m_n260->set_values(races);
  panel.m_n260->set_selectedIndex(0);
}

void Wnd_NpcGentrate::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  Frist = !objs.empty() && objs[0].to<bool>();
  if (!std::exchange(pause, true)) SystemPause::hold();
  EventMgr::Instance->RegisterEvent(g_emEvent::NpcSlotChanged, method(this, &Wnd_NpcGentrate::OnNpcSlotChanged));
  NpcPropertyPanel->OnShow({});
}

void Wnd_NpcGentrate::OnHide() {
  if (std::exchange(pause, false)) SystemPause::release();
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::NpcSlotChanged, method(this, &Wnd_NpcGentrate::OnNpcSlotChanged));
  NpcPropertyPanel->OnHide();
  SingletonWindowEx::OnHide();
}

void Wnd_NpcGentrate::OnUpdate() {
  if (Mechine && !Mechine->npcs.empty())
    UIInfo->m_NeedEPoint->set_visible(Mechine->npcs[0]->PropertyMgr->ExperienceList.empty());
  SingletonWindowEx::OnUpdate();
}

// --- The people ---

int Wnd_NpcGentrate::selected() const { return std::max(UIInfo->m_n67->get_selectedIndex(), 0); }

void Wnd_NpcGentrate::select(int index) {
  auto& tabs = *UIInfo->m_n67;
  tabs.set_numItems(Mechine->npcs.Count());
  for (int i = 0; i < Mechine->npcs.Count(); ++i) {
    auto tab = as<UI::InGame::UI_WndBnt_NpcGenerate>(tabs.getChildAt(i));
    tab->set_title(Mechine->npcs[i]->get_Name());
    tab->m_Mode->set_selectedIndex(Mechine->npcs[i]->IsLead);
  }
  tabs.set_selectedIndex(index);
  NpcPropertyPanel->UpdateData(Mechine->npcs[index], true, true);
}

// The first is the lead. Who was an animal keeps that experience.
void Wnd_NpcGentrate::markLead() {
  Npc* lead = Mechine->npcs[0];
  lead->IsLead = true;
  if (lead->Reaincarnate == 0 && lead->get_Race()->WisdomRaceKind == g_emWisdomRaceKind::YaoGuai)
    lead->PropertyMgr->AddExperience("YaoGuai_Experiences0");
}

void Wnd_NpcGentrate::InitData(NpcRandomMechine* mechine) {
  Mechine = mechine;
  markLead();
  UpdateNpcsMaxSkillScore();
  select(0);
}

void Wnd_NpcGentrate::ClearNpcSolt(int count) {
  int now = Mechine->npcs.Count();
  if (count == 0) count = now + newslot;
  newslot = 0;
  count = std::max(count, 1);
  for (; now < count; ++now) Mechine->AddNpcSlot();
  for (; now > count; --now) Mechine->RemoveNpcSlot();
}

void Wnd_NpcGentrate::OnNpcSlotChanged(Thing*, const List<Value>& args) {
  int change = args[0].to<int>();
  if (randoming)
    newslot += change;
  else
    ClearNpcSolt(Mechine->npcs.Count() + change);
}

void Wnd_NpcGentrate::RandomNpc(int index) {
  if (index == 0) ClearNpcSolt(USUAL_NUMBER);
  randoming = true;
  Mechine->RandomNpc(index, true, g_emNpcSex::None, 0, false, {}, {}, false, false,
                     UIInfo->m_PropertyPanel->m_n260->get_value());
  randoming = false;
  if (index == 0) {
    ClearNpcSolt(0);
    markLead();
  }
  UpdateNpcsMaxSkillScore();
  select(index);
}

void Wnd_NpcGentrate::UpdateNpcsMaxSkillScore() {
  auto best = Panel_NpcPropertyPanel::BestSkills::make();
  for (int kind = int(g_emNpcSkillType::Fight); kind <= int(g_emNpcSkillType::DanQi); ++kind)
    for (auto& npc : Mechine->npcs) {
      float& value = best[g_emNpcSkillType(kind)];
      value = std::max(value, npc->PropertyMgr->SkillData->GetSkillEvaluate(g_emNpcSkillType(kind)).x);
    }
  NpcPropertyPanel->SetUpdateNpcsMaxSkillScore(best);
}

// The family name stays.
void Wnd_NpcGentrate::rename() {
  Ref<Npc> npc = Mechine->npcs[selected()];
  if (npc->ComeNpc || !npc->SpecailDesc.empty()) {
    Wnd_Message::Show(TFMgr::Get("轮回者不能改变姓名。"), 1);
    return;
  }
  Str family = npc->PropertyMgr->PrefixName;
  Wnd_Message::ShowInput(npc->PropertyMgr->SuffixName, TFMgr::Get("改名"), [=, this](const Str& given) {
    bool taken = false;
    for (auto& other : Mechine->npcs)
      taken |= other != npc && other->PropertyMgr->PrefixName == family && other->PropertyMgr->SuffixName == given;
    if (taken || GameUlt::WordCheck(family + given)) {
      Wnd_Message::Show(TFMgr::Get(taken ? "这个姓名已经存在了" : "文中含有敏感词汇，请斟酌后重书"), 1);
      return;
    }
    npc->PropertyMgr->ChangeName(family, given);
    npc->SetName({});
    select(selected());
  });
}

// --- Into the game ---

void Wnd_NpcGentrate::clickOK() {
  if (std::exchange(isButtonClicked, true)) return;
  if (!UIInfo->m_NeedEPoint->get_visible()) return warnAboutNumber();
  ask(
      TFMgr::Get("主要角色未选择经历,确定要直接进入游戏吗？"), [this] { isButtonClicked = false; },
      [this] { warnAboutNumber(); });
}

// Who is new to the game is told what number is best.
void Wnd_NpcGentrate::warnAboutNumber() {
  int count = Mechine->npcs.Count();
  bool experienced = GlobleDataMgr::Instance && GlobleDataMgr::Instance->NewCount > 3;
  if (experienced || (count > 1 && count <= 4)) return enter();
  Str warning = TFMgr::Get(count <= 1 ? "初始人员偏少，可能会因为人手的不足带来生存的压力。"
                                      : "初始人员偏多，可能会因为物资不够而带来生存的压力。");
  ask(
      warning + TFMgr::Get("\n因为你尚未完全熟悉游戏,建议使用二到四人开局。\n要直接进入吗？"),
      [this] { isButtonClicked = false; }, [this] { enter(); });
}

void Wnd_NpcGentrate::enter() {
  isButtonClicked = false;
  Ref<NpcRandomMechine> people = std::exchange(Mechine, nullptr);
  HideImmediately();
  EnterGame(people, Frist);
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_npc_gentrate.inc"
