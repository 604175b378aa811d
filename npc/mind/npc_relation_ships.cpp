// Bonds between people: parents and children, friends, lovers, masters and apprentices.
#include "core/text/name_hash.h"
#include "defs/enums/npc_skill_type.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/relation_level.h"
#include "npc/enums/relation_single_type.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/face.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

using Level = g_emRelationLevel;

// Maps a bond's name to its rank. A name outside the table, such as "FancyFlag" or "RivalInlove",
// gives None, and GetMaxRelationLevel then passes over it. The keys view string literals, so the
// static table owns no text.
Level levelOf(const Str& name) {
  static const std::unordered_map<std::string_view, Level> levels = {
      {"PracticeOtherChildChild", Level::Practice2},
      {"PracticeOtherMasterMaster", Level::Practice2},
      {"PracticeOtherChild", Level::Practice2},
      {"PracticeOtherMaster", Level::Practice2},
      {"PracticeChildChild", Level::Practice2},
      {"PracticeChild", Level::Practice1},
      {"PracticeMasterMaster", Level::Practice1},
      {"PracticeMaster", Level::Practice1},
      {"PracticeBrother", Level::Practice1},
      {"GodParent", Level::Family2},
      {"GodChild", Level::Family2},
      {"BiaoBrother", Level::Family2},
      {"Friend", Level::Friend},
      {"Fancy", Level::Fancy},
      {"Lover", Level::Lover},
      {"Spouse", Level::Lover},
      {"PersonalEnemy", Level::Enemy},
      {"Child", Level::Family1},
      {"Brother", Level::Family1},
      {"Parent", Level::Family1},
  };
  auto found = levels.find(name);
  return found == levels.end() ? Level::None : found->second;
}

NpcRelationDef* defOf(const Str& name) { return NpcMgr::Instance->GetRelationDef(name); }
g_emNpcSex otherSex(g_emNpcSex sex) { return sex == g_emNpcSex::Male ? g_emNpcSex::Female : g_emNpcSex::Male; }

}  // namespace

// Some keep the face of a child for good, or are children for longer than people. A race that is gone with its mod has
// no faces.
bool NpcRelation::isGrownUp(Npc& npc) {
  // For a smart race age alone isn't enough: the face must have stopped being a child's too.
  // Others are judged by age only.
  return npc.get_Age() >= GrownUp && !(npc.get_IsSmartRace() && Face::isOfChild(npc));
}

// The bond names what the other is to me. So "Parent" needs the other to be at least GrownUp years
// older, and "Child" at least GrownUp years younger. Love is left wholly to mayLove, and other
// bonds ask nothing of age.
bool NpcRelation::mayBecome(Npc& other, const NpcRelationDef& bond) const {
  if (bond.isLove()) return mayLove(*me(), other);
  const float older = other.get_Age() - me()->get_Age();
  return bond.Name == "Parent" ? older >= GrownUp : bond.Name != "Child" || older <= -GrownUp;
}

// Ends the love bonds that mayLove doesn't allow, on both sides: mine by its own name, his by the
// opposite name of the definition.
void NpcRelation::endLoveOfTheYoung() {
  for (const Str& name : m_mapRelationShips.Keys()) {
    NpcRelationDef* def = defOf(name);
    if (!def || !def->isLove()) continue;
    // Walks a copy, because RemoveRelationShip takes people out of this very list.
    for (auto& npc : GetRelationShipNpcs(name).copy()) {
      if (mayLove(*me(), *npc)) continue;
      RemoveRelationShip(npc, name);
      npc->get_RelationData()->RemoveRelationShip(me(), def->get_Opposite());
    }
  }
  // The name cache can hold relatives who have no bond in the dictionaries, so the loop above
  // doesn't reach them. For someone not grown up, remembered children and loves go as well.
  if (isGrownUp(*me())) return;
  m_mapNameCache.RemoveAll([](auto& relative) {
    NpcRelationDef* def = defOf(relative->R);
    return relative->R == "Child" || (def && def->isLove());
  });
}

