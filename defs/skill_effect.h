#pragma once
// The numbered effects. Spells keep the numbers, so they are chosen alike with and without a screen.

namespace Tolvaran {

enum class g_emElementKind;
enum class g_emFightSkillTargetTeam;
enum class g_emSkillShape;

struct SkillEffect {
  Str Path;
  g_emSkillShape Shape;
  g_emFightSkillTargetTeam Feel;
  g_emElementKind Element;
  bool Color;  // it takes that of its element

  static const SkillEffect* find(int id);
  // An effect that suits a spell, or else a plainer one; 0 if there is none. `draw`, from 0 to 1, chooses among
  // several.
  static int pick(g_emSkillShape shape, g_emFightSkillTargetTeam feel, g_emElementKind element, float draw);
};

}  // namespace Tolvaran
