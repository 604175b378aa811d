/*
 * Fills the language selector with Chinese and the languages found by the text manager, and stores
 * the player's choice. Picking a different one sets it and tells the player to restart.
 */
#include "ui/windows/menu/lang_helper.h"

#include "assets/tf_mgr.h"
#include "ui/bindings/UI_FlagSelect.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

static void choose(UI::InGame::UI_FlagSelect* selector) {
  Str language = selector->get_value();
  // Picking the language already set brings no message about restarting.
  if (language == TFMgr::Instance->get_TargetLanguage()) return;
  TFMgr::Instance->SetLanguage(language);
  Prompt::tell(
      "你改变了系统语言，重新启动后生效。\nYou changed the system language. It will take effect after restarting "
      "game.");
}

void LangHelper::UpdateLanguage(UI::InGame::UI_FlagSelect* selector) {
  TFMgr& texts = *TFMgr::Instance;
  selector->onChanged().set([selector] { choose(selector); });
  texts.InitLanguages();
  // With no other languages there is nothing to choose, so the selector is hidden.
  selector->set_visible(!texts.LagDefs.empty());
  auto labels = List<Str>::make(), icons = List<Str>::make(), values = List<Str>::make(), names = List<Str>::make();
  // Fills the four lists in step, since an entry's label, icon, value and tip share one index.
  auto offer = [&](const Str& value, const Str& icon, const Str& name, const char* label) {
    values.Add(value);
    icons.Add(icon);
    names.Add(name);
    labels.Add(label);
  };
  offer("cn", "cnflag", "中文", "");
  for (auto& [name, language] : texts.LagDefs)
    offer(name, language->Icon, language->DisplayName, language->FromMod.empty() ? "" : "MOD");
  selector->set_items(labels);
  selector->set_icons(icons);
  selector->set_values(values);
  selector->set_tips(names);
  // Comes after the values, among which the current language has to be found.
  selector->set_value(texts.get_TargetLanguage());
}

}  // namespace Tolvaran

#include "ui/windows/menu/lang_helper.inc"
