// Raiders, beasts of heaven and great foes: who comes, where they enter, and how the player hears of it.
#include "assets/tf_mgr.h"
#include "core/script/piles.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_dir.h"
#include "defs/most_made.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/drawn_races.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/fill_ling.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

class AddJoinerData;

// --- Who comes ---

namespace {
// A row of GameDefine::mapPowerLevel2Data.
struct Strength {
  // Bounds for draw(), so the budget is at least lowest and stays below highest.
  int lowest = 0, highest = 0;  // budget, from which stronger enemies take more
  int level = 0;                // highest cultivation level
  // elites bounds how many of a group are elites, and the other three apply to elites alone:
  // learning is an upper bound for draw(), money is hundredths (50 is passed on as 0.5), and ling
  // is what each year of age adds to the maximum.
  int elites = 0, learning = 0, money = 0, ling = 0;

  // Rows outside the table are clamped to its first or last one, so a power level beyond the end
  // means the strongest row. Each row must hold at least seven numbers in this order.
  explicit Strength(int row) {
    auto& rows = GameDefine::mapPowerLevel2Data;
    const List<int>& v = rows[std::clamp(row, 0, rows.Count() - 1)];
    lowest = v[0], highest = v[1], level = v[2], elites = v[3], learning = v[4], money = v[5], ling = v[6];
  }
};
}  // namespace

// The upper end is left out, as with RandomRange, so draw(1, 4) gives 1, 2 or 3. Equal or reversed
// bounds give the lower argument, which lets callers pass a range of nothing.
static int draw(int from, int to) { return from < to ? World::RandomRange(from, to) : from; }

// Nobody who comes to fight is young.
static void age(Npc* npc) {
  // Of the years left, less one, two thirds to seven eighths go by. With a maximum of 100 and an
  // age of 20, 79 are left and 52.7 to 69.1 are added, so the newcomer is about 73 to 89 and still
  // has years to live. Whoever has nothing left stays as old as he is.
  float left = npc->get_MaxAge() - npc->get_Age() - 1;
  if (left > 0) npc->PropertyMgr->AddAge(World::RandomRange(left * 2 / 3, left * 7 / 8), false);
}

// Must run after age(), because the higher maximum is reckoned from the age: 80 years at 5 a year
// make 400.
static void giveLing(Npc* npc, int perYear) {
  npc->PropertyMgr->ModifierProperty("NpcLingMaxValue", 0, 0, npc->PropertyMgr->Age * perYear);
  // Emptied first, so that the amount below is a share of the new maximum and not added to what
  // was there.
  npc->AddLing(-npc->get_LingV());
  float difficulty = GameEventMgr::Instance->GetCurDriver()->FightDifficultCoefficient;
  npc->AddLing(npc->get_MaxLing() * World::RandomRange(0.75f, 1.f) * difficulty);
}

// Makes the enemies without putting them on the map, which is left to enter(). It buys one after
// the other from a budget until the rest can't pay for a level two below the top, or MostMade is
// reached. One is tried even if the budget is too small for it.
List<Ref<Npc>> Map::CallEnemies(const Str& race, int powerlevel, g_emNpcRichLable lable, bool makerelation, int pp,
                                bool onlyone, int school) {
  Strength strength(powerlevel);
  // A pp of 1 or more replaces the drawn budget, but levels and elites still come from the row.
  int budget = pp >= 1 ? pp : draw(strength.lowest, strength.highest);
  int low = std::max(strength.level - 2, 0);
  // Drawn once for the whole group and used up from the front: with 3 in the row, the first one to
  // three enemies above level 0 are elites.
  int elites = strength.elites < 1 ? strength.elites : World::RandomRange(1, strength.elites + 1);
  List<Ref<Npc>> enemies = List<Ref<Npc>>::make();
  while ((budget >= GameDefine::GetNpcGongPower(low) && enemies.Count() < MostMade) || enemies.empty()) {
    // Starts at the top and sinks to what the budget can pay for. Level 0 is taken whatever it
    // costs, so the budget may fall below zero, which the loop condition bears.
    int level = strength.level;
    while (level > 0 && GameDefine::GetNpcGongPower(level) > budget) --level;
    // Now and then a weaker one comes, for variety within the group. The test against low matters
    // for the first enemy of a poor group, whose level may already have sunk beneath it.
    if (level > 0 && World::RandomRate(0.3f) && low <= level) level = draw(low, level + 1);
    int cost = GameDefine::GetNpcGongPower(level);
    bool elite = elites >= 1 && level >= 1;
    int learning = elite && strength.learning >= 1 ? draw(1, strength.learning) : 0;
    if (elite) --elites;
    // A school decides the race of its people, and the race that was passed in then goes unused
    // for them.
    SchoolData* from = school >= 1 ? SchoolGlobleMgr::Instance->GetSchoolData(school) : nullptr;
    Str kind = from ? from->Race : race;
    Npc* npc = ThingMgr::Instance->CallNpc(NpcMgr::Instance->GetRandomRace(kind), lable, level, learning,
                                           elite ? strength.money / 100.f : 0, school, true);
    // Failing ends the loop even when nobody was made yet, so callers must expect an empty list.
    if (!npc) break;
    if (npc->get_MoodData()) npc->get_MoodData()->RemoveMoodByGroup("BecomeDisciple");
    age(npc);
    // Only now, since giveLing() needs the final age.
    if (elite && strength.ling > 0) giveLing(npc, strength.ling);
    enemies.Add(npc);
    budget -= cost;
    if (onlyone) break;
  }
  // Judged by the race passed in, not by that of the school: an empty one makes no relations. They
  // are made after the loop because MakeRelation takes the whole group.
  RaceDef* kind = makerelation && !race.empty() ? NpcMgr::Instance->GetRaceDef(race) : nullptr;
  if (kind && kind->RaceType == g_emNpcRaceType::Wisdom)
    for (int i = 0; i < enemies.Count(); ++i) NpcRandomMechine::MakeRelation(i, enemies, false);
  // Listeners hear of the enemies before these stand on the map, and before it is known who finds
  // a way in.
  EventMgr::Instance->EventTrigger(g_emEvent::AddEnemies, nullptr, {enemies, powerlevel, int(lable), school});
  return enemies;
}

