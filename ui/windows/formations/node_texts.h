#pragma once
// What there is to say about one kind of node.
#include "ui/windows/formations/ui_zhen_node_extension.h"

namespace Tolvaran {

class Zhen;

struct NodeTexts {
  Str slots;  // what each gives, and whether it is linked
  Str suits;  // empty for a node that belongs to none

  static NodeTexts of(ZhenNodeDef& def, Npc* holder, const ZhenNodeTipInfo& place);
};

void useLightLetters(UI::RichTextField* text);  // the common text components are made for paper

// Words that a text marks with <ti> explain themselves under the pointer, by the formation that is shown just then.
void explainValues(UI::RichTextField* text, const Fn<Zhen*()>& shown);

}  // namespace Tolvaran
