// What the world remembers beside its managers.
#include "core/log/log.h"
#include "defs/enums/gong_kind.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "online/arena/npc_fight_online.h"
#include "practice/body_practice.h"
#include "practice/gods/god_city_records.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/globle_data_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"

namespace Tolvaran {

constexpr int NotePages = 11;

Str World::GetNoteBook(int index) { return index >= 0 && index < NoteBooks.Count() ? NoteBooks[index] : Str(); }

// The list is first filled up to NotePages, so on a fresh one the pages 0 to 10 can be written in
// any order. The caller keeps the index in that range.
void World::SetNoteBook(int index, const Str& txt) {
  while (NoteBooks.Count() < NotePages) NoteBooks.Add(nullptr);
  NoteBooks[index] = txt;
}

void World::OpenIllustratedHandbook(const Str& name, int progress) {
  // Stored before the stage is told, so whoever reads it back on the change finds the new
  // progress. A lower number replaces a higher one, too.
  IllustratedHandbook[name] = progress;
  Stage::Get().Changed("handbook", name);
}
int World::GetIllustratedHandbookNum(const Str& name) { return IllustratedHandbook.get(name); }

void World::AddReincarnateSee(int id) {
  if (!CheckReincarnateSee(id)) ReincarnateSee.Add(id);
}
bool World::CheckReincarnateSee(int id) { return ReincarnateSee.Contains(id); }

// These values are kept by GlobleDataMgr, not by the world. Without it, reading gives 0 and
// SaveFuValue does nothing.
float World::GetFuValue(const Str& name) {
  return GlobleDataMgr::Instance ? GlobleDataMgr::Instance->GetFuValue(name) : 0;
}
void World::SaveFuValue(const Str& name, float v) {
  if (GlobleDataMgr::Instance) GlobleDataMgr::Instance->SaveFuValue(name, v);
}

void World::SaveNpcUploadKey(Npc* npc, int dataid, const Str& updatekey) {
  if (!NpcUploadKey) NpcUploadKey = Dict<int, Str>::make();
  // The world keeps the key by the npc's ID, and a later one replaces it. The share code is made
  // from dataid and stays on the npc.
  NpcUploadKey[npc->ID] = updatekey;
  npc->ShareCode = NpcFightOnline::shareCodeOf(dataid);
  KLog::Info("{0} is shared as {1}", npc->ID, npc->ShareCode);
}

Str World::GetNpcUploadKey(int id) { return NpcUploadKey.get(id); }

// Each guardian in use adds eight times its Rate, and each core believer with a guard adds 1:
// guardians of Rate 1 and 3 and five such believers make 8 + 24 + 5 = 37.
static int powerOfCity(GodPractice& city) {
  constexpr int ForEachRate = 8;
  int power = 0;
  for (auto& [id, guardian] : city.GodGuards)
    if (guardian->used) power += ForEachRate * PracticeMgr::Instance->GetGodGuardDef(guardian->cname)->Rate;
  for (auto& believer : city.lisCoreBelievers) power += !believer->guard.empty();
  return power;
}

// The best single part counts, not the sum: scores of 12, 30 and 7 give 30, and a body without
// parts gives 0.
static int powerOfBody(BodyPractice& body) {
  int best = 0;
  for (auto& [slot, parts] : body.EquptSuperParts)
    for (auto& part : parts) best = std::max(best, body.GetSuperPartFightScore(part));
  return best;
}

// Each of the three kinds has a measure of its own. Whoever is no disciple, or lacks the data of
// his kind, counts as 0.
float World::GetNpcFightPower(Npc* npc) {
  if (!npc || !npc->get_IsDisciple()) return 0;
  auto& practice = *npc->get_Practice();
  switch (npc->get_GongKind()) {
    case g_emGongKind::Dao: return float(practice.DaoHang);
    case g_emGongKind::God: return practice.GodPracticeData ? float(powerOfCity(*practice.GodPracticeData)) : 0;
    case g_emGongKind::Body: return practice.BodyPracticeData ? float(powerOfBody(*practice.BodyPracticeData)) : 0;
    default: return 0;
  }
}

bool World::get_Fengshui() const {
  return GameWatch::Instance()->Mode != g_emGameMode::Fight && Warehouse && Warehouse->GetBuildingCount("FengShui") > 0;
}

void World::OpenLingView() {
  // The exchange gives back the old value, so only the call that turns the view on renews the
  // picture.
  if (!std::exchange(LingView, true)) Stage::Get().get_MapPicture()->UpdateLingTex();
}

void World::AddMood2AllPlayerNpc(const Str& name, const Str& ex) {
  for (auto& npc : map->Things->GetPlayerActiveNpcs()) npc->AddMood(name, ex);
}
// It is taken from those who are away, too: they would feel it for good.
void World::AddFavour2AllPlayerNpc(const Str& name, Npc* him, bool remove) {
  for (auto& npc : remove ? ThingMgr::Instance->NpcList : map->Things->GetPlayerActiveNpcs()) {
    NpcRelation* relations = npc->get_RelationData();
    // He gets no favour for himself, and those without relation data are passed over.
    if (!relations || npc == him) continue;
    if (remove)
      relations->RemoveFavour(him, name);
    else
      relations->AddFavour(him, name);
  }
}

}  // namespace Tolvaran
