/*
 * Carries an item through its life: set-up from definition and material, discovery, lying on the
 * map, splitting, decay and removal. FoundMe and OnSetActable call each other, with BeFound ending
 * the loop, and a found item is entered in the warehouse once. OnPutToGround and OnPickUp tie it
 * to a place, and OnStep lets it rot there. OnChangeCount keeps the warehouse and the waiting
 * carry orders in step with the stack. Several steps are skipped while loading, since saved values
 * must not be worked out or announced again.
 */
#include "things/item_thing.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/area_type_def.h"
#include "defs/art_item_def.h"
#include "defs/defs_loader.h"
#include "defs/described_name.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/esoterica_mgr.h"
#include "practice/formula_defs.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/messages/message_ids.h"
#include "things/buildings/building_thing.h"
#include "things/enums/damage_source.h"
#include "things/heaps.h"
#include "things/item_random_machine.h"
#include "things/name_words.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/lock_tool.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

ItemThing::ItemThing(Map* map, int count) : Thing(g_emThingType::Item, map) {
  Count = count;
  ActDisable = true;  // until it is found
  Lock = new LockTool(count);
  CMDLock = new LockTool(count);
}

// An item made by the default constructor has no Lock yet, so its whole count passes as free.
int ItemThing::get_FreeCount() const { return Lock ? Lock->get_FreeCount() : Count; }

bool ItemThing::get_IsMiBao() const { return Fabao && !Fabao->AbilityDatas.empty(); }

bool ItemThing::isOneOfItsKind() const {
  return Fabao || FabaoAcriveData || PackBuilding || !EsotericaID.empty() || !GongName.empty() || !SuperPart.empty() ||
         HorseData || CapeData || EquptData.Count() > 0;
}

// Any state that belongs to one piece bars stacking, since a merged stack keeps a single set of
// these fields. With a MaxStack of 1 the first test is passed over and the base class decides.
bool ItemThing::get_CanStack() const {
  // A mod may let everything stack; but then all of a stack are what its first one was.
  const bool wouldLoseItself = def && def->MaxStack > 1 && isOneOfItsKind();
  return !wouldLoseItself && get_YouAddDaoPower() <= 0 && LingPower <= 0 && FSItemState <= 0 && !HelianValue &&
         !pAnimal && Thing::get_CanStack();
}

// A limit in the definition wins over everything else. A treasure in nobody's bag has a maximum of
// 0, and a holder that is no Npc gives the plain property. For an Npc, a property of 100, a bonus
// of 0.2 and a JointFabaoLing of 30 give 100 * 1.2 + 30 = 150.
float ItemThing::get_MaxLing() const {
  if (def->LingMax > 0) return def->LingMax;
  if (!Fabao) return Thing::get_MaxLing();
  Thing* owner = InWhoseBag < 1 ? nullptr : ThingMgr::Instance->FindThingByID(InWhoseBag);
  if (!owner) return 0;
  float most = Fabao->GetProperty(g_emFaBaoP::MaxLing);
  auto npc = as<Npc>(owner);
  if (!npc) return most;
  return most * (1 + Fabao->GetNpcPropertyFinalValue(npc, "NpcFight_FabaoMaxLingAddP")) +
         (npc->FightBody ? npc->FightBody->JointFabaoLing : 0);
}

g_emElementKind ItemThing::get_ElementKind() const {
  auto art = EsotericaID.empty() ? nullptr : EsotericaMgr::Instance->GetSysEsoterica(EsotericaID, true);
  return art ? art->Element : Thing::get_ElementKind();
}

// --- Setting up ---

void ItemThing::OnInit(ThingDef* d, bool load) {
  // LockSelf makes OnStep return before rot, so items don't decay in this editor mode.
  LockSelf = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  if (!d->Item) return;
  // A loaded item keeps the freshness it was saved with; setting it here again would make old food
  // fresh.
  if (d->Item->Rot && !load) RotStartDay = Heaps::freshFor(*d);
  // Without a material this fills in the definition's own equipment values. A later call with the
  // material starts again from the definition, so nothing is added twice.
  if (!load && !isLoading()) OnInheritFromStuff(nullptr, 0, {}, true);
  if (d->Item->Fabao) bindEmbryo();
  TagData->SetTag(formatText("_Lable{0}", d->Item->Lable), 1);
  if (BeFound && !isLoading()) light(true);
}

