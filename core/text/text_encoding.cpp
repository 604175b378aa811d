/*
 * Guesses from the bytes whether a text is UTF-8 or GB2312, and rewrites configuration files as
 * UTF-8 without a byte order mark. Three scores are compared by GetEncodingName, and ConvertUTF8
 * converts according to the name it returns. ConvertUTF8File applies both to one file or a whole
 * folder and tells the outcome in a report. The table of weights behind the GB2312 score is built
 * at its first use.
 */
#include "core/text/text_encoding.h"

#include <iconv.h>

#include <system_error>

#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/text/format.h"
#include "core/text/unicode.h"

namespace Tolvaran {
namespace {

// The most common characters of Chinese texts, the commonest first.
constexpr std::string_view Common =
    "一是不了人我在有他这中大来上国个到说们为子和你地出道也时年得就那要下以生会自着去之过家学对可她里后小"
    "么心多天而能好都然没日于起还发成事只作当想看文无开手十用主行方又如前所本见经头面公同三已老从动两长知"
    "民样现分将外但身些与高意进把法此实回二理美点月明其种声全工己话儿者向情部正名定女问力机给等几很业最间"
    "新什打便位因重被走电四第门相次东政海口使教西再平真听世气信北少关并内加化由却代军产入先山五太水万市眼"
    "体别处总才场师书比住员九笑性通目华报立马命张活难神数件安表原车白应路期叫死常提感金何更反合放做系计或"
    "司利受光王果亲界及今京务制解各任至清物台象记边共风战干接它许八特觉望直服毛林题建南度统色字请交爱让认"
    "算论百吃义科怎元社术结六功指思非流每青管夫连远资队跟带花快条院变联言权往展该领传近留红治决周保达办运"
    "武半候七必城父强步完革深区即求品士转量空甚众技轻程告江语英基派满式李息写呢识极令黄德收脸钱党倒未持";
constexpr int MostCommon = 598;

std::string converted(std::string_view bytes, const char* from, const char* to) {
  iconv_t converter = iconv_open(to, from);
  if (converter == iconv_t(-1)) throw std::system_error(errno, std::generic_category(), from);
  // Neither conversion used here makes more than three bytes out of one, so a single call of iconv
  // has room enough.
  std::string out(bytes.size() * 3 + 4, 0);
  char *in = const_cast<char*>(bytes.data()), *end = out.data();
  size_t left = bytes.size(), room = out.size();
  size_t result = iconv(converter, &in, &left, &end, &room);
  // Saved at once, because iconv_close may change errno.
  int error = errno;
  iconv_close(converter);
  if (result == size_t(-1)) throw std::system_error(error, std::generic_category(), from);
  out.resize(end - out.data());
  return out;
}

using Weights = std::array<std::array<int, 94>, 94>;
// Indexed by the two bytes of a GB2312 character, less 0xA1. 一 weighs 598, 是 597 and so on down;
// characters outside Common keep 0, which GB2312Probability takes as not common.
const Weights& weights() {
  static const Weights table = [] {
    Weights weights{};
    std::string codes = converted(Common, "UTF-8", "GB2312");
    for (size_t i = 0; i + 1 < codes.size(); i += 2)
      weights[uint8_t(codes[i]) - 0xA1][uint8_t(codes[i + 1]) - 0xA1] = MostCommon - int(i / 2);
    return weights;
  }();
  return table;
}

bool isHigh(char byte) { return byte & 0x80; }

}  // namespace

bool isUtf8(std::string_view text) {
  for (size_t at = 0; at < text.size();)
    if (nextChar(text, at) == U'\xFFFD') return false;
  return true;
}

// The share of non-ASCII bytes that form proper sequences of two or three bytes, in percent. Plain
// ASCII gives 0 and is left to ASCIIProbability.
int KEncodingConverter::UTF8Probability(std::string_view bytes) {
  if (bytes.starts_with("\xEF\xBB\xBF")) return 100;
  auto follows = [&](size_t i) { return i < bytes.size() && (bytes[i] & 0xC0) == 0x80; };
  int good = 0, high = 0;
  for (size_t i = 0; i < bytes.size(); ++i) {
    uint8_t c = uint8_t(bytes[i]);
    if (c < 0x80) continue;
    int length = (c & 0xE0) == 0xC0 && follows(i + 1)                     ? 2
                 : (c & 0xF0) == 0xE0 && follows(i + 1) && follows(i + 2) ? 3
                                                                          : 0;
    good += length;
    high += std::max(length, 1);
    i += std::max(length - 1, 0);
  }
  if (high == 0) return 0;
  int score = int(float(good) / float(high) * 100);
  // A few broken bytes are forgiven in longer texts: 40 good and 1 bad give 97, which counts,
  // while 29 good and 1 bad give 96, which becomes 0.
  return score >= 99 || (score >= 96 && good > 30) ? score : 0;
}

// Sets the weights of the pairs against 500 for each, so common characters can pass 100: 一是 gives
// 1195 / 1001, hence 109. The 1 in most prevents a division by zero, and a text without high bytes
// gets 50.
int KEncodingConverter::GB2312Probability(std::string_view bytes) {
  int64_t sum = 0, most = 1;
  for (size_t i = 0; i + 1 < bytes.size(); ++i) {
    if (!isHigh(bytes[i])) continue;
    most += 500;
    int row = uint8_t(bytes[i]) - 0xA1, column = uint8_t(bytes[i + 1]) - 0xA1;
    if (row < 0 || row > 93 || column < 0 || column > 93) continue;
    int weight = weights()[row][column];
    // Less common characters in rows 16 to 55, where GB2312 keeps its first level of Chinese
    // characters, count 200; other pairs count nothing.
    sum += weight ? weight : row >= 15 && row <= 54 ? 200 : 0;
    ++i;
  }
  return int(50 * (float(sum) / float(most)) + 50);
}

// Each high byte or escape character costs 5, so four of them bring the score down to 50, which no
// longer suffices in GetEncodingName.
int KEncodingConverter::ASCIIProbability(std::string_view bytes) {
  return 70 - 5 * int(std::count_if(bytes.begin(), bytes.end(), [](char c) { return isHigh(c) || c == 0x1B; }));
}

std::string KEncodingConverter::GetEncodingName(std::string_view bytes) {
  int utf8 = UTF8Probability(bytes), gb = GB2312Probability(bytes), ascii = ASCIIProbability(bytes);
  // Asked before GB2312, as the bytes of UTF-8 can also look like common GB2312 pairs. Plain ASCII
  // scores 0, 50 and 70 and so ends up as "UTF-8".
  if (utf8 >= 100) return "UTF-8";
  if (gb >= 100) return "GB2312";
  if (std::max({utf8, gb, ascii}) <= 50) return "OTHER";
  return gb >= utf8 && gb >= ascii ? "GB2312" : "UTF-8";
}

bool KEncodingConverter::IsUTF8NoBom(std::string_view bytes) {
  return GetEncodingName(bytes) == "UTF-8" && withoutMark(bytes).size() == bytes.size();
}

std::string KEncodingConverter::ConvertUTF8(std::string_view bytes) {
  std::string name = GetEncodingName(bytes);
  if (name == "OTHER") throw std::runtime_error("the file isn't saved as UTF-8");
  // GB18030 contains GB2312, so characters beyond the smaller set are converted too.
  return name == "UTF-8" ? std::string(withoutMark(bytes))
                         : converted(bytes, name == "GB2312" ? "GB18030" : name.c_str(), "UTF-8");
}

bool KEncodingConverter::IsConfFile(std::string_view name) {
  std::string_view end = name.substr(name.size() - std::min<size_t>(name.size(), 4));
  return sameWord(end, ".txt") || sameWord(end, ".ini") || sameWord(end, ".xml");
}

// With check set, files are reported but not written; isDetailLog matters without it. An invalid
// path leaves files empty, so its report also says that nothing was found.
std::string KEncodingConverter::ConvertUTF8File(bool check, const std::string& path, bool isDetailLog) {
  std::vector<std::string> files, failed;
  std::string report;
  if (isFolder(path)) {
    files = filesBelow(path);
    std::erase_if(files, [](auto& file) { return !IsConfFile(file); });
  } else if (IsConfFile(path) && isThere(path)) {
    files.push_back(path);
  } else {
    report = "Invalid path:" + path + "\n";
  }
  for (const std::string& file : files) {
    try {
      std::string bytes = readFile(file).value_or("");
      std::string name = GetEncodingName(bytes);
      if (IsUTF8NoBom(bytes)) {
        if (!check && isDetailLog) report += formatText("File:[{0}] is already UTF8 No Bom!\n", file);
      } else if (check) {
        report += formatText("File:[{0}] is not UTF8 No Bom, encodingName:[{1}], BOM:[{2}]\n", file, name,
                             withoutMark(bytes).size() < bytes.size());
      } else {
        // Overwrites the file in place. ConvertUTF8 runs first, so if it throws, the file stays
        // untouched and is listed as failed while the others go on.
        writeFile(file, ConvertUTF8(bytes));
        report += formatText("{0} 文件编码是{1} 已转换为UTF8 ^________^\n", file, name);
      }
    } catch (const std::exception&) { failed.push_back(file); }
  }
  if (!failed.empty()) report += "请注意以下文件，可能由于被wps或excel独占无法打开，未能处理：-----------------\n";
  for (const std::string& file : failed) report += file + "\n";
  if (files.empty()) report += "没有找到需要处理的文件：-----------------\n";
  return report;
}

}  // namespace Tolvaran
