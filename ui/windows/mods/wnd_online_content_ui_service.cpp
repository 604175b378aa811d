// Subscriptions, downloads, votes and what is featured: the browser's side of a sharing service.
#include "ui/windows/mods/wnd_online_content_ui.h"

#include "assets/tf_mgr.h"
#include "engine/app/time.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "ui/bindings/UI_CreatModBtn.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ModShowBigBtn.h"
#include "ui/bindings/UI_ModUpBtn.h"
#include "ui/bindings/UI_ProgressBar1.h"
#include "ui/bindings/UI_SelectBnt_2.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/mods/wnd_mod_tips.h"
#include "ui/windows/mods/wnd_work_shop_ui_manager.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

void Wnd_OnlineContentUI::GetBack(const Mods& obj) {
  // Cleared even when the window is hidden, so a late answer still ends the request.
  InLink = false;
  if (!get_isShowing()) return;
  mods.take(obj);
  showPage();
}

// --- Subscriptions ---

void Wnd_OnlineContentUI::SubMod(Row& row, ModData& mod) {
  if (!mod.isOwnMaking()) return DoSubMob(row.m_sub->get_selected(), mod.get_uID());
  // The player's own mods have no subscription; their tick switches them on or off, and the change
  // is saved at once.
  isModify = true;
  mod.Enable = row.m_sub->get_selected();
  ModsMgr::Instance->SaveWorkShopInfos();
  Wnd_WorkShopUIManager::get_Instance()->followSwitchOf(mod);
}

void Wnd_OnlineContentUI::DoSubMob(bool sub, uint64_t id) {
  // Only subscribing needs a known mod; unsubscribing goes ahead for any id.
  if (sub && !mods.find(id)) return;
  // The notice is skipped when unsubscribing, or once the player has ticked its box. m_notip is
  // static, so the tick lasts until the program ends.
  if (!sub || m_notip) return ConfirmSub(sub, id);
  Str tiptxt = TFMgr::Get(
      "模组商店及Velmora的内容(UGC)是由玩家所制作，这些内容可能会影响你的游戏体验，包括但不仅限于：内容不适、数值崩溃、"
      "历程失控等。我们未对这些分享内容进行任何功能和数值上的审核或者协助，您必须自行分辨并承担下载该内容的风险。");
  Wnd_ModTips::DoShow(tiptxt, [this, id](int accepted, bool neverAgain) {
    m_notip = neverAgain;
    if (accepted == 1) return ConfirmSub(true, id);
    // The row is looked up again by id, because the list may have been redrawn while the notice
    // was open.
    if (Row* row = rowOf(id)) {
      ModWidgets::setWaiting(*row, false);
      row->m_sub->set_selected(false);
    }
  });
}

void Wnd_OnlineContentUI::ConfirmSub(bool sub, uint64_t id) {
  // Makes OnHide refresh the mod manager and the main menu.
  isModify = true;
  Row* row = rowOf(id);
  if (!row) return;
  row->m_sub->set_selected(sub);
  ModWidgets::setWaiting(*row, sub);
  ModData* mod = mods.find(id);
  if (!mod) return;
  row->face()->m_num->set_text(std::to_string(mod->get_SubNum()));
  UIInfo->m_downnum->set_text(queue_.countText());
  if (id == currmod) showSubscribed(sub);
}

void Wnd_OnlineContentUI::showSubscribed(bool subscribed) {
  subscribed_ = subscribed;
  UIInfo->m_dosub->set_title(TFMgr::Get(subscribed ? "取消订阅" : "点击订阅"));
}

// --- Downloads ---

void Wnd_OnlineContentUI::Enqueue(uint64_t id) {
  // StartDown dereferences the mod it looks up, so ids unknown to mods are turned away here.
  if (!get_isShowing() || !mods.find(id)) return;
  queue_.downlist.Add(id);
  if (!queue_.isDownloading) StartDown(id);
  UIInfo->m_downnum->set_text(queue_.countText());
}

void Wnd_OnlineContentUI::StartDown(uint64_t id) {
  UIInfo->m_downstate->set_text(DownloadQueue::waitingText(*mods.find(id)));
  if (id == currmod) UIInfo->m_dosub->set_enabled(false);
  queue_.start(id);
  if (Row* row = rowOf(id)) row->m_sub->set_enabled(false);
}

