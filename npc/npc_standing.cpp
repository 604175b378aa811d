// Whose side an NPC is on, and what follows from that.
#include "assets/tf_mgr.h"
#include "core/random/seeded_stream.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/face.h"
#include "npc/population/race_def.h"
#include "practice/npc_practice.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/effects.h"
#include "story/mutations/mutation_mgr.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/leaving_jobs.h"
#include "work/jobs/new_job.h"
#include "world/auctions/auction_item.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using CampKind = g_emFightCamp;

// --- Changing sides ---

void Npc::OnChangeCamp() {
  // The cast picks the SetCamp that Thing declares, so parts follow the body without the changes
  // of rank, job and school count that Npc::SetCamp makes.
  for (auto& [name, data] : FightParts)
    if (data && data->St == 0)
      if (Npc* part = Npc::byId(data->ID)) static_cast<Thing*>(part)->SetCamp(Camp);
  bool ours = Camp == CampKind::Player, real = get_IsRealPlayerThing();
  if (ours && HasSpecialFlag(Flag::NoFog_Wait4Use) && get_map()) get_map()->SetNoFog();
  if (real) AutoWear = true;
  if (ours) Leave = 0;  // whoever takes over the body of somebody on his way out stays
  TryRecordBecomePlayerTime();
  TryRecordBecomePlayerDiscipleTime();
  // OnChangeRealPlayer may ask for this again below. When both want the same, the second call
  // finds m_GlobalModifierData as it should be and returns, so nothing is given twice.
  UpdateSchoolGlobalModifier(real);
  if (prevCamp == CampKind::Player && !ours && get_map())
    for (auto& [name, count] : get_map()->GlobleModofier) RemoveModifier(name);  // only the player's people share it
  UpdateCampAndVistor_Camp(prevCamp, Camp);
  if (FightBody) FightBody->OnChangeCamp();
  if (RaceDef* race = get_Race(); race && ours && AtG)  // not whoever is only looked at for a new game
    PlayerNews::light(IllHandType::ZhongShen, race->IllustratedHandLabel, race->Name);
  // Hands over the lowest of the five properties: 6, 4, 9, 5 and 7 give 4.
  if (BornNpc == 0 && ours && AtG && DifficultyMgr::Instance)
    DifficultyMgr::Instance->SetMinFiveBase(
        std::min({PropertyMgr->get_Physique(), PropertyMgr->get_Perception(), PropertyMgr->get_Luck(),
                  PropertyMgr->get_Intelligence(), PropertyMgr->get_Charisma()}));
  raise(g_emEvent::NpcChangeCamp);
}

// Animals are left wholly to ChangeToBreedingAnimal, and whoever else isn't of a smart race keeps
// his camp. For the rest the camp is set first, then jobs are cleared, then rank and behaviour are
// fitted to the new side.
void Npc::SetCamp(CampKind camp, bool bSaveNow4Store) {
  if (camp != CampKind::Enemy && Camp == CampKind::Enemy) PlayerNews::forget(this);
  if (get_RaceType() == g_emNpcRaceType::Animal) return ChangeToBreedingAnimal(camp);
  if (!get_IsSmartRace()) return;
  // With bSaveNow4Store the former camp is remembered, so that RestoreCamp can lead back to it.
  if (bSaveNow4Store)
    SetCamp_WithSaveOriCamp(camp);
  else
    Thing::SetCamp(camp);
  ClearJobAndVisterModifier();
  SchoolMgr* school = SchoolMgr::Instance;
  if (camp == CampKind::Player) {
    if (FightBody) FightBody->IsAttacker = false;
    RemoveSpecialFlag(Flag::FLAG_VISTOR_FLAG);
    SchoolID = 0;
    // InitBehaviour is called directly where the rank stays as it is; the other way leads through
    // ChangeRank. A newcomer at stage 0 becomes a Worker, at a higher stage a Disciple.
    if (Rank == g_emNpcRank::Disciple)
      InitBehaviour();
    else
      ChangeRank(get_LogicStage() == 0 ? g_emNpcRank::Worker : g_emNpcRank::Disciple);
    // Rank is read again because the lines above may just have made him a Disciple.
    if (Rank == g_emNpcRank::Disciple) get_Practice()->AdjustSetCampNpcMasterRank();
  } else if (Rank == g_emNpcRank::Worker) {
    // A Worker who goes to another side becomes Normal; other ranks are kept.
    ChangeRank(g_emNpcRank::Normal);
  } else {
    InitBehaviour();
  }
  // Counted last, when both camp and rank are settled.
  if (school) school->UpdateCount();
}

