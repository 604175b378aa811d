/*
 * Plays pointer presses and frames against a small interface and checks who hears of them, in what
 * order, and what is left standing afterwards. The fixture shows one window built from a test
 * package, and most handlers write a word into a shared recorder. Reading the recorder empties it,
 * so an expectation sees what came since the last reading, and an empty result means that nobody
 * was called. Pointer positions follow from the layout text, with the window at the corner of the
 * stage. The later tests also update and draw by hand, with elements that fail or take too long.
 */
#include "core/files/script_reach.h"
#include "core/script/limits.h"
#include "core/script/own_step.h"
#include "core/state/raised.h"
#include "engine/app/time.h"
#include "engine/draw/canvas.h"
#include "tests/uikit/support.h"
#include "uikit/pointer.h"
#include "uikit/tweens.h"

namespace Tolvaran::UI {
namespace {

// A row gives the name, the kind, the children as name:type, the controllers with their number of
// pages, and the transitions. Push, Row and Mirror come first, and Panel is put together from such
// parts.
const std::vector<TestComponent> parts = {
    {"Push", "button", "title:text", "button:6"},
    {"Row", "button", "title:text inner:Push", "button:6"},
    {"Mirror", "component", "text:text"},
    {"Panel", "component", "push:Push check:Push list:list area:graph", "Mode:3", "t0"},
};
// The positions used below come from here: push covers 0 to 50 by 0 to 20, check begins at x 100,
// list at y 30 with rows 20 high, and area covers 150 to 160 by 50 to 60.
const char* layout =
    "Push w=50 h=20\n  title fill\n"
    "Row w=100 h=20\n  title l=0 t=0 w=50 h=20\n  inner r=0 t=0 w=20\n"
    "Mirror w=50 h=20\n  text fill text=[img]ui://Test/Mirror[/img]\n"
    "Panel w=200 h=100\n  push l=0 t=0\n  check l=100 t=0 mode=check sets=Mode:2\n  list l=0 t=30 w=100 h=60 item=Row\n"
    "  area l=150 t=50 w=10 h=10\n";

// Offers methods as handlers, which a lambda can't replace where a handler has to be found again
// by its receiver, method and argument.
class Recorder : public Object {
 public:
  std::vector<std::string> seen;
  void note() { seen.push_back("note"); }
  void noteNumber(int n) { seen.push_back(std::to_string(n)); }
  void noteEvent(Event* event) { seen.push_back(event->sender->get_name().str()); }
  std::vector<std::string> take() { return std::exchange(seen, {}); }
};
using Seen = std::vector<std::string>;

class Events : public testing::Test {
 protected:
  Events() {
    Root::instance()->resize(1440, 900);
    panel = Package::create("Panel");
    Root::instance()->showWindow(panel);
    log = make<Recorder>();
  }
  void click(Vec2 at, int button = 0) {
    pointer.press(at, button);
    pointer.release(at, button);
  }
  // The lambda keeps the bare pointer, so text has to live as long as the handler does; the
  // literals passed here do.
  auto add(const char* text) {
    return [this, text] { log->seen.push_back(text); };
  }
  ListView& rows(int count) {
    auto& list = *dynamic_cast<ListView*>(panel->getChild("list"));
    list.set_numItems(count);
    return list;
  }

