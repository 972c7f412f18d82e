/*
 * Carries out a draw plan with OpenGL ES: it uploads vertices and indices, then prepares and
 * clears each view and draws its steps in order. `_state` remembers what OpenGL was last told, so
 * that repeated settings cost no calls. Whatever changes these settings elsewhere must make
 * `_state` forget them, or a needed call is skipped. All of it needs a current context.
 */
#include "engine/draw/painter.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cstddef>

namespace tidewheel {
namespace {

using Kind = DrawPlan::Step::Kind;

// Discarded pixels leave the stencil alone, so a mask's transparent parts let nothing through.
constexpr std::string_view maskFragment =
    "void main() { if (texture(picture, uv).a < 0.5) discard; result = color; }";

void Fill(GLenum target, size_t& capacity, const void* data, size_t bytes) {
  // Grows by half more than needed: 1000 bytes reserve 1500, and frames up to that size need no
  // new storage. The buffer must be bound to the target.
  if (capacity < bytes) {
    capacity = bytes + bytes / 2;
    glBufferData(target, static_cast<GLsizeiptr>(capacity), nullptr, GL_STREAM_DRAW);
  }
  glBufferSubData(target, 0, static_cast<GLsizeiptr>(bytes), data);
}

void SetNumbers(int location, int size, const std::array<float, 4>& numbers) {
  // OpenGL refuses a call whose size differs from that of the uniform.
  switch (size) {
    case 1:
      return glUniform1fv(location, 1, numbers.data());
    case 2:
      return glUniform2fv(location, 1, numbers.data());
    case 3:
      return glUniform3fv(location, 1, numbers.data());
    default:
      return glUniform4fv(location, 1, numbers.data());
  }
}

}  // namespace

Painter::Painter(std::shared_ptr<const Material> defaultMaterial)
    : _default(std::move(defaultMaterial)), _white(Pixels{1, 1, {255, 255, 255, 255}}) {
  for (Buffers& buffers : _ring) {
    glGenVertexArrays(1, &buffers.array);
    // The array remembers the index buffer and the attributes with their vertex buffer, so drawing
    // only needs the array bound. Buffers that grow later keep their names, and this stays valid.
    glBindVertexArray(buffers.array);
    glGenBuffers(1, &buffers.vertices);
    glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
    glGenBuffers(1, &buffers.indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
    auto attribute = [](GLuint index, GLint size, GLenum type, GLboolean normalized, size_t offset) {
      glEnableVertexAttribArray(index);
      glVertexAttribPointer(index, size, type, normalized, sizeof(Vertex),
                            reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
  }
}

Painter::~Painter() {
  // Without a context its objects are gone already, and there is nothing to call OpenGL on.
  if (!SDL_GL_GetCurrentContext()) return;
  for (Buffers& buffers : _ring) {
    glDeleteVertexArrays(1, &buffers.array);
    glDeleteBuffers(1, &buffers.vertices);
    glDeleteBuffers(1, &buffers.indices);
  }
}

void Painter::Paint(const DrawList& list, const DrawPlan& plan) {
  Upload(list, plan);
  // Other code can use OpenGL between two frames, so nothing remembered from the last one counts.
  _state = {};
  glActiveTexture(GL_TEXTURE0);
  glEnable(GL_SCISSOR_TEST);
  for (const DrawPlan::ViewPart& view : plan.Views()) {
    StartView(view);
    for (size_t i = view.firstStep; i < view.endStep; i++) Draw(plan.Steps()[i], view.projection);
    if (view.view->target) {
      view.view->target->Drawn();
      // Whatever Drawn leaves bound, the next step binds its texture again.
      _state.texture = nullptr;
    }
  }
}

void Painter::Upload(const DrawList& list, const DrawPlan& plan) {
  if (plan.Indices().empty()) return;
  // Takes the buffers in turn, so that new data does not overwrite what the graphics card may
  // still be reading for an earlier frame.
  Buffers& buffers = _ring[_turn = (_turn + 1) % std::size(_ring)];
  glBindVertexArray(buffers.array);
  glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
  Fill(GL_ARRAY_BUFFER, buffers.vertexBytes, list.vertices.data(), list.vertexCount * sizeof(Vertex));
  Fill(GL_ELEMENT_ARRAY_BUFFER, buffers.indexBytes, plan.Indices().data(),
       plan.Indices().size() * sizeof(uint32_t));
}

void Painter::StartView(const DrawPlan::ViewPart& view) {
  const DrawPlan::Box& box = view.box;
  glBindFramebuffer(GL_FRAMEBUFFER, view.view->target ? view.view->target->FrameName() : 0);
  glViewport(box.left, box.bottom, box.right - box.left, box.top - box.bottom);
  _state.shader = nullptr;  // the projection is another one
  // UseMaterial returns early for the same material, so forgetting the shader alone would not
  // bring the new projection to it.
  _state.material = nullptr;

  // glClear obeys the scissor box and the colour and depth masks, so they are set before it. The
  // box keeps the clearing within this view's part.
  UseBox(box);
  UseStencil(Kind::Draw, 0);
  UseDepth(DepthUse::Written);  // or the depth would not be cleared
  GLbitfield what = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
  if (const auto& color = view.view->clear) {
    // Multiplied by alpha like everything drawn: orange (1, 0.5, 0) at alpha 0.5 is cleared as
    // (0.5, 0.25, 0, 0.5).
    glClearColor(color->r * color->a, color->g * color->a, color->b * color->a, color->a);
    what |= GL_COLOR_BUFFER_BIT;
  }
  glClear(what);
}

void Painter::Draw(const DrawPlan::Step& step, const Projection& projection) {
  bool isMask = step.kind != Kind::Draw;
  // The mask shader is made when the first mask is drawn. Its material ignores depth, so what
  // stands nearer can't keep a mask from being counted.
  if (isMask && !_mask) _mask.emplace(std::make_shared<Shader>("mask", maskFragment));
  UseMaterial(isMask ? *_mask : step.material ? *step.material : *_default, projection);
  const Texture* texture = step.texture ? step.texture : &_white;
  // Binds to unit 0, which UseMaterial leaves active.
  if (_state.texture != texture) {
    _state.texture = texture;
    glBindTexture(GL_TEXTURE_2D, texture->Name());
  }
  UseBox(step.box);
  UseStencil(step.kind, step.openMasks);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(step.indexCount), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(step.firstIndex * sizeof(uint32_t)));
}

void Painter::UseMaterial(const Material& material, const Projection& projection) {
  // Compared by address: equal copies still count as a change and split the work.
  if (_state.material == &material) return;
  _state.material = &material;

  const Shader& shader = material.GetShader();
  if (_state.shader != &shader) {
    _state.shader = &shader;
    glUseProgram(shader.Program());
    // A program keeps its own uniforms, so each change of shader sends the projection again.
    // GL_TRUE because the matrix is stored row by row.
    glUniformMatrix4fv(shader.ViewLocation(), 1, GL_TRUE, projection.m.data());
  }
  GLenum unit = GL_TEXTURE0;
  for (size_t i = 0; i < shader.Values().size(); i++) {
    const Shader::Value& value = shader.Values()[i];
    const Material::Value& set = material.Values()[i];
    if (value.size > 0) {
      SetNumbers(value.location, value.size, set.numbers);
    } else {
      // Unit 0 belongs to the step's texture; the material's take 1, 2 and so on in the order of
      // the shader's values.
      glActiveTexture(++unit);
      glBindTexture(GL_TEXTURE_2D, set.texture ? set.texture->Name() : _white.Name());
    }
  }
  if (unit != GL_TEXTURE0) glActiveTexture(GL_TEXTURE0);

  if (_state.blend != material.blend) {
    if (!_state.blend) glEnable(GL_BLEND);
    _state.blend = material.blend;
    // Colours come multiplied by their alpha.
    switch (material.blend) {
      case BlendMode::Normal:
        // Half-transparent red, (0.5, 0, 0, 0.5), over white gives (1, 0.5, 0.5).
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        break;
      case BlendMode::Add:
        // Adds the colours but keeps the alpha that is there.
        glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
        break;
      case BlendMode::Multiply:
        // An opaque 0.5 over 0.8 gives 0.4, and a fully transparent source changes nothing.
        glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
        break;
    }
  }
  UseDepth(material.depth);
}

void Painter::UseDepth(DepthUse depth) {
  if (_state.depth == depth) return;
  _state.depth = depth;
  // With the test off OpenGL writes no depth either, so the depth mask can stay as it is.
  if (depth == DepthUse::Ignored) return glDisable(GL_DEPTH_TEST);
  glEnable(GL_DEPTH_TEST);
  // At equal depth the later one is drawn over the earlier, which keeps the plan's order.
  glDepthFunc(GL_LEQUAL);
  glDepthMask(depth == DepthUse::Written);
}

void Painter::UseBox(const DrawPlan::Box& box) {
  if (_state.box == box) return;
  _state.box = box;
  glScissor(box.left, box.bottom, box.right - box.left, box.top - box.bottom);
}

void Painter::UseStencil(Kind kind, int openMasks) {
  if (_state.kind != kind) {
    _state.kind = kind;
    // Masks write no colour, they only count up or down in the stencil.
    GLboolean colors = kind == Kind::Draw;
    glColorMask(colors, colors, colors, colors);
    glStencilOp(GL_KEEP, GL_KEEP, kind == Kind::Draw ? GL_KEEP : kind == Kind::OpenMask ? GL_INCR : GL_DECR);
  }
  bool stencil = kind != Kind::Draw || openMasks > 0;
  if (_state.stencil != stencil) {
    _state.stencil = stencil;
    stencil ? glEnable(GL_STENCIL_TEST) : glDisable(GL_STENCIL_TEST);
  }
  // The first mask opens where the stencil is 0 and makes it 1; items in it then draw where it
  // equals 1. While the test is off the function stays set in OpenGL, so the remembered count
  // stays true.
  if (stencil && _state.openMasks != openMasks) {
    _state.openMasks = openMasks;
    glStencilFunc(GL_EQUAL, openMasks, 0xFF);
  }
}

}  // namespace tidewheel