// Remembers the camp before the first change and no later one: from Friend to Player to Enemy,
// OCamp is still Friend.
void Npc::SetCamp_WithSaveOriCamp(CampKind nCamp) {
  if (!bOSet) {
    OCamp = Camp;
    bOSet = true;
  }
  Thing::SetCamp(nCamp);
}

// Does nothing unless a camp was remembered. bOSet is still true here, so going back through
// SetCamp_WithSaveOriCamp doesn't overwrite OCamp, and a later call leads to the same camp.
void Npc::RestoreCamp() {
  if (!bOSet) return;
  SetCamp_WithSaveOriCamp(OCamp);
  if (OCamp == CampKind::Player || Rank != g_emNpcRank::Worker)
    InitBehaviour();
  else
    ChangeRank(g_emNpcRank::Normal);
  if (SchoolMgr::Instance) SchoolMgr::Instance->UpdateCount();
}

// The first ground for refusal wins, so the order of the checks decides which reason is shown.
// CannotChangeCampReason has a meaning only after false, since true doesn't clear it.
bool Npc::CanChangeCamp() {
  auto refuse = [&](const char* reason) {
    CannotChangeCampReason = TFMgr::Get(reason);
    return false;
  };
  SchoolMgr* school = SchoolMgr::Instance;
  if (HasSpecialFlag(Flag::FLAG_NOCHANGECAMP)) return refuse("被角色的灵性影响无法转换阵营。");
  // Workers and disciples share one limit: where 20 are allowed, 12 workers and 8 disciples are
  // already enough to refuse. Whoever isn't of a smart race isn't held to it.
  if (get_IsSmartRace() && school &&
      school->GetSchoolData(g_emSchoolData::NumWorker) + school->GetSchoolData(g_emSchoolData::NumDisciple) >=
          GameDefine::GetSchoolMaxNpc(school->Level))
    return refuse("门派人数已达上限");
  if (EliteEnemyData) return refuse("妖兽无法被转换阵营");
  if (bDaNeng) return refuse("大能无法被转换阵营");
  if (get_IsWalkTrader()) return refuse("行商无法被转换阵营");
  if (LsInfo) return refuse("灵兽无法被转换阵营");
  if (get_Race()->AnimalType > 0) return refuse("被角色的灵性影响无法转换阵营。");
  if (get_GongKind() == g_emGongKind::Body) return refuse("体修无法转换阵营。");
  return true;
}

// Only a step across the border of the player's camp counts. From Friend to Enemy nothing happens
// here, and visitors are passed over.
void Npc::UpdateCampAndVistor_Camp(CampKind before, CampKind now) {
  if (!get_IsVistor() && (before == CampKind::Player) != (now == CampKind::Player))
    OnChangeRealPlayer(now == CampKind::Player);
}

// Exchanges all that hangs on belonging to the player: looks, school effects, thunder scale and
// equipment. The dead are left as they are.
void Npc::OnChangeRealPlayer(bool playerAndNotVistor) {
  if (get_IsDeath()) return;
  if (playerAndNotVistor && get_IsSmartRace()) Face::standApart(*this);
  if (!playerAndNotVistor) HairWay = Face::hairWayOf(*this);  // whoever comes back looks as before
  if (SchoolMgr::Instance) SchoolMgr::Instance->UpdateCountNextStep();
  UpdateSchoolGlobalModifier(playerAndNotVistor);
  float scale = RuntimeVar::get_Var()->get_ThunderComingScale();
  // The two values change places: with a scale of 0.8, joining passes 1 and 0.8, leaving passes
  // 0.8 and 1.
  UpdateThunderComingScale(playerAndNotVistor ? 1 : scale, playerAndNotVistor ? scale : 1);
  if (Equip) Equip->RefreshFu();
}

