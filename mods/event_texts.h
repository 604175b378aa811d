#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Tolvaran {

class KTabObject;

// What is wrong with sParam1 to sParam4 of an event, whose meaning hangs on its class. lackOf(name, folder) says what
// Settings/ lacks; an empty text means that it is there.
using LackOf = std::function<std::string(std::string_view name, std::string_view folder)>;
std::vector<std::string> faultsOfEventTexts(const KTabObject& events, int row, const LackOf& lackOf);

}  // namespace Tolvaran
