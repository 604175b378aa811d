#include "npc/property_rings.h"

#include <unordered_set>

#include "core/text/name_hash.h"
#include "defs/defs_loader.h"
#include "defs/enums/npc_base_property_type.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/property_mgr.h"

namespace Tolvaran {

namespace {

struct PropertyOfMod {
  Ref<PropertyDef> def;
  Ref<PropertyDef> usual;  // the game's own of this name, or null

  int hash() const { return nameHash(def->Name); }
  bool counts() const { return PropertyMgr::s_mapProperties.get(def->Name) == def; }  // nothing has replaced it
  void startAsUsual() const {
    if (def->BaseValue == 0 && usual) def->BaseValue = usual->BaseValue;
  }
};
std::vector<PropertyOfMod> propertiesOfMods;

// How the properties of one race lead to each other
class PropertyLinks {
 public:
  explicit PropertyLinks(RaceDef* race) : race_(race) {}

  void endRings();
  void endReplacing();

 private:
  void add(const PropertyOfMod& mine);
  static PropertyDef* find(int property) { return PropertyMgr::s_mapProperties_Int.get(property); }
  int ofRace(int property) const { return replaces_ ? race_->ReplaceHashProperties.get(property, property) : property; }
  int baseOf(PropertyDef* def) const {
    return race_ && !def->BaseValueS.empty() ? ofRace(nameHash(race_->BaseProperties.get(def->BaseValueS))) : 0;
  }
  int neededBy(PropertyPropertyData* term) const { return ofRace(term->get_NameHash()); }
  // Pain dulls all that a body does but the flow of Ling, and how much of it is felt is a property, too.
  int neededBy(PropertyFunctionData* term) const {
    using Kind = g_emNpcBasePropertyType;
    return term->Name >= Kind::Pain && term->Name != Kind::Meridian ? ofRace(u"PainTolerance"_hash) : 0;
  }

  std::vector<int> needsOf(PropertyDef* def) const;
  bool findHarmless();
  bool leadsTo(int from, int to);
  void startAsParents();
  template <class Term>
  void leaveOut(PropertyDef* def, List<Ref<Term>>& terms);
  void tell(PropertyDef* def, const Str& needed) const;

  static constexpr size_t MostFollowed = 1'000'000;  // a mod may have any number of links

