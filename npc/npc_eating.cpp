// Food, elixirs, and what other things do to those who swallow them.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/biome_def.h"
#include "defs/data_factory.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "game/define/game_define.h"
#include "game/enums/burying_point_type.h"
#include "game/enums/event.h"
#include "game/enums/world_flag.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/face.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/body_practice.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/obsession_ids.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_def.h"
#include "story/mutations/effects.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/orders/need_commands.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using Need = g_emNeedType;
using Lable = g_emItemLable;

namespace {

// Passed as the body part in the damage calls below, for harm that belongs to no single limb.
constexpr const char* WholeBody = "TheWholeBody";
// Food or water need that a meal would push above this counts as overeating; landing exactly on
// 160 does not.
constexpr float Stuffed = 160;

// Little gifts that food leaves behind.
void dropGift(Npc* eater, const Str& name, float wait, bool tell) {
  // An unknown or empty draw ends quietly here, so callers need not check whether a gift really
  // came out.
  Ref<ItemThing> gift = ItemRandomMachine::RandomItem(name);
  if (!gift) return;
  Ref<ItemThing> dropped = eater->get_map()->DropItem(gift, eater->Key, {.beside = true, .click = true, .wait = wait});
  if (!dropped) return;
  dropped->SetCamp(g_emFightCamp::Player);
  if (tell) PlayerNews::message(MessageId::SpiritLeft, dropped, eater->GetName());
}

// The count of coinless dumplings is a world flag, shared by all eaters. Each miss adds one and
// leaves the chance at 2%; after 100 misses in a row the rate becomes 1, so the 101st dumpling
// pays out and the count starts again from 0.
void findCoinInDumpling(Npc* eater) {
  int eaten = World::Instance->GetFlag(g_emWorldFlag::EatJiaozi);
  if (!World::RandomRate(eaten < 100 ? 0.02f : 1)) return World::Instance->SetFlag(g_emWorldFlag::EatJiaozi, eaten + 1);
  World::Instance->SetFlag(g_emWorldFlag::EatJiaozi, 0);
  dropGift(eater, "Item_Yingbi" + std::to_string(World::RandomRange(1, 4)), 30, true);
}

// A thing that became human takes in what it is made of.
bool absorbMaterial(Npc* eater, ItemThing* item) {
  // ThingToHuman is used unchecked; EatItem calls this only when it is set.
  Thing* origin = ThingMgr::Instance->FindThingByID(eater->ThingToHuman->thingid);
  if (!origin || !item->def->Item) return false;
  NpcPractice* practice = eater->get_Practice();
  Lable lable = item->def->Item->Lable;
  int rate = item->get_Rate(), stage = eater->get_LogicStage();
  // EatMaterial takes precedence over EatBlock. With rate 3 and stage 2, an item brings an
  // outsider 30 foundation, a god practitioner 60 faith, a body practitioner 6 Practice need, and
  // other disciples 6 tree experience.
  if (eater->HasSpecialFlag(Flag::EatMaterial)) {
    // Only material with the same label as the thing's own item is taken in; a building without
    // item data takes nothing this way.
    if (!origin->def->Item || origin->def->Item->Lable != lable) return false;
    if (!eater->get_IsDisciple())
      practice->AddZhuJi(rate * 10);
    else if (eater->get_GongKind() == g_emGongKind::God)
      practice->GodPracticeData->AddFaith(rate * stage * 10);
    else if (eater->get_GongKind() == g_emGongKind::Body)
      eater->Needs->AddNeedValue(Need::Practice, rate * stage);
    else
      practice->AddTreeExp(rate * stage, false);
    return true;
  }
  if (!eater->HasSpecialFlag(Flag::EatBlock) || origin->ThingType != g_emThingType::Building) return false;
  NpcBodyData* body = eater->get_BodyData();
  // Blocks are refused while no part is missing, so they are not used up for nothing.
  if ((lable != Lable::WoodBlock && lable != Lable::RockBlock && lable != Lable::MetalBlock) ||
      body->RemovedParts.empty())
    return false;
  // The modifier's Value is the repair progress, carried from one block to the next until it
  // reaches 100.
  ModifierBase* repair = eater->PropertyMgr->FindModifier("BuildToHuman");
  if (!repair) repair = eater->AddModifier("BuildToHuman");
  if (!repair) return true;
  // Integer division: rate 5 at stage 2 adds 2, while rate 2 at stage 3 adds 0. Stage 0 is caught
  // first, as it would divide by zero.
  repair->Value += !eater->get_IsDisciple() ? rate : stage > 0 ? rate / stage : 0;
  // Built from the def's template, not the current Desc, so that the new number replaces the old
  // one.
  if (repair->def) repair->Desc = formatText(repair->def->Desc, repair->Value);
  if (repair->Value >= 100) {
    // Loops over a copy, because reviving parts may change RemovedParts during the loop.
    for (auto& part : body->RemovedParts.copy()) body->RevivePart(part);
    // With the modifier gone, later losses begin a new count, and the standing order to eat is
    // dropped as well.
    eater->PropertyMgr->RemoveModifier(repair);
    eater->RemoveCommand("EatItem");
    eater->raise(g_emEvent::NpcHealthChanged);
  }
  return true;
}

// An elixir keeps or changes the apparent age.
void changeLook(Npc* eater, int code) {
  // Must be read before the codes overwrite it. A negative LastAgeLevel means that no look is
  // fixed, so the level is then worked out from the eater himself.
  int before = eater->LastAgeLevel >= 0 ? eater->LastAgeLevel : Face::ageLevelOf(*eater);
  // Code 1 freezes the present look, 2 releases it, and 10 to 13 fix levels 0 to 3. Code 1 writes
  // back the level just read, so it asks for no repaint.
  if (code == 1) eater->LastAgeLevel = before, eater->ZhuYan = 1;
  if (code == 2) eater->LastAgeLevel = -1, eater->ZhuYan = 0;
  if (code >= 10 && code <= 13) eater->LastAgeLevel = code - 10, eater->ZhuYan = 1;
  if (eater->LastAgeLevel != before) eater->ForceNewPaint = 1;
  Face::settle(*eater);
  if (code == 2 || (code >= 10 && code <= 13)) eater->raise(g_emEvent::UpdateNpcView);
}

// Smart races move along body types 1 to 3 and stop at the ends. Others change age by ten years
// per step, kept between 1 and a year short of the maximum: at 95 of 100, +1 adds only 4 years; at
// 6, -1 takes only 5.
void changeBody(Npc* eater, int change) {
  if (eater->get_IsSmartRace()) {
    auto before = eater->BodyType;
    eater->BodyType = g_emNpcBodyType(std::clamp(int(before) + change, 1, 3));
    if (eater->BodyType != before && eater->view) eater->view->UpdateModel();
    return;
  }
  float age = eater->get_Age(), years = std::min(10.f * change, std::max(eater->get_MaxAge() - age - 1, 0.f));
  // Fractions are cut towards zero, and a change of less than a whole year is skipped.
  if (int whole = int(std::max(years, 1 - age))) eater->PropertyMgr->AddAge(whole);
}

// An elixir never taken before counts as 1. Each point of added dao power multiplies by 1.2, so
// two points give 1.44 times the remaining effect.
float strength(Npc* eater, ItemThing* item) {
  float f = eater->ElixirFesistance.get(item->def->Name, 1);
  return item->get_YouAddDaoPower() > 0 ? f * std::pow(1.2f, float(item->get_YouAddDaoPower())) : f;
}

// False: it kills the eater.
bool useElixir(Npc* eater, ItemThing* item, ElixirData* elixir) {
  const Str& name = item->def->Name;
  NpcPropertyMgr* mgr = eater->PropertyMgr;
  NpcPractice* practice = eater->get_Practice();
  float* known = eater->ElixirFesistance.find(name);
  // A factor worn down to zero means the elixir has no more effect; the eater survives it, hence
  // true.
  if (known && *known <= 0) return true;
  // Taken before the resistance is updated, so this dose works at the old factor and only the next
  // one is weaker.
  float f = strength(eater, item);
  if (!elixir->Modifier.empty()) mgr->AddModifier(elixir->Modifier, f);
  // The modifier is already on, so a deadly one shows here, before any benefit is granted. Elixirs
  // with a Reborn value skip the test. On death the modifier is taken off again, or countered with
  // -f if it is no longer found.
  if (elixir->Reborn == 0) {
    eater->get_BodyData()->Step(0, true);
    if (eater->get_IsDeath() || eater->get_BodyData()->WaitDead) {
      if (mgr->HasModifier(elixir->Modifier))
        mgr->RemoveModifier(elixir->Modifier, true);
      else if (!elixir->Modifier.empty())
        mgr->AddModifier(elixir->Modifier, -f, false, 1, true);
      return false;
    }
  }
  float fading = elixir->Fesistance;
  // The bonus shrinks the loss, not the factor: 0.8 with a bonus of 0.5 becomes 0.9, and a bonus
  // of 1 or more stops fading altogether. A plain 0 is left alone, so such an elixir works only
  // once.
  if (fading != 0) fading = (fading - 1) * std::max(1 - RuntimeVar::get_Var()->DrugFesistanceAddp, 0.f) + 1;
  // Doses multiply: a fading of 0.9 leaves 0.9 after the first and 0.81 after the second.
  // DanToHuman is spent in place of recording a first dose, so the next dose of that elixir still
  // counts as new.
  if (known)
    eater->ElixirFesistance[name] = eater->ElixirFesistance.get(name) * fading;
  else if (mgr->HasModifier("DanToHuman"))
    mgr->RemoveModifier("DanToHuman");
  else
    eater->ElixirFesistance[name] = fading;

  if (!elixir->RecoveryLable.empty()) eater->get_BodyData()->AddElixir(item->def);
  if (elixir->ZhuJi > 0 && eater->Rank != g_emNpcRank::Disciple && eater->get_IsSmartRace())
    practice->AddZhuJi(f * elixir->ZhuJi);
  if (elixir->GodSoulCount > 0) practice->DivideGodSoul(true, elixir->GodSoulCount);
  if (elixir->ZhuYan > 0) changeLook(eater, elixir->ZhuYan);
  if (elixir->TreeExp > 0 && eater->get_IsDisciple()) practice->AddTreeExp(f * elixir->TreeExp, false);
  if (eater->get_GongKind() == g_emGongKind::God && practice->GodPracticeData) {
    for (auto& guard : elixir->UnLockGodGuards) practice->GodPracticeData->UnLockGodGuard(guard, true, {}, true);
    for (auto& building : elixir->UnLockGodBuildings) practice->GodPracticeData->UnLockBuilding(building, true);
  }
  if (elixir->BodyType != 0) changeBody(eater, elixir->BodyType);
  if (!elixir->Script.empty())
    Engine::guarded(name.sv(), [&] { LuaMgr::Instance->NpcDoLua(eater, elixir->Script, {{"it", item}}); });
  // Rebirth comes last, after the other effects and the script have worked on the eater.
  if (elixir->Reborn > 0) NpcMgr::Instance->RebornNpc(eater, false, elixir->Reborn);
  return true;
}

}  // namespace

