/*
 * Turns people made in the editor into table files, into entries among the game's people, and into
 * mods to share. Creat checks a whole batch and then starts save as a coroutine; save, keepUnsaved
 * and DoUploadData all reach DoCreat, which writes one person and checks neither name nor
 * thoughts, so its callers must do that first. _noSaveData holds by ID those with something still
 * to save, and DoCreat takes a person out once his own table is written. Deleting asks first, then
 * remove takes away the file before the person. Errors travel as text, and empty text means
 * success.
 */
#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "defs/dl_control.h"
#include "game/enums/dlc.h"
#include "game/game_watch.h"
#include "mods/mod_flag.h"
#include "mods/mods_mgr.h"
#include "mods/own_folder.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_experience_mgr.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/npc_practice.h"
#include "things/thing_mgr.h"
#include "ui/windows/making/back_stories_mgr.h"
#include "ui/windows/making/custom_ling_zhi_mgr.h"
#include "ui/windows/making/made_content.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/making/table_headings.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/mods/mod_upload.h"
#include "ui/windows/mods/wnd_creat_update.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace {

using Record = ReincarnateData;

// Those who have been through more than usual have further columns at the end.
std::string tableOf(const Record& person, MadeContent::Origin origin) {
  constexpr int Experiences = 4;
  std::vector<std::string> cells;
  auto text = [&](const Str& value) { cells.push_back(MadeContent::cell(value)); };
  auto number = [&](int value) { cells.push_back(std::to_string(value)); };
  // Fills a fixed number of columns whatever the length of the list: two features in three columns
  // give an empty third cell, so that all later cells stay under their headings.
  auto some = [&](const List<Str>& names, int columns) {
    for (int i = 0; i < columns; ++i) text(i < names.Count() ? names[i] : Str(""));
  };
  number(person.ID);
  // This is the IsHide column, written as 0 for everyone.
  number(0);
  text(person.LastName);
  text(person.FristName);
  cells.push_back(MadeContent::cellOfLines(person.Desc));
  for (int value : {int(person.Sex), person.Age, int(person.BodyType), person.Hair, person.Beard}) number(value);
  text(person.ClothesStuff);
  number(person.BodyColor);
  // An ID of 0 means that there is no story, and leaves the cell empty.
  for (int story : {person.BackStory1, person.BackStory2, person.BackStory3})
    cells.push_back(story == 0 ? "" : std::to_string(story));
  some(person.Features, 3);
  some(person.Experiences, Experiences);
  auto relations = List<Str>::make();
  // Each relation becomes one cell in the form that the second heading line gives, ID|NAME, and
  // the first three are written.
  for (auto& [id, name] : person.Relations) relations.Add(formatText("{0}|{1}", id, name));
  some(relations, 3);
  // The order here is that of the headings from Seed to Shipin, with the right eye before the
  // left. A new value needs its heading at the same place.
  for (int value : {person.get_Seed(), person.Eyebrows, person.REyes, person.LEyes, person.Nose, person.Mouth,
                    person.Ear, person.Yinji, person.Bahen, person.Shipin})
    number(value);
  text(person.Race);
  number(person.YBodyColor);
  number(person.YHair);
  text(person.Thinks);
  // Each list takes a single cell, its points parted by commas, since tabs part the columns.
  for (auto points : {&person.FiveInfo, &person.SklliInfo, &person.SklliLoveInfo})
    cells.push_back(joinText(",", *points));
  number(origin);
  std::string headings = TableHeadings::People, more;
  // The first four experiences already have their columns. With six, the fifth and sixth go behind
  // IsCreat, and Experience5 and Experience6 are added to the headings in the same turn, so names
  // and cells keep step.
  for (int i = Experiences; i < person.Experiences.Count(); ++i) {
    more += formatText("\tExperience{0}", i + 1);
    text(person.Experiences[i]);
  }
  // The first line break ends the line of column names, so the added names land there and the line
  // of explanations stays as it is.
  return headings.insert(headings.find('\n'), more) + joinText("\t", cells);
}

// Humans pass at once. Others need three thoughts: "a|b|c" passes and "a|b" does not.
bool takesManyThinks(const Record& person) {
  constexpr size_t FewestThinks = 3;
  return person.raceName() == "Human" || splitText(person.Thinks, "|").size() >= FewestThinks;
}

