#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/stand_ins.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "mods/mod_faults.h"
#include "npc/breeding_mgr.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_fun.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_steps.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/records/sl_npc.h"
#include "save/records/sl_thing.h"
#include "story/messages/msg_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/job_npc_engine.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

// Without its race, or as a part of nobody, a person whom a script has changed so would be lost with the next load.
static void keepWhole(Npc& npc) {
  if (npc.RaceDefName.empty() && npc.get_Race()) npc.RaceDefName = npc.get_Race()->Name;
  if (!npc.get_IsPart() || !npc.get_IsSmartRace() || !npc.get_IsRealPlayerThing()) return;
  if (Npc* whole = Npc::byId(npc.ParentID); !whole || whole->FightParts.empty()) npc.ParentID = 0;
}

void Npc::OnGetSaveData(SL_Thing* rs) {
  keepWhole(*this);
  while (MemeriesList.Count() > GameDefine::NPC_MEMERY_COUNT) MemeriesList.RemoveAt(0);
  Ref<SL_Npc> record = new SL_Npc;
  rs->Npc = record;
  record->Ang = Ang;
  record->InBuilding = idOf(InBuilding);
  // While the earth is still being moved he may yet be left where he lies, with all that is his.
  if (!(InTomb && InBuilding) && Equip) Equip->GetSaveData(record);
  if (!IsCorpse) {
    record->ItemInHand = idOf(m_cItemInHand);
    record->NpcInHand = idOf(carried_);
    // Places that are gone stay theirs until they get others.
    auto standing = [](BuildingThing* place) { return place && place->IsValid ? place->ID : 0; };
    record->Bed = standing(MyBed);
    record->Practice = standing(MyPractice);
    if (!InTomb && Needs) Needs->GetSaveData(record);
    if (!InTomb && Fun) Fun->GetSaveData(record);
  }
  if (JobEngine && JobEngine->get_SearchTree()) rs->slTree = JobEngine->get_SearchTree()->Save();
}

void Npc::OnLoadSaveData(SL_Thing* rs) {
  if (get_Practice()) get_Practice()->OnLoadSaveData(rs);
}

// People whose race is gone for now, or is one of animals since a mod's update, stay people: else they would lose their
// bonds, and their sect would perish.
static RaceDef* raceOf(Npc* npc, SL_Thing* saved) {
  const Str& name = npc->RaceDefName;
  RaceDef* race = NpcMgr::Instance->GetRaceDef(name);
  SL_Npc* record = saved ? saved->Npc.get() : nullptr;
  const bool isGone = race->isLost();
  const bool isOurs = race->FromMod.empty();
  const bool mayBeWrong = isGone || (isOurs ? race->RaceType == g_emNpcRaceType::Animal  // that a mod makes people
                                            : race->RaceType != g_emNpcRaceType::Wisdom);
  if (!mayBeWrong || name.empty() || !record) return race;
  // Only people practise. The dead have no needs, but names, as some beasts do.
  const bool isPerson = npc->IsCorpse ? isGone && npc->PropertyMgr && !npc->PropertyMgr->SuffixName.empty()
                                      : record->NeedData.ContainsKey(g_emNeedType::Practice);
  // Cattle, spirit beasts and what lives in the wild are animals again, also if a mod made people of them for an
  // evening.
  const bool isAnimal = npc->BrAnimalData || npc->LsInfo || (!isGone && npc->Rank == g_emNpcRank::Normal);
  if (!isPerson || isAnimal) return race;
  Ref<RaceDef> person = StandIn::keepingName(name, NpcMgr::Instance->GetRaceDef("Human"));
  if (person->Name != name) return race;  // kept only for who stands in a save
  person->DisplayName = race->DisplayName;
  if (!isGone && !isOurs) {
    ModFaults::tellOf(race->FromMod, name.str() + " has to stay people: this save has some", "Npc/Race", name);
    NpcMgr::m_mapRaceDefs[name] = person;  // until the definitions are read again
  }
  return person;
}

