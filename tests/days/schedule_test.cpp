/*
 * Sets the clock to chosen minutes and checks which scenes the schedule offers, and how a visit
 * changes later offers. OfferAt moves the clock, evaluates and joins the slot names; Visit does
 * the same and then books one slot through the two choice variables. Bookings stay in
 * SystemVariables, so within a test the order of visits matters. The name table is checked by
 * itself, without a game.
 */
#include <algorithm>
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <utility>

#include "game/screens/days/extra_builtins.h"
#include "game/screens/days/schedule_evaluator.h"
#include "game/screens/days/schedule_name_table.h"
#include "tests/days/lane_walker.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

struct ScheduleTest : FolderTest {
    ScheduleTest() {
        game.StepUntil([] { return SystemManager::Instance()->started; });
        evaluator = &GameObject::New("schedule").AddComponent<ScheduleEvaluator>();
    }

    /// What is offered at YYYYMMDDhhmm, in the order of the slots.
    std::string OfferAt(std::int64_t stamp) {
        Clock::SetDate(SecondOf(stamp));
        evaluator->Evaluate();
        std::string names;
        for (const ScheduleSlot& slot : evaluator->GetSlots())
            names += (names.empty() ? "" : " ") + slot.name;
        return names;
    }
    /// As the hub and the scene do it.
    static void Book(const ScheduleSlot& slot) {
        // The index tells the builtin which variable to write, the value what goes into it.
        // Running it also sets the value back to 0.
        SystemVariables().SetInt(choiceIndexVariable, slot.variableIndex);
        SystemVariables().SetLong(choiceValueVariable, slot.value);
        VariableMoveBuiltin::Execute();
    }
    // A scene that is not offered at the stamp can't be booked. A failed assertion leaves this
    // helper, not the calling test, which goes on without the booking.
    void Visit(std::int64_t stamp, const std::string& scene) {
        const std::string offer = OfferAt(stamp);
        const auto slot = std::ranges::find(evaluator->GetSlots(), scene, &ScheduleSlot::name);
        ASSERT_TRUE(slot != evaluator->GetSlots().end()) << scene << " is not among: " << offer;
        Book(*slot);
    }

    Walker game;
    Ref<ScheduleEvaluator> evaluator;
};

