/*
 * Fills the static dictionaries of JianghuMgr with the people, hobbies, talk lines, clues and
 * secrets of Settings/Jianghu, and turns loaded rows into text for display. InitConfig makes each
 * dictionary afresh and then hands the rows of a folder to a reader, which builds one record and
 * stores it. Hobbies, clues and secrets are keyed by ID, so a later row replaces an earlier one,
 * while talk lines pile up under their tag. Reading clues also fills sEvidenceLink, which leads
 * from evidence back to the clues that call for it.
 */
#include "world/people/jianghu_tables.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_type.h"
#include "defs/table_rows.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/load_defs.h"
#include "things/thing_mgr.h"
#include "world/people/jianghu_mgr.h"

namespace Tolvaran {

namespace {

using Row = DefsLoader::TabRow;
using Secret = JianghuSecretData;

// A language has whole tables of its own.
template <class Read>
void readTables(const char* folder, const Read& read) {
  forEachRow(DefsLoader::LoadTabFolderLanguage(folder, DefsLoader::FirstRow, true), read);
}

// The common start of the row readers: a new record that knows which mod or DLC it came from.
template <class T>
Ref<T> recordOf(const Row& row) {
  auto record = make<T>();
  record->FromMod = row.Flag();
  record->FromDLC = row["FromDLC"];
  return record;
}

// Drops empty parts, so "3,,4" gives "3" and "4". Use it where position has no meaning.
std::vector<std::string> partsOf(std::string_view text, const char* separator) {
  std::vector<std::string> parts;
  for (auto& part : splitText(text, separator))
    if (!part.empty()) parts.emplace_back(part);
  return parts;
}

// Null if there are none. At what is no number the list ends.
List<int> idsOf(std::string_view text, const char* separator, const Row& row) {
  List<int> ids;
  for (auto& part : partsOf(text, separator)) {
    auto id = parseValue<int>(part);
    if (!id) {
      reportBadRow(row, formatText("{0} is no number", part));
      break;
    }
    // Zero and negative ids are left out without a report. "4,0,x,7" gives {4}: 0 is skipped, and
    // x is reported and ends the list before 7.
    if (*id > 0) ids.Add(*id);
  }
  return ids;
}

Ref<Secret::BranchUnit> unitOf(const Row& row, const std::string& column, bool condition) {
  Ref<Secret::BranchUnit> unit = new Secret::BranchUnit;
  Str text = row[column];
  // Splits without dropping empty parts, because the position tells what a part means. In "|3|"
  // the 3 must stay second; the empty lists around it remain null, and in a condition null asks
  // for nothing.
  auto parts = splitText(text, "|");
  // Missing parts become empty ones, so the three indexes below exist even for an empty cell.
  // Anything after a third bar is cut off.
  parts.resize(3);
  unit->IntList1 = idsOf(parts[0], ",", row);
  if (condition)
    unit->IntList3 = idsOf(parts[1], ",", row);
  else
    for (auto& name : partsOf(parts[1], ",")) unit->StrList.Add(name);
  unit->IntList2 = idsOf(parts[2], ",", row);
  return unit;
}

void readHobby(const Row& row) {
  int id = row.Get<int>("ID");
  if (id == 0) return;
  auto hobby = recordOf<HobbyData>(row);
  hobby->Title = row["Title"];
  hobby->Hobby = row["Hobby"];
  Ref<HobbyData>& known = JianghuMgr::sHabbies[id];
  // Must be worked out before known is overwritten. A hobby of the game that a mod replaces stays
  // isOfGame through the old record; one that just mods define does not.
  hobby->isOfGame = hobby->FromMod.empty() || (known && known->isOfGame);
  known = hobby;
}

void readTalk(const Row& row) {
  auto talk = recordOf<JianghuTalkData>(row);
  talk->Tag = row["Tag"];
  if (talk->Tag.empty()) return;
  talk->Type = row.Get<int>("TargetType");
  talk->BanNpc = row["BanNpc"];
  talk->UnlockNpc = row["UnlockNpc"];
  talk->Q = row["Q"];
  talk->SA = row["SA"];
  talk->FA = row["FA"];
  talk->MA = row["MA"];
  talk->fP = row.Get<float>("fParam");
  talk->sP = row["sParam"];
  // Adds to the lines of the tag instead of replacing them, so a mod's lines stand beside those
  // already read.
  JianghuMgr::sTalkDatas[talk->Tag].Add(talk);
}

void readClue(const Row& row) {
  auto clue = recordOf<JianghuClueData>(row);
  clue->Id = row.Get<int>("ID");
  if (clue->Id == 0) return;
  clue->Secret = row.Get<int>("Secret");
  clue->Txt = row["Txt"];
  clue->Title = row["Title"];
  clue->Source = row["Source"];
  clue->Type = row.Get<int>("Type");
  // Checked before the clue is stored, since Type later serves as an index into
  // GameDefine::ClueType and as the sorting key in UnLockClue.
  if (clue->Type < JianghuClueData::Motive || clue->Type > JianghuClueData::Evidence)
    throw std::runtime_error("a clue's type is 0, 1 or 2");
  clue->RelationEvidence = idsOf(row["RelationEvidence"], "|", row);
  clue->RelationMotivation = idsOf(row["RelationMotivation"], "|", row);
  JianghuMgr::sClues[clue->Id] = clue;
  // Builds the reverse links for CheckRelationEvidence. The Contains test keeps a clue from being
  // listed twice when its row is read again.
  for (int evidence : clue->RelationEvidence)
    if (auto& links = JianghuMgr::sEvidenceLink[evidence]; !links.Contains(clue->Id)) links.Add(clue->Id);
}

void readSecret(const Row& row) {
  auto secret = recordOf<Secret>(row);
  secret->Id = row.Get<int>("ID");
  if (secret->Id == 0) return;
  secret->Name = row["Name"];
  secret->Desc = row["Desc"];
  secret->MapStory = row["MapStory"];
  secret->DoLua = row["DoLua"];
  secret->Default = unitOf(row, "Default", true);
  // Reads Point1, Point2 and so on until one is 0, so a gap ends the list: with Point2 at 0,
  // Point3 is not looked at. Column order becomes the order in which CheckSecretTruth tries the
  // branches.
  for (int n = 1; int point = row.Get<int>("Point" + std::to_string(n)); ++n) {
    auto branch = make<Secret::Branch>();
    branch->Point = point;
    branch->Condition = unitOf(row, "Condition" + std::to_string(n), true);
    branch->UnLock = unitOf(row, "UnLock" + std::to_string(n), false);
    secret->Branchs.Add(branch);
  }
  JianghuMgr::sSecrets[secret->Id] = secret;
}

Str firstItem(const List<Str>& items) {
  return items.empty() ? TFMgr::Get("某个物品")
                       : ThingMgr::Instance->GetDef(g_emThingType::Item, items[0])->get_ThingName();
}

}  // namespace

void JianghuMgr::InitConfig() {
  // This one test stands for all the tables below; they are loaded together or not at all.
  if (!needsLoading(sJHNpcs)) return;
  sSchool2JHNpcs = Dict<int, List<Str>>::make();
  DefsLoader::LoadXmlInheritDefs<JianghuNpcDefs>(
      "Settings/Jianghu/Npc", sJHNpcs, {.each = [](JianghuNpcDef* def, JianghuNpcDef* former) {
        // With the sect unchanged the name is already in its list, and adding it again would
        // double it.
        if (former && former->School == def->School) return;
        if (former) sSchool2JHNpcs[former->School].Remove(def->Name);  // a mod moves him to another sect
        sSchool2JHNpcs[def->School].Add(def->Name);
      }});
  KLog::Dbg("Load JianghuNpcDef:{0}", sJHNpcs.Count());

  sHabbies = Dict<int, Ref<HobbyData>>::make();
  readTables("Settings/Jianghu/Hobby", readHobby);
  KLog::Dbg("Load sHabbies:{0}", sHabbies.Count());

  sTalkDatas = Dict<Str, List<Ref<JianghuTalkData>>>::make();
  readTables("Settings/Jianghu/Talk", readTalk);
  KLog::Dbg("Load sTalkDatas:{0}", sTalkDatas.Count());

  sClues = Dict<int, Ref<JianghuClueData>>::make();
  sEvidenceLink = Dict<int, List<int>>::make();
  readTables("Settings/Jianghu/Secret/Clue", readClue);
  KLog::Dbg("Load sClues:{0}", sClues.Count());

  sSecrets = Dict<int, Ref<Secret>>::make();
  readTables("Settings/Jianghu/Secret/Type", readSecret);
  KLog::Dbg("Load sSecrets:{0}", sSecrets.Count());
}

Str HobbyData::GetHobbyTxt(JianghuNpcDef* def) const {
  Dict<Str, Str> words{{"[IT]", TFMgr::Get(def->isFemale() ? "她" : "他")},
                       {"[ITS]", TFMgr::Get(def->isFemale() ? "她的" : "他的")},
                       {"[NAME]", def->fullName()},
                       {"[LIKEITEM]", firstItem(def->LikeItems)},
                       {"[HATEITEM]", firstItem(def->HateItems)},
                       {"[TITLE]", Title}};
  // There is no living Npc here, just the definition, so names and pronouns are supplied through
  // words.
  return GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), Hobby, nullptr, {}, words);
}

Str JianghuTalkData::GetA(int t) const {
  Str answer = t == Success ? SA : t == Failure ? FA : MA;
  // An empty success or failure answer falls back to MA; the result is empty only if MA is too.
  return answer.empty() ? MA : answer;
}

// Windows read the markup as it is written; only line breaks can't stand in a table.
Str JianghuClueData::GetTxt() const { return replaceAll(Txt.str(), "\\n", "\n"); }

Str JianghuClueData::inSpeech() const {
  Str kind = TFMgr::Get(GameDefine::ClueType[Type]);
  return TFMgr::Instance->get_SpaceConnect() ? Str(formatText("{0} ({1})", Title, kind)) : Title + kind;
}

List<int> JianghuSecretData::BranchUnit::cluesOfKind(int kind) const {
  // Fits the layout of a condition. In an unlock IntList1 holds secrets, not motives.
  return kind == JianghuClueData::Motive ? IntList1 : kind == JianghuClueData::Participant ? IntList3 : IntList2;
}

}  // namespace Tolvaran

#include "world/people/jianghu_tables.inc"
