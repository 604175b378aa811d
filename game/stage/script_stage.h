#pragma once
#include "game/stage/stage.h"

namespace Tolvaran {

class AreaBase;
class Thing;

// What hardly anybody but scripts asks of the interface, beside Stage. This is the silent version: nothing is selected,
// questions get their first answers, and what flies arrives at once.
class ScriptStage {
 public:
  struct Line {
    bool beam;  // else it flies in an arc
    Vec3 from, to;
    float seconds;
    Color color;
    Action<Vec3> arrived;
    Thing *begin, *end;        // that its ends follow
    Str look = {};             // an effect that goes along with it
    Str start = {}, hit = {};  // those at the ends of a beam
  };

  static std::unique_ptr<ScriptStage> Instance;
  virtual ~ScriptStage() = default;

  virtual Thing* SelectedThing() { return nullptr; }
  virtual AreaBase* SelectedArea() { return nullptr; }
  // Nothing else can be done until it is read.
  virtual void ShowMessage(const Str& text, const Str& title) { Stage::Get().ShowMessage(text, title); }
  virtual void ShowStory(const Str& /*text*/, const Str& /*title*/, const List<Str>& /*choices*/,
                         const Fn<Str(int)>& answer) {
    if (answer) answer(0);
  }
  virtual void Select(const Str& /*title*/, const List<Str>& choices, int least, int /*most*/,
                      const Action<List<int>>& answer) {
    auto first = List<int>::make();
    for (int i = 0; i < std::min(least, choices.Count()); ++i) first.Add(i);
    if (answer) answer(first);
  }
  virtual void AimMagic(Thing* /*caster*/, const Str& /*magic*/, const Str& /*icon*/) {}
  virtual void EnterScriptMode(const List<Value>&) {}
  virtual void AddKey(const Str& /*id*/, const Str& /*name*/, const Str& /*type*/, const Str& /*key1*/,
                      const Str& /*key2*/, const Str& /*ignored*/) {}
  virtual void LockWindows(bool) {}
  virtual void LockInput(bool) {}  // of the map; counted
  virtual Ref<Object> Draw(const Line& line) {
    if (line.arrived) line.arrived(line.to);
    return nullptr;
  }
};

inline std::unique_ptr<ScriptStage> ScriptStage::Instance = std::make_unique<ScriptStage>();

}  // namespace Tolvaran
