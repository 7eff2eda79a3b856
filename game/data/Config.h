#pragma once

// Names of the resources that the game loads for a car, a track or a bot. The words go into the braces.
namespace Game::Config {

inline constexpr const char* CAR_MODEL_PARTS_URI = "Models/Parts/{0}/{1}";                // model, element
inline constexpr const char* CAR_COMMON_MODEL_PARTS_URI = "Models/Parts/Common/{0}/{1}";  // kind of part, part
inline constexpr const char* CAR_TEXTURES_URI = "Textures/Cars/{0}/{1}";  // the model's resource, texture
inline constexpr const char* CAR_COMMON_TEXTURES_URI = "Textures/Cars/Common/{0}";
inline constexpr const char* CAR_COMMON_PART_TEXTURES_URI = "Textures/Cars/Common/{0}/{1}";  // part, texture
inline constexpr const char* CAR_CUBEMAPS_URI = "Cubemaps/Common/{0}";
inline constexpr const char* VINYL_TEXTURES_URI = "Textures/Vinyls/{0}";
inline constexpr const char* REPLAYS_URI = "Replays/{0}/{1}/{2}";                     // scene, road, replay
inline constexpr const char* LIGHTS_CONFIG_URI = "Configs/Lights/{0}";                // model
inline constexpr const char* UNCLAIMED_SKINS_URI = "Configs/CarsUnclaimedSkins/{0}";  // unclaimedSkin
inline constexpr const char* BOTS_VIZUAL_CONFIG_URI = "Configs/Bots/{0}";             // filename of the bot
inline constexpr const char* VINYLS_PACKS_URI = "Configs/Vinyls";                     // one file a pack
inline constexpr const char* TRAJECTORY_URI = "Trajectories/{0}/{1}/{2}";             // scene, road, item
inline constexpr const char* FONT_URI = "Fonts/{0}";
inline constexpr const char* FONT_TEXTURES_URI = "Textures/Fonts/{0}";
inline constexpr const char* CAR_RENDER_PREFIX = "c_rend_";  // files of the visual cache
inline constexpr const char* VINYL_TEXTURE_PREFIX = "v_tex_";

}  // namespace Game::Config
