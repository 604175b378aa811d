/*
 * Lists mods page by page, filtered by tags, search words and tick boxes, and shows the details of
 * the one clicked. Changing a filter or the page leads to LinkCloud, which either waits for a
 * service to call GetBack or calls it directly with local data; GetBack stores the answer in mods
 * and showPage draws it. InLink blocks further requests until the answer arrives. In the
 * PickInstalled view the ticks only edit selectModDatas, which goes to Backaction; in the others
 * they subscribe or switch mods, and isModify tells OnHide that something changed.
 */
#include "ui/windows/mods/wnd_online_content_ui.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/new_game.h"
#include "mods/mods_mgr.h"
#include "save/globle_data_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_CreatModBtn.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_GodCount.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ModNpcInfo.h"
#include "ui/bindings/UI_ModTagSelect.h"
#include "ui/bindings/UI_ModUpBtn.h"
#include "ui/bindings/UI_RichTextChainEnven.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_modcreat.h"
#include "ui/framework/ex_tools.h"
#include "ui/framework/show_window.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/mods/wnd_work_shop_ui_manager.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

constexpr int RowsOnPage = 12;
// Page indices of m_state, chosen in CleanContentInfo.
enum StatePage { Online, Offline, OnlinePicking };

UI::Button& boxOf(UI_ModTagSelect* filter) { return *filter->tickBox(); }

// Once in his life the player is told that a download is not yet in use.
void TeacgUseMod() {
  if (GlobleDataMgr::Instance->GetInt("MODTEACH") == 1) return;
  // Saved before the windows open, so the lesson does not return even if the game ends while they
  // are showing.
  GlobleDataMgr::Instance->SetInt("MODTEACH", 1);
  GlobleDataMgr::SaveData();
  showWindow<Wnd_WorkShopUIManager>();
  Prompt::tell(TFMgr::Get("请在此激活下载的模组，激活的模组才会在游戏中实际生效。"));
}

}  // namespace

void Wnd_OnlineContentUI::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  info.m_confirm->onClick().add([this] { Close(); });
  info.m_make->onClick().add([this] { OpenCustom(); });
  info.m_search->onClick().add([this] {
    Action<Str> search = [this](Str words) {
      searchtxt = words;
      LinkCloud(true);
    };
    Wnd_Message::Show("", Wnd_Message::Ok, search, true, UIInfo->m_search->get_title(), Wnd_Message::Input);
  });
  for (auto& filter : {info.m_loacl, info.m_owned, info.m_onlychinese})
    boxOf(filter).onChanged().add([this] { LinkCloud(true); });
  // This box is kept as an entry in Tags, whereas m_loacl is read directly by showPage.
  boxOf(info.m_nonchinese).onChanged().add([this] {
    setTag(ModData::NotChinese, boxOf(UIInfo->m_nonchinese).get_selected());
  });
  // showPage casts the selected index to SharedContent::Order, so the items must stay in the order
  // of that enum.
  info.m_sortorder->set_items({TFMgr::Get("评价最好"), TFMgr::Get("订阅最多"), TFMgr::Get("最新上传")});
  info.m_sortorder->set_values({"0", "1", "2"});
  info.m_sortorder->set_selectedIndex(0);
  info.m_sortorder->onChanged().add([this] {
    searchtxt = "";
    LinkCloud(true);
  });
  for (auto [button, pages] : {std::pair{info.m_uppage, -1}, {info.m_refresh, 0}, {info.m_downpage, 1}})
    button->onClick().add([this, pages = pages] {
      // LinkCloud ignores clicks during a request, so the page number must not move either. On
      // page 1 the back button gives max(1 - 1, 1) = 1.
      if (!InLink) pagenum = std::max(pagenum + pages, 1);
      LinkCloud(false);
    });
  ModWidgets::linkVotes(*info.m_good, *info.m_bad);
  info.m_dosub->onClick().add([this] { DoSubMob(!subscribed_, currmod); });
  UI::Button& handsBack = *info.okButton();
  handsBack.onClick().add([this] {
    if (!Backaction) return;
    Backaction(selectModDatas);
    Hide();
  });
  set_modal(true);
}

