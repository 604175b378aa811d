/*
 * Shows the time of the newest save in the current slot and starts another save. GameWatch's
 * LoadFileID names the slot for both. The time is read when the window is shown and again at each
 * OnSaveEnd event, which is heard only between OnShowUpdate and OnHide.
 */
#include "ui/windows/menu/wnd_select_save.h"

#include "assets/tf_mgr.h"
#include "game/enums/event.h"
#include "game/game_watch.h"
#include "online/net_mgr.h"
#include "save/save_map_helper.h"
#include "ui/bindings/UI_ButtonMove.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/framework/enter_key.h"
#include "ui/windows/menu/wnd_new_save.h"

namespace Tolvaran {

void Wnd_SelectSave::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_close);
  UIInfo->m_nb->onClick().add([] { Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Save); });
  UIInfo->saveButton()->onClick().add([] { saveAgain(); });
  enterPresses(this, UIInfo->saveButton());
  events_.add(g_emEvent::OnSaveEnd, [this](Thing*, const List<Value>&) { showTime(); });
}

void Wnd_SelectSave::saveAgain() {
  // A LoadFileID of 0 means that there is no slot to save over, so the naming window opens.
  if (GameWatch::Instance()->LoadFileID == 0) return Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Save);
  GameWatch::Instance()->StartMonoCoroutine(SaveMapHelper::DoMainSave());
}

void Wnd_SelectSave::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  showTime();
  events_.start();
  CenterOn(Root::instance(), true);
}

void Wnd_SelectSave::OnHide() {
  events_.stop();
  SingletonWindowEx::OnHide();
}

void Wnd_SelectSave::showTime() {
  auto slot = SaveMapHelper::ReadSlot(GameWatch::Instance()->LoadFileID);
  auto newest = slot ? slot->GetSaveDataByIndex(slot->NewestSaveIndex) : nullptr;
  // With no slot or no save in it, the label keeps its text.
  if (!newest) return;
  // An index of 0 or more is marked (自动); a negative one gets no mark.
  Str kind = slot->NewestSaveIndex < 0 ? Str("") : TFMgr::Get("(自动)");
  UIInfo->text()->set_text(
      TFMgr::Get("上次保存时间:{0}{1}", {NetMgr::GetLocalDateStrByUtcTicks(newest->Head->SaveTicks), kind}));
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_select_save.inc"
