#pragma once

namespace engine {
class InputField;
}

/// Tells why the server has just refused a name or a greeting; false when it was for another reason. Whoever has read
/// it can type in that field at once.
bool TellNameError(engine::InputField& field);
