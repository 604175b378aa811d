/*
 * Lists the installed mods, with a tick and a place in the order for each, and shows the details
 * of the selected one. choices_.rows holds the working state, and row n belongs to child n of the
 * list. makeRows builds the items whenever the set of rows may have changed, ResWorkShopInfoList
 * refreshes them after a tick or a move, and it ends by opening the selected row in
 * OpenModContent. Ticks and moves stay in choices_ until CloseMod stores them. Answers from a
 * sharing service come in later and are matched to the selected mod by its id where they concern a
 * vote.
 */
#include "ui/windows/mods/wnd_work_shop_ui_manager.h"

#include <ranges>

#include "assets/tf_mgr.h"
#include "core/containers/list_util.h"
#include "core/files/file_util.h"
#include "core/text/format.h"
#include "engine/app/folders.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "mods/mod_data.h"
#include "mods/mods_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_ConsoleContext.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_ModBtn.h"
#include "ui/bindings/UI_ModCheckbox.h"
#include "ui/bindings/UI_ModListItem.h"
#include "ui/bindings/UI_ModMoveBtn.h"
#include "ui/bindings/UI_ModTag.h"
#include "ui/bindings/UI_ModUpBtn.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_modiconlistitem.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/mods/mod_reading.h"
#include "ui/windows/mods/mod_widgets.h"
#include "ui/windows/mods/small_mod_windows.h"
#include "ui/windows/mods/wnd_down_mod.h"
#include "ui/windows/mods/wnd_online_content_ui.h"
#include "ui/windows/mods/wnd_work_shop_edit.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

using namespace UI::InGame;

// Page numbers of m_state in the details, so their order has to match the layout.
enum StatePage { Inactive, NotInstalled, Active, NotValid, ParentTrouble };

Str Wnd_WorkShopUIManager::GetTagStr(const Str& tag) {
  // The table is built once, but its texts pass through TFMgr::Get at each call.
  static const std::map<std::string, const char*> names{{"Reincarnation", "轮回者"},
                                                        {"Gong", "功法"},
                                                        {"Esoterica", "秘籍"},
                                                        {"Elixir", "丹药"},
                                                        {"Item", "物品"},
                                                        {"Equipment", "装备"},
                                                        {"Building", "建筑"},
                                                        {"Beautify", "外观美化"},
                                                        {"Function", "功能增强"},
                                                        {"Usability", "易用性"},
                                                        {"Integrated", "大型综合"},
                                                        {"Blueprint", "建筑蓝图"},
                                                        {"Content", "内容"},
                                                        {"Adventure", "冒险模式"},
                                                        {"Language", "语言"},
                                                        {ModData::OtherWorld, "Velmora"},
                                                        {ModData::NotOtherWorld, "非Velmora"},
                                                        {"EsotericaToOtherWorld", "秘籍"},
                                                        {"ElixirToOtherWorld", "丹药"},
                                                        {"ItemToOtherWorld", "物品"},
                                                        {"EquipmentToOtherWorld", "装备"},
                                                        {ModData::NotChinese, "非中文"}};
  // A tag that isn't in the table is shown under the word for unknown instead of being left out.
  auto found = names.find(tag.str());
  return TFMgr::Instance->SentenceFirstCapitalize(TFMgr::Get(found == names.end() ? "未知" : found->second));
}

void Wnd_WorkShopUIManager::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  info.m_back->onClick().add([this] { CloseMod(true); });
  info.m_more->onClick().add(
      [] { Wnd_OnlineContentUI::get_Instance()->ShownLineMod(Wnd_OnlineContentUI::OtherWorld); });
  info.m_modUp->onClick().add([this] { Wnd_WorkShopEdit::get_Instance()->ReadyUpLoadMod(selectedMod()); });
  info.m_loadmod->onClick().add([this] { ManagerParentMod(); });
  info.m_cancelsub->onClick().add([this] { CancelSub(); });
  info.m_upmod->onClick().add([this] { update(); });
  ModWidgets::linkVotes(*info.m_good, *info.m_bad);
  set_modal(true);
}

