// An animal that is handed over in a crate.
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/enums/fight_camp.h"
#include "defs/item_data.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/trade/trade_items.h"

namespace Tolvaran {

// Null unless its fragments tell who felt what, and where.
static Ref<ThinkFinal> insightOf(ThinkFNodeInfo& entry, HERaceInfoDef* race) {
  auto& evolution = *HumanoidEvolutionMgr::Instance;
  auto byRole = Dict<Str, Str>::make();
  for (auto& frag : entry.Frags) {
    // A fragment without a name gets a random one of its type, so two crates from the same offer
    // can differ.
    Str name = frag->Frag.empty() ? evolution.RandomRaceFrag(frag->Type, race) : frag->Frag;
    // Unknown names are dropped, and of two fragments with the same type the later one counts.
    if (auto def = HumanoidEvolutionMgr::Fragments.GetDef(name)) byRole[def->Type] = name;
  }
  Str emotion = byRole.get("Emotion"), target = byRole.get("Target"), scene = byRole.get("Scene");
  return emotion.empty() || target.empty() || scene.empty() ? nullptr
                                                            : evolution.Frag2FinalNode(emotion, target, scene);
}

// Packs a trade offer into a new crate that replaces whatever pAnimal held. A thought, memory or
// insight that cannot be made is skipped, and the rest still goes in.
void ItemThing::MakePackAnimal(TradeAnimal* tradeAnimal) {
  auto& evolution = *HumanoidEvolutionMgr::Instance;
  auto crate = make<PackAnimal>();
  pAnimal = crate;
  crate->race = tradeAnimal->Race;
  crate->desc = tradeAnimal->Tip;
  auto& mind = *(crate->a2h = new AnimalToHuman);
  HERaceInfoDef* race = HumanoidEvolutionMgr::RaceInfos.GetDef(crate->race);
  for (auto& frag : tradeAnimal->Frags)
    if (auto thought = evolution.CreateSingleFragThink({}, frag)) mind.thinkFrags.Add(thought);
  for (auto& frag : tradeAnimal->Memories) {
    auto memory = evolution.CreateSingleFragThink({}, frag);
    if (!memory) continue;
    // A stay below 1 means the race's own ThinkLast: with 0 and a ThinkLast of 600 the memory gets
    // 600. Without a race record the stay is taken as given.
    memory->RemoveCountDown = tradeAnimal->MemoryStay >= 1 || !race ? tradeAnimal->MemoryStay : race->ThinkLast;
    mind.thinkFragCaches.Add(memory);
  }
  for (auto& entry : tradeAnimal->Finals)
    if (auto insight = insightOf(*entry, race)) mind.thinkFinals.Add(insight);
  if (tradeAnimal->fivebase.empty()) return;
  // Values keep the order of the text, which FreePackAnimal relies on.
  for (auto value : splitText(tradeAnimal->fivebase, ",")) crate->fivebase.Add(toValue<float>(value));
}

// Sets the animal free at the item's own cell and moves the crate's thoughts and values over to
// it. The item itself is not removed here.
void ItemThing::FreePackAnimal() {
  constexpr int BaseValues = 5;
  Ref crate = as<PackAnimal>(pAnimal.get());
  Npc* animal = crate ? ThingMgr::Instance->AddNpc(crate->race, Key, get_map(), g_emFightCamp::Player) : nullptr;
  // If no animal came about, pAnimal is still set and the crate keeps its contents for another
  // try.
  if (!animal) return;
  // Cleared so that a second call cannot free the same animal again; the local reference keeps the
  // crate alive for the copying below.
  pAnimal = nullptr;
  animal->QiZhi();
  for (auto& thought : crate->a2h->thinkFrags) animal->A2H->thinkFrags.Add(thought);
  for (auto& memory : crate->a2h->thinkFragCaches) animal->A2H->thinkFragCaches.Add(memory);
  for (auto& aggregate : crate->a2h->thinkAggregates) animal->A2H->AddThinkAgg(aggregate);
  for (auto& insight : crate->a2h->thinkFinals) animal->A2H->AddThinkFinal(insight);
  // The position of a value is its property type. Values beyond the fifth are ignored, and a
  // shorter list leaves the remaining properties as they were.
  for (int i = 0; i < std::min(crate->fivebase.Count(), BaseValues); ++i)
    animal->PropertyMgr->BaseData->SetBaseValue(g_emNpcBasePropertyType(i), crate->fivebase[i]);
  animal->ChangeToBreedingAnimal(g_emFightCamp::Player);
}

}  // namespace Tolvaran
