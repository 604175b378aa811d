// Secrets among the people of the outer world, and the clues that lead to the truth.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "engine/app/guarded.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "world/people/jianghu_mgr.h"

namespace Tolvaran {

namespace {

void show(const char* message, const Str& name) { Stage::Get().ShowMessage(formatText(TFMgr::Get(message), name)); }

// A list that is not given asks for nothing.
bool matches(const List<int>& wanted, const List<int>& chosen) {
  if (!wanted) return true;
  int found = 0;
  for (int id : chosen) found += wanted.Contains(id);
  // Order does not count, but number does. With wanted {3, 5}, chosen {5, 3} gives found = 2 and
  // matches; {3} finds just 1, and {3, 5, 7} finds 2 but holds 3, so one clue too many spoils it.
  return found == wanted.Count() && found == chosen.Count();
}

// A line for each of the clues that calls for others which were not chosen.
std::string unsupported(const char* line, const List<int>& clues, List<int> JianghuClueData::*needs,
                        const List<int>& chosen) {
  std::string lines;
  // Ids without clue data are passed over. A clue that needs {4, 6} while chosen is {4} adds one
  // line, and it would still be one if both were absent.
  for (int id : clues)
    if (JianghuClueData* clue = JianghuMgr::sClues.get(id))
      if (std::ranges::any_of(clue->*needs, [&](int needed) { return !chosen.Contains(needed); }))
        lines += formatText(TFMgr::Get(line), clue->Title);
  return lines;
}

}  // namespace

Str JianghuMgr::GetClueTitle(int id) const {
  JianghuClueData* clue = GetClueData(id);
  return clue ? clue->Title : TFMgr::Get("丢失");
}

// Gives the name of the secret that the clue belongs to, not its kind as motive, person or
// evidence.
Str JianghuMgr::GetClueTypeName(int id) const {
  JianghuClueData* clue = GetClueData(id);
  JianghuSecretData* secret = clue ? GetSecretData(clue->Secret) : nullptr;
  return secret ? secret->Name : TFMgr::Get("丢失");
}

void JianghuMgr::UnLockClue(int id, bool msg) {
  JianghuClueData* clue = GetClueData(id);
  if (!clue) return KLog::Err("There is no clue {0}", id);
  if (IsClueUnLocked(id)) return;
  // Walks past entries of the same or a smaller type, so a clue lands behind the others of its
  // kind: with types 0, 0, 1, 2 and a new 1, at ends at 3.
  int at = 0;  // motives first, then people, then evidence
  while (at < UnLockClues.Count() && GetClueData(UnLockClues[at]) && GetClueData(UnLockClues[at])->Type <= clue->Type)
    ++at;
  UnLockClues.Insert(at, id);
  EventMgr::Instance->EventTrigger(g_emEvent::JiangTalkNewLine, nullptr,
                                   {Value(formatText(TFMgr::Get("【新线索·{0}】"), clue->Title))});
  if (msg) show("获得新的线索：\n[align=center][color=#306BC7]{0}[/color][/align]", clue->Title);
  NewStory = true;
}

JianghuSecretUnlockData* JianghuMgr::recordOf(int id) const {
  for (auto& record : UnLockSecrets)
    if (record->id == id) return record;
  return nullptr;
}

void JianghuMgr::tell(JianghuSecretData* secret) {
  if (!secret) return;
  if (!secret->MapStory.empty() && MapStoryMgr::Instance)
    MapStoryMgr::Instance->TriggerStorySelection(secret->MapStory, nullptr, "_InMap");
  if (!secret->DoLua.empty())
    Engine::guarded(secret->Name.sv(), [&] { LuaMgr::Instance->NpcDoLua(nullptr, secret->DoLua); });
}

void JianghuMgr::UnlockSecrect(int id, bool msg) {
  // Comes before the checks, so it is also called for ids that are unknown or already unlocked.
  DifficultyMgr::Instance->FinishMainTask(id);
  JianghuSecretData* secret = GetSecretData(id);
  if (!secret || IsSecretUnLocked(id)) return;
  auto record = make<JianghuSecretUnlockData>();
  record->id = id;
  // The record must be in place before tell and CheckFinaleAll, so that whatever they start can
  // already find it.
  UnLockSecrets.Add(record);
  if (msg) show("解锁新的隐秘：\n[align=center][color=#306BC7]{0}[/color][/align]", secret->Name);
  tell(secret);
  NewStory = true;
  World::Instance->CheckFinaleAll(0);
}

// The first fitting branch in table order wins, so a branch with open lists hides later ones that
// it also covers. Null means no fit or an unknown secret.
JianghuSecretData::Branch* JianghuMgr::CheckSecretTruth(int id, const List<int>& Motivation,
                                                        const List<int>& Participant, const List<int>& Evidence) const {
  JianghuSecretData* secret = GetSecretData(id);
  for (auto& branch : secret ? secret->Branchs : List<Ref<JianghuSecretData::Branch>>()) {
    auto& truth = *branch->Condition;
    // Evidence is IntList2 and participants are IntList3, against the order of the arguments.
    // Condition "1,2|3|4" fits motives {2, 1}, participants {3} and evidence {4}.
    if (matches(truth.IntList1, Motivation) && matches(truth.IntList2, Evidence) &&
        matches(truth.IntList3, Participant))
      return branch;
  }
  return nullptr;
}

JianghuSecretData::Branch* JianghuMgr::FindNearlBranch(int id, const List<int>& Participant) const {
  JianghuSecretData* secret = GetSecretData(id);
  // A branch without a participant list is skipped, because matches would accept any people for
  // it.
  for (auto& branch : secret ? secret->Branchs : List<Ref<JianghuSecretData::Branch>>())
    if (branch->Condition->IntList3 && matches(branch->Condition->IntList3, Participant)) return branch;
  return nullptr;
}

// Tests people, then motives, then evidence, and hints at the first that fails. Later hints rest
// on the branch that the people alone have picked out.
Str JianghuMgr::whatIsAmiss(int id, const List<int>& Motivation, const List<int>& Participant,
                            const List<int>& Evidence) const {
  auto near = FindNearlBranch(id, Participant);
  if (!near) return TFMgr::Get("这几个势力凑在一起，似乎有点不对劲。不知是少了什么线索，还是想得太多了。");
  if (!matches(near->Condition->IntList1, Motivation))
    return TFMgr::Get("感觉这些动机不太能认定他们跟此事的关系，或是想得太多了？\n").str() +
           unsupported("[{0}]缺少动机\n", Participant, &JianghuClueData::RelationMotivation, Motivation);
  if (matches(near->Condition->IntList2, Evidence)) return TFMgr::Get("有些问题似乎怎么都没办法想明白。");
  // Motives and participants can both call for evidence, so both are searched; the copy keeps the
  // caller's list as it was.
  List<int> claims = Motivation.copy();
  claims.AddRange(Participant);
  return TFMgr::Get("感觉这些证据不太能认定他们跟此事的关系，或是想得太多了？\n").str() +
         unsupported("[{0}]证据不足\n", claims, &JianghuClueData::RelationEvidence, Evidence);
}

void JianghuMgr::SecretChange2Branch(int id, JianghuSecretData::Branch* branch) {
  JianghuSecretUnlockData* record = recordOf(id);
  if (!record) return;
  AchievementMgr::unlock(AchievementId::Clue);
  record->point = branch->Point;
  // Runs the story and script of the outcome's secret without adding a record for it, unlike the
  // ids in UnLock below.
  if (branch->Point > 0) tell(GetSecretData(branch->Point));
  for (int secret : branch->UnLock->IntList1) UnlockSecrect(secret, true);
  for (int clue : branch->UnLock->IntList2) UnLockClue(clue, true);
  for (auto& name : branch->UnLock->StrList)
    if (int seed = introduce(name))
      show("解锁新的角色：\n[align=center][color=#306BC7]{0}[/color][/align]", GetJHNpcName(seed, true));
}

bool JianghuMgr::CheckRelationEvidence(int Eid, int to) const {
  // Evidence that no clue calls for goes with anything. If clue 5 is the one clue that lists
  // evidence 9, then 9 goes with 5 but not with 6.
  return !sEvidenceLink.ContainsKey(Eid) || sEvidenceLink[Eid].Contains(to);
}

}  // namespace Tolvaran
