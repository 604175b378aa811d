#pragma once
// Tables of texts are written in Chinese and put into the player's language when it is set.
//   const List<Str> GameDefine::ClueType = translated(List<Str>{"参与动机", "参与者", "证据"});

namespace Tolvaran {

void keepText(Str& place);
template <class T>
void keepText(const List<T>& texts) {
  for (auto& text : texts) keepText(text);
}
template <class K, class V>
void keepText(const Dict<K, V>& texts) {
  for (auto& [key, text] : texts) keepText(text);
}
template <class Table>
Table translated(Table table) {
  keepText(table);
  return table;
}

}  // namespace Tolvaran
