#pragma once
#include "engine/draw/texture.h"

namespace Tolvaran::UI {

class Element;

// An element with all it holds as a picture, whether it is on the screen or not. None without graphics.
std::optional<Engine::Image> snapshot(Element& element, float pixelsPerUnit = 2);
bool saveSnapshot(Element& element, const std::string& file, float pixelsPerUnit = 2);

}  // namespace Tolvaran::UI
