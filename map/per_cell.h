#pragma once

namespace Tolvaran {

[[noreturn]] void throwNoCell(int64_t key);

// One value for each cell, by its key. Keys come from scripts and saves, too: one that is no cell is an error.
template <class T>
class PerCell : public std::vector<T> {
 public:
  using std::vector<T>::vector;
  PerCell() = default;
  PerCell(std::vector<T> values) : std::vector<T>(std::move(values)) {}

  T& operator[](int64_t key) {
    if (size_t(key) >= this->size()) throwNoCell(key);
    return this->data()[key];
  }
  const T& operator[](int64_t key) const {
    if (size_t(key) >= this->size()) throwNoCell(key);
    return this->data()[key];
  }
};

}  // namespace Tolvaran