// Fills in the people themselves, not copies, so it has to run before anything is written or
// shared for the text to get there.
void describe(const List<Ref<Record>>& people) {
  for (auto& person : people)
    if (person->Desc.empty()) person->Desc = withoutScripts(TFMgr::Get("这是一个普通的轮回者。"));
}

// Made by the player or by a friend. Whoever lives through what a mod has needs that mod.
bool isMade(const NpcBackstoryData& story) {
  // A shared story counts as made only if its mod is found and is a pack; without the mod the
  // answer is no.
  const ModData* mod = ModsMgr::Instance->Mods.get(modNameIn(story.FromMod));
  return story.IsCreat == MadeContent::Own || (story.IsCreat == MadeContent::Shared && mod && mod->isPack());
}

// Nobody is the same without the mods that have his race, his traits and what he has been through.
void addNeededMods(List<Str>& mods, const Record& person) {
  // Names without a definition are passed over, and so are the game's own traits, which need no
  // mod.
  const auto addTraits = [&](const List<Str>& traits) {
    for (auto& name : traits)
      if (auto trait = NpcFeatureMgr::m_mapFeatureDefs.get(name); trait && !NpcFeatureMgr::ofGame.Contains(name))
        ModUpload::addNeeded(mods, trait->FromMod);
  };
  addTraits(person.Features);
  for (int id : {person.BackStory1, person.BackStory2, person.BackStory3}) {
    const auto story = NpcMgr::m_mapID2Story.get(id);
    if (!story) continue;
    // A made story is written into the shared folder by DoCreat, so its mod is not needed. Its
    // traits are still looked up below, because they can come from another mod.
    if (!isMade(*story)) ModUpload::addNeeded(mods, story->FromMod);
    addTraits(story->Features);
  }
  for (auto& name : person.Experiences)
    if (auto experience = NpcExperienceMgr::s_mapcExperienceDefs.get(name))
      ModUpload::addNeeded(mods, experience->FromMod);
  if (auto race = NpcMgr::m_mapRaceDefs.get(person.Race); race && !NpcMgr::racesOfGame.Contains(person.Race))
    ModUpload::addNeeded(mods, race->FromMod);
  for (auto name : splitText(person.Thinks, "|")) {
    auto think = NpcMgr::ReThinkCompletes.get(Str(name));
    if (!think) continue;
    // Thoughts with OtherWorld of 1 or more are written into the shared folder by DoCreat, so only
    // the others call for their mod.
    if (think->OtherWorld < 1) ModUpload::addNeeded(mods, think->FromMod);
    // A thought can be put together from parts of different mods, so its three parts are looked up
    // one by one, even when the thought itself travels along.
    for (auto& part : {think->Scene, think->Target, think->Emotion}) {
      auto fragment = HumanoidEvolutionMgr::Fragments.ForEachKey().get(part);
      if (fragment && fragment->OtherWorld < 1 && !HumanoidEvolutionMgr::fragmentsOfGame.Contains(part))
        ModUpload::addNeeded(mods, fragment->FromMod);
    }
  }
}

}  // namespace

// --- The folder's record ---

bool ReincarnationMgr::writeInfo(const char* title) {
  // The text is built from the made people as they are now, so call this after they have changed,
  // as remove does. The result tells whether the upload data came back non-null.
  Str cards = "[align=center]\r\n";
  for (auto& [id, person] : NpcMgr::Instance->GetCreatReincarnatesValues()) cards += FormatContent(person);
  return Wnd_CustomEditorMgr::UploadModData(MadeContent::OfPeople.id, MadeContent::folder(),
                                            {ModData::OtherWorld, "Reincarnation"}, TFMgr::Get(title),
                                            cards + "[/align]") != nullptr;
}

