/*
 * Turns XML text into an object of a given class. The text is parsed into a pugixml tree, then
 * record fills the members by way of XmlForm, and value, items and add call each other down the
 * tree. Faults go one of two ways: outside a definition they are thrown as XmlError and end the
 * reading, while inside one they are told to XmlFaults and that definition alone is left out. The
 * depth, the definition at hand and its faultiness are shared by the methods, so soundOrNull has
 * to set and clear them around each definition.
 */
#include <cstring>

#include "core/state/raised.h"
#include "core/tables/members.h"
#include "core/tables/storage.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "core/xml/xml.h"
#include "core/xml/xml_document.h"
#include "core/xml/xml_element.h"
#include "core/xml/xml_faults.h"
#include "core/xml/xml_form.h"

namespace Tolvaran {

namespace {

// Bounds the recursion of record and element, which would otherwise go as deep as the file is
// nested.
constexpr int DEEPEST = 100;

// Anything that isn't a number counts as 0, so that the limits in isBeyondUse let it pass.
double numberAt(const Type& type, const void* place) {
  const Value value = isNumber(type.kind) ? load(type, place) : Value();
  return value.isNull() ? 0 : value.toDouble();
}

// Whether a member counts things or repetitions. Such numbers have a lower limit: millions would keep the game busy for
// hours.
bool isCount(std::string_view name) {
  constexpr std::string_view Counts[] = {"Count", "count", "Num", "Times", "Radius", "SkillPoint", "ClusterSize"};
  return std::ranges::any_of(Counts, [&](auto part) { return name.find(part) != name.npos; });
}

class XmlReader {
 public:
  XmlReader(std::string_view text, std::string_view source) : text_(text), source_(source) {}

  Ref<Object> root(const Class* type, std::string_view name) {
    pugi::xml_document document;
    const auto result = parseXml(document, text_);
    // The cases with a message of their own must come before the general test below, which catches
    // them too.
    if (result.status == pugi::status_end_element_mismatch)
      failAt(result.offset, openBefore(size_t(result.offset)) + " isn't closed, or its end is misspelt");
    if (result.status == pugi::status_unrecognized_tag)
      failAt(result.offset, "no element begins here; in a text, < is written &lt;");
    if (result.status == pugi::status_bad_attribute)
      failAt(result.offset, "an attribute is written as Name=\"Bell\", with straight quotes");
    if (!result) failAt(result.offset, result.description());
    const pugi::xml_node node = document.document_element();
    const bool isOfDefs = name == "Defs" && std::string_view(node.name()).ends_with(name);  // as "TerrainDefs"
    if (node.name() != name && node.name() != type->shortName() && !isOfDefs)
      fail(node, "expected the element " + std::string(name));
    return record(node, type);
  }

 private:
  // The innermost element that is open where the text goes wrong, and the line where it begins: often far above.
  std::string openBefore(size_t end) const {
    // Stops the search short of the end tag at fault. If its "</" is at 10, the offset of its name
    // is 12, and 10 + 2 < 12 is false, so that tag doesn't close anything here.
    constexpr size_t EndMark = 2;  // "</" of the end that doesn't fit
    std::vector<size_t> open;
    for (size_t at = text_.find('<'); at < text_.size() && at + EndMark < end; at = text_.find('<', at + 1)) {
      const std::string_view rest = text_.substr(at);
      if (rest.starts_with("<!--") || rest.starts_with("<![CDATA[")) {
        // Jumps over comments and CDATA, whose tags open nothing. The limit to the text's size
        // matters when the closing mark is missing: npos + 1 would be 0 and the search would start
        // all over.
        at = std::min(text_.find(rest[2] == '-' ? "-->" : "]]>", at), text_.size());
      } else if (rest.starts_with("</")) {
        if (!open.empty()) open.pop_back();
      } else if (const size_t close = rest.find('>'); close != rest.npos && rest[close - 1] != '/' && rest[1] != '?') {
        open.push_back(at);
      }
    }
    if (open.empty()) return "an element";
    const std::string_view tag = text_.substr(open.back());
    const auto line = std::count(text_.begin(), text_.begin() + ptrdiff_t(open.back()), '\n') + 1;
    return std::string(tag.substr(0, tag.find_first_of(" \t\r\n/>"))) + "> of line " + std::to_string(line);
  }