  // Members are built before the constructor's body runs, so the package exists when Panel is
  // created from it. They end in reverse order, so panel and log are let go before the package.
  TestPackage package{parts, layout};
  Pointer& pointer = Pointer::instance();
  Ref<Component> panel;
  Ref<Recorder> log;
};

// Receiver, method and bound argument together make the identity. Of six handlers added, two are
// repeats, so four are called, in the order of adding. Removing noteNumber with 1 leaves the one
// with 2, and set puts its handler in place of all the others.
TEST_F(Events, HandlersHaveAnIdentity) {
  auto& push = panel->getChild("push")->onClick();
  Recorder* r = log;
  push.add(r, &Recorder::note);
  push.add(r, &Recorder::note);
  push.add(r, &Recorder::noteNumber, 1);
  push.add(r, &Recorder::noteNumber, 1);
  push.add(r, &Recorder::noteNumber, 2);
  push.add(r, &Recorder::noteEvent);
  click({10, 10});
  EXPECT_EQ(r->take(), (Seen{"note", "1", "2", "push"}));
  push.remove(r, &Recorder::noteNumber, 1);
  push.remove(r, &Recorder::note);
  click({10, 10});
  EXPECT_EQ(r->take(), (Seen{"2", "push"}));
  push.set(r, &Recorder::note);
  click({10, 10});
  EXPECT_EQ(r->take(), Seen{"note"});
}

TEST_F(Events, NoPressStrikesAWindowThatNobodyHasSeen) {
  struct Sheet : Component {
    bool isWindow() const override { return true; }
  };
  auto sheet = make<Sheet>();
  sheet->setSize(100, 100);
  sheet->onClick().add(add("click"));
  pointer.nextFrame();
  Root::instance()->showWindow(sheet);
  // No frame has begun since the window was shown, so this click is lost; the same click counts
  // after nextFrame.
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{});
  pointer.nextFrame();
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"click"});
  pointer.cameUp(sheet);
  int lost = 0;
  // The log is empty at the start, so the count includes the click that gets through at last: 8
  // means seven lost ones and one heard after 8 frames of 0.05 s, which is 0.4 s. The assertion
  // ends the loop after 20 frames if no click is ever heard.
  for (; log->take().empty(); ++lost) {
    ASSERT_LT(lost, 20);
    Engine::Time::beginFrame(0.05);
    pointer.nextFrame();
    click({10, 10});
  }
  EXPECT_GE(lost, 8) << "it was open for half a second before anybody could have read it";
}

TEST_F(Events, LocksLeaveOnlyWhatIsPermitted) {
  auto push = dynamic_cast<Button*>(panel->getChild("push"));
  push->onClick().add(add("click"));
  push->onRightClick().add(add("right"));
  pointer.locks.rightButton = true;
  click({10, 10}, 1);
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"click"});
  // Either lock alone has to stop the click, and permitted has to lift either of them for this one
  // button.
  for (bool* lock : {&Button::lockAll, &pointer.locks.mouse}) {
    *lock = true;
    push->permitted = false;
    click({10, 10});
    EXPECT_EQ(log->take(), Seen{});
    push->permitted = true;
    click({10, 10});
    EXPECT_EQ(log->take(), Seen{"click"});
    *lock = false;
  }
  pointer.locks = {};
  click({10, 10}, 1);
  EXPECT_EQ(log->take(), Seen{"right"});

  push->permitted = false;
  Button::lockAll = true;
  Root::instance()->hideWindow(panel);
  {
    // The window is shown while this object lives and so counts as the script's. That is why its
    // button answers although lockAll is set and permitted is false.
    const ScriptActs mod;
    Root::instance()->showWindow(panel);
  }
  pointer.nextFrame();
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"click"}) << "a mod's window can't be closed in a lesson";
  Root::instance()->hideWindow(panel);
  Root::instance()->showWindow(panel);
  {
    // This time the game's own code has shown the window. A script that merely moves it in the
    // order of children must not lift the lock.
    const ScriptActs mod;
    Root::instance()->setChildIndex(panel, 0);
  }
  pointer.nextFrame();
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{}) << "a mod frees the game's own window from the lesson";
  // The flag is static and would stay set for the tests that follow.
  Button::lockAll = false;
}

TEST_F(Events, HandlersMayEndTheirSender) {
  auto push = panel->getChild("push");
  // The handler clears the very list that is being run and then ends the panel. The second handler
  // of push still gets its turn, but the event no longer climbs to panel.
  push->onClick().add([this] {
    panel->getChild("push")->onClick().clear();
    panel->Dispose();
  });
  push->onClick().add(add("still called"));
  panel->onClick().add(add("not called any more"));
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"still called"});
  EXPECT_FALSE(Root::instance()->getChildIndex(panel) >= 0);
  panel->Dispose();
}

