// Gifts, invitations, and coins for the dragon.
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/enums/jh_npc_feature.h"
#include "world/people/belongings.h"
#include "world/people/conversation.h"
#include "world/people/facts.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using enum JianghuTalkData::Answer;

// Handles what the player hands over or proposes: a present, an invitation to the school, or a
// coin that starts a story. A present changes favour, may teach the player a taste of the person
// and may bring a treasure in return; the item is destroyed only afterwards, because the mutations
// still receive it. The order of this list matters, since a coin's place in it gives the number of
// its story.
const List<Str> Conversation::Coins{"Item_Yingbi1", "Item_Yingbi2", "Item_Yingbi3"};

static void takeAway(Npc* owner, ItemThing* item) {
  owner->Equip->UnEquipItem(item);
  ThingMgr::Instance->RemoveThing(item);
}

void Conversation::give(ItemThing* item) {
  // Without a seed nothing happens and the player keeps the item.
  if (targetseed < 1) return;
  GiveGift2Target(item);
  takeAway(player, item);
}

void Conversation::GiveGift2Target(ItemThing* item) {
  constexpr float Strongly = 25, Generous = 70;
  Str name = item->def->Name;
  int liked = targetdef->LikeItems.IndexOf(name), hated = targetdef->HateItems.IndexOf(name);
  // Liking wins if an item stands in both lists.
  int answer = liked >= 0 ? Success : hated >= 0 ? Failure : Neutral;
  Fact family = answer == Success ? Fact::LikeItem : Fact::HateItem;
  // The list of tastes may be longer than the family of facts. An item beyond the last place still
  // pleases or offends, but is not recorded.
  if (int place = answer == Success ? liked : hated; place >= 0 && place < familySize(family))
    JianghuMgr::Instance->AddKnowNpcData(targetseed, family + place, 0, name);
  say("Gift", answer, 0, item->GetName());
  // A liked item brings 20 to 30 favour after the random factor and a hated one costs as much;
  // others count by their rate.
  float pleasure = answer == Success ? Strongly : answer == Failure ? -Strongly : float(item->get_Rate());
  addFavour(pleasure * World::RandomRange(0.8f, 1.2f));
  if (answer == Success) {
    exploitWeakness(g_emJHNpc_Feature::Greedy, "{0}心防瓦解(贪婪)");
    // Favour is read after this gift has been added: 50 before and 25 gained is enough for a
    // present in return.
    if (Ref treasure = known().favour >= Generous && !is(g_emJHNpc_Feature::Greedy) ? RandomGift() : nullptr) {
      known().partWith(treasure);
      queue("[{0}将{1}赠与你]", treasure->GetName());
      target->Equip->UnEquipItem(treasure, true);
      treasure->SetCamp(g_emFightCamp::Player);
    }
  }
  MutationMgr::Instance->SendGiftToJHNpc(player, target, &known(), item);
}

ItemThing* Conversation::RandomGift() const {
  auto treasures = treasuresOf(target);
  return treasures.empty() ? nullptr : treasures[World::RandomRange(0, treasures.Count())].get();
}

void Conversation::Invite() {
  constexpr auto Invited = g_emNpcSpecailFlag::FLAG_BEJIANGHUINVITE;
  // Tested before the refusals, because a successful invitation also enters the person in the
  // leave list checked below.
  if (target->HasSpecialFlag(Invited)) return say("Invite", Neutral);
  if (targetseed < 1 || RuntimeVar::get_Var()->NoInviteNpc > 0 ||
      SchoolGlobleMgr::Instance->IsJianghuNpcLeave(targetseed))
    return say("Invite", Failure);
  say("Invite", Success);
  queue("{0}近期将会前往门派做客");
  GameEventMgr::Instance->addEventInDays(EventId::InvitedGuest, World::RandomRange(2.f, 5.f), {}, targetseed);
  target->AddSpecialFlag(Invited);
  SchoolGlobleMgr::Instance->AddJianghuNpcLeave(targetseed);
  AchievementMgr::unlock(AchievementId::FirstInvitation);
  MutationMgr::Instance->InviteJHNpc(player, target, &known());
}

void Conversation::offerCoin(ItemThing* coin) {
  // IndexOf() gives -1 for other items, so worth is 0 and the item is kept. The second coin has
  // index 1 and starts the story ending in 2.
  int worth = Coins.IndexOf(coin->def->Name) + 1;
  if (worth < 1) return;
  MapStoryMgr::Instance->TriggerStorySelection("Story_ZhuLongXuYuan_" + std::to_string(worth), player);
  takeAway(player, coin);
}

}  // namespace Tolvaran
