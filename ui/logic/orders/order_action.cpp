/*
 * Carries out an order once its target is picked. run looks at the type and either gives a command
 * itself or passes on to a method such as walk, attack or breakThrough; types it doesn't list go
 * to magic. The methods share the fields of the action: actor, the picked thing t or cell key, the
 * group, and the parameters. A question is answered later, so ask hands a copy of the action to
 * its callback, and the code there reads `a` instead of `this`.
 */
#include "ui/logic/orders/order_action.h"
#include <set>

#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "map/grid_mgr.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/formula_defs.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/logic/mode_screen.h"
#include "ui/windows/school/end_of_sect.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/world/trips.h"
#include "view/map/map_camera.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fight_jobs.h"
#include "work/jobs/fishing_jobs.h"
#include "work/jobs/new_job.h"
#include "work/library_work.h"
#include "work/orders/care_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "work/orders/making_commands.h"
#include "work/orders/move_commands.h"
#include "work/orders/need_commands.h"
#include "work/orders/people_commands.h"
#include "work/orders/place_commands.h"
#include "work/orders/ritual_commands.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran::Orders {

// Null where the actor is no person, as with the tomb of RPG_Bury or the item of SYS_MoveItem. The
// cases that use it without a test rely on a person.
Npc* OrderAction::me() const { return as<Npc>(actor); }

// The whole action is copied, for this one may be gone when the answer comes. A no calls nothing.
// The title is looked up in the texts here, while text must come ready for display.
void OrderAction::ask(const Str& text, const char* title,
                      const std::function<void(const OrderAction&)>& confirmed) const {
  Stage::Get().Ask(text, title ? TFMgr::Get(title) : Str(), [action = *this, confirmed](bool yes) {
    if (yes) confirmed(action);
  });
}

void OrderAction::stir(const char* story, bool runaway, Thing* other) const {
  TongLingMgr::Instance->TriggerJingGuaiStory(story, t, runaway, other);
}

// Counts on from FightFabao: 0 is that label itself, 2 the second after it. It depends on the
// order of the enum, and n isn't checked.
static g_emItemLable treasureKind(int n) { return g_emItemLable(int(g_emItemLable::FightFabao) + n); }