TEST_F(Events, PartsMayOutliveTheWhole) {
  Ref<Component> whole = Package::create("Panel");
  Ref<Element> push = whole->getChild("push");
  Ref<Controller> mode = whole->getController("Mode");
  Ref<Transition> t0 = whole->getTransition("t0");
  whole = nullptr;
  releaseEnded();
  EXPECT_EQ(push->get_parent(), nullptr);
  // The controller has outlived its component, so the new page is dropped and the index stays 0.
  // Playing the transition has to cope with the missing owner in the same way.
  mode->set_selectedIndex(1);
  EXPECT_EQ(mode->get_selectedIndex(), 0);
  t0->play();

  bool moved = false;
  // The component is a temporary and nobody here keeps it, so the wait has to end with it: the
  // clock goes on by 1 s, ten times the delay, and the function still isn't called.
  Tweens::wait(make<Component>(), 0.1f, [&] { moved = true; });
  releaseEnded();
  Engine::Tween::advance(Engine::TweenClock::Real, 1);
  EXPECT_FALSE(moved);
}

TEST_F(Events, AHandlersErrorIsItsOwn) {
  struct Note : Component {
    // Destructors are noexcept by default, so an error that came out of the handlers here would
    // end the whole program. It has to be caught around the single handler, and the next one must
    // still be called.
    ~Note() override { sign->removeFromParent(); }
    Ref<Component> sign = make<Component>();
  };
  auto note = make<Note>();
  panel->addChild(note->sign);
  note->sign->on(EventType::RemovedFromStage).add([] { throw std::runtime_error("a mistake"); });
  note->sign->on(EventType::RemovedFromStage).add(add("heard"));
  note = nullptr;
  releaseEnded();
  EXPECT_EQ(log->take(), Seen{"heard"});
}

TEST_F(Events, WhatMovesMayMeanwhileTakeItsNextPlaceIntoItself) {
  auto push = dynamic_cast<Component*>(panel->getChild("push"));
  auto next = make<Component>();
  // Taking push from its old parent runs this handler, which puts next into push. Had addChild
  // checked for a circle before the removal alone, each would now contain the other; so it has to
  // throw and leave next where it is.
  push->on(EventType::RemovedFromStage).add([&] { push->addChild(next); });
  EXPECT_THROW(next->addChild(push), std::invalid_argument);
  EXPECT_EQ(next->get_parent(), push);
  EXPECT_THROW(next->addChild(Root::instance()), std::invalid_argument);  // a script did it: no window opened any more
}

TEST_F(Events, AClickIsPressAndReleaseOnTheSameObject) {
  panel->getChild("push")->onClick().add(add("click"));
  pointer.press({10, 10});
  // Still within push, which is 50 wide and 20 high, so the shift by 30 costs nothing. The second
  // release, at 60, 80, is outside it and makes no click.
  pointer.release({40, 15});
  EXPECT_EQ(log->take(), Seen{"click"});
  pointer.press({10, 10});
  pointer.release({60, 80});
  EXPECT_EQ(log->take(), Seen{});
  panel->getChild("push")->onRightClick().add(add("right"));
  click({10, 10}, 1);
  EXPECT_EQ(log->take(), Seen{"right"});
}

TEST_F(Events, CatchingHandlersComeFirstAndCanStopIt) {
  panel->onCapture(EventType::Click).add([this](Event* event) {
    log->seen.push_back("caught");
    // At x 10 the event goes on to push and then up to panel. At x 30, which is still on push, it
    // ends here before push has heard of it.
    if (event->position.x > 20) event->stop();
  });
  panel->set_opaque(false);
  // This lies between list, which ends at x 100, and area, which begins at 150. Once panel isn't
  // opaque nothing is struck there, so even the catching handler stays silent.
  click({120, 60});
  EXPECT_EQ(log->take(), Seen{}) << "clicks on its gaps are for what lies behind";
  panel->getChild("push")->onClick().add(add("own"));
  panel->onClick().add(add("holder"));
  click({10, 10});
  EXPECT_EQ(log->take(), (Seen{"caught", "own", "holder"}));
  click({30, 10});
  EXPECT_EQ(log->take(), Seen{"caught"});
}

TEST_F(Events, ButtonsChangeBeforeTheirHandlersRun) {
  auto check = dynamic_cast<Button*>(panel->getChild("check"));
  auto page = panel->getController("Mode");
  // The layout ties check to page 2 of Mode. The handler writes "on" if the button is selected and
  // the page has followed, so a change made after the handlers would show as "off".
  check->onClick().add(
      [&] { log->seen.push_back(check->get_selected() && page->get_selectedIndex() == 2 ? "on" : "off"); });
  check->onChanged().add(add("changed"));
  click({110, 10});
  EXPECT_EQ(log->take(), (Seen{"changed", "on"}));
  check->set_selected(false);
  EXPECT_EQ(log->take(), Seen{}) << "code raises no notice";
}

