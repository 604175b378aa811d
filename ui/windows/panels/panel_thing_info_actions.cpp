// What can be done with the selection: buttons of its definition, of scripts, and of its sort. The last one is F1.
#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "defs/enums/thing_type.h"
#include "defs/tang_mastery_def.h"
#include "defs/thing_def.h"
#include "engine/input/input.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "game/on_fight_map.h"
#include "game/replay/replay_mgr.h"
#include "game/script_bearer.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_plant.h"
#include "map/areas/area_tang.h"
#include "npc/enums/npc_rank.h"
#include "practice/magic_def.h"
#include "story/g_my_ubb.h"
#include "things/item_thing.h"
#include "things/lua_btn_data.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "ui/actions/npc_magic_bnt.h"
#include "ui/actions/thing_ui_command_define.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/pickers/wnd_select_npc.h"
#include "ui/windows/practice/wnd_skill_select_panel.h"
#include "uikit/interface.h"
#include "uikit/pointer.h"
#include "work/enums/individual_command_type.h"
#include "work/orders/base_commands.h"
#include "work/orders/command_mgr.h"
#include "work/orders/ex_param.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace ThingPanel;
using Engine::Input, Engine::KeyCode;

namespace {

Str orHand(const Str& icon) { return icon.empty() ? "res/Sprs/ui/icon_hand" : icon; }

void runScript(const Str& script, Thing* bind) { LuaMgr::Instance->NpcDoLua(nullptr, script, {{"bind", bind}}); }

// Starts the story with this index as an order on the thing. An npcId of 0 appoints nobody. The
// index goes into P1 and the order's id into StoryCMD; storyOrderOf needs both to find it again.
// If no order is made, StoryCMD keeps its old value.
void orderStory(Thing* thing, int index, int npcId) {
  auto& story = *thing->def->StoryBnts[index];
  auto command = thing->AddSimpleActionCommand(story.Cost, story.Ani.empty() ? "gain" : story.Ani, story.Name,
                                               "ThingStory", 0, nullptr, 1, orHand(story.Icon));
  if (!command) return;
  command->BindNpc = npcId;
  command->SetIcon();
  command->P1 = ExParam::Create(index);
  thing->StoryCMD = command->ID;
}

// StoryCMD can outlast its order, so the id is looked up afresh. An order that is gone, invalid or
// without P1 counts as none, which lets addStoryButtons read P1 without a test.
CommandSimpleAction* storyOrderOf(Thing* thing) {
  auto command =
      thing->StoryCMD ? as<CommandSimpleAction>(CommandMgr::Instance->FindCommandByID(thing->StoryCMD)) : nullptr;
  return command && command->IsValid() && command->P1 ? command : nullptr;
}

void OnClickStoryBnt(Thing* thing, int index) {
  using Rank = g_emNpcRank;
  auto& story = *thing->def->StoryBnts[index];
  // A running order comes first, whichever index was pressed: the press ends it and starts nothing
  // new.
  if (auto running = storyOrderOf(thing)) {
    running->FinishCommand(true);
    thing->StoryCMD = 0;
  } else if (!story.Script.empty()) {
    // Has a name so that it lives until the script has run; a temporary would put scriptBearer
    // back before.
    const Meanwhile its(scriptBearer, ThingClassBase::bearer(thing));
    runScript(story.Script, thing);
  } else if (story.Appoint == 0) {
    orderStory(thing, index, 0);
  } else {
    // Appoint 2 asks for a disciple, 1 for a worker, other values for Normal. The thing can go
    // while the player chooses, hence the test before the order.
    Wnd_SelectNpc::get_Instance()->ask(
        {.CallBack = [t = Ref(thing),
                      index](const List<int>& ids) { t->IsValid ? orderStory(t, index, ids[0]) : void(); },
         .Mode = story.Appoint == 2   ? Rank::Disciple
                 : story.Appoint == 1 ? Rank::Worker
                                      : Rank::Normal,
         .title = tr("指定交互角色")});
  }
}

void OnClickThingLuaBtns(Thing* thing, LuaBtnData* data) {
  if (data->gray > 0) return;
  const Meanwhile its(scriptBearer, data->Bearer.empty() ? ThingClassBase::bearer(thing) : data->Bearer);
  // With both cmd and lua set, the order is taken back if it exists, and otherwise the script
  // runs; the plain order is added when there is no script.
  if (!data->cmd.empty() && thing->CheckCommandSingle(data->cmd))
    thing->RemoveCommand(data->cmd);
  else if (!data->lua.empty())
    runScript(data->lua, thing);
  else if (!data->cmd.empty())
    thing->AddCommandIfNotExist(data->cmd);
}

bool isInUse(Thing* thing) { return thing->get_Actable() && thing->AtG && thing->CheckWorkingAfterPutdown(); }

void addScriptButtons(UI::ListView* strip, int& count, Thing* thing) {
  for (int i = 0; i < thing->GetLuaBtnCount() && isInUse(thing); ++i) {
    Ref data = thing->GetLuaBtnData(i);
    if (data->rests) continue;
    auto button = nextEntry<UI_ThingCMDButton>(strip, count);
    bool greyed = data->gray > 0;
    dress(button, data->name, data->icon, greyed && !data->graydesc.empty() ? data->graydesc : data->desc,
          !data->cmd.empty() && thing->CheckCommandSingle(data->cmd), greyed);
    button->onClick().set([t = Ref(thing), data] { OnClickThingLuaBtns(t, data); });
  }
}

// The buttons of fields and halls show what the area is given to.
void showPurpose(UI_ThingCMDButton* button, const Str& flag, AreaBase* area) {
  if (auto field = as<AreaPlant>(area); field && flag == "PlantArea" && !field->PlantName.empty()) {
    auto crop = ThingMgr::Instance->GetDef(g_emThingType::Plant, field->PlantName);
    // Replaces the icon and tooltip that dress has set, so this must run after it.
    button->set_icon(formatText("thing://{0},{1}", int(crop->Type), crop->Name));
    button->set_tooltip(crop->get_ThingName() + "\n" + crop->get_Desc() + "\n" + cropText(crop, field));
  }
  auto hall = as<AreaTang>(area);
  // Without a hall, or when no tang is found for it, the button keeps its own look. A tang without
  // mastery gets a stock picture and the word for none.
  if (auto tang = hall && flag == "TangArea" ? SchoolMgr::Instance->GetTang(hall->BindTang) : nullptr) {
    auto mastery = tang->mastery();
    button->set_icon(mastery ? mastery->Icon : "res/Sprs/ui/xrui_bg42");
    button->set_tooltip(tr("{0}\n堂主：{1}\n\n专精：{2}\n{3}", tang->Name, nameOfThing(tang->Master, "无"),
                           mastery ? mastery->DisplayName : tr("无"), mastery ? mastery->Desc : Str()));
  }
}

}  // namespace

