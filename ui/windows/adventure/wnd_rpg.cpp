/*
 * Keeps the adventure screen in step with the party's leader and turns clicks and keys into orders
 * for that person. UpdatePlayerData sets the leader and the ring of the others, then refreshes the
 * cards, the cultivation readout and the powers; switchTo turns that ring and goes back through
 * it. OnUpdate refreshes what changes between frames and leaves the leader's parts alone until
 * there is a valid leader and an adventure. The event watch is filled in OnInit, started in
 * OnShown and stopped in OnHide.
 */
#include "ui/windows/adventure/wnd_rpg.h"

#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/ui_logic_mode.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/evolution/animal_thoughts.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_Button_NpcData2.h"
#include "ui/bindings/UI_FabaoItem.h"
#include "ui/bindings/UI_FabaoSlider.h"
#include "ui/bindings/UI_GameDiyLable.h"
#include "ui/bindings/UI_ProgressBar_TaiJi.h"
#include "ui/bindings/UI_StateBnt.h"
#include "ui/bindings/UI_WndBnt_Menu.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/windows/adventure/vitals.h"
#include "ui/windows/adventure/wnd_rpg_map_bags.h"
#include "ui/windows/hud/hot_keys.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/skill_buttons.h"
#include "ui/windows/panels/thing_panel.h"
#include "work/enums/individual_command_type.h"
#include "work/job_npc_engine.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

using Card = Panel_RoleState_RPG;

constexpr Color32 HealthColour(0x33, 0xCC, 0x00), DaoColour(0x00, 0x99, 0xFF), GodColour(0xF7, 0xD9, 0x5F),
    BodyColour(0xF3, 0x58, 0x58);

// Gives null for anybody but a disciple of the Body kind, so callers use the result both as the
// test and as the data.
BodyPractice* bodyPracticeOf(Npc* npc) {
  return npc->get_IsDisciple() && npc->get_GongKind() == g_emGongKind::Body
             ? npc->get_Practice()->BodyPracticeData.get()
             : nullptr;
}

// The first test guards the second: AnimalHumanFrom is read only for somebody who was an animal.
bool changesForm(Npc* npc) { return npc->get_HumanFromAnimal() && npc->AnimalHumanFrom->state == AToHFrom::HasPassed; }

}  // namespace

// --- Setting up ---

void Wnd_RPG::OnInit() {
  SingletonWindowEx::OnInit();
  bringToFontOnClick = false;
  clickback = true;
  auto& ui = *UIInfo;
  leaderCard_ = new Card(ui.m_PanelPlayerState, {});
  thingPanel_ = new Panel_ThingInfo_RPG(ui.m_PanelThingInfo);
  powers_.bind(&ui);
  enemies_.bind(ui.enemies());
  mapSkills.bind(ui.m_mapskill);
  countDown.bind(ui.countDown());
  // Other people's changes are ignored, and so is an event that comes before there is a leader.
  events_.add(g_emEvent::SkillsNumUpdate, [this](Thing* who, const List<Value>&) {
    if (who && who == leader_) powers_.rebuild(leader_);
  });
  bindInfoPages();
  bindPickers();

  // The tooltip is put together when it is asked for, not here. The lambda keeps the bare pointers
  // tip and key, so pass string literals or other text that outlives the button.
  auto bind = [this](Element* button, void (Wnd_RPG::*act)(), const char* tip, const char* key) {
    button->onClick().set([this, act] { (this->*act)(); });
    button->setTooltip([tip, key](Element*, const Value&) { return withHotKey(tr(tip), key); });
  };
  bind(ui.m_atk, &Wnd_RPG::QuickAtk, "攻击", "Attack");
  bind(ui.m_sprint, &Wnd_RPG::DoSprint, "冲刺", "Sprint");
  bind(ui.m_stop, &Wnd_RPG::StopJob, "停手", "StopJob");
  bind(ui.moveSwitch(), &Wnd_RPG::ChangeMoveState, "腾空或落地", "Flying");
  ui.bagButton()->onClick().set([] {
    auto bag = Wnd_RPGMapBags::get_Instance();
    bag->get_isShowing() ? bag->Hide() : bag->ShowOrUpdate();
  });
  for (auto& half : {ui.m_State->m_Left, ui.m_State->m_Right}) half->set_fillMethod(UI::FillMethod::Vertical);
  ui.m_sprint->m_cd->set_visible(true);
  ui.m_State->m_Left->set_color(HealthColour);
}

