// Feeds the readers with damaged texts, under the address sanitizer. Each must answer with an object or an exception.
// The same texts come every time. TOLVARAN_LONG=1 makes fifty times as many; `fuzz JSON` tries one reader only.
#include <cstdio>
#include <lua5.3/lua.hpp>
#include <random>

#include "core/json/json.h"
#include "core/log/log.h"
#include "core/script/lua_env.h"
#include "core/tables/table_record.h"
#include "core/xml/xml.h"
#include "tests/fuzz/samples.h"

using namespace Tolvaran;

namespace {

using Reader = void (*)(const std::string& text);

// The name chooses the target on the command line. Every sample has to be readable as it stands,
// since main reads them undamaged first.
struct Target {
  const char* name;
  Reader read;
  std::vector<std::string> samples;
  std::vector<std::string> words;  // worth putting in anywhere
};

// Compares the text of the first object with that of a second one read from it, not with the
// input, which may be spelled differently. The logic_error counts as a failure in main, while a
// refused input doesn't.
void readRecord(const std::string& text) {
  auto shelf = fromJson<Shelf>(text);
  if (!shelf) return;
  const std::string written = toJson(shelf);
  if (toJson(fromJson<Shelf>(written)) != written) throw std::logic_error("reads back differently: " + written);
}

// Puts the writer's own output through the reader again, without comparing the results.
void readDefinition(const std::string& text) {
  const std::string written = toXml(fromXml<Shelf>(text));
  fromXml<Shelf>(written);
}

void readTable(const std::string& text) {
  const auto table = KTabReader::OpenString(text);
  // Row 1 holds the column names, so the data begins at 2. A missing table ends the loop before it
  // starts.
  for (int row = 2; table && row <= table->Row(); ++row) {
    auto shelf = make<Shelf>();
    TableForm::of(Shelf::classInfo()).read(shelf, *table, row, [](auto&, auto&) {});
  }
}

// A script may loop for ever or ask for all memory: both end with an error here.
void* limitedMemory(void* used, void* block, size_t oldSize, size_t newSize) {
  constexpr size_t MOST = 64 << 20;
  // The counter belongs to runScript, which passes its address along with this function.
  auto& total = *static_cast<size_t*>(used);
  // For a new block Lua passes the kind of object in oldSize and no size, so it must not be
  // counted.
  const size_t before = block ? oldSize : 0;
  // Only growth is refused, because Lua relies on shrinking a block to succeed.
  if (newSize > before && total - before + newSize > MOST) return nullptr;
  void* result = newSize ? std::realloc(block, newSize) : (std::free(block), nullptr);
  // A failed growth leaves the old block alive and the total as it was. When shrinking, the
  // unsigned difference wraps round and the sum comes out right: from 100 to 40 bytes, the total
  // falls by 60.
  if (result || !newSize) total += newSize - before;
  return result;
}

void runScript(const std::string& text) {
  // Blocks made before the allocator is set are subtracted when they are freed. Without this
  // reserve the total could fall below zero, wrap and refuse all growth. It leaves 48 MB for the
  // script.
  size_t used = 16 << 20;  // with what the state holds already
  auto env = make<LuaEnv>();
  lua_setallocf(env->state(), limitedMemory, &used);
  // The hook comes after 20000 instructions and raises an error. A script that catches it with
  // pcall meets it again after the next 20000.
  lua_sethook(
      env->state(), [](lua_State* L, lua_Debug*) { luaL_error(L, "too long"); }, LUA_MASKCOUNT, 20000);
  // Cleans up when DoString throws as well. The hook goes first, so that it can't raise an error
  // while the environment is disposed of. The counter is declared before all this and so outlives
  // the state that uses it.
  struct End {
    LuaEnv& env;
    ~End() {
      lua_sethook(env.state(), nullptr, 0, 0);
      env.Dispose();
    }
  } end{*env};
  env->SetGlobal("me", make<Shelf>());
  env->DoString(text);
}

// The words are pieces that mean something to the reader concerned, such as brackets, type marks
// and numbers too large for their member. They lead deeper into it than random bytes would.
const std::vector<Target> TARGETS = {
    {"JSON",
     readRecord,
     {R"({"Name":"a\u00e9\n石","Open":true,"Tiny":-5,"Small":7,"Count":12,"Huge":18446744073709551615,"Height":0.5,)"
      R"("Exact":1e300,"Kind":1,"Place":[1.0,2.5,0.0],"Tint":[1,0,0,1],"Paint":[1,2,3,4],"Any":[1,{"a":null},2.5]})",
      R"({"Cells":[1,2,3],"Words":["x","y"],"ByKind":{"Wide":0.5,"2":1.0},"ByNumber":{"-1":"one","7":null},)"
      R"("Boards":[{"Name":"b"},null,{"Boards":[{"Count":1}]}],"Unknown":{"x":[1,[2]]}})",
      R"({"Clerks":[{"_tn":"Tolvaran.Clerk","Age|F":3,"Friend|F":{"_tn":"Tolvaran.Clerk"},)"
      R"("Notes|F":[1,"x"],"Title|P":"t","Gone|F":1,"_dn":"SL_Clerk","_hd":{"Days":1,"Cells":[1]}}]})"},
     {"{",
      "}",
      "[",
      "]",
      ",",
      ":",
      "\"",
      "\\",
      "\\u",
      "\\ud83d",
      "null",
      "true",
      "-",
      "1e999",
      "99999999999999999999",
      "\"_tn\":\"Tolvaran.Clerk\",",
      "\"_tn\":\"Tolvaran.Object\",",
      "\"_hd\":",
      "\"_dn\":\"SL_Clerk\",",
      "NaN"}},
    {"XML",
     readDefinition,
     {"<Shelf Name='a'><Open>true</Open><Count>3</Count><Height>1.5</Height><Kind>Wide</Kind><Place><x>1</x></Place>"
      "<Cells><li>1</li><li>2</li></Cells><Words><li>a&amp;b</li></Words><Odd X='1'><Y>z</Y></Odd></Shelf>",
      "<?xml version='1.0'?><!-- c --><Shelf><Boards><li Name='b'><Boards><li/></Boards></li></Boards>"
      "<Tint><r>1</r></Tint><Paint><g>255</g></Paint><Huge>5</Huge><![CDATA[x]]></Shelf>"},
     {"<", ">", "</", "/>", "<li>", "</li>", "<Boards>", "&lt;", "&#x110000;", "<![CDATA[", "]]>", "<!--",
      "<!DOCTYPE a [", "Name=", "'", "\"", "99999999999", "<?", "?>"}},
    {"table",
     readTable,
     {"Name\tCount\tKind\tOpen\tHeight\na\t1\tWide\t1\t0.5\nb\t\t\tFalse\t1,5\n\tx\n", "Name\n\n\n",
      "Kind\tCount\r\nHigh\t7"},
     {"\t", "\n", "\r", "\t\t", "Name", "Count", "Wide", "99999999999", "\xEF\xBB\xBF"}},
    {"script",
     runScript,
     {"me.Count = 3; assert(me:Add(4) == 7); me.Name = me:Join('a', 'b'); me.Cells = me.Cells or nil",
      "local t = {} for i = 1, 9 do t[i] = me:Add(i) end; me.Place = me.Place; return #t, me.Kind, CS.Tolvaran.Shelf()",
      "pcall(function() me.Boards:Add(me) end) me.Name = 'n'; local s = tostring(me) .. me.Name; return s:rep(3), 'x'"},
     {"me",
      "nil",
      "me.Boards",
      ":",
      ".",
      "(",
      ")",
      "{",
      "}",
      "end",
      "function",
      "setmetatable(me, {})",
      "getmetatable(me)",
      "CS.Tolvaran",
      "CS.Tolvaran.Clerk()",
      "me:Add",
      "me.Any =",
      "string.rep('x', 1e9)",
      "coroutine.wrap",
      "error(me)",
      "while true do end",
      "debug",
      "..",
      "--[["}},
};

// Makes the damaged texts from a generator with a fixed seed. Each target gets its own Damage, so
// its texts don't depend on which targets ran before.
class Damage {
 public:
  std::string apply(const Target& target, std::string text) {
    for (int changes = pick(3) + 1; changes > 0; --changes) text = change(target, std::move(text));
    return text;
  }
  // Gives a number below count, and 0 for a count of 0, so an empty text causes no division by
  // zero.
  size_t pick(size_t count) { return count ? random_() % count : 0; }

