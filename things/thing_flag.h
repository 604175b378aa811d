#pragma once
// What one kind of things does when its special flags change.

namespace Tolvaran {

class Thing;
enum class g_emNpcSpecailFlag;

class IHandleFlag : public Object {
  GAME_CLASS(IHandleFlag)
 public:
  virtual void HandleFlag(Thing* thing, int flag, int value, int oldValue) = 0;
};

template <class T>
class ThingFlag : public IHandleFlag {
 public:
  using Reaction = Action<T*, int, int, int>;  // thing, flag, value, old value
  Dict<int, Reaction> dicAction;

  void HandleFlag(Thing* thing, int flag, int value, int oldValue) override {
    if (Reaction* reaction = dicAction.find(flag)) (*reaction)(as<T>(thing), flag, value, oldValue);
  }

 protected:
  // Several reactions to one flag are called in the order of binding.
  void on(g_emNpcSpecailFlag flag, const Reaction& reaction) { dicAction[int(flag)] += reaction; }
};

}  // namespace Tolvaran
