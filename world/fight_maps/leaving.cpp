// The end of a visit, in the world of the fight.
#include "assets/tf_mgr.h"
#include "core/script/frame_watch.h"
#include "engine/app/guarded.h"
#include "fight/fight_body.h"
#include "game/difficulty_mgr.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/fog_of_war.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_death.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/practice_mgr.h"
#include "save/seven_zip_helper.h"
#include "story/mutations/mutation_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_helper.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/item_pack.h"
#include "world/fight_maps/travellers.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

bool isGone(int id) {
  Thing* thing = ThingMgr::Instance->FindThingByID(id);
  return !thing || !thing->IsValid || !thing->AtG;
}

List<uint8_t> packedFog() {
  auto& values = World::Instance->map->Fog->values();
  std::string packed = SevenZip::SevenZipHelper::Zip(std::string(values.begin(), values.end()));
  auto bytes = List<uint8_t>::make();
  bytes.items().assign(packed.begin(), packed.end());
  return bytes;
}

// Somebody of this map, or an animal, who is to live with the sect. The dead stay, and whom a spell has won over.
bool hasJoined(Npc* npc) {
  if (!npc->IsValid || !npc->AtG || npc->get_IsDeath() || isAtHomeToo(*npc)) return false;
  const bool joins = npc->get_IsSmartRace() ? npc->get_IsAlive() && !npc->bOSet : bool(npc->BrAnimalData);
  return joins && npc->get_IsRealPlayerThing() && npc->SplitFromID <= 0 && !npc->get_IsLingShou();
}

}  // namespace

// Ends the NPC's job, fight and formation, so that their temporary effects don't travel with it.
void FightMapMgr::standDown(Npc* npc) {
  if (Zhen* formation = ZhenMgr::Instance->GetZhen(npc)) ZhenMgr::Instance->CancelZhen(formation, false);
  if (npc->FightBody->IsFighting) npc->FightBody->InterruptFight();
  npc->JobEngine->InterruptJob("System");
  npc->FightBody->FightEnd();
  if (npc->IsFlying) npc->LeaveFlying();
}

// Foes with a formation never give up: who has fled to where the party came in gets away from them.
bool FightMapMgr::hasRetreated() const {
  constexpr float Near = 6;
  bool flees = false;
  for (auto& npc : npcsOf(PlayerAttackNpcs)) {
    if (!npc->get_CanDoAction()) continue;
    if (npc->isFighting() || GridMgr::Inst->Distance(npc->Key, CenterKey) > Near) return false;
    flees |= npc->FightBody->RunAway > 0;
  }
  return flees;
}

FightMapMgr::Tie FightMapMgr::tieOf(Npc* npc) const {
  if (!npc->IsValid || !npc->AtG || !npc->get_CanDoAction()) return Tie::None;
  if (npc->isFighting() && (npc->get_IsPlayerThing() || !hasRetreated())) return Tie::Fight;
  if (!isDefendedSeat() || !npc->get_IsPlayerThing()) return Tie::None;
  if (npc->IsInConcealment()) return Tie::Hiding;
  return isOnGuardedGround(npc) ? Tie::GuardedGround : Tie::None;
}

FightMapMgr::Tie FightMapMgr::whatKeepsTheParty() const {
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (Tie tie = tieOf(npc); tie != Tie::None) return tie;
  return Tie::None;
}

List<Ref<Npc>> FightMapMgr::whoKeepsTheParty(Tie tie) const {
  auto people = List<Ref<Npc>>::make();
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (tieOf(npc) == tie) people.Add(npc);
  return people;
}

Str FightMapMgr::textOf(Tie tie) {
  switch (tie) {
    case Tie::Fight: return TFMgr::Get("尚有未结束的战斗");
    case Tie::Hiding: return TFMgr::Get("尚有角色处于隐匿状态");
    case Tie::GuardedGround: return TFMgr::Get("尚有角色处于警戒区域，请先远离门派区域");
    default: return nullptr;
  }
}

Str FightMapMgr::CheckCanBack2School() { return textOf(whatKeepsTheParty()); }

// The world can't end in the middle of its own step.
void FightMapMgr::Back2School() {
  if (!isVisiting() || std::exchange(leaving_, true)) return;
  MainManager::Instance->Pause(true);
  GameWatch::Instance()->StartMonoCoroutine(leave());
}