 private:
  std::string change(const Target& target, std::string text) {
    // The place may be the very end, so text can also be appended. The length stops at 20 and at
    // the end of the text: at 7 of 10 characters it is at most 3.
    const size_t at = pick(text.size() + 1);
    const size_t length = pick(std::min<size_t>(text.size() - at, 20) + 1);
    // Numbers 5 to 7 all go to the default, so a word is put in three times out of eight.
    switch (pick(8)) {
      case 0: text.resize(at); break;
      case 1: text.erase(at, length); break;
      case 2: text.insert(at, text.substr(pick(text.size()), length)); break;
      // Up to 2999 openings in a row show whether a reader survives deep nesting without using up
      // the stack.
      case 3: {  // nested deeply
        const std::string& word = target.words[pick(target.words.size())];
        std::string many;
        for (size_t i = pick(3000); i > 0; --i) many += word;
        text.insert(at, many);
        break;
      }
      case 4:
        // The place may be one past the last character, where there is nothing to change.
        if (at < text.size()) text[at] = char(random_());
        break;
      // The factor is 0 or 1, so the word is either inserted or takes the place of the piece.
      default: text.replace(at, pick(2) * length, target.words[pick(target.words.size())]);
    }
    return text;
  }

  std::mt19937 random_{20260};
};

// A crash leaves the text behind that caused it.
void keep(const std::string& text) {
  // Runs before each reading and closes the file, so the text is complete on disk when the process
  // dies. The next text overwrites it.
  if (const char* path = std::getenv("TOLVARAN_FUZZ_KEEP")) {
    if (std::FILE* file = std::fopen(path, "wb")) {
      std::fwrite(text.data(), 1, text.size(), file);
      std::fclose(file);
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  KLog::setEnabled(false);
  const char* isLong = std::getenv("TOLVARAN_LONG");
  const int rounds = isLong && *isLong == '1' ? 500000 : 10000;
  int failures = 0;
  for (const Target& target : TARGETS) {
    if (argc > 1 && std::string_view(argv[1]) != target.name) continue;
    Damage damage;
    int read = 0;
    // This stands outside the try, so a bad sample ends the program instead of passing as refused.
    for (const std::string& sample : target.samples) target.read(sample);  // throws if a sample is wrong itself
    for (int i = 0; i < rounds; ++i) {
      const std::string text = damage.apply(target, target.samples[damage.pick(target.samples.size())]);
      keep(text);
      try {
        target.read(text);
        ++read;
      } catch (const std::logic_error& e) {
        // These two are kinds of logic_error but count as an ordinary refusal of the input. Any
        // other logic_error, such as the one from readRecord, is a failure.
        if (!dynamic_cast<const std::invalid_argument*>(&e) && !dynamic_cast<const std::out_of_range*>(&e)) {
          std::printf("%s: %s\n", target.name, e.what());
          ++failures;
        }
      } catch (const std::exception&) {}
      releaseEnded();
    }
    std::printf("%s: %d texts, %d of them readable\n", target.name, rounds, read);
    // Shows the line even if the next target crashes.
    std::fflush(stdout);
  }
  return failures != 0;
}
