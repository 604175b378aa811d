#include "ui/windows/menu/wnd_new_save.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/game_define.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "save/save_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_Button_iconOnly_Fit.h"
#include "ui/bindings/UI_CloudBtn.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_LoadLable.h"
#include "ui/bindings/UI_SaveGroupItem.h"
#include "ui/bindings/UI_SaveLabel.h"
#include "ui/bindings/UI_SelectSaveGroup.h"
#include "ui/bindings/UI_SetCloudSaveBtn.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

namespace {

constexpr float Day = 600, OldestVersion = 0.95f;
constexpr int DaysOfSeason = 28, DaysOfYear = 4 * DaysOfSeason, FirstDay = 8;

void ask(const Str& question, const Action<>& act) {
  Wnd_Message::Show(
      question, 2,
      [act](const Str& answer) {
        if (answer == "1") act();
      },
      true);
}

void tell(const Str& text) { Wnd_Message::Show(TFMgr::Get(text), 1, {}, true); }

Str gameTime(const SaveHead& head) {
  int year = head.Year, day = head.YearDay;
  if (year == 0 && day == 0) {
    int passed = int(head.GameTime / Day) + FirstDay;
    year = (passed + DaysOfYear - 1) / DaysOfYear;
    day = passed % DaysOfYear;
  }
  static constexpr const char* Seasons[] = {"春", "夏", "秋", "冬"};
  return TFMgr::Get("天苍{0}年 {1} 第{2}日",
                    {GameDefine::GetDisplayYear(year), TFMgr::Get(Seasons[std::clamp(day / DaysOfSeason, 0, 3)]),
                     day % DaysOfSeason + 1});
}

}  // namespace

void Wnd_NewSave::ShowSaveWnd(int t) {
  type = t;
  ShowOrUpdate();
}

void Wnd_NewSave::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_closeButton(info.m_n28);
  // No slots elsewhere than on this machine
  for (UI::Element* unused : std::initializer_list<UI::Element*>{info.m_n24, info.m_n46, info.m_n52, info.m_n16})
    unused->set_visible(false);
  info.m_input->m_title->set_maxLength(GameUlt::SaveNameMaxLength);
  info.m_input->m_title->set_restrict(GameUlt::SaveNameRestrict);
  info.m_n2->itemRenderer = [this](int index, UI::Element* entry) {
    drawSlot(index, as<UI::InGame::UI_LoadLable>(entry));
  };
  info.m_n2->onClickItem().add([this] { choose(shown_[std::max(UIInfo->m_n2->get_selectedIndex(), 0)]); });
  info.m_n14->m_loadmod->set_visible(false);
  info.m_n14->onClick().add([this] { choose(GameWatch::Instance()->LoadFileID); });
  info.m_n11->onClick().add(this, &Wnd_NewSave::act);
  info.m_n9->onClick().add([this] { remove(SelectSelectID); });
  info.m_panel_mask->onClick().add([this] { UIInfo->m_ShowSaveGroup->set_selectedIndex(0); });
  CenterOn(Root::instance(), true);
}

void Wnd_NewSave::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  set_modal(!GameWatch::get_InGame());
  UIInfo->m_bgMask->set_visible(!GameWatch::get_InGame());
}

void Wnd_NewSave::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto& info = *UIInfo;
  info.m_type->set_selectedIndex(type);
  info.m_ShowConflict->set_selectedIndex(0);
  info.m_WaitCloud->set_selectedIndex(0);
  UpdateSaveFile();
}

// --- The slots ---

bool Wnd_NewSave::savesHere(int64_t id) const {
  return GameWatch::get_InGame() && id != 0 && id == GameWatch::Instance()->LoadFileID;
}

void Wnd_NewSave::UpdateSaveFile() {
  SaveMapHelper::BuildSaveMap();
  bool inGame = GameWatch::get_InGame();
  shown_ = (inGame ? SaveMapHelper::UnLoadingLocalSaves : SaveMapHelper::AllSaves).copy();
  if (inGame && type == Save) shown_.Insert(0, 0);
  auto& info = *UIInfo;
  info.m_ShowTips->set_selectedIndex(0);
  info.m_ShowSaveGroup->set_selectedIndex(0);
  int64_t own = GameWatch::Instance()->LoadFileID;
  bool hasOwn = inGame && SaveMapHelper::SaveMaps.ContainsKey(own);
  info.m_ShowTopSlot->set_selectedIndex(hasOwn);
  if (hasOwn) drawSlot(-1, info.m_n14);
  info.m_n2->set_numItems(shown_.Count());
  info.m_n2->clearSelection();
}

