/*
 * Lets the player set up a game: difficulty, map size, surroundings, rules, content packs, and
 * either mutations or season affixes. ShowWnd stores its arguments before showing the window,
 * since OnInit and OnShowUpdate read them. Choices gather in pack, filled from the caller's, and
 * in SelectAffix; ClickSure hands both to the callback, while back passes on no choice. In a
 * running game the same window opens with most choices locked. Further pages lie over the main one
 * and return to it through UpdateNormalState or their own hiding method.
 */
#include "ui/windows/menu/wnd_game_diy.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/dl_control.h"
#include "engine/app/time.h"
#include "game/difficulty_mgr.h"
#include "game/enums/constraint_type.h"
#include "game/enums/dlc.h"
#include "game/game_watch.h"
#include "game/new_game.h"
#include "map/affix_mgr.h"
#include "online/comments/comment_mgr.h"
#include "ui/bindings/UI_AffixSelectLabel.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CloseBnty.h"
#include "ui/bindings/UI_GameAffixLabel.h"
#include "ui/bindings/UI_GameAffixSelectPanel.h"
#include "ui/bindings/UI_GameDiyLable.h"
#include "ui/bindings/UI_SeasonAffixInfoPanel.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_bnt_dlcactive.h"
#include "ui/bindings/UI_bnt_dlcicon.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/menu/env_seed.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/menu/wnd_select_game_mode.h"
#include "ui/windows/mutation/mutation_trigger_diy_main_panel.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {
namespace {

// The cards in the list of packs follow this order.
constexpr DLC Packs[] = {DLC::Ombrak, DLC::Tessvar, DLC::Quillon, DLC::Drevan, DLC::Vorrel, DLC::Halvik};

// ClosedDLC holds these texts, so adding, removing and testing must all use this form.
Str nameOf(DLC which) { return Value(which).toText(); }

}  // namespace

void Wnd_GameDIY::switchOnPack(const Action<>& open) {
  // The exchange clears the flag, so the warning comes once and later calls open at once, until
  // something sets the flag again.
  if (!std::exchange(Wnd_MainMenu::NeedDlcOpenWarning, false)) return open();
  auto answered = [open](const Str& button) {
    // Any other answer leaves the pack closed.
    if (button == "1") open();
  };
  auto dialog = Wnd_Message::Show(TFMgr::Get("启用新的内容包后，将无法禁用已经启用的内容包。"), Wnd_Message::OkCancel,
                                  answered, true);
  dialog->UIInfo->okButton()->set_title(TFMgr::Get("启用"));
  dialog->UIInfo->cancelButton()->set_title(TFMgr::Get("关闭"));
}

Wnd_GameDIY* Wnd_GameDIY::ShowWnd(const Start& cb, DifficultyPack* pack, bool view, const List<Str>& selectAffix,
                                  bool useMutation) {
  auto window = make<Wnd_GameDIY>();
  window->CallBack = cb;
  window->CurPack = pack;
  window->justview = view;
  window->SelectAffix = selectAffix;
  window->useMutation = useMutation;
  window->Show();
  return window;
}

bool Wnd_GameDIY::get_CantModifier() const { return GameWatch::get_InGame(); }

bool Wnd_GameDIY::IsDefSelected(const Str& name) const {
  // In a running game the rules in force count; before it, those in the pack being edited.
  return get_CantModifier() ? DifficultyMgr::IsConstraintActive(name) : pack->CheckConstraint(name);
}

List<Ref<WindowPart>> Wnd_GameDIY::GetParts() { return {Ref<WindowPart>(new WndPart_SystemPause)}; }