void Wnd_RPG::bindInfoPages() {
  auto& ui = *UIInfo;
  auto opens = [this](Element* control, Card::InfoPage page) {
    control->onClick().set([this, page] { leaderCard_->SelectNpc(page); });
  };
  opens(ui.m_MiraclesIcon, Card::Practice);
  opens(ui.m_State->m_Touch, Card::Health);
  ui.m_State->m_Touch->setTooltip([this](Element*, const Value&) {
    return leader_ ? vitalsTip(leader_, tr("健康值"), leader_->get_IsDisciple()) : Str();
  });
  // Pages are numbered on from Card::Properties in the order of this list: m_Property gets that
  // page, m_Socializing the next, m_Health the one after. Reordering the buttons or the enum alone
  // would open the wrong pages.
  int page = Card::Properties;
  for (auto& button : {ui.m_Property, ui.m_Socializing, ui.m_Health, ui.m_Practice, ui.m_Equip}) {
    opens(button, Card::InfoPage(page++));
    button->set_tooltip(tr("点击打开{0}面板", button->get_title()));
  }
}

void Wnd_RPG::bindPickers() {
  UI::ComboBox *stances = UIInfo->stances(), *forms = UIInfo->forms();
  stances->onChanged().set([this, stances] {
    if (auto body = leader_ ? bodyPracticeOf(leader_) : nullptr) body->ChangeAttitude(stances->get_value());
  });
  forms->set_items({tr("兽"), tr("妖"), tr("人")});
  forms->set_tips({tr("变身成兽形态"), tr("变身成妖形态"), tr("变身成人形态")});
  // The index of the choice serves as the body type, so the items must stay in the order beast,
  // demon, human. Afterwards the picker is set from the leader's own bodyType, so it shows the
  // form the leader really has.
  forms->onChanged().set([this, forms] {
    if (!leader_ || !changesForm(leader_)) return;
    leader_->SetAnimalHumanBodyType(forms->get_selectedIndex());
    forms->set_selectedIndex(leader_->AnimalHumanFrom->bodyType);
    leaderCard_->UpdateData(leader_.get(), false);
  });
}

void Wnd_RPG::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  SetFull();
  events_.start();
  thingPanel_->OnShow({});
}

void Wnd_RPG::OnHide() {
  thingPanel_->OnHide();
  events_.stop();
  SingletonWindowEx::OnHide();
}

void Wnd_RPG::UpdateThingInfo(OrNull<Thing> selectedThing, const List<Ref<Thing>>& selectedThingList) {
  thingPanel_->UpdateData(selectedThing, selectedThingList);
}

// --- The party ---

void Wnd_RPG::UpdatePlayerData(Npc* npc, const List<Ref<Npc>>& npcs) {
  // The leader is stored first because the helpers below read leader_ and not the argument. The
  // others are copied, so that taking the leader out leaves the caller's list as it was; a null
  // list counts as a party of one.
  leader_ = npc;
  others_ = npcs.isNull() ? List<Ref<Npc>>::make() : npcs.copy();
  others_.Remove(leader_);
  leaderCard_->UpdateData(npc, false);
  UIInfo->forms()->set_visible(changesForm(npc));
  if (changesForm(npc)) UIInfo->forms()->set_selectedIndex(npc->AnimalHumanFrom->bodyType);
  showOthers();
  showCultivation();
  powers_.rebuild(npc);
}

void Wnd_RPG::showOthers() {
  auto& list = *UIInfo->m_PanelPlayerStates;
  // Cards are rebuilt only when their number changes; otherwise they just get new data. This works
  // because a card's click holds its position and not a person, so after a switch it leads to
  // whoever stands there now.
  if (cards_.Count() != others_.Count()) {
    list.removeChildrenToPool();
    cards_.Clear();
    for (int i = 0; i < others_.Count(); ++i)
      cards_.Add(new Card(as<UI_Panel_RoleState_RPG>(list.addItemFromPool()), [this, i] { switchTo(i); }));
  }
  for (int i = 0; i < others_.Count(); ++i) cards_[i]->UpdateData(others_[i].get(), true);
  list.set_visible(!others_.empty());
}

