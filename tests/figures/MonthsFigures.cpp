#include <algorithm>
#include <array>
#include <cstdio>
#include <map>
#include <numeric>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Life.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

constexpr Habits Players[] = {
    {"eager: 30 races a day, spends gold", 3, 10, true, 0, false},
    {"casual: 10 races a day, dozes a quarter of the time, spends gold", 1, 10, true, 0.25f, false},
    {"thrifty: 18 races a day, spends no gold", 2, 9, false, 0, false},
    {"street: 20 street races a day and nothing else, spends no gold", 2, 10, false, 0, true},
};
constexpr int Weeks = 8, Streak = 6, IdleRaces = 5;
constexpr int NewsUntil = 42;            // days; later there need not be anything new
constexpr std::array Shown = {2, 4, 8};  // weeks; the last day of each is driven

struct Check {
    int races = 0, won = 0, idle = 0, idleAtStreak = 0;
    float expected = 0;
};

struct Story {
    std::array<float, Weeks + 1 + 3 * Shown.size()> numbers{};  // as the table's head names them
    std::string news;                                           // a sign a day
    std::map<std::string, std::vector<Life::Place>> places;
};

char SignOf(const std::string& news) {
    if (news.empty()) return '.';
    return news.find_first_not_of(news[0]) == std::string::npos ? news[0] : '*';
}

int LongestWithout(const std::string& news) {
    int longest = 0, without = 0;
    for (char sign : news.substr(0, NewsUntil)) longest = std::max(longest, without = sign == '.' ? without + 1 : 0);
    return longest;
}

Story Tell(const Habits& habits, std::array<Check, Shown.size()>& checks, std::vector<DrivenRace>& driven) {
    Life life(habits);
    Story story;
    for (int week = 1; week <= Weeks; ++week) {
        auto shown = std::ranges::find(Shown, week);
        Life::Day sum;
        for (int day = 1; day <= 7; ++day) {
            Life::Day one = life.Live(shown != Shown.end() && day == 7);
            sum.races += one.races, sum.won += one.won, sum.silver += one.silver;
            sum.cards += one.cards, sum.useless += one.useless;
            story.news += SignOf(one.news);
        }
        auto percent = [](int part, int all) { return 100 * static_cast<float>(part) / static_cast<float>(all); };
        story.numbers[static_cast<size_t>(week - 1)] = percent(sum.won, sum.races);
        if (shown == Shown.end()) continue;
        auto column = static_cast<size_t>(shown - Shown.begin());
        float* numbers = &story.numbers[Weeks + 1 + column];
        numbers[0] = percent(sum.useless, std::max(sum.cards, 1));
        numbers[Shown.size()] = static_cast<float>(sum.silver) / 1000;
        numbers[2 * Shown.size()] = static_cast<float>(UserProfileExtensions::GetResource(User(), "silver")) / 1000;
        Check& check = checks[column];
        for (auto& race : life.driven) ++check.races, check.won += race.isWon, check.expected += race.forecast.chance;
        driven.insert(driven.end(), life.driven.begin(), life.driven.end());
        life.driven.clear();
        check.idle += life.WinsOfIdle(IdleRaces, 0);
        check.idleAtStreak += life.WinsOfIdle(IdleRaces, Streak);
    }
    story.numbers[Weeks] = static_cast<float>(LongestWithout(story.news));
    story.places = life.places;
    return story;
}

void PrintHead(const char* player) {
    std::printf("\n%s\n%41s%8s%20s%20s%20s\n  week   ", player, "series races won, %", "days", "cards of no use, %",
                "1000 silver earned", "1000 silver left");
    for (int week = 1; week <= Weeks; ++week) std::printf("%4d", week);
    std::printf(" no news");
    for (int group = 0; group < 3; ++group) std::printf("%8d%6d%6d", Shown[0], Shown[1], Shown[2]);
    std::printf("\n");
}

void PrintRow(const std::string& name, const std::vector<float>& numbers) {
    std::printf("  %-7s", name.c_str());
    for (size_t i = 0; i < numbers.size(); ++i)
        std::printf("%*.0f", i < Weeks ? 4 : i == Weeks || (i - Weeks) % Shown.size() == 1 ? 8 : 6, numbers[i]);
    std::printf("\n");
    std::fflush(stdout);
}

void PrintSummary(const std::vector<Story>& stories) {
    std::vector<float> mean, spread;
    for (size_t i = 0; i < stories.front().numbers.size(); ++i) {
        std::vector<float> column;
        for (auto& story : stories) column.push_back(story.numbers[i]);
        auto [least, most] = std::ranges::minmax(column);
        spread.push_back(most - least);
        mean.push_back(std::accumulate(column.begin(), column.end(), 0.f) / static_cast<float>(column.size()));
    }
    PrintRow("mean", mean);
    PrintRow("spread", spread);
}

void PrintNews(const std::vector<Story>& stories) {
    std::printf(
        "  news: c car, l league, r kind of race, * several; the table has the longest time without, until day %d\n",
        NewsUntil);
    for (auto& story : stories) {
        std::printf("   ");
        for (size_t day = 0; day < story.news.size(); day += 7) std::printf(" %s", story.news.substr(day, 7).c_str());
        std::printf("\n");
    }
}

void PrintPlaces(const std::vector<Story>& stories) {
    std::printf("  at the end of each season, life by life:\n");
    for (auto& [title, seasons] : stories.front().places) {
        std::printf("    %-14s", LocalizationManager::Get(title).c_str());
        for (size_t season = 0; season < seasons.size(); ++season)
            for (auto& story : stories) {
                auto& [value, place] = story.places.at(title).at(season);
                std::printf("%s%d (%d.)", &story == &stories.front() ? "   " : ", ", value, place);
            }
        std::printf("\n");
    }
}

}  // namespace

// Cards of no use are a share of those that came in that week. The spread is that between the lowest and the highest.
void PrintMonths(int lives) {
    if (!lives) lives = 3;
    std::vector<DrivenRace> driven;
    for (auto& habits : Players) {
        PrintHead(habits.name);
        std::vector<Story> stories;
        std::array<Check, Shown.size()> checks;
        for (int i = 0; i < lives; ++i) {
            Random::Seed(static_cast<unsigned>(Seed + i));
            stories.push_back(Tell(habits, checks, driven));
            auto& numbers = stories.back().numbers;
            PrintRow("life " + std::to_string(i + 1), {numbers.begin(), numbers.end()});
        }
        PrintSummary(stories);
        PrintNews(stories);
        PrintPlaces(stories);
        for (size_t i = 0; i < Shown.size(); ++i) {
            auto& [races, won, idle, idleAtStreak, expected] = checks[i];
            std::printf(
                "  driven after week %d: %d of %d won, %.0f expected; who touches nothing wins %d of %d, at a streak "
                "of %d %d\n",
                Shown[i], won, races, expected, idle, lives * IdleRaces, Streak, idleAtStreak);
        }
    }
    std::printf("\nwhat was expected of driven races, and the weights for Forecast.cpp that would fit them\n");
    PrintForecasts(driven);
}

}  // namespace Figures