void Wnd_GameDIY::OnInit() {
  // Before a game these managers may not exist, yet the pages read their definitions.
  // DifficultyMgr is made for each such window, the other two only where there is no Instance.
  // This must come first, as chooseAffixes uses AffixMgr::Instance without a test.
  if (!get_CantModifier()) {
    make<DifficultyMgr>()->InitConfig();
    if (!AffixMgr::Instance) {
      Ref affixes = new AffixMgr;
      affixes->InitConfig();
      affixes->Init();
    }
    if (!CommentMgr::Instance) {
      Ref comments = new CommentMgr;
      comments->InitConfig();
      comments->Init();
    }
  }
  WindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(!get_CantModifier());
  info.m_frame->set_text(TFMgr::Get(useMutation ? "天道异动" : "经典模式"));
  set_closeButton(info.m_frame->closeButton());
  info.nextButton()->onClick().add(this, &Wnd_GameDIY::ClickSure);
  info.backButton()->onClick().add(this, &Wnd_GameDIY::back);
  info.surroundingsButton()->onClick().add(this, &Wnd_GameDIY::EnterEditEnv);
  info.surroundingsButton()->set_title(TFMgr::Get(get_CantModifier() ? "查看" : "编辑"));
  info.rulesButton()->onClick().add(this, &Wnd_GameDIY::openRules);
  info.rulesOk()->onClick().add(this, &Wnd_GameDIY::UpdateNormalState);
  info.rulesFrame()->closeButton()->onClick().add(this, &Wnd_GameDIY::UpdateNormalState);
  info.difficulties()->onClickItem().add([this] { SelectDifficulty(UIInfo->difficulties()->get_selectedIndex()); });
  if (!useMutation) info.mutationsButton()->set_title(TFMgr::Get("开局词条"));
  // One button serves both kinds of game. useMutation is read only here, so it must be set before
  // OnInit runs.
  info.mutationsButton()->onClick().add(this,
                                        useMutation ? &Wnd_GameDIY::ShowMutationDiy : &Wnd_GameDIY::chooseAffixes);
  info.m_SelectAffixPanel->okButton()->onClick().add(this, &Wnd_GameDIY::takeAffixes);
  // Closing the page takes the ticked affixes just as OK does; there is no way to cancel.
  info.m_SelectAffixPanel->closeButton()->onClick().add(this, &Wnd_GameDIY::takeAffixes);
  Panel_TriggerDiy = new MutationTriggerDiyMainPanel(info.mutationsPanel(), [this] { HideMutationDiy(); });
  OnInit_EditSeed();
  ConstructCommentUI(info.m_CommentBtnOfEnv, {CommentMainMenuTypes::Env}, true);
  ConstructCommentUI(info.m_CommentBtnOfImmortal, {CommentMainMenuTypes::Immortal}, true);
  CenterOn(Root::instance(), true);
}

void Wnd_GameDIY::OnShowUpdate(const Objects& objs) {
  WindowEx::OnShowUpdate(objs);
  // A pack of its own, so the caller's keeps its values if the player leaves without confirming.
  pack = make<DifficultyPack>();
  if (CurPack) CurPack->CopyTo(pack);
  // The pack's seed comes first. Without one, a new game gets the default seed, while a running
  // game keeps the seed it has.
  auto watch = GameWatch::Instance();
  if (!pack->Seed.empty())
    watch->Seed = pack->Seed;
  else if (!get_CantModifier())
    watch->Seed = EnvSeed::defaultSeed();
  UIInfo->m_InGaming->set_selectedIndex(get_CantModifier());
  UpdateDlcState();
  UpdateDifficultySet();
  InitMap();
  UpdateNormalState();
  // A new game with mutations begins on the page of triggers, since it can't go on without one.
  if (useMutation && !justview) ShowMutationDiy();
}

void Wnd_GameDIY::OnUpdate() {
  Panel_TriggerDiy->OnUpdate(Engine::Time::realDelta());
  WindowEx::OnUpdate();
}

void Wnd_GameDIY::OnHide() {
  WindowEx::OnHide();
  // ShowWnd makes a new window each time, so this one isn't needed again.
  Dispose();
}

void Wnd_GameDIY::Esc() {
  // The order matters. The trigger page also sets m_ShowAffixSelect, and both pages set m_More, so
  // a later test would take them for something else: Esc on the triggers would run takeAffixes,
  // and on the affixes LeaveEditEnv.
  if (Panel_TriggerDiy->IsShowing) return HideMutationDiy();
  if (UIInfo->m_ShowAffixSelect->get_selectedIndex() != 0) return takeAffixes();
  if (UIInfo->m_More->get_selectedIndex() != 0) return LeaveEditEnv(false);
  if (UIInfo->m_EditImmortal->get_selectedIndex() != 0) return UpdateNormalState();
  back();
}

void Wnd_GameDIY::back() {
  // The mode window gets the same callback, so a choice made there still reaches the original
  // caller.
  if (!get_CantModifier()) Wnd_SelectGameMode::ShowSelectMode(CallBack);
  Hide();
}

