#pragma once
#include "engine/draw/shader.h"

namespace Tolvaran::Engine {

// A shader with values for its properties. Names that the shader does not have are ignored; reading them gives 0.
// Every material has "_MainTex", the picture of what has none of its own, and "_Color", which tints everything.
class Material : public Object {
 public:
  explicit Material(Shader* shader);
  explicit Material(std::string_view shader) : Material(Shader::find(shader)) {}
  Material(const Material& other);  // has an identity of its own

  int id() const { return id_; }
  Shader* shader() const { return shader_; }
  void setShader(Shader* shader);  // values of the same names stay

  bool has(int property) const;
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

  Color tint() const { return {common_.vector.x, common_.vector.y, common_.vector.z, common_.vector.w}; }
  Texture* mainTexture() const { return common_.texture; }

  std::string name;

 private:
  struct Value {
    Vec4 vector;
    Ref<Texture> texture;
  };
  int id_, changes_ = 0;
  Value* find(int property);
  const Value* find(int property) const { return const_cast<Material*>(this)->find(property); }

  Shader* shader_;
  Value common_{{1, 1, 1, 1}, {}};  // colour and main texture
  std::vector<Value> values_;       // of the shader's properties
};

}  // namespace Tolvaran::Engine
