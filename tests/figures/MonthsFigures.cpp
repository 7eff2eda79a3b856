#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <functional>
#include <map>
#include <numeric>
#include <ranges>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CrateQuests.h"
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
    {"away: as thrifty, but for the third to fifth week", 2, 9, false, 0, false, 15, 21},
};
constexpr int Streak = 6, IdleRaces = 5;
constexpr int NewsUntil = 42;  // days; later there need not be anything new

// What a column of the table is.
struct Span {
    const char* name;
    int days, count;
    std::array<int, 3> shown;  // the last day of each is driven
};
constexpr Span Weeks = {"week", 7, 8, {2, 4, 8}}, FourWeeks = {"4 weeks", 28, 13, {3, 7, 13}};

struct Check {
    int races = 0, won = 0, idle = 0, idleAtStreak = 0;
    float expected = 0;
};
struct Drives {
    std::array<Check, std::size(Weeks.shown)> checks;
    std::vector<DrivenRace> races;
};

struct Wait {  // in days on which he plays
    int now = 0, longest = 0;
    void Pass(bool isOver) { longest = std::max(longest, now = isOver ? 0 : now + 1); }
};
struct Period {
    float won = 0, useless = 0;  // %
    float earned = 0, left = 0;  // 1000 silver
};
struct Story {
    std::vector<Period> periods;
    Wait forCar, forNews;
    std::map<int, Wait> forUpgrades;  // that quests ask for, by their ids
    int cars = 0;
    std::string news;  // a sign a day
    std::map<std::string, std::vector<Life::Place>> places;
};

char SignOf(const Life::Day& day) {
    if (day.isAway) return ' ';
    if (day.news.empty()) return '.';
    return day.news.find_first_not_of(day.news[0]) == std::string::npos ? day.news[0] : '*';
}

void Count(Story& story, const Life::Day& day, bool hasAllCars) {
    const bool isCar = day.news.find('c') != std::string::npos;
    if (!day.isAway && (isCar || !hasAllCars)) story.forCar.Pass(isCar);
    if (!day.isAway && story.news.size() < NewsUntil) story.forNews.Pass(!day.news.empty());
    story.news += SignOf(day);
}

void CountQuests(Story& story) {
    auto isWaiting = [](const QuestsConfig& quest) {
        return std::ranges::any_of(Profile().CrateQuest.Quests,
                                   [&](auto& own) { return own->Id == quest.id && !CrateQuests::IsDone(*own); });
    };
    for (auto& quest : GlobalData::Configurations->Quests)
        if (quest->action == "upgrade") story.forUpgrades[quest->id].Pass(!isWaiting(*quest));
}

void Compare(Life& life, Check& check) {
    for (auto& race : life.driven) ++check.races, check.won += race.isWon, check.expected += race.forecast.chance;
    check.idle += life.WinsOfIdle(IdleRaces, 0);
    check.idleAtStreak += life.WinsOfIdle(IdleRaces, Streak);
}

Story Tell(const Habits& habits, const Span& span, Drives* drives) {
    Life life(habits);
    Story story;
    for (int period = 1; period <= span.count; ++period) {
        auto shown = std::ranges::find(span.shown, period);
        const bool isDriven = drives && shown != span.shown.end();
        Life::Day sum;
        for (int day = 1; day <= span.days; ++day) {
            Life::Day one = life.Live(isDriven && day == span.days);
            sum.races += one.races, sum.won += one.won, sum.silver += one.silver;
            sum.cards += one.cards, sum.useless += one.useless;
            Count(story, one, life.HasAllCars());
            CountQuests(story);
        }
        auto percent = [](int part, int all) { return 100 * static_cast<float>(part) / static_cast<float>(all); };
        auto thousands = [](int amount) { return static_cast<float>(amount) / 1000; };
        story.periods.push_back({percent(sum.won, sum.races), percent(sum.useless, sum.cards), thousands(sum.silver),
                                 thousands(UserProfileExtensions::GetResource(User(), "silver"))});
        if (life.driven.empty()) continue;
        Compare(life, drives->checks[static_cast<size_t>(shown - span.shown.begin())]);
        drives->races.insert(drives->races.end(), life.driven.begin(), life.driven.end());
        life.driven.clear();
    }
    story.cars = User().Cars.Count();
    story.places = life.places;
    return story;
}

// ----------------------------------------------------------------------------------------------------------- the table

struct Column {
    std::string head;
    int width;
    std::function<float(const Story&)> value;
};

