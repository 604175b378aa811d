#pragma once
// The program's console: the standard streams, and whoever listens (an in-game console, the log, a test).
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Tolvaran {

enum class ConsoleKind { Message, Warning, Error };

namespace Console {
void write(ConsoleKind kind, std::string_view text);

// A terminal takes some characters for orders, to rename its window or to fill the clipboard. Texts of the program
// quote names and files of strangers, so these are written as one can read them: ^[ for the escape character.
std::string legible(std::string_view text);

using Listener = std::function<void(ConsoleKind, std::string_view)>;
int listen(Listener listener);  // gives a number to end it with
void unlisten(int id);
std::vector<std::string> lastErrors();  // for those who begin to listen; the oldest first
void forgetErrors();
}  // namespace Console

}  // namespace Tolvaran
