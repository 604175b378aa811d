// How a game begins: the first disciples, their teacher, and those who come after the end of the sect.
#include "assets/tf_mgr.h"
#include "defs/biome_def.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "fight/enums/fabao_mode.h"
#include "fight/fabao_data.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/old_data.h"
#include "game/runtime_var.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/story_text.h"
#include "game/teacher_says.h"
#include "game/world.h"
#include "game/world_debug_value.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr int NewLife = 10029;
constexpr int Teacher = 10000;  // among those who are born again
const char* const FirstGongs[] = {"Gong_1_Shui", "Gong_8_Jin", "Gong_9_Mu", "Gong_10_Huo", "Gong_11_Tu"};

const char* const Rescue =
    "在逃亡途中，你们不幸被追杀的敌人找寻到，生死关头，一名青山高冠的仙人从天而降，飞剑如电，瞬间将追兵斩杀。\n  "
    "你们刚准备拜谢救命之恩，那名仙人就挥手阻止了你们，而后连说三声真像，便留下一封信笺，化光而去……";
const char* const Illusion = "太虚幻境\n假作真时真亦假，无为有时有还无。\n太上有道虚作实，心中无疑幻成真。";

// By the world's clock, and to the step, however fast the frames come. At least one step, also where the clock is so
// far that some seconds are lost in it: who comes after a load must not come during it.
Task<> passes(Ref<World> world, float seconds) {
  // The goal lies on the world and not in the task, so waits must follow one another, as those of
  // ShowTeacher and BeginEvent do; a second one at the same time would move the goal of the first.
  world->saves = world->get_TolSecond() + seconds;
  do co_await FixedStep(1);
  while (World::Instance == world && world->get_TolSecond() < world->saves);
}

// The time for automatic saves begins with the first save. When that has failed, they are tried all the same.
Task<> saveLater(Ref<MainManager> game) {
  Ref<GameWatch> watch = GameWatch::Instance();
  // Over as soon as another game runs or a save file exists. It is asked again after the sleep,
  // since either can happen in the meantime.
  auto isWanted = [&] { return MainManager::Instance == game && watch->LoadFile.empty(); };
  while (isWanted()) {
    // The interval is in minutes, so 10 gives 600 seconds. It is read anew each round, and a
    // changed setting counts from the next round on.
    co_await RealSeconds(watch->GetAutoSaveTime() * 60);
    if (isWanted() && !watch->Saving && !GameMain::Instance->CloseAutoSave) game->DoAutoSave(0, false, {});
  }
}

// Without a save the game goes on all the same, but the player must know.
Task<> saveAs(Str name, bool begin) {
  Ref<MainManager> game = MainManager::Instance;
  const bool saved = co_await game->Save({.isNew = true, .name = name, .keepsRecord = true, .begins = begin});
  // If the player has moved on to another game during the save, its failure is neither reported
  // nor followed by automatic saves.
  if (saved || MainManager::Instance != game) co_return;
  MainManager::tellOfFailure();
  GameWatch::Instance()->StartMonoCoroutine(saveLater(game));
}

void greet(Npc* npc, World& world) {
  if (npc->IsLead) NpcMgr::Instance->AddNpcHotPoint(npc->ID, 25);
  npc->AddModifier("Character_Initialization");
  npc->AddMood("BaseExpect1");
  if (npc->Reaincarnate > 0 && !npc->IsPrefabNpc) world.AddReincarnateSee(npc->Reaincarnate);
  // Runs over a copy, so an experience that alters the list can't upset the loop.
  for (auto& experience : List<Ref<NpcExperienceDef>>(npc->PropertyMgr->ExperienceList.copy()))
    NpcExperienceMgr::DoExperience(npc, experience);
}