// Buttons are reused for other actions, so what the last use left is reset here: data, marks, the
// Shift sign and the hover handlers. Callers set theirs afterwards, or they would be wiped. The
// click handler isn't touched and must be replaced by the caller.
void ThingPanel::dress(UI_ThingCMDButton* button, const Str& name, const Str& icon, const Str& tip, bool acted,
                       bool greyed) {
  button->set_name(name);
  button->set_title(name);
  button->set_icon(orHand(icon));
  button->set_tooltip(tip);
  button->set_greyed(greyed);
  button->set_alpha(greyed ? 0.45f : 1);  // white on lacquer looks the same in grey
  button->set_data({});
  button->m_cancel->set_selectedIndex(acted);
  button->m_Status->set_selectedIndex(0);
  button->m_shift->set_visible(false);
  button->onRollOver().clear();
  button->onRollOut().clear();
}

void ThingPanel::act(ThingUIActionBntBase* action, Thing* thing, AreaBase* area) {
  try {
    if (auto magic = dynamic_cast<NpcMagicBnt*>(action))
      return ReplayMgr::perform<ReplayCommandMagic>(as<Npc>(thing), magic->def->Name);
    // The replay command names the action by sort and position in this list, not by pointer, so
    // reordering the list changes what an index means. An action that isn't listed gives a
    // negative index and acts directly.
    int index = ThingUICommandDefine::get_sThingUICommands().get(action->ThingSort).IndexOf(action);
    if (index >= 0) return ReplayMgr::perform<ReplayCommandThingBnt>(thing, area, action->ThingSort, index, false);
    action->Act(thing, area);
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

void Panel_ThingInfo::UpdateBnts(bool mul) {
  Thing* subject = mul ? things.first().get() : thing.get();
  auto who = as<Npc>(subject);
  // Buttons take the thing for one of their sort, so the thing decides, whatever is selected meanwhile.
  auto sort = subject ? UILogicMode_Select::GetThingSelectType(subject)
                      : UILogicMgr::Instance->GetViewAndTestMode()->CurSelectType;
  auto& strip = *Panel->m_cmdbnts;
  const int before = strip.get_childCount();
  int count = 0;
  if (thing) addStoryButtons(&strip, count, thing, false);
  if (thing) addScriptButtons(&strip, count, thing);
  auto actions = who && who->IsGod ? nullptr : ThingUICommandDefine::Offered(sort, subject, area, mul);
  // Runs backwards so that the first action offered ends up last, at F1: A, B, C stand as C, B, A.
  // Story and script buttons come before them and get the higher numbers.
  for (int i = actions.Count(); i-- > 0;)
    UpdateCMDBnt(nextEntry<UI_ThingCMDButton>(&strip, count), actions[i], subject);
  dropEntriesFrom(&strip, count);
  if (count != before && count > 0) strip.scrollToView(count - 1);  // where there are too many, F1 is the one to see
  // Numbers run from the end: of 17 buttons the last is F1, the third is F15, and the first two
  // show no key.
  for (int i = 0; i < count; ++i)
    as<UI_ThingCMDButton>(strip.getChildAt(i))
        ->m_inputkey->set_text(count - i <= 15 ? formatText("F{0}", count - i) : "");
  // Compares the finished strip with the last one, so it has to follow dropEntriesFrom.
  noteMoved();
  showSkills(*Panel, mul ? nullptr : who);
  showFormation(*Panel, mul ? nullptr : who);
}

// Buttons come and go with the state of what is selected, and the others close up. Who presses one that has just taken
// the place of another means that other one.
void Panel_ThingInfo::noteMoved() {
  auto& strip = *Panel->m_cmdbnts;
  const int count = strip.get_childCount();
  // New places start empty, and an empty name isn't reported below: the first filling of the strip
  // is no move. Places cut off here are forgotten.
  buttons_.resize(size_t(count));
  for (int key = 0; key < count; ++key) {
    auto button = strip.getChildAt(count - 1 - key);
    std::string name = button->get_name().str();
    std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });  // one that counts is still the same
    const Str before = std::exchange(buttons_[size_t(key)], name);
    if (!before.empty() && before != buttons_[size_t(key)]) UI::Pointer::instance().cameUp(button);
  }
}

