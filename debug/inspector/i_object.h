#pragma once

namespace Tolvaran::RemoteDebugger {

// A record that travels between the game and the tool, as JSON in plain ASCII. In lists every record is a text of its
// own.
class IObject : public Object {
  GAME_CLASS(IObject, RECORD)
 public:
  virtual bool SupportSerializer() { return true; }
  virtual bool Serializer() { return true; }    // makes it ready for writing
  virtual bool DeSerializer() { return true; }  // completes it after reading
  virtual Str GetTypeName() const = 0;
  virtual Str GetValueName() const = 0;

  static Str Serialize(IObject& obj);  // null, and a line in the log, if it can't be written
  template <class T>
  static Str SerializerArray(const std::vector<Ref<T>>& objs);
  template <class T>
  static Ref<T> DeSerialize(std::string_view json) {
    return static_cast<T*>(read(json, T::classInfo()).get());
  }
  template <class T>
  static std::vector<Ref<T>> DeSerializerArray(std::string_view json);

 private:
  static Ref<IObject> read(std::string_view json, const Class* type);
  static Str written(const std::vector<Str>& texts);
  static std::vector<std::string> texts(std::string_view json);
};

template <class T>
Str IObject::SerializerArray(const std::vector<Ref<T>>& objs) {
  std::vector<Str> texts;
  for (auto& obj : objs)
    if (Str text = Serialize(*obj); !text.isNull()) texts.push_back(text);
  return written(texts);
}

template <class T>
std::vector<Ref<T>> IObject::DeSerializerArray(std::string_view json) {
  std::vector<Ref<T>> objs;
  for (auto& text : texts(json))
    if (Ref<T> obj = DeSerialize<T>(text)) objs.push_back(obj);
  return objs;
}

}  // namespace Tolvaran::RemoteDebugger
