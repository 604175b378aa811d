/*
 * Lists the save slots and saves to them, loads, deletes or fetches them from the cloud.
 * ShowSaveWnd sets the mode, UpdateSaveFile rebuilds shown_ from SaveMapHelper, and a click runs
 * through choose to openInfo. choose leaves the selection in SelectSelectID and SelectSaveIndex,
 * on which act, save, load and write then work. Slot 0 stands for a save yet to be made; within a
 * slot, index -1 is the main save and 0 onward are the automatic ones. After a slot was written or
 * removed the list has to be built again, as its entries come from the last build.
 */
#include "ui/windows/menu/wnd_new_save.h"

#include <filesystem>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/dl_control.h"
#include "game/difficulty_mgr.h"
#include "game/enums/dlc.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/world.h"
#include "online/as_typed.h"
#include "save/cloud_save_mgr.h"
#include "save/enums/cloud_save_state.h"
#include "save/save_mgr.h"
#include "save/slot_saves.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Button_iconOnly_Fit.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_LoadLable.h"
#include "ui/bindings/UI_RandomNickNameBtn.h"
#include "ui/bindings/UI_SaveDLCLabel.h"
#include "ui/bindings/UI_SaveGroupItem.h"
#include "ui/bindings/UI_SaveLabel.h"
#include "ui/bindings/UI_SelectSaveGroup.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/enter_key.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/show_window.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/guide/challenge_windows.h"
#include "ui/windows/menu/save_summary.h"
#include "ui/windows/menu/wnd_fix_save.h"
#include "ui/windows/menu/wnd_game_diy.h"
#include "ui/windows/mods/mod_reading.h"
#include "ui/windows/mutation/mutation_card_detail_window.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using Condition = SaveSummary::Condition;

static void tell(const Str& text) { Prompt::tell(TFMgr::Get(text)); }

void Wnd_NewSave::ShowSaveWnd(int t) {
  // Set before the window shows, because OnShowUpdate and UpdateSaveFile choose page and list by
  // it.
  type = t;
  ShowOrUpdate();
}

void Wnd_NewSave::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_closeButton(info.closeButton());
  if (!GameWatch::get_InGame()) make<DifficultyMgr>()->InitConfig();
  initCloud();
  info.m_Clear->onClick().add([] { showWindow<Wnd_FixSave>(); });
  info.m_input->m_title->set_maxLength(GameUlt::SaveNameMaxLength);
  info.m_input->m_title->set_restrict(GameUlt::SaveNameRestrict);
  info.slots()->itemRenderer = [this](int index, UI::Element* entry) {
    drawSlot(index, as<UI::InGame::UI_LoadLable>(entry));
  };
  // A selected index of -1 becomes 0. That entry exists, since a click needs at least one.
  info.slots()->onClickItem().add([this] { choose(shown_[std::max(UIInfo->slots()->get_selectedIndex(), 0)]); });
  info.ownSlot()->m_loadmod->set_visible(false);
  info.ownSlot()->onClick().add([this] { choose(GameWatch::Instance()->LoadFileID); });
  info.actButton()->onClick().add(this, &Wnd_NewSave::act);
  enterPresses(this, info.actButton());
  info.deleteButton()->onClick().add([this] { remove(SelectSelectID); });
  info.m_panel_mask->onClick().add([this] { UIInfo->m_ShowSaveGroup->set_selectedIndex(0); });
  CenterOn(Root::instance(), true);
}

void Wnd_NewSave::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  if (auto& keys = InputMgr::Instance) {
    // Remembered only when nothing is yet, so a second OnShown before OnHide keeps the value from
    // before the first.
    if (!keysBefore_) keysBefore_ = keys->SpecialPermission;
    keys->set_LockInput(true);
  }
  set_modal(!GameWatch::get_InGame());
  UIInfo->m_bgMask->set_visible(!GameWatch::get_InGame());
}

void Wnd_NewSave::OnHide() {
  // Emptied in the same step, so that the next opening remembers afresh; a hide without an OnShown
  // yields an empty string. The old permission comes back only in TeachMode and is cleared
  // otherwise.
  const Str before = std::exchange(keysBefore_, std::nullopt).value_or(Str());
  if (InputMgr::Instance) InputMgr::Instance->SpecialPermission = GameMain::Instance->TeachMode ? before : Str();
  SingletonWindowEx::OnHide();
}

