// Names and titles, who is popular, and the small stories of everyday life.
#include "assets/tf_mgr.h"
#include "core/files/tab_table.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/world.h"
#include "mods/mod_files.h"
#include "mods/mods_mgr.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/relation_single_type.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/name_files.h"
#include "npc/population/npc_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/events/map_story_mgr.h"
#include "story/g_my_ubb.h"
#include "things/item_thing.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

const std::string NameFolder = "Settings/Display/NpcName/";

// Draws 1 or 2 when the sex is left open. A given sex costs no draw, which matters to whoever
// counts on the sequence of t.
g_emNpcSex anySex(g_emNpcSex sex, GMathUtl::RandomType t) {
  return sex == g_emNpcSex::None ? g_emNpcSex(World::RandomRange(1, 3, t)) : sex;
}

// A word of a cell, whose first word is never drawn.
Str randomWord(const KTabObject* table, int row, GMathUtl::RandomType t = {}) {
  // A missing table or cell gives empty text, so a title may lack a part but doesn't fail.
  const std::string* cell = table ? table->cell(row, 1) : nullptr;
  if (!cell) return "";
  auto words = splitText(*cell, ",");
  // From "x,a,b" comes a or b. A cell with a single word has nothing to draw.
  return words.size() < 2 ? Str("") : Str(words[World::RandomRange(1, int(words.size()), t)]);
}

Str randomRow(const KTabObject* table, GMathUtl::RandomType t) {
  // Rows count from 1 and the upper bound is excluded, hence the + 1: of 3 rows each can be drawn.
  return table && table->Row() ? table->GetValue<Str>(World::RandomRange(1, table->Row() + 1, t), 1, "") : Str("");
}

}  // namespace

bool hasNames(const Str& file) {
  return ModsMgr::Instance->OpenTableLanguageOveride(NameFolder + file.str()) != nullptr;
}

// An unknown race gives an empty name. Prefixes don't depend on sex, and for suffixes whatever
// isn't Female gets the male file.
Str NpcMgr::nameFile(const Str& race, g_emNpcSex sex, bool prefix) {
  RaceDef* def = GetRaceDef(race);
  return !def                        ? Str()
         : prefix                    ? def->NameGeneratorPrefix
         : sex == g_emNpcSex::Female ? def->NameGeneratorFemaleSuffix
                                     : def->NameGeneratorMaleSuffix;
}

// Each game keeps them: of endless lists it has some from everywhere.
List<Str> NpcMgr::allNames(const Str& race, g_emNpcSex sex, bool prefix, bool withoutMods) {
  constexpr int Most = 1000, LongestName = 40;
  auto names = List<Str>::make();
  const Table table = withoutMods ? ModFiles::tableWithoutMods(NameFolder + nameFile(race, sex, prefix).str())
                                  : nameTable(race, sex, prefix);
  // The step is rounded up so that at most 1000 names are taken, spread over the whole table. 2500
  // rows give step 3 and 834 names. Without rows the step is 0, but then the loop doesn't run.
  const int rows = table ? table->Row() : 0, step = (rows + Most - 1) / Most;
  for (int row = 1; row <= rows; row += step) names.Add(firstChars(table->GetValue<Str>(row, 1, ""), LongestName));
  return names;
}

// Tables are kept by path, so races that share a file share the table. A null result is kept too,
// and a file that can't be opened is tried only once.
NpcMgr::Table NpcMgr::nameTable(const Str& race, g_emNpcSex sex, bool prefix) {
  const Str file = nameFile(race, sex, prefix);
  if (file.empty()) return nullptr;
  std::string path = NameFolder + file.str();
  auto [known, isNew] = tables_.try_emplace(path);
  if (isNew) known->second = ModsMgr::Instance->OpenTableLanguageOveride(path);
  return known->second;
}

// Titles live in the same store as names; the full path keeps them apart.
NpcMgr::Table NpcMgr::titleTable(const Str& name) {
  std::string path = "Settings/Display/NpcTitle/" + name.str() + ".txt";
  auto [known, isNew] = tables_.try_emplace(path);
  if (isNew) known->second = ModsMgr::Instance->OpenTableLanguageOveride(path);
  return known->second;
}