void Wnd_WorkShopUIManager::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  // Has to come before CallBackSubscribedList, so that mods found just now can appear in the list.
  findMods();  // the map editor, or the player's own hand, may have added some
  if (!GameWatch::get_InGame()) {
    useModResources();
    checkDefinitions();
  }
  UIInfo->noMods()->set_text(
      TFMgr::Get("还没有模组。把模组的文件夹放到这里，再打开这个窗口：\n{0}", {Str(GFileUtil::LocateFile("Mods"))}));
  UIInfo->note()->set_tooltip(
      TFMgr::Get("模组的文件夹放在这里：\n{0}\n制作指南：\n{1}",
                 {Str(GFileUtil::LocateFile("Mods")), Str(Engine::Folders::data() + "/Mods/Example/README.md")}));
  CallBackSubscribedList();
  CenterOn(Root::instance(), true);
}

void Wnd_WorkShopUIManager::CallBackSubscribedList(ModData* selected) {
  // A hidden window needs no refresh, since OnShown reads the list anew anyway.
  if (!get_isShowing()) return;
  choices_.read();
  auto found = std::ranges::find(choices_.rows, selected, [](auto& row) { return row.mod.get(); });
  // A null or unlisted mod selects row 0. If there are no rows at all, 0 is out of range too, and
  // selectedMod answers with null.
  selected_ = found == choices_.rows.end() ? 0 : int(found - choices_.rows.begin());
  makeRows();
}

// Null if it was made for this version of the game
static Str misfitOf(const ModData& mod) {
  // Null for a damaged mod as well: ResWorkShopInfoList turns to faultsOf only when there is no
  // misfit, so the damage gets reported and not the version.
  if (mod.get_IsValid() || mod.damaged) return nullptr;
  return TFMgr::Get("为游戏版本{0}而作；本游戏接受{1}到{2}。",
                    {mod.GameVersion, GameDefine::Mod_Valid, GameWatch::get_AppVersion()});
}

void Wnd_WorkShopUIManager::makeRows() {
  UIInfo->mods()->removeChildren();
  // The handlers hold the row's number and not its mod. When two mods change places the items stay
  // where they are and only their contents are refreshed, so the numbers remain right. If rows are
  // added or removed, the items must be made anew.
  for (int row = 0; row < std::ssize(choices_.rows); ++row) {
    auto item = as<UI_ModListItem>(UIInfo->mods()->addItemFromPool());
    item->face()->onClick().add([this, row] { OpenModContent(row); });
    // The new state is the opposite of the one in choices_, not what the box shows; the refresh
    // then sets the box to match.
    item->useBox()->onClick().add([this, row] { ActiveModOrClose(row, !choices_.rows[row].on); });
    item->m_up->onClick().add([this, row] { moveUp(row); });
    // Moving a mod down is moving the next one up. The button is disabled on the last row, so row
    // + 1 exists, just as the first row's disabled button keeps moveUp from reaching row -1.
    item->m_down->onClick().add([this, row] { moveUp(row + 1); });
    item->m_move->set_selectedIndex(1);
    item->m_up->arrow()->setFlip(false, /*y=*/true);
    item->m_up->set_enabled(row > 0);
    item->m_down->set_enabled(row + 1 < std::ssize(choices_.rows));
  }
  UIInfo->m_HasItem->set_selectedIndex(!choices_.rows.empty());
  ResWorkShopInfoList();
}

void Wnd_WorkShopUIManager::CloseMod(bool re) {
  if (!get_isShowing()) return;
  // store() stands on the left so that it runs even when re is false. It must also precede Hide,
  // because OnHide complains about choices that still differ.
  const bool changed = choices_.store() && re;
  Hide();
  // The exchange comes first for the same reason: the flag is cleared even if changed alone would
  // decide.
  if ((std::exchange(havaCancelActive, false) || changed) && Wnd_MainMenu::Instance)
    Wnd_MainMenu::Instance->ResetSettings();
}

// Only its button keeps the choices.
void Wnd_WorkShopUIManager::OnHide() {
  SingletonWindowEx::OnHide();
  if (choices_.differ()) Prompt::tell(TFMgr::Get("改动没有保留：要点右上角的红叉关窗。"));
}

// --- The list ---