TEST_F(Events, ButtonPagesFollowThePointer) {
  auto push = dynamic_cast<Button*>(panel->getChild("push"));
  auto look = push->getController("button");
  // The pages seen below are 2 under the pointer, 1 while pressed, 0 at rest and 4 when greyed.
  pointer.move({10, 10});
  EXPECT_EQ(look->get_selectedIndex(), 2);
  pointer.press({10, 10});
  EXPECT_EQ(look->get_selectedIndex(), 1);
  pointer.release({10, 10});
  pointer.move({70, 80});
  EXPECT_EQ(look->get_selectedIndex(), 0);
  push->set_greyed(true);
  EXPECT_EQ(look->get_selectedIndex(), 4);
  push->onClick().add(add("click"));
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"click"}) << "greyed is not disabled";
  push->set_enabled(false);
  panel->onClick().add(add("what lies below"));
  // A disabled button still covers what lies below it: the click is neither its own nor the
  // panel's.
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{});
}

TEST_F(Events, OrderOfAListClick) {
  auto& list = rows(2);
  auto second = list.getChildAt(1);
  list.onClickItem().add([&](Event* event) {
    log->seen.push_back("item " + std::to_string(list.getChildIndex(event->data.to<Element*>())) + " of " +
                        std::to_string(list.get_selectedIndex()));
  });
  second->onClick().add(add("entry"));
  list.onClick().add(add("list"));
  panel->onClick().add(add("panel"));
  // The list begins at y 30 and its rows are 20 high, so y 55 strikes the second one. The
  // selection has already moved when the item handler runs, hence "1 of 1"; then the click climbs
  // from the entry through list to panel.
  click({10, 55});
  EXPECT_EQ(log->take(), (Seen{"item 1 of 1", "entry", "list", "panel"}));
}

TEST_F(Events, EmptyPartsLetThePointerThrough) {
  auto root = Root::instance();
  // No child reaches this corner, so it's panel's own surface that holds the pointer, and it does
  // so as long as panel is opaque.
  EXPECT_TRUE(pointer.overInterface({195, 95}));
  panel->set_opaque(false);
  EXPECT_FALSE(pointer.overInterface({195, 95}));
  EXPECT_FALSE(pointer.press({195, 95})) << "the map gets this press";
  pointer.release({195, 95});
  EXPECT_TRUE(pointer.overInterface({155, 55})) << "an empty graph takes the pointer";
  EXPECT_TRUE(pointer.overInterface({10, 10}));
  panel->getChild("push")->set_touchable(false);
  EXPECT_FALSE(pointer.overInterface({10, 10}));
  root->set_touchable(false);
  EXPECT_FALSE(pointer.overInterface({155, 55}));
}

TEST_F(Events, Dragging) {
  panel->set_draggable(true);
  panel->getChild("push")->onClick().add(add("click"));
  pointer.press({10, 10});
  pointer.move({60, 40});
  pointer.release({60, 40});
  EXPECT_EQ(panel->get_x(), 50);
  EXPECT_EQ(panel->get_y(), 30);
  EXPECT_EQ(log->take(), Seen{}) << "a drag is no click";

  auto area = panel->getChild("area");
  area->set_draggable(true);
  area->on(EventType::DragStart).add([this](Event* event) {
    // This keeps area itself from moving, and startDrag hands the same touch to panel. From 85 to
    // 105 is 20, so panel goes from y 30 to 50 while area keeps its place within it.
    event->preventDefault();
    panel->startDrag(event->touchId);
  });
  pointer.press({205, 85});
  pointer.move({205, 105});
  pointer.release({205, 105});
  EXPECT_EQ(panel->get_y(), 50);
  EXPECT_EQ(area->get_y(), 50) << "the sender of a prevented drag stays";
}

