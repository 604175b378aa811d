/*
 * Lets the player look over the people in an NpcRandomMechine, generate them anew, rename them and
 * take them into the game. Index 0 is the lead, whose experiences also decide how many others
 * there are. Changes to a person run through regenerate, which settles the number of slots, and
 * then select, which redraws the tabs and the property panel from the machine. Begin must show the
 * window before it hands over the people, because InitData draws into controls that OnInit sets
 * up. At the end, enter takes the people out of the window, hides it and starts the game.
 */
#include "ui/windows/menu/wnd_npc_gentrate.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/events/global_event.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "core/text/format.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/wisdom_race_kind.h"
#include "game/define/game_define.h"
#include "game/enter_game.h"
#include "game/enums/event.h"
#include "game/enums/game_error.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world_debug_value.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_defs.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_NpcPropertyPanel.h"
#include "ui/bindings/UI_RoleGraphPanel.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt_NpcGenerate.h"
#include "ui/framework/opened_with.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/windows/prompt.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

// The number of people a new lead starts from, before the experiences add to it or take from it.
constexpr int UsualNumber = 3;

void Wnd_NpcGentrate::Begin(NpcRandomMechine* people, bool first) {
  // The flag travels as an opening argument and comes back in OnShowUpdate as Frist, which later
  // decides how enter treats a failure.
  get_Instance()->ShowOrUpdate({first});
  get_Instance()->InitData(people);
}

void Wnd_NpcGentrate::OnInit() {
  SingletonWindowEx::OnInit();
  noclose = true;
  SetFull();
  events_.add(g_emEvent::NpcSlotChanged, [this](Thing* who, const List<Value>& args) { OnNpcSlotChanged(who, args); });
  auto& info = *UIInfo;
  face_ = make<FaceEditor>(info.faceEditor().get(), [this] { select(selected()); });
  info.m_loading->set_visible(false);
  info.people()->onClickItem().add([this] { select(selected()); });
  info.m_entergame->onClick().add(this, &Wnd_NpcGentrate::clickOK);
  info.m_back->onClick().add([] {
    const auto leave = [] { GameWatch::Instance()->Back2Menu({.told = true}); };
    if (!GameWatch::Instance()->TrueQuit) return leave();  // a game that has begun asks for itself
    Prompt::confirm(ownText("返回主菜单将会失去这些人物和新游戏的全部设置，确定要返回吗？"), leave);
  });
  auto& panel = *info.m_PropertyPanel;
  NpcPropertyPanel = make<Panel_NpcPropertyPanel>(&panel);
  NpcPropertyPanel->slotsChanged = [this] { RefreshNpcCount(); };
  panel.rerollButton()->onClick().add([this] { RandomNpc(selected()); });
  panel.fromNameButton()->onClick().add(this, &Wnd_NpcGentrate::makeFromName);
  panel.renameButton()->onClick().add(this, &Wnd_NpcGentrate::SetName);
  panel.faceButton()->onClick().add([this] { face_->open(Mechine->npcs[selected()]); });
  panel.talentRow()->set_visible(RuntimeVar::get_Var()->FiveBaseScale < 1);
  panel.talentWarning()->set_tooltip(TFMgr::Get("勾选了真仙模式的【人才难寻】，凡人资质变差"));
  panel.m_Mode->set_selectedIndex(0);

  // Both lists must grow in step, since the caption at one index belongs to the race at the same
  // index in the other. An entry added to just one would shift the races behind the captions.
  auto names = List<Str>::make(), races = List<Str>::make();
  names.Add(TFMgr::Get("随机种族"));
  races.Add({});
  for (auto& race : NpcMgr::GentrateNpcRaces) {
    names.Add(NpcMgr::Instance->GetRaceDef(race)->DisplayName);
    races.Add(race);
  }
  panel.races()->set_items(names);
  panel.races()->set_values(races);
  panel.races()->set_selectedIndex(0);
}

void Wnd_NpcGentrate::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  Frist = openedWith<Wnd_NpcGentrate>(objs);
  if (MapCamera::Instance) MapCamera::Instance->HideCameraRender();
  // This can run again while the window is already open. The exchange lets the lock be taken once,
  // so that the single unlock in OnHide balances it. Without a TeachExMgr the flag stays false and
  // nothing is unlocked later.
  if (TeachExMgr::Instance && !std::exchange(holdsInput_, true)) TeachExMgr::Instance->LockInput();
  events_.start();
  NpcPropertyPanel->OnShow({});
}

