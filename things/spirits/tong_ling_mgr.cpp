// Spirits in things: how they wake, what they say and remember.
#include "things/spirits/tong_ling_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_tong_ling.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

static constexpr float ShortWait = 20, LongWait = 150;  // seconds between two moves or lines
// A factor of 1 gives 20 to 150 seconds; the factor of 10 that talk uses by day gives 200 to 1500.
static float anyWait(float factor = 1) { return World::RandomRange(ShortWait * factor, LongWait * factor); }

// --- What they remember ---

void TongLingData::AddMemery(const Str& txt, int about) {
  if (txt.empty()) return;
  // The oldest memory makes room once there are twenty.
  if (MemeriesList.Count() >= 20) MemeriesList.RemoveAt(0);
  float hour = World::Instance->get_DayHour();
  auto memory = make<NpcMemery>();
  memory->Txt = txt;
  memory->About = about;
  // The day counts from 1 and the fraction of the hour becomes minutes: DayCount 4 and hour 13.5
  // give day 5, 13:30.
  memory->TimeDesc = formatText(TFMgr::Get("{0}天 {1:D2}:{2:D2}"), World::Instance->DayCount + 1, int(hour),
                                int((hour - int(hour)) * 60));
  MemeriesList.Add(memory);
  if (Thing* thing = ThingMgr::Instance->FindThingByID(ThingID)) sayMemory(thing, txt);
}

// --- Waking ---

bool TongLingMgr::IsJingGuai(int id) const {
  TongLingData* data = GetTongLingData(id);
  // CameToLife tells the stage of a spirit: 0 waits for LifeTime to wake, 1 is awake, 2 has become
  // human, and -1 rests until LifeTime and then gets a new waiting time.
  return data && data->CameToLife == 1;
}

// A stack gives one piece.
Thing* TongLingMgr::GetThing(int id) {
  Thing* thing = ThingMgr::Instance->FindThingByID(id);
  if (!thing) return nullptr;
  if (thing->def->NotDoTongLing == 1 || !thing->get_IsSelectAble() || thing->JGBack == 1) {
    KLog::Dbg(TFMgr::Get("{0}此物不可通灵"), thing->GetName());
    return nullptr;
  }
  auto item = as<ItemThing>(thing);
  // If all pieces are locked for somebody, none can be split off.
  if (item && item->get_FreeCount() < 1) return nullptr;
  if (!item || item->Count == 1) return thing;
  // The cell is read before the split; 0 stands for an item that isn't on the ground, whose piece
  // isn't dropped. The piece has its own id, so callers go on with the returned thing and not with
  // the id they passed.
  int key = item->AtG ? item->Key : 0;
  ItemThing* piece = item->Split(1);
  if (piece && key != 0) item->get_map()->DropItem(piece, key);
  return piece;
}

TongLingData* TongLingMgr::SetItemTongLing(int id, float lifetime, TongLingType type, float r, int hide,
                                           const Str& sParam) {
  Thing* thing = GetThing(id);
  auto building = as<BuildingThing>(thing);
  if (!thing || (building && building->get_BuildingState() != g_emBuildingState::Working)) return nullptr;
  auto& data = m_tonglingdatas[thing->ID];
  // An entry that exists keeps its type, chance and text; only its stage and time are set anew
  // below.
  if (!data) {
    data = make<TongLingData>();
    data->ThingID = thing->ID;
    data->sParam = sParam;
    data->tonglingtype = type;
    data->hide = hide;
    data->chance = r;
  }
  data->CameToLife = 0;
  // A point in game time, not a span: Step compares it with World::now().
  data->LifeTime = World::now() + lifetime;
  // Keeps the thing apart from stacks of its kind while it has a spirit; fallAsleep takes the flag
  // off again.
  thing->SetNoStackFlag(NoStackFlagDef::JG);
  if (!hide) PlayerNews::message(MessageId::MayComeToLife, thing);
  return data;
}

