#pragma once
// Writes definitions that players make as the files from which they are read again.
// What is not set is left out: it comes from the parent when the file is read.
#include "core/xml/xml.h"

namespace Tolvaran {

class DanFormulaDef;
class EsotericaDef;
class HEFragmentDef;
class ModifierDef;
class ThingDef;
enum class CustItemType;

class XmlHelper : public Object {
  GAME_CLASS(XmlHelper)
 public:
  // The folder must exist. The answer is null, or tells what went wrong; the old file stays then.
  static Str CreateXmlFile(const Str& filename, ThingDef* def, CustItemType type);
  static Str CreateXmlFile(const Str& filename, EsotericaDef* def);
  static Str CreateXmlFile(const Str& filename, OrNull<ModifierDef> def);
  static Str CreateXmlFile(const Str& filename, OrNull<DanFormulaDef> def);
  static Str CreateXmlFile(const Str& filename, OrNull<HEFragmentDef> def);

  // Any object, with a comment above it. Gives the text that was written; throws std::runtime_error if it can't be.
  template <class T>
  static Str Save(const Str& filename, const Str& path, const T* def, const Str& tips = {}) {
    return saveText(filename, path, XmlSerialize(def), tips);
  }
  template <class T>
  static Str XmlSerialize(const T* obj) {
    return toXml(obj, xmlRoot<T>());
  }

 private:
  static Str saveText(const Str& filename, const Str& path, const Str& xml, const Str& tips);
};

}  // namespace Tolvaran
