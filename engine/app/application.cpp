/*
 * Holds the one application object and answers its wish to quit.
 */
#include "engine/app/application.h"

#include "engine/scene/scene.h"

namespace engine {

Application application;

void Application::AnswerQuit() {
    // The wish is cleared first, so a refusal ends it until Quit is called again.
    if (std::exchange(quitWanted, false)) hasQuit = Scene::AskToQuit();
}

std::string StoreClient::GameLanguage() {
    return std::string(Language::StoreName(application.systemLanguage));
}

}  // namespace engine
