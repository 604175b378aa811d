/*
 * Runs the page where the player renames, describes and deletes his own blueprints. Typed changes
 * wait in modifydatadic under the blueprint's key until they are saved, selectlist holds the
 * ticked keys and curbluekey the shown one. After typing, saving or deleting, Uplist builds the
 * list anew and ends by showing a blueprint or clearing the fields. The page belongs to
 * Wnd_CustomEditorMgr, which must exist before the editor can be made.
 */
#include "ui/blueprints/blueprint_editor.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "ui/bindings/UI_BlueprintWindow.h"
#include "ui/bindings/UI_CCheckbox.h"
#include "ui/bindings/UI_CSave.h"
#include "ui/bindings/UI_CSaveListItem.h"
#include "ui/bindings/UI_CusList.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_ModInputName.h"
#include "ui/bindings/UI_RichTextHelp.h"
#include "ui/bindings/UI_StoryInput.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/blueprints/blueprint_mgr.h"
#include "ui/framework/input_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using UI::InGame::UI_CSaveListItem;

static void pauseGame() {
  if (MainManager::Instance->get_Runing()) MainManager::Instance->Pause(false);
}

BlueprintEditor* BlueprintEditor::get_Instance() {
  if (!instance) {
    auto editor = make<BlueprintEditor>();
    editor->Init();
    // Set only after Init has succeeded. If there is no interface yet, Init throws, instance stays
    // null and the next call tries again.
    instance = editor;
  }
  return instance;
}

void BlueprintEditor::Init() {
  auto hub = Wnd_CustomEditorMgr::get_Instance();
  if (!hub) throw std::runtime_error("there is no interface");
  // The page is taken from the hub's UIInfo, so the hub must have been shown before.
  if (!hub->UIInfo) hub->Show();
  _uiinfo = hub->UIInfo->m_BlueprintEditor;
  auto& details = *_uiinfo->details();
  details.m_frame->m_hasClose->set_selectedIndex(0);
  for (auto& input : {details.descriptionInput()->m_title, details.nameInput()->m_title})
    input->on(UI::EventType::Changed).set(this, &BlueprintEditor::_contentchange);
  _uiinfo->m_back->onClick().set(this, &BlueprintEditor::Close);
  _uiinfo->m_newblueprint->onClick().set(this, &BlueprintEditor::NewBlueprint);
  _uiinfo->m_save->onClick().set(this, &BlueprintEditor::Modify);
  _uiinfo->m_dele->onClick().set(this, &BlueprintEditor::Dele);
  _uiinfo->m_bluelist->m_save->onClick().set(this, &BlueprintEditor::SelectModify);
  _uiinfo->m_bluelist->m_dele->onClick().set(this, &BlueprintEditor::SelectDele);
  _uiinfo->m_bluelist->m_upload->onClick().set(this, &BlueprintEditor::UploadData);
}

void BlueprintEditor::Open() {
  Wnd_CustomEditorMgr::get_Instance()->showPage(Wnd_CustomEditorMgr::Blueprints);
  modifydatadic.Clear();
  selectlist.Clear();
  // Coming from a running game, the build menu and its mode are closed and the game is paused
  // before its screen is hidden.
  if (auto screen = Wnd_GameMain::get_Ready(); screen && screen->get_isShowing()) {
    screen->CloseBuild();
    UILogicMgr::Instance->ToDefaultMode();
    pauseGame();
    Wnd_GameMain::HideWnd();
  }
  Uplist(true);
}

// --- The list and the shown one ---

BlueprintData* BlueprintEditor::asEdited(int key) const {
  // An entry in modifydatadic carries only the name and the description. Picture, size and parts
  // must be read from the stored blueprint.
  return modifydatadic.get(key, BlueprintMgr::blueprintdatadic.get(key));
}