// A talisman is lit by its spell and not by its item name, whatever allLabels says.
void ItemThing::light(bool allLabels) {
  if (!m_spell.empty()) return PlayerNews::light(IllHandType::AllItem, IllHandLabel::Spell, m_spell);
  PlayerNews::light(IllHandType::AllItem, allLabels ? IllHandLabel::None : def->IllustratedHandLabel, def->Name);
}

// Gives an empty string when the material has no prefix or the definition refuses one, which
// callers read as "no special name".
static Str nameByMaterial(ThingDef* def, ThingDef* stuff) {
  ItemDataBeMaterial* material = materialOf(stuff);
  const bool tells =
      material && !material->NamePrefix.empty() && !(def->Item->BeMade && def->Item->BeMade->NoPrefix > 0);
  return tells ? describedName(material->NamePrefix, def->get_ThingName()) : Str();
}

static SpellDef* spellOn(const ItemThing& talisman) {
  return talisman.m_spell.empty() ? nullptr : DefsLoader::GetDef(talisman.m_spell, PracticeMgr::s_mapSpellDefs);
}

// The first match wins: spell, esoterica, gong, then material. A spell or gong whose definition
// isn't found falls through to the next kind.
static Str nameByContent(const ItemThing& item) {
  if (SpellDef* spell = spellOn(item)) return spell->DisplayName;
  if (item.get_IsEsoterica()) return EsotericaMgr::Instance->GetEsotericaDisplayName(item.EsotericaID);
  if (GongDef* gong = item.GongName.empty() ? nullptr : PracticeMgr::Instance->GetGongDef(item.GongName))
    return gong->DisplayName;
  return item.def && item.def->Item ? nameByMaterial(item.def, item.StuffDef) : Str();
}

// An empty result is passed on as it is when there is no prefix. A prefix needs a word after it,
// so then the definition's name fills the gap.
Str ItemThing::usualName() const {
  const Str name = nameByContent(*this);
  if (NamePrefix.empty()) return name;
  return toldName(NamePrefix) + TFMgr::Instance->get_SpaceConnectStr() +
         (name.empty() && def ? def->get_ThingName() : name);
}

void ItemThing::setNamePrefix(const Str& word) {
  NamePrefix = word;
  SetName(usualName());
}

// Every equipment value is assigned from the definition before the material adds to it, which
// makes repeated calls harmless. An ArmorLingShield of 10, a material bonus of 4 and a share of
// 0.5 give 10 + 4 * 0.5 = 12.
void ItemThing::OnInheritFromStuff(ThingDef* stuff, int, const List<Ref<ItemGroup>>&, bool makeart) {
  ItemData& data = *def->Item;
  ItemDataBeMaterial* material = materialOf(stuff);
  m_mElementKind = def->ElementKind;
  if (EquipData* equip = data.Equip) {
    AttackSpeed = equip->AttackSpeed;
    LingShield = equip->ArmorLingShield;
    TempMaxAdd = equip->TemperatureMaxAdd;
    TempMinAdd = equip->TemperatureMinAdd;
    if (material) {
      float share = equip->PropertyScaleFromStuff;
      // The speed bonus is added in full, not scaled by share, and just to equipment that has a
      // speed of its own.
      if (equip->AttackSpeed > 0) AttackSpeed += material->AttackSpeedWhenBeMain;
      LingShield += material->LingShieldWhenBeMain * share;
      TempMaxAdd += material->TemperatureMaxAddWhenBeMain * share;
      TempMinAdd += material->TemperatureMinAddWhenBeMain * share;
    }
  }
  if (stuff) {
    // A special name for this pair of definition and material goes before the material's prefix.
    // If both are empty, the present name stays.
    Str name = ThingMgr::Instance->GetSpecialRandomName(def, stuff);
    if (name.empty()) name = nameByMaterial(def, stuff);
    if (!name.empty()) m_szName = name;
    if (stuff->ElementKind != g_emElementKind::None) m_mElementKind = stuff->ElementKind;
  }
  if (makeart && !isLoading() && get_IsArt()) SetArtData(ThingMgr::Instance->RandomArtData(def->Name));
}

