/*
 * Checks that the codes stored for clan badges and the colours and icons they stand for translate
 * into each other without loss, and that no two share a name.
 */
using Game.Match.Configuration;
using Game.Platform.Assets;
using Game.Screens.Clans;

namespace Game.Screens.Tests.Clans;

public sealed class ClanBadgeTests : RuntimeTest
{
    [Fact]
    public void Clan_badges_are_told_apart_by_their_codes()
    {
        ContentTypes.Include(typeof(BadgeColors).Assembly);
        var config = new GameConfig(new ContentAssets());
        var (colors, icons) = (config.Find<BadgeColors>()!, config.Find<BadgeIcons>()!);
        Assert.All(Enumerable.Range(0, colors.NumberOfColors), code => Assert.Equal(code, colors.EncondeBadgeColor(colors.DecodeBadgeColor(code))));
        Assert.All(Enumerable.Range(0, icons.NumberOfIcons), code => Assert.Equal(code, icons.EncodeBadgeIcon(icons.DecodeBadgeIcon(code))));
        Assert.Distinct(colors.PossibleColorsList.Select(colors.GetColorNameByColor));
        Assert.Distinct(icons.PossibleColorIcons.Select(icons.GetIconNameBySprite));
        // A code on either side of the range, here -1 and 99, falls back to the entry for 0 and
        // does not throw.
        Assert.Equal(colors.DecodeBadgeColor(0), colors.DecodeBadgeColor(-1));
        Assert.Equal(icons.DecodeBadgeIcon(0), icons.DecodeBadgeIcon(99));
        Assert.Equal(0, colors.EncondeBadgeColor(Color.White));
    }
}
