// Questioning the soul of somebody who has died, and converting the living.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/enums/jh_npc_feature.h"
#include "world/people/conversation.h"
#include "world/people/facts.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Clue = JianghuClueData;
using enum JianghuTalkData::Answer;

// Questions the soul of a dead person against a running clock, and tries to convert a living one
// to the player's god. LingHunTalkAbout() sends a topic to one of the soul handlers, which first
// take their price from CorpseTime and then roll, mostly with worse odds while the heart is
// locked. What is won goes to JianghuMgr as facts or unlocked clues. Conversion turns a known fact
// into a chance; success removes the person from the map and ends the talk through mustexit.
constexpr float Dispersed = 0.1f, HardQuestion = 10, EasyQuestion = 2;  // seconds of the soul
constexpr const char* GotClue = "{0}从{1}口中得到一个线索：\n{2}";
constexpr const char* GotAnswer = "{0}成功从{1}口中得出想要的答案：\n{2}";

JianghuMgr& people() { return *JianghuMgr::Instance; }
bool isNew(const Clue& clue) { return !people().IsClueUnLocked(clue.Id); }
// Evidence is left out here because it is given only for a clue that it proves, which leadsFrom()
// checks.
bool isNewLead(const Clue& clue) { return clue.Type != Clue::Evidence && isNew(clue); }

}  // namespace

// --- Souls ---

void Conversation::SubCorpseTime(float t) { target->CorpseTime = std::max(target->CorpseTime - t, Dispersed); }

// Success means that the roll succeeded and breakHeart() was called. The caller gets no fact from
// it, only an answer to say.
int Conversation::shakeSoul(float chance) {
  if (chance <= 0 || !World::RandomRate(chance)) return Failure;
  breakHeart(g_emJHNpc_Feature::Tenacity, "{0}心防无法瓦解(坚韧)");
  return Success;
}

bool Conversation::soulYields(float locked, float open) const {
  return roll(known().get_HeartIsLock() ? locked : open);
}

// True only for a fact that is new to the player and was really learned, so a known fact yields no
// second message.
bool Conversation::wringOut(int seed, Fact fact) {
  if (people().IsKnowNpc(seed, fact) || !people().learn(seed, fact)) return false;
  AddRsLine(formatText(TFMgr::Get("获得{0}关于{1}的消息"), people().GetJHNpcName(seed, true), familyName(fact)), true);
  return true;
}

void Conversation::LingHunTalkAbout(SelectTargetData* data, const Str& word) {
  if (targetseed < 1) return;
  // SubCorpseTime() stops at exactly this value. With 11 seconds left, a hard question leaves 1
  // and the next leaves 0.1; both are still answered, and the one after them ends the talk.
  if (target->CorpseTime <= Dispersed) {
    mustexit = true;
    return say("LingHun_Die");
  }
  people().meet(targetseed);
  // Must come before the handlers, since they read the heart lock to choose their odds and texts.
  exploitWeakness(g_emJHNpc_Feature::Weak, "{0}心防瓦解(软弱)");
  int seed = data->lseed;
  if (data->kind == SelectTargetData::Secret) return LingHunTalkAboutSecret(people().GetSecretData(seed));
  if (data->kind == SelectTargetData::Clue) return LinghunTalkAboutClue(people().GetClueData(seed));
  if (data->kind != SelectTargetData::Person) return;
  if (seed == targetseed) return askSoulAboutItself(data->type, word);
  data->type == Fact::None ? askSoulAboutPerson(seed) : askSoulAboutFact(seed, data->type);
}

// Finds out without spending time whether a question about the soul itself concerns a fact the
// player has yet to learn.
bool Conversation::isBeyondSoul(const SelectTargetData& topic) const {
  return topic.kind == SelectTargetData::Person && topic.lseed == targetseed && topic.type != Fact::None &&
         !people().IsKnowNpc(targetseed, topic.type);
}

