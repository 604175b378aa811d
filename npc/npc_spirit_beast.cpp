// Spirit beasts: what they grow into, what they eat, and the pair that lives one life.
#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_data.h"
#include "fight/fight_body.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/mind/need_base.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_needs.h"
#include "practice/beasts/tree.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "story/modifiers/modifier_def.h"
#include "story/progress/achievement_ids.h"
#include "things/enums/item_lable.h"
#include "things/fill_ling.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr float GrowingFrom = 30, AdultFrom = 100;

}  // namespace

// 0 stands for no spirit beast at all. Otherwise 29 gives 1, 30 gives 2, and 100 or more gives 3.
int Npc::GetLsGrowLevel() const {
  return !LsInfo ? 0 : LsInfo->GrowPercent < GrowingFrom ? 1 : LsInfo->GrowPercent < AdultFrom ? 2 : 3;
}
Str Npc::GetLsGrowLevelDesc() const {
  // The empty first entry lets the level serve as index; level 0 returns before it is read.
  static const char* const names[]{nullptr, "幼年期", "成长期", "成年期"};
  return GetLsGrowLevel() == 0 ? Str() : TFMgr::Get(names[GetLsGrowLevel()]);
}

// The weapons of a spirit beast: its inner core, and what its race has besides. Their names follow the game's language.
static void nameWeapons(Npc& beast) {
  const auto others = beast.get_Race()->LsExtraFabao;
  // The first weapon in the bag counts as the core, and the next ones take the names of
  // LsExtraFabao in order. Thus the order in which MakeSelfToLingShou fills the bag decides the
  // names. Other items don't move the count, and weapons beyond the list keep their names.
  int i = -1;  // of the core
  for (auto& weapon : beast.Bag->m_lisItems) {
    if (!weapon->get_IsFaBao()) continue;
    if (i < 0)
      weapon->SetName(TFMgr::Get("内丹"));
    else if (i < others.Count())
      weapon->SetName(ThingMgr::Instance->GetDef(g_emThingType::Item, others[i])->get_ThingName());
    ++i;
  }
}

// A race that can't become a spirit beast is turned away before anything changes. For others the
// order matters: LsInfo comes first, then the old bag is emptied and the weapons made, and only
// then are the extras applied, which may put abilities on those weapons.
void Npc::MakeSelfToLingShou(Tree* tree, bool toStone) {
  LingShouMgr* beasts = LingShouMgr::Instance;
  if (!beasts->CanToLs(RaceDefName)) return;
  PlayerNews::forget(this);  // it no longer strays about
  PlayerNews::check(g_emAchievementCountKind::OwnLingChong, 1, RaceDefName);
  LsRaceInfoDef* info = beasts->GetRacePossible(RaceDefName);
  if (info && SchoolMgr::Instance)
    for (auto& building : info->Buildings) SchoolMgr::Instance->UnLockBuilding(building);
  LsInfo = new LsData;
  if (!get_IsDisciple()) get_Practice()->Up2Disciple("Gong_LingShou");
  get_BodyData()->RemoveAllDamange();
  JobEngine->ClearJob();
  SetupJobSearchTree(tree);
  beasts->AddLsNpc(this, toStone);
  // Taken off before it is added, so turning the same animal twice doesn't make it listen twice.
  AddLingCallback -= method(this, &Npc::OnListenLsLing);
  AddLingCallback += method(this, &Npc::OnListenLsLing);
  Bag->DelAll();
  DefMode = 1;
  TargetMode = 2;

  // Goes into the emptied bag ahead of the others, since nameWeapons takes the first weapon for
  // the core.
  Ref<ItemThing> core = CreateNewFabaoItem(12, ThingMgr::Instance->GetNormalWeapon(get_Race()->NormalAttack));
  Bag->AddItem(core);
  fillLing(core);
  for (auto& name : get_Race()->LsExtraFabao) {
    ThingDef* source = ThingMgr::Instance->GetDef(g_emThingType::Item, name);
    Ref<ItemThing> item = ThingMgr::Instance->AddItemThing(0, "FightFaBao", get_map());
    item->InitFabao(12, source, {}, item->GetName(), g_emItemLable::FightFabao, 0, {}, source->ElementKind,
                    {.scale = 1});
    item->Fabao->OName = source->get_ThingName();
    fillLing(item);
    Bag->AddItem(item);
  }
  // Reset now that the bag has changed, before RenewLsPExtra may ask for the beast's weapons.
  Bag->_lsfabaos = nullptr;
  nameWeapons(*this);
  beasts->ResetLingShouJustice(this);
  RenewLsPExtra();
  // Comes after the extras are set up, so the growth it is born with is added to a beast already
  // complete.
  if (info && info->BornGrowth > 0) LsInfo->AddP(this, "GrowPercent", info->BornGrowth);
}