TongLingData* TongLingMgr::SetItemLife(int id, bool showmsg) {
  Thing* thing = GetThing(id);
  if (!thing || IsJingGuai(thing->ID)) return nullptr;
  // From now on GetThing turns this thing down, so neither way of waking can begin on it again.
  thing->JGBack = 1;
  auto& data = m_tonglingdatas[thing->ID];
  if (!data) {
    data = make<TongLingData>();
    data->ThingID = thing->ID;
    // Woken without a waiting time, it gets a random age in seconds, to which Step goes on adding.
    data->AfterLifeTime = float(World::RandomRange(1, 99999));
  }
  data->hide = 0;
  data->CameToLife = 1;
  data->LifeTime = World::now();
  data->nextmovetime = 0;  // it moves at once
  auto element = thing->get_ElementKind();
  // The five kinds from Jin to Tu fill places 0 to 4. Another element leaves Property as it is.
  if (element >= g_emElementKind::Jin && element <= g_emElementKind::Tu)
    data->Property[int(element) - 1] = thing->get_ElementPower();
  thing->set_Rate(thing->get_Rate() + 1);
  thing->SetNoStackFlag(NoStackFlagDef::JG);
  if (data->tonglingtype == TongLingType::None) data->tonglingtype = TongLingType(World::RandomRange(1, 4));
  if (showmsg) announce(data, thing);
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"ThingTongLing"});
  return data;
}

void TongLingMgr::giveReason(TongLingData* data) {
  // A reason once given stays, so it is safe to call this again for the same spirit.
  if (!data->sParam.empty()) return;
  data->sParam = data->tonglingtype == TongLingType::Weather
                     ? tonglingweather[World::RandomRange(0, tonglingweather.Count() - 1)]
                     : NpcMgr::Instance->GetRandomFullName("Human", g_emNpcSex::None);
}

// --- Living ---

// An item that somebody is about to carry or use becomes a spirit later.
static bool isReserved(int id) {
  auto item = as<ItemThing>(ThingMgr::Instance->FindThingByID(id));
  return item && item->get_FreeCount() < 1;
}

void TongLingMgr::Step(float dt) {
  // Comes before the tests below, so that changes of shape go on even on special maps, in teaching
  // mode and during the wait after loading.
  stepToHuman(dt);
  if (onSpecialMap() || GameMain::Instance->TeachMode) return;
  if (start > 0) {
    start -= dt;
    return;
  }
  IManagerModule::Step(dt);
  stepMoves(dt);
  for (auto& [id, entry] : m_tonglingdatas) {
    // This reference keeps the data alive if fallAsleep removes its entry.
    Ref<TongLingData> data = entry;
    if (data->CameToLife == 1) {
      data->AfterLifeTime += dt;
      talk(data);
    } else if (data->CameToLife == 0 && World::now() >= data->LifeTime && !isReserved(id)) {
      // Falls asleep if the chance fails, and also if the thing can't be woken any more.
      if (!World::RandomRate(data->chance) || !SetItemLife(id)) fallAsleep(id);
    } else if (data->CameToLife == -1 && World::now() >= data->LifeTime) {
      // The rest is paid off with certainty: SetItemTongLing leaves the chance of an existing
      // entry alone, so after another 1800 to 6000 seconds the roll uses 1.
      data->chance = 1;
      if (!SetItemTongLing(id, World::RandomRange(1800.f, 6000.f), data->tonglingtype)) fallAsleep(id);
    }
  }
}

void TongLingMgr::fallAsleep(int id) {
  m_tonglingdatas.Remove(id);
  if (Thing* thing = ThingMgr::Instance->FindThingByID(id)) {
    thing->ClearNoStackFlag(NoStackFlagDef::JG);
    PlayerNews::message(MessageId::SpiritFellAsleep, thing);
  }
}

