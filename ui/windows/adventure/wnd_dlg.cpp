/*
 * Plays a dialogue as a walk through linked nodes: next collects the links whose conditions hold
 * and then speaks a line, offers answers, runs a script or closes the window. state tells what the
 * window is waiting for, and OnUpdate, click, the answer buttons and game steps act only in the
 * state that concerns them. Scripts called on the way can close the window or begin another talk,
 * so the code compares curnode or function_ after such calls before it goes on. Whatever a running
 * script node changed is undone through dropFunction.
 */
#include "ui/windows/adventure/wnd_dlg.h"

#include "core/log/log.h"
#include "core/random/general_random.h"
#include "core/random/weight_random.h"
#include "core/script/g_lua_table.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "npc/npc.h"
#include "story/g_my_ubb.h"
#include "ui/bindings/UI_Bntkey.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_RichText_Dialogue.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_WndBnt_StorySelect.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/system_pause.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/hud/top_window.h"
#include "ui/windows/panels/texts.h"
#include "uikit/root.h"
#include "world/rpg/dlg_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char *Player = "[PLAYER]", *Target = "[TARGET]";
constexpr int SpeechPage = 0, OptionsPage = 1;

// Where the next letter ends. Tags before it come with it, whole.
size_t afterNextLetter(const std::string& line, size_t at) {
  while (at < line.size() && (line[at] == '[' || line[at] == '<')) {
    size_t end = line.find(line[at] == '[' ? ']' : '>', at);
    // A bracket that is never closed is treated as an ordinary letter, so the line still comes to
    // its end.
    if (end == std::string::npos) break;
    at = end + 1;
  }
  // Continuation bytes of UTF-8 are taken along, so a cut never splits a character. In "[b]你好" the
  // first step goes from 0 to 6: three bytes of tag and three of the character.
  if (at < line.size()) ++at;
  while (at < line.size() && (line[at] & 0xC0) == 0x80) ++at;
  return at;
}

Ref<DlgNode> drawn(const List<Ref<DlgNode>>& nodes) {
  auto node = WeightRander::Random(nodes, WeightRander::all, 0, [](auto& one) { return one->Weigth; });
  // If the draw yields nothing the first node is taken, so the list must not be empty.
  return node ? node : nodes[0];
}

}  // namespace

void Wnd_Dlg::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  clickback = true;
  left_ = new NpcRolepaintUI(UIInfo->m_leftNpcRP);
  right_ = new NpcRolepaintUI(UIInfo->m_rightNpcRP);
  UIInfo->closeButton()->onClick().set([this] { Hide(); });
  events_.add(g_emEvent::Step, [this](Thing* thing, const List<Value>& objs) { onGameStep(thing, objs); });
}

void Wnd_Dlg::Show(const Str& defname, Npc* p, OrNull<Thing> t, bool db, const Str& frommod) {
  DlgDef* def = DlgMgr::Instance->GetDef(defname, frommod);
  def ? Show(def, p, t, db) : KLog::Err("there is no dialogue {0}", defname);
}

void Wnd_Dlg::Show(DlgDef* def, Npc* p, OrNull<Thing> t, bool db) {
  constexpr float Margin = 24;
  // Tested before anything is changed, so a dialogue already on the screen isn't disturbed by one
  // that can't start.
  if (!def->GetNode("_start_")) return KLog::Err("{0} cant find node:{1}", def->Name, "_start_");
  // This window may still be running a script node of the talk that is being replaced.
  dropFunction();
  def_ = def;
  player_ = p;
  target_ = static_cast<Thing*>(t);
  // Remembered because later steps start from clicks and updates; they put it back in scriptBearer
  // while scripts run.
  bearer_ = scriptBearer;
  Ref start = curnode = def->GetNode("_start_");
  passed_ = 0;
  ShowOrUpdate();
  auto root = Root::instance();
  setPosition(std::trunc((root->get_width() - get_width()) / 2), root->get_height() - get_height() - Margin);
  UIInfo->closeButton()->set_visible(db);
  set_closeButton(db ? UIInfo->closeButton() : nullptr);  // Escape ends a trial, and not the editor under it
  root->onClick().add(this, &Wnd_Dlg::click);
  events_.start();
  // A script that hears this event may call Show again and replace curnode, which is why the start
  // was kept for comparison.
  if (target_) RPGMapMgr::Instance->DoRPGEvent("InSocial", target_.get(), {}, p);
  if (curnode == start) next();  // else somebody has answered with another talk
}

void Wnd_Dlg::OnHide() {
  dropFunction();
  state = emDlgState::None;
  def_ = nullptr;
  // The members are emptied before the event at the end, whose scripts may open the next dialogue
  // and fill them again.
  Ref<Npc> player = std::exchange(player_, nullptr);
  Ref<Thing> target = std::exchange(target_, nullptr);
  UIInfo->m_txt->set_title("");
  Root::instance()->onClick().remove(this, &Wnd_Dlg::click);
  events_.stop();
  SingletonWindowEx::OnHide();
  if (target && RPGMapMgr::Instance) RPGMapMgr::Instance->DoRPGEvent("LeaveSocial", target.get(), {}, player.get());
}

