/*
 * Works out the values of a magic treasure from the item behind it, and what the treasure changes
 * about its owner. Init adds up the label effects of the material, the source item and the
 * element. Then fill lays these sums over the base values of the kind and writes PS, and a trail
 * or extra equipment properties come last. After loading, LoadInit sets the owner and rebuilds the
 * modifier from its saved name. Owner properties are read through a cache that lasts until
 * ClearPropertyCache, so a changed value may show only after that.
 */
#include "fight/fabao_data.h"

#include "core/log/assert.h"
#include "core/text/name_hash.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/physical_lable_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_define.h"
#include "fight/fight_mgr.h"
#include "game/stepping.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/property_mgr.h"
#include "npc/value_with.h"
#include "story/enums/achievement_count_kind.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using P = g_emFaBaoP;

namespace {

constexpr int MostGodCount = 36;

// Rate 11 gives 1.65 + 0.5 = 2.15, and rate 12 gives 1.8 + 0.5 + 0.75 = 3.05, so there is a jump
// at 12.
float baseOf(ItemThing* item) { return 0.15f * item->get_Rate() + 0.5f + (item->get_Rate() >= 12 ? 0.75f : 0); }
float artOf(ItemThing* item) { return item->get_IsArt() ? 1.2f : 1; }

const Dict<P, float>& baseValues(g_emItemLable kind) {
  return kind == g_emItemLable::FightFabao ? FightDefine::get_FightFaBaoBaseP() : FightDefine::get_TreasureFabaoBaseP();
}

// Some values don't grow with the quality.
float stored(P key, float v, float scale) {
  switch (key) {
    // The floors hold whatever the labels take away. This one matters in flight, where WaitAtkStep
    // divides by the turning speed.
    case P::RotSpeed: return std::max(v, 80.f);
    case P::Scale: return std::max(v, 0.4f);
    case P::AttackRate: return std::max(v, 0.2f);
    case P::TailLenght: return v;
    case P::AttackPower: return std::max(v * scale, 1.f);
    default: return v * scale;
  }
}

float spread() { return World::RandomRange(0.75f, 1.15f); }

}  // namespace

// Rate 4 has a base of 1.1. With quality 1 the scale is 1.1, and for an art item 1.32. It doesn't
// fall below 0.4.
float FabaoData::scale() const {
  return std::max(baseOf(Owner) * (0.5f * Owner->GetQuality() + 0.5f) * artOf(Owner), 0.4f);
}

// Shares go to x and amounts to y, so fill can apply all shares before any amount, whatever the
// order of the labels. Names without a label are passed over.
void FabaoData::addLabels(Additions& sums, const List<Str>& labels) {
  for (auto& name : labels)
    if (PhysicalLableDef* label = ThingMgr::Instance->GetPhysicalLable(name))
      for (auto& effect : label->Effects) {
        Vec2& sum = sums[effect->Kind];
        sum.x += effect->Addp;
        sum.y += effect->Addv;
      }
}

// The factor is called anew for each key, so with spread every value gets its own luck. A base of
// 10 with a share of 0.2 and an amount of 3 gives 15. With factor 1 and scale 1.1 that is stored
// as 16.5. Effects on keys that the base table lacks change nothing.
void FabaoData::fill(const Additions& additions, const Fn<float()>& factor) {
  float quality = scale();
  for (auto& [key, base] : baseValues(Kind)) {
    Vec2 more = additions.get(key);
    PS[key] = stored(key, (base * (1 + more.x) + more.y) * factor(), quality);
  }
}

void FabaoData::Init(ItemThing* it, ThingDef* oitemdef, const Str& oStuffname, g_emItemLable kind, bool godfabao,
                     float fixScale) {
  Oitem = oitemdef->Name;
  // Owner and Kind have to be set before fill, which reads the quality from the one and picks the
  // base table by the other.
  Owner = it;
  Kind = kind;
  GException::G_Assert(kind == g_emItemLable::FightFabao || kind == g_emItemLable::TreasureFabao,
                       "only fighting and worn treasures have such data");
  Additions additions = Additions::make();
  // A god treasure takes no labels, so its values come from the base, the factor and the scale
  // alone.
  if (!godfabao) {
    if (ThingDef* stuff = oStuffname.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, oStuffname);
        stuff && stuff->Item)
      addLabels(additions, stuff->Item->PhysicalLables);
    if (oitemdef->Item) addLabels(additions, oitemdef->Item->PhysicalLables);
    // An element outside Jin to Tu is looked up under the label of None.
    const g_emElementKind element = it->get_ElementKind();
    const bool isOne = element >= g_emElementKind::Jin && element <= g_emElementKind::Tu;
    addLabels(additions, {std::string("PhysicalLables_") + nameOf(isOne ? element : g_emElementKind::None)});
  }
  // A fixScale above 0 replaces the random spread for all values, and the default of -1 keeps the
  // spread.
  fill(additions, [fixScale] { return fixScale > 0 ? fixScale : spread(); });
  if (kind == g_emItemLable::TreasureFabao)
    addEquipment(oitemdef);
  else
    MakeTrailID();
}

