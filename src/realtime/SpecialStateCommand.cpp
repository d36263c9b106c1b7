#include "realtime/SpecialStateCommand.h"

void SpecialStateCommand::SetParams(const engine::List<engine::Vec3>& vectors,
                                    const engine::List<std::int32_t>& integers) {
    engine::Vec3* const vectorParams[] = {&Vec3Param1, &Vec3Param2, &Vec3Param3};
    if (vectors.IsAbsent()) {
        for (engine::Vec3* param : vectorParams) *param = {0, 0, 0};
    }
    for (std::size_t i = 0; i < vectors.size() && i < std::size(vectorParams); ++i) *vectorParams[i] = vectors[i];
    std::int32_t* const intParams[] = {&IntParam1, &IntParam2, &IntParam3, &IntParam4, &IntParam5};
    for (std::size_t i = 0; i < integers.size() && i < std::size(intParams); ++i) *intParams[i] = integers[i];
}