  std::string at(ptrdiff_t offset, const std::string& what) const {
    const std::string_view before = text_.substr(0, std::max<ptrdiff_t>(offset, 0));
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    return source_ + ":" + std::to_string(line) + ": " + what;
  }
  [[noreturn]] void failAt(ptrdiff_t offset, const std::string& what) const { throw XmlError(at(offset, what)); }
  [[noreturn]] void fail(pugi::xml_node node, const std::string& what) const { failAt(node.offset_debug(), what); }

  // The stricter checks hold only while faults are gathered and isParameter is set. Otherwise
  // unknown names are passed over in silence. Callers must ask this before the tellUnknown below,
  // which uses XmlFaults::now() untested.
  static bool tellsUnknown() { return XmlFaults::now() && XmlFaults::now()->isParameter; }
  void tellUnknown(pugi::xml_node node, std::string_view owner, std::string_view name, std::string_view hint) const {
    std::string fault = definition_.empty() ? "" : definition_ + ": ";
    fault.append(owner).append(" has no ").append(name).append(hint);
    XmlFaults::now()->tell(at(node.offset_debug(), fault));
  }
  // "; it belongs in <Plant>" if another part of the definition has such an element. What could have been meant as a
  // free parameter has its place only within a part that is there, or that the definition's Type asks for.
  std::string homeOf(std::string_view name, bool free) const {
    // The order matters, since the values are compared: a later one is a better place for the
    // element.
    enum Nearness { Elsewhere, InOneThatIsThere, OfTheType, IsThere };
    struct Part {
      const Class* type;
      pugi::xml_node node;
      std::string path;
      Nearness nearness;
    };
    constexpr size_t Most = 300;  // some parts contain others of their kind
    const std::string_view kind = definitionNode_.attribute("Type").value();
    // Searches breadth first, with the vector as its queue: parts found on the way are put at the
    // end and looked at in turn.
    std::vector<Part> parts{{definitionType_, definitionNode_, {}, IsThere}};
    std::string home;
    // With -1 even a part that is Elsewhere can win. For a free name the start is Elsewhere
    // itself, so only something nearer is worth naming.
    int nearest = free ? Elsewhere : -1;
    for (size_t i = 0; i < parts.size() && i < Most; ++i) {
      // A copy, since the push_back below may move the vector's contents.
      const Part part = parts[i];
      if (!part.type || part.type == XmlElement::classInfo()) continue;
      const XmlForm& form = XmlForm::of(part.type);
      // Only a nearer part replaces the one found, so among equals the first wins, which is the
      // one nearest to the top.
      if (part.nearness > nearest && form.elements.contains(name)) {
        nearest = part.nearness;
        home = "; it belongs " +
               (i == 0 ? "directly in <" + std::string(definitionNode_.name()) + ">" : "in " + part.path);
      }
      for (const XmlForm::Field& field : form.fields) {
        if (field.place != XmlForm::Place::Element) continue;
        const Type* type = field.member->type;
        pugi::xml_node node = part.node.child(field.name);
        std::string path = part.path + "<" + field.name + ">";
        if (type->kind == Kind::List && !field.flat) {
          // Of a list, only the first item that is there stands for all. The path names both
          // elements, as "<parts><li>".
          node = node.child(field.item);
          path.append("<").append(field.item).append(">");
        }
        if (type->kind == Kind::List) type = type->element;
        if (type->kind != Kind::Object) continue;
        // The definition's Type attribute can name one of its direct parts, which then counts as
        // asked for even if it is absent. Parts below a present or asked-for one rank next.
        const bool ofType = i == 0 && kind == field.name, within = i > 0 && part.nearness >= OfTheType;
        parts.push_back({type->getClass(), node, path,
                         node     ? IsThere
                         : ofType ? OfTheType
                         : within ? InOneThatIsThere
                                  : Elsewhere});
      }
    }
    return home;
  }
  void tellUnknown(pugi::xml_node node, const Class* type, std::string_view name, XmlForm::Place place) const {
    if (!tellsUnknown()) return;
    const XmlForm& form = XmlForm::of(type);
    const bool free = form.rest && place == XmlForm::Place::Element;
    // Classes without GetParam read all that they have beside their members themselves.
    if (free && (!type->findMethod("GetParam") || XmlFaults::now()->isParameter(name))) return;
    const auto known = form.names(place);
    // The hints are tried from the most precise to the broadest: a similar name, then another part
    // where the name fits, then a list of what there is, if that has no more than 12 names.
    std::string hint = didYouMean(name, known);
    if (hint.empty() && place == XmlForm::Place::Element) hint = homeOf(name, free);
    if (hint.empty()) hint = choiceOf(known, 12, "; it has ", " and ");
    tellUnknown(node, type->shortName(), name, hint);
  }

