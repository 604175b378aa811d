/*
 * Declares the one class that all carried things share; what an item is follows from which
 * optional parts it has, such as Fabao, EsotericaID, GongName or HorseData, and not from
 * subclasses. Those parts also decide its name, its element and whether it may stack. Saved fields
 * hold what can't be worked out again, while holder, picture and warehouse mark are unsaved and
 * start empty. Overrides of Thing receive the events of the map, and private helpers do the steps
 * that several of them share.
 */
#pragma once
// Everything that can be carried: materials, food, weapons, magic treasures, books, fish, crated animals.
#include "core/object/in_out.h"
#include "defs/enums/npc_specail_flag.h"
#include "things/item_data.h"
#include "things/thing.h"

namespace Tolvaran {

class CapeData;
class EsotericaData;
class FabaoData;
class FabaoHelianData;
class FabaoSpecialAbility;
class FengshuiItemData;
class HorseData;
class ItemEquptData;
class TradeAnimal;
enum class FabaoEvenType;
enum class g_emItemLable;
enum class g_emNpcSkillType;

// An item is a stack: Count belongs to the whole, and the fields below describe all its pieces
// alike. A new field that sets one piece apart has to be reflected in get_CanStack, and Split has
// to copy it if stackable items can have it.
class ItemThing : public Thing {
  GAME_CLASS(ItemThing)
 public:
  SAVED_P bool BeFound = false;  // the colony knows of it; else it can't be used and isn't counted
  // Despite its name, the freshness left: rot counts it down by the step time and does damage once
  // it is used up.
  SAVED_P float RotStartDay = 0;
  // This and the next three are worked out from definition and material in OnInheritFromStuff.
  // They are saved because OnInit skips that call on loading.
  SAVED_P float AttackSpeed = 0;
  SAVED_P float LingShield = 0;
  SAVED_P float TempMaxAdd = 0;
  SAVED_P float TempMinAdd = 0;
  SAVED_P Ref<FabaoData> Fabao;
  // Empty for anything but such a book. Its entry in EsotericaMgr is removed when the item dies.
  SAVED_P Str EsotericaID;
  SAVED_P Str GongName;
  SAVED List<Ref<ItemEquptData>> EquptData;  // effects added beside the definition's
  SAVED_P int Bind2Npc = 0;
  SAVED Str Bind2NpcName;
  // Set by SetArtData once the art's name, description and look are in place.
  SAVED_P bool SArt = false;
  SAVED_P int TaskFlag = 0;  // the request of a bag that it was fetched for
  // The ray over the item shows until its first selection, which clears this.
  SAVED_P bool NeedClick = false;
  // ID of the building packed inside, 0 for none.
  SAVED_P int PackBuilding = 0;
  // YouPower and DaoPower are summed in get_YouAddDaoPower; a sum above 0 bars stacking, as does
  // LingPower.
  SAVED int YouPower = 0;
  SAVED int DaoPower = 0;
  SAVED int LingPower = 0;
  SAVED_P Ref<FabaoEmbryo> FabaoAcriveData;
  SAVED Dict<int, Ref<ItemCarryTime>> ItemCarryDic;
  SAVED_P Ref<Tolvaran::HelianValue> HelianValue;
  SAVED int IsLockInBag = 0;
  SAVED float FishScale = 0;
  SAVED Ref<FengshuiItemData> m_cFengShuiItem;
  // 0 is the start value, undecided, and is settled when the item is put on the ground outside a
  // fight.
  SAVED_P int FSItemState = 0;  // 1 unidentified, 2 identified, 3 identified in part, -1 not a fengshui item
  SAVED int FengshuiActiveState = 0;
  SAVED float EquipVision = 0;
  SAVED Str SuperPart;
  SAVED HIDDEN Str NamePrefix;  // a word (name_words.h) before its usual name
  SAVED Ref<Tolvaran::HorseData> HorseData;
  SAVED Ref<Tolvaran::CapeData> CapeData;
  // ID of the holding thing, below 1 for none. It stops decay and tells get_MaxLing whose
  // properties count.
  int InWhoseBag = 0;
  int InWhoseHand = 0;
  int EquipByWho = 0;
  bool IsNormalWeapon = false;
  Str TexPath;
  // Health lost per unit of step time; 0 whenever the last step brought no decay.
  float RotSpeed = 0;
  // Guards against counting the stack twice. OnChangeCount passes on changes just while it is set.
  bool Add2Warehouse = false;
  SAVED int JHNpcCarryIndex = 0;
  float removeDt = 0;
  bool nodropanim = false;
  SAVED Ref<Object> pAnimal;  // a crated animal
  int RPGLinkNormalItemID = 0;
  int RPGSourceItemID = 0;
  // Null while the item isn't drawn, so every use tests it first.
  Ref<ThingPicture> View;

