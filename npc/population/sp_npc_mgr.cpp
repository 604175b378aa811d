/*
 * Keeps records of strong fighters, brings them onto the map when called and records them again
 * when they escape. AddSpNpc and SpNpcEscape put a record into the list, and CallSpNpc takes it
 * out: without an NPC ID the fighter is created from it, with one the existing NPC is restored.
 * Modifiers are drawn once and travel from the record to the NPC and back into the next record.
 * InitConfig has to read the drop definitions before SpDrop can find them. Save and Load carry the
 * records and the history of one-time drops, and AfterLoad then matches the records with living
 * NPCs.
 */
#include "npc/population/sp_npc_mgr.h"

#include "assets/tf_mgr.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/most_made.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/load_defs.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_title_type.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_sp_npc.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

// Pool for those who practise the body: three are drawn from it, while the others get four from
// ChallengeMgr::SpModifier.
const List<Str> BODY{"Modifier_BodyPractice_Boss_Atk",
                     "Modifier_BodyPractice_Boss_Def",
                     "Modifier_BodyPractice_Boss_Dodge",
                     "Modifier_BodyPractice_Boss_CatchFabao",
                     "Modifier_BodyPractice_Boss_ArmorPenetration",
                     "Modifier_BodyPractice_Boss_Strong"};
constexpr const char* CLOTHES[] = {"Item_YaoLeather1", "Item_LuShuLeather", "Item_FeiLeather"};
constexpr int STRENGTH = 12;  // level of cultivation

bool isBody(SpNpcInfo* info) { return g_emGongKind(info->GType) == g_emGongKind::Body; }
// Read anew at each call, so a modifier scale drawn earlier keeps the coefficient that held at its
// drawing.
float difficulty() { return GameEventMgr::Instance->GetCurDriver()->FightDifficultCoefficient; }

}  // namespace

// --- Records ---

Str SpNpcInfo::get_Name() const { return SName.empty() ? PName : TFMgr::Instance->GetNpcFullName(PName, SName); }

// Walks two lists by one index, so ModifierScales must be at least as long as Modifiers. Whoever
// fills one has to fill the other.
void SpNpcInfo::ForEachModifier(const Action<Str, float>& use) const {
  for (int i = 0; i < Modifiers.Count(); ++i) use(Modifiers[i], ModifierScales[i]);
}

Str SpNpcMgr::get_Desc() const { return TFMgr::Get("大能出世"); }

void SpNpcMgr::InitConfig() {
  // The table is static and outlives a manager, so a second call returns here unless loading is
  // needed again.
  if (!needsLoading(m_SpDropDef)) return;
  m_SpDropDef = Dict<Str, Ref<SpDropDef>>::make();
  ModsMgr::Instance->LoadXmlDefs<SpDropDefs>("Settings/Npc/SpDrop", [](SpDropDefs* file, const Str& flag) {
    for (auto& def : file->SpDrops) {
      def->FromMod = flag;
      // A definition read later replaces an earlier one with the same key, which lets a mod
      // override a drop.
      m_SpDropDef[def->Key] = def;
    }
  });
}

void SpNpcMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_SpNpc>();
  saved->SpNpcInfo = m_SpNpcInfo;
  saved->Drops = m_dicOneOffDrop;
  data->SpNpc = saved;
}

void SpNpcMgr::Load(SL_GAME* data) {
  // A save without this record leaves the manager's lists as they are.
  if (!data->SpNpc) return;
  m_SpNpcInfo = data->SpNpc->SpNpcInfo;
  m_dicOneOffDrop = data->SpNpc->Drops;
}

void SpNpcMgr::AfterLoad(SL_GAME*) {
  // Goes through a copy because entries are removed from the list itself on the way. Records below
  // ID 1 have no NPC yet and stay untouched. The others stay only if their NPC is found, is still
  // marked bDaNeng and has SchoolID 0.
  for (auto& info : m_SpNpcInfo.copy()) {
    if (info->NpcID < 1) continue;
    auto npc = Npc::byId(info->NpcID);
    if (!npc || !npc->bDaNeng || npc->SchoolID != 0) {
      m_SpNpcInfo.Remove(info);
      continue;
    }
    // Overwrites the title with the NPC's current one. If he has none, a new title is drawn and
    // given to both record and NPC, so that the two agree.
    CreateSpNpcBaseInfo(npc, info);
    if (!info->Title.empty()) continue;
    info->Title = RandomTitle(info->Sex);
    npc->SetTitle(npc->AddTitle(info->Title));
  }
}

