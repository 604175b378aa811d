// What scripts read and change of somebody's cultivation.
#include "lua/npc_lua_helper.h"

#include "defs/enums/gong_kind.h"
#include "game/game_ult.h"
#include "lua/scripting.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "practice/body_defs.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/esoterica_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using namespace Scripting;

namespace {

// The practice is used without a null test, so callers must have an NPC who has one.
NpcPractice& practiceOf(Npc* npc) { return *npc->get_Practice(); }
// Null for every kind but Body, so this one test is what keeps the body methods from touching
// other NPCs.
BodyPractice* bodyOf(Npc* npc) {
  return npc->get_GongKind() == g_emGongKind::Body ? practiceOf(npc).BodyPracticeData.get() : nullptr;
}
// Null has two causes, no tempered body or no such part, and callers treat them alike.
SuperPart* partOf(Npc* npc, const Str& name) { return bodyOf(npc) ? bodyOf(npc)->GetSuperPartData(name) : nullptr; }

bool isInner(Npc* npc) { return npc->Rank == g_emNpcRank::Disciple; }
// Both are needed: the rank of a disciple and a gong of the Dao kind. The two ways of learning an
// art ask this first.
bool readsBooks(Npc* npc) { return isInner(npc) && npc->get_GongKind() == g_emGongKind::Dao; }

void learn(Npc* npc, const Str& id, const EsotericaData& art, bool dontAddDaoHang) {
  // CanBeTeach has to be asked before the learning below, or an art just learned would be reported
  // as known already. The numbers in the texts name the arguments: 0 is the title, 1 the NPC,
  // though the NPC comes first in the sentence.
  tell(practiceOf(npc).CanBeTeach(id) ? "{1}习得秘籍：《{0}》" : "{1}已习得秘籍：《{0}》，无法再次领悟。",
       art.DisplayName, npc->GetName());
  // Ref(npc) turns the bare pointer into a reference that the lambda owns, so the NPC stays alive
  // until it has run.
  MapStoryMgr::TryRecordWait(
      [npc = Ref(npc), id, dontAddDaoHang] { practiceOf(npc).LearnEsotericaEx(id, 0, true, dontAddDaoHang); });
}

// The book is made only for what stands in it.
void learnFrom(Npc* npc, ItemThing* book, bool dontAddDaoHang) {
  // The id is the only thing needed from the book, and it is taken while the book still exists.
  Str id = existing(book, "book").EsotericaID;
  Ref art = EsotericaMgr::Instance->GetEsoterica(id);
  learn(npc, id, existing(art.get(), id), dontAddDaoHang);
  // Comes last, after the art has been found and taught.
  ThingMgr::Instance->RemoveThing(book);
}

}  // namespace

Str NpcLuaHelper::GetGongName() {
  GongDef* gong = practiceOf(npcObj).get_Gong();
  // No gong gives an empty name, which AddGongBySense passes on as it is.
  return gong ? gong->Name : Str();
}
int NpcLuaHelper::GetGLevel() { return practiceOf(npcObj).get_LogicStage(); }
int NpcLuaHelper::GetGRank() { return int(practiceOf(npcObj).get_GongStateLevel()); }
// Needs an NPC with a gong; unlike GetGongName this has no answer for one without.
int NpcLuaHelper::GetGElementKind() { return int(existing(practiceOf(npcObj).get_Gong(), "gong").ElementKind); }
float NpcLuaHelper::GetMatchingWithGong(const Str& name) {
  GongDef* gong = PracticeMgr::Instance->GetGongDef(name);
  return gong ? NpcPractice::GetFiveBaseEfficiency(gong, npcObj) : 0;
}
int NpcLuaHelper::GetDaoHang() { return practiceOf(npcObj).GetDaoHang(); }
int NpcLuaHelper::GetGoldLevel() { return practiceOf(npcObj).GetGoldLevel(); }
float NpcLuaHelper::GetGoldValue() { return practiceOf(npcObj).GoldLing; }
float NpcLuaHelper::GetCurNeckNeed() { return practiceOf(npcObj).GetCurPracticeNeed(); }
// The rank is asked first, so the practice isn't read for others.
bool NpcLuaHelper::IsTouchNeck() { return isInner(npcObj) && practiceOf(npcObj).TouchNeck; }

