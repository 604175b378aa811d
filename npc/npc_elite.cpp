// Monsters: animals that have gathered power.
#include "core/log/assert.h"
#include "core/text/format.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_base.h"
#include "fight/fabao_data.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/areas/area_guard.h"
#include "map/areas/area_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/grid_mgr.h"
#include "map/ling_map_data.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/npc_practice.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "things/collier_data.h"
#include "things/enums/item_lable.h"
#include "things/fill_ling.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/steps/day_check.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

// AddEliteModifier gives the first with a scale and the second without one. Both names are only
// stems until ofLevel adds a number.
constexpr const char *Strength = "Modifier_Yaoshou_Glv", *Fixed = "Modifier_Yaoshou_FixGlv";

// The number at the end is the converted G level, not the power level passed in, so a modifier can
// be removed only with a power level that converts to the same G level as when it was added.
Str ofLevel(const char* name, int powerLevel) { return name + std::to_string(Npc::ElitePowerLevel2GLevel(powerLevel)); }

}  // namespace

void Npc::set_EliteEnemyStayInMap(bool stay) {
  if (EliteEnemyData) EliteEnemyData->stayInMap = stay;
}

// The order matters. EliteEnemyData comes first because UpdateEliteFabao writes into it. The base
// properties and the rise in Practice come before UpdateEliteFabao as well, since it reads
// YaoShou_BaseFabaoNum and the logic stage. Disciples, NPCs with LsInfo and those that are
// monsters already are left untouched, so the base values are never added twice here.
void Npc::MakeSelfToEliteEnemy(int nPowerLevel, float scale, bool isInvade) {
  if (get_IsDisciple() || EliteEnemyData || LsInfo) return;
  ScaleAddIM = 1;
  if (view) view->UpdateData();
  EliteEnemyData = new EliteEnemy;
  EliteEnemyData->nPowerLevel = std::clamp(nPowerLevel, 0, GameDefine::MaxEnemyLevel);

  NpcPropertyMgr* p = PropertyMgr;
  float intelligence = p->get_Intelligence(), luck = p->get_Luck(), physique = p->get_Physique(),
        perception = p->get_Perception();
  auto setBase = [&](const char* name, float v) { p->ModifierProperty(name, 0, 0, v); };
  // With all four attributes at 5 the sum is 4 + 15 + 7.5 = 26.5, times 40 makes 1060. The random
  // factor then runs from 0.75 to 0.75 + 0.015 * 50 = 1.5, so the result lies between 795 and
  // 1590.
  setBase("YaoShou_BaseLing", (0.8f * intelligence + 3 * physique + 1.5f * perception) * 40 *
                                  (0.75f + 0.015f * World::RandomRange(0.f, 10 * luck)));
  setBase("YaoShou_BaseAttack", (2 * intelligence + 5 * physique + 3 * perception) * 0.1f);
  // Drawn in a statement of its own, because C++ doesn't fix the order of two draws within one
  // sum. A draw of 6 here and 5 for luck gives floor(1.1) = 1 treasure.
  float byWits = World::RandomRange(1.f, intelligence);
  setBase("YaoShou_BaseFabaoNum", std::floor((byWits + World::RandomRange(1.f, luck)) * 0.1f));

  // From here on the clamped level counts, not the parameter.
  int level = EliteEnemyData->nPowerLevel;
  get_Practice()->Up2Disciple("Gong_YaoShou", ElitePowerLevel2GLevel(level) - 1);
  AddEliteModifier(level, scale, isInvade);
  UpdateEliteFabao();
  FightBody->AutoNext = true;
  FightBody->IsAttacker = true;
  FightBody->AttackWait = World::RandomRange(30.f, 35.f);
  FightBody->AttackTime = 120;
  EnemyType = g_emEnemyType::Attacker;
  TargetMode = 2;
  Thing::SetCamp(g_emFightCamp::Enemy);
  fillLing(this);
  ClearJobAndVisterModifier();
  InitBehaviour();
  if (get_Race()->Collider) InitCollider(get_Race()->Collider);
  ThingMgr::Instance->RecordYaoShou(this);
  CutRemovePlantInCollider();
}