void Wnd_NewSave::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& info = *UIInfo;
  info.m_type->set_selectedIndex(type);
  info.m_ShowConflict->set_selectedIndex(0);
  info.m_Clear->set_visible(!GameWatch::get_InGame());
  // In a game its own slot is selected from the start; elsewhere 0 stands until the player
  // chooses.
  SelectSelectID = GameWatch::get_InGame() ? GameWatch::Instance()->LoadFileID : 0;
  findMendedMods();
  UpdateSaveFile();
  // The local list is drawn before this, so the window is of use without the cloud.
  if (CloudSaveMgr::get_CanReach()) withCloud(CloudSaveMgr::Instance()->LoadCloudSaveMap());
}

// --- The slots ---

bool Wnd_NewSave::savesHere(int64_t id) const {
  // Without the test for 0, a running game whose LoadFileID is 0 would take the entry for a new
  // save for its own slot.
  return GameWatch::get_InGame() && id != 0 && id == GameWatch::Instance()->LoadFileID;
}

void Wnd_NewSave::UpdateSaveFile() {
  SaveMapHelper::BuildSaveMap();
  bool inGame = GameWatch::get_InGame();
  // A copy, because the 0 inserted below must not get into SaveMapHelper's own list. In a game the
  // running one's slot is drawn apart, above the list.
  shown_ = (inGame ? SaveMapHelper::UnLoadingLocalSaves : SaveMapHelper::AllSaves).copy();
  // The entry for a new save comes first, and only where there is a game to be saved.
  if (inGame && type == Save) shown_.Insert(0, 0);
  auto& info = *UIInfo;
  info.m_ShowTips->set_selectedIndex(0);
  info.m_ShowSaveGroup->set_selectedIndex(0);
  info.challengesButton()->set_visible(false);
  const bool hasOwn = inGame && GameWatch::Instance()->LoadFileID > 0;
  info.m_ShowTopSlot->set_selectedIndex(hasOwn);
  if (hasOwn) drawSlot(-1, info.ownSlot());
  // shown_ must be complete by now: the renderer set in OnInit looks up its ids by index.
  info.slots()->set_numItems(shown_.Count());
  info.chooseASavedGameCaption()->set_text(TFMgr::Get(
      shown_.empty() && !hasOwn ? "还没有存档。\n拷贝来的存档，点左边的“修复”加入列表。" : "请选择一个存档"));
  // Only the marks are taken off; SelectSelectID keeps its value.
  info.slots()->set_selectedIndex(-1);
  info.ownSlot()->set_selected(false);
  showCloud();
}

// -1: that of the running game
void Wnd_NewSave::drawSlot(int index, UI::InGame::UI_LoadLable* entry) {
  int64_t id = index < 0 ? GameWatch::Instance()->LoadFileID : shown_[index];
  // Entries are drawn again for other slots, so what an earlier one may have changed is set back
  // before the early returns below.
  entry->m_loadmod->set_visible(false);
  entry->m_error->set_visible(false);
  entry->deleteButton()->set_visible(id != 0);
  // set replaces the earlier handler. With add, an entry drawn for slot 3 and then for slot 5
  // would ask to delete both.
  entry->deleteButton()->onClick().set([this, id] { remove(id); });
  entry->set_tooltip({});
  entry->m_SaveFlag->set_selectedIndex(0);
  if (id == 0) return entry->set_title(TFMgr::Get("新建存档"));
  auto data = SaveMapHelper::SaveMaps.get(id);
  if (!data) {  // the running game's: somebody has deleted or moved it, or put a second main save there
    entry->deleteButton()->set_visible(false);
    const bool isGone = SlotSaves(id).main.empty();
    return entry->set_title(TFMgr::Get(isGone ? "当前游戏（没有存档）" : "[color=#ff0000]未知存档[损坏][/color]"));
  }
  const bool showsCloud = data->get_InCloud() && !GameWatch::get_InGame();
  // 0: no cloud mark, as in a game; 1: only in the cloud; 2: in the cloud and here.
  entry->m_SaveFlag->set_selectedIndex(!showsCloud ? 0 : data->MainSave ? 2 : 1);
  entry->m_CloudState->set_selectedIndex(int(data->GetCloudState()));
  // A slot that is only in the cloud has no head here, just the name in its cloud data, so it must
  // leave before the summary.
  if (!data->MainSave) return entry->set_title(asTyped(data->CloudData->SaveName));
  SaveSummary summary(*data->MainSave->Head);
  entry->set_title(summary.title);
  entry->set_tooltip(summary.notes);
  entry->m_error->set_visible(summary.isMarked);
}

