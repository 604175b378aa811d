#pragma once
// A talk of one of ours with somebody of the outer world: what is said, and what comes of it. The window types the
// texts and passes on what the player chooses.
#include "world/people/jianghu_mgr.h"

namespace Tolvaran {

// What a talk can be about.
class SelectTargetData : public Object {
  GAME_CLASS(SelectTargetData)
 public:
  enum Kind { Secret, Person, Clue };

  int kind = Secret;
  g_emJHNpcDataType type = {};  // of a person: one fact
  int lseed = 0;                // the person's seed, or the id of the secret or clue

  SelectTargetData() = default;
  SelectTargetData(int kind, g_emJHNpcDataType type, int seed) : kind(kind), type(type), lseed(seed) {}
};

class Conversation : public Object {
  GAME_CLASS(Conversation)
 public:
  enum Kind { Plain = 0, Soul = 1, Conversion = 2, Dragon = 4 };
  HIDDEN static void open(Kind kind, Npc* target, Npc* player);  // in its window

  Ref<Npc> target;
  Ref<Npc> player;
  int targetseed = 0;  // 0: not of the outer world
  Ref<JianghuNpcDef> targetdef;
  bool mustexit = false;  // the soul has dispersed, or he is converted
  Action<Str> spoken;     // a new exchange begins
  Action<Str> noted;      // a line of results is to stand under it

  Conversation() = default;
  Conversation(Npc* target, Npc* player);
  JHNpcData* get_targetdata() const;  // null until we have met

  // --- Exchanges. Results wait until the exchange has been read. ---
  void say(const Str& tag, int answer = 0, int about = 0, const Str& word = {});
  void AddTalkData(OrNull<JianghuTalkData> data, int tseed = 0, const Str& txt = {}, int type = 0);
  void AddRsLine(const Str& rs, bool after = false);
  bool finishExchange();  // false: it was the farewell
  void noteFavourChange(float change) { AddRsLine(favourLine(change)); }

  // --- With the living (conversation_topics.cpp, conversation_clues.cpp) ---
  void JustTalk();
  void TalkAbout(SelectTargetData* data, const Str& word = {});
  void UnlockTargetHeart();
  HIDDEN Str trustFor(const SelectTargetData& topic) const;  // that it takes to be answered; empty: none, or who knows

  // --- Gifts and invitations (conversation_gifts.cpp) ---
  void give(ItemThing* item);
  void Invite();
  void offerCoin(ItemThing* coin);  // to the dragon
  static const List<Str> Coins;

  // --- With the dead, and as a god (conversation_souls.cpp) ---
  void LingHunTalkAbout(SelectTargetData* data, const Str& word = {});
  HIDDEN bool isBeyondSoul(const SelectTargetData& topic) const;  // it tells nothing new about itself
  float GetQuanHuaRate(g_emJHNpcDataType t) const;
  Str GetQuanHuaDesc(SelectTargetData* data) const;
  void QuanhuaTalkAbout(SelectTargetData* data, const Str& word = {});

 private:
  using Clues = std::vector<JianghuClueData*>;

  JHNpcData& known() const;
  bool is(g_emJHNpc_Feature feature) const { return targetdef->Feature == feature; }
  void queue(const char* line, const Str& second = {});  // {0}: his name
  void AddAllRsLine();
  Str favourLine(float change) const;
  static bool roll(float chance);
  static int answerOf(bool success);
  float social() const;
  float trustTaken(float base) const { return base - social() * 3; }  // below it he always refuses
  float chanceAbove(float base) const;
  int ask(float base) const;
  void addFavour(float change);
  void gain(int least, int most);
  void lose();
  void breakHeart(g_emJHNpc_Feature proof, const char* refusal);
  void exploitWeakness(g_emJHNpc_Feature weakness, const char* line);
  ItemThing* writeDownArt(int stage);
  static Str tagOf(g_emJHNpcDataType fact);
  static Str keyOf(int seed, g_emJHNpcDataType fact);

  void greet();
  void chat();
  bool mentionSomebody();
  void talkAboutPerson(int seed);
  void askFor(int seed, g_emJHNpcDataType fact, const Str& word);
  void discussOwn(g_emJHNpcDataType fact, Str word);
  void discussOthers(int seed, g_emJHNpcDataType fact, const Str& word);
  void tellTrack(int seed);
  void askTrack(int seed);

  Clues heldClues(const std::function<bool(JianghuClueData&)>& which) const;
  static bool leadsFrom(const JianghuClueData& held, const JianghuClueData& asked);
  bool holds(JianghuClueData* clue) const { return targetdef->Secret.Contains(clue->Id); }
  void reveal(JianghuClueData* clue, const char* line);
  void TalkAboutClue(JianghuClueData* clue);
  void TalkAboutSecret(JianghuSecretData* secret);
  bool hintAtOtherSecret(int secret, const char* tag, const Str& word);
  void knowNothing(const Str& key, const char* tag, const Str& word);

  void GiveGift2Target(ItemThing* item);
  ItemThing* RandomGift() const;

  void SubCorpseTime(float t);
  int shakeSoul(float chance);
  bool soulYields(float locked, float open) const;
  bool wringOut(int seed, g_emJHNpcDataType fact);
  void askSoulAboutItself(g_emJHNpcDataType fact, const Str& word);
  void askSoulAboutPerson(int seed);
  void askSoulAboutFact(int seed, g_emJHNpcDataType fact);
  void LingHunTalkAboutSecret(JianghuSecretData* secret);
  void LinghunTalkAboutClue(JianghuClueData* clue);
  void squeeze(const Clues& clues, bool yields, const char* tag, const Str& word, const char* line);
  void convert(g_emJHNpcDataType argument);

  Ref<JianghuTalkData> CurData;  // not yet read to its end
  List<Str> RsLine;
};

}  // namespace Tolvaran
