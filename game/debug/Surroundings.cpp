#include "game/debug/Surroundings.h"

#include <algorithm>

#include "engine/draw/Camera.h"
#include "engine/files/DataFolder.h"
#include "engine/files/SafeFile.h"
#include "game/debug/ScreenPicture.h"
#include "game/frame/Console.h"
#include "game/presentation/CubemapConverter.h"

namespace Game::Surroundings {

Ptr<Texture> DrawCross(Vector3 from, int side) {
    constexpr float Square = 90;
    constexpr Vector3 X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};
    const struct {
        int column, row;  // from the lower left corner
        Vector3 ahead, up;
    } views[] = {{1, 1, -Z, Y}, {2, 1, -X, Y}, {3, 1, Z, Y}, {0, 1, X, Y}, {1, 2, Y, Z}, {1, 0, -Y, -Z}};
    SceneObject& eye = SceneObject::Make("Surroundings");
    auto& camera = eye.Add<Camera>();
    camera.SetEnabled(false);  // draws only here
    camera.fieldOfView = Square;
    eye.SetPosition(from);
    auto cross = New<Texture>(4 * side, 3 * side);
    RenderTexture view(side, side, 4);
    for (auto& [column, row, ahead, up] : views) {
        eye.SetRotation(LookRotation(ahead, up));
        camera.Render(view);
        Ptr<Texture> seen = view.ReadBack();
        for (int y = 0; y < side; ++y)
            std::copy_n(seen->Peek(y), 4 * side, cross->Row(row * side + y) + 4 * column * side);
    }
    eye.DestroyNow();
    return cross;
}

void Save() {
    constexpr int Side = 256;
    Camera* camera = Camera::Main();
    if (!camera) return;
    Ptr<Texture> cross = DrawCross(camera->Object().Position(), Side);
    std::string png = CubemapConverter::ConvertToEquirectangular(*cross, 4 * Side, 2 * Side);
    std::string path = DataFolder::Path() + "/Surroundings.png";
    WriteSafely(path, png);
    Console::Info(path);
    ScreenPicture::Show(Png::Decode(png, path));
}

}  // namespace Game::Surroundings
