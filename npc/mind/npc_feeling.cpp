/*
 * Turns what surrounds a person and the state of his body into moods, health states, illness and
 * contact with others. Step sets the health states on each call and does the rest once per
 * interval: air, temperature, pain, consciousness and light for all but puppets, then feelOwnState
 * for the player's. That one judges rooms, clothes and beauty, and ends by looking around. Graded
 * moods get their names from level(), and calm() takes a whole group away. The look around goes
 * through eachInSight, which counts on Crowd::cells having the order of NpcList.
 */
#include "npc/mind/npc_feeling.h"

#include "core/text/name_hash.h"
#include "defs/biome_def.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/map_property.h"
#include "map/enums/weather_kind.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/relation_level.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "practice/understanding.h"
#include "things/crowd.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
using Health = g_emNpcHealthState;
using Body = g_emNpcBasePropertyType;
using Race = g_emNpcRaceType;

// How many of the thresholds a value exceeds.
int above(float v, std::initializer_list<float> thresholds) {
  int n = 0;
  for (float t : thresholds) n += v > t;
  return n;
}

// Not symmetric: an animal may turn to a Wisdom, but a Wisdom doesn't turn to an animal.
bool mayTalk(Race looker, Race other) {
  return (looker == Race::Animal && (other == Race::Animal || other == Race::Wisdom)) ||
         (looker == Race::Wisdom && other == Race::Wisdom);
}

bool blind(Npc* npc) { return npc->CheckSpecialFlag(Flag::LostEye) >= 2; }

}  // namespace

void NpcFeeling::mood(const Str& name, const Str& ex) { me->AddMood(name, ex); }
void NpcFeeling::calm(const Str& group) {
  if (NpcMoodMgr* moods = me->get_MoodData()) moods->RemoveMoodByGroup(group);
}
// Grade 0 means no mood and clears the group; otherwise the name is built, so Pain and 2 give
// Pain2.
void NpcFeeling::level(const Str& group, int level) { level ? mood(group + std::to_string(level)) : calm(group); }

void NpcFeeling::Step(float dt) {
  if (me->get_IsPuppet()) return;
  Step_HealthState();
  curTime += dt;
  if (curTime < GameDefine::NPC_FEELING_INTERVAL) return;
  // A curTime above 9000 marks the first round. Only then is the restart random, and since later
  // rounds restart from 0, people stay spread out over the interval.
  bool first = curTime > 9000;
  curTime = first ? World::RandomRange(0.f, GameDefine::NPC_FEELING_INTERVAL) : 0;  // not all at the same time
  EnvironmentDisease(dt);
  bool clothesWouldHelp = Step_Temperature();
  Step_Pain();
  Step_Cons();
  Step_Light();
  if (me->get_IsPlayerThing()) feelOwnState(clothesWouldHelp);
}

void NpcFeeling::feelOwnState(bool clothesWouldHelp) {
  if (me->HasSpecialFlag(Flag::WorkBroken)) gatherUnderstanding(*me);
  // Step_Temperature, Step_Pain and the others have already set their moods in this round, so they
  // are taken off again here, and the return keeps the rest from adding more.
  if (me->CheckHealthState(Health::Coma)) {
    for (const char* group : {"Temperature", "Pain", "Consciousness", "Light", "BeautyExpect", "BedroomExpect",
                              "NeedTrousers", "NeedClothes", "ClothesExpect", "ClosedRoom"})
      calm(group);
    return;
  }

  AreaRoom* room = me->AtRoom;
  room && !room->get_IsConnected() ? mood("ClosedRoom") : calm("ClosedRoom");
  WeatherMapData* weather = World::Instance->Weather;
  if (weather && weather->CurWeather != g_emWeatherKind::None && weather->CurWeatherWeight > 0.2f && !room &&
      me->Rank != g_emNpcRank::Disciple && !me->HasSpecialFlag(Flag::FLAG_HAVEUMBRELLA))
    mood("GetWet");
  bool wantsBetter = Step_HighMood_Cloth();
  bool visitor = me->get_IsVistor();
  if (me->Rank == g_emNpcRank::Disciple && !visitor && me->get_GongKind() != g_emGongKind::Body) {
    me->HasAtkFabao() ? calm("NeedFabao") : mood("NeedFabao");
    me->Equip->NoWeapon() ? mood("NeedWeapon") : calm("NeedWeapon");
  }
  if (me->AutoWear && !visitor && me->get_IsSmartRace() && (clothesWouldHelp || wantsBetter)) TryFindClothes();
  feelBedroom();
  feelBeauty();
  feelMind();

  if (!me->get_CanDoAction() || me->get_Practice()->GodCount > 0) return;
  if (me->get_RaceType() == Race::Animal) BrAnimal_LookAround();
  if (me->get_RaceType() == Race::Wisdom) LookAround(blind(me));
}