Str NpcMgr::GetRandomPrefixName(const Str& race, g_emNpcSex sex, RandomType t) {
  return randomRow(nameTable(race, anySex(sex, t), true).get(), t);
}
Str NpcMgr::GetRandomSuffixName(const Str& race, g_emNpcSex sex, RandomType t) {
  return randomRow(nameTable(race, anySex(sex, t), false).get(), t);
}
Str NpcMgr::GetRandomFullName(const Str& race, g_emNpcSex sex, RandomType t) {
  // An open sex is settled once for both parts. Otherwise each part would draw its own, and the
  // given name might not match the family name's draw.
  sex = anySex(sex, t);
  // Drawn in a statement of its own, because C++ leaves the order of the operands of + open and
  // one seed must give the same name each time.
  Str family = GetRandomPrefixName(race, sex, t);
  return family + GetRandomSuffixName(race, sex, t);
}

Str NpcMgr::RandomTitle(const Str& prefixFile, const Str& suffixFile, int prefixline, int suffixline) {
  Str first = randomWord(titleTable(prefixFile).get(), prefixline);
  return join({first, TFMgr::Instance->get_SpaceConnectStr(), randomWord(titleTable(suffixFile).get(), suffixline)});
}

// A tp of -1 leaves the kind of title to chance, and only then may the title come from a treasure.
// Kinds 0, 1 and 2 are handled below; others get a normal suffix.
Str NpcMgr::RandomTitle(Npc* npc, int tp, RandomType t) {
  GongDef* gong = npc->get_Practice()->get_Gong();
  const Str space = TFMgr::Instance->get_SpaceConnectStr();
  // The chance is drawn first, even for one without a gong. Elements count from 0 and rows from 1,
  // hence the + 1.
  Str first = World::RandomRate(0.4f, t) || !gong
                  ? randomWord(titleTable("NormalPrefix").get(), 1, t)
                  : randomWord(titleTable("ElementPrefix").get(), int(gong->ElementKind) + 1, t);

  // Drawn whether or not there is a treasure, so later draws from t don't shift with the
  // equipment.
  bool afterTreasure = World::RandomRate(0.3f, t);
  ItemThing* treasure = npc->GetFirstAtkFabao();
  if (treasure && tp == -1 && afterTreasure) {
    if (ThingDef* made = treasure->Fabao ? treasure->Fabao->get_OitemDef() : nullptr) {
      auto words = splitText(made->Item->FabaoSuffix, ",");
      // Here the first word can be drawn as well, unlike in randomWord.
      return join({first, space, TFMgr::Get(words[World::RandomRange(0, int(words.size()), t)])});
    }
  }

  // Gives 0 to 4. Kinds 3 and 4 have no branch and keep row 1 of NormalSuffix.
  if (tp == -1) tp = World::RandomRange(0, 5, t);
  bool male = npc->get_Sex() == g_emNpcSex::Male;
  Str table = "NormalSuffix";
  int row = 1;
  if (tp == 1) {
    table = "GongStageSuffix";
    row = int(npc->get_Practice()->get_GongStateLevel()) + 1;
  } else if (tp == 2) {
    table = "SexPrefix";
    // Rows 1 to 4 are for men and 5 to 8 for the others. Four times in five the school's fame
    // moves the row on: a woman with fame 2 gets 5 + 2 = 7.
    row = male ? 1 : 5;
    if (World::RandomRate(0.8f, t)) {
      int fame = int(SchoolGlobleMgr::Instance->GetSchoolPrestigeRank(npc->SchoolID));
      row += fame > 1 ? 2 : fame < -1 ? 3 : 1;  // loved, feared, or neither
    }
  } else if (tp == 0) {
    using Skill = g_emNpcSkillType;
    // Looks for the lowest of five skills and remembers its place in the list, counted from 1,
    // which is its row in the table. On a tie the earlier one stays.
    int number = 0, weakest = 0, lowest = INT32_MAX;
    for (Skill skill : {Skill::Fabao, Skill::FightSkill, Skill::Barrier, Skill::Medicine, Skill::Manual}) {
      ++number;
      int level = npc->PropertyMgr->SkillData->GetSkillLevel(skill);
      if (level < lowest) lowest = level, weakest = number;
    }
    // This kind needs at least 10 in all five skills. Otherwise the whole title is drawn anew with
    // a kind from 1 to 4, which can't lead back here.
    if (lowest <= 9) return RandomTitle(npc, World::RandomRange(1, 5, t), t);
    table = "SkillPrefix";
    row = weakest;
  }
  return join({first, space, randomWord(titleTable(table).get(), row, t)});
}