Wnd_NewSave::Condition Wnd_NewSave::conditionOf(SaveHead* head) {
  if (head->V < 0) return Condition::Broken;
  if (head->V < OldestVersion) return Condition::TooOld;
  if (head->F) return Condition::Ended;
  return Condition::Fine;
}

// -1: that of the running game
void Wnd_NewSave::drawSlot(int index, UI::InGame::UI_LoadLable* entry) {
  int64_t id = index < 0 ? GameWatch::Instance()->LoadFileID : shown_[index];
  entry->m_loadmod->set_visible(false);
  entry->m_error->set_visible(false);
  entry->m_n113->set_visible(id != 0);
  entry->m_n113->onClick().set([this, id] { remove(id); });
  if (id == 0) return entry->set_title(TFMgr::Get("新建存档"));
  auto data = SaveMapHelper::SaveMaps[id];
  if (!data->MainSave) return entry->set_title(data->CloudData ? data->CloudData->SaveName : Str());
  SaveHead& head = *data->MainSave->Head;
  Condition condition = conditionOf(&head);
  Str title = head.file;
  if (condition == Condition::Broken) title = TFMgr::Get("{0}[color=#ff0000](错误)[/color]", {title});
  if (condition == Condition::TooOld) title = formatText("{0}[color=#ff0000]({1})[/color]", title, head.V);
  if (condition == Condition::Ended) title = title + TFMgr::Get("[color=#9e6404][结档][/color]");
  entry->set_title(title);
  entry->set_tooltip(head.U);
  entry->m_error->set_visible(condition == Condition::Broken || condition == Condition::TooOld);
}

void Wnd_NewSave::choose(int64_t id) {
  SelectSelectID = id;
  auto data = slot();
  SelectSaveIndex = data ? data->NewestSaveIndex : -1;
  if (savesHere(id))
    UIInfo->m_n2->clearSelection();
  else
    UIInfo->m_n14->set_selected(false);
  openInfo();
}

// --- What is known of a save ---

void Wnd_NewSave::addInfo(const Str& caption, const Str& value) {
  auto label = as<UI::InGame::UI_SaveLabel>(UIInfo->m_n8->addItemFromPool());
  label->m_Input->set_selectedIndex(0);
  label->m_CanOpenSaveGroup->set_selectedIndex(0);
  label->m_n134->set_text(TFMgr::Get(caption));
  label->m_n135->set_text(value);
}

void Wnd_NewSave::openInfo() {
  auto& info = *UIInfo;
  bool isNew = SelectSelectID == 0;
  auto data = slot();
  if (!isNew && (!data || !data->MainSave)) return tell("获取存档信息失败！请检查存档文件是否正常，或者另存为新存档！");
  info.m_ShowTips->set_selectedIndex(1);
  info.m_IsCreateNew->set_selectedIndex(isNew);
  info.m_InTopSlotView->set_selectedIndex(savesHere(SelectSelectID));
  info.m_n8->removeChildrenToPool();
  Str action = type == Load ? "读取" : isNew || savesHere(SelectSelectID) ? "存档" : "覆盖";
  info.m_n11->set_title(TFMgr::Get(action));
  if (isNew) return info.m_input->set_text(GameUlt::GetDefaultSaveName());

  SaveHead& head = *data->GetSaveDataByIndex(SelectSaveIndex)->Head;
  info.m_SaveTitle->set_text(data->MainSave->Head->file);
  bool newest = SelectSaveIndex == data->NewestSaveIndex;
  addInfo("存档时间", (newest ? TFMgr::Get("[color=#006600](最新)[/color] ") : Str()) + head.U);
  if (!data->AutoSaves.empty()) {
    auto label = as<UI::InGame::UI_SaveLabel>(info.m_n8->getChildAt(0));
    label->m_CanOpenSaveGroup->set_selectedIndex(1);
    label->m_n16->onClick().set(this, &Wnd_NewSave::showGroup);
  }
  if (head.V < 0) return;
  auto orNone = [](const Str& text, const char* none) { return text.empty() ? TFMgr::Get(none) : text; };
  addInfo("游戏时长", TFMgr::Get("{0}天", {int(head.GameTime / Day) + 1}));
  addInfo("游戏时间", gameTime(head));
  addInfo("掌门名称", orNone(head.Master, "无"));
  addInfo("门派规模", orNone(head.SchoolLevel, "无门派"));
  addInfo("门派人数", orNone(head.SchoolRemenberNum, "无门派"));
}

