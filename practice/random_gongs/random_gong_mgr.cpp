/*
 * Keeps each made-up gong as a small record with a seed and builds the gong and its tree when they
 * are asked for. reserve() makes the record; built() returns a known gong or has RestoreGong draw
 * it and fill the tables of gongs, trees and nodes. Loading a game takes two steps: Load brings
 * back the records and clears HasLoad, so that GetGongDef hands out empty placeholders, and
 * AfterLoad fills these in place. Save writes the records that are in use or marked Stay.
 */
#include "practice/random_gongs/random_gong_mgr.h"

#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "game/load_defs.h"
#include "npc/npc.h"
#include "npc/npc_steps.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/draws.h"
#include "practice/random_gongs/gong_maker.h"
#include "practice/random_gongs/text_name.h"
#include "practice/random_gongs/tree_maker.h"
#include "save/records/sl_game.h"
#include "save/records/sl_random_g.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// While it lives, a gong and its arts are drawn from one seed.
class SeededDraws : PutsBack {
 public:
  // The cast keeps all 32 bits, so negative seeds work too: -1 becomes 4294967295.
  explicit SeededDraws(int seed) { bind(new Dwy::GRandom(uint32_t(seed))); }
  ~SeededDraws() override { bind(nullptr); }

 private:
  static void bind(Dwy::GRandom* generator) {
    // Both streams share one generator, so a draw from either moves the other on. Adding, dropping
    // or moving a draw changes what follows it for the same seed.
    World::SetRander(GMathUtl::RandomType::emEsoterica, generator);
    World::SetRander(GongDraws::Stream, generator);
  }
};

constexpr int MostWords = 1000;  // a damaged save may name any number

// "g12-3" gives "g12"; a name without a dash is returned whole.
Str gongOfNode(const Str& node) { return node.sv().substr(0, node.sv().find('-')); }

// By its name: "g" and a number
bool isMadeUp(const Str& gong) { return gong.sv().starts_with('g') && toValue<int>(gong.sv().substr(1), 0) > 0; }

}  // namespace

// --- Rules ---

void RandomGongMgr::LoadSetting() {
  if (!needsLoading(DefaultRule)) return;
  // Cleared first, so that the callback below takes the first rule of this load as the default.
  DefaultRule = nullptr;
  DefsLoader::LoadXmlInheritDefs<DefsBase<RandomGongDef>>("Settings/Practice/RandomGong", RGRule,
                                                          {.each = [](RandomGongDef* rule, auto) {
                                                            if (!DefaultRule) DefaultRule = rule;
                                                          }});
}

// An unknown name gets the default rule as well, so the result is null only if there is no
// default.
RandomGongDef* RandomGongMgr::GetRule(const Str& ruleName) const {
  return ruleName.empty() ? DefaultRule : RGRule.get(ruleName, DefaultRule);
}

int RandomGongMgr::gLevel2MinGongLv(int gLevel, RandomGongDef* rule) const {
  if (!rule) rule = DefaultRule;
  if (!rule || rule->lvInfos.empty()) return 0;
  // Takes the first match in list order, which is the lowest level only if the entries ascend.
  // With Max 3, 6 and 9, a gLevel of 5 picks the second entry and 12 falls back to the last.
  auto enough = rule->lvInfos.Find([&](auto& level) { return level->Max >= gLevel; });
  return (enough ? enough : rule->lvInfos.last())->Lv;
}

// --- Making ---

Str RandomGongMgr::GetNextGongName() { return formatText("g{0}", ++MID); }

// Nothing is drawn yet. Records may share one extra, as those of GetSchoolGongs do, so changing it
// would affect them all.
Str RandomGongMgr::reserve(int seed, const Str& rule, RandomRuleInfo* extra, bool stay) {
  auto info = make<RGongInfo>();
  info->Seed = seed;
  info->rule = rule;
  info->extra = extra;
  info->Stay = stay;
  const Str name = GetNextGongName();
  m_dicRGongInfo[name] = info;
  return name;
}

GongDef* RandomGongMgr::Random(const Str& ruleName, RandomRuleInfo* extra, bool stay) {
  const Str name = reserve(World::RandomRange(INT32_MIN, INT32_MAX), ruleName, extra, stay);
  GongDef* gong = built(name);
  // A record that cannot be built is dropped, but its number is not given out again.
  if (!gong) m_dicRGongInfo.Remove(name);
  return gong;
}