// --- Where they enter ---

namespace {
// How enemies behave once they are here.
struct Arrival {
  float atkwait, atktime;
  // 0 means that they attack of their own accord. Any other value is the cell around which they
  // roam.
  int staykey;
  float staytime;
  int school;
  g_emEnemyType type;
  // Only a reference, so an Arrival must not outlive the call that was given the callback.
  const Action<Npc*>& then;
  g_emFightCamp camp;
};
}  // namespace

static void entitle(Npc* npc, int school) {
  int stage = npc->get_Practice() ? int(npc->get_Practice()->get_GongStateLevel()) : 0;
  Str title = SchoolGlobleMgr::Instance->GetSchoolName(school) + TFMgr::Instance->get_SpaceConnectStr() +
              GameDefine::NpcLevel2TitleName[std::clamp(stage, 0, GameDefine::NpcLevel2TitleName.Count() - 1)];
  // The level shown with the title lags one behind the stage and stays within 0 to 4: stage 3
  // gives 2, stage 0 gives 0.
  npc->SetTitle(npc->AddTitle(title, 0, {}, std::clamp(stage - 1, 0, 4)));
}

static void enter(Map* map, Npc* npc, int key, const Arrival& how) {
  npc->EnemyType = how.type;
  NpcMgr::Instance->AddNpc(npc, 0, map, how.camp);
  if (auto body = npc->FightBody.get()) {
    // Without a place to stay it is an attacker and goes on by itself. With one, both are off.
    body->AutoNext = body->IsAttacker = how.staykey == 0;
    body->AttackWait = how.atkwait;
    body->AttackTime = how.atktime;
  }
  constexpr int Anybody = 2;
  npc->TargetMode = Anybody;
  npc->SchoolID = how.school;
  if (how.school > 0) entitle(npc, how.school);
  npc->SetPostion(key);
  if (how.staykey) npc->BornGrid = how.staykey;  // it roams there
  // Runs when the enemy already has its camp, title and cell, so the callback can rely on them and
  // change them.
  if (how.then) how.then(npc);
  if (how.staytime > 0) npc->AddModifier("SysGodMonsterModifier", 1, false, 1, how.staytime);
}

// Calls back for the cells around one from which enemies reach the goal, or, without a goal, on which they can stand,
// until it answers false.
template <class F>
static void eachEntry(Map* map, int around, int goal, F&& act) {
  // Answering true goes on to the next cell. If no cell within this reach is open, act is never
  // called, and callers learn of it only from their own count.
  GridMgr::Inst->DoAroundKey(around, 50, [&](int, int key) {
    // The path is tried from the entry to the goal, so a walled-in cell is passed over even if one
    // could stand there.
    bool open =
        goal ? map->CheckPath(key, goal, g_emPathEndMode::OnPos, {.seen = false}) >= 1 : map->CheckGridWalkAble(key);
    return !open || act(key);
  });
}

static void announce(const Str& sign, const List<Ref<Thing>>& who) {
  if (sign == "A") MessageMgr::Instance->AddMessage(MessageId::RareBeastNearby, who);
  if (sign == "E") MessageMgr::Instance->AddMessage(MessageId::RaidersComing, who);
}

