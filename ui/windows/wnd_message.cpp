#include "ui/windows/wnd_message.h"

#include <charconv>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/random/streams_kept.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_RandomNickNameBtn.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WindowMessageNew.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/misc.h"
#include "ui/framework/slider_h_common.h"
#include "ui/framework/system_pause.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/hud/wnd_camera.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/tools/wnd_console_window.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/text_input.h"

namespace Tolvaran {
namespace {

const Str none = "-1";

Str number(float value) { return formatText("{0}", value); }

float toFloat(const Str& text) {
  float value = 0;
  std::from_chars(text.c_str(), text.c_str() + text.size(), value);
  return value;
}

}  // namespace

// --- Ways to open it

Wnd_Message* Wnd_Message::Show(const Str& promptText, int bnt, const Action<Str>& act, bool modal, const Str& title,
                               int mode, int minlenght, const Str& txt, bool needPause, bool autoClose) {
  auto dialog = new Wnd_Message;
  dialog->set_modal(modal);
  dialog->UpdateShow(promptText, bnt, act, title, mode, minlenght, txt, {}, needPause, autoClose);
  return dialog;
}

static void slideTo(UI::Slider& slider, float value) {
  slider.set_value(std::clamp(value, slider.get_min(), slider.get_max()));
  UI::Pointer::changed(&slider);
}

Wnd_Message* Wnd_Message::ShowSlider(const Str& tit, int bnt, const Action<float>& act, bool modal,
                                     const Fn<Str(float)>& Desc, const Fn<bool(float)>& OkCon, float max, bool intmode,
                                     float curnum) {
  Action<Str> answer = [act](const Str& text) {
    if (act) act(toFloat(text));
  };
  auto dialog = Show({}, bnt, answer, modal, tit, Slider);
  auto& info = *dialog->UIInfo;
  UI::Slider* bar = dialog->slider();
  Wnd_SliderHCommon::Init(info.numberSlider(), UI::ProgressTitle::Percent, false, 1, {}, intmode);
  bar->set_max(max);
  bar->set_value(curnum);
  bar->onChanged().clear();
  info.on(UI::EventType::Wheel).set([dialog](UI::Event* event) {
    slideTo(*dialog->slider(), dialog->slider()->get_value() + (event->wheel > 0 ? 1.f : -1.f));
  });
  if (Desc) {
    bar->onChanged().add([dialog, bar, Desc] { dialog->UIInfo->m_slidertxt->set_text(Desc(bar->get_value())); });
    info.m_slidertxt->set_text(Desc(std::trunc(curnum)));
  }
  if (OkCon) {
    bar->onChanged().add([dialog, bar, OkCon] { dialog->UIInfo->okButton()->set_enabled(OkCon(bar->get_value())); });
    info.okButton()->set_enabled(OkCon(curnum));
  }
  return dialog;
}

Wnd_Message* Wnd_Message::ShowInputSlider(const Str& tit, int bnt, const Action<float>& act, bool modal,
                                          const Fn<Str(float)>& Desc, const Fn<bool(float)>& OkCon, float max,
                                          bool intmode, float defaultV) {
  auto dialog = ShowSlider(tit, bnt, act, modal, Desc, OkCon, max, intmode, defaultV);
  auto& info = *dialog->UIInfo;
  info.m_Mode->set_selectedIndex(SliderAndNumber);
  dialog->mode = SliderAndNumber;
  UI::Slider* bar = dialog->slider();
  auto input = dynamic_cast<UI::TextInput*>(info.m_sliderv->m_title.get());
  bar->onChanged().add([bar, input] { input->set_text(number(std::floor(bar->get_value()))); });
  input->onChanged().set([=] {
    float value = toFloat(Misc::Input2IntText(input->get_text(), int(max)));
    bar->set_value(value);
    input->set_text(number(value));
    if (Desc) dialog->UIInfo->m_slidertxt->set_text(Desc(value));
    if (OkCon) dialog->UIInfo->okButton()->set_enabled(OkCon(value));
  });
  bar->send(UI::EventType::Changed);
  input->typeAnew();
  return dialog;
}

Wnd_Message* Wnd_Message::ShowInput(const Str& title, const Str& tt, const Action<Str>& act,
                                    const Fn<bool(Str)>& textCheck) {
  auto dialog = new Wnd_Message;
  dialog->set_modal(true);
  dialog->check = textCheck;
  dialog->UpdateShow(title, Ok, act, tt, Input, 1, {}, {}, true);
  return dialog;
}

void Wnd_Message::UpdateShow(const Str& pt, int b, const Action<Str>& a, const Str& tt, int m, int ml, const Str& t,
                             const Str& tip, bool needPause, bool close) {
  promptText = pt;
  bnt = b;
  act = a;
  title = tt;
  mode = m;
  minlenght = ml;
  txt = t;
  autoClose = close;
  ofScript = ScriptActs::now();
  this->needPause = needPause;
  ShowOrUpdate();
  UIInfo->m_tip->set_visible(!tip.empty());
  UIInfo->hint()->set_text(tip);
  UIInfo->okButton()->set_enabled(true);
  UIInfo->m_input->m_Random->set_selectedIndex(bool(RandomInput));
  if (mode != Name) return;
  UIInfo->nameButtons()->set_visible(nametype == 0);
  UIInfo->m_SuffixBnt->set_title(TFMgr::Get(nametype == 0 ? "门" : "庙"));
}

// --- Its life

void Wnd_Message::OnInit() {
  openani = false;
  auto content = UI::InGame::UI_WindowMessageNew::CreateInstance();
  set_contentPane(content);
  UIInfo = content->dialog();
  auto& info = *UIInfo;
  for (auto [button, value] : {std::pair{info.okAlone(), 1},
                               {info.okButton(), 1},
                               {info.cancelButton(), 2},
                               {info.okWithTick(), 1},
                               {info.cancelWithTick(), 2}}) {
    button->onClick().add(this, &Wnd_Message::press, value);
    button->permitted = true;  // a question can be answered while a lesson has locked the rest
    if (GameWatch::Instance()->LoadTeachKey.empty()) button->set_tooltip(value == 1 ? "Enter" : "Esc");
  }
  info.m_frame->closeButton()->permitted = true;
  info.m_frame->closeButton()->onClick().add(this, &Wnd_Message::pressClose);
  Newest = this;
  CenterOn(Root::instance(), true);
}

void Wnd_Message::OnShowUpdate(const Objects&) {
  auto& info = *UIInfo;
  // Whoever has hidden the interface sees what the game asks him. That it is being saved needs no answer.
  if (!ofScript && bnt != NoButton && !Root::instance()->get_visible() && UILogicMgr::Instance)
    UILogicMgr::Instance->HideOrShowUI(true);
  clicked = false;
  noclose = bnt != NoButton;
  info.m_tip->set_visible(false);
  for (Component* part :
       std::initializer_list<Component*>{info.m_input, info.m_input2, info.okAlone(), info.okButton()})
    part->set_enabled(true);
  info.m_Mode->set_selectedIndex(mode);
  info.m_Btn->set_selectedIndex(bnt);
  info.m_frame->m_hasClose->set_selectedIndex(bnt == OkCancel);
  info.m_input->m_title->set_promptText(promptText);
  // Only its own question has the words that a script has given.
  const auto words = ofScript ? Dict<Str, Str>() : Dict<Str, Str>::make();
  const Str& shown = txt.empty() ? promptText : txt;
  info.m_text->set_text(GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), shown, nullptr, {}, words));
  (mode == Name ? info.m_input2 : info.m_input)->set_text(txt);
  // In a language that a mod brings, a title could say something else than the game's own words below it.
  const bool isOwn = promptText.sv().starts_with("[own]");
  info.m_frame->set_text(isOwn ? ownCaption("消息") : title.empty() ? TFMgr::Get("消息") : title);
  needupdatehight = true;
  if (needPause && !std::exchange(pause, true)) SystemPause::hold();
  // Above the mask of a lesson, the photo window and the console
  if (UI::Button::lockAll || Wnd_Camera::shown() || Wnd_ConsoleWindow::shown()) Wnd_GameMain::AddTopTipWin(this);
}

