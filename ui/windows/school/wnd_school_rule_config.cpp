/*
 * Lets the player settle in advance how story questions are answered. OnShowUpdate builds one row
 * for each rule it shows and marks the stored answer; the rule's name and the answers' types are
 * kept as data on the rows and buttons. Nothing is saved while the window is open: OnHide calls
 * takeChoices, which reads that data back and hands it to MsgShowMgr.
 */
#include "ui/windows/school/wnd_school_rule_config.h"

#include "story/messages/msg_show_mgr.h"
#include "ui/bindings/UI_item_schoolrule.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"

namespace Tolvaran {

using UI::InGame::UI_item_schoolrule;

static void addAnswer(UI::ListView& answers, const Str& type, const Str& title, const Str& tip) {
  auto button = answers.addItemFromPool();
  button->set_data(type);
  button->set_text(title);
  button->set_tooltip(tip);
}

void Wnd_SchoolRuleConfig::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentSecondaryUITypes::SectLaws});
}

void Wnd_SchoolRuleConfig::OnShowUpdate(const Objects&) {
  UIInfo->rules()->removeChildrenToPool();
  for (auto& [name, rule] : MsgShowMgr::sRuleCongfigs) {
    // Rules with a type of their own get no row, so takeChoices leaves their stored answers alone.
    if (!rule->Type.empty()) continue;
    auto& row = *as<UI_item_schoolrule>(UIInfo->rules()->addItemFromPool());
    row.set_data(name);
    row.m_title->set_text(formatText("{0}{1}", tr(rule->FromMod.empty() ? "" : "[模组]"), rule->DisplayName));
    row.m_title->set_tooltip(rule->Desc);
    auto& answers = *row.answers();
    answers.removeChildrenToPool();
    // Starts at the place of the last button, which leaves the matter to the player. With three
    // answers that is index 3, and it stays so if none matches the stored choice.
    int chosen = rule->Selection.Count();
    for (auto& answer : rule->Selection) {
      // Read before the button is added, so the count is the index that this answer is about to
      // get.
      if (answer->Type == MsgShowMgr::Instance->GetStorySelect(name)) chosen = answers.get_childCount();
      addAnswer(answers, answer->Type, answer->DisplayName, answer->Desc);
    }
    // The empty type is what gets stored for this choice.
    addAnswer(answers, "", tr("请示门派"), tr("不会自主处理，交给玩家手动选择。"));
    answers.set_selectedIndex(chosen);
  }
}

void Wnd_SchoolRuleConfig::OnHide() {
  SingletonWindowEx::OnHide();
  takeChoices();
}

void Wnd_SchoolRuleConfig::takeChoices() {
  // Without a manager there is nowhere to store the choices, and they are dropped.
  if (!MsgShowMgr::Instance) return;
  for (int i = 0; i < UIInfo->rules()->get_childCount(); ++i) {
    auto& row = *as<UI_item_schoolrule>(UIInfo->rules()->getChildAt(i));
    Element* answer = row.answers()->getChildAt(row.answers()->get_selectedIndex());
    MsgShowMgr::Instance->SetStorySelect(row.get_data().toText(), answer->get_data().toText());
  }
}

}  // namespace Tolvaran

#include "ui/windows/school/wnd_school_rule_config.inc"
