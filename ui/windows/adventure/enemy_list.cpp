/*
 * Keeps the list of enemies that matter now and draws their heads. update() drops those that no
 * longer count, adds new ones and refreshes the entries. The same ids are held in two orders:
 * byRank_ for the list on screen, byDistance_ for selectNext(), which steps through them with
 * picked_.
 */
#include "ui/windows/adventure/enemy_list.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/replay/replay_mgr.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Bnt_NpcHeadSimple_RpgEnemy.h"
#include "ui/bindings/UI_HeadProgressBar.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_rpg.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/adventure/vitals.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

namespace {

bool matters(Npc* npc) {
  if (!npc || !npc->IsValid || !npc->view || npc->get_IsPart() || !npc->AtG) return false;
  // A fighting enemy counts even off screen or in the dark; the others must be visible to the
  // camera.
  return npc->isFighting() ||
         (!npc->get_InDark() && MapCamera::Instance && MapCamera::Instance->InScreenAccurate(npc->Pos));
}

void selectEnemy(int id) {
  if (Npc* npc = Npc::byId(id)) UILogicMode_RPG::Instance->SelectThing(npc, true, 0);
}

}  // namespace

bool EnemyList::fightIsOn() { return MessageMgr::Instance->get_InFightB() > 0 || MessageMgr::Instance->get_InFightN(); }

void EnemyList::bind(UI::ListView* list) {
  list_ = list;
  list->itemRenderer = [this](int index, UI::Element* entry) { render(index, entry); };
  list->setVirtual();
}

void EnemyList::update() {
  // Goes over a copy, because remove() erases from byRank_. This pass must come before the adding,
  // since add() sorts by way of Npc::byId() without testing for null.
  for (int id : std::vector(byRank_))
    if (!matters(Npc::byId(id))) remove(id);
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->get_IsEnemyThing() && std::ranges::count(byRank_, npc->ID) == 0 && matters(npc)) add(npc->ID);
  // A new count makes the list render itself; with the same count, only the entries that exist are
  // refreshed, as a virtual list has fewer of them than items.
  if (list_->get_numItems() != int(byRank_.size())) return list_->set_numItems(int(byRank_.size()));
  for (int i = 0; i < list_->get_childCount(); ++i) render(list_->childIndexToItemIndex(i), list_->getChildAt(i));
}

void EnemyList::add(int id) {
  byRank_.push_back(id);
  // Highest stage first, then highest id: stage 5 with id 12, stage 7 with id 3 and stage 5 with
  // id 20 give 3, 20, 12.
  std::ranges::sort(byRank_, std::greater(), [](int one) { return std::pair(Npc::byId(one)->get_LogicStage(), one); });
  byDistance_ = byRank_;
  if (Npc* leader = UILogicMode_RPG::get_CurNpc())
    std::ranges::stable_sort(byDistance_, {}, [&](int one) { return (Npc::byId(one)->Pos - leader->Pos).length(); });
}

void EnemyList::remove(int id) {
  std::erase(byRank_, id);
  std::erase(byDistance_, id);
  // If the enemy picked at index 2 goes, picked_ becomes 1 and selectNext() lands on 2, where its
  // follower has moved up. At -1 the next is the first.
  picked_ = std::max(picked_ - 1, -1);
}

void EnemyList::selectNext() {
  if (byDistance_.empty()) return;
  picked_ = (picked_ + 1) % int(byDistance_.size());
  selectEnemy(byDistance_[picked_]);
}

void EnemyList::render(int index, UI::Element* entry) const {
  Npc* npc = index < int(byRank_.size()) ? Npc::byId(byRank_[index]) : nullptr;
  if (!npc) return;
  auto& head = *as<UI::InGame::UI_Bnt_NpcHeadSimple_RpgEnemy>(entry);
  head.set_title(npc->GetName());
  head.healthBar()->set_value(npc->get_HealthValue() * 100);
  head.m_Vistor->set_selectedIndex(npc->get_IsVistor());
  head.m_Nei->set_selectedIndex(npc->Rank == g_emNpcRank::Disciple ||
                                npc->HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken));
  auto energy = Energy::ofEnemy(npc);
  head.m_Body->set_selectedIndex(energy.ofBody);
  head.m_ling->set_fillAmount(energy.share());
  head.m_select->set_visible(UILogicMode_RPG::Instance->selectedThing() == npc);
  // Set rather than added, because entries are reused for other enemies. The id is kept instead of
  // the pointer, as the enemy may be gone by the time of the click.
  head.onClick().set([id = npc->ID] {
    const UILogicMgr& logic = *UILogicMgr::Instance;
    Npc* enemy = Npc::byId(id);
    if (enemy && logic.Mode != logic.DefaultMode) ReplayMgr::perform<ReplayCommandPick>(enemy, 0);  // the player aims
    selectEnemy(id);
  });
}

}  // namespace Tolvaran