void NpcMgr::AddNpcHotPoint(int id, int v) {
  auto& hot = HotNpc[id];
  // An entry holds points first and rank second. 999 is the rank until rankHotNpcs sets a real
  // one.
  if (hot.empty()) hot = {0, 999};
  hot[0] += v;
  rankHotNpcs();
}

void NpcMgr::rankHotNpcs() {
  std::vector<std::pair<int, int>> order;  // fewest points first
  // The points are negated, so the ascending sort puts the most popular in front with rank 0.
  // Points of 20, 50 and 10 get ranks 1, 0 and 2.
  for (auto& [id, hot] : HotNpc) order.emplace_back(-hot[0], id);
  std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.first < b.first; });
  // One person's points can shift everybody's rank, so all of them are written again.
  for (size_t rank = 0; rank < order.size(); ++rank) HotNpc[order[rank].second][1] = int(rank);
}

int NpcMgr::GetNpcHotRank(int id) {
  List<int> hot = HotNpc.get(id);
  return hot.empty() ? 999 : hot[1];
}

// The first is hot for certain; others must be in the top quarter and also have luck. With 20
// people, rank 2 has a chance of 0.4 * 0.9 = 0.36. Below 8 people the quarter holds nobody but the
// first.
bool NpcMgr::IsHotNpc(int id) {
  int rank = GetNpcHotRank(id), count = HotNpc.Count();
  if (rank == 0) return true;
  return rank < count / 4 && World::RandomRate(0.4f * (1 - float(rank) / float(count)));
}

// Picks one event of the named story by weight and tells it. With test set, rates and conditions
// are skipped and the events are gone through one after another. Exceptions are logged and go no
// further.
void NpcMgr::TriggerNpcStory(const Str& name, Npc* me, Npc* other, const Str& obj, bool noeffect, bool test) try {
  if (GameMain::Instance->TeachMode || me->get_Practice()->GodCount > 0 || !me->get_IsSmartRace() ||
      me->HealthState == g_emNpcHealthState::Demon)
    return;
  NpcStoryDef* def = GetNpcStoryDef(name);
  if (!def || (!test && !World::RandomRate(def->Rate)) || def->Events.empty()) return;

  // Asked once, because IsHotNpc draws anew at each call. The sum and the choice below must rest
  // on the same answer.
  bool hot = IsHotNpc(me->ID);
  auto fits = [&](StoryData* event) {
    // An event of rank Normal is open to every rank.
    return (event->Rank == g_emNpcRank::Normal || event->Rank == me->Rank) && (event->JustHot < 1 || hot);
  };
  float sum = 0;
  for (auto& event : def->Events) sum += fits(event) ? event->Rate : 0;
  // Weighted choice: with fitting rates 1 and 3 the sum is 4, and a draw of 2.5 passes the first
  // (1) and takes the second (4). If nothing fits, the loop skips everything and no story is told.
  float drawn = World::RandomRange(0.f, sum), passed = 0;
  for (auto& event : def->Events) {
    if (!test) {
      if (!fits(event)) continue;
      passed += event->Rate;
      if (drawn > passed) continue;
    }
    if (!noeffect && me->view) me->view->AddTalk(true);
    if (!event->MapStory.empty() && me->get_IsPlayerThing()) {
      auto& stories = *MapStoryMgr::Instance;
      if (test)
        stories.TestStory(event->MapStory, me, "_InNpcStory");
      else
        stories.TriggerStorySelection(event->MapStory, me, "_InNpcStory", nullptr, {}, {},
                                      {{"[HENAME]", other ? other->GetName() : Str()}});
    }
    if (!event->Story.empty()) {
      Str text = GMyUBB::Tell(event->Story, me, other, obj);
      if (text.empty()) {
        // Without a text of its own the story falls back on "Normal". The check on the name keeps
        // "Normal" from calling itself without end.
        if (name != "Normal") TriggerNpcStory("Normal", me, other, obj, noeffect, test);
        return;
      }
      me->AddMemery(text, other ? other->ID : 0);
    }
    // Outside a test the first event reached is the only one told.
    if (!test) return;
  }
} catch (const std::exception& e) { KLog::Err("story {0}: {1}", name, e.what()); }