// Makes the treasure again from the old data. Without a name, or if that fails, a random one takes
// its place, and only the remade one receives the old name, maker and god count. The description
// with the sect's name is given to both.
void bringTreasure(OLDDATA* old) {
  auto label = g_emItemLable::FightFabao;
  Ref treasure = old->FBName.empty() ? nullptr
                                     : ItemRandomMachine::RandomFabao(label, old->FBRate, old->FBRate, old->FBQ,
                                                                      old->FBOName, old->FBOStuff, 0, true);
  bool named = treasure;
  if (!treasure) treasure = ItemRandomMachine::RandomFabao(label, 10, 10);
  // Stored before the early return, so the names are kept even if no treasure could be made.
  SchoolMgr::Instance->OldNames = old->Names;
  if (!treasure) return;
  if (named) {
    treasure->SetName(old->FBName);
    treasure->Author = old->FBMaker;
    treasure->Fabao->AddGodCount(old->FBGod);
  }
  treasure->SetDesc(formatText(
      TFMgr::Get("{0}之镇派法宝，乃是前代派中高人的贴身法器。但自从百年前便被封印，再无人启用，似乎在等待着什么。"),
      old->SchoolName));
  // GameFix looks at this ID and at OldNames to notice a save that has lost its OldSchoolData.
  SchoolMgr::Instance->OldFbao = treasure->ID;
}

void inherit(World& world, OLDDATA* old) {
  auto& sect = *SchoolMgr::Instance;
  // These three facts are kept because LoadStart passes them to InitOldSchool again after each
  // load.
  sect.OldSchoolData = new OldData;
  sect.OldSchoolData->Name = old->SchoolName;
  sect.OldSchoolData->Rank = old->SchoolRank;
  sect.OldSchoolData->Master = old->SchoolMaster;
  // Registers the school under OLD_SCHOOLID, which the relation on the next line refers to.
  world.InitOldSchool(old->SchoolName, old->SchoolRank, old->SchoolMaster);
  sect.AddSchoolRelation(GameDefine::OLD_SCHOOLID, 600);
  bringTreasure(old);
}

void clearGround(Map& map, int center) {
  GridMgr::Inst->DoAroundKey(center, 4, [&](int, int key) {
    // The Ref holds the plant through all the steps below, also after it has been taken off the
    // map.
    Ref plant = as<PlantThing>(map.Things->GetThingAtGrid(key, g_emThingType::Plant));
    if (plant && plant->def->Plant) {
      auto kind = plant->def->Plant->Kind;
      // The fall is shown while the plant still stands; harvest and drop come next, and the
      // removal last.
      if (kind == g_emPlantKind::HighPlant) plant->showFall();
      if (isSolid(kind)) {
        plant->DoHarvest(nullptr, false);
        plant->DoDrop(nullptr, false);
      }
      if (kind == g_emPlantKind::HighPlant) plant->CutRemove();
      if (kind == g_emPlantKind::Mine) ThingMgr::Instance->RemoveThing(plant);
    }
    return true;
  });
}

void callHelpers(Map& map) {
  constexpr int Helpers = 5, Grade = 12;
  // Serves only as the material for the puppets, so it is made once for all five and removed when
  // they are done.
  Ref core = ThingMgr::Instance->AddItemThing(0, "Item_StarEssence");
  for (int i = 0; i < Helpers; ++i) {
    Npc* puppet = ThingMgr::Instance->AddPuppet(Grade, map.RandomBronGrid(), core);
    puppet->PropertyMgr->ModifierProperty("MoveSpeed", 50);
    puppet->SetName(TFMgr::Get("太虚傀儡"));
  }
  ThingMgr::Instance->RemoveThing(core);
}

void standAWhile(Npc& npc, float seconds, const char* animation, const Str& doing) {
  npc.JobEngine->BeginJobImmediately(newJob<JobIdle>(seconds, animation, doing));
}

}  // namespace