void Wnd_OnlineContentUI::OpenCustom() {
  auto start = [self = Ref(this)] {
    constexpr float UntilSeen = 0.1f;
    auto waiting = Wnd_Message::Show(TFMgr::Get("正在加载，请耐心等待！"), Wnd_Message::NoButton, {},
                                     true);  // goes with the scene
    // The short wait lets the notice appear before startEditors runs.
    ExTools::Wait(waiting, UntilSeen, [self] {
      // The running download is cancelled by unsubscribing from its mod; this needs
      // ModDownloading, so it comes before the queue is emptied.
      if (self->queue_.isDownloading) self->DoSubMob(false, self->queue_.ModDownloading);
      self->queue_ = {};
      startEditors();
    });
  };
  queue_.busy() ? Prompt::confirm(ownText("有资源未下载完成，退出将被取消，确定要退出吗？"), start) : start();
}

void Wnd_OnlineContentUI::ShownLineMod(int type, const Action<List<Str>>& backaction, const List<Str>& modDatas) {
  Type = type;
  Backaction = backaction;
  if (modDatas) {
    // The picks go into a new list, so ticking rows leaves the caller's list alone until the
    // player confirms.
    selectModDatas = List<Str>::make();
    for (auto& picked : modDatas) selectModDatas.Add(picked);
  }
  Tags = List<Str>::make();
  if (Type == OtherWorld) Tags.Add(ModData::OtherWorld);
  // A request from an earlier showing may never have been answered; with InLink still set, the
  // LinkCloud call below would return at once.
  InLink = isModify = false;
  searchtxt = "";
  ShowOrUpdate();
  // The box keeps its tick between showings while Tags starts afresh, so the tag has to be put
  // back.
  if (Type == OtherWorld && boxOf(UIInfo->m_nonchinese).get_selected()) Tags.Add(ModData::NotChinese);
  UIInfo->m_type->set_selectedIndex(Type);
  UIInfo->m_downstate->set_text("");
  UIInfo->featured()->set_visible(SetHot);
  addTagFilters();
  addTypeButtons();
  LinkCloud(true);
  CenterOn(Root::instance(), true);
}

void Wnd_OnlineContentUI::addTagFilters() {
  UIInfo->m_tagslist->removeChildren();
  auto tags = ModWidgets::offeredTags();
  // The filter for mods not in Chinese comes first in the list, and only when the game does not
  // run in simplified Chinese.
  if (!TFMgr::Instance->get_IsSimpleChinese()) tags.insert(tags.begin(), ModData::NotChinese);
  for (auto& tag : tags) {
    auto filter = as<UI_ModTagSelect>(UIInfo->m_tagslist->addItemFromPool());
    filter->set_title(Wnd_WorkShopUIManager::GetTagStr(tag));
    boxOf(filter).onChanged().add([this, filter, tag] {
      searchtxt = "";
      setTag(tag, boxOf(filter).get_selected());
    });
  }
}

void Wnd_OnlineContentUI::addTypeButtons() {
  auto& types = *UIInfo->m_typelist;
  types.removeChildren();
  for (Str tag : {ModData::OtherWorld, "Reincarnation", "Blueprint", "EsotericaToOtherWorld", "ElixirToOtherWorld",
                  "EquipmentToOtherWorld"}) {
    auto button = types.addItemFromPool();
    button->set_text(tag == ModData::OtherWorld ? TFMgr::Get("全部") : Wnd_WorkShopUIManager::GetTagStr(tag));
    // Other views get just the first button, with no click action.
    if (Type != OtherWorld) break;
    button->onClick().add([this, tag] {
      // Choosing a type drops the other tags. For Blueprint the result is OtherWorld and
      // Blueprint; for OtherWorld itself, setTag removes and re-adds it, leaving one entry.
      Tags = {ModData::OtherWorld};
      searchtxt = "";
      setTag(tag, true);
    });
  }
  types.set_selectedIndex(0);
}