// Turns the item into a piece of art, either under its present definition or by changing to the
// one named in NewItem. Data of another type is ignored and leaves the item untouched.
void ItemThing::SetArtData(Object* data) {
  auto art = as<ArtItemDef::ArtItemData>(data);
  if (!art) return;
  // Whole-number division: a material of rate 5 adds 2.
  int stuffRate = StuffDef ? StuffDef->Rate / 2 : 0;
  if (art->NewItem.empty()) {
    set_Rate(get_Rate() + stuffRate);
    SetName(art->Name);
    if (!get_IsArt()) SetQuality(World::RandomRange(0.9f, 1.f));
  } else {
    // The place is noted before PickUp so that the changed item can go back to it; a key of 0 or
    // less means it wasn't on the map.
    int key = Key;
    PickUp();
    ChangeDef(ThingMgr::Instance->GetDef(g_emThingType::Item, art->NewItem));
    if (def->Item->Rot) RotStartDay = Heaps::freshFor(*def);
    // The new definition brings its own equipment values and element. makeart is false because
    // true could draw art data again and lead back into SetArtData. The art's name is set
    // afterwards, as this call may set one.
    OnInheritFromStuff(StuffDef, StuffCount, {}, false);
    SetName(art->Name);
    set_Rate(get_Rate() + stuffRate);
    if (key > 0) SetPostion(key);
  }
  SetDesc(art->Desc);
  SetEquptMod(art->Mod);
  SArt = true;
}

// --- Splitting, finding ---

ItemThing* ItemThing::Split(int count, bool) {
  int free = get_FreeCount();
  // The request is held between 1 and the free count, but at least 1 even if nothing is free. Of
  // 10 pieces with 3 locked, a request for 9 becomes 7: a new stack of 7 leaves and the 3 stay.
  // With no locks, a request for all 10 lifts this very item instead.
  count = std::max(std::min(std::max(count, 1), free), 1);
  if ((count == free && Lock->get_LockCount() == 0) || count >= Count) {
    PickUp();
    return this;
  }
  ItemThing* part = ThingMgr::Instance->AddItemThing(0, def->Name, get_map(), count);
  part->m_szName = m_szName;
  part->NamePrefix = NamePrefix;
  part->set_Rate(get_Rate());
  part->m_fFlammability = m_fFlammability;
  part->m_nBeauty = m_nBeauty;
  part->m_nMaxHp = m_nMaxHp;
  part->StuffDef = StuffDef;
  // The share is worked out before SubCount, while Count is still the old total: 50 ling in 10
  // pieces gives 15 to a part of 3 and leaves 35.
  float ling = get_LingV() * count / Count;
  part->set_LingV(ling);
  set_LingV(get_LingV() - ling);
  part->Hp = get_MaxHp();
  part->FSItemState = FSItemState;
  SubCount(count);
  if (BeFound) part->FoundMe();
  return part;
}

void ItemThing::FoundMe() {
  if (BeFound) return;
  // Set before SetActable, because OnSetActable calls FoundMe again and that call must return at
  // once.
  BeFound = true;
  SetActable(true);
  countInWarehouse();
  light(false);
  PlayerNews::endMessage(MessageId::FellFromTheSky, this);
}

// Called from both discovery and every put-down; Add2Warehouse keeps the second call from counting
// the stack twice.
void ItemThing::countInWarehouse() {
  if (!BeFound || Add2Warehouse) return;
  get_world()->Warehouse->AddItem(this);
  Add2Warehouse = true;
}

