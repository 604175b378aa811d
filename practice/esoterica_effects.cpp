// What learning a secret art brings.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "fight/fight_body.h"
#include "fight/fight_define.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/property_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "world/enums/school_data.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Unit = g_emEsotericaUnitKind;

template <class E>
static E named(const Str& name) {
  return toValue<E>(name, {});
}

// Adds to a base property. Version 0 is told apart from later ones, so a value has to be taken
// back with the version it was given with.
void EsotericaMgr::ModifyNpcFiveBase(Npc* npc, EsotericaTemplateData* T, float value, int version) {
  npc->PropertyMgr->BaseData->AddAddion(named<g_emNpcBasePropertyType>(T->PName), value, 0, version == 0);
}

// IsAddv decides which of the two amounts receives the value; the other stays 0. A negative v
// undoes an earlier change of the same size.
static void changeProperty(Npc* npc, EsotericaTemplateData* from, float v) {
  npc->PropertyMgr->ModifierProperty(from->PName, from->IsAddv ? v : 0, from->IsAddv ? 0 : v);
}

// Teaches an art drawn from a template. It carries one effect, chosen by the template's Kind, with
// the strength or skill taken from the art itself.
void EsotericaMgr::teachRandom(Npc* npc, EsotericaData* art, EsotericaTemplateData* from) {
  auto mode = GameWatch::Instance()->Mode;
  // The sect's count of found arts grows in these two modes alone, and just for the first of its
  // own people to learn the art. Learned has to be read here, before it is set below.
  const bool counts = mode == g_emGameMode::Normal || mode == g_emGameMode::HardCore;
  if (counts && !art->Learned && npc->get_IsPlayerThing())  // strangers come with arts that they have learnt
    SchoolMgr::Instance->AddSchoolData(g_emSchoolData::FoundEsoterica, 1);
  art->Learned = true;
  // Once the art is learned, the study progress of every NPC with it is dropped; NpcLearnIt makes
  // a new table if one is needed.
  art->NpcExp = nullptr;
  NpcPractice* practice = npc->get_Practice();
  switch (from->Kind) {
    case Unit::Property: changeProperty(npc, from, art->Value); break;
    case Unit::SkillExp:
      npc->PropertyMgr->SkillData->AddSkillExp(named<g_emNpcSkillType>(from->PName), art->Value);
      break;
    case Unit::Flag: npc->AddSpecialFlag(named<g_emNpcSpecailFlag>(from->PName), 1); break;
    case Unit::FiveBase: ModifyNpcFiveBase(npc, from, art->Value, art->Version); break;
    case Unit::FightSkill: npc->FightBody->AddSkill(art->SValue, false); break;
    case Unit::Dan: practice->LearnDanFormulas(art->Name); break;
    case Unit::Spell: practice->LearnSpell(art->Name); break;
    case Unit::Refining: practice->LearnFabaoFormulas(art->Name); break;
    default: break;
  }
}

// Some arts cost a man his genitals, which remain as an item.
static void leaveTreasure(Npc* npc) {
  // Does nothing unless the man has AtG set and the body part is still there with some integrity
  // left. The part itself isn't changed here; this makes the item and drops it where he stands.
  if (!npc->AtG || npc->get_Sex() != g_emNpcSex::Male) return;
  NpcBodyPart* part = npc->get_BodyData()->GetPart(GameDefine::BODYPART_GENITALS);
  if (!part || part->Integrity <= 0) return;
  Ref<ItemThing> item = ItemRandomMachine::RandomItem("Item_Baobeier", {}, 0, 12, -1, 1);
  if (!item) return;
  item->SetName(join({npc->GetName(), TFMgr::Get("的宝贝")}));
  item->set_Rate(World::RandomRange(3, 10, GMathUtl::RandomType::emEsoterica));
  npc->get_map()->DropItem(item, npc->Key, {.click = true, .wait = 5});
}

