// Features, experiences and back stories of one NPC.
#include "core/log/assert.h"
#include "core/log/log.h"
#include "game/enums/event.h"
#include "game/game_main.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/reincarnate_data.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

// Empty, unknown, excluded or wrong-sex features are dropped without a word, so callers who need
// to know must ask CheckFeature afterwards.
void NpcPropertyMgr::AddFeature(const Str& name) {
  if (name.empty() || CheckFeatureMutex(name)) return;
  NpcFeatureDef* feature = NpcMgr::Instance->FeatureMgr->GetDef(name);
  if (!feature) return;
  // A feature already held isn't added twice; only the giver is noted on its modifier, which is
  // found under "_F_" and the name.
  if (FeatureList.Contains(feature)) return ModifierBase::noteGiver(FindModifier("_F_" + name));
  if (feature->SexNeed != g_emNpcSex::None && feature->SexNeed != Sex) return;
  FeatureList.Add(feature);
  if (feature->ModifierDef) AddModifier(feature);
  if (feature->NoHair <= 0) return;
  // Humans get hair 8 if male and 6 if female, while those without a sex keep theirs. Other races
  // get 0.
  if (Race != "Human") {
    me->HairID = 0;
  } else if (Sex != g_emNpcSex::None) {
    me->HairID = Sex == g_emNpcSex::Male ? 8 : 6;
  }
}

bool NpcPropertyMgr::CheckFeature(const Str& name) const {
  return !name.empty() && FeatureList.Contains(NpcMgr::Instance->FeatureMgr->GetDef(name));
}
// Looks in the lists of the features held, not in that of the new one, so an exclusion meant both
// ways must be written in both definitions.
bool NpcPropertyMgr::CheckFeatureMutex(const Str& name) const {
  return FeatureList.Find([&](auto& feature) { return feature->Mutex.Contains(name); });
}

void NpcPropertyMgr::RemoveFeature(const Str& name) {
  if (auto feature = FeatureList.Find([&](auto& held) { return held->Name == name; })) RevemoFeature(feature);
}
void NpcPropertyMgr::RevemoFeature(NpcFeatureDef* feature) {
  // The removal itself happens in the argument of the assertion, so this call can't be left out as
  // a mere check.
  GException::G_Assert(FeatureList.Remove(feature), "this NPC hasn't got the feature");
  RemoveModifier(feature, true);  // also one whose mod is off, or gives it no effects any more
}

// Doesn't look for rivals; whoever cares asks CheckExperienceVaild first.
void NpcPropertyMgr::AddExperience(const Str& name, const Str& specialDesc) {
  if (name.empty()) return;
  NpcExperienceDef* experience = NpcMgr::Instance->ExperienceMgr->GetDef(name);
  // The text is renewed even if the experience is held already. An empty one drops his own words,
  // and GetExperinceDesc falls back to the general description.
  if (specialDesc.empty()) {
    ExperienceSpecDesc.Remove(name);
  } else {
    ExperienceSpecDesc[name] = specialDesc;
  }
  if (!experience || ExperienceList.Contains(experience)) return;
  ExperienceList.Add(experience);
  if (experience->ModifierDef) AddModifier(experience);
  if (experience->NpcSlot != 0) me->raise(g_emEvent::NpcSlotChanged, {experience->NpcSlot});
}

bool NpcPropertyMgr::CheckExperienceVaild(const Str& name) const {
  if (name.empty()) return false;
  NpcExperienceDef* wanted = NpcMgr::Instance->ExperienceMgr->GetDef(name);
  return wanted && !ExperienceList.Contains(wanted) && !rivalOf(*wanted);
}

// Finds a held experience of the same group, or one that the given experience excludes. The Mutex
// lists of those held aren't asked. The given one is skipped, since it would match its own group.
NpcExperienceDef* NpcPropertyMgr::rivalOf(const NpcExperienceDef& experience) const {
  return ExperienceList.Find([&](auto& held) {
    const bool isAlike = !experience.Group.empty() && held->Group == experience.Group;
    return held != &experience && (isAlike || experience.Mutex.Contains(held->Name));
  });
}

// The version by name also reports the slots and drops his own text; the one by pointer does
// neither. An experience with 2 slots sent 2 when it came and sends -2 here.
void NpcPropertyMgr::RemoveExperience(const Str& name) {
  if (auto experience = ExperienceList.Find([&](auto& held) { return held->Name == name; })) {
    RemoveExperience(experience);
    if (experience->NpcSlot != 0) me->raise(g_emEvent::NpcSlotChanged, {-experience->NpcSlot});
  }
  ExperienceSpecDesc.Remove(name);
}
void NpcPropertyMgr::RemoveExperience(NpcExperienceDef* experience) {
  if (!ExperienceList.Remove(experience)) {
    KLog::Err("RemoveExperience failed:{0}", experience->Name);
    return;
  }
  RemoveModifier(experience, true);
}
Str NpcPropertyMgr::GetExperinceDesc(NpcExperienceDef* experience) const {
  return ExperienceSpecDesc.get(experience->Name, experience->Desc);
}

// There is one place for each grade, so a later story of the same grade takes the place of the
// earlier one. Properties and skills are added on top of what is there: applying a story twice
// counts them twice.
void NpcPropertyMgr::EffectStory(NpcBackstoryData* story, bool oncreate, const Str& specDesc) {
  if (!story) return;
  int slot = int(story->Grades);
  BackStory[slot] = story;
  BackStoryDesc[slot] = specDesc;
  // The place in the list is the number of the property, and likewise for the skills below, so the
  // order of the data must match the enums.
  for (int i = 0; i < story->BaseProperty.Count(); ++i) {
    BaseData->AddBaseAddion(g_emNpcBasePropertyType(i), story->BaseProperty[i]);
  }
  for (int i = 0; i < story->SkillLevel.Count(); ++i) {
    SkillData->AddSkillBaseLevel(g_emNpcSkillType(i), int(story->SkillLevel[i]), oncreate);
  }
  for (int i = 0; i < story->SkillLove.Count(); ++i) {
    SkillData->AddSkillLove(g_emNpcSkillType(i), int(story->SkillLove[i]), oncreate);
  }
  // Goes through AddFeature, so exclusions and sex still apply and a story may give fewer features
  // than it names.
  for (auto& feature : story->Features) AddFeature(feature);
}
Str NpcPropertyMgr::GetStoryDesc(NpcBackstoryData* story) const {
  const Str& own = BackStoryDesc[int(story->Grades)];
  return own.empty() ? story->Desc : own;
}

void NpcPropertyMgr::OnPutDown() {
  // Places and secrets aren't given out while a save is being loaded.
  if (!GameMain::Instance->LoadGame) {
    for (Ref feature : FeatureList) {  // who hears of the places may change the list
      for (auto& place : feature->PlaceUnlock) PlacesMgr::Instance->UnLockPlace(place, 0, true);
      for (int secret : feature->SecretUnlock) MapStoryMgr::Instance->AddSecret(secret);
    }
  }
  if (!me->get_IsPlayerThing() && me->get_IsDisciple() && me->get_IsSmartRace()) Practice->RandomObsessionMind();
}

}  // namespace Tolvaran
