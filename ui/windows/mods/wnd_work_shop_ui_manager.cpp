#include "ui/windows/mods/wnd_work_shop_ui_manager.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/text/format.h"
#include "game/game_ult.h"
#include "ui/bindings/UI_ConsoleContext.h"
#include "ui/bindings/UI_ModBtn.h"
#include "ui/bindings/UI_ModCheckbox.h"
#include "ui/bindings/UI_ModListItem.h"
#include "ui/bindings/UI_ModMoveBtn.h"
#include "ui/bindings/UI_ModTag.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_modiconlistitem.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/mods/small_mod_windows.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

using namespace UI::InGame;

enum StatePage { Inactive = 0, Active = 2, NotValid = 3, ParentTrouble = 4 };

Str Wnd_WorkShopUIManager::GetTagStr(const Str& tag) {
  static const std::map<std::string, const char*> names{
      {"Reincarnation", "轮回者"}, {"Gong", "功法"},           {"Esoterica", "秘籍"},
      {"Elixir", "丹药"},          {"Item", "物品"},           {"Equipment", "装备"},
      {"Building", "建筑"},        {"Beautify", "外观美化"},   {"Function", "功能增强"},
      {"Usability", "易用性"},     {"Integrated", "大型综合"}, {"Blueprint", "建筑蓝图"},
      {"Content", "内容"},         {"Adventure", "冒险模式"},  {"Language", "语言"}};
  auto found = names.find(tag.str());
  return found == names.end() ? tag : TFMgr::Get(found->second);
}

void Wnd_WorkShopUIManager::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_back);
  set_modal(true);
}

void Wnd_WorkShopUIManager::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  choices_.read();
  selected_ = 0;
  UIInfo->m_n190->set_text(
      TFMgr::Get("还没有模组。把模组的文件夹放到这里，再重新启动游戏：\n{0}", {Str(GFileUtil::LocateFile("Mods"))}));
  UIInfo->m_n85->removeChildren();
  for (int row = 0; row < std::ssize(choices_.rows); ++row) {
    auto item = as<UI_ModListItem>(UIInfo->m_n85->addItemFromPool());
    item->m_n4->onClick().add([this, row] { OpenModContent(row); });
    item->m_n1->onClick().add([this, row] { ActiveModOrClose(row, !choices_.rows[row].on); });
    item->m_up->onClick().add([this, row] { moveUp(row); });
    item->m_down->onClick().add([this, row] { moveUp(row + 1); });
    item->m_up->m_n0->setFlip(false, true);
    item->m_up->set_enabled(row > 0);
    item->m_down->set_enabled(row + 1 < std::ssize(choices_.rows));
  }
  UIInfo->m_HasItem->set_selectedIndex(!choices_.rows.empty());
  ResWorkShopInfoList();
  CenterOn(Root::instance(), true);
}

void Wnd_WorkShopUIManager::OnHide() {
  SingletonWindowEx::OnHide();
  if (choices_.store() && Wnd_MainMenu::Instance) Wnd_MainMenu::Instance->ResetSettings();
}

// --- The list ---

void Wnd_WorkShopUIManager::ResWorkShopInfoList() {
  for (int row = 0; row < std::ssize(choices_.rows); ++row) {
    auto& [mod, on] = choices_.rows[row];
    auto item = as<UI_ModListItem>(UIInfo->m_n85->getChildAt(row));
    item->m_n4->set_title(mod->DisplayName);
    item->m_n4->set_tooltip(mod->DisplayName);
    item->m_n1->set_selected(on);
    item->m_n1->set_enabled(mod->get_IsValid());
    item->m_n1->m_color->set_selectedIndex(!choices_.parentsAreFine(row));
  }
  if (!choices_.rows.empty()) OpenModContent(selected_);
}

void Wnd_WorkShopUIManager::ActiveModOrClose(int row, bool on) {
  choices_.rows[row].on = on;
  selected_ = row;
  ResWorkShopInfoList();
  if (on) return warnOfOrder(row);
  if (Str children = choices_.childrenOf(row); !children.empty())
    Prompt::tell(TFMgr::Get("以下模组需要 {0} 作为前置模组:{1}", {choices_.rows[row].mod->DisplayName, children}));
}