void ItemThing::OnSetActable(bool b) {
  if (!b) {
    if (View) View->SetIcon("res/Sprs/object/item_ban");
    return;
  }
  FoundMe();
  auto slot = get_SpaceThing();
  // An item in a space needs no haul order, except in a TradeSpace outside loading. One already
  // under a TradeCarry order gets no second order.
  bool loose = !slot || (slot->def->Name == "TradeSpace" && !isLoading());
  if (loose && !CheckCommandSingle("TradeCarry")) giveOnce<CommandCarry>(this);
  if (View) View->RemoveIcon();
}

void ItemThing::FixItem() {
  if (!get_SpaceThing() && !isLoading()) giveOnce<CommandCarry>(this);
}

void ItemThing::OnChangeCount(int add) {
  // Before the stack is entered in the warehouse there is no figure to correct; AddItem takes the
  // item itself later.
  if (BeFound && Add2Warehouse && !isLoading()) get_world()->Warehouse->ChangeItemCount(this, add);
  auto carry = as<CommandCarry>(CheckCommandSingle("Carry"));
  // An order that isn't locked follows the free count. If its total is 10 and 7 are now free,
  // AddCount gets -3.
  if (carry && !carry->get_IsLocked()) carry->AddCount(get_FreeCount() - carry->TotalCount);
  auto trade = as<CommandTradeCarry>(CheckCommandSingle("TradeCarry"));
  if (trade && !trade->get_IsLocked()) trade->SetTotal(get_FreeCount());
}

// --- On the map ---

void ItemThing::OnPutToGround() {
  auto shelf = as<BuildingThing>(ThingMgr::Instance->FindThingByID(InWhoseBag));  // shows what is in its bag
  // An item shown on a shelf stays in the shelf's bag, which holds if the holder is a building on
  // the same grid key. Any other holder gives it up here.
  if (!shelf || shelf->Key != Key) ThingsBag::takeFromHolder(this);
  if (Fabao) Fabao->ClearPropertyCache();
  if (!get_SpaceThing()) {
    auto slot = as<Tolvaran::SpaceThing>(get_map()->Things->GetThingAtGrid(Key, g_emThingType::Space));
    auto area = slot ? slot->get_ParentArea() : nullptr;
    if (area && area->def && area->def->IsStorage >= 1) slot->PutInThing(this, true);
  }
  countInWarehouse();
  // The flag belongs to a bag's request, so it is kept just while the item still counts as being
  // in a bag.
  if (InWhoseBag < 1) TaskFlag = 0;
  // State 0 means undecided. Once decideFengshui has set another value, later put-downs leave it
  // alone.
  if (FSItemState == 0 && get_world()->GameMode != g_emGameMode::Fight) decideFengshui();
}

void ItemThing::OnPickUp() {
  if (!isLoading()) FengshuiActiveState = 0;
  if (View) View->PickUp();
  if (Fabao) Fabao->ClearPropertyCache();
}

void ItemThing::OnDraw(bool first) {
  // The picture is made at the first draw and reused until OnClearDraw, so later calls just move
  // it.
  if (!View) {
    View = Stage::Get().MakeItem(this);
    View->Init(this);
    nodropanim = false;
    if (ActDisable) View->SetIcon("res/Sprs/object/item_ban");
  }
  (void)first;
  View->SetPostion(Pos);
}

void ItemThing::OnClearDraw() {
  if (View) View->Leave();
  View = nullptr;
}

void ItemThing::OnSelected(bool select) {
  if (View && NeedClick) {
    NeedClick = false;
    View->HideItemRay();
  }
  Thing::OnSelected(select);
}

void ItemThing::OnEnterRoom(AreaRoom*) {
  if (FSItemState == 2 && GameWatch::Instance()->Mode != g_emGameMode::Fight)
    PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"FSItemEnterRoom"});
}

// --- Time and end ---

void ItemThing::OnStep(float dt) {
  // Comes before the early return below, so carried treasures refresh too. With steps of 0.4 the
  // cache is cleared on the third, when the sum reaches 1.2.
  if (Fabao && (removeDt += dt) > 1) {
    removeDt = 0;
    Fabao->ClearPropertyCache();
  }
  if (View && AtG && !get_IsHide()) View->Render(dt);
  // Reset each step, so an item that doesn't rot now shows 0 and not its last speed.
  RotSpeed = 0;
  if (LockSelf || !AtG || InWhoseBag > 0 || InWhoseHand > 0 || TongLingMgr::Instance->IsJingGuai(ID)) return;
  if (def->Item && def->Item->Rot && def->Item->Rot->RotSpeed != 0) rot(dt);
}