  // Nobody finds it.
  void tellNameless(pugi::xml_node node, const Class* type) const {
    if (!tellsUnknown() || type == XmlElement::classInfo()) return;
    const XmlForm::Field* name = XmlForm::of(type).attribute("Name");
    if (name && name->member->type->kind == Kind::Text)
      XmlFaults::now()->tell(at(node.offset_debug(), "a " + std::string(type->shortName()) + " without a Name"));
  }

  // Makes the object and fills it from attributes, then the node's own text, then its child
  // elements. The depth is only lowered at the end, so after an exception soundOrNull must put it
  // back.
  Ref<Object> record(pugi::xml_node node, const Class* type) {
    Ref<Object> o = type ? type->create() : nullptr;
    if (!o) fail(node, "the class of " + std::string(node.name()) + " cannot be made");
    if (++depth_ > DEEPEST) fail(node, "nested too deeply");
    const XmlForm& form = XmlForm::of(type);
    for (pugi::xml_attribute attribute : node.attributes()) {
      const XmlForm::Field* field = form.attribute(attribute.name());
      // A plain value may be written as an attribute although its place is an element: <Plant
      // Size="2"> then reads like <Plant><Size>2</Size></Plant>.
      if (!field) field = form.plainElement(attribute.name());
      if (field)
        text(node, attribute.name(), attribute.value(), *field->member, o);
      else
        tellUnknown(node, type, attribute.name(), XmlForm::Place::Attribute);
    }
    if (form.ownText) text(node, node.name(), node.text().get(), *form.ownText->member, o);

    std::vector<const XmlForm::Field*> given;
    // Moves on with each element found, so that a file in the order of declaration is matched
    // without the map.
    size_t next = 0;
    for (pugi::xml_node child : node.children()) {
      if (child.type() != pugi::node_element) continue;
      const XmlForm::Field* field = form.element(child.name(), next);
      if (!field) {
        tellUnknown(child, type, child.name(), XmlForm::Place::Element);
        // What has no member of its own goes into the rest, if the class has one, whether or not
        // it was told as unknown.
        if (form.rest) add(child, *form.rest->member->type, form.rest->member->place(o));
        continue;
      }
      const Type& type = *field->member->type;
      void* place = field->member->place(o);
      // Must be tested before the kind: the child is itself one item of the list here, not an
      // element around the items.
      if (field->flat) {
        add(child, type, place);
      } else if (type.kind == Kind::List || type.kind == Kind::Set) {
        items(child, type, place, field->item);
      } else if (std::find(given.begin(), given.end(), field) == given.end()) {  // the first of several counts
        given.push_back(field);
        value(child, type, place);
      }
    }
    if (inDefinition_ && tellsUnknown()) noteGaps(node, o);
    --depth_;
    return o;
  }