TEST_F(Events, DoubleClickThatClosesStrikesNothingBelow) {
  auto root = Root::instance();
  Ref<Component> question = Package::create("Push"), next = Package::create("Push");
  panel->getChild("push")->onClick().add(add("below"));
  next->onClick().add(add("next"));
  question->onClick().add([&] { root->hideWindow(question); });
  root->showWindow(question);
  // The first click closes question, and the second would strike push, which now lies bare. It's
  // dropped as the rest of a double click, and the third one counts.
  click({10, 10});
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{});
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"below"}) << "who clicks on means it";

  pass(0.5f);
  Ref<Component> layer = make<Component>(), back = Package::create("Push");
  layer->addChild(back);
  back->onClick().add([&] { back->set_visible(false); });
  root->addChild(layer);
  click({10, 10});
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{}) << "what has closed may be a part of something that stays";
  root->removeChild(layer);

  pass(0.5f);
  // The handler that hides question is still there and runs first, so next takes its place during
  // the first click and is struck by the second.
  question->onClick().add([&] { root->showWindow(next); });
  root->showWindow(question);
  click({10, 10});
  click({10, 10});
  EXPECT_EQ(log->take(), Seen{"next"}) << "what follows takes each click";
}

TEST_F(Events, PressOutsideClosesPopups) {
  auto root = Root::instance();
  Ref<Component> popup = Package::create("Push"), second = Package::create("Push");
  panel->getChild("push")->onClick().add(add("click"));
  panel->getChild("check")->onClick().add(add("owner"));
  root->showPopup(popup, panel->getChild("check"));
  EXPECT_EQ(popup->get_x(), 100);
  // The owner is 20 high and the popup stands 1 below it.
  EXPECT_EQ(popup->get_y(), 21);
  root->showPopup(second, popup);
  // This point lies in popup, which reaches from y 21 to 41, and outside second, which was opened
  // from it. So the press closes the inner one alone.
  pointer.press({110, 30});
  pointer.release({110, 30});
  EXPECT_TRUE(popup->get_onStage() && !second->get_onStage()) << "the outer one stays";
  for (Vec2 beside : {Vec2{110, 10}, Vec2{180, 90}}) {
    root->showPopup(popup, panel->getChild("check"));
    EXPECT_TRUE(pointer.press(beside));
    EXPECT_FALSE(popup->get_onStage());
    // The popup has left the stage, but the press that closed it still counts as the popup's until
    // it ends; otherwise the release would click what lies there.
    EXPECT_TRUE(root->get_hasAnyPopup()) << "until the release";
    pointer.release(beside);
    EXPECT_FALSE(root->get_hasAnyPopup());
    EXPECT_EQ(log->take(), Seen{}) << "neither what it came from nor a place without a button is clicked";
  }
  root->showPopup(popup, panel->getChild("check"));
  click({10, 10});
  EXPECT_FALSE(root->get_hasAnyPopup());
  EXPECT_EQ(log->take(), Seen{"click"}) << "another button is";

  panel->setPosition(0, 870);
  root->showPopup(popup, panel->getChild("check"));
  // Below, the popup would reach from 891 to 911 on a stage 900 high. So it goes above its owner:
  // 870 less its height of 20 and the gap of 1.
  EXPECT_EQ(popup->get_y(), 849) << "above, where there is no room below";
}

TEST_F(Events, APopupMayShowAnotherWhenItGoes) {
  auto root = Root::instance();
  Ref<Element> one = make<Component>(), other = make<Component>();
  // Each popup brings up the other as it goes, so hiding until none is left would never end. One
  // call has to take away one popup and leave the new one standing.
  one->on(EventType::RemovedFromStage).set([&] { root->showPopup(other); });
  other->on(EventType::RemovedFromStage).set([&] { root->showPopup(one); });
  root->showPopup(one);
  root->hidePopup();
  EXPECT_EQ(other->get_parent(), root);
  EXPECT_EQ(one->get_parent(), nullptr);
  EXPECT_TRUE(root->get_hasAnyPopup());
  // Without this the last hidePopup would bring up the other one again, and the handlers refer to
  // locals that end with the test.
  for (auto popup : {one, other}) popup->on(EventType::RemovedFromStage).clear();
  root->hidePopup();
  EXPECT_FALSE(root->get_hasAnyPopup());
}

TEST_F(Events, WindowOverAListLeavesItOpen) {
  struct Story : Component {
    bool isWindow() const override { return true; }
  };
  auto root = Root::instance();
  Ref<Component> list = Package::create("Push"), story = new Story;
  story->setSize(50, 50);
  story->set_opaque(true);
  root->showPopup(list, panel->getChild("check"));
  root->showWindow(story);
  // The point lies outside list, but story covers it, so the press belongs to the window and isn't
  // taken for one beside the popup.
  pointer.press({10, 10});
  pointer.release({10, 10});
  EXPECT_TRUE(list->get_onStage());
  root->hideWindow(story);
  pass(0.5f);
  pointer.press({10, 10});
  pointer.release({10, 10});
  EXPECT_FALSE(list->get_onStage());
}

