// The people of a region are only counted: all of them, and the believers of each sect.
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "world/outer/outspread_ids.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

namespace {

// AddPopulation keeps to both bounds; RawAddPopulation keeps only to the upper one and can go down
// to 0.
constexpr int FewestPeople = 50000, MostPeople = 400000;

void countBelievers(int gained, int school) {
  AchievementMgr::check(g_emAchievementCountKind::PolicyAddBeliever, float(gained), std::to_string(school));
}

}  // namespace

// Never answers null, but asking for an unknown sect adds it to the dictionary. Code that only
// reads uses GetReligion, as the two getters below do.
Region::Religion* Region::GetOrAddReligion(int school) {
  auto& religion = SchoolReligion[school];
  if (!religion) religion = new Religion;
  return religion;
}

int Region::get_SelfReligionPopulation() const { return GetReligion(OwnSect) ? GetReligion(OwnSect)->Population : 0; }
int Region::get_SelfReligionAttracitve() const { return GetReligion(OwnSect) ? GetReligion(OwnSect)->Attractive : 0; }

void Region::SetSchoolRAttractive(int school, int value) {
  GetOrAddReligion(school)->Attractive = std::max(value, 0);
  changed();
}
void Region::AddSchoolRAttractive(int school, int add) {
  SetSchoolRAttractive(school, GetOrAddReligion(school)->Attractive + add);
}

int Region::get_UnbelieverCount() const {
  // Falls below 0 when believers outnumber the people: 100000 people with 110000 believers give
  // -10000. ReligonAttracive2Population relies on that sign.
  int left = Population;
  for (auto& [school, religion] : SchoolReligion) left -= religion->Population;
  return left;
}

int Region::GetRegionSchool() const {
  int leader = 0;
  int most = INT_MIN;
  for (auto& [school, religion] : SchoolReligion) {
    // A leader needs at least LeadingShare of all the people, and strictly more believers than the
    // best so far, so the first one met wins a tie. If nobody reaches the share the answer is 0.
    if (float(religion->Population) < LeadingShare * float(Population) || religion->Population <= most) continue;
    most = religion->Population;
    leader = school;
  }
  return leader;
}

// The caller has to read GetRegionSchool before it changes any number and pass that in; read
// afterwards, it would always match.
void Region::tellNewOwner(int before) const {
  if (GetRegionSchool() != before)
    EventMgr::Instance->EventTrigger(g_emEvent::OutsRegionOwnerChange, nullptr, {Value(RegionName)});
}

int Region::GetNotSelfRegionSchool() const {
  if (get_NotMeReligionCount() == 0) return 0;
  int left = World::RandomRange(0, get_ReligionCount()), found = 0;
  for (auto& [school, religion] : SchoolReligion) {
    if (school < 0) continue;
    found = school;
    // The draw counts down over the ids that are not negative: 0 and 1 both take the first, 2
    // takes the second. If it runs past the end, the last one found stays.
    if (left-- <= 1) break;
  }
  return found;
}

// --- More and fewer people ---

void Region::RawAddPopulation(int add) {
  int owner = GetRegionSchool();
  // Believers are left alone, so after a loss they may outnumber the people until
  // ReligonAttracive2Population trims them.
  Population = std::clamp(Population + add, 0, MostPeople);
  tellNewOwner(owner);
}

void Region::AddPopulation(int add, int school) {
  // At or below the lower bound a loss is ignored, for the people and the sect alike.
  if (add < 0 && Population <= FewestPeople) return;
  int owner = GetRegionSchool();
  int before = std::exchange(Population, std::clamp(Population + add, FewestPeople, MostPeople));
  if (school != 0) {
    // The sect gets the change that really took place: 395000 people plus 10000 stop at 400000, so
    // it gains 5000.
    _AddSchoolRPopulation(school, Population - before);
  } else if (Population < before) {
    // A loss that belongs to no sect shrinks all religions alike: from 200000 to 150000 people the
    // ratio is 0.75, and 1001 believers become 750. A gain without a sect only adds unbelievers.
    float ratio = float(Population) / float(before);
    for (auto& [id, religion] : SchoolReligion) religion->Population = int(ratio * float(religion->Population));
  }
  tellNewOwner(owner);
}

