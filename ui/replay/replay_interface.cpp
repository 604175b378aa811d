#include "ui/replay/replay_interface.h"

#include "core/files/script_reach.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/replay/replay_mgr.h"
#include "game/replay/replay_stream.h"
#include "save/remembered_player.h"
#include "ui/bindings/UI_ComeBackButton.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/players_windows.h"
#include "ui/framework/window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_game_main_back.h"
#include "ui/windows/messages/wnd_message_box.h"
#include "uikit/button.h"
#include "uikit/interface.h"
#include "uikit/list_view.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/slider.h"
#include "uikit/text_input.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using Engine::Input, Engine::KeyCode;
using UI::Event, UI::EventType, UI::ListView;

namespace {

constexpr int64_t LongestWait = 120;  // frames; then the replay goes on without this press
constexpr float LongestThought = 4;   // seconds; nobody wants to watch more, and a damaged file may name any number

// Presses in the player's own windows are no part of a replay, nor in these: they are about the program and its files,
// not about the game. Speed has records of its own.
constexpr std::string_view NoPartOfTheGame[] = {"Wnd_Camera", "Wnd_Notice", "Wnd_ActiveModList", "UI_Bnt_Saving",
                                                "UI_GameSpeedBtns"};

std::vector<Ref<Element>> answers;  // windows that such a one has opened: a question before saving

// The window, menu or list that stands directly on the screen
Element* holderOf(Element* element) {
  while (element && element->get_parent() != Root::instance()) element = element->get_parent();
  return element;
}

// The button beside a window means Escape, which has a record; the one that leaves a mode has none.
bool standsForEscape(Element* element) {
  auto back = as<wnd_GameMainBack>(holderOf(element));
  return back && element != back->UIInfo->modeBackButton();
}

bool isPartOfTheGame(Element* element) {
  if (standsForEscape(element)) return false;
  bool records = ReplayMgr::Instance && ReplayMgr::Instance->State == ReplayState::Recording;
  for (; element; element = element->get_parent())
    if (std::ranges::count(NoPartOfTheGame, element->getClass()->shortName()) ||
        isPlayersWindow(element->getClass()->shortName()) ||
        (records && std::ranges::count(answers, element, [](auto& window) { return window.get(); })))
      return false;
  return true;
}

Str nameOf(Element* holder) { return join({holder->getClass()->shortName(), " ", holder->get_name().sv()}); }

// Typed text is left out: it changes, and may be a secret.
Str captionOf(Element* element) {
  for (; element && element != Root::instance(); element = element->get_parent())
    if (Str text = as<UI::TextInput>(element) ? Str() : element->get_text(); !text.empty()) return text;
  return "";
}

// News and lists of people move while somebody reads them.
Str rowText(Element* row) {
  constexpr int Longest = 200;
  auto holder = as<UI::Component>(row);
  std::string text = holder || as<UI::TextInput>(row) ? std::string() : row->get_text().str();
  for (int i = 0; holder && i < holder->get_childCount() && text.size() < Longest; ++i)
    if (auto part = holder->getChildAt(i); part->get_visible()) text += rowText(part).sv();
  return text;
}

// Each row's text; of rows that read alike, the later ones with their number. Empty for those without a text.
std::vector<Str> rowNames(UI::Component& list) {
  std::vector<Str> names;
  std::map<Str, int> alike;
  for (int i = 0; i < list.get_childCount(); ++i) {
    Str text = rowText(list.getChildAt(i));
    int number = text.empty() ? 0 : alike[text]++;
    names.push_back(number > 0 ? Str(formatText("{0}#{1}", text, number)) : text);
  }
  return names;
}

template <class Kind>
void visit(Element* from, const std::function<void(Kind&)>& use) {
  if (auto found = as<Kind>(from)) return use(*found);
  auto holder = as<UI::Component>(from);
  for (int i = 0; holder && i < holder->get_childCount(); ++i) visit(holder->getChildAt(i), use);
}

// Windows are small; of the main screen only what is touched matters.
Element* withFields(Element* target) {
  auto holder = holderOf(target);
  return as<Wnd_GameMain>(holder) ? target : holder;
}

void visitTexts(Element* target, const std::function<void(UI::TextInput&)>& use) {
  visit<UI::TextInput>(withFields(target), [&](auto& field) {
    if (!field.get_password()) use(field);
  });
}

bool somebodyListens(Element* element, EventType type) {
  for (; element && element != Root::instance(); element = element->get_parent())
    if (element->listens(type)) return true;
  return false;
}

bool matters(Element& target, EventType type) {
  switch (type) {
    case EventType::FocusOut:  // by Escape
    case EventType::Changed:
    case EventType::Submit:
    case EventType::Click:
    case EventType::RightClick: return true;
    case EventType::TouchBegin:
    case EventType::TouchMove:
    case EventType::TouchEnd: return somebodyListens(&target, type);
    default: return false;
  }
}

std::vector<Ref<Window>> windowsBesideTheGame() {
  std::vector<Ref<Window>> found;
  auto root = Root::instance();
  for (int i = root->get_childCount(); i-- > 0;) {
    auto window = as<Window>(root->getChildAt(i));
    if (window && window->get_isShowing() && window->getClass()->shortName().starts_with("Wnd_") &&
        !isPartOfTheGame(window))
      found.push_back(window);
  }
  return found;
}

// Of the panel that leads to saves and settings only its coming and going is repeated: keys mean less meanwhile.
bool leadsOut(Element& target, Element* holder, EventType type) {
  auto panel = as<Window>(holder);
  if (!panel || panel->getClass()->shortName() != "Wnd_SystemPanel" || type == EventType::FocusOut) return false;
  for (Element* e = &target; e; e = e->get_parent())
    if (e == panel->get_closeButton()) return false;
  return true;
}

bool pressed = false;                                   // in this frame
std::optional<ReplayMgr::Consequences> followsFromKey;  // until its end

int timesSelected() {
  auto mode = UILogicMgr::Instance ? as<UILogicMode_Select>(UILogicMgr::Instance->BasicMode) : nullptr;
  return mode ? mode->added : 0;
}

std::vector<Element*> windowsOnScreen() {
  std::vector<Element*> found;
  auto root = Root::instance();
  for (int i = 0; i < root->get_childCount(); ++i)
    if (auto window = as<Window>(root->getChildAt(i))) found.push_back(window);
  return found;
}

void noteAnswers(const std::vector<Element*>& before) {
  for (auto window : windowsOnScreen())
    if (!std::ranges::count(before, window)) answers.push_back(window);
}

// Records a press in the game's windows, but not what follows from it. Of presses in other windows, only what follows
// is recorded.
void watch(Element& target, const Event& event, const std::function<void()>& happen) {
  static bool follows = false;
  Ref<ReplayMgr> replay = ReplayMgr::Instance;
  if (ReplayMgr::plays() && !isPartOfTheGame(&target)) {
    RememberedPlayer::Choosing settings;
    return happen();
  }
  if (follows || followsFromKey || !replay || replay->State != ReplayState::Recording || !matters(target, event.type))
    return happen();
  auto before = windowsOnScreen();
  Ref<Element> holder = holderOf(&target);
  bool ofGame = holder && isPartOfTheGame(&target);
  auto press = ofGame ? Ref(new ReplayCommandPress(target, event)) : nullptr;
  bool out = leadsOut(target, holder, event.type);
  int windows = Root::instance()->get_childCount();
  int selected = timesSelected();
  pressed = true;
  try {
    const Raised following_(follows);
    std::optional<ReplayMgr::Consequences> following;
    if (press) following.emplace();
    happen();
  } catch (const std::exception& error) { KLog::Err("{0}", error.what()); }
  if (!ofGame || out) noteAnswers(before);
  if (!press || replay->State != ReplayState::Recording) return;
  if (out && holder->get_parent()) return;
  if (out) press->type = EventType::FocusOut;
  press->settles = !holder->get_parent() || Root::instance()->get_childCount() != windows;
  replay->RecordCMD(press);
  if (timesSelected() != selected) {
    auto alike = make<ReplayCommandPointer>(NpcView::Meetings(), UILogicMgr::Instance->BasicMode->SelectThings);
    alike->atOnce = true;
    replay->RecordCMD(alike);
  }
}

bool changesMeaning(KeyCode key) { return key == KeyCode::LeftShift || key == KeyCode::LeftControl; }

void record(KeyCode key, bool up = false) {
  auto stroke = make<ReplayCommandKey>();
  stroke->key = int(key);
  stroke->up = up;
  stroke->thought = std::min(ReplayMgr::Instance->idle(), LongestThought);
  ReplayMgr::Instance->RecordCMD(stroke);
}

// While the camera flies, hot keys are dead. Where it comes from may differ in the replay, and so how long it takes.
bool hotKeysAreDead() { return InputMgr::Instance && InputMgr::Instance->get_LockInput(); }

bool savesTheGame(KeyCode key) {
  auto binding = InputMgr::Instance ? InputMgr::Instance->GetInputKeyData("QuickSave") : nullptr;
  return binding && (binding->_NewKey1.Contains(key) || binding->_NewKey2.Contains(key));
}

bool keysWereDead = false;  // in this frame
bool topWasDeaf = false;    // to Escape and Return; in the replay it might hear them

// A hot key is recorded before anything answers it, and stands for all that follows. Escape, Return and the numbers
// have a meaning in each window, and come later.
void watchHotKeys() {
  keysWereDead = hotKeysAreDead();
  topWasDeaf = !Input::events().empty() && UILogicMode_Global::isDeaf(UILogicMode_Global::GetTopWindow());
  auto replay = ReplayMgr::Instance.get();
  static bool recorded = false;
  const bool records = replay && replay->State == ReplayState::Recording;
  auto messages = Wnd_MessageBox::get_Instance();
  if (!std::exchange(recorded, records) && records && messages) messages->beClosed();  // as it is when a replay begins
  if (!records || UI::Interface::isTyping() || keysWereDead || !windowsBesideTheGame().empty()) return;
  std::vector<KeyCode> keys;
  for (auto& event : Input::events()) {
    auto key = event.key;
    if (key >= KeyCode::Mouse0) return;
    bool digit = key >= KeyCode::Alpha0 && key <= KeyCode::Alpha9;
    if (event.kind == Engine::InputEvent::Kind::KeyDown && !isModifier(key) && !digit && key != KeyCode::Escape &&
        key != KeyCode::Return && !savesTheGame(key))
      keys.push_back(key);
  }
  for (auto key : keys) record(key);
  if (!keys.empty()) followsFromKey.emplace();
}

void watchKeys() {
  using Kind = Engine::InputEvent::Kind;
  auto replay = ReplayMgr::Instance.get();
  static int before = 0;
  std::erase_if(answers, [](auto& window) { return !window->get_parent(); });
  if (!replay || replay->State != ReplayState::Recording) return followsFromKey.reset();
  bool recorded = std::exchange(before, replay->recorded()) != replay->recorded();
  for (auto& event : Input::events())
    if (changesMeaning(event.key) && (event.kind == Kind::KeyDown || event.kind == Kind::KeyUp))
      record(event.key, event.kind == Kind::KeyUp);
  before = replay->recorded();
  if (followsFromKey) return followsFromKey.reset();
  if (std::exchange(pressed, false) || recorded || !windowsBesideTheGame().empty()) return;
  for (auto& event : Input::events()) {
    auto key = event.key;
    bool types = UI::Interface::isTyping() && key != KeyCode::Escape && key != KeyCode::Return;
    bool digit = key >= KeyCode::Alpha0 && key <= KeyCode::Alpha9;  // they press answers, or go to people
    bool dead = key == KeyCode::Escape || key == KeyCode::Return ? topWasDeaf : keysWereDead;
    if (event.kind != Kind::KeyDown || key >= KeyCode::Mouse0 || types || digit || dead) continue;
    if (isModifier(key)) continue;
    record(key);
  }
  before = replay->recorded();
}

}  // namespace