void Wnd_WorkShopUIManager::ResWorkShopInfoList() {
  constexpr int LongestName = 9;
  for (int row = 0; row < std::ssize(choices_.rows); ++row) {
    auto& [mod, on] = choices_.rows[row];
    auto item = as<UI_ModListItem>(UIInfo->mods()->getChildAt(row));
    // Letters are half as wide as characters.
    const bool isInLetters = std::ranges::all_of(mod->DisplayName.sv(), [](char c) { return uint8_t(c) < 0x80; });
    // The limit is 18 for a name wholly in ASCII, and 9 as soon as one byte lies outside it.
    const Str name = DataTools_l::GetMaxDes(mod->DisplayName, isInLetters ? 2 * LongestName : LongestName);
    // A misfit takes precedence; the mod's own faults are looked up only without one.
    const Str misfit = misfitOf(*mod),
              fault = misfit.isNull() ? ModWidgets::faultsOf(*mod) : ModWidgets::marked(misfit);
    item->face()->set_title(fault.isNull() ? name : ModWidgets::marked(name));
    item->face()->set_tooltip(fault.isNull() ? mod->DisplayName : mod->DisplayName + "\n" + fault);
    // Here and below a bool serves as page number, false for 0 and true for 1: a local mod gets
    // page 1 of m_local and page 0 of m_remote.
    item->m_local->set_selectedIndex(mod->Local);
    item->m_remote->set_selectedIndex(!mod->Local);
    item->useBox()->set_selected(on);
    item->useBox()->set_enabled(mod->get_IsValid() && !mod->alwaysOn);
    item->newerOnline()->set_visible(GameWatch::Instance()->gmod == GameWatch::GMode::WG && !mod->Local &&
                                     mod->LocalVersion != mod->OnlineVersion);
    item->useBox()->m_color->set_selectedIndex(!choices_.parentsAreFine(row));
  }
  showRefusals();
  // Refreshes the details too, since a tick or a move can change the state shown there.
  // OpenModContent needs an existing row, hence the check.
  if (!choices_.rows.empty()) OpenModContent(selected_);
}

// Below the list, before the player leaves: afterwards the ticks are gone.
void Wnd_WorkShopUIManager::showRefusals() {
  constexpr int Most = 3;
  Str text;
  const auto refusals = choices_.refusals();
  for (auto& [row, lacks] : refusals | std::views::take(Most)) {
    // A negative row means that the needed mod isn't in the list. If it is there and switched on,
    // what remains is its place: it stands below the mod that needs it.
    const char* why = lacks.row < 0 ? "{0}不会启用：缺少它需要的{1}。"
                      : !lacks.on   ? "{0}不会启用：它需要的{1}没有启用。"
                                    : "{0}不会启用：它需要的{1}排在它下面。";
    text += (text.empty() ? "" : "\n") + TFMgr::Get(why, {choices_.rows[row].mod->DisplayName, lacks.shown});
  }
  // Of five refusals three are written out, and this line counts the other 2.
  if (std::ssize(refusals) > Most) text += "\n" + TFMgr::Get("……还有{0}处", {int(refusals.size()) - Most});
  const char* hint =
      "勾选即启用，点右上角的红叉关窗后生效；按Esc关窗，改动便不作数。下面的后加载，会覆盖上面的；只改次序，重启游戏后"
      "生效。";
  UIInfo->note()->set_text(text.empty() ? TFMgr::Get(hint) : "[size=19][b]" + ModWidgets::marked(text) + "[/b][/size]");
}

void Wnd_WorkShopUIManager::ActiveModOrClose(int row, bool on) {
  choices_.rows[row].on = on;
  ResWorkShopInfoList();
  if (on) return warnOfOrder(row);
  // The mods that need this one keep their ticks; the player is only told which they are.
  if (Str children = choices_.childrenOf(row); !children.empty())
    Prompt::tell(TFMgr::Get("以下模组需要 {0} 作为前置模组:{1}", {choices_.rows[row].mod->DisplayName, children}));
}

void Wnd_WorkShopUIManager::followSwitchOf(const ModData& mod) {
  // Keeps a later store() from working with a stale tick. Only choices_ is changed; the items
  // aren't redrawn here.
  for (auto& row : choices_.rows)
    if (row.mod == &mod) row.on = mod.Enable;
}

void Wnd_WorkShopUIManager::moveUp(int row) {
  // The row must be at least 1, since it changes places with the one above it.
  std::swap(choices_.rows[row], choices_.rows[row - 1]);
  // Keeps the selection on the same mod. For row 3 the sum is 5, so 3 becomes 2 and 2 becomes 3.
  // It has to be done before the refresh, which opens selected_.
  if (selected_ == row || selected_ == row - 1) selected_ = 2 * row - 1 - selected_;
  ResWorkShopInfoList();
  // Only the mod that went up, now at row - 1, can have got above one of its parents by this move.
  warnOfOrder(row - 1);
}