void Wnd_RPG::showCultivation() {
  auto& ui = *UIInfo;
  g_emGongKind kind = leader_->get_GongKind();
  bool disciple = leader_->get_IsDisciple();
  ui.m_GongKind->set_selectedIndex(int(kind));
  // Sprinting is open to disciples of the Dao and God kinds only. DoSprint and the cooldown
  // display both go by this enabled state.
  ui.m_sprint->set_enabled(disciple && (kind == g_emGongKind::Dao || kind == g_emGongKind::God));
  ui.m_State->m_Right->set_color(kind == g_emGongKind::Body  ? BodyColour
                                 : kind == g_emGongKind::God ? GodColour
                                                             : DaoColour);
  ui.m_lvl->set_text(disciple ? leader_->GetName() : Str(""));
  ui.m_lvl->set_tooltip({});
  // The name and tooltip are already cleared here, so nothing stays behind from an earlier leader
  // who was a disciple.
  if (!disciple) return;
  auto& practice = *leader_->get_Practice();
  Str stage = practice.get_CurStage() ? practice.get_CurStage()->DisplayName : Str("");
  int people = practice.GodPracticeData ? practice.GodPracticeData->Population : 0;
  ui.m_lvl->set_tooltip(kind == g_emGongKind::God ? tr("神民:{0}\n{1}", people, stage)
                                                  : tr("道行:{0}\n{1}", practice.DaoHang, stage));
  if (auto body = bodyPracticeOf(leader_)) {
    // A missing stance is filled in before the picker is, so that the picker has a current one to
    // show.
    if (body->CurAttitude.empty()) body->ChangeAttitude("SYS_NORMAL");
    ThingPanel::showAttitudes(*ui.stances(), leader_, body);
  }
}

void Wnd_RPG::passLeadTo(Npc* member) { switchTo(others_.IndexOf(member)); }

// Makes others_[index] the leader and keeps the party's cyclic order. With leader A, others B, C,
// D and index 1, the ring is B, C, D, A; C leads and the others become D, A, B. An index out of
// range or a person no longer valid changes nothing, which also covers a party of one.
void Wnd_RPG::switchTo(int index) {
  if (index < 0 || index >= others_.Count() || !others_[index]->IsValid) return;
  auto ring = others_.copy();
  ring.Add(leader_);
  auto turned = List<Ref<Npc>>::make();
  for (int i = 1; i < ring.Count(); ++i) turned.Add(ring[(index + i) % ring.Count()]);
  UpdatePlayerData(ring[index], turned);
  // By now leader_ is the new leader, since UpdatePlayerData has replaced it.
  UILogicMode_RPG::Instance->SelectNpc(leader_);
  if (Wnd_NpcInfo::showing) leaderCard_->SelectNpc(Card::Properties);
}

// --- Each frame ---

void Wnd_RPG::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (get_height() != Root::instance()->get_height()) SetFull();
  float dt = Engine::Time::delta();
  countDown.update();
  mapSkills.update(dt);
  // The countdown and the map skills above run even without a leader. Everything below reads the
  // leader or the adventure, UpdateFly without a check of its own.
  if (!leader_ || !leader_->IsValid || !RPGMapMgr::Instance) return;
  leaderCard_->OnUpdate(dt);
  for (auto& card : cards_) card->OnUpdate(dt);
  thingPanel_->OnUpdate(dt);
  if (keyReleased("Flying")) ChangeMoveState();
  UpdateFly();
  auto& ui = *UIInfo;
  ThingPanel::UpdateBuff(ui.m_Modifiers, leader_, 0);
  // The stance can also change away from the picker, so the picker follows it, and is written to
  // only when the two differ.
  if (auto body = bodyPracticeOf(leader_); body && ui.stances()->get_value() != body->CurAttitude)
    ui.stances()->set_value(body->CurAttitude);
  ui.m_State->m_Left->set_fillAmount(leader_->get_HealthValue());
  ui.m_State->m_Right->set_fillAmount(Energy::of(leader_).share());
  ui.m_sprint->m_cd->set_fillAmount(
      ui.m_sprint->get_enabled() ? leader_->SprintCD + GameDefine::SPRINT_CD - World::now() : 0);
  // Taking the last of the others steps backwards through the ring: with leader A and others B, C,
  // D, D leads and A, B, C follow. With no others the index is -1 and switchTo refuses it.
  if (keyReleased("SwitchPlayer")) switchTo(others_.Count() - 1);
  enemies_.update();
  powers_.update();
  showTreasures();
}

