#pragma once

namespace Tolvaran {

struct SceneNameDef {
  static constexpr const char* Debug = "Debug";
  static constexpr const char* MainMenu = "MainMenu";
  static constexpr const char* GameWorld = "GameWorld";
  static constexpr const char* FightWorld = "FightWorld";
  static constexpr const char* LoadScene = "LoadScene";
  static constexpr const char* RPGWorld = "RPGWorld";
};

// A script may send the party to a map, and there to the next one. Throws when it does so again and again before the
// player can do anything: he couldn't even leave the game.
void leaveTimeToPlayer();

// Defines the scenes of maps and the one between two scenes. The menu's is defined by the interface.
void defineGameScenes();

struct LoadScene {
  static void LoadLevel(const Str& name);  // through the scene between
  static Str nextSceneName;
};

}  // namespace Tolvaran
