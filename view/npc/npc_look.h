#pragma once
#include "engine/figures/figure.h"

namespace Tolvaran {

class FlatModel;
class Npc;

// The figure that shows somebody as he is now.
Engine::Figure figureOf(Npc& npc);
std::shared_ptr<const FlatModel> flatModelOf(Npc& npc);  // if a mod brings his figure
bool isPerson(Npc& npc);                                 // or an animal, as far as its looks go
Color tintOf(Npc& npc);                                  // of puppets and of the dead

// What a person has on for the moment
struct Worn {
  std::string onBack;  // a tool's picture
  bool eyesClosed = false, quilt = false;
};
void wear(Engine::Figure& person, const Worn& worn);
void wearCuts(Engine::Figure& person, int clothes, int trousers);  // as definitions number them; 0: plain

// Which of the tools in people's hands stands for a thing; empty: none is seen.
std::string toolFor(std::string_view name);
// The same for the model that a weapon's definition names.
std::string toolOfModel(const Str& path);

}  // namespace Tolvaran
