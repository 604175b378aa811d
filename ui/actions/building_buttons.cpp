// Buttons of buildings.
#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/world_flag.h"
#include "game/game_main.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_stone_data.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/buildings/building_helper_firecracker.h"
#include "things/buildings/building_helper_zhen.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/enums/zhen_state.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "ui/actions/button_list.h"
#include "ui/actions/people.h"
#include "ui/bindings/UI_Bnt_SelectNpcItem.h"
#include "ui/framework/show_window.h"
#include "ui/windows/guide/wnd_sacrifices.h"
#include "ui/windows/panels/wnd_building_produce.h"
#include "ui/windows/panels/wnd_remote_storage.h"
#include "ui/windows/practice/wnd_cang_jing_ge_window.h"
#include "ui/windows/wnd_message.h"
#include "work/job_npc_engine.h"
#include "work/jobs/practice_jobs.h"
#include "work/lock_tool.h"
#include "work/orders/alarm_commands.h"
#include "work/orders/base_commands.h"
#include "work/orders/building_commands.h"
#include "work/orders/give.h"

namespace Tolvaran::Actions {

namespace {

using B = BuildingThing;
using State = g_emBuildingState;

bool works(B& b) { return b.get_BuildingState() == State::Working; }
// Keeps the pointer, not a copy of the text, so tag must outlive the list; the callers pass
// literals.
auto worksAs(const char* tag) {
  return [tag](B& b) { return works(b) && hasTag(&b, tag); };
}
bool atHome(B&) { return outsideFights(); }
bool functions(B&) { return RuntimeVar::get_Var()->DisableBuildingFunction < 1; }
bool produces(B& b) { return works(b) && b.ProduceMachine && b.ProduceMachine->m_lisProduceMenu.Count(); }

// Anything but a bed counts under its def name and ends there. A bed counts as "Bed" only when it
// is in a room, and can count once more as the special kind below.
void countOwner(B& bed, Npc& npc) {
  using Kind = g_emTreasureBookCountKind;
  auto& book = *TreasureBookMgr::Instance;
  if (bed.def->Building->IsBed < 1) return book.AddCount(Kind::SetOwner, 1, {bed.def->Name});
  if (bed.AtRoom) book.AddCount(Kind::SetOwner, 1, {"Bed"});
  auto gong = npc.get_IsDisciple() ? npc.get_Practice()->get_Gong() : nullptr;
  auto element = bed.StuffDef ? bed.StuffDef->ElementKind : g_emElementKind::None;
  // The map is asked with the element of the bed's material, and the result has to equal the
  // element of the owner's gong. A bed without StuffDef has element None and is ruled out before
  // the lookup.
  if (gong && element != g_emElementKind::None && GameDefine::get_ElementBornMap().get(element) == gong->ElementKind)
    book.AddCount(Kind::Special, 1, {"SetNeckBornBed"});
}

// Meditation can last a day: whoever sits on a seat that is given to others leaves it, and its owners come over.
void changeSeats(B& seat) {
  auto rise = [](Npc& npc) {
    if (as<PracticeJob>(npc.JobEngine->get_CurJob())) npc.JobEngine->InterruptJob("ChangeSeat");
  };
  if (seat.Owners.empty()) return;
  for (auto& sitting : seat.NpcsInBuilding())
    if (!seat.CheckOwner(sitting)) rise(*sitting);
  // Owners already in this seat keep practising; those practising elsewhere are interrupted. The
  // copy keeps the loop intact should Owners change on the way.
  for (auto& owner : seat.Owners.copy())
    if (owner->InBuilding != &seat) rise(*owner);
}

// Serves beds and practice seats with one window. Seats are offered to disciples, beds to whoever
// a default NpcChoice admits. MinCount 0 allows an empty answer, which leaves the place without
// owners.
void assignOwners(B& b) {
  if (!b.get_IsFinished()) return;
  bool bed = b.def->Building->IsBed > 0;
  NpcChoice choice = bed ? NpcChoice() : disciples();
  choice.MinCount = 0;
  choice.MaxCount = b.def->Building->OwnerCount;
  choice.withvistor = choice.withLent = true;
  for (auto& owner : b.Owners) choice.selectnpc.Add(owner->ID);
  // Marks those who already hold a different place of the same sort. asked is a bare pointer, but
  // it is only compared, not read through.
  choice.RenderFunc = [bed, asked = &b](UI::InGame::UI_Bnt_SelectNpcItem* entry, Npc* npc) {
    const BuildingThing* own = (bed ? npc->MyBed : npc->MyPractice).get();
    if (own && own != asked) entry->m_stage->set_text(TFMgr::Get("已另有一处"));
  };
  choosePeople(choice, [place = Ref(&b), bed](auto& people) {
    // The building can be gone by the time the window answers.
    if (!place->IsValid) return;
    auto give = [bed](Npc* npc, B* own) { bed ? npc->SetBed(own) : npc->SetPracticePlace(own); };
    // The old owners give up the place before a new one gets it. With owners A and B and the
    // answer B and C, both A and B lose it, then B and C receive it. The loop runs over a copy
    // because taking the place away may change Owners.
    for (auto& owner : place->Owners.copy()) give(owner, nullptr);
    // Who once got a place that was full has it without being its owner, and would go on using it.
    for (auto& npc : place->get_map()->Things->GetPlayerActiveNpcs().copy())
      if ((bed ? npc->MyBed : npc->MyPractice) == place) give(npc, nullptr);
    for (auto& npc : people) {
      give(npc, place);
      countOwner(*place, *npc);
    }
    // Comes last, because changeSeats reads the new Owners.
    if (!bed) changeSeats(*place);
  });
}

// The order is placed first; then the player's people whose rank is not Disciple have their
// current job broken off. Disciples keep working.
void ringBell(B& b) {
  constexpr int Ringing = 100004;
  give<CommandAlarmbell>(&b);
  for (auto& npc : b.get_map()->Things->GetPlayerActiveNpcs().copy())
    if (npc->Rank != g_emNpcRank::Disciple) npc->JobEngine->InterruptJob("Alarmbell", true);
  Stage::Get().ShowEffect(Ringing, b.get_ViewPos(), 5);
}

// The list supplies count and name for each need, so the warehouse has to be told before the list
// is cleared; otherwise those needs would stay registered.
void stopFetching(B& b) {
  for (auto& wanted : b.Bag->m_lisGetingList) World::Instance->Warehouse->RemoveItemNeed(wanted->count, wanted->name);
  b.Bag->m_lisGetingList.Clear();
  b.RemoveCommand("BagBegItem");
}

void dismantle(B& b) {
  // Three cases skip the work and remove the building at once: it costs nothing, it is destroyed,
  // or QuickBuild is on. Otherwise a click places the order, or withdraws one that already stands.
  if (Orders::costsNothing(b) || b.get_BuildingState() == State::Destroied ||
      (GameMain::Instance && GameMain::Instance->QuickBuild))
    return ThingMgr::Instance->RemoveThing(&b, true);
  if (b.CheckCommand("Dismantle").Count()) return b.RemoveCommand("Dismantle");
  // With nothing queued for production, the MakeItem order is removed and its job lock dealt with
  // before dismantling is ordered. With something queued, both are left as they are.
  if (b.ProduceMachine && b.ProduceMachine->m_lisProduceList.empty()) {
    b.RemoveCommand("MakeItem", true);
    if (b.CMDLock) b.CMDLock->FixNpcJobLock("JobMakeItem");
  }
  give<CommandDismantle>(&b);
}

void study(B& shelf) {
  auto choice = disciples(readsBooks);
  choice.title = TFMgr::Get("选择研习弟子");
  // ExDescFun gives the reason in red by the same test that bars the disciple here, so the two
  // have to be changed together.
  choice.EnableCheck = [](Npc* npc) { return !hasOrder(*npc, "CangJingGe"); };
  choice.ExDescFun = [](Npc* npc) {
    return hasOrder(*npc, "CangJingGe") ? Str("[color=#ff0000]" + TFMgr::Get("该弟子已有研习任务\n") + "[/color]")
                                        : Str();
  };
  choosePerson(choice, [at = Ref(&shelf)](Npc& npc) { showWindow<Wnd_CangJingGeWindow>(at, 1, &npc); });
}

void addStatueButton(ButtonList<B>& list) {
  list.add(1, "激活雕像", "激活雕像以等待灵兽重生", "fangzhiwupin01")
      .when([](B& b) {
        // Hidden while the creature being waited for has this building's BdId; waiting for another
        // one does not hide the button.
        auto& beasts = *LingShouMgr::Instance;
        return beasts.ExistBdNpc(&b) &&
               (!beasts.waitBornNpc || beasts.waitBornNpc->BdId != beasts.BdThing2SearchBdId(&b));
      })
      .enabled([](B&) {
        auto& running = LingShouMgr::Instance->SortedRunningLss;
        // One running beast with this flag is enough to disable the button; with none running,
        // none_of is true and it stays enabled.
        return std::none_of(running.begin(), running.end(), [](auto& beast) {
          return beast->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_INVISIBLE_THING);
        });
      })
      .does([](B& b) {
        confirm(TFMgr::Get("切换灵宠需要让灵宠之魂在雕像上停留{0:F1}天，期间将无灵宠可用，是否继续？",
                           {LsStoneData::get_NeedT() / DaySeconds}),
                [statue = Ref(&b)] { LingShouMgr::Instance->ActiveLcBuild(statue); });
      });
}

void addUses(ButtonList<B>& list) {
  // The comparison goes by the order of the enum, so states after Working pass too; assignOwners
  // itself still turns down a building that is not finished.
  list.add(5, "指定归属", "制定归属，如果对象是床也会改变房间所有者。", "guishu01")
      .ours()
      .when([](B& b) { return b.get_BuildingState() >= State::Working && hasTag(&b, "Practice"); })
      .does(assignOwners);
  list.add(6, "生产", "打开生产面板", "shengchan01")
      .ours()
      .when(functions)
      .when([](B& b) { return produces(b) && !hasTag(&b, "_YITUI"); })
      .opens<Wnd_BuildingProduce>();
  // Opens the same window as production. The tag _YITUI decides which of the two buttons a
  // building gets, so they cannot both appear; this one is also barred during fights.
  list.add(7, "祭祀", "祭祀仙人遗蜕", "baishi01")
      .when(atHome)
      .when(worksAs("_YITUI"))
      .when(produces)
      .opens<Wnd_BuildingProduce>();
  // The single chance is kept by the test on ExDesc in this row; writeOn itself does not check for
  // an earlier text.
  list.add(18, "撰写内容", "在这个建筑上撰写内容，只有一次机会。", "chuanshou01")
      .ours()
      .when(worksAs("WriteTxt"))
      .when([](B& b) { return b.ExDesc.empty(); })
      .does(writeOn);
  list.add(19, "敲钟", "敲响警钟,外门弟子会聚集到周围。", "hand")
      .ours()
      .when([](B& b) {
        // A mod may sound the alarm at any building, and it goes on without the mod.
        return worksAs("Zhong")(b) || hasOrder(b, "Alarmbell");
      })
      .toggles("Alarmbell", ringBell)
      .done([](B& b) {
        // done comes after toggles and replaces the test set there, so the button is lit during
        // the order and also during the action that carries the same flag.
        auto ringing = as<CommandSimpleAction>(b.CheckCommandSingle("AlarmbellAction", true));
        return hasOrder(b, "Alarmbell") || (ringing && ringing->Flag == "Alarmbell");
      });
  // Builds the callback for simpleAction: the row hands it the flag, and the label is translated
  // when the work is ordered.
  auto handWork = [](const char* doing) {
    return [doing](B& b, const Str& flag) {
      b.AddSimpleActionCommand(5, "assemble", TFMgr::Get(doing), flag, 0, nullptr, 1);
    };
  };
  list.add(20, "打水", "从井里打水。", "hand")
      .ours()
      .when(functions)
      .when([](B& b) { return works(b) && b.def->Name == "Well"; })
      .simpleAction("DrewWater", handWork("打水"));
  list.add(21, "点燃", "点燃烟花", "hand")
      .ours()
      .several(All)
      .when(worksAs("_FIRECRACKER"))
      .when([](B& b) {
        auto fuse = as<BuildingHelperFirecracker>(b.Helper);
        return fuse && !fuse->Runing;
      })
      .simpleAction("Firecracker", handWork("点燃"));
  list.add(24, "祭妖", "开启祭妖界面", "jiyao")
      .ours()
      .when([](B& b) {
        // Either source is enough: the runtime variable above 0 or a nonzero affix effect.
        return works(b) && b.def->Name == "Building_SacrificialTable" &&
               (RuntimeVar::get_Var()->OpenSacrific > 0 ||
                AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::Sacrific) != 0);
      })
      .opens<Wnd_Sacrifices>();
}