  ItemThing() = default;
  ItemThing(Map* map, int count);

  int get_YouAddDaoPower() const { return YouPower + DaoPower; }
  int get_FreeCount() const;  // not reserved by jobs
  bool get_IsFaBao() const { return Fabao; }
  bool get_IsFabaoEmbryo() const { return FabaoAcriveData; }
  bool get_IsMiBao() const;
  bool get_IsGodFabao() const { return HasSpecialFlag(g_emNpcSpecailFlag::GodFabaoOwnerID); }
  bool get_IsEsoterica() const { return !EsotericaID.empty(); }
  HIDDEN bool isOneOfItsKind() const;  // has more of its own than a material and a quality
  bool get_IsHelianitem() const { return HelianValue; }
  bool get_FengshuiActive() const { return FengshuiActiveState == 1; }
  bool get_IsFish() const;
  float get_GetFishBaseWeight() const;
  bool get_IsPreciousFish() const;
  bool get_IsEditRPGItem() const;

  // Takes so many of the stack, as far as they are free: a new stack, or this one lifted off the map.
  ItemThing* Split(int count, bool changecmd = true);
  void FoundMe();
  void FixItem();
  void SetQuality(float q) { Quality = q; }
  // Picks the old or new reckoning by version; exactly 0.9717f still counts as old.
  float GetQualityEquipValue(float version) const { return GetQualityEquipValue(version <= 0.9717f); }
  float GetQualityEquipValue(bool oldvision) const;
  void AddEquiptData(const Str& name, float addv, float addp, float baddv, float baddp, g_emNpcSpecailFlag flag,
                     const Str& modifier, bool hide);
  void AddEquiptData(ItemEquptData* data) { EquptData.Add(data); }
  void AddEquiptSkillData(g_emNpcSkillType skill, float level, float levelover);
  // Test the result's transparency before using it, as there is no separate sign for an item
  // without a colour.
  Color GetEquptColor() const;  // transparent: none
  Tolvaran::HorseData* GetHorseData() const;
  Tolvaran::CapeData* GetCapeData();
  void BindItem2Npc(OrNull<Npc> npc);
  void UnBindNpc();
  bool EatAble() const;
  bool CheckCanUse(OrNull<Npc> npc) const;
  bool UseItem(Npc* npc);
  void SetCarryTime(int npcid, float normaltime, float closedoortime);
  float GetCarryTime(int npcid) const;
  ItemThing* GetRPGNormalItem(OrNull<Thing> t);
  ItemThing* GetRPGSourceItem(OrNull<Thing> t);
  void DoDropFromBag();
  void SetArtData(OrNull<Object> artdata);
  Str GetFengshuiItemDesc();
  Str GetFishScaleStr() const;

