/*
 * Runs a building that, while open, casts the FaBao items of its bag into the fight. In teach mode
 * opening waits for a command to be carried out, otherwise it happens at once. Steps then cast
 * further items about once a second and add up the time without fighting; at 60 the building
 * closes and recalls what it cast. CMDID names the pending command and is 0 when there is none.
 */
#include "things/buildings/building_helper_zhen.h"

#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "fight/enums/fabao_mode.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/game_main.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "save/records/sl_building.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

static constexpr int MostFighting = 15;
static constexpr float QuietUntilClosed = 60;

void BuildingHelperZhen::dropCommand() {
  if (CMDID <= 0) return;
  // The command may be gone already, so the lookup can give nothing; CMDID is cleared all the
  // same.
  if (auto cmd = as<CommandSimpleAction>(CommandMgr::Instance->FindCommandByID(CMDID))) cmd->FinishCommand(true);
  CMDID = 0;
}

void BuildingHelperZhen::OpenCMD() {
  if (!building || State >= ZhenState::Open) return;
  // WaitClose has to sort below Open in the enum, or the check above would return before this
  // branch.
  if (State == ZhenState::WaitClose) {
    dropCommand();
    State = ZhenState::Open;
  } else if (!GameMain::Instance->TeachMode) {
    Open();
  } else if (auto cmd = building->AddSimpleActionCommand(4, "assemble", TFMgr::Get("开启阵法"), "ZhenOpen", 0, nullptr,
                                                         1, {}, "ZhenAction")) {
    State = ZhenState::WaitOpen;
    CMDID = cmd->ID;
  }
}

void BuildingHelperZhen::CloseCMD() {
  if (State == ZhenState::Open) return Close();
  if (State != ZhenState::WaitOpen) return;
  dropCommand();
  State = ZhenState::Close;
}

void BuildingHelperZhen::Open() {
  State = ZhenState::Open;
  CMDID = 0;
  if (!IsBuildingDataValid()) return;
  sendToView("OpenZhen");
  // Starts at once instead of after a second: a FireDt of 0 becomes 5, which allows up to five
  // casts.
  OnStep(5);
}

void BuildingHelperZhen::Close() {
  building->FightBody->RecallFaBao(false, g_emFaBaoMode::Zhen);
  State = ZhenState::Close;
  BackDt = 0;
  dropCommand();
  sendToView("CloseZhen");
}

void BuildingHelperZhen::OnDraw(bool) {
  if (State == ZhenState::Open) sendToView("OpenZhen");
}

void BuildingHelperZhen::OnStep(float dt) {
  if (State != ZhenState::Open) return;
  // The && keeps the quiet time from growing while a fight goes on.
  if (!FightingCheck() && (BackDt += dt) >= QuietUntilClosed) return Close();
  FireDt += dt;
  if (FireDt < 1) return;
  for (int left = int(std::ceil(FireDt)); left > 0 && building->IsValid; --left) {
    // Asked anew each round, so an item that was just cast and is now fighting is passed over.
    ItemThing* item = CheckFabao();
    if (!item) break;
    auto fabao = building->FightBody->CastFaboFromBag(item, g_emFaBaoMode::Zhen);
    if (float missing = item->get_MaxLing() - item->get_LingV(); fabao && missing > 0) fabao->AddLing(missing);
  }
  FireDt = 0;
}

bool BuildingHelperZhen::FightingCheck() const {
  for (auto& body : FightMgr::Instance->GetFightBodys(g_emFightCamp::Enemy)) {
    Npc* npc = body->Npc;
    Thing* thing = body->BindThing;
    if (npc && npc->HealthState == g_emNpcHealthState::Normal && thing && thing->IsValid && !thing->get_IsDeath() &&
        thing->get_IsSelectAble() && npc->get_IsDisciple() && npc->isFighting())
      return true;
  }
  return false;
}

ItemThing* BuildingHelperZhen::CheckFabao() const {
  ItemThing* next = nullptr;
  int fighting = 0;
  for (auto& item : building->Bag->m_lisItems) {
    if (!item->get_IsFaBao()) continue;
    if (item->Fabao->get_IsFighting()) {
      // Fifteen in the fight end the search even when a free item was found before, which is why
      // the loop does not stop at the first free one.
      if (++fighting >= MostFighting) return nullptr;
    } else if (!next) {
      next = item;
    }
  }
  return next;
}

void BuildingHelperZhen::OnGetSaveData(SL_Building* data) {
  // Saved as a number, so reordering ZhenState would change what stored games mean.
  data->nP1 = int(State);
  data->fP1 = FireDt;
  data->nP2 = CMDID;
}

void BuildingHelperZhen::OnLoadSaveData(SL_Building* data) {
  State = ZhenState(data->nP1);
  FireDt = data->fP1;
  CMDID = data->nP2;
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_zhen.inc"
