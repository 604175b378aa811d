/*
 * Shows four graphics settings as words, beside the choice of language. The settings are read
 * whenever the window is shown, not when it is built, so the rows follow changes made in between.
 * Nothing here alters the four settings; the button only hides the window.
 */
#include "ui/windows/menu/wnd_default_setting_show.h"

#include "assets/tf_mgr.h"
#include "save/player_settings.h"
#include "ui/bindings/UI_DefaultSettingItem.h"
#include "ui/bindings/UI_FlagSelect.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/menu/lang_helper.h"

namespace Tolvaran {

void Wnd_DefaultSettingShow::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->okButton()->onClick().add([this] { Hide(); });
}

void Wnd_DefaultSettingShow::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& info = *UIInfo;
  auto show = [](UI::InGame::UI_DefaultSettingItem* row, int value, const std::vector<const char*>& names) {
    // The value is an index into the names. One out of range shows the nearest name: with two
    // names, 5 becomes 1 and -1 becomes 0.
    row->m_value->set_text(TFMgr::Get(names[std::clamp(value, 0, int(names.size()) - 1)]));
  };
  show(info.frameRate(), PlayerSettings::MaxFPS.get(), {"省电", "普通", "高帧率"});
  show(info.quality(), PlayerSettings::GraphicsQuality.get(), {"普通", "高", "超高", "极致"});
  show(info.lights(), PlayerSettings::LightOpen.get(), {"隐藏", "开启"});
  show(info.peopleEffects(), PlayerSettings::OpenNpcEffect.get(), {"关闭", "开启"});
  info.m_Warn->set_selectedIndex(openedWith<Wnd_DefaultSettingShow>(objs));
  LangHelper::UpdateLanguage(info.m_LagSelect);
  CenterOn(Root::instance(), true);
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_default_setting_show.inc"