// Brings a person to life for a moment from a copy of the record, because the record alone does
// not tell his final skill levels, properties and features. These are read out as text and the
// person is dropped again.
Str ReincarnationMgr::FormatContent(Record* rdata) {
  Ref npc = NpcRandomMechine::RandomNpc("Human", rdata->Sex, rdata->get_Seed(), {}, rdata->LastName, rdata->FristName,
                                        true, 0, GetReincarnateCopy(*rdata), 0);
  auto& his = *npc->PropertyMgr;
  std::vector<std::string> skillTexts, stories, features;
  // One pair for each skill: level, then love. A banned skill has -1 in place of love, so level 5
  // and banned reads "5,-1".
  for (auto skill : LifeSkills)
    skillTexts.push_back(formatText("{0},{1}", his.SkillData->GetSkillLevel(skill),
                                    his.SkillData->IsBanSkill(skill) ? -1 : his.SkillData->GetSkillLove(skill)));
  // A missing story leaves an empty place, so the others keep their position.
  for (auto& story : his.BackStory) stories.push_back(story ? story->Name.str() : "");
  // Features are compared by the name shown, so two with the same name are listed once.
  for (auto& feature : his.FeatureList)
    if (!std::ranges::count(features, feature->DisplayName.str())) features.push_back(feature->DisplayName.str());
  std::string values =
      formatText("{0},{1},{2},{3},{4},{5:F2}", his.get_Perception(), his.get_Physique(), his.get_Charisma(),
                 his.get_Intelligence(), his.get_Luck(), npc->get_Practice()->get_Potential());
  // The reference above points into this person, so all that is needed from him must be text by
  // now.
  forget(npc);
  // A description such as a "b" > c becomes a 'b' ＞ c.
  auto quoted = [](const Str& text) {  // as the tag ends with these
    return replaceAll(replaceAll(text.str(), "\"", "'"), ">", "＞");
  };
  // The record counts sex from 1 for men and 2 for women, the tag from 0, so a woman gets Gender
  // 1.
  return formatText(
      "<NpcInfo  Name = \"{0}\"    Age = \"{1}\"    Gender = \"{2}\"    Desc = \"{3}\"    Property = \"{4}\"  "
      "Skill = \"{5}\"  Story = \"{6}\"  Feature = \"{7}\">",
      quoted(fullName(*rdata)), rdata->Age, int(rdata->Sex) - 1, quoted(MadeContent::lines(rdata->Desc)), values,
      joinText("|", skillTexts), quoted(joinText("|", stories)), quoted(joinText("|", features)));
}

// --- Saving ---

Str ReincarnationMgr::nameAndSex(const Record& person) {
  return fullName(person) + " " + TFMgr::Get(person.Sex == g_emNpcSex::Female ? "女" : "男");
}

// Gathers the names of those that the test picks out. Callers take an empty result to mean nobody.
static Str whom(const List<Ref<Record>>& people, const std::function<bool(Record&)>& which,
                const std::function<Str(const Record&)>& nameOf) {
  std::vector<Str> names;
  for (auto& person : people)
    if (which(*person)) names.push_back(nameOf(*person));
  return joinText(" , ", names);
}

// Two people clash when name, sex and race agree and the IDs differ, so saving somebody again is
// no clash with himself. The game's people are searched, and then the rivals. If 7 and 9 agree and
// neither is in the game yet, only the rivals show it. Returns the message to refuse with, or
// empty text.
Str ReincarnationMgr::sameAsOthers(const Records& people, const Records& rivals) {
  auto isTaken = [&](Record& person) {
    Str name = person.LastName + person.FristName;
    auto other = NpcMgr::Instance->GetReincarnateDataByName(name, person.Sex, person.raceName());
    return (other && other->ID != person.ID) || std::ranges::any_of(rivals, [&](auto& rival) {
             return rival->ID != person.ID && rival->LastName + rival->FristName == name && rival->Sex == person.Sex &&
                    rival->raceName() == person.raceName();
           });
  };
  Str names = whom(people, isTaken, &ReincarnationMgr::nameAndSex);
  return names.empty() ? names : TFMgr::Get("轮回者：{0} \n相同性别名字的轮回者已存在，无法保存", {names});
}

// Saves the ticked people or the current one. One person who fails a check stops the whole batch
// before anything is written.
void ReincarnationMgr::Creat(bool select) {
  Records people = select ? _SelectData.copy() : _currReincarnateData ? Records{_currReincarnateData} : Records::make();
  if (people.empty()) {
    if (select) Prompt::tell(TFMgr::Get("未选择需要保存的内容"));
    return;
  }
  describe(people);
  // The batch is also its own rival, so that two new people of the same name are caught.
  if (Str refusal = sameAsOthers(people, people); !refusal.empty()) return Prompt::tell(refusal);
  Str thoughtless = whom(
      people, [](Record& person) { return !takesManyThinks(person); }, &nameAndSex);
  if (!thoughtless.empty()) return Prompt::tell(TFMgr::Get("轮回者：{0} \n灵智不够，无法保存", {thoughtless}));
  // Cleared only after both checks, so a refused batch stays ticked. The coroutine works on the
  // copy taken above.
  if (select) _SelectData.Clear();
  GameWatch::Instance()->StartMonoCoroutine(save(this, people));
}

