#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tidewheel {

// How a material computes its pixels, in the shading language of OpenGL ES 3. A fragment part reads
//   sampler2D picture     the texture that is being drawn; its colours are multiplied by their alpha
//   vec2 uv, vec4 color   where in it, and the colour of the vertices, multiplied too
// and sets vec4 result, multiplied as well. A vertex part reads vec3 vertexPosition, vec2 vertexUv, vec4
// vertexColor and mat4 viewProjection, and sets uv, color and gl_Position; without one, corners stay where
// they are. Each further uniform (float, vec2 to vec4, sampler2D) is a value of the shader's materials.
class Shader {
 public:
  // Throws std::runtime_error with the shader's name and the compiler's words.
  Shader(std::string name, std::string_view fragment, std::string_view vertex = {});
  Shader(const Shader&) = delete;
  Shader& operator=(const Shader&) = delete;
  ~Shader();

  const std::string& Name() const { return _name; }

  // For materials and the renderer.
  struct Value {
    std::string name;
    int location;
    int size;  // how many numbers; 0 is a texture
  };
  const std::vector<Value>& Values() const { return _values; }
  unsigned Program() const { return _program; }
  int ViewLocation() const { return _viewLocation; }

 private:
  unsigned Compile(unsigned stage, std::string_view prelude, std::string_view code);
  void ReadValues();

  std::string _name;
  unsigned _program = 0;
  int _viewLocation = -1;
  std::vector<Value> _values;
};

}  // namespace tidewheel
