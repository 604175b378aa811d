/*
 * Runs the exchanges of a talk and holds the rolls, favour changes and rewards that its topics
 * share. An exchange starts in say or AddTalkData, which fills in the texts, hands them to the
 * window through spoken and keeps the line in CurData. While CurData is set, results collect in
 * RsLine. Once the player has read the text, finishExchange closes the line and passes the results
 * on through noted. Most helpers need a target with a seed above 0, since targetdef is null
 * otherwise.
 */
#include "world/people/conversation.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/object/class.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/game_main.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/race_def.h"
#include "practice/enums/esoterica_type.h"
#include "practice/npc_practice.h"
#include "story/g_my_ubb.h"
#include "story/mutations/mutation_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/people/facts.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Line = JianghuTalkData;

// For the third person of whom the two speak.
Dict<Str, Str> wordsFor(int seed) {
  Ref<JianghuNpcDef> def = JianghuMgr::Instance->GetJHNpcDataBySeed(seed);
  int sect = JianghuMgr::JHNpcLocaltionSeed2School(seed);
  Str sectName = isSectOfTheWorld(sect) ? SchoolGlobleMgr::Instance->GetSchoolName(sect) : Str();
  // Without a sect name, Simplified Chinese leaves the word out, while other languages get a
  // translated phrase for having no sect.
  if (sectName.empty()) sectName = TFMgr::Instance->get_NotSimpleChinese() ? TFMgr::Get("无门无派") : Str("");
  return {{"[TIT]", TFMgr::Get(def->isFemale() ? "她" : "他")},
          {"[TITS]", TFMgr::Get(def->isFemale() ? "她的" : "他的")},
          {"[TNAME]", GMyUBB::WithoutTags(def->fullName())},
          {"[TSCHOOL]", sectName}};
}

// If parsing leaves nothing of a text that was not empty, the unparsed text is used, so the line
// does not vanish.
Str speechOf(Npc* speaker, const Str& text, Npc* other, const Str& word, const Dict<Str, Str>& words) {
  Str filled = GameDefine::GetFixedStory(speaker, text, other, word, words);
  Str told = filled.empty() ? filled : GMyUBB::ParseStory(filled, speaker, other);
  return told.empty() ? filled : GMyUBB::WithoutColors(told);
}

Str habit(const Str& noise) { return World::RandomRate(0.5f) ? noise : Str(); }
Str signs(Npc* npc) { return npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MUTE) ? TFMgr::Get("(手语)") : Str(); }

}  // namespace

void Conversation::open(Kind kind, Npc* target, Npc* player) {
  GException::G_Assert(target && player, "a talk takes two");
  Stage::Get().ShowWindow("Wnd_JianghuTalk", {Value(target), Value(player), Value(int(kind))});
}

Conversation::Conversation(Npc* target, Npc* player)
    : target(target), player(player), targetseed(target->get_JiangHuSeed()) {
  if (targetseed > 0) targetdef = JianghuMgr::Instance->GetJHNpcDataBySeed(targetseed);
}

JHNpcData* Conversation::get_targetdata() const {
  return targetseed > 0 ? JianghuMgr::Instance->GetKnowNpcData(targetseed) : nullptr;
}
JHNpcData& Conversation::known() const { return *JianghuMgr::Instance->meet(targetseed); }

// --- Exchanges ---

void Conversation::say(const Str& tag, int answer, int about, const Str& word) {
  AddTalkData(JianghuMgr::Instance->GetRandomTalk(tag, player, target), about, word, answer);
}

void Conversation::AddTalkData(Line* data, int tseed, const Str& txt, int type) {
  // Even without data a line is made, because a set CurData is what marks the exchange as unread
  // and makes results wait.
  CurData = data ? data : new Line;
  auto words = tseed >= 1 ? wordsFor(tseed) : Dict<Str, Str>::make();
  Str question = speechOf(player, CurData->Q, target, txt, words);
  Str answer = speechOf(target, CurData->GetA(type), player, txt, words);
  RaceDef &ours = *player->get_Race(), &his = *target->get_Race();
  Str habits[] = {habit(ours.TalkBefore), habit(ours.TalkAfter), habit(his.TalkBefore), habit(his.TalkAfter)};
  if (spoken)
    spoken(formatText("{0}:\n\t{6}{1}{7}{4}\n{2}:\n\t{8}{3}{5}{9}", player->GetName(), question, target->GetName(),
                      answer, signs(player), signs(target), habits[0], habits[1], habits[2], habits[3]));
  // Names are separated by a bar. A seed of 0 from introduce adds no result line.
  for (auto& name : splitText(CurData->UnlockNpc, "|"))
    if (int seed = JianghuMgr::Instance->introduce(name))
      AddRsLine(formatText(TFMgr::Get("解锁新的角色：{0}"), JianghuMgr::Instance->GetJHNpcName(seed, true)));
}

void Conversation::AddRsLine(const Str& rs, bool after) {
  // Outside an exchange a result goes to the window at once, unless the caller asks for it to
  // wait.
  if (CurData || after)
    RsLine.Add(rs);
  else if (noted)
    noted(rs);
}