// Settles special eaters first, then tags and greed, then the meal, and lastly ling and elixir
// effects. False means the item was refused or was inedible and not devoured; true is also
// returned when an elixir kills the eater.
bool Npc::EatItem(ItemThing* item, Npc* feedNpc, bool Devour) {
  raise(g_emEvent::NpcEatItem, {item});
  ItemData* data = item->def->Item;
  FoodData* food = data ? data->Food.get() : nullptr;
  ElixirData* elixir = data ? data->Elixir.get() : nullptr;
  // Devour bypasses this branch, as do food, elixirs and drugs, which even a thing turned human
  // takes in the normal way.
  if (ThingToHuman && !Devour && !food && !elixir && !(data && data->Drug)) return absorbMaterial(this, item);

  NpcPractice* practice = get_Practice();
  bool body = get_GongKind() == g_emGongKind::Body, eaten = false;
  // A body practitioner's refusal ends everything here. If he devours the item, the result stays
  // true even when it is neither food nor elixir.
  if (body && practice->BodyPracticeData) {
    if (!practice->BodyPracticeData->DevourItem(item)) return false;
    eaten = true;
  }
  if (IsBreeding(item, feedNpc)) Breeding(item, feedNpc);
  bool beast = JobEngine && JobEngine->get_SearchTree();
  if (!food && !elixir) {
    beast ? LsInedible(item) : NormalInedible(item);
    return eaten;
  }
  auto tagged = [&](const char* tag) { return item->TagData && item->TagData->CheckTag(tag) > 0; };
  if (tagged("_SHIT") && get_IsRealPlayerThing()) {
    PlayerNews::achieve(AchievementId::BestNotMentioned);
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Eat, 1);
  }
  if (tagged("_JIAOZI") && get_IsPlayerThing()) findCoinInDumpling(this);
  // Applies to food and elixirs alike, since everything else has already returned.
  if (item->get_Rate() >= 12 && practice) practice->AddObsessionMindValue(ObsessionId::Greed, 1);

  if (food) {
    if (!eatableFor(this, /*asItIs=*/false)(item)) return false;
    if (beast) {
      LsEatItem(item);
    } else {
      NormalEatItem(item);
      if (get_IsPlayerThing())
        for (auto& [card, gift] : RuntimeVar::get_Var()->EatFoodDrops)
          if (World::RandomRate(gift->rate) && !gift->items.empty()) {
            // Each entry rolls for itself, so one meal can leave several gifts. Count() as the
            // upper bound relies on RandomRange leaving that bound out.
            dropGift(this, gift->items[World::RandomRange(0, gift->items.Count())], 0, false);
            MutationMgr::Instance->AddCardWorkCount(g_emMutationEffectKind::FoodsDropCoin, card);
          }
    }
  }

  // Body practitioners get nothing from elixirs here. DiscipleOnly shuts out outsiders, and a
  // Lingering below 1 shuts out those who are lingering.
  bool works = elixir && !body && !(elixir->DiscipleOnly >= 1 && !get_IsDisciple()) &&
               !(elixir->Lingering < 1 && get_IsLingering());
  float ling = 0, most = get_MaxLing();
  if (works) {
    // Must run before useElixir, which lowers the resistance that strength reads.
    ling = elixir->Ling * strength(this, item);
    if (item->def->Name == "Item_BasePracticeDrug")
      MiscellaneousSaveMgr::Instance->DataFactory->SetInt("EatBasePracticeDrug", 1);
  }
  // Disciples also draw the item's own ling, from plain food too, but never more than all of it.
  if (Rank == g_emNpcRank::Disciple && !body) ling += std::min(GetProperty("LingAbsorbSpeed"), 1.f) * item->get_LingV();
  // Compares this one intake with the maximum, not with what is already held. With a maximum of
  // 100, 230 ling gives 130 / 40, so 3 injuries, while 130 gives none. The cap is applied before
  // the cast, and most > 0 prevents division by zero.
  if (most > 0 && ling > most)
    for (int n = int(std::min((ling - most) / (most * 0.4f), float(MostMade))); n > 0; --n)
      get_BodyData()->AddDamage(WholeBody, "LingSpillsInjury", 1, {.from = item->GetName() + TFMgr::Get("内灵气")});
  AddLing(ling);
  // God mode still receives the ling but skips the elixir's other effects. A dead eater leaves
  // before the thinking step.
  if (works && !HasSpecialFlag(Flag::FLAG_GODMODE) && !useElixir(this, item, elixir)) return true;
  if (get_RaceType() == g_emNpcRaceType::Animal && elixir && elixir->UnLockThink) DoThinkData(elixir->UnLockThink);
  return true;
}

