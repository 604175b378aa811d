// Masters and apprentices, and how somebody becomes a disciple.
#include <set>

#include "defs/enums/element_kind.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/burying_point_type.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_needs.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_effects.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/gone.h"
#include "work/job_npc_engine.h"
#include "work/jobs/insight_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/apprentice_commands.h"
#include "work/orders/command.h"
#include "work/orders/give.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;
using Skill = g_emNpcSkillType;

static constexpr const char* FOUNDER = "0";  // flag of who has no master

// --- Finding a master ---

void NpcPractice::PreApprentice(const Str& gongname, Npc* master) {
  // Without a master the person founds a line at once and goes on to the feeling job. With one,
  // everything waits for the master's command.
  if (!master) {
    Apprentice();
    set_Gong(PracticeMgr::Instance->GetGongDef(gongname));
    return Up2DiscipleBefore();
  }
  me->SetSpecialFlag(Flag::WaitReceive, 1);
  give<CommandReceiveApprentice>(master, me);
  // Only the id is noted here; rank, flag and relations follow in Apprentice. CancelApprentice
  // needs the id to find the master again.
  MasterID = master->ID;
  if (!gongname.empty()) set_Gong(PracticeMgr::Instance->GetGongDef(gongname));
}

void NpcPractice::CancelApprentice() {
  Npc* master = MasterID ? Npc::byId(MasterID) : nullptr;
  // Who is gone before accepting an apprentice leaves him free to ask somebody else.
  if (!master || !master->IsValid) return dropMaster();
  // No open command while the master is still around leaves the bond as it is. Only a master who
  // is gone is dropped then.
  auto commands = master->CheckCommand("ReceiveApprentice");
  if (commands.empty()) {
    if (isGone(master)) dropMaster();
    return;
  }
  // The copy keeps the loop valid while FinishCommand changes the master's commands. Several
  // people may be waiting for the same master, so only the command with this person's id is ended.
  for (auto& command : commands.copy()) {
    auto lesson = as<CommandReceiveApprentice>(command);
    if (!lesson || lesson->NpcID != me->ID) continue;
    command->FinishCommand(true);
    break;
  }
  dropMaster();
}

// Visits the player's active disciples on this person's map, or on the world's map for somebody
// who is on none, leaving out the person and visitors. It walks a copy, so `use` may change the
// map's list.
template <class F>
void NpcPractice::eachFellow(F use) {
  Map* map = me->get_map() ? me->get_map() : World::Instance->map.get();
  for (auto& npc : map->Things->GetPlayerActiveNpcs().copy()) {
    if (npc != me && npc->IsValid && npc->Rank == g_emNpcRank::Disciple && !npc->get_IsVistor()) use(npc.get());
  }
}

// GetApprenticeRelation says what its owner is to the other, so each side stores the answer the
// other one gives. Both flags must be set before this is called.
void NpcPractice::knowEachOther(Npc* a, Npc* b) {
  a->get_RelationData()->AddRelationShip(b, b->get_Practice()->GetApprenticeRelation(a));
  b->get_RelationData()->AddRelationShip(a, a->get_Practice()->GetApprenticeRelation(b));
}

void NpcPractice::Apprentice(Npc* master) {
  if (!master) {
    // A founder starts at the largest rank number found among the disciples, not above them.
    MasterRank = GetMaxApprenticeLevel();
    SchoolMgr::Instance->NewApprenticeLevel(MasterRank);
    MasterFlag = FOUNDER;
    return tellChange();
  }
  NpcPractice* his = master->get_Practice();
  MasterID = master->ID;
  _Master = master;
  MasterRank = his->MasterRank + 1;
  SchoolMgr::Instance->NewApprenticeLevel(MasterRank);
  if (his->MasterFlag.empty()) his->MasterFlag = FOUNDER;  // he came as a master from elsewhere
  // A flag is one's own place followed by the master's flag. If places 0 and 1 under a founder are
  // taken, the next apprentice gets "2" + "0" = "20". It has to be set before the introductions
  // below, which read it.
  MasterFlag = std::to_string(his->freePlace()) + his->MasterFlag.str();
  // Other founders are left out: their flags are all alike and say nothing about kinship. The
  // master is introduced even when he is a founder.
  eachFellow([&](Npc* npc) {
    if (npc == master || npc->get_Practice()->MasterFlag != FOUNDER) knowEachOther(me, npc);
  });
  // Apprentices this person already has meet everybody too, founders included; ids that lead to
  // nobody are skipped.
  for (int id : ApprenticeList) {
    auto apprentice = Npc::byId(id);
    if (!apprentice) continue;
    eachFellow([&](Npc* npc) {
      if (npc != apprentice) knowEachOther(apprentice, npc);
    });
  }
  UpdateApprenticeFlag();
  tellChange();
  MessageMgr::Instance->AddMessage(MessageId::BecameApprentice, {Ref<Thing>(me)}, master->GetName());
}

