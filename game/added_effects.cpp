/*
 * Keeps account of the effects that scripts of mods add to the collections of RuntimeVar, so that
 * they survive saving and loading without being doubled. Scripts reach a collection through a view
 * whose add and remove also maintain the records in EffectsOfMods. After loading, records are
 * matched with their effects, those without their author are set aside, and additions repeated by
 * the scripts are recognised. Before saving, what the start will add again is left out and what
 * was set aside is put back.
 */
#include "game/added_effects.h"

#include "core/object/class.h"
#include "core/script/limits.h"
#include "game/effect_of_mod.h"
#include "game/set_by_mods.h"
#include "mods/mod_faults.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/effects.h"
#include "story/mutations/lasting_effects.h"
#include "story/mutations/world_effects.h"

namespace Tolvaran {

namespace {

// Some operations of a thing's class run with each load, and a mod's settings are set when the player chooses and again
// at each start. What they add then may be in the save already.
EffectOfMod* alreadyAdded(RuntimeVar& rules, std::string_view collection, IRvEffect* given) {
  if (rules.IsWithoutStart) return nullptr;
  const Str mod = ModFaults::modAtWork(), bearer = bearerAtWork();
  for (auto& one : rules.EffectsOfMods) {
    const bool isIts = one->Mod == mod && one->Bearer == bearer;
    const bool isCandidate = isIts && one->isOfSave && one->isInForce && !one->isRepeated && !one->IsFurther;
    // Compared by content, because a script that runs again hands over a new object.
    if (!isCandidate || one->Collection != collection || toJson(one->effect) != toJson(given)) continue;
    // Each saved record answers one addition only. If two equal effects were saved as 4 and 7, the
    // first addition gets 4, the second 7, and a third is added as new.
    one->isRepeated = true;
    return one;
  }
  return nullptr;
}

template <class T>
Ref<EffectCollection> forScripts(RuntimeVar* owner, const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
  auto view = make<EffectCollection>();
  // The lambdas refer to a member of the owner; the reference in keep holds the owner alive as
  // long as a script has the view.
  view->all = [keep = Ref(owner), &effects] {
    // A copy lets the script remove effects while it goes through them.
    auto copy = Dict<int, Ref<IRvEffect>>::make();
    for (auto& [id, effect] : effects) copy[id] = effect;
    return copy;
  };
  view->add = [keep = Ref(owner), name, &effects](IRvEffect* given) {
    auto effect = as<T>(given);
    if (!effect) throw std::invalid_argument("an effect of another kind");
    // The script gets the old ID, and nothing is added or recorded twice.
    if (auto former = alreadyAdded(*keep, name, given)) return former->ID;
    const int id = keep->IsWithoutStart ? effects.Add(effect) : effects.bringBack(effect, 1);
    keep->noteScript(name, id, effect);
    return id;
  };
  view->remove = [keep = Ref(owner), name, &effects](int id) {
    // A record that isn't in force has no effect in the collection, so an equal ID there belongs
    // to something else.
    keep->EffectsOfMods.RemoveAll(
        [&](auto& one) { return one->isInForce && one->ID == id && one->Collection == name; });
    return effects.Remove(id);
  };
  return view;
}

template <class Use>
void eachCollection(RuntimeVar& rules, Use use) {
  // These names are stored in the records and also used by the getters below. A new collection
  // needs an entry here, or its records are neither loaded nor saved.
  use("EventIds", rules.EventIds);
  use("SpecialAbilities", rules.SpecialAbilities);
  use("EatFoodDrops", rules.EatFoodDrops);
  use("SchoolNpcModifier", rules.SchoolNpcModifier);
  use("BanNpcJob", rules.BanNpcJob);
  use("BanFightmapItem", rules.BanFightmapItem);
  use("AnimalToMonster", rules.AnimalToMonster);
  use("ThunderComingIncrease", rules.ThunderComingIncrease);
}

// Gives null for an unknown name, and callers in this file use the result unchecked, so a record's
// Collection must be one of the names above.
Ref<EffectCollection> collectionOf(RuntimeVar* rules, std::string_view wanted) {
  Ref<EffectCollection> found;
  eachCollection(*rules, [&](const char* name, auto& effects) {
    if (name == wanted) found = forScripts(rules, name, effects);
  });
  return found;
}

void putInForce(RuntimeVar& rules, EffectOfMod& one) {
  eachCollection(rules, [&]<class T>(const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
    auto effect = name == one.Collection ? as<T>(one.effect) : nullptr;
    if (!effect) return;
    effects.awaited.erase(one.ID);
    // The ID may come back changed, so the record has to take it over.
    one.ID = effects.bringBack(effect, one.ID);
  });
  one.isInForce = true;
}

Effect_SchoolNpcModifier* giftOf(const EffectOfMod& one) {
  return one.isInForce ? as<Effect_SchoolNpcModifier>(one.effect) : nullptr;
}

void bringBackGifts(RuntimeVar& rules) {
  // Starts with all names ever noted and strikes off those still in force. If A and B were given
  // and only A is in force, A is loaded again and B is removed from the data.
  auto lost = rules.GivenByMods.copy();
  for (auto& one : rules.EffectsOfMods) {
    Ref gift = giftOf(*one);  // the effect's own script may take it away
    if (!gift) continue;
    lost.Remove(gift->name);
    gift->EffectLoad();
  }
  for (auto& name : lost) {
    auto former = make<Effect_SchoolNpcModifier>();
    former->name = name;
    former->EffectRemoveFromData();
  }
}

}  // namespace

// Each call builds a new view over the same collection.
Ref<EffectCollection> RuntimeVar::get_EventIds() { return collectionOf(this, "EventIds"); }
Ref<EffectCollection> RuntimeVar::get_SpecialAbilities() { return collectionOf(this, "SpecialAbilities"); }
Ref<EffectCollection> RuntimeVar::get_EatFoodDrops() { return collectionOf(this, "EatFoodDrops"); }
Ref<EffectCollection> RuntimeVar::get_SchoolNpcModifier() { return collectionOf(this, "SchoolNpcModifier"); }
Ref<EffectCollection> RuntimeVar::get_BanNpcJob() { return collectionOf(this, "BanNpcJob"); }
Ref<EffectCollection> RuntimeVar::get_BanFightmapItem() { return collectionOf(this, "BanFightmapItem"); }
Ref<EffectCollection> RuntimeVar::get_AnimalToMonster() { return collectionOf(this, "AnimalToMonster"); }
Ref<EffectCollection> RuntimeVar::get_ThunderComingIncrease() { return collectionOf(this, "ThunderComingIncrease"); }

void RuntimeVar::noteScript(const char* collection, int id, IRvEffect* added) {
  lua_State* script = ScriptLimits::caller();
  // Only additions by a script that the game itself didn't call are recorded.
  if (!script || ScriptLimits::isCalledByGame(script)) return;
  Ref one = new EffectOfMod;
  one->Collection = collection;
  one->ID = id;
  one->effect = added;
  one->Mod = ModFaults::modAtWork();
  one->Bearer = bearerAtWork();
  one->isInForce = true;
  one->AtStart = setsAtStart(*this);
  // Marks an equal effect added on top of the one from the start. alreadyAdded skips such a
  // record, so that at the next load the start's addition isn't taken for this further one.
  one->IsFurther = !one->AtStart && one->Bearer.empty() && std::ranges::any_of(EffectsOfMods, [&](auto& other) {
    const bool isOfStart = other->isInForce && (other->AtStart || other->isRepeated);
    return isOfStart && other->Mod == one->Mod && other->Bearer.empty() && other->Collection == one->Collection &&
           toJson(other->effect) == toJson(added);
  });
  EffectsOfMods.Add(one);
}

void AddedEffects::load(RuntimeVar& rules) {
  eachCollection(rules, [&]<class T>(const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
    effects.awaited.clear();
    for (auto& one : rules.EffectsOfMods) {
      if (!one || one->Collection != name) continue;
      one->effect = effects.get(one->ID);
      one->isOfSave = true;
      one->isRepeated = false;
      // Effects set at the start wait for the start to set them again, and those of an absent
      // author wait for its return.
      one->isInForce = one->effect && !one->AtStart && isAuthorThere(one->Mod);
      if (one->isInForce) continue;
      effects.Dict<int, Ref<T>>::Remove(one->ID);
      // The number stays noted as awaited while the effect may still return; putInForce strikes it
      // off.
      if (one->effect && !isAuthorLost(one->Mod)) effects.awaited.insert(one->ID);
    }
  });
  // Must come before the removal below: the names of gifts whose author is lost are needed by
  // bringBackGifts to undo them.
  for (auto& one : rules.EffectsOfMods)
    if (auto gift = one && !rules.IsWithoutStart ? as<Effect_SchoolNpcModifier>(one->effect) : nullptr)
      rules.GivenByMods.Add(gift->name);
  rules.EffectsOfMods.RemoveAll([](auto& one) { return !one || !one->effect || isAuthorLost(one->Mod); });
}

void AddedEffects::takeOverStart(RuntimeVar& rules, const RuntimeVar& former) {
  for (auto& one : former.EffectsOfMods) {
    // The record itself is shared with former, so a changed ID shows there too.
    putInForce(rules, *one);
    rules.EffectsOfMods.Add(one);
  }
}

void AddedEffects::takeOverLater(RuntimeVar& rules, const RuntimeVar& former, int firstNewThing) {
  const auto isAmong = [](auto& all, EffectOfMod& one) {
    // The ID alone isn't enough, since another effect may have got it since; the content must
    // agree as well.
    return std::ranges::any_of(all, [&](auto& other) {
      return !other->AtStart && other->ID == one.ID && other->Collection == one.Collection && other->Mod == one.Mod &&
             other->Bearer == one.Bearer && toJson(other->effect) == toJson(one.effect);  // numbers are given again
    });
  };
  // A copy, because remove takes records out of the list during the loop.
  const auto known = rules.EffectsOfMods.copy();
  for (auto& one : known)
    if (one->isInForce && one->isOfSave && !isAmong(former.EffectsOfMods, *one))
      collectionOf(&rules, one->Collection.sv())->remove(one->ID);
  for (auto& one : former.EffectsOfMods) {
    if (isAmong(known, *one)) continue;
    // Only noted here; bringBack puts it in force if its author is there.
    one->isInForce = false;
    markFound(*one, firstNewThing);
    rules.EffectsOfMods.Add(one);
  }
}

void AddedEffects::dropRepeated(RuntimeVar& rules) {
  for (auto& old : rules.EffectsOfMods.copy()) {
    const auto isRepeatedBy = [&](auto& one) {
      return !one->isOfSave && haveOneBearer(*old, *one) && one->Collection == old->Collection && one->Mod == old->Mod;
    };
    // A saved effect that wasn't repeated gives way when its mod has added another to the same
    // collection for the same bearer. If a setting gave 2 in the save and now gives 3, the old one
    // goes.
    if (old->isOfSave && old->isInForce && !old->isRepeated && std::ranges::any_of(rules.EffectsOfMods, isRepeatedBy))
      collectionOf(&rules, old->Collection.sv())->remove(old->ID);
  }
  rules.EffectsOfMods.RemoveAll([&](auto& old) {
    return old->AtStart && !old->isInForce && std::ranges::any_of(rules.EffectsOfMods, [&](auto& one) {
             return one->AtStart && one->isInForce && one->Collection == old->Collection && one->Mod == old->Mod;
           });
  });
}

void AddedEffects::bringBack(RuntimeVar& rules) {
  for (auto& one : rules.EffectsOfMods) {
    if (one->isInForce || !isAuthorThere(one->Mod)) continue;
    // From now on it counts as part of the save; left set, forSave would leave it out as something
    // the start adds again.
    one->AtStart = false;
    putInForce(rules, *one);
  }
  bringBackGifts(rules);
}

void AddedEffects::endBearer(RuntimeVar& rules, const Str& bearer, bool isUntold) {
  const auto ends = [&](auto& one) { return one->Bearer == bearer && (isUntold || isForsaken(*one)); };
  while (auto effect = rules.EffectsOfMods.Find(ends)) {
    // Taken out before its effect is removed, so the search can't find it again and the loop ends.
    // Searching anew each time allows for changes to the list by the removal.
    rules.EffectsOfMods.Remove(effect);
    if (effect->isInForce) collectionOf(&rules, effect->Collection.sv())->remove(effect->ID);
  }
}

void AddedEffects::forSave(RuntimeVar& saved) {
  const auto all = saved.EffectsOfMods;
  eachCollection(saved, [&]<class T>(const char* name, RuntimeVarMultiEffectCollect<T>& collection) {
    Dict<int, Ref<T>>& effects = collection;
    // Copied first, so that the changes for the save don't reach a dictionary shared with the
    // running game.
    if (effects) effects = effects.copy();
    for (auto& one : all)
      if (one->isInForce && one->AtStart && one->Collection == name) effects.Remove(one->ID);
    for (auto& one : all) {
      // Effects set aside go back into the saved collection under a free number: if 3 and 4 are
      // taken, a record with 3 moves to 5. The removal above comes first, so its numbers are free
      // again.
      if (one->isInForce || one->Collection != name) continue;
      while (effects.ContainsKey(one->ID)) ++one->ID;
      effects[one->ID] = as<T>(one->effect);
    }
  });
  // Lets go of the list instead of emptying it, which would empty it for any other holder too.
  saved.GivenByMods = nullptr;
  for (auto& one : all)
    if (auto gift = giftOf(*one)) saved.GivenByMods.Add(gift->name);
  saved.EffectsOfMods = all.copy();
  saved.EffectsOfMods.RemoveAll([](auto& one) { return one->isInForce && one->AtStart; });
}

}  // namespace Tolvaran
