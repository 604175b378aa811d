#pragma once
#include "engine/draw/shader.h"

namespace Tolvaran::Engine {

// A shader with values for its properties. Names that the shader does not have are ignored; reading them gives 0.
class Material : public Object {
 public:
  explicit Material(Shader* shader);
  explicit Material(std::string_view shader) : Material(Shader::find(shader)) {}
  Material(const Material& other);  // has an identity of its own

  int id() const { return id_; }
  Shader* shader() const { return shader_; }
  void setShader(Shader* shader);  // values of the same names stay

  bool has(int property) const { return shader_->indexOf(property) >= 0; }
  float number(int property) const { return vector(property).x; }
  Vec4 vector(int property) const;
  Color color(int property) const;
  Texture* texture(int property) const;
  void setNumber(int property, float value) { setVector(property, {value, 0, 0, 0}); }
  void setVector(int property, Vec4 value);
  void setColor(int property, Color value) { setVector(property, {value.r, value.g, value.b, value.a}); }
  void setTexture(int property, Texture* value);

  // Makes the shader ready for drawing with the values of the material, if there is one.
  static const Shader::Program& use(Shader& shader, const Material* material, bool straight);
  // Tells whether it would still draw the same.
  uint64_t revision() const;

  std::string name;

 private:
  struct Value {
    Vec4 vector;
    Ref<Texture> texture;
  };
  int id_, changes_ = 0;
  Shader* shader_;
  std::vector<Value> values_;
};

}  // namespace Tolvaran::Engine