void Conversation::AddAllRsLine() {
  // The list is taken out before the window is called, so lines added meanwhile do not disturb the
  // loop.
  for (auto& line : std::exchange(RsLine, nullptr))
    if (noted) noted(line);
}

bool Conversation::finishExchange() {
  // CurData is cleared first, so a result of TalkFinish goes straight to the window, ahead of the
  // waiting lines: with A queued and B returned, the window gets B, then A. On the farewell the
  // queued lines are not passed on.
  if (Ref<Line> read = std::exchange(CurData, nullptr)) {
    Str result = JianghuMgr::Instance->TalkFinish(read, target, player);
    if (result == "_Close") return false;
    if (!result.empty()) AddRsLine(result);
  }
  AddAllRsLine();
  return true;
}

// A language may take the sign, {3}, in place of the verb.
Str Conversation::favourLine(float change) const {
  // The verb carries the direction, so the number is shown without its sign: -7 reads as a
  // decrease of 7.
  return formatText(TFMgr::Get("{0}对门派好感{1}{2:F0}点"), target->GetName(), TFMgr::Get(change > 0 ? "增加" : "减少"),
                    std::abs(change), change > 0 ? "+" : "-");
}

void Conversation::queue(const char* line, const Str& second) {
  AddRsLine(formatText(TFMgr::Get(line), target->GetName(), second), true);
}

// --- What all topics share ---

Str Conversation::tagOf(Fact fact) { return findEnum("g_emJHNpcDataType")->nameOf(int(familyOf(fact))); }
// Names the exact fact, whereas tagOf names the family it belongs to.
Str Conversation::keyOf(int seed, Fact fact) {
  return formatText("{0}_{1}", seed, findEnum("g_emJHNpcDataType")->nameOf(int(fact)));
}

bool Conversation::roll(float chance) {
  if (GameMain::Instance->KnowEveryGod) chance = 1;
  // The second test makes sure that a chance of zero or less never succeeds, whatever the draw
  // says.
  return World::RandomRate(chance) && chance > 0;
}
int Conversation::answerOf(bool success) { return success ? Line::Success : Line::Failure; }

float Conversation::social() const {
  return float(player->PropertyMgr->SkillData->GetSkillLevel(g_emNpcSkillType::SocialContact));
}

// With base 50 and a social skill of 5, trustTaken is 35. Favour 40 then gives 0.5, 45 or more is
// certain, and 35 or less always fails.
float Conversation::chanceAbove(float base) const { return (known().favour - trustTaken(base)) / 10; }

// Vigilance halves the chance before it is capped, so favour 20 above the threshold still succeeds
// for certain: 2 becomes 1.
int Conversation::ask(float base) const {
  const float chance = chanceAbove(base);
  return answerOf(roll(known().get_IsVigilance() ? chance / 2 : chance));
}

void Conversation::addFavour(float change) { JianghuMgr::Instance->AddKnowNpcData(targetseed, Fact::None, change); }
// One is added because the upper bound is exclusive: gain(1, 3) can give 1, 2 or 3. For the same
// reason lose takes 5 to 9.
void Conversation::gain(int least, int most) { addFavour(float(World::RandomRange(least, most + 1))); }
void Conversation::lose() { addFavour(-float(World::RandomRange(5, 10))); }

void Conversation::UnlockTargetHeart() {
  known().UnlockHeart();
  MutationMgr::Instance->UnlockJHNpcHeart(player, target, &known());
}

// Each way to a heart fails with one character.
void Conversation::breakHeart(g_emJHNpc_Feature proof, const char* refusal) {
  if (is(proof)) return queue(refusal);
  UnlockTargetHeart();
  queue("{0}心防瓦解");
}

void Conversation::exploitWeakness(g_emJHNpc_Feature weakness, const char* line) {
  // The check of the lock keeps a heart that is already open from being unlocked and announced
  // again.
  if (!is(weakness) || !known().get_HeartIsLock() || !World::RandomRate(0.6f)) return;
  UnlockTargetHeart();
  queue(line);
}

// The secret art of whom we talk with, as a book at his feet. Null if he has none.
ItemThing* Conversation::writeDownArt(int stage) {
  auto art = targetdef->Esoterica;
  Map* map = World::Instance->map;
  ItemThing* book = nullptr;
  // An art with a name becomes the book of that name. One with only a type gets a custom book,
  // made from the target's name suffix and element.
  if (art && !art->Name.empty()) {
    book = ThingMgr::Instance->AddSysEsotericaItem(0, art->Name, map);
  } else if (art && art->Type != g_emEsotericaType::None) {
    book = ThingMgr::Instance->AddEsotericaItemCustomize(
        0, map, target->PropertyMgr->SuffixName, target->get_Practice()->gongElement(), art->Type,
        0.25f * float(JianghuNpcSeed::split(targetseed).l), 1, stage, {});
  }
  if (!book) return nullptr;
  book->SetCamp(g_emFightCamp::Player);
  map->DropItem(book, target->Key, {.beside = true, .click = true, .wait = 30});
  return book;
}

}  // namespace Tolvaran

#include "world/people/conversation.inc"
