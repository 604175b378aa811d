// Treasures, soul crystals, books, fengshui items and crated animals.
#include "defs/enums/element_kind.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/enums/fabao_special_ability.h"
#include "fight/fabao_data.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fabao_he_lian_mgr.h"
#include "game/define/game_define.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "save/globle_data_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "things/enums/item_lable.h"
#include "things/enums/room_kind.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tempering.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// --- Embryos ---

float NpcFabaoActiveData::get_GetActiveMax() const {
  // A condition without a def gets a threshold no count reaches, so CanActive stays false until
  // bindEmbryo has linked the definition.
  if (!def) return std::numeric_limits<float>::max();
  // Days go before counts: with needday 3 and needcount 10 the threshold is 3, and needcount
  // matters only while needday is below 1.
  return def->needday >= 1 ? def->needday : def->needcount;
}

float NpcFabaoActiveData::get_MaxCount() {
  // The zero is replaced in the shared definition itself, so later reads of needcount, also those
  // in get_GetActiveMax, see 1. The def must be bound before this is called.
  if (def->needcount == 0) def->needcount = 1;
  return def->needcount;
}

bool FabaoEmbryo::CanActive() const {
  // An embryo with an empty list counts as ready, since all_of over nothing is true.
  return std::all_of(Actives.begin(), Actives.end(), [](auto& a) { return a->Count >= a->get_GetActiveMax(); });
}

void FabaoEmbryo::DoActice() {
  // Each count is set to its own threshold, which is just what CanActive compares with.
  for (auto& active : Actives) active->Count = active->get_GetActiveMax();
}

// Conditions and progress are matched by index alone. While their numbers agree the counts are
// kept, and only the pointers to the definitions are set again.
void ItemThing::bindEmbryo() {
  auto& conditions = def->Item->Fabao->ActiveCondition;
  if (!FabaoAcriveData) FabaoAcriveData = new FabaoEmbryo;
  auto& actives = FabaoAcriveData->Actives;
  if (actives.Count() != conditions.Count()) {  // the definition has changed: all begins anew
    actives.Clear();
    for (int i = 0; i < conditions.Count(); ++i) actives.Add(new NpcFabaoActiveData);
  }
  for (int i = 0; i < conditions.Count(); ++i) {
    if (!conditions[i]->inited) conditions[i]->Init();
    actives[i]->def = conditions[i];
  }
}

// Turns one unit of the embryo into a new treasure and returns it, or null if this is no embryo.
// Rate, element, name and looks are read from this item, so SubCount has to come after all of
// them.
ItemThing* ItemThing::ActiveFabaoEmbryo() {
  if (!get_IsFabaoEmbryo()) return nullptr;
  // The progress belongs to the stack as a whole, so units that stay behind lose it too;
  // bindEmbryo makes a new record when it finds none.
  FabaoAcriveData = nullptr;
  ItemThing* treasure = ThingMgr::Instance->AddItemThing(0, "FightFaBao", get_map());
  treasure->SetCamp(g_emFightCamp::Player);
  treasure->InitFabao(get_Rate(), def, {}, GetName(), g_emItemLable::FightFabao, 1, FromMod, get_ElementKind(),
                      {.embryo = true});
  // Sharing the fengshui data keeps what the embryo had; otherwise the treasure would draw new
  // data from its own ID.
  treasure->CopyFSItemData(this);
  treasure->NeedClick = true;
  treasure->Author = Author;
  treasure->SetName(GetName());
  treasure->SetDesc(GetDesc());
  treasure->SetMod(def->ModPath);
  if (def->Item->Equip) treasure->SetEquptMod(def->Item->Equip->ModPath);
  // Without a positive Key there is no cell to drop on, and the caller gets the treasure only as
  // the result.
  if (Key > 0) get_map()->DropItem(treasure, Key, {.found = false});
  SubCount(1);
  PlayerNews::achieve(AchievementId::MadeAnew);
  if (GlobleDataMgr::Instance && GlobleDataMgr::Instance->AddNewFood(def->Name))
    PlayerNews::count(g_emAchievementCountKind::MiBao_Count);
  return treasure;
}

// --- Making treasures ---

