/*
 * Shows two views of one spirit beast: a tree of the actions that its search tree has a record of,
 * grouped by type, and a summary of how often it did what. OnInit installs the node renderer once;
 * each opening then stores the beast in npc and rebuilds both parts. The nodes carry only names,
 * which renderNode looks up in LingShouMgr, so npc has to be set before the tree is filled.
 */
#include "ui/windows/beasts/wnd_ls_action_record.h"

#include "game/stage/stage.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree.h"
#include "practice/beasts/tree/tree_data.h"
#include "ui/bindings/UI_LsActionRecordItem.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/framework/opened_with.h"
#include "ui/framework/show_window.h"
#include "ui/windows/beasts/beast_deeds.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

void Wnd_LsActionRecord::ShowLsAction(Npc* beast) { showWindow<Wnd_LsActionRecord>(beast); }

void Wnd_LsActionRecord::OnInit() {
  clickback = true;
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentSecondaryUITypes::BehaviorRecordSpiritBeast});
  UIInfo->deeds()->nodeRenderer = [this](UI::TreeNode* node, Component* cell) { renderNode(node, cell); };
}

void Wnd_LsActionRecord::OnShowUpdate(const Objects& objs) {
  Stage::Get().ShowMiniHelp("64");
  SingletonWindowEx::OnShowUpdate(objs);
  npc = openedWith<Wnd_LsActionRecord>(objs);
  // showDecisions() and showCounts() use npc without a check of their own.
  if (!npc || !npc->get_IsLingShou()) return Hide();
  showDecisions();
  showCounts();
}

void Wnd_LsActionRecord::showDecisions() {
  LingShouMgr& beasts = *LingShouMgr::Instance;
  UI::TreeNode& root = *UIInfo->deeds()->get_rootNode();
  Tree* mind = npc->JobEngine->get_SearchTree();
  // The tree outlives one opening of the window, so the nodes of the last beast must go first.
  root.removeChildren();
  for (auto& type : beasts.GetActionTypeList()) {
    auto folder = make<UI::TreeNode>(true);
    folder->data = type;
    for (auto& action : beasts.GetActionListOfType(type)) {
      const Str flag = beasts.GetActionFlag(action);
      // ReadRecord() is reached only if the beast has a search tree with data; without one the
      // folders stay empty and none is added.
      if (flag.empty() || !mind || !mind->data || mind->data->ReadRecord(flag).isNull()) continue;
      auto leaf = make<UI::TreeNode>();
      leaf->data = action;
      folder->addChild(leaf);
    }
    if (folder->get_childCount() > 0) root.addChild(folder);
  }
  UIInfo->deeds()->expandAll();
}

void Wnd_LsActionRecord::renderNode(UI::TreeNode* node, Component* cell) {
  auto& item = *as<UI::InGame::UI_LsActionRecordItem>(cell);
  const Str name = node->data.toText();
  // A folder's data is the name of a type, a leaf's that of an action, so the two are looked up
  // differently.
  if (node->get_isFolder()) {
    LsActionTypeDef& type = *LingShouMgr::Instance->GetActionType(name);
    item.groupName()->set_text(type.Desc);
    return item.set_tooltip(type.Tip);
  }
  const Str deed = LingShouMgr::Instance->GetActionDef(name)->Desc;
  item.deedName()->set_text(deed);
  item.fondnessText()->set_text(fondnessText(npc, name));
  item.set_tooltip(deed);
  showFondness(item.fondness(), npc, name);
}

void Wnd_LsActionRecord::showCounts() {
  Dict<Str, int> counts;
  npc->LsInfo->GetActionCount(counts);
  Str lines = "";
  // Going through the manager's actions instead of the counts keeps the lines in its order,
  // whatever order the dictionary has.
  LingShouMgr::Instance->ForeachAction([&](const Str& action) {
    if (counts.ContainsKey(action))
      lines += tr("{0}:{1}次\n", LingShouMgr::Instance->GetActionDef(action)->Desc, counts.get(action));
  });
  if (lines.empty()) lines = tr("暂未发生任何行为。") + "\n";
  UIInfo->summary()->set_text(tr("过去三天行为数量：") + "\n" + lines);
}

}  // namespace Tolvaran

#include "ui/windows/beasts/wnd_ls_action_record.inc"
