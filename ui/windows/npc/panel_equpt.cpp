/*
 * Shows what an Npc wears and carries in slots, and carries out what the player does with them.
 * The constructor enters each slot in bnts under its equip type and stores the type in the slot as
 * well. UpdateData sets the Npc, UpdateDate repaints everything, and events about that Npc repaint
 * again. Dropping, using and claiming mostly wait for the player's answer, so their callbacks hold
 * the Npc themselves and test its state anew.
 */
#include "ui/windows/npc/panel_equpt.h"

#include "defs/enums/enemy_type.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/kinds_of_game.h"
#include "game/on_fight_map.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc_equip_data.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/steps/item_steps.h"
#include "ui/actions/button_list.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_star_button.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/prompt.h"
#include "uikit/picture.h"
#include "uikit/root.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/jobs/simple_action_jobs.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

using Place = g_emEquipType;
using Flag = g_emNpcSpecailFlag;

namespace {

constexpr int SlotsInRow = 6, TalismansForAll = 3;

// Relies on consecutive enum values: the rows of talismans, tools and bag cells are each counted
// from their first one.
Place after(Place first, int steps) { return Place(int(first) + steps); }
bool isInBag(Place type) { return type >= Place::Cell1 && type <= Place::Cell6; }
bool isRipeEmbryo(ItemThing* item) { return item && item->get_IsFabaoEmbryo() && item->FabaoAcriveData->CanActive(); }

// An empty text means that nothing forbids it. FLAG_GODMODE matters only for the player's own
// things.
Str whyNothingIsUsed(Npc* npc) {
  if (npc->HasSpecialFlag(Flag::BrokenNeck)) return tr("突破时无法使用道具");
  return npc->HasSpecialFlag(Flag::FLAG_GODMODE) && npc->get_IsPlayerThing() ? tr("当前状态无法使用道具") : Str();
}

bool isUsable(Npc* npc, ItemThing* item) {
  // Embryos are judged first and by their own rule: ripe, or with a script in UseLua. The flags
  // above count for other items only.
  if (item->get_IsFabaoEmbryo()) return isRipeEmbryo(item) || !item->def->Item->UseLua.empty();
  return whyNothingIsUsed(npc).empty() && (npc->get_IsRealPlayerThing() || gameModeIs(g_emGameMode::EditorRPG)) &&
         item->CheckCanUse(npc);
}

void closeTips() {
  if (auto tip = Wnd_TipPopPanel::shown()) tip->Hide();
  Wnd_NpcInfo::get_Instance()->HideEquptTips();
}

// The embryo becomes a treasure on the ground; its owner goes to claim it, or gets it at once.
void awaken(Npc* npc, Place type, bool atOnce) {
  // The reference keeps the embryo alive after it has left the slot, for it is still needed to
  // make the treasure.
  Ref embryo = npc->Equip->GetEquip(type);
  if (!isRipeEmbryo(embryo)) return;
  npc->Equip->UnEquipItem(type, true);
  Ref treasure = embryo->ActiveFabaoEmbryo();
  if (!treasure) return;
  if (!atOnce) {
    MessageMgr::Instance->AddMessage(MessageId::FoundSomething, {npc}, treasure->GetName(), -1, treasure->Key);
    Stage::Get().LookAt(treasure->Key);
    Stage::Get().Fly(npc->Pos, treasure->Pos, 1);
    Wnd_NpcInfo::get_Instance()->Hide();
  }
  // If his present job can't be interrupted, he can't set out to claim it, so the treasure is
  // bound and equipped here as well.
  if (atOnce || !npc->JobEngine->CanInterruptJob()) {
    treasure->BindItem2Npc(npc);
    npc->EquipItem(treasure);
    return;
  }
  auto claim = treasure->AddSimpleActionCommand(10, "dazuo", tr("认主"), "MibaoChooses", 0, nullptr, 0, {},
                                                "MibaoChoosesAction");
  claim->DisCheckAct = true;
  // Tied to its owner before the job begins.
  claim->BindNpc = npc->ID;
  npc->JobEngine->BeginJob(newJobFor<JobSimpleAction>(claim));
}

}  // namespace