// Only the id is kept, so whoever reads the list has to look people up and allow for those who no
// longer exist.
void NpcPractice::ReceiveApprentice(Npc* npc) { ApprenticeList.Add(npc->ID); }

// The first place among his apprentices that nobody has: some have left him.
int NpcPractice::freePlace() const {
  int place = 0;
  // `place` is captured by reference, so each turn of the loop below tests the next number. With
  // 0, 1 and 3 taken the answer is 2.
  auto isTaken = [&](int id) {
    Npc* apprentice = Npc::byId(id);
    return apprentice && apprentice->get_Practice()->GetApprenticeIndex() == place;
  };
  while (ApprenticeList.Find(isTaken)) ++place;
  return place;
}

// Flags are read from the end: from the founder of the line down to the disciple.
Str NpcPractice::GetApprenticeRelation(Npc* to) {
  // The answer names what this person is to `to`, not the other way round. It is null when either
  // has no flag or the flags end differently.
  const Str &a = MasterFlag, &b = to->get_Practice()->MasterFlag;
  if (a.empty() || b.empty()) return nullptr;
  // Flag length is depth in the line: negative means this person stands nearer to the founder.
  // Beyond two steps the exact branch no longer matters, and the two returns below also keep such
  // depths away from the table.
  int la = int(a.size()), lb = int(b.size()), deeper = la - lb;
  if (deeper > 2) return "PracticeOtherChildChild";
  if (deeper < -2) return "PracticeOtherMasterMaster";
  auto at = [](const Str& flag, int i) { return flag[flag.size() - 1 - size_t(i)]; };
  if (at(a, 0) != at(b, 0)) return nullptr;
  int common = std::min(la, lb), differ = common;
  for (int i = 0; i < common; ++i) {
    if (at(a, i) != at(b, i)) differ = i;
  }
  // The row is the difference in depth, the column the distance from where the flags part. For "0"
  // towards "20", depth is -1 and nothing differs within the common length 1, so the column is 2 -
  // 1 + 1 = 2. The clamp keeps long flags within five columns.
  const Str relation = GameDefine::ApprenticeRelations.at(deeper)[std::clamp(std::max(la, lb) - differ + 1, 0, 4)];
  // All founders have the same flag: the master of another line is an uncle.
  if (relation == "PracticeMaster" && to->get_Practice()->MasterID != me->ID) return "PracticeOtherMaster";
  // The same test from below: only the person's real master may call him a child, to others of
  // that rank he is another's.
  if (relation == "PracticeChild" && MasterID != to->ID) return "PracticeOtherChild";
  return relation;
}

void NpcPractice::UpdateApprenticeFlag() {
  std::set<Npc*> line;  // scripts can make two people each other's masters
  // Climbs from this person through the masters and stops at the first one met twice. Flags stay
  // as they are; what gets renewed is each disciple's relations with fellows who aren't founders.
  // Somebody of another rank is passed over, but the climb goes on to his master.
  for (Npc* one = me; one && line.insert(one).second; one = one->get_Practice()->get_Master()) {
    if (one->Rank != g_emNpcRank::Disciple) continue;
    one->get_Practice()->eachFellow([&](Npc* npc) {
      if (npc->get_Practice()->MasterFlag != FOUNDER) knowEachOther(one, npc);
    });
  }
}

// The first character is the person's own place: "20" gives 2 and a founder 0. Without a flag it
// is 9.
int NpcPractice::GetApprenticeIndex() const { return MasterFlag.empty() ? 9 : MasterFlag[0] - '0'; }

