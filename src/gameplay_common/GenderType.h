#pragma once

namespace Ostravins {

enum class GenderType : int { Male = 1, Female = 2 };

}  // namespace Ostravins
