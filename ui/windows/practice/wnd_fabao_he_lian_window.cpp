/*
 * Lets a person put one of his insights into a piece of his equipment. The player picks a type,
 * then an entry of that type, and separately a piece of equipment; chooseEntry and chooseItem both
 * end in showOutlook, which works out fit and cost and decides whether confirm is allowed. confirm
 * then locks the piece and gives the order to the person. While the window is open, a change of
 * his equipment refreshes it and drops the choices.
 */
#include "ui/windows/practice/wnd_fabao_he_lian_window.h"

#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/game_ult.h"
#include "npc/enums/helian_kind.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/property_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_data.h"
#include "ui/bindings/UI_Bnt_EquipItem.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_FabaoHeLianEquipItem.h"
#include "ui/bindings/UI_FabaoHelianBtn.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/art_texts.h"
#include "uikit/list_view.h"
#include "uikit/scroll_pane.h"
#include "work/orders/give.h"
#include "work/orders/making_commands.h"

namespace Tolvaran {

using namespace UI::InGame;
using Fusion = FabaoHeLianMgr;

namespace {

// From the tree first, then those learned by themselves.
List<Ref<EsotericaData>> artsOf(Npc& npc, g_emEsotericaType type) {
  List<Ref<EsotericaData>> arts;
  auto add = [&](const Str& name) {
    // A node of the tree may have no art, which leaves the name empty. An art that comes from both
    // lists is kept once, at its first place.
    auto art = name.empty() ? nullptr : EsotericaMgr::Instance->GetSysEsoterica(name);
    if (art && ArtText::definition(*art).Type == type && !arts.Contains(art)) arts.Add(art);
  };
  for (auto& name : npc.get_Practice()->get_LearnedTreeList())
    if (auto node = PracticeMgr::Instance->SkillTree->GetDef(name)) add(node->Esoterica);
  for (auto& name : npc.get_Practice()->get_LearnedEsotericaList()) add(name);
  return arts;
}

}  // namespace

void Wnd_FabaoHeLianWindow::OnInit() {
  SingletonWindowEx::OnInit();
  // Called without arguments, ShowOrUpdate keeps the present person and his clone. The watch runs
  // only from OnShowUpdate to OnHide, while npc is set.
  events_.add(g_emEvent::EquipUpdate, [this](Thing* wearer, const List<Value>&) {
    if (wearer == npc) ShowOrUpdate();
  });
  set_modal(true);
  useFrame(this, UIInfo->m_frame);
  // The frame goes to the back, so that it doesn't cover the other controls.
  UIInfo->setChildIndex(UIInfo->m_frame, 0);
  UIInfo->m_confirm->onClick().add([this] { confirm(); });
  UIInfo->m_back->onClick().add([this] {
    UIInfo->m_Type->set_selectedIndex(0);
    chooseEntry(nullptr, {});
  });
  UIInfo->m_typelist->onClickItem().add([this](UI::Event* event) {
    auto button = clickedEntry<Element>(event);
    // A greyed button still reports its click, so the refusal has to be made here.
    if (button->get_greyed()) return;
    // The order of the buttons stands for the types, the first being type 1. listTypes counts the
    // same way, and the two must agree.
    curtype = HeLianType(UIInfo->m_typelist->getChildIndex(button) + 1);
    UIInfo->m_Type->set_selectedIndex(1);
    listEntries(HelianKind::None);
  });
  // The place of a button is taken as the HelianKind itself, and listEntries selects by the same
  // number. The buttons must follow the order of the enum.
  UIInfo->kinds()->onClickItem().add([this](UI::Event* event) {
    listEntries(HelianKind(UIInfo->kinds()->getChildIndex(clickedEntry<Element>(event))));
  });
}

void Wnd_FabaoHeLianWindow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!objs.empty()) npc = openedWith<Wnd_FabaoHeLianWindow>(objs);
  if (!npc) return Hide();
  // The clone is made only when a person is handed over. A refresh after a change of equipment
  // goes on with the same one.
  if (!objs.empty()) npcclone = npc->GetRealClone();
  UIInfo->m_frame->set_text(npc->GetName());
  UIInfo->m_curlv->set_title(Fusion::GetHelianLvStr(Fusion::GetHelianLv(npc)));
  UIInfo->m_Type->set_selectedIndex(0);
  listTypes();
  listEquipment();
  // The entry is cleared directly, since chooseItem below calls showOutlook anyway and then finds
  // both choices empty.
  attribute = nullptr;
  chooseItem(nullptr);
  events_.start();
}

void Wnd_FabaoHeLianWindow::OnHide() {
  events_.stop();
  SingletonWindowEx::OnHide();
  npc = npcclone = nullptr;
  curthing = nullptr;
}