// --- Announced ---

SpNpcInfo* SpNpcMgr::AddSpNpc(const List<Str>& dropKeys) {
  if (m_SpNpcInfo.isNull()) m_SpNpcInfo = List<Ref<SpNpcInfo>>::make();
  auto info = RandomSpNpcInfo();
  // Copied, so that later changes to the caller's list don't reach the record. A null list leaves
  // DropKeys null, which mark() takes as nothing to hand over.
  if (!dropKeys.isNull()) info->DropKeys = dropKeys.copy();
  m_SpNpcInfo.Add(info);
  return info;
}

Ref<SpNpcInfo> SpNpcMgr::RandomSpNpcInfo() {
  auto info = make<SpNpcInfo>();
  info->Sex = World::RandomRate(0.5f) ? g_emNpcSex::Male : g_emNpcSex::Female;
  info->PName = NpcMgr::Instance->GetRandomPrefixName("Human", info->Sex);
  info->SName = NpcMgr::Instance->GetRandomSuffixName("Human", info->Sex);
  info->Title = RandomTitle(info->Sex);
  // Reads GType to choose the pool, so a kind other than the default must be set before the
  // modifiers are drawn.
  CreateRandomModifierInfo(info);
  return info;
}

Str SpNpcMgr::RandomTitle(g_emNpcSex sex) {
  return NpcMgr::Instance->RandomTitle("DaNengPrefix", "DaNengSuffix", 1, sex == g_emNpcSex::Male ? 1 : 2);
}

void SpNpcMgr::CreateRandomModifierInfo(SpNpcInfo* info) {
  drawModifiers(info, isBody(info) ? BODY : ChallengeMgr::SpModifier, isBody(info) ? 3 : 4);
}

// Draws without repeats, since each pick is taken out of the copied pool; a pool smaller than
// count gives just as many as it has. The first pick is the strong one. With a difficulty of 1.5,
// a first roll of 400 gives 400 / 100 * 1.5 = 6, and a later roll of 150 gives 2.25.
void SpNpcMgr::drawModifiers(SpNpcInfo* info, const List<Str>& pool, int count) {
  info->Modifiers = List<Str>::make();
  info->ModifierScales = List<float>::make();
  auto left = pool.copy();
  for (int i = 0; i < count && !left.empty(); ++i) {
    int which = World::RandomRange(0, left.Count());
    int strength = i == 0 ? World::RandomRange(300, 501) : World::RandomRange(100, 201);
    info->Modifiers.Add(left[which]);
    info->ModifierScales.Add(float(strength) / 100 * difficulty());
    left.RemoveAt(which);
  }
}

// Draws nothing, unlike the overload without an NPC: it takes back what addModifiers stored on
// him, so he keeps the same modifiers through flight and return.
void SpNpcMgr::CreateRandomModifierInfo(Npc* npc, SpNpcInfo* info) {
  info->Modifiers = npc->DNModifiers;
  info->ModifierScales = npc->DNModifierScales;
}

void SpNpcMgr::CreateSpNpcBaseInfo(Npc* npc, SpNpcInfo* info) {
  info->Sex = npc->get_Sex();
  info->PName = npc->PropertyMgr->get_Name();
  // With an empty SName, get_Name gives PName alone, so the NPC's name isn't put together a second
  // time. CallSpNpc by name compares with that result.
  info->SName = "";
  NpcTitle* title = npc->GetCurTitle();
  info->Title = title ? title->title : Str();
}

// --- Made ---

Npc* SpNpcMgr::CreateSpNpc(Map* map, SpNpcInfo* info, int key, int seed, float powerfix, RandomType rt) {
  Npc* npc = NpcRandomMechine::RandomNpc("Human", info->Sex, 0, {}, info->PName, info->SName);
  return npc ? CreateSpNpc(npc, map, info, seed, key, powerfix, rt) : nullptr;
}

