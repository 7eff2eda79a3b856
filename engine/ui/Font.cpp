#include "engine/ui/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cmath>
#include <vector>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

struct Font::Face {
    std::string bytes;  // FreeType reads from them as long as the face lives
    FT_Face face = nullptr;
    ~Face() {
        if (face) FT_Done_Face(face);
    }
};

namespace {

FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw ResourceError("FreeType does not start");
        return made;
    }();
    return library;
}

// Blanks that the typeface may lack: drawn as an ordinary one.
bool IsBlank(char32_t letter) {
    return letter == U' ' || letter == 0xA0 || letter == 0x202F || (letter >= 0x2000 && letter <= 0x200A);
}

}  // namespace

Font::Font() = default;
Font::~Font() = default;

Ptr<Font> Font::Load(const std::string& name) {
    static std::unordered_map<std::string, Ptr<Font>> cache;
    auto [place, fresh] = cache.try_emplace(name);
    if (!fresh) return place->second;
    auto file = Resources::Find(ResourceKind::Font, name);
    if (!file) {
        Log::Warning("there is no font \"" + name + "\"");
        return nullptr;
    }
    try {
        auto font = New<Font>();
        font->name = name;
        font->Open(Resources::Read(*file));
        cache[name] = font;
    } catch (const std::exception& error) {
        Log::Error(file->shown + ": " + error.what());
    }
    return cache[name];
}

const Ptr<Font>& Font::Default(bool bold) {
    static const Ptr<Font> fonts[] = {Load("Fonts/Play-Regular"), Load("Fonts/Play-Bold")};
    static const Ptr<Font> none = New<Font>();
    return fonts[bold] ? fonts[bold] : fonts[!bold] ? fonts[!bold] : none;
}

void Font::Open(std::string bytes) {
    face = std::make_unique<Face>();
    face->bytes = std::move(bytes);
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(face->bytes.data()),
                           static_cast<FT_Long>(face->bytes.size()), 0, &face->face))
        throw ResourceError("this is no font");
    FT_Select_Charmap(face->face, FT_ENCODING_UNICODE);
    if (!FT_Load_Char(face->face, 'H', FT_LOAD_NO_SCALE))
        capHeight = static_cast<float>(face->face->glyph->metrics.horiBearingY) / face->face->units_per_EM;
}

// What the typeface lacks becomes a question mark: a name in a foreign script must not vanish.
unsigned Font::Index(char32_t letter) const {
    if (!face) return 0;
    unsigned index = FT_Get_Char_Index(face->face, letter);
    return index ? index : FT_Get_Char_Index(face->face, U'?');
}
bool Font::Has(char32_t letter) const {
    return IsBlank(letter) || (face && FT_Get_Char_Index(face->face, letter) != 0);
}

float Font::Advance(char32_t letter) const {
    auto [place, fresh] = advances.try_emplace(letter, 0.5f);
    if (!fresh || !face) return place->second;
    unsigned index = Index(IsBlank(letter) ? U' ' : letter);
    if (!FT_Load_Glyph(face->face, index, FT_LOAD_NO_SCALE))
        place->second = static_cast<float>(face->face->glyph->metrics.horiAdvance) / face->face->units_per_EM;
    return place->second;
}

std::vector<uint8_t> Font::Draw(char32_t letter, float pixels, Letter& place, float aside) const {
    if (!face || IsBlank(letter)) return {};
    FT_Set_Char_Size(face->face, 0, std::lround(pixels * 64), 72, 72);
    if (FT_Load_Glyph(face->face, Index(letter), FT_LOAD_TARGET_LIGHT)) return {};
    const FT_GlyphSlot slot = face->face->glyph;
    FT_Outline_Translate(&slot->outline, std::lround(aside * 64), 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_LIGHT)) return {};
    int width = static_cast<int>(slot->bitmap.width), height = static_cast<int>(slot->bitmap.rows);
    place.corner = {slot->bitmap_left, slot->bitmap_top - height};
    place.size = {width, height};
    std::vector<uint8_t> white(static_cast<size_t>(width) * height * 4, 255);
    for (int row = 0; row < height; ++row)
        for (int x = 0; x < width; ++x)
            white[(static_cast<size_t>(height - 1 - row) * width + x) * 4 + 3] =
                slot->bitmap.buffer[static_cast<std::ptrdiff_t>(row) * slot->bitmap.pitch + x];
    return white;
}

const Font::Letter& Font::Picture(char32_t letter, float pixels, float aside) {
    auto& atlas = UiAtlas::Shared();
    if (generation != atlas.Generation()) {
        pictures.clear();
        generation = atlas.Generation();
    }
    auto size = static_cast<uint64_t>(std::lround(pixels * 64)), step = static_cast<uint64_t>(std::lround(aside * 64));
    uint64_t key = size << 32 | step << 24 | letter;
    if (auto known = pictures.find(key); known != pictures.end()) return known->second;
    Letter made;
    if (auto white = Draw(letter, pixels, made, aside); !white.empty())
        made.uv = atlas.Insert(static_cast<int>(made.size.x), static_cast<int>(made.size.y), white.data());
    if (generation != atlas.Generation()) {  // it was full: what was kept is void, the new picture is not
        pictures.clear();
        generation = atlas.Generation();
    }
    return pictures[key] = made;
}

}  // namespace Engine
