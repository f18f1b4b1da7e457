#include "engine/ui/canvas.h"
#include "engine/world/camera.h"

// Makes the camera beside it see the canvas as the player does, so that points and rays of the world's kind
// work there too.
class CanvasCamera final : public Component {
public:
    void shown() override { fit(); }
    void frame() override { fit(); }

private:
    void fit()
    {
        if (auto camera = get<Camera>())
            camera->flatHeight = Canvas::screenSize().y;
    }
};
COMPONENT(CanvasCamera)