Task<> FightMapMgr::leave() {
  constexpr int SealedDays = 30;
  Ref<FightMapMgr> keep = this;
  co_await NextFrame();
  if (Instance != this) co_return;
  FrameWatch::mustFinish = true;
  MainMapData& home = *MainMap;

  // Whatever fails on the way, the party gets home: the game stands still here.
  auto attempt = [](auto&& step) { Engine::guarded("on the way home", step); };
  attempt([&] { rememberWhatIsGone(); });
  if (MapSchool > 0) SchoolMgr::Instance->ChangeSchoolName(SchoolPName, SchoolSName);
  attempt([&] { home.BackLc = GetLcPackData(Npc::byId(home.calllc), true); });
  // Cultivators breathe for half a day after the last blow, but this world ends now.
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->get_IsLingering()) attempt([&] { countKill(npc); });
  attempt([&] { home.takeSharedState(); });
  attempt([&] { PracticeMgr::Instance->Save(home.SLGame); });
  attempt([&] { ZhenMgr::Instance->Save(home.SLGame); });
  home.FightMapStayTime = float(home.TolSecond - FightMapEnterTime);
  attempt([&] { home.MutationBackData = MutationMgr::Instance->SaveMutationBackData(); });
  attempt([&] { home.SyncData->Fog = packedFog(); });
  attempt([&] {
    if (!attackhappen || !isDefendedSeat()) return;
    SchoolPower* power = SchoolGlobleMgr::Instance->GetSchoolPower(MapSchool);
    if (!power) return;  // its mod is gone
    power->LockPlace = float(World::Instance->DayCount + SealedDays);
    home.ClosePlace = MapSchool;
  });
  for (auto& npc : npcsOf(PlayerAttackNpcs)) attempt([&] { standDown(npc); });
  for (auto& npc : npcsOf(PlayerAttackNpcs)) attempt([&] { packUp(npc); });
  for (auto& npc : ThingMgr::Instance->NpcList.copy())
    if (hasJoined(npc))
      attempt([&] {
        standDown(npc);
        home.joined.Add(RPGMapMgr::Instance->GetNpcPackString(npc));
      });
  attempt([&] {
    Helper->tell("Leave");
    std::exchange(Helper, nullptr)->Destory();
  });
  attempt([&] { endClassesLeftHere(); });
  // Only now, as scripts may have counted what has ended, and taken back what it did to the rules
  attempt([&] { home.luaSync = LuaMgr::Instance->GetModSyncSaveData(); });
  attempt([&] { DifficultyMgr::Instance->Save(home.SLGame); });
  PlayerAttackNpcs.Clear();
  GameWatch::Instance()->Mode = home.Mode;
  GameWatch::Instance()->ChangeBack2School();
}

void FightMapMgr::rememberWhatIsGone() {
  FightMapData& map = *memory();
  if (WonderItem > 0 && isGone(WonderItem)) map.NoWonder = true;
  auto remember = [&](const Dict<int, List<int>>& onceOnly, List<int>& cells) {
    for (auto& [id, note] : onceOnly) {
      if (!isGone(id)) continue;
      if (int flag = note[1])
        map.Flags[flag] = 1;
      else
        cells.Add(note[0]);
    }
  };
  remember(NoRebornItem, map.RemoveItem);
  remember(NoRebornPlant, map.RemovePlant);
}

// What it put on here it takes off before it is packed, and puts on again at home: so it gives its powers once.
void FightMapMgr::packUp(Npc* npc) {
  for (auto& worn : wornBy(npc)) {
    auto before = wornOnArrival_.find(worn.item->ID);
    bool found = !PlayerAttackEqupt.Contains(worn.item->ID);
    bool moved = found || worn.isInBag() || before->second != std::pair(npc->ID, worn.slot);
    if (moved) takeOff(npc, worn);
    Ref pack = new ItemPack(worn.item, found);
    pack->Moved = moved;
    if (!worn.isInBag()) pack->Equpt = worn.slot;
    MainMap->BackItem[npc->ID].Add(pack);
  }
  if (ItemThing* relic = relicLeftBy(npc)) {
    Ref pack = new ItemPack(relic, false);
    pack->Moved = true;
    MainMap->BackItem[npc->ID].Add(pack);
  }
  MainMap->BackNpcs.Add(GetNpcPackString(npc, true));
}

}  // namespace Tolvaran
