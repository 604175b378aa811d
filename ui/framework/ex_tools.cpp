/*
 * Ties waits and tips to elements. Both forms of Wait rest on UI::Tweens::wait: the timed one uses
 * it once, the checking one begins a new wait after each look that fails. AddSpecialWinTips builds
 * a fresh tip at each click, and the tip is disposed of once it leaves the stage.
 */
#include "ui/framework/ex_tools.h"

#include "core/files/script_reach.h"
#include "core/script/piles.h"
#include "core/state/raised.h"
#include "core/text/string_util.h"
#include "ui/bindings/UI_TipContextScroll.h"
#include "ui/bindings/UI_Tip_Scroll.h"
#include "uikit/root.h"
#include "uikit/scroll_pane.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using UI::Root;

void ExTools::Wait(UI::Element* target, float duration, const Action<>& onComplete) {
  UI::Tweens::wait(target, duration, [onComplete] {
    if (onComplete) onComplete();
  });
}

// `wait` lives as long as it lasts.
static void waitFor(UI::Element* target, const Fn<bool()>& check, const Action<>& onComplete, const Ref<Object>& wait) {
  constexpr float eachFrame = 0;
  UI::Tweens::wait(target, eachFrame, [=] {
    if (!check()) return waitFor(target, check, onComplete, wait);
    if (onComplete) onComplete();
  });
}

void ExTools::Wait(UI::Element* target, const Fn<bool()>& check, const Action<>& onComplete) {
  Ref wait = make<Object>();
  ScriptPiles::add(wait, "waits");
  waitFor(target, check, onComplete, wait);
}

void ExTools::AddSpecialWinTips(UI::Element* item, const Str& tips, int tipsStyle, bool hidCurTips) {
  // The click comes later, so whether a script attached it is remembered here and holds again
  // while the tip is built.
  item->onClick().set([=, ofScript = ScriptActs::now()] {
    const ScriptActs same(ofScript || ScriptActs::now());
    auto root = Root::instance();
    auto tip = UI::InGame::UI_Tip_Scroll::CreateInstance();
    root->set_keptByClick(tip);
    tip->m_Style->set_selectedIndex(tipsStyle);
    {
      // Raised only while the tip is being shown, so later tips aren't affected.
      const Raised keeping(root->keepsTips, !hidCurTips);
      root->showTooltipWindow(tip);
    }
    // A backslash followed by the letter n becomes a real line break.
    tip->set_text(replaceAll(tips.str(), "\\n", "\n"));
    if (auto pane = tip->m_title->get_scrollPane()) pane->scrollTop();
    tip->on(UI::EventType::RemovedFromStage).add([tip] { tip->Dispose(); });
  });
}

}  // namespace Tolvaran

#include "ui/framework/ex_tools.inc"