// Tips and the news of an achievement take no keys.
static bool takesKeys(const Wnd_Message* dialog) {
  Root* root = dialog->get_root();
  for (int i = root ? root->get_childCount() - 1 : -1; i >= 0; --i) {
    auto window = as<Window>(root->getChildAt(i));
    if (window == dialog) return true;
    if (window && window->get_touchable() && !as<Wnd_AchievementShow>(window)) return false;
  }
  return false;
}

bool Wnd_Message::isTypingElsewhere() const {
  auto field = as<UI::TextInput>(Root::instance()->get_focus());
  return field && !UI::holds(this, field);
}

void Wnd_Message::OnUpdate() {
  Window::OnUpdate();
  if (!UIInfo) return;
  // The shade comes along. Up there it has its turn again, and a key counts once.
  if (isCovered()) return get_root()->showWindow(this);
  const bool isNew = std::exchange(needupdatehight, false);
  if (mode == Input || mode == Name) {
    auto input = mode == Input ? UIInfo->m_input : UIInfo->m_input2;
    if (isNew && input->get_enabled()) input->m_title->requestFocus();
    Str text = input->get_text();
    enableConfirming(int(charCount(text)) >= minlenght);
    if (maxlenght > minlenght && int(charCount(text)) > maxlenght) {
      input->set_text(firstChars(text, maxlenght));
      UIInfo->m_tip->set_visible(true);
      UIInfo->hint()->set_text(TFMgr::Get("最多{0}个字。", {maxlenght}));
    }
  }
  if (isNew) {
    constexpr float Others = 320;  // the height of all else; a longer text scrolls
    const float room = Root::instance()->get_height() - Others;
    UIInfo->m_text->set_height(std::min(UIInfo->m_text->m_title->get_textHeight(), room));
  }
  if (mode >= Slider && takesKeys(this)) {
    using namespace Engine;
    const int by = Input::wentDown(KeyCode::UpArrow) - Input::wentDown(KeyCode::DownArrow);
    if (by != 0) slideTo(*slider(), slider()->get_value() + float(by));
  }
  // The key that has led to the question doesn't answer it, nor does one that ends what he was typing as it came.
  constexpr double Pause = 0.5;
  const bool types = isNew || std::ranges::count(Engine::Input::events(), Engine::InputEvent::Kind::Text,
                                                 &Engine::InputEvent::kind) > 0;
  if (types && isTypingElsewhere()) typedElsewhere_ = Engine::Time::real();
  const bool isRead = Engine::Time::real() - typedElsewhere_ > Pause && !UI::Pointer::instance().isUnread(this);
  bool entered =
      !isNew && isRead && bnt != NoButton && Engine::Input::wentDown(Engine::KeyCode::Return) && takesKeys(this);
  if (entered && GameWatch::Instance()->LoadTeachKey.empty() && !confirmButton()->get_greyed()) press(1);
}