void recordInterface() {
  static bool begun = false;
  if (std::exchange(begun, true)) return;
  UI::Pointer::witness = watch;
  Engine::Frame::at(Engine::Stage::Pointer, watchHotKeys);
  Engine::Frame::at(Engine::Stage::LateUpdate, watchKeys);
}

void keepOutOfReplays(Element* window) { answers.push_back(window); }

bool replayGoesOnIn(Element* window) {
  auto replay = ReplayMgr::Instance.get();
  auto press = replay ? as<ReplayCommandPress>(replay->next()) : nullptr;
  return press && press->window == nameOf(window);
}

static void hideOwnWindows() {
  for (auto& window : windowsBesideTheGame()) window->Hide();
}

void returnToGame(Element* pressed) {
  auto root = Root::instance();
  hideOwnWindows();
  if (!pressed || as<Window>(holderOf(pressed))) root->hidePopup();
  for (; pressed; pressed = pressed->get_parent())
    if (pressed == root->get_focus()) return;
  root->set_focus(nullptr);
}

ReplayCommandPress::ReplayCommandPress(Element& target, const Event& event)
    : caption(captionOf(&target)),
      type(event.type),
      button(event.button),
      shift(event.shift),
      ctrl(event.ctrl),
      twice(event.doubleClick),
      thought(std::min(ReplayMgr::Instance->idle(), LongestThought)) {
  auto holder = holderOf(&target);
  window = nameOf(holder);
  path = List<int>::make();
  names = List<Str>::make();
  rows = List<Str>::make();
  for (Element* e = &target; e != holder; e = e->get_parent()) {
    int index = e->get_parent()->getChildIndex(e);
    auto list = as<ListView>(e->get_parent());
    path.Insert(0, list ? list->childIndexToItemIndex(index) : index);
    names.Insert(0, e->get_name());
    rows.Insert(0, list ? rowNames(*list)[index] : Str(""));
  }
  Vec2 at = target.fromGlobal(event.position);
  place = {at.x / std::max(target.get_width(), 1.f), at.y / std::max(target.get_height(), 1.f)};
  texts = List<Str>::make();
  values = List<float>::make();
  constexpr size_t LongerThanTyped = 100'000;
  visitTexts(&target, [this](auto& field) { texts.Add(firstChars(field.get_text().sv(), LongerThanTyped)); });
  visit<UI::Slider>(withFields(&target), [this](auto& slider) { values.Add(slider.get_value()); });
}