// Does not tell of a new owner; AddPopulation and AddSchoolRPopulation do so once, after all their
// changes.
void Region::_AddSchoolRPopulation(int school, int add) {
  Religion* religion = GetOrAddReligion(school);
  religion->Population = std::max(religion->Population + add, 0);
  countBelievers(add, school);
  changed();
}

void Region::AddSchoolRPopulation(int school, int add) {
  int owner = GetRegionSchool();
  _AddSchoolRPopulation(school, add);
  tellNewOwner(owner);
}

// --- Conversion ---

// Unbelievers join the religions. If there are more believers than people, the religions lose the surplus, the first
// one first.
void Region::ReligonAttracive2Population() {
  int left = get_UnbelieverCount(), owner = GetRegionSchool();
  for (auto& [school, religion] : SchoolReligion) {
    // With 50 unbelievers and attractions 30 and 40, the first religion takes 30 and the second
    // 20. With a surplus of 50 and 30 believers in the first, it loses all 30 and the next one 20.
    // An attraction below 1 counts as 1.
    int taken = std::max(std::min(left, std::max(religion->Attractive, 1)), -religion->Population);
    religion->Population += taken;
    if ((left -= taken) == 0) break;
  }
  tellNewOwner(owner);
}

// Unbelievers come first. Of the rest, a rival keeps the more the more attractive it is, except in a disaster.
int Region::TrulyAddRPopulation(int count, int toschool, bool isDisaster) {
  int owner = GetRegionSchool();
  Religion* target = GetOrAddReligion(toschool);
  int unbelievers = get_UnbelieverCount(), others = Population - unbelievers - target->Population;
  int gained = std::min(count, unbelievers), rest = count - gained;
  float pull = float(std::max(target->Attractive, 1));
  for (auto& [school, rival] : SchoolReligion) {
    if (school == toschool || rest < 1 || others < 1) continue;
    // A rival with 100 of the others' 200 believers is asked for half the rest, 30 of 60. With
    // pull 20 against its attraction of 40, 30 * 20 / 60 = 10 of them leave. The total in others
    // stays fixed through the loop, so the order of rivals does not change their shares.
    float share = float(rival->Population) / float(others) * float(rest);
    if (!isDisaster) share = share * pull / (pull + float(rival->Attractive));
    int lost = int(std::clamp(share, 0.f, float(rival->Population)));
    rival->Population -= lost;
    gained += lost;
  }
  // A negative number of unbelievers can pull this below 0, and the target must not lose believers
  // by an addition.
  gained = std::max(gained, 0);
  target->Population += gained;
  if (!isDisaster) countBelievers(gained, OwnSect);
  tellNewOwner(owner);
  changed();
  return gained;
}

// --- Mood and faith ---

int Region::AddStability(int add) {
  Stability = std::clamp(Stability + add, OutspreadMgr::MinStability, OutspreadMgr::MaxStability);
  changed();
  return Stability;
}

StabilityLevel Region::GetStabilityLevel() const {
  return StabilityLevel(GameDefine::GetValueByMap(GameDefine::OutsStabiltyLevel, GetStability()));
}

void Region::AddFaith(int add) {
  int most = std::max(MaxFaith, 0);
  // Faith runs from -most to most; a MaxFaith of 0 or less pins it to 0. The message below is
  // posted at either end.
  Faith = std::clamp(Faith + add, -most, most);
  changed();
  if (most > 0 && std::abs(Faith) == most && get_def()) post(MessageId::FaithFull, get_def()->DisplayName);
}

Npc* Region::get_FaithNpc() const { return Npc::byId(FaithNpcId); }

void Region::set_FaithNpc(Npc* npc) {
  bool had = std::exchange(FaithNpcId, npc ? npc->ID : 0) > 0;
  FaithAddToNpcT = 0;
  if (npc) AchievementMgr::unlock(AchievementId::LivingStatue);
  Str policy = get_def() ? get_def()->FaithNpcPolicy : Str();
  // The flag is counted up or down only when the place turns from empty to filled or back.
  // Swapping one NPC for another would otherwise count it twice.
  if (!policy.empty() && had != bool(npc)) OutspreadMgr::Instance->AddPolicyUnlockFlag(this, policy, npc ? 1 : -1);
}

void Region::Influencial(int add) { OutspreadMgr::Instance->AddInfluence(add); }

}  // namespace Tolvaran