void Npc::OnAfterLoad0(SL_Thing* data) {
  Thing::OnAfterLoad0(data);
  if (!TangMaster) TangMaster = List<int>::make();
  if (!TangMasterData) TangMasterData = {0, 0};
  if (!MasterData) MasterData = {0, 0};
  InitNpc(raceOf(this, data));
  float version = GameWatch::Instance()->LoadVersion;
  if (version > 0 && version <= 0.9506f && TargetMode == 0 && get_IsDisciple()) TargetMode = 2;
}

// Saves of earlier versions lack what came later.
static void OnAfterLoad_VersionFix(Npc* npc) {
  float version = GameWatch::Instance()->LoadVersion;
  if (version > 0 && version <= 0.9481f && !npc->IsCorpse) npc->TargetMode = npc->get_IsDisciple();
  if ((npc->get_IsPuppet() || npc->get_IsZombie()) && !npc->HasSpecialFlag(Flag::FLAG_NONEED))
    npc->AddSpecialFlag(Flag::FLAG_NONEED);
  // What monsters have from their race for good gave them less in older saves: they starved, or ran from everybody.
  const Str& ofRace = npc->get_Race()->Modifier;
  const bool isMonster = npc->get_RaceType() == g_emNpcRaceType::Monster && !ofRace.empty() && !npc->IsCorpse;
  if (ModifierDef* def = isMonster ? ModifierMgr::Instance->GetDef(ofRace) : nullptr; def && def->Duration < 0)
    for (Flag flag : def->SpecialFlags)
      if (!npc->HasSpecialFlag(flag)) npc->AddSpecialFlag(flag);
  NpcPractice* practice = npc->get_Practice();
  if (version < 0.9801f && (npc->RaceDefName == "MiniLong" || npc->RaceDefName == "MiniFeng"))
    npc->RemoveSpecialFlag(Flag::FLAG_CANTSELECT);
  if (!practice || !practice->get_Gong()) return;
  if (version <= 0.9618f && practice->get_Gong()->Name == "Gong_6_Huo" && !npc->HasSpecialFlag(Flag::MapExploring) &&
      practice->IsLearnedTreeUnit("Gong6_d2_2") && !practice->FabaoFormulas.Contains("MiBaoFormula_HuoFabao"))
    practice->FabaoFormulas.Add("MiBaoFormula_HuoFabao");
  GodPractice* god = npc->get_GongKind() == g_emGongKind::God ? practice->GodPracticeData.get() : nullptr;
  if (version < 0.9709f && god && god->GodCityArea >= 1)
    for (int area = god->GodCityArea; area < 32; ++area) god->AddCell();
}

// Scripts can hide somebody as if he set out, and some early versions lost people on their way: nobody would ever bring
// these home.
static bool isLostTraveller(Npc* npc) {
  return npc->HasSpecialFlag(Flag::FLAG_FIGHTHIDE) && npc->isAway() && !npc->IsCorpse &&
         !npc->HasSpecialFlag(Flag::FLAG_INVISIBLE_THING) && !npc->GetStep<ThingStep::EnterFightMapRealStep>() &&
         PlacesMgr::Instance && !PlacesMgr::Instance->CheckNpcExplore(npc);
}
static void appearAtHome(Npc* npc) {
  npc->Hide = false;
  npc->RemoveSpecialFlag(Flag::FLAG_FIGHTHIDE);
  npc->RemoveSpecialFlag(Flag::EnterFightMapReal);
}

// The tree may have changed since, or gone with a mod: then the beast begins anew, with what it knew.
static void loadTree(Npc* npc, TreeSaveData* saved) {
  LingShouMgr* beasts = LingShouMgr::Instance;
  Ref<Tree> tree = beasts->BuildNpcTree(saved->treeName);
  if (tree && tree->Load(saved)) {
    npc->SetupJobSearchTree(tree);
    npc->waitRebuidLsTree = false;  // it goes on where it was
  } else {
    KLog::Err("reset npc search tree. {0}", npc->ToString());
    npc->StopFollowNextStop = 0;
    tree = beasts->BuildNpcTree(tree ? saved->treeName : LingShouMgr::UsualTree);
    if (!tree) return;
    npc->SetupJobSearchTree(tree);
    tree->Start();
    tree->clearjob = true;
    if (saved->tdata) tree->data = saved->tdata;
    tree->data->inTree = tree;
  }
  tree->SetEventBoardcastNpcs(saved->eventBoardcastNpcs);
}

