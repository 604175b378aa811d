#pragma once
// What the player does with windows: whatever leaves no record of its own is recorded as a press, and played as one.
#include "core/object/list.h"
#include "game/enums/replay_data_type.h"
#include "game/replay/replay_data.h"

namespace Tolvaran {

namespace UI {
class Element;
class Event;
enum class EventType;
}  // namespace UI

// An element is clicked, or gets another value. It waits for its window, which may open later than in the first game.
class ReplayCommandPress : public ReplayData {
  GAME_CLASS(ReplayCommandPress)
 public:
  Str window = "", caption = "";  // what holds the element, and what can be read on it
  List<int> path;                 // from there: children, or items of a list
  List<Str> names;                // of the same; their order may change
  List<Str> rows;                 // what can be read on those that are items of a list
  UI::EventType type = {};
  Vec2 place;  // of the pointer within the element, 0 to 1
  int button = 0;
  bool shift = false, ctrl = false, twice = false;
  List<Str> texts;  // of the window's fields, typed or drawn
  List<float> values;
  float thought = 0;     // seconds before it: texts run and windows open meanwhile
  bool settles = false;  // a window has opened or closed, and may still be moving

  ReplayCommandPress() = default;
  HIDDEN ReplayCommandPress(UI::Element& target, const UI::Event& event);
  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Press; }
  HIDDEN int framesAfterwards() const override { return 3; }
  HIDDEN float secondsAfterwards() const override { return settles ? 0.3f : 0; }
  HIDDEN void passFields(ReplayStream& stream) override;
  bool Check() override;
  void Do() override;

 private:
  UI::Element* find(bool hidden = false) const;
  UI::Element* follow(UI::Element* from) const;

  int64_t waitsSince_ = -1;
};

// A key that a window or a mode reads for itself; of Shift and Control also that they are let go.
class ReplayCommandKey : public ReplayData {
  GAME_CLASS(ReplayCommandKey)
 public:
  int key = 0;
  bool up = false;
  float thought = 0;

  g_emReplayDataType get_DataType() const override { return g_emReplayDataType::Key; }
  HIDDEN int framesAfterwards() const override { return 4; }  // it goes down in the next one
  HIDDEN void passFields(ReplayStream& stream) override;
  bool Check() override;
  void Do() override;
};

void recordInterface();                      // from now on, whenever a recording runs
void keepOutOfReplays(UI::Element* window);  // until it is closed: it belongs to the program, not to the game
bool replayGoesOnIn(UI::Element* window);    // its next input is a press there

// Closes menus, popups and text fields, so that keys work for the game again. A popup or text field that `pressed` lies
// in stays.
void returnToGame(UI::Element* pressed = nullptr);

}  // namespace Tolvaran
