#include "engine/draw/PictureFinish.h"

#include "engine/draw/Environment.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/Quality.h"

namespace Engine {

void PictureFinish::Show(const Ptr<RenderTexture>& picture, RenderTexture& target) {
    const Environment* environment = Environment::Current();
    const Ptr<Texture> grade = environment && Quality::Grading() ? environment->grade : nullptr;
    const bool smooths = Quality::SmoothsEdges() && picture->Samples() <= 1;
    if (!grade && !smooths) {
        Target into(target);
        return FullScreen::Copy(*picture);
    }
    static const Ptr<Material> material = New<Material>("Custom/Utils/Edges");
    material->Set("_Smooths", static_cast<int>(smooths));
    material->Set("_Grades", static_cast<int>(grade != nullptr));
    material->Set("_GradeTex", grade);
    // Edges are found pixel by pixel, so a smaller picture is stretched afterwards.
    if (picture->Width() == target.Width() && picture->Height() == target.Height())
        return FullScreen::Blit(picture, target, *material);
    Ptr<RenderTexture> finished =
        RenderTexture::Temporary(picture->Width(), picture->Height(), RenderTexture::For::Pictures);
    FullScreen::Blit(picture, *finished, *material);
    static const Ptr<Material> stretch = New<Material>("Custom/Utils/Stretch");
    FullScreen::Blit(finished, target, *stretch);
}

}  // namespace Engine