void ItemThing::InitFabao(ItemThing* oitem, g_emItemLable kind, float lingfix, float Qualityadd, float godrate,
                          bool fabaoEmbryo, bool godfabao, float fixScale) {
  oitem->FabaoAcriveData = nullptr;
  // The item's Ling, scaled by lingfix, is looked up in a table and raises the rate: rate 10 with
  // a table value of 3 gives 13.
  int rate =
      oitem->get_Rate() + int(GameDefine::GetValueByMap(GameDefine::Ling2FabaoRate, oitem->get_LingV() * lingfix));
  // Reaching 12 needs one more roll against godrate. A 13 that passes is cut to 12 by the min
  // below, one that fails becomes 11; rates under 12 are not rolled.
  if (rate >= 12 && !World::RandomRate(godrate, GMathUtl::RandomType::emMakeFabao)) rate = 11;
  auto element = oitem->get_ElementKind();
  // These values replace the computed ones, so the rate gained from Ling and the roll have no
  // effect here.
  if (godfabao) {
    rate = 1;
    element = g_emElementKind::None;
    Qualityadd = 1;
  }
  InitFabao(std::min(rate, 12), oitem->def, oitem->StuffDef ? oitem->StuffDef->Name : Str(), oitem->GetName(), kind,
            Qualityadd, oitem->GetEquptMod(), element, fabaoEmbryo, godfabao, fixScale);
  SetMod(oitem->GetModPath());
  // Fabao exists only once the call above has made it, so the old name can't be stored earlier.
  Fabao->OName = oitem->GetName();
}

void ItemThing::InitFabao(int rate, ThingDef* odef, const Str& stuffname, const Str&, g_emItemLable kind,
                          float Qualityadd, const Str& mod, g_emElementKind elementkind, bool fabaoEmbryo,
                          bool godfabao, float fixScale) {
  ThingDef* stuff = stuffname.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, stuffname);
  InheritDataFromMade(stuff, 1, 0, {}, Qualityadd);
  // Element and rate are set after the material's data has been inherited, so the passed values
  // win, and before Fabao->Init is handed this item.
  m_mElementKind = elementkind;
  set_Rate(rate);
  Fabao = new FabaoData;
  Fabao->Init(this, odef, stuffname, kind, godfabao, fixScale);
  // Abilities can be added only now: AddFabaoAbilityData returns at once while Fabao is null.
  if (fabaoEmbryo && odef->Item && odef->Item->Fabao)
    for (auto& ability : odef->Item->Fabao->SpecialAbility) AddFabaoAbilityData(ability);
  if (mod.empty() && odef->Item && odef->Item->Equip) SetEquptMod(odef->Item->Equip->ModPath);
}

// Every ability is kept in AbilityDatas; the Sync kinds are also written into the item's own flags
// or equipment effects, which ClearFabaoAbilityData empties again.
void ItemThing::AddFabaoAbilityData(FabaoSpecialAbility* data) {
  if (!Fabao) return;
  Fabao->AbilityDatas.Add(data);
  // A name that can't be parsed becomes None instead of failing.
  auto flagOf = [](const Str& name) { return parseValue<g_emNpcSpecailFlag>(name).value_or(g_emNpcSpecailFlag::None); };
  switch (data->Kind) {
    case g_emFabaoSpecialAbility::Sync_AddFlag: return SetSpecialFlag(flagOf(data->sParam1), data->nParam1);
    case g_emFabaoSpecialAbility::Sync_AddEquptData: {
      // The two switches choose between the plain and the base slot for each number. With nParam1
      // 1, fParam1 5, nParam2 0 and fParam2 0.1, the effect gets baddv 5 and addp 0.1, while addv
      // and baddp are 0.
      bool baseV = data->nParam1 != 0, baseP = data->nParam2 != 0;
      return AddEquiptData(data->sParam1, baseV ? 0 : data->fParam1, baseP ? 0 : data->fParam2,
                           baseV ? data->fParam1 : 0, baseP ? data->fParam2 : 0, flagOf(data->sParam2), {}, true);
    }
    case g_emFabaoSpecialAbility::Sync_AddEquptDataModifier:
      return AddEquiptData({}, 0, 0, 0, 0, g_emNpcSpecailFlag::None, data->sParam1, true);
    default: return;
  }
}

// Both containers are emptied whole, so effects that did not come from abilities go too, such as
// those of AddEquiptSkillData. Fabao->AbilityDatas stays as it is.
void ItemThing::ClearFabaoAbilityData() {
  EquptData.Clear();
  SpecialFlag.Clear();
}

// --- Soul crystals ---

// Only one piece gains the power: if this is a stack, one is split off.
ItemThing* ItemThing::splitForPower(bool& apart) {
  // When apart is true the caller owns the next step: the piece must either be dropped with
  // dropBeside or be counted back into the stack.
  apart = Count > 1;
  return apart ? Split(1) : this;
}

