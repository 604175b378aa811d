// Small talk, and talk about people.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/game_watch.h"
#include "game/on_fight_map.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "things/item_thing.h"
#include "world/enums/jh_npc_feature.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/people/conversation.h"
#include "world/people/facts.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Feature = g_emJHNpc_Feature;
using enum JianghuTalkData::Answer;

// Runs ordinary conversation with the living: greetings and chat, news about other people, and
// questions about facts and whereabouts. TalkAbout() chooses the handler by the kind of topic, by
// whether it concerns the person himself, and by whether the player already knows the fact:
// unknown facts are asked for, known ones discussed. Handlers say a line by tag and answer, then
// adjust favour through gain() or lose(). Keys in known() mark what has been talked through, so
// the same matter is not rewarded twice.
constexpr int DaysBetweenRumours = 5;
constexpr float EndOfSmallTalk = 30, Gossips = 20, Confides = 50, Trusts = 60;  // favour

JianghuMgr& people() { return *JianghuMgr::Instance; }
Str nameOfPlace(const Str& place) {
  return place.empty() ? Str() : PlacesMgr::Instance->GetPlaceDef(place)->DisplayName;
}
// Person 12 at place A gives "12Track_A". Without a place the result is "12Track_", the common
// beginning of that person's track keys.
Str trackKey(int seed, const Str& place = {}) { return formatText("{0}Track_{1}", seed, place); }

// Takes the person spoken of first and the one who may know second, the reverse of the call
// inside. None means that he has no news.
Fact newsAbout(int other, int who) { return people().CheckNpcKnowOtherOnly(who, other, Fact::Feature, Fact::Secret3); }

// The good and the wicked each honour the fame of their own kind.
int respectBetween(Npc* a, Npc* b) {
  auto rankOf = [](Npc* npc) { return int(SchoolGlobleMgr::Instance->GetSchoolPrestigeRank(npc->GetSchoolID())); };
  int first = rankOf(a), second = rankOf(b);
  // Ranks from -1 to 1 count as unknown and give 1. Ranks 3 and 4 give 2, as do -3 and -4, while 3
  // and -4 give 0.
  return std::abs(first) < 2 || std::abs(second) < 2 ? 1 : (first > 0) == (second > 0) ? 2 : 0;
}

}  // namespace

// --- Small talk ---

void Conversation::JustTalk() {
  if (targetseed < 1) return say("Chat");
  // Read before greet(), which already works with known(); the choice of gain below depends on the
  // state before this talk.
  bool stranger = !get_targetdata();
  stranger ? greet() : chat();
  MutationMgr::Instance->TalkToJHNpc(player, target, &known());
  if (stranger) return gain(3, 5);
  // Small talk stops paying at 30 favour, so more has to come from gifts or from talk about facts.
  if (known().favour < EndOfSmallTalk) gain(3, 5);
  if (known().favour >= Trusts && known().get_HeartIsLock() && RuntimeVar::get_Var()->EasyHeartLock > 0) {
    UnlockTargetHeart();
    queue("{0}心防瓦解(和谐之世)");
  }
}

void Conversation::greet() {
  float charm = std::max(player->PropertyMgr->get_Charisma() - 6, 0.f);
  // Charisma of 6 or less adds nothing, and neither does respect of 0. With charisma 8, respect 2
  // and an enemy level of 3 it is 2 * 3 * 4 = 24, and social() of 10 adds 2 more; below 8 it takes
  // favour away.
  addFavour(float(respectBetween(target, player) * GameEventMgr::enemyLevel()) * charm * charm + (social() - 8));
  say("First");
  if (known().favour > 0) AddRsLine(TFMgr::Get("受门派影响力和个人能力影响，") + favourLine(known().favour));
}