// An animal that becomes a spirit beast gets other needs, which begin at the values that the old ones had.
void Npc::MakeLsNeeds() {
  using Need = g_emNeedType;
  if (!Needs || !LsInfo) return;
  // The new set is put in place while the old one stays alive in before, from which the values are
  // read below.
  const Ref<NpcNeeds> before = std::exchange(Needs, Ref<NpcNeeds>(new NpcNeeds(this)));
  Needs->AddNeed(new LsFoodNeed(this, before->GetNeedValue(Need::Food)));
  Needs->AddNeed(new LsWaterNeed(this, before->GetNeedValue(Need::Water)));
  Needs->AddNeed(new LsRestNeed(this, before->GetNeedValue(Need::Rest)));
  Needs->AddNeed(new LsFunNeed(this, before->GetNeedValue(Need::Fun)));
}

void Npc::RebuildLsTree(bool force) {
  if (!force && !waitRebuidLsTree) return;
  // Cleared before the trees are looked up, so an attempt that finds none is not repeated by this
  // flag.
  waitRebuidLsTree = false;
  // Held by a Ref, because its data is still needed after the new tree has been set up.
  Ref<Tree> old = JobEngine->get_SearchTree();
  if (!old) return;
  Ref<Tree> fresh = LingShouMgr::Instance->BuildNpcTree(old->treeName);
  if (!fresh) return;
  SetupJobSearchTree(fresh);
  fresh->data = old->data;
  // The data points back at its tree, which would otherwise still be the old one.
  if (fresh->data) fresh->data->inTree = fresh;
  fresh->Start();
  JobEngine->ClearJob();
}

void Npc::OnAfterLoad_Ls() {
  if (!LsInfo) return;
  // Only marks the tree; the rebuilding waits for the next call of RebuildLsTree.
  waitRebuidLsTree = true;
  LsInfo->AfterLoad();
  nameWeapons(*this);
}

// --- Step by step ---

void Npc::LsStep_FromNpcStep(float dt) {
  if (!LsInfo || isFighting()) return;
  // Regains 0.0005 of the maximum for a dt of 1: a beast with 1000 gets 0.5.
  AddLing(get_MaxLing() * 0.0005f * dt);
  Npc* other = LsInfo->get_OtherVorrel();
  if (!other) return;
  float all = get_LingV() + other->get_LingV(), most = get_MaxLing(), othersMost = other->get_MaxLing();
  float mine = all / 2;
  // The pair shares its ling evenly as far as both can hold it. With 300 in all and maxima of 100
  // and 300, half would be 150, so this one takes 100 and the other 200. If the total exceeds both
  // maxima together, the lower bound would pass the upper one, which std::clamp does not allow,
  // and plain halves are used.
  if (all <= most + othersMost) mine = std::clamp(mine, all - othersMost, most);
  // AddLing takes a change, so what the other already has is subtracted.
  other->AddLing(all - mine - other->get_LingV());
  AddLing(mine - get_LingV());
}

void Npc::LsStep_FromMgrStep(float dt) {
  if (!LsInfo) return;
  // Growth comes first, so the extras are chosen by the new percentage.
  LsIncreaseGrowth(dt);
  RefreshLsPExtra("GrowPercent", int(LsInfo->GrowPercent));
}

void Npc::LsIncreaseGrowth(float dt) {
  // A beast with VorrelType 2 does not grow by itself.
  if (!LsInfo || LsInfo->VorrelType == 2) return;
  int before = GetLsGrowLevel();
  float& grown = LsInfo->GrowPercent;
  if (before < 3) {
    // Half a point a day: 60 days from 0 to 30, and 140 more to 100.
    grown += dt * 0.5f / DaySeconds;
  } else {
    float half = (grown - AdultFrom) / 2;
    // From here growth slows as a square root of the days since 100: one day gives 102, four days
    // give 104. Working back from the present value makes the result the same however the time is
    // cut into steps.
    grown = AdultFrom + 2 * std::sqrt(dt / DaySeconds + half * half);
  }
  // grown refers to the stored value, so this already sees the new percentage.
  int now = GetLsGrowLevel();
  if (now <= before) return;
  PlayerNews::message(now == 3 ? MessageId::BeastFullyGrown : MessageId::BeastGrowingUp, this);
  if (now == 3) PlayerNews::achieve(AchievementId::FullGrown);
}

