#include "engine/draw/shader.h"

#include <epoxy/gl.h>

#include "core/log/log.h"
#include "engine/draw/device.h"
#include "engine/draw/shaders.h"

namespace Tolvaran::Engine {
namespace {

// Positions are pixels from the top left.
const char* const vertexCode = R"(#version 330 core
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 extra;
uniform vec4 toClip, toMap;
out vec2 at, map;
out vec4 tint, more;
void main() {
  at = uv;
  tint = color;
  more = extra;
  map = position * toMap.xy + toMap.zw;
  gl_Position = vec4(position * toClip.xy + toClip.zw, 0, 1);
}
)";

const char* const fragmentHead = R"(#version 330 core
in vec2 at, map;
in vec4 tint, more;
out vec4 color;
uniform sampler2D picture;
uniform float straight;
vec4 texel() {
  vec4 c = texture(picture, at);
  return vec4(c.rgb * mix(1.0, c.a, straight), c.a);
}
)";

unsigned compilePart(GLenum kind, const std::string& code, const std::string& name) {
  unsigned shader = glCreateShader(kind);
  const char* text = code.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint ok = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
  if (!ok) {
    char message[2000];
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    KLog::Err("Shader {0}: {1}", name, message);
  }
  return shader;
}

std::unordered_map<std::string_view, Shader*>& byName() {
  static auto& map = *new std::unordered_map<std::string_view, Shader*>;
  if (map.empty()) {
    static auto& shaders = *new std::vector<Shader>(builtInShaders());
    for (Shader& shader : shaders) map[shader.name()] = &shader;
  }
  return map;
}

}  // namespace

int propertyId(std::string_view name) {
  static auto& ids = *new std::unordered_map<std::string, int>;
  return ids.try_emplace(std::string(name), int(ids.size()) + 1).first->second;
}

bool Shader::exists(std::string_view name) { return byName().contains(name); }

Shader* Shader::find(std::string_view name) {
  auto found = byName().find(name);
  return found == byName().end() ? byName().at("Sprite") : found->second;
}

void Shader::compileAll() {
  for (auto& [name, shader] : byName()) shader->use();
}

int Shader::indexOf(int property) const {
  for (size_t i = 0; i < properties_.size(); i++)
    if (properties_[i].id == property) return int(i);
  return -1;
}

const Shader::Program* Shader::use() {
  if (!Device::drawing()) return nullptr;
  if (generation_ != Device::generation()) compile();
  glUseProgram(program_.name);
  return &program_;
}

void Shader::compile() {
  generation_ = Device::generation();
  std::string uniforms;
  for (const Property& p : properties_) {
    const char* type = p.kind == Kind::Number ? "float " : p.kind == Kind::Vector ? "vec4 " : "sampler2D ";
    uniforms += "uniform " + std::string(type) + p.name + ";\n";
  }
  program_ = {glCreateProgram()};
  glAttachShader(program_.name, compilePart(GL_VERTEX_SHADER, vertexCode, name_));
  glAttachShader(program_.name, compilePart(GL_FRAGMENT_SHADER, fragmentHead + uniforms + code_, name_));
  glLinkProgram(program_.name);
  glUseProgram(program_.name);
  auto uniform = [&](const char* name) { return glGetUniformLocation(program_.name, name); };
  program_.toClip = uniform("toClip");
  program_.toMap = uniform("toMap");
  program_.straight = uniform("straight");
  glUniform1i(uniform("picture"), 0);
  int unit = 1;
  for (const Property& p : properties_) {
    program_.uniforms.push_back(uniform(p.name.c_str()));
    if (p.kind == Kind::Picture) glUniform1i(program_.uniforms.back(), unit++);
  }
}

}  // namespace Tolvaran::Engine