Panel_Equpt::Panel_Equpt(UI::InGame::UI_WindowEquip* p) : Panel(p) {
  auto& ui = *Panel;
  addSlot(Place::Weapon, ui.m_Weapon);
  addSlot(Place::Hat, ui.m_hat);
  addSlot(Place::Clothes, ui.m_clothes);
  addSlot(Place::Trousers, ui.m_trousers);
  addSlot(Place::Esoterica, ui.m_miji);
  addSlot(Place::Cape, ui.m_cape);
  addSlot(Place::Horse, ui.m_horse);
  Slot* treasures[] = {ui.m_AtkFabao, ui.m_AtkFabao2, ui.m_AtkFabao3, ui.m_AtkFabao4, ui.m_AtkFabao5, ui.m_AtkFabao6};
  Slot* talismans[] = {ui.m_fu1, ui.m_fu2, ui.m_fu3, ui.m_fu4, ui.m_fu5, ui.m_fu6};
  UI::Button* lights[] = {ui.m_fu1_a, ui.m_fu2_a, ui.m_fu3_a, ui.m_fu4_a, ui.m_fu5_a, ui.m_fu6_a};
  // Tools and bag cells have no fixed slots in the layout as the others do; their rows come from
  // the pool, so leftovers go first.
  ui.tools()->removeChildrenToPool();
  ui.m_bagcell->removeChildrenToPool();
  for (int i = 0; i < SlotsInRow; ++i) {
    // These types come from a table and need not be consecutive, unlike the three rows below.
    addSlot(GameDefine::get_AtkFabaoEquipTypes()[i], treasures[i]);
    addSlot(after(Place::Fu1, i), talismans[i]);
    addSlot(after(Place::Tool1, i), addRow<Slot>(ui.tools()));
    addSlot(after(Place::Cell1, i), addRow<Slot>(ui.m_bagcell));
    bnts[after(Place::Tool1, i)]->set_title(tr("工具"));
    fu_a[after(Place::Fu1, i)] = lights[i];
    lights[i]->onClick().set([this, type = after(Place::Fu1, i)] {
      closeTips();
      _DoFuClick(type);
    });
  }

  ui.m_mod->on(UI::EventType::Wheel).add([this](UI::Event* event) {
    figure_.turn(event->wheel);
    figureChanged_ = true;
  });
  ui.dressesAlone()->onChanged().add([this] { npc->AutoWear = Panel->dressesAlone()->get_selected(); });
  ui.rides()->onChanged().add([this] {
    // The box says that he rides, the field that he doesn't, hence the negation here and in
    // UpdateDate.
    npc->NoRideHorse = !Panel->rides()->get_selected();
    EventMgr::Instance->EventTrigger(g_emEvent::NpcChangeHorse, npc);
  });
  follow(g_emEvent::EquipUpdate, [this] { UpdateDate(); });
  follow(g_emEvent::UpdatePanelEquipt, [this] { UpdateDate(); });
  // This event touches one cell only, so the rest isn't repainted.
  follow(g_emEvent::BodyPracticeSuperPartEquptUpdate, [this] { UpdateSuperPartCell(); });
}

void Panel_Equpt::addSlot(Place type, Slot* slot) {
  bnts[type] = slot;
  slot->set_data(int(type));
  slot->onClick().add([this, slot] { OnClick(slot); });
}

// The one place where Equip is tested for the page: without it npc stays null, UpdateDate and
// OnUpdate do nothing, and the other methods may use npc->Equip freely.
void Panel_Equpt::UpdateData(Npc* me) { npc = me->Equip ? me : nullptr; }

void Panel_Equpt::OnShow(const List<Value>& objs) {
  NpcPage::OnShow(objs);
  // Needs UpdateData first; without an Npc the slots stay as they were.
  UpdateDate();
}

void Panel_Equpt::OnUpdate(float) {
  // Several turns and updates before this cost a single drawing. While there is no Npc the flag
  // stays set, because the test for npc comes first.
  if (npc && std::exchange(figureChanged_, false)) Panel->m_mod->set_texture(make<UI::Picture>(figure_.draw(*npc)));
}

void Panel_Equpt::OnHide() {
  NpcPage::OnHide();
  // A question may still be open when the page is hidden, which is why the callbacks in drop, use
  // and FabaoActive don't read this field.
  npc = nullptr;
}

void Panel_Equpt::UpdateDate() {
  if (!npc) return;
  auto& ui = *Panel;
  // Others may be looked at, but their boxes are disabled or hidden.
  bool ours = npc->get_IsRealPlayerThing() && isOfFleshAndMind(*npc);
  ui.m_Mode->set_selectedIndex(npc->get_IsDisciple());
  ui.m_GongKind->set_selectedIndex(int(npc->get_GongKind()));
  figureChanged_ = true;
  ui.dressesAlone()->set_enabled(ours);
  ui.dressesAlone()->set_selected(npc->AutoWear);
  // Matches showSlot, which closes the horse slot for the Body kind.
  ui.rides()->set_visible(ours && npc->get_GongKind() != g_emGongKind::Body);
  ui.rides()->set_selected(!npc->NoRideHorse);
  ui.luggage()->set_visible(npc->EnemyType == g_emEnemyType::PlayerAttacker && !inAdventure() &&
                            !gameModeIs(g_emGameMode::EditorRPG));
  for (auto& [type, slot] : bnts) showSlot(type, *slot);
  for (auto& [type, light] : fu_a) {
    // A light appears only where a talisman lies in the slot.
    light->set_visible(itemIn(type));
    light->set_selected(npc->Equip->CheackFuThingActive(type));
  }
  UpdateSuperPartCell();
}