void Wnd_NewSave::choose(int64_t id) {
  // Set first, since slot(), showCloud and openInfo go by it. The newest save of the slot is
  // chosen with it, which may be an automatic one; without data the index is -1.
  SelectSelectID = id;
  auto data = slot();
  SelectSaveIndex = data ? data->NewestSaveIndex : -1;
  UIInfo->slots()->set_selectedIndex(shown_.IndexOf(id));
  UIInfo->ownSlot()->set_selected(savesHere(id));
  showCloud();
  openInfo();
}

// --- What is known of a save ---

void Wnd_NewSave::addInfo(const Str& caption, const Str& value) {
  auto label = as<UI::InGame::UI_SaveLabel>(UIInfo->details()->addItemFromPool());
  // Rows come from a pool and may have been the one with the group button or the mutation row, so
  // both pages are set back.
  label->m_Input->set_selectedIndex(0);
  label->m_CanOpenSaveGroup->set_selectedIndex(0);
  label->caption()->set_text(TFMgr::Get(caption));
  label->value()->set_text(value);
}

void Wnd_NewSave::openInfo() {
  auto& info = *UIInfo;
  bool isNew = SelectSelectID == 0;
  auto data = slot();
  info.m_ShowTips->set_selectedIndex(isNew || data);
  if (!isNew && !data) return tell("获取存档信息失败！请检查存档文件是否正常，或者另存为新存档！");
  info.m_IsCreateNew->set_selectedIndex(isNew);
  info.m_InTopSlotView->set_selectedIndex(savesHere(SelectSelectID));
  info.details()->removeChildrenToPool();
  // Loading always reads. When saving, slot 0 and the game's own slot are plain saves, any other
  // is an overwrite. A slot that is only in the cloud overrules this on the next line, matching
  // act, which tests for it first.
  Str action = type == Load ? "读取" : isNew || savesHere(SelectSelectID) ? "存档" : "覆盖";
  if (data && !data->MainSave) action = "下载";  // it is only in the cloud
  info.actButton()->set_title(TFMgr::Get(action));
  info.challengesButton()->set_visible(false);
  if (isNew) {
    info.m_input->set_text(GameUlt::GetDefaultSaveName());
    info.m_input->m_title->typeAnew();
    // No save exists yet, so a head is made from the game as it stands to show what the save would
    // hold. Slot 0 is listed only in a game, where there is a World to ask.
    return showHead(*SaveMgr::Instance->GetSaveHead(GameWatch::get_AppVersion(), World::Instance->GameMode), false);
  }
  if (!data->MainSave) return info.m_SaveTitle->set_text(asTyped(data->CloudData->SaveName));

  info.m_SaveTitle->set_text(data->MainSave->Head->file);
  // The title is the slot's main file, but the facts are those of the save chosen within it.
  showHead(*data->GetSaveDataByIndex(SelectSaveIndex)->Head, SelectSaveIndex == data->NewestSaveIndex);
  if (data->AutoSaves.empty()) return;
  // The details were emptied above and showHead adds the time first, so child 0 is the time row. A
  // row put in front of it would get the group button instead.
  auto label = as<UI::InGame::UI_SaveLabel>(info.details()->getChildAt(0));
  label->m_CanOpenSaveGroup->set_selectedIndex(1);
  label->groupButton()->onClick().set(this, &Wnd_NewSave::showGroup);
}

