/*
 * Lets the player pick one of a spirit beast's recent deeds and reward or punish it. The choice is
 * kept in lasttTrainIdx, an index into the list that deedsOf() is asked for on each use; choose()
 * sets it and judge() passes it on to judgeDeed(). Opening the window fills the list and chooses a
 * deed at once, so the buttons have something to judge.
 */
#include "ui/windows/beasts/wnd_ls_train.h"

#include "game/stage/stage.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/beasts/beast_deeds.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

// An action without a definition is shown by its raw name.
static Str nameOfDeed(const ActionHappen& deed) {
  LsActionDef* def = LingShouMgr::Instance->GetActionDef(deed.action);
  return def ? def->Desc : deed.action;
}

void Wnd_LsTrain::ShowNpc(Npc* npc) {
  if (npc && npc->get_IsLingShou()) showWindow<Wnd_LsTrain>(npc);
}

void Wnd_LsTrain::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentSecondaryUITypes::TrainSpiritBeast});
  UIInfo->m_actions->onClickItem().add(
      [this](UI::Event* event) { choose(UIInfo->m_actions->getChildIndex(clickedEntry<Element>(event))); });
  UIInfo->m_award->onClick().add(this, &Wnd_LsTrain::judge, true);
  UIInfo->m_punish->onClick().add(this, &Wnd_LsTrain::judge, false);
}

void Wnd_LsTrain::OnShowUpdate(const Objects& objs) {
  Stage::Get().ShowMiniHelp("58");
  SingletonWindowEx::OnShowUpdate(objs);
  npc = openedWith<Wnd_LsTrain>(objs);
  const auto deeds = deedsOf(npc);
  UIInfo->m_actions->set_numItems(deeds.Count());
  for (int i = 0; i < deeds.Count(); ++i) UIInfo->m_actions->getChildAt(i)->set_text(nameOfDeed(*deeds[i]));
  UIInfo->m_lingshoutrain->set_visible(!deeds.empty());
  // The newest deed is the last, so it is the one chosen at first. Without deeds this passes -1,
  // which choose() ignores.
  choose(deeds.Count() - 1);
}

void Wnd_LsTrain::choose(int index) {
  const auto deeds = deedsOf(npc);
  // The list is fetched anew, so the index is checked against the deeds as they are now.
  if (index < 0 || index >= deeds.Count()) return;
  lasttTrainIdx = index;
  UIInfo->m_actions->set_selectedIndex(index);
  UIInfo->m_frame->set_text(tr("锻炼-{0}", nameOfDeed(*deeds[index])));
  UIInfo->m_actiondesc->set_text(fondnessText(npc, deeds[index]->action));
  showFondness(UIInfo->m_actionlevel, npc, deeds[index]->action);
}

void Wnd_LsTrain::judge(bool reward) {
  judgeDeed(npc, lasttTrainIdx, reward);
  // Choosing the same deed again redraws its slider and text, since the judgement may have changed
  // the fondness.
  choose(lasttTrainIdx);
}

}  // namespace Tolvaran

#include "ui/windows/beasts/wnd_ls_train.inc"
