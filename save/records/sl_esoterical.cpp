/*
 * Has the out-of-line bodies for copying and zipping esoterica, each of them a LATER marker, and
 * takes in the .inc file at the end.
 */
#include "save/records/sl_esoterical.h"

namespace Tolvaran::SaveLoad {

void EsoOtherData::CopyFrom(EsotericaData*) { LATER("packing esoterica"); }
void EsoOtherData::CopyTo(EsotericaData*) const { LATER("packing esoterica"); }
void SL_ESOTERICAL::Zip() { LATER("packing esoterica"); }
void SL_ESOTERICAL::Unzip() { LATER("packing esoterica"); }

}  // namespace Tolvaran::SaveLoad

#include "save/records/sl_esoterical.inc"