// The stack must lie on a map, since its map and Key decide where the piece goes. The piece is
// dropped first because its Pos is the end of the flight.
void ItemThing::dropBeside(ItemThing* piece) {
  get_map()->DropItem(piece, Key, {.beside = true});
  Stage::Get().Fly(Pos, piece->Pos, 0.2f, {1, 1, 1, 1});
}

// The base is raised to the rate plus the added power, so a base below 1 makes each further step
// harder. Base 0.8, rate 3, added power 1 and factor 1 give 0.41 before the general bonus.
float chanceOfTempering(const ItemThing& item, float base, float factor) {
  return std::pow(base, item.get_Rate() + item.get_YouAddDaoPower()) * factor +
         RuntimeVar::get_Var()->RefineSuccessRateAdd;
}

bool ItemThing::triesPowerUp(float base, float badd, float irate, float padd) const {
  // A positive irate replaces the formula: badd and the item's rate no longer count. An irate of
  // 0.5 with padd 1 gives 0.5 plus the general bonus at any rate.
  bool succeeds = World::RandomRate(irate > 0 ? irate * padd + RuntimeVar::get_Var()->RefineSuccessRateAdd
                                              : chanceOfTempering(*this, base + badd, padd));
  // The card's work is counted after the roll and whatever its outcome.
  if (MutationMgr::Instance) MutationMgr::Instance->AddCardWorkCount(g_emMutationEffectKind::RefineMustSuccess, 0);
  return succeeds;
}

static bool reportCrystal(ItemThing* embryo, FabaoEvenType event, bool succeeded) {
  // Success and failure go out as 1 and -1. The result matters to reportFailure, which decides by
  // it whether a split unit stays apart.
  return FabaoEventMgr::SetFabaoActive(embryo, event, 1, 0, 0, {}, {}, succeeded ? 1 : -1);
}

// A failed attempt counts against one unit of an embryo.
void ItemThing::reportFailure(FabaoEvenType event) {
  if (!get_IsFabaoEmbryo()) return;
  bool apart;
  ItemThing* piece = splitForPower(apart);
  // A true report means that this unit now goes its own way, so it is laid beside the stack and
  // not merged back.
  if (reportCrystal(piece, event, false) && apart) return dropBeside(piece);
  if (!apart) return;
  // Otherwise the split is undone: the piece is used up and the stack gets its unit back, so 5
  // becomes 4 and 1 and then 5 again.
  piece->SubCount(1);
  ChangeCount(Count + 1);
}

// The short form for callers that don't need the resulting piece: padd is 1, the gain goes to
// YouPower, and the last parameter is not used.
bool ItemThing::SoulCrystalYouPowerUp(float badd, float irate, int v, float) {
  Ref<ItemThing> item = this;
  return DoSoulCrystalYouPowerUp(item, badd, irate, v, 1, 0);
}

// Rolls first, then splits off a unit, raises it and reports. On true, newitem is the unit that
// was treated, which may be a new item beside the stack; on false it is this item.
bool ItemThing::DoSoulCrystalYouPowerUp(InOut<Ref<ItemThing>> newitem, float badd, float irate, int v, float padd,
                                        int youType) {
  newitem = this;
  // At rate 12 there is no roll and no gain, but the call still succeeds, a stack still gives up a
  // unit, and an embryo still counts the crystal.
  bool apart = false, highest = get_Rate() >= 12;
  if (!highest && !triesPowerUp(GameDefine::SOULCRYSTALYOU_BASE, badd, irate, padd)) {
    reportFailure(FabaoEvenType::SoulCrystalYou);
    return false;
  }
  ItemThing* piece = splitForPower(apart);
  newitem = piece;
  if (!highest) {
    // The gain is cut so that the rate ends at 12 at most: v 5 on rate 10 adds 2. Power and rate
    // grow by the same cut amount.
    v = std::min(v, 12 - piece->get_Rate());
    (youType == 1 ? piece->DaoPower : piece->YouPower) += v;
    piece->set_Rate(piece->get_Rate() + v);
  }
  // The piece is dropped before the ray is shown, because showRay draws only on an item that has a
  // View.
  if (apart) dropBeside(piece);
  if (!highest) {
    if (piece->get_Rate() > 5) piece->showRay();
    // An item that decideFengshui turned down, state -1, gets another chance once its rate is
    // above 6: at rate 8 the chance is 0.008.
    if (piece->FSItemState == -1 && piece->get_Rate() > 6 && World::RandomRate(piece->get_Rate() * 0.001f))
      piece->becomeFengshui();
    Stage::Get().PlaySound("Sound/ding");
  }
  if (piece->get_IsFabaoEmbryo()) reportCrystal(piece, FabaoEvenType::SoulCrystalYou, true);
  return true;
}

