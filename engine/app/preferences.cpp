#include "engine/app/preferences.h"

#include <charconv>
#include <optional>
#include <sstream>

#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/text/escapes.h"
#include "engine/app/guarded.h"

namespace Tolvaran::Engine {

// One setting in a line: key, tab, value. Tabs and line ends in them are written as \t, \n and \\.
static std::string escaped(const std::string& text) {
  std::string out;
  for (char c : text) {
    if (c == '\\')
      out += "\\\\";
    else if (c == '\t')
      out += "\\t";
    else if (c == '\n')
      out += "\\n";
    else
      out += c;
  }
  return out;
}

static std::map<std::string, std::string> valuesIn(const std::string& text) {
  std::map<std::string, std::string> values;
  std::istringstream in(text);
  for (std::string line; std::getline(in, line);)
    if (auto tab = line.find('\t'); tab != line.npos)
      values[withoutEscapes(line.substr(0, tab))] = withoutEscapes(line.substr(tab + 1));
  return values;
}

void Preferences::open(const std::string& file) {
  file_ = file;
  values_.clear();
  changed_ = false;
  try {
    values_ = valuesIn(RecordFile::read(file).value_or(""));
  } catch (const std::exception& e) { KLog::Err("The preferences can't be read: {0}", e.what()); }
}

// What another machine has set since, if the player keeps his folders in step. What was changed here counts, and what
// only the other file lacks stays: it may be that of a new machine.
void Preferences::joinOthers() {
  const auto change = RecordFile::changeByOthers(file_);
  if (!change) return;
  const auto valueIn = [](const auto& values, const std::string& key) {
    const auto found = values.find(key);
    return found == values.end() ? std::nullopt : std::optional(found->second);
  };
  const auto before = valuesIn(change->before);
  for (auto& [key, value] : valuesIn(change->now))
    if (valueIn(values_, key) == valueIn(before, key)) values_[key] = value;
}

void Preferences::save() {
  if (!changed_ || file_.empty()) return;
  GameActs itself;  // with what the player has set, whoever wants it kept
  try {
    joinOthers();
    std::string text;
    for (auto& [key, value] : values_) text += escaped(key) + '\t' + escaped(value) + '\n';
    RecordFile::write(file_, text);
    changed_ = told_ = false;
  } catch (const std::exception& e) {
    KLog::Err("The preferences can't be written: {0}", e.what());
    if (onUnwritten && !std::exchange(told_, true)) onUnwritten(file_, e);
  }
}

// Scripts can't change preferences: the change would outlast the mod that made it.
static void leaveToPlayer() {
  if (ScriptActs::now()) throw std::runtime_error("the settings of the program are not for scripts to change");
}

void Preferences::set(const std::string& key, std::string value) {
  if (auto known = values_.find(key); known != values_.end() && known->second == value) return;
  leaveToPlayer();
  values_[key] = std::move(value);
  changed_ = true;
}

void Preferences::set(const std::string& key, float value) {
  char digits[32];
  auto end = std::to_chars(digits, digits + 32, value).ptr;
  set(key, std::string(digits, end));
}

void Preferences::remove(const std::string& key) {
  leaveToPlayer();
  changed_ |= values_.erase(key) > 0;
}

void Preferences::clear() {
  leaveToPlayer();
  changed_ |= !values_.empty();
  values_.clear();
}

template <class N>
static N number(const std::string* text, N otherwise) {
  N value;
  return text && std::from_chars(text->data(), text->data() + text->size(), value).ec == std::errc() ? value
                                                                                                     : otherwise;
}

int Preferences::getInt(const std::string& key, int otherwise) {
  auto found = values_.find(key);
  return number(found == values_.end() ? nullptr : &found->second, otherwise);
}

float Preferences::getFloat(const std::string& key, float otherwise) {
  auto found = values_.find(key);
  return number(found == values_.end() ? nullptr : &found->second, otherwise);
}

std::string Preferences::getText(const std::string& key, const std::string& otherwise) {
  auto found = values_.find(key);
  return found == values_.end() ? otherwise : found->second;
}

}  // namespace Tolvaran::Engine
