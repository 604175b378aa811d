// People and items as text, and back. They keep their ids in both worlds.
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/state/raised.h"
#include "defs/enums/enemy_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/stand_ins.h"
#include "fight/fabao_he_lian_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "game/script_bearer.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "npc/enums/helian_kind.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/held_by_script.h"
#include "npc/mind/mind_needs.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "save/records/sl_npc.h"
#include "save/records/sl_npc_equip.h"
#include "save/records/sl_thing.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/item_pack.h"
#include "world/fight_maps/sl_npc_pack.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;

// Flags that somebody is away from the mountain, which is only true in the sect's world.
constexpr Flag AwayFlags[] = {Flag::FLAG_FIGHTHIDE, Flag::MapExploring, Flag::FLAG_EXPLORESTAY};

FightSkilTemplate& skills() { return *FightMgr::Instance->SkillTemplate; }

// An art that was made up in play. Those of the settings are known in every world and needn't travel.
EsotericaData* madeUpArt(const Str& id) {
  EsotericaData* art = id.empty() ? nullptr : EsotericaMgr::Instance->GetEsoterica(id);
  return art && !art->IsSys ? art : nullptr;
}
FightSkillDef* madeUpSkill(const Str& name) {
  // Null also for a name that isn't among the skill definitions, so callers can pass on whatever
  // name they have.
  return name.empty() || name == StandIn::Usual ? nullptr : skills().m_mapSkillDefs.get(name).get();
}

Str fusedArt(ItemThing* item) {
  // sparam names an art only for a fusion of this kind. In other cases the text is empty, which
  // madeUpArt answers with null.
  FabaoHelianData* fusion = item->HelianValue ? FabaoHeLianMgr::GetFabaoHelianData(item->HelianValue->defid) : nullptr;
  return fusion && fusion->kind == HelianKind::Esoterica ? item->HelianValue->sparam : Str();
}

void packBelongings(SL_NpcPack& pack, Npc* npc) {
  auto addArt = [&](const Str& id) {
    if (EsotericaData* art = madeUpArt(id)) pack.Esotericas.Add(art);
  };
  for (auto& [slot, item] : wornBy(npc)) {
    pack.Items.Add(item);
    // One item can bring two arts: its own, and one fused into it.
    addArt(item->EsotericaID);
    addArt(fusedArt(item));
  }
}

void packKnowledge(SL_NpcPack& pack, Npc* npc) {
  // An art may already be in the pack because of an item. That does no harm, as keepKnowledge only
  // merges what it finds known.
  for (auto& [id, version] : npc->get_Practice()->EsotericaV)
    if (EsotericaData* art = madeUpArt(id)) pack.Esotericas.Add(art);
  if (!npc->FightBody) return;
  for (auto& [name, lastCast] : npc->FightBody->Skills)
    if (FightSkillDef* skill = madeUpSkill(name)) pack.Skills.Add(skill);
}

// What somebody has learnt may have been made up where he comes from.
void keepKnowledge(const SL_NpcPack& pack) {
  for (auto& skill : pack.Skills) skills().addMadeUp(skill);
  // An art that is known here keeps its definition and only gains what was learnt of it: Learned
  // bits 1 here and 4 there become 5. An unknown one is added under the name it came with, since
  // the NPC refers to it by that name.
  for (auto& art : pack.Esotericas)
    if (EsotericaData* known = EsotericaMgr::Instance->GetEsoterica(art->Name))
      known->Learned |= art->Learned;
    else
      EsotericaMgr::Instance->AddEsotericaData(art, false);
  EsotericaMgr::Instance->UpdateMID();
}