void ItemThing::rot(float dt) {
  constexpr float Least = 0.001f;
  RotData& data = *def->Item->Rot;
  // Freshness runs down even while the stack is locked, as the lock is tested after it. The step
  // that reaches 0 already does damage.
  if (RotStartDay > 0 && (RotStartDay -= dt) > 0) return;
  if (Lock->get_LockCount() != 0) return;
  float temperature = get_map()->GetTemperature(Key), ling = get_map()->GetLing(Key);
  // The worse of warmth and lack of ling counts. At temperature 20 with TempMin 5, and ling 40
  // with LingMax 100, it is max(15, 6) = 15, so the speed is 1.15 times RotSpeed.
  float excess = std::max(temperature - data.TempMin, (data.LingMax - ling) / 10);
  // Hard frost or very high ling preserves by itself, even if the other value is bad. At -5
  // degrees with TempMin 5, excess may still be positive for want of ling, yet the speed is Least.
  bool preserved = excess <= 0 || temperature <= std::min(data.TempMin, 0.f) || ling >= std::max(data.LingMax, 500.f);
  float speed = preserved ? Least : std::max((excess * 0.01f + 1) * data.RotSpeed, Least);
  RotSpeed = speed * RuntimeVar::get_Var()->RotSpeedScale;
  AddHealth(-RotSpeed * dt, g_emDamageSource::Rot);
}

void ItemThing::OnDeath(g_emDamageSource source) {
  // Place and fight body are taken before RemoveThing, since the remains and the report need them
  // afterwards.
  int key = Key;
  Ref<Tolvaran::FightBody> body = FightBody;
  ThingMgr::Instance->RemoveThing(this);
  if (source == g_emDamageSource::Rot) {
    RotData* rotted = def->Item ? def->Item->Rot.get() : nullptr;
    if (!rotted || rotted->DestroyThing.empty())
      get_map()->AddFertilityAddtion(key, 0.2f);
    else
      for (auto& left : get_map()->DropOriginalItems(rotted->DestroyThing, 1, key)) left->StuffDef = def;
  }
  if (!EsotericaID.empty()) EsotericaMgr::Instance->RemoveEsoterica(EsotericaID);
  if (source == g_emDamageSource::Fire) leaveRemains(key);
  tellAdventureOfDeath(source, body);
}

void ItemThing::OnDestroy() {
  Thing::OnDestroy();
  if (RentFrom > 0 && TradeMgr::Instance) TradeMgr::Instance->SchoolTrade->RentFabaoOnDestroy(this);
  // A packed building is a thing of its own, found by ID, so it has to be removed together with
  // the item that holds it.
  if (PackBuilding > 0) {
    auto building = as<BuildingThing>(ThingMgr::Instance->FindThingByID(PackBuilding));
    ThingMgr::Instance->RemoveThing(building, true);
    PackBuilding = 0;
  }
  ChangeCount(0, true);
}

void ItemThing::OnAfterLoad(SL_Thing*) {
  if (Fabao) Fabao->LoadInit(this);
  // The description follows the spell's current text just as long as the name is still the
  // spell's; a renamed talisman keeps its saved one.
  if (SpellDef* spell = spellOn(*this); spell && m_szName == spell->DisplayName) SetDesc(spell->Desc);
}

void ItemThing::DoDropFromBag() {
  // The holder is looked up before PickUp. At the end its whole bag is told to drop, not this item
  // alone.
  Thing* owner = InWhoseBag < 1 ? nullptr : ThingMgr::Instance->FindThingByID(InWhoseBag);
  if (!owner) return;
  PickUp();
  SetHide(false);
  owner->Bag->DropAll();
}

}  // namespace Tolvaran

#include "things/item_thing.inc"
