// Definitions of those who cultivate their bodies, and what tempering draws from.
#include "core/log/log.h"
#include "core/random/grandom.h"
#include "core/random/weight_random.h"
#include "core/text/name_hash.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "npc/population/noted_lists.h"
#include "practice/body_practice.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// sow puts a seeded generator on this stream, so the choice of labels does not depend on how many
// numbers other streams have given.
constexpr auto OWN = GMathUtl::RandomType::emBodyPractice;
constexpr const char* BASE = "QuenchingLabel_Lv0_Base";  // stands for the plain quality of the same draw

// loadBodies adds names and nothing removes them, so a part once noted as the game's own keeps
// that standing in addSuperParts, whatever becomes of its FromMod.
static Set<Str> superPartsOfGame;  // also if a mod changes them

// The label table decides for all five kinds: they are loaded together or skipped together.
void PracticeMgr::loadBodies() {
  if (!needsLoading(s_mapBodyQuenchingLabelDefs)) return;
  // The loader gets this for each of the five kinds; the cast lets only super parts through.
  const auto note = [](auto* def, auto) {
    if (as<BPSuperPartDef>(def) && def->FromMod.empty()) superPartsOfGame.Add(def->Name);
  };
  // kind is null at each call and is never read through. Only its type counts: it tells the loader
  // which list class to use.
  auto load = [&](auto* kind, const char* folder, auto& defs, const char* said) {
    using Defs = std::remove_pointer_t<decltype(kind)>;
    DefsLoader::LoadXmlInheritDefs<Defs>(std::string("Settings/Practice/BodyPractice/") + folder, defs, {.each = note});
    KLog::Dbg(said, defs.Count());
  };
  load((BodyQuenchingLabelDefs*)nullptr, "QuenchingLabel", s_mapBodyQuenchingLabelDefs, "Load BodyQuenchingLabel:{0}");
  load((BPLabelCacheDefs*)nullptr, "LabelCache", s_mapBPLabelCacheDefs, "Load BPLabelCacheDefs:{0}");
  load((BPSuperPartDefs*)nullptr, "SuperPart", s_mapBPSuperPartDefs, "Load BPSuperPartDefs:{0}");
  load((BPQuenchingMethods*)nullptr, "QuenchingMethod", s_maBPQuenchingMethodDefs, "Load sBPQuenchingMethodDefs:{0}");
  load((BPAttitudes*)nullptr, "Attitude", sMapBPAttitudeDefs, "Load sMapBPAttitudeDefs:{0}");
}

// The lookups from here to GetBodyAttitudeDef differ only in their table and in the name handed to
// defOr first. Methods, super parts and attitudes share the name LostPart, each in a table of its
// own.
BodyQuenchingLabelDef* PracticeMgr::GetBodyQuenchingLabelDef(const Str& name) {
  return defOr("BQLabel_LOST", name, s_mapBodyQuenchingLabelDefs);
}
BPLabelCacheDef* PracticeMgr::GetBPLabelCacheDef(const Str& name) {
  return defOr("LostCache", name, s_mapBPLabelCacheDefs);
}
BPQuenchingMethodDef* PracticeMgr::GetBodyQuenchingMethodDef(const Str& name) {
  return defOr("LostPart", name, s_maBPQuenchingMethodDefs);
}
BPSuperPartDef* PracticeMgr::GetBPSuperPartDef(const Str& name) {
  return defOr("LostPart", name, s_mapBPSuperPartDefs);
}
BPAttitudeDef* PracticeMgr::GetBodyAttitudeDef(const Str& name) { return defOr("LostPart", name, sMapBPAttitudeDefs); }

// Gives back the raw name if the lookup yields nothing, so there is still a text to show.
Str PracticeMgr::GetSuperPartName(const Str& name) {
  BPSuperPartDef* def = GetBPSuperPartDef(name);
  return def ? def->displayName() : name;
}

constexpr const char* SuperParts = "SuperParts";