// An NPC that comes home no longer has what it lost over there. What the rest of its equipment gives is as it was
// there.
void followEquipment(Npc* npc, const SL_NpcEquip& there) {
  for (auto& worn : wornBy(npc)) {
    int id = there.Equips.get(int(worn.slot));
    // Only a slot that came back empty, or with the default in it, costs the NPC its item here. If
    // the slot holds anything else, the item stays.
    if (id != 0 && id != there.Normal) continue;
    takeOff(npc, worn);
    removeLost(worn.item);
  }
  npc->Equip->_FuThingActiveList = there.FuActiveList;
  // Unlike the lists around it, this is taken over only when there is one, so a missing value
  // doesn't wipe what the NPC has.
  if (there.HelianEsoterica) npc->Equip->HelianEsoterica = there.HelianEsoterica;
  npc->Equip->EquptDatas = there.EquptDatas;
  npc->Equip->Gifts = there.Gifts;
}

// The other world has numbered its modifiers without regard to those at home.
void adoptModifiers(Npc* npc, const List<Ref<ModifierBase>>& modifiers) {
  auto& all = *ModifierMgr::Instance;
  for (auto& old : npc->PropertyMgr->m_lisModifiers) old->IsEnter = false;
  // The counter is raised past the highest incoming number before any modifier is adopted: with 40
  // here and 38 and 52 arriving it becomes 53. A number given out in the next loop then can't be
  // one that is still to come.
  for (auto& modifier : modifiers) all.MID = std::max(all.MID, modifier->ID + 1);
  for (auto& modifier : modifiers) {
    // A clash counts only if the number belongs to somebody else. The NPC's own modifier of that
    // number is the one it left with.
    if (ModifierBase* same = all.FindByID(modifier->ID); same && same->Mgr != npc->PropertyMgr) modifier->ID = 0;
    modifier->AfterLoad(npc->PropertyMgr);
  }
}

// Whoever is held still by a script of that map comes home so, where it can't let go of him any more.
void keepHolds(Npc* npc, Npc* there) {
  using Hold = ThingStep::HeldByScript;
  // Collects the ways in which the NPC is already held at home, so that a hold isn't doubled. If
  // it is held by bits 1 and 2 here and by 2 and 4 there, only 4 is added.
  int known = 0;
  for (auto& hold : npc->GetAllStep<Hold>()) {
    known |= hold->Ways;
    hold->Bans.Clear();  // from work he is kept as he was there
  }
  for (auto& hold : there->GetAllStep<Hold>()) {
    hold->Ways &= ~known;
    // A hold whose ways are all known is still taken over if it has bans, as those at home were
    // cleared above.
    if (hold->Ways || !hold->Bans.empty()) npc->AddStep(hold);
  }
}

// Goes by the current modifiers alone, so asking before and after they are replaced shows whether
// the spell has ended.
bool servesByASpell(Npc* npc) {
  return std::ranges::any_of(npc->PropertyMgr->m_lisModifiers,
                             [](auto& m) { return as<Modifier_KillSelfWhenContollerLeave>(m) != nullptr; });
}

}  // namespace

// --- People ---

Ref<SL_NpcPack> FightMapMgr::GetNpcPack(Npc* npc, bool back) {
  auto pack = make<SL_NpcPack>();
  // On the way back the items travel separately, as the ItemPacks that packUp makes.
  if (!back) packBelongings(*pack, npc);
  packKnowledge(*pack, npc);
  // This strips the living NPC itself, not a copy, and has to come before the modifiers are
  // gathered, or those of the fight would travel too.
  npc->PropertyMgr->ClearFightModifier(true);
  npc->PropertyMgr->ClearNoSyncModifier();
  pack->Modifiers.AddRange(npc->PropertyMgr->m_lisModifiers);
  pack->npc = npc;
  // The NPC holds only the id of this thing, so the thing itself has to go along for the other
  // world to find it.
  if (npc->ThingToHuman) pack->jgThing = ThingMgr::Instance->FindThingByID(npc->ThingToHuman->thingid);
  return pack;
}

Str FightMapMgr::GetNpcPackString(Npc* npc, bool back) { return toJson(GetNpcPack(npc, back)); }

