/*
 * Shows the settings that hold for the whole map and writes them into the info of RPGMapMgr when
 * the player saves. OnShown fills the form anew each time, so input that was cancelled is gone at
 * the next opening.
 */
#include "ui/windows/map_editor/wnd_rpg_setting.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/windows/map_editor/map_tools.h"

#include "core/text/format.h"
#include "defs/biome_def.h"
#include "game/world.h"
#include "map/map.h"
#include "ui/bindings/UI_FlyState.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/typed_number.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

void Wnd_RPGSetting::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->saveButton()->onClick().set([this] { Save(); });
  UIInfo->cancelButton()->onClick().set([this] { Hide(); });
  openOverMap(*this);
}

void Wnd_RPGSetting::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  // Null on a map whose settings were never saved. The form then shows no seconds, fog switched
  // off and flying allowed.
  auto stored = RPGMapMgr::Instance->info().SettingInfo;
  auto& ui = *UIInfo;
  ui.biomeInput()->set_text(World::Instance->map->BiomeName);
  ui.fogSeconds()->set_text(stored ? Str(formatText("{0}", stored->FogRecoveryTime)) : Str(""));
  // The switch says the opposite of the field: ticked means OpenFog is 0. Save turns it round
  // again.
  ui.fogSwitch()->set_selected(!stored || stored->OpenFog == 0);
  ui.noFlyingSwitch()->set_selected(stored && stored->NoFly == 1);
}

void Wnd_RPGSetting::Save() {
  // A reference, so that a newly made object lands in the map's info and not in a local variable.
  auto& stored = RPGMapMgr::Instance->info().SettingInfo;
  if (!stored) stored = new SL_RPGSettingInfo;
  stored->BiomeName = UIInfo->biomeInput()->get_text();
  stored->OpenFog = !UIInfo->fogSwitch()->get_selected();
  stored->NoFly = UIInfo->noFlyingSwitch()->get_selected();
  // Text that is not a number counts as 0.
  stored->FogRecoveryTime = parseTyped(UIInfo->fogSeconds()->get_text()).value_or(0);
  // The mod that has it may be off.
  if (stored->BiomeName != World::Instance->map->BiomeName) RPGMapMgr::useBiome(stored->BiomeName);
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rpg_setting.inc"