void ReplayCommandPress::passFields(ReplayStream& stream) {
  stream.pass(window, caption, type, place.x, place.y, button, shift, ctrl, twice, thought, settles);
  stream.passList(path);
  stream.passList(names);
  stream.passList(rows);
  stream.passList(texts);
  stream.passList(values);
}

// The only child of this name
static Element* named(UI::Component* holder, const Str& name) {
  Element* found = nullptr;
  for (int i = 0; holder && !name.empty() && i < holder->get_childCount(); ++i) {
    if (holder->getChildAt(i)->get_name() != name) continue;
    if (found) return nullptr;
    found = holder->getChildAt(i);
  }
  return found;
}

// Nothing if no row has this name.
static Element* rowNamed(UI::Component* list, const Str& name) {
  auto all = rowNames(*list);
  auto found = std::ranges::find(all, name);
  return found == all.end() ? nullptr : list->getChildAt(int(found - all.begin()));
}

Element* ReplayCommandPress::follow(Element* from) const {
  for (int i = 0; i < std::min(path.Count(), names.Count()); ++i) {
    int index = path[i];
    auto holder = as<UI::Component>(from);
    if (auto list = as<ListView>(from)) {
      bool there = index >= 0 && index < list->get_numItems();
      if (there && list->get_isVirtual()) list->scrollToView(index);
      index = there ? list->itemIndexToChildIndex(index) : -1;
    }
    Element* there = holder && index >= 0 && index < holder->get_childCount() ? holder->getChildAt(index) : nullptr;
    Element* found = named(holder, names[i]);
    if (!found && holder && i < rows.Count() && !rows[i].empty()) found = rowNamed(holder, rows[i]);
    from = found ? found : there;
    if (!from) return nullptr;
  }
  return from;
}

