/*
 * Parses with pugixml, then gathers the text pieces of each element in its first text node, so
 * that readers of that node get them all.
 */
#include "core/xml/xml_document.h"

namespace Tolvaran {

namespace {

bool isText(pugi::xml_node node) { return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata; }

struct TextJoiner : pugi::xml_tree_walker {
  bool for_each(pugi::xml_node& node) override {
    if (node.type() != pugi::node_element) return true;
    const pugi::xml_node first = node.find_child(isText);
    std::string whole;
    for (pugi::xml_node child = first.next_sibling(); child;) {
      // Fetched before the child may be removed, as a removed node can't be asked for its
      // neighbour.
      const pugi::xml_node next = child.next_sibling();
      if (isText(child)) {
        // Filled only when a second piece turns up; a single piece is left untouched. "a<!-- x
        // -->b" becomes "ab".
        if (whole.empty()) whole = first.value();
        whole += child.value();
        node.remove_child(child);
      }
      child = next;
    }
    if (!whole.empty()) pugi::xml_node(first).set_value(whole.c_str());
    return true;
  }
};

}  // namespace

pugi::xml_parse_result parseXml(pugi::xml_document& document, std::string_view text) {
  const auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8);
  TextJoiner joiner;
  // Neither a comment nor a CDATA section can occur without "<!", so other texts are spared the
  // walk.
  if (result && text.find("<!") != text.npos) document.traverse(joiner);
  return result;
}

}  // namespace Tolvaran