// They stay as they were when the game began. What somebody has learned is known by its place in the tree, so a mod or
// an update that lets arts be learned earlier must not move them.
const Dict<Str, int>& RandomGongMgr::magicRows() {
  // Computed only if the save brought none; Save then writes the rows down for later games.
  if (!magicRows_) magicRows_ = TreeMaker::rowsOfMagic();
  return magicRows_;
}

// Fits the words of a line to the number it had when first seen, which saves keep. Surplus words
// are cut from the end. Missing ones are filled by repeating the entries after the first "labels"
// ones: {L, a, b} with one label and a count of 5 becomes {L, a, b, a, b}. If there are only
// labels, empty strings are added.
List<Str> RandomGongMgr::asKnown(const Str& line, const List<Str>& words, int labels) {
  int& count = wordCounts_[line];
  if (count <= 0) count = words.Count();
  auto known = words.copy();
  const int names = words.Count() - labels;
  while (known.Count() > count) known.RemoveAt(known.Count() - 1);
  while (known.Count() < std::min(count, MostWords)) known.Add(names > 0 ? known[known.Count() - names] : Str(""));
  return known;
}

// Builds a gong from its record and registers it with its tree. Without a record it returns null
// and registers nothing.
GongDef* RandomGongMgr::RestoreGong(const Str& name, RGongInfo* info) {
  if (!info) return nullptr;
  info->AfterLoad();
  RandomGongDef* rule = GetRule(info->rule);
  try {
    if (!rule) throw std::runtime_error("there is no rule");
    // Lives inside the try block, so the streams are released before the catch block runs, also
    // when a step throws.
    const SeededDraws draws(info->Seed);
    GongMaker maker(*rule, info->extra, m_dicTextName, info->ItemCosts);
    // Body, description and tree draw from the same generator in this order; swapping them would
    // give saved seeds other gongs.
    Ref<GongDef> gong = maker.makeBody();
    gong->Name = name;
    auto themes = maker.FillGongDesc(*gong);
    TreeMaker tree(*rule, *gong, {info->esonames, info->skillnames}, magicRows());
    auto nodeNames = List<Str>::make();
    for (auto& node : tree.GetNpcSkillTree(themes)) {
      m_dicSkillTreeDef[node->Name] = node;
      nodeNames.Add(node->Name);
    }
    info->ItemCosts = maker.itemCosts();
    // A rule that has changed may make more arts than before; they get new names at every load.
    if (info->esonames.empty()) {
      info->esonames = tree.names().arts;
      info->skillnames = tree.names().skills;
    }
    m_dicGongSkillTree[name] = nodeNames;
    return m_dicGongDef[name] = gong;
  } catch (const std::exception& e) {
    KLog::Err("Settings/Practice/RandomGong: no gong can be made by {0}: {1}", rule ? rule->Name : info->rule,
              e.what());
    // The null entry records the failure, so built() does not try again until Load removes it.
    return m_dicGongDef[name] = nullptr;
  }
}

// Rebuilds a gong from a foreign record under a new name. The source stays unchanged; the adapted
// copy goes to the caller through nginfo and is not entered in m_dicRGongInfo here.
GongDef* RandomGongMgr::ImportOutRGong(RGongInfo* rGongInfo, Out<Ref<RGongInfo>> nginfo) {
  nginfo = make<RGongInfo>();
  nginfo->CopyFrom(rGongInfo);
  nginfo->AfterLoad();
  const Str name = GetNextGongName();
  // Art "17" of a gong that becomes g5 is now "g5_e_17".
  for (auto& art : nginfo->esonames) art = formatText("{0}_e_{1}", name, art);
  for (auto& skill : nginfo->skillnames)
    if (!skill.empty()) skill = formatText("{0}_s_{1}", name, skill);
  nginfo->sns = nullptr;
  // RestoreGong calls AfterLoad again, which would replace the prefixed names with plain numbers
  // if the run were still set.
  nginfo->en1 = nginfo->en2 = 0;
  return RestoreGong(name, nginfo);
}

// Forgets the record only; a gong already built stays in m_dicGongDef.
void RandomGongMgr::RemoveGongDef(const Str& name) {
  if (RGongInfo* info = GetRGongInfo(name); info && !info->Stay) m_dicRGongInfo.Remove(name);
}

// --- Finding ---

GongDef* RandomGongMgr::built(const Str& name) {
  // A missing entry means never tried, an entry holding null means tried and failed.
  Ref<GongDef>* known = m_dicGongDef.find(name);
  return known ? known->get() : RestoreGong(name, GetRGongInfo(name));
}

