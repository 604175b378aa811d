// Asking the living about clues and secrets. Who has something to hide grows wary.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "npc/npc.h"
#include "world/people/conversation.h"
#include "world/people/facts.h"

namespace Tolvaran {

namespace {

using Clue = JianghuClueData;
using enum JianghuTalkData::Answer;

// Lets the player question a living person about a clue or a secret, and chooses between a
// confession, wariness, a hint at something else and idle talk. Both entry points sort the clues
// the person holds through heldClues(): first those bearing on the topic, then those of another
// secret, and at last knowNothing(). Keys kept in known() remember what this person has already
// told, while JianghuMgr remembers what is unlocked; the two are tested separately.
constexpr float ToConfess = 140, ToSpeculate = 80;

Str clueKey(const Clue& clue) { return formatText("Clue_{0}", clue.Id); }

}  // namespace

// Keeps the order of the Secret list and drops ids without clue data, so which() can use its
// argument unchecked.
Conversation::Clues Conversation::heldClues(const std::function<bool(Clue&)>& which) const {
  Clues clues;
  for (int id : targetdef->Secret)
    if (Clue* clue = JianghuMgr::Instance->GetClueData(id); clue && which(*clue)) clues.push_back(clue);
  return clues;
}

// Evidence is only given to who asks about what it proves.
bool Conversation::leadsFrom(const Clue& held, const Clue& asked) {
  return held.Secret == asked.Secret &&
         (held.Type != Clue::Evidence || JianghuMgr::Instance->CheckRelationEvidence(held.Id, asked.Id));
}

void Conversation::reveal(Clue* clue, const char* line) {
  AddRsLine(formatText(TFMgr::Get(line), player->GetName(), target->GetName(), clue->GetTxt()), true);
  JianghuMgr::Instance->UnLockClue(clue->Id, false);
}

void Conversation::TalkAboutClue(Clue* clue) {
  GException::G_Assert(clue, "there is no such clue");
  Str word = clue->inSpeech(), key = clueKey(*clue);
  if (holds(clue)) {
    // A clue already talked through gives Neutral without asking again, so repeating it brings
    // neither new wariness nor another clue.
    int answer = known().CheckKnowKey(key) ? Neutral : ask(ToConfess);
    say("AboutClue_KnowClue", answer, 0, word);
    if (answer == Failure) known().EnterVigilance();
    if (answer != Success) return;
    auto further =
        heldClues([&](Clue& held) { return leadsFrom(held, *clue) && !JianghuMgr::Instance->IsClueUnLocked(held.Id); });
    if (!further.empty()) {
      known().AddKnowKey(clueKey(*further[0]));
      // The facts have three places for secrets, but the list may be longer: a clue at index 4 is
      // marked at place 2, the last.
      known().AddKnowKey(keyOf(targetseed, Fact::Secret + std::min(targetdef->Secret.IndexOf(further[0]->Id), 2)));
      reveal(further[0], "{0}成功从{1}口中得出想要的答案：\n{2}");
    }
    return known().AddKnowKey(key);
  }
  if (!heldClues([&](Clue& held) { return leadsFrom(held, *clue) && !known().CheckKnowKey(clueKey(held)); }).empty()) {
    // He grows wary whatever ask() returns, and no clue is revealed on this path.
    say("AboutClue_KnowSecrect", ask(ToConfess), 0, word);
    return known().EnterVigilance();
  }
  if (!hintAtOtherSecret(clue->Secret, "AboutClue_KnowOther", word)) knowNothing(key, "AboutClue_KnowNothing", word);
}

void Conversation::TalkAboutSecret(JianghuSecretData* secret) {
  GException::G_Assert(secret, "there is no such secret");
  auto untold = heldClues([&](Clue& held) {
    return held.Secret == secret->Id && held.Type != Clue::Evidence && !known().CheckKnowKey(clueKey(held));
  });
  if (!untold.empty()) {
    say("AboutSecret_KnowClue", ask(ToConfess), 0, secret->Name);
    known().EnterVigilance();
  } else if (!hintAtOtherSecret(secret->Id, "AboutSecret_KnowOther", secret->Name)) {
    knowNothing(formatText("Secrect_{0}", secret->Id), "AboutSecret_KnowNothing", secret->Name);
  }
}

bool Conversation::hintAtOtherSecret(int secret, const char* tag, const Str& word) {
  auto untold = heldClues([&](Clue& held) {
    return held.Secret != secret && held.Type != Clue::Evidence && !known().CheckKnowKey(clueKey(held));
  });
  // With nothing untold, ask() is not called. A refusal returns false as well, so the caller falls
  // back to knowNothing().
  if (untold.empty() || ask(ToConfess) != Success) return false;
  say(tag, Success, 0, word);
  return true;
}

// A person who has nothing to do with a clue enjoys the story of it.
void Conversation::knowNothing(const Str& key, const char* tag, const Str& word) {
  int answer = known().CheckKnowKey(key) ? Neutral : ask(ToSpeculate);
  say(tag, answer, 0, word);
  // Neutral pays nothing and stores no key. Failure still earns the smaller gain, and the key then
  // prevents a second reward.
  if (answer == Neutral) return;
  answer == Success ? gain(15, 19) : gain(5, 9);
  known().AddKnowKey(key);
}

}  // namespace Tolvaran
