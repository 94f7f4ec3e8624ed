/*
 * One call hands the camera capture, camera mover and particle entity classes to the type
 * registry.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/effects/CameraCapture.h"
#include "framework/effects/CameraMover.h"
#include "framework/effects/ParticleSystemEntity.h"

void RegisterEffectTypes() { Types::Register<CameraCapture, CameraMover, ParticleSystemEntity>(); }