  void text(pugi::xml_node node, const char* name, const char* text, const Member& member, Object* o) {
    constexpr size_t LongestName = 200;  // it stands in saves with each piece
    if (tellsUnknown() && std::string_view(name) == "Name" && charCount(text) > LongestName)
      fail(node, "a name of more than 200 letters");
    // The order counts: readValues writes the member, and isBeyondUse then judges what was
    // written.
    if (!readValues(*member.type, text, member.place(o)) || isBeyondUse(name, *member.type, member.place(o)) ||
        (std::string_view(name) == "Class" && isNoClass(text)))
      refuse(node, name, text, *member.type);
  }
  // A mod's "1,5" would be fifteen: commas separate thousands.
  static bool readOne(const Type& type, std::string_view text, void* place) {
    const size_t comma = tellsUnknown() && isNumber(type.kind) ? text.rfind(',') : text.npos;
    // Takes the digits after the last comma, which must be exactly three. In "1,500" the comma is
    // at 1 and the digits end at 5, and 5 - 1 is the length of ",000"; "1,5" gives 2 and is
    // refused. "1,500.5" passes, as the digits end at the point.
    const size_t end = text.find_first_not_of("0123456789", comma == text.npos ? 0 : comma + 1);
    if (comma != text.npos && std::min(end, text.size()) - comma != sizeof ",000" - 1) return false;
    return readText(type, text, place);
  }
  // Those of a list stand in an attribute with blanks between them.
  bool readValues(const Type& type, std::string_view text, void* place) {
    if (type.kind != Kind::List) return readOne(type, text, place);
    Container* list = containerAt(type, place);
    // Several blanks in a row give empty pieces, which are skipped. Items read before a bad one
    // stay in the list.
    for (std::string_view value : splitText(text, " "))
      if (!value.empty() && !readOne(*type.element, value, list->add(nullptr))) return false;
    return true;
  }
  // In a mod
  static bool isBeyondUse(std::string_view name, const Type& type, const void* place) {
    constexpr double MostCounted = 1e6, Most = 1e15;
    if (!tellsUnknown()) return false;
    if (const EnumInfo* info = type.getEnum(); info && !info->mayBe(load(type, place).toWhole())) return true;
    const double number = numberAt(type, place);
    // Written as a negation so that NaN is refused too, for which each comparison is false. A
    // Count of 2000000 is beyond use, while the same number passes in a member that doesn't count.
    return !(number <= (isCount(name) ? MostCounted : Most));
  }
  // Orders and pastimes name theirs in an attribute, jobs in an element. The element Class of a place is a script's.
  static bool isNoClass(const std::string& name) {
    // An empty name passes, as it names no class that could be missing. Upper and lower case make
    // no difference.
    return tellsUnknown() && !name.empty() && !findClassIgnoringCase("Tolvaran." + name);
  }
  // "; it may be None, Food or Drink" if there are few to choose from, else nothing
  static std::string choiceOf(const std::vector<std::string_view>& known, size_t few,
                              std::string_view start = "; it may be ", std::string_view last = " or ") {
    std::string choice;
    // The condition on the size gives an empty text when there are too many. Testing for the first
    // before the last lets a single name follow `start`.
    for (size_t i = 0; known.size() <= few && i < known.size(); ++i)
      choice.append(i == 0 ? start : i + 1 == known.size() ? last : ", ").append(known[i]);
    return choice;
  }
  // "0.2" of "20%"
  static std::string shareOf(std::string_view text, const Type& type) {
    // Whole numbers get no share, since 0.2 would be no value for them either.
    if ((type.kind != Kind::Float && type.kind != Kind::Double) || !text.ends_with('%')) return {};
    const auto percent = parseNumber<double>(text.substr(0, text.size() - 1));
    return percent ? formatText("{0:0.####}", *percent / 100) : std::string();
  }
  // Whoever mends a definition wants to hear of all that is wrong in it.
  void refuse(pugi::xml_node node, const char* name, const char* text, const Type& type) {
    std::string fault = "\"" + std::string(text) + "\" is no value for " + name;
    if (const EnumInfo* info = type.getEnum()) {
      std::vector<std::string_view> known;
      for (int i = 0; i < info->count; ++i) known.push_back(info->values[i].first);
      const std::string nearest = didYouMean(text, known);
      constexpr size_t Most = 40;  // kinds of items: nobody can guess them
      fault += nearest.empty() ? choiceOf(known, Most) : nearest;
    } else if (const auto share = shareOf(text, type); !share.empty()) {
      fault += "; it must be a number, as " + share;
    } else if (isNumber(type.kind) &&
               (!std::strpbrk(text, "0123456789") ||
                std::ranges::any_of(std::string_view(text), [](unsigned char c) { return std::isalpha(c); }))) {
      fault += "; it must be a number";
    } else if (isNumber(type.kind) && std::strchr(text, ',')) {
      fault += "; it must be a number without a comma, as 1.5";
    } else if (isWhole(type.kind) && std::strchr(text, '.')) {
      fault += "; it must be a whole number";
    }
    if (!inDefinition_) fail(node, fault);
    isFaulty_ = true;
    tellLeftOut(at(node.offset_debug(), fault));
  }

