/*
 * Cuts a text at its blank lines, fills a pooled list with one row for each piece and returns the
 * pieces.
 */
#include "ui/windows/notices/paragraphs.h"

#include "core/text/string_util.h"
#include "ui/bindings/UI_IllustratedHandbookTxt.h"
#include "ui/bindings/UI_UpdateContext.h"

namespace Tolvaran {

List<Str> showParagraphs(UI::ListView* list, const Str& text) {
  auto paragraphs = List<Str>::make();
  list->removeChildrenToPool();
  if (text.empty()) return paragraphs;
  constexpr std::string_view Break = "\n\n";
  std::string rest = replaceAll(text.str(), "\r\n", "\n");
  // "a\n\nb" gives "a" from 0 and "b" from 3; then no break is found and npos ends the loop.
  for (size_t at = 0; at != rest.npos;) {
    size_t end = rest.find(Break, at);
    paragraphs.Add(rest.substr(at, end - at));
    at = end == rest.npos ? end : end + Break.size();
  }
  for (auto& paragraph : paragraphs)
    as<UI::InGame::UI_UpdateContext>(list->addItemFromPool())->m_content->set_title(paragraph + "\n\n");
  list->scrollToView(0);
  return paragraphs;
}

}  // namespace Tolvaran
