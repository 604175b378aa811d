#pragma once
// Tables of texts are written in Chinese and put into the player's language whenever that is read.
//   const List<Str> GameDefine::ClueType = translated(List<Str>{"参与动机", "参与者", "证据"});

namespace Tolvaran {

void keepText(const Str& chinese, std::function<Str&()> place);
inline void keepText(Str& text) {
  keepText(text, [&text]() -> Str& { return text; });
}
// What a script did to a table is taken back, and its texts then lie elsewhere.
inline void keepText(const List<Str>& texts) {
  for (int i = 0; i < texts.Count(); ++i) keepText(texts[i], [texts, i]() -> Str& { return texts[i]; });
}
template <class K>
void keepText(const Dict<K, Str>& texts) {
  for (auto& [key, text] : texts) keepText(text, [texts = texts, key = key]() mutable -> Str& { return texts[key]; });
}
template <class T>
void keepText(const List<List<T>>& tables) {
  for (auto& texts : tables) keepText(texts);
}
template <class K, class T>
void keepText(const Dict<K, List<T>>& tables) {
  for (auto& [key, texts] : tables) keepText(texts);
}
template <class Table>
Table translated(Table table) {
  keepText(table);
  return table;
}

}  // namespace Tolvaran