// Makes a whole group and gives each its own cell near bkey. True means that at least one came in,
// not that all did.
bool Map::AddEnemyAtKey(InOut<List<Ref<Npc>>> enemies, const Str& race, const Str& sign, int bkey, int powerlevel,
                        g_emNpcRichLable lable, float atkwait, float atktime, int pp, int staykey, float staytime, int,
                        int school, g_emEnemyType enemttype, bool onlyone, const Action<Npc*>& cb, g_emFightCamp camp,
                        bool checkpath) {
  int goal = 0;
  if (checkpath) {
    List<Ref<Npc>> people = Things->GetPlayerActiveNpcs();
    // Asked before anybody is made, so there is nobody to remove again.
    if (people.empty()) return false;
    goal = people[0]->LastWalkable;
  }
  enemies = CallEnemies(race, powerlevel, lable, true, pp, onlyone, school);
  const List<Ref<Npc>>& all = enemies;
  // Counts down and serves as index too: those from waiting onwards are in, those before it are
  // not. With five enemies and three open cells, 4, 3 and 2 enter, waiting ends at 2, and 0 and 1
  // are removed.
  int waiting = all.Count();
  if (waiting == 0) return false;
  Arrival how{atkwait, atktime, staykey, staytime, school, enemttype, cb, camp};
  eachEntry(this, bkey, goal, [&](int key) {
    enter(this, all[--waiting], key, how);
    return waiting > 0;
  });
  for (int i = 0; i < waiting; ++i) ThingMgr::Instance->RemoveThing(all[i]);
  if (waiting == all.Count()) return false;
  List<Ref<Thing>> entered;
  // Backwards, which is the order they came in, so entered[0] is the first to arrive and the one
  // the camera turns to.
  for (int i = all.Count() - 1; i >= waiting; --i) entered.Add(all[i]);
  announce(sign, entered);
  // Only raiders draw the player's eye. For a beast the message has to do.
  if (sign == "E") {
    Stage::Get().LookAt(entered[0]->Key);
    Stage::Get().Changed("select when free", entered[0]);
  }
  return true;
}

bool Map::AddEnemyAtKey(const Str& race, const Str& sign, int bkey, int powerlevel, g_emNpcRichLable lable,
                        float atkwait, float atktime, int pp, int staykey, float staytime, int msgid, int school,
                        g_emEnemyType enemttype, bool onlyone, const Action<Npc*>& cb, g_emFightCamp camp,
                        bool checkpath) {
  List<Ref<Npc>> enemies;
  return AddEnemyAtKey(enemies, race, sign, bkey, powerlevel, lable, atkwait, atktime, pp, staykey, staytime, msgid,
                       school, enemttype, onlyone, cb, camp, checkpath);
}

// Brings in somebody who exists already. If no cell is found he is left as he was, and remains the
// caller's to keep or remove.
bool Map::AddEnemyAtKey(Npc* npc, const Str& sign, int bkey, float atkwait, float atktime, int staykey, float staytime,
                        int, int school, g_emEnemyType enemttype, const Action<Npc*>& cb, g_emFightCamp camp,
                        bool checkpath, int npckey) {
  int goal = checkpath ? npckey : 0;
  // npckey spares the search for a goal. Without it the first of the player's people is the goal,
  // and with none of them there nobody enters.
  if (checkpath && !goal) {
    List<Ref<Npc>> people = Things->GetPlayerActiveNpcs();
    if (people.empty()) return false;
    goal = people[0]->Key;
  }
  bool entered = false;
  eachEntry(this, bkey, goal, [&](int key) {
    npc->MakeTianqian(npc->Seed, false);
    enter(this, npc, key, {atkwait, atktime, staykey, staytime, school, enemttype, cb, camp});
    entered = true;
    // One cell is enough, so the search ends here.
    return false;
  });
  if (entered) announce(sign, {npc});
  return entered;
}

// The 0 for staykey makes them attackers, and the 0 for staytime sets no end to their stay.
bool Map::AddEnemyAtSide(InOut<List<Ref<Npc>>> enemies, const Str& race, g_emThingDir dir, int powerlevel,
                         g_emNpcRichLable lable, float atkwait, float atktime, int pp, int school, const Str& sign) {
  return AddEnemyAtKey(enemies, race, sign, GetRandomSideKey(dir), powerlevel, lable, atkwait, atktime, pp, 0, 0, 41,
                       school);
}

bool Map::AddEnemyAtSide(const Str& race, g_emThingDir dir, int powerlevel, g_emNpcRichLable lable, float atkwait,
                         float atktime, int pp, int school, const Str& sign) {
  List<Ref<Npc>> enemies;
  return AddEnemyAtSide(enemies, race, dir, powerlevel, lable, atkwait, atktime, pp, school, sign);
}