TEST_F(Events, TooltipsComeFromTheNearestObject) {
  auto root = Root::instance();
  // A tip is added as the last child of the root; while there is none, panel itself is the last.
  auto tip = [&] { return root->getChildAt(root->get_childCount() - 1); };
  panel->set_tooltip("panel");
  int price = 12;
  // The function reads price by reference and is asked again while the tip stands, which is how 13
  // gets into it without any move of the pointer.
  panel->getChild("push")->setTooltip([&](Element*, Value v) { return v.toText() + std::to_string(price); }, "price ");
  pointer.move({10, 10});
  pass(0.05f);
  EXPECT_EQ(tip(), panel);
  pass(0.1f);
  EXPECT_EQ(tip()->get_text(), "price 12");
  price = 13;
  pass(0.6f);
  EXPECT_EQ(tip()->get_text(), "price 13") << "a tip that is made on demand stands still while it is read";
  pointer.move({70, 80});
  EXPECT_EQ(root->get_childCount(), 2);
  pass(0.2f);
  EXPECT_EQ(tip()->get_text(), "panel");
  pointer.press({70, 80});
  EXPECT_EQ(tip(), panel);
  pointer.release({70, 80});
  pass(0.3f);
  EXPECT_EQ(tip(), panel) << "it would cover what the press has opened";
  Ref<Component> next = make<Component>();
  next->setSize(200, 100);
  next->set_opaque(true);
  next->set_tooltip("next");
  panel->addChild(next);
  // A shift of one pixel doesn't count as moving, so next gets no tip although it covers the
  // place. The later step of 15 pixels does count.
  pointer.move({71, 80});
  pass(0.3f);
  EXPECT_EQ(tip(), panel) << "another entry has come under the pointer, which nobody has moved";
  panel->removeChild(next);
  pointer.move({70, 65});
  pass(0.2f);
  EXPECT_EQ(tip()->get_text(), "panel");
  panel->set_tooltip("panel, 1 s later");
  pass(0.05f);
  EXPECT_EQ(tip()->get_text(), "panel, 1 s later") << "what it tells has changed while it is read";
  panel->getChild("check")->set_tooltip("check");
  const Raised keeping(root->keepsTips);
  pointer.move({110, 10});
  pass(0.2f);
  EXPECT_EQ(tip()->get_text(), "panel, 1 s later") << "a tip that is kept open tells of something else";
}

// Of two handlers, each would begin it all anew where the first has failed.
TEST_F(Events, ThatCauseOneAnotherWithoutEndAreGivenUp) {
  int calls = 0, deep = 0;
  auto again = [&] {
    ++calls;
    const Meanwhile deeper(deep, deep + 1);
    // Both handlers send again, so calls double with each level: 2, 4, 8 and so on make 1022 after
    // nine levels, more than the test allows. Past 10000 each further call throws at once, so the
    // test fails by its count instead of running on.
    if (deep > 60 || calls > 10000) throw std::runtime_error("too deep");
    panel->send(EventType::Changed);
  };
  panel->onChanged().add([again] { again(); });
  panel->onChanged().add([again] { again(); });
  panel->send(EventType::Changed);
  EXPECT_LT(calls, 1000);
}

// Waits by the count that ScriptLimits itself keeps, so the load is measured in the same unit as
// the limit.
void computeFor(double seconds) {
  const double begun = ScriptLimits::secondsComputed();
  while (ScriptLimits::secondsComputed() - begun < seconds) {}
}

// One picture takes a quarter of the allowance, 0.05 s where a test sets it to 0.2. One alone
// stays below the limit, but several together soon pass it.
struct Dear : Element {
  int shown = 0;
  void draw(Engine::Canvas&, const Look&) override {
    ++shown;
    computeFor(ScriptLimits::mostSeconds / 4);
  }
};

