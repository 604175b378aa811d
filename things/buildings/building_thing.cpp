// From the blueprint to the finished building.
#include "things/buildings/building_thing.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "core/script/piles.h"
#include "core/text/format.h"
#include "defs/described_name.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/gone_for_now.h"
#include "defs/item_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/cang_jing_ge_mgr.h"
#include "things/buildings/building_drive.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/material_ling.h"
#include "things/item_thing.h"
#include "things/name_words.h"
#include "things/remote_storage.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/orders/building_commands.h"
#include "work/orders/command.h"
#include "work/orders/give.h"

namespace Tolvaran {

using enum g_emBuildingState;

// All that a change of material asks for goes into the bag under this one ID, so it can be dropped
// or used up apart from everything else.
static const int ChangeMatsTask = GameMain::HashText("ChangeMats");
static bool loading() { return WorldMgr::Instance->IsLoading || WorldMgr::Instance->FightLoading; }

BuildingThing::BuildingThing()
    : m_lisBuildTempCost(List<Ref<ItemGroup>>::make()), m_mapWorkSpace(Dict<int, Ref<BuildingWorkSpace>>::make()) {}

BuildingThing::BuildingThing(Map* map, const Str& stuff, g_emThingDir dir) : Thing(g_emThingType::Building, map, dir) {
  m_lisBuildTempCost = List<Ref<ItemGroup>>::make();
  m_mapWorkSpace = Dict<int, Ref<BuildingWorkSpace>>::make();
  if (!stuff.empty()) StuffDef = ThingMgr::Instance->GetDef(g_emThingType::Item, stuff);
  FengShuiValue = 1;
}

BuildingThing::~BuildingThing() = default;

// Null for a def without building data or without a recipe. needsNothing takes that as a building
// that costs nothing.
static ThingBeMadeData* recipe(ThingDef* def) { return def->Building ? def->Building->BeMade.get() : nullptr; }

// How much of the material it takes.
static int stuffCount(ThingDef* def, ThingDef* stuff) {
  // Gives 0 if there is no recipe, no material or one that isn't an item, so callers need only ask
  // whether the count is above 0.
  ThingBeMadeData* made = recipe(def);
  if (!made || !stuff || !stuff->Item) return 0;
  int count = made->get_RealCostStuffCount();
  return piecesOf(stuff, count);
}

Str BuildingThing::GetMakeName(ThingDef* def, ThingDef* stuff) {
  ThingBeMadeData* made = recipe(def);
  // Null is not the same as an empty name here: OnInheritFromStuff checks for null and then keeps
  // the name that the building has.
  if (made && made->NoPrefix > 0) return nullptr;
  auto material = materialOf(stuff);
  if (!material) return def->get_ThingName();
  return describedName(material->NamePrefix, def->get_ThingName());
}

Str BuildingThing::GetDebugLog() { return Thing::GetDebugLog() + formatText("\nState:{0}", _BuildingState); }

// --- Setting up ---

void BuildingThing::OnInit(ThingDef* d, bool load) {
  BuildingData* data = d->Building;
  // A loaded building already has its name, state and bag, and setting them here would overwrite
  // them.
  if (!load) {
    if (Str name = StuffDef ? GetMakeName(d, StuffDef) : Str(); !name.empty()) m_szName = name;
    ChangeState(WaitMats);
    Bag = new ThingsBag(this);
    Bag->EventOnItemChange += method(this, &BuildingThing::OnBagItemChange);
  }
  if (!data) return;
  if (!data->HelperClass.empty()) {
    Helper = makeNamed<BuildingHelperBase>(findClassIgnoringCase("Tolvaran." + data->HelperClass));
    if (Helper)
      Helper->Init(this);
    else
      KLog::Err("{0}: {1} is no helper of buildings", d->Name, data->HelperClass);
  }
  // Made anew for a loaded building too, as the menu comes from the definition.
  // BuildingProduce::OnAfterLoad puts the saved tasks in later.
  if (data->ProduceKind != g_emProduceKind::None) ProduceMachine = new BuildingProduce(this, data->Produces);
  // A saved drive is dropped if its definition no longer has one, but kept while the definition
  // itself is gone for now.
  if (!data->Drive && !isGoneForNow(d)) DriveMachine = nullptr;  // it came with a mod that is off
  if (data->Drive && !isAdventure(GameWatch::Instance()->Mode)) {
    // A drive from the save is kept and only tied to this building again by Init.
    if (!load || !DriveMachine) DriveMachine = new BuildingDrive;
    DriveMachine->Init(this);
  }
  IsVirtualBuilding = data->IsVirtualBuilding >= 1;
  setUpFightBody(load);
  if (!load) Hp = get_MaxHp();
}

void BuildingThing::setUpFightBody(bool load) {
  if (IsVirtualBuilding || def->Building->NoFight >= 1 || _BuildingState == Destroied) return;
  // A body from the save keeps its camp and is only set up again. A new one, also made when the
  // save had none, takes the camp of the building.
  bool saved = load && FightBody;
  if (load && !saved) KLog::Err("FightBody disappear");
  if (!saved) FightBody = new Tolvaran::FightBody;
  FightBody->Init(this, g_emFightBodyType::Building);
  if (!saved) FightBody->SetCamp(Camp, true);
}

void BuildingThing::OnInheritFromStuff(ThingDef* stuff, int, const List<Ref<ItemGroup>>&, bool) {
  // A grave keeps its name whatever it is made of.
  if (Str name = GetMakeName(def, stuff); !name.isNull() && GraveOf.empty()) m_szName = name;
  ItemDataBeMaterial* material = materialOf(stuff);
  PracticeEffectiveness =
      def->Building->PracticeEffectiveness + (material ? material->PracticeEffectivenessWhenBeMain : 0);
  RestEffectiveness = def->Building->RestEffectiveness + (material ? material->RestEffectivenessWhenBeMain : 0);
}

// --- State ---

void BuildingThing::set_BuildingState(g_emBuildingState state) {
  // The new state is already stored when OnStateChange runs, which gets the old one as its first
  // argument.
  OnStateChange(std::exchange(_BuildingState, state), state);
}

void BuildingThing::OnStateChange(g_emBuildingState, g_emBuildingState now) {
  if (now == Working) ScriptPiles::leave(this);
  if (!loading() && LingShouMgr::Instance) LingShouMgr::Instance->SetBuildWorkable(this, now == Working);
}

// Besides storing the state this tells the ring, the fight body, the view and the book shelves.
// The functions for moving call set_BuildingState directly and go past all of it. The same state
// again does nothing.
void BuildingThing::ChangeState(g_emBuildingState state) {
  if (state == _BuildingState) return;
  if (IsSleeveSpace()) get_map()->SpaceRing->NotifyBuildingState(this, state == Working);
  // Must be read before the state is set, which overwrites it.
  bool rebuilt = _BuildingState == Destroied;
  set_BuildingState(state);
  if (state == Destroied && FightBody) {
    FightMgr::Instance->RemoveFightBody(FightBody);
    FightBody = nullptr;
  }
  // Only after the new state is set, since setUpFightBody makes no body for a ruin. If the
  // building already stands on the ground, the new body has to be told so here.
  if (rebuilt) setUpFightBody(false);
  if (rebuilt && FightBody && AtG) FightBody->OnPutDown();
  if (View) View->ChangeState(state);
  tellBookShelf();
}

void BuildingThing::tellBookShelf() {
  if (TagData->GetTagLevel("BookShelf") > 0) CangJingGeMgr::Instance->SetBookSelf(this);
}

bool BuildingThing::CheckWorkingAfterPutdown() {
  if (IsVirtualBuilding) return def->Building->DontRemoveVirtual > 0;
  return stands();
}

float BuildingThing::get_MaxHp() const { return Thing::get_MaxHp() * RuntimeVar::get_Var()->BuildHpScale; }

// --- Placing ---

bool BuildingThing::wellPlaced() {
  Map& map = *get_map();
  if (IsVirtualBuilding) {
    if (def->Building->IsRoof < 1) return true;
    auto below = as<BuildingThing>(map.Things->GetThingAtGrid(Key, g_emThingType::Building));
    if (!below) return true;
    // The same roof of another material is allowed on top, so a roof can be replaced. Besides, the
    // building below must be past the Building state and able to make a room.
    bool sameRoof = below->RoofDef == def->Name && below->RoofStuff == (StuffDef ? StuffDef->Name : Str());
    return below->get_BuildingState() > Building && below->def->Building->CanMakeRoom != 0 && !sameRoof;
  }
  m_lisObstacles = nullptr;
  GetObstacle();
  ClearArea();
  TerrainDef* terrain = map.Terrain->GetTerrain(Key);
  return terrain && terrain->CheckVaild(def->Building->TerrainAffordanceNeeded);
}

Str BuildingThing::usualName() const {
  if (!GraveOf.empty()) return formatText(TFMgr::Get("{0}之墓"), toldName(GraveOf));
  return def ? GetMakeName(def, StuffDef) : Str();
}

bool BuildingThing::needsNothing() const {
  ThingBeMadeData* made = recipe(def);
  return !made || (made->get_RealCostStuffCount() <= 0 && made->CostItems.empty() && made->WorkToMake <= 0);
}

void BuildingThing::OnPutToGround() {
  if (!loading() && def->Building) {
    bool ok = wellPlaced();
    // Neither a ruin nor the placeholder of a move starts construction when put down.
    bool begins = _BuildingState != Destroied && _BuildingState != g_emBuildingState::WaitMoveHere;
    // A building that is being moved is finished at once, without new materials or work, just like
    // one that needs nothing.
    if (_BuildingState == g_emBuildingState::WaitMove || (begins && (needsNothing() || GameMain::Instance->QuickBuild)))
      BuildFinish(true);
    else if (begins)
      beginConstruction(ok);
  }
  if (IsValid) InitWorkSpace();
}

void BuildingThing::beginConstruction(bool wellPlaced) {
  m_fBuildWorkValue = 0;
  // Used without a check: OnPutToGround comes here only if needsNothing is false, and that is true
  // for a missing recipe.
  ThingBeMadeData* made = recipe(def);
  if (made->get_RealCostStuffCount() > 0 || !made->CostItems.empty()) {
    ChangeState(WaitMats);
    AddMatNeed();
  } else {
    ChangeState(WaitBuild);
    give<CommandBuild>(this);
  }
  // Comes last, as the requests must exist before they can be disabled.
  if (!wellPlaced) enableRequests(this, false);  // until a floor lies under it, or a wall bears it
}

void BuildingThing::enableRequests(Thing* thing, bool enabled) {
  for (auto& request : thing->CheckCommand("BagBegItem")) request->ActDisable = !enabled;
}

void BuildingThing::AddMatNeed() {
  if (_BuildingState == g_emBuildingState::WaitMove || _BuildingState == Destroied) return;
  if (int count = stuffCount(def, StuffDef); count > 0) Bag->AddBegItem(StuffDef->Name, count);
  if (ThingBeMadeData* made = recipe(def))  // a ruin may have lost it with its mod
    for (auto& cost : made->CostItems) Bag->AddBegItem(cost->name, cost->get_rcount());
  if (!Bag->AngBegExist()) Bag->FinishBegByRemoteStorage();
}

void BuildingThing::OnBagItemChange(ItemThing*, bool) {
  // The next check reads the state set here. A single delivery that closes the last request goes
  // from WaitMats through WaitingMats to WaitBuild in one call.
  if (_BuildingState == WaitMats) ChangeState(WaitingMats);
  if (_BuildingState == WaitingMats && !Bag->AngBegExist()) {
    ChangeState(WaitBuild);
    give<CommandBuild>(this);
  } else if (_BuildingState == WaitChangeMats && !Bag->AngBegExist()) {
    // The state doesn't change here, so further changes in the bag come by again; giveOnce keeps
    // them from adding more orders.
    giveOnce<CommandBuild>(this);
  }
}

// --- The work ---

bool BuildingThing::Build(float WorkEfficiency, float dt, float sucess) {
  // A change of material goes by time alone. The efficiency and the chance of success count only
  // for new work.
  return _BuildingState == ChangeMats ? changeMaterial(dt) : buildNew(WorkEfficiency * dt, sucess);
}

bool BuildingThing::buildNew(float work, float sucess) {
  // A value of 0 means that work hasn't begun. The small value set afterwards keeps a step without
  // any work from using up materials a second time.
  if (m_fBuildWorkValue == 0) {
    useUpMaterials();
    m_fBuildWorkValue = 0.001f;
  }
  m_fBuildWorkValue += work;
  ItemDataBeMaterial* material = materialOf(StuffDef);
  ThingBeMadeData* made = recipe(def);
  // With a WorkToMake of 100 and a rate of 1.5 it takes 150, so at 30 per step it is done in the
  // fifth. If nothing is needed, the first step finishes it.
  float needed = made ? made->WorkToMake * (material ? material->WorktoBuildRate : 1) : 0;
  BuildPercentage = needed > 0 ? m_fBuildWorkValue / needed : 1;
  if (BuildPercentage < 1) return false;
  // Set back before the outcome is known, so a new attempt after a failure begins again by using
  // up materials.
  m_fBuildWorkValue = 0;
  if (World::RandomRate(sucess)) {
    BuildFinish();
    return true;
  }
  KLog::Dbg("Build Faild!");
  BuildPercentage = 0;
  ChangeState(WaitMats);
  if (View) View->BuildFailed();
  AddMatNeed();
  // Also true after a failure: it means that this round of work is over, not that the building
  // stands.
  return true;
}

// All that was brought goes into it. That is what it cost when it was planned, which may differ from today's price.
void BuildingThing::useUpMaterials() {
  // Begun from zero on each attempt, so that what a failed one used up isn't added in.
  m_fBuildTempLing = 0;
  m_lisBuildTempCost = List<Ref<ItemGroup>>::make();
  auto take = [&](const Str& name, int count) {
    int need;
    auto items = Bag->FindItem(name, count, need, /*awayreturn=*/true);
    for (auto& item : items)
      if (item->def->Item->BeMaterial) m_fBuildTempLing += lingForProduct(*item);
    return items;
  };
  if (ThingBeMadeData* made = recipe(def)) {
    // The count is kept in StuffCount on the way. The main material isn't added to
    // m_lisBuildTempCost, which lists only the items asked for by name.
    if (StuffDef && made->get_RealCostStuffCount() > 0) take(StuffDef->Name, StuffCount = stuffCount(def, StuffDef));
    for (auto& cost : made->CostItems) {
      auto items = take(cost->name, cost->get_rcount());
      if (items.empty()) KLog::Err("items is null");
      for (auto& item : items) m_lisBuildTempCost.Add(new ItemGroup(item->def->Name, item->Count));
    }
  }
  Bag->DelAll();
}

// --- Another material ---

void BuildingThing::AddChangeMatsNeed(const Str& stuff, bool justdraw) {
  // Possible only from Working or while another change is still waiting, which is then cancelled
  // first. With justdraw only the state and the look are brought up to date, and nothing is asked
  // for.
  if ((_BuildingState != Working && _BuildingState != WaitChangeMats) || stuff.empty()) return;
  if (!justdraw) CancelChangeMats();
  ChangeState(WaitChangeMats);
  if (!justdraw) {
    BuildPercentage = 0;
    // StuffDef stays the old one until takeNewMaterial swaps them.
    NewStuffDef = ThingMgr::Instance->GetDef(g_emThingType::Item, stuff);
    Bag->AddBegItem(stuff, stuffCount(def, NewStuffDef), ThingsBag::emBegType::Build, {}, 0, 9999, {}, ChangeMatsTask);
    if (!Bag->AngBegExist()) Bag->FinishBegByRemoteStorage();
  }
  if (View) View->ReSetSpr();
}

void BuildingThing::forgetNewMaterial() {
  Bag->RemoveBeg(ThingsBag::emBegType::Build, ChangeMatsTask);
  Bag->DropAllTask(ChangeMatsTask);
}

void BuildingThing::CancelChangeMats() {
  // In any other state nothing happens, so AddChangeMatsNeed can call this from Working too.
  if (_BuildingState != WaitChangeMats) return;
  forgetNewMaterial();
  RemoveCommand("Build");
  NewStuffDef = nullptr;
  if (View) View->ReSetSpr();
  ChangeState(Working);
}

bool BuildingThing::changeMaterial(float dt) {
  constexpr float Seconds = 3;
  // AddChangeMatsNeed sets the percentage to 0, so the new material is used up in the first step
  // only. With a dt of 0.5 the sixth step reaches 3 seconds and finishes.
  if (BuildPercentage == 0) Bag->DelTask(ChangeMatsTask);
  m_fBuildWorkValue += dt;
  BuildPercentage = m_fBuildWorkValue / Seconds;
  if (BuildPercentage < 1) return false;
  BuildFinish();
  m_fBuildWorkValue = 0;
  return true;
}

void BuildingThing::takeNewMaterial() {
  // If the change is completed while still waiting, its requests and what was brought are dropped,
  // as changeMaterial hasn't used them.
  if (_BuildingState == WaitChangeMats) forgetNewMaterial();
  StuffDef = std::exchange(NewStuffDef, nullptr);
  if (View) View->ReSetSpr();
}

// --- Moving and pulling down ---

void BuildingThing::WaitMove(BuildingThing* to, bool juststate) {
  // The order needs a target, so to may be null only with juststate.
  set_BuildingState(g_emBuildingState::WaitMove);
  if (to) RemoveCommand("Dismantle");  // who moves it wants to keep it
  if (!juststate) give<CommandMoveBuilding>(this, to->ID);
  tellBookShelf();
}

void BuildingThing::WaitMoveHere(BuildingThing* from) {
  set_BuildingState(g_emBuildingState::WaitMoveHere);
  MoveFrom = from->ID;
}

void BuildingThing::QuitWaitMove() {
  set_BuildingState(Working);
  tellBookShelf();
}

void BuildingThing::DoDismantle() {
  // Cancelled first, so that what was brought for the change is dropped and the state is Working
  // again before get_IsFinished is asked.
  if (_BuildingState == WaitChangeMats) CancelChangeMats();
  ThingBeMadeData* made = recipe(def);
  float share = def->Building->RemovePriceFactor;
  if (get_IsFinished() && made && share > 0) {
    // Rounded up: with a share of 0.5, 5 pieces give back 3 and a single one gives back 1. An
    // unfinished building gives back nothing by this way.
    auto returned = [share](int count) { return int(std::ceil(share * count)); };
    if (int count = StuffDef ? returned(stuffCount(def, StuffDef)) : 0; count > 0)
      get_map()->DropOriginalItems(StuffDef->Name, count, Key);
    for (auto& cost : made->CostItems)
      if (int count = returned(cost->get_rcount()); count > 0) get_map()->DropItems(cost->name, {}, count, Key);
  }
  ThingMgr::Instance->RemoveThing(this, true);
}

}  // namespace Tolvaran

#include "things/buildings/building_thing.inc"