// Strangers come with arts that they have learnt.
void EsotericaMgr::teachSect(EsotericaDef* def, bool byOurs) {
  // Places, buildings and foods are unlocked whoever learned the art; formation nodes and shapes
  // need byOurs.
  for (auto& name : def->Places) PlacesMgr::Instance->UnLockPlace(name);
  for (auto& name : def->Buildings) SchoolMgr::Instance->UnLockBuilding(name);
  if (byOurs && !def->ZhenNodes.isNull()) {
    for (auto& name : def->ZhenNodes) ZhenMgr::Instance->UnlockZhenNode(name);
    AchievementMgr::unlock(AchievementId::FirstNode);
  }
  if (byOurs && !def->ZhenShapes.isNull()) {
    // The try is inside the loop, so a shape that can't be read is logged and the next ones are
    // still imported.
    for (auto& shape : def->ZhenShapes) try {
        // Somebody may have brought it when the game spoke another language, and it had another name.
        if (!ZhenMgr::Instance->systemShape(shape->ShapeInfo))
          ZhenMgr::Instance->ImportShape(shape->Name, shape->ShapeInfo, shape->Descript);
      } catch (const std::invalid_argument& fault) {
        KLog::Err("Settings/Esoterica, {0}, shape {1}: {2}", def->Name, shape->Name, fault.what());
      }
    AchievementMgr::unlock(AchievementId::Diagram);
  }
  for (auto& name : def->KnowFoods) LingShouMgr::Instance->AddFoodNutrition(name);
}

// For an art learned with no NPC at hand: the sect gets its unlocks, but nobody gains skills,
// flags or a modifier. Secrets are added only on request.
void EsotericaMgr::learnedOnJourney(const Str& id, bool withSecrets) {
  EsotericaDef* def = GetEsotericaDef(id);
  if (!def) return;  // one that was made up
  teachSect(def, /*byOurs=*/true);
  if (withSecrets)
    for (int secret : def->Secrets) MapStoryMgr::Instance->AddSecret(secret);
}

// Gives all that a defined art holds: first to the practice and fight body of the NPC, then to the
// sect, and the modifier last. Several lists may be filled at once, unlike with a template.
void EsotericaMgr::teachSys(Npc* npc, EsotericaDef* def, int msg) {
  NpcPractice* practice = npc->get_Practice();
  // Bit 1 of msg allows the item to be left behind; bit 2 is for the message in EsotericaFinish. A
  // msg of 3 asks for both, 0 for neither.
  if ((msg & 1) && npc->get_IsPlayerThing() && def->MyTreasure > 0) leaveTreasure(npc);
  if (def->GodSoulCount > 0) practice->DivideGodSoul(true, def->GodSoulCount);
  for (auto& name : def->Skills) npc->FightBody->AddSkill(name, false);
  for (auto& name : def->Fabaos) practice->LearnFabaoFormulas(name);
  for (auto& name : def->Dans) practice->LearnDanFormulas(name);
  teachSect(def, npc->get_IsPlayerThing());
  for (int id : def->Secrets) MapStoryMgr::Instance->AddSecret(id);
  for (auto flag : def->Flags) npc->AddSpecialFlag(flag, 1);
  for (auto& name : def->Magics) practice->AddMagic(name);
  for (auto& name : def->Spells) practice->LearnSpell(name);
  // Guards are unlocked only for an NPC who has a god practice.
  if (GodPractice* god = GodPractice::of(npc))
    for (auto& name : def->GodGuards) god->UnLockGodGuard(name, true, {}, true);
  if (!def->Modifier.empty()) npc->AddModifier(def->Modifier, 1, true);
}