void Npc::AddEliteModifier(int nPowerLevel, float scale, bool isInvade) {
  if (scale <= 0) {
    auto& table = GameDefine::YaoShouPowerLevel2ModifyScale;
    scale = nPowerLevel >= 0 && nPowerLevel < table.Count() ? table[nPowerLevel] * World::RandomRange(0.5f, 1.5f) : 1;
  }
  EventDriverDef* driver = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr;
  float season =
      isInvade && AffixMgr::Instance ? AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::MonsterInvadeAdd) : 0;
  // The invasion bonus is added to the driver's coefficient, not multiplied by it. A scale of 2, a
  // bonus of 0.2 and a coefficient of 1.5 give 2 * 1.7 = 3.4; with neither bonus nor driver the
  // scale stays as it is.
  AddModifier(ofLevel(Strength, nPowerLevel), scale * (season + (driver ? driver->FightDifficultCoefficient : 1)));
  AddModifier(ofLevel(Fixed, nPowerLevel));
}
void Npc::RemoveEliteModifier(int nPowerLevel) { RemoveModifier(ofLevel(Fixed, nPowerLevel)); }

// The new level is clamped, so a large nAdd stops at MaxEnemyLevel and a negative one at 0. The
// stage only rises: when the wanted stage is below the present one the loop doesn't run.
void Npc::IncreaseEliteLevel(int nAdd) {
  if (!EliteEnemyData) return;
  int before = EliteEnemyData->nPowerLevel, now = std::clamp(before + nAdd, 0, GameDefine::MaxEnemyLevel);
  EliteEnemyData->nPowerLevel = now;
  int stage = get_LogicStage(), wanted = ElitePowerLevel2GLevel(now);
  for (int n = stage; n < wanted; ++n) get_Practice()->UpgradeStage(true);
  RemoveEliteModifier(before);
  AddEliteModifier(now);
  // Treasures are made for a certain stage, so they are replaced if the stage differed from the
  // wanted one; otherwise only missing ones are added.
  UpdateEliteFabao(stage != wanted);
  PlayerNews::message(MessageId::MonsterAppeared, this, get_Race()->DisplayName);
}

// --- Its treasures ---

void Npc::UpdateEliteFabao(bool removeNowFabao) {
  int stage = get_LogicStage();
  // The rolled number counts from stage 10 on. With a property of 3, stage 6 has no treasure,
  // stages 7 to 9 have one and stage 10 has three.
  int wanted = stage >= 10 ? int(GetProperty("YaoShou_BaseFabaoNum")) : stage >= 7 ? 1 : 0;
  if (removeNowFabao) {
    // Treasures out in the fight are ended first, then their items leave the bag. Both loops walk
    // over copies, because the second takes items out of the very list it would be reading.
    for (int id : FightBody->FabaoIDs.copy())
      if (Ref<FabaoBase> out = FightMgr::Instance->FabaoMgr->GetFaBao(id)) out->KillSelf();
    for (auto& item : Bag->m_lisItems.copy())
      if (item->Fabao) ThingMgr::Instance->RemoveThing(Bag->RemoveItem(item));
  }
  int count = 0;
  for (auto& item : Bag->m_lisItems) count += bool(item->Fabao);
  // Only the shortfall is made, and a surplus stays in the bag. The race's natural weapon is the
  // model for each new treasure; without one, none is made.
  if (count < wanted) {
    Ref<ItemThing> source = ThingMgr::Instance->GetNormalWeapon(get_Race()->NormalAttack);
    for (; source && count < wanted; ++count) {
      Ref<ItemThing> made = CreateNewFabaoItem(stage, source);
      Bag->AddItem(made);
      fillLing(made);
    }
  }
  EliteEnemyData->nFabaoCount = wanted;
}

Ref<ItemThing> Npc::CreateNewFabaoItem(int rate, ItemThing* fromItem) {
  Ref<ItemThing> item = ThingMgr::Instance->AddItemThing(0, "FightFaBao", get_map());
  item->InitFabao(rate, fromItem->def, {}, item->GetName(), g_emItemLable::FightFabao, 0, {},
                  fromItem->get_ElementKind(), {.scale = 1});
  // The model's own name is kept in OName, since the next line gives the item a random one.
  item->Fabao->OName = fromItem->GetName();
  item->SetName(ThingMgr::Instance->RandomFabaoName(fromItem));
  fillLing(item);
  return item;
}

// --- Animals that turn into monsters ---

void Npc::CheckIfMakeSelfToEliteEnemey() {
  // DayC is made on the first call and spaces out the attempts: there is no roll unless its check
  // passes and A2H is unset.
  if (EliteEnemyData) return;
  if (!DayC) {
    DayC = new ThingStep::DayCheck;
    DayC->CreateNextCheckDayAndDaySec(1);  // else all animals of a new map are tried in its first moment
  }
  if (!DayC->Check(1) || A2H) return;
  // Ling of 400 on the cell gives 0.001 and 500 gives 0.011; at 390 nothing is left. Each monster
  // already counted divides the chance by ten, so with two of them 0.011 falls to 0.00011.
  float chance = ((get_map()->GetLing(Key) - 400) / 10 + 1) * 0.001f /
                 std::pow(10.f, float(ThingMgr::Instance->GetYaoShouCount()));
  if (World::RandomRate(chance)) MakeEliteEnemyFromSelf(0);
}

