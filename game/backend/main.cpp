#include <poll.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <map>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "engine/files/Database.h"
#include "engine/network/WebSocketServer.h"
#include "game/backend/Parameters.h"
#include "game/data/GlobalData.h"
#include "game/online/BackendService.h"
#include "game/start/ContentFolder.h"

// The game's backend: leaderboards, championships, rivals and the configuration, for all players that connect.
using namespace Engine;
using namespace Game;

namespace {

constexpr const char* Help = R"(The backend of Four Lanes West

  --port NUMBER        8090 unless given
  --data FILE          where players and boards are kept; backend.db unless given
  --certificate FILE   a PEM file with its chain; with it the server speaks TLS and listens on all networks,
  --key FILE           without it only on this machine
)";

uint16_t PortOf(const std::string& text) {
    constexpr int Highest = 65535;
    int port = -1;
    try {
        port = ParseInt(text);
    } catch (const FormatError&) {
        // no number at all
    }
    if (port < 0 || port > Highest)
        throw Error("\"" + text + "\" is no port: ports go up to " + std::to_string(Highest));
    return static_cast<uint16_t>(port);
}

// Each connection takes a file, and most systems begin with 1,024 of them, though more are there for the asking.
void AllowManyFiles() {
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

// Each text once a minute: a full disk has one for every message. None while the terminal is stopped (Ctrl-S), or all
// players would wait with it.
void Tell(const std::string& text, const std::string&, Log::Type type) {
    constexpr std::time_t Pause = 60;
    constexpr size_t Most = 100;
    static std::map<std::string, std::time_t> told;
    pollfd terminal{STDERR_FILENO, POLLOUT, 0};
    if (type == Log::Type::Log || poll(&terminal, 1, 0) == 0) return;
    if (told.size() > Most) told.clear();
    std::time_t now = std::time(nullptr), &last = told[text];
    if (now - last < Pause) return;
    last = now;
    std::cerr << text << std::endl;
}

void Serve(const std::map<std::string, std::string>& options) {
    GlobalData::LoadConfigurations(true);
    const std::string& file = options.at("--data");
    Database::KeepPrivate(file);  // by what it holds anybody could play as one of its players
    if (Database::IsDamaged(file))
        throw Error(file + " is damaged. Delete " + file + "-wal and " + file + "-shm, and put a copy in its place");
    BackendService service({.file = file,
                            .now = {},
                            .crowd = BoardCrowd::ForAll,
                            .parameters = BackendParameters(file),
                            .isShared = true});
    WebSocketServer::Settings settings;
    settings.port = PortOf(options.at("--port"));
    settings.certificate = options.at("--certificate");
    settings.key = options.at("--key");
    settings.longestMessage = BackendService::LongestMessage;
    WebSocketServer server(settings, [&service](const std::string& address) {
        auto session = std::make_shared<BackendService::Session>();
        session->address = address;
        return [&service, session](const std::string& text) { return service.Answer(text, *session); };
    });
    // Told until there are some: the first start may have ended at a port in use.
    if (!Database(file).Query("SELECT 1 FROM players").Next())
        std::cout << std::filesystem::absolute(file).string()
                  << " knows no players yet. If they are in another file, stop and name that one" << std::endl;
    const char* whom = settings.certificate.empty() ? " for this machine only: others need a certificate" : "";
    std::cout << "listening on port " << server.Port() << whom << std::endl;
    server.Run();
}

}  // namespace

int main(int count, char** arguments) {
    std::map<std::string, std::string> options = {
        {"--port", "8090"}, {"--data", "backend.db"}, {"--certificate", ""}, {"--key", ""}};
    for (int i = 1; i < count; i += 2) {
        auto option = options.find(arguments[i]);
        if (option == options.end() || i + 1 == count) {
            std::cout << Help;
            return std::string(arguments[i]) == "--help" ? 0 : 2;
        }
        option->second = arguments[i + 1];
    }
    if (options["--data"].empty()) {
        std::cerr << "--data needs the name of a file\n";
        return 2;
    }
    if (options["--certificate"].empty() != options["--key"].empty()) {
        std::cerr << "a certificate needs its key\n";
        return 2;
    }
    if (!FindContent()) {
        std::cerr << "the folder \"content\" is missing\n";
        return 1;
    }
    Log::SetPrinting(false);
    Log::AddCallback(Tell);
    AllowManyFiles();
    std::signal(SIGPIPE, SIG_IGN);  // who reads what it tells may go before it does
    try {
        Serve(options);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
