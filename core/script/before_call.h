#pragma once

namespace Tolvaran {

class Class;
class Container;
class Object;
struct ClassDef;
struct Method;
class Value;

// Told before a script calls an operation of an object, and which class the operation is from.
inline void (*beforeScriptCall)(Object* self, const ClassDef& owner) = nullptr;

// Told before a script writes a member of an object, or calls an operation of it, with these values. Whole numbers that
// go into a plain field are written without it, but for those of records.
inline void (*beforeScriptChange)(Object* self, std::string_view member, const Value* given, int count) = nullptr;

// Told of each text that may be a script, when a script hands it to the game, or has it from there. Those outside of a
// sandbox are the program's.
inline void (*beforeTextIsGiven)(std::string_view text, bool isInSandbox) = nullptr;
inline void (*beforeTextIsTaken)(std::string_view text) = nullptr;

// What errors call the file that a script requires by this name. Their authors know it by the folder of their mod.
inline std::string (*nameOfRequired)(const Str& name) = [](const Str& name) { return name.str(); };

// What a file gave when it was run, if scripts require it by this name; null if it hasn't been. A second run would
// begin with empty tables, and what the first one keeps would be lost.
inline const Value* (*givenByRequired)(const Str& name) = [](const Str&) -> const Value* { return nullptr; };

// Whether an object has left the game. Scripts can still ask such a one, but not do anything to it.
inline bool (*hasLeftGame)(const Object* self) = [](const Object*) { return false; };

// Whether an object has ended, such as the camera of the last map, and operations of this class have nothing to work on
// any more. Scripts can still read its fields.
inline bool (*hasEnded)(const Object* self, const ClassDef& owner) = [](const Object*, const ClassDef&) {
  return false;
};

// Whether an object is between the game and the player, such as a question that no script has asked. Scripts can do
// nothing with it, nor hand it to an operation.
inline bool (*isPlayersAlone)(const Object* self) = [](const Object*) { return false; };

// Whether objects of a class outlive the game that a script belongs to, with all that lies in them, as definitions do.
inline bool (*isLasting)(const Class& kind) = [](const Class&) { return false; };

// Whether the game is in the middle of an operation that never begins anew within itself.
inline bool (*isUnderWay)(const Object* self, std::string_view operation) = [](const Object*, std::string_view) {
  return false;
};

// Whether what an object works on is set later, and isn't yet. Scripts can make such a one and set it up, no more.
inline bool (*isCompletedLater)(const Object* self) = [](const Object*) { return false; };

// Whether the game completes an object from others of its dictionary when it looks it up, and hasn't yet. A script that
// reads it there looks it up, too.
inline bool (*isIncomplete)(const Object& element) = [](const Object&) { return false; };
inline void (*completeWithin)(Container& whole, Object& element) = nullptr;

// Whether saves and other definitions find an object of a class by this member. Scripts write it only in what they
// make.
inline bool (*isFoundBy)(const Class& kind, std::string_view member) = [](const Class&, std::string_view) {
  return false;
};

// The number of an object that an operation has made for the script that called it, and that nobody else has; else 0.
inline int (*numberOfMade)(const Method& operation, const Object* self, Object* made) = [](const Method&, const Object*,
                                                                                           Object*) { return 0; };

// Whether a member holds all there is of a kind, and the game keeps it, or an operation gives such a list: scripts read
// it, and change a copy. Others, such as a trader's goods, are there for them to change.
inline bool (*isRegistry)(const Class& owner, std::string_view name) = [](const Class&, std::string_view) {
  return false;
};

// Whether an operation only tells something of its object, so that nothing can come of it later.
bool onlyLooks(const Method& operation);

// Whether it is a script itself that has called the running operation of the object, not the game on its behalf.
bool isCalledByScript(const Object* self);

// Whether an operation may be given a number that has no end, or is none, at this place among its values. One that was
// divided by nought would stay in what the game sums up. Without an operation, it is written to a member.
inline bool (*takesEndless)(const Class* owner, const Method* operation, int place,
                            double number) = [](const Class*, const Method*, int, double) { return true; };

}  // namespace Tolvaran
