// Several things at once: their pages, orders for all of them, and the lines to their targets.
#include "assets/listing.h"
#include "engine/input/input.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_ult.h"
#include "game/on_fight_map.h"
#include "ui/bindings/UI_Bnt_NpcHead.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_HelpBtn.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/thing_panel.h"
#include "uikit/tweens.h"
#include "view/map/line_view.h"
#include "view/map/map_render.h"
#include "work/enums/individual_command_type.h"
#include "work/orders/haul_commands.h"

namespace Tolvaran {

using namespace ThingPanel;

// Shows a selection of several things and gives them orders together. ShowThings takes over the
// selection, and UpdateThings drops what is no longer valid and picks the page. OnClickCMD_Mul
// hands one button's action to the group; if each member needs a target of its own, it stops after
// one and sets groupWaits_. OnMulCMDIndividualApply then starts the next round, and
// OnIndividualLeave either continues or calls it off. CurBnt holds the action in progress, and
// mulLastfactive the state that the group is being moved away from.
static bool takes(ThingUIActionBntBase* action, Thing* thing) {
  return thing->IsValid && action->IsVaild(thing, nullptr) && action->IsEnable(thing, nullptr);
}

// With Shift the person leaves the group, else all the others do.
static void OnNpcsItemClick(List<Ref<Thing>> group, Thing* npc) {
  auto mode = UILogicMgr::Instance->GetViewAndTestMode();
  if (!Engine::Input::held(Engine::KeyCode::LeftShift)) return mode->SelectThing(npc);
  // The click handler passes a copy, so taking a person out here does not disturb the panel's own
  // list before the new selection arrives.
  group.Remove(npc);
  mode->ClearSelect();
  mode->SelectNpcs(group);
}

void Panel_ThingInfo::ShowThings(const List<Ref<Thing>>& ts) {
  if (UILogicModeBase::SelectLock && !UILogicModeBase::UnLockShowThingInfo) return;
  // Compared without regard to order, because ShowNpcs sorts things: a selection of A, B may be
  // held as B, A. A single thing does not stop here and is shown afresh.
  if (ts.Count() > 1 && std::ranges::is_permutation(ts, things)) return;  // an order for them goes on
  // This copy becomes the panel's list. Later sorting and removing therefore leave the caller's
  // list as it was.
  auto shown = ts.copy();
  ShowThing(shown.Count() == 1 ? shown[0].get() : nullptr, nullptr);
  bagCarrysItem.Clear();
  if (shown.Count() < 2) return;
  things = shown;
  showPriority(shown[0]->Priority);
  UpdateThings();
}

void Panel_ThingInfo::UpdateThings() {
  auto& info = *Panel;
  if (things) things.RemoveAll([](Thing* each) { return !each->IsValid; });
  // When the others have become invalid, the last one gets the page of a single thing. The Ref
  // holds it while ShowThing works, whatever happens to the list meanwhile.
  if (things.Count() == 1) return ShowThing(Ref(things[0]), nullptr);
  info.set_visible(!things.empty());
  MulActing = !things.empty();
  if (things.empty()) return;
  for (auto part : std::initializer_list<Element*>{info.elementMark(), info.renameButton(), info.detailsButton(),
                                                   info.m_SettingBtn, info.m_Btn_Comment})
    part->set_visible(false);
  showTabs(info, {});
  info.m_ExInfo->set_selectedIndex(0);
  info.m_InFight->set_selectedIndex(0);
  std::vector<Npc*> people;
  for (auto& each : things)
    if (auto who = as<Npc>(each)) people.push_back(who);
  info.m_lvl->set_text("");
  info.m_Level->set_visible(!onFightMap());
  info.priorityText()->set_visible(!onFightMap());
  // The first thing decides the page. A group that begins with an item counts as objects even if
  // people are in it, and is not sorted.
  if (as<Npc>(things[0])) {
    ShowNpcs();
  } else {
    int total = 0;
    // A Count below 1 is taken as one piece: things with 0, 20 and 1 add up to 22.
    for (auto& each : things) total += std::max(each->Count, 1);
    info.m_Mode->set_selectedIndex(SeveralItems);
    info.name()->set_text(tr("[多个物体]"));
    info.m_count->set_text(formatText("x{0}", total));
    info.m_count->set_tooltip({});
  }
  UpdateBnts(true);
  showFight(people);
}

void Panel_ThingInfo::ShowNpcs() {
  auto& info = *Panel;
  // false sorts before true, so disciples come first and the ID settles the rest: disciple 9
  // stands before outsider 4. The order matters beyond looks, since things[0] supplies the state
  // of the buttons and is what CanBackCMD examines.
  auto rank = [](Thing* each) { return std::pair(!as<Npc>(each) || !as<Npc>(each)->get_IsDisciple(), each->ID); };
  things.Sort([&](Thing* a, Thing* b) { return rank(a) < rank(b); });
  info.m_Mode->set_selectedIndex(SeveralNpcs);
  if (auto first = as<Npc>(things[0])) {
    // This fills the fight bar from the first person alone, so it must run before the lines below,
    // which replace his tooltips and states with those of the group.
    showOrders(info, first);
    info.m_atkPanel->set_visible(IsShowAtkPanel(first));  // spirit beasts fight one at a time
  }
  info.m_atk->m_AtkMode->set_selectedIndex(0);
  info.m_atk->m_Status->set_selectedIndex(marked_ == info.m_atk);
  std::vector<std::string> killers;
  for (auto& each : things)
    if (auto who = as<Npc>(each); who && who->AtkMode) killers.push_back(who->GetName().str());
  info.m_atk->set_tooltip(tr("攻击") + "\n" +
                          (killers.empty() ? tr("都只击败对手。") : tr("要置对手于死地的：{0}。", listNames(killers))) +
                          "\n" + tr("右键点此按钮，便让众人一同改变。"));
  info.m_atkleave->set_greyed(false);
  info.m_atkleave->set_tooltip(tr("撤离"));
  info.m_stop->set_enabled(true);
  info.m_def->set_enabled(false);
  info.m_target->set_greyed(true);
  for (auto ofOne : std::initializer_list<Element*>{info.m_def, info.m_target})
    ofOne->set_tooltip(tr("要单独选中一个人，才能改动。"));
  int count = 0;
  for (auto& each : things) {
    auto who = as<Npc>(each);
    if (!who) continue;
    auto head = nextEntry<UI_Bnt_NpcHead>(info.groupHeads(), count);
    Wnd_GameMain::UpdateNpcHead(head, who);
    // Set, not added: the heads are used again at each refresh, and added handlers would pile up
    // on them. The list is copied at the click, so it is the group of that moment.
    head->onClick().set([this, each] { OnNpcsItemClick(things.copy(), each); });
  }
  dropEntriesFrom(info.groupHeads(), count);
}

// --- One order for all: they follow the first, and all get it or all lose it

void Panel_ThingInfo::OnClickCMD_Mul(ThingUIActionBntBase* actbnt, bool loop) {
  constexpr int InTurnWhenGiven = 2, FirstOnly = 3, InTurn = 4;
  // Holds the action through the whole round, because CurBnt is cleared just below and might have
  // been what kept it.
  Ref action = actbnt;
  auto group = subjects();
  CurBnt = nullptr;
  groupWaits_ = false;
  bagCarrysItem.Clear();
  if (group.empty()) return;
  // Fixed on the first click and kept for later rounds. If A lacks the order, this is false; A
  // gets it, and in the next round A no longer matches, so B's turn comes. Reading it anew would
  // turn the order round and take it from A.
  if (!loop) mulLastfactive = action->IsActed(group[0], nullptr);
  for (auto& each : group) {
    auto fetch = takes(action, each) ? as<CommandBagCarryItem>(each->CheckCommandSingle("BagCarryItem")) : nullptr;
    if (auto link = fetch ? fetch->get_LinkCommand() : nullptr) bagCarrysItem.Add(link->get_OwnerThing());
  }
  for (auto& each : group) {
    if (!takes(action, each) || action->IsActed(each, nullptr) != mulLastfactive) continue;
    // Set only once a member is found who still needs the change. CurBnt left null after a round
    // thus means that everyone is done.
    CurBnt = action;
    act(action, each, nullptr);
    // With InTurn each round serves one member. InTurnWhenGiven does so only while giving; taking
    // back needs no target and runs through the whole group.
    groupWaits_ = action->MulTarget == InTurn || (action->MulTarget == InTurnWhenGiven && !mulLastfactive);
    if (groupWaits_ || action->MulTarget == FirstOnly) break;
  }
  if (mulLastfactive) ShowLines(nullptr);
  if (mulLastfactive && !Engine::Input::held(Engine::KeyCode::LeftShift)) tellTakenBack(*action);
  ModeScreen::refreshSearch();
}

// When one NPC of the group has its target, asks for the next one's, after the selection mode has ended.
void Panel_ThingInfo::OnMulCMDIndividualApply(Thing*, const List<Value>& objs) {
  if (!objs.empty() && objs[0] == Value(g_emIndividualCommandType::ShelfMove)) return;
  // The exchange lets each wait be answered once, so a second report of the same step does
  // nothing.
  if (!std::exchange(groupWaits_, false) || !CurBnt) return;
  UI::Tweens::wait(Panel, 0, [self = Ref(this), action = CurBnt] {
    if (self->things.empty()) return;
    auto mode =
        as<UILogicMode_IndividualCommand>(UILogicMgr::Instance->GetModeBase(g_emUILogicMode::IndividualCommand));
    // Kept before the next order is given, as that may set up the selection mode anew. GoOnFrom
    // then continues from the target just used.
    Ref<Thing> target = mode->searchthing;
    self->OnClickCMD_Mul(action, true);
    if (UILogicMgr::Instance->GetCurMode() == mode) mode->GoOnFrom(target);
    if (self->CurBnt) return;
    UILogicMgr::Instance->ToDefaultMode();
    self->bagCarrysItem.Clear();
  });
}

bool Panel_ThingInfo::CanBackCMD() {
  return CurBnt && !things.empty() && CurBnt->IsActed(things[0], nullptr) != mulLastfactive;
}

void Panel_ThingInfo::BackLastCMD() {
  // Goes backwards and undoes one member per call: with A and B served and C not, C is passed
  // over, B is undone, and the next call reaches A.
  for (int i = things.Count(); CurBnt && i-- > 0;) {
    Ref each = things[i];
    if (!takes(CurBnt, each) || CurBnt->IsActed(each, nullptr) == mulLastfactive) continue;
    act(Ref(CurBnt), each, nullptr);
    if (!bagCarrysItem.empty()) bagCarrysItem.RemoveAt(bagCarrysItem.Count() - 1);
    return ModeScreen::refreshSearch();
  }
}

void Panel_ThingInfo::BackShelfCommand(Thing* t) {
  if (auto orders = t ? t->CheckCommand("PutCarry", true) : nullptr; !orders.empty())
    orders.last()->FinishCommand(true);
}

// --- Lines from things to what a button would act on

static LineView* mapLines() { return MapRender::Instance ? MapRender::Instance->LineView.get() : nullptr; }

void Panel_ThingInfo::ShowLines(ThingUIActionBntBase* actbnt) {
  constexpr int FirstId = 100000, MostOfOne = 50;
  Ref action = actbnt ? actbnt : CurBnt.get();
  auto lines = mapLines();
  if (!action || !lines) return;
  // Old lines go only after both checks, so a call without an action or a map leaves them
  // standing. Since lines_ is then empty, the IDs start again at FirstId: 100000, 100001 and so on
  // across all subjects.
  clearLines();
  for (auto& each : subjects()) {
    if (!each->IsValid || !action->IsEnable(each, area)) continue;
    for (int drawn = 0; Vec3 target : action->GetTargetPos(each, area)) {
      // The old value is compared, so 50 lines are drawn for one thing and the 51st target ends
      // its loop; the next thing begins at 0 again.
      if (drawn++ == MostOfOne) break;
      int id = lines_.emplace_back(FirstId + int(lines_.size()));
      lines->SetLineBegin(id, each);
      lines->LinkTarget(target, id);
      lines->SetColor(GameUlt::HtmlString2Color("#FF6F00"), id);
    }
  }
}

void Panel_ThingInfo::clearLines() {
  auto lines = mapLines();
  // lines_ is emptied even when there is no map view, so no stale IDs remain for the next one.
  for (int id : std::exchange(lines_, {}))
    if (lines) lines->SetLine(id);
}

void Panel_ThingInfo::OnUpdateUIBntLine(Thing*, const List<Value>& objs) {
  ShowLines(objs.empty() ? nullptr : as<ThingUIActionBntBase>(objs[0].counted()));
}

void Panel_ThingInfo::OnIndividualLeave(Thing* actor, const List<Value>& objs) {
  clearLines();
  ClearSelection();
  // Orders with a count end the mode without telling that they were applied.
  if (UILogicMgr::Instance->GetModeBase(g_emUILogicMode::IndividualCommand)->_did)
    OnMulCMDIndividualApply(actor, objs);
  else
    groupWaits_ = false;  // cancelled
}

}  // namespace Tolvaran