void OrderAction::run() const {
  switch (type) {
    case Type::MoveTo:
    case Type::MulMoveTo: return walk();
    case Type::Attack:
    case Type::MulAttack: return attack();
    case Type::BrokenNeck:
    case Type::BrokenGodNeck:
    case Type::DaoHangTianJie:
    case Type::AgeTianJie:
    case Type::FaithTianJIe:
    case Type::ToHumanTianJie: return breakThrough();
    case Type::RefiningDan:
    case Type::RefiningFabao2: return produce();
    case Type::JiangDao:
    case Type::Guanding:
    case Type::KaiGuang:
    case Type::CuiTi:
    case Type::HuFaCiYu: return bless();
    case Type::EquipItem: return equip();
    case Type::Teach: return TeachHim();
    case Type::PaintCharm: return paintCharm();
    case Type::RPG_Bury: return entomb();
    case Type::EatItem:
    case Type::DevourItem:
      stir("JGBreak", true, actor);
      // Eating and devouring are one command; the flag tells them apart.
      order<CommandEatItem>(as<ItemThing>(t), type == Type::DevourItem);
      return;
    case Type::EatMatItem:
    case Type::EatBlockItem:
      stir("JGBreak", true, actor);
      // The bound is the free count, which leaves out what is reserved. Each call of the lambda
      // gives one command.
      return repeat("多次吞食", as<ItemThing>(t)->get_FreeCount(),
                    [](const OrderAction& a) { a.order<CommandEatItem>(as<ItemThing>(a.t)); });
    case Type::JGTunShi:
      // The devouring command has to exist first, because the carrying one takes it as an
      // argument. If there is none, nothing is carried, but the story is still stirred.
      if (auto devour = order<CommandJGTunShi>(as<ItemThing>(t)))
        giveAs<CommandBagCarryItem>("JGTunShiItem", t, devour);
      return stir("JGBreak", true, actor);
    // A picked thing goes before the cell; only without one is the skill cast at key.
    case Type::CastSkill: return t ? me()->CastSkill(szParam, t) : me()->CastSkill(szParam, nullptr, key);
    case Type::RefiningFabao: order<CommandRefiningFabao>(treasureKind(param1), as<ItemThing>(t), 0); return;
    case Type::RefiningGodFabao:
      return ask(
          TFMgr::Get("信仰圣物一生只能炼制一次，确定要使用[{0}]炼制吗？", {t->GetName()}), nullptr,
          [](const OrderAction& a) { a.order<CommandRefiningFabao>(treasureKind(a.param1), as<ItemThing>(a.t), 2); });
    case Type::Bury: order<CommandBuryMe>(as<BuildingThing>(t)); return;
    case Type::MoveNpc: order<CommandMoveNpc>(key); return;
    case Type::GoFishing: order<CommandGoFishing>(key); return;
    case Type::BodyTuna:
      // buildingAt is null on an open cell and is passed on as such. Only a command that really
      // came about is added to made.
      if (auto breathing = giveAs<CommandTuna>("BodyTuna", actor, key, buildingAt(key))) made.Add(breathing);
      return;
    case Type::RobItem: order<CommandRobItem>(t); return;
    case Type::ItemShelf:
    case Type::ItemShelfFabo:
      // These two give no command here: the view glides to the actor, if there is a camera, and
      // the story is stirred.
      if (MapCamera::Instance) MapCamera::Instance->GlideTo(actor->get_ViewPos());
      return stir("JGMoveSelf", false, nullptr);
    case Type::YunYang: return as<PlantThing>(actor)->LingPlantYunYang(t);
    case Type::BoodShelf:
      if (auto entry = order<CommandCangJingGe>(CommandCangJingGe::PickedBook, t, param1))
        giveAs<CommandBagCarryItem>("CangJingGeItem", t, entry);
      return;
    case Type::SYS_MoveItem:
      // A building at the cell takes the item into its Bag. Without one the case falls through,
      // and the item is put down on the cell as an Npc would be.
      if (auto shelf = buildingAt(key)) return void(shelf->Bag->AddItem(as<ItemThing>(actor)));
      [[fallthrough]];
    case Type::RPG_MoveNPC: actor->PickUp(); return actor->SetPostion(key);
    case Type::FollowTarget: return me()->SetFollow(as<Npc>(t));
    case Type::RPG_QuickAtkNpc: me()->ResetMove(); return me()->FightWith(t);
    default: return magic();
  }
}

// Where nobody works, as in the map editor, the thing is put on at once.
static void equipAtOnce(Npc& npc, ItemThing& offered) {
  // One piece is split off, so that a whole stack isn't put on.
  Ref item = as<ItemThing>(offered.Split(1, true));
  npc.Bag->AddItem(item);
  // It is in the bag already; if it can't be worn it is dropped from there and doesn't stay as
  // baggage.
  if (!npc.EquipItem(item)) npc.Bag->DropItem(item, 0);
}

void OrderAction::equip() const {
  if (GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) return equipAtOnce(*me(), *as<ItemThing>(t));
  order<CommandEquipItem>(as<ItemThing>(t));
  stir("JGEqupt", false, actor);
  tellIfAway(*me());
}

// Both kinds of recipe convert to DanFormulaDef, so one path serves pills and treasures. An
// unknown szParam ends here without a task. Otherwise the furnace gets a task for one loop with
// the recipe's count, and the actor is entered as its maker. t has to be a building with a
// ProduceMachine.
void OrderAction::produce() const {
  auto& practice = *PracticeMgr::Instance;
  DanFormulaDef* recipe =
      type == Type::RefiningDan ? practice.GetDanFormulaDef(szParam) : practice.GetFabaoFormulaDef(szParam);
  if (!recipe) return;
  auto task = make<BuildingProduceData>();
  task->set_thingDef(ThingMgr::Instance->GetDef(g_emThingType::Item, recipe->ItemName, true));
  task->name = task->get_thingDef()->get_ThingName();
  task->Loop = 1;
  task->Count = recipe->Count;
  task->Maker = actor->ID;
  task->Param = szParam;
  as<BuildingThing>(t)->ProduceMachine->AddProduce(task);
}

