// What a loaded world still needs.
#include "assets/tf_mgr.h"
#include "core/tasks/coroutine.h"
#include "core/text/name_hash.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/map.h"
#include "map/procession.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "save/globle_data_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/challenge_helper.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

void World::LoadStart() {
  // The former sect is registered anew at each load, from the three facts that inherit stored.
  if (OldData* old = SchoolMgr::Instance->OldSchoolData) InitOldSchool(old->Name, old->Rank, old->Master);
  // The copy from the save can leave these three null, so they are filled before anything below
  // uses them.
  if (!WorldFlags) WorldFlags = Dict<int, int>::make();
  if (!ReincarnateSee) ReincarnateSee = List<int>::make();
  if (!FuSaves) FuSaves = Dict<Str, float>::make();
  map->AfterLoad();
  if (!map->Seed.empty()) GlobleSeed = nameHash(map->Seed);
  Weather->LoadInit(map);
  bool mourning = KongMing;
  // Runs what belongs to a new day, such as the DayChange event and the weather, without raising
  // DayCount.
  ChangeDay();
  KongMing = mourning;  // it is still the same day
  // Step and Render do nothing until this is set, so time stands still while the lines above run.
  IsStart = true;
  if (LingView) Stage::Get().get_MapPicture()->UpdateLingTex();
  if (GameMode == g_emGameMode::Challenge) {
    // The helper isn't saved; it is built again from the saved ChallengeIndex.
    CHelper = new ChallengeHelper(ChallengeIndex);
    CHelper->Enter();
  }
  bool normal = GameMode == g_emGameMode::Normal || GameMode == g_emGameMode::HardCore;
  // Only for a game saved at its very beginning: with a DayCount of 2 the teacher no longer comes.
  if (!HasTeacher && normal && DayCount <= 1) KCoroutine::StartCoroutine(ShowTeacher());
  KCoroutine::StartCoroutine(endProcession(map));
  // A negative value means that the save was made while the newcomer was on the way.
  if (Newborn < 0 && !inAdventure()) KCoroutine::StartCoroutine(NewBorn());
  GameFix();
  const bool wantsDog = AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::CallLsDog) > 0;
  if (wantsDog && !CallAffixDog && !isAdventure(GameMode))  // it has joined the sect, and stays at home
    KCoroutine::StartCoroutine(CallDog(10));
}

// A save that has the old sect's people or treasure, and has lost its name.
static void askForOldSect() {
  Action<Str> named = [](const Str& name) {
    Ref old = new OldData;
    // An empty answer gets a default name, so the sect has one in any case.
    old->Name = name.empty() ? TFMgr::Get("老门派") : name;
    old->Rank = g_emPrestigeRank(1);
    old->Master = TFMgr::Get("神秘大能");
    // Stored as well as registered, so the next load finds the data and doesn't ask again.
    SchoolMgr::Instance->OldSchoolData = old;
    World::Instance->InitOldSchool(old->Name, old->Rank, old->Master);
  };
  Stage::Get().Changed("old sect is nameless", Value(named));
}

void World::GameFix() {
  float version = GameWatch::Instance()->LoadVersion;
  // A version of 0 or less skips both repairs. Version 0.95 only has the flag reset, while 0.94
  // also has the food cleaned.
  if (version > 0 && version < 0.9908f) SetFlag(100022, 0);
  if (version > 0 && version <= 0.9462f) GlobleDataMgr::Instance->CleanFood();
  // Names or a treasure without OldSchoolData show that there was an old sect.
  if (auto& sect = *SchoolMgr::Instance; !sect.OldSchoolData && (!sect.OldNames.empty() || sect.OldFbao > 0))
    askForOldSect();
  CheckFinaleAll(0);
}

// Makes the former sect known to the world: it adds the school under its fixed ID and gives the
// sect's place the same name. A new game, a load and the answer about a nameless sect all come
// through here.
void World::InitOldSchool(const Str& schoolname, g_emPrestigeRank rank, const Str& master) {
  Ref sect = new SchoolData;
  sect->ID = GameDefine::OLD_SCHOOLID;
  sect->Name = schoolname;
  sect->Rank = rank;
  sect->Desc =
      formatText(TFMgr::Get("由{0}一手创建的修行门派，自成立以来，便如异军突起，短短数年便成就宗师气象，于修行界占"
                            "据一席之地，留下赫赫威名。"),
                 master);
  SchoolGlobleMgr::Instance->AddNewSchool(sect->ID, sect);
  PlaceDef* seat = PlacesMgr::Instance->GetPlaceDef("Place_OldSchool");
  // Changes the definition itself, so whatever reads this place afterwards sees the sect's name.
  seat->DisplayName = schoolname;
  seat->Desc = TFMgr::Get(
      "江湖名门{0}所处之地，原本只是一座无人问津的荒山，但所谓山不在高，有仙则灵。此地经过{0}"
      "几代弟子数百年发展，早已成为仙家洞天福地。",
      {schoolname});
}

}  // namespace Tolvaran
