#pragma once

namespace Tolvaran::Engine {

// Plays a person, for scripts that try the game without one:
//   local Person = CS.Tolvaran.Engine.Person
//   Person.wait(20)  Person.click(640, 300)  Person.picture("menu.png")
// Places are in pixels from the top left, as on a saved picture.
class Person : public Object {
  GAME_CLASS(Person)
 public:
  static void wait(int frames = 1);  // lets the game run on
  static void point(float x, float y);
  static void click(float x, float y, int button = 0);
  static void drag(float fromX, float fromY, float toX, float toY, int button = 0);
  static void turnWheel(float amount);
  static void press(const Str& key);  // "Escape", "A", "LeftShift": down and up again
  static void type(const Str& text);
  static bool picture(const Str& file);  // what is on the screen, as PNG
  static void quit();
};

}  // namespace Tolvaran::Engine