void Conversation::chat() {
  exploitWeakness(Feature::Naive, "{0}心防瓦解(天真)");
  int today = World::Instance->DayCount;
  // A reference into SchoolMgr, so the waiting time is shared by all disciples: a rumour on day 10
  // blocks the next until day 15.
  int& lastRumour = SchoolMgr::Instance->TalkGetSecret;
  if (target->get_IsDisciple() && today - lastRumour >= DaysBetweenRumours && World::RandomRate(0.3f)) {
    lastRumour = today;
    return say("Secret");
  }
  if (mentionSomebody()) return;
  List<Str> tags{"Chat"};
  if (onFightMap() && FightMapMgr::MainMap) {
    Str place = FightMapMgr::MainMap->FromMap;
    int sect = JianghuMgr::JHNpcLocaltionSeed2School(targetseed);
    // Talk about the place is offered if the person's school number is 0, lies above 500 or is
    // that of the place. The empty check has to precede GetPlaceDef().
    if (!place.empty() && (sect == 0 || sect > 500 || sect == PlacesMgr::Instance->GetPlaceDef(place)->School))
      tags.Add("Chat_" + place.str());
  }
  if (Str name = SchoolGlobleMgr::Instance->GetJHNpcTemplateName(targetseed); !name.empty())
    tags.Add("Chat_Npc_" + name.str());
  AddTalkData(people().GetRandomTalk(tags, player, target));
}

// The person we talk with lets slip whom he cares about, or of whom he knows something.
bool Conversation::mentionSomebody() {
  std::vector<std::pair<int, Str>> mentions;
  const char* tag = "Interest";
  // Both searches go through the people the player has a record of, so nobody unheard of is
  // mentioned here.
  if (World::RandomRate(0.3f))
    for (auto& [seed, record] : people().KnowNpcData)
      if (seed != targetseed && people().CheckNpcInterestOther(targetseed, seed)) mentions.emplace_back(seed, Str());
  // Also reached when the first roll failed, and then needs a roll of its own along with enough
  // favour.
  if (mentions.empty() && known().favour >= Gossips && World::RandomRate(0.3f)) {
    tag = "Know";
    for (auto& [seed, record] : people().KnowNpcData)
      if (Fact fact = newsAbout(seed, targetseed); fact != Fact::None) mentions.emplace_back(seed, familyName(fact));
  }
  if (mentions.empty()) return false;
  auto& [seed, word] = mentions[World::RandomRange(0, int(mentions.size()))];
  say(tag, Neutral, seed, word);
  return true;
}

// --- About people ---

void Conversation::TalkAbout(SelectTargetData* data, const Str& word) {
  if (targetseed < 1) return JustTalk();
  // For secrets and clues this holds their id rather than a person's seed.
  int seed = data->lseed;
  Fact fact = data->type;
  if (data->kind == SelectTargetData::Secret) return TalkAboutSecret(people().GetSecretData(seed));
  if (data->kind == SelectTargetData::Clue) return TalkAboutClue(people().GetClueData(seed));
  if (fact == Fact::None) return seed == targetseed ? JustTalk() : talkAboutPerson(seed);
  bool weKnow = people().IsKnowNpc(seed, fact);
  if (fact == Fact::Track) return weKnow ? tellTrack(seed) : askTrack(seed);
  if (!weKnow) return askFor(seed, fact, word);
  seed == targetseed ? discussOwn(fact, word) : discussOthers(seed, fact, word);
}