void Wnd_WorkShopUIManager::moveUp(int row) {
  std::swap(choices_.rows[row], choices_.rows[row - 1]);
  if (selected_ == row || selected_ == row - 1) selected_ = 2 * row - 1 - selected_;
  ResWorkShopInfoList();
  warnOfOrder(row - 1);
}

void Wnd_WorkShopUIManager::warnOfOrder(int row) {
  auto& [mod, on] = choices_.rows[row];
  if (Str parents = choices_.parentsBelow(row); on && !parents.empty())
    Prompt::tell(TFMgr::Get("{0} 所需的前置模组排序过低:{1}", {mod->DisplayName, parents}));
}

// --- The selected one ---

static Str introductionOf(const ModData& mod) {
  const std::string text = mod.Desc.str(), mark = TFMgr::Get("[简介]").str();
  size_t at = text.find(mark);
  return GameUlt::GetNewWord(at == std::string::npos ? text : text.substr(at + mark.size()));
}

void Wnd_WorkShopUIManager::OpenModContent(int row) {
  selected_ = row;
  auto& info = *UIInfo;
  for (int i = 0; i < std::ssize(choices_.rows); ++i)
    as<UI_ModListItem>(info.m_n85->getChildAt(i))->m_n4->m_select->set_selectedIndex(i == row);
  auto& [mod, on] = choices_.rows[row];
  info.m_n124->set_text(GameUlt::GetNewWord(mod->DisplayName));
  info.m_mod_auther->set_text(mod->Author);
  info.m_mod_versions->set_text(formatText("{0}", mod->Version));
  info.m_mod_gameversions->set_text(formatText("{0}", mod->GameVersion));
  info.m_context->set_title(introductionOf(*mod));
  if (auto pane = info.m_context->get_scrollPane()) pane->scrollTop();
  info.m_modify->set_title(GameUlt::GetNewWord(mod->IncreasedDesc));
  info.m_modify->set_visible(!mod->IncreasedDesc.empty());
  info.m_state->set_selectedIndex(!choices_.parentsAreFine(row) ? ParentTrouble
                                  : !mod->get_IsValid()         ? NotValid
                                  : on                          ? Active
                                                                : Inactive);
  info.m_mod_tags->removeChildrenToPool();
  for (auto& tag : mod->Tags)
    if (!tag.empty() && tag != "ExcludeVelmora") info.m_mod_tags->addItemFromPool()->set_text(GetTagStr(tag));
  showParents(row);
  showPictures(*mod);
}

void Wnd_WorkShopUIManager::showParents(int row) {
  auto parents = choices_.parentsOf(row);
  UIInfo->m_parent->set_selectedIndex(!parents.empty());
  UIInfo->m_parenmod->removeChildrenToPool();
  for (auto& parent : parents) {
    auto item = as<UI_ModTag>(UIInfo->m_parenmod->addItemFromPool());
    item->set_title(parent.shown);
    item->m_color->set_selectedIndex(!parent.on);
    item->set_tooltip(formatText("{0}\nVersion:{1}\nBy:{2}{3}", parent.shown, parent.version, parent.author,
                                 parent.on ? Str("") : TFMgr::Get("\n该模组未激活")));
  }
}

void Wnd_WorkShopUIManager::showPictures(const ModData& mod) {
  auto& list = *UIInfo->m_ModPreviewList;
  list.removeChildren();
  auto add = [&](const Str& name) {
    std::string file = GFileUtil::Join(mod.Path, name);
    if (name.str().find("..") != std::string::npos || !std::filesystem::is_regular_file(file)) return;
    auto item = list.addItemFromPool();
    item->set_icon("file://" + file);
    item->onClick().add([file] { Wnd_ModPreviewWindow::get_Instance()->ShowPreview("file://" + file); });
  };
  add("Preview.png");
  for (auto& name : mod.Previews) add(name);
  list.set_visible(list.get_childCount() > 0);
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_work_shop_ui_manager.inc"
