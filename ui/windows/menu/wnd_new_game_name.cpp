/*
 * Lets the player name a new game and passes the name to the callback that the window was opened
 * with. OnShowUpdate stores callback and proposal and empties the field; the button and submitting
 * the field both lead to OnClickOk. That either calls Cb and hides, or shows a passing warning and
 * stays open.
 */
#include "ui/windows/menu/wnd_new_game_name.h"

#include "assets/tf_mgr.h"
#include "core/text/unicode.h"
#include "game/game_ult.h"
#include "ui/bindings/UI_NickNameInputTextField.h"
#include "ui/bindings/UI_RandomNickNameBtn.h"
#include "ui/bindings/UI_SureNickNameBtn.h"
#include "ui/framework/opened_with.h"

namespace Tolvaran {

constexpr float WarningSeconds = 6;  // long enough to be read

void Wnd_NewGameName::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  noclose = true;
  auto& info = *UIInfo;
  info.m_input->m_title->set_maxLength(GameUlt::SaveNameMaxLength);
  info.m_input->m_title->set_restrict(GameUlt::SaveNameRestrict);
  info.okButton()->onClick().add(this, &Wnd_NewGameName::OnClickOk);
  info.m_input->m_title->onSubmit().add(this, &Wnd_NewGameName::OnClickOk);
  info.usualNameButton()->onClick().add([this] {
    const Str name = TFMgr::Get("Haldorn");
    // Letters beyond ASCII have UTF-8 bytes of 128 or more, so one of them in the translated name
    // is enough to fall back on the plain one.
    const bool latin =
        std::ranges::all_of(name.sv(), [](unsigned char letter) { return letter < 128; });  // as saves want it
    UIInfo->m_input->m_title->set_text(latin ? name : Str("Haldorn"));
    UIInfo->m_input->m_title->typeAnew();
  });
}

void Wnd_NewGameName::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  std::tie(Cb, defaultGameName) = openedWith<Wnd_NewGameName>(objs);
  UIInfo->m_input->m_title->set_text({});
  UIInfo->m_input->m_title->set_promptText(defaultGameName);
  UIInfo->m_input->m_title->requestFocus();
  // A warning from the last showing may still be up or running.
  StopWarning();
  CenterOn(Root::instance());
}

void Wnd_NewGameName::OnClickOk() {
  Str name = trimmed(UIInfo->m_input->m_title->get_text().sv());
  // Comes before the checks, so the proposal has to pass them like a typed name. It never went
  // through the field, whose own length limit can't have cut it.
  if (name.empty()) name = defaultGameName;
  // Counts characters, not bytes: three Chinese ones are nine bytes in UTF-8 but count as 3.
  if (int(charCount(name)) > GameUlt::SaveNameMaxLength)
    return PlayerWarning(TFMgr::Get("开局名应在{0}个字符以内", {GameUlt::SaveNameMaxLength}));
  if (GameUlt::WordCheck(name)) return PlayerWarning(TFMgr::Get("文中含有敏感词汇，请斟酌后重书。"));
  if (Cb) Cb(name);
  Hide();
}

void Wnd_NewGameName::StopWarning() {
  UIInfo->m_t1->stop();
  UIInfo->m_ShowWarning->set_selectedIndex(0);
}

void Wnd_NewGameName::PlayerWarning(const Str& text) {
  // A second warning within the six seconds must stop the first one's animation, whose end would
  // hide the new text too early.
  StopWarning();
  UIInfo->warning()->set_text(text);
  UIInfo->m_ShowWarning->set_selectedIndex(1);
  UIInfo->m_t1->play([this] { UIInfo->m_ShowWarning->set_selectedIndex(0); }, 1, WarningSeconds);
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_new_game_name.inc"