Str Conversation::trustFor(const SelectTargetData& topic) const {
  constexpr float Never = 1000;
  const Fact fact = topic.type;
  if (topic.kind != SelectTargetData::Person || fact == Fact::None || !get_targetdata()) return {};
  const bool own = topic.lseed == targetseed, weKnow = people().IsKnowNpc(topic.lseed, fact);
  // Empty where asking no longer depends on trust, such as a fact of his own that was already
  // discussed.
  if (weKnow && (!own || fact == Fact::Track || known().CheckKnowKey(keyOf(targetseed, fact)))) return {};
  const Odds way = weKnow ? Odds::Discuss : own && fact != Fact::Track ? Odds::AskInPerson : Odds::AskOthers;
  const float base = oddsOf(fact, way);
  // Must follow the limits in askTrack(): at least 50 for whereabouts, and at most 60 for his own,
  // since from there on ask() is skipped. If trustTaken() gave 80, others would need 80 and he
  // himself 60.
  float needed = std::max(trustTaken(base), fact == Fact::Track ? Confides : 0);
  if (own && fact == Fact::Track) needed = std::min(needed, Trusts);
  if (base > Never) return TFMgr::Get("（自己不会说，要问认识的人）");
  return needed > 0 ? TFMgr::Get("（好感{0:F0}以下必遭拒绝，现为{1:F0}）", {needed, known().favour}) : Str();
}

void Conversation::talkAboutPerson(int seed) {
  // Failure only selects the text for somebody he cares about; no favour is lost.
  if (people().CheckNpcInterestOther(targetseed, seed)) return say("AboutNpc", Failure, seed);
  Fact fact = newsAbout(seed, targetseed);
  fact == Fact::None ? say("AboutNpc", Neutral, seed) : say("AboutNpc", Success, seed, familyName(fact));
}

void Conversation::askFor(int seed, Fact fact, const Str& word) {
  bool own = seed == targetseed;
  Fact family = familyOf(fact);
  Str tag = formatText("{0}_{1}_Ask", own ? "T" : "S", tagOf(fact));
  // Of the things that somebody likes, the person we ask may know another than the one we ask for.
  Fact told = own || people().CheckNpcKnowOther(targetseed, seed, fact)
                  ? fact
                  : people().GetNpcKnowByOtherMainType(targetseed, seed, fact);
  // Having no answer is Neutral and costs nothing, whereas a refusal below calls lose().
  if (told == Fact::None) return say(tag, Neutral, seed, word);
  if (ask(oddsOf(fact, own ? Odds::AskInPerson : Odds::AskOthers)) == Failure) {
    say(tag, Failure, seed, word);
    return lose();
  }
  // A thing he has given away, for instance in return for a present, can no longer be learned from
  // him.
  bool gone = family == Fact::Carry && people().meet(seed)->hasPartedWith(placeInFamily(told));
  if (gone || !people().UnLockNpcDataKnow(seed, told)) return say(tag, Neutral, seed, word);
  // Knowing that he has an art or a secret is not yet having it: that takes another talk.
  if (!own || (family != Fact::Esoterica && family != Fact::Secret)) known().AddKnowKey(keyOf(seed, fact));
  if (own && family == Fact::Hobby) breakHeart(Feature::Apathy, "{0}心防无法瓦解(冷漠)");
  // Describes the fact really told: asked for the second hobby, he may have answered with the
  // third.
  say(tag, Success, seed, people().GetNpcKnowDataDesc(seed, family, placeInFamily(told)));
  if (family != Fact::Hobby) return;
  Ref<JianghuNpcDef> def = people().GetJHNpcDataBySeed(seed);
  if (HobbyData* hobby = people().GetHobby(def->Hobby[placeInFamily(told)])) AddRsLine(hobby->GetHobbyTxt(def));
}

