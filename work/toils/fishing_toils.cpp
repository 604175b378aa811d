/*
 * Runs fishing as a round of phases: cast the line, let it settle, wait for a bite, reel in and
 * begin again. OnStepToil drives the phases; wait() handles the bite and calls HarvesFish, which
 * leaves its catch in _GetFishingItem. PickUp then switches to reeling in, and halfway through
 * that DropItem lands the catch. Animations are timed by unit->keeptime, waiting by _keeptime,
 * which allows for the game's speed.
 */
#include "work/toils/fishing_toils.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/npc_mgr.h"
#include "story/messages/message_ids.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_by_id.h"
#include "work/jobs/job_base.h"
#include "work/orders/command.h"

namespace Tolvaran {

static constexpr float PatienceOfFish = 3;  // seconds from the bite until it gets away

// Falls back to 1 when the animation isn't known, so the phases still move on.
static float lengthOf(const char* ani) {
  auto movement = NpcMgr::Instance ? NpcMgr::Instance->AniData->GetAnimationData(ani) : nullptr;
  return movement ? movement->length : 1;
}

// A rod with a spirit strikes by itself.
bool ToilGoFishing::get_auto_pickup() const {
  ItemThing* rod = npc->Equip ? npc->Equip->GetFishRot() : nullptr;
  return rod && TongLingMgr::isSpirit(rod);
}
int ToilGoFishing::behind() const {
  // Two units against the direction the NPC faces; this lies away from the water only while the
  // angler looks at it, which OnEnterToil sees to.
  Vec3 there = npc->Pos - npc->get_Forword() * 2;
  return World::Instance->Position2GridKey(there);
}
void ToilGoFishing::show(const char* effect) {
  // The old effect goes first, so there is one at most; null just removes it.
  if (fishingeff) fishingeff->Kill();
  fishingeff = effect ? Stage::Get().ShowEffect(effect, World::Instance->Key2Position(_facekey), 0) : nullptr;
}
void ToilGoFishing::say(const Str& text) {
  if (npc->view) npc->view->Say(text, 2);
}

void ToilGoFishing::OnEnterToil(KStateQUnit*) {
  if (_facekey > 0) npc->Face2Pos(_facekey);
}

void ToilGoFishing::OnStepToil(float dt, KStateQUnit* unit) {
  // At speed 2 a dt of 0.1 adds only 0.05.
  _keeptime += dt / MainManager::Instance->gamespeed;
  auto enter = [&](Phase phase) {
    state = phase;
    // Both clocks restart with each phase, since some phases are measured by one and some by the
    // other.
    _keeptime = unit->keeptime = 0;
  };
  if (state == Begins) {
    npc->PlayAnimation("diaoyupaogan");
    enter(Casting);
  } else if (state == Casting && unit->keeptime > lengthOf("diaoyupaogan")) {
    npc->PlayAnimation("diaoyu2");
    endeff = false;
    enter(Settling);
  } else if (state == Settling && _keeptime >= 1) {
    show("Effect/System/fishing");
    enter(Waiting);
    // A whole number from 3 to 8.
    fishtime = float(World::RandomRange(3, 9));
    NpcMgr::Instance->TriggerNpcStory("Fishing", npc);
  } else if (state == Waiting && _GetFishingItem) {
    PickUp();  // the game was saved before the player had seen the catch
  } else if (state == Waiting && _keeptime > fishtime) {
    wait(unit);
  } else if (state == ReelingIn) {
    float length = lengthOf("diaoyushougan");
    // The time condition stays true for the rest of the animation; endeff keeps the catch from
    // being dropped again on each later step.
    if (!endeff && unit->keeptime >= length / 2) {
      DropItem();
      endeff = true;
    }
    if (unit->keeptime >= length) enter(Begins);
  }
}

// A fish has bitten: until somebody strikes, or it gets away.
void ToilGoFishing::wait(KStateQUnit* unit) {
  // FishOn makes this happen once per bite, though wait() runs on every step.
  if (!npc->PickUpFish && !npc->FishOn) {
    npc->FishOn = true;
    show("Effect/System/fx_diaoyu01");
    PlayerNews::message(MessageId::FishOnTheHook, npc);
  }
  bool strikes = npc->PickUpFish || get_auto_pickup();
  // With a fishtime of 5 the fish bites after 5 seconds and is gone after 8.
  if (!strikes && _keeptime <= fishtime + PatienceOfFish) return;
  npc->FishOn = npc->PickUpFish = false;
  PlayerNews::endMessage(MessageId::FishOnTheHook, npc);
  _keeptime = 0;
  if (strikes) {
    show(nullptr);
    unit->keeptime = 0;
    HarvesFish();
    // With a catch, HarvesFish and what it calls see to the reeling in, perhaps only after a story
    // has been closed.
    if (!_GetFishingItem) PickUp();
  } else {
    say(formatText(TFMgr::Get("{0}没有收杆，鱼跑了"), npc->GetName()));
    show("Effect/System/fishing");
    state = Casting;  // the line is still out
  }
}

// The angler reels in. This is also called when the player has closed the story of a catch; by then the angler may have
// gone.
void ToilGoFishing::PickUp() {
  if (!npc->IsValid || State != g_emJobToilState::Runing) return;
  state = ReelingIn;
  npc->PlayAnimation("diaoyushougan");
}

void ToilGoFishing::OnLeaveToil(KStateQUnit*) {
  // Entering again then starts with a fresh cast of the line.
  state = Begins;
  npc->FishOn = npc->PickUpFish = false;
  show(nullptr);
  PlayerNews::endMessage(MessageId::FishOnTheHook, npc);
}
void ToilGoFishing::OnGetSaveData(SL_Toil* data) { data->nP1 = idOf(_GetFishingItem); }
void ToilGoFishing::OnAfterLoad(SL_Toil* data) {
  if (data) _GetFishingItem = thingOf<Thing>(data->nP1);
}
Str ToilGoFishing::GetDesc() { return TFMgr::Get("垂钓中"); }

void ToilHarvestFishing::OnStepToil(float, KStateQUnit* unit) {
  if (unit->keeptime > lengthOf("diaoyushougan")) end(unit, true);
}
void ToilHarvestFishing::OnLeaveToil(KStateQUnit*) {
  // Only a finished pull completes the command; leaving early keeps it open.
  if (m_bDid && Job->CMD) Job->CMD->FinishCommand();
}
Str ToilHarvestFishing::GetDesc() { return TFMgr::Get("垂钓收获"); }

}  // namespace Tolvaran

#include "work/toils/fishing_toils.inc"
