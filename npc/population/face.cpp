/*
 * Works out the eyes, mouth, nose, eyebrows and ear of an NPC and gives newcomers a way of wearing
 * their hair that few others share. Face::of settles the age level and whether noted parts stay,
 * then seeds the portrait stream from the NPC's Seed and draws what is missing. Face::settle
 * writes the result back, and the LastAgeLevel noted there decides next time whether the face is
 * kept. The seed has to come before the draws, and their order is part of the result: another
 * order gives the same seed another face.
 */
#include "npc/population/face.h"

#include "game/enums/event.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

void FaceLots::seed(int seed) {
  if (!World::get_GetbRandomInited()) World::SetRandomSeed(0);
  // A fresh generator each time, so earlier draws from the portrait stream have no influence on
  // this face.
  World::SetRander(World::RandomType::emNpcRolepaint, new Dwy::GRandom(uint32_t(seed)));
}

int FaceLots::draw(float middle, float spread, int least, int most) {
  return World::RandomNumberInNormalDistributionInt(middle, spread, least, most, World::RandomType::emNpcRolepaint);
}

// Draws a place in the list and not a number, which allows gaps: in {1, 2, 3, 5} place 3 gives 5.
// The list must not be empty.
static int oneOf(const std::vector<int>& all) {
  return all[size_t(FaceLots::draw(0, float(all.size() - 1), 0, int(all.size()) - 1))];
}

int FaceLots::eyes() const {
  if (child) return draw(6, 7, 6, 7);
  if (looks > 0) return oneOf(male ? std::vector{1, 2, 4, 5} : std::vector{1, 2, 3, 4, 5});
  return oneOf(male ? std::vector{1, 2} : std::vector{1, 2, 3, 5});
}

int FaceLots::mouth() const { return child ? draw(4, 6, 4, 6) : looks > 0 ? draw(1, 3, 1, 3) : draw(1, 2, 1, 2); }

int FaceLots::nose() const {
  if (child && !male) return draw(5, 6, 5, 6);
  if (looks < 1) return draw(1, 2, 1, 2);
  return male ? draw(1, 4, 1, 4) : draw(1, 3, 1, 3);
}

int FaceLots::eyebrows() const {
  if (child) return male ? draw(4, 6, 4, 6) : draw(6, 7, 6, 7);
  if (male) return draw(1, 3, 1, 3);
  return looks > 0 ? draw(1, 5, 1, 5) : oneOf({2, 4});
}

// Follows from age and sex without a draw, so it takes nothing from the stream.
int FaceLots::ear() const { return !child ? 1 : male ? 3 : 2; }

// Goes by the share of life that has passed: 30 of 100 years is 0.3 and gives level 1. The limits
// belong to the lower level, and a maxAge below 1 counts as 1, which avoids a division by zero.
int Face::ageLevelOf(float age, float maxAge) {
  float share = age / std::max(maxAge, 1.f);
  return share <= 0.2f ? 0 : share <= 0.4f ? 1 : share <= 0.7f ? 2 : 3;
}

int Face::ageLevelOf(Npc& npc) {
  int level = ageLevelOf(npc.get_Age(), npc.get_MaxAge());
  RaceDef* race = npc.get_Race();
  // For the long-lived the share alone would make children of adults. At 20 of 200 years it is
  // 0.1, level 0, but with an AdultAge of 16 the level becomes 1.
  return level == 0 && race && npc.get_Age() >= float(race->AdultAge) ? 1 : level;
}

int Face::looksOf(Npc& npc) {
  int highest = 0;
  for (auto& trait : npc.PropertyMgr->FeatureList) highest = std::max(highest, trait->AppearanceLevel);
  return highest;
}

// The cast keeps negative seeds in range: -1 becomes 4294967295, and the rest by 4 is 3.
int Face::hairWayOf(int seed) { return int(unsigned(seed) % BornHairWays); }
// A negative HairWay means that none has been set, and the seed decides.
int Face::hairWayOf(const Npc& npc) { return npc.HairWay < 0 ? hairWayOf(npc.Seed) : npc.HairWay % HairWays; }