// Adds a one-way bond from me to npc and lets the links of its definition spread it to others.
// Null, myself, "SELF", an empty name, races that aren't smart, unknown bonds and unfit ages are
// silently ignored.
void NpcRelation::AddRelationShip(Npc* npc, const Str& name) {
  if (!npc || npc == me() || name.empty() || name == "SELF" || !me()->get_IsSmartRace() || !npc->get_IsSmartRace())
    return;
  NpcRelationDef* def = defOf(name);
  if (!def || !mayBecome(*npc, *def)) return;
  // A copy of the handle: bonds made on the way add to the dictionary.
  List<Ref<Npc>> npcs = m_mapRelationShips.get(def->Name);
  // The new list is stored and kept in npcs as the same handle, so the Add further down also fills
  // the dictionary.
  if (npcs.isNull()) m_mapRelationShips[def->Name] = npcs = List<Ref<Npc>>::make();
  // Besides refusing duplicates, this ends the recursion through the links, where two people keep
  // adding bonds to each other.
  if (npcs.Contains(npc)) return;
  g_emNpcSex sex = npc->get_Sex();
  NpcRelation* his = npc->get_RelationData();
  NpcPropertyMgr* person = npc->PropertyMgr;

  NpcRelationCache* known = GetNameCacheData(sex, name);
  // Such a bond takes one relative of each sex. A cached one with a Seed blocks the next, while
  // one without a Seed may be filled in by this person.
  if (def->SingleType == em_RelationSingleType::SexOnly && known && known->Seed) return;
  // First, for the bond remembers the name.
  if (def->ChangeName > 0 && World::RandomRate(def->ChangeName) && me()->get_Sex() == g_emNpcSex::Male &&
      !npc->ComeNpc && !npc->AtG)
    person->ChangeName(Mgr->PrefixName, {});
  if (def->Hide < 1) {
    bool younger = npc->get_Age() < me()->get_Age();
    AddOrEditorNameCacheData(sex, name, person->PrefixName, person->SuffixName, npc->Seed, npc->ID, younger, true);
  }
  if (name == "Parent") {
    // Father and mother know of each other.
    NpcRelationCache* parent = GetNameCacheData(otherSex(sex), "Parent");
    // A spouse of that sex whom he already knows is not overwritten.
    if (parent && !his->GetNameCacheData(parent->Sex, "Spouse"))
      his->AddOrEditorNameCacheData(parent->Sex, "Spouse", parent->PName, parent->SName, parent->Seed, parent->ID);
  }
  // Bonds are held twice, by person here and by bond name in npcs. Both must change together, or
  // GetRelationShip and GetRelationShipNpcs would disagree.
  m_mapRelationShipByNpc[npc->ID].Add(name);
  if (name == "Lover" || name == "Spouse" || name == "Fancy") MakeRivalInLove(npc);
  // Must come before the links are followed, since the calls they make look for this bond in the
  // list.
  npcs.Add(npc);
  if (!def->Favour.empty()) AddFavour(npc, def->Favour, def->GetRelationName(me(), npc));

  for (auto& link : def->Links) {
    auto from = GetRelationShipNpcs(link->From);
    // Counts anew on each turn, because the nested calls may lengthen the list.
    for (int i = 0; i < from.Count(); ++i) his->AddRelationShip(from[i], link->To);
    auto to = his->GetRelationShipNpcs(link->To);
    for (int i = 0; i < to.Count(); ++i) AddRelationShip(to[i], link->From);
  }
}

void NpcRelation::MakeRivalInLove(Npc* npc) {
  for (auto& admirer : npc->get_RelationData()->GetRelationShipNpcs("FancyFlag").copy()) {
    if (admirer->IsValid && !admirer->get_IsDeath()) admirer->get_RelationData()->AddRelationShip(me(), "RivalInlove");
  }
}

