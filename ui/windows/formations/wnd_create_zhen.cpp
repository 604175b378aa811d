/*
 * Runs the formation editor's pages, saving and sharing. The work in progress lives in draft_,
 * while nShapeID and nZhenSchemeID say which stored shape or scheme it came from. Opening
 * something sets these IDs first and then calls load, which fills the draft and lets
 * RecalcZhenSchemeValue derive the map, texts and buttons from it. Leaving goes through
 * afterAskingToSave, which holds back the next step until the draft is stored or given up.
 */
#include "ui/windows/formations/wnd_create_zhen.h"

#include "core/text/string_util.h"
#include "engine/app/desktop.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/npc.h"
#include "online/comments/comment_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/treasure_book_mgr.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_xruiButton.h"
#include "ui/framework/misc.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/formations/wnd_show_all_zhen_node.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"

namespace Tolvaran {

List<Ref<WindowPart>> Wnd_CreateZhen::GetParts() {
  return {Ref<WindowPart>(selectZhenNode), Ref<WindowPart>(Map), Ref<WindowPart>(showShapeDetail),
          Ref<WindowPart>(new WndPart_SystemPause)};
}

void Wnd_CreateZhen::OnInit() {
  constexpr float Scale = 0.95f;
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  setPivot(0.5f, 0.5f);
  setScale(Scale, Scale);
  CenterOn(Root::instance(), true);

  auto onClick = [](std::initializer_list<Element*> buttons, const Action<>& act) {
    for (Element* button : buttons) button->onClick().add([act] { act(); });
  };
  onClick({ui.m_frame->closeButton(), ui.backButton(), ui.m_close2}, [this] { BackToStart(); });
  onClick({ui.m_back2list, ui.m_back2list2}, [this] { Back2List(); });
  onClick({ui.m_switchshapeandinfo}, [this] { SwitchShapeAndInfo(); });
  onClick({ui.resetButton(), ui.m_reset2}, [this] { ResetAll(); });
  onClick({ui.saveButton(), ui.m_save2}, [this] { save(); });
  onClick({ui.m_viewallnode2}, [] { Wnd_ShowAllZhenNode::get_Instance()->Show(); });
  // One button has two duties: with a scheme open it deploys the formation, otherwise it shows the
  // list of all nodes.
  onClick({ui.nodesButton()}, [this] { inScheme() ? deploy() : Wnd_ShowAllZhenNode::get_Instance()->Show(); });
  onClick({ui.shareButton()}, [this] { share(); });
  onClick({ui.pasteButton()}, [this] { useShare(); });
  filters_.bind(ui, [this] { selectZhenNode->Research(); });
  bindNodes();
  bindSchemes();
  InitShapeList();
}

void Wnd_CreateZhen::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  SelectShapeID(0);
  // SelectShapeID ends on the editing page, because load shows it, so the list has to be chosen
  // afterwards.
  showFrame(ListOnly);
  Map->lookAt(Map->grid().middle());
  const bool makingMaps = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  UIInfo->mapMakerGroup()->set_visible(makingMaps);
  UIInfo->pasteButton()->set_visible(!makingMaps);
}

// The hot key closes it from any page.
void Wnd_CreateZhen::DoHideAnimation() {
  // Hiding waits for the answer about unsaved work; if saving is refused or no name is given, the
  // window stays.
  afterAskingToSave([this] { HideImmediately(); });
}

void Wnd_CreateZhen::OnHide() {
  SingletonWindowEx::OnHide();
  // Nothing is asked here: changes still in the draft are dropped. Whoever wants to keep them must
  // save before the window is hidden.
  draft_.load(nullptr, {}, Map->grid());
  nShapeID = nZhenSchemeID = 0;
  selectZhenV = nullptr;
  picked_ = nullptr;
  UIInfo->m_extra->set_selectedIndex(0);
  UIInfo->m_s2scheme->set_selectedIndex(0);
}

// --- Pages

ZhenShape* Wnd_CreateZhen::openShape() const { return ZhenMgr::Instance->GetZhenShape(nShapeID); }
// False as well when no stored shape is open.
bool Wnd_CreateZhen::isFixed() const { return openShape() && openShape()->nSystem == 1; }

void Wnd_CreateZhen::showFrame(Frame frame) {
  UIInfo->m_framesize->set_selectedIndex(frame);
  // Page 1 stands for both kinds of editing. SwitchShapeAndInfo and BackToStart read this index to
  // learn whether the list or the drawing is in view.
  UIInfo->m_showinfo->set_selectedIndex(frame == EditingShape || frame == EditingScheme);
  Str topic = CommentMgr::GetCommentNameInZhenInfo(UIInfo->m_showinfo->get_selectedIndex());
  ConstructCommentUI(UIInfo->m_frame->m_Btn_Comment, {topic});
  // The shape picked in the list is remembered only while its panel is beside the list.
  if (frame != ListAndShape) picked_ = nullptr;
  RefreshShapeList();
  RefreshZhenTitle();
}