void FightMapMgr::MakeNpcPack(Npc* npc) {
  // The file is overwritten each time, and the pack is made as for setting out, with belongings.
  std::filesystem::path file = GFileUtil::LocateFile("FightMapTest/npctest.txt");
  makeFolders(file.parent_path());
  writeFile(file, GetNpcPackString(npc, false));
}

Ref<SL_NpcPack> npcPackIn(const Str& text) {
  Ref pack = fromJson<SL_NpcPack>(text, "the pack of an NPC");
  // Both readers rely on this and use pack->npc without a test of their own.
  if (!pack || !pack->npc) throw std::runtime_error("the pack holds nobody");
  return pack;
}

Npc* FightMapMgr::MakeNpc(const Str& txt, int key) {
  Raised loading(WorldMgr::Instance->IsLoading);
  Ref pack = npcPackIn(txt);
  // What the NPC refers to comes first: modifiers, arts and skills, then its items, and the NPC
  // itself last. Its ids can then be resolved by the time it enters the map.
  for (auto& modifier : pack->Modifiers) ModifierMgr::Instance->RegisterModifier(modifier, false);
  keepKnowledge(*pack);
  for (auto& item : pack->Items) enterOffMap(item);
  if (pack->jgThing) enterOffMap(pack->jgThing);

  Npc* npc = pack->npc;
  npc->SetPostionOnly(key);
  npc->JobEngine->RestEngine(npc);
  npc->EnemyType = g_emEnemyType::PlayerAttacker;
  npc->GuardAreaId = 0;
  // In this world the traveller is present, so the flags that hide him at home must go before he
  // enters.
  for (Flag flag : AwayFlags) npc->RemoveSpecialFlag(flag);
  npc->SetHide(false);
  enterOffMap(npc);
  if (npc->FightBody) npc->FightBody->FabaoIDs.Clear();
  return npc;
}

Ref<SL_NpcPack> readNpcPack(const Str& text) {
  Raised loading(WorldMgr::Instance->IsLoading), fromAnotherMap(WorldMgr::Instance->FightLoading);
  // The NPC read here has the same id as the one at home and only serves as a source of data, so
  // it must not take that one's place in the world.
  Raised onlyRead(isOnlyRead);
  Ref pack = npcPackIn(text);
  Npc* npc = pack->npc;
  // People of a race that is one of animals while a mod is off stay people on their way, too.
  auto atHome = Npc::byId(npc->ID);
  // The race at home is trusted only if its name hasn't changed on the way; otherwise the name in
  // the pack decides.
  RaceDef* race = atHome && atHome->RaceDefName == npc->RaceDefName ? atHome->get_Race() : nullptr;
  npc->PropertyMgr->OverrideAfterLoad(npc, race ? race : NpcMgr::Instance->GetRaceDef(npc->RaceDefName));
  return pack;
}