// Of several windows of a kind the one that reads the same, else the topmost.
Element* ReplayCommandPress::find(bool hidden) const {
  auto& screen = *Root::instance();
  Element* other = nullptr;
  for (int i = screen.get_childCount(); i-- > 0;) {
    auto holder = screen.getChildAt(i);
    auto found = nameOf(holder) == window ? follow(holder) : nullptr;
    if (found && !(hidden && found->get_parent() ? found->get_parent() : found)->get_showing()) continue;
    if (found && captionOf(found) == caption) return found;
    if (!other) other = found;
  }
  return other;
}

bool ReplayCommandPress::Check() {
  if (ReplayMgr::Instance->idle() < std::min(LongestThought, thought)) return false;
  Element* target = find();
  const bool escapes = type == EventType::FocusOut;
  if (target && !(escapes && UILogicMode_Global::isDeaf(as<Window>(holderOf(target))))) return true;
  int64_t now = Engine::Time::frame();
  if (waitsSince_ < 0) waitsSince_ = now;
  return now - waitsSince_ > LongestWait;
}

void ReplayCommandPress::Do() {
  Ref<Element> target = find();
  if (!target) target = find(true);  // some parts of a panel hide a little sooner or later
  if (!target) return KLog::Err("the replay finds no \"{0}\" in {1}", caption, window);
  if (!isPartOfTheGame(target) || leadsOut(*target, holderOf(target), type)) return;
  returnToGame(target);
  if (type == EventType::FocusOut) return UILogicMode_Global::escapeFrom(as<Window>(holderOf(target)));
  int text = 0, value = 0;
  visitTexts(target, [&](auto& field) {
    if (text < texts.Count() && field.get_text() != texts[text]) field.set_text(texts[text]);
    ++text;
  });
  visit<UI::Slider>(withFields(target), [&](auto& slider) {
    if (value < values.Count() && slider.get_value() != values[value]) slider.set_value(values[value]);
    ++value;
  });
  if (type == EventType::Changed || type == EventType::Submit) return void(target->send(type));
  auto event = make<Event>();
  event->type = type;
  event->position = target->toGlobal({place.x * target->get_width(), place.y * target->get_height()});
  event->button = button;
  event->shift = shift;
  event->ctrl = ctrl;
  event->doubleClick = twice;
  UI::Pointer::dispatch(target, *event);
}