// The first property of a worn treasure is one of a few that depend on the item it was made from.
void FabaoData::addEquipment(ThingDef* source) {
  float base = baseOf(Owner), quality = Owner->GetQuality();
  // The chance of a second property grows with rate and quality: a base of 1.1 and a quality of
  // 1.5 give 1.1 + 0.5 - 1 = 0.6.
  int count = World::RandomRate(base + quality / 3 - 1) ? 2 : 1;
  for (int i = 0; i < count; ++i) {
    Str name = PropertyMgr::Instance->RandomProperty(i == 0 ? nameHash(source->Name) : 0);
    // With a base of 1.1, quality 1, no art and a draw of 1, the share is 1.1 * 0.11 = 0.121.
    float share = World::RandomRange(0.7f, 1.3f) * base * artOf(Owner) * (0.1f * quality + 0.01f);
    Owner->AddEquiptData(name, 0, share, 0, 0, {}, {}, false);
  }
}

// Works from the base values again and not from what PS holds, so the earlier labels and luck are
// gone. Without random every value gets 1.15, the top of the spread.
void FabaoData::RefuseFabaoData(const List<Str>& lables, bool random) {
  Additions additions = Additions::make();
  addLabels(additions, lables);
  fill(additions, [random] { return random ? spread() : 1.15f; });
}

void FabaoData::LoadInit(ItemThing* it) {
  Owner = it;
  // Only the name of the modifier is marked as saved. Going through the setter also rebuilds the
  // sums per property.
  if (!PSModifierName.empty() && ModifierMgr::Instance)
    set_PSModifierDef(ModifierMgr::Instance->GetDef(PSModifierName));
  GodCount = std::min(GodCount, MostGodCount);
}

// The god bonus is put on at reading and isn't kept in PS, so AddGodCount needs no new fill. A
// count of 10 gives 1.2 times the power, and the most, 36, gives 1.72.
float FabaoData::GetProperty(P key) const {
  float v = PS.get(key);
  return key == P::AttackPower ? v * GetGodAddtion() : v;
}
// What the fighting table and the scale alone would give, without labels, luck or god count.
float FabaoData::GetBaseValue(P key) const {
  float v = FightDefine::get_FightFaBaoBaseP().get(key);
  return key == P::AttackPower ? v * scale() : stored(key, v, scale());
}

void FabaoData::AddGodCount(int c) {
  // At the top it returns before the news, so a full count isn't told again. From 35, adding 3
  // ends at 36.
  if (GodCount >= MostGodCount) return;
  GodCount = std::min(GodCount + c, MostGodCount);
  PlayerNews::check(g_emAchievementCountKind::FabaoGod, GodCount, Owner ? Owner->GetName() : Str());
}

// At rate 8 and above, element 3 with a draw of 2 gives trail 23. Below that, element 3 mostly
// gives 2, and otherwise a plain trail from the upper draw.
void FabaoData::MakeTrailID() {
  int element = int(Owner->get_ElementKind());
  if (Owner->get_Rate() >= 8 && element != 0) {
    TrailID = 10 * World::RandomRange(1, 5) + element;
    return;
  }
  TrailID = World::RandomRange(6, 9);
  if (element != 0 && World::RandomRate(0.8f)) TrailID = element - 1;
}

void FabaoData::AddFightID(int id) {
  // The list doesn't exist before the first flight. Each id goes in once, so a single Remove is
  // enough to take it out.
  if (!FightIDs) FightIDs = List<int>::make();
  if (!FightIDs.Contains(id)) FightIDs.Add(id);
}
// Ids without a flight in FabaoMgr have to go, or get_IsFighting would stay true.
void FabaoData::Calibrate() {
  FightIDs.RemoveAll([](int id) { return !FightMgr::Instance->FabaoMgr->GetFaBao(id); });
}
void FabaoData::RemoveAbilityDataByFlag(const Str& flag) {
  AbilityDatas.RemoveAll([&](auto& data) { return data->Flag == flag; });
}

// --- What it changes about its owner, for itself alone ---

void FabaoData::set_PSModifierDef(ModifierDef* def) {
  modifier_ = def;
  PSModifierName = def ? def->Name : Str();
  if (!def || !def->Properties) {
    ownerProperties_ = nullptr;
    return;
  }
  if (!ownerProperties_) ownerProperties_ = Dict<int, Ref<ModifierPropertyData>>::make();
  for (auto& change : def->Properties) {
    // Changes to the same property are added up in one entry, so a reader needs a single lookup by
    // hash.
    auto& sum = ownerProperties_[nameHash(change->Name)];
    if (!sum) {
      sum = new ModifierPropertyData;
      sum->Name = change->Name;
    }
    add(*sum, *change);
  }
}

float FabaoData::GetNpcPropertyFinalValue(Npc* owner, const Str& name, bool force) {
  int hash = nameHash(name);
  // With force the kept value isn't read, but it is still renewed below. The key is the name
  // alone, so the cache counts on one owner between two clearings.
  if (float* known = force ? nullptr : cache_.find(hash)) return *known;
  float value = ownerValue(owner, hash);
  // Values are kept only while Stepping::now() holds. Outside of that, a name not yet kept is
  // worked out at every call.
  if (Stepping::now()) cache_[hash] = value;
  return value;
}

float FabaoData::ownerValue(Npc* owner, int hash) {
  if (!owner) return 0;
  // An owner with LsInfo is asked for his plain property, without what this treasure adds.
  ModifierPropertyData* own = owner->LsInfo ? nullptr : GetOwnerProperty(hash);
  return own ? valueWith(*owner, hash, *own) : owner->GetProperty(hash);
}

ThingDef* FabaoData::get_OitemDef() {
  // Looked up at the first need and kept after that.
  if (!source_ && !Oitem.empty()) source_ = ThingMgr::Instance->GetDef(g_emThingType::Item, Oitem);
  return source_;
}

}  // namespace Tolvaran

#include "fight/fabao_data.inc"