void NpcFeeling::feelBedroom() {
  AreaRoom* room = me->get_MyRoom();
  if (!room) {
    for (const char* group : {"BedroomLayerExpect", "IndependentRoomNeed", "LiveWithBadMan"}) calm(group);
    return mood("BedroomExpect8");
  }
  bool choosy = me->Rank == g_emNpcRank::Disciple || RuntimeVar::get_Var()->WorkerDiscipleRoomNeed > 0;
  float e = room->GetBeautyEvaluate() + room->GetCleanEvaluate() + room->GetImpressionEvaluate();
  // Three ratings are summed: 0.7, 0.6 and 0.6 make 1.9, which is grade 5. People who aren't
  // choosy feel only grades from 4 up, that is from 1.2; below it the group is cleared.
  int grade = e >= 2.7f ? 7 : e >= 2.4f ? 6 : e >= 1.8f ? 5 : e >= 1.2f ? 4 : e >= 0.9f ? 3 : e >= 0.6f ? 2 : 1;
  level("BedroomExpect", grade >= 4 || choosy ? grade : 0);
  if (room->LayoutValue >= 0.7f) {
    mood("BedroomExpect9");
  } else if (room->LayoutValue < 0.2f) {
    mood("BedroomExpect10");
  } else {
    calm("BedroomLayerExpect");
  }
  if (!choosy) return;
  // Cleared first because the callback only adds moods; otherwise the one about a roommate who has
  // left would stay.
  calm("IndependentRoomNeed");
  calm("LiveWithBadMan");
  GameDefine::CanShareThisRoom(room, me, [&](int reason, Npc* other) { CannotShareRoom(reason, other); });
}

void NpcFeeling::CannotShareRoom(int reason, Npc* other) {
  if (reason == 1) mood("IndependentRoomNeed");
  if (reason == 2) mood("LiveWithBadMan", other->GetName());
}

void NpcFeeling::feelBeauty() {
  if (blind(me)) return calm("BeautyExpect");
  float b = me->get_map()->GetBeauty(me->Key, true);
  level("BeautyExpect", b <= -2 ? 1 : b <= -0.5f ? 2 : b <= 0.5f ? 0 : b <= 1.5f ? 3 : b <= 3 ? 4 : b <= 8 ? 5 : 6);
}

void NpcFeeling::feelMind() {
  if (me->Rank == g_emNpcRank::Disciple) {
    mood(GameDefine::MindState2MoodName.get(me->Needs->GetNeedLevel(g_emNeedType::MindState)));
    me->get_Practice()->RefuseTreeActive();
  } else if (float version = GameWatch::Instance()->LoadVersion; version > 0 && version <= 0.9478f) {
    calm("BottleNeck");
  }
}

// --- Body and air ---

void NpcFeeling::Step_HealthState() {
  NpcBodyData* body = me->get_BodyData();
  // TryBack2Life goes first whenever a state should be on, and if it returns true the state isn't
  // added.
  auto set = [&](Health state, bool on) {
    if (!on) return me->RemoveHealthState(state);
    if (!me->TryBack2Life(false)) me->AddHealthState(state);
  };
  set(Health::Downed, me->PropertyMgr->GetBodyFunction(Body::Movement) <= 0);
  set(Health::Dying, body->Dying);
  // Two limits keep the coma from flickering: it starts at a health of 0.2 or less and ends only
  // from 0.45. At 0.3 somebody in a coma stays in it, and one who is awake stays awake if his
  // consciousness is high enough.
  if (me->PropertyMgr->GetBodyFunction(Body::Consciousness) < 0.15f || body->HealthValue <= 0.2f) {
    set(Health::Coma, true);
  } else if (body->HealthValue >= 0.45f) {
    set(Health::Coma, false);
  }
}