void ThingPanel::addStoryButtons(UI::ListView* strip, int& count, Thing* thing, bool appointedOnly) {
  if (!isInUse(thing)) return;
  constexpr int OutsideFights = 0, InFights = 1;
  auto item = as<ItemThing>(thing);
  auto running = storyOrderOf(thing);
  for (int i = 0; i < thing->def->StoryBnts.Count() && !(item && item->InWhoseBag > 0); ++i) {
    auto& story = *thing->def->StoryBnts[i];
    // On a fight map Scope 0 is left out, elsewhere Scope 1; other values show in both. With
    // appointedOnly, stories that appoint nobody are left out too.
    if (story.Scope == (onFightMap() ? OutsideFights : InFights) || (appointedOnly && story.Appoint == 0)) continue;
    if (!story.IsInstalled()) continue;
    if (int(story.WorldFlag) && !World::Instance->GetFlag(story.WorldFlag)) continue;
    // While a story runs, its own button is the one left, lit so that a press ends it.
    if (running && running->P1->Get().toWhole() != i) continue;
    auto button = nextEntry<UI_ThingCMDButton>(strip, count);
    dress(button, story.Name, story.Icon, story.Desc, running, false);
    button->onClick().set([t = Ref(thing), i] { OnClickStoryBnt(t, i); });
  }
}

void Panel_ThingInfo::UpdateCMDBnt(UI_ThingCMDButton* item, ThingUIActionBntBase* data, Thing* tthing) {
  // Holding Shift shows the button as not yet pressed, so that OnClickCMD takes the press for one
  // more order and not for a taking back.
  bool adds =
      data->Shift && Input::held(KeyCode::LeftShift) && UILogicMgr::Instance->GetViewAndTestMode()->JustThing < 1;
  auto who = as<Npc>(tthing);  // of several people the first
  Str tip = data->UseMyUBB && who ? GMyUBB::Plain(data->Desc, who) : data->Desc;
  if (int(data->WorkKind)) tip += tr("\n[color=#0000FF]所属工作:{0}[/color]", GameDefine::GetWorkName(data->WorkKind));
  const bool acted = !adds && data->IsActed(tthing, area);
  if (acted && data->Shift) tip += tr("\n再按一次便收回吩咐；按住Shift再按，则多加一件。");
  const bool isOpen = data->IsEnable(tthing, area);
  if (Str why = isOpen ? Str() : data->EnableInfo(tthing); !why.empty()) tip += "\n" + why;
  // Goes before the lines below, since dress empties the data and resets both marks they set.
  dress(item, data->Name, data->Icon, tip, acted, !isOpen);
  showPurpose(item, data->Flag, area);
  item->set_data(data);
  item->m_shift->set_visible(adds);
  // Compared by action and not by button: after a refresh the same action may stand on another
  // button.
  item->m_Status->set_selectedIndex(marked_ == data);
  item->onClick().set([this, item] { OnClickCMD(item); });
  item->onRollOver().set([this, action = Ref(data)] { ShowLines(action); });
  item->onRollOut().set([this] {
    if (UILogicMgr::Instance->Mode != g_emUILogicMode::IndividualCommand || !Input::held(KeyCode::LeftShift))
      clearLines();
  });
}