void Npc::NormalEatItem(ItemThing* item) {
  FoodData* food = item->def->Item->Food;
  if (!food) return;
  Str name = item->GetName();
  auto tooMuch = [&](Need need, float more) { return Needs->GetNeedValue(need) + more > Stuffed; };
  // Tested before the needs are raised, or the meal would count twice. It uses the raw nutrition,
  // without the recovery constants: 130 plus 40 is too much. Practice food and body practitioners
  // are exempt.
  if (food->PracticeNutrition <= 0 && get_GongKind() != g_emGongKind::Body &&
      (tooMuch(Need::Food, food->get_RealNutrition()) || tooMuch(Need::Water, food->Water))) {
    AddMood("Hungry4");
    get_BodyData()->AddDamage(WholeBody, "AbdominalDistention");
  }
  Needs->AddNeedValue(Need::Food, GetProperty("NutritionRecoveryConstant") * food->get_RealNutrition());
  Needs->AddNeedValue(Need::Water, GetProperty("WaterRecoveryConstant") * food->Water);
  Needs->AddNeedValue(Need::Practice, GetProperty("PracticeFoodRecoveryConstant") * food->PracticeNutrition);
  Needs->AddNeedValue(Need::Fun, food->FunAddion);
  for (auto& mood : food->Moods) AddMood(mood, name);
  if (food->Damages) GameDefine::RandomDamage(this, food->Damages, 1, formatText(TFMgr::Get("食用了{0}"), name));
  if (!food->Modifier.empty()) AddModifier(food->Modifier);
  if (food->EatDirectable == 0) AddMood("Eat4", name);
}

