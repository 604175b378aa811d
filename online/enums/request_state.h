/*
 * Results of a request, numbered from None 0 to NetErr 3.
 */
#pragma once

namespace Tolvaran {

enum class g_emRequestState { None, HttpError, Sussess, NetErr };

}  // namespace Tolvaran
