#pragma once
// Windows of cultivation and formations that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Npc;
class Zhen;

class Wnd_AccidentZhen : public Object {
  GAME_CLASS(Wnd_AccidentZhen)
 public:
  static void MakeAccidentZhen(Object* /*scheme*/) { LATER("formations of chance"); }
};

class Wnd_ZhenFouseWindow : public Object {
  GAME_CLASS(Wnd_ZhenFouseWindow)
 public:
  static Object* Get(Zhen*) { return LATER("the label of a formation"); }
};

class ZhenShape_DescriptExtension : public Object {
  GAME_CLASS(ZhenShape_DescriptExtension)
 public:
  static Str GetNormalShapeInfo(Object* /*shape*/, Npc* /*fakeNpc*/, bool /*showSlotSuit*/, bool /*skipSpecialThree*/) {
    return LATER("describing a formation");
  }
};

}  // namespace Tolvaran