// Written anew by each call that finds him on the player's side, so the latest change counts, not
// the first.
void Npc::TryRecordBecomePlayerTime() {
  if (get_IsPlayerThing() && World::Instance) BecomePlayerTime = World::Instance->get_TolSecond();
}
void Npc::TryRecordBecomePlayerDiscipleTime() {
  if (get_IsPlayerThing() && get_IsDisciple() && World::Instance)
    BecomePlayerDiscipleTime = World::Instance->get_TolSecond();
}

// --- Modifiers that the whole sect wears ---

void Npc::UpdateSchoolGlobalModifier(bool has) {
  // A set m_GlobalModifierData means that he wears the effects already. Calls that ask for the
  // state he is in end here, so it can be called as often as one likes.
  auto& effects = RuntimeVar::get_Var()->SchoolNpcModifier;
  if (!effects.get_HasValue() || LsInfo || !get_IsSmartRace() || has == bool(m_GlobalModifierData)) return;
  if (has) {
    // Made before the loop, so that he counts as served even if no modifier could be added.
    m_GlobalModifierData = new MutationNpcGlobalModifierData;
    for (auto& [id, effect] : effects)
      if (ModifierBase* modifier = AddModifier(effect->name)) {
        // The ID is kept because modifiers of the same name may come from elsewhere; removal by ID
        // leaves those alone.
        m_GlobalModifierData->RecordModify(effect->name, modifier->ID);
        MutationMgr::Instance->AddCardWorkCount(g_emMutationEffectKind::ModifierChange, id);
      }
    return;
  }
  // The field is null before the first modifier goes, so whatever runs during the removal sees an
  // NPC without school effects.
  for (auto& [name, ids] : std::exchange(m_GlobalModifierData, nullptr)->dicModifierNameToIds)
    for (int i = ids.Count() - 1; i >= 0; --i) RemoveModifier(ids[i]);
}
// Gives one effect by name and records its instance in the same data; UndoModifierEffect takes
// back one such gift at a time.
void Npc::DoModifierEffect(const Str& modifierName) {
  ModifierBase* modifier = AddModifier(modifierName);
  if (!modifier) return;
  if (!m_GlobalModifierData) m_GlobalModifierData = new MutationNpcGlobalModifierData;
  m_GlobalModifierData->RecordModify(modifierName, modifier->ID);
}
void Npc::UndoModifierEffect(const Str& modifierName) {
  int id;
  if (!m_GlobalModifierData || !m_GlobalModifierData->RemoveOneModifier(modifierName, id)) return;
  // What was given twice can be one instance, which lasts as long as one of the two.
  const List<int> others = m_GlobalModifierData->dicModifierNameToIds.get(modifierName);
  // One record is already taken off here. Three gifts that became one instance leave 2: if it has
  // 3 stacks it loses one, if it has a single stack it stays untouched. At 0 nobody needs it any
  // more and it goes.
  const auto shared = std::ranges::count(others, id);
  if (shared == 0)
    RemoveModifier(id);
  else if (const Ref one = PropertyMgr->m_lisModifiers.Find([id](auto& other) { return other->ID == id; });
           one && one->Stack > shared)
    one->UpdateStack(-1);
  // An empty record must not stay, for UpdateSchoolGlobalModifier would take it to mean that the
  // effects are worn.
  if (m_GlobalModifierData->dicModifierNameToIds.empty()) m_GlobalModifierData = nullptr;
}

// --- Leaving in anger ---