Npc* SpNpcMgr::CreateSpNpc(Npc* npc, Map* map, SpNpcInfo* info, int seed, int key, float powerfix, RandomType rt) {
  // Holds a reference for the whole call, because the raw pointer itself keeps nothing alive.
  Ref<SpNpcInfo> kept = info;
  // With a difficulty of 1.5, a powerfix of 2 and a SchoolPowerScale of 1 this is 3. It
  // strengthens only the base fight modifier; the record's own modifiers had the difficulty worked
  // in when they were drawn.
  float scale = difficulty() * powerfix * RuntimeVar::get_Var()->SchoolPowerScale;
  if (isBody(info)) {
    makeBodyPower(npc, info, seed, scale);
  } else {
    makeDaoPower(npc, info, seed, scale, rt);
  }
  place(npc, map, key);
  npc->AddTitle(info->Title);
  return npc;
}

static void mark(Npc* npc, SpNpcInfo* info, int seed) {
  // Random numbers drawn before this point don't depend on the seed set here, so moving a draw
  // across the call changes what a given seed produces.
  World::SetRandomSeed(seed);
  if (!info->DropKeys.isNull()) npc->OneOffDrops = info->DropKeys;
  npc->bDaNeng = true;
}

void SpNpcMgr::makeBodyPower(Npc* npc, SpNpcInfo* info, int seed, float scale) {
  npc->get_Practice()->Up2Disciple("Body_Gong_3", STRENGTH);
  mark(npc, info, seed);
  npc->AddModifier("Modifier_BodyPractice_Boss_BaseValue");
  npc->AddModifier("Modifier_BodyPractice_Boss_BaseFightValue", scale);
  addModifiers(npc, info);
  equip(npc);
  // Comes after Up2Disciple, which is given the body practice, and checks the kind the NPC really
  // has now rather than the one in the record.
  if (npc->get_GongKind() == g_emGongKind::Body) ThingMgr::Instance->EquptNpcBodyPracticeSuperPart(npc);
}

void SpNpcMgr::makeDaoPower(Npc* npc, SpNpcInfo* info, int seed, float scale, RandomType rt) {
  NpcPractice* practice = npc->get_Practice();
  practice->Up2Disciple("Gong_DaNeng", STRENGTH);
  practice->MakeGold(float(World::RandomRange(250000, 750000, rt)));
  practice->RefushAfterBeRobBody(false);
  mark(npc, info, seed);
  EsotericaMgr* arts = EsotericaMgr::Instance;
  // Asks for at least two skills, but stops at the first one that can't be made, so he may end up
  // with fewer.
  for (int n = World::RandomRange(2, 6, rt); n > 0; --n) {
    FightSkillDef* skill = FightMgr::Instance->SkillTemplate->RandomNewDef(STRENGTH, {}, {}, {}, rt);
    if (!skill) break;
    auto type = g_emEsotericaType(World::RandomRange(0, 8, rt));
    skill->DisplayName = arts->RandomName(skill->Element, STRENGTH, type, arts->GetFightSkillMidName(skill),
                                          g_emEsotericaUnitKind::FightSkill, rt);
    npc->FightBody->AddSkill(skill->Name);
  }
  npc->AddModifier("Modifier_SpNpc_BasePropertie");
  npc->AddModifier("Modifier_SpNpc_BaseFightPropertie", scale);
  addModifiers(npc, info);
  equip(npc);
  for (int i = 0; i < 3; ++i)
    if (ItemThing* talisman =
            PracticeMgr::Instance->RandomSpellItem({}, PracticeMgr::Instance->RandomSpellName(), 1, -1, 2, false, 12))
      npc->EquipItem(talisman);
  // Done last, so that the maximum is read with all modifiers, weapons and talismans already on
  // him.
  npc->AddLing(npc->get_MaxLing());
}

void SpNpcMgr::addModifiers(Npc* npc, SpNpcInfo* info) {
  info->ForEachModifier([&](const Str& name, float scale) { npc->AddModifier(name, scale); });
  // Kept on the NPC because CallSpNpc removes the record; SpNpcEscape later builds the new record
  // from these two lists.
  npc->DNModifiers = info->Modifiers;
  npc->DNModifierScales = info->ModifierScales;
}