  // Treasures
  ItemThing* ActiveFabaoEmbryo();
  void InitFabao(ItemThing* oitem, g_emItemLable kind, float lingfix, float Qualityadd, float godrate, bool fabaoEmbryo,
                 bool godfabao, float fixScale = -1);
  void InitFabao(int rate, ThingDef* odef, const Str& stuffname, const Str& oname, g_emItemLable kind, float Qualityadd,
                 const Str& mod, g_emElementKind elementkind, bool fabaoEmbryo, bool godfabao, float fixScale = -1);
  // Names the trailing switches of the long InitFabao, where two neighbouring bools are easily
  // swapped. The defaults mean a finished, ordinary treasure with the same fixScale of -1.
  struct NewFabao {
    bool embryo = false;
    bool divine = false;
    float scale = -1;
  };
  // Forwards everything unchanged. The number of arguments tells it from the overload above.
  HIDDEN void InitFabao(int rate, ThingDef* from, const Str& stuff, const Str& name, g_emItemLable kind, float quality,
                        const Str& mod, g_emElementKind element, NewFabao how) {
    InitFabao(rate, from, stuff, name, kind, quality, mod, element, how.embryo, how.divine, how.scale);
  }
  void AddFabaoAbilityData(FabaoSpecialAbility* data);
  void ClearFabaoAbilityData();
  // Soul crystals: whether it worked; newitem is the piece that took the power.
  bool SoulCrystalYouPowerUp(float badd, float irate, int v, float padd = 1);
  bool DoSoulCrystalYouPowerUp(InOut<Ref<ItemThing>> newitem, float badd, float irate, int v, float padd, int youType);
  bool SoulCrystalLingPowerUp(float badd, float padd, float irate);
  bool DoSoulCrystalLingPowerUp(InOut<Ref<ItemThing>> newitem, float badd, float padd, float irate);

  // Books, fengshui, fusion, crated animals
  void InitEsoterica(EsotericaData* e, bool justData = false);
  // Changes the ID and not a stored name, so the element and the usual name follow the other book
  // from then on.
  void ResetEsotericaName(const Str& esoname) { EsotericaID = esoname; }
  void InitGong(const Str& gong);
  FengshuiItemData* get_FengshuiItem();
  void MakeFengshuiItemData();
  void CopyFSItemData(ItemThing* oitem);
  void InitHelian(Npc* npc, FabaoHelianData* heliandef, const Str& sParam);
  // Also lifts the bar that a HelianValue puts on stacking.
  void ClearHelian() { HelianValue = nullptr; }
  void MakePackAnimal(TradeAnimal* tradeAnimal);
  void FreePackAnimal();

  bool get_CanStack() const override;
  // BeFound comes first, so an item not yet found can't be used, whatever the base class says.
  bool get_Actable() const override { return BeFound && Thing::get_Actable(); }
  float get_MaxLing() const override;
  g_emElementKind get_ElementKind() const override;
  Str GetName() override;
  Str GetNameSuffix() override;
  Str GetDesc() override;
  Str GetDebugLog() override;
  void OnSetActable(bool b) override;
  void OnDeath(g_emDamageSource source) override;
  void OnChangeCount(int add) override;
  void OnAfterLoad(SL_Thing* data) override;
  void OnPutToGround() override;
  void OnPickUp() override;
  HIDDEN Str usualName() const override;
  // Stores the word and rebuilds the full name from usualName, so a second word replaces the first
  // and doesn't pile up before it.
  HIDDEN void setNamePrefix(const Str& word);
  // Expects def to have item data. A null stuff is allowed and leaves name and material bonuses
  // out.
  void OnInheritFromStuff(OrNull<ThingDef> stuff, int stuffcount, const List<Ref<ItemGroup>>& costitem,
                          bool makeart) override;
  void OnSelected(bool select) override;
  void OnInit(ThingDef* def, bool load) override;
  void OnDestroy() override;
  void OnStep(float dt) override;
  void OnDraw(bool first) override;
  void OnClearDraw() override;
  void OnEnterRoom(AreaRoom* room) override;
  HIDDEN ThingPicture* picture() const override { return View; }

 private:
  bool triesPowerUp(float base, float badd, float irate, float padd) const;
  void reportFailure(FabaoEvenType event);
  void showRay();
  void becomeFengshui();
  void light(bool allLabels);
  void countInWarehouse();
  void decideFengshui();
  void bindEmbryo();
  // Expects def->Item->Rot to be there and the item to lie on the map; OnStep checks both before
  // the call.
  void rot(float dt);
  ItemThing* splitForPower(bool& apart);
  void dropBeside(ItemThing* piece);
};

}  // namespace Tolvaran
