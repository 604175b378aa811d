#pragma once

namespace Tolvaran {

class Window;
namespace UI {
class Element;
}

void hearEnter(Window* window);  // in each frame of a window

// While the window is on top, Enter stands for a click on its button. Other windows listen to their `Submit`.
void enterPresses(Window* window, UI::Element* button);

}  // namespace Tolvaran