// The main save and those that the game made by itself, newest first.
void Wnd_NewSave::showGroup() {
  UIInfo->m_ShowSaveGroup->set_selectedIndex(1);
  auto data = slot();
  auto& list = *UIInfo->m_n53->m_n60;
  list.removeChildrenToPool();
  std::vector<int> order;
  for (int i = -1; i < data->AutoSaves.Count(); ++i) order.push_back(i);
  auto time = [&](int index) { return data->GetSaveDataByIndex(index)->Head->SaveTicks; };
  std::ranges::stable_sort(order, [&](int a, int b) { return time(a) > time(b); });
  for (int index : order) {
    auto entry = as<UI::InGame::UI_SaveGroupItem>(list.addItemFromPool());
    SaveHead& head = *data->GetSaveDataByIndex(index)->Head;
    entry->set_text(head.U);
    entry->m_IsAuto->set_selectedIndex(head.Type == 1);
    entry->onClick().set([this, index] {
      SelectSaveIndex = index;
      UIInfo->m_ShowSaveGroup->set_selectedIndex(0);
      openInfo();
    });
  }
}

// --- Saving, loading, deleting ---

void Wnd_NewSave::act() { type == Load ? load() : save(); }

void Wnd_NewSave::save() {
  if (SelectSelectID != 0) {
    Str name = slot()->MainSave->Head->file;
    if (savesHere(SelectSelectID)) return write(name);
    return ask(TFMgr::Get("确定要覆盖存档{0}吗？", {name}), [=, this] { write(name); });
  }
  Str name = trimmed(UIInfo->m_input->get_text().sv());
  if (name.empty()) return tell("请输入存档名");
  if (GameUlt::WordCheck(name)) return tell("文中含有敏感词汇，请斟酌后重书。");
  write(name);
}

// Another slot is replaced by a new one; what stood there goes only when the new save is complete.
void Wnd_NewSave::write(const Str& name) {
  int64_t replaced = savesHere(SelectSelectID) ? 0 : SelectSelectID;
  Ref<Wnd_NewSave> keep = this;
  MainManager::Instance->DoSave(false, !savesHere(SelectSelectID), name, [keep, replaced](bool done) {
    std::error_code gone;
    if (done && replaced != 0) std::filesystem::remove_all(SaveMgr::slotFolder(replaced).str(), gone);
    if (keep->get_isShowing()) keep->UpdateSaveFile();
  });
}

void Wnd_NewSave::load() {
  if (GameWatch::Instance()->Saving) return tell("存档正在进行，无法读档，请稍候...\n");
  auto data = slot();
  Ref<SaveHead> head = data->GetSaveDataByIndex(SelectSaveIndex)->Head;
  switch (conditionOf(head)) {
    case Condition::Fine: break;
    case Condition::Ended: return tell("随着乾坤界的打开，此方世界天道已经消散，无法再度进入。");
    default: return tell("错误的存档，建议删除。");
  }
  Action<> go = [=, this] { startGame(head); };
  if (GameWatch::get_InGame())
    go = [=, this] {
      ask(TFMgr::Get("当前未保存的进度将会丢失，确定要读取存档{0}吗？", {head->file}), [=, this] { startGame(head); });
    };
  if (SelectSaveIndex == data->NewestSaveIndex) return go();
  ask(TFMgr::Get("当前存档有更新的进度，是否仍然选择当前进度进行游戏？"), go);
}

void Wnd_NewSave::startGame(SaveHead* head) {
  auto watch = GameWatch::Instance();
  watch->RealMode = watch->NewbeeMode = false;
  watch->LoadTeachKey = "";
  watch->LoadFile = formatText("{0}/{1}", SelectSelectID, head->file);
  watch->LoadVersion = head->V;
  watch->Mode = head->M;
  watch->OpenDLC.Clear();
  HideImmediately();
  if (GameWatch::get_InGame()) watch->ClearScene();
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

void Wnd_NewSave::remove(int64_t id) {
  auto data = SaveMapHelper::SaveMaps.get(id);
  if (!data || !data->MainSave) return;
  ask(TFMgr::Get("确定要删除存档{0}吗？这将不可逆转。", {data->MainSave->Head->file}), [=, this] {
    std::error_code gone;
    std::filesystem::remove_all(SaveMgr::slotFolder(id).str(), gone);
    UpdateSaveFile();
  });
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_new_save.inc"
