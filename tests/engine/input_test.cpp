/*
 * Feeds made-up input to the engine without a screen and checks what comes out of it. A test hands
 * over moves, presses, touches or SDL events, lets App::frame() work them off, and then compares
 * the handler calls or the state that Input reports. The fixture sets up one panel whose listener
 * writes each call into a list shared by the tests, so the order of the entries is the order of
 * the calls. The last test asks HitQuery directly and needs no frame.
 */
#include <SDL.h>

#include "engine/app/app.h"
#include "engine/app/window_events.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "engine/query/hit_box.h"
#include "engine/scene/scene_object.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Lives as long as the program, not the test, which is why SetUp() empties it.
std::vector<std::string> heard;

struct Listener : Component,
                  PointerDownHandler,
                  PointerUpHandler,
                  PointerClickHandler,
                  BeginDragHandler,
                  DragHandler,
                  EndDragHandler {
  void OnPointerDown(const PointerEvent&) override { heard.push_back("down"); }
  void OnPointerUp(const PointerEvent&) override { heard.push_back("up"); }
  // Only the click carries its button, so Mouse1 is heard as "click 1".
  void OnPointerClick(const PointerEvent& event) override { heard.push_back("click " + std::to_string(event.button)); }
  void OnBeginDrag(const PointerEvent&) override { heard.push_back("drag begins"); }
  void OnDrag(const PointerEvent&) override { heard.push_back("drag"); }
  void OnEndDrag(const PointerEvent&) override { heard.push_back("drag ends"); }
};

struct InputTest : testing::Test {
  void SetUp() override {
    App::start({.screen = Screen::None});
    heard.clear();
    panel = SceneObject::create("Panel");
    panel->add<PointerArea>();
    panel->add<Listener>();
  }
  void TearDown() override {
    App::finish();
    // This hook is static and survives App::finish(); left in place, it would go on answering in
    // the tests that follow.
    Pointer::overInterface = {};
  }
  Ref<SceneObject> panel;
};

}  // namespace

TEST_F(InputTest, AReleaseClicksEvenAfterADragAndBeforeItsEnd) {
  Input::move({100, 100});
  Input::press(KeyCode::Mouse0);
  Input::move({105, 100});
  App::frame();
  EXPECT_THAT(heard, ElementsAre("down"));  // five pixels are no drag yet
  Input::move({130, 100});
  App::frame();
  Input::release(KeyCode::Mouse0);
  App::frame();
  // The pointer is now 30 pixels from where it was pressed, and one frame both begins the drag and
  // reports it once. On release the click comes between "up" and "drag ends", so a handler of
  // clicks may still find a drag under way.
  EXPECT_THAT(heard, ElementsAre("down", "drag begins", "drag", "up", "click 0", "drag ends"));
}

// Both are as a keyboard of that country reports them.
TEST_F(InputTest, KeysOfAnyKeyboardAreThoseOfTheGame) {
  // The sign is the character the key types, the place is where it sits on the board. A Latin
  // letter goes by its sign: q in the place of A is Q. Any other character here goes by its place:
  // the Russian letter 0x438 in the place of B is B, and the ampersand in the place of 1 is
  // Alpha1.
  const struct {
    SDL_Keycode sign;
    SDL_Scancode place;
    KeyCode key;
  } cases[] = {{0x438, SDL_SCANCODE_B, KeyCode::B},                // Russian
               {SDLK_AMPERSAND, SDL_SCANCODE_1, KeyCode::Alpha1},  // French
               {SDLK_RIGHTPAREN, SDL_SCANCODE_MINUS, KeyCode::Minus},
               {SDLK_q, SDL_SCANCODE_A, KeyCode::Q},
               {0xf6, SDL_SCANCODE_SEMICOLON, KeyCode::Semicolon},  // German
               {SDLK_z, SDL_SCANCODE_Y, KeyCode::Z},
               {SDLK_F5, SDL_SCANCODE_F5, KeyCode::F5},
               {SDLK_KP_1, SDL_SCANCODE_KP_1, KeyCode::Keypad1}};
  // The app runs without a screen, so the test starts SDL's event queue itself. SDL counts these
  // calls, and the quit at the end gives back just this one.
  SDL_InitSubSystem(SDL_INIT_EVENTS);
  for (auto& c : cases) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {c.place, c.sign, 0, 0};
    SDL_PushEvent(&event);
    // Carries the event from SDL's queue to Input; the frame after it makes the key readable. No
    // key is let go between the cases, so each case must expect a different one.
    WindowEvents::read();
    App::frame();
    EXPECT_TRUE(Input::wentDown(c.key)) << c.sign;
  }
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST_F(InputTest, AQuickClickWithinOneFrameIsSeen) {
  Input::press(KeyCode::Mouse1);
  Input::release(KeyCode::Mouse1);
  App::frame();
  EXPECT_THAT(heard, ElementsAre("down", "up", "click 1"));
  // Both edges are reported for the same frame although the button is already up at its end. Code
  // that asked only held() would miss this click.
  EXPECT_TRUE(Input::wentDown(KeyCode::Mouse1));
  EXPECT_TRUE(Input::wentUp(KeyCode::Mouse1));
  EXPECT_FALSE(Input::held(KeyCode::Mouse1));
}

