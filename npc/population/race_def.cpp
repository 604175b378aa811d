/*
 * Prepares a race's tables after loading and answers questions about it: its model, base values,
 * manner of talking and resting movement. indexValues turns the loaded lists into dictionaries, so
 * lookups in those depend on it having run. The talk and movement functions draw from the World's
 * random numbers, so calling them moves that sequence on.
 */
#include "npc/population/race_def.h"

#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"

namespace Tolvaran {

void RaceDef::Parse() {
  if (Collider) Collider->Init();
}

// A table that stays null here is inherited from the parent.
void RaceDef::indexValues() {
  // If a name occurs twice, the later entry wins.
  for (auto& entry : BaseP) BaseProperties[entry->Name] = entry->Value;
  for (auto& entry : ReplaceP) {
    ReplaceProperties[entry->Name] = entry->Value;
    ReplaceHashProperties[nameHash(entry->Name)] = nameHash(entry->Value);
  }
  for (auto& entry : ReplaceAni) ReplaceAnis[entry->Name] = entry->Value;
  BaseP = nullptr;
  ReplaceP = nullptr;
}

RacePart* RaceDef::GetPart(const Str& name) const {
  return FightParts.Find([&](auto& part) { return part->Name == name; });
}

Str RaceDef::GetMod(g_emNpcSex sex) const { return sex == g_emNpcSex::Female && !FemaleMod.empty() ? FemaleMod : Mod; }

List<int> RaceDef::GetBaseProperties(g_emNpcSex sex, int age) const {
  for (auto& entry : BaseFive) {
    // Both age limits are inclusive and the first matching entry is used, so the order of
    // overlapping entries matters.
    if (entry->Sex != sex || age < entry->AgeMin || age > entry->AgeMax) continue;
    auto values = List<int>::make();
    for (int value : KStringUtl::SplitArray<int>(entry->ValueText, ",")) values.Add(value);
    return values;
  }
  return nullptr;
}

Str RaceDef::GetSpecTalk(const Str& talk) const {
  if (TalkBefore.empty()) return talk + TalkAfter;
  // One of the two is added, never both. Chance is used only if both are set.
  return TalkAfter.empty() || World::RandomRate(0.5f) ? TalkBefore + talk : talk + TalkAfter;
}

Str RaceDef::drawFreeMovement(RaceDef* race, Out<float> length, Out<Str> last) {
  if (race && !race->FreeAnis.empty()) {
    List<Ref<FreeAniData>> others;
    for (auto& it : race->FreeAnis)
      if (it->Name != last) others.Add(it);
    // With A and B to choose from and A shown last, B is certain. If A is all there is, nothing is
    // left in others and A is repeated.
    auto& from = others.empty() ? race->FreeAnis : others;
    FreeAniData* chosen = from[World::RandomRange(0, from.Count())];
    // A length of 0 or less leaves the caller's value as it was.
    if (chosen->Length > 0) length = chosen->Length;
    last = chosen->Name;
    return chosen->Name;
  }
  if (!race || race->FreeAni.empty()) return "Idle";
  if (race->FreeLength > 0) length = race->FreeLength;
  return race->FreeAni[World::RandomRange(0, race->FreeAni.Count())];
}

}  // namespace Tolvaran

#include "npc/population/race_def.inc"
