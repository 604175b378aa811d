#pragma once
#include "core/math/vec.h"
#include "engine/draw/texture.h"

namespace Tolvaran::Engine {

// The number of a property's name; the same name always has the same number.
int propertyId(std::string_view name);

// Over: colours multiplied by alpha, over what is there. Multiply: darkens what is there, or brightens it from one half
// on.
enum class Blend : uint8_t { Over, Multiply };

// How pixels are filled. All shaders are built in; they are compiled when first used.
class Shader {
 public:
  enum class Kind : uint8_t { Number, Vector, Picture };
  struct Property {
    std::string name;
    Kind kind;
    Vec4 value;  // when no material sets it; of a picture: 1 for a white one, 0 for an empty one
    int id = propertyId(name);
  };

  Shader(std::string name, std::vector<Property> properties, std::string code, Blend blend = Blend::Over)
      : name_(std::move(name)), properties_(std::move(properties)), code_(std::move(code)), blend_(blend) {}

  // "Sprite" when there is none of this name.
  static Shader* find(std::string_view name);
  static bool exists(std::string_view name);
  static void compileAll();  // the first use of a shader takes some milliseconds

  const std::string& name() const { return name_; }
  const std::vector<Property>& properties() const { return properties_; }
  int indexOf(int property) const;
  Blend blend() const { return blend_; }

  // Makes it the current one. Null without a graphics context.
  struct Program {
    unsigned name = 0;
    int toClip = -1, toMap = -1, straight = -1;
    std::vector<int> uniforms;  // by property
  };
  const Program* use();

 private:
  void compile();

  std::string name_;
  std::vector<Property> properties_;
  std::string code_;
  Blend blend_;
  Program program_;
  int generation_ = 0;
};

}  // namespace Tolvaran::Engine