void NpcFeeling::EnvironmentDisease(float) {
  Map* map = me->get_map();
  BiomeDef* biome = map->get_Biomedef();
  BiomeEnvironmentDisease* diseases = biome ? biome->EnvironmentDisease.get() : nullptr;
  float t = map->GetTemperature(me->Key), low = me->GetPropertySecond(u"ToleranceTMin"_hash) - t,
        high = t - me->GetPropertySecond(u"ToleranceTMax"_hash);
  if (inAdventure() || (low <= 0 && high <= 0)) {
    TempDiseaseLastTime = 0;
  } else {
    float d = std::max(low, high), now = World::Instance->get_TolSecond();
    // The further out of range, the shorter the wait, but never under 25: 10 degrees give 10000 /
    // 150 + 25, about 92 seconds, and 50 degrees about 29.
    if (now - TempDiseaseLastTime >= 10000 / (d * d + 50) + 25) {
      // A bearable temperature puts the clock back to 0, so each new exposure begins with a round
      // that does no harm by temperature.
      bool first = TempDiseaseLastTime == 0;  // only starts the clock
      TempDiseaseLastTime = now;
      auto damages = !diseases ? nullptr : low > 0 ? diseases->LowTemp : diseases->HighTemp;
      if (damages && !first) GameDefine::RandomDamage(me, damages);
    }
  }
  if (me->get_GongKind() == g_emGongKind::Body) return;
  float chance = 1 + map->GetMapProperty(g_emMapProperty::EnvironmentDiseaseAddP);
  if (diseases && diseases->Base) GameDefine::RandomDamage(me, diseases->Base, 1, nullptr, false, chance);
  if (auto more = RuntimeVar::get_Var()->EnvDamage) GameDefine::RandomDamage(me, more, 1, nullptr, false, chance);
}

bool NpcFeeling::Step_Temperature() {
  float t = me->get_map()->GetTemperature(me->Key);
  float lowest = me->GetPropertySecond(u"ToleranceTMin"_hash), highest = me->GetPropertySecond(u"ToleranceTMax"_hash);
  float from = me->GetPropertySecond(u"ComfyTMin"_hash), to = me->GetPropertySecond(u"ComfyTMax"_hash);
  // Splits the stretch between bearable and comfortable into thirds. Bearable from -10 and
  // comfortable from 20 makes cold 10, so 5 degrees are above 0 but not above 10: grade 3.
  float cold = (from - lowest) / 3, hot = (highest - to) / 3;
  int grade = 5;
  if (t < lowest) {
    grade = 1;
  } else if (t < from) {
    grade = t <= lowest + cold ? 2 : t <= lowest + 2 * cold ? 3 : 4;
  } else if (t > to) {
    grade = t >= highest ? 9 : t <= to + hot ? 6 : t <= to + 2 * hot ? 7 : 8;
  }
  mood("Temperature" + std::to_string(grade));
  return grade <= 3 || grade >= 7;
}

void NpcFeeling::Step_Pain() {
  float p = me->PropertyMgr->GetBodyFunction(Body::Pain) / me->GetPropertySecond(u"PainTolerance"_hash);
  int strength = above(p, {0.1f, 0.2f, 0.4f, 0.6f, 0.8f});
  // The numbering runs backwards, with 1 the worst. A pain of 0.5 of the tolerance exceeds three
  // thresholds and gives Pain3; 0.9 exceeds all five and gives Pain1.
  level("Pain", strength ? 6 - strength : 0);
}

void NpcFeeling::Step_Cons() {
  int lost = above(1 - me->PropertyMgr->GetBodyFunction(Body::Consciousness), {0.2f, 0.4f, 0.6f, 0.8f});
  level("Consciousness", lost ? 5 - lost : 0);
}

