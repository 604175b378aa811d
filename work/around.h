#pragma once
// What work sets off elsewhere: small stories, notes to the player, records, spirits in things.

namespace Tolvaran {
class SkillCastData;
}
namespace Tolvaran::Around {

void countAchievement(int id, int count = 1);
void unlockAchievement(int id);
void lightHandbook(Thing* found);
float dropBonus();  // of the present fate, as a factor

// Something small that may happen to an NPC at its work; the text names what it works on.
void npcStory(const Str& kind, Npc* npc, Npc* other = nullptr, const Str& text = {});
void spiritStory(const Str& kind, Thing* thing, Npc* npc, bool runaway = false);  // if the thing has a spirit
bool isSpirit(Thing* thing);
// A story that the player takes part in, and an event of the world.
void mapStory(const Str& name, Npc* npc, Object* about = nullptr);
void worldEvent(int id, Npc* npc = nullptr);
void visitorsEvent(int id, Npc* visitor);  // what he has to say

// A script of a definition, with what it may use by name.
void runScript(const Str& script, Npc* npc, const Dict<Str, Value>& names);

void showMessage(int id, Npc* npc, const Str& text = {}, int branch = -1, int key = 0);
void removeMessage(int id, Npc* npc);

bool canSee(int from, int to);
int canShareBed(BuildingThing* bed, Npc* npc);  // 0 no, 1 with nobody, 2 with a spouse, 3 with a lover
void injure(Npc* npc, const List<Ref<NpcDamagePackUnit>>& damages, float strength, const Str& cause);
void runningLook(Npc* npc, Out<float> scale, Out<float> run);  // how its race moves in haste
void countFreeWorkers();                                       // the settings of somebody's work have changed
bool isFighting(Npc* npc);
ToilBase* castSkill(SkillCastData* cast);                     // the blow or spell itself
void releaseSkill(Npc* npc, SkillCastData* cast, int cloud);  // at the cloud, if it is hostile
bool hasNextTarget(Npc* npc);
void needChanged(Npc* npc, g_emNeedType need, float change);
float needValue(Npc* npc, g_emNeedType need);
int needLevel(Npc* npc, g_emNeedType need);  // higher is more urgent
float mostNeed(Npc* npc, g_emNeedType need);
float tiredOf(Npc* npc, const Str& fun);  // of one way to enjoy oneself
void tire(Npc* npc, const Str& fun, float more);
FunBase* funOf(Npc* npc, int id);
void practising(Npc* npc, g_emPracticeBehaviourKind kind);
void learnSecrets(Npc* npc, float amount);  // towards the next skill of its method
void nameModifier(ModifierBase* modifier, const Str& name);
void underMedicine(Npc* patient, const Str& medicine, float seconds);
bool treatable(NpcDamage* damage);
g_emBodyPartKind kindOf(NpcBodyPart* part);
Str extraFoodTag(Npc* npc);    // what its race eats besides
void expectMembers(int more);  // visitors that shall be taken in
void talk(Npc* one, Npc* other, int times);
bool related(Npc* one, Npc* other);
Str freeMovement(RaceDef* race, Out<float> length, Out<Str> last);  // what animals do when they rest
float thunderPenalty(Npc* npc);
bool isAdult(Npc* animal);
float attackWait(Npc* npc);  // seconds until it attacks

// Cultivation
int godCount(Npc* npc);
g_emPracticeBehaviourKind practiceMode(Npc* npc);
void changePracticeMode(Npc* npc, g_emPracticeBehaviourKind mode);
Str partToTemper(Npc* npc);                        // of its body; empty: none
bool temper(Npc* npc, const Str& part, float dt);  // false: nothing more to do
void breathe(Npc* npc, float dt);
bool isTunaTime(Npc* npc);  // the hours of breathing practice
bool hasApprentices(Npc* npc);
bool isApprentice(Npc* master, int id);
g_emGongBottleNeckType neckOf(Npc* npc);
Ref<JobBase> chooseFun(Npc* npc, Out<int> fun, bool nobuilding);
float neededForArt(Npc* student, const Str& art);  // experience
void spendPractice(Npc* npc, float dt);            // what practising for this long takes of its need
void score(g_emSchoolScoreType kind, float more);
bool schoolPractises();
bool roomForMembers();        // the sect isn't full
g_emTimePlanning timePlan();  // what the sect is to do now

}  // namespace Tolvaran::Around
