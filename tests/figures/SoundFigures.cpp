#include <sndfile.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <complex>
#include <cstdio>
#include <thread>

#include "engine/core/Time.h"
#include "engine/sound/SoundDevice.h"
#include "game/car/Car.h"
#include "game/car/CarAudioController.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {
float Loudness(float seconds) {
    double sum = 0;
    auto samples = SoundDevice::Listen(seconds);
    for (float sample : samples) sum += sample * sample;
    return 10 * static_cast<float>(std::log10(sum / static_cast<double>(samples.size()) + 1e-9));
}

constexpr size_t Window = 8192;  // samples

// The mean power of each frequency of a sound; both channels together.
struct Spectrum {
    std::vector<double> power = std::vector<double>(Window / 2, 0);
    double rate = 44100, seconds = 0;

    explicit Spectrum(const std::string& name) {
        SF_INFO info{};
        SNDFILE* file = nullptr;
        for (const char* ending : {".wav", ".ogg"})
            if (!file) file = sf_open((ASSETS_FOLDER "/Sounds/" + name + ending).c_str(), SFM_READ, &info);
        if (!file) return;
        std::vector<float> all(static_cast<size_t>(info.frames * info.channels));
        sf_readf_float(file, all.data(), info.frames);
        sf_close(file);
        rate = info.samplerate, seconds = static_cast<double>(info.frames) / rate;
        auto channels = static_cast<size_t>(info.channels);
        for (size_t start = 0; start + Window <= all.size() / channels; start += Window / 2) {
            std::vector<std::complex<double>> part(Window);
            for (size_t i = 0; i < Window; ++i) {
                double sample = 0;
                for (size_t channel = 0; channel < channels; ++channel) sample += all[(start + i) * channels + channel];
                part[i] = sample * (0.5 - 0.5 * std::cos(2 * M_PI * static_cast<double>(i) / Window));
            }
            Transform(part);
            for (size_t i = 0; i < power.size(); ++i) power[i] += std::norm(part[i]);
        }
    }
    double Between(double low, double high) const {
        double sum = 0;
        for (size_t i = 1; i < power.size(); ++i)
            if (double hertz = Hertz(i); hertz >= low && hertz < high) sum += power[i];
        return sum;
    }
    size_t Strongest() const { return static_cast<size_t>(std::ranges::max_element(power) - power.begin()); }
    double Hertz(size_t place) const { return static_cast<double>(place) * rate / Window; }
    // How far the strongest tone stands above the middle one of its surroundings, in decibels.
    double Whistle(double low, double high) const {
        std::vector<double> part;
        for (size_t i = 0; i < power.size(); ++i)
            if (Hertz(i) >= low && Hertz(i) < high) part.push_back(power[i]);
        std::ranges::sort(part);
        return part.empty() ? 0 : 10 * std::log10(part.back() / part[part.size() / 2]);
    }

private:
    static void Transform(std::vector<std::complex<double>>& part) {
        if (part.size() < 2) return;
        std::vector<std::complex<double>> even, odd;
        for (size_t i = 0; i < part.size(); ++i) (i % 2 ? odd : even).push_back(part[i]);
        Transform(even), Transform(odd);
        for (size_t i = 0; i < even.size(); ++i) {
            auto turned =
                std::polar(1.0, -2 * M_PI * static_cast<double>(i) / static_cast<double>(part.size())) * odd[i];
            part[i] = even[i] + turned, part[i + even.size()] = even[i] - turned;
        }
    }
};

void PrintSpectra() {
    Spectrum engine("V8A_6k_on"), tyres("tire_squeal"), music("serene");
    std::printf("  engine: strongest tone %.0f Hz, below 400 Hz %.0f %%, %.1f s long\n",
                engine.Hertz(engine.Strongest()), 100 * engine.Between(0, 400) / engine.Between(0, engine.rate),
                engine.seconds);
    std::printf("  tyres: strongest tone %.0f dB over the median\n", tyres.Whistle(500, 3500));
    std::printf("  music: treble against the whole %.1f dB\n",
                10 * std::log10(music.Between(2500, 10000) / music.Between(0, music.rate)));
}
}  // namespace

void PrintSound(int) {
    PrintSpectra();
    NewPlayer player;
    UiController::Instance()->ShowScreen(ScreenType::Map);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); });
    GameRun::Wait(5);
    std::this_thread::sleep_for(std::chrono::seconds(1));  // music comes from another thread
    GameRun::Wait(1);
    float menu = 0;
    constexpr int Parts = 10;  // the music has quiet bars
    for (int i = 0; i < Parts; ++i) {
        menu += Loudness(2) / Parts;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        GameRun::Wait(0.1f);
    }
    auto description = RaceGenerators::GenerateDebugRace("saltmere_1", UserProfileExtensions::GetActiveCar(User()), {});
    description->StartType = RaceStartType::Moving;
    RaceController& race = Begin(description);
    auto& car = *race.PlayerCar();
    Advance(12);
    float driving = Loudness(1);
    auto& sounds = *car.sceneObject->FindInChildren<CarAudioController>();
    sounds.Muted = true;
    Advance(0.1f);
    float around = Loudness(4);  // music and wind
    sounds.Muted = false;
    Advance(0.5f);
    std::printf("  menu %.1f dB, driving %.1f dB, all but the car %.1f dB\n", menu, driving, around);
    car.controlComp->GetCarModifier<NitroCarModifier>()->RestoreFull();
    car.controlComp->ActivateNitro();
    Advance(0.08f);
    float nitro = Loudness(0.6f);
    Advance(6);
    car.Dispatch(car.controlComp->CanDriftLeft ? EventTypeConstants::DRIFT_LEFT : EventTypeConstants::DRIFT_RIGHT);
    Advance(0.8f);
    float drift = Loudness(0.3f);
    Advance(4);
    car.Dispatch(PlayerCarDamageEvent(0));
    Advance(0.04f);
    float crash = Loudness(0.3f);
    std::printf("  over driving: nitro %+.1f dB, drift %+.1f dB, crash %+.1f dB\n", nitro - driving, drift - driving,
                crash - driving);
}

}  // namespace Figures