void Npc::AddDissatisfaction(int count) {
  if (Rank != g_emNpcRank::Disciple) AddModifier("Dissatisfaction", 1, false, count);
}
// Only marks him; the leaving itself is done by NpcDefection.
void Npc::GoingDefection() {
  if (!HasSpecialFlag(Flag::WaitDefection)) SetSpecialFlag(Flag::WaitDefection, 1);
}
// The event is raised first, while his rank and camp are still the old ones. Thing::SetCamp is
// called directly, since the version above would also clear jobs and start his behaviour anew. Bed
// and practice place are given up before he sets out.
void Npc::NpcDefection() {
  raise(g_emEvent::NpcDefection);
  ChangeRank(g_emNpcRank::Joiner);
  Thing::SetCamp(CampKind::Friend);
  SetBed(nullptr);
  SetPracticePlace(nullptr);
  JobEngine->BeginJob(newJob<JobLeaveMap>());
  if (SchoolMgr::Instance) SchoolMgr::Instance->AddScore(g_emSchoolScoreType::Base, -50);
  if (GameEventMgr::Instance) GameEventMgr::Instance->TriggerEvent(EventId::Desertion, this);
  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::UpdateSchool);
}

// --- What it may be used for ---

bool Npc::get_IsMiniFollower() const { return get_Race() && get_Race()->AnimalType == 1; }
bool Npc::get_CanSearch() const {
  return get_IsSmartRace() && !get_IsRealPlayerThing() && !get_CanDoActionNoMagic() && !get_IsMiniFollower();
}
bool Npc::get_CanBeHunting() const {
  return !LsInfo && get_RaceType() == g_emNpcRaceType::Animal && !get_IsDeath() && !EliteEnemyData &&
         !get_IsMiniFollower() && get_JiangHuSeed() < 1;
}
bool Npc::get_CanExpel() const {
  // HelperType is asked of Joiners; a visitor needs no such flag but must not be a Disciple. Both
  // must also be waiting to help and able to act.
  bool guest = (Rank == g_emNpcRank::Joiner && HasSpecialFlag(Flag::HelperType)) ||
               (get_IsVistor() && Rank != g_emNpcRank::Disciple);
  return guest && get_CanDoAction() && HasSpecialFlag(Flag::WaitHelping);
}

void Npc::RemoveWalkTraderCommand() {
  RemoveCommand("MoveToTrade");
  RemoveCommand("MoveToTalk");
}
void Npc::AddAuctionItems(const List<Ref<AuctionItem>>& items) {
  if (!items) return;
  if (!BuyAuctionItems) BuyAuctionItems = List<Ref<AuctionItem>>::make();
  BuyAuctionItems.AddRange(items);
}
void Npc::OnAfterLoad_TradeAuction() {
  for (auto& item : BuyAuctionItems) item->AfterLoad();
}

// Disciples of infamous schools have more to answer for.
void Npc::MakeTianqian(int seed, bool isguxiu) {
  // A penalty already there is kept, so a second call can't add to it.
  if (SchoolID < 0 || !get_IsDisciple() || get_Practice()->GetPenalty() != 0) return;
  int rank = 0;
  // SchoolID 0 has no entry to look up and keeps rank 0, which gives the middle chance of 30%.
  // Ranks from -2 down have 80%, from 2 up 5%.
  if (SchoolID > 0 && SchoolGlobleMgr::Instance)
    if (auto* school = SchoolGlobleMgr::Instance->GetSchoolData(SchoolID)) rank = int(school->Rank);
  constexpr auto Stream = World::RandomType::emTianqian;
  // A seed of 0 stands for the NPC's own Seed.
  const SeededStream seeded(Stream, seed ? seed : Seed);
  float factor = World::RandomRange(rank <= -2 ? 0.5f : 0.2f, rank >= 2 ? 2.f : 5.f);
  if (World::RandomRate(rank <= -2 ? 0.8f : rank >= 2 ? 0.05f : 0.3f, Stream)) {
    // At stage 3 the range is 9 to 27: with factor 2 that makes 23 to 59, and ten times the share
    // before the 5 for whoever counts as many. At stage 0 just the 5 remains.
    int stage = get_LogicStage(), many = isguxiu || HasSpecialFlag(Flag::FightMapElderSeed) ? 10 : 1;
    get_Practice()->AddPenalty(many * factor * World::RandomRange(stage * stage, 3 * stage * stage) + 5);
  }
}

}  // namespace Tolvaran
