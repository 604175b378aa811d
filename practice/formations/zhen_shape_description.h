#pragma once
// What a plan is worth before anybody stands in it.
#include "practice/formations/zhen.h"

namespace Tolvaran {

// One line for each of a formation's three limits, measured against its core.
Str stabilityLine(float stability);
Str scaleLine(const Zhen& z);
Str loadLine(const Zhen& z);

// The text of a property or a value: {0} is the amount, {1} its plus sign.
Str describeAmount(const Str& format, float amount);
Str joinLines(const List<Str>& lines, std::string_view between = "\n");

class ZhenShape_DescriptExtension : public Object {
  GAME_CLASS(ZhenShape_DescriptExtension)
 public:
  // The formation that the plan gives with this core alone.
  static Ref<Zhen> Evaluate(ZhenShape* shape, OrNull<Npc> fakeNpc);
  static Str GetNormalShapeInfo(ZhenShape* shape, OrNull<Npc> fakeNpc, bool showSlotSuit, bool skipSpecialThree);
  // For each slot suit of a main node: its links, and what it gives, lit when the shape has them all.
  HIDDEN static void addSlotSuits(List<Str> lines, ZhenNodeDef& main, ZhenShape* shape, const char* afterName);
};

}  // namespace Tolvaran