std::vector<Column> ColumnsOf(const Span& span) {
    std::vector<Column> columns;
    auto add = [&](int period, int width, float Period::* value) {
        auto of = [=](auto& story) { return story.periods[static_cast<size_t>(period - 1)].*value; };
        columns.push_back({std::to_string(period), width, of});
    };
    for (int period = 1; period <= span.count; ++period) add(period, 4, &Period::won);
    columns.push_back({"car", 9, [](auto& story) { return static_cast<float>(story.forCar.longest); }});
    columns.push_back({"news", 6, [](auto& story) { return static_cast<float>(story.forNews.longest); }});
    columns.push_back({"quest", 7, [](auto& story) {
                           auto waits = std::views::values(story.forUpgrades);
                           return static_cast<float>(std::ranges::max(waits, {}, &Wait::longest).longest);
                       }});
    columns.push_back({"owned", 7, [](auto& story) { return static_cast<float>(story.cars); }});
    for (auto value : {&Period::useless, &Period::earned, &Period::left})
        for (int period : span.shown) add(period, period == span.shown[0] ? 8 : 6, value);
    return columns;
}

void PrintHead(const char* player, const Span& span) {
    std::printf("\n%s\n%*s%22s%7s%20s%20s%20s\n  %-7s", player, 9 + 4 * span.count, "series races won, %",
                "days without", "cars", "cards of no use, %", "1000 silver earned", "1000 silver left", span.name);
    for (auto& column : ColumnsOf(span)) std::printf("%*s", column.width, column.head.c_str());
    std::printf("\n");
}

template <class Fold>
void PrintRow(const std::string& name, const Span& span, const std::vector<Story>& stories, Fold fold) {
    std::printf("  %-7s", name.c_str());
    for (auto& column : ColumnsOf(span)) {
        std::vector<float> values;
        for (auto& story : stories) values.push_back(column.value(story));
        float value = fold(values);
        std::isnan(value) ? std::printf("%*s", column.width, "-") : std::printf("%*.0f", column.width, value);
    }
    std::printf("\n");
    std::fflush(stdout);
}

float Mean(const std::vector<float>& values) {
    return std::accumulate(values.begin(), values.end(), 0.f) / static_cast<float>(values.size());
}
float Spread(const std::vector<float>& values) {
    auto [least, most] = std::ranges::minmax(values);
    return most - least;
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

// Cards of no use are a share of those that came in that week. The spread is that between the lowest and the highest.
void PrintLives(int lives, const Span& span) {
    std::vector<DrivenRace> driven;
    for (auto& habits : Players) {
        PrintHead(habits.name, span);
        Drives drives;
        auto tell = [&](const Habits& player, const char* name, Drives* drives) {
            std::vector<Story> stories;
            for (int i = 0; i < lives; ++i) {
                Random::Seed(static_cast<unsigned>(Seed + i));
                stories.push_back(Tell(player, span, drives));
                PrintRow(name + std::to_string(i + 1), span, {stories.back()}, Mean);
            }
            return stories;
        };
        std::vector<Story> stories = tell(habits, "life ", &drives);
        if (lives > 1) PrintRow("mean", span, stories, Mean), PrintRow("spread", span, stories, Spread);
        if (&span == &Weeks) {
            // Nobody drives for those who save their chips: they only show whether that pays.
            Habits saver = habits;
            saver.savesChips = true;
            tell(saver, "saver ", nullptr);
            PrintNews(stories);
        }
        PrintPlaces(stories);
        for (size_t i = 0; i < span.shown.size(); ++i) {
            auto& [races, won, idle, idleAtStreak, expected] = drives.checks[i];
            if (!races) continue;
            std::printf(
                "  driven after week %d: %d of %d won, %.0f expected; who touches nothing wins %d of %d, at a streak "
                "of %d %d\n",
                span.shown[i] * span.days / 7, won, races, expected, idle, lives * IdleRaces, Streak, idleAtStreak);
        }
        driven.insert(driven.end(), drives.races.begin(), drives.races.end());
    }
    std::printf("\nwhat was expected of driven races, and the weights for Forecast.cpp that would fit them\n");
    PrintForecasts(driven);
}

}  // namespace

void PrintMonths(int lives) { PrintLives(lives ? lives : 3, Weeks); }
void PrintYear(int lives) { PrintLives(lives ? lives : 1, FourWeeks); }

}  // namespace Figures
