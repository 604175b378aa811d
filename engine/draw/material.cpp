/*
 * Keeps the values that a shader's properties are drawn with and hands them to OpenGL. values_
 * runs parallel to the shader's properties(), index for index: the constructors and setShader set
 * it up that way, and find and use rely on it. The setters reach a value through find and count up
 * changes_, from which revision makes a number to compare later.
 */
#include "engine/draw/material.h"

#include <epoxy/gl.h>

#include "engine/draw/identity.h"

namespace Tolvaran::Engine {

Material::Material(Shader* shader) : id_(nextIdentity()), shader_(shader) {
  for (const Shader::Property& p : shader->properties()) values_.push_back({p.value, {}});
}

Material::Material(const Material& other)
    : Object(other),
      name(other.name),
      id_(nextIdentity()),
      shader_(other.shader_),
      common_(other.common_),
      values_(other.values_) {}

void Material::setShader(Shader* shader) {
  // The copy holds the old shader and values while values_ is rebuilt in the new shader's order. A
  // property that both have keeps its vector and texture even if its index differs; a new one
  // starts with its default.
  Material old(*this);
  shader_ = shader;
  values_.clear();
  for (const Shader::Property& p : shader->properties()) {
    int before = old.shader_->indexOf(p.id);
    values_.push_back(before >= 0 ? old.values_[size_t(before)] : Value{p.value, {}});
  }
}

Material::Value* Material::find(int property) {
  static const int mainTexture = propertyId("_MainTex"), color = propertyId("_Color");
  // Both names share one value, the colour in its vector and the picture in its texture, and never
  // reach values_.
  if (property == mainTexture || property == color) return &common_;
  int i = shader_->indexOf(property);
  return i < 0 ? nullptr : &values_[size_t(i)];
}

bool Material::has(int property) const { return find(property); }

Vec4 Material::vector(int property) const {
  const Value* value = find(property);
  return value ? value->vector : Vec4{};
}

Color Material::color(int property) const {
  const Value* value = find(property);
  return value ? Color(value->vector.x, value->vector.y, value->vector.z, value->vector.w) : Color(1, 1, 1, 1);
}

Texture* Material::texture(int property) const {
  const Value* value = find(property);
  return value ? value->texture.get() : nullptr;
}

void Material::setVector(int property, Vec4 vector) {
  Value* value = find(property);
  if (!value || value->vector == vector) return;
  value->vector = vector;
  changes_++;
}

void Material::setTexture(int property, Texture* texture) {
  Value* value = find(property);
  if (!value || value->texture.get() == texture) return;
  value->texture = texture;
  changes_++;
}

uint64_t Material::revision() const {
  uint64_t revision = uint64_t(id_) << 32 | uint32_t(changes_);
  // A texture counts with its own revision, since it can change without a call of setTexture.
  for (const Value& value : values_)
    if (value.texture) revision = revision * 31 + value.texture->revision();
  return revision;
}

const Shader::Program& Material::use(Shader& shader, const Material* material, bool straight) {
  uint32_t pictures = 0;
  // Bit i stands for property i: pictures in properties 0 and 2 give 5.
  for (size_t i = 0; material && i < material->values_.size(); i++)
    if (material->values_[i].texture) pictures |= 1u << i;
  const Shader::Program& program = shader.use(pictures, straight);

  // Unit 0 is left for the texture that Painter::finish binds after this call, hence the return to
  // it at the end.
  int unit = 1;
  for (size_t i = 0; i < shader.properties().size(); i++) {
    const Shader::Property& p = shader.properties()[i];
    Vec4 v = material ? material->values_[i].vector : p.value;
    switch (p.kind) {
      case Shader::Kind::Number: glUniform1f(program.uniforms[i], v.x); break;
      case Shader::Kind::Vector: glUniform4f(program.uniforms[i], v.x, v.y, v.z, v.w); break;
      case Shader::Kind::Picture:
        if (pictures >> i & 1) {
          // Bringing a texture up to date binds it, which must not disturb the other units.
          glActiveTexture(GLenum(GL_TEXTURE0 + unit));
          glBindTexture(GL_TEXTURE_2D, material->values_[i].texture->name());
        }
        // Counts on even without a picture, so that a property's unit does not depend on which
        // others are set.
        unit++;
        break;
    }
  }
  glActiveTexture(GL_TEXTURE0);
  return program;
}

}  // namespace Tolvaran::Engine