void Wnd_NpcGentrate::OnHide() {
  if (MapCamera::Instance) MapCamera::Instance->ShowCameraRender();
  if (std::exchange(holdsInput_, false) && TeachExMgr::Instance) TeachExMgr::Instance->UnLockInput();
  events_.stop();
  NpcPropertyPanel->OnHide();
  SingletonWindowEx::OnHide();
}

void Wnd_NpcGentrate::OnUpdate() {
  // Mechine is null before InitData and again once enter has taken the people. The mark set here
  // means that the lead has no experience yet, and clickOK reads its visibility to decide whether
  // to ask.
  if (Mechine && !Mechine->npcs.empty())
    UIInfo->m_NeedEPoint->set_visible(Mechine->npcs[0]->PropertyMgr->ExperienceList.empty());
  SingletonWindowEx::OnUpdate();
}

// --- The people ---

int Wnd_NpcGentrate::selected() const { return std::max(UIInfo->people()->get_selectedIndex(), 0); }

// The index must be that of an existing person. The list gets its length first, so that the index
// can be selected and UpdateHead finds a tab for each person; UpdateHead in turn reads the new
// selection for its tooltips.
void Wnd_NpcGentrate::select(int index) {
  UIInfo->people()->set_numItems(Mechine->npcs.Count());
  UIInfo->people()->set_selectedIndex(index);
  UpdateHead();
  UpdateNpcsMaxSkillScore();
  NpcPropertyPanel->UpdateData(Mechine->npcs[index]);
}

static Str feelingsOf(Npc* npc, Npc* other) {
  auto relation = npc->get_RelationData()->GetRelationData(other);
  if (!relation) return {};
  Str lines;
  float total = 0;
  for (auto& [name, labels] : relation->FavourLables)
    for (auto& label : labels) {
      // Each label is resolved against the sum of those before it, so their order matters. With
      // values of 10 and then -4, the second is looked up at a total of 10, and the total ends at
      // 6.
      auto def = label->def->GetRealDef(total);
      if (def->Value == 0) continue;
      Str reason = GameDefine::GetFixedStory(npc, def->DisplayName, other, label->ExTxt);
      // A plus sign is put before positive values, while negative ones bring their own minus.
      lines += formatText("[{0}] {2}{1}\n", reason, def->Value, def->Value > 0 ? "+" : "");
      total += def->Value;
    }
  return lines.empty() ? lines : TFMgr::Get("{0}与{1}感情基础\n{2}", {npc->get_Name(), other->get_Name(), lines});
}

void Wnd_NpcGentrate::UpdateHead() {
  for (int i = 0; auto& npc : Mechine->npcs) {
    auto tab = as<UI::InGame::UI_WndBnt_NpcGenerate>(UIInfo->people()->getChildAt(i++));
    tab->set_title(npc->get_Name());
    tab->m_Mode->set_selectedIndex(npc->IsLead);
    // The tooltip tells how the selected person feels about the one on the tab, not the other way
    // round.
    tab->set_tooltip(feelingsOf(Mechine->npcs[selected()], npc));
  }
}

// The first is the lead. Who was an animal keeps that experience.
void Wnd_NpcGentrate::markLead() {
  Npc* lead = Mechine->npcs[0];
  lead->IsLead = true;
  // A lead with a Reaincarnate other than 0 doesn't get this experience, whatever the race.
  if (lead->Reaincarnate == 0 && lead->get_Race()->WisdomRaceKind == g_emWisdomRaceKind::YaoGuai)
    lead->PropertyMgr->AddExperience("YaoGuai_Experiences0");
}

void Wnd_NpcGentrate::InitData(NpcRandomMechine* mechine) {
  Mechine = mechine;
  // Novice mode goes before old data. With neither, the people stay as the machine brought them.
  if (GameWatch::Instance()->NewbeeMode)
    makeNovices();
  else if (auto old = GameWatch::Instance()->OldData)
    makeReborn(*old);
  markLead();
  select(0);
}

void Wnd_NpcGentrate::ClearNpcSolt(int count) {
  int now = Mechine->npcs.Count();
  // With 3 people and a newslot of -1 this gives 2; with -5 it gives -2, which is raised to 1
  // below, so that there is always a lead. Clearing newslot keeps a change from being counted
  // twice, and a call with a set number discards what was waiting.
  if (count == 0) count = now + newslot;
  newslot = 0;
  count = std::max(count, 1);
  for (; now < count; ++now) Mechine->AddNpcSlot();
  for (; now > count; --now) Mechine->RemoveNpcSlot();
}

void Wnd_NpcGentrate::OnNpcSlotChanged(Thing*, const List<Value>& args) {
  int change = args[0].to<int>();
  // While a person is being generated the change is just added up, as resizing now would alter the
  // list under the running call. At other times it takes effect at once.
  if (randoming)
    newslot += change;
  else
    ClearNpcSolt(Mechine->npcs.Count() + change);
}