void Wnd_GameDIY::ClickSure() {
  // Immortal rules count only in hard core. They may remain from before the player turned to an
  // easier level, so they are taken out before the pack is handed over.
  if (!get_IsHardCore()) {
    for (auto& name : chosenRules())
      if (auto rule = DifficultyMgr::IConstraints.GetDef(name); rule && rule->get_CType() == ConstraintType::Immortal)
        pack->RemoveConstraint(name);
  }
  RemoveClosedDLCConstraints();
  pack->DifPackVersion = DifficultyMgr::DifPackVer;
  // This comes before Hide, because OnHide disposes of the window.
  if (CallBack) CallBack(pack, SelectAffix);
  Hide();
}

// --- The main page

void Wnd_GameDIY::UpdateNormalState() {
  auto& info = *UIInfo;
  Str affixes, surroundings = TFMgr::Get("地图种子") + ": " + GameWatch::Instance()->Seed;
  // Names without a definition are passed over. If none is left, the text stays empty and
  // m_ShowAffix gets 0.
  for (auto& name : SelectAffix)
    if (auto affix = AffixMgr::Instance ? AffixMgr::Instance->GetAffixDef(name) : nullptr)
      affixes += formatText("[b][color=#FFE8AD]{0}[/color][/b]\n{1}\n\n", affix->Display,
                            replaceAll(affix->Desc.str(), "\\n", "\n"));
  info.m_Affix->set_text(affixes);
  info.m_ShowAffix->set_selectedIndex(!affixes.empty());
  // Puts the page of rules away; its OK and close buttons and Esc all lead here.
  info.m_EditImmortal->set_selectedIndex(0);
  _RefreshEnv();
  for (auto& group : envGroups_) surroundings += "\n" + group.summary->get_text();
  info.surroundings()->set_text(surroundings);
  UpdateImmortalLevelInfo();
}

void Wnd_GameDIY::UpdateDifficultySet() {
  auto& list = *UIInfo->difficulties();
  // Stays in force when the pack names no known difficulty.
  int chosen = UsualDifficulty;
  list.set_numItems(std::size(DifficultySets));
  for (int level = 0; auto name : DifficultySets) {
    if (pack->szSetLv == name) chosen = level;
    auto button = list.getChildAt(level++);
    button->set_text(DifficultyMgr::IDifficultySet.GetDef(name)->DisplayName);
  }
  // The condition on justview keeps this loop from running at all when the player may still
  // choose.
  for (int level = 0; justview && level < list.get_numItems(); ++level) {
    auto button = list.getChildAt(level);
    button->set_touchable(false);
    button->set_greyed(level != chosen);
    button->set_tooltip(level != chosen ? TFMgr::Get("难度在开局时选定，之后不能再改") : Str());
  }
  SelectDifficulty(chosen);
  // From now on this is the lowest level that SelectDifficulty accepts in a running game. It is
  // set last, so that the call above doesn't depend on it yet through this assignment.
  SelectDifficultySet = chosen;
}

void Wnd_GameDIY::SelectDifficulty(int level) {
  // A running game can only be made harder.
  level = std::max(level, get_CantModifier() ? std::max(SelectDifficultySet, 0) : 0);
  Ref<DifficultySetDef> chosen = DifficultyMgr::IDifficultySet.GetDef(DifficultySets[level]);
  // The list has to follow the corrected level. In a running game at level 2, a click on 1 gives
  // max(1, 2) = 2, and the selection jumps back.
  UIInfo->difficulties()->set_selectedIndex(level);
  UIInfo->difficultyText()->set_text(chosen->Desc);
  chooseDifficulty(*pack, level);
  UIInfo->m_jinxian->set_selectedIndex(get_IsHardCore());
}

void Wnd_GameDIY::InitMap() {
  auto& list = *UIInfo->mapSizes();
  auto sizes = DifficultyMgr::GetLabelDef("MapSize")->Values;
  int chosen = pack->GetLabelSelect("MapSize");
  list.set_numItems(sizes.Count());
  list.set_selectedIndex(chosen);
  for (int i = 0; i < sizes.Count(); ++i) {
    auto button = list.getChildAt(i);
    button->set_text(sizes[i]->Name);
    button->set_tooltip(sizes[i]->Desc);
    // In a running game only the present size stays enabled, so the map can't change.
    button->set_enabled(!get_CantModifier() || i == chosen);
  }
  list.onClickItem().set([this, &list] { pack->SetLabelSelect("MapSize", list.get_selectedIndex()); });
}

// --- Triggers of mutations

