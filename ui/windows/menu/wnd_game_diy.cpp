#include "ui/windows/menu/wnd_game_diy.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/difficulty_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_Tip.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"

namespace Tolvaran {

constexpr int Difficulties = 3, UsualDifficulty = 1;

static Str difficultyName(int level) { return formatText("Lv{0}", level); }

Wnd_GameDIY* Wnd_GameDIY::ShowWnd(const Action<DifficultyPack*>& cb) {
  auto window = new Wnd_GameDIY;
  window->CallBack = cb;
  window->Show();
  return window;
}

void Wnd_GameDIY::OnInit() {
  if (!DifficultyMgr::defs) make<DifficultyMgr>()->InitConfig();
  set_modal(true);
  UIInfo = UI::InGame::UI_WindowGameDiyAndroid::CreateInstance();
  set_contentPane(UIInfo);
  set_closeButton(UIInfo->m_n176);
  UIInfo->m_frame->set_text(TFMgr::Get("经典模式"));
  UIInfo->m_n175->onClick().add(this, &Wnd_GameDIY::ClickSure);
  hideUnused();
  showDifficulties();
  showMapSizes();
  CenterOn(Root::instance(), true);
}

// What can't be chosen yet: packs of content, rules of challenges, the surroundings
void Wnd_GameDIY::hideUnused() {
  auto& info = *UIInfo;
  for (UI::Element* unused :
       std::initializer_list<UI::Element*>{info.m_n299, info.m_n302, info.m_n303, info.m_n277, info.m_n272, info.m_n172,
                                           info.m_n267, info.m_n336, info.m_n331, info.m_tip})
    unused->set_visible(false);
}

void Wnd_GameDIY::showDifficulties() {
  auto& list = *UIInfo->m_n271;
  list.itemRenderer = [](int level, UI::Element* entry) {
    entry->set_text(DifficultyMgr::IDifficultySet.GetDef(difficultyName(level))->DisplayName);
  };
  list.set_numItems(Difficulties);
  list.onClickItem().add([this] { SelectDifficulty(UIInfo->m_n271->get_selectedIndex()); });
  SelectDifficulty(UsualDifficulty);
}

void Wnd_GameDIY::SelectDifficulty(int level) {
  if (level < 0) return;
  Ref<DifficultySetDef> chosen = DifficultyMgr::IDifficultySet.GetDef(difficultyName(level));
  UIInfo->m_n271->set_selectedIndex(level);
  UIInfo->m_n275->set_text(chosen->Desc);
  pack->szSetLv = difficultyName(level);
  for (auto& label : chosen->Labels) pack->SetLabelSelect(label->Name, label->Idx);
}

void Wnd_GameDIY::showMapSizes() {
  auto& list = *UIInfo->m_n285;
  Ref<DifficultyLabelDef> sizes = DifficultyMgr::GetLabelDef("MapSize");
  list.itemRenderer = [=](int size, UI::Element* entry) {
    entry->set_text(sizes->Values[size]->Name);
    entry->set_tooltip(sizes->Values[size]->Desc);
  };
  list.set_numItems(sizes->Values.Count());
  list.set_selectedIndex(sizes->Default);
  pack->SetLabelSelect("MapSize", sizes->Default);
  list.onClickItem().add([this] { pack->SetLabelSelect("MapSize", std::max(UIInfo->m_n285->get_selectedIndex(), 0)); });
}

void Wnd_GameDIY::ClickSure() {
  pack->DifPackVersion = DifficultyMgr::DifPackVer;
  if (CallBack) CallBack(pack);
  Hide();
}

void Wnd_GameDIY::OnHide() {
  Window::OnHide();
  Dispose();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_game_diy.inc"
