// What a building waits for, and what makes the fengshui of a room.
#include "defs/command_type_def.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "things/buildings/building_thing.h"
#include "things/enums/room_kind.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/panels/waiting_order.h"
#include "work/lock_tool.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran::ThingPanel {
namespace {

using Wanted = ThingsBag::GetingData;

WorldWarehouse& stores() { return *World::Instance->Warehouse; }
Str itemName(const Str& name) { return ThingMgr::Instance->GetDef(g_emThingType::Item, name)->get_ThingName(); }
Str red(const Str& text) { return "[color=#FF0000]" + text + "[/color]"; }

// Works on a copy, since removing the disabled entries from the bag's own list would drop them
// from the building. Entries without a command stay. A building without a bag yields a null list,
// which callers loop over as an empty one.
List<Ref<Wanted>> wantedBy(BuildingThing* building) {
  auto list = building->Bag ? building->Bag->m_lisGetingList.copy() : nullptr;
  if (list) list.RemoveAll([](Wanted* entry) { return entry->get_cmd() && entry->get_cmd()->ActDisable; });
  return list;
}

// An entry asks either for one named item or for anything with certain labels; one with neither
// gives no text. Every line that is returned ends with a break, so the caller can simply join
// them.
Str lineOf(Wanted& entry) {
  auto command = entry.get_cmd();
  bool carrying = command && command->get_HaveLocked();
  Str state = tr(carrying ? "搬运中" : "");
  // Once a lock tool exists, its total replaces the entry's own count.
  int count = entry.locktool ? entry.locktool->get_ToltalCount() : entry.count;
  if (!entry.name.empty()) {
    int stored = stores().GetItemCount(entry.name);
    Str line = formatText("x{1} {0} ({2}) {3}", itemName(entry.name), count, stored, state);
    if (carrying || ThingMgr::Instance->GetItemNotChangeColorInfo(entry.name)) return line + "\n";
    // The stored count also includes what may not be taken. With 20 wanted, 10 stored turns the
    // line red; 30 stored of which 15 are usable passes this test but fails isStored, and the red
    // line then gets a second one with the reason.
    if (stored < count) return red(line) + "\n";
    return (isStored(entry) ? line : red(line + "\n" + tr("禁用的和交易区里的不能取用"))) + "\n";
  }
  if (entry.lables.empty()) return {};
  // As soon as the command has settled on an item, that item is named instead of the labels.
  if (auto item = command ? command->get(Param::Item) : nullptr)
    return formatText("x{0} {1} ({3}) {2}\n", count, item->def->get_ThingName(), state,
                      stores().GetItemCount(item->def));
  Str wording;
  for (auto& name : entry.restricts) wording += itemName(name) + " ";
  if (entry.restricts.empty()) {
    wording = nameOf(entry);
    if (!stores().CheckLableCount(entry.lables, entry.count))
      wording = red(wording);
    else if (!carrying && !isStored(entry))
      wording = red(wording + "\n" + tr("禁用的和交易区里的不能取用"));
  }
  return carrying ? tr("{0} 搬运中\n", wording) : wording + "\n";
}

// The materials in store that would do.
Str GetTip(BuildingThing* building) {
  Str text;
  for (auto& entry : wantedBy(building)) {
    if (entry->lables.empty()) continue;
    // The needed amount comes first: 4 in store of 10 needed reads "10/4", with the 4 in red.
    for (auto& stock : stores().GetLableCount(entry->lables, entry->count)) {
      Str stored = std::to_string(stock->count);
      text += formatText("[{0}] : {2}/{1}\n", itemName(stock->name), stock->count < stock->need ? red(stored) : stored,
                         stock->need);
    }
  }
  return text.empty() ? tr("无合适材料") : onDark(withoutLastBreak(text));
}

}  // namespace