// The NPC at home stays the same object and takes over the state of the copy, so references to it
// remain valid. Gives null if nobody here has that id. Most steps depend on their place: what is
// compared later is read before BeOverride, and what the override would wipe is moved into the
// copy first.
Npc* FightMapMgr::DeserializeAndOverrideNpcByPackString(const Str& packdata, const Action<Npc*>& callback) {
  Ref pack = readNpcPack(packdata);
  Npc* copy = pack->npc;
  auto npc = Npc::byId(copy->ID);
  if (!npc) return nullptr;

  if (SL_Npc* record = copy->tempdata ? copy->tempdata->Npc.get() : nullptr; record && record->Equip)
    followEquipment(npc, *record->Equip);
  // The copy lost these flags in MakeNpc. They are handed to it so that the override doesn't clear
  // them here; ending the absence is left to others.
  for (Flag flag : AwayFlags)
    if (npc->HasSpecialFlag(flag)) copy->SetSpecialFlag(flag, npc->CheckSpecialFlag(flag));
  const bool served = servesByASpell(npc);
  // Arts missing from this list after the override are those learnt on the journey.
  const auto knew = npc->get_Practice()->EsotericaV;
  adoptModifiers(npc, pack->Modifiers);
  npc->BeOverride(copy, pack->Modifiers);
  keepHolds(npc, copy);
  if (MainMap) {  // from an adventure, arts and spells come under other names
    keepKnowledge(*pack);
    npc->RPGOverride(copy);
  }
  for (auto& [art, version] : npc->get_Practice()->EsotericaV)
    if (!knew.ContainsKey(art)) EsotericaMgr::Instance->learnedOnJourney(art, /*withSecrets=*/!MainMap);
  if (npc->get_GongKind() == g_emGongKind::God)
    if (auto mind = as<MindStateNeed>(npc->Needs->GetNeed(g_emNeedType::MindState))) mind->MindLevelUp();
  if (npc->get_IsPlayerThing()) npc->get_map()->ApplyGlobleModifier(npc);
  // The callback sees the NPC with its new state, but before its rank and camp are settled below.
  if (callback) callback(npc);
  if (!npc->get_IsDisciple()) npc->ChangeRank(g_emNpcRank::Worker);
  // The spell may have ended on the way.
  if (served && !servesByASpell(npc)) npc->RestoreCamp();
  SchoolMgr::Instance->UpdateCountNextStep();  // who died there counts no longer
  return npc;
}

// --- Items ---

ItemPack::ItemPack(ItemThing* item, bool New) : Item(toJson(item)), New(New), ID(item->ID) {
  // An item that set out with the party has its art known at home, so only a found one carries it.
  EsotericaData* art = New ? madeUpArt(item->EsotericaID) : nullptr;
  if (!art) return;
  Esoterica = toJson(art);
  // An art that teaches a fight skill merely names it in SValue. If that skill was made up as
  // well, it has to travel too, or the name would lead nowhere.
  auto from = as<EsotericaTemplateData>(EsotericaMgr::Instance->GetEsotericaTemplate(art->TID));
  if (!from || from->Kind != g_emEsotericaUnitKind::FightSkill) return;
  if (FightSkillDef* skill = madeUpSkill(art->SValue)) FightSkill = toJson(skill);
}

// There are three uses: without "add" the item is only read; with "add" and an id it returns under
// that id; with "add" and 0 it is a found item and gets a new one.
Ref<ItemThing> FightMapMgr::MakeItem(ItemPack* pack, bool add, int addid) {
  const bool isFound = add && addid == 0;
  Ref<ItemThing> item;
  {
    const Raised withoutClass(isOnlyRead, isOnlyRead || isFound);  // what is found first gets another number
    item = fromJson<ItemThing>(pack->Item, "the pack of an item");
  }
  if (!item) throw std::runtime_error("the pack holds no item");
  Ref<FightSkillDef> skill = pack->FightSkill.empty() ? nullptr : fromJson<FightSkillDef>(pack->FightSkill);
  // The skill comes before the art, because it gets a fresh name here, and the art must point to
  // that name before it is registered.
  if (skill) {
    skill->Name = skills().GetNewDefName(skill->Parent);
    skills().AddSkillDef(skill);
  }
  if (!pack->Esoterica.empty()) {
    Ref art = fromJson<EsotericaData>(pack->Esoterica);
    if (skill && art->Type == g_emEsotericaType::Skill) art->SValue = skill->Name;
    item->InitEsoterica(EsotericaMgr::Instance->AddEsotericaData(art, true), true);
  }
  if (add) {
    if (isFound) {
      enterFound(item);
      // The item's class was held back while reading and begins only now, when the final number is
      // set.
      ThingClassBase::begin(item);
    } else {
      // The given id replaces the one in the text, so that whatever refers to the item at home
      // still finds it.
      item->ID = addid;
      enterOffMap(item);
    }
  }
  return item;
}

}  // namespace Tolvaran

#include "world/fight_maps/item_pack.inc"
#include "world/fight_maps/sl_npc_pack.inc"
