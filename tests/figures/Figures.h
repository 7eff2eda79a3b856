#pragma once

#include <vector>

namespace Figures {

struct Table {
    const char *name, *what;
    void (*print)(int runs);  // 0: as many as mean something
};
const std::vector<Table>& Tables();

inline int Seed = 100;  // of the first player; the next ones follow

void PrintFirstRace(int runs);
void PrintNitro(int runs);
void PrintMotion(int seconds);
void PrintSeries(int runs);
void PrintSkills(int runs);
void PrintSound(int runs);
void PrintCareer(int runs);
void PrintMonths(int lives);
void PrintYear(int lives);
void PrintVisit(int runs);
void PrintNewcomer(int races);
void PrintChampionships(int runs);
void PrintDuels(int runs);
void PrintTestDrives(int runs);
void PrintFrames(int runs);
void PrintOptions(int runs);
void PrintPictures(int seconds);
void PrintCars(int runs);
void PrintPaints(int runs);
void PrintHub(int runs);
void PrintStart(int runs);
void PrintHitches(int runs);
void PrintWalls(int races);
void PrintStreaks(int lives);
void PrintScenes(int races);
void PrintCards(int runs);

}  // namespace Figures
