#include "tests/random/RandomPlayer.h"

#include <algorithm>
#include <filesystem>
#include <sstream>
#include <thread>

#include "engine/core/Workers.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/DataFolder.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "game/car/Car.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/ProfileFiles.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/GameTime.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "tests/support/Career.h"

using namespace Engine;
using namespace Game;
using Did = InputEvent::Kind;

namespace {

constexpr int Width = 480, Height = 270;  // small pictures are drawn quickly, and buttons can still be told apart

std::string PathOf(const SceneObject* object) {
    std::string path;
    for (int names = 0; object && names < 4; object = object->Parent(), ++names)
        path = object->name + (path.empty() ? "" : "/") + path;
    return path;
}

bool IsShown(const char* dialog) {
    for (auto* controller : Scenes::FindAll<DialogController>())
        if (controller->Name() == dialog) return true;
    return false;
}

// The wheel is the player's: there may be nothing to press, and a hint may hold the race until he steers.
bool IsAtTheWheel() {
    auto* run = RaceRun::Current();
    return run && run->Phase() >= RacePhase::Ready && run->Phase() <= RacePhase::FinishStarted;
}

bool IsCovered() { return SplashScreenController::IsInstantiated() && SplashScreenController::Instance()->IsActive(); }

ScreenController* TopScreen() {
    return UiController::IsInstantiated() ? UiController::Instance()->GetCurrentScreen() : nullptr;
}

std::string FirstLines(const std::string& text, int lines) {
    std::istringstream in(text);
    std::string result;
    for (std::string line; lines-- > 0 && std::getline(in, line);) result += "    " + line.substr(0, 160) + "\n";
    return result;
}

}  // namespace

// The next run goes on with what was rarely pressed.
static std::string PressedFile(const std::string& folder) { return folder + "-pressed"; }
static std::map<std::string, int> ReadPressed(const std::string& folder) {
    std::map<std::string, int> pressed;
    std::istringstream in(ReadWhole(PressedFile(folder)).value_or(""));
    for (int count = 0; in >> count;) {
        std::string name;
        std::getline(in >> std::ws, name);
        pressed[name] = count;
    }
    return pressed;
}

RandomPlayer::RandomPlayer(const Options& given) : options(given), random(given.seed) {
    DataFolder::Set(options.folder);
    pressed = ReadPressed(options.folder);
    GlobalSettings::Initialize(DataFolder::Path());
    CheckLastRun();
    Log::SetPrinting(false);
    Log::AddCallback([this](const std::string& text, const std::string& stack, Log::Type type) {
        bool isFault = type == Log::Type::Exception || (type == Log::Type::Error && !options.isStrange);
        if (isFault) Tell("fault: " + text + "\n" + FirstLines(stack, 12));
    });
    Window::EnsureOpen();
    Window::Resize(Width, Height);
    if (comeBack) comeBack->SetClock();
    Scenes::Load("Main");
    if (comeBack) CheckStart();
}

int RandomPlayer::CountPressed(const std::string& folder) { return static_cast<int>(ReadPressed(folder).size()); }
void RandomPlayer::KeepPressed() {
    std::ostringstream out;
    for (auto& [name, count] : pressed) out << count << " " << name << "\n";
    WriteSafely(PressedFile(options.folder), out.str());
    if (comeBack) comeBack->KeepClock();
}

// After a quit nothing may be missing. After a kill something must be there.
void RandomPlayer::CheckLastRun() {
    if (options.isStrange) return;
    if (!std::filesystem::exists(GlobalSettings::PATH_SAVE_PROFILE)) {
        comeBack.emplace(Clock(), nullptr, random);
        return;
    }
    std::string faults;
    Ptr<UserData> saved = ProfileFiles::Read(faults);
    comeBack.emplace(Clock(), saved, random);
    if (!saved || !faults.empty()) return Tell("the save can't be read: " + faults);
    if (!std::filesystem::exists(LastRun())) return;
    std::string had = *ReadWhole(LastRun());
    std::filesystem::remove(LastRun());
    Compare("the game ended, and its save isn't what it had", had, ProfileCheck::Progress(*saved));
}