void NpcLuaHelper::NeckBroken() {
  // The reference keeps the neck alive through BrokenNeck, as its name is still read for the
  // message after the practice may have moved on.
  Ref neck = IsTouchNeck() ? practiceOf(npcObj).get_CurNeck() : nullptr;
  // A neck of another kind stays as it is, and the script isn't told.
  if (!neck || (neck->Kind != g_emGongBottleNeckType::Chance && neck->Kind != g_emGongBottleNeckType::Explore)) return;
  // Only a success is announced.
  if (practiceOf(npcObj).BrokenNeck()) tell("[{0}]瓶颈已突破", neck->DisplayName);
}

void NpcLuaHelper::AddPracticeResource(const Str& typename_, float v) {
  if (!isInner(npcObj)) return;
  // The text is turned into the enum once, here, as both the lambda and the message need it.
  auto type = GameUlt::String2Enum<g_emPracticeResourceType>(typename_);
  MapStoryMgr::TryRecordWait([npc = npcObj, type, v] { practiceOf(npc).AddResource(type, v); });
  // Tells the amount asked for, whatever AddResource makes of it.
  tell("{0}点 {1}", v, TFMgr::Get(GameDefine::PracticeResourcTxts.get(type)));
}

float NpcLuaHelper::GetGodPenalty() { return practiceOf(npcObj).GetPenalty(); }
void NpcLuaHelper::AddPenalty(float v) {
  practiceOf(npcObj).AddPenalty(v);
  // The sign chooses the word and is then dropped: 5 and -5 both show 5, with different words.
  // Zero falls to the second word.
  tell("{0:F0}点{1}", std::abs(v), TFMgr::Get(v > 0 ? "天谴" : "功德"));
}
float NpcLuaHelper::GetTreeExp() { return practiceOf(npcObj).TreeExp; }
void NpcLuaHelper::AddTreeExp(float v, bool immediate) {
  // The returned amount is used for the message because it may not equal v.
  float added = practiceOf(npcObj).AddTreeExp(v, immediate);
  tell("{1}获得参悟经验：{0:F0}点", added, npcObj->GetName());
}
bool NpcLuaHelper::IsLearnedMagic(const Str& name) { return practiceOf(npcObj).CheckMagic(name); }

void NpcLuaHelper::DivideGodSoul(bool free, int count) { practiceOf(npcObj).DivideGodSoul(free, count); }
float NpcLuaHelper::GetDivideCostAge() { return practiceOf(npcObj).GetDivideCostAge(); }
float NpcLuaHelper::GetDivideCostMaxLing() { return practiceOf(npcObj).GetDivideCostMaxLing(); }

// --- Secret arts ---

Str NpcLuaHelper::GetRandomEsotericName() { return practiceOf(npcObj).RandomLearnedEsoteric(); }
bool NpcLuaHelper::IsLearnedEsoteric(const Str& name) { return practiceOf(npcObj).CheckIsLearnedEsoteric(name); }

void NpcLuaHelper::LearnEsoteric(const Str& name, bool dontAddDaoHang, int minrate, int maxrate) {
  // Tested before a random book is drawn, so nobody else causes an item to be made.
  if (!readsBooks(npcObj)) return;
  // An empty name means any art: a book is drawn between the two rates and read like a custom one.
  if (name.empty())
    return learnFrom(npcObj, ItemRandomMachine::RandomItem(g_emItemLable::Esoterica, minrate, maxrate), dontAddDaoHang);
  // Here the name itself serves as the id, and no book is involved.
  learn(npcObj, name, existing(EsotericaMgr::Instance->GetSysEsoterica(name, true), name), dontAddDaoHang);
}

void NpcLuaHelper::LearnEsotericCustomize(const Str& namePrefix, int nKind, int nEsoericaType, bool dontAddDaoHang,
                                          float valueCoe, int difficulty, int gongLevel, const Str& valueDesc) {
  if (!readsBooks(npcObj)) return;
  // makeBook runs as an argument, after the test above, and learnFrom takes charge of removing the
  // result.
  learnFrom(npcObj, makeBook(namePrefix, nKind, nEsoericaType, valueCoe, difficulty, gongLevel, valueDesc),
            dontAddDaoHang);
}

