// Cards enter and leave.
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "story/enums/condition_type.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/enums/mutation_extent.h"
#include "story/enums/mutation_state.h"
#include "story/enums/mutation_trigger_type.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_catalog.h"
#include "story/mutations/mutation_mgr.h"
#include "story/mutations/mutation_offers.h"

namespace Tolvaran {
namespace {

using Card = MutationCardSaveData;
using Cards = List<Ref<Card>>;
using EffectKind = g_emMutationEffectKind;

Str nullIfEmpty(const Str& name) { return name.empty() ? Str() : name; }

// Overwrites whatever condition and effects the card had. The lists are copied because the
// definition is shared by all games, and a change to the card would otherwise reach the catalog.
void makeConstant(Card& card, const Str& name) {
  MutationConstantCardDef* def = MutationCatalog::constantCards.GetDef(name);
  if (!def) return;
  card.CardName = def->Name;
  card.ConditionName = nullIfEmpty(def->Condition);
  card.EffectNames = def->Effects.copy();
  card.CoverEffects = def->CoverEffects.copy();
}

Ref<Card> cardOf(const MutationSelectResult& choice) {
  MutationData& offer = *choice.Data;
  auto card = make<Card>();
  card->Seed = offer.GetCardSeed();
  if (!offer.TriggerTypes.empty()) card->TriggerType = offer.TriggerTypes[0];
  card->ExtentDefName = offer.Extent;
  card->TypeDefName = offer.Type;
  card->MinLevel = offer.MinLevel;
  card->MaxLevel = offer.MaxLevel;
  card->ConditionName = nullIfEmpty(choice.ConditionName);
  card->EffectNames = choice.EffectNames.copy();
  // Last, so that a constant card's own condition and effects win over those in the choice.
  if (!choice.SelectCard.empty()) makeConstant(*card, choice.SelectCard);
  return card;
}

Ref<Card> _QuickSelectMutaion(MutationData* offer) {
  auto anyOf = [](const List<Str>& names) {
    // Count() is one past the last index, so the upper bound has to be exclusive: three names give
    // 0, 1 or 2.
    return names.empty() ? Str() : names[World::RandomRange(0, names.Count())];
  };
  auto choice = make<MutationSelectResult>();
  choice->Data = offer;
  choice->SelectCard = anyOf(offer->ConstantCards);
  // A constant card brings its own condition and effects. Only an offer without such cards gets
  // one condition and one effect from each group.
  if (choice->SelectCard.empty()) {
    choice->ConditionName = anyOf(offer->Conditions);
    for (auto& group : offer->lstEffects) choice->EffectNames.Add(anyOf(group->Effects));
  }
  return cardOf(*choice);
}

Ref<Card> debugCard(const Str& extentDef, const Str& typeDef) {
  auto card = make<Card>();
  card->Seed = World::RandomRange(321, 35465654);
  card->TriggerType = g_emMutationTriggerType::Haldorn;
  card->ExtentDefName = extentDef;
  card->TypeDefName = typeDef;
  card->MinLevel = MutationMgr::MIN_LEVEL;
  card->MaxLevel = MutationMgr::MAX_LEVEL;
  return card;
}

// A set, so a card with two effects of one kind is listed once under it. Covers are not looked at.
Set<EffectKind> kindsOf(const Card& card) {
  Set<EffectKind> kinds;
  for (auto& name : card.EffectNames)
    if (MutationEffectDef* def = MutationCatalog::effects.GetDef(name))
      for (auto& entry : def->Effects) kinds.Add(entry->Kind);
  return kinds;
}

// Of some kinds the game knows whose effect has worked; the others count for all cards that have them.
bool ownsWorking(const Card& card, EffectKind kind, int uniqueId) {
  // The member pointer chooses which id list to search. For BanNpcJob and id 5 the card counts
  // only if its NpcBanJob holds 5; a card without a CardWorldEffect owns nothing.
  auto lists = [&](List<int> MutationCardWorldEffect::*ids) {
    return card.CardWorldEffect && (card.CardWorldEffect.get()->*ids).Contains(uniqueId);
  };
  switch (kind) {
    case EffectKind::FaBaoSpecialAbility: return lists(&MutationCardWorldEffect::SpecialAbilities);
    case EffectKind::FoodsDropCoin: return lists(&MutationCardWorldEffect::FoodsDropItem);
    case EffectKind::EventTrigger: return lists(&MutationCardWorldEffect::EventIds);
    case EffectKind::BanFightmapItem: return lists(&MutationCardWorldEffect::FightMapBanItem);
    case EffectKind::BanNpcJob: return lists(&MutationCardWorldEffect::NpcBanJob);
    default: return true;
  }
}

}  // namespace

void MutationMgr::SelectCard(const List<Ref<MutationSelectResult>>& results) {
  for (auto& choice : results) {
    // The offer leaves the queue before its card enters, so nothing that AddCard sets off finds it
    // still waiting.
    m_TriggerPreparePhaseDatas.Remove(choice->Data);
    AddCard(cardOf(*choice));
  }
  OnPrepareSecondPhaseData(false);
}

void MutationMgr::QuickSelectOne() {
  if (m_TriggerPreparePhaseDatas.empty()) return;
  // The card is built before the offer is removed, since the queue may hold the last reference to
  // it.
  Ref<Card> card = _QuickSelectMutaion(m_TriggerPreparePhaseDatas.first());
  m_TriggerPreparePhaseDatas.RemoveAt(0);
  AddCard(card);
}

// Ends because each call takes one offer away. Offers that join the queue meanwhile are answered
// too.
void MutationMgr::QuickSelectAll() {
  while (!m_TriggerPreparePhaseDatas.empty()) QuickSelectOne();
}

void MutationMgr::AddDebugCard(const Str& extentDef, const Str& typeDef, const Str& cardName) {
  Ref<Card> card = debugCard(extentDef, typeDef);
  makeConstant(*card, cardName);
  AddCard(card);
}

void MutationMgr::AddDebugCard(const Str& extentDef, const Str& typeDef, const Str& condition, const Str& effect1,
                               const Str& effect2, const Str& cover1, const Str& cover2) {
  Ref<Card> card = debugCard(extentDef, typeDef);
  card->ConditionName = nullIfEmpty(condition);
  card->EffectNames = {effect1, effect2};
  card->CoverEffects = {cover1, cover2};
  // Each list is taken by value but shares its contents with the card's, so the blanks vanish from
  // the card itself. One given effect and one blank leave a list of one.
  for (List<Str> names : {card->EffectNames, card->CoverEffects})
    names.RemoveAll([](auto& name) { return name.empty(); });
  AddCard(card);
}

void MutationMgr::RemoveDebugCard(int index) {
  if (index >= 0 && index < m_MutationCards.Count()) _RemoveCard(m_MutationCards[index]);
}

// The order matters: the card needs its ID and its place in the indexes before its effect is
// applied, because AddCardWorkCount finds cards through the index. Listeners and the player hear
// of it last.
void MutationMgr::AddCard(Card* card) {
  if (!card) return;
  // Counted up before use, so 7 gives the new card 8. The counter is saved with CVar, so numbering
  // goes on after a load.
  card->ID = ++CVar->PrevCardID;
  m_MutationCards.Add(card);
  card->OnEnter();
  indexCard(card);
  _CheckCardEnterApply(card);
  EventMgr::Instance->EventTrigger(g_emEvent::OnMutationCardChange);
  ShowMutationCardEffect(nullptr, card);
}

// To be called once per card, as the condition list does not check for duplicates.
// AddWorkCountCard itself turns away cards that have a condition.
void MutationMgr::indexCard(Card* card) {
  AddWorkCountCard(card);
  if (MutationConditionDef* condition = card->get_ConditionDef()) m_ConditionTypeCards[condition->Type].Add(card);
}

void MutationMgr::_CheckCardEnterApply(Card* card) {
  card->ApplyCover();
  // Without a condition there is nothing to wait for and no person who fulfilled it, so the effect
  // applies at once with a null target.
  if (card->ConditionName.empty()) return card->ApplyEffect(nullptr);
  // The sect's standing counts from the start.
  int level = CVar->LastMutationSchoolLevel;
  float score = CVar->LastMutationSchoolScore;
  // Before and after are the same, so no rise is reported, only the present standing: level 3 and
  // score 500 go in as 3, 3, 500, 500.
  feedSchool(*card, level, level, score, score);
}

// Takes its own reference, because callers pass an element of the very list that is cut here, and
// the card must last until OnLeave and the indexes are done. A card no longer in the list gives
// false, so OnLeave does not run twice.
bool MutationMgr::_RemoveCard(Ref<Card> card) {
  if (!m_MutationCards.Remove(card)) return false;
  card->OnLeave();
  RemoveWorkCountCard(card);
  for (auto& [type, cards] : m_ConditionTypeCards) cards.Remove(card);
  EventMgr::Instance->EventTrigger(g_emEvent::OnMutationCardChange);
  return true;
}

// --- Workings of cards without a condition ---

bool MutationMgr::AddWorkCountCard(Card* card) {
  // True means that the card belongs in this index, even if it was there already.
  if (!card || !card->ConditionName.empty()) return false;
  for (EffectKind kind : kindsOf(*card))
    if (!WorkCountCardDic[kind].Contains(card)) WorkCountCardDic[kind].Add(card);
  return true;
}

bool MutationMgr::RemoveWorkCountCard(Card* card) {
  if (!card || !card->ConditionName.empty()) return false;
  for (auto& [kind, cards] : WorkCountCardDic) cards.Remove(card);
  return true;
}

// Rebuilds this index alone; the lists by condition type stay as they are.
void MutationMgr::LoadWorkCountCards() {
  WorkCountCardDic.Clear();
  for (auto& card : m_MutationCards) AddWorkCountCard(card);
}

Cards MutationMgr::GetWorkCountCards(EffectKind kind) const { return WorkCountCardDic.get(kind); }

void MutationMgr::AddCardWorkCount(EffectKind effectKind, int uniqueId) {
  // On a far map the cards are copies, and what they earned there finds its way home only if all are still there.
  if (GetModeType() == emMutationState::CheckConditionOnly) return;
  // Copied, since _RemoveCard below cuts the indexed lists and Reverse would turn their order
  // round. Reversed, the card indexed last is counted first.
  Cards cards = GetWorkCountCards(effectKind).copy();
  cards.Reverse();
  for (auto& card : cards) {
    if (!ownsWorking(*card, effectKind, uniqueId)) continue;
    ++card->EffectWorkCount;
    // A card that this working used up goes at once, without waiting for the next check in Step.
    if (!card->get_IsCardLive()) _RemoveCard(card);
  }
}

// --- Questions ---

bool MutationMgr::IsSelectOrWaitSelectConstantCard(const Str& cardName) const {
  if (cardName.empty()) return false;  // the player's own have no name
  // Looks at cards in play and at drawn offers. Triggers that are due but not drawn have no cards
  // to compare yet.
  return m_MutationCards.Find([&](auto& card) { return card->CardName == cardName; }) ||
         m_TriggerPreparePhaseDatas.Find([&](auto& offer) { return offer->ConstantCards.Contains(cardName); });
}

Dict<g_emMutationExtent, int> MutationMgr::GetMutationExtentInfo() const {
  using enum g_emMutationExtent;
  Dict<g_emMutationExtent, int> counts;
  if (!HasChosenTriggerType) return counts;
  // Each depth gets an entry even at zero: two shallow cards and a deep one give 2, 0 and 1.
  for (auto extent : {Shallow, Middle, Deep}) counts[extent] = GetMutationNumByExtent(extent);
  return counts;
}

int MutationMgr::GetMutationNumByExtent(g_emMutationExtent extent) const {
  return int(std::ranges::count_if(m_MutationCards, [&](auto& card) { return card->get_Extent() == extent; }));
}

Cards MutationMgr::GetCardListByTriggerTypeAndExtent(g_emMutationTriggerType trigger, g_emMutationExtent extent) const {
  // Filtered on a copy, so the cards in play keep their list.
  Cards found = m_MutationCards.copy();
  found.RemoveAll([&](auto& card) { return card->TriggerType != trigger || card->get_Extent() != extent; });
  return found;
}

}  // namespace Tolvaran