bool ItemThing::SoulCrystalLingPowerUp(float badd, float padd, float irate) {
  Ref<ItemThing> item;
  return DoSoulCrystalLingPowerUp(item, badd, padd, irate);
}

bool ItemThing::DoSoulCrystalLingPowerUp(InOut<Ref<ItemThing>> newitem, float badd, float padd, float irate) {
  newitem = this;
  // Without room for Ling the attempt ends before the roll, so this false does not count as a
  // failure for an embryo.
  if (get_Accommodate() <= 0) return false;
  if (!triesPowerUp(GameDefine::SOULCRYSTALLING_BASE, badd, irate, padd)) {
    reportFailure(FabaoEvenType::SoulCrystalLing);
    return false;
  }
  bool apart;
  ItemThing* piece = splitForPower(apart);
  newitem = piece;
  if (apart) dropBeside(piece);
  ++piece->LingPower;
  // A treasure gains 5 percent of its present maximum, so repeated use compounds: 100, 105,
  // 110.25. Other items gain a flat 5 each time.
  if (piece->Fabao)
    piece->Fabao->SetProperty(g_emFaBaoP::MaxLing, piece->Fabao->GetProperty(g_emFaBaoP::MaxLing) * 1.05f);
  else
    piece->AccommodateAddv += 5;
  piece->NeedClick = true;
  Stage::Get().PlaySound("Sound/ding");
  if (piece->get_IsFabaoEmbryo()) reportCrystal(piece, FabaoEvenType::SoulCrystalLing, true);
  return true;
}

void ItemThing::showRay() {
  NeedClick = true;
  if (View) View->ShowItemRay(GameDefine::GetRateColor(get_Rate()));
}

// --- Books ---

void ItemThing::InitEsoterica(EsotericaData* e, bool justData) {
  EsotericaID = e->Name;
  // With justData only the link to the art is set; name, quality, element and rate stay as they
  // were.
  if (justData) return;
  SetName(e->DisplayName);
  Quality = 1;
  m_mElementKind = e->Element;
  // An art that is not IsSys gets LvL + 7, so LvL 2 gives rate 9. For the others the rate starts
  // from a random level, so two books of one art can differ.
  set_Rate(e->IsSys ? GameDefine::RandomGLevelFromGongLevel(e->GLevel) / 6 + 9 : e->LvL + 7);
}

void ItemThing::InitGong(const Str& gong) {
  // The name is stored even if no definition is found; title, description and rate then stay
  // unchanged.
  GongName = gong;
  GongDef* def = PracticeMgr::Instance->GetGongDef(gong);
  if (!def) return;
  SetName(def->DisplayName);
  SetDesc(def->Desc);
  // Three rates for each level, kept within 1 to 12: level 2 gives 6, level 0 gives 1, level 5
  // gives 12.
  set_Rate(std::clamp(def->Level * 3, 1, 12));
}

void ItemThing::InitHelian(Npc* npc, FabaoHelianData* heliandef, const Str& sParam) {
  // The type needs its namespace because the member of the same name hides it here. Both npc and
  // heliandef must be given.
  HelianValue = new Tolvaran::HelianValue;
  HelianValue->npcid = npc->ID;
  HelianValue->npcname = npc->GetName();
  HelianValue->defid = heliandef->id;
  HelianValue->sparam = sParam;
}

// --- Fengshui ---

void ItemThing::becomeFengshui() {
  FSItemState = 1;
  PlayerNews::message(MessageId::BearsOnFengshui, this);
}

void ItemThing::decideFengshui() {
  // The refusal is written first, so each early return below leaves the item decided as not
  // fengshui.
  FSItemState = -1;
  if (def->Item->Fengshui) {
    FSItemState = 1;
    return;
  }
  // A work of art adds a full 0.01: at rate 6 the chance is 0.016 for art and 0.006 otherwise.
  if (def->Item->NotFengshuiItem > 0 || !World::RandomRate(get_Rate() * 0.001f + (get_IsArt() ? 0.01f : 0))) return;
  if (Count == 1) return becomeFengshui();
  // Only one unit of a stack may turn, and without a free unit to split off the stack stays
  // refused.
  if (get_FreeCount() < 1) return;
  ItemThing* piece = Split(1);
  piece->becomeFengshui();
  get_map()->DropItem(piece, Key, {.beside = true, .click = true});
}

