/*
 * Checks which stickers StickersViewModel lists as recent and as regular, and that the recent ones
 * outlast the model: a second model, built after the first has added its keys, has to read them
 * back from the preferences.
 */
using Game.Platform.Preferences;
using Game.Screens.Stickers;

namespace Game.Screens.Tests.Stickers;

public sealed class StickersViewModelTests : ScreenTest
{
    [Fact]
    public void What_was_sent_last_comes_first_also_after_a_restart()
    {
        StickerSamples.Furnish(Account);
        var stickers = Make(["cat"]);
        Assert.Empty(stickers.RecentStickers);
        Assert.Equal([true, true, true, true, true, false, false, false], stickers.RegularStickers.Select(static sticker => sticker.IsUnlocked));

        // Eight entries with "default_type1" twice. The repeat moves it forward instead of listing
        // it again, and of the seven different keys the oldest, "a", drops out, which leaves six.
        foreach (var key in (string[])["a", "default_type1", "b", "c", "d", "e", "default_type1", "f"])
            stickers.AddRecent(key);

        var later = Make(["cat"]);
        Assert.Equal(["f", "default_type1", "e", "d", "c", "b"], later.RecentStickers.Select(static sticker => sticker.Key));
        Assert.DoesNotContain(later.RegularStickers, static sticker => sticker.Key == "default_type1");
        // The random sticker borrows the picture of the one sent last.
        Assert.Equal(later.GetStickerByKey(StickersViewModel.RandomStickerKey).Sprite, later.RecentStickers[0].Sprite);
        Assert.Equal("f,default_type1,e,d,c,b", PlayerPreferences.RecentUsedStickers);
        Assert.DoesNotContain(Make([]).RegularStickers, static sticker => sticker.Key.StartsWith("cat", StringComparison.Ordinal));
    }

    private StickersViewModel Make(string[] animals) => new(Runtime.Get<Game.Metagame.MetagameCacheCollection>(), animals);
}
