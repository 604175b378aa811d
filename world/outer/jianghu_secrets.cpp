// Secrets among the people of the outer world, and the clues that lead to the truth.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "world/outer/jianghu_mgr.h"

namespace Tolvaran {

namespace {

// The message is looked up as the key of its translation first and filled in afterwards, so the
// {0} must survive in every language.
void show(const char* message, const Str& name) { Stage::Get().ShowMessage(formatText(TFMgr::Get(message), name)); }

// A list that is not given asks for nothing.
bool matches(const List<int>& wanted, const List<int>& chosen) {
  if (!wanted) return true;
  // The order of the ids does not matter, but both lists must hold the same ones: wanted {3, 5}
  // accepts {5, 3} and refuses {3} as well as {3, 5, 8}. Counting hits relies on the ids in a list
  // being distinct.
  int found = 0;
  for (int id : chosen) found += wanted.Contains(id);
  return found == wanted.Count() && found == chosen.Count();
}

}  // namespace

Str JianghuMgr::GetClueTitle(int id) const {
  JianghuClueData* clue = GetClueData(id);
  return clue ? clue->Title : TFMgr::Get("丢失");
}

Str JianghuMgr::GetClueTypeName(int id) const {
  JianghuClueData* clue = GetClueData(id);
  // The type shown for a clue is the name of the secret it belongs to. A missing clue and a
  // missing secret share the same fallback text.
  JianghuSecretData* secret = clue ? GetSecretData(clue->Secret) : nullptr;
  return secret ? secret->Name : TFMgr::Get("丢失");
}

void JianghuMgr::UnLockClue(int id, bool msg) {
  JianghuClueData* clue = GetClueData(id);
  if (!clue || IsClueUnLocked(id)) return;
  int at = 0;  // motives first, then people, then evidence
  // Passing over equal types keeps clues of one type in the order they were found. With types 0,
  // 0, 2 in the list, a new clue of type 1 goes in at index 2. A listed clue without data stops
  // the search.
  while (at < UnLockClues.Count() && GetClueData(UnLockClues[at]) && GetClueData(UnLockClues[at])->Type <= clue->Type)
    ++at;
  UnLockClues.Insert(at, id);
  // Raised whatever msg says; msg governs only the message on screen.
  EventMgr::Instance->EventTrigger(g_emEvent::JiangTalkNewLine, nullptr,
                                   {Value(formatText(TFMgr::Get("【新线索·{0}】"), clue->Title))});
  if (msg) show("获得新的线索：\n[align=center][color=#306BC7]{0}[/color][/align]", clue->Title);
  NewStory = true;
}

// Null means the secret is still locked, which is how IsSecretUnLocked uses it.
JianghuSecretUnlockData* JianghuMgr::recordOf(int id) const {
  for (auto& record : UnLockSecrets)
    if (record->id == id) return record;
  return nullptr;
}

void JianghuMgr::tell(JianghuSecretData* secret) {
  // A branch may point to a number for which there is no secret.
  if (!secret) return;
  if (!secret->MapStory.empty() && MapStoryMgr::Instance)
    MapStoryMgr::Instance->TriggerStorySelection(secret->MapStory, nullptr);
  if (!secret->DoLua.empty()) LuaMgr::Instance->DoString(secret->DoLua);
}

void JianghuMgr::UnlockSecrect(int id, bool msg) {
  // Stands before the checks, so the task is reported even for a secret that is unknown or already
  // unlocked.
  DifficultyMgr::Instance->FinishMainTask(id);
  JianghuSecretData* secret = GetSecretData(id);
  if (!secret || IsSecretUnLocked(id)) return;
  auto record = make<JianghuSecretUnlockData>();
  record->id = id;
  // The record must be in the list before tell runs: a script started there that unlocks the same
  // secret again then finds it and stops.
  UnLockSecrets.Add(record);
  if (msg) show("解锁新的隐秘：\n[align=center][color=#306BC7]{0}[/color][/align]", secret->Name);
  tell(secret);
  NewStory = true;
  World::Instance->CheckFinaleAll(0);
}

// Returns the first branch, in table order, whose motives, evidence and people all match, or null
// if there is none or the secret is unknown.
JianghuSecretData::Branch* JianghuMgr::CheckSecretTruth(int id, const List<int>& Motivation,
                                                        const List<int>& Participant, const List<int>& Evidence) const {
  JianghuSecretData* secret = GetSecretData(id);
  for (auto& branch : secret ? secret->Branchs : List<Ref<JianghuSecretData::Branch>>()) {
    auto& truth = *branch->Condition;
    if (matches(truth.IntList1, Motivation) && matches(truth.IntList2, Evidence) &&
        matches(truth.IntList3, Participant))
      return branch;
  }
  return nullptr;
}

// Compares the people alone. A branch that names no people is passed over here, since matches
// would accept any choice for it.
JianghuSecretData::Branch* JianghuMgr::FindNearlBranch(int id, const List<int>& Participant) const {
  JianghuSecretData* secret = GetSecretData(id);
  for (auto& branch : secret ? secret->Branchs : List<Ref<JianghuSecretData::Branch>>())
    if (branch->Condition->IntList3 && matches(branch->Condition->IntList3, Participant)) return branch;
  return nullptr;
}

void JianghuMgr::SecretChange2Branch(int id, JianghuSecretData::Branch* branch) {
  JianghuSecretUnlockData* record = recordOf(id);
  // A secret that is still locked cannot be turned to a branch, and nothing is unlocked for it.
  if (!record) return;
  AchievementMgr::unlock(AchievementId::Clue);
  record->point = branch->Point;
  // The secret the branch leads to has its story told but gets no record of its own here; only
  // those listed in UnLock are unlocked.
  if (branch->Point > 0) tell(GetSecretData(branch->Point));
  for (int secret : branch->UnLock->IntList1) UnlockSecrect(secret, true);
  for (int clue : branch->UnLock->IntList2) UnLockClue(clue, true);
  if (!branch->UnLock->StrList.empty()) LATER("people of the outer world who are known by name");
}

bool JianghuMgr::CheckRelationEvidence(int Eid, int to) const {
  // Evidence that no clue refers to counts as related to everything. Asking ContainsKey first also
  // keeps the index operator from adding an empty entry, which would turn later answers to false.
  return !sEvidenceLink.ContainsKey(Eid) || sEvidenceLink[Eid].Contains(to);
}

}  // namespace Tolvaran
