#pragma once
#include "core/object/class.h"

namespace Tolvaran {

// The property that is written by whoever calls the operation; empty if it is no setter.
std::string_view setBy(std::string_view operation);

// Whether scripts in a sandbox may neither write a member nor call an operation: it is marked as GAMES_OWN, or closed
// by a rule that the game gives.
bool isClosedToScripts(const Class& owner, std::string_view member);
inline bool (*isClosedByGame)(const Class& owner, std::string_view member) = nullptr;

// Scripts can hand objects to operations that write members by name. Throws if a script has set this going, and may not
// write the member itself.
void refuseClosed(const Object* o, const Member& member);
void refuseClosedMembers(const Object* o);  // any of them
// The game relies on objects that are there, and on numbers that an enumeration has.
void refuseValue(const Type& type, const Value& value, std::string_view place);

// Sets the member at a dotted path: "Desc", "Parts.2.Name" (numbers are places in lists). What isn't there is logged;
// a value that doesn't fit throws. A first segment "IVNUMBER" is passed over.
void setByPath(Object* o, std::string_view path, const Value& value);
// For translations: throws if no text stands there, or one by which the game knows the object.
void setTextByPath(Object* o, std::string_view path, const Str& text);
Str textByPath(Object* o, std::string_view path);  // null if no text stands there; throws if nothing stands before it

// Every text of an object and of the records in it, with its path.
void eachText(const Object* o, const std::function<void(const std::string& path, const Str& text)>& use);

// The nearest class that both are. Only its members stand at the same places in either.
const Class& sharedClass(const Object* a, const Object* b);

// Copies the saved members that both have, except nulls; of a class that saves nothing, all public fields.
void copySavedMembers(const Object* from, Object* to);

// Reads a text of a settings file into a member of any plain type; false if it doesn't fit.
bool readText(const Type& type, std::string_view text, void* place);

}  // namespace Tolvaran