void Panel_ThingInfo::pressFunctionKey() {
  // A story covers the buttons, and raiders or beasts that come with one have been selected meanwhile.
  if (UI::Interface::isTyping() || Root::instance()->get_hasModalWindow() || Wnd_StorySelect::Newest) return;
  constexpr int FunctionKeys = 15;
  int count = Panel->m_cmdbnts->get_childCount();
  for (int i = 0; i < std::min(count, FunctionKeys); ++i) {
    // F1 is i = 0 and means the last child, so with 4 buttons F3 presses child 1. The key codes
    // from F1 to F15 must follow one another.
    if (!Input::wentDown(KeyCode(int(KeyCode::F1) + i))) continue;
    auto button = as<UI::Button>(Panel->m_cmdbnts->getChildAt(count - 1 - i));
    // noteMoved has reported this button as new in its place, so the press is dropped: it was
    // probably meant for the one before.
    if (UI::Pointer::instance().isUnread(button)) return;
    refreshSoon();
    return button->click(false);
  }
}

// While shelves and items are matched, a button of the panel ends that, or takes the last one back.
static bool interruptsShelving(ThingUIActionBntBase* action, bool several) {
  using Order = g_emIndividualCommandType;
  auto& logic = *UILogicMgr::Instance;
  auto mode = as<UILogicMode_IndividualCommand>(logic.GetCurMode());
  if (!mode) return false;
  // True means the press is used up and OnClickCMD stops. Here the mode goes on and loses one
  // choice; below, ShelfMoveMul ends for any action but ShelfMove.
  if (several && mode->Type == Order::ItemShelf && action->exType == Order::ItemShelf)
    return mode->RemoveSelect(nullptr), true;
  if (mode->Type == Order::ShelfMoveMul && action->exType != Order::ShelfMove) return logic.ToDefaultMode(), true;
  return false;
}

void ThingPanel::tellTakenBack(const ThingUIActionBntBase& action) {
  if (action.Shift) Stage::Get().ShowTip(tr("已收回吩咐：{0}。要多加一件，按住Shift再点。", action.Name));
}

void Panel_ThingInfo::OnClickCMD(UI_ThingCMDButton* button) {
  auto& logic = *UILogicMgr::Instance;
  // The Ref is held because the action can change the selection and with it what the button
  // carries.
  Ref action = as<ThingUIActionBntBase>(button->get_data().toObject());
  if (interruptsShelving(action, things.Count() > 1)) return;
  CurBnt = nullptr;
  if (button->get_greyed()) {
    if (Str why = action->EnableInfo(thing); !why.empty()) Stage::Get().ShowTip(why);
    return;
  }
  if (things.Count() > 1) return OnClickCMD_Mul(action, false);
  // Asked again because the grey look dates from the last refresh.
  if (!action->IsEnable(thing, area)) return;
  if (marked_ == action) {
    ClearSelection();
    return logic.ToDefaultMode();
  }
  // Read before acting, since a refresh meanwhile could change it.
  bool takesBack = button->m_cancel->get_selectedIndex() == 1;
  CurBnt = action;
  // The Refs keep thing and area alive if the action ends the selection.
  act(action, Ref(thing), Ref(area));
  // Back to the default mode before SelectCMDBtn is called, so that the test there finds no
  // running mode and nothing is marked.
  if (takesBack) logic.ToDefaultMode();
  if (takesBack) tellTakenBack(*action);
  SelectCMDBtn(action->canBack && logic.Mode != logic.DefaultMode ? button : nullptr);
  if (action->MulTarget > 0) Stage::Get().ShowMiniHelp("56");
  ShowLines(action);
  Wnd_SkillSelectPanel::HideSelectSkill();
  if (action->Hide) Hide();
}

void Panel_ThingInfo::SelectCMDBtn(Element* button) {
  bool ofStrip = button && button->get_parent() == Panel->m_cmdbnts;
  // A strip button passes to other actions, so its action is remembered; other buttons stand for
  // themselves. Null clears the mark.
  marked_ = ofStrip ? button->get_data().counted() : button;
  Panel->m_moveto->m_Status->set_selectedIndex(button == Panel->m_moveto);
  SetSimpleNpcInfoMode(button == Panel->m_moveto);
  refreshSoon();
}

}  // namespace Tolvaran
