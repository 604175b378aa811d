// While a god listens, his believers' wishes come; afterwards they fade.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/random/seeded_stream.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/world.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/gods/god_wish_def.h"
#include "practice/gods/god_wish_offer.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"

namespace Tolvaran {

namespace {

// First value of a GodWishChanged event; the second is the id of the wish.
constexpr int Came = 0, Went = 1;
// The stream for draws that must repeat for a given wish. Seeding and drawing have to name the
// same one.
constexpr auto OfWishes = GMathUtl::RandomType::emGodWish;

}  // namespace

void GodPractice::ListenGodWish(float dt) {
  if (ListenKeep > 0) ListenKeep -= dt;
  // lastdt is the wait until the next beat, drawn anew each time, so wishes come and go at uneven
  // moments.
  if ((getwish += dt) < lastdt) return;
  lastdt = World::RandomRange(0.1f, 0.5f);
  getwish = 0;
  if (ListenKeep <= 0) {
    // One wish goes per beat, the oldest first, so they fade one by one once listening ends.
    if (!mapGodWishes.empty()) RemoveGodWishByIndex(0);
  } else if (Buildings.Count() > 0) {
    for (int wishes = World::RandomRate(0.3f) ? 2 : 1; wishes > 0; --wishes) hearWish();
  }
}

void GodPractice::hearWish() {
  // The believer is a position in lisCoreBelievers, or -1 when the wish comes from the people.
  const int id = ++WishMID, believer = RandomCoreBelieverWish();
  if (const int wish = PracticeMgr::Instance->RandomGodWish(believer >= 0); wish > 0) {
    if (believer >= 0) lisCoreBelievers[believer]->lwday = World::Instance->DayCount;
    // An entry holds the wish's id, the id of its def and, for a core believer only, his position
    // in the list. Later code tells the two sorts apart by the entry's length, and that position
    // must still fit while the wish waits.
    mapGodWishes.Add(believer >= 0 ? List<int>{id, wish, believer} : List<int>{id, wish});
  }
  told(g_emEvent::GodWishChanged, {Came, id});
  // With 8 buildings 5 wishes may wait, with 20 it is 10. Each call adds one at most, so dropping
  // the oldest is enough.
  if (mapGodWishes.Count() > std::max(5, Buildings.Count() / 2)) RemoveGodWishByIndex(0);
}

int GodPractice::RandomCoreBelieverWish() {
  for (int i = 0; i < lisCoreBelievers.Count(); ++i) {
    const GCityCoreBeliever& believer = *lisCoreBelievers[i];
    // Counted from the later of the two days, so a wish just made starts the wait again. After 30
    // days the chance is 30 * 0.0001 = 0.003 per call. The first believer to hit ends the search,
    // and wcount rises on granting, not on hearing.
    const int days = World::Instance->DayCount - std::max(believer.lwday, believer.dayadd);
    if (believer.wcount < WishesOfBeliever && days > 0 && World::RandomRate(float(days) * 0.0001f)) return i;
  }
  return -1;
}

List<int> GodPractice::GetWishData(int id) const {
  for (auto& wish : mapGodWishes)
    if (wish[0] == id) return wish;
  // Null tells callers that the wish is gone; they test for it before reading entries.
  return nullptr;
}

void GodPractice::RemoveGodWishByID(int id) {
  // Returns right after the removal, since the positions behind it have shifted. An unknown id
  // does nothing.
  for (int i = 0; i < mapGodWishes.Count(); ++i)
    if (mapGodWishes[i][0] == id) return RemoveGodWishByIndex(i);
}

void GodPractice::RemoveGodWishByIndex(int index) {
  GException::G_Assert(index >= 0 && index < mapGodWishes.Count(), "no such wish");
  // Read before the removal, because the event still needs the id.
  const int id = mapGodWishes[index][0];
  mapGodWishes.RemoveAt(index);
  told(g_emEvent::GodWishChanged, {Went, id});
}

int GodPractice::RandomCellIDHasBuilding(GMathUtl::RandomType t) const {
  const List<int> ids = Buildings.Keys();
  // The upper bound is exclusive, so it can be the count itself. Without buildings the answer is
  // 0.
  return ids.empty() ? 0 : GetBuilding(ids[World::RandomRange(0, ids.Count(), t)])->root;
}

int GodPractice::cellOfWish(int id) const {
  // Seeded from god and wish, so asking again gives the same cell as long as the buildings stay
  // the same.
  const SeededStream seeded(OfWishes, me->ID + id);
  return RandomCellIDHasBuilding(OfWishes);
}

void GodPractice::FinishWish(int id) {
  const List<int> wish = GetWishData(id);
  if (!wish) return;
  GodWishDef* def = PracticeMgr::Instance->GetGodWishDef(wish[1]);
  RemoveGodWishByID(id);
  // The wish is already off the list here. Wishes of core believers end at this point and leave
  // the record and the god's names alone.
  if (!def || def->isCore()) return;
  AchievementMgr::check(g_emAchievementCountKind::WishLevel, float(def->Level));
  // Both lambdas read WishRecord when called, so calling them before and after the change shows
  // whether a step was crossed.
  auto renown = [this] { return GameDefine::GetValueByMap(GameDefine::WishScoreLevel, WishRecord[0]); };
  auto kindness = [this] {
    const float kind = float(WishRecord[1]), all = kind + float(WishRecord[2]);
    return GameDefine::GetValueByMap(GameDefine::WishScoreFLevel, all > 0 ? kind / all : 0);
  };
  const int oldRenown = renown(), oldKindness = kindness();
  // A wish of level 2 adds 3 to the renown score. Kindness is a share: 30 kind points against 10
  // others give 0.75, and it touches the name only once the score is above 99.
  WishRecord[0] += def->Level + 1;
  WishRecord[def->Type == 0 ? 1 : 2] += GameDefine::WishTypeLevelScore[def->Level];
  if (renown() != oldRenown) UpdateGodName(g_emGodPractice_GodNamePart::Yuanwang, renown());
  if (kindness() != oldKindness && WishRecord[0] > 99) UpdateGodName(g_emGodPractice_GodNamePart::Lingyu, kindness());
}

// --- Granting ---

Ref<GodWishOffer> GodWishOffer::of(GodPractice* god, int id) {
  static constexpr const char* Homes[] = {"Place_HeYinCity",      "Place_HuCity",         "Place_PanSheCity",
                                          "Place_ShanCity",       "Place_DaLiangCity",    "Place_Desert",
                                          "Place_SouthForest",    "Place_FertileField",   "Place_CentralPlains",
                                          "Place_CentralPlains5", "Place_CentralPlains4", "Place_FertileField3",
                                          "Place_FertileField2",  "Place_FertileField1"};
  const List<int> wish = god->GetWishData(id);
  GodWishDef* def = wish ? PracticeMgr::Instance->GetGodWishDef(wish[1]) : nullptr;
  if (!def) return nullptr;
  auto offer = make<GodWishOffer>();
  offer->god_ = god;
  offer->id_ = id;
  offer->def = def;
  offer->seed = god->me->ID + id;
  // Must outlive the draws below. Their order is part of the result: a draw added or moved changes
  // the offers of wishes already waiting.
  const SeededStream seeded(OfWishes, offer->seed);
  if (wish.Count() > 2) {
    offer->believer = god->lisCoreBelievers[wish[2]];
    offer->name = offer->believer->name;
    offer->age = offer->believer->age;
  } else {
    offer->makeUpBeliever();
  }
  offer->costFaith = int(World::RandomRange(0.75f, 1.25f, OfWishes) * float(def->Cost));
  // At least one person comes, even where the def names none.
  offer->getPopulation = std::max(int(World::RandomRange(1.f, 5.f, OfWishes) * float(def->Population)), 1);
  if (offer->believer)
    offer->believerV = float(offer->costFaith) / GameDefine::GODCITY_CORE_FAITH2BELIEVE;
  else
    offer->home = Homes[World::RandomRange(0, int(std::size(Homes)), OfWishes)];
  return offer;
}

void GodWishOffer::makeUpBeliever() {
  sex = g_emNpcSex(World::RandomRange(1, 3, OfWishes));
  // Drawn in a statement of its own, because C++ does not fix which operand of + is evaluated
  // first and the names would otherwise not repeat reliably.
  const Str family = NpcMgr::Instance->GetRandomPrefixName("Human", sex, OfWishes);
  name =
      family + TFMgr::Instance->get_SpaceConnectStr() + NpcMgr::Instance->GetRandomSuffixName("Human", sex, OfWishes);
  maxAge = World::RandomRange(50, 100, OfWishes);
  // The bound is exclusive, so the age stays below maxAge: with 55 it is 16 to 54, with 80 it is
  // 16 to 59.
  age = World::RandomRange(16, std::min(maxAge, 60), OfWishes);
}

// Broken faith doesn't count: 99.9 can't pay 100.
bool GodWishOffer::affordable() const { return std::floor(double(god_->Faith)) >= costFaith; }

bool GodWishOffer::grant() {
  // Looked up again because the wish may have faded since the offer was made. The entry is also
  // needed for the believer's position before FinishWish removes it; after that, a second grant
  // fails here.
  const List<int> wish = god_->GetWishData(id_);
  if (!wish || !affordable()) return false;
  god_->AddFaith(-float(costFaith));
  god_->AddPopulation(getPopulation);
  god_->me->Needs->AddNeedValue(g_emNeedType::GodPower, def->GodPower);
  if (believer) {
    ++believer->wcount;
    god_->AddCoreBelieverBelive(wish[2], believerV);
  }
  god_->FinishWish(id_);
  return true;
}

}  // namespace Tolvaran