// A script lays it on the screen within no time, and then each picture would take seconds.
TEST_F(Events, WhatIsTooDearToShowIsntShownAnyMore) {
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.2);
  const Raised afterMods(Faults::afterMods);
  const auto root = Root::instance();
  Engine::Canvas canvas;
  const auto frames = [&] {
    // A pane drawn in each of the ten rounds would reach 10, so staying under 5 shows that it was
    // taken out of the picture.
    for (int i = 0; i < 10; ++i) {
      root->update();
      root->drawAll(canvas);
    }
  };
  int panes = 0;
  const auto goOn = [&] {
    // Lives through the whole loop, so all panes are added as acts of a script. That has to end in
    // an error before the hundredth, yet not before two panes are through.
    const ScriptActs script;
    for (; panes < 100; ++panes) {
      auto pane = make<Dear>();
      root->addChild(pane);
      frames();
      EXPECT_LT(pane->shown, 5);
    }
  };
  EXPECT_THROW(goOn(), std::runtime_error);
  EXPECT_GT(panes, 1);
  EXPECT_TRUE(panel->get_showing());
  OwnStep::wakeAll();
}

// A text of a window can show a component of a mod.
TEST_F(Events, AComponentThatIsTooDearLeavesTheWindowWhosePictureItIs) {
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.2);
  const Raised afterMods(Faults::afterMods);
  Ref icon = Loader::create();
  // This loads another Panel into the icon, and dear goes into that one. What has to vanish is the
  // loaded component, not the window that holds the icon.
  icon->set_url("ui://Test/Panel");
  Ref dear = make<Dear>();
  icon->get_component()->addChild(dear);
  panel->addChild(icon);
  Engine::Canvas canvas;
  for (int i = 0; i < 10; ++i) {
    Root::instance()->update();
    Root::instance()->drawAll(canvas);
  }
  EXPECT_GT(dear->shown, 0);
  EXPECT_LT(dear->shown, 5);
  EXPECT_TRUE(panel->get_showing());
  OwnStep::wakeAll();
}

TEST_F(Events, APictureThatTakesTooLongDoesntEndTheGame) {
  struct Slow : Element {
    // Here a single picture goes over the limit: 0.15 s against the 0.1 set below. The test passes
    // if drawAll comes back each time.
    void draw(Engine::Canvas&, const Look&) override { computeFor(1.5 * ScriptLimits::mostSeconds); }
  };
  ASSERT_TRUE(ScriptLimits::watchesThisThread());
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.1);
  const Raised afterMods(Faults::afterMods);
  Engine::Canvas canvas;
  for (int i = 0; i < 5; ++i) {  // the list of what each one took grows meanwhile
    Root::instance()->addChild(make<Slow>());
    Root::instance()->drawAll(canvas);
  }
  OwnStep::wakeAll();
}

TEST_F(Events, WhatCantBeDrawnTakesNothingElseAway) {
  struct Broken : Element {
    void draw(Engine::Canvas& canvas, const Look&) override {
      // The clip is never taken back because the error comes first. Sound is drawn later and would
      // find a width of 1 instead of 1280 if drawAll didn't restore it.
      canvas.pushClip({0, 0, 1, 1});
      throw std::runtime_error("it can't be drawn");
    }
  };
  struct Sound : Element {
    float room = 0;
    void draw(Engine::Canvas& canvas, const Look&) override { room = canvas.clip().width; }
  };
  const auto root = Root::instance();
  root->addChild(make<Broken>());
  root->addChild(Package::create("Mirror"));  // its text shows it again
  Ref sound = make<Sound>();
  root->addChild(sound);
  Engine::Canvas canvas;
  canvas.begin(1280, 720);
  root->drawAll(canvas);
  EXPECT_EQ(sound->room, 1280);
}

TEST_F(Events, TransitionsWithoutContentEndInTheNextFrame) {
  auto t0 = panel->getTransition("t0");
  EXPECT_EQ(panel->getTransition("t1"), nullptr);
  // The end is told in the next frame and not from within play, so a caller can finish its own
  // work first, even if there is nothing to play.
  t0->play([this] { log->note(); });
  EXPECT_TRUE(t0->get_playing());
  EXPECT_EQ(log->take(), Seen{});
  pass(0.02f);
  EXPECT_EQ(log->take(), Seen{"note"});
  EXPECT_FALSE(t0->get_playing());
}

}  // namespace
}  // namespace Tolvaran::UI
