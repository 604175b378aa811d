/*
 * Logs how a sample is cut into words and how long that takes, and keeps a shared list of where
 * the words of a text begin. InitSegmenter has to run before BeginWordSegment. EndWordSegment
 * lowers the flag but leaves the list, which lasts until the next text.
 */
#include "debug/test_scenes/jie_ba_test.h"

#include <chrono>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"

#include "debug/test_scenes/test_scene.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

static const TestScene jieBaTestScene("JieBaTest", [](Wnd_TestScene& window) {
  Ref test = window.root().add<JieBaTest>();
  window.addButton("Do", [test] { test->Do(); });
});

static std::string dictionary() { return GFileUtil::FindFile("Assets/Resources/JiebaResource"); }

void JieBaTest::onFirstFrame() {
  Wnd_Message::Show(
      TFMgr::Get(
          "在默认情况下，Jieba分词会将中文文本中的逗号\",\"视为停用词，因此在分词时会将逗号忽略，不会将其作为单独的"
          "词语进行切分。但是，在特定的场景下，可以通过修改分词器的配置来将逗号作为单独的词语进行分词。"),
      Wnd_Message::Ok);
}

void JieBaTest::Do() {
  std::u32string text = toChars("这是10000%肯定的事,,,,,你在胡说.....什么!!!!!");
  // Set up before the clock starts, so that the time is that of the cutting alone.
  WordSegmenter cutter(dictionary());
  auto began = std::chrono::steady_clock::now();
  auto words = cutter.cut(text);
  auto time = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - began);
  KLog::Info("Time elapsed: {0} ms", time.count());
  std::string joined;
  for (auto& word : words) {
    if (!joined.empty()) joined += "/ ";
    for (char32_t c : word) appendChar(joined, c);
  }
  KLog::Info("【精确模式】：{0}", joined);
}

void JieBaTest::InitSegmenter() { segmenter = std::make_unique<WordSegmenter>(dictionary()); }

void JieBaTest::BeginWordSegment(const Str& text) {
  if (!segmenter) throw std::runtime_error("InitSegmenter comes first");
  wordIndex.clear();
  int at = 0;
  char32_t before = 0;
  for (auto& word : segmenter->cut(toChars(text))) {
    // A mark belongs to the word before it and gets no entry, unless it begins the text or a line.
    // "你好,世界", cut at the comma, gives 0 and 3.
    bool mark = word.size() == 1 && JiebaHelper::IsSpecialChar(word[0]);
    bool beginsLine = before == 0 || before == '\n';
    if (mark && beginsLine) KLog::Warn("{0}中出现了手动以标点开头的情况,请检查", text);
    if (!mark || beginsLine) wordIndex.push_back(at);
    // Characters above 0xFFFF take two units in UTF-16.
    for (char32_t c : word) at += c > 0xFFFF ? 2 : 1;
    before = word.back();
  }
  inWordSegment = true;
}

}  // namespace Tolvaran

#include "debug/test_scenes/jie_ba_test.inc"
