#pragma once
// What is heard from a place on the map: softer with the distance from the camera, and with its height.

namespace Tolvaran {

namespace Engine {
struct Voice;
}

struct MapSounds {
  // A path without a sound of its own stands for one of PATH1 to PATH3. Null: nothing is heard.
  static std::shared_ptr<Engine::Voice> play(const Str& path, Vec2 picture, float volume = 1, float pitch = 1);
  static void end(std::shared_ptr<Engine::Voice>& sound);
  // 0 to 1, for a camera of this size that looks at a place so many cells away
  static float loudness(float away, float cameraSize);
};

}  // namespace Tolvaran
