/*
 * Edits the text of an existing comment and passes it to the comment window once the player
 * confirms. The topic and id received on showing are kept unchanged until then, and it is
 * Wnd_Comment::ModifyComment that hides this window and sends the request.
 */
#include "ui/windows/comments/wnd_comment_modify.h"

#include "core/text/units.h"
#include "online/as_typed.h"
#include "online/comments/comment_mgr.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/comments/wnd_comment.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

void Wnd_CommentModify::OnInit() {
  SingletonWindowEx::OnInit();
  useFrame(this, UIInfo->m_frame);
  set_modal(true);
  UIInfo->m_Btn_Cancel->onClick().add([this] { Hide(); });
  UIInfo->m_Btn_Modify->onClick().add([this] { send(); });
  UIInfo->m_TextField_Comment->m_title->onChanged().add([this] { typed(); });
}

void Wnd_CommentModify::OnShowUpdate(const Objects& objects) {
  SingletonWindowEx::OnShowUpdate(objects);
  // Needs exactly the four values that the comment window's modify button passes: topic, id, user
  // name and text.
  if (objects.Count() != 4) return;
  topic_ = objects[0].toText();
  id_ = objects[1].toText();
  UIInfo->m_TextField_UserName->set_text(asTyped(objects[2].toText()));
  UIInfo->m_TextField_Comment->m_title->set_text(objects[3].toText());
  // Brings the counter and the button in line with the text just filled in.
  typed();
}

void Wnd_CommentModify::typed() {
  size_t count = unitCount(UIInfo->m_TextField_Comment->m_title->get_text());
  UIInfo->m_textlen->set_text(formatText("{0}/{1}", count, CommentMgr::CommentLengthLimit));
  UIInfo->m_Btn_Modify->set_enabled(count > 0);
}

void Wnd_CommentModify::send() {
  Str text = UIInfo->m_TextField_Comment->m_title->get_text();
  if (text.empty()) return Prompt::tell(CommentMgr::get_MessageOfEmptyComment());
  if (unitCount(text) >= CommentMgr::CommentLengthLimit) return Prompt::tell(CommentMgr::get_MessageOfExceedLimit());
  Prompt::confirm(CommentMgr::get_MessageOfModify(), [this] {
    // Read afresh on confirming, so what is in the input at that moment is sent.
    Str now = UIInfo->m_TextField_Comment->m_title->get_text();
    Wnd_Comment::get_Instance()->ModifyComment(topic_, id_, now);
  });
}

}  // namespace Tolvaran

#include "ui/windows/comments/wnd_comment_modify.inc"
