/*
 * Checks how fonts are loaded from bundles, in an archive or loose, and which of them is in use at
 * the end. The first font of a set is the current one and the others only help out with letters it
 * lacks. A new load takes the place of the one before, and IsReady tells that loading is over, not
 * that a font was found.
 */
#include "game/resources/asset_bundle_manager.h"

#include "tests/resources/resource_fixture.h"

namespace mirelane {
namespace {

class AssetBundleManagerTest : public ResourcesTest {
protected:
    Bytes FontBundle(const std::string& name) const {
        return WriteZip(std::vector<ZipEntry>{
            {name + ".ttf", Files::Read("/usr/share/fonts/truetype/dejavu/" + name + ".ttf")}});
    }
};

TEST_F(AssetBundleManagerTest, LoadsTheLanguagesFont) {
    AddManager(WriteArchive("fonts", {{"latin", FontBundle("DejaVuSans")}}));
    Write("loose.bundle", FontBundle("DejaVuSansMono"));
    AssetBundleManager& manager = Add<AssetBundleManager>([&](auto& manager) {
        manager.languageFonts = {{"latin", "DejaVuSans", "fonts"},
                                 {Path("loose"), "DejaVuSansMono", ""},
                                 {Path("gone"), "DejaVuSans", ""}};
    });
    EXPECT_FALSE(AssetBundleManager::IsReady());
    // The load of this font is still under way when the language's font is asked for; the later
    // request must win.
    manager.LoadFontAsync(manager.languageFonts[1]);
    EXPECT_FALSE(AssetBundleManager::IsReady());
    AssetBundleManager::LoadLanguageFont();
    StepUntil(AssetBundleManager::IsReady);
    const auto latin = AssetBundleManager::GetCurrentFontAsset();
    EXPECT_EQ(latin->name, "DejaVuSans");

    // With no fonts listed the call logs an error but keeps the current font, so text can still be
    // drawn.
    const auto fonts = std::exchange(manager.languageFonts, {});
    manager.LoadLanguageFontAsync();
    EXPECT_EQ(AssetBundleManager::GetCurrentFontAsset(), latin);
    EXPECT_EQ(TakeErrors().size(), 1u);

    manager.LoadFontAsync(fonts[2]);
    // The old font goes as soon as the new load begins, so a failure leaves none at all.
    EXPECT_FALSE(latin);
    StepUntil(AssetBundleManager::IsReady);
    EXPECT_FALSE(AssetBundleManager::GetCurrentFontAsset());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("gone")));
}

TEST_F(AssetBundleManagerTest, OtherFontsHelpOut) {
    Write("mono.bundle", FontBundle("DejaVuSansMono"));
    Write("sans.bundle", FontBundle("DejaVuSans"));
    AssetBundleManager& manager = Add<AssetBundleManager>([](auto&) {});
    // The second request names a font that its bundle does not hold; it costs one error and the
    // third is still loaded.
    Finish(manager.LoadFontSetAsync({{Path("mono"), "DejaVuSansMono", ""},
                                     {Path("mono"), "DejaVuSerif", ""},
                                     {Path("sans"), "DejaVuSans", ""}}));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("DejaVuSerif")));
    EXPECT_TRUE(AssetBundleManager::IsReady());
    const auto first = AssetBundleManager::GetCurrentFontAsset();
    EXPECT_EQ(first->Find(U'a').font->name, "DejaVuSansMono");
    // The first font has no such letter, so the search goes on to the next.
    EXPECT_EQ(first->Find(U'א').font->name, "DejaVuSans");
    manager.AddFallbackFontAsync({Path("sans"), "DejaVuSans", ""});
    EXPECT_FALSE(manager.IsAnyLoading()) << "it is there already";
    manager.ReleaseFont("DejaVuSans");
    // With no helper left, the first font answers even for a letter it lacks.
    EXPECT_EQ(first->Find(U'א').font->name, "DejaVuSansMono");
    manager.ReleaseFont("DejaVuSansMono");
    EXPECT_FALSE(AssetBundleManager::GetCurrentFontAsset());
}

TEST_F(AssetBundleManagerTest, NoOtherFontTakesThePlaceOfTheFirst) {
    const FontBundleRequest sans{Write("Sans.pack", FontBundle("DejaVuSans")), "DejaVuSans", ""};
    AssetBundleManager& manager = Add<AssetBundleManager>([](auto&) {});
    // The first request has no bundle to load from. The font after it must stay a helper and not
    // move up.
    Finish(manager.LoadFontSetAsync({{"", "DejaVuSansMono", ""}, sans}));
    EXPECT_TRUE(AssetBundleManager::IsReady());
    EXPECT_FALSE(AssetBundleManager::GetCurrentFontAsset());
    EXPECT_EQ(TakeErrors().size(), 2u);

    Finish(manager.LoadFontAsync(sans));  // by the very name of its file
    EXPECT_TRUE(AssetBundleManager::GetCurrentFontAsset());
}

}  // namespace
}  // namespace mirelane
