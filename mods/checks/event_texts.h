#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Tolvaran {

class KTabObject;

// What is wrong with sParam1 to sParam4 of an event, whose meaning hangs on its class. lackOf(name, folder) says what
// Settings/ lacks, with a hint; an empty text means that it is there. isThere only looks.
using LackOf = std::function<std::string(std::string_view name, std::string_view folder)>;
using IsThere = std::function<bool(std::string_view name, std::string_view folder)>;
std::vector<std::string> faultsOfEventTexts(const KTabObject& events, int row, const LackOf& lackOf,
                                            const IsThere& isThere);

}  // namespace Tolvaran