TEST_F(InputTest, WhatBeginsOnTheInterfaceStaysThere) {
  // The press at x = 10 lies on the interface, the release at x = 200 does not. The panel still
  // hears nothing, because the place of the press decides for the release too.
  Pointer::overInterface = [](Vec2 p) { return p.x < 50; };
  Input::move({10, 10});
  Input::press(KeyCode::Mouse0);
  Input::move({200, 10});
  Input::release(KeyCode::Mouse0);
  App::frame();
  EXPECT_THAT(heard, IsEmpty());
}

TEST_F(InputTest, WhereTheInterfaceFailsNothingElseIsStruck) {
  // A hook that throws counts as if the pointer were over the interface, and the exception must
  // not get out of App::frame().
  Pointer::overInterface = [](Vec2) -> bool { throw std::runtime_error("a mistake in a row"); };
  Input::press(KeyCode::Mouse0);
  Input::release(KeyCode::Mouse0);
  App::frame();
  EXPECT_THAT(heard, IsEmpty());
}

TEST_F(InputTest, KeysAndTouchesKeepTheirStateForAFrame) {
  Input::press(KeyCode::A);
  // The same 7 comes back in the TouchUp event below, which ends this touch. The touch is Began
  // for one frame, then Still, then Ended for one frame, and only after that is it gone from the
  // list.
  Input::post({InputEvent::Kind::TouchDown, KeyCode::None, {5, 5}, {}, 7});
  App::frame();
  EXPECT_TRUE(Input::held(KeyCode::A) && Input::wentDown(KeyCode::A));
  EXPECT_EQ(Input::touches().at(0).phase, TouchPhase::Began);
  App::frame();
  EXPECT_TRUE(Input::held(KeyCode::A) && !Input::wentDown(KeyCode::A));
  EXPECT_EQ(Input::touches().at(0).phase, TouchPhase::Still);
  Input::post({InputEvent::Kind::TouchUp, KeyCode::None, {6, 5}, {}, 7});
  App::frame();
  EXPECT_EQ(Input::touches().at(0).phase, TouchPhase::Ended);
  App::frame();
  EXPECT_THAT(Input::touches(), IsEmpty());
}

TEST_F(InputTest, QueriesGiveTheFrontFigureFirst) {
  // The boxes behave as one unit wide and centred on the object: the one at x = 5 reaches from 4.5
  // to 5.5, the one at 5.4 from 4.9 to 5.9. So x = 5.2 strikes both and x = 4.6 only the first.
  auto figure = [](Vec3 position, int layer) {
    auto object = SceneObject::create("figure");
    object->layer = layer;
    object->setPosition(position);
    return object->add<HitBox>();
  };
  auto back = figure({5, 5, 2}, 10), front = figure({5.4f, 5, 1}, 10);
  // Nearest of the three with z = 0, but on layer 3. The mask has only bit 10 set, so this one
  // must not turn up in a result.
  figure({5, 5, 0}, 3);
  constexpr int Figures = 1 << 10;
  EXPECT_THAT(HitQuery::atPoint({5.2f, 5}, Figures), ElementsAre(front, back));
  EXPECT_THAT(HitQuery::atPoint({4.6f, 5}, Figures), ElementsAre(back));
  // The circle reaches left to 6.5 - 0.7 = 5.8, which is inside the front box and beyond the back
  // one.
  EXPECT_THAT(HitQuery::inCircle({6.5f, 5}, 0.7f, Figures), ElementsAre(front));
  // The corners may come in either order; here the greater one is first. The area ends at x = 4,
  // short of the box that starts at 4.5.
  EXPECT_THAT(HitQuery::betweenCorners({4, 6}, {0, 0}, Figures), IsEmpty());
  back->object()->setPosition({1, 1, 0});
  EXPECT_THAT(HitQuery::betweenCorners({4, 6}, {0, 0}, Figures), ElementsAre(back));
  // With both at z = 0 the nearer centre comes first. At x = 1.1 the distances are 0.1 and 0.3, at
  // x = 1.3 they are the other way round.
  front->object()->setPosition({1.4f, 1, 0});
  EXPECT_THAT(HitQuery::atPoint({1.1f, 1}, Figures), ElementsAre(back, front)) << "side by side";
  EXPECT_THAT(HitQuery::atPoint({1.3f, 1}, Figures), ElementsAre(front, back));
}