// The roles are the reverse of Bury: here the actor is the tomb and t the one to be buried, while
// there the actor is the person and t the grave.
void OrderAction::entomb() const {
  auto dead = as<Npc>(t);
  auto tomb = as<BuildingThing>(actor);
  dead->DieCause = "RPGGM";
  dead->DoDeath();
  // DoDeath can leave him lingering; he is made a corpse before he goes into the tomb.
  if (dead->get_IsLingering()) dead->ChangeToCorpse();
  dead->JumpInBuilding(tomb, tomb->CheckWorkSpace(false));
  tomb->AddOwner(dead);
  dead->PickUp();
  dead->InTomb = true;
  // Only a tomb that faces Down gets the title, and only if it has a picture to send it to.
  if (tomb->Dir == g_emThingDir::Down && tomb->picture()) tomb->picture()->SendViewMessage("SetTitle", tomb->GetName());
}

// Everybody to a cell of his own, as near as possible.
void OrderAction::walk() const {
  // Cells given out in this call. If three are sent to cell 500, the first gets 500 if he can
  // reach it; the second finds it taken and gets the next cell around it that is good for him.
  std::set<int> taken;
  for (auto& thing : group) {
    auto npc = as<Npc>(thing);
    if (!npc || npc->get_IsDeath() || npc->IsCorpse) continue;
    // For MulMoveTo 0 means that nothing was found, and that person is left out. A single MoveTo
    // keeps the clicked cell even if the search finds nothing better.
    int target = type == Type::MulMoveTo ? 0 : key;
    // The callback returns true to go on, so the search ends at the first cell that is neither
    // taken nor out of reach.
    GridMgr::Inst->DoAroundKey(key, WalkSearch, [&](int, int near) {
      bool good = !taken.contains(near) && canReach(npc, near);
      if (good) target = near;
      return !good;
    });
    if (target == 0) continue;  // he gets nowhere near
    taken.insert(target);
    // A walk that was ordered before gets the new target, so that repeated orders don't pile up.
    if (auto walking = as<CommandMoveTo>(npc->CheckCommandSingle("MoveTo")))
      walking->target = target;
    else
      give<CommandMoveTo>(npc, target);
  }
}

// --- Fights ---

static bool helpless(Thing* t) {
  // Somebody who can't act but is in the Demon state isn't helpless. Things that are no Npc never
  // are.
  auto npc = as<Npc>(t);
  return npc && !npc->get_CanDoAction() && !npc->CheckHealthState(g_emNpcHealthState::Demon);
}

static void fight(Npc& npc, Thing* target) {
  auto victim = as<Npc>(target);
  bool free = npc.Rank == g_emNpcRank::Disciple && npc.JobEngine->CanInterruptJob();
  // A helpless victim in a coma is killed as a job, except by a disciple whose work can be
  // interrupted: he fights like anybody else. Somebody helpless without a coma is fought too.
  if (helpless(victim) && !free && victim->CheckHealthState(g_emNpcHealthState::Coma))
    return npc.JobEngine->BeginJob(newJob<JobKill>(victim));
  npc.FightBody->RunAway = 0;
  npc.FightWith(target, true);
  // Written for every fight, so no value is left from the one before. It is on only against a
  // person who can still resist, and off for buildings and the helpless.
  npc.FightBody->AutoNext = victim && !helpless(victim);
}

