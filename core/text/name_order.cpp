#include "core/text/name_order.h"

#include <unicode/coll.h>

#include <memory>

namespace Tolvaran {

std::string placeAmongNames(std::string_view name) {
  // The order for Chinese keeps letters as other languages have them, so that it serves each of the game's.
  static const std::unique_ptr<icu::Collator> order = [] {
    UErrorCode state = U_ZERO_ERROR;
    std::unique_ptr<icu::Collator> made(icu::Collator::createInstance(icu::Locale::getChinese(), state));
    return U_SUCCESS(state) ? std::move(made) : nullptr;
  }();
  if (!order) return std::string(name);
  const auto text = icu::UnicodeString::fromUTF8(icu::StringPiece(name.data(), int32_t(name.size())));
  std::string key(size_t(order->getSortKey(text, nullptr, 0)), '\0');
  order->getSortKey(text, reinterpret_cast<uint8_t*>(key.data()), int32_t(key.size()));
  return key;
}

}  // namespace Tolvaran
