// The targets that the player has picked for an order, and what the map's mode has to do with them.
#include <climits>
#include <map>

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/replay/replay_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_CountBtn.h"
#include "ui/bindings/UI_S_Btn.h"
#include "ui/bindings/UI_SearchBtn.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "ui/logic/ui_logic_mode_lua.h"
#include "ui/logic/ui_logic_mode_magic_command.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/wnd_message.h"
#include "uikit/settings.h"
#include "work/enums/individual_command_type.h"
#include "work/orders/command.h"

namespace Tolvaran {

// Null when the current mode is of another type, so callers use it both to ask which mode is on
// and to reach it.
template <class Mode>
static Mode* current() {
  return as<Mode>(UILogicMgr::Instance->GetCurMode());
}

// Served before the one who chooses now.
static List<Ref<Thing>> promisedItems() {
  // Gives an empty list when there is no panel or no bag list, so that callers can count it
  // without a check.
  auto panel = Wnd_GameMain::get_Instance()->PanelThingInfo;
  return panel && panel->bagCarrysItem ? panel->bagCarrysItem : List<Ref<Thing>>::make();
}

// Asks whichever of the three modes is current; under any other mode everything fits. For a thing
// in the remote storage an individual command gets 0 in place of the thing's key.
bool SearchMainPanel::fitsMode(Thing* thing) const {
  if (auto order = current<UILogicMode_IndividualCommand>())
    return order->ToCheckThing(thing->get_IsInRemote() ? 0 : thing->Key, thing);
  if (auto magic = current<UILogicMode_MagicCommand>()) return magic->ToCheckThing(thing);
  auto script = current<UILogicMode_Lua>();
  return !script || script->ToCheckThing(thing);
}

bool SearchMainPanel::AddThing(Thing* thing, int count) {
  // A negative count takes picks back: -2 removes two. Zero removes nothing and only redraws the
  // picks.
  if (count < 1) return RemoveThing(thing->ID, -count), true;
  auto item = as<ItemThing>(thing);
  int usable = item ? item->get_FreeCount() : std::max(thing->Count, 1);
  // Nothing free: the mode is told to drop the thing as well, so that it doesn't keep a target
  // that the list lacks.
  if (usable < 1) {
    if (auto mode = current<TargetMode>()) mode->RemoveSelectThing(thing);
    return false;
  }
  // With AllowSameThing a single turn adds the whole count to the thing's pick, up to what is
  // usable: 3 picked and 4 more of 5 free ones make 5. Without it each piece becomes a pick of its
  // own, so 3 pieces make three picks of 1.
  for (int turn = AllowSameThing ? 1 : count; turn > 0; --turn) {
    Ref<SelectThingData> pick = thingids.Find([&](auto& each) { return AllowSameThing && each->Thing == thing; });
    if (!pick) thingids.Add(pick = new SelectThingData);
    pick->Thing = thing;
    pick->Count = std::min(pick->Count + (AllowSameThing ? count : 1), usable);
  }
  showPicks();
  return true;
}

void SearchMainPanel::RemoveThing(int id, int count) {
  // Goes from the newest pick to the oldest, which also keeps the index right after RemoveAt. With
  // picks of 2 and then 3 of one thing, removing 4 takes the whole 3 and leaves 1 of the 2.
  for (int i = thingids.Count(); i-- > 0 && count > 0;) {
    if (thingids[i]->Thing->ID != id) continue;
    int taken = std::min(thingids[i]->Count, count);
    count -= taken;
    if ((thingids[i]->Count -= taken) < 1) thingids.RemoveAt(i);
  }
  showPicks();
}

Thing* SearchMainPanel::RemoveLastThing() {
  // Confirmed batches are taken back before open picks. picks refers to the list itself, so after
  // the removal it shows what is left to look at.
  auto& picks = selectThingCommands.empty() ? thingids : selectThingCommands;
  if (picks.empty()) return nullptr;
  // This Ref keeps the pick alive once the lists have let go of it; its thing is still needed for
  // the view and the result.
  Ref<SelectThingData> last = picks.last();
  thingids.Remove(last);
  RemoveThingCommand(last);
  LookThing(picks.empty() ? last->Thing : picks.last()->Thing);
  UpdateList();
  return last->Thing;
}

// Takes a plain pointer, so the caller must hold a Ref: the list's own goes with Remove.
void SearchMainPanel::RemoveThingCommand(SelectThingData* batch) {
  for (auto& command : batch->Commands) command->FinishCommand(true);
  selectThingCommands.Remove(batch);
  UpdateList();  // it can be a target again
}

// Counts the open picks only, not the confirmed batches, and adds up separate picks of the same
// thing.
int SearchMainPanel::GetThingCount(int id) const {
  int count = 0;
  for (auto& pick : thingids)
    if (pick->Thing->ID == id) count += pick->Count;
  return count;
}

// What lies in the remote storage is brought to whoever acts.
void SearchMainPanel::ClickOk() {
  // Turns the open picks into uses and hands them to the mode, then keeps the resulting commands
  // as one batch that can be taken back. Does nothing in modes other than these two.
  auto order = current<UILogicMode_IndividualCommand>();
  auto magic = current<UILogicMode_MagicCommand>();
  if (!order && !magic) return;
  Thing* actor = order ? order->BindThing : magic->bind;
  auto uses = TargetMode::Picks::make();
  for (auto& pick : thingids) {
    Ref<Thing> thing = pick->Thing;
    if (auto store = currentMap()->SpaceRing; thing->get_IsInRemote()) {
      Thing* door = store->GetFirstWorkThing();
      auto taken = door && actor ? store->TakeOut(thing->def->Name, pick->Count, actor->Key, door->Pos) : nullptr;
      // Without a door, an actor or anything taken out, this pick is left out and the others go
      // on.
      if (taken.empty()) continue;
      thing = taken[0];
    }
    // One use for each piece: a pick with Count 3 and DoCount 1 gives three uses, each with
    // DoCount 1.
    for (int i = 0; i < pick->Count; ++i) {
      uses.Add(new DoThingInfo);
      uses.last()->Thing = thing;
      uses.last()->DoCount = pick->DoCount;
    }
  }
  thingids.Clear();
  // Target, tab and scroll position are read before DoThings, which can change them.
  Ref<Thing> aimed = current<TargetMode>()->lastthing;  // a single target isn't among the picks
  const auto kind = kind_;
  const float place = UIInfo->found()->get_scrollPane()->get_posY();
  auto commands = current<TargetMode>()->DoThings(uses);
  Ref<Thing> used = uses.empty() ? aimed : uses[0]->Thing;
  // isShowing is asked after DoThings, as carrying out the order may have closed the panel.
  if (isShowing && !commands.empty() && used) {
    auto batch = make<SelectThingData>();
    batch->Thing = used;
    // The batch stands under one thing but counts all uses: picks of 3 and 2 show 5. A single
    // aimed target has no uses and counts as 1; for RobItem the thing's own Count is shown.
    batch->Count = search_.CommandType == g_emIndividualCommandType::RobItem ? used->Count : std::max(uses.Count(), 1);
    // A copy, so that the batch has a list of its own to finish later.
    batch->Commands = commands.copy();
    selectThingCommands.Insert(0, batch);
  }
  UpdateList();
  // The mode aims at what else lies there now. The next double click mustn't take that for the neighbour in the list.
  if (!isShowing || !hasTab(kind)) return;
  showKind(kind);
  UIInfo->found()->get_scrollPane()->set_posY(place);
}

void SearchMainPanel::SelectRemoteCount(Thing* thing) {
  auto mode = current<TargetMode>();
  if (!thing->get_IsInRemote() || !mode || !mode->canselect) return;
  auto pick = [this, thing = Ref(thing)](float count) {
    if (count < 0) return;  // cancelled
    // The chosen number replaces the old one instead of adding to it: with 2 picked and 5 chosen,
    // 2 are removed and 5 added. Zero just clears the pick. The lambda holds a Ref, since the
    // answer comes later.
    RemoveThing(thing->ID, GetThingCount(thing->ID));
    AddThing(thing, int(std::ceil(count)));
  };
  auto describe = [](float count) { return formatText(TFMgr::Get("选取{0:N0}个"), count); };
  Wnd_Message::ShowSlider(TFMgr::Get("批量选取"), Wnd_Message::OkCancel, pick, true, describe, {},
                          float(currentMap()->SpaceRing->GetItemCount(thing->def->Name)), true,
                          float(GetThingCount(thing->ID)));
}

// --- Their list

// Where somebody has a single place for such a thing, the last that he fetches stays.
static int placesFor(Npc& npc, g_emItemLable kind) {
  using enum g_emItemLable;
  // Limited by the person's own number and by the equipment slots there are, whichever is smaller.
  // INT_MAX at the end stands for no limit.
  if (kind == FightFabao)
    return std::min(int(npc.GetProperty(Npc::NpcFightFabaoNum)), Npc::get_AtkFabaoEquipTypes().Count());
  const bool isSingle =
      kind == Weapon || kind == Hat || kind == Clothes || kind == Trousers || kind == Cape || kind == Horse;
  return isSingle ? 1 : INT_MAX;
}

Str SearchMainPanel::whatWontStay() const {
  auto order = current<UILogicMode_IndividualCommand>();
  auto npc = order && order->Type == g_emIndividualCommandType::EquipItem ? as<Npc>(order->BindThing) : nullptr;
  if (!npc) return {};
  std::map<g_emItemLable, int> picked;
  Str replaced;
  for (auto& pick : thingids) {
    const auto kind = pick->Thing->def->Item->Lable;
    const int places = placesFor(*npc, kind);
    // Counts add up over the picks by label, so two separate hats are caught as well: 2 > 1
    // returns the warning at once, ahead of any replaced piece.
    if ((picked[kind] += pick->Count) > places)
      return formatText(TFMgr::Get("只戴得下{0}件，后取的换下先取的"), places);
    if (places == INT_MAX) continue;
    // Looks into the cell that this pick would go to. An empty cell or a normal weapon there isn't
    // reported; if several pieces would be replaced, the one for the last pick is named.
    ItemThing* worn = npc->Equip->GetEquipReal(g_emEquipType(npc->CheckEquipCell(as<ItemThing>(pick->Thing))));
    if (!worn || npc->Equip->IsNormalWeapon(worn)) continue;
    replaced = formatText(TFMgr::Get("换下{0}"), worn->GetName());
    if (const float quality = worn->GetQuality(); quality >= 0)  // in the figure that the picked ones show
      replaced += formatText("{0}({1:N0})", TFMgr::Instance->get_SpaceConnectStr(), quality * 100);
  }
  return replaced;
}

void SearchMainPanel::showPicks() {
  if (!isShowing) return;
  const Str replaced = whatWontStay();
  UIInfo->pickedCaption()->set_text(replaced.empty() ? UI::Settings::translated("已选") : replaced);
  int promised = promisedItems().Count();
  UIInfo->m_InSelect->set_selectedIndex(promised || SelectHaveData());
  // The rows are open picks, then confirmed batches, then promised items. SelectItemRenderer
  // splits the index in the same order, so both must change together.
  UIInfo->picks()->set_numItems(thingids.Count() + selectThingCommands.Count() + promised);
  UIInfo->m_ShowSelectCount->set_selectedIndex(promised > 0);
  auto panel = Wnd_GameMain::get_Instance()->PanelThingInfo;
  UIInfo->pickCount()->set_text(formatText("{0}/{1}", promised, panel ? panel->things.Count() : 0));
}

void SearchMainPanel::SelectItemRenderer(int index, UI::InGame::UI_SearchBtn& entry) {
  constexpr int Picked = 4;
  auto look = [this](const Ref<Thing>& thing) {
    LookThing(thing);
    SelectRemoteCount(thing);
  };
  // With 2 picks and 1 batch, row 4 gives 4 - 2 - 1 = 1, the second promised item; row 2 gives -1
  // and is the batch.
  if (int promised = index - thingids.Count() - selectThingCommands.Count(); promised >= 0) {
    Ref<Thing> item = promisedItems()[promised];
    SetBntInfo(entry, item, 1);
    entry.m_Select->set_selectedIndex(0);
    entry.m_IsSelect->set_selectedIndex(item == selectthing);
    return entry.face()->onClick().set([=] { look(item); });
  }
  bool confirmed = index >= thingids.Count();
  // The handlers below hold this Ref rather than the index, so they still act on the same pick
  // after rows have shifted.
  Ref<SelectThingData> pick = confirmed ? selectThingCommands[index - thingids.Count()] : thingids[index];
  SetBntInfo(entry, pick->Thing, pick->Count);
  entry.m_Select->set_selectedIndex(Picked);
  entry.m_IsSelect->set_selectedIndex(pick->Thing == selectthing);
  entry.m_ShowCount->set_selectedIndex(!AllowSameThing && !confirmed);
  entry.face()->onClick().set([=] { look(pick->Thing); });
  // DoCount holds the repeats after the first time, so 0 shows as 1.
  entry.timesButton()->set_title(formatText(TFMgr::Get("{0}次"), pick->DoCount + 1));
  entry.timesButton()->onClick().set([=, this] {
    auto repeat = [=, this](int count) {
      pick->DoCount = count;
      showPicks();
    };
    if (auto order = current<UILogicMode_IndividualCommand>()) order->SetDoCount(pick->Thing, repeat, pick->DoCount);
  });
  entry.removeButton()->onClick().set([=, this] {
    // A batch goes as a whole, with its commands, an open pick piece by piece. Only when no piece
    // of the thing is left in any pick does the mode forget it too.
    if (confirmed) return RemoveThingCommand(pick);
    RemoveThing(pick->Thing->ID, 1);
    if (auto mode = current<TargetMode>(); mode && GetThingCount(pick->Thing->ID) == 0)
      mode->RemoveSelectThing(pick->Thing);
  });
}

}  // namespace Tolvaran
