// Keeping slots in step with their copies in the cloud.
#include "ui/windows/menu/wnd_new_save.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "game/game_watch.h"
#include "online/as_typed.h"
#include "online/net_mgr.h"
#include "online/user_mgr.h"
#include "save/cloud_save_mgr.h"
#include "save/enums/cloud_save_state.h"
#include "ui/bindings/UI_CloudBtn.h"
#include "ui/bindings/UI_LoadLable.h"
#include "ui/bindings/UI_SaveConflictItem.h"
#include "ui/bindings/UI_SaveConflictWindow.h"
#include "ui/bindings/UI_SetCloudSaveBtn.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using CloudState = g_emCloudSaveState;

void Wnd_NewSave::initCloud() {
  auto& info = *UIInfo;
  info.syncButton()->onClick().add(this, &Wnd_NewSave::sync);
  info.cloudSwitch()->onClick().add(this, &Wnd_NewSave::switchCloud);
  info.clearCloudButton()->onClick().add(this, &Wnd_NewSave::clearCloud);
  // A conflict is settled by clicking one side: the local one uploads this slot, the cloud one
  // downloads over it. Putting it off just closes the panel and leaves both copies as they were.
  auto& conflict = *info.conflict();
  conflict.laterButton()->onClick().add([this] { UIInfo->m_ShowConflict->set_selectedIndex(0); });
  conflict.m_local->onClick().add([this] { withCloud(CloudSaveMgr::Instance()->UploadSave(SelectSelectID)); });
  conflict.m_cloud->onClick().add(this, &Wnd_NewSave::download);
}

// Waits for the cloud, and then shows what has become of the slots.
void Wnd_NewSave::withCloud(Task<> work) {
  UIInfo->m_ShowConflict->set_selectedIndex(0);
  // The window and the work are parameters, not captures. A coroutine keeps its parameters in its
  // own frame, while captures would die with this temporary lambda at the first suspension.
  GameWatch::Instance()->StartMonoCoroutine([](Ref<Wnd_NewSave> window, Task<> work) -> Task<> {
    try {
      // A failed transfer is logged and goes no further, so the refresh below runs after a failure
      // as well and shows the state that was really reached.
      co_await std::move(work);
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    // The player may have closed the window during the wait, and then there is nothing to redraw.
    if (window->get_isShowing()) window->UpdateSaveFile();
  }(this, std::move(work)));
}

void Wnd_NewSave::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto& cloud = *CloudSaveMgr::Instance();
  // The waiting page and its message are polled on each update, so work that starts or ends needs
  // no notice to the window.
  UIInfo->m_WaitCloud->set_selectedIndex(cloud.get_IsWaiting());
  UIInfo->cloudMessage()->set_text(cloud.get_WaitingMsg());
}

void Wnd_NewSave::showCloud() {
  auto& info = *UIInfo;
  auto& cloud = *CloudSaveMgr::Instance();
  // There may be no data for the selection, as with a new slot. It then counts as not in the
  // cloud, with state 0.
  auto data = slot();
  bool inCloud = data && data->get_InCloud();
  info.cloudCount()->set_visible(cloud.FetchCloudState);
  info.cloudCount()->set_text(TFMgr::Get("云存档:{0}/{1}", {cloud.get_InCloudCount(), CloudSaveMgr::MaxCloudCount}));
  info.clearCloudButton()->set_visible(cloud.FetchCloudState && cloud.get_InCloudCount() > 0);
  info.clearCloudButton()->m_State->set_selectedIndex(1);
  info.clearCloudButton()->set_selected(true);
  info.m_DisableSync->set_selectedIndex(!cloud.FetchCloudState);
  // Page 0 is a slot without a cloud copy, 1 one that has a cloud copy but no main save here, and
  // 2 one that has both.
  info.m_SaveState->set_selectedIndex(!inCloud ? 0 : data->MainSave ? 2 : 1);
  // The number of the enum value serves directly as the page of two controllers. Reordering
  // CloudState would make both show the wrong page.
  int state = data ? int(data->GetCloudState()) : 0;
  info.m_CloudState->set_selectedIndex(state);
  info.syncButton()->m_State->set_selectedIndex(state);
  info.cloudSwitch()->m_State->set_selectedIndex(inCloud);
  info.cloudSwitch()->set_selected(inCloud);
}

void Wnd_NewSave::clearCloud() {
  UIInfo->clearCloudButton()->set_selected(true);  // until they are gone
  Prompt::confirm(ownText("确定要删除云端的所有存档吗？本机的存档不受影响。"),
                  [this] { withCloud(CloudSaveMgr::Instance()->ClearCloudSaves()); });
}