void NpcFeeling::Step_Light() {
  int grade = 0;
  if (!me->IsSleeping && !blind(me)) {
    float light = me->get_map()->GetLight(me->Key);
    bool shaded = me->HasSpecialFlag(Flag::FLAG_HAVEUMBRELLA) && me->AtRoom;
    // Light over 50 and up to 120 is pleasant and clears the group. Without shade 130 gives grade
    // 2 and 150 grade 1; on the dark side 30 gives grade 3 and 20 grade 4.
    grade = light > 120 ? (shaded ? 0 : light > 140 ? 1 : 2) : light > 50 ? 0 : light > 20 ? 3 : 4;
  }
  level("Light", grade);
}

// --- Clothes ---

bool NpcFeeling::Step_HighMood_Cloth() {
  bool female = me->get_Sex() == g_emNpcSex::Female;
  ItemThing* trousers = me->Equip->GetEquip(g_emEquipType::Trousers);
  ItemThing* clothes = me->Equip->GetEquip(g_emEquipType::Clothes);
  trousers ? calm("NeedTrousers") : mood(female ? "INeedTrousersF" : "INeedTrousersM");
  if (female && !clothes) {
    mood("INeedClothesF");
    calm("ClothesExpect");
    return false;
  }
  if (female) calm("NeedClothes");
  if (trousers && clothes) {
    // The worse of the two garments decides. At 0.2 a disciple gets grade 1 and the answer true,
    // which can send him to look for others; anybody else gets no mood for it. At 0.5 both get
    // grade 2.
    float worst = std::min(trousers->GetQuality(), clothes->GetQuality());
    bool shabby = me->Rank == g_emNpcRank::Disciple && worst < 0.3f;
    if (shabby || worst >= 0.3f) {
      level("ClothesExpect", shabby ? 1 : worst >= 0.9f ? 3 : 2);
      return shabby;
    }
  }
  calm("ClothesExpect");
  return false;
}

void NpcFeeling::TryFindClothes() {
  static constexpr int RADIUS = 25;
  static constexpr float WAIT = 60;
  float now = World::Instance->get_TolSecond();
  if (me->EnemyType == g_emEnemyType::PlayerAttacker || now - lastWearCheck < WAIT) return;
  // Set before the search, so a search that finds nothing also waits for 60 seconds.
  lastWearCheck = now;
  // An order that can still be found blocks a second one; an ID that finds none is stale and is
  // reset.
  if (me->WearCMD && CommandMgr::Instance->FindCommandByID(me->WearCMD)) return;
  me->WearCMD = 0;

  float t = me->get_map()->GetGlobleTemperature();
  // Judged by the map's temperature, not by that of his cell as in Step_Temperature. The outer
  // limit adds a second step: with comfort up to 30 and tolerance up to 50, 35 degrees give 1 and
  // 55 give 2.
  int state = 0;  // -2 freezing to 2 glowing
  state += (t > me->GetPropertySecond(u"ComfyTMax"_hash)) + (t > me->GetPropertySecond(u"ToleranceTMax"_hash));
  state -= (t < me->GetPropertySecond(u"ComfyTMin"_hash)) + (t < me->GetPropertySecond(u"ToleranceTMin"_hash));
  bool choosy = me->Rank == g_emNpcRank::Disciple;
  if (!choosy && state == 0) return;

  struct Warmth {
    // Stands for an empty slot, which an ordinary garment easily beats: a lower min is warmer, a
    // higher max cooler.
    float min = 999, max = -999, quality = 0;
  };
  auto warmth = [](ItemThing* item) {
    if (!item) return Warmth{};
    const float q = item->GetQualityEquipValue(false);
    return Warmth{q * item->TempMinAdd, q * item->TempMaxAdd, q};
  };
  Warmth clothes = warmth(me->Equip->GetEquip(g_emEquipType::Clothes));
  Warmth trousers = warmth(me->Equip->GetEquip(g_emEquipType::Trousers));
  if (state == 0 && clothes.quality >= 0.9f && trousers.quality >= 0.9f) return;

  auto better = [&](ItemThing* item) {
    EquipData* equip = item->def->Item ? item->def->Item->Equip.get() : nullptr;
    if (!equip || (equip->NeedSex != g_emNpcSex::None && equip->NeedSex != me->get_Sex())) return false;
    bool upper = item->TagData && item->TagData->CheckTag("_LableClothes");
    if (!upper && !(item->TagData && item->TagData->CheckTag("_LableTrousers"))) return false;
    const Warmth worn = upper ? clothes : trousers, other = warmth(item);
    // In extreme weather, or for those who aren't choosy, quality gives way to temperature. With
    // state 1 a disciple who wears quality 0.6 refuses a cooler garment of 0.5; with state 2 he
    // takes it.
    bool asGood = std::abs(state) == 2 || !choosy || other.quality >= worn.quality;
    if (state >= 1) return other.max > worn.max && asGood;
    if (state < 0) return other.min < worn.min && asGood;
    // Reached only in state 0, where only disciples get this far: they want better quality and
    // more warmth, and for trousers a higher max too.
    return other.min < worn.min && (upper || other.max > worn.max) && (!choosy || other.quality > worn.quality);
  };
  ItemThing* found = me->get_map()->Things->FindItem(me, RADIUS, {}, 0, false, "_WearAble", 0, 9999, better);
  if (!found) return;
  if (Command* command = give<CommandEquipItem>(me, found)) me->WearCMD = command->ID;
}

