#pragma once
#include <stdexcept>

#include "core/object/object.h"

namespace Tolvaran {

// An object that is saved with its class name, its marked members, and a record that it makes itself.
class LiveObject : public Object {
  GAME_CLASS(LiveObject)
 public:
  HIDDEN virtual Ref<Object> makeRecord() = 0;
  HIDDEN virtual void readRecord(Object* record) = 0;
};

// What things, jobs, commands and the like derive from: Thing : SLClassDataAddion<SL_Thing>.
template <class Record>
class SLClassDataAddion : public LiveObject {
 public:
  virtual Ref<Record> GetSaveData() = 0;
  // The record is null when the save had none.
  virtual void LoadSaveData(Record* data) = 0;

 private:
  Ref<Object> makeRecord() final { return GetSaveData(); }
  void readRecord(Object* record) final {
    if (record && !as<Record>(record)) throw std::invalid_argument("the save has a wrong record for this object");
    LoadSaveData(static_cast<Record*>(record));
  }
};

}  // namespace Tolvaran
