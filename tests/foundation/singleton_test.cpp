#include "game/foundation/singleton.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

class Harbourmaster final : public SingletonBehaviour<Harbourmaster> {
public:
    void Awake() override { CheckInstance(); }
};

using SingletonTest = EngineTest;

TEST_F(SingletonTest, IsFoundWhenItComesAndWhenItIsSwitchedOn) {
    EXPECT_FALSE(Harbourmaster::HasInstance());
    GameObject& first = GameObject::New("first");
    EXPECT_FALSE(Harbourmaster::HasInstance());
    first.AddComponent<Harbourmaster>();
    EXPECT_TRUE(Harbourmaster::HasInstance());
    Destroy(&first);
    Step();
    EXPECT_FALSE(Harbourmaster::HasInstance());

    GameObject& second = GameObject::New("second");
    second.SetActive(false);
    second.AddComponent<Harbourmaster>();
    EXPECT_FALSE(Harbourmaster::HasInstance());
    second.SetActive(true);
    EXPECT_TRUE(Harbourmaster::HasInstance());
}

}  // namespace
}  // namespace mirelane
