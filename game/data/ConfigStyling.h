#pragma once

#include <string>

#include "engine/core/Type.h"

// Configuration of parts, paints, vinyls, stances and avatars.
namespace Game {

using namespace Engine;

struct ExternalPartConfig {
    std::string id;
    std::string typeId;  // name of an ExternalPartType
    TYPE(ExternalPartConfig)
};

struct PaintConfig {
    std::string id;
    std::string color;      // six hex digits
    std::string specColor;  // six hex digits
    // Where the paint may be used: the body's three finishes, vinyls, wheel disks, glass.
    bool type_metall = false, type_chrome = false, type_mat = false;
    bool type_add = false, type_disk = false, type_glass = false;
    TYPE(PaintConfig)
};

struct VinylConfig {
    std::string id;
    std::string category;  // name of a VinylCategory
    std::string wrap;
    std::string textureName;
    int price = 0;  // without effect
    int style = 0;  // style points
    TYPE(VinylConfig)
};

// Ride height and wheels of one model; F front, R rear. Lengths in centimetres, angles in degrees, widths as factors.
struct StanceConfig {
    static constexpr const char* DEFAULT_ID = "default";
    std::string modelId;
    std::string id;
    std::string tyre;
    float clearance = 0;
    float wheelOffsetF = 0, wheelAngleF = 0, wheelWidthF = 0, wheelDropF = 0;
    float wheelSteeringDrop = 0;
    float wheelOffsetR = 0, wheelAngleR = 0, wheelWidthR = 0, wheelDropR = 0;
    TYPE(StanceConfig)
};

struct AvatarConfig {
    static constexpr const char* FLAG_GROUP = "flag";
    static constexpr const char* AVATAR_GROUP = "avatar";
    static constexpr const char* ALLOWED_BOTS_FLAGS[] = {"RU", "UA", "KZ", "BY", "AM", "AZ", "KG", "TM", "TR"};
    std::string name;  // of the picture
    std::string group;
    List<int> parameters;  // without effect
    TYPE(AvatarConfig)
};

}  // namespace Game
