// The button that counts the mutations in force and leads to them.
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_state.h"
#include "story/mutations/mutation_mgr.h"
#include "ui/bindings/UI_WndBnt_MutationMenu.h"
#include "ui/framework/show_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/mutation/mutation_card_detail_window.h"

namespace Tolvaran {

// Offers the mutation button on the main screen and fills it. It is offered only while a
// MutationMgr exists, its mode type is Normal, and either a trigger type was chosen or at least
// one card is held. The filling turns the counts by extent into three numbers, and a click leads
// to the window with the card details.
bool Wnd_GameMain::get_IsShowMutationDetailBtn() {
  MutationMgr* mutations = MutationMgr::Instance;
  return mutations && mutations->GetModeType() == emMutationState::Normal &&
         (mutations->HasChosenTriggerType || !mutations->m_MutationCards.empty());
}

void Wnd_GameMain::UpdateMutationDetailBtnInfo() {
  auto& button = *UIInfo->mutationButton();
  auto counts = MutationMgr::Instance ? MutationMgr::Instance->GetMutationExtentInfo() : nullptr;
  // set replaces the handler, so a later refresh doesn't make one click open the window twice.
  button.onClick().set([] { showWindow<MutationCardDetailWindow>(); });
  button.m_hasCard->set_selectedIndex(bool(counts));
  button.m_number1->set_text(std::to_string(counts.get(g_emMutationExtent::Shallow)));
  button.m_number2->set_text(std::to_string(counts.get(g_emMutationExtent::Middle)));
  button.m_number3->set_text(std::to_string(counts.get(g_emMutationExtent::Deep)));
}

}  // namespace Tolvaran