void World::PlayerReady() {
  auto watch = GameWatch::Instance();
  // A game begins once: each beginning gets a slot of its own.
  if (!watch->TrueQuit) {
    // BeginEvent clears TrueQuit, in a sandbox at once and otherwise after a name is chosen. From
    // then on there is nobody to greet and nothing to unlock, and only the main window opens.
    Stage::Get().ShowWindow("Wnd_GameMain");
    return;
  }
  for (auto& npc : map->Things->GetPlayerActiveNpcs().copy()) greet(npc, *this);
  // BeginEvent later shows GongList[0], so the list must have an entry before that task starts.
  // The upper bound of the draw is excluded, which gives indexes 0 to 4.
  if (SchoolMgr::Instance->GongList.empty())
    SchoolMgr::Instance->UnLockGong(FirstGongs[RandomRange(0, int(std::size(FirstGongs)))]);
  if (GameMode == g_emGameMode::Build) callHelpers(*map);
  if (watch->OldData && !watch->OldData->SchoolName.empty()) inherit(*this, watch->OldData);
  watch->StartMonoCoroutine(BeginEvent());
}

// Leads from the black of the story to the running game: story, name and first save, then normal
// speed, then the dog, the teacher and the first rain. Build mode founds its sect in between and
// saves under the sect's name; sandbox modes stop once the view is set. The player can leave
// during any wait, so the world is compared with Instance before the task goes on.
Task<> World::BeginEvent() {
  // Keeps this world alive for the whole task, even when another has replaced it.
  Ref<World> keep = this;
  Ref watch = GameWatch::Instance();
  using Mode = g_emGameMode;
  Mode mode = watch->Mode;
  const bool sandbox = isSandbox(mode);
  Stage::Get().Changed("opening", true);
  // The game almost stands still during the opening: a hundred real seconds count as one.
  Engine::Time::setScale(0.01f);
  watch->PlayBGM("bgm_open", false);
  if (sandbox) watch->TrueQuit = false;
  // Drawn once and used twice, so the view after the opening is the place that showed behind it.
  const int firstView = map->RandomBronGrid();
  Stage::Get().LookAt(firstView);  // it already shows behind the question for a name
  if (mode == Mode::Build) {
    co_await tellStory(TFMgr::Get(Illusion), 1.4f);
  } else if (!sandbox) {
    co_await tellStory(TFMgr::Get(watch->OldData ? Rescue : "数日逃亡之后……"), watch->OldData ? 12 : 1.4f);
    // Shared between the answer and the waiting condition, so an answer that comes after this task
    // has ended still has somewhere to go.
    auto name = std::make_shared<Str>();
    Stage::Get().AskSaveName(GameUlt::GetDefaultSaveName(), [name](Str chosen) { *name = chosen; });
    // A change of world ends the wait too; otherwise it would go on for a name that nobody gives
    // any more.
    std::function<bool()> chosen = [name, keep] { return World::Instance != keep || !name->empty(); };
    co_await Until(chosen);
    if (World::Instance != keep) co_return;  // he has left
    watch->TrueQuit = false;                 // a save from before would never begin
    EventMgr::Instance->EventTrigger(g_emEvent::OnGameStart, nullptr, {*name});
    co_await saveAs(*name, true);
  }
  if (World::Instance != keep) co_return;
  // Counts the games that got through the opening. A value of 1 further down therefore means the
  // player's first.
  ++GlobleDataMgr::Instance->NewCount;
  GlobleDataMgr::Instance->modifier = true;
  MainManager::Instance->Play(1, false);
  Stage::Get().Changed("opening", false);
  if (mode == Mode::Build) {
    SchoolMgr::Instance->CreateSchool();
    // The sect is founded by the player at some later moment, and its Prefix, the name of the
    // save, is read only after that.
    std::function<bool()> founded = [keep] { return World::Instance != keep || SchoolMgr::Instance->Created; };
    co_await Until(founded);
    if (World::Instance != keep) co_return;
    co_await saveAs(SchoolMgr::Instance->Prefix, false);
    if (World::Instance != keep) co_return;
  }
  Stage::Get().LookAt(firstView);
  if (sandbox) co_return;
  co_await Seconds(3);
  if (World::Instance != keep) co_return;
  // CallDog sets CallAffixDog, so the dog comes once. LoadStart makes the same check for games
  // saved before it came.
  if (!CallAffixDog && AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::CallLsDog) > 0) co_await CallDog(0);
  while (World::Instance == keep && !MutationMgr::Instance->m_TriggerPreparePhaseDatas.empty()) co_await NextFrame();
  if (World::Instance != keep) co_return;
  if (!WorldDebugValue::NoTeacher) {
    Stage::Get().ShowWindow("Wnd_SelectGongs2", {SchoolMgr::Instance->GongList[0]});
    if (!HasTeacher) co_await ShowTeacher();
    // A minute by the world's clock, so a paused game doesn't use it up.
    co_await passes(keep, 60);
  }
  if (World::Instance == keep && GlobleDataMgr::Instance->NewCount == 1) Weather->BeginWeather("Rainstorm_Long");
}