// --- What its values bring along ---

LsPropertyExtraLv* Npc::FindLsPExtra(const Str& k) {
  return LsInfo ? LingShouMgr::Instance->FindExtra(k, int(LsInfo->get(k, this)), RaceDefName) : nullptr;
}

// Finds the extra that belongs to value v and swaps it for the present one. A beast with
// VorrelType 2 takes part only when forced, which is how its partner passes the change on.
void Npc::RefreshLsPExtra(const Str& k, int v, bool force) {
  if (!LsInfo || (LsInfo->VorrelType == 2 && !force)) return;
  Str shape;
  float amount;
  NpcLsPValue2ViewPropertyValue(k, v, shape, amount);
  if (view && !shape.empty()) view->ChangeNpcPetProperty(shape, amount);
  // The Ref in now keeps the old extra alive after its entry is replaced, as its Talk is still
  // read.
  Ref<LsPropertyExtraLv> wanted = LingShouMgr::Instance->FindExtra(k, v, RaceDefName), now = LsInfo->dicPExtra.get(k);
  // The saved extra is another object than the loaded definition. If their contents agree, only
  // the entry is exchanged, and nothing is undone or applied again.
  if (wanted && now && wanted != now && toJson(wanted) == toJson(now)) {  // as it was saved
    LsInfo->dicPExtra[k] = wanted;
  } else if (wanted != now) {
    // The old extra is undone before the new one is applied, as both use k as the flag for
    // abilities.
    if (now) DeactiveLsPExtra(now, k);
    if (wanted) {
      LsInfo->dicPExtra[k] = wanted;
      ActiveLsPExtra(wanted, k, now ? now->Talk : Str());
    } else {
      LsInfo->dicPExtra.Remove(k);
    }
  }
  // A partner with VorrelType 2 passes nothing on, so the call ends there.
  if (Npc* other = LsInfo->VorrelType == 1 ? LsInfo->get_OtherVorrel() : nullptr) other->RefreshLsPExtra(k, v, true);
}

// Mods may have changed it since the game was saved.
void Npc::RenewLsPExtra() {
  for (auto& [k, property] : LsData::propertyNames())
    if (k != "Justice" || LsInfo->dicPExtra.ContainsKey(k)) RefreshLsPExtra(k, int(LsInfo->get(k, this)));
}

// One function for both directions, so that sign -1 takes off exactly what 1 has added, provided
// the extra is unchanged.
static void changeByExtra(Npc* npc, LsPropertyExtraLv* extra, int sign) {
  for (auto& p : extra->Properties)
    if (!p->PName.empty())
      npc->PropertyMgr->ModifierProperty(p->PName, sign * p->Addv, sign * p->Addp, sign * p->BAddv, sign * p->BAddp);
}

void Npc::ActiveLsPExtra(LsPropertyExtraLv* extra, const Str& extraflag, const Str& notalk) {
  changeByExtra(this, extra, 1);
  for (auto& skill : extra->Skills) FightBody->AddSkill(skill);
  for (auto& magic : extra->Magics) get_Practice()->AddMagic(magic);
  for (auto& ability : extra->SpecialAbility)
    for (auto& item : Bag->AllLingShouFabaoItem()) {
      // Each weapon gets its own copy, because the flag is written into it and must not end up in
      // the shared definition.
      Ref<FabaoSpecialAbility> own = new FabaoSpecialAbility(ability);
      own->Flag = extraflag;
      item->AddFabaoAbilityData(own);
    }
  // Stays silent when the extra it replaces had the same words.
  if (!extra->Talk.empty() && extra->Talk != notalk && view) view->Say(extra->Talk, 15);
  if (!extra->NpcMod.empty()) AddNpcModPath(extra->NpcMod);
}

void Npc::DeactiveLsPExtra(LsPropertyExtraLv* extra, const Str& extraflag) {
  changeByExtra(this, extra, -1);
  for (auto& skill : extra->Skills) FightBody->RemoveSkill(skill);
  for (auto& magic : extra->Magics) get_Practice()->RemoveMagic(magic);
  if (!extra->SpecialAbility.empty())
    for (auto& item : Bag->AllLingShouFabaoItem()) item->Fabao->RemoveAbilityDataByFlag(extraflag);
  if (!extra->NpcMod.empty()) RemoveNpcModPath(extra->NpcMod);
}