// --- Others ---

// Puts the places in the list of those who aren't too far up or down the map to be seen to the front of `places`, and
// tells how many they are.
static size_t findInRows(int cell, int rows, std::vector<int>& places) {
  auto& cells = Crowd::cells();
  const int most = (rows + Crowd::Drift) * GridMgr::Inst->Size;
  if (places.size() < cells.size()) places.resize(cells.size());
  size_t found = 0;
  // Each index is written, but found moves on only for a near one, so the next write replaces a
  // miss. This needs room for an index per cell and leaves the places in ascending order.
  for (size_t i = 0; i < cells.size(); ++i) {
    places[found] = int(i);
    found += std::abs(cells[i] - cell) < most;
  }
  return found;
}

template <class GoOn>
void NpcFeeling::eachInSight(GoOn&& goOn) {
  static std::vector<int> spare;  // to fill a new one with zeros would take as long as the search
  float radius = me->GetPropertySecond(u"VisionRadius"_hash);
  List<Ref<Npc>> all = ThingMgr::Instance->NpcList;
  // Taken out of spare while in use, so a nested search gets an empty vector of its own and can't
  // overwrite this one.
  auto places = std::move(spare);
  size_t count = findInRows(me->Key, int(radius) + 1, places);
  // The places rise, so the first one beyond the list ends the search: those after it would be
  // beyond it too.
  for (size_t i = 0; i < count && places[i] < all.Count(); ++i) {
    Npc* other = all[places[i]];
    float sqrDis = float(GridMgr::Inst->sqrDistance(me->Key, other->Key));
    if (sqrDis > radius * radius || other == me || !other->IsValid || !other->AtG || other->AtRoom != me->AtRoom)
      continue;
    if (!goOn(other, sqrDis)) break;
  }
  spare = std::move(places);
}

static bool areDear(const List<Str>& bonds) {
  return !bonds.empty() && (bonds.Contains("Spouse") || bonds.Contains("Lover") || bonds.Contains("Fancy"));
}
bool NpcFeeling::isDear(Npc* other) const { return areDear(me->get_RelationData()->GetRelationShip(other)); }
static bool lovesSomebody(Npc* npc) {
  for (auto& [id, bonds] : npc->get_RelationData()->m_mapRelationShipByNpc)
    if (areDear(bonds)) return true;
  return false;
}