void Wnd_RPG::showTreasures() {
  constexpr size_t SlotsOfDao = 6, SlotsOfGod = 1;
  g_emGongKind kind = leader_->get_GongKind();
  std::vector<ItemThing*> treasures;
  if (kind != g_emGongKind::Body)
    for (auto type : GameDefine::get_AtkFabaoEquipTypes())
      if (auto item = leader_->GetEquip(type)) treasures.push_back(item);
  // Pads the list with null pointers that stand for locked slots: a Dao leader with two treasures
  // gets six entries, four of them locked. The maximum keeps treasures beyond that number from
  // being cut off. Body leaders get no entries, and kinds not named here only those for what they
  // wear.
  treasures.resize(std::max(treasures.size(), kind == g_emGongKind::Dao   ? SlotsOfDao
                                              : kind == g_emGongKind::God ? SlotsOfGod
                                                                          : 0));
  int count = 0;
  // Holding the item as a Ref lets the tooltip below own it, since that lambda can run long after
  // this loop and reads the spiritual energy afresh each time.
  for (Ref<ItemThing> item : treasures) {
    auto& slot = *ThingPanel::nextEntry<UI_FabaoItem>(UIInfo->m_FabaoList, count);
    slot.m_State->set_selectedIndex(bool(item));
    slot.m_Value->set_value(item ? share(item->get_LingV(), item->get_MaxLing()) * 100 : 0);
    slot.m_Name->set_title(item ? item->GetName() : tr("法宝槽位未解锁"));
    slot.onClick().set([this] { leaderCard_->SelectNpc(Card::Equipment); });
    slot.setTooltip([item](Element*, const Value&) {
      Str tip = item ? tr("{2}\n灵气值：{0:N0}/{1:N0}\n法宝在空闲时，或灵气耗完后会从角色身上吸取灵气。",
                          item->get_LingV(), item->get_MaxLing(), item->GetName())
                     : tr("法宝槽位未解锁");
      return Str(tip + "\n\n" + tr("点击打开装备面板"));
    });
  }
  ThingPanel::dropEntriesFrom(UIInfo->m_FabaoList, count);
  // The buttons that confirm a target appear in the same place.
  UIInfo->m_FabaoList->set_visible(UILogicMgr::Instance->Mode == g_emUILogicMode::RPG);
}

// --- What the leader does ---

void Wnd_RPG::ChangeMoveState() { isflying = !isflying; }

// Brings the leader's movement into line with the player's wish. Body leaders leap, which is a
// setting of the adventure, while others fly themselves; the Soul kind is left out. A wish that
// can't be met yet is kept and tried again next frame, so the switch may show flying while the
// leader still walks.
void Wnd_RPG::UpdateFly() {
  auto& adventure = *RPGMapMgr::Instance;
  UIInfo->moveSwitch()->set_enabled(!World::Instance->map->CantFly);
  UIInfo->moveSwitch()->m_Select->set_selectedIndex(isflying);
  bool wish = isflying, leaps = leader_->get_GongKind() == g_emGongKind::Body;
  if (leader_->get_GongKind() == g_emGongKind::Soul || wish == (leaps ? adventure.JumpMove : leader_->IsFlying)) return;
  if (!leader_->get_ViewRealdy() || !adventure.CheckChangeFlyState(leader_, wish)) return;
  if (leaps)
    adventure.JumpMove = wish;
  else
    wish ? leader_->EnterFlying() : leader_->LeaveFlying();
}

// SprintCD is the moment from which the wait is counted. If it were 100 and SPRINT_CD 5, a sprint
// would be accepted only after 105.
void Wnd_RPG::DoSprint() {
  if (leader_ && UIInfo->m_sprint->get_enabled() && World::now() - leader_->SprintCD > GameDefine::SPRINT_CD)
    leader_->RPGSprint = 1;
}

// Magic is given up first, then the current job is interrupted.
void Wnd_RPG::StopJob() {
  if (!leader_ || !UIInfo->m_stop->get_enabled()) return;
  UILogicMode_RPG::giveUpMagic(leader_);
  leader_->JobEngine->InterruptJob("RPGSTOP", true);
}

// Only changes the mode, handing over the leader and the command; the target is picked there.
// While that mode lasts, showTreasures hides its list.
void Wnd_RPG::QuickAtk() {
  if (leader_)
    UILogicMgr::Instance->ChangeMode(g_emUILogicMode::IndividualCommand, nullptr, false,
                                     {leader_.get(), g_emIndividualCommandType::RPG_QuickAtkNpc});
}

}  // namespace Tolvaran

#include "ui/windows/adventure/wnd_rpg.inc"