// Ends one download and starts the next. Rows and details are updated only if the mod is on the
// current page or is the one shown, while the queue moves on in either case.
void Wnd_OnlineContentUI::DownBack(uint64_t obj, bool suc) {
  if (!get_isShowing() || queue_.ignores(obj)) return;
  auto& info = *UIInfo;
  ModData* mod = mods.find(obj);
  Row* row = rowOf(obj);
  if (mod && !suc) {
    DownloadQueue::tellFailure(*mod);
    // A failed download takes back one subscriber. The count is unsigned, so max keeps 0 at max(0,
    // 1) - 1 = 0 instead of wrapping, while 5 becomes 4.
    mod->set_SubNum(std::max<uint64_t>(mod->get_SubNum(), 1) - 1);
    if (row) {
      row->m_sub->set_selected(false);
      row->face()->m_num->set_text(std::to_string(mod->get_SubNum()));
    }
  }
  if (mod && suc && GameWatch::Instance()->gmod == GameWatch::GMode::WG) {
    mod->IsSub = 1;
    mod->IsInstall = true;
    if (obj == currmod) {
      info.m_vote->set_visible(true);
      ModWidgets::showVote(*info.m_good, *info.m_bad, mod->MyVote);
    }
  }
  if (row) {
    row->face()->m_down->set_value(0);
    row->m_sub->set_enabled(true);
    ModWidgets::setWaiting(*row, false);
  }
  // Done before the next StartDown, which may disable the button again.
  if (obj == currmod) info.m_dosub->set_enabled(true);
  info.m_downstate->set_text("");
  if (auto next = queue_.finish()) StartDown(*next);
  info.m_downnum->set_text(queue_.countText());
}

// --- Votes ---

void Wnd_OnlineContentUI::VoteBack(bool suc, uint64_t id, bool good) {
  if (!suc) Prompt::tell(TFMgr::Get("投票失败！"));
  // A failed vote is passed on as 0 with suc true, so that the stored vote and both buttons are
  // reset; with suc false, uservoteinfo would only log.
  uservoteinfo(true, id, !suc ? 0 : good ? ModData::VotedFor : ModData::VotedAgainst);
}

void Wnd_OnlineContentUI::uservoteinfo(bool suc, uint64_t id, int vote) {
  if (!suc) return KLog::Dbg("{0}", TFMgr::Get("未拉取到投票信息"));
  ModData* mod = mods.find(id);
  // The vote is stored even if the player has moved on to another mod; only the display below is
  // tied to currmod.
  if (mod) mod->MyVote = vote;
  if (id != currmod || !UIInfo) return;
  if (Row* row = rowOf(id); row && mod) row->face()->m_vote->set_text(std::to_string(mod->get_Score()));
  ModWidgets::showVote(*UIInfo->m_good, *UIInfo->m_bad, vote);
}

// --- What is featured ---

void Wnd_OnlineContentUI::GetHotBack(const Mods& obj) {
  constexpr int MostOfDescription = 100;
  if (!obj || !UIInfo) return;
  auto& pictures = *UIInfo->pictures();
  auto& button = *UIInfo->bigPicture();
  pictures.removeChildren();
  for (auto& [id, mod] : obj) {
    // Put into mods so that the click handler below can find the mod by its id.
    mods.put(mod);
    for (auto& address : mod->pictureAddresses()) ModWidgets::addPicture(pictures, address, address == mod->PreviewUrl);
    button.set_title(ModWidgets::shortened(mod->Desc, MostOfDescription));
    button.m_name->set_title(mod->DisplayName);
    button.onClick().set([this, id = id] {
      // The mod is looked up at the click, since mods may have changed since the pictures were
      // built.
      if (ModData* featured = mods.find(id)) ShowModContent(featured, ModWidgets::tagsOf(*featured, true));
    });
  }
  // Starts the turning of pictures in OnUpdate and makes ShownLineMod show the featured part.
  SetHot = true;
}

void Wnd_OnlineContentUI::OnUpdate() {
  constexpr float SecondsEach = 5;
  SingletonWindowEx::OnUpdate();
  auto& pictures = *UIInfo->pictures();
  // The time is added in the last condition, so it does not run while there is nothing to turn.
  if (!SetHot || pictures.get_childCount() == 0 || (hotshowtime += Engine::Time::realDelta()) < SecondsEach) return;
  hotshowtime = 0;
  // Wraps round: with 4 pictures, index 3 is followed by 4 % 4 = 0.
  hotnum = (hotnum + 1) % pictures.get_childCount();
  pictures.scrollToView(hotnum, true);
}

}  // namespace Tolvaran
