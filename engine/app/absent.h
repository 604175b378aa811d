#pragma once
// What flat pictures on a desktop have no use for. It can be asked for all the same, and answers "done" or "none".
#include "engine/draw/mesh.h"
#include "engine/draw/sprite.h"

namespace Tolvaran::Engine::Absent {

inline void vibrate(float /*seconds*/) {}

inline bool mergeMeshes(std::span<Mesh* const>) { return true; }  // done: the painter joins what it can
inline bool simplifyMesh(Mesh&, float /*quality*/) { return true; }
inline void addSpringBone(std::string_view /*bone*/, float /*stiffness*/) {}
inline std::vector<Ref<Sprite>> cutIntoDepthBands(Sprite& sprite) { return {&sprite}; }

inline void debugWindow(std::string_view /*title*/, const std::function<void()>& /*draw*/) {}
inline bool debugControlIsActive() { return false; }
inline void profilerMark(std::string_view /*name*/) {}

}  // namespace Tolvaran::Engine::Absent