void addFormation(ButtonList<B>& list) {
  auto formation = [](B& b) { return as<BuildingHelperZhen>(b.Helper); };
  // Reads the helper without a null test, so it suits only rows that also demand formation.
  // WaitOpen counts as active, so a click while the formation still waits to open calls CloseCMD.
  auto active = [=](B& b) {
    return formation(b)->State == ZhenState::Open || formation(b)->State == ZhenState::WaitOpen;
  };
  list.add(8, "激活", "激活剑阵,需要一个角色前来操作，剑阵会在战斗结束后自动关闭。", "shouliu01")
      .ours()
      .when(worksAs("Zhen"))
      .when(formation)
      .done(active)
      .does([=](B& b) { active(b) ? formation(b)->CloseCMD() : formation(b)->OpenCMD(); });
  list.add(17, "法宝归阵", "选择一个法宝，将其归入阵法之中。", "lianbao01")
      .ours()
      .staysPressed()
      .when(worksAs("Zhen"))
      .picks(Order::ItemShelfFabo, "BagCarryItem");
}

void addShelf(ButtonList<B>& list) {
  list.add(22, "放置物品", "选择一个物品，将其放在置物台上。", "fangzhiwupin01")
      .ours()
      .staysPressed()
      .several(InTurn)
      .starts(Order::ItemShelf)
      .when(worksAs("ItemShelf"))
      .picks(Order::ItemShelf, "BagCarryItem");
  list.add(23, "取消放置", "取消放置建造蓝图中指定的物品。", "fangzhiwupin01")
      .ours()
      .when(worksAs("ItemShelf"))
      .when([](B& b) { return hasOrder(b, "BagBegItem"); })
      .shows("BagBegItem")
      .does(stopFetching);
  list.add(25, "丢下物品", "将置物台上的物品丢下。", "diuxiawupin01")
      .several(All)
      .when(atHome)
      .when(worksAs("ItemShelf"))
      .when([](B& b) { return b.Bag && b.Bag->m_lisItems.Count(); })
      .does(clearShelf);
}