void BlueprintEditor::Uplist(bool Openfrist) {
  List<int> keys;
  for (auto& [key, blueprint] : BlueprintMgr::blueprintdatadic)
    if (blueprint->creat == BlueprintData::Own) keys.Add(key);
  auto& list = *_uiinfo->m_bluelist->m_list;
  // The rows' functions outlive this call, so they hold copies of the keys.
  list.itemRenderer = [this, keys](int i, Element* item) {
    auto row = as<UI_CSaveListItem>(item);
    int key = keys[i];
    row->set_data(key);
    // The star marks a blueprint with unsaved changes.
    row->button()->set_title(Str(modifydatadic.ContainsKey(key) ? "*" : "") + asEdited(key)->get_GetDisplayname());
    row->onClick().set([this, key] { OpenBlueprint(key); });
    row->tick()->set_selected(selectlist.Contains(key));
    row->tick()->onChanged().set([this, key] {
      // Remove tells whether the key was ticked; if it wasn't, it is added.
      if (!selectlist.Remove(key)) selectlist.Add(key);
    });
  };
  list.set_numItems(keys.Count());
  if (keys.empty()) return ClearShow();
  // The shown blueprint stays open if it is still in the list. After it has been deleted, the
  // first one takes its place.
  OpenBlueprint(Openfrist || !keys.Contains(curbluekey) ? keys[0] : curbluekey);
}

void BlueprintEditor::ClearShow() {
  auto& details = *_uiinfo->details();
  details.m_preview_1->set_url({});
  details.descriptionInput()->set_title("");
  details.nameInput()->set_title("");
  details.needs()->set_title("");
}

void BlueprintEditor::OpenBlueprint(int key) {
  auto stored = BlueprintMgr::GetBlueprintData(key);
  // An unknown key leaves the page and curbluekey as they were.
  if (!stored) return;
  curbluekey = key;
  auto& list = *_uiinfo->m_bluelist->m_list;
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto row = as<UI_CSaveListItem>(list.getChildAt(i));
    row->button()->m_select->set_selectedIndex(row->get_data().to<int>() == key);
  }
  auto& details = *_uiinfo->details();
  auto fill = [](UI::Label& input, const Str& text) {
    if (input.get_title().sv() != text.sv()) input.set_title(text);  // or the caret would jump while he types
  };
  fill(*details.descriptionInput(), asEdited(key)->des);
  fill(*details.nameInput(), asEdited(key)->get_GetDisplayname());
  // Picture and needs come from the stored blueprint, since the edited entry has no parts, id or
  // folder.
  details.m_preview_1->set_url(stored->GetTexPath(true));
  details.needs()->set_title(stored->lossWarning() + stored->needs(",", false));
}

// --- Changing ---

void BlueprintEditor::_contentchange() {
  // Without a stored blueprint under the key there is nothing to change, as when the last one was
  // deleted and the fields are still there to type in.
  if (!BlueprintMgr::CheakExist(curbluekey)) return;
  // Both fields are read each time, because the new entry replaces the old one whole.
  auto edited = make<BlueprintData>();
  edited->des = _uiinfo->details()->descriptionInput()->get_title();
  edited->displayname = _uiinfo->details()->nameInput()->get_title();
  modifydatadic[curbluekey] = edited;
  // Sets the star in the list. The fields are filled again as well, so a name that GetNewWord
  // alters appears altered there.
  Uplist(false);
}

// What can't be saved stays changed and ticked.
void BlueprintEditor::save(const List<int>& keys) {
  bool named = true;
  // Say 3 is changed and named, 4 is changed but has no name, and 5 is only ticked. If 3 can be
  // stored, 3 and 5 lose their ticks, while 4 keeps its change and its tick.
  for (int key : keys) {
    if (Ref<BlueprintData> edited = modifydatadic.get(key)) {
      Str name = edited->get_GetDisplayname();
      named &= !name.empty();
      if (name.empty() || !BlueprintMgr::ModifyBlueprintInfo(key, name, edited->des, -1)) continue;
    }
    modifydatadic.Remove(key);
    selectlist.Remove(key);
  }
  // Told once after the loop, however many names are missing, so the others are saved all the
  // same.
  if (!named) Prompt::tell(TFMgr::Get("蓝图缺少名称无法保存"));
  Uplist(false);
}

