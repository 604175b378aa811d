// Buttons of people and animals: visitors, masters, the dying, pets and squads.
#include "assets/tf_mgr.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/stage/stage.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_stone_data.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/magic_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "things/thing_mgr.h"
#include "ui/actions/button_list.h"
#include "ui/actions/people.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "ui/windows/prompt.h"
#include "ui/windows/world/trips.h"
#include "work/gone.h"
#include "work/job_npc_engine.h"
#include "work/library_work.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"
#include "work/orders/people_commands.h"
#include "world/enums/school_data.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/deal.h"

namespace Tolvaran::Actions {

namespace {

using Flag = g_emNpcSpecailFlag;

constexpr int WantsHelp = 1, WantsToJoin = 2, WantsShelter = 3, WasBrought = 12;  // why somebody waits

// Anybody who isn't a Joiner gives 0, which equals none of the wishes above.
int wishOf(Npc& n) { return n.Rank == g_emNpcRank::Joiner ? n.CheckSpecialFlag(Flag::HelperType) : 0; }
bool waits(Npc& n) { return n.get_CanDoAction() && n.HasSpecialFlag(Flag::WaitHelping); }
bool isAnimal(Npc& n) { return n.get_RaceType() == g_emNpcRaceType::Animal; }
// With no main map there has been no call, so this can be asked at any time.
bool wasBeastCalled() { return FightMapMgr::MainMap && FightMapMgr::MainMap->calllc != 0; }  // on this journey

// If not, the player is told.
bool hasRoom(bool forDisciple) {
  // Two limits are tested in turn, and the first one reached gives the message. Those still
  // waiting count as if they were in already: with a limit of 20, 18 members and 2 waiting leave
  // no room. The second limit matters only for somebody who would enter as a disciple.
  auto& school = *SchoolMgr::Instance;
  auto count = [&](g_emSchoolData kind) { return school.GetSchoolData(kind); };
  // The comma shows the message and then yields false, so a caller can return the result directly.
  auto full = [](const char* text, int most) { return Stage::Get().ShowMessage(TFMgr::Get(text, {most})), false; };
  if (int most = GameDefine::GetSchoolMaxNpc(school.Level);
      school.GetNpcCount() + count(g_emSchoolData::WaitAccept) >= most)
    return full("门派弟子数量达到上限:{0}。\n你可以扩大门派规模或者将其他弟子踢出门派。", most);
  if (int most = school.GetDiscipleMax();
      forDisciple && count(g_emSchoolData::NumDisciple) + count(g_emSchoolData::WaitReceive) >= most)
    return full("内门弟子数量达到上限:{0}。\n内门弟子数量受门派规模影响。\n你可以扩大门派规模或者将其他弟子踢出门派。",
                most);
  return true;
}

// The common ground for choosing who does the talking. Callers add their own condition and may
// replace parts, as persuade does with the description.
NpcChoice speakers(const char* title, const Fn<bool(Npc*)>& condition) {
  NpcChoice choice;
  choice.title = TFMgr::Get(title);
  choice.Condition = condition;
  choice.ExDescFun = socialGifts;
  choice.RenderFunc = showSocialGifts;
  choice.panelInfoStatus = 1;
  choice.delay = tellIfDown;
  return choice;
}

void persuade(Npc& n) {
  // Room is checked before anybody is chosen, so the player isn't asked for a speaker in vain.
  if (!hasRoom(n.get_IsDisciple())) return;
  Ref visitor = &n;
  auto choice = speakers("指定一个角色进行劝说", [](Npc* npc) { return npc->get_CanDoAction(); });
  choice.ExDescFun = [visitor](Npc* npc) {
    int stage = visitor->get_LogicStage();
    // The visitor's stage weighs by its square. At stage 2 the divisor is 100, so a property of
    // 0.5 and a mood of 80 give 40 / 100 = 0.4. At stage 0 the product would be 0, and the lower
    // bound of 1 prevents a division by zero.
    float chance = npc->GetProperty("SocialContactBaseSuccess") * visitor->get_RealMoodValue() /
                   float(std::max(25 * stage * stage, 1));
    return Str(socialGifts(npc) + TFMgr::Get("成功率:{0}\n", {GameUlt::GetRateString(chance)}));
  };
  choosePerson(choice, [visitor](Npc& speaker) {
    // The order hangs on the visitor and keeps the speaker only as an ID. The button's pointsAt
    // looks that ID up again to show who is coming.
    if (auto order = giveAs<CommandWalkerHelp>("WalkerPersuade", visitor)) order->BindNpc = speaker.ID;
  });
}

// True once a master has been picked and the apprenticeship is still pending; waiting without a
// MasterID doesn't count.
bool awaitsMaster(Npc& n) { return n.get_Practice()->IsWaitReceive() && n.get_Practice()->MasterID > 0; }

// Nobody can be his own master's master.
bool learnsFrom(Npc* pupil, int id) {
  // Climbs from the given person through master after master, beginning with that person himself.
  // If A taught B and B taught C, then C leads to B and A, so A can't choose C, nor himself. The
  // bound ends the climb even if the data held a circle.
  constexpr int Generations = 99;
  for (int i = 0; pupil && i < Generations; ++i, pupil = pupil->get_Practice()->get_Master())
    if (pupil->ID == id) return true;
  return false;
}

void chooseMaster(Npc& n) {
  constexpr int MostApprentices = 8;
  // While an apprenticeship is pending, the same button withdraws it instead of opening the
  // choice.
  if (n.get_Practice()->IsWaitReceive()) return n.get_Practice()->CancelApprentice();
  // Only the ID of the pupil is needed for the condition; the answer below holds a Ref, because it
  // has to act on him later.
  auto choice = disciples([pupil = n.ID](Npc* master) {
    auto& practice = *master->get_Practice();
    return !master->IsGod && master->get_GongKind() == g_emGongKind::Dao &&  // only these take apprentices
           practice.get_GongStateLevel() >= g_emGongStageLevel::Dan2 &&
           practice.ApprenticeList.Count() < MostApprentices && !learnsFrom(master, pupil);
  });
  choice.title = TFMgr::Get("请选择合适的内门弟子");
  choice.UnavailableTips =
      TFMgr::Get("眼下门中没有别的内门弟子能收徒：须已结成金丹，一生所收的弟子也不到八名，离去的也算在内。");
  // The limit is the one used in the condition above, so both must change together. The hint
  // appears only if somebody on the map has really reached it; otherwise nobody is missing from
  // the list for that reason.
  auto hasTakenAll = [](auto& npc) { return npc->get_Practice()->ApprenticeList.Count() >= MostApprentices; };
  if (std::ranges::any_of(n.get_map()->Things->GetPlayerActiveNpcs(), hasTakenAll))
    choice.whoIsMissing = TFMgr::Get("（收过八名弟子的人不再收徒）");
  choice.panelInfoStatus = 1;
  choosePerson(choice, [pupil = Ref(&n)](Npc& master) { pupil->get_Practice()->PreApprentice({}, &master); });
}

void interrogate(Npc& n) {
  choosePerson(disciples(), [dying = Ref(&n)](Npc& npc) {
    // The order is put on the dying one, and the chosen disciple is bound to it by ID. If the
    // order is refused, there is nothing to bind.
    auto order = dying->AddSimpleActionCommand(1, "chuangong1", TFMgr::Get("灵魂拷问"), "Linhunkaowen", 0, nullptr, 1,
                                               {}, "Linhunkaowen");
    if (!order) return;
    order->BindNpc = npc.ID;
    order->DontCheckNpcAct = true;
  });
}

// Asked twice: for showing the button, and again when the player has confirmed. An animal without
// A2H passes; one whose A2H has been robbed doesn't.
bool canAwaken(Npc& n) {
  constexpr int Follower = 1;  // kind of animal
  return n.IsValid && !n.get_IsDeath() && n.get_Race()->AnimalType == Follower &&
         LingShouMgr::Instance->CanToLs(n.get_Race()->ToLs) && !(n.A2H && n.A2H->get_BeRob());
}

void awaken(Npc& n) {
  // The new beast is made before the old animal is touched, as its race, cell and map are read
  // from it. If nothing comes of it, the animal simply stays.
  auto beast = ThingMgr::Instance->AddNpc(n.get_Race()->ToLs, n.Key, n.get_map(), g_emFightCamp::Player);
  if (!beast) return;  // a mod can name a race that isn't there
  // Only a name that differs from the usual one is carried over; otherwise the beast keeps the
  // name it was made with.
  if (const Str given = n.get_Nick(); !given.empty() && given != n.usualName()) beast->SetName(given);
  LingShouMgr::Instance->BuildTreeToNpc(beast, true, n.get_Race()->LsTreeName);
  // The old animal goes last, after its name and the tree name of its race have been read.
  n.DestoryNextStep();
  n.PickUp();
}

// While another beast is about, it vanishes at once. The player hears of that before.
void askToAwaken(Npc& n) {
  // With no other beast about there is nothing to warn of, so it happens without a question.
  if (LingShouMgr::Instance->get_NoRunningLs()) return awaken(n);
  const Str question = TFMgr::Get(
      "已有灵兽在外走动。{0}一旦觉醒，便不见踪影，歇着等一座灵兽窝（建造·生活·灵兽）；到窝上点“激活雕像”，过{1:F1}"
      "天才换它出来。现在就让它觉醒吗？",
      {n.GetName(), LsStoneData::get_NeedT() / DaySeconds});
  // Time may pass before the answer. The Ref keeps the animal's object alive, but it may have died
  // or been taken over meanwhile, hence the second check.
  Prompt::confirm(question, [young = Ref(&n)] {
    if (canAwaken(*young)) awaken(*young);
  });
}

void addVisitors(ButtonList<Npc>& list) {
  list.addCommand(25, "WalkerAccept", {}, "收留", "留下这个角色", "bangzhu01")
      .when(waits)
      .when([](Npc& n) { return wishOf(n) == WantsToJoin || wishOf(n) == WantsShelter || wishOf(n) == WasBrought; })
      .toggles("WalkerAccept", [](Npc& n) {
        // Somebody seeking shelter is taken in without a look at the limits. The others need room
        // in the school as a whole, but not among the disciples, so hasRoom gets false.
        if (wishOf(n) == WantsShelter || hasRoom(false)) giveAs<CommandWalkerHelp>("WalkerAccept", &n);
      });
  // Asks only for the wish and the ability to act, not for the WaitHelping flag that accepting and
  // persuading require.
  list.addCommand(26, "WalkerHelp", {}, "帮助", "为他提供帮助", "bangzhu01").several(All).when([](Npc& n) {
    return wishOf(n) == WantsHelp && n.get_CanDoAction();
  });
  list.add(27, "请教", "请教神秘人。", "bangzhu01")
      .when([](Npc& n) { return n.get_CanDoAction() && n.HasSpecialFlag(Flag::FLAG_ISTEACHER); })
      .simpleAction("NeedTeach", [](Npc& n, const Str& flag) {
        n.AddSimpleActionCommand(5, "ksXL", TFMgr::Get("请教"), flag, 0, nullptr, 1);
      });
  list.addCommand(28, "WalkerPersuade", {}, "劝说", "试着劝说这个人留在门派", "quanshuo01")
      .when(waits)
      .when([](Npc& n) {
        // Open to those who want help and to visitors, not to those who already want to join.
        // Anybody barred from changing camp, marked bDaNeng or of the Body kind is left out
        // whatever his wish.
        return (wishOf(n) == WantsHelp || n.get_IsVistor()) && !n.HasSpecialFlag(Flag::FLAG_NOCHANGECAMP) &&
               !n.bDaNeng && n.get_GongKind() != g_emGongKind::Body;
      })
      .toggles("WalkerPersuade", persuade)
      .pointsAt([](Npc& n) {
        auto order = as<CommandWalkerHelp>(n.CheckCommandSingle("WalkerPersuade", true));
        return order ? ThingMgr::Instance->FindThingByID(order->BindNpc) : nullptr;
      });
  list.addCommand(29, "WalkerExpel", {}, "驱逐", "我们什么都不会答应你，你走吧", "quzhu01")
      .several(All)
      .when(&Npc::get_CanExpel);
  list.add(37, "交流",
           "尝试与这个单位交流。\n处事等级及对方对门派的好感度会影响交流结果，但也不是每件事都会直接告诉你。",
           "quanshuo01")
      .when([](Npc& n) {
        // Somebody rented counts as a stranger although he belongs to the player for now. The
        // compulsory flag below replaces this whole test, but not the ability to act.
        bool stranger = n.Camp != g_emFightCamp::Enemy && (!n.get_IsRealPlayerThing() || n.get_IsRent()) &&
                        hasOwnWill(n) && n.get_JiangHuSeed() > 0 && n.get_IsSmartRace();
        return n.get_CanDoAction() && (stranger || n.HasSpecialFlag(Flag::FLAG_COMPULSORYCOMMUNICATION));
      })
      .toggles("TryTalk", [](Npc& n) {
        Ref stranger = &n;
        // A person can't talk to himself, so he is kept out of the list. Unlike in persuade, the
        // order goes to the speaker, with the stranger as its target.
        choosePerson(speakers("指定角色", [stranger](Npc* npc) { return npc != stranger; }),
                     [stranger](Npc& speaker) { give<CommandTryTalk>(&speaker, stranger); });
      });
  // Shared by trading and talking, so a merchant who fights, is hurt or is dead offers neither.
  auto trades = [](Npc& n) {
    return n.get_IsWalkTrader() && !n.FightBody->IsFighting && n.HealthState == g_emNpcHealthState::Normal &&
           !n.get_IsDeath();
  };
  list.addCommand(40, "MoveToTrade", {}, "交易", "与行商交易。", "tuolo01")
      .when(trades)
      .toggles("MoveToTrade", [](Npc& n) {
        // The order is given whether or not there is a trade area; the tip only tells the player
        // what is still needed.
        n.AddCommand("MoveToTrade");
        if (!Deal::HasTradeArea())  // there is time to lay one out while somebody walks over
          Prompt::tip(TFMgr::Get("拥有交易区才可以交易") + "\n" + Deal::howToGetTradeArea());
      });
  list.addCommand(41, "MoveToTalk", {}, "交谈", "与行商交谈。", "tuolo01").when(trades);
}

void addDisciples(ButtonList<Npc>& list) {
  // For buttons that show only while their order exists. Pressing them can only take the order
  // back, so the half that would give one has nothing to do.
  auto nothing = [](Npc&) {};
  list.add(30, "历练", "前往其他地方进行历练", "lilian01")
      .when([](Npc& n) { return hasOrder(n, "GoMapExplore"); })
      .toggles("GoMapExplore", nothing);
  list.add(31, "拜师", "选择一个金丹期或以上境界的内门弟子拜师。", "baishi01")
      .when([](Npc& n) {
        // These conditions hold for a pending apprenticeship too, so somebody who loses one of
        // them loses the button, and with it the way to cancel here.
        if (!isOursAtHome(n) || n.get_IsRent() || n.get_GongKind() != g_emGongKind::Dao || !n.get_CanDoAction() ||
            !hasOwnWill(n) || !n.get_CanDoDiscipleWork())
          return false;
        auto& practice = *n.get_Practice();
        Npc* master = practice.get_Master();
        // A pending choice keeps the button, so that it can be withdrawn. Otherwise he must be a
        // disciple whose master is missing or has left, and he must never have taken an
        // apprentice: a single entry in his own list rules him out.
        return awaitsMaster(n) ||
               (n.Rank == g_emNpcRank::Disciple && (!master || hasLeft(master)) && practice.ApprenticeList.empty());
      })
      .done(awaitsMaster)
      .does(chooseMaster)
      .pointsAt([](Npc& n) { return n.get_Practice()->get_Master(); });
  list.add(32, "研习", "取消研习藏经阁秘籍。", "chayue01")
      .when([](Npc& n) {
        // The same command serves other work in the library as well, so its type has to be checked
        // before the button speaks of studying.
        auto order = as<CommandCangJingGe>(n.CheckCommandSingle("CangJingGe", true));
        return order && order->CangJingGeType == CommandCangJingGe::Study;
      })
      .toggles("CangJingGe", nothing);
  // Sets up both ways of taking a body, which differ in magic, order and icon. The magic is kept
  // as a bare pointer in handlers that outlive this call, so it must be a string literal.
  auto takesBody = [](Row<Npc> row, const char* magic, Order type, const char* icon) {
    auto knows = [magic](Npc& n) {
      // Compares the command of each learned magic, not its name, so any magic with that CMD will
      // do. Learned names without a definition are passed over.
      return std::ranges::any_of(n.get_Practice()->Magics, [magic](const Str& learned) {
        auto def = PracticeMgr::Instance->GetMagicDef(learned);
        return def && def->CMD == magic;
      });
    };
    row.when([knows](Npc& n) { return isOursAtHome(n) && hasOwnWill(n) && n.get_IsLingering() && knows(n); })
        .does([=](Npc& n) { pickTarget(&n, type, icon, false, magic); });
  };
  takesBody(list.add(33, "阴神夺舍", "低端夺舍方式，夺取一个无修为活物的身体。永久降低全部属性。", "yinshen01")
                .work(Work::Carry),
            "RobBodyLow", Order::RobBodyLow, "res/Sprs/ui/icon_yinshen01");
  takesBody(list.add(34, "阳神夺舍", "高级夺舍方式，完全夺取一个无修为活物的身体，无负面作用。", "yangshen01")
                .work(Work::Carry),
            "RobBodyHigh", Order::RobBodyHigh, "res/Sprs/ui/icon_yangshen01");
  list.add(38, "灵魂拷问", "对弥留的角色进行灵魂拷问，尝试获得对方的秘密。\n拷问会加速角色死亡。", "quanshuo01")
      .when(
          [](Npc& n) { return hasOwnWill(n) && n.get_IsLingering() && n.get_JiangHuSeed() != 0 && n.CorpseTime >= 1; })
      .toggles("Linhunkaowen", interrogate);
  list.add(39, "隐匿", "隐匿气息，降低被发现的概率。\n离开隐匿需要五秒。", "tuolo01")
      .several(All)
      .when([](Npc& n) {
        return !outsideFights() && n.get_IsPlayerThing() && n.get_IsSmartRace() && n.IsValid && !n.get_InZhen() &&
               n.get_CanDoAction();
      })
      .enabled([](Npc& n) {
        // Without the modifier, or with one whose duration is 0, the button can be pressed. Any
        // other duration disables it until the modifier has run out or gone.
        auto cover = n.PropertyMgr->FindModifier("SysConcealmentModifier");
        return !cover || cover->Duration == 0;
      })
      .done(&Npc::IsInConcealment)
      .does(&Npc::DoConcealment);
  // The squad is the one picked in the info panel, with -1 for none. The person the button belongs
  // to plays no part, so one press for a whole selection is enough.
  list.add(49, "编队", "编辑队列。", "flag")
      .several(First)
      .when([](Npc&) { return Panel_ThingInfo::TeamKey != -1; })
      .does([](Npc&) { chooseSquad(Panel_ThingInfo::TeamKey); });
  list.add(59, "垂钓", "垂钓", "res/Sprs/object/object_yugan01")
      .staysPressed()
      .when([](Npc& n) {
        // AnimalHumanFrom is read only for somebody who was an animal before, so the order of the
        // two tests matters.
        bool onAllFours = n.get_HumanFromAnimal() && n.AnimalHumanFrom->bodyType == 0;
        return !onAllFours && n.Equip && n.Equip->FishStick > 0 && n.get_IsRealPlayerThing() && !n.get_IsRent();
      })
      .toggles("GoFishing", [](Npc& n) {
        // A fishing job that is running is broken off before the new place is picked.
        n.JobEngine->InterruptJob("Fishing", true);
        pickTarget(&n, Order::GoFishing, "res/Sprs/object/object_yugan01", true);
      });
}

void addAnimals(ButtonList<Npc>& list) {
  constexpr int Stray = 2;  // kind of animal
  // Following, its cancelling and the expulsion of pets all build on this test, so a change here
  // reaches all three.
  auto pet = [](Npc& n) { return n.get_IsPlayerThing() && isAnimal(n) && n.IsValid; };
  auto stray = [](Npc& n) { return n.get_Race()->AnimalType == Stray && !n.get_IsDeath() && !n.get_IsLingShou(); };
  list.add(35, "跟随", "跟随一个友方角色", "tuolo01")
      .staysPressed()
      .when(pet)
      .when([](Npc& n) { return !n.get_IsLingShou() && !n.get_IsMiniFollower() && !n.followNpc; })
      .picksOn()
      .picks(Order::FollowTarget);
  // The counterpart of following: that button needs followNpc to be empty and this one needs it
  // set, so the two never show together.
  list.add(36, "取消跟随", "取消跟随当前目标", "tuolo01")
      .when(pet)
      .when([](Npc& n) { return bool(n.followNpc); })
      .does([](Npc& n) { n.ClearFollow(); });
  list.addCommand(42, "MoveToTake", {}, "捕获", "捕获小动物。", "tuolo01").when([](Npc& n) {
    return !outsideFights() && n.HasSpecialFlag(Flag::FightMapAnimalFromSecretIdx);
  });
  list.addCommand(43, "MoveToTakeLc", {}, "收养", "收养", "tuolo01")
      .note(
          "派人过去便收作灵兽，不花费什么，也不会失手。它会替门派御敌；养得好、教得好，便能领悟术法。同时只有一只灵兽在"
          "外走动：已有别的在外，它便歇着，等灵兽窝来唤。")
      .several(All)
      .when(stray)
      .when(
          [](Npc& n) { return LingShouMgr::Instance->CanToLs(n.RaceDefName) && !Orders::isAt(&n, "JobCallOfVorrel"); });
  list.addCommand(44, "MoveToRefuseLc", {}, "驱逐", "走走走", "quzhu01").when(stray).when([](Npc& n) {
    return !n.get_IsPlayerThing();
  });
  // For the player's own animals, while the button above is for strays that aren't his. Visitors
  // and spirit beasts can't be sent away here.
  list.addCommand(45, "MoveToKickoutAnimal", {}, "驱逐", "走走走", "quzhu01").when(pet).when([](Npc& n) {
    return !n.get_IsVistor() && n.get_CanDoAction() && !n.get_IsLingShou();
  });
  // Awakening makes another beast of it, in which there is no room for the soul of somebody who took over this one.
  list.add(46, "转化", "灵宠觉醒", "hand").when(canAwaken).does(askToAwaken);
  list.add(47, "召唤灵宠", "召唤灵宠", "hand")
      .when([](Npc& n) {
        // Once the call is used up the button stays visible through wasBeastCalled, but disabled
        // with the reason beside it. With CanCallLc alone it could vanish without a word.
        return !outsideFights() && n.get_IsPlayerThing() && (FightMapMgr::Instance->CanCallLc() || wasBeastCalled());
      })
      .enabled([](Npc&) { return !wasBeastCalled(); }, "每趟只能召唤一次。灵宠灵气耗尽，便回门派歇息，并不受伤。")
      .does([](Npc& n) { FightMapMgr::Instance->CallLc(n.Key); });
  list.add(48, "观察",
           "让其观察一个物品、建筑或植物，来获得对应的思绪。限于其低下的灵智，同一种思绪只能通过观察并记住一条。",
           "shiyong01")
      .addsUnmarked()
      .when([](Npc& n) { return outsideFights() && n.get_ThinkableAnimal() && !n.A2H->get_BeRob(); })
      .toggles("StudyThing", [](Npc& n) { pickCellByScript("StudyThing", &n, true, "res/Sprs/ui/icon_shiyong01"); });
}

}  // namespace

void addSocialButtons(ButtonList<Npc>& list) {
  addVisitors(list);
  addDisciples(list);
  addAnimals(list);
}

}  // namespace Tolvaran::Actions