void OrderAction::attack() const {
  auto begin = [](const OrderAction& a) {
    bool several = a.type == Type::MulAttack;
    // Against a helpless enemy a group sends one person. Those who can't act or are already at
    // JobKill are passed over, and the loop ends with the first who goes: if the first of five
    // can't act, the second goes and three aren't looked at.
    bool oneWillDo = several && helpless(a.t) && a.t->get_IsEnemyThing();
    for (auto& thing : a.group) {
      auto npc = as<Npc>(thing);
      if (!npc || !npc->IsValid || npc->get_IsDeath() || npc->IsCorpse || (several && !npc->get_IsRealPlayerThing()))
        continue;
      if (oneWillDo && (!npc->get_CanDoAction() || isAt(npc, "JobKill"))) continue;
      fight(*npc, a.t);
      if (!oneWillDo) continue;
      ModeScreen::watchFight(npc);
      if (a.group.Count() > 1)
        Wnd_PublicTips::PopupToCenterWaitSimple(
            TFMgr::Get("{0}已无力还手，{1}一人去就够了。", {a.t->GetName(), npc->GetName()}), 3);
      return;
    }
  };
  auto victim = as<Npc>(t);
  auto field = FightMapMgr::Instance.get();
  // A friendly person of the school that holds a map in submission. An Attack on him ends without
  // a word; MulAttack goes on to the checks below.
  bool isVassal = field && field->IsSubmission && victim && victim->Camp == g_emFightCamp::Friend &&
                  victim->SchoolID == field->MapSchool;
  if (isVassal && type == Type::Attack) return;
  // Named before any question is answered; begin calls it again for somebody who goes alone.
  if (auto first = group.empty() ? nullptr : as<Npc>(group[0])) ModeScreen::watchFight(first);
  // A person is hostile only as an enemy, a thing already when it isn't the player's. So a neutral
  // person raises the question, and an unowned thing is attacked at once.
  bool hostile = victim ? t->get_IsEnemyThing() : !t->get_IsPlayerThing();
  hostile ? begin(*this) : ask(TFMgr::Get("攻击目标为非敌方单位，确定要发起攻击吗？"), nullptr, begin);
}

// --- Breakthroughs and tribulations ---

void OrderAction::breakThrough() const {
  // These go into brokenkind. BrokenNeck and ToHumanTianJie leave it as the command had it, and so
  // does BrokenGodNeck for somebody whose GongKind isn't God.
  constexpr int OfAge = 1, OfAttainment = 2, OfGods = 4;
  // Null for the types that are asked about as breakthroughs, ToHumanTianJie among them. It
  // decides both the title and the wording of the question.
  const char* tribulation = type == Type::DaoHangTianJie ? "道行天劫"
                            : type == Type::AgeTianJie   ? "寿元天劫"
                            : type == Type::FaithTianJIe ? "信仰天劫"
                                                         : nullptr;
  auto begin = [](const OrderAction& a) {
    auto npc = a.me();
    // This one runs through the god practice, without the command and the job that the others get
    // below.
    if (a.type == Type::FaithTianJIe)
      return npc->get_Practice()->GodPracticeData->FaithJieBegin(a.key, buildingAt(a.key), a.param1);
    auto command = a.order<CommandBrokenNeck>(a.key, buildingAt(a.key));
    if (!command) return;
    const char* job = "JobBrokenNeck";
    List<Value> params;
    switch (a.type) {
      case Type::AgeTianJie: command->brokenkind = OfAge; break;
      case Type::DaoHangTianJie: command->brokenkind = OfAttainment; break;
      case Type::BrokenGodNeck:
        if (npc->get_GongKind() == g_emGongKind::God) command->brokenkind = OfGods;
        params = {true};
        break;
      case Type::ToHumanTianJie:
        job = "JobToHumanThunder";
        params = {npc->AnimalHumanFrom->ThunderValue};
        break;
      // Only BrokenNeck comes here, as the others have a case or have returned; it alone counts
      // for the treasure book.
      default: TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Special, 1, {"BrokenNeck"});
    }
    // Begun at once, since the question said that the present work would be interrupted.
    npc->JobEngine->BeginJobImmediately(JobMgr::Instance->CreateJob(job, command, params));
  };
  Str question =
      TFMgr::Get(tribulation ? "这将会打断当前工作，确认立即进行渡劫吗？" : "这将会打断当前工作，确认立即进行突破吗？");
  // param1 is read as a BrokenNeckType only for FaithTianJIe, so the type is tested first.
  const bool isLastTrial = type == Type::FaithTianJIe && BrokenNeckType(param1) == BrokenNeckType::GodPracticeFeisheng;
  if (type == Type::BrokenGodNeck || isLastTrial) question = withEndOfSect(question, {actor->ID});  // heaven keeps him
  ask(question, tribulation ? tribulation : "瓶颈突破", [begin](const OrderAction& a) {
    // Asked only after the yes, because his state can change while the question is open. The event
    // follows in either case, so it tells that the order was confirmed, not that anything began.
    if (a.me()->get_CanDoMagic()) begin(a);
    EventMgr::Instance->EventTrigger(g_emEvent::IndividualApply, nullptr, {a.type});
  });
}

}  // namespace Tolvaran::Orders