void Conversation::askSoulAboutItself(Fact fact, const Str& word) {
  SubCorpseTime(HardQuestion);
  bool locked = known().get_HeartIsLock();
  if (fact == Fact::None) return say("LingHun_AskNpc", locked ? shakeSoul(0.01f) : Neutral, targetseed);
  // The time is already spent when this is found out.
  if (!known().IsKnowInfo(fact)) {
    say("LingHun_DontKnow", Neutral, targetseed, word);
    return AddRsLine(TFMgr::Get("写着“???”的事问不出来。不如问隐秘、线索，或者他认识的人"), true);
  }
  Str tag = formatText("LingHun_{0}{1}", tagOf(fact), locked ? "" : "_Open");
  // A locked heart gives no content here. The question can at most shake the soul, and the matter
  // has to be asked again once the heart is open.
  if (locked) return say(tag, shakeSoul(oddsOf(fact, Odds::SoulBreaks)), targetseed, word);

  if (familyOf(fact) == Fact::Secret && targetdef->DataExits(fact)) {
    // DataExits() above has to hold before the place is used as an index. The clue may still lack
    // data, hence the null check below.
    Clue* clue = people().GetClueData(targetdef->Secret[placeInFamily(fact)]);
    bool yields = clue && isNew(*clue);
    say(tag, answerOf(yields), targetseed, word);
    if (yields) reveal(clue, GotClue);
  } else if (fact == Fact::Esoterica) {
    Str key = keyOf(targetseed, fact);
    if (known().CheckKnowKey(key)) return say(tag, Failure, targetseed, word);
    // Stored before the book is written, so a second question fails even if no book came of the
    // first.
    known().AddKnowKey(key);
    // Passes l unreduced, whereas the living in discussOwn() write with l - 2.
    if (ItemThing* book = writeDownArt(JianghuNpcSeed::split(targetseed).l))
      AddRsLine(formatText(TFMgr::Get("获得秘籍:《{0}》"), book->GetName()), true);
    say(tag, targetdef->Esoterica ? Success : Neutral, targetseed, word);
  } else {
    say(tag, Neutral, targetseed, word);
  }
}

void Conversation::askSoulAboutPerson(int seed) {
  // One price covers the whole range of facts tried below.
  SubCorpseTime(HardQuestion);
  int answer = Neutral;
  for (Fact fact = Fact::Feature; fact <= Fact::Track; fact = fact + 1)
    if (people().CheckNpcKnowOther(targetseed, seed, fact)) answer = answerOf(wringOut(seed, fact));
  say("LingHun_AskTNpc", answer, seed);
}

void Conversation::askSoulAboutFact(int seed, Fact fact) {
  SubCorpseTime(EasyQuestion);
  bool secret = familyOf(fact) == Fact::Secret;
  // May name another fact of the same family than the one asked for, if that is the one the soul
  // knows.
  Fact told = people().GetNpcKnowByOtherMainType(targetseed, seed, fact);
  int answer = Neutral;
  if (told != Fact::None && people().UnLockNpcDataKnow(seed, told, true)) {
    // A secret behind a locked heart is held back in four cases out of five, and wringOut() is
    // then not called, so nothing is learned.
    bool resists = secret && known().get_HeartIsLock() && !World::RandomRate(0.2f);
    answer = answerOf(!resists && wringOut(seed, told));
  }
  say(secret ? "LingHun_AskTNpcSecret" : "LingHun_AskTNpcData", answer, seed, familyName(fact));
}

void Conversation::squeeze(const Clues& clues, bool yields, const char* tag, const Str& word, const char* line) {
  // Neutral means that the soul gave way but had nothing new. On Success the whole list is
  // revealed, unlike with the living, who give one clue at a time.
  say(tag, !yields ? Failure : clues.empty() ? Neutral : Success, 0, word);
  if (yields)
    for (Clue* clue : clues) reveal(clue, line);
}

void Conversation::LingHunTalkAboutSecret(JianghuSecretData* secret) {
  GException::G_Assert(secret, "there is no such secret");
  SubCorpseTime(EasyQuestion);
  Clues leads = heldClues([&](Clue& held) { return held.Secret == secret->Id && isNewLead(held); });
  // An open heart gives up its new leads on this secret with a chance of 1, a locked one with 0.1.
  if (!leads.empty()) return squeeze(leads, soulYields(0.1f, 1), "LingHun_KnowSecret", secret->Name, GotClue);
  // None of these can belong to the secret asked about, since the search above found nothing.
  leads = heldClues(isNewLead);
  if (leads.empty() || !known().get_HeartIsLock())
    return squeeze(leads, !leads.empty() && roll(0.5f), "LingHun_KnowOtherSecret_Open", secret->Name, GotClue);

  int answer = Failure;
  if (roll(0.05f)) {
    // Here the clue itself stays hidden: the player learns only that the person has a secret at
    // this place. Places beyond the family's size have no fact to record and end as Neutral.
    int place = targetdef->Secret.IndexOf(leads[0]->Id);
    answer = place < familySize(Fact::Secret) && !known().IsKnowInfo(Fact::Secret + place) ? Success : Neutral;
    if (answer == Success) {
      people().AddKnowNpcData(targetseed, Fact::Secret + place);
      queue("获得{0}新的隐秘信息");
    }
  }
  say("LingHun_KnowOtherSecret_Close", answer, 0, secret->Name);
}

