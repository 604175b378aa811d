#pragma once
#include <atomic>

#include "core/object/object.h"

namespace Tolvaran::Engine {

// A sound as it lies in its Ogg file; it is decoded while it plays.
class AudioClip : public Object {
 public:
  // None when the file is missing or damaged.
  static Ref<AudioClip> load(const std::string& file);
  float length() const { return length_; }  // seconds

  // Gives the samples one after another.
  struct Decoder;
  class Reader {
   public:
    explicit Reader(Ref<AudioClip> clip);
    ~Reader();
    Reader(const Reader&) = delete;
    bool read(float& left, float& right);  // false at the end
    void rewind();
    int rate() const;
    void giveUp() { clip_->isGivenUp_ = true; }  // nobody hears this sound again

   private:
    std::unique_ptr<Decoder> decoder_;
    Ref<AudioClip> clip_;
  };

 private:
  std::string bytes_;
  float length_ = 0;
  std::atomic<bool> isGivenUp_ = false;
};

}  // namespace Tolvaran::Engine