// While a game loads, an unbuilt gong is answered with a placeholder, the same one at each call
// for that name, so that pointers taken now remain good after AfterLoad.
GongDef* RandomGongMgr::GetGongDef(const Str& name) {
  if (!isMadeUp(name)) return nullptr;
  if (HasLoad || m_dicGongDef.ContainsKey(name)) return built(name);
  Ref<GongDef>& placeholder = m_dicGetGongDefBeforeLoad[name];
  if (!placeholder) {
    placeholder = make<GongDef>();
    placeholder->Name = name;
  }
  return placeholder;
}

List<Str> RandomGongMgr::GetGongTree(const Str& name) {
  // Called for its side effect: building the gong fills the table read below.
  if (HasLoad) built(name);
  return m_dicGongSkillTree.get(name);
}

NpcSkillTreeDef* RandomGongMgr::GetSkillTreeDef(const Str& name) {
  if (HasLoad) built(gongOfNode(name));
  return m_dicSkillTreeDef.get(name);
}

// --- Other sects ---

// The methods of another sect. Their seeds follow from that of the world, so it makes no difference who asks first, and
// when.
List<Str> RandomGongMgr::GetSchoolGongs(int schoolId, const Str& rule) {
  if (schoolId == BodySchool) return {"Body_Gong_3"};
  // The rule therefore counts only at the first call for a school.
  if (List<Str> known = schoolGongs.get(schoolId)) return known;
  constexpr uint32_t Apart = 2654435761;
  // The product wraps at 32 bits, and as Apart is odd, different schools get different starting
  // seeds.
  auto random =
      make<Dwy::GRandom>(uint32_t(World::Instance ? World::Instance->GlobleSeed : 0) + uint32_t(schoolId) * Apart);
  auto names = List<Str>::make();
  // Both levels draw from one generator, so changing the range for level 3 also shifts the seeds
  // of level 4.
  for (auto [level, least, most] : {std::tuple(3, 15, 25), std::tuple(4, 8, 12)}) {
    auto extra = make<RandomRuleInfo>();
    extra->school = schoolId;
    extra->lv = level;
    for (int left = random->RandRange(least, most); left > 0; --left) {
      const uint32_t seed = GMathUtl::HashString(std::to_string(random->Rand()));
      // Unlike the seeds, the names depend on who asks first, since they come from the shared
      // counter. Stay is set, so these records are saved even if unused.
      names.Add(reserve(int(seed), rule, extra, true));
    }
  }
  return schoolGongs[schoolId] = names;
}

Str RandomGongMgr::RandomSchoolGong(int schoolId, int, const Str& rule, g_emGongKind) {
  List<Str> names = GetSchoolGongs(schoolId, rule);
  const Str name = names.empty() ? Str() : names[World::RandomRange(0, names.Count())];
  // Builds the chosen gong at once; for a name without a record, such as that of BodySchool,
  // nothing happens.
  built(name);
  return name;
}

void RandomGongMgr::CreateSchoolGongs() {
  for (int school = 1; school < BodySchool; ++school) GetSchoolGongs(school);
}

// --- Saves ---

Set<Str> RandomGongMgr::usedGongs() const {
  // Names of ordinary gongs get in as well. That does no harm: Save only checks its own records
  // against the set, and built() ignores names without a record.
  auto used = Set<Str>::make();
  auto use = [&](const Str& name) {
    if (!name.empty()) used.Add(name);
  };
  for (auto& names : {SchoolMgr::Instance->GongList, SchoolMgr::Instance->GongListBak})
    for (auto& name : names) use(name);
  for (auto& [name, info] : m_dicRGongInfo)
    if (CangJingGeMgr::Instance && CangJingGeMgr::Instance->CheckGongHas(name)) use(name);
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Item)) use(as<ItemThing>(thing.get())->GongName);
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Npc)) {
    if (auto step = thing->GetStep<BelongSenseStep>()) use(step->gong);
    NpcPractice* practice = as<Npc>(thing.get())->get_Practice();
    if (!practice) continue;
    if (practice->get_Gong()) use(practice->get_Gong()->Name);
    // What was learned from an earlier gong keeps that gong in use, even if another is practised
    // now.
    for (auto& [node, version] : practice->LearnedTreeV) use(gongOfNode(node));
  }
  return used;
}

