#pragma once
// What the windows of tempering the body have in common.
#include "practice/body_practice.h"
#include "uikit/list_view.h"

namespace Tolvaran::BodyViews {

BodyPractice& recordOf(Npc& npc);
BodyQuenchingLabelDef& labelDef(const Str& name);
BPQuenchingMethodDef& methodDef(const Str& name);
Str partName(Npc& npc, const Str& part);
int colourOf(const Str& label);
inline bool isGood(const BodyQuenchingLabelDef& label) { return label.Rate > 6; }

// No material stands for essence alone.
Str iconOfMaterial(const Str& item);
Str nameOfMaterial(const Str& item);
Str descOfMaterial(const Str& item);  // on a line of its own

int listLabels(UI::ListView& list, Npc& npc, const Str& part);  // how many there are

// Takes a result out of those that wait, with the draws that it brings.
Ref<DoQuenchingData> takeResult(Npc& npc, const Str& part, int index);

}  // namespace Tolvaran::BodyViews