void Conversation::discussOwn(Fact fact, Str word) {
  Str tag = formatText("T_{0}_Discuss", tagOf(fact)), key = keyOf(targetseed, fact);
  // askFor() leaves this key unset for his own arts and secrets, as a set key would end their
  // discussion here before anything is handed over.
  if (known().CheckKnowKey(key) || !targetdef->DataExits(fact)) return say(tag, Neutral, targetseed, word);
  if (!roll(chanceAbove(oddsOf(fact, Odds::Discuss)))) {
    say(tag, Failure, targetseed, word);
    return lose();
  }
  // Stored only after the roll has succeeded, so a refused talk can be tried again.
  known().AddKnowKey(key);
  Fact family = familyOf(fact);
  // The index relies on DataExits() above. An id without clue data gives null, and the talk then
  // goes on with the plain word.
  auto clue = family == Fact::Secret ? people().GetClueData(targetdef->Secret[placeInFamily(fact)]) : nullptr;
  if (clue) word = formatText("[color=#ff0000]{0}[/color]", clue->Title);
  say(tag, Success, targetseed, word);
  gain(10, 19);
  if (clue) reveal(clue, "{0}成功从{1}口中得出想要的答案：\n{2}");
  if (family == Fact::Hobby) breakHeart(Feature::Apathy, "{0}心防无法瓦解(冷漠)");
  if (family == Fact::Esoterica)
    if (ItemThing* book = writeDownArt(std::max(JianghuNpcSeed::split(targetseed).l - 2, 1)))
      queue("{0}放下一本秘籍:《{1}》", book->GetName());
}

// Gossip pleases who knows the matter or cares about the person, but only once.
void Conversation::discussOthers(int seed, Fact fact, const Str& word) {
  Str tag = formatText("S_{0}_Discuss", tagOf(fact)), key = keyOf(seed, fact);
  bool heKnows = people().CheckNpcKnowOther(targetseed, seed, fact);
  if ((!heKnows && !people().CheckNpcInterestOther(targetseed, seed)) || known().CheckKnowKey(key))
    return say(tag, Neutral, seed, word);
  known().AddKnowKey(key);
  // The answer only chooses the text. Somebody who merely cares about the person brings the same
  // gain as one who knows the matter.
  say(tag, answerOf(heKnows), seed, word);
  gain(10, 19);
}

// --- Whereabouts ---

void Conversation::tellTrack(int seed) {
  bool own = seed == targetseed;
  Str place;
  // Fills place, which becomes part of the key. When the person moves on, the news can therefore
  // be told again.
  people().GetKnowNpcData(seed)->IsKnowInfo(Fact::Track, place);
  Str key = trackKey(seed, place);
  // About another person, Failure means that he has heard it already. About himself, it means that
  // he refuses to leave the fight map, and only this costs favour.
  int answer = Neutral;
  if (!own)
    answer = known().CheckKnowKey(key) ? Failure : people().CheckNpcInterestOther(targetseed, seed) ? Success : Neutral;
  else if (onFightMap() && (known().favour < Confides || known().CheckKnowKey("NotGo")))
    answer = Failure;
  else if (onFightMap() && !known().CheckKnowKey(key))
    answer = Success;
  say(own ? "TrackTellT" : "TrackTell", answer, seed, nameOfPlace(place));
  if (own && answer == Failure) lose();
  if (answer != Success) return;
  known().AddKnowKey(key, trackKey(seed));
  gain(10, 14);
}

void Conversation::askTrack(int seed) {
  bool own = seed == targetseed;
  const char* tag = own ? "TrackT" : "Track";
  // For whereabouts it counts whether he cares about the person, not whether he knows the fact.
  if (!own && !people().CheckNpcInterestOther(targetseed, seed)) return say(tag, Neutral, seed);
  // Below 50 favour nothing is rolled. From 60 he tells his own whereabouts with a chance of 1, or
  // 0.5 when wary; in the other cases ask() decides.
  bool willing = known().favour >= Confides &&
                 (own && known().favour >= Trusts ? roll(known().get_IsVigilance() ? 0.5f : 1)
                                                  : ask(oddsOf(Fact::Track, Odds::AskOthers)) == Success);
  if (!willing || !people().learn(seed, Fact::Track)) {
    say(tag, Failure, seed);
    return lose();
  }
  // Read after learn(), which has to come first for the record to hold the track.
  Str place = people().GetKnowNpcData(seed)->place;
  // Uses the same key as tellTrack(), so telling him this place afterwards brings no gain.
  known().AddKnowKey(trackKey(seed, place), trackKey(seed));
  say(tag, Success, seed, nameOfPlace(place));
}

}  // namespace Tolvaran
