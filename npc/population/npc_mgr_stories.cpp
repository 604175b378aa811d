// Persons who may be born again, and what people lived through before the game: read, found, drawn.
#include <filesystem>
#include <unordered_set>

#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/enums/npc_skill_type.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "mods/made_by_player.h"
#include "npc/enums/backstory_grades.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/noted_lists.h"
#include "npc/population/npc_mgr.h"

namespace Tolvaran {

namespace {

using Row = DefsLoader::TabRow;
constexpr int FIRST_ROW = 3;  // below the titles and their explanations

// Rows that can't be read are reported and left out.
template <class Use>
void eachRow(const KTabObject& table, const Str& flag, const std::string& path, Use use) {
  for (int i = FIRST_ROW; i <= table.Row(); ++i) {
    try {
      // Whatever use throws also lands in the catch below, so a reader may reject its row by
      // throwing and the next rows still load.
      use(Row(&table, flag, i));
    } catch (const std::exception& e) { KLog::Err("{0}\nROW:{1}\n{2}", path, i, e.what()); }
  }
}

// Feature1, Feature2 ... as long as there is such a column.
template <class Use>
void eachColumn(const Row& row, const char* name, Use use) {
  for (int i = 1;; ++i) {
    std::string column = name + std::to_string(i);
    // Column number 0 means there is no such column and ends the search, so the numbering must
    // have no gaps. An empty cell is only skipped.
    if (!row.table().GetColumnNumber(column)) return;
    if (Str value = row[column]; !value.empty()) use(value);
  }
}

List<int> numbers(const Str& text) {
  // Empty text gives a null list rather than an empty one.
  if (text.empty()) return nullptr;
  auto list = List<int>::make();
  for (int n : KStringUtl::SplitArray<int>(text, ",")) list.Add(n);
  return list;
}

// Reads originals and translations alike. With translated set the three number lists stay null,
// and InitReincarnateData copies them from the original.
Ref<ReincarnateData> readPerson(const Row& row, const std::string& path, bool translated) {
  auto person = make<ReincarnateData>();
  person->ID = row.Get<int>("ID");
  // Pairs each column with its member. The names don't always agree, as with REye and REyes or
  // Seed and _seed, so a column can't be derived from the member.
  const std::pair<const char*, int ReincarnateData::*> wholes[] = {
      {"Age", &ReincarnateData::Age},
      {"BackStory1", &ReincarnateData::BackStory1},
      {"BackStory2", &ReincarnateData::BackStory2},
      {"BackStory3", &ReincarnateData::BackStory3},
      {"Hair", &ReincarnateData::Hair},
      {"Beard", &ReincarnateData::Beard},
      {"Eyebrows", &ReincarnateData::Eyebrows},
      {"REye", &ReincarnateData::REyes},
      {"LEye", &ReincarnateData::LEyes},
      {"Nose", &ReincarnateData::Nose},
      {"Mouth", &ReincarnateData::Mouth},
      {"Ear", &ReincarnateData::Ear},
      {"Yinji", &ReincarnateData::Yinji},
      {"Shipin", &ReincarnateData::Shipin},
      {"Bahen", &ReincarnateData::Bahen},
      {"IsHide", &ReincarnateData::IsHide},
      {"BodyColor", &ReincarnateData::BodyColor},
      {"IsCreat", &ReincarnateData::IsCreat},
      {"SpecialYG", &ReincarnateData::SpecialYG},
      {"Seed", &ReincarnateData::_seed},
      {"YBodyColor", &ReincarnateData::YBodyColor},
      {"YHair", &ReincarnateData::YHair},
  };
  for (auto& [column, member] : wholes) (*person).*member = row.Get<int>(column);
  person->IsCreat = MadeByPlayer::origin(person->IsCreat);
  const std::pair<const char*, Str ReincarnateData::*> texts[] = {
      {"ClothesStuff", &ReincarnateData::ClothesStuff},
      {"Desc", &ReincarnateData::Desc},
      {"FristName", &ReincarnateData::FristName},
      {"Race", &ReincarnateData::Race},
      {"FixedLooks", &ReincarnateData::FixedLooks},
      {"LastName", &ReincarnateData::LastName},
      {"Mod", &ReincarnateData::Mod},
      {"Thinks", &ReincarnateData::Thinks},
  };
  for (auto& [column, member] : texts) (*person).*member = row[column];
  // Nobody has thought so much, and with thousands he would keep everybody waiting.
  constexpr size_t MostThinks = 100;
  // The text is put together again only when it was too long: of 150 thoughts the first 100 stay.
  if (auto thinks = splitText(person->Thinks, "|"); thinks.size() > MostThinks) {
    thinks.resize(MostThinks);
    person->Thinks = joinText("|", thinks);
  }
  person->BodyType = row.Get<g_emNpcBodyType>("BodyType");
  person->Sex = row.Get<g_emNpcSex>("Sex");
  // The file's name decides: PrefabNpc in it marks prepared people, who go to a dictionary of
  // their own. While a player's records are read, everyone counts as real.
  person->IsRealReincarnate =
      MadeByPlayer::reads || std::filesystem::path(path).stem().string().find("PrefabNpc") == std::string::npos;
  eachColumn(row, "Feature", [&](const Str& name) { person->Features.Add(name); });
  eachColumn(row, "Experience", [&](const Str& name) { person->Experiences.Add(name); });
  eachColumn(row, "Relation", [&](const Str& text) {
    auto pieces = splitText(text, "|");
    // "12|Friend" makes person 12 a Friend. The exception leaves through eachRow, so a bad
    // relation costs the whole person, not just that entry.
    if (pieces.size() < 2) throw std::runtime_error("a relation needs a person and a name: " + text.str());
    person->Relations[toValue<int>(pieces[0], 0)] = pieces[1];
  });
  if (translated) return person;
  person->FiveInfo = numbers(row["FiveInfo"]);
  person->SklliInfo = numbers(row["SkillInfo"]);
  person->SklliLoveInfo = numbers(row["SkillLoveInfo"]);
  return person;
}

// Two records with the same names, sex and race are the same person, whatever their numbers.
Str identity(ReincarnateData* person) {
  return join({person->LastName, person->FristName, enumOf<g_emNpcSex>()->nameOf(int(person->Sex)), person->Race});
}

Ref<NpcBackstoryData> readStory(const Row& row) {
  auto story = make<NpcBackstoryData>();
  story->ID = row.Get<int>("ID");
  story->Race = row["Race"];
  story->Grades = row.Get<g_emBackstoryGrades>("Grades");
  story->Sex = row.Get<g_emNpcSex>("Sex");
  story->Name = row["Name"];
  story->Desc = row["Desc"];
  story->BeginYear = row.Get<int>("BeginYear");
  story->NotJoinGameStart = row.Get<int>("NotJoinGameStart") > 0;
  story->IsCreat = MadeByPlayer::origin(row.Get<int>("IsCreat"));
  story->Hide = row.Get<int>("Hide");
  story->FromMod = row.Flag();
  // A story with an origin above 0 gets Hide 2, which keeps it out of the random draw. One that
  // came with a mod but has no origin is marked 2.
  if (story->IsCreat > 0) {
    story->Hide = 2;
  } else if (!story->FromMod.empty()) {
    story->IsCreat = 2;
  }
  // The columns bear the names of the enum, so renaming a value there changes which column is
  // read.
  for (int i = 0; i < story->BaseProperty.Count(); ++i)
    story->BaseProperty[i] = row.Get<int>(enumOf<g_emNpcBasePropertyType>()->nameOf(i));
  // Starts at 1, so the entry at 0 is left as it is. "5,2" means level 5 and love 2; a bare "5"
  // leaves the love untouched.
  for (int skill = 1; skill < story->SkillLevel.Count(); ++skill) {
    Str text = row[enumOf<g_emNpcSkillType>()->nameOf(skill)];
    if (text.empty()) continue;
    auto pieces = splitText(text, ",");
    story->SkillLevel[skill] = toValue<int>(pieces[0], 0);
    if (pieces.size() > 1) story->SkillLove[skill] = toValue<int>(pieces[1], 0);
  }
  // Columns count from 1 and the list from 0: F1 goes to Features[0].
  for (int i = 0; i < story->Features.Count(); ++i) story->Features[i] = row["F" + std::to_string(i + 1)];
  return story;
}

// The name under which a draw is noted. GetRandomStory and addPasts must both build it here, or
// they would speak of different lists.
Str listOfPasts(g_emBackstoryGrades grade, g_emNpcSex sex, const Str& race) {
  return formatText("Pasts/{0}/{1}/{2}", race, int(grade), int(sex));
}

// Keeps the order of the stories, since GetRandomStory uses the drawn index for both lists.
List<Str> idsOf(const List<Ref<NpcBackstoryData>>& stories) {
  auto ids = List<Str>::make();
  for (auto& story : stories) ids.Add(std::to_string(story->ID));
  return ids;
}

// Complete thoughts, which animals put together from fragments
void loadThoughts() {
  constexpr const char* Folder = "Settings/HumanoidEvolution/ThinkComplete";
  auto& thoughts = NpcMgr::ReThinkCompletes;
  thoughts = Dict<Str, Ref<NpcThinkComplete>>::make();
  auto read = [&](auto table, const Str& flag, const std::string& path) {
    eachRow(*table, flag, path, [&](const Row& row) {
      if (row["Name"].empty()) return;
      auto think = make<NpcThinkComplete>();
      think->Name = row["Name"];
      think->DisplayName = row["DisplayName"];
      think->Scene = row["Scene"];
      think->Target = row["Target"];
      think->Emotion = row["Emotion"];
      think->OtherWorld = row.Get<int>("OtherWorld");
      think->DownMod = row.Get<int>("DownMod");
      think->FromMod = flag;
      MadeByPlayer::mark(*think);
      // Looked up before the new thought is stored, because the former one helps decide whether
      // the new one is left out.
      const NpcThinkComplete* former = thoughts.get(think->Name);
      if (MadeByPlayer::isLeftOut(*think, former && MadeByPlayer::keepsPlace(*former, *think), Folder)) return;
      thoughts[think->Name] = think;
    });
    KLog::Dbg("Load ThinkComplete Count:{0}", thoughts.Count());
  };
  auto translate = [&](auto table, const Str& flag, const std::string& path) {
    eachRow(*table, flag, path, [&](const Row& row) {
      NpcThinkComplete* think = thoughts.get(row["Name"]);
      // A translation only changes the shown name of a thought that already exists; the key stays
      // the same.
      if (think && think->CanFillLanText(flag)) think->DisplayName = row["DisplayName"];
    });
  };
  // Originals first: translate looks up thoughts that read has stored.
  ModsMgr::Instance->LoadTable(Folder, read);
  ModsMgr::Instance->LoadTableLanguage(Folder, translate);
}

}  // namespace

// Fills Reincarnates and PrefabNpc in two passes, first the originals and then the translations,
// which replace whole records. The thoughts follow. A second call does nothing as long as
// needsLoading says so.
void NpcMgr::InitReincarnateData() {
  if (!needsLoading(Reincarnates)) return;
  // Has to be emptied together with the dictionaries, or old identities would lead to numbers that
  // are gone.
  reincarnatecheck.Clear();
  Reincarnates = Dict<int, Ref<ReincarnateData>>::make();
  PrefabNpc = Dict<int, Ref<ReincarnateData>>::make();

  ModsMgr& mods = *ModsMgr::Instance;
  // Numbers that came without a mod's flag. The player's records are checked against them.
  std::unordered_set<int> ofGame;
  mods.LoadTable("Settings/Npc/Reincarnate", [&](auto table, const Str& flag, const std::string& path) {
    eachRow(*table, flag, path, [&](const Row& row) {
      auto person = readPerson(row, path, false);
      if (!person->ID) return;
      // Prepared people skip the check of identity: the last record with a number wins.
      if (!person->IsRealReincarnate) {
        PrefabNpc[person->ID] = person;
        return;
      }
      // A later record of the same person replaces the earlier one, but not one that somebody made, unless the player
      // has made the later one.
      int& known = reincarnatecheck[identity(person)];
      // Noted even if the record is refused below, so the number stays reserved for the game.
      if (flag.empty()) ofGame.insert(person->ID);
      // One whom a player has made can have any name and number. He never takes the place of the game's own.
      if (MadeByPlayer::reads && ofGame.contains(person->ID)) return;
      if (MadeByPlayer::reads && ofGame.contains(known)) known = 0;  // a namesake
      // Known is 0 for an identity seen for the first time, as a new entry of the dictionary
      // starts that way.
      if (ReincarnateData* old = known ? Reincarnates.get(known).get() : nullptr) {
        if (old->IsCreat == 1 || (old->IsCreat > 0 && person->IsCreat != 1)) return;
        // The new record may have another number, so the old one must be taken out or the person
        // would be there twice.
        Reincarnates.Remove(known);
      }
      // Known refers to the entry in reincarnatecheck, so this also records the number for the
      // next namesake.
      known = person->ID;
      Reincarnates[person->ID] = person;
    });
  });
  mods.LoadTableLanguage("Settings/Npc/Reincarnate", [&](auto table, const Str& flag, const std::string& path) {
    eachRow(*table, flag, path, [&](const Row& row) {
      auto person = readPerson(row, path, true);
      if (!person->ID) return;
      person->FromMod = flag;
      auto& people = person->IsRealReincarnate ? Reincarnates : PrefabNpc;
      // Translations lack these values: they stay those of the original.
      if (ReincarnateData* old = people.get(person->ID)) {
        if (old->IsCreat == 1) return;  // whom the player has made speaks his language
        person->FiveInfo = old->FiveInfo;
        person->SklliInfo = old->SklliInfo;
        person->SklliLoveInfo = old->SklliLoveInfo;
        person->_seed = old->get_Seed();
        // Asks for the column, not the cell: where the column exists, even an empty cell replaces
        // the original value.
        auto lacks = [&](const char* column) { return !row.table().GetColumnNumber(column); };
        if (lacks("Thinks")) person->Thinks = old->Thinks;
        if (lacks("YHair")) person->YHair = old->YHair;
        if (lacks("YBodyColor")) person->YBodyColor = old->YBodyColor;
      }
      people[person->ID] = person;
    });
  });
  loadThoughts();
  KLog::Dbg("Load Reincarnates Count:{0}", Reincarnates.Count());
}

// With nosee set, those whom CheckReincarnateSee reports are left out.
List<int> NpcMgr::GetReincarnateIDs(bool nosee) {
  auto ids = List<int>::make();
  for (auto& [id, person] : Reincarnates) {
    if (!nosee || !World::Instance->CheckReincarnateSee(id)) ids.Add(id);
  }
  return ids;
}

Dict<int, Ref<ReincarnateData>> NpcMgr::GetCreatReincarnatesValues() {
  auto made = Dict<int, Ref<ReincarnateData>>::make();
  for (auto& [id, person] : Reincarnates) {
    if (person->IsCreat == 1) made[id] = person;
  }
  return made;
}

// The full name is LastName followed by FristName, in the order identity uses. An empty race fits
// everyone, people with IsHide of 2 or more aren't found, and the first match is returned.
ReincarnateData* NpcMgr::GetReincarnateDataByName(const Str& name, g_emNpcSex sex, const Str& race) {
  for (auto& [id, person] : Reincarnates) {
    if (person->LastName + person->FristName == name && (race.empty() || person->raceName() == race) &&
        person->Sex == sex && person->IsHide < 2)
      return person;
  }
  return nullptr;
}

ReincarnateData* NpcMgr::GetReincarnateDataByID(int id, bool isPrefabNpc) {
  if (isPrefabNpc) return GetPrefabNpc(id);
  // If the number is unknown, person -1 stands in. Only when he is missing too is an error logged
  // and the first one not made by the player taken. Null remains for when there is nobody else.
  for (int known : {id, -1}) {
    if (ReincarnateData* person = Reincarnates.get(known)) return person;
  }
  KLog::Err("ReincarnateDef err");
  for (auto& [other, person] : Reincarnates) {
    if (person->IsCreat != 1) return person;
  }
  return nullptr;
}

ReincarnateData* NpcMgr::RandomReincarnateData(bool nosee) {
  List<Ref<ReincarnateData>> people = Reincarnates.Values();
  int count = people.Count();
  if (!count) return nullptr;
  // Gives 0 to count - 1, the place where the round begins.
  int start = World::RandomRange(1, count + 1) - 1;
  for (int i = 0; i < count; ++i) {
    // Goes once around the list from there: with 5 people and start 3 the order is 3, 4, 0, 1, 2.
    // So a suitable person is found if there is one, and the loop ends if not.
    ReincarnateData* person = people[(start + i) % count];
    if (nosee && World::Instance->CheckReincarnateSee(person->ID)) continue;
    if (person->IsHide <= 0 && person->IsCreat == 0) return person;
  }
  return nullptr;
}

// Takes the place of whoever had this number, and reports success in every case.
bool NpcMgr::AddReincarnateData(ReincarnateData* record) {
  Reincarnates[record->ID] = record;
  return true;
}

// Builds three views of the stories: lists to draw from, dictionaries of all by race and grade,
// and one by number. AddAllNpcBackStoryData fills the last two.
void NpcMgr::loadBackstories() {
  if (!needsLoading(m_mapBackstories)) return;
  m_mapBackstories = decltype(m_mapBackstories)::make();
  m_mapAllBackstories = decltype(m_mapAllBackstories)::make();
  m_mapID2Story = decltype(m_mapID2Story)::make();

  ModsMgr& mods = *ModsMgr::Instance;
  mods.LoadTable("Settings/Npc/Backstories", [&](auto table, const Str& flag, const std::string& path) {
    eachRow(*table, flag, path, [&](const Row& row) {
      auto story = readStory(row);
      if (!story->ID) return;
      auto& drawn = m_mapBackstories[story->Race][int(story->Grades)];
      if (drawn.isNull()) drawn = List<Ref<NpcBackstoryData>>::make();
      // A negative BeginYear keeps a story out of the draw, though it can still be found by its
      // number.
      if (story->BeginYear >= 0) drawn.Add(story);
      // The game's own stories and the player's keep their places.
      NpcBackstoryData* old = m_mapID2Story.get(story->ID);
      if (old && (old->FromMod.empty() || old->IsCreat == 1)) return;
      AddAllNpcBackStoryData(story);
    });
  });
  mods.LoadTableLanguage("Settings/Npc/Backstories", [&](auto table, const Str& flag, const std::string& path) {
    eachRow(*table, flag, path, [&](const Row& row) {
      NpcBackstoryData* story = m_mapID2Story.get(row.Get<int>("ID"));
      if (!story || !story->CanFillLanText(flag)) return;
      // The story itself is changed, so each view that holds it shows the new text.
      story->Name = row["Name"];
      story->Desc = row["Desc"];
    });
  });
  KLog::Dbg("Load Backstoriy Count:{0}", m_mapID2Story.Count());
}

// An unknown number gives story -1, and null if that is missing as well.
NpcBackstoryData* NpcMgr::GetStory(int id) {
  NpcBackstoryData* story = m_mapID2Story.get(id);
  return story ? story : m_mapID2Story.get(-1).get();
}

NpcBackstoryData* NpcMgr::GetRandomStory(g_emBackstoryGrades grades, g_emNpcSex sex, const Str& race, bool gamestart) {
  auto stories = GetNpcBackstoryDatas(grades, sex, race, gamestart);
  // GetNpcBackstoryDatas has built a new list, so taking hidden stories out here leaves the stored
  // ones alone.
  stories.RemoveAll([](auto& story) { return story->Hide == 2; });
  const int drawn = NotedLists::draw(listOfPasts(grades, sex, race), idsOf(stories));
  // A negative index means that nothing could be drawn.
  return drawn < 0 ? nullptr : stories[drawn].get();
}

// Notes four lists for each race, one for every pair of grade and sex.
void NotedLists::addPasts(bool withoutMods) {
  for (auto& race : NpcMgr::m_mapBackstories.Keys())
    for (auto grade : {g_emBackstoryGrades::Childhood, g_emBackstoryGrades::Adult})
      for (auto sex : {g_emNpcSex::Male, g_emNpcSex::Female}) {
        add(listOfPasts(grade, sex, race), [&] {
          auto stories = NpcMgr::Instance->GetNpcBackstoryDatas(grade, sex, race);
          // Hidden stories are left out as in GetRandomStory, so that the noted lists offer what
          // can really be drawn.
          stories.RemoveAll([&](auto& story) { return story->Hide == 2 || (withoutMods && !story->FromMod.empty()); });
          return idsOf(stories);
        });
      }
}

List<Ref<NpcBackstoryData>> NpcMgr::GetNpcBackstoryDatas(g_emBackstoryGrades grades, g_emNpcSex sex, const Str& race,
                                                         bool gamestart) {
  auto all = m_mapBackstories.get(race).get(int(grades));
  if (all.empty()) return nullptr;
  auto fitting = List<Ref<NpcBackstoryData>>::make();
  for (auto& story : all) {
    if (gamestart && story->NotJoinGameStart) continue;
    // A story without a sex suits both.
    if (story->Sex == g_emNpcSex::None || story->Sex == sex) fitting.Add(story);
  }
  return fitting;
}

// Unlike GetNpcBackstoryDatas this also finds stories that aren't drawn because of their
// BeginYear, and it leaves out those with NotJoinGameStart in every case.
List<Ref<NpcBackstoryData>> NpcMgr::GetAllkNpcBackstoryDatas(g_emBackstoryGrades grades, g_emNpcSex sex,
                                                             const Str& race) {
  auto all = m_mapAllBackstories.get(race).get(int(grades));
  if (all.empty()) return nullptr;
  auto fitting = List<Ref<NpcBackstoryData>>::make();
  for (auto& [id, story] : all) {
    if (!story->NotJoinGameStart && (story->Sex == g_emNpcSex::None || story->Sex == sex)) fitting.Add(story);
  }
  return fitting;
}

Dict<int, Ref<NpcBackstoryData>> NpcMgr::GetCreatNpcBackStorys() {
  auto made = Dict<int, Ref<NpcBackstoryData>>::make();
  for (auto& [id, story] : m_mapID2Story) {
    if (story->IsCreat == 1) made[id] = story;
  }
  return made;
}

// Both dictionaries must be changed together, because RemoveBackStoryData goes from the number to
// race and grade.
void NpcMgr::AddAllNpcBackStoryData(NpcBackstoryData* story) {
  m_mapAllBackstories[story->Race][int(story->Grades)][story->ID] = story;
  m_mapID2Story[story->ID] = story;
}

void NpcMgr::RemoveBackStoryData(int id) {
  // The Ref keeps the story alive while its entries are removed; race and grade are still needed
  // for that.
  Ref<NpcBackstoryData> story = m_mapID2Story.get(id);
  if (!story) return;
  m_mapAllBackstories.get(story->Race).get(int(story->Grades)).Remove(id);
  auto drawn = m_mapBackstories.get(story->Race).get(int(story->Grades));
  // The lists to draw from aren't kept by number and may hold the same one more than once, so all
  // are removed.
  drawn.RemoveAll([&](auto& other) { return other->ID == id; });
  m_mapID2Story.Remove(id);
}

}  // namespace Tolvaran
