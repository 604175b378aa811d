/*
 * Puts marks into a text while it is written and replaces them at the end. text() and json() store
 * a function and return a mark with its index; complete() finds the marks, runs their functions
 * and splices in the answers. Instances nest through outer_, and the innermost collects.
 */
#include "core/script/asked_last.h"

#include <map>
#include <random>

#include "core/json/json_writer.h"
#include "core/script/faults.h"

namespace Tolvaran {

AskedLast::AskedLast() : outer_(now_) {
  std::random_device random;
  mark_ = "asked last " + std::to_string(uint64_t(random()) << 32 | random()) + " ";
  now_ = this;
}

Str AskedLast::json(std::function<std::string()> ask, size_t longest) {
  now_->asked_.push_back({std::move(ask), longest});
  return now_->mark_ + std::to_string(now_->asked_.size() - 1);
}

Str AskedLast::text(const std::function<Str()>& ask, size_t longest) {
  if (!now_) return ask();
  return json(
      [ask] {
        const Str text = ask();
        JsonWriter out;
        if (!text.isNull()) out.text(text);
        return std::string(out.str());
      },
      longest);
}

std::string AskedLast::complete(std::string_view written, const std::function<void(const std::string& why)>& lost) {
  constexpr size_t Long = 1 << 10, Most = 120 << 20;  // nobody reads a file of more than 128 MB
  // From here on, functions that call text() no longer add to asked_, whose elements are referred
  // to below.
  now_ = outer_;
  const std::string begin = '"' + mark_;
  std::map<size_t, std::string> values;  // those that are written: others were taken back
  std::vector<std::pair<size_t, size_t>> places;
  for (size_t at = 0; (at = written.find(begin, at)) != written.npos; at += begin.size()) {
    const size_t number = std::strtoull(written.data() + at + begin.size(), nullptr, 10);
    places.emplace_back(at, number);
    // Makes an empty entry, so a mark that stands twice is still asked once.
    values[number];
  }
  size_t size = written.size();
  for (auto& [number, value] : values) {
    auto& [ask, longest] = asked_[number];
    try {
      Faults::contain([&] { value = ask(); });
      // Values of up to 1024 bytes are kept even when the total is beyond Most.
      if (value.size() > longest || (value.size() > Long && size + value.size() > Most))
        throw std::length_error("it is too long");
    } catch (const std::exception& e) {
      lost(e.what());
      value.clear();
    }
    size += value.size();
  }

  std::string whole;
  whole.reserve(size);
  size_t from = 0;
  for (auto& [at, number] : places) {
    whole += written.substr(from, at - from);
    // Skips the mark with both its quotes, since the value is JSON and brings its own.
    from = written.find('"', at + 1) + 1;
    whole += values[number].empty() ? "null" : values[number];
  }
  return whole += written.substr(from);
}

}  // namespace Tolvaran