// Ranks grow downwards from master to apprentice, so this finds the lowest generation. With no
// disciples it is 0.
int NpcPractice::GetMaxApprenticeLevel() {
  int highest = 0;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs()) {
    if (npc->Rank == g_emNpcRank::Disciple) highest = std::max(highest, npc->get_Practice()->MasterRank);
  }
  return highest;
}

// Ranks that are already set stay untouched, which makes repeated calls harmless.
void NpcPractice::AdjustSetCampNpcMasterRank() {
  if (MasterRank >= 1) return;
  MasterRank = GetMaxApprenticeLevel();
  if (SchoolMgr::Instance) SchoolMgr::Instance->NewApprenticeLevel(MasterRank);
}

float NpcPractice::GetMasterEffect() {
  Npc* master = get_Master();
  if (!master || master->get_IsDeath() || !master->get_IsAlive()) return 1;
  NpcPractice* his = master->get_Practice();
  int mine = get_LogicStage(), theirs = his->get_LogicStage();
  // Only a master who isn't behind speeds up practice. At the same stage his StageValue decides,
  // and equal values still count for him.
  if (theirs < mine || (theirs == mine && his->StageValue < StageValue)) return 1;
  return his->_Gong == _Gong ? GameDefine::PRACTICE_MASTER_SAMEGONGSPEED : GameDefine::PRACTICE_MASTER_SPEED;
}

// --- Becoming a disciple ---

void NpcPractice::Up2DiscipleBefore() {
  // The current job has to end first, as the feeling job takes its place.
  me->JobEngine->InterruptJob("Up2Disciple", true);
  if (Ref<JobBase> job = newJob<JobPracticeFeeling>()) me->JobEngine->BeginJob(job);
}

void NpcPractice::Up2Disciple(const Str& gongname, int llevel) {
  using Kind = g_emGongKind;
  // Comes before ChangeGong, so that the foundation is there when the gong arrives; those who have
  // one pay nothing.
  if (!get_IsZhuJi()) AddZhuJi(GameDefine::GetScaledZhuJiCost());
  ChangeGong(gongname);
  me->resetGongKind();
  if (me->Rank != g_emNpcRank::Disciple) me->ChangeRank(g_emNpcRank::Disciple);
  // Everything below reads the gong. Without one the person has the rank of disciple and nothing
  // more.
  if (!_Gong) return;
  const Kind kind = _Gong->GongKind;
  if (kind == Kind::God) joinKind();
  if (kind == Kind::God || kind == Kind::Body) layDownTreasures();

  bool mine = me->get_IsPlayerThing(), body = kind == Kind::Body;
  if (realPlayers()) {
    AchievementMgr::check(g_emAchievementCountKind::SelectGong, GetFiveBaseEfficiency(), _Gong->Name);
    GameWatch::Instance()->BuryingPoint(BuryingPointType::Up2Disciple, _Gong->Name);
  }
  if (_Gong->Empty) {
    if (mine && DifficultyMgr::Instance) DifficultyMgr::Instance->BrokenNeck(llevel);
  } else if (mine) {
    SchoolMgr::Instance->AddDiscipleCount(me);
  }
  me->TryRecordBecomePlayerDiscipleTime();
  resetCrafts();
  // Climbs `llevel` stages, or fewer when the gong has no next one.
  for (int i = 0; i < llevel && get_NextStage(); ++i) UpgradeStage(true, /*noactive=*/true);
  if (body) me->Equip->UnEquipItem(g_emEquipType::Horse, true);
  me->Equip->ReactiveAllDefEquipData();
  chooseShield();

  for (const char* outer : {"BasePracticeAchievements1", "BasePracticeAchievements2"})
    me->PropertyMgr->RemoveModifier(outer, /*im=*/true);  // else both count until the game goes on
  if (!_Gong->Empty) {
    me->AddModifier(kind == Kind::God ? "BasePracticeAchievements4"
                    : body            ? "BasePracticeAchievements5"
                                      : "BasePracticeAchievements3");
    me->AddMood("BecomeDisciple");
    if (realPlayers()) PlayerNews::learn(LessonId::FirstDisciple);
  }
  if (body && BodyPracticeData) BodyPracticeData->InitBadMood();
  m_PotentialBase = get_PotentialBase();
  if (me->get_IsSmartRace() && me->Needs) {
    float age = me->get_Age();
    // The older the beginner, the more essence comes along, and the pieces meet at 28 and 38
    // without a jump. Age 25 gives 30 + 7 * 8 = 86, age 40 gives 310 + 2 * 40 = 390.
    float essence = age < 18   ? 30
                    : age < 28 ? 30 + (age - 18) * 8
                    : age < 38 ? 110 + (age - 28) * 20
                               : 310 + (age - 38) * 40;
    me->Needs->AddNeedValue(g_emNeedType::Practice, essence);
  }
  me->TargetMode = 2;
  tellChange();
  if (MutationMgr::Instance && realPlayers())
    MutationMgr::Instance->OnStageLevelUpdate(me, g_emGongStageLevel::Qi, g_emGongStageLevel::None);
  // Tools are no concern of a disciple's.
  for (int id : {MessageId::NoHuntingWeapon, MessageId::NoAxe, MessageId::NoPickaxe, MessageId::NoSickle})
    MessageMgr::Instance->RemoveMessage(id, {Ref<Thing>(me)});
}