// --- Gods ---

bool NpcLuaHelper::IsGodPractice() { return npcObj->get_GongKind() == g_emGongKind::God; }
int NpcLuaHelper::GetMindStateLevel() {
  auto god = GodPractice::of(npcObj.get());
  // An NPC without a god's practice reads as 0, as in the getters below, so scripts can ask about
  // anybody.
  return god ? int(god->get_MindStateLevel()) : 0;
}
int NpcLuaHelper::GetGodPopulation() {
  auto god = GodPractice::of(npcObj.get());
  return god ? god->Population : 0;
}
void NpcLuaHelper::AddGodPopulation(int n) {
  auto god = GodPractice::of(npcObj.get());
  if (!god) return;
  god->AddPopulation(n);
  // Shows n itself; AddFaith instead shows what its call returns.
  tell("获得神民：{0}", n);
}
float NpcLuaHelper::GetFaith() {
  auto god = GodPractice::of(npcObj.get());
  return god ? god->Faith : 0;
}
void NpcLuaHelper::AddFaith(float v) {
  // The faith is added inside the argument of tell, so removing the message would remove the
  // change as well.
  if (auto god = GodPractice::of(npcObj.get())) tell("获得信仰：{0:F0}", god->AddFaith(v));
}
void NpcLuaHelper::UnLockGodCityBuilding(const Str& name) {
  if (auto god = GodPractice::of(npcObj.get())) god->UnLockBuilding(name, true);
}
bool NpcLuaHelper::IsUnLockGodCityBuilding(const Str& name) {
  auto god = GodPractice::of(npcObj.get());
  return god && god->IsBuildingUnLock(name);
}
Str NpcLuaHelper::UnlockGodGuard(const Str& name, const Str& nname, bool onlyone) {
  auto god = GodPractice::of(npcObj.get());
  return god ? god->UnLockGodGuard(name, true, nname, onlyone) : Str();
}

// --- Tempered bodies ---

int NpcLuaHelper::GetSuperPartLevel(const Str& name) {
  SuperPart* part = partOf(npcObj, name);
  // -1 keeps a missing part apart from one at level 0.
  return part ? part->Level : -1;
}

bool NpcLuaHelper::IsEquipSuperPart(const Str& name) {
  SuperPart* part = partOf(npcObj, name);
  // The zero value of the enum stands for a part that isn't equipped.
  return part && part->EKind != g_emSuperPartEquptKind{};
}

void NpcLuaHelper::SetSuperPartNotRunning(const Str& name, int notRunning) {
  SuperPart* part = partOf(npcObj, name);
  if (!part) return;
  // Must be read before notRunning is written, since the update needs the state from before the
  // change.
  bool wasRunning = part->get_IsRuning();
  part->notRunning = notRunning;
  // The body can't be null here: partOf found a part, and it finds one only through the body.
  bodyOf(npcObj)->UpdateSuperPartActiveState(wasRunning, part);
}

bool NpcLuaHelper::UnLockSuperPart(const Str& name) {
  if (!bodyOf(npcObj)) return false;
  // An empty text means success; any other text is the reason for the refusal and goes to the
  // player.
  Str refusal = bodyOf(npcObj)->UnLockSuperPart(name);
  if (refusal.empty())
    tell("参悟秘体：{0:F0}", PracticeMgr::Instance->GetSuperPartName(name));
  else
    GameDefine::AddTempDescLine(refusal);
  return refusal.empty();
}

void NpcLuaHelper::AddQuenchingItem(const Str& name, int count) {
  if (auto body = bodyOf(npcObj)) body->AddQuenchingItem(name, count);
}

bool NpcLuaHelper::AddQuenchingMethod(const Str& name, int) {
  // The body is tested first, so the method is asked for only where there is one. A false from
  // either ends without a message.
  if (!bodyOf(npcObj) || !bodyOf(npcObj)->AddQuenchingMethod(name)) return false;
  // The definition is looked up for its display name only, after the method has been added.
  tell("领悟淬体之法：{0:F0}", existing(PracticeMgr::Instance->GetBodyQuenchingMethodDef(name), name).DisplayName);
  return true;
}

}  // namespace Tolvaran