// Takes both by value, because the coroutine outlives the call that starts it and must hold the
// manager and the list across each wait.
Task<> ReincarnationMgr::save(Ref<ReincarnationMgr> self, Records people) {
  Str failure = "";
  for (auto& person : people) {
    // Ticked people with nothing to save are skipped.
    if (!self->_noSaveData.ContainsKey(person->ID)) continue;
    Str notice = TFMgr::Get("轮回者 {0} 数据写入中...", {fullName(*person)});
    co_await MadeContent::announce(notice);
    Str error = self->DoCreat(person, {}, true);
    // One failure does not stop the rest; the last error is the one told. Whoever's table could
    // not be written stays in _noSaveData.
    if (!error.empty()) failure = error;
  }
  self->RefreshReincarnateList();
  MadeContent::tellSaved(failure);
}

// Writes to up to two places. A given mpath gets the person marked as shared, with his made
// stories and thoughts; needCreat writes him to the player's own folder and into the game. The
// shared part comes first, so an error there returns with the own folder and the game unchanged.
Str ReincarnationMgr::DoCreat(Record* person, const Str& mpath, bool needCreat) {
  // Named by ID, so saving again goes to the same file, and remove can find it.
  std::string file = std::to_string(person->ID) + ".txt";
  auto writeOwnStories = [&](const Str& folder) {
    for (int id : {person->BackStory1, person->BackStory2, person->BackStory3})
      if (Ref story = NpcMgr::m_mapID2Story.get(id); story && isMade(*story))
        if (Str error = BackStoriesMgr::DoCreat(story, folder); !error.empty()) return error;
    return Str("");
  };
  if (!mpath.empty()) {
    Str error = MadeContent::write(mpath, MadeContent::People, file, tableOf(*person, MadeContent::Shared));
    if (error.empty()) error = writeOwnStories(mpath);
    if (!error.empty()) return error;
    for (auto name : splitText(person->Thinks, "|"))
      if (auto think = NpcMgr::Instance->GetNpcThinkComplete(Str(name)); think && think->OtherWorld >= 1)
        if (error = CustomLingZhiMgr::DoCreat(think, mpath); !error.empty()) return error;
  }
  if (!needCreat) return "";
  Str error = MadeContent::write(MadeContent::folder(), MadeContent::People, file, tableOf(*person, MadeContent::Own));
  if (!error.empty()) return error;
  // The game gets a copy, marked as the player's own, and only once the file is written.
  auto stored = GetReincarnateCopy(*person);
  stored->IsCreat = MadeContent::Own;
  NpcMgr::Instance->AddReincarnateData(stored);
  _noSaveData.Remove(person->ID);
  // With a mod folder the stories were already written above.
  return mpath.empty() ? writeOwnStories({}) : Str("");
}

void ReincarnationMgr::keepUnsaved() {
  // Works quietly: people who are untouched, clash with somebody or lack thoughts are passed over
  // without a message. Each one saved joins the game's people before the next is compared with
  // them.
  if (!instance) return;
  for (auto& person : instance->_noSaveData.Values())
    if (!instance->untouched_.contains(person->ID) && sameAsOthers({person}).empty() && takesManyThinks(*person))
      instance->DoCreat(person, {}, true);
  CreatEnd();
}

// --- Deleting ---

void ReincarnationMgr::DeleData(bool select) {
  // With nothing ticked, the question is about the current person instead.
  if (select && !_SelectData.empty()) {
    auto names = List<Str>::make();
    for (auto& person : _SelectData) names.Add(fullName(*person));
    // The answer comes later, so the question holds the manager and the list as it was when asked.
    Prompt::confirm(ownText("确定删除以下轮回者吗？\n\n{0}", {Str(joinText(",", names))}),
                    [self = Ref(this), people = _SelectData.copy()] { self->remove(people); });
  } else if (_currReincarnateData) {
    Prompt::confirm(ownText("确定删除 {0} 吗？", {fullName(*_currReincarnateData)}),
                    [self = Ref(this), person = _currReincarnateData] { self->remove({person}); });
  }
}

