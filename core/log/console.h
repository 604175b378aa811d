#pragma once
// The program's console: the standard streams, and whoever listens (an in-game console, the log, a test).
#include <functional>
#include <string_view>

namespace Tolvaran {

enum class ConsoleKind { Message, Warning, Error };

namespace Console {
void write(ConsoleKind kind, std::string_view text);

using Listener = std::function<void(ConsoleKind, std::string_view)>;
int listen(Listener listener);  // gives a number to end it with
void unlisten(int id);
}  // namespace Console

}  // namespace Tolvaran
