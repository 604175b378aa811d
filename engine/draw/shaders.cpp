#include "engine/draw/shaders.h"

namespace Tolvaran::Engine {
namespace {

// Lies on what is bright, which is what faces the sky.
const std::string snowCode = R"(
vec4 underSnow(vec4 c, float amount) {
  float light = dot(c.rgb, vec3(0.35, 0.5, 0.15));
  float cover = clamp(amount * 1.6 - 0.6 + light, 0.0, 1.0) * amount;
  vec3 snow = min(vec3(0.70, 0.76, 0.86) * c.a + light * vec3(0.42, 0.36, 0.25), 0.98 * c.a);  // blue in the hollows
  return vec4(mix(c.rgb, snow, cover), c.a);
}
)";

// Nothing but a product: the software renderer draws this several times faster than anything else.
// The painter has multiplied the tint by its alpha.
const std::string spriteCode = "void main() { color = texel() * tint; }";

const std::string greyCode = R"(
void main() {
  vec4 c = texel() * tint;
  color = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), more.r), c.a);
})";

// The shape of a picture in one colour. The software renderer mixes colours up where this is a mere product.
const std::string flatCode = "void main() { color = vec4(max(tint.rgb, 0.0), 1) * tint.a * texel().a; }";

// Where the mask is white, the picture takes the colour in `more`.
const std::string dyedCode = R"(
void main() {
  vec4 c = texel();
  color = vec4(mix(c.rgb, c.rgb * more.rgb, in_Mask(at).r) * tint.rgb, c.a) * tint.a;
})";

const std::string snowedDyeCode = snowCode + R"(
void main() {
  vec4 c = texel();
  c = vec4(mix(c.rgb, c.rgb * more.rgb, in_Mask(at).r) * tint.rgb, c.a) * tint.a;
  color = underSnow(c, _SnowValue);
})";

// Four grey grounds, each with a colour, mixed by weights; a painted colour takes the place of theirs.
// With _Base at 0 the first ground is left out, and what lies below is seen.
const std::string groundCode = snowCode + R"(
void main() {
  vec4 weight = over_ControlMask(map, 4.0);
  weight.a = clamp(1.0 - weight.r - weight.g - weight.b, 0.0, 1.0);
  vec4 grey = in_Splat0(map / _Repeat) * weight;
  vec3 paint = over_ColorMask(map, 4.0).rgb;
  float strength = clamp(max(paint.r, max(paint.g, paint.b)) * 2.0, 0.0, 1.0);
  vec3 own = _Color1.rgb * grey.r + _Color2.rgb * grey.g + _Color3.rgb * grey.b + _Color4.rgb * grey.a;
  vec3 painted = paint / max(strength, 0.01) * dot(grey, vec4(1));
  vec4 c = vec4(mix(own, painted, strength) * 1.55, 1);
  c = underSnow(vec4(c.rgb * tint.rgb, 1), smoothstep(0.0, 0.9, over_Snow(map, 1.0).a));
  color = c * max(_Base, 1.0 - weight.r) * tint.a;
})";

const std::string tilesCode = snowCode + R"(
void main() {
  vec4 c = texel() * vec4(tint.rgb, 1) * tint.a;
  float fallen = over_Snow(map, 1.0).a * 0.8;  // what is built stays in sight
  color = underSnow(c, max(fallen, clamp((_SnowValue - 2.5) / 0.9, 0.0, 1.0)));
})";

// The four bytes of the tint tell state, burning, colours and indexes of a building.
const std::string buildingCode = snowCode + R"(
const float seen[4] = float[](1.0, 0.5, 0.4, 0.25);
const vec3 ranks[6] = vec3[](vec3(0, 0.6, 0), vec3(0.1, 0.63, 0), vec3(0.6, 1, 0.6), vec3(1, 0.98, 0.17),
                             vec3(1, 0.51, 0.07), vec3(1, 0, 0));
void main() {
  ivec4 bits = ivec4(tint * 255.0 + 0.5);
  vec4 c = texel();
  int mode = bits.g >> 5;
  if (mode == 1) {
    int stuff = (bits.a | (bits.b & 1) << 8) + 1;
    vec3 dye = pixel_StuffValue(ivec2(stuff & 31, stuff >> 5)).rgb;
    c.rgb = mix(c.rgb, c.rgb * dye, in_Mask(at).r);
  } else if (mode > 1) {
    c.rgb = dot(c.rgb, vec3(0.3, 0.59, 0.11)) * (0.4 + ranks[mode - 2]);
  }
  if ((bits.r & 128) == 0) c = underSnow(c, _SnowValue);
  c.rgb = mix(c.rgb, vec3(0.24) * c.a * dot(c.rgb, vec3(1)), float(bits.r & 31) / 31.0);
  color = c * seen[bits.r >> 5 & 3];
})";