  void value(pugi::xml_node node, const Type& type, void* place) {
    if (type.kind == Kind::Object) {
      *static_cast<Ref<Object>*>(place) = object(node, type);
    } else if (type.kind == Kind::List || type.kind == Kind::Set) {
      items(node, type, place, "li");
    } else if (const XmlParts parts = partsOf(type); parts.count) {
      for (int i = 0; i < parts.count; ++i) {
        // Parts that aren't given keep what they had, so <y>3</y> alone changes only y. Each part
        // lies i sizes into the value: with floats of 4 bytes, z is at 8.
        const pugi::xml_node part = node.child(parts.names[i]);
        if (part) value(part, *parts.type, static_cast<char*>(place) + i * parts.type->size);
      }
    } else if (!readOne(type, node.text().get(), place) || isBeyondUse(node.name(), type, place) ||
               (std::string_view(node.name()) == "DriverClass" && isNoClass(node.text().get()))) {
      refuse(node, node.name(), node.text().get(), type);
    }
  }

  Ref<Object> object(pugi::xml_node node, const Type& type) {
    const Class* c = type.getClass();
    return c == XmlElement::classInfo() ? element(node) : record(node, c);
  }

  // Keeps the node as a tree of XmlElements with names, texts and attributes, without asking any
  // form, so no name in it can be unknown.
  Ref<Object> element(pugi::xml_node node) {
    if (++depth_ > DEEPEST) fail(node, "nested too deeply");
    auto kept = make<XmlElement>();
    kept->Name = node.name();
    kept->InnerText = node.text().get();
    for (pugi::xml_attribute attribute : node.attributes()) {
      auto keptAttribute = make<XmlElement>();
      keptAttribute->Name = attribute.name();
      keptAttribute->InnerText = attribute.value();
      kept->Attributes.Add(keptAttribute);
    }
    for (pugi::xml_node child : node.children()) {
      if (child.type() == pugi::node_element) kept->ChildNodes.Add(static_cast<XmlElement*>(element(child).get()));
    }
    --depth_;
    return kept;
  }

  // Makes the container on first use and gives back the same one afterwards, so that repeated
  // elements add to it.
  Container* containerAt(const Type& type, void* place) {
    auto& container = *static_cast<Ref<Container>*>(place);
    if (!container) container = type.create(&type);
    return container;
  }