void Wnd_NewSave::showHead(const SaveHead& head, bool newest) {
  auto& info = *UIInfo;
  addInfo("存档时间", (newest ? TFMgr::Get("[color=#006600](最新)[/color] ") : Str()) + head.U);
  for (auto& [caption, value] : SaveSummary::factsOf(head)) addInfo(caption, value);
  if (!head.MutationInfo.empty()) {
    addInfo("天道异动", "");
    // addInfo doesn't hand back its row, but has just added it as the last child.
    auto label = as<UI::InGame::UI_SaveLabel>(info.details()->getChildAt(info.details()->get_childCount() - 1));
    label->m_Input->set_selectedIndex(2);
    showMutationCounts(label->mutations(), head.MutationInfo);
  }
  if (type == Load) offerPacks(head.CloseDlCs);
  info.challengesButton()->set_visible(head.ShowChallenge && !head.SaveChallenge.empty());
  // The handler copies record and packs, because the head made for a new save is gone after
  // openInfo.
  info.challengesButton()->onClick().set(
      [record = head.SaveChallenge, closed = head.CloseDlCs] { showWindow<Wnd_Challenge>(record, closed); });
}

// Content packs that the game goes without may join it when it is loaded.
void Wnd_NewSave::offerPacks(const List<int>& closed) {
  for (int pack : closed) {
    auto row = as<UI::InGame::UI_SaveDLCLabel>(UIInfo->details()->addItemFromPool(UI::InGame::UI_SaveDLCLabel::URL));
    row->m_NeedActive->set_selectedIndex(1);
    row->name()->set_text(TFMgr::Get("内容：{0}", {DLControl::GetDLCName(DLC(pack))}));
    row->choices()->set_selectedIndex(0);
    row->choices()->set_data(pack);
    row->choices()->onClickItem().set([list = Ref(row->choices())] {
      if (list->get_selectedIndex() != 1) return;
      // The choice is taken back at once and returns only when switchOnPack calls back. Until then
      // packsToOpen finds 0 and leaves the pack out.
      list->set_selectedIndex(0);
      Wnd_GameDIY::switchOnPack([list] { list->set_selectedIndex(1); });
    });
  }
}

Set<DLC> Wnd_NewSave::packsToOpen() const {
  auto packs = Set<DLC>::make();
  for (int i = 0; i < UIInfo->details()->get_childCount(); ++i) {
    // The details mix two kinds of rows; the cast gives null for plain facts, which are passed
    // over. The pack's number is what offerPacks stored as the list's data.
    auto row = as<UI::InGame::UI_SaveDLCLabel>(UIInfo->details()->getChildAt(i));
    if (row && row->choices()->get_selectedIndex() == 1) packs.Add(DLC(row->choices()->get_data().toWhole()));
  }
  return packs;
}

// The main save and those that the game made by itself, newest first.
void Wnd_NewSave::showGroup() {
  UIInfo->m_ShowSaveGroup->set_selectedIndex(1);
  auto data = slot();
  auto& list = *UIInfo->groupPanel()->saves();
  list.removeChildrenToPool();
  std::vector<int> order;
  // Starts at -1 to take in the main save. With two automatic saves the order begins as -1, 0, 1;
  // times of 50, 70 and 60 turn it into 0, 1, -1. Being stable, the sort leaves the main save
  // ahead of others with the same time.
  for (int i = -1; i < data->AutoSaves.Count(); ++i) order.push_back(i);
  auto time = [&](int index) { return data->GetSaveDataByIndex(index)->Head->SaveTicks; };
  std::ranges::stable_sort(order, [&](int a, int b) { return time(a) > time(b); });
  for (int index : order) {
    auto entry = as<UI::InGame::UI_SaveGroupItem>(list.addItemFromPool());
    SaveHead& head = *data->GetSaveDataByIndex(index)->Head;
    entry->set_text(head.U);
    entry->m_date->set_text(head.V < 0 ? Str() : SaveSummary::dateOf(head));
    entry->set_selected(index == SelectSaveIndex);
    entry->m_IsNew->set_selectedIndex(index == data->NewestSaveIndex);
    entry->m_IsAuto->set_selectedIndex(head.Type == 1);
    entry->onClick().set([this, index] {
      // Only the save within the slot changes; openInfo then shows its facts, and load takes this
      // index.
      SelectSaveIndex = index;
      UIInfo->m_ShowSaveGroup->set_selectedIndex(0);
      openInfo();
    });
  }
}