void Wnd_FabaoHeLianWindow::listTypes() {
  for (int i = 0; i < UIInfo->m_typelist->get_childCount(); ++i) {
    auto button = UIInfo->m_typelist->getChildAt(i);
    Str reason;
    // CheckCanHelian also fills in the reason, which becomes the tooltip of the greyed button.
    button->set_greyed(!Fusion::CheckCanHelian(npc, HeLianType(i + 1), reason));
    button->set_tooltip(reason);
    button->set_text(Fusion::GetHelianTypeStr(HeLianType(i + 1)));
  }
}

void Wnd_FabaoHeLianWindow::listEquipment() {
  UIInfo->m_EquipList->removeChildrenToPool();
  for (auto& item : npc->Equip->GetEquipAll()) {
    if (!item || item->def->Item->NoHelian > 0 || item->def->Item->Lable == g_emItemLable::Horse) continue;
    if (item->get_IsRent()) continue;  // what is entrusted to it would leave with it
    auto& entry = *as<UI_FabaoHeLianEquipItem>(UIInfo->m_EquipList->addItemFromPool());
    bool fused = item->get_IsHelianitem();
    entry.set_title(GameDefine::GetItemLalbeName(item->def->Item->Lable));
    entry.set_icon(formatText("thingid://{0}", item->ID));
    entry.m_name->set_text(item->GetName());
    entry.m_state->set_text(fused ? Str(tr("已合练") + "(" + item->HelianValue->npcname + ")") : tr("未合练"));
    entry.set_selected(false);
    // A piece already fused stays in the list, with the name of the one who did it, but can't be
    // chosen again.
    entry.set_enabled(!fused);
    entry.onClick().set([this, item] { chooseItem(item); });
  }
}

// Tells whether the person has enough of what the entry draws on. For a skill, the base level must
// reach fParam. For a property, fParam is the least addv and fParam2 the least addp, and a limit
// of 0 or less is not checked: with 10 and 0, an addv of 10 is enough whatever addp is. Other
// kinds have no such condition.
bool Wnd_FabaoHeLianWindow::hasFoundation(FabaoHelianData* entry) const {
  if (entry->kind == HelianKind::SkillLevel) {
    auto skill = npc->PropertyMgr->SkillData->GetSkill(GameUlt::String2Enum<g_emNpcSkillType>(entry->name));
    return skill && float(skill->BaseLevel) >= entry->fParam;
  }
  if (entry->kind != HelianKind::Property) return true;
  // Read from the clone, so that bonuses from worn equipment don't count as his own.
  auto own = npcclone->PropertyMgr->GetGetPropertyData(entry->name);
  return own && (entry->fParam <= 0 || own->addv >= entry->fParam) &&
         (entry->fParam2 <= 0 || own->addp >= entry->fParam2);
}

// Entries whose conditions the NPC meets come first.
void Wnd_FabaoHeLianWindow::listEntries(HelianKind kind) {
  UIInfo->kinds()->set_selectedIndex(int(kind));
  UIInfo->m_skillList->removeChildrenToPool();
  UIInfo->m_skillList->get_scrollPane()->scrollTop();
  int level = Fusion::GetHelianLv(npc);
  // Two passes over the same entries: the first adds those that lack nothing, the second the rest.
  // Within each part the order of the definitions is kept.
  for (bool possible : {true, false})
    for (auto& entry : Fusion::GetFabaoHeliansForType(curtype)) {
      if (kind != HelianKind::None && entry->kind != kind) continue;
      Str lacks = (level < entry->lv ? tr("\n元神修行境界不足") : Str("")) +
                  (hasFoundation(entry) ? Str("") : tr("\n角色属性底蕴不足"));
      if (lacks.empty() == possible) addButtons(entry, lacks);
    }
  // A type without entries leaves nothing to click, so an entry chosen under another type is
  // dropped here.
  if (Fusion::GetFabaoHeliansForType(curtype).empty()) chooseEntry(nullptr, {});
}

