/*
 * Puts an offer before the player and waits for the answer. Run stores the offer, fills the card
 * page or the page with two lists, plays the entrance and then looks at Result each frame until
 * confirm has set it. The lists hold the selection, with definition names as the entries' data, so
 * checking and confirming read it from there. A random draw only selects entries; the player still
 * has to confirm them. Run does not clear Result, so OnHide must come between two offers, or the
 * next Run would end without waiting.
 */
#include "ui/windows/mutation/panel_mutation_choose.h"

#include "engine/app/time.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/mutation_offers.h"
#include "story/mutations/seeded_draws.h"
#include "ui/bindings/UI_MutationCardLabel.h"
#include "ui/bindings/UI_MutationChooseBtn.h"
#include "ui/bindings/UI_MutationChooseBtn2.h"
#include "ui/bindings/UI_MutationChooseTopDesc.h"
#include "ui/bindings/UI_MutationConfirmBtn.h"
#include "ui/windows/mutation/mutation_texts.h"
#include "ui/windows/tips/wnd_public_tips.h"

namespace Tolvaran {
namespace {

using Page = UI::InGame::UI_MutationChoosePanel;
using Entry = UI::InGame::UI_MutationChooseBtn2;
using CardType = g_emMutationType;

enum Look { Condition, Yin, Outcome, Yang };

UI::ListView* cardsOf(Page* page) { return page->cards(); }
UI::ListView* leftOf(Page* page) { return page->conditions(); }
UI::ListView* rightOf(Page* page) { return page->effects(); }

Str chosenIn(UI::ListView* list) {
  return list->get_selectedIndex() < 0 ? Str() : list->getChildAt(list->get_selectedIndex())->get_data().toText();
}

Entry& addEntry(UI::ListView* list, Look look, const Str& name) {
  auto& entry = *as<Entry>(list->addItemFromPool());
  entry.m_typeController->set_selectedIndex(look);
  // A pooled entry may still carry the mark that doRandom put on it.
  entry.m_ShowAnim->set_selectedIndex(0);
  entry.set_data(name);
  return entry;
}

template <class Def>
bool isHard(const Def* def) {
  return def->Hard >= 1;
}

}  // namespace

Panel_MutationChoose::Panel_MutationChoose(Page* page, const Action<MutationSelectResult*>& chosen)
    : MutationPanelBase(page), UIInfo(page), OnFillResult(chosen) {
  for (auto list : {cardsOf(page), leftOf(page), rightOf(page)})
    list->onClickItem().add([this] { UpdateConfirmBtn(); });
  for (UI::Element* mask : {page->m_LeftMask, page->m_RightMask})
    mask->onClick().add([] { Wnd_PublicTips::PopupToCheterSimple(tr("受太玄天道影响，无法手动选择！")); });
  page->m_Random->onClick().add([this] { spin_ = GameWatch::Instance()->StartMonoCoroutine(RunRandom()); });
  page->m_Confirm->onClick().add([this] { confirm(); });
  page->m_ConfirmGroup->onClick().add([this] { confirm(); });
}

void Panel_MutationChoose::OnHide() {
  MutationPanelBase::OnHide();
  Result = nullptr;
  // A draw in progress is stopped, or it would go on selecting entries on a hidden page.
  if (spin_) std::exchange(spin_, nullptr)->stop();
}

Task<> Panel_MutationChoose::Run(Ref<MutationData> data, Ref<Object>) {
  Data = data;
  Extent = MutationCatalog::extentNamed(data->Extent);
  MutationType = MutationCatalog::typeNamed(data->Type);
  showHeading();
  ResetAnimUI();
  MutationType == CardType::Constant ? listCards() : listParts();
  UpdateConfirmBtn();
  co_await WaitAnim(UIInfo->m_t0);
  if (MutationType != CardType::Constant) co_await tellOfTriggers();
  while (!Result) co_await NextFrame();
}

void Panel_MutationChoose::showHeading() {
  auto& heading = *UIInfo->heading();
  for (auto controller : {UIInfo->m_extentController, heading.m_extentController}) showPageOf(controller, Extent);
  for (auto controller : {UIInfo->m_typeController, heading.m_typeController}) showPageOf(controller, MutationType);
  MutationExtentDef* extent = MutationCatalog::extents.GetDef(Data->Extent);
  MutationTypeDef* type = MutationCatalog::types.GetDef(Data->Type);
  heading.plate()->set_text(titleOf(extent) + " · " + titleOf(type));
  heading.typeText()->set_text(descOf(type));
  heading.extentText()->set_text(descOf(extent));
}

// Takes back what tellOfTriggers set up for an earlier offer; without it the random button and the
// masks would stay for an offer that the player may choose freely.
void Panel_MutationChoose::ResetAnimUI() {
  auto& page = *UIInfo;
  page.m_ConfirmGroup->set_visible(true);
  page.m_TianDoEffect->set_text("");
  page.m_Random->set_visible(false);
  for (UI::Element* mask : {page.m_AnimMask, page.m_LeftMask, page.m_RightMask}) mask->set_visible(false);
}

void Panel_MutationChoose::listCards() {
  UIInfo->m_pageController->set_selectedIndex(0);
  cardsOf(UIInfo)->removeChildrenToPool();
  for (auto& name : Data->ConstantCards) {
    MutationConstantCardDef* def = MutationCatalog::constantCards.GetDef(name);
    auto& card = *as<UI::InGame::UI_MutationChooseBtn>(cardsOf(UIInfo)->addItemFromPool());
    card.cardName()->set_text(titleOf(def));
    card.description()->set_text(descOf(def));
    showPageOf(card.m_extentColorController, Extent);
    showPageOf(card.m_bg->m_extentColorController, Extent);
    card.set_data(name);
  }
}

void Panel_MutationChoose::listParts() {
  UI::ListView *left = leftOf(UIInfo), *right = rightOf(UIInfo);
  UIInfo->m_pageController->set_selectedIndex(1);
  left->removeChildrenToPool();
  right->removeChildrenToPool();
  // YinYang offers need two effect lists, the first for the left side and the second for the
  // right. Others put the conditions on the left and use the first list alone. Entries follow the
  // order of the data, which RandomResult relies on when it returns indices.
  if (MutationType == CardType::YinYang) {
    for (auto& name : Data->lstEffects[0]->Effects) addEntry(left, Yin, name).set_title(effectText(name));
    for (auto& name : Data->lstEffects[1]->Effects)
      addEntry(right, Yang, name).description()->set_text(effectText(name));
    return;
  }
  for (auto& name : Data->Conditions) addEntry(left, Condition, name).set_title(conditionText(name));
  for (auto& name : Data->lstEffects[0]->Effects) {
    Entry& entry = addEntry(right, Outcome, name);
    entry.description()->set_text(effectText(name));
    entry.m_number->set_text(usesText(name));
  }
}

Task<> Panel_MutationChoose::tellOfTriggers() {
  auto& page = *UIInfo;
  bool wider = MutationMgr::Instance->IsTriggerChosen(g_emMutationTriggerType::TaiJi);
  // TaiXuan takes the choice away: the confirm group gives way to the random button, and the masks
  // stay over both lists even after the draw. TaiJi by itself only adds a note.
  if (MutationMgr::Instance->IsTriggerChosen(g_emMutationTriggerType::TaiXuan)) {
    page.m_TianDoEffect->set_text(tr("在太玄天道异动的影响下，本次只能随机选择") +
                                  (wider ? tr("\n在太极天道的影响下，本次随机的范围变得更广了") : Str()));
    page.m_ConfirmGroup->set_visible(false);
    page.m_Random->set_visible(true);
    page.m_LeftMask->set_visible(true);
    page.m_RightMask->set_visible(true);
    page.heading()->m_DoMask->play();
    co_await WaitAnim(page.m_EnterRandom);
  } else if (wider) {
    page.m_TianDoEffect->set_text(tr("在太极天道的影响下，本次随机的范围变得更广了"));
    co_await WaitAnim(page.m_EnterTaiji);
  }
}

// --- Confirming ---

Str Panel_MutationChoose::whatIsMissing() const {
  // Returns the tip for the first missing choice, left before right; an empty string means that
  // the answer is complete.
  if (MutationType == CardType::Constant) return chosenIn(cardsOf(UIInfo)).empty() ? tr("需要选择一种异变！") : Str();
  bool yinYang = MutationType == CardType::YinYang;
  if (chosenIn(leftOf(UIInfo)).empty()) return yinYang ? tr("需要选择一个阴效果！") : tr("需要选择一个条件！");
  if (chosenIn(rightOf(UIInfo)).empty()) return yinYang ? tr("需要选择一个阳效果！") : tr("需要选择一个结果！");
  return {};
}

void Panel_MutationChoose::UpdateConfirmBtn() {
  for (auto button : {UIInfo->m_Confirm, UIInfo->m_ConfirmGroup}) button->set_greyed(!whatIsMissing().empty());
}

void Panel_MutationChoose::confirm() {
  // Both confirm buttons lead here, and a second click must not hand over a second answer.
  if (Result) return;
  if (Str reason = whatIsMissing(); !reason.empty()) {
    Wnd_PublicTips::PopupToCheterSimple(reason);
    return;
  }
  Result = make<MutationSelectResult>();
  Result->Data = Data;
  if (MutationType == CardType::Constant) {
    Result->SelectCard = chosenIn(cardsOf(UIInfo));
    if (MutationConstantCardDef* def = MutationCatalog::constantCards.GetDef(Result->SelectCard)) {
      Result->ConditionName = def->Condition;
      Result->EffectNames.AddRange(def->Effects);
    }
  } else {
    // The left list gives the condition for Unstable and the first effect for YinYang. The order
    // counts, as the result page reads EffectNames by index.
    if (MutationType == CardType::Unstable)
      Result->ConditionName = chosenIn(leftOf(UIInfo));
    else
      Result->EffectNames.Add(chosenIn(leftOf(UIInfo)));
    Result->EffectNames.Add(chosenIn(rightOf(UIInfo)));
  }
  OnFillResult(Result);
}

// --- Where chance chooses ---

void Panel_MutationChoose::OnClickAnimMask() {
  // The base ends WaitAnim and WaitForSecends; the loops of doRandom watch SkipRandom instead.
  MutationPanelBase::OnClickAnimMask();
  SkipRandom = true;
}

// The same offer always gives the same pair, and never a hard effect for an easy condition.
std::pair<int, int> Panel_MutationChoose::RandomResult() const {
  SeededDraws draws(uint32_t(Data->Seed));
  std::vector<std::pair<int, int>> allowed;
  List<Str> effects = Data->lstEffects[0]->Effects;
  // Collects the pairs that may be drawn. With an easy condition 0 and a hard condition 1, and an
  // easy effect 0 and a hard effect 1, allowed holds (0,0), (1,0) and (1,1). A condition without a
  // definition is left out; an effect without one goes only with a hard condition.
  for (int c = 0; MutationType == CardType::Unstable && c < Data->Conditions.Count(); ++c) {
    MutationConditionDef* condition = MutationCatalog::conditions.GetDef(Data->Conditions[c]);
    for (int e = 0; condition && e < effects.Count(); ++e) {
      MutationEffectDef* effect = MutationCatalog::effects.GetDef(effects[e]);
      if (isHard(condition) || (effect && !isHard(effect))) allowed.emplace_back(c, e);
    }
  }
  if (!allowed.empty()) return allowed[World::RandomRange(0, int(allowed.size()), MutationStream)];
  // YinYang offers come here, as the loop above does not run for them: each side is drawn by
  // itself.
  int left = World::RandomRange(0, leftOf(UIInfo)->get_numItems(), MutationStream);
  int right = World::RandomRange(0, rightOf(UIInfo)->get_numItems(), MutationStream);
  return {left, right};
}

Task<> Panel_MutationChoose::RunRandom() {
  // The result stands before the animation starts, so skipping cannot change it.
  std::pair<int, int> picked = RandomResult();
  UIInfo->m_AnimMask->set_visible(true);
  SkipRandom = false;
  co_await doRandom(leftOf(UIInfo), picked.first);
  co_await doRandom(rightOf(UIInfo), picked.second);
  co_await WaitForSecends(0.1f);
  // The entries were selected by code and not by a click, so the buttons need this call.
  UpdateConfirmBtn();
  UIInfo->m_ConfirmGroup->set_visible(true);
  UIInfo->m_Random->set_visible(false);
}

// The mark runs round the list, slows down in the last laps and stops on the result.
Task<> Panel_MutationChoose::doRandom(Ref<UI::ListView> lis, int result) {
  constexpr int Laps = 16, QuickLaps = 13;
  constexpr float QuickPause = 0.05f, LongestPause = 1;
  // With 5 entries and result 2, total is 2 + 5 * 16 = 82, and 82 % 5 is 2 again, so the last step
  // lands on the result; quick is 65. The list must not be empty, as count is a divisor.
  const int count = lis->get_numItems(), total = result + count * Laps, quick = count * QuickLaps;
  for (int i = 0; i <= total && !SkipRandom; ++i) {
    lis->set_selectedIndex(i % count);
    // In that example steps 0 to 69 pause 0.05 s, since 69 / 5 is still 13. Step 70 pauses 5/17,
    // about 0.29 s, and the pause grows to a full second at step 82.
    float pause = i / count > QuickLaps ? LongestPause * float(i - quick) / float(total - quick) : QuickPause;
    for (; pause > 0 && !SkipRandom; pause -= Engine::Time::realDelta()) co_await NextFrame();
  }
  // After a skip the mark may stand anywhere, so the result is selected once more.
  lis->set_selectedIndex(result);
  as<Entry>(lis->getChildAt(result))->m_ShowAnim->set_selectedIndex(1);
}

}  // namespace Tolvaran

#include "ui/windows/mutation/panel_mutation_choose.inc"