void Npc::MakeEliteEnemyFromSelf(int powerLevel) {
  // Holds the animal until the method ends, so that RemoveThing can't destroy the object whose
  // code is still running.
  Ref<Npc> keep = this;
  // The animal isn't changed itself: a new NPC appears on its cell and the animal is removed
  // afterwards. If none could be created, it lives on as it was.
  Npc* monster = AddEliteEnemy(get_Race()->JYRace, powerLevel);
  if (!monster) return;
  PlayerNews::message(MessageId::TurnedIntoMonster, monster, get_Race()->DisplayName);
  ThingMgr::Instance->RemoveThing(this);
  PlayerNews::achieve(AchievementId::SomethingStirs);
}

Npc* Npc::AddEliteEnemy(const Str& jyRace, int powerLevel) {
  Ref<Npc> monster = NpcMgr::Instance->CreateEliteEnemy(jyRace, Key, get_map(), powerLevel, 0, -1, false);
  if (!monster) return nullptr;
  monster->CreateGuardArea(3);
  monster->set_EliteEnemyStayInMap(true);
  // MakeSelfToEliteEnemy sets this to true for invaders and others alike, so it has to be cleared
  // after the monster is made.
  monster->FightBody->IsAttacker = false;
  monster->FightBody->ResetAttackWait = monster->FightBody->AttackWait;
  monster->FightBody->ResetAttackTime = monster->FightBody->AttackTime;
  Stage::Get().ShowEffect(EffectId::Burst, Pos, 3);
  return monster;
}

// --- Where it stays ---

void Npc::CreateGuardArea(int radius) {
  // An NPC guards one area at a time; an id below 1 means none.
  GException::G_Assert(GuardAreaId < 1,
                       formatText("Try Create Another GuardArea. npcid:[{0}] npcname:[{1}]", ID, GetName()));
  auto area = as<AreaGuard>(AreaMgr::Instance->CreateArea("Guard", Key, get_map()));
  if (!area) return;
  GridMgr::Inst->DoAroundKey(Key, radius, [&](int, int key) {
    // The NPC's own cell is left out of the area.
    if (key != Key) area->AddGrid(key);
    return true;
  });
  // Read once, so the camp must be settled before the area is made.
  area->IsEnemyArea = get_IsEnemyThing();
  area->AddGuard(this);
}
void Npc::RemoveGuardArea() {
  // Without an AreaMgr the id is kept. Otherwise it is cleared even if the area can't be found,
  // and a new one may then be created.
  if (GuardAreaId <= 0 || !AreaMgr::Instance) return;
  if (auto area = as<AreaGuard>(AreaMgr::Instance->FindAreaByID(GuardAreaId))) area->RemoveGuard(this);
  GuardAreaId = 0;
}

// --- What is left of it ---

void Npc::SetEliteExtraDrop(const Str& extraDrop) {
  if (EliteEnemyData) EliteEnemyData->ExtDropKey = extraDrop.empty() ? Str() : extraDrop;
}
void Npc::DropEliteAward() {
  if (!EliteEnemyData || get_NoDeathDrop()) return;
  // The key is emptied before the drop, so the extra award can't be given twice.
  if (Str key = std::exchange(EliteEnemyData->ExtDropKey, {}); !key.empty()) SpNpcMgr::Instance->SpDrop(key, this);
  int stage = get_LogicStage();
  float more = AffixMgr::Instance ? AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::MonsterDropAdd) : 0;
  for (auto& award : get_Race()->EliteDrops) {
    // Both bounds are included: 3 and 6 admit stages 3, 4, 5 and 6.
    if (stage < award->MinJinJie || stage > award->MaxJinJie) continue;
    // The affix adds to a full share, so 0.5 makes 1.5.
    for (auto& item : get_map()->DropItems(award->DropItems, this, Key, {.share = 1 + more})) {
      if (inAdventure() && RPGMapMgr::Instance) RPGMapMgr::Instance->SetMapThingPickAndEQUIP(item);
      if (GameWatch::Instance()->Mode == g_emGameMode::Fight) item->SetCamp(g_emFightCamp::Player);
    }
  }
}

}  // namespace Tolvaran