void ReincarnationMgr::remove(const Records& people) {
  Str failure = "";
  for (auto& person : people) {
    Str error = MadeContent::remove(MadeContent::People, std::to_string(person->ID) + ".txt");
    // If the file stays, the person stays too, in the game and in the lists, and the next one is
    // tried.
    if (!error.empty()) {
      failure = error;
      continue;
    }
    NpcMgr::Instance->RemoveReincarnateData(person->ID);
    _noSaveData.Remove(person->ID);
    // Compared by ID, since the ticked record need not be the same object as the one removed.
    _SelectData.RemoveAll([&](auto& ticked) { return ticked->ID == person->ID; });
    if (_currReincarnateData && _currReincarnateData->ID == person->ID) ClearNPCData();
  }
  RefreshReincarnateList();
  // writeInfo stands first so that it runs even after a failure.
  if (writeInfo("本地轮回者") || !failure.empty()) MadeContent::tellRemoved(failure);
}

// --- Sharing ---

void ReincarnationMgr::UploadData() {
  Str number = ModUpload::whyNotShared(_SelectData.Count(), "单次上传的轮回者最多允许 20 个");
  if (!number.empty()) return Prompt::tell(number);
  describe(_SelectData);
  if (Str refusal = sameAsOthers(_SelectData); !refusal.empty()) return Prompt::tell(refusal);
  // Needs at least one ticked person, so the count has to be checked before this.
  Str name = fullName(*_SelectData[0]);
  if (_SelectData.Count() > 1) name += TFMgr::Get("等轮回者");
  auto share = [self = Ref(this)](Str title, Str intro, ModData* data, List<Str> previews) {
    self->DoUploadData(title, intro, data, previews);
  };
  Wnd_CreatUpdate::Show(share, name);
}

// Gathers the text, the needed mods and the files in one pass over the ticked people, and shares
// them only if every step went well.
void ReincarnationMgr::DoUploadData(const Str& name, const Str& intro, ModData* data, const List<Str>& previews) {
  constexpr const char* ofVorrelPack[] = {"Vorrel", "YGVorrel", "JYVorrel"};
  Str folder, text = TFMgr::Get("[简介]\r\n") + "    " + intro + TFMgr::Get("\r\n[内容]") + "\r\n[align=center]\r\n";
  bool havevorrel = false;
  std::vector<Str> written;
  // The folder is declared outside so that the handler can drop it; it is still empty if making it
  // is what failed.
  try {
    folder = ModUpload::newFolder(name);
    data->ParentModInfo = List<Str>::make();
    for (auto& person : _SelectData.copy()) {
      Str key = nameAndSex(*person);
      // Of several people with the same name and sex, only the first is written and described.
      if (std::ranges::count(written, key)) continue;
      written.push_back(key);
      text += FormatContent(person);
      addNeededMods(data->ParentModInfo, *person);
      // Thrown so that a failed write ends in the same handler as any other error. People done
      // before it remain saved in the player's own folder; only the mod folder is dropped.
      if (Str error = DoCreat(person, folder, true); !error.empty()) throw std::runtime_error(error.str());
      havevorrel |= std::ranges::count(ofVorrelPack, person->Race) > 0;
    }
  } catch (const std::exception& e) {
    ModUpload::dropUnfinished(folder);
    RefreshReincarnateList();
    return Prompt::tell(formatText("Save Fail:{0}", e.what()));
  }
  List<Str> tags{ModData::OtherWorld, "Reincarnation"};
  if (havevorrel) {
    text += TFMgr::Get("\n此模组含有DLC{0}的内容", {DLControl::GetDLCName(DLC::Vorrel)});
    tags.Add("VORRELDLC");
  }
  // The ticks are cleared in the callback, not here, so they are still there while the sharing
  // goes on.
  ModUpload::share(data, folder, tags, name, text + "[/align]", previews, [self = Ref(this)] {
    CreatEnd();
    self->_SelectData.Clear();
    self->RefreshReincarnateList();
  });
}

}  // namespace Tolvaran