void Wnd_Dlg::next() {
  constexpr int MostAtOnce = 100;
  if (!def_) return;  // a script has closed the window
  // OnUpdate sets the count back to zero, so this catches nodes that lead to each other without
  // waiting. The 101st step without an update between is logged and ends the dialogue.
  if (++passed_ > MostAtOnce) return KLog::Err("{0} goes in a circle at node:{1}", def_->Name, curnode->Name), Hide();
  const Meanwhile its(scriptBearer, bearer_);
  auto candidates = Nodes::make();
  for (auto& link : curnode->Links) {
    DlgNode* node = def_->GetNode(link);
    if (!node)
      KLog::Err("{0} cant find node:{1}", def_->Name, link);
    else if (node->CheckNodeCondition(player_, target_))
      candidates.Add(node);
  }
  // The type of the first candidate decides for all of them. Of speeches and script nodes one is
  // drawn by weight, while options are offered together. With no candidate left the dialogue is
  // over.
  switch (candidates.empty() ? emDlgNodeType::None : candidates[0]->Type) {
    case emDlgNodeType::Speech: return say(drawn(candidates));
    case emDlgNodeType::Option: return offer(candidates);
    case emDlgNodeType::Function: return startFunction(drawn(candidates));
    default: Hide();
  }
}

void Wnd_Dlg::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  passed_ = 0;
  // A node with GameStep set is moved on by onGameStep while the game runs, in the game's own
  // time. Otherwise frames drive it here.
  if (state == emDlgState::FunctionRuning && (curnode->GameStep == 0 || !gameRuns_))
    return updateFunction(Engine::Time::delta());
  float dt = Engine::Time::realDelta();
  // At most one letter comes with an update, however long that took. An empty line is finished at
  // the first letter due.
  if (state == emDlgState::Speech && (sinceLetter_ += dt) >= curnode->ShowDt / 1000) {
    sinceLetter_ = 0;
    typed_ = afterNextLetter(line_, typed_);
    typed_ == line_.size() ? finishLine() : UIInfo->m_txt->set_title(line_.substr(0, typed_));
  }
  if (InputMgr::Instance && InputMgr::Instance->GetInputKeyDown("GamePauseOrPlay")) click();
}

// --- Speeches and answers ---

// "One||another": each may be said.
static std::vector<std::string_view> variantsOf(std::string_view text) {
  // "a||b" gives "a" and "b", and a text without the bars gives itself, so there is at least one.
  // The views point into the text, which has to outlive them.
  std::vector<std::string_view> variants;
  for (size_t from = 0, to = 0; to != text.npos; from = to + 2) {
    to = text.find("||", from);
    variants.push_back(text.substr(from, to - from));
  }
  return variants;
}

Str Wnd_Dlg::wordsOf(DlgNode* node) const {
  static SeededRandom random = SeededRandom::fromClock();  // the wording is no part of the game's course
  if (node->Text.empty()) return "";
  auto variants = variantsOf(node->Text.sv());
  Str text(variants[random.range(0, int(variants.size()))]);
  return GMyUBB::ParseStory(GameDefine::GetFixedStory(player_.get(), text, target_), player_.get(), target_);
}

void Wnd_Dlg::say(DlgNode* node) {
  bool ours = node->Npc == Player;
  // The two placeholders become names; anything else is taken as the speaker's name itself, and an
  // empty one leaves the line without a prefix.
  Str speaker = ours ? player_->GetName() : node->Npc == Target && target_ ? target_->GetName() : node->Npc;
  Str words = onDark(wordsOf(node));
  line_ = speaker.empty()
              ? words.sv()
              : Str(formatText("[color={2}]{0}: [/color]{1}", speaker, words, ours ? "#00ff00" : "#ff0000")).sv();
  typed_ = 0;
  sinceLetter_ = 0;
  state = emDlgState::Speech;
  curnode = node;
  UIInfo->m_txt->set_title("");
  UIInfo->m_mode->set_selectedIndex(SpeechPage);
  showPortrait(node);
  // Comes last, when the window's state is complete, because the node's script may close it or
  // start another talk. The references are copies, so clearing the members doesn't touch what the
  // script was given.
  DlgMgr::Instance->ExecuteNode(node, Ref(player_), Ref(target_));
}

void Wnd_Dlg::finishLine() {
  UIInfo->m_txt->set_title(line_);
  state = emDlgState::SpeechFinish;
}

void Wnd_Dlg::click() {
  constexpr float LongPause = 1;  // a line that begins later, or never, can be clicked away like any other
  // The listener sits on the root and hears clicks meant for windows above this one as well.
  if (topWindow() != this) return;
  if (state == emDlgState::SpeechFinish)
    next();
  else if (state == emDlgState::Speech && (typed_ > 0 || sinceLetter_ > LongPause))
    finishLine();
}