  void items(pugi::xml_node node, const Type& type, void* place, const char* itemName) {
    // Makes the container even if no item follows: an empty element gives an empty list, not a
    // null one.
    containerAt(type, place);
    for (pugi::xml_node child : node.children()) {
      if (child.type() != pugi::node_element) continue;
      if (std::string_view(child.name()) == itemName)
        add(child, type, place);
      else if (tellsUnknown())
        tellUnknown(child, node.name(), child.name(), std::string(", only ") + itemName);
    }
  }

  void add(pugi::xml_node node, const Type& type, void* place) {
    Container* container = containerAt(type, place);
    // At depth 1 the root is being read, and objects in its lists are the definitions. The slot is
    // added only after a definition has proved sound, so a faulty one leaves no gap in the list.
    if (type.kind == Kind::List && depth_ == 1 && type.element->kind == Kind::Object) {
      if (Ref<Object> definition = soundOrNull(node, *type.element))
        *static_cast<Ref<Object>*>(container->add(nullptr)) = definition;
      return;
    }
    if (type.kind == Kind::List) return value(node, *type.element, container->add(nullptr));
    // A list gives out a slot that is filled in place. Here the item must be complete before it is
    // added, so it is read into a storage of its own.
    Storage item(*type.element);
    value(node, *type.element, item.place());
    container->add(item.place());
  }

  // Notes which members the file didn't give. A number holds something either way, so this can't
  // be seen from the record later. Texts and the kinds that isCounted names are left out.
  static void noteGaps(pugi::xml_node node, Object* record) {
    auto& gaps = XmlFaults::now()->gaps[record];
    gaps.record = record;
    for (const XmlForm::Field& field : XmlForm::of(record->getClass()).fields) {
      const Kind kind = field.member->type->kind;
      if (!isCounted(kind) && kind != Kind::Text && !node.attribute(field.name) && !node.child(field.name))
        gaps.members.push_back(field.member);
    }
  }

  void tellLeftOut(const std::string& fault) const {  // "file:36: what"
    XmlFaults::now()->tell(fault);
    // Begins the search for the colon behind the source, which may have colons itself. With the
    // source "file", the search in "file:36: what" starts at 5, finds the colon at 7 and keeps
    // "file:36". try_emplace keeps the first fault of a definition.
    const size_t line = source_.size() + 1;
    XmlFaults::leftOut.try_emplace({definitionType_, definition_}, fault.substr(0, fault.find(':', line)));
  }

  // One of the definitions of a file: a faulty one needn't take the others with it.
  Ref<Object> soundOrNull(pugi::xml_node node, const Type& type) {
    // When no faults are gathered, an error goes on to the caller and ends the whole reading.
    if (!XmlFaults::now()) return object(node, type);
    const int depth = depth_;
    const Raised reading(inDefinition_);
    isFaulty_ = false;
    definition_ = node.attribute("Name").value();
    definitionNode_ = node;
    definitionType_ = type.getClass();
    Ref<Object> definition;
    try {
      definition = object(node, type);
      if (definition_.empty()) tellNameless(node, type.getClass());
    } catch (const XmlError& e) {
      // The exception skipped the lines that lower the depth. `definition` is still null here, so
      // null is returned even though isFaulty_ may be false.
      depth_ = depth;
      tellLeftOut(e.what());
    }
    definition_.clear();
    definitionNode_ = {};
    definitionType_ = nullptr;
    return isFaulty_ ? nullptr : definition;
  }

  // Only a view: the caller's text must outlive the reader, since messages count their lines in
  // it.
  std::string_view text_;
  std::string source_, definition_;
  pugi::xml_node definitionNode_;
  const Class* definitionType_ = nullptr;
  int depth_ = 0;
  bool inDefinition_ = false, isFaulty_ = false;
};

}  // namespace

// Each text gets a reader of its own, so no depth or definition is carried over. `source` stands
// at the head of each message, before the line.
Ref<Object> fromXml(std::string_view xml, const Class* type, std::string_view rootName, std::string_view source) {
  return XmlReader(xml, source).root(type, rootName);
}

}  // namespace Tolvaran