// Fills gaps only, so it serves a new fighter and also a returning one who still has part of his
// things. Only a weapon that counts as normal is replaced. Clothes and trousers share one
// material, drawn once.
void SpNpcMgr::equip(Npc* npc) {
  using Label = g_emItemLable;
  using Slot = g_emEquipType;
  auto quality = GameDefine::mapNpcMakeRichData.get(g_emNpcRichLable::Richest);
  g_emSeason season = World::Instance->Weather->GetSeason();
  const Str stuff = CLOTHES[World::RandomRange(0, int(std::size(CLOTHES)))];
  auto wear = [&](Label label, int rate, float q, g_emSeason season, const Str& stuff) {
    ItemThing* item = ItemRandomMachine::RandomItem(label, rate, rate, q, season, stuff);
    // Null stands for both failures, no item made or the item not put on; the artifact loop below
    // relies on this to stop.
    return item && npc->EquipItemMaybeJingguai(item, {}, 0.0001f) ? item : nullptr;
  };
  // The quality range needs two entries; with fewer, the quality is a plain 1.
  auto fine = [&] { return quality.Count() > 1 ? World::RandomRange(quality[0], quality[1]) : 1.f; };
  NpcEquipData* his = npc->Equip;
  if (!his->GetEquip(Slot::Clothes)) wear(Label::Clothes, 11, fine(), season, stuff);
  if (!his->GetEquip(Slot::Trousers)) wear(Label::Trousers, 11, fine(), season, stuff);
  if (ItemThing* weapon = his->GetEquip(Slot::Weapon); !weapon || his->IsNormalWeapon(weapon))
    wear(Label::Weapon, 11, fine(), {}, {});
  // Body practice ends here, without any attack artifacts.
  if (npc->get_GongKind() == g_emGongKind::Body) return;
  // At least one artifact is tried for and at most MostMade. If the property says 3 and he carries
  // one, n runs from 1 to 2 and two more are made.
  int most = std::clamp(int(npc->GetProperty("NpcFight_FabaoNum")), 1, MostMade);
  for (int n = his->AtkFabaoCount; n < most; ++n) {
    ItemThing* fabao = wear(Label::FightFabao, 12, 0, {}, {});
    if (!fabao) break;
    // Filled to its maximum at once, as restore() does for the artifacts of someone who returns.
    fabao->AddLing(fabao->get_MaxLing());
  }
}

// --- Come, gone, and back ---

void SpNpcMgr::setAttack(Npc* npc) {
  FightBody* body = npc->FightBody;
  if (!body) return;  // he has left the game meanwhile
  body->AutoNext = body->IsAttacker = true;
  body->AttackWait = 0.1f;
  body->AttackTime = body->ResetAttackTime = 99999;
  body->ResetAttackWait = 30;
}

void SpNpcMgr::place(Npc* npc, Map* map, int key) {
  // A key of 0 or less leaves him off the map; CreateSpNpc still adds his title and returns him,
  // so a caller can place him later.
  if (key <= 0) return;
  NpcMgr::Instance->AddNpc(npc, 0, map, g_emFightCamp::Enemy);
  setAttack(npc);
  npc->EnemyType = g_emEnemyType::Attacker;
  npc->BornGrid = 0;
  npc->TargetMode = 2;
  npc->SetPostion(key);
}

// Picks a random side and searches around a key there, stopping at the first walkable one. Zero
// means nothing found, and then a random key in the life area is used.
int SpNpcMgr::GetAvailableKey() {
  Map* map = World::Instance->map;
  int found = 0;
  GridMgr::Inst->DoAroundKey(map->GetRandomSideKey(g_emThingDir(World::RandomRange(1, 5))), 50, [&](int, int key) {
    if (map->CheckGridWalkAble(key)) found = key;
    return found == 0;
  });
  return found ? found : map->GetRandomInLifeArea();
}

