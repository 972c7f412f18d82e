/*
 * Makes a texture that can be drawn into, by joining it to a frame buffer with depth and stencil.
 * The constructor leaves that frame buffer bound.
 */
#include "engine/draw/render_target.h"

#include <GLES3/gl3.h>
#include <SDL.h>

namespace tidewheel {

RenderTarget::RenderTarget(int width, int height) : Texture(width, height) {
  glGenRenderbuffers(1, &_depth);
  glBindRenderbuffer(GL_RENDERBUFFER, _depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
  glGenFramebuffers(1, &_frame);
  glBindFramebuffer(GL_FRAMEBUFFER, _frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Name(), 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _depth);
  // Clearing obeys the scissor box and colour mask, which earlier drawing may have left narrowed.
  glDisable(GL_SCISSOR_TEST);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
}

RenderTarget::~RenderTarget() {
  // Without a context there is nothing to call, and its objects went with it.
  if (!SDL_GL_GetCurrentContext()) return;
  glDeleteFramebuffers(1, &_frame);
  glDeleteRenderbuffers(1, &_depth);
}

}  // namespace tidewheel