void Wnd_OnlineContentUI::setTag(const Str& tag, bool wanted) {
  // Removing first keeps a tag from being listed twice.
  Tags.Remove(tag);
  if (wanted) Tags.Add(tag);
  LinkCloud(true);
}

// Asks for a list. With a service online, InLink stays set and the answer arrives later through
// GetBack; otherwise GetBack is called before this returns. The PickInstalled view uses local data
// even when online.
void Wnd_OnlineContentUI::LinkCloud(bool init) {
  if (InLink) return;
  CleanContentInfo();
  if (init) pagenum = 1;
  InLink = GameWatch::Instance()->Online && Type != PickInstalled;
  if (InLink) return;
  Mods installed;
  if (Type == PickInstalled) {
    // mods is static and may still hold what an earlier showing put there; the picker must list
    // installed mods alone.
    mods.clear();
    for (auto& [key, mod] : ModsMgr::Instance->AllMods)
      if (mod->get_uID() != 0) installed[mod->get_uID()] = mod;
  }
  GetBack(installed);
}

void Wnd_OnlineContentUI::CleanContentInfo() {
  auto& info = *UIInfo;
  info.m_loading->set_visible(true);
  info.m_modlist->removeChildren();
  info.m_ModPreviewList->removeChildren();
  info.m_vote->set_visible(false);
  info.m_dosub->set_visible(false);
  for (auto& text : {info.m_modtitle, info.m_modtypename, info.m_modtype, info.m_modsubname, info.m_modsub,
                     info.m_modactorname, info.m_modvotename, info.m_modvote})
    text->set_text("");
  info.m_modactor->set_title("");
  info.m_modcontent->m_title->set_text("");
  info.m_err->set_selectedIndex(0);
  // Being offline takes precedence over picking.
  info.m_state->set_selectedIndex(!GameWatch::Instance()->Online ? Offline
                                  : Type == PickInstalled        ? OnlinePicking
                                                                 : Online);
}

void Wnd_OnlineContentUI::showPage() {
  auto& info = *UIInfo;
  // One platform sorts its answers itself; for the other the game does.
  bool sortsHere = GameWatch::Instance()->gmod == GameWatch::GMode::WG;
  auto order = sortsHere ? SharedContent::Order(info.m_sortorder->get_selectedIndex()) : SharedContent::AsAnswered;
  auto listed = mods.list({Type == OtherWorld, !boxOf(info.m_loacl).get_selected(), Tags, searchtxt, order});
  int count = int(listed.size());
  info.m_loading->set_visible(false);
  info.m_modlist->removeChildren();
  // Page 2 of 30 mods shows indices 12 to 23, and page 3 shows 24 to 29.
  for (int i = RowsOnPage * (pagenum - 1); i < std::min(count, RowsOnPage * pagenum); ++i) addRow(listed[i]);
  info.nothingFound()->set_visible(count == 0);
  info.m_pagenum->set_title(std::to_string(pagenum));
  info.m_uppage->set_enabled(pagenum > 1);
  // A service may have more than it has told so far.
  bool mayHaveMore = GameWatch::Instance()->Online && Type != PickInstalled;
  // With 24 mods on page 2, a service that may know more gives 25 > 24 and the button stays
  // enabled; without one, 24 > 24 disables it.
  info.m_downpage->set_enabled(count + mayHaveMore > RowsOnPage * pagenum);
  info.m_downnum->set_text(queue_.countText());
  info.m_modlist->get_scrollPane()->scrollTop();
}

