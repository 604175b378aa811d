/*
 * Draws the skill tree of one cultivation method and lets the player switch between two depths of
 * it. ShowSkillTree turns a name into a definition and passes it as the window's argument;
 * OnShowUpdate unpacks it into `gong`. UpdateDate then redraws title, chart, tips and depth button
 * from `gong` and `depth`, so a change to either field shows only after it has run.
 */
#include "ui/windows/practice/wnd_gong_skill_tree.h"

#include "npc/population/npc_trait_defs.h"
#include "online/comments/comment_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_bntTreeChangeDepth.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

void Wnd_GongSkillTree::ShowSkillTree(const Str& gong) {
  // A name without a definition opens nothing.
  if (GongDef* def = PracticeMgr::Instance->GetGongDef(gong)) get_Instance()->ShowOrUpdate({Value(def)});
}

void Wnd_GongSkillTree::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  useFrame(this, UIInfo->m_frame);
  // The callback reads `chart`, which is assigned only after the constructor returns, so it must
  // not run during construction.
  chart =
      new SkillTreeChart(UIInfo->m_tree, [this](SkillTreeChart::Slot* slot) { chart->showCard(slot, GetTip(slot)); });
  chart->SkillTreeInfo->m_Hide->set_selectedIndex(1);
  UIInfo->depthButton()->onClick().add([this] { ChangeDepth(); });
}

void Wnd_GongSkillTree::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  gong = openedWith<Wnd_GongSkillTree>(objs);
  // Each opening starts at the first depth; this must precede UpdateDate, which draws with it.
  depth = 0;
  chart->resetView();
  Ref topic = CommentMgr::Instance->GetCommentUIDefInGongInfo(CommentGongSubclassTypes::Penetrate, gong);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, topic);
  UpdateDate();
}

Str Wnd_GongSkillTree::GetTip(SkillTreeChart::Slot* slot) const {
  auto node = as<NpcSkillTreeDef>(slot->get_data().toObject());
  return node && gong ? ArtText::node(TreePlace::of(node, nullptr), gong->ElementKind) : Str();
}

void Wnd_GongSkillTree::ChangeDepth() {
  depth = !depth;
  UpdateDate();
}

void Wnd_GongSkillTree::UpdateDate() {
  UIInfo->m_frame->set_text(gong ? gong->DisplayName : Str(""));
  UIInfo->m_Taiji->set_selectedIndex(chart->draw(gong ? gong->Name : Str(), depth, nullptr));
  chart->setTips([this](SkillTreeChart::Slot* slot) { return GetTip(slot); });
  UIInfo->depthButton()->set_selected(depth == 1);
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_gong_skill_tree.inc"
