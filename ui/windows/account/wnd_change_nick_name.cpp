/*
 * Lets the player type or roll a nickname and hands the answer to the opener through WaitRs. Each
 * showing resets WaitRs to null; confirm() fills it only after every check has passed, and a
 * refusal goes through warn() and leaves it null. Hiding the window without an answer turns null
 * into "Cancel", so a waiting opener gets a result either way.
 */
#include "ui/windows/account/wnd_change_nick_name.h"

#include "assets/tf_mgr.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "game/game_ult.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/npc_mgr.h"
#include "online/user_mgr.h"
#include "ui/bindings/UI_NickNameInputTextField.h"
#include "ui/bindings/UI_RandomNickNameBtn.h"
#include "ui/bindings/UI_SureNickNameBtn.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/pickers/ideographs.h"

namespace Tolvaran {

constexpr size_t LongestName = 6;

void Wnd_ChangeNickName::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  set_closeButton(info.closeButton());
  info.okButton()->onClick().set(this, &Wnd_ChangeNickName::confirm);
  info.diceButton()->onClick().set([this] {
    auto sex = g_emNpcSex(Machine::chance() % 3);
    UIInfo->m_input->m_title->set_text(NpcMgr::Instance->GetRandomFullName("Human", sex));
    UIInfo->m_input->m_title->typeAnew();
  });
  info.m_input->m_title->set_maxLength(LongestName);
  info.m_input->m_title->set_restrict(Ideographs);
}

void Wnd_ChangeNickName::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  UIInfo->m_input->m_title->set_text(UserMgr::get_ShowUserName());
  stopWarning();
  CenterOn(Root::instance(), true);
  UIInfo->m_stuffix->set_text({});
  WaitRs = nullptr;
  UIInfo->diceButton()->set_visible(NpcMgr::Instance);  // who knows names
  UIInfo->m_CanCancel->set_selectedIndex(openedWith<Wnd_ChangeNickName>(objs));
}

void Wnd_ChangeNickName::confirm() {
  Str name = trimmed(UIInfo->m_input->m_title->get_text().sv());
  // Covers printable ASCII including the space, so a space inside the name is refused too, while
  // those at the ends are trimmed. Bytes of Chinese characters in UTF-8 lie outside this range
  // whether char is signed or not.
  auto isPlain = [](char c) { return c >= ' ' && c <= '~'; };
  if (name.empty()) return warn("请输入名称!");
  if (name == UserMgr::get_ShowUserName()) return warn("请修改名称");
  // Counts characters, not bytes: six Chinese characters take 18 bytes in UTF-8 and still pass.
  if (charCount(name.sv()) > LongestName) return warn("昵称长度应在六个字符以内");
  if (GameUlt::WordCheck(name)) return warn("文中含有敏感词汇，请斟酌后重书。");
  if (std::ranges::any_of(name.sv(), isPlain)) return warn("昵称中无法包含字母、数字或者英文符号，请重试");
  WaitRs = name + "#" + UserMgr::DwyUID;
}

void Wnd_ChangeNickName::warn(const Str& text) {
  // The earlier run is stopped first, so that its six seconds do not cut the new notice short.
  stopWarning();
  UIInfo->notice()->set_text(TFMgr::Get(text));
  UIInfo->m_ShowWarning->set_selectedIndex(1);
  constexpr float Seconds = 6;  // long enough to be read
  UIInfo->m_t1->play([this] { UIInfo->m_ShowWarning->set_selectedIndex(0); }, 1, Seconds);
}

void Wnd_ChangeNickName::stopWarning() {
  UIInfo->m_t1->stop();
  UIInfo->m_ShowWarning->set_selectedIndex(0);
}

void Wnd_ChangeNickName::OnHide() {
  if (WaitRs.empty()) WaitRs = "Cancel";
  SingletonWindowEx::OnHide();
}

}  // namespace Tolvaran

#include "ui/windows/account/wnd_change_nick_name.inc"
