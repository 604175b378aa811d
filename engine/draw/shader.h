#pragma once
#include "core/math/vec.h"
#include "engine/draw/texture.h"

namespace Tolvaran::Engine {

// The number of a property's name; the same name always has the same number.
int propertyId(std::string_view name);

// Over: colours multiplied by alpha, over what is there. Multiply: darkens what is there, or brightens it from one half
// on.
// None: covers it.
enum class Blend : uint8_t { Over, Multiply, None };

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

  const std::string& name() const { return name_; }
  const std::vector<Property>& properties() const { return properties_; }
  int indexOf(int property) const;
  Blend blend() const { return blend_; }

  // A program for materials that set just these pictures: what is not there costs nothing.
  struct Program {
    unsigned name = 0;
    int toClip = -1, toMap = -1;
    std::vector<int> uniforms;  // by property
  };
  // Makes it the current one; there must be a graphics context.
  // Bit n of `pictures`: property n has a texture. `straight`: the colours of the picture aren't multiplied by alpha.
  const Program& use(uint32_t pictures, bool straight);

 private:
  Program compile(uint32_t pictures, bool straight) const;

  std::string name_;
  std::vector<Property> properties_;
  std::string code_;
  Blend blend_;
  std::unordered_map<uint64_t, Program> programs_;
  int generation_ = 0;
};

}  // namespace Tolvaran::Engine
