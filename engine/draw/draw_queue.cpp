/*
 * Collects everything one camera draws in a frame and hands it to the painter from back to front.
 * begin() fixes the camera and empties the lists, each add() turns its shape into vertices in
 * pixels plus a sort key, and finish() sorts and draws. Vertices and indices of all shapes lie in
 * two shared arrays; an item remembers its stretch of them, and sorting moves only the small
 * places, not the geometry. Shapes of the ground layer are split off and go through the kept
 * ground.
 */
#include "engine/draw/draw_queue.h"

#include <bit>

namespace Tolvaran::Engine {
namespace {

// Packs the order into one number: 16 bits of layer, 16 bits of order, 32 bits of depth. Values
// outside the 16 bits are clamped, so orders of 40000 and 50000 count as equal.
uint64_t sortKey(const DrawOrder& order) {
  // Adding zero turns minus zero into plain zero, which would otherwise get a different key.
  auto bits = std::bit_cast<uint32_t>(order.depth + 0.f);
  // Whole numbers in the same order as the depths, and then the other way round.
  uint32_t depth = ~(bits & 0x80000000u ? ~bits : bits | 0x80000000u);
  auto half = [](int v) { return uint64_t(std::clamp(v, -32768, 32767) + 32768); };
  return half(int(order.layer)) << 48 | half(order.order) << 32 | depth;
}

constexpr uint32_t quadTriangles[] = {0, 1, 2, 0, 2, 3};

}  // namespace

SortingLayer sortingLayer(std::string_view name) {
  if (name == "PlantLow") return SortingLayer::PlantLow;
  if (name == "Item") return SortingLayer::Item;
  if (name == "Building" || name == "PlantHigh" || name == "Npc") return SortingLayer::Standing;
  if (name == "UI") return SortingLayer::UI;
  if (name == "Ground") return SortingLayer::Ground;
  // Names not listed here land above the standing things and below light.
  return SortingLayer::Default;
}

void DrawQueue::begin(const CameraView& view) {
  view_ = view;
  // The camera stands on whole pixels, so that the ground can be kept.
  float scale = view.pixelsPerUnit();
  auto aligned = [&](float center, int size) {
    float half = float(size) / 2;
    // What is rounded is the left or lower edge of the view, not its centre. With a scale of 32, a
    // width of 641 and a centre of 10.3, the edge at 9.1 moves to 9 and the centre to 329.5 / 32.
    return (std::round(center * scale - half) + half) / scale;
  };
  view_.center = {aligned(view.center.x, view.width), aligned(view.center.y, view.height)};
  toPixels_ = view_.toPixels();
  items_.clear();
  places_.clear();
  vertices_.clear();
  indices_.clear();
}

// Call it right after appending a shape: everything from the first vertex and index to the end is
// taken as belonging to it. The material's tint is multiplied into the vertices here, so a tint
// changed later in the frame does not affect them.
void DrawQueue::push(const Paint& paint, const DrawOrder& order, size_t firstVertex, size_t firstIndex) {
  if (paint.material && !(paint.material->tint() == Color(1, 1, 1, 1)))
    for (size_t i = firstVertex; i < vertices_.size(); i++)
      vertices_[i].color = times(vertices_[i].color, paint.material->tint());
  places_.push_back({sortKey(order), uint32_t(items_.size())});
  items_.push_back({paint, firstVertex, vertices_.size() - firstVertex, firstIndex, indices_.size() - firstIndex});
}

void DrawQueue::add(const SpriteDraw& draw) {
  if (!draw.sprite) return;
  static Shader* const plain = Shader::find("Sprite");
  const Sprite& sprite = *draw.sprite;
  Affine toPixels = toPixels_ * draw.place;
  const Rect& r = sprite.rect();
  float scale = 1 / sprite.pixelsPerUnit();
  float left = -sprite.pivot().x * scale, low = -sprite.pivot().y * scale;
  float right = left + r.width * scale, high = low + r.height * scale;
  // Mirrors about the pivot, as that is the zero point: edges at -0.5 and 1.5 become 0.5 and -1.5.
  // The texture coordinates stay with their corners.
  if (draw.flipX) {
    left = -left;
    right = -right;
  }
  if (draw.flipY) {
    low = -low;
    high = -high;
  }
  Vec2 at[] = {toPixels * Vec2{left, low}, toPixels * Vec2{right, low}, toPixels * Vec2{right, high},
               toPixels * Vec2{left, high}};
  // The box around the corners, which may be turned. A sprite that only touches the edge of the
  // view is left out.
  auto [x0, x1] = std::minmax({at[0].x, at[1].x, at[2].x, at[3].x});
  auto [y0, y1] = std::minmax({at[0].y, at[1].y, at[2].y, at[3].y});
  if (x1 <= 0 || y1 <= 0 || x0 >= float(view_.width) || y0 >= float(view_.height)) return;

  auto w = float(sprite.texture()->width()), h = float(sprite.texture()->height());
  float u0 = r.x / w, u1 = r.right() / w, v0 = r.y / h, v1 = r.bottom() / h;
  const Vertex corners[] = {{at[0], {u0, v0}, draw.color, draw.extra},
                            {at[1], {u1, v0}, draw.color, draw.extra},
                            {at[2], {u1, v1}, draw.color, draw.extra},
                            {at[3], {u0, v1}, draw.color, draw.extra}};
  size_t firstVertex = vertices_.size(), firstIndex = indices_.size();
  vertices_.insert(vertices_.end(), std::begin(corners), std::end(corners));
  indices_.insert(indices_.end(), std::begin(quadTriangles), std::end(quadTriangles));
  Shader* shader = draw.material ? draw.material->shader() : plain;
  push({shader, sprite.texture(), draw.material}, draw.order, firstVertex, firstIndex);
}

// The other overloads for areas, meshes and lines end here. Indices count from the shape's own
// first vertex, not from the start of the shared array.
void DrawQueue::add(const Paint& paint, std::span<const Vertex> vertices, std::span<const uint32_t> triangles,
                    const DrawOrder& order) {
  if (vertices.empty()) return;
  size_t firstVertex = vertices_.size(), firstIndex = indices_.size();
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
  for (size_t i = firstVertex; i < vertices_.size(); i++) vertices_[i].at = toPixels_ * vertices_[i].at;
  indices_.insert(indices_.end(), triangles.begin(), triangles.end());
  push(paint, order, firstVertex, firstIndex);
}

void DrawQueue::add(const Paint& paint, const Rect& area, const DrawOrder& order, Color32 color) {
  const Vertex corners[] = {{{area.x, area.y}, {0, 0}, color},
                            {{area.right(), area.y}, {1, 0}, color},
                            {{area.right(), area.bottom()}, {1, 1}, color},
                            {{area.x, area.bottom()}, {0, 1}, color}};
  add(paint, corners, quadTriangles, order);
}

void DrawQueue::add(const Mesh& mesh, const Material& material, const Affine& place, const DrawOrder& order,
                    Color32 color) {
  // Goes only from mesh to map coordinates; the call at the end applies the camera. Vertices
  // beyond the list of colours get the given colour alone.
  std::vector<Vertex> vertices(mesh.vertices.size());
  for (size_t i = 0; i < vertices.size(); i++) {
    vertices[i].at = place * mesh.vertices[i].xy();
    if (i < mesh.uv.size()) vertices[i].uv = mesh.uv[i];
    vertices[i].color = i < mesh.colors.size() ? times(mesh.colors[i], color) : color;
  }
  // One index out of range drops the whole mesh, since the painter would read past its vertices.
  for (uint32_t i : mesh.triangles)
    if (i >= vertices.size()) return;
  Texture* texture = material.mainTexture();
  add({material.shader(), texture ? texture : Texture::white(), &material}, vertices, mesh.triangles, order);
}

void DrawQueue::line(std::span<const Vec2> points, float startWidth, float endWidth, Color32 start, Color32 end,
                     const DrawOrder& order) {
  static Shader* const plain = Shader::find("Sprite");
  if (points.size() < 2) return;
  std::vector<Vertex> vertices;
  std::vector<uint32_t> triangles;
  for (size_t i = 0; i < points.size(); i++) {
    // The direction at a point runs from its predecessor to its successor, and at both ends along
    // the one neighbouring piece. This makes the pieces of a bent line share their corners without
    // gaps.
    Vec2 along = points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0];
    Vec2 side = Vec2{-along.y, along.x}.normalized();
    // Goes by the number of the point, not by length: with three points the middle one is always
    // at 0.5.
    float t = float(i) / float(points.size() - 1);
    float half = lerp(startWidth, endWidth, t) / 2;
    Color32 color = lerp(Color(start), Color(end), t);
    vertices.push_back({points[i] + side * half, {0.5f, 0.5f}, color});
    vertices.push_back({points[i] - side * half, {0.5f, 0.5f}, color});
    auto n = uint32_t(2 * i);
    // Each point adds two vertices, one on either side, and joins them to the pair before. For the
    // second point n is 2, giving the triangles 0, 1, 3 and 0, 3, 2.
    if (i > 0) triangles.insert(triangles.end(), {n - 2, n - 1, n + 1, n - 2, n + 1, n});
  }
  add({plain, Texture::white()}, vertices, triangles, order);
}