// A tree with leaves, and the same one without them. The tint tells where its values and places stand in _Value2D.
const std::string treeCode = snowCode + R"(
vec4 value(int i, int width) { return pixel_Value2D(ivec2(i % width, i / width)); }
void main() {
  ivec4 bits = ivec4(tint * 255.0 + 0.5);
  int own = (bits.r & 15) << 3 | (bits.g & 7);
  int width = max((bits.g >> 3) << 2 | bits.b >> 6, 1);
  int place = (((bits.b & 31) << 8 | bits.a) + 1) * 2;
  vec4 season = value(own, width), full = value(place, width), bare = value(place + 1, width);
  vec4 c = texel();
  if (_Trunk > 0.0 && season.g < 1.0) {
    vec2 inside = (at - full.xz) / max(full.yw - full.xz, vec2(0.0001));
    c = mix(in_Next(mix(bare.xz, bare.yw, inside)), c, season.g);
  }
  c = underSnow(c, season.r * 5.0);
  color = vec4(c.rgb * mix(0.24, 1.0, float(bits.r >> 4) / 15.0), c.a);
})";

const std::string plantCode = snowCode + R"(
void main() {
  vec4 c = texel() * vec4(tint.rgb, 1) * tint.a;
  color = underSnow(c, _SnowValue);
})";

// Dark where nobody looks, and black where nobody has been; its edges wander like smoke.
const std::string fogCode = R"(
void main() {
  vec2 size = vec2(textureSize(picture, 0)), cell = at * size;
  vec2 bent = cell + 0.5 * sin(cell.yx * vec2(1.1, 1.3) + 1.6 * sin(cell * vec2(0.7, 0.6))) + 0.2 * sin(cell.yx * 3.1 + cell);
  float hidden = texture(picture, bent / size).a;
  color = vec4(0, 0, 0, 0.55 * smoothstep(0.0, 0.5, hidden) + 0.45 * smoothstep(0.5, 1.0, hidden));
})";

const std::string lookCode = R"(
void main() {
  vec3 c = texture(picture, at).rgb;
  c = mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, _Saturation);
  color = vec4(mix(_Dark.rgb, _Light.rgb, clamp((c - 0.4) * _Contrast + 0.4, 0.0, 1.0)), 1);
})";

const std::string plainCode = "void main() { color = texture(picture, at); }";

}  // namespace

// Every shader reads `at` (place in the picture), `tint`, `more` and `map` (place on the map), and calls texel();
// for a picture property _Name there are in_Name, over_Name and pixel_Name.
std::vector<Shader> builtInShaders() {
  using enum Shader::Kind;
  const Vec4 white{1, 1, 1, 1};
  const Shader::Property snow{"_Snow", Picture}, snowValue{"_SnowValue", Number}, blur{"_SnowBlurAmount", Number};
  return {
      {"Sprite", {}, spriteCode},
      {"Grey", {}, greyCode},
      {"Flat", {}, flatCode},
      {"Dyed", {{"_Mask", Picture}}, dyedCode},
      {"Dyed under snow", {{"_Mask", Picture}, snowValue}, snowedDyeCode},
      {"Ground",
       {{"_Splat0", Picture, white},
        {"_ControlMask", Picture, white},
        {"_ColorMask", Picture},
        snow,
        {"_Color1", Vector, white},
        {"_Color2", Vector, white},
        {"_Color3", Vector, white},
        {"_Color4", Vector, white},
        {"_Base", Number, white},
        {"_Repeat", Number, {6, 0, 0, 0}}},
       groundCode},
      {"Tiles", {snow, snowValue}, tilesCode},
      {"Sprites/Sprites-Stuff-NoArray",
       {{"_Mask", Picture}, {"_StuffValue", Picture, white}, snowValue, blur},
       buildingCode},
      {"Sprites/Tree",
       {{"_Next", Picture},
        {"_Value2D", Picture},
        {"_Trunk", Number, white},
        {"_OffestScale", Number},
        {"_Height", Number}},
       treeCode},
      {"Sprites/Grass_Super_Test",
       {{"_Next", Picture}, {"_Trunk", Number}, {"_Leaf", Number, white}, {"_OffestScale", Number}, snowValue, blur},
       plantCode},
      {"Look", {{"_Saturation", Number}, {"_Contrast", Number}, {"_Dark", Vector}, {"_Light", Vector}}, lookCode},
      {"Fog", {}, fogCode},
      {"Light", {}, plainCode, Blend::Multiply},
      {"Still", {}, plainCode, Blend::None},
  };
}

}  // namespace Tolvaran::Engine