ItemThing* Panel_Equpt::itemIn(Place type) const {
  ItemThing* item = npc->Equip->GetEquipReal(type);
  // A normal weapon counts as an empty slot. Display, clicks, use and dropping all ask here, so
  // none of them touches it.
  return item && !npc->Equip->IsNormalWeapon(item) ? item : nullptr;
}

void Panel_Equpt::showSlot(Place type, Slot& slot) {
  ItemThing* item = itemIn(type);
  slot.set_icon(item ? formatText("thingid://{0}", item->ID) : "");
  slot.m_title->set_alpha(item ? 0 : 1);  // an empty slot tells what it is for
  if (item)
    Wnd_TipPopPanel::AddBind(&slot, item, npc, isInBag(type));
  else
    Wnd_TipPopPanel::RemoveBind(&slot);
  SetLoading(&slot, item);

  // An item locked in the bag closes its slot; the horse slot ignores this and has a rule of its
  // own.
  bool open = !item || !item->IsLockInBag;
  if (type == Place::Horse) open = npc->get_IsDisciple() && npc->get_GongKind() != g_emGongKind::Body;
  const int treasures = int(npc->GetProperty(Npc::NpcFightFabaoNum));
  // AtkFabao2 needs a property of 2 and each later slot one more. With 3, the slots for 2 and 3
  // open and the one for 4 stays closed. The first treasure slot isn't tested.
  if (type >= Place::AtkFabao2 && type <= Place::AtkFabao6)
    open = open && npc->get_IsDisciple() && treasures >= 2 + int(type) - int(Place::AtkFabao2);
  const bool canBeFilled = open && !item && !isInBag(type) && Actions::isOursAtHome(*npc) && !npc->get_IsRent();
  const bool canBeUnlocked = !open && !item && type >= Place::AtkFabao2 && npc->get_IsDisciple() && treasures > 0;
  slot.set_tooltip(canBeFilled ? tr("空着。关上此窗，选中此人按“装备道具”，便列出他用得上的。")
                   : canBeUnlocked ? tr("眼下只驾驭得了{0}件法宝。有的秘籍能教人多驾驭一件。", treasures)
                                   : Str());
  slot.set_enabled(open);
  slot.set_touchable(open || canBeUnlocked);  // so that it tells
  slot.set_alpha(open ? 1 : 0.35f);
}

void Panel_Equpt::SetLoading(Slot* value, ItemThing* item) {
  // For an embryo, the sum over its steps: 2 of 4 and 3 of 6 fill 5 of 10. For an item with a
  // ReturnFbToRent step, the time left out of Dur, so the ring shrinks. For all else whole stays 0
  // and the ring is hidden.
  float done = 0, whole = 0;
  if (item && item->get_IsFabaoEmbryo()) {
    for (auto& step : item->FabaoAcriveData->Actives) done += step->Count, whole += step->get_GetActiveMax();
  } else if (auto loan = item ? item->GetStep<ThingStep::ReturnFbToRent>() : nullptr) {
    done = float(loan->ReturnSec - World::Instance->TolSecondD), whole = loan->Dur;
  }
  // A ripe embryo shows m_use in place of a full ring.
  value->m_use->set_visible(isRipeEmbryo(item));
  value->m_loading->set_visible(whole > 0 && !isRipeEmbryo(item));
  value->m_loading->set_fillAmount(share(done, whole));
}

void Panel_Equpt::SelectBtn(Slot* btn) {
  // The old mark goes first, so choosing the same slot twice leaves it marked, and null only
  // clears.
  if (curBtn) curBtn->m_Selection->set_selectedIndex(0);
  curBtn = btn;
  if (curBtn) curBtn->m_Selection->set_selectedIndex(1);
}

// --- What the player does with an item

bool Panel_Equpt::isBlocked() const {
  return !npc->get_IsRealPlayerThing() || npc->isFighting() || npc->IsGod ||
         npc->HasSpecialFlag(Flag::FLAG_CANNOT_UNEQUPT);
}