void NpcFeeling::LookAround(bool noeye) {
  // The blind go on only while practising, for the sake of DaoLvAround_PractivingModify.
  if ((noeye && !me->HasSpecialFlag(Flag::FLAG_PRACTIVING)) || GameWatch::Instance()->Mode == g_emGameMode::Fight)
    return;
  // Starting as talked makes the flag forbid a talk, and setting it later allows one per round.
  // With unsure the look through all bonds happens once at most.
  bool talked = me->HasSpecialFlag(Flag::FLAG_NOCOMMUNICATE), unsure = true;
  eachInSight([&](Npc* other, float sqrDis) {
    if (me->get_GongKind() != g_emGongKind::God) DaoLvAround_PractivingModify(sqrDis, other);
    if (noeye) return true;
    if (me->IsSleeping) {
      Sleep_Disturbed(sqrDis, other);
      return true;
    }
    if (talked && std::exchange(unsure, false) && !me->HasSpecialFlag(Flag::FLAG_PRACTIVING) && !Crowd::hasSights() &&
        !lovesSomebody(me))
      return false;  // nobody else can matter
    // In a crowd most don't matter: what is cheap to tell comes first.
    bool dear = isDear(other), shows = other->WantSee || other->BodyPuppet;
    if (!dear && talked && !shows) return true;
    bool meets = !other->get_IsPuppet() && !other->get_IsZombie() && LookAround_Condition(other, sqrDis);
    bool talks = meets && !talked && !other->HasSpecialFlag(Flag::FLAG_NOCOMMUNICATE);
    // Line of sight is checked last, and only when seeing the other would have some effect.
    if (!(shows || talks || (meets && dear)) || !GameDefine::CanSee(me->Key, other->Key)) return true;
    if (other->WantSee) other->WantSee->AddSeer(me);
    if (other->BodyPuppet && !me->get_IsDisciple()) mood("SeeBodyPuppet");
    if (talks) {
      talked = true;
      me->get_RelationData()->InteractiveToNpc(other, 0);
    }
    if (meets && isDear(other)) mood("StayWithGood", other->GetName());
    return true;
  });
}

void NpcFeeling::BrAnimal_LookAround() {
  eachInSight([&](Npc* other, float sqrDis) {
    DaoLvAround_PractivingModify(sqrDis, other);
    if (me->IsSleeping) {
      Sleep_Disturbed(sqrDis, other);
      return true;
    }
    bool alive = !other->get_IsPuppet() && !other->get_IsZombie();
    bool meets = alive && LookAround_Condition(other, sqrDis);
    if ((!other->WantSee && !meets) || !GameDefine::CanSee(me->Key, other->Key)) return true;
    if (other->WantSee) other->WantSee->AddSeer(me);
    // An animal ends its round with the first one for whom InteractiveToNpc returns true;
    // otherwise it tries the next.
    return !(meets && me->get_RelationData()->InteractiveToNpc(other, 0));
  });
}

bool NpcFeeling::LookAround_Condition(Npc* other, float sqrDis) const {
  // 255 keeps it just under 16 cells: 15 cells give 225 and pass, 16 give 256 and don't.
  return me->Camp == other->Camp && sqrDis <= 255 && mayTalk(me->get_RaceType(), other->get_RaceType()) &&
         !other->IsSleeping && other->get_CanDoAction() && other->get_Practice()->GodCount < 1;
}

void NpcFeeling::DaoLvAround_PractivingModify(float sqrDis, Npc* other) {
  // Reaches 5 cells, as 25 is a squared distance. Only me gets the modifier; the lover's has to
  // come from his own round.
  if (sqrDis <= 25 && me->HasSpecialFlag(Flag::FLAG_PRACTIVING) && other->HasSpecialFlag(Flag::FLAG_PRACTIVING) &&
      me->get_RelationData()->GetMaxRelationLevel(other) == g_emRelationLevel::Lover)
    me->AddModifier("Sys_DaoLv");
}

void NpcFeeling::Sleep_Disturbed(float sqrDis, Npc* other) {
  if (sqrDis <= 16 && !other->get_IsDeath() && other->IsMoving && me->AtRoom == other->AtRoom)
    me->raise(g_emEvent::NpcSleepBeDisturbed);
}

}  // namespace Tolvaran

#include "npc/mind/npc_feeling.inc"
