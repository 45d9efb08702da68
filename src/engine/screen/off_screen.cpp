#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

#include "engine/base/log.h"
#include "engine/screen/screen.h"

namespace {

class OffScreen : public Screen {
public:
    OffScreen(int width, int height) : Screen(width, height) {
        _display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (!eglInitialize(_display, nullptr, nullptr)) return;
        eglBindAPI(EGL_OPENGL_ES_API);
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        _context = eglCreateContext(_display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
        if (!Activate()) return;
        glGenRenderbuffers(1, &_pixels);
        glBindRenderbuffer(GL_RENDERBUFFER, _pixels);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glGenFramebuffers(1, &_framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _pixels);
    }

    ~OffScreen() override {
        if (eglGetCurrentContext() == _context)
            eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (_context != EGL_NO_CONTEXT) eglDestroyContext(_display, _context);
        // The EGL display is not closed, because another screen may use it.
    }

    bool Activate() override {
        if (_context == EGL_NO_CONTEXT) return false;
        return eglGetCurrentContext() == _context || eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _context);
    }

    unsigned Framebuffer() const override { return _framebuffer; }

private:
    EGLDisplay _display = EGL_NO_DISPLAY;
    EGLContext _context = EGL_NO_CONTEXT;
    GLuint _pixels = 0, _framebuffer = 0;
};

}  // namespace

std::unique_ptr<Screen> OpenOffScreen(int width, int height) {
    auto screen = std::make_unique<OffScreen>(width, height);
    if (screen->Activate()) return screen;
    LogWarning("No picture off screen: no driver for OpenGL ES 3 without a display.");
    return nullptr;
}