// withoutMods keeps just the names that loadBodies noted as the game's own. GetRandomSuperPart
// reads this list under the same key.
void NotedLists::addSuperParts(bool withoutMods) {
  add(SuperParts, [&] {
    auto present = PracticeMgr::s_mapBPSuperPartDefs.Keys();
    present.RemoveAll([&](auto& name) { return withoutMods && !superPartsOfGame.Contains(name); });
    return present;
  });
}

// Strikes candidates at random until count remain, then mixes the rest. Common parts are struck
// first, so those made for this body stay as long as possible: of 4 common and 2 own parts with a
// count of 3, three common ones go and both own ones stay.
List<Str> PracticeMgr::GetRandomSuperPart(g_emSuperPartEquptKind kind, int count, const Str& body) {
  std::vector<Str> common, own;
  for (auto& name : NotedLists::of(SuperParts, s_mapBPSuperPartDefs.Keys())) {
    // A noted name can lack a definition in the present table, and the lookup below would then not
    // give that part.
    if (!s_mapBPSuperPartDefs.ContainsKey(name)) continue;
    BPSuperPartDef* def = GetBPSuperPartDef(name);
    if (def->EquptAdvise != kind) continue;
    if (def->DefaultBody.empty()) common.push_back(name);
    // A part made for some other body enters neither list and cannot be drawn.
    if (!def->DefaultBody.empty() && def->DefaultBody == body) own.push_back(name);
  }
  // The max turns a negative count into 0. Without it the loop would go on after both lists are
  // empty and erase from nothing.
  while (int(common.size() + own.size()) > std::max(count, 0)) {
    auto& from = common.empty() ? own : common;
    from.erase(from.begin() + World::RandomRange(0, int(from.size())));
  }
  common.insert(common.end(), own.begin(), own.end());
  // Moves the names over one by one in random order; otherwise common parts would stand before the
  // own ones in each result.
  auto mixed = List<Str>::make();
  while (!common.empty()) {
    auto next = common.begin() + World::RandomRange(0, int(common.size()));
    mixed.Add(*next);
    common.erase(next);
  }
  return mixed;
}

// --- Draws ---

Ref<BPDrawnLabel> PracticeMgr::GetRandomBodyQuenchingLabelByCache(Npc* npc, const Str& partname, const Str& cachename,
                                                                  const Str& item, GMathUtl::RandomType t) {
  BPLabelCacheDef* cache = GetBPLabelCacheDef(cachename);
  NpcBodyPart* part = npc->get_BodyData()->GetPart(partname);
  if (!cache || !part) return nullptr;
  // Entries of a cache are matched by the name of the kind, not by its number.
  const Str kind(enumOf<g_emBodyPartKind>()->nameOf(int(part->def->Kind)));
  auto fits = [&](auto& entry) { return entry->IsFit(kind, item, part->def->Name); };
  // The 0 means that no number is fixed, so the entry is drawn by Weight from the stream t among
  // those that fit.
  auto entry = WeightRander::Random(
      cache->Labels, fits, 0, [](auto& entry) { return entry->Weight; }, t);
  if (!entry) return nullptr;
  auto drawn = make<BPDrawnLabel>();
  drawn->Label = entry->Label;
  drawn->Lv = entry->Lv;
  ThingDef* material = item.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, item);
  // Material above the BaseRate of the cache multiplies the level. With Rate 5 and BaseRate 3,
  // over is 2 and the factor is 2 or 3, as the upper bound is exclusive. An over of 1 leaves the
  // factor at 1. The max keeps the level from falling below 1.
  if (int over = material ? material->Rate - cache->BaseRate : 0; over > 0)
    drawn->Lv = std::max(drawn->Lv * World::RandomRange(over, 2 * over), 1);
  return drawn;
}