// The list can be looked at and back, without leaving what is being drawn.
void Wnd_CreateZhen::SwitchShapeAndInfo() {
  const Frame editing = inScheme() ? EditingScheme : EditingShape;
  // Only the frame changes; the draft and both IDs stay, so the way back finds the work as it was.
  showFrame(UIInfo->m_showinfo->get_selectedIndex() ? ListOnly : editing);
}

void Wnd_CreateZhen::SelectShapeID(int id) {
  nShapeID = id;
  // Cleared before load, which uses inScheme to choose the page and to decide whether a formation
  // is calculated.
  nZhenSchemeID = 0;
  load({});
  stopOffering();
}

void Wnd_CreateZhen::load(const List<int>& npcIds) {
  draft_.load(openShape(), npcIds, Map->grid());
  UIInfo->m_inzhenscheme->set_selectedIndex(inScheme());
  showFrame(inScheme() ? EditingScheme : EditingShape);
  HideNodeInfo();
  RecalcZhenSchemeValue();
  Map->offerRemoval({});
}

// Opening the same ID again reloads the draft from what is stored, without asking. For a shape not
// yet saved the ID is 0, which gives a new one.
void Wnd_CreateZhen::ResetAll() { inScheme() ? SelectZhenScheme(nZhenSchemeID) : SelectShapeID(nShapeID); }

void Wnd_CreateZhen::BackToStart() {
  // Each call goes back one step: first out of the scheme choice, then from editing to the list,
  // and at last out of the window.
  if (UIInfo->m_s2scheme->get_selectedIndex()) return UIInfo->m_s2scheme->set_selectedIndex(0);
  UIInfo->m_showinfo->get_selectedIndex() ? Back2List() : Hide();
}

// The list is shown after SelectShapeID for the same reason as in OnShown.
void Wnd_CreateZhen::Back2List() {
  afterAskingToSave([this] {
    SelectShapeID(0);
    showFrame(ListOnly);
  });
}

// Everything that is shown follows from the draft.
void Wnd_CreateZhen::RecalcZhenSchemeValue() {
  ZhenMgr& mgr = *ZhenMgr::Instance;
  auto& ui = *UIInfo;
  // selectNodeShape must be written first, because the map, the filters and the detail panel below
  // all read it.
  draft_.writeTo(*selectNodeShape);
  Map->show(draft_, selectNodeShape, inScheme());
  Map->mark({});
  // The suits come from the draft's first node. An empty draft has none, so an empty list is
  // passed without asking for its cell.
  filters_.suits.UpdateFilter(draft_.count() ? draft_.at(draft_.cellOf(0))->def->SlotSuits : List<Str>(),
                              selectNodeShape, false);

  // A formation needs people, so it exists only for a scheme. For a bare shape this is null, and
  // the detail panel describes the shape instead.
  selectZhenV = inScheme() ? mgr.CreateZhen(true, openShape(), draft_.npcs()) : nullptr;
  selectZhenV ? showShapeDetail->UpdateInfo(selectZhenV.get()) : showShapeDetail->UpdateInfo(selectNodeShape.get());
  ui.m_propdesc->set_text(selectZhenV ? onDark(mgr.GetZhenPropertyDesc(selectZhenV, false)) : Str(""));
  ui.m_suitdesc->set_text(onDark(mgr.GetZhenSuitInfoStr(selectZhenV.get())));

  ui.m_editlegal->set_selectedIndex(selectNodeShape->Legal);
  ui.m_notsave->set_selectedIndex(draft_.changed());
  for (auto button : {ui.saveButton(), ui.m_save2}) button->set_greyed(!draft_.changed());
  RefreshZhenTitle();
}

void Wnd_CreateZhen::RefreshZhenTitle() {
  ZhenShape* shape = openShape();
  Str title = shape ? tr("阵图：{0}", shape->ShapeName) : tr("新建阵图");
  if (shape && inScheme()) {
    const auto schemes = schemesOf(nShapeID);
    // The number in the title is the scheme's place among those of this shape, not its ID: with
    // IDs 12, 15 and 20, scheme 15 is found at place 1 and shown as number 2.
    const auto place = std::ranges::find(schemes, nZhenSchemeID, &ZhenScheme::ID) - schemes.begin();
    title = tr("阵图：{0} 阵法：{1}号", shape->ShapeName, int(place) + 1);
  }
  UIInfo->m_zhentitle->set_text(title);
}

// --- Saving

Wnd_Message* Wnd_CreateZhen::askName(const Str& title, const Str& proposal, const Action<Str>& use) {
  constexpr int Longest = 7;
  // An empty name is ignored, so `use` doesn't run and whatever waits for it is left undone. The
  // dialog is returned so that the caller can add to it.
  auto hear = [use](const Str& name) {
    if (!name.empty()) use(name);
  };
  Wnd_Message* dialog = Misc::InputTxt(title, hear, proposal, Wnd_Message::OkCancel);
  dialog->SetMaxLenght(Longest);
  return dialog;
}

// `then` runs once it is stored: who gives no name, or has too little to store, stays with his work.
void Wnd_CreateZhen::save(const Action<>& then) {
  // With nothing changed, `then` is not run either; afterAskingToSave deals with that case before
  // it gets here.
  if (!draft_.changed()) return void(Wnd_PublicTips::PopupToCheterSimple(tr("没有更改内容")));
  inScheme() ? saveScheme(then) : saveShape(then);
}

