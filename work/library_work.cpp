/*
 * Carries an order at a bookshelf from its reservation to its result. The order keeps room in the
 * library for the arts it will bring, and CouldBeFind notes a free shelf for the job. The job
 * fetches the book if there is one to fetch, then walks to that shelf, where the toil sets a
 * duration and on leaving enters the art or teaches it. OnFinished gives back what the order had
 * reserved.
 */
#include "work/library_work.h"

#include "assets/tf_mgr.h"
#include "defs/enums/npc_base_property_type.h"
#include "map/enums/path_end_mode.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/things_bag.h"
#include "work/behaviours/find.h"
#include "work/reach.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

using Errand_ = CommandCangJingGe;

constexpr float StudySeconds = 20, LongestEntry = 600;

static CangJingGeMgr& library() { return *CangJingGeMgr::Instance; }
static Errand_* errandOf(JobBase* job) { return job ? as<Errand_>(job->CMD.get()) : nullptr; }
static bool carries(Npc* npc, ItemThing* book) { return npc->Bag && npc->Bag->m_lisItems.Contains(book); }

// --- The order ---

void CommandCangJingGe::given(int type, const Value& what, int shelf) {
  CangJingGeType = type;
  // The id is set together with the pointer because only the id is saved.
  if (CangJingGeType == OfferedBook || CangJingGeType == PickedBook) itemid = idOf(item = what.to<ItemThing*>());
  if (CangJingGeType == Gong) gongid = what;
  if (CangJingGeType == Study) LearnEso = what;
  BookShelfID = shelf;
  reserve();
}

// Neither the item pointer nor the reserved list is saved, so both are rebuilt here from the saved
// fields, and the library is told again.
void CommandCangJingGe::OnAfterLoad() {
  item = thingOf<ItemThing>(itemid);
  reserve();
}

// Remembers the arts in reserved_ besides announcing them, so that OnFinished withdraws the same
// ones even if the disciple has learned others in the meantime.
void CommandCangJingGe::reserve() {
  if (CangJingGeType == Gong) library().SetWaitGong(gongid);
  if (item && item->get_IsEsoterica()) reserved_ = {item->EsotericaID};
  if (auto npc = as<Npc>(get_OwnerThing()); npc && CangJingGeType == OwnKnowledge) reserved_ = library().newToMe(npc);
  for (auto& art : reserved_) library().SetWaitEso(art);
}

void CommandCangJingGe::OnFinished(bool did) {
  Command::OnFinished(did);
  if (item) {
    // The order holds the book under its negative id, which keeps its hold apart from those of
    // NPCs and things.
    item->Lock->UnLockAllByOwner(-ID);
    item->IsLockInBag = 0;
  }
  if (!CangJingGeMgr::Instance) return;  // the game ends
  if (CangJingGeType == Gong) library().RemoveWaitGong(gongid);
  for (auto& art : reserved_) library().RemoveWaitEso(art);
}

int CommandCangJingGe::get_GridKey() { return item && item->AtG ? item->Key : Command::get_GridKey(); }

// Only a study order lapses here, once its student is gone or no longer a disciple; the other
// kinds are never dropped by this check.
bool CommandCangJingGe::CheckRemoveAble() {
  auto student = as<Npc>(get_OwnerThing());
  return CangJingGeType == Study && (!student || !student->IsValid || !student->get_IsDisciple());
}

// For an art that otherwise costs 1000, the student needs at least 750 TreeExp.
bool CommandCangJingGe::canPay(Npc* student) const {
  return student->get_Practice()->TreeExp >= StudyPrice * student->get_Practice()->expNeededFor(LearnEso);
}

// Besides answering, this stores the chosen shelf under Workplace, which the job reads when it
// builds its toils. It must therefore have succeeded before GetToilList runs.
bool CommandCangJingGe::CouldBeFind(Npc* npc) {
  if (get_OwnerThing()->get_IsDeath()) return false;
  // An itemid without a valid item means that the book has vanished; an itemid of 0 means that the
  // order never had one, and passes.
  if (itemid != 0 && (!item || !item->IsValid)) return false;
  // A book already in the NPC's bag needs no path to it.
  if (item && !carries(npc, item) && !canReach(npc, item->Key, g_emPathEndMode::Touch)) return false;
  if (CangJingGeType == Study && !canPay(npc)) return false;
  auto shelf = npc->get_map()->Things->FindBuilding(npc, 9999, "BookShelf", {.free = true});
  if (!shelf || !canTouch(npc, shelf)) return false;
  set(Param::Workplace, shelf->ID);
  return true;
}

Ref<JobBase> BehaviourCangJingGe::Check(Npc* npc, int, bool) {
  return npc->HealthState == g_emNpcHealthState::Normal ? jobForOwn(npc, {{"CangJingGe", "JobCangJingGe"}}) : nullptr;
}

// --- The way to the shelf ---