void Wnd_GameDIY::ShowMutationDiy() {
  constexpr int TriggerPage = 3;
  UIInfo->m_SelectAffixPanel->set_visible(false);
  UIInfo->m_More->set_selectedIndex(TriggerPage);
  UIInfo->m_ShowAffixSelect->set_selectedIndex(1);
  Panel_TriggerDiy->Show(pack);
}

// Without a trigger this is no game with mutations.
void Wnd_GameDIY::HideMutationDiy() {
  if (pack->MutationSelect.empty()) return back();
  UIInfo->m_More->set_selectedIndex(0);
  UIInfo->m_ShowAffixSelect->set_selectedIndex(0);
  Panel_TriggerDiy->OnHide();
}

// --- Season affixes, in games without mutations

void Wnd_GameDIY::chooseAffixes() {
  constexpr int Page = 3;
  // Both panels share this page. useMutation stays the same while the window lives, so the panel
  // hidden here isn't needed later.
  UIInfo->mutationsPanel()->set_visible(false);
  UIInfo->m_More->set_selectedIndex(Page);
  UIInfo->m_ShowAffixSelect->set_selectedIndex(1);
  auto& list = *UIInfo->m_SelectAffixPanel->affixes();
  list.removeChildrenToPool();
  for (auto& [name, affix] : AffixMgr::Instance->Defs) {
    auto& row = *as<UI::InGame::UI_GameAffixLabel>(list.addItemFromPool());
    row.set_data(name);
    row.m_Btn->set_title(affix->Display);
    // Definitions write a line's end as a backslash and an n, which becomes a real line break
    // here.
    row.m_Desc->set_text(replaceAll(affix->Desc.str(), "\\n", "\n"));
    // The list may be unset, so that is tested before Contains.
    row.m_Btn->set_selected(SelectAffix && SelectAffix.Contains(name));
    row.set_enabled(!get_CantModifier());
  }
  list.get_scrollPane()->scrollTop();
}

void Wnd_GameDIY::takeAffixes() {
  auto& list = *UIInfo->m_SelectAffixPanel->affixes();
  // A new list, filled from the ticked rows alone: the caller's list isn't touched, and names
  // without a row drop out.
  SelectAffix = List<Str>::make();
  for (int i = 0; i < list.get_childCount(); ++i)
    if (auto row = as<UI::InGame::UI_GameAffixLabel>(list.getChildAt(i)); row->m_Btn->get_selected())
      SelectAffix.Add(row->get_data().toText());
  UIInfo->m_More->set_selectedIndex(0);
  UIInfo->m_ShowAffixSelect->set_selectedIndex(0);
  UpdateNormalState();
}

// --- Content packs

bool Wnd_GameDIY::_DLCUseable(DLC which) const { return !pack->ClosedDLC.Contains(nameOf(which)); }

void Wnd_GameDIY::UpdateDlcState() {
  auto& list = *UIInfo->packs();
  list.set_numItems(std::size(Packs));
  for (int i = 0; DLC which : Packs) {
    auto& card = *as<UI::InGame::UI_bnt_dlcactive>(list.getChildAt(i++));
    card.picture()->set_icon(DLControl::GetDlcImage(which));
    card.about()->set_text(DLControl::GetDLCName(which));
    card.set_tooltip(DLControl::descriptionOf(which));
    // The pack lists what is closed, so a content pack it doesn't mention counts as switched on.
    card.m_state->set_selectedIndex(_DLCUseable(which));
    card.set_selected(_DLCUseable(which));
    card.onClick().set([this, which] { ClickDLCItem(which); });
  }
}

void Wnd_GameDIY::ClickDLCItem(DLC which) {
  // The answer to the warning may come after this window has closed. The reference keeps the
  // window and its pack alive until then.
  Action<> open = [=, keep = Ref<Wnd_GameDIY>(this)] {
    keep->pack->ClosedDLC.Remove(nameOf(which));
    keep->UpdateDlcState();
  };
  if (get_CantModifier())
    Prompt::tip(TFMgr::Get("游戏内无法修改扩展内容激活状态"));
  else if (_DLCUseable(which))
    pack->ClosedDLC.Add(nameOf(which));
  else
    switchOnPack(open);
  // Sets the cards back to what the pack says, also when the change was refused or the warning
  // still waits for an answer.
  UpdateDlcState();
}

}  // namespace Tolvaran

#include "ui/windows/menu/wnd_game_diy.inc"
