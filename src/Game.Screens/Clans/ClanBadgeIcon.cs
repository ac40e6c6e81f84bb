using Engine.Network;
using Engine.Ui;
using Protos;

namespace Game.Screens.Clans;

/// <summary>A clan's badge, a shield of two colours with an emblem: <c>&lt;ClanBadgeIcon badge="{Badge}" clanId="{Id}"/&gt;</c>.</summary>
public sealed partial class ClanBadgeIcon : UiBehaviour
{
    [Dependency] private static partial BadgeColors Colors { get; }
    [Dependency] private static partial BadgeIcons Emblems { get; }

    [Bind] public partial ClanBadge? Badge { get; set; }

    /// <summary>Determines the badge of a clan that has not chosen one, so that it is the same on every device.</summary>
    [Bind] public partial string ClanId { get; set; } = "";

    [Bind] public Color LeftColor => Colors.DecodeBadgeColor(Shown?.LeftColor ?? 0);
    [Bind] public Color RightColor => Colors.DecodeBadgeColor(Shown?.RightColor ?? 0);
    [Bind] public Sprite Icon => Emblems.DecodeBadgeIcon(Shown?.Icon ?? 0);

    private ClanBadge? Shown => Badge ?? (ClanId.Length > 0 ? Draw(ClanId, Colors.NumberOfColors, Emblems.NumberOfIcons) : null);

    /// <summary>The badge of a clan that has not chosen one.</summary>
    public static ClanBadge Draw(string clanId, int colors, int icons)
    {
        var random = new RandomSource((int)StableHash.Of(clanId));
        return new ClanBadge { LeftColor = random.Next(colors), RightColor = random.Next(colors), Icon = random.Next(icons) };
    }
}
