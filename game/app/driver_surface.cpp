// For trying every operation that scripts reach: what there is, and processes that may end over it.
#include <sys/inotify.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <unordered_set>

#include "core/log/call_stack.h"
#include "core/log/log.h"
#include "core/object/object_table.h"
#include "core/script/limits.h"
#include "game/app/driver.h"
#include "lua/lua_mgr.h"

namespace Tolvaran {

namespace {

const char* kindName(const Type& type) {
  switch (type.kind) {
    case Kind::Bool: return "bool";
    case Kind::Text: return "text";
    case Kind::Any: return "any";
    case Kind::Object: return "object";
    case Kind::List: return "list";
    case Kind::Set:
    case Kind::Dict: return "dict";
    case Kind::Func: return "function";
    case Kind::Vec2:
    case Kind::Vec3:
    case Kind::Vec4:
    case Kind::Color:
    case Kind::Color32:
    case Kind::Rect: return "vector";
    default: return "number";
  }
}

// "number", or "object:Tolvaran.Thing"
std::string nameOf(const Type& type) {
  std::string name = kindName(type);
  if (type.kind == Kind::Object && type.getClass()) name += ":" + type.getClass()->name;
  return name;
}

std::string parametersOf(const MethodDef& def) {
  std::string text;
  for (int i = 0; def.parameters && def.parameters[i]; ++i) text += (i ? "," : "") + nameOf(*def.parameters[i]);
  return text;
}

// "list,text", "set,number", or "dict,number,text" if texts are its keys
std::string memberKind(const Type& type) {
  if (type.kind == Kind::List) return "list," + nameOf(*type.element);
  if (type.kind == Kind::Set) return "set," + nameOf(*type.element);
  if (type.kind == Kind::Dict) return "dict," + nameOf(*type.element) + "," + nameOf(*type.key);
  return nameOf(type);
}

// For each class a line "class NAME", and then one for each of its own operations and members: "NAME KIND PARAMETERS".
// The kinds are make, static, own, field, and value for those of the class.
std::string describeAll() {
  std::string text;
  for (auto c : allClasses()) {
    text += "class " + c->name + "\nnew make \n";
    for (int i = 0; i < c->def->methodCount; ++i) {
      const MethodDef& def = c->def->methods[i];
      if (def.flags & Private) continue;
      text += std::string(def.name) +
              (!strcmp(def.name, "new") ? " make "
               : def.flags & Static     ? " static "
                                        : " own ") +
              parametersOf(def) + "\n";
    }
    for (auto members : {&c->fields, &c->properties})
      for (auto& member : *members)
        if (member.owner == c->def) text += std::string(member.name) + " field " + memberKind(*member.type) + "\n";
    for (int i = 0; i < c->def->staticCount; ++i)
      text += std::string(c->def->statics[i].name) + " value " + memberKind(*c->def->statics[i].type) + "\n";
    text += "\n";
  }
  return text;
}

// A value with all that lies in it, but for colours and the like. What has come before is only named.
class Contents {
 public:
  std::string text;

  void add(const Value& value) {
    Object* held = value.counted();
    if (value.kind() <= Kind::Text) text += value.toText().sv();
    if (!held || value.kind() == Kind::Func) return;
    text += held->getClass()->name;
    if (!known_.insert(held).second) return;
    text += '{';
    if (isContainer(value.kind())) addElements(*static_cast<Container*>(held));
    for (auto& member : held->getClass()->fields) {
      text += member.name;
      text += '=';
      add(member.get(held));
      text += '\n';
    }
    text += '}';
  }

 private:
  void addElements(Container& list) {
    const Type& type = *list.type;
    const void* key;
    void* element;
    for (size_t at = 0; list.next(at, key, element); text += '\n') {
      if (type.kind != Kind::List) add(load(type.kind == Kind::Set ? *type.element : *type.key, key));
      text += ':';
      if (type.kind != Kind::Set) add(load(*type.element, element));
    }
  }

  std::unordered_set<const Object*> known_;
};

// Whatever an object leads to, also through others; the nearest first.
struct LedTo final : ReferenceVisitor {
  explicit LedTo(Object* first) {
    if (first) visit(first);
    for (size_t i = 0; i < found.size(); ++i) found[i]->visitReferences(*this);
  }
  void visit(const Object* held) override {
    if (known.insert(held).second) found.push_back(const_cast<Object*>(held));
  }
  std::vector<Object*> found;
  std::unordered_set<const Object*> known;
};

// Whatever files are opened in a folder.
class Watch {
 public:
  explicit Watch(const std::string& folder) : queue_(inotify_init1(IN_NONBLOCK | IN_CLOEXEC)) {
    constexpr int Touched = IN_OPEN | IN_CREATE | IN_DELETE | IN_MODIFY | IN_MOVE;
    if (!folder.empty() && inotify_add_watch(queue_, folder.c_str(), Touched) < 0)
      throw std::runtime_error(folder + " can't be watched");
  }
  ~Watch() { ::close(queue_); }
  Watch(const Watch&) = delete;
  bool sawAny() const {
    char events[4096];
    return ::read(queue_, events, sizeof events) > 0;
  }

