/*
 * Carries a Beast's age through its record; when loading without a record, `age` stays as it is.
 */
#include "tests/core/json/beasts.h"

namespace Tolvaran {

Ref<SaveLoad::SL_Beast> Beast::GetSaveData() {
  auto data = make<SaveLoad::SL_Beast>();
  data->Age = age;
  return data;
}

void Beast::LoadSaveData(SaveLoad::SL_Beast* data) {
  hadRecord = data;
  if (data) age = data->Age;
}

}  // namespace Tolvaran

#include "tests/core/json/beasts.inc"