// Brings the teacher onto the map and lets him greet. BeginEvent waits for this task, while
// LoadStart starts it on its own for a game saved before he came. If guidance is switched off it
// ends at once and leaves HasTeacher unset.
Task<> World::ShowTeacher() {
  Ref<World> keep = this;
  if (WorldDebugValue::NoTeacher || RuntimeVar::get_Var()->NoTeacher > 0) co_return;
  co_await passes(keep, 5);
  if (World::Instance != keep) co_return;
  co_await passes(keep, 0.1f);
  if (World::Instance != keep) co_return;
  Ref<Npc> teacher = GetTeacher();
  // Set before it is known whether there is a teacher, so a failed attempt isn't repeated at the
  // next load.
  HasTeacher = true;
  GameEventMgr::Instance->TriggerEvent(EventId::UnexpectedGuest, teacher);
  if (!teacher) co_return;
  Stage::Get().Changed("follow", teacher);
  clearGround(*map, teacher->Key);
  Stage::Get().ShowEffect(EffectId::Arrival, teacher->Pos, 10);
  teacher->SetSpecialFlag(g_emNpcSpecailFlag::TeachFlag, 1);
  co_await Seconds(1);
  if (World::Instance != keep) co_return;
  co_await teacherSays(TeacherSaying::Greeting);
  co_await Seconds(2);
  if (World::Instance != keep) co_return;
  // Sent without a teacher this time, which lets go of the one set above.
  Stage::Get().Changed("follow");
  Stage::Get().Changed("teacher has spoken");
}

// Creates the teacher, puts him on the map as a friend and equips him. Returns null if he can't be
// made, and nothing has been added to the map then.
Npc* World::GetTeacher() {
  Ref teacher = NpcRandomMechine::MakeReincarnateNpc(Teacher);
  if (!teacher) return nullptr;
  // Birth cells without an item are preferred; if each has one, any birth cell will do. With three
  // free cells the draw gives 0 to 2, so the index fits.
  std::vector<int> free;
  for (int key : map->BornSpace)
    if (!map->Things->GetThingAtGrid(key, g_emThingType::Item)) free.push_back(key);
  int key = free.empty() ? map->RandomBronGrid() : free[RandomRange(0, int(free.size()))];
  NpcMgr::Instance->AddNpc(teacher, key, map, g_emFightCamp::Friend);
  ThingMgr::Instance->EquptNpc(teacher, 10, g_emNpcRichLable::Richest, {.talisman = true});
  if (ItemThing* sword = teacher->GetFirstAtkFabao())
    FightMgr::Instance->FabaoMgr->CreateFaBao(sword, teacher, 0, g_emFaBaoMode::Practice);
  teacher->AddModifier("SysTeacherModifier");
  teacher->Needs->AddNeedValue(g_emNeedType::Practice, 9999);
  standAWhile(*teacher, 1, "Jumpoffjian", TFMgr::Get("落地"));
  teacher->TargetMode = 2;
  return teacher;
}