void Npc::OnAfterLoad(SL_Thing* data) {
  OnAfterLoad_VersionFix(this);
  OnAfterLoad_Follow();
  OnAfterLoad_Ls();
  OnAfterLoad_A2H();
  BreedingMgr::shortenWaits(this);
  SL_Npc* record = data ? data->Npc.get() : nullptr;
  if (record) Ang = record->Ang;
  if (isLostTraveller(this)) appearAtHome(this);
  if (AtG && !Hide && !HasSpecialFlag(Flag::FLAG_INVISIBLE_THING)) {
    Draw();
    if (view && IsFlying && !get_JumpMove()) view->EnterFly();
    bool turned = get_IsBoss() && BodyBuildingID > 0 && GameWatch::Instance()->LoadVersion < 0.99131f;
    if (view) view->Face2Pos(turned ? 180 : Ang, true);
    if (get_IsDeath()) PlayAnimation("Die", false, 1);
  }
  if (nListenLing > 0) AddLingCallback += method(this, &Npc::OnAddLing);
  if (LsInfo) AddLingCallback += method(this, &Npc::OnListenLsLing);
  checkFabaoCount = true;
  OnAfterLoad_TradeAuction();
  if (record) {
    if (!IsCorpse) {
      if (auto item = thingOf<ItemThing>(record->ItemInHand)) {
        const int way = CheckSpecialFlag(g_emNpcSpecailFlag::CarryKind);
        PickItem(item, false);
        if (way > 0) SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, way);
        // What is being carried belongs to the stock, though it lies nowhere.
        if (item->BeFound && !std::exchange(item->Add2Warehouse, true)) get_world()->Warehouse->AddItem(item);
      }
      if (auto him = thingOf<Npc>(record->NpcInHand)) {
        PickNpc(him);
        if (!carried_) {  // scripts could once make two people carry each other
          him->SetSpecialFlag(g_emNpcSpecailFlag::FLAG_BEPICK, 0);
          SetSpecialFlag(g_emNpcSpecailFlag::CarryKind, 0);
        }
      }
      MyBed = thingOf<BuildingThing>(record->Bed);
      MyPractice = thingOf<BuildingThing>(record->Practice);
      if (!InTomb && Needs) Needs->AfterLoad(record);
      if (!InTomb && Fun) Fun->AfterLoad(record);
    }
    InBuilding = thingOf<BuildingThing>(record->InBuilding);
    if (IsCorpse && !InTomb) JumpOutFromBuilding(false);  // the dead once kept the beds that they were carried to
    Equip->AfterLoad(record);
  }
  if (HasSpecialFlag(Flag::MapExploring) && PlacesMgr::Instance && PlacesMgr::Instance->CheckNpcExplore(this))
    EnterMapExplore();
  if (HealthState == g_emNpcHealthState::Normal && MsgMgr::Instance)
    MsgMgr::Instance->RemoveMsgByType("Zhuangtai", this);
  if (Npc* whole = thingOf<Npc>(ParentID); whole && whole->get_Race())
    FightPartDef = whole->get_Race()->GetPart(m_sDesc);
  if (!get_IsDisciple()) CloseEatP = false;
  if (data && data->slTree) loadTree(this, data->slTree);
  LockSelf = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
}

void Npc::OnAfterLoad2() {
  if (get_IsSmartRace() && get_RelationData()) get_RelationData()->endLoveOfTheYoung();
  NpcPractice* way = get_Practice();
  if (!way) return;
  way->meetChangedNeck();
  if (way->GodPracticeData) way->GodPracticeData->AfterLoad();
}

}  // namespace Tolvaran
