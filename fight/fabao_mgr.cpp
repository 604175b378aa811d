/*
 * Creates the treasures that are out, drives them in fixed steps and carries them through a saved
 * game. Both Create methods go through add, which enters a treasure by id and its id under a camp;
 * removeEnded undoes both entries. Mirror calls only queue up and are carried out after a pass
 * over the treasures. Loading needs Load first, for the id counter, and then AfterLoad, once the
 * things that the records name can be found by id.
 */
#include "fight/fabao_mgr.h"

#include "defs/enums/fight_camp.h"
#include "defs/most_made.h"
#include "fight/enums/fabao_mode.h"
#include "fight/enums/fabao_target_type.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/world.h"
#include "npc/npc.h"
#include "save/records/sl_fabao.h"
#include "save/records/sl_fabaos.h"
#include "save/records/sl_game.h"
#include "things/item_thing.h"
#include "things/thing_by_id.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"

namespace Tolvaran {

namespace {

constexpr float CacheSeconds = 1;

}  // namespace

FabaoBase* FabaoMgr::add(FabaoBase* made, int id, ItemThing* item, Thing* owner, g_emFaBaoMode mode, Vec3 begin,
                         g_emFightCamp camp) {
  // Held in a Ref before the check, so the new object is freed if the throw below happens.
  Ref<FabaoBase> fb = made;
  if (item && !item->Fabao) throw std::invalid_argument(item->GetName().str() + " is no treasure to fight with");
  // An id below 1 asks for the next number: with MID at 7 the treasure gets 7 and MID becomes 8. A
  // given id leaves MID as it is, which is why Load must restore the counter.
  if (id < 1) id = MID++;
  fb->Init(id, item, owner, mode, begin);
  m_mapFabaos[id] = fb;
  auto& ids = m_mapCamp2Fabaos[camp];
  if (!ids) ids = List<int>::make();
  ids.Add(id);
  return fb;
}

FabaoBase* FabaoMgr::CreateFaBao(ItemThing* item, Thing* owner, int ID, g_emFaBaoMode mode, Vec3 beginpos) {
  return add(new FabaoBase, ID, item, owner, mode, beginpos, owner->Camp);
}
FabaoBase* FabaoMgr::CreateJieCloud(ItemThing* item, Npc* owner, int ID) {
  // Filed under Enemy whatever the owner's camp is; removeEnded makes the same choice when it
  // takes the id out.
  return add(new FabaoBase, ID, item, owner, g_emFaBaoMode::Jie, {}, g_emFightCamp::Enemy);
}

// Makes nothing yet. The Refs in the record keep npc and item alive until makeMirrors takes it up.
void FabaoMgr::CallMirror(Npc* npc, ItemThing* item, int count, float t, Vec3 pos) {
  Ref<CallMirrorData> call = new CallMirrorData;
  call->npc = npc;
  call->item = item;
  call->count = count;
  call->t = t;
  call->pos = pos;
  mirrors_.Add(call);
}

void FabaoMgr::Step(float dt) {
  cacheAge_ += dt;
  bool clearCache = cacheAge_ > CacheSeconds;
  if (clearCache) cacheAge_ = 0;
  time_ += dt;
  int steps = int(time_ / StepSeconds);
  time_ -= steps * StepSeconds;
  int frame = World::Instance->FrameCount;
  for (int i = 0; i < steps; ++i) {
    // Ended ids are gathered first, because removing them inside the loop would change the
    // dictionary that is being walked.
    std::vector<int> ended;
    for (auto& [id, fb] : m_mapFabaos) {
      if (!fb->IsVaild) {
        ended.push_back(id);
        continue;
      }
      fb->FixFrameCount = i;
      fb->LastFixFrame = i == steps - 1;
      // Only the first step of a call may clear the cache, however many steps it runs.
      fb->Step(StepSeconds, clearCache && i == 0, frame);
    }
    removeEnded(ended);
    makeMirrors();
  }
}

void FabaoMgr::removeEnded(const std::vector<int>& ended) {
  for (int id : ended) {
    Ref<FabaoBase> fb = m_mapFabaos.get(id);
    // The camp is asked from the treasure, so it must still be the one it was filed under. This
    // comes before Destroy, while the treasure can still tell.
    m_mapCamp2Fabaos.get(fb->get_IsJieCloud() ? g_emFightCamp::Enemy : fb->Camp).Remove(id);
    fb->Destroy();
    m_mapFabaos.Remove(id);
  }
}

void FabaoMgr::makeMirrors() {
  // Swaps in an empty list first, so a call that comes in while mirrors are cast waits for the
  // next step and does not alter the list being walked.
  for (auto& call : std::exchange(mirrors_, List<Ref<CallMirrorData>>::make())) {
    // Things may have changed since the call was queued, so it is dropped if the npc cannot act or
    // the item has left the bag.
    if (!call->npc || !call->item || !call->npc->get_CanDoAction() || !call->item->IsValid ||
        !call->npc->Bag->ItemInBag(call->item))
      continue;
    for (int n = 0; n < std::min(call->count, MostMade); ++n) {
      Vec3 place = call->pos + Vec3{World::RandomRange(-1.f, 1.f), World::RandomRange(-1.f, 1.f), 0};
      FabaoBase* mirror = call->npc->FightBody->CastFaboFromBag(call->item, {}, place);
      mirror->LiveTime = call->t;
      mirror->IsMirror = true;
    }
  }
}

void FabaoMgr::Save(SL_GAME* data) {
  data->Fabao = new SL_FABAOS;
  data->Fabao->MID = MID;
  for (auto& [id, fb] : m_mapFabaos) {
    if (!fb->IsVaild || !fb->Owner || !fb->Owner->IsValid) continue;  // the next step ends it
    Ref<SL_FABAO> record = new SL_FABAO;
    record->ID = id;
    // The third number is Height, not the z of Pos; AfterLoad takes it apart the same way.
    record->Pos = {fb->Pos.x, fb->Pos.y, fb->Height};
    record->Owner = idOf(fb->Owner);
    record->Item = idOf(fb->FromItem);
    record->State = fb->get_State();
    record->Mode = fb->Mode;
    record->PaddP = fb->FabaoPowerupAddp;
    record->Cloud = fb->CloudDamage;
    record->livetime = fb->LiveTime;
    record->IsMirror = fb->IsMirror;
    record->IsYin = fb->IsYin;
    record->freezn = fb->freezn;
    record->catchby = fb->catchNpcID;
    // Treasures and other targets have separate ids, so the sign tells them apart: treasure 12 is
    // saved as -12, a body as its positive id, and 0 means no target.
    if (IFaBaoTarget* target = fb->target())
      record->Target = target->get_FB_Type() == g_emFaBaoTargetType::FaBao ? -target->get_FB_ID() : target->get_FB_ID();
    data->Fabao->Fabaos.Add(record);
  }
}

void FabaoMgr::Load(SL_GAME* data) {
  if (data->Fabao) MID = data->Fabao->MID;
}

void FabaoMgr::AfterLoad(SL_GAME* data) {
  if (!data->Fabao) return;
  for (auto& record : data->Fabao->Fabaos) {
    ItemThing* item = as<ItemThing>(ThingMgr::Instance->FindThingByID(record->Item));
    bool cloud = record->Mode == g_emFaBaoMode::Jie;
    Thing* owner = ThingMgr::Instance->FindThingByID(record->Owner);
    // Checking Fabao here keeps add from throwing and ending the whole load. A cloud also needs an
    // Npc as its owner.
    if (!item || !item->Fabao || !owner || (cloud && !as<Npc>(owner))) continue;
    FabaoBase* fb =
        cloud ? CreateJieCloud(item, as<Npc>(owner), record->ID) : CreateFaBao(item, owner, record->ID, record->Mode);
    fb->FabaoPowerupAddp = record->PaddP;
    fb->SetPos({record->Pos[0], record->Pos[1], 0});
    fb->Height = record->Pos[2];
    fb->set_State(record->State);
    fb->CloudDamage = record->Cloud;
    fb->IsMirror = record->IsMirror;
    fb->LiveTime = record->livetime;
    fb->IsYin = record->IsYin;
    fb->freezn = record->freezn;
    fb->catchNpcID = record->catchby;
    if (!cloud) fb->RevertView();
  }
  // A second pass, since a treasure may aim at one whose record comes later. Records skipped above
  // have no treasure and are passed over.
  for (auto& record : data->Fabao->Fabaos) {
    FabaoBase* fb = GetFaBao(record->ID);
    if (!fb || record->Target == 0) continue;
    if (record->Target < 0)
      fb->SetTarget(GetFaBao(-record->Target));
    else if (Thing* thing = ThingMgr::Instance->FindThingByID(record->Target))
      fb->SetTarget(thing->FightBody);
  }
}

}  // namespace Tolvaran

#include "fight/fabao_mgr.inc"