void Wnd_CreateZhen::saveShape(const Action<>& then) {
  // Tested before a name is asked for, so nobody names a shape that can't be stored.
  if (draft_.count() < GameDefine::ZHEN_MIN_NODE) return Prompt::tell(tr("当前阵图节点数过少，无法保存"));
  // `then` is captured by value, because for a new shape this runs from the dialog, after
  // saveShape has returned.
  auto storeAndGoOn = [this, then](ZhenShape& shape) {
    store(shape);
    if (then) then();
  };
  if (ZhenShape* shape = openShape()) return storeAndGoOn(*shape);

  auto createAndStore = [this, storeAndGoOn](const Str& name) {
    // The answer may come after the window was closed or another shape was opened. A shape is
    // created only if the unnamed one is still in front.
    ZhenShape* shape = get_isShowing() && !nShapeID ? createShape(name) : nullptr;
    if (!shape) return;
    storeAndGoOn(*shape);
    if (auto book = TreasureBookMgr::Instance) book->AddCount(g_emTreasureBookCountKind::Special, 1, {"CreateZhen"});
  };
  askName(tr("命名阵图"), "", createAndStore)->SetRandomInput([] {
    return Str(std::to_string(World::RandomRange(100, 999)));
  });
}

void Wnd_CreateZhen::store(ZhenShape& shape) {
  // The ID is set before the recalculation, which reads it through openShape for the title. The
  // draft is saved before it too, so the mark for unsaved changes is up to date.
  nShapeID = shape.ID;
  draft_.save(shape);
  RecalcZhenSchemeValue();
}

// A shape that was saved before stays as it was, and the changed one lies beside it.
void Wnd_CreateZhen::keepUnsaved() {
  auto self = shown();
  if (!self || !self->draft_.changed()) return;
  if (self->inScheme()) {
    // If the scheme no longer exists, its changes have nowhere to go and are dropped.
    if (ZhenScheme* scheme = ZhenMgr::Instance->GetZhenScheme(self->nZhenSchemeID)) self->draft_.save(*scheme);
    return self->RecalcZhenSchemeValue();
  }
  if (self->draft_.count() < GameDefine::ZHEN_MIN_NODE) return;
  ZhenShape* former = self->openShape();
  // A stored shape that has no nodes yet is filled in place, as there is nothing in it to
  // preserve. Otherwise a new shape is created, named after the former one if there was one.
  if (former && former->nodes.empty()) return self->store(*former);
  self->store(*createShape(former ? former->ShapeName + tr("-复制") : tr("新建阵图")));
}

void Wnd_CreateZhen::afterAskingToSave(const Action<>& leave) {
  if (!draft_.changed()) return leave();
  Misc::MsgBox({}, tr("当前仍有未保存的阵图，是否保存"), [this, leave](const Str& answer) {
    // The window may have closed before the answer, and then neither path runs. For "1", `leave`
    // is handed to save and waits until the work is stored; another answer leaves at once and
    // gives up the changes.
    if (get_isShowing()) answer == "1" ? save(leave) : leave();
  });
}

// --- Sharing

void Wnd_CreateZhen::share() {
  // The text is made from the draft, so changes not yet saved are shared as well.
  Engine::Desktop::setClipboard(draft_.shareText().str());
  Prompt::tell(tr("已将分享字符串复制到剪切板"));
}

void Wnd_CreateZhen::useShare() {
  // Pasting replaces the plan of nodes, so it needs a stored shape that may be altered and is not
  // being manned at the moment.
  if (!nShapeID) return Prompt::tell(tr("请先保存阵图，或用“新建空白阵图”建立一张，再导入分享字符串。"));
  if (isFixed()) return Prompt::tell(tr("不能改变仙阵阵图"));
  if (inScheme()) return Prompt::tell(tr("配置人选时不能改变阵图"));
  auto paste = [this](const Str& text) {
    if (text.empty()) return;
    // Both failures return before anything on the screen is refreshed.
    switch (draft_.paste(text, Map->grid())) {
      case ZhenDraft::Pasted::Unreadable: return Prompt::tell(tr("分享字符串错误，无法使用"));
      case ZhenDraft::Pasted::NotUnlocked: return Prompt::tell(tr("存在未激活阵眼，无法使用"));
      case ZhenDraft::Pasted::Fine: break;
    }
    HideNodeInfo();
    stopOffering();
    RecalcZhenSchemeValue();
    // The last node of the pasted plan is the one offered for removal.
    Map->offerRemoval(draft_.cellOf(draft_.count() - 1));
  };
  // The dialog opens with the clipboard's text already in it, so a string that was just copied
  // needs only to be confirmed.
  Misc::InputTxt(tr("请输入阵图字符串"), paste, Engine::Desktop::clipboard(), Wnd_Message::OkCancel)->SetInputLength(0);
}

}  // namespace Tolvaran

#include "ui/windows/formations/wnd_create_zhen.inc"
