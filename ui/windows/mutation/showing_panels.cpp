/*
 * Runs three pages that show something and take no choice: what was triggered, how an offer
 * starts, and the resulting card. Each Run sets texts and controller pages before it plays the
 * animation that shows them, and is over when its last wait ends. One card serves both a new
 * answer and a changed effect, so prepare sets the parts in which the two differ.
 */
#include "ui/windows/mutation/showing_panels.h"

#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/enums/mutation_type.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_offers.h"
#include "ui/bindings/UI_MutationCardLabel.h"
#include "ui/bindings/UI_MutationResultCard.h"
#include "ui/bindings/UI_MutationTriggerItem.h"
#include "ui/bindings/UI_TianDaoItem.h"
#include "ui/windows/mutation/mutation_texts.h"

namespace Tolvaran {
namespace {

using Face = UI::InGame::UI_MutationResultCard;

// An index past the end gives an empty name instead of a read outside the list.
Str nameAt(const List<Str>& names, int index) { return index < names.Count() ? names[index] : Str(); }

void prepare(Face& face, g_emMutationExtent extent, g_emMutationType type, bool withOldEffect) {
  showPageOf(face.m_extentColorController, extent);
  showPageOf(face.m_bg->m_extentColorController, extent);
  showPageOf(face.m_typeController, type);
  face.m_OldEffect->set_visible(withOldEffect);
  face.m_OldNumber->set_visible(withOldEffect);
}

}  // namespace

Task<> Panel_MutationTrigger::Run(Ref<MutationData> data, Ref<Object>) {
  auto& item = *UIInfo->m_new;
  // Without data the item is shown for Haldorn; with data but no triggers it stays hidden and only
  // the pause is left. TriggerTypes[0] is thus read only when there is one.
  item.set_visible(!data || !data->TriggerTypes.empty());
  if (item.get_visible()) {
    auto type = data ? data->TriggerTypes[0] : g_emMutationTriggerType::Haldorn;
    showPageOf(item.m_TianDao->m_c1, type);
    item.set_title(data && !data->Desc.empty() ? data->Desc : descOf(triggerOf(type)));
    co_await WaitAnim(UIInfo->m_Trigger);
  }
  co_await WaitForSecends(1);
}

Task<> Panel_MutationStart::Run(Ref<MutationData> data, Ref<Object>) {
  // showPageOf subtracts 1, so three triggers show page 2, while none and one both show page 0.
  showPageOf(UIInfo->m_TianDaoCount, data->TriggerTypes.Count());
  for (int i = 0; i < data->TriggerTypes.Count(); ++i)
    if (auto name = UIInfo->getChild(formatText("TianDao{0}", i + 1)))
      name->set_text(titleOf(triggerOf(data->TriggerTypes[i])));
  showPageOf(UIInfo->m_extentController, MutationCatalog::extentNamed(data->Extent));
  showPageOf(UIInfo->m_typeController, MutationCatalog::typeNamed(data->Type));
  co_await WaitAnim(UIInfo->m_t0);
  co_await WaitAnim(UIInfo->m_ShowAndExit);
}

Task<> Panel_MutationResult::Run(Ref<MutationData>, Ref<Object> choiceOrCard) {
  Ref<Face> face = UIInfo->card();
  face->set_alpha(1);
  // The argument's type decides what is shown: the player's answer, or else a
  // MutationCardSaveData, which the argument then has to be.
  if (Ref<MutationSelectResult> choice = as<MutationSelectResult>(choiceOrCard)) {
    DoShowResult(*choice);
    co_await WaitAnim(face->m_Enter);
  } else {
    DoShowChange(*as<MutationCardSaveData>(choiceOrCard));
    co_await WaitAnim(face->m_ChangeEffect);
  }
  co_await WaitForSecends(3);
  co_await WaitAnim(face->m_Exit);
}

void Panel_MutationResult::DoShowResult(const MutationSelectResult& result) {
  Face& face = *UIInfo->card();
  auto extent = MutationCatalog::extentNamed(result.Data->Extent);
  auto type = MutationCatalog::typeNamed(result.Data->Type);
  prepare(face, extent, type, false);
  if (type == g_emMutationType::Constant) {
    MutationConstantCardDef* card = MutationCatalog::constantCards.GetDef(result.SelectCard);
    face.cardName()->set_text(titleOf(card));
    face.m_Effect->set_text(descOf(card));
  } else if (type == g_emMutationType::Unstable) {
    face.description()->set_text(conditionText(result.ConditionName));
    face.m_Effect->set_text(effectText(result.EffectNames[0]));
    face.m_number->set_text(usesText(result.EffectNames[0]));
  } else {
    // YinYang answers carry two effects and no condition; confirm added the left one first, so it
    // stands in the description.
    face.description()->set_text(effectText(result.EffectNames[0]));
    face.m_Effect->set_text(effectText(result.EffectNames[1]));
  }
}

void Panel_MutationResult::DoShowChange(const MutationCardSaveData& card) {
  Face& face = *UIInfo->card();
  Str now = nameAt(card.EffectNames, 0), before = nameAt(card.PreEffectNames, 0);
  // A change is shown as a condition with an effect, hence the fixed type; the extent comes from
  // the card, since Run does not use its offer data here.
  prepare(face, card.get_Extent(), g_emMutationType::Unstable, true);
  face.description()->set_text(conditionText(card.ConditionName));
  face.m_Effect->set_text(effectText(now));
  face.m_number->set_text(usesText(now));
  face.m_OldEffect->set_text(effectText(before));
  face.m_OldNumber->set_text(usesText(before));
}

}  // namespace Tolvaran

#include "ui/windows/mutation/showing_panels.inc"
