/*
 * Turns the built-in shaders into GL programs, one for each mix of set pictures and alpha form
 * that is asked for. Shader::find() takes a shader from a table filled on first use; use() then
 * finds or compiles the fitting program and makes it current. The uniforms of a program stand in
 * the order of the properties, so an index from indexOf() serves for both. Texture unit 0 is the
 * picture being drawn, and those of the material follow from 1.
 */
#include "engine/draw/shader.h"

#include <epoxy/gl.h>

#include "core/log/log.h"
#include "core/text/string_util.h"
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
out vec4 tint;  // must stay the first one: the software renderer mixes them up otherwise
out vec2 at, map;
out vec4 more;
void main() {
  tint = color;
  at = uv;
  more = extra;
  map = position * toMap.xy + toMap.zw;
  gl_Position = vec4(position * toClip.xy + toClip.zw, 0, 1);
}
)";

const char* const fragmentHead = R"(#version 330 core
in vec4 tint;
in vec2 at, map;
in vec4 more;
out vec4 color;
uniform sampler2D picture;
)";

// How a shader reads a picture of its material: `inNAME` by parts of its size, `overNAME` by map cells when it has
// that many pixels for each one, `pixelNAME` by pixels.
const char* const readingCode = R"(
uniform sampler2D NAME;
vec4 inNAME(vec2 p) { return texture(NAME, p); }
vec4 overNAME(vec2 m, float pixels) { return texture(NAME, m * pixels / vec2(textureSize(NAME, 0))); }
vec4 pixelNAME(ivec2 p) { return texelFetch(NAME, p, 0); }
)";
// Declares no sampler: a picture that is not set is a constant and costs no texture read.
const char* const missingCode = R"(
vec4 inNAME(vec2 p) { return vec4(VALUE); }
vec4 overNAME(vec2 m, float pixels) { return vec4(VALUE); }
vec4 pixelNAME(ivec2 p) { return vec4(VALUE); }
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
    // A failure is only logged; the shader is still returned and attached.
    KLog::Err("Shader {0}: {1}", name, message);
  }
  return shader;
}

std::unordered_map<std::string_view, Shader*>& byName() {
  static auto& map = *new std::unordered_map<std::string_view, Shader*>;
  if (map.empty()) {
    // Never freed and never resized after this, so the pointers in the map and its keys, which
    // view the shaders' own names, stay valid.
    static auto& shaders = *new std::vector<Shader>(builtInShaders());
    for (Shader& shader : shaders) map[shader.name()] = &shader;
  }
  return map;
}

}  // namespace

int propertyId(std::string_view name) {
  static auto& ids = *new std::unordered_map<std::string, int>;
  // The size is read before the insertion, so the first name gets 1 and no name gets 0. A known
  // name keeps its number.
  return ids.try_emplace(std::string(name), int(ids.size()) + 1).first->second;
}

bool Shader::exists(std::string_view name) { return byName().contains(name); }

Shader* Shader::find(std::string_view name) {
  auto found = byName().find(name);
  return found == byName().end() ? byName().at("Sprite") : found->second;
}

int Shader::indexOf(int property) const {
  for (size_t i = 0; i < properties_.size(); i++)
    if (properties_[i].id == property) return int(i);
  return -1;
}

const Shader::Program& Shader::use(uint32_t pictures, bool straight) {
  // Program names belong to one graphics context; after a change of context they are dropped and
  // compiled anew when needed.
  if (generation_ != Device::generation()) programs_.clear();
  generation_ = Device::generation();
  // The lowest bit of the key is `straight`: pictures 5 with straight colours give 11. Widening
  // first keeps the top bit of `pictures` in the shift.
  auto [entry, fresh] = programs_.try_emplace(uint64_t(pictures) << 1 | uint64_t(straight));
  if (fresh) entry->second = compile(pictures, straight);
  glUseProgram(entry->second.name);
  return entry->second;
}

Shader::Program Shader::compile(uint32_t pictures, bool straight) const {
  std::string code = fragmentHead;
  code += straight ? "vec4 texel() { vec4 c = texture(picture, at); return vec4(c.rgb * c.a, c.a); }\n"
                   : "vec4 texel() { return texture(picture, at); }\n";
  for (size_t i = 0; i < properties_.size(); i++) {
    const Property& p = properties_[i];
    if (p.kind != Kind::Picture) {
      code += (p.kind == Kind::Number ? "uniform float " : "uniform vec4 ") + p.name + ";\n";
      continue;
    }
    // Bit i counts all properties, not just pictures: in "Ground", _ColorMask is the third
    // property and so has the value 4.
    std::string reading = pictures >> i & 1 ? readingCode : missingCode;
    code += replaceAll(replaceAll(reading, "NAME", p.name), "VALUE", p.value.x > 0 ? "1.0" : "0.0");
  }

  Program program{glCreateProgram()};
  glAttachShader(program.name, compilePart(GL_VERTEX_SHADER, vertexCode, name_));
  glAttachShader(program.name, compilePart(GL_FRAGMENT_SHADER, code + code_, name_));
  glLinkProgram(program.name);
  // glUniform1i writes to the current program, so this comes before the units are set.
  glUseProgram(program.name);
  auto uniform = [&](const char* name) { return glGetUniformLocation(program.name, name); };
  program.toClip = uniform("toClip");
  program.toMap = uniform("toMap");
  glUniform1i(uniform("picture"), 0);
  int unit = 1;
  for (const Property& p : properties_) {
    program.uniforms.push_back(uniform(p.name.c_str()));
    // Units are counted for missing pictures too, so _Snow in "Ground" has unit 4 in every
    // variant. A uniform that the program lacks has location -1, which GL ignores.
    if (p.kind == Kind::Picture) glUniform1i(program.uniforms.back(), unit++);
  }
  return program;
}

}  // namespace Tolvaran::Engine
