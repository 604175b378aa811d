/*
 * Splits points in time into calendar parts and writes them by a form. formatDate goes through the
 * form run by run, a run being one sign repeated.
 */
#include "core/text/date.h"

namespace Tolvaran {

static time_t wholeSeconds(std::chrono::system_clock::time_point time) {
  // Rounds down, also before 1970: half a second before the epoch is second -1, not 0.
  return std::chrono::system_clock::to_time_t(std::chrono::floor<std::chrono::seconds>(time));
}

std::tm localTime(std::chrono::system_clock::time_point time) {
  time_t seconds = wholeSeconds(time);
  std::tm parts{};
  localtime_r(&seconds, &parts);
  return parts;
}

std::tm universalTime(std::chrono::system_clock::time_point time) {
  time_t seconds = wholeSeconds(time);
  std::tm parts{};
  gmtime_r(&seconds, &parts);
  return parts;
}

std::string formatDate(std::chrono::system_clock::time_point time, std::string_view form) {
  return formatDate(localTime(time), form);
}

std::string formatDate(const std::tm& t, std::string_view form) {
  auto part = [&](char c) {
    switch (c) {
      case 'y': return t.tm_year + 1900;
      case 'M': return t.tm_mon + 1;
      case 'd': return t.tm_mday;
      case 'H': return t.tm_hour;
      case 'm': return t.tm_min;
      case 's': return t.tm_sec;
    }
    // No part of a date: the caller copies the run unchanged.
    return -1;
  };
  std::string text;
  for (size_t i = 0; i < form.size();) {
    size_t end = std::min(form.find_first_not_of(form[i], i), form.size());
    int value = part(form[i]);
    if (value < 0) {
      text.append(form, i, end - i);
    } else {
      std::string digits = std::to_string(value);
      // The run's length is a least width and cuts nothing: in March, M gives 3 and MM gives 03,
      // but yy still gives all four digits of the year.
      if (digits.size() < end - i) digits.insert(0, end - i - digits.size(), '0');
      text += digits;
    }
    i = end;
  }
  return text;
}

}  // namespace Tolvaran
