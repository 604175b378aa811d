#pragma once
#include "tools/services/service.h"

namespace Tolvaran::Services {

// Whose request this is. Throws Refusal for strangers.
int64_t playerOf(Service& service, const httplib::Request& request);

// The text members of a JSON object. Throws Refusal.
std::map<std::string, std::string> readFields(const std::string& json);

}  // namespace Tolvaran::Services