// Undoes AddRelationShip: favour, cached name, both dictionaries, then the links. A bond that
// isn't there changes nothing.
void NpcRelation::RemoveRelationShip(Npc* npc, const Str& name) {
  if (!npc || npc == me() || name == "SELF") return;
  NpcRelationDef* def = defOf(name);
  if (!def || !m_mapRelationShips.get(def->Name).Contains(npc)) return;
  if (!def->Favour.empty()) RemoveFavour(npc, def->Favour);
  if (def->Hide < 1) {
    // He may have another name by now.
    Ref known = m_mapNameCache.Find([&](auto& relative) { return relative->R == name && relative->ID == npc->ID; });
    if (known)
      m_mapNameCache.Remove(known);
    else
      RemoveNameCacheData(name, npc->PropertyMgr->PrefixName, npc->PropertyMgr->SuffixName);
  }
  // Both entries go before the links are followed. A nested call that comes back to this bond then
  // fails the Contains check above and stops.
  m_mapRelationShipByNpc.get(npc->ID).Remove(name);
  m_mapRelationShips.get(def->Name).Remove(npc);

  NpcRelation* his = npc->get_RelationData();
  for (auto& link : def->Links) {
    if (link->RemoveWay == 0) continue;
    for (auto& one : GetRelationShipNpcs(link->From).copy()) his->RemoveRelationShip(one, link->To);
    if (link->RemoveWay != 2) continue;
    for (auto& one : his->GetRelationShipNpcs(link->To).copy()) RemoveRelationShip(one, link->From);
  }
}

// Drops one person from both dictionaries without following links or touching favour and cached
// names. CleanNpcMask sees to those.
void NpcRelation::RemoveNpcRelationShip(Npc* npc) {
  for (auto& [name, npcs] : m_mapRelationShips) npcs.Remove(npc);
  m_mapRelationShipByNpc.Remove(npc->ID);
}

// Clears my side only; what others hold about me stays.
void NpcRelation::RemoveAllRelationShip() {
  m_mapRelationShips.Clear();
  m_mapRelationShipByNpc.Clear();
  m_mapNameCache.Clear();
}

List<Str> NpcRelation::GetRelationShip(Npc* npc) const {
  return npc ? m_mapRelationShipByNpc.get(npc->ID) : List<Str>();
}

// "SELF" gives a list of just me, which lets links treat me like any other relative. Otherwise the
// dictionary's own list comes back, so copy it before changing bonds in a loop.
List<Ref<Npc>> NpcRelation::GetRelationShipNpcs(const Str& name) const {
  return name == "SELF" ? List<Ref<Npc>>{me()} : m_mapRelationShips.get(name);
}

// The name is that of the highest bond, and null if none has a rank. Among equals the first wins:
// "Brother" before "Parent" stays, as both are Family1. Bonds without a rank count as School
// within the same camp, but with no bond at all the answer is None even there.
Level NpcRelation::GetMaxRelationLevel(Npc* target, Out<Str> name) const {
  name = nullptr;
  auto names = GetRelationShip(target);
  // Also covers a null target, which has no names, before its camp is read below.
  if (names.empty()) return Level::None;
  Level highest = Level::None;
  for (auto& bond : names) {
    if (levelOf(bond) <= highest) continue;
    highest = levelOf(bond);
    name = bond;
  }
  return highest == Level::None && target->Camp == me()->Camp ? Level::School : highest;
}

Level NpcRelation::GetMaxRelationLevel(Npc* target) const {
  Str name;
  return GetMaxRelationLevel(target, name);
}

// Looks at the highest bond alone. "Lover" and "Spouse" share a level, so both count as family.
bool NpcRelation::IsFamily(Npc* npc) const {
  Level level = GetMaxRelationLevel(npc);
  return level == Level::Family1 || level == Level::Family2 || level == Level::Lover;
}

// Turns the relation value into a step from -2 to 2, then adds a property and keeps the sum within
// -3 and 3. A value of 35 gives 1, and with 1.5 added 2.5, cut to 2. No data counts as 0.
int NpcRelation::GetSocialContactLevel(Npc* him) const {
  NpcRelationData* data = GetRelationData(him);
  float v = data ? data->get_Value() : 0;
  int level = v >= 50 ? 2 : v >= 20 ? 1 : v >= -20 ? 0 : v >= -50 ? -1 : -2;
  return int(std::clamp(float(level) + Mgr->GetProperty("SocialContactLevelAddValue"), -3.f, 3.f));
}

