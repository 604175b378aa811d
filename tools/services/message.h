#pragma once
#include "tools/services/service.h"

namespace Tolvaran::Services {

// Opens what was posted to the message address, as a form or in parts. Throws Refusal.
Message readMessage(const httplib::Request& request, const Keys& keys);

}  // namespace Tolvaran::Services