// The others stay in memory: somebody may still come to use them.
void RandomGongMgr::Save(SL_GAME* data) {
  const Set<Str> used = usedGongs();
  auto saved = make<SL_RandomG>();
  saved->RGongInfoDic = Dict<Str, Ref<RGongInfo>>::make();
  for (auto& [name, info] : m_dicRGongInfo) {
    if (!info->Stay && !used.Contains(name)) continue;
    // Refreshes the short form of the names, since the full lists are not saved.
    info->BeforeSave();
    saved->RGongInfoDic[name] = info;
  }
  saved->schoolGongs = schoolGongs;
  saved->Mid = MID;
  saved->MagicRows = magicRows();
  saved->WordCounts = wordCounts_.copy();
  data->RandomGong = saved;
}

// Nothing is built before the arts of the save are back.
void RandomGongMgr::Load(SL_GAME* data) {
  Load(data->RandomGong);
  // Must follow the call above, which sets HasLoad to true.
  HasLoad = false;
}

void RandomGongMgr::Load(SL_RandomG* RandomG) {
  HasLoad = true;
  schoolGongs = Dict<int, List<Str>>::make();
  m_dicRGongInfo = Dict<Str, Ref<RGongInfo>>::make();
  magicRows_ = RandomG ? RandomG->MagicRows : nullptr;
  wordCounts_ = RandomG && RandomG->WordCounts ? RandomG->WordCounts : Dict<Str, int>::make();
  for (const char* table : {"Prefix.txt", "Mid.txt"})  // of treasures, whose lines had longer names at first
    for (int line = 0; line < 7; ++line) {
      const Str former = formatText("Settings/Display/FabaoName/{0} {1}", table, line + 1);
      // Moves a count from the old key, numbered from 1, to the new one, numbered from 0:
      // "Settings/Display/FabaoName/Prefix.txt 1" becomes "Prefix.txt 0".
      if (const int count = wordCounts_.get(former, 0)) wordCounts_[formatText("{0} {1}", table, line)] = count;
      wordCounts_.Remove(former);
    }
  if (!RandomG) return;
  for (auto& [school, names] : RandomG->schoolGongs) schoolGongs[school] = names;
  for (auto& [name, info] : RandomG->RGongInfoDic) {
    if (!info) continue;
    info->AfterLoad();
    m_dicRGongInfo[name] = info;
    // Drops what was built or failed under this name before, so that the loaded record decides.
    m_dicGongDef.Remove(name);
  }
  MID = RandomG->Mid;
}

void RandomGongMgr::addFrom(SL_RandomG* journey) {
  // Counts come before the gongs: building one could otherwise fix an unseen line at its present
  // length. Counts already known here win.
  for (auto& [line, count] : journey->WordCounts)
    if (!wordCounts_.ContainsKey(line)) wordCounts_[line] = count;
  for (auto& [name, info] : journey->RGongInfoDic) {
    if (RGongInfo* known = GetRGongInfo(name)) {
      // A gong known on both sides keeps its own record and takes over the costs only if it has
      // none.
      if (known->ItemCosts.empty()) known->ItemCosts = info->ItemCosts;
      continue;
    }
    info->AfterLoad();
    m_dicRGongInfo[name] = info;
    built(name);
  }
  // The larger counter keeps new names clear of those from either side.
  MID = std::max(MID, journey->Mid);
  EsotericaMgr::Instance->UpdateMID();
}

void RandomGongMgr::AfterLoad() {
  // Set first, so that GetGongDef builds gongs from here on instead of handing out more
  // placeholders.
  HasLoad = true;
  const auto placeholders = std::exchange(m_dicGetGongDefBeforeLoad, {});
  for (auto& [name, placeholder] : placeholders) {
    placeholder->CopyFrom(PracticeMgr::Instance->GetGongDef(name));
    // Puts the placeholder in the table in place of the gong it was copied from, so lookups and
    // the pointers taken during loading lead to one object. A copy with another name is a
    // substitute and is not registered.
    if (placeholder->Name == name) m_dicGongDef[name] = placeholder;
    placeholder->Name = name;  // one that is lost for now keeps it, to be itself again once it can be made
  }
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Npc)) {
    NpcPractice* practice = as<Npc>(thing.get())->get_Practice();
    GongDef* gong = practice ? practice->get_Gong() : nullptr;
    // Only those who hold a placeholder need this, as their gong was still empty while they were
    // loaded.
    if (gong && placeholders.get(gong->Name) == gong) practice->findPlace();
  }
  // Schools whose lists came with the save keep them; only the others get new ones.
  CreateSchoolGongs();
  // The arts of these methods are also asked for by name, as in the library.
  for (auto& name : usedGongs()) built(name);
}

}  // namespace Tolvaran

#include "practice/random_gongs/random_gong_mgr.inc"
