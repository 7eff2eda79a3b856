#include <gmock/gmock.h>

#include "engine/files/Resources.h"

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    Engine::Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER});
    return RUN_ALL_TESTS();
}