void addLibrary(ButtonList<B>& list) {
  list.add(31, "录入", "录入速度与录入者的悟性和境界有关，在录入过程中，角色也会获得一些参悟。", "luru01")
      .ours()
      .when(atHome)
      .when(worksAs("BookShelf"))
      .does([](B& b) { ThingUICommandDefine::DoBookShelfCommand(&b, nullptr); });
  list.add(32, "查阅", "查阅秘籍。", "chayue01")
      .ours()
      .when(atHome)
      .when(worksAs("BookShelf"))
      .opens<Wnd_CangJingGeWindow>();
  // 查阅 opens the window directly; this one asks for a disciple first and then opens the same
  // window for the one chosen.
  list.add(33, "研习", "研习秘籍。", "chayue01").ours().when(atHome).when(worksAs("BookShelf")).does(study);
}

void addSleeveSpace(ButtonList<B>& list) {
  list.add(34, "查看", "查看小乾坤界内部，可手动取出其中物品。", "fangzhiwupin01")
      .ours()
      .when([](B& b) { return works(b) && b.IsSleeveSpace(); })
      .opens<Wnd_RemoteStorage>();
  // Appears only while the flag FinaleActive is set. The click hands over to Lua, to Offer() of
  // the mod Finale, without passing the building.
  list.add(48, "开启乾坤", "带领门人离开此界，结束这一局。", "tupo01")
      .ours()
      .when(atHome)
      .when([](B& b) {
        return works(b) && b.IsSleeveSpace() && World::Instance->GetFlag(g_emWorldFlag::FinaleActive) > 0;
      })
      .does([](B&) { LuaMgr::Instance->NpcDoLua(nullptr, "GameMain:GetMod('Finale'):Offer()"); });
}

