/*
 * Turns messages into the rows of a list and answers requests to show one again. groupMessages
 * gathers the current ones by level and kind, MessageFolds::rowsOf makes heads and children out of
 * the groups, and MessageRow::show fills an item from a row. toggle and setAll only change which
 * groups count as open, so the rows must be built again afterwards. tellAgain and jumpToMessage
 * take a single message and show its text or its place.
 */
#include "ui/windows/messages/message_rows.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "story/enums/message_importance_level.h"
#include "story/enums/message_remove_type.h"
#include "story/events/great_beasts.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_BuildingMove.h"
#include "ui/bindings/UI_MessageItemTipImager.h"
#include "ui/bindings/UI_TreeTriangle.h"
#include "ui/framework/show_window.h"
#include "ui/logic/orders/order.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/adventure/enemy_list.h"
#include "ui/windows/hud/wnd_boss_fouse_window.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "ui/windows/regions/wnd_quick_city_window.h"
#include "ui/windows/tips/map_anchor.h"
#include "ui/windows/world/wnd_world.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "world/outer/outspread_ids.h"

namespace Tolvaran {

using Level = Message_ImportanceLevel;
using UI::InGame::UI_MessageItem;

namespace {

// A message without an attribute counts as a Tip, the level that groupMessages lists last.
Level levelOf(MessageData* message) {
  auto attribute = message->attribute();
  return attribute ? attribute->_ImportanceLevel : Level::Tip;
}

// A kind without a text for many of them is told by its newest.
Str headText(MessageData* newest, bool cut = false) {
  Str whole = newest->GetWholeContext({}, cut);
  return whole.empty() ? newest->GetDesc() : whole;
}

Str TooltipsData(MessageData* message, bool head) {
  Str tip = message->GetTimeDes();
  // The age of a closed chronicle is that of its last entry.
  if (message->_IsRemove && !isChronicle(message)) tip = TFMgr::Get("过期{0}", {tip});
  tip += head ? headText(message) : message->GetDesc();
  // Each further text gets a line of its own unless it is empty. A head leaves out _Tips, which
  // belong to a single message.
  for (const Str& more : {head ? Str() : message->_Tips, message->GetTipDes()})
    if (!more.empty()) tip += "\n" + more;
  return tip;
}

// An item is shown by whoever holds it.
Thing* placeOf(Thing* thing) {
  if (!thing || !thing->IsValid || thing->get_IsHide()) return nullptr;
  return thing->AtG ? thing : Orders::carrierOf(thing);
}

// The index wraps round, so a growing one walks through the things: with 3 ids, index 4 finds the
// second. It must not be negative.
Thing* subjectOf(MessageData* message, int index) {
  auto& ids = message->_ThingID;
  return ids.empty() ? nullptr : placeOf(ThingMgr::Instance->FindThingByID(ids[index % ids.Count()]));
}

void showRegion(MessageData* message) {
  using namespace MessageId;
  int id = message->_AttributID;
  // _Other2 names the region. Without a known region nothing opens, and the same goes for an id
  // that isn't listed below.
  Region* region = message->_Other2.empty() ? nullptr : OutspreadMgr::Instance->GetRegion(message->_Other2);
  if (!region || !region->get_def()) return;
  if (id == FaithFull) {
    showWindow<Wnd_World>()->LocalPlace(region->get_def()->ClickPlace, true);
    Wnd_OpenOutsWindow::get_Instance()->ToPage("xinyang");
  } else if (id == RegionEvent || id == NoPolicy || id == RegionDisaster || id == StorageFull) {
    showWindow<Wnd_QuickCityWindow>(region->RegionName, id == RegionEvent || id == NoPolicy);
  }
}

}  // namespace

bool isChronicle(MessageData* message) {
  auto attribute = message->attribute();
  return attribute && attribute->_RemoveType == Message_RemoveType::Chain;
}

bool canDismiss(MessageData* message) {
  auto attribute = message->attribute();
  return attribute && attribute->_RemoveType == Message_RemoveType::Lookover && !message->_IsRemove;
}

// What was decided once about an event of a region holds for the next of its kind.
bool isUrgentQuestion(MessageData* message) {
  if (message->_AttributID != MessageId::RegionEvent) return false;
  auto& regions = *OutspreadMgr::Instance;
  Region* region = regions.GetRegion(message->_Other2);
  auto event = region ? region->RegionPolicy : nullptr;
  // Urgent means that the event still waits for a choice and no earlier way of solving it is on
  // record; a missing region or event gives false.
  return event && event->AwaitsChoice() && regions.GetLastSolveWay(event->PolicyStory) == Region::SolveWay::None;
}

// Within each level, the newest messages come first.
std::vector<MessageGroup> groupMessages(const std::function<bool(MessageData*)>& listed) {
  std::vector<MessageGroup> groups;
  auto& all = MessageMgr::Instance->m_mapLevelMsg;
  for (Level level : {Level::Other, Level::Warning, Level::Notice, Level::Tip}) {
    // The map is new for each level, so a kind found at two levels gets two groups.
    std::unordered_map<std::string, size_t> places;
    for (int i = all.Count() - 1; i >= 0; --i) {
      auto& message = all[i];
      if (message->_IsRemove || levelOf(message) != level || !listed(message)) continue;
      // The map holds places in `groups`, since pointers would go stale when push_back moves the
      // vector. Kinds A, B, A give 0, 1 and 0 again: the third message joins the first group.
      auto [place, isNew] = places.try_emplace(message->GetAttType().str(), groups.size());
      if (isNew) groups.push_back({message->GetAttType(), {}});
      groups[place->second].messages.push_back(message);
    }
  }
  return groups;
}

std::vector<MessageRow> MessageFolds::rowsOf(const std::vector<MessageGroup>& groups) {
  std::vector<MessageRow> rows;
  std::set<std::string> stillOpen;
  for (auto& group : groups) {
    // Chronicles fold by number only under the key "-1"; mustFold folds a group of any size. With
    // foldFrom_ at 3, four ordinary messages give one row when closed and five when open, while
    // two give two plain rows.
    bool many = group.messages.size() >= foldFrom_ && (group.key == "-1" || !isChronicle(group.messages[0]));
    bool folds = many || group.mustFold;
    bool open = folds && open_.contains(group.key.str());
    if (open) stillOpen.insert(group.key.str());
    if (folds) rows.push_back({.messages = group.messages, .key = group.key, .head = true, .open = open});
    if (folds && !open) continue;
    for (auto& message : group.messages) rows.push_back({.messages = {message}, .child = folds});
  }
  // With forgets_ set, a group that is gone or no longer folds loses its open state; otherwise it
  // would come back open.
  if (forgets_) open_ = stillOpen;
  return rows;
}

void MessageFolds::toggle(const MessageRow& head) {
  // erase returns 0 for a key that wasn't there, which means that the group was closed and is to
  // be opened.
  if (!open_.erase(head.key.str())) open_.insert(head.key.str());
}

void MessageFolds::setAll(const std::vector<MessageGroup>& groups, bool open) {
  open_.clear();
  // Groups that don't fold go in as well; rowsOf tests for folding first, so the entry has no
  // effect on them.
  if (open)
    for (auto& group : groups) open_.insert(group.key.str());
}

void showImportance(UI_MessageItem& item, MessageData* message) {
  constexpr int OwnIcon = 3;
  // Level::Other leaves the choice to the message's own _Level. An icon of its own takes the place
  // of either.
  Level level = levelOf(message) == Level::Other ? message->_Level : levelOf(message);
  item.mark()->m_level->set_selectedIndex(message->_Icon.empty() ? int(level) : OwnIcon);
  item.mark()->set_icon(message->_Icon);
}

// Sets each part for every kind of row, to its empty state too, so an item that showed another row
// before keeps nothing of it here.
void MessageRow::show(UI_MessageItem& item, bool cut) const {
  Ref<MessageData> message = first();
  bool over = message->_IsRemove;
  int count = int(messages.size());
  item.message()->set_text(
      !head  ? message->GetDesc()
      : over ? Str(formatText(TFMgr::Get(isChronicle(message) ? "过期事件({0})" : "过期消息({0})"), count))
             : headText(message, cut));
  item.message()->set_alpha(over ? 0.6f : 1);
  // An expired head already carries its count in the text.
  item.countText()->set_text(head && !over ? Str(formatText("({0})", count)) : Str(""));
  item.m_ChildFlag->set_visible(head);
  item.m_Open->set_selectedIndex(open);
  item.m_Layer->set_selectedIndex(child);
  item.m_CanDel->set_selectedIndex(!head && canDismiss(message));
  // Children go without a mark because their head has it; an expired head shows none either.
  item.mark()->set_alpha(child || (head && over) ? 0 : 1);
  item.m_error->set_visible(isChronicle(message) && message->_IsNewChain);
  showImportance(item, message);
  // The closure holds the message and a copy of `head` rather than the row, which may be gone by
  // the time the tooltip is asked for.
  item.setTooltip([message, head = head](Element*, const Value&) {
    return head && message->_IsRemove ? message->GetTipDes() : TooltipsData(message, head);
  });
}

// A message that has led the player to a fight isn't told again: the tip would cover what he came to see.
void tellAgain(MessageData* message) {
  // A message with neither a place nor things leads nowhere on the map, so it is told even during
  // a fight.
  const bool leads = message->_TKey > 0 || !message->_ThingID.empty();
  if (leads && EnemyList::fightIsOn()) return;
  if (!isChronicle(message)) UI::Root::instance()->showTooltip(TooltipsData(message, /*head=*/false), 0);
}

Str chronicleEntry(const ChainEventData& event) {
  // A negative id or an unknown attribute leaves the entry's own text alone; otherwise that text
  // goes in at [TXT] in the attribute's description.
  auto attribute = event._EventID < 0 ? nullptr : MessageMgr::Instance->GetMessageAttribute(event._EventID);
  std::string story = event._ChainDemandTXT.str();
  if (attribute && !attribute->_Desc.empty()) story = replaceAll(attribute->_Desc.str(), "[TXT]", story);
  // The text may hold line breaks written as a backslash and an n; each becomes a real break with
  // a tab, so later paragraphs are indented like the first.
  return formatText("[align=center][color=#000000]{0}[/color][/align]\n\t{1}", event._TimeStr,
                    replaceAll(story, "\\n", "\n\t"));
}

// Where the view goes to show a place. In the middle of the screen it would lie below the message's own text, or below
// the window that opens for a great beast.
static Vec3 viewOf(int key, Thing* thing) {
  constexpr float BesideText = 0.42f, BesideWindow = 110;  // a share of the screen; units
  const float width = UI::Root::instance()->get_width();
  // On a width of 1000 the place is to appear at 420, so the camera looks 80 units to its right. A
  // window from 600 to 900 has more room on its left, 600 against 100, and moves the place to 600
  // - 110 = 490.
  float seenAt = width * BesideText;
  if (auto window = thing ? Wnd_BossFouseWindow::Find(thing) : nullptr) {
    const float left = window->get_x(), right = left + window->get_width();
    seenAt = left >= std::floor(width - right) ? left - BesideWindow : right + BesideWindow;
  }
  return GridMgr::Inst->Grid2Pos(key) + Vec3((width / 2 - seenAt) / cellHeight(), 0, 0);
}

void jumpToMessage(MessageData* message, int index, bool glides) {
  Ref<Thing> thing = subjectOf(message, index);
  // With neither a place nor things, the message can only be about a region.
  if (message->_TKey <= 0 && message->_ThingID.empty()) return showRegion(message);
  auto& logic = *UILogicMgr::Instance;
  // By now a great beast may be far from where it came down.
  Thing* beast = message->_TKey > 0 && isChronicle(message) ? greatBeastOf(message->_ChainEventGroup) : nullptr;
  // The beast's present place comes before the message's own, and that before the thing's; 0
  // stands for nowhere to go.
  int key = beast ? beast->Key : message->_TKey > 0 ? message->_TKey : thing ? thing->Key : 0;
  // A jump without gliding to a message that has its own place leaves the selection as it is, and
  // so does IndividualCommand mode.
  if (thing && (glides || message->_TKey <= 0) && logic.Mode != g_emUILogicMode::IndividualCommand)
    logic.BasicMode->SelectThing(thing);
  if (key <= 0 || !MapCamera::Instance) return;
  // Let go of a followed thing first, so that following it doesn't work against the move.
  MapCamera::Instance->LockAtThing(nullptr);
  const Vec3 view = viewOf(key, beast ? beast : thing.get());
  if (!glides) return MapCamera::Instance->LookPos(view);
  GameWatch::Instance()->StartMonoCoroutine(MapCamera::Instance->ToMoveCamera(view, 0, 0, 0, 0.3f));
}

}  // namespace Tolvaran