bool Map::AddGodAnimal(const Str& race, float staytime) {
  // Starts at 1 because a staykey of 0 would turn the beast into an attacker. It enters at the
  // side and roams around this cell.
  int around = World::RandomRange(1, GridMgr::Inst->GridCount);
  return AddEnemyAtKey(race, "A", GetRandomSideKey(g_emThingDir::None), 0, g_emNpcRichLable::Normal, 0, 0, 1, around,
                       staytime, 51);
}

// --- Great foes ---

// Some bosses grow with the difficulty, and so do the parts of their bodies that fight.
static void strengthen(Npc* boss, float scale) {
  RaceDef* race = boss->get_Race();
  // The race's modifier takes only what exceeds 1, the parts take the whole scale: at 1.5 that is
  // 0.5 here and 1.5 below.
  if (!race->ImmortalScaleModifier.empty()) boss->AddModifier(race->ImmortalScaleModifier, scale - 1);
  for (auto& part : race->FightParts) {
    if (part->ImmortalScaleModifier.empty()) continue;
    FightPartData* state = boss->FightParts.get(part->Name);
    // Parts fight as persons of their own, found by their id. One whose state is not 0, or who
    // can't be found, is passed over.
    Npc* body = state && state->St == 0 ? Npc::byId(state->ID) : nullptr;
    if (!body) continue;
    body->AddModifier(part->ImmortalScaleModifier, scale);
    fillLing(body);
  }
}

// Each boss that is made raises InFightB by one, and BossFightEnd() must lower it again. If none
// can be made, null comes back with no message and no change to that count.
Npc* Map::CallBoss(const Str& name, int key, bool NoEnter) {
  Npc* boss = ThingMgr::Instance->AddNpc(name, key, this, g_emFightCamp::Enemy);
  if (!boss) return nullptr;
  RuntimeVar& vars = *RuntimeVar::get_Var();
  float scale = name == "Boss_Long"      ? vars.DragonPowerScale
                : name == "Boss_Feng"    ? vars.FengPowerScale
                : name == "Boss_Zhulong" ? vars.ZhulongPowerScale
                                         : 1;
  // A scale of 1 or less leaves the boss as its race defines it.
  if (scale > 1) strengthen(boss, scale);
  if (NoEnter) boss->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_NOENTERSKILL);
  boss->Face2Pos(GridMgr::Inst->GetGrid(key, g_emGridDir::Down));
  boss->ChangeRank(g_emNpcRank::Disciple);
  boss->TargetMode = 2;
  // After strengthen(), so that it is filled as the stronger body it now is.
  fillLing(boss);
  boss->FightWith(nullptr);
  MessageMgr::Instance->set_InFightB(MessageMgr::Instance->get_InFightB() + 1);
  // It leaves within a day, which at the highest speed would be over before one has seen it. A warning stops the game.
  PlayerNews::message(MessageId::MonsterAppeared, boss, boss->get_Race()->DisplayName);
  return boss;
}

void Map::BossFightEnd() {
  auto& messages = *MessageMgr::Instance;
  // Held at zero, so that an end without a beginning doesn't spoil the count for the next boss.
  messages.set_InFightB(std::max(messages.get_InFightB() - 1, 0));
}

// --- Those who were on their way ---

static bool isKnownRace(const Str& name) {
  // An empty name counts as known, because for enemies a school may supply the race.
  if (name.empty() || isDrawnRace(name) || NpcMgr::m_mapRaceDefs.ContainsKey(name)) return true;
  NpcMgr::Instance->GetRaceDef(name);  // it may be a slip: the log tells of it
  return false;
}

void Map::letArrive() {
  float now = World::Instance->get_TolSecond();
  // Gathered first, since the loop below takes entries out of DelayJoiners, which must not happen
  // while going through it. The references also keep an entry alive once it is off that list.
  auto arrived = List<Ref<AddJoinerData>>::make();
  for (auto& due : DelayJoiners)
    if (due->Trigger <= now && isKnownRace(due->Race)) arrived.Add(due);  // others wait until their mod is back
  for (auto& due : arrived) {
    // Lives to the end of the round, so both the event and the arrival happen under it.
    const ScriptPiles::Fulfils announced(due);
    GameEventMgr::Instance->TriggerEvent(due->Enemy ? GameDefine::EVENTID_ENEMY : GameDefine::EVENTID_JOINER);
    // Removed before anybody comes, and whatever comes of it: enemies who find no way in are not
    // tried again.
    DelayJoiners.Remove(due);
    if (!due->Enemy) AddJoiner(due->Race, due->Count, due->Level, 0, due->FB);
    // Count means groups here, not heads: 3 makes three separate groups, each with its own entry
    // cell and budget. Joiners skip the loop through its condition and come in one call.
    for (int n = 0; due->Enemy && n < std::min(due->Count, MostMade); ++n)
      AddEnemyAtSide(due->Race, g_emThingDir::None, due->Level, due->Rich, 0, due->AtkTime, 0, due->School);
  }
}

}  // namespace Tolvaran
