#pragma once

namespace engine {

/// One frame of the game, `delta` seconds long.
void RunFrame(float delta);

/// Everything ends: objects with their `OnDestroy`, workers, waits. The next frame begins with an empty
/// scene.
void EndGame();

}  // namespace engine
