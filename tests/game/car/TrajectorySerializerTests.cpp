#include "game/car/TrajectorySerializer.h"

#include <gtest/gtest.h>

#include "engine/files/Resources.h"

using namespace Game;

TEST(TrajectorySerializer, ARoadsLineIsWrittenAsItWasRead) {
    auto* file = Resources::Find(ResourceKind::Data, "Trajectories/Saltmere/saltmere_1/lane_2");
    ASSERT_TRUE(file);
    std::string bytes = Resources::Read(*file);
    List<Vector3> points = TrajectorySerializer::ReadTrajectory(bytes);
    ASSERT_GT(points.Count(), 100);
    List<Vector3> again = TrajectorySerializer::ReadTrajectory(TrajectorySerializer::WriteTrajectory(points));
    for (int i = 0; i < points.Count(); ++i) EXPECT_LT(Length(points[i] - again[i]), 0.002f);

    ByteWriter to;
    TrajectorySerializer::WriteVector3Array16Bit(points, to);
    List<Vector3> rough(points.size());
    ByteReader from(to.bytes);
    TrajectorySerializer::ReadVector3Array16Bit(rough, from);
    for (int i = 0; i < points.Count(); ++i) EXPECT_LT(Length(points[i] - rough[i]), 0.2f);
}

TEST(TrajectorySerializer, BrokenLinesAreRefused) {
    std::string good = TrajectorySerializer::WriteTrajectory({{1, 2, 3}});
    EXPECT_EQ(good.size(), 21u);
    for (auto [at, byte] : {std::pair(1, 'T'), {4, '\2'}, {8, '\x80'}, {5, '\2'}}) {
        std::string bad = good;
        bad[static_cast<size_t>(at)] = byte;
        EXPECT_THROW(TrajectorySerializer::ReadTrajectory(bad), FormatError) << at;
    }
}
