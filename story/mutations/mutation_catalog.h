#pragma once
#include "defs/defs_loader.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/offer_defs.h"
#include "story/mutations/trigger_defs.h"

namespace Tolvaran {

// All that Settings/Mutation defines. It is read once and serves every game.
struct MutationCatalog {
  template <class Def>
  using Table = DefLoaderT<DefsBase<Def>, Def>;

  static bool needsLoading();
  static void load();  // if it needs to
  static g_emMutationExtent extentNamed(const Str& name);
  static g_emMutationType typeNamed(const Str& name);
  static MutationUISelectorDef* offeredTriggers();
  static List<g_emMutationEffectKind> countedKinds();  // the game reports when these come into play
  static bool hasAnyOf(const List<g_emMutationEffectKind>& kinds, const List<Str>& effectNames);

  // An unknown name gives null ...
  static inline Table<MutationTriggerDef> triggers;
  static inline Table<MutationTypeDef> types;
  static inline Table<MutationExtentDef> extents;
  // ... or a harmless stand-in, so that a save outlives the mod that it was played with.
  static inline Table<MutationConditionDef> conditions{"MutationCondition_Debug"};
  static inline Table<MutationEffectDef> effects{"Mutation_Effect_Debug"};
  static inline Table<MutationConstantCardDef> constantCards{"Mutation_Card_Debug"};
  static inline Table<MutationUISelectorDef> selectors{"_Default"};

  static inline Dict<g_emMutationTriggerType, Ref<MutationTriggerDef>> triggerByType;  // for its name and text
  static inline Dict<g_emMutationExtent, Ref<MutationExtentDef>> extentByDepth;

  // What may be drawn at random, in the order of the files.
  static inline List<Ref<MutationConditionDef>> conditionPool;
  static inline List<Ref<MutationEffectDef>> effectPool;
  static inline Dict<g_emMutationExtent, List<Ref<MutationConstantCardDef>>> constantCardPool;
};

}  // namespace Tolvaran
