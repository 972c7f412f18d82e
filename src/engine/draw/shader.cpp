/*
 * Builds a GL program from a material's shader code and lists the uniforms that its materials can
 * set. The constructor puts a prelude before each part, compiles both, links them, and then asks
 * the finished program for its uniforms. A part that doesn't compile, a failed link or a uniform
 * of an unsupported type throws an error with the shader's name.
 */
#include "engine/draw/shader.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <fmt/core.h>

#include <stdexcept>

namespace tidewheel {
namespace {

// GLSL wants #version on the first line, so the text starts right behind the parenthesis. The
// #line at the end makes the compiler's messages count lines in the material's own code.
constexpr std::string_view vertexPrelude = R"(#version 300 es
uniform mat4 viewProjection;
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;
out vec2 uv;
out vec4 color;
#line 1
)";

constexpr std::string_view plainVertex = R"(void main() {
  uv = vertexUv;
  color = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
  gl_Position = viewProjection * vec4(vertexPosition, 1.0);
})";

// In OpenGL ES, fragment shaders have no default precision for floats, so one must be set before
// the first float is declared.
constexpr std::string_view fragmentPrelude = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec2 uv;
in vec4 color;
out vec4 result;
#line 1
)";

int SizeOf(GLenum type) {
  switch (type) {
    case GL_FLOAT:
      return 1;
    case GL_FLOAT_VEC2:
      return 2;
    case GL_FLOAT_VEC3:
      return 3;
    case GL_FLOAT_VEC4:
      return 4;
    case GL_SAMPLER_2D:
      return 0;
    default:
      return -1;
  }
}

}  // namespace

Shader::Shader(std::string name, std::string_view fragment, std::string_view vertex)
    : _name(std::move(name)) {
  unsigned stages[] = {Compile(GL_VERTEX_SHADER, vertexPrelude, vertex.empty() ? plainVertex : vertex),
                       Compile(GL_FRAGMENT_SHADER, fragmentPrelude, fragment)};
  _program = glCreateProgram();
  for (unsigned stage : stages) {
    glAttachShader(_program, stage);
    // GL only marks an attached stage here; it goes when the program does.
    glDeleteShader(stage);
  }
  glLinkProgram(_program);
  GLint linked;
  glGetProgramiv(_program, GL_LINK_STATUS, &linked);
  if (!linked) {
    char words[1024] = "";
    glGetProgramInfoLog(_program, sizeof words, nullptr, words);
    glDeleteProgram(_program);
    throw std::runtime_error(fmt::format("shader {}: {}", _name, words));
  }
  ReadValues();
}

Shader::~Shader() {
  if (SDL_GL_GetCurrentContext()) glDeleteProgram(_program);
}

unsigned Shader::Compile(unsigned stage, std::string_view prelude, std::string_view code) {
  unsigned shader = glCreateShader(stage);
  const char* texts[] = {prelude.data(), code.data()};
  // A string_view need not end in a zero, so GL is told the lengths.
  GLint lengths[] = {static_cast<GLint>(prelude.size()), static_cast<GLint>(code.size())};
  glShaderSource(shader, 2, texts, lengths);
  glCompileShader(shader);
  GLint compiled;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (compiled) return shader;

  char words[1024] = "";
  glGetShaderInfoLog(shader, sizeof words, nullptr, words);
  glDeleteShader(shader);
  throw std::runtime_error(fmt::format("shader {}: {}", _name, words));
}

// Textures take the units after the first one, which shows the picture, in the order of the values.
void Shader::ReadValues() {
  _viewLocation = glGetUniformLocation(_program, "viewProjection");
  // glUniform1i sets values in the program in use, so it must be this one.
  glUseProgram(_program);
  GLint count, unit = 1;
  glGetProgramiv(_program, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; i++) {
    char name[128];
    GLint length;
    GLenum type;
    glGetActiveUniform(_program, i, sizeof name, nullptr, &length, &type, name);
    // Not for materials to set. As uniforms start at 0, picture reads from unit 0 without being
    // set here.
    if (std::string_view(name) == "viewProjection" || std::string_view(name) == "picture") continue;
    int size = SizeOf(type);
    // A length other than 1 is an array, which a Value can't describe.
    if (size < 0 || length != 1)
      throw std::runtime_error(fmt::format("shader {}: materials can't hold {}", _name, name));
    _values.push_back({name, glGetUniformLocation(_program, name), size});
    if (size == 0) glUniform1i(_values.back().location, unit++);
  }
}

}  // namespace tidewheel