// The dog appears at a walkable cell near the centre of the birth place. BeginEvent calls it
// without delay, LoadStart with 10 seconds.
Task<> World::CallDog(float time) {
  Ref<World> keep = this;
  if (time > 0) co_await Seconds(time);
  if (World::Instance != keep) co_return;
  int key = map->GetWalkableAround(map->BornCenter, 30, true);
  Ref<Npc> dog = ThingMgr::Instance->AddNpc("LsDog", key, map, g_emFightCamp::Friend);
  MiscellaneousSaveMgr::Instance->DataFactory->SetInt("CallLsDog", 1);
  if (dog) MessageMgr::Instance->AddMessage(MessageId::FollowedIntoTheHills, {dog}, dog->GetName());
  // Set even if no dog could be made, so a later load doesn't call again.
  CallAffixDog = true;
}

Task<> World::Long() {
  // No world is held here: after the wait the rain falls on whichever world is current.
  co_await Seconds(20);
  if (GlobleDataMgr::Instance->NewCount == 1 && World::Instance)
    World::Instance->Weather->BeginWeather("Rainstorm_Long");
}

// Years after the end of the sect somebody comes by. A game that was saved once they had passed goes on from there.
Task<> World::NewBorn() {
  constexpr float OnTheWay = -1;  // the seconds are over, but the sect can't end once more
  Ref<World> keep = this;
  // Step starts this task with Newborn at 0, and the old sect is removed. LoadStart starts it with
  // -1, when that has already been done and must not happen twice.
  if (Newborn < 0)
    co_await FixedStep();  // until the loaded game begins
  else
    map->RandomKillSchool();
  // Set before the story's long wait, so a game saved during it continues here after a load.
  Newborn = OnTheWay;
  co_await tellStory(TFMgr::Get("春去冬来，草长莺飞。数年后……"), 5);
  if (World::Instance != keep) co_return;
  ReincarnateData* born = nullptr;
  // A successful draw takes the newcomer from those who are born again; if there is no such data,
  // a random human comes instead.
  if (RandomRate(NpcMgr::Instance->ThinkReincarnateRate(0.001f))) born = NpcMgr::Instance->RandomReincarnateData(true);
  Ref npc = born ? NpcRandomMechine::RandomNpc("Human", born->Sex, 0, {}, born->LastName, born->FristName, true)
                 : NpcRandomMechine::RandomNpc("Human");
  // Newborn stays at -1 here, so the next load tries once more.
  if (!npc) co_return;
  ThingMgr::Instance->EquptNpc(npc, 0, g_emNpcRichLable(RandomRange(0, 5)));
  npc->SetCamp(g_emFightCamp::Player);
  npc->ChangeRank(g_emNpcRank::Worker);
  npc->AddModifier("Character_Initialization");
  npc->AddMood("BaseExpect1");
  NpcMgr::Instance->AddNpc(npc, map->RandomBronGrid(), map, g_emFightCamp::Player);
  if (BiomeDef* biome = map->get_Biomedef())
    for (auto& group : biome->BeginItem2) {
      ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, group->Name);
      // A count below 1 stands for a full stack: 0 with a MaxStack of 50 drops 50. If the item has
      // no definition, the count is passed on as it is.
      map->DropItems(group->Name, group->Stuff, group->Count < 1 && def ? def->MaxStack : group->Count, npc->Key);
    }
  // Cleared only now, with the newcomer and the goods on the map; sooner, a save could have lost
  // them.
  Newborn = 0;
  standAWhile(*npc, 20, "ksLRDL", TFMgr::Get("观察四周"));
  // Shorter than the 20 seconds of the idle job, so the newcomer is still looking around when the
  // view turns there.
  co_await Seconds(11);
  if (World::Instance != keep) co_return;
  Stage::Get().LookAt(npc->Key);
  GameEventMgr::Instance->TriggerEvent(NewLife, npc);
}

}  // namespace Tolvaran
