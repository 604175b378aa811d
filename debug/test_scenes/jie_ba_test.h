#pragma once
#include "core/text/segmenter.h"
#include "engine/scene/component.h"

namespace Tolvaran {

// Tries how Chinese text is cut into words, and finds where the words of a text begin.
class JieBaTest : public Engine::Component {
  GAME_CLASS(JieBaTest)
 public:
  HIDDEN static inline std::vector<int> wordIndex;  // in UTF-16 units, of the text that came last
  static inline bool inWordSegment = false;

  void Do();  // times a sample
  static void InitSegmenter();
  static void BeginWordSegment(const Str& text);
  static void EndWordSegment() { inWordSegment = false; }

 protected:
  void onFirstFrame() override;

 private:
  static inline std::unique_ptr<WordSegmenter> segmenter;
};

}  // namespace Tolvaran