void addConstruction(ButtonList<B>& list) {
  // The two comparisons form a range in the order of the enum, from WaitMoveHere up to and
  // including Building. Within it the building is removed at once, without a work order.
  list.add(4, "取消建造", "", "quxiaojianzao01")
      .ours()
      .hides()
      .several(All)
      .when(
          [](B& b) { return b.get_BuildingState() >= State::WaitMoveHere && b.get_BuildingState() <= State::Building; })
      .does([](B& b) { ThingMgr::Instance->RemoveThing(&b, true); });
  // Floors are left out. There is no upper limit on the state, so rows have to add their own, as
  // moving and dismantling do.
  auto stands = [](B& b) {
    return b.def->Building->IsFloor < 1 &&
           (b.get_BuildingState() == State::WaitMove || b.get_BuildingState() >= State::Working);
  };
  auto ruined = [](B& b) { return b.get_BuildingState() == State::Destroied; };
  list.add(26, "移动", "将这个建筑移动到另一个地方，这个命令会在建筑空闲后被执行。", "yidong02")
      .work(Work::Build)
      .when(atHome)
      .when([=](B& b) { return b.def->Building->BePackage >= 1 && stands(b) && !ruined(b); })
      .toggles("MoveBuilding", [](B& b) { moveBuilding(&b); })
      .pointsAt(newPlaceOf);
  list.add(27, "重建", "重新建造这个建筑。", "building01")
      .ours()
      .several(All)
      .work(Work::Build)
      .when(ruined)
      .does([](B& b) {
        // Puts the ruin back to the stage where it waits for materials, clears what destroyed it,
        // and asks for the materials again.
        b.ChangeState(State::WaitMats);
        b.DieSource = {};
        b.AddMatNeed();
      });
  list.add(28, "采掘", "采掘获取有用的材料。", "tuzai01")
      .when([](B& b) { return b.TagData && b.TagData->GetTagLevel("Excavation") > 0; })
      .simpleAction("SlaughterBoss", [](B& b, const Str& flag) {
        if (auto digging = b.AddSimpleActionCommand(9999, "slaughter", TFMgr::Get("采掘"), flag))
          digging->NotOnce = true;
      });
  // The does at the end replaces the action that addCommand sets, so a click runs dismantle with
  // its shortcuts; the test that the command type is registered remains.
  list.addCommand(29, "Dismantle", {}, "拆除", "拆除这个建筑。", "chaichu")
      .ours()
      .several(All)
      .work(Work::Build)
      .when([=](B& b) {
        return stands(b) && b.get_BuildingState() <= State::Destroied && b.BodyNpcID <= 0 && !hasTag(&b, "_YITUI");
      })
      .does(dismantle);
  list.add(30, "取消材料更换", "取消材料更换。", "chaichu")
      .ours()
      .when(atHome)
      .when([](B& b) { return b.get_BuildingState() == State::WaitChangeMats; })
      .does(&B::CancelChangeMats);
}

}  // namespace