void NpcMgr::TestNpcStory(Npc* me, Npc* other) {
  for (const Str& name : m_mapNpcStoryDefs.Keys()) {
    KLog::Dbg("Begin Test:{0}", name);
    TriggerNpcStory(name, me, other, name + "-OBJ", true, /*test=*/true);
  }
}

// Finds what npc2 could become to npc. Definitions are tried in the order of their keys and the
// first that fits and passes the rate wins, so early ones are favoured. Null means no relation.
NpcRelationDef* NpcMgr::RandomRelation(Npc* npc, Npc* npc2, float rate) {
  NpcRelation* mine = npc->get_RelationData();
  NpcRelation* his = npc2->get_RelationData();
  auto known = List<Str>::make();
  // Gathers what each already is to the other, in both directions, for FitRelation below.
  known.AddRange(mine->GetRelationShip(npc2));
  known.AddRange(his->GetRelationShip(npc));
  auto fits = [&](NpcRelationDef* def) {
    // Positive when npc2 is the older one: ages 20 and 45 give 25.
    float older = npc2->get_Age() - npc->get_Age();
    if (!def->AutoGentrate || (def->SameRace > 0 && npc->get_Race() != npc2->get_Race())) return false;
    if (npc2->get_Age() < float(def->AgeMin) || older < float(def->AgeOffsetMin) || older > float(def->AgeOffsetMax))
      return false;
    if (!mine->mayBecome(*npc2, *def)) return false;
    if (def->OppositeSex > 0 && npc->get_Sex() == npc2->get_Sex()) return false;
    // One who was reincarnated gets no parent this way, and in the next line isn't made anybody's
    // child.
    if (npc->Reaincarnate >= 1 && def->Name == "Parent") return false;
    if (npc2->Reaincarnate >= 1 && def->Name == "Child") return false;
    for (auto& banned : def->BanRelation) {
      // A banned relation of npc2 with anybody at all rules this one out, not just one with npc.
      if (!his->GetRelationShipNpcs(banned).empty()) return false;
    }
    // The needed relations count only for people who are already something to each other.
    // Strangers pass.
    if (!def->FitRelation.empty() && !known.empty()) {
      bool found = false;
      for (auto& needed : def->FitRelation) found |= known.Contains(needed);
      if (!found) return false;
    }
    auto others = mine->GetRelationShipNpcs(def->Name);
    // Only allows one person in this relation. SexOnly allows one of each sex, so a second must
    // differ in sex from the first.
    if (def->SingleType == em_RelationSingleType::Only && !others.empty()) return false;
    if (def->SingleType == em_RelationSingleType::SexOnly && !others.empty() &&
        (others.Count() > 1 || others[0]->get_Sex() == npc2->get_Sex()))
      return false;
    return true;
  };
  for (const Str& name : s_mapRelationDefs.Keys()) {
    NpcRelationDef* def = GetRelationDef(name);
    // The draw comes after the check, so definitions that don't fit use up no random number.
    if (fits(def) && rate >= World::RandomRange(0.f, 1.f)) return def;
  }
  return nullptr;
}

}  // namespace Tolvaran