  RaceDef* race_;
  bool replaces_ = false;             // whether the race's own properties take the place of the usual ones
  std::unordered_set<int> harmless_;  // properties that lead to no ring
  // Properties of mods, with the game's own: only links that both have count yet. So whoever changes another figure of
  // one isn't blamed for a ring that an earlier mod has closed.
  std::unordered_map<int, PropertyDef*> waiting_;
  size_t followed_ = 0;
};

std::vector<int> PropertyLinks::needsOf(PropertyDef* def) const {
  if (def->MathProperty) return PropertyMgr::namesIn(def->MathProperty);
  std::vector<int> needs{baseOf(def)};
  for (auto& term : def->Properties) needs.push_back(neededBy(term));
  for (auto& term : def->ParallelProperties) needs.push_back(neededBy(term));
  for (auto& term : def->Functions) needs.push_back(neededBy(term));
  return needs;
}

// Whether all are. To follow each link by itself takes long where there are many, and nearly always for nothing.
bool PropertyLinks::findHarmless() {
  std::unordered_map<int, std::vector<int>> users;
  std::unordered_map<int, int> doubtful;  // how many of its links may lead to a ring
  std::vector<int> harmless;
  for (auto& [property, def] : PropertyMgr::s_mapProperties_Int) {
    int& links = doubtful[property];
    for (int needed : needsOf(def)) {
      if (!find(needed)) continue;
      users[needed].push_back(property);
      ++links;
    }
    if (links == 0) harmless.push_back(property);
  }
  for (size_t i = 0; i < harmless.size(); ++i)
    for (int user : users[harmless[i]])
      if (--doubtful[user] == 0) harmless.push_back(user);
  harmless_ = {harmless.begin(), harmless.end()};
  return harmless.size() == doubtful.size();
}

bool PropertyLinks::leadsTo(int from, int to) {
  std::unordered_set<int> seen;
  std::vector<int> next{from};
  while (!next.empty() && followed_ < MostFollowed) {
    const int property = next.back();
    next.pop_back();
    if (property == to) return true;
    if (harmless_.contains(property) || !seen.insert(property).second) continue;
    PropertyDef* def = find(property);
    if (!def) continue;
    std::vector<int> needs = needsOf(def);
    if (const auto known = waiting_.find(property); known != waiting_.end()) {
      const auto usual = known->second ? needsOf(known->second) : std::vector<int>{};
      std::erase_if(needs, [&](int needed) { return std::ranges::find(usual, needed) == usual.end(); });
    }
    next.insert(next.end(), needs.begin(), needs.end());
    followed_ += needs.size();
  }
  return false;
}

// A ring that closes for one race alone is that race's: all properties stay what they are for others. What they start
// from is the one link that a race adds, so its parent's takes its place.
void PropertyLinks::startAsParents() {
  for (auto& [name, def] : PropertyMgr::s_mapProperties) {
    if (def->MathProperty || !leadsTo(baseOf(def), nameHash(name))) continue;
    const RaceDef* parent = race_;
    for (int steps = MostAncestors; parent && steps > 0; --steps) {
      parent = NpcMgr::m_mapRaceDefs.get(parent->Parent);
      const Str base = parent ? parent->BaseProperties.get(def->BaseValueS) : Str();
      if (base.empty() || leadsTo(nameHash(base), nameHash(name))) continue;
      tell(def, def->BaseValueS);
      race_->BaseProperties[def->BaseValueS] = base;
      break;
    }
  }
}

void PropertyLinks::tell(PropertyDef* def, const Str& needed) const {
  const std::string who = race_ ? " for the race " + race_->Name.str() : "";
  const char* fault = needed == def->Name ? "{0} is worked out from itself{2}: left out"
                                          : "{0} is worked out from {1}, and that from {0}{2}: left out";
  ModFaults::tellOf(def->FromMod, formatText(fault, def->Name, needed, who), "Property", def->Name);
}

// Its parent may have the same list.
template <class Term>
void PropertyLinks::leaveOut(PropertyDef* def, List<Ref<Term>>& terms) {
  auto kept = List<Ref<Term>>::make();
  for (auto& term : terms) {
    if (!leadsTo(neededBy(term), nameHash(def->Name))) {
      kept.Add(term);
    } else if constexpr (std::is_same_v<Term, PropertyPropertyData>) {
      tell(def, term->Name);
    } else {
      tell(def, enumOf<g_emNpcBasePropertyType>()->nameOf(int(term->Name)));
    }
  }
  if (kept.Count() < terms.Count()) terms = kept;
}

void PropertyLinks::add(const PropertyOfMod& mine) {
  const int self = mine.hash();
  PropertyDef* def = mine.def;
  const auto closesRing = [&](int needed) { return leadsTo(needed, self); };
  if (def->MathProperty) {
    const auto needs = PropertyMgr::namesIn(def->MathProperty);
    if (const auto found = std::ranges::find_if(needs, closesRing); found != needs.end()) {
      tell(def, PropertyMgr::s_PropertyHashCode2Name.get(*found));
      def->MathProperty = mine.usual ? mine.usual->MathProperty : nullptr;
      if (def->MathProperty && std::ranges::any_of(PropertyMgr::namesIn(def->MathProperty), closesRing))
        def->MathProperty = nullptr;
      mine.startAsUsual();
    }
  }
  if (!def->MathProperty) {
    if (closesRing(baseOf(def))) {
      tell(def, def->BaseValueS);
      def->BaseValueS = nullptr;
      mine.startAsUsual();
    }
    leaveOut(def, def->Properties);
    leaveOut(def, def->ParallelProperties);
    leaveOut(def, def->Functions);
  }
  waiting_.erase(self);
}

void PropertyLinks::endRings() {
  if (findHarmless()) return;
  if (race_) {
    startAsParents();
    if (findHarmless()) return;
  }
  for (auto& mine : propertiesOfMods) waiting_[mine.hash()] = mine.usual;
  for (auto& mine : propertiesOfMods) add(mine);
}

// "Turtles live five times as long": what takes the place of a property is worked out from that one.
void PropertyLinks::endReplacing() {
  replaces_ = true;
  if (findHarmless()) return;
  for (const auto [usual, own] : race_->ReplaceHashProperties) {
    PropertyDef* def = find(own);
    if (!def || std::ranges::none_of(needsOf(def), [&](int needed) { return leadsTo(needed, own); })) continue;
    const std::string fault = formatText("{0} is worked out from {1}, and can't take its place for the race {2}",
                                         def->Name, PropertyMgr::s_PropertyHashCode2Name.get(usual), race_->Name);
    if (def->FromMod.empty())
      ModFaults::tellOf(race_->FromMod, fault, "Npc/Race", race_->Name);
    else
      ModFaults::tellOf(def->FromMod, fault, "Property", def->Name);
    race_->ReplaceHashProperties.Remove(usual);
  }
}

}  // namespace

void PropertyRings::forget() { propertiesOfMods.clear(); }
void PropertyRings::note(PropertyDef* def, OrNull<PropertyDef> usual) { propertiesOfMods.push_back({def, usual}); }

void PropertyRings::end(RaceDef* race) {
  std::erase_if(propertiesOfMods, [](auto& mine) { return !mine.counts(); });
  if (propertiesOfMods.empty() && (!race || race->FromMod.empty())) return;
  PropertyLinks links(race);
  const auto& all = PropertyMgr::s_mapProperties;
  const auto startsFromRace = [](auto& entry) { return !entry.second->BaseValueS.empty(); };
  if (!race || std::any_of(all.begin(), all.end(), startsFromRace)) links.endRings();
  if (race && race->ReplaceHashProperties) links.endReplacing();
}

}  // namespace Tolvaran