// The result points into the shared arrays, so it holds only until something is added or begin()
// is called.
DrawnShape DrawQueue::shapeOf(const Place& place) const {
  const Item& item = items_[place.item];
  return {item.paint, {&vertices_[item.firstVertex], item.vertexCount}, {&indices_[item.firstIndex], item.indexCount}};
}

void DrawQueue::finish(Texture* target) {
  std::sort(places_.begin(), places_.end());
  // Looks for the start of the first layer above the ground, with the lowest order and a very
  // great depth. All before it is ground.
  auto standing = std::ranges::lower_bound(
      places_, sortKey({SortingLayer(int(SortingLayer::Ground) + 1), -32768, 1e30f}), {}, &Place::key);
  std::vector<DrawnShape> ground;
  for (auto place = places_.begin(); place != standing; ++place) ground.push_back(shapeOf(*place));
  if (!ground.empty()) ground_.update(view_, ground);

  painter_.begin(view_.width, view_.height, toPixels_.inverse());
  if (!ground.empty()) ground_.draw(painter_);
  for (auto place = standing; place != places_.end(); ++place) {
    DrawnShape shape = shapeOf(*place);
    painter_.add(shape.paint, shape.vertices, shape.triangles);
  }
  // The background is cleared only if the view asks for it and no ground was added.
  painter_.finish({target, ground.empty() && view_.clears ? std::optional(view_.background) : std::nullopt});
}

}  // namespace Tolvaran::Engine
