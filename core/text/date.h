#pragma once
// Dates as players and files read them: formatDate(now, "yyyy-MM-dd HH:mm:ss").
#include <chrono>
#include <ctime>
#include <string>
#include <string_view>

namespace Tolvaran {

std::tm localTime(std::chrono::system_clock::time_point time);
std::tm universalTime(std::chrono::system_clock::time_point time);

// Runs of y M d H m s stand for the parts of the local time, two or more letters for leading zeros; the rest stays.
std::string formatDate(std::chrono::system_clock::time_point time, std::string_view form);
std::string formatDate(const std::tm& time, std::string_view form);

}  // namespace Tolvaran