template <class F>
static Wnd_Message* uppermost(F fits) {
  const auto root = Root::instance();
  for (int i = root->get_childCount() - 1; i >= 0; --i)
    if (auto message = as<Wnd_Message>(root->getChildAt(i)); message && fits(*message)) return message;
  return nullptr;
}

// A script that warns in each step would bury the game below its boxes.
bool Wnd_Message::tells(const Str& text) {
  return uppermost([&](auto& message) { return message.promptText == text; });
}

void Wnd_Message::OnHide() {
  Wnd_GameMain::RemoveTopTipWin(this);
  // Another question may wait below this one.
  if (Newest == this) Newest = uppermost([this](auto& message) { return &message != this; });
  if (!clicked) answer(mode >= Slider ? none : Str());
  if (std::exchange(pause, false)) SystemPause::release();
  if (!asksPlayer()) return;
  // A script can have got hold of the field in which he typed. On its own that is no part of a question.
  for (Component* part : std::initializer_list<Component*>{UIInfo->m_input, UIInfo->m_input2, UIInfo->m_text})
    part->set_text({});
}

void Wnd_Message::Close() {
  Ref<Wnd_Message> held = this;
  HideImmediately();
  Dispose();
}

// What else lay over it could say something else.
Wnd_Message* Wnd_Message::inFront() {
  if (UI::Button::lockAll || Root::instance()->brokenOut) return nullptr;
  auto question = uppermost([](auto& message) { return !message.ofScript; });
  if (!question || question->mode == Name) return nullptr;  // that agrees to nothing, and its button has a tip
  return question->asksPlayer() && !question->clicked && question->get_modal() ? question : nullptr;
}

