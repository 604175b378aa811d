#include "core/json/json_form.h"

#include "core/json/live_object.h"
#include "core/random/streams_kept.h"
#include "core/tables/storage.h"

namespace Tolvaran {

namespace {

auto& conversions() {
  static std::unordered_map<std::string, JsonConversion> all;
  return all;
}

}  // namespace

void setJsonConversion(std::string_view cppClass, JsonConversion conversion) {
  conversions()[std::string(cppClass)] = std::move(conversion);
}

JsonForm::JsonForm(const Class* type) : type(type), live(type->isA(LiveObject::classInfo())) {
  if (auto found = conversions().find(type->def->cppName); found != conversions().end()) conversion = &found->second;
  // A missing member of a live object keeps the constructor's value: where that isn't 0, a 0 must be written.
  StreamsKept kept;  // a constructor may draw, and the first save must not change the game
  const Ref<Object> fresh = live ? type->create() : nullptr;
  for (const Member& member : type->saved) {
    const char* suffix = !live ? "" : member.asProperty() ? "|P" : "|F";
    const std::string name = std::string(member.name) + suffix;
    const bool startsClear = !fresh || !member.field || Storage::isClear(*member.type, member.place(fresh));
    members.push_back({&member, name, '"' + name + "\":", startsClear});
  }
  for (size_t i = 0; i < members.size(); ++i) places.emplace(members[i].name, int(i));
}

const JsonForm& JsonForm::of(const Class* type) {
  static std::unordered_map<const Class*, std::unique_ptr<JsonForm>> forms;
  static const JsonForm* last = nullptr;
  if (last && last->type == type) return *last;
  auto& form = forms[type];
  if (!form) form = std::make_unique<JsonForm>(type);
  return *(last = form.get());
}

int JsonForm::find(std::string_view name) const {
  auto found = places.find(name);
  return found == places.end() ? -1 : found->second;
}

}  // namespace Tolvaran