// Null when no move is ordered; pointsAt turns that into an empty list of positions.
Thing* newPlaceOf(Thing& moved) {
  auto order = as<CommandMoveBuilding>(moved.CheckCommandSingle("MoveBuilding", true));
  return order ? ThingMgr::Instance->FindThingByID(order->MoveToID) : nullptr;
}

// The text is stored first and then sent to the view, if there is one, so a building without a
// view keeps it as well.
void writeOn(B& building) {
  constexpr int Longest = 7;
  auto write = [b = Ref(&building)](Str text) {
    if (text.isNull()) return;  // what stood there stays
    b->ExDesc = text;
    if (b->View) b->View->SendViewMessage("SetTitle", text);
  };
  Wnd_Message::Show("", Wnd_Message::Ok, write, true, TFMgr::Get("撰写内容"), Wnd_Message::Input)
      ->SetInputLength(Longest);
}

// Drops the first item of the bag and no more. The Ref is taken before the drop, so it does not
// depend on the list, which the drop may shorten.
void clearShelf(B& shelf) {
  if (!shelf.Bag || shelf.Bag->m_lisItems.empty()) return;
  Ref item = shelf.Bag->m_lisItems[0];
  item->DoDropFromBag();
}

Buttons buildingButtons() {
  // The size has to cover place 48, which 开启乾坤 uses. Places are fixed numbers, so the order of
  // these calls does not move a button, but a number given twice throws in put.
  ButtonList<B> list(48);
  addStatueButton(list);
  addSpiritButtons(list, AllOrders);
  addUses(list);
  addFormation(list);
  addShelf(list);
  addLibrary(list);
  addSleeveSpace(list);
  addShrineButtons(list);
  addConstruction(list);
  addEditorButtons(list);
  return list;
}

}  // namespace Tolvaran::Actions