// --- Saving, loading, deleting ---

void Wnd_NewSave::act() {
  auto data = slot();
  // Must come first: save and load both read the main save, which such a slot lacks.
  if (data && !data->MainSave) return sync();  // it is only in the cloud
  if (type == Save) return save();
  // A conflict refuses, a copy behind the cloud asks, and other states load directly.
  switch (data->GetCloudState()) {
    case g_emCloudSaveState::Conflict: return tell("当前存档与云端文件冲突，请先解决冲突。");
    case g_emCloudSaveState::NeedDownload:
      return Prompt::confirm(ownText("当前存档落后于云端进度，是否仍然选择当前进度进行游戏？"), [this] { load(); });
    default: load();
  }
}

void Wnd_NewSave::save() {
  if (SelectSelectID != 0) {
    // An existing slot keeps its name, which needs no further check. The running game's own slot
    // is written without a question, another one only after it.
    Str name = slot()->MainSave->Head->file;
    if (savesHere(SelectSelectID)) return write(name);
    return Prompt::confirm(
        ownText("确定要覆盖存档{0}吗？", {name}), [=, this] { write(name); }, TFMgr::Get("存档"));
  }
  Str name = trimmed(UIInfo->m_input->get_text().sv());
  if (name.empty()) return tell("请输入存档名");
  if (GameUlt::WordCheck(name)) return tell("文中含有敏感词汇，请斟酌后重书。");
  write(name);
}

// Turns a failure into a message and false, so that the callback and the task that use it can go
// on and refresh the list.
static bool removeOrTell(int64_t id) try {
  SaveMgr::removeSlot(id);
  return true;
} catch (const std::exception& e) {
  Prompt::tell(TFMgr::Get("删除失败：{0}", {Str(e.what())}));
  return false;
}

// Another slot is replaced by a new one; what stood there goes only when the new save is complete.
void Wnd_NewSave::write(const Str& name) {
  // The slot to be removed afterwards, or 0. If the game runs in slot 7, choosing 7 or a new save
  // gives 0, choosing 9 gives 9.
  int64_t replaced = savesHere(SelectSelectID) ? 0 : SelectSelectID;
  Ref<Wnd_NewSave> keep = this;
  using enum g_emCloudSaveState;
  // Read before saving, as the callback moves the selection on and the old slot may be gone by
  // then.
  const auto copy = replaced != 0 && slot() ? slot()->GetCloudState() : Normal;
  const bool copyGoes = copy == Normal || copy == NeedUpload;  // else another machine has got further there
  MainManager::Instance->DoSave(false, !savesHere(SelectSelectID), name, [keep, replaced, copyGoes](bool done) {
    const bool isGone = done && replaced != 0 && removeOrTell(replaced);
    // The save has its id only now. The selection follows it, or it would still name the slot just
    // removed.
    if (done) keep->SelectSelectID = GameWatch::Instance()->LoadFileID;
    if (done && inLesson()) TeachingMgr::Instance->keepWorld();
    // Where a cloud copy goes too, the list is left to the cloud task; otherwise it is rebuilt
    // here, if the window still shows.
    if (isGone && copyGoes && CloudSaveMgr::Instance()->GetCloudSlotData(replaced))
      keep->withCloud(CloudSaveMgr::Instance()->DeleteSave(replaced));
    else if (keep->get_isShowing())
      keep->UpdateSaveFile();
  });
}

