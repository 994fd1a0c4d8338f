#pragma once

namespace engine {

/// One frame of the game, `delta` seconds long.
void RunFrame(float delta);

/// Until the game ends, nothing depends on how quick the machine is: what loads is there in the next frame,
/// or so many frames later, and real time is made up.
void MakeRunRepeatable(int lateFrames = 0);

/// Everything ends: objects with their `OnDestroy`, workers, waits. The next frame begins with an empty
/// scene.
void EndGame();
/// Inside of that: objects go in no fixed order.
bool IsGameEnding();

}  // namespace engine