Npc* SpNpcMgr::CallSpNpc(int index) {
  if (index < 0 || index >= m_SpNpcInfo.Count()) return nullptr;
  // Needs its own reference, because the list gives up the record below while it is still in use.
  Ref<SpNpcInfo> info = m_SpNpcInfo[index];
  int key = GetAvailableKey();
  Ref<Npc> npc;
  if (info->NpcID < 1) {
    npc = CreateSpNpc(World::Instance->map, info, key);
    if (!npc) return nullptr;
  } else {
    npc = Npc::byId(info->NpcID);
    if (!npc) return nullptr;
    // Only the comeback modifier is new, at a scale around 1; his drawn modifiers aren't added
    // again, since he is still the same NPC.
    npc->AddModifier("Modifier_SpNpc_Comeback", World::RandomRange(0.8f, 1.2f));
    restore(npc);
    npc->SetPostion(key, true);
    npc->SetCamp(g_emFightCamp::Enemy);
  }
  // Reached only when there is an NPC to show. The failures above return early and leave the
  // record in the list.
  m_SpNpcInfo.Remove(info);
  MessageMgr::Instance->AddMessage(MessageId::RaidersComing, {Ref<Thing>(npc)});
  Stage::Get().LookAt(npc->Key);
  return npc;
}

Npc* SpNpcMgr::CallSpNpc(const Str& name) {
  // Where names are equal, the earliest record is called.
  for (int i = 0; i < m_SpNpcInfo.Count(); ++i)
    if (m_SpNpcInfo[i]->get_Name() == name) return CallSpNpc(i);
  return nullptr;
}

void SpNpcMgr::restore(Npc* npc) {
  NpcBodyData* body = npc->get_BodyData();
  body->RemoveAllDamange();
  npc->AddLing(npc->get_MaxLing());
  for (auto slot : GameDefine::get_AtkFabaoEquipTypes())
    if (ItemThing* fabao = npc->Equip->GetEquip(slot)) fabao->AddLing(fabao->get_MaxLing());
  // A part is revived only if its parent isn't removed too, so with arm and hand both gone only
  // the arm is asked for. Meridians are left out. The copy is needed because reviving can change
  // the list.
  for (auto& part : body->RemovedParts.copy())
    if (!body->RemovedParts.Contains(part->Parent) && part->def->Kind != g_emBodyPartKind::Meridian)
      body->RevivePart(part);
  npc->raise(g_emEvent::NpcHealthChanged);
  npc->ChangeRank(g_emNpcRank::Disciple);
  setAttack(npc);
  equip(npc);
  if (RuntimeVar::get_Var()->NoLimitEnemy > 0) npc->AddNoLimitEnemyModifier();
}

void SpNpcMgr::SpNpcEscape(Npc* npc) {
  auto info = make<SpNpcInfo>();
  // No drops left means DropKeys stays null rather than becoming an empty list.
  if (!npc->OneOffDrops.empty()) info->DropKeys = npc->OneOffDrops;
  // This ID makes the next CallSpNpc bring back the same NPC instead of creating one, so he must
  // still be found by it then.
  info->NpcID = npc->ID;
  CreateRandomModifierInfo(npc, info);
  CreateSpNpcBaseInfo(npc, info);
  npc->PickUp();
  m_SpNpcInfo.Add(info);
}

// --- What they leave ---

void SpNpcMgr::SpDrop(const Str& key, Thing* thing) {
  SpDropDef* def = thing ? m_SpDropDef.get(key).get() : nullptr;
  if (!def) return;
  // Below 1 the drop may happen any number of times and leaves no history.
  if (def->OneOff < 1) {
    World::Instance->map->DropItems(def->Drops, thing, thing->Key, {.found = false, .mode = def->DropMode});
    return;
  }
  if (m_dicOneOffDrop.isNull()) m_dicOneOffDrop = Dict<Str, Ref<OneOffDrop>>::make();
  Ref<OneOffDrop>& entry = m_dicOneOffDrop[key];
  if (!entry) entry = make<OneOffDrop>();
  // The callbacks capture this reference by value, so the history lives as long as they do,
  // whatever happens to the dictionary entry.
  Ref<OneOffDrop> dropped = entry;
  if (dropped->FinishObj.isNull()) dropped->FinishObj = Set<Str>::make();
  thing->get_map()->DropItemsEx(
      def->Drops, thing, thing->Key, 1, false, /*needcarry=*/true, 0, def->DropMode, false, /*dispersed=*/false,
      [dropped](DropItemData* item) { dropped->Callback_OnDrop(item); },
      [dropped](DropItemData* item) { return dropped->CanDrop(item); });
}

}  // namespace Tolvaran

#include "npc/population/sp_npc_mgr.inc"