void Wnd_NewSave::load() {
  auto refuse = [](const char* why) { Prompt::tell(TFMgr::Get(why), TFMgr::Get("读取存档")); };
  if (GameWatch::Instance()->Saving) return refuse("存档正在进行，无法读档，请稍候...\n");
  auto data = slot();
  Ref<SaveHead> head = data->GetSaveDataByIndex(SelectSaveIndex)->Head;
  findMendedMods();
  SaveSummary summary(*head);
  // Collects what the player has to agree to. Newer saves and other mods add to it, while the
  // remaining conditions refuse and return; if it stays empty, the game starts without it.
  Str question;
  switch (summary.condition) {
    case Condition::Fine: break;
    case Condition::Newer: question = summary.notes; break;
    case Condition::OtherMods:
      question =
          TFMgr::Get(
              "模组数据不匹配，我们无法保证存档数据的正确性。\nModule data does not match. We cannot guarantee the "
              "correctness of the save data.\n") +
          summary.notes;
      break;
    case Condition::Ended:
      return refuse(
          "随着乾坤界的打开，此方世界天道已经消散，无法再度进入。"
          "此界回归大千世界后的篇章，未来的仙途风雨，诸般精彩仙家妙闻，且听下回分解……");
    case Condition::OtherPlayer: return refuse("存档校验失败,可能是由于您错误的使用了不属于您的存档");
    default:
      try {
        // An empty one may be all that has come so far from another machine.
        const std::string file = SaveMgr::fileOf(formatText("{0}/{1}", SelectSelectID, head->file)).str();
        // The throw gives an empty file the same message as one that can't be read. Advice to
        // delete is left for a file that was read and held something.
        if (readFile(file) == "") throw std::system_error(std::make_error_code(std::errc::no_message_available), file);
      } catch (const std::system_error& e) {  // the disk fails for the moment, or it is somebody else's
        return Prompt::tell(TFMgr::Get("现在读不到这个存档，它也许完好无损：\n{0}", {Str(e.what())}),
                            TFMgr::Get("读取存档"));
      }
      return refuse("错误的存档，建议删除。");
  }
  if (GameWatch::get_InGame())
    question +=
        (question.empty() ? "" : "\n") + ownText("当前未保存的进度将会丢失，确定要读取存档{0}吗？", {head->file});
  // Copies question and head, because the answers come after load has returned.
  Action<> go = [=, this] {
    if (question.empty()) return startGame(head);
    Prompt::confirm(
        question, [=, this] { startGame(head); }, TFMgr::Get("读取存档"));
  };
  // An older save of the slot brings its own question first, so there can be two in a row: this
  // one, then the collected one from go.
  if (SelectSaveIndex == data->NewestSaveIndex) return go();
  Prompt::confirm(ownText("当前存档有更新的进度，是否仍然选择当前进度进行游戏？"), go);
}

void Wnd_NewSave::startGame(SaveHead* head) {
  if (ScriptActs::now()) return;  // what isn't saved is the player's
  auto watch = GameWatch::Instance();
  watch->RealMode = watch->NewbeeMode = false;
  watch->LoadTeachKey = "";
  // Slot and file make the path: slot 7 and file "a" give "7/a", the same form that load uses for
  // fileOf. These fields hand the choice on to the scene, so they are set before LoadLevel.
  watch->LoadFile = formatText("{0}/{1}", SelectSelectID, head->file);
  watch->LoadVersion = head->V;
  watch->Mode = head->M;
  // Taken from the rows of the details, hence before the window is hidden.
  watch->OpenDLC = packsToOpen();
  HideImmediately();
  if (GameWatch::get_InGame()) watch->ClearScene();
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

// A save that is being written may belong to it.
Task<> Wnd_NewSave::removeWhenSaved(int64_t id) {
  // Keeps the window through the wait. It may be hidden by then, so the list is rebuilt only if it
  // still shows, whether or not the removal worked.
  Ref<Wnd_NewSave> keep = this;
  co_await Until([] { return !GameWatch::Instance()->Saving; });
  removeOrTell(id);
  if (get_isShowing()) UpdateSaveFile();
}

void Wnd_NewSave::remove(int64_t id) {
  auto data = SaveMapHelper::SaveMaps.get(id);
  // A slot without a main save here has nothing local to delete.
  if (!data || !data->MainSave) return;
  // The id is copied into the answer's handler, so a selection changed meanwhile doesn't change
  // which slot goes.
  Prompt::confirm(ownText("确定要删除存档{0}吗？这将不可逆转。", {data->MainSave->Head->file}),
                  [=, this] { GameWatch::Instance()->StartMonoCoroutine(removeWhenSaved(id)); });
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_new_save.inc"
