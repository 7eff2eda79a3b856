#include <functional>
#include <iostream>
#include <map>

#include "tools/cars/CarModel.h"
#include "tools/cars/Cubes.h"
#include "tools/cars/Portrait.h"
#include "tools/cars/Textures.h"
#include "tools/cars/Wheels.h"

// make-cars <kind> <id or source> <models folder> <textures folder>
// Writes one thing a call, so that the build makes them side by side and only anew when their source changed.
namespace {

using Arguments = std::vector<std::string>;

std::string IdOf(const std::string& file) {
    size_t slash = file.rfind('/') + 1;
    return file.substr(slash, file.rfind('.') - slash);
}

const std::map<std::string, std::function<void(const Arguments&)>> kinds = {
    {"car",
     [](const Arguments& a) {
         Cars::Source source = Cars::ReadSource(a[0]);
         Tools::Model model = Cars::MakeCar(source);
         model.Save(a[1] + "/" + IdOf(a[0]) + ".glb");
         Cars::DrawCarTextures(source, a[2]);
         Cars::DrawPortrait(model, Cars::Shape(source.shape)).Save("Sprites/CarLocked/" + IdOf(a[0]) + ".png");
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
         Cars::DrawTyre(a[0], a[2]);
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
