/*
 * Opens the editors of what players make from one menu and ends them together. OnInit wires the
 * buttons and opens the reincarnation editor at once, and OnDispose quits the editors before the
 * window itself goes. The static quit reads the mods again and only then sends the player back to
 * the menu.
 */
#include "ui/windows/making/wnd_custom_editor_mgr.h"

#include "engine/app/guarded.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "mods/own_folder.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/blueprints/blueprint_editor.h"
#include "ui/framework/input_mgr.h"
#include "ui/windows/making/back_stories_mgr.h"
#include "ui/windows/making/custom_ling_zhi_mgr.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/mods/mod_upload.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

void Wnd_CustomEditorMgr::OnInit() {
  SingletonWindowEx::OnInit();
  noclose = true;
  UIInfo->m_ReincarnationFunction->onClick().add([] { ReincarnationMgr::get_Instance()->Open(); });
  UIInfo->m_BlueFuction->onClick().add([] { BlueprintEditor::get_Instance()->Open(); });
  UIInfo->m_ReincarnationFunction2->onClick().add([] { CustomItemEditor::get_Instance()->Open(); });
  UIInfo->m_Quit->onClick().add([] { quit(); });
  fill();
  ReincarnationMgr::get_Instance()->Open();
}

void Wnd_CustomEditorMgr::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  InputMgr::Instance->DisUsed = true;
}

void Wnd_CustomEditorMgr::OnDispose() {
  // The editors are singletons that this window doesn't own, so they are quit here by name. The
  // same five stand in keepUnsaved, and a new editor needs an entry in both places.
  ReincarnationMgr::Quit();
  BackStoriesMgr::Quit();
  CustomLingZhiMgr::Quit();
  BlueprintEditor::Quit();
  CustomItemEditor::Quit();
  SingletonWindowEx::OnDispose();
}

// The enum's value is used directly as the index, so Page must keep the order of the pages in the
// layout: Menu is 0 and Items is 3.
void Wnd_CustomEditorMgr::showPage(Page page) { UIInfo->m_customstate->set_selectedIndex(page); }

void Wnd_CustomEditorMgr::returnFromMap() {
  get_Instance()->ShowOrUpdate();
  BlueprintEditor::get_Instance()->Open();
}

void Wnd_CustomEditorMgr::keepUnsaved() {
  // Each editor gets a guarded call of its own instead of one around the loop, so trouble in one
  // needn't cost the next ones their turn.
  for (auto keep : {&BackStoriesMgr::keepUnsaved, &CustomLingZhiMgr::keepUnsaved, &ReincarnationMgr::keepUnsaved,
                    &BlueprintEditor::keepUnsaved, &CustomItemEditor::keepUnsaved})
    Engine::guarded("what was being made", keep);
}

// The next game finds everything that was made.
void Wnd_CustomEditorMgr::quit() {
  ModsMgr::Instance->Init(true);
  GameWatch::Instance()->ReloadSettings = true;
  MapCamera::Instance->CloseCamaeras();
  MapCamera::Instance->LookKey(0);
  GameWatch::Instance()->Back2Menu({.told = true});
  GameWatch::Instance()->Mode = g_emGameMode::Normal;  // or the menu's keys would stay switched off
}

Ref<ModData> Wnd_CustomEditorMgr::UploadModData(uint64_t modid, const Str& path, const List<Str>& tags, const Str& name,
                                                const Str& desc) {
  // Only what derives from std::exception becomes a null answer; anything else passes on to the
  // caller.
  try {
    return OwnFolder::describe(modid, path, tags, name, desc);
  } catch (const std::exception& e) { ModUpload::tellUnwritable(e); }
  return nullptr;
}

}  // namespace Tolvaran

#include "ui/windows/making/wnd_custom_editor_mgr.inc"
