/*
 * Lets the player set a map seed and pick a surrounding, collected in a fresh DifficultyPack. OK
 * gives that pack to `back`; cancel gives the old pack, if there was one. DoShow writes the seed
 * into the old one too, so a cancelled window hands back the seed it was opened with.
 */
#include "ui/windows/menu/wnd_set_constraints.h"

#include "assets/tf_mgr.h"
#include "game/difficulty_mgr.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_BangInfoLableFix.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

Wnd_SetConstraints* Wnd_SetConstraints::DoShow(const Action<DifficultyPack*>& back, const Str& seed,
                                               DifficultyPack* old) {
  auto window = make<Wnd_SetConstraints>();
  window->back = back;
  window->oldpack = old;
  window->pack->Seed = seed;
  if (old) old->Seed = seed;
  if (old && old->Constraints.Count() > 0)
    window->pack->CopyConstraints(old);
  else
    window->pack->AddConstraint("NoDEnv");
  window->Show();
  return window;
}

void Wnd_SetConstraints::ofNextGame() {
  auto watch = GameWatch::Instance();
  auto take = [watch](DifficultyPack* pack) {
    watch->DifPack = pack;
    watch->Seed = pack->Seed;
  };
  // Cancel goes through the same `take`, which then writes the old pack and its seed back.
  DoShow(take, watch->Seed, watch->DifPack);
}

void Wnd_SetConstraints::OnInit() {
  if (!GameWatch::get_InGame()) make<DifficultyMgr>()->InitConfig();
  WindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  // This only tells `back`; the hiding comes from its being the close button as well.
  info.cancelButton()->onClick().add([this] {
    if (oldpack) back(oldpack);
  });
  set_closeButton(info.cancelButton());
  info.seed()->set_text(pack->Seed);
  info.seedButton()->onClick().add([this] {
    Prompt::askText(TFMgr::Get("地图种子"), pack->Seed,
                    [this](Str seed) { UIInfo->seed()->set_text(pack->Seed = seed); });
  });
  info.okButton()->onClick().add([this] {
    back(pack);
    Hide();
  });
  for (auto& name : DifficultyMgr::IConstraints.GetDef("DEnv")->Selector) {
    auto option = DifficultyMgr::IConstraints.GetDef(name);
    auto button = info.m_gameenv->addItemFromPool();
    button->set_text(option->DisplayName);
    button->set_tooltip(option->Desc);
    // `set` replaces any listener that a pooled button may still carry from earlier use.
    button->onClick().set([this, name] {
      // Look before the set is replaced: a click on the chosen surrounding leaves none, a click on
      // another leaves just that one.
      const bool again = pack->CheckConstraint(name);
      pack->Constraints = Set<Str>::make();
      again ? UIInfo->m_gameenv->clearSelection() : void(pack->AddConstraint(name));
    });
    if (pack->CheckConstraint(name)) info.m_gameenv->set_selectedIndex(info.m_gameenv->get_numItems() - 1);
  }
  CenterOn(Root::instance(), true);
}

void Wnd_SetConstraints::OnHide() {
  WindowEx::OnHide();
  Dispose();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_set_constraints.inc"