TEST_F(ScheduleTest, EachWindowHoldsFromItsFirstMinuteToItsLast) {
    const struct {
        // Both ends are hhmm and belong to the window: 559 is 05:59, and 600 begins the next one.
        int first, last;
        const char* offer;
    } windows[]{
        {0, 559, "heron"},
        {600, 759, "teo_dawn brann_dawn ilse_dawn"},
        {800, 959, "mira_letter1 oda_morning pim_morning"},
        {1000, 1159, "brann_forenoon oda_forenoon"},
        {1200, 1359, "ilse_noon teo_noon pim_noon"},
        {1400, 1559, "ilse_afternoon brann_afternoon pim_afternoon"},
        {1600, 1759, "teo_dusk oda_dusk"},
        {1800, 1959, "brann_evening pim_evening"},  // Oda waits behind Brann
        {2000, 2159, "teo_night ilse_night"},
        {2200, 2359, "heron"},
    };
    for (const std::int64_t day : {2026'06'10, 2028'02'29, 2028'03'01, 2026'12'31})
        for (const auto& [first, last, offer] : windows)
            for (const int time : {first, last})
                EXPECT_EQ(OfferAt(day * 10'000 + time), offer) << day << " " << time;
}

TEST_F(ScheduleTest, AVisitIsBookedUntilItsWindowEnds) {
    Visit(2026'06'10'1830, "brann_evening");
    // The evening window lasts until 19:59, so a visit at 18:30 is booked until 20:00 of that day.
    EXPECT_EQ(SystemVariables().GetLong(46), 2026'06'10'2000);
    EXPECT_EQ(SystemVariables().GetLong(choiceValueVariable), 0);
    EXPECT_EQ(OfferAt(2026'06'10'1831), "oda_evening pim_evening");
    EXPECT_EQ(OfferAt(2026'06'11'1800), "brann_evening pim_evening");
    // The booking holds for the person, not the scene: at 07:00 its end is still ahead, so
    // brann_dawn is missing too.
    EXPECT_EQ(OfferAt(2026'06'10'0700), "teo_dawn ilse_dawn") << "the clock was set back";

    Visit(2026'06'12'1500, "ilse_afternoon");
    Visit(2026'06'13'1200, "ilse_noon");
    // At 14:00, the very minute stored as the end, Ilse is still away; a minute later she is back.
    EXPECT_EQ(OfferAt(2026'06'13'1400), "brann_afternoon pim_afternoon");
    EXPECT_EQ(OfferAt(2026'06'13'1401), "ilse_afternoon brann_afternoon pim_afternoon");
}

TEST_F(ScheduleTest, ANightBelongsToTheDayOnWhichItBegan) {
    Visit(2028'03'01'0130, "heron");
    // Hours run on past midnight: 30:00 on 29 February is 06:00 on 1 March, when the night window
    // ends.
    EXPECT_EQ(SystemVariables().GetLong(49), 2028'02'29'3000);
    EXPECT_EQ(OfferAt(2028'03'01'0559), "");
    EXPECT_EQ(OfferAt(2028'03'01'2200), "heron");

    Visit(2028'12'31'2359, "heron");
    Visit(2029'01'01'0000, "new_year");
    EXPECT_EQ(OfferAt(2029'01'01'0001), "");
    EXPECT_EQ(OfferAt(2029'01'01'1600), "teo_dusk oda_dusk");
    EXPECT_EQ(OfferAt(2030'01'01'1600), "new_year");
}

TEST_F(ScheduleTest, TheLettersComeInTheirOrderAndOnce) {
    Visit(2026'06'10'0900, "mira_letter1");
    EXPECT_EQ(OfferAt(2026'06'11'0900), "oda_morning pim_morning");
    Visit(2026'06'11'1000, "mira_letter2");
    EXPECT_EQ(OfferAt(2026'06'11'1600), "teo_dusk oda_dusk") << "Teo has her place";
    Visit(2026'06'11'1600, "teo_dusk");
    Visit(2026'06'11'1601, "mira_letter3");
    Visit(2026'06'11'1800, "brann_evening");
    Visit(2026'06'11'1801, "oda_evening");
    Visit(2026'06'11'1802, "mira_letter4");
    EXPECT_EQ(OfferAt(2026'06'12'0200), "mira_letter5");
    Visit(2026'06'12'0200, "mira_letter5");
    // The visit at 02:00 on the 12th is stored as hour 26 of the 11th, followed by 005 after the
    // fifth letter.
    EXPECT_EQ(SystemVariables().GetLong(43), 2026'06'11'26'005);
    EXPECT_EQ(OfferAt(2026'06'12'0201), "heron");
}

TEST(ScheduleNameTableTest, NoTwoScenesShareANameOrAVariableNorTakeOneFromAScreen) {
    // Scene variables must stay outside the range from FirstRoutine up to, but not including,
    // Limit().
    constexpr int firstOfScreens = static_cast<int>(UiWindowId::FirstRoutine);
    std::set<std::string_view> names;
    std::set<int> variables;
    for (const auto& [name, variable] : ScheduleNameTable) {
        EXPECT_TRUE(names.insert(name).second) << name;
        EXPECT_TRUE(variables.insert(variable).second) << name << " has the variable of another scene";
        EXPECT_TRUE(variable < firstOfScreens || variable >= UiWindowIdText::Limit())
            << name << " has a screen's variable";
    }
}

TEST_F(ScheduleTest, BirthdaysComeFirstAndTakeTurnsByTheYear) {
    EXPECT_EQ(OfferAt(2026'06'29'1500), "mira_birthday brann_afternoon pim_afternoon");
    Visit(2026'06'29'1500, "mira_birthday");
    EXPECT_EQ(OfferAt(2026'06'29'1501), "ilse_afternoon brann_afternoon pim_afternoon");
    // The turn follows the visits: after mira_birthday comes mira_birthday2, then mira_birthday
    // again. Unlike a night, the birthday goes by the calendar, from 00:00 to 23:59.
    Visit(2027'06'29'0000, "mira_birthday2");
    EXPECT_EQ(OfferAt(2027'06'29'0001), "heron");
    EXPECT_EQ(OfferAt(2028'06'29'2359), "mira_birthday");
    EXPECT_EQ(OfferAt(2028'10'09'0900), "pim_birthday mira_letter1 oda_morning");
}

TEST_F(ScheduleTest, AVisitWhileTheClockWasWrongKeepsNobodyAway) {
    const struct {
        // Each row books a visit under a wrong clock and then puts the clock right. A booking that
        // ends months ahead keeps nobody away, yet what was read still counts: the second letter
        // and the other birthday scene come next.
        std::int64_t wrong;
        const char* scene;
        std::int64_t right;
        const char* offer;
    } visits[]{
        {2027'06'10'1830, "brann_evening", 2026'06'10'1830, "brann_evening pim_evening"},
        {2027'06'10'2300, "heron", 2026'06'10'2300, "heron"},
        {2026'07'10'0900, "mira_letter1", 2026'06'10'1000, "mira_letter2 brann_forenoon oda_forenoon"},
        {2027'06'29'1500, "mira_birthday", 2026'06'29'1500, "mira_birthday2 brann_afternoon pim_afternoon"},
        {2027'01'01'1500, "new_year", 2026'01'01'1500, "new_year"},
    };
    for (const auto& [wrong, scene, right, offer] : visits) {
        SystemVariables().ResetAll();
        Visit(wrong, scene);
        EXPECT_EQ(OfferAt(right), offer) << scene;
    }
}

TEST_F(ScheduleTest, TwoYearsOfVisitsShowEverySceneAndNeverMoreCardsThanTheRowHolds) {
    std::set<std::string, std::less<>> seen{"evening", "morning"};
    // Steps of 40 minutes from 00:10 make 36 a day. Just one of them falls in hour 23, at 23:30,
    // and after the first week that is the one at which scenes are booked and noted as seen.
    for (std::int64_t minute = 0; minute < 2 * 365 * 24 * 60; minute += 40) {
        const std::int64_t hour = minute / 60;
        Clock::SetDate(SecondOf(2026'01'01'0010) + minute * 60);
        // In the first week he visits everybody; later he only looks, but for one hour of each day.
        if (hour > 7 * 24 && hour % 24 != 23) {
            // A letter can add a card, so the length of the row is checked with 0 to 4 letters
            // read.
            for (int lettersRead = 0; lettersRead < 5; ++lettersRead) {
                SystemVariables().SetLong(static_cast<int>(UiWindowId::FirstRoutine), lettersRead);
                evaluator->Evaluate();
                ASSERT_LE(evaluator->GetSlots().size(), 4u);
            }
            continue;
        }
        evaluator->Evaluate();
        for (const ScheduleSlot& slot : evaluator->GetSlots()) {
            seen.insert(slot.name);
            Book(slot);
        }
    }
    for (const auto& [name, variable] : ScheduleNameTable)
        EXPECT_TRUE(seen.contains(name)) << name << " is never offered";
}

}  // namespace
}  // namespace mirelane
