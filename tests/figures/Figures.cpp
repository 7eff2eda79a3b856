#include "tests/figures/Figures.h"

namespace Figures {

const std::vector<Table>& Tables() {
    static const std::vector<Table> tables = {
        {"first", "the first race, by who does what the hints ask for", PrintFirstRace},
        {"nitro", "a full bar on an empty road", PrintNitro},
        {"motion", "how far car and camera move from one picture to the next, at even speed", PrintMotion},
        {"sound", "loudness of a race", PrintSound},
        {"series", "races of a new player's car, by who touches nothing and by who drives well", PrintSeries},
        {"skills", "drag races and drift trains after eight races, by what the driver can do", PrintSkills},
        {"career", "the first 25 races of good, middling and beginning players, as they come", PrintCareer},
        {"months", "eight weeks of five kinds of players: races won, new things, cards, silver, places", PrintMonths},
        {"year", "the same of a year, in half an hour", PrintYear},
        {"walls", "cars beyond the guard rail and inside one another, by week and by how they are driven", PrintWalls},
        {"streaks", "whole lives, race by race: won after so many wins in a row, and the longest runs of defeats",
         PrintStreaks},
        {"newcomer", "the first races of a new player in pictures, in the language of the system", PrintNewcomer},
        {"visit", "the game by hand, without a window", PrintVisit},
        {"championships", "their times beside those that their boards are made of", PrintChampionships},
        {"duels", "duels in chains of wins as they come, by what the driver can do, and what they bring", PrintDuels},
        {"testdrives", "each step of the test drives, by what the driver can do", PrintTestDrives},
        {"frames", "what a picture of a race costs on each road, at each hour", PrintFrames},
        {"options", "what each graphics option costs", PrintOptions},
        {"pictures", "each road at each hour, so many seconds after GO", PrintPictures},
        {"cars", "pictures of each car from four sides, in the garage and on the road", PrintCars},
        {"paints", "each car in the hub and in the garage, in all finishes and five colours, on sheets of pictures",
         PrintPaints},
        {"hub", "pictures of the hub, 30 seconds long", PrintHub},
        {"start", "how long a player waits for the hub, for a race and for the way back, and the memory it takes",
         PrintStart},
        {"scenes", "what is filmed before and after races, on sheets of pictures, and where the car is hidden",
         PrintScenes},
        {"cards", "the card before each kind of race, with all cars", PrintCards},
        {"hitches", "pictures that take much longer than their neighbours", PrintHitches},
    };
    return tables;
}

}  // namespace Figures
