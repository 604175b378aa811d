/*
 * Fills two lists with the rules for hiding, one row for each kind of event and one for each
 * listed person, and writes them back when the window hides. Between those two moments the choices
 * live only in the rows: the row's data names the subject and page 1 of its selector means hidden.
 * addRow and forEachRow must therefore agree on both.
 */
#include "ui/windows/messages/wnd_msg_show_config.h"

#include "defs/enums/npc_race_type.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "story/messages/msg_show_mgr.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_item_msgshowevent.h"
#include "ui/windows/comments/comment_entry.h"
#include "uikit/root.h"

namespace Tolvaran {

using UI::InGame::UI_item_msgshowevent;

static void addRow(UI::ListView& list, const Value& subject, const Str& name, const Str& tip, bool hidden) {
  auto row = as<UI_item_msgshowevent>(list.addItemFromPool(UI_item_msgshowevent::URL));
  // The type matters on the way back: takeChoices reads a Str for a kind and an int for a person.
  row->set_data(subject);
  row->m_title->set_text(name);
  row->m_title->set_tooltip(tip);
  row->m_Select->set_selectedIndex(hidden);
}

static void forEachRow(UI::ListView& list, const std::function<void(const Value& subject, bool hidden)>& take) {
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto row = as<UI_item_msgshowevent>(list.getChildAt(i));
    take(row->get_data(), row->m_Select->get_selectedIndex() == 1);
  }
}

void Wnd_MsgShowConfig::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {CommentSecondaryUITypes::SectMessageManagement});
  CenterOn(Root::instance(), true);
}

void Wnd_MsgShowConfig::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& rules = *MsgShowMgr::Instance;
  // The rows come from a pool and are put back first, or each showing would add the same subjects
  // again.
  UIInfo->kinds()->removeChildrenToPool();
  for (auto& [key, def] : MsgShowMgr::sEventCongfigs)
    addRow(*UIInfo->kinds(), Value(key), def->DisplayName, def->Desc, rules.CheckEventHide(key));
  UIInfo->people()->removeChildrenToPool();
  // Visitors get no row, so takeChoices leaves their rules as they are.
  for (auto& npc : currentMap()->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Wisdom))
    if (!npc->get_IsVistor()) addRow(*UIInfo->people(), npc->ID, npc->GetName(), {}, rules.CheckNpcHide(npc->ID));
}

void Wnd_MsgShowConfig::OnHide() {
  // Reads the rows before the base class goes on with hiding.
  takeChoices();
  SingletonWindowEx::OnHide();
}

void Wnd_MsgShowConfig::takeChoices() {
  auto& rules = *MsgShowMgr::Instance;
  // Writes the state of every row, changed or not.
  forEachRow(*UIInfo->kinds(), [&](auto& kind, bool hidden) { rules.SetEventHide(kind.template to<Str>(), hidden); });
  forEachRow(*UIInfo->people(), [&](auto& id, bool hidden) { rules.SetNpcHide(id.template to<int>(), hidden); });
}

}  // namespace Tolvaran

#include "ui/windows/messages/wnd_msg_show_config.inc"
