// The dialogs that know of the running game.
#include "assets/tf_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/messages/msg_show_mgr.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/pickers/ideographs.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/wnd_message.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

constexpr int LongestInBuildMode = 8;

// Builds a modal name dialog on UpdateShow and then adjusts its widgets. With changesuff the
// suffix title wins over type, so changesuff with type 1 is still headed as a choice of suffix.
Wnd_Message* Wnd_Message::ShowSchoolNamed(const Action<Str, Str>& act, bool changesuff, int type) {
  auto dialog = new Wnd_Message;
  dialog->set_modal(true);
  dialog->nametype = type;
  // The suffix is read from the button when the answer comes, so act hears the one that
  // chooseSuffix set last.
  Action<Str> answer = [act, dialog](const Str& name) {
    if (act) act(name, dialog->UIInfo->m_SuffixBnt->get_title());
  };
  Str title = changesuff ? TFMgr::Get("选择后缀") : type != 0 ? TFMgr::Get("入驻") : TFMgr::Get("创建门派");
  dialog->UpdateShow(type != 0 ? TFMgr::Get("代理名") : TFMgr::Get("门派名"), Ok, answer, title, Name, 1);
  dialog->UIInfo->m_SuffixBnt->set_tooltip(TFMgr::Get("名称的后缀，点击更换"));
  dialog->UIInfo->m_SuffixBnt->onClick().set([dialog] { dialog->chooseSuffix(); });
  // Only the suffix is up for change here: the present prefix is filled in and locked, so it comes
  // back unchanged as the name.
  if (changesuff) {
    dialog->UIInfo->m_input2->set_text(SchoolMgr::Instance->Prefix);
    dialog->UIInfo->m_input2->set_enabled(false);
  }
  if (World::Instance->GameMode == g_emGameMode::Build)  // there the sect's name is that of the save
    dialog->SetInputRestrict(GameUlt::SaveNameRestrict)->SetInputLength(LongestInBuildMode);
  else if (TFMgr::Instance->get_IsSimpleChinese())
    dialog->SetInputRestrict(Ideographs)->UIInfo->m_input2->m_title->set_promptText(TFMgr::Get("只收汉字"));
  return dialog;
}

void Wnd_Message::chooseSuffix() {
  List<Str> suffixes = SchoolMgr::Instance->GetSuffixs(nametype);
  // The Ref keeps this dialog's object alive while the picker is open, and get_disposed guards its
  // widgets if it was closed meanwhile. An empty choice leaves the suffix as it was.
  auto chosen = [self = Ref(this), suffixes](const List<int>& indexes) {
    if (!indexes.empty() && !self->get_disposed()) self->UIInfo->m_SuffixBnt->set_title(suffixes[indexes[0]]);
  };
  Wnd_SelectCommon::get_Instance()->Select(suffixes, chosen, {.least = 0, .modal = true, .showsTip = false});
}

// A diverted message hands on only the person and the text; act and the other arguments are then
// dropped.
void Wnd_Message::ShowNpcMsgByShowMgr(Npc* npc, const Str& promptText, int bnt, const Action<Str>& act, bool modal,
                                      const Str& title, int mode, int minlenght, const Str& txt) {
  if (!MsgShowMgr::Instance->divertIfHidden(npc, promptText))
    Show(promptText, bnt, act, modal, title, mode, minlenght, txt);
}

}  // namespace Tolvaran