// Nothing was pressed yet.
void RandomPlayer::CheckStart() {
    constexpr int Patience = 3000;  // hundredths of a second
    auto wait = [](auto isThere) {
        for (int i = 0; i < Patience && !isThere() && !Loop::Quitting() && !IsShown("Error"); ++i) {
            Loop::Advance(0.02f);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return isThere();
    };
    last = "the start";
    if (!wait([] { return GlobalData::ClientVersion > 0; })) return;  // the game sets it in its first frame
    comeBack->SetVersion();
    if (!wait([] { return ApplicationManager::Instance()->isInitialized; })) return;
    CheckTaken();
    comeBack->GivePoints();
    comeBack->KeepClock();
}

void RandomPlayer::CheckTaken() {
    for (const std::string& taken : comeBack->Taken()) Tell(taken);
}

void RandomPlayer::Compare(const std::string& what, const std::string& had, const std::string& found) {
    if (had == found) return;
    size_t at = std::ranges::mismatch(had, found).in1 - had.begin(), from = at < 100 ? 0 : at - 100;
    Tell(what + "\n    had:   " + had.substr(from, 200) + "\n    saved: " + found.substr(from, 200));
}

// Whatever was bought or won is on the disk soon: the game may be killed at any time.
void RandomPlayer::CheckSaved() {
    constexpr int Soon = 30;  // tenths of a second
    if (options.isStrange || !GlobalData::UserProfile || IsShown("Error") || IsCovered()) return;
    std::string before = ProfileCheck::Progress(User());
    for (int i = 0; i < Soon && !Loop::Quitting(); ++i) {
        Loop::Advance(0.1f);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the save is written on another thread
    }
    if (Loop::Quitting() || IsShown("Error") || !GlobalData::UserProfile) return;
    if (ProfileCheck::Progress(User()) != before) return;  // it changes by itself, and may be on its way
    std::string faults;
    Ptr<UserData> saved = ProfileFiles::Read(faults);
    if (!saved) return Tell("the save can't be read: " + faults);
    Compare("a change isn't saved", before, ProfileCheck::Progress(*saved));
}

void RandomPlayer::Quit() {
    bool saves = GlobalData::UserProfile && ApplicationManager::IsInstantiated() &&
                 ApplicationManager::Instance()->isInitialized && !IsShown("Error");
    Loop::Quit();
    if (saves) WriteSafely(LastRun(), ProfileCheck::Progress(User()));
    if (comeBack) comeBack->KeepClock();
}

void RandomPlayer::Tell(const std::string& what) {
    std::string key = what.substr(0, what.find('\n'));
    if (told[key]++ > 0) return;
    std::string screen = TopScreen() ? EnumToText(TopScreen()->Type) : "none";
    options.onFault(what + "\n    on the screen " + screen + ", after: " + last);
    isPictureAsked = !options.pictures.empty();
}

void RandomPlayer::TakePicture() {
    if (!std::exchange(isPictureAsked, false)) return;
    std::filesystem::create_directories(options.pictures);
    std::string name = "fault-" + std::to_string(options.seed) + "-" + std::to_string(++pictureCount) + ".png";
    Png::Save(*Screen::Picture()->ReadBack(), options.pictures + "/" + name);
}

// Frames of 5, 20, 50 or 300 ms: fast and slow devices. Only the last one of a step is drawn, which takes most of the
// time.
void RandomPlayer::Frames(float seconds) {
    constexpr float Lengths[] = {0.02f, 0.05f, 0.05f, 0.3f, 0.005f};
    float length = Lengths[Roll(5)];
    if (length < 0.01f) seconds = std::min(seconds, 0.1f);
    Screen::DrawWhenRead(true);
    for (float time = 0; time < seconds && !Loop::Quitting(); time += length) Loop::Advance(length);
    Screen::Picture();
    std::this_thread::yield();
}

void RandomPlayer::Play(int steps) {
    for (int i = 0; i < steps && !Loop::Quitting(); ++i) {
        options.onStep();
        Step();
        Check();
        if (i % 20 == 19) CheckSaved();
        TakePicture();
        if (i % 50 == 49) KeepPressed();
    }
}

// ------------------------------------------------------------------------------------------------------- what is seen

std::vector<RandomPlayer::Target> RandomPlayer::Targets() const {
    const Rect window(0, 0, static_cast<float>(Window::Width()), static_cast<float>(Window::Height()));
    std::vector<Target> found;
    for (Selectable* widget : Scenes::FindAll<Selectable>()) {
        if (!widget->IsRunning() || !widget->IsInteractable() || !Canvas::Of(widget->Object())) continue;
        Vector2 place = RectTransform::Of(widget->Object()).ScreenRect().Centre();
        if (!window.Contains(place)) continue;  // no cover reaches there, nor does a finger
        if (IsOver(place, widget->Object())) found.push_back({PathOf(&widget->Object()), place});
    }
    return found;
}

void RandomPlayer::Check() {
    if (Loop::Quitting()) return;
    if (!options.isStrange && GlobalData::UserProfile && GlobalData::Configurations && !IsShown("Error"))
        for (const std::string& wrong : profile.Look(User())) Tell("impossible profile: " + wrong);
    CheckWayOut();
}

void RandomPlayer::CheckWayOut() {
    constexpr float LongestCover = 60;  // seconds of game time; a load takes some
    constexpr int LongestWay = 500;     // steps: each screen has a way back, and one press in 50 or so takes it
    constexpr int LongestDrive = 300;
    atTheWheel = IsAtTheWheel() ? atTheWheel + 1 : 0;
    if (atTheWheel > LongestDrive) {
        Tell("the race has no end");
        return Loop::Quit();
    }
    if (atTheWheel > 0 || !Targets().empty()) stuck = 0;
    while (!IsAtTheWheel() && Targets().empty() && stuck < LongestCover) {
        Loop::Advance(0.1f);
        // Loads and saves on other threads; on a busy disk one takes seconds, and a silent backend may take minutes.
        stuck += Tasks::AreThreadsAtWork() ? 0.01f : 0.1f;
        std::this_thread::sleep_for(std::chrono::milliseconds(stuck < LongestCover - 10 ? 2 : 200));
        if (Loop::Quitting()) return;
    }
    bool isHome = TopScreen() && (TopScreen()->Type == ScreenType::Map || TopScreen()->Type == ScreenType::Race);
    sinceHub = isHome ? 0 : sinceHub + 1;
    if (stuck < LongestCover && sinceHub < LongestWay) return;
    Tell(stuck >= LongestCover ? "nothing can be pressed any more" : "no way back to the hub");
    Loop::Quit();
}

// ------------------------------------------------------------------------------------------------------- what is done

void RandomPlayer::Touch(Did kind, Vector2 place, int finger) {
    Input::Inject({.kind = kind, .finger = finger, .position = place});
}

const RandomPlayer::Target* RandomPlayer::Choose(const std::vector<Target>& targets) {
    const Target* best = nullptr;
    for (int tries = 0; tries < 3 && !targets.empty(); ++tries) {
        const Target& one = targets[static_cast<size_t>(Roll(static_cast<int>(targets.size())))];
        if (one.name.find("ClearSave/") != one.name.npos && Chance(90)) continue;  // or nothing is ever reached
        if (!best || pressed[one.name] < pressed[best->name]) best = &one;
    }
    if (best) ++pressed[best->name];
    return best;
}

void RandomPlayer::Press() {
    std::vector<Target> targets = Targets();
    const Target* target = Choose(targets);
    if (!target) return;
    last = "press " + target->name;
    int times = Chance(12) ? 2 : 1;  // a nervous finger
    for (int i = 0; i < times; ++i) {
        Touch(Did::FingerDown, target->place);
        if (Chance(50)) Loop::Advance(0.02f);
        if (Chance(5)) Touch(Did::FingerMove, {1, 1});  // taken back
        Touch(Did::FingerUp, target->place);
        Loop::Advance(0.02f);
    }
}

void RandomPlayer::PressTwo() {
    std::vector<Target> targets = Targets();
    const Target *one = Choose(targets), *other = Chance(20) ? one : Choose(targets);
    if (!one || !other) return;
    last = "press " + one->name + " and " + other->name;
    for (Did kind : {Did::FingerDown, Did::FingerUp}) {
        Touch(kind, one->place, 1);
        Touch(kind, other->place, 2);
        Loop::Advance(0.02f);
    }
}

void RandomPlayer::Drag() {
    auto place = [this] { return Vector2(Roll(Window::Width()), Roll(Window::Height())); };
    last = "drag";
    Touch(Did::FingerDown, place());
    for (int i = Roll(6); i >= 0; --i) {
        Loop::Advance(0.02f);
        Touch(Did::FingerMove, place());
    }
    Touch(Did::FingerUp, place());
}

void RandomPlayer::Type() {
    constexpr Key Some[] = {Key::Return, Key::Return, Key::Escape, Key::Escape, Key::Space, Key::Backspace, Key::Left};
    Key key = Some[Roll(std::size(Some))];
    last = "key " + std::to_string(static_cast<int>(key));
    if (Chance(20)) Input::Inject({.kind = Did::Text, .text = "Ждx7 <b>"});
    Input::Inject({.kind = Did::KeyDown, .key = key});
    Loop::Advance(0.02f);
    Input::Inject({.kind = Did::KeyUp, .key = key});
}

// The device sleeps, or its clock is put right; then the game's clock jumps back at the next look.
void RandomPlayer::Sleep() {
    last = "sleep";
    bool isKnown = comeBack && GlobalData::UserProfile && !IsShown("Error") && !IsCovered();
    if (isKnown) comeBack->Leave();
    Input::Inject({.kind = Did::Hide});
    Loop::Advance(0.02f);
    Input::Inject({.kind = Did::Show});
    Loop::Advance(0.02f);
    if (isKnown && GlobalData::UserProfile) CheckTaken();
    if (!Chance(50)) return;
    TimeSpan time = TimeSpan::FromHours(Roll(40));
    GameDateTime::Initialize(GameDateTime::UtcNow() + time);
    if (comeBack) comeBack->Pass(time);
}

void RandomPlayer::Resize() {
    constexpr int Sizes[][2] = {{480, 270}, {480, 270}, {480, 216}, {270, 480}, {400, 300}, {640, 180}};
    auto [width, height] = Sizes[Roll(std::size(Sizes))];
    last = "window " + std::to_string(width) + "x" + std::to_string(height);
    Input::Inject({.kind = Did::Resize, .position = {width, height}});
}

// Some seconds with some keys held. Nobody has the time to drive each race to its end.
void RandomPlayer::Drive() {
    constexpr Key Wheel[] = {Key::Left, Key::Right, Key::Up, Key::Down, Key::PadLeftShoulder, Key::PadRightShoulder};
    constexpr int LongestRace = 25;
    last = "drive";
    Key key = Wheel[Roll(std::size(Wheel))];
    Input::Inject({.kind = Did::KeyDown, .key = key});
    Frames(1.5f);
    Input::Inject({.kind = Did::KeyUp, .key = key});
    auto* run = RaceRun::Current();
    if (!run || run->Phase() != RacePhase::Go || ++drives < LongestRace || !run->Player()) return;
    if (GameTime::IsPaused()) return;  // nothing can end while it stands still
    drives = 0;
    last = "finish";
    run->Finish(*run->Player());
}

void RandomPlayer::Step() {
    if (options.isLong)
        for (auto* dialog : Scenes::FindAll<DialogController>())
            if (dialog->Name() == "ExitDialog" || dialog->Name() == "ClearSave") dialog->Close(false);
    if (IsCovered() && Chance(80)) return Frames(0.5f);
    if (options.level > 1 && TopScreen() && TopScreen()->Type == ScreenType::Map &&
        Profile().TutorialProgress != TutorialStage::COMPLETED)
        Career::Reach(options.level);
    if (GlobalData::UserProfile && Chance(2)) {  // rich enough to see everything
        for (const char* id : {"gold", "silver", "xp"}) UserProfileExtensions::AddResource(User(), id, 500);
        SaveGame();
    }
    // A race that stands still waits for a button of its pause, or for the key that a hint of the first race names.
    if (IsAtTheWheel() && Chance(GameTime::IsPaused() ? 50 : 85)) return Drive();
    struct Way {
        int share;
        void (RandomPlayer::*act)();
    };
    constexpr Way Ways[] = {{70, &RandomPlayer::Press}, {10, &RandomPlayer::PressTwo}, {6, &RandomPlayer::Drag},
                            {8, &RandomPlayer::Type},   {4, &RandomPlayer::Sleep},     {2, &RandomPlayer::Resize}};
    int roll = Roll(100);
    for (const Way& way : Ways)
        if ((roll -= way.share) < 0) {
            (this->*way.act)();
            break;
        }
    Frames(Chance(15) ? 2.f : 0.3f);
}