void Wnd_WorkShopUIManager::warnOfOrder(int row) {
  auto& [mod, on] = choices_.rows[row];
  // A mod that is switched off gives no warning, whatever its place.
  if (Str parents = choices_.parentsBelow(row); on && !parents.empty())
    Prompt::tell(TFMgr::Get("{0} 所需的前置模组排序过低:{1}", {mod->DisplayName, parents}));
}

// --- The selected one ---

ModData* Wnd_WorkShopUIManager::selectedMod() const {
  // Null when the list is empty, which the vote callbacks check for.
  return selected_ < std::ssize(choices_.rows) ? choices_.rows[selected_].mod.get() : nullptr;
}

// With what is wrong with it below
static Str descriptionOf(const ModData& mod) {
  constexpr size_t Most = 100;  // the text scrolls
  const Str introduction = ModWidgets::introductionOf(mod), faults = ModWidgets::faultsOf(mod, Most);
  if (faults.isNull()) return introduction;
  const Str head = TFMgr::Get("这个模组有错误，日志里写着全部：\n{0}", {Str(KLog::logFilePath())});
  return introduction + "\n\n" + head + "\n" + faults;
}

void Wnd_WorkShopUIManager::OpenModContent(int row) {
  selected_ = row;
  auto& info = *UIInfo;
  // Goes through all the rows, so the former selection is cleared without having to be remembered.
  for (int i = 0; i < std::ssize(choices_.rows); ++i)
    as<UI_ModListItem>(info.mods()->getChildAt(i))->face()->m_select->set_selectedIndex(i == row);
  auto& [mod, on] = choices_.rows[row];
  info.modName()->set_text(GameUlt::GetNewWord(mod->DisplayName));
  info.m_mod_auther->set_text(mod->Author);
  info.m_mod_versions->set_text(formatText("{0}", mod->Version));
  info.m_mod_gameversions->set_text(formatText("{0}", mod->GameVersion));
  const Str misfit = misfitOf(*mod);
  info.switchedOffCaption()->set_tooltip(misfit);
  info.m_context->set_title(descriptionOf(*mod));
  // Otherwise a new text would appear at the place to which the last one was scrolled.
  if (auto pane = info.m_context->get_scrollPane()) pane->scrollTop();
  info.m_modify->set_title(GameUlt::GetNewWord(mod->IncreasedDesc));
  info.m_modify->set_visible(!mod->IncreasedDesc.empty());
  // The first case that applies wins, so Active is shown only if nothing else is the matter: a
  // ticked mod whose parents are not fine shows ParentTrouble.
  info.m_state->set_selectedIndex(!mod->IsInstall                 ? NotInstalled
                                  : !choices_.parentsAreFine(row) ? ParentTrouble
                                  : !mod->get_IsValid()           ? NotValid
                                  : on                            ? Active
                                                                  : Inactive);
  info.m_mod_tags->removeChildrenToPool();
  for (auto& tag : mod->Tags)
    if (!tag.empty() && tag != ModData::NotOtherWorld) info.m_mod_tags->addItemFromPool()->set_text(GetTagStr(tag));
  showParents(row);
  showPictures(*mod);
  // Has to follow the setting of m_mod_versions above, because it may replace that text with one
  // that also names the online version.
  showServices(*mod);
  info.m_err->set_selectedIndex(ModsMgr::ErrModsList.Contains(mod->get_uID()));
}

void Wnd_WorkShopUIManager::showParents(int row) {
  auto parents = choices_.parentsOf(row);
  UIInfo->m_parent->set_selectedIndex(!parents.empty());
  UIInfo->m_parenmod->removeChildrenToPool();
  for (auto& parent : parents) {
    auto item = as<UI_ModTag>(UIInfo->m_parenmod->addItemFromPool());
    item->set_title(parent.shown);
    item->m_color->set_selectedIndex(!parent.on);
    item->set_tooltip(parent.tip() + (parent.on ? Str("") : TFMgr::Get("\n该模组未激活")));
  }
}

void Wnd_WorkShopUIManager::showPictures(const ModData& mod) {
  auto& list = *UIInfo->m_ModPreviewList;
  list.removeChildren();
  for (auto& address : mod.pictureAddresses()) ModWidgets::addPicture(list, address);
  list.set_visible(list.get_childCount() > 0);
}

// --- What needs a sharing service ---