bool Wnd_Message::isCovered() const {
  return inFront() == this && get_root()->getChildAt(get_root()->get_childCount() - 1) != this;
}

// --- Answers

void Wnd_Message::answer(const Str& text) {
  clicked = true;
  ScriptActs same(ofScript || ScriptActs::now());
  if (auto callback = act) Engine::guarded("an answer", [&] { callback(text); });  // the question is over all the same
}

// An input that was left empty has no text, but nothing as an answer means that the window was closed.
static Str typedIn(const UI::Component& input) {
  Str text = input.get_text();
  return text.isNull() ? Str("") : text;
}

void Wnd_Message::press(int value) {
  Ref<Wnd_Message> held = this;
  bool confirmed = value == 1;
  if (!act || (!confirmed && (mode == Input || mode == Name))) {
    clicked = true;
  } else if (mode >= Slider) {
    answer(confirmed ? number(slider()->get_value()) : none);
  } else if (mode == Message) {
    answer(number(float(value)));
  } else if (mode == Name) {
    answer(typedIn(*UIInfo->m_input2));
  } else {
    Str typed = typedIn(*UIInfo->m_input);
    if (check && !check(typed)) return;
    answer(typed);
  }
  if (autoClose) Close();
}

void Wnd_Message::pressClose() {
  answer(mode >= Name ? none : Str());
  Close();
}

void Wnd_Message::EscDown() {
  // A script's test of what was typed may refuse everything.
  if (bnt == Ok && (mode == Message || mode == Name || (ofScript && check))) return Close();
  if (bnt == OkCancel && !UIInfo->cancelButton()->get_greyed()) return press(2);
  if (bnt == OkCancelCheckBox && !UIInfo->cancelWithTick()->get_greyed()) return press(2);
}

UI::Element* Wnd_Message::confirmButton() const {
  return bnt == Ok ? UIInfo->okAlone() : bnt == OkCancel ? UIInfo->okButton() : UIInfo->okWithTick();
}

void Wnd_Message::enableConfirming(bool v) {
  UIInfo->okAlone()->set_enabled(v);
  UIInfo->okButton()->set_enabled(v);
  if (mode == Input) UIInfo->okWithTick()->set_enabled(v);
}

UI::Slider* Wnd_Message::slider() const { return UIInfo->numberSlider()->bar(); }

// --- Inputs

Wnd_Message* Wnd_Message::SetInputRestrict(const Str& name) {
  for (auto input : {UIInfo->m_input, UIInfo->m_input2}) input->m_title->set_restrict(name);
  return this;
}

void Wnd_Message::SetInputLength(int l) {
  for (auto input : {UIInfo->m_input, UIInfo->m_input2}) input->m_title->set_maxLength(l);
}

void Wnd_Message::SetRandomInput(const Fn<Str()>& randomInput) {
  RandomInput = randomInput;
  for (auto input : {UIInfo->m_input, UIInfo->m_input2}) InputHelper::SetRandomInput(input, randomInput);
}

void InputHelper::SetRandomInput(UI::InGame::UI_InputTextField* input, const Fn<Str()>& random) {
  input->randomButton()->onClick().set([input, random] {
    StreamsKept kept;  // the game goes on the same however often somebody asks
    input->set_text(random ? random() : Str(""));
  });
  input->m_Random->set_selectedIndex(bool(random));
}

void Wnd_Message::SetRot(float Rotate) {
  setPivot(0.5f, 0.5f);
  set_rotation(Rotate);
}

}  // namespace Tolvaran

#include "ui/windows/wnd_message.inc"
