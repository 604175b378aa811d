// The bar of the editor of adventure maps.
#include "assets/tf_mgr.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/show_window.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/map_editor/wnd_dlg_maker.h"
#include "ui/windows/map_editor/wnd_rpg_path_set.h"
#include "ui/windows/map_editor/wnd_rpg_setting.h"
#include "ui/windows/map_editor/wnd_trap_set.h"

namespace Tolvaran {

// Fills the build menu list with the editor's tools and lets the settings button toggle its
// window. Each row of the table pairs a name and description with the action its button runs.
void Wnd_GameMain::initMapEditor() {
  struct Tool {
    const char *name, *desc;
    Action<> open;
  };
  for (auto& [name, desc, open] : {Tool{"天气与季节", "更换当前天气与季节", UpdateRPGWeather},
                                   {"地图编辑", "编辑地图及生成地图中的物品。", UpdateRPGMenu},
                                   {"角色生成", "生成随机角色。", UpdateRPGNPCMenu},
                                   {"Trap", "Trap编辑。", opener<Wnd_TrapSet>()},
                                   {"对话编辑", "编辑对话。", opener<Wnd_DlgMaker>()},
                                   {"路线编辑", "编辑移动路线。", opener<Wnd_RPGPathSet>()}}) {
    // The button comes from a pool and may have been used before, so text, tooltip and handler are
    // all set anew; set replaces an earlier handler where add would keep it.
    auto button = UIInfo->m_buildmenulist->addItemFromPool();
    button->set_text(TFMgr::Get(name));
    button->set_tooltip(TFMgr::Get(desc));
    // The action is copied into the handler because the table is gone once the loop ends.
    button->onClick().set([open] { open(); });
  }
  UIInfo->mapSettings()->onClick().set([] {
    auto settings = Wnd_RPGSetting::get_Instance();
    settings->get_isShowing() ? settings->Hide() : settings->ShowOrUpdate();
  });
}

}  // namespace Tolvaran
