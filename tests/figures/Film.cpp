#include "tests/figures/Film.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"

using namespace Engine;

namespace Figures {

namespace {

constexpr int Area = 384 * 216, Gap = 4;  // pixels

// The mean of the pixels that lie there in the large picture.
void Shrink(Texture& from, Texture& to, int left, int bottom, int width, int height) {
    const int across = from.Width(), down = from.Height();
    for (int y = 0; y < height; ++y) {
        const int first = y * down / height, last = std::max(first + 1, (y + 1) * down / height);
        uint8_t* out = to.Row(bottom + y) + 4 * left;
        for (int x = 0; x < width; ++x, out += 4) {
            const int begin = x * across / width, end = std::max(begin + 1, (x + 1) * across / width);
            int sum[3] = {};
            for (int row = first; row < last; ++row)
                for (const uint8_t *pixel = from.Peek(row) + 4 * begin, *stop = pixel + 4 * (end - begin); pixel < stop;
                     pixel += 4)
                    for (int i = 0; i < 3; ++i) sum[i] += pixel[i];
            for (int i = 0; i < 3; ++i) out[i] = static_cast<uint8_t>(sum[i] / ((last - first) * (end - begin)));
        }
    }
}

}  // namespace

Film::Film(std::string path) : path(std::move(path)) {
    std::filesystem::create_directories(std::filesystem::path(this->path).parent_path());
}
Film::~Film() { Cut(); }

void Film::Take() {
    Ptr<Texture> picture = Screen::Picture()->ReadBack();
    if (taken == 0) {
        width = static_cast<int>(std::sqrt(static_cast<float>(Area) * picture->Width() / picture->Height()));
        height = Area / width;
        sheet = New<Texture>(Across * (width + Gap) - Gap, Down * (height + Gap) - Gap, Color(0.5f, 0, 0.5f, 1));
    }
    Shrink(*picture, *sheet, taken % Across * (width + Gap), (Down - 1 - taken / Across) * (height + Gap), width,
           height);
    if (++taken == Across * Down) Cut();
}

void Film::Cut() {
    if (taken == 0) return;
    Png::Save(*sheet, path + "-" + std::to_string(++sheets) + ".png");
    taken = 0;
}

}  // namespace Figures
