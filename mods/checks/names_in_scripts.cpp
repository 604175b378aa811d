#include "mods/checks/names_in_scripts.h"

#include <cctype>
#include <ranges>
#include <span>

#include "core/object/class.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "defs/enums/npc_skill_type.h"
#include "mods/checks/defined_names.h"
#include "mods/checks/named_files.h"
#include "mods/checks/naming_fields.h"

namespace Tolvaran {

// One that isn't nearly called like another may be that of a mod that is switched off.
std::string NamesInScripts::slipOfModule(std::string_view text) {
  constexpr std::string_view Call = "GetMod";
  if (modules_.empty()) modules_ = valuesInScripts(":NewMod");
  for (size_t at = text.find(Call); at != text.npos; at = text.find(Call, at + 1)) {
    const std::string name(firstText(text.substr(at + Call.size())));
    if (name.empty() || modules_.contains(name)) continue;
    if (auto meant = didYouMean(name, modules_); !meant.empty()) return "there is no module " + name + meant;
  }
  return {};
}

std::string NamesInScripts::faultOfModules(std::string_view text) {
  if (text.find("GMod.") == text.npos && text.find("GetMod(") == text.npos) return {};
  if (auto slip = slipOfModule(text); !slip.empty()) return slip;
  if (operations_.empty()) operations_ = operationsInScripts();
  return faultOfModuleCalls(text, operations_);
}

// What is written out. A script may also put a name together, or write down another one: "AddMood('%s')".
static std::string_view writtenName(std::string_view values) {
  const std::string_view name = firstText(values);
  return name.find_first_of("%'\"") == name.npos ? name : std::string_view();
}

// Nothing if a mod has an operation of its own that is called so: it may take any words.
size_t NamesInScripts::firstCall(std::string_view text, std::string_view call) {
  const size_t at = text.find(call);
  if (at != text.npos && !ofMods_) ofMods_ = operationsInScripts(/*onlyOfMods=*/true);
  return at == text.npos || ofMods_->contains(call.substr(call.starts_with(':'))) ? text.npos : at;
}

std::vector<std::string> NamesInScripts::lacksOf(std::string_view text) {
  std::vector<std::string> lacks;
  for (auto& [call, folder] : NamingCalls)
    for (size_t at = firstCall(text, call); at != text.npos; at = text.find(call, at + 1))
      if (const std::string_view values = text.substr(at + call.size());
          values.size() > 1 && values[0] == '(' && std::isdigit(static_cast<unsigned char>(values[1])))
        lacks.push_back(formatText("{0} wants a name as its first value", call.substr(call.rfind(':') + 1)));
      else if (auto lack = defined_.lackOf(writtenName(values), folder); !lack.empty())
        lacks.push_back(lack);
  const EnumInfo& skills = *enumOf<g_emNpcSkillType>();
  for (auto call : SkillCalls)
    for (size_t at = firstCall(text, call); at != text.npos; at = text.find(call, at + 1)) {
      const std::string_view name = writtenName(text.substr(at + call.size()));
      if (name.empty() || skills.find(name)) continue;
      const std::span values(skills.values, size_t(skills.count));
      lacks.push_back(formatText("there is no skill {0}{1}", name, didYouMean(name, std::views::keys(values))));
    }
  files_.addLacksOfScript(text, lacks);
  return lacks;
}

}  // namespace Tolvaran