// Scales a value to between -1 and 1: Fat 125 gives 0.5, Fat 500 gives 1, and Justice 20 gives
// 0.5. Any other property gives 0.
float Npc::GetNpcLspPercent(const Str& k, float v) {
  float most = k == "Fat" || k == "Stronger" ? 250 : k == "Justice" ? 40 : 0;
  return most == 0 ? 0 : std::clamp(v / most, -1.f, 1.f);
}
// Justice changes its sign, so 20 gives -0.5. Fat and Stronger count half below zero: -250 gives
// -0.5. For another property modifyk stays empty, and RefreshLsPExtra then leaves the view alone.
void Npc::NpcLsPValue2ViewPropertyValue(const Str& k, float v, Out<Str> modifyk, Out<float> modifyv) {
  float share = GetNpcLspPercent(k, v);
  modifyk = Str();
  if (k == "Justice") {
    modifyk = "_ZhengXie";
    share = -share;
  } else if (k == "Fat" || k == "Stronger") {
    modifyk = k == "Fat" ? "_Fat" : "_Muscle";
    if (share < 0) share /= 2;
  }
  modifyv = share;
}

void Npc::CopyLsInfo(Npc* from, const List<Str>& ks) {
  if (!from->LsInfo || !LsInfo) return;
  // Adds the difference instead of setting the value: 30 there and 12 here add 18. Equal values
  // cause no change.
  for (auto& k : ks)
    if (float more = from->LsInfo->get(k, from) - LsInfo->get(k, this); more != 0) LsInfo->_AddP(this, k, more);
}

// --- Food and ling ---

int Npc::GetNeedV(const Str& item, LsFoodNutrition*) {
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, item);
  // An unknown item, or one that is no food, counts as 0.
  return def && def->Item && def->Item->Food ? def->Item->Food->get_RealNutrition() : 0;
}

void Npc::LsEatItem(ItemThing* item) {
  bool water = item->TagData && item->TagData->CheckTag("Water") > 0;
  g_emNeedType type = water ? g_emNeedType::Water : g_emNeedType::Food;
  NeedBase* need = Needs->GetNeed(type);
  // Measured before the meal is added, because AddFoodNutir gets the room there was beforehand.
  float room = need ? need->get_MaxValue() - need->get_Value() : 0;
  FoodData* food = item->def->Item->Food;
  if (!food) return;
  if (water) {
    // Any drink with Water above zero adds the same 100, however much it holds.
    if (food->Water > 0) Needs->AddNeedValue(type, 100);
  } else if (int nutrition = food->get_RealNutrition(); nutrition > 0) {
    Needs->AddNeedValue(type, nutrition);
    // A nutrition of 20 adds 40.
    AddFoodShitP(2 * nutrition);
  }
  AddFoodNutir(item->def->Name, room);
  LingShouMgr::Instance->AddFoodNutrition(item->def->Name);
}
void Npc::LingShouShit() {
  if (LsInfo) LsInfo->ShitP = 0;
}

// Counts the listeners, so calls with true and false have to come in pairs. The callback is added
// on going from 0 to 1 and taken off on going back to 0; calls in between change only the count.
void Npc::ListenLing(bool listen) {
  bool before = nListenLing > 0;
  nListenLing += listen ? 1 : -1;
  if (nListenLing < 0) KLog::Err("listenling-less than zero {0} {1}", nListenLing, listen);
  bool now = nListenLing > 0;
  if (now && !before) AddLingCallback += method(this, &Npc::OnAddLing);
  if (before && !now) AddLingCallback -= method(this, &Npc::OnAddLing);
}
void Npc::OnListenLsLing(float) {
  // A beast whose maximum is 0 would have no ling from the start, so it is left out.
  if (LsInfo && get_MaxLing() > 0 && get_LingV() <= 0) LsNoLingToStone();
}
void Npc::LsNoLingToStone() {
  if (!LsInfo) return;
  // In Fight mode the beast is picked up, and neither it nor its partner turns to stone.
  if (GameWatch::Instance()->Mode == g_emGameMode::Fight) return PickUp();
  LingShouMgr* beasts = LingShouMgr::Instance;
  if (beasts->GetLSGSaveK("FIRST_NOLING") < 1) {
    // Noted before the story is triggered, so that running out again does not start it a second
    // time.
    beasts->SetLSGSaveK("FIRST_NOLING", 1);
    if (MapStoryMgr::Instance) MapStoryMgr::Instance->TriggerStorySelection("Ls_FirstNoLing", this);
  }
  // The two share one life, so the partner turns to stone as well.
  if (Npc* other = LsInfo->get_OtherVorrel()) beasts->SetLsToStone(other, true);
  beasts->SetLsToStone(this, true);
}

}  // namespace Tolvaran
