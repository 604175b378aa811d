#pragma once
#include "npc/population/npc_trait_defs.h"
#include "ui/bindings/UI_JuanzouPanel.h"

namespace Tolvaran {

class Npc;

// The experiences of somebody who is being made. They cost points, or give some back.
class ExperienceChoice : public Object {
  GAME_CLASS(ExperienceChoice)
 public:
  static constexpr const char* BornAnimal = "YaoGuai_Experiences0";

  Fn<bool(NpcExperienceDef*)> refuses;  // whether it can't be changed; it says why
  Action<NpcExperienceDef*> clicked;    // also a refused one
  Action<NpcExperienceDef*> changed;    // he has it now, or no longer

  explicit ExperienceChoice(UI::InGame::UI_JuanzouPanel* panel);
  void show(Npc* npc);
  bool ofMods = true;  // whether mods' experiences are offered, too
  void showState();
  Str textOf(NpcExperienceDef* experience) const;
  static Str inOneSize(const Str& text);  // as where the text has much room
  // Where he has been, and what it brought him.
  static Str storyOf(NpcExperienceDef& experience, Npc* npc);
  bool has(NpcExperienceDef* experience) const;
  const std::vector<NpcExperienceDef*>& offered() const { return offered_; }

 private:
  void showEntry(int index, UI::Element* item);
  void click(int index);
  void lightGroup(const Str& group, bool on);
  int GetMaxExpPoint() const;
  int spentPoints() const;
  Str obstacle(NpcExperienceDef& experience) const;  // why it is grey

  Ref<UI::InGame::UI_JuanzouPanel> panel_;
  Ref<Npc> npc_;
  std::vector<NpcExperienceDef*> offered_;
};

}  // namespace Tolvaran