// Costs the item 5 durability and brings a bad mood, with a 30% chance of stomach pain.
void Npc::NormalInedible(ItemThing* item) {
  AddMood("Eat1");
  static_cast<Thing*>(item)->ReduceDamage(5, nullptr);
  if (World::RandomRate(0.3f)) AddDamage(WholeBody, "AbdominalPain", 0.5f, false);
}

// Gives the index of the first level whose share of consumption is covered by natural recovery, so
// the order of the list matters. Needing 10 and recovering 6 with levels 1 and 0.5 gives 1. The 4
// stands both for no level reached and for a biome without food data.
int Npc::GetFoodEquilibrium() {
  BiomeDef* biome = World::Instance->map->get_Biomedef();
  if (!biome || !biome->Needs || !biome->Needs->Food) return 4;
  float needed = GetProperty("NutritionConsumeConstant"), found = GetProperty("NutritionWaterAutoRecover");
  const auto& levels = biome->Needs->Food->SubSpeed;
  for (int i = 0; i < levels.Count(); ++i)
    if (found >= needed * levels[i]) return i;
  return 4;
}

// --- What spirit beasts take from their food ---

void Npc::AddFoodShitP(float foodNutir) {
  if (LsInfo) LsInfo->ShitP += foodNutir;
}

// hasneedv is the amount eaten, measured against the item's full value from GetNeedV.
void Npc::AddFoodNutir(const Str& item, float hasneedv) {
  LsFoodNutrition* nutrition = LingShouMgr::Instance->GetLsFoodNutrition(item);
  if (!nutrition || !LsInfo) return;
  if (!nutrition->Modifier.empty()) {
    // While the food's modifier lasts, another helping adds neither nutrition nor growth.
    if (PropertyMgr->HasModifier(nutrition->Modifier)) return;
    AddModifier(nutrition->Modifier);
  }
  // Eating 20 of 50 gives a share of 0.4, and more than the whole still counts as 1. Values below
  // 1 count as fully eaten, which also avoids dividing by almost nothing.
  float all = GetNeedV(item, nutrition), share = all < 1 ? 1 : std::min(hasneedv / all, 1.f);
  // This bonus raises only the five values below; Fat and Stronger follow the share alone.
  float more = 1 + AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::LsEatAdd);
  Ref<LsP> gained = new LsP;
  gained->LingZhi = nutrition->LingZhi * more;
  gained->QiGan = nutrition->QiGan * more;
  gained->NeiDan = nutrition->NeiDan * more;
  gained->HuTi = nutrition->HuTi * more;
  gained->ShuFa = nutrition->ShuFa * more;
  // Applied after the cap, so the property can lift the share above 1.
  share *= GetProperty("LsNutritionP");
  gained->ScaleV(share);
  // Tiny gains leave no meal record, but Fat and Stronger are still tried below.
  if (!gained->TooSmall()) {
    Ref<FoodNu> meal = new FoodNu;
    meal->EatT = World::Instance->TolSecondD;
    meal->item = item;
    meal->p = gained;
    LsInfo->AddFoodNu(meal);
  }
  auto add = [&](const char* name, float v) {
    // Judged by size, so losses count too: a share of 0.4 turns a Fat of 5 into 2, which is added,
    // and a Fat of 2 into 0.8, which is dropped.
    if (std::abs(v) >= 1) LsInfo->AddP(this, name, v);
  };
  add("Fat", share * nutrition->Fat);
  add("Stronger", share * nutrition->Strong);
}

}  // namespace Tolvaran