// Completes the learning of an art by one NPC: finds the art, closes what a treasure lent, applies
// the effects and then tells the others. With check, an art learned before is left alone; without
// it the effects are applied again.
void EsotericaMgr::EsotericaFinish(Npc* npc, const Str& id, int msg, bool check) {
  NpcPractice* practice = npc->get_Practice();
  if (check && practice && practice->IsLearnedEsoterica(id)) return;
  // An art met in this world comes first; failing that, the one from its definition is fetched.
  Ref<EsotericaData> art = GetEsoterica(id);
  if (!art) art = GetSysEsoterica(id);
  // What a worn treasure lends goes before the art itself gives the same.
  if (npc->Equip) npc->Equip->CheckHelianActive(nullptr, false, /*MustClose=*/false, art->Name);
  EsotericaDef* from = GetEsotericaTemplate(art->TID);
  // The class of the definition decides: made-up arts go by their template, all others by their
  // full lists.
  if (auto random = as<EsotericaTemplateData>(from)) {
    teachRandom(npc, art, random);
  } else {
    teachSys(npc, from, msg);
  }
  if ((msg & 2) && npc->get_IsPlayerThing())
    MessageMgr::Instance->AddMessage(MessageId::Learned, {Ref<Thing>(npc)}, art->DisplayName, -1);
  // The events come last, so that listeners find the effects in place.
  npc->raise(g_emEvent::EsotericaChanged);
  npc->raise(g_emEvent::LearnEsoterica, {Value(art->Name)});
}

EsotericaDef* EsotericaMgr::lending(const Str& id) {
  EsotericaData* art = GetEsoterica(id);  // none: nobody has met it in this world
  EsotericaDef* def = art ? GetEsotericaTemplate(art->TID) : GetEsotericaDef(id);
  return def && def->get_IsSysEsoterica() && !def->isLost() ? def : nullptr;
}

// Lends the effects of an art with sign 1 and takes them back with -1. Only what can be undone is
// handled, so places, formulas and spells stay out. A former definition, if given, is used in
// place of the current one.
void EsotericaMgr::share(Npc* npc, const Str& id, int version, int sign, EsotericaDef* former) {
  EsotericaData* art = GetEsoterica(id);
  EsotericaDef* def = former ? former : art ? GetEsotericaTemplate(art->TID) : GetEsotericaDef(id);
  if (!def) return;
  if (auto from = as<EsotericaTemplateData>(def)) {
    // A value of 4 is lent as 4 and taken back as -4. Of the template kinds, these three are
    // shared and the rest do nothing.
    float v = art->Value * float(sign);
    if (from->Kind == Unit::FiveBase) ModifyNpcFiveBase(npc, from, v, version);
    if (from->Kind == Unit::Flag) npc->AddSpecialFlag(named<g_emNpcSpecailFlag>(from->PName), sign);
    if (from->Kind == Unit::Property) changeProperty(npc, from, v);
    return;
  }
  for (auto& name : def->Skills) {
    if (sign > 0) {
      npc->FightBody->AddSkill(name, false);
    } else {
      npc->FightBody->RemoveSkill(name);
    }
  }
  // Flags are counted up and down by the sign, so each loan needs one return.
  for (auto flag : def->Flags) npc->AddSpecialFlag(flag, sign);
  if (def->Modifier.empty()) return;
  // A modifier that is kept has to end: its opposite would replace it and be left over. Who learned the art before a
  // mod gave it this one has none.
  auto inForce = [](ModifierBase* m) { return m->IsVaild && m->Scale > 0; };
  ModifierDef* effect = ModifierMgr::Instance->GetDef(def->Modifier);
  // Lending adds the modifier with scale 1. On return, one that isn't kept, with MaxStack below 1
  // or no definition, is countered with scale -1; a kept one is looked up and removed, and if none
  // is found nothing happens.
  if (sign > 0 || !effect || effect->MaxStack < 1)
    npc->AddModifier(def->Modifier, float(sign), false, 1, 0, false, version);
  else if (ModifierBase* given = npc->PropertyMgr->FindModifier(def->Modifier, inForce))
    npc->PropertyMgr->RemoveModifier(given);
}

}  // namespace Tolvaran