// Gods carry no treasures; those who trust their bodies have no use for them either.
void NpcPractice::layDownTreasures() {
  using Slot = g_emEquipType;
  bool body = _Gong->GongKind == g_emGongKind::Body;
  // Closing an item can change the equipment, hence the copy. MustClose is true here, unlike in
  // LearnEsotericaEx.
  for (auto& item : me->Equip->GetEquipAll(true).copy()) me->Equip->CheckHelianActive(item, !body, true);
  // Gods stop here and keep their slots as they are; only bodies have them emptied.
  if (!body) return;
  if (me->FightBody) me->FightBody->AddSkill("SYS_FightSkill_Body_AngerFire", 0);
  std::vector<int> slots{int(Slot::AtkFabao)};
  // The treasure range includes both ends, while _FuBegin and _FuEnd are mere borders and stay out
  // of the next loop.
  for (int slot = int(Slot::AtkFabao2); slot <= int(Slot::AtkFabao6); ++slot) slots.push_back(slot);
  for (int slot = int(Slot::_FuBegin) + 1; slot < int(Slot::_FuEnd); ++slot) slots.push_back(slot);
  for (int slot : slots) me->Equip->UnEquipItem(Slot(slot), true);
}

// New disciples have to learn some crafts anew; others come with the new strength.
void NpcPractice::resetCrafts() {
  NpcSkillData* skills = me->PropertyMgr->SkillData;
  bool body = _Gong->GongKind == g_emGongKind::Body;
  // Bodies keep half of a craft; others keep 4% for each level of DanQi. Level 12 with DanQi 10
  // gives 4.8, rounded to 5, and a body would keep 6. From DanQi 25 on nothing is lost.
  float kept = body ? 0.5f : 0.04f * float(skills->GetSkillLevel(Skill::DanQi));
  for (Skill craft : {Skill::Medicine, Skill::Manual}) {
    auto skill = skills->GetSkill(craft);
    if (!skill) continue;
    skill->BaseLevel = int(kept * float(skill->get_Level()) + 0.5f);
    skill->Exp = 0;
  }
  if (body) return;
  // Each level of DouFa becomes one base level in a random skill of the group starting at Fabao.
  // The level is read once, so the gains don't lengthen the loop.
  for (int i = skills->GetSkillLevel(Skill::DouFa); i > 0; --i)
    skills->AddSkillBaseLevel(Skill(int(Skill::Fabao) + World::RandomRange(0, 3)), 1, true);
}

// Later rolls replace earlier ones, so their order sets the odds. A woman whose gong has an
// element ends with the flowery shield in 30% of cases and the elemental one in 0.7 * 0.5 = 35%;
// the remaining 35% keep the first pick.
void NpcPractice::chooseShield() {
  ShieldID = World::RandomRate(0.3f) ? EffectId::UsualShield
                                     : World::RandomRange(EffectId::FirstPlainShield, EffectId::UsualShield);
  if (_Gong->ElementKind != g_emElementKind::None && World::RandomRate(0.5f))
    ShieldID = EffectId::ShieldBeforeElements + int(_Gong->ElementKind);
  if (World::RandomRate(me->get_Sex() == g_emNpcSex::Female ? 0.3f : 0.01f)) ShieldID = EffectId::FloweryShield;
}

}  // namespace Tolvaran
