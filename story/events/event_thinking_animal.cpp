// Word comes of an animal that has begun to think and could be caught.
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/item_data.h"
#include "defs/most_made.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/events/news_events.h"

namespace Tolvaran {

namespace {

constexpr int AnimalSecret = 9010;
constexpr size_t BaseValues = 5, PartsOfThought = 4;

// "Rabbit, five base values, then for each thought: how many, kind, fragment or nothing, level"
Ref<CatchAnimalInfo> animalOf(const Str& description) {
  auto& evolution = *HumanoidEvolutionMgr::Instance;
  auto parts = splitText(description, ",");
  auto animal = make<CatchAnimalInfo>();
  animal->race = Str(parts[0]);
  animal->sex = g_emNpcSex::Male;
  for (size_t i = 1; parts.size() > BaseValues && i <= BaseValues; ++i)
    animal->fiveBase.Add(TypeConverter::ChangeType<float>(parts[i]));
  for (size_t i = 1 + BaseValues; i < parts.size(); i += PartsOfThought) {
    if (i + PartsOfThought > parts.size()) throw std::invalid_argument("a thought is cut short: " + description.str());
    auto wish = make<ThinkFragInfo>();
    wish->Type = Str(parts[i + 1]);
    wish->Frag = Str(parts[i + 2]);
    wish->Level = TypeConverter::ChangeType<int>(parts[i + 3]);
    int count = std::min(TypeConverter::ChangeType<int>(parts[i]), MostMade);
    auto thought = evolution.CreateSingleFragThink(animal->race, wish);
    if (!thought) continue;
    animal->thinks.Add(thought);
    while (--count > 0) animal->thinks.Add(evolution.CreateSingleFragThink(thought->mainFragment()));
  }
  animal->seed = World::RandomRange(1, 9999999);
  return animal;
}

}  // namespace

bool EventA2HAnimal::Enter(EventData* event, EventSaveData*) {
  auto animal = animalOf(event->sParam1);
  HEFragmentDef* first =
      animal->thinks.empty() ? nullptr : HumanoidEvolutionMgr::Fragments.GetDef(animal->thinks[0]->mainFragment());
  auto secret = SecretData::GetDefaultAdd();
  secret->ID = AnimalSecret;
  secret->Desc = replaceAll(event->sParam2.str(), "[FRAG]", first ? first->DisplayName.str() : "");
  if (!event->sParam3.empty()) secret->Place = event->sParam3;
  secret->animalInfos = {animal};
  MapStoryMgr::Instance->AddSecret(false, secret);
  return true;
}

}  // namespace Tolvaran
