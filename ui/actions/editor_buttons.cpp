// Buttons of those who make maps for adventures.
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/thing_def.h"
#include "map/enums/spread_kind.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/things_bag.h"
#include "ui/actions/button_list.h"
#include "ui/windows/making/wnd_select_sp.h"
#include "ui/windows/map_editor/wnd_dlg_set.h"
#include "ui/windows/map_editor/wnd_npc_look_set.h"
#include "ui/windows/map_editor/wnd_rolepaint_set.h"
#include "ui/windows/map_editor/wnd_rpgpp_window.h"

namespace Tolvaran::Actions {

namespace {

// Fire is kept by cell in the map's spread data, so this reads the cell under the thing: two
// things on one cell give the same answer. Passed to when() as it stands, the int turns into a
// bool: power 0 fails the test, power 3 passes.
int flames(Thing& t) { return t.get_map()->Spread->GetSpreadPower(t.Key, g_emSpreadKind::Fire); }
bool cold(Thing& t) { return flames(t) < 1; }

// Fire that is only there for the look of it: the thing doesn't burn down.
void kindle(Thing& t) {
  // The mark is set before the fire is laid, so the thing doesn't stand in flames unmarked even
  // for a moment.
  t.DontFire = true;
  t.get_map()->Spread->AddFireAtKey(t.Key, 3);
}

// Takes back both halves of kindle, the mark and the fire, and then tells the thing itself that
// its fire is over. It clears the mark whatever lit the fire.
void quench(Thing& t) {
  t.DontFire = false;
  t.get_map()->Spread->AddFireAtKey(t.Key, 0);
  t.OverFire();
}

void destroy(Thing& t) { t.Destroy(); }
// The fire belongs to the cell and not to the thing, so destroying the thing isn't relied on to
// end it. The order matters: quench needs the map and key of a thing that still exists.
void quenchAndDestroy(Thing& t) {
  quench(t);
  t.Destroy();
}

}  // namespace

// Fills places 35 to 47, so the caller's list must have been made with at least 47 places. Several
// when() calls on one button add up: all of them must hold.
void addEditorButtons(ButtonList<BuildingThing>& list) {
  using B = BuildingThing;
  using State = g_emBuildingState;
  // Both tests compare with one exact state. A building that still waits for its materials is
  // neither working nor ruined, and gets neither the button to destroy nor the one to rebuild.
  auto works = [](B& b) { return b.get_BuildingState() == State::Working; };
  auto ruined = [](B& b) { return b.get_BuildingState() == State::Destroied; };
  list.add(35, "删除", "删除该建筑。", "jinyongwupin01").inEditor().does(quenchAndDestroy);
  list.add(36, "设置", "RPG模式设置相关信息。", "jinyongwupin01").inEditor().several(First).opens<Wnd_RPGPPWindow>();
  // The tag is asked first; a work space of -1 means that there is no place to bury anybody, and
  // the button isn't offered.
  list.add(37, "埋葬", "选择一个角色进行埋葬。", "maizang01")
      .inEditor()
      .when([](B& b) { return hasTag(&b, "Bury") && b.CheckWorkSpace(true) != -1; })
      .picks(Order::RPG_Bury);
  list.add(38, "摧毁", "摧毁一个建筑。", "building01").inEditor().several(All).when(works).does([](B& b) {
    // The shelf is emptied while the building still works, before the loss of health changes its
    // state.
    if (hasTag(&b, "ItemShelf")) clearShelf(b);
    quench(b);
    // Takes away exactly what health is left: with Hp 250 it adds -250. Place 35 calls Destroy
    // instead.
    b.AddHealth(-b.Hp);
  });
  list.add(39, "重建", "重建被摧毁的建筑。", "building01").inEditor().several(All).when(ruined).does([](B& b) {
    // The ruin is first set back to a building site, from which BuildFinish completes it at once;
    // no materials are asked for in between.
    b.ChangeState(State::WaitMats);
    b.BuildFinish();
  });
  // This test and that of the next button exclude each other: power 0 offers lighting, power 3
  // offers quenching.
  list.add(40, "点火", "使该建筑着火。纯表现。", "building01").inEditor().several(All).when(cold).does(kindle);
  list.add(41, "灭火", "扑灭这里的火。", "building01").inEditor().several(All).when(flames).does(quench);
  // Ruins are excluded by name because a comparison with >= also admits whatever states come after
  // Working. The test captures by copy, since it is called long after this function and its locals
  // are gone.
  list.add(42, "移动", "移动建筑到指定位置", "yidong02")
      .inEditor()
      .several(InTurn)
      .when([=](B& b) { return b.get_BuildingState() >= State::Working && !ruined(b) && b.def->Building->IsFloor < 1; })
      .does([](B& b) { moveBuilding(&b); });
  // The bag is checked for null before its items are counted; a shelf with 0 items isn't offered
  // the button.
  list.add(43, "丢下物品", "将置物台上的物品丢下。", "diuxiawupin01")
      .inEditor()
      .several(All)
      .when(works)
      .when([](B& b) { return hasTag(&b, "ItemShelf") && b.Bag && b.Bag->m_lisItems.Count(); })
      .does(clearShelf);
  list.add(44, "交互", "设置交互。", "jinyongwupin01").inEditor().several(All).opens<Wnd_DlgSet>();
  list.add(45, "撰写内容", "在这个建筑上撰写内容。", "chuanshou01")
      .inEditor()
      .when(works)
      .when([](B& b) { return hasTag(&b, "WriteTxt") || b.def->Name == "TheGate"; })
      .does(writeOn);
  // The deed uses View without asking, which the second when() permits. A pointer to the field
  // IsWorking serves as the test of done().
  list.add(46, "工作状态", "切换工作状态。", "chuanshou01")
      .inEditor()
      .when(works)
      .when([](B& b) { return b.View && !b.def->Building->WorkTexPath.empty(); })
      .done(&B::IsWorking)
      .does([](B& b) {
        // The flag is turned first, so what follows reads the new state: from false to true the
        // view hears of the beginning, from true to false of the end and then of the finish.
        b.IsWorking = !b.IsWorking;
        if (b.IsWorking) return b.View->OnWorkBegin();
        b.View->OnWorkEnd();
        b.View->OnWorkFinished(false);
      });
  list.add(47, "驱动建筑", "驱动建筑。", "chuanshou01")
      .inEditor()
      .when(works)
      .when([](B& b) { return b.View && b.def->Building->Drive && !b.def->Building->Drive->DrivingTexPath.empty(); })
      .done(&B::IsDrive)
      .does([](B& b) {
        // As above, the new value chooses between begin and end. Helper is asked for null here
        // because the button's tests cover View and Drive but not Helper.
        b.IsDrive = !b.IsDrive;
        if (b.Helper) b.IsDrive ? b.Helper->OnDirveBegin() : b.Helper->OnDriveEnd();
        b.IsDrive ? b.View->OnDriveBegin() : b.View->OnDriveEnd();
      });
}

// Continues the list of items at places 15 to 18, the last ones that itemButtons makes room for.
void addEditorButtons(ButtonList<ItemThing>& list) {
  list.add(15, "设置", "RPG模式设置相关信息。", "jinyongwupin01").inEditor().several(All).opens<Wnd_RPGPPWindow>();
  list.add(16, "删除", "删除此物品。", "fangzhiwupin01").inEditor().several(All).does(destroy);
  list.add(17, "移动到", "将物品移动到指定位置。", "jinyongwupin01")
      .inEditor()
      .staysPressed()
      .picksOn()
      .picks(Order::SYS_MoveItem);
  list.add(18, "交互", "设置交互。", "jinyongwupin01").inEditor().several(All).opens<Wnd_DlgSet>();
}

void addEditorButtons(ButtonList<PlantThing>& list) {
  list.add(1, "删除", "删除此单位。", "fangzhiwupin01").inEditor().several(All).does(quenchAndDestroy);
  list.add(9, "设置", "RPG模式设置相关信息。", "jinyongwupin01").inEditor().several(All).opens<Wnd_RPGPPWindow>();
  list.add(10, "交互", "设置交互。", "jinyongwupin01").inEditor().several(All).opens<Wnd_DlgSet>();
  list.add(11, "点火", "使该植物着火。纯表现。", "building01").inEditor().several(All).when(cold).does(kindle);
  list.add(12, "灭火", "扑灭这里的火。", "building01").inEditor().several(All).when(flames).does(quench);
}

void addEditorButtons(ButtonList<Npc>& list) {
  list.add(50, "删除角色", "删除所选择的角色。", "jinyongwupin01").inEditor().several(All).does(destroy);
  list.add(51, "设置", "RPG模式设置相关信息。", "jinyongwupin01").inEditor().several(First).opens<Wnd_RPGPPWindow>();
  list.add(52, "对话", "设置NPC对话。", "jinyongwupin01").inEditor().several(All).opens<Wnd_DlgSet>();
  list.add(53, "移动到", "将角色移动到指定位置。", "jinyongwupin01")
      .inEditor()
      .staysPressed()
      .picksOn()
      .picks(Order::RPG_MoveNPC);
  list.add(54, "角色面向", "调整角色面向。", "jinyongwupin01").inEditor().opens<Wnd_NpcLookSet>();
  list.add(55, "添加Modify", "给角色添加Modify。", "jinyongwupin01").inEditor().does([](Npc& n) {
    // The choice may come after this press has returned, so the callback holds the character by
    // Ref and not by the reference n. An empty list adds nothing.
    auto add = [npc = Ref(&n)](List<Str> names, int) {
      for (auto& name : names) npc->AddModifier(name);
    };
    Wnd_SelectSP::DoShow({}, Wnd_SelectSP::Modifiers, add);
  });
  // The test keeps out characters without AnimalHumanFrom, which the deed dereferences.
  list.add(56, "变换形态", "妖族变换形态。", "jinyongwupin01")
      .inEditor()
      .when([](Npc& n) { return bool(n.AnimalHumanFrom); })
      .does([](Npc& n) {
        n.AnimalHumanFrom->state = 2;  // in which the body may change
        // Goes round the three body types 0, 1, 2: from type 2, (2 + 1) % 3 gives 0 again.
        n.SetAnimalHumanBodyType((n.AnimalHumanFrom->bodyType + 1) % 3);
      });
  list.add(57, "编辑形象", "编辑角色形象。", "jinyongwupin01")
      .inEditor()
      .when(&Npc::get_IsSmartRace)
      .opens<Wnd_RolepaintSet>();
  list.add(58, "装备物品", "装备或者拾取一个物品", "zhuangbeidaoju01")
      .inEditor()
      .adds()
      .staysPressed()
      .when([](Npc& n) {
        return !n.get_IsRent() && n.get_IsSmartRace() && !n.get_IsVistor() && hasOwnWill(n) && !n.get_IsDeath();
      })
      .shows("EquipItem")
      .picks(Order::EquipItem);
}

}  // namespace Tolvaran::Actions
