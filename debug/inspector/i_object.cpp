#include "debug/inspector/i_object.h"

namespace Tolvaran::RemoteDebugger {

namespace {

// JSON text with all that is no printable ASCII as \uXXXX.
std::string inAscii(std::string_view json) {
  std::string text;
  auto add = [&](char16_t unit) {
    constexpr char Digits[] = "0123456789ABCDEF";
    text += "\\u";
    for (int shift = 12; shift >= 0; shift -= 4) text += Digits[unit >> shift & 15];
  };
  for (size_t at = 0; at < json.size();) {
    char c = json[at];
    if (c == '\\') {
      constexpr std::string_view Letters = "btnfr", Meant = "\b\t\n\f\r";
      char next = json[at + 1];
      size_t letter = Letters.find(next);
      if (letter != Letters.npos) add(char16_t(Meant[letter]));
      if (next == 'u') add(char16_t(std::stoi(std::string(json.substr(at + 2, 4)), nullptr, 16)));
      if (next == '"' || next == '\\') text += json.substr(at, 2);
      at += next == 'u' ? 6 : 2;
    } else if (c >= ' ' && c <= '~') {
      text += c;
      ++at;
    } else {
      std::string character;
      appendChar(character, nextChar(json, at));
      for (char16_t unit : toUtf16(character)) add(unit);
    }
  }
  return text;
}

// Every member is written, also where it is 0 or null.
std::string jsonOf(const IObject& obj) {
  JsonWriter out;
  ObjectWriter values(out);
  out.beginObject();
  for (const Member& member : obj.getClass()->fields) {
    out.name(member.name);
    values.value(*member.type, member.place(&obj));
  }
  out.endObject();
  return inAscii(out.str());
}

}  // namespace

Str IObject::Serialize(IObject& obj) {
  if (!obj.SupportSerializer()) {
    KLog::Warn("[Serializer] {0} : {1}  NotSupport", obj.GetValueName(), obj.GetTypeName());
  } else if (!obj.Serializer()) {
    KLog::Warn("[Serializer] {0} : {1} Failed", obj.GetValueName(), obj.GetTypeName());
  } else {
    try {
      return jsonOf(obj);
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  }
  return {};
}

Str IObject::written(const std::vector<Str>& texts) {
  JsonWriter out;
  out.beginArray();
  for (auto& text : texts) out.text(text);
  out.endArray();
  return out.str();
}

Ref<IObject> IObject::read(std::string_view json, const Class* type) {
  try {
    Ref<IObject> obj = static_cast<IObject*>(fromJson(json, type, "a message of the inspector").get());
    if (!obj || obj->DeSerializer()) return obj;
    KLog::Warn("[DeSerializer] {0} : {1} Failed", obj->GetValueName(), obj->GetTypeName());
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  return nullptr;
}

std::vector<std::string> IObject::texts(std::string_view json) {
  std::vector<std::string> all;
  JsonReader in(json, "a message of the inspector");
  in.beginArray();
  while (in.nextElement()) all.emplace_back(in.text());
  in.finish();
  return all;
}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/i_object.inc"