void Conversation::LinghunTalkAboutClue(Clue* clue) {
  GException::G_Assert(clue, "there is no such clue");
  SubCorpseTime(EasyQuestion);
  Str word = clue->inSpeech();
  if (targetdef->Secret.empty()) return say("LingHun_KnowOtherClue", Failure, 0, word);
  Clues related = heldClues([&](Clue& held) { return leadsFrom(held, *clue) && isNew(held); });
  // The list may be empty for a holder whose related clues are all unlocked; squeeze() then
  // answers Neutral if he yields.
  if (holds(clue)) return squeeze(related, soulYields(0.05f, 0.5f), "LingHun_KnowClue", word, GotAnswer);
  if (!related.empty()) return squeeze(related, soulYields(0.01f, 0.1f), "LingHun_DontKnowClue", word, GotAnswer);
  Clues others = heldClues([&](Clue& held) { return held.Secret != clue->Secret && isNewLead(held); });
  // Clues of another secret are the last resort, and a locked heart gets a chance of 0 for them.
  if (!others.empty()) return squeeze(others, soulYields(0, 0.25f), "LingHun_KnowOtherClue", word, GotClue);
  say("LingHun_KnowClue", answerOf(soulYields(0.05f, 0.5f)), 0, word);
}

// --- Conversion ---

float Conversation::GetQuanHuaRate(Fact t) const {
  if (t == Fact::None) return 0;
  JHNpcData* record = get_targetdata();
  auto stageOf = [](Npc* npc) { return int(npc->get_Practice()->get_GongStateLevel()); };
  float awe = float(stageOf(player) - (target->get_IsDisciple() ? stageOf(target) : 0)) * 20;
  // The lock swings the result by 100 points, which is a whole 1.0 of chance. Somebody without a
  // record counts as locked, with no favour and no wariness.
  float reserve = !record || record->get_HeartIsLock() ? 50 : -50;
  float points = awe + player->PropertyMgr->get_Charisma() * 8 + social() * 3 + (record ? record->favour : 0) -
                 oddsOf(t, Odds::Conversion) - reserve;
  // Example: awe 60, charisma 8, social() 10, favour 40 and odds of 150 give 60 + 64 + 30 + 40 -
  // 150 = 44. An open heart makes it 94, so 0.94, or 0.47 when wary; a locked one makes it -6, so
  // -0.06.
  return points / (record && record->get_IsVigilance() ? 2.f : 1.f) / 100;
}

Str Conversation::GetQuanHuaDesc(SelectTargetData* data) const {
  // The same conditions as in QuanhuaTalkAbout(), so that the text describes the chance that is
  // rolled there.
  bool usable = data->type != Fact::Track && people().IsKnowNpc(targetseed, data->type);
  return TFMgr::Get(GameDefine::GetValueByMap(GameDefine::QuanhuaRate2Desc, usable ? GetQuanHuaRate(data->type) : 0));
}

void Conversation::QuanhuaTalkAbout(SelectTargetData* data, const Str& word) {
  if (targetseed < 1 || mustexit) return;
  people().meet(targetseed);
  Fact fact = data->type;
  bool weKnow = people().IsKnowNpc(targetseed, fact);
  bool convinced = fact != Fact::Track && roll(weKnow ? GetQuanHuaRate(fact) : 0);
  say("God_Quanhua_" + tagOf(weKnow ? fact : Fact::None).str(), answerOf(convinced), 0, word);
  // A failed attempt costs a tenth of the fact's odds: 150 takes 15 favour.
  convinced ? convert(fact) : addFavour(-oddsOf(fact, Odds::Conversion) / 10);
}

// The person we talk with leaves the world for the god's realm.
void Conversation::convert(Fact argument) {
  GodPractice* god = player->get_Practice()->GodPracticeData;
  if (!god) return;
  if (god->lisCoreBelievers.Count() >= god->get_MaxCoreBelieverCount())
    return queue("{0}愿意追随{1}，但神国已容不下更多核心信徒", player->GetName());
  // Odds of 150 add 0.05 to the fate between the two. Both are read while the person still exists.
  god->AddCoreBeliever(target,
                       (oddsOf(argument, Odds::Conversion) - 100) / 1000 + people().GetFateBetween(player, target));
  SchoolGlobleMgr::Instance->RobSchoolNpc(target);
  people().KnowNpcAllData(targetseed, false);
  queue("成功劝化{0}，{0}进入{1}神国并成为核心信徒", player->GetName());
  SchoolGlobleMgr::Instance->SaveJianghuNpcDie(targetseed, true);
  // Comes after the last use of target. mustexit then keeps QuanhuaTalkAbout() from working on
  // somebody who is gone.
  ThingMgr::Instance->RemoveThing(target, true);
  mustexit = true;
}

}  // namespace Tolvaran