// Lists what is awaited. A blocked work space is told above the list, and the wish is looked at
// only when the list is empty.
Str UpdateBuildingNeed(Info& info, BuildingThing* building) {
  Str text;
  for (auto& entry : wantedBy(building)) {
    text += (text.empty() ? tr("等待物品:\n") : "") + lineOf(*entry);
    // Only an entry open to several materials that nobody is carrying yet gets the tooltip with
    // suitable stock. The tooltip is worked out from the building when shown, not now.
    if (entry->name.empty() && !entry->lables.empty() && !(entry->get_cmd() && entry->get_cmd()->get_HaveLocked()))
      info.about()->setTooltip([](Element*, Value shown) { return GetTip(shown); }, building);
  }
  if (!building->CheckWorkSpaceOK())
    return tr("[color=#FF0000]工作位被阻挡[/color]\n") +
           (building->isClearedByBuilders() ? tr("动工时会先清掉。\n") : Str()) + text;
  // For the wish, SParam names the item and Param the amount. Once enough is stored nothing is
  // said.
  if (auto wish = text.empty() ? building->CheckCommandSingle("GoWishDimu") : nullptr)
    if (int stored = stores().GetItemCount(wish->def->SParam); stored < wish->def->Param)
      return red(formatText("{0}: {1}/{2}", itemName(wish->def->SParam), stored, wish->def->Param)) + "\n";
  return text;
}

// Empty if the room has no rank or InferiorFengShui is set; in real mode only the text of the rank
// is given. Otherwise the causes follow line by line, green for good and red for bad.
Str GetRoomFengshui(AreaRoom* room) {
  static constexpr const char *Good = "009900", *Bad = "FF0000";
  static constexpr const char *DesColor[] = {Bad, "660000", Good}, *DesFlag[] = {"---", "-", "+++"};
  static constexpr const char* FlagTxt[] = {"", "+++", "++", "+", "-", "--", "---"};
  auto line = [](const char* color, const char* mark, const Str& what) {
    return formatText("\n[color=#{0}]{1}{2}[/color]", color, mark, what);
  };
  auto rank = room->get_FengShui();
  if (rank == g_emFengshuiRank::None || RuntimeVar::get_Var()->InferiorFengShui > 0) return {};
  if (World::Instance->get_IsRealMode()) return onDark(GameDefine::FengshuiTxts.get(rank));

  Str text = tr("[align=center]风水详情[/align]") + "\n" + GameDefine::FengshuiTxts.get(rank);
  bool roomy = GameDefine::GetValueByMap(GameDefine::LayoutValueLevel, room->LayoutValue) > 0;
  text += tr("\n[color=#{1}]{0}房间布局(拥挤程度)[/color]", roomy ? "+++" : "---", roomy ? Good : Bad);
  using enum g_emRoomKind;
  for (auto kind : {BedRoom, AncestorRoom, WorkRoom, BaoRoom, DanRoom, Kitchen, StorageRoom}) {
    // Clamped because it indexes the three-entry tables: 0 gives a red "---", 1 a darker "-", 2 a
    // green "+++".
    int result = std::clamp(room->RoomFengshuiRs.get(kind), 0, 2);
    // RoomKind is a set of bits, so a room of several kinds gets a line for each.
    if (int(room->RoomKind) & int(kind))
      text += line(DesColor[result], DesFlag[result], GameDefine::m_RoomKindData.get(kind)->Name);
  }
  if (room->FengshuiOut) text += tr("\n[color=#FF0000]---风水外泄[/color]");
  for (auto& thing : room->m_lisThingsInRoom) {
    auto building = as<BuildingThing>(thing);
    if (!building || building->def->Building->NoFengshui > 0) continue;
    auto own = building->get_FengShui();
    // The rank itself is the index into FlagTxt: 1 to 3 give "+++" down to "+", 4 to 6 give "-" up
    // to "---". Its order must follow the enum.
    text += line(own < g_emFengshuiRank::Bad ? Good : Bad, FlagTxt[int(own)], building->GetName());
  }
  // DragonHoleSub is stored as a positive loss, so its sign is turned before it is rated like a
  // building's value.
  if (room->DragonHoleSub > 0)
    text += tr("\n特殊:\n[color=#FF0000]{0}神秘洞穴[/color]",
               FlagTxt[int(GameDefine::GetBuildingFengshui(-room->DragonHoleSub))]);
  text += tr("\n镇物:") + tr(room->LastFengshuiItem.empty() ? "\n无" : "");
  for (int i = 0; i < room->LastFengshuiItem.Count(); ++i) {
    // The items and their values are parallel lists read with one index; a value of 0 still counts
    // as fitting.
    bool fits = room->LastFengshuiItemValue[i] >= 0;
    text += line(fits ? Good : Bad, fits ? "+++++" : "-----",
                 formatText("{0}[{1}]", room->LastFengshuiItem[i]->GetName(), tr(fits ? "契合" : "不合")));
  }
  return onDark(text);
}

}  // namespace Tolvaran::ThingPanel
