#pragma once

namespace Tolvaran {

class Window;

// Notices that fly over everything don't count.
Window* topWindow();

}  // namespace Tolvaran
