// The spirit beast that a party may call once, and the thinking animals that it may catch.
#include "defs/enums/enemy_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/enums/event.h"
#include "game/game_watch.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/fill_ling.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Growth = "GrowPercent";
// The keys of lsp. GetLcPackData reads exactly these from the beast, so a value not named here
// stays behind on the way out and on the way home.
constexpr const char* CarriedValues[] = {"LingZhi", "QiGan", "NeiDan", "HuTi", "ShuFa", Growth, "Fat", "Stronger"};

}  // namespace

// --- The spirit beast. Only its values travel: the one that is called is made anew. ---

Ref<MapChangePack::LcLsP> FightMapMgr::GetLcPackData(Npc* lc, bool force) {
  // Without force, a beast that is hidden or for which AtG does not hold is not packed. The null
  // result then makes CanCallLc refuse.
  if (!lc || !lc->get_IsLingShou() || (!force && (lc->get_IsHide() || !lc->AtG))) return nullptr;
  auto data = make<MapChangePack::LcLsP>();
  data->seed = lc->Seed;
  data->Name = lc->GetName();
  data->sex = lc->get_Sex();
  data->Age = lc->get_Age();
  data->MaxAge = lc->get_MaxAge();
  data->race = lc->RaceDefName;
  for (const char* name : CarriedValues) data->lsp[name] = lc->LsInfo->get(name, lc);
  return data;
}

void FightMapMgr::OverrideLcLsP(Npc* lc, MapChangePack::LcLsP* lcdata, bool onlySub) {
  auto set = [&](const Str& name, float value) {
    // Values are set by their difference from the present one. With onlySub, gains are dropped: 80
    // now and 50 carried takes off 30, while 90 carried changes nothing.
    float change = value - lc->LsInfo->get(name, lc);
    if (!onlySub || change <= 0) lc->LsInfo->AddP(lc, name, change);
  };
  if (float* growth = lcdata->lsp.find(Growth)) set(Growth, *growth);  // the bounds of the others follow from it
  for (auto& [name, value] : lcdata->lsp)
    if (name != Growth) set(name, value);
}

bool FightMapMgr::CanCallLc() const {
  auto pack = GameWatch::Instance()->ChangePack;
  return MainMap && MainMap->calllc == 0 && pack && pack->lcData;
}

void FightMapMgr::CallLc(int key) {
  if (!CanCallLc()) return;
  MapChangePack::LcLsP& data = *GameWatch::Instance()->ChangePack->lcData;
  Npc* beast = ThingMgr::Instance->AddNpc(data.race, key, nullptr, g_emFightCamp::Player);
  // calllc is still 0 here, so a call that made no beast does not use up the single chance.
  if (!beast) return;
  MainMap->calllc = beast->ID;
  LingShouMgr::Instance->BuildTreeToNpc(beast, false, "TreeFight");
  LingShouMgr::Instance->ResetLingShouJustice(beast);
  beast->RefreshLsPExtra("Justice", LingShouMgr::Instance->GetJustice(beast));
  // OverrideLcLsP measures against the present values, so the tree and the justice are applied
  // before it. Filling with ling comes after, when the carried values are in.
  OverrideLcLsP(beast, &data, false);
  fillLing(beast);
  for (auto& treasure : beast->Bag->AllLingShouFabaoItem()) fillLing(treasure);
  beast->PropertyMgr->SetSex(data.sex);
  beast->PropertyMgr->Age = data.Age;
  beast->SetName(data.Name);
  // The property takes a change, not a value: 300 carried against 200 now adds 100.
  beast->PropertyMgr->ModifierProperty("MaxAge", data.MaxAge - beast->get_MaxAge());
  beast->EnemyType = g_emEnemyType::PlayerAttacker;
}

// Just the losses of the copy come home to the running beast; name, age and sex are not touched.
void FightMapMgr::Back2School_Lc(MapChangePack::LcLsP* BackLc) {
  if (Npc* beast = LingShouMgr::Instance->runningLs; beast && BackLc) OverrideLcLsP(beast, BackLc, true);
}

// --- Animals of secrets. They are handed to whoever caught them when the party is home again. ---

void FightMapMgr::CatchAnimal(Npc* animal, Npc* catcher) {
  // The flag holds the secret's index plus one, so that 0 can mean no secret: a flag of 3 stands
  // for index 2.
  int secret = animal->CheckSpecialFlag(g_emNpcSpecailFlag::FightMapAnimalFromSecretIdx);
  if (!MainMap || !animal->get_ThinkableAnimal() || secret < 1) return;
  // Taken off at once, so a second catch of the same animal ends at the test above.
  animal->RemoveSpecialFlag(g_emNpcSpecailFlag::FightMapAnimalFromSecretIdx);
  auto caught = make<CatchAnimalInfo>();
  caught->seed = animal->Seed;
  caught->sex = animal->get_Sex();
  caught->race = animal->RaceDefName;
  caught->thinks = animal->A2H->thinkFrags;
  using enum g_emNpcBasePropertyType;
  // The values carry no names in fiveBase, so whoever reads them depends on this order.
  for (auto value : {Perception, Physique, Charisma, Intelligence, Luck})
    caught->fiveBase.Add(animal->PropertyMgr->BaseData->GetValue(value));
  auto entry = make<MainMapData::FightRemoveAnimal>();
  entry->NpcId = catcher ? catcher->ID : 0;
  entry->FromSecretIdx = secret - 1;
  entry->catchAnimal = caught;
  MainMap->CatchAnimals.Add(entry);
  // Comes last, after all that is needed has been read from the animal.
  animal->PickUp();
}

void FightMapMgr::Back2School_CatchAnimal(List<Ref<MainMapData::FightRemoveAnimal>> catchAnimals) {
  if (!catchAnimals) return;
  // Highest index first, for example 5, 2, 0: if a secret is removed, the lower indexes still to
  // be looked up stay valid.
  catchAnimals.Sort([](auto& a, auto& b) { return a->FromSecretIdx > b->FromSecretIdx; });
  for (auto& entry : catchAnimals) {
    if (!entry->catchAnimal) continue;
    SecretData* secret = MapStoryMgr::Instance->GetSecretByIndex(entry->FromSecretIdx);
    // Raised before the catcher is looked up, so the secret hears of its animal even when the
    // catcher no longer exists.
    holdBack(g_emEvent::SecretAnimalBeenRemove, {secret, entry->catchAnimal});
    auto catcher = Npc::byId(entry->NpcId);
    if (!catcher) continue;
    // A catcher who is out exploring gets the animal directly; for one who is not, the entry waits
    // in waitAddAnimal.
    if (PlacesMgr::Instance->IsInExplore(catcher->ID))
      catcher->AddCatchAnimal(entry->catchAnimal);
    else
      waitAddAnimal.Add(entry);
  }
}

}  // namespace Tolvaran
