// The page of the map's seed and surroundings. Nothing on it counts before it is applied.
#include "ui/windows/menu/wnd_game_diy.h"

#include "assets/tf_mgr.h"
#include "engine/app/desktop.h"
#include "game/difficulty_mgr.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_BangInfoLableFix.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/windows/menu/env_seed.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

constexpr int MainPage = 0, SurroundingsPage = 2;

// An option that is not in the list selects the first one. The summary is then taken from shown(),
// not from the argument, so it describes what is really selected.
void Wnd_GameDIY::EnvGroup::show(const Str& option) const {
  list->set_selectedIndex(std::max(options.IndexOf(option), 0));
  auto def = DifficultyMgr::IConstraints.GetDef(shown());
  summary->set_text(def->Desc.empty() ? def->DisplayName : TFMgr::Get("{0}：{1}", {def->DisplayName, def->Desc}));
}

void Wnd_GameDIY::OnInit_EditSeed() {
  auto& info = *UIInfo;
  bool open = !get_CantModifier();
  auto addGroup = [&](const char* name, UI::ListView* list, UI::Element* summary) {
    auto def = DifficultyMgr::IConstraints.GetDef(name);
    // A group without options is left out entirely, because shown() indexes the options and needs
    // at least one.
    if (!def || def->Selector.empty()) return;
    // The handler below gets a copy of the group: a reference into envGroups_ could dangle once a
    // later emplace_back moves the elements.
    EnvGroup group = envGroups_.emplace_back(EnvGroup{def->Selector, def->Def, list, summary});
    // Buttons are added in the order of the options, as the selected index of the list serves as
    // index into them.
    for (auto& option : group.options) {
      auto button = list->addItemFromPool();
      button->set_text(DifficultyMgr::IConstraints.GetDef(option)->DisplayName);
      button->set_enabled(open);
    }
    list->onClickItem().add([group] { group.show(group.shown()); });
  };
  addGroup("DEnv", info.m_gameenv, info.lingText());
  addGroup("DMemento", info.m_gameenvyiwu, info.relicsText());
  addGroup("DAnimal", info.m_gameenvanimal, info.beastsText());

  info.seedButton()->set_visible(open);
  info.surroundingsOk()->set_enabled(open);
  info.pasteButton()->set_enabled(open);
  info.surroundingsOk()->onClick().add([this] { LeaveEditEnv(true); });
  info.surroundingsCancel()->onClick().add([this] { LeaveEditEnv(false); });
  info.seedButton()->onClick().add([this] {
    // The typed seed goes into the label alone; GameWatch receives it in LeaveEditEnv(true).
    Prompt::askText(TFMgr::Get("地图种子"), GameWatch::Instance()->Seed,
                    [label = UIInfo->seed()](const Str& seed) { label->set_text(seed); });
  });
  info.copyButton()->onClick().add([this] {
    Engine::Desktop::setClipboard(CopyEditSeed().str());
    Prompt::tell(TFMgr::Get("已将分享码复制到粘贴板中。"));
  });
  info.pasteButton()->onClick().add([this] {
    // The reference keeps the window alive for as long as the prompt may still answer.
    auto paste = [keep = Ref<Wnd_GameDIY>(this)](const Str& code) {
      if (!keep->PasteEditSeed(code)) Prompt::tell(TFMgr::Get("分享码无效。"));
    };
    Prompt::askText(TFMgr::Get("分享码"), {}, paste)->UIInfo->m_input->m_title->SkipCustomValidInput = true;
  });
}

// Reads the seed and the pack anew, so edits that were cancelled earlier vanish here. A group of
// which the pack holds no option shows its usual one; of several, the last counts.
void Wnd_GameDIY::_RefreshEnv() {
  UIInfo->seed()->set_text(GameWatch::Instance()->Seed);
  for (auto& group : envGroups_) {
    Str chosen = group.usual;
    for (auto& option : group.options)
      if (IsDefSelected(option)) chosen = option;
    group.show(chosen);
  }
}

void Wnd_GameDIY::EnterEditEnv() {
  UIInfo->m_More->set_selectedIndex(SurroundingsPage);
  _RefreshEnv();
}

void Wnd_GameDIY::LeaveEditEnv(bool apply) {
  UIInfo->m_More->set_selectedIndex(MainPage);
  if (apply) {
    GameWatch::Instance()->Seed = UIInfo->seed()->get_text();
    // Each group's options are all removed before the shown one is added, so the pack ends up with
    // exactly one of them. On cancelling, seed and pack stay untouched.
    for (auto& group : envGroups_) {
      for (auto& option : group.options) pack->RemoveConstraint(option);
      pack->AddConstraint(group.shown());
    }
  }
  UpdateNormalState();
}

// Shares what the page shows at the moment, applied or not.
Str Wnd_GameDIY::CopyEditSeed() const {
  auto shared = make<EnvSeed>();
  shared->Seed = UIInfo->seed()->get_text();
  shared->EnvC = Set<Str>::make();
  for (auto& group : envGroups_) shared->EnvC.Add(group.shown());
  return shared->toShareCode();
}

// An unreadable code is refused before anything on the page changes. A group that the code doesn't
// mention goes to its first option, not to its usual one. The result still has to be applied.
bool Wnd_GameDIY::PasteEditSeed(const Str& code) {
  auto shared = EnvSeed::fromShareCode(code);
  if (!shared) return false;
  UIInfo->seed()->set_text(shared->Seed);
  for (auto& group : envGroups_) {
    auto option = std::ranges::find_if(group.options, [&](const Str& name) { return shared->EnvC.Contains(name); });
    group.show(option == group.options.end() ? Str() : *option);
  }
  return true;
}

}  // namespace Tolvaran
