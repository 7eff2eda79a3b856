#include <filesystem>
#include <functional>
#include <iostream>
#include <map>

#include "tools/cars/CarModel.h"
#include "tools/cars/Cubes.h"
#include "tools/cars/Portrait.h"
#include "tools/cars/Textures.h"
#include "tools/cars/Wheels.h"
#include "tools/common/Keys.h"

// make-cars <kind> <id or source> <models folder> <textures folder>
// Writes one thing a call, so that the build makes them side by side and only anew when their source changed.
namespace {

using Arguments = std::vector<std::string>;

std::string IdOf(const std::string& file) {
    size_t slash = file.rfind('/') + 1;
    return file.substr(slash, file.rfind('.') - slash);
}

// The paint that a car wears before somebody owns it.
Engine::Vector3 ShowcasePaint(const std::string& source) {
    const auto content = std::filesystem::path(source).parent_path().parent_path().parent_path();
    const std::string skin = (content / "Configs/CarsUnclaimedSkins" / (IdOf(source) + ".json")).string();
    const auto worn = Tools::ReadJson(skin),
               styling = Tools::ReadJson((content / "Configuration/Styling.json").string());
    std::string id;
    try {
        for (auto& material : worn.at("Materials"))
            if (material.at("Type") == "body") id = material.at("Paints").at(0);
    } catch (const std::exception& error) {
        throw std::runtime_error(skin + ": " + error.what());
    }
    for (auto& paint : styling.at("Paints")) {
        if (paint.value("id", "") != id) continue;
        auto part = [&](const char* name, int at) {
            return static_cast<float>(std::stoul(paint.at(name).get<std::string>().substr(2 * at, 2), nullptr, 16)) /
                   255;
        };
        Engine::Vector3 color;  // as it shines in the sun
        for (int i = 0; i < 3; ++i) color[i] = 0.8f * part("color", i) + 0.3f * part("specColor", i);
        return color;
    }
    throw std::runtime_error(skin + ": nobody knows the paint \"" + id + "\"");
}

const std::map<std::string, std::function<void(const Arguments&)>> kinds = {
    {"car",
     [](const Arguments& a) {
         Cars::Source source = Cars::ReadSource(a[0]);
         Tools::Model model = Cars::MakeCar(source);
         model.Save(a[1] + "/" + IdOf(a[0]) + ".glb");
         Cars::DrawCarTextures(source, a[2]);
         Cars::DrawPortrait(model, Cars::Shape(source.shape), ShowcasePaint(a[0]))
             .Save("Sprites/CarLocked/" + IdOf(a[0]) + ".png");
     }},
    {"rim",
     [](const Arguments& a) {
         Cars::RimDesign design = Cars::ReadRim(a[0]);
         Cars::MakeRim(IdOf(a[0]), design).Save(a[1] + "/" + IdOf(a[0]) + ".glb");
         Cars::SpinPicture(design).Save(a[2] + "/SPIN.png");
     }},
    {"tyre",
     [](const Arguments& a) {
         Cars::MakeTyre(a[0]).Save(a[1] + "/" + a[0] + ".glb");
         Cars::DrawTyre(a[2]);
     }},
    {"common",
     [](const Arguments& a) {
         Cars::MakeBrake(true).Save(a[1] + "/Brakes/breaksFront.glb");
         Cars::MakeBrake(false).Save(a[1] + "/Brakes/breaksRear.glb");
         Cars::MakePlate().Save(a[1] + "/Numbers/numbers.glb");
         Cars::MakeBarrier().Save(a[1] + "/splash_effect_body.glb");
         Cars::DrawCommonTextures(a[2]);
     }},
    {"cube", [](const Arguments& a) { Cars::BakeCube(a[0], a[1] + "/" + a[0]); }},
};

}  // namespace

int main(int count, char** argument) {
    try {
        auto kind = count == 5 ? kinds.find(argument[1]) : kinds.end();
        if (kind == kinds.end()) throw std::runtime_error("asks for a kind, a source and two folders");
        kind->second(Arguments(argument + 2, argument + count));
        return 0;
    } catch (const std::exception& error) {
        std::cerr << "make-cars: " << error.what() << '\n';
        return 1;
    }
}