void Wnd_NewSave::download() {
  // The running game would soon write over what came, and then take its place in the cloud too.
  if (savesHere(SelectSelectID)) return Prompt::tell(TFMgr::Get("此存档正在游戏中，请返回主菜单后再下载"));
  withCloud(CloudSaveMgr::Instance()->DownloadSave(UserMgr::Instance()->get_UserID(), SelectSelectID));
}

void Wnd_NewSave::sync() {
  // CheckNetErrTip is asked just when the cloud can't be reached, and the click is dropped if it
  // returns true.
  if (!CloudSaveMgr::get_CanReach() && NetMgr::get_CheckNetErrTip()) return;
  auto& cloud = *CloudSaveMgr::Instance();
  auto data = slot();
  switch (data->GetCloudState()) {
    case CloudState::Normal: return Prompt::tip(TFMgr::Get("存档已是最新"));
    case CloudState::NeedDownload:
      // Without a main save here there is nothing to replace, so the download starts without a
      // question.
      if (!data->MainSave) return download();
      return Prompt::confirm(ownText("云端的存档会替换本机的存档，确定要下载吗？"), [this] { download(); });
    case CloudState::NeedUpload:
      // A count equal to the limit still passes here. switchCloud, which uploads a slot that has
      // no cloud copy yet, already refuses at that count.
      if (cloud.get_InCloudCount() <= CloudSaveMgr::MaxCloudCount) return withCloud(cloud.UploadSave(SelectSelectID));
      return Prompt::tip(TFMgr::Get("云存档数量超过上限,同步存档前需要先取消部分云存档同步!"));
    // Conflict alone leaves the switch and goes on to the comparison of both sides; the other
    // cases have returned.
    case CloudState::Conflict: break;
  }
  auto describe = [](UI::InGame::UI_SaveConflictItem& side, bool ofCloud, const Str& name, int64_t ticks) {
    side.m_Flag->set_selectedIndex(ofCloud);
    side.set_title(ownText("存档名:{0}", {name}));
    // Ticks of 0 or 1 stand for no usable date and are shown as a question mark.
    const bool isKnown = ticks > 1;
    side.m_date->set_text(ownText("最后修改时间:{0}", {isKnown ? NetMgr::GetLocalDateStrByUtcTicks(ticks) : Str("?")}));
  };
  // The name comes from the main save but the time from the newest save of the slot, so a later
  // save made by the game itself sets the date shown.
  describe(*UIInfo->conflict()->m_local, false, data->MainSave->Head->file,
           data->GetSaveDataByIndex(data->NewestSaveIndex)->Head->SaveTicks);
  describe(*UIInfo->conflict()->m_cloud, true, asTyped(data->CloudData->SaveName), data->CloudData->LastModifier);
  // Nothing is transferred yet. The clicks bound in initCloud decide, and withCloud closes the
  // panel again.
  UIInfo->m_ShowConflict->set_selectedIndex(1);
}

void Wnd_NewSave::switchCloud() {
  if (!CloudSaveMgr::get_CanReach() && NetMgr::get_CheckNetErrTip()) return;
  auto& cloud = *CloudSaveMgr::Instance();
  auto data = slot();
  // The switch works both ways: a slot with a cloud copy loses that copy, and one without is
  // uploaded.
  if (data->get_InCloud()) {
    Action<> remove = [this] { withCloud(CloudSaveMgr::Instance()->DeleteSave(SelectSelectID)); };
    const auto state = data->GetCloudState();
    const Str name = asTyped(data->CloudData->SaveName);
    // In these two states the cloud holds nothing that is missing here, so its copy can go without
    // a question. With NeedDownload or Conflict, deleting it would lose progress, and the player
    // is asked first.
    if (data->MainSave && (state == CloudState::Normal || state == CloudState::NeedUpload)) return remove();
    if (data->MainSave)
      return Prompt::confirm(
          ownText("云端的存档{0}里有本机没有的进度。取消同步会删除它，这将不可逆转。确定吗？", {name}), remove);
    // With no main save here the cloud copy is the save itself, hence the wording about deleting
    // it rather than about ending the sync.
    return Prompt::confirm(ownText("确定要删除存档{0}吗？这将不可逆转。", {name}), remove);
  }
  if (cloud.get_InCloudCount() >= CloudSaveMgr::MaxCloudCount)
    return Prompt::tip(TFMgr::Get("云存档数量已达上限,无法设置更多云存档!"));
  if (data->MainSave->Head->V < 0) return Prompt::tip(TFMgr::Get("无法上传错误的存档!"));
  withCloud(cloud.UploadSave(SelectSelectID));
}

}  // namespace Tolvaran
