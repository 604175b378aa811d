/*
 * Lists the lessons by group, shows what the chosen one is about and starts it. Opening the window
 * clicks the first group, which fills the lesson list and clicks its first entry, so a choice
 * stands before the player touches anything. `teaching` carries that choice to StartTeach. A
 * running world is saved or kept first, then handOver writes into GameWatch what to load and
 * changes the scene.
 */
#include "ui/windows/teaching/wnd_teaching.h"

#include "assets/tf_mgr.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "online/player_data_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/lesson_saves.h"
#include "save/my_player_prefs.h"
#include "story/progress/finished_lessons.h"
#include "ui/bindings/UI_SelectBnt_2.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/show_window.h"
#include "ui/teaching/lesson_texts.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/wnd_message.h"
#include "uikit/list_view.h"

namespace Tolvaran {

static PlayerMiscData& marks() { return *PlayerDataMgr::Instance()->PlayerMiscData; }

Wnd_Teaching* Wnd_Teaching::ShowTeaching() { return showWindow<Wnd_Teaching>(); }

void Wnd_Teaching::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  UIInfo->beginButton()->onClick().add(this, &Wnd_Teaching::StartTeach);
  set_modal(true);
  CenterOn(Root::instance(), true);
}

void Wnd_Teaching::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  auto& groups = *UIInfo->groups();
  TeachingMgr::readDefs();
  groups.removeChildrenToPool();
  groups.onClickItem().add(this, &Wnd_Teaching::ClickTeachMenu);
  // Until the prologue has been started once, or the game modes are unlocked, the loop below stops
  // after the first group.
  bool all = GEnv::UnLockGameMode || marks().GetInt("Teach") != 0;
  for (auto& [group, names] : TeachingMgr::s_mteachdefs) {
    if (groups.get_childCount() > 0 && !all) break;
    auto entry = groups.addItemFromPool();
    entry->set_text(group);
    entry->set_data(group);
  }
  // The click runs ClickTeachMenu, so it has to come after the handler and the entries.
  if (groups.get_childCount() > 0) groups.clickItem(0);
}

void Wnd_Teaching::ClickTeachMenu(UI::Event* event) {
  Str group = as<Element>(event->data.toObject())->get_data().toText();
  auto& list = *UIInfo->lessons();
  list.removeChildrenToPool();
  if (auto names = TeachingMgr::s_mteachdefs.get(group))
    for (auto& name : names) {
      auto lesson = TeachingMgr::GetDef(name);
      if (!lesson) continue;
      auto entry = as<UI::InGame::UI_SelectBnt_2>(list.addItemFromPool());
      entry->set_text(lesson->DisplayName);
      entry->set_data(name);
      // The prologue has its own mark, which handOver sets at the start. It therefore counts as
      // finished even if it was broken off.
      entry->m_Finish->set_selectedIndex(name == Prologue ? marks().GetInt("Teach") > 0 : isLessonFinished(name));
      // Set, not added: an entry from the pool may still carry the listener of its last use.
      entry->onClick().set(this, &Wnd_Teaching::ClickTeachItem);
    }
  UIInfo->m_Dlc->set_selectedIndex(0);
  if (list.get_childCount() > 0) list.clickItem(0);
}

void Wnd_Teaching::ClickTeachItem(UI::Event* event) { OpenTeachContent(event->sender->get_data().toText()); }

void Wnd_Teaching::OpenTeachContent(const Str& name) {
  auto lesson = TeachingMgr::GetDef(name);
  // An unknown name leaves the former choice and its text in place.
  if (!lesson) return;
  UIInfo->description()->set_text(lessonText(lesson->Desc));
  UIInfo->picture()->set_icon(lessonPicture(*lesson));
  teaching = name;
}

// --- Starting ---

void Wnd_Teaching::StartTeach() {
  if (!TeachingMgr::GetDef(teaching)) return;
  // Without a world there is nothing to save and nothing to ask.
  if (!World::Instance) return handOver();
  // The answer and the save both come later. The window must live until then, as handOver still
  // reads `teaching` from it.
  Ref<Wnd_Teaching> keep = this;
  Action<bool> saved = [keep](bool written) {
    // If the save failed, the running game stays as it is and the lesson doesn't start.
    if (!written) return;
    GameWatch::Instance()->ClearScene();
    keep->handOver();
  };
  auto question = Wnd_Message::Show(
      TFMgr::Get("查看教程将自动存档并离开当前游戏，您可以在结束教程后继续当前游戏，是否进入教程？"),
      Wnd_Message::OkCancel,
      [saved](const Str& answer) {
        if (answer != "1" || !MainManager::Instance) return;
        if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG)
          return MainManager::Instance->DoAutoSave(0, false, {}, saved);
        MainManager::keepWhatIsEdited();  // a map, which is no save
        // No save has to be waited for here, so the lesson goes on at once.
        saved(true);
      },
      true);
  question->UIInfo->okButton()->set_text(TFMgr::Get("存档并进入"));
}

void Wnd_Teaching::handOver() {
  Ref<GameWatch> watch = GameWatch::Instance();
  Stage::Get().ShowLoading(TFMgr::Get("正在加载，请耐心等待！"), {}, {});
  watch->InTeach = watch->NormalBegin = true;
  watch->RealMode = watch->NewbeeMode = false;
  // Cleared so that nothing from the last loaded game mixes with the lesson's file.
  watch->Mode = {};
  watch->LoadFileID = 0;
  watch->LoadFileMD5 = "";
  if (teaching == Prologue) {
    marks().SetInt("Teach", 1);
    if (GlobleDataMgr::Instance->GetInt("NoticeUnlock") == 0) GlobleDataMgr::Instance->SetInt("NoticeUnlock", 1);
    MyPlayerPrefs::Save();
    GlobleDataMgr::SaveData();
    watch->LoadFile = LessonSaves::Prologue;
    watch->LoadTeachKey = "";
  } else {
    // StartTeach has checked that this lesson exists, so the definition is used without another
    // look.
    watch->LoadFile = TeachingMgr::GetDef(teaching)->Load;
    watch->LoadTeachKey = teaching;
  }
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
}

}  // namespace Tolvaran

#include "ui/windows/teaching/wnd_teaching.inc"