void Face::standApart(Npc& newcomer) {
  // Runs once per NPC, because a way is always set at the end.
  if (newcomer.HairWay >= 0) return;
  std::array<int, HairWays> worn{};
  for (auto& other : ThingMgr::Instance->NpcList)
    if (other && other->IsValid && other->Seed != newcomer.Seed && other->get_IsRealPlayerThing() &&
        other->get_Sex() == newcomer.get_Sex() && other->get_ViewHairID() == newcomer.get_ViewHairID())
      ++worn[size_t(hairWayOf(*other))];
  const int own = hairWayOf(newcomer);
  const bool keeps = worn[size_t(own)] == 0 || newcomer.Reaincarnate > 0;  // somebody's looks were chosen for him
  // Of the least worn ways the first is taken, from all eight and not just those people are born
  // with. If worn starts with 2, 1, 0 and his own is 0, he gets 2.
  newcomer.HairWay = keeps ? own : int(std::ranges::min_element(worn) - worn.begin());
  // Before this he was shown with the way of his seed, so the view needs an update only if the new
  // one differs.
  if (newcomer.HairWay != own) newcomer.raise(g_emEvent::UpdateNpcView);
}

// Without its parts.
static Face faceByAge(Npc& npc) {
  Face face{};
  face.ageLevel = Face::ageLevelOf(npc);
  // Only the step between child and grown-up counts. Noted 1 and now 3 keeps the face, noted 0 and
  // now 1 doesn't; -1 means nothing was noted yet.
  const bool stillAsOld = npc.LastAgeLevel != -1 && (npc.LastAgeLevel == 0) == (face.ageLevel == 0);
  face.kept = npc.ZhuYan != 0 || (npc.Reaincarnate > 0 && !npc.IsPrefabNpc) || stillAsOld;
  // A kept face also keeps its noted level, so the parts that are still missing are drawn to match
  // it.
  if (face.kept && npc.LastAgeLevel >= 0) face.ageLevel = npc.LastAgeLevel;
  return face;
}

bool Face::isOfChild(Npc& npc) { return faceByAge(npc).ageLevel == 0; }

Face Face::of(Npc& npc) {
  Face face = faceByAge(npc);
  // Comes after the age level is settled: the parts are drawn anew, but at the level that
  // faceByAge chose.
  if (npc.ForceNewPaint > 0) face.kept = false;

  FaceLots::seed(npc.Seed);
  FaceLots lots{npc.get_Sex() != g_emNpcSex::Female, face.ageLevel == 0, looksOf(npc)};
  // A noted part is taken without a draw; 0 stands for one that was never chosen and is drawn even
  // in a kept face.
  auto part = [&](int noted, auto draw) { return face.kept && noted != 0 ? noted : (lots.*draw)(); };
  face.rightEye = part(npc.REyesID, &FaceLots::eyes);
  // The left eye copies the right unless it was noted, so drawn eyes match.
  face.leftEye = face.kept && npc.LEyesID != 0 ? npc.LEyesID : face.rightEye;
  face.mouth = part(npc.MouthID, &FaceLots::mouth);
  face.nose = part(npc.NoseID, &FaceLots::nose);
  face.eyebrows = part(npc.EyebrowsID, &FaceLots::eyebrows);
  face.ear = part(npc.EarID, &FaceLots::ear);
  return face;
}

void Face::settle(Npc& npc) {
  Face face = of(npc);
  npc.REyesID = face.rightEye;
  npc.LEyesID = face.leftEye;
  npc.MouthID = face.mouth;
  npc.NoseID = face.nose;
  npc.EyebrowsID = face.eyebrows;
  npc.EarID = face.ear;
  npc.LastAgeLevel = face.ageLevel;
  // The wish for a new face is used up here. Left standing, it would make Face::of pass over the
  // noted parts every time.
  npc.ForceNewPaint = 0;
}

}  // namespace Tolvaran
