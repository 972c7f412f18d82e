#pragma once

#include <array>
#include <memory>

#include "engine/base/math.h"
#include "engine/draw/shader.h"
#include "engine/draw/texture.h"

namespace tidewheel {

enum class BlendMode { Normal, Add, Multiply };

// Whether what stands nearer hides this, and whether this hides what stands farther. Flat pictures do
// neither: they are drawn in order.
enum class DepthUse { Ignored, Tested, Written };

// How triangles are drawn: a shader and its values. A copy has values of its own. Objects that share one
// material and one texture are drawn together, which is much faster.
class Material {
 public:
  explicit Material(std::shared_ptr<const Shader> shader, BlendMode blend = BlendMode::Normal,
                    DepthUse depth = DepthUse::Ignored)
      : blend(blend), depth(depth), _shader(std::move(shader)), _values(_shader->Values().size()) {}

  // Numbers are 0 and textures white until they are set. A name that the shader does not have throws
  // std::invalid_argument.
  void Set(std::string_view name, float x, float y = 0, float z = 0, float w = 0);
  void Set(std::string_view name, Color color) { Set(name, color.r, color.g, color.b, color.a); }
  void Set(std::string_view name, std::shared_ptr<const Texture> texture);
  std::array<float, 4> Get(std::string_view name) const;

  BlendMode blend;
  DepthUse depth;

  // For the renderer: the values stand in the order of the shader's.
  struct Value {
    std::array<float, 4> numbers{};
    std::shared_ptr<const Texture> texture;
  };
  const Shader& GetShader() const { return *_shader; }
  const std::vector<Value>& Values() const { return _values; }

 private:
  size_t IndexOf(std::string_view name) const;

  std::shared_ptr<const Shader> _shader;
  std::vector<Value> _values;
};

}  // namespace tidewheel