void Wnd_OnlineContentUI::addRow(ModData* mod) {
  Str tags = ModWidgets::tagsOf(*mod);
  Row* row = ModWidgets::addRow(*UIInfo->m_modlist, mod->DisplayName, tags);
  // rowOf reads this pointer back to find the row by id, so each child of m_modlist needs it.
  row->set_data(mod);
  row->face()->m_num->set_text(std::to_string(mod->get_SubNum()));
  row->face()->m_vote->set_text(std::to_string(mod->get_Score()));
  row->face()->onClick().set([this, mod, tags] { ShowModContent(mod, tags); });
  row->m_sub->set_enabled(!mod->alwaysOn);
  if (Type != PickInstalled) {
    // For the player's own mods the tick means switched on; for others it means subscribed.
    row->m_sub->set_selected(mod->isOwnMaking() ? mod->Enable : mod->IsSub != 0);
    return row->m_sub->onChanged().set([this, row, mod] { SubMod(*row, *mod); });
  }
  row->m_sub->set_selected(selectModDatas.Contains(mod->entry()));
  row->m_sub->onChanged().set([this, row, mod] {
    // Picks are compared by their entry text, and removing first avoids duplicates.
    selectModDatas.Remove(mod->entry());
    if (row->m_sub->get_selected()) selectModDatas.Add(mod->entry());
  });
}

// Finds a row only on the page now shown; callers must expect null for a mod on another page.
Wnd_OnlineContentUI::Row* Wnd_OnlineContentUI::rowOf(uint64_t id) const {
  for (int i = 0; UIInfo && i < UIInfo->m_modlist->get_childCount(); ++i)
    if (auto row = as<Row>(UIInfo->m_modlist->getChildAt(i)); row->get_data().to<ModData*>()->get_uID() == id)
      return row;
  return nullptr;
}

void Wnd_OnlineContentUI::ShowModContent(ModData* modData, const Str& typetxt) {
  auto& info = *UIInfo;
  ModData& mod = *modData;
  // Later answers about votes and downloads are compared with currmod to decide whether the
  // details need updating.
  currmod = mod.get_uID();
  info.m_modtitle->set_text(GameUlt::GetNewWord(mod.DisplayName));
  info.m_modtypename->set_text(TFMgr::Get("类型:"));
  info.m_modtype->set_text(typetxt);
  info.m_modsubname->set_text(TFMgr::Get("订阅数:"));
  info.m_modsub->set_text(std::to_string(mod.get_SubNum()));
  info.m_modactorname->set_text(TFMgr::Get("作者:"));
  info.m_modactor->set_title(mod.Local || !mod.Author.empty() ? mod.Author : TFMgr::Get("读取中..."));
  info.m_modvotename->set_text(TFMgr::Get("评分:"));
  info.m_modvote->set_text(std::to_string(mod.get_Score()));
  // The bool serves as the page index: 1 for a mod listed in ErrModsList, 0 otherwise.
  info.m_err->set_selectedIndex(ModsMgr::ErrModsList.Contains(currmod));
  info.m_modcontent->m_title->set_text(mod.Local ? GameUlt::GetNewWord(mod.Desc) : ModWidgets::introductionOf(mod));
  if (auto pane = info.m_modcontent->m_title->get_scrollPane()) pane->scrollTop();
  info.m_ModPreviewList->removeChildren();
  for (auto& address : mod.pictureAddresses()) ModWidgets::addPicture(*info.m_ModPreviewList, address);
  if (mod.Local) info.m_vote->set_visible(false);
  ModWidgets::showVote(*info.m_good, *info.m_bad, mod.MyVote);
  info.m_dosub->set_visible(Type != PickInstalled && !mod.Local);
  // Disabled only while this very mod is downloading; DownBack enables it again.
  info.m_dosub->set_enabled(!queue_.isDownloading || queue_.ModDownloading != currmod);
  showSubscribed(mod.IsSub != 0);
}

void Wnd_OnlineContentUI::Close() {
  // Unfinished downloads keep the window open and the player just sees the count. The picker
  // closes regardless.
  if (Type != PickInstalled && queue_.busy()) return Prompt::tip(queue_.countText());
  Hide();
}

void Wnd_OnlineContentUI::OnHide() {
  SingletonWindowEx::OnHide();
  queue_ = {};
  // isModify is cleared as it is read, so the refresh below runs only after a showing in which
  // something was changed.
  if (Type == PickInstalled || !std::exchange(isModify, false)) return;
  Wnd_WorkShopUIManager::get_Instance()->CloseMod(false);
  if (Wnd_MainMenu::Instance) Wnd_MainMenu::Instance->ResetSettings();
  if (Type == Workshop) TeacgUseMod();
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_online_content_ui.inc"