void ReplayCommandKey::passFields(ReplayStream& stream) { stream.pass(key, up, thought); }

bool ReplayCommandKey::Check() {
  bool forHotKeys = key != int(KeyCode::Escape) && key != int(KeyCode::Return) && !up;
  return ReplayMgr::Instance->idle() >=
         (forHotKeys && hotKeysAreDead() ? LongestThought : std::min(LongestThought, thought));
}

// Not in the same frame: a key that closes a popup must do nothing else while it is down.
static Task<> letGo(KeyCode key) {
  co_await NextFrame();
  Input::release(key);
}

// A key can answer questions in the player's name, so scripts may not press any.
void ReplayCommandKey::Do() {
  if (!replayPresses || ScriptActs::now()) throw std::runtime_error("only a replay presses keys");
  if (key <= 0 || key >= int(KeyCode::Mouse0)) return;
  auto code = KeyCode(key);
  if (code != KeyCode::Escape && code != KeyCode::Return) {  // these two are for menus and fields
    hideOwnWindows();
    Root::instance()->set_focus(nullptr);  // a menu stays open, as it does for the player's own key
  }
  if (up) return Input::release(code);
  Input::press(code);
  if (!changesMeaning(code)) Engine::tasks().start(letGo(code));
}

}  // namespace Tolvaran

#include "ui/replay/replay_interface.inc"
