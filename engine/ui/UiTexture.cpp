#include "engine/ui/UiTexture.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>
#include <unordered_map>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace Engine {

Ptr<UiTexture> UiTexture::Load(const std::string& name) {
    static std::unordered_map<std::string, Ptr<UiTexture>> cache;
    auto [place, fresh] = cache.try_emplace(name);
    if (!fresh) return place->second;
    auto file = Resources::Find(ResourceKind::Picture, name);
    if (!file) {
        Log::Warning("there is no picture \"" + name + "\"");
        return nullptr;
    }
    std::string bytes = Resources::Read(*file);
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1), SDL_FreeSurface);
    Surface rgba(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
    if (!rgba) throw ResourceError(file->shown + " is no picture: " + SDL_GetError());
    auto texture = New<UiTexture>(rgba->w, rgba->h);
    texture->name = name;
    for (int row = 0; row < rgba->h; ++row)
        std::copy_n(static_cast<const uint8_t*>(rgba->pixels) + static_cast<std::ptrdiff_t>(row) * rgba->pitch,
                    rgba->w * 4, texture->Row(rgba->h - 1 - row));
    return cache[name] = texture;
}

}  // namespace Engine
