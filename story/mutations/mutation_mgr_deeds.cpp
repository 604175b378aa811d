// What the game reports goes to the cards whose condition asks for it.
#include "core/log/log.h"
#include "defs/thing_def.h"
#include "game/game_time.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/npc_defs.h"
#include "story/enums/condition_type.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/mutation_mgr.h"
#include "things/item_thing.h"

namespace Tolvaran {
namespace {

using Deed = g_emConditionType;
using Condition = MutationConditionDef;

// For these four deeds forCardsOf walks its copy of the cards from back to front, for the others
// from front to back. The order matters where feeding one card has effects that reach the next.
bool newestFirst(Deed type) {
  return type == Deed::Eat || type == Deed::Damage || type == Deed::Sacrifice || type == Deed::Lua;
}

// The two "Up" deeds count the change and the other two the standing after it. Going from level 2
// to level 5 gives 3 for SchoolLevelUp but 5 for SchoolLevel, and a score that falls from 100 to
// 80 gives -20 for SchoolScoreUp.
float GetSchoolAddv(Deed type, int prevlevel, int nowlevel, float preScore, float nowScore) {
  switch (type) {
    case Deed::SchoolLevelUp: return float(nowlevel - prevlevel);
    case Deed::SchoolLevel: return float(nowlevel);
    case Deed::SchoolScoreUp: return nowScore - preScore;
    case Deed::SchoolScore: return nowScore;
    default: return 0;
  }
}

// Serves both as the round TryCheckMutationSchool makes and as the filter in feedSchool. A deed
// added here needs its own case in GetSchoolAddv, or it will count as 0.
constexpr Deed SchoolDeeds[] = {Deed::SchoolLevelUp, Deed::SchoolLevel, Deed::SchoolScoreUp, Deed::SchoolScore};

}  // namespace

// A null NPC gets false, so OnNpcEatItem can hand on the result of its cast without a check.
bool MutationMgr::IsNpcCanTriggerMutation(Npc* npc) {
  return npc && npc->get_IsRealPlayerThing() && !npc->get_IsLingShou();
}

// The one way from a reported deed to the cards. Callers put their own tests into feed, which gets
// each card together with its condition.
void MutationMgr::forCardsOf(Deed type, const std::function<void(Card&, Condition&)>& feed) {
  // Before the start nothing is counted, except for DEBUG, which TriggerDebugCondition may feed at
  // any time.
  if (!IsStarted() && type != Deed::DEBUG) return;
  List<Ref<Card>> cards = m_ConditionTypeCards.get(type).copy();  // an effect may end a card
  if (newestFirst(type)) cards.Reverse();
  // The try encloses the whole loop, so an exception ends the round: cards fed before it keep
  // their data, those after it are not fed, and the game event that reported the deed goes on.
  try {
    for (auto& card : cards) feed(*card, *card->get_ConditionDef());
  } catch (const std::exception& e) { KLog::Err("Mutations that count {0}: {1}", type, e.what()); }
}

// The eaten item is expected as the first argument. An empty list, or a first argument that is no
// ItemThing, counts nothing.
void MutationMgr::OnNpcEatItem(Thing* eater, const List<Value>& objs) {
  if (auto item = objs.empty() ? nullptr : as<ItemThing>(objs[0].toObject())) TryCheckMutationEat(as<Npc>(eater), item);
}

void MutationMgr::TryCheckMutationEat(Npc* target, ItemThing* item) {
  if (!IsNpcCanTriggerMutation(target)) return;
  forCardsOf(Deed::Eat, [&](Card& card, Condition& asks) {
    // A condition without an ItemChecker takes whatever is eaten. The data key is the name of the
    // item's def, so two items of the same def are counted under the same key.
    if (asks.admits(target) && (!asks.ItemChecker || asks.ItemChecker->CheckItem(item)))
      card.AddData(target, item->def->Name, 1);
  });
}

void MutationMgr::TryCheckMutationDamage(Npc* target, NpcDamage* npcDamage) {
  if (!IsNpcCanTriggerMutation(target)) return;
  forCardsOf(Deed::Damage, [&](Card& card, Condition& asks) {
    if (!asks.DamageChecker || asks.DamageChecker->CheckDamage(npcDamage))
      card.AddData(target, npcDamage->def->Name, 1);
  });
}

void MutationMgr::TryCheckMutationBrokenNeck(Npc* target, g_emGongStageLevel newLevel, g_emGongStageLevel oldLevel) {
  if (!IsNpcCanTriggerMutation(target)) return;
  forCardsOf(Deed::BrokenNeck, [&](Card& card, Condition& asks) {
    // CheckLevel takes the old level first, while this method takes the new one first. Both go in
    // as plain ints, so the compiler would not notice a swap.
    if (asks.admits(target) && (!asks.NeckChecker || asks.NeckChecker->CheckLevel(int(oldLevel), int(newLevel))))
      card.AddData(target, "", 1);
  });
}

void MutationMgr::MutationDeclaration(Npc* from, Npc* to, bool success) {
  if (!IsNpcCanTriggerMutation(from)) return;
  forCardsOf(Deed::Love, [&](Card& card, Condition& asks) {
    if (!asks.admits(from)) return;
    // The card is asked once for each side: true stands for the one who declares, false for the
    // one who hears it. Each side is entered with the other's ID as its key, so without a
    // LoveChecker one declaration makes two entries. Only the declaring NPC has to pass admits,
    // and the other must not be null, as its ID is read.
    if (!asks.LoveChecker || asks.LoveChecker->CheckLove(true, success)) card.AddData(from, to->ID, 1);
    if (!asks.LoveChecker || asks.LoveChecker->CheckLove(false, success)) card.AddData(to, from->ID, 1);
  });
}

// Allies help with what the whole sect is asked to do.
void MutationMgr::TryCheckMutationKill(Npc* killer, Npc* target, g_emKillKind killKind) {
  if (!killer || !killer->get_IsAlly()) return;
  forCardsOf(Deed::Kill, [&](Card& card, Condition& asks) {
    // A condition with OneOnly set narrows this again to NPCs who may trigger mutations
    // themselves, so an ally's kill is left out.
    if (asks.OneOnly >= 1 && !IsNpcCanTriggerMutation(killer)) return;
    // What admits looks at here is the one killed, not the killer, though the count goes to the
    // killer.
    if (asks.admits(target) && (!asks.KillChecker || asks.KillChecker->CheckKill(killKind, target)))
      card.AddData(killer, "", 1);
  });
}

// Both kinds of meditation share this and differ only in the deed they feed. The checker and the
// count use hours, so a sitting of one and a half times HourSeconds is tested and added as 1.5.
void MutationMgr::countMeditation(Deed type, Npc* target, float seconds) {
  if (!IsNpcCanTriggerMutation(target)) return;
  float hours = seconds / HourSeconds;
  forCardsOf(type, [&](Card& card, Condition& asks) {
    if (asks.admits(target) && (!asks.DaZuoChecker || asks.DaZuoChecker->CheckDazuo(hours)))
      card.AddData(target, "", hours);
  });
}
void MutationMgr::TryCheckMutationDaZuo(Npc* target, float seconds) { countMeditation(Deed::DaZuo, target, seconds); }
void MutationMgr::TryCheckMutationDaZuoSpecial(Npc* target, float seconds) {
  countMeditation(Deed::DaZuoSpecial, target, seconds);
}

// Works as countMeditation does, with the place and quality of the sleep as further things the
// checker may ask for. The amount added is again in hours, not in nights.
void MutationMgr::countSleep(Deed type, Npc* target, float seconds, g_emSleepPlace place, g_emSleepQuality quality) {
  if (!IsNpcCanTriggerMutation(target)) return;
  float hours = seconds / HourSeconds;
  forCardsOf(type, [&](Card& card, Condition& asks) {
    if (asks.admits(target) && (!asks.SleepChecker || asks.SleepChecker->CheckSleep(place, quality, hours)))
      card.AddData(target, "", hours);
  });
}
void MutationMgr::TryCheckMutationSleep(Npc* target, float seconds, g_emSleepPlace place, g_emSleepQuality quality) {
  countSleep(Deed::Sleep, target, seconds, place, quality);
}
void MutationMgr::TryCheckMutationSleepSpecial(Npc* target, float seconds, g_emSleepPlace place,
                                               g_emSleepQuality quality) {
  countSleep(Deed::SleepSpecial, target, seconds, place, quality);
}

void MutationMgr::TryCheckMutationJH(Deed type, Npc* target, Npc* talkTarget, ItemThing* gift) {
  if (!IsNpcCanTriggerMutation(target)) return;
  forCardsOf(type, [&](Card& card, Condition& asks) {
    // Only a gift has an item to test. The other three deeds come without one, so their
    // ItemChecker, if there is one, is not asked.
    if (type == Deed::SendGiftToJH && asks.ItemChecker && !asks.ItemChecker->CheckItem(gift)) return;
    if (asks.admits(target) && (!asks.JHNpcChecker || asks.JHNpcChecker->Check(talkTarget)))
      card.AddData(target, talkTarget->ID, 1);
  });
}
void MutationMgr::TalkToJHNpc(Npc* target, Npc* talkTarget, JHNpcData*) {
  TryCheckMutationJH(Deed::JustTalkJH, target, talkTarget);
}
void MutationMgr::InviteJHNpc(Npc* target, Npc* talkTarget, JHNpcData*) {
  TryCheckMutationJH(Deed::InviteJH, target, talkTarget);
}
void MutationMgr::UnlockJHNpcHeart(Npc* target, Npc* talkTarget, JHNpcData*) {
  TryCheckMutationJH(Deed::UnlockJHHeart, target, talkTarget);
}
void MutationMgr::SendGiftToJHNpc(Npc* target, Npc* talkTarget, JHNpcData*, ItemThing* gift) {
  TryCheckMutationJH(Deed::SendGiftToJH, target, talkTarget, gift);
}

// Works from the type of the card's own condition, so a card with no condition, or with one
// outside SchoolDeeds, is passed over. The entry has neither NPC nor key, since the deed belongs
// to the sect.
void MutationMgr::feedSchool(Card& card, int prevlevel, int nowlevel, float preScore, float nowScore) {
  Condition* asks = card.get_ConditionDef();
  if (!asks || std::ranges::count(SchoolDeeds, asks->Type) == 0) return;
  if (!asks->SchoolChecker || asks->SchoolChecker->Check(prevlevel, nowlevel, preScore, nowScore))
    card.AddData(nullptr, "", GetSchoolAddv(asks->Type, prevlevel, nowlevel, preScore, nowScore));
}

// Makes four rounds with the same numbers, one for each deed in SchoolDeeds, and feedSchool picks
// from them what the card's condition counts.
void MutationMgr::TryCheckMutationSchool(int prevlevel, int nowlevel, float preScore, float nowScore) {
  for (Deed type : SchoolDeeds)
    forCardsOf(type, [&](Card& card, Condition&) { feedSchool(card, prevlevel, nowlevel, preScore, nowScore); });
}

// A sacrifice of 3 is entered as one amount of 3, not as three entries.
void MutationMgr::TryCheckMutationSacrifice(int count) {
  forCardsOf(Deed::Sacrifice, [&](Card& card, Condition&) { card.AddData(nullptr, "", float(count)); });
}

void MutationMgr::TryCheckLuaCondition(Npc* npc, const Str& luaConditionKey, const Str& datakey, float value) {
  forCardsOf(Deed::Lua, [&](Card& card, Condition& asks) {
    // A condition that names no key never matches, even when the script passes an empty key
    // itself.
    if (!asks.LuaConditionKey.empty() && asks.LuaConditionKey == luaConditionKey) card.AddData(npc, datakey, value);
  });
}

void MutationMgr::TriggerDebugCondition(Npc* npc, const Str& key, float v) {
  forCardsOf(Deed::DEBUG, [&](Card& card, Condition&) { card.AddData(npc, key, v); });
}

}  // namespace Tolvaran