 private:
  int queue_;
};

constexpr int Well = 77;  // whoever ends the program by itself gives another code

// The last thing that a process noted, also if it ended over it.
struct Notes {
  static constexpr size_t Longest = 4096;
  char* text = static_cast<char*>(mmap(nullptr, Longest, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  ~Notes() { munmap(text, Longest); }
};

const char* lastNote = nullptr;

// For whoever mends it
void tellWhere(int signal) {
  fprintf(stderr, "\n%s: %s\n%s", lastNote, strsignal(signal), callStack(1).c_str());
  std::signal(signal, SIG_DFL);
  raise(signal);
}

struct Ending {
  std::string how;      // empty if well
  std::string touched;  // what it had noted when a watched file was opened
};

// A process that notes nothing new for so long hangs.
Ending await(pid_t child, const Notes& notes, const Watch& watch, double seconds) {
  constexpr double Pause = 0.001;
  Ending ending;
  std::string last;
  int status = 0;
  for (double still = 0; waitpid(child, &status, WNOHANG) == 0; still += Pause) {
    if (watch.sawAny() && ending.touched.empty()) ending.touched = notes.text;
    if (last != notes.text) last = notes.text, still = 0;
    if (still > seconds) {
      kill(child, SIGKILL);
      waitpid(child, &status, 0);
      ending.how = "hangs";
      return ending;
    }
    usleep(useconds_t(Pause * 1e6));
  }
  if (watch.sawAny() && ending.touched.empty()) ending.touched = notes.text;
  if (WIFSIGNALED(status))
    ending.how = strsignal(WTERMSIG(status));
  else if (WEXITSTATUS(status) != Well)
    ending.how = "exit code " + std::to_string(WEXITSTATUS(status));
  return ending;
}

}  // namespace

void Driver::offerSurface() {
  offer("surface", [](const Value&) -> Value { return describeAll(); });

  // What classes hold themselves, but for the running game: a text for each of these values.
  offer("values", [this](const Value&) -> Value {
    Ref<LuaTable> table = lua_->NewTable();
    Contents contents;
    for (auto c : allClasses())
      for (auto& value : std::span(c->def->statics, c->def->staticCount)) {
        if (value.type == &typeOf<const char*> || value.name == std::string_view("Instance")) continue;
        contents.text.clear();
        contents.add(load(*value.type, value.place));
        table->Set(c->name + "." + value.name, Str(contents.text));
      }
    return table;
  });

  // What a save keeps of an object of this class: for each member a line "NAME KIND", as above.
  offer("saved", [](const Value& name) -> Value {
    std::string text;
    for (auto& member : findClass(name.toText().sv())->saved)
      text += std::string(member.name) + " " + memberKind(*member.type) + "\n";
    return text;
  });

  // Gives the game's scripts a table `living`, with an object of each class that has any: the one to which the fewest
  // steps lead from a given object.
  offer("living", [](const Value& first) -> Value {
    Ref<LuaTable> table = LuaMgr::Instance->get_Env()->NewTable();
    std::unordered_map<const Class*, Object*> one;
    for (auto object : LedTo(first.toObject()).found) one.emplace(object->getClass(), object);
    for (auto object : ObjectTable::get().all)
      if (ObjectTable::count(object) > 0) one.emplace(object->getClass(), object);
    for (auto& [type, object] : one)
      if (type != LuaTable::classInfo()) table->Set(type->name, Value(Kind::Object, object));
    LuaMgr::Instance->SetGlobal("living", table);
    return {};
  });

  // game.apart{run = function(note) ... end, seconds = 20, watched = FOLDER, goesOn = true}: runs a function in a
  // process of its own, which goes on as for a player when a script makes the game fail, or ends. It hangs when it
  // notes nothing new for so long. Gives how it ended ("" if well), what it noted last, and what it had noted when a
  // file in the folder was opened.
  offer("apart", [this](const Value& wish) -> Value {
    auto table = as<LuaTable>(wish.toObject());
    const Watch watch(table->Get("watched").toText().str());
    Notes notes;
    KLog::UnInitialize();  // its thread would be missing
    fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) {
      constexpr rlimit NoCore{0, 0};
      setrlimit(RLIMIT_CORE, &NoCore);
      freopen("/dev/null", "w", stdout);
      ScriptAccount::mostSeconds = HUGE_VAL;  // scripts are all that runs
      lastNote = notes.text;
      if (!table->Get("goesOn").toBool())
        for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) std::signal(signal, tellWhere);
      int code = 1;
      try {
        Fn<Value(Value)> note = [&notes](const Value& text) -> Value {
          strncpy(notes.text, text.toText().c_str(), Notes::Longest - 1);
          return {};
        };
        Value arguments[] = {note};
        table->GetFunction("run")->call(arguments, 1, 0);
        code = Well;
      } catch (const std::exception& e) { fprintf(stderr, "%s\n", e.what()); }
      fflush(nullptr);
      _exit(code);
    }
    if (child < 0) throw std::runtime_error("no further process can be made");
    const Ending ending = await(child, notes, watch, table->Get("seconds").toDouble());
    Ref<LuaTable> result = lua_->NewTable();
    result->Set("ending", ending.how);
    result->Set("touched", ending.touched);
    result->Set("note", Str(notes.text));
    return result;
  });
}

}  // namespace Tolvaran