// The experiences of a new lead decide anew how many come along.
void Wnd_NpcGentrate::regenerate(int index, const std::function<void()>& make) {
  // Starting from the usual number keeps the previous lead's extra slots from piling up. If the
  // new experiences add 1, newslot becomes 1 and ClearNpcSolt(0) turns 3 people into 4.
  if (index == 0) ClearNpcSolt(UsualNumber);
  {
    // The braces end the deferral before the slots are settled.
    const Raised drawing(randoming);
    make();
  }
  // For the others the number stays as it is; what they left in newslot is dropped by the next
  // call with a set number.
  if (index != 0) return;
  ClearNpcSolt(0);
  markLead();
}

// The refusal is for novices.
bool Wnd_NpcGentrate::mayChangePeople(const char* refusal) const {
  auto watch = GameWatch::Instance();
  // Free choice needs both modes off. In novice mode the caller's text is shown, otherwise the one
  // for the reborn.
  if (!watch->NewbeeMode && !watch->OldData) return true;
  Prompt::tell(TFMgr::Get(watch->NewbeeMode ? refusal : "轮回模式下不能改变角色，请直接进入游戏。"));
  return false;
}

void Wnd_NpcGentrate::RandomNpc(int index) {
  if (!mayChangePeople("新人模式下不能改变角色，请直接开始游戏。")) return;
  Str race = UIInfo->m_PropertyPanel->races()->get_value();
  regenerate(index,
             [&] { Mechine->RandomNpc(index, true, g_emNpcSex::None, 0, false, {}, {}, false, /*NoG3=*/false, race); });
  select(index);
}

void Wnd_NpcGentrate::UpdateNpcsMaxSkillScore() {
  auto best = Panel_NpcPropertyPanel::BestSkills::make();
  // The kinds are walked by number, both ends included, so a new kind is counted only if its value
  // lies between these two.
  for (int kind = int(g_emNpcSkillType::Fight); kind <= int(g_emNpcSkillType::DanQi); ++kind)
    for (auto& npc : Mechine->npcs) {
      float& value = best[g_emNpcSkillType(kind)];
      value = std::max(value, npc->PropertyMgr->SkillData->GetSkillEvaluate(g_emNpcSkillType(kind)).x);
    }
  NpcPropertyPanel->SetUpdateNpcsMaxSkillScore(best);
}

// --- Into the game ---

void Wnd_NpcGentrate::clickOK() {
  // QuickEnter skips both questions, the one about experiences and the one about the number of
  // people.
  if (WorldDebugValue::QuickEnter) return enter();
  if (!UIInfo->m_NeedEPoint->get_visible() || GameWatch::Instance()->OldData) return EnterGame2();
  Prompt::confirm(TFMgr::Get("主要角色未选择经历,确定要直接进入游戏吗？"), [this] { EnterGame2(); });
}

// Advises new players to begin with two to four people.
void Wnd_NpcGentrate::EnterGame2() {
  int count = Mechine->npcs.Count();
  // Without a GlobleDataMgr the player counts as new. A NewCount of 3 still gets the advice, 4 no
  // longer does.
  bool experienced = GlobleDataMgr::Instance && GlobleDataMgr::Instance->NewCount > 3;
  // Two, three or four people enter directly; 1 brings the warning about too few and 5 the one
  // about too many.
  if (experienced || (count > 1 && count <= 4)) return enter();
  Str warning = TFMgr::Get(count <= 1 ? "初始人员偏少，可能会因为人手的不足带来生存的压力。"
                                      : "初始人员偏多，可能会因为物资不够而带来生存的压力。");
  Prompt::confirm(warning + TFMgr::Get("\n因为你尚未完全熟悉游戏,建议使用二到四人开局。\n要直接进入吗？"),
                  [this] { enter(); });
}

void Wnd_NpcGentrate::enter() {
  // Emptying Mechine first makes OnUpdate leave the people alone, while the local reference holds
  // them until EnterGame is done.
  Ref<NpcRandomMechine> people = std::exchange(Mechine, nullptr);
  HideImmediately();
  try {
    EnterGame(people, Frist);
  } catch (const std::exception& e) {
    // Just a new game falls back to the menu here; in other cases the caller has to deal with the
    // exception. The error is set before the return, so that it is there when the menu opens.
    if (!Frist) throw;
    KLog::Err("{0}", e.what());
    auto watch = GameWatch::Instance();
    watch->Error = g_emGameError::LoadFail;  // the menu tells it; half a game has no buttons that would lead there
    watch->Back2Menu({.told = true});
  }
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_npc_gentrate.inc"