FengshuiItemData* ItemThing::get_FengshuiItem() {
  // The data is made on first request. An item's own data goes before that of its definition, and
  // the result is null if there is neither.
  if (FSItemState > 0 && !def->Item->Fengshui) MakeFengshuiItemData();
  return m_cFengShuiItem ? m_cFengShuiItem : def->Item->Fengshui;
}

void ItemThing::CopyFSItemData(ItemThing* oitem) {
  // Both items then refer to the same data object; it is not duplicated.
  m_cFengShuiItem = oitem->m_cFengShuiItem;
  FSItemState = oitem->FSItemState;
}

// The same item always asks for the same room.
void ItemThing::MakeFengshuiItemData() {
  if (m_cFengShuiItem) return;
  // The generator is seeded with the ID, so the order and number of draws from it are part of the
  // result. A draw added or moved changes everything drawn after it.
  Dwy::GRandom random(ID);
  bool reduced = FSItemState == 3;
  // State 3 asks for the reduced form once and turns into 2, which still counts as fengshui
  // because it is above 0.
  if (reduced) FSItemState = 2;
  m_cFengShuiItem = new FengshuiItemData;
  FengshuiItemData& data = *m_cFengShuiItem;
  FengshuiItemData::classInfo()->applyDefaults(&data);
  int power = reduced ? 3 : get_Rate();
  data.AddV = 30;
  if (auto own = get_ElementKind(); own != g_emElementKind::None) {
    // The second roll happens only if the first fails: half of the items get the reverse element,
    // a quarter the born one and a quarter their own.
    data.ElementKind = random.RandomPermillage(500)   ? GameDefine::get_ReverseElementBornMap().get(own)
                       : random.RandomPermillage(500) ? GameDefine::get_ElementBornMap().get(own)
                                                      : own;
    // The range grows with power: the reduced form, with power 3, gets between 0.09 and 0.36.
    data.ElementPower = random.RandRange(3.f * power, 12.f * power) / 100;
  }
  data.RoomLevel = random.RandRange(0, 5);
  // About four in five items ask for a kind of room. It is stored as a single bit so that it can
  // be tested as a mask.
  if (!random.RandomPermillage(200)) data.RoomKind = g_emRoomKind(1 << random.RandRange(1, 7));
  if (data.RoomKind == g_emRoomKind::BaoRoom || data.RoomKind == g_emRoomKind::DanRoom)
    data.RoomLevel = std::max(data.RoomLevel, 2);
  if (!random.RandomPermillage(200)) {
    bool plain = data.RoomKind == g_emRoomKind::None || data.RoomKind == g_emRoomKind::StorageRoom ||
                 random.RandomPermillage(500);
    // This turns the bit back into its number: 1 << 4 gives 4, and so place 104 or 204. A kind of
    // None has no bit, but then plain is true and the number is not used.
    int room = std::countr_zero(unsigned(data.RoomKind));
    data.Localtion = g_emFengshuiItemLocal(plain                          ? random.RandRange(1, 5)
                                           : random.RandomPermillage(600) ? room + 100
                                                                          : room + 200);
  }
  int specials = random.RandRange(0, int(GameDefine::GetValueByMap(GameDefine::FengshuiItemPowerLevel, data.AddV)) + 1);
  if (specials >= 1)
    for (int id : ThingMgr::Instance->RandomFengshuiItemSpecial(&random, specials, data.RoomKind))
      if (id >= 1) data.Specials.Add(id);
  // The reduced form ends here, with no modifiers and without the special added at the end.
  if (reduced) return;
  // The upper bound uses whole division: rate 9 with 2 specials gives 9 / 9 + 1 + 2 / 2 = 3.
  int modifiers = random.RandRange(1, get_Rate() / 9 + 1 + specials / 2);
  for (int i = 0; i < modifiers; ++i) {
    data.Modifiers.Add(ModifierMgr::Instance->RandomFSItemModifier());
    // Each modifier has its scale at the same index, so the two lists must grow together. Half of
    // them get scale 1, a quarter 2, and an eighth each 3 and 4.
    data.ModifierScale.Add(!random.RandomPermillage(500)   ? 1
                           : !random.RandomPermillage(500) ? 2
                           : random.RandomPermillage(500)  ? 4
                                                           : 3);
  }
  data.Specials.Add(20000);
}

}  // namespace Tolvaran