void Panel_Equpt::OnClick(Slot* slot) {
  closeTips();
  SelectBtn(slot);
  ItemThing* item = itemIn(slotOf(slot));
  if (!item) return UI::Root::instance()->showTooltip(slot->get_tooltip(), 0);  // the click has hidden it
  // Only tells the reason: the tips open all the same, so that the item can be read about or
  // dropped.
  if (const Str refusal = whyNothingIsUsed(npc); !refusal.empty()) Prompt::tip(refusal);
  Wnd_NpcInfo::SlotAction useIt = [this](Component* at) { return use(slotOf(at)), false; };
  Wnd_NpcInfo::SlotAction dropIt = [this](Component* at) { return drop(slotOf(at)), false; };
  Wnd_NpcInfo::get_Instance()->ShowEquptTips(item, slot, Wnd_TipPopPanel::GetInfoTxt(item, npc),
                                             npc->isAway() ? nullptr : dropIt, isUsable(npc, item) ? useIt : nullptr,
                                             [this](Component* at) { _DoFuClick(slotOf(at)); });
}

void Panel_Equpt::drop(Place type) {
  if (!npc->get_IsPlayerThing()) return;
  // Time goes on while the question stands: only the item that was asked about is dropped.
  // Nothing while he is away: what falls lands at home.
  auto letGo = [who = npc, type, item = Ref(itemIn(type))] {
    if (who->IsValid && !who->isAway() && item && who->Equip->GetEquipReal(type) == item)
      who->Equip->UnEquipItem(type, true);
    closeTips();
  };
  // The editor asks nothing and skips the bans below; letGo still makes its own tests.
  if (gameModeIs(g_emGameMode::EditorRPG)) return letGo();
  if (npc->isFighting() || npc->get_IsVistor() || npc->IsGod || npc->get_IsRent()) return;
  // The flag and the fight map hold back only what is worn; things in the bag may still go.
  if (!isInBag(type) && (npc->HasSpecialFlag(Flag::FLAG_CANNOT_UNEQUPT) || onFightMap())) return;
  Prompt::confirm(tr("丢下这个物品吗？"), letGo, tr("装备"));
}

void Panel_Equpt::use(Place type) {
  Ref item = itemIn(type);
  // Things in the bag can be dropped from here but not used.
  if (!item || isInBag(type)) return;
  // A ripe embryo is claimed and never reaches UseItem.
  if (isRipeEmbryo(item)) return FabaoActive(type);
  auto useIt = [who = npc, type, item] {  // only if he still has it, and can
    if (who->IsValid && !who->get_IsDeath() && who->Equip->GetEquipReal(type) == item && isUsable(who, item))
      item->UseItem(who);
    closeTips();
  };
  Prompt::confirm(tr("使用这个物品吗？"), useIt, tr("使用"));
}

void Panel_Equpt::FabaoActive(Place et) {
  if (gameModeIs(g_emGameMode::EditorRPG)) return awaken(npc, et, true);
  if (isBlocked() || onFightMap() || !isRipeEmbryo(itemIn(et))) return;
  Prompt::confirm(
      tr("认主这个秘宝吗？它将绑定{0}。", npc->GetName()),
      [who = npc, et] {
        // The slot isn't compared here, because awaken looks into it again and stops if no ripe
        // embryo is there.
        if (who->IsValid && !who->get_IsDeath()) awaken(who, et, false);
      },
      tr("秘宝认主"));
}

Str Panel_Equpt::tooManyTalismans() const {
  int extra = npc->get_IsRealPlayerThing() ? RuntimeVar::get_Var()->ExtraFuActive : 0;
  // One added talisman and an extra of 1 make 1 + 3 + 1 = 5. An extra of 4 would make 8, cut to
  // the 6 slots there are; a negative sum becomes 0. The extra counts only for the player's real
  // people.
  return tr("该角色同时激活的符咒最多只能有{0}个！",
            std::clamp(npc->AddActiveFuCount + TalismansForAll + extra, 0, SlotsInRow));
}

void Panel_Equpt::_DoFuClick(Place type) {
  ItemThing* item = itemIn(type);
  if (!item || isBlocked() || npc->get_IsDeath() || npc->get_IsRent()) return;
  if (onFightMap() && !gameModeIs(g_emGameMode::EditorRPG)) return;
  // A click on an active talisman closes it. Otherwise activation is tried, and a refusal is told
  // as the limit being reached.
  if (npc->Equip->CheackFuThingActive(type))
    npc->Equip->CloseItemthing(item, type);
  else if (!npc->Equip->ActiveItemThing(item, type))
    Prompt::tell(tooManyTalismans());
  // Read back from Equip and not assumed: after a refusal the light must go out again, even if the
  // click has switched it on.
  fu_a[type]->set_selected(npc->Equip->CheackFuThingActive(type));
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_equpt.inc"