// --- How well two people fit ---

float NpcRelation::fit(Npc* him) const {
  // Starts from the mean of both inclinations. Two at 0.5 who share one trait and clash in another
  // get 0.5 + 0.1 - 0.2 = 0.4.
  float k =
      (me()->GetPropertySecond(u"SocialInclination"_hash) + him->GetPropertySecond(u"SocialInclination"_hash)) / 2;
  NpcPropertyMgr* his = him->PropertyMgr;
  for (int skill = int(g_emNpcSkillType::Fight); skill <= int(g_emNpcSkillType::DanQi); ++skill) {
    auto mine = Mgr->SkillData->GetSkill(g_emNpcSkillType(skill));
    auto other = his->SkillData->GetSkill(g_emNpcSkillType(skill));
    if (mine && other && mine->Love > 0 && mine->Love == other->Love) k += 0.1f;
  }
  // Only my traits' lists of opposed and close ones are read, so the result can differ from his
  // view of me.
  for (auto& trait : Mgr->FeatureList) {
    if (his->CheckFeature(trait->Name)) k += 0.1f;
    for (auto& opposed : trait->Opposition) k -= his->CheckFeature(opposed) ? 0.2f : 0;
    for (auto& close : trait->Close) k += his->CheckFeature(close) ? 0.2f : 0;
  }
  return std::clamp(k, 0.f, 1.f);
}

// Makes the record on first use. K is worked out just once, so later changes in skills or traits
// don't alter it.
NpcInteractiveData* NpcRelation::interaction(Npc* him) {
  auto& data = NpcInteractiveList[him->ID];
  if (!data) {
    data = new NpcInteractiveData;
    data->K = fit(him);
  }
  return data;
}

float NpcRelation::GetRelationK(Npc* him) { return interaction(him)->K; }

// --- New bodies, new lives ---

template <class Lists>
static Lists copyLists(const Lists& lists) {
  // Copying the dictionary alone would leave both sides sharing the same lists, and a bond added
  // to one would show up in the other.
  Lists copy = lists.copy();
  for (auto& [key, list] : copy) list = list.copy();
  return copy;
}

// Who forgets the old body doesn't forget the new one.
void NpcRelation::BeRobBody(NpcRelation* from) {
  auto eachFavour = [&](auto use) {
    for (auto& [name, npcs] : m_mapRelationShips) {
      NpcRelationDef* def = defOf(name);
      if (!def || def->Favour.empty()) continue;
      for (auto& npc : npcs.copy()) use(def, npc.get());
    }
  };
  // The order matters: favour goes while the old bonds still say whom it concerns, then the bonds
  // are replaced, then favour is given for the new ones.
  eachFavour([&](NpcRelationDef* def, Npc* npc) { RemoveFavour(npc, def->Favour); });
  m_mapRelationShips = copyLists(from->m_mapRelationShips);
  m_mapRelationShipByNpc = copyLists(from->m_mapRelationShipByNpc);
  eachFavour([&](NpcRelationDef* def, Npc* npc) { AddFavour(npc, def->Favour, def->GetRelationName(me(), npc)); });
}

void NpcRelation::Reborn() {
  RemoveAllFavour();
  RemoveAllRelationShip();
  ThingMgr::Instance->CleanNpcMask(me());  // who is away forgets, too
}

// One person forgets another: bonds, favour and remembered names. Links aren't followed, so bonds
// with third people stay.
void NpcRelation::CleanNpcMask(Npc* npc) {
  RemoveNpcRelationShip(npc);
  RemoveNpcFavour(npc);
  m_mapNameCache.RemoveAll([&](auto& relative) { return relative->ID == npc->ID; });
}

}  // namespace Tolvaran
