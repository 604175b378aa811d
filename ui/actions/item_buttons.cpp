// Buttons of items.
#include "assets/tf_mgr.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "ui/actions/button_list.h"
#include "ui/actions/people.h"
#include "ui/logic/mode_screen.h"
#include "ui/windows/npc/wnd_npc_info.h"
#include "ui/windows/panels/thing_description.h"
#include "ui/windows/pickers/npc_entries.h"
#include "ui/windows/world/trips.h"
#include "work/job_npc_engine.h"
#include "work/jobs/new_job.h"
#include "work/jobs/simple_action_jobs.h"
#include "work/library_work.h"
#include "work/orders/base_commands.h"
#include "work/orders/give.h"
#include "work/orders/haul_commands.h"
#include "work/orders/need_commands.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::Actions {

namespace {

using I = ItemThing;
using Lable = g_emItemLable;

// The item is ignored; the parameter is there to give the function the shape of a Row test.
bool atHome(I&) { return outsideFights(); }
// A stack whose free count is 0 fails even though it is still there, so these buttons don't
// promise units that can't be had.
bool spare(I& item) { return outsideFights() && item.IsValid && item.get_FreeCount() > 0; }
bool founded(I&) { return outsideFights() && SchoolMgr::Instance->Created; }
Lable lableOf(I& item) { return item.def->Item->Lable; }
Thing* thingOf(int id) { return ThingMgr::Instance->FindThingByID(id); }

// Gear is known by its definition, by data of the item's own or by one of three labels. One for
// which get_IsMiBao holds must besides be bound already: with Bind2Npc 0 it gets the button at
// place 11 instead.
bool wearable(I& item) {
  auto lable = lableOf(item);
  bool gear = item.def->Item->Equip || item.EquptData || lable == Lable::Esoterica || lable == Lable::Cape ||
              lable == Lable::Horse;
  return gear && (!item.get_IsMiBao() || item.Bind2Npc > 0);
}

// Works in two steps: the choice limits who can be picked, and the callback checks again what
// depends on the person picked, before anything is moved or ordered.
void giveToWear(I& item) {
  auto lable = lableOf(item);
  NpcChoice choice;
  if (lable == Lable::FightFabao || lable == Lable::Esoterica || lable == Lable::Horse) choice = disciples();
  // The owner's ID is copied when the button is pressed. With Bind2Npc 0 everybody passes; with
  // 12, just the character whose ID is 12.
  choice.Condition = [owner = item.Bind2Npc](Npc* npc) { return !owner || npc->ID == owner; };
  if (item.Bind2Npc > 0)
    choice.UnavailableTips = TFMgr::Get("它已认{0}为主，不会再认旁人。{0}现在用不了它。", {boundTo(item)});
  // Sex is demanded by the definition's equipment data; gear known by its label or by EquptData
  // alone sets no such limit.
  if (auto worn = item.def->Item->Equip) choice.OnlySex = worn->NeedSex;
  if (lable == Lable::FightFabao) choice.ExDescFun = [](Npc* npc) { return treasuresCarried(*npc) + "\n"; };
  choosePerson(choice, [gift = Ref(&item)](Npc& npc) {
    // Returns nothing, so that the callback can show the reason and leave in one statement.
    // Capturing by reference is enough as it doesn't outlive the callback.
    auto refuse = [&](const char* why) { Stage::Get().ShowMessage(TFMgr::Get(why, {npc.GetName()})); };
    if (gift->get_IsEsoterica() && npc.get_Practice()->IsLearnedEsoterica(gift->EsotericaID))
      return refuse("{0}已经学过这本秘籍了");
    // 0 means that no slot of this person takes the item. The check stands before the drop, so a
    // refusal leaves the item where it was.
    if (npc.CheckEquipCell(gift) == 0) return refuse("{0}没有对应的装备槽位了");
    gift->DoDropFromBag();
    give<CommandEquipItem>(&npc, gift);
    TongLingMgr::Instance->TriggerJingGuaiStory("JGEqupt", gift, false, &npc);
    tellIfAway(npc);
  });
}

void giveToEat(I& item) {
  choosePerson({}, [food = Ref(&item)](Npc& npc) {
    TongLingMgr::Instance->TriggerJingGuaiStory("JGRuin", food, true);
    give<CommandEatItem>(&npc, food);
  });
}

// The item knows its building by ID alone. If no such building is found, the item can't be
// installed any more: the player is told and it is removed, as the last step, because the item
// isn't to be used after that.
void install(I& item) {
  if (auto building = as<BuildingThing>(thingOf(item.PackBuilding))) return moveBuilding(building, &item);
  tell("这个道具似乎已经损坏了");
  ThingMgr::Instance->RemoveThing(&item);
}

// Between the press and the choice the game may have changed, so the callback checks the item
// anew. It then either starts a rite as the person's job or, if their present job can't be
// interrupted, binds and equips the treasure at once.
void bindToMaster(I& item) {
  NpcChoice choice;
  choice.title = TFMgr::Get("指定角色");
  choosePerson(choice, [chosen = Ref(&item)](Npc& npc) {
    if (auto info = Wnd_NpcInfo::shown()) info->Hide();
    if (!chosen->IsValid || chosen->Bind2Npc > 0) return;  // gone, or somebody else's by now
    // An embryo is activated first, and everything below works with what came out of that instead
    // of with the item that was pressed. Without a result nothing is announced or bound.
    Ref treasure = chosen->get_IsFabaoEmbryo() ? chosen->ActiveFabaoEmbryo() : chosen.get();
    if (!treasure) return;
    MessageMgr::Instance->AddMessage(MessageId::FoundSomething, {&npc}, treasure->GetName(), -1, treasure->Key);
    Stage::Get().LookAt(treasure->Key);
    // The last argument is the name under which the button's toggles() and pointsAt() look for
    // this command; a change here must be made there too.
    auto rite = treasure->AddSimpleActionCommand(10, "dazuo", TFMgr::Get("认主"), "MibaoChooses", 0, nullptr, 0, {},
                                                 "MibaoChoosesAction");
    if (!rite) return;
    rite->DisCheckAct = true;
    // Read by pointsAt() of the button to find the person to whom the line leads.
    rite->BindNpc = npc.ID;
    if (npc.JobEngine->CanInterruptJob()) return npc.JobEngine->BeginJob(newJobFor<JobSimpleAction>(rite));
    treasure->BindItem2Npc(&npc);
    npc.EquipItem(treasure);
  });
}

// Null unless the library would keep such a book.
EsotericaData* artOf(I& book) {
  // Each step is asked only if the one before found something: no esoterica, no data for its ID,
  // no definition, or a Hide other than 0 all end in null. As a test of a button, the pointer
  // counts as true when it isn't null.
  auto art = book.get_IsEsoterica() ? EsotericaMgr::Instance->GetSysEsoterica(book.EsotericaID, true) : nullptr;
  auto def = art ? EsotericaMgr::Instance->GetEsotericaDef(art->TID, true) : nullptr;
  return def && def->Hide == 0 ? art : nullptr;
}

// Needs a book for which artOf isn't null, as it reads the difficulty. A book already ordered to
// be recorded passes at once, so that its button stays enabled for taking the order back.
// Otherwise it must be new to the library and fit: difficulty 30 fits into 30 free, but not into
// 29.
bool fitsLibrary(I& book) {
  auto& library = *CangJingGeMgr::Instance;
  return hasOrder(book, "CangJingGeItem") ||
         (!library.CheckEso(book.EsotericaID) && library.get_GetFreeMemorySize() >= artOf(book)->Difficulty);
}

// Meant for a book that fitsLibrary has turned down. With the missing library and the lack of
// space ruled out, what remains is that the book is there already. With free space 20, difficulty
// 30 gives the message about space.
const char* whyNotInLibrary(I& book) {
  auto& library = *CangJingGeMgr::Instance;
  if (library.get_GetMaxMemorySize() < 1) return "请先建造藏经阁!";
  return library.get_GetFreeMemorySize() < artOf(book)->Difficulty ? "藏经阁剩余空间不足!" : "无法重复录入!";
}

// Makes two linked orders: one for the person, and one on the book that carries the first as its
// link. The button finds the second by the name "CangJingGeItem" and gets from it to the person.
// If the first isn't given, the book gets none and doesn't count as ordered.
void recordBy(Npc& npc, I& book) {
  auto order = give<CommandCangJingGe>(&npc, CommandCangJingGe::OfferedBook, &book);
  if (!order) return;
  order->Priority = 1;
  order->DisCheckAct = true;
  giveAs<CommandBagCarryItem>("CangJingGeItem", &book, order);
}

// With several things selected, whoever is chosen records all books among them.
void record(I& item) {
  choosePerson(disciples(), [pressed = Ref(&item)](Npc& npc) {
    if (!ModeScreen::actsForSeveral()) return recordBy(npc, *pressed);
    // What isn't an item is skipped. artOf must be asked before fitsLibrary, which dereferences
    // its result, and hasOrder separately, because fitsLibrary says yes to books already ordered.
    // The checks run anew for each book, after the orders for those before it.
    for (auto& thing : ModeScreen::selectedThings()) {
      auto book = as<I>(thing);
      if (book && book->IsValid && artOf(*book) && !hasOrder(*book, "CangJingGeItem") && fitsLibrary(*book))
        recordBy(npc, *book);
    }
  });
}

void addHandling(ButtonList<I>& list) {
  list.add(1, "禁用", "禁用这个物品,小人不会对其发起主动交互。", "jinyongwupin01")
      .notEnemies()
      .several(All)
      .when([](I& item) { return outsideFights() && item.IsValid; })
      .done([](I& item) { return !item.get_Actable(); })
      .does([](I& item) {
        // ActDisable is passed as the new value of its opposite, which turns the state over: a
        // disabled item passes true and can be used again.
        item.SetActable(item.ActDisable);
        item.FixItem();
      });
  list.addCommand(6, "Melting", {}, "熔炼",
                  "内门弟子将会尝试将这个物品熔炼为灵石。\n每5000灵气可以熔炼为一个灵石。 "
                  "如果是法宝，则法宝的品阶越高，熔炼出的灵石越多。",
                  "ronglian01")
      .notEnemies()
      .several(All)
      .when(founded)
      .when(&I::get_Actable);
  list.add(7, "装备给与", "将这个装备给与一个角色，角色会自动前来装备。", "zhuangbeidaoju01")
      .notEnemies()
      .when(spare)
      .when(wearable)
      .does(giveToWear);
  list.add(8, "食用给与", "将这个物品给与一个角色，角色会自动前来食用。", "shiyong01")
      .notEnemies()
      .when(spare)
      .when(&I::EatAble)
      .does(giveToEat);
  list.add(11, "认主", "秘宝认主", "lianbao01")
      .when(atHome)
      .when([](I& item) {
        return item.get_IsMiBao() && item.Bind2Npc == 0 && !item.HasSpecialFlag(g_emNpcSpecailFlag::GodFabaoOwnerID);
      })
      .toggles("MibaoChoosesAction", bindToMaster)
      .pointsAt([](I& item) {
        // While there is no rite under this name the cast gives null, and there is nobody to point
        // at.
        auto rite = as<CommandSimpleAction>(item.CheckCommandSingle("MibaoChoosesAction", true));
        return rite ? thingOf(rite->BindNpc) : nullptr;
      });
  list.addCommand(14, "MoveToFreePackAnimal", {}, "打开", "打开看看里面放的是什么", "lianbao01")
      .when(atHome)
      .when([](I& item) { return item.pAnimal && hasTag(&item, "PackAnimal"); });
}

void addCarrying(ButtonList<I>& list) {
  auto putOnShelf = [](I& item) {
    // One item with a free count of 1 asks for a single move; a free count of 5, or several things
    // selected, asks for the order that handles many.
    pickTarget(&item, ModeScreen::actsForSeveral() || item.get_FreeCount() > 1 ? Order::ShelfMoveMul : Order::ShelfMove,
               "res/Sprs/ui/icon_fangzhiwupin01", true);
  };
  // toggles() is told a command's name and a deed but no order type, so starts() states the type
  // here.
  list.add(4, "放置", "将物品的一个单位放置到置物台上。", "fangzhiwupin01")
      .adds()
      .staysPressed()
      .notEnemies()
      .several(InTurn)
      .starts(Order::ShelfMove)
      .when(spare)
      .when([](I& item) { return Orders::notYetOnShelves(&item) > 0; })
      .toggles("PutCarry", putOnShelf, OneOrder)
      .pointsAtAll([](I& item) {
        std::vector<Thing*> shelves;
        // An item can have several such orders, and each gives its own shelf. Commands of another
        // class and shelves that no longer exist are passed over.
        for (auto& order : item.CheckCommand("PutCarry", true))
          if (auto carry = as<CommandCarry>(order))
            if (Thing* shelf = thingOf(carry->TargetID)) shelves.push_back(shelf);
        return shelves;
      });
  list.addCommand(5, "TradeCarry", {}, "交易区", "角色会将该道具搬运至交易区。", "fangzhiwupin01")
      .note("整堆一起搬。放在那里的，建造和制作都不取用，除非解除“禁用”。")
      .notEnemies()
      .several(All)
      .when(founded);
  list.add(9, "归阵", "搬运这个法宝并将其放置到阵法之中。", "lianbao01")
      .notEnemies()
      .several(All)
      .when(spare)
      .when([](I& item) {
        return item.get_Actable() && lableOf(item) == Lable::FightFabao &&
               World::Instance->Warehouse->GetBuildingCountByTag("Zhen") > 0;
      })
      .toggles("ZhenCarry", [](I& item) {
        constexpr int Anywhere = 9999;
        // It is the formation's bag that asks for one unit of the item, under the name that
        // toggles() looks for. If the search finds no formation, nothing is ordered.
        if (auto formation = item.get_map()->Things->FindBuilding(nullptr, Anywhere, "Zhen", item.Key))
          formation->Bag->AddBegItem(&item, 1, "ZhenCarry");
      });
  list.add(10, "安装", "将这个建筑安装到地上。", "zhuangbeidaoju01")
      .notEnemies()
      .when(spare)
      .when([](I& item) { return item.PackBuilding > 0; })
      .toggles("MoveBuilding", install)
      .pointsAt(newPlaceOf);
}

void addReading(ButtonList<I>& list) {
  list.addCommand(12, "Move2UnlockGong", {}, "阅读", "阅读以领悟功法", "hand")
      .notEnemies()
      .several(All)
      .when(atHome)
      .when([](I& item) { return !item.GongName.empty(); });
  // when(artOf) is what allows fitsLibrary and whyNotInLibrary to dereference the art: without it,
  // an item that isn't such a book would reach them with null.
  list.add(13, "入库", "录入速度与录入者的悟性和境界有关，在录入过程中，角色也会获得一些参悟。", "luru01")
      .notEnemies()
      .when(spare)
      .when(artOf)
      .enabled(fitsLibrary)
      .refuses(whyNotInLibrary)
      .toggles("CangJingGeItem", record)
      .pointsAt([](I& item) {
        // Goes from the order on the book through its link to the owner of the linked order, the
        // person who records. A missing order or link gives null.
        auto link = as<CommandBagCarryItem>(item.CheckCommandSingle("CangJingGeItem", true));
        return link && link->get_LinkCommand() ? link->get_LinkCommand()->get_OwnerThing() : nullptr;
      });
}

}  // namespace

// The parts fill places 1 to 18 between them, the spirit buttons taking 2 and 3. A place is given
// by its number and not by the order of these calls; a button beyond 18 needs a higher count here.
Buttons itemButtons() {
  ButtonList<I> list(18);
  addHandling(list);
  addCarrying(list);
  addReading(list);
  addSpiritButtons(list, OneOrder);
  addEditorButtons(list);
  return list;
}

}  // namespace Tolvaran::Actions