void Wnd_Dlg::offer(const Nodes& options) {
  state = emDlgState::Option;
  UIInfo->m_mode->set_selectedIndex(OptionsPage);
  UIInfo->m_options->removeChildrenToPool();
  std::vector<Ref<DlgNode>> sorted(options.begin(), options.end());
  // Heaviest first; equal weights keep the order of the links.
  std::ranges::stable_sort(sorted, std::greater(), [](auto& node) { return node->Weigth; });
  bool anyEnabled = false;
  for (auto& node : sorted) {
    auto button = as<UI::InGame::UI_WndBnt_StorySelect>(UIInfo->m_options->addItemFromPool());
    button->set_text(wordsOf(node));
    button->keyCap()->set_visible(false);
    // An answer that can't be chosen is still shown, but disabled.
    button->set_enabled(node->canBeChosen(player_, target_));
    anyEnabled |= button->get_enabled();
    button->onClick().set([this, node] {
      // An answer has already been taken, or the talk has moved on, so a late click does nothing.
      if (state != emDlgState::Option) return;
      // Set before the script runs, so that the comparison below can tell whether another talk has
      // replaced it.
      curnode = node;
      const Meanwhile its(scriptBearer, bearer_);
      DlgMgr::Instance->ExecuteNode(node, Ref(player_), Ref(target_));
      if (curnode == node) next();  // else its script has begun another talk
    });
  }
  if (!anyEnabled) {  // or there would be no way out
    UIInfo->closeButton()->set_visible(true);
    set_closeButton(UIInfo->closeButton());  // also by Escape
  }
  showPortrait(sorted[0]);
}

void Wnd_Dlg::showPortrait(DlgNode* node) {
  constexpr int Nobody = 0, Left = 1, Right = 2;
  auto other = as<Npc>(target_);
  // The tests go in this order: a node can ask for no head, answers show the player, and the right
  // side needs a target who is a person. A target that is a mere thing has no portrait.
  int side = node->ShowHead <= 0                                          ? Nobody
             : node->Type == emDlgNodeType::Option || node->Npc == Player ? Left
             : node->Npc == Target && other                               ? Right
                                                                          : Nobody;
  UIInfo->m_Staly->set_selectedIndex(side);
  if (side == Left) left_->SetNpc(player_);
  if (side == Right) right_->SetNpc(other);
}

// --- Nodes that a script carries out ---

void Wnd_Dlg::startFunction(DlgNode* node) {
  Ref<Npc> player = player_;  // the dialogue may be over before the node is carried out
  Ref<Thing> target = target_;
  curnode = node;
  Ref function = function_ = DlgMgr::Instance->GetNodeTable(node->NodeClass);
  // Without a script table the node is passed over, and the dialogue goes on from its links.
  if (!function) return next();
  letGameRun(node->HideDlg > 0);
  // Set before Enter, since a script that replaces the talk sets a state of its own, which must
  // not be overwritten.
  state = emDlgState::FunctionRuning;
  if (!Engine::guarded("a dialogue", [&] { function->CallFunctionNoRs("Enter", node, player.get(), target.get()); }))
    endFunction(function);
  // A first update with no time passed lets a node that has nothing to wait for end at once. It is
  // skipped if Enter failed or the script has replaced the function.
  if (function_ == function) updateFunction(0);
  DlgMgr::Instance->ExecuteNode(node, player, target);
}

void Wnd_Dlg::updateFunction(float seconds) {
  const Meanwhile its(scriptBearer, bearer_);
  Ref function = function_;
  // Stays false if Update fails, so a broken script ends its node and doesn't hold up the
  // dialogue.
  bool goesOn = false;
  Engine::guarded("a dialogue", [&] {
    goesOn = function->CallFunction("Update", seconds, curnode.get(), player_.get(), target_.get()).toBool();
  });
  // If the script itself closed or replaced the talk, Leave is not called: curnode and the people
  // would no longer be those of this node.
  if (goesOn || function_ != function) return;
  Engine::guarded("a dialogue",
                  [&] { function->CallFunctionNoRs("Leave", curnode.get(), player_.get(), target_.get()); });
  endFunction(function);
}

void Wnd_Dlg::endFunction(GLuaTable* function) {
  if (function_ != function) return;  // its script has closed the window, or begun another talk
  // Dropped before next, which may start another function and store it in the same member.
  dropFunction();
  next();
}

void Wnd_Dlg::onGameStep(Thing*, const List<Value>& objs) {
  if (state == emDlgState::FunctionRuning) updateFunction(objs[0].to<float>());
}

void Wnd_Dlg::dropFunction() {
  if (!function_) return;
  // With the state cleared, neither updates nor clicks act on the node that was given up.
  state = emDlgState::None;
  function_ = nullptr;
  letGameRun(false);
}

void Wnd_Dlg::letGameRun(bool runs) {
  // Nothing happens without a change, so release and hold of the pause alternate and don't pile
  // up.
  if (std::exchange(gameRuns_, runs) == runs) return;
  UIInfo->m_Hide->set_selectedIndex(runs);
  UIInfo->set_visible(!runs);
  set_modal(!runs);
  if (get_isShowing()) Root::instance()->showWindow(this);  // the dark sheet comes and goes with it
  runs ? SystemPause::release() : SystemPause::hold();
}

}  // namespace Tolvaran

#include "ui/windows/adventure/wnd_dlg.inc"
