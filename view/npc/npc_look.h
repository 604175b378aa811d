#pragma once
#include "engine/figures/figure.h"

namespace Tolvaran {

class FlatModel;
class ItemThing;
class Npc;
enum class g_emNpcSex;

// The figure that shows somebody as he is now.
Engine::Figure figureOf(Npc& npc);
std::shared_ptr<const FlatModel> flatModelOf(Npc& npc);  // if a mod brings his figure
// Somebody in clothes and trousers of this model, made of cloth.
Engine::Figure dressedIn(int model, g_emNpcSex sex, Engine::PersonLook look);
bool isPerson(Npc& npc);        // or an animal, as far as its looks go
Color tintOf(Npc& npc);         // of puppets and of the dead
Color32 colorOfSide(Npc& npc);  // friend or foe, where a figure doesn't tell it

// What a person has on for the moment
struct Worn {
  std::string onBack;  // a tool's picture
  bool eyesClosed = false, quilt = false;
  bool pair = false;                  // two of what is on the back
  Color32 color{255, 255, 255, 255};  // of what is on the back
};
void wear(Engine::Figure& person, const Worn& worn);

// The picture of somebody's weapon; empty for bare hands and claws.
std::string toolOf(ItemThing& weapon);
Color32 colorOfTool(ItemThing& weapon);  // white if its picture has colours of its own
// Which of the tools in people's hands stands for a thing; empty: none is seen.
std::string toolFor(std::string_view name);
// The same for the model that a weapon's definition names.
std::string toolOfModel(const Str& path);

}  // namespace Tolvaran
