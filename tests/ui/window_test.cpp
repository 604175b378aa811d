// Life of windows, and the message dialog with its answers.
#include "core/events/global_event.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "engine/tween/tween.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_SliderHComponet.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_TipContext3.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/ingame_binder.h"
#include "ui/framework/misc.h"
#include "ui/framework/typed_number.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"

namespace Tolvaran {
namespace {

using UI::InGame::UI_WindowMessage;
// The log shared by the parts, windows and layers below. The fixture clears it, and the tests do
// so between steps to see just what one call adds.
std::string told;

// Moves the clock first, then the controls, then the tweens, as one frame of 0.02 each.
// pass(0.02f) is exactly one frame; longer spans may get one more through rounding.
void pass(float seconds) {
  for (; seconds > 0; seconds -= 0.02f) {
    Engine::Time::beginFrame(0.02);
    Root::instance()->update();
    Engine::Tween::advance(Engine::TweenClock::Real, 0.02f);
  }
}

class Part : public WindowPart {
 public:
  explicit Part(char name) : name_(name) {}
  void OnShown(const Window::Objects&) override { told += std::string("shown") + name_ + " "; }
  void OnHide() override { told += std::string("hide") + name_ + " "; }

 private:
  char name_;
};

// Writes each hook into the log, on a layout that already exists. Its two parts show that they are
// called in the order of the list.
class TestWindow : public SingletonWindowEx<TestWindow, UI_WindowMessage> {
 public:
  static const Class* classInfo() { return WindowExBase::classInfo(); }
  List<Ref<WindowPart>> GetParts() override { return {Ref<WindowPart>(new Part('A')), Ref<WindowPart>(new Part('B'))}; }
  void OnInit() override {
    told += "init ";
    // The base has its own work to do here, so the override passes the call on.
    SingletonWindowEx::OnInit();
  }
  void OnShowUpdate(const Objects& objs) override { told += "update" + std::to_string(objs.Count()) + " "; }
};

struct Windows : testing::Test {
  Windows() {
    UI::InGame::InGameBinder::BindAll();
    UI::Package::loadLayouts(TOLVARAN_SOURCE "/data/ui");
    GlobleEvent::Instance = make<GlobleEvent>();
    UILogicMgr::Instance = make<UILogicMgr>();
    told.clear();
  }
  ~Windows() override {
    UILogicMgr::Instance = nullptr;
    GlobleEvent::Instance = nullptr;
    Root::reset();
  }
};

TEST_F(Windows, HooksRunInOrder) {
  GlobleEvent::Instance->RegisterEvent(g_emGlobleEventType::WindowEvent, [](const List<Value>& objs) {
    // The second value of the event tells what happened: 1 for shown, 2 for hidden.
    told += "event" + std::to_string(objs[1].to<int>()) + " ";
  });
  Ref<TestWindow> window = TestWindow::get_Instance();
  window->ShowOrUpdate({1, 2});
  EXPECT_EQ(told, "init shownA shownB update2 event1 ");
  told.clear();
  // Already visible, so neither the parts nor the event are called, only the update with its one
  // object.
  window->ShowOrUpdate({1});
  EXPECT_EQ(told, "update1 ");
  told.clear();
  window->Hide();
  EXPECT_EQ(told, "hideA hideB event2 ");
  told.clear();
  // The same window again: no second init, and the update runs with no objects.
  window->Show();
  EXPECT_EQ(told, "shownA shownB update0 event1 ");

  EXPECT_EQ(TestWindow::get_Instance(), window);
  // Gives up the shared instance, though the reference held here keeps the object itself alive.
  window->Dispose();
  EXPECT_FALSE(TestWindow::get_HasInstance());
}

TEST_F(Windows, ContentFadesInAndFrameIsFound) {
  Ref<TestWindow> window = TestWindow::get_Instance();
  window->Show();
  // Show starts the fade but does not advance it, so the content is still invisible before the
  // first frame.
  EXPECT_EQ(window->get_contentPane()->get_alpha(), 0);
  pass(0.3f);
  EXPECT_EQ(window->get_contentPane()->get_alpha(), 1);
  EXPECT_EQ(window->get_frame(), window->UIInfo->m_frame);
}

TEST_F(Windows, ChildrenKeepClearOfTheScreensEdge) {
  Ref<TestWindow> window = TestWindow::get_Instance();
  window->Show();
  window->UIInfo->m_n27->set_x(10);
  window->UIInfo->m_n30->set_x(100);
  window->AddAutoPosObj("n27", true);
  window->AddAutoPosObj("n30", true);
  // An inset of 40 pushes the child at 10 to 40 and leaves the one at 100 alone. With 0 it must
  // return to 10, so its own place has to be remembered. Ending on 0 also resets the static inset
  // for later tests.
  for (auto [inset, x] : {std::pair{40.f, 40.f}, {0.f, 10.f}}) {
    Window::SafeInset = inset;
    window->FixPos();
    EXPECT_EQ(window->UIInfo->m_n27->get_x(), x);
    EXPECT_EQ(window->UIInfo->m_n30->get_x(), 100);
  }
}

TEST_F(Windows, StaysInReachOnASmallerScreen) {
  Ref<TestWindow> window = TestWindow::get_Instance();
  Root* root = Root::instance();
  root->resize(1440, 1080);
  window->Show();
  // The lowest place at which the whole window is still visible; a frame must not move it from
  // there.
  const float lowest = root->get_height() - window->get_height();
  window->setPosition(100, lowest);
  pass(0.02f);
  EXPECT_EQ(window->get_y(), lowest);
  window->HideImmediately();
  root->resize(1440, 810);
  window->Show();
  pass(0.02f);
  // The place kept from the taller screen would now reach below the edge. Only the height is
  // corrected, and x stays at 100.
  EXPECT_EQ(window->get_y(), root->get_height() - window->get_height());
  EXPECT_EQ(window->get_x(), 100);
}

// One way to end a dialog, with the answer it has to give. The end is a function, so that buttons,
// escape and the owner's Close can go through the same checks.
struct Answer {
  const char* what;
  int buttons, mode;
  std::function<void(Wnd_Message&)> end;
  const char* want;  // "none" for no text, "-" for no answer
};

void click(UI::Button* button) { button->click(false); }

// Escape counts as the second button, while the frame's close button gives a null answer. With an
// input it differs: mode 1 does not answer at all when cancelled, and mode 2 answers -1 when
// closed.
const Answer answers[] = {
    {"first button", 2, 0, [](Wnd_Message& m) { click(m.UIInfo->m_n30); }, "1"},
    {"second button", 2, 0, [](Wnd_Message& m) { click(m.UIInfo->m_n31); }, "2"},
    {"close button", 2, 0, [](Wnd_Message& m) { click(m.UIInfo->m_frame->m_n5); }, "none"},
    {"escape", 2, 0, [](Wnd_Message& m) { m.EscDown(); }, "2"},
    {"closed by its owner", 0, 0, [](Wnd_Message& m) { m.Close(); }, "none"},
    {"typed text", 1, 1,
     [](Wnd_Message& m) {
       m.UIInfo->m_input->set_text("Qingxuan");
       click(m.UIInfo->m_n27);
     },
     "Qingxuan"},
    {"cancelled input", 2, 1, [](Wnd_Message& m) { click(m.UIInfo->m_n31); }, "-"},
    {"name without an answer", 2, 2, [](Wnd_Message& m) { click(m.UIInfo->m_frame->m_n5); }, "-1"},
};

TEST_F(Windows, MessagesAnswerOnce) {
  for (auto& c : answers) {
    // Stays as it is if the callback never runs, which is what the cancelled input expects.
    std::string got = "-";
    int count = 0;
    Ref<Wnd_Message> dialog = Wnd_Message::Show(
        "text", c.buttons,
        [&](const Str& answer) {
          got = answer.isNull() ? "none" : answer.str();
          ++count;
        },
        false, {}, c.mode);
    EXPECT_EQ(Wnd_Message::Newest, dialog);
    c.end(*dialog);
    EXPECT_EQ(got, c.want) << c.what;
    // At most one, not exactly one, because of that same case. A second answer on closing would
    // overwrite the first.
    EXPECT_LE(count, 1) << c.what;
    EXPECT_FALSE(dialog->get_isShowing()) << c.what;
    EXPECT_FALSE(Wnd_Message::Newest);
  }
}

TEST_F(Windows, InputsAreChecked) {
  Ref<Wnd_Message> dialog = Wnd_Message::Show("name?", Wnd_Message::Ok, {}, true, {}, Wnd_Message::Input, 3);
  // With the 3 given above as the least length, 3 to 5 letters are accepted: two disable the
  // button, and seven are cut to five.
  dialog->SetMaxLenght(5);
  for (auto [typed, enabled, kept] :
       {std::tuple{"ab", false, "ab"}, {"abc", true, "abc"}, {"abcdefg", true, "abcde"}}) {
    dialog->UIInfo->m_input->set_text(typed);
    // The length is checked on update, so a frame has to pass between typing and looking.
    pass(0.02f);
    EXPECT_EQ(dialog->UIInfo->m_n27->get_enabled(), enabled) << typed;
    EXPECT_EQ(dialog->UIInfo->m_input->get_text(), kept);
  }
}

TEST_F(Windows, SliderAndNumberFollowEachOther) {
  float chosen = 0;
  // The slider goes up to 50 and starts at 12. The number and the text made by the formatter both
  // have to show that from the beginning.
  Ref<Wnd_Message> dialog = Wnd_Message::ShowInputSlider(
      "how many", Wnd_Message::OkCancel, [&](float v) { chosen = v; }, false,
      [](float v) { return Str(std::to_string(int(v)) + " in all"); }, [](float v) { return v > 0; }, 50, true, 12);
  auto& info = *dialog->UIInfo;
  EXPECT_EQ(info.m_sliderv->get_text(), "12");
  EXPECT_EQ(info.m_slidertxt->get_text(), "12 in all");
  auto input = info.m_sliderv->m_title;
  input->set_text("7x0");
  // Sent by hand after set_text, so that the dialog takes up the new text. Without the x it is 70,
  // which is held to 50 on the slider and in the field.
  input->send(UI::EventType::Changed);
  EXPECT_EQ(info.m_n45->m_n14->get_value(), 50);
  EXPECT_EQ(info.m_sliderv->get_text(), "50");
  click(info.m_n30);
  EXPECT_EQ(chosen, 50);
}

TEST(Misc, NumbersAsPeopleTypeThem) {
  // A comma before exactly three digits separates thousands, as in "1,500", unless only a zero
  // stands before it, as in "-0,125". Otherwise a single comma is the decimal point.
  const std::pair<const char*, float> typed[] = {{"12,5", 12.5f}, {"1,500", 1500},      {"-0,125", -0.125f},
                                                 {"12,", 12},     {"1,234.5", 1234.5f}, {"1,234,567", 1234567}};
  for (auto [text, number] : typed) EXPECT_EQ(parseTyped(text), number) << text;
  // NaN and Infinity are refused, although the usual parsers take them as numbers.
  for (const char* text : {"", "x", "NaN", "Infinity", "1.2,3"}) EXPECT_EQ(parseTyped(text), std::nullopt) << text;
}

TEST(Misc, NumbersFromTypedText) {
  // The digits left are 12, more than the limit of 5, so the limit is given.
  EXPECT_EQ(Misc::Input2IntText("a1b2", 5), "5");
  EXPECT_EQ(Misc::Input2IntText("012", 50), "012");
  // Too large for 32 bits, and still it has to end at the limit and not wrap round. With no digits
  // at all, the text stays empty and does not become 0.
  EXPECT_EQ(Misc::Input2IntText("99999999999", 50), "50");
  EXPECT_EQ(Misc::Input2IntText("abc", 50), "");
}

struct Layer : UIWnd {
  explicit Layer(const char* id) { eWndID = id; }
  void OnOpen(const List<Value>&) override { told += eWndID.str() + " "; }
  // Returns the depth at which the next window may begin, so two layers opened one after the other
  // lie 10 apart.
  int SetDepth(int depth) override { return (this->depth = depth) + 10; }
  int depth = 0;
};

TEST_F(Windows, ScreenWindowsOpenInTheOrderOfAsking) {
  UiSetting().InitConfig();
  // The windows are held statically, so the test clears them before and after itself.
  UIMgr::reset();
  UIMgr::OpenDynmicWnd("worldlayer", "first");
  UIMgr::OpenDynmicWnd("worldlayer", "second");
  // Both have the same ID, so nothing but the order of loading tells which request each one
  // fulfils: the first to finish becomes "first".
  Ref<Layer> a = new Layer("worldlayer"), b = new Layer("worldlayer");
  UIMgr::OnUILoadFinish(a);
  EXPECT_EQ(UIMgr::find("worldlayer-first"), a);
  EXPECT_FALSE(UIMgr::find("worldlayer-second"));
  UIMgr::OnUILoadFinish(b);
  EXPECT_EQ(b->depth, a->depth + 10);
  UIMgr::CloseUI("worldlayer", "first");
  EXPECT_FALSE(UIMgr::find("worldlayer-first"));
  EXPECT_ANY_THROW(UIMgr::OpenUI("unknown"));
  UIMgr::reset();
}

}  // namespace
}  // namespace Tolvaran