// Adds the buttons for one entry. An Esoterica entry gives one for each fitting art, told apart by
// the art's name, and none if he knows no such art; the other kinds give at most one.
void Wnd_FabaoHeLianWindow::addButtons(FabaoHelianData* entry, const Str& lacks) {
  auto add = [&](const Str& title, const Str& tip, const Str& art = {}) {
    auto& button = *as<UI_FabaoHelianBtn>(UIInfo->m_skillList->addItemFromPool());
    button.set_title(entry->disname.empty() ? title : Fusion::GetFabaoHelianName(entry->id, art));
    button.set_tooltip(tip + ArtText::red(lacks));
    button.set_greyed(!lacks.empty());
    // Both must match, because the buttons of one Esoterica entry differ only in the art.
    button.set_selected(entry == attribute.get() && art == sParam);
    button.m_lv->set_text(Fusion::GetHelianLvStr(entry->lv));
    // A button whose conditions aren't met carries no entry, so clicking it clears the choice and
    // confirm stays closed.
    button.onClick().set([this, art, chosen = Ref(lacks.empty() ? entry : nullptr)] { chooseEntry(chosen, art); });
  };
  if (entry->kind == HelianKind::SkillLevel) {
    auto skill = GameUlt::String2Enum<g_emNpcSkillType>(entry->name);
    add(npc->PropertyMgr->SkillData->GetSkill(skill)
            ? GameDefine::GetSkillName(skill, npc->get_IsDisciple(), npc->get_GongKind())
            : tr("技能丢失"),
        entry->des);
  } else if (entry->kind == HelianKind::Esoterica) {
    // For arts, fParam and fParam2 are the lowest and highest Difficulty, both included: with 3
    // and 5, arts of 3, 4 and 5 are offered. hasFoundation doesn't look at them for this kind.
    for (auto& art : artsOf(*npc, GameUlt::String2Enum<g_emEsotericaType>(entry->name)))
      if (float(art->Difficulty) >= entry->fParam && float(art->Difficulty) <= entry->fParam2)
        add(art->DisplayName, art->DisplayName + "\n" + art->get_Desc(), art->Name);
  } else if (entry->kind == HelianKind::Property) {
    if (auto property = PropertyMgr::Instance->GetDef(entry->name)) add(property->DisplayName, entry->des);
  } else if (entry->kind == HelianKind::Special) {
    add(entry->des, entry->des);
  }
}

// The art is kept apart from the entry, since the entry alone doesn't say which art is meant. A
// null entry undoes the choice.
void Wnd_FabaoHeLianWindow::chooseEntry(FabaoHelianData* entry, const Str& art) {
  attribute = entry;
  sParam = art;
  if (!entry) UIInfo->m_skillList->clearSelection();
  showOutlook();
}

void Wnd_FabaoHeLianWindow::chooseItem(ItemThing* item) {
  curthing = item;
  UIInfo->m_curitem->set_icon(item ? formatText("thingid://{0}", item->ID) : Str());
  // The tip of the previous piece is taken off first, so none is left behind when the choice is
  // cleared.
  Wnd_TipPopPanel::RemoveBind(UIInfo->m_curitem);
  if (item) {
    Wnd_TipPopPanel::AddBind(UIInfo->m_curitem, item, npc);
    UIInfo->m_tipframe->set_text(item->GetName());
    UIInfo->description()->set_title(Wnd_TipPopPanel::GetInfoTxt(item, npc));
  }
  UIInfo->m_ShowTips->set_selectedIndex(bool(item));
  showOutlook();
}

// Brings the lower part in line with both choices. possible stays false until an entry and a piece
// are chosen, which is why confirm can use both without asking.
void Wnd_FabaoHeLianWindow::showOutlook() {
  auto& info = *UIInfo;
  bool chosen = curthing && attribute, possible = false;
  if (chosen) {
    float fit = Fusion::GetFitValue(npc, curthing, attribute->lv);
    int cost = Fusion::GetCost(npc, curthing, attribute->lv), souls = npc->get_Practice()->get_UseGodSoul();
    possible = souls >= cost;
    // A fit of 1 or more shows page 2, from 0.5 up page 1, less page 0; so 0.6 gives page 1.
    info.m_QiheDu->set_selectedIndex(fit >= 1 ? 2 : fit >= 0.5f ? 1 : 0);
    info.fit()->set_text(tr("契合度：{0:P0}", fit));
    info.soulCost()->set_text(
        tr("消耗分神：[color={2}]{0}/{1}[/color]", cost, souls, Str(possible ? "#2f7d4f" : "#b3261e")));
  }
  info.m_SelectOK->set_selectedIndex(chosen);
  info.m_Check->set_selectedIndex(possible);
  info.m_confirm->set_enabled(possible);
  info.m_heliandes->set_text(attribute ? Fusion::GetFabaoHelianDes(attribute->id, sParam) : Str(""));
}

// Only reached through the button that showOutlook enables. An earlier order of this kind is
// withdrawn first, so that the new one takes its place.
void Wnd_FabaoHeLianWindow::confirm() {
  constexpr int ByFusion = 1;
  npc->RemoveCommand("RefiningFabao");
  // Locked before the event below is raised, so that whoever redraws the equipment then sees the
  // lock.
  curthing->IsLockInBag = 1;
  give<CommandRefiningFabao>(npc, g_emItemLable::FightFabao, curthing, ByFusion, attribute->id, sParam);
  npc->raise(g_emEvent::UpdatePanelEquipt);  // it can't be put down any more
  // Hiding comes last, because OnHide clears npc and curthing.
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_fabao_he_lian_window.inc"
