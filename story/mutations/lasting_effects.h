#pragma once
// Effects that change a rule for as long as they are in force. The rest of the game finds them in RuntimeVar.

namespace Tolvaran {

class MutationCardSaveData;
class MutationEffectDef;
class MutationEffectInfo;

// Begins or ends what a card changes for as long as it lies. Nothing happens for other kinds of effect.
void beginLastingEffect(MutationCardSaveData& card, const MutationEffectDef& def, const MutationEffectInfo& effect);
void endLastingEffect(MutationCardSaveData& card, const MutationEffectDef& def, const MutationEffectInfo& effect,
                      int times);

// The effect whose script a card runs now; null if none does.
inline const MutationEffectInfo* scriptedEffect = nullptr;

// Counters and sums go up by one application, or down by so many.
void changeRules(const MutationEffectInfo& effect, int times);

// Takes all that the card has put into the collections of RuntimeVar out again.
void withdrawWorldEffects(MutationCardSaveData& card);

// Whether it is one of the lasting effects that are more than numbers of changeRules.
bool goesOnByItself(const MutationEffectDef& def, const MutationEffectInfo& effect);
// Ends those of the card that its definitions don't have any more, and begins what they have now.
void exchangeEffects(MutationCardSaveData& card, const List<Ref<MutationEffectInfo>>& former,
                     const List<Ref<MutationEffectInfo>>& now);

}  // namespace Tolvaran