void BlueprintEditor::keepUnsaved() {
  // Uses instance and not get_Instance(), so an editor that was never opened isn't made just for
  // this.
  if (instance) instance->save(instance->modifydatadic.Keys());
}

void BlueprintEditor::Modify() { save({curbluekey}); }
// A copy, because save takes keys out of selectlist while it goes through them.
void BlueprintEditor::SelectModify() { save(selectlist.copy()); }

void BlueprintEditor::Dele() {
  BlueprintData* shown = BlueprintMgr::blueprintdatadic.get(curbluekey);
  if (!shown) return;
  // The key is kept with the question, so the answer concerns the blueprint that was named in it
  // even if another is shown by then.
  Prompt::confirm(ownText("确定删除 {0} 吗？", {shown->get_GetDisplayname()}),
                  [self = Ref(this), key = curbluekey] { self->remove({key}); });
}

void BlueprintEditor::SelectDele() {
  // Without a tick the button means the shown blueprint.
  if (selectlist.empty()) return Dele();
  Str names = "";
  for (int key : selectlist)
    if (BlueprintData* stored = BlueprintMgr::blueprintdatadic.get(key))
      names += Str(names.empty() ? "" : ", ") + stored->get_GetDisplayname();
  // The ticks are read when the player agrees, not when he is asked. They are copied, as remove
  // takes keys out of that list.
  Prompt::confirm(ownText("确定删除以下建筑蓝图吗？\n\n{0}", {names}),
                  [self = Ref(this)] { self->remove(self->selectlist.copy()); });
}

void BlueprintEditor::remove(const List<int>& keys) {
  for (int key : keys) {
    // What can't be removed keeps its unsaved change and its tick.
    if (!BlueprintMgr::RemoveBlueprintData(key)) continue;
    modifydatadic.Remove(key);
    selectlist.Remove(key);
  }
  Uplist(false);
}

// --- Leaving ---

void BlueprintEditor::NewBlueprint() {
  auto toMap = [self = Ref(this)] {
    // Undoes what Open did to the game: a paused game runs on, and the screen comes back once the
    // editor is hidden.
    if (!MainManager::Instance->get_Runing()) MainManager::Instance->Play(0, false);
    InputMgr::Instance->DisUsed = false;
    InputMgr::Instance->NoBlackName = true;
    Wnd_CustomEditorMgr::get_Instance()->Hide();
    Wnd_GameMain::ShowWnd();
    // Marks the hint as told and asks for the old value in one step, so later visits to the map go
    // without it.
    if (std::exchange(self->isfirst, true)) return;
    Prompt::tell(
        TFMgr::Get("请先在地图中创建所需建筑及物品，接着通过建筑菜单中的蓝图/导出蓝图 "
                   "框选一个最大不超过20x20的区域，将其中的建筑（包括置物台上符合条件的物品）导出为建筑蓝图"));
  };
  // Coming back opens the page anew.
  modifydatadic.empty() ? toMap() : Prompt::confirm(ownText("现在退出未保存的数据将丢失"), toMap);
}

void BlueprintEditor::Close() {
  auto leave = [self = Ref(this)] {
    // Cleared here and not only in Open, so that a later keepUnsaved doesn't store what the player
    // agreed to lose.
    self->modifydatadic.Clear();
    self->selectlist.Clear();
    self->curbluekey = 0;
    // In this mode the game is paused again if it was running; in other modes it is left as it is.
    if (GameWatch::Instance()->Mode == g_emGameMode::Create) pauseGame();
    Wnd_CustomEditorMgr::get_Instance()->showPage(Wnd_CustomEditorMgr::Menu);
  };
  modifydatadic.empty() ? leave() : Prompt::confirm(ownText("现在退出未保存的数据将丢失"), leave);
}

}  // namespace Tolvaran

#include "ui/blueprints/blueprint_editor.inc"
