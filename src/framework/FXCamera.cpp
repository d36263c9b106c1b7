#include "framework/FXCamera.h"

using FX::FXCamera;

REGISTER_COMPONENT(FXCamera)