JobBase::Toils JobCangJingGe::GetToilList() {
  auto shelf = thingOf<BuildingThing>(CMD->get(Param::Workplace));
  int place = shelf->CheckWorkSpace(true);
  ItemThing* book = errandOf(this)->item;
  auto toils = Toils::make();
  if (book) toils.Add(new ToilLockThing(book, 1));
  toils.Add(new ToilLockWorkSpace(shelf, place));
  if (book) {
    // If the worker already carries the book, the walk to it and the pick-up are left out, and he
    // goes straight to the shelf.
    bool fetches = !carries(Worker, book);
    if (fetches) toils.Add(ToilGoto::GotoGrid(book->Key, g_emPathEndMode::Touch));
    toils.Add(new ToilLockThing(book, 1, true));
    if (fetches) toils.Add(new ToilPickUp(book, 1));
  }
  toils.Add(ToilGoto::GotoThing(shelf, g_emPathEndMode::Touch, place));
  toils.Add(new ToilJump2Building(shelf, place));
  toils.Add(new ToilCangJingGe);
  toils.Add(new ToilJump2Building(nullptr, 0, true));
  return toils;
}

// The order gives up its own hold on the book as the job begins. With a total of 1 the lock has no
// free count while the order holds it, so a reservation for the worker would be refused.
void JobCangJingGe::OnEnterJob(KStateQUnit*) {
  if (auto order = errandOf(this); order && order->item) order->item->Lock->UnLockAllByOwner(-order->ID);
}

// The book is only copied: it stays at the shelf.
void JobCangJingGe::OnLeaveJob(KStateQUnit*) {
  // Did is not consulted, so the order ends after one visit, whether or not the entry or the study
  // succeeded.
  if (CMD) CMD->FinishCommand();
  if (Ref<ItemThing> book = Worker->PutDownItem()) Worker->get_map()->DropItem(book, Worker->Key);
  Worker->JumpOutFromBuilding(false);
}

// --- At the shelf ---

Str ToilCangJingGe::get_ToilAnimation() const {
  auto order = errandOf(Job);
  return order && order->CangJingGeType == Errand_::Study ? "dazuo" : "shuhua1";
}

Str ToilCangJingGe::GetDesc() { return TFMgr::Get("入库中"); }

void ToilCangJingGe::OnEnterToil(KStateQUnit* unit) {
  auto& order = *errandOf(Job);
  NpcPractice& practice = *npc->get_Practice();
  if (order.CangJingGeType == Errand_::Study) {
    costtime = StudySeconds;
    // CouldBeFind looked only at the price. Whether the student can learn the art at all is
    // decided here, and a refusal ends the toil as not done.
    if (!practice.CanBeTeach(order.LearnEso) || !practice.CheckCanLearnEsoteric(order.LearnEso, nullptr, false))
      end(unit, false);
    return;
  }
  itemID = order.itemid;
  gongID = order.gongid;
  int size = order.item ? EsotericaMgr::Instance->GetSysEsoterica(order.item->EsotericaID)->Difficulty
             : order.CangJingGeType == Errand_::Gong ? library().GetGongEsoInfos(gongID)
                                                     : library().GetNpcLearnEso(npc);
  float pace =
      npc->PropertyMgr->BaseData->GetValue(g_emNpcBasePropertyType::Intelligence) * float(practice.get_LogicStage());
  // Size 4 with Intelligence 5 at stage 2 takes 400 / 10 = 40 seconds. Long entries are cut to
  // 600, and a pace of zero or less gets 600 too, which avoids dividing by it.
  costtime = pace > 0 ? std::min(float(size * 100) / pace, LongestEntry) : LongestEntry;
}

// In each entry branch m_bDid is tested before the library call, so an interrupted toil stores
// nothing. The message goes out either way, with 0 for stored and 1 for not.
void ToilCangJingGe::OnLeaveToil(KStateQUnit*) {
  Ref order = errandOf(Job);
  if (!order) return;
  auto tell = [&](const Str& what, bool stored) {
    PlayerNews::message(MessageId::EnteredInLibrary, npc, what, 0, stored ? 0 : 1);
  };
  if (order->CangJingGeType == Errand_::Study) {
    finishStudy(*order);
  } else if (order->CangJingGeType == Errand_::OwnKnowledge) {
    tell(TFMgr::Get("自身功法"), m_bDid && library().AddNpcGong(npc));
  } else if (order->CangJingGeType == Errand_::Gong) {
    tell(TFMgr::Get(" 功法:{0} ", {PracticeMgr::Instance->GetGongDef(gongID)->DisplayName}),
         m_bDid && library().AddGong(gongID, npc));
  } else if (ItemThing* book = order->item) {
    tell(TFMgr::Get(" 秘籍:{0} ", {EsotericaMgr::Instance->GetSysEsoterica(book->EsotericaID)->DisplayName}),
         m_bDid && library().AddEsoterica(book->EsotericaID, npc));
    if (!m_bDid) book->RemoveCommand("CangJingGeItem");
  }
}

void ToilCangJingGe::finishStudy(const CommandCangJingGe& order) {
  // The price is checked again because TreeExp may have changed since the order was taken. A
  // student who is short now learns nothing and pays nothing, but the message is still sent.
  bool learns = m_bDid && order.canPay(npc);
  PlayerNews::message(MessageId::StudiedInLibrary, npc,
                      EsotericaMgr::Instance->GetSysEsoterica(order.LearnEso, true)->DisplayName, 0, learns ? 0 : 1);
  if (!learns) return;
  npc->get_Practice()->LearnEsotericaEx(order.LearnEso, Errand_::StudyPrice, 1, false);
  AchievementMgr::unlock(AchievementId::StudiedInLibrary);
}

}  // namespace Tolvaran

#include "work/library_work.inc"