void TongLingMgr::talk(TongLingData* data) {
  float hour = World::Instance->get_DayHour();
  // Night runs over midnight, so either half is enough: 23:30 and 4:00 both count, 5:00 doesn't.
  bool night = hour >= 23 || hour < 5;
  bool canMove = data->nomove < 1 || RuntimeVar::get_Var()->FreeJG > 0;
  // Livelier at night.
  if (night) {
    // Waits set by day can be far off. One that still has 900 seconds to go is drawn anew at
    // nightfall, to 20 to 150 seconds.
    if (data->nextmovetime > World::now() + LongWait) data->nextmovetime = World::now() + anyWait();
    if (data->nexttalk > World::now() + LongWait) data->nexttalk = World::now() + anyWait();
  }
  float factor = night ? 1 : 10;
  Thing* thing = ThingMgr::Instance->FindThingByID(data->ThingID);
  if (!thing) return;
  if (canMove && World::now() > data->nextmovetime) {
    DoTongLingMove(thing);
    data->nextmovetime = World::now() + anyWait(factor);
  }
  if (World::now() > data->nexttalk) {
    say(data, thing, night, canMove);
    data->nexttalk = World::now() + anyWait(factor);
  }
}

// A disciple who is near enough to talk to.
static Npc* listener(Thing* thing) {
  Npc* found = nullptr;
  Map* map = thing->get_map();
  // The callback returns false to stop at the first disciple who is alive, well and in the same
  // room.
  GridMgr::Inst->DoAroundKey(thing->Key, 5, [&](int, int key) {
    for (auto& npc : map->Things->GetNpcByKey(key))
      if (npc->IsValid && npc->AtG && !npc->get_IsDeath() && npc->AtRoom == thing->AtRoom &&
          npc->Camp == g_emFightCamp::Player && npc->HealthState == g_emNpcHealthState::Normal) {
        found = npc;
        return false;
      }
    return true;
  });
  return found;
}

void TongLingMgr::say(TongLingData*, Thing* thing, bool night, bool canMove) {
  auto item = as<ItemThing>(thing);
  auto bearer = item ? Npc::byId(item->InWhoseBag) : nullptr;
  // An item in somebody's bag speaks to its bearer, before any other listener is considered.
  if (bearer) return TriggerJingGuaiStory("JGEqupted", thing, false, bearer);
  // One time in five it looks for a listener nearby; if there is none, it talks to itself as
  // below.
  if (World::RandomRate(0.2f))
    if (Npc* npc = listener(thing)) return TriggerJingGuaiStory("JGTalkToNpc", thing, false, npc);
  // Not being able to move counts before the time of day.
  TriggerJingGuaiStory(!canMove ? "JGTalkNoMove" : night ? "JGTalkNight" : "JGTalkDay", thing);
}

// --- Saving: only those whose thing still exists ---

template <class T>
static bool lives(T id) {
  return ThingMgr::Instance->FindThingByID(id);
}

void TongLingMgr::Save(SL_GAME* game) {
  auto record = make<SaveLoad::SL_TongLing>();
  for (auto& [id, data] : m_tonglingdatas)
    if (lives(id)) record->TongLingDatas.Add(data);
  for (auto& [id, change] : tonglingtohumandic)
    if (lives(id)) record->TongLingToHumenDatas.Add(change);
  game->TongLing = record;
}

void TongLingMgr::AfterLoad(SL_GAME* game) {
  // Spirits rest for the first 8 seconds after loading, even if the save holds none.
  start = 8;
  if (!game->TongLing) return;
  // The things have to be loaded before this, since lives looks them up; entries whose thing isn't
  // found are left out.
  for (auto& data : game->TongLing->TongLingDatas)
    if (lives(data->ThingID)) m_tonglingdatas[data->ThingID] = data;
  for (auto& change : game->TongLing->TongLingToHumenDatas)
    if (lives(change->thingid)) tonglingtohumandic[change->thingid] = change;
}

// The test of Instance lets callers ask while no manager exists.
bool TongLingMgr::isSpirit(Thing* thing) { return thing && Instance && Instance->IsJingGuai(thing->ID); }

void TongLingMgr::storyIfSpirit(const Str& kind, Thing* thing, Npc* npc, bool runaway) {
  // Instance needs no test of its own here, because isSpirit is false without it.
  if (isSpirit(thing)) Instance->TriggerJingGuaiStory(kind, thing, runaway, npc);
}

}  // namespace Tolvaran

#include "things/spirits/tong_ling_mgr.inc"