void Wnd_WorkShopUIManager::showServices(const ModData& mod) {
  auto& info = *UIInfo;
  // Without a known online version nothing counts as outdated. The versions are compared as text
  // and only for being different, so "1.0" and "1" would count as two versions.
  bool online = GameWatch::Instance()->Online,
       outdated = !mod.OnlineVersion.empty() && mod.OnlineVersion != mod.LocalVersion;
  info.m_modUp->set_enabled(online && mod.Local && mod.Name != "Example");
  info.m_cancelsub->set_enabled(online && !mod.Local);
  info.m_vote->set_visible(online && !mod.Local);
  // Depends on the versions alone; whether a service is connected is checked by update() itself.
  info.m_upmod->set_enabled(outdated);
  for (Element* button : std::initializer_list<Element*>{info.m_modUp, info.m_upmod, info.m_cancelsub})
    button->set_tooltip(online ? Str() : TFMgr::Get("没有连接分享服务。"));
  if (online && outdated && !mod.Local)
    info.m_mod_versions->set_text(mod.LocalVersion + formatText("[color=#FF0000] ({0})[/color]", mod.OnlineVersion));
  ModWidgets::showVote(*info.m_good, *info.m_bad, mod.MyVote);
}

void Wnd_WorkShopUIManager::ManagerParentMod() {
  // Runs when the other window hands its mods back. Those already listed only have their tick
  // brought up to date, and those not installed are passed over.
  auto take = [this](Wnd_DownMod::Mods delivered) {
    for (auto& [id, mod] : delivered) {
      if (!mod->IsInstall) continue;
      auto listed = std::ranges::find(choices_.rows, id, [](auto& row) { return row.mod->get_uID(); });
      if (listed != choices_.rows.end()) {
        listed->on = mod->Enable;
        continue;
      }
      mod->GameVersion = GameDefine::Mod_Valid;  // until its folder is read
      // New mods go in just above the selected one, in the order delivered, because a parent must
      // stand above the mod that needs it. With selected_ at 2, two new mods take rows 2 and 3,
      // and the selected mod ends up in row 4, where selected_ now points.
      choices_.rows.insert(choices_.rows.begin() + selected_++, {mod, mod->Enable});
    }
    makeRows();
  };
  Wnd_DownMod::get_Instance()->ShowDownMods(selectedMod()->ParentModInfo, take, Wnd_DownMod::HandsBack);
}

void Wnd_WorkShopUIManager::CancelSub() {
  // Asked before the selection moves to row 0. An earlier true is kept until CloseMod clears it.
  havaCancelActive |= selectedMod()->get_IsActive();
  OpenModContent(0);
}

void Wnd_WorkShopUIManager::update() {
  if (GameWatch::Instance()->gmod == GameWatch::GMode::WG && GameWatch::Instance()->Online)
    wnd = Wnd_Message::Show(TFMgr::Get("正在更新，请耐心等待..."), Wnd_Message::NoButton, {}, true);
}

void Wnd_WorkShopUIManager::_downCallBack(uint64_t, bool success) {
  if (!wnd) return;
  // The member is emptied in the same step, so a further call finds no message and returns above.
  std::exchange(wnd, nullptr)->UpdateShow(TFMgr::Get(success ? "更新完成" : "更新失败"), Wnd_Message::Ok);
  havaCancelActive = true;
}

void Wnd_WorkShopUIManager::VoteBack(bool suc, uint64_t id, bool good) {
  // A successful vote takes the same path as a fetched one, with the same check of the id.
  if (suc) return uservoteinfo(true, id, good ? ModData::VotedFor : ModData::VotedAgainst);
  bool hidden = GameWatch::Instance()->gmod == GameWatch::GMode::WG;
  Prompt::tell(TFMgr::Get(hidden ? "该模组并未公开，无法进行评价" : "投票失败！"));
  // The answer may come after the player has opened another mod, whose buttons must then be left
  // alone.
  if (ModData* mod = selectedMod(); mod && mod->get_uID() == id)
    ModWidgets::showVote(*UIInfo->m_good, *UIInfo->m_bad, 0);
}

void Wnd_WorkShopUIManager::uservoteinfo(bool suc, uint64_t id, int vote) {
  if (!suc) return KLog::Dbg("{0}", TFMgr::Get("未拉取到投票信息"));
  ModData* mod = selectedMod();
  // An answer for a mod that is no longer selected is dropped entirely, without being noted in its
  // MyVote.
  if (!mod || mod->get_uID() != id) return;
  mod->MyVote = vote;
  ModWidgets::showVote(*UIInfo->m_good, *UIInfo->m_bad, vote);
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_work_shop_ui_manager.inc"