Ref<BPDrawnLabel> PracticeMgr::GetRandomBodyQuenchingLabel(Npc* npc, const Str& partname, const Str& mname,
                                                           const Str& item, GMathUtl::RandomType t, Str needcache) {
  // A given cache skips the weighing, and with it the chance that NULL is drawn.
  if (needcache.empty()) {
    auto weights = Dict<Str, float>::make();
    // Finding nothing competes with the caches as an entry of its own: a property of 0.5 gives it
    // a weight of 15000. If the method lists NULL too, the loop below replaces this weight.
    weights["NULL"] = (1 + npc->GetPropertySecond(u"BodyPractice_RollAddtion_Null"_hash)) * 10000;
    for (auto& entry : GetBodyQuenchingMethodDef(mname)->LabelCacheWeightAddtion) {
      BPLabelCacheDef* cache = entry->Name == "NULL" ? nullptr : GetBPLabelCacheDef(entry->Name);
      // Such a cache is likelier for those who have its property: a Value of 200 and a property of
      // 0.5 give 300. NULL has no cache, so its Value stands as it is.
      bool grows = cache && !cache->WeightProperty.empty();
      weights[entry->Name] = entry->Value * (grows ? 1 + npc->GetPropertySecond(cache->WeightProperty) : 1);
    }
    needcache = GameDefine::RandomByMap(
        weights, [](float w) { return asWeight(w); }, 0, t);
    if (needcache == "NULL") return nullptr;
  }
  return GetRandomBodyQuenchingLabelByCache(npc, partname, needcache, item, t);
}

static void sow(int seed) { World::SetRander(OWN, new Dwy::GRandom(uint32_t(seed))); }

// The plain quality and then the others, each from a seed of its own.
template <class Draw>
static List<Ref<BPDrawnLabel>> drawLabels(Npc* npc, int seed, const Str& part, const Str& item, int count, Draw next) {
  auto drawn = List<Ref<BPDrawnLabel>>::make();
  NpcBodyPart* where = npc->get_BodyData()->GetPart(part);
  // Leaves before the stream is touched, so there is no generator to take off again.
  if (!where) return drawn;
  sow(seed);
  const Str cache = where->def->BPQLabelBaseCache;
  Ref<BPDrawnLabel> plain = PracticeMgr::Instance->GetRandomBodyQuenchingLabelByCache(
      npc, part, cache.empty() ? "BaseCache" : cache, item, OWN);
  // Added even if it is null, so that the first place stays reserved for the plain quality.
  drawn.Add(plain);
  for (int i = 0; i < count; ++i) {
    // With seed 100 the plain quality uses 100 and the next draws 101, 102 and so on. However many
    // numbers one draw takes, the label of the next is not shifted by it.
    sow(seed + i + 1);
    Ref<BPDrawnLabel> more = next(i);
    // A draw of nothing leaves no gap, so the list can be shorter than count + 1.
    if (!more) continue;
    // Only the label is replaced; the level of this draw stays.
    if (more->Label == BASE && plain) more->Label = plain->Label;
    drawn.Add(more);
  }
  // Without this, later draws from the stream would go on with the last seed.
  World::SetRander(OWN, nullptr);
  return drawn;
}

// mustcahce binds only the last draw: with a count of 3, the first two weigh the caches of the
// method and the third takes that cache. If it is empty, the third is weighed like the others.
List<Ref<BPDrawnLabel>> PracticeMgr::GetRandomQuenchingLabelList(Npc* npc, int seed, const Str& part, const Str& item,
                                                                 const Str& method, int count, const Str& mustcahce) {
  return drawLabels(npc, seed, part, item, count, [&](int i) {
    return GetRandomBodyQuenchingLabel(npc, part, method, item, OWN, i == count - 1 ? mustcahce : Str());
  });
}

List<Ref<BPDrawnLabel>> PracticeMgr::GetRandomQuenchingLabelYishan(Npc* npc, int seed, const Str& part, const Str& item,
                                                                   const Str&, int, const Str&) {
  // The last three parameters have no name and no effect. The draws go straight to a cache, so no
  // NULL can be drawn in between.
  return drawLabels(npc, seed, part, item, 9, [&](int i) {
    return GetRandomBodyQuenchingLabelByCache(npc, part, i < 6 ? "Cache3" : "Cache4", item, OWN);
  });
}

}  // namespace Tolvaran
